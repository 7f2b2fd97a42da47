/**
 * Lists the ways to pay; `as const` keeps each ID literal, so the type below follows the list.
 */
export const MARKET_CHECKOUT_METHODS = [
  { id: "upi", label: "UPI (Gateway)" },
  { id: "card", label: "Card (Stripe / Razorpay)" },
  { id: "bank_escrow", label: "Bank transfer (escrow)" },
  { id: "manual_upi", label: "Manual UPI (Dynamic QR + 12-Digit UTR)" },
] as const;

export type MarketCheckoutMethod = (typeof MARKET_CHECKOUT_METHODS)[number]["id"];
