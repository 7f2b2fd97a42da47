/*
 * Takes a bid on an auction. The lowest allowed bid is worked out from `listing` on each render
 * and feeds the suggestions, the field's minimum and the check before sending. The typed text is
 * turned into cents, checked here, then sent to a database function that can still refuse it.
 * Either way `onBid` is called, so the parent can reread the listing and a new minimum can flow
 * back in.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { decimalsOf } from "../../core/money";
import { writeTypedNumber } from "../../core/read-number";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { AmountField } from "../AmountField";
import { centsOf, centsText } from "../cents";
import { type Listing, minimumNextBid } from "./listing";

/**
 * `onBid` means that a bid was answered, not that it was accepted.
 */
type Props = { listing: Listing; isLeading: boolean; onBid: () => void };

/** Offered above the lowest bid, in minor units. */
const STEPS = [50_000, 100_000];

export function BidForm({ listing, isLeading, onBid }: Props) {
  const [amount, setAmount] = useState("");
  const [isBidding, setIsBidding] = useState(false);
  const least = minimumNextBid(listing);
  const money = (cents: number) => centsText(cents, listing.currency);
  // Gives plain text for the input, without a currency sign. The division is by 100 for every
  // currency, and `decimalsOf` sets just the digits shown: 105000 becomes "1050.00" with two
  // decimals. With a least bid of 105000, the first step button fills in 155000, that is
  // "1550.00".
  const major = (cents: number) => (cents / 100).toFixed(decimalsOf(listing.currency));

  async function bid() {
    const cents = centsOf(amount);
    // Comes before the minimum check so that a zero gets the general message. Both checks return
    // before anything is sent and leave the typed amount in place.
    if (cents <= 0) return showToast("Please enter a valid bid amount", "err");
    if (cents < least) return showToast(`Bid must be at least ${money(least)}`, "err");
    // Disables the submit button until the answer is in, so that a second click doesn't send the
    // same bid again.
    setIsBidding(true);
    const { error } = await supabase.rpc("place_marketplace_bid", {
      p_listing_id: listing.id,
      p_bid_amount_cents: cents,
    });
    setIsBidding(false);
    // After a refusal, too: others have bid meanwhile.
    onBid();
    // A refused bid keeps its text for the bidder to correct; the field is cleared after a success
    // alone.
    if (error) return showToast(`Failed to place bid: ${error.message}`, "err");
    showToast("Bid placed successfully.");
    setAmount("");
  }

  return (
    <form className="grid gap-3 rounded-xl bg-sunk p-4" onSubmit={submits(bid)}>
      <h3 className="font-bold">Place Your Maximum Bid</h3>
      {isLeading && (
        <p className="font-semibold text-success">
          👑 You are currently the highest bidder on this item!
        </p>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <span className="text-muted text-sm">Quick bid suggestions:</span>
        <button type="button" className="btn btn-sm" onClick={() => setAmount(major(least))}>
          {money(least)}
        </button>
        {STEPS.map((step) => (
          <button
            key={step}
            type="button"
            className="btn btn-sm"
            onClick={() => setAmount(major(least + step))}
          >
            +{money(step)} ({money(least + step)})
          </button>
        ))}
      </div>
      <div className="flex items-end gap-2">
        <div className="min-w-0 flex-1">
          <AmountField
            label="Your bid"
            currency={listing.currency}
            min={least / 100}
            placeholder={writeTypedNumber(major(least))}
            required
            value={amount}
            onChange={setAmount}
          />
        </div>
        <button
          type="submit"
          className="btn btn-primary"
          disabled={isBidding}
          aria-busy={isBidding}
        >
          {isBidding ? "Bidding…" : "Place Bid"}
        </button>
      </div>
      <p className="text-muted text-sm">
        By placing a bid, you commit to purchase the equipment if you are the winning bidder at the
        auction close.
      </p>
    </form>
  );
}
