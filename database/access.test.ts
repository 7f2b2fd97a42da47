/*
 * Checks who may read, write and call what in the database, with two sample restaurants that must
 * not reach each other. Some tests ask the Postgres catalogue for anything that breaks a rule and
 * expect an empty list, so a new table or function is covered without being named here. Others
 * sign in as a role and try the forbidden step itself. The tests share one backend and leave their
 * changes behind, such as memberships and the link between head office and outlet, so their order
 * matters.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { readSchema } from "./files";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
/**
 * Both are altered along the way: `theirs` becomes the head office of `ours` halfway down. Tests
 * that need an untouched restaurant create one of their own.
 */
let ours: Awaited<ReturnType<typeof sampleRestaurant>>;
let theirs: Awaited<ReturnType<typeof sampleRestaurant>>;

beforeAll(async () => {
  back = await openTestBackend();
  ours = await sampleRestaurant(back, "Ours");
  theirs = await sampleRestaurant(back, "Theirs");
});
afterAll(() => back.close());

// These rules hold for code not yet written: whoever adds a table or function is reminded here.
test("every table keeps its rows by rules of its own", async () => {
  // Lists ordinary tables without row level security. Without it a grant on the table would open
  // all its rows to that role.
  const open = await back.sql(`select relname from pg_class
    where relnamespace = 'public'::regnamespace and relkind = 'r' and not relrowsecurity`);
  expect(open).toEqual([]);
});

test("every view asks the rules of its tables in the reader's name", async () => {
  // A view normally reads its tables with its owner's rights, which can pass by their row rules;
  // `security_invoker` makes it use the reader's. A materialized view has no such option, so one
  // that either role can read is always a find. A view without options has null `reloptions`,
  // which `coalesce` counts as not set.
  const open = await back.sql(`select relname from pg_class
    where relnamespace = 'public'::regnamespace and relkind in ('v', 'm')
      and (relkind = 'm' or not coalesce(reloptions && '{security_invoker=true,security_invoker=on}', false))
      and (has_table_privilege('anon', oid, 'select') or has_table_privilege('authenticated', oid, 'select'))`);
  expect(open).toEqual([]);
});

test("what belongs to a restaurant goes with it", async () => {
  // Looks for foreign keys to `restaurants` whose delete rule is no action ("a") or restrict
  // ("r"). Either would stop a restaurant from being deleted while such rows exist.
  const staying = await back.sql(`select conrelid::regclass::text as table from pg_constraint
    where contype = 'f' and confrelid = 'restaurants'::regclass and confdeltype in ('a', 'r')`);
  expect(staying).toEqual([]);
});

test("no row can point into another restaurant", async () => {
  // Where both tables have a `restaurant_id`, the foreign key must include it. A key on the other
  // table's id alone would accept a row of another restaurant; with `restaurant_id` in the key,
  // the two have to agree.
  const loose = await back.sql(`
    select c.conrelid::regclass::text || ' → ' || c.confrelid::regclass::text as reference
    from pg_constraint c
    join pg_attribute a on a.attrelid = c.conrelid and a.attname = 'restaurant_id'
    join pg_attribute b on b.attrelid = c.confrelid and b.attname = 'restaurant_id'
    where c.contype = 'f' and c.connamespace = 'public'::regnamespace and not a.attnum = any (c.conkey)
    order by 1`);
  // An outlet's dish follows one of its head office; only a push of the menu writes that.
  expect(loose.map(({ reference }) => reference)).toEqual(["menu_items → menu_items"]);
});

test("whoever works at two restaurants moves no record from one to the other", async () => {
  const guest = await ours.insert("customers", { name: "Invented", phone: "+91 98000 00001" });
  const manager = await ours.as("manager");
  // The manager of `ours` also becomes a waiter at `theirs`. Belonging to both restaurants, he
  // can't be refused merely for being a stranger to one of them.
  await back.sql(
    `insert into memberships (user_id, restaurant_id, role)
    select user_id, $1, 'waiter' from memberships where restaurant_id = $2 and role = 'manager'`,
    [theirs.id, ours.id],
  );
  const move = manager.from("customers").update({ restaurant_id: theirs.id }).eq("id", guest);
  expect((await move).error?.message).toBe("A record stays with its restaurant");
  // The same rule for the other tables: wherever a signed-in user has the right to update
  // `restaurant_id`, a trigger named `keep_restaurant` must exist. The name counts, so a trigger
  // called otherwise is reported as missing.
  const loose = await back.sql(`select c.relname from pg_class c
    join pg_attribute a on a.attrelid = c.oid and a.attname = 'restaurant_id'
    where relnamespace = 'public'::regnamespace and relkind = 'r'
      and has_column_privilege('authenticated', c.oid, a.attnum, 'update')
      and not exists (select from pg_trigger where tgrelid = c.oid and tgname = 'keep_restaurant')`);
  expect(loose).toEqual([]);
});

