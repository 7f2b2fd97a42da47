/*
 * Drives the webhook relay without a network. `ask` builds a relay around a fake back end and a
 * fake mailer, finds the gateway by the path and hands over the request. What the relay passes on
 * is recorded in `calls` and `mails`; what the back end says is whatever `reply` gives at that
 * moment. These three are shared and set anew before each test, so a test changes `reply` before
 * it asks.
 */
import { beforeEach, expect, test } from "vitest";
import { gatewayAt, paymentWebhooks } from "./payment-webhooks";

const ID = "0B0A7E6C-1111-4222-8333-444455556666";
let calls: unknown[];
let mails: unknown[];
/**
 * A function, because a Response's body can be read once, and because it may throw like a back end
 * out of reach.
 */
let reply: () => Response;

beforeEach(() => {
  calls = [];
  mails = [];
  reply = () => Response.json({ ok: true });
});

async function ask(path: string, init: RequestInit = {}) {
  const receive = paymentWebhooks({
    call: async (environment, name, args) => {
      calls.push([environment, name, args]);
      return reply();
    },
    sendMail: async (...mail) => mails.push(mail),
  });
  const request = new Request(`http://host${path}`, init);
  const gateway = gatewayAt(new URL(request.url).pathname);
  // Undefined where no gateway answers at the path; the relay isn't asked then.
  return gateway && receive(gateway, request);
}

test("a delivery reaches the back end byte for byte, with its signature", async () => {
  reply = () => Response.json({ ok: true, relay_token: "t" }, { status: 201 });
  // Parsed and written again, this would lose the zeros of 1.00, the line break and the escaped
  // slashes, and the signature would no longer fit.
  const body = '{"a": 1.00,\n "url": "https:\\/\\/x"}';
  const answer = await ask(`/api/webhooks/payments/cashfree/${ID}?env=demo`, {
    method: "POST",
    body,
    headers: { "X-Webhook-Signature": "s", "x-webhook-timestamp": "1" },
  });
  expect(answer?.status).toBe(200);
  expect(calls).toEqual([
    [
      "demo",
      "receive_cashfree_webhook",
      { p_raw_body: body, p_signature: "s", p_timestamp: "1", p_restaurant_id: ID },
    ],
  ]);
  expect(mails).toEqual([["t", "demo"]]);
});

// `DEMO` in capitals counts as live, and a null id is still handed on.
test.each([
  { path: `/api/webhooks/payments/razorpay/${ID}?env=DEMO`, environment: "live", id: ID },
  { path: `/razorpay-webhook?rest=${ID}`, environment: "live", id: ID },
  // What was given by name counts, even where it is wrong.
  { path: `/api/webhooks/payments/razorpay/${ID}?rest=x`, environment: "live", id: null },
  { path: "/api/webhooks/payments/razorpay/", environment: "live", id: null },
])("$path belongs to $id in $environment", async ({ path, environment, id }) => {
  await ask(path, { method: "POST", body: "{}" });
  const args = { p_raw_body: "{}", p_signature: "", p_restaurant_id: id };
  expect(calls).toEqual([[environment, "receive_razorpay_webhook", args]]);
});

test("the back end decides on the answer's status", async () => {
  const post = { method: "POST", body: "{}" };
  // A status in the body, even as text, goes before the 200 it came with; without one the HTTP
  // status counts, and a failed call becomes 502.
  reply = () => Response.json({ ok: false, http_status: "409" });
  expect((await ask("/stripe-webhook", post))?.status).toBe(409);
  reply = () => Response.json({ message: "down" }, { status: 503 });
  expect((await ask("/stripe-webhook", post))?.status).toBe(503);
  reply = () => {
    throw new Error("no route");
  };
  const answer = await ask("/stripe-webhook", post);
  expect(answer?.status).toBe(502);
  expect(await answer?.json()).toMatchObject({ error: expect.stringContaining("no route") });
});

test("what is empty, endless or no delivery doesn't reach the back end", async () => {
  const path = "/stripe-webhook";
  expect((await ask(path, { method: "POST", body: " \n" }))?.status).toBe(400);
  expect((await ask(path, { method: "POST", body: "x".repeat(2_000_000) }))?.status).toBe(413);
  expect((await ask(path, { method: "DELETE" }))?.status).toBe(405);
  expect((await ask(path, { method: "OPTIONS" }))?.status).toBe(204);
  expect(await ask("/paypal-webhook")).toBeUndefined();
  // Plain objects inherit a `constructor`, so a lookup that didn't ask for own keys would take
  // this for a gateway.
  expect(await ask("/api/webhooks/payments/constructor/x")).toBeUndefined();
  expect(calls).toEqual([]);
});

test("a browser sees whose address it is", async () => {
  const headers = { accept: "text/html" };
  reply = () => Response.json({ ok: true, restaurant_name: "<b>Chai" });
  const page = await ask(`/api/webhooks/payments/stripe/${ID}`, { headers });
  const text = await page?.text();
  expect(text).toContain("&#60;b&#62;Chai");
  // Who doesn't ask for this one never hears of money that a guest didn't get.
  expect(text).toContain("<code>refund.failed</code>");
  const info = await ask(`/api/webhooks/payments/stripe/${ID}?format=json`, { headers });
  expect(await info?.json()).toMatchObject({ endpoint: "dizodad-stripe-webhook", ok: true });
  reply = () => Response.json({ ok: false });
  expect((await ask(`/api/webhooks/payments/stripe/${ID}`, { headers }))?.status).toBe(404);
  reply = () => {
    throw new Error("no route");
  };
  // A back end out of reach doesn't make the address unknown, so this is 200 and not 404.
  expect((await ask(`/api/webhooks/payments/stripe/${ID}`))?.status).toBe(200);
});
