import type { Database } from "../../../backend/schema";
import { decimalsOf } from "../../core/money";

export const EQUIPMENT_CATEGORIES = [
  { id: "all", label: "All Equipment" },
  { id: "equipment", label: "Kitchen Machinery" },
  { id: "furniture", label: "Furniture & Decor" },
  { id: "tableware", label: "Tableware & Glass" },
  { id: "supplies", label: "Storage & Packaging" },
  { id: "other", label: "Other" },
] as const;

export const EQUIPMENT_CONDITIONS: Record<string, { label: string; tone: string }> = {
  brand_new: { label: "Brand New", tone: "tone-success" },
  like_new: { label: "Like New", tone: "tone-active" },
  good: { label: "Good Condition", tone: "tone-info" },
  fair: { label: "Fair Condition", tone: "tone-warning" },
};

export type Listing = Database["public"]["Tables"]["marketplace_listings"]["Row"];

export type ListingFilter = {
  category: string;
  format: string;
  condition: string;
  search: string;
};
export const ALL_LISTINGS: ListingFilter = {
  category: "all",
  format: "all",
  condition: "all",
  search: "",
};

const CATEGORIES = EQUIPMENT_CATEGORIES.filter(({ id }) => id !== "all");
const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** The known categories first, in their order; then others as they come. */
export function titledCategories(counts: readonly { category: string; count: number }[]) {
  const known = CATEGORIES.flatMap(({ id, label }) =>
    counts.filter(({ category }) => category === id).map(({ count }) => ({ id, label, count })),
  );
  const others = counts.filter(({ category }) => !known.some(({ id }) => id === category));
  return [
    ...known,
    ...others.map(({ category, count }) => ({
      id: category,
      label: capitalised(category),
      count,
    })),
  ];
}

export const isAuction = ({ listing_type }: Pick<Listing, "listing_type">) =>
  listing_type === "auction";

export const hasEnded = ({ auction_ends_at }: Pick<Listing, "auction_ends_at">, now = Date.now()) =>
  auction_ends_at !== null && Date.parse(auction_ends_at) < now;

/**
 * Whether an operator has taken an auction off the board that was over: it can still be settled. The server says the same
 * (`is_won`).
 */
const isWonOffBoard = (listing: Listing) =>
  ["suspended", "closed"].includes(listing.status) &&
  listing.settled_at === null &&
  listing.highest_bidder_id !== null &&
  listing.reserve_state !== "hidden" &&
  (listing.paid_at !== null ||
    Date.parse(listing.off_board_at ?? "") >= Date.parse(listing.auction_ends_at ?? ""));

/** Whether its seller or an operator can close an auction now. */
export const isToSettle = (listing: Listing, now = Date.now()) =>
  isAuction(listing) &&
  hasEnded(listing, now) &&
  (listing.status === "active" || isWonOffBoard(listing));

/** Whether the server takes this person's payment, before the seller has closed the auction or after it. */
export const isWonBy = (listing: Listing, userId: string | undefined, now = Date.now()) =>
  listing.highest_bidder_id !== null &&
  listing.highest_bidder_id === userId &&
  hasEnded(listing, now) &&
  listing.reserve_state !== "hidden" &&
  (listing.status === "active" ||
    (listing.status === "sold" && listing.settled_at !== null) ||
    isWonOffBoard(listing));

/** Whoever bid the most has a right to it: its seller can only close the auction. */
export const isPromised = (listing: Listing) =>
  listing.status === "active" &&
  isAuction(listing) &&
  listing.highest_bidder_id !== null &&
  listing.reserve_state !== "hidden";

/** What its seller reads; others no longer see what is over. */
export const shownStatus = (listing: Listing, now = Date.now()) =>
  listing.status === "active" &&
  !isAuction(listing) &&
  listing.expires_at !== null &&
  Date.parse(listing.expires_at) < now
    ? "expired"
    : listing.status;

/** In minor units, as all amounts of a listing. */
export const shownPrice = (listing: Listing) =>
  isAuction(listing)
    ? (listing.current_bid_cents ?? listing.starting_price_cents ?? listing.price_cents)
    : listing.price_cents;

type Bidding = Pick<Listing, "current_bid_cents" | "starting_price_cents"> & {
  price_cents: number | null;
  currency?: string;
};

/** What the server will ask for at least, as far as this page knows the auction. */
export function minimumNextBid(listing: Bidding): number {
  const current = listing.current_bid_cents ?? 0;
  if (current <= 0) return listing.starting_price_cents ?? listing.price_cents ?? 100;
  // There is nothing smaller than a yen.
  const unit = decimalsOf(listing.currency ?? "INR") === 0 ? 100 : 1;
  return current + Math.max(100, Math.round((current * 5) / 100 / unit) * unit);
}

export const bidCount = (count: number | null) => `${count ?? 0} ${count === 1 ? "bid" : "bids"}`;

export const conditionOf = (condition: string) =>
  EQUIPMENT_CONDITIONS[condition] ?? { label: condition, tone: "tone-neutral" };
