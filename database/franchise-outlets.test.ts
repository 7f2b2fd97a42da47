/*
 * Follows a chain's outlets through their life: a restaurant turned into a head office and back,
 * the rules and exceptions that bind an outlet, the launch of new outlets, and the pushes that
 * copy the head office's menu to them. Actions run as signed-in people, while setup and the
 * reading of results mostly go by plain SQL. All tests share one database and one chain and build
 * on each other in order: price tiers, rules and dishes left by one test are still there in the
 * next. Moving, skipping or adding a test can therefore change the numbers that later ones expect.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;

beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
});
afterAll(() => back.close());

const hq = () => chain.hq.as("franchise_admin");
/**
 * These are functions because the chain is only made in beforeAll; reading its outlets while the
 * file loads would fail.
 */
const [north, south] = [0, 1].map((n) => () => chain.outlets[n] as typeof chain.hq) as [
  () => typeof chain.hq,
  () => typeof chain.hq,
];
/**
 * Reads by plain SQL, so it shows what is stored and not what some person may see. An unknown id
 * gives undefined.
 */
const policyOf = async (id: string) => {
  const [row] = await back.sql<{ hq_policy: unknown; franchise_policies: Record<string, unknown> }>(
    "select hq_policy, franchise_policies from restaurants where id = $1",
    [id],
  );
  return row;
};

test("a restaurant becomes a head office and back, by its owner and by its whole name", async () => {
  const cafe = await sampleRestaurant(back, "Café-École");
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [await back.userId("cafe-owner"), cafe.id],
  );
  const owner = await back.as("cafe-owner");
  // Returns the error message, or undefined when the conversion went through.
  const convert = async (who: typeof owner, p_confirm_name: string) =>
    (
      await who.rpc("convert_standalone_to_franchise_hq", {
        p_restaurant_id: cafe.id,
        p_confirm_name,
        p_brand_code: " cafe-hq ",
      })
    ).error?.message;
  expect(await convert(await cafe.as("manager"), "Café-École")).toMatch("Only the owner");
  // The accents are part of the name, so this is refused, while the next call passes with other
  // capitals and with spaces around the name.
  expect(await convert(owner, "Cafe-Ecole")).toMatch("Type the restaurant's name");
  expect(await convert(owner, " CAFÉ-École ")).toBeUndefined();
  const [now] = await back.sql(
    `select account_type, franchise_code, (select role from memberships where restaurant_id = r.id and user_id = $2)
    from restaurants r where id = $1`,
    [cafe.id, await back.userId("cafe-owner")],
  );
  // The brand code was typed as " cafe-hq " and is stored trimmed and in capitals. The owner's
  // membership changes its role together with the kind of account.
  expect(now).toEqual({
    account_type: "franchise_company",
    franchise_code: "CAFE-HQ",
    role: "franchise_admin",
  });
  const revert = (p_restaurant_id: string, p_confirm_name: string, who = owner) =>
    who.rpc("revert_franchise_hq_to_standalone", { p_restaurant_id, p_confirm_name });
  expect((await revert(cafe.id, "Café-École")).error).toBeNull();
  // The name given is the right one, so the refusal comes from the linked outlets alone.
  const withOutlets = await revert(chain.hq.id, "Chain HQ", await hq());
  expect(withOutlets.error?.message).toBe("Unlink the 2 outlets of this head office first");
});

