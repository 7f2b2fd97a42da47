/*
 * Checks that what a head office decides takes effect at its outlets: closed settings, terms, menu
 * pushes, loyalty points and records that name an outlet. The tests share one backend and one
 * chain, whose outlet abroad has other money and shows where the head office's word ends. They
 * change something as leader, try a write as owner or read the tables by SQL, and compare. Rules,
 * terms and rows stay in the backend from one test to the next, so tests open the rules again at
 * their start or end.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { HQ_POLICY_CATALOGUE } from "../client/core/session/hq-policy";
import { sampleChain } from "./sample-chain";
import { sampleRestaurant } from "./sample-restaurant";

type Place = Awaited<ReturnType<typeof sampleChain>>["hq"];
type Client = Awaited<ReturnType<TestBackend["as"]>>;

let back: TestBackend;
let hq: Place;
let north: Place;
let abroad: Place;
let leader: Client;
let owner: Client;

beforeAll(async () => {
  back = await openTestBackend();
  const chain = await sampleChain(back, "Chain", ["North", "Abroad"]);
  hq = chain.hq;
  [north, abroad] = chain.outlets as [Place, Place];
  await back.sql("update restaurants set currency = 'USD' where id = $1", [abroad.id]);
  leader = await hq.as("franchise_admin");
  owner = await north.as("franchisee_owner");
});
afterAll(() => back.close());

/**
 * Replaces the rules that were set before, so setRules({}) opens whatever an earlier call had
 * closed. It throws on failure, since a rule that was not saved would make the checks after it
 * meaningless.
 */
const setRules = (rules: object) =>
  leader.rpc("set_hq_policy", { p_hq_id: hq.id, p_policy: rules as never }).throwOnError();
/**
 * Doesn't throw by itself, so that a test can read the code of a refusal. Where the write is mere
 * preparation, the caller adds throwOnError.
 */
const save = (who: Client, place: Place, columns: object, settings: object = {}) =>
  who.rpc("save_restaurant_settings_deep_patch", {
    p_restaurant_id: place.id,
    p_columns: columns as never,
    p_settings_patch: settings as never,
  });
/**
 * Reads by SQL, so nobody's rights narrow what is seen. The cast to float8 makes the tax rate a
 * JavaScript number, and the two aggregates turn rows into objects by name or role. They give
 * null, not an empty object, when an outlet has no such rows, which is why tests expect rates:
 * null.
 */
async function settingsOf({ id }: Place) {
  const [row] = await back.sql<{
    default_tax_rate: number;
    legal_name: string | null;
    settings: Record<string, unknown>;
  }>(
    `select default_tax_rate::float8, price_includes_tax, legal_name, settings,
      (select json_object_agg(name, rate) from tax_rates where restaurant_id = r.id) as rates,
      (select json_object_agg(role, permissions) from restaurant_role_templates where restaurant_id = r.id) as roles
    from restaurants r where id = $1`,
    [id],
  );
  return row;
}

