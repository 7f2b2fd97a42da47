/*
 * Paints foods onto a surface as small reliefs. A shape takes its base from the height under it,
 * goes over the spots around it in its own turned coordinates, skips those outside its outline or
 * already higher, and gives the rest a height, colours and gloss; ice alone skips the height test.
 * Order therefore matters: what is painted later is measured on, and rests on, what came before.
 * Larger foods are put together from piece, cord and leaf, and strew repeats one of them over an
 * area.
 */
import { blend, type Chance, noise, ramp, rough } from "./chance";
import { colour, type Surface, shade, tint } from "./surface";
import { type Filled, spread } from "./tableware";

export type Piece = {
  hex: string;
  /** The colour of its hollows. */
  deep?: string;
  /**
   * Measured from the middle along its angle, so 20 covers 40. `high` is the same across the angle
   * and falls back to `wide`.
   */
  wide: number;
  high?: number;
  /**
   * Rise above its base; without it, 0.8 of the smaller of `wide` and `high`.
   */
  tall?: number;
  angle?: number;
  /** 2 is round, 5 nearly square. */
  corners?: number;
  /** How uneven its outline and its surface are. */
  wobble?: number;
  /**
   * Strength of the roughness in height; the noise is centred on 0.5 and multiplied by four times
   * this.
   */
  bumps?: number;
  /**
   * Breadth of the roughness: u and v are divided by it, so 26 gives broad swells and 2.6 a fine
   * crumble.
   */
  grain?: number;
  gloss?: number;
  /** How much of it the fire has blackened. */
  char?: number;
  /** How deep it lies in what is under it, as a share of its height. */
  sunk?: number;
  /** Flat on top, like a slice. */
  flat?: number;
};

/** A lump of something: paneer, chicken, a dumpling, a berry. */
export function piece(
  surface: Surface,
  x: number,
  y: number,
  {
    hex,
    deep = hex,
    wide,
    high = wide,
    tall = Math.min(wide, high) * 0.8,
    angle = 0,
    corners = 2.3,
    wobble = 0.16,
    bumps = 1,
    grain = 7,
    gloss = 0.35,
    char = 0,
    sunk = 0.15,
    flat = 2,
  }: Piece,
) {
  const top = colour(hex);
  const hollow = colour(deep);
  const black = colour("#2a130a");
  // On a ground of 20, a tall of 10 with a sunk of 0.15 starts at 18.5. A sunk of 0 sets the piece
  // right on top, and a negative one lifts it a little.
  const base = surface.heightAt(x, y) - tall * sunk;
  surface.paint(x, y, Math.hypot(wide, high) * 1.1, angle, (u, v, spot) => {
    // x and y shift the noise, so equal pieces in different places get different outlines.
    const edge = 1 + (noise(u / (wide * 0.55) + x, v / (high * 0.55) + y) - 0.5) * 2 * wobble;
    // Distance from the middle, 1 at the outline. Halfway between the axes, at 0.85 of both `wide`
    // and `high`, corners of 6 give 0.95 and the spot is inside; corners of 2 give 1.2 and it is
    // outside.
    const out =
      (Math.abs(u / wide) ** corners + Math.abs(v / high) ** corners) ** (1 / corners) / edge;
    if (out >= 1) return false;
    const uneven = rough(u / grain + x, v / grain + y);
    // A flat of 2 makes the power 3, and the dome is down to 0.52 of `tall` at an out of 0.9. A
    // flat of 6 makes it 9, which leaves 0.78 there: a level top with a steep rim.
    const height = base + tall * Math.sqrt(1 - out ** (flat * 1.5)) + (uneven - 0.5) * bumps * 4;
    // Whatever already stands higher stays. The spot must not be changed before this return.
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, top);
    tint(spot, hollow, ramp(0.62, 0.3, uneven) * 0.8 + ramp(0.75, 1, out) * 0.3);
    if (char)
      tint(spot, black, ramp(1 - char * 0.62, 1.06 - char * 0.6, uneven * 0.8 + out * 0.24) * 0.85);
    spot.gloss = gloss;
    spot.metal = 0;
    return true;
  });
}

