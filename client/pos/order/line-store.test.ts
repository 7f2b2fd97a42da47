/*
 * Runs the line store against a real test backend, to show that what staff tap ends up on the
 * order exactly once, whatever the network does. One backend and one restaurant serve the whole
 * file, and open gives each test a fresh order with a store of its own. Writes pass through a
 * wrapper that can slow them down or swallow replies. A test then compares three places: what the
 * till shows, what the device keeps, and which rows the server has.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import type { DataProvider } from "../../core/backend/supabase";
import type { Dish } from "../../menu";
import { createLineStore, type LineWrites, type Memory, type MissedLine } from "./line-store";
import { lineWrites } from "./line-writes";
import { type LineEdit, linesWithEdits, newLine, type OrderLine } from "./lines";

let back: TestBackend;
let till: Awaited<ReturnType<typeof openTill>>;

beforeAll(async () => {
  back = await openTestBackend();
  till = await openTill();
});
afterAll(() => back.close());

async function openTill() {
  const restaurant = await sampleRestaurant(back);
  const waiter = (await restaurant.as("waiter")) as unknown as DataProvider;
  const dishes = new Map<string, Dish>();
  for (const [name, price] of [
    ["Coffee", 120],
    ["Samosa", 60],
    ["Thali", 250],
  ] as const) {
    const id = await restaurant.dish(name, price);
    // Holds just the fields that these tests use; the cast stands in for the rest of a dish.
    dishes.set(name, { id, name, price, station: "kitchen" } as Dish);
  }
  return { restaurant, waiter, dish: (name: string) => dishes.get(name) as Dish };
}

/** What a device keeps while pages come and go. */
function memory<Kept>(): Memory<Kept> {
  // Kept as text, as a device would store it: each read gives new objects, so a store can't change
  // what is kept without calling write.
  let text = "[]";
  return {
    read: () => JSON.parse(text),
    write(all) {
      text = JSON.stringify(all);
    },
  };
}

/** A fresh order and a till whose network does what a test wants. */
async function open(network: { before?: () => Promise<unknown>; loseReplies?: number } = {}) {
  const order = { id: "", restaurant_id: till.restaurant.id };
  const { data } = await till.waiter
    .from("orders")
    .insert({ restaurant_id: order.restaurant_id, channel: "takeaway" })
    .select("id")
    .single()
    .throwOnError();
  order.id = data.id;
  const refusals: string[] = [];
  // Held as a variable and not in memory(), so a test can look at what is still waiting on the
  // device.
  let kept: LineEdit[] = [];
  const missed = memory<MissedLine>();
  const real = lineWrites(till.waiter);
  // Wraps one write so that it goes through the pretended network and then on to the real backend.
  const through = (name: keyof LineWrites) =>
    async function call(...args: unknown[]) {
      await network.before?.();
      // The write reaches the server before the reply is thrown away. That is the hard case: the
      // row may exist while the till believes it failed.
      const answer = await (real[name] as (...a: unknown[]) => PromiseLike<unknown>)(...args);
      if (!network.loseReplies) return answer;
      network.loseReplies--;
      // The shape of an answer when the connection breaks: an error with status 0, unlike a
      // refusal that the server itself sends.
      return { data: null, error: { message: "TypeError: Failed to fetch" }, status: 0 };
    };
  const store = createLineStore({
    writes: Object.fromEntries(
      Object.keys(real).map((name) => [name, through(name as keyof LineWrites)]),
    ) as unknown as LineWrites,
    onRefused: (reason) => refusals.push(reason),
    memory: { read: () => kept, write: (edits) => (kept = JSON.parse(JSON.stringify(edits))) },
    missedMemory: missed,
  });

  const stored = async () => {
    const { data } = await till.waiter
      .from("order_items")
      .select("*")
      .eq("order_id", order.id)
      .order("created_at")
      .throwOnError();
    return data as OrderLine[];
  };
  return {
    order,
    store,
    refusals,
    missed,
    kept: () => kept,
    stored,
    // Read from the server and not from the store, so it proves what was really written.
    counts: async () => (await stored()).map(({ name, qty, status }) => `${qty} ${name} ${status}`),
    enter(name: string) {
      const line = newLine({
        dish: till.dish(name),
        extras: [],
        order,
        taxRate: 5,
        rules: { price_includes_tax: true },
      });
      store.enter(line);
      return line;
    },
  };
}

