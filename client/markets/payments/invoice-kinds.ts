import type { Row } from "../../../backend/schema";

/** How the platform's operators read the kinds of invoices. */
export const PLATFORM_INVOICE_KIND_LABELS: Record<Row<"platform_invoices">["kind"], string> = {
  ad_placement_fee: "Ad placement fee",
  listing_fee: "Listing fee",
  auction_final_value: "Auction final value fee",
  seller_monthly_fee: "Seller monthly fee",
  grocery_commission: "Grocery commission",
  payout_return: "Payout to return",
};

/** How those who pay them do. */
export const PARTICIPANT_INVOICE_KIND_LABELS: Record<string, string> = {
  ...PLATFORM_INVOICE_KIND_LABELS,
  grocery_commission: "Marketplace commission",
};
