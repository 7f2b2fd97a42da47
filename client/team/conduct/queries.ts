/*
 * Reads and writes the breakages and disciplinary actions of one restaurant. The fetch functions
 * build a filtered Supabase query, and the two query hooks wrap them for a single person. Writes
 * go through `useTold`, which turns the answer into a toast and marks the lists of that table as
 * stale. This works because its key is the beginning of the keys that the query hooks use, so the
 * two must be changed together.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Json, Row } from "../../../backend/schema";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { addRow, changeRow, deleteRow, sayOnce } from "../../core/backend/write";
import { showToast } from "../../core/toast";
import { type Breakage, statusWords } from "./breakages";
import type { DisciplinaryAction } from "./disciplinary";

/**
 * Dates are compared with `incident_date`. A filter that is missing, null or empty is skipped, so
 * without `userId` the whole restaurant is read.
 */
type Filter = { userId?: string | null; from?: string; to?: string };

/** Newest incident first; both dates are included. */
export function fetchStaffBreakages(
  restaurantId: string,
  { userId, from, to }: Filter = {},
): Promise<Breakage[]> {
  let query = supabase
    .from("staff_breakages")
    .select(
      "*, staff:profiles!user_id(id, full_name), recorder:profiles!recorded_by(id, full_name), slip:payroll_slips(run:payroll_runs(title, period_month))",
    )
    .eq("restaurant_id", restaurantId);
  if (userId) query = query.eq("user_id", userId);
  if (from) query = query.gte("incident_date", from);
  if (to) query = query.lte("incident_date", to);
  // Many incidents can share a day, so creation time and then id settle ties and the order stays
  // the same from one read to the next.
  return allRows<Breakage>(
    query.order("incident_date", { ascending: false }).order("created_at").order("id"),
  );
}

/** Newest incident first; both dates are included. */
export function fetchDisciplinaryActions(
  restaurantId: string,
  { userId, from, to }: Filter = {},
): Promise<DisciplinaryAction[]> {
  let query = supabase
    .from("staff_disciplinary_actions")
    .select("*, staff:profiles!user_id(id, full_name), issuer:profiles!issued_by(id, full_name)")
    .eq("restaurant_id", restaurantId);
  if (userId) query = query.eq("user_id", userId);
  if (from) query = query.gte("incident_date", from);
  if (to) query = query.lte("incident_date", to);
  // The generated row type has `documents` as plain JSON, which doesn't match `StaffDocument[]`.
  // The step through `unknown` forces the type and converts nothing.
  return allRows(
    query.order("incident_date", { ascending: false }).order("created_at").order("id"),
  ) as Promise<unknown> as Promise<DisciplinaryAction[]>;
}

export function useBreakages(restaurantId: string, userId: string) {
  // The user id is part of the key, so each person's list is cached apart from the others.
  return useQuery({
    queryKey: ["staff_breakages", restaurantId, userId],
    queryFn: () => fetchStaffBreakages(restaurantId, { userId }),
  });
}

export function useDisciplinaryActions(restaurantId: string, userId: string) {
  return useQuery({
    queryKey: ["staff_disciplinary_actions", restaurantId, userId],
    queryFn: () => fetchDisciplinaryActions(restaurantId, { userId }),
  });
}

type Answer = { error: { message: string } | null };

/** Runs one write, tells how it went and reads the lists again. Answers whether it was saved. */
function useTold(table: "staff_breakages" | "staff_disciplinary_actions", restaurantId: string) {
  const cache = useQueryClient();
  // The write has already been started by the caller; this awaits its answer. The boolean lets a
  // form stay open when saving failed.
  return async (call: Promise<Answer>, done: string, failed: string) => {
    const { error } = await call;
    if (error) {
      showToast(`${failed}: ${error.message}`, "err");
      return false;
    }
    showToast(done);
    // React Query matches keys by their beginning, so this covers the lists of every user in the
    // restaurant. It isn't awaited: the caller gets its answer before the new rows arrive.
    cache.invalidateQueries({ queryKey: [table, restaurantId] });
    return true;
  };
}

/**
 * The person and the restaurant are left out, because `useBreakageWrites` adds them. The id is
 * included, so whoever fills in the breakage must make one and keep it for a retry.
 */
export type NewBreakage = Pick<
  Row<"staff_breakages">,
  | "id"
  | "incident_date"
  | "item_name"
  | "category"
  | "total_cost"
  | "amount_charged"
  | "payment_status"
  | "notes"
>;

/** It brings its own id: sent again after a lost reply, it is still one charge on somebody's wages. */
export const addBreakage = async (
  breakage: NewBreakage & { restaurant_id: string; user_id: string },
) => sayOnce("staff_breakages", breakage);

/**
 * `settle` asks for the row to be pending still, so a charge that payroll deducted in the meantime
 * isn't turned into a cash payment or a waiver. The refusal text covers that case and missing
 * rights alike.
 */
export function useBreakageWrites(restaurantId: string) {
  const told = useTold("staff_breakages", restaurantId);
  return {
    record: (userId: string, breakage: NewBreakage) =>
      told(
        addBreakage({ restaurant_id: restaurantId, user_id: userId, ...breakage }),
        `✓ Recorded breakage for ${breakage.item_name}`,
        "Failed to record breakage",
      ),
    // Payroll may have deducted the charge since this list was read.
    settle: (id: string, status: "paid_cash" | "waived") =>
      told(
        changeRow(
          "staff_breakages",
          id,
          { payment_status: status },
          {
            where: { payment_status: "pending_payroll_deduction" },
            refusal: "the charge is settled already, or you may not change it",
          },
        ),
        `✓ Breakage marked as ${statusWords(status)}`,
        "Failed to update status",
      ),
    remove: (id: string) =>
      told(deleteRow("staff_breakages", id), "Breakage record removed", "Delete failed"),
  };
}

/**
 * Unlike `NewBreakage`, it carries no id, so two calls to `issue` have nothing in common that
 * marks them as one action.
 */
export type NewDisciplinaryAction = Pick<
  DisciplinaryAction,
  | "incident_date"
  | "action_type"
  | "title"
  | "infraction_category"
  | "severity"
  | "description"
  | "improvement_plan"
  | "review_date"
  | "status"
  | "documents"
>;

export function useDisciplinaryWrites(restaurantId: string) {
  const told = useTold("staff_disciplinary_actions", restaurantId);
  return {
    // `documents` comes after the spread so that the value cast to JSON replaces the typed list;
    // the content is the same.
    issue: (userId: string, staffName: string, action: NewDisciplinaryAction) =>
      told(
        addRow("staff_disciplinary_actions", {
          restaurant_id: restaurantId,
          user_id: userId,
          ...action,
          documents: action.documents as Json,
        }),
        `✓ Disciplinary action recorded for ${staffName}`,
        "Failed to record action",
      ),
    // An escalated action can still be resolved, but one that is already resolved or dismissed
    // doesn't match the condition and keeps its status.
    mark: (id: string, status: "resolved_satisfactory" | "escalated") =>
      told(
        changeRow(
          "staff_disciplinary_actions",
          id,
          { status },
          { where: { status: ["active", "review_pending", "escalated"] } },
        ),
        `✓ Updated status to ${statusWords(status)}`,
        "Status update failed",
      ),
    remove: (id: string) =>
      told(
        deleteRow("staff_disciplinary_actions", id),
        "Disciplinary record deleted",
        "Delete failed",
      ),
  };
}
