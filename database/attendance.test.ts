/*
 * Exercises shifts, clocking in, leave, incident reports and handovers through signed-in clients,
 * so that each rule is tried as the role it concerns. `beforeAll` fills `who` with clients and
 * `ids` with user ids, and the helpers call the database functions by role name. The tests share
 * one restaurant and run in order: some clear the shifts they made, while the test about absent
 * colleagues needs the leave approved just before it. Refusals are read from the returned `error`;
 * `throwOnError` marks calls that have to succeed.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * Both maps are keyed by role. `stranger` is the manager of another restaurant and has no entry in
 * `ids`; `owner` is added to both only in the test about calls for help.
 */
const who: Record<string, SupabaseClient> = {};
const ids: Record<string, string> = {};

const PIN = { lat: 12.9716, lng: 77.5946 };
/**
 * 0.0004 degrees of latitude north of `PIN`, about 44.5 m. The point below is 0.0094 degrees away,
 * a little over a kilometre.
 */
const AT_THE_DOOR = { p_lat: 12.972, p_lng: 77.5946 };
const A_KILOMETRE_AWAY = { p_lat: 12.981, p_lng: 77.5946 };

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  const other = await sampleRestaurant(back, "Elsewhere");
  for (const role of ["manager", "supervisor", "cashier", "waiter", "kitchen"]) {
    who[role] = await place.as(role);
    ids[role] = await back.userId(`${role}-corner`);
  }
  who.stranger = await other.as("manager");
});
afterAll(() => back.close());

const as = (role: string) => who[role] as SupabaseClient;
/**
 * Replaces the whole settings object, so no rule from an earlier call carries over.
 */
const setRules = (location: object) =>
  back.sql("update restaurants set settings = $2 where id = $1", [
    place.id,
    JSON.stringify({ location }),
  ]);
const clockIn = (role: string, at: object) =>
  as(role).rpc("clock_in_gps", { p_restaurant: place.id, ...at });
const clockOut = (role: string) =>
  as(role).rpc("clock_out_gps", { p_restaurant: place.id, ...AT_THE_DOOR });
const shift = (role: string, starts_at: string, ends_at: string) =>
  place.insert("shifts", { user_id: ids[role], starts_at, ends_at });

test("last week is copied at the hours of the clock, once, and without those who left", async () => {
  await shift("waiter", "2026-03-02T12:30:00Z", "2026-03-02T20:30:00Z");
  await shift("kitchen", "2026-03-08T04:30:00Z", "2026-03-08T12:30:00Z");
  await shift("cashier", "2026-03-03T04:30:00Z", "2026-03-03T12:30:00Z");
  // The cashier's shift lies within the copied week, but its owner is inactive by now, so only two
  // of the three shifts may be copied.
  await back.sql("update memberships set active = false where user_id = $1", [ids.cashier]);
  const copy = (role: string) =>
    as(role).rpc("copy_shifts", {
      p_restaurant: place.id,
      p_from: "2026-03-01T18:30:00Z",
      p_to: "2026-03-08T18:30:00Z",
      p_offset: "7 days",
    });
  expect((await copy("waiter")).error?.message).toMatch(/lead the team/);
  expect((await copy("stranger")).error).not.toBeNull();
  // Sent at the same time, one call copies both shifts and the other finds nothing left to copy.
  // Sorting makes the result independent of which one wins.
  const [first, second] = await Promise.all([copy("manager"), copy("manager")]);
  expect([first.data, second.data].sort()).toEqual([0, 2]);
  const { data } = await as("waiter").from("shifts").select("starts_at").order("starts_at");
  // The waiter's shift of 2 March, 12:30, moved by seven days. Only the first 16 characters are
  // compared, up to the minute.
  expect(data?.map((row) => row.starts_at.slice(0, 16))).toContain("2026-03-09T12:30");
  await back.sql("update memberships set active = true where user_id = $1", [ids.cashier]);
  await back.sql("delete from shifts");
});

test("only those who lead plan, and only their own people", async () => {
  const row = {
    restaurant_id: place.id,
    user_id: ids.waiter,
    starts_at: "2026-03-02T12:00:00Z",
    ends_at: "2026-03-02T20:00:00Z",
  };
  const add = (role: string, change = {}) =>
    as(role)
      .from("shifts")
      .insert({ ...row, ...change });
  expect((await add("waiter")).error).not.toBeNull();
  const foreigner = await back.userId("waiter-elsewhere");
  expect((await add("manager", { user_id: foreigner })).error?.message).toMatch(/not on the team/);
  // An end equal to the start is refused too, not just an earlier one.
  expect((await add("manager", { ends_at: row.starts_at })).error?.message).toMatch(/ends after/);
  expect((await add("supervisor")).error).toBeNull();
  // The supervisor's shift exists at this point, so the empty list shows that rows of another
  // restaurant are hidden rather than absent.
  expect((await as("stranger").from("shifts").select()).data).toEqual([]);
  await back.sql("delete from shifts");
});

