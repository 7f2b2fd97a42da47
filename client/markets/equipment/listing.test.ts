/*
 * Pins down the rules for bidding, winning and category order in `./listing` with small tables of
 * cases. Each row's `why` becomes part of the test's name, so a failure names the broken rule.
 * Times are passed in as fixed values, so no result depends on the day the tests run.
 */
import { expect, test } from "vitest";
import { isWonBy, type Listing, minimumNextBid, titledCategories } from "./listing";

/**
 * The cast lets a test name only the fields it needs; the others are undefined, not null as in a
 * row from the database.
 */
const listing = (more: Partial<Listing>) =>
  ({ title: "Oven", status: "active", category: "equipment", ...more }) as Listing;

// Traced for 2010: 5 percent is 100.5, rounded to 101, giving 2111. For 103,000 in yen it is 5150,
// rounded to whole yen as 5200, giving 108,200.
test.each([
  { current: 50_000, next: 52_500, why: "the first bid clears the starting price by a step" },
  { current: 1000, next: 1100, why: "a step is at least 100" },
  { current: 2010, next: 2111, why: "half a paisa counts as one" },
  { current: 103_000, currency: "JPY", next: 108_200, why: "there is no half a yen" },
  { current: null, starting: 700, next: 700, why: "nobody has bid" },
  { current: null, starting: null, next: 100, why: "nothing is known" },
])("from $current on at least $next: $why", ({ current, starting = null, currency, next }) => {
  // With `price_cents` null, the last row gets past every fallback to the fixed 100.
  const bidding = { current_bid_cents: current, starting_price_cents: starting, price_cents: null };
  expect(minimumNextBid({ ...bidding, currency })).toBe(next);
});

test.each([
  { why: "the auction has ended", isWon: true },
  { why: "its seller has settled it", status: "sold", settled_at: "2026-01-02", isWon: true },
  { why: "its seller sold it to somebody else", status: "sold", settled_at: null, isWon: false },
  { why: "the reserve wasn't met", reserve_state: "hidden", isWon: false },
  { why: "others can still bid", auction_ends_at: "2026-01-04", isWon: false },
])("the highest bidder has won: $isWon, as $why", ({ why: _, isWon, ...more }) => {
  // The row's fields are spread last, so they override these defaults of an ended auction with its
  // reserve met.
  const auction = listing({
    highest_bidder_id: "anna",
    auction_ends_at: "2026-01-01",
    reserve_state: "met",
    ...(more as Partial<Listing>),
  });
  // Two days after the default end, but a day before the end in the last row.
  const now = Date.parse("2026-01-03");
  expect(isWonBy(auction, "anna", now)).toBe(isWon);
  // Somebody who isn't the highest bidder hasn't won in any row.
  expect(isWonBy(auction, "bela", now)).toBe(false);
});

// `robots` comes first in the input and last in the result, with its id capitalised as its label.
// Known categories without a count get no entry.
test("the board puts unknown categories behind the known ones", () => {
  const counts = ["robots", "other", "supplies", "equipment"].map((category) => ({
    category,
    count: 1,
  }));
  expect(titledCategories(counts).map(({ label }) => label)).toEqual([
    "Kitchen Machinery",
    "Storage & Packaging",
    "Other",
    "Robots",
  ]);
});
