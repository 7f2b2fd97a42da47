/*
 * Checks who in a franchise network may read and write the shared records: manuals, course
 * progress, invoices, the clearing ledger and applications. Two chains live in one test database,
 * so that each rule can be tried by the head office, by an outlet and by somebody from a rival
 * chain. The tests act as signed-in people through the client, and use plain SQL where they must
 * see the stored rows whatever a person's rights are. The chains and the two published manuals are
 * made once, before the first test.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
let other: Awaited<ReturnType<typeof sampleChain>>;
/**
 * Ids of the published course and manual, keyed by table name. They are filled before the tests
 * run and must be read inside a test, not while the file loads.
 */
const published: Record<string, string> = {};

beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
  other = await sampleChain(back, "Rival", ["East"]);
  const hq = await chain.hq.as("franchise_admin");
  const publish = async (table: "franchise_courses" | "franchise_sops", row: object) => {
    const full = { franchisor_id: chain.hq.id, code: "A-1", title: "Grill", ...row };
    const { data } = await hq.from(table).insert(full).select("id").single().throwOnError();
    published[table] = data.id;
  };
  await publish("franchise_courses", {});
  await publish("franchise_sops", {});
});
afterAll(() => back.close());

/**
 * The table of cases below is built before beforeAll has run, when no chain exists yet. Its rows
 * therefore carry only a name, which is turned into a restaurant inside the test.
 */
const place = (name: "hq" | "north" | "rival") =>
  ({ hq: chain.hq, north: chain.outlets[0], rival: other.outlets[0] })[name] as typeof chain.hq;

test.each([
  { who: "kitchen", at: "hq", reads: true, writes: false },
  { who: "kitchen", at: "north", reads: true, writes: false },
  { who: "franchisee_owner", at: "north", reads: true, writes: false },
  { who: "manager", at: "hq", reads: true, writes: true },
  { who: "franchisee_owner", at: "rival", reads: false, writes: false },
] as const)("$who at $at: reads manuals $reads, writes them $writes", async (row) => {
  const person = await place(row.at).as(row.who);
  const { data } = await person.from("franchise_sops").select("id");
  expect((data ?? []).length > 0).toBe(row.reads);
  const sop = published.franchise_sops as string;
  const title = `Grill by ${row.who}`;
  // The updated rows are asked back because a write that row security filters out changes nothing
  // without raising an error. Zero rows therefore counts as "may not write".
  const change = await person.from("franchise_sops").update({ title }).eq("id", sop).select();
  expect((change.data ?? []).length > 0).toBe(row.writes);
});

test("a cook signs and learns at his own outlet, under its own head office", async () => {
  const [north, south] = chain.outlets as [typeof chain.hq, typeof chain.hq];
  const cook = await north.as("kitchen");
  // Course, outlet and staff name together identify a record, so a second call for the same outlet
  // updates the first row and adds none.
  const progress = (outlet: string, franchisor = chain.hq.id) =>
    cook.from("franchise_course_progress").upsert(
      {
        course_id: published.franchise_courses,
        franchisor_id: franchisor,
        outlet_id: outlet,
        staff_name: "Ravi",
      },
      { onConflict: "course_id,outlet_id,staff_name" },
    );
  expect((await progress(north.id)).error).toBeNull();
  // Whatever he claims, the record belongs to the chain of his outlet.
  expect((await progress(north.id, other.hq.id)).error).toBeNull();
  expect((await progress(south.id)).error).not.toBeNull();
  // The one row shows both results: the claim of the rival head office was accepted without an
  // error but not stored, and the attempt at south left nothing behind.
  const rows = await back.sql("select franchisor_id, outlet_id from franchise_course_progress");
  expect(rows).toEqual([{ franchisor_id: chain.hq.id, outlet_id: north.id }]);
});

