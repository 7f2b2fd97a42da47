/*
 * Turns actions on a floor into RoomEdits, which describe a change without carrying it out; the
 * floor passed in is left as it was. The two halves of an edit differ: `elements` is the whole new
 * list, so untouched objects must be carried along, while `tables` maps ids to changed fields and
 * names only the tables concerned. Copying and snapshots reduce tables to the same set of fields,
 * from which paste and restore later build their edits. Ids and labels for new things are made
 * here too, so paste gives different ids on each call.
 */
import { newId } from "../../core/new-id";
import { autoArrangeFloor } from "../layout/auto-arrange";
import { clampRotatedPosition, normaliseAngle } from "../layout/box";
import type { FloorElement } from "../layout/floor-objects";
import { defaultTableSize, findFreeTableSpot, nextTableLabels } from "../layout/placement";
import { buildSeatLayout, resolveSeatLayout, type SeatMarker } from "../layout/seat-layout";
import type { DiningTable } from "../rows";
import type { PaletteEntry } from "./palette";
import type { NewTable, RoomEdit, TableChange, TableFields } from "./room-edit";
import { boundsOf, boxOf, type Floor, isZone, pick, type Selection } from "./selection";

/**
 * Anything but an array counts as no seats placed. The markers inside are cast, not checked.
 */
const seatsPlaced = ({ seat_layout }: DiningTable) =>
  (Array.isArray(seat_layout) ? seat_layout : []) as SeatMarker[];

/**
 * Decides what is copied and what can be brought back: a field missing here is lost to both.
 * restore compares two of these results as JSON, which works because both are built here with
 * their keys in the same order.
 */
export const fieldsOf = (table: DiningTable): TableFields => ({
  ...boxOf(table),
  label: table.label,
  shape: table.shape,
  seats: table.seats,
  seat_layout: seatsPlaced(table),
});

/**
 * Cuts off the leading "0." and takes up to four base-36 characters. A short fraction is padded:
 * 0.5 is "0.i" and gives "i000".
 */
const randomTail = () => Math.random().toString(36).slice(2, 6).padEnd(4, "0");
/**
 * The index helps to tell apart ids made within the same millisecond. Only undefined is filtered
 * out, so index 0 stays in the id.
 */
export const newElementId = (index?: number) =>
  ["elem", Date.now(), index, randomTail()].filter((part) => part !== undefined).join("_");

export const changeElement = (
  { elements }: Floor,
  id: string,
  patch: Partial<FloorElement>,
): RoomEdit => ({
  elements: elements.map((object) => (object.id === id ? { ...object, ...patch } : object)),
});

export const changeTable = (id: string, change: TableChange): RoomEdit => ({
  tables: new Map([[id, change]]),
});

// Adding --------------------------------------------------------------------------------------

/** One after the other steps down a little, so that none hides another. */
export function newObject(entry: PaletteEntry, count: number): FloorElement {
  const { type, variant, w, h, color, defaultName, icon } = entry;
  // Runs through 80, 98, 116 and on to 188, then starts over, so a count of 7 lands on 80 again.
  const place = 80 + (count % 7) * 18;
  // variant and icon are left out altogether when they do not apply, rather than stored as
  // undefined. The zone test comes first in zIndex, so a zone lies at 2, below walls at 14 and the
  // rest at 11.
  return {
    id: newElementId(),
    type,
    ...(variant && { variant }),
    label: defaultName,
    ...(color !== "blueprint" && { icon }),
    color,
    x: place,
    y: place,
    w,
    h,
    rotation: 0,
    zIndex: variant === "zone" ? 2 : type === "wall" ? 14 : 11,
  };
}

export function newTable(floor: Floor, label: string, shape: string, seats: number): NewTable {
  // The size has to be known first, as both the search for a free spot and the seat layout are
  // worked out from it.
  const { w, h } = defaultTableSize(shape, seats);
  return {
    id: newId(),
    label,
    shape,
    seats,
    w,
    h,
    ...findFreeTableSpot(floor.tables, floor.elements, w, h),
    rotation: 0,
    seat_layout: buildSeatLayout(shape, seats, w, h),
  };
}

