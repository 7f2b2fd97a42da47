/*
 * Checks the path of a draft from form to database row: validation, a change of format, then the
 * conversion. The cases share one valid auction draft and change only what they are about.
 */
import { expect, test } from "vitest";
import { EMPTY_LISTING, newListing, problemOf, withFormat } from "./new-listing";

/**
 * Has no problem by itself, so whatever a row reports comes from that row's change.
 */
const AUCTION = {
  ...EMPTY_LISTING,
  format: "auction" as const,
  title: "Oven",
  startingPrice: "500",
};

// A reserve may equal the starting price, and a blank one counts as none. The last row fails
// because the draft has only a starting price, which a fixed listing ignores.
test.each([
  [{ title: "  " }, "Please enter an item title"],
  [{ startingPrice: "0" }, "Please enter a valid starting price for the auction"],
  [{ reserve: "499.99" }, "Reserve price cannot be less than starting price"],
  [{ reserve: "500" }, null],
  [{ reserve: " " }, null],
  [{ format: "fixed" as const }, "Please enter a valid fixed price"],
])("with %o: %s", (change, problem) => {
  expect(problemOf({ ...AUCTION, ...change })).toBe(problem);
});

// 14 days exist only for fixed prices and 3 only for auctions, so both fall back to 7.
test("switching the format keeps the entries, and a duration only where it is offered", () => {
  expect(withFormat({ ...EMPTY_LISTING, title: "Oven", days: 14 }, "auction")).toMatchObject({
    title: "Oven",
    days: 7,
  });
  expect(withFormat({ ...AUCTION, days: 3 }, "fixed").days).toBe(7);
});

// The draft still holds a starting price and a reserve from its time as an auction; neither may
// reach the row. The blank restaurant name and currency also exercise the fallbacks.
test("a fixed price carries nothing of an auction", () => {
  const restaurant = { id: null, name: "", currency: "" };
  const seller = { userId: "u", name: "Asha", restaurant, feeCents: 0 };
  const draft = { ...AUCTION, price: "12.50", reserve: "900" };
  expect(newListing({ ...draft, format: "fixed" }, seller)).toMatchObject({
    price_cents: 1250,
    reserve_price_cents: null,
    auction_ends_at: null,
    currency: "INR",
    restaurant_name: "Asha",
    listing_fee_payment_method: "free",
  });
  // The same draft left as an auction: 500 becomes 50,000 minor units, and a fee above 0 starts
  // out unpaid.
  const auction = newListing(draft, { ...seller, feeCents: 100 });
  expect(auction).toMatchObject({ current_bid_cents: 50_000, listing_fee_paid: false });
  expect(auction.auction_ends_at).toBe(auction.expires_at);
});
