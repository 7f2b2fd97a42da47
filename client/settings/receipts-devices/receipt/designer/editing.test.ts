/*
 * Checks the designer's geometry, drop handling, layer order and list update, along with the free
 * crop size. The helpers build a small element and a template on the default paper of 560 × 850
 * pixels, and the expected numbers follow from that size.
 */
import { expect, test } from "vitest";
import {
  DEFAULT_RECEIPT_TEMPLATE,
  type ReceiptElement,
  type ReceiptTemplate,
} from "../../../../receipts";
import { cropSize } from "./crop";
import {
  blankTemplate,
  copyOf,
  createElement,
  dragTo,
  droppedRequest,
  moveByKey,
  moveLayer,
  resizeBy,
  variableRequest,
  withTemplate,
} from "./editing";

/**
 * Has no height unless a test gives one, so the fallback for a missing height gets exercised too.
 */
const element = (fields: Partial<ReceiptElement>): ReceiptElement => ({
  id: "a",
  type: "text",
  x: 0,
  y: 0,
  width: 100,
  ...fields,
});
/**
 * Drops the headline a blank template brings, which would otherwise push new elements down.
 */
const paper = (elements: ReceiptElement[] = []): ReceiptTemplate => ({
  ...blankTemplate(),
  elements,
});

// In the third case the element ends at 820 + 30, so the new one would start at 860 but is held at
// 800. In the last, a width of 560 is centred as if it were 520, which gives x 20.
test.each([
  { below: [], request: {}, x: 130, y: 40 },
  { below: [element({ y: 100, height: 50 })], request: {}, x: 130, y: 160 },
  { below: [element({ y: 820 })], request: {}, x: 130, y: 800 },
  { below: [], request: { width: 560 }, x: 20, y: 40 },
])("a new element lies centred below the others: $x, $y", ({ below, request, x, y }) => {
  expect(createElement(paper(below), { type: "text", ...request })).toMatchObject({ x, y });
});

// The element is 100 wide and the paper's middle is at 280. At 228 its own middle is 278, near
// enough to be pulled to 230; at 216 it is 266, too far away.
test.each([
  { wanted: 228, grid: 4, x: 230, isCentred: true },
  { wanted: 216, grid: 4, x: 216, isCentred: false },
  { wanted: 101, grid: 16, x: 96, isCentred: false },
  { wanted: -40, grid: 4, x: 0, isCentred: false },
  { wanted: 900, grid: 0, x: 460, isCentred: false },
])("dragged to $wanted on a grid of $grid, it lies at $x", ({ wanted, grid, x, isCentred }) => {
  const moved = dragTo(element({}), { x: wanted, y: 900 }, paper(), grid);
  expect(moved).toMatchObject({ x, isCentred });
});

/**
 * The right edge is at 300, and the cases with "sw" must keep it there: 60 + 240, 88 + 212, 270 +
 * 30 and 0 + 300.
 */
const start = { x: 100, width: 200, height: 32 };
test.each([
  ["sw", -40, 0, { x: 60, width: 240, height: 32 }],
  ["sw", -13, 0, { x: 88, width: 212, height: 32 }],
  ["sw", 500, 0, { x: 270, width: 30, height: 32 }],
  ["sw", -500, 0, { x: 0, width: 300, height: 32 }],
  ["e", 900, 50, { x: 100, width: 460, height: 32 }],
  ["s", 50, -50, { x: 100, width: 200, height: 10 }],
] as const)("the handle %s moved by %i, %i gives %j", (handle, x, y, box) => {
  expect(resizeBy(start, handle, { x, y }, 560, 4)).toEqual(box);
});

test("keys move by single pixels and stop at the paper's edge", () => {
  const near = element({ x: 459, y: 3 });
  expect(moveByKey(near, "ArrowRight", 10, paper())).toEqual({ x: 460 });
  expect(moveByKey(near, "ArrowUp", 10, paper())).toEqual({ y: 0 });
  expect(moveByKey(near, "a", 1, paper())).toBeUndefined();
  // The copy would lie at x 512, but with a width of 60 it has to stop at 500. Only y shifts, by
  // 16.
  expect(copyOf(element({ x: 500, y: 7, width: 60 }), paper())).toMatchObject({ x: 500, y: 23 });
});

test("a dropped total is plain, an added one stands out", () => {
  // The point tests both steps of placing: 3 is raised to 10 and then snapped to 12, while 101
  // snaps to 100.
  const drop = (payload: unknown) =>
    droppedRequest(JSON.stringify(payload), { x: 3, y: 101 }, paper(), 4);
  expect(drop({ type: "variable", variable: { token: "{{grand_total}}" } })).toEqual({
    type: "variable",
    content: "{{grand_total}}",
    width: 250,
    x: 12,
    y: 100,
  });
  expect(variableRequest("{{grand_total}}", 560)).toMatchObject({
    content: "TOTAL: {{grand_total}}",
    width: 520,
    fontWeight: "bold",
  });
  expect(drop({ type: "variable", variable: { token: "{{barcode}}" } })).toMatchObject({
    type: "barcode",
    width: 220,
    barcodeValue: "ORD{{order_no}}",
  });
  expect(drop({ type: "file" })).toBeUndefined();
});

test("layers are the order of the list, numbered from 1", () => {
  // They share one zIndex, so the expected numbers can only come from the place in the list.
  const elements = ["a", "b", "c"].map((id) => element({ id, zIndex: 1 }));
  const order = (id: string, move: "front" | "up" | "down" | "back") =>
    moveLayer(elements, id, move).map((one) => `${one.id}${one.zIndex}`);
  expect(order("a", "up")).toEqual(["b1", "a2", "c3"]);
  expect(order("a", "down")).toEqual(["a1", "b2", "c3"]);
  expect(order("c", "up")).toEqual(["a1", "b2", "c3"]);
  expect(order("a", "front")).toEqual(["b1", "c2", "a3"]);
  expect(order("c", "back")).toEqual(["c1", "a2", "b3"]);
});

test("a saved template replaces its own entry", () => {
  const edited = { ...DEFAULT_RECEIPT_TEMPLATE, name: "Mine" };
  expect(withTemplate([DEFAULT_RECEIPT_TEMPLATE], edited)).toEqual([edited]);
  expect(withTemplate([], edited)).toEqual([edited]);
});

// The longer side decides: 360 for a wide picture, 320 for a tall or square one, even if a small
// picture has to grow.
test.each([
  [1000, 500, { width: 360, height: 180 }],
  [400, 800, { width: 160, height: 320 }],
  [90, 90, { width: 320, height: 320 }],
])("a free crop of %i × %i keeps its proportions", (width, height, size) => {
  expect(cropSize("free", width, height)).toEqual(size);
});
