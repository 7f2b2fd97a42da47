/*
 * Checks what the database does with tables and their orders: moving and splitting parties,
 * freeing and cleaning, seating from the waiting lists, and drawing the room. One backend and one
 * restaurant serve the whole file, so orders that a test leaves open are still there for the tests
 * after it. Clients signed in by role carry out the actions, while plain SQL sets up states and
 * reads results. Refusals come back as text through `failure`, and the state of tables as short
 * strings through `floor`.
 */
import { randomUUID } from "node:crypto";
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let waiter: SupabaseClient;

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  waiter = await place.as("waiter");
});
afterAll(() => back.close());

/**
 * The client returns a refusal as `error` instead of throwing it, so an empty string means that
 * the call went through. Steps that merely prepare something use `throwOnError` instead, so that
 * they can't fail unnoticed.
 */
const failure = async (call: PromiseLike<{ error: { message: string } | null }>) =>
  (await call).error?.message ?? "";

/** Also beside others who sit there already. */
async function seat(table: string, guests: number) {
  // Without this mark a second order at an occupied table is refused, as the test with table G1
  // shows. With it, parties of 2 and 3 can both have an open order at A1.
  const meta = { is_split_group: true };
  const { data } = await waiter
    .from("orders")
    .insert({ restaurant_id: place.id, table_id: table, guest_count: guests, meta })
    .select("id")
    .single()
    .throwOnError();
  return data.id as string;
}

/** Label, state and the sizes of the parties of each table. */
async function floor(...tables: string[]) {
  // The join is a left one so that a table without open orders still gives a row; `string_agg` is
  // null then and `concat_ws` skips it, which leaves "A1 free". Parties follow their order
  // numbers, so 3 guests and then 1 read "3+1". Rows are sorted by label, whatever the order of
  // the arguments.
  const rows = await back.sql<{ state: string }>(
    `select concat_ws(' ', label, status, string_agg(guests::text, '+' order by order_no)) as state
    from dining_tables t left join lateral (
      select guest_count as guests, order_no from orders
      where table_id = t.id and status not in ('paid', 'cancelled')) o on true
    where t.id = any ($1) group by t.id order by label`,
    [tables],
  );
  return rows.map((row) => row.state);
}

test("an order moves to a table that is still free, and frees its own", async () => {
  const [a, b] = [await place.table("A1"), await place.table("A2", { status: "needs_cleaning" })];
  const [first, second] = [await seat(a, 2), await seat(a, 3)];
  const move = (order: string, target: string) =>
    failure(waiter.rpc("move_table", { p_order_id: order, p_target_table_id: target }));
  // A2 still needs cleaning and takes the order all the same. A1 stays occupied, since its other
  // party of 3 hasn't left.
  expect(await move(first, b)).toBe("");
  expect(await floor(a, b)).toEqual(["A1 occupied 3", "A2 occupied 2"]);
  // It is the open order at A2 that stops this move, even for the waiter who opened that order.
  expect(await move(second, b)).toMatch(/^waiter-corner has already opened an order at table A2$/);
  const c = await place.table("A3");
  expect(await move(second, c)).toBe("");
  expect(await floor(a, b, c)).toEqual(["A1 free", "A2 occupied 2", "A3 occupied 3"]);
});

test("part of a party starts a bill of its own, the whole party takes its bill along", async () => {
  const [a, b] = [await place.table("B1", { seats: 4 }), await place.table("B2", { seats: 2 })];
  const order = await seat(a, 4);
  const move = (from: string, to: string, p_moving_seats: number, p_extra_guests: number) =>
    failure(
      waiter.rpc("move_table_order", {
        p_source_table_id: from,
        p_target_table_id: to,
        p_moving_seats,
        p_extra_guests,
      }),
    );
  // One of four leaves: the order at B1 goes down to 3 guests, and a new order for 1 opens at B2.
  expect(await move(a, b, 1, 0)).toBe("");
  expect(await floor(a, b)).toEqual(["B1 occupied 3", "B2 occupied 1"]);
  // One seat and two extra guests make 3, which is everybody left at B1, so the order itself moves
  // instead of being split. As the older order it stands first in "3+1".
  expect(await move(a, b, 1, 2)).toBe("");
  expect(await floor(a, b)).toEqual(["B1 free", "B2 occupied 3+1"]);
  // Looking it up by the old id proves that the bill moved and wasn't replaced by a new one. B2
  // has 2 seats and now 4 guests, which goes with `temp_over_capacity`.
  const [moved] = await back.sql("select table_id, meta from orders where id = $1", [order]);
  expect(moved).toEqual({
    table_id: b,
    meta: { seated_count: 1, extra_guests: 2, temp_over_capacity: true, is_split_group: true },
  });
  expect(await move(a, b, 1, 0)).toBe("This table has no open order");
});

