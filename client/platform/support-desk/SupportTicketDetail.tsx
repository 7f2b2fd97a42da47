/*
 * Shows one support ticket and what can be done with it: change its status, triage it, rate it,
 * read its timeline and add comments with pictures. Changes to the ticket go through one helper
 * that blocks the controls, reports the outcome as a toast and then invalidates the cached tickets
 * and messages. The new state thus comes back through the queries and the ticket prop instead of
 * being patched here. Which controls appear depends on the user's role and on whether the user
 * reported the ticket. Unsent text and pictures are local state until they are posted.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { browserLanguage } from "../../core/language/browser-language";
import { useApp } from "../../core/session/app-context";
import { MANAGER_ROLES } from "../../core/session/roles";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { submits } from "../../core/ui/submits";
import {
  assignSupportTicket,
  captureViewportScreenshot,
  postSupportComment,
  requestSupportFeedback,
  ScreenshotAnnotator,
  SUPPORT_PRIORITIES,
  SUPPORT_STATUSES,
  type SupportAttachment,
  type SupportTicket,
  type SupportTicketMessage,
  submitSupportFeedback,
  supportCategoryMeta,
  supportPriorityMeta,
  supportStatusMeta,
  updateSupportTicketStatus,
  uploadSupportAttachment,
} from "../../shell";
import { useSupportThread } from "./queries";
import { TicketTrace } from "./TicketTrace";
import { awaitsFeedback } from "./tickets";

/**
 * Gives a short time in the browser's language, in English for example "Mar 5, 02:30 PM"; the year
 * is not shown. A missing time gives an empty text, so callers can put the result into a sentence
 * without a check.
 */
export function formatTicketTime(time: string | null): string {
  if (!time) return "";
  try {
    const shape = { month: "short", day: "numeric", hour: "2-digit", minute: "2-digit" } as const;
    // format throws a RangeError when the text is not a valid date, which leads to the catch
    // below.
    return new Intl.DateTimeFormat(browserLanguage(), shape).format(new Date(time));
  } catch {
    // Falls back to the raw text, because an exception during rendering would take the whole
    // ticket view down with it.
    return time;
  }
}

/**
 * Without onBack the button that leads back to the list is not drawn. onUpdated hears of a change
 * just when the action returned an object with a ticket_number, so it is no signal for every
 * change.
 */
type Props = {
  ticket: SupportTicket;
  onBack?: () => void;
  onUpdated?: (ticket: SupportTicket) => void;
};

