/*
 * Checks against a test database who may change a restaurant's settings, what stays secret, what
 * the history records and what a head office can lock. One backend serves all tests, with a cafe
 * and a chain made of a head office and its outlet. Users act through their own clients, while
 * backend.sql prepares and reads rows directly. Rows stay from one test to the next, so order
 * matters: some expectations count on values that earlier tests left or didn't touch.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

let backend: TestBackend;
let cafe: string;
let hq: string;
let outlet: string;

// The head office is opened before its outlet, which stores its id as parent. Each person gets one
// membership: Hugo has none in the outlet and Otto none in the cafe, and later tests build on
// that.
beforeAll(async () => {
  backend = await openTestBackend();
  const [client] = await backend.sql("insert into clients (name) values ('C') returning id");
  const open = async (name: string, kind: string, parent: string | null = null) => {
    const columns = "client_id, name, account_type, parent_franchise_id";
    const [row] = await backend.sql<{ id: string }>(
      `insert into restaurants (${columns}) values ($1, $2, $3, $4) returning id`,
      [client?.id, name, kind, parent],
    );
    return row?.id ?? "";
  };
  cafe = await open("Cafe", "restaurant");
  hq = await open("HQ", "franchise_company");
  outlet = await open("Outlet", "franchisee", hq);
  const staff = [
    ["olga", cafe, "restaurant_admin"],
    ["mara", cafe, "manager"],
    ["cora", cafe, "cashier"],
    ["hugo", hq, "franchise_admin"],
    ["otto", outlet, "franchisee_owner"],
  ] as const;
  for (const [name, restaurant, role] of staff) {
    const member = [await backend.userId(name), restaurant, role];
    await backend.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)",
      member,
    );
  }
});
afterAll(() => backend.close());

/**
 * A refusal comes back as error in the result, so a caller that expects success has to check it.
 * Settings stand before columns, hence the empty {} where only a column changes.
 */
async function save(who: string, settings: object, columns: object = {}, restaurant = cafe) {
  const client = await backend.as(who);
  return client.rpc("save_restaurant_settings_deep_patch", {
    p_restaurant_id: restaurant,
    p_columns: columns,
    p_settings_patch: settings,
  });
}

/**
 * Newest first, so the first row is the latest change.
 */
async function history() {
  return backend.sql("select * from restaurant_settings_history order by id desc");
}

test("a save changes what it names, and its history can take that back", async () => {
  await save("olga", { qr: { enabled: true }, tips: [5, 10] }).then(expectSaved);
  // Objects are merged but arrays replaced: qr keeps enabled beside the new note, while tips
  // becomes [5] instead of [5, 10].
  const saved = await save(
    "olga",
    { qr: { note: "hi" }, tips: [5], sms: { on: true } },
    { name: "Café", lat: 12.5 },
  );
  expect(saved.data).toMatchObject({
    name: "Café",
    lat: 12.5,
    settings: { qr: { enabled: true, note: "hi" }, tips: [5] },
  });

  const [change] = await history();
  // Object() turns a missing row into {}, so that the comparison below fails rather than the
  // destructuring.
  const { name, lat, ...sections } = Object(change?.before_value);
  expect({ name, lat }).toEqual({ name: "Cafe", lat: null });
  // Only what changed is recorded: enabled is missing because it stayed the same, and null marks a
  // key that didn't exist before.
  expect(sections).toEqual({
    "settings.qr": { note: null },
    "settings.tips": [5, 10],
    "settings.sms": { on: null },
  });
  // The prefix tells sections from columns. Without it the old values form a patch again and can
  // be saved like any other.
  const patch = Object.entries(sections).map(([key, value]) => [
    key.replace("settings.", ""),
    value,
  ]);
  const restored = await save("olga", Object.fromEntries(patch), { name, lat });
  // Taking back merges, too, so note and on stay as null instead of disappearing.
  expect(restored.data).toMatchObject({
    name: "Cafe",
    lat: null,
    settings: { qr: { enabled: true, note: null }, tips: [5, 10], sms: { on: null } },
  });

  const entries = (await history()).length;
  // enabled is already true, so this save succeeds but adds no entry.
  await save("olga", { qr: { enabled: true } }).then(expectSaved);
  expect(await history()).toHaveLength(entries);
});

