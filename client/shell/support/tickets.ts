/*
 * Sends ticket changes to the server and reads the stored row back before answering. Creating,
 * changing status, asking for feedback, saving feedback and assigning all end in readTicket, which
 * normalizes the row or throws. The status and feedback functions then add a line to the thread,
 * and only after the ticket itself has changed. A comment takes its own path, because there the
 * message is the result and its failure has to reach the caller. No state is kept between calls.
 */
import type { Database, Json } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { addRow, changeRow } from "../../core/backend/write";
import {
  normalizeSupportMessage,
  normalizeSupportTicket,
  type SupportAttachment,
  type SupportTicket,
  type SupportTicketMessage,
  supportStatusMeta,
} from "./records";

type Tables = Database["public"]["Tables"];

/*
 * Every write on tickets and their threads. Each answers with the row as the server now has it, and throws a sentence
 * for people.
 */

type Written = Awaited<ReturnType<typeof addRow>>;

/**
 * Takes the answer of a finished write, picks the id of its first row and selects the whole ticket
 * again. Callers thus get every column the select returns, not just those they sent.
 */
async function readTicket({ data, error }: Written, failure: string): Promise<SupportTicket> {
  // The server's own message wins; the given sentence steps in where that message is empty.
  if (error) throw new Error(error.message || failure);
  const id = data[0]?.id as string;
  const row = await supabase.from("support_tickets").select("*").eq("id", id).maybeSingle();
  // maybeSingle answers with no data and no error when no row matches, so in that case the
  // fallback sentence is thrown.
  if (!row.data) throw new Error(row.error?.message || failure);
  return normalizeSupportTicket(row.data);
}

type Columns = Tables["support_tickets"]["Update"];
type Request = Pick<
  Columns,
  "feedback_requested" | "feedback_requested_at" | "feedback_requested_by"
>;
/**
 * The groups of columns that the functions below write together: a status with an optional
 * feedback request, the request alone, the submitted feedback, or the assignment with its
 * priority.
 */
type Step =
  | (Pick<Columns, "status"> & Request)
  | Request
  | Pick<Columns, "feedback_rating" | "feedback_comment" | "feedback_submitted_at">
  | Pick<Columns, "assigned_to" | "assigned_name" | "priority">;

/**
 * The same sentence goes to changeRow as its refusal and to readTicket as its fallback, so both
 * stages speak of the same failed action.
 */
const changeTicket = async (ticketId: string, change: Step, failure: string) =>
  readTicket(await changeRow("support_tickets", ticketId, change, { refusal: failure }), failure);

/** The change of the ticket stands, also where its line in the thread fails. */
async function addToThread(row: Tables["support_ticket_messages"]["Insert"]) {
  // An error in the answer is logged and not thrown. Throwing would make a saved ticket change
  // look failed and invite the caller to repeat it.
  const { error } = await addRow("support_ticket_messages", row);
  if (error) console.warn("The ticket's thread has no line of this change:", error.message);
}

export type NewSupportTicket = {
  reporterId: string;
  reporterName: string;
  reporterEmail?: string | null;
  reporterRole?: string | null;
  restaurantId?: string | null;
  restaurantName?: string | null;
  category: SupportTicket["category"];
  priority: SupportTicket["priority"];
  subject: string;
  description: string;
  pageUrl?: string | null;
  attachments?: SupportAttachment[];
  trace?: Record<string, unknown>;
};

/**
 * Inserts the ticket as open and adds no line to the thread. Subject and description are trimmed
 * but not checked for being empty, so a caller that requires them has to test first.
 */
export async function createSupportTicket(ticket: NewSupportTicket): Promise<SupportTicket> {
  const failure = "Could not create support ticket";
  // A name of blanks only becomes "Staff User", because || also replaces the empty string that
  // trim leaves. The ?? fields replace only null and undefined.
  const row = {
    reporter_id: ticket.reporterId,
    reporter_name: ticket.reporterName.trim() || "Staff User",
    reporter_email: ticket.reporterEmail ?? null,
    reporter_role: ticket.reporterRole ?? null,
    restaurant_id: ticket.restaurantId ?? null,
    restaurant_name: ticket.restaurantName ?? null,
    category: ticket.category,
    priority: ticket.priority,
    subject: ticket.subject.trim(),
    description: ticket.description.trim(),
    page_url: ticket.pageUrl ?? null,
    attachments: (ticket.attachments ?? []) as Json,
    trace_context: (ticket.trace ?? {}) as Json,
    status: "open" as const,
  };
  return readTicket(await addRow("support_tickets", row, failure), failure);
}

type AuthorRole = SupportTicketMessage["author_role"];
/**
 * Who acts on which ticket. The role is required, while a missing name is replaced by each
 * function with its own default.
 */
type Actor = { ticketId: string; actorId: string; actorName?: string; actorRole: AuthorRole };

/**
 * Adds a comment to a thread and leaves the ticket row itself alone. The comment counts as
 * internal only if the caller says so.
 */
