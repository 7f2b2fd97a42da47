/*
 * Shows how a closed auction ended, in one of three ways: sold, below the reserve, or without
 * bids. The heading and the paragraph are both chosen by `outcome`, so a new outcome needs a
 * branch in each.
 */
import type { AuctionResult } from "./queries";

/**
 * `money` comes from the caller, which knows the currency. It accepts undefined, as the result's
 * amounts may be absent.
 */
type Props = { result: AuctionResult; money: (cents: number | undefined) => string };

export function AuctionResultPanel({ result, money }: Props) {
  // The invoice number is optional; without one, its brackets are left out of the sentence.
  const { outcome, winner_name: winner, invoice_no: invoice } = result;
  return (
    <output
      className={`grid gap-1 rounded-xl p-4 ${outcome === "sold" ? "tone-success" : "tone-warning"}`}
    >
      <h3 className="font-bold">
        {outcome === "sold"
          ? "Auction settled — item sold"
          : outcome === "reserve_not_met"
            ? "Auction closed — reserve not met"
            : "Auction closed — no bids"}
      </h3>
      {outcome === "sold" && (
        <p>
          Winning bid: {money(result.bid_cents)} by <span translate="no">{winner}</span>. Platform
          fee: {money(result.fee_cents)}
          {invoice && ` (invoice ${invoice})`}.
        </p>
      )}
      {outcome === "reserve_not_met" && (
        <p>
          Highest bid of {money(result.highest_bid_cents)} stayed below the reserve of{" "}
          {money(result.reserve_price_cents)}. The listing was closed without a sale.
        </p>
      )}
      {outcome === "no_bids" && (
        <p>No bids were placed before the auction ended. The listing was closed without a sale.</p>
      )}
    </output>
  );
}
