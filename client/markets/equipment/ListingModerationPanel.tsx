/*
 * Lets operators list, suspend, close, reinstate, settle and delete marketplace listings. The type
 * and status filters feed the query, whose rows go through the column definitions into the table;
 * the buttons in the last column start the actions. Each action ends in one shared report step,
 * which shows the outcome and, on success, marks the listing query as stale so the table reloads.
 * Rows are not edited locally, so what the table shows comes from the backend.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { deleteRow } from "../../core/backend/write";
import { sendRelayEmails } from "../../core/messages/mail";
import { showToast } from "../../core/toast";
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { useConfirm } from "../../core/ui/use-confirm";
import { formatVenueDateTime, useNow } from "../../core/venue-time";
import { centsText } from "../cents";
import { bidCount, isAuction, isToSettle, type Listing, shownPrice } from "./listing";
import { closeAuction, useModeratedListings } from "./queries";

/**
 * The literal types kept by "as const" define the type filter's state below, so a new entry here
 * widens that state too.
 */
const TYPES = [
  { value: "all", label: "All Types" },
  { value: "auction", label: "Auctions" },
  { value: "fixed", label: "Fixed Price" },
] as const;
/**
 * Partial on purpose: a status without an entry, such as "closed", falls back to the neutral tone
 * where the chip is drawn.
 */
const STATUS_TONES: Partial<Record<Row<"marketplace_listings">["status"], string>> = {
  active: "tone-success",
  suspended: "tone-danger font-bold",
  sold: "tone-info",
};

