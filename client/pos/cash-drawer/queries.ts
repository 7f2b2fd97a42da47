/*
 * Reads and writes the cash drawer through Supabase, for the screens that open, fill, count and
 * close it. The reads are cached under keys that begin with "cash", then name their purpose and
 * the restaurant or session, so two venues never share an entry. The writes call database
 * functions and go through one shared helper, which reports the changed records afterwards. Open
 * bills are derived from the floor's open orders and have no query of their own here.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { recordsChanged } from "../../core/records/changes";
import { runWithToast } from "../../core/toast";
import { useOpenOrders } from "../../floor";
import type { CashSession, MovementKind, SessionReport } from "./report";

export function useOpenSession(restaurantId: string) {
  return useQuery({
    queryKey: ["cash", "open", restaurantId],
    queryFn: async () => {
      // No open session is a normal answer and gives null. More than one matching row is an error,
      // which throwOnError turns into a failed query.
      const { data } = await supabase
        .from("cash_sessions")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .eq("status", "open")
        .maybeSingle()
        .throwOnError();
      return data;
    },
  });
}

/** Also for those who take cash without seeing the drawer's reports. */
export function useDrawerState(restaurantId: string) {
  const { data } = useQuery({
    queryKey: ["cash", "state", restaurantId],
    queryFn: async () => {
      const args = { p_restaurant: restaurantId };
      // Expects exactly one row from the function, also for a closed drawer; no row makes the
      // query fail.
      const { data } = await supabase.rpc("cash_drawer_state", args).single().throwOnError();
      return data;
    },
  });
  // Undefined until the first answer is there, so callers have to tell "not known yet" from
  // "closed".
  return data;
}

/** Open bills with what is still to be paid on each, oldest first. */
export function useOpenBills(restaurantId: string) {
  const { data: orders = [] } = useOpenOrders(restaurantId);
  // The unfiltered orders are returned as well, because a bill's label is worked out with the
  // whole list at hand. A bill with 0 or less still due is left out.
  return { orders, bills: orders.filter(({ still_due }) => still_due > 0) };
}

/**
 * The latest 30 closed days at most, and an empty list while they load. Sessions without a
 * count_no come after all numbered ones and are sorted among themselves by closing time.
 */
export function useClosedSessions(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["cash", "history", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("cash_sessions")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .eq("status", "closed")
        // The clock may have been wrong on one of these days.
        .order("count_no", { ascending: false, nullsFirst: false })
        .order("closed_at", { ascending: false })
        .limit(30)
        .throwOnError();
      return data;
    },
  });
  return data;
}

export function useSessionReport(session: CashSession | null | undefined) {
  return useQuery({
    queryKey: ["cash", "report", session?.id],
    enabled: Boolean(session),
    queryFn: async () => {
      // The query is disabled without a session, so the null is there for the types and isn't sent
      // by a normal fetch.
      const id = session?.id ?? null;
      const { data } = await supabase.rpc("cash_session_report", { p_session: id }).throwOnError();
      return data as SessionReport;
    },
  });
}

export function useOpenDrawer(restaurantId: string) {
  return useCashWrite((float: number) =>
    runWithToast(
      () => supabase.rpc("open_cash_session", { p_restaurant: restaurantId, p_float: float }),
      "Drawer / account opened — good shift!",
    ),
  );
}

type Movement = {
  kind: MovementKind;
  label: string;
  amount: number;
  reason: string | null;
  /**
   * Made by the caller and passed on unchanged: a repeated attempt at the same movement has to
   * bring the same key, a new movement a new one.
   */
  key: string;
};

export function useAddMovement(restaurantId: string) {
  return useCashWrite(({ kind, label, amount, reason, key }: Movement) =>
    runWithToast(
      () =>
        supabase.rpc("add_cash_movement", {
          p_restaurant: restaurantId,
          p_kind: kind,
          p_amount: amount,
          p_reason: reason,
          p_idempotency_key: key,
        }),
      `${label} recorded`,
    ),
  );
}

type Count = { counted: number; notes: string | null; expected: number };

export function useCloseDay(sessionId: string) {
  return useCashWrite(({ counted, notes, expected }: Count) =>
    runWithToast(
      () =>
        supabase.rpc("close_cash_session", {
          p_session: sessionId,
          p_counted: counted,
          p_notes: notes,
          p_expected: expected,
        }),
      "Day closed and locked",
    ),
  );
}

/** All that is shown of the drawer is read again, also after a refusal: a colleague may have been first. */
function useCashWrite<Input>(write: (input: Input) => Promise<{ ok: boolean }>) {
  // A write resolves to an object with ok, so a refusal can arrive as a fulfilled promise too.
  // Callers have to look at ok; that the mutation succeeded doesn't say the write did.
  const cache = useQueryClient();
  return useMutation({
    mutationFn: write,
    onSettled: () => recordsChanged(cache, "cash_sessions", "payments"),
  });
}
