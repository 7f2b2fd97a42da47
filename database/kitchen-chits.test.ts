/*
 * Follows kitchen tickets from the order to the paper. send_to_kitchen turns an order's lines into
 * tickets for the printers of their stations, and a till claims one, prints it and reports how it
 * went; what failed or is in doubt stays in the open list until a person settles it. Dishes taken
 * off and tables changed after printing come as correction slips by the same road. The tests share
 * one restaurant and run in order: several clear kitchen_chits first, and stations made by one are
 * still there for the next.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let waiter: SupabaseClient;
let hot: string;
let bar: string;
let soup: string;
let beer: string;

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  waiter = await place.as("waiter");
  hot = await place.insert("printers", { name: "Pass", ip_address: "192.0.2.201" });
  bar = await place.insert("printers", { name: "Bar", connection_type: "browser" });
  const off = await place.insert("printers", { name: "Broken", is_active: false });
  // Hot Kitchen also lists a printer that is switched off and an id that belongs to none; neither
  // may get a ticket. Bar prints on two, so one beer makes two tickets.
  const stations = [
    { name: "Hot Kitchen", code: "kitchen", assigned_printer_ids: [hot, off, crypto.randomUUID()] },
    { name: "Bar", code: "bar", sort_order: 1, assigned_printer_ids: [bar, hot] },
    { name: "Closed", code: "closed", is_active: false, assigned_printer_ids: [hot] },
  ];
  for (const station of stations) await place.insert("kitchen_stations", station);
  // Soup names no station and comes out at Hot Kitchen, while Beer gives its station by name and
  // not by code.
  soup = await place.dish("Soup", 100);
  beer = await place.dish("Beer", 200, { station: "Bar" });
});
afterAll(() => back.close());

const enter = (order_id: string, menu_item_id: string, more = {}) =>
  place.insert("order_items", { order_id, menu_item_id, ...more });
const send = (p_order: string) => waiter.rpc("send_to_kitchen", { p_order }).throwOnError();
/**
 * Gives one ticket, which then counts as printing on that printer, or null when there is none to
 * hand out.
 */
const claim = async (p_printer: string, who = waiter) =>
  (await who.rpc("claim_kitchen_chit", { p_printer }).throwOnError()).data;
/**
 * The attempt comes from the claim; a report with an older one leaves the ticket as it is.
 */
const report = (chit: { id: string; attempt: number }, p_state: string) =>
  waiter
    .rpc("report_kitchen_chit", { p_chit: chit.id, p_attempt: chit.attempt, p_state })
    .throwOnError();
const open = async () =>
  (await waiter.rpc("open_kitchen_chits", { p_restaurant: place.id }).throwOnError()).data;
/**
 * True asks for the tickets to be printed again, false closes them.
 */
const settle = (p_chits: string[], p_print_again: boolean) =>
  waiter
    .rpc("settle_kitchen_chits", { p_restaurant: place.id, p_chits, p_print_again })
    .throwOnError();

test("a printer keeps its language under every name, and what it leaves unprinted waits for an answer", async () => {
  const device = {
    name: "Star",
    device_type: "kitchen_printer",
    model: "TSP143",
    connection_protocol: "raw_tcp",
    ip_address: "192.0.2.7",
    port: 9100,
  };
  const hardware = await place.insert("network_hardware", device);
  // The address is the same as the device's, and that joins the two: the printer takes its model
  // from the device.
  const printer = await place.insert("printers", { name: "Grill", ip_address: "192.0.2.7" });
  await place.insert("kitchen_stations", {
    name: "Grill",
    code: "grill",
    assigned_printer_ids: [printer],
  });
  const order = await place.insert("orders", {});
  await enter(order, await place.dish("Steak", 300, { station: "grill" }));
  // Name and address change together, so the model below can't be found by comparing either of
  // them; the link made at the start has to last.
  await back.sql(
    "update printers set name = 'By the window', ip_address = '192.0.2.8' where id = $1",
    [printer],
  );
  await send(order);
  expect(await open()).toMatchObject([{ printer: { name: "By the window", model: "TSP143" } }]);
  await back.sql("delete from network_hardware where id = $1", [hardware]);
  // The printer goes with its device. An empty select list will do, as the number of rows is what
  // matters.
  expect(await back.sql("select from printers where id = $1", [printer])).toEqual([]);
  const [left] = await open();
  expect(left).toMatchObject({ state: "failed", has_printer: false, printer: { name: "Grill" } });
  // With no printer to go to, asking for another print leaves the ticket failed; declining closes
  // it.
  await settle([left.id], true);
  expect(await open()).toMatchObject([{ id: left.id, state: "failed" }]);
  await settle([left.id], false);
  expect(await open()).toEqual([]);
  // Or it comes out of the next printer that is connected.
  await back.sql("update order_items set status = 'served' where order_id = $1", [order]);
});

