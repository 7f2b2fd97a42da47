/*
 * Plays evenings of random kitchen trouble against a test backend and compares what came out on
 * paper with what the guests ordered. The seed drives the choices. The steps change the database
 * and, beside it, a picture in memory: the stations, the dishes in `sent`, the printers in `dead`
 * and the slips in `papers`. A chit is claimed, printed and reported, and those that failed or are
 * unsure are settled by an answer. At the end no chit may be open, and the papers are checked dish
 * by dish.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

/** More of them find rarer faults. */
const FIRST = Number(process.env.KITCHEN_SEED ?? 1);
/**
 * KITCHEN_SEED=7 with KITCHEN_EVENINGS=1 plays evening 7 alone. The defaults play seeds 1, 2 and
 * 3, so both the odd and the even rules for printers get their turn.
 */
const EVENINGS = Number(process.env.KITCHEN_EVENINGS ?? 3);
const STEPS = 90;

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/**
 * One dish on one slip that came out. A slip with three dishes adds three of these.
 */
type Paper = { printer: string; kind: string; dish: string };
type Slip = {
  id: string;
  attempt: number;
  kind: string;
  lines: { note: string }[];
};
type OpenChit = {
  id: string;
  kind: string;
  state: string;
  printer_id: string;
  has_printer: boolean;
};

/**
 * Printers die and are replaced, stations close, tabs are killed while they print, and a laptop at home listens too. Each
 * dish has a name of its own in its note, and this account knows what lies on which printer's paper.
 */
