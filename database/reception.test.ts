/*
 * Checks how waiting guests are seated, called and reminded, by letting staff of several roles act
 * on one backend and one sample restaurant that the tests share. Parties come from three lists:
 * the waiting list, the register at the door and the reservations, each with its own seating call.
 * They are put in directly, then hosts act on them through rpc calls, often two at once, and plain
 * SQL reads back the orders and entries. Nothing is cleared between tests, so they work on new
 * tables and look at their own ids.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { bookingReminders } from "../relays/booking-reminders";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
/**
 * Collects the message of each request that goes outside. It is never emptied, so the exact
 * comparison in the reminder test also fails if an earlier test has sent something.
 */
const texts: string[] = [];
let place: Awaited<ReturnType<typeof sampleRestaurant>>;

beforeAll(async () => {
  back = await openTestBackend({
    outside: async ({ body }) => {
      texts.push(JSON.parse(body ?? "").message);
      return { status: 200, body: "" };
    },
  });
  place = await sampleRestaurant(back);
});
afterAll(() => back.close());

const SOURCES = [
  { table: "waitlist", call: "seat_waitlist", party: "p_entry" },
  { table: "entry_register", call: "seat_door_entry", party: "p_entry" },
  { table: "reservations", call: "seat_reservation", party: "p_res" },
] as const;
/**
 * Parties made without further details agree in name, size and number. A test in which entries
 * have to be told apart must override at least one of these.
 */
const PARTY = { guest_name: "Asha", party_size: 4, phone: "+91 98450 12345" };

/**
 * The extra fields are spread last and win over the defaults. A reservation also gets a time,
 * which is now unless the test says otherwise; for the other tables the spread of false adds
 * nothing.
 */
const addParty = (table: string, more = {}) =>
  place.insert(table, {
    ...PARTY,
    ...(table === "reservations" && { starts_at: new Date().toISOString() }),
    ...more,
  });
/**
 * The door call takes a list of tables, the others a single one. For the waiting list this gives
 * p_entry and p_table, for the door p_entry and p_tables with one table in it.
 */
const argumentsOf = ({ call, party }: (typeof SOURCES)[number], id: string, table: string) => ({
  [party]: id,
  ...(call === "seat_door_entry" ? { p_tables: [table] } : { p_table: table }),
});
const ordersAt = (tables: string[]) =>
  back.sql<{ id: string; guest_count: number; meta: Record<string, unknown> }>(
    "select id, guest_count, meta from orders where table_id = any ($1) order by order_no",
    [tables],
  );

test.each(SOURCES)("two hosts never seat a party of $table twice", async (source) => {
  // The hosts aim at different tables, so the slower one can't be refused because of an occupied
  // table. What stops him has to be the party itself.
  const tables = [await place.table(`${source.table} 1`), await place.table(`${source.table} 2`)];
  const id = await addParty(source.table);
  const hosts = [await place.as("waiter"), await place.as("manager")];
  // Both calls are started before either is awaited, so they may overlap. Which host wins is left
  // open, and the checks below find the winner by his answer.
  const answers = await Promise.all(
    hosts.map((host, index) =>
      host.rpc(source.call, argumentsOf(source, id, tables[index] as string)),
    ),
  );
  const orders = await ordersAt(tables);
  expect(orders).toHaveLength(1);
  expect(orders[0]).toMatchObject({
    guest_count: 4,
    meta: { customer_name: "Asha", party_size: 4 },
  });
  expect(answers.map(({ data }) => data).filter(Boolean)).toEqual([orders[0]?.id]);
  expect(answers.find(({ error }) => error)?.error?.message).toBe(
    "Asha has already been seated by somebody else",
  );
  // The tablet of the faster host asks once more after a lost reply.
  const winner = answers.findIndex(({ data }) => data);
  // Same host, same party, same table: the repeated call has to give back the existing order
  // instead of the refusal that the other host got.
  const again = await hosts[winner]?.rpc(
    source.call,
    argumentsOf(source, id, tables[winner] as string),
  );
  expect(again?.data).toBe(orders[0]?.id);
});

