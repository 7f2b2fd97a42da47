/*
 * Fills one restaurant with marked records, gives a neighbour another, and lets people without
 * rights try the database's functions and tables on the first. The setup keeps the ids to try
 * with, reads functions and tables from the catalogue, and takes a fingerprint of our rows. Each
 * try runs in a transaction that is rolled back, so that one fingerprint serves for all of them. A
 * leak is a marked value in the answer or a changed fingerprint. An insider makes the same tries,
 * to show that they can have an effect.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

/*
 * Calls every function that signed-in people may call with our records, as somebody who has no
 * business here. It knows arguments by their names: a new function is tried without a word said here,
 * and better with one where its arguments are unusual.
 */

const SECRET = "secret";
/**
 * An uneven sum that would hardly turn up by chance. A record can only give itself away if it
 * carries this or `SECRET`.
 */
const AMOUNT = 8642.75;
const tellsOurs = (answer: string) => answer.includes(SECRET) || answer.includes(String(AMOUNT));
/**
 * From an argument's name, without `p_` and `_id`, to the tables whose record it may mean. Two
 * tables make two tries: `p_item_id` is first a line of an order, then a dish.
 */
const RECORDS: Record<string, string[]> = {
  restaurant: ["restaurants"],
  rest: ["restaurants"],
  order: ["orders"],
  table: ["dining_tables"],
  floor_plan: ["floor_plans"],
  source_table: ["dining_tables"],
  target_table: ["dining_tables"],
  item: ["order_items", "menu_items"],
  dish: ["menu_items"],
  dishes: ["menu_items"],
  categories: ["menu_categories"],
  customer: ["customers"],
  group: ["modifier_groups"],
  session: ["cash_sessions"],
  transaction: ["payment_transactions"],
  call: ["service_calls"],
  party: ["waitlist", "entry_register"],
  device: ["devices"],
  user: ["profiles"],
};
/**
 * By full argument name. The nth words are used together, so `p_source` must keep the order of
 * `party` above: a waitlist id goes with "waitlist". `p_code` is the activation code of our
 * device.
 */
const WORDS: Record<string, string[]> = {
  p_status: ["ready", "paid", "done"],
  p_method: ["cash"],
  p_kind: ["pay_in"],
  p_source: ["waitlist", "entry_register"],
  p_pin: ["4711"],
  p_role: ["waiter"],
  p_key: ["pos"],
  p_code: ["ABCDEF"],
};
/**
 * The fallback by SQL type. A type that is missing here is tried with null.
 */
const VALUES: Record<string, unknown> = {
  boolean: true,
  integer: 1,
  bigint: 1,
  numeric: 1,
  jsonb: "{}",
  date: "2026-05-01",
  text: "x",
  "text[]": ["pos"],
};

type Called = {
  name: string;
  arguments: { name: string; type: string }[];
  /** Functions that only read can't change anything. */
  writes: boolean;
};
let back: TestBackend;
let functions: Called[];
let tables: { name: string; owner: string }[];
/**
 * One record of ours for each table name. These are also the ids tried for a uuid argument whose
 * name `RECORDS` doesn't know.
 */
const ids: Record<string, string> = {};
const outsiders: Record<string, string> = {};
let insider: string;
/**
 * The text of a query, not its result. It is run again after a try and held against `before`.
 */
let rowsOfOurs: string;
let before: unknown;

