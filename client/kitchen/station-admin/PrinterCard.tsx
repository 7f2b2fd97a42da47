/*
 * Shows one printer as a card with its address or connection type, its paper width and the
 * stations that use it. The card keeps no state: the users are worked out from the stations at
 * each render, and the buttons hand test, edit and remove to the parent.
 */
import { Icon } from "../../core/ui/Icon";
import { DEFAULT_STATION_ICON, type Printer, type Station } from "../stations";

type Props = {
  printer: Printer;
  /**
   * Has to be the full list, because a station left out of it is also missing from "Used by".
   */
  stations: readonly Station[];
  onTest: () => void;
  onEdit: () => void;
  onRemove: () => void;
};

export function PrinterCard({ printer, stations, onTest, onEdit, onRemove }: Props) {
  // The assignment is stored on the station, so the users are found by looking for this printer's
  // id in each station's list. Without a match the joined names are an empty string, and the card
  // shows "Unassigned" instead.
  const users = stations.filter(({ assigned_printer_ids }) =>
    assigned_printer_ids.includes(printer.id),
  );
  return (
    <article className="card flex flex-col gap-3">
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h3 className="font-bold text-lg leading-tight [overflow-wrap:anywhere]">
            {printer.name}
          </h3>
          <p className="truncate font-mono text-muted text-sm">
            {printer.connection_type === "network_ip"
              ? `${printer.ip_address || "0.0.0.0"}:${printer.port || 9100}`
              : printer.connection_type.toUpperCase()}
          </p>
        </div>
        <span className="chip">{printer.paper_width}</span>
      </header>
      <p>
        <span className="text-muted">Used by:</span>{" "}
        {users.map(({ icon, name }) => `${icon || DEFAULT_STATION_ICON} ${name}`).join(", ") ||
          "Unassigned"}
      </p>
      <footer className="mt-auto flex items-center gap-2">
        <button type="button" className="btn btn-sm mr-auto" onClick={onTest}>
          <Icon name="printer" size={18} /> Test slip
        </button>
        <button
          type="button"
          className="btn btn-sm"
          aria-label={`Edit printer ${printer.name}`}
          title="Edit printer"
          onClick={onEdit}
        >
          Edit
        </button>
        <button
          type="button"
          className="btn btn-ghost btn-sm text-danger"
          aria-label={`Remove printer ${printer.name}`}
          title="Remove printer"
          onClick={onRemove}
        >
          <Icon name="close" size={18} />
        </button>
      </footer>
    </article>
  );
}
