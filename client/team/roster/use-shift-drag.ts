/*
 * Turns a pointer press on a shift's bar into a new span of minutes. The press puts listeners on
 * the window, so the drag goes on outside the track; moves update activeDrag for display, and
 * release reports the last span through onDone. One abort controller in a ref stands for the
 * running drag, and a new press or an unmount ends it.
 */
import { type PointerEvent, useEffect, useRef, useState } from "react";
import type { Shift } from "./roster";
import { type DragMode, draggedSpan, type TimelineRange } from "./timeline";

const CLICK_PX = 4;

/** The shift whose bar or edge is under the pointer, and where it would lie now. */
export type ActiveDrag = { shiftId: string; mode: DragMode; startMin: number; endMin: number };

export type Press = {
  shift: Shift;
  day: string;
  mode: DragMode;
  startMin: number;
  endMin: number;
  range: TimelineRange;
  track: Element;
};

/** Moves and resizes shifts along their track. What moves 4 pixels or less is a tap, and stays one. */
export function useShiftDrag(
  onDone: (shift: Shift, day: string, startMin: number, endMin: number) => void,
) {
  const [activeDrag, setActiveDrag] = useState<ActiveDrag | null>(null);
  const running = useRef<AbortController>(null);
  useEffect(() => () => running.current?.abort(), []);

  function press(event: PointerEvent, { shift, day, mode, startMin, endMin, range, track }: Press) {
    if (event.button !== 0) return;
    running.current?.abort();
    const listening = new AbortController();
    const { signal } = listening;
    running.current = listening;
    const { clientX, clientY } = event;
    // A range of 1080 minutes on a track 540 pixels wide makes 2 minutes per pixel. The width is
    // measured once per press.
    const minutesPerPixel = range.totalMinutes / track.getBoundingClientRect().width;
    const start = { startMin, endMin };
    let span = start;
    let isMoving = false;

    const stop = () => {
      listening.abort();
      setActiveDrag(null);
    };
    window.addEventListener(
      "pointermove",
      (move) => {
        const x = move.clientX - clientX;
        if (!isMoving && Math.hypot(x, move.clientY - clientY) <= CLICK_PX) return;
        // Reckoned from the span at the press, not the last one, so rounding to quarter hours
        // doesn't add up over many moves.
        const next = draggedSpan(mode, start, x * minutesPerPixel, range);
        const isNew = next.startMin !== span.startMin || next.endMin !== span.endMin;
        if (!isMoving || isNew) setActiveDrag({ shiftId: shift.id, mode, ...next });
        isMoving = true;
        span = next;
      },
      { signal },
    );
    window.addEventListener("pointercancel", stop, { signal });
    window.addEventListener(
      "pointerup",
      () => {
        stop();
        if (!isMoving) return;
        swallowNextClick();
        // A bar dragged away and back still swallows the click but reports nothing.
        if (span.startMin !== startMin || span.endMin !== endMin) {
          onDone(shift, day, span.startMin, span.endMin);
        }
      },
      { signal },
    );
  }
  return { activeDrag, press };
}

/** The browser takes the end of a drag for a click on whatever lies there. */
function swallowNextClick() {
  const swallow = (event: Event) => event.stopPropagation();
  // Capturing on the window comes before handlers on the elements below.
  window.addEventListener("click", swallow, { capture: true, once: true });
  // If no click follows, the timeout removes the listener, so a later real click gets through.
  setTimeout(() => window.removeEventListener("click", swallow, { capture: true }));
}