test("the chain's rules reach every outlet, and an exception the one that asked", async () => {
  const leader = await hq();
  const rules = { modules: { menu: "readonly", pos: "editable" }, actions: {} };
  await leader.rpc("set_hq_policy", { p_hq_id: chain.hq.id, p_policy: rules }).throwOnError();
  // Only the restriction is copied: "pos" was sent as editable and is dropped. Requests for
  // exceptions are allowed unless the chain's rules say otherwise.
  const copied = { modules: { menu: "readonly" }, actions: {}, allow_override_requests: true };
  expect((await policyOf(north().id))?.hq_policy).toEqual(copied);

  const owner = await north().as("franchisee_owner");
  const mayNot = { p_hq_id: chain.hq.id, p_policy: {} };
  expect((await owner.rpc("set_hq_policy", mayNot)).error).not.toBeNull();
  const ask = async (p_policy_key: string) =>
    (
      await owner
        .rpc("request_hq_override", {
          p_restaurant_id: north().id,
          p_policy_key,
          p_reason: "Fish comes by the day",
        })
        .throwOnError()
    ).data;
  // Gives undefined on success. The default person is the head office; passing the owner shows
  // that an outlet can't approve its own request.
  const decide = async (p_request_id: string, who = leader) =>
    (await who.rpc("decide_hq_override_request", { p_request_id, p_approve: true })).error?.message;
  const prices = await ask("menu.edit_prices");
  // An exception for prices has no effect while the whole menu is closed, so it is refused. The
  // request stays undecided, which is why the same one can be approved once "menu" is open.
  expect(await decide(prices)).toMatch("This would change nothing while “menu” stays closed");
  const menu = await ask("menu");
  expect(await decide(menu, owner)).toBe("This request does not exist");
  expect(await decide(menu)).toBeUndefined();
  expect(await decide(menu)).toBe("This request was decided already");
  expect(await decide(prices)).toBeUndefined();

  // A form that was opened before the exception takes nothing back, and the outlet's own staff can't grant it.
  const form = { franchise_policies: { can_modify_menu: true, price_tier: "premium_hub" } };
  await leader.from("restaurants").update(form).eq("id", north().id).throwOnError();
  // The form sent neither the exceptions nor the head office's name, yet both are still there: the
  // write doesn't simply replace the column. North is in the premium_hub tier from here on, and
  // the price it gets in the push test below depends on that.
  expect((await policyOf(north().id))?.franchise_policies).toMatchObject({
    price_tier: "premium_hub",
    policy_overrides: { menu: "editable", "menu.edit_prices": "editable" },
    _hq_name: "Chain HQ",
  });
  const better = { franchise_policies: { price_tier: "standard" } };
  const own = await owner.from("restaurants").update(better).eq("id", north().id).select("id");
  expect(own.error?.message).toMatch("set by the platform or the head office");
  // South asked for nothing, so the exceptions granted to north must not show up there.
  expect((await policyOf(south().id))?.franchise_policies).not.toHaveProperty("policy_overrides");
});

test("an exception for the dishes is enough where only the outlet's terms lock the menu", async () => {
  const leader = await hq();
  // With empty rules the head office closes nothing, so the refusal below comes from the outlet's
  // own terms.
  await leader.rpc("set_hq_policy", { p_hq_id: chain.hq.id, p_policy: {} }).throwOnError();
  const owner = await south().as("franchisee_owner");
  // The link to the head office's dish makes this one of the chain's dishes and not the outlet's
  // own.
  const dish = await south().dish("Dosa", 90, { hq_item_id: await chain.hq.dish("Dosa", 90) });
  const rename = () => owner.from("menu_items").update({ name: "Crisp dosa" }).eq("id", dish);
  // 42501 is PostgreSQL's code for insufficient privilege.
  expect((await rename()).error?.code).toBe("42501");
  const { data: request } = await owner
    .rpc("request_hq_override", {
      p_restaurant_id: south().id,
      p_policy_key: "menu.edit_items",
      p_reason: "Local names",
    })
    .throwOnError();
  // Unlike in the test above, no exception for "menu" is needed first, because no chain rule
  // closes it.
  await leader
    .rpc("decide_hq_override_request", { p_request_id: request, p_approve: true })
    .throwOnError();
  expect((await rename()).error).toBeNull();
  // Removes the dish at the head office and at south, under its old and its new name. Left in
  // place, it would travel with the next push and upset the counts there.
  await back.sql("delete from menu_items where name like '%osa'");
});

test.each([
  [250, 1.15, 288],
  [350, 1.15, 402],
  [15, 1.15, 17],
  [15, 0.9, 14],
  [0.5, 0.9, 0.45],
  [99.5, 1, 99.5],
])("%d at %d is %d, as the price matrix shows it", async (price, multiplier, result) => {
  const [row] = await back.sql("select tier_price($1, $2)::float8 as price", [price, multiplier]);
  expect(row).toEqual({ price: result });
});

