/*
 * Puts together a person's own page: a header with quick actions, the clock card, and tabs for
 * shifts, payslips, leave, attendance, profile and notes. The screen first compares the signed-in
 * account with the user switched to on the device; if they differ, a notice with an SOS button
 * replaces the page. The page itself loads the week, payslips, incidents and plans above the tabs,
 * since the tab badges need their counts whichever tab is showing. The header, the clock card and
 * the notes tab share one piece of state that opens the report dialogs.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import { Link } from "react-router";
import { avatarAddress } from "../../core/files/store";
import { type Restaurant, useApp, useRestaurant } from "../../core/session/app-context";
import { OwnPasswordForm, useIsOpenToPassword } from "../../core/session/own-password";
import { staffRoleLabel } from "../../core/session/roles";
import { MY_DISPLAY, useTools } from "../../core/tools";
import { useAddressTab } from "../../core/ui/address-tab";
import { EmptyState } from "../../core/ui/EmptyState";
import { Tabs } from "../../core/ui/Tabs";
import { ClockCard } from "../clock/ClockCard";
import { IncidentReportDialog } from "../incidents/IncidentReportDialog";
import { useIncidentReports, useMyIncidents } from "../incidents/queries";
import { LeavesScreen } from "../leave/LeavesScreen";
import { useTeamLeaves } from "../leave/queries";
import { useLeadsPeople } from "../queries";
import { MyAttendance } from "./MyAttendance";
import { MyNotes } from "./MyNotes";
import { MyPayslips } from "./MyPayslips";
import { MyProfile } from "./MyProfile";
import { MyWeek, useMyWeek } from "./MyWeek";
import { useMyPayslips, useMyPlans, useWorkplace } from "./queries";

/**
 * The order of these keys is the order of the tabs on the page, and the keys are also the values
 * that the tab state takes. A new entry needs a matching branch in the page's body, or its tab
 * opens empty.
 */
export const MYSELF_TABS = {
  schedule: "My Shifts",
  payslips: "My Payslips & Pay",
  leaves: "My Leave Requests",
  attendance: "My Attendance",
  profile: "Profile, PIN & Display",
  reports: "My Safety & Notes",
} as const;
type Tab = keyof typeof MYSELF_TABS;
/** What somebody needs for his work opens with any password, and the rest with his own. */
const OF_THE_WORK: readonly Tab[] = ["schedule", "attendance"];
/**
 * The cast is needed because Object.keys is typed as returning plain strings.
 */
const TABS = Object.keys(MYSELF_TABS) as Tab[];

/** Everybody's own area. It needs no permission, and shows nobody else's records. */
export function StaffSelfServiceScreen() {
  // The user switched to can differ from the account whose session is open; the comparison below
  // rests on that difference.
  const { session, switchedUser } = useApp();
  const restaurant = useRestaurant();
  // Without a session the id is an empty string, which the queries of this area take as a sign not
  // to run.
  const userId = session?.user.id ?? "";
  // Somebody who switched to his own account is no colleague and gets the full page, as does a
  // device where nobody has switched.
  const isColleague = switchedUser !== null && switchedUser.user_id !== userId;
  return isColleague ? (
    <ForColleague restaurant={restaurant} userId={switchedUser.user_id} />
  ) : (
    <OwnPage restaurant={restaurant} userId={userId} />
  );
}

type Own = { restaurant: Restaurant; userId: string };

/** A PIN opens the till, not the pay and leave of the account that is signed in there. */
function ForColleague({ restaurant, userId }: Own) {
  // This branch mounts none of the personal queries, so the pay and leave of the signed-in account
  // aren't loaded by it. The dialog gets the id of the user switched to, not that of the session,
  // so the SOS is raised with the id of the person standing at the device.
  const [isCalling, setIsCalling] = useState(false);
  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <EmptyState
        icon="🔒"
        title="Your own page opens with your password"
        hint="This device is signed in as somebody else. Sign in on your phone to clock in, and to see your shifts, pay and leave."
        action={
          <button type="button" className="btn btn-danger" onClick={() => setIsCalling(true)}>
            🚨 SOS
          </button>
        }
      />
      <IncidentReportDialog
        mode="sos"
        open={isCalling}
        onClose={() => setIsCalling(false)}
        restaurant={restaurant}
        userId={userId}
      />
    </div>
  );
}

