/*
 * Tests how the database reports money that came in: classify_payment_source names the way a
 * payment was made, and incoming_money returns totals together with a page of rows. The tests that
 * read sums make a restaurant each in the one backend they share, so their figures don't mix.
 * Plain SQL plants the rows whose times or bank messages must be chosen; the rest goes through the
 * calls of the till.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

/**
 * received_at and id of a page's last row are together the mark from which the next page goes on.
 * total_received includes the tip.
 */
type Row = { id: string; received_at: string; order_no: number | null; total_received: number };
type Answer = {
  totals: {
    found: number;
    waiting: number;
    received: Record<string, { sum: number; count: number }>;
  };
  rows: Row[];
};

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test.each([
  { from: ["upi", "cashfree_softpos"], category: "softpos", label: "Cashfree SoftPOS (NFC/QR)" },
  { from: ["card", null, "edc-1"], category: "softpos", label: "Counter EDC (Terminal)" },
  { from: ["upi", "PhonePe"], category: "upi", label: "UPI (PHONEPE)" },
  { from: ["upi", "Google Pay"], category: "upi", label: "Direct UPI QR (VPA)" },
  {
    from: ["card", null, null, "bank_webhook"],
    category: "card",
    label: "Card → Direct Bank Settlement",
  },
  {
    from: ["aggregator", null, "zomato-77"],
    category: "aggregator",
    label: "Zomato Prepaid Settlement",
  },
  { from: ["cash"], category: "cash", label: "POS Cash Counter" },
])("$from is $label", async ({ from, ...source }) => {
  // The SQL function takes four arguments by position, so a short list is filled up with nulls:
  // ["cash"] becomes cash, null, null, null.
  const args = [0, 1, 2, 3].map((place) => from[place] ?? null);
  const [found] = await back.sql("select * from classify_payment_source($1, $2, $3, $4)", args);
  expect(found).toMatchObject(source);
});

test("the sums of a year are exact, and its list has every payment once, page by page", async () => {
  const place = await sampleRestaurant(back, "Busy House");
  const till = await place.as("cashier");
  // visits is computed once, so an order and its payment share the id. SQL arrays count from 1, so
  // odd n give card and even n cash. The payments lie three hours apart and bring 100.01 + 0.10 =
  // 100.11 each.
  await back.sql(
    `with visits as (
      select gen_random_uuid() as id, n, now() - n * interval '3 hours' as paid_at from generate_series(1, 2500) n
    ), orders as (
      insert into orders (id, restaurant_id, channel) select id, $1, 'takeaway' from visits
    )
    insert into payments (order_id, restaurant_id, method, amount, tip, created_at)
    select id, $1, (array['cash', 'card'])[n % 2 + 1], 100.01, 0.10, paid_at from visits`,
    [place.id],
  );
  const read = async (args: object) => {
    const { data } = await till
      .rpc("incoming_money", { p_restaurant: place.id, ...args })
      .throwOnError();
    return data as Answer;
  };

  const { totals, rows } = await read({});
  expect(totals).toMatchObject({ found: 2500, waiting: 0 });
  const { card, other } = totals.received;
  expect((card?.count ?? 0) + (other?.count ?? 0)).toBe(2500);
  expect((card?.sum ?? 0) + (other?.sum ?? 0)).toBeCloseTo(2500 * 100.11, 2);
  expect(rows).toHaveLength(100);

  const seen = new Set<string>();
  let last: Row | undefined;
  // The first round sends no mark, since undefined fields drop out of the JSON. The 2500 rows come
  // as 900, 900 and 700, and the short page ends the loop; a total that filled its last page
  // exactly would cost one more, empty request.
  do {
    const page = await read({
      p_limit: 900,
      p_after_time: last?.received_at,
      p_after_id: last?.id,
    });
    for (const { id } of page.rows) seen.add(id);
    last = page.rows.length === 900 ? page.rows.at(-1) : undefined;
  } while (last);
  expect(seen.size).toBe(2500);

  // 7.01 days are 168.24 hours, which takes in payments 1 to 56; the 28 odd ones among them are
  // cards.
  const week = new Date(Date.now() - 7.01 * 86_400_000).toISOString();
  const cards = await read({ p_since: week, p_source: "card" });
  expect(cards.totals.received).toEqual({ card: { sum: 28 * 100.11, count: 28 } });

  // A stranger gets the answer for something that does not exist, while staff of the house without
  // the right get the code for insufficient privilege.
  const neighbour = await (await sampleRestaurant(back, "Next House")).as("manager");
  const args = { p_restaurant: place.id };
  expect((await neighbour.rpc("incoming_money", args)).error?.message).toMatch(/does not exist/);
  const kitchen = await place.as("kitchen");
  expect((await kitchen.rpc("incoming_money", args)).error?.code).toBe("42501");
});

