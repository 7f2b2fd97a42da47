/*
 * Draws the outline and grips around one selected thing and turns drags on them into boxes and
 * angles. A press captures the pointer and notes the starting values in a ref; every move works
 * from those values and reports a preview, and the end of the gesture clears the ref, withdraws
 * the preview with null and commits at most one result. Resizing and turning follow the same three
 * steps, each with its own ref. The new box or angle is not kept here: it comes back through the
 * props.
 */
import { type PointerEvent, type RefObject, useRef, useState } from "react";
import {
  type Box,
  type HandleId,
  normaliseAngle,
  RESIZE_HANDLES,
  resizeCursorFor,
  resizeRotatedBox,
  snapRotation,
} from "../layout/box";

type Props = Box & {
  /** The selected thing on screen: it turns about its centre. */
  boxRef: RefObject<HTMLElement | null>;
  rotation: number;
  /**
   * Screen pixels per canvas unit. Pointer distances are divided by it before they change the box.
   */
  scale: number;
  snapStep: number;
  minW?: number;
  minH?: number;
  rotateStemOffset?: number;
  onPreviewTransform: (box: Box | null) => void;
  onCommitTransform: (box: Box) => void;
  onPreviewRotation: (angle: number | null) => void;
  onCommitRotation: (angle: number) => void;
};

/**
 * The pointer position is in screen pixels, the boxes in canvas units. `last` is missing until the
 * first move, so a mere press on a grip commits nothing.
 */
type Resize = { handle: HandleId; pointerX: number; pointerY: number; start: Box; last?: Box };
type Turn = {
  centreX: number;
  centreY: number;
  pointerAngle: number;
  start: number;
  /**
   * Once true it stays true for the gesture, so turning away and back again does not count as a
   * click.
   */
  hasMoved: boolean;
  angle: number;
};

/**
 * In canvas units, as it is compared with w and h before zooming, unlike the two limits below.
 */
const SMALLEST_FOR_EDGE_HANDLES = 22;
/** On screen, in pixels: below it a finger could no longer take the thing itself between its grips. */
const SMALLEST_BETWEEN_FINGERS = 96;
const SMALLEST_BETWEEN_CORNERS = 56;
const isByFinger = () => matchMedia("(pointer: coarse)").matches;
const stop = (event: { stopPropagation: () => void }) => event.stopPropagation();
const sizeText = ({ w, h }: Box) => `${Math.round(w)} × ${Math.round(h)}`;

