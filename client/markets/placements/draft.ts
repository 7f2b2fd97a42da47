/*
 * Holds the rules behind the ad checkout without any rendering: a starting draft, its costs, the
 * fee's label and the record for the server. The draft stays as typed text; costsOf reads the bid
 * from it, and campaignOf the rest.
 */
import { addDaysToDateKey } from "../../core/venue-time";
import { centsOf } from "../cents";
import type { MarketCheckoutMethod } from "../payments/methods";
import type { AdSlot } from "./queries";

/** What an advertiser types. */
export type AdDraft = {
  /**
   * Kept as typed and turned into minor units by costsOf, so "250.5" counts as 25050.
   */
  bid: string;
  title: string;
  image: string;
  description: string;
  button: string;
  link: string;
  badge: string;
  start: string;
  end: string;
};

export function newDraft({ slot_duration_days }: AdSlot, today = new Date()): AdDraft {
  // This is the UTC date, whatever the local one is. The end is the start plus the slot's
  // duration.
  const start = today.toISOString().slice(0, 10);
  return {
    bid: "",
    title: "",
    image: "",
    description: "",
    button: "Learn More",
    link: "",
    badge: "Sponsored",
    start,
    end: addDaysToDateKey(start, slot_duration_days),
  };
}

type Fees = { ad_fee_pct: number; ad_fee_flat_cents: number };

/** In minor units, as the server will work it out. */
export function costsOf(slot: AdSlot, bid: string, fees: Fees | null | undefined) {
  // A fixed slot ignores the bid, and one without a price counts as 0.
  const base = slot.pricing_model === "auction" ? centsOf(bid) : (slot.fixed_price_cents ?? 0);
  // Just the percentage part is rounded: 0.5% of 25050 is 125.25, so 125, and then the flat fee is
  // added.
  const fee = Math.round((base * (fees?.ad_fee_pct ?? 0)) / 100) + flatFee(slot, fees);
  return { base, fee, total: base + fee };
}

/** It is set in rupees. */
const flatFee = ({ currency }: AdSlot, fees: Fees | null | undefined) =>
  (currency ?? "INR") === "INR" ? (fees?.ad_fee_flat_cents ?? 0) : 0;

export function feeLabel(slot: AdSlot, fees: Fees | null | undefined): string {
  // A percentage of 0 gives the plain label even when a flat fee applies.
  if (!fees?.ad_fee_pct) return "Platform fee:";
  return `Platform fee (${fees.ad_fee_pct}%${flatFee(slot, fees) ? " + flat" : ""}):`;
}

const PROVIDERS: Partial<Record<MarketCheckoutMethod, string>> = {
  card: "stripe",
  manual_upi: "upi",
};

/** The record for the server; what was left empty isn't in it. */
export function campaignOf(draft: AdDraft, method: MarketCheckoutMethod, currency: string) {
  // Text of spaces becomes undefined, which JSON leaves out of the request.
  const optional = (text: string) => text.trim() || undefined;
  return {
    title: draft.title.trim(),
    image_url: draft.image.trim(),
    description: optional(draft.description),
    cta_text: optional(draft.button),
    cta_url: optional(draft.link),
    badge_text: optional(draft.badge),
    start_date: draft.start,
    end_date: draft.end,
    payment_provider: PROVIDERS[method] ?? method,
    currency,
  };
}
