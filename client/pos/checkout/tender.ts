import { roundMoney } from "../../core/money";
import { isPlainObject } from "../../core/plain-object";

/** What the cashier typed in the checkout, and what it comes to. */

export const TENDER_METHODS = [
  { id: "cash", label: "Cash", icon: "💵" },
  { id: "card", label: "Card", icon: "💳" },
  { id: "upi", label: "UPI", icon: "📱" },
  { id: "magicpin", label: "Magicpin", icon: "🪄" },
] as const;
export type Tender = (typeof TENDER_METHODS)[number];
export type TenderMethod = Tender["id"];

export const parsePadAmount = (text: string) =>
  text === "" || text === "." ? 0 : Number.parseFloat(text);

export type Entry = {
  method: TenderMethod;
  due: number;
  pay: string;
  tip: string;
  tendered: string;
};

export function readTender({ method, due, ...texts }: Entry) {
  const pay = parsePadAmount(texts.pay);
  const tip = parsePadAmount(texts.tip);
  const charge = roundMoney(pay + tip);
  const tendered = texts.tendered === "" ? charge : parsePadAmount(texts.tendered);
  const change = roundMoney(tendered - pay - tip);
  const isTooMuch = pay > due + 0.001;
  return {
    pay,
    tip,
    tendered,
    change,
    charge,
    isTooMuch,
    leftOpen: pay > 0 && pay < due - 0.001 ? roundMoney(due - pay) : 0,
    canCharge: pay > 0 && !isTooMuch && (method !== "cash" || change >= 0),
  };
}

/** The notes a guest is likely to hand over. */
export function quickTenders(charge: number): number[] {
  const roundedUp = [10, 50, 100, 500].map((note) => Math.ceil(charge / note) * note);
  return [...new Set([charge, ...roundedUp])].slice(0, 4);
}

const DEMO_ADDRESS = "demo.restaurant@upi";

/** Where guests' UPI payments go: the restaurant's own address, or a made-up one in a demo. */
export function upiPayee(
  restaurant: { name: string; settings: Record<string, unknown> },
  isDemo: boolean,
) {
  const { payments } = restaurant.settings;
  const upi = isPlainObject(payments) && isPlainObject(payments.upi) ? payments.upi : {};
  return {
    address: String(upi.vpa ?? "").trim() || (isDemo ? DEMO_ADDRESS : ""),
    name: String(upi.merchant_name ?? "").trim() || restaurant.name,
  };
}

const part = (of: unknown, key: string) => {
  const found = isPlainObject(of) ? of[key] : undefined;
  return isPlainObject(found) ? found : {};
};

/** What the owner has switched off in the payment settings isn't offered. */
export function offeredTenders(settings: Record<string, unknown>) {
  const payments = part(settings, "payments");
  const isOff: Partial<Record<TenderMethod, boolean>> = {
    upi: part(payments, "upi")?.enabled === false,
    card: part(payments, "bank_direct")?.instant_card_settlement === false,
  };
  return TENDER_METHODS.filter(({ id }) => !isOff[id]);
}

/** Which gateways collect here, by the same rules as the server's. */
export function collectingGateways(settings: Record<string, unknown>) {
  const payments = part(settings, "payments");
  const [upi, cashfree, razorpay, stripe] = ["upi", "cashfree", "razorpay", "stripe"].map((key) =>
    part(payments, key),
  );
  const hasCashfree = Boolean(cashfree?.app_id && cashfree.has_secret_key);
  const hasRazorpay = Boolean(razorpay?.key_id && razorpay.has_key_secret);
  const hasStripe = Boolean(stripe?.publishable_key && stripe.has_secret_key);
  const chosen = upi?.webhook_provider;
  const upiGateway =
    chosen === "cashfree" || (chosen !== "razorpay" && cashfree?.enabled && hasCashfree)
      ? "cashfree"
      : chosen === "razorpay" || (razorpay?.enabled && hasRazorpay)
        ? "razorpay"
        : null;
  const cardGateway =
    stripe?.enabled && hasStripe
      ? "stripe"
      : razorpay?.enabled && hasRazorpay
        ? "razorpay"
        : (cashfree?.enabled || chosen === "cashfree") && hasCashfree
          ? "cashfree"
          : null;
  return { upiGateway, cardGateway };
}

export function upiLink(payee: { address: string; name: string }, amount: number, orderNo: number) {
  const [address, name] = [payee.address, payee.name].map(encodeURIComponent);
  return `upi://pay?pa=${address}&pn=${name}&am=${amount}&cu=INR&tn=Bill%20${orderNo}`;
}

/** What is wrong with the reference of a payment that was taken outside this system, if anything. */
export function referenceProblem(method: TenderMethod, reference: string, isDemo: boolean) {
  if (isDemo || reference.trim().length >= 4) return "";
  if (method === "card") {
    return "Live Counter Card payment requires the 4+ character Approval Code / RRN from your physical card machine slip.";
  }
  if (method === "magicpin") {
    return "Enter the customer Magicpin Transaction ID / Approval Ref before completing payment.";
  }
  return "";
}
