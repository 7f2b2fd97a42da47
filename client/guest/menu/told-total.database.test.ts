/*
 * Orders the same dishes through the online store and the order terminal of a real test backend,
 * and holds the client's sums against the server's. Each checkout pairs the total that its page
 * would show with a function that places the order at a given total. The run is repeated for
 * prices with and without tax, as the two add up differently.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { kioskTotals } from "../order-terminal/totals";
import type { OnlineStoreState } from "../store/queries";
import { storeTotals } from "../store/totals";
import type { CartLine } from "./cart";
import { orderedItems } from "./cart";
import type { GuestDish } from "./dishes";
import { OtherTotal, refusal } from "./told-total";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

const settings = {
  payments: { upi: { vpa: "house@bank" } },
  direct_online: { delivery_fee: 40, free_delivery_above: 5000 },
};
/**
 * The nth dish is taken n times, 1 of the first and 2 of the second, so that a quantity left out
 * of a sum shows up in the total.
 */
const inCart = (items: GuestDish[]): CartLine[] =>
  items.map((item, n) => ({ key: item.id, item, qty: n + 1, mods: [], note: "" }));

test.each([true, false])(
  "store and terminal take an order at the total that they show, and at no other. Tax in prices: %s",
  async (price_includes_tax) => {
    const name = `Shown ${price_includes_tax}`;
    const place = await sampleRestaurant(back, name, settings);
    await back.sql("update restaurants set price_includes_tax = $2 where id = $1", [
      place.id,
      price_includes_tax,
    ]);
    // One dish has a tax rate of its own, so the sums can't come from a single rate over the whole
    // order.
    const tax_rate_id = await place.insert("tax_rates", { name: "Drinks", rate: 18 });
    await place.dish("Thali", 333);
    await place.dish("Beer", 111, { tax_rate_id });
    const waiter = await place.as("waiter");
    const guest = back.anon;

    // "Shown true" becomes "shown-true", which has to be the slug that the restaurant is found
    // under.
    const p_slug = name.toLowerCase().replace(/ /g, "-");
    const { data: state } = await guest.rpc("online_store_get_state", { p_slug }).throwOnError();
    const store = state as OnlineStoreState;
    const { data: menu } = await waiter
      .rpc("kiosk_get_menu", { p_restaurant_id: place.id })
      .throwOnError();
    const storeLines = inCart(store.items);
    const kioskLines = inCart((menu as { items: GuestDish[] }).items);
    const checkouts = [
      {
        shown: storeTotals(storeLines, store, true).total,
        order: (p_total?: number) =>
          guest.rpc("online_store_create_checkout", {
            ...{ p_slug, p_items: orderedItems(storeLines), p_customer_phone: "+91 98000 00001" },
            ...{ p_delivery_address: "12 Lake Road", p_total },
          }),
      },
      {
        shown: kioskTotals(kioskLines, { currency: "INR", price_includes_tax }).total,
        order: (p_total?: number) =>
          waiter.rpc("kiosk_create_order_and_initiate_payment", {
            ...{ p_restaurant_id: place.id, p_items: orderedItems(kioskLines), p_total },
            ...{ p_dining_option: "eat_in", p_payment_method: "upi" },
          }),
      },
    ];
    const orders = () => back.sql("select total from orders where restaurant_id = $1", [place.id]);
    // For each page the wrong total comes first: the order list from before is compared with the
    // one after the refusal, which proves that nothing was stored. Only then do the right total,
    // and none at all, go through.
    for (const { shown, order } of checkouts) {
      const before = await orders();
      const { error } = await order(shown - 1);
      expect(error?.message).toMatch(/^Your order costs .* now/);
      // The cast only satisfies the compiler. The check on the next line proves that the refusal
      // carried the server's sums.
      const told = refusal(error, "") as OtherTotal;
      expect(told).toBeInstanceOf(OtherTotal);
      expect(told.sums.total).toBe(shown);
      expect(await orders()).toEqual(before);
      expect((await order(shown)).data).toMatchObject({ total: shown });
      // The pages of earlier versions.
      expect((await order()).data).toMatchObject({ total: shown });
    }
  },
);