test("each printer of a station gets one ticket for each round, once", async () => {
  const table = await place.table("7");
  const order = await place.insert("orders", { table_id: table });
  await enter(order, soup, { qty: 2, note: "No salt", course: 2 });
  await enter(order, beer);
  await send(order);
  // The second call finds nothing new to send and must add no ticket. Soup has made one for hot,
  // beer one for bar and one for hot.
  await send(order);
  const waiting = await open();
  expect(waiting.map((chit: { station: string }) => chit.station).sort()).toEqual([
    "Bar",
    "Bar",
    "Hot Kitchen",
  ]);
  expect(waiting.find((chit: { printer_id: string }) => chit.printer_id === hot)).toMatchObject({
    state: "waiting",
    place: "Table 7",
    printer: { connection_protocol: "raw_tcp", ip_address: "192.0.2.201", port: 9100 },
  });

  // The second till hears of the same ticket and gets none while the first prints.
  const [first, second] = await Promise.all([claim(hot), claim(hot)]);
  // Either call may win. Two tickets wait for hot, and still one claim comes back empty, because a
  // printer gets its next ticket after the report on the one before.
  const taken = first ?? second;
  expect([first, second].filter(Boolean)).toHaveLength(1);
  expect(taken).toMatchObject({
    restaurant: "Corner",
    station: "Hot Kitchen",
    place: "Table 7",
    lines: [{ qty: 2, name: "Soup", note: "No salt", course: 2, modifiers: [] }],
  });
  await report(taken, "printed");
  const next = await claim(hot);
  expect(next).toMatchObject({ station: "Bar", lines: [{ name: "Beer" }] });
  await report(next, "printed");
  expect(await claim(hot)).toBeNull();

  // A new round carries what was added since the last: one soup, not three.
  await enter(order, soup);
  await send(order);
  expect(await claim(hot)).toMatchObject({ lines: [{ qty: 1, name: "Soup" }] });
});

test("a ticket that may have come out waits for a person, and prints again only when asked", async () => {
  await back.sql("delete from kitchen_chits");
  const order = await place.insert("orders", { channel: "takeaway" });
  await enter(order, soup);
  await send(order);
  const lost = await claim(hot);
  // Moves the clock for a till that has been silent for a minute. Nobody has reported the ticket,
  // but it now reads as unsure, and it isn't handed out again by itself, since the paper may
  // already lie in the kitchen.
  await back.sql("update kitchen_chits set changed_at = now() - interval '1 minute'");
  expect(await open()).toMatchObject([{ state: "unsure", place: "takeaway" }]);
  expect(await claim(hot)).toBeNull();

  await settle([lost.id], true);
  await settle([lost.id], true);
  const again = await claim(hot);
  expect(again.id).toBe(lost.id);
  // The till that had gone to sleep wakes up: its word is about the first paper.
  await report(lost, "printed");
  // lost carries the earlier attempt, so its late "printed" doesn't end the print under way. again
  // has the current one, and its "failed" counts.
  expect(await open()).toMatchObject([{ state: "printing" }]);
  await report(again, "failed");
  expect(await open()).toMatchObject([{ state: "failed" }]);
  await settle([lost.id], false);
  expect(await open()).toEqual([]);
});

test("nothing is printed that the kitchen has no use for any more", async () => {
  await back.sql("delete from kitchen_chits");
  const [served, late, voided] = await Promise.all(
    ["served", "late", "void"].map(() => place.insert("orders", { channel: "takeaway" })),
  );
  for (const order of [served, late, voided]) {
    await enter(order as string, soup);
    await send(order as string);
  }
  await back.sql("update order_items set status = 'served' where order_id = $1", [served]);
  await back.sql("update order_items set status = 'void' where order_id = $1", [voided]);
  // Twenty minutes after it was asked for, a ticket no longer prints by itself but is shown as
  // failed. A person who still wants it gets it in spite of its age.
  const earlier = "update kitchen_chits set requested_at = now() - interval '20 minutes'";
  await back.sql(`${earlier} where order_id = $1`, [late]);
  expect(await claim(hot)).toBeNull();
  const [missed, ...others] = await open();
  expect(missed).toMatchObject({ state: "failed" });
  expect(others).toEqual([]);
  await settle([missed.id], true);
  expect(await claim(hot)).toMatchObject({ id: missed.id });
});

