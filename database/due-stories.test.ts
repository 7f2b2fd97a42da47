/*
 * Runs random stories of one order each and checks after every step that the database agrees with
 * a small account kept in the test. The account holds the dishes sold, the money received and
 * whether the order is open; what is due follows from these. Steps change the database and the
 * account together, and check compares them. Whatever is still open after the random steps is paid
 * and closed at the end. All stories use one restaurant and one random sequence, so a story
 * depends on those before it.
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

/** More of them find rarer faults. */
const STORIES = Number(process.env.DUE_STORIES ?? 40);
/**
 * The same seed repeats the same choices; another one gives other stories.
 */
const SEED = Number(process.env.DUE_SEED ?? 1);
/**
 * What the partner's order is worth before anything is added. It equals the price of the dearest
 * dish, with which such an order begins.
 */
const OWN_PART = 400;

/**
 * Money comes at the till and from afar, in parts, too much and too late, and goes back, while dishes come and go and parties
 * move. The account knows what was sold and who has paid. Each order ends, whatever has happened on it.
 */
test("an order tells what has come in and what is still due, whatever happens on it", async () => {
  const random = seededRandom(SEED);
  const place = await sampleRestaurant(back, `Due ${SEED}`);
  const [till, manager] = [await place.as("cashier"), await place.as("manager")];
  const dishes: { price: number; menu_item_id: string }[] = [];
  for (const price of [20, 55.5, 120, 400]) {
    dishes.push({ price, menu_item_id: await place.dish(`Dish ${price}`, price) });
  }
  const tables: string[] = [];
  for (let n = 0; n < 4; n++) tables.push(await place.table(`T${n}`));
  // Runs on through all stories, so no two payments from afar carry the same reference.
  let keys = 0;

  for (let story = 1; story <= STORIES; story++) {
    const channel = random.pick(["dine_in", "dine_in", "direct_online", "direct_online", "swiggy"]);
    const isPartners = channel === "swiggy";
    const ofTable = channel === "dine_in";
    const log = [channel];
    let table = 0;
    // Earlier stories may have left tables in use, and this one starts at the first table.
    await back.sql("update dining_tables set status = 'free' where restaurant_id = $1", [place.id]);
    const order = await place.insert("orders", {
      channel,
      table_id: ofTable ? tables[0] : null,
      guest_count: 3,
      meta: isPartners ? { partner_order_total: OWN_PART } : {},
    });
    const p_order = order;
    const lines: { id: string; price: number }[] = [];
    let received = 0;
    let isOpen = true;
    const total = () => lines.reduce((sum, { price }) => sum + price, 0);
    // What the dishes cost beyond the money received, never below zero, even if a dish was taken
    // off after it was paid.
    const uncovered = () => Math.max(0, total() - received);
    // The partner's part is not due at the till: with dishes for 520, 50 received and 400 from the
    // partner, 70 is left. A closed order owes nothing.
    const due = () => (isOpen ? Math.max(0, total() - received - (isPartners ? OWN_PART : 0)) : 0);

    async function add(dish = random.pick(dishes)) {
      const row = { restaurant_id: place.id, order_id: order, menu_item_id: dish.menu_item_id };
      const { data } = await till
        .from("order_items")
        .insert(row)
        .select("id")
        .single()
        .throwOnError();
      lines.push({ id: data.id, price: dish.price });
    }
    /** A table's bill ends with its last money, and what it didn't need is owed back. */
    function take(amount: number) {
      // Must be settled before received changes. With 120 sold and 100 received, a payment of 50
      // adds 20, and the table's bill closes.
      const wasCovered = amount >= uncovered();
      received += Math.min(amount, uncovered());
      if (!ofTable || !wasCovered) return;
      isOpen = false;
      // A dish taken off after it was paid can leave more received than sold; closing cuts that
      // down to the total.
      received = Math.min(received, total());
    }
    const steps: Record<string, () => unknown> = {
      add,
      send: () => till.rpc("send_to_kitchen", { p_order }).throwOnError(),
      async void() {
        // The line leaves the account first, so total shows what would remain. If a partner's
        // order falls below 400 that way, the line goes back and the database isn't asked.
        const [line] = lines.splice(random.number(0, lines.length - 1), 1);
        if (!line) return;
        // The partner has paid for his dishes.
        if (isPartners && total() < OWN_PART) lines.push(line);
        else
          await manager.rpc("void_item", { p_item: line.id, p_reason: "Sold out" }).throwOnError();
      },
      async pay() {
        if (due() === 0) return;
        // Either all that is due or a whole amount below or equal to it. The tip goes to the
        // database but not into the account, so it must not lower what is due.
        const p_amount = random.chance(0.4) ? due() : random.number(1, Math.floor(due()));
        const p_tip = random.pick([0, 0, 15]);
        await till.rpc("pay_order", { p_order, p_method: "cash", p_amount, p_tip }).throwOnError();
        take(p_amount);
      },
      /** As a gateway tells of it, which can't be refused. */
      async "money from afar"() {
        if (isPartners || lines.length === 0) return;
        // May be just enough, 50 when nothing is open, the full total again, or any amount up to
        // 300, so too much and too late both occur.
        const amount = random.pick([uncovered() || 50, total(), random.number(1, 300)]);
        const args = [order, amount, `story ${SEED} ${keys++}`];
        await back.sql("select settle_payment($1, 'upi', $2, 0, null, null, null, $3)", args);
        log.push(`  ${amount}`);
        take(amount);
      },
      async refund() {
        // Whole units that were paid beyond the dishes. For 175.5 received and 120 sold, at most
        // 55 goes back.
        const surplus = Math.floor(received - total());
        if (channel !== "direct_online" || surplus < 1) return;
        const p_refund_amount = random.number(1, surplus);
        const args = { p_order_id: order, p_refund_amount, p_reason: "Late" };
        await manager.rpc("refund_direct_online_order", args).throwOnError();
        received -= p_refund_amount;
      },
      async move() {
        if (!ofTable) return;
        // Goes round tables 1, 2 and 3 and doesn't return to the first one.
        const free = 1 + (table % 3);
        await back.sql("update dining_tables set status = 'free' where id = $1", [tables[free]]);
        const args = { p_order_id: order, p_target_table_id: tables[free] };
        if (free !== table) await till.rpc("move_table", args).throwOnError();
        table = free;
      },
      async "some go to another table"() {
        const [bill] = await back.sql("select guest_count from orders where id = $1", [order]);
        // The count comes from the database because each split takes a guest away; the last one
        // can't be split off.
        if (!ofTable || Number(bill?.guest_count) < 2) return;
        const target = tables[1 + (table % 3)];
        const args = { p_source_table_id: tables[table], p_target_table_id: target };
        await till.rpc("move_table_order", { ...args, p_moving_seats: 1 }).throwOnError();
        // The guest who left has an order of his own now. It is cancelled, so the account has to
        // follow just the one order.
        await back.sql(
          "update orders set status = 'cancelled' where restaurant_id = $1 and id <> $2 and status = 'open' and table_id is not null",
          [place.id, order],
        );
      },
    };
    async function check() {
      // The casts to float make the amounts arrive as numbers, to be compared with the account.
      // The log in the message shows the steps that led to a failure.
      const [bill] = await back.sql(
        `select status not in ('paid', 'cancelled') as "isOpen", received::float, still_due::float as due, total::float from orders where id = $1`,
        [order],
      );
      expect(bill, `story ${story}\n${log.join("\n")}`).toEqual({
        isOpen,
        received,
        due: due(),
        total: total(),
      });
    }

    // The dish for 400 covers the partner's part from the start, so a dish can be taken off only
    // while that stays covered.
    if (isPartners) await add(dishes[3]);
    // Ends early when a payment closes the table's bill.
    for (let step = random.number(3, 14); step > 0 && isOpen; step--) {
      const name = random.pick(Object.keys(steps));
      log.push(name);
      await steps[name]?.();
      await check();
    }
    if (!isOpen) continue;
    // The rest is paid, and the order ends.
    log.push("end");
    // An order without dishes gets one, so there is something to send and to finish.
    if (lines.length === 0) await add();
    await till.rpc("send_to_kitchen", { p_order }).throwOnError();
    // Paying the rest closes a table's bill by itself. With nothing due, the table needs the
    // separate call for a zero balance.
    if (due() > 0) {
      const rest = { p_order, p_method: "card", p_amount: due(), p_expected_due: due() };
      await till.rpc("pay_order", rest).throwOnError();
      take(due());
    } else if (ofTable) {
      await till.rpc("close_zero_balance_order", { p_order }).throwOnError();
    }
    if (!ofTable) {
      // Orders without a table end through their status instead, after their remaining dishes are
      // marked ready.
      await back.sql(
        "update order_items set status = 'ready' where order_id = $1 and status <> 'void'",
        [order],
      );
      const p_status = "paid";
      await till
        .rpc("update_aggregator_order_status", { p_order_id: order, p_status })
        .throwOnError();
    }
    isOpen = false;
    // At the end nothing beyond the price counts as received, less the partner's part: dishes for
    // 455.5 leave 55.5.
    received = Math.min(received, total() - (isPartners ? OWN_PART : 0));
    await check();
  }
});
