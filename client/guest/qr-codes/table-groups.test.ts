/*
 * Pins down groupTables with one sample: numbers sort naturally (T2 before T10), rooms keep the
 * order given, a room without tables (Cellar) is left out, and a table of an unknown room (X)
 * comes last.
 */
import { expect, test } from "vitest";
import { groupTables } from "./table-groups";

test("tables stand in their room in the order of their numbers", () => {
  const table = (label: string, floor_plan_id: string | null) => ({
    id: label,
    label,
    floor_plan_id,
  });
  const groups = groupTables(
    [
      { id: "garden", name: "Garden" },
      { id: "hall", name: "Hall" },
      { id: "cellar", name: "Cellar" },
    ],
    [table("T10", "hall"), table("T2", "hall"), table("X", "gone"), table("G1", "garden")],
  );
  expect(groups.map(({ name, tables }) => [name, ...tables.map(({ label }) => label)])).toEqual([
    ["Garden", "G1"],
    ["Hall", "T2", "T10"],
    ["Other Tables", "X"],
  ]);
});
