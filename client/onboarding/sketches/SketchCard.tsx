/*
 * Frames a sketch as a titled card: header with title and chip, the caller's drawing, and a muted
 * footer left out when `below` is falsy. The title also names the section for screen readers.
 */
import type { ReactNode } from "react";

type Props = { title: string; chip: string; children: ReactNode; below?: ReactNode };

/** Draws beside a question what its answer will make. */
export function SketchCard({ title, chip, children, below }: Props) {
  return (
    <section aria-label={title} className="card grid grid-cols-1 content-start gap-3 p-4">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-bold">{title}</h3>
        <span className="chip tone-primary">{chip}</span>
      </header>
      {children}
      {below && <div className="text-muted text-sm">{below}</div>}
    </section>
  );
}
