/** Boxes on a floor plan: `x`, `y` is the corner of the unturned box, which turns clockwise about its centre. */
export type Box = { x: number; y: number; w: number; h: number };
export type TurnedBox = Box & { rotation?: number | null };

export type HandleId = "nw" | "n" | "ne" | "e" | "se" | "s" | "sw" | "w";
type ResizeHandle = {
  id: HandleId;
  /** The edge that moves along each of the box's own axes. */
  hx: -1 | 0 | 1;
  hy: -1 | 0 | 1;
  /**
   * The cursor's direction before the box is turned; divided by 45 it is an index into
   * `RESIZE_CURSORS`, so 135 gives index 3.
   */
  baseAngle: number;
  isCorner: boolean;
  label: string;
};

const handle = (
  id: HandleId,
  hx: ResizeHandle["hx"],
  hy: ResizeHandle["hy"],
  baseAngle: number,
  place: string,
): ResizeHandle => ({
  id,
  hx,
  hy,
  baseAngle,
  isCorner: hx !== 0 && hy !== 0,
  label: `${place} resize handle`,
});

export const RESIZE_HANDLES: readonly ResizeHandle[] = [
  handle("nw", -1, -1, 135, "Top-left corner"),
  handle("n", 0, -1, 0, "Top edge"),
  handle("ne", 1, -1, 45, "Top-right corner"),
  handle("e", 1, 0, 90, "Right edge"),
  handle("se", 1, 1, 135, "Bottom-right corner"),
  handle("s", 0, 1, 0, "Bottom edge"),
  handle("sw", -1, 1, 45, "Bottom-left corner"),
  handle("w", -1, 0, 90, "Left edge"),
];
export const RESIZE_CURSORS = ["ns-resize", "nesw-resize", "ew-resize", "nwse-resize"] as const;

/**
 * An unknown id falls back to index 4, the bottom-right corner, so the order of `RESIZE_HANDLES`
 * matters.
 */
const findHandle = (id: string) =>
  RESIZE_HANDLES.find((known) => known.id === id) ?? (RESIZE_HANDLES[4] as ResizeHandle);

/** The whole degree within one turn. */
export const normaliseAngle = (degrees: number) => ((Math.round(degrees) % 360) + 360) % 360;

/**
 * Null, undefined and NaN count as no turn.
 */
function directionOf(rotation: number | null | undefined) {
  const radians = ((Number(rotation) || 0) * Math.PI) / 180;
  return { cos: Math.cos(radians), sin: Math.sin(radians) };
}

/**
 * Half the size of the upright rectangle around a turned box. Absolute values make both sides add
 * to it at any angle: 140 by 60 turned by 90 degrees gives 30 and 70.
 */
function halfExtents(w: number, h: number, rotation: number | null | undefined) {
  const { cos, sin } = directionOf(rotation);
  return {
    halfWidth: (Math.abs(w * cos) + Math.abs(h * sin)) / 2,
    halfHeight: (Math.abs(w * sin) + Math.abs(h * cos)) / 2,
  };
}

export function rotatedBounds(x: number, y: number, w: number, h: number, rotation = 0) {
  const { halfWidth, halfHeight } = halfExtents(w, h, rotation);
  const centerX = x + w / 2;
  const centerY = y + h / 2;
  return {
    left: centerX - halfWidth,
    top: centerY - halfHeight,
    right: centerX + halfWidth,
    bottom: centerY + halfHeight,
    centerX,
    centerY,
    width: 2 * halfWidth,
    height: 2 * halfHeight,
  };
}

/** The nearest place that keeps the turned box on the canvas; its unturned corner may then lie outside. */
export function clampRotatedPosition(x: number, y: number, w: number, h: number, rotation = 0) {
  // A 90 by 90 box turned by 45 degrees reaches about 63.6 from its centre, 18.6 more than half
  // its width, so x and y are held at 18 or above. Only left and top are limited.
  const { halfWidth, halfHeight } = halfExtents(w, h, rotation);
  return {
    x: Math.max(Math.floor(halfWidth - w / 2), Math.round(x)),
    y: Math.max(Math.floor(halfHeight - h / 2), Math.round(y)),
  };
}

export function resizeCursorFor(handleId: string, rotation: number) {
  // A two-headed cursor looks the same after half a turn, hence the 180. An angle of 170 rounds to
  // index 4, which the last `% 4` brings back to 0.
  const angle = (((findHandle(handleId).baseAngle + rotation) % 180) + 180) % 180;
  return RESIZE_CURSORS[Math.round(angle / 45) % 4] as string;
}

export type ResizeDrag = {
  handle: HandleId;
  startX: number;
  startY: number;
  startW: number;
  startH: number;
  rotationDeg?: number | null;
  /**
   * The whole way since the drag began, along the canvas axes, because sizes are worked out from
   * the start values and not from the last step.
   */
  canvasDx: number;
  canvasDy: number;
  minW?: number;
  minH?: number;
  snapStep?: number;
  lockAspectRatio?: boolean;
  fromCenter?: boolean;
};

