/*
 * Shows one kitchen station as a card with its colour, icon, code, state and what is assigned to
 * it. The dish count and the names of printers and displays come ready from the parent, since the
 * station itself holds just ids for the last two. Editing and deleting are handed back to the
 * parent, while the KDS link leads straight to the station's own view by its code.
 */
import { Link } from "react-router";
import { counted } from "../../core/counted";
import { Icon } from "../../core/ui/Icon";
import { DEFAULT_STATION_COLOUR, DEFAULT_STATION_ICON, type Station } from "../stations";

type Props = {
  station: Station;
  dishCount: number;
  /**
   * Already joined into one text; an empty string makes the card show "None".
   */
  printerNames: string;
  /**
   * Works like printerNames: one joined text, or an empty string for "None".
   */
  deviceNames: string;
  onEdit: () => void;
  onDelete: () => void;
};

export function StationCard({
  station,
  dishCount,
  printerNames,
  deviceNames,
  onEdit,
  onDelete,
}: Props) {
  // An empty string falls back to the default as well, which ?? would let through. The same colour
  // draws the top border and, at 16 percent, the tint behind the icon, so both need a valid CSS
  // colour.
  const colour = station.color || DEFAULT_STATION_COLOUR;
  // The code is encoded for the link so that special characters stay inside the station parameter:
  // "a&b" becomes "a%26b" instead of starting a second parameter.
  return (
    <article className="card flex flex-col gap-3 border-t-8" style={{ borderTopColor: colour }}>
      <header className="flex items-center gap-3">
        <span
          className="grid size-12 shrink-0 place-items-center rounded-xl text-2xl"
          style={{ background: `color-mix(in oklab, ${colour} 16%, transparent)` }}
        >
          {station.icon || DEFAULT_STATION_ICON}
        </span>
        <div className="min-w-0 flex-1">
          <h3 className="font-bold text-lg leading-tight [overflow-wrap:anywhere]">
            {station.name}
          </h3>
          <p className="truncate text-muted text-sm">code: {station.code}</p>
        </div>
        <span className={`chip ${station.is_active ? "tone-success" : ""}`}>
          {station.is_active ? "Active" : "Disabled"}
        </span>
      </header>
      {station.description && <p className="line-clamp-2">{station.description}</p>}
      <dl className="kv-list">
        <Row label="🍲 Routed Menu Items">{counted(dishCount, "dish")}</Row>
        <Row label="🖨️ Assigned Printers">{printerNames || <i>None</i>}</Row>
        <Row label="📱 Paired Displays">{deviceNames || <i>None</i>}</Row>
      </dl>
      <footer className="mt-auto flex items-center gap-2">
        <Link
          to={`/kds?station=${encodeURIComponent(station.code)}`}
          className="btn btn-sm mr-auto"
          title="Open dedicated station order view"
        >
          Open KDS
        </Link>
        <button
          type="button"
          className="btn btn-sm"
          aria-label={`Edit ${station.name}`}
          title="Edit station"
          onClick={onEdit}
        >
          Edit
        </button>
        <button
          type="button"
          className="btn btn-ghost btn-sm text-danger"
          aria-label={`Delete ${station.name}`}
          title="Delete station"
          onClick={onDelete}
        >
          <Icon name="close" size={18} />
        </button>
      </footer>
    </article>
  );
}

/**
 * One term and its value. HTML allows a div around such a pair inside a dl, which lets the two sit
 * at opposite ends of a line.
 */
function Row({ label, children }: { label: string; children: React.ReactNode }) {
  return (
    <div className="flex justify-between gap-3 py-1">
      <dt className="text-muted">{label}</dt>
      <dd className="text-end">{children}</dd>
    </div>
  );
}
