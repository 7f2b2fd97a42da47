/*
 * Decides how large a table is by default, how new ones are labelled, where one fits and how big
 * the canvas must be. `findFreeTableSpot` compares unturned boxes, while `floorCanvasBounds`
 * measures turned ones through `rotatedBounds`. Both take 96 for a table's missing or zero size,
 * so a table without one still takes up room.
 */
import { rotatedBounds } from "./box";

type Sized = { x: number; y: number; w?: number | null; h?: number | null };
type Turned = Sized & { rotation?: number | null };
type Labelled = { label?: string | null };

/** The room that a table's chairs need around it. */
export const TABLE_SEAT_MARGIN = 30;
const USUAL_SIZE = 96;

export function defaultTableSize(shape: string, seats?: number | null): { w: number; h: number } {
  // A missing, zero or unreadable seat count is taken as 4, a negative one as 1. Any shape but
  // round and square gets the sizes of the last line.
  const count = Math.max(1, Number(seats) || 4);
  if (shape === "round") return count <= 4 ? { w: 96, h: 96 } : { w: 112, h: 112 };
  if (shape === "square") return { w: count <= 2 ? 96 : 100, h: 96 };
  return { w: count <= 4 ? 136 : count <= 6 ? 148 : 172, h: 96 };
}

// Made once: a collator of its own for every comparison would cost most of the sorting.
const labels = new Intl.Collator(undefined, { numeric: true, sensitivity: "base" });

/**
 * Numbers inside labels compare by value, so T2 comes before T10; case makes no difference, and a
 * missing label sorts as empty text.
 */
export const compareTableLabels = (a: Labelled, b: Labelled) =>
  labels.compare(a.label ?? "", b.label ?? "");

/** The next free labels in the style of the restaurant: after T1 and T2 comes T3, else plain numbers. */
export function nextTableLabels(tables: readonly Labelled[], count: number): string[] {
  const known = tables.map(({ label }) => (label ?? "").trim());
  const isTStyle = known.length > 0 && known.every((label) => /^t\d+$/i.test(label));
  const used = new Set(known.map((label) => label.toUpperCase()));
  // Only digits at the end of a label count, so `Bar 12` gives 12. If no number is above 0,
  // counting starts after the number of tables.
  const highest = Math.max(0, ...known.map((label) => Number(/\d+$/.exec(label)?.[0] ?? 0)));
  const found: string[] = [];
  for (let number = (highest || tables.length) + 1; found.length < count; number++) {
    const label = isTStyle ? `T${number}` : String(number);
    if (!used.has(label)) found.push(label);
  }
  return found;
}

/**
 * Two boxes are apart when the gap on either axis is at least both margins together; an exact fit
 * is enough.
 */
function overlaps(a: Sized, marginA: number, b: Sized, marginB: number) {
  const apart = (startA: number, sizeA: number, startB: number, sizeB: number) =>
    startA - marginA >= startB + sizeB + marginB || startB - marginB >= startA + sizeA + marginA;
  return !(apart(a.x, a.w ?? 0, b.x, b.w ?? 0) || apart(a.y, a.h ?? 0, b.y, b.h ?? 0));
}

export function findFreeTableSpot(
  tables: readonly Sized[],
  objects: readonly Sized[],
  w: number,
  h: number,
): { x: number; y: number } {
  const sized = tables.map((table) => ({
    ...table,
    w: table.w || USUAL_SIZE,
    h: table.h || USUAL_SIZE,
  }));
  for (let row = 0; row < 12; row++)
    for (let column = 0; column < 4; column++) {
      const spot = { x: 56 + 212 * column, y: 64 + 188 * row };
      const isBlocked =
        sized.some((table) =>
          overlaps({ ...spot, w, h }, TABLE_SEAT_MARGIN + 12, table, TABLE_SEAT_MARGIN),
        ) ||
        objects.some((object) => overlaps({ ...spot, w, h }, TABLE_SEAT_MARGIN + 12, object, 8));
      if (!isBlocked) return spot;
    }
  // With all 48 spots blocked, the place follows from the number of tables alone.
  return { x: 56, y: 64 + 188 * tables.length };
}

/** How large a canvas must be to hold a whole floor. */
export function floorCanvasBounds(tables: readonly Turned[], objects: readonly Turned[] = []) {
  let width = 560;
  let height = 380;
  for (const { x, y, w, h, rotation } of tables) {
    // Chairs need their margin on top of the free edge: a table ending at 600 asks for a width of
    // 658, an object only for 628.
    const bounds = rotatedBounds(x, y, w || USUAL_SIZE, h || USUAL_SIZE, rotation ?? 0);
    width = Math.max(width, bounds.right + TABLE_SEAT_MARGIN + 28);
    height = Math.max(height, bounds.bottom + TABLE_SEAT_MARGIN + 32);
  }
  for (const { x, y, w, h, rotation } of objects) {
    const bounds = rotatedBounds(x || 0, y || 0, w ?? 0, h ?? 0, rotation ?? 0);
    width = Math.max(width, bounds.right + 28);
    height = Math.max(height, bounds.bottom + 40);
  }
  return { width: Math.round(width), height: Math.round(height) };
}
