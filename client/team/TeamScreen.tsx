/*
 * Lays out the staff area: a rail of tabs, a strip about clocking in, and the content of the
 * chosen tab. Rights and the leadsPeople answer decide which tabs are offered, and the address
 * hook picks one of them. What the tabs need is gathered once in the team object and handed to the
 * content function of the chosen tab, so a tab can also switch to another through showTab.
 */
import { Link } from "react-router";
import { type Restaurant, useApp, useRestaurant } from "../core/session/app-context";
import { attendanceRules } from "../core/session/settings-sections";
import { useAddressTab } from "../core/ui/address-tab";
import { EmptyState } from "../core/ui/EmptyState";
import { LoadingRows } from "../core/ui/LoadingRows";
import { WhileLoading } from "../core/ui/lazy-screen";
import { Tabs } from "../core/ui/Tabs";
import { useLeadsPeople, useOpenTimeEntries } from "./queries";
import { mayShow, TABS, TEAM_TABS } from "./tabs";

export function TeamScreen() {
  const restaurant = useRestaurant();
  const { can, hasRole, session, switchedUser } = useApp();
  // Empty while there is no session; the queries below still run as hooks, with an empty id.
  const userId = session?.user.id ?? "";
  // The people of the account are not those of a colleague who took over its terminal.
  const leadsPeople = useLeadsPeople(restaurant.id, switchedUser ? "" : userId);
  // Filtering keeps the order of TEAM_TABS. The list can end up empty, and then the screen shows
  // the empty state instead of a tab.
  const tabs = TEAM_TABS.filter((id) => mayShow(id, can, leadsPeople));
  const [tab, showTab] = useAddressTab(tabs, { staysOpen: true });
  // The right to see the team goes in as the second argument, because a hook can't be called
  // conditionally.
  const openEntries = useOpenTimeEntries(restaurant.id, can("team"));
  const team = {
    restaurant,
    userId,
    leadsPeople,
    can,
    hasRole,
    openEntries,
    showTab,
  };

  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <h1 className="sr-only">Staff</h1>
      <div className="kv-pill-rail kv-pill-rail-md-wrap mb-1.5 items-center">
        <Tabs
          label="Team administration sections"
          isSmall
          className="overflow-visible md:shrink"
          tabs={tabs.map((id) => ({ id, label: TABS[id].label(can, leadsPeople) }))}
          value={tab}
          onChange={showTab}
        />
        {can("payroll") && (
          <Link className="btn btn-ghost btn-sm" to="/payroll">
            Payroll Hub →
          </Link>
        )}
      </div>
      <ClockStrip restaurant={restaurant} onClock={openEntries.length} />
      <WhileLoading value={<LoadingRows />}>
        {tab ? (
          TABS[tab].content?.(team)
        ) : (
          <EmptyState icon="👥" title="Nothing here for your role yet" />
        )}
      </WhileLoading>
    </div>
  );
}

/**
 * Those with the team right see the number on the clock and the state of the geofence; others get
 * a plain line of text. The link to Myself is there for both.
 */
function ClockStrip({ restaurant, onClock }: { restaurant: Restaurant; onClock: number }) {
  const { can } = useApp();
  const rules = attendanceRules(restaurant);
  // Compared with null, not tested for truth: 0 is a real latitude or longitude.
  const isPinned = rules.lat !== null && rules.lng !== null;
  const link = "grid min-h-11 content-center font-semibold text-brand-text";
  // With a buffer of 30 this adds " · 30m buffer" after the radius. It stays empty where no shift
  // is required, as the buffer then decides nothing.
  const buffer = rules.requireShift ? ` · ${rules.shiftBufferMinutes}m buffer` : "";

  return (
    <div className="mb-3 flex flex-wrap items-center gap-x-2 text-sm sm:gap-x-4">
      {can("team") ? (
        <>
          <span className="chip tone-info">{onClock} on clock</span>
          <span className={`chip ${isPinned ? "tone-success" : "tone-danger"}`}>
            {isPinned ? `GPS ${rules.radiusMeters} m${buffer}` : "Map location unset"}
          </span>
        </>
      ) : (
        <span className="text-muted">Team schedule, shift handovers & roster</span>
      )}
      <nav aria-label="Clock-in" className="ms-auto flex gap-x-2 sm:gap-x-4">
        {can("settings") && (
          <Link className={link} to="/settings/staff-access/clock-in">
            Clock-in rules
          </Link>
        )}
        <Link className={link} to="/myself">
          <span className="max-sm:hidden">My clock-in & payslips in Myself →</span>
          <span className="sm:hidden">Myself →</span>
        </Link>
      </nav>
    </div>
  );
}