test("taps on a slow network add up, and reach the server in a few writes", async () => {
  let calls = 0;
  const slow = () => {
    // Counts the writes, each of which is held up by 80 ms, long enough for the taps below to come
    // in meanwhile.
    calls++;
    return new Promise((done) => setTimeout(done, 80));
  };
  const { store, order, enter, counts } = await open({ before: slow });
  const coffee = enter("Coffee");
  for (const qty of [2, 3, 4]) store.change(coffee, { qty });
  enter("Samosa");
  enter("Thali");
  // The first list, the rows read from the server, is empty, so what is shown here comes from the
  // edits alone.
  const shown = linesWithEdits([], store.state().edits, [], 0);
  expect(shown.map(({ qty }) => qty)).toEqual([4, 1, 1]);

  expect(await store.save(order.id)).toBe(true);
  expect(await counts()).toEqual(["4 Coffee draft", "1 Samosa draft", "1 Thali draft"]);
  // Until the order is read again, the till goes by what it wrote.
  const written = linesWithEdits([], store.state().edits, [], 0);
  // 4 × 120 = 480, with nothing added on top because these prices include the tax.
  expect(written.map(({ line_total }) => line_total)).toEqual([480, 60, 250]);
  // Three dishes entered and three changes are six taps; fewer than five writes means that some
  // were joined.
  expect(calls).toBeLessThan(5);
});

test("what a lost reply left behind isn't entered twice", async () => {
  const { store, order, enter, counts, kept } = await open({ loseReplies: 1 });
  const coffee = enter("Coffee");
  store.change(coffee, { qty: 2 });
  expect(await store.save(order.id)).toBe(false);
  // A lost reply means being cut off, not being refused, so the edit has to stay on the device for
  // another try.
  expect(store.state().isCutOff).toBe(true);
  expect(kept()).toHaveLength(1);

  // Changed while nobody knows whether the first write arrived. The next save has to find that
  // line and bring it to 3, not add a second one.
  store.change(coffee, { qty: 3, note: "No onion" });
  expect(await store.save(order.id)).toBe(true);
  expect(await counts()).toEqual(["3 Coffee draft"]);
  expect(kept()).toEqual([]);
  expect(store.state().isCutOff).toBe(false);
});

test("a till that was closed without a connection goes on where it stopped", async () => {
  const { store, order, enter, counts, kept } = await open({ loseReplies: 1 });
  enter("Thali");
  await store.save(order.id);
  // Starts from the edits that the first till left behind, with a working network. The server may
  // already have the thali from the write whose reply was lost.
  const reopened = createLineStore({
    writes: lineWrites(till.waiter),
    onRefused: () => {},
    memory: { read: kept, write: () => {} },
    missedMemory: memory(),
  });
  reopened.resume();
  // resume gives no promise to wait for here, so the test asks until the edits are marked as
  // saved.
  await expect.poll(async () => reopened.state().edits.every((e) => e.savedAt)).toBe(true);
  expect(await counts()).toEqual(["1 Thali draft"]);
});

test("what was taken off again before it was stored never reaches the server", async () => {
  const { store, order, enter, stored } = await open();
  const coffee = enter("Coffee");
  // The store may drop the line on the device, since no save has been awaited yet.
  store.remove(coffee);
  await store.save(order.id);
  expect(await stored()).toEqual([]);
});

