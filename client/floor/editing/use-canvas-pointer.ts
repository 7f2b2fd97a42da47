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
  | {
      does: "drag";
      lead: TurnedBox;
      /** A finger may take one of several to move them all; only a tap lets go of it. */
      isUndecided: boolean;
      moved?: { dx: number; dy: number };
      /** What stands around, as it was when the drag began. */
      around?: { boxes: readonly TurnedBox[]; room: { dx: number; dy: number } };
    }
  | { does: "select"; start: Point; rect?: Rect }
);

type Refs = Record<
  "canvas" | "ground" | "lifted" | "guideX" | "guideY" | "marquee",
  RefObject<HTMLDivElement | null>
>;
type Options = {
  studio: Studio;
  zoom: number;
  snapStep: number;
  /** Every press adds to the selection, for fingers that have no Shift key. */
  isAdding: boolean;
  refs: Refs;
  onPointer: (point: Point | null) => void;
};

/**
 * Pictures of what is selected, in layers that the browser moves as a whole: painting hundreds of tables anew at
 * every move would be felt. The things themselves wait unseen where they were.
 */
function lift({ canvas, ground, lifted }: Refs) {
  const nodes = canvas.current?.querySelectorAll<HTMLElement>("[data-item][data-selected]") ?? [];
  const pictures = [...nodes].map((node) => node.cloneNode(true) as HTMLElement);
  const isGround = ({ dataset }: HTMLElement) => dataset.ground !== undefined;
  // An area stays below the tables on it.
  ground.current?.replaceChildren(...pictures.filter(isGround));
  lifted.current?.replaceChildren(...pictures.filter((picture) => !isGround(picture)));
  canvas.current?.toggleAttribute("data-lifted", true);
}

function drop({ canvas, ground, lifted }: Refs) {
  canvas.current?.toggleAttribute("data-lifted", false);
  for (const layer of [ground, lifted]) layer.current?.replaceChildren();
}

/**
 * Dragging and selecting on the canvas. While something is on its way its place is written straight to the page.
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
    const isUndecided = isAlwaysAdding && isSelected(selection, item.kind, item.id);
    if (!isUndecided) studio.select(item.kind, item.id, isAdding);
    press.current = { ...common, does: "drag", lead, isUndecided };
  }

  function onPointerMove(event: PointerEvent<HTMLElement>) {
    const point = pointAt(event);
    // Nobody reads what is under the own finger, and writing it costs a slow tablet some milliseconds.
    if (event.pointerType !== "touch") onPointer(point);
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
    if (!current.around) lift(refs);
    current.around ??= {
      boxes: guideBoxes(floor, item.id),
      room: roomBefore(floor, selection),
    };
    const { boxes, room } = current.around;
    const { x, y, w, h } = lead;
    const rotation = lead.rotation ?? 0;
    const onGrid = (place: number) => Math.round(place / grid) * grid;
    const place = clampRotatedPosition(onGrid(x + dx), onGrid(y + dy), w, h, rotation);
    let to = item.kind === "table" ? { x: Math.max(0, place.x), y: Math.max(0, place.y) } : place;
    if (countOf(selection) === 1) {
      const snapped = snapToGuides({ ...to, w, h, rotation }, boxes, GUIDE_REACH);
      to = { x: snapped.snappedX, y: snapped.snappedY };
      showGuides(snapped.guidesX[0], snapped.guidesY[0]);
    }
    current.moved = { dx: Math.max(room.dx, to.x - x), dy: Math.max(room.dy, to.y - y) };
    const transform = `translate(${current.moved.dx}px, ${current.moved.dy}px)`;
    for (const layer of [refs.ground.current, refs.lifted.current])
      if (layer?.firstChild) layer.style.transform = transform;
  }

  function showGuides(x?: number, y?: number) {
    const show = (guide: HTMLElement | null, transform: string | false) => {
      if (!guide) return;
      guide.style.opacity = transform ? "1" : "";
      if (transform) guide.style.transform = transform;
    };
    show(refs.guideX.current, x !== undefined && `translateX(${x}px)`);
    show(refs.guideY.current, y !== undefined && `translateY(${y}px)`);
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
      if (ended.around) drop(refs);
      if (!isDropped) return;
      if (ended.moved) studio.moveSelection(ended.moved.dx, ended.moved.dy);
      else if (ended.isUndecided && ended.item)
        studio.select(ended.item.kind, ended.item.id, ended.isAdding);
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
