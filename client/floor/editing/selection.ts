import { rotatedBounds, type TurnedBox } from "../layout/box";
import type { FloorElement } from "../layout/floor-objects";
import type { DiningTable } from "../rows";

export type ItemKind = "table" | "object";
export type Selection = { tables: readonly string[]; objects: readonly string[] };
/** One floor as it is drawn now. */
export type Floor = { tables: readonly DiningTable[]; elements: readonly FloorElement[] };
export type Rect = { left: number; top: number; right: number; bottom: number };

export const NOTHING: Selection = { tables: [], objects: [] };
export const countOf = ({ tables, objects }: Selection) => tables.length + objects.length;

export const only = (kind: ItemKind, id: string): Selection =>
  kind === "table" ? { tables: [id], objects: [] } : { tables: [], objects: [id] };

const listOf = (selection: Selection, kind: ItemKind) =>
  kind === "table" ? selection.tables : selection.objects;

export const isSelected = (selection: Selection, kind: ItemKind, id: string) =>
  listOf(selection, kind).includes(id);

/** What is selected after a press on one thing. A press on one of several keeps them, so that they can be dragged. */
export function press(
  selection: Selection,
  kind: ItemKind,
  id: string,
  isAdding = false,
): Selection {
  const list = listOf(selection, kind);
  const isIn = list.includes(id);
  if (isAdding) {
    const toggled = isIn ? list.filter((other) => other !== id) : [...list, id];
    return kind === "table"
      ? { ...selection, tables: toggled }
      : { ...selection, objects: toggled };
  }
  return isIn && countOf(selection) > 1 ? selection : only(kind, id);
}

export function join(first: Selection, next: Selection): Selection {
  const union = (a: readonly string[], b: readonly string[]) => [...new Set([...a, ...b])];
  return {
    tables: union(first.tables, next.tables),
    objects: union(first.objects, next.objects),
  };
}

/** Areas lie under everything else: they neither draw things to their edges nor are caught with them. */
export const isZone = ({ variant }: Pick<FloorElement, "variant">) => variant === "zone";

export const boxOf = ({ x, y, w, h, rotation }: DiningTable) => ({
  x: x ?? 0,
  y: y ?? 0,
  w: w ?? 96,
  h: h ?? 80,
  rotation: rotation ?? 0,
});

export const boundsOf = ({ x, y, w, h, rotation }: TurnedBox) =>
  rotatedBounds(x, y, w, h, rotation ?? 0);

export function within({ tables, elements }: Floor, rect: Rect): Selection {
  const isHit = (box: TurnedBox) => {
    const { left, top, right, bottom } = boundsOf(box);
    return left < rect.right && right > rect.left && top < rect.bottom && bottom > rect.top;
  };
  return {
    tables: tables.filter((table) => isHit(boxOf(table))).map(({ id }) => id),
    objects: elements.filter((object) => !isZone(object) && isHit(object)).map(({ id }) => id),
  };
}

/** The selected things themselves, in the order of the floor. */
export const pick = ({ tables, elements }: Floor, selection: Selection): Floor => ({
  tables: tables.filter(({ id }) => selection.tables.includes(id)),
  elements: elements.filter(({ id }) => selection.objects.includes(id)),
});
