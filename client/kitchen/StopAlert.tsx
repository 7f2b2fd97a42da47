import type { ReactNode } from "react";

type Stop = {
  id: string;
  /** Where the food was going, and why it isn't any more. */
  heading: ReactNode;
  dishes: string;
};
type Props = {
  label: string;
  chip: string;
  title: string;
  /** All of them; the first few are shown. */
  stops: readonly Stop[];
  onAcknowledge: (ids: string[]) => void;
};

const SHOWN = 4;

/** What nobody must cook any more, until the cook has seen it. */
export function StopAlert({ label, chip, title, stops, onAcknowledge }: Props) {
  return (
    <section
      aria-label={label}
      className="tone-danger grid gap-1.5 rounded-2xl border-2 border-danger p-2"
    >
      <header className="flex items-center gap-3">
        <span className="chip tone-danger-solid text-base">{chip}</span>
        <strong className="flex-1 leading-tight sm:text-xl">{title}</strong>
        <button
          type="button"
          className={`btn min-h-12 ${stops.length === 1 ? "max-sm:hidden" : "max-sm:px-2"}`}
          onClick={() => onAcknowledge(stops.map(({ id }) => id))}
        >
          Dismiss alert
        </button>
      </header>
      {stops.slice(0, SHOWN).map(({ id, heading, dishes }) => (
        <article
          key={id}
          className="flex items-center gap-3 rounded-xl bg-surface px-3 py-1 text-ink"
        >
          <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-4">
            <p className="flex flex-wrap items-center gap-x-2 text-lg leading-tight">{heading}</p>
            <p className="font-bold text-lg leading-tight line-through sm:text-xl">{dishes}</p>
          </div>
          <button type="button" className="btn min-h-12" onClick={() => onAcknowledge([id])}>
            Acknowledge
          </button>
        </article>
      ))}
    </section>
  );
}