test("a push brings dishes with their tier's prices, and leaves what is the outlet's own", async () => {
  const dal = await chain.hq.dish("Dal", 250, { allergens: "{nuts}" });
  const spice = await chain.hq.insert("modifier_groups", { name: "Spice" });
  await back.sql(
    "insert into modifiers (restaurant_id, group_id, name, price_delta) values ($1, $2, 'Hot', 10)",
    [chain.hq.id, spice],
  );
  await chain.hq.offerExtras(dal, spice);
  // North sold a Dal of its own before, and a special that the chain doesn't know.
  const known = await north().dish("dal", 199, { available: false, stock_qty: 3 });
  await north().dish("Fish of the day", 480);
  const push = async (more = {}) => {
    const args = { p_franchisor_id: chain.hq.id, ...more };
    return (await (await hq()).rpc("sync_master_menu_to_franchisees", args).throwOnError()).data;
  };
  // Two items are one dish counted at each of two outlets. That holds only while Dal is the head
  // office's sole dish.
  expect(await push()).toEqual({ items_synced: 2, outlets_synced: 2 });
  const dishesAt = async (id: string) =>
    back.sql(
      `select name, price::float8, available, stock_qty::int, allergens,
        (select count(*)::int from item_modifier_groups g where g.item_id = m.id) as extras
      from menu_items m where restaurant_id = $1 order by name`,
      [id],
    );
  const pushed = { name: "Dal", allergens: ["nuts"], extras: 1 };
  // North's dish takes the chain's name, allergens, extras and price, 250 at 1.15 = 288 for its
  // tier. That it is sold out and its stock of 3 stay the outlet's, and its own special is left
  // alone.
  expect(await dishesAt(north().id)).toEqual([
    { ...pushed, price: 288, available: false, stock_qty: 3 },
    expect.objectContaining({ name: "Fish of the day", price: 480 }),
  ]);
  expect(await dishesAt(south().id)).toEqual([
    { ...pushed, price: 250, available: true, stock_qty: null },
  ]);
  // The old id still exists under the chain's spelling, so the row was updated in place, and
  // whatever refers to it stays valid.
  expect(
    (await back.sql("select id from menu_items where name = 'Dal'")).map((d) => d.id),
  ).toContain(known);
  await back.sql("update menu_items set price = 300 where id = $1", [dal]);
  // A push that names one outlet reaches only that one: south moves to 300, while north keeps 288
  // until its next push.
  await push({ p_franchisee_id: south().id });
  expect(await dishesAt(south().id)).toMatchObject([{ price: 300 }]);
  expect(await dishesAt(north().id)).toMatchObject([{ price: 288 }, {}]);
  const owner = await north().as("franchisee_owner");
  const stolen = { p_franchisor_id: chain.hq.id };
  expect((await owner.rpc("sync_master_menu_to_franchisees", stolen)).error).not.toBeNull();
});

test("a launched outlet sells in its own name, with the chain's campaigns for its kind", async () => {
  const leader = await hq();
  await back.sql(
    `update restaurants set legal_name = 'Chain Foods Ltd', settings = settings || '{"receipt": {"tax_id": "27HQ", "header": "Namaste"},
      "receipt_template": {"elements": [{"content": "Chain Foods Ltd, GST 27HQ"}]}}' where id = $1`,
    [chain.hq.id],
  );
  // The codes are the first three letters of the scope, which gives ALL, COC and FOF. The coupon
  // lists below are made of these.
  const campaigns = ["all_outlets", "coco_only", "fofo_only"].map((target_scope) => ({
    franchisor_id: chain.hq.id,
    code: target_scope.slice(0, 3).toUpperCase(),
    title: target_scope,
    discount_value: 10,
    target_scope,
  }));
  await leader.from("franchise_campaigns").insert(campaigns).throwOnError();
  // The ownership model also serves as name and store code, so the two launches don't clash over a
  // code.
  const launch = async (ownership_model: string) => {
    const outlet = { franchise_code: `own-${ownership_model}`, outlet_name: ownership_model };
    const p_payload = { franchisor_id: chain.hq.id, ownership_model, ...outlet };
    const { data } = await leader.rpc("provision_franchise_outlet", { p_payload }).throwOnError();
    const [row] = await back.sql(
      `select legal_name, settings #>> '{receipt,tax_id}' as tax_id, settings #>> '{receipt,header}' as header,
        settings #>> '{receipt_template,elements,0,content}' as layout,
        (select string_agg(code, ' ' order by code) from coupons where restaurant_id = r.id) as coupons
      from restaurants r where id = $1`,
      [data.restaurant_id],
    );
    return row;
  };
  // An outlet in other hands must not print the head office's legal name or tax number. Both start
  // empty, and where the receipt layout had them as plain text there are now placeholders. The
  // greeting in the header is taken over, as it identifies nobody.
  expect(await launch("FOFO")).toEqual({
    legal_name: null,
    tax_id: null,
    header: "Namaste",
    layout: "{{legal_name}}, GST {{tax_id}}",
    coupons: "ALL FOF",
  });
  // The chain owns this outlet itself, so it trades under the same legal name and tax number.
  expect(await launch("COCO")).toMatchObject({
    legal_name: "Chain Foods Ltd",
    tax_id: "27HQ",
    coupons: "ALL COC",
  });
});