// Follows one outlet through a whole cycle: its own values, rules closed, the head office changing
// and removing things, rules opened, and an exception for this outlet alone. The steps build on
// each other, so the rates 5, 18, 12, 9 and 20 tell which step a value comes from.
test("what a head office sets is in force where it is closed, at once and after each change", async () => {
  await save(
    leader,
    hq,
    { default_tax_rate: 18, price_includes_tax: false, legal_name: "Chain Ltd" },
    {
      branding: { accent: "#aa0000", logo_data_url: "data:chain" },
      receipt: { tax_id: "CHAIN1" },
      payments: { upi: { vpa: "chain@bank" } },
      offers: { allow_overlap: true },
      loyalty: { earn_per_100: 7 },
    },
  ).throwOnError();
  await hq.insert("tax_rates", { name: "Alcohol", rate: 28 });
  const waiters = { p_restaurant_id: hq.id, p_role: "waiter" };
  await leader
    .rpc("save_restaurant_role_template", { ...waiters, p_permissions: ["pos"] })
    .throwOnError();

  // The accent competes with the head office's, while menu_bg and the tax id have to survive. This
  // shows whether branding is merged key by key or replaced as a whole.
  const own = {
    receipt: { tax_id: "NORTH1" },
    branding: { menu_bg: "#ffffff", accent: "#00aa00" },
  };
  // Branding is closed by an outlet's first terms.
  await back.sql(
    `update restaurants set settings = settings || $2, legal_name = 'North Ltd',
      franchise_policies = franchise_policies || '{"enforce_brand_receipt": false}' where id = $1`,
    [north.id, JSON.stringify(own)],
  );
  // Written in small letters and at another rate than the head office's Alcohol, to show that the
  // two are matched by name without regard to case. The wine refers to this row and reveals later
  // whether the rate was changed in place.
  const alcohol = await north.insert("tax_rates", { name: "alcohol", rate: 10 });
  const wine = await north.dish("Wine", 500, { tax_rate_id: alcohol });
  expect(await settingsOf(north)).toMatchObject({ default_tax_rate: 5, settings: own });

  // Payments are left out on purpose. The head office has a payment address of its own, and the
  // check further down makes sure that it doesn't reach an outlet whose payment rule is open.
  const keys = [
    "settings.tax",
    "receipt.branding",
    "pricing.discounts",
    "loyalty.rules",
    "team.roles",
  ];
  await setRules({ actions: Object.fromEntries(keys.map((key) => [key, "readonly"])) });
  // The outlet keeps what identifies it, its legal name and tax id, while rates, points, offers
  // and roles come from the head office. Branding is a mixture: accent and logo are the chain's,
  // menu_bg is the outlet's. The rate stands under the outlet's own spelling, alcohol, now at 28.
  expect(await settingsOf(north)).toMatchObject({
    default_tax_rate: 18,
    price_includes_tax: false,
    legal_name: "North Ltd",
    settings: {
      receipt: own.receipt,
      branding: { accent: "#aa0000", menu_bg: "#ffffff", logo_data_url: "data:chain" },
      offers: { allow_overlap: true },
      loyalty: { earn_per_100: 7 },
    },
    rates: { alcohol: 28 },
    roles: { waiter: ["pos"] },
  });
  expect((await settingsOf(north))?.settings).not.toHaveProperty("payments");
  // The dish still refers to the same tax row, so the rate went from 10 to 28 without that row
  // being replaced. A new row would have left the wine without its tax or with the old one.
  const [dish] = await back.sql("select tax_rate_id from menu_items where id = $1", [wine]);
  expect(dish).toEqual({ tax_rate_id: alcohol });

  // Other money, other country: taxes and points stay with the outlet, which may set them.
  expect(await settingsOf(abroad)).toMatchObject({
    default_tax_rate: 5,
    settings: { branding: { accent: "#aa0000" } },
    rates: null,
  });
  const abroadOwner = await abroad.as("franchisee_owner");
  // The same write by two owners under the same rule: it passes where the money differs from the
  // chain's and is refused with 42501 where it doesn't.
  expect((await save(abroadOwner, abroad, { default_tax_rate: 9 })).error).toBeNull();
  expect((await save(owner, north, { default_tax_rate: 9 })).error?.code).toBe("42501");

  // Removing has to travel as well as changing. The logo set to null, the role template reset and
  // the tax deleted must all vanish at the outlet, and not linger as the last values handed down.
  await save(
    leader,
    hq,
    { default_tax_rate: 12 },
    { branding: { logo_data_url: null } },
  ).throwOnError();
  await leader.rpc("reset_restaurant_role_template", waiters).throwOnError();
  await leader.from("tax_rates").delete().eq("restaurant_id", hq.id).throwOnError();
  const later = await settingsOf(north);
  expect(later).toMatchObject({ default_tax_rate: 12, rates: null, roles: null });
  // Compared exactly, so that a leftover logo_data_url, even one holding null, would fail.
  expect(later?.settings.branding).toEqual({ accent: "#aa0000", menu_bg: "#ffffff" });
  expect((await settingsOf(abroad))?.default_tax_rate).toBe(9);

  // Opened again, the outlet goes on from there, and the head office's next change is not for it.
  await setRules({ actions: {} });
  // Opening a rule gives nothing back: the outlet stays at 12, the last value in force, and not at
  // the 5 it began with. Its own 9 then stands although the head office goes on to 20.
  expect(await settingsOf(north)).toMatchObject({ default_tax_rate: 12 });
  expect((await save(owner, north, { default_tax_rate: 9 })).error).toBeNull();
  await save(leader, hq, { default_tax_rate: 20 }).throwOnError();
  expect((await settingsOf(north))?.default_tax_rate).toBe(9);

  // An exception for one outlet that closes, and an outlet that moves to the chain's currency.
  const close = { p_policy_key: "settings.tax", p_state: "readonly" };
  // Both outlets get the same exception, but just north takes the 20 at once. Abroad keeps its 9
  // until its owner changes the currency to INR, and that change alone brings the 20 with it.
  for (const place of [north, abroad]) {
    await leader
      .rpc("set_outlet_policy_override", { p_outlet_id: place.id, ...close })
      .throwOnError();
  }
  expect((await settingsOf(north))?.default_tax_rate).toBe(20);
  expect((await settingsOf(abroad))?.default_tax_rate).toBe(9);
  expect((await save(abroadOwner, abroad, { currency: "INR" })).error).toBeNull();
  expect((await settingsOf(abroad))?.default_tax_rate).toBe(20);
  // A null state takes the exception away again. Otherwise north's taxes would stay closed for the
  // tests that follow, whatever the chain's rules say.
  const reopen = { p_policy_key: "settings.tax", p_state: null };
  await leader
    .rpc("set_outlet_policy_override", { p_outlet_id: north.id, ...reopen })
    .throwOnError();
});

