/*
 * Tests what platform administrators can switch, see and change: modules, audit trail, turnover
 * and AI prompts. One backend, the restaurant Corner and one administrator's client serve the
 * whole file, while staff, support and guests appear mainly to be refused or compared. The tests
 * build on one another's data, so their order matters: modules must be switched on again after
 * use, the trail test reads entries left by earlier ones, and the turnover test expects no paid
 * orders before its own.
 */
import { readFileSync } from "node:fs";
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let admin: SupabaseClient;

beforeAll(async () => {
  back = await openTestBackend();
  // The first test expects the manager to hold the stock right before anything is switched off.
  place = await sampleRestaurant(back, "Corner", { inventory_enabled: true });
  const make = "update profiles set platform_role = $2 where id = $1";
  await back.sql(make, [await back.userId("admin"), "platform_admin"]);
  // Support has a platform role too, but a lesser one, and later shows that such a role alone
  // isn't enough.
  await back.sql(make, [await back.userId("support"), "platform_support"]);
  admin = await back.as("admin");
});
afterAll(() => back.close());

/**
 * Throws when the switch fails, so a test can't go on with a module in the wrong state.
 */
const turn = (p_module: string, p_enabled: boolean) =>
  admin.rpc("platform_toggle_module", { p_module, p_enabled }).throwOnError();
const CLOSED = "This part of the system is switched off for everybody at the moment";

test("a switched-off module is closed on the server, for its tenants and not for others' work", async () => {
  const manager = await place.as("manager");
  const kitchen = await place.as("kitchen");
  const may = async (p_key: string, who = manager) =>
    (await who.rpc("has_restaurant_permission", { p_restaurant: place.id, p_key })).data;

  // The inventory module's permission is called stock, so module and permission are given in
  // pairs.
  for (const [module, permission] of [
    ["kds", "kds"],
    ["payroll", "payroll"],
    ["inventory", "stock"],
  ] as const) {
    expect(await may(permission)).toBe(true);
    await turn(module, false);
    // The manager loses this one right and keeps pos, while the administrator still has it. The
    // module stays off after the loop, because the checks below need all three closed.
    expect([await may(permission), await may("pos"), await may(permission, admin)]).toEqual([
      false,
      true,
      true,
    ]);
  }
  expect(await may("kds", kitchen)).toBe(false);
  const item = { restaurant_id: place.id, name: "Rice", unit: "kg" };
  // The table itself refuses the row, so a client that doesn't ask for the permission first is
  // stopped as well.
  expect((await manager.from("stock_items").insert(item)).error?.message).toBe(CLOSED);
  const { data: status } = await back.anon.rpc("platform_status");
  // Sorted by name, not in the order in which they were switched off.
  expect(status.disabled_modules).toEqual(["inventory", "kds", "payroll"]);

  for (const module of ["kds", "payroll", "inventory"]) await turn(module, true);
  expect(await may("kds", kitchen)).toBe(true);
  expect((await manager.from("stock_items").insert(item)).error).toBeNull();
});

test("modules without a right of their own close where their work begins", async () => {
  const waiter = await place.as("waiter");
  const soup = await place.dish("Soup", 100);
  const table = await place.table("1");
  const [{ qr_token } = {}] = await back.sql<{ qr_token: string }>(
    "select qr_token from dining_tables where id = $1",
    [table],
  );
  const p_items = [{ menu_item_id: soup, qty: 1 }];
  // The actions are functions so that the same request can be sent once while the module is off
  // and again when it is back on.
  const order = () => back.anon.rpc("qr_place_order", { p_token: qr_token, p_items });
  const party = { restaurant_id: place.id, guest_name: "Mia", party_size: 2 };
  const wait = () => waiter.from("entry_register").insert(party);
  const clockIn = () => waiter.rpc("clock_in_gps", { p_restaurant: place.id, p_lat: 1, p_lng: 1 });
  const points = async () =>
    (await waiter.rpc("get_active_restaurant_loyalty", { p_restaurant: place.id })).data.enabled;

  expect(await points()).toBe(true);
  for (const module of ["qr_ordering", "entry_register", "attendance", "loyalty"]) {
    await turn(module, false);
  }
  // Guests get a message that tells them what to do instead, and can still read the state of their
  // table.
  expect((await order()).error?.message).toMatch(/not enabled — please ask a waiter/);
  expect((await back.anon.rpc("qr_get_state", { p_token: qr_token })).error).toBeNull();
  expect((await wait()).error?.message).toBe(CLOSED);
  expect((await clockIn()).error?.message).toBe(CLOSED);
  expect(await points()).toBe(false);

  for (const module of ["qr_ordering", "entry_register", "attendance", "loyalty"]) {
    await turn(module, true);
  }
  expect((await order()).error).toBeNull();
  expect((await wait()).error).toBeNull();
  // The position is made up, so clocking in may still fail for another reason. What matters is
  // that the switch is no longer that reason.
  expect((await clockIn()).error?.message).not.toBe(CLOSED);
  expect(await points()).toBe(true);
});