test.each(SOURCES)(
  "a party of $table that was seated by mistake keeps its place",
  async (source) => {
    const table = await place.table(`${source.table} 3`);
    const id = await addParty(source.table, { guest_name: `Mistaken ${source.table}` });
    const host = await place.as("waiter");
    const seat = () => host.rpc(source.call, argumentsOf(source, id, table)).throwOnError();
    const { data: order } = await seat();
    // Cancelling the order is all that happens here. The party isn't touched by the test, yet its
    // status and order_id have to be back as they were before.
    await host.from("orders").update({ status: "cancelled" }).eq("id", order).throwOnError();
    const { data: party } = await host.from(source.table).select("status, order_id").eq("id", id);
    const status = source.table === "reservations" ? "confirmed" : "waiting";
    expect(party).toEqual([{ status, order_id: null }]);
    expect((await seat()).data).not.toBe(order);
  },
);

test("two waiting parties never get one table, unless the host says so", async () => {
  const table = await place.table("Shared");
  const [manager, waiter] = [await place.as("manager"), await place.as("waiter")];
  const [first, second] = [
    await addParty("waitlist"),
    await addParty("entry_register", { guest_name: "Ben" }),
  ];
  // Two parties from two lists, seated through two different calls at the same moment: the table
  // has to be guarded across both. Exactly one PT409 may come back, from whichever call loses.
  const answers = await Promise.all([
    manager.rpc("seat_waitlist", { p_entry: first, p_table: table }),
    waiter.rpc("seat_door_entry", { p_entry: second, p_tables: [table] }),
  ]);
  expect(answers.map(({ error }) => error?.code).filter(Boolean)).toEqual(["PT409"]);
  expect(await ordersAt([table])).toHaveLength(1);
  // The booking has this very table assigned already, and is refused all the same while another
  // party sits there. With p_joins the same call goes through.
  const booking = await addParty("reservations", { table_id: table });
  const seat = { p_res: booking, p_table: table };
  expect((await waiter.rpc("seat_reservation", seat)).error?.code).toBe("PT409");
  expect((await waiter.rpc("seat_reservation", { ...seat, p_joins: true })).error).toBeNull();
});

test("a party of seven fills the chosen tables in turn", async () => {
  // The names run against the alphabet to show that the host's order counts. Of seven guests four
  // fill Z, and the other three go to A though it has two seats. That Z still needs cleaning
  // doesn't hold the party up.
  const tables = [
    await place.table("Z", { seats: 4, status: "needs_cleaning" }),
    await place.table("A", { seats: 2 }),
  ];
  const id = await addParty("entry_register", { party_size: 7 });
  const { data } = await (await place.as("waiter"))
    .rpc("seat_door_entry", { p_entry: id, p_tables: tables })
    .throwOnError();
  const orders = await ordersAt(tables);
  expect(orders.map(({ guest_count, meta }) => [guest_count, meta.group_part])).toEqual([
    [4, "1/2"],
    [3, "2/2"],
  ]);
  const [entry] = await back.sql(
    "select status, table_ids, order_id from entry_register where id = $1",
    [id],
  );
  // The entry keeps all its tables in the chosen order but points to a single order, the first
  // part of the group, which is also what the call returns.
  expect(entry).toEqual({ status: "seated", table_ids: tables, order_id: orders[0]?.id });
  expect(data).toBe(orders[0]?.id);
});

test("who stands on both lists leaves both, and a family of the same name stays", async () => {
  // All three share one phone number. The door entry in lower case with the same four guests is
  // taken for the same party, while the one of seven counts as another.
  const party = await addParty("waitlist", { guest_name: "Kumar" });
  const atDoor = [
    await addParty("entry_register", { guest_name: "kumar" }),
    await addParty("entry_register", { guest_name: "Kumar", party_size: 7 }),
  ];
  const host = await place.as("waiter");
  const table = await place.table("Kumar");
  await host.rpc("seat_waitlist", { p_entry: party, p_table: table }).throwOnError();
  const left = await back.sql(
    "select status from entry_register where id = any ($1) order by party_size",
    [atDoor],
  );
  expect(left.map(({ status }) => status)).toEqual(["seated", "waiting"]);
});

