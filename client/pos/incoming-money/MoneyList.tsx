/*
 * Shows a page of payments, as cards where there is little room and as a table where there is
 * plenty. The list first deals with loading and with an empty result, then hands each payment to
 * both layouts together with the shared time zone, money format and handlers. Status, source
 * badge, amount and refund button are small parts used by both layouts, so a payment reads the
 * same in either. Nothing is fetched or changed here: printing and refunding are left to the
 * handlers.
 */
import { EmptyState } from "../../core/ui/EmptyState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { type IncomingMoneyRow, isWaiting } from "./money-row";

type Props = {
  rows: readonly IncomingMoneyRow[];
  isLoading: boolean;
  /** The restaurant's, whose evening this is. */
  timeZone: string;
  money: (amount: number) => string;
  onPrint: (row: IncomingMoneyRow) => void;
  /**
   * Left out when the user may not refund; the refund buttons then disappear.
   */
  onRefund?: (row: IncomingMoneyRow) => void;
};
/**
 * What both layouts need: one payment in place of the list, and the props shared by all rows.
 */
type RowProps = Omit<Props, "rows" | "isLoading"> & { row: IncomingMoneyRow };

/**
 * Despite its name, the rest holds the props shared by the rows and not a payment; each payment is
 * added below.
 */