// A name alone can't tell which of the outlet's rates belongs to which of the head office's. The
// test changes, adds and deletes rates under one name and expects the outlet's list to follow
// without merging or doubling them.
test("a tax that stands under one name at two rates keeps both at the outlets", async () => {
  const rates = async () => {
    const rows = await back.sql<{ rate: number }>(
      "select rate::float8 from tax_rates where restaurant_id = $1 and name = 'GST' order by rate",
      [north.id],
    );
    return rows.map(({ rate }) => rate);
  };
  await setRules({ actions: { "settings.tax": "readonly" } });
  const low = await hq.insert("tax_rates", { name: "GST", rate: 5 });
  expect(await rates()).toEqual([5]);
  await hq.insert("tax_rates", { name: "GST", rate: 18 });
  expect(await rates()).toEqual([5, 18]);
  // The lower rate becomes 6 and the 18 beside it stays. Matching by name alone could have changed
  // either or both.
  await leader.from("tax_rates").update({ rate: 6 }).eq("id", low).throwOnError();
  expect(await rates()).toEqual([6, 18]);
  // Any other rule is changed.
  await setRules({ actions: { "settings.tax": "readonly", "team.roles": "readonly" } });
  expect(await rates()).toEqual([6, 18]);
  // Entered twice, and tidied up.
  const twice = await hq.insert("tax_rates", { name: "GST", rate: 18 });
  // The head office has 18 twice for a moment. Deleting one of the two must not take the outlet's
  // 18 away, as the other still stands.
  await leader.from("tax_rates").delete().eq("id", twice).throwOnError();
  expect(await rates()).toEqual([6, 18]);
  await leader.from("tax_rates").delete().eq("id", low).throwOnError();
  expect(await rates()).toEqual([18]);
  await setRules({ actions: {} });
});

/** What each rule is about, as an outlet's owner tries it. Daily work goes on while a rule is read-only. */
type Try = { does: (n: string) => PromiseLike<{ error: unknown }>; isDaily?: boolean };
/**
 * Builds one attempt for each rule, to be run again and again under different rules. An attempt
 * gets a label that is longer each time, so that names don't repeat and written values really
 * change. What the attempts need, such as a dish, an order and a stock item, is made once here and
 * shared by them.
 */
async function triesOfOwner(): Promise<Record<string, Try>> {
  const restaurant_id = north.id;
  // For rows that may repeat as they are: the function it returns ignores the label. Where a table
  // needs a new name each time, the attempt builds the row from the label and calls the result at
  // once.
  const add = (table: string, row: object) => async () =>
    owner.from(table as "orders").insert({ restaurant_id, ...row } as never);
  const set = (settings: (n: string) => object) => (n: string) =>
    save(owner, north, {}, settings(n));
  const cook = await back.userId("kitchen-chain north");
  const chains = await hq.dish("Thali", 300);
  // Linked to a dish of the head office by hq_item_id, since the rules on editing and prices
  // concern the chain's dishes. An outlet's own dish would pass under terms that refuse this one.
  const thali = await north.dish("Thali", 300, { hq_item_id: chains, hq_price: 300 });
  const rice = await north.insert("stock_items", { name: "Rice", qty: 5 });
  const [sku] = await back.sql<{ id: string }>(
    "insert into franchise_catalog_items (franchisor_id, sku, name) values ($1, 'S', 'Sauce') returning id",
    [hq.id],
  );
  await owner.rpc("open_cash_session", { p_restaurant: north.id, p_float: 0 }).throwOnError();
  const order = await north.insert("orders", {});
  // Fifty portions at 300 make a bill of 15000, which leaves ample room for the repeated payments
  // of 1 and for discounts as large as the label is long.
  const line = await north.insert("order_items", {
    order_id: order,
    menu_item_id: thali,
    name: "Thali",
    qty: 50,
    unit_price: 300,
    status: "new",
  });

  // Set once more by SQL after the insert, so that the attempt for kds surely begins with a line
  // that is new. Later runs ask for preparing when the line is already there, and that must pass
  // too.
  await back.sql("update order_items set status = 'new' where id = $1", [line]);

  const tries: Record<string, Try> = {
    pos: { isDaily: true, does: add("orders", {}) },
    floor: {
      does: async (label) => owner.from("floor_plans").insert({ restaurant_id, name: label }),
    },
    kds: {
      isDaily: true,
      does: async () => owner.rpc("set_item_status", { p_item: line, p_status: "preparing" }),
    },
    payments: {
      isDaily: true,
      does: async () => owner.rpc("pay_order", { p_order: order, p_method: "cash", p_amount: 1 }),
    },
    cash: {
      isDaily: true,
      does: async () =>
        owner.rpc("add_cash_movement", { p_restaurant: north.id, p_kind: "pay_in", p_amount: 1 }),
    },
    bookings: {
      isDaily: true,
      does: add("reservations", { guest_name: "Ira", party_size: 2, starts_at: "2030-01-01" }),
    },
    guests: { isDaily: true, does: add("customers", { name: "Ira" }) },
    valet: { isDaily: true, does: add("valet_tickets", { license_plate: "KA 1" }) },
    menu: { does: (name) => add("menu_items", { name, price: 1 })() },
    marketing: {
      does: (name) =>
        add("happy_hours", { name, discount_value: 10, start_time: "16:00", end_time: "18:00" })(),
    },
    loyalty: { does: set((n) => ({ loyalty: { program_name: n } })) },
    reports: {
      isDaily: true,
      does: async () =>
        owner.rpc("report_sales_daily", {
          p_restaurant: north.id,
          p_from: "2026-01-01",
          p_to: "2026-12-31",
        }),
    },
    stock: { does: (name) => add("stock_items", { name })() },
    supplies: {
      isDaily: true,
      // A new order id each time makes every run an order of its own and not a repetition of the
      // one before.
      does: async () =>
        owner.rpc("submit_franchise_supply_order", {
          p_outlet_id: north.id,
          p_order_id: crypto.randomUUID(),
          p_items: [{ catalog_item_id: sku?.id, qty: 1 }] as never,
        }),
    },
    team: {
      does: add("shifts", { user_id: cook, starts_at: "2030-01-01", ends_at: "2030-01-02" }),
    },
    payroll: { does: (title) => add("salary_positions", { title })() },
    expenses: { isDaily: true, does: add("expenses", { amount: 1, spent_on: "2026-01-01" }) },
    settings: { does: set((n) => ({ tip_suggestions: { note: n } })) },
    integrations: { does: set((n) => ({ aggregators: { swiggy: { store_id: n } } })) },
    "menu.edit_items": {
      does: async (name) => owner.from("menu_items").update({ name }).eq("id", thali),
    },
    "menu.edit_prices": {
      // The price moves with the label, 102 for a label of two characters and 103 for the next.
      // Writing the same price again would change nothing, and so would not try the rule.
      does: async (n) =>
        owner
          .from("menu_items")
          .update({ price: 100 + n.length })
          .eq("id", thali),
    },
    "menu.local_specials": { does: (name) => add("menu_items", { name, price: 1 })() },
    "marketing.local_coupons": {
      does: (code) => add("coupons", { code: code.toUpperCase(), kind: "percent", value: 5 })(),
    },
    "marketing.campaigns": { does: set((n) => ({ birthday_email: { subject: n } })) },
    "loyalty.rules": { does: set((n) => ({ loyalty: { program_name: n } })) },
    "supplies.local_purchasing": {
      does: async () =>
        owner.rpc("adjust_stock", { p_item: rice, p_delta: 1, p_reason: "purchase" }),
    },
    "receipt.branding": { does: set((n) => ({ receipt: { footer: n } })) },
    "settings.tax": {
      // The remainder keeps the rate between 0 and 49 however long the label grows: a length of 49
      // gives 49, and 50 gives 0. Two runs in a row still never write the same rate.
      does: async (n) => save(owner, north, { default_tax_rate: n.length % 50 }),
    },
    "settings.payments": { does: set((n) => ({ payments: { upi: { vpa: `${n}@bank` } } })) },
    "settings.service_workflow": {
      does: set((n) => ({ kitchen_flow: { warn_minutes: n.length } })),
    },
    "pricing.discounts": {
      does: async (n) =>
        owner.rpc("apply_discount", { p_order: order, p_amount: n.length, p_reason: "Regular" }),
    },
    "team.roles": {
      does: async () =>
        owner.rpc("save_restaurant_role_template", {
          p_restaurant_id: north.id,
          p_role: "waiter",
          p_permissions: ["pos"],
        }),
    },
    "payroll.rules": {
      does: async (n) =>
        owner
          .from("staff_pay")
          .upsert({ restaurant_id, user_id: cook, pay_type: "hourly", hourly_rate: n.length }),
    },
  };
  return tries;
}

