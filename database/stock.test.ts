/*
 * Checks how quantities of ingredients and portions change when orders are sent, voided, counted,
 * adjusted by hand or received from a supplier. The tests share one backend and one restaurant,
 * while each of them gets its own rice, oil and dish, so expected numbers start from 100 and 1 and
 * are looked up by id. Setup steps throw on an error, and refusals are read as text through
 * failure. After a step, onShelf compares the quantity with the sum of its recorded movements.
 * Settings of the restaurant outlive a test, so one that switches stock off has to leave it on for
 * those that follow.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";
import { statementsOf } from "./statements";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let manager: Awaited<ReturnType<TestBackend["as"]>>;
let rice: string;
let oil: string;
let dish: string;

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back, "Corner", { inventory_enabled: true });
  manager = await place.as("manager");
});
afterAll(() => back.close());
// Fresh rows for each test, but nothing is removed: what earlier tests inserted stays in the same
// restaurant. Statements that name these ids therefore touch this test's rows alone.
beforeEach(async () => {
  rice = await place.insert("stock_items", { name: "Rice", qty: 100, cost: 2.5 });
  oil = await place.insert("stock_items", { name: "Oil", unit: "l", qty: 1 });
  dish = await place.dish("Fried rice", 90);
  // Per portion: a quarter of rice, and an amount of oil so small that rounding to three decimals
  // would lose it.
  await cooks(dish, { [rice]: 0.25, [oil]: 0.0004 });
});

/**
 * The keys of the recipe are ids of stock items, the values are what one portion takes. Rows go in
 * one after the other, in the order in which the recipe lists them.
 */
async function cooks(menuItem: string, recipe: Record<string, number>) {
  for (const [item, qty] of Object.entries(recipe)) {
    await back.sql(
      "insert into recipes (restaurant_id, menu_item_id, stock_item_id, qty) values ($1, $2, $3, $4)",
      [place.id, menuItem, item, qty],
    );
  }
}

/**
 * The starting quantity is inserted without a movement, so qty should equal that start plus moved.
 * The casts to float let both be compared with plain numbers, and coalesce makes an item without
 * movements read 0 instead of null.
 */
async function onShelf(item: string) {
  const [row] = await back.sql<{ qty: number; moved: number }>(
    `select qty::float, (select coalesce(sum(delta), 0)::float from stock_movements where stock_item_id = s.id) as moved
    from stock_items s where id = $1`,
    [item],
  );
  // NaN equals none of the expected numbers, so an id that finds no row fails the comparison
  // instead of passing as zero.
  return row ?? { qty: Number.NaN, moved: Number.NaN };
}
/**
 * Gives the error's message, or an empty string when the call went through. That is why toBe("")
 * below means success. Calls passed in here must not have throwOnError, or they would reject
 * before the message can be read.
 */
const failure = async (answer: PromiseLike<{ error: { message: string } | null }>) =>
  (await answer).error?.message ?? "";

test("dishes take their ingredients when they are sent, and give them back if nobody began to cook", async () => {
  const order = await place.insert("orders", {});
  const line = { order_id: order, menu_item_id: dish };
  const first = await place.insert("order_items", { ...line, qty: 4 });
  const second = await place.insert("order_items", { ...line, qty: 2 });
  // Adding lines to an order moves nothing yet.
  expect(await onShelf(rice)).toEqual({ qty: 100, moved: 0 });

  await manager.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  // Six portions: 6 × 0.25 is 1.5 of rice, and 6 × 0.0004 is 0.0024 of oil.
  expect(await onShelf(rice)).toEqual({ qty: 98.5, moved: -1.5 });
  expect(await onShelf(oil)).toEqual({ qty: 0.9976, moved: -0.0024 });

  await manager.rpc("set_item_status", { p_item: second, p_status: "preparing" }).throwOnError();
  // The first line is voided twice to show that a repeated tap gives nothing more, and the second
  // is already being prepared when it is voided.
  for (const item of [first, second, first]) {
    await manager.rpc("void_item", { p_item: item, p_reason: "Gone" }).throwOnError();
  }
  // Only the four portions of the first line return, 4 × 0.25 = 1. The half that the second line
  // took stays used.
  expect(await onShelf(rice)).toEqual({ qty: 99.5, moved: -0.5 });
});

