/*
 * Checks the layout functions on plain numbers, with no rendering and no state shared between
 * tests. Chairs, labels, free spots and turned boxes are checked by themselves, while the test of
 * a whole floor runs sorting, table sizes and canvas bounds together through `autoArrangeFloor`.
 * Expected values are exact pixels, so a changed margin, gap or default size in the layout code
 * shows up here.
 */
import { describe, expect, test } from "vitest";
import { autoArrangeFloor } from "./auto-arrange";
import {
  clampRotatedPosition,
  type ResizeDrag,
  resizeCursorFor,
  resizeRotatedBox,
  snapRotation,
  snapToGuides,
} from "./box";
import type { FloorElement } from "./floor-objects";
import { findFreeTableSpot, floorCanvasBounds, nextTableLabels } from "./placement";
import { buildSeatLayout, rescaleSeatLayout } from "./seat-layout";

// Each place is a chair's x, y and rotation, measured from the table's corner: -28 lies outside
// the left or top edge, and the table's size plus 6 outside the right or bottom one. A table with
// no seats still gets one chair.
test.each<[string, number, number, number, number[][]]>([
  [
    "round",
    4,
    90,
    90,
    [
      [34, -28, 0],
      [96, 34, 90],
      [34, 96, 180],
      [-28, 34, 270],
    ],
  ],
  [
    "square",
    3,
    100,
    96,
    [
      [39, -28, 180],
      [106, 37, 270],
      [39, 102, 0],
    ],
  ],
  [
    "square",
    6,
    100,
    96,
    [
      [22, -28, 180],
      [56, -28, 180],
      [106, 21, 270],
      [106, 53, 270],
      [56, 102, 0],
      [22, 102, 0],
    ],
  ],
  [
    "rectangle",
    5,
    140,
    90,
    [
      [36, -28, 180],
      [82, -28, 180],
      [24, 96, 0],
      [59, 96, 0],
      [94, 96, 0],
    ],
  ],
  ["square", 0, 96, 96, [[37, -28, 180]]],
])("%s table with %i chairs", (shape, seats, w, h, places) => {
  const layout = buildSeatLayout(shape, seats, w, h);
  expect(layout.map(({ x, y, rotation }) => [x, y, rotation])).toEqual(places);
  expect(layout.at(-1)?.id).toBe(`seat_${places.length}`);
});

test("eight chairs run clockwise around a rectangle", () => {
  // Index 3 is on the right, 6 beyond the width of 172, and index 7 on the left, with three chairs
  // between them.
  const layout = buildSeatLayout("rectangle", 8, 172, 96);
  expect([layout[3], layout[7]]).toMatchObject([
    { x: 178, y: 37 },
    { x: -28, y: 37 },
  ]);
});

test("chairs placed by hand follow a table's edges", () => {
  const seats = buildSeatLayout("square", 4, 90, 90);
  const moved = rescaleSeatLayout(seats, "square", 90, 90, 180, 90);
  // The right chair keeps its 6 beyond the edge, now at 186, and the left one stays at -28.
  expect(moved.map(({ x }) => x)).toEqual([79, 186, 79, -28]);
});

// Gaps are not filled, so T1 and t3 lead to T4. Names without a number count by how many there
// are: after A and B comes 3.
test.each([
  [
    ["T1", "t3"],
    ["T4", "T5"],
  ],
  [
    ["1", "2", "Bar"],
    ["3", "4"],
  ],
  [
    ["A", "B"],
    ["3", "4"],
  ],
  [[], ["1", "2"]],
])("after tables %j come %j", (labels, next) => {
  expect(
    nextTableLabels(
      labels.map((label) => ({ label })),
      2,
    ),
  ).toEqual(next);
});

test("a new table finds a free place and the canvas grows with it", () => {
  const table = { x: 56, y: 64, w: 96, h: 96 };
  expect(findFreeTableSpot([], [], 96, 96)).toEqual({ x: 56, y: 64 });
  // The spot at 268 leaves 116 beside the first table, more than the margins of 42 and 30
  // together.
  expect(findFreeTableSpot([table], [], 96, 96)).toEqual({ x: 268, y: 64 });
  // This table needs only 210 by 222, so the minimum canvas comes back.
  expect(floorCanvasBounds([table])).toEqual({ width: 560, height: 380 });
});

