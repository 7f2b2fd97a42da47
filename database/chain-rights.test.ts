/*
 * Checks who around a franchise chain may do what, by making real calls against a test backend and
 * comparing the outcome with a table of expectations. The setup builds two chains in one backend
 * and signs in a client for each kind of person, which the tests then share. A row of the table
 * holds the words for a deed, the names of those who succeed and the call itself, and the first
 * test runs each row for each person in turn. The last test moves the store to the other head
 * office and leaves it there, so anything run after it meets a changed chain.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

type Chain = Awaited<ReturnType<typeof sampleChain>>;
type Client = Awaited<ReturnType<TestBackend["as"]>>;
let back: TestBackend;
let chain: Chain;
let other: Chain;
/** By the name of who asks. The store came from another head office, which it still owes something. */
const people: Record<string, Client> = {};
let store: Chain["hq"];

beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back, "Ours", ["Store"]);
  other = await sampleChain(back, "Other", ["Else"]);
  store = chain.outlets[0] as Chain["hq"];
  people.boss = await chain.hq.as("franchise_admin");
  people.supplier = await chain.hq.as("manager");
  people.owner = await store.as("franchisee_owner");
  // An administrator, but of the other chain. The name stands in no list of DEEDS, so each deed
  // has to fail here although the role is the same as the boss's.
  people.stranger = await other.hq.as("franchise_admin");
  // Whoever opens a store signs its tablet in, and hands it over.
  const [account, person, session_id] = [
    await back.userId("franchise_admin-ours hq"),
    await back.userId("franchisee_owner-ours store"),
    crypto.randomUUID(),
  ];
  // The session belongs to the head office's account, while the terminal_people row ties the same
  // session to the store's owner. The table then shows whose rights count: the tablet collects as
  // the owner does, but does not cancel, which the boss may.
  await back.sql("insert into auth.sessions (id, user_id) values ($1, $2)", [session_id, account]);
  await back.sql(
    "insert into terminal_people (session_id, user_id, person_id, restaurant_id) values ($1, $2, $3, $4)",
    [session_id, account, person, store.id],
  );
  // The token carries the same session_id as the two rows above. Without it a request would name
  // the head office's account and nothing of the person at the tablet.
  const claims = { role: "authenticated", sub: account, session_id };
  people.tablet = back.client(back.backend.tokens.sign(claims, 3600));
});
afterAll(() => back.close());

/**
 * Inserted by SQL and not through a person's client, so the rights under test don't decide whether
 * the statement exists. Each call makes a new row, which keeps one person's change from deciding
 * the next one's outcome. The total fills both amounts, as $4 appears twice.
 */
const newStatement = async (status = "issued", total = 100) => {
  const [row] = await back.sql<{ id: string }>(
    `insert into franchise_invoices (invoice_number, franchisor_id, franchisee_id, billing_type, period_start, period_end,
      subtotal, total_amount, status) values (gen_random_uuid(), $1, $2, 'custom', '2026-01-01', '2026-01-31', $4, $4, $3) returning id`,
    [chain.hq.id, store.id, status, total],
  );
  return row?.id as string;
};
const newOrder = async () => {
  const [row] = await back.sql<{ id: string }>(
    `insert into franchise_supply_orders (po_number, franchisor_id, franchisee_id, subtotal, grand_total)
    values (gen_random_uuid(), $1, $2, 50, 50) returning id`,
    [chain.hq.id, store.id],
  );
  return row?.id as string;
};

/**
 * Fits a query on a table as well as a call of a database function. Of an error, just the code
 * matters here.
 */
type Deed = (client: Client) => Promise<{ data: unknown; error: { code: string } | null }>;
/**
 * Asks for the id back, because an update that matches no permitted row is no error and shows just
 * as an empty list. Without a status, undefined falls through to the default of newStatement, and
 * the statement starts as issued.
 */
const update = async (client: Client, change: object, status?: string) =>
  client
    .from("franchise_invoices")
    .update(change)
    .eq("id", await newStatement(status))
    .select("id");
