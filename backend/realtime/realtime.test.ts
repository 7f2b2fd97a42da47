/*
 * Runs the realtime service against a test database and checks who hears of which row changes, in
 * what order, and what happens when connections, tokens, rights or the database let a listener
 * down. SQL changes rows, the service reads those changes, and supabase-js clients or bare sockets
 * collect what it sends. One host serves the whole run, so users and memberships carry over from
 * test to test, while clients, connections and the rows of notes and bells are cleared after each.
 * News arrives late, so the tests poll what was collected, often taking one listener's news as the
 * sign that another's would have come too.
 */
import {
  createClient,
  type RealtimePostgresChangesPayload,
  type SupabaseClient,
} from "@supabase/supabase-js";
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../testing";
import { createChangeReader } from "./changes";
import { createRealtimeTransport } from "./transport";

const OWN = "00000000-0000-4000-8000-000000000001";
const FOREIGN = "00000000-0000-4000-8000-000000000002";

type Event = RealtimePostgresChangesPayload<Record<string, unknown>>;

let host: TestBackend;
let clients: SupabaseClient[] = [];
let closeConnections: (() => void)[] = [];

beforeAll(async () => {
  host = await openTestBackend();
  await host.sql(
    `with client as (insert into clients (name) values ('Group') returning id)
    insert into restaurants (id, client_id, name)
    select place.id::uuid, client.id, 'Place' from client, (values ($1), ($2)) place (id)`,
    [OWN, FOREIGN],
  );
  for (const [username, restaurant] of [
    ["anna", OWN],
    ["zoe", FOREIGN],
  ]) {
    await host.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'manager')",
      [await host.userId(String(username)), restaurant],
    );
  }
  await host.sql(`create table notes (id int primary key, restaurant_id uuid, text text, size numeric, done bool,
    more jsonb, at timestamptz default now())`);
  await host.sql("alter table notes enable row level security");
  await host.sql(
    "create policy notes_select on notes for select to authenticated using (has_restaurant_access(restaurant_id))",
  );
  // Without row level security the grant below is enough, so even an anonymous caller may read
  // bells, while notes depends on has_restaurant_access.
  await host.sql("create table bells (id int primary key, text text)");
  await host.sql("grant select on notes, bells to anon, authenticated");
  // The second argument decides how much of an old row is told: with true an update of notes
  // carries the whole former row, with false one of bells carries its id but not its text.
  await host.sql("select publish_changes('notes', true), publish_changes('bells', false)");
});
afterAll(() => host.close());
afterEach(async () => {
  // Channels go before their connections, because a client that loses its connection with a
  // channel still open joins again. The tables are emptied last, when these listeners are gone.
  await Promise.all(clients.map((client) => client.removeAllChannels()));
  clients = [];
  for (const close of closeConnections) close();
  closeConnections = [];
  await empty("notes", "bells");
});

/** One at a time: holding one table while waiting for the next could deadlock with somebody who reads both. */
async function empty(...tables: string[]) {
  for (const table of tables) await host.sql(`truncate ${table}`);
}

/** A client that notes what it hears. */
async function listen(username: string | undefined, table: string, filter?: string) {
  const { backend } = host;
  // The token lasts 60 seconds, which the test of expired tokens counts on. It carries no
  // session_id, so ending or locking a session doesn't touch these clients.
  const token = backend.tokens.sign(
    username ? { role: "authenticated", sub: await host.userId(username) } : { role: "anon" },
    60,
  );
  const client = createClient("http://backend.test", backend.tokens.sign({ role: "anon" }, 60), {
    accessToken: async () => token,
    realtime: {
      // The client gives a channel up when its answer takes longer than this.
      reconnectAfterMs: () => 500,
      transport: createRealtimeTransport((socket, address) => {
        closeConnections.push(socket.close);
        backend.connectRealtime(socket, address);
      }),
    },
  });
  clients.push(client);
  // Who subscribes before the client knows his token hears nothing, without an error. Pages have read something by then.
  await client.realtime.setAuth();
  const events: Event[] = [];
  const statuses: string[] = [];
  const channel = client
    .channel(`test:${table}`)
    .on("postgres_changes", { event: "*", schema: "public", table, filter }, (event) => {
      events.push(event as Event);
    })
    .subscribe((status) => statuses.push(status));
  // A refusal ends the wait too: the test of wrong filters reads CHANNEL_ERROR as the first
  // status.
  await expect.poll(() => statuses.length).toBeGreaterThan(0);
  return { events, statuses, leave: () => client.removeChannel(channel) };
}

