/*
 * Sends requests to the webhook receiver and looks at both ends: what it passes to the back end,
 * and what the partner gets to hear. The back end is a function that records its arguments in
 * calls and answers with whatever reply makes at that moment. Both are reset before each test, so
 * a test sets reply first and then asks.
 */
import { beforeEach, expect, test } from "vitest";
import { isPartnerPath, partnerWebhooks } from "./partner-webhooks";

/**
 * Begins with capital letters on purpose: the path must be recognised in either case, and the ID
 * handed on as it came.
 */
const ID = "0B0A7E6C-1111-4222-8333-444455556666";
const AT = "/api/webhooks/aggregators";
let calls: [string, string, Record<string, unknown>][];
let reply: () => Response;

beforeEach(() => {
  calls = [];
  reply = () => Response.json({ ok: true });
});

async function ask(path: string, init: RequestInit = {}) {
  const receive = partnerWebhooks(async (environment, name, args) => {
    calls.push([environment, name, args]);
    return reply();
  });
  const request = new Request(`http://host${path}`, init);
  return receive(request);
}
const post = (body = "{}", headers = {}) => ({ method: "POST", body, headers });

test("a delivery reaches the back end byte for byte, its headers under both spellings", async () => {
  // The partner gets 200 although the back end said 201, but the text keeps its two spaces.
  reply = () => new Response('{"ok":  true}', { status: 201 });
  // Parsing and writing this anew would turn 1.00 into 1, and drop the line break and the escaped
  // slashes.
  const body = '{"a": 1.00,\n "url": "https:\\/\\/x"}';
  const answer = await ask(`${AT}/Swiggy/${ID}?env=demo&a=1`, post(body, { x_api_token: "t" }));
  expect([answer.status, await answer.text()]).toEqual([200, '{"ok":  true}']);
  expect(calls).toMatchObject([
    [
      "demo",
      "receive_aggregator_webhook",
      {
        p_provider: "swiggy",
        p_restaurant_id: ID,
        p_raw_body: body,
        p_headers: { x_api_token: "t", "x-api-token": "t" },
        p_query: { env: "demo", a: "1" },
      },
    ],
  ]);
});

// The query goes before the path, even when its value is unusable: rest=x gives null despite the
// good ID in the path. A plus sign is a space and gets trimmed. "Demo" with a capital isn't the
// demo environment, so it falls back to live.
test.each([
  { path: `${AT}/zomato/${ID}?provider=+Magicpin+&rest=x`, is: ["live", "magicpin", null] },
  { path: `${AT}/zomato/${ID}?env=Demo`, is: ["live", "zomato", ID] },
  { path: `/aggregator-webhook?rest=${ID}`, is: ["live", "urbanpiper", ID] },
  { path: `${AT}/`, is: ["live", "urbanpiper", null] },
])("$path belongs to $is", async ({ path, is }) => {
  expect(isPartnerPath(new URL(path, "http://host").pathname)).toBe(true);
  await ask(path, post());
  expect(calls.map(([env, , args]) => [env, args.p_provider, args.p_restaurant_id])).toEqual([is]);
});

test("the back end decides on the answer's status", async () => {
  // A status inside the body counts, even as a string, over the 200 of the answer itself.
  reply = () => Response.json({ ok: false, http_status: "401" });
  expect((await ask(`${AT}/swiggy`, post())).status).toBe(401);
  reply = () => Response.json({ message: "?" }, { status: 404 });
  expect((await ask(`${AT}/swiggy`, post())).status).toBe(404);
  reply = () => {
    throw new Error("no route");
  };
  const answer = await ask(`${AT}/swiggy`, post());
  expect([answer.status, await answer.json()]).toEqual([
    502,
    { ok: false, error: "Upstream database unreachable: no route" },
  ]);
});

test("the back end takes a long delivery in piece by piece, and the partner hears the end", async () => {
  // Each number in after leads to another call that carries it as p_after. The third reply has
  // none and ends the series, so three calls are made.
  const replies = [{ ok: true, after: 5 }, { ok: true, after: 10 }, { ok: true }];
  reply = () => Response.json(replies.shift());
  expect(await (await ask(`${AT}/swiggy`, post("[]"))).json()).toEqual({ ok: true });
  expect(calls.map(([, , { p_after }]) => p_after)).toEqual([undefined, 5, 10]);
});

test("what is empty, endless or no delivery doesn't reach the back end", async () => {
  expect((await ask(`${AT}/swiggy`, post(" \n"))).status).toBe(400);
  expect((await ask(`${AT}/swiggy`, post("x".repeat(2_000_000)))).status).toBe(413);
  expect((await ask(`${AT}/swiggy`, { method: "PUT" })).status).toBe(405);
  expect((await ask(`${AT}/swiggy`, { method: "OPTIONS" })).status).toBe(204);
  const ready = { endpoint: "dizodad-aggregator-webhook", provider: "magicpin", status: "ready" };
  // The x is too short for a restaurant's ID and is passed over; the provider before it still
  // counts, in small letters.
  expect(await (await ask(`${AT}/Magicpin/x`)).json()).toEqual({ ok: true, ...ready });
  expect(calls).toEqual([]);
});