test("who is switched off leaves the coming shifts to be filled, and gets no new ones", async () => {
  // One shift began an hour ago and the other begins in 24 hours; both end in 30. Switching the
  // person off may take away only the second.
  const [begun, tomorrow] = [-1, 24].map((hours) => new Date(Date.now() + hours * 3_600_000));
  const end = new Date(Date.now() + 30 * 3_600_000).toISOString();
  for (const start of [begun, tomorrow]) await shift("kitchen", start?.toISOString() ?? "", end);
  const set = (p_active: boolean) =>
    as("manager").rpc("set_staff_active", {
      p_restaurant: place.id,
      p_user: ids.kitchen,
      p_active,
    });
  expect((await set(false)).error).toBeNull();
  const { data } = await as("manager").from("shifts").select("starts_at");
  // Compared as milliseconds, because the database may write the same moment differently from
  // `toISOString`.
  expect(data?.map(({ starts_at }) => Date.parse(starts_at))).toEqual([begun?.getTime()]);
  const again = { user_id: ids.kitchen, starts_at: tomorrow?.toISOString(), ends_at: end };
  const added = await as("manager")
    .from("shifts")
    .insert({ restaurant_id: place.id, ...again });
  expect(added.error?.message).toMatch(/not on the team/);
  // Later tests clock in and ask for leave as the kitchen, which needs an active membership.
  expect((await set(true)).error).toBeNull();
  await back.sql("delete from shifts");
});

// Each row breaks one rule and expects its code in `details`. The radius of "40" is given as text
// and must still count as a number: the door is 44.5 m away, so it falls outside. The last row is
// near enough but has no shift, since the test before deleted them all.
test.each([
  { rules: {}, at: AT_THE_DOOR, refusal: "location_not_set" },
  { rules: PIN, at: A_KILOMETRE_AWAY, refusal: "outside_geofence" },
  { rules: PIN, at: { p_lat: null, p_lng: null }, refusal: "gps_required" },
  { rules: { ...PIN, geofence_radius_meters: "40" }, at: AT_THE_DOOR, refusal: "outside_geofence" },
  { rules: { ...PIN, require_shift_to_clock_in: true }, at: AT_THE_DOOR, refusal: "no_shift" },
])("nobody clocks in against the rule: $refusal", async ({ rules, at, refusal }) => {
  await setRules(rules);
  expect((await clockIn("waiter", at)).error?.details).toBe(refusal);
});

test("people clock in once, where and when they may, and out again", async () => {
  await setRules({ ...PIN, require_shift_to_clock_in: true, shift_buffer_minutes: 60 });
  const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
  // With a buffer of 60 minutes, a shift that starts in 45 minutes already lets the waiter in,
  // while the kitchen's, 75 minutes away, doesn't yet.
  const own = await shift("waiter", inMinutes(45), inMinutes(500));
  await shift("kitchen", inMinutes(75), inMinutes(500));
  expect((await clockIn("kitchen", AT_THE_DOOR)).error?.details).toBe("no_shift");
  expect((await clockIn("stranger", AT_THE_DOOR)).error?.message).toMatch(/not on the team/);

  const answers = await Promise.all([
    clockIn("waiter", AT_THE_DOOR),
    clockIn("waiter", AT_THE_DOOR),
  ]);
  // Both calls get the same answer, yet the next check finds a single entry: a repeated tap must
  // not open a second one.
  expect(answers.map(({ data }) => data.distance_m)).toEqual([44.5, 44.5]);
  const entries = () => as("waiter").from("time_entries").select();
  expect((await entries()).data).toMatchObject([{ shift_id: own, is_gps_verified: true }]);
  expect((await as("kitchen").from("time_entries").select()).data).toEqual([]);

  // Moves the start back by 90 minutes, so that clocking out gives 1.5 hours.
  await back.sql("update time_entries set clock_in = now() - interval '90 minutes'");
  expect((await clockOut("waiter")).data).toEqual({ hours: 1.5 });
  // The reply got lost, and the phone asks again.
  expect((await clockOut("waiter")).data).toEqual({ hours: 1.5 });
  expect((await clockOut("kitchen")).error?.message).toBe("You are not clocked in");

  // Leaves out `require_shift_to_clock_in` as well, so only the distance is in question. The entry
  // is accepted from a kilometre away but marked as not verified.
  await setRules({ ...PIN, enforce_geofence: false });
  await clockIn("waiter", A_KILOMETRE_AWAY).throwOnError();
  // The first entry is closed by now, so this filter leaves just the new one.
  const { data } = await entries().is("clock_out", null);
  expect(data).toMatchObject([{ is_gps_verified: false }]);
  const forged = { clock_in: "2020-01-01T00:00:00Z" };
  // The answer isn't checked, since an update that matches no permitted row needn't report an
  // error. What counts is that no entry carries the forged time afterwards.
  await as("waiter").from("time_entries").update(forged).eq("restaurant_id", place.id);
  expect((await entries().lt("clock_in", "2021-01-01")).data).toEqual([]);
});

