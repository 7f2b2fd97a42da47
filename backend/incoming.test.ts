/*
 * Sends requests of too much depth, size, number or cost to a test backend and checks that they
 * are refused early, while the largest honest ones still pass. `send` signs a token for a role and
 * names an address; tests that need headers of their own build the request themselves. The status
 * tells how far a request came: 413, 400 or 429 from a bound, 403 once only the rights were
 * missing. One `host` serves all tests, so what a test leaves behind reaches the next.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "./testing";

let host: TestBackend;
beforeAll(async () => {
  host = await openTestBackend();
  // The first request of all reads which tables and functions there are.
  await host.anon.from("restaurants").select();
});
// The spies sit on `host.database` and on `JSON`, which outlive a test; a canned row left there
// would answer the next one.
afterEach(() => vi.restoreAllMocks());
afterAll(() => host.close());

/**
 * Any body makes this a POST, even an empty text. A body that is a stream needs `duplex`, or
 * `Request` throws.
 */
function send(path: string, body?: BodyInit, role = "anon", address = "") {
  const method = body === undefined ? "GET" : "POST";
  const headers = { apikey: host.backend.tokens.sign({ role }, 3600) };
  const init = { method, body, headers, duplex: "half" };
  return host.backend.fetch(new Request(`http://pos.test${path}`, init as RequestInit), {
    address,
  });
}

const nest = (levels: number, open = "[", close = "]") =>
  `${open.repeat(levels)}1${close.repeat(levels)}`;
const deep = nest(51);
/** Each level has a string that looks as if it closed one. */
const disguised = nest(51, String.raw`["]\"]",`);

const order = "/rest/v1/rpc/qr_place_order";
// In the disguised order a count that included the brackets within strings, or ended a string at
// its escaped quote, would come out too low. The embedded tables make only six levels, so that
// case rests on the smaller limit of 5.
test.each<[string, string, string?]>([
  ["an order", order, `{"p_token":"x","p_items":${deep}}`],
  ["an order in disguise", order, `{"p_token":"x","p_items":${disguised}}`],
  ["an argument", `${order}?p_token=x&p_items=${deep}`],
  ["a filter", `/rest/v1/orders?meta=eq.${deep}`],
  ["an entry of a list", `/rest/v1/orders?meta=in.("${deep}")`],
  ["logic", `/rest/v1/orders?or=${"(or".repeat(51)}(id.is.null)${")".repeat(51)}`],
  ["a place in a column", `/rest/v1/orders?meta${"->a".repeat(51)}=eq.1`],
  ["embedded tables", `/rest/v1/orders?select=${nest(3, "order_items(orders(", "))")}`],
  ["an account", "/auth/v1/token?grant_type=password", `{"email":${deep}}`],
  ["a list of files", "/storage/v1/object/list/menu-images", `{"sortBy":${deep}}`],
])("%s nested too deeply never reaches the database", async (_what, path, body) => {
  const asked = [vi.spyOn(host.database, "run"), vi.spyOn(host.database, "transaction")];
  const answer = await send(path, body);
  expect(await answer.text()).toMatch(/nested more than (50|5) levels/);
  expect(answer.status).toBe(400);
  for (const one of asked) expect(one).not.toHaveBeenCalled();
});

// An exponent may be at most 50. `E+0099` is read as 99. The third number has more digits before
// its `e` than the 100 characters `refuseLongNumber` looks back, and must be recognized from the
// part it sees. In the accepted ones 17 and 21 are small enough, the `e` of `true` has no digits
// after it, and strings are skipped.
test.each([
  ["1e131071", 400],
  ["[0, -2.5E+0099]", 400],
  [`0.${"0".repeat(200)}1e999`, 400],
  ["[5.551115123125783e-17, 1.5e+21, true]", 200],
  ['{"room": "7e1234, 8e1234,", "half": "\\"[9e999,"}', 200],
])("of the numbers in %s none grows when it is written out", async (value, status) => {
  // With this canned row an accepted order is answered with 200, whatever the database would say
  // to its token.
  vi.spyOn(host.database, "run").mockResolvedValue([["[]", "0", null]]);
  const body = `{"p_token": "x", "p_items": ${value}}`;
  expect((await send(order, body)).status).toBe(status);
  // An id in a list only looks like one.
  const ids = "3e123456-0000-4000-8000-000000000000";
  expect((await send(`/rest/v1/orders?id=in.(${ids},${ids})`)).status).toBe(200);
});