export function resizeRotatedBox(drag: ResizeDrag): Box {
  const { startX, startY, startW, startH, canvasDx, canvasDy, fromCenter = false } = drag;
  const { minW = 10, minH = 10, snapStep = 1, lockAspectRatio = false } = drag;
  const { hx, hy, isCorner } = findHandle(drag.handle);
  const { cos, sin } = directionOf(drag.rotationDeg);
  // Turns the drag back into the box's own axes: at 90 degrees, 20 down the canvas is 20 along the
  // box's width.
  const localDx = canvasDx * cos + canvasDy * sin;
  const localDy = -canvasDx * sin + canvasDy * cos;

  // With the centre fixed both edges move, so the size changes by twice the drag.
  const sides = fromCenter ? 2 : 1;
  let w = startW + sides * hx * localDx;
  let h = startH + sides * hy * localDy;
  const isLocked = lockAspectRatio && isCorner && startW > 0 && startH > 0;
  if (isLocked) {
    const ratio = startW / startH;
    // The side that changes more in proportion leads. From 120 by 60, a drag of 30 to the right
    // gives a width of 150, and the height follows to 75.
    if (Math.abs(w - startW) >= Math.abs(h - startH) * ratio) {
      w = Math.max(minW, w);
      h = Math.max(minH, w / ratio);
    } else {
      h = Math.max(minH, h);
      w = Math.max(minW, h * ratio);
    }
  }
  const snap = (size: number, least: number) => {
    const held = Math.max(least, size);
    // Rounding to the grid can fall below the minimum, as 44 on a step of 10 gives 40, so the
    // minimum is applied again.
    return snapStep > 1
      ? Math.max(least, Math.round(held / snapStep) * snapStep)
      : Math.round(held);
  };
  // A side that the handle doesn't move keeps its rounded start size, whatever the minimum and the
  // grid say.
  const newW = hx !== 0 || isLocked ? snap(w, minW) : Math.round(startW);
  const newH = hy !== 0 || isLocked ? snap(h, minH) : Math.round(startH);

  // The edge across stays where it is, so the centre moves by half the growth.
  const moveX = fromCenter ? 0 : (hx * (newW - startW)) / 2;
  const moveY = fromCenter ? 0 : (hy * (newH - startH)) / 2;
  // The centre's move is turned into canvas axes before half the new size is taken off. For the
  // right edge at 90 degrees, a growth of 20 moves the centre 10 down, not sideways.
  return {
    x: Math.round(startX + startW / 2 + moveX * cos - moveY * sin - newW / 2),
    y: Math.round(startY + startH / 2 + moveX * sin + moveY * cos - newH / 2),
    w: newW,
    h: newH,
  };
}

export function snapRotation(
  degrees: number,
  { shiftKey = false, freeKey = false }: { shiftKey?: boolean; freeKey?: boolean } = {},
) {
  const angle = normaliseAngle(degrees);
  if (freeKey) return angle;
  if (shiftKey) return normaliseAngle(Math.round(angle / 15) * 15);
  // Angles up to 3 degrees from a multiple of 45 are drawn to it: 358 goes to 360 and comes out as
  // 0, while 100 stays.
  const eighth = Math.round(angle / 45) * 45;
  return Math.abs(angle - eighth) <= 3 ? eighth % 360 : angle;
}

/** Draws a box to the nearest edge or centre line of its neighbours, on each axis by itself. */
export function snapToGuides(box: TurnedBox, others: readonly TurnedBox[], threshold = 5) {
  const lines = ({ x, y, w, h, rotation }: TurnedBox) => {
    const bounds = rotatedBounds(x, y, w, h, rotation ?? 0);
    return {
      across: [bounds.left, bounds.centerX, bounds.right],
      down: [bounds.top, bounds.centerY, bounds.bottom],
    };
  };
  const own = lines(box);
  const neighbours = others.map(lines);
  // On a tie the first match found wins. `others` must leave out the moved box itself, whose own
  // lines at distance 0 would beat all real neighbours.
  const nearest = (candidates: number[], guides: number[][]) => {
    let best: { distance: number; shift: number; guide: number } | undefined;
    for (const guideLines of guides)
      for (const candidate of candidates)
        for (const line of guideLines) {
          const distance = Math.abs(line - candidate);
          if (distance <= threshold && distance < (best?.distance ?? Number.POSITIVE_INFINITY))
            best = { distance, shift: line - candidate, guide: Math.round(line) };
        }
    return best;
  };
  const across = nearest(
    own.across,
    neighbours.map((box) => box.across),
  );
  const down = nearest(
    own.down,
    neighbours.map((box) => box.down),
  );
  // Moving a box moves its turned bounds by the same amount, so the shift can be added to the
  // unturned corner. Without a match the coordinate comes back unrounded.
  return {
    snappedX: across ? Math.round(box.x + across.shift) : box.x,
    snappedY: down ? Math.round(box.y + down.shift) : box.y,
    guidesX: across ? [across.guide] : [],
    guidesY: down ? [down.guide] : [],
  };
}

/** Upright at an edge of a turned box as it is seen; the element itself starts at the box's centre. */
export function uprightAt(box: TurnedBox, place: "top" | "top-left" | "below", gap = 0) {
  const { x, y, w, h } = box;
  const rotation = box.rotation ?? 0;
  const { width, height } = rotatedBounds(x, y, w, h, rotation);
  const across = place === "top-left" ? -width / 2 : 0;
  // Turning back by the box's rotation first makes these shifts run along the screen. Below an
  // unturned box 60 high with a gap of 8, the element starts 38px under the centre; at the top its
  // middle sits on the edge, moved out by the gap.
  const down = place === "below" ? `${height / 2 + gap}px` : `calc(${-height / 2 - gap}px - 50%)`;
  return {
    left: "50%",
    top: "50%",
    transform: `rotate(${-rotation}deg) translate(calc(${across}px - 50%), ${down})`,
    transformOrigin: "0 0",
  };
}
