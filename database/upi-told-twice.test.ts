/*
 * Plays forty made-up evenings in which guests and staff both report the same payments, and checks
 * that the bill ends paid with the right sum. In each story the friends start their UPI payments,
 * then the shares are settled one by one in randomly picked ways, then the tea is paid or voided,
 * and last the late reports and the waiter's list are worked through. A running sum keeps what was
 * really handed over, and the database has to agree with it at the end.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/**
 * One thali costs exactly one share, so the food is covered once each friend has paid. Three
 * friends owe 360, and the tea adds 20.
 */
const SHARE = 120;

/**
 * Friends pay equal shares to the house's own UPI ID or in cash. The cashier takes what he sees on the house's phone, and in
 * the end a waiter taps whatever his list still has, for the bank shows that money. The account knows who has paid.
 */
test("a UPI payment of which guest and till both tell counts once, whatever else happens on the bill", async () => {
  // The seed is fixed, so that a failing story can be played again.
  const random = seededRandom(80);
  const place = await sampleRestaurant(back, "Told twice", {
    payments: { upi: { vpa: "house@bank" } },
  });
  const [till, manager] = [await place.as("cashier"), await place.as("manager")];
  const thali = await place.dish("Thali", SHARE);
  const tea = await place.dish("Tea", 20);

  for (let story = 1; story <= 40; story++) {
    const log: string[] = [];
    const p_token = `told-${story}`;
    const table = await place.table(`T${story}`, { qr_token: p_token });
    const order = await place.insert("orders", { table_id: table });
    const friends = random.number(1, 3);
    const line = { order_id: order, menu_item_id: thali, qty: friends };
    await place.insert("order_items", line);
    // The spread line is changed to a single tea. Its id is kept because the story may void it
    // later.
    const cup = await place.insert("order_items", { ...line, menu_item_id: tea, qty: 1 });
    await till.rpc("send_to_kitchen", { p_order: order }).throwOnError();
    const ask = async (name: string, args: object) =>
      (await back.anon.rpc(name, { p_token, ...args }).throwOnError()).data;
    // A bill that is no longer among the open ones counts as nothing due.
    const dueNow = async () => {
      const { data } = await till.rpc("open_bills", { p_restaurant: place.id }).throwOnError();
      return data.find((bill: { order_id: string }) => bill.order_id === order)?.due ?? 0;
    };
    const take = (p_method: string, p_amount: number, p_reference?: string) =>
      till.rpc("pay_order", { p_order: order, p_method, p_amount, p_reference }).throwOnError();
    const confirm = (p_transaction_id: string) =>
      till.rpc("pos_confirm_payment_transaction", { p_transaction_id }).throwOnError();

    // Money really received, counted apart from the database. It grows once per friend, however
    // many people report that payment.
    let came = 0;
    const phones: { id: string; utr: string; says: string }[] = [];
    // The payments are begun before anyone settles, so several are pending on one bill at once.
    // The number is built from the story and the friend: story 3 with n = 1 gives 400000000031. As
    // n stays below 10, no two friends share one.
    for (let n = 0; n < friends; n++) {
      const start = { p_method: "upi", p_amount: SHARE, p_phone: `phone ${n}` };
      const { transaction_id: id } = await ask("qr_initiate_payment_transaction", start);
      const utr = String(400_000_000_000 + story * 10 + n);
      phones.push({ id, utr, says: random.pick(["number", "word", "word later"]) });
    }
    for (const { id, utr, says } of phones) {
      came += SHARE;
      const due = await dueNow();
      // The till is listed twice and so comes up in two of five picks.
      const way = random.pick(["cash", "till", "till", "till by number", "waiter"]);
      log.push(`${way}, says ${says}`);
      // Paying cash cancels the UPI payment first and skips the rest. If less than a share is due,
      // cash cannot be taken and the friend falls through to the confirmation below.
      if (way === "cash" && due >= SHARE) {
        await ask("qr_cancel_payment_transaction", { p_transaction_id: id });
        await take("cash", SHARE);
        continue;
      }
      const word = { p_transaction_id: id, p_says_paid: true };
      // The guest reports by number or by word, or stays silent until the end of the evening.
      if (says === "number") {
        await ask("qr_confirm_payment_transaction", { p_transaction_id: id, p_utr_number: utr });
      } else if (says === "word") await ask("qr_get_payment_transaction_status", word);
      // The waiter confirms the guest's own transaction. The till instead records a new payment
      // that does not name the transaction, with the number in some cases only, so the database
      // has to see that both are the same money.
      if (way === "waiter" || due < SHARE) await confirm(id);
      else await take("upi", SHARE, way === "till" ? undefined : utr);
    }
    // Either way nothing is left to pay. Two friends bring 240 when the tea is voided and 260 when
    // it is paid.
    if (random.chance(0.5)) {
      await manager.rpc("void_item", { p_item: cup, p_reason: "Cold" }).throwOnError();
      await till.rpc("close_zero_balance_order", { p_order: order }).throwOnError();
    } else {
      await take("cash", 20);
      came += 20;
    }
    for (const { id, says } of phones) {
      // These reports arrive after the bill is settled, and they can come from a friend who paid
      // cash and whose transaction was cancelled. The expected sum does not move.
      const word = { p_transaction_id: id, p_says_paid: true };
      if (says === "word later") await ask("qr_get_payment_transaction_status", word);
    }
    const listed = await back.sql<{ id: string }>(
      "select id from payment_transactions where order_id = $1 and status = 'processing'",
      [order],
    );
    // Confirming what is still listed must not add money either, since the sum already holds those
    // shares.
    for (const { id } of listed) await confirm(id);

    const [bill] = await back.sql(
      `select status, (select sum(amount)::float from payments where order_id = o.id) as came,
        (select sum(excess)::float from payments where order_id = o.id) as owed from orders o where id = $1`,
      [order],
    );
    // The amounts must equal what came in and no excess may be noted. The log is in the message,
    // so a failure shows which ways were picked.
    expect(bill, `story ${story}\n${log.join("\n")}`).toEqual({ status: "paid", came, owed: 0 });
  }
});