test("functions with owner's rights look up names in the public schema only", async () => {
  // A function with its owner's rights must fix its search path, or the caller's own path would
  // decide which objects its names refer to. `pg_temp` is named last because Postgres otherwise
  // searches temporary tables first. A function without settings has null `proconfig` and is
  // reported through `coalesce`.
  const loose = await back.sql(`select proname from pg_proc
    where pronamespace = 'public'::regnamespace and prosecdef
      and not coalesce(array_to_string(proconfig, ',') ~ 'search_path=public, ?pg_temp', false)`);
  expect(loose).toEqual([]);
});

test("without a sign-in one may call the functions of the guests' pages and of the relays, and no other", async () => {
  // Rights granted to PUBLIC count here too, as `anon` holds them like any other role.
  const open = await back.sql<{ proname: string }>(`select proname from pg_proc
    where pronamespace = 'public'::regnamespace and has_function_privilege('anon', oid, 'execute')
    order by proname`);
  // The list must match exactly and in order of name, so opening or closing a function for guests
  // means changing it here as well. An overloaded name would appear once for each version that is
  // open.
  expect(open.map((row) => row.proname)).toEqual([
    "are_ads_on",
    "ask_due_payment_question",
    "claim_outbound_email_relay_job",
    "claim_payment_photo_check",
    "complete_outbound_email_relay_job",
    "complete_payment_photo_check",
    "cook_order_for_later",
    "customer_confirm_code",
    "customer_express_join",
    "customer_forgot_password",
    "customer_get_marketing_consent",
    "customer_get_portal_data",
    "customer_get_session",
    "customer_login",
    "customer_register",
    "customer_request_code",
    "customer_reset_password",
    "customer_set_marketing_consent",
    "customer_update_profile",
    "due_booking_reminders",
    "due_number_texts",
    "due_orders_for_later",
    "due_partner_news",
    "due_payment_questions",
    "due_sums",
    "equipment_on_sale",
    "equipment_on_sale_figures",
    "get_active_ads",
    "get_available_coupons",
    "get_phone_payment",
    "get_public_manual_upi_config",
    "get_webhook_endpoint_info",
    "is_picture_for_gateway",
    "note_uncooked_order",
    "online_customer_get_profile",
    "online_customer_save_profile",
    "online_store_confirm_payment",
    "online_store_create_checkout",
    "online_store_get_order_status",
    "online_store_get_state",
    "place_marketplace_bid",
    "platform_status",
    "pos_switch_upi_tx_to_direct_vpa",
    "products_on_sale",
    "products_on_sale_figures",
    "qr_apply_coupon",
    "qr_call_waiter",
    "qr_cancel_payment_transaction",
    "qr_clear_points",
    "qr_confirm_payment_transaction",
    "qr_find_order",
    "qr_get_branding",
    "qr_get_guest_flow",
    "qr_get_payment_config",
    "qr_get_payment_transaction_status",
    "qr_get_progress",
    "qr_get_state",
    "qr_initiate_card_gateway_session",
    "qr_initiate_payment_transaction",
    "qr_leave_table_session",
    "qr_place_order",
    "qr_redeem_points",
    "qr_request_bill",
    "qr_sit_down",
    "qr_submit_feedback",
    "receive_aggregator_webhook",
    "receive_cashfree_webhook",
    "receive_razorpay_webhook",
    "receive_stripe_webhook",
    "regenerate_payment_qr_session",
    "renew_sums",
    "send_due_booking_reminder",
    "send_receipt_email",
    "submit_upi_payment_proof_photo",
    "takes_payment_proof",
    "tell_partner",
    "text_order_number",
    "track_ad_event",
    "valet_get_by_token",
    "valet_get_customer_active_ticket",
    "valet_request_car",
  ]);
});

