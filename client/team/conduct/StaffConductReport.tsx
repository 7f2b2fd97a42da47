/*
 * Puts together the conduct report for a whole restaurant: filters at the top, then totals, trend,
 * category shares, a table per employee and a chronological feed. The period and employee filters
 * go into two queries, one for breakages and one for disciplinary actions, and the sections all
 * work from those two results. The incident category filter acts later and narrows only the feed.
 * Inspecting an employee opens the staff editor, and finishing there can lead on to a dialog with
 * login details. The same two results feed the CSV export.
 */
import { useQuery } from "@tanstack/react-query";
import { useCallback, useState } from "react";
import { downloadFile } from "../../core/device/download-file";
import { SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { type Restaurant, useIsOneself } from "../../core/session/app-context";
import { staffRoleLabel } from "../../core/session/roles";
import { showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { StatTile } from "../../core/ui/StatTile";
import { StaffEditorDialog } from "../staff/editor/StaffEditorDialog";
import type { StaffLoginDetails } from "../staff/first-login";
import { type StaffMember, useRefreshTeam, useStaff } from "../staff/queries";
import { StaffLoginDetailsCard } from "../staff/StaffLoginDetailsCard";
import { breakageTotals } from "./breakages";
import { CategoryShares } from "./CategoryShares";
import { ConductFeed } from "./ConductFeed";
import { ConductMatrix } from "./ConductMatrix";
import { ConductTrend } from "./ConductTrend";
import { isOpenAction, isSevereAction } from "./disciplinary";
import { fetchDisciplinaryActions, fetchStaffBreakages } from "./queries";
import {
  conductMatrix,
  exportConductCsv,
  periodStart,
  REPORT_PERIODS,
  type ReportPeriod,
} from "./report";

type Props = { restaurant: Restaurant; isAdmin: boolean };

export function StaffConductReport({ restaurant, isAdmin }: Props) {
  const isOneself = useIsOneself();
  // Read once, so the date stays fixed while the report is open. It is part of both query keys
  // through the date range, and a value that changed at midnight would set off new fetches. This
  // is the UTC day.
  const [today] = useState(() => new Date().toISOString().slice(0, 10));
  const [period, setPeriod] = useState<ReportPeriod>("3m");
  // Starts out as the three month range, so switching to custom shows filled-in dates. Edits to it
  // are kept when the user goes to a preset and back.
  const [custom, setCustom] = useState({ from: periodStart("3m", today), to: today });
  const [employee, setEmployee] = useState("all");
  // Doesn't touch the queries, so changing it causes no fetch. Totals, trend, shares, matrix and
  // export still cover both kinds.
  const [kind, setKind] = useState<"all" | "breakages" | "disciplinary">("all");
  // Doubles as the open flag of the staff editor: undefined means closed. The login state below
  // works the same way for its dialog.
  const [inspected, setInspected] = useState<StaffMember>();
  const [login, setLogin] = useState<StaffLoginDetails>();
  const refresh = useRefreshTeam();

  // Presets derive their range on each render from the fixed today value, so only the custom range
  // needs state of its own.
  const { from, to } =
    period === "custom" ? custom : { from: periodStart(period, today), to: today };
  // The select uses the word "all", while the fetch functions take null for no employee
  // restriction.
  const filter = { userId: employee === "all" ? null : employee, from, to };
  const staff = useStaff(restaurant.id);
  // Every value the fetch depends on is in the key. A new filter must be added to both, or
  // TanStack Query would serve a cached result that belongs to other settings.
  const breakageQuery = useQuery({
    queryKey: ["staff_breakages", restaurant.id, "report", employee, from, to],
    queryFn: () => fetchStaffBreakages(restaurant.id, filter),
  });
  const actionQuery = useQuery({
    queryKey: ["staff_disciplinary_actions", restaurant.id, "report", employee, from, to],
    queryFn: () => fetchDisciplinaryActions(restaurant.id, filter),
  });
  const { currency, locale } = restaurant;
  // Memoized because ConductFeed lists this function as a dependency of its row renderer; a new
  // function on each render would defeat that.
  const money = useCallback(
    (amount: number) => formatMoney(amount, currency, locale),
    [currency, locale],
  );

  // Invited people are left out of the employee select, its count and the matrix. The empty
  // fallback lets the filters render while the staff list is still loading.
  const members = (staff.data ?? []).filter(({ invited }) => !invited);
  const breakages = breakageQuery.data;
  const actions = actionQuery.data;
  // Picks the first failure in this order, so one error is shown at a time, and its retry button
  // refetches only that query.
  const failed = [breakageQuery, actionQuery, staff].find(({ error }) => error);
  const nameOf = (member: StaffMember) => member.full_name || member.username || "Staff";

  // Exports both kinds for the chosen period and employee, whatever the incident category filter
  // says. The button is disabled until both results exist, so the empty fallbacks mainly satisfy
  // the types.
  function download() {
    const text = exportConductCsv(
      restaurant.name,
      restaurant.currency,
      breakages ?? [],
      actions ?? [],
    );
    // Each run of whitespace becomes one underscore. "Sea View" from 2024-01-01 to 2024-03-31
    // gives "Staff_Conduct_Breakages_Sea_View_2024-01-01_to_2024-03-31.csv".
    const name = restaurant.name.replace(/\s+/g, "_");
    downloadFile(
      `Staff_Conduct_Breakages_${name}_${from}_to_${to}.csv`,
      text,
      "text/csv;charset=utf-8",
    );
    showToast("✓ Staff Audit Report downloaded");
  }

  // The sections need all three results but don't check for an error. TanStack Query keeps earlier
  // data when a refetch fails, so the error box can appear above a report that is still readable.
  // Clearing a custom date input is ignored, which keeps an empty string out of the range. Members
  // are narrowed to the chosen employee before conductMatrix runs, so the table doesn't list the
  // rest of the team with zeros.
  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0 flex-[1_1_18rem]">
          <h2 className="kv-section-title">📊 Staff Conduct, Losses & Disciplinary Reports</h2>
          <p className="text-muted text-sm">
            Cross-employee historical analytics, breakage deductions, performance improvement plans
            & audit trails.
          </p>
        </div>
        <button type="button" className="btn" disabled={!breakages || !actions} onClick={download}>
          ⬇ Export Audit Report (.csv)
        </button>
      </header>
      <section
        aria-label="Filters"
        className="card grid gap-4 sm:grid-cols-2 xl:grid-cols-[auto_1fr_1fr_auto]"
      >
        <div className="label">
          Period Preset
          <SegmentedButtons
            label="Period Preset"
            options={REPORT_PERIODS}
            value={period}
            onChange={setPeriod}
          />
        </div>
        <SelectField
          label="Employee Filter"
          value={employee}
          onChange={(event) => setEmployee(event.target.value)}
        >
          <option value="all">All Staff Members ({members.length})</option>
          {members.map((member) => (
            <option key={member.user_id} value={member.user_id}>
              {nameOf(member)} ({staffRoleLabel(member.role ?? "staff")})
            </option>
          ))}
        </SelectField>
        <SelectField
          label="Incident Category"
          value={kind}
          onChange={(event) => setKind(event.target.value)}
        >
          <option value="all">All Incidents & Actions</option>
          <option value="breakages">Breakages & Losses Only</option>
          <option value="disciplinary">Disciplinary & PIPs Only</option>
        </SelectField>
        <div className="label">
          Active Date Window
          {period === "custom" ? (
            <div className="flex items-center gap-2">
              <input
                className="input min-w-0"
                type="date"
                aria-label="Custom start date"
                value={custom.from}
                onChange={({ target }) =>
                  target.value && setCustom({ ...custom, from: target.value })
                }
              />
              –
              <input
                className="input min-w-0"
                type="date"
                aria-label="Custom end date"
                value={custom.to}
                onChange={({ target }) =>
                  target.value && setCustom({ ...custom, to: target.value })
                }
              />
            </div>
          ) : (
            <span className="py-2 font-normal">
              {from} to {to}
            </span>
          )}
        </div>
      </section>

      {failed && <ErrorState error={failed.error} onRetry={failed.refetch} />}
      {!failed && !(breakages && actions && staff.data) && <LoadingRows className="h-28" />}
      {breakages && actions && staff.data && (
        <>
          <Totals {...{ breakages, actions, money }} />
          <ConductTrend
            {...{ from, to, breakages, actions, money }}
            locale={restaurant.locale}
            currency={restaurant.currency}
          />
          <CategoryShares {...{ breakages, actions, money }} />
          <ConductMatrix
            rows={conductMatrix(
              members.filter(({ user_id }) => employee === "all" || user_id === employee),
              breakages,
              actions,
            )}
            money={money}
            onInspect={setInspected}
          />
          <ConductFeed
            breakages={kind === "disciplinary" ? [] : breakages}
            actions={kind === "breakages" ? [] : actions}
            money={money}
          />
        </>
      )}
      <StaffEditorDialog
        open={inspected !== undefined}
        staffMember={inspected}
        restaurant={restaurant}
        isAdmin={isAdmin}
        isSelf={isOneself(inspected?.user_id)}
        onClose={() => setInspected(undefined)}
        onDone={(details) => {
          // Closes the editor before the login dialog can open, so the two don't overlap. If
          // details is undefined, the login dialog stays closed and only the team refresh follows.
          setInspected(undefined);
          setLogin(details);
          refresh();
        }}
      />
      <Modal
        open={login !== undefined}
        onClose={() => setLogin(undefined)}
        title="Share the login details"
      >
        {login && <StaffLoginDetailsCard login={login} onClose={() => setLogin(undefined)} />}
      </Modal>
    </div>
  );
}

/**
 * Borrows the parameter types of the functions that work on these arrays, so the props follow any
 * change to them.
 */
type TotalsProps = {
  breakages: Parameters<typeof breakageTotals>[0];
  actions: Parameters<typeof conductMatrix>[2];
  money: (amount: number) => string;
};

/**
 * The money tiles come from breakageTotals, while the disciplinary tiles count the actions
 * directly. Open and severe are separate tests on the same list, so one action may be counted in
 * both. Empty arrays simply give a count of 0 for actions.
 */
function Totals({ breakages, actions, money }: TotalsProps) {
  const totals = breakageTotals(breakages);
  return (
    <div className="grid grid-cols-2 gap-3 lg:grid-cols-5">
      <StatTile
        label="Total Breakages"
        value={totals.count}
        hint={`Total Loss: ${money(totals.loss)}`}
      />
      <StatTile label="Charged to Staff" value={money(totals.charged)} hint="Assigned liability" />
      <StatTile
        label="Pending Payroll Deductions"
        value={money(totals.pending)}
        hint="To deduct in next payroll"
      />
      <StatTile
        label="Disciplinary Actions"
        value={actions.length}
        hint={`${actions.filter(isOpenAction).length} active / open`}
      />
      <StatTile
        label="Critical Infractions"
        value={actions.filter(isSevereAction).length}
        hint="High severity misconduct"
      />
    </div>
  );
}
