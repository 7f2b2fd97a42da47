/*
 * Lets a demo restaurant trigger partner bookings and delivery orders through database functions.
 * Both kinds go through one helper that marks the partner as busy, waits for the call, shows the
 * result and tells the caller when something new has arrived.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { channelName } from "../../core/orders/order-channels";
import type { Restaurant } from "../../core/session/app-context";
import { isDemoVenue } from "../../core/session/demo-venue";
import { showToast } from "../../core/toast";
import { partnerBadge } from "./channels";

/** Demo restaurants play the partners themselves. */
export function usePartnerSimulation(restaurant: Restaurant, onDone: () => void) {
  // The key of the partner whose call is running, or undefined when idle; one value for bookings
  // and orders alike.
  const [simulating, setSimulating] = useState<string>();
  const target = { p_restaurant_id: restaurant.id };

  // The request comes as a function so that it starts after the busy mark is set. PromiseLike is
  // enough because Supabase's query builders can be awaited without being real promises.
  async function simulate(
    partner: string,
    call: () => PromiseLike<{ error: { message: string } | null }>,
    success: string,
  ) {
    setSimulating(partner);
    // Supabase hands a database error back as a value instead of throwing it, so the busy mark is
    // cleared on failure as well.
    const { error } = await call();
    setSimulating(undefined);
    // Returning here skips onDone: after a failure there is nothing new to load.
    if (error) return showToast(`Simulation failed: ${error.message}`, "err");
    showToast(success);
    onDone();
  }

  return {
    canSimulate: isDemoVenue(restaurant),
    simulating,
    simulateBooking: (source: string) =>
      simulate(
        source,
        () => supabase.rpc("simulate_aggregator_booking", { ...target, p_aggregator: source }),
        `Incoming ${partnerBadge(source).label} booking received`,
      ),
    simulateOrder: (channel: string) =>
      simulate(
        channel,
        () => supabase.rpc("simulate_aggregator_order", { ...target, p_aggregator: channel }),
        `Incoming ${channelName(channel).toUpperCase()} delivery order received`,
      ),
  };
}
