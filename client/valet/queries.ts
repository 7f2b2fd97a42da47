import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { Database } from "../../backend/schema";
import { followTables } from "../core/backend/follow-tables";
import { refreshSoon } from "../core/backend/refresh-soon";
import { allRows } from "../core/backend/rows";
import { supabase } from "../core/backend/supabase";
import { keepKnownRows } from "../core/records/known-rows";
import { compareTableLabels } from "../floor";

type TicketTable = Database["public"]["Tables"]["valet_tickets"];
export type ValetTicket = TicketTable["Row"];
export type NewValetTicket = TicketTable["Insert"];
type Change = TicketTable["Update"];

const POLL_MS = 15_000;
const TABLES = ["valet_tickets", "valet_zones", "valet_bays"] as const;

/** Every car that is here, those that left today, and the latest hundred; the newest first. */
export function useValetTickets(restaurantId: string, { isLive = false } = {}) {
  return useQuery({
    queryKey: ["valet_tickets", restaurantId],
    refetchInterval: isLive && POLL_MS,
    structuralSharing: keepKnownRows,
    queryFn: () =>
      allRows<ValetTicket>(supabase.rpc("valet_board", { p_restaurant_id: restaurantId })),
  });
}

/** What others do at the kerb reaches this screen at once. */
export function useValetRealtime(restaurantId: string) {
  const cache = useQueryClient();
  useEffect(
    () =>
      followTables(
        `valet-realtime-${restaurantId}`,
        TABLES,
        `restaurant_id=eq.${restaurantId}`,
        (changed) => {
          const tables = changed ? [changed] : TABLES;
          refreshSoon(cache, ...tables.map((table) => [table, restaurantId] as const));
        },
      ),
    [cache, restaurantId],
  );
}

/** Answers the ticket as it is stored now. */
export async function changeTicket(id: string, change: Change): Promise<ValetTicket> {
  // biome-ignore lint/plugin: the caller gets the row as it came back.
  const changed = supabase.from("valet_tickets").update(change).eq("id", id);
  const { data, error } = await changed.select().maybeSingle();
  if (error) throw new Error(error.message);
  if (!data) throw new Error("This was not saved: you may not change it, or it is gone");
  return data;
}

/** Says whether this device has moved the car: a colleague may have done the same a moment ago. */
export async function moveTicket(id: string, status: ValetTicket["status"], change: Change) {
  // biome-ignore lint/plugin: the caller gets the row as it came back.
  const moved = supabase
    .from("valet_tickets")
    .update({ ...change, status })
    .eq("id", id);
  const { data, error } = await moved.neq("status", status).select().maybeSingle();
  if (error) throw new Error(error.message);
  if (data) return { stored: data, hasMoved: true };
  return { stored: await changeTicket(id, { ...change, status }), hasMoved: false };
}

export type ValetTable = { id: string; label: string; seats: number };

/** The guests' tables, once they are read. They hardly change, so nobody asks for them again and again. */
export function useValetTables(restaurantId: string): ValetTable[] | undefined {
  const { data } = useQuery({
    queryKey: ["dining_tables_valet", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("dining_tables")
        .select("id, label, seats")
        .eq("restaurant_id", restaurantId)
        .throwOnError();
      return data.sort(compareTableLabels);
    },
  });
  return data;
}
