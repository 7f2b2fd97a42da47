/*
 * Reads hours, payroll records and clock-ins from Supabase through TanStack Query. Each query key
 * carries the restaurant and the bounds of the range, so every period is cached by itself. The row
 * types used by the views are derived from the hooks and follow what the queries return.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { StatusPayment, StatusSlip } from "../payroll/payroll-status";

/**
 * Calendar dates with both ends included, as payslips and payments are kept by day; Instants below
 * are points in time for clock-ins.
 */
type Days = { from: string; to: string };
type Instants = { start: string; end: string };

export const useTeamHours = (restaurantId: string, { start, end }: Instants) =>
  useQuery({
    queryKey: ["team", "hours", restaurantId, start, end],
    // throwOnError turns a database error into a rejection, which is how it reaches the hook's
    // error field.
    queryFn: async () => {
      const args = { p_restaurant: restaurantId, p_from: start, p_to: end };
      return (await supabase.rpc("team_hours", args).throwOnError()).data;
    },
  });
export type HoursRow = NonNullable<ReturnType<typeof useTeamHours>["data"]>[number];

/** Payslips and payments that touch some of these days, also later ones that pay what was left of them. */
export const usePayrollOfDays = (restaurantId: string, { from, to }: Days, isAllowed: boolean) =>
  useQuery({
    queryKey: ["team", "payroll_of_days", restaurantId, from, to],
    enabled: isAllowed,
    queryFn: async () => {
      // A function, so that each of the two reads below starts from its own builder; filters added
      // to a shared one would pile up.
      const slipsOfRestaurant = () =>
        supabase
          .from("payroll_slips")
          .select(
            "id, user_id, payroll_run_id, period_start, period_end, payment_status, net_pay, paid_via, paid_at, custom_adjustments",
          )
          .eq("restaurant_id", restaurantId)
          .order("id");
      // Two spans overlap when each starts no later than the other ends: for March, a slip of 24
      // February to 2 March counts. The second read takes slips that begin after the range but
      // have some of its days in days_paid_for. As one read needs period_start up to "to" and the
      // other after it, no slip comes back twice. If one read fails, the whole query fails.
      const [slips, later, payments] = await Promise.all([
        allRows<StatusSlip>(slipsOfRestaurant().lte("period_start", to).gte("period_end", from)),
        allRows<StatusSlip>(
          slipsOfRestaurant().gt("period_start", to).overlaps("days_paid_for", `{[${from},${to}]}`),
        ),
        allRows<StatusPayment>(
          supabase
            .from("payroll_payments")
            .select(
              "user_id, payroll_run_id, payroll_slip_id, amount, is_adjustment, payment_method, period_from, period_to, created_at",
            )
            .eq("restaurant_id", restaurantId)
            .lte("period_from", to)
            .gte("period_to", from)
            .order("id"),
        ),
      ]);
      return { slips: [...slips, ...later], payments };
    },
  });

/**
 * Entries belong to the range by their clock-in alone, so a shift begun before it is left out even
 * if it ended within. Newest first matters together with the limit: the 60 kept are the latest.
 */
export const useClockInLog = (restaurantId: string, { start, end }: Instants) =>
  useQuery({
    queryKey: ["team", "time_entries_logs", restaurantId, start, end],
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("time_entries")
          .select(
            "id, user_id, clock_in, clock_out, clock_in_distance_m, clock_out_distance_m, is_gps_verified, shift_id, device_info, note",
          )
          .eq("restaurant_id", restaurantId)
          .gte("clock_in", start)
          .lte("clock_in", end)
          .order("clock_in", { ascending: false })
          .limit(60),
      ),
  });
/**
 * Follows the column list above: a column dropped there also disappears from this type.
 */
export type ClockInEntry = NonNullable<ReturnType<typeof useClockInLog>["data"]>[number];
