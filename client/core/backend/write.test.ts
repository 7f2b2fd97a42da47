/*
 * Lets a waiter rename and delete a floor plan, and expects both writes to report the refusal
 * although the database raises no error for them.
 */
import { expect, test, vi } from "vitest";
import { openTestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";

test("a write that the row rules refuse is no success", async () => {
  const back = await openTestBackend();
  const place = await sampleRestaurant(back);
  const plan = await place.insert("floor_plans", { name: "Garden" });
  const supabase = await place.as("waiter");
  // Unlike `vi.mock`, this stays where it is written and can use the waiter's client. `write` must
  // be imported after it.
  vi.doMock("./supabase", () => ({ supabase }));
  const { changeRow, deleteRow } = await import("./write");

  const refusal = "Changing the floor plan requires a manager";
  const answers = [
    await changeRow("floor_plans", plan, { name: "Mine" }, { refusal }),
    await deleteRow("floor_plans", plan, refusal),
  ];

  expect(answers.map(({ error }) => error?.message)).toEqual([refusal, refusal]);
  // The answers alone wouldn't show that the row is untouched.
  expect(await back.sql("select name from floor_plans where id = $1", [plan])).toEqual([
    { name: "Garden" },
  ]);
  await back.close();
});
