/*
 * Runs payroll for a sample restaurant with the client's own functions, so that tests exercise the
 * code the dialogs use. makeRun gathers the facts, picks the payees, creates the run and applies
 * deductions; record then pays it, and renew rebuilds payslips that are out of date. Facts are
 * read afresh for each run and renewal, as earlier ones may have changed them.
 */
import type { TestBackend } from "../backend/testing";
import { newId } from "../client/core/new-id";
import { fetchOverlaps } from "../client/team/payroll/queries";
import { createRun, type PayFacts, renewPayslips } from "../client/team/payroll/run";
import type { sampleRestaurant } from "./sample-restaurant";

export type SamplePayee = { id: string; name: string };
type Period = { start: string; end: string; isAdHoc: boolean };

/** Makes wages as the dialogs do, for tests in which months pass: he signs in each time. */
export function samplePaymaster(
  back: TestBackend,
  place: Awaited<ReturnType<typeof sampleRestaurant>>,
) {
  const manager = () => place.as("manager");
  const payee = ({ id, name }: SamplePayee) => ({ user_id: id, full_name: name, phone: null });

  async function facts(start: string, end: string) {
    // The table's name becomes part of the SQL text, while the restaurant's id is passed as a
    // value.
    const rows = async (table: string) => {
      const read = `select to_jsonb(t) as row from ${table} t where restaurant_id = $1`;
      return (await back.sql<{ row: { user_id: string } }>(read, [place.id])).map(({ row }) => row);
    };
    const [venue] = await back.sql("select * from restaurants where id = $1", [place.id]);
    // Keyed by user_id, so a person's profile can be looked up directly.
    const profiles = new Map((await rows("staff_payroll_profiles")).map((r) => [r.user_id, r]));
    const overlaps = await fetchOverlaps(place.id, start, end, await manager());
    const positions = await rows("salary_positions");
    // pay starts empty, so no amounts are entered by hand here. The object is built loosely and
    // has to be cast, which means the compiler won't notice when PayFacts gains a field.
    const known = { venue, country: "OTHER", positions, profiles, pay: new Map(), overlaps };
    return known as unknown as PayFacts;
  }

  return {
    /** A run for those of these people whom the dialog lists: the team, and who has left with something to be paid. */
    async makeRun<Person extends SamplePayee>(people: readonly Person[], period: Period) {
      const { start, end, isAdHoc } = period;
      const client = await manager();
      const known = await facts(start, end);
      const { data: staff } = await client.rpc("list_staff", { p_restaurant: place.id });
      const { data: gone } = await client
        .rpc("payroll_leavers", { p_restaurant_id: place.id })
        .throwOnError();
      // People on the team and leavers form one list. Whoever is in neither is dropped without an
      // error, even if the test names him.
      const listed = [...(staff ?? []), ...gone].map(({ user_id }: { user_id: string }) => user_id);
      // An advance may go to someone whose period is fully paid already; ordinary wages may not.
      const payees = people
        .filter(({ id }) => listed.includes(id))
        .filter(({ id }) => isAdHoc || !known.overlaps.get(id)?.already_fully_paid);
      // No run is created for nobody, so callers must expect undefined.
      if (payees.length === 0) return undefined;
      const id = newId();
      const title = `${isAdHoc ? "Advance" : "Wages"} ${id.slice(0, 6)}`;
      const plan = { ...period, id, restaurantId: place.id, title };
      await createRun(plan, payees.map(payee), known, client);
      // Deductions refer to the run by its id, so it has to exist by now.
      await client.rpc("apply_breakage_deductions", { p_payroll_run_id: id }).throwOnError();
      return { ...plan, payees };
    },
    async record(runId: string) {
      const args = { p_run_id: runId };
      // The error is handed back, not thrown, so that a test can examine a refusal.
      return (await (await manager()).rpc("record_unified_payroll_payment", args)).error;
    },
    /** Makes those payslips anew to which something has happened. */
    async renew(run: Period & { id: string }) {
      const client = await manager();
      const args = { p_run_id: run.id };
      const { data } = await client.rpc("outdated_payslips", args).throwOnError();
      const outdated: { user_id: string; full_name: string; reason: string }[] = data;
      const people = outdated.map(({ user_id, full_name }) => ({ id: user_id, name: full_name }));
      const period = { ...run, restaurantId: place.id };
      // Read after the outdated payslips are known, so the new ones are made from the present
      // state.
      const known = await facts(run.start, run.end);
      await renewPayslips(run.id, period, people.map(payee), known, client);
      return outdated;
    },
  };
}
/**
 * A run that was really made, without the undefined that makeRun gives when nobody is left to pay.
 */
export type SampleRun = NonNullable<
  Awaited<ReturnType<ReturnType<typeof samplePaymaster>["makeRun"]>>
>;
