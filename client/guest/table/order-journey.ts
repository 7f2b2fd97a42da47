import type { TableOrder } from "./queries";

/** What a line of the bill says about its food; also for other pages that show guests their order. */
export const GUEST_ITEM_STATUS_LABELS: Readonly<Record<string, { text: string; tone: string }>> = {
  draft: { text: "Sent to your waiter for confirmation", tone: "tone-warning" },
  new: { text: "Sent to kitchen", tone: "tone-info" },
  preparing: { text: "Being prepared", tone: "tone-warning" },
  ready: { text: "Ready — on its way", tone: "tone-success" },
  served: { text: "Served", tone: "tone-loyalty" },
};

export const WAITER_CALL_REASONS = [
  { id: "assistance", label: "Need assistance", icon: "🙋" },
  { id: "complaint", label: "Something is wrong", icon: "⚠️" },
  { id: "other", label: "Something else", icon: "💬" },
] as const;

/** Where the table's order stands on its way, in the words of the service workflows. */
export function journeyStatus({ balance, status, items }: TableOrder): string {
  const has = (...statuses: string[]) => items.some((line) => statuses.includes(line.status));
  if (balance <= 0 || status === "paid") return "paid";
  if (status === "bill_requested") return "bill_requested";
  if (has("draft")) return "awaiting_confirmation";
  if (items.every((line) => line.status === "served")) return "served";
  if (has("ready")) return "ready";
  return has("preparing", "new") ? "preparing" : "open";
}
