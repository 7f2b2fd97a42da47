/*
 * Defines the tabs of the team screen: their order, their labels, who may see them and what they
 * render. The screen passes in its facts about the restaurant and the signed-in person, and a
 * tab's content picks from them what its component takes as props. Visibility is decided apart
 * from rendering, so `mayShow` has to be asked before content is shown; the content functions
 * don't check it themselves.
 */
import type { ReactNode } from "react";
import type { AppContextValue, Restaurant } from "../core/session/app-context";
import { MANAGER_ROLES } from "../core/session/roles";
import { WORKSPACE_LEAD_ROLES } from "../core/session/workspaces";
import { lazyScreen } from "../core/ui/lazy-screen";
import type { OpenTimeEntry } from "./queries";

/**
 * The component's code is loaded through the import function, and the second argument names the
 * export to take from that module, so it must be changed along with the export.
 */
const StaffConductReport = lazyScreen(
  () => import("./conduct/StaffConductReport"),
  "StaffConductReport",
);
const StaffDirectory = lazyScreen(() => import("./staff/StaffDirectory"), "StaffDirectory");
const HoursAndPayrollTab = lazyScreen(
  () => import("./hours/HoursAndPayrollTab"),
  "HoursAndPayrollTab",
);
const ShiftRoster = lazyScreen(() => import("./roster/ShiftRoster"), "ShiftRoster");
const LeavesScreen = lazyScreen(() => import("./leave/LeavesScreen"), "LeavesScreen");
const ShiftHandoverNotes = lazyScreen(
  () => import("./handovers/ShiftHandoverNotes"),
  "ShiftHandoverNotes",
);
const TeamIncidents = lazyScreen(() => import("./incidents/TeamIncidents"), "TeamIncidents");

export const TEAM_TABS = [
  "schedule",
  "staff",
  "hours",
  "leaves",
  "handovers",
  "incidents",
  "reports",
] as const;
/**
 * Derived from the list, so a new id there fails to compile until `TABS` has an entry for it.
 */
export type TeamTabId = (typeof TEAM_TABS)[number];

/** What a tab's content may need of the screen around it. */
export type TeamScreenFacts = {
  restaurant: Restaurant;
  /** The signed-in person; empty when nobody is. */
  userId: string;
  /** Colleagues report to this person. */
  leadsPeople: boolean;
  can: AppContextValue["can"];
  hasRole: AppContextValue["hasRole"];
  openEntries: readonly OpenTimeEntry[];
  showTab: (tab: TeamTabId) => void;
};

/**
 * Without either flag a tab is open to everyone. `isForBosses` only widens `isForLeaders` and has
 * no effect alone.
 */
type TeamTab = {
  label: (can: AppContextValue["can"], leadsPeople: boolean) => string;
  isForLeaders?: boolean;
  /** Also for those who lead a few people and not the team. */
  isForBosses?: boolean;
  /** A tab without content isn't offered. Load it with `lazyScreen`. */
  content?: (team: TeamScreenFacts) => ReactNode;
};

/** Each tab in one place, in the order of the bar. */
export const TABS: Record<TeamTabId, TeamTab> = {
  schedule: {
    label: () => "Schedule",
    content: ({ can }) => <ShiftRoster manage={can("team")} />,
  },
  staff: {
    label: () => "Staff Directory",
    isForLeaders: true,
    // The directory doesn't know the tabs; its wish to plan somebody's shifts becomes a switch to
    // the schedule.
    content: ({ openEntries, showTab }) => (
      <StaffDirectory openEntries={openEntries} onScheduleStaff={() => showTab("schedule")} />
    ),
  },
  hours: { label: () => "Hours & Pay", isForLeaders: true, content: () => <HoursAndPayrollTab /> },
  leaves: {
    // Those who may approve see "Leave Approvals", others the same tab under a humbler name.
    label: (can, leadsPeople) =>
      can("team") || leadsPeople ? "Leave Approvals" : "Time-Off Roster",
    content: ({ restaurant, userId, hasRole, can, leadsPeople }) => (
      <LeavesScreen
        restaurant={restaurant}
        currentUserId={userId}
        canManageAll={can("settings") || hasRole(MANAGER_ROLES)}
        isSupervisorOrManager={can("team") || hasRole(WORKSPACE_LEAD_ROLES) || leadsPeople}
      />
    ),
  },
  handovers: { label: () => "Handovers", content: () => <ShiftHandoverNotes /> },
  incidents: {
    label: () => "Incidents",
    isForLeaders: true,
    isForBosses: true,
    content: ({ restaurant }) => <TeamIncidents restaurantId={restaurant.id} />,
  },
  reports: {
    label: () => "Conduct & Breakages",
    isForLeaders: true,
    content: ({ restaurant, can }) => (
      <StaffConductReport restaurant={restaurant} isAdmin={can("settings")} />
    ),
  },
};

export function mayShow(
  tab: TeamTabId,
  can: AppContextValue["can"],
  leadsPeople: boolean,
): boolean {
  // For someone who leads people but lacks the "team" right, "incidents" is shown, as it carries
  // both flags, while "staff" and "hours" are not. Schedule, leaves and handovers carry no flag
  // and pass on their content alone.
  const { content, isForLeaders, isForBosses } = TABS[tab];
  return (
    Boolean(content) && (!isForLeaders || can("team") || (leadsPeople && isForBosses === true))
  );
}
