import type { Listed } from "../../../backend/schema";
import { entryOf } from "../plain-object";

/** The database lists them, and a table by way to pay lacks none. */
export type PaymentWay = Listed["payment_methods"];

/** The ways to pay a bill, as every screen names them. */
export const PAYMENT_WAYS: Record<PaymentWay, { label: string; icon: string }> = {
  cash: { label: "Cash", icon: "💵" },
  card: { label: "Card", icon: "💳" },
  upi: { label: "UPI", icon: "📱" },
  magicpin: { label: "Magicpin", icon: "🪄" },
};

export const methodLabel = (method: string): string =>
  entryOf(PAYMENT_WAYS, method)?.label ??
  (method === "aggregator"
    ? "Delivery partners"
    : method.charAt(0).toUpperCase() + method.slice(1));

export type PaymentGateway = Listed["payment_gateways"];
const GATEWAY_NAMES: Record<PaymentGateway, string> = {
  cashfree: "Cashfree",
  razorpay: "Razorpay",
  stripe: "Stripe",
};
export const PAYMENT_GATEWAYS = Object.keys(GATEWAY_NAMES) as PaymentGateway[];
/** By whatever brings money in. */
export const GATEWAYS: Record<string, string> = GATEWAY_NAMES;
/**
 * Where guests come back to who have paid on their own phones, by the code of a till or a terminal. The gateway's page adds
 * the payment's id, which is all that is needed there.
 */
export const phonesWayBack = () => `${window.location.origin}/order/paid`;

export const isByGateway = ({ provider }: { provider: string }) =>
  Object.hasOwn(GATEWAYS, provider);
