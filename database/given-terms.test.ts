/*
 * Plays random evenings against a real test backend and checks that changes to the menu, taxes,
 * offers and coupons leave open bills alone. For a given seed, one function sets up a restaurant
 * with two open bills and takes sixty steps, which are either an owner's change or a sale. Sales
 * also update a model in memory that holds the terms as they stood when ordered, while the owner's
 * changes leave that model as it is. After a step the stored totals of both bills are compared
 * with the model. Steps have to run one after another, because they share the model, the log and
 * the current tax mode.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { expectedTotals, seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

// An owner changes whatever he likes in the middle of the evening. The account beside it knows only at which terms each dish
// was ordered and each coupon given.
type Coupon = { kind: string; value: number; min_order: number; max_order: number | null };
/**
 * Price and rate are both held times a hundred: 12.50 becomes 1250, and 19 percent becomes 1900.
 * The tax mode belongs to the line, because one bill can hold lines ordered before and after the
 * owner switched it.
 */
type Line = { id: string; price: number; qty: number; rate: number; includesTax: boolean };
/**
 * What the waiter has typed stays in the drafts until it is sent, but counts towards the total at
 * once. What has been paid is in cents.
 */
type Bill = {
  order: string;
  p_token: string;
  lines: Line[];
  drafts: Line[];
  coupon?: Coupon;
  paid: number;
};

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/** More of them: `STORIES=300 FIRST_STORY=1000`. */
const STORIES = Number(process.env.STORIES ?? 6);
/**
 * A failing check prints its seed, so FIRST_STORY with that seed and STORIES=1 plays that evening
 * alone.
 */
const FIRST = Number(process.env.FIRST_STORY ?? 1);

/**
 * Rounding is needed because 0.29 * 100 gives 28.999999999999996. A missing row gives NaN, which
 * equals no total and so fails the check.
 */
const cents = (amount: unknown) => Math.round(Number(amount) * 100);

/** What the guests owe altogether. */
function totalOf({ lines, drafts, coupon }: Bill) {
  // One call for one line, since lines of the same bill may differ in their tax mode.
  const gross = [...lines, ...drafts].reduce((sum, line) => {
    return sum + expectedTotals([{ ...line, isVoid: false }], line.includesTax, 0).total;
  }, 0);
  // Both limits are inclusive and are tested anew for the present total. With a minimum of 20, a
  // bill of 1999 cents gets nothing off and one of 2000 does, so a changed quantity can bring the
  // coupon in or out.
  if (!coupon || gross < cents(coupon.min_order)) return gross;
  if (coupon.max_order !== null && gross > cents(coupon.max_order)) return gross;
  const isPart = coupon.kind === "percent";
  // In hundredths of a percent, so that halves are exact.
  const off = isPart ? Math.round((gross * cents(coupon.value)) / 10_000) : cents(coupon.value);
  // A fixed coupon of 50 on a bill of 12.50 takes off 1250 cents and not 5000, so the total stops
  // at zero.
  return gross - Math.min(off, gross);
}

