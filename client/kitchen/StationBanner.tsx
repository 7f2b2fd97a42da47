/*
 * Draws the strip that names one station, with its code, description, printers and the warn and
 * late minutes. Station and printers come from the parent, the minutes from the board's flow
 * settings.
 */
import { Icon } from "../core/ui/Icon";
import { useKitchenBoard } from "./board";
import {
  assignedNames,
  DEFAULT_STATION_COLOUR,
  DEFAULT_STATION_ICON,
  type Printer,
  type Station,
} from "./stations";

export function StationBanner({ station, printers }: { station: Station; printers: Printer[] }) {
  const { flow } = useKitchenBoard();
  // Used twice below: plain for the edge, and mixed at 14% into the theme's surface colour for the
  // background, so the text stays readable on strong station colours.
  const colour = station.color || DEFAULT_STATION_COLOUR;
  return (
    <p
      className="flex flex-wrap items-center gap-x-2 rounded-lg border-s-8 px-3 py-0.5 leading-snug"
      style={{
        borderColor: colour,
        background: `color-mix(in oklab, ${colour} 14%, var(--kv-surface))`,
      }}
    >
      <span className="text-xl leading-none">{station.icon || DEFAULT_STATION_ICON}</span>
      <strong>{station.name}</strong>
      <span className="max-lg:hidden">Station: {station.code}</span>
      {station.description && <span className="max-xl:hidden">· {station.description}</span>}
      <span className="ms-auto flex items-center gap-2">
        <Icon name="printer" size={16} />
        {assignedNames(printers, station.assigned_printer_ids) || "No printer assigned"}
        <span>|</span>
        Warn {flow.warn_minutes}m · Late {flow.late_minutes}m
      </span>
    </p>
  );
}
