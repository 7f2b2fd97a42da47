import { type PointerEvent, useRef, useState } from "react";
import { type Box, clampRotatedPosition } from "../layout/box";

export type Delta = { dx: number; dy: number };

/** What a host of several selected things may want to know of one that is dragged. */
export type DragHooks = {
  /** May answer with another movement, such as one that snaps to a neighbour. */
  onDragDeltaChange?: (dx: number, dy: number, box: Box) => Delta | undefined;
  /** True when the host has moved the thing itself. */
  onGroupMoveCommit?: (dx: number, dy: number) => boolean | undefined;
};

type Options = DragHooks & {
  box: Box;
  rotation: number;
  scale: number;
  snapStep: number;
  /** Tables never get a negative place; other things may, as far as their turned box allows. */
  isKeptPositive?: boolean;
  onSelect?: (event: PointerEvent) => void;
  onMove: (x: number, y: number) => void;
};

type Drag = { pointerX: number; pointerY: number; x: number; y: number; moved?: Delta };

/** Drags a thing over the canvas on its grid. `position` is set while it is on its way. */
export function useCanvasDrag({
  box,
  rotation,
  scale,
  snapStep,
  isKeptPositive = false,
  onSelect,
  onMove,
  onDragDeltaChange,
  onGroupMoveCommit,
}: Options) {
  const drag = useRef<Drag | null>(null);
  const [position, setPosition] = useState<{ x: number; y: number } | null>(null);
  const zoom = scale > 0 ? scale : 1;

  function end(isDropped: boolean) {
    const ended = drag.current;
    if (!ended) return;
    drag.current = null;
    onDragDeltaChange?.(0, 0, box);
    const { x, y, moved } = ended;
    if (isDropped && moved && !onGroupMoveCommit?.(moved.dx, moved.dy))
      onMove(x + moved.dx, y + moved.dy);
    setPosition(null);
  }

  return {
    position,
    handlers: {
      onPointerDown(event: PointerEvent<HTMLElement>) {
        if (event.button !== 0) return;
        event.stopPropagation();
        onSelect?.(event);
        event.currentTarget.setPointerCapture(event.pointerId);
        drag.current = { pointerX: event.clientX, pointerY: event.clientY, x: box.x, y: box.y };
      },
      onPointerMove(event: PointerEvent<HTMLElement>) {
        const current = drag.current;
        if (!current) return;
        const dx = (event.clientX - current.pointerX) / zoom;
        const dy = (event.clientY - current.pointerY) / zoom;
        if (!current.moved && Math.abs(dx) <= 2 && Math.abs(dy) <= 2) return;
        const grid = event.altKey ? 1 : Math.max(1, snapStep);
        const onGrid = (place: number) => Math.round(place / grid) * grid;
        const { w, h } = box;
        const place = clampRotatedPosition(
          onGrid(current.x + dx),
          onGrid(current.y + dy),
          w,
          h,
          rotation,
        );
        const x = isKeptPositive ? Math.max(0, place.x) : place.x;
        const y = isKeptPositive ? Math.max(0, place.y) : place.y;
        const own = { dx: x - current.x, dy: y - current.y };
        current.moved = onDragDeltaChange?.(own.dx, own.dy, { x, y, w, h }) ?? own;
        setPosition({ x: current.x + current.moved.dx, y: current.y + current.moved.dy });
      },
      onPointerUp: () => end(true),
      onLostPointerCapture: () => end(false),
      onClick: (event: { stopPropagation: () => void }) => event.stopPropagation(),
    },
  };
}