export type Point = readonly [x: number, y: number];
type Cord = {
  hex: string;
  deep?: string;
  /**
   * Radius at the start of the line, not the diameter.
   */
  thick: number;
  /**
   * Height of the cross-section as a share of the radius: 1 is round, 0.35 a flat trickle.
   */
  tall?: number;
  end?: number;
  gloss?: number;
  bumps?: number;
  /**
   * A fixed height for the axis. Without it the cord follows what lies under it.
   */
  on?: number;
  stripes?: string;
};

/** Something long and round along a line: a noodle, a chilli, a stream of cream. `end` is its thickness there. */
export function cord(surface: Surface, line: readonly Point[], look: Cord) {
  const {
    hex,
    deep = hex,
    thick,
    tall = 1,
    end = thick,
    gloss = 0.5,
    bumps = 0,
    on,
    stripes,
  } = look;
  const top = colour(hex);
  const side = colour(deep);
  const band = stripes && colour(stripes);
  // Discs a fifth of the thinner radius apart merge into one tube: 33 tapering to 11 gives 2.2.
  // The floor of 0.6 applies below a radius of 3 and keeps thin threads from needing too many
  // discs.
  const gap = Math.max(0.6, Math.min(thick, end) * 0.2);
  const points = evenly(line, gap);
  // What lies below is measured first: a cord must not climb on itself.
  const bases = points.map(([x, y]) => on ?? surface.heightAt(x, y));
  // A line with fewer than two different points yields no points, so nothing is drawn.
  points.forEach(([x, y], at) => {
    const share = at / points.length;
    const radius = blend(thick, end, share);
    // Averages up to 13 neighbouring bases, so the cord bridges narrow dips and steps instead of
    // copying them. At both ends the window is shorter.
    const near = bases.slice(Math.max(0, at - 6), at + 7);
    const base = near.reduce((sum, height) => sum + height, 0) / near.length;
    // `at * gap` is the distance along the cord. A ring returns every 2π × 4.2, about 26, and is
    // about 8 long.
    const isBand = band && Math.sin((at * gap) / 4.2) > 0.55;
    surface.paint(x, y, radius, 0, (u, v, spot) => {
      const out = (u * u + v * v) / (radius * radius);
      if (out >= 1) return false;
      // Taken from the place on the surface rather than within the disc, so overlapping discs
      // agree on their bumps.
      const uneven = bumps ? (noise((x + u) / 4, (y + v) / 4) - 0.5) * bumps : 0;
      const height = base + radius * tall * Math.sqrt(1 - out) + uneven;
      // Of overlapping discs the highest wins, which joins them into one body.
      if (height <= spot.height) return false;
      spot.height = height;
      tint(spot, isBand ? band : top);
      tint(spot, side, ramp(0.35, 1, out) * 0.6);
      spot.gloss = gloss;
      spot.metal = 0;
      return true;
    });
  });
}

/** The line's points at equal distances. */
function evenly(line: readonly Point[], gap: number) {
  const points: Point[] = [];
  // The distance left before the next point, carried over corners. Two segments of 10 with a gap
  // of 4 give points at 0, 4 and 8 of the first and at 2 and 6 of the second. The line's own end
  // is not added.
  let rest = 0;
  for (let at = 1; at < line.length; at++) {
    const from = line[at - 1] as Point;
    const to = line[at] as Point;
    const length = between(from, to);
    // A segment of length 0 never enters this loop, so there is no division by 0.
    for (; rest < length; rest += gap)
      points.push([blend(from[0], to[0], rest / length), blend(from[1], to[1], rest / length)]);
    rest -= length;
  }
  return points;
}
const between = (a: Point, b: Point) => Math.hypot(a[0] - b[0], a[1] - b[1]);

