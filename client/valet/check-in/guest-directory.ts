/*
 * Gathers the people who may be handing over a car and lets the attendant search them. A query
 * loads five tables of one restaurant side by side, and the merge folds them into entries keyed by
 * phone. The merge goes through customers, reservations, waitlist, orders and tickets in that
 * order, and later steps look up what earlier ones stored, so the steps can't be swapped freely.
 * The search works on the merged entries alone and never goes back to the database.
 */
import { useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { type PhoneHome, phoneKey } from "../../core/guests/international-phone";
import { metaText } from "../../core/orders/order-meta";
import { isOrderOver } from "../../core/orders/order-statuses";

type Tables = Database["public"]["Tables"];
/**
 * Ties each source to the schema's own column types, so a column that is renamed there stops
 * compiling here.
 */
type Columns<Table extends keyof Tables, Column extends keyof Tables[Table]["Row"]> = Pick<
  Tables[Table]["Row"],
  Column
>;

export type LastCar = {
  plate: string;
  make: string | null;
  model: string | null;
  color: string | null;
};

/** Somebody who may be getting out of the car. */
export type ValetGuestEntry = {
  /**
   * The normalised phone, or a prefixed row id such as cust-c3 where there is none. It is unique
   * within one list.
   */
  key: string;
  customerId: string | null;
  name: string;
  phone: string;
  email: string | null;
  tableId: string | null;
  tableLabel: string | null;
  badge: string;
  badgeColor: "amber" | "slate" | "rose" | "teal" | "emerald" | "blue";
  /**
   * A customer's null or 0 becomes 1, and a guest without a customer record gets 1 too.
   */
  visits: number;
  /**
   * Set only when a valet ticket with the same phone names a plate.
   */
  lastCar?: LastCar;
};

/**
 * The order of the rows counts: the first ticket with a plate gives the last car, so tickets must
 * come newest first.
 */
export type GuestSources = {
  customers: readonly Columns<"customers", "id" | "name" | "phone" | "email" | "visits">[];
  reservations: readonly Columns<
    "reservations",
    "id" | "guest_name" | "phone" | "party_size" | "table_id" | "status"
  >[];
  waitlist: readonly Columns<"waitlist", "id" | "guest_name" | "phone" | "party_size">[];
  orders: readonly Columns<
    "orders",
    "id" | "party_id" | "table_id" | "customer_id" | "status" | "meta"
  >[];
  tickets: readonly Columns<
    "valet_tickets",
    | "license_plate"
    | "car_make"
    | "car_model"
    | "car_color"
    | "customer_name"
    | "customer_phone"
    | "customer_email"
    | "customer_id"
  >[];
};

/** One entry for each guest, by the phone; the first trace of somebody decides the place in the list. */
export function mergeValetGuests(
  { customers, reservations, waitlist, orders, tickets }: GuestSources,
  tableLabels: ReadonlyMap<string, string>,
  home: PhoneHome,
): ValetGuestEntry[] {
  // Setting a key that exists replaces the value but keeps its place. A second customer with the
  // same phone therefore takes over the whole entry where the first one stood.
  const entries = new Map<string, ValetGuestEntry>();
  // Null for no table, for a table the map doesn't know and for an empty label.
  const labelOf = (tableId: string | null) => (tableId && tableLabels.get(tableId)) || null;
  // The prefix in the fallback keeps ids from different tables apart, and lets an order find the
  // waitlist or reservation entry it came from.
  const keyOf = (phone: string | null, fallback: string) => phoneKey(phone ?? "", home) || fallback;
  // Writes a whole entry, with the known fields laid over the defaults. On a key that exists it
  // would wipe what was gathered before, so the later sources look the key up first.
  const entry = (
    key: string,
    known: Pick<ValetGuestEntry, "name" | "badge" | "badgeColor"> & Partial<ValetGuestEntry>,
  ) =>
    entries.set(key, {
      key,
      customerId: null,
      phone: "",
      email: null,
      tableId: null,
      tableLabel: null,
      visits: 1,
      ...known,
    });

  for (const { id, name, phone, email, visits } of customers) {
    // Three visits make a regular: 4 gives the star and the count, while 2 or null gives a
    // registered guest.
    const isRegular = (visits ?? 0) >= 3;
    entry(keyOf(phone, `cust-${id}`), {
      customerId: id,
      name: name || "Valued Guest",
      phone: phone ?? "",
      email: email || null,
      badge: isRegular ? `⭐ Regular (${visits} visits)` : "👤 Registered Guest",
      badgeColor: isRegular ? "amber" : "slate",
      visits: visits || 1,
    });
  }

  for (const { id, guest_name, phone, party_size, table_id, status } of reservations) {
    const key = keyOf(phone, `res-${id}`);
    const tableLabel = labelOf(table_id);
    const seat = { tableId: table_id, tableLabel };
    // Without a table label the seated badge would end in a blank, which trimEnd removes.
    const badge =
      status === "seated"
        ? `🪑 Seated ${tableLabel ?? ""}`.trimEnd()
        : `📅 Reserved (${party_size}p)`;
    const known = entries.get(key);
    // A known guest is changed in place, so his name, email and visits stay. He gets the table
    // only if he has none yet, while the badge always follows the booking. An unknown guest needs
    // a name or a phone to be listed.
    if (known) {
      if (table_id && !known.tableId) Object.assign(known, seat);
      Object.assign(known, { badge, badgeColor: "rose" });
    } else if (guest_name || phone) {
      const name = guest_name || "Reserved Guest";
      entry(key, { name, phone: phone ?? "", ...seat, badge, badgeColor: "rose" });
    }
  }

  for (const { id, guest_name, phone, party_size } of waitlist) {
    const key = keyOf(phone, `wait-${id}`);
    // Whoever is listed already keeps his entry and badge untouched. A row with neither name nor
    // phone would give the attendant nothing to pick.
    if (entries.has(key) || !(guest_name || phone)) continue;
    entry(key, {
      name: guest_name || "Walk-in Guest",
      phone: phone ?? "",
      badge: `⏳ Waitlist (${party_size}p)`,
      badgeColor: "teal",
    });
  }

  for (const order of orders) {
    const { id, party_id, table_id, customer_id, status } = order;
    const phone = metaText(order, "phone", "customer_phone");
    const name = metaText(order, "customer_name", "guest_name");
    // A phone without a single digit counts as none, and an order that has no name either points
    // to nobody.
    if (!/\d/.test(phone) && !name) continue;
    // Without a phone his party tells who waited, or had booked, for this table.
    const entryId = metaText(order, "entry_id");
    // Such keys exist only for guests who were listed without a usable phone; the others are found
    // by the phone itself.
    const listed = [`wait-${entryId}`, `res-${entryId}`].find((key) => entries.has(key));
    // The phone comes first, then the entry found above, then the party. Order 1 without a party
    // and order 2 with party_id 1 both come to ord-1 and share one entry.
    const key = keyOf(phone, listed ?? `ord-${party_id ?? id}`);
    const isOpen = !isOrderOver(status);
    const tableLabel = labelOf(table_id);
    const dining = {
      tableId: table_id,
      tableLabel,
      badge: tableLabel ? `🍽️ Dining Now · ${tableLabel}` : "🍽️ Dining Now",
      badgeColor: "emerald" as const,
    };
    const known = entries.get(key);
    if (known) {
      // Only an open order at a table changes a known guest, and it replaces the badge he had. A
      // finished order changes nothing, so it doesn't matter which of the two is read first.
      if (isOpen && table_id) Object.assign(known, dining);
    } else {
      entry(key, {
        customerId: customer_id,
        name: name || "Dine-in Guest",
        phone,
        email: metaText(order, "email") || null,
        ...(isOpen ? dining : { badge: "🧾 Past Order Guest", badgeColor: "slate" }),
      });
    }
  }

  for (const ticket of tickets) {
    const key = phoneKey(ticket.customer_phone ?? "", home);
    // There is no fallback key here: a ticket without a usable phone is skipped even when it has a
    // name.
    if (!key) continue;
    const lastCar = ticket.license_plate
      ? {
          plate: ticket.license_plate,
          make: ticket.car_make,
          model: ticket.car_model,
          color: ticket.car_color,
        }
      : undefined;
    const known = entries.get(key);
    if (known) {
      // The first car found stays. A ticket without a plate leaves the field open for an older
      // ticket that has one.
      known.lastCar ??= lastCar;
    } else {
      entry(key, {
        customerId: ticket.customer_id,
        name: ticket.customer_name || "Returning Valet Guest",
        phone: ticket.customer_phone ?? "",
        email: ticket.customer_email,
        badge: "🚗 Returning Driver",
        badgeColor: "blue",
        lastCar,
      });
    }
  }
  return [...entries.values()];
}

/**
 * An empty search gives the first 15 entries in the order of the merge. Otherwise the text must
 * stand within a single field, in any case, and the first 20 hits are returned.
 */
export function filterValetGuests(entries: readonly ValetGuestEntry[], search: string) {
  const text = search.trim().toLowerCase();
  if (!text) return entries.slice(0, 15);
  const isMeant = ({ name, phone, email, tableLabel, lastCar }: ValetGuestEntry) =>
    [name, phone, email, tableLabel, lastCar?.plate].some((field) =>
      field?.toLowerCase().includes(text),
    );
  return entries.filter(isMeant).slice(0, 20);
}

/** What can't be read counts as empty: the guest can always be typed. */
export async function loadValetGuestDirectory(
  { id: restaurantId, ...home }: PhoneHome & { id: string },
  tableLabels: ReadonlyMap<string, string>,
): Promise<ValetGuestEntry[]> {
  // The results are taken apart by position, so the names on the left must stay in the order of
  // the queries.
  const [customers, orders, reservations, waitlist, tickets] = await Promise.all([
    supabase
      .from("customers")
      .select("id, name, phone, email, visits")
      .eq("restaurant_id", restaurantId)
      .order("last_visit_at", { ascending: false, nullsFirst: false })
      .limit(100),
    supabase
      .from("orders")
      .select("id, party_id, table_id, customer_id, status, meta")
      .eq("restaurant_id", restaurantId)
      .order("opened_at", { ascending: false })
      .limit(60),
    supabase
      .from("reservations")
      .select("id, guest_name, phone, party_size, table_id, status")
      .eq("restaurant_id", restaurantId)
      .in("status", ["booked", "confirmed", "seated"])
      // Who hands his car over now eats now: neither last month's guests nor tomorrow's.
      .gte("starts_at", hoursFromNow(-4))
      .lte("starts_at", hoursFromNow(4))
      .order("starts_at")
      .limit(200),
    supabase
      .from("waitlist")
      .select("id, guest_name, phone, party_size")
      .eq("restaurant_id", restaurantId)
      .in("status", ["waiting", "notified", "seated"])
      .gte("created_at", hoursFromNow(-12))
      .order("created_at", { ascending: false })
      .limit(30),
    supabase
      .from("valet_tickets")
      .select(
        "license_plate, car_make, car_model, car_color, customer_name, customer_phone, customer_email, customer_id",
      )
      .eq("restaurant_id", restaurantId)
      .order("created_at", { ascending: false })
      .limit(60),
  ]);
  // A failed Supabase query resolves with null data instead of throwing, so one table that can't
  // be read leaves the other four in use.
  const sources = {
    customers: customers.data ?? [],
    orders: orders.data ?? [],
    reservations: reservations.data ?? [],
    waitlist: waitlist.data ?? [],
    tickets: tickets.data ?? [],
  };
  return mergeValetGuests(sources, tableLabels, home);
}

/**
 * Negative hours lie in the past: at 12:00 UTC, -4 gives 08:00 UTC. It may stand below its callers
 * because it runs only when a load starts.
 */
const hoursFromNow = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();

/** Waits for the tables, whose names its entries tell. */
export function useValetGuestDirectory(
  restaurant: PhoneHome & { id: string },
  tables: readonly { id: string; label: string }[] | undefined,
) {
  // The list is also empty before the tables are known and during the first load, so an empty
  // result doesn't prove that nobody was found.
  const { data = [] } = useQuery({
    queryKey: ["valet_guest_directory", restaurant.id],
    enabled: tables !== undefined,
    // The query is held back until the tables are there, because the labels are written into the
    // entries while they are merged.
    queryFn: () =>
      loadValetGuestDirectory(restaurant, new Map(tables?.map(({ id, label }) => [id, label]))),
  });
  return data;
}