test("money shows once, wherever it was recorded, and what is awaited stays in today's list", async () => {
  const place = await sampleRestaurant(back, "Quiet House", {
    payments: { upi: { vpa: "q@bank" } },
  });
  const till = await place.as("cashier");
  const soup = await place.dish("Soup", 100);
  const table = await place.table("T4");
  const { data: order } = await till
    .from("orders")
    .insert({ restaurant_id: place.id, table_id: table })
    .select()
    .single()
    .throwOnError();
  const line = { order_id: order.id, restaurant_id: place.id, menu_item_id: soup, qty: 1 };
  await till.from("order_items").insert(line).throwOnError();

  const collect = async (p_amount: number) => {
    const start = { p_order_id: order.id, p_amount, p_tip: 5 };
    return (await till.rpc("pos_initiate_upi_payment", start).throwOnError()).data.transaction_id;
  };
  const confirm = { p_transaction_id: await collect(40), p_utr_number: "412345678901" };
  await till.rpc("pos_confirm_payment_transaction", confirm).throwOnError();
  // By the other half of the table, with the same method and amount.
  const tender = { p_order: order.id, p_method: "upi", p_amount: 40, p_reference: "777" };
  await till.rpc("pay_order", tender).throwOnError();
  const awaited = await collect(20);
  // Three days old, the open collection lies before the p_since that find sends, so it takes
  // p_with_awaited to bring it into the list.
  const old =
    "update payment_transactions set created_at = now() - interval '3 days' where id = $1";
  await back.sql(old, [awaited]);
  // Bank messages are matched by reference: 412345678901 belongs to the confirmed collection and
  // 777 to the tender, although the bank says 45 there and the till 40. 888 belongs to neither and
  // comes twice, which must give one row.
  await back.sql(
    `insert into upi_bank_webhook_feed (restaurant_id, utr_number, amount, payer_name)
    select $1, utr, 45, 'Asha' from unnest(array['412345678901', '777', '888', '888']) utr`,
    [place.id],
  );
  // Two days old and in another currency: it counts in found below, but not in the received sums.
  await back.sql(
    `insert into upi_bank_webhook_feed (restaurant_id, currency, amount, paid_at)
    values ($1, 'USD', 9, now() - interval '2 days')`,
    [place.id],
  );

  const find = async (args: object) => {
    const today = {
      p_restaurant: place.id,
      p_since: new Date(Date.now() - 3_600_000).toISOString(),
    };
    const { data } = await till.rpc("incoming_money", { ...today, ...args }).throwOnError();
    // The part of an id before the underscore tells the kinds of record apart: pay, tx or wh.
    return (data as Answer).rows.map(
      ({ id, total_received }) => `${id.split("_")[0]} ${total_received}`,
    );
  };
  expect((await find({})).toSorted()).toEqual(["pay 40", "tx 45", "wh 45"]);
  expect(await find({ p_with_awaited: true, p_status: "pending" })).toEqual(["tx 25"]);
  expect((await find({ p_search: " table T4 " })).toSorted()).toEqual(["pay 40", "tx 45"]);
  expect(await find({ p_search: "asha" })).toEqual(["wh 45"]);
  // A percent sign is looked for as a character; as a wildcard it would match everything.
  expect(await find({ p_search: "%" })).toEqual([]);

  const { data } = await till.rpc("incoming_money", { p_restaurant: place.id }).throwOnError();
  // Found are the three rows of today, the awaited 25 and the dollars. Received is 40 + 45 + 45 =
  // 130.
  expect((data as Answer).totals).toEqual({
    found: 5,
    waiting: 1,
    received: { upi: { sum: 130, count: 3 } },
  });
});

test("of a collection counts what the gateway sent, also when the guest pays it twice", async () => {
  const place = await sampleRestaurant(back, "Gateway House", {
    payments: { upi: { vpa: "g@bank" } },
  });
  const till = await place.as("cashier");
  const soup = await place.dish("Soup", 100);
  const order = await place.insert("orders", { channel: "takeaway" });
  await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
  const ask = { p_order_id: order, p_amount: 100, p_tip: 10 };
  const { data: asked } = await till.rpc("pos_initiate_upi_payment", ask).throwOnError();
  await back.sql(
    "insert into gateway_orders (restaurant_id, provider, reference, transaction_id) values ($1, 'razorpay', 'ref-1', $2)",
    [place.id, asked.transaction_id],
  );
  // Different payment ids make these two payments and not one reported twice. 60 + 50 is 110, as
  // much as the collection asked for with its tip, and the collection itself must not appear as a
  // third row.
  for (const [id, amount] of [
    ["first", 60],
    ["second", 50],
  ]) {
    const credit = { gateway_payment_id: id, amount, currency: "INR" };
    await back.sql("select book_gateway_payment($1, 'razorpay', '[\"ref-1\"]', $2)", [
      place.id,
      JSON.stringify(credit),
    ]);
  }
  const { data } = await till.rpc("incoming_money", { p_restaurant: place.id }).throwOnError();
  const { totals, rows } = data as Answer;
  expect(totals.received).toEqual({ upi: { sum: 110, count: 2 } });
  expect(rows.map(({ total_received }) => total_received).toSorted()).toEqual([50, 60]);
});