test("a dish that is taken back before it is cooked gives back what it took, whatever its recipe says by then", async () => {
  // Gives the dish a count of portions besides its recipe, so one sale draws on both.
  await back.sql("update menu_items set stock_qty = 10 where id = $1", [dish]);
  const order = await place.insert("orders", {});
  // Promise.all keeps the order of its input, so first is the line of 4 and second the line of 2,
  // whichever insert ends earlier.
  const [first, second] = await Promise.all(
    [4, 2].map((qty) => place.insert("order_items", { order_id: order, menu_item_id: dish, qty })),
  );
  await manager.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  const counts = async () => {
    const [row] = await back.sql(
      "select stock_qty::int as portions from menu_items where id = $1",
      [dish],
    );
    return [row?.portions, (await onShelf(rice)).qty, (await onShelf(oil)).qty];
  };
  expect(await counts()).toEqual([4, 98.5, 0.9976]);
  // From here the recipe disagrees with what was taken. Returns worked out from it would give back
  // 4 of rice and no oil.
  await back.sql("update recipes set qty = 1 where stock_item_id = $1", [rice]);
  await back.sql("delete from recipes where stock_item_id = $1", [oil]);
  for (let tap = 0; tap < 2; tap++) {
    await manager.rpc("void_item", { p_item: first, p_reason: "Gone" }).throwOnError();
  }
  // The voided line returns its 4 portions once: 4 + 4 = 8, rice 98.5 + 1 = 99.5, oil 0.9976 +
  // 0.0016 = 0.9992.
  expect(await counts()).toEqual([8, 99.5, 0.9992]);

  // Also after the owner has stopped to keep the shelves.
  await back.sql("update restaurants set settings = '{}' where id = $1", [place.id]);
  await manager.rpc("void_item", { p_item: second, p_reason: "Gone" }).throwOnError();
  // The remaining 2 portions bring rice and oil back to where they began. The slice leaves the
  // portion count out of the comparison.
  expect((await counts()).slice(1)).toEqual([100, 1]);
});

test("portions that were entered stop counting while the owner has stock switched off", async () => {
  const cake = await place.dish("Plum Cake", 10, { stock_qty: 1 });
  // The || merges the one key into the settings and keeps the others, unlike a plain assignment,
  // which replaces them all.
  const setting = (isOn: boolean) =>
    back.sql(
      "update restaurants set settings = settings || jsonb_build_object('inventory_enabled', $2::boolean) where id = $1",
      [place.id, isOn],
    );
  // Sells two cakes although one portion was entered, then reads what is left and whether the cake
  // is still on offer.
  const sell = async () => {
    const order = await place.insert("orders", {});
    await place.insert("order_items", { order_id: order, menu_item_id: cake, qty: 2 });
    await manager.rpc("send_to_kitchen", { p_order: order }).throwOnError();
    const found = "select stock_qty::int as left, available from menu_items where id = $1";
    return (await back.sql(found, [cake]))[0];
  };
  await setting(false);
  expect(await sell()).toEqual({ left: 1, available: true });
  // Also needed by the tests after this one: the restaurant is shared, and the test before emptied
  // its settings.
  await setting(true);
  // Two sold from one stops at 0, not at -1, and takes the cake off sale.
  expect(await sell()).toEqual({ left: 0, available: false });
});

