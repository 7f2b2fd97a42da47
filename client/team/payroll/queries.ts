/*
 * Reads and writes payroll data through supabase. The hooks cache what they read under keys that
 * begin with a shared name, and useRefreshPayroll marks those names stale once something has
 * changed. Wages need positions, people and pay profiles together, which usePayBasics joins from
 * three cached reads, while readPay fetches the pay side afresh without the cache. The calls that
 * approve a run, pay it or adjust a payslip hand their error back in the result, so the caller has
 * to look at it.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Json } from "../../../backend/schema";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Kept } from "../../core/records/kept";
import type { Adjustment } from "./adjustments";
import type { Overlap } from "./payslip";
import type {
  AuditEvent,
  Member,
  PaidPerson,
  PayrollProfile,
  PayrollRun,
  PayrollSlip,
  SalaryPosition,
  StaffPay,
} from "./records";

/**
 * First parts of query keys. React Query matches by prefix, so "payroll_slips" also reaches the
 * overlaps and outdated queries further down. A new payroll query under another first part has to
 * be added here, or it keeps showing old figures after a change.
 */
const PAYROLL_KEYS: readonly Kept[] = [
  "payroll_runs_list",
  "payroll_slips",
  "payroll_payments",
  "payroll_audit_log",
  "salary_positions",
  "staff_payroll_profiles",
  "restaurant_members",
  "team",
  "my_payslips",
  "my_payroll_payments",
  "expenses",
  "staff_breakages",
];

/** After whatever changes who earns what, or what was paid. */
export function useRefreshPayroll() {
  const cache = useQueryClient();
  // The promise settles once the matching queries on screen have been fetched again, so a caller
  // can wait for fresh data before going on.
  return () => Promise.all(PAYROLL_KEYS.map((key) => cache.invalidateQueries({ queryKey: [key] })));
}

/**
 * Newest period first; for runs of the same period the one created last leads, and the id settles
 * what is still tied so that the order stays the same between reads.
 */
