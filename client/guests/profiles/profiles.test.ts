/*
 * Checks how customer records, orders and visits are folded into guest profiles, and how the
 * finished list is filtered and sorted. Small builders fill each row with plain defaults, so a
 * test spells out just the fields it turns on. Rows go through buildGuestProfiles first; the table
 * of criteria and the speed test then hand its result to filterGuestProfiles. Times are counted
 * from a single NOW, which the filters receive too, so ages cannot shift while the tests run.
 */
import { expect, test } from "vitest";
import type { Customer } from "../../core/guests/directory";
import { EVERY_VISITOR, filterGuestProfiles, visitRecencyLabel } from "./filter";
import { buildGuestProfiles, type GuestOrder, type Visits } from "./profile";

const NOW = new Date();
/**
 * A negative count gives a time ahead: daysAgo(-7) lies a week after NOW.
 */
const daysAgo = (days: number) => new Date(NOW.getTime() - days * 86_400_000).toISOString();
/**
 * The name defaults to the id, so expectations can tell guests apart by it. The cast lets rows
 * leave out columns that no test sets.
 */
const customer = (id: string, more: Partial<Customer> = {}) =>
  ({
    id,
    name: id,
    points: 0,
    visits: 0,
    lifetime_spend: 0,
    created_at: daysAgo(9),
    ...more,
  }) as Customer;
/**
 * The id is the number behind an "o": order(1) is "o1", which a party can name as its order_id.
 */
const order = (id: number, meta: Record<string, unknown>, more: Partial<GuestOrder> = {}) =>
  ({
    id: `o${id}`,
    order_no: id,
    status: "paid",
    channel: "dine_in",
    customer_id: null,
    opened_at: daysAgo(1),
    total: 100,
    meta,
    ...more,
  }) as GuestOrder;
/**
 * Serves for entries, waitlist and reservations alike. Without a phone or a name in `more`, it is
 * a party that nothing ties to a known guest.
 */
const party = (id: string, more = {}) => ({
  id,
  status: "waiting",
  phone: null,
  guest_name: "",
  party_size: 2,
  notes: null,
  order_id: null,
  seated_at: null,
  created_at: daysAgo(0),
  ...more,
});

test("two records of one phone are one guest, with the larger figures", () => {
  // The phones differ in country code and spacing alone. Figures are not added up: visits are 2,
  // not 3, and spend is 90, not 170. The profile keeps the id and name of "a" while customerId
  // points to "b".
  const [guest, ...others] = buildGuestProfiles([
    customer("a", { phone: "+91 98450 12345", visits: 2, lifetime_spend: 80 }),
    customer("b", { phone: "9845012345", visits: 1, lifetime_spend: 90, points: 7 }),
  ]);
  expect(others).toEqual([]);
  expect(guest).toMatchObject({
    id: "a",
    name: "a",
    customerId: "b",
    totalVisits: 2,
    lifetimeSpend: 90,
    loyaltyPoints: 7,
    isRepeat: true,
    isVip: false,
  });
});

test("orders find their guest by phone, record or name, and nobody else's", () => {
  // Order 1 reaches "a" by record and brings a phone along. Order 2 reaches "b" because
  // "0098450-12345" without its leading 00 and "+98 45012345" are the same digits. " Ravi " and
  // "RAVI" meet once trimmed and compared without case. Orders 5 to 7 have no contact, a deleted
  // guest or a cancelled status, so they make no profile.
  const profiles = buildGuestProfiles(
    [customer("a"), customer("b", { phone: "0098450-12345" })],
    [
      order(1, { phone: "98450 99999" }, { customer_id: "a" }),
      order(2, { customer_phone: "+98 45012345" }),
      order(3, { customer_name: " Ravi " }),
      order(4, { customer_name: "RAVI" }),
      order(5, {}),
      order(6, { customer_name: "Gone", guest_deleted: true }),
      order(7, { customer_name: "Gone" }, { status: "cancelled" }),
    ],
  );
  expect(
    profiles.map(({ name, phone, totalVisits, orders }) => [
      name,
      phone,
      totalVisits,
      orders.length,
    ]),
  ).toEqual([
    ["a", "9845099999", 1, 1],
    ["b", "+9845012345", 1, 1],
    ["Ravi", "", 2, 2],
  ]);
});

test("what went back to a guest is not spent", () => {
  // Order 1 is refunded in full, 100 - 100 = 0, while order 2 keeps its total of 100. Both records
  // start with a spend of 0, so the sums come from the orders.
  const orders = [
    order(1, {}, { customer_id: "a", refunded: 100 }),
    order(2, { phone: "98450 1" }),
  ];
  const spent = buildGuestProfiles([customer("a"), customer("b", { phone: "98450 1" })], orders);
  expect(spent.map(({ lifetimeSpend }) => lifetimeSpend)).toEqual([0, 100]);
});

test("walk-ins without a contact and e-mail addresses with the same digits stay apart", () => {
  // Both addresses hold the digits 1990, so matching them by digits as if they were phones would
  // merge two people. The cancelled party leaves no profile: five entries make four guests.
  const entries = [
    party("1"),
    party("2"),
    party("3", { phone: "anna1990@example.com" }),
    party("4", { phone: "ben1990@example.com" }),
    party("5", { status: "cancelled" }),
  ] as Visits["entries"];
  const profiles = buildGuestProfiles([], [], { entries });
  expect(profiles.map(({ displayPhone }) => displayPhone)).toEqual([
    "Walk-in",
    "Walk-in",
    "anna1990@example.com",
    "ben1990@example.com",
  ]);
});

