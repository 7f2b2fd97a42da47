/*
 * Plays evenings at which friends split one bill and pay at nearly the same moment, and checks
 * that each payment is confirmed as shown, the food goes to the kitchen and the books agree.
 * Shares come from the guest page's own `shareOf` and `toPay`, so client and database arithmetic
 * are tested against each other. A seeded generator chooses prices, number of friends, methods and
 * order of events. Every evening opens its own restaurant on the shared backend.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { type Share, shareOf, toPay } from "../client/guest/payment/amounts";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let sessions = 0;

beforeAll(async () => {
  back = await openTestBackend({
    // The card gateway opens a page for whatever it is asked.
    outside: async () => {
      // The counter gives each session its own id, so that no two card payments look like the same
      // one.
      sessions += 1;
      const session = { id: `cs_${sessions}`, url: "https://example.com/pay", status: "open" };
      return { status: 200, body: JSON.stringify(session) };
    },
  });
});
afterAll(() => back.close());

/**
 * The seed is fixed, so a failing evening can be played again. It moves on with every pick, so an
 * added pick, or running one currency alone, changes the evenings that follow. The first draw is
 * 80 × 48271 = 3861680, which modulo 6 is 2 and picks the price 99.99.
 */
let seed = 80;
const pick = <One>(...all: One[]): One => {
  seed = (seed * 48271) % 2147483647;
  return all[seed % all.length] as One;
};
const shuffled = <One>(all: readonly One[]) =>
  all
    .map((one) => ({ one, at: pick(...Array.from({ length: 97 }, (_, n) => n)) }))
    .sort((a, b) => a.at - b.at)
    .map(({ one }) => one);
/**
 * Rounds to two decimals, because adding floats leaves traces: 0.1 + 0.2 is not exactly 0.3.
 */
const sum = (all: readonly number[]) => Math.round(all.reduce((a, b) => a + b, 0) * 100) / 100;

async function openHouse(currency: string, number: number) {
  const place = await sampleRestaurant(back, `Friends ${currency} ${number}`);
  await back.sql("insert into restaurant_secrets values ($1, 'payments.stripe.secret_key', 'sk')", [
    place.id,
  ]);
  const settings = {
    qr: { require_confirmation: true },
    payments: {
      upi: { vpa: "house@bank" },
      stripe: { enabled: true, publishable_key: "pk_1", has_secret_key: true },
    },
  };
  await back.sql("update restaurants set currency = $2, settings = $3 where id = $1", [
    place.id,
    currency,
    JSON.stringify(settings),
  ]);
  return place;
}