test("only what the files open by name can be called", async () => {
  // Finds grants that start at the beginning of a line and end with a semicolon, and captures the
  // functions and the roles. The lists may run over several lines.
  const grants = readSchema().migrations.flatMap(({ sql }) => [
    ...sql.matchAll(/^grant execute on function ([^;]+?)\s+to ([^;]+);/gm),
  ]);
  // Gives one entry for each pair of role and function: a grant of `f(a int), g()` to anon and
  // authenticated becomes "anon: f", "anon: g", "authenticated: f" and "authenticated: g".
  const named = grants.flatMap(([, functions = "", roles = ""]) =>
    roles.split(/,\s*/).flatMap((role) => {
      // The parameter lists go first, because their commas would otherwise split the names: `f(a
      // int, b int), g()` becomes `f, g`.
      const names = functions.replaceAll(/\([^)]*\)/g, "").split(/,\s*/);
      return names.map((name) => `${role}: ${name}`);
    }),
  );
  // The comparison works both ways: it fails for a function that is open without a grant in the
  // files, and for a grant that did not take effect. The set drops names granted more than once,
  // such as overloads.
  expect(await functionsOf("open")).toEqual([...new Set(named)].sort());
});

test("whoever reads, writes or calls something may call what that calls in his name", async () => {
  const closed = new Set(await functionsOf("closed"));
  // Collects the code that runs with the caller's own rights: functions without owner's rights and
  // the conditions of policies. For tables the role can write to, which `written` lists, it adds
  // check constraints, column defaults, index definitions and triggers. The body of a trigger
  // function with owner's rights is left out, since its calls aren't made in the caller's name.
  const texts = await back.sql<{ role: string; name: string; text: string }>(`
    with roles as (select role from unnest(array['anon', 'authenticated']) role),
    written as (
      select role, c.oid from roles, pg_class c
      where relnamespace = 'public'::regnamespace and relkind = 'r'
        and (has_any_column_privilege(role, c.oid, 'insert, update') or has_table_privilege(role, c.oid, 'delete'))
        and exists (select from pg_policies p
          where tablename = relname and cmd <> 'SELECT' and p.roles && array[role, 'public']::name[])
    )
    select role, name, text from roles cross join lateral (
      select proname::text, prosrc from pg_proc
      where pronamespace = 'public'::regnamespace and not prosecdef and has_function_privilege(role, oid, 'execute')
      union all select concat(tablename, ': ', policyname), concat(qual, ' ', with_check) from pg_policies p
      where p.roles && array[role, 'public']::name[]
      union all select conname::text, pg_get_constraintdef(oid) from pg_constraint
      where contype = 'c' and (role, conrelid) in (select * from written)
      union all select adrelid::regclass::text, pg_get_expr(adbin, adrelid) from pg_attrdef
      where (role, adrelid) in (select * from written)
      union all select indexrelid::regclass::text, pg_get_indexdef(indexrelid) from pg_index
      where (role, indrelid) in (select * from written)
      union all select tgname::text, concat(
        split_part(pg_get_triggerdef(t.oid), ' EXECUTE FUNCTION ', 1), case when not prosecdef then prosrc end)
      from pg_trigger t join pg_proc p on p.oid = tgfoid where (role, tgrelid) in (select * from written)
    ) part (name, text)`);
  // Takes each word followed by a bracket as a call, after removing SQL comments. Keywords and
  // built-in functions match too, but drop out because only names in `closed` are kept. A find
  // reads like "anon: f in orders: some policy".
  const refused = texts.flatMap(({ role, name, text }) =>
    [...text.replaceAll(/--.*/g, "").matchAll(/\b([a-z_]\w*)\s*\(/g)]
      .map(([, called]) => `${role}: ${called}`)
      .filter((call) => closed.has(call))
      .map((call) => `${call} in ${name}`),
  );
  expect(refused).toEqual([]);
  // Guards against an empty pass: if the query found next to nothing, `refused` would be empty as
  // well.
  expect(texts.length).toBeGreaterThan(500);
});

/** The server functions that are open or closed, each with the role that this holds for. */
async function functionsOf(state: "open" | "closed") {
  // Overloads share one entry: `bool_or` makes a name open as soon as one version may be executed,
  // and closed only if none may. The comparison is written into the query as true or false.
  const found = await back.sql<{ name: string }>(`select concat(role, ': ', proname) as name
    from pg_proc, unnest(array['anon', 'authenticated']) role where pronamespace = 'public'::regnamespace
    group by role, proname having bool_or(has_function_privilege(role, oid, 'execute')) = ${state === "open"}`);
  return found.map(({ name }) => name).sort();
}

// Looks at policies for reading or for everything whose condition contains a general check of
// access or is simply true, and lists columns of those tables that sound private. It goes by the
// column's name, so private data under a name outside the pattern isn't found.
test("what everybody on the team may read holds nobody's private side", async () => {
  // Cooks read these tables too. One with such a column gets its readers by `set_restaurant_readers`.
  // Of tickets to the support everybody reads his own, with his own address.
  const open = await back.sql(`
    select c.relname || '.' || a.attname as column from pg_policy p
    join pg_class c on c.oid = p.polrelid
    join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
    where c.relnamespace = 'public'::regnamespace and p.polcmd in ('r', '*') and c.relname <> 'support_tickets'
      and pg_get_expr(p.polqual, p.polrelid) ~ 'my_restaurants\\(\\)|has_restaurant_access|^true$'
      and a.attname ~ 'phone|email|birthday$|birth_date|salary|wage|hourly|base_pay|bank|iban|national|passport|password|secret|pin_hash'`);
  expect(open).toEqual([]);
});

test("a neighbour and a guest see no row of ours", async () => {
  // Taken from the catalogue, so a new table with a `restaurant_id` is tried without a change
  // here.
  const tables = await back.sql<{ name: string }>(`select c.relname as name from pg_class c
    join pg_attribute a on a.attrelid = c.oid and a.attname = 'restaurant_id'
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'`);
  // An order with one line gives the loop below something to find; an empty table would pass under
  // any rule.
  const dish = await ours.dish("Soup", 100);
  const till = await ours.as("cashier");
  const { data: order } = await till
    .from("orders")
    .insert({ restaurant_id: ours.id, table_id: await ours.table("T1") })
    .select("id")
    .single()
    .throwOnError();
  const line = { restaurant_id: ours.id, order_id: order.id, menu_item_id: dish };
  await till.from("order_items").insert(line).throwOnError();

  const neighbour = await theirs.as("manager");
  for (const { name } of tables) {
    for (const client of [neighbour, back.anon]) {
      // A refused read has null data and counts as nothing seen, just like an empty answer. The
      // table's name goes into the failure message.
      const { data } = await client.from(name).select("restaurant_id").eq("restaurant_id", ours.id);
      expect(data ?? [], name).toEqual([]);
    }
  }
  const stolen = await neighbour.from("orders").insert({ restaurant_id: ours.id });
  // 42501 is the Postgres code for insufficient privilege, also used when a row breaks a policy.
  expect(stolen.error?.code).toBe("42501");
});

test("staff see colleagues, managers their memberships, and only the owner changes them", async () => {
  const owner = await back.userId("owner");
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [owner, ours.id],
  );
  const cashier = await ours.as("cashier");
  const names = await cashier.from("profiles").select("username").throwOnError();
  expect(names.data?.length).toBe(6);
  const own = await cashier.from("memberships").select("role").throwOnError();
  expect(own.data).toEqual([{ role: "cashier" }]);

  // Answers the refusal's message or else the number of rows changed. Rows hidden by a policy are
  // skipped without an error, so `select` is needed to tell a change from no effect.
  const promote = async (who: string) => {
    const client = who === "owner" ? await back.as("owner") : await ours.as(who);
    const { data, error } = await client
      .from("memberships")
      .update({ extra_perms: ["+discount"] })
      .eq("restaurant_id", ours.id)
      .eq("role", "waiter")
      .select("id");
    return error?.message ?? data?.length;
  };
  const refusal = "Only an owner can change this";
  // The owner changes exactly one row: the manager's second membership as a waiter belongs to
  // `theirs` and falls outside the filter.
  expect([await promote("cashier"), await promote("manager"), await promote("owner")]).toEqual([
    refusal,
    refusal,
    1,
  ]);
});