// Moving --------------------------------------------------------------------------------------

/** How far things may move together until the first of them reaches the canvas's edge. */
export function roomBefore(floor: Floor, selection: Selection) {
  const { tables, elements } = pick(floor, selection);
  const corners = [
    ...tables.map((table) => {
      // moveSelected stops a table's own x and y at 0, so the stored corner must limit the group
      // as well as the outer bounds. Otherwise one table could be held back while the others moved
      // on.
      const box = boxOf(table);
      const { left, top } = boundsOf(box);
      return { x: Math.min(box.x, left), y: Math.min(box.y, top) };
    }),
    ...elements.map((object) => {
      const { left, top } = boundsOf(object);
      return { x: left, y: top };
    }),
  ];
  // Both are zero or negative: the furthest the selection may go left and up. A corner at 30.6
  // gives -30, and one already past the edge gives 0. With nothing selected the minimum is
  // Infinity, so the result is -Infinity and sets no limit.
  return {
    dx: Math.min(0, -Math.floor(Math.min(...corners.map(({ x }) => x)))),
    dy: Math.min(0, -Math.floor(Math.min(...corners.map(({ y }) => y)))),
  };
}

export function moveSelected(floor: Floor, selection: Selection, dx: number, dy: number): RoomEdit {
  const least = roomBefore(floor, selection);
  // The same shortened step goes to everything selected, which keeps the distances between things.
  // Asked for -50 with a limit of -30, all move by -30; steps right and down pass unchanged here.
  const [right, down] = [Math.max(least.dx, dx), Math.max(least.dy, dy)];
  const moved = pick(floor, selection);
  return {
    ...(moved.elements.length > 0 && {
      elements: floor.elements.map((object) =>
        selection.objects.includes(object.id)
          ? {
              ...object,
              ...clampRotatedPosition(
                object.x + right,
                object.y + down,
                object.w,
                object.h,
                object.rotation,
              ),
            }
          : object,
      ),
    }),
    tables: new Map(
      moved.tables.map((table) => {
        const { x, y } = boxOf(table);
        return [
          table.id,
          { x: Math.max(0, Math.round(x + right)), y: Math.max(0, Math.round(y + down)) },
        ];
      }),
    ),
  };
}

/**
 * Each thing turns by the same angle and keeps its x and y; the group is not swung round a common
 * centre. A missing rotation counts as 0.
 */
export function rotateSelected(floor: Floor, selection: Selection, degrees: number): RoomEdit {
  const turned = pick(floor, selection);
  return {
    ...(turned.elements.length > 0 && {
      elements: floor.elements.map((object) =>
        selection.objects.includes(object.id)
          ? { ...object, rotation: normaliseAngle((object.rotation ?? 0) + degrees) }
          : object,
      ),
    }),
    tables: new Map(
      turned.tables.map(({ id, rotation }) => [
        id,
        { rotation: normaliseAngle((rotation ?? 0) + degrees) },
      ]),
    ),
  };
}

/** Below 30, where selected things are drawn, and never under the ground. */
export function reorderObjects(
  { elements }: Floor,
  { objects }: Selection,
  to: "front" | "back",
): RoomEdit {
  // An object without a zIndex counts as 10. The selected ones are counted too and all get one
  // shared level, so sending the foremost object to the front again still raises it by 1 until it
  // reaches 29.
  const levels = elements.map(({ zIndex }) => zIndex ?? 10);
  const zIndex =
    to === "front" ? Math.min(29, Math.max(...levels) + 1) : Math.max(1, Math.min(...levels) - 1);
  return {
    elements: elements.map((object) =>
      objects.includes(object.id) ? { ...object, zIndex } : object,
    ),
  };
}

// Copying -------------------------------------------------------------------------------------

export type LayoutClipboard = {
  /**
   * Labels are dropped because paste hands out new ones; keeping them would give two tables the
   * same number.
   */
  tables: readonly Omit<TableFields, "label">[];
  elements: readonly FloorElement[];
  /** How often it has been pasted; what was cut begins a step earlier and returns to its own place. */
  pasteCount: number;
};

/**
 * isCut changes only the starting count. Nothing is removed from the floor here, so a cut needs a
 * separate edit for that.
 */