function OwnPage({ restaurant, userId }: Own) {
  const { can } = useApp();
  // Used after clocking in or out. The key given there is only the beginning of the attendance
  // key, and the cache matches by prefix, so each month that has been loaded is marked stale,
  // whichever one is on view.
  const cache = useQueryClient();
  // Marks the row of tabs, so that the effect below can measure where it stands and scroll to it.
  const rail = useRef<HTMLDivElement>(null);
  const [tab, showTab] = useAddressTab(TABS, { staysOpen: true });
  // On a phone the chosen part would lie below the screen's edge, and a tap would seem to do nothing.
  useEffect(() => {
    // In a window 800 pixels high, tabs that start at 500 are past the middle at 400 and get
    // scrolled to the top; tabs at 300 stay put. The schedule is left out, so a page that opens on
    // it keeps its header and clock card in view. The effect also runs on mount, so a page opened
    // directly on another tab may scroll at once.
    const top = rail.current?.getBoundingClientRect().top ?? 0;
    if (tab !== "schedule" && top > window.innerHeight / 2) rail.current?.scrollIntoView();
  }, [tab]);
  // One value serves both dialogs, so at most one of them is open, and null closes both. Header,
  // clock card and notes tab all set it.
  const [report, setReport] = useState<"sos" | "report_issue" | null>(null);
  // Undefined until the answer is there, null if there is no membership row. The header relies on
  // the difference: it shows "…" for the first and "General Management" for the second.
  const { data: workplace } = useWorkplace(restaurant.id, userId);
  // Called here rather than inside the tab, so the chosen week is kept while other tabs are open
  // and the badge can count its shifts.
  const week = useMyWeek(restaurant, userId);
  const payslips = useMyPayslips(restaurant.id, userId);
  const incidents = useMyIncidents(restaurant.id, userId);
  const { data: plans = [] } = useMyPlans(restaurant.id, userId);
  // Both conditions must hold for the password form to take the place of a tab's content: the
  // answer is exactly false, and the tab isn't one of those needed for work. An undefined answer,
  // as before it has loaded, doesn't bring up the form. The header, the clock card and the tabs
  // themselves stay usable either way.
  const isClosed = useIsOpenToPassword(restaurant.id).data === false && !OF_THE_WORK.includes(tab);
  // The filter drops a missing phone number, so the text is then the name alone, with no dangling
  // separator. Without a name the whole text is undefined, even if there is a phone number.
  const supervisor = workplace?.supervisor_name
    ? [workplace.supervisor_name, workplace.supervisor_phone].filter(Boolean).join(" · ")
    : undefined;
  // Leave, attendance and profile have no entry and so no badge number. The schedule's number
  // belongs to the week on view, not to the current one. Two plans and one incident make 3 for the
  // reports; while the incidents are still loading, the plans are counted alone. The payslip count
  // stays undefined until its data is there.
  const counts: Partial<Record<Tab, number>> = {
    schedule: week.shifts.length,
    payslips: payslips.data?.length,
    reports: plans.length + (incidents.data?.length ?? 0),
  };

  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="grid grid-cols-1 gap-3">
        {can("team") && (
          <p className="flex flex-wrap items-center justify-between gap-x-4 text-sm">
            <span>
              <strong>Personal workspace:</strong>{" "}
              <span className="sm:hidden">your own shifts & pay.</span>
              <span className="max-sm:hidden">
                this page shows only your own attendance, shifts, leave requests, and payslips.
              </span>
            </span>
            <Link className="grid min-h-11 content-center font-bold text-brand-text" to="/team">
              <span className="sm:hidden">Team →</span>
              <span className="max-sm:hidden">Manage all staff in Team →</span>
            </Link>
          </p>
        )}
        {!can("team") && <OwnPeople restaurantId={restaurant.id} userId={userId} />}
        <Header
          category={workplace?.category ?? null}
          supervisor={workplace === undefined ? "…" : supervisor}
          onLeave={() => showTab("leaves")}
          onReport={setReport}
        />
        <ClockCard
          onAttendanceChanged={() => cache.invalidateQueries({ queryKey: ["my_attendance"] })}
          onAskManagerHelp={() => setReport("report_issue")}
          supervisorLabel={supervisor}
        />
        <div ref={rail}>
          <Tabs
            label="Personal workspace sections"
            tabs={TABS.map((id) => ({ id, label: MYSELF_TABS[id], badge: counts[id] }))}
            value={tab}
            onChange={showTab}
          />
        </div>
        {isClosed ? (
          <section className="card grid gap-3">
            <h2 className="kv-section-title">Choose a password of your own</h2>
            <OwnPasswordForm />
          </section>
        ) : (
          <>
            {tab === "schedule" && <MyWeek restaurant={restaurant} week={week} />}
            {tab === "payslips" && (
              <MyPayslips restaurant={restaurant} userId={userId} payslips={payslips} />
            )}
            {tab === "leaves" && (
              <LeavesScreen
                mode="personal"
                restaurant={restaurant}
                currentUserId={userId}
                canManageAll={false}
                isSupervisorOrManager={false}
              />
            )}
            {tab === "attendance" && <MyAttendance restaurant={restaurant} userId={userId} />}
            {tab === "profile" && <MyProfile restaurant={restaurant} userId={userId} />}
            {tab === "reports" && (
              <MyNotes
                plans={plans}
                incidents={incidents}
                onReport={() => setReport("report_issue")}
              />
            )}
          </>
        )}
      </div>
      {(["sos", "report_issue"] as const).map((mode) => (
        <IncidentReportDialog
          key={mode}
          mode={mode}
          open={report === mode}
          onClose={() => setReport(null)}
          restaurant={restaurant}
          userId={userId}
        />
      ))}
    </div>
  );
}

