import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import type { Json } from "../../../backend/schema";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import type { Customer } from "../../core/guests/directory";
import { recordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import {
  buildGuestProfiles,
  type GuestOrder,
  type GuestProfile,
  type KnownElsewhere,
  WALK_IN,
} from "./profile";

const PARTY = "id, status, phone, guest_name, party_size, notes, order_id";

/** Guests change less often than one looks at another window and back. */
const FRESH_MS = 60_000;
const AT_ONCE = 5000;

type Answer = { data: unknown; error: { message: string } | null };

/** Reads on until an answer holds fewer than the most that the server gives. */
async function allAtOnce<Row>(read: (known: readonly Row[]) => Promise<Answer>): Promise<Row[]> {
  const rows: Row[] = [];
  while (true) {
    const { data, error } = await read(rows);
    if (error) throw new Error(error.message);
    const found = data as Row[];
    rows.push(...found);
    if (found.length < AT_ONCE) return rows;
  }
}

type Sortable<Row> = Parameters<typeof allRows<Row>>[0] & {
  order(column: string, options?: { ascending: boolean }): Sortable<Row>;
};

/** What cannot be read counts as empty: the rest still tells of the guests. */
const allNewestFirst = <Row>(records: Sortable<Row>, time = "created_at"): Promise<Row[]> =>
  allRows(records.order(time, { ascending: false }).order("id")).catch(() => []);

/** All guests of a restaurant. */
export function useGuestProfiles({ id: restaurantId, currency, timezone }: Restaurant) {
  const customers = useQuery({
    queryKey: ["customers", "all", restaurantId],
    staleTime: FRESH_MS,
    queryFn: () =>
      allAtOnce<Customer>(async (known) => {
        const args = { p_restaurant: restaurantId, p_skip: known.length };
        return supabase.rpc("guests_on_file", args);
      }),
  });
  // The rest is read after the guests on file, which are on the screen sooner so.
  const enabled = !customers.isPending;
  const orders = useQuery({
    queryKey: ["guests", "orders", restaurantId],
    staleTime: FRESH_MS,
    enabled,
    queryFn: () =>
      allAtOnce<GuestOrder>(async (known) => {
        const args = { p_restaurant: restaurantId, p_before: known.at(-1)?.order_no };
        return supabase.rpc("orders_of_guests", args);
      }),
  });
  const visits = useQuery({
    queryKey: ["guests", "visits", restaurantId],
    enabled,
    queryFn: async () => {
      const [entries, reservations, waitlist, valet] = await Promise.all([
        allNewestFirst(
          supabase
            .from("entry_register")
            .select(`${PARTY}, seated_at, created_at`)
            .eq("restaurant_id", restaurantId),
        ),
        allNewestFirst(
          supabase
            .from("reservations")
            .select(`${PARTY}, source, starts_at`)
            .eq("restaurant_id", restaurantId),
          "starts_at",
        ),
        allNewestFirst(
          supabase
            .from("waitlist")
            .select(`${PARTY}, created_at`)
            .eq("restaurant_id", restaurantId),
        ),
        allNewestFirst(
          supabase
            .from("valet_tickets")
            .select(
              "id, status, customer_phone, customer_name, customer_id, tag_number, license_plate, car_color, car_make, car_model, parking_spot, table_id, created_at",
            )
            .eq("restaurant_id", restaurantId),
        ),
      ]);
      return { entries, reservations, waitlist, valet };
    },
  });
  const network = useQuery({
    queryKey: ["guests", "network", restaurantId],
    enabled,
    queryFn: async () => {
      const args = { p_restaurant: restaurantId };
      const rows = await allRows(supabase.rpc("network_points_of_guests", args));
      return rows.map(({ guest, points }) => [guest, { global_points: points }] as const);
    },
  });

  // Guests on file show at once; what else tells of them is folded in when all of it is here.
  const isComplete = ![customers, orders, visits, network].some((read) => read.isPending);
  const [theirOrders, theirVisits, theirPoints] = isComplete
    ? [orders.data, visits.data, network.data]
    : [];
  const profiles = useMemo(
    () =>
      buildGuestProfiles(
        customers.data,
        theirOrders,
        theirVisits,
        new Map<string, KnownElsewhere>(theirPoints),
        { currency, timezone },
      ),
    [customers.data, theirOrders, theirVisits, theirPoints, currency, timezone],
  );
  return {
    profiles,
    isPending: !isComplete && !customers.data?.length,
    isComplete,
    error: customers.error,
    refetch: customers.refetch,
  };
}

/** A guest stands in the lists of the host's desk and on orders, too. */
export function useRefreshGuests() {
  const cache = useQueryClient();
  return async () => {
    // Reading thousands for the first time takes seconds. What began before the change would pass for fresh after it.
    await Promise.all(
      (["customers", "guests"] as const).map((key) => cache.cancelQueries({ queryKey: [key] })),
    );
    for (const key of ["guests", "reservations", "entry_register", "floor_waitlist"] as const) {
      cache.invalidateQueries({ queryKey: [key] });
    }
    return recordsChanged(cache, "customers");
  };
}

export function useOrderLines(orderId: string) {
  return useQuery({
    queryKey: ["guests", "order", orderId],
    queryFn: async () => {
      const { data } = await supabase
        .from("orders")
        .select(
          "subtotal, discount_total, discount_reason, tax_total, tip_total, total, meta, order_items(id, name, qty, unit_price, modifiers)",
        )
        .eq("id", orderId)
        .order("created_at", { referencedTable: "order_items" })
        .single()
        .throwOnError();
      return data;
    },
  });
}

/** What a guest has who is written down while he is here. */
export const todaysVisit = () => ({
  points: 50,
  visits: 1,
  last_visit_at: new Date().toISOString(),
});

/** The first note about a guest without a record makes one. */
export function saveGuestNotes(restaurantId: string, guest: GuestProfile, notes: string) {
  if (guest.customerId) return changeRow("customers", guest.customerId, { notes });
  return supabase.rpc("change_guest", {
    ...whoIs(restaurantId, guest),
    p_guest: { ...contactOf(guest), name: guest.name, notes },
  });
}

/** A guest's contact as it stands in the records; an e-mail address may stand for the phone. */
export const contactOf = ({ phone, displayPhone, email }: GuestProfile) => {
  const text = displayPhone === WALK_IN ? phone : displayPhone;
  return text.includes("@")
    ? { phone: null, email: email ?? text }
    : { phone: text || null, email };
};

/** How the server finds every record of a guest. */
function whoIs(restaurantId: string, guest: GuestProfile) {
  const { customerId, displayPhone, phone, orders, activities } = guest;
  return {
    p_restaurant: restaurantId,
    p_customer: customerId,
    p_contact: displayPhone === WALK_IN ? phone : displayPhone,
    p_traces: [
      ...orders.map(({ id }) => id),
      ...activities.map(({ id }) => id.slice(id.indexOf("-") + 1)),
    ],
  };
}

export type GuestChanges = {
  name: string;
  phone: string | null;
  email: string | null;
  birthday: string | null;
  notes: string | null;
  marketing_opt_in: boolean;
  /** The same for each try of one change. */
  key: string;
  more_points?: number;
  visits?: number;
};

export const changeGuest = (
  restaurantId: string,
  guest: GuestProfile,
  changes: GuestChanges,
  p_shown: Json,
) => supabase.rpc("change_guest", { ...whoIs(restaurantId, guest), p_guest: changes, p_shown });

export const removeGuest = (restaurantId: string, guest: GuestProfile) =>
  supabase.rpc("remove_guest", whoIs(restaurantId, guest));
