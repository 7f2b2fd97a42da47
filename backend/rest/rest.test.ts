/*
 * One test backend, opened before the tests and closed after them, answers a select on profiles,
 * which must bring the asker's own row alone.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../testing";

let backend: TestBackend;
beforeAll(async () => {
  backend = await openTestBackend();
});
afterAll(() => backend.close());

test("a person reads what the row rules show", async () => {
  const maria = await backend.as("maria");
  await backend.as("ben");
  const { data } = await maria.from("profiles").select("id, username");
  expect(data).toEqual([{ id: await backend.userId("maria"), username: "maria" }]);
});