/** One ticket and its conversation. Mount it anew for another ticket: what was typed belongs to this one. */
export function SupportTicketDetail({ ticket, onBack, onUpdated }: Props) {
  const { session, profile, role, isPlatformAdmin, enterSupportMode } = useApp();
  const cache = useQueryClient();
  const thread = useSupportThread(ticket.id);
  // The file input is hidden: the Attach button clicks it through this ref, and attach empties it
  // afterwards.
  const files = useRef<HTMLInputElement>(null);
  const [text, setText] = useState("");
  // Pictures that are uploaded or captured but not yet part of a comment. They go out with the
  // next comment and can be removed until then.
  const [pending, setPending] = useState<SupportAttachment[]>([]);
  const [isInternal, setIsInternal] = useState(false);
  // One flag for the ticket's actions: while one of them runs, the controls that would start
  // another are disabled.
  const [isBusy, setIsBusy] = useState(false);
  // The picture shown in the viewer, set from the thumbnails of the description as well as from
  // those of the timeline; null keeps the viewer closed.
  const [viewed, setViewed] = useState<SupportAttachment | null>(null);

  const userId = session?.user.id;
  // The || operator skips empty names as well as missing ones. Without a name in the profile, the
  // part of the email before the @ is used, and "User" if there is no email either.
  const name =
    profile?.full_name || profile?.username || session?.user.email?.split("@")[0] || "User";
  const isReporter = ticket.reporter_id === userId;
  const isVenueAdmin = MANAGER_ROLES.includes(role ?? "");
  // A manager who reported the ticket still gets the triage bar, because being the reporter plays
  // no part here.
  const isTriager = isPlatformAdmin || isVenueAdmin;
  // The first match wins. A platform admin acts as support_admin even on an own ticket; a manager
  // is venue_admin on tickets of others but an ordinary user on an own one. The timeline labels
  // comments by this value, so it decides between the Support and the Reporter badge.
  const actorRole: SupportTicketMessage["author_role"] = isPlatformAdmin
    ? "support_admin"
    : isVenueAdmin && !isReporter
      ? "venue_admin"
      : "user";
  // Shared by the status change and the feedback request. The fallback for actorId just satisfies
  // the type: setStatus stops without a userId, and the request button is disabled without one.
  const actor = { ticketId: ticket.id, actorId: userId ?? "", actorName: name, actorRole };
  const messages = thread.data ?? [];

  // Runs one action and handles what surrounds it. A failure of act does not throw but gives
  // false, so a caller with follow-up steps has to look at the result. done is a text, a function
  // that makes the text from the result, or null for no toast. isChange is false for steps that
  // touch just the draft, such as a capture; ticket and messages are then not fetched again.
  async function run<Result>(
    act: () => Promise<Result>,
    done: string | ((result: Result) => string) | null,
    failure: string,
    isChange = true,
  ): Promise<boolean> {
    setIsBusy(true);
    try {
      const result = await act();
      if (done) showToast(typeof done === "string" ? done : done(result), "ok");
      if (isChange) {
        // act may return anything, so the result counts as a ticket just when it is an object with
        // a ticket_number. The test for a truthy result comes first because typeof null is
        // "object" too, and the in operator would throw on null.
        if (result && typeof result === "object" && "ticket_number" in result) {
          onUpdated?.(result as unknown as SupportTicket);
        }
        // Awaited so that the controls stay blocked until the mounted queries have fetched again;
        // released earlier, they would work on the old ticket. The first key has no id and matches
        // each query whose key starts with support_tickets, so lists are refreshed along with the
        // ticket.
        await Promise.all([
          cache.invalidateQueries({ queryKey: ["support_tickets"] }),
          cache.invalidateQueries({ queryKey: ["support_ticket_messages", ticket.id] }),
        ]);
      }
      return true;
    } catch (problem) {
      // An Error with a message is shown in its own words; anything else that was thrown, such as
      // a plain string, gives the caller's text.
      showToast((problem instanceof Error && problem.message) || failure, "err");
      return false;
    } finally {
      // Stands in finally so that a failure releases the controls as well.
      setIsBusy(false);
    }
  }

  // Sends nothing without a signed-in user. requestFeedback stays off unless the caller asks for
  // it: the close button does so when a triager closes someone else's ticket that has no rating
  // yet, whereas choosing closed in the triage bar does not.
  const setStatus = (nextStatus: SupportTicket["status"], note?: string, requestFeedback = false) =>
    userId &&
    run(
      () => updateSupportTicketStatus({ ...actor, nextStatus, note, requestFeedback }),
      `Ticket ${ticket.ticket_number} marked ${supportStatusMeta(nextStatus).label}`,
      "Could not update status",
    );

  async function post() {
    // A comment needs text or a picture, and blanks do not count as text. Three spaces without a
    // picture stop here; with a picture they go on, and the body becomes "Attached screenshot".
    // The Send button is disabled by the same test.
    if (!userId || (!text.trim() && pending.length === 0)) return;
    // An internal note needs both the ticked box and a platform admin, so the box alone does not
    // make a comment internal.
    const comment = {
      ticketId: ticket.id,
      authorId: userId,
      authorName: name,
      authorRole: actorRole,
      body: text.trim() || "Attached screenshot",
      attachments: pending,
      isInternal: isPlatformAdmin && isInternal,
    };
    const isPosted = await run(
      () => postSupportComment(comment),
      comment.isInternal ? "Internal note saved" : "Comment posted",
      "Could not post comment",
    );
    // After a failure the draft stays, and the user can send it again without typing or uploading
    // anew.
    if (!isPosted) return;
    setText("");
    setPending([]);
    // Reset too, so the next comment is a normal one unless the box is ticked again.
    setIsInternal(false);
  }

  // Uploads the chosen files and adds them to the draft; nothing is posted yet, so run is told
  // that the ticket has not changed and shows no toast on success.
  async function attach(chosen: File[]) {
    await run(
      async () => {
        const stored: SupportAttachment[] = [];
        // Takes the first four files of one choice: of six, the last two are left out without a
        // message. The limit holds for each choice, so a second one can add four more.
        for (const file of chosen.slice(0, 4)) {
          const options = { name: file.name, source: "upload", userId } as const;
          // Awaited inside the loop, so the files are uploaded one after another and keep the
          // order in which they were chosen.
          stored.push(await uploadSupportAttachment(file, options));
        }
        // Reached just when each upload worked: if the third of four fails, the first two are not
        // added either. The updater form starts from the present list, because a picture can be
        // removed while the uploads run and would come back if the older list were used.
        setPending((before) => [...before, ...stored]);
      },
      null,
      "Upload failed",
      false,
    );
    // Browsers fire no change event when the same file is chosen again, so the input is emptied,
    // after a failure too, to let the user retry. The caller has already copied the files into an
    // array, so this takes nothing away from the upload.
    if (files.current) files.current.value = "";
  }

  const status = supportStatusMeta(ticket.status);
  const category = supportCategoryMeta(ticket.category);
  const priority = supportPriorityMeta(ticket.priority);
  // A closed ticket gets the reopen button and a hint above the comment field; commenting and
  // triage stay possible.
  const isClosed = ticket.status === "closed";

  // In the line below the subject, parts that are null are dropped, so a ticket without a venue or
  // an assignee leaves no doubled dots. The remaining texts serve as React keys, and their
  // different prefixes keep them distinct.
  return (
    <article className="scroll-y grid min-h-0 content-start gap-4">
      <header className="card grid gap-2 p-4">
        <div className="flex flex-wrap items-center gap-2">
          {onBack && (
            <button type="button" className="btn btn-sm lg:hidden" onClick={onBack}>
              <Icon name="arrow-left" /> Tickets
            </button>
          )}
          <code className="badge" translate="no">
            {ticket.ticket_number}
          </code>
          <span data-meaning="state" className={`chip ${status.tone}`}>
            {status.label}
          </span>
          <span className={`chip ${priority.tone}`}>{priority.label}</span>
          <span className={`chip ${category.tone}`}>{category.label}</span>
          {awaitsFeedback(ticket) && <span className="chip tone-loyalty">Feedback Requested</span>}
        </div>
        <h2 className="font-bold text-xl wrap-anywhere" translate="no">
          {ticket.subject}
        </h2>
        <p className="text-muted text-sm">
          {[
            ticket.reporter_role
              ? `Reported by ${ticket.reporter_name} (${ticket.reporter_role.replaceAll("_", " ")})`
              : `Reported by ${ticket.reporter_name}`,
            ticket.restaurant_name && `Venue: ${ticket.restaurant_name}`,
            ticket.assigned_name && `Assigned: ${ticket.assigned_name}`,
            `Opened ${formatTicketTime(ticket.created_at)}`,
          ]
            .filter((part) => part !== null)
            .map((part, index) => (
              <span key={part}>{index > 0 ? <> · {<span>{part}</span>}</> : part}</span>
            ))}
        </p>
        <div className="flex flex-wrap gap-2">
          {isPlatformAdmin && ticket.restaurant_id && (
            <button
              type="button"
              className="btn"
              onClick={() => enterSupportMode(ticket.restaurant_id as string)}
            >
              <Icon name="shield" /> Assist Venue
            </button>
          )}
          {isClosed ? (
            <button
              type="button"
              className="btn"
              data-testid="reopen-ticket-btn"
              disabled={isBusy}
              onClick={() => setStatus("open", "Reopened ticket")}
            >
              Reopen Ticket
            </button>
          ) : (
            <button
              type="button"
              className="btn"
              data-testid="close-ticket-btn"
              disabled={isBusy}
              onClick={() =>
                setStatus(
                  "closed",
                  undefined,
                  isTriager && !isReporter && ticket.feedback_rating === null,
                )
              }
            >
              {isTriager && !isReporter ? "Close & Request Feedback" : "Close Ticket"}
            </button>
          )}
        </div>
      </header>

      {isTriager && (
        <section
          className="card flex flex-wrap items-center gap-2 p-3"
          data-testid="support-admin-triage-bar"
        >
          <strong>Triage:</strong>
          <select
            className="input w-auto"
            aria-label="Ticket status"
            data-meaning="state"
            disabled={isBusy}
            value={ticket.status}
            onChange={(event) => setStatus(event.target.value as SupportTicket["status"])}
          >
            {SUPPORT_STATUSES.map(({ id, label }) => (
              <option key={id} value={id}>
                {label}
              </option>
            ))}
          </select>
          <select
            className="input w-auto"
            aria-label="Ticket priority"
            disabled={isBusy}
            value={ticket.priority}
            onChange={(event) => {
              // Assignment and priority go through the same call, so the present assignee is sent
              // along unchanged with the new priority.
              const { assigned_to: assignedTo, assigned_name: assignedName } = ticket;
              const next = { ticketId: ticket.id, assignedTo, assignedName };
              // This is the newly chosen value and hides the outer priority, which holds label and
              // tone of the old one. The select is bound to the ticket, so it shows the new value
              // once the refetched ticket arrives.
              const priority = event.target.value as SupportTicket["priority"];
              run(
                () => assignSupportTicket({ ...next, priority }),
                `Priority set to ${supportPriorityMeta(priority).label}`,
                "Could not update priority",
              );
            }}
          >
            {SUPPORT_PRIORITIES.map(({ id, label }) => (
              <option key={id} value={id}>
                {label}
              </option>
            ))}
          </select>
          <button
            type="button"
            className="btn btn-sm"
            disabled={isBusy || !userId || ticket.assigned_to === userId}
            onClick={() =>
              run(
                () =>
                  assignSupportTicket({
                    ticketId: ticket.id,
                    assignedTo: userId as string,
                    assignedName: name,
                  }),
                `Assigned ${ticket.ticket_number} to ${name}`,
                "Could not assign ticket",
              )
            }
          >
            {ticket.assigned_to === userId ? "Assigned to you" : "Assign to me"}
          </button>
          <button
            type="button"
            className="btn btn-sm"
            data-testid="request-ticket-feedback-btn"
            disabled={isBusy || !userId}
            onClick={() =>
              run(
                () => requestSupportFeedback(actor),
                "Feedback request sent to reporter",
                "Could not request feedback",
              )
            }
          >
            {ticket.feedback_requested ? "Re-send Feedback Request" : "Request Feedback"}
          </button>
        </section>
      )}

      <FeedbackCard
        ticket={ticket}
        isReporter={isReporter}
        isBusy={isBusy}
        onSubmit={(rating, comment) =>
          run(
            () =>
              submitSupportFeedback({
                ticketId: ticket.id,
                reporterId: userId as string,
                reporterName: name,
                rating,
                comment,
              }),
            "Thank you — your feedback has been saved!",
            "Could not submit feedback",
          )
        }
      />

      <section className="card grid gap-3 p-4">
        <h3 className="font-semibold">Issue Description</h3>
        <p className="whitespace-pre-wrap wrap-anywhere" translate="no">
          {ticket.description || ticket.subject}
        </p>
        {ticket.attachments.length > 0 && (
          <>
            <h4 className="font-semibold text-sm">
              {`Attached Screenshots (${ticket.attachments.length})`}
            </h4>
            <Thumbnails pictures={ticket.attachments} onOpen={setViewed} />
          </>
        )}
        <TicketTrace pageUrl={ticket.page_url} trace={ticket.trace_context} />
      </section>

      <section className="card grid gap-3 p-4">
        <h3 className="font-semibold">{`Comments & Activity Timeline (${messages.length})`}</h3>
        {thread.isPending ? (
          <p className="text-muted">Loading timeline…</p>
        ) : messages.length === 0 ? (
          <p className="text-muted">No replies yet — add a comment or screenshot below anytime.</p>
        ) : (
          <ol className="grid gap-2" data-testid="ticket-messages-list">
            {messages.map((message) => (
              <li key={message.id}>
                <Message message={message} onOpen={setViewed} />
              </li>
            ))}
          </ol>
        )}
        <form
          className="grid gap-2 border-line border-t pt-3"
          data-testid="ticket-comment-form"
          onSubmit={submits(post)}
        >
          {isClosed && (
            <p className="text-muted text-sm">
              This ticket is marked <b>{status.label}</b>. You can still post a comment or click{" "}
              <b>Reopen Ticket</b> anytime if the issue continues.
            </p>
          )}
          {pending.length > 0 && (
            <ul className="flex flex-wrap gap-2">
              {pending.map((one) => (
                <li key={one.id} className="chip">
                  <img
                    src={one.data_url || one.url}
                    alt=""
                    className="size-6 rounded object-cover"
                  />
                  <span className="max-w-32 truncate" translate="no">
                    {one.name}
                  </span>
                  <button
                    type="button"
                    aria-label={`Remove ${one.name}`}
                    onClick={() => setPending(pending.filter(({ id }) => id !== one.id))}
                  >
                    <Icon name="close" size={16} />
                  </button>
                </li>
              ))}
            </ul>
          )}
          <textarea
            className="input"
            rows={2}
            aria-label="Ticket comment"
            placeholder="Write a comment or update…"
            value={text}
            onChange={(event) => setText(event.target.value)}
          />
          {isPlatformAdmin && (
            <label className="flex items-center gap-2 text-sm">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={isInternal}
                onChange={(event) => setIsInternal(event.target.checked)}
              />
              Save as internal support note (visible only to Platform Support)
            </label>
          )}
          <div className="flex flex-wrap gap-2">
            <button
              type="button"
              className="btn btn-sm"
              title="Capture current screen"
              disabled={isBusy}
              onClick={() =>
                run(
                  async () => {
                    // If the capture fails, the next line is not reached: the draft stays as it
                    // was and run shows the error.
                    const capture = await captureViewportScreenshot(userId);
                    setPending((before) => [...before, capture]);
                  },
                  "Screen captured for comment",
                  "Capture failed",
                  false,
                )
              }
            >
              <Icon name="camera" /> Capture
            </button>
            <button
              type="button"
              className="btn btn-sm"
              title="Upload screenshot"
              disabled={isBusy}
              onClick={() => files.current?.click()}
            >
              <Icon name="image" /> Attach
            </button>
            <input
              ref={files}
              type="file"
              accept="image/*"
              multiple
              hidden
              aria-label="Attach screenshot to comment"
              onChange={(event) => attach([...(event.target.files ?? [])])}
            />
            <button
              type="submit"
              className="btn btn-primary ms-auto"
              data-testid="post-ticket-comment-btn"
              disabled={isBusy || (!text.trim() && pending.length === 0)}
            >
              Send Comment
            </button>
          </div>
        </form>
      </section>
      <ScreenshotAnnotator
        readOnly
        attachment={viewed}
        open={Boolean(viewed)}
        onClose={() => setViewed(null)}
      />
    </article>
  );
}

