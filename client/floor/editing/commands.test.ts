/*
 * Checks the floor-editing commands together with selecting, joining edits, the palette and the
 * starter restaurant. Most tests share one small floor with two tables, a bar and a zone that
 * covers them all. A command answers with a RoomEdit rather than a new floor, so `after` applies
 * the edit and `places` reduces the result to coordinates by id. The commands build new lists
 * instead of changing the ones they get, which is why the floor can be shared between tests.
 */
import { expect, test } from "vitest";
import type { FloorElement } from "../layout/floor-objects";
import { type DiningTable, groupRows } from "../rows";
import {
  copyOf,
  moveSelected,
  newObject,
  paste,
  reorderObjects,
  restore,
  snapshotOf,
} from "./commands";
import { floorObjectPalette } from "./palette";
import { editTables, joinEdits, type RoomEdit } from "./room-edit";
import { type Floor, NOTHING, press, within } from "./selection";
import { blueprintStarterElements, matchStarterTables } from "./starter-restaurant";

const place = { restaurant_id: "r", floor_plan_id: "main" };
/**
 * The cast allows a table with just the fields these tests need. `more` is spread last, so it can
 * override any of them.
 */
const table = (id: string, x: number, y: number, more = {}) =>
  ({
    id,
    label: id,
    shape: "square",
    seats: 4,
    x,
    y,
    w: 90,
    h: 90,
    rotation: 0,
    seat_layout: [],
    ...place,
    ...more,
  }) as unknown as DiningTable;
/**
 * Leaves out rotation and zIndex unless `more` gives them, so moving and pasting are also tried on
 * objects without a rotation.
 */
const object = (id: string, x: number, y: number, more = {}): FloorElement => ({
  id,
  type: "plant",
  x,
  y,
  w: 40,
  h: 40,
  ...more,
});

const floor: Floor = {
  tables: [table("1", 100, 100), table("2", 30, 300)],
  elements: [object("bar", 300, 20), object("area", 0, 0, { w: 900, h: 900, variant: "zone" })],
};
/**
 * An edit without elements means that the objects did not change, hence the fallback. The edit is
 * applied to the shared floor each time, not to the outcome of an earlier one.
 */
const after = (edit: RoomEdit): Floor => ({
  tables: editTables(floor.tables, edit, place),
  elements: edit.elements ?? floor.elements,
});
const places = ({ tables, elements }: Floor) =>
  Object.fromEntries([...tables, ...elements].map(({ id, x, y }) => [id, [x, y]]));

test("a press takes one thing, a press on one of several keeps them, and Shift adds or lets go", () => {
  const one = press(NOTHING, "table", "1");
  const both = press(one, "object", "bar", true);
  expect(both).toEqual({ tables: ["1"], objects: ["bar"] });
  // toBe, not toEqual: pressing something already selected must hand back the same selection, not
  // a copy. The same press with Shift takes the table out.
  expect(press(both, "table", "1")).toBe(both);
  expect(press(both, "table", "1", true)).toEqual({ tables: [], objects: ["bar"] });
  expect(press(both, "table", "2")).toEqual({ tables: ["2"], objects: [] });
});

test("a frame catches what it overlaps, and never an area", () => {
  // Table 1 spans x from 100 to 190, so a frame that starts at 190 merely touches it and one that
  // starts at 189 overlaps it by 1. The area lies under both frames and is still left out.
  const frame = { left: 190, top: 0, right: 310, bottom: 150 };
  expect(within(floor, frame)).toEqual({ tables: [], objects: ["bar"] });
  expect(within(floor, { ...frame, left: 189 })).toEqual({ tables: ["1"], objects: ["bar"] });
});

test("a group keeps its order when the first of it reaches the canvas's edge", () => {
  // Table 2 stands at x 30, so the -50 asked for becomes -30 for all three: 100 to 70, 30 to 0,
  // 300 to 270. Nothing limits the way down, so the 15 applies in full.
  const selection = { tables: ["1", "2"], objects: ["bar"] };
  expect(places(after(moveSelected(floor, selection, -50, 15)))).toEqual({
    "1": [70, 115],
    "2": [0, 315],
    bar: [270, 35],
    area: [0, 0],
  });
});

test("copies step down with each paste, what was cut returns to its place, and tables get free numbers", () => {
  const selection = { tables: ["1"], objects: ["bar"] };
  const first = paste(floor, floor.tables, copyOf(floor, selection));
  // Uses the clipboard returned by the first paste, whose count is now 1, so the offset grows from
  // 20 to 40. Each paste starts from the unchanged floor, which is why the new table is numbered 3
  // all three times.
  const second = paste(floor, floor.tables, first.clipboard);
  const cut = paste(floor, floor.tables, copyOf(floor, selection, true));
  const corners = [first, second, cut].map(({ edit }) => [
    edit.added?.[0]?.label,
    edit.added?.[0]?.x,
    edit.elements?.at(-1)?.x,
  ]);
  expect(corners).toEqual([
    ["3", 120, 320],
    ["3", 140, 340],
    ["3", 100, 300],
  ]);
});