/** A bend from one point in a direction. */
export function arc(
  x: number,
  y: number,
  radius: number,
  from: number,
  to: number,
  steps = 24,
): Point[] {
  // x and y are the centre of the circle, not a point on the bend. Both ends are included, hence
  // one point more than steps, and steps has to be at least 1.
  return Array.from({ length: steps + 1 }, (_, step) => {
    const angle = blend(from, to, step / steps);
    return [x + Math.cos(angle) * radius, y + Math.sin(angle) * radius] as const;
  });
}

type Leaf = {
  hex?: string;
  /**
   * Half the leaf's length; x and y are its middle, not its stalk.
   */
  size: number;
  angle: number;
  narrow?: number;
  curl?: number;
  gloss?: number;
};

/** A single leaf with its ribs: mint, basil, curry leaf, lettuce. */
export function leaf(
  surface: Surface,
  x: number,
  y: number,
  { hex = "#3b7d21", size, angle, narrow = 0.5, curl = 0.25, gloss = 0.4 }: Leaf,
) {
  const green = colour(hex);
  const base = surface.heightAt(x, y) + 1;
  surface.paint(x, y, size, angle, (u, v, spot) => {
    const along = (u / size + 1) / 2;
    // Cutting off both ends keeps `half` above 0 for the division below.
    if (along <= 0 || along >= 1) return false;
    // The power of 0.8 moves the widest place from the middle to about 0.42 of the length, and the
    // small fast sine notches the rim.
    const half =
      size * narrow * Math.sin(Math.PI * along ** 0.8) * (1 + Math.sin(along * 60) * 0.04);
    const out = Math.abs(v) / half;
    if (out >= 1) return false;
    const ribs = Math.sin((along * 9 - out * 1.6) * Math.PI * 2);
    // The sides curl up with the square of `out`, while the middle rib, below 0.08, lies 0.7
    // deeper. The shade below lightens that same strip.
    const height =
      base + size * curl * (out * out * 0.8 + 0.25) + ribs * 0.25 - (out < 0.08 ? 0.7 : 0);
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, green);
    shade(spot, 0.85 + ribs * 0.07 + (out < 0.08 ? 0.35 : 0) + noise(x + u / 6, y + v / 6) * 0.3);
    spot.gloss = gloss;
    spot.metal = 0;
    return true;
  });
}

export function coriander(surface: Surface, chance: Chance, x: number, y: number, size = 9) {
  const angle = chance.turn();
  // Picked once, so the three leaflets match.
  const hex = chance.pick(["#3f8022", "#35701c", "#4f902a"]);
  cord(
    surface,
    [
      [x, y],
      [x - Math.cos(angle) * size * 1.7, y - Math.sin(angle) * size * 1.7],
    ],
    {
      hex: "#7fb850",
      thick: 1,
    },
  );
  // 1.05 is about 60 degrees. At a size of 9 each leaflet is centred 5.6 out and reaches 6.7
  // either way, so all three meet over the end of the stem.
  for (const turn of [-1.05, 0, 1.05]) {
    const way = angle + turn;
    leaf(surface, x + Math.cos(way) * size * 0.62, y + Math.sin(way) * size * 0.62, {
      hex,
      size: size * 0.74,
      angle: way,
      narrow: 0.72,
    });
  }
}

/** Strews something over an area. */
export function strew(
  chance: Chance,
  area: Omit<Filled, "level">,
  count: number,
  put: (x: number, y: number) => void,
  share = 0.8,
) {
  for (const { x, y } of spread(chance, area, count, share)) put(x, y);
}

export const garnish = (
  surface: Surface,
  chance: Chance,
  area: Omit<Filled, "level">,
  count = 5,
  share = 0.5,
) => strew(chance, area, count, (x, y) => coriander(surface, chance, x, y), share);