test("one walk-in who waits, sits, orders twice and has his car parked is one guest and one visit", () => {
  const sat = { customer_name: "Sam" };
  const at = { table_id: "t1", opened_at: daysAgo(0) };
  // Order 2 names order 1 as its party, and both share a table and an opening time, which makes
  // them one sitting.
  const orders = [order(2, sat, { ...at, party_id: "o1" }), order(1, sat, at)];
  // The car has no order id; its name, in another case, and its table are what tie it to Sam. The
  // second car stands at the same table under another name and must stay a guest of its own.
  const car = { id: "v1", customer_name: "sam", table_id: "t1", created_at: daysAgo(0) };
  const waited = { guest_name: "Sam", order_id: "o1" };
  const visits = {
    waitlist: [party("w1", waited)],
    entries: [party("e1", waited)],
    valet: [car, { ...car, id: "v2", customer_name: "Stranger" }],
  } as unknown as Visits;
  const [sam, ...others] = buildGuestProfiles([], orders, visits);
  expect(sam).toMatchObject({ name: "Sam", totalVisits: 1, activities: { length: 3 } });
  expect(others.map(({ name }) => name)).toEqual(["Stranger"]);

  const phone = "98450 12345";
  // Here the phone alone joins the waiting party, which has no name and no order, to the car.
  const left = { waitlist: [party("w2", { phone })], valet: [{ ...car, customer_phone: phone }] };
  expect(buildGuestProfiles([], [], left as unknown as Visits)).toMatchObject([{ totalVisits: 1 }]);
});

test("a coming booking is no visit, neither a first nor the last one", () => {
  const starts_at = daysAgo(-7);
  // Tom's missed booking makes no profile at all, whereas Mia's confirmed one makes a guest with
  // no visits yet. Dan's booking must leave the 5 visits and the last visit on his record as they
  // are.
  const reservations = [
    party("1", { status: "confirmed", guest_name: "Mia", starts_at }),
    party("2", { status: "no_show", guest_name: "Tom", starts_at }),
    party("3", { status: "confirmed", guest_name: "Dan", phone: "123456", starts_at }),
  ] as unknown as Visits["reservations"];
  const dan = customer("Dan", { phone: "123456", visits: 5, last_visit_at: daysAgo(3) });
  expect(buildGuestProfiles([dan], [], { reservations })).toMatchObject([
    { name: "Dan", totalVisits: 5, lastVisitAt: daysAgo(3) },
    { name: "Mia", totalVisits: 0, hasVisitedVenue: false },
  ]);
  expect(visitRecencyLabel(daysAgo(3), NOW)).toBe("3d ago");
});

/**
 * The figures sit close to the limits: Asha's last visit is 60 days old and not lapsed, Bo's is 61
 * and lapsed. Asha is a VIP through her note, and dan is one with 5 visits where Bo with 4 is not.
 * Cleo has never visited.
 */
const GUESTS = buildGuestProfiles(
  [
    customer("Asha", { notes: "Vip, nut allergy", visits: 1, last_visit_at: daysAgo(60) }),
    customer("Bo", { visits: 4, lifetime_spend: 299.99, last_visit_at: daysAgo(61) }),
    customer("Cleo", { email: "Cleo@example.com" }),
    customer("dan", { phone: "123456", visits: 5, last_visit_at: daysAgo(3) }),
  ],
  [order(77, { phone: "123456" }, { channel: "zomato", opened_at: daysAgo(2) })],
);

// Each row changes a few criteria of EVERY_VISITOR and lists the names in the expected order. Cleo
// is missing by default but a search still finds her. "77" matches an order number and "nut" a
// note; the custom period has an end but no start.
test.each([
  [{}, ["dan", "Asha", "Bo"]],
  [{ sort: "visits" }, ["dan", "Bo", "Asha"]],
  [{ scope: "all", sort: "name" }, ["Asha", "Bo", "Cleo", "dan"]],
  [{ scope: "vip" }, ["dan", "Asha"]],
  [{ scope: "regular" }, ["dan", "Bo"]],
  [{ scope: "lapsed" }, ["Bo"]],
  [{ search: " CLEO@" }, ["Cleo"]],
  [{ search: "77" }, ["dan"]],
  [{ search: "nut" }, ["Asha"]],
  [{ channel: "partners" }, ["dan"]],
  [{ period: "week" }, ["dan"]],
  [{ period: "custom", to: daysAgo(30).slice(0, 10) }, ["Asha", "Bo"]],
] as const)("%o shows %o", (criteria, names) => {
  const shown = filterGuestProfiles(GUESTS, { ...EVERY_VISITOR, ...criteria }, NOW);
  expect(shown.map(({ name }) => name)).toEqual(names);
});

test("20,000 guests are built and searched while typing", () => {
  // Padding gives each guest a distinct ten-digit phone: index 42 becomes 9800000042.
  const many = Array.from({ length: 20_000 }, (_, index) =>
    customer(`Guest ${index}`, { phone: `98${String(index).padStart(8, "0")}`, visits: 1 }),
  );
  // These orders carry no customer id, so each one has to find its guest by phone.
  const orders = many.map(({ phone }, index) => order(index, { phone }));
  // A busy computer lends its processor out meanwhile, so its clock tells nothing.
  const worked = () => process.cpuUsage().user / 1000;
  // cpuUsage counts microseconds since the process began, so worked() is in milliseconds and just
  // the differences between readings matter.
  const started = worked();
  const profiles = buildGuestProfiles(many, orders);
  const built = worked();
  filterGuestProfiles(profiles, { ...EVERY_VISITOR, search: "guest 1" }, NOW);
  const searched = worked();
  expect(profiles).toHaveLength(20_000);
  // A scan of all profiles for each order would take minutes.
  expect(built - started).toBeLessThan(3000);
  expect(searched - built).toBeLessThan(500);
});
