/*
 * Lists the bids on one listing in a table, with bidder, amount and time. The bids come from
 * `useBids` by listing id, while the currency comes from the listing, since the amounts are
 * formatted with it.
 */
import { formatVenueDateTime } from "../../core/venue-time";
import { centsText } from "../cents";
import type { Listing } from "./listing";
import { useBids } from "./queries";

/**
 * The crown and the highlight go to whichever bid stands first. Nothing is sorted here, so the
 * leading bid has to come first from `useBids`; another order there would crown the wrong bidder.
 */
export function BidHistory({ listing }: { listing: Listing }) {
  // Defaults to an empty array, so the count and the table can be drawn before there is data.
  const { data: bids = [] } = useBids(listing.id);
  return (
    <section className="grid gap-2">
      <h3 className="kv-section-title">Bid History ({bids.length})</h3>
      {bids.length === 0 ? (
        <p className="text-muted">No bids placed yet. Be the first to bid!</p>
      ) : (
        <table className="w-full text-start">
          <thead className="text-muted text-sm">
            <tr className="border-line border-b">
              <th className="py-2 text-start">Bidder</th>
              <th className="text-end">Amount</th>
              <th className="text-end">Bid Time</th>
            </tr>
          </thead>
          <tbody>
            {bids.map((bid, place) => (
              <tr
                key={bid.id}
                className={`border-line border-b ${place === 0 ? "font-bold text-success" : ""}`}
              >
                <td translate="no" className="py-2 [overflow-wrap:anywhere]">
                  {place === 0 && "👑 "}
                  {bid.bidder_name}
                  {bid.bidder_restaurant && ` (${bid.bidder_restaurant})`}
                </td>
                <td className="text-end">{centsText(bid.amount_cents, listing.currency)}</td>
                <td className="text-end text-sm">
                  {formatVenueDateTime(bid.created_at, "MMM d, HH:mm:ss")}
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </section>
  );
}
