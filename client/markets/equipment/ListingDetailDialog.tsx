/*
 * Shows one auction in a dialog: its figures, its bids, and whichever panel fits its stage. While
 * it runs there is a form for bidding; afterwards come the result, the winner's payment or a
 * closing note. The stage is derived from the listing and a ticking clock, so the dialog moves on
 * by itself when the time is up. Bidding and closing both end in `refresh`, which invalidates the
 * listings and this auction's bids, and the new figures return through `listing`.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { StatTile } from "../../core/ui/StatTile";
import { formatVenueDateTime, useNow } from "../../core/venue-time";
import { centsText } from "../cents";
import { LinkedPicture } from "../sponsored/LinkedPicture";
import { AuctionResultPanel } from "./AuctionResultPanel";
import { BidForm } from "./BidForm";
import { BidHistory } from "./BidHistory";
import { bidCount, hasEnded, isToSettle, isWonBy, type Listing, minimumNextBid } from "./listing";
import { type AuctionResult, closeAuction } from "./queries";
import { WinnerPanel } from "./WinnerPanel";

/**
 * Typed as a Record over the column's own states, so a state added to the schema fails to compile
 * until it has a label here.
 */
const RESERVE: Record<Row<"marketplace_listings">["reserve_state"], string> = {
  met: "Met ✓",
  hidden: "Hidden",
  none: "None",
};

type Props = { listing: Listing | null; open: boolean; onClose: () => void };

/** One auction: what was bid, the next bid, and how it ends. */
export function ListingDetailDialog({ listing, open, onClose }: Props) {
  // Returns before `Auction` is mounted, so that its hooks and state exist only when there is a
  // listing to show.
  if (!listing) return null;
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title={`🔨 Auction: ${listing.title}`}
      footer={
        <button type="button" className="btn w-full" onClick={onClose}>
          Close
        </button>
      }
    >
      <Auction listing={listing} />
    </Modal>
  );
}

/**
 * Holds all the state of the dialog's body. `result` and `isPaying` live as long as it stays
 * mounted and are not stored anywhere.
 */