test("what the kitchen has on paper is taken back on paper, once, and goes to the new table with its party", async () => {
  await back.sql("delete from kitchen_chits");
  // Correction slips go to a till that asks for them with p_with_corrections; the plain claim
  // further down gets null while one is waiting.
  const correct = async () =>
    (await waiter.rpc("claim_kitchen_chit", { p_printer: hot, p_with_corrections: true })).data;
  const manager = await place.as("manager");
  const takeOff = (p_item: string) =>
    manager.rpc("void_item", { p_item, p_reason: "Guest changed his mind" }).throwOnError();
  const [here, there] = [await place.table("21"), await place.table("22")];
  const order = await place.insert("orders", { table_id: here });
  const [first, second] = [await enter(order, soup, { qty: 2 }), await enter(order, soup)];
  await send(order);
  await report(await claim(hot), "printed");
  // Sent but not claimed, so the kitchen has no paper of it, and taking it off makes neither a
  // ticket nor a slip.
  const neverPrinted = await enter(order, soup);
  await send(order);
  await takeOff(neverPrinted);
  expect(await correct()).toBeNull();

  await takeOff(first);
  // A page of the version before would print it as a new order.
  expect(await open()).toEqual([]);
  expect(await claim(hot)).toBeNull();
  const slip = await correct();
  expect(slip).toMatchObject({
    kind: "void",
    place: "Table 21",
    lines: [{ qty: 2, name: "Soup" }],
  });
  expect(slip.lines).toHaveLength(1);
  await report(slip, "printed");
  expect(await correct()).toBeNull();

  const move = (p_target_table_id: string) =>
    waiter.rpc("move_table", { p_order_id: order, p_target_table_id }).throwOnError();
  // There and back before a slip was claimed leaves the paper right, so nothing comes out. The
  // third move is the one the kitchen must hear of.
  await move(there);
  await move(here);
  expect(await correct()).toBeNull();
  await move(there);
  const moved = await correct();
  expect(moved).toMatchObject({ kind: "move", moved_from: "21", place: "Table 22" });
  // One line is left to move, for first and neverPrinted have been taken off.
  expect(moved.lines).toHaveLength(1);
  await report(moved, "printed");

  await takeOff(second);
  // Cancelling the order must not swallow the slip for a dish that stands on paper. The slip names
  // the table the party sits at now.
  await manager.from("orders").update({ status: "cancelled" }).eq("id", order).throwOnError();
  expect(await correct()).toMatchObject({ kind: "void", place: "Table 22" });
});

test("a slip takes back what came to stand on paper, and no dish besides", async () => {
  await back.sql("delete from kitchen_chits");
  const corrections = { p_restaurant: place.id, p_with_corrections: true };
  const seen = async () =>
    (await waiter.rpc("open_kitchen_chits", corrections).throwOnError()).data.map(
      ({ kind, state }: { kind: string; state: string }) => `${kind} ${state}`,
    );
  const correct = async () =>
    (await waiter.rpc("claim_kitchen_chit", { p_printer: hot, p_with_corrections: true })).data;
  // A plain update instead of void_item: the change of status is enough to bring about a slip.
  const takeOff = (line: string) =>
    back.sql("update order_items set status = 'void' where id = $1", [line]);
  const [here, there, far] = [
    await place.table("31"),
    await place.table("32"),
    await place.table("33"),
  ];
  const order = await place.insert("orders", { table_id: here });
  const [first, second] = [await enter(order, soup), await enter(order, soup, { qty: 2 })];
  await send(order);

  // Taken off while the printer fails: the next try no longer names it.
  const ticket = await claim(hot);
  await takeOff(first);
  await report(ticket, "failed");
  await settle([ticket.id], true);
  // The single soup is gone and the line of two is left. This claim gets no report, so the ticket
  // stays in print for the next steps.
  expect((await claim(hot)).lines).toMatchObject([{ qty: 2 }]);
  // The till falls silent, and a person at another one must learn that the kitchen may cook for nobody.
  const third = await enter(order, soup, { qty: 3 });
  await takeOff(second);
  // The slip is listed while its ticket is still being printed; the ticket, with no dish left on
  // it, isn't.
  expect(await seen()).toEqual(["void waiting"]);
  await back.sql("update kitchen_chits set changed_at = now() - interval '1 minute'");
  // After a minute of silence the slip can be claimed. It names the two soups and not the third
  // line, which hasn't been sent yet.
  const slip = await correct();
  expect(slip).toMatchObject({ kind: "void", lines: [{ qty: 2 }] });
  await report(slip, "printed");
  expect(await correct()).toBeNull();

  // There and back before the slip came out, and on with what was ordered since.
  const move = (p_target_table_id: string) =>
    waiter.rpc("move_table", { p_order_id: order, p_target_table_id }).throwOnError();
  await send(order);
  await report(await claim(hot), "printed");
  await move(there);
  await move(here);
  await enter(order, soup, { qty: 4 });
  await send(order);
  await report(await claim(hot), "printed");
  // The paper still says 31, because the trip to 32 was undone before a slip came out, so
  // moved_from is 31. The lines of 3 and 4 were printed in different rounds and move on one slip.
  await move(far);
  const moved = await correct();
  expect(moved).toMatchObject({ kind: "move", moved_from: "31", lines: [{ qty: 3 }, { qty: 4 }] });
  await report(moved, "printed");
  expect(await correct()).toBeNull();
  await takeOff(third);
  expect(await correct()).toMatchObject({ kind: "void", lines: [{ qty: 3 }] });
});