test.each([
  ["tables", `/rest/v1/orders?select=${"order_items(id),".repeat(11)}id`],
  ["a search", `/rest/v1/orders?notes=ilike.${"%a".repeat(300)}`],
  ["huge numbers", `/rest/v1/menu_items?price=in.(${Array(1000).fill("1e131071")})`],
  ["a regular expression", "/rest/v1/orders?notes=match.a"],
  [
    "one of several expressions",
    `/rest/v1/rpc/get_available_coupons?p_restaurant_id=${crypto.randomUUID()}&code=not.imatch(any).{"a"}`,
  ],
  ["a search by a stranger", "/rest/v1/grocery_products?description=ilike.%25tea%25"],
  [
    "a stranger's search in the buyers' names",
    "/rest/v1/marketplace_listings?select=id,marketplace_bids!inner()&marketplace_bids.bidder_name=like.a*",
  ],
  [
    "a stranger's search within logic",
    "/rest/v1/grocery_products?or=(id.is.null,and(unit.eq.kg,name.fts.tea))",
  ],
  ["a stranger's many conditions", `/rest/v1/grocery_products?${"unit=neq.kg&".repeat(11)}`],
  ["a stranger's look into each row", "/rest/v1/grocery_products?order=description->a"],
  ["every order's restaurant's orders", "/rest/v1/orders?select=restaurants(orders(id))"],
])("%s that would keep the database busy never reach it", async (_what, path) => {
  const asked = vi.spyOn(host.database, "run");
  expect((await send(path)).status).toBe(400);
  expect(asked).not.toHaveBeenCalled();
});

test.each([
  ["many texts", `${"name=ilike.*a*&".repeat(6)}`],
  ["many words", "name=fts.tea&name=ilike.*a*&"],
  ["a list of texts", `name=ilike(any).{${Array(6).fill("*a*")}}`],
  ["comparisons in order", `${"name=gt.a&".repeat(21)}`],
  ["hundreds of conditions", `or=(${Array(101).fill("unit.eq.kg")})`],
])(
  "%s are too much to search for at once, for those who signed in as well",
  async (_what, filter) => {
    const ask = (query: string) =>
      send(`/rest/v1/grocery_products?${query}`, undefined, "authenticated");
    expect((await ask(filter)).status).toBe(400);
    // Neither pattern has the `g` flag and only one of them matches a given filter, so exactly one
    // condition goes: 6 texts become 5, 21 comparisons 20, 101 conditions 100. That pins each
    // limit from both sides.
    expect(
      (await ask(filter.replace(/name=(ilike.\*a\*|gt.a)&/, "").replace(/unit.eq.kg,|\*a\*,/, "")))
        .status,
    ).toBe(200);
  },
);

test("two words are looked for wherever a guest's record may have them", async () => {
  // Gives one `or` for each word, so both words have to be found, each in any column. Four columns
  // make 8 patterns, which pass; the longer request below has 8 + 8 + 6 = 22.
  const wordsIn = (...columns: string[]) =>
    ["meera", "98200"].map((word) => `or=(${columns.map((name) => `${name}.ilike.*${word}*`)})`);
  const ask = (...conditions: string[]) =>
    send(`/rest/v1/customers?${conditions.join("&")}`, undefined, "authenticated");
  const words = wordsIn("name", "phone", "email", "notes");
  expect((await ask(...words)).status).toBe(200);
  // Not without end, however many columns there are.
  expect((await ask(...words, ...words, ...wordsIn("name", "phone", "email"))).status).toBe(400);
});

test("two weeks of days are asked for at once, here and in what belongs to a row", async () => {
  const days = Array.from({ length: 14 }, (_, day) => `2026-12-${day + 10}`);
  // Each day is a range of its own, so 14 days make 28 comparisons, more than the 21 on a text
  // column that are refused above.
  const within = (column: string) =>
    `or=(${days.map((day) => `and(${column}.gte.${day}T18:00:00Z,${column}.lt.${day}T23:00:00Z)`)})`;
  // For `amount` the replacement strips the times and the year and month, which leaves plain
  // numbers such as `amount.gte.10,amount.lt.10`.
  for (const question of [
    `reservations?${within("starts_at")}`,
    `payments?${within("amount").replace(/T[^,)]*|2026-12-/g, "")}`,
    `orders?select=id,payments!inner(amount)&payments.${within("created_at")}`,
    `rpc/valet_board?p_restaurant_id=${crypto.randomUUID()}&${within("created_at")}`,
  ]) {
    const answer = await send(`/rest/v1/${question}`, undefined, "authenticated");
    expect(await answer.json(), question).toEqual([]);
  }
});

test("an order as deep as they get is read", async () => {
  // The object is the first level and the 49 arrays bring it to exactly 50; the five brackets in
  // each string must not count. The message is none of the bounds', so the order got past them.
  const answer = await send(order, `{"p_token":"x","p_items":${nest(49, '["[[[[[",')}}`);
  expect((await answer.json()).message).toBe("Invalid table code");
});

