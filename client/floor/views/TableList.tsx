/*
 * Shows the filtered tables as a compact table with one row each. TableList takes the rows from
 * the same floor filter that feeds the cards, and passes each view down with the clock time and
 * the actions. Every row reads the first order of its table for status, bill and duration, and
 * shows a dash where there is nothing to tell. The last cell opens that order or, without one,
 * seats the table, and it stays empty when the action needed is not offered.
 */
import { formatMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { SideScroll } from "../../core/ui/SideScroll";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import type { TableView } from "../room-view";
import type { Floor, TableActions } from "../use-floor";

/**
 * The order must match the cells in Row, which are written out by hand. "Bill Total" is also
 * compared by its text to align the heading with the amounts, so renaming it here alone would lose
 * that alignment.
 */
const COLUMNS = [
  "Table",
  "Seats",
  "Status",
  "Active Order",
  "Seated Guests",
  "Bill Total",
  "Duration",
  "Actions",
];

export function TableList({ floor }: { floor: Floor }) {
  return (
    <SideScroll label="Tables" className="shrink-0 rounded-2xl border border-line bg-surface">
      <table className="w-full whitespace-nowrap text-start">
        <thead className="bg-sunk text-muted text-sm">
          <tr>
            {COLUMNS.map((column) => (
              <th
                key={column}
                scope="col"
                className={`px-3 py-2.5 font-semibold ${column === "Bill Total" ? "text-end" : "text-start"}`}
              >
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {floor.filter.found.map((view) => (
            <Row key={view.table.id} view={view} now={floor.now} actions={floor.actions} />
          ))}
        </tbody>
      </table>
    </SideScroll>
  );
}

/**
 * The first match wins. A table with something paid reads "Paid" even if it is also marked for
 * cleaning or has an open order, and "Needs Cleaning" comes before any state of the order. Only an
 * order that gets past these and has not asked for the bill counts as "In Service".
 */
function statusChip({ table, paid, orders: [order] }: TableView) {
  if (paid.length > 0) return { text: "Paid", tone: "tone-active" };
  if (table.status === "needs_cleaning") return { text: "Needs Cleaning", tone: "tone-loyalty" };
  if (order?.status === "bill_requested") return { text: "Bill Req", tone: "tone-warning" };
  return order
    ? { text: "In Service", tone: "tone-info" }
    : { text: "Available", tone: "tone-success" };
}

type RowProps = { view: TableView; now: number; actions: TableActions };

function Row({ view, now, actions }: RowProps) {
  const { currency, locale } = useRestaurant();
  const { table, orders, guests } = view;
  // Undefined for a table without orders, which every cell below has to allow for.
  const [order] = orders;
  const status = statusChip(view);
  // The dash for guests uses || because joining an empty list of names gives an empty text, which
  // ?? would let through.
  return (
    <tr className="border-line border-t">
      <th scope="row" translate="no" className="px-3 py-2 text-start font-extrabold text-xl">
        {table.label}
      </th>
      <td className="px-3">{table.seats || 4}</td>
      <td className="px-3">
        <span className={`chip ${status.tone}`}>{status.text}</span>
      </td>
      <td className="px-3">{order ? `Order #${order.order_no}` : "—"}</td>
      <td className="max-w-60 truncate px-3">{guests?.names.join(", ") || "—"}</td>
      <td className="px-3 text-end font-semibold">
        {order ? formatMoney(order.total, currency, locale) : "—"}
      </td>
      <td className="px-3">
        {order ? formatMinutesCompact(minutesSince(order.opened_at, now)) : "—"}
      </td>
      <td className="px-3 py-1.5">
        {order
          ? actions.openOrder && (
              <button
                type="button"
                className="btn btn-sm btn-primary"
                onClick={() => actions.openOrder?.(order.id)}
              >
                Open POS ➔
              </button>
            )
          : actions.seat && (
              <button type="button" className="btn btn-sm" onClick={() => actions.seat?.(view)}>
                Seat
              </button>
            )}
      </td>
    </tr>
  );
}