test("nobody makes themselves an administrator or moves a restaurant to another tenant", async () => {
  const owner = await back.as("owner");
  const me = await back.userId("owner");
  // This is the owner's own profile row, so the refusal concerns the new role and not a stranger's
  // row.
  const rise = await owner
    .from("profiles")
    .update({ platform_role: "platform_admin" })
    .eq("id", me);
  expect(rise.error?.code).toBe("42501");
  const [other] = await back.sql<{ client_id: string }>(
    "select client_id from restaurants where id = $1",
    [theirs.id],
  );
  const move = await owner
    .from("restaurants")
    .update({ client_id: other?.client_id })
    .eq("id", ours.id);
  expect(move.error?.code).toBe("42501");
  // The counterpart: another column of the same restaurant can be changed by the same person, so
  // the refusal above is about `client_id`.
  await owner.from("restaurants").update({ name: "Ours again" }).eq("id", ours.id).throwOnError();
});

test("a wrong time zone is refused by its name, and a member who left sees nothing", async () => {
  const owner = await back.as("owner");
  const zone = (timezone: string) =>
    owner.from("restaurants").update({ timezone }).eq("id", ours.id);
  expect((await zone("Asia/Kolkatta")).error).toMatchObject({
    code: "22023",
    message: "Invalid time zone: Asia/Kolkatta",
  });
  // Postgres itself would take this as a zone in POSIX style, so the refusal has to come from a
  // stricter check of the name.
  expect((await zone("XYZ+3")).error?.code).toBe("22023");

  const waiter = await ours.as("waiter");
  const seen = async () =>
    (await waiter.from("restaurants").select("id").throwOnError()).data?.length;
  expect(await seen()).toBe(1);
  // The client stays signed in, so access has to end with the membership and not with the session.
  // This switches off waiters at all restaurants; a later test switches them on again.
  await back.sql("update memberships set active = false where role = 'waiter'");
  expect(await seen()).toBe(0);
});

