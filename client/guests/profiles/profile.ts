/*
 * Folds customers, orders, door entries, bookings, waiting list entries and valet tickets into one
 * profile per guest. `buildGuestProfiles` sends the records through `upsert`, which finds a
 * guest's profile or makes it, and then adds what that kind of record tells. The order of the
 * loops matters: customers come first, so that later records join them, and orders come before the
 * visits, which look up a party's guest by its order. `finish` runs last, because counts, flags
 * and sorting need everything collected.
 */
import type { Database } from "../../../backend/schema";
import { normalizePhone } from "../../core/guests/contact";
import type { Customer } from "../../core/guests/directory";
import { type PhoneHome, phoneKey } from "../../core/guests/international-phone";
import { roundMoney } from "../../core/money";
import { metaOf, metaText } from "../../core/orders/order-meta";

type Tables = Database["public"]["Tables"];
type Columns<Name extends keyof Tables, Column extends keyof Tables[Name]["Row"]> = Pick<
  Tables[Name]["Row"],
  Column
>;

export type GuestOrder = Columns<
  "orders",
  | "id"
  | "status"
  | "channel"
  | "customer_id"
  | "opened_at"
  | "total"
  | "order_no"
  | "party_id"
  | "meta"
  | "table_id"
  | "guest_count"
> & {
  /** What of the total went back to the guest. */
  refunded?: number | null;
};
type Party = "id" | "status" | "phone" | "guest_name" | "party_size" | "notes" | "order_id";
/**
 * A list that is missing counts as empty.
 */
export type Visits = {
  entries?: readonly Columns<"entry_register", Party | "seated_at" | "created_at">[];
  reservations?: readonly Columns<"reservations", Party | "source" | "starts_at">[];
  waitlist?: readonly Columns<"waitlist", Party | "created_at">[];
  valet?: readonly Columns<
    "valet_tickets",
    | "id"
    | "status"
    | "customer_phone"
    | "customer_name"
    | "customer_id"
    | "tag_number"
    | "license_plate"
    | "car_color"
    | "car_make"
    | "car_model"
    | "parking_spot"
    | "table_id"
    | "created_at"
  >[];
};
/** What the network knows of a guest, by phone key. */
export type KnownElsewhere = { name?: string | null; global_points: number | null };

export type GuestActivity = {
  id: string;
  type: "entry_register" | "reservation" | "waitlist" | "valet";
  timestamp: string;
  summary: string;
  detail: string;
  status: string;
};

export type GuestProfile = {
  /**
   * The customer id, or one made from the key for a guest without a customer record. If several
   * records fold into one guest, this stays the id of the first, while `customerId` becomes that
   * of the last.
   */
  id: string;
  phoneKey: string;
  /** The restaurant's own record, to which notes and edits are written. */
  customerId: string | null;
  /**
   * The normalized number, or the contact as recorded if it is an email address or cannot be
   * normalized.
   */
  phone: string;
  displayPhone: string;
  name: string;
  email: string | null;
  notes: string | null;
  birthday: string | null;
  marketingOptIn: boolean;
  loyaltyPoints: number;
  globalPoints: number;
  totalVisits: number;
  lifetimeSpend: number;
  averageSpend: number;
  /**
   * Like `lastVisitAt`, this is the time of building when no date is known, so look at
   * `hasVisitedVenue` before showing it.
   */
  firstVisitAt: string;
  lastVisitAt: string;
  channels: string[];
  orders: GuestOrder[];
  activities: GuestActivity[];
  isVip: boolean;
  isRepeat: boolean;
  hasVisitedVenue: boolean;
};

export const WALK_IN = "Walk-in";
const VIP_SPEND = 300;
const VIP_VISITS = 5;

/**
 * What one record tells about whom it belongs to. `fallbackKey` is used only when there is neither
 * a usable phone nor a customer id.
 */
type Trace = {
  phone?: string | null;
  name?: string | null;
  fallbackKey: string;
  customerId?: string | null;
  at?: string | null;
  /** Whom his party's bill names: he may have left no phone. */
  ofParty?: GuestProfile;
};

/**
 * Also matches the "Guest (4567)" that `upsert` makes up from a phone, so a real name found later
 * can replace it.
 */
const isNameless = (name: string) => !name || name === "Guest" || name.startsWith("Guest (");
const textOf = (value: unknown) => (typeof value === "string" ? value.trim() : "");