/** What colleagues who report to this person have asked for, where he doesn't lead the whole team. */
function OwnPeople({ restaurantId, userId }: { restaurantId: string; userId: string }) {
  // All three hooks have to run before the early return below, because React needs the same hooks
  // in the same order at each render. The first answer is handed to the other two, and nothing is
  // drawn unless it is truthy.
  const leadsPeople = useLeadsPeople(restaurantId, userId);
  const { data: leaves } = useTeamLeaves(restaurantId, leadsPeople);
  const { data: reports = [] } = useIncidentReports(restaurantId, leadsPeople);
  if (!leadsPeople) return null;
  // Leaves out the person's own reports, so the number covers just what others have raised and
  // nobody has resolved yet.
  const open = reports.filter(({ status, user_id }) => status !== "resolved" && user_id !== userId);
  // The tab values go into the address of the team page, so they must match the names that page
  // uses for its tabs. A count of 0 keeps the link and hides the number.
  const links = [
    { tab: "leaves", label: "Leave requests", count: leaves?.pending.length ?? 0 },
    { tab: "incidents", label: "Issue reports", count: open.length },
  ];
  return (
    <nav aria-label="Your people" className="flex flex-wrap items-center gap-2 text-sm">
      <strong>Your people:</strong>
      {links.map(({ tab, label, count }) => (
        <Link key={tab} className="btn btn-sm" to={`/team?tab=${tab}`}>
          {label}
          {count > 0 && <span className="chip tone-danger-solid">{count}</span>}
        </Link>
      ))}
    </nav>
  );
}

type HeaderProps = {
  category: string | null;
  /**
   * Undefined is shown as "General Management", so a caller that is still loading has to pass some
   * text of its own.
   */
  supervisor: string | undefined;
  onLeave: () => void;
  onReport: (mode: "sos" | "report_issue") => void;
};

function Header({ category, supervisor, onLeave, onReport }: HeaderProps) {
  const { profile, session, role } = useApp();
  // Uses || rather than ??, so an empty name falls through to the next choice just as a missing
  // one does.
  const name = profile?.full_name || profile?.username || "Team Member";
  // Shown when there is no picture. A full name of "anna" gives "A"; without a full name the
  // letter comes from the email address, not from the username, and "?" is the last resort.
  const initial = (profile?.full_name || session?.user.email || "?")[0]?.toUpperCase();
  // Shared by the picture and the letter that stands in for it, so both take up the same space.
  const face = "size-14 shrink-0 rounded-full";
  const picture = avatarAddress(profile?.avatar_url);
  const { openTool } = useTools();
  return (
    <header className="card flex flex-wrap items-center gap-x-4 gap-y-3">
      {picture ? (
        <img
          src={picture}
          alt={profile?.full_name || "My avatar"}
          className={`${face} object-cover`}
        />
      ) : (
        <span
          aria-hidden
          className={`${face} grid place-items-center bg-brand-soft font-bold text-2xl text-brand-text`}
        >
          {initial}
        </span>
      )}
      <div className="min-w-0 flex-[1_1_12rem]">
        <h1 className="flex flex-wrap items-center gap-2 font-bold text-xl">
          <span className="min-w-0 truncate">{name}</span>
          <span className="chip tone-primary">{staffRoleLabel(role ?? "waiter")}</span>
          {category && <span className="chip max-sm:hidden">{category}</span>}
        </h1>
        <p className="text-muted text-sm">
          @{profile?.username || "staff"}
          {profile?.phone && <span className="max-sm:hidden"> · {profile.phone}</span>} · Reports
          to: {supervisor ?? "General Management"}
        </p>
      </div>
      <div className="flex flex-wrap gap-2 max-sm:w-full max-sm:[&>button]:flex-1">
        <button type="button" className="btn px-3" onClick={() => openTool(MY_DISPLAY)}>
          Display
        </button>
        <button type="button" className="btn px-3" onClick={onLeave}>
          Request leave
        </button>
        <button type="button" className="btn px-3" onClick={() => onReport("report_issue")}>
          Report issue
        </button>
        <button
          type="button"
          className="btn btn-danger px-3"
          title="Immediate emergency alert to managers"
          onClick={() => onReport("sos")}
        >
          🚨 SOS
        </button>
      </div>
    </header>
  );
}