test("a head office's leading staff act at its outlets with their own role", async () => {
  await back.sql("update restaurants set account_type = 'franchise_company' where id = $1", [
    theirs.id,
  ]);
  await back.sql(
    "update restaurants set account_type = 'franchisee', parent_franchise_id = $1 where id = $2",
    [theirs.id, ours.id],
  );
  // Signs in with a role at the head office but asks about the outlet, where that person wasn't
  // given a membership.
  const answer = async (role: string) => {
    const client = await theirs.as(role);
    const { data } = await client
      .rpc("has_restaurant_permission", { p_restaurant: ours.id, p_key: "menu" })
      .throwOnError();
    return data;
  };
  expect([await answer("manager"), await answer("cashier")]).toEqual([true, false]);
});

test("what proves something is written by the server alone", async () => {
  const place = await sampleRestaurant(back, "Proof");
  const waiter = await place.as("waiter");
  const entry = { p_rest: place.id, p_action: "payment.create", p_entity: "x", p_entity_id: null };
  // Even a member of the restaurant named in the entry may not call this function directly.
  expect((await waiter.rpc("write_audit", entry)).error?.code).toBe("42501");

  const order = await place.insert("orders", {});
  const opinion = await place.insert("feedback", { order_id: order, rating: 1, comment: "Cold" });
  const change = async (values: object) =>
    (await waiter.from("feedback").update(values).eq("id", opinion)).error?.message;
  // Both changes aim at the same row: the rating is the guest's and is refused, while the status
  // can be set by the staff.
  expect(await change({ rating: 5 })).toBe("What a guest wrote stays as it is");
  expect(await change({ status: "handled" })).toBeUndefined();
});