const add = (id: number, restaurant: string, text = "") =>
  host.sql("insert into notes (id, restaurant_id, text) values ($1, $2, $3)", [
    id,
    restaurant,
    text,
  ]);
/**
 * A DELETE has an empty new row and its id in the old one, an INSERT the reverse; spreading new
 * over old finds the id in either case.
 */
const heard = ({ events }: { events: Event[] }) =>
  events.map(({ eventType, new: fresh, old }) => [eventType, { ...old, ...fresh }.id]);

test("each hears of the rows that they may read, in the order of the changes", async () => {
  const anna = await listen("anna", "notes");
  const zoe = await listen("zoe", "notes");
  const guest = await listen(undefined, "notes");
  await add(1, OWN);
  await add(2, FOREIGN);
  await host.sql("update notes set text = 'new' where id in (1, 2)");
  await host.sql("delete from notes");
  await expect.poll(() => zoe.events).toHaveLength(3);
  await expect.poll(() => anna.events).toHaveLength(3);
  expect(heard(anna)).toEqual([
    ["INSERT", 1],
    ["UPDATE", 1],
    ["DELETE", 1],
  ]);
  expect(heard(zoe)).toEqual([
    ["INSERT", 2],
    ["UPDATE", 2],
    ["DELETE", 2],
  ]);
  expect(guest.events).toEqual([]);
});

test("rows arrive as a query would answer them, old ones as far as the table publishes them", async () => {
  const notes = await listen("anna", "notes");
  const bells = await listen("anna", "bells");
  await host.sql("insert into bells values (1, 'old')");
  await host.sql("update bells set text = 'new'");
  await host.sql(
    `insert into notes values (1, '${OWN}', 'a', 12.50, true, '{"a": ["1"]}', '2026-01-02 03:04Z')`,
  );
  await host.sql("update notes set text = 'b'");
  await expect.poll(() => [notes.events.length, bells.events.length]).toEqual([2, 2]);
  // The query runs as the listener and after the update, so its row is the yardstick: the new row
  // must equal it, and the old one must differ in text alone.
  const { data } = await (await host.as("anna")).from("notes").select();
  expect(notes.events[1]?.new).toEqual(data?.[0]);
  expect(notes.events[1]?.old).toEqual({ ...data?.[0], text: "a" });
  expect(bells.events[1]).toMatchObject({ new: { id: 1, text: "new" }, old: { id: 1 } });
  expect(bells.events[1]?.old).not.toHaveProperty("text");
});

test("a row that comes from another restaurant doesn't tell what it was there", async () => {
  const anna = await listen("anna", "notes");
  await add(1, FOREIGN, "secret");
  // Until now the row belonged to the foreign restaurant, so its INSERT stays unheard and one
  // event is left. Searching the whole JSON text finds the former value in old as well as in new.
  await host.sql("update notes set restaurant_id = $1, text = 'open'", [OWN]);
  await expect.poll(() => anna.events).toHaveLength(1);
  expect(JSON.stringify(anna.events)).not.toContain("secret");
});

// Each filter meets the same three rows. Their sizes are 9, 10 and null: gt.9 lets only row 2
// through, since 9 isn't greater and null matches nothing. The comparison must be one of numbers,
// as text 10 would sort before 9. With gte the row whose time equals the bound counts too.
test.each([
  { filter: `restaurant_id=eq.${OWN}`, ids: [1, 2, 3] },
  { filter: "text=neq.b", ids: [1, 3] },
  { filter: "id=lt.2", ids: [1] },
  { filter: "id=lte.2", ids: [1, 2] },
  { filter: "size=gt.9", ids: [2] },
  { filter: "at=gte.2026-01-01T02:00:00Z", ids: [2, 3] },
  { filter: "text=in.(a,c)", ids: [1, 3] },
])("filter $filter", async ({ filter, ids }) => {
  const anna = await listen("anna", "notes", filter);
  await host.sql(`insert into notes (id, restaurant_id, text, size, at) values
    (1, '${OWN}', 'a', 9, '2026-01-01 01:00Z'), (2, '${OWN}', 'b', 10, '2026-01-01 02:00Z'),
    (3, '${OWN}', 'c', null, '2026-01-01 03:00Z')`);
  await expect.poll(() => anna.events.length).toBeGreaterThanOrEqual(ids.length);
  expect(anna.events.map((event) => (event.new as { id: number }).id)).toEqual(ids);
});