test("a table is free only when nobody sits there", async () => {
  const table = await place.table("C1");
  const [first, second] = [await seat(table, 1), await seat(table, 1)];
  const cancel = (id: string) =>
    waiter.from("orders").update({ status: "cancelled" }).eq("id", id).throwOnError();
  const free = () =>
    waiter.from("dining_tables").update({ status: "free" }).eq("id", table).throwOnError();
  await cancel(first);
  // This write raises no error, yet the table stays occupied because the second party is still
  // there.
  await free();
  expect(await floor(table)).toEqual(["C1 occupied 1"]);
  // No write of "free" follows here: the end of the last open order is enough to free the table.
  await cancel(second);
  expect(await floor(table)).toEqual(["C1 free"]);
});

test("nobody walks to a table for guests who have left it", async () => {
  const table = await place.table("C2");
  const calls = async () =>
    back.sql("select reason from service_calls where table_id = $1 and status = 'open'", [table]);
  const order = await seat(table, 1);
  await place.insert("service_calls", { table_id: table, order_id: order, reason: "assistance" });
  await back.sql("update orders set status = 'paid', closed_at = now() where id = $1", [order]);
  await back.sql("update dining_tables set status = 'needs_cleaning' where id = $1", [table]);
  // Neither the payment nor the state "needs_cleaning" closes the call; that happens when the
  // table becomes free.
  expect(await calls()).toHaveLength(1);
  // The next guests sit down while the table is still being wiped, and ask for a high chair.
  await place.insert("service_calls", { table_id: table, reason: "other" });
  // Freeing the table closes the call tied to the paid order. The other call has no `order_id` and
  // comes from the next guests, so it must survive.
  await waiter.from("dining_tables").update({ status: "free" }).eq("id", table).throwOnError();
  expect(await calls()).toEqual([{ reason: "other" }]);
});

test("a waiter changes a table's state, not its place", async () => {
  const table = await place.table("D1");
  const update = (client: SupabaseClient, patch: Record<string, unknown>) =>
    failure(client.from("dining_tables").update(patch).eq("id", table));
  // An old time is sent along with the new state. The row read at the end must be `recent`, so the
  // database has to put its own time in place of the client's.
  const since = { status_since: "2020-01-01T00:00:00Z" };
  expect(await update(waiter, { status: "reserved", ...since })).toBe("");
  expect(await update(waiter, { seats: 9 })).toBe("Changing the floor plan requires a manager");
  expect(await update(await place.as("manager"), { seats: 9 })).toBe("");
  const [row] = await back.sql(
    "select status, seats, status_since > now() - interval '1 minute' as recent from dining_tables where id = $1",
    [table],
  );
  expect(row).toEqual({ status: "reserved", seats: 9, recent: true });
});

test("a waiting party gets one table, whoever seats it first", async () => {
  const [a, b] = [await place.table("E1", { seats: 4 }), await place.table("E2")];
  await seat(a, 2);
  const created_at = new Date().toISOString();
  const party = { guest_name: "Asha", party_size: 5, created_at };
  const waiting = await place.insert("waitlist", party);
  // The same party stands in both lists. The names differ by a space and a capital letter, while
  // size and time are equal, and seating the party from one list must count for the other as well.
  const atDoor = await place.insert("entry_register", { ...party, guest_name: " asha" });
  const seatAt = (
    client: SupabaseClient,
    table: string,
    p_party = waiting,
    p_source = "waitlist",
  ) => client.rpc("seat_waiting_party", { p_party, p_source, p_table: table });

  const first = await seatAt(waiter, a);
  const second = await seatAt(await place.as("manager"), b);
  // E1 has 4 seats and 2 guests already, so the party of 5 gets the 2 seats left and the other 3
  // count as extra guests.
  expect(first.data).toEqual([
    { order_id: expect.any(String), seated_count: 2, extra_guests: 3, is_split_group: true },
  ]);
  expect(second.error?.message).toBe("Asha has already been seated by somebody else");
  // Asking again for the same table gives back the same order, not a refusal, so a repeated tap
  // does no harm. E1 reads "2+5" afterwards, without a third party.
  expect((await seatAt(waiter, a)).data).toEqual(first.data);
  expect(await floor(a, b)).toEqual(["E1 occupied 2+5", "E2 free"]);
  expect(await failure(seatAt(waiter, b, atDoor, "entry_register"))).toMatch(/already been seated/);

  const next = await place.insert("waitlist", { guest_name: "Ben", party_size: 2 });
  // Unlike `move_table`, seating from a list doesn't accept a table that needs cleaning.
  await back.sql("update dining_tables set status = 'needs_cleaning' where id = $1", [b]);
  expect(await failure(seatAt(waiter, b, next))).toMatch(/^Table E2 needs cleaning/);
  // Two reasons to refuse apply here, the role and the state of the table, and the role is the one
  // reported.
  expect(await failure(seatAt(await place.as("kitchen"), b, next))).toMatch(/does not seat/);
});