test("portions come back once, as many as were taken, and put back on sale what only they had taken off", async () => {
  const cake = await place.dish("Last Cake", 10, { stock_qty: 3 });
  const count = async () => {
    const [row] = await back.sql("select stock_qty::int, available from menu_items where id = $1", [
      cake,
    ]);
    return [row?.stock_qty, row?.available];
  };
  // Puts all quantities on one order, a line for each, and returns the ids of the lines for
  // takeBack.
  const send = async (...quantities: number[]) => {
    const order = await place.insert("orders", {});
    const lines = [];
    for (const qty of quantities) {
      lines.push(await place.insert("order_items", { order_id: order, menu_item_id: cake, qty }));
    }
    await manager.rpc("send_to_kitchen", { p_order: order }).throwOnError();
    return lines;
  };
  // Goes through the whole list twice, so each line is voided again after all the others were. A
  // second return of any line would show in the count.
  const takeBack = async (lines: string[]) => {
    for (const line of [...lines, ...lines]) {
      await manager.rpc("void_item", { p_item: line, p_reason: "Gone" }).throwOnError();
    }
  };
  const offer = (p_available: boolean) =>
    manager.rpc("set_menu_item_availability", { p_item_id: cake, p_available }).throwOnError();

  let lines = await send(2, 4);
  // Six were ordered with three left, so the lines together took 3.
  expect(await count()).toEqual([0, false]);
  await takeBack(lines);
  // Had the ordered quantities been returned, this would be 6.
  expect(await count()).toEqual([3, true]);

  // Staff took it off: before it sold out, or since.
  lines = await send(1);
  // Two portions are still left here, so it is the staff and not the sale that takes the cake off.
  // The portion comes back, the offer doesn't.
  await offer(false);
  await takeBack(lines);
  expect(await count()).toEqual([3, false]);
  await offer(true);
  lines = await send(3);
  // This time the cake is already sold out when staff take it off. The returned portions must not
  // undo that decision either.
  await offer(false);
  await takeBack(lines);
  expect(await count()).toEqual([3, false]);

  // The next day's portions were counted without yesterday's.
  await offer(true);
  lines = await send(3);
  // Has no where clause, so it makes every recorded taking in the database two days old, which
  // does no harm as long as later tests don't rely on those rows.
  await back.sql("update line_portions set created_at = now() - interval '2 days'");
  // The new count of 8 is entered while yesterday's three are still on an order. Adding them on
  // return would make 11.
  await manager.from("menu_items").update({ stock_qty: 8, available: true }).eq("id", cake);
  await takeBack(lines);
  expect(await count()).toEqual([8, true]);
  // A sale after the new count is returned in full as usual: 8 to 0 and back to 8.
  await takeBack(await send(8));
  expect(await count()).toEqual([8, true]);
});

test("a restaurant that doesn't keep a stock list has none that changes", async () => {
  // Replaces the settings as a whole, so inventory_enabled is the one key left.
  const setting =
    "update restaurants set settings = jsonb_build_object('inventory_enabled', $2::boolean) where id = $1";
  await back.sql(setting, [place.id, false]);
  const order = await place.insert("orders", {});
  const p_item = await place.insert("order_items", { order_id: order, menu_item_id: dish });
  await manager.rpc("send_to_kitchen", { p_order: order }).throwOnError();
  // Switched on again before the void, so that the void can't be skipped merely because stock is
  // off. It has to know that this line took nothing.
  await back.sql(setting, [place.id, true]);
  expect(await onShelf(rice)).toEqual({ qty: 100, moved: 0 });
  // What took nothing gives nothing back.
  await manager.rpc("void_item", { p_item, p_reason: "Gone" }).throwOnError();
  expect(await onShelf(rice)).toEqual({ qty: 100, moved: 0 });
});

