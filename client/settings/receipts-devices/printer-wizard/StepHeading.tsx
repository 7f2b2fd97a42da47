import type { ReactNode } from "react";

export function StepHeading({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div>
      {/* Takes the focus when its step begins, so that it is read aloud. */}
      <h3 tabIndex={-1} className="font-bold text-lg outline-none">
        {title}
      </h3>
      <p className="text-muted text-sm">{children}</p>
    </div>
  );
}
