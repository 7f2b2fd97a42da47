/*
 * Shows guests' reviews with summary figures above them, as expandable rows or as cards. The
 * loaded reviews feed the figures and the filter counts unfiltered; only the rows or cards below
 * go through the chosen filter. The tests for low ratings, the dish tallies and the averages come
 * from the ratings module, so this code mostly arranges their results. Marking a review as handled
 * writes its status and then announces the change to the feedback records. The filter is state of
 * this component, while the view mode belongs to the parent.
 */
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { useRecordsChanged } from "../../core/records/changes";
import { useDiningTables } from "../../core/records/tables";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import type { ViewMode } from "../../core/ui/view-mode";
import { formatVenueDateTime } from "../../core/venue-time";
import { HeadOfficeNote } from "../../franchise";
import { useReviews } from "./queries";
import {
  type DishTally,
  dishRatings,
  REVIEW_FILTERS,
  type Review,
  type ReviewFilter,
  rankDishes,
  ratingsOfMonth,
  stars,
} from "./ratings";

type Props = { viewMode: ViewMode; onChangeViewMode: (mode: ViewMode) => void };

export function ReviewsList({ viewMode, onChangeViewMode }: Props) {
  const { id, timezone } = useRestaurant();
  const { data: reviews = [], isPending, error, refetch } = useReviews(id);
  // Needed only to turn table ids into labels, so the reviews don't wait for it, and a failure
  // here doesn't hide them.
  const { data: tables = [] } = useDiningTables(id);
  const changed = useRecordsChanged();
  const rows = useRowExpansion();
  const [filter, setFilter] = useState<ReviewFilter>("all");

  // These returns must stay below the hooks above, which React needs to run in the same order on
  // each render. Loading comes first, then the error, so that the empty state is shown only for an
  // answer without reviews.
  if (isPending) return <LoadingRows />;
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  if (reviews.length === 0) {
    return (
      <EmptyState
        icon="💬"
        title="No reviews yet"
        hint="After a guest pays through the QR menu, they're invited to rate their visit. Ratings land here, and low ones alert the floor straight away."
      />
    );
  }

  // The id is the review's and hides the restaurant's id from the outer scope. The new status
  // takes the review out of both the attention filter and the alarm colouring, as each of them
  // asks for "new".
  async function markHandled({ id }: Review) {
    const { ok } = await runWithToast(
      () => changeRow("feedback", id, { status: "handled" }),
      "Marked as handled",
    );
    // A failed write changes nothing, so no change is announced.
    if (ok) changed("feedback");
  }

  // Gives text such as "31 May, 14:05 · table 7", in the venue's time zone. A review without a
  // table gets the time alone.
  const whenAndWhere = ({ created_at, table_id }: Review) => {
    const when = formatVenueDateTime(created_at, timezone, "d MMM, HH:mm");
    // Until the tables have loaded, or when the id isn't among them, the label is empty and the
    // text ends after the word "table".
    const label = tables.find((table) => table.id === table_id)?.label ?? "";
    return table_id ? `${when} · table ${label}` : when;
  };
  // Gives false when the review needs no reply. The cards rely on this: their || then goes on to
  // the "handled" chip, so a card has the button or the chip, never both.
  const handleButton = (review: Review) =>
    REVIEW_FILTERS.attention(review) && (
      <button type="button" className="btn btn-sm" onClick={() => markHandled(review)}>
        ✓ Mark handled
      </button>
    );
  // The filter's value is itself the key of its test, so a new choice needs an entry in
  // REVIEW_FILTERS as well as a button below.
  const shown = reviews.filter(REVIEW_FILTERS[filter]);

  return (
    <div className="grid grid-cols-1 gap-4">
      <Figures reviews={reviews} />
      <div className="flex flex-wrap items-center justify-between gap-3">
        <SegmentedButtons
          label="filter"
          value={filter}
          onChange={setFilter}
          options={[
            { value: "all", label: `All (${reviews.length})` },
            {
              value: "attention",
              label: `⚠ Needs a reply (${reviews.filter(REVIEW_FILTERS.attention).length})`,
            },
            { value: "five", label: "5★ only" },
          ]}
        />
        <ViewModeToggle
          value={viewMode}
          onChange={onChangeViewMode}
          preferenceKey="marketing-campaigns"
          label="Marketing"
        />
      </div>
      {shown.length === 0 && <p className="py-8 text-center text-muted">No review is like this.</p>}
      {viewMode === "list" ? (
        <div className="kv-list">
          {shown.map((review) => (
            <ExpandableListRow
              key={review.id}
              open={rows.isExpanded(review.id)}
              onToggle={() => rows.toggleRow(review.id)}
              toggleLabel="Toggle review details"
              accentColor={isAlarming(review) ? "#e11d48" : undefined}
              summary={
                <span className="grid gap-0.5">
                  <span className="flex flex-wrap items-center gap-x-3">
                    <Stars rating={review.rating} />
                    <span className="text-muted text-sm">{whenAndWhere(review)}</span>
                    {review.status === "handled" && (
                      <span className="chip tone-success">handled</span>
                    )}
                  </span>
                  {review.comment && <span className="truncate">“{review.comment}”</span>}
                </span>
              }
              actions={handleButton(review)}
            >
              <p>{review.comment ? `“${review.comment}”` : "No written comment"}</p>
              <DishChips review={review} />
              <HeadOfficeNote note={review.hq_note} />
            </ExpandableListRow>
          ))}
        </div>
      ) : (
        <div className="grid gap-3 md:grid-cols-2">
          {shown.map((review) => (
            <article
              key={review.id}
              className={`card ${isAlarming(review) ? "ring-(--danger-solid) ring-2" : ""}`}
            >
              <header className="flex flex-wrap items-center gap-x-3 gap-y-1">
                <Stars rating={review.rating} />
                <span className="flex-1 text-muted text-sm">{whenAndWhere(review)}</span>
                {handleButton(review) ||
                  (review.status === "handled" && (
                    <span className="chip tone-success">handled</span>
                  ))}
              </header>
              {review.comment && <p className="mt-2">“{review.comment}”</p>}
              <DishChips review={review} />
              <HeadOfficeNote note={review.hq_note} />
            </article>
          ))}
        </div>
      )}
    </div>
  );
}