test("who takes a free table second hears who was first, and can join or open that order", async () => {
  const table = await place.table("G1");
  const manager = await place.as("manager");
  // `ignoreDuplicates` skips a row whose `id` is already stored, so the same order sent twice is
  // no error. A new id at the same table is a second claim to it and is refused unless `more`
  // marks it as a split group.
  const open = (client: SupabaseClient, more: Record<string, unknown> = {}) =>
    client
      .from("orders")
      .upsert(
        { id: crypto.randomUUID(), restaurant_id: place.id, table_id: table, ...more },
        { onConflict: "id", ignoreDuplicates: true },
      );
  const id = crypto.randomUUID();
  const meta = { customer_name: "Mr Rao" };
  expect(await failure(open(waiter, { id, meta }))).toBe("");
  // The same tap again, after its reply was lost.
  expect(await failure(open(waiter, { id, meta }))).toBe("");

  // PostgREST turns the error code PT409 into the HTTP status 409, so a page can tell a taken
  // table from other failures.
  const refused = await open(manager);
  expect(refused).toMatchObject({ status: 409, error: { code: "PT409" } });
  expect(refused.error?.message).toBe("waiter-corner has already opened an order at table G1");
  // The details are JSON in a string. If there were none, `JSON.parse` would throw on the empty
  // string and the test would fail.
  expect(JSON.parse(refused.error?.details ?? "")).toMatchObject({
    order_id: id,
    table: "G1",
    opened_by: "waiter-corner",
    customer_name: "Mr Rao",
  });
  // The manager of another restaurant fails for lack of rights, code 42501. `details` must be null
  // then, so that nothing about the guest or the order reaches that restaurant.
  const stranger = await (await sampleRestaurant(back, "Elsewhere")).as("manager");
  expect(await open(stranger)).toMatchObject({ error: { code: "42501", details: null } });
  const p_party = await place.insert("waitlist", { guest_name: "Cara", party_size: 2 });
  const party = { p_party, p_source: "waitlist", p_table: table };
  // `p_expects_free` says what the page believed. With true, the party is refused at an occupied
  // table and nothing is stored; with false, it joins as a split group.
  const seatParty = (p_expects_free: boolean) =>
    manager.rpc("seat_waiting_party", { ...party, p_expects_free });
  expect((await seatParty(true)).error?.code).toBe("PT409");
  expect(await floor(table)).toEqual(["G1 occupied 1"]);

  expect((await seatParty(false)).data).toMatchObject([{ is_split_group: true }]);
  expect(await failure(open(manager, { meta: { is_split_group: true } }))).toBe("");
  // Orders opened without a guest count stand as 1, with Cara's party of 2 between them.
  expect(await floor(table)).toEqual(["G1 occupied 1+2+1"]);
});

test("a table with an open order can't be deleted, nor its room", async () => {
  const table = await place.table("F1");
  const order = await seat(table, 2);
  const manager = await place.as("manager");
  const remove = () => failure(manager.from("dining_tables").delete().eq("id", table));
  expect(await remove()).toBe("This table has an open order.");
  // The rule must also hold where the table would go by way of its room.
  expect(await failure(manager.from("floor_plans").delete().eq("restaurant_id", place.id))).toBe(
    "This table has an open order.",
  );
  await waiter.from("orders").update({ status: "cancelled" }).eq("id", order).throwOnError();
  expect(await remove()).toBe("");
});