test("the kitchen and other restaurants print no tickets here", async () => {
  const elsewhere = await sampleRestaurant(back, "Elsewhere");
  const strangers = [await elsewhere.as("manager"), await place.as("kitchen")];
  for (const who of strangers) {
    const { error } = await who.rpc("claim_kitchen_chit", { p_printer: hot });
    expect(error?.message).toMatch(/does not exist|requires the till/);
  }
  const args = { p_restaurant: place.id };
  const seen = await strangers[0]?.rpc("open_kitchen_chits", args);
  expect(seen?.data).toEqual([]);
  // Staff change tickets through the functions; deleting from the table itself is refused even to
  // a waiter of the house.
  const { error } = await waiter.from("kitchen_chits").delete().eq("restaurant_id", place.id);
  expect(error?.code).toBe("42501");
});

test("a dish comes out at the kitchen when its station is switched off, or never was", async () => {
  const order = await place.insert("orders", {});
  await enter(order, await place.dish("Sorbet", 90, { station: "closed" }));
  await enter(order, await place.dish("Toast", 90, { station: "never-there" }));
  const closing = { name: "Wok", code: "wok", assigned_printer_ids: [bar] };
  const wok = await place.insert("kitchen_stations", closing);
  await enter(order, await place.dish("Noodles", 90, { station: "wok" }));
  // Noodles were entered while Wok was open and are sent after it has closed, so they too go to
  // the kitchen. The three dishes share one ticket, since hot is the one working printer there.
  await back.sql("update kitchen_stations set is_active = false where id = $1", [wok]);
  await send(order);
  const chits = await back.sql(
    "select station, printer_id, cardinality(line_ids) as dishes from kitchen_chits where order_id = $1",
    [order],
  );
  expect(chits).toEqual([{ station: "kitchen", printer_id: hot, dishes: 3 }]);
});

async function stationWith(code: string, ...printers: string[]) {
  const names = printers.map((name) => place.insert("printers", { name: `${name} of ${code}` }));
  // Promise.all keeps the order of the names, so a caller can tell the printers apart by their
  // place in the list.
  const assigned_printer_ids = await Promise.all(names);
  const station = { name: code, code, assigned_printer_ids };
  return { id: await place.insert("kitchen_stations", station), printers: assigned_printer_ids };
}
/**
 * Replaces the whole list: a printer that isn't named here is taken from the station.
 */
const assign = (station: string, ...printers: string[]) =>
  back.sql("update kitchen_stations set assigned_printer_ids = $2 where id = $1", [
    station,
    printers,
  ]);
const correct = async (p_printer: string) =>
  (await waiter.rpc("claim_kitchen_chit", { p_printer, p_with_corrections: true })).data;

