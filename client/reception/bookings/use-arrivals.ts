/*
 * Tells the host of arrived parties in two ways: a toast when a realtime change reports one, and a
 * list of alerts taken from the loaded bookings. The ids in known decide whether a toast is due,
 * the ids in dismissed hide an alert; both live in this component and are lost when it unmounts.
 * Realtime rows are not merged into the list but make the cached bookings load again.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { refreshSoon } from "../../core/backend/refresh-soon";
import { supabase } from "../../core/backend/supabase";
import { showToast } from "../../core/toast";
import { type Booking, hasArrived } from "./booking";

/** Booked parties that stand at the host's desk. Each device tells of one once, and never of its own doing. */
export function useArrivals(restaurantId: string, bookings: readonly Booking[]) {
  const cache = useQueryClient();
  const [dismissed, setDismissed] = useState<readonly string[]>([]);
  // A ref, since remembering an id must not cause a render.
  const known = useRef(new Set<string>());
  useEffect(() => {
    // Arrivals already in the loaded list count as told, so opening the page does not toast them
    // all again.
    for (const { id, arrived_at } of bookings) if (arrived_at) known.current.add(id);
  }, [bookings]);

  // Takes back an earlier dismissal, so that a party arriving anew is listed again.
  const show = (id: string) => setDismissed((ids) => ids.filter((other) => other !== id));
  // An effect event sees the latest props without being a dependency, so the channel need not be
  // reopened on each render. On a deletion the new row is empty: no id, no toast, just the
  // refresh.
  const hear = useEffectEvent((booking: Partial<Booking>) => {
    const { id, status, arrived_at } = booking;
    if (id && arrived_at && status === "confirmed" && !known.current.has(id)) {
      known.current.add(id);
      show(id);
      showToast(
        `Host alert: ${booking.guest_name} (${booking.party_size} guests) has arrived at the host stand`,
      );
    }
    refreshSoon(cache, ["reservations", restaurantId]);
  });
  useEffect(() => {
    const channel = supabase.channel(`bookings_arrivals_${restaurantId}`);
    const filter = `restaurant_id=eq.${restaurantId}`;
    channel
      .on(
        "postgres_changes",
        { event: "*", schema: "public", table: "reservations", filter },
        (change) => hear(change.new),
      )
      .subscribe();
    // Leaving the page or switching restaurants closes the old channel, or its changes would go on
    // being heard.
    return () => void supabase.removeChannel(channel);
  }, [restaurantId]);

  return {
    alerts: bookings.filter((booking) => hasArrived(booking) && !dismissed.includes(booking.id)),
    dismiss: (id: string) => setDismissed((ids) => [...ids, id]),
    /** For this device's own "Arrived". */
    keep(id: string) {
      known.current.add(id);
      show(id);
    },
  };
}