test("a launched outlet can trade at once, and nobody's account is taken over", async () => {
  // Fields in "more" replace the defaults, so each call states only what differs from the first
  // launch. Without a second argument the head office does the launching.
  const launch = async (more: Record<string, unknown>, who?: Awaited<ReturnType<typeof hq>>) =>
    (who ?? (await hq())).rpc("provision_franchise_outlet", {
      p_payload: {
        franchisor_id: chain.hq.id,
        outlet_name: "Chain West",
        franchise_code: "ch-west",
        ownership_model: "FOFO",
        price_tier: "tier2_value",
        credit_limit: 90000,
        owner_name: "Wanda",
        owner_email: "Wanda@west.test",
        owner_password: "first-password",
        ...more,
      },
    });
  const { data } = await launch({}).then((answer) => answer);
  expect(data).toMatchObject({ owner_login_email: "wanda@west.test" });
  // "opens" hashes the password again with the stored hash as salt and compares the two, which
  // shows that the owner can sign in with it. The subquery may return only one row, so the outlet
  // must have a single member.
  const [outlet] = await back.sql(
    `select account_type, franchise_policies -> 'credit_limit' as credit, hq_policy is not null as bound,
      (select count(*)::int from dining_tables where restaurant_id = r.id and qr_token is not null) as tables,
      (select count(*)::int from menu_items where restaurant_id = r.id) as dishes,
      (select count(*)::int from kitchen_stations where restaurant_id = r.id and is_active) > 0 as cooks,
      (select extensions.crypt('first-password', u.encrypted_password) = u.encrypted_password
        from memberships m join auth.users u on u.id = m.user_id where m.restaurant_id = r.id) as opens
    from restaurants r where id = $1`,
    [data.restaurant_id],
  );
  // The one dish is Dal, left at the head office by the push test. A dish added to the chain's
  // menu before this test changes that count.
  expect(outlet).toEqual({
    account_type: "franchisee",
    credit: 90000,
    bound: true,
    tables: 8,
    dishes: 1,
    cooks: true,
    opens: true,
  });
  // The code was sent as "ch-west" and is stored in capitals, so a different spelling doesn't get
  // round the check.
  expect((await launch({})).error?.message).toBe(
    "The store code CH-WEST belongs to another outlet",
  );

  // Somebody who works elsewhere already.
  const stranger = await back.userId("manager-café-école");
  const passwords = "select encrypted_password from auth.users where id = $1";
  // The hash is kept from before the launch, because the account must come out of it unchanged.
  const before = await back.sql(passwords, [stranger]);
  const again = await launch({
    franchise_code: "ch-east",
    owner_email: "manager-café-école@test.local",
    owner_password: "stolen-password",
  });
  // No login is handed out for an account that existed already. Its holder only gets an inactive
  // membership marked as invited, and the password sent along is ignored.
  expect(again.data.owner_login_email).toBeNull();
  expect(await back.sql(passwords, [stranger])).toEqual(before);
  const [invited] = await back.sql(
    "select active, invited_at is not null as asked from memberships where restaurant_id = $1",
    [again.data.restaurant_id],
  );
  expect(invited).toEqual({ active: false, asked: true });
  expect((await launch({}, await north().as("franchisee_owner"))).error).not.toBeNull();
});