function Auction({ listing }: { listing: Listing }) {
  const { session, isPlatformAdmin } = useApp();
  const cache = useQueryClient();
  // One instant is shared by the three checks below, so within a render they agree on whether the
  // auction has ended.
  const now = useNow(1000);
  // Filled just by closing the auction from this dialog. Someone who opens it later gets the
  // closing note or the payment panel instead, drawn from the listing.
  const [result, setResult] = useState<AuctionResult | null>(null);
  const [isClosing, setIsClosing] = useState(false);
  // The seller may have closed the auction before its winner came to pay.
  const [isPaying, setIsPaying] = useState(false);

  const userId = session?.user.id;
  const { currency } = listing;
  // Binds the listing's currency and accepts null, since a listing without bids has no current
  // bid. The result panel gets this same function.
  const money = (cents: number | null | undefined) => centsText(cents, currency);
  const isOver = hasEnded(listing, now);
  // The test for undefined keeps a signed-out visitor from being taken for the leader should the
  // listing carry no bidder id.
  const isLeading = userId !== undefined && listing.highest_bidder_id === userId;
  const isWon = isWonBy(listing, userId, now);
  // Closing is offered to the seller or a platform admin, once the auction is due for settling. It
  // decides just whether the button is drawn.
  const mayClose = isToSettle(listing, now) && (listing.seller_id === userId || isPlatformAdmin);
  // The bids are invalidated for this listing alone, the listings as a whole, as the board shows
  // the same figures. `BidForm` calls this after each answered bid.
  const refresh = () => {
    cache.invalidateQueries({ queryKey: ["marketplace_listings"] });
    cache.invalidateQueries({ queryKey: ["marketplace_bids", listing.id] });
  };

  async function close() {
    setIsClosing(true);
    // Renamed to `closed` because `result` is already the state variable of this component.
    const { result: closed, error } = await closeAuction(listing.id);
    setIsClosing(false);
    // An answer without a result counts as a failure too, and then there may be no error to quote,
    // hence the optional message. The button is usable again for another try.
    if (error || !closed) {
      return showToast(`Could not close auction: ${error?.message ?? ""}`, "err");
    }
    // Swaps in the result panel and hides the close button at once, without waiting for the
    // listings to be read again.
    setResult(closed);
    showToast(
      closed.outcome === "sold"
        ? `Auction settled — sold to ${closed.winner_name} for ${money(closed.bid_cents)}.`
        : closed.outcome === "reserve_not_met"
          ? "Auction closed — reserve price was not met."
          : "Auction closed — no bids were placed.",
    );
    refresh();
  }

  // The order of the panels matters: the bid form while bidding is open, then a fresh result, then
  // payment, then the closing note. A winner gets the payment panel directly while `settled_at` is
  // null. Once it is set, the note offers a button that sets `isPaying`, unless `paid_at` is
  // filled. The grid goes from four columns to three at the end because "Min Next Bid" drops out.
  return (
    <div className="grid grid-cols-1 gap-4">
      <AuctionHeader listing={listing} isOver={isOver} />
      <div className={`grid gap-2 ${isOver ? "sm:grid-cols-3" : "grid-cols-2 lg:grid-cols-4"}`}>
        <StatTile
          label="Current Bid"
          value={money(listing.current_bid_cents ?? listing.starting_price_cents)}
          hint={bidCount(listing.bid_count)}
        />
        <StatTile
          label="Starting Price"
          value={money(listing.starting_price_cents ?? listing.price_cents)}
          hint={
            <>
              Reserve: <span>{RESERVE[listing.reserve_state]}</span>
            </>
          }
        />
        {!isOver && (
          <StatTile
            label="Min Next Bid"
            value={money(minimumNextBid(listing))}
            hint="+5% or +₹1.00 step"
          />
        )}
        <StatTile
          label="High Bidder"
          value={
            listing.highest_bidder_name ? (
              <span translate="no" className="text-lg">
                {listing.highest_bidder_name}
              </span>
            ) : (
              "No bids yet"
            )
          }
          hint={
            isLeading ? "You are the highest bidder" : isOver ? "Bidding is over" : "Open for bids"
          }
        />
      </div>

      {!isOver ? (
        <BidForm listing={listing} isLeading={isLeading} onBid={refresh} />
      ) : result ? (
        <AuctionResultPanel result={result} money={money} />
      ) : isPaying || (isWon && listing.settled_at === null) ? (
        <WinnerPanel listing={listing} userId={userId} />
      ) : (
        <div className="grid justify-items-center gap-2 rounded-xl bg-sunk p-4 text-center">
          <h3 className="font-bold">Auction has concluded</h3>
          {listing.highest_bidder_id && listing.reserve_state === "hidden" ? (
            <p>The highest bid stayed below the reserve price, so the item isn't sold.</p>
          ) : (
            <p>
              Winning bid: <b>{money(listing.current_bid_cents)}</b> by{" "}
              {listing.highest_bidder_name ? (
                <span translate="no">{listing.highest_bidder_name}</span>
              ) : (
                "no winner"
              )}
            </p>
          )}
          {isWon && !listing.paid_at && (
            <button type="button" className="btn btn-primary" onClick={() => setIsPaying(true)}>
              Pay for what you won
            </button>
          )}
        </div>
      )}
      {mayClose && !result && (
        <div className="tone-warning flex flex-wrap items-center justify-between gap-3 rounded-xl p-4">
          <p>
            <b className="block">Auction ended.</b>
            Close it to settle the winning bid and charge the final value fee.
          </p>
          <button
            type="button"
            className="btn btn-primary"
            disabled={isClosing}
            aria-busy={isClosing}
            onClick={close}
          >
            {isClosing ? "Settling…" : "Close auction & settle"}
          </button>
        </div>
      )}
      <BidHistory listing={listing} />
    </div>
  );
}

/**
 * Takes `isOver` from `Auction` instead of reading a clock itself, so the chip and the panels
 * below change in the same render.
 */
function AuctionHeader({ listing, isOver }: { listing: Listing; isOver: boolean }) {
  // Without an end time there is no chip at all. The picture falls back to a symbol of the same
  // size, which keeps the layout steady.
  const { category, condition, auction_ends_at: end } = listing;
  return (
    <header className="flex gap-4">
      <LinkedPicture
        src={listing.image_url}
        alt=""
        className="size-24 shrink-0 rounded-xl object-cover"
        otherwise={
          <span className="grid size-24 shrink-0 place-items-center rounded-xl bg-sunk text-4xl">
            🍳
          </span>
        }
      />
      <div className="grid min-w-0 content-start gap-1">
        <p className="flex flex-wrap items-center gap-2 text-muted text-sm">
          <span data-meaning="state">
            {category} • {condition.replace("_", " ")}
          </span>
          {end && (
            <span className={`chip ${isOver ? "tone-danger" : "tone-loyalty"}`}>
              {isOver ? "Auction Ended" : `Ends ${formatVenueDateTime(end, "MMM d, HH:mm")}`}
            </span>
          )}
        </p>
        <h3 translate="no" className="font-bold text-lg leading-snug">
          {listing.title}
        </h3>
        <p className="text-sm">
          Offered by{" "}
          <span translate="no">
            {listing.restaurant_name} ({listing.seller_name})
          </span>
        </p>
        {listing.description && (
          <p translate="no" className="line-clamp-2 text-muted text-sm">
            {listing.description}
          </p>
        )}
      </div>
    </header>
  );
}