/**
 * 2028 is a leap year, so 28 February to 1 March makes three days, both ends included. The spaces
 * around the reason must be gone when it is stored.
 */
const ask = (role: string, more = {}) =>
  as(role).rpc("request_leave", {
    p_restaurant: place.id,
    p_leave_type: "annual",
    p_start: "2028-02-28",
    p_end: "2028-03-01",
    p_reason: " Wedding ",
    ...more,
  });
const toDecide = async (role: string) =>
  (await as(role).rpc("team_leaves", { p_restaurant: place.id }, { count: "exact" })).count;
const review = (role: string, p_leave: string, p_decision: string, p_notes?: string) =>
  as(role).rpc("review_leave", { p_leave, p_decision, p_notes });

test("leave goes to those who decide about the person, and is decided once", async () => {
  const { data: own } = await ask("waiter");
  // Asking again for the same days returns the id of the first request instead of adding another.
  expect((await ask("waiter")).data).toBe(own);
  const { data: cooks } = await ask("kitchen");
  expect((await ask("kitchen", { p_reason: "  " })).error?.message).toMatch(/provide a reason/);
  expect((await ask("kitchen", { p_end: "2028-02-27" })).error?.message).toMatch(/ends after/);
  // The path holds the waiter's id, so the kitchen may not attach this document.
  const paper = { p_document: `${place.id}/${ids.waiter}/note.pdf` };
  expect((await ask("kitchen", paper)).error?.message).toMatch(/not yours/);

  // Without an assigned supervisor both requests wait for the manager alone. Once the waiter
  // reports to the supervisor, that one request shows up there too.
  expect([await toDecide("manager"), await toDecide("supervisor")]).toEqual([2, 0]);
  await back.sql("update memberships set supervisor_id = $1 where user_id = $2", [
    ids.supervisor,
    ids.waiter,
  ]);
  expect(await toDecide("supervisor")).toBe(1);
  expect([await toDecide("waiter"), await toDecide("stranger")]).toEqual([0, 0]);

  // The kitchen doesn't report to this supervisor, and nobody decides about himself. Both are told
  // that the leave does not exist.
  expect((await review("supervisor", cooks, "approved")).error?.message).toMatch(/does not exist/);
  expect((await review("waiter", own, "approved")).error?.message).toMatch(/does not exist/);
  // A rejection needs a reason, and a blank one doesn't count. An approval needs none, and its
  // blank note is stored as null.
  expect((await review("supervisor", own, "rejected", " ")).error?.message).toMatch(/Say why/);
  await review("supervisor", own, "approved", "  ").throwOnError();
  expect((await review("manager", own, "rejected", "No")).error?.message).toMatch(/was approved/);
  expect((await as("waiter").rpc("cancel_leave", { p_leave: own })).error?.message).toMatch(
    /was approved/,
  );
  const { data: leaves } = await as("waiter").from("staff_leaves").select();
  expect(leaves).toMatchObject([
    {
      days: 3,
      reason: "Wedding",
      status: "approved",
      reviewed_by: ids.supervisor,
      reviewer_notes: null,
    },
  ]);

  // The waiter can't cancel a colleague's request. The kitchen can withdraw its own while it is
  // undecided, and after that nobody can approve it.
  expect((await as("waiter").rpc("cancel_leave", { p_leave: cooks })).error).not.toBeNull();
  await as("kitchen").rpc("cancel_leave", { p_leave: cooks }).throwOnError();
  expect((await review("manager", cooks, "approved")).error?.message).toMatch(/was cancelled/);
});

test("colleagues see who is away, and not why", async () => {
  const away = async (role: string) =>
    (await as(role).rpc("approved_leaves", { p_restaurant: place.id })).data;
  // Only the waiter's approved leave is listed, as the kitchen's was cancelled. The same row shows
  // its reason to the waiter and null to the kitchen.
  expect(await away("kitchen")).toMatchObject([{ days: 3, reason: null }]);
  expect(await away("waiter")).toMatchObject([{ reason: "Wedding" }]);
  expect(await away("stranger")).toEqual([]);
});

