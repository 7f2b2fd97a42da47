/*
 * Loads support tickets and their message threads from Supabase and serves them through React
 * Query. The list functions fetch rows and normalize them, and the hooks cache the results under
 * keys that begin with the table name. While mounted with a user id, `useSupportTickets` also
 * listens for database changes and invalidates those keys, which makes the queries in use fetch
 * again. The thread hook depends on that subscription for its live updates, as it opens none
 * itself.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Kept } from "../../core/records/kept";
import { normalizeSupportMessage, normalizeSupportTicket } from "../../shell";

export async function listSupportTickets() {
  // Ordering by `id` second settles ties, so tickets with the same `last_activity_at` keep one
  // order from fetch to fetch.
  const rows = await allRows(
    supabase
      .from("support_tickets")
      .select("*")
      .order("last_activity_at", { ascending: false })
      .order("id"),
  );
  return rows.map(normalizeSupportTicket);
}

export async function listSupportMessages(ticketId: string) {
  const thread = supabase.from("support_ticket_messages").select("*").eq("ticket_id", ticketId);
  // A Supabase query normally resolves with an error field instead of rejecting. `throwOnError`
  // makes it reject, so the query hook sees the failure and `data` can be mapped without a null
  // check.
  const { data } = await thread.order("created_at").throwOnError();
  return data.map(normalizeSupportMessage);
}

export function useSupportTickets(userId: string | undefined) {
  const cache = useQueryClient();
  useEffect(() => {
    if (!userId || !supabase.channel) return;
    const refresh = (...keys: Kept[]) => {
      // Invalidation matches by key prefix: ["support_tickets"] also hits ["support_tickets",
      // userId], and the messages key hits the thread of every ticket in the cache.
      for (const key of keys) cache.invalidateQueries({ queryKey: [key] });
    };
    const channel = supabase
      .channel(`support-live-${userId}`)
      .on("postgres_changes", { event: "*", schema: "public", table: "support_tickets" }, () =>
        refresh("support_tickets"),
      )
      .on(
        "postgres_changes",
        { event: "*", schema: "public", table: "support_ticket_messages" },
        () => refresh("support_tickets", "support_ticket_messages"),
      )
      .subscribe();
    // Runs on unmount and before a new user's channel is opened, so subscriptions don't pile up.
    // `void` drops the promise, since an effect cleanup must return nothing.
    return () => void supabase.removeChannel(channel);
  }, [userId, cache]);
  // The user id separates the cache entries and holds the query back until it is known. It is not
  // passed to `listSupportTickets`, which adds no user filter of its own.
  return useQuery({
    queryKey: ["support_tickets", userId],
    enabled: Boolean(userId),
    queryFn: listSupportTickets,
  });
}

export const useSupportThread = (ticketId: string) =>
  useQuery({
    queryKey: ["support_ticket_messages", ticketId],
    queryFn: () => listSupportMessages(ticketId),
  });
