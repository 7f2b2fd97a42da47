/*
 * Holds the chosen view and period, turns the period into dates and instants, and loads the hours
 * and, for those allowed, the payroll data of that range. Hours rows are joined with payslips,
 * runs and payments into one list of people, which feeds the hours list, the CSV download and the
 * names in the clock-in log. Instants select the hours and clock-ins, while plain dates select
 * payslips and payments. Changing the period changes the query keys, which is what loads new data.
 */
import { useState } from "react";
import { Link } from "react-router";
import { csvRow, sheetText } from "../../core/csv";
import { downloadFile } from "../../core/device/download-file";
import { formatMoney } from "../../core/money";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { ErrorState } from "../../core/ui/ErrorState";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { venueBusinessDate } from "../../core/venue-time";
import { payrollHubLink } from "../payroll/hub-link";
import { payrollStatusForUser } from "../payroll/payroll-status";
import { usePayrollRuns } from "../payroll/queries";
import { ClockInLog } from "./ClockInLog";
import { HoursList, type PersonHours } from "./HoursList";
import { HOURS_PERIODS, type HoursPeriod, hoursPeriod } from "./hours-period";
import { usePayrollOfDays, useTeamHours } from "./queries";

const VIEWS = [
  { value: "payroll", label: "Hours & Payroll Status" },
  { value: "audit_gps", label: "GPS & Shift Audit Logs" },
] as const;
/**
 * Derived from VIEWS, so the buttons and the state cannot drift apart.
 */
type View = (typeof VIEWS)[number]["value"];

/** What everybody worked in a period, and how far their pay for it has come. */
export function HoursAndPayrollTab() {
  const restaurant = useRestaurant();
  const { can } = useApp();
  const [view, setView] = useState<View>("payroll");
  const [period, setPeriod] = useState<HoursPeriod>("this_month");
  // Concerns only the period dialog of narrow screens.
  const [isChoosing, setIsChoosing] = useState(false);

  const { id, timezone, business_day_start, currency, locale } = restaurant;
  // The period is counted from the venue's business date, not from the date on the viewer's
  // device. The object is new on each render, but the queries here key on its strings, so an
  // unchanged period does not load again.
  const range = hoursPeriod(period, venueBusinessDate(timezone, business_day_start), timezone);
  const { from, to } = range;
  // Decides three things: whether payslips and payments are requested, whether loading waits for
  // payroll, and whether links into the payroll hub appear.
  const seesPayroll = can("payroll");
  const hours = useTeamHours(id, range);
  const runs = usePayrollRuns(id, seesPayroll);
  // Without the permission this query is disabled and, having no data, would stay pending for
  // good. That is why isLoading looks at the payroll queries only when seesPayroll is true.
  const payroll = usePayrollOfDays(id, range, seesPayroll);

  // Until the payslips are read, nobody can say who has none.
  const isLoading = hours.isPending || (seesPayroll && (runs.isPending || payroll.isPending));

  // Empty until everything needed has arrived, so no status is worked out from half the data. The
  // CSV button stays disabled for as long as the list is empty.
  const people: PersonHours[] = ((!isLoading && hours.data) || []).map((row) => {
    const status = payrollStatusForUser(
      row.user_id,
      from,
      to,
      runs.data ?? [],
      payroll.data?.slips ?? [],
      payroll.data?.payments,
    );
    const { runId } = status;
    const person = { tab: "runs", userId: row.user_id };
    // Someone already in a run is linked to that run; for anyone else the link asks for a new run
    // with this period's dates filled in.
    const link = runId
      ? payrollHubLink({ ...person, runId })
      : payrollHubLink({ ...person, newRun: true, from, to });
    // An undefined link is what makes the list leave out the action button.
    return { ...row, status, link: seesPayroll ? link : undefined };
  });

  function downloadCsv() {
    // Values are matched to the header by position, so a new column has to be added to both in the
    // same place. Hours and pay go in as plain numbers without currency formatting, and the status
    // as its raw word, such as "draft".
    const rows = people.map((person) => [
      sheetText(person.full_name),
      person.role,
      person.hours,
      person.estimated_pay,
      person.status.status,
    ]);
    const header = ["Name", "Role", "Hours", "Estimated Pay", "Payroll Run Status"];
    // Spreadsheets take a file for UTF-8 only if it says so at its start.
    const table = [header, ...rows].map(csvRow).join("\n");
    // The dates tell downloads apart: March 2025 gives hours_2025-03-01_2025-03-31.csv.
    downloadFile(`hours_${from}_${to}.csv`, `\uFEFF${table}`, "text/csv");
  }

  // Used twice, in the toolbar on wide screens and in the dialog on narrow ones. Both set the same
  // state at once, so the dialog's "Apply period" button only closes it.
  const periodButtons = (
    <SegmentedButtons label="Period" options={HOURS_PERIODS} value={period} onChange={setPeriod} />
  );
  // An error from the hours query takes the place of either view, the clock-in log included, as
  // the log gets its names from the same people.
  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-center gap-3">
        <SegmentedButtons label="View" options={VIEWS} value={view} onChange={setView} />
        <div className="max-md:hidden">{periodButtons}</div>
        <button type="button" className="btn btn-sm md:hidden" onClick={() => setIsChoosing(true)}>
          Period
        </button>
        <span className="text-muted max-sm:text-sm">
          {from} → {to}
        </span>
        {view === "payroll" && (
          <button
            type="button"
            className="btn btn-sm ms-auto"
            disabled={people.length === 0}
            onClick={downloadCsv}
          >
            CSV
          </button>
        )}
      </div>
      <section className="card flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-64">
          <h2 className="font-bold">Single Payroll Engine & Audit Trail</h2>
          <p className="text-muted text-sm max-md:hidden">
            All salary approvals, statutory deductions, breakage recoveries, expenses, and payouts
            are recorded once in Payroll Hub so Hours & Pay and payslips stay 100% synchronized.
          </p>
        </div>
        {seesPayroll && (
          <Link className="btn btn-sm" to={payrollHubLink({ tab: "runs", from, to })}>
            Payroll Hub →
          </Link>
        )}
      </section>
      {hours.error ? (
        <ErrorState error={hours.error} onRetry={hours.refetch} />
      ) : view === "payroll" ? (
        <HoursList
          people={people}
          isLoading={isLoading}
          money={(amount) => formatMoney(amount, currency, locale)}
        />
      ) : (
        <ClockInLog
          restaurantId={id}
          zone={timezone}
          range={range}
          nameOf={(userId) => people.find(({ user_id }) => user_id === userId)?.full_name}
        />
      )}
      <Modal
        open={isChoosing}
        onClose={() => setIsChoosing(false)}
        title="Select Hours & Pay Period"
        footer={
          <button
            type="button"
            className="btn btn-primary w-full"
            onClick={() => setIsChoosing(false)}
          >
            Apply period
          </button>
        }
      >
        <div className="py-2">{periodButtons}</div>
      </Modal>
    </div>
  );
}