test("a call for help reaches every colleague until a leader settles it", async () => {
  const report = (role: string, more = {}) =>
    as(role)
      .from("staff_incident_reports")
      .insert({
        restaurant_id: place.id,
        user_id: ids[role],
        report_type: "sos",
        urgency: "emergency_sos",
        title: "EMERGENCY SOS ALERT",
        ...more,
      });
  // Nobody may report in another person's name, file a report as already resolved, or report to a
  // restaurant he doesn't belong to.
  expect((await report("waiter", { user_id: ids.kitchen })).error).not.toBeNull();
  expect((await report("waiter", { status: "resolved" })).error).not.toBeNull();
  expect((await report("stranger", { user_id: ids.manager })).error).not.toBeNull();
  const endless = await report("waiter", { description: "x".repeat(2_000_000) });
  expect(endless.error?.message).toBe("This text is too long");
  await report("waiter").throwOnError();
  await report("waiter", { report_type: "dispute", urgency: "low", title: "Tips" }).throwOnError();

  const seen = async (role: string) =>
    (await as(role).from("staff_incident_reports").select("id, title, status").order("title")).data;
  // Sorted by title, the alarm comes before "Tips", so it is the first row for whoever sees both.
  const [alarm] = (await seen("kitchen")) ?? [];
  // The kitchen sees the alarm but not the dispute; the supervisor sees both.
  expect(await seen("kitchen")).toHaveLength(1);
  expect(await seen("supervisor")).toHaveLength(2);
  expect(await seen("stranger")).toEqual([]);

  const resolve = (role: string) => as(role).rpc("resolve_incident", { p_report: alarm?.id });
  expect((await resolve("kitchen")).error?.message).toMatch(/lead the team/);
  expect((await resolve("stranger")).error).not.toBeNull();
  await resolve("supervisor").throwOnError();
  expect(await seen("kitchen")).toMatchObject([{ status: "resolved" }]);

  // Whoever the waiter reports to hears of it, whatever his own role.
  const boss =
    "update memberships set supervisor_id = $1 where user_id = $2 and restaurant_id = $3";
  // Makes the kitchen the waiter's superior, which opens the dispute to it and lets it settle the
  // matter. The link is removed again below.
  await back.sql(boss, [ids.kitchen, ids.waiter, place.id]);
  const [, tips] = (await seen("kitchen")) ?? [];
  expect(tips).toMatchObject({ title: "Tips", status: "open" });
  const settle = { p_report: tips?.id };
  expect((await as("waiter").rpc("resolve_incident", settle)).error).not.toBeNull();
  await as("kitchen").rpc("resolve_incident", settle).throwOnError();
  await back.sql(boss, [null, ids.waiter, place.id]);

  ids.owner = await back.userId("owner-corner");
  const owner = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
  await back.sql(owner, [ids.owner, place.id, "restaurant_admin"]);
  who.owner = await place.as("owner");
  // Who leads the team leaves what he reported himself to another one; the owner decides about his own.
  for (const [role, answer] of [
    ["manager", "Somebody else settles your own report"],
    ["owner", undefined],
  ] as const) {
    // The id is chosen here, so the report can be resolved without reading the inserted row back.
    const p_report = crypto.randomUUID();
    const dispute = { id: p_report, report_type: "dispute", urgency: "low", title: "Own" };
    await report(role, dispute).throwOnError();
    const { error } = await as(role).rpc("resolve_incident", { p_report });
    // `undefined` stands for no error: the owner may settle his own report, the manager may not.
    expect(error?.message).toBe(answer);
  }
});

test("a handover is signed by who wrote it, and blank notes are none", async () => {
  const write = (role: string, p_summary: string) =>
    as(role).rpc("create_shift_handover", {
      p_restaurant_id: place.id,
      p_summary,
      p_cash_notes: "  ",
      p_open_issues: " Table 4 ",
    });
  expect((await write("stranger", "Hello")).error).not.toBeNull();
  expect((await write("kitchen", " ")).error?.message).toMatch(/how the shift went/);
  await write("kitchen", "Quiet").throwOnError();
  const { data } = await as("waiter").from("shift_handovers").select();
  // The single row also shows that the two refused attempts stored nothing. The name comes from
  // the signed-in user, as the call passes none.
  expect(data).toMatchObject([
    { author_name: "kitchen-corner", summary: "Quiet", cash_notes: null, open_issues: "Table 4" },
  ]);
});
