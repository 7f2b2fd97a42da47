/*
 * Plays random evenings at a restaurant's door and compares the database with a model after each
 * step. Parties arrive, are seated, called, moved, billed or leave; a step calls the database as
 * host or waiter, or by plain SQL, and makes the same change to the model. Then look reads the
 * three guest lists and the open orders and holds them against the parties. The seed fixes the
 * choices, so an evening that fails can be played again. Steps run one after another, but some
 * send two calls at once to test a race.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

/** Evenings at the door. Whoever came is in one place: waiting, at the tables where it sits, or gone. */

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/**
 * What the test believes about one party. The steps must keep place and bills in line with what
 * they do in the database, since look trusts them as the expected answer.
 */
type Party = {
  name: string;
  size: number;
  phone: string | null;
  /** Its rows on the host's lists, by table. */
  rows: Partial<Record<"waitlist" | "entry_register" | "reservations", string>>;
  place: "waits" | "sits" | "gone";
  /** Its bills and where they are; one that is paid counts until the table is cleaned. */
  bills: Map<string, { table: string; isPaid: boolean }>;
  /**
   * Set with the first payment. It decides where the party goes when its last bill is cancelled:
   * gone if it has paid before, otherwise back to waiting.
   */
  hasEaten?: boolean;
};
/**
 * The shape that all three guest lists are read into.
 */
type Row = { id: string; status: string; order_id: string | null; tables: string[] };

