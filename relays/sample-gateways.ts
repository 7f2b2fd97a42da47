/*
 * Plays three payment gateways for tests, in both directions. `sampleGateways` answers the back
 * end's outgoing requests from a list of codes in memory; `news` builds the events that a gateway
 * sends about a payment, and `deliver` signs one and hands it to the back end's webhook function.
 * Answers and events are shaped by the same helpers, so asking and being told agree on a payment.
 * A test pays by pushing into a code's `payments`, and the back end hears nothing of it until it
 * asks or the test delivers the news.
 */
import { createHmac } from "node:crypto";
import type { AskOutside } from "../backend/outside";
import type { TestBackend } from "../backend/testing";

export type Provider = "razorpay" | "cashfree" | "stripe";
/** With the bank's reference, where the gateway tells one. */
export type Paid = { id: string; reference: string | null };
/** What stands open at a gateway, and by which secret key it was opened. */
export type Code = { id: string; key: string; payments: Paid[] };

/** Every code asks for this much. */
export const SUM = 100;

/** Payment gateways for tests. `codes` are theirs: who pushes a payment to one has paid it. */
export function sampleGateways() {
  // Shared by codes and refunds, so numbers don't repeat: qr_1, rfnd_2, qr_3.
  let count = 0;
  const codes: Code[] = [];
  // `outside` reads `isOnline` from this object at each request, so a test has to set it here, not
  // on a copy.
  const world = {
    codes,
    isOnline: true,
    refunds: [] as { payment: string; key: string }[],
    outside,
  };

  async function outside({ url, method, headers, body }: Parameters<AskOutside>[0]) {
    if (!world.isOnline) return { status: 0 };
    const { host, pathname } = new URL(url);
    // The secret is what tells merchants apart: it comes in a header of its own or within
    // `authorization`.
    const key = headers?.["x-client-secret"] ?? secretIn(headers?.authorization ?? "");
    const reply = (answer: object, status = 200) => ({ status, body: JSON.stringify(answer) });
    const open = (id: string) => {
      codes.push({ id, key, payments: [] });
      return id;
    };
    // Ids are looked for in the path, and a payment intent also in the form body.
    const named = [...pathname.split("/"), new URLSearchParams(body ?? "").get("payment_intent")];
    const known = codes.find((code) =>
      named.some((name) => name === code.id || code.payments.some(({ id }) => id === name)),
    );
    // One merchant sees nothing of another's.
    if (known && !pathname.endsWith("/sessions") && known.key !== key) {
      return reply({ message: "Not found", error: { message: "No such payment" } }, 404);
    }
    if (known && /refunds?$/.test(pathname) && method === "POST") {
      // Noted under the code's id, not the payment's. This stands before the branches by host,
      // where a POST would open a new code.
      world.refunds.push({ payment: known.id, key });
      return reply({ id: `rfnd_${++count}`, cf_refund_id: `${count}`, status: "processed" });
    }
    const paid = known?.payments ?? [];
    if (host === "api.razorpay.com") {
      if (method === "GET") return reply({ items: paid.map(razorpayPayment) });
      return reply({ id: open(`qr_${++count}`), image_url: "https://rzp.io/code.png" });
    }
    if (host === "api.stripe.com") {
      if (method === "POST") return reply({ id: open(`cs_${++count}`), url: "https://pay.test/" });
      return reply(stripeSession(pathname.split("/").at(-1) as string, paid[0]));
    }
    if (method === "GET") return reply(paid.map(cashfreePayment));
    if (pathname.endsWith("/sessions")) return reply({ data: { payload: { qrcode: "data:," } } });
    // The code keeps the order id that the caller chose. `/sessions` is answered above, so it
    // doesn't open a second one.
    return reply({ payment_session_id: open(JSON.parse(body ?? "").order_id) });
  }
  return world;
}

/**
 * Basic holds `id:secret` in base64, of which the part after the colon counts; Bearer holds the
 * secret alone.
 */
const secretIn = (authorization: string) =>
  authorization.startsWith("Basic ")
    ? (Buffer.from(authorization.slice(6), "base64").toString().split(":")[1] ?? "")
    : authorization.replace("Bearer ", "");

/**
 * The amount is in hundredths, 100 × 100 = 10000, as in `stripeSession`; `cashfreePayment` gives
 * whole units, 100.
 */
