/*
 * Runs the transfer relay against a real HTTP server on a local port, which plays the new server.
 * `send` builds a complete request of which a test changes only what it is about. The server
 * records what reaches it in `asked` and replies with `answer`, both set afresh before each test,
 * so a test can check what the caller hears and whether the new server was contacted at all. The
 * relay itself is shared, and with it the count of what each sender sent in vain.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { databaseTransfer } from "./database-transfer";

/** The new server: remembers what it was asked, and answers as it was told. */
let server: Server;
let target: string;
let asked: { path?: string; key?: unknown; body: string }[];
let answer: { status: number; text: string; location?: string };

beforeAll(async () => {
  server = createServer(async (request, response) => {
    let body = "";
    for await (const part of request) body += part;
    asked.push({ path: request.url, key: request.headers.authorization, body });
    response.writeHead(answer.status, answer.location ? { location: answer.location } : {});
    response.end(answer.text);
  });
  // Port 0 lets the system pick a free port, so `target` can be put together only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  target = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());
beforeEach(() => {
  asked = [];
  answer = { status: 200, text: '[{"n": 1}]' };
});

const askWhetherAdmin = async (token: string) => Response.json(token === "admin");
/**
 * One source is a full address, the other a path that the relay completes with the host of the
 * incoming request.
 */
const relay = databaseTransfer({
  sources: [
    { url: "https://live.example.com", askWhetherAdmin },
    { url: "/backend/demo", askWhetherAdmin },
  ],
});

/**
 * The slash after `target` must be cut off by the relay, or the recorded path would be
 * "//pg/query".
 */
async function send(change: Record<string, unknown> = {}, method = "POST") {
  const body = {
    source_url: "https://live.example.com",
    source_anon_key: "anon",
    admin_token: "admin",
    target_url: `${target}/`,
    target_service_role_key: "service",
    query: "select 1 as n",
    ...change,
  };
  const response = await relay(
    new Request("http://pos.lan/db-transfer-relay", {
      method,
      body: method === "POST" ? JSON.stringify(body) : undefined,
    }),
  );
  expect(response.headers.get("access-control-allow-origin")).toBeNull();
  // The answer to OPTIONS has no body, and parsing one would throw, so `body` stays null there.
  return { status: response.status, body: response.body && (await response.json()) };
}

test("brings a text to the new server with its key", async () => {
  const { status, body } = await send();
  expect(status).toBe(200);
  expect(body).toMatchObject({ ok: true, http_code: 200, data: [{ n: 1 }] });
  expect(asked).toEqual([
    { path: "/pg/query", key: "Bearer service", body: '{"query":"select 1 as n"}' },
  ]);
});

// The second case passes although the request came over plain HTTP: for a source given as a path
// the scheme is dropped, and "//pos.lan/backend/demo" equals the request's host plus that path.
// The third fails on the host alone.
test.each([
  { change: { source_url: "https://live.example.com//" }, status: 200 },
  { change: { source_url: "https://pos.lan/backend/demo" }, status: 200 },
  { change: { source_url: "https://elsewhere.lan/backend/demo" }, status: 403, error: "Forbidden" },
  { change: { source_url: "https://other.example.com" }, status: 403, error: "Forbidden" },
  { change: { admin_token: "waiter" }, status: 403, error: "Forbidden" },
  { change: { query: "" }, status: 400, error: "Missing required transfer parameters" },
  { change: { target_url: "ftp://new" }, status: 400, error: "must start with http" },
])("asks nobody unless an administrator of ours does: $change", async (given) => {
  const { status, body } = await send(given.change);
  expect(status).toBe(given.status);
  if (given.error) expect(body.error).toContain(given.error);
  expect(asked).toHaveLength(status === 200 ? 1 : 0);
});

// The relay answers 200 whenever the new server said anything, and puts that server's own status
// into `http_code`. Of an error text of 900 characters 800 are left, and a redirect is reported,
// not followed.
test.each([
  { says: { status: 200, text: "done" }, expected: { ok: true, data: "done" } },
  {
    says: { status: 401, text: "x".repeat(900) },
    expected: { ok: false, http_code: 401, error: "x".repeat(800) },
  },
  {
    says: { status: 302, text: "", location: "http://thief.example.com" },
    expected: { ok: false, http_code: 302 },
  },
])("tells what the new server says: $says.status", async ({ says, expected }) => {
  answer = says;
  expect(await send()).toMatchObject({ status: 200, body: expected });
});

test("a page of a database comes from whoever shows ahead that he is an administrator, and a stranger's is never read", async () => {
  const page = "x".repeat(5_000_000);
  const body = (change = {}) =>
    JSON.stringify({
      source_url: "https://live.example.com",
      source_anon_key: "anon",
      admin_token: "admin",
      target_url: target,
      target_service_role_key: "service",
      query: page,
      ...change,
    });
  // The length is set by hand because the relay judges by that header. `bodyUsed` then shows
  // whether it touched the body at all.
  const post = async (text: string, token?: string, sender = "10.0.0.1") => {
    const headers = {
      "content-length": String(text.length),
      ...(token && { authorization: `Bearer ${token}` }),
    };
    const request = new Request("http://pos.lan/db-transfer-relay", {
      method: "POST",
      headers,
      body: text,
    });
    const response = await relay(request, sender);
    return [response.status, request.bodyUsed];
  };
  expect(await post(body(), "admin")).toEqual([200, true]);
  // The 12 extra characters are the JSON around the page: 10 before it and 2 after it.
  expect(asked[0]?.body).toHaveLength(page.length + 12);
  // Without a token in the header the limit is 4 MiB, or 4,194,304 bytes, which 5,000,000 exceed.
  expect(await post(body())).toEqual([413, false]);
  expect(await post(body(), "waiter")).toEqual([413, false]);
  // A page of the version before names its administrator within.
  expect(await post(body({ query: "x".repeat(2_000_000) }))).toEqual([200, true]);

  // What was refused counts, and for nobody else.
  const empty = `[${"{},".repeat(1_300_000)}{}]`;
  // Each text has 3,900,004 characters and so fits into 4 MiB; it is refused for its number of
  // values. Eleven refusals add up to 42,900,044 bytes, more than the 40 MiB an address may send
  // in vain, so the twelfth hears 429.
  const answers = [];
  for (let n = 0; n < 12; n++) answers.push((await post(empty, undefined, "10.0.0.9"))[0]);
  expect(answers.slice(0, 5)).toEqual(Array(5).fill(413));
  expect(answers.at(-1)).toBe(429);
  // A proven administrator is not held to the allowance, so even from the used-up address he hears
  // what is wrong with his request. The same text without a header comes from another address,
  // which has its own count.
  const incomplete = body({ query: "" });
  expect((await post(incomplete, "admin", "10.0.0.9"))[0]).toBe(400);
  expect((await post(incomplete))[0]).toBe(400);
});

// Nothing is expected to listen on port 1, so `fetch` itself fails. That gives 502, unlike an
// error which the new server reports.
test("says that nobody is there", async () => {
  const { status, body } = await send({ target_url: "http://127.0.0.1:1" });
  expect(status).toBe(502);
  expect(body).toMatchObject({ ok: false, error: expect.stringMatching(/^Target connection/) });
  expect((await send({}, "GET")).status).toBe(405);
  expect((await send({}, "OPTIONS")).status).toBe(204);
});