test("of two couples called Guest one is seated, and the other still waits on its lists", async () => {
  const host = await place.as("waiter");
  // Puts a couple on a list at a set moment: second counts from one hour ago, so 30 means 59 and a
  // half minutes ago. Without a phone, couples on one list differ just in their arrival.
  const arrive = (list: string, second: number, phone: string | null = null) =>
    addParty(list, {
      guest_name: "Guest",
      party_size: 2,
      phone,
      created_at: new Date(Date.now() - 3_600_000 + second * 1000).toISOString(),
    });
  // Answers in the order of the ids passed in, not in that of the rows, so that the results can be
  // compared with toEqual.
  const waiting = async (...ids: string[]) => {
    const rows = await back.sql<{ id: string }>(
      `select id from waitlist where status = 'waiting' and id = any ($1)
      union all select id from entry_register where status = 'waiting' and id = any ($1)`,
      [ids],
    );
    return ids.filter((id) => rows.some((row) => row.id === id));
  };
  const seat = async (list: "waitlist" | "entry_register", p_entry: string) => {
    const table = await place.table(`Guest ${p_entry}`);
    const call = SOURCES.find((source) => source.table === list) ?? SOURCES[0];
    await host.rpc(call.call, argumentsOf(call, p_entry, table)).throwOnError();
    return table;
  };

  const atDoor = [await arrive("entry_register", 0), await arrive("entry_register", 30)] as const;
  await seat("entry_register", atDoor[0]);
  expect(await waiting(...atDoor)).toEqual([atDoor[1]]);

  // Each on both lists: whichever entry is tapped, its own other one goes along, with the table.
  const [w1, e1] = [await arrive("waitlist", 1000), await arrive("entry_register", 1005)];
  // The first pair arrives at 1000 and 1005 seconds, the second at 1040 and 1050. From e2 it is 10
  // seconds to w2 but 50 to w1, so seating e2 takes w2 along and leaves the first couple waiting.
  const [w2, e2] = [await arrive("waitlist", 1040), await arrive("entry_register", 1050)];
  const table = await seat("entry_register", e2);
  expect(await waiting(w1, e1, w2, e2)).toEqual([w1, e1]);
  expect(await back.sql("select table_id from waitlist where id = $1", [w2])).toEqual([
    { table_id: table },
  ]);

  // Their numbers tell them apart, however close they came.
  const [w3, e3] = [
    await arrive("waitlist", 2000, "+91 98450 11111"),
    await arrive("entry_register", 2001, "98450 22222"),
  ];
  // e4 comes 50 seconds after w3 and e3 just one, but e4 has the number of w3, written with a
  // leading 0 instead of +91. The number outweighs the time, so e4 goes with w3 and e3 stays.
  const e4 = await arrive("entry_register", 2050, "098450 11111");
  await host.from("waitlist").update({ status: "left" }).eq("id", w3).throwOnError();
  expect(await waiting(w3, e3, e4)).toEqual([e3]);
});

