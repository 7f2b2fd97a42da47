/*
 * Checks what the database lets a chain's head office and its kitchen staff do with training
 * courses and with the register of machines. Both tests share one backend and one sample chain.
 * The head office saves courses through a database function, while a cook writes progress and
 * machine rows straight to the tables, so the refusals have to come from the database. The steps
 * of a test build on each other and can't be reordered.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
});
afterAll(() => back.close());

test("a course that is saved again keeps its lessons' ids; a cook can't certify himself below its mark", async () => {
  const leader = await chain.hq.as("franchise_admin");
  const save = (course: object, lessons: object[]) =>
    leader.rpc("save_franchise_course", {
      p_franchisor_id: chain.hq.id,
      p_course: { code: "fry", title: "Fryer", passing_score: 80, ...course },
      p_lessons: lessons,
    });
  const { data: id } = await save({}, [{ title: "One" }, { title: "Two" }]);
  const lessons = async () =>
    (
      await leader
        .from("franchise_course_lessons")
        .select("id, title")
        .eq("course_id", id)
        .order("sort_order")
        .throwOnError()
    ).data;
  const [one, two] = await lessons();
  // Two comes back with its id and moves to the front, Three has no id and is new, and One is left
  // out. Position in this list becomes the order that is read back.
  await save({ id }, [{ id: two?.id, title: "Two, better" }, { title: "Three" }]);
  const after = await lessons();
  expect(after.map(({ title }) => title)).toEqual(["Two, better", "Three"]);
  expect(after[0]?.id).toBe(two?.id);
  expect(after.some((lesson) => lesson.id === one?.id)).toBe(false);
  expect((await save({ id, code: " " }, [{ title: "X" }])).error).not.toBeNull();
  expect(await lessons()).toHaveLength(2);

  const cook = await (chain.outlets[0] as typeof chain.hq).as("kitchen");
  // Course, outlet and name are the key: calls for Asha change one row, another name starts a new
  // one.
  const learn = (row: object) =>
    cook.from("franchise_course_progress").upsert(
      {
        course_id: id,
        franchisor_id: chain.hq.id,
        outlet_id: chain.outlets[0]?.id,
        staff_name: "Asha",
        ...row,
      },
      { onConflict: "course_id,outlet_id,staff_name" },
    );
  expect((await learn({ checked_step_ids: ["a"] })).error).toBeNull();
  expect((await learn({ status: "certified" })).error?.message).toMatch("not enough");
  const passed = { status: "certified", quiz_score: 80 };
  expect((await learn(passed)).error).toBeNull();
  // The mark rises: the certificate stays, and so does the practice. Others have to reach it.
  await save({ id, passing_score: 90 }, [{ title: "One" }]);
  // Asha is certified with 80 already, so the same 80 passes under a mark of 90 and more steps can
  // be ticked. A changed score of 85 is held against 90, and so is Bela's first row.
  expect((await learn({ ...passed, checked_step_ids: ["a", "b"] })).error).toBeNull();
  expect((await learn({ ...passed, quiz_score: 85 })).error).not.toBeNull();
  expect((await learn({ ...passed, staff_name: "Bela" })).error).not.toBeNull();
});

test("a cook logs a machine's service and reports it broken, and changes nothing else of the register", async () => {
  const [north, south] = chain.outlets as [typeof chain.hq, typeof chain.hq];
  const [fryer] = await back.sql(
    `insert into franchise_store_assets (franchisor_id, outlet_id, asset_tag, equipment_name, serial_number, maintenance_logs)
    values ($1, $2, 'EQP-1', 'Fryer', 'S1', '[{"summary": "First"}]') returning id`,
    [chain.hq.id, north.id],
  );
  const id = fryer?.id as string;
  const cook = await north.as("kitchen");
  // Counts the changed rows. An error gives no data and a row out of reach gives an empty list:
  // both come out as 0.
  const write = async (change: object, who = cook) =>
    (await who.from("franchise_store_assets").update(change).eq("id", id).select("id")).data
      ?.length ?? 0;
  // New work goes before the old entry, which stays. The next write drops "First" and is refused.
  const logs = [{ summary: "Boiled out" }, { summary: "First" }];
  expect(await write({ status: "operational", maintenance_logs: logs })).toBe(1);
  expect(await write({ maintenance_logs: [{ summary: "Never serviced" }] })).toBe(0);
  expect(await write({ serial_number: "S2" })).toBe(0);
  expect(await write({ status: "operational" }, await south.as("kitchen"))).toBe(0);

  const report = async (who: typeof cook) =>
    who.rpc("report_machine_breakdown", { p_machine_id: id, p_reporter: "Asha" });
  const first = await report(cook);
  expect(first.data).toMatch(/^TKT-/);
  // A second report gives the number of the ticket that is there; the list below still holds one.
  expect((await report(cook)).data).toBe(first.data);
  expect((await report(await south.as("kitchen"))).error?.message).toBe(
    "This machine does not exist",
  );
  const { data: tickets } = await (await chain.hq.as("franchise_admin"))
    .from("franchise_support_tickets")
    .select("ticket_number, priority");
  expect(tickets).toEqual([{ ticket_number: first.data, priority: "urgent" }]);
});