test("a count says what was expected, and is refused whole when a number is missing", async () => {
  const count = (...p_counts: unknown[]) =>
    manager.rpc("set_stock_counts", { p_restaurant: place.id, p_counts });
  // The rice in this call is valid. It must still read 100 below, which shows that no part of a
  // refused count is kept.
  expect(await failure(count({ id: rice, qty: 5 }, { id: oil, qty: null }))).toMatch(
    "not a number",
  );
  // An item of another restaurant is answered as one that doesn't exist, and again the valid rice
  // beside it isn't booked.
  const stranger = await sampleRestaurant(back, `Other ${rice}`);
  const theirs = await stranger.insert("stock_items", { name: "Gold", qty: 1 });
  expect(await failure(count({ id: rice, qty: 5 }, { id: theirs, qty: 0 }))).toMatch("not exist");
  expect(await onShelf(rice)).toEqual({ qty: 100, moved: 0 });

  // The same item twice in one count gives one row, and the later number holds: 96.5 - 100 = -3.5,
  // worth -3.5 × 2.5 = -8.75.
  const { data } = await count({ id: rice, qty: 3 }, { id: rice, qty: 96.5 }).throwOnError();
  expect(data).toEqual([
    { name: "Rice", unit: "kg", expected: 100, counted: 96.5, diff: -3.5, value: -8.75 },
  ]);
  expect(await onShelf(rice)).toEqual({ qty: 96.5, moved: -3.5 });
});

test("quantities move through their functions alone, once for each key, and for managers", async () => {
  // The rice's id doubles as the key, since it is new for each test and can't meet a key used
  // before.
  const adjust = {
    p_item: rice,
    p_delta: -2,
    p_reason: "waste",
    p_note: "Spoiled",
    p_idempotency_key: rice,
  };
  await manager.rpc("adjust_stock", adjust).throwOnError();
  await manager.rpc("adjust_stock", adjust).throwOnError();
  // Each change is laid over the same call with the same key. A repeat counts as one only if
  // amount, item and note all agree, otherwise the caller is told what was recorded.
  const correction = [{ p_delta: -0.5 }, { p_item: oil }, { p_note: "Broken" }];
  for (const change of correction) {
    expect(await failure(manager.rpc("adjust_stock", { ...adjust, ...change }))).toBe(
      "The try before this one was recorded, with -2. Look at the stock",
    );
  }
  expect(await onShelf(rice)).toEqual({ qty: 98, moved: -2 });

  const waiter = await place.as("waiter");
  // The key is already recorded, yet the waiter gets the refusal for the role and not the quiet
  // answer of a repeat.
  expect(await failure(waiter.rpc("adjust_stock", adjust))).toBe(
    "Changing the stock requires a manager",
  );
  expect(await failure(manager.from("stock_items").update({ qty: 7 }).eq("id", rice))).not.toBe("");
  // Direct updates are refused for qty but not for the table: the minimum can be changed this way,
  // and the quantity stays as it was.
  await manager.from("stock_items").update({ min_qty: 7 }).eq("id", rice).throwOnError();
  expect(await onShelf(rice)).toEqual({ qty: 98, moved: -2 });
});

