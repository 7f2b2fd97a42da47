/** A chair: a square of 22 px, placed from the corner of its unturned table. */
export type SeatMarker = { id: string; label: string; x: number; y: number; rotation: number };
/**
 * A chair before it gets its id and label, which depend on its place in the finished list.
 */
type Place = Pick<SeatMarker, "x" | "y" | "rotation">;

/**
 * Positions are worked out for the chair's centre; taking this off gives the stored corner.
 */
const HALF_SEAT = 11;
const GAP = 6;
/** Starter layouts place their chairs a little closer. */
const STARTER_GAP = 5;

/**
 * List order decides the numbers: the first place becomes seat_1 with label "1", so reordering
 * places renumbers the chairs.
 */
const numbered = (places: readonly Place[]): SeatMarker[] =>
  places.map(({ x, y, rotation }, index) => ({
    id: `seat_${index + 1}`,
    label: String(index + 1),
    x,
    y,
    rotation,
  }));

/** Chairs beside each side of a square top; `at` is the chair's centre as a fraction of the side. */
function sides(w: number, h: number, gap = GAP) {
  // On a side of 100, at 0.5 gives 50 - 11 = 39, so the chair spans 39 to 61.
  const along = (length: number, at: number) => Math.round(at * length - HALF_SEAT);
  // A whole chair plus the gap ahead of the edge at 0: -22 - 6 = -28, which leaves the chair
  // ending at -6.
  const before = -2 * HALF_SEAT - gap;
  return {
    top: (at: number): Place => ({ x: along(w, at), y: before, rotation: 180 }),
    right: (at: number): Place => ({ x: w + gap, y: along(h, at), rotation: 270 }),
    bottom: (at: number): Place => ({ x: along(w, at), y: h + gap, rotation: 0 }),
    left: (at: number): Place => ({ x: before, y: along(h, at), rotation: 90 }),
  };
}

/**
 * Angle 0 points right and -90 up, since y grows downwards. The shorter side sets the radius: a
 * 100 by 100 top at -90 gives distance 67 and the corner (39, -28). The second remainder lifts
 * negative rotations into 0 to 359.
 */
function aroundCentre(w: number, h: number, degrees: number, gap: number): Place {
  const radians = (degrees * Math.PI) / 180;
  const distance = Math.min(w, h) / 2 + HALF_SEAT + gap;
  return {
    x: Math.round(w / 2 + distance * Math.cos(radians) - HALF_SEAT),
    y: Math.round(h / 2 + distance * Math.sin(radians) - HALF_SEAT),
    rotation: (((Math.round(degrees + 90) % 360) + 360) % 360) as number,
  };
}

/**
 * Even fractions without the ends: 3 gives 0.25, 0.5, 0.75, and 0 gives an empty list.
 */
const spread = (count: number) =>
  Array.from({ length: count }, (_, index) => (index + 1) / (count + 1));

/**
 * Keyed by the table's total; the same row serves top and bottom.
 */
const RECTANGLE_ROWS: Record<number, readonly number[]> = {
  1: [0.5],
  2: [0.5],
  4: [0.3, 0.7],
  6: [0.22, 0.5, 0.78],
};

function rectanglePlaces(count: number, w: number, h: number): Place[] {
  const { top, right, bottom, left } = sides(w, h);
  // The bottom row is reversed so that numbers run clockwise: 1 to 3 on top, 4 right, 5 to 7
  // below, 8 left.
  if (count === 8) {
    const row = [0.25, 0.5, 0.75];
    return [...row.map(top), right(0.5), ...row.toReversed().map(bottom), left(0.5)];
  }
  const row = RECTANGLE_ROWS[count];
  // The cut matters for a count of 1, where the mirrored bottom chair is dropped.
  if (row) return [...row.map(top), ...row.map(bottom)].slice(0, count);
  // An odd chair goes below: 5 puts 2 above and 3 below.
  const above = Math.floor(count / 2);
  return [...spread(above).map(top), ...spread(count - above).map(bottom)];
}

