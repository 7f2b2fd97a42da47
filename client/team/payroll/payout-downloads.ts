/*
 * Turns the slips of a payroll run into a file for the bank and hands it to the device, with a
 * toast for the outcome. Both downloads stop with an error toast when there are no slips. The
 * contents come from the builders, while joining profiles and naming files happens here.
 */
import { downloadFile } from "../../core/device/download-file";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { buildBankPayoutCsv, buildWpsSif, missingInWpsFile } from "./payout-files";
import type { PayrollProfile, PayrollRun, PayrollSlip } from "./records";

const inFileName = (name: string) => name.replace(/\s+/g, "_");

export function downloadWpsFile(
  restaurant: Restaurant,
  run: PayrollRun,
  slips: readonly PayrollSlip[] | undefined,
  profiles: ReadonlyMap<string, PayrollProfile>,
) {
  if (!slips?.length) return showToast("No payslips available to generate WPS SIF", "err");
  const payees = slips.map((slip) => ({
    ...slip,
    staff_payroll_profiles: profiles.get(slip.user_id) ?? null,
  }));
  // A run without a month takes that of its first day: 2026-06-01 gives 2026-06.
  const month = run.period_month || run.period_start.slice(0, 7);
  const name = `WPS_${inFileName(restaurant.name)}_${month}.SIF`;
  downloadFile(name, buildWpsSif(restaurant, month, payees), "text/plain;charset=utf-8");
  // Checked after the download, so the user gets the file even with gaps and the toast names what
  // to fill in.
  const missing = missingInWpsFile(restaurant, payees);
  if (missing.length === 0) return showToast("UAE WPS SIF file downloaded");
  showToast(
    `UAE WPS SIF file downloaded. Fill in before you send it: ${missing.join(", ")}`,
    "err",
  );
}

export function downloadBankSheet(
  restaurant: Restaurant,
  run: PayrollRun,
  slips: readonly PayrollSlip[] | undefined,
) {
  if (!slips?.length)
    return showToast("No payslips available to generate bank payout sheet", "err");
  const period = `${run.period_start}_to_${run.period_end}`;
  const name = `Bank_Payout_${inFileName(restaurant.name)}_${period}.csv`;
  downloadFile(name, buildBankPayoutCsv(restaurant, period, slips), "text/csv;charset=utf-8");
  showToast("Universal Bank Payout CSV downloaded");
}
