/*
 * Draws one review for the list, either as an expandable row or as a card, from the same small
 * pieces. Neither shape fetches anything or keeps state: the review, the lookups and the write
 * functions all come in as props and are passed down whole. A changed stage or owner goes out
 * through `writes`, while the reply buttons only call `open`, which leaves showing the full case
 * to the parent. A control therefore shows a new value only once the parent passes a changed
 * review.
 */
import type { ReactNode } from "react";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { formatVenueDateTime } from "../../core/venue-time";
import { HeadOfficeNote } from "../../franchise";
import type { ReviewNote, ReviewWrites, StaffOption } from "./queries";
import {
  effectiveRecoveryStatus,
  RECOVERY_STATUSES,
  type Review,
  ratingColour,
  ratingTone,
  recoveryStatusOf,
  replyReleaseState,
} from "./recovery";
import { StaffSelect } from "./StaffSelect";

/**
 * What all reviews in the list have in common, so the parent builds it once per render and spreads
 * it over each row or card. `notesOf` has to return an array even when there are no notes, because
 * its length is read without a check. Callers here also count on it being oldest first.
 */
export type ReviewLook = {
  timezone: string;
  staff: readonly StaffOption[];
  writes: ReviewWrites;
  tableOf: (review: Review) => string | undefined;
  notesOf: (review: Review) => readonly ReviewNote[];
  open: (review: Review) => void;
};
type Props = ReviewLook & { review: Review };
/**
 * Whether a row is open is decided by the parent; the row only reports the toggle.
 */
type RowProps = Props & { isOpen: boolean; onToggle: () => void };

/**
 * `isOpen` does two jobs: it drives the expandable row, and it cuts the guest's comment to one
 * line in the summary while the row is closed. Once open, the summary shows the comment in full,
 * so the details below don't repeat it.
 */
export function ReviewRow(props: RowProps) {
  const { review, isOpen, onToggle } = props;
  return (
    <ExpandableListRow
      testId={`review-card-${review.id}`}
      accentColor={ratingColour(review.rating)}
      toggleLabel={`Toggle details for ${review.rating} star review`}
      open={isOpen}
      onToggle={onToggle}
      summary={
        <span className="grid gap-1 py-1">
          <Facts {...props} />
          <Comment review={review} isShort={!isOpen} />
        </span>
      }
      actions={<RespondButton {...props} />}
    >
      <Details {...props} />
    </ExpandableListRow>
  );
}

/**
 * The body of an expanded row. The draft is only a two-line preview, and its button opens the full
 * case without approving, copying or posting anything itself.
 */
function Details(props: Props) {
  const { review, notesOf, open } = props;
  // The heading counts all notes but only the last three are drawn. With five notes it says 5 and
  // shows the third, fourth and fifth, which are the newest because the list runs oldest first.
  const notes = notesOf(review);
  return (
    <div className="grid grid-cols-1 gap-3">
      <Chips review={review} />
      <HeadOfficeNote note={review.hq_note} />
      <Steps {...props} />
      {notes.length > 0 && (
        <div className="rounded-xl bg-sunk p-3 text-sm">
          <strong>Internal notes ({notes.length})</strong>
          {notes.slice(-3).map((note) => (
            <p key={note.id} translate="no">
              <strong>{note.author_name || "Staff"}:</strong> {note.body}
            </p>
          ))}
        </div>
      )}
      {review.response_draft && (
        <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3 text-sm">
          <div className="min-w-0 flex-1 basis-52">
            <strong>
              {review.response_draft_source === "ai" ? "Reply draft (AI)" : "Reply draft (Manual)"}
            </strong>
            <p className="line-clamp-2" translate="no">
              {review.response_draft}
            </p>
          </div>
          <button type="button" className="btn btn-sm" onClick={() => open(review)}>
            Approve / Copy / Post
          </button>
        </div>
      )}
    </div>
  );
}

/**
 * A card has no expanded state, so the comment is shown uncut, and notes appear only as the number
 * on the respond button. That button is handed to `Steps` as a child so that it wraps on the same
 * line as the two controls.
 */