test("secrets go in and never come out", async () => {
  // has_webhook_secret is sent although no such secret exists. It must not be believed: toEqual
  // below would fail on the extra key.
  const stripe = {
    secret_key: "sk_live_abcd1234",
    publishable_key: "pk_1",
    has_webhook_secret: true,
  };
  const { data } = await save("olga", { payments: { stripe }, smtp: { password: "abc" } });
  expect(data.settings.payments.stripe).toEqual({
    publishable_key: "pk_1",
    has_secret_key: true,
    secret_key_hint: "••••1234",
    test_mode: false,
  });
  expect(data.settings.smtp).toEqual({ has_password: true, password_hint: "" });
  expect(JSON.stringify(await history())).not.toContain("sk_live");
  expect(await secret("payments.stripe.secret_key")).toBe("sk_live_abcd1234");

  const olga = await backend.as("olga");
  // This call replaces what it names instead of merging, and the patch carries no key. The stored
  // one has to survive that, or saving a form that can't show it would lose it.
  const whole = {
    p_restaurant_id: cafe,
    p_settings_patch: { payments: { stripe: { enabled: true } } },
  };
  const replaced = await olga.rpc("save_restaurant_settings_patch", whole);
  expect(replaced.data.settings.payments.stripe).toMatchObject({
    enabled: true,
    has_secret_key: true,
  });
  const cleared = await save("olga", { payments: { stripe: { secret_key: "" } } });
  // publishable_key has been gone since the replacing call above, which left it out.
  expect(cleared.data.settings.payments.stripe).toEqual({ enabled: true });

  // Even the cafe's admin reaches neither the table nor the function that reads it.
  expect((await olga.from("restaurant_secrets").select()).error).not.toBeNull();
  const args = { p_restaurant: cafe, p_path: "smtp.password" };
  expect((await olga.rpc("restaurant_secret", args)).error).not.toBeNull();
});

test("the UPI gateway's signing secret is kept in both places, but never handed to another gateway", async () => {
  // change adds sections beside upi, so a gateway's own secret can go along with the choice of
  // provider.
  const use = (webhook_provider: string, change: object = {}) =>
    save("olga", { payments: { upi: { webhook_provider }, ...change } }).then(expectSaved);
  await use("razorpay", { razorpay: { webhook_secret: "rzp-secret" } });
  // Saved under razorpay, and copied to upi because that is the chosen gateway.
  expect(await secret("payments.upi.webhook_secret")).toBe("rzp-secret");
  await use("cashfree");
  // Cashfree has no secret of its own yet. The copy under upi has to go as well, or Razorpay's
  // would pass for Cashfree's.
  expect(await secret("payments.cashfree.webhook_secret")).toBeUndefined();
  expect(await secret("payments.upi.webhook_secret")).toBeUndefined();
  await use("razorpay");
  // Comes back from the razorpay entry, which the switch left alone.
  expect(await secret("payments.upi.webhook_secret")).toBe("rzp-secret");
  await use("razorpay", { razorpay: { webhook_secret: "" } });
  expect(await secret("payments.upi.webhook_secret")).toBeUndefined();
});

// Rights go down to the single key: a cashier may switch auto_print_on_payment but not change the
// footer in the same section. Otto's attempt goes to the cafe, where he has no membership, because
// save falls back on it.
test.each([
  { who: "mara", settings: { payroll_country: "IN" }, allowed: true },
  { who: "mara", settings: { loyalty: { enabled: true } }, allowed: true },
  { who: "mara", settings: { qr: { enabled: false } }, allowed: false },
  { who: "cora", settings: { receipt: { auto_print_on_payment: true } }, allowed: true },
  { who: "cora", settings: { receipt: { footer: "mine" } }, allowed: false },
  { who: "cora", settings: { smtp: { password: "guess" } }, allowed: false },
  { who: "otto", settings: { qr: { enabled: false } }, allowed: false },
])("$who may save $settings: $allowed", async ({ who, settings, allowed }) => {
  const { error } = await save(who, settings);
  expect(error === null).toBe(allowed);
});

test("columns outside the settings screens are refused", async () => {
  // Settings may only come in as a patch, so neither the column itself nor a path into it passes
  // here.
  for (const column of ["client_id", "hq_policy", "is_demo", "settings", "settings.qr"]) {
    const { error } = await save("olga", {}, { [column]: null });
    expect(error?.message).toContain(column);
  }
  const olga = await backend.as("olga");
  const direct = await olga.from("restaurants").update({ settings: {} }).eq("id", cafe);
  // 42501 is PostgreSQL's code for insufficient privilege: even someone who may save settings
  // can't write the column past the function.
  expect(direct.error?.code).toBe("42501");
});

