/*
 * Shows a restaurant's reviews to lead roles, with filters, complaint themes, headline figures and
 * a dialog for the chosen case. The board loads the whole review list once and does all counting,
 * filtering and paging in memory. Data flows from the queries through the filters into rows or
 * cards, which get the notes, tables and staff through one shared `look` object. Changes from here
 * or from colleagues come back through those queries, and the open dialog follows because only its
 * review id is held in state.
 */
import { useMemo, useState } from "react";
import { withCount } from "../../core/counted";
import { useDiningTables } from "../../core/records/tables";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { WORKSPACE_LEAD_ROLES } from "../../core/session/workspaces";
import { EmptyState } from "../../core/ui/EmptyState";
import { RecordList } from "../../core/ui/RecordList";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { ComplaintThemes, useComplaintThemes } from "./ComplaintThemes";
import {
  useAllReviews,
  useLiveReviews,
  useReviewNotes,
  useReviewWrites,
  useStaffOptions,
} from "./queries";
import { ReviewCard, type ReviewLook, ReviewRow } from "./ReviewCase";
import { ReviewDetail } from "./ReviewDetail";
import { needsRecovery, passesFilter, RECOVERY_STATUSES, type ReviewFilter } from "./recovery";

/**
 * How many rows are drawn at first and added with each further page. The reviews themselves are
 * already loaded.
 */
const PAGE = 60;
/**
 * The cut between 3 and 4 stars is applied in `passesFilter`; these values must match its `stars`
 * type. `as const` keeps them as literals, so the chosen value fits `choose` without a cast.
 */
const STARS = [
  { value: "all", label: "All stars" },
  { value: "low", label: "1–3 stars" },
  { value: "high", label: "4–5 stars" },
] as const;

/** Every review, and what became of the low ones. */
export function ReviewsRecoveryList() {
  const { hasRole } = useApp();
  if (!hasRole(WORKSPACE_LEAD_ROLES)) {
    return (
      <EmptyState
        icon="🔒"
        title="Manager or Supervisor access required"
        hint="Guest review recovery and internal notes are visible to managers, supervisors and owners."
      />
    );
  }
  // The board is a component of its own so that its queries and live subscription don't start for
  // someone without the role.
  return <RecoveryBoard />;
}