export function ReviewCard(props: Props) {
  const { review } = props;
  return (
    <article className="card flex flex-col gap-3" data-testid={`review-card-${review.id}`}>
      <Facts {...props} />
      <div className="flex-1">
        <Comment review={review} />
      </div>
      <Chips review={review} />
      <HeadOfficeNote note={review.hq_note} />
      <Steps {...props}>
        <RespondButton {...props} />
      </Steps>
    </article>
  );
}

function Facts({ review, timezone, staff, tableOf }: Props) {
  const stage = recoveryStatusOf(review);
  const reply = replyReleaseState(review);
  // Undefined when the review has no table or the tables haven't loaded yet; the chip is then left
  // out.
  const table = tableOf(review);
  // Someone who is assigned but no longer in the staff list gets no owner chip. The select in
  // `Steps` still shows that the case has an owner.
  const owner = staff.find(({ userId }) => userId === review.assigned_to);
  return (
    <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
      <span className={`chip ${ratingTone(review.rating)}`}>
        {"★".repeat(review.rating)} {review.rating}/5
      </span>
      <span className={`chip ${stage.tone}`}>{stage.label}</span>
      {table && <span className="chip">Table {table}</span>}
      {owner && (
        <span className="chip">
          Owner: <span translate="no">{owner.name}</span>
        </span>
      )}
      {reply && (
        <span className={`chip ${reply.tone}`} data-testid={`review-reply-status-${review.id}`}>
          {reply.label}
        </span>
      )}
      <span className="text-muted text-sm">
        {formatVenueDateTime(review.created_at, timezone, "d MMM yyyy, h:mm a")}
      </span>
    </span>
  );
}

/**
 * Null and empty comments both get the placeholder. Long unbroken text may wrap anywhere, so it
 * can't push the layout wider.
 */
function Comment({ review: { comment }, isShort }: { review: Review; isShort?: boolean }) {
  if (!comment) return <em className="text-muted">No written comment</em>;
  return (
    <span
      translate="no"
      className={isShort ? "line-clamp-1 [overflow-wrap:anywhere]" : "[overflow-wrap:anywhere]"}
    >
      {comment}
    </span>
  );
}

function Chips({ review }: { review: Review }) {
  // Anything other than an array, null included, counts as no rated dishes, so the length and the
  // mapping below work on an array.
  const dishes = (Array.isArray(review.item_ratings) ? review.item_ratings : []) as {
    name: string;
    up: boolean;
  }[];
  // Returning null keeps an empty box from taking up a gap in the parent's layout. One dish and no
  // tags adds up to 1, which is enough to draw.
  if (dishes.length + review.tags.length === 0) return null;
  return (
    <div className="flex flex-wrap gap-2">
      {dishes.map(({ name, up }) => (
        <span key={name} className={`chip ${up ? "tone-success" : "tone-danger"}`}>
          {up ? "Liked:" : "Disliked:"} <span translate="no">{name}</span>
        </span>
      ))}
      {review.tags.map((tag) => (
        <span key={tag} className="chip tone-info">
          {tag}
        </span>
      ))}
    </div>
  );
}

/**
 * The status buttons show the effective stage, not the raw column, so a review without a recovery
 * status that was marked handled appears as Resolved.
 */
function Steps({ review, staff, writes, children }: Props & { children?: ReactNode }) {
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
      <SegmentedButtons
        label="Recovery status"
        value={effectiveRecoveryStatus(review)}
        onChange={(status) => writes.setRecoveryStatus(review, status)}
        options={RECOVERY_STATUSES.map(({ id: value, label }) => ({ value, label }))}
      />
      <StaffSelect
        label="Assign review to staff"
        staff={staff}
        value={review.assigned_to}
        onChange={(userId) => writes.assignReview(review, userId)}
      />
      {children}
    </div>
  );
}

function RespondButton({ review, notesOf, open }: Props) {
  const { length } = notesOf(review);
  return (
    <button
      type="button"
      className="btn btn-sm"
      data-testid={`manage-review-btn-${review.id}`}
      onClick={() => open(review)}
    >
      <span>Respond & Notes</span>
      {length > 0 && <span className="badge">{length}</span>}
    </button>
  );
}