test("what the owner changes in the table itself stands in the history, too", async () => {
  const olga = await backend.as("olga");
  // Unlike settings, this column may be written directly, so the history can't depend on the save
  // function alone.
  const own = olga.from("restaurants").update({ default_tax_rate: 0 }).eq("id", cafe);
  await own.throwOnError();
  const { data } = await olga
    .from("restaurant_settings_history")
    .select("changed_keys, before_value, after_value")
    .order("id", { ascending: false })
    .limit(1)
    .throwOnError();
  // The cafe has had the 5 since it was opened; a test further up that changes its tax rate would
  // break this.
  expect(data).toEqual([
    {
      changed_keys: ["default_tax_rate"],
      before_value: { default_tax_rate: 5 },
      after_value: { default_tax_rate: 0 },
    },
  ]);
});

test("a locale that would stop every screen is refused", async () => {
  // Intl throws a RangeError for tags like these, the first because of its underscore.
  for (const locale of ["en_IN", "en-US@posix", "x"]) {
    const { error } = await save("olga", {}, { locale });
    expect(error?.message).toMatch("such as en-IN");
  }
  expectSaved(await save("olga", {}, { locale: "zh-Hans-CN" }));
  expectSaved(await save("olga", {}, { locale: "en-IN" }));
});

test("what the head office has locked stays locked, whichever way an outlet tries", async () => {
  // Three kinds of lock, and under none of them may the outlet change the value itself. The policy
  // stands on the head office's row and reaches the outlet through its parent.
  const chain = {
    actions: {
      "settings.tax": "readonly",
      "settings.payments": "approval",
      "pricing.discounts": "unavailable",
      "settings.service_workflow": "readonly",
      "receipt.branding": "readonly",
    },
  };
  await backend.sql("update restaurants set hq_policy = $1 where id = $2", [
    JSON.stringify(chain),
    hq,
  ]);
  const otto = await backend.as("otto");
  const [order] = await backend.sql<{ id: string }>(
    "insert into orders (restaurant_id) values ($1) returning id",
    [outlet],
  );
  // Functions, settings, columns and plain table writes are tried, since each is a way of its own
  // to a locked value. In the qr and receipt saves one part would be allowed; the locked one,
  // require_confirmation or footer, refuses the whole save.
  const attempts = [
    otto.rpc("apply_discount", { p_order: order?.id, p_amount: 1, p_reason: "Regular" }),
    save("otto", {}, { default_tax_rate: 1 }, outlet),
    save("otto", { payments: { upi: { vpa: "otto@bank" } } }, {}, outlet),
    save("otto", { payments: { stripe: { secret_key: "sk_mine" } } }, {}, outlet),
    save("otto", { qr: { enabled: true, require_confirmation: true } }, {}, outlet),
    save("otto", { receipt: { tax_id: "OTTO1", footer: "Eat at Otto's" } }, {}, outlet),
    otto.from("restaurants").update({ default_tax_rate: 1 }).eq("id", outlet),
    otto.from("tax_rates").insert({ restaurant_id: outlet, name: "None", rate: 0 }),
  ];
  for (const attempt of attempts) {
    expect((await attempt).error?.message).toContain("Your head office decides about");
  }
  // The same sections pass without the locked keys, so the lock doesn't cover qr or receipt as a
  // whole.
  const own = { qr: { enabled: false }, receipt: { tax_id: "OTTO1", auto_print_on_payment: true } };
  expect((await save("otto", own, {}, outlet)).error).toBeNull();
  // Hugo belongs to the head office only, yet may set the outlet's tax rate: the lock binds the
  // outlet, not the office that made it.
  expect((await save("hugo", {}, { default_tax_rate: 12 }, outlet)).error).toBeNull();
});

test("an outlet may send back what it carries along from its head office, and changes none of it", async () => {
  const otto = await backend.as("otto");
  const carried = async () => {
    const row = otto.from("restaurants").select("hq_policy, franchise_policies").eq("id", outlet);
    return (await row.single<Record<string, object>>().throwOnError()).data;
  };
  const before = await carried();
  // Sends back the whole object as it was read before, with only the given terms changed.
  const send = (terms: object, row = {}) =>
    otto
      .from("restaurants")
      .update({ ...row, franchise_policies: { ...before.franchise_policies, ...terms } })
      .eq("id", outlet);
  const free = { policy_overrides: { settings: "editable" }, _joined_on: "2099-01-01" };
  // Changes to these are dropped without an error, while a new credit_limit is refused outright.
  // The comparison at the end shows that neither call altered the row.
  expect((await send({ ...free, _hq_name: "Mine" }, { hq_policy: null })).error).toBeNull();
  expect((await send({ credit_limit: 1_000_000 })).error?.code).toBe("42501");
  expect(await carried()).toEqual(before);
});