/** Every seller's listings, for the platform's operators. */
export function ListingModerationPanel() {
  const cache = useQueryClient();
  // Passed to isToSettle in the last column, so whether the settle button appears depends on the
  // time as well as on the row.
  const now = useNow();
  const [type, setType] = useState<(typeof TYPES)[number]["value"]>("all");
  // The select gives back a plain string that is cast to this type, so the compiler won't notice
  // an option whose value isn't a real status. Keep the options in step with it by hand.
  const [status, setStatus] = useState<Listing["status"] | "all">("all");
  const { confirm, dialog } = useConfirm();
  const query = useModeratedListings(type, status);
  // Until the first answer arrives, or if it fails, the panel counts zero items and draws an empty
  // list; the query itself also goes to the table.
  const { count, rows } = query.data ?? { count: 0, rows: [] };

  // An error ends it early: the toast shows the reason and the cache stays as it was. On success
  // the key matches by prefix, so listing queries under other type and status filters become stale
  // as well.
  function report(error: { message: string } | null, success: string, failure = "Failed") {
    if (error) return showToast(`${failure}: ${error.message}`, "err");
    showToast(success);
    cache.invalidateQueries({ queryKey: ["platform_marketplace"] });
  }

  // Asks for no confirmation, so suspending, closing and reinstating happen at the first click. A
  // caller with more at stake, like callOff, must ask before coming here.
  async function moderate({ id, title }: Listing, next: string) {
    const change = { p_listing_id: id, p_status: next };
    const { data, error } = await supabase.rpc("moderate_marketplace_listing", change);
    // When a sale is called off, winner and seller hear what goes back to them.
    const told = data as { relay_token?: string; payer_relay_token?: string } | null;
    // The reply can be null, as it is after a failed call, and most status changes needn't bring
    // tokens. The optional chaining keeps either case from throwing before the error is reported.
    sendRelayEmails([told?.relay_token ?? "", told?.payer_relay_token ?? ""]);
    report(error, `Listing "${title}" set to ${next}`);
  }

  // Uses the same change to "closed" as the Close button, but on a sold auction, where money may
  // already have moved. The question therefore differs: with a payment time it warns of a refund
  // to the winner, without one it says that he can no longer pay and that the fee is void.
  async function callOff(listing: Listing) {
    const question = listing.paid_at
      ? `Call off the sale of "${listing.title}"? Its winner gets his money back. Do this only if he can't get the item, and its seller hasn't got the money.`
      : `Call off the sale of "${listing.title}"? Its winner can't pay any more, and the final value fee is void: if its seller has paid it, he gets it back.`;
    if (await confirm(question, "Call off the sale")) await moderate(listing, "closed");
  }

  // Removes the row itself, unlike closing, which keeps it with another status. The button is
  // offered in every status.
  async function remove({ id, title }: Listing) {
    if (!(await confirm(`Permanently delete listing "${title}"?`, "Delete"))) return;
    const { error } = await deleteRow("marketplace_listings", id);
    report(error, "Listing deleted successfully");
  }

  // Asks first, then leaves the choice of winner and the fee to closeAuction and words the outcome
  // it returns. A sale names the winner, the bid, the fee and the invoice, with a dash if there is
  // no invoice number.
  async function settle({ id, title, currency }: Listing) {
    const question = `Close and settle the ended auction "${title}"? The highest bid wins if the reserve is met.`;
    if (!(await confirm(question, "Close & settle"))) return;
    // After an error there may be no result, and the text chosen below would then be "closed with
    // no bids". That text isn't shown, because report looks at the error first; keep that order if
    // you change it.
    const { result, error } = await closeAuction(id);
    // Takes undefined because the amounts are read from the result through optional fields; bid
    // and fee are both written in the listing's own currency.
    const money = (cents: number | undefined) => centsText(cents, currency);
    report(
      error,
      result?.outcome === "sold"
        ? `Auction settled: ${title} sold to ${result.winner_name || "winner"} for ${money(result.bid_cents)} (final value fee ${money(result.fee_cents)}, invoice ${result.invoice_no || "—"})`
        : result?.outcome === "reserve_not_met"
          ? `Auction closed: reserve price was not met for "${title}"`
          : `Auction closed with no bids: "${title}"`,
      "Settlement failed",
    );
    // Settling refreshes the analytics as well as the listings, which report has already handled.
    // A failed settlement leaves both alone.
    if (!error) cache.invalidateQueries({ queryKey: ["platform_analytics"] });
  }

  // Built anew at each render, since the cells close over the current time and the action
  // functions.
  const columns: Column<Listing>[] = [
    { label: "Equipment Item", cell: (listing) => <Item listing={listing} /> },
    {
      label: "Seller / Restaurant",
      cell: ({ restaurant_name, seller_name }) => (
        <div translate="no">
          {restaurant_name}
          <span className="block text-muted">{seller_name}</span>
        </div>
      ),
    },
    { label: "Category", cell: ({ category }) => <span className="capitalize">{category}</span> },
    { label: "Pricing / Bid State", cell: (listing) => <Price listing={listing} /> },
    {
      label: "Listing Fee",
      // The listing fee is written in INR whatever currency the item is priced in. A zero or
      // absent fee reads "Free", and the line below shows separately whether it counts as paid. A
      // method such as "manual_upi" is shown as "manual upi".
      cell: ({ listing_fee_cents: fee, listing_fee_paid: isPaid, ...listing }) => (
        <>
          {fee ? centsText(fee, "INR") : "Free"}
          {isPaid ? (
            <span className="block text-muted capitalize">
              {(listing.listing_fee_payment_method || "free").replace("_", " ")}
            </span>
          ) : (
            <span className="chip tone-warning">Unpaid</span>
          )}
        </>
      ),
    },
    {
      label: "Status",
      cell: ({ status }) => (
        <span className={`chip ${STATUS_TONES[status] ?? "tone-neutral"}`}>{status}</span>
      ),
    },
    {
      label: "Moderation",
      // What appears depends on the row: an auction that is due gets the settle button, a sold
      // auction gets the calling-off button, and the table of moderation steps adds its own. A
      // sold fixed-price item matches none of these and keeps just the delete button. The
      // calling-off label follows the payment: "Can't be handed over" once paid, "Winner hasn't
      // paid" before.
      cell: (listing) => (
        <div className="flex flex-wrap gap-1">
          {isToSettle(listing, now) && (
            <button
              type="button"
              className="btn btn-xs btn-primary"
              title="Close this ended auction, award the highest bid and record the final value fee"
              onClick={() => settle(listing)}
            >
              Close & settle
            </button>
          )}
          {isAuction(listing) && listing.status === "sold" && (
            <button
              type="button"
              className="btn btn-xs"
              title="The sale is off, and its seller owes no final value fee"
              onClick={() => callOff(listing)}
            >
              {listing.paid_at ? "Can't be handed over" : "Winner hasn't paid"}
            </button>
          )}
          {(MODERATION[listing.status] ?? []).map(([label, next]) => (
            <button
              key={next}
              type="button"
              className="btn btn-xs"
              onClick={() => moderate(listing, next)}
            >
              {label}
            </button>
          ))}
          <button
            type="button"
            className="btn btn-xs"
            title="Delete listing"
            aria-label="Delete listing"
            onClick={() => remove(listing)}
          >
            🗑
          </button>
        </div>
      ),
    },
  ];

  // The dialog element from useConfirm is rendered at the end of this section, next to the table
  // whose buttons ask the questions.
  return (
    <section aria-label="Equipment & Auctions" className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-3">
        <SegmentedButtons label="Type" options={TYPES} value={type} onChange={setType} />
        <select
          className="input w-auto"
          aria-label="Filter listings by status"
          value={status}
          onChange={({ target }) => setStatus(target.value as typeof status)}
        >
          <option value="all">All Statuses</option>
          <option value="active">Active</option>
          <option value="suspended">Suspended</option>
          <option value="sold">Sold</option>
          <option value="closed">Closed</option>
        </select>
        <p className="text-muted text-sm">
          Showing {count} {count === 1 ? "item" : "items"}
        </p>
      </div>
      <RecordTable
        label="Equipment & Auctions"
        columns={columns}
        rows={rows}
        query={query}
        empty="No marketplace listings match the selected filters."
      />
      {dialog}
    </section>
  );
}