test("a request that makes no sense doesn't spoil the next", async () => {
  const caller = { role: "anon", claims: "{}", headers: "{}", readOnly: true };
  const nonsense = [{}] as unknown as string[];
  // More of them than there are connections to a server.
  for (let count = 0; count < 20; count++) {
    // These run one after another, so connections that a failure left unusable would run out
    // before the proper statement below.
    const answer = host.database.run(caller, "select $1 || 'a'", nonsense);
    await expect(answer).rejects.toThrow("no text");
  }
  expect(await host.database.run(caller, "select $1 || 'b'", ["a"])).toEqual([["ab"]]);

  const list = await send("/storage/v1/object/list/menu-images", '{"search":{"a":1}}');
  expect(list.status).toBe(400);
});

test("a flood of requests holds up neither staff nor guests elsewhere", async () => {
  const answered: string[] = [];
  const ask = async (who: string, role: string, address: string) => {
    await send("/rest/v1/restaurants?select=id", undefined, role, address);
    answered.push(who);
  };
  // A server's first connections and plans take longer than a whole flood does afterwards.
  const places = Array.from({ length: 20 }, (_, place) => `10.0.1.${place}`);
  await Promise.all(places.map((address) => ask("first", "authenticated", address)));
  answered.length = 0;

  // The flood starts first, so the two others come up behind 100 requests. The waiter differs from
  // it by role, the guest by address. `Promise.all` waits for everybody, so neither index below
  // can be -1, which would pass too.
  const flood = Array.from({ length: 100 }, () => ask("flood", "anon", "10.0.0.9"));
  await Promise.all([
    ...flood,
    ask("waiter", "authenticated", "10.0.0.9"),
    ask("guest", "anon", "10.0.0.2"),
  ]);
  expect(answered.indexOf("waiter")).toBeLessThan(30);
  expect(answered.indexOf("guest")).toBeLessThan(30);
});

test.each([
  ["sign-ins", "/auth/v1/token?grant_type=refresh_token", '{"refresh_token":"x"}'],
  ["pictures", "/storage/v1/object/public/menu-images/a.png"],
  ["uploads", "/storage/v1/object/menu-images/a.png", "x"],
])("a flood of %s leaves the database to those who work", async (_what, path, body?: string) => {
  let [now, most] = [0, 0];
  for (const way of ["transaction", "run"] as const) {
    // The method is fetched before it is spied on; looked up later it would be the spy, calling
    // itself without end. It is called without its object, so it must not need `this`.
    const ask = host.database[way] as (...request: unknown[]) => Promise<never>;
    vi.spyOn(host.database, way).mockImplementation((...request: unknown[]) => {
      most = Math.max(most, ++now);
      return ask(...request).finally(() => now--);
    });
  }
  await Promise.all(Array.from({ length: 40 }, () => send(path, body, "anon", "10.0.0.9")));
  expect(most).toBeLessThan(6);
});

// The number is the limit in kB, as in `LARGEST`; 0 marks a request that is refused for its
// rights, before its body is read.
test.each([
  ["a guest's order", order, "anon", 64],
  ["a manager's menu", "/rest/v1/menu_items", "authenticated", 2048],
  ["a sign-in", "/auth/v1/token?grant_type=password", "anon", 16],
  ["a stranger's file", "/storage/v1/object/menu-images/a.png", "anon", 0],
])("%s is taken up to its limit", async (_what, path, role, kilobytes) => {
  let taken = 0;
  // Each pull yields 1 kB, so `taken` counts kB. No length is named, so the limit shows only while
  // reading: one of 16 kB at the 17th piece.
  const endless = new ReadableStream({
    pull(controller) {
      controller.enqueue(new Uint8Array(1024).fill(32));
      taken++;
    },
  });
  const answer = await send(path, endless, role);
  expect(answer.status).toBe(kilobytes ? 413 : 403);
  // A little is on its way already.
  expect(taken).toBeLessThan(kilobytes + 5);
});