test("a client whose connection broke hears again after it has joined anew", async () => {
  const anna = await listen("anna", "notes");
  // This runs the socket's finish, which tells both sides: the backend through its close handler
  // and the client through onclose, whereupon the client connects and joins again.
  for (const close of closeConnections) close();
  await expect.poll(() => anna.statuses).toEqual(["SUBSCRIBED", "CHANNEL_ERROR", "SUBSCRIBED"]);
  await add(1, OWN);
  await expect.poll(() => heard(anna)).toEqual([["INSERT", 1]]);
});

test("when the database has forgotten who listens, they join anew", async () => {
  const anna = await listen("anna", "notes");
  await empty("realtime.changes", "realtime.audience");
  await host.sql("select pg_notify('realtime', '')");
  await expect.poll(() => anna.statuses).toEqual(["SUBSCRIBED", "CHANNEL_ERROR", "SUBSCRIBED"]);
  await add(1, OWN);
  await expect.poll(() => heard(anna)).toEqual([["INSERT", 1]]);
});

test("of a long row one hears that it changed, and not its long values", async () => {
  const anna = await listen("anna", "notes", `restaurant_id=eq.${OWN}`);
  const zoe = await listen("zoe", "notes", `restaurant_id=eq.${FOREIGN}`);
  // The first insert runs although nothing selects from it, as data-modifying parts of a WITH do
  // in Postgres. One statement thus brings 40 million characters for Anna's restaurant and a short
  // row for Zoe's, which must arrive whole all the same.
  await host.sql(
    `with long as (insert into notes (id, restaurant_id, text) select n, $1, repeat('x', 1000000) from generate_series(1, 40) n)
    insert into notes (id, restaurant_id, text) values (41, $2, 'short')`,
    [OWN, FOREIGN],
  );
  await expect.poll(() => anna.events).toHaveLength(40);
  expect(anna.events[39]?.new).toEqual(expect.objectContaining({ id: 40, restaurant_id: OWN }));
  expect(anna.events[39]?.new).not.toHaveProperty("text");
  expect(anna.events[39]?.errors).toHaveLength(1);
  await expect.poll(() => heard(zoe)).toEqual([["INSERT", 41]]);
  expect(zoe.events[0]?.new).toMatchObject({ text: "short" });
});

test("thousands of changes at once arrive in their order, with what came meanwhile behind them", async () => {
  const anna = await listen("anna", "notes", `restaurant_id=eq.${OWN}`);
  // 4500 rows of 9000 characters make 40.5 million characters from a single statement. Row 4501
  // follows at once, so it may come in while those are still being sent and must wait its turn.
  await host.sql(
    "insert into notes (id, restaurant_id, text) select n, $1, repeat('x', 9000) from generate_series(1, 4500) n",
    [OWN],
  );
  await add(4501, OWN);
  await expect.poll(() => anna.events.length, { timeout: 20_000 }).toBe(4501);
  expect(heard(anna).map(([, id]) => id)).toEqual(Array.from({ length: 4501 }, (_, n) => n + 1));
  expect(anna.statuses).toEqual(["SUBSCRIBED"]);
});

test("news that can't be read are passed over after a moment, and those who follow join anew", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const zoe = await listen("zoe", "notes");
  const [deciding] = await host.sql<{ text: string }>(
    "select pg_get_functiondef('realtime.deciding'::regproc) as text",
  );
  await host.database.exec(`create or replace function realtime.deciding(p_table oid, out rule text, out columns name[])
    language plpgsql stable as $$ begin raise exception 'Nobody can read this'; end $$`);
  await add(1, FOREIGN);
  await expect
    .poll(() => zoe.statuses, { timeout: 10_000 })
    .toEqual(["SUBSCRIBED", "CHANNEL_ERROR", "SUBSCRIBED"]);
  await host.database.exec(deciding?.text ?? "");
  log.mockRestore();
  await add(2, FOREIGN);
  await expect.poll(() => heard(zoe)).toEqual([["INSERT", 2]]);
}, 15_000);