test("points by hand are for who runs the marketing, and the ledger shows them", async () => {
  const place = await sampleRestaurant(back, "Points");
  const refusal = "Only those who run the marketing can change a guest's points";
  const rich = { points: 5000, visits: 90, lifetime_spend: 99_999 };
  const friend = { restaurant_id: place.id, name: "Friend", ...rich };
  const waiter = await place.as("waiter");
  const added = await waiter.from("customers").insert(friend).select("*").single().throwOnError();
  const asha = added.data;
  // The new guest starts with these values, although the waiter sent 5000 points, 90 visits and a
  // large sum.
  const welcomed = { points: 50, visits: 1, lifetime_spend: 0 };
  expect(asha).toMatchObject(welcomed);

  const save = async (role: string, values: object) => {
    const guests = (await place.as(role)).from("customers").update(values).eq("id", asha.id);
    return (await guests.select("*").single().throwOnError()).data;
  };
  // Forms send the whole record back: what isn't theirs to change is ignored.
  expect(await save("waiter", { ...rich, notes: "Tea" })).toMatchObject({
    ...welcomed,
    notes: "Tea",
  });
  expect(await save("manager", { points: 80, visits: 7 })).toMatchObject({ points: 80, visits: 7 });
  expect(await save("manager", { points: 50 })).toMatchObject({ points: 50 });
  // Answers the new balance or the message of the refusal. Without a key each call counts as a new
  // correction.
  const adjust = async (role: string, p_delta: number, p_idempotency_key?: string) => {
    const args = { p_customer: asha?.id, p_delta, p_reason: "Correction", p_idempotency_key };
    const { data, error } = await (await place.as(role)).rpc("adjust_points", args);
    return error?.message ?? data;
  };
  expect(await adjust("waiter", 500)).toBe(refusal);
  expect(await adjust("manager", -30)).toBe(20);
  // The balance is 20 by now, and another 30 less would make it -10.
  expect(await adjust("manager", -30)).toBe("A guest cannot have fewer than 0 points");
  // The first call raises 20 to 25. The second has the same key and amount, so it answers 25 again
  // without adding anything.
  expect([await adjust("manager", 5, "a"), await adjust("manager", 5, "a")]).toEqual([25, 25]);
  // The key "a" already stands for 5 points; using it with 50 is refused instead of being taken
  // for a repeat.
  expect(await adjust("manager", 50, "a")).toBe(
    "The try before this one went through, with 5 points. Look at the balance",
  );
  const ledger = "select delta from loyalty_ledger where restaurant_id = $1 order by id";
  // The welcome gift, then the manager's edits from 50 to 80 and back, then the two corrections
  // that went through. They add up to the balance of 25; refused and repeated calls leave no
  // entry.
  expect(await back.sql(ledger, [place.id])).toEqual(
    [50, 30, -30, -30, 5].map((delta) => ({ delta })),
  );
  const seenByCook = await (await place.as("kitchen")).from("customers").select("name");
  expect(seenByCook.data).toEqual([]);
});

test("colleagues read each other's names, not their phone numbers", async () => {
  const waiter = await ours.as("waiter");
  // Undoes what the test about members who left has done, or the waiter would still be without
  // access.
  await back.sql("update memberships set active = true where role = 'waiter'");
  const me = await back.userId("waiter-ours");
  await waiter.from("profiles").update({ phone: "555" }).eq("id", me).throwOnError();
  const own = await waiter.rpc("own_profile").single<{ phone: string }>();
  expect(own.data?.phone).toBe("555");
  const cashier = await ours.as("cashier");
  // The column itself is refused with an error, rather than coming back empty. One's own number is
  // read through `own_profile`.
  expect((await cashier.from("profiles").select("phone")).error?.code).toBe("42501");
  const rename = await waiter.from("profiles").update({ username: "manager" }).eq("id", me);
  expect(rename.error?.message).toBe("A username stays as it was given");
});

test("who may not change something is told so, and a neighbour finds nothing to change", async () => {
  const place = await sampleRestaurant(back, "Refusals");
  const table = await place.table("T9", { status: "needs_cleaning" });
  // `who` decides at which restaurant the person works, while the table always belongs to `place`.
  // The answer is a message or the number of rows changed.
  const clean = async (who: typeof place, role: string) => {
    const tables = (await who.as(role)).from("dining_tables").update({ status: "free" });
    const { data, error } = await tables.eq("id", table).select("id");
    return error?.message ?? data?.length;
  };
  expect(await clean(place, "kitchen")).toBe("This is for the service staff");
  // To the neighbour the row doesn't exist: no error, just no row changed. A message would have
  // told him that the table is there.
  expect(await clean(ours, "manager")).toBe(0);
  expect(await clean(place, "waiter")).toBe(1);

  const move = async (role: string, x = 10) => {
    const tables = (await place.as(role)).from("dining_tables").update({ x });
    return (await tables.eq("id", table)).error?.message;
  };
  expect(await move("waiter")).toBe("Changing the floor plan requires a manager");
  expect(await move("manager")).toBeUndefined();
  await back.sql(
    `update restaurants set account_type = 'franchisee',
      franchise_policies = '{"policy_overrides": {"floor": "readonly"}}' where id = $1`,
    [place.id],
  );
  // Moves to 20 because the table already stands at 10, so this is a real change. The head
  // office's policy now stops even the manager.
  expect(await move("manager", 20)).toBe("Your head office decides about this");
  // The table was set free above, so it is made dirty again to give the waiter something to
  // change. A floor plan that is read-only still lets the daily status change.
  await back.sql("update dining_tables set status = 'needs_cleaning' where id = $1", [table]);
  expect(await clean(place, "waiter")).toBe(1);
});