function squarePlaces(count: number, w: number, h: number): Place[] {
  const { top, right, bottom, left } = sides(w, h);
  if (count === 2) return [top(0.5), bottom(0.5)];
  // Sides are filled clockwise and the surplus is cut: 5 makes two per side, then keeps two on
  // top, two right and one below.
  const onward = spread(Math.ceil(count / 4));
  const back = onward.map((at) => 1 - at);
  return [...onward.map(top), ...onward.map(right), ...back.map(bottom), ...back.map(left)].slice(
    0,
    count,
  );
}

export function buildSeatLayout(shape: string, seats: number, w: number, h: number): SeatMarker[] {
  const count = Math.max(1, seats);
  // Starting at -90 puts seat 1 at the top; 4 seats stand at -90, 0, 90 and 180.
  if (shape === "round")
    return numbered(
      Array.from({ length: count }, (_, seat) =>
        aroundCentre(w, h, (seat * 360) / count - 90, GAP),
      ),
    );
  return numbered(shape === "rectangle" ? rectanglePlaces(count, w, h) : squarePlaces(count, w, h));
}

/** The chairs as placed by hand, else the usual ones. */
export function resolveSeatLayout(
  shape: string,
  seats: number,
  w: number,
  h: number,
  stored?: unknown,
): SeatMarker[] {
  return Array.isArray(stored) && stored.length > 0
    ? (stored as SeatMarker[])
    : buildSeatLayout(shape, seats, w, h);
}

export function sideSeatLayout(w: number, h: number, letters: readonly string[]): SeatMarker[] {
  const { top, right, bottom, left } = sides(w, h, STARTER_GAP);
  // Any letter other than N, E or S falls to the left side.
  const placeOn: Record<string, (at: number) => Place> = { N: top, E: right, S: bottom };
  return numbered(letters.map((letter) => (placeOn[letter] ?? left)(0.5)));
}

export function angleSeatLayout(w: number, h: number, angles: readonly number[]): SeatMarker[] {
  return numbered(angles.map((degrees) => aroundCentre(w, h, degrees, STARTER_GAP)));
}

/** Chairs placed by hand follow the edges of a table that grows or shrinks. */
export function rescaleSeatLayout(
  seats: readonly SeatMarker[] | null | undefined,
  shape: string,
  oldW: number,
  oldH: number,
  newW: number,
  newH: number,
): SeatMarker[] {
  if (!seats?.length) return [];
  // An old size that isn't positive can't be scaled from, as follow divides by it.
  if (!(oldW > 0 && oldH > 0) || (oldW === newW && oldH === newH)) return [...seats];
  if (shape === "round") {
    // The angle of a chair is kept, but its distance is set anew from the new size.
    const distance = Math.min(newW, newH) / 2 + HALF_SEAT + GAP;
    return seats.map((seat) => {
      const angle = Math.atan2(seat.y + HALF_SEAT - oldH / 2, seat.x + HALF_SEAT - oldW / 2);
      return {
        ...seat,
        x: Math.round(newW / 2 + distance * Math.cos(angle) - HALF_SEAT),
        y: Math.round(newH / 2 + distance * Math.sin(angle) - HALF_SEAT),
      };
    });
  }
  // With a side going from 100 to 150, a chair before the edge stays, one centred at 50 scales to
  // 75, and one centred at 117, past the far edge, shifts by 50 to 167.
  const follow = (corner: number, before: number, after: number) => {
    const centre = corner + HALF_SEAT;
    if (centre < 0) return Math.round(corner);
    const moved = centre > before ? centre + after - before : (centre / before) * after;
    return Math.round(moved - HALF_SEAT);
  };
  return seats.map((seat) => ({
    ...seat,
    x: follow(seat.x, oldW, newW),
    y: follow(seat.y, oldH, newH),
  }));
}
