/*
 * Turns coupon rows into what the marketing screens show: a status with its tone and filter,
 * labels for value, scope, amount range and funding, and a search match. It also goes the other
 * way for forms, making a random code and turning calendar days into instants. Everything here
 * works on plain values; the use count, the current time and the money formatter are handed in by
 * the caller, the time defaulting to now.
 */
import type { Database } from "../../../backend/schema";
import { venueWallTimeToInstant } from "../../core/venue-time";

export type Coupon = Database["public"]["Tables"]["coupons"]["Row"];
type Money = (amount: number) => string;

/**
 * The values here are the ones the filter field of a status refers to; "all" belongs to no status.
 */
export const COUPON_FILTERS = [
  { value: "all", label: "All" },
  { value: "live", label: "Active" },
  { value: "paused", label: "Paused" },
  { value: "expired", label: "Expired" },
] as const;
export type CouponFilter = (typeof COUPON_FILTERS)[number]["value"];

/**
 * Five statuses share three filters: a scheduled coupon is listed under "Active" and a used up one
 * under "Expired".
 */
const STATUSES = {
  paused: { text: "paused", tone: "tone-neutral", filter: "paused" },
  scheduled: { text: "scheduled", tone: "tone-info", filter: "live" },
  expired: { text: "expired", tone: "tone-danger", filter: "expired" },
  usedUp: { text: "used up", tone: "tone-warning", filter: "expired" },
  live: { text: "live", tone: "tone-success", filter: "live" },
} as const;

/**
 * Just the columns that decide a status, so a form's unsaved values can be judged as well as a
 * stored row.
 */
type Terms = Pick<Coupon, "active" | "valid_from" | "valid_to" | "max_uses">;

/**
 * The first check that applies wins, so the order is part of the result: a paused coupon past its
 * end reads "paused", not "expired".
 */
export function couponStatus(coupon: Terms, uses: number, now = Date.now()) {
  if (!coupon.active) return STATUSES.paused;
  // Both date checks are strict, so a coupon is live at the exact instants it starts and ends. A
  // null date leaves that side open.
  if (coupon.valid_from && Date.parse(coupon.valid_from) > now) return STATUSES.scheduled;
  if (coupon.valid_to && Date.parse(coupon.valid_to) < now) return STATUSES.expired;
  // Null and 0 both mean no limit here.
  if (coupon.max_uses && uses >= coupon.max_uses) return STATUSES.usedUp;
  return STATUSES.live;
}

/** Typed blanks count: a code that ends as the search does isn't found with a blank behind it. */
export function matchesSearch(
  { code, description }: Pick<Coupon, "code" | "description">,
  search: string,
) {
  // Blanks alone count as no search, but otherwise the text is compared untrimmed.
  if (!search.trim()) return true;
  const text = search.toLowerCase();
  // The description may be null; Boolean turns the resulting undefined into false.
  return code.toLowerCase().includes(text) || Boolean(description?.toLowerCase().includes(text));
}

/**
 * A percent value is printed as it stands; for other kinds it is an amount of money and goes
 * through the formatter.
 */
export const couponValueLabel = ({ kind, value }: Pick<Coupon, "kind" | "value">, money: Money) =>
  kind === "percent" ? `${value}% off` : `${money(value)} off`;

export const COUPON_SCOPES: Record<Coupon["usage_scope"], string> = {
  per_customer: "👤 1× per Customer",
  per_table: "🪑 1× per Table",
  per_order: "🧾 1× per Order",
  unlimited: "♾️ Unlimited uses",
};

export function couponAmountRangeLabel(
  { min_order, max_order }: Pick<Coupon, "min_order" | "max_order">,
  money: Money,
) {
  // A minimum of 0 and a maximum of null or 0 count as not set, which leaves four cases: both,
  // minimum alone, maximum alone, neither.
  if (min_order > 0 && max_order) return `Orders ${money(min_order)} – ${money(max_order)}`;
  if (min_order > 0) return `Orders from ${money(min_order)} (unlimited)`;
  return max_order ? `Orders up to ${money(max_order)}` : "Any order amount";
}

/**
 * Typed over the non-null values, so a new cost split in the schema fails to compile until it has
 * a label.
 */
const FUNDING: Record<NonNullable<Coupon["cost_split"]>, string> = {
  hq_ad_fund: "100% HQ Ad-Fund",
  coop_50_50: "50/50 Co-Op",
  outlet: "Outlet Funded",
};
/**
 * A coupon without a cost split is shown as paid by the outlet.
 */
export const couponFundingLabel = (costSplit: Coupon["cost_split"]) =>
  FUNDING[costSplit ?? "outlet"];

/**
 * Gives SAVE100 to SAVE999. With 900 possible codes the same one can come up again, and nothing
 * here checks for that.
 */
export const generateCouponCode = () => `SAVE${100 + Math.floor(Math.random() * 900)}`;

/** The first and the last moment of days on the venue's calendar. */
export const validityOf = (from: string, until: string, zone: string) => ({
  valid_from: from ? venueWallTimeToInstant(from, "00:00:00", zone).toISOString() : null,
  valid_to: until ? venueWallTimeToInstant(until, "23:59:59", zone).toISOString() : null,
});
