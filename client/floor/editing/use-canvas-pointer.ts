import { type PointerEvent, type RefObject, useRef } from "react";
import { clampRotatedPosition, snapToGuides, type TurnedBox } from "../layout/box";
import { guideBoxes, roomBefore } from "./commands";
import { boxOf, countOf, type ItemKind, isSelected, type Rect } from "./selection";
import type { Studio } from "./use-studio";

const GUIDE_REACH = 4;
const DRAG_STARTS = 2;
/** A finger is never quite still: on screen, in pixels. */
const FINGER_TREMBLES = 8;

type Point = { x: number; y: number };
type Press = {
  pointerId: number;
  /** On screen. */
  from: Point;
  isAdding: boolean;
  isByFinger: boolean;
  item?: { kind: ItemKind; id: string };
} & (
  | { does: "drag"; lead: TurnedBox; nodes?: HTMLElement[]; moved?: { dx: number; dy: number } }
  | { does: "select"; start: Point; rect?: Rect }
);

type Refs = Record<"canvas" | "guideX" | "guideY" | "marquee", RefObject<HTMLDivElement | null>>;
type Options = {
  studio: Studio;
  zoom: number;
  snapStep: number;
  /** Every press adds to the selection, for fingers that have no Shift key. */
  isAdding: boolean;
  refs: Refs;
  onPointer: (point: Point | null) => void;
};

/** A layer of its own makes the room below stay as painted; for a crowd the layers would cost more than that. */
const MOST_LAYERS = 12;

function lift(canvas: HTMLElement | null) {
  const nodes = [...(canvas?.querySelectorAll<HTMLElement>("[data-item][data-selected]") ?? [])];
  if (nodes.length <= MOST_LAYERS) for (const { style } of nodes) style.willChange = "translate";
  return nodes;
}

/**
 * Dragging and selecting on the canvas. While something is on its way its place is written straight to the
 * page: drawing hundreds of tables anew at every move would be felt.
 */