test("a party is told once, however many hosts press the button, and again after a failure or a minute", async () => {
  const [host, waiter] = [await place.as("manager"), await place.as("waiter")];
  for (const { table: p_source } of SOURCES) {
    const p_party = await addParty(p_source);
    const call = async (client = host, more = {}) =>
      (await client.rpc("call_party", { p_source, p_party, ...more }).throwOnError()).data;
    // One host gets true and the other false. Who gets which is open, so the answers are sorted,
    // which puts false first.
    expect((await Promise.all([call(), call(waiter)])).sort()).toEqual([false, true]);
    // A reported failure frees the party for the next attempt, whoever makes it. Here the waiter
    // gets it, and the manager who asks after him is told false.
    await call(host, { p_has_failed: true });
    expect([await call(waiter), await call()]).toEqual([true, false]);
    // Moves the recorded time back by 61 seconds instead of waiting for the minute to pass.
    await back.sql(
      "update begun_work set next_at = next_at - interval '61 seconds' where subject = $1",
      [p_party],
    );
    expect([await call(), await call(waiter)]).toEqual([true, false]);
    const stranger = await (await sampleRestaurant(back, `Far ${p_source}`)).as("manager");
    for (const client of [stranger, await place.as("kitchen"), back.anon]) {
      const { error } = await client.rpc("call_party", { p_source, p_party });
      expect(error).not.toBeNull();
    }
  }
});

test("of two parties at one table, the one that moves takes its car along and its place on the list", async () => {
  const host = await place.as("manager");
  const [table, next] = [await place.table("Cars 1"), await place.table("Cars 2")];
  const phones = ["+91 98450 33333", "+91 98450 44444"];
  const [stays, moves] = [
    await addParty("waitlist", { phone: phones[0] }),
    await addParty("entry_register", { guest_name: "Ben", phone: phones[1] }),
  ];
  const at = { p_joins: true };
  await host.rpc("seat_waitlist", { p_entry: stays, p_table: table, ...at }).throwOnError();
  const entry = { p_entry: moves, p_tables: [table], ...at };
  const { data: order } = await host.rpc("seat_door_entry", entry).throwOnError();
  for (const customer_phone of phones) {
    // The plate holds the full number, which makes the cars easy to find and sort below. The
    // ticket's phone lacks the country code, so a car and its party can't be matched by identical
    // text.
    const car = { license_plate: customer_phone, customer_phone: customer_phone.slice(3) };
    await place.insert("valet_tickets", { ...car, table_id: table, tag_number: customer_phone });
  }
  // Just the order of the second party is named, so the first one has to stay at the table, with
  // its entry and its car.
  const move = { p_source_table_id: table, p_target_table_id: next, p_moving_seats: 4 };
  await host.rpc("move_table_order", { ...move, p_orders: [order] }).throwOnError();
  const places = await back.sql(
    `select (select table_id from waitlist where id = $1) as stays,
      (select table_ids from entry_register where id = $2) as moves,
      array(select table_id from valet_tickets where license_plate = any ($3) order by license_plate) as cars`,
    [stays, moves, phones],
  );
  expect(places).toEqual([{ stays: table, moves: [next], cars: [table, next] }]);
});

test("a guest on file has the bill in his name, however his number was typed", async () => {
  // The number on file starts with +49, the one at the door with 0 and with a hyphen in it, and
  // both mean the same line. The stranger's number differs in the last digit and must find nobody.
  const customer = await place.insert("customers", { name: "Ute Kern", phone: "+49 171 5550101" });
  const tables = [await place.table("Ute 1"), await place.table("Ute 2")];
  const entry = await addParty("entry_register", { guest_name: "Ute", phone: "0171-5550101" });
  const stranger = await addParty("waitlist", { phone: "0171-5550102" });
  const host = await place.as("manager");
  await host.rpc("seat_door_entry", { p_entry: entry, p_tables: tables }).throwOnError();
  const other = await place.table("Stranger");
  await host.rpc("seat_waitlist", { p_entry: stranger, p_table: other }).throwOnError();
  const bills = await back.sql(
    "select customer_id from orders where table_id = any ($1) order by order_no",
    [[...tables, other]],
  );
  // One evening is one visit, also at two tables.
  expect(bills.map(({ customer_id }) => customer_id)).toEqual([customer, null, null]);
});