/** An outlet's terms, each as it leaves everything to the outlet. */
const OPEN_TERMS = {
  can_modify_menu: true,
  allow_local_specials: true,
  can_modify_prices: true,
  can_create_local_coupons: true,
  mandatory_hq_supply: false,
  enforce_brand_receipt: false,
};
/**
 * Replaces the terms as a whole, so a term that isn't handed over is gone. Elsewhere the tests
 * merge with || to change a few and keep the rest.
 */
const setTerms = (terms: Record<string, boolean>) =>
  back.sql("update restaurants set franchise_policies = $2 where id = $1", [
    north.id,
    JSON.stringify(terms),
  ]);

// Goes through the catalogue twice: first closing one rule at a time in its three states, then
// turning one term at a time against the outlet. Each attempt is made by the owner, and the
// answers are collected and compared at the end, so that a failure shows the whole picture.
test("each rule of the catalogue, and each of an outlet's terms, is felt at the outlet", async () => {
  await setRules({});
  await setTerms(OPEN_TERMS);
  const tries = await triesOfOwner();
  // A rule added to the catalogue without an attempt, or an attempt whose rule is gone, fails here
  // and not as an obscure error in the loop.
  expect(Object.keys(tries).sort()).toEqual(HQ_POLICY_CATALOGUE.map(({ key }) => key).sort());
  let n = 1;
  const attempt = async (key: string) => {
    // Counts up before use, so the first label is xx. With 33 rules in three states and again
    // under six terms there are 297 attempts, and the last label has 298 characters.
    n++;
    const { error } = (await (tries[key] as Try).does("x".repeat(n))) as {
      error: { code: string; message: string } | null;
    };
    // Gives true for success and refused for the code 42501. Any other error gives its message, so
    // an attempt that fails for a different reason isn't mistaken for a refusal.
    return error === null || (error.code === "42501" ? "refused" : error.message);
  };
  const found: Record<string, unknown> = {};
  const expected: Record<string, unknown> = {};
  for (const { key, kind } of HQ_POLICY_CATALOGUE) {
    const answers: unknown[] = [];
    for (const state of ["editable", "readonly", "unavailable"]) {
      // The kind in the plural names the section of the rules, as in actions. Just this one key is
      // set and the rest is open, so the answer can be put down to it.
      await setRules({ [`${kind}s`]: { [key]: state } });
      answers.push(await attempt(key));
    }
    found[key] = answers;
    // Editable lets the write through and unavailable refuses it. Read-only is where the rules
    // differ: daily work gives true there, anything else refused.
    expected[key] = [true, tries[key]?.isDaily || "refused", "refused"];
  }
  expect(found).toEqual(expected);

  await setRules({});
  const closed: Record<string, string[]> = {};
  for (const [term, open] of Object.entries(OPEN_TERMS)) {
    // Turns one term round and leaves the others open, whichever way it points: can_modify_menu
    // becomes false, mandatory_hq_supply becomes true. All rules are tried each time, so a term
    // that closes more than its own subject is noticed.
    await setTerms({ ...OPEN_TERMS, [term]: !open });
    closed[term] = [];
    for (const { key } of HQ_POLICY_CATALOGUE) {
      if ((await attempt(key)) !== true) closed[term].push(key);
    }
  }
  expect(closed).toEqual({
    can_modify_menu: ["menu.edit_items"],
    // Whoever may change the whole menu needs no leave for dishes of his own.
    allow_local_specials: [],
    can_modify_prices: ["menu.edit_prices"],
    can_create_local_coupons: ["marketing.local_coupons"],
    // What the head office marks in its catalogue, and nothing else.
    mandatory_hq_supply: [],
    enforce_brand_receipt: ["receipt.branding"],
  });
});