/** The outline of what is selected, with its grips. It shows where a drag leads; the host draws and stores it. */
export function SelectionFrame({
  boxRef,
  x,
  y,
  w,
  h,
  rotation,
  scale,
  snapStep,
  minW = 10,
  minH = 10,
  rotateStemOffset = 26,
  onPreviewTransform,
  onCommitTransform,
  onPreviewRotation,
  onCommitRotation,
}: Props) {
  // A scale of zero or less would spoil the divisions below, so 1 stands in for it.
  const zoom = scale > 0 ? scale : 1;
  // Offsets the zoom of a scaled canvas within limits: at zoom 0.8 the grip grows by 1.25 and
  // keeps its size on screen, while at 0.5 the factor 2 is cut to 1.5.
  const gripScale = Math.min(1.5, Math.max(0.85, 1 / zoom));
  // Refs, not state: the handlers need the running gesture at once, and noting it must not cause a
  // render.
  const resize = useRef<Resize | null>(null);
  const turn = useRef<Turn | null>(null);
  const [readout, setReadout] = useState<string | null>(null);

  // False for any button but the main one, and the gesture then does not start. The capture keeps
  // moves coming to the grip after the pointer has left it.
  function grab(event: PointerEvent<HTMLElement>) {
    if (event.button !== 0) return false;
    event.stopPropagation();
    event.preventDefault();
    event.currentTarget.setPointerCapture(event.pointerId);
    return true;
  }

  function startResize(event: PointerEvent<HTMLElement>, handle: HandleId) {
    if (!grab(event)) return;
    const start = { x, y, w, h };
    resize.current = { handle, pointerX: event.clientX, pointerY: event.clientY, start };
    setReadout(sizeText(start));
  }

  function moveResize(event: PointerEvent<HTMLElement>) {
    const drag = resize.current;
    if (!drag) return;
    // Reckoned from the box at the press, not from the previous move, so that snapping and limits
    // do not add up over a drag. At zoom 0.5, 30 pixels on screen are 60 canvas units.
    drag.last = resizeRotatedBox({
      handle: drag.handle,
      startX: drag.start.x,
      startY: drag.start.y,
      startW: drag.start.w,
      startH: drag.start.h,
      rotationDeg: rotation,
      canvasDx: (event.clientX - drag.pointerX) / zoom,
      canvasDy: (event.clientY - drag.pointerY) / zoom,
      minW,
      minH,
      snapStep: event.altKey ? 1 : snapStep,
      lockAspectRatio: event.shiftKey,
      fromCenter: event.altKey,
    });
    onPreviewTransform(drag.last);
    setReadout(sizeText(drag.last));
  }

  // Runs on release and again when the capture is lost. Emptying the ref first makes the second
  // call return without a second commit.
  function endResize() {
    const drag = resize.current;
    if (!drag) return;
    resize.current = null;
    setReadout(null);
    onPreviewTransform(null);
    const { start, last } = drag;
    // A box dragged out and back to where it began is not committed.
    if (last && (["x", "y", "w", "h"] as const).some((side) => last[side] !== start[side]))
      onCommitTransform(last);
  }

  // Degrees from -180 to 180, with 0 to the right and growing clockwise, since y runs downwards on
  // screen.
  const angleAt = (event: PointerEvent, { centreX, centreY }: Pick<Turn, "centreX" | "centreY">) =>
    (Math.atan2(event.clientY - centreY, event.clientX - centreX) * 180) / Math.PI;

  function startTurn(event: PointerEvent<HTMLElement>) {
    const seen = boxRef.current?.getBoundingClientRect();
    if (!seen || !grab(event)) return;
    // The upright rectangle around a turned box is larger than the box but shares its centre, so
    // this holds at every rotation.
    const centre = { centreX: seen.left + seen.width / 2, centreY: seen.top + seen.height / 2 };
    const pointerAngle = angleAt(event, centre);
    turn.current = { ...centre, pointerAngle, start: rotation, hasMoved: false, angle: rotation };
    setReadout(`${Math.round(rotation)}°`);
  }

  // From a press at 170° to a pointer at -170° the plain difference is -340; adding 540 gives 200,
  // the remainder by 360 is 200, and less 180 leaves a turn of 20°.
  function moveTurn(event: PointerEvent<HTMLElement>) {
    const gesture = turn.current;
    if (!gesture) return;
    // The short way round, also across the line where angles begin anew.
    const change = ((angleAt(event, gesture) - gesture.pointerAngle + 540) % 360) - 180;
    // Smaller movements count as the tremble of a click.
    if (Math.abs(change) > 1.2) gesture.hasMoved = true;
    gesture.angle = snapRotation(gesture.start + change, {
      shiftKey: event.shiftKey,
      freeKey: event.altKey || event.ctrlKey || event.metaKey,
    });
    onPreviewRotation(gesture.angle);
    setReadout(`${gesture.angle}°`);
  }

  function endTurn() {
    const gesture = turn.current;
    if (!gesture) return;
    // Without this the lost capture after a click would turn the thing by another 45°.
    turn.current = null;
    setReadout(null);
    onPreviewRotation(null);
    // A click without a turn: a start of 30.4 is rounded to 30 and goes on as 75.
    if (!gesture.hasMoved) onCommitRotation(normaliseAngle(Math.round(gesture.start) + 45));
    else if (gesture.angle !== gesture.start) onCommitRotation(gesture.angle);
  }

  // The shorter side in screen pixels; infinite for a mouse, so that the finger limits never
  // apply. A thing of 100 × 200 at zoom 0.5 has 50: it keeps just the "se" grip, pushed 20 screen
  // pixels outwards.
  const fingerRoom = isByFinger() ? Math.min(w, h) * zoom : Number.POSITIVE_INFINITY;
  // Browsers give a finger's press to the nearest button: beside something small they must keep away.
  const away = fingerRoom < SMALLEST_BETWEEN_CORNERS ? 20 / zoom : 0;
  const stem = rotateStemOffset + away;
  // Edge grips also need a side long enough to sit on: at 150 × 20 with a mouse, "e" and "w" go
  // while "n", "s" and the corners stay.
  const handles = RESIZE_HANDLES.filter(
    ({ id, isCorner }) =>
      (isCorner || fingerRoom >= SMALLEST_BETWEEN_FINGERS) &&
      (id === "se" || fingerRoom >= SMALLEST_BETWEEN_CORNERS) &&
      !((id === "n" || id === "s") && w < SMALLEST_FOR_EDGE_HANDLES) &&
      !((id === "e" || id === "w") && h < SMALLEST_FOR_EDGE_HANDLES),
  );
  return (
    <div className="pointer-events-none absolute -inset-0.5 border-2 border-brand-600">
      {handles.map(({ id, hx, hy, isCorner, label }) => (
        <button
          key={id}
          type="button"
          aria-label={label}
          title={
            isCorner
              ? "Drag to scale corner (hold Shift to lock aspect ratio, Alt to scale from center)"
              : "Drag to stretch edge (hold Alt to stretch both sides from center)"
          }
          className={`pointer-events-auto absolute size-3 touch-none border-2 border-brand-600 bg-white after:absolute after:-inset-2 pointer-coarse:after:-inset-3 ${isCorner ? "rounded-full" : "rounded-[2px]"}`}
          style={{
            left: `calc(${50 + 50 * hx}% + ${away * hx}px)`,
            top: `calc(${50 + 50 * hy}% + ${away * hy}px)`,
            transform: `translate(-50%, -50%) scale(${gripScale})`,
            cursor: resizeCursorFor(id, rotation),
          }}
          onPointerDown={(event) => startResize(event, id)}
          onPointerMove={moveResize}
          onPointerUp={endResize}
          onLostPointerCapture={endResize}
          onClick={stop}
          onDoubleClick={stop}
        />
      ))}
      <span
        aria-hidden="true"
        className="absolute bottom-full left-1/2 w-px bg-brand-600"
        style={{ height: stem - 2 }}
      />
      <button
        type="button"
        aria-label="Rotate object handle. Drag to rotate freely, hold Shift for 15 degree steps, or click to rotate 45 degrees."
        title="Drag to rotate (Shift = 15° snap) · Click for +45°"
        className="pointer-events-auto absolute left-1/2 grid size-6 cursor-grab touch-none place-items-center rounded-full bg-brand-600 font-bold text-on-brand text-sm shadow after:absolute pointer-coarse:after:-inset-3"
        style={{
          top: -(stem + 10),
          transform: `translate(-50%, -50%) scale(${gripScale})`,
        }}
        onPointerDown={startTurn}
        onPointerMove={moveTurn}
        onPointerUp={endTurn}
        onLostPointerCapture={endTurn}
        onClick={stop}
        onDoubleClick={stop}
      >
        ↻
      </button>
      {readout && (
        <output
          className="absolute left-1/2 whitespace-nowrap rounded-md bg-slate-900 px-2 py-0.5 font-bold text-white text-xs"
          style={{ bottom: -28, transform: `translateX(-50%) rotate(${-rotation}deg)` }}
        >
          {readout}
        </output>
      )}
    </div>
  );
}