test("preferences saved on two devices are both kept", async () => {
  const mara = await backend.as("mara");
  await mara
    .rpc("save_preferences", { p_patch: { theme: "dark", display: { bg: "warm" } } })
    .throwOnError();
  // Merging stops at the first level: theme survives, but the second display replaces the first,
  // so bg is gone.
  await mara
    .rpc("save_preferences", { p_patch: { display: { density: "compact" } } })
    .throwOnError();
  const { data } = await mara.rpc("own_profile").single<{ preferences: unknown }>();
  expect(data?.preferences).toEqual({ theme: "dark", display: { density: "compact" } });
});

test("only platform admins enter a restaurant as supporters, and that leaves a trace", async () => {
  const olga = await backend.as("olga");
  // Running the cafe isn't enough. The refused call leaves no entry either, as the single row
  // below shows.
  expect((await olga.rpc("log_impersonation", { p_restaurant: cafe })).error?.code).toBe("42501");
  // The update finds paul by his profile, so he has to exist first.
  await backend.userId("paul");
  await backend.sql("update profiles set platform_role = 'platform_admin' where username = 'paul'");
  await (await backend.as("paul")).rpc("log_impersonation", { p_restaurant: cafe }).throwOnError();
  const { data } = await olga.from("audit_log").select("user_id, action");
  expect(data).toEqual([
    { user_id: await backend.userId("paul"), action: "impersonation_started" },
  ]);
});

function expectSaved({ error }: { error: unknown }) {
  expect(error).toBeNull();
}

/**
 * Looks only at the cafe, past the users' clients; undefined means that no row is stored.
 */
async function secret(path: string) {
  const find = "select value from restaurant_secrets where restaurant_id = $1 and path = $2";
  return (await backend.sql(find, [cafe, path]))[0]?.value;
}

test("an outlet asks its head office once for each rule", async () => {
  const otto = await backend.as("otto");
  const ask = (restaurant: string, reason = "Local taxes differ") =>
    otto.rpc("request_hq_override", {
      p_restaurant_id: restaurant,
      p_policy_key: "settings.tax",
      p_reason: reason,
    });
  // With its spaces this reason has 5 characters, without them 3, so the length is taken after
  // trimming.
  expect((await ask(outlet, " why ")).error?.message).toMatch(/at least 5 characters/);
  expect((await ask(outlet)).error).toBeNull();
  expect((await ask(outlet)).error?.message).toBe("HQ has not decided your last request yet");
  // Otto has no membership in the head office, and the answer is the same as for a restaurant that
  // isn't there.
  expect((await ask(hq)).error?.message).toBe("This restaurant does not exist");

  const hugo = await backend.as("hugo");
  const { data } = await hugo.from("hq_override_requests").select("outlet_id, status");
  // One row: the refused tries left nothing behind.
  expect(data).toEqual([{ outlet_id: outlet, status: "pending" }]);
});

test("a restaurant's own permissions for a role hold at once, and none beyond the owner's exist", async () => {
  const olga = await backend.as("olga");
  // Opened once and used to the end, so the changes below have to reach Cora without a new
  // sign-in.
  const cora = await backend.as("cora");
  const args = { p_restaurant_id: cafe, p_role: "cashier" };
  const template = (client: typeof olga, ...p_permissions: string[]) =>
    client.rpc("save_restaurant_role_template", { ...args, p_permissions });
  const mayDo = async (p_key: string) =>
    (await cora.rpc("has_restaurant_permission", { p_restaurant: cafe, p_key })).data;

  expect((await template(cora, "pos", "settings")).error?.code).toBe("42501");
  expect((await template(olga, "platform")).error?.message).toBe(
    "There is no permission “platform”",
  );
  expect((await template(olga, "pos", "reports")).error).toBeNull();
  // A template replaces the role's standard permissions instead of adding to them: reports is
  // gained, and cash is lost because the list doesn't name it. The reset turns both round.
  expect([await mayDo("reports"), await mayDo("cash")]).toEqual([true, false]);
  expect((await olga.rpc("reset_restaurant_role_template", args)).error).toBeNull();
  expect([await mayDo("reports"), await mayDo("cash")]).toEqual([false, true]);
});
