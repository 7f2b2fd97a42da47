/*
 * Checks the single answer that sums up a restaurant's day. The test fills one restaurant with
 * rows that should count and others that should not, then asks for the digest as a manager, as the
 * kitchen and as a manager from elsewhere. The expected figures depend on those rows together, so
 * adding a row to the setup can change several of them.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("one answer tells how the day stands, and only what a person may know", async () => {
  const place = await sampleRestaurant(back);
  const table = await place.table("T1");
  const dish = await place.dish("Dal", 100);
  // Not available, so the digest should count two dishes with one of them sold out.
  await place.dish("Naan", 20, { available: false });
  const seated = await place.insert("orders", { table_id: table, guest_count: 3 });
  const line = await place.insert("order_items", { order_id: seated, menu_item_id: dish });
  await back.sql("update order_items set status = 'new', sent_at = now() where id = $1", [line]);
  // Opened before the day began and paid in it; paid before it began.
  for (const closed of ["now()", "now() - interval '2 days'"]) {
    // Both bills have the same total, guests and opening time, so the closing time alone tells
    // them apart. One counts: 1 order, 80 and 2 guests, where counting both would give 2, 160 and
    // 4.
    const paid = await place.insert("orders", { guest_count: 2 });
    // The closing time is put into the statement as text because it is an SQL expression to be
    // evaluated; as a parameter it would be taken as a plain value.
    await back.sql(
      `update orders set status = 'paid', total = 80, opened_at = now() - interval '3 days', closed_at = ${closed}
      where id = $1`,
      [paid],
    );
  }
  await place.insert("service_calls", { table_id: table, order_id: seated, reason: "bill" });
  await place.insert("cash_sessions", { opening_float: 500 });
  await place.insert("reservations", {
    guest_name: "Asha",
    party_size: 4,
    starts_at: new Date().toISOString(),
  });
  // The party that left must not be counted among those waiting.
  for (const status of ["waiting", "left"]) {
    await place.insert("waitlist", { guest_name: "Ben", party_size: 2, status });
  }
  // Gone last night without a word.
  const lastNight = new Date(Date.now() - 14 * 3_600_000).toISOString();
  // Still marked by no other status, but it came 14 hours ago. If it counted, the digest would
  // show 2 parties and 5 guests instead of 1 and 2.
  await place.insert("waitlist", { guest_name: "Cem", party_size: 3, created_at: lastNight });

  const digest = async (role: string) => {
    const client = await place.as(role);
    return (await client.rpc("today_digest", { p_restaurant: place.id }).throwOnError()).data;
  };
  const managers = await digest("manager");
  // Extra fields are allowed in this comparison, but the lists must have exactly these lengths, so
  // a paid order among the open ones would fail it.
  expect(managers).toMatchObject({
    tables: [{ label: "T1" }],
    open_orders: [{ id: seated, guest_count: 3 }],
    paid: { orders: 1, total: 80, guests: 2 },
    calls: [{ reason: "bill", order_id: seated }],
    kitchen: [{ id: seated, table: "T1", lines: [{ name: "Dal", status: "new" }] }],
    cash_session: { opening_float: 500 },
    bookings: [{ party_size: 4 }],
    waiting: { parties: 1, guests: 2 },
    dishes: { total: 2, sold_out: 1 },
  });
  // The kitchen gets the same shape of answer with bookings and waiting parties emptied, not an
  // error.
  expect(await digest("kitchen")).toMatchObject({ bookings: [], waiting: { parties: 0 } });

  const stranger = await sampleRestaurant(back, "Elsewhere");
  const other = await stranger.as("manager");
  // A refusal by error would throw here, so the expected answer for another restaurant's manager
  // is a plain null.
  const { data } = await other.rpc("today_digest", { p_restaurant: place.id }).throwOnError();
  expect(data).toBeNull();
});
