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
  await save({ id }, [{ id: two?.id, title: "Two, better" }, { title: "Three" }]);
  const after = await lessons();
  expect(after.map(({ title }) => title)).toEqual(["Two, better", "Three"]);
  expect(after[0]?.id).toBe(two?.id);
  expect(after.some((lesson) => lesson.id === one?.id)).toBe(false);
  expect((await save({ id, code: " " }, [{ title: "X" }])).error).not.toBeNull();
  expect(await lessons()).toHaveLength(2);

  const cook = await (chain.outlets[0] as typeof chain.hq).as("kitchen");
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
  expect((await learn({ status: "certified", quiz_score: 80 })).error).toBeNull();
});