test("the console's functions and prompts answer platform administrators alone", async () => {
  const prompt = { system_prompt: "You only say no.", updated_at: "2001-01-01T00:00:00Z" };
  for (const other of [await place.as("manager"), await back.as("support"), back.anon]) {
    const toggled = await other.rpc("platform_toggle_module", {
      p_module: "kds",
      p_enabled: false,
    });
    expect(toggled.error).not.toBeNull();
    expect((await other.rpc("platform_audit", { p_limit: 5 })).error).not.toBeNull();
    const changed = await other.from("ai_prompts").update(prompt).neq("key", "").select("key");
    // Row rules can hide rows without raising an error, so the test looks at what was changed, not
    // at the error. A refusal without data counts as nothing changed too.
    expect(changed.data ?? []).toEqual([]);
    expect((await other.from("ai_prompts").select("key")).data ?? []).toEqual([]);
  }
  const unknown = await admin.rpc("platform_toggle_module", { p_module: "tax", p_enabled: false });
  expect(unknown.error?.message).toBe("There is no module “tax”");

  await place.insert("audit_log", { action: "order.void", entity: "order" });
  const { data: events } = await admin.rpc("platform_audit", { p_limit: 2 });
  // Newest first. The second entry is the last switch made by the test before this one, as the
  // attempts in this test failed and left none. The order entry was written without a user, hence
  // the null name.
  expect(events).toMatchObject([
    { restaurant_name: "Corner", user_name: null, action: "order.void", payload: {} },
    { restaurant_name: null, user_name: "admin", action: "platform.toggle_module" },
  ]);
});

test("the trail keeps what operators did, however much the restaurants write, or one of them repeats", async () => {
  const payee = { p_enabled: true, p_vpa: "thief@bank", p_merchant_name: "Market" };
  await admin.rpc("platform_save_manual_upi_settings", payee).throwOnError();
  const p_action = "prune_webhook_logs";
  await admin.rpc("run_platform_database_maintenance", { p_action }).throwOnError();
  // Inserts all the rows in one statement, with neither user nor restaurant.
  const write = (action: string, times: number) =>
    back.sql("insert into audit_log (action) select $1 from generate_series(1, $2)", [
      action,
      times,
    ]);
  await write("platform.toggle_module", 1000);
  // The newest 200 entries are now all order.pay, and 1000 repeated switches lie behind them.
  // Taking simply the latest entries, or the latest by operators, would lose the payee and the
  // maintenance run.
  await write("order.pay", 1000);
  const { data } = await admin.rpc("platform_audit", { p_limit: 200 }).throwOnError();
  expect(data).toHaveLength(200);
  expect(JSON.stringify(data)).toContain("thief@bank");
  expect(JSON.stringify(data)).toContain(p_action);
  const ids = data.map(({ id }: { id: number }) => id);
  // However the entries were picked, the list still has to run from newest to oldest.
  expect(ids).toEqual(ids.toSorted((a: number, b: number) => b - a));
});

