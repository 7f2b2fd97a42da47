/*
 * Reads a person's own workplace, payroll details, shifts, attendance, payslips, payments and
 * plans. Each hook wraps one read in a cached query whose key holds the restaurant and the user,
 * so two accounts on one device don't share entries. An empty user id keeps a query from running.
 * Shifts and attendance turn venue days into instants first, because the stored times are compared
 * as instants.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { addDaysToDateKey, venueWallTimeToInstant } from "../../core/venue-time";
import type { PayrollSlip } from "../payroll/records";
import { monthAfter } from "./own-days";
import { withoutReplacedDrafts } from "./replaced-drafts";

/** Everything here is the signed-in person's own. */

export const useWorkplace = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["my_membership", restaurantId, userId],
    enabled: userId !== "",
    queryFn: async () => {
      // The user id isn't sent: it only separates the cache entries and holds the query back while
      // it is empty.
      const args = { p_restaurant: restaurantId };
      const { data } = await supabase.rpc("own_workplace", args).throwOnError();
      // The answer is a list, of which the first row counts. An empty list becomes null, since a
      // query function must not return undefined.
      return (data[0] ?? null) as Workplace | null;
    },
  });
type Workplace = Record<
  "role" | "category" | "supervisor_name" | "supervisor_phone",
  string | null
>;

export const useMyPayrollProfile = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["my_payroll_profile", restaurantId, userId],
    enabled: userId !== "",
    queryFn: async () => {
      const { data } = await supabase
        .from("staff_payroll_profiles")
        .select("email, residential_address, emergency_contact_name, emergency_contact_phone")
        .eq("restaurant_id", restaurantId)
        .eq("user_id", userId)
        .maybeSingle()
        .throwOnError();
      // Null when there is no payroll profile yet, because maybeSingle doesn't treat zero rows as
      // an error.
      return data;
    },
  });

/**
 * The moment a day begins at the venue, in UTC, whatever zone the device is in.
 */
const midnight = (day: string, zone: string) =>
  venueWallTimeToInstant(day, "00:00", zone).toISOString();

export const useMyShifts = ({ id, timezone }: Restaurant, userId: string, monday: string) =>
  useQuery({
    queryKey: ["my_shifts", id, userId, monday],
    enabled: userId !== "",
    queryFn: async () => {
      // The end is exclusive: for 2026-06-01 the range runs up to, but not including, midnight of
      // 2026-06-08. Each end is converted by itself, so a week with a clock change still has the
      // right length. A shift counts by its start, even if it ends in the next week.
      const { data } = await supabase
        .from("shifts")
        .select("id, user_id, starts_at, ends_at, label, note")
        .eq("restaurant_id", id)
        .eq("user_id", userId)
        .gte("starts_at", midnight(monday, timezone))
        .lt("starts_at", midnight(addDaysToDateKey(monday, 7), timezone))
        .order("starts_at")
        .throwOnError();
      return data;
    },
  });

export const useMyAttendance = ({ id, timezone }: Restaurant, userId: string, month: string) =>
  useQuery({
    queryKey: ["my_attendance", id, userId, month],
    enabled: userId !== "" && month !== "",
    queryFn: async () => {
      // For "2026-12" this covers clock-ins from 2026-12-01 up to, but not including, 2027-01-01,
      // newest first.
      const { data } = await supabase
        .from("time_entries")
        .select("*")
        .eq("restaurant_id", id)
        .eq("user_id", userId)
        .gte("clock_in", midnight(`${month}-01`, timezone))
        .lt("clock_in", midnight(`${monthAfter(month)}-01`, timezone))
        .order("clock_in", { ascending: false })
        .throwOnError();
      return data;
    },
  });

export const useMyPayslips = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["my_payslips", restaurantId, userId],
    enabled: userId !== "",
    queryFn: async () => {
      // The id settles the order of slips with the same period start, which would otherwise be
      // free to change between reads.
      const slips = await allRows(
        supabase
          .from("payroll_slips")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .eq("user_id", userId)
          .order("period_start", { ascending: false })
          .order("id"),
      );
      // Needs the complete list, since a draft is recognised by the paid slips that share its
      // days.
      return withoutReplacedDrafts(slips) as unknown as PayrollSlip[];
    },
  });

export const useMyPayments = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["my_payroll_payments", restaurantId, userId],
    enabled: userId !== "",
    queryFn: () =>
      allRows(
        supabase
          .from("payroll_payments")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .eq("user_id", userId)
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });

export const useMyPlans = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["my_pips", restaurantId, userId],
    enabled: userId !== "",
    queryFn: () =>
      allRows(
        supabase
          .from("staff_disciplinary_actions")
          .select("id, title, action_type, improvement_plan, review_date")
          .eq("restaurant_id", restaurantId)
          .eq("user_id", userId)
          .order("incident_date", { ascending: false })
          .order("id"),
      ),
  });