/**
 * Thumbnails and Message just report which picture was clicked; SupportTicketDetail keeps it and
 * shows it in the viewer.
 */
type Opens = { onOpen: (picture: SupportAttachment) => void };

/**
 * Draws each picture as a button that opens it. data_url is used if there is one and url
 * otherwise, the same choice as for the small pictures of the draft.
 */
function Thumbnails({ pictures, onOpen }: Opens & { pictures: SupportAttachment[] }) {
  return (
    <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
      {pictures.map((picture) => (
        <button
          key={picture.id}
          type="button"
          className="grid gap-1 text-start"
          onClick={() => onOpen(picture)}
        >
          <img
            src={picture.data_url || picture.url}
            alt={picture.name}
            className="h-24 w-full rounded border border-line object-cover"
          />
          <span className="truncate text-muted text-xs" translate="no">
            {picture.name}
          </span>
        </button>
      ))}
    </div>
  );
}

/**
 * Draws one timeline entry in one of two shapes. A comment becomes a box with author, badge, text
 * and pictures; an entry of another kind becomes a single line with an icon, in which attachments
 * and the internal mark are not shown.
 */
function Message({ message, onOpen }: Opens & { message: SupportTicketMessage }) {
  const time = formatTicketTime(message.created_at);
  if (message.kind !== "comment") {
    return (
      <p className="flex flex-wrap items-center gap-1 text-muted text-sm">
        <Icon name={message.kind === "status_change" ? "history" : "loyalty"} size={16} />
        <b translate="no">{message.author_name}</b> — <span>{message.body}</span>
        <time dateTime={message.created_at}>{time}</time>
      </p>
    );
  }
  // Each role except user counts as support, so a venue manager's comment on someone else's ticket
  // gets the Support badge too.
  const isSupport = message.author_role !== "user";
  // Internal is tested before support, so a support admin's internal note appears in the warning
  // tone. The badge below tests in the same order; change both together, or colour and badge would
  // disagree.
  const box = message.is_internal ? "tone-warning" : isSupport ? "tone-primary" : "bg-sunk";
  return (
    <div className={`grid gap-2 rounded-xl p-3 ${box}`}>
      <p className="flex flex-wrap items-center gap-2 text-sm">
        <b translate="no">{message.author_name}</b>
        {message.is_internal ? (
          <span className="chip tone-warning">Internal Note</span>
        ) : isSupport ? (
          <span className="chip tone-primary">Support</span>
        ) : (
          <span className="chip tone-neutral">Reporter</span>
        )}
        <time className="ms-auto" dateTime={message.created_at}>
          {time}
        </time>
      </p>
      <p className="whitespace-pre-wrap text-ink wrap-anywhere" translate="no">
        {message.body}
      </p>
      {message.attachments.length > 0 && (
        <Thumbnails pictures={message.attachments} onOpen={onOpen} />
      )}
    </div>
  );
}