/** A heap without details; what it consists of goes on top. */
export function heap(
  surface: Surface,
  { x, y, radius }: Omit<Filled, "level">,
  tall: number,
  hex: string,
  uneven = 0.14,
) {
  const own = colour(hex);
  const base = surface.heightAt(x, y);
  // The reach of 1.2 leaves room where the noise pushes the outline beyond `radius`.
  surface.paint(x, y, radius * 1.2, 0, (u, v, spot) => {
    const edge = 1 + (noise(u / 30 + x, v / 30 + y) - 0.5) * 2 * uneven;
    const out = Math.hypot(u, v) / radius / edge;
    if (out >= 1) return false;
    const height = base + tall * (1 - out * out) ** 0.8 + rough(u / 9, v / 9) * 3;
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, own);
    shade(spot, 0.75 + rough(u / 7, v / 7) * 0.5);
    spot.gloss = 0.2;
    spot.metal = 0;
    return true;
  });
}

/** Rice, grain by grain, on whatever is there. */
export function rice(
  surface: Surface,
  chance: Chance,
  area: Omit<Filled, "level">,
  hexes: readonly string[],
  count = 1500,
  long = 7,
) {
  // Converted once here rather than again for each grain.
  const colours = hexes.map(colour);
  strew(
    chance,
    area,
    count,
    (x, y) => {
      const own = chance.pick(colours);
      const base = surface.heightAt(x, y);
      // Tilts the grain along its length. At 0.22 and a length of 7 one end lies 1.5 higher and
      // the other 1.5 lower, so grains cross instead of lying level.
      const lean = chance.between(-0.22, 0.22);
      const length = long * chance.between(0.8, 1.15);
      surface.paint(x, y, length, chance.turn(), (u, v, spot) => {
        const out = (u / length) ** 2 + (v / (long * 0.27)) ** 2;
        if (out >= 1) return false;
        const height = base + 1.5 * Math.sqrt(1 - out) + u * lean;
        if (height <= spot.height) return false;
        spot.height = height;
        tint(spot, own);
        spot.gloss = 0.22;
        return true;
      });
    },
    1,
  );
}

type Bread = {
  hex?: string;
  brown?: string;
  wide: number;
  high: number;
  angle?: number;
  thick?: number;
  char?: number;
  pointed?: number;
  blisters?: number;
  gloss?: number;
};

/** Anything flat from an oven or griddle. */
export function flatbread(
  surface: Surface,
  x: number,
  y: number,
  {
    hex = "#dba765",
    brown = "#a2541c",
    wide,
    high,
    angle = 0,
    thick = 8,
    char = 0.5,
    pointed = 0,
    blisters = 1,
    gloss = 0.25,
  }: Bread,
) {
  const dough = colour(hex);
  const crust = colour(brown);
  const black = colour("#3a1c0c");
  const base = surface.heightAt(x, y);
  surface.paint(x, y, Math.max(wide, high) * 1.15, angle, (u, v, spot) => {
    // A pointed of 1 still leaves 0.3 of the width at the tip, so the division by `high * narrow`
    // stays sound.
    const narrow = 1 - pointed * ramp(-wide, wide, u) * 0.7;
    const edge = 1 + (noise(u / 38 + x, v / 38 + y) - 0.5) * 0.16;
    const out = Math.hypot(u / wide, v / (high * narrow)) / edge;
    if (out >= 1) return false;
    const hills = noise(u / 17 + x, v / 17 + y) * 0.62 + noise(u / 8 + x, v / 8 + y) * 0.38;
    const blister = ramp(0.54, 0.8, hills);
    // Drapes the bread over what sticks out: with a base of 10, a spot of 30 counts as 26, so a
    // lump underneath still shows, lowered by 4.
    const height =
      Math.max(base, spot.height - 4) +
      thick * Math.sqrt(1 - out ** 7) +
      blister * 6 * blisters +
      hills * 2.5 * blisters;
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, dough);
    tint(spot, crust, ramp(0.42, 0.75, hills) * 0.55 + ramp(0.82, 1, out) * 0.45);
    tint(
      spot,
      black,
      ramp(0.9 - char * 0.3, 1.02 - char * 0.28, hills + noise(u / 5, v / 5) * 0.1) * 0.8,
    );
    shade(spot, 0.93 + noise(u / 2, v / 2) * 0.14);
    spot.gloss = gloss;
    spot.metal = 0;
    return true;
  });
}