// The rule protects the amounts, not the act of giving somebody a position. What passes is
// therefore pay that equals the position's 900, and what fails is any figure of the outlet's own.
test("where a head office keeps pay rules to itself, its outlets still give people their positions", async () => {
  await north.as("kitchen");
  const position = await north.insert("salary_positions", { title: "Cook", base_pay: 900 });
  await setRules({ actions: { "payroll.rules": "readonly" } });
  const key = { restaurant_id: north.id, user_id: await back.userId("kitchen-chain north") };
  const profile = { ...key, position_id: position, custom_base_pay: 900 };
  // Within this test the name hides the save for settings above. It starts from a profile that
  // agrees with the position, and the argument names the one thing that departs from it.
  const save = (more: object) =>
    owner.from("staff_payroll_profiles").upsert({ ...profile, ...more });
  const pay = (monthly_salary: number) =>
    owner.from("staff_pay").upsert({ ...key, monthly_salary });
  expect((await save({ custom_base_pay: 901 })).error?.code).toBe("42501");
  // The same 900 is refused here and accepted two lines on. In between the cook gets his position,
  // and from then on the amount is the position's and no longer one the outlet made up.
  expect((await pay(900)).error?.code).toBe("42501");
  expect((await save({})).error).toBeNull();
  expect((await pay(900)).error).toBeNull();
  expect((await pay(901)).error?.code).toBe("42501");
  expect((await save({ overtime_multiplier: 3 })).error?.code).toBe("42501");
  await setRules({});
});

// Two halves: what the head office marks in its catalogue can't be bought from another supplier,
// and a closed menu still leaves the outlet its own dishes.
test("the usual terms keep what the catalogue marks, and open an outlet's own specials alone", async () => {
  await setRules({});
  const terms = { can_modify_menu: false, can_modify_prices: false, mandatory_hq_supply: true };
  await back.sql(
    "update restaurants set franchise_policies = franchise_policies || $2 where id = $1",
    [north.id, JSON.stringify(terms)],
  );
  await back.sql(
    `insert into franchise_catalog_items (franchisor_id, sku, name, is_mandatory_from_hq)
    values ($1, 'M', 'Masala Mix', true), ($1, 'O', 'Onions', false)`,
    [hq.id],
  );
  const supplier = await north.insert("suppliers", { name: "Market" });
  const low = { supplier_id: supplier, min_qty: 5 };
  // Differs in case from the Masala Mix of the catalogue, as the two are connected by name and not
  // by an id. Both stock items are below their minimum of 5, so an order for the supplier has
  // reason to hold both, and the missing one was left out because of its mark.
  const masala = await north.insert("stock_items", { name: "masala mix", ...low });
  await north.insert("stock_items", { name: "Onions", ...low });
  const { data: order } = await owner
    .rpc("create_po_for_supplier", { p_supplier: supplier })
    .throwOnError();
  const lines = owner.from("purchase_order_lines");
  const { data: ordered } = await lines.select("stock_items(name)").eq("po_id", order as string);
  expect(ordered).toEqual([{ stock_items: { name: "Onions" } }]);
  const more = { po_id: order as string, restaurant_id: north.id, stock_item_id: masala };
  // Adding the line by hand is refused as well, so the mark holds beyond the moment in which the
  // order is put together.
  expect((await lines.insert({ ...more, qty_ordered: 1 })).error?.message).toBe(
    "masala mix comes from your head office",
  );
  // Where the head office sells nothing, everything is bought elsewhere.
  await setRules({ modules: { supplies: "unavailable" } });
  // The owner keeps the permission to deal with the chain while the module is unavailable. The
  // line that passes next is thus owed to the closed module, not to a permission he lost.
  const { data: mayDealWithChain } = await owner.rpc("has_restaurant_permission", {
    p_restaurant: north.id,
    p_key: "franchise_supply",
  });
  expect(mayDealWithChain).toBe(true);
  expect((await lines.insert({ ...more, qty_ordered: 1 })).error).toBeNull();

  const own = await north.dish("Fish of the day", 480);
  const chains = await north.dish("Biryani", 300, { hq_item_id: await hq.dish("Biryani", 300) });
  const change = (id: string) => owner.from("menu_items").update({ name: "Other" }).eq("id", id);
  const reprice = (id: string) => owner.from("menu_items").update({ price: 5 }).eq("id", id);
  // Two writes on two dishes: renaming and repricing pass for the dish that is the outlet's own
  // and fail for the one with an hq_item_id.
  for (const write of [change, reprice]) {
    expect((await write(own)).error).toBeNull();
    expect((await write(chains)).error?.code).toBe("42501");
  }
});