test("a snapshot brings back what moved, and leaves tables that came or went", () => {
  const snapshot = snapshotOf(floor);
  const moved = after(
    joinEdits(moveSelected(floor, { tables: ["1"], objects: ["bar"] }, 40, 40), {
      removed: ["2"],
      added: [{ ...snapshot.tables.get("1"), id: "9", label: "9" } as never],
    }),
  );
  // Table 2 is gone from the moved floor and table 9 is not in the snapshot, so only table 1 gets
  // a change. The objects come back as a whole list.
  const back = restore(moved, snapshot);
  expect([...(back.tables?.keys() ?? [])]).toEqual(["1"]);
  expect(
    places({ tables: editTables(moved.tables, back, place), elements: back.elements ?? [] }),
  ).toEqual({
    "1": [100, 100],
    "9": [100, 100],
    bar: [300, 20],
    area: [0, 0],
  });
});

test("steps that travel together come to the same as one after the other", () => {
  const born = { ...snapshotOf(floor).tables.get("1"), id: "9", label: "9" } as never;
  // The steps lean on one another: the second moves table 9, which the first adds, and the third
  // changes only y of table 1, which must end at 1, 2. A join that kept just the latest change
  // would lose that x.
  const steps: RoomEdit[] = [
    { added: [born] },
    {
      tables: new Map([
        ["9", { x: 7 }],
        ["1", { x: 1, y: 1 }],
      ]),
    },
    { tables: new Map([["1", { y: 2 }]]), removed: ["2"] },
  ];
  const single = steps.reduce((tables, step) => editTables(tables, step, place), floor.tables);
  expect(editTables(floor.tables, steps.reduce(joinEdits), place)).toEqual(single);
  // A joined edit holds both lists at once and cannot tell which came first, so an id that was
  // removed and then added again must drop out of `removed`.
  const deletedAndBack = joinEdits(
    { removed: ["1"] },
    { added: [{ ...(born as object), id: "1" } as never] },
  );
  expect(deletedAndBack.removed).toEqual([]);
});

test("levels stay between the ground and what is selected", () => {
  const levels = (to: "front" | "back", zIndex: number) =>
    reorderObjects(
      { tables: [], elements: [object("a", 0, 0, { zIndex: 2 }), object("b", 0, 0, { zIndex })] },
      { tables: [], objects: ["a"] },
      to,
    ).elements?.[0]?.zIndex;
  // Object a starts at 2. In front of 14 it gets 15, and in front of 29 it stops at 29. Behind the
  // lowest level, 2 or 1, it gets 1 both times, because 0 is not allowed.
  expect([levels("front", 14), levels("front", 29), levels("back", 5), levels("back", 1)]).toEqual([
    15, 29, 1, 1,
  ]);
});

test("the palette and the starter restaurant hold what they promise", () => {
  const counts = groupRows(floorObjectPalette, ({ category }) => category);
  expect([...counts].map(([category, entries]) => `${category} ${entries.length}`)).toEqual([
    "structure 11",
    "service 11",
    "walkway 3",
    "decor 2",
    "shapes 5",
  ]);
  const door = floorObjectPalette[2] as (typeof floorObjectPalette)[number];
  // With a count of 8 the place is 80 + (8 % 7) * 18 = 98. The level is 11 because the door is
  // neither a zone nor a wall.
  expect(newObject(door, 8)).toMatchObject({
    label: "ENTRANCE",
    variant: "double",
    x: 98,
    zIndex: 11,
  });
  expect(newObject(door, 8)).not.toHaveProperty("icon");

  const ids = blueprintStarterElements.map(({ id }) => id);
  expect([new Set(ids).size, ids.every((id) => id.startsWith("bp_"))]).toEqual([82, true]);
  // The tables are given as 10 and 2 but matched in number order, so 2 becomes 1 and 10 becomes 2.
  // Sorting the labels as text would turn this round.
  const { changed, missing } = matchStarterTables([table("10", 0, 0), table("2", 0, 0)]);
  expect(changed.map(([id, { label }]) => [id, label])).toEqual([
    ["2", "1"],
    ["10", "2"],
  ]);
  expect(missing).toHaveLength(9);
  // Another floor has a table 3 already.
  const beside = matchStarterTables([table("10", 0, 0)], [table("10", 0, 0), table("3", 0, 0)]);
  // With number 3 taken elsewhere, table 10 keeps its label and the missing ones are numbered on
  // from 11.
  expect(beside.changed[0]?.[1].label).toBe("10");
  expect(beside.missing.map(({ label }) => label).slice(0, 2)).toEqual(["11", "12"]);
});
