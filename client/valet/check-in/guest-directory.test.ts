/*
 * Checks how rows from five sources become one guest list, and how that list is searched. Small
 * builders supply rows whose shared phone number is typed in three ways, and a test overrides only
 * what it is about.
 */
import { expect, test } from "vitest";
import { filterValetGuests, type GuestSources, mergeValetGuests } from "./guest-directory";

const NOBODY: GuestSources = {
  customers: [],
  reservations: [],
  waitlist: [],
  orders: [],
  tickets: [],
};
const LABELS = new Map([["t7", "T7"]]);
/**
 * Sources that a test leaves out are empty. With this home, +91 98450 12345 and 9845012345 both
 * come to the key 9845012345.
 */
const merge = (sources: Partial<GuestSources>) =>
  mergeValetGuests({ ...NOBODY, ...sources }, LABELS, { currency: "INR", timezone: "UTC" });
const mira = { id: "c1", name: "Mira", phone: "+91 98450 12345", email: null, visits: 4 };
const booking = { id: "r1", guest_name: "M.", phone: "9845012345", party_size: 2, table_id: "t7" };
const party = { id: "w1", guest_name: "M.", phone: "98450-12345", party_size: 3 };
const order = (id: string, status: GuestSources["orders"][number]["status"], meta = {}) => ({
  id,
  party_id: null,
  status,
  table_id: "t7",
  customer_id: null,
  meta: { phone: "9845012345", ...meta },
});
/**
 * The phone defaults to Mira's. Null has to be passed on purpose, as a default steps in only for
 * undefined.
 */
const ticket = (license_plate: string, customer_phone: string | null = "9845012345") => ({
  license_plate,
  customer_phone,
  car_make: "Volvo",
  car_model: null,
  car_color: null,
  customer_name: "M.",
  customer_email: null,
  customer_id: null,
});

// The name comes from the customer, the table and badge from the booking, and the car from the
// first ticket with this phone. Ticket X has no phone and is passed over.
test("one guest is one entry, however the phone was typed", () => {
  const guests = merge({
    customers: [mira],
    reservations: [{ ...booking, status: "confirmed" }],
    waitlist: [party],
    tickets: [ticket("NEW 1"), ticket("OLD 1"), ticket("X", null)],
  });
  expect(guests).toMatchObject([
    { name: "Mira", tableLabel: "T7", badge: "📅 Reserved (2p)", lastCar: { plate: "NEW 1" } },
  ]);
});

test("who eats now is found at the table, whichever order came last", () => {
  // An open order must lift a past guest to the table, and a paid one that follows must not take
  // him away again.
  for (const orders of [
    [order("1", "open"), order("2", "paid")],
    [order("2", "paid"), order("1", "open")],
  ]) {
    expect(merge({ orders })).toMatchObject([{ badge: "🍽️ Dining Now · T7", tableId: "t7" }]);
  }
});

test("a walk-in without a phone is one guest before and after he sits down", () => {
  const waiting = { id: "w2", guest_name: "Sam", phone: null, party_size: 2 };
  const meta = { phone: "", customer_name: "Sam", entry_id: "w2" };
  // Both orders carry entry_id w2, so they lead back to the entry wait-w2 instead of opening one
  // of their own.
  const second = { ...order("2", "open", meta), party_id: "1" };
  const guests = merge({ waitlist: [waiting], orders: [second, order("1", "open", meta)] });
  expect(guests).toMatchObject([{ name: "Sam", badge: "🍽️ Dining Now · T7" }]);
});

test("a second record with the same phone takes the place of the first; names alone never merge", () => {
  const twin = { ...mira, id: "c2", name: "Mira K.", visits: 0 };
  const noPhone = { ...mira, id: "c3", phone: null };
  const guests = merge({
    customers: [mira, noPhone, twin],
    orders: [
      order("1", "open", { phone: "", customer_name: "Mira" }),
      order("2", "open", { phone: "", customer_name: "Mira" }),
    ],
  });
  // The twin stands first because it takes over Mira's place. Orders without a phone get keys of
  // their own, though the name is the same.
  expect(guests.map(({ key, name }) => [key, name])).toEqual([
    ["9845012345", "Mira K."],
    ["cust-c3", "Mira"],
    ["ord-1", "Mira"],
    ["ord-2", "Mira"],
  ]);
});

test("the search finds a guest by the car", () => {
  const guests = merge({ customers: [mira], tickets: [ticket("KA 01 AB")] });
  expect(filterValetGuests(guests, " ka 01 ")).toHaveLength(1);
  expect(filterValetGuests(guests, "zz")).toHaveLength(0);
});
