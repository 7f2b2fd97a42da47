/** The ways to pay a bill, as every screen names them. */
export const PAYMENT_WAYS = {
  cash: { label: "Cash", icon: "💵" },
  card: { label: "Card", icon: "💳" },
  upi: { label: "UPI", icon: "📱" },
  magicpin: { label: "Magicpin", icon: "🪄" },
} as const;
export type PaymentWay = keyof typeof PAYMENT_WAYS;

export const methodLabel = (method: string): string =>
  Object.hasOwn(PAYMENT_WAYS, method)
    ? PAYMENT_WAYS[method as PaymentWay].label
    : method === "aggregator"
      ? "Delivery partners"
      : method.charAt(0).toUpperCase() + method.slice(1);

export const GATEWAYS: Record<string, string> = {
  cashfree: "Cashfree",
  razorpay: "Razorpay",
  stripe: "Stripe",
};
export const isByGateway = ({ provider }: { provider: string }) =>
  Object.hasOwn(GATEWAYS, provider);