test.each([
  ["dining_tables", { seats: 99_999_999 }, "A table has 1 to 100 seats"],
  ["dining_tables", { x: 1e9 }, "This table does not fit into the room"],
  ["dining_tables", { seat_layout: [null] }, "violates check constraint"],
  ["floor_plans", { layout: { elements: [null] } }, "something that cannot be drawn"],
  ["floor_plans", { layout: { elements: [{ w: 1e9 }] } }, "something that cannot be drawn"],
])("no slip in %s stops every till that draws the room: %o", async (name, slip, refusal) => {
  // An update that meets no row raises no error, so there has to be a table to which the refusal
  // can apply.
  await place.table("Slip");
  const manager = await place.as("manager");
  const written = manager.from(name).update(slip).eq("restaurant_id", place.id);
  expect(await failure(written)).toContain(refusal);
});

test("a step on the drawing board is stored whole or not at all, and keeps orders and codes", async () => {
  const manager = await place.as("manager");
  const [taken, free, ours] = [await place.table("D1"), await place.table("D2"), "D3"];
  await seat(taken, 2);
  // `save_floor_layout` isn't given a scale, so finding the 2 again at the end shows that the rest
  // of the layout is kept.
  const [plan] = await back.sql<{ id: string }>(
    `update floor_plans set layout = '{"scale": 2, "elements": []}' where restaurant_id = $1 returning id`,
    [place.id],
  );
  const elements = [{ id: "wall", type: "wall", x: 1, y: 2, w: 3, h: 4 }];
  // The caller chooses the id of a new table, so a step sent twice can be recognised and D3 isn't
  // added twice.
  const added = {
    id: randomUUID(),
    label: ours,
    shape: "round",
    seats: 2,
    x: 5,
    y: 6,
    w: 90,
    h: 90,
    rotation: 0,
    seat_layout: [],
  };
  const save = (who: SupabaseClient, step: object) =>
    failure(who.rpc("save_floor_layout", { p_floor_plan: plan?.id, ...step }));
  const drawn = async () => {
    const [room] = await back.sql<{ tables: object; layout: object }>(
      `select layout, (select jsonb_object_agg(label, array[x, y]) from dining_tables
        where floor_plan_id = p.id and label like 'D%') as tables from floor_plans p where id = $1`,
      [plan?.id],
    );
    return room;
  };
  const codes = () =>
    back.sql("select id, qr_token, status from dining_tables where id = $1", [taken]);

  const before = [await drawn(), await codes()];
  const step = {
    p_elements: elements,
    p_tables: [{ id: taken, x: 300, y: 200 }],
    p_added: [added],
  };
  // D2 could go, but D1 has an open order. The new place of D1, the new table D3 and the elements
  // must all fall with that refusal, which the comparison with `before` checks.
  expect(await save(manager, { ...step, p_removed: [free, taken] })).toBe(
    "This table has an open order.",
  );
  expect(await save(waiter, step)).toBe("Changing the floor plan requires a manager");
  const stranger = await (await sampleRestaurant(back, "Next door")).as("manager");
  // Another restaurant's manager hears that the record doesn't exist, not that it is out of
  // bounds.
  expect(await save(stranger, step)).toBe("This record does not exist");
  expect([await drawn(), await codes()]).toEqual(before);

  expect(await save(manager, { ...step, p_removed: [free] })).toBe("");
  // Its reply was lost.
  expect(await save(manager, { ...step, p_removed: [free] })).toBe("");
  expect(await drawn()).toEqual({
    tables: { D1: [300, 200], D3: [5, 6] },
    layout: { scale: 2, elements },
  });
  // D1 has been moved, but its id, its token and its state are as before, so a printed code still
  // leads to it.
  expect(await codes()).toEqual(before[1]);

  // Two draw at the same moment: one moves the first thing and adds another, the other takes the second away.
  const [wall, plant, bar, stage] = ["wall", "plant", "bar", "stage"].map((id) => ({ id, x: 1 }));
  await save(manager, { p_elements: [wall, plant] });
  // Both saves below name this same starting point, as two pages do that were opened together.
  const seen = { p_elements_seen: [wall, plant] };
  await save(manager, { ...seen, p_elements: [{ ...wall, x: 2 }, plant, bar] });
  await save(manager, { ...seen, p_elements: [wall, stage] });
  // The second form has the wall with x 1, just as it was seen, so that is no change and the
  // colleague's 2 stays. The plant was seen and is no longer in the form, so it goes. The bar
  // wasn't seen, so it is kept, after the elements of the form.
  expect((await drawn())?.layout).toEqual({
    scale: 2,
    elements: [{ ...wall, x: 2 }, stage, bar],
  });
});