beforeAll(async () => {
  back = await openTestBackend();
  const ours = await sampleRestaurant(back, SECRET);
  const theirs = await sampleRestaurant(back, "Neighbour");
  await back.sql("update restaurants set is_demo = true where id = $1", [ours.id]);
  const dish = await ours.dish(SECRET, AMOUNT);
  const table = await ours.table(SECRET);
  const order = await ours.insert("orders", { table_id: table });
  const party = { guest_name: SECRET, party_size: 2 };
  Object.assign(ids, {
    restaurants: ours.id,
    menu_items: dish,
    dining_tables: table,
    orders: order,
    order_items: await ours.insert("order_items", { order_id: order, menu_item_id: dish }),
    menu_categories: await ours.insert("menu_categories", { name: SECRET }),
    customers: await ours.insert("customers", { name: SECRET, points: 100 }),
    modifier_groups: await ours.insert("modifier_groups", { name: SECRET }),
    cash_sessions: await ours.insert("cash_sessions", { opening_float: AMOUNT }),
    payment_transactions: await ours.insert("payment_transactions", {
      order_id: order,
      method: "upi",
      amount: 10,
      total_charged: 10,
      transaction_ref: SECRET,
    }),
    service_calls: await ours.insert("service_calls", { table_id: table, reason: "bill" }),
    waitlist: await ours.insert("waitlist", party),
    entry_register: await ours.insert("entry_register", party),
    devices: await ours.insert("devices", {
      name: SECRET,
      fingerprint: "x",
      activation_code: "ABCDEF",
    }),
    profiles: await back.userId("waiter-secret"),
  });
  // Must come before the fingerprint is taken, as everything does that changes our rows.
  await back.sql("select send_drafts($1)", [order]);
  insider = await back.userId("owner-here");
  outsiders.nobody = await back.userId("nobody");
  // The neighbour gets the same role as our insider, but next door. A function that checks the
  // role and forgets the restaurant would let him in; "nobody" has no membership at all.
  outsiders.neighbour = await back.userId("owner-next-door");
  for (const owner of [
    [insider, ours.id],
    [outsiders.neighbour, theirs.id],
  ]) {
    const member = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
    await back.sql(member, [...owner, "restaurant_admin"]);
  }

  // Reads what signed-in people may execute, without triggers. Only a volatile function can write,
  // so the others are spared the fingerprint. Arguments come in the order of their positions,
  // which `call` relies on.
  functions = await back.sql<Called>(`
    select proname as name, provolatile = 'v' as writes, coalesce(
      (select jsonb_agg(jsonb_build_object('name', proargnames[n], 'type', format_type(type, null)) order by n)
       from unnest(proargtypes) with ordinality as arguments (type, n)), '[]') as arguments
    from pg_proc
    where pronamespace = 'public'::regnamespace and prorettype <> 'trigger'::regtype
      and has_function_privilege('authenticated', oid, 'execute')
    order by proname`);
  // A table belongs here if it has a `restaurant_id`; `restaurants` itself is found by its own id.
  tables = await back.sql(`
    select c.relname as name, case c.relname when 'restaurants' then 'id' else 'restaurant_id' end as owner
    from pg_class c join pg_attribute a on a.attrelid = c.oid
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
      and a.attname = case c.relname when 'restaurants' then 'id' else 'restaurant_id' end`);
  // Rows are sorted by their text, so the order in which they are stored doesn't matter. An empty
  // table counts as an empty string, as null would swallow its name too.
  rowsOfOurs = `select md5(string_agg(rows, '')) as rows from (${tables
    .map(
      ({ name, owner }) =>
        `select '${name}' || coalesce(string_agg(t::text, ',' order by t::text), '') as rows
         from ${name} t where ${owner} = '${ids.restaurants}'`,
    )
    .join(" union all ")}) all_tables`;
  // Taken last. A later write to our rows outside `attempt` would make every try look like a
  // change.
  before = (await back.sql(rowsOfOurs))[0]?.rows;
});
afterAll(() => back.close());

/** What the nth try hands over for an argument. */
function valueFor({ name, type }: Called["arguments"][number], n: number): unknown {
  // Starts again at the end of a list, so a short one can go along with a longer one.
  const pick = (list: readonly string[]) => list[n % list.length];
  if (type.startsWith("uuid")) {
    // `p_order_id` becomes `order` and leads to `orders`. An unknown name goes through all tables
    // in turn.
    const known = RECORDS[name.replace(/^p_/, "").replace(/_id$/, "")] ?? Object.keys(ids);
    const id = ids[pick(known) ?? ""] ?? randomUUID();
    return type === "uuid[]" ? [id] : id;
  }
  return WORDS[name] ? pick(WORDS[name]) : (VALUES[type] ?? null);
}

/** Calls a function as this person. */
function call(who: string, called: Called, n: number) {
  // Each placeholder is cast to the declared type, so that text, numbers and null reach the
  // function as what it expects.
  const places = called.arguments.map(({ type }, index) => `$${index + 1}::${type}`);
  const values = called.arguments.map((argument) => valueFor(argument, n));
  const statement = `select to_jsonb(answer)::text as answer from ${called.name}(${places}) answer`;
  return attempt(who, statement, values, called.writes);
}