type Round = {
  rind: string;
  flesh: string;
  pith?: string;
  /**
   * Segments around the middle. It has to be whole, or the pattern breaks where atan2 jumps from π
   * to -π.
   */
  parts?: number;
  tall?: number;
  angle?: number;
  seeds?: string;
};

/** A slice of lemon, orange, tomato or cucumber. */
export function slice(surface: Surface, x: number, y: number, radius: number, look: Round) {
  const { rind, flesh, pith = "#f5edc9", parts = 9, tall = 4, angle = 0, seeds } = look;
  // The fallback to `flesh` only gives `colour` a valid fourth value; `dot` is used when there are
  // seeds.
  const [skin, meat, white, dot] = [rind, flesh, pith, seeds ?? flesh].map(colour) as [
    ReturnType<typeof colour>,
    ReturnType<typeof colour>,
    ReturnType<typeof colour>,
    ReturnType<typeof colour>,
  ];
  const base = surface.heightAt(x, y);
  surface.paint(x, y, radius, angle, (u, v, spot) => {
    const out = Math.hypot(u, v) / radius;
    if (out >= 1) return false;
    // The added 1 keeps `turn` positive, because % on a negative number would give a negative
    // remainder.
    const turn = (Math.atan2(v, u) / (Math.PI * 2) + 1) * parts;
    // Walls lie at both ends of a part. Dividing by `out` keeps them equally wide from rim to
    // middle: 0.055 becomes 0.07 of a part at 0.8 and 0.14 at 0.4. The 0.15 caps that growth near
    // the centre, and below 0.09 everything is pith.
    const wall = Math.abs((turn % 1) - 0.5) > 0.5 - 0.055 / Math.max(0.15, out) || out < 0.09;
    const height =
      base +
      tall -
      ramp(0.9, 1, out) * 2 +
      (out < 0.84 && !wall ? noise(u / 2.5, v / 2.5) * 0.9 : 0.7);
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, out > 0.92 ? skin : out > 0.84 || wall ? white : meat);
    if (seeds && out > 0.35 && out < 0.72 && Math.abs((turn % 1) - 0.5) < 0.14)
      tint(spot, dot, 0.8);
    if (out < 0.84 && !wall) shade(spot, 0.85 + noise(u / 3, v / 3) * 0.35);
    spot.gloss = 0.75;
    spot.metal = 0;
    return true;
  });
}

export const LEMON: Round = { rind: "#f2c518", flesh: "#f6dc55" };
export const LIME: Round = { rind: "#5d9a1f", flesh: "#b9d65a", pith: "#e4efc0" };
export const ORANGE: Round = { rind: "#ee7a10", flesh: "#f9a02c" };
export const TOMATO: Round = {
  rind: "#b81c10",
  flesh: "#d8402a",
  pith: "#cf3a22",
  parts: 5,
  seeds: "#f0a84a",
};
export const CUCUMBER: Round = {
  rind: "#3b7a24",
  flesh: "#cfe6a4",
  pith: "#d9ecb4",
  parts: 3,
  seeds: "#eef5d6",
};

export function onionRing(surface: Surface, x: number, y: number, radius: number, hex = "#e9c9dd") {
  // The last of the 31 points falls on the first, which closes the ring.
  cord(surface, arc(x, y, radius, 0, Math.PI * 2, 30), {
    hex,
    deep: "#a04a86",
    thick: 1.9,
    gloss: 0.7,
  });
}

