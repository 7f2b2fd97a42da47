/*
 * Takes a guest from the payment dialog to the receipt and on to the question how he liked it. A
 * receipt arrives in two ways, from the dialog on this page or from a card payment that left the
 * page and came back with parameters in the address; both close the dialog, set the receipt and
 * refresh the table. The parent owns whether paying and rating are open, while the receipt and the
 * last order seen are kept here.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { guestClient } from "../../core/backend/guest-client";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { Modal } from "../../core/ui/Modal";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import { SponsoredPlace } from "../../markets/sponsored/SponsoredPlace";
import type { GuestCustomer } from "../account/queries";
import { useGuestMenu } from "../menu/menu-context";
import type { GuestPaymentReceipt } from "../payment/queries";
import type { TableState } from "./queries";
import { RateVisit } from "./RateVisit";

// Most visits to this page pay nothing: what it takes loads when the bill is looked at.
export const PayAtTableDialog = lazyScreen(
  () => import("../payment/PayAtTableDialog"),
  "PayAtTableDialog",
);
/**
 * Exported along with the dialog above so that the table page can load both ahead of time.
 */
export const GuestPaymentConfirmed = lazyScreen(
  () => import("../payment/GuestPaymentConfirmed"),
  "GuestPaymentConfirmed",
);

type Props = {
  token: string;
  state: TableState;
  guest: GuestCustomer | null;
  isOpen: boolean;
  onClose: () => void;
  isRating: boolean;
  onRating: (isRating: boolean) => void;
  /** Whoever paid before his food came has nothing to say of it yet. */
  isWaitingForFood: boolean;
  onRefresh: () => void;
  onNotice: (text: string) => void;
};

/** Paying the bill, from the first choice to the receipt, and what the guests thought of their visit. */
export function PayBill({ token, state, guest, isOpen, isRating, isWaitingForFood, ...on }: Props) {
  const { onClose, onRating, onRefresh, onNotice } = on;
  const { money } = useGuestMenu();
  // Anything but null opens the receipt dialog, and closing it sets null again.
  const [receipt, setReceipt] = useState<GuestPaymentReceipt | null>(null);
  const { restaurant, happy_hour } = state;
  // Where staff have cancelled it, whoever is paying hears what becomes of his money.
  const [lastOrder, setLastOrder] = useState(state.order);
  // Set while rendering, so React renders again before it draws the children. The comparison stops
  // this from going round in circles, and a null order leaves the last known one in place.
  if (state.order && state.order !== lastOrder) setLastOrder(state.order);
  // While the table has an order, that one counts. If it goes away with the dialog open, the last
  // one is shown with the status "cancelled"; with the dialog closed there is nothing to pay and
  // no dialog is drawn.
  const order = state.order ?? (isOpen && lastOrder ? { ...lastOrder, status: "cancelled" } : null);

  // An effect event reads the newest callbacks, so the effect below can depend on the token alone
  // and does not start over when the parent passes new functions.
  const showReceipt = useEffectEvent((paid: GuestPaymentReceipt) => {
    onClose();
    setReceipt(paid);
    onRefresh();
  });
  const notify = useEffectEvent(onNotice);
  useEffect(() => {
    const address = new URL(window.location.href);
    const paid = address.searchParams.get("stripe_tx");
    const cancelled = address.searchParams.get("stripe_cancel");
    if (!paid && !cancelled) return;
    // Aborted when the page is left or the token changes, and handed on to greetPayer so that it
    // can stop too.
    const leaving = new AbortController();
    const greet = async () => {
      const { greetPayer } = await import("../payment/card-return");
      // Has to come before the address is changed: a run that was given up while the code loaded
      // leaves the parameters in place for the next one.
      if (leaving.signal.aborted) return;
      address.searchParams.delete("stripe_tx");
      address.searchParams.delete("stripe_cancel");
      // Done before the payer is greeted, so loading the page again does not greet him twice. The
      // history entry is replaced with its state kept, as the router stores its own data there.
      window.history.replaceState(window.history.state, "", address);
      await greetPayer({
        token,
        paid,
        cancelled,
        onNotice: (text) => notify(text),
        onReceipt: (found) => showReceipt(found),
        signal: leaving.signal,
      });
    };
    greet();
    return () => leaving.abort();
  }, [token]);

  // False when the whole payment is excess. Of 50 paid with 50 in excess nothing went to the bill,
  // and the title says the money comes back; with 10 in excess it is an ordinary confirmation.
  const isUsed = !receipt || receipt.excess < receipt.total_paid;
  const { feedback } = state;
  const isAskedForReview = feedback !== null && !isWaitingForFood;
  // Clears the receipt first, so that the two dialogs do not stand on top of each other. RateVisit
  // asks once by itself; this opens the form even if it has asked before.
  function closeReceipt() {
    setReceipt(null);
    if (isAskedForReview) onRating(true);
  }

  return (
    <>
      {order && (
        <Modal open={isOpen} onClose={onClose} title="Pay your bill">
          <ScreenBoundary>
            <PayAtTableDialog
              token={token}
              order={order}
              restaurant={restaurant}
              guest={guest}
              happyHour={happy_hour}
              money={money}
              onDone={(paid) => {
                // The same steps as showReceipt, written out because an effect event may be called
                // from effects but not from an event handler like this.
                onClose();
                setReceipt(paid);
                onRefresh();
              }}
              onClose={onClose}
              onChange={onRefresh}
            />
          </ScreenBoundary>
        </Modal>
      )}
      <Modal
        open={receipt !== null}
        onClose={closeReceipt}
        title={isUsed ? "Payment confirmed" : "Your money comes back"}
      >
        {receipt && (
          <ScreenBoundary>
            <GuestPaymentConfirmed
              receipt={receipt}
              isUsed={isUsed}
              guest={guest}
              money={money}
              isAskedForReview={isAskedForReview}
              onDone={closeReceipt}
              perk={
                <SponsoredPlace
                  client={guestClient}
                  placement="guest_bill"
                  variant="bill_receipt"
                  restaurantId={state.restaurant.id}
                />
              }
            />
          </ScreenBoundary>
        )}
      </Modal>
      <RateVisit
        token={token}
        feedback={feedback}
        isGoodMoment={!isWaitingForFood && !isOpen && !receipt}
        isOpen={isRating}
        onOpen={() => onRating(true)}
        onClose={() => onRating(false)}
        onDone={() => {
          // The form closes before the refresh, whose answer may no longer ask for feedback.
          onRating(false);
          onNotice("Thank you for your feedback 💛");
          onRefresh();
        }}
      />
    </>
  );
}