describe("an order to a supplier", () => {
  let supplier: string;
  // Sorts the lines by id, because the tests pick them by position.
  const read = async (id: string) => {
    const { data } = await manager
      .from("purchase_orders")
      .select(
        "status, invoice_total, purchase_order_lines (id, stock_item_id, qty_ordered, qty_received)",
      )
      .eq("id", id)
      .order("id", { referencedTable: "purchase_order_lines" })
      .single()
      .throwOnError();
    return data;
  };
  // Runs after the outer beforeEach, which creates the rice and oil used here. Rice gets a minimum
  // of 200 and no par, oil a minimum of 1 and a par of 2.2.
  beforeEach(async () => {
    supplier = await place.insert("suppliers", { name: "Mill" });
    await back.sql(
      `update stock_items set supplier_id = $1, min_qty = case id when $2 then 200 else 1 end, par_qty = case id when $3 then 2.2 end
      where id in ($2, $3)`,
      [supplier, rice, oil],
    );
    // Brings oil to 1.2, above its minimum, so an order filled for this supplier holds rice alone
    // unless a test raises that minimum.
    await manager
      .rpc("adjust_stock", { p_item: oil, p_delta: 0.2, p_reason: "correction" })
      .throwOnError();
  });

  test("is filled with what runs low, and arrives in parts", async () => {
    // Oil now stands exactly at its minimum, which already counts as running low. Rice has no par,
    // and its 300 is twice the minimum of 200 less the 100 at hand.
    await back.sql("update stock_items set min_qty = 1.2 where id = $1", [oil]);
    const { data: id } = await manager
      .rpc("create_po_for_supplier", { p_supplier: supplier })
      .throwOnError();
    const order = await read(id);
    // 2.2 less 1.2 is one, whatever a computer's fractions make of it.
    expect(order.purchase_order_lines).toMatchObject([
      { stock_item_id: oil, qty_ordered: 1 },
      { stock_item_id: rice, qty_ordered: 300 },
    ]);
    const [first, second] = order.purchase_order_lines.map((line) => line.id);
    // Quantities go by position, oil first and rice second. Inside the map, place is that position
    // and hides the restaurant of the same name.
    const receive = (quantities: number[], total: number | null, key: string) =>
      manager.rpc("receive_purchase_order", {
        p_po: id,
        p_invoice_no: "A-7",
        p_invoice_total: total,
        p_lines: [first, second].map((line_id, place) => ({
          line_id,
          qty_received: quantities[place],
          unit_cost: 3,
        })),
        p_idempotency_key: key,
      });
    await receive([1, 100], 303, "one").throwOnError();
    // Same key, so the boxes are booked once: rice is at 200 and not 300.
    await receive([1, 100], 303, "one").throwOnError();
    expect(await onShelf(rice)).toMatchObject({ qty: 200 });
    expect(await read(id)).toMatchObject({ status: "partial" });
    // 250 arrive where 200 were open. The surplus is accepted, 200 + 250 = 450, and the order is
    // complete.
    await receive([0, 250], 1050, "two").throwOnError();
    expect(await read(id)).toMatchObject({ status: "received", invoice_total: 1050 });
    expect(await onShelf(rice)).toMatchObject({ qty: 450 });
    expect(await failure(receive([0, 1], null, "three"))).toBe("This order is received by now");

    const { data: expenses } = await manager
      .from("expenses")
      .select("amount, vendor, source")
      .eq("purchase_order_id", id);
    // Both deliveries named invoice A-7, so there is one expense, and its amount is the later
    // total, not 303 + 1050.
    expect(expenses).toEqual([{ amount: 1050, vendor: "Mill", source: "supplier_invoice" }]);
  });

  test("is received once when two people count the same boxes", async () => {
    const { data: id } = await manager
      .rpc("create_po_for_supplier", { p_supplier: supplier })
      .throwOnError();
    const [line] = (await read(id)).purchase_order_lines;
    // Received_before is what the person saw as already received when counting. The keys differ
    // here, so the key alone couldn't tell that both counted the same boxes.
    const receive = (received_before: number, key: string) =>
      manager.rpc("receive_purchase_order", {
        ...{ p_po: id, p_invoice_no: null, p_invoice_total: null, p_idempotency_key: key },
        p_lines: [{ line_id: line?.id, received_before, qty_received: 30, unit_cost: 0.0125 }],
      });
    await receive(0, "cook").throwOnError();
    // The order has 30 received by now, while this call still says 0.
    expect(await failure(receive(0, "owner"))).toMatch("booked a delivery of this order meanwhile");
    expect(await onShelf(rice)).toMatchObject({ qty: 130 });
    const { data: item } = await manager.from("stock_items").select("cost").eq("id", rice).single();
    // The cost becomes the price of the latest delivery with all four decimals, not an average
    // with the 2.5 of before.
    expect(item?.cost).toBe(0.0125);
    // With the current 30 as its starting point, a further delivery is accepted.
    await receive(30, "later").throwOnError();
  });

  test("shares an invoice with the other order that it is for", async () => {
    const another = await place.insert("suppliers", { name: "Dairy" });
    // Inserted as sent at once, with 500 ordered, so that deliveries of one at a time never
    // complete it.
    const order = async (supplier_id: string) => {
      const po_id = await place.insert("purchase_orders", { supplier_id, status: "sent" });
      const line = { po_id, stock_item_id: rice, qty_ordered: 500 };
      return { po_id, line: await place.insert("purchase_order_lines", line) };
    };
    const [monday, friday, cheese] = [
      await order(supplier),
      await order(supplier),
      await order(another),
    ];
    // Books a delivery of one, then lists the amounts of all expenses whose invoice number begins
    // with B-, smallest first. The prefix keeps out the A-7 of another test.
    const receive = async ({ po_id, line }: typeof monday, no: string | null, total: number) => {
      const invoice = { p_invoice_no: no, p_invoice_total: total };
      const p_lines = [{ line_id: line, qty_received: 1 }];
      await manager
        .rpc("receive_purchase_order", { p_po: po_id, ...invoice, p_lines })
        .throwOnError();
      const expenses = manager.from("expenses").select("amount").like("invoice_no", "B-%");
      const { data } = await expenses.order("amount").throwOnError();
      return data?.map(({ amount }) => amount);
    };
    await receive(monday, "B-1", 500);
    expect(await receive(friday, "B-1", 500)).toEqual([500]);
    expect(await receive(friday, "B-1", 500)).toEqual([500]);
    // The total was corrected on the paper that came with the rest.
    expect(await receive(friday, "B-1", 520)).toEqual([520]);
    // The same number from another supplier is another invoice.
    expect(await receive(cheese, "B-1", 520)).toEqual([520, 520]);
    expect(await receive(friday, "B-2", 520)).toEqual([520, 520, 520]);
    // Monday's order hadn't used B-2 yet and brings a different total, so it gets its own expense.
    // Friday's 520 is not overwritten, unlike the correction above, which came from an order
    // already booked under that number.
    expect(await receive(monday, "B-2", 70)).toEqual([70, 520, 520, 520]);
    // Moves the expenses 40 days back. A number that returns after that long is taken as a new
    // invoice, which adds a fourth 520.
    await back.sql("update expenses set spent_on = spent_on - 40 where restaurant_id = $1", [
      place.id,
    ]);
    const next = await order(supplier);
    expect(await receive(next, "B-1", 520)).toEqual([70, 520, 520, 520, 520]);
  });

  test("adds up the invoices of its deliveries, also those without a number", async () => {
    const { data: id } = await manager
      .rpc("create_po_for_supplier", { p_supplier: supplier })
      .throwOnError();
    const [line] = (await read(id)).purchase_order_lines;
    // Two equal totals without a number or a key remain two deliveries, since nothing marks the
    // second as a repeat.
    for (const total of [100, 100, 50]) {
      const lines = [{ line_id: line?.id, qty_received: 1 }];
      await manager
        .rpc("receive_purchase_order", {
          p_po: id,
          p_invoice_no: null,
          p_invoice_total: total,
          p_lines: lines,
        })
        .throwOnError();
    }
    const { data: expenses } = await manager
      .from("expenses")
      .select("amount")
      .eq("purchase_order_id", id)
      .order("amount");
    expect(expenses).toEqual([{ amount: 50 }, { amount: 100 }, { amount: 100 }]);
  });

  test("moves one way, and keeps its lines once it was sent", async () => {
    const made = { restaurant_id: place.id, supplier_id: supplier };
    const { data: order } = await manager
      .from("purchase_orders")
      .insert(made)
      .select("id")
      .single()
      .throwOnError();
    const line = { po_id: order.id, restaurant_id: place.id, stock_item_id: rice, qty_ordered: 4 };
    // A function, because each request needs a builder of its own.
    const lines = () => manager.from("purchase_order_lines");
    const become = (status: string) =>
      failure(manager.from("purchase_orders").update({ status }).eq("id", order.id));
    expect(await failure(lines().insert(line))).toBe("");
    // The order is still a draft here, so it isn't the status that refuses this: managers may not
    // write qty_received themselves.
    expect(await failure(lines().insert({ ...line, stock_item_id: oil, qty_received: 4 }))).toMatch(
      "permission denied",
    );
    // The message names the status the order has, not the one asked for. The steps that pass here
    // are draft to sent and sent to cancelled.
    expect(await become("received")).toBe("This order is draft by now");
    expect(await become("sent")).toBe("");
    const sent = "This order is sent by now";
    expect(await failure(lines().insert({ ...line, stock_item_id: oil }))).toBe(sent);
    expect(await failure(lines().update({ qty_ordered: 9 }).eq("po_id", order.id))).toBe(sent);
    expect(await failure(lines().delete().eq("po_id", order.id))).toBe(sent);
    expect(await failure(manager.from("purchase_orders").delete().eq("id", order.id))).toMatch(
      "cancelled, not deleted",
    );
    expect(await become("cancelled")).toBe("");
    expect(await become("sent")).toBe("This order is cancelled by now");

    const { data: draft } = await manager
      .from("purchase_orders")
      .insert(made)
      .select("id")
      .single()
      .throwOnError();
    await lines()
      .insert({ ...line, po_id: draft.id })
      .throwOnError();
    // A draft may be deleted, and its lines go with it.
    await manager.from("purchase_orders").delete().eq("id", draft.id).throwOnError();
    expect((await lines().select("id").eq("po_id", draft.id)).data).toEqual([]);
  });
});