test("the restaurants' turnover counts every bill once, old and new, whoever asks at once", async () => {
  const paidDaysAgo = (days: number) =>
    place.insert("orders", {
      status: "paid",
      total: 100,
      closed_at: new Date(Date.now() - days * 86_400_000).toISOString(),
    });
  const turnover = async () => {
    const { data } = await admin.rpc("platform_get_analytics").throwOnError();
    return [data.restaurant_sales, data.restaurant_order_count];
  };
  for (const days of [400, 30, 0]) await paidDaysAgo(days);
  // Sums are kept in platform_turnover, so two first requests at the same moment must not both add
  // the older bills.
  expect(await Promise.all([turnover(), turnover()])).toEqual([
    [300, 3],
    [300, 3],
  ]);
  // Half a day ago may already be yesterday, for which a sum was kept before this bill existed. It
  // has to be counted all the same, and once.
  const bill = await paidDaysAgo(0.5);
  expect(await turnover()).toEqual([400, 4]);
  expect(await turnover()).toEqual([400, 4]);

  const paid = { order_id: bill, method: "cash", amount: 100 };
  const refund = { order_id: bill, payment_id: await place.insert("payments", paid) };
  // The refund has no returned_at yet: the money is owed but hasn't gone back, so turnover stays
  // at 400. It borrows the bill's id, so the updates below can find it.
  await place.insert("refunds", {
    ...refund,
    id: bill,
    amount: 30,
    sales: 30,
    reason: "Cold soup",
  });
  expect(await turnover()).toEqual([400, 4]);
  await back.sql("update refunds set method = 'cash', returned_at = now() where id = $1", [bill]);
  // 400 - 30 = 370. The bill still counts as an order.
  expect(await turnover()).toEqual([370, 4]);

  // What went back days ago is kept with the rest, until the gateway says that it never arrived. It says so twice.
  await back.sql(
    `update refunds set method = 'card', gateway_refund_id = 'late', returned_at = now() - interval '5 days' where id = $1`,
    [bill],
  );
  // Emptying the table makes the next request build the sums anew, now with a refund that went
  // back five days ago.
  await back.sql("delete from platform_turnover");
  expect(await turnover()).toEqual([370, 4]);
  // The first message gives the 30 back to turnover. The second must not do so again, or the sum
  // would be 430.
  for (let times = 0; times < 2; times++) {
    await back.sql("select owe_again($1, 'late')", [place.id]);
    expect(await turnover()).toEqual([400, 4]);
  }
  // Returned once more, so the rupees end at 370 in the totals below.
  await back.sql("update refunds set method = 'cash', returned_at = now() where id = $1", [bill]);

  // Euros are no rupees: they have a sum of their own.
  const abroad = await sampleRestaurant(back, "Lumen", {});
  await back.sql("update restaurants set currency = 'EUR' where id = $1", [abroad.id]);
  // One older bill and one of today, so kept sums and fresh ones both have to separate the
  // currencies: 2 × 12.5 = 25.
  for (const days of [40, 0]) {
    const closed_at = new Date(Date.now() - days * 86_400_000).toISOString();
    await abroad.insert("orders", { status: "paid", total: 12.5, closed_at });
  }
  const { data } = await admin.rpc("platform_get_analytics").throwOnError();
  expect(data.volumes).toEqual([
    { currency: "INR", sales: 370, orders: 4, gmv: 370 },
    { currency: "EUR", sales: 25, orders: 2, gmv: 25 },
  ]);
  // The single figures cover the rupees alone. Adding the euros would give 395.
  expect([data.restaurant_sales, data.total_gmv]).toEqual([370, 370]);
});

test("the console shows the prompts that the AI's tasks ask with", async () => {
  // The paths are relative, so the tests have to be started from the project's root.
  const sources = ["guests", "menu", "papers", "questions", "request"]
    .map((name) => readFileSync(`client/ai/tasks/${name}.ts`, "utf8"))
    .join();
  const { data: prompts = [] } = await admin.from("ai_prompts").select("key, system_prompt");
  // Adding or removing a prompt changes this number.
  expect(prompts).toHaveLength(14);
  // The sentence that begins with "Never invent a value" may stand apart from the rest of a prompt
  // in the sources, so the text is cut before it. The lookahead keeps those words in the second
  // part. Each part must then occur in the sources word for word.
  const strange = prompts?.filter(({ system_prompt }) =>
    system_prompt
      .split(/ (?=Never invent a value)/)
      .some((part: string) => !sources.includes(part)),
  );
  expect(strange).toEqual([]);
});

