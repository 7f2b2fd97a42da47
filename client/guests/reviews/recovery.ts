/*
 * The rules for reading a review: its effective stage, whether it still needs recovery, how far
 * the reply has got and whether it passes the filters. These are plain functions of the review
 * without state or requests, so the list, the cards and the dialog all reach the same answer.
 */
import type { Database } from "../../../backend/schema";

export type Review = Database["public"]["Tables"]["feedback"]["Row"];
type RecoveryStatus = NonNullable<Review["recovery_status"]>;

/**
 * The buttons appear in this order, and the first entry is also the fallback in
 * `recoveryStatusOf`.
 */
export const RECOVERY_STATUSES = [
  { id: "new", label: "New", tone: "tone-danger" },
  { id: "assigned", label: "Assigned", tone: "tone-warning" },
  { id: "contacted", label: "Contacted", tone: "tone-info" },
  { id: "resolved", label: "Resolved", tone: "tone-success" },
] as const;

/**
 * The wording is itself the saved value, so after a rename, reviews tagged with the old words
 * would match no button.
 */
export const REVIEW_TAGS = [
  "Slow service",
  "Food temperature",
  "Order accuracy",
  "Hospitality",
  "Packaging",
  "Staff praise",
];

/** What was marked handled before any recovery work counts as resolved. */
export const effectiveRecoveryStatus = ({
  recovery_status,
  status,
}: Pick<Review, "recovery_status" | "status">): RecoveryStatus =>
  recovery_status || (status === "handled" ? "resolved" : "new");

/**
 * An unresolved 3 counts, a resolved 3 doesn't, and a 4 never does.
 */
export const needsRecovery = (review: Pick<Review, "rating" | "recovery_status" | "status">) =>
  review.rating <= 3 && effectiveRecoveryStatus(review) !== "resolved";

export const recoveryStatusOf = (review: Review) =>
  RECOVERY_STATUSES.find(({ id }) => id === effectiveRecoveryStatus(review)) ??
  RECOVERY_STATUSES[0];

/**
 * Shares its cut points with `ratingColour`; change both together.
 */
export const ratingTone = (rating: number) =>
  rating <= 2 ? "tone-danger" : rating === 3 ? "tone-warning" : "tone-success";
export const ratingColour = (rating: number) =>
  rating <= 2 ? "#e11d48" : rating === 3 ? "#f59e0b" : "#10b981";

/**
 * Checks the furthest step first, since a posted reply may also carry the marks of earlier steps.
 * The copied mark counts only once the reply is approved, and a draft of only spaces gives null.
 */
export function replyReleaseState(
  review: Review,
): { state: string; label: string; tone: string } | null {
  if (review.response_posted_at || review.response_sent_at) {
    return review.response_release_mode === "api_dispatched"
      ? {
          state: "dispatched_api",
          label: "Dispatched via verified provider API",
          tone: "tone-success",
        }
      : {
          state: "posted_external",
          label: "Posted externally — manually confirmed",
          tone: "tone-success",
        };
  }
  if (review.response_approved_at) {
    return review.response_copied_at
      ? {
          state: "copied",
          label: "Approved · Copied (awaiting external post)",
          tone: "tone-info",
        }
      : { state: "approved", label: "Reply approved", tone: "tone-info" };
  }
  return review.response_draft?.trim()
    ? { state: "draft", label: "Draft pending approval", tone: "tone-warning" }
    : null;
}

/**
 * `status` is a plain string because it also takes "all" and "needs_recovery" besides the stages.
 */
export type ReviewFilter = { status: string; stars: "all" | "low" | "high" };

/**
 * In the stars test `<=` binds before `===`, so two booleans are compared. A 2 under "high" gives
 * false === true and is dropped; a 5 gives false === false and passes.
 */
export const passesFilter = (review: Review, { status, stars }: ReviewFilter) =>
  (status === "all" ||
    (status === "needs_recovery"
      ? needsRecovery(review)
      : effectiveRecoveryStatus(review) === status)) &&
  (stars === "all" || (stars === "low") === review.rating <= 3);