/** Everything that a restaurant's records tell of its guests, folded into one profile for each. */
export function buildGuestProfiles(
  customers: readonly Customer[] = [],
  orders: readonly GuestOrder[] = [],
  visits: Visits = {},
  directory: ReadonlyMap<string, KnownElsewhere> = new Map(),
  home: PhoneHome = { currency: "", timezone: "" },
): GuestProfile[] {
  // One moment for the whole run, used for missing dates and to tell whether a booking's time has
  // come.
  const now = new Date().toISOString();
  // Several keys here, and several ids in `ofCustomer`, can lead to the same profile. `people`
  // holds each profile once, in the order in which they were made, and is therefore what gets
  // finished and returned.
  const profiles = new Map<string, GuestProfile>();
  const ofCustomer = new Map<string, GuestProfile>();
  const people: GuestProfile[] = [];

  // Finds the profile a record belongs to and fills its gaps, or makes a new one. The object
  // returned is the one held in the maps, so what the loops change on it is seen by later records.
  function upsert(trace: Trace): GuestProfile {
    const phoneText = textOf(trace.phone);
    const name = textOf(trace.name);
    const ofPhone = phoneKey(phoneText, home);
    const { customerId = null, at } = trace;
    // The phone goes before the customer id, so two customer records with the same number meet in
    // one profile.
    const key = ofPhone || (customerId ? `cust-${customerId}` : trace.fallbackKey);
    const phone = (!phoneText.includes("@") && normalizePhone(phoneText)) || phoneText;
    // The party's guest is tried last, so someone already known by phone or id keeps his own
    // profile even when another guest's bill names the party.
    const known =
      profiles.get(key) ?? (customerId ? ofCustomer.get(customerId) : undefined) ?? trace.ofParty;
    // What is known stays: a name replaces only a made-up or empty one, and a phone is taken only
    // if there was none. The new phone is also entered as a key, or a later record with only that
    // number would open a second profile.
    if (known) {
      if (name && isNameless(known.name)) known.name = name;
      if (!known.phone && phone) {
        known.phone = phone;
        known.displayPhone = phoneText;
        if (ofPhone) profiles.set(ofPhone, known);
      }
      // A record without `at`, such as a booking for later, leaves both dates as they are.
      if (at && Date.parse(at) < Date.parse(known.firstVisitAt)) known.firstVisitAt = at;
      // Who has only booked so far has no last visit that could be later than his first.
      if (at && (!known.hasVisitedVenue || Date.parse(at) > Date.parse(known.lastVisitAt))) {
        known.lastVisitAt = at;
      }
      return known;
    }
    const elsewhere = directory.get(ofPhone || key);
    // The name comes from the record, then from the network, then from the end of the contact: one
    // ending in 4567 gives "Guest (4567)". Only without any contact is it "Walk-in Guest".
    const profile: GuestProfile = {
      id: customerId ?? `guest-${key}`,
      phoneKey: ofPhone || key,
      customerId,
      phone,
      displayPhone: phoneText || WALK_IN,
      name:
        name || elsewhere?.name || (phoneText ? `Guest (${phoneText.slice(-4)})` : "Walk-in Guest"),
      email: null,
      notes: null,
      birthday: null,
      marketingOptIn: false,
      loyaltyPoints: 0,
      globalPoints: elsewhere?.global_points ?? 0,
      totalVisits: 0,
      lifetimeSpend: 0,
      averageSpend: 0,
      firstVisitAt: at ?? now,
      lastVisitAt: at ?? now,
      channels: [],
      orders: [],
      activities: [],
      isVip: false,
      isRepeat: false,
      hasVisitedVenue: false,
    };
    profiles.set(key, profile);
    people.push(profile);
    if (customerId) ofCustomer.set(customerId, profile);
    return profile;
  }

  for (const customer of customers) {
    const { id, visits: counted, lifetime_spend: spent } = customer;
    const profile = upsert({
      phone: customer.phone,
      name: customer.name,
      fallbackKey: `cust-${id}`,
      customerId: id,
      at: customer.last_visit_at ?? customer.created_at,
    });
    // The older ids of one guest lead to the same profile.
    ofCustomer.set(id, profile);
    // When one guest has several records, the later one decides the id, opt-in and points. Email,
    // notes and birthday are replaced only by a value that is not empty, and visits and spend keep
    // the larger figure, so they are not added up.
    profile.customerId = id;
    profile.email = customer.email || profile.email;
    profile.notes = customer.notes || profile.notes;
    profile.birthday = customer.birthday || profile.birthday;
    profile.marketingOptIn = customer.marketing_opt_in;
    profile.loyaltyPoints = customer.points ?? 0;
    profile.totalVisits = Math.max(profile.totalVisits, counted ?? 0);
    profile.lifetimeSpend = Math.max(profile.lifetimeSpend, Number(spent ?? 0));
    // A date alone does not make a visitor, since `created_at` may have supplied it.
    if (counted > 0 || Number(spent) > 0) profile.hasVisitedVenue = true;
  }

  // Both maps are filled by the orders for the loops that follow: door entries, bookings and
  // waiting list entries look up an order id, valet tickets a table.
  const ofOrder = new Map<string, GuestProfile>();
  const partiesAt = new Map<string, { order: GuestOrder; profile: GuestProfile }[]>();
  for (const order of orders) {
    // Orders of a deleted guest remain stored, so without this test they would bring his profile
    // back.
    if (order.status === "cancelled" || metaOf(order).guest_deleted === true) continue;
    const phone = metaText(order, "phone", "customer_phone");
    const name = metaText(order, "customer_name", "guest_name");
    // An order with no digit in its phone, no name and no customer belongs to nobody, and would
    // only add a nameless profile.
    if (!/\d/.test(phone) && !name && !order.customer_id) continue;
    // Orders with a name alone share a profile by that name in lower case, so "Anna" and "anna"
    // are one guest.
    const profile = upsert({
      phone,
      name,
      fallbackKey: `ord-${name.toLowerCase()}`,
      customerId: order.customer_id,
      at: order.opened_at,
    });
    profile.orders.push(order);
    ofOrder.set(order.id, profile);
    if (order.table_id) {
      const parties = partiesAt.get(order.table_id);
      if (parties) parties.push({ order, profile });
      else partiesAt.set(order.table_id, [{ order, profile }]);
    }
    visited(profile, order.channel);
    const delivery = metaText(order, "delivery_notes");
    // Stands in only while there are no notes, so the first order with a delivery note supplies it
    // and later ones are passed over.
    if (delivery && !profile.notes) profile.notes = `Delivery Note: ${delivery}`;
  }

  for (const entry of visits.entries ?? []) {
    if (entry.status === "cancelled") continue;
    const at = entry.seated_at ?? entry.created_at;
    const { id, phone, guest_name: name, status, notes, party_size: size } = entry;
    // An entry without an order looks up an empty id, finds no party and relies on its own phone
    // or key.
    const profile = upsert({
      phone,
      name,
      fallbackKey: `entry-${id}`,
      at,
      ofParty: ofOrder.get(entry.order_id ?? ""),
    });
    visited(profile, "dine_in");
    profile.activities.push({
      id: `er-${id}`,
      type: "entry_register",
      timestamp: at,
      summary: `🚪 Door Register (${size} guests)`,
      detail: notes || `Status: ${status}`,
      status,
    });
  }

  for (const booking of visits.reservations ?? []) {
    const { id, phone, guest_name: name, status, notes, party_size: size, starts_at: at } = booking;
    if (status === "cancelled" || status === "no_show") continue;
    // A booking counts as a visit once the party is seated or its time has passed. One for
    // tomorrow still makes a profile, a channel and an activity, but passes no date and does not
    // mark the guest as having come.
    const hasCome = status === "seated" || Date.parse(at) <= Date.parse(now);
    const profile = upsert({
      phone,
      name,
      fallbackKey: `res-${id}`,
      at: hasCome ? at : undefined,
      ofParty: ofOrder.get(booking.order_id ?? ""),
    });
    addChannel(profile, "dine_in");
    if (hasCome) profile.hasVisitedVenue = true;
    profile.activities.push({
      id: `res-${id}`,
      type: "reservation",
      timestamp: at,
      summary: `📅 Table Reservation (${size} pax)`,
      detail: notes || `Channel: ${booking.source || "direct"} · ${status}`,
      status,
    });
  }

  for (const party of visits.waitlist ?? []) {
    const { id, phone, guest_name: name, status, notes, party_size: size, created_at: at } = party;
    // Who left the queue did not come in; other waiting list entries count as a visit.
    if (status === "left") continue;
    const profile = upsert({
      phone,
      name,
      fallbackKey: `wait-${id}`,
      at,
      ofParty: ofOrder.get(party.order_id ?? ""),
    });
    visited(profile, "dine_in");
    profile.activities.push({
      id: `wait-${id}`,
      type: "waitlist",
      timestamp: at,
      summary: `⏳ Walk-in Waitlist (${size} guests)`,
      detail: notes || `Status: ${status}`,
      status,
    });
  }

  for (const ticket of visits.valet ?? []) {
    const { id, customer_phone: phone, customer_name: name, created_at: at } = ticket;
    if (!phone && !name) continue;
    const customerId = ticket.customer_id;
    // A ticket is tied to a party by table, name and time, because a table serves many parties. A
    // ticket of 19:10 fits an order opened there at 19:30 under the same name, but not one from
    // the evening before. Case and outer spaces in the ticket's name do not matter.
    const near = partiesAt
      .get(ticket.table_id ?? "")
      ?.find(
        ({ order, profile }) =>
          profile.name.toLowerCase() === name?.trim().toLowerCase() &&
          isSameVisit(order.opened_at, at),
      );
    const ofParty = near?.profile;
    const profile = upsert({ phone, name, fallbackKey: `valet-${id}`, customerId, at, ofParty });
    visited(profile, "dine_in");
    const car = [ticket.car_color, ticket.car_make, ticket.car_model].filter(Boolean).join(" ");
    profile.activities.push({
      id: `valet-${id}`,
      type: "valet",
      timestamp: at,
      summary: `🚘 Valet Tag ${ticket.tag_number} · ${ticket.license_plate}`,
      detail: `${car || "Vehicle"} · Bay ${ticket.parking_spot || "Assigned"}`,
      status: ticket.status,
    });
  }

  for (const profile of people) finish(profile, directory.get(profile.phoneKey));
  return people;
}

