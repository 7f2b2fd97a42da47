/*
 * Shows an auction's winner what they owe and takes the payment by one of two routes. One records
 * the payment straight away through `recordPayment`; the other opens a UPI QR dialog and waits for
 * its confirmation. Both end alike: the panel switches to its paid view, a relay mail is sent, a
 * toast gives the reference and the affected queries are invalidated. That refetch can then bring
 * in the handover whose contact lines appear below the paid message.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { sendRelayEmails } from "../../core/messages/mail";
import type { Kept } from "../../core/records/kept";
import { showToast } from "../../core/toast";
import { centsText } from "../cents";
import { useMarketSettings } from "../market-settings";
import { ManualUpiPaymentDialog } from "../payments/ManualUpiPaymentDialog";
import type { MarketCheckoutMethod } from "../payments/methods";
import { PaymentMethodPicker } from "../payments/PaymentMethodPicker";
import {
  createManualUpiPaymentRequest,
  type ManualUpiPaymentRequest,
  usePublicManualUpiConfig,
} from "../payments/upi-payment";
import { ContactLines } from "./Handovers";
import type { Listing } from "./listing";
import { recordPayment, useHandovers } from "./queries";

type Props = { listing: Listing; userId: string | undefined };

/** The winner pays the platform, which settles with the seller. */
export function WinnerPanel({ listing, userId }: Props) {
  // Shared by both routes: once a payment is in, cached listings and handovers are stale and have
  // to be fetched again.
  const cache = useQueryClient();
  const { data: settings } = useMarketSettings();
  const { data: payee } = usePublicManualUpiConfig();
  // `upi` and `manual_upi` are separate methods: only the second can lead to the QR dialog or
  // count as a real charge in `record`.
  const [method, setMethod] = useState<MarketCheckoutMethod>("upi");
  const [reference, setReference] = useState("");
  // Doubles as the dialog's open flag: a request opens it, null closes it.
  const [request, setRequest] = useState<ManualUpiPaymentRequest | null>(null);
  const [isWorking, setIsWorking] = useState(false);
  // Takes `paid_at` only as the starting value; afterwards a successful payment in this panel sets
  // it, without waiting for the listing to be refetched.
  const [isPaid, setIsPaid] = useState(listing.paid_at !== null);
  /** Other ways than UPI move no money yet. */
  const [isOnlyNoted, setIsOnlyNoted] = useState(false);
  // Stays undefined until the handovers have loaded and one belongs to this listing, so the paid
  // view can appear first without contact lines.
  const handover = useHandovers(true).data?.find(({ listing_id }) => listing_id === listing.id);
  // In minor units. Without a bid it is 0, and `pay` then records instead of opening a QR code for
  // nothing.
  const gross = listing.current_bid_cents ?? 0;
  const price = centsText(gross, listing.currency);
  const isByQr =
    method === "manual_upi" && !reference.trim() && Boolean(payee?.vpa && payee.enabled);
  // A key of one element matches every query whose key starts with it, so `marketplace_listings`
  // reaches the board's lists, its category figures and the opened listing alike.
  const refresh = (...keys: Kept[]) => {
    for (const key of keys) cache.invalidateQueries({ queryKey: [key] });
  };

  // A typed reference means the transfer was already made, so even `manual_upi` then goes to
  // `record`. The button stays disabled until the chosen route returns, which prevents a second
  // click from paying twice.
  async function pay() {
    setIsWorking(true);
    if (isByQr && gross > 0) await openQr();
    else await record();
    setIsWorking(false);
  }

  // Getting a request pays nothing yet: `isPaid` changes only in the dialog's `onConfirmed`. On
  // failure `request` stays null, so the dialog stays shut and the winner can try again.
  async function openQr() {
    try {
      const asked = { listing_id: listing.id, listing_title: listing.title };
      // Only the listing's id and title go along, no amount.
      setRequest(await createManualUpiPaymentRequest("auction_settlement", asked));
    } catch (error) {
      showToast(`Could not start Manual UPI checkout: ${(error as Error).message}`, "err");
    }
  }

  // The fee is a percentage of the bid, rounded to a whole minor unit, with 5 percent used while
  // the settings are missing. A bid of 50,999 gives 2,549.95 and so 2,550.
  async function record() {
    const { transactionNo, relayToken, error } = await recordPayment({
      type: "auction_settlement",
      listing: listing.id,
      method,
      grossCents: gross,
      feeCents: Math.round((gross * (settings?.final_value_fee_pct ?? 5)) / 100),
      reference,
      details: {
        listing_id: listing.id,
        listing_title: listing.title,
        seller_name: listing.seller_name,
        winning_bidder_id: userId,
      },
    });
    // Leaves before any state changes, so the payment form stays in place with its entries.
    if (error) return showToast(`Payment could not be recorded: ${error.message}`, "err");
    // His seller hears of it by mail, too, where mail can leave.
    sendRelayEmails([relayToken ?? ""]);
    const isCharged = method === "manual_upi";
    setIsPaid(true);
    setIsOnlyNoted(!isCharged);
    showToast(
      isCharged
        ? `Payment of ${price} recorded. Ref: ${transactionNo}`
        : `Payment of ${price} recorded (no real charge yet). Ref: ${transactionNo}`,
    );
    refresh("platform_marketplace_transactions", "marketplace_listings", "auction_handovers");
  }

  return (
    <section className="tone-success grid gap-3 rounded-xl p-4">
      <div>
        <h3 className="font-bold text-lg">🎉 You won this auction</h3>
        <p>
          Winning bid: {price}. Record your payment below so the platform can settle with the
          seller.
        </p>
      </div>
      {isPaid ? (
        <>
          <p className="font-semibold">
            {isOnlyNoted
              ? "Payment recorded (no real charge yet). The seller has been notified to arrange handover."
              : "Payment recorded. The seller has been notified to arrange handover."}
          </p>
          {handover && <ContactLines {...handover} />}
        </>
      ) : (
        <div className="grid gap-3 text-ink">
          <PaymentMethodPicker
            amountCents={gross}
            currency={listing.currency}
            method={method}
            onMethodChange={setMethod}
            reference={reference}
            onReferenceChange={setReference}
          />
          <button
            type="button"
            className="btn btn-primary"
            disabled={isWorking}
            aria-busy={isWorking}
            onClick={pay}
          >
            {isWorking
              ? "Working…"
              : isByQr
                ? `Scan UPI QR & Pay ${price}`
                : `Record payment of ${price}`}
          </button>
        </div>
      )}
      <ManualUpiPaymentDialog
        open={request !== null}
        session={request}
        title="Auction Escrow Settlement · UPI QR"
        onClose={() => setRequest(null)}
        onConfirmed={(result) => {
          setRequest(null);
          setIsPaid(true);
          // The result arrives untyped. A null result or an absent field becomes an empty string
          // here, so the steps below needn't check.
          const { transaction_no = "", relay_token = "" } = (result ?? {}) as {
            transaction_no?: string;
            relay_token?: string;
          };
          sendRelayEmails([relay_token]);
          showToast(`Auction settlement confirmed! Ref: ${transaction_no}`);
          // Unlike `record`, this route also refreshes the incoming payments.
          refresh(
            "platform_marketplace_transactions",
            "platform_incoming_payments",
            "marketplace_listings",
            "auction_handovers",
          );
        }}
      />
    </section>
  );
}
