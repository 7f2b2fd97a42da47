/*
 * Shows one payroll run: its totals, its status with the actions allowed, the payslips and the
 * latest audit events. Loading and failure of the runs are settled first; after that the slips may
 * still be loading while the run's own figures already show. Clicks on a slip or on the status
 * card set one shared state, which decides which dialog is open. Changes are followed by the
 * caller's refresh, and the new data comes back through the props. Who may change, approve or pay
 * is worked out from the user's rights and from whether the run has a payslip for that user.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import type { Restaurant } from "../../core/session/app-context";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { StatRow } from "../../core/ui/StatRow";
import { StatTile } from "../../core/ui/StatTile";
import type { ViewMode } from "../../core/ui/view-mode";
import { AuditEventList } from "./AuditTab";
import type { PayrollCountry } from "./country-rules";
import { OutdatedPayslips } from "./OutdatedPayslips";
import { PaymentDialog } from "./PaymentDialog";
import { PayslipView } from "./PayslipView";
import { payrollErrorMessage } from "./payment-check";
import { applyBreakageDeductions, approvePayrollRun, type PayBasics } from "./queries";
import { type SlipFilter, SlipFilterButtons } from "./RunFilters";
import { type AuditEvent, type PayrollRun, type PayrollSlip, runTitle } from "./records";
import { SlipAdjustmentDialog } from "./SlipAdjustmentDialog";
import { SlipCard, SlipRow } from "./SlipItem";

/**
 * The part of a query's result that is needed here. Neither data nor error means still loading.
 */
type Read<Data> = { data?: Data; error: unknown; refetch: () => unknown };
type Money = (amount: number) => string;

/**
 * The run is passed beside the list it comes from, so the choice of run, like the slip filter,
 * lives with the caller and not in this tab.
 */
type Props = {
  restaurant: Restaurant;
  basics: PayBasics;
  country: PayrollCountry;
  money: Money;
  viewMode: ViewMode;
  refresh: () => unknown;
  runs: Read<PayrollRun[]>;
  run: PayrollRun | undefined;
  slips: Read<PayrollSlip[]>;
  /** Of this run, the newest first. */
  events: readonly AuditEvent[];
  /** Shows only this person's payslips. */
  userId: string | null;
  slipFilter: SlipFilter;
  onFilter: (filter: SlipFilter) => void;
  onStartRun: () => void;
  onShowAudit: () => void;
};

/**
 * A single value, so two dialogs can't be open together. Paying without a slip means the whole
 * run, and isAdjustment marks a payment on a slip that was already paid.
 */
type Opened =
  | { what: "adjust" | "view"; slip: PayrollSlip }
  | { what: "pay"; slip?: PayrollSlip; isAdjustment: boolean };

