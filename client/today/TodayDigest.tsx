/*
 * Loads the day's digest for one restaurant, picks the view for the person at the device and puts
 * header, loading and error states around it. The digest passes through visiblePart first and
 * figuresOf second, so that totals are never built from data the person may not see. The result
 * goes into TodayContext together with formatters, view mode and folding state, and the view's
 * Body takes everything from there. One moment, now, feeds the business date, the figures and the
 * ages, so they agree within a render.
 */
import { formatMoney } from "../core/money";
import { type Restaurant, useApp } from "../core/session/app-context";
import { normalizeKitchenFlow } from "../core/session/settings-sections";
import { findWorkspace } from "../core/session/workspaces";
import { useCollapsibleGroups } from "../core/ui/collapsible-groups";
import { EmptyState } from "../core/ui/EmptyState";
import { ErrorState } from "../core/ui/ErrorState";
import { ExpandCollapseAllButtons } from "../core/ui/ExpandCollapseAllButtons";
import { Icon } from "../core/ui/Icon";
import { LoadingRows } from "../core/ui/LoadingRows";
import { useRowExpansion } from "../core/ui/row-expansion";
import { ViewModeToggle } from "../core/ui/ViewModeToggle";
import { useViewMode } from "../core/ui/view-mode";
import {
  formatMinutesCompact,
  formatVenueTime,
  minutesSince,
  shortZoneName,
  useNow,
  venueBusinessDate,
} from "../core/venue-time";
import { figuresOf, todayView, visiblePart } from "./figures";
import { useDigest } from "./queries";
import { TodayContext } from "./today";
import { VIEWS } from "./views";

/**
 * Given to both useViewMode and ViewModeToggle, which have to name the same preference.
 */
const LAYOUT_KEY = "today-dashboard";

/** How things stand for the work that this person does, each line one tap from where it is done. */
export function TodayDigest({ restaurant }: { restaurant: Restaurant }) {
  // workspace and layoutRole choose the view, while can decides what data it gets; the two are
  // independent, so a view may open with parts of it emptied.
  const { layoutRole, switchedUser, workspace, setWorkspace, availableWorkspaces, can } = useApp();
  const { timezone, currency, locale, settings } = restaurant;
  const now = useNow(30_000);
  // Depends on the venue's timezone and the start of its business day, not on the device's date.
  // It is an argument of useDigest, so the query moves on when the business day does.
  const businessDate = venueBusinessDate(timezone, restaurant.business_day_start, now);
  const { data, error, isFetching, refetch } = useDigest(restaurant.id, businessDate);
  const [mode, setMode] = useViewMode(LAYOUT_KEY);
  // A chosen workspace wins here; under "all" the role decides.
  const view = todayView(workspace, layoutRole);
  // The same thresholds reach the intro, the urgency of tickets and the texts on the kitchen
  // cards, so they can't disagree.
  const flow = normalizeKitchenFlow(settings);
  const { intro, sections: ids, Body } = VIEWS[view];
  // Folding and unfolded rows are held up here and not in the blocks, so they outlast a change
  // between cards and list, which swaps the blocks' markup. The ids passed to Summary and Entries
  // are looked up in this group.
  const sections = useCollapsibleGroups(ids);
  const rows = useRowExpansion();
  // Stays falsy under "all" and for a workspace that isn't found; the header then has no view
  // chip.
  const chosenView = workspace !== "all" && findWorkspace(workspace);

  // What the signed-in account doesn't get to know would stand there as nothing.
  if (switchedUser && findWorkspace(view)?.requiredPerms.some((perm) => !can(perm))) {
    // Reached if somebody has switched in and lacks at least one permission that the view's
    // workspace requires. A view without a workspace entry passes. The hooks have all run by now,
    // as React needs them in the same order on each render.
    return (
      <EmptyState
        icon="👋"
        title="Your work isn't done at this device"
        hint="It is signed in as somebody with other tasks. Use one of your own, or hand this one on with “Switch PIN”."
      />
    );
  }

  // The header stays in every state below. Without data there is either the error or the loading
  // rows; once there is data the Body shows, and a later error doesn't replace it. The buttons to
  // fold all sections appear in list mode alone, since cards don't fold.
  return (
    <div className="scroll-y h-full p-3 lg:p-6">
      <div className="mx-auto grid max-w-7xl grid-cols-1 gap-4">
        <header className="card flex flex-wrap items-center gap-3 p-3 sm:p-4">
          <div className="min-w-0 flex-1 basis-64">
            <p className="flex flex-wrap gap-1.5">
              <span className="chip tone-primary" data-meaning="date">
                Today · {businessDate}
              </span>
              <span className="chip">{shortZoneName(timezone)}</span>
              {chosenView && <span className="chip tone-active">{chosenView.label} view</span>}
            </p>
            <h1 className="truncate font-extrabold text-2xl">{restaurant.name}</h1>
            <p className="text-muted text-sm max-sm:hidden">
              {typeof intro === "string" ? intro : intro(flow)}
            </p>
          </div>
          <div className="flex flex-wrap items-center gap-2">
            <ViewModeToggle
              value={mode}
              onChange={setMode}
              preferenceKey={LAYOUT_KEY}
              label="Today"
            />
            {mode === "list" && (
              <div className="max-md:hidden">
                <ExpandCollapseAllButtons
                  allExpanded={sections.allExpanded}
                  allCollapsed={sections.allCollapsed}
                  onExpandAll={sections.expandAll}
                  onCollapseAll={sections.collapseAll}
                  label="Today sections"
                />
              </div>
            )}
            {availableWorkspaces.length > 1 && (
              <select
                className="input w-auto min-w-24 max-w-44 max-sm:flex-1 max-sm:basis-24 sm:max-w-52"
                aria-label="Today workspace view"
                value={workspace}
                onChange={(event) => setWorkspace(event.target.value)}
              >
                {availableWorkspaces.map(({ id, label }) => (
                  <option key={id} value={id}>
                    View: {label}
                  </option>
                ))}
              </select>
            )}
            <button
              type="button"
              className="btn btn-sm"
              aria-label="Refresh"
              aria-busy={isFetching}
              onClick={() => refetch()}
            >
              <Icon name="refresh" size={16} /> <span className="max-sm:hidden">Refresh</span>
            </button>
          </div>
        </header>

        {!data && error && <ErrorState error={error} onRetry={refetch} />}
        {!data && !error && <LoadingRows rows={4} className="h-24" />}
        {data && (
          <TodayContext
            value={{
              restaurant,
              view,
              flow,
              can,
              mode,
              sections,
              rows,
              figures: figuresOf(visiblePart(data, view, can), view, flow, now),
              // Currency and locale are bound here, so views pass a bare amount.
              money: (amount) => formatMoney(amount, currency, locale),
              // Gives the venue's local time, whatever zone the device is in.
              clock: (moment) => formatVenueTime(moment, timezone),
              // Counts up to the shared now, so a call from 12 minutes before it is formatted from
              // 12 in each place that shows it.
              age: (moment) => formatMinutesCompact(minutesSince(moment, now)),
            }}
          >
            <Body />
          </TodayContext>
        )}
      </div>
    </div>
  );
}