test("what a dead printer left comes out of the one that takes its place, and nothing twice", async () => {
  await back.sql("delete from kitchen_chits");
  const { id: station, printers } = await stationWith("pastry", "Old", "Window");
  const [old, window] = printers as [string, string];
  const cake = await place.dish("Cake", 100, { station: "pastry" });
  const [table, next] = [await place.table("41"), await place.table("42")];
  const order = await place.insert("orders", { table_id: table });
  // The quantity differs from round to round, so a ticket or slip can be told by its qty.
  const send1 = async (qty: number) => {
    const line = await enter(order, cake, { qty });
    await send(order);
    return line;
  };
  const printed = await send1(1);
  await report(await claim(old), "printed");
  await report(await claim(window), "printed");
  await send1(2);
  await report(await claim(old), "failed");
  await report(await claim(window), "printed");
  const unsure = await send1(3);
  await report(await claim(old), "unsure");
  await report(await claim(window), "printed");
  const later = await send1(4);
  // On old, round 1 is now printed, 2 failed, 3 unsure and 4 in print. Window has printed the
  // first three, and its ticket for round 4 is waiting.
  const underWay = await claim(old);

  // The other one has all of it: nothing is missing but what may have come out.
  const fresh = await place.insert("printers", { name: "New" });
  await assign(station, window, fresh);
  expect(await claim(old)).toBeNull();
  // The new printer gets round 2, which failed. Round 1 is on paper, round 3 may be and needs a
  // person, and round 4 is still in print on old, so the next claim finds nothing.
  const handedOver = await claim(fresh);
  expect(handedOver.lines).toMatchObject([{ qty: 2 }]);
  await report(handedOver, "printed");
  expect(await claim(fresh)).toBeNull();
  // The till learns that the old one is dead when it has left.
  await report(underWay, "failed");
  expect((await claim(fresh)).lines).toMatchObject([{ qty: 4 }]);
  // Ends round 4 on the new printer, which would otherwise stay busy and get nothing more.
  await back.sql("update kitchen_chits set state = 'printed' where state = 'printing'");
  await back.sql("delete from printers where id = $1", [old]);
  const [doubtful] = (await open()).filter(({ state }: { state: string }) => state === "unsure");
  // Round 3 was meant for a printer that is deleted by now; asked for again, it comes out of the
  // new one.
  await settle([doubtful.id], true);
  expect((await claim(fresh)).lines).toMatchObject([{ qty: 3 }]);
  // This also marks window's waiting ticket, so round 4 counts as being on paper there and can be
  // taken back.
  await back.sql("update kitchen_chits set state = 'printed'");

  // What stands on the old one's paper is taken back by the new one.
  const takeOff = (line: string) =>
    back.sql("update order_items set status = 'void' where id = $1", [line]);
  for (const line of [printed, unsure, later]) await takeOff(line);
  await waiter.rpc("move_table", { p_order_id: order, p_target_table_id: next }).throwOnError();
  const slips = async (printer: string) => {
    const texts: string[] = [];
    // A slip has to be reported before the next claim, or the printer stays busy and the loop ends
    // early.
    for (let slip = await correct(printer); slip; slip = await correct(printer)) {
      // The list of quantities turns into text with commas, so "void 1" is a slip with a single
      // line of one cake.
      texts.push(`${slip.kind} ${slip.lines.map(({ qty }: { qty: number }) => qty)}`);
      await report(slip, "printed");
    }
    return texts;
  };
  expect(await slips(window)).toEqual(["void 1", "void 3", "void 4", "move 2"]);
  // The same slips as on window, round 1 included, although that was printed on old and not here.
  // Round 2 is the one left to move.
  expect(await slips(fresh)).toEqual(["void 1", "void 3", "void 4", "move 2"]);
});

test("a station that closes keeps its board, and gets none of what was held for it", async () => {
  const { id } = await stationWith("desserts", "Sweet");
  const order = await place.insert("orders", {});
  const tart = await place.dish("Tart", 90, { station: "desserts" });
  const sent = await enter(order, tart);
  await send(order);
  const held = await enter(order, tart, { course: 2 });
  const stations = async () =>
    Object.fromEntries(
      (
        await back.sql<{ id: string; station: string }>(
          "select id, station from order_items where order_id = $1",
          [order],
        )
      ).map((line) => [line.id, line.station]),
    );
  // The line already sent keeps the closed station. The held one finds it closed when its course
  // is fired and goes to the kitchen.
  await back.sql("update kitchen_stations set is_active = false where id = $1", [id]);
  await waiter.rpc("fire_course", { p_order_id: order, p_course: 2 }).throwOnError();
  expect(await stations()).toEqual({ [sent]: "desserts", [held]: "kitchen" });

  // Without a kitchen that works the first other one cooks; the menu waits for the kitchen.
  await back.sql("update kitchen_stations set is_active = false where code = 'kitchen'");
  await back.sql("delete from kitchen_stations where id = $1", [id]);
  expect(await stations()).toEqual({ [sent]: "grill", [held]: "kitchen" });
  expect(await back.sql("select station from menu_items where id = $1", [tart])).toEqual([
    { station: "kitchen" },
  ]);
  // The kitchen is shared by the tests, so it is switched on again.
  await back.sql("update kitchen_stations set is_active = true where code = 'kitchen'");
});
