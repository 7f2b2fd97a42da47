/*
 * Draws a floor plan from which staff pick a table, shrunk to the width at hand. The frame's
 * measured width and the canvas size from `pickerCanvas` give one scale for objects and tables
 * alike. Where that scale gets too small, the caller's `children` take the map's place. A tap on a
 * tile hands the caller's own entry back through `onPick`, whether or not the table is occupied.
 */
import { useLayoutEffect, useRef, useState } from "react";
import { tableStatusStyle } from "../core/orders/table-statuses";
import type { DiningTable, FloorPlan } from "../core/records/tables";
import type { Restaurant } from "../core/session/app-context";
import { FloorObjectShape } from "./layout/FloorObjectShape";
import { elementsOf } from "./layout/floor-objects";
import type { OpenOrder } from "./rows";
import { TableTile } from "./TableTile";

/**
 * The least an entry must carry to be drawn. Callers may add fields of their own, which come back
 * untouched in `onPick`.
 */
type PickableTable = {
  table: DiningTable;
  order: OpenOrder | undefined;
  /** Of every party there, where several share the table. */
  orders?: readonly OpenOrder[];
  /** What its last guests have paid and still wait for. */
  paid: readonly unknown[];
  /**
   * Drawn like the table a move starts from: ringed and slightly faded.
   */
  isChosen?: boolean;
};

type Props<Entry> = {
  plan: FloorPlan;
  tables: readonly Entry[];
  restaurant: Restaurant;
  now: number;
  isBusy: boolean;
  onPick: (table: Entry) => void;
  /** What the colours of the tables mean. */
  legend?: readonly { label: string; colours: string }[];
  /** What stands in the map's place where it would be too small for a finger. */
  children: React.ReactNode;
};

/**
 * Added to the right and bottom of each table so that its chairs still lie on the canvas.
 */
const TABLE_PICKER_SEAT_MARGIN = 34;
/**
 * Added once, beyond the outermost edge.
 */
const TABLE_PICKER_CANVAS_PADDING = 24;
/**
 * For a canvas 1000 wide, a frame of 600 still shows the map and one of 599 shows `children`.
 */
const SMALLEST_SCALE = 0.6;

/**
 * `Props<never>` serves only to reach the type of `legend`, which doesn't depend on the entry.
 */
const LEGEND: NonNullable<Props<never>["legend"]> = [
  { label: "Available", colours: tableStatusStyle("free").colours },
  { label: "Order open", colours: tableStatusStyle("occupied").colours },
  { label: "With kitchen", colours: tableStatusStyle("food_pending").colours },
];

/** The room as staff know it, never larger than drawn. */
export function TableMap<Entry extends PickableTable>(props: Props<Entry>) {
  const { plan, tables, restaurant, now, isBusy, onPick, legend = LEGEND, children } = props;
  const frameRef = useRef<HTMLDivElement>(null);
  const [available, setAvailable] = useState<number>();
  // Measures once before the first paint, then whenever the frame changes size. The frame stays
  // mounted around both the map and `children`, so the map can come back when the room for it
  // grows.
  useLayoutEffect(() => {
    const frame = frameRef.current;
    if (!frame) return;
    const measure = () => setAvailable(frame.clientWidth);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(frame);
    return () => observer.disconnect();
  }, []);

  const objects = elementsOf(plan);
  const canvas = pickerCanvas(
    tables.map(({ table }) => table),
    objects,
  );
  // Never above 1, and 1 as long as no width is known. A frame of 800 with a canvas of 1000 gives
  // 0.8. The wrapper below gets the scaled size explicitly, because a transform leaves the space
  // an element takes in the layout unchanged.
  const scale = available ? Math.min(1, available / canvas.width) : 1;
  return (
    <div ref={frameRef}>
      {scale < SMALLEST_SCALE ? (
        children
      ) : (
        <>
          <ul
            aria-label="Table status legend"
            className="mb-3 flex flex-wrap gap-2"
            data-meaning="table"
          >
            {legend.map(({ label, colours }) => (
              <li key={label} className={`rounded-full px-3 py-1 text-sm ${colours}`}>
                {label}
              </li>
            ))}
          </ul>
          <div
            className="floor-room mx-auto"
            style={{ width: canvas.width * scale, height: canvas.height * scale }}
          >
            <div className="floor-canvas" style={{ ...canvas, transform: `scale(${scale})` }}>
              {objects.map((object) => (
                <FloorObjectShape key={object.id} el={object} />
              ))}
              {tables.map((entry) => (
                <TableTile
                  key={entry.table.id}
                  t={entry.table}
                  order={entry.order}
                  tableOrders={entry.orders}
                  now={now}
                  currency={restaurant.currency}
                  locale={restaurant.locale}
                  busy={isBusy}
                  isPaid={entry.paid.length > 0}
                  isForPicking
                  isMoveSource={entry.isChosen}
                  onTap={() => onPick(entry)}
                />
              ))}
            </div>
          </div>
        </>
      )}
    </div>
  );
}

type Sized = { x: number; y: number; w?: number | null; h?: number | null };

/**
 * Finds the canvas size from the farthest right and bottom edges; the origin stays at 0, so
 * nothing is shifted. A rectangle at x 100 without a width ends at 100 + 140 + 34 = 274, which
 * makes the canvas 298 wide.
 */
function pickerCanvas(
  tables: readonly (Sized & { shape: string })[],
  objects: readonly Sized[],
): { width: number; height: number } {
  const edges = [
    ...objects.map(({ x, y, w, h }) => ({ right: x + (w ?? 0), bottom: y + (h ?? 0) })),
    ...tables.map(({ x, y, w, h, shape }) => ({
      right: x + (w || (shape === "rectangle" ? 140 : 90)) + TABLE_PICKER_SEAT_MARGIN,
      bottom: y + (h || 90) + TABLE_PICKER_SEAT_MARGIN,
    })),
  ];
  // The 0 keeps `Math.max` from returning -Infinity for an empty plan, which so measures 24 by 24.
  return {
    width: Math.max(0, ...edges.map(({ right }) => right)) + TABLE_PICKER_CANVAS_PADDING,
    height: Math.max(0, ...edges.map(({ bottom }) => bottom)) + TABLE_PICKER_CANVAS_PADDING,
  };
}