// Pushes a menu, then deletes and renames at the head office, and pushes again. Beside the copies
// stand things the second push has to spare: the outlet's own dish and category, a dish on trial
// and a bill on which a deleted dish was sold.
test("a push takes away what left the head office's menu, and nothing else", async () => {
  const push = () =>
    leader.rpc("sync_master_menu_to_franchisees", { p_franchisor_id: hq.id }).throwOnError();
  // Maps each dish to its category, and the left join gives null where it has none. The list of
  // names keeps out dishes that earlier tests left at this outlet.
  const menuAtNorth = async () =>
    Object.fromEntries(
      (
        await back.sql(
          `select m.name, c.name as category from menu_items m left join menu_categories c on c.id = m.category_id
          where m.restaurant_id = $1 and m.name in ('Soup', 'Pie', 'Cake', 'Catch', 'Trial') order by 1`,
          [north.id],
        )
      ).map(({ name, category }) => [name, category]),
    );
  const categoriesAtNorth = async () =>
    (
      await back.sql("select name from menu_categories where restaurant_id = $1 order by name", [
        north.id,
      ])
    ).map(({ name }) => name);
  const starters = await hq.insert("menu_categories", { name: "Starters" });
  const sweets = await hq.insert("menu_categories", { name: "Sweets" });
  const soup = await hq.dish("Soup", 100, { category_id: starters });
  const pie = await hq.dish("Pie", 100, { category_id: sweets });
  const sauces = await hq.insert("modifier_groups", { name: "Sauces" });
  await hq.insert("modifiers", { group_id: sauces, name: "Custard" });
  await hq.offerExtras(pie, sauces);
  const cake = await hq.dish("Cake", 100, { category_id: sweets });
  await north.insert("menu_categories", { name: "By the sea" });
  await north.dish("Catch", 500);
  await push();
  // Made after the first push, so that north can get it just through the pilot. The tier set next
  // would give yet another price, which makes it visible which of the three is in force: 250, 279
  // or the tier's.
  const trial = await hq.dish("Trial", 250);
  await back.sql(
    `update restaurants set franchise_policies = franchise_policies || '{"price_tier": "premium_hub"}' where id = $1`,
    [north.id],
  );
  const { data: pilot } = await leader
    .from("franchise_pilot_rollouts")
    .insert({
      franchisor_id: hq.id,
      pilot_code: "P-1",
      dish_name: "Trial",
      menu_item_id: trial,
      pilot_price: 279,
      pilot_outlet_ids: [north.id],
    })
    .select("id")
    .single()
    .throwOnError();
  const deploy = (p_promote_all: boolean) =>
    leader
      .rpc("deploy_franchise_pilot_rollout", { p_pilot_id: pilot.id, p_promote_all })
      .throwOnError();
  await deploy(false);
  const priceOfTrial = async () =>
    (
      await back.sql(
        "select price::float8 from menu_items where restaurant_id = $1 and name = 'Trial'",
        [north.id],
      )
    )[0]?.price;
  expect(await priceOfTrial()).toBe(279);

  // Soup is sold before the head office deletes it. The dish must go even so, and the line of the
  // bill must keep its name.
  const bill = await north.insert("orders", {});
  const [sold] = await back.sql(
    "select id from menu_items where restaurant_id = $1 and name = 'Soup'",
    [north.id],
  );
  const line = { order_id: bill, menu_item_id: sold?.id, name: "Soup", qty: 1, unit_price: 100 };
  const eaten = await north.insert("order_items", line);
  for (const id of [soup, cake]) {
    await leader.from("menu_items").delete().eq("id", id).throwOnError();
  }
  await leader.from("menu_categories").update({ name: "Desserts" }).eq("id", sweets).throwOnError();
  await leader.from("menu_categories").delete().eq("id", starters).throwOnError();
  await leader.from("modifier_groups").delete().eq("id", sauces).throwOnError();
  // A push of one dish takes nothing away.
  await deploy(false);
  expect(Object.keys(await menuAtNorth())).toEqual(["Cake", "Catch", "Pie", "Soup", "Trial"]);
  await push();
  // Soup and Cake left with the head office's. Pie followed its category to the new name, Catch
  // was never the chain's, and Trial stayed although it came from a pilot and not from a push.
  expect(await menuAtNorth()).toEqual({ Catch: null, Pie: "Desserts", Trial: null });
  // The renamed category appears once, under its new name. Sweets beside Desserts would mean that
  // the push had made a second one.
  expect(await categoriesAtNorth()).toEqual(["By the sea", "Desserts"]);
  const extras = await back.sql("select name from modifier_groups where restaurant_id = $1", [
    north.id,
  ]);
  expect(extras).toEqual([]);
  expect(await back.sql("select name from order_items where id = $1", [eaten])).toEqual([
    { name: "Soup" },
  ]);

  // The pilot's price outlives every push, and gives way to the outlet's tier once the dish is for everybody.
  expect(await priceOfTrial()).toBe(279);
  // Promoted to everybody, the dish loses the pilot's 279 and takes the head office's 250 at the
  // outlet's tier, which comes to 288.
  await deploy(true);
  expect(await priceOfTrial()).toBe(288);
});

