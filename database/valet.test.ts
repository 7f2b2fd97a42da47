/*
 * Checks valet parking from the arrival of a car to its return, with the rules kept by the
 * database. Staff work on the ticket table and call functions, while guests use functions without
 * signing in, holding only a link or a table's code. Most tests go through two helpers, one that
 * takes a car in and one that changes its status. The two restaurants are shared, so cars from
 * earlier tests are still parked in later ones; the test of the full car park and its tags opens a
 * restaurant of its own.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
type Client = Awaited<ReturnType<Place["as"]>>;

let back: TestBackend;
let house: Place;
let far: Place;
let valet: Client;

beforeAll(async () => {
  back = await openTestBackend();
  house = await sampleRestaurant(back, "Corner House");
  far = await sampleRestaurant(back, "Far House");
  valet = await house.as("waiter");
});
afterAll(() => back.close());

/**
 * Takes in a car as the house's waiter unless told otherwise; the given values replace the
 * defaults. A refusal is thrown with the database's message, so callers can expect it by its
 * words.
 */
async function takeIn(car: Record<string, unknown> = {}, by = valet, place = house) {
  const row = { restaurant_id: place.id, license_plate: "KA 01 AB 1234", status: "parked", ...car };
  const { data, error } = await by.from("valet_tickets").insert(row).select().single();
  if (error) throw new Error(error.message);
  return data;
}
/**
 * Gives the new status, the error message, or the word nothing when no row was changed. The last
 * case is what a caller sees when the ticket is hidden from him, for then the update matches no
 * row and raises no error.
 */
async function move(id: string, status: string, by = valet) {
  const moved = by.from("valet_tickets").update({ status }).eq("id", id).select().maybeSingle();
  const { data, error } = await moved;
  return error ? error.message : (data?.status ?? "nothing");
}
/**
 * Drops the error and returns the data alone, as these functions are expected to say in their
 * answer whether they succeeded.
 */
const asGuest = async (name: string, args: object) => (await back.anon.rpc(name, args)).data;

test("a plate is enough, and a car is never refused for where it stands", async () => {
  const zone = await house.insert("valet_zones", { name: "Porch", capacity: 4 });
  const bay = await house.insert("valet_bays", { zone_id: zone, label: "P1" });
  const foreign = await far.insert("valet_zones", { name: "Far", capacity: 4 });

  // The plate is trimmed and put in capitals while its inner spaces stay, and a tag is given
  // although none was sent.
  expect(await takeIn({ license_plate: " ka 05 x 1 ", status: "requested" })).toMatchObject({
    license_plate: "KA 05 X 1",
    tag_number: expect.stringMatching(/^VP-\d+$/),
  });
  // A bay that is taken does not turn the second car away. Only the bay is sent, and the zone is
  // filled in from it.
  const [first, second] = [await takeIn({ bay_id: bay }), await takeIn({ bay_id: bay })];
  expect([first.zone_id, second.bay_id]).toEqual([zone, bay]);
  // Two ids that belong to nothing and a zone of the other restaurant: the car is taken in all the
  // same, and these links become null.
  const lost = { bay_id: crypto.randomUUID(), zone_id: foreign, customer_id: crypto.randomUUID() };
  expect(await takeIn(lost)).toMatchObject({ bay_id: null, zone_id: null, customer_id: null });
  // A plate of blanks is empty once trimmed, and this is refused.
  await expect(takeIn({ license_plate: " " })).rejects.toThrow("license plate");
});