test("large requests that never end fill no memory, and leave others theirs", async () => {
  const apikey = host.backend.tokens.sign({ role: "authenticated" }, 60);
  // The length is named by hand and need not match the body. 2,000,000 is below the 2,097,152
  // bytes that staff may send, so no request here is refused for its own size.
  const write = (address: string, body: BodyInit, length: number) => {
    const headers = { apikey, "content-length": String(length) };
    const init = { method: "POST", headers, body, duplex: "half" } as RequestInit;
    return host.backend.fetch(new Request("http://pos.test/rest/v1/menu_items", init), { address });
  };
  const answers: number[] = [];
  for (let n = 0; n < 30; n++) {
    // A stream without a source never gives anything or ends, so an admitted request stays open
    // and adds no status. Awaiting it would hang the test.
    void write("10.0.3.1", new ReadableStream(), 2_000_000).then(({ status }) =>
      answers.push(status),
    );
  }
  await expect.poll(() => answers.length).toBeGreaterThan(10);
  expect(answers.every((status) => status === 429)).toBe(true);
  // The request of a single dish is too small to be counted.
  const dish = '{"name":"Tea"}';
  expect((await write("10.0.3.1", dish, dish.length)).status).toBe(403);
  expect((await write("10.0.3.2", dish, 100_000)).status).toBe(403);
});

// 1001 dishes are about 2,000 values to `checkJson`, far below its limits, so the 413 comes from
// counting rows. For `service_role` that count is no obstacle: the answer is 400 instead.
test("a write has its most rows, and a function's list too", async () => {
  const rows = (count: number) => JSON.stringify(Array(count).fill({ name: "Tea" }));
  const write = async (path: string, body: string, role = "authenticated") =>
    (await send(path, body, role)).status;
  expect(await write("/rest/v1/menu_items", rows(1001))).toBe(413);
  expect(await write("/rest/v1/menu_items", rows(1000))).toBe(403);
  expect(await write("/rest/v1/menu_items", rows(1001), "service_role")).toBe(400);
  const list = `{"p_token":"x","p_items":${rows(5001)}}`;
  expect(await write(order, list)).toBe(413);
});

test("what would take much memory is never taken apart, and counts for its sender all the same", async () => {
  const sub = await host.userId("sly");
  const apikey = host.backend.tokens.sign({ role: "authenticated", sub }, 60);
  // These 1,800,004 bytes fit the limit for staff, but each `{},` counts twice, for its brace and
  // its comma, so value 100,001 is reached after 50,000 of them.
  const body = `[${"{},".repeat(600_000)}{}]`;
  const parse = vi.spyOn(JSON, "parse");
  const write = async (path: string) => {
    const headers = { apikey, "content-length": String(body.length) };
    const init = { method: "POST", headers, body };
    const answer = await host.backend.fetch(new Request(`http://pos.test/rest/v1/${path}`, init), {
      address: "10.0.5.1",
    });
    return [answer.status, (await answer.json()).message];
  };
  const refusal = [413, "This request has more than 100000 values"];
  expect(await write("order_items")).toEqual(refusal);
  expect(await write("rpc/send_to_kitchen")).toEqual(refusal);
  expect(parse.mock.calls.some(([text]) => text === body)).toBe(false);
  const counted = await host.sql<{ attempts: number }>(
    "select attempts from auth.attempts where key = $1",
    [`texts person ${sub}`],
  );
  // Two refused bodies make about 3,515 kB, so both were counted.
  expect(counted[0]?.attempts).toBeGreaterThan(3_500);
  // This is just below the day's limit: another body of some 1,757 kB goes past it, and the answer
  // turns from 413 to 429.
  await host.sql(
    "update auth.attempts set attempts = 299000, at = now() + interval '1 hour' where key = $1",
    [`texts person ${sub}`],
  );
  expect(await write("order_items")).toEqual([
    429,
    expect.stringMatching(/^Too much was stored today/),
  ]);
  await host.sql("truncate auth.attempts");
});

test("guests who send without end keep no memory from the staff beside them", async () => {
  const apikey = host.backend.tokens.sign({ role: "anon" }, 60);
  const headers = { apikey, "transfer-encoding": "chunked" };
  for (let n = 0; n < 50; n++) {
    const body = new ReadableStream();
    const init = { method: "POST", headers, body, duplex: "half" } as RequestInit;
    void host.backend.fetch(new Request(`http://pos.test${order}`, init), { address: "10.0.4.1" });
  }
  // Spaces after the object keep the JSON valid and make it 500,014 bytes, since a small body
  // isn't counted and would prove nothing.
  const menu = `{"name":"Tea"}${" ".repeat(500_000)}`;
  expect((await send("/rest/v1/menu_items", menu, "authenticated", "10.0.4.1")).status).toBe(403);
});

test("whoever never finishes sending holds up nobody's sign-in", async () => {
  const path = "/auth/v1/token?grant_type=refresh_token";
  // Five is the most that the flood of sign-ins above may have in the database at once. If a place
  // were taken before the body is there, the last sign-in would wait forever.
  for (const place of [1, 2, 3, 4, 5])
    void send(path, new ReadableStream(), "anon", `10.0.2.${place}`);
  expect((await send(path, '{"refresh_token":"x"}', "anon", "10.0.0.9")).status).toBe(400);
});
