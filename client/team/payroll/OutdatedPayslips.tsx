/*
 * Warns about payslips in a run that no longer match what they were made from, gives the reasons,
 * and offers to make them anew. The renewal reads pay data and overlaps afresh, passes them on
 * with the affected people, and then has the caller refresh.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { describeRpcError, showToast } from "../../core/toast";
import type { PayrollCountry } from "./country-rules";
import { fetchOverlaps, type PayBasics, readPay, useOutdatedPayslips } from "./queries";
import type { PayrollRun } from "./records";
import { renewPayslips } from "./run";

type Props = {
  run: PayrollRun;
  restaurant: Restaurant;
  basics: PayBasics;
  mayChange: boolean;
  refresh: () => unknown;
};

/** Whose payslips don't fit any more: the run can't be paid before they are made anew. */
export function OutdatedPayslips({ run, restaurant, basics, mayChange, refresh }: Props) {
  const { data: outdated = [] } = useOutdatedPayslips(run);
  const [isBusy, setIsBusy] = useState(false);
  // Also the case while the list is loading, so the warning doesn't flash up before there is an
  // answer.
  if (outdated.length === 0) return null;

  async function renew() {
    setIsBusy(true);
    const period = {
      ...{ restaurantId: restaurant.id, isAdHoc: run.run_type === "adhoc" },
      ...{ start: run.period_start, end: run.period_end },
    };
    try {
      // Neither read depends on the other, so they run side by side; if one fails, nothing is
      // renewed.
      const [pay, overlaps] = await Promise.all([
        readPay(restaurant.id),
        fetchOverlaps(restaurant.id, period.start, period.end),
      ]);
      // The name from the current staff list wins over the one on the payslip. Somebody no longer
      // on that list is still renewed, under the payslip's name and without a phone number.
      const payees = outdated.map(({ user_id, full_name }) => {
        const member = basics.people.find((one) => one.user_id === user_id);
        return { user_id, full_name: member?.full_name ?? full_name, phone: member?.phone ?? null };
      });
      const country = run.country as PayrollCountry;
      await renewPayslips(run.id, period, payees, { ...pay, overlaps, country, venue: restaurant });
      showToast(`${payees.length} payslip(s) made anew`);
    } catch (error) {
      showToast(`Failed to save: ${describeRpcError(error)}`, "err");
    }
    // Runs after a failure too. The button stays disabled until the refresh is done, so the same
    // list can't be sent twice in the meantime.
    await refresh();
    setIsBusy(false);
  }

  return (
    <section role="status" className="tone-warning grid gap-2 rounded-xl p-4">
      <strong>Something has changed since these payslips were made:</strong>
      <ul className="grid gap-1">
        {outdated.map(({ slip_id, full_name, reason }) => (
          <li key={slip_id}>
            <b translate="no">{full_name}</b>
            {reason?.split("\n").map((line) => (
              <span key={line} className="block text-sm">
                {line}
              </span>
            ))}
          </li>
        ))}
      </ul>
      {mayChange && (
        <button
          type="button"
          className="btn btn-primary justify-self-start"
          disabled={isBusy}
          onClick={renew}
        >
          {isBusy ? "Making them anew…" : "Make these payslips anew"}
        </button>
      )}
    </section>
  );
}