export function copyOf(floor: Floor, selection: Selection, isCut = false): LayoutClipboard {
  const { tables, elements } = pick(floor, selection);
  return {
    tables: tables.map((table) => {
      const { label: _, ...fields } = fieldsOf(table);
      const { shape, seats, w, h, seat_layout } = fields;
      return { ...fields, seat_layout: resolveSeatLayout(shape, seats, w, h, seat_layout) };
    }),
    elements,
    pasteCount: isCut ? -1 : 0,
  };
}

export function paste(
  floor: Floor,
  allTables: readonly DiningTable[],
  clipboard: LayoutClipboard,
): { edit: RoomEdit; selection: Selection; clipboard: LayoutClipboard } {
  // Counted up before the offset is taken: a copy starts at 0 and first lands 20 away, a cut
  // starts at -1 and first lands at 0. The caller must keep the returned clipboard, or the next
  // paste falls on the same spot.
  const pasteCount = clipboard.pasteCount + 1;
  const offset = 20 * pasteCount;
  const elements = clipboard.elements.map((object, index) => ({
    ...object,
    id: newElementId(index),
    ...clampRotatedPosition(
      object.x + offset,
      object.y + offset,
      object.w,
      object.h,
      object.rotation,
    ),
  }));
  // Asked for in one call, since the pasted tables are not yet in allTables and separate calls
  // could not see each other's labels. The cast below relies on getting one label per table.
  const labels = nextTableLabels(allTables, clipboard.tables.length);
  const added = clipboard.tables.map((table, index) => ({
    ...table,
    id: newId(),
    label: labels[index] as string,
    x: Math.max(0, table.x + offset),
    y: Math.max(0, table.y + offset),
  }));
  return {
    edit: {
      ...(elements.length > 0 && { elements: [...floor.elements, ...elements] }),
      added,
    },
    selection: { tables: added.map(({ id }) => id), objects: elements.map(({ id }) => id) },
    clipboard: { ...clipboard, pasteCount },
  };
}

// Taking back ---------------------------------------------------------------------------------

export type LayoutSnapshot = {
  /**
   * Kept by reference, not copied, so the list must be replaced and never changed in place.
   * restore relies on this when it compares the two lists by identity.
   */
  elements: readonly FloorElement[];
  tables: ReadonlyMap<string, TableFields>;
};

export const snapshotOf = ({ tables, elements }: Floor): LayoutSnapshot => ({
  elements,
  tables: new Map(tables.map((table) => [table.id, fieldsOf(table)])),
});

/** Tables that came or went since stay so: they carry orders and printed codes. */
export function restore(floor: Floor, snapshot: LayoutSnapshot): RoomEdit {
  const changes = new Map<string, TableChange>();
  for (const table of floor.tables) {
    // Only tables on the floor now are visited, and those without an entry in the snapshot are
    // passed over. Unchanged ones stay out of the map, so the edit names only what really differs.
    const before = snapshot.tables.get(table.id);
    if (before && JSON.stringify(before) !== JSON.stringify(fieldsOf(table)))
      changes.set(table.id, before);
  }
  return {
    ...(snapshot.elements !== floor.elements && { elements: snapshot.elements }),
    tables: changes,
  };
}

// Whole floors --------------------------------------------------------------------------------

export function arrange({ tables, elements }: Floor, starter?: readonly FloorElement[]): RoomEdit {
  // A starter takes the place of the drawn objects as input. If no objects come back, `elements`
  // is left out of the edit, which means no change to them rather than an empty floor.
  const arranged = autoArrangeFloor(tables, starter ?? elements);
  return {
    ...(arranged.elements.length > 0 && { elements: arranged.elements }),
    tables: new Map(arranged.tables.map(({ id, ...change }) => [id, change])),
  };
}

/**
 * Leaves out the named item, which would otherwise be measured against its own place, and the
 * zones. The id is checked against objects and tables alike.
 */
export const guideBoxes = ({ tables, elements }: Floor, id: string) => [
  ...elements.filter((object) => !isZone(object) && object.id !== id),
  ...tables.filter((table) => table.id !== id).map(boxOf),
];