test("a floor is set in order, and no object gets lost", () => {
  // The type serves as the id, and none of the sevens may survive, since arranging replaces every
  // position and size.
  const object = (type: string): FloorElement => ({ id: type, type, x: 7, y: 7, w: 7, h: 7 });
  const table = (id: string, shape: string, seats: number) => ({ id, label: id, shape, seats });
  const tables = [
    table("T5", "round", 6),
    table("T1", "square", 4),
    table("T2", "round", 2),
    table("T3", "rectangle", 6),
    table("T4", "square", 2),
  ];
  const objects = ["wall", "door", "gangway", "bar", "kitchen_pass"].map(object);
  const arranged = autoArrangeFloor(tables, objects);
  // The second row starts at 380: the first ends at 248, the gangway follows at 292 and is 44
  // high, and 44 more stay free below it.
  expect(arranged.tables.map(({ id, x, y }) => [id, x, y])).toEqual([
    ["T1", 56, 152],
    ["T2", 252, 152],
    ["T3", 444, 152],
    ["T4", 60, 380],
    ["T5", 244, 380],
  ]);
  expect(Object.fromEntries(arranged.elements.map(({ id, x, y, w }) => [id, [x, y, w]]))).toEqual({
    wall: [40, 20, 620],
    door: [40, 46, 110],
    bar: [166, 46, 220],
    gangway: [40, 292, 620],
    kitchen_pass: [40, 542, 230],
  });
  // The gangway's right edge at 660 plus 28 gives the width; the kitchen pass ends at 600, and 40
  // more give the height.
  expect(arranged.bounds).toEqual({ width: 688, height: 640 });
  // Only the first gangway parts the rows, so the second must turn up in the strip as the sixth
  // element.
  const second = { ...object("gangway"), id: "second" };
  expect(autoArrangeFloor(tables, [...objects, second]).elements).toHaveLength(6);
});

describe("turned boxes", () => {
  // Each case changes only what it names on a 90 by 90 box at 100, 100.
  const drag = (change: Partial<ResizeDrag>) => {
    const { x, y, w, h } = resizeRotatedBox({
      handle: "se",
      startX: 100,
      startY: 100,
      startW: 90,
      startH: 90,
      canvasDx: 0,
      canvasDy: 0,
      ...change,
    });
    return [x, y, w, h];
  };
  // In `corner across` the bottom-right corner stays at 190, 190 while the top-left moves. In
  // `never flips` a drag far past the top-left corner stops at the minimum size and leaves that
  // corner in place.
  test.each<[string, Partial<ResizeDrag>, number[]]>([
    ["corner", { canvasDx: 20, canvasDy: 10 }, [100, 100, 110, 100]],
    ["corner across", { handle: "nw", canvasDx: 20, canvasDy: 10 }, [120, 110, 70, 80]],
    ["grid", { canvasDx: 23, canvasDy: 12, snapStep: 10 }, [100, 100, 110, 100]],
    ["turned", { handle: "e", rotationDeg: 90, canvasDy: 20 }, [90, 110, 110, 90]],
    [
      "ratio",
      { startW: 120, startH: 60, canvasDx: 30, lockAspectRatio: true },
      [100, 100, 150, 75],
    ],
    ["centre", { handle: "e", canvasDx: 20, fromCenter: true }, [80, 100, 130, 90]],
    ["never flips", { canvasDx: -900, canvasDy: -900, minW: 48, minH: 48 }, [100, 100, 48, 48]],
  ])("resize: %s", (_, change, box) => expect(drag(change)).toEqual(box));

  test("angles snap to eighths, and cursors turn along", () => {
    expect([-10, 44.6, 358, 100].map((angle) => snapRotation(angle))).toEqual([350, 45, 0, 100]);
    expect(snapRotation(-10, { shiftKey: true })).toBe(345);
    expect([resizeCursorFor("n", 90), resizeCursorFor("ne", 0)]).toEqual([
      "ew-resize",
      "nesw-resize",
    ]);
  });

  test("boxes stay on the canvas and find their neighbours' edges", () => {
    expect(clampRotatedPosition(-5, -5, 90, 90, 45)).toEqual({ x: 18, y: 18 });
    expect(clampRotatedPosition(-60, 0, 140, 60, 90)).toEqual({ x: -40, y: 40 });
    const box = (x: number) => ({ x, y: 0, w: 50, h: 50 });
    // The left edge at 154 is 4 away from the neighbour's right edge at 150; from 156 it is 6,
    // beyond the default threshold of 5.
    expect(snapToGuides(box(154), [box(100)])).toMatchObject({ snappedX: 150, guidesX: [150] });
    expect(snapToGuides(box(156), [box(100)])).toMatchObject({ snappedX: 156, guidesX: [] });
  });
});