const razorpayPayment = ({ id, reference }: Paid) => ({
  id,
  status: "captured",
  amount: SUM * 100,
  currency: "INR",
  acquirer_data: { rrn: reference },
});
const cashfreePayment = ({ id, reference }: Paid) => ({
  cf_payment_id: id,
  payment_status: "SUCCESS",
  payment_amount: SUM,
  order_amount: SUM,
  payment_currency: "INR",
  bank_reference: reference,
});
const stripeSession = (id: string, paid?: Paid) => ({
  id,
  status: paid ? "complete" : "open",
  payment_status: paid ? "paid" : "unpaid",
  payment_intent: paid?.id,
  amount_total: SUM * 100,
  currency: "inr",
});

/** All that a gateway sends of one payment, also what is nobody's money. One of Razorpay's names no code. */
export const news: Record<Provider, (code: string, paid: Paid) => object[]> = {
  // The last two report the same payment, which must be booked once.
  razorpay: (id, paid) => {
    const payment = { entity: razorpayPayment(paid) };
    return [
      { event: "refund.failed", payload: { payment, refund: { entity: { id: "rfnd_0" } } } },
      { event: "payment.dispute.created", payload: { payment, dispute: { entity: {} } } },
      { event: "payment.captured", payload: { payment } },
      { event: "qr_code.credited", payload: { payment, qr_code: { entity: { id } } } },
    ];
  },
  cashfree: (order_id, paid) => {
    const payment = cashfreePayment(paid);
    const data = { payment, order: { order_id, order_amount: SUM } };
    const refund = { cf_refund_id: "0", cf_payment_id: paid.id, order_id, refund_status: "FAILED" };
    return [
      { type: "PAYMENT_SUCCESS_WEBHOOK", data },
      { type: "REFUND_STATUS_WEBHOOK", data: { refund } },
      { type: "DISPUTE_CREATED", data: { dispute: { dispute_id: "1" }, order_details: payment } },
    ];
  },
  // The paid event comes first, and a test picks it by that place.
  stripe: (id, paid) => [
    { type: "checkout.session.completed", data: { object: stripeSession(id, paid) } },
    { type: "refund.failed", data: { object: { id: "re_0", status: "failed" } } },
    { type: "charge.dispute.created", data: { object: { id: "dp_1", payment_intent: paid.id } } },
  ],
};

/** Hands a restaurant what its gateway sends, signed with this secret, and returns what it answers. */
export async function deliver(
  { anon }: Pick<TestBackend, "anon">,
  provider: Provider,
  restaurant: string,
  event: object,
  secret: string,
) {
  // Written out once, because the signature holds for exactly this text.
  const p_raw_body = JSON.stringify(event);
  const time = String(Math.floor(Date.now() / 1000));
  const hmac = (text: string) => createHmac("sha256", secret).update(text);
  const signed = {
    razorpay: () => ({ p_signature: hmac(p_raw_body).digest("hex") }),
    // Time and body are joined directly here, with a dot for Stripe, which also carries the time
    // inside the signature.
    cashfree: () => ({
      p_timestamp: time,
      p_signature: hmac(time + p_raw_body).digest("base64"),
    }),
    stripe: () => ({ p_signature: `t=${time},v1=${hmac(`${time}.${p_raw_body}`).digest("hex")}` }),
  }[provider]();
  const args = { p_raw_body, p_restaurant_id: restaurant, ...signed };
  return (await anon.rpc(`receive_${provider}_webhook`, args).throwOnError()).data;
}

const NAMES = {
  razorpay: ["key_id", "key_secret"],
  cashfree: ["app_id", "secret_key"],
  stripe: ["publishable_key", "secret_key"],
} as const;

/** The payment settings of a restaurant with this gateway, and its secrets by their paths. */
export function gatewaySettings(provider: Provider, secret: string) {
  // For Razorpay, `key_secret` and `webhook_secret` both get the same value, so `deliver` can sign
  // with the key that a code was opened by.
  const [id, key] = NAMES[provider];
  return {
    payments: {
      upi: { vpa: "house@bank", webhook_provider: provider === "stripe" ? "none" : provider },
      [provider]: { enabled: true, [id]: "key", [`has_${key}`]: true },
    },
    secrets: [...new Set([key, "webhook_secret"])].map((name) => ({
      path: `payments.${provider}.${name}`,
      value: secret,
    })),
  };
}
