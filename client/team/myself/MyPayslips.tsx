/*
 * Lists a person's payslips, and below them the salary payments recorded for them, and opens a
 * single slip in PayslipView. The payslips come in as a query result from the parent, while the
 * payments are read here. The two are shown independently, so payments can appear while the slips
 * are still loading or have failed. Clicking a row puts its slip into shown, which mounts the
 * view, and closing sets it back to null.
 */
import { useState } from "react";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { payrollCountryFor } from "../payroll/country-rules";
import { PayslipView } from "../payroll/PayslipView";
import { workedDays } from "../payroll/payslip-lines";
import type { PayrollSlip } from "../payroll/records";
import { payoutName } from "../payroll/run";
import { useMyPayments, type useMyPayslips } from "./queries";

type Props = {
  restaurant: Restaurant;
  userId: string;
  /**
   * The whole query result is passed, so that this component can show loading and failure and
   * offer a retry.
   */
  payslips: ReturnType<typeof useMyPayslips>;
};

export function MyPayslips({
  restaurant,
  userId,
  payslips: { data: slips, error, refetch },
}: Props) {
  // The empty default lets the code below count and map before the payments are read; the section
  // stays away as long as the list is empty.
  const { data: payments = [] } = useMyPayments(restaurant.id, userId);
  // Holds the slip itself and not its id, so the view needs no second lookup.
  const [shown, setShown] = useState<PayrollSlip | null>(null);
  // Formats with the restaurant's currency and locale, not the device's, and is handed to
  // aboutSlip, which knows no restaurant.
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  // A payment's date is taken in the restaurant's time zone, so a payment made near midnight keeps
  // the venue's day, though it is written in the device's format. A payment without a method is
  // named as "BANK" would be. The view gets its month from the start of the slip, so "2026-06-01"
  // becomes "2026-06".
  return (
    <section className="grid gap-4">
      <div>
        <h2 className="kv-section-title">My Payslips & Salary Disbursements</h2>
        <p className="text-muted text-sm">
          Official itemized payslips and verified salary payments recorded through the restaurant
          payroll engine.
        </p>
      </div>
      {error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : !slips ? (
        <LoadingRows />
      ) : slips.length === 0 ? (
        <EmptyState icon="💵" title="No payslips issued for your account yet." />
      ) : (
        <ul className="kv-list">
          {slips.map((slip) => (
            <li
              key={slip.id}
              className="kv-list-row flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-3"
            >
              <div className="min-w-0 flex-[1_1_16rem]">
                <p className="flex flex-wrap items-center gap-2">
                  <strong>
                    {slip.period_start} to {slip.period_end}
                  </strong>
                  {slip.payment_status === "paid" ? (
                    <span className="chip tone-success">Paid</span>
                  ) : (
                    <span className="chip tone-warning">Pending payout</span>
                  )}
                </p>
                <p className="text-muted text-sm">{aboutSlip(slip, money)}</p>
              </div>
              <p className="text-end">
                <span className="block text-muted text-sm">Net Pay</span>
                <strong className="text-lg">{money(slip.net_pay)}</strong>
              </p>
              <button type="button" className="btn btn-sm" onClick={() => setShown(slip)}>
                View payslip
              </button>
            </li>
          ))}
        </ul>
      )}
      {payments.length > 0 && (
        <section className="card grid gap-2">
          <h3 className="font-bold">Recorded Salary Payments ({payments.length})</h3>
          <ul className="grid gap-3">
            {payments.map((payment) => (
              <li key={payment.id} className="flex items-start justify-between gap-4">
                <div className="min-w-0">
                  <p>
                    {payment.period_from} → {payment.period_to}{" "}
                    {payment.is_adjustment && <span className="chip">Adjustment</span>}
                  </p>
                  <p className="text-muted text-sm [overflow-wrap:anywhere]">
                    Paid on{" "}
                    {new Date(payment.created_at).toLocaleDateString([], {
                      timeZone: restaurant.timezone,
                    })}{" "}
                    via {payoutName(payment.payment_method || "BANK")}
                    {payment.payment_reference && ` · Ref ${payment.payment_reference}`}
                    {payment.note && ` · ${payment.note}`}
                  </p>
                </div>
                <strong>{money(payment.amount)}</strong>
              </li>
            ))}
          </ul>
        </section>
      )}
      {shown && (
        <PayslipView
          open
          onClose={() => setShown(null)}
          slip={shown}
          restaurant={restaurant}
          country={payrollCountryFor(restaurant)}
          periodMonth={shown.period_start.slice(0, 7)}
        />
      )}
    </section>
  );
}

/**
 * Builds the small line under a slip's period from parts that may be missing. A slip without
 * overtime that was paid via "cash" reads "Position: Cook · Compensated days: 26 · Paid via CASH".
 */
function aboutSlip(slip: PayrollSlip, money: (amount: number) => string): string {
  // A part that does not apply evaluates to false, null or an empty string, and filter(Boolean)
  // drops it before the join, so no separator is left dangling.
  return [
    `Position: ${slip.position_title}`,
    `Compensated days: ${workedDays(slip)}`,
    slip.overtime_pay > 0 && `OT: +${money(slip.overtime_pay)}`,
    slip.paid_via && `Paid via ${slip.paid_via.toUpperCase()}`,
  ]
    .filter(Boolean)
    .join(" · ");
}
