/*
 * Reads valet tickets for guests and asks for their cars through database functions called on
 * guestClient. One hook polls the ticket behind a link token, one requests the car, and one polls
 * for the car of a proven guest. They meet in the query cache: the request invalidates what the
 * two polling hooks hold, so a new status need not wait for the next poll.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { guestClient } from "../../core/backend/guest-client";
import { showToast } from "../../core/toast";
import type { ValetStatus } from "../../core/valet/statuses";
import type { GuestCustomer } from "../account/queries";

export type Car = {
  tag_number: string;
  license_plate: string;
  car_make?: string | null;
  car_model?: string | null;
  car_color?: string | null;
  status: ValetStatus;
  parking_spot?: string | null;
  media_urls: string[];
  condition_notes?: string | null;
};
type Ticket = {
  ticket: Car & { created_at: string; customer_name: string | null };
  restaurant: { name: string; timezone: string; logo_url: string | null; phone: string | null };
};
export type ActiveCar = Car & { access_token: string };

const TICKET_MS = 8_000;
const ACTIVE_CAR_MS = 10_000;

/** The car behind a link, as it stands now; null where the link leads to none. */
export function useValetTicket(p_token: string) {
  const cache = useQueryClient();
  const queryKey = ["valet_guest_ticket", p_token] as const;
  return useQuery({
    queryKey,
    enabled: p_token !== "",
    refetchInterval: TICKET_MS,
    queryFn: async (): Promise<Ticket | null> => {
      // A logo can be larger than all the rest, and stays what it was.
      const logo = cache.getQueryData<Ticket | null>(queryKey)?.restaurant.logo_url;
      // Undefined means no ticket is cached, so the logo is asked for; null means a ticket was
      // read without one, and it is not asked for again.
      const args = { p_token, p_with_logo: logo === undefined };
      const { data } = await guestClient.rpc("valet_get_by_token", args).throwOnError();
      const answer = data as { found?: boolean } & Ticket;
      if (answer?.found !== true) return null;
      const { ticket, restaurant } = answer;
      // Puts the remembered logo back, since this answer replaces the cached entry whole.
      return { ticket, restaurant: { ...restaurant, logo_url: logo ?? restaurant.logo_url } };
    },
  });
}

export function useCallCar(p_token: string) {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: async () => {
      const { data } = await guestClient.rpc("valet_request_car", { p_token }).throwOnError();
      const { success, error } = (data ?? {}) as { success?: boolean; error?: string };
      // The function can refuse without a failed request, so a refusal is thrown here to reach
      // onError.
      if (success !== true) throw new Error(error || "Failed to call car");
    },
    onError: ({ message }) => showToast(`Could not call car: ${message}`, "err"),
    // Runs after a failure too. Returning the promise keeps the mutation pending until both
    // refetches end. The second key is a prefix, so it matches whatever restaurant and guest
    // follow it.
    onSettled: () =>
      Promise.all([
        cache.invalidateQueries({ queryKey: ["valet_guest_ticket", p_token] }),
        cache.invalidateQueries({ queryKey: ["valet_customer_active_car"] }),
      ]),
  });
}

/** The car that this guest has at the restaurant. Only who has shown who he is finds it. */
export function useActiveCar(restaurantId: string | undefined, guest: GuestCustomer | null) {
  const { data } = useQuery({
    queryKey: ["valet_customer_active_car", restaurantId, guest?.id, guest?.phone],
    enabled: Boolean(restaurantId && guest?.is_proven),
    refetchInterval: ACTIVE_CAR_MS,
    queryFn: async () => {
      const { data } = await guestClient.rpc("valet_get_customer_active_ticket", {
        p_restaurant_id: restaurantId ?? null,
        p_customer_id: guest?.id ?? null,
        p_session_token: guest?.token ?? "",
        p_phone: guest?.phone ?? null,
      });
      const { found, ticket } = (data ?? {}) as { found?: boolean; ticket?: ActiveCar };
      return (found && ticket) || null;
    },
  });
  // A disabled query can still hand out cached data, so the proof is checked again here. Undefined
  // while loading becomes null.
  return (guest?.is_proven && data) || null;
}