test("two cars never have one tag while both are here", async () => {
  const first = await takeIn({ tag_number: "VP-555" });
  // Tags are compared without regard to capitals, so this one counts as taken. The car is not
  // refused but gets another tag.
  const second = await takeIn({ tag_number: "vp-555" });
  expect([first.tag_number, second.tag_number]).toEqual(["VP-555", expect.stringMatching(/^VP-/)]);
  expect(second.tag_number).not.toBe("VP-555");
  await move(first.id, "cancelled");
  // Once the first car is cancelled, its tag is free again and is given as asked.
  expect((await takeIn({ tag_number: "VP-555" })).tag_number).toBe("VP-555");

  // The counter begins again after 9999, and passes by who is still here.
  await back.sql("update valet_counters set last_tag = 9999 where restaurant_id = $1", [house.id]);
  const { data: next } = await valet.rpc("valet_generate_tag", { p_restaurant_id: house.id });
  const { data: here } = await valet.from("valet_tickets").select("tag_number");
  // A car from earlier must still hold VP-101, otherwise there would be nothing for the counter to
  // pass by. The new tag then lies between VP-100 and VP-199 but is none of those in use.
  expect(here).toContainEqual({ tag_number: "VP-101" });
  expect(here).not.toContainEqual({ tag_number: next });
  expect(next).toMatch(/^VP-1\d\d$/);
});

test("a board that is behind brings no car back, and changes no clock", async () => {
  const { id, access_token } = await takeIn();
  // The time sent lies far in the past. The database puts in its own, which the next lines check
  // by allowing a minute at most.
  const called = { status: "retrieval_requested", retrieval_requested_at: "2001-01-01T00:00:00Z" };
  const { data } = await valet.from("valet_tickets").update(called).eq("id", id).select().single();
  expect(Date.now() - Date.parse(data.retrieval_requested_at)).toBeLessThan(60_000);
  // The second in_transit stands for a repeated tap or a late board: setting the status a car
  // already has is accepted.
  for (const status of ["in_transit", "in_transit", "ready_at_door", "completed"]) {
    expect(await move(id, status)).toBe(status);
  }
  // After completion neither an earlier status nor a cancellation is taken, so an old screen
  // cannot bring the car back.
  for (const status of ["parked", "in_transit", "cancelled"]) {
    expect(await move(id, status)).toContain("Somebody else has moved");
  }
  // The token opens the guest's link, so staff cannot replace it either. The link goes on working
  // after the car has left.
  const stolen = valet.from("valet_tickets").update({ access_token: "mine" }).eq("id", id);
  expect((await stolen).error?.message).toContain("keeps its tag");
  expect(await asGuest("valet_get_by_token", { p_token: access_token })).toMatchObject({
    found: true,
    ticket: { status: "completed" },
  });
});

test("the board holds every car that is here, however many came after it", async () => {
  const { id } = await takeIn({}, await far.as("waiter"), far);
  await back.sql("update valet_tickets set created_at = now() - interval '3 days' where id = $1", [
    id,
  ]);
  // These 150 cars came later than the one above and have already left. A list cut simply at the
  // newest rows would push the waiting car off.
  await back.sql(
    `insert into valet_tickets (restaurant_id, license_plate, tag_number, status, created_at, completed_at)
    select $1, 'OLD ' || n, 'T' || n, 'completed', now() - interval '2 days', now() - interval '2 days'
    from generate_series(1, 150) n`,
    [far.id],
  );
  const { data } = await (await far.as("waiter")).rpc("valet_board", { p_restaurant_id: far.id });
  // The board gives 100 of the finished cars and the one still here. That car is the oldest, so it
  // comes last.
  expect(data).toHaveLength(101);
  expect(data?.at(-1)).toMatchObject({ id });
});