export function RunTab(props: Props) {
  const { restaurant, basics, country, money, runs, run, slips, refresh } = props;
  const { can, profile } = useApp();
  const [opened, setOpened] = useState<Opened>();
  // The hooks have to stay above the returns below: React needs them called in the same order at
  // every render, also while loading or after an error.
  const rows = useRowExpansion();

  // The order matters. An error comes before the loading check, because a failed first read has no
  // data either and would otherwise look like endless loading. A missing run means "no runs" only
  // once the runs have arrived.
  if (runs.error) return <ErrorState error={runs.error} onRetry={runs.refetch} />;
  if (!runs.data) return <LoadingRows />;
  if (!run) return <NoRuns onStart={can("team") ? props.onStartRun : undefined} />;
  if (slips.error) return <ErrorState error={slips.error} onRetry={slips.refetch} />;

  // While the slips load this is an empty list, so the page can already show the run's totals.
  // Places where empty and loading must differ ask for slips.data instead.
  const all = slips.data ?? [];
  // Taken from all slips of the run and not from the filtered ones, so the unpaid count and the
  // sum to be paid don't change with the person or status chosen.
  const unpaid = all.filter(({ payment_status }) => payment_status !== "paid");
  // Both conditions must hold. For the status, two booleans are compared: with the filter "unpaid"
  // the right side is false, so slips whose status isn't "paid" match, whatever else it says.
  const shown = all.filter(
    (slip) =>
      (!props.userId || slip.user_id === props.userId) &&
      (props.slipFilter === "all" ||
        (slip.payment_status === "paid") === (props.slipFilter === "paid")),
  );
  const close = () => setOpened(undefined);
  // True for a user without the "settings" right who has a payslip in this run. It looks at all
  // slips, so filtering to another person doesn't change it.
  const isOwn = !can("settings") && all.some(({ user_id }) => user_id === profile?.id);

  // Everything a row and a card have in common. The name stored with the slip comes first, then
  // the one in the current staff list, then a general word. Changing needs the "team" right;
  // paying also needs the run not to be one's own.
  const itemProps = (slip: PayrollSlip) => ({
    slip,
    money,
    name:
      slip.slip_meta.employee_name ||
      basics.people.find(({ user_id }) => user_id === slip.user_id)?.full_name ||
      "Staff Member",
    mayChange: can("team"),
    mayPay: can("team") && !isOwn,
    // The slip is stored as it was at the click. A refresh while the dialog is open brings new
    // slips to the list but doesn't replace this one.
    onAdjust: () => setOpened({ what: "adjust", slip }),
    onView: () => setOpened({ what: "view", slip }),
    // The same button serves both cases: for a slip already paid the dialog is opened for an
    // adjustment, otherwise for a first payment.
    onPay: () => setOpened({ what: "pay", slip, isAdjustment: slip.payment_status === "paid" }),
  });

  // The tiles use the run's stored totals; only the unpaid hint is summed from slips, and it stays
  // away until they have loaded, so that an empty list isn't taken for "All slips disbursed". The
  // employer's cost is gross plus contributions: 10000 and 1200 give 11200. Events come newest
  // first, so the four shown are the latest. A run without period_month uses the start of its
  // period instead: "2026-06-01" gives "2026-06".
  return (
    <>
      <StatRow label="Payroll" className="sm:grid-cols-2 lg:grid-cols-4">
        <StatTile
          label={run.run_type === "adhoc" ? "Total Gross · Ad-Hoc" : "Total Gross"}
          value={money(run.total_gross)}
          hint={`${run.employee_count} staff in run`}
        />
        <StatTile
          label="Deductions"
          value={`-${money(run.total_employee_deductions)}`}
          hint="Statutory & breakages"
        />
        <StatTile
          label="Net Take-Home"
          value={money(run.total_net_pay)}
          hint={
            slips.data &&
            (unpaid.length === 0
              ? "All slips disbursed"
              : `${unpaid.length} unpaid (${money(netOf(unpaid))})`)
          }
        />
        <StatTile
          label="Employer CTC"
          value={money(run.total_gross + run.total_employer_contributions)}
          hint={`+${money(run.total_employer_contributions)} statutory`}
        />
      </StatRow>
      <RunStatusCard
        run={run}
        hasUnpaid={unpaid.length > 0}
        isOwn={isOwn}
        money={money}
        refresh={refresh}
        onPay={() => setOpened({ what: "pay", isAdjustment: false })}
      />
      <OutdatedPayslips {...{ run, restaurant, basics, refresh }} mayChange={can("team")} />

      <section className="grid gap-3">
        <div className="flex flex-wrap items-center justify-between gap-3">
          <h2 className="kv-section-title">
            {slips.data
              ? `Employee Payslips & Timesheets (${shown.length})`
              : "Employee Payslips & Timesheets"}{" "}
            <span className="font-normal text-base text-muted">
              {run.period_start} → {run.period_end}
            </span>
          </h2>
          <div className="max-sm:hidden">
            <SlipFilterButtons filter={props.slipFilter} onFilter={props.onFilter} />
          </div>
        </div>
        {!slips.data && <LoadingRows />}
        {slips.data && shown.length === 0 && (
          <EmptyState icon="🧾" title="No payslips here" hint="Choose another filter or run." />
        )}
        {props.viewMode === "list" ? (
          <div className="kv-list">
            {shown.map((slip) => (
              <SlipRow
                key={slip.id}
                {...itemProps(slip)}
                open={rows.isExpanded(slip.id)}
                onToggle={() => rows.toggleRow(slip.id)}
              />
            ))}
          </div>
        ) : (
          <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
            {shown.map((slip) => (
              <SlipCard key={slip.id} {...itemProps(slip)} />
            ))}
          </div>
        )}
      </section>

      {props.events.length > 0 && (
        <section className="grid gap-3">
          <div className="flex flex-wrap items-center justify-between gap-3">
            <h2 className="kv-section-title">Run Audit Trail ({props.events.length})</h2>
            <button type="button" className="btn btn-sm btn-ghost" onClick={props.onShowAudit}>
              View full payroll audit →
            </button>
          </div>
          <AuditEventList events={props.events.slice(0, 4)} money={money} />
        </section>
      )}

      {opened?.what === "pay" && (
        <PaymentDialog
          run={run}
          slip={opened.slip}
          isAdjustment={opened.isAdjustment}
          unpaid={{ count: unpaid.length, total: netOf(unpaid) }}
          restaurant={restaurant}
          money={money}
          onClose={close}
          refresh={refresh}
        />
      )}
      {opened?.what === "adjust" && (
        <SlipAdjustmentDialog
          open
          onClose={close}
          slip={opened.slip}
          restaurant={restaurant}
          isLocked={opened.slip.payment_status === "paid" || run.status === "paid" || !can("team")}
          onSaved={refresh}
        />
      )}
      {opened?.what === "view" && (
        <PayslipView
          open
          onClose={close}
          slip={opened.slip}
          restaurant={restaurant}
          country={country}
          periodMonth={run.period_month || run.period_start.slice(0, 7)}
        />
      )}
    </>
  );
}

/**
 * Gives 0 for an empty list, so it can be called before the slips have loaded or when all are
 * paid.
 */
