/*
 * Runs random evenings of 120 steps against the real database and keeps a small model of the
 * current order beside it. Each step does one thing through a waiter's or manager's client, makes
 * the same change in the model, and then compares the stored totals with those that expectedTotals
 * works out. Model and comparison count in whole cents, so no rounding of fractions can hide or
 * cause a difference. The model is only right as long as each successful write is followed by its
 * counterpart in lines or discount.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { type ExpectedLine, expectedTotals, seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/**
 * Amounts are read from the database as text such as "2.20", which becomes 220. Rounding removes
 * the tiny error that multiplying a fraction by 100 can leave.
 */
const cents = (amount: unknown) => Math.round(Number(amount) * 100);

test.each([
  { seed: 1, includesTax: true },
  { seed: 2, includesTax: false },
  { seed: 3, includesTax: true },
])(
  "a random evening adds up after every step (seed $seed, prices with tax: $includesTax)",
  async ({ seed, includesTax }) => {
    // The same seed gives the same evening again, so a failure can be repeated from the seed and
    // step in its message.
    const random = seededRandom(seed);
    const place = await sampleRestaurant(back, `Evening ${seed}`);
    await back.sql(
      "update restaurants set price_includes_tax = $1, default_tax_rate = 12.5 where id = $2",
      [includesTax, place.id],
    );
    // The model counts rates in hundredths of a percent: 5.25 % is 525. A dish without a rate of
    // its own takes the restaurant's 12.5 %, hence 1250 for null.
    const rates = [
      { id: null, rate: 1250 },
      { id: await place.insert("tax_rates", { name: "GST", rate: 18 }), rate: 1800 },
      { id: await place.insert("tax_rates", { name: "Reduced", rate: 5.25 }), rate: 525 },
      { id: await place.insert("tax_rates", { name: "None", rate: 0 }), rate: 0 },
    ];
    const group = await place.insert("modifier_groups", { name: "Extras" });
    const options = await Promise.all(
      [35, 150, 999].map(async (price) => ({
        id: await place.insert("modifiers", {
          group_id: group,
          name: "Extra",
          price_delta: price / 100,
        }),
        price,
      })),
    );
    const dishes: { id: string; price: number; rate: number; hasOffer: boolean }[] = [];
    for (let n = 0; n < 8; n++) {
      const { id: tax_rate_id, rate } = random.pick(rates);
      const price = random.number(1, 200_000);
      dishes.push({
        id: await place.dish(`Dish ${n}`, price / 100, { tax_rate_id }),
        price,
        rate,
        hasOffer: n < 4,
      });
      await place.offerExtras(dishes[n]?.id as string, group);
    }
    // The offer covers the whole day, so the result does not depend on the hour at which the test
    // runs.
    await place.insert("happy_hours", {
      name: "All day",
      start_time: "00:00",
      end_time: "23:59:59.999999",
      discount_value: 12.5,
      applies_to: "items",
      item_ids: dishes.filter((dish) => dish.hasOffer).map((dish) => dish.id),
    });
    // 12.5 % off, the dish's price rounded to the cent, options at full price.
    const dishPrice = ({ price, hasOffer }: (typeof dishes)[number]) =>
      hasOffer ? Math.floor((price * 875 + 500) / 1000) : price;

    const [waiter, manager] = [await place.as("waiter"), await place.as("manager")];
    type Line = ExpectedLine & { id: string; isSent: boolean };
    // The empty order id makes the first step open an order, whatever action was drawn.
    let [order, lines, discount] = ["", [] as Line[], 0];

    for (let step = 0; step < 120; step++) {
      const drafts = lines.filter((line) => !line.isSent && !line.isVoid);
      const live = lines.filter((line) => !line.isVoid);
      // Adding has three of the eight places, so that orders grow faster than the other steps
      // empty them.
      const action = random.pick([
        "add",
        "add",
        "add",
        "quantity",
        "remove",
        "send",
        "void",
        "discount",
      ]);
      // Some of the send steps start a new order instead. The old one is left as it is, and the
      // model begins again from nothing.
      if (!order || (action === "send" && random.chance(0.2))) {
        const row = { restaurant_id: place.id, channel: "takeaway" };
        const { data } = await waiter
          .from("orders")
          .insert(row)
          .select("id")
          .single()
          .throwOnError();
        [order, lines, discount] = [data.id, [], 0];
      } else if (action === "add") {
        const dish = random.pick(dishes);
        const extras = options.filter(() => random.chance(0.3));
        const qty = random.number(1, 9);
        const { data } = await waiter
          .from("order_items")
          .insert({
            order_id: order,
            restaurant_id: place.id,
            menu_item_id: dish.id,
            qty,
            modifier_ids: extras.map((extra) => extra.id),
          })
          .select("id")
          .single()
          .throwOnError();
        const price = extras.reduce((sum, extra) => sum + extra.price, dishPrice(dish));
        lines.push({ id: data.id, price, qty, rate: dish.rate, isVoid: false, isSent: false });
      } else if (action === "quantity" && drafts.length) {
        const line = random.pick(drafts);
        line.qty = random.number(1, 20);
        await waiter.from("order_items").update({ qty: line.qty }).eq("id", line.id).throwOnError();
      } else if (action === "remove" && drafts.length) {
        const line = random.pick(drafts);
        lines = lines.filter((other) => other !== line);
        await waiter.from("order_items").delete().eq("id", line.id).throwOnError();
      } else if (action === "send") {
        const { data } = await waiter.rpc("send_to_kitchen", { p_order: order }).throwOnError();
        // The function returns how many lines it sent. Voided drafts must not be counted, and an
        // order without drafts gives 0.
        expect(data).toBe(drafts.length);
        for (const line of lines) line.isSent = true;
      } else if (action === "void" && live.length) {
        // Both drafts and sent lines can be voided here, because a manager may do either.
        const line = random.pick(live);
        await manager.rpc("void_item", { p_item: line.id, p_reason: "Test" }).throwOnError();
        line.isVoid = true;
      } else if (action === "discount") {
        // The discount is drawn from 0 up to the total before any discount, as a larger one would
        // be refused. It takes the place of the one before and is not added to it.
        const { total } = expectedTotals(lines, includesTax, 0);
        discount = random.number(0, total);
        const p_amount = discount / 100;
        await manager
          .rpc("apply_discount", { p_order: order, p_amount, p_reason: "Test" })
          .throwOnError();
      }

      // This runs also when the drawn action found no line to work on. Nothing may have changed
      // then.
      const expected = expectedTotals(lines, includesTax, discount);
      // What was cut with the lines does not come back.
      discount = expected.discount_total;
      const [row] = await back.sql(
        "select subtotal, tax_total, discount_total, total from orders where id = $1",
        [order],
      );
      const found = Object.fromEntries(
        Object.entries(row ?? {}).map(([name, amount]) => [name, cents(amount)]),
      );
      expect(found, `step ${step}: ${action}`).toEqual(expected);
    }
  },
);