test.each([
  ["waitlist", { notes: "x".repeat(4000) }, "That is too much text for one party"],
  ["entry_register", { guest_name: "x".repeat(4000) }, "That is too much text for one party"],
  ["reservations", { meta: { email: "x".repeat(6000) } }, "That is too much text for one party"],
  ["reservations", { guest_name: " " }, "Name is required"],
  ["reservations", { starts_at: "infinity" }, /four digits/],
  ["customers", { name: "x".repeat(7000) }, "That is too much text for one guest"],
] as const)("no tablet chokes on nonsense in %s", async (table, nonsense, refusal) => {
  const waiter = await place.as("waiter");
  // The nonsense is spread last and replaces the valid value, so the rest of the row is in order.
  // For the time infinity the refusal has to come from a rule of the database, since PostgreSQL
  // itself accepts it as a timestamp.
  const row = {
    restaurant_id: place.id,
    ...(table === "customers" ? { name: "Asha" } : PARTY),
    ...(table === "reservations" && { starts_at: new Date().toISOString() }),
    ...nonsense,
  };
  expect((await waiter.from(table).insert(row as never)).error?.message).toMatch(refusal);
});

test("a host without a till seats and frees, and the waiter reads what was noted of the guests", async () => {
  // Makes a waiter who lacks one right: an entry with a leading minus in extra_perms takes away
  // what the role would give.
  const without = async (name: string, right: string) => {
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role, extra_perms) values ($1, $2, 'waiter', array[$3])",
      [await back.userId(name), place.id, `-${right}`],
    );
    return back.as(name);
  };
  const host = await without("host", "pos");
  const runner = await without("runner", "guests");
  const asha = { guest_name: "Asha", phone: "+91 98450 77777" };
  await place.insert("customers", {
    name: "Asha",
    phone: asha.phone,
    notes: "Always sends wine back",
  });
  // The blanks around the note are there on purpose, as it has to come back trimmed. Booking and
  // guest on file share name and phone, which lets the private note turn up beside the wish.
  const booking = await addParty("reservations", { ...asha, notes: " Nut allergy " });
  const [first, next] = [await place.table("Host 1"), await place.table("Host 2")];
  const seat = { p_res: booking, p_table: first };
  const { data: order } = await host.rpc("seat_reservation", seat).throwOnError();

  const notes = async (who: typeof host) =>
    (await who.rpc("notes_on_guests", { p_order: order }).throwOnError()).data;
  const wishes = "Nut allergy";
  const private_notes = "Always sends wine back";
  expect(await notes(await place.as("waiter"))).toEqual([{ wishes, private_notes }]);
  // Whoever lacks the right to guests still reads the wish for this evening, but gets null for the
  // private note. The kitchen and an outsider get an empty list rather than an error.
  expect(await notes(runner)).toEqual([{ wishes, private_notes: null }]);
  expect(await notes(await place.as("kitchen"))).toEqual([]);
  expect(await notes(await back.as("stranger"))).toEqual([]);
  // What guests and papers read of an order has none of it.
  const [bill] = await back.sql("select to_jsonb(o)::text as all from orders o where id = $1", [
    order,
  ]);
  expect(bill?.all).not.toMatch(/allergy|wine/);

  const walkIn = { p_party: await addParty("waitlist"), p_source: "waitlist", p_table: next };
  await host.rpc("seat_waiting_party", walkIn).throwOnError();
  await host.rpc("guests_have_left", { p_table: next }).throwOnError();
});

test("nobody seats guests of another restaurant, nor at its tables", async () => {
  const other = await sampleRestaurant(back, "Elsewhere");
  const stranger = await other.as("manager");
  const [own, foreign] = [await place.table("Mine"), await other.table("Theirs")];
  const id = await addParty("waitlist");
  const seat = async (p_table: string, client = stranger) =>
    (await client.rpc("seat_waitlist", { p_entry: id, p_table })).error?.message;
  expect(await seat(own)).toBe("This record does not exist");
  expect(await seat(foreign)).toBe("This party is no longer on the list");
  expect(await seat(own, await place.as("kitchen"))).toBe("Your role does not seat guests");
  const entry = await addParty("entry_register");
  // The restaurant's own table comes first and the foreign one second. The refusal has to cover
  // both, so no order may be left at the first table either.
  const { error } = await (await place.as("manager")).rpc("seat_door_entry", {
    p_entry: entry,
    p_tables: [own, foreign],
  });
  expect(error?.message).toBe("This table does not exist");
  expect(await ordersAt([own, foreign])).toEqual([]);
});