export function useCanvasPointer({
  studio,
  zoom,
  snapStep,
  isAdding: isAlwaysAdding,
  refs,
  onPointer,
}: Options) {
  const press = useRef<Press | null>(null);
  const { floor, selection } = studio;

  const pointAt = ({ clientX, clientY }: PointerEvent): Point => {
    const { left = 0, top = 0 } = refs.canvas.current?.getBoundingClientRect() ?? {};
    return { x: (clientX - left) / zoom, y: (clientY - top) / zoom };
  };

  function onPointerDown(event: PointerEvent<HTMLElement>) {
    if (event.button !== 0 || press.current) return;
    const node = (event.target as Element).closest<HTMLElement>("[data-item]");
    const item = node && { kind: node.dataset.item as ItemKind, id: node.dataset.id as string };
    const isAdding = isAlwaysAdding || event.shiftKey || event.ctrlKey || event.metaKey;
    const common = {
      pointerId: event.pointerId,
      from: { x: event.clientX, y: event.clientY },
      isAdding,
      isByFinger: event.pointerType === "touch",
      ...(item && { item }),
    };
    event.currentTarget.setPointerCapture(event.pointerId);
    // An area that covers half the room moves only once it has been selected.
    const isGround = node?.dataset.ground && !(item && isSelected(selection, item.kind, item.id));
    const lead =
      item &&
      (item.kind === "table"
        ? floor.tables.filter(({ id }) => id === item.id).map(boxOf)[0]
        : floor.elements.find(({ id }) => id === item.id));
    if (!item || !lead || isGround) {
      press.current = { ...common, does: "select", start: pointAt(event) };
      return;
    }
    studio.select(item.kind, item.id, isAdding);
    press.current = { ...common, does: "drag", lead };
  }

  function onPointerMove(event: PointerEvent<HTMLElement>) {
    const point = pointAt(event);
    onPointer(point);
    const current = press.current;
    if (!current || current.pointerId !== event.pointerId) return;
    const dx = (event.clientX - current.from.x) / zoom;
    const dy = (event.clientY - current.from.y) / zoom;
    const least = current.isByFinger ? FINGER_TREMBLES / zoom : DRAG_STARTS;
    if (current.does === "drag") {
      if (!current.moved && Math.abs(dx) <= least && Math.abs(dy) <= least) return;
      drag(current, dx, dy, event.altKey ? 1 : snapStep);
      return;
    }
    const { start } = current;
    if (!current.rect && Math.abs(dx) <= 2 * DRAG_STARTS && Math.abs(dy) <= 2 * DRAG_STARTS) return;
    const [x, y] = [Math.max(0, Math.round(point.x)), Math.max(0, Math.round(point.y))];
    current.rect = {
      left: Math.min(start.x, x),
      top: Math.min(start.y, y),
      right: Math.max(start.x, x),
      bottom: Math.max(start.y, y),
    };
    showMarquee(current.rect);
  }

  function drag(current: Press & { does: "drag" }, dx: number, dy: number, grid: number) {
    const { item, lead } = current;
    // Shift on something selected lets go of it: there is nothing to drag then.
    if (!item || !isSelected(selection, item.kind, item.id)) return;
    const { x, y, w, h } = lead;
    const rotation = lead.rotation ?? 0;
    const onGrid = (place: number) => Math.round(place / grid) * grid;
    const place = clampRotatedPosition(onGrid(x + dx), onGrid(y + dy), w, h, rotation);
    let to = item.kind === "table" ? { x: Math.max(0, place.x), y: Math.max(0, place.y) } : place;
    if (countOf(selection) === 1) {
      const snapped = snapToGuides(
        { ...to, w, h, rotation },
        guideBoxes(floor, item.id),
        GUIDE_REACH,
      );
      to = { x: snapped.snappedX, y: snapped.snappedY };
      showGuides(snapped.guidesX[0], snapped.guidesY[0]);
    }
    const room = roomBefore(floor, selection);
    current.moved = { dx: Math.max(room.dx, to.x - x), dy: Math.max(room.dy, to.y - y) };
    current.nodes ??= lift(refs.canvas.current);
    const translate = `${current.moved.dx}px ${current.moved.dy}px`;
    for (const node of current.nodes) node.style.translate = translate;
  }

  function showGuides(x?: number, y?: number) {
    const [across, down] = [refs.guideX.current, refs.guideY.current];
    if (across)
      Object.assign(across.style, { left: `${x}px`, display: x === undefined ? "" : "block" });
    if (down) Object.assign(down.style, { top: `${y}px`, display: y === undefined ? "" : "block" });
  }

  function showMarquee(rect: Rect | null) {
    const node = refs.marquee.current;
    if (!node) return;
    if (!rect) {
      node.style.display = "";
      return;
    }
    const { left, top, right, bottom } = rect;
    Object.assign(node.style, {
      display: "block",
      left: `${left}px`,
      top: `${top}px`,
      width: `${right - left}px`,
      height: `${bottom - top}px`,
    });
  }

  function end(event: PointerEvent, isDropped: boolean) {
    const ended = press.current;
    if (!ended || ended.pointerId !== event.pointerId) return;
    press.current = null;
    showGuides();
    showMarquee(null);
    if (ended.does === "drag") {
      for (const { style } of ended.nodes ?? []) style.translate = style.willChange = "";
      if (isDropped && ended.moved) studio.moveSelection(ended.moved.dx, ended.moved.dy);
      return;
    }
    if (!isDropped) return;
    if (ended.rect) studio.selectWithin(ended.rect, ended.isAdding);
    else if (ended.item) studio.select(ended.item.kind, ended.item.id, ended.isAdding);
    else if (!ended.isAdding) studio.clearSelection();
  }

  return {
    onPointerDown,
    onPointerMove,
    onPointerUp: (event: PointerEvent) => end(event, true),
    onPointerCancel: (event: PointerEvent) => end(event, false),
    onLostPointerCapture: (event: PointerEvent) => end(event, false),
    onPointerLeave: () => onPointer(null),
  };
}
