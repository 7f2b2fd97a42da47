/*
 * Writes edits of a room to the dining_tables and floor_plans rows and hands each refusal on as
 * text. A changed table or element list is patched into the query cache first, so the board
 * redraws before the request goes out, and the answer is awaited after that. Deleting runs the
 * other way round: the row goes first and the cached tables are reported as changed only once that
 * succeeded. Arranging the room joins both paths, with one request per table beside the one for
 * the elements.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Database, Json } from "../../../backend/schema";
import { changeRow, deleteRow } from "../../core/backend/write";
import { isPlainObject } from "../../core/plain-object";
import { recordsChanged } from "../../core/records/changes";
import { patchFloorPlans, patchTables } from "../../core/records/tables";
import { showToast } from "../../core/toast";
import { autoArrangeFloor } from "../layout/auto-arrange";
import { elementsOf, type FloorElement } from "../layout/floor-objects";
import type { SeatMarker } from "../layout/seat-layout";
import type { DiningTable, FloorPlan, OpenOrder } from "../rows";
import type { TableTransform } from "./EditableTable";
import { starterStrip } from "./starter-strip";

type TableChange = Database["public"]["Tables"]["dining_tables"]["Update"];

const REFUSAL = "Changing the floor plan requires a manager";
const errorOf = ({ error }: { error: { message: string } | null }) => error?.message ?? null;

type Room = {
  restaurantId: string;
  plan: FloorPlan | undefined;
  /** Every table of the restaurant. */
  tables: readonly DiningTable[];
  ordersAt: (tableId: string) => readonly OpenOrder[];
  onError: (text: string) => void;
};

/**
 * Stores what the drawing board changes. Each change shows at once, from the cache; a refused one is
 * gone again with the next read. Every function ends when its write has answered.
 */
export function useLayoutWrites({ restaurantId, plan, tables, ordersAt, onError }: Room) {
  const cache = useQueryClient();

  // A table without an entry in the map spreads undefined, which adds nothing, so it keeps its
  // values.
  function showChanges(changes: ReadonlyMap<string, TableChange>) {
    patchTables(
      cache,
      restaurantId,
      (table) => ({ ...table, ...changes.get(table.id) }) as DiningTable,
    );
  }
  const storeTable = async (id: string, change: TableChange) =>
    errorOf(await changeRow("dining_tables", id, change, { refusal: REFUSAL }));

  async function changeTable({ id }: DiningTable, change: TableChange) {
    showChanges(new Map([[id, change]]));
    const error = await storeTable(id, change);
    if (error) onError(error);
  }

  // The result is the error text or null. Null also stands for "no plan", where nothing is patched
  // or sent.
  async function storeElements(elements: readonly FloorElement[]) {
    if (!plan) return null;
    // The layout column is written as a whole, so its other keys are copied in first; without
    // them, saving the elements would erase the rest.
    const layout = {
      ...(isPlainObject(plan.layout) ? plan.layout : {}),
      elements,
    } as unknown as Json;
    patchFloorPlans(cache, restaurantId, (other) =>
      other.id === plan.id ? { ...other, layout } : other,
    );
    return errorOf(await changeRow("floor_plans", plan.id, { layout }, { refusal: REFUSAL }));
  }

  async function arrange(starter?: FloorElement[]) {
    const arranged = autoArrangeFloor(
      tables.filter(({ floor_plan_id }) => floor_plan_id === plan?.id),
      starter ?? elementsOf(plan),
    );
    // Everything the arrangement returns for a table, apart from its id, becomes the change for
    // that row.
    const changes = new Map(
      arranged.tables.map(({ id, seat_layout, ...box }) => [
        id,
        { ...box, seat_layout: seat_layout as unknown as Json },
      ]),
    );
    showChanges(changes);
    // The requests run side by side, and a refused one does not hold back the others. An empty
    // element list is not written at all. Of several errors, the first in list order is shown.
    const errors = await Promise.all([
      ...[...changes].map(([id, change]) => storeTable(id, change)),
      arranged.elements.length > 0 ? storeElements(arranged.elements) : null,
    ]);
    recordsChanged(cache, "tables");
    const error = errors.find(Boolean);
    if (error) onError(error);
    else showToast("✓ Floor tables & seats arranged cleanly");
  }

  return {
    async onSaveElements(elements: readonly FloorElement[]) {
      const error = await storeElements(elements);
      if (error) onError(error);
    },
    onAutoArrange: () => arrange(),
    onApplyStarterTemplate: () => arrange(starterStrip()),
    onSavePosition: (table: DiningTable, x: number, y: number) => changeTable(table, { x, y }),
    onSaveTableSize: (table: DiningTable, w: number, h: number) => changeTable(table, { w, h }),
    // Seats are sent only when the transform brings them, so one without a seat_layout leaves the
    // stored seats as they are.
    onSaveTableTransform: (table: DiningTable, { seat_layout, ...box }: TableTransform) =>
      changeTable(table, {
        ...box,
        ...(seat_layout && { seat_layout: seat_layout as unknown as Json }),
      }),
    onSaveTableRotation: (table: DiningTable, rotation: number) => changeTable(table, { rotation }),
    // The seat count is taken from the markers, so both columns change in one write: four markers
    // store seats as 4.
    onSaveTableSeats: (table: DiningTable, seats: readonly SeatMarker[]) =>
      changeTable(table, { seat_layout: seats as unknown as Json, seats: seats.length }),
    async onDeleteTable({ id }: DiningTable) {
      if (ordersAt(id).length > 0) return onError("This table has an open order.");
      const error = errorOf(await deleteRow("dining_tables", id, REFUSAL));
      if (error) onError(error);
      else recordsChanged(cache, "tables");
    },
  };
}