describe("who may what", () => {
  test("staff of other restaurants, the kitchen and strangers see and change nothing", async () => {
    const { id } = await takeIn();
    const outsiders = [await far.as("manager"), await house.as("kitchen"), back.anon];
    for (const other of outsiders) {
      // A refused read gives null and a filtered one an empty list; both count as seeing nothing.
      expect((await other.from("valet_tickets").select().eq("id", id)).data ?? []).toEqual([]);
      // Either no row was matched or the database refused in words. Both leave the ticket as it
      // was.
      expect(await move(id, "cancelled", other)).toMatch(/^nothing$|permission|may not/);
      await expect(takeIn({}, other)).rejects.toThrow();
      const tag = await other.rpc("valet_generate_tag", { p_restaurant_id: house.id });
      expect(tag.error).not.toBeNull();
      expect((await other.rpc("valet_board", { p_restaurant_id: house.id })).data ?? []).toEqual(
        [],
      );
    }
    // Even the valet who took the car in cannot delete its ticket.
    const gone = await valet.from("valet_tickets").delete().eq("id", id).select();
    expect(gone.data ?? []).toEqual([]);
  });

  test("photos come from our own storage, and nobody lists them", async () => {
    const path = `${house.id}/KA01_1.jpg`;
    const photo = new Blob(["x"], { type: "image/jpeg" });
    // The same path is used for each try, and the permitted upload comes last. Otherwise the other
    // two might fail just because the file is already there.
    const put = async (by: Client) =>
      (await by.storage.from("valet-media").upload(path, photo)).error;
    expect(await put(await far.as("manager"))).not.toBeNull();
    expect(await put(await house.as("kitchen"))).not.toBeNull();
    expect(await put(valet)).toBeNull();
    // The file is there by now, so an empty list means that listing is closed, even to the person
    // who uploaded it.
    expect((await valet.storage.from("valet-media").list(house.id)).data ?? []).toEqual([]);

    const address = valet.storage.from("valet-media").getPublicUrl(path).data.publicUrl;
    expect((await takeIn({ media_urls: [address] })).media_urls).toEqual([address]);
    // Another host, the real address behind a different scheme, and the real address with
    // something added. The address therefore has to match as a whole; containing it is not enough.
    for (const url of ["https://spy.test/x.jpg", `javascript:1//${address}`, `${address}?x=1`]) {
      await expect(takeIn({ media_urls: [url] })).rejects.toThrow("uploaded here");
    }
  });

  test("the link shows the car, calls it, and tells nobody how to reach its owner", async () => {
    const guest = { customer_phone: "+91 98450 12345", customer_email: "mira@mail.test" };
    const { id, access_token: p_token } = await takeIn({ ...guest, customer_name: "Mira" });
    const shown = await asGuest("valet_get_by_token", { p_token });
    expect(shown).toMatchObject({ found: true, ticket: { customer_name: "Mira" } });
    // The whole answer is searched as text, so the phone or mail address would be found in
    // whatever field it stood.
    expect(JSON.stringify(shown)).not.toMatch(/12345|mail\.test/);

    // A guest may tap twice; the second call succeeds as well and does no harm.
    for (let tap = 0; tap < 2; tap++) {
      expect(await asGuest("valet_request_car", { p_token })).toEqual({ success: true });
    }
    expect(await move(id, "in_transit")).toBe("in_transit");
    // Once the car is on its way it can no longer be called. An unknown token gets an ordinary
    // answer too, not an error.
    expect(await asGuest("valet_request_car", { p_token })).toMatchObject({ success: false });
    expect(await asGuest("valet_request_car", { p_token: "x" })).toMatchObject({ success: false });
    expect(await asGuest("valet_get_by_token", { p_token: "x" })).toMatchObject({ found: false });
  });

  test("a guest finds his car once it is sure that it is him", async () => {
    // No other test uses this number, so only this car can be found by it.
    const phone = "+91 98450 77777";
    const { id } = await takeIn({ customer_phone: phone });
    const find = (guest: { id?: string; token?: string }) =>
      asGuest("valet_get_customer_active_ticket", {
        p_restaurant_id: house.id,
        p_customer_id: guest.id ?? null,
        p_session_token: guest.token ?? "",
        p_phone: phone,
      });
    const { customer } = await asGuest("customer_express_join", {
      p_restaurant_id: house.id,
      p_name: "Mira",
      p_contact: phone,
    });
    // Knowing the phone number is not enough, nor is a customer id with a wrong token. The third
    // try has the real token, but the session is not proven yet.
    expect(await find({})).toEqual({ found: false });
    expect(await find({ id: customer.id, token: "guess" })).toEqual({ found: false });
    expect(await find(customer)).toEqual({ found: false });

    // Marks the session as proven directly. This is the one thing that changes between the last
    // failed search and the one that finds the car.
    await back.sql("update guest_sessions set proven_at = now() where customer_id = $1", [
      customer.id,
    ]);
    const found = await find(customer);
    expect(found).toMatchObject({ found: true, ticket: { status: "parked" } });
    await back.sql("update valet_tickets set status = 'completed' where id = $1", [id]);
    expect(await find(customer)).toEqual({ found: false });
  });
});