export function chilli(
  surface: Surface,
  x: number,
  y: number,
  long: number,
  angle: number,
  hex = "#b5180d",
) {
  // x and y are the centre of the bend, so the chilli itself lies `long` away from them. 1.1
  // radians make it about 1.1 × `long` in length.
  const bend = arc(x, y, long, angle, angle + 1.1, 14);
  cord(surface, bend, { hex, deep: "#6d0c06", thick: long * 0.14, end: 1, gloss: 0.95 });
  // The stalk goes on the thick end, after the cord, so that it is measured on top of it.
  const [start] = bend;
  if (start) piece(surface, start[0], start[1], { hex: "#4d8a2a", wide: long * 0.13, tall: 6 });
}

/** Cream, drawn over a curry in a loose spiral. */
export function cream(
  surface: Surface,
  x: number,
  y: number,
  radius: number,
  hex = "#fdf3de",
  thick = 2.6,
) {
  // 59 steps of 0.21 make 12.4 radians, almost two turns, while the distance grows from 0.25 to
  // 0.99 of `radius`. The 0.82 flattens the spiral.
  const line = Array.from({ length: 60 }, (_, step): Point => {
    const angle = step * 0.21;
    const out = radius * (0.25 + (step / 60) * 0.75);
    return [x + Math.cos(angle) * out, y + Math.sin(angle) * out * 0.82];
  });
  cord(surface, line, { hex, thick, end: thick * 0.4, tall: 0.35, gloss: 0.8 });
}

export function prawn(
  surface: Surface,
  x: number,
  y: number,
  size: number,
  angle: number,
  hex = "#ee7f45",
) {
  // 4 of a full circle's 6.28 radians leave the curl open, with x and y at its centre.
  cord(surface, arc(x, y, size, angle, angle + 4, 26), {
    hex,
    deep: "#c64d20",
    stripes: "#fbc79a",
    thick: size * 0.52,
    end: size * 0.2,
    gloss: 0.75,
    bumps: 1,
  });
  // Just past the end of the cord. Adding 1.6, about a right angle, points the tail onward along
  // the curl, and the two turns fork it.
  const tail = angle + 4.15;
  for (const turn of [-0.5, 0.5]) {
    leaf(surface, x + Math.cos(tail) * size, y + Math.sin(tail) * size, {
      hex: "#d9481c",
      size: size * 0.42,
      angle: tail + 1.6 + turn,
      narrow: 0.4,
    });
  }
}

export function ice(
  surface: Surface,
  x: number,
  y: number,
  size: number,
  angle: number,
  hex = "#e6f3f2",
) {
  const own = colour(hex);
  const base = surface.heightAt(x, y);
  surface.paint(x, y, size * 1.5, angle, (u, v, spot) => {
    const out = ((Math.abs(u) / size) ** 6 + (Math.abs(v) / size) ** 6) ** (1 / 6);
    if (out >= 1) return false;
    // Set without comparing, so ice replaces even what stood higher. Its top is hollow: 6.5 above
    // the base in the middle, 7.9 at an out of 0.6, then down to the base at the rim.
    spot.height = base + 9 * (1 - out ** 9) - (1 - out) * 2.5;
    // Only part of the colour is laid on, so what lies below shows through, least at the rim.
    tint(spot, own, 0.3 + ramp(0.6, 1, out) * 0.45);
    spot.gloss = 1;
    return true;
  });
}

type Wedge = {
  hex: string;
  brown?: string;
  /**
   * From the middle to a corner; the sides lie half as far away.
   */
  size: number;
  angle: number;
  tall?: number;
  peaked?: boolean;
  char?: number;
  marks?: boolean;
  gloss?: number;
  narrow?: number;
};