test("a reader whom the database had forgotten knows of it, though it has announced itself again", async () => {
  // Not the service's own reader: its followers would join anew, those of the next test too.
  const others = await host.sql<{ reader: string }>("select reader from realtime.audience");
  const forget = () =>
    host.sql("delete from realtime.audience where reader::text <> all(string_to_array($1, ' '))", [
      others.map(({ reader }) => reader).join(" "),
    ]);
  const reader = createChangeReader(host.database);
  await reader.announce();
  await reader.skip();
  await forget();
  await reader.announce();
  // After being forgotten the reader must not count on being called, and its first read reports
  // isAll false, so whoever uses it learns that changes may be missing. The second read is
  // complete again.
  expect(reader.isCalled()).toBe(false);
  expect((await reader.read()).isAll).toBe(false);
  expect((await reader.read()).isAll).toBe(true);
  await forget();
});

test("an expired token ends the channel instead of telling more", async () => {
  const anna = await listen("anna", "notes");
  expect(anna.statuses).toEqual(["SUBSCRIBED"]);
  // The token was signed for 60 seconds, so a clock 61 seconds ahead finds it expired. The clock
  // stands still there until it is restored.
  const later = vi.spyOn(Date, "now").mockReturnValue(Date.now() + 61_000);
  await add(1, OWN);
  await expect.poll(() => anna.statuses[1]).toBe("CHANNEL_ERROR");
  expect(anna.events).toEqual([]);
  later.mockRestore();
});

test("once a sign-in has ended, its channel hears no more and can't be opened again", async () => {
  const sub = await host.userId("anna");
  // This token names a session row, unlike those of listen, so deleting the row ends this sign-in
  // while Anna's other client hears on.
  const [session] = await host.sql("insert into auth.sessions (user_id) values ($1) returning id", [
    sub,
  ]);
  const key = host.backend.tokens.sign({ role: "authenticated", sub, session_id: session?.id }, 60);
  const thief = connectWith(key);
  const anna = await listen("anna", "notes");
  thief.join("a", [{ event: "*", schema: "public", table: "notes" }]);
  await expect.poll(() => thief.sent.join()).toContain("Subscribed");
  await add(1, OWN);
  await expect.poll(() => thief.sent.join()).toContain("INSERT");

  await host.sql("delete from auth.sessions");
  await add(2, OWN);
  // Anna's second event shows that note 2 has been handed out; only then does it mean something
  // that the other connection still has one INSERT.
  await expect.poll(() => anna.events).toHaveLength(2);
  expect(thief.sent.filter((text) => text.includes("INSERT"))).toHaveLength(1);
  thief.join("a", [{ event: "*", schema: "public", table: "notes" }]);
  await expect.poll(() => thief.sent.at(-1)).toContain("This sign-in has ended");
});

test("a locked terminal hears nothing of what its account's other devices hear, until it is opened", async () => {
  const sub = await host.userId("anna");
  const [till] = await host.sql("insert into auth.sessions (user_id) values ($1) returning id", [
    sub,
  ]);
  const claims = { role: "authenticated", sub, session_id: till?.id };
  const copied = connectWith(host.backend.tokens.sign(claims, 60));
  const phone = await listen("anna", "notes");
  const news = () => copied.sent.filter((text) => text.includes("INSERT")).length;
  const count = (word: string) => copied.sent.filter((text) => text.includes(word)).length;
  const follow = async () => {
    const before = count("Subscribed");
    copied.join("a", [{ event: "*", schema: "public", table: "notes" }]);
    await expect.poll(() => count("Subscribed")).toBe(before + 1);
  };
  await follow();
  await add(1, OWN);
  await expect.poll(news).toBe(1);

  const lock =
    "insert into terminal_locks (session_id, user_id, locked_user) values ($1, $2, '{}')";
  await host.sql(lock, [till?.id, sub]);
  // Locking ends the channel with an error, and so does unlocking, so the terminal has to join
  // again each time. While it is locked the join still succeeds, but no rows are told.
  await expect.poll(() => count("phx_error")).toBe(1);
  await follow();
  await add(2, OWN);
  await expect.poll(() => phone.events).toHaveLength(2);
  expect(news()).toBe(1);

  await host.sql("delete from terminal_locks");
  await expect.poll(() => count("phx_error")).toBe(2);
  await follow();
  await add(3, OWN);
  // Two INSERTs in all, for notes 1 and 3: what was written while the terminal was locked isn't
  // told afterwards.
  await expect.poll(news).toBe(2);
});

