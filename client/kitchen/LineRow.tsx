import { memo } from "react";
import { Icon } from "../core/ui/Icon";
import { BumpButton } from "./BumpButton";
import { useKitchenBoard } from "./board";
import { lineActions, type TicketActions } from "./bump-actions";
import { DEFAULT_STATION_COLOUR, DEFAULT_STATION_ICON, findStation } from "./stations";
import { ALL_STATIONS, type KitchenLine, optionNames, type Urgency } from "./tickets";

const STATUS_TONES: Record<string, string> = {
  ready: "tone-success",
  preparing: "tone-warning",
  new: "tone-neutral",
};

type Props = Pick<TicketActions, "showsServed" | "finish"> & {
  line: KitchenLine;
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
  const place = station === ALL_STATIONS && findStation(stations, line.station);
  const options = optionNames(line);
  const edge = isFired && line.status === "new" ? "border-s-4 border-danger" : "";

  return (
    <li
      className={`flex flex-wrap items-center gap-x-3 gap-y-2 rounded-xl px-3 py-2 ${STATUS_TONES[line.status]} ${edge}`}
    >
      <div className="min-w-0 flex-[1_1_11rem]">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1 font-bold text-ink text-xl leading-snug">
          <span>
            <span className="font-extrabold">{line.qty}×</span> {line.name}
          </span>
          {place && (
            <span
              className="chip border-2 bg-surface text-ink"
              style={{ borderColor: place.color || DEFAULT_STATION_COLOUR }}
            >
              {place.icon || DEFAULT_STATION_ICON} {place.code}
            </span>
          )}
          {urgency === "late" && (
            <span className="chip tone-danger-solid">
              <Icon name="warning" size={14} /> Late
            </span>
          )}
          {urgency === "warn" && (
            <span className="chip tone-warning-solid">
              <Icon name="clock" size={14} /> Due soon
            </span>
          )}
        </p>
        {options && <p className="text-ink text-lg leading-snug">{options}</p>}
        {line.note && (
          <p className="font-extrabold text-danger text-lg leading-snug">Note: {line.note}</p>
        )}
      </div>
      {flow.action_level === "order_only" ? (
        <span className="chip bg-surface text-base">{line.status}</span>
      ) : (
        <div className="ms-auto flex gap-2">
          {lineActions(line, { showsServed, finish }, flow).map((action) => (
            <BumpButton
              key={action.label}
              {...action}
              className="min-h-12"
              onBump={() => setLineStatus(line.id, action.to)}
            />
          ))}
        </div>
      )}
    </li>
  );
});