/**
 * Stricter than the attention filter, which takes in 3 stars: a new review with 3 stars gets the
 * button but no red mark, one with 2 stars gets both. Once handled, neither remains.
 */
const isAlarming = ({ rating, status }: Review) => rating <= 2 && status === "new";

/**
 * Expects a whole number from 0 to 5, because repeat throws on a negative count. A rating of 3
 * gives three full stars and two faint ones; the label says the same to screen readers.
 */
function Stars({ rating }: { rating: number }) {
  return (
    <span role="img" aria-label={`${rating} of 5 stars`} className="text-warning">
      {"★".repeat(rating)}
      <span className="opacity-25">{"★".repeat(5 - rating)}</span>
    </span>
  );
}

/**
 * Without dish ratings it draws nothing, so no empty line with a margin is left behind. The dish
 * name serves as the key, so a name should occur once in a review.
 */
function DishChips({ review }: { review: Review }) {
  const ratings = dishRatings(review);
  if (ratings.length === 0) return null;
  return (
    <p className="mt-2 flex flex-wrap gap-2">
      {ratings.map(({ name, up }) => (
        <span key={name} className={`chip ${up ? "tone-success" : "tone-danger"}`}>
          {up ? "👍" : "👎"} {name}
        </span>
      ))}
    </p>
  );
}

/**
 * Gets all the loaded reviews, so the filter doesn't move the figures. The average and the bars
 * cover 30 days, but the dish ranking counts votes from every review passed in.
 */
function Figures({ reviews }: { reviews: readonly Review[] }) {
  // With no recent reviews the average is 0, shown as a dash beside five hollow stars, and the
  // bars avoid a division by zero by testing count. An average of 3.5 is printed as it is and
  // rounds to 4 stars.
  const { count, average, distribution } = ratingsOfMonth(reviews);
  const { favourites, needAttention } = rankDishes(reviews);
  // False when no dish has at least two votes, and then both boxes are left out. Otherwise
  // favourites has an entry, because it is cut from the same ranked dishes without a further test;
  // only the other box can be empty.
  const ranksDishes = favourites.length > 0 || needAttention.length > 0;
  return (
    <div className="grid grid-cols-[auto_1fr] gap-3 lg:flex">
      <section className="card grid content-center justify-items-center gap-1 text-center">
        <strong className="text-4xl">{average ? average.toFixed(1) : "–"}</strong>
        <span className="text-warning">{stars(Math.round(average))}</span>
        <span className="text-muted text-sm">{count} · 30d</span>
      </section>
      <section className="card grid content-center gap-1 lg:flex-1" aria-label="Ratings">
        {distribution.map((line) => (
          <div key={line.rating} className="flex items-center gap-2 text-sm">
            <span className="w-7">{line.rating}★</span>
            <span className="h-2 flex-1 overflow-hidden rounded bg-sunk">
              <i
                className="tone-warning-solid block h-full"
                style={{ width: `${count ? (line.count / count) * 100 : 0}%` }}
              />
            </span>
            <span className="w-8 text-end text-muted">{line.count}</span>
          </div>
        ))}
      </section>
      {ranksDishes && (
        <>
          <Dishes title="👍 Guest favourites" dishes={favourites} />
          <Dishes title="👎 Needs attention" dishes={needAttention} ifNone="Nothing flagged" />
        </>
      )}
    </div>
  );
}

/**
 * The text for an empty box, which only the "Needs attention" box has to give.
 */
type DishesProps = { title: string; dishes: readonly DishTally[]; ifNone?: string };

/**
 * Hidden on narrow screens and shown from the lg width up. Names are fit as keys here, since the
 * tallies hold one entry for each name.
 */
function Dishes({ title, dishes, ifNone }: DishesProps) {
  return (
    <section className="card hidden flex-1 content-start gap-1 lg:grid">
      <h3 className="font-bold">{title}</h3>
      {dishes.map(({ name, up, down }) => (
        <p key={name} className="flex gap-2 text-sm">
          <span className="min-w-0 flex-1 truncate">{name}</span> {up}👍 {down}👎
        </p>
      ))}
      {dishes.length === 0 && <p className="text-muted text-sm">{ifNone}</p>}
    </section>
  );
}