export async function postSupportComment(comment: {
  ticketId: string;
  authorId: string;
  authorName?: string;
  authorRole: AuthorRole;
  body: string;
  attachments?: SupportAttachment[];
  isInternal?: boolean;
}) {
  const failure = "Could not post comment";
  const row = {
    ticket_id: comment.ticketId,
    author_id: comment.authorId,
    author_name: comment.authorName || "User",
    author_role: comment.authorRole,
    kind: "comment" as const,
    body: comment.body.trim(),
    attachments: (comment.attachments ?? []) as Json,
    is_internal: comment.isInternal ?? false,
  };
  const { data, error } = await addRow("support_ticket_messages", row, failure);
  // Unlike addToThread, this throws: a lost comment is the whole action lost.
  if (error) throw new Error(error.message || failure);
  const id = data[0]?.id as string;
  // single reports an error when there isn't exactly one row, so a comment that can't be read back
  // throws too.
  const message = await supabase.from("support_ticket_messages").select("*").eq("id", id).single();
  if (!message.data) throw new Error(message.error?.message || failure);
  return normalizeSupportMessage(message.data);
}

export async function updateSupportTicketStatus(
  change: Actor & { nextStatus: SupportTicket["status"]; note?: string; requestFeedback?: boolean },
): Promise<SupportTicket> {
  const { ticketId, actorId, nextStatus, note, requestFeedback = false } = change;
  // Without a request this is false, and spreading false adds no columns. A plain status change
  // therefore leaves an earlier feedback request as it is.
  const request = requestFeedback && {
    feedback_requested: true,
    feedback_requested_at: new Date().toISOString(),
    feedback_requested_by: actorId,
  };
  // The ticket changes first: if this throws, the thread gets no line about a change that didn't
  // happen.
  const ticket = await changeTicket(
    ticketId,
    { status: nextStatus, ...request },
    "Could not update ticket status",
  );
  // The thread shows the label, not the id. For "resolved" with the note "new cable" the body is
  // "Changed status to Resolved: new cable"; without a note it is "Changed ticket status to
  // Resolved."
  const { label } = supportStatusMeta(nextStatus);
  await addToThread({
    ticket_id: ticketId,
    author_id: actorId,
    author_name: change.actorName || "User",
    author_role: change.actorRole,
    kind: "status_change",
    body: note ? `Changed status to ${label}: ${note}` : `Changed ticket status to ${label}.`,
    meta: { next_status: nextStatus, feedback_requested: requestFeedback },
  });
  // This ticket was read before the thread line was added.
  return ticket;
}

/**
 * Marks the ticket as waiting for feedback without touching its status. updateSupportTicketStatus
 * can do the same in one write together with a status.
 */
export async function requestSupportFeedback(actor: Actor): Promise<SupportTicket> {
  const { ticketId, actorId } = actor;
  const request = {
    feedback_requested: true,
    feedback_requested_at: new Date().toISOString(),
    feedback_requested_by: actorId,
  };
  const ticket = await changeTicket(ticketId, request, "Could not request feedback");
  await addToThread({
    ticket_id: ticketId,
    author_id: actorId,
    author_name: actor.actorName || "Support Team",
    author_role: actor.actorRole,
    kind: "feedback_request",
    body: "Support requested your feedback — please let us know how we did and whether the issue is resolved.",
  });
  return ticket;
}

export async function submitSupportFeedback(feedback: {
  ticketId: string;
  reporterId: string;
  reporterName?: string;
  rating: number;
  comment?: string;
}): Promise<SupportTicket> {
  const { ticketId, reporterId } = feedback;
  // Rounds first, then keeps the result within 1 to 5: 4.5 becomes 5, 0 becomes 1 and 7 becomes 5.
  const rating = Math.min(5, Math.max(1, Math.round(feedback.rating)));
  // A comment of blanks only is stored as null, and the thread line then ends after the rating.
  const comment = feedback.comment?.trim() || null;
  // Saving the answer also ends the open request. The columns for when and by whom it was
  // requested aren't part of this change.
  const change = {
    feedback_rating: rating,
    feedback_comment: comment,
    feedback_submitted_at: new Date().toISOString(),
    feedback_requested: false,
  };
  const ticket = await changeTicket(ticketId, change, "Could not save feedback");
  await addToThread({
    ticket_id: ticketId,
    author_id: reporterId,
    author_name: feedback.reporterName || "User",
    author_role: "user",
    kind: "feedback_submitted",
    body: `Submitted ${rating}/5 rating${comment ? `: “${comment}”` : "."}`,
    meta: { rating },
  });
  return ticket;
}

/**
 * Null for both fields takes the ticket from whoever had it. No line is added to the thread.
 */
export async function assignSupportTicket(assignment: {
  ticketId: string;
  assignedTo: string | null;
  assignedName: string | null;
  priority?: SupportTicket["priority"];
}): Promise<SupportTicket> {
  const { ticketId, assignedTo, assignedName, priority } = assignment;
  // The priority column is left out when none is given, so a mere reassignment keeps the present
  // one.
  const change = {
    assigned_to: assignedTo,
    assigned_name: assignedName,
    ...(priority ? { priority } : {}),
  };
  return changeTicket(ticketId, change, "Could not update ticket assignment");
}