test("a wrong filter is refused, and who has left hears nothing", async () => {
  expect((await listen("anna", "notes", "id=like.1")).statuses[0]).toBe("CHANNEL_ERROR");
  const anna = await listen("anna", "notes");
  const zoe = await listen("zoe", "notes");
  await anna.leave();
  // Zoe's rights go while she is subscribed, and the next change must already be withheld. Her
  // membership isn't put back, so tests after this one can't use her as a listener of the foreign
  // restaurant.
  await host.sql("delete from memberships where restaurant_id = $1", [FOREIGN]);
  await add(1, OWN);
  await add(2, FOREIGN);
  // Both listeners should stay silent, so there is nothing to poll for, and a fixed pause gives
  // wrong news time to arrive.
  await new Promise((resolve) => setTimeout(resolve, 150));
  expect([...anna.events, ...zoe.events]).toEqual([]);
});

/** A client of its own making, which may say anything. */
const connectAs = (role: string) => connectWith(host.backend.tokens.sign({ role }, 60));

/**
 * Plays the far end of a socket without a client library: the backend hands over its message and
 * close handlers, which say and end then call, and what it sends is kept as raw text in sent. With
 * takes false, onTaken is never called, as if the device didn't fetch its messages. isClosed turns
 * true when the backend closes the connection, not through leave.
 */
function connectWith(key: string, sender?: string, takes = true) {
  const sent: string[] = [];
  let say = (_text: string) => {};
  let end = () => {};
  let hasEnded = false;
  host.backend.connectRealtime(
    {
      sender,
      send(text, onTaken) {
        sent.push(text);
        if (takes) onTaken?.();
      },
      close() {
        hasEnded = true;
        end();
      },
      onMessage: (handler) => {
        say = handler;
      },
      onClose: (handler) => {
        end = handler;
        closeConnections.push(handler);
      },
    },
    `/websocket?apikey=${key}`,
  );
  const join = (topic: string, changes: unknown) =>
    say(JSON.stringify(["1", "1", topic, "phx_join", { config: { postgres_changes: changes } }]));
  return { sent, say, join, isClosed: () => hasEnded, leave: () => end() };
}

test("nonsense neither stops the service nor makes it follow more than screens need", async () => {
  const { sent, say, join } = connectAs("authenticated");
  const deep = `${"[".repeat(100_000)}${"]".repeat(100_000)}`;
  for (const text of ["", "{}", "[]", "null", `[${deep},"1","a","phx_join",{}]`]) say(text);
  // What is kept for as long as the connection stands is short.
  join("a".repeat(300), []);

  const wish = { event: "*", schema: "public", table: "notes" };
  join("a", "everything");
  join("a", [null]);
  join("a", [{ ...wish, filter: `id=eq.${"1".repeat(1000)}` }]);
  join("a", [{ ...wish, filter: `id=in.(${Array(101).fill(1)})` }]);
  join("a", Array(60).fill(wish));
  // 60 changes fit and 120 don't, so the limit counts all topics of a connection together.
  join("b", Array(60).fill(wish));
  // Six joins get a reply, and the accepted one a second message, which makes seven. The texts
  // above and the join with the overlong topic get no answer.
  await expect.poll(() => sent).toHaveLength(7);
  const answers = sent
    .map((text) => JSON.parse(text))
    .filter(([, , , event]) => event === "phx_reply");
  expect(answers.map(([, , , , { status, response }]) => response.reason ?? status)).toEqual([
    "The changes to follow must be a list",
    "This service can't tell which changes to follow",
    "This filter is too long",
    expect.stringContaining("Invalid filter: id=in.(1,1,"),
    "ok",
    "This connection follows too much already",
  ]);
});

