import { useState } from "react";
import { useRestaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { RecordList } from "../../core/ui/RecordList";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { formatVenueDateTime } from "../../core/venue-time";
import { useAllReviews } from "./queries";
import { ReviewDetail } from "./ReviewDetail";
import {
  effectiveRecoveryStatus,
  needsRecovery,
  RECOVERY_STATUSES,
  type Review,
  replyReleaseState,
} from "./recovery";

/** Every review, and what became of the low ones. */
export function ReviewsRecoveryList() {
  const { id, timezone } = useRestaurant();
  const reviews = useAllReviews(id, true);
  const [filter, setFilter] = useState("all");
  const [openId, setOpenId] = useState<string | null>(null);
  const all = reviews.data ?? [];
  const open = all.find((review) => review.id === openId);
  const isShown = (review: Review) =>
    filter === "all" ||
    (filter === "needs_recovery"
      ? needsRecovery(review)
      : effectiveRecoveryStatus(review) === filter);

  return (
    <div className="grid grid-cols-1 gap-4">
      <SegmentedButtons
        label="Recovery status"
        value={filter}
        onChange={setFilter}
        options={[
          { value: "all", label: `All (${all.length})` },
          {
            value: "needs_recovery",
            label: `Needs recovery (${all.filter(needsRecovery).length})`,
          },
          ...RECOVERY_STATUSES.map(({ id: value, label }) => ({ value, label })),
        ]}
      />
      <RecordList
        query={reviews}
        items={all.filter(isShown)}
        isFiltered={filter !== "all"}
        nothingFound="No reviews match these filters"
        empty={
          <EmptyState
            icon="⭐"
            title="No reviews yet"
            hint="Guest ratings submitted from QR receipts appear here automatically."
          />
        }
        row={(review) => {
          const stage = RECOVERY_STATUSES.find(
            (status) => status.id === effectiveRecoveryStatus(review),
          );
          const reply = replyReleaseState(review);
          return (
            <div
              className="kv-list-row flex flex-wrap items-center gap-3 px-4 py-3"
              data-testid={`review-card-${review.id}`}
            >
              <div className="grid flex-1 basis-60 gap-1">
                <span className="flex flex-wrap items-center gap-2">
                  <span className={`chip ${toneOfRating(review.rating)}`}>★ {review.rating}/5</span>
                  <span className={`chip ${stage?.tone}`}>{stage?.label}</span>
                  {reply && <span className={`chip ${reply.tone}`}>{reply.label}</span>}
                  <span className="text-muted text-sm">
                    {formatVenueDateTime(review.created_at, timezone, "d MMM yyyy, h:mm a")}
                  </span>
                </span>
                {review.comment ? (
                  <span translate="no">{review.comment}</span>
                ) : (
                  <em>No written comment</em>
                )}
              </div>
              <button
                type="button"
                className="btn btn-sm"
                data-testid={`manage-review-btn-${review.id}`}
                onClick={() => setOpenId(review.id)}
              >
                Respond & Notes
              </button>
            </div>
          );
        }}
      />
      {open && <ReviewDetail key={open.id} review={open} onClose={() => setOpenId(null)} />}
    </div>
  );
}

const toneOfRating = (rating: number) =>
  rating <= 2 ? "tone-danger" : rating === 3 ? "tone-warning" : "tone-success";
