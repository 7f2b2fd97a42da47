/*
 * Tests the settings and console functions of the platform's operators: maintenance mode, the mail
 * server, database settings and the keeping of logs. The administrator changes a setting, and its
 * effect is then observed through a waiter's, a guest's or the administrator's client, or by SQL
 * past all permissions. Settings sit in one shared row that is saved piece by piece, and the
 * backend is opened once, so values carry over from test to test. The order matters for the
 * database settings: one test compares them whole, and the audit retention set by the last test
 * would break it if it ran earlier.
 */
import { createHmac } from "node:crypto";
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let admin: SupabaseClient;

beforeAll(async () => {
  back = await openTestBackend();
  // The restaurant gets a UPI address, since the first test starts a UPI payment there.
  place = await sampleRestaurant(back, "Corner", { payments: { upi: { vpa: "house@bank" } } });
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("admin"),
  ]);
  admin = await back.as("admin");
});
afterAll(() => back.close());

/**
 * There is a single settings row with the id "default". Columns that the call doesn't name keep
 * their values, and a refused save throws at once.
 */
const saveSettings = (row: Record<string, unknown>) =>
  admin
    .from("platform_settings")
    .upsert({ id: "default", ...row })
    .throwOnError();

test("maintenance closes the restaurants' work, not the platform's and not the way of money", async () => {
  const soup = await place.dish("Soup", 100);
  const table = await place.table("1");
  const [{ qr_token } = {}] = await back.sql<{ qr_token: string }>(
    "select qr_token from dining_tables where id = $1",
    [table],
  );
  // Order, item and payment are made before maintenance begins, because the waiter is turned away
  // afterwards.
  const order = await place.insert("orders", {});
  await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
  const waiter = await place.as("waiter");
  const { data: payment } = await waiter
    .rpc("pos_initiate_upi_payment", { p_order_id: order, p_amount: 100 })
    .throwOnError();
  // The secret "hook" is the key with which the webhook's body is signed further down.
  await back.sql(
    "insert into restaurant_secrets values ($1, 'payments.razorpay.webhook_secret', 'hook')",
    [place.id],
  );
  // Ties the gateway's "order_1" to the payment the waiter started, which is how the webhook's
  // order_id leads back to it.
  await back.sql("insert into gateway_orders values ($1, 'razorpay', 'order_1', $2)", [
    place.id,
    payment.transaction_id,
  ]);

  await saveSettings({ maintenance_mode: true, support_email: "help@platform.test" });
  const { data: status } = await back.anon.rpc("platform_status");
  // A visitor who isn't signed in gets this reply, and it is compared whole, so a new field in it
  // would have to be added here.
  expect(status).toEqual({
    maintenance: { active: true, platform_name: null, support_email: "help@platform.test" },
    disabled_modules: [],
    takes_sellers: true,
    database: null,
  });
  // Reading rows gives an empty list without an error, while the functions below refuse with a
  // message.
  expect((await waiter.from("restaurants").select("id")).data).toEqual([]);
  const refusal = /being maintained/;
  const asWaiter = await waiter.rpc("send_to_kitchen", { p_order: order });
  expect(asWaiter.error?.message).toMatch(refusal);
  const asGuest = await back.anon.rpc("qr_place_order", {
    p_token: qr_token,
    p_items: [{ menu_item_id: soup, qty: 1 }],
  });
  expect(asGuest.error?.message).toMatch(refusal);
  // The administrator's client still sees the restaurant during maintenance.
  expect((await admin.from("restaurants").select("id")).data).toEqual([{ id: place.id }]);

  // Razorpay counts in the smallest unit, so 10000 is the 100 rupees of the order. The text is
  // made once, because the signature covers exactly these characters.
  const body = JSON.stringify({
    event: "payment.captured",
    payload: {
      payment: { entity: { id: "pay_1", order_id: "order_1", amount: 10000, currency: "INR" } },
    },
  });
  // The guest has paid by now, so the message must be taken in even during maintenance. It comes
  // without a sign-in, and the HMAC over the body vouches for it.
  await back.anon
    .rpc("receive_razorpay_webhook", {
      p_restaurant_id: place.id,
      p_raw_body: body,
      p_signature: createHmac("sha256", "hook").update(body).digest("hex"),
    })
    .throwOnError();
  // One payment is booked, and its amount arrives as text with two decimals.
  expect(await back.sql("select amount from payments where order_id = $1", [order])).toEqual([
    { amount: "100.00" },
  ]);

  // The row is shared, so maintenance has to end here for the tests that follow. The waiter's
  // existing client works again without a new sign-in.
  await saveSettings({ maintenance_mode: false });
  expect((await waiter.from("restaurants").select("id")).data).toHaveLength(1);
});