function RecoveryBoard() {
  const { id, timezone } = useRestaurant();
  const reviews = useAllReviews(id);
  const { data: notes } = useReviewNotes(id);
  const { data: staff = [] } = useStaffOptions(id);
  const { data: tables = [] } = useDiningTables(id);
  useLiveReviews(id);
  const writes = useReviewWrites();
  const rows = useRowExpansion();
  const [viewMode, setViewMode] = useViewMode("guest-reviews");
  // Status and stars are held together, and a review must pass both.
  const [filter, setFilter] = useState<ReviewFilter>({ status: "all", stars: "all" });
  const [limit, setLimit] = useState(PAGE);
  // Holding the id and not the review lets the dialog show the refreshed row after each save.
  const [openId, setOpenId] = useState<string | null>(null);

  // A bare `?? []` would give a new array on every render before the data arrives and make the
  // memos below run again each time.
  const all = useMemo(() => reviews.data ?? [], [reviews.data]);
  const themes = useComplaintThemes(all);
  const theme = themes.chosen;
  // Both figures cover all reviews, whatever filter is set. Ratings of 5, 4 and 2 average 11 / 3,
  // shown as 3.7, and the 2 counts as open until it is resolved. With no reviews the average is
  // set to 0, which avoids dividing by zero and makes the header say there are no ratings yet.
  const figures = useMemo(
    () => ({
      average: all.length ? all.reduce((sum, { rating }) => sum + rating, 0) / all.length : 0,
      open: all.filter(needsRecovery).length,
    }),
    [all],
  );
  // Without a chosen theme `ids` is falsy and the theme test lets every review through. With one,
  // a review must pass the filter and also be among the theme's ids.
  const shown = useMemo(() => {
    const ids = theme && new Set(theme.ids);
    return all.filter((review) => passesFilter(review, filter) && (!ids || ids.has(review.id)));
  }, [all, filter, theme]);
  // Undefined when nothing is chosen or the review has left the list, and the dialog is then not
  // drawn.
  const open = all.find((review) => review.id === openId);

  // Changes one filter and keeps the other, and goes back to the first page so that a long list
  // opened under the old filter isn't carried over to the new one.
  function choose(patch: Partial<ReviewFilter>) {
    setFilter({ ...filter, ...patch });
    setLimit(PAGE);
  }
  const look: ReviewLook = {
    timezone,
    staff,
    writes,
    tableOf: ({ table_id }) => tables.find((table) => table.id === table_id)?.label,
    // Notes that are still loading and a review without any notes both give an empty array, as the
    // rows and cards expect.
    notesOf: (review) => notes?.get(review.id) ?? [],
    open: (review) => setOpenId(review.id),
  };

  // The header figures wait for the reviews to load, and the filter counts are passed as undefined
  // until then, so a list still loading isn't shown as zero.
  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-2">
        <div className="min-w-0 flex-1 basis-44">
          <h2 className="kv-section-title">Guest Reviews & Service Recovery</h2>
          <p className="text-muted text-sm max-sm:hidden">
            Assign low ratings to a manager, log internal notes, and approve guest replies before
            sending.
          </p>
        </div>
        {reviews.data && (
          <>
            <span className="chip max-sm:hidden">
              {figures.average
                ? `${all.length} total · ${figures.average.toFixed(1)} / 5 avg`
                : `${all.length} total · No ratings yet`}
            </span>
            <span
              className={`chip max-sm:hidden ${figures.open > 0 ? "tone-danger" : "tone-success"}`}
            >
              {`${figures.open} needing recovery`}
            </span>
          </>
        )}
        <ViewModeToggle
          value={viewMode}
          onChange={setViewMode}
          preferenceKey="guest-reviews"
          label="Reviews"
        />
      </header>
      <div className="kv-pill-rail kv-pill-rail-md-wrap gap-x-6">
        <SegmentedButtons
          label="Recovery status"
          value={filter.status}
          onChange={(status) => choose({ status })}
          options={[
            { value: "all", label: withCount("All", reviews.data && all.length) },
            {
              value: "needs_recovery",
              label: withCount("Needs recovery", reviews.data && figures.open),
            },
            ...RECOVERY_STATUSES.map(({ id: value, label }) => ({ value, label })),
          ]}
        />
        <SegmentedButtons
          label="Stars"
          value={filter.stars}
          onChange={(stars) => choose({ stars })}
          options={STARS}
        />
      </div>
      <ComplaintThemes themes={themes} />
      <RecordList
        query={{
          ...reviews,
          hasNextPage: shown.length > limit,
          // Raises the limit without a request. With 130 matching reviews the list shows 60, then
          // 120, then all 130, and `hasNextPage` turns false because 130 is not above 180.
          fetchNextPage: () => setLimit(limit + PAGE),
        }}
        items={shown.slice(0, limit)}
        viewMode={viewMode}
        cardsClass="md:grid-cols-2"
        empty={
          <EmptyState
            icon="⭐"
            title={all.length > 0 ? "No reviews match these filters" : "No reviews yet"}
            hint="Guest ratings submitted from QR receipts appear here automatically."
          />
        }
        row={(review) => (
          <ReviewRow
            {...look}
            review={review}
            isOpen={rows.isExpanded(review.id)}
            onToggle={() => rows.toggleRow(review.id)}
          />
        )}
        card={(review) => <ReviewCard {...look} review={review} />}
      />
      {open && (
        <ReviewDetail key={open.id} {...look} review={open} onClose={() => setOpenId(null)} />
      )}
    </div>
  );
}