const netOf = (slips: readonly PayrollSlip[]) =>
  slips.reduce((sum, { net_pay }) => sum + net_pay, 0);

/**
 * Without onStart there is no button, which is how someone without the "team" right sees the empty
 * page.
 */
function NoRuns({ onStart }: { onStart?: () => void }) {
  return (
    <EmptyState
      icon="💰"
      title="No Payroll Runs Yet"
      hint="Create a regular or ad-hoc payroll run. Timesheets, overtime, statutory compliance, and breakage deductions are computed automatically."
      action={
        onStart && (
          <button type="button" className="btn btn-primary" onClick={onStart}>
            Create payroll run
          </button>
        )
      }
    />
  );
}

type StatusProps = {
  run: PayrollRun;
  hasUnpaid: boolean;
  /** It pays who looks at it, and he may not change his own pay. */
  isOwn: boolean;
  money: Money;
  refresh: () => unknown;
  onPay: () => void;
};

/**
 * Holds only statuses with a chip of their own. RunStatusCard falls back to "Draft" for any other,
 * so a new status shows as a draft until it is added here.
 */
const STATUS_CHIPS: Readonly<
  Partial<Record<Row<"payroll_runs">["status"], { label: string; tone: string }>>
> = {
  paid: { label: "Paid", tone: "tone-success" },
  approved: { label: "Approved", tone: "tone-active" },
};

/**
 * Offers the actions that fit the run's status. Syncing breakages stays possible for a draft or
 * approved run, even one's own; approving needs a draft, and paying needs unpaid slips. The last
 * two are hidden, with an explanation, if the run pays the user.
 */
function RunStatusCard({ run, hasUnpaid, isOwn, money, refresh, onPay }: StatusProps) {
  const { can } = useApp();
  // Names the running action, but any value disables all three buttons, so approving, syncing and
  // paying can't be started over one another from this card.
  const [busy, setBusy] = useState<"approve" | "breakages">();
  const chip = STATUS_CHIPS[run.status] ?? { label: "Draft", tone: "tone-warning" };
  const isOpen = run.status === "draft" || run.status === "approved";

  // A failed approval arrives as an error in the answer and leads to a toast without a refresh,
  // since the list still stands.
  async function approve() {
    setBusy("approve");
    const { error } = await approvePayrollRun(run.id);
    if (error) showToast(payrollErrorMessage(error), "err");
    else {
      showToast("Payroll run approved and logged in audit trail");
      // If refresh returns a promise, the buttons stay disabled until it settles, so "Approve"
      // can't be clicked again on a card that still shows the draft.
      await refresh();
    }
    setBusy(undefined);
  }

  // Has three outcomes: an error, some deductions applied, or none to apply. Only the second one
  // refreshes, as only then have the payslips been reported as changed.
  async function syncBreakages() {
    setBusy("breakages");
    const { answer, error } = await applyBreakageDeductions(run.id);
    if (error) showToast(`Failed to apply breakage deductions: ${error.message}`, "err");
    else if (answer?.applied_count) {
      // An applied_count of 0 or a missing one doesn't get here. A missing total is shown as zero
      // money.
      const total = money(answer.applied_total ?? 0);
      showToast(`Applied ${answer.applied_count} breakage deduction(s) totalling ${total}`);
      await refresh();
    } else {
      // Nothing to apply isn't an error, so the toast has no "err" tone. The answer's own message
      // is preferred when there is one.
      showToast(answer?.message ?? "No pending breakage deductions to apply for this run");
    }
    setBusy(undefined);
  }

  return (
    <section className="card flex flex-wrap items-center gap-3" aria-label="Run Status">
      <div className="min-w-0 flex-1 basis-52">
        <p className="flex flex-wrap items-center gap-2 font-bold">
          Run Status <span className={`chip ${chip.tone}`}>{chip.label}</span>
        </p>
        <p className="truncate text-muted text-sm">{runTitle(run)}</p>
      </div>
      {can("team") && isOpen && (
        <>
          <button type="button" className="btn" disabled={Boolean(busy)} onClick={syncBreakages}>
            Sync breakages
          </button>
          {run.status === "draft" && !isOwn && (
            <button type="button" className="btn" disabled={Boolean(busy)} onClick={approve}>
              {busy === "approve" ? "Approving…" : "Approve pay run"}
            </button>
          )}
          {hasUnpaid && !isOwn && (
            <button
              type="button"
              className="btn btn-success"
              disabled={Boolean(busy)}
              onClick={onPay}
            >
              Record payment
            </button>
          )}
        </>
      )}
      {can("team") && isOpen && isOwn && (
        <p className="tone-info basis-full rounded-xl px-3 py-2 text-sm">
          Who gets a payslip of this run can't approve or pay it: ask a colleague who isn't in it,
          or an owner
        </p>
      )}
      {run.status === "paid" && (
        <button
          type="button"
          className="btn"
          disabled
          title="Run is already paid. Use Adjust payout on an individual slip to record any post-payment adjustment."
        >
          Paid & locked
        </button>
      )}
    </section>
  );
}