test("due reminders are sent once by the server, and stay scheduled where nothing can send them", async () => {
  await back.sql(
    "insert into platform_secrets values ('mail_relay', 'secret') on conflict (name) do update set value = 'secret'",
  );
  // The relay gets the secret that was just stored, and its calls go straight to the backend's
  // fetch, signed as anon. So its right to see bookings has to come from the secret and not from
  // the role.
  const remind = bookingReminders({
    secret: "secret",
    sendMail: async () => {},
    call: (_, name, args) =>
      back.backend.fetch(
        new Request(`http://backend/rest/v1/rpc/${name}`, {
          method: "POST",
          headers: {
            "content-type": "application/json",
            authorization: `Bearer ${back.backend.tokens.sign({ role: "anon" })}`,
          },
          body: JSON.stringify(args),
        }),
      ),
  });
  const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
  const due = {
    reminder_status: "scheduled",
    reminder_due_at: inMinutes(-1),
    starts_at: inMinutes(90),
  };
  const booking = await addParty("reservations", due);
  const state = async (id: string) =>
    (
      await back.sql<{ state: string }>(
        "select concat_ws(' ', reminder_status, reminder_channel, reminder_error) as state from reservations where id = $1",
        [id],
      )
    )[0]?.state;
  // No gateway is set up yet, so the reminder stays scheduled. concat_ws skips nulls, so without a
  // channel and an error just the status is left.
  await remind("live");
  expect(await state(booking)).toBe("scheduled");

  const gateway = {
    enabled: true,
    provider: "generic_webhook",
    generic_webhook: { endpoint_url: "https://sms.test/send" },
  };
  await back.sql(
    "update restaurants set settings = jsonb_build_object('sms_gateway', $2::jsonb) where id = $1",
    [place.id, JSON.stringify(gateway)],
  );
  const later = await addParty("reservations", { ...due, reminder_due_at: inMinutes(5) });
  // A host was lost with it while the clock was ahead.
  await back.sql(
    `insert into begun_work values ('remind', $1, 1, now() + interval '2 days')
    on conflict (kind, subject) do update set next_at = excluded.next_at`,
    [booking],
  );
  // Two runs at once meet the same due booking. There must still be a single text, so one of the
  // runs has to leave it to the other. The later booking is due in five minutes and stays out of
  // it.
  await Promise.all([remind("live"), remind("live")]);
  expect(await state(booking)).toBe("sent sms");
  expect(await state(later)).toBe("scheduled");
  expect(texts).toEqual([
    expect.stringContaining("Hi Asha, reminder of your table for 4 at Corner on "),
  ]);

  // One that can't be changed any more keeps no other guest waiting.
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const broken = await addParty("reservations", due);
  await back.sql(`create function break_booking() returns trigger language plpgsql as $$
    begin raise exception 'This booking is broken'; end $$`);
  // The trigger strikes this one booking alone and makes each update of it fail, so its reminder
  // can't be recorded as sent.
  await back.sql(`create trigger break_booking before update on reservations
    for each row when (new.id = '${broken}') execute function break_booking()`);
  const next = await addParty("reservations", due);
  for (const _ of [1, 2]) await remind("live");
  expect([await state(next), await state(broken)]).toEqual(["sent sms", "scheduled"]);
  expect(log).toHaveBeenCalledTimes(1);
  log.mockRestore();
  const { error } = await back.anon.rpc("due_booking_reminders", {
    p_relay_token: "x",
    p_relay_hmac: "y",
  });
  // The relay signs in as anon too, but with a wrong token that role gets nowhere: 42501 is
  // PostgreSQL's code for insufficient privilege.
  expect(error?.code).toBe("42501");
});