/** Three-cornered: a samosa when peaked, half a sandwich or a slice when flat. */
export function wedge(
  surface: Surface,
  x: number,
  y: number,
  {
    hex,
    brown = "#8a4a18",
    size,
    angle,
    tall = size * 0.6,
    peaked,
    char = 0.3,
    marks,
    gloss = 0.4,
    narrow = 1,
  }: Wedge,
) {
  const own = colour(hex);
  const dark = colour(brown);
  const base = surface.heightAt(x, y);
  surface.paint(x, y, size * 1.3, angle, (u, v, spot) => {
    // How far the spot is towards each side, 1 being the side itself. The directions of 180, 300
    // and 60 degrees leave a corner at u = size, so the wedge points along its angle.
    const sides = [0, 1, 2].map((side) => {
      const turn = (side * Math.PI * 2) / 3 + Math.PI;
      return (u * Math.cos(turn) + (v / narrow) * Math.sin(turn)) / (size * 0.5);
    });
    const out = Math.max(...sides) + (noise(u / 14 + x, v / 14 + y) - 0.5) * 0.1;
    if (out >= 1) return false;
    // A softened maximum, since the plain one would leave hard creases where two sides meet. It
    // comes out above the true value: 0.22 in the middle, where all three are 0, so a peak reaches
    // about 0.87 of `tall`.
    const soft = Math.log(sides.reduce((sum, side) => sum + Math.exp(side * 5), 0)) / 5;
    // At a corner `soft` is about 1.14, which makes the difference negative. Without Math.max its
    // fractional power would be NaN.
    const rise = peaked
      ? Math.max(0, 1 - soft * 0.93) ** 0.62
      : Math.sqrt(1 - Math.max(0, out) ** 12);
    const uneven = rough(u / 12 + x, v / 12 + y);
    const height = base + tall * rise + (uneven - 0.5) * 4;
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, own);
    tint(
      spot,
      dark,
      ramp(0.75 - char * 0.4, 0.95 - char * 0.3, uneven) * 0.75 + ramp(0.8, 1, out) * 0.35,
    );
    // Bars 4 wide every 17, both ways. The added 300 keeps the left side of % positive.
    if (marks && (Math.abs((u + 300) % 17) < 4 || Math.abs((v + 300) % 17) < 4))
      tint(spot, dark, 0.6);
    spot.gloss = gloss;
    spot.metal = 0;
    return true;
  });
}

/** Dough steamed around a filling, with its pleats. */
export function dumpling(surface: Surface, x: number, y: number, size: number, angle: number) {
  const own = colour("#f0e5cf");
  const base = surface.heightAt(x, y);
  surface.paint(x, y, size, angle, (u, v, spot) => {
    const out = Math.hypot(u, v) / size;
    if (out >= 1) return false;
    // 13 is whole, so the pleats close around the dumpling. `out * 3.4` twists them, the ramp
    // calms the middle where they would crowd together, and `1 - out` fades them towards the rim.
    const pleats = Math.sin(Math.atan2(v, u) * 13 + out * 3.4) * ramp(0.08, 0.3, out) * (1 - out);
    const height =
      base + size * 0.72 * Math.sqrt(1 - out ** 2.4) + pleats * 7 + ramp(0.22, 0, out) * 7;
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, own);
    shade(spot, 0.9 + pleats * 0.25);
    spot.gloss = 0.55;
    spot.metal = 0;
    return true;
  });
}

export function floret(
  surface: Surface,
  chance: Chance,
  x: number,
  y: number,
  size: number,
  hex = "#ecd07c",
  deep = "#b9862a",
  char = 0.1,
) {
  // The dark body goes down first; it shows between the knobs and carries them.
  piece(surface, x, y, { hex: deep, wide: size * 0.9, tall: size * 0.5 });
  strew(
    chance,
    { x, y, radius: size },
    11,
    (at, down) =>
      piece(surface, at, down, {
        hex,
        deep,
        wide: size * 0.36,
        tall: size * 0.42,
        bumps: 1.6,
        grain: 2.6,
        char,
        sunk: 0.3,
      }),
    0.72,
  );
}

/** Half a boiled egg, the yolk up. */
export function egg(surface: Surface, x: number, y: number, size: number, angle: number) {
  piece(surface, x, y, {
    hex: "#fbf4e6",
    wide: size,
    high: size * 0.78,
    angle,
    tall: size * 0.55,
    wobble: 0.03,
    bumps: 0.1,
    flat: 4,
    gloss: 0.6,
    sunk: 0,
  });
  // Painted second so that it rests on the white, and shifted along the angle to sit a little off
  // centre.
  piece(surface, x + Math.cos(angle) * size * 0.1, y + Math.sin(angle) * size * 0.1, {
    hex: "#f2a51e",
    deep: "#e58d0e",
    wide: size * 0.5,
    tall: size * 0.14,
    wobble: 0.03,
    bumps: 0.3,
    flat: 4,
    gloss: 0.35,
  });
}

