/*
 * Shows the leave section of the team area, with one tab for requests to decide about and one for
 * approved absences. Both queries run here and not inside the tabs, because the tab buttons show
 * counts from them whichever tab is open. The open tab then gets its query result and the chosen
 * list or card view as props. A person who reviews nothing gets the roster alone.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../core/session/app-context";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { ApprovedLeaves } from "./ApprovedLeaves";
import { LeaveApprovals } from "./LeaveApprovals";
import { useApprovedLeaves, useTeamLeaves } from "./queries";

type Props = {
  restaurant: Restaurant;
  /** Decides about everybody, not only about the people who report to them. */
  canManageAll: boolean;
  /**
   * Switches on the approvals tab and the query behind it; canManageAll is merely passed on to
   * LeaveApprovals.
   */
  isSupervisorOrManager: boolean;
};

export function TeamLeaves({ restaurant, canManageAll, isSupervisorOrManager: isReviewer }: Props) {
  // The first render picks the tab. A later change of isReviewer does not move it, because
  // useState ignores its argument from then on.
  const [tab, setTab] = useState<"approvals" | "roster">(isReviewer ? "approvals" : "roster");
  // ViewModeToggle below gets the same key as preferenceKey, so change both together.
  const [view, setView] = useViewMode("team-leaves");
  const requests = useTeamLeaves(restaurant.id, isReviewer);
  const away = useApprovedLeaves(restaurant.id);
  // Counts as 0 until the requests are read.
  const waiting = requests.data?.pending.length ?? 0;
  // The approvals chip disappears at 0, while the roster chip stays and shows 0, also while its
  // list is loading.
  const tabButton = (id: typeof tab, label: string, count: number, tone: string) => (
    <button
      type="button"
      aria-current={id === tab ? "page" : undefined}
      className={`btn ${id === tab ? "btn-primary" : "btn-ghost"}`}
      onClick={() => setTab(id)}
    >
      {label}
      {(count > 0 || id === "roster") && <span className={`chip ${tone}`}>{count}</span>}
    </button>
  );

  return (
    <section className="grid gap-4">
      <header className="kv-page-header">
        <div className="min-w-0">
          <h2 className="kv-section-title">Team Leave Approvals & Roster</h2>
          <p className="text-muted text-sm max-sm:hidden">
            Review staff leave applications and see approved absences across the team.
          </p>
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <ViewModeToggle
            value={view}
            onChange={setView}
            preferenceKey="team-leaves"
            label="Leaves"
          />
          <Link className="btn btn-ghost" to="/myself?tab=leaves">
            <span className="sm:hidden">My leaves →</span>
            <span className="max-sm:hidden">My leave requests in Myself →</span>
          </Link>
        </div>
      </header>
      <nav aria-label="Leave sections" className="kv-pill-rail">
        {isReviewer && tabButton("approvals", "Team Approvals", waiting, "tone-danger-solid")}
        {tabButton("roster", "Approved Time-Off Roster", away.data?.length ?? 0, "tone-success")}
      </nav>
      {tab === "approvals" ? (
        <LeaveApprovals
          restaurantId={restaurant.id}
          requests={requests}
          isAboutEverybody={canManageAll}
          isList={view === "list"}
        />
      ) : (
        <ApprovedLeaves away={away} isList={view === "list"} />
      )}
    </section>
  );
}