async function play(seed: number) {
  const { pick, chance, number } = seededRandom(seed);
  const place = await sampleRestaurant(back, `Given ${seed}`, {
    qr: { require_confirmation: false },
  });
  const [waiter, manager, cook] = await Promise.all(["waiter", "manager", "kitchen"].map(place.as));
  if (!waiter || !manager || !cook) throw new Error("Nobody is here");
  // Mirrors the restaurant's present setting. The owner's switch flips it together with the
  // column, and new lines copy it.
  let includesTax = chance(0.5);
  const owner = (column: string, value: unknown) =>
    back.sql(`update restaurants set ${column} = $2 where id = $1`, [place.id, value]);
  await owner("price_includes_tax", includesTax);
  await owner("currency", "EUR");
  const rate = await place.insert("tax_rates", { name: "Food", rate: 19 });
  const category = async () => place.insert("menu_categories", { name: `Kind ${number(1, 1e9)}` });
  const station = await place.insert("kitchen_stations", { name: "Hot", code: "hot" });
  const dishes: string[] = [];
  for (const price of [12.5, 3.35, 40]) {
    const more = { tax_rate_id: pick([rate, null]), category_id: await category(), station: "hot" };
    dishes.push(await place.dish(`Dish ${price}`, price, more));
  }
  const terms = (): Coupon => ({
    kind: pick(["percent", "fixed"]),
    value: pick([5, 10, 12.5, 50]),
    min_order: pick([0, 0, 20]),
    max_order: pick([null, null, 90]),
  });
  const log: string[] = [];
  const bills: Bill[] = [];
  const open = async () => {
    // The stories share one backend, so the seed is part of the token to keep it unique.
    const p_token = `given-${seed}-${bills.length}`;
    const table = await place.table(`T${bills.length}`, { qr_token: p_token });
    const order = await place.insert("orders", { channel: "dine_in", table_id: table });
    bills.push({ order, p_token, lines: [], drafts: [], paid: 0 });
  };
  await open();
  await open();
  // Takes the terms from the stored row and not from the menu, since an offer may have lowered the
  // price. It has to run before the next change of the tax mode, which it copies from the
  // variable.
  const sold = async (id: string): Promise<Line> => {
    const [line] = await back.sql(
      "select unit_price, tax_rate, qty from order_items where id = $1",
      [id],
    );
    return {
      id,
      price: cents(line?.unit_price),
      rate: cents(line?.tax_rate),
      qty: Number(line?.qty),
      includesTax,
    };
  };

  // None of these touches a bill in the model, so a total that moves after one of them is a
  // failure.
  const changes: Record<string, () => Promise<unknown>> = {
    price: () =>
      back.sql("update menu_items set price = $2 where id = $1", [
        pick(dishes),
        number(100, 6000) / 100,
      ]),
    taxRate: () =>
      back.sql("update tax_rates set rate = $2 where id = $1", [rate, pick([7, 19, 21])]),
    defaultTax: () => owner("default_tax_rate", pick([0, 5, 13])),
    taxMode: () => {
      includesTax = !includesTax;
      return owner("price_includes_tax", includesTax);
    },
    currency: () => owner("currency", pick(["EUR", "USD"])),
    // Rewrites all coupons of the restaurant, including one that a bill already has. The bill's
    // own copy of the terms stays as it was.
    coupon: async () => {
      const { kind, value, min_order, max_order } = terms();
      await back.sql(
        "update coupons set kind = $2, value = $3, min_order = $4, max_order = $5, usage_scope = $6 where restaurant_id = $1",
        [place.id, kind, value, min_order, max_order, pick(["per_order", "per_customer"])],
      );
    },
    pause: () =>
      back.sql("update coupons set active = not active where restaurant_id = $1", [place.id]),
    noCoupon: () => back.sql("delete from coupons where restaurant_id = $1", [place.id]),
    offer: () =>
      place.insert("happy_hours", {
        name: "Now",
        start_time: "00:00",
        end_time: "23:59:59.9",
        discount_value: pick([10, 33]),
      }),
    noOffer: () => back.sql("delete from happy_hours where restaurant_id = $1", [place.id]),
    noCategory: () =>
      back.sql(
        "delete from menu_categories where id = (select id from menu_categories where restaurant_id = $1 limit 1)",
        [place.id],
      ),
    // This replaces the settings as a whole, so the confirmation switch has to be written again
    // beside the new value of a point.
    points: () =>
      owner(
        "settings",
        JSON.stringify({
          qr: { require_confirmation: false },
          loyalty: { redeem_value: pick([1, 5]) },
        }),
      ),
    station: () =>
      back.sql("update kitchen_stations set code = $2 where id = $1", [
        station,
        pick(["hot", "grill", "line"]),
      ]),
  };
  // Whatever one of these does in the database it repeats in the model. What it returns goes into
  // the log.
  const sales: Record<string, (bill: Bill) => Promise<unknown>> = {
    async types({ order, drafts }) {
      const row = {
        order_id: order,
        restaurant_id: place.id,
        menu_item_id: pick(dishes),
        qty: number(1, 3),
      };
      const { data } = await waiter
        .from("order_items")
        .insert(row)
        .select("id")
        .single()
        .throwOnError();
      drafts.push(await sold(data.id));
    },
    // The new quantity is charged at the terms the line already has, so nothing is read back.
    async changesQuantity({ drafts }) {
      const line = pick(drafts);
      if (!line) return;
      line.qty = number(1, 9);
      await waiter.from("order_items").update({ qty: line.qty }).eq("id", line.id).throwOnError();
    },
    async sends(bill) {
      await waiter.rpc("send_to_kitchen", { p_order: bill.order }).throwOnError();
      // Emptying the same array in place moves the drafts over without leaving a second copy that
      // would count twice.
      bill.lines.push(...bill.drafts.splice(0));
    },
    async cooks({ lines }) {
      const line = pick(lines);
      const tap = { p_item: line?.id, p_status: pick(["preparing", "ready", "served"]) };
      if (line) await cook.rpc("set_item_status", tap).throwOnError();
    },
    async guestOrders({ p_token, lines }) {
      const dish = pick(dishes);
      const state = (await back.anon.rpc("qr_get_state", { p_token }).throwOnError()).data;
      const shown = state.menu.items.find(({ id }: { id: string }) => id === dish);
      // Now and then the owner changes something between the guest's reading and his ordering. The
      // order still carries the total and tax mode that he read, so it is either refused or made
      // at exactly those terms.
      if (chance(0.3)) await pick([changes.taxMode, changes.price])?.();
      const p_total = 2 * (shown.happy_hour_price ?? shown.price);
      const p_includes_tax = state.restaurant.price_includes_tax;
      const order = { p_token, p_items: [{ menu_item_id: dish, qty: 2 }], p_total, p_includes_tax };
      const { data, error } = await back.anon.rpc("qr_place_order", order);
      await back.sql("delete from qr_events");
      if (error) {
        expect(error.message).toMatch("Prices have changed");
        return "refused";
      }
      const [made] = await back.sql<{ id: string }>(
        "select id from order_items where order_id = $1 order by created_at desc limit 1",
        [data.order_id],
      );
      const line = await sold(made?.id ?? "");
      const one = expectedTotals([{ ...line, isVoid: false }], includesTax, 0);
      // What he read is what he gets.
      expect(p_includes_tax ? one.total : one.subtotal).toBe(cents(p_total));
      lines.push(line);
    },
    async getsCoupon(bill) {
      if (bill.paid > 0) return;
      const given = terms();
      const code = `C${number(1, 1e9)}`;
      await place.insert("coupons", { code, ...given });
      const { error } = await waiter.rpc("apply_coupon", { p_order: bill.order, p_code: code });
      // A refused coupon leaves the model with the one it had before, if any.
      if (!error) bill.coupon = given;
      return error?.message ?? given;
    },
    async friendPaysHalf(bill) {
      const due = totalOf(bill) - bill.paid;
      // Rounding down keeps something open: of 1275 cents due he pays 637 and leaves 638. With one
      // cent due the half is zero and he pays nothing.
      const half = Math.floor(due / 2);
      if (bill.drafts.length > 0 || half <= 0) return;
      const payment = {
        p_order: bill.order,
        p_method: "cash",
        p_amount: half / 100,
        p_expected_due: due / 100,
      };
      await waiter.rpc("pay_order", payment).throwOnError();
      bill.paid += half;
      return half;
    },
  };

  for (let step = 0; step < 60; step++) {
    const bill = pick(bills);
    const isOwners = chance(0.5);
    const what = pick(Object.keys(isOwners ? changes : sales));
    const story = () => `story ${seed}\n${log.join("\n")}`;
    const told = await (isOwners ? changes[what]?.() : sales[what]?.(bill));
    log.push(
      `${isOwners ? "owner" : bills.indexOf(bill)} ${what} ${isOwners ? "" : JSON.stringify(told ?? "")}`,
    );
    // Both bills are checked, not just the one in play, because an owner's change could reach
    // either.
    for (const { order, p_token, paid, drafts, ...rest } of bills) {
      const total = totalOf({ order, p_token, paid, drafts, ...rest });
      const [stored] = await back.sql(
        "select total, subtotal + tax_total as parts from orders where id = $1",
        [order],
      );
      expect(cents(stored?.total), story()).toBe(total);
      // Subtotal and tax are rounded apart from the total, so their sum may be one cent off.
      expect(Math.abs(cents(stored?.parts) - total), story()).toBeLessThan(2);
      if (drafts.length > 0) continue;
      const { data } = await back.anon.rpc("qr_get_progress", { p_token }).throwOnError();
      expect(cents(data.order?.balance ?? 0), story()).toBe(total - paid);
    }
  }
}

test("whatever an owner changes, an open bill keeps the terms that it was given", async () => {
  for (let seed = FIRST; seed < FIRST + STORIES; seed++) await play(seed);
}, 600_000);