test("extras cost at every outlet what they cost at the head office, also when two groups bear one name", async () => {
  // Both dishes get a group called "Size" with the same choices but other prices. Matching groups
  // by name alone would mix them up, and a large coffee could cost what a large pizza does.
  const menu: Record<string, Record<string, number>> = {
    Pizza: { Small: 0, Large: 100 },
    Coffee: { Small: 0, Large: 30 },
  };
  const sizes: Record<string, string> = {};
  for (const [dish, prices] of Object.entries(menu)) {
    sizes[dish] = await chain.hq.insert("modifier_groups", { name: "Size", min_select: 1 });
    for (const [name, price] of Object.entries(prices)) {
      await back.sql(
        "insert into modifiers (restaurant_id, group_id, name, price_delta) values ($1, $2, $3, $4)",
        [chain.hq.id, sizes[dish], name, price],
      );
    }
    await chain.hq.offerExtras(await chain.hq.dish(dish, 200), sizes[dish] as string);
  }
  const push = async () => {
    const args = { p_franchisor_id: chain.hq.id };
    await (await hq()).rpc("sync_master_menu_to_franchisees", args).throwOnError();
    // Each line is one dish with one of its groups, its extras sorted by price. If a push left a
    // dish linked to two groups, a further line would appear and the comparison would fail.
    const rows = await back.sql(
      `select m.name || ': ' || string_agg(x.name || ' ' || x.price_delta::int, ', ' order by x.price_delta) as offer
      from menu_items m join item_modifier_groups l on l.item_id = m.id join modifiers x on x.group_id = l.group_id
      where m.restaurant_id = $1 and m.name in ('Pizza', 'Coffee') group by m.name, l.group_id order by 1`,
      [south().id],
    );
    return rows.map(({ offer }) => offer);
  };
  expect(await push()).toEqual(["Coffee: Small 0, Large 30", "Pizza: Small 0, Large 100"]);
  await back.sql("update modifiers set price_delta = 120 where group_id = $1 and name = 'Large'", [
    sizes.Pizza,
  ]);
  // One price raised and one extra deleted: the next push has to carry over removals as well as
  // changes.
  await back.sql("delete from modifiers where group_id = $1 and name = 'Small'", [sizes.Coffee]);
  // Extras are an outlet's own, unless its head office says otherwise.
  const lock = async (actions: object) => {
    const policy = { p_hq_id: chain.hq.id, p_policy: { actions } };
    await (await hq()).rpc("set_hq_policy", policy).throwOnError();
  };
  await lock({});
  const owner = await south().as("franchisee_owner");
  await owner.from("modifiers").update({ price_delta: 35 }).eq("price_delta", 30).throwOnError();
  // The outlet's own 35 survives, while the large pizza, whose price south never touched, follows
  // the head office to 120. The small coffee is gone.
  expect(await push()).toEqual(["Coffee: Large 35", "Pizza: Small 0, Large 120"]);
  await lock({ "menu.edit_prices": "readonly" });
  // Once the chain closes prices, the push puts the head office's 30 back in place of 35. This
  // rule stays in force after the test.
  expect(await push()).toEqual(["Coffee: Large 30", "Pizza: Small 0, Large 120"]);
});

