/*
 * Turns what a seller types into a row for the listings table. A draft keeps prices as text, so
 * half-typed entries survive and are parsed only when `problemOf` checks them or `newListing`
 * converts them. `newListing` doesn't validate, so `problemOf` has to return null first.
 */
import type { Database } from "../../../backend/schema";
import { centsOf } from "../cents";

/**
 * Holds the fields of both formats at once, so switching back and forth loses no price; `format`
 * decides which of them are read.
 */
export type ListingDraft = {
  format: "fixed" | "auction";
  title: string;
  description: string;
  category: string;
  condition: string;
  price: string;
  startingPrice: string;
  reserve: string;
  days: number;
  photo: string;
  phone: string;
  email: string;
};

export const EMPTY_LISTING: ListingDraft = {
  format: "fixed",
  title: "",
  description: "",
  category: "equipment",
  condition: "like_new",
  price: "",
  startingPrice: "",
  reserve: "",
  days: 7,
  photo: "",
  phone: "",
  email: "",
};

/**
 * Both formats must keep offering 7 days: `withFormat` falls back to it without checking, and an
 * empty draft starts with it.
 */
export const DURATIONS = {
  fixed: [
    { days: 7, label: "7 Days" },
    { days: 14, label: "14 Days" },
    { days: 30, label: "30 Days" },
    { days: 60, label: "60 Days" },
  ],
  auction: [
    { days: 1, label: "1 Day (Express)" },
    { days: 3, label: "3 Days" },
    { days: 5, label: "5 Days" },
    { days: 7, label: "7 Days (Standard)" },
    { days: 10, label: "10 Days" },
  ],
} as const;

/** Keeps all that was entered; a duration that the other format doesn't offer becomes a week. */
export function withFormat(draft: ListingDraft, format: ListingDraft["format"]): ListingDraft {
  const isOffered = DURATIONS[format].some(({ days }) => days === draft.days);
  return { ...draft, format, days: isOffered ? draft.days : 7 };
}

/**
 * Returns the first problem found, or null if there is none. Only the chosen format's prices are
 * looked at, so a leftover reserve can't block a fixed price.
 */
export function problemOf(draft: ListingDraft): string | null {
  if (!draft.title.trim()) return "Please enter an item title";
  if (draft.format === "fixed") {
    return centsOf(draft.price) > 0 ? null : "Please enter a valid fixed price";
  }
  const start = centsOf(draft.startingPrice);
  if (start <= 0) return "Please enter a valid starting price for the auction";
  // Compared in minor units: a reserve of 499.99 is 49,999 and falls short of a start of 500,
  // which is 50,000.
  const isReserveLow = draft.reserve.trim() !== "" && centsOf(draft.reserve) < start;
  return isReserveLow ? "Reserve price cannot be less than starting price" : null;
}

/**
 * A `feeCents` of 0 marks the listing as free and its fee as paid. The restaurant's id may be
 * null, and its name and currency may be blank.
 */
type Seller = {
  userId: string;
  name: string;
  restaurant: { id: string | null; name: string; currency: string };
  feeCents: number;
};

export function newListing(
  draft: ListingDraft,
  { userId, name, restaurant, feeCents }: Seller,
  now = Date.now(),
): Database["public"]["Tables"]["marketplace_listings"]["Insert"] {
  const isAuction = draft.format === "auction";
  // For an auction this also becomes the current bid, though nobody has bid. `minimumNextBid`
  // therefore asks the first bidder for a step more: 52,500 after a start of 50,000.
  const price = centsOf(isAuction ? draft.startingPrice : draft.price);
  // Days of 24 hours in milliseconds, so 7 days add 604,800,000. An auction gets the same instant
  // as its end and its expiry, a fixed price only as its expiry.
  const end = new Date(now + draft.days * 86_400_000).toISOString();
  return {
    restaurant_id: restaurant.id,
    seller_id: userId,
    seller_name: name,
    restaurant_name: restaurant.name || name || "Independent Seller",
    title: draft.title.trim(),
    description: draft.description.trim() || null,
    category: draft.category,
    condition: draft.condition,
    listing_type: draft.format,
    price_cents: price,
    starting_price_cents: isAuction ? price : null,
    current_bid_cents: isAuction ? price : null,
    reserve_price_cents: isAuction && draft.reserve.trim() ? centsOf(draft.reserve) : null,
    duration_days: draft.days,
    auction_ends_at: isAuction ? end : null,
    expires_at: end,
    currency: restaurant.currency || "INR",
    image_url: draft.photo.trim() || null,
    contact_phone: draft.phone.trim() || null,
    contact_email: draft.email.trim() || null,
    listing_fee_cents: feeCents,
    listing_fee_paid: feeCents === 0,
    listing_fee_payment_method: feeCents === 0 ? "free" : null,
    status: "active",
  };
}
