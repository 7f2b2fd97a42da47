import type { ReactNode } from "react";

type Stop = {
  ids: string[];
  /** Where the food was going, and why it isn't any more. */
  heading: ReactNode;
  dishes: string;
};
type Props = {
  label: string;
  chip: string;
  title: string;
  stops: readonly Stop[];
  /** Otherwise the first few are. */
  areAllNamed?: boolean;
  onAcknowledge: (ids: string[]) => void;
};

const NAMED = 4;

/** What nobody must cook any more, until the cook has seen it. One order takes one line from the tickets. */
export function StopAlert({ label, chip, title, stops, areAllNamed, onAcknowledge }: Props) {
  const isOne = stops.length === 1;
  // Beside a single order it would do what the button there does.
  const dismiss = !isOne && (
    <button
      type="button"
      className="btn ms-auto min-h-11 px-3"
      onClick={() => onAcknowledge(stops.flatMap(({ ids }) => ids))}
    >
      Dismiss alert
    </button>
  );
  return (
    <section
      aria-label={label}
      className={`tone-danger flex min-h-24 flex-col gap-1 rounded-xl border-2 border-danger p-1 ${isOne ? "@2xl:min-h-0 @2xl:flex-row @2xl:items-center" : ""}`}
    >
      <header className="flex shrink-0 flex-wrap items-center gap-x-2 ps-1">
        <span className="chip tone-danger-solid text-base">{chip}</span>
        <strong
          className={`@max-md:order-last @max-md:basis-full flex-1 leading-tight ${isOne ? "text-balance @2xl:w-44" : ""}`}
        >
          {title}
        </strong>
        {!areAllNamed && dismiss}
      </header>
      <div className="scroll-y flex min-h-0 flex-1 flex-wrap gap-1">
        {(areAllNamed ? stops : stops.slice(0, NAMED)).map(({ ids, heading, dishes }) => (
          <article
            key={ids[0]}
            className="flex min-w-0 flex-[1_1_26rem] items-center gap-2 rounded-lg bg-surface ps-3 text-ink"
          >
            <div className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-4">
              <p className="flex flex-wrap items-center gap-x-2 leading-tight">{heading}</p>
              <p className="font-bold text-lg leading-tight line-through">{dishes}</p>
            </div>
            <button type="button" className="btn min-h-11 px-3" onClick={() => onAcknowledge(ids)}>
              Acknowledge
            </button>
          </article>
        ))}
        {/* Below them all: whoever gets there has passed each. */}
        {areAllNamed && dismiss}
      </div>
    </section>
  );
}