/**
 * The names in a row stand in the order in which beforeAll fills people, since the lists are
 * compared with their order: boss, supplier, owner, stranger, tablet. An empty list means that the
 * deed fails for everybody, the boss included.
 */
const DEEDS: [what: string, who: string[], deed: Deed][] = [
  [
    "reads a statement",
    ["boss", "supplier", "owner", "tablet"],
    async (client) =>
      client
        .from("franchise_invoices")
        .select("id")
        .eq("id", await newStatement()),
  ],
  [
    "takes recalled food out of the kitchen",
    ["boss", "supplier", "owner", "tablet"],
    async (client) => {
      // A new recall for each person, so that nobody confirms one which somebody before him has
      // already confirmed.
      const [recall] = await back.sql<{ id: string }>(
        `insert into franchise_lot_recalls (franchisor_id, recall_code, item_name, lot_number, reason)
        values ($1, gen_random_uuid(), 'Eggs', 'L', 'Salmonella') returning id`,
        [chain.hq.id],
      );
      const confirmed = { recall_id: recall?.id as string, outlet_id: store.id };
      return client
        .from("franchise_lot_recall_acks")
        .insert({ ...confirmed, franchisor_id: chain.hq.id, acknowledged_by_name: "Cook" })
        .select("id");
    },
  ],
  ["collects", ["boss", "owner", "tablet"], (client) => update(client, { status: "paid" })],
  ["cancels", ["boss"], (client) => update(client, { status: "cancelled" })],
  ["opens a paid one", ["boss"], (client) => update(client, { status: "issued" }, "paid")],
  ["changes the due day", ["boss"], (client) => update(client, { due_date: "2027-01-01" })],
  ["changes an amount", [], (client) => update(client, { total_amount: 1 })],
  ["changes a paid amount", [], (client) => update(client, { subtotal: 1 }, "paid")],
  [
    "deletes a statement",
    [],
    async (client) =>
      client
        .from("franchise_invoices")
        .delete()
        .eq("id", await newStatement("paid"))
        .select("id"),
  ],
  [
    "writes a statement by hand",
    ["boss"],
    async (client) =>
      client
        .from("franchise_invoices")
        .insert({
          invoice_number: crypto.randomUUID(),
          franchisor_id: chain.hq.id,
          franchisee_id: store.id,
          billing_type: "custom",
          period_start: "2026-02-01",
          period_end: "2026-02-28",
          total_amount: 5,
        })
        .select("id"),
  ],
  [
    "bills an order",
    ["boss"],
    async (client) => client.rpc("bill_franchise_supply_order", { p_order_id: await newOrder() }),
  ],
  [
    "calls an order paid",
    ["boss"],
    async (client) =>
      client
        .from("franchise_supply_orders")
        .update({ payment_status: "paid" })
        .eq("id", await newOrder())
        .select("id"),
  ],
  [
    "approves an order",
    ["boss", "supplier"],
    async (client) =>
      client
        .from("franchise_supply_orders")
        .update({ status: "approved" })
        .eq("id", await newOrder())
        .select("id"),
  ],
  [
    "writes a campaign",
    ["boss"],
    async (client) =>
      client
        .from("franchise_campaigns")
        .insert({
          franchisor_id: chain.hq.id,
          code: crypto.randomUUID(),
          title: "Free",
          discount_value: 100,
        })
        .select("id"),
  ],
  [
    "starts a pilot",
    ["boss"],
    async (client) =>
      client
        .from("franchise_pilot_rollouts")
        .insert({ franchisor_id: chain.hq.id, pilot_code: "P", dish_name: "Dosa", pilot_price: 1 })
        .select("id"),
  ],
  [
    "settles between outlets",
    ["boss"],
    async (client) => {
      // Entered by SQL, so that the deed is the settling alone and not the making of the entry.
      const [entry] = await back.sql<{ id: string }>(
        `insert into franchise_clearing_ledger (entry_code, franchisor_id, entry_type, redeeming_outlet_id, reference_code, gross_amount)
        values ('CLR', $1, 'national_voucher', $2, 'V', 10) returning id`,
        [chain.hq.id, store.id],
      );
      return client
        .from("franchise_clearing_ledger")
        .update({ status: "settled" })
        .eq("id", entry?.id as string)
        .select("id");
    },
  ],
];