test("two tills that raise one line at the same moment both count", async () => {
  const { store, order, enter, counts, stored } = await open();
  enter("Coffee");
  await store.save(order.id);
  const [line] = await stored();
  await lineWrites(till.waiter).change(line?.id as string, { qty: 3 });
  // This till still believes in 1, so its tap means one more. The other has raised the line from 1
  // to 3 meanwhile: 3 + 1 = 4, where writing the plain 2 would lose two coffees.
  store.change(line as OrderLine, { qty: 2 });
  await store.save(order.id);
  expect(await counts()).toEqual(["4 Coffee draft"]);
});

test("a dish that is tapped while its line goes to the kitchen gets a line of its own", async () => {
  const { store, order, enter, counts, stored } = await open();
  enter("Coffee");
  await store.save(order.id);
  const [line] = await stored();
  await till.waiter.rpc("send_to_kitchen", { p_order: order.id }).throwOnError();
  // The till asks for 3, but 1 is already with the kitchen and can't be changed. The 2 that are
  // missing become a new draft.
  store.change(line as OrderLine, { qty: 3 });
  await store.save(order.id);
  expect(await counts()).toEqual(["1 Coffee new", "2 Coffee draft"]);
});

test("taps during a round for the kitchen wait for the next one", async () => {
  const { store, order, enter, counts } = await open();
  const coffee = enter("Coffee");
  // The samosa is entered while the round is running, and isn't among the ids that were given to
  // send.
  const sending = store.send(order.id, [coffee.id], async () => {
    enter("Samosa");
    const { error } = await till.waiter.rpc("send_to_kitchen", { p_order: order.id });
    return !error;
  });
  // Looked at before the round is awaited: the coffee counts as sent on the screen at once, by way
  // of rounds.
  expect(linesWithEdits([], store.state().edits, store.state().rounds, 0)[0]?.status).toBe("new");
  expect(await sending).toBe("sent");
  await store.save(order.id);
  expect(await counts()).toEqual(["1 Coffee new", "1 Samosa draft"]);
});

test("a dish that is sold out keeps no other off the order", async () => {
  const { store, order, enter, counts, refusals } = await open();
  // Changed behind the till's back, so the till still offers the dish and the server is the one to
  // refuse it.
  await back.sql("update menu_items set available = false where name = 'Thali'");
  enter("Thali");
  enter("Samosa");
  enter("Coffee");
  await store.save(order.id);
  expect(await counts()).toEqual(["1 Samosa draft", "1 Coffee draft"]);
  expect(refusals).toEqual(["Thali is currently unavailable"]);
  // Staff were there to see the refusal, so it goes to onRefused and isn't kept in the list of
  // missed lines.
  expect(store.state().missed).toEqual([]);
  await back.sql("update menu_items set available = true");
});

test("what sold out while there was no connection is named until staff have read it", async () => {
  // The wrapper counts this down to 0, so one reply is lost and the second save gets through.
  const network = { loseReplies: 1 };
  const { store, order, enter, counts, missed } = await open(network);
  await back.sql("update menu_items set available = false where name = 'Thali'");
  enter("Thali");
  enter("Coffee");
  expect(await store.save(order.id)).toBe(false);
  expect(await store.save(order.id)).toBe(true);
  expect(await counts()).toEqual(["1 Coffee draft"]);
  // After the outage the refusal comes too late for the tap it belongs to, so the store keeps
  // order, dish and reason for staff to read.
  expect(store.state().missed).toMatchObject([
    { orderId: order.id, dish: "1× Thali", reason: "Thali is currently unavailable" },
  ]);
  // A page loaded anew: the edits start empty, but the missed lines come from the same memory as
  // before.
  const reload = () =>
    createLineStore({
      writes: lineWrites(till.waiter),
      onRefused: () => {},
      memory: memory(),
      missedMemory: missed,
    });
  const reloaded = reload();
  expect(reloaded.state().missed).toEqual(store.state().missed);
  reloaded.forgetMissed();
  // Checked with yet another store, which shows that forgetting also reached the device and not
  // just the open page.
  expect(reload().state().missed).toEqual([]);
  // The backend is shared by the tests of this file, so the thali has to be on sale again for
  // whatever runs next.
  await back.sql("update menu_items set available = true");
});
