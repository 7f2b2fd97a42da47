/*
 * Chooses which buttons staff get for an online order, depending on where the order stands. Three
 * layouts exist: a direct order with nothing left to deliver, an order waiting for confirmation,
 * and an order already under way. State and server actions come from useOnlineOrder, sending and
 * paying from the caller, and the buttons are built by small local helpers so that they share look
 * and busy handling.
 */
import type { ReactNode } from "react";
import { useConfirm } from "../../core/ui/use-confirm";
import { MoreActions } from "../bill-panel/MoreActions";
import { quantityOf } from "../order/order-view";
import type { OrderProps } from "../till/capability";
import { useOnlineOrder } from "./use-online-order";

type Props = OrderProps & { onSend: () => void; onPay: () => void };

/** The next step of an order that was paid online, where the thumb is. */
export function OnlineOrderActions({ onSend, onPay, ...props }: Props) {
  const { order, view, isBusy, show } = props;
  const online = useOnlineOrder(props);
  const { money, refundDue } = online;
  // The dialog has to be rendered for the question to appear, which is why each layout passes it
  // to Steps.
  const { confirm: ask, dialog } = useConfirm();
  const unsent = quantityOf(view.drafts);
  // What the guest could still get back: 500 paid and 120 refunded leave 380. The floor of 0 keeps
  // a negative sum out of the question and the button.
  const left = Math.max(0, online.paid - online.refunded);

  // Shared by the cancel buttons of two layouts, so neither can cancel without the question being
  // accepted first.
  async function cancel() {
    const question = `Cancel order #${order.order_no} and give ${money(left)} back to the guest?`;
    if (await ask(question, "Cancel & refund")) online.cancel();
  }
  const step = (label: ReactNode, look: string, onClick: () => void, testId?: string) => (
    <button
      type="button"
      className={`btn h-auto min-h-12 w-full whitespace-normal py-2 text-base ${look}`}
      data-testid={testId}
      disabled={isBusy}
      aria-busy={isBusy}
      onClick={onClick}
    >
      {label}
    </button>
  );
  const more = (
    <button
      type="button"
      className="btn btn-ghost"
      title="More: receipt, print kitchen slip, cancel"
      onClick={() => show(MoreActions)}
    >
      ⋯ More
    </button>
  );
  // The text changes with the layout, while the action and the test id stay the same. The amount
  // is part of the label; it is not passed on from here.
  const partialRefund = (text: string) =>
    step(text, "", online.refundPart, "pos-issue-partial-refund-btn");

  // Tested ahead of the confirmation case, so a direct order without any live items offers
  // cancelling and not a confirmation of nothing.
  if (view.live.length === 0 && online.isDirect) {
    return (
      <Steps dialog={dialog}>
        {step(
          `✕ All Items Missing · Cancel & Refund ${money(left)}`,
          "btn-danger",
          cancel,
          "pos-cancel-refund-direct-btn",
        )}
        {more}
      </Steps>
    );
  }
  // Both main buttons call the same confirm; a refund due changes the label and adds the choice to
  // refund without confirming.
  if (online.needsConfirmation) {
    return (
      <Steps dialog={dialog}>
        {refundDue > 0 ? (
          <>
            {step(
              `💸 Refund ${money(refundDue)} & Confirm Remaining to Kitchen`,
              "btn-success",
              online.confirm,
              "pos-refund-and-confirm-direct-btn",
            )}
            {partialRefund(`Issue Partial Refund Only (${money(refundDue)})`)}
          </>
        ) : (
          step(
            "✓ Confirm Order & Send to Kitchen",
            "btn-success",
            online.confirm,
            "pos-confirm-direct-online-btn",
          )
        )}
        <div className="flex gap-2">
          <button
            type="button"
            className="btn btn-ghost flex-1 text-danger"
            data-testid="pos-reject-direct-online-btn"
            disabled={isBusy}
            onClick={cancel}
          >
            ✕ Cannot Confirm · Cancel & Full Refund
          </button>
          {more}
        </div>
      </Steps>
    );
  }
  // Refund, send and pay can appear together, each under its own condition. Below them stands one
  // status step: an order that is ready moves on to "paid", any other to "ready". For a ready
  // order the label depends on who takes the food: the partner's rider, the guest at pickup, or
  // the restaurant's own delivery.
  return (
    <Steps dialog={dialog}>
      {refundDue > 0 && partialRefund(`💸 Issue Partial Refund (${money(refundDue)})`)}
      {unsent > 0 && step(`Send to kitchen · ${unsent}`, "btn-success", onSend)}
      {view.due > 0 && step(`Pay ${money(view.due)}`, "btn-primary", onPay)}
      {online.isReady
        ? step(
            !online.isDirect
              ? "🛵 Hand over to Rider"
              : online.isPickup
                ? "🛍️ Complete Pickup"
                : "🛵 Complete Delivery",
            "btn-primary",
            () => online.setStatus("paid"),
            online.isDirect ? undefined : "pos-handover-online-btn",
          )
        : step(
            online.isDirect ? "✓ Mark Order Ready" : "✓ Mark Ready for Rider",
            "btn-primary",
            () => online.setStatus("ready"),
            online.isDirect ? undefined : "pos-ready-online-btn",
          )}
      {more}
    </Steps>
  );
}

/**
 * Common frame of the three layouts; the confirm dialog sits beside the buttons, so it is there
 * whichever layout is shown.
 */
const Steps = ({ dialog, children }: { dialog: ReactNode; children: ReactNode }) => (
  <div className="kv-action-bar grid gap-2 px-3 pt-1 pb-3">
    {children}
    {dialog}
  </div>
);