/** Each phone pays what it has shown. Some have read the bill before the others paid, and tap a moment later. */
async function playEvening(currency: string, number: number) {
  // Yen have no smaller unit, so prices become whole numbers ten times as high: 12.5 turns into
  // 125.
  const cent = currency === "JPY" ? 1 : 0.01;
  const place = await openHouse(currency, number);
  const till = await place.as("cashier");
  const p_token = `friends-${currency}-${number}`;
  await place.table("T1", { qr_token: p_token });
  const price = pick(12.5, 100, 99.99, 33.35, 250.1, 77.77);
  const sold = currency === "JPY" ? Math.round(price * 10) : price;
  const p_items = [{ menu_item_id: await place.dish("Menu", sold) }];
  const drink = await place.dish("Drink", 3);
  const ask = async (name: string, args: object) =>
    (await back.anon.rpc(name, { p_token, ...args }).throwOnError()).data;
  const { order_id: order } = await ask("qr_place_order", { p_items, p_phone: "phone 0" });
  const typeDrink = () =>
    place.insert("order_items", { order_id: order, menu_item_id: drink, qty: 1 });

  const ways = pick(2, 3, 3, 4);
  // When the waiter types a drink: -1 is never, 0 is before the phones read the bill, 1 is after.
  const typedAt = pick(-1, -1, 0, 1);
  if (typedAt === 0) await typeDrink();
  // A coupon is used only when no drink is typed, so the expected total below is either a
  // discounted dish or a dish plus 3.
  const isTenthOff = typedAt < 0 && pick(true, false);
  if (isTenthOff) {
    await place.insert("coupons", { code: "TENTH", kind: "percent", value: 10 });
    await ask("qr_apply_coupon", { p_code: "TENTH", p_phone: "phone 0" });
  }
  const read = async () => (await ask("qr_get_progress", { p_phone: "phone 0" })).order;
  const before = await read();
  const isAtOnce = pick(true, true, false);
  // All shares are worked out from the one reading in `before`, with nothing paid yet. No phone
  // learns of the others' payments, which is the case under test.
  const phones = Array.from({ length: ways }, (_, n) => {
    const share: Share = { ways, own: 0, paidBefore: 0 };
    const amounts = toPay(shareOf(before, share, currency), pick(0, 0, 10), currency);
    return { name: `phone ${n}`, amounts, method: pick("stripe", "cash", "card") };
  });
  const begin = async ({ name, amounts, method }: (typeof phones)[number]) => {
    const sums = { p_amount: amounts.share, p_tip: amounts.tip, p_phone: name };
    const started =
      method === "stripe"
        ? await ask("qr_initiate_card_gateway_session", {
            ...sums,
            p_return_url: `https://eat.example.com/t/${p_token}`,
          })
        : await ask("qr_initiate_payment_transaction", { ...sums, p_method: method });
    return started.transaction_id as string;
  };
  const begun = new Map<string, string>();
  // At once means that every payment is open before the first is completed. Otherwise each phone
  // begins its own inside `pay`, while others may already be through.
  if (isAtOnce) for (const phone of phones) begun.set(phone.name, await begin(phone));
  if (typedAt === 1) await typeDrink();
  const pay = async (phone: (typeof phones)[number]) => {
    const id = begun.get(phone.name) ?? (await begin(phone));
    begun.set(phone.name, id);
    if (phone.method === "stripe") {
      const paid = { amount: phone.amounts.total, currency, gateway_payment_id: `pi_${id}` };
      // Stands in for the gateway's report of a paid session and books the total with the tip.
      // Cash and card payments are confirmed by the cashier instead.
      await back.sql("select book_gateway_payment($1, 'stripe', $2, $3)", [
        place.id,
        JSON.stringify([id]),
        JSON.stringify(paid),
      ]);
    } else {
      await till.rpc("pos_confirm_payment_transaction", { p_transaction_id: id }).throwOnError();
    }
  };
  await Promise.all(shuffled(phones).map(pay));

  const story = `${currency} ${sold} / ${ways}, drink ${typedAt}, ${isAtOnce ? "at once" : "in turn"}`;
  for (const { name, amounts } of phones) {
    const p_transaction_id = begun.get(name);
    const receipt = await ask("qr_get_payment_transaction_status", { p_transaction_id });
    const { share: amount, tip, total: total_paid } = amounts;
    // A share worked out from the old reading must neither count as overpaid nor leave a
    // remainder, whichever phone comes last.
    const shown = { amount, tip, total_paid, excess: 0, remaining_balance: 0 };
    expect(receipt, story).toMatchObject({ status: "confirmed", ...shown });
  }
  const [dish] = await back.sql("select status from order_items where menu_item_id = $1", [
    p_items[0]?.menu_item_id,
  ]);
  expect(dish?.status, story).toBe("new");

  // Whatever the waiter has typed is all that is left.
  const came = phones.map(({ amounts }) => amounts.total);
  if (typedAt >= 0) {
    const { data: open } = await till.rpc("open_bills", { p_restaurant: place.id }).throwOnError();
    // The drink's 3 is still due even when it was typed before the phones read the bill: their
    // shares cover what the guests ordered.
    expect(open, story).toEqual([{ order_id: order, due: 3 }]);
    const rest = { p_order: order, p_method: "cash", p_amount: 3 };
    await till.rpc("pay_order", rest).throwOnError();
    came.push(3);
  }
  const [bill] = await back.sql<{ status: string; total: number; tips: number }>(
    `select o.status, total::float, tip_total::float as tips, (select sum(amount) from payments p where p.order_id = o.id)::float as paid
    from orders o where id = $1`,
    [order],
  );
  const { data: owed } = await till.rpc("money_owed", { p_restaurant: place.id }).throwOnError();
  // Payments add up to the bill without tips, while the money that came in equals the bill and the
  // tips together.
  expect({ ...bill, owed, came: sum([bill?.total ?? 0, bill?.tips ?? 0]) }, story).toMatchObject({
    status: "paid",
    owed: [],
    paid: bill?.total,
    came: sum(came),
  });
  const wanted = sold * (isTenthOff ? 0.9 : 1) + (typedAt >= 0 ? 3 : 0);
  // Equal shares can't always add up exactly, as with 100 split in three, so the total may drift
  // by a little per friend: for three, less than 0.04, or less than 4 yen.
  expect(Math.abs((bill?.total ?? 0) - wanted), story).toBeLessThan(cent * (ways + 1));
}

test("who pays what his phone shows gets it, though a friend orders at that moment", async () => {
  const place = await openHouse("INR", 99);
  const p_token = "same-moment";
  await place.table("T1", { qr_token: p_token });
  // Uses `tea`, which is declared further down, so it can't be called before that line has run.
  const order = async (name: string, price: number) => {
    const p_items = [{ menu_item_id: await place.dish(name, price) }, { menu_item_id: tea }];
    await back.anon.rpc("qr_place_order", { p_token, p_items }).throwOnError();
  };
  const tea = await place.dish("Tea", 20);
  await order("Dosa", 80);
  await order("Rice", 50);
  const pay = async (p_amount: number) => {
    const cash = { p_token, p_method: "cash", p_amount };
    const { data } = await back.anon.rpc("qr_initiate_payment_transaction", cash).throwOnError();
    const till = await place.as("waiter");
    const confirm = { p_transaction_id: data.transaction_id };
    await till.rpc("pos_confirm_payment_transaction", confirm).throwOnError();
    const sent = await back.sql<{ name: string }>(
      "select name from order_items where restaurant_id = $1 and status = 'new' order by created_at",
      [place.id],
    );
    return sent.map(({ name }) => name);
  };
  // The first order costs 80 + 20 = 100, so the first 50 sends nothing to the kitchen and the
  // second releases it whole. The unpaid Rice order doesn't hold it back; its own 50 + 20 = 70
  // releases it.
  expect(await pay(50)).toEqual([]);
  expect(await pay(50)).toEqual(["Dosa", "Tea"]);
  expect(await pay(70)).toEqual(["Dosa", "Tea", "Rice", "Tea"]);
});

test.each(["EUR", "JPY", "INR"])(
  "friends who pay their shares in the same second have paid, and get their food: %s",
  async (currency) => {
    // The number goes into the restaurant's name and the table's token, which keeps the evenings
    // apart in one database.
    for (let number = 0; number < 12; number++) await playEvening(currency, number);
  },
);
