/*
 * Computes new positions and sizes for a whole room; the objects' old boxes are ignored. Work runs
 * from top to bottom: the column widths fix the room's right edge, then `top` and `rowTop` carry
 * the height used so far from the walls to the strips, the table rows and the closing blocks, so
 * the stages can't change places. The inputs stay unchanged, and the canvas bounds are measured
 * last, from the finished result.
 */
import type { FloorElement } from "./floor-objects";
import {
  compareTableLabels,
  defaultTableSize,
  floorCanvasBounds,
  TABLE_SEAT_MARGIN,
} from "./placement";
import { buildSeatLayout, type SeatMarker } from "./seat-layout";

type Table = { id: string; label?: string | null; shape: string; seats: number };
export type ArrangedTable = {
  id: string;
  x: number;
  y: number;
  w: number;
  h: number;
  rotation: number;
  seat_layout: SeatMarker[];
};

const LEFT = 40;
const STRIP_WIDTHS: Record<string, number> = {
  door: 110,
  gangway: 260,
  bar: 220,
  counter: 220,
  stage: 160,
};
const BLOCK_WIDTHS: Record<string, number> = { kitchen_pass: 230, stage: 170, restroom: 136 };
const GANGWAY_HEIGHT = 44;
const BLOCK_HEIGHT = 58;

/** Rows of things from left to right, beginning anew where the next would pass the room's edge. */
function inRows(
  elements: readonly FloorElement[],
  row: { top: number; height: number; pitch: number; right: number },
  widthOf: (element: FloorElement) => number,
) {
  let x = LEFT;
  let y = row.top;
  const placed = elements.map((element) => {
    const w = widthOf(element);
    // Checking `x > LEFT` lets a thing wider than the whole row stay at its start instead of
    // leaving an empty row above it.
    if (x > LEFT && x + w > row.right) {
      x = LEFT;
      y += row.pitch;
    }
    const box = { ...element, x, y, w, h: row.height, rotation: 0 };
    x += w + 16;
    return box;
  });
  return { placed, lastTop: y };
}

/** Sets a whole floor in order: walls on top, tables in a grid by label, everything else in strips around it. */
export function autoArrangeFloor(tables: readonly Table[], objects: readonly FloorElement[] = []) {
  // The copy keeps the caller's array in its order, as `sort` works in place. `sizes` shares its
  // indexes with `sorted`.
  const sorted = [...tables].sort(compareTableLabels);
  const columnCount = sorted.length <= 3 ? Math.max(1, sorted.length) : sorted.length < 10 ? 3 : 4;
  const sizes = sorted.map(({ shape, seats }) => defaultTableSize(shape, seats));
  // Table `index` stands in column `index % columnCount`: with five tables in three columns,
  // tables 0 and 3 share column 0, and widths of 100 and 96 make it 100 wide.
  const columnWidths = Array.from({ length: columnCount }, (_, column) =>
    Math.max(96, ...sizes.filter((_, index) => index % columnCount === column).map(({ w }) => w)),
  );
  const columnLefts = columnWidths.map(
    (_, column) => 56 + columnWidths.slice(0, column).reduce((left, width) => left + width + 88, 0),
  );
  const gridRight = (columnLefts.at(-1) ?? 56) + (columnWidths.at(-1) ?? 96);
  const right = Math.max(660, gridRight + TABLE_SEAT_MARGIN);
  const bandWidth = Math.max(560, right - LEFT);

  const isWall = ({ type }: FloorElement) => type === "wall" || type === "window";
  const isBlock = ({ type }: FloorElement) => Object.hasOwn(BLOCK_WIDTHS, type);
  const gangways = objects.filter(({ type }) => type === "gangway");
  const rest = objects.filter(
    (object) => !isWall(object) && !isBlock(object) && object.type !== "gangway",
  );
  // A gangway parts the first two rows only if there is a second row and the strip has other
  // things to hold; otherwise all gangways go into the strip. Either way each object is placed
  // exactly once.
  const aisle = sorted.length > columnCount && rest.length > 0 ? gangways[0] : undefined;

  let top = 20;
  const placed: FloorElement[] = objects.filter(isWall).map((wall, index) => ({
    ...wall,
    x: LEFT,
    y: 20 + 26 * index,
    w: bandWidth,
    h: 16,
    rotation: 0,
  }));
  top += 26 * placed.length;

  const strip = aisle ? [...gangways.slice(1), ...rest] : [...gangways, ...rest];
  if (strip.length > 0) {
    const rows = inRows(
      strip,
      { top, height: 54, pitch: 54 + 14, right: right + LEFT },
      ({ type }) => STRIP_WIDTHS[type] ?? 130,
    );
    placed.push(...rows.placed);
    top = rows.lastTop + 54 + 22;
  }

  const arranged: ArrangedTable[] = [];
  let rowTop = Math.max(56, top + TABLE_SEAT_MARGIN);
  for (let first = 0; first < sorted.length; first += columnCount) {
    const row = sorted.slice(first, first + columnCount);
    const rowHeight = Math.max(96, ...row.map((_, column) => sizes[first + column]?.h ?? 0));
    row.forEach((table, column) => {
      const { w, h } = sizes[first + column] ?? defaultTableSize(table.shape, table.seats);
      // Centres the table in its column; x is then rounded to a multiple of 4. A table 96 wide in
      // a column of 100 at 56 would start at 58, which becomes 60.
      const left = (columnLefts[column] ?? 0) + ((columnWidths[column] ?? w) - w) / 2;
      arranged.push({
        id: table.id,
        x: Math.round(left / 4) * 4,
        y: rowTop,
        w,
        h,
        rotation: 0,
        seat_layout: buildSeatLayout(table.shape, table.seats, w, h),
      });
    });
    if (first === 0 && aisle) {
      const y = rowTop + rowHeight + TABLE_SEAT_MARGIN + 14;
      placed.push({ ...aisle, x: LEFT, y, w: bandWidth, h: GANGWAY_HEIGHT, rotation: 0 });
      rowTop = y + GANGWAY_HEIGHT + 14 + TABLE_SEAT_MARGIN;
    } else {
      rowTop += rowHeight + 92;
    }
  }

  // The last row leaves `rowTop` 92 below its tables, so taking off 42 starts the blocks 50 below
  // them.
  placed.push(
    ...inRows(
      objects.filter(isBlock),
      { top: Math.max(top, rowTop - 42), height: BLOCK_HEIGHT, pitch: 72, right: right + LEFT },
      ({ type }) => BLOCK_WIDTHS[type] ?? 130,
    ).placed,
  );
  return { tables: arranged, elements: placed, bounds: floorCanvasBounds(arranged, placed) };
}
