import type { Listed, Row } from "../../../backend/schema";

/** What the states of orders and their dishes mean, and how they read and look on every screen. */

const ENDED: Record<Listed["ended_states"], true> = { paid: true, cancelled: true };
/** Whether an order is over: nobody changes it any more. In all other states it is open. */
export const isOrderOver = (status: string | null | undefined) =>
  Object.hasOwn(ENDED, status ?? "");
/** For questions that leave those out: `.not("status", "in", ENDED_STATES)`. */
export const ENDED_STATES = `(${Object.keys(ENDED)})`;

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
