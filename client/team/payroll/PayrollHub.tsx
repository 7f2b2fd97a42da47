/*
 * Draws the payroll page: it loads the pay basics first, then shows one of five tabs for one
 * payroll run. The query string holds the tab, the run, the person and whether the dialog for a
 * new run is open, so changing any of these means changing the address. The payroll country comes
 * from the restaurant unless it has just been chosen here. After a run is made, the page waits for
 * the reloaded list to contain it instead of falling back to another run.
 */
import { type ReactNode, useState } from "react";
import { Link, useSearchParams } from "react-router";
import { formatMoney } from "../../core/money";
import { type Restaurant, useApp, useRestaurant } from "../../core/session/app-context";
import { saveRestaurantSettings } from "../../core/session/settings";
import { showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Tabs } from "../../core/ui/Tabs";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { AuditTab } from "./AuditTab";
import { PAYROLL_COUNTRIES, type PayrollCountry, payrollCountryFor } from "./country-rules";
import { PayrollCompliancePanel } from "./PayrollCompliancePanel";
import { PayrollRunDialog } from "./PayrollRunDialog";
import { PositionsTab } from "./PositionsTab";
import { ProfilesTab } from "./ProfilesTab";
import { downloadBankSheet, downloadWpsFile } from "./payout-downloads";
import {
  type PayBasics,
  usePayBasics,
  usePayrollAuditLog,
  usePayrollRuns,
  usePayrollSlips,
  useRefreshPayroll,
} from "./queries";
import { RunFilters, RunSelect, type SlipFilter } from "./RunFilters";
import { RunTab } from "./RunTab";
import { runTitle } from "./records";

/**
 * The order here is the order of the tabs on the page. `Tab` is derived from it, so a new name
 * also needs an entry in `labels` and in `contents` before the code compiles.
 */
const PAYROLL_TABS = ["runs", "positions", "profiles", "audit", "compliance"] as const;
type Tab = (typeof PAYROLL_TABS)[number];

/** One address for each run, person and tab, so that links from the team screen open the right place. */
function useAddress() {
  const [query, setQuery] = useSearchParams();
  // Merges changes into the address: null removes a key, a text sets it, and keys that aren't
  // named stay, apart from `newRun`.
  const change = (changes: Record<string, string | null>) =>
    setQuery(
      (old) => {
        // Works on a copy, and `newRun: null` comes first so that any change closes the dialog
        // unless it asks for it. From `?tab=audit&newRun=1`, `change({ run: "r1" })` gives
        // `?tab=audit&run=r1`, while `change({ newRun: "1" })` overrides the null. This is also
        // why closing the dialog is just `change({})`.
        const next = new URLSearchParams(old);
        for (const [key, value] of Object.entries({ newRun: null, ...changes })) {
          if (value === null) next.delete(key);
          else next.set(key, value);
        }
        return next;
      },
      { replace: true },
    );
  // A tab name that is missing or unknown opens the runs. The page therefore drops the key when
  // that tab is picked, which keeps the plain address for it.
  return {
    tab: PAYROLL_TABS.find((tab) => tab === query.get("tab")) ?? ("runs" as Tab),
    runId: query.get("run"),
    userId: query.get("user"),
    from: query.get("from"),
    to: query.get("to"),
    isMakingRun: query.get("newRun") === "1",
    change,
  };
}

/** The chosen rule counts at once; what the restaurant's record says holds again as soon as that changes. */
function usePayrollCountry(restaurant: Restaurant) {
  const { can, refreshRestaurants } = useApp();
  // Remembers the restaurant object along with the country. The comparison below is by identity,
  // so a reloaded record or a switch to another restaurant makes the choice lapse without an
  // effect to clear it.
  const [choice, setChoice] = useState<{ restaurant: Restaurant; country: PayrollCountry }>();
  const country =
    choice?.restaurant === restaurant ? choice.country : payrollCountryFor(restaurant);

  async function choose(next: PayrollCountry) {
    // Set before the request, so the page follows the tap without waiting for the save.
    setChoice({ restaurant, country: next });
    // Without the team permission the choice stays on this page and nothing is saved.
    if (!can("team")) return;
    const { name } = PAYROLL_COUNTRIES[next];
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      settings: { payroll_country: next },
      section: "payroll",
      summary: `Set payroll country rule to ${name}`,
    });
    if (error) return showToast(`Failed to save country rule: ${error.message}`, "err");
    // Once this brings a new restaurant object, the remembered choice no longer matches and the
    // country is read from the record again.
    refreshRestaurants();
    showToast(`Payroll country rule saved (${name})`);
  }
  return [country, choose] as const;
}