/**
 * Times closer together than 12 hours belong to one visit; exactly 12 hours apart are two.
 */
const A_VISIT_MS = 12 * 3_600_000;
const isSameVisit = (one: string, other: string) =>
  Math.abs(Date.parse(one) - Date.parse(other)) < A_VISIT_MS;

/** Who waits, sits down and has his car parked comes once. Who has booked for later hasn't come yet. */
function countVisits(activities: readonly GuestActivity[]) {
  const times = activities
    .filter(({ timestamp, status }) => status === "seated" || Date.parse(timestamp) <= Date.now())
    .map(({ timestamp }) => Date.parse(timestamp))
    .sort((a, b) => a - b);
  // Each time is compared with the one before it, which is why they are sorted first. Monday
  // 12:00, Monday 18:00 and Tuesday 19:00 have gaps of 6 and 25 hours and make 2 visits. The first
  // has no predecessor, is measured from 1970 and so counts.
  return times.filter((time, place) => !(time - (times[place - 1] ?? 0) < A_VISIT_MS)).length;
}

function addChannel({ channels }: GuestProfile, channel: string) {
  if (!channels.includes(channel)) channels.push(channel);
}

/**
 * For records that show the guest was there. A booking calls `addChannel` alone, because its guest
 * may still be to come.
 */