/**
 * Each function comes with arguments of the right names, so that a refusal is about the caller and
 * not about the form of the call.
 */
const CONSOLE_CALLS: Record<string, Record<string, unknown>> = {
  get_platform_database_diagnostics: {},
  save_platform_database_settings: { p_db_config: { retention_days: 7 } },
  run_platform_database_maintenance: { p_action: "verify_checkpoint" },
  test_platform_smtp: { p_recipient: "a@b.test", p_subject: "x", p_override_smtp: { host: "x" } },
  get_platform_database_identity: {},
  count_foreign_orders: { p_newest: [] },
  get_platform_backup_manifest: {},
  export_platform_auth_batch: { p_offset: 0, p_limit: 500 },
  export_platform_table_batch: { p_table_name: "orders", p_offset: 0, p_limit: 500 },
  export_platform_changes_sql: {},
  export_platform_sequences_sql: {},
  platform_exec_remote_pg: { p_conn: { host: "new.test" }, p_sql: "select 1" },
};

test.each(["guest", "owner", "support"])("answers no %s", async (who) => {
  const id = await back.userId(who);
  // All three accounts are made administrators of the restaurant, to show that leading a
  // restaurant opens nothing here. The guest's membership has no effect, as he calls without
  // signing in.
  await back.sql(
    `insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')
    on conflict do nothing`,
    [id, place.id],
  );
  if (who === "support") {
    await back.sql("update profiles set platform_role = 'platform_support' where id = $1", [id]);
  }
  const client = who === "guest" ? back.anon : await back.as(who);
  for (const [name, args] of Object.entries(CONSOLE_CALLS)) {
    const { error } = await client.rpc(name, args);
    expect(error?.code, name).toBe("42501");
  }
  const { data } = await client.from("platform_settings").select("*");
  // A refused read gives null and a filtered one an empty list; both mean that nothing was seen.
  expect(data ?? []).toEqual([]);
  const saved = await client.from("platform_settings").upsert({ id: "default", smtp_host: "x" });
  expect(saved.error?.code).toBe("42501");
});

test("the mail server's password is kept, never read, and goes to its own place alone", async () => {
  const server = { smtp_host: "Mail.test", smtp_port: 2525, smtp_user: "house" };
  await saveSettings({ ...server, smtp_password: "hidden", smtp_from_email: "no-reply@us.test" });
  // Saved again for the same server without a password, which must not wipe the kept one.
  await saveSettings({ ...server, smtp_from_name: "We" });
  const { data } = await admin.from("platform_settings").select("*").single().throwOnError();
  // The administrator reads null where a password is kept; that it exists shows only in what the
  // database itself uses.
  expect(data).toMatchObject({ ...server, smtp_from_name: "We", smtp_password: null });
  // Asks, past the API, for the server data that the database would send mail with.
  const passwordFor = async () =>
    (await back.sql("select platform_mail_server() ->> 'password' as password"))[0]?.password;
  expect(await passwordFor()).toBe("hidden");
  // Only the host changes, and with it the password is no longer handed out: it belongs to the
  // server it was entered for.
  await saveSettings({ smtp_host: "thief.test" });
  expect(await passwordFor()).toBeNull();

  // Inside this test the name hides the test function of vitest. It asks for a trial mail through
  // a server given in the call, not the saved one.
  const test = async (host: string) => {
    const args = {
      p_recipient: "me@us.test",
      p_subject: "Hello",
      p_override_smtp: { host, port: 2525, user: "house", password: "", from_email: "a@us.test" },
    };
    return (await admin.rpc("test_platform_smtp", args).throwOnError()).data;
  };
  // No password was ever entered for this host, so the user is asked for one and the kept one
  // stays where it is.
  expect(await test("thief.test")).toEqual({
    success: false,
    message: "Enter the password for this mail server",
  });
  // The saved host is thief.test by now, yet the password for mail.test is still found, and the
  // capital in "Mail.test" makes no difference.
  expect(await test("mail.test")).toMatchObject({ success: true, requires_relay_dispatch: true });
  const [mail] = await back.sql("select server from outbound_emails where to_email = 'me@us.test'");
  // The mail waits in a table together with the server it is to go through. Encryption is filled
  // in, though the call didn't name it.
  expect(mail?.server).toMatchObject({ host: "mail.test", password: "hidden", encryption: "tls" });
  await saveSettings({ smtp_host: "" });
});