/**
 * onSubmit resolves to whether the feedback was saved, and the card depends on that to decide
 * whether to leave its form.
 */
type FeedbackProps = {
  ticket: SupportTicket;
  isReporter: boolean;
  isBusy: boolean;
  onSubmit: (rating: number, comment: string) => Promise<boolean>;
};

/**
 * Shows the stored rating or the form for giving one. With a stored rating the form appears just
 * after Update feedback, which is offered to the reporter alone, and then has a Cancel button.
 * Without a rating the reporter sees the form at once, whether or not feedback was requested.
 */
function FeedbackCard({ ticket, isReporter, isBusy, onSubmit }: FeedbackProps) {
  const { feedback_rating: stored, feedback_comment: storedComment } = ticket;
  const [isEditing, setIsEditing] = useState(false);
  // Starts at five stars if there is no rating yet. The initial value is read at mounting alone,
  // so a rating that arrives later with a refetched ticket does not change this state.
  const [rating, setRating] = useState(stored ?? 5);
  const [comment, setComment] = useState(storedComment ?? "");
  // Other users see no card until there is a rating. The return stands after the hooks because
  // React needs the same hooks in the same order on each render.
  if (stored === null && !isReporter) return null;
  const tone = awaitsFeedback(ticket) ? "tone-loyalty" : "tone-success";

  // The stars are two runs that add up to five: a rating of 3 gives three full and 5 - 3 = 2
  // hollow ones. The stored rating must not exceed 5, because repeat throws on a negative count.
  return (
    <section className={`grid gap-2 rounded-2xl p-4 ${tone}`} data-testid="ticket-feedback-card">
      {stored !== null && !isEditing ? (
        <>
          <p className="font-semibold">
            {"★".repeat(stored)}
            {"☆".repeat(5 - stored)} <span>{`(${stored}/5 Support Rating)`}</span>
          </p>
          {storedComment && <p translate="no">“{storedComment}”</p>}
          <p className="text-sm">{`Submitted ${formatTicketTime(ticket.feedback_submitted_at)}`}</p>
          {isReporter && (
            <button
              type="button"
              className="btn btn-sm justify-self-start"
              onClick={() => {
                // Rating and comment are copied from the ticket again, because Cancel just hides
                // the form and leaves the discarded input in the state.
                setRating(stored);
                setComment(storedComment ?? "");
                setIsEditing(true);
              }}
            >
              Update feedback
            </button>
          )}
        </>
      ) : (
        <>
          <h3 className="font-semibold">
            {ticket.feedback_requested
              ? "Support requested your feedback"
              : "Share feedback on this ticket anytime"}
          </h3>
          <p className="text-sm">
            Rate your support experience or let us know if everything is working smoothly now.
          </p>
          <fieldset className="flex gap-1">
            <legend className="sr-only">Support rating</legend>
            {[1, 2, 3, 4, 5].map((stars) => (
              <button
                key={stars}
                type="button"
                className={`btn btn-ghost text-2xl ${stars <= rating ? "text-warning" : "text-muted"}`}
                aria-label={`Rate ${stars} out of 5 stars`}
                aria-pressed={stars === rating}
                onClick={() => setRating(stars)}
              >
                ★
              </button>
            ))}
          </fieldset>
          <input
            className="input"
            aria-label="Feedback comment"
            placeholder="Optional feedback note (e.g. Fixed quickly, thank you!)"
            value={comment}
            onChange={(event) => setComment(event.target.value)}
          />
          <div className="flex gap-2">
            {isEditing && (
              <button type="button" className="btn" onClick={() => setIsEditing(false)}>
                Cancel
              </button>
            )}
            <button
              type="button"
              className="btn btn-primary"
              data-testid="submit-ticket-feedback-btn"
              disabled={isBusy}
              onClick={async () => {
                // After a failure the form stays open with its input. For a first rating isEditing
                // is already false, and the form gives way to the stars when the refetched ticket
                // carries the rating.
                if (await onSubmit(rating, comment)) setIsEditing(false);
              }}
            >
              Submit Feedback
            </button>
          </div>
        </>
      )}
    </section>
  );
}