test("an outlet reports its payment, and changes nothing else of a statement", async () => {
  const [north, south] = chain.outlets as [typeof chain.hq, typeof chain.hq];
  const hq = await chain.hq.as("franchise_admin");
  const statement = {
    franchisor_id: chain.hq.id,
    franchisee_id: north.id,
    invoice_number: "FINV-1",
    period_start: "2026-05-01",
    period_end: "2026-05-31",
    total_amount: 5000,
  };
  await hq.from("franchise_invoices").insert(statement).throwOnError();
  const owner = await north.as("franchisee_owner");
  // Each call starts a new query, so the filters of one request don't carry over into the next.
  const invoices = () => owner.from("franchise_invoices");
  expect((await invoices().insert({ ...statement, invoice_number: "X" })).error).not.toBeNull();
  expect(
    (await invoices().update({ total_amount: 1 }).eq("franchisee_id", north.id)).error?.message,
  ).toBe("Only the head office can change this");
  const paid = { status: "paid", payment_reference: "UTR-1" };
  await invoices().update(paid).eq("franchisee_id", north.id).throwOnError();
  const neighbour = await south.as("franchisee_owner");
  expect((await neighbour.from("franchise_invoices").select()).data).toEqual([]);
  // One row with the amount still at 5000 confirms that the refused insert and the refused change
  // left no trace, while the reported payment did arrive.
  expect((await invoices().select("status, total_amount")).data).toEqual([
    { status: "paid", total_amount: 5000 },
  ]);
});

test("only the head office says which outlet owes for a card that another one took", async () => {
  const [north, south] = chain.outlets as [typeof chain.hq, typeof chain.hq];
  // Without an issuing outlet the entry charges nobody else, and the redeeming outlet may record
  // it itself.
  const charge = (who: Awaited<ReturnType<typeof north.as>>, issuing_outlet_id?: string) =>
    who.from("franchise_clearing_ledger").insert({
      franchisor_id: chain.hq.id,
      redeeming_outlet_id: north.id,
      issuing_outlet_id,
      entry_code: "CLR-1",
      entry_type: "gift_card_redemption",
      reference_code: "GC-1",
      gross_amount: 500,
    });
  const owner = await north.as("franchisee_owner");
  const hq = await chain.hq.as("franchise_admin");
  expect((await charge(owner)).error).toBeNull();
  const refusal = "Only the head office can charge another outlet";
  expect((await charge(owner, south.id)).error?.message).toBe(refusal);
  // Being a head office is not enough: the outlet charged must belong to its own chain, so the
  // rival's outlet gets the same refusal.
  expect((await charge(hq, place("rival").id)).error?.message).toBe(refusal);
  expect((await charge(hq, south.id)).error).toBeNull();

  const ledger = owner.from("franchise_clearing_ledger");
  const change = { net_settlement_amount: 90_000, status: "settled" };
  expect((await ledger.update(change).eq("redeeming_outlet_id", north.id)).error?.message).toBe(
    "Only the head office can change this",
  );
});

test("an applicant becomes an outlet with its gates, once", async () => {
  const leader = await chain.hq.as("franchise_admin");
  const lead = {
    application_code: "APP-1",
    franchisor_id: chain.hq.id,
    applicant_name: "Ira",
    city: "Pune",
    proposed_area: "Camp",
    proposed_pincode: "411001",
    stage: "agreement_signed",
  };
  const { data } = await leader.from("franchise_leads").insert(lead).select().single();
  const open = (who: typeof leader, code: string) =>
    who.rpc("open_outlet_from_lead", {
      p_lead_id: data?.id as string,
      p_payload: { outlet_name: "Chain Camp", franchise_code: code, store_format: "qsr_counter" },
    });
  const stranger = await (other.hq as typeof chain.hq).as("franchise_admin");
  // The stranger tries first, while the application is still unconverted, so his refusal can't
  // come from an outlet that was opened already.
  expect((await open(stranger, "X-1")).error).not.toBeNull();
  // The two calls start together and carry different store codes. A clash of codes therefore can't
  // explain the one failure; it is the application that can be used only once.
  const both = await Promise.all([open(leader, "SR-1"), open(leader, "SR-2")]);
  expect(both.filter(({ error }) => error === null)).toHaveLength(1);
  const [found] = await back.sql(
    `select l.stage, (select count(*)::int from franchise_nso_milestones m where m.outlet_id = l.converted_outlet_id) as gates
     from franchise_leads l where id = $1`,
    [data?.id],
  );
  // The gates are counted through the outlet that the application points to, so this also fails if
  // the new outlet was not recorded on it.
  expect(found).toEqual({ stage: "fit_out_nso", gates: 5 });
});
