/*
 * Draws one dish of a ticket: its station and urgency marks, quantity, name, options and note,
 * then the buttons that move it on. Which buttons there are is decided by lineActions from the
 * line, the ticket's own settings and the flow; a tap sends the action's target status to the
 * board's setLineStatus. Where the flow works on whole orders only, the row shows the status as
 * text instead.
 */
import { memo } from "react";
import type { Row } from "../../backend/schema";
import { Icon } from "../core/ui/Icon";
import { BumpButton } from "./BumpButton";
import { useKitchenBoard } from "./board";
import { lineActions, type TicketActions } from "./bump-actions";
import {
  ALL_STATIONS,
  DEFAULT_STATION_COLOUR,
  DEFAULT_STATION_ICON,
  findStation,
} from "./stations";
import { type KitchenLine, optionNames, type Urgency } from "./tickets";

/**
 * Keyed by the schema's status type, so renaming a status there makes a stale key here a type
 * error.
 */
const STATUS_TONES: Partial<Record<Row<"order_items">["status"], string>> = {
  ready: "tone-success",
  preparing: "tone-warning",
  new: "tone-neutral",
};

/**
 * Memo compares props by identity, so finish must be the same function from render to render, or
 * every row is drawn again.
 */
type Props = Pick<TicketActions, "showsServed" | "finish"> & {
  line: KitchenLine;
  /**
   * A level, not an age: it changes only when a threshold is crossed, which is what lets memo skip
   * the minutes between.
   */
  urgency: Urgency;
  isFired: boolean;
};

/** Kept as drawn while only its ticket's age moves on. */
export const LineRow = memo(function LineRow({
  line,
  urgency,
  showsServed,
  finish,
  isFired,
}: Props) {
  const { flow, station, stations, setLineStatus } = useKitchenBoard();
  // The station mark matters only where dishes of all stations are mixed. On a single station's
  // screen this is false, and a station that can't be found draws no mark either.
  const place = station === ALL_STATIONS && findStation(stations, line.station);
  const options = optionNames(line);
  // Stands out only until somebody starts: a fired dish loses the edge once its status leaves
  // "new".
  const edge = isFired && line.status === "new" ? "border-s-4 border-danger" : "";

  return (
    <li className={`@container rounded-xl px-2.5 py-1.5 ${STATUS_TONES[line.status]} ${edge}`}>
      <div className="flex items-center gap-2">
        {(place || urgency !== "ok") && (
          <div className="flex flex-col items-center gap-1 @xl:order-1 @xl:flex-row">
            {place && (
              <span
                className={`${MARK} bg-surface text-ink`}
                title={place.name}
                style={{ borderColor: place.color || DEFAULT_STATION_COLOUR }}
              >
                {place.icon || DEFAULT_STATION_ICON}
                <span className="@max-xl:sr-only">{place.code}</span>
              </span>
            )}
            {urgency !== "ok" && <LineUrgency urgency={urgency} />}
          </div>
        )}
        <div className="wrap-break-word min-w-0 flex-1">
          <p translate="no" className="font-bold text-(length:--dish) text-ink leading-tight">
            {line.qty}× {line.name}
          </p>
          {options && (
            <p className="font-medium text-[length:calc(var(--dish)*0.8)] text-ink leading-tight">
              {options}
            </p>
          )}
          {line.note && (
            <p className="font-extrabold text-(length:--dish) text-danger leading-tight">
              Note: <span translate="no">{line.note}</span>
            </p>
          )}
        </div>
        {flow.action_level === "order_only" ? (
          <span className="chip bg-surface text-base @xl:order-1">{line.status}</span>
        ) : (
          lineActions(line, { showsServed, finish }, flow).map((action) => (
            <BumpButton
              key={action.label}
              {...action}
              hint={action.label}
              className="min-h-13 min-w-13 px-0 @xl:order-1 @xl:px-4"
              labelClassName="hidden @xl:inline"
              onBump={() => setLineStatus(line.id, action.to)}
            />
          ))
        )}
      </div>
    </li>
  );
});

/** Beside a short line, chips shrink to their sign. */
const MARK = "chip border-2 @max-xl:px-1";

/**
 * The const assertion keeps the icon names literal, so they can be checked against the names Icon
 * takes.
 */
const URGENCIES = {
  late: { icon: "warning", text: "Late", tone: "tone-danger-solid" },
  warn: { icon: "clock", text: "Due soon", tone: "tone-warning-solid" },
} as const;

/**
 * "ok" is kept out by the type, since URGENCIES has no entry for it; the caller has to test for it
 * first.
 */
function LineUrgency({ urgency }: { urgency: "late" | "warn" }) {
  const { icon, text, tone } = URGENCIES[urgency];
  return (
    <span className={`${MARK} border-transparent ${tone}`} title={text}>
      <Icon name={icon} size={16} /> <span className="@max-xl:sr-only">{text}</span>
    </span>
  );
}
