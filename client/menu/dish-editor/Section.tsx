/*
 * Lays out a titled block of the editor: heading and optional hint on the left, an optional action
 * beside them, and the content below.
 */
import type { ReactNode } from "react";

type Props = { title: string; hint?: string; action?: ReactNode; children: ReactNode };

export function Section({ title, hint, action, children }: Props) {
  return (
    <section className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div>
          <h3 className="kv-section-title">{title}</h3>
          {hint && <p className="text-muted text-sm">{hint}</p>}
        </div>
        {action}
      </div>
      {children}
    </section>
  );
}