test.each(DEEDS)("who %s: %j", async (_, allowed, deed) => {
  const found = [];
  for (const [name, client] of Object.entries(people)) {
    const { data, error } = await deed(client);
    // No error isn't enough: row level security hides rows silently, so a refused update or delete
    // returns an empty list. One returned row counts as done, and so does an answer that isn't a
    // list, as from a function. The supplier's refusals must also carry 42501, Postgres's code for
    // insufficient privilege, unless the deed is closed to everybody.
    const isDone = !error && (!Array.isArray(data) || data.length === 1);
    if (isDone) found.push(name);
    // People of the head office are told why.
    if (!isDone && name === "supplier" && allowed.length > 0) expect(error?.code).toBe("42501");
  }
  expect(found).toEqual(allowed);
});

// Puts one row into each of four tables under the first head office, moves the store, and then
// asks the new head office, the store's owner and the former one what they see.
test("a new head office reads nothing of what the outlet has with the former one", async () => {
  const statement = await newStatement();
  await newOrder();
  await back.sql(
    `insert into franchise_agreements_vault (franchisor_id, outlet_id, doc_type, doc_number, title)
    values ($1, $2, 'franchise_agreement', 'A-1', 'Agreement')`,
    [chain.hq.id, store.id],
  );
  await back.sql(
    `insert into hq_override_requests (hq_id, outlet_id, policy_key, requested_state, reason, status)
    values ($1, $2, 'menu', 'editable', 'Please', 'rejected')`,
    [chain.hq.id, store.id],
  );
  await back.sql("update restaurants set parent_franchise_id = $2 where id = $1", [
    store.id,
    other.hq.id,
  ]);
  const tables = [
    "franchise_invoices",
    "franchise_supply_orders",
    "franchise_agreements_vault",
    "hq_override_requests",
  ] as const;
  // Gives one boolean per table, in the order of tables. The filter on the first head office's id
  // keeps rows from elsewhere from counting as seen.
  const seen = async (client: Client | undefined) =>
    Promise.all(
      tables.map(async (table) => {
        // One table names its head office hq_id. The cast below just satisfies the types, and the
        // column sent is the one chosen here.
        const column = table === "hq_override_requests" ? "hq_id" : "franchisor_id";
        const rows = client
          ?.from(table)
          .select("id")
          .eq(column as "franchisor_id", chain.hq.id);
        return ((await rows)?.data ?? []).length > 0;
      }),
    );
  const newBosses = [people.stranger, await other.hq.as("manager")];
  for (const boss of newBosses) expect(await seen(boss)).toEqual([false, false, false, false]);
  expect(await seen(people.owner)).toEqual([true, true, true, true]);
  expect(await seen(people.boss)).toEqual([true, true, true, true]);

  const former = async (client: Client | undefined) =>
    (await client?.rpc("former_head_offices", { p_outlet_id: store.id }))?.data;
  expect(await former(people.owner)).toEqual([
    { id: chain.hq.id, name: "Ours HQ", currency: "INR" },
  ]);
  expect(await former(people.stranger)).toEqual([]);

  // It can still be paid, by who owes it, and collected by whom he owes it.
  const settle = (client: Client | undefined, status: string) =>
    client?.from("franchise_invoices").update({ status }).eq("id", statement).select("id");
  // The order matters: the stranger's update matches no row and leaves the statement issued, the
  // owner then pays it, and so the former head office has a paid one to open again.
  expect((await settle(people.stranger, "paid"))?.data).toEqual([]);
  expect((await settle(people.owner, "paid"))?.data).toHaveLength(1);
  expect((await settle(people.boss, "issued"))?.data).toHaveLength(1);
});
