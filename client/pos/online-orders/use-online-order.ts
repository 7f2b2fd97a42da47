/*
 * Gives the till the actions for a paid online order: confirm it, refund a part, cancel it, or set
 * it ready or paid. The first three run through act, which lets send deal with the lines first,
 * then turns the server's answer into a toast and reports the changed records. setStatus has no
 * lines to send and calls the server itself under whileBusy. The hook also returns the facts from
 * viewOnlineOrder, so a component needs no second call for them.
 */
import { supabase } from "../../core/backend/supabase";
import { formatMoney } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import { confirmOnlineOrder, type OnlineOrderAnswer, refundOnlineOrder } from "../../floor";
import type { OrderProps } from "../till/capability";
import { viewOnlineOrder } from "./online-order";

type Words = {
  /**
   * Put in front of the server's message with a colon, as in "Refund failed: …".
   */
  failure: string;
  /** What has happened also where the money is still here. */
  done: string;
  /**
   * Used when nothing is owed any more; gets the amount that went back, which may be 0 after a
   * confirmation.
   */
  success: (refunded: number) => string;
};

/** The way of a paid order from its confirmation to the guest's door. */
export function useOnlineOrder(props: OrderProps) {
  const { restaurant, order, refresh, goTo, whileBusy, send } = props;
  // Not the same as props.view: this one holds the facts of the online order, while the unsent
  // drafts are read from props.view.
  const view = viewOnlineOrder(props);
  const changed = useRecordsChanged();
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  /** Once the server knows of each dish that was taken off. */
  async function act(
    lines: Parameters<typeof send>[0],
    step: () => Promise<OnlineOrderAnswer>,
    { failure, done, success }: Words,
  ) {
    // send tells whether it worked but not what the server answered, so the callback leaves the
    // answer here for the toast.
    let answer: OnlineOrderAnswer | undefined;
    const isDone = await send(lines, async () => {
      answer = await step();
      const { error } = answer;
      return { data: null, error: error ? { message: `${failure}: ${error}` } : null };
    });
    // Ends without a toast of its own and reports no changed records, because the step failed or
    // never ran.
    if (!isDone || !answer) return;
    const { refunded, isOwed, refusal } = answer;
    if (isOwed) {
      const owed = `${money(refunded)} still has to go back to the guest: see Incoming Money.`;
      // filter drops the empty parts: a partial refund has an empty done, so its toast starts with
      // the amount. A refusal makes the whole toast an error, though the step itself is done.
      showToast([done, owed, refusal].filter(Boolean).join(" "), refusal ? "err" : "ok");
    } else showToast(success(refunded));
    await changed("orders", "order_items", "payments");
  }

  return {
    ...view,
    money,
    // The drafts go along, so the kitchen gets what staff see. The refunds below pass an empty
    // list.
    confirm: () =>
      act(props.view.drafts, () => confirmOnlineOrder(order.id), {
        failure: "Could not confirm order",
        done: "✓ Sent to the kitchen.",
        success: (refunded) =>
          refunded > 0
            ? `✓ Refunded ${money(refunded)} for missing item(s) & sent remaining order to Kitchen!`
            : "✓ Direct Online order confirmed & sent to Kitchen!",
      }),
    // Names the amount to give back; cancel leaves it out, and that is what makes it a full
    // refund.
    refundPart: () =>
      act([], () => refundOnlineOrder(order.id, view.refundDue), {
        failure: "Refund failed",
        done: "",
        success: (refunded) => `💸 Partial refund of ${money(refunded)} issued to customer`,
      }),
    cancel: () =>
      act([], () => refundOnlineOrder(order.id), {
        failure: "Refund failed",
        done: "✕ Order cancelled.",
        success: (refunded) => `✕ Order cancelled & full refund of ${money(refunded)} issued`,
      }),
    // "paid" is the last step for both kinds. For a partner's order it also marks the rider as
    // having picked it up; a direct order has no rider status to set.
    setStatus: (status: "ready" | "paid") =>
      whileBusy(async () => {
        const { error } = await supabase.rpc("update_aggregator_order_status", {
          p_order_id: order.id,
          p_status: status,
          p_rider_status: status === "paid" && !view.isDirect ? "picked_up" : null,
          p_cancel_reason: null,
        });
        const words = WORDS[view.isDirect ? "direct" : "partner"];
        if (error) {
          const failure = view.isDirect && status === "paid" ? words.unfinished : words.failure;
          return showToast(`${failure}: ${error.message}`, "err");
        }
        showToast(words[status]);
        refresh();
        await changed("orders", "order_items");
        // The order is finished, so the till leaves it; after "ready" it stays open for the
        // handover.
        if (status === "paid") goTo();
      }),
  };
}

/**
 * Both kinds have the same keys, so setStatus can look up words[status] directly. Partner orders
 * word both failures alike.
 */
const WORDS = {
  direct: {
    ready: "✓ Direct Online order marked Ready",
    paid: "✓ Direct Online order completed!",
    failure: "Failed to update Direct Online order",
    unfinished: "Failed to complete Direct Online order",
  },
  partner: {
    ready: "✓ Marked ready for rider pickup",
    paid: "✓ Handed over to delivery partner — order completed",
    failure: "Failed to update online order",
    unfinished: "Failed to update online order",
  },
};
