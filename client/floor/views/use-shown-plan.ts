/*
 * Holds which room is shown and how far it is zoomed, and derives the rest on render: the plan,
 * its tables and elements, the canvas size and the scale. The scale comes from the zoom, the
 * measured width, the canvas width and the smallest table side.
 */
import { useCallback, useMemo, useState } from "react";
import { elementsOf } from "../layout/floor-objects";
import { floorCanvasBounds } from "../layout/placement";
import {
  mapScale,
  smallestSide,
  type TableView,
  tableGrowth,
  type Zoom,
  zoomedIn,
  zoomedOut,
} from "../room-view";
import type { FloorPlan } from "../rows";

/** The one room that is being looked at, and from how near. */
export function useShownPlan(plans: readonly FloorPlan[], allViews: readonly TableView[]) {
  const [planId, setPlanId] = useState<string>();
  const [zoom, setZoom] = useState<Zoom>("fit");
  const [width, setWidth] = useState(() => window.innerWidth - 24);

  // Without a choice, or once the chosen plan is gone from the list, the first one is shown. With
  // no plans at all this is undefined.
  const plan = plans.find(({ id }) => id === planId) ?? plans[0];
  const elements = useMemo(() => elementsOf(plan), [plan]);
  const views = useMemo(
    () => allViews.filter(({ table }) => table.floor_plan_id === plan?.id),
    [allViews, plan?.id],
  );
  const size = useMemo(
    () =>
      floorCanvasBounds(
        views.map(({ table }) => table),
        elements,
      ),
    [views, elements],
  );
  const smallest = useMemo(() => smallestSide(views), [views]);
  const scale = mapScale(zoom, width, size.width, smallest);
  return {
    plans,
    plan,
    choose: setPlanId,
    views,
    elements,
    isEmpty: views.length + elements.length === 0,
    size,
    scale,
    tableGrowth: tableGrowth(scale, smallest),
    keepWidth: useCallback((measured: number) => setWidth(measured), []),
    isFitting: zoom === "fit",
    zoomTo: setZoom,
    // Steps start from the scale now on screen, so they also work from "fit".
    zoomOut: () => setZoom(zoomedOut(scale)),
    zoomIn: () => setZoom(zoomedIn(scale)),
  };
}