test("guests follow the car that was put down for their table, and no other party does", async () => {
  const [window, door] = [await house.table("Window"), await house.table("Door")];
  const soup = await house.dish("Soup", 100);
  // Seats a party by opening an order with one soup and sending it to the kitchen.
  const sit = async (table_id: string) => {
    const order_id = await house.insert("orders", { table_id });
    await house.insert("order_items", { order_id, menu_item_id: soup });
    await valet.rpc("send_to_kitchen", { p_order: order_id }).throwOnError();
    return order_id;
  };
  // Reads the car as a guest at the table would, through the code of that table and the phone he
  // holds.
  const carAt = async (table: string, p_phone: string) => {
    const [{ qr_token } = {}] = await back.sql("select qr_token from dining_tables where id = $1", [
      table,
    ]);
    return (await asGuest("qr_get_progress", { p_token: qr_token, p_phone })).order.car;
  };
  // The car is put down for the table before the party has an order, and the order opened
  // afterwards picks it up.
  const car = await takeIn({ table_id: window });
  const order = await sit(window);
  expect(await carAt(window, "theirs")).toBe("parked");

  const there = { p_order_id: order, p_target_table_id: door };
  // The car goes with the party to the new table. The next guests at the window get null, although
  // the car was first put down for that table.
  await valet.rpc("move_table", there).throwOnError();
  await sit(window);
  expect([await carAt(window, "next"), await carAt(door, "theirs")]).toEqual([null, "parked"]);

  // They have paid, and wait for it outside.
  const bill = { p_order: order, p_method: "cash", p_amount: 100 };
  // Paying does not end the view, so guests can still follow the car on its way to the door.
  await (await house.as("cashier")).rpc("pay_order", bill).throwOnError();
  await move(car.id, "retrieval_requested");
  expect(await carAt(door, "theirs")).toBe("retrieval_requested");
  // Only when the table is freed and another party sits down does the car disappear from it.
  await back.sql("update dining_tables set status = 'free' where id = $1", [door]);
  await sit(door);
  expect(await carAt(door, "last")).toBeNull();
});

test("cars that never leave end the tags and the tickets, in words and at once", async () => {
  const lot = await sampleRestaurant(back, "Car Park");
  // Tags 101 to 9999 are all taken by 9,899 cars that have not left, so no tag is free.
  await back.sql(
    `insert into valet_tickets (restaurant_id, license_plate, tag_number)
    select $1, 'KA ' || n, 'VP-' || n from generate_series(101, 9999) n`,
    [lot.id],
  );
  const driver = await lot.as("waiter");
  const tag = () => driver.rpc("valet_generate_tag", { p_restaurant_id: lot.id });
  expect((await tag()).error?.message).toMatch("Every valet tag");
  // The insert meets a different limit from the tag function, the number of cars, and each refusal
  // has its own words.
  await expect(takeIn({}, driver, lot)).rejects.toThrow("2,000 cars");

  const leave = "update valet_tickets set status = 'completed' where restaurant_id = $1";
  // The tags are compared as text, so VP-200 sorts after VP-1999 and is freed. What stays is 101
  // to 199 and 1000 to 1999, together 1,099 cars, which is below the limit again.
  await back.sql(`${leave} and tag_number > 'VP-1999'`, [lot.id]);
  expect((await tag()).data).toBe("VP-200");
  // VP-200 was handed out by the call before, so the car gets the next one although nobody parked
  // under the first.
  expect(await takeIn({}, driver, lot)).toMatchObject({ tag_number: "VP-201" });
});
