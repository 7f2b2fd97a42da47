/*
 * Shows one billing statement in a modal, with its parties, period, charges and sums, and prints
 * it through the browser. The amounts are taken from the statement record as they stand, and none
 * is added up or recalculated here. Charges and sums become label and amount pairs, which the
 * small row component at the end lays out.
 */
import { formatMoney } from "../../core/money";
import { isPlainObject } from "../../core/plain-object";
import { Modal } from "../../core/ui/Modal";
import { formerPartnerOf, isCreditNote, type Statement } from "./fees";

type Props = {
  statement: Statement;
  hqName: string;
  outletName: string;
  currency: string;
  /**
   * The modal below is rendered with a constant open, so it goes away only when the parent stops
   * rendering this view in answer to this call.
   */
  onClose: () => void;
};

/** A statement as the outlet gets it, to read or to print. */
export function StatementView({ statement, hqName, outletName, currency, onClose }: Props) {
  const money = (amount: number) => formatMoney(amount, currency);
  // Pairs with an amount of exactly 0 are left out when rendered, while negative ones stay. The
  // label doubles as the React key, so no two may be equal.
  const fees = [
    [
      `Sales Royalty (${statement.royalty_rate}%)${statement.minimum_guarantee_applied ? " · Min Guarantee Applied" : ""}`,
      statement.royalty_amount,
    ],
    [
      `National Marketing & Ad-Fund (${statement.marketing_fund_rate}%)`,
      statement.marketing_fund_amount,
    ],
    ["Monthly Fixed Brand / Tech License Fee", statement.fixed_fee_amount],
    [
      `Per-Order Cloud POS Fee (${statement.outlet_order_count} × ${money(statement.per_order_fee_rate)})`,
      statement.per_order_fee_amount,
    ],
    ["HQ Commissary & Asset Supply Orders", statement.supply_orders_amount],
  ] as const;
  // The column holds free-form JSON: anything but an array counts as no lines, and entries that
  // aren't plain objects are dropped. Unlike the fees, a custom line of 0 is still shown, and an
  // amount that isn't a number reads as 0.
  const custom = Array.isArray(statement.custom_items)
    ? (statement.custom_items as unknown[]).filter(isPlainObject)
    : [];
  // These rows show even at 0, so a statement without tax still says so.
  const sums = [
    ["Subtotal", statement.subtotal],
    [`Tax (${statement.tax_rate}%)`, statement.tax_amount],
    ["Grand Total", statement.total_amount],
  ] as const;
  // A total of -200 gives the title "Credit Note", while 0 or more gives "Statement".
  return (
    <Modal
      open
      onClose={onClose}
      title={
        isCreditNote(statement)
          ? `Credit Note ${statement.invoice_number}`
          : `Statement ${statement.invoice_number}`
      }
      wide
      footer={
        <button type="button" className="btn btn-primary no-print" onClick={() => window.print()}>
          🖨️ Print Statement
        </button>
      }
    >
      <div className="receipt-print-root grid gap-3">
        <div>
          <h3 className="font-bold text-lg" translate="no">
            {hqName}
          </h3>
          <p>{statement.invoice_number}</p>
          <p>{`Billed to: ${outletName}`}</p>
          {formerPartnerOf(statement) && <p>{formerPartnerOf(statement)}</p>}
          <p className="text-muted text-sm">
            {`Period: ${statement.period_start} – ${statement.period_end} · Outlet Sales: ${money(statement.outlet_gross_sales)} (${statement.outlet_order_count} orders)`}
          </p>
        </div>
        <dl className="grid gap-2">
          {fees
            .filter(([, amount]) => amount !== 0)
            .map(([label, amount]) => (
              <Line key={label} label={label} value={money(amount)} />
            ))}
          {custom.map((line, index) => (
            <Line
              // biome-ignore lint/suspicious/noArrayIndexKey: a statement's lines never change
              key={index}
              label={String(line.description ?? "")}
              value={money(Number(line.amount) || 0)}
              tone={Number(line.amount) < 0 ? "text-success" : ""}
            />
          ))}
        </dl>
        <dl className="grid gap-2 border-line border-t pt-3 font-bold">
          {sums.map(([label, amount]) => (
            <Line key={label} label={label} value={money(amount)} />
          ))}
        </dl>
      </div>
    </Modal>
  );
}

const Line = ({ label, value, tone = "" }: { label: string; value: string; tone?: string }) => (
  <div className="flex justify-between gap-4">
    <dt>{label}</dt>
    <dd className={`whitespace-nowrap ${tone}`}>{value}</dd>
  </div>
);