function visited(profile: GuestProfile, channel: string) {
  profile.hasVisitedVenue = true;
  addChannel(profile, channel);
}

function finish(profile: GuestProfile, elsewhere: KnownElsewhere | undefined) {
  const { orders, activities } = profile;
  if (elsewhere) {
    profile.globalPoints = elsewhere.global_points ?? 0;
    if (elsewhere.name && isNameless(profile.name)) profile.name = elsewhere.name;
  }
  if (orders.length > 0) {
    // Refunds are taken off before rounding. The larger of this sum and the stored spend is kept:
    // orders of 40 and 50 with 10 refunded give 80, which does not lower a stored 120.
    const spent = roundMoney(
      orders.reduce((sum, { total, refunded }) => sum + Number(total ?? 0) - (refunded ?? 0), 0),
    );
    profile.lifetimeSpend = Math.max(profile.lifetimeSpend, spent);
    // Who pays early and orders again has come once.
    const parties = new Set(orders.map(({ id, party_id }) => party_id ?? id));
    profile.totalVisits = Math.max(profile.totalVisits, parties.size);
  } else if (profile.totalVisits === 0) {
    // Activities are counted only if there are neither orders nor a stored count; otherwise an
    // evening with both a bill and a door entry could count twice.
    profile.totalVisits = countVisits(activities);
  }
  // Read only now, because the steps above may have raised both figures.
  const { totalVisits, lifetimeSpend } = profile;
  if (totalVisits > 0) profile.hasVisitedVenue = true;
  profile.averageSpend = totalVisits > 0 ? lifetimeSpend / totalVisits : 0;
  profile.isRepeat = totalVisits >= 2;
  // One reason is enough: "vip" in any case within the notes, a spend of 300 or more, or at least
  // 5 visits.
  profile.isVip =
    /vip/i.test(profile.notes ?? "") || lifetimeSpend >= VIP_SPEND || totalVisits >= VIP_VISITS;
  profile.orders = newestFirst(orders, ({ opened_at }) => opened_at);
  profile.activities = newestFirst(activities, ({ timestamp }) => timestamp);
}

/**
 * Sorts a copy and leaves `items` as it was; a list of fewer than two is handed back itself.
 */
function newestFirst<Item>(items: Item[], at: (item: Item) => string): Item[] {
  return items.length < 2 ? items : items.toSorted((a, b) => Date.parse(at(b)) - Date.parse(at(a)));
}