export const usePayrollRuns = (restaurantId: string, isAllowed = true) =>
  useQuery({
    queryKey: ["payroll_runs_list", restaurantId],
    enabled: isAllowed,
    queryFn: () =>
      allRows<PayrollRun>(
        supabase
          .from("payroll_runs")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("period_start", { ascending: false })
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });

export const usePayrollSlips = (runId: string | undefined) =>
  useQuery({
    queryKey: ["payroll_slips", runId],
    enabled: runId !== undefined,
    // The cast to string holds because the query does not start by itself while runId is
    // undefined. The cast of the result gives the JSON columns their shapes for the type checker
    // and checks nothing at run time.
    queryFn: async () =>
      (await allRows(
        supabase
          .from("payroll_slips")
          .select("*")
          .eq("payroll_run_id", runId as string)
          .order("position_title")
          .order("id"),
      )) as unknown as PayrollSlip[],
  });

export const usePaymentsOfRun = (restaurantId: string, runId: string | undefined) =>
  useQuery({
    queryKey: ["payroll_payments", restaurantId, runId],
    enabled: runId !== undefined,
    // Fetches just which payslip a payment belongs to and whether it was an adjustment, so amounts
    // cannot be read from this result.
    queryFn: () =>
      allRows(
        supabase
          .from("payroll_payments")
          .select("payroll_slip_id, is_adjustment")
          .eq("payroll_run_id", runId as string)
          .order("id"),
      ),
  });

/** What was done lately: with one run, or with all of them. */
export async function fetchPayrollAuditLog(
  restaurantId: string,
  runId?: string,
): Promise<AuditEvent[]> {
  const log = supabase.from("payroll_audit_log").select("*").eq("restaurant_id", restaurantId);
  // The run narrows the restaurant's log instead of replacing that filter. Without a runId the
  // events of every run stay in.
  const wanted = runId ? log.eq("payroll_run_id", runId) : log;
  // Sorting comes before the limit, so it is the oldest events that drop out when there are more
  // than 100.
  return rowsOrThrow(await wanted.order("created_at", { ascending: false }).limit(100));
}

export const usePayrollAuditLog = (restaurantId: string) =>
  useQuery({
    queryKey: ["payroll_audit_log", restaurantId],
    queryFn: () => fetchPayrollAuditLog(restaurantId),
  });

const readPositions = async (restaurantId: string) =>
  (await allRows(
    supabase
      .from("salary_positions")
      .select("*")
      .eq("restaurant_id", restaurantId)
      .order("department")
      .order("title")
      .order("id"),
  )) as unknown as SalaryPosition[];

/** A restaurant that has no positions yet gets the usual ones, if the caller may see wages. */
export async function salaryPositions(restaurantId: string) {
  const positions = await readPositions(restaurantId);
  // Seeding happens only on an empty list, so positions that exist are left as they are. A refused
  // seeding does not throw here; the second read then returns whatever the caller can see, which
  // may again be nothing.
  if (positions.length > 0) return positions;
  await supabase.rpc("seed_default_salary_positions", { p_restaurant_id: restaurantId });
  return readPositions(restaurantId);
}

/**
 * The third part of the key keeps this entry apart from others under the same restaurant, while a
 * refresh of "salary_positions" still reaches it.
 */
const usePositions = (restaurantId: string) =>
  useQuery({
    queryKey: ["salary_positions", restaurantId, "with amounts"],
    queryFn: () => salaryPositions(restaurantId),
  });

const useMembers = (restaurantId: string) =>
  useQuery({
    queryKey: ["restaurant_members", restaurantId],
    queryFn: async () => {
      const [staff, leavers] = await Promise.all([
        allRows(supabase.rpc("list_staff", { p_restaurant: restaurantId })),
        allRows(supabase.rpc("payroll_leavers", { p_restaurant_id: restaurantId })),
      ]);
      // Someone who is merely invited counts neither as a member nor as a person to pay.
      const members: Member[] = staff.filter(({ invited }) => !invited);
      // Leavers get the fields they lack so that both lists fit one type. With five on staff, one
      // of them invited, and two leavers, members has four entries and people has six.
      const gone = leavers.map((person) => ({ ...person, phone: null, active: false }));
      return { members, people: [...members, ...gone] as PaidPerson[] };
    },
  });

/** How everybody is paid: the profile with bank account and dates, and what their own pay means. */
async function readPayProfiles(restaurantId: string) {
  const rowsOf = (table: "staff_payroll_profiles" | "staff_pay") =>
    allRows(supabase.from(table).select("*").eq("restaurant_id", restaurantId).order("user_id"));
  // The two tables are read side by side, and either failing fails the whole read. Somebody may
  // have a row in one and none in the other, so lookups in either map can come back undefined.
  const [profiles, pay] = await Promise.all([
    rowsOf("staff_payroll_profiles"),
    rowsOf("staff_pay"),
  ]);
  return {
    profiles: byPerson(profiles as unknown as PayrollProfile[]),
    pay: byPerson(pay as StaffPay[]),
  };
}

const usePayProfiles = (restaurantId: string) =>
  useQuery({
    queryKey: ["staff_payroll_profiles", restaurantId],
    queryFn: () => readPayProfiles(restaurantId),
  });

/** What everybody earns by now: a colleague may have changed it since the screen was opened. */
export async function readPay(restaurantId: string) {
  // Uses readPositions and not salaryPositions, so this read never seeds anything. The result has
  // positions, profiles and pay, the same names that usePayBasics gives them.
  const [positions, profiles] = await Promise.all([
    readPositions(restaurantId),
    readPayProfiles(restaurantId),
  ]);
  return { positions, ...profiles };
}

/**
 * Should a person have two rows, the later one wins. Being a const, this exists only once the
 * module has loaded, which is early enough because readPayProfiles is called after that.
 */
const byPerson = <Row extends { user_id: string }>(
  rows: readonly Row[],
): ReadonlyMap<string, Row> => new Map(rows.map((row) => [row.user_id, row]));

/** All that wages follow from. A run on half of it would pay people wrongly, so it comes whole or not at all. */
export function usePayBasics(restaurantId: string) {
  const positions = usePositions(restaurantId);
  const members = useMembers(restaurantId);
  const profiles = usePayProfiles(restaurantId);
  // A failed refetch keeps the earlier data, so error and basics can both be set. The first error
  // in this order is the one reported.
  const reads = [positions, members, profiles];
  return {
    basics:
      positions.data && members.data && profiles.data
        ? { positions: positions.data, ...members.data, ...profiles.data }
        : undefined,
    error: reads.find(({ error }) => error)?.error,
    // Asks again only for the reads that failed; the others keep their data.
    retry: () => reads.filter(({ error }) => error).forEach(({ refetch }) => void refetch()),
  };
}
export type PayBasics = NonNullable<ReturnType<typeof usePayBasics>["basics"]>;

/** Who was paid some of a period already. */
export async function fetchOverlaps(
  restaurantId: string,
  start: string,
  end: string,
  client: Pick<typeof supabase, "rpc"> = supabase,
): Promise<ReadonlyMap<string, Overlap>> {
  const args = { p_restaurant_id: restaurantId, p_start: start, p_end: end };
  // Unlike the payment calls below, this throws on an error, so that a failure cannot pass for
  // "nobody was paid yet". People without an overlap are simply absent from the map.
  const { data } = await client.rpc("payroll_overlaps", args).throwOnError();
  return new Map(data.map((row) => [row.user_id, row.overlap as unknown as Overlap]));
}

/**
 * Filed under "payroll_slips" so that a refresh of payslips renews it too. It waits until both
 * days are set and in order; year-first dates compare correctly as text.
 */
export const useOverlaps = (restaurantId: string, start: string, end: string) =>
  useQuery({
    queryKey: ["payroll_slips", "overlaps", restaurantId, start, end],
    enabled: Boolean(start && end && start <= end),
    // Somebody may pay another run in the meantime.
    staleTime: 0,
    refetchOnWindowFocus: false,
    queryFn: () => fetchOverlaps(restaurantId, start, end),
  });

/** Payslips of a run to which something has happened since they were made. */
export const useOutdatedPayslips = (run: PayrollRun | undefined) =>
  useQuery({
    queryKey: ["payroll_slips", "outdated", run?.id],
    enabled: run?.status === "draft" || run?.status === "approved",
    staleTime: 0,
    // The fallback is there for the types: the query starts by itself only for a run that is a
    // draft or approved, and such a run has an id.
    queryFn: () => allRows(supabase.rpc("outdated_payslips", { p_run_id: run?.id ?? "" })),
  });

export const applyBreakageDeductions = async (runId: string) => {
  const { data, error } = await supabase.rpc("apply_breakage_deductions", {
    p_payroll_run_id: runId,
  });
  // The answer is null when the call fails, so error has to be looked at before the counts are
  // used.
  return {
    error,
    answer: data as { applied_count: number; applied_total: number; message?: string } | null,
  };
};

/**
 * Returns the supabase call itself, which is sent only when somebody awaits it. Notes are trimmed,
 * and blank ones go as null.
 */
export const approvePayrollRun = (runId: string, notes?: string) =>
  supabase.rpc("approve_unified_payroll_run", {
    p_run_id: runId,
    p_notes: notes?.trim() || null,
  });

export type Payout = {
  runId: string;
  /** Missing for all of the run that is still unpaid. */
  slipId: string | null;
  paidVia: string;
  reference: string;
  note: string;
  isAdjustment: boolean;
  /**
   * A missing amount is sent as null, while 0 stays 0.
   */
  adjustmentAmount?: number;
  /** The same for each try of one payment. */
  key: string;
};

export async function recordPayrollPayment(payout: Payout) {
  const { data, error } = await supabase.rpc("record_unified_payroll_payment", {
    p_run_id: payout.runId,
    p_slip_id: payout.slipId,
    p_paid_via: payout.paidVia,
    p_reference: payout.reference.trim() || null,
    p_note: payout.note.trim() || null,
    p_is_adjustment: payout.isAdjustment,
    p_adjustment_amount: payout.adjustmentAmount ?? null,
    p_idempotency_key: payout.key,
  });
  // A failed call also gives a totalPaid of 0, so the number means something only when error is
  // null.
  return { error, totalPaid: (data as { total_paid: number } | null)?.total_paid ?? 0 };
}

export async function savePayslip(
  slipId: string,
  slip: { custom_adjustments: readonly Adjustment[]; admin_notes: string | null },
  shown?: Json,
) {
  // Undefined values drop out of the JSON body: without notes or a shown state, those arguments
  // are not sent at all.
  const { data, error, status } = await supabase.rpc("adjust_payroll_slip", {
    p_slip_id: slipId,
    p_adjustments: slip.custom_adjustments.map((line) => ({ ...line })),
    p_notes: slip.admin_notes ?? undefined,
    p_shown: shown,
  });
  return { error, status, released: (data as { released: number } | null)?.released ?? 0 };
}

/** What somebody still owes for things broken or lost. */
export const usePendingBreakages = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["staff_breakages", restaurantId, userId, "pending"],
    // Newest incident first. Rows still pending but with nothing charged are left out, since there
    // is nothing to deduct for them.
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("staff_breakages")
          .select("id, item_name, category, incident_date, total_cost, amount_charged, notes")
          .eq("restaurant_id", restaurantId)
          .eq("user_id", userId)
          .eq("payment_status", "pending_payroll_deduction")
          .gt("amount_charged", 0)
          .order("incident_date", { ascending: false }),
      ),
  });
