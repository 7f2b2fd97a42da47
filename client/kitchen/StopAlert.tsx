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

/** What nobody must cook any more, until the cook has seen it. One order takes one line from the tickets. */
export function StopAlert({ label, chip, title, stops, onAcknowledge }: Props) {
  return (
    <section
      aria-label={label}
      className="tone-danger flex flex-wrap items-center gap-x-3 gap-y-1 rounded-xl border-2 border-danger p-1"
    >
      <header className="flex items-center gap-2 ps-1 @max-2xl:min-h-9 @max-2xl:basis-full">
        <span className="chip tone-danger-solid text-base">{chip}</span>
        <strong className="flex-1 text-balance leading-tight @2xl:max-w-44">{title}</strong>
        <button
          type="button"
          // Beside a single order it would do what the button there does.
          className={`btn min-h-11 px-3 ${stops.length === 1 ? "@max-7xl:hidden" : ""}`}
          onClick={() => onAcknowledge(stops.map(({ id }) => id))}
        >
          Dismiss alert
        </button>
      </header>
      <div className="flex min-w-0 flex-[1_1_20rem] flex-wrap gap-1">
        {stops.slice(0, SHOWN).map(({ id, heading, dishes }) => (
          <article
            key={id}
            className="flex min-w-0 flex-[1_1_20rem] items-center gap-2 rounded-lg bg-surface ps-3 text-ink"
          >
            <div className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-4">
              <p className="flex flex-wrap items-center gap-x-2 leading-tight">{heading}</p>
              <p className="font-bold text-lg leading-tight line-through">{dishes}</p>
            </div>
            <button type="button" className="btn min-h-11 px-3" onClick={() => onAcknowledge([id])}>
              Acknowledge
            </button>
          </article>
        ))}
      </div>
    </section>
  );
}