test("a push takes along what a later version adds to the menu's tables", async () => {
  const tables = ["menu_items", "modifier_groups", "modifiers", "menu_categories", "tax_rates"];
  // Stamps the head office's rows alone, so a value found at an outlet can only have come with a
  // push.
  const write = (origin: string) =>
    back.database.exec(
      tables
        .map(
          (one) => `update ${one} set origin = '${origin}' where restaurant_id = '${chain.hq.id}'`,
        )
        .join(";"),
    );
  // The column is added while the test runs, so a push that copied a fixed list of columns would
  // leave it empty at the outlet.
  await back.database.exec(
    tables.map((one) => `alter table ${one} add column if not exists origin text`).join(";"),
  );
  const category_id = await chain.hq.insert("menu_categories", { name: "Curries" });
  const tax_rate_id = await chain.hq.insert("tax_rates", { name: "Reduced", rate: 3 });
  const dish = await chain.hq.dish("Vindaloo", 300, { category_id, tax_rate_id });
  const heat = await chain.hq.insert("modifier_groups", { name: "Heat" });
  await chain.hq.insert("modifiers", { name: "Very hot", group_id: heat });
  await chain.hq.offerExtras(dish, heat);

  // Stamping comes before the push and after the dish with its extras, category and tax was made,
  // so all five rows carry the mark when they are copied.
  const originsAfter = async (origin: string) => {
    await write(origin);
    const args = { p_franchisor_id: chain.hq.id, p_franchisee_id: south().id };
    await (await hq()).rpc("sync_master_menu_to_franchisees", args).throwOnError();
    // Every join is an inner one: if a push failed to bring the category, the tax or the extras,
    // no row would come back at all.
    const [row] = await back.sql(
      `select m.origin as dish, g.origin as extras, x.origin as extra, c.origin as category, t.origin as tax
      from menu_items m join item_modifier_groups l on l.item_id = m.id join modifier_groups g on g.id = l.group_id
      join modifiers x on x.group_id = g.id join menu_categories c on c.id = m.category_id join tax_rates t on t.id = m.tax_rate_id
      where m.restaurant_id = $1 and m.name = 'Vindaloo'`,
      [south().id],
    );
    return row;
  };
  const goa = { dish: "Goa", extras: "Goa", extra: "Goa", category: "Goa", tax: "Goa" };
  expect(await originsAfter("Goa")).toEqual(goa);
  // Categories and taxes are an outlet's own once it has them.
  const delhi = { ...goa, dish: "Delhi", extras: "Delhi", extra: "Delhi" };
  // The second push refreshes the dish and its extras, but the category and the tax that south
  // already holds keep "Goa".
  expect(await originsAfter("Delhi")).toEqual(delhi);
});

test("a push leaves a price that the outlet may set, whichever rule allows it", async () => {
  // Clears the rule on prices that the extras test left behind, which would otherwise have a say
  // in the results here.
  const noRules = { p_hq_id: chain.hq.id, p_policy: {} };
  await (await hq()).rpc("set_hq_policy", noRules).throwOnError();
  const dish = await chain.hq.dish("Kheer", 100);
  const push = async () => {
    const args = { p_franchisor_id: chain.hq.id };
    await (await hq()).rpc("sync_master_menu_to_franchisees", args).throwOnError();
    // Finds the outlet's copy by its link to the head office's dish, not by its name.
    const [own] = await back.sql(
      "select price::int from menu_items where restaurant_id = $1 and hq_item_id = $2",
      [south().id, dish],
    );
    return own?.price;
  };
  // Sets the exception for this one outlet; null takes it away again.
  const rule = async (p_state: string | null) => {
    const exception = { p_outlet_id: south().id, p_policy_key: "menu.edit_prices", p_state };
    await (await hq()).rpc("set_outlet_policy_override", exception).throwOnError();
  };
  // Merges two keys into the outlet's terms and leaves the others, such as its exceptions, in
  // place. The menu flag is true in both cases, so only the one for prices varies.
  const flag = (can_modify_prices: boolean) =>
    back.sql("update restaurants set franchise_policies = franchise_policies || $2 where id = $1", [
      south().id,
      JSON.stringify({ can_modify_menu: true, can_modify_prices }),
    ]);
  const owner = await south().as("franchisee_owner");
  // Asks the changed ids back, because an update that matches no row the person may write can pass
  // without an error.
  const sell = (price: number) =>
    owner.from("menu_items").update({ price }).eq("hq_item_id", dish).select("id").throwOnError();

  // Flag and rule contradict each other here, and the rule wins: the outlet may set 130, and the
  // push leaves it.
  await flag(false);
  await rule("editable");
  expect(await push()).toBe(100);
  expect((await sell(130)).data).toHaveLength(1);
  expect(await push()).toBe(130);
  // The reverse case: the flag would allow a price of its own, but the rule forbids it, so the
  // push brings back 100.
  await flag(true);
  await rule("readonly");
  expect(await push()).toBe(100);
  // Without a rule the flag decides, as it always has.
  await rule(null);
  await sell(140);
  expect(await push()).toBe(140);
  // With neither rule nor flag allowing it, the 140 is replaced by the head office's 100.
  await flag(false);
  expect(await push()).toBe(100);
});
