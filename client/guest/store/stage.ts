/*
 * Puts the state of an order into the icon, title, text and tone that its guest sees. Staff's
 * pending confirmation is looked at first; then the status is reduced to one of three steps, and
 * each step has its own message.
 */
import type { Row } from "../../../backend/schema";
import type { OnlineOrderStatus } from "./queries";

export type Stage = { icon: string; title: string; text: string; tone: string };

type Order = Pick<
  OnlineOrderStatus["order"],
  "status" | "fulfillment_type" | "awaiting_staff_confirmation" | "estimated_prep_minutes"
>;

/**
 * Being a `Record` over the status type, this stops compiling when a status is added without a
 * step.
 */
const STEPS: Record<Row<"orders">["status"], "kitchen" | "ready" | "over"> = {
  open: "kitchen",
  placed: "kitchen",
  preparing: "kitchen",
  ready: "ready",
  served: "ready",
  bill_requested: "ready",
  paid: "over",
  cancelled: "over",
};

/** Where a paid order stands, in the guest's words. */
export function stageOf(order: Order, restaurant: string): Stage {
  // Has to come before the step is looked up: a `placed` order that staff haven't confirmed would
  // otherwise be announced as confirmed and in preparation.
  if (order.awaiting_staff_confirmation) {
    return {
      icon: "⏳",
      title: "Waiting for Restaurant Confirmation",
      text: `Your payment is complete! A team member at ${restaurant} is confirming item availability before sending your order to the kitchen.`,
      tone: "tone-warning",
    };
  }
  const step = STEPS[order.status];
  if (step === "kitchen") {
    return {
      icon: "👨‍🍳",
      title: "Confirmed · Preparing in Kitchen",
      text: `The restaurant has confirmed your order and the kitchen is preparing your food now (~${order.estimated_prep_minutes} mins).`,
      tone: "tone-info",
    };
  }
  if (step === "ready") {
    // Whatever isn't `pickup` gets the words for delivery.
    const isPickup = order.fulfillment_type === "pickup";
    return {
      icon: isPickup ? "🛍️" : "🛵",
      title: isPickup ? "Ready for Pickup!" : "Order Ready · Out for Delivery",
      text: "Your freshly prepared order is ready!",
      tone: "tone-success",
    };
  }
  return {
    icon: "🎉",
    title: "Order Completed",
    text: `Thank you for ordering directly from ${restaurant}!`,
    tone: "tone-success",
  };
}