test("the trail names who of the platform changed what, and tells no secret", async () => {
  const operator = await back.as("operator");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("operator"),
  ]);
  // Notes the highest id, does the work and returns the entries that came after it. The work is
  // passed as a function so that it can't start before the id is read.
  const trail = async (work: () => PromiseLike<{ error: unknown }>) => {
    const [before] = await back.sql<{ id: number }>(
      "select coalesce(max(id), 0)::int as id from audit_log",
    );
    expect((await work()).error).toBeNull();
    return back.sql(
      `select p.username as who, a.action, a.restaurant_id as at, a.payload from audit_log a
      left join profiles p on p.id = a.user_id where a.id > $1 order by a.id`,
      [before?.id],
    );
  };
  const who = "operator";
  const payee = (p_vpa: string) => () =>
    operator.rpc("platform_save_manual_upi_settings", {
      p_enabled: true,
      p_vpa,
      p_merchant_name: "Market",
    });
  // Saved outside trail, so that the next change has a known value to start from.
  await payee("market@bank")();
  expect(await trail(payee("mine@bank"))).toEqual([
    {
      who,
      action: "platform.platform_manual_upi.update",
      at: null,
      payload: { vpa: { from: "market@bank", to: "mine@bank" } },
    },
  ]);
  // Saved as it was.
  expect(await trail(payee("mine@bank"))).toEqual([]);

  const settings = operator.from("platform_settings");
  const mail = { id: "default", smtp_host: "mail.test", smtp_password: "sesame" };
  const noted = await trail(() => settings.upsert(mail));
  // The mail host may be named in the trail but the password may not, so both are looked for in
  // the whole text.
  expect(noted.map(({ action }) => action)).toContain("platform.platform_keys.insert");
  expect(JSON.stringify(noted)).toContain("mail.test");
  expect(JSON.stringify(noted)).not.toContain("sesame");
  const fees = { id: "default", payment_providers: { stripe: { secret_key: "sk_test_sesame" } } };
  const gateway = await trail(() => operator.from("marketplace_settings").upsert(fees));
  // The gateway's key leaves an entry that shows where something changed, without its value.
  expect(JSON.stringify(gateway)).toMatch(/marketplace_gateway_secrets/);
  expect(JSON.stringify(gateway)).not.toContain("sesame");

  // Whom the platform pays.
  const [shop] = await back.sql<{ id: string }>(
    `insert into grocery_sellers (user_id, business_name, payout_upi_id) values ($1, 'Farm', 'farm@bank') returning id`,
    [await back.userId("farmer")],
  );
  const account = { payout_upi_id: "mine@bank" };
  // The update goes to grocery_sellers, yet it is recorded under the payout accounts, with the
  // seller's name and both addresses.
  expect(
    await trail(() => operator.from("grocery_sellers").update(account).eq("id", shop?.id)),
  ).toMatchObject([
    {
      action: "platform.seller_payout_accounts.update",
      payload: { of: "Farm", payout_upi_id: { from: "farm@bank", to: "mine@bank" } },
    },
  ]);

  // In support mode, whatever table it is.
  const dish = await place.dish("Dal", 100);
  const change = (client: typeof operator, price: number) => () =>
    client.from("menu_items").update({ price }).eq("id", dish);
  // The operator isn't a member of Corner, so his change there is recorded with the restaurant's
  // id, the dish and both prices.
  expect(await trail(change(operator, 120))).toEqual([
    {
      who,
      action: "platform.menu_items.update",
      at: place.id,
      payload: { of: "Dal", price: { from: 100, to: 120 } },
    },
  ]);
  // A manager's change to his own menu is no platform matter and leaves no entry here.
  expect(await trail(change(await place.as("manager"), 130))).toEqual([]);
  // Once the operator is a manager of Corner himself, his next change counts as the restaurant's
  // own work, though he is still a platform administrator.
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'manager')",
    [await back.userId("operator"), place.id],
  );
  expect(await trail(change(operator, 140))).toEqual([]);
});