/** What an operator can do, by a listing's status. */
const MODERATION: Partial<
  Record<Row<"marketplace_listings">["status"], [label: string, next: string][]>
> = {
  active: [
    ["Suspend", "suspended"],
    ["Close", "closed"],
  ],
  suspended: [["Reinstate", "active"]],
};

/**
 * Declared below the panel as a constant, which works because the panel reads it while rendering,
 * after the module has finished loading. Calling it during loading would throw. The condition is
 * stored with an underscore, so "brand_new" becomes "brand new" and the style raises its first
 * letter.
 */
const Item = ({ listing }: { listing: Listing }) => (
  <>
    <b translate="no" className="[overflow-wrap:anywhere]">
      {listing.title}
    </b>{" "}
    <span className={`chip ${isAuction(listing) ? "tone-loyalty" : "tone-info"}`}>
      {isAuction(listing) ? "Auction" : "Fixed"}
    </span>
    <span data-meaning="state" className="block text-muted first-letter:uppercase">
      {listing.condition.replace("_", " ")} • Expires{" "}
      {formatVenueDateTime(listing.expires_at, "MMM d, yyyy")}
    </span>
  </>
);

/**
 * A fixed-price item shows its price alone. An auction adds the bid count, and the highest bidder
 * once there is a name, so one without bids has no dangling "High:".
 */
const Price = ({ listing }: { listing: Listing }) => (
  <>
    <b>{centsText(shownPrice(listing), listing.currency)}</b>
    {isAuction(listing) && (
      <span className="block text-muted">
        {bidCount(listing.bid_count)}
        {listing.highest_bidder_name && (
          <>
            {" "}
            • High: <span translate="no">{listing.highest_bidder_name}</span>
          </>
        )}
      </span>
    )}
  </>
);
