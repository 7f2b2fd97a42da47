/*
 * Takes the grocery marketplace from a seller's application to the payout of his money, with the
 * refusals, repeats and late payments in between. apply and setStatus make a shop, seller adds a
 * product to it, cart and order turn lines into a checkout, and decide records whether the money
 * for an order was found. Calls act as a named person, so what somebody may see or change is
 * tested along the way. The backend is shared and its rows outlast a test, so totals over whole
 * tables depend on what the tests before have left.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
/**
 * The delivery fee is part of nearly every sum further down: 15000 is the 150 rupees added to a
 * seller's order.
 */
const shop = { business_name: "Green Acre", delivery_fee_cents: 15000 };

beforeAll(async () => {
  back = await openTestBackend();
  const admin = await back.userId("admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
});
afterAll(() => back.close());

/**
 * Inserts as the person himself. `more` is spread last and can replace even user_id, which one
 * test uses to apply in another's name. The result is returned with its error and not thrown, so a
 * caller that ignores it goes on after a refusal.
 */
async function apply(person: string, more: Record<string, unknown> = {}) {
  const client = await back.as(person);
  const row = { ...shop, user_id: await back.userId(person), ...more };
  return client.from("grocery_sellers").insert(row);
}

/**
 * The select after the update returns the rows that were changed. An update that reaches no row
 * therefore gives an empty list and no error, and callers have to look at both.
 */
async function setStatus(person: string, status: string, by = "admin") {
  const client = await back.as(by);
  const owner = await back.userId(person);
  return client.from("grocery_sellers").update({ status }).eq("user_id", owner).select("id");
}

test("an applicant says nothing about his own standing, and applies once", async () => {
  const flattery = { status: "approved", monthly_fee_cents: 0, rating: 5, review_count: 900 };
  expect((await apply("asha", flattery)).error).toBeNull();
  // Read without a condition, so this relies on asha's application being the first row in the
  // table.
  const [row] = await back.sql("select status, monthly_fee_cents, rating from grocery_sellers");
  expect(row).toEqual({ status: "pending_approval", monthly_fee_cents: null, rating: null });
  expect((await apply("asha")).error?.message).toBe("You have applied already");
  expect((await apply("ravi", { user_id: await back.userId("nobody") })).error).not.toBeNull();

  expect((await setStatus("asha", "approved", "asha")).error?.code).toBe("42501");
  // Ravi may get an error or simply reach no row. `?? []` accepts both, since either way nothing
  // was changed.
  expect((await setStatus("asha", "approved", "ravi")).data ?? []).toEqual([]);
  expect((await setStatus("asha", "approved")).data).toHaveLength(1);
  // Another operator still sees the application as it was.
  expect((await setStatus("asha", "rejected")).error?.message).toBe(
    "Green Acre was decided about meanwhile",
  );
});

test("bank data are for the seller and the operators", async () => {
  const bank = { payout_upi_id: " farm@bank ", payout_bank_name: "", payout_account_no: null };
  await apply("bina", { business_name: "Bina's Dairy", ...bank });
  await setStatus("bina", "approved");
  const accountsFor = async (person: string) => {
    const client = await back.as(person);
    const sellers = client.from("grocery_sellers").select("*, seller_payout_accounts(*)");
    const { data } = await sellers.eq("business_name", "Bina's Dairy").single();
    // This also fails when no row is read, because undefined is not null. The undefined that asha
    // gets below therefore means that she sees the shop but not its account. The field is null for
    // the seller too: what is written to it is kept in seller_payout_accounts.
    expect(data?.payout_upi_id).toBeNull();
    return data?.seller_payout_accounts?.payout_upi_id;
  };
  expect(await accountsFor("bina")).toBe("farm@bank");
  expect(await accountsFor("admin")).toBe("farm@bank");
  expect(await accountsFor("asha")).toBeUndefined();
  const { data } = await back.anon.from("grocery_sellers").select("*, seller_payout_accounts(*)");
  expect(JSON.stringify(data ?? [])).not.toContain("farm@bank");

  const bina = await back.as("bina");
  const mine = bina.from("grocery_sellers");
  const owner = await back.userId("bina");
  // Only the account number is sent. The UPI id from the application must survive, so the update
  // may not replace the whole account.
  await mine.update({ payout_account_no: "123 / ABCD0001", phone: "98" }).eq("user_id", owner);
  const [kept] = await back.sql(
    "select payout_upi_id, payout_account_no from seller_payout_accounts",
  );
  expect(kept).toEqual({ payout_upi_id: "farm@bank", payout_account_no: "123 / ABCD0001" });
});

test("visitors read page by page what approved sellers offer, and how much there is of it", async () => {
  const seller = (name: string, status: string) =>
    back
      .userId(name)
      .then((user) =>
        back.sql<{ id: string }>(
          "insert into grocery_sellers (user_id, business_name, status) values ($1, $2, $3) returning id",
          [user, name, status],
        ),
      );
  const [open] = await seller("Hill Farm", "approved");
  const [shut] = await seller("Dark Farm", "suspended");
  // The rows are chosen for their edges. Number 7 alone has a description, 26 to 30 have an empty
  // category, and 30 is inactive, which leaves 29 on sale. The suspended farm's "Hill 0" is active
  // and would match the search for "hILL" below, so it would show up if the seller's status were
  // overlooked.
  await back.sql(
    `insert into grocery_products (seller_id, name, description, category, price_cents, active)
    select $1::uuid, 'Hill ' || lpad(n::text, 2, '0'), case n when 7 then 'A SWEET one' end,
      case when n > 25 then '' else 'fruits' end, 100, n < 30 from generate_series(1, 30) n
    union all select $2::uuid, 'Hill 0', null, 'fruits', 100, true`,
    [open?.id, shut?.id],
  );
  const read = async (args: object) => {
    const { data } = await back.anon.rpc("products_on_sale", args).throwOnError();
    return data as { id: string; name: string; seller: { business_name: string } }[];
  };
  const mine = { p_seller: open?.id };
  // A page holds 24 products: the second call skips 24 and brings the last 5. A longer first page
  // would repeat names in the joined list, and a shorter one would leave a gap.
  const pages = [await read(mine), await read({ ...mine, p_skip: 24 })];
  expect(pages.flat().map(({ name }) => name)).toEqual(
    Array.from({ length: 29 }, (_, n) => `Hill ${String(n + 1).padStart(2, "0")}`),
  );
  // An empty category is listed as "other". It holds 26 to 29, so skipping 3 leaves the last.
  const [last] = await read({ ...mine, p_category: "other", p_skip: 3 });
  expect(last).toMatchObject({ name: "Hill 29", seller: { business_name: "Hill Farm" } });
  expect(await read({ p_search: " sweet " })).toMatchObject([{ name: "Hill 07" }]);
  // Given ids win over the search, for "x" does not occur in this product.
  expect(await read({ p_ids: [last?.id], p_search: "x" })).toMatchObject([{ name: "Hill 29" }]);

  const figures = await back.anon.rpc("products_on_sale_figures", { p_search: "hILL" });
  expect(figures.data).toEqual({
    categories: [
      { id: "fruits", count: 25 },
      { id: "other", count: 4 },
    ],
    sellers: [{ id: open?.id, business_name: "Hill Farm" }],
  });
  // The farm has 30 products, so 4971 more make 5001, one too many. The inactive one counts as
  // well: without it the sum would be exactly 5000.
  const crowd = `insert into grocery_products (seller_id, name, price_cents) select $1, 'x', 1 from generate_series(1, 4971)`;
  await expect(back.sql(crowd, [open?.id])).rejects.toThrow("A seller has room for 5000 products");
  await back.sql("delete from grocery_sellers where id = any ($1)", [[open?.id, shut?.id]]);
});

type Line = [product: string, qty: unknown];
/**
 * A group gets only its items here; a test that needs a seller_id or a delivery mode adds it
 * afterwards. `more` comes last and can replace the payment method.
 */
const cart = (groups: Line[][], more: Record<string, unknown> = {}) => ({
  delivery_address: "12 Mill Lane",
  payment_method: "upi",
  groups: groups.map((lines) => ({
    items: lines.map(([product_id, qty]) => ({ product_id, qty })),
  })),
  ...more,
});
async function order(person: string, checkout: object) {
  const client = await back.as(person);
  return client.rpc("place_grocery_cart", { p_checkout: checkout });
}

/** An approved seller with one product, of which there are ten unless `more` says otherwise. */
async function seller(name: string, more: Record<string, unknown> = {}) {
  // The limit for free delivery lies far above the carts below, so they pay for delivery. Neither
  // this result nor the next is checked: for a name that has applied before, the function goes on
  // with the existing shop and adds another product.
  await apply(name, { business_name: name, free_delivery_above_cents: 500_000 });
  await setStatus(name, "approved");
  const client = await back.as(name);
  const mine = await client.from("grocery_sellers").select("id").eq("business_name", name).single();
  const product = { seller_id: mine.data?.id, name: `${name}'s rice`, price_cents: 2000 };
  const added = client.from("grocery_products").insert({ ...product, stock_qty: 10, ...more });
  const { data, error } = await added.select("id").single();
  expect(error).toBeNull();
  return { id: mine.data?.id as string, product: data?.id as string, client };
}
/**
 * The cast makes the quantity a plain number that can be compared with toBe.
 */
const stockOf = async (product: string) =>
  (await back.sql("select stock_qty::float as n from grocery_products where id = $1", [product]))[0]
    ?.n;

test("one checkout makes an order for each seller, all at the server's prices", async () => {
  const cara = await seller("cara");
  const dina = await seller("dina", { price_cents: 333 });
  const groups = [[[cara.product, 2]], [[dina.product, 3]]] as Line[][];
  const checkout = cart(groups, { payment_method: "card" });
  Object.assign(checkout.groups[1] as object, { seller_id: dina.id, delivery_mode: "express" });
  // The card's fee is rounded for each order. 4000 and 15000 give 19000 and a fee of 380; 999,
  // 15000 and 20000 give 35999 and a fee of 719.98, which becomes 720.
  const { data, error } = await order("buyer", checkout);
  expect(error).toBeNull();
  // 4000 and 999 of goods, 15000 of delivery each, 20000 for express, and the card's 2 %.
  expect(data).toMatchObject({ order_count: 2, grand_total_cents: 19_380 + 36_719 });
  expect(data.orders[0]).toMatchObject({ seller_name: "cara", delivery_fee_cents: 15_000 });
  expect(data.orders[0].transaction_no).toMatch(/^TXN-/);

  // The sums have no condition, so these must be the first orders in the table. The platform's cut
  // is 5 % of the goods without delivery: 200 and, from 49.95, 50. The net is 56099 less 250 and
  // less the fees of 1100.
  const [sums] = await back.sql(
    `select sum(total_cents)::int as paid, sum(platform_fee_cents)::int as cut, sum(payment_fee_cents)::int as fees,
       sum(seller_net_cents)::int as net from grocery_orders`,
  );
  expect(sums).toEqual({ paid: 56_099, cut: 250, fees: 1100, net: 54_749 });
  // The ledger puts the cut and the card's fees together: 250 and 1100 are the 1350 kept.
  const [ledger] = await back.sql(
    `select sum(gross_amount_cents)::int as paid, sum(platform_fee_cents)::int as kept,
       sum(seller_net_cents)::int as net from marketplace_transactions`,
  );
  expect(ledger).toEqual({ paid: 56_099, kept: 1350, net: 54_749 });
  expect([await stockOf(cara.product), await stockOf(dina.product)]).toEqual([8, 7]);

  // The query names no seller, so it is the database that limits cara to her own order.
  const { data: seen } = await cara.client.from("grocery_orders").select("seller_id");
  expect(seen).toEqual([{ seller_id: cara.id }]);
  const stranger = await back.as("nobody");
  expect((await stranger.from("grocery_orders").select("id")).data).toEqual([]);
});

test("the same checkout, sent again, is the same order", async () => {
  const eva = await seller("eva");
  const checkout = cart([[[eva.product, 1]]], { checkout_id: crypto.randomUUID() });
  const first = await order("buyer", checkout);
  expect((await order("buyer", checkout)).data).toEqual(first.data);
  expect(await stockOf(eva.product)).toBe(9);
  // Whoever learns of the number learns nothing of the order.
  expect((await order("nobody", checkout)).error?.message).toBe("This cart was ordered already");
});

test("a cart that can't be delivered is refused as a whole, in words", async () => {
  const finn = await seller("finn", { min_order_qty: 2 });
  const gita = await seller("gita");
  const late = await seller("late");
  await setStatus("late", "suspended");
  const good: Line = [gita.product, 1];
  // The good line stands first wherever there is one, so a cart handled line by line would have
  // taken gita's stock before it failed. The check for 10 further down shows that it did not. A
  // quantity sent as text is refused even if it reads as a number.
  const refusals: [Line[], string][] = [
    [[good, [finn.product, 11]], "Only 10 kg of finn's rice are left"],
    [[good, [finn.product, 1]], "finn's rice: the smallest order is 2 kg"],
    [[good, [late.product, 1]], "late's rice is no longer on sale"],
    [[good, [crypto.randomUUID(), 1]], "One of these products is no longer on sale"],
    [[good, [finn.product, -3]], "Check the quantity of finn's rice"],
    [[good, [finn.product, "3"]], "Check the quantity of finn's rice"],
    [[good, [finn.product, 1e30]], "Check the quantity of finn's rice"],
    [[], "Your cart is empty"],
  ];
  for (const [lines, message] of refusals) {
    expect((await order("buyer", cart([lines]))).error?.message).toBe(message);
  }
  expect((await order("gita", cart([[good]]))).error?.message).toBe(
    "You can't buy from your own shop",
  );
  // The goods alone cost 2000, so the buyer's page cannot have shown this total. The check keeps
  // him from paying a sum that he hasn't seen.
  const dear = cart([[good]], { expected_total_cents: 1999 });
  expect((await order("buyer", dear)).error?.message).toMatch(/^Prices have changed/);
  expect(await stockOf(gita.product)).toBe(10);
  expect((await back.anon.rpc("place_grocery_cart", { p_checkout: {} })).error).not.toBeNull();
});

test("a seller delivers as far as he said, and no farther", async () => {
  const mumbai = { latitude: 19.076, longitude: 72.8777, service_radius_km: 25 };
  const lena = await seller("lena");
  const place = await sampleRestaurant(back, "Corner");
  const buyer = await place.as("manager");
  // Success comes back as undefined, so the comparisons below read undefined as "bought".
  const buy = async () => {
    const p_checkout = cart([[[lena.product, 1]]]);
    return (await buyer.rpc("place_grocery_cart", { p_checkout })).error?.message;
  };
  const moveTo = (lat: number, lng: number) =>
    back.sql("update restaurants set lat = $2, lng = $3 where id = $1", [place.id, lat, lng]);
  const far = async () => (await buyer.rpc("sellers_out_of_reach")).data;

  // Pune is 120 km away.
  await moveTo(18.5204, 73.8567);
  // The shop has no position yet, so distance is no obstacle. The same trip is refused as soon as
  // the seller sets his position and radius.
  expect([await buy(), await far()]).toEqual([undefined, []]);
  await lena.client.from("grocery_sellers").update(mumbai).eq("id", lena.id).throwOnError();
  expect(await buy()).toBe("lena delivers up to 25 km away, and Corner is farther");
  expect(await far()).toEqual([lena.id]);
  // This is roughly 14 km from the shop and so within its 25.
  await moveTo(19.2, 72.9);
  expect([await buy(), await far()]).toEqual([undefined, []]);
});

test("goods that run out before a payment is confirmed are ordered and reported", async () => {
  const hari = await seller("hari");
  const buyer = await back.userId("buyer");
  // Pricing and completing are separate steps, as when a payment lies between them. The payload
  // from the first is handed unchanged to the second, which is why later changes to the product
  // don't reach it.
  const price = "select price_market_purchase_grocery_cart($1, $2) -> 'payload' as payload";
  const [priced] = await back.sql<{ payload: object }>(price, [
    JSON.stringify(cart([[[hari.product, 8]]])),
    buyer,
  ]);
  await order("rival", cart([[[hari.product, 7]]]));
  // Neither a new price nor a suspension touches what is paid.
  await hari.client.from("grocery_products").update({ price_cents: 9999 }).eq("id", hari.product);
  await setStatus("hari", "suspended");

  const complete = "select complete_market_purchase_grocery_cart($1, $2, $3) as result";
  const payment = { provider: "upi", request_id: crypto.randomUUID(), is_checked: false };
  const values = [JSON.stringify(priced?.payload), buyer, JSON.stringify(payment)];
  const [done] = await back.sql<{ result: { grand_total_cents: number } }>(complete, values);
  // 8 times the old price of 2000 and 15000 for delivery. With the new price of 9999 it would be
  // far more.
  expect(done?.result.grand_total_cents).toBe(31_000);
  // Who has paid still finds his seller.
  const mine = (await back.as("buyer")).from("grocery_orders").select("*, grocery_sellers(phone)");
  expect((await mine.eq("seller_id", hari.id).single()).data?.grocery_sellers).toEqual({
    phone: null,
  });
  const [placed] = await back.sql(
    "select flags from grocery_orders where seller_id = $1 and flags <> '{}'",
    [hari.id],
  );
  // The rival took 7 of 10, so 3 were left for an order of 8 and 5 are missing. The stock stops at
  // 0 and does not go below it.
  expect(placed?.flags).toEqual({
    unchecked: true,
    missing: [{ name: "hari's rice", unit: "kg", quantity: 5 }],
  });
  expect(await stockOf(hari.product)).toBe(0);
  await expect(back.sql(complete, values)).rejects.toThrow("This cart was ordered already");

  // No money came: back on the shelf go the three that were there.
  const refuse = "update marketplace_transactions set rejected_at = now() where request_id = $1";
  // Marking the payment as rejected is the only step taken here; the database itself puts the
  // goods back.
  await back.sql(refuse, [payment.request_id]);
  expect(await stockOf(hari.product)).toBe(3);
});

test("a payment by QR that is found late pays for the order that its buyer placed meanwhile", async () => {
  await back.sql("insert into platform_manual_upi (enabled, vpa) values (true, 'platform@bank')");
  const jaya = await seller("jaya");
  const account = jaya.client.from("grocery_sellers").update({ payout_upi_id: "jaya@bank" });
  await account.eq("id", jaya.id).throwOnError();
  const checkout = cart([[[jaya.product, 1]]], { checkout_id: crypto.randomUUID() });
  const buyer = await back.as("buyer");
  const asked = { p_kind: "grocery_cart", p_payload: checkout };
  // Two requests are made for one checkout before it is ordered, so either payment could turn up
  // later. They share the checkout_id with the order placed below, and that must remain the only
  // one.
  const requests = [
    await buyer.rpc("create_manual_upi_payment_request", asked).throwOnError(),
    await buyer.rpc("create_manual_upi_payment_request", asked).throwOnError(),
  ];
  const placed = await order("buyer", checkout);

  const admin = await back.as("admin");
  // The run covers the whole marketplace, so the number of payouts is exact only while no seller
  // from an earlier test is due. A new test that leaves money due would upset the counts after it.
  const payOut = async () => (await admin.rpc("trigger_seller_payouts")).data;
  // So far there is only the buyer's word, and his seller knows it.
  expect(await payOut()).toMatchObject({ payouts_created: 0 });
  const flags = async () => (await jaya.client.from("grocery_orders").select("flags")).data;
  expect(await flags()).toEqual([{ flags: { unchecked: true } }]);
  const [found, second] = requests.map(({ data }) => ({
    p_source: "manual_request",
    p_id: data.request_id,
  }));
  await admin.rpc("platform_confirm_incoming_payment", found).throwOnError();
  // The list has one entry, so the found payment settled the existing order and did not create a
  // second.
  expect(await flags()).toEqual([{ flags: {} }]);
  const answer = await buyer.rpc("verify_manual_upi_payment_request", {
    p_request_id: found?.p_id,
  });
  expect(answer.data).toMatchObject({ status: "confirmed", result: placed.data });
  // What is wrong with one seller keeps no other from his money, and the operator hears of it.
  await back.sql(`create function break_payout() returns trigger language plpgsql as $$
    begin raise exception 'Broken'; end $$`);
  // The trigger fails for this seller alone. It must be dropped before the next run, which then
  // makes the payout that was still due.
  await back.sql(`create trigger break_payout before insert on seller_payouts
    for each row when (new.seller_id = '${jaya.id}') execute function break_payout()`);
  const [{ name } = { name: "" }] = await back.sql<{ name: string }>(
    "select business_name as name from grocery_sellers where id = $1",
    [jaya.id],
  );
  expect(await payOut()).toMatchObject({
    payouts_created: 0,
    failed: [{ seller: name, why: "Broken" }],
  });
  await back.sql("drop trigger break_payout on seller_payouts");
  expect(await payOut()).toMatchObject({ payouts_created: 1 });
  // The other request belongs to the same checkout, so confirming it would order the cart a second
  // time.
  expect((await admin.rpc("platform_confirm_incoming_payment", second)).error?.message).toBe(
    "This cart was ordered already",
  );
  await back.sql("delete from platform_manual_upi");
});

/** Somebody at the platform has found, or not found, the money of a noted payment. */
async function decide(orderNo: string, decision: "confirm" | "reject") {
  // The ledger knows an order by its number, which leads to the id that the platform's functions
  // take. Errors are thrown here, so the tests can call this without looking at a result.
  const [noted] = await back.sql<{ id: string }>(
    "select id from marketplace_transactions where reference_id = $1",
    [orderNo],
  );
  const payment = { p_source: "market_transaction", p_id: noted?.id };
  const admin = await back.as("admin");
  await admin.rpc(`platform_${decision}_incoming_payment`, payment).throwOnError();
}

test("a buyer's word doesn't pay his seller, and what isn't paid isn't sent", async () => {
  const mala = await seller("mala");
  const account = mala.client.from("grocery_sellers").update({ payout_upi_id: "mala@bank" });
  await account.eq("id", mala.id).throwOnError();
  const admin = await back.as("admin");
  const payOut = async () => (await admin.rpc("trigger_seller_payouts")).data.payouts_created;
  const placed = await order("buyer", cart([[[mala.product, 4]]]));
  const { order_id, order_no } = placed.data.orders[0];
  const state = async () => {
    const row = mala.client.from("grocery_orders").select("status, payment_status, flags");
    return { ...(await row.eq("id", order_id).single()).data, left: await stockOf(mala.product) };
  };
  expect(await payOut()).toBe(0);
  const unpaid = {
    status: "cancelled",
    payment_status: "unpaid",
    flags: { unpaid: true },
    left: 10,
  };
  // The second rejection must change nothing. If it returned the 4 again, the stock would be 14.
  for (const _ of [1, 2]) {
    await decide(order_no, "reject");
    expect(await state()).toEqual(unpaid);
  }
  // It comes late.
  await decide(order_no, "confirm");
  // The late money revives the order and takes its 4 from the shelf again.
  expect(await state()).toEqual({
    status: "confirmed",
    payment_status: "paid",
    flags: {},
    left: 6,
  });
  expect(await payOut()).toBe(1);
  // The newest entry is read, so nothing else may write to the log between the payout and this
  // line. The amount is 8000 and 15000 less 5 % of the goods, 400: 22600, or ₹226.00.
  const [trail] = await back.sql("select payload from audit_log order by id desc limit 1");
  // 80 rupees of goods and 150 of delivery, without the platform's part.
  expect(trail?.payload).toMatchObject({
    paid: [{ seller: "mala", amount: "₹226.00", account: "mala@bank" }],
  });

  // What had left before anybody looked is owed to nobody, once no money is found.
  const { data } = await order("buyer", cart([[[mala.product, 1]]]));
  const [gone] = data.orders;
  // Set by SQL and so without the seller's own steps, which leaves an order that is delivered
  // while its payment is still unchecked.
  await back.sql("update grocery_orders set status = 'delivered' where id = $1", [gone.order_id]);
  const pending = async () => (await admin.rpc("platform_get_analytics")).data.payouts_pending;
  const before = await pending();
  await decide(gone.order_no, "reject");
  expect(await pending()).toBeLessThan(before);
});

test("a buyer's word goes so far, and farther once money of his was found", async () => {
  const nira = await seller("nira", { stock_qty: 500 });
  const mart = await sampleRestaurant(back, "Mart");
  const [buyer, colleague] = ["waiter-mart", "cashier-mart"];
  const buy = async (person: string) => {
    const { data, error } = await order(person, cart([[[nira.product, 1]]]));
    return error?.message ?? (data.orders[0].order_no as string);
  };
  const isFull = /^The platform has yet to check your last payments/;
  const checkout = cart([[[nira.product, 1]]], { checkout_id: randomUUID() });
  const first = await order(buyer, checkout);
  // With the first order these are 20 unchecked purchases, the most that one account may have; the
  // next one is refused.
  for (let n = 0; n < 19; n++) expect(await buy(buyer)).toMatch(/^ORD/);
  expect(await buy(buyer)).toMatch(isFull);
  // A page that heard no answer.
  expect((await order(buyer, checkout)).data).toEqual(first.data);

  // The company's other accounts have no hundred purchases each.
  for (let n = 0; n < 4; n++) {
    // Four colleagues with 20 rows each make 80, and with the buyer's own 20 the company has 100.
    // The cashier has bought nothing and is refused all the same, so there is a limit for the
    // company beside the one for the account.
    await back.sql(
      `insert into marketplace_transactions (transaction_no, transaction_type, payer_name, payer_user_id, payer_client_id,
        is_checked, gross_amount_cents, seller_net_cents, created_at)
      select gen_random_uuid(), 'other', 'x', $1, client_id, false, 1, 1, now() - n * interval '1 minute'
      from restaurants, generate_series(1, 20) n where id = $2`,
      [await back.userId(`${["manager", "supervisor", "kitchen", "guest"][n]}-mart`), mart.id],
    );
  }
  expect(await buy(colleague)).toMatch(isFull);

  expect(await stockOf(nira.product)).toBe(480);
  const { order_no } = first.data.orders[0];
  // A rejected payment no longer counts, which frees exactly one place: one purchase passes and
  // the next is refused again.
  await decide(order_no, "reject");
  expect(await stockOf(nira.product)).toBe(481);
  expect(await buy(buyer)).toMatch(/^ORD/);
  expect(await buy(buyer)).toMatch(isFull);
  await decide(order_no, "confirm");
  // The buyer has 20 unchecked purchases, which stopped him a moment ago. One found payment raises
  // the limit for him, and for his colleague as well.
  for (let n = 0; n < 2; n++) expect(await buy(buyer)).toMatch(/^ORD/);
  expect(await buy(colleague)).toMatch(/^ORD/);
});

test("a closed shop, and one without the goods, is paid for what it has delivered, and not for the rest", async () => {
  const kiran = await seller("kiran");
  const account = kiran.client.from("grocery_sellers").update({ payout_upi_id: "kiran@bank" });
  await account.eq("id", kiran.id).throwOnError();
  const delivered = await order("buyer", cart([[[kiran.product, 1]]]));
  for (const p_status of ["out_for_delivery", "delivered"]) {
    const step = { p_order_id: delivered.data.orders[0].order_id, p_status };
    await kiran.client.rpc("seller_update_order_status", step).throwOnError();
  }
  const second = await order("buyer", cart([[[kiran.product, 2]]]));
  // Both payments are found, so what holds back the second order below is that the shop is closed
  // and the goods have not arrived.
  for (const { data } of [delivered, second]) await decide(data.orders[0].order_no, "confirm");
  await setStatus("kiran", "suspended");
  const admin = await back.as("admin");
  // 20 rupees and 150 for delivery, without five percent of the goods.
  expect((await admin.rpc("trigger_seller_payouts")).data.total_disbursed_cents).toBe(16_900);
  await setStatus("kiran", "approved");
  // 4000 and 15000 less 200. The order had only been held back and is paid once the shop is open
  // again.
  expect((await admin.rpc("trigger_seller_payouts")).data.total_disbursed_cents).toBe(18_800);

  const short = await order("buyer", cart([[[kiran.product, 3]]]));
  const { order_id: p_order_id, order_no } = short.data.orders[0];
  await decide(order_no, "confirm");
  // The list is empty, yet the key alone holds back the payout until the order is delivered.
  const missing = `update grocery_orders set flags = '{"missing": []}' where id = $1`;
  await back.sql(missing, [p_order_id]);
  expect((await admin.rpc("trigger_seller_payouts")).data.payouts_created).toBe(0);
  for (const p_status of ["out_for_delivery", "delivered"]) {
    await kiran.client.rpc("seller_update_order_status", { p_order_id, p_status }).throwOnError();
  }
  expect((await admin.rpc("trigger_seller_payouts")).data.payouts_created).toBe(1);
});

test("who pays for goods that somebody else has bought since reads what is missing, and his seller waits for his money", async () => {
  const omar = await seller("omar");
  const account = omar.client.from("grocery_sellers").update({ payout_upi_id: "omar@bank" });
  await account.eq("id", omar.id).throwOnError();
  // The rejection brings the 7 back and makes 10 again, and the rival takes 6. When the money is
  // found after all, 4 are left for an order of 7, so 3 are missing.
  const late = await order("buyer", cart([[[omar.product, 7]]]));
  const { order_no, order_id } = late.data.orders[0];
  await decide(order_no, "reject");
  const rival = await order("rival", cart([[[omar.product, 6]]]));
  await decide(order_no, "confirm");
  const mine = (await back.as("buyer")).from("grocery_orders").select("status, flags");
  expect((await mine.eq("id", order_id).single()).data).toEqual({
    status: "confirmed",
    flags: { missing: [{ name: "omar's rice", unit: "kg", quantity: 3 }] },
  });
  expect(await stockOf(omar.product)).toBe(0);
  const admin = await back.as("admin");
  const payOut = async () => (await admin.rpc("trigger_seller_payouts")).data.payouts_created;
  expect(await payOut()).toBe(0);

  // The other parcel is on its way when the shop is closed.
  const other = rival.data.orders[0];
  await decide(other.order_no, "confirm");
  const arrived = (who: typeof admin) =>
    who.rpc("platform_mark_order_delivered", { p_order_id: other.order_id });
  const leave = { p_order_id: other.order_id, p_status: "out_for_delivery" };
  await omar.client.rpc("seller_update_order_status", leave).throwOnError();
  expect((await arrived(admin)).error?.message).toBe("This order's seller looks after it himself");
  await setStatus("omar", "suspended");
  // The parcel is paid for and on its way, but a closed shop gets its money only after delivery.
  // Since its seller can't report that now, the platform does.
  expect(await payOut()).toBe(0);
  expect((await arrived(omar.client)).error?.code).toBe("42501");
  // Twice, as after a lost answer.
  for (const _ of [1, 2]) await arrived(admin).then(({ error }) => expect(error).toBeNull());
  expect(await payOut()).toBe(1);
});

test("what a closed shop never sent is paid back, its part of the cart alone", async () => {
  // A shop named lena exists from an earlier test. Her new application is refused without notice,
  // and seller adds a second product to the old shop.
  const [lena, mona] = [await seller("lena"), await seller("mona")];
  const { data } = await order("buyer", cart([[[lena.product, 2]], [[mona.product, 1]]]));
  const admin = await back.as("admin");
  const [sent, other] = data.orders;
  const callOff = (p_order_id: string, who = admin) =>
    who.rpc("platform_call_off_order", { p_order_id });
  expect((await callOff(sent.order_id)).error?.message).toMatch(/looks after it himself$/);
  await setStatus("lena", "suspended");
  expect((await callOff(sent.order_id)).error?.message).toMatch(/^Look for its payment first/);
  for (const { order_no } of data.orders) await decide(order_no, "confirm");
  expect((await callOff(sent.order_id, lena.client)).error?.code).toBe("42501");
  // Twice, as after a lost answer.
  for (const _ of [1, 2]) expect((await callOff(sent.order_id)).error).toBeNull();
  // The condition on owed_back_at stands in the join and not in the where clause, so an order
  // without a refund stays in the result with null. A second refund from the repeated call would
  // add a row. The amount has to equal the order's own total, not the cart's.
  expect(
    await back.sql(
      `select o.status, o.total_cents = r.amount_cents as is_owed from grocery_orders o
        left join manual_upi_payment_requests r on r.reference_id = o.order_no and r.owed_back_at is not null
      where o.id = any ($1) order by o.status`,
      [[sent.order_id, other.order_id]],
    ),
  ).toEqual([
    { status: "cancelled", is_owed: true },
    { status: "confirmed", is_owed: null },
  ]);
});

test("a seller who was paid and closed before he sent owes his payout, and the platform earns nothing by it", async () => {
  const nora = await seller("nora");
  const account = nora.client.from("grocery_sellers").update({ payout_upi_id: "nora@bank" });
  await account.eq("id", nora.id).throwOnError();
  const { data } = await order("buyer", cart([[[nora.product, 2]]]));
  const [bought] = data.orders;
  await decide(bought.order_no, "confirm");
  const admin = await back.as("admin");
  // This is the total of the run and equals nora's payout only while nobody else is due: 4000 and
  // 15000 less 200 are 18800.
  const paidOut = (await admin.rpc("trigger_seller_payouts")).data.total_disbursed_cents;
  await setStatus("nora", "suspended");
  const callOff = { p_order_id: bought.order_id };
  for (const _ of [1, 2]) await admin.rpc("platform_call_off_order", callOff).throwOnError();

  const due = { kind: "payout_return", order_no: bought.order_no, amount_cents: paidOut };
  const invoices = async () =>
    (await nora.client.rpc("get_my_invoices")).data.filter(({ kind }: { kind: string }) =>
      kind.startsWith("payout"),
    );
  // One entry after two calls: the repetition must not bill the payout twice.
  expect(await invoices()).toMatchObject([{ ...due, status: "issued" }]);
  const owedBack = async () =>
    (await admin.rpc("market_money_figures")).data.payouts.owed_back_cents;
  expect(await owedBack()).toBe(paidOut);
  const income = async () => (await admin.rpc("platform_get_analytics")).data.total_platform_income;
  const before = await income();
  const [{ id }] = await invoices();
  const paid = admin.from("platform_invoices").update({ status: "recorded_paid" });
  await paid.eq("id", id).throwOnError();
  // The returned payout clears the debt but is no income. That is why income is read before the
  // invoice is marked as paid.
  expect([await owedBack(), await income()]).toEqual([0, before]);
});

test("an order goes forward only, at its own seller's hand", async () => {
  const indu = await seller("indu");
  const { data } = await order("buyer", cart([[[indu.product, 1]]]));
  const id = data.orders[0].order_id;
  // Gives the message of a refusal, or undefined when the step was taken.
  const step = async (status: string, person = "indu", more = {}) =>
    (
      await (
        await back.as(person)
      ).rpc("seller_update_order_status", {
        p_order_id: id,
        p_status: status,
        ...more,
      })
    ).error?.message;
  // Even the buyer and the platform's admin are told that the order does not exist, and not that
  // they lack permission.
  for (const stranger of ["buyer", "asha", "admin"]) {
    expect(await step("delivered", stranger)).toBe("This order does not exist");
  }
  expect(await step("delivered")).toMatch(/^Order ORD-\d+ is confirmed now$/);
  expect(
    await step("out_for_delivery", "indu", { p_carrier: " Van ", p_tracking: "T1" }),
  ).toBeUndefined();
  expect(await step("packed")).toMatch(/is out for delivery now$/);
  expect(await step("delivered")).toBeUndefined();
  // Repeating the current status is accepted, so a seller who got no answer can send it again.
  expect(await step("delivered")).toBeUndefined();
  expect(await step("cancelled")).toMatch(/is delivered now$/);
  const [row] = await back.sql(
    "select carrier_name, tracking_no from grocery_orders where id = $1",
    [id],
  );
  // The carrier was trimmed, and the later steps, which name none, have not erased it.
  expect(row).toEqual({ carrier_name: "Van", tracking_no: "T1" });
});