export function PayrollHub() {
  const restaurant = useRestaurant();
  const { basics, error, retry } = usePayBasics(restaurant.id);
  // Asked for along with the rest rather than after it.
  usePayrollRuns(restaurant.id);
  usePayrollAuditLog(restaurant.id);
  // The order matters: an error is tested before the missing basics, or a failed load would go on
  // showing loading rows.
  if (error) return <ErrorState error={error} onRetry={retry} />;
  if (!basics) {
    return (
      <div className="grid gap-4 p-4 lg:p-6">
        <LoadingRows />
      </div>
    );
  }
  // `Hub` is mounted once the basics are there, so its hooks and tabs can use them without testing
  // for undefined.
  return <Hub restaurant={restaurant} basics={basics} />;
}

function Hub({ restaurant, basics }: { restaurant: Restaurant; basics: PayBasics }) {
  const { can } = useApp();
  const address = useAddress();
  const [country, chooseCountry] = usePayrollCountry(restaurant);
  const [viewMode, setViewMode] = useViewMode("payroll-runs");
  const [slipFilter, setSlipFilter] = useState<SlipFilter>("all");
  const [isFiltering, setIsFiltering] = useState(false);
  const refresh = useRefreshPayroll();

  const runs = usePayrollRuns(restaurant.id);
  // Undefined while the list is loading, when the address names no run, or when the list doesn't
  // have the one it names.
  const chosen = runs.data?.find(({ id }) => id === address.runId);
  // One that has just been made comes with the next answer. Another in its place would be paid by mistake.
  const [hasNewRun, setHasNewRun] = useState(false);
  // Only the time between making a run and seeing it in the list. An unknown id from an old link
  // doesn't count, as `hasNewRun` is false then.
  const isOnItsWay = hasNewRun && !chosen;
  // With runs r9 and r8 in the list, `?run=r8` gives r8 and an unknown id gives r9, the first. If
  // r10 has just been made and isn't listed yet, this is undefined, which also takes away the run
  // selector and the download buttons until it arrives.
  const run = isOnItsWay ? undefined : (chosen ?? runs.data?.[0]);
  const slips = usePayrollSlips(run?.id);
  const audit = usePayrollAuditLog(restaurant.id);
  const events = audit.data;

  const { flag, id: countryCode } = PAYROLL_COUNTRIES[country];
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // Gives undefined for somebody who isn't among the people, and for null when no `user_id` is
  // null. The line about the filter has its own fallback text for that.
  const nameOf = (userId: string | null) =>
    basics.people.find(({ user_id }) => user_id === userId)?.full_name;
  const startRun = () => address.change({ newRun: "1" });
  const chooseRun = (id: string) => address.change({ run: id });
  // One element used in two places: above the tab on wide screens and inside the filter dialog on
  // narrow ones. Both thus choose by the same address.
  const runSelect = run && <RunSelect runs={runs.data ?? []} run={run} onChoose={chooseRun} />;

  const labels: Record<Tab, string> = {
    runs: run ? `Pay Run (${runTitle(run)})` : "Pay Run",
    positions: `Salary Positions (${basics.positions.length})`,
    profiles: `Staff Profiles (${basics.members.length})`,
    audit: events ? `Audit Trail (${events.length})` : "Audit Trail",
    compliance: "Statutory Rules",
  };
  const shared = { restaurant, basics, country, money, viewMode, refresh };
  // Functions rather than elements, so that only the open tab's content is built on a render.
  const contents: Record<Tab, () => ReactNode> = {
    runs: () =>
      isOnItsWay ? (
        <LoadingRows />
      ) : (
        <RunTab
          {...shared}
          runs={runs}
          run={run}
          slips={slips}
          events={(events ?? []).filter(({ payroll_run_id }) => payroll_run_id === run?.id)}
          userId={address.userId}
          slipFilter={slipFilter}
          onFilter={setSlipFilter}
          onStartRun={startRun}
          onShowAudit={() => address.change({ tab: "audit" })}
        />
      ),
    positions: () => <PositionsTab {...shared} />,
    profiles: () => <ProfilesTab {...shared} userId={address.userId} />,
    audit: () => {
      if (audit.error) return <ErrorState error={audit.error} onRetry={audit.refetch} />;
      // An empty trail is an array and reaches the tab; loading rows stand for an answer that
      // isn't there yet.
      return events ? <AuditTab {...{ events, nameOf, money }} /> : <LoadingRows />;
    },
    compliance: () => <PayrollCompliancePanel country={country} onSelectCountry={chooseCountry} />,
  };

  return (
    <div className="scroll-y grid h-full auto-rows-max grid-cols-1 content-start gap-4 p-4 lg:p-6">
      <header className="kv-page-header">
        <div className="min-w-0 flex-1 basis-72">
          <h1 className="flex flex-wrap items-center gap-2">
            Payroll & Salaries Hub
            <span className="chip tone-info">
              {flag} {countryCode}
            </span>
          </h1>
          <p className="max-sm:hidden">
            Single payroll engine for Hours & Pay, statutory compliance, itemized payslips & audit
            trail.
          </p>
        </div>
        <div className="flex flex-wrap items-center gap-2">
          {can("team") && (
            <button type="button" className="btn btn-primary" onClick={startRun}>
              New payroll run
            </button>
          )}
          {run && country === "AE" && (
            <button
              type="button"
              className="btn"
              onClick={() => downloadWpsFile(restaurant, run, slips.data, basics.profiles)}
            >
              WPS .SIF
            </button>
          )}
          {run && (
            <button
              type="button"
              className="btn"
              title="Download Universal CSV for Bank Portals (NEFT/RTGS/ACH/SWIFT)"
              onClick={() => downloadBankSheet(restaurant, run, slips.data)}
            >
              Bank CSV
            </button>
          )}
          <Link className="btn btn-ghost" to="/team?tab=hours">
            Team Hours →
          </Link>
        </div>
      </header>

      <div className="flex flex-wrap items-center gap-3">
        <Tabs
          label="Payroll Hub sections"
          className="kv-pill-rail-md-wrap flex-1 max-sm:basis-full"
          tabs={PAYROLL_TABS.map((id) => ({ id, label: labels[id] }))}
          value={address.tab}
          onChange={(tab) => address.change({ tab: tab === "runs" ? null : tab })}
        />
        {["runs", "positions", "profiles"].includes(address.tab) && (
          <div className="max-sm:order-last max-sm:ms-auto">
            <ViewModeToggle
              value={viewMode}
              onChange={setViewMode}
              preferenceKey="payroll-runs"
              label="Payroll"
            />
          </div>
        )}
        {runSelect && address.tab === "runs" && (
          <>
            <div className="min-w-0 basis-full max-sm:hidden">{runSelect}</div>
            <button type="button" className="btn sm:hidden" onClick={() => setIsFiltering(true)}>
              Run & Filters
            </button>
          </>
        )}
      </div>

      {address.userId && (
        <p className="flex flex-wrap items-center gap-3">
          Filtered to staff member: {nameOf(address.userId) || "Selected Employee"}
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => address.change({ user: null })}
          >
            Show all staff
          </button>
        </p>
      )}
      {contents[address.tab]()}

      <RunFilters
        open={isFiltering}
        onClose={() => setIsFiltering(false)}
        filter={slipFilter}
        onFilter={setSlipFilter}
      >
        {runSelect}
      </RunFilters>
      {address.isMakingRun && can("team") && (
        <PayrollRunDialog
          open
          onClose={() => address.change({})}
          onSuccess={async (id) => {
            // Puts the new id into the address and, because `change` clears `newRun`, closes the
            // dialog in the same step.
            chooseRun(id);
            // Raised before the wait. Without it, the page would show the first run of the old
            // list while the new one is loading, with its downloads and payments at hand.
            setHasNewRun(true);
            await refresh();
            // From here on the ordinary fallback holds again: an id that the reloaded list still
            // lacks shows the first run.
            setHasNewRun(false);
          }}
          restaurant={restaurant}
          country={country}
          basics={basics}
          initialPeriodStart={address.from}
          initialPeriodEnd={address.to}
          initialUserId={address.userId}
        />
      )}
    </div>
  );
}
