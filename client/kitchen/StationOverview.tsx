/*
 * Draws a card for each station with its workload, late dishes, printers and a button that opens
 * its screen. Everything is counted anew on each render from two lists, the active lines and the
 * completed ones, while stations and time limits come from the board. Nothing is stored here, and
 * opening a station only reports its code to the parent.
 */
import { filledWith } from "../core/theme/colour";
import { Icon } from "../core/ui/Icon";
import { useKitchenBoard } from "./board";
import {
  assignedNames,
  DEFAULT_STATION_COLOUR,
  DEFAULT_STATION_ICON,
  type Printer,
} from "./stations";
import { isAtStation, type KitchenLine, lineUrgency } from "./tickets";

type Props = {
  /** Of every station. */
  lines: readonly KitchenLine[];
  /**
   * One moment for all cards, handed in by the parent. Lateness moves on only when a new value
   * arrives.
   */
  now: number;
  /**
   * Kept apart from the active lines: it feeds the "Done" counter alone and never adds to "active"
   * or "Late".
   */
  completed: readonly KitchenLine[];
  printers: Printer[];
  onOpenStation: (code: string) => void;
};

export function StationOverview({ lines, now, completed, printers, onOpenStation }: Props) {
  const { flow, stations } = useKitchenBoard();

  return (
    <section className="grid gap-3">
      <header>
        <h2 className="kv-section-title">Kitchen Stations Workload</h2>
        <p className="text-muted">
          Real-time queue depth, urgency (Warn {flow.warn_minutes}m · Late {flow.late_minutes}m),
          and printer assignments.
        </p>
      </header>
      <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
        {stations.map((station) => {
          // The base for every figure on the card except "Done". Five lines with two new, two
          // preparing and one ready give "5 active" and the counters 2, 2 and 1. A line with
          // another status would count as active but show in none of the three.
          const held = lines.filter((line) => isAtStation(line, station.code));
          // Cuts across the statuses: a late dish is also counted under its own status, so this
          // must not be added to the counters. The chip is left out at zero.
          const late = held.filter((line) => lineUrgency(line, now, flow) === "late").length;
          // Takes any string, so a misspelt status isn't caught by the compiler and simply counts
          // zero.
          const count = (status: string) => held.filter((line) => line.status === status).length;
          const done = completed.filter((line) => isAtStation(line, station.code)).length;
          // Shared by the card's upper edge and the button, so both show the same station colour.
          const colour = station.color || DEFAULT_STATION_COLOUR;
          return (
            <article
              key={station.id}
              className="card flex flex-col gap-3 border-t-8"
              style={{ borderTopColor: colour }}
            >
              <header className="flex items-center gap-3">
                <span className="text-4xl">{station.icon || DEFAULT_STATION_ICON}</span>
                <div className="min-w-0 flex-1">
                  <h3 className="truncate font-extrabold text-xl">{station.name}</h3>
                  <p className="text-muted">Code: {station.code.toUpperCase()}</p>
                </div>
              </header>
              <p className="flex gap-2">
                {late > 0 && (
                  <span className="chip tone-danger-solid">
                    <Icon name="warning" size={14} /> {late} Late
                  </span>
                )}
                <span className="chip">{held.length} active</span>
              </p>
              {station.description && <p>{station.description}</p>}
              <dl className="grid grid-cols-4 gap-2 text-center">
                <Counter label="New" count={count("new")} tone="tone-info" />
                <Counter label="Prep" count={count("preparing")} tone="tone-warning" />
                <Counter label="Ready" count={count("ready")} tone="tone-success" />
                <Counter label="Done" count={done} tone="tone-neutral" />
              </dl>
              <p className="mt-auto">
                <span className="text-muted">Thermal printer:</span>{" "}
                {assignedNames(printers, station.assigned_printer_ids) || "None"}
              </p>
              <button
                type="button"
                className="btn min-h-14"
                style={filledWith(colour)}
                onClick={() => onOpenStation(station.code)}
              >
                Open station screen <Icon name="arrow-right" />
              </button>
            </article>
          );
        })}
      </div>
    </section>
  );
}

/**
 * Unlike the late chip, a counter stays at zero, which keeps the four columns in place on every
 * card.
 */
function Counter({ label, count, tone }: { label: string; count: number; tone: string }) {
  return (
    <div className={`rounded-xl py-2 ${tone}`}>
      <dt className="text-sm">{label}</dt>
      <dd className="font-extrabold text-2xl">{count}</dd>
    </div>
  );
}
