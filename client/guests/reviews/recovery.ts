import type { Database } from "../../../backend/schema";

export type Review = Database["public"]["Tables"]["feedback"]["Row"];

export const RECOVERY_STATUSES = [
  { id: "new", label: "New", tone: "tone-danger" },
  { id: "assigned", label: "Assigned", tone: "tone-warning" },
  { id: "contacted", label: "Contacted", tone: "tone-info" },
  { id: "resolved", label: "Resolved", tone: "tone-success" },
] as const;

/** What was marked handled before any recovery work counts as resolved. */
export const effectiveRecoveryStatus = ({
  recovery_status,
  status,
}: Pick<Review, "recovery_status" | "status">): string =>
  recovery_status || (status === "handled" ? "resolved" : "new");

export const needsRecovery = (review: Pick<Review, "rating" | "recovery_status" | "status">) =>
  review.rating <= 3 && effectiveRecoveryStatus(review) !== "resolved";

export function replyReleaseState(review: Review): { label: string; tone: string } | null {
  if (review.response_posted_at || review.response_sent_at) {
    return review.response_release_mode === "api_dispatched"
      ? { label: "Dispatched via verified provider API", tone: "tone-success" }
      : { label: "Posted externally — manually confirmed", tone: "tone-success" };
  }
  if (review.response_approved_at) {
    return review.response_copied_at
      ? { label: "Approved · Copied (awaiting external post)", tone: "tone-info" }
      : { label: "Reply approved", tone: "tone-info" };
  }
  return review.response_draft?.trim()
    ? { label: "Draft pending approval", tone: "tone-warning" }
    : null;
}
