/*
 * Turns loyalty, order and coupon data into the texts of the account pages, by lookup tables and
 * two functions that build a line; currency format and timezone come from the caller.
 */
import type { Row } from "../../../backend/schema";
import { formatVenueDateTime } from "../../core/venue-time";
import type { CustomerPortalData, GuestCoupon } from "./queries";

type Money = (amount: number) => string;
type Loyalty = Partial<CustomerPortalData["loyalty"]>;

const PROGRAMS: Record<string, [kind: string, name: string]> = {
  global: ["🌐 Global Loyalty", "Global Pass"],
  restaurant_group: ["🏢 Group Loyalty", "Group Club"],
};

export function programTitle({ enabled, effective_scope: scope, program_name }: Loyalty): string {
  // Only an explicit false ends here; a missing value still gets a program title.
  if (enabled === false) return "🌐 Universal Guest Account";
  // A missing or unlisted scope counts as local, and an empty program name gives way to the
  // default beside it.
  const [kind, name] = PROGRAMS[scope ?? ""] ?? ["🏪 Local Loyalty", "VIP Club"];
  return `${kind} · ${program_name || name}`;
}

/**
 * Typed by the schema's statuses, so a new status there does not compile until it has a chip here.
 */
export const ORDER_STATUS_CHIPS: Readonly<
  Record<Row<"orders">["status"], { text: string; tone: string }>
> = {
  open: { text: "Open", tone: "tone-info" },
  placed: { text: "Placed", tone: "tone-info" },
  preparing: { text: "Preparing", tone: "tone-warning" },
  ready: { text: "Ready", tone: "tone-success" },
  served: { text: "Served", tone: "tone-loyalty" },
  bill_requested: { text: "Bill requested", tone: "tone-primary" },
  paid: { text: "✓ Paid", tone: "tone-success" },
  cancelled: { text: "Cancelled", tone: "text-muted" },
};

export const COUPON_USES: Record<Row<"coupons">["usage_scope"], string> = {
  per_customer: "1× per Customer",
  per_table: "1× per Table",
  per_order: "1× per Order",
  unlimited: "Unlimited",
};

type Limits = Pick<GuestCoupon, "min_order" | "max_order" | "valid_to">;

/** On which orders a coupon counts, and until when. */
export function couponLimits(
  { min_order, max_order, valid_to }: Limits,
  money: Money,
  zone: string,
) {
  // Both null and 0 mean no upper limit. The empty text then selects the wording below: a minimum
  // of 200 alone gives "Min. order", with 900 as the maximum it gives a range.
  const most = max_order ? money(max_order) : "";
  const amounts =
    min_order > 0
      ? most
        ? `Orders ${money(min_order)} – ${most}`
        : `Min. order ${money(min_order)} (unlimited)`
      : most
        ? `Orders up to ${most}`
        : "Any order amount";
  return valid_to
    ? `${amounts} · Valid until ${formatVenueDateTime(valid_to, zone, "d MMM yyyy")}`
    : amounts;
}