/** Runs a statement as this person, and takes back whatever it did. */
async function attempt(who: string, statement: string, values: unknown[], writes = true) {
  const result = { answer: "", hasChanged: false };
  // Thrown at the end of each try to force the rollback, and told apart from real errors by
  // identity.
  const takeBack = new Error("Only a try");
  await back.database
    .transaction(async (query) => {
      const claims = JSON.stringify({ sub: who, role: "authenticated" });
      // Claims and role hold for this transaction only. From here on the statement has just the
      // rights of this person.
      await query("select set_config('request.jwt.claims', $1, true)", [claims]);
      await query("set local role authenticated");
      const { rows } = await query(statement, values);
      result.answer = rows.map(({ answer }) => answer).join();
      // Needed before the fingerprint: the outsider may not see our rows, and the hash would
      // differ without any change.
      await query("reset role");
      if (writes) result.hasChanged = (await query(rowsOfOurs)).rows[0]?.rows !== before;
      throw takeBack;
    })
    .catch((error: Error) => {
      // A real error becomes the answer, since a message can tell a secret as well. Its
      // transaction is undone too, so nothing has changed.
      if (error !== takeBack) result.answer = error.message;
    });
  return result;
}

test("no function tells or changes anything for who has no business here", {
  timeout: 120_000,
}, async () => {
  const leaks: string[] = [];
  const effective = new Set<string>();
  for (const called of functions) {
    // As many tries as the longest list among the arguments, and one for a function without any.
    const tries = Math.max(
      1,
      ...called.arguments.map(({ name, type }) => {
        const record = RECORDS[name.replace(/^p_/, "").replace(/_id$/, "")];
        return type.startsWith("uuid")
          ? (record?.length ?? Object.keys(ids).length)
          : (WORDS[name]?.length ?? 1);
      }),
    );
    for (let n = 0; n < tries; n++) {
      for (const [who, id] of Object.entries(outsiders)) {
        const { answer, hasChanged } = await call(id, called, n);
        // Collected and compared at the end, so one run names every leak and not just the first.
        if (hasChanged) leaks.push(`${called.name} lets ${who} change something`);
        if (tellsOurs(answer)) leaks.push(`${called.name} tells ${who}: ${answer}`);
      }
      const { answer, hasChanged } = await call(insider, called, n);
      if (hasChanged || tellsOurs(answer)) effective.add(called.name);
    }
  }
  expect(leaks).toEqual([]);
  // Who belongs here gets somewhere with the same words, or the tries above would prove nothing.
  expect(effective.size).toBeGreaterThan(20);
});

test("nobody writes into another restaurant's tables, or learns from the refusal", async () => {
  const leaks: string[] = [];
  const writable: string[] = [];
  for (const { name, owner } of tables) {
    const [ours] = await back.sql<{ row: string }>(
      `select to_jsonb(t)::text as row from ${name} t where ${owner} = $1 limit 1`,
      [ids.restaurants],
    );
    // A table without a row of ours has nothing to copy and is passed over; the setup decides
    // which ones are tried.
    if (!ours) continue;
    // A new id, or the insert could fail on the duplicate key before any rule about restaurants is
    // tested. The copy still names our restaurant.
    const copy = JSON.stringify({ ...JSON.parse(ours.row), id: randomUUID() });
    // The update sets the owner to what it already is, so the fingerprint can't show it. It
    // returns "done" for each row reached; the insert and the delete are seen by the changed rows.
    const writes: [string, unknown[]][] = [
      [`insert into ${name} select * from jsonb_populate_record(null::${name}, $1)`, [copy]],
      [
        `update ${name} set ${owner} = ${owner} where ${owner} = $1 returning 'done' as answer`,
        [ids.restaurants],
      ],
      [`delete from ${name} where ${owner} = $1`, [ids.restaurants]],
    ];
    for (const [statement, values] of writes) {
      for (const id of Object.values(outsiders)) {
        const { answer, hasChanged } = await attempt(id, statement, values);
        if (hasChanged || tellsOurs(answer) || answer.includes("done"))
          leaks.push(`${statement}: ${answer}`);
      }
      const { answer } = await attempt(insider, statement, values);
      if (answer.includes("done")) writable.push(name);
    }
  }
  expect(leaks).toEqual([]);
  // The insider's update must reach at least this table. Otherwise the outsiders' failures could
  // come from statements that work for nobody.
  expect(writable).toContain("customers");
});
