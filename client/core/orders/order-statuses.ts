import type { Row } from "../../../backend/schema";

/** How the states of orders and their dishes read and look on every screen. */

export const ORDER_ITEM_STATUS_LABELS: Record<Row<"order_items">["status"], string> = {
  draft: "Not sent",
  new: "New",
  preparing: "Preparing",
  ready: "Ready",
  served: "Served",
  void: "Void",
};

export const ITEM_STATUS_COLOURS: Record<Row<"order_items">["status"], string> = {
  draft: "tone-neutral",
  new: "tone-info",
  preparing: "tone-warning",
  ready: "tone-success",
  served: "tone-loyalty",
  void: "tone-danger",
};

const DOTS: Record<Row<"orders">["status"], string> = {
  open: "bg-sky-500",
  placed: "bg-amber-500",
  preparing: "bg-amber-500",
  ready: "bg-emerald-500 pulse-soft",
  served: "bg-violet-500",
  bill_requested: "bg-rose-500",
  paid: "bg-slate-400",
  cancelled: "bg-rose-500",
};

/** The colour of the small dot before an order's name; food that waits to be carried out pulses. */
export const orderStatusDot = (status: Row<"orders">["status"]) => DOTS[status];