/**
 * The first test moves this outlet to INR. Tests that need an outlet with other money therefore
 * set it themselves and don't rely on the setup.
 */
const sellAbroad = () =>
  back.sql("update restaurants set currency = 'USD' where id = $1", [abroad.id]);

// Points can come from settings or from a program, of the outlet or of the head office. Each
// source has a number of its own, so the number that restaurant_loyalty returns tells which one
// won.
test("the head office's points hold where it decides about them, whatever program the outlet had", async () => {
  const program = (who: Client, name: string, places: Place[], p_earn_per_100: number) =>
    who
      .rpc("save_loyalty_program", {
        p_program_id: null as never,
        p_name: name,
        p_description: "",
        p_status: "active",
        p_earn_per_100,
        p_redeem_value: 1,
        p_min_redeem: 0,
        p_allow_pooling: false,
        p_welcome_bonus_points: 0,
        p_birthday_bonus_points: 0,
        p_max_bill_discount_pct: 100,
        p_valid_from: new Date(Date.now() - 1000).toISOString(),
        p_valid_until: null as never,
        p_restaurant_ids: places.map(({ id }) => id),
        p_auto_fix: true,
      })
      .throwOnError();
  const earned = async ({ id }: Place) => {
    const [row] = await back.sql(
      "select (restaurant_loyalty($1) ->> 'earn_per_100')::float8 as points",
      [id],
    );
    return row?.points;
  };
  const close = { actions: { "loyalty.rules": "readonly" } };
  await sellAbroad();
  await setRules({});
  // What the head office's page shows without its having been touched holds, too.
  await back.sql(
    "update restaurants set settings = settings - '{loyalty,reward_mode}'::text[] where id = $1",
    [hq.id],
  );
  const own = {
    loyalty: { earn_per_100: 60 },
    offers: { allow_overlap: true },
    reward_mode: "own_only",
  };
  await save(owner, north, {}, own).throwOnError();
  expect(await earned(north)).toBe(60);
  await setRules(close);
  // The head office has nothing stored about loyalty at this moment, and its standard 5 still
  // replaces the outlet's 60. The outlet's reward_mode goes too, while its offers stay, since the
  // rule on discounts is open.
  expect(await earned(north)).toBe(5);
  expect((await settingsOf(north))?.settings).not.toHaveProperty("reward_mode");
  expect((await settingsOf(north))?.settings.offers).toEqual({ allow_overlap: true });
  await setRules({});
  await save(leader, hq, {}, { loyalty: { earn_per_100: 3 } }).throwOnError();
  await program(owner, "Regulars", [north], 50);
  await program(await abroad.as("franchisee_owner"), "Abroad", [abroad], 40);
  // While the rule is open, the outlet's program with 50 goes before the settings. Closed, it no
  // longer counts and the head office's 3 applies, but abroad keeps its 40 because of its other
  // money.
  expect(await earned(north)).toBe(50);
  await setRules(close);
  expect([await earned(north), await earned(abroad)]).toEqual([3, 40]);
  // What the head office chooses for all, and for one.
  await program(leader, "Chain's", [hq], 4);
  expect(await earned(north)).toBe(4);
  await program(leader, "North's", [north], 6);
  // A program for this one outlet goes before the chain's program with 4. The next change of
  // rules, which touches another point, must leave that choice in place.
  expect(await earned(north)).toBe(6);
  await setRules({ ...close, allow_override_requests: false });
  expect(await earned(north)).toBe(6);
  await setRules({});
  // Programs outrank settings, so any left behind would decide the points in whatever runs later.
  await back.sql("delete from loyalty_programs");
});

