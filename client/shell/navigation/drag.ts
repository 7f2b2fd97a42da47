import type { PointerEvent } from "react";

type Point = { x: number; y: number };
type Drag<T> = {
  /** What the drag means so far: from the way since the press, and from where the pointer is. */
  measure: (moved: Point, pointer: Point) => T;
  show: (value: T) => void;
  /** Runs once, at the end, with the last value. */
  keep: (value: T) => void;
  cursor?: string;
};

/** Follows one press until it ends, wherever the pointer goes. */
export function startDrag<T>(press: PointerEvent<HTMLElement>, drag: Drag<T>) {
  const target = press.currentTarget;
  const page = document.documentElement.style;
  const start = { x: press.clientX, y: press.clientY };
  const listening = new AbortController();
  let last: { value: T } | undefined;

  target.setPointerCapture(press.pointerId);
  page.userSelect = "none";
  page.cursor = drag.cursor ?? "";

  const follow = ({ clientX: x, clientY: y }: globalThis.PointerEvent) => {
    last = { value: drag.measure({ x: x - start.x, y: y - start.y }, { x, y }) };
    drag.show(last.value);
  };
  const finish = () => {
    listening.abort();
    page.userSelect = "";
    page.cursor = "";
    if (last) drag.keep(last.value);
  };
  target.addEventListener("pointermove", follow, listening);
  target.addEventListener("pointerup", finish, listening);
  target.addEventListener("pointercancel", finish, listening);
}
