/*
 * Lays out a session report in columns for sales, payments and the cash drawer, with the movements
 * below when there are any. It serves a running day as well as a counted one, since the rows for
 * count, difference and notes appear only when their values exist. Amounts arrive already worked
 * out in the report; nothing is added up here, so a row's sign is only text put before the
 * formatted amount.
 */
import type { ReactNode } from "react";
import { methodLabel } from "../../core/payments/ways";
import { taxLabel } from "../../core/taxes";
import { formatVenueDayTime, formatVenueTime } from "../../core/venue-time";
import { CASH_MOVEMENT_KINDS, describeVariance, type SessionReport } from "./report";

type Props = {
  /**
   * The added fields belong to a day that has been counted. A live report lacks them, so they may
   * be undefined as well as null.
   */
  rep: SessionReport & { counted?: number | null; variance?: number | null; notes?: string | null };
  money: (amount: number) => string;
  tz: string;
  title: string;
};

export function CashSessionReport({ rep, money, tz, title }: Props) {
  // Reports without a tax breakdown count as having an empty one. A single rate is named in the
  // label of the tax row; from two rates on, each also gets a row with the net amount it applies
  // to.
  const { sales, voids, cash, taxes = [] } = rep;
  // Rows keep the order of the keys in the report. An empty object gives "No payments yet".
  const payments = Object.entries(rep.payments);
  // These three lead from the payments to the gross sales. Payments of 1000 with 100 ahead, 50
  // beyond and 200 earlier read as 1000 − 100 − 50 + 200 = 1050. The Gross row below them shows
  // sales.gross itself, not this sum, and appears only if one of the three isn't zero. A negative
  // beyond turns its sign to plus.
  const { ahead, earlier, beyond } = rep.shifted ?? { ahead: 0, earlier: 0, beyond: 0 };
  // The loose comparison catches both null and undefined but lets 0 through, so a drawer that
  // matches exactly still has its variance described.
  const variance = rep.variance == null ? null : describeVariance(rep.variance, money);
  // Optional amounts are wrapped in Boolean because React prints a bare 0: `0 && row` would leave
  // a stray "0" in the column. In the movements, "refund" is tested before CASH_MOVEMENT_KINDS is
  // read, and it is the one kind there whose amount gets a minus sign.
  return (
    <section className="card flex flex-col gap-4 p-4">
      <header className="flex flex-wrap justify-between gap-2">
        <h2 className="kv-section-title">{title}</h2>
        <p className="text-muted text-sm">
          {formatVenueDayTime(rep.from, tz)} → {formatVenueDayTime(rep.to, tz)}
        </p>
      </header>
      <div className="grid gap-x-8 gap-y-4 md:grid-cols-3">
        <Column title="Sales">
          <CashReportRow
            label={`${sales.orders} orders · gross`}
            value={money(sales.gross)}
            isBold
          />
          <CashReportRow label="Net" value={money(sales.net)} />
          <CashReportRow label={taxLabel(taxes.map(({ rate }) => rate))} value={money(sales.tax)} />
          {taxes.length > 1 &&
            taxes.map(({ rate, net, tax }) => (
              <CashReportRow
                key={rate}
                label={`\u00a0 ${rate}% on ${money(net)}`}
                value={money(tax)}
              />
            ))}
          {Boolean(sales.fees) && (
            <CashReportRow label="Delivery fees" value={money(sales.fees ?? 0)} />
          )}
          <CashReportRow label="Discounts" value={money(sales.discounts)} />
          <CashReportRow label={`Voids (${voids.count})`} value={money(voids.amount)} />
          <CashReportRow label="Tips" value={money(sales.tips)} />
          {Boolean(rep.refunds) && (
            <CashReportRow
              label="Refunds, not in the sales above"
              value={money(rep.refunds ?? 0)}
            />
          )}
        </Column>
        <Column title="Paid by">
          {payments.map(([method, { count, amount }]) => (
            <CashReportRow
              key={method}
              label={`${methodLabel(method)} · ${count}`}
              value={money(amount)}
            />
          ))}
          {payments.length === 0 && <p className="text-muted text-sm">No payments yet</p>}
          {Boolean(ahead) && (
            <CashReportRow label="Paid ahead, still open" value={`−${money(ahead)}`} />
          )}
          {Boolean(beyond) && (
            // On the day on which the bank takes it back, the other way round.
            <CashReportRow
              label="Paid beyond the bill"
              value={`${beyond > 0 ? "−" : "+"}${money(Math.abs(beyond))}`}
            />
          )}
          {Boolean(earlier) && (
            <CashReportRow label="Paid on an earlier day" value={`+${money(earlier)}`} />
          )}
          {Boolean(ahead || beyond || earlier) && (
            <div className="border-line border-t pt-1">
              <CashReportRow label="Gross" value={money(sales.gross)} isBold />
            </div>
          )}
        </Column>
        <Column title="Cash drawer">
          <CashReportRow label="Opening float" value={money(rep.opening_float)} />
          <CashReportRow label="Cash sales" value={money(cash.sales)} />
          <CashReportRow label="Cash tips" value={money(cash.tips)} />
          <CashReportRow label="Pay-ins" value={`+${money(cash.pay_in)}`} />
          <CashReportRow label="Pay-outs" value={`−${money(cash.pay_out)}`} />
          <CashReportRow label="Safe drops" value={`−${money(cash.safe_drop)}`} />
          {Boolean(cash.refunds) && (
            <CashReportRow label="Refunds" value={`−${money(cash.refunds ?? 0)}`} />
          )}
          <div className="border-line border-t pt-1">
            <CashReportRow label="Expected" value={money(cash.expected)} isBold />
          </div>
          {rep.counted != null && <CashReportRow label="Counted" value={money(rep.counted)} />}
          {variance && (
            <CashReportRow
              label="Difference"
              value={<span className={variance.ink}>{variance.text}</span>}
              isBold
            />
          )}
          {rep.notes && (
            <p translate="no" className="text-sm">
              📝 {rep.notes}
            </p>
          )}
        </Column>
      </div>
      {rep.movements.length > 0 && (
        <Column title="Movements">
          {rep.movements.map(({ at, kind, amount, reason }) => (
            <CashReportRow
              key={`${at} ${kind}`}
              label={`${formatVenueTime(at, tz)} · ${kind === "refund" ? "Refund" : CASH_MOVEMENT_KINDS[kind].label}${reason ? ` — ${reason}` : ""}`}
              value={kind === "refund" ? `−${money(amount)}` : money(amount)}
            />
          ))}
        </Column>
      )}
    </section>
  );
}

const Column = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className="flex flex-col gap-1">
    <h3 className="font-bold text-sm">{title}</h3>
    {children}
  </div>
);

/**
 * The value is a node and not a string so that the difference can come in its own colour.
 */
type RowProps = { label: string; value: ReactNode; isBold?: boolean };

const CashReportRow = ({ label, value, isBold }: RowProps) => (
  <p className="flex justify-between gap-3 text-sm">
    <span className="text-muted">{label}</span>
    <span className={isBold ? "font-bold" : ""}>{value}</span>
  </p>
);
