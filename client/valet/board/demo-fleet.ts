/*
 * Puts six sample cars on the board of a demo restaurant that has none. The hook waits until the
 * board is empty, the bays are read and both the restaurant and the environment count as demo. It
 * then starts the seeding once, which joins the fixed fleet with the restaurant's own customers,
 * tables and bays and writes the tickets. Afterwards the ticket list is invalidated so that the
 * cars appear; a failure only leaves a warning in the console.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef } from "react";
import type { Row } from "../../../backend/schema";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { supabase } from "../../core/backend/supabase";
import { addRows } from "../../core/backend/write";
import type { Restaurant } from "../../core/session/app-context";
import { placeKey } from "../occupancy";
import type { ValetBay } from "../zones/zones";

type DemoCar = {
  guest: string;
  plate: string;
  car: [make: string, model: string, colour: string];
  /**
   * Looked up among the restaurant's bays by label. Without a match the ticket keeps this text and
   * has no bay or zone.
   */
  spot: string;
  status: Row<"valet_tickets">["status"];
  /** Minutes ago. */
  came: number;
  /**
   * Minutes ago as well. Left out for cars that were not called, whose column is then null.
   */
  called?: number;
  ready?: number;
  notes: string;
};

/**
 * All times count back from the moment of seeding, so within a car `came` must be larger than
 * `called`, and `called` larger than `ready`: 95, 9 and 1 for the car at the door.
 */
const FLEET: readonly DemoCar[] = [
  {
    guest: "Asha R.",
    plate: "KA 01 MJ 4521",
    car: ["Mercedes-Benz", "S-Class", "Black"],
    spot: "VIP-01",
    status: "retrieval_requested",
    came: 68,
    called: 3,
    notes: "Clean / No Damage · VIP Guest",
  },
  {
    guest: "Bela M.",
    plate: "KA 05 NB 7788",
    car: ["BMW", "X5", "White"],
    spot: "VIP-02",
    status: "parked",
    came: 45,
    notes: "Clean / No Damage",
  },
  {
    guest: "Chirag T.",
    plate: "MH 12 RT 3090",
    car: ["Audi", "Q7", "Blue"],
    spot: "Lot A - 01",
    status: "in_transit",
    came: 82,
    called: 6,
    notes: "Alloy Rim Scuff (Front Left)",
  },
  {
    guest: "Dina F.",
    plate: "TN 09 CX 1207",
    car: ["Jaguar", "XF", "Emerald"],
    spot: "VIP-03",
    status: "ready_at_door",
    came: 95,
    called: 9,
    ready: 1,
    notes: "Clean / No Damage",
  },
  {
    guest: "Eshan K.",
    plate: "KA 03 HA 6644",
    car: ["Lexus", "ES 300h", "Champagne"],
    spot: "Lot A - 02",
    status: "parked",
    came: 24,
    notes: "Rear Bumper Scuff noted on arrival",
  },
  {
    guest: "Falguni P.",
    plate: "DL 8C AF 5150",
    car: ["Porsche", "Macan", "Red"],
    spot: "Lot B - 01",
    status: "parked",
    came: 14,
    notes: "Clean / No Damage",
  },
];

/** Cars for a demo restaurant that has none, so that its board shows what it does. */
async function seedDemoValetFleet(
  restaurantId: string,
  tables: readonly { id: string }[],
  bays: readonly ValetBay[],
) {
  // May bring fewer guests than cars, or none. The cars left over use the name from the fleet and
  // a made-up phone and e-mail.
  const { data: guests } = await supabase
    .from("customers")
    .select("id, name, phone, email")
    .eq("restaurant_id", restaurantId)
    .limit(FLEET.length);
  // Tests for undefined and not for falsiness, so 0 would mean "just now" and not "never". For 3
  // minutes it goes back 180,000 ms.
  const ago = (minutes?: number) =>
    minutes === undefined ? null : new Date(Date.now() - minutes * 60_000).toISOString();
  // `place` is the position in the fleet and drives the numbering: tags run from VP-101 to VP-106,
  // and the first five cars get the table at the same position, if there is one.
  const cars = FLEET.map((demo, place) => {
    const guest = guests?.[place];
    // Both labels go through placeKey, so they are compared in the same form.
    const bay = bays.find(({ label }) => placeKey(label) === placeKey(demo.spot));
    const [car_make, car_model, car_color] = demo.car;
    return {
      restaurant_id: restaurantId,
      tag_number: `VP-${101 + place}`,
      license_plate: demo.plate,
      car_make,
      car_model,
      car_color,
      parking_spot: demo.spot,
      bay_id: bay?.id ?? null,
      zone_id: bay?.zone_id ?? null,
      table_id: place < 5 ? (tables[place]?.id ?? null) : null,
      customer_id: guest?.id ?? null,
      customer_name: guest?.name ?? demo.guest,
      customer_phone: guest ? guest.phone : `+91 00000 001${place}0`,
      customer_email: guest ? guest.email : `guest${place + 1}@example.com`,
      status: demo.status,
      created_at: ago(demo.came) ?? undefined,
      retrieval_requested_at: ago(demo.called),
      ready_at: ago(demo.ready),
      condition_notes: demo.notes,
      sms_status: "sent" as const,
    };
  });
  const { error } = await addRows("valet_tickets", cars);
  // Thrown so that the hook's rejection handler gets it and the list is not read again for
  // nothing.
  if (error) throw new Error(error.message);
}

type Board = {
  restaurant: Restaurant;
  tables: readonly { id: string }[];
  /** Undefined until they are read. */
  bays: readonly ValetBay[] | undefined;
  isEmpty: boolean;
};

export function useDemoFleet({ restaurant, tables, bays, isEmpty }: Board) {
  const cache = useQueryClient();
  // Set before the write starts, so a second run of the effect during the write adds no second
  // fleet. It is not reset on failure: another try needs a new mount.
  const isSeeded = useRef(false);
  // An empty list of bays is enough to start, while undefined still waits; seeding too early would
  // leave the cars without their bays.
  const isWanted = isEmpty && bays !== undefined && restaurant.is_demo && isDemoEnvironment();
  // An effect event sees the latest tables and bays without being a dependency, so the effect runs
  // when isWanted changes and not whenever a new array comes in.
  const seed = useEffectEvent(() => {
    if (isSeeded.current) return;
    isSeeded.current = true;
    seedDemoValetFleet(restaurant.id, tables, bays ?? []).then(
      () => cache.invalidateQueries({ queryKey: ["valet_tickets", restaurant.id] }),
      (error) => console.warn("The demo has no cars", error),
    );
  });
  useEffect(() => {
    if (isWanted) seed();
  }, [isWanted]);
}
