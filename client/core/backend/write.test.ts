import { expect, test, vi } from "vitest";
import { openTestBackend } from "../../../backend/testing";

test("a write that the row rules refuse is no success", async () => {
  const backend = await openTestBackend();
  const [restaurant] = await backend.sql<{ id: string }>(
    "insert into restaurants (name) values ('Ours') returning id",
  );
  const [plan] = await backend.sql<{ id: string }>(
    "insert into floor_plans (restaurant_id, name) values ($1, 'Garden') returning id",
    [restaurant?.id],
  );
  const stranger = await backend.as("stranger");
  vi.doMock("./supabase", () => ({ supabase: stranger }));
  const { changeRow, deleteRow } = await import("./write");

  const refusal = "Changing the floor plan requires a manager";
  const change = { name: "Mine" };
  const answers = [
    await changeRow("floor_plans", plan?.id ?? "", change, { refusal }),
    await deleteRow("floor_plans", plan?.id ?? "", refusal),
  ];

  expect(answers.map(({ error }) => error?.message)).toEqual([refusal, refusal]);
  expect(await backend.sql("select name from floor_plans")).toEqual([{ name: "Garden" }]);
  await backend.close();
});