// The embedded database knows one person at a time: this needs a server.
test.skipIf(!process.env.TEST_DATABASE_URL)(
  "twenty sales, voids and a count at the same moment leave the right stock",
  async () => {
    const other = await place.dish("Rice in oil", 60);
    // Lists oil before rice, the reverse of the first dish. Sales that locked items in the order
    // of their recipe could block each other here.
    await cooks(other, { [oil]: 0.01, [rice]: 1 });
    const as = statementsOf(back);
    const person = { role: "authenticated" as const, sub: await back.userId("manager-corner") };
    const orders = await Promise.all(
      Array.from({ length: 20 }, async (_, number) => {
        const order = await place.insert("orders", {});
        // The quantities run 1, 2, 3 and over again: seven orders of 1, seven of 2 and six of 3
        // make 39 portions of each dish.
        const lines = [dish, other].map((menu_item_id) =>
          place.insert("order_items", { order_id: order, menu_item_id, qty: 1 + (number % 3) }),
        );
        return { order, lines: await Promise.all(lines) };
      }),
    );
    // Orders compete with each other and with the count, but within one order the void waits for
    // the sending.
    await Promise.all([
      ...orders.map(async ({ order, lines }, number) => {
        await as(person, "select send_to_kitchen($1)", [order]);
        // Orders 0, 4, 8, 12 and 16 void their second dish, which is 1 + 2 + 3 + 1 + 2 = 9
        // portions.
        if (number % 4 === 0) await as(person, "select void_item($1, 'Gone')", [lines[1]]);
      }),
      as(person, "select count(*) from set_stock_counts($1, $2)", [
        place.id,
        JSON.stringify([oil, rice].map((id) => ({ id, qty: 50 }))),
      ]),
    ]);
    // The sum comes out only if returned rice is booked under the reason sale too, so that it
    // cancels what was taken.
    const [sold] = await back.sql(
      `select sum(delta)::float as rice from stock_movements where stock_item_id = $1 and reason = 'sale'`,
      [rice],
    );
    // 39 portions of each dish, less the nine of the second one that were voided.
    expect(sold?.rice).toBeCloseTo(-(39 * 0.25 + 30), 6);
    const { qty, moved } = await onShelf(rice);
    // Holds wherever the count fell in between, because its difference is a movement as well. A
    // lost update would break it.
    expect(qty).toBeCloseTo(100 + moved, 6);
    // After the count sets 50, voids can return at most 9 of rice. Without the count 100 - 39.75 =
    // 60.25 would be left, just over this limit.
    expect(qty).toBeLessThanOrEqual(50 + 10);
  },
);
