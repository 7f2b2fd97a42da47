import type { ReactNode } from "react";

type Props = { title: string; hint?: string; children: ReactNode };

export function Section({ title, hint, children }: Props) {
  return (
    <section className="grid gap-3">
      <div>
        <h3 className="kv-section-title">{title}</h3>
        {hint && <p className="text-muted text-sm">{hint}</p>}
      </div>
      {children}
    </section>
  );
}