/** The top of a soft roll. */
export function bun(
  surface: Surface,
  chance: Chance,
  x: number,
  y: number,
  size: number,
  hex = "#cf8434",
  sesame = 0,
) {
  piece(surface, x, y, {
    hex,
    deep: "#a35c1c",
    wide: size,
    tall: size * 0.62,
    wobble: 0.03,
    bumps: 0.25,
    grain: 26,
    flat: 1.6,
    gloss: 0.5,
    sunk: 0,
  });
  // Strewn after the dome, so each seed takes its height from the curve beneath it.
  strew(
    chance,
    { x, y, radius: size },
    sesame,
    (at, down) =>
      piece(surface, at, down, {
        hex: "#f6e3b8",
        wide: 3.6,
        high: 2.1,
        angle: chance.turn(),
        tall: 2,
      }),
    0.75,
  );
}

/** Small, alike pieces by the dozen: peas, seeds, nuts, diced vegetables. */
export function bits(
  surface: Surface,
  chance: Chance,
  area: Omit<Filled, "level">,
  count: number,
  hexes: readonly string[],
  wide: number,
  more: Partial<Piece> = {},
  share = 0.85,
) {
  // `more` is spread last and wins over the values set here, even `hex` and `angle`.
  strew(
    chance,
    area,
    count,
    (x, y) =>
      piece(surface, x, y, {
        hex: chance.pick(hexes),
        wide: wide * chance.between(0.85, 1.15),
        angle: chance.turn(),
        bumps: 0.3,
        ...more,
      }),
    share,
  );
}

/**
 * Sets the shape alone; size, height and colour stay with the caller.
 */
export const CUBE = { corners: 6, flat: 4, wobble: 0.05 } as const;

/** Short threads: grated carrot, fried onion, chickpea noodles. */
export function shreds(
  surface: Surface,
  chance: Chance,
  area: Omit<Filled, "level">,
  count: number,
  hexes: readonly string[],
  long: number,
  thick: number,
  share = 0.85,
  gloss = 0.4,
) {
  // Start and end angles are drawn separately, so threads vary in length as well as in bend. Each
  // lies on a circle around its place, up to 1.6 × `long` away from it.
  strew(
    chance,
    area,
    count,
    (x, y) =>
      cord(
        surface,
        arc(x, y, long * chance.between(0.7, 1.6), chance.turn(), chance.turn() * 0.35, 5),
        { hex: chance.pick(hexes), thick, gloss },
      ),
    share,
  );
}

/** Noodles lie in loops around the middle. */
export function noodles(
  surface: Surface,
  chance: Chance,
  { x, y, radius }: Omit<Filled, "level">,
  count: number,
  hexes: readonly string[],
  thick: number,
  gloss = 0.6,
) {
  for (let index = 0; index < count; index++) {
    const from = chance.turn();
    const away = chance.between(0, radius * 0.6);
    const side = chance.turn();
    const bend = chance.between(radius * 0.25, radius * 0.72);
    // Keeps the loop inside the area. With a radius of 100 and a bend of 70 the limit is 27, so an
    // `away` of 50 is cut to 27 and the loop reaches 97 at most, plus the noodle's own thickness.
    const limit = radius * 0.97 - bend;
    const out = Math.min(away, Math.max(0, limit));
    cord(
      surface,
      arc(
        x + Math.cos(side) * out,
        y + Math.sin(side) * out,
        bend,
        from,
        from + chance.between(1.5, 4),
        20,
      ),
      {
        hex: chance.pick(hexes),
        thick,
        gloss,
      },
    );
  }
}