test.each([1, 2, 3, 4, 5, 21, 31])("each party has one place: evening %i", async (seed) => {
  const random = seededRandom(seed);
  const place = await sampleRestaurant(back, `Door ${seed}`);
  const [host, waiter] = [await place.as("manager"), await place.as("waiter")];
  const tables: string[] = [];
  for (const label of ["1", "2", "3", "4", "5", "6"]) {
    tables.push(await place.table(label, { seats: 4 }));
  }
  const parties: Party[] = [];
  const billsOf = ({ bills }: Party) => [...bills].map(([id, bill]) => ({ id, ...bill }));
  // Paid bills count too: they stay in the map until the table is cleaned, so nobody is seated at
  // a dirty table.
  const isTaken = (table: string) =>
    parties.some((party) => billsOf(party).some((bill) => bill.table === table));
  const freeTables = () => tables.filter((table) => !isTaken(table));
  const sitDown = (party: Party, order: string, table: string) => {
    party.place = "sits";
    party.bills.set(order, { table, isPaid: false });
  };
  // The clock for arrivals without a reservation. It starts an hour back and moves on by 10, 30 or
  // 120 seconds with each of them.
  let now = Date.now() - 3_600_000;

  async function arrive() {
    // Couples all share one name and size, so without a phone number nothing in their rows tells
    // them apart. Families get a name of their own from their index, such as Family 3.
    const isCouple = random.chance(0.6);
    const party: Party = {
      name: isCouple ? "Guest" : `Family ${parties.length}`,
      size: isCouple ? 2 : random.number(1, 6),
      phone: random.chance(0.4) ? `98450${10_000 + parties.length}` : null,
      rows: {},
      place: "waits",
      bills: new Map(),
    };
    const row = { guest_name: party.name, party_size: party.size, phone: party.phone };
    if (random.chance(0.25)) {
      const starts_at = new Date().toISOString();
      party.rows.reservations = await place.insert("reservations", { ...row, starts_at });
    } else {
      const isAtDoor = random.chance(0.5);
      now += random.pick([10, 30, 120]) * 1000;
      const created_at = new Date(now).toISOString();
      if (isAtDoor) {
        party.rows.entry_register = await place.insert("entry_register", { ...row, created_at });
      }
      // Who isn't in the door register must go on the waitlist, or the party would have no row at
      // all. A couple at the door gets both, the second up to 20 seconds later, as if two people
      // had noted the same guests.
      if (!isAtDoor || isCouple || random.chance(0.5)) {
        const later = new Date(now + random.number(0, 20) * 1000).toISOString();
        party.rows.waitlist = await place.insert("waitlist", { ...row, created_at: later });
      }
    }
    parties.push(party);
  }

  // Seats a party through one of the lists it is on. The extra arguments let a step name an
  // existing order, and the client lets a waiter do it instead of the host.
  const seat = (party: Party, table: string, more = {}, client = host) => {
    const { waitlist, entry_register, reservations } = party.rows;
    if (reservations) {
      return client.rpc("seat_reservation", { p_res: reservations, p_table: table, ...more });
    }
    // With rows on both lists, the size picks the way in, so both get tested: a party of 4 goes
    // through the waitlist, a party of 3 through the door register.
    return waitlist && (!entry_register || party.size % 2 === 0)
      ? client.rpc("seat_waitlist", { p_entry: waitlist, p_table: table, ...more })
      : client.rpc("seat_door_entry", { p_entry: entry_register, p_tables: [table], ...more });
  };

  const steps = {
    arrive,
    async seat(party: Party) {
      const [first, second] = freeTables();
      if (!first) return;
      // Two hosts at the same button, with different tables in mind.
      const answers = await Promise.all([
        seat(party, first),
        ...(second ? [seat(party, second, {}, waiter)] : []),
      ]);
      // Exactly one call may succeed. Its position in the answers is also that of its table, so
      // the model takes the table that really won.
      const winner = answers.findIndex(({ error }) => !error);
      expect(answers.filter(({ error }) => !error)).toHaveLength(1);
      sitDown(party, answers[winner]?.data, [first, second][winner] as string);
    },
    async seatFromFloor(party: Party) {
      const [table] = freeTables();
      if (!table) return;
      await waiter.from("dining_tables").update({ status: "free" }).eq("id", table).throwOnError();
      const order = { restaurant_id: place.id, table_id: table, guest_count: party.size };
      // The waiter opens an order at the table before the host has seated anybody there.
      const { data } = await waiter.from("orders").insert(order).select("id").single();
      const { error } = await seat(party, table);
      // Seating must now be refused, with the order found there in the error's details. Without an
      // error the empty object fails the check below.
      const taken = JSON.parse(error?.details ?? "{}");
      expect(taken).toMatchObject({ order_id: data?.id, may_be_theirs: true });
      const there = { p_order: taken.order_id };
      // Naming that order accepts it: the party gets the waiter's order, not a second one.
      expect((await seat(party, table, there).throwOnError()).data).toBe(data?.id);
      sitDown(party, data?.id, table);
      // Nobody else is offered this order.
      const next = parties.find((other) => other.place === "waits" && other.name !== party.name);
      // The party searched for has another name, so a second couple called Guest is passed over;
      // nobody may be left to try.
      if (!next) return;
      const refusal = (await seat(next, table)).error;
      expect(JSON.parse(refusal?.details ?? "{}").may_be_theirs).toBe(false);
      expect((await seat(next, table, there)).error?.message).toMatch(/opened for another party/);
    },
    async leave(party: Party) {
      const { waitlist, entry_register, reservations } = party.rows;
      if (reservations) return;
      const [list, id] = waitlist ? ["waitlist", waitlist] : ["entry_register", entry_register];
      await host.from(list).update({ status: "left" }).eq("id", id).throwOnError();
      party.place = "gone";
    },
    async call(party: Party) {
      const [p_source, p_party] = Object.entries(party.rows)[0] ?? [];
      const ask = (client: typeof host) =>
        client.rpc("call_party", { p_source, p_party }).throwOnError();
      // Both ask at the same moment, and at most one may get a positive answer, so a party isn't
      // called twice.
      const answers = await Promise.all([ask(host), ask(waiter)]);
      expect(answers.filter(({ data }) => data).length).toBeLessThan(2);
    },
    async move(party: Party) {
      const [to] = freeTables();
      const open = billsOf(party).filter(({ isPaid }) => !isPaid);
      const from = random.pick(open)?.table;
      if (!to || !from) return;
      // All unpaid bills of the party at that table go together, since the move names its orders
      // explicitly.
      const here = open.filter(({ table }) => table === from);
      const counts = await back.sql<{ guest_count: number }>(
        "select guest_count from orders where id = any ($1)",
        [here.map(({ id }) => id)],
      );
      const guests = counts.reduce((sum, { guest_count }) => sum + guest_count, 0);
      // One guest may split off only from a single bill with more than one guest. With 4 guests,
      // either 1 moves or all 4 do.
      const some = here.length === 1 && guests > 1 && random.chance(0.4) ? 1 : guests;
      const move = { p_source_table_id: from, p_target_table_id: to, p_moving_seats: some };
      await waiter
        .rpc("move_table_order", { ...move, p_orders: here.map(({ id }) => id) })
        .throwOnError();
      // When all move, the bills keep their ids and change tables. When one moves, a new order
      // appears at the target, and its id has to be looked up.
      if (some === guests)
        for (const { id } of here) party.bills.set(id, { table: to, isPaid: false });
      else {
        const [made] = await back.sql<{ id: string }>(
          "select id from orders where table_id = $1 and status = 'open'",
          [to],
        );
        sitDown(party, made?.id as string, to);
      }
    },
    async takeBack(party: Party) {
      const [bill, ...more] = billsOf(party);
      // Stops if any bill is paid, so cancelling is tried on parties whose bills are all still
      // open.
      if (!bill || more.some(({ isPaid }) => isPaid) || bill.isPaid) return;
      await waiter.from("orders").update({ status: "cancelled" }).eq("id", bill.id).throwOnError();
      party.bills.delete(bill.id);
      // While other bills remain, the party still sits.
      if (more.length === 0) party.place = party.hasEaten ? "gone" : "waits";
    },
    async pay(party: Party) {
      const bill = billsOf(party).find(({ isPaid }) => !isPaid);
      if (!bill) return;
      const { id, table } = bill;
      await back.sql("update orders set status = 'paid', closed_at = now() where id = $1", [id]);
      party.bills.set(id, { table, isPaid: true });
      party.hasEaten = true;
      // A table needs cleaning once the party's last open bill there is paid.
      if (billsOf(party).some((other) => other.table === table && !other.isPaid)) return;
      await back.sql("update dining_tables set status = 'needs_cleaning' where id = $1", [table]);
      // Sometimes nobody cleans yet: the bills stay, and the party still counts as sitting.
      if (random.chance(0.3)) return;
      await waiter.from("dining_tables").update({ status: "free" }).eq("id", table).throwOnError();
      // Cleaning drops the bills of this table alone. A party that also has a bill elsewhere goes
      // on sitting there.
      for (const { id, table: at } of billsOf(party)) if (at === table) party.bills.delete(id);
      if (party.bills.size === 0) party.place = "gone";
    },
  };

  // Two lists hold one table and the register holds several, so the single ones are wrapped in an
  // array to compare alike.
  const rowsOf = (list: string, columns: string) =>
    back.sql<Row>(
      `select id, status, order_id, ${columns} as tables from ${list} where restaurant_id = $1`,
      [place.id],
    );
  // Remembers whose order it was even after the model drops the bill, because a seated row may
  // still point at it.
  const known = new Map<string, Party>();
  async function look(step: string) {
    for (const party of parties) for (const id of party.bills.keys()) known.set(id, party);
    const lists = {
      waitlist: await rowsOf("waitlist", "array[table_id]"),
      entry_register: await rowsOf("entry_register", "table_ids"),
      reservations: await rowsOf("reservations", "array[table_id]"),
    };
    for (const [list, rows] of Object.entries(lists)) {
      const waiting = new Set(
        rows.filter(({ status }) => /waiting|notified|confirmed/.test(status)).map(({ id }) => id),
      );
      // Of couples with one name and no number, one row may stand for another: as many wait as are listed.
      const groups = new Map<string, [listed: number, waiting: number]>();
      // Counts listed rows against waiting parties, with all Guests in one group. If one of two
      // couples is seated, one row must still wait, whichever it is.
      for (const party of parties) {
        const id = party.rows[list as keyof typeof lists];
        if (!id) continue;
        const group = party.name === "Guest" ? party.name : id;
        const [listed, there] = groups.get(group) ?? [0, 0];
        groups.set(group, [
          listed + Number(waiting.has(id)),
          there + Number(party.place === "waits"),
        ]);
      }
      // The register is left out of this count; its tables are compared below.
      if (list !== "entry_register") {
        // Step and list are part of the compared value, so a failure says where it happened.
        for (const [group, [listed, there]] of groups) {
          expect([step, list, group, listed]).toEqual([step, list, group, there]);
        }
      }
      // Looks at seated rows whose party still sits. The register must name exactly the tables of
      // its bills, paid ones included; the other lists hold one table, which must be among them.
      for (const row of rows) {
        const party = row.status === "seated" ? known.get(row.order_id ?? "") : undefined;
        if (party?.place !== "sits") continue;
        const at = [...new Set(billsOf(party).map(({ table }) => table))].sort();
        const named = row.tables.toSorted();
        if (list === "entry_register") expect([step, named]).toEqual([step, at]);
        else expect([step, at]).toEqual([step, expect.arrayContaining(named)]);
      }
    }
    // Compared both ways: no unpaid bill may be missing, and no order may be open that the model
    // doesn't know.
    const open = await back.sql<{ id: string }>(
      "select id from orders where restaurant_id = $1 and status not in ('paid', 'cancelled')",
      [place.id],
    );
    const expected = parties.flatMap(billsOf).filter(({ isPaid }) => !isPaid);
    expect(open.map(({ id }) => id).sort()).toEqual(expected.map(({ id }) => id).sort());
  }

  for (let step = 0; step < 50; step++) {
    const waiting = parties.filter(({ place }) => place === "waits");
    const sitting = parties.filter(({ place }) => place === "sits");
    // Names listed twice are drawn more often. Steps that need a waiting or sitting party are
    // offered only when there is one, so the first step is always an arrival.
    const what = random.pick([
      "arrive",
      "arrive",
      ...(waiting.length ? (["seat", "seat", "seatFromFloor", "leave", "call"] as const) : []),
      ...(sitting.length ? (["move", "move", "takeBack", "pay", "pay"] as const) : []),
    ] as const);
    const isAtTable = what === "move" || what === "takeBack" || what === "pay";
    await steps[what](random.pick(isAtTable ? sitting : waiting));
    await look(`${step} ${what}`);
  }
});
