/*
 * Boils a table down to one state for its card and looks up the chip text and colours for it.
 * `stateOf` returns at its first matching check, so the order of the checks is the priority.
 * `TABLE_STATES` is keyed by the same union, so a new state does not compile until it has a look.
 */
import type { TableView } from "../room-view";

export type TableState =
  | "paid"
  | "needs_cleaning"
  | "to_approve"
  | "to_serve"
  | "bill_requested"
  | "in_service"
  | "available";

/** What a table's card shows first. */
export function stateOf(
  { table, paid, orders: [order] }: TableView,
  toApprove: ReadonlySet<string>,
  toServe: ReadonlySet<string>,
): TableState {
  // Payment outranks even cleaning.
  if (paid.length > 0) return "paid";
  if (table.status === "needs_cleaning") return "needs_cleaning";
  if (toApprove.has(table.id)) return "to_approve";
  // Food outranks the bill: a table in `toServe` whose order is `bill_requested` still gives
  // "to_serve".
  if (toServe.has(table.id)) return "to_serve";
  if (!order) return "available";
  return order.status === "bill_requested" ? "bill_requested" : "in_service";
}

export const TABLE_STATES: Record<TableState, { chip: string; tone: string; card: string }> = {
  paid: { chip: "✓ Paid", tone: "tone-active-solid", card: "tone-active" },
  needs_cleaning: {
    chip: "🧹 Needs Cleaning",
    tone: "tone-loyalty-solid pulse-soft",
    card: "tone-loyalty",
  },
  to_approve: {
    chip: "✅ QR Check Needed",
    tone: "tone-warning-solid",
    card: "tone-warning ring-2 ring-(--warning-solid)",
  },
  to_serve: {
    chip: "🍽️ Ready to Serve",
    tone: "tone-success-solid",
    card: "tone-success ring-2 ring-(--success-solid)",
  },
  bill_requested: { chip: "💳 Bill Req", tone: "tone-warning-solid", card: "tone-warning" },
  in_service: { chip: "🍽️ In Service", tone: "tone-info-solid", card: "tone-info" },
  available: { chip: "✓ Available", tone: "tone-success", card: "bg-surface" },
};