test("the database's settings keep what a call doesn't carry, and rule what is pruned", async () => {
  // Returns the request without awaiting it, so that a caller can either add throwOnError or look
  // at the error.
  const save = (p_db_config: object) =>
    admin.rpc("save_platform_database_settings", { p_db_config });
  await save({ webhook_log_retention_days: 10, auto_prune_webhook_logs: false }).throwOnError();
  await save({ backup_cadence: "weekly" }).throwOnError();
  await save({ slow_query_threshold_ms: 2500 }).throwOnError();
  // The threshold doesn't stay among the platform's settings alone: it becomes a setting of this
  // database, where PostgreSQL takes it in milliseconds.
  const [slow] = await back.sql<{ settings: string[] }>(
    `select setconfig as settings from pg_db_role_setting s join pg_database d on d.oid = setdatabase
    where datname = current_database()`,
  );
  expect(slow?.settings).toContain("log_min_duration_statement=2500");
  expect((await save({ backup_cadence: "never" })).error?.message).toMatch(/can't be "never"/);
  // One entry on each side of the 10 days to keep, so a correct pruning deletes exactly one.
  for (const age of ["5 days", "11 days"]) {
    await back.sql(
      `insert into payment_webhook_logs (restaurant_id, provider, http_status, processed, created_at)
      values ($1, 'stripe', 200, true, now() - $2::interval)`,
      [place.id, age],
    );
  }
  const prune = () =>
    admin.rpc("run_platform_database_maintenance", { p_action: "prune_webhook_logs" });
  // With automatic pruning off, even an explicit call by the administrator is refused.
  expect((await prune()).error?.message).toMatch(/don't allow/);
  await save({ auto_prune_webhook_logs: true }).throwOnError();
  expect((await prune()).data).toEqual({ deleted_rows: 1, retention_days: 10 });
  const { data } = await admin.rpc("get_platform_database_diagnostics").throwOnError();
  // Four keys from four separate saves, compared whole: each save merged into the earlier ones,
  // and the refused "never" left "weekly" in place.
  expect(data.db_config).toEqual({
    webhook_log_retention_days: 10,
    auto_prune_webhook_logs: true,
    backup_cadence: "weekly",
    slow_query_threshold_ms: 2500,
  });
  expect(data.last_checkpoint.action).toBe("prune_webhook_logs");
});

test("the audit trail is kept for as long as the operators have set, and whole until they do", async () => {
  // Entries are named after their age, "50 days", "40 days" and "20 days", so that the result
  // tells which of them survived.
  await back.sql(
    `insert into audit_log (action, created_at)
    select n || ' days', now() - make_interval(days => n) from unnest(array[50, 40, 20]) n`,
  );
  // Each call runs the cleaning first and then lists what is left. The pattern leaves out entries
  // that other work has written.
  const kept = async () => {
    await back.sql("select remove_old_audit()");
    const rows = await back.sql("select action from audit_log where action like '% days'");
    return rows.map(({ action }) => action).sort();
  };
  // As long as no retention is set, nothing is removed, however old.
  expect(await kept()).toHaveLength(3);
  const settings = { p_db_config: { audit_retention_days: 30 } };
  await admin.rpc("save_platform_database_settings", settings).throwOnError();
  // Nobody has worked lately: the clock may have been set a moment ago.
  expect(await kept()).toHaveLength(3);
  // An entry of a restaurant from yesterday counts as recent work, and from then on the cleaning
  // goes ahead.
  await back.sql(
    "insert into audit_log (restaurant_id, action, created_at) values ($1, 'work', now() - interval '1 day')",
    [place.id],
  );
  // With 30 days to keep, the entries of 50 and 40 days go and the one of 20 stays.
  expect(await kept()).toEqual(["20 days"]);
  const { data } = await admin.rpc("platform_audit", { p_limit: 1 }).throwOnError();
  // The newest entry is the change of the settings itself, with exactly what was sent; the work
  // entry is a day older.
  expect(data[0]).toMatchObject({
    action: "platform.database_settings",
    payload: settings.p_db_config,
  });
});