test("one account on many devices can't have every change held against thousands of filters", async () => {
  // Three connections of one account ask for 50 filters each: with text=neq.a, 100 are taken and
  // 150 are too many. The pause between the joins keeps their order, so that the third is the one
  // refused. Leaving at the end frees the account for the second round.
  const replies = async (filter: string) => {
    const devices = [1, 2, 3].map(() => connectAs("authenticated"));
    for (const { join } of devices) {
      join("a", Array(50).fill({ event: "*", schema: "public", table: "notes", filter }));
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
    await expect.poll(() => devices.every(({ sent }) => sent.length > 0)).toBe(true);
    for (const { leave } of devices) leave();
    return devices.map(({ sent }) => JSON.parse(sent[0] ?? "[]")[4].response.reason ?? "ok");
  };
  const refusal = "This account follows too much already";
  expect(await replies("text=neq.a")).toEqual(["ok", "ok", refusal]);
  // A restaurant's own rows are found without a look at the others.
  expect(await replies(`restaurant_id=eq.${OWN}`)).toEqual(["ok", "ok", "ok"]);
});

test("one account can't have a change sent to it thousands of times, and of too many changes none", async () => {
  const devices = Array.from({ length: 7 }, () => connectAs("authenticated"));
  const wish = { event: "*", schema: "public", table: "notes", filter: `restaurant_id=eq.${OWN}` };
  for (const { join } of devices) {
    // Seven devices with 95 topics each ask for 665 channels, of which 600 are accepted and 65
    // refused, though no device comes near that limit by itself.
    for (let topic = 0; topic < 95; topic++) join(`${topic}`, [wish]);
  }
  const answers = () =>
    devices
      .flatMap(({ sent }) => sent.map((text) => JSON.parse(text)))
      .filter(([, , , event]) => event === "phx_reply");
  await expect.poll(() => answers().length, { timeout: 20_000 }).toBe(7 * 95);
  const refused = answers().filter(([, , , , { status }]) => status === "error");
  expect(refused).toHaveLength(7 * 95 - 600);

  // 90 rows for 600 channels would be 54,000 messages, more than the 50,000 that may wait for one
  // restaurant. Each of the 600 channels therefore gets a phx_error and has to join again.
  await host.sql(
    "insert into notes (id, restaurant_id) select id, $1 from generate_series(1, 90) id",
    [OWN],
  );
  const ends = () => devices.flatMap(({ sent }) => sent.filter((text) => /phx_error/.test(text)));
  await expect.poll(() => ends().length, { timeout: 20_000 }).toBe(600);
  for (const { leave } of devices) leave();
});

test("devices that don't take their news are cut off before they fill the memory, and others hear on", async () => {
  const sub = await host.userId("anna");
  const key = host.backend.tokens.sign({ role: "authenticated", sub }, 60);
  const wish = { event: "*", schema: "public", table: "notes", filter: `restaurant_id=eq.${OWN}` };
  const deaf = Array.from({ length: 20 }, () => connectWith(key, "10.0.0.1", false));
  const awake = connectWith(key, "10.0.0.1");
  for (const { join } of [...deaf, awake]) join("a", [wish]);
  const isReady = ({ sent }: typeof awake) => sent.length === 2;
  await expect.poll(() => [...deaf, awake].every(isReady)).toBe(true);

  const more = "update notes set text = repeat('x', 9000)";
  await host.sql(
    "insert into notes (id, restaurant_id) select n, $1 from generate_series(1, 50) n",
    [OWN],
  );
  for (let n = 0; n < 8; n++) await host.sql(more);
  // Two messages come from joining, 50 from the inserts and 400 from eight updates of 50 rows: the
  // awake device misses none of the 452.
  await expect.poll(() => awake.sent.length, { timeout: 20_000 }).toBe(2 + 50 + 8 * 50);
  expect(deaf.every(({ isClosed }) => isClosed())).toBe(true);
  const waiting = deaf.flatMap(({ sent }) => sent).join("").length;
  // Uncut, 20 devices with 400 updates of a 9000-character text could be owed 72 million
  // characters; the bound shows that they were closed well before that.
  expect(waiting).toBeLessThan(40_000_000);
  expect(awake.isClosed()).toBe(false);
  awake.leave();
});

test("a client that joins without end is cut off, and others go on working", async () => {
  const { join, isClosed } = connectAs("authenticated");
  const wish = { event: "*", schema: "public", table: "notes" };
  // The loop never awaits, so the connection has to be closed while the joins are still being
  // handed in.
  for (let topic = 0; topic < 1000; topic++) join(`${topic}`, [wish]);
  expect(isClosed()).toBe(true);
  const asked = vi.spyOn(host.database, "transaction");
  await host.sql("select 1");
  expect(asked.mock.calls.length).toBeLessThan(10);
  asked.mockRestore();
});

/** Whether somebody reads changes who need not be called; nothing when nobody reads them. */
async function isAwake() {
  // Over an empty table bool_and gives null, so polling for true also waits until there is a
  // reader at all.
  const [row] = await host.sql("select bool_and(is_awake) from realtime.audience");
  return row?.bool_and;
}

test("who hasn't signed in hears nothing and costs the database nothing, until they do", async () => {
  // Those before have left, and the feed has said so.
  await expect.poll(isAwake).toBe(true);
  await new Promise((resolve) => setTimeout(resolve, 200));
  const { sent, say, join } = connectAs("anon");
  const asked = vi.spyOn(host.database, "transaction");
  join("a", [{ event: "*", schema: "public", table: "bells" }]);
  await expect.poll(() => sent).toHaveLength(2);
  expect(asked).not.toHaveBeenCalled();
  asked.mockRestore();
  await host.sql("insert into bells values (1)");

  const access_token = host.backend.tokens.sign({ role: "authenticated", sub: OWN }, 60);
  say(JSON.stringify(["1", "2", "a", "access_token", { access_token }]));
  await expect.poll(() => sent).toHaveLength(3);
  await host.sql("insert into bells values (2)");
  // Two messages came from joining and one after the new token, so the fourth is bell 2: bell 1,
  // inserted before signing in, isn't told later.
  await expect.poll(() => sent).toHaveLength(4);
  expect(sent[3]).toContain('"record":{"id":2');
});

test("a change that also decides rights is heard by those who had them before", async () => {
  const anna = await listen("anna", "restaurants", `id=eq.${OWN}`);
  // Merging a key into settings leaves the id and the memberships alone, so Anna may read the row
  // before and after.
  await host.sql("update restaurants set settings = settings || '{\"a\": 1}' where id = $1", [OWN]);
  await expect.poll(() => heard(anna)).toEqual([["UPDATE", OWN]]);
});

test("where nobody listens, nothing is kept", async () => {
  let id = 0;
  // The one who left last says so a moment later.
  const changesKept = async () => {
    // A present_until of now makes the readers count as gone, and the truncate removes what was
    // kept before, so whatever is found after the insert was kept for nobody.
    await host.sql("update realtime.audience set present_until = now()");
    await host.sql("truncate realtime.changes");
    await add(++id, OWN);
    return host.sql("select from realtime.changes");
  };
  await expect.poll(changesKept).toEqual([]);
});

// The embedded database does one thing at a time.
test.skipIf(!process.env.TEST_DATABASE_URL)(
  "who goes to sleep still looks for what was written while it was awake and nobody called",
  async () => {
    const reader = createChangeReader(host.database);
    await reader.announce();
    await reader.skip();
    await reader.wake();
    let finish = () => {};
    const canFinish = new Promise<void>((resolve) => {
      finish = resolve;
    });
    let hasWritten = () => {};
    const written = new Promise<void>((resolve) => {
      hasWritten = resolve;
    });
    // The transaction stays open until finish is called, so its note is written but invisible to
    // others while the reader goes to sleep.
    const writing = host.database.transaction(async (query) => {
      await query("insert into notes (id, restaurant_id) values (1, $1)", [OWN]);
      hasWritten();
      await canFinish;
    });
    await written;
    await reader.sleep();
    // The uncommitted note can't be read yet, and isCalled stays false: no call can be relied on
    // for it, so the reader has to look again by itself.
    expect((await reader.read()).changes).toEqual([]);
    expect(reader.isCalled()).toBe(false);
    finish();
    await writing;
    expect((await reader.read()).changes).toHaveLength(1);
    // Transactions of the server's other databases may still be older than its sleep.
    const isCalled = async () => {
      await reader.read();
      return reader.isCalled();
    };
    await expect.poll(isCalled).toBe(true);
  },
);
