/*
 * Turns stored ticket and message rows into objects whose listed fields are filled, and supplies
 * the labels, icons and tones for their codes. The two normalizers take partial rows, so a missing
 * or null column ends as a default or an explicit null. The meta lookups do the same for display:
 * an id they don't know gets a real entry instead of undefined. The exported ticket and message
 * types are derived from the normalizers, so shape and type change together. Nothing here keeps
 * state or calls the server.
 */
import type { Database } from "../../../backend/schema";
import { isPlainObject } from "../../core/plain-object";

export type SupportAttachment = {
  id: string;
  name: string;
  url: string;
  data_url?: string;
  mime_type?: string;
  width?: number;
  height?: number;
  captured_at?: string;
  source?: "upload" | "viewport_capture" | "screen_share" | "clipboard";
};

/**
 * The first entry doubles as the fallback of supportCategoryMeta, so a new category belongs below
 * it. The literal types from "as const" keep the ids exact.
 */
export const SUPPORT_CATEGORIES = [
  { id: "bug", label: "Bug / System Error", icon: "error", tone: "tone-danger" },
  { id: "ui_ux", label: "Screen / Mobile Layout", icon: "layout", tone: "tone-info" },
  { id: "orders_pos", label: "Orders, POS & Kitchen", icon: "orders", tone: "tone-primary" },
  { id: "payments_billing", label: "Payments & Billing", icon: "payments", tone: "tone-success" },
  { id: "printer_hardware", label: "Printer & Hardware", icon: "printer", tone: "tone-warning" },
  { id: "performance", label: "Slow / Sync Issue", icon: "clock", tone: "tone-warning" },
  { id: "account_access", label: "Login, PIN & Permissions", icon: "lock", tone: "tone-neutral" },
  { id: "feature_request", label: "Feature Suggestion", icon: "sparkles", tone: "tone-loyalty" },
  { id: "other", label: "General Question", icon: "help", tone: "tone-neutral" },
] as const;

export const SUPPORT_PRIORITIES = [
  { id: "low", label: "Low", tone: "tone-neutral" },
  { id: "normal", label: "Normal", tone: "tone-info" },
  { id: "high", label: "High", tone: "tone-warning" },
  { id: "urgent", label: "Urgent (Blocking Service)", tone: "tone-danger" },
] as const;

/**
 * The order matters beyond display: supportStatusMeta falls back on the first entry.
 */
export const SUPPORT_STATUSES = [
  { id: "open", label: "Open", tone: "tone-primary" },
  { id: "in_progress", label: "In Progress", tone: "tone-warning" },
  { id: "waiting_on_user", label: "Waiting on You", tone: "tone-loyalty" },
  { id: "resolved", label: "Resolved", tone: "tone-success" },
  { id: "closed", label: "Closed", tone: "tone-neutral" },
] as const;

/**
 * An unknown or missing id shows as Open, the status that normalizeSupportTicket fills in too.
 */
export const supportStatusMeta = (id: unknown) =>
  SUPPORT_STATUSES.find((one) => one.id === id) ?? SUPPORT_STATUSES[0];
/**
 * The fallback is index 1, not 0: an id such as "critical" shows as Normal. Putting an entry
 * before "normal" would shift it.
 */
export const supportPriorityMeta = (id: unknown) =>
  SUPPORT_PRIORITIES.find((one) => one.id === id) ?? SUPPORT_PRIORITIES[1];
export const supportCategoryMeta = (id: unknown) =>
  SUPPORT_CATEGORIES.find((one) => one.id === id) ?? SUPPORT_CATEGORIES[0];

type Tables = Database["public"]["Tables"];
type TicketRow = Partial<Tables["support_tickets"]["Row"]>;
type MessageRow = Partial<Tables["support_ticket_messages"]["Row"]>;

/**
 * Gives callers an object they can read keys from, even where the column holds null or a list.
 */
const recordOf = (value: unknown) => (isPlainObject(value) ? value : {});
/**
 * Checks only that the value is a list. The entries are passed on as stored, so the cast is a
 * promise about them and no test.
 */
const listOf = (value: unknown) => (Array.isArray(value) ? (value as SupportAttachment[]) : []);

export type SupportTicket = ReturnType<typeof normalizeSupportTicket>;
/** A row as screens may rely on it, whatever an older version has stored. */
export function normalizeSupportTicket(row: TicketRow) {
  // Read once, so that a row without dates gets the same moment for created_at, updated_at and
  // last_activity_at.
  const created = row.created_at ?? new Date().toISOString();
  // The ?? defaults replace only null and undefined: a stored empty subject or a false flag stays.
  // A missing rating stays null, since Number(null) would turn it into 0.
  return {
    id: String(row.id ?? ""),
    ticket_number: row.ticket_number ?? "SUP-0000",
    reporter_id: row.reporter_id ?? "",
    reporter_name: row.reporter_name ?? "User",
    reporter_email: row.reporter_email ?? null,
    reporter_role: row.reporter_role ?? null,
    restaurant_id: row.restaurant_id ?? null,
    restaurant_name: row.restaurant_name ?? null,
    category: row.category ?? "bug",
    priority: row.priority ?? "normal",
    status: row.status ?? "open",
    subject: row.subject ?? "",
    description: row.description ?? "",
    page_url: row.page_url ?? null,
    attachments: listOf(row.attachments),
    trace_context: recordOf(row.trace_context),
    assigned_to: row.assigned_to ?? null,
    assigned_name: row.assigned_name ?? null,
    feedback_requested: row.feedback_requested ?? false,
    feedback_requested_at: row.feedback_requested_at ?? null,
    feedback_requested_by: row.feedback_requested_by ?? null,
    feedback_rating: row.feedback_rating == null ? null : Number(row.feedback_rating),
    feedback_comment: row.feedback_comment ?? null,
    feedback_submitted_at: row.feedback_submitted_at ?? null,
    resolved_at: row.resolved_at ?? null,
    closed_at: row.closed_at ?? null,
    closed_by: row.closed_by ?? null,
    last_activity_at: row.last_activity_at ?? created,
    created_at: created,
    updated_at: row.updated_at ?? created,
  };
}

export type SupportTicketMessage = ReturnType<typeof normalizeSupportMessage>;
/**
 * Like the ticket normalizer, but for one line of a thread. Without a stored kind it counts as a
 * comment, and without a stored is_internal it counts as not internal.
 */
export function normalizeSupportMessage(row: MessageRow) {
  return {
    id: String(row.id ?? ""),
    ticket_id: String(row.ticket_id ?? ""),
    author_id: row.author_id ?? null,
    author_name: row.author_name ?? "User",
    author_role: row.author_role ?? "user",
    kind: row.kind ?? "comment",
    is_internal: row.is_internal ?? false,
    body: row.body ?? "",
    attachments: listOf(row.attachments),
    meta: recordOf(row.meta),
    created_at: row.created_at ?? new Date().toISOString(),
  };
}