export function MoneyList({ rows, isLoading, ...row }: Props) {
  // Comes before the check for an empty list, because the parent passes an empty list while
  // loading and the hint about filters would be wrong then.
  if (isLoading) {
    return (
      <div className="flex flex-col gap-2">
        <p className="text-muted">Loading incoming money feed across all payment sources…</p>
        <LoadingRows />
      </div>
    );
  }
  if (rows.length === 0) {
    return (
      <EmptyState
        icon="💸"
        title="No incoming payments match the selected filters"
        hint="Try switching the date range to Last 30 Days or All Time, or clear the source filter."
      />
    );
  }
  // Both layouts are rendered and CSS hides one of them. The width of this container decides, at
  // 60rem, not that of the window, so the list also fits inside a dialog on a large screen.
  return (
    <div className="@container">
      <ul className="flex @min-[60rem]:hidden flex-col gap-2">
        {rows.map((payment) => (
          <MoneyCard key={payment.id} {...row} row={payment} />
        ))}
      </ul>
      <table className="@min-[60rem]:table hidden w-full text-sm">
        <thead className="text-left text-muted">
          <tr className="border-line border-b">
            {[
              "Time",
              "Status",
              "Token / Order",
              "Payment Source",
              "Channel",
              "UTR / Ref / Payer",
              "Amount Received",
              "Coupon & Bill Print",
            ].map((title) => (
              <th
                key={title}
                className="px-1.5 py-2 font-semibold nth-last-2:text-end last:ps-4 2xl:px-2 2xl:last:ps-6"
              >
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((payment) => (
            <MoneyTableRow key={payment.id} {...row} row={payment} />
          ))}
        </tbody>
      </table>
    </div>
  );
}

const timeOf = (row: IncomingMoneyRow) => new Date(row.received_at);

/**
 * Settled states are named first, then the waiting ones, with a wording that suits the layout. Any
 * other status is shown in red under its raw name, so an unfamiliar one is still visible.
 */
function Status({ row, waiting }: { row: IncomingMoneyRow; waiting: string }) {
  if (row.status === "confirmed") return <span className="text-success">✅ Received</span>;
  if (row.status === "returned") return <span className="text-warning">↩️ Given back</span>;
  if (row.status === "covered") return <span className="text-success">✅ Nothing to pay</span>;
  if (row.status === "taken_back") return <span className="text-warning">↩️ Taken back</span>;
  if (isWaiting(row)) return <span className="pulse-soft text-warning">⏳ {waiting}</span>;
  return <span className="text-danger">✕ {row.status}</span>;
}

/**
 * The class names are written out in full because Tailwind finds them by scanning the source;
 * names put together from a colour at run time would get no styles. The keys have to cover the
 * badge colours a row can carry.
 */
const BADGE_COLORS = {
  teal: "bg-teal-100 text-teal-900 dark:bg-teal-950 dark:text-teal-100",
  cyan: "bg-cyan-100 text-cyan-900 dark:bg-cyan-950 dark:text-cyan-100",
  emerald: "bg-emerald-100 text-emerald-900 dark:bg-emerald-950 dark:text-emerald-100",
  indigo: "bg-indigo-100 text-indigo-900 dark:bg-indigo-950 dark:text-indigo-100",
  blue: "bg-blue-100 text-blue-900 dark:bg-blue-950 dark:text-blue-100",
  fuchsia: "bg-fuchsia-100 text-fuchsia-900 dark:bg-fuchsia-950 dark:text-fuchsia-100",
  orange: "bg-orange-100 text-orange-900 dark:bg-orange-950 dark:text-orange-100",
  amber: "bg-amber-100 text-amber-900 dark:bg-amber-950 dark:text-amber-100",
};

const SourceBadge = ({ row }: { row: IncomingMoneyRow }) => (
  <span className={`chip ${BADGE_COLORS[row.badge_color]}`}>{row.source_label}</span>
);

/**
 * The tip is already part of the total: 550 received with a tip of 50 shows 550 and "incl. 50
 * tip". A tip of zero isn't mentioned.
 */
const Amount = ({ row, money }: Pick<RowProps, "row" | "money">) => (
  <>
    <strong className="block text-base">{money(row.total_received)}</strong>
    {row.tip !== 0 && <span className="text-muted text-xs">incl. {money(row.tip)} tip</span>}
  </>
);

/** Of a payment that a bill took, or of a bill that needed none. */
const RefundButton = ({ row, onRefund }: Pick<RowProps, "row" | "onRefund">) =>
  onRefund &&
  row.order_id &&
  ["confirmed", "covered"].includes(row.status) && (
    <button type="button" className="btn btn-sm shrink-0" onClick={() => onRefund(row)}>
      ↩️ Refund
    </button>
  );

/**
 * The narrow layout has no column for the channel, so it shows the channel only where there is no
 * reference. Without an order it offers no buttons, since both printing and refunding need one.
 */
function MoneyCard({ row, timeZone, money, onPrint, onRefund }: RowProps) {
  // The constant assertion keeps "2-digit" as a literal type, which the formatting options
  // require.
  const clock = { hour: "2-digit", minute: "2-digit", timeZone } as const;
  // Uses the restaurant's time zone and not the device's, while the empty locale list leaves the
  // notation to the device.
  const time = timeOf(row).toLocaleTimeString([], clock);
  return (
    <li className="card flex flex-col gap-2 p-3 text-sm">
      <div className="flex justify-between gap-3">
        <div className="flex min-w-0 flex-col items-start gap-1">
          <span>
            {row.order_no !== null && <strong>#{row.order_no} </strong>}
            {row.table_label} · {time}
          </span>
          <SourceBadge row={row} />
          <Status row={row} waiting="Waiting" />
        </div>
        <div className="shrink-0 text-right">
          <Amount row={row} money={money} />
        </div>
      </div>
      <div className="flex items-center justify-between gap-3">
        <span className="min-w-0 break-words text-muted">
          {row.utr_or_ref ? `Ref: ${row.utr_or_ref}` : row.channel}
          {row.payer_details && ` · ${row.payer_details}`}
        </span>
        {row.order_id && (
          <span className="flex shrink-0 flex-wrap justify-end gap-2">
            <RefundButton row={row} onRefund={onRefund} />
            <button type="button" className="btn btn-sm" onClick={() => onPrint(row)}>
              🎟️ Print Bill
            </button>
          </span>
        )}
      </div>
    </li>
  );
}

/**
 * The wide layout adds the date, seconds where the locale shows them, and a channel column. A
 * payment without an order gets a dash for its token and a note in place of the buttons.
 */
function MoneyTableRow({ row, timeZone, money, onPrint, onRefund }: RowProps) {
  // One moment gives both the time and the date, each in the restaurant's zone. A payment at 18:45
  // UTC reads 00:15 on the next day in Asia/Kolkata, so both calls need the zone to agree.
  const time = timeOf(row);
  return (
    <tr className="border-line border-b align-top *:px-1.5 *:py-3 2xl:*:px-2">
      <td>
        {time.toLocaleTimeString([], { timeZone })}
        <span className="block text-muted text-xs">
          {time.toLocaleDateString([], { timeZone })}
        </span>
      </td>
      <td className="whitespace-nowrap">
        <Status row={row} waiting="Waiting QR / Tap" />
      </td>
      <td>
        {row.order_no === null ? (
          "—"
        ) : (
          <>
            <strong className="whitespace-nowrap">Token #{row.order_no}</strong>
            <span className="block text-muted text-xs">{row.table_label}</span>
          </>
        )}
      </td>
      <td>
        <SourceBadge row={row} />
      </td>
      <td>{row.channel}</td>
      <td className="max-w-60 break-words">
        {row.utr_or_ref ? `Ref: ${row.utr_or_ref}` : "No external ref"}
        {row.payer_details && <span className="block text-muted text-xs">{row.payer_details}</span>}
      </td>
      <td className="text-end">
        <Amount row={row} money={money} />
      </td>
      <td className="ps-4! 2xl:ps-6!">
        {row.order_id ? (
          <span className="flex flex-wrap gap-2 2xl:flex-nowrap">
            <button
              type="button"
              className="btn btn-sm shrink-0"
              title="Open Food Coupon & Bill Print Dialog for this payment"
              onClick={() => onPrint(row)}
            >
              🎟️ Print Coupon / Bill
            </button>
            <RefundButton row={row} onRefund={onRefund} />
          </span>
        ) : (
          <span className="text-muted">Webhook Only</span>
        )}
      </td>
    </tr>
  );
}