async function play(seed: number) {
  const { pick, chance } = seededRandom(seed);
  const place = await sampleRestaurant(back, `Evening ${seed}`);
  const waiter: SupabaseClient = await place.as("waiter");
  // A refused call has to throw: its data would be null, and `print` takes null from a claim to
  // mean that nothing is left.
  const rpc = async (name: string, args: object) =>
    (await waiter.rpc(name, args).throwOnError()).data;
  const log: string[] = [];
  const papers: Paper[] = [];
  // The database is not told of these deaths. A dead printer stays assigned to its station, so
  // chits can still be meant for it.
  const dead = new Set<string>();
  /** Nobody knows whether the kitchen has these: it is told all the same that they are off. */
  const inDoubt = new Set<string>();
  /** Else several printers may stand at a station, and each has its own paper of a dish. */
  const hasOneEach = seed % 2 === 1;

  const newPrinter = async () => {
    // Each new printer adds a line to the log after it took its name, so the names differ: the
    // first three are Printer 0, 1 and 2.
    const id = await place.insert("printers", { name: `Printer ${log.length}` });
    log.push(`a new printer ${id.slice(0, 4)}`);
    return id;
  };
  type Station = { id: string; code: string; printers: string[]; isOpen: boolean };
  const stations: Station[] = [];
  const dishes: { dish: string; name: string }[] = [];
  for (const code of ["kitchen", "bar", "cakes"]) {
    const printers = [await newPrinter()];
    const row = { name: code, code, sort_order: stations.length, assigned_printer_ids: printers };
    const id = await place.insert("kitchen_stations", row);
    stations.push({ id, code, printers, isOpen: true });
    dishes.push({ name: code, dish: await place.dish(code, 100, { station: code }) });
  }
  const assign = async (station: Station, printers: string[]) => {
    station.printers = printers;
    log.push(`${station.code} has ${printers.map((id) => id.slice(0, 4))}`);
    await back.sql("update kitchen_stations set assigned_printer_ids = $2 where id = $1", [
      station.id,
      printers,
    ]);
  };

  const orders: string[] = [];
  // Keyed by the note. Dishes that are taken off stay in the map, so its size gives the next one a
  // note that is still free.
  const sent = new Map<string, { line: string; isOff: boolean }>();
  const guestsOrder = async () => {
    const order =
      chance(0.5) && orders.length > 0 ? pick(orders) : await place.insert("orders", {});
    if (!orders.includes(order)) orders.push(order);
    // The limit is drawn anew before each round: the first dish passes on any draw, a second needs
    // a 2 or 3, a third needs a 3. So an order gets one to three more dishes.
    for (let n = 0; n < pick([1, 2, 3]); n++) {
      const note = `dish ${sent.size}`;
      const { dish, name } = pick(dishes);
      const row = { order_id: order, menu_item_id: dish, note };
      sent.set(note, { line: await place.insert("order_items", row), isOff: false });
      log.push(`${note} for ${name}`);
    }
    await rpc("send_to_kitchen", { p_order: order });
  };
  // Needs at least one dish in `sent`; the list of steps checks that before it calls this.
  const takeOff = async () => {
    const [note, dish] = pick([...sent]);
    if (dish.isOff) return;
    dish.isOff = true;
    log.push(`${note} is taken off`);
    await back.sql("update order_items set status = 'void' where id = $1", [dish.line]);
  };

  const openChits = async (): Promise<OpenChit[]> =>
    rpc("open_kitchen_chits", { p_restaurant: place.id, p_with_corrections: true });
  /** A till prints what it can, as its page does; some tabs are killed in the middle. */
  const print = async (isOldPage = false, isKilled = false) => {
    const waiting = (await openChits()).filter(({ state }) => state === "waiting");
    for (const printer of new Set(waiting.map(({ printer_id }) => printer_id))) {
      // A current page leaves the chits of a dead printer waiting. An old page claims them all the
      // same, nothing comes out, and it reports them as failed.
      if (!isOldPage && dead.has(printer)) continue;
      for (;;) {
        const args = { p_printer: printer, p_with_corrections: !isOldPage };
        const slip: Slip | null = await rpc("claim_kitchen_chit", args);
        if (!slip) break;
        // A dead printer gives nothing, whoever prints. On a living one, a tab that is killed may
        // or may not have got its slip out.
        const comesOut = !dead.has(printer) && !(isKilled && chance(0.5));
        const dishes = slip.lines.map(({ note }) => note);
        log.push(`${printer.slice(0, 4)} ${slip.kind} ${dishes}: ${comesOut ? "out" : "nothing"}`);
        if (comesOut) {
          papers.push(...dishes.map((dish) => ({ printer, kind: slip.kind, dish })));
        }
        // Leaving before the report is what being killed means here: the chit stays claimed, and
        // the whole step ends with this first slip.
        if (isKilled) return dishes.forEach((dish) => void inDoubt.add(dish));
        const p_state = comesOut ? "printed" : "failed";
        await rpc("report_kitchen_chit", { p_chit: slip.id, p_attempt: slip.attempt, p_state });
      }
    }
  };
  /** Somebody answers the notices, and has looked at the printer before. */
  const answer = async () => {
    // Claims that a killed tab left behind are dated back before the open chits are read, so the
    // test need not wait a minute for them to grow old.
    await back.sql(
      "update kitchen_chits set changed_at = now() - interval '1 minute' where state = 'printing'",
    );
    for (const { id, state, kind, printer_id } of await openChits()) {
      if (state !== "failed" && state !== "unsure") continue;
      const [chit] = await back.sql<{ notes: string[] }>(
        "select array(select note from order_items where id = any (line_ids) order by id) as notes from kitchen_chits where id = $1",
        [id],
      );
      // A failed chit is printed again without a look. For an unsure one, a single matching dish
      // is proof enough, since the dishes of a slip come out together or not at all. The kind must
      // match too: an order slip for dish 4 does not show that its void slip came out.
      const isThere =
        state === "unsure" &&
        papers.some(
          (paper) =>
            paper.printer === printer_id && paper.kind === kind && chit?.notes.includes(paper.dish),
        );
      log.push(`${kind} ${chit?.notes} is ${state}: ${isThere ? "it is there" : "print again"}`);
      const args = { p_restaurant: place.id, p_chits: [id], p_print_again: !isThere };
      await rpc("settle_kitchen_chits", args);
    }
  };
  const changePrinters = async () => {
    const station = pick(stations);
    const [first, ...others] = station.printers;
    if (!first) return assign(station, [await newPrinter()]);
    if (chance(0.3)) {
      log.push(`${first.slice(0, 4)} dies`);
      return void dead.add(first);
    }
    // With one printer each, a station may swap its printer or lose it but not gain a second one,
    // which the check for doubles at the end relies on.
    if (chance(0.3) && !hasOneEach)
      return assign(station, [...station.printers, await newPrinter()]);
    if (chance(0.5)) return assign(station, [...others, await newPrinter()]);
    log.push(`${first.slice(0, 4)} is removed`);
    // The test deletes the printer's row and leaves the station's list of assigned printers in the
    // database alone.
    station.printers = others;
    await back.sql("delete from printers where id = $1", [first]);
  };
  const closeStation = async () => {
    const station = pick(stations);
    // Somebody always cooks.
    if (!stations.some((other) => other !== station && other.isOpen)) return;
    // A new name does not end the step: the same station may then be removed, or open or close,
    // under that name.
    if (chance(0.2)) {
      station.code = `${station.code}_new`;
      log.push(`${station.code} is its name now`);
      await back.sql("update kitchen_stations set code = $2 where id = $1", [
        station.id,
        station.code,
      ]);
    }
    if (chance(0.2) && stations.length > 1) {
      log.push(`${station.code} is removed`);
      // Its dish stays in `dishes`, so guests go on ordering what has lost its station.
      stations.splice(stations.indexOf(station), 1);
      return void (await back.sql("delete from kitchen_stations where id = $1", [station.id]));
    }
    station.isOpen = !station.isOpen;
    log.push(`${station.code} ${station.isOpen ? "opens" : "closes"}`);
    await back.sql("update kitchen_stations set is_active = $2 where id = $1", [
      station.id,
      station.isOpen,
    ]);
  };

  // Steps run one after the other, so the picture in memory and the database agree before the next
  // one. Guests order on three of the eleven entries.
  for (let step = 0; step < STEPS; step++) {
    await pick([
      guestsOrder,
      guestsOrder,
      guestsOrder,
      print,
      print,
      () => print(true),
      () => print(false, true),
      answer,
      changePrinters,
      closeStation,
      async () => void (sent.size > 0 && (await takeOff())),
    ])();
  }
  // At the end of the evening each station has a printer that works, and somebody who looks after it.
  dead.clear();
  for (const station of stations) {
    if (station.printers.length === 0) await assign(station, [await newPrinter()]);
  }
  // Answering comes first, so that what is to be printed again can come out in the same round.
  for (let round = 0; round < 3; round++) {
    await answer();
    await print();
  }

  const story = `evening ${seed}\n${log.join("\n")}`;
  expect(await openChits(), story).toEqual([]);
  for (const [dish, { isOff }] of sent) {
    const on = (kind: string) =>
      papers.filter((paper) => paper.dish === dish && paper.kind === kind);
    // One entry for each time the dish came out. Printers a and b give a set of 2 for 2 entries
    // and pass; a twice gives 1 for 2 and fails.
    const printers = on("order").map(({ printer }) => printer);
    expect(new Set(printers).size, `${dish} twice on one paper\n${story}`).toBe(printers.length);
    if (!isOff) expect(printers.length, `${dish} is lost\n${story}`).toBeGreaterThan(0);
    if (hasOneEach) expect(printers.length, `${dish} twice\n${story}`).toBeLessThan(2);
    const slips = on("void").length;
    // A dish that came out and was taken off needs a void slip. Any other must have none, whether
    // it is still wanted or never reached paper, unless a killed tab left it in doubt.
    if (isOff && printers.length > 0)
      expect(slips, `${dish} cooks on\n${story}`).toBeGreaterThan(0);
    else if (!inDoubt.has(dish)) expect(slips, `${dish} taken back for nothing\n${story}`).toBe(0);
  }
}

// Evenings run in turn, and a failed check ends the loop, so later seeds are not played.
test("whatever happens to printers and stations, each dish comes out once, and is taken back where it did", async () => {
  for (let seed = FIRST; seed < FIRST + EVENINGS; seed++) await play(seed);
});