test("an outlet with other money loses what the head office deletes, and a category has one place", async () => {
  const push = () =>
    leader.rpc("sync_master_menu_to_franchisees", { p_franchisor_id: hq.id }).throwOnError();
  await sellAbroad();
  await back.sql("delete from menu_items where restaurant_id = $1", [abroad.id]);
  const soups = await hq.insert("menu_categories", { name: "Soups" });
  const broth = await hq.dish("Broth", 90, { category_id: soups });
  await push();
  const noodles = await hq.insert("modifier_groups", { name: "Noodles" });
  const thick = await hq.insert("modifiers", { group_id: noodles, name: "Thick" });
  // These copies are entered by hand, with the ids that link them to the head office's dish, group
  // and extra. Own and Burger have no such link, which is how the test tells what may be taken
  // away from what may not.
  const far = await abroad.dish("Broth", 2, { hq_item_id: broth, hq_price: 2 });
  const group = await abroad.insert("modifier_groups", { name: "Noodles", hq_group_id: noodles });
  await abroad.insert("modifiers", { group_id: group, name: "Thick", hq_modifier_id: thick });
  await abroad.insert("modifiers", { group_id: group, name: "Own" });
  await abroad.dish("Burger", 9);

  // The outlet already has Bowls when the head office renames Soups to bowls. A dish and an offer
  // hang on it, and both would be lost if the clash were solved by dropping the outlet's category.
  const own = await north.insert("menu_categories", { name: "Bowls" });
  const laksa = await north.dish("Laksa", 200, { category_id: own });
  await north.insert("happy_hours", {
    name: "Late",
    applies_to: "category",
    category_id: own,
    discount_value: 10,
    start_time: "22:00",
    end_time: "23:00",
  });
  await leader.from("menu_categories").update({ name: "bowls" }).eq("id", soups).throwOnError();
  await leader.from("menu_items").delete().eq("id", broth).throwOnError();
  await leader.from("modifiers").delete().eq("id", thick).throwOnError();
  await push();
  const bowls = await back.sql(
    `select c.name, m.id as dish, h.name as offer from menu_categories c left join menu_items m on m.category_id = c.id
      left join happy_hours h on h.category_id = c.id
    where c.restaurant_id = $1 and lower(c.name) in ('soups', 'bowls')`,
    [north.id],
  );
  // One row proves three things: one category is left of the two, it has the head office's
  // spelling, and the dish and the offer both belong to it. Two categories would give two rows.
  expect(bowls).toEqual([{ name: "bowls", dish: laksa, offer: "Late" }]);
  expect(await back.sql("select id from menu_items where id = $1", [far])).toEqual([]);
  const left = await back.sql(
    "select name from menu_items where restaurant_id = $1 union all select name from modifiers where restaurant_id = $1",
    [abroad.id],
  );
  expect(left.map(({ name }) => name)).toEqual(["Burger", "Own"]);
});

// Writes to the memberships table directly, past the functions that the team's screens call, and
// expects the same limits there.
test("what the team's screens refuse an outlet's owner isn't his in the table either, and what is goes on record", async () => {
  const waiter = await back.userId("waiter-chain north");
  const own = await back.userId("franchisee_owner-chain north");
  // Gives the error's message, or undefined where the write passed. Without a second argument it
  // concerns the waiter.
  const change = async (row: object, user = waiter) => {
    const rows = owner.from("memberships").update(row).eq("user_id", user);
    return (await rows.eq("restaurant_id", north.id)).error?.message;
  };
  const locked = "Your head office decides about";
  await setRules({ actions: { "team.roles": "readonly" } });
  expect(await change({ extra_perms: ["refund"] })).toMatch(`${locked} the permissions of roles`);
  // The rule on roles closes the permissions a person gets, not the choice of a role. Moving him
  // to cashier passes, and just the module for the team closes that too.
  expect(await change({ role: "cashier" })).toBeUndefined();
  await setRules({ modules: { team: "readonly" } });
  expect(await change({ role: "waiter" })).toMatch(locked);
  await setRules({});
  // All rules are open here, so this refusal comes from the restaurant itself: the owner can't
  // make himself a waiter and leave it without one.
  expect(await change({ role: "waiter" }, own)).toMatch("The restaurant needs an owner");

  const log = await back.sql(
    "select user_id, payload from audit_log where action = 'team.by_hand' and entity_id = $1",
    [waiter],
  );
  // One entry, for the one change that passed, with the role before and after. The refused
  // attempts on the same waiter leave no trace in it.
  expect(log).toEqual([{ user_id: own, payload: { role: { from: "waiter", to: "cashier" } } }]);
});

test("a head office's records name no restaurant outside its chain", async () => {
  const rival = await sampleRestaurant(back, "Rival");
  const territory = {
    franchisor_id: hq.id,
    territory_code: "T1",
    territory_name: "Hill",
    city: "X",
  };
  // The franchisor is the leader's own each time, so the outlet alone decides. A restaurant
  // outside the chain is answered as one that does not exist, which doesn't tell the leader that
  // it is there.
  const claim = (outlet_id: string | null) =>
    leader.from("franchise_territories").insert({ ...territory, outlet_id });
  expect((await claim(rival.id)).error?.message).toBe("This outlet does not exist");
  expect((await claim(north.id)).error).toBeNull();

  const [entry] = await back.sql<{ id: string }>(
    `insert into franchise_clearing_ledger (entry_code, franchisor_id, entry_type, redeeming_outlet_id, reference_code, gross_amount)
    values ('C1', $1, 'gift_card_redemption', $2, 'G1', 900) returning id`,
    [hq.id, north.id],
  );
  // Whoever is named there reads that he owes it.
  const charge = async (issuing_outlet_id: string) => {
    const rows = leader.from("franchise_clearing_ledger").update({ issuing_outlet_id });
    return (await rows.eq("id", entry?.id ?? "")).error?.message;
  };
  expect(await charge(rival.id)).toBe("This outlet does not exist");
  // Abroad belongs to the chain, so the same update passes. Other money makes no difference to who
  // may be named.
  expect(await charge(abroad.id)).toBeUndefined();
});
