/*
 * Draws tables, crockery and their contents onto a shared surface, one paint call after another. A
 * callback gets coordinates measured from the shape's centre, answers false outside an outline,
 * and otherwise sets colour, height and gloss of the spot. Later shapes cover earlier ones, so the
 * order runs from table to vessel to filling. Vessels that can be filled answer a position, inner
 * radius and level, which pour and spread take over. Only bowl measures the height beneath it; the
 * other shapes use fixed heights or the given level.
 */
import { blend, type Chance, hills, noise, ramp, rough } from "./chance";
import { type Colour, colour, MIDDLE, type Surface, shade, tint } from "./surface";

/** The table fills the picture and lies at height 0. */
export function wood(surface: Surface, hex = "#6b4226", angle = 0) {
  const plank = colour(hex);
  surface.paint(MIDDLE.x, MIDDLE.y, 400, angle, (u, v, spot) => {
    // Boards are 96 wide. Adding 900 keeps the value positive across the picture, because % in
    // JavaScript keeps a negative sign; v = 0 lies in board 9, 36 from its edge and so clear of a
    // seam.
    const board = Math.floor((v + 900) / 96);
    // Dividing v by far less than u stretches the grain along the board, and the board number
    // shifts it so that neighbours don't continue each other.
    const grain = rough(u / 90 + board * 13, v / 5 + board * 7);
    const seam = Math.abs(((v + 900) % 96) - 48) > 46.6;
    tint(spot, plank);
    shade(spot, seam ? 0.25 : 0.62 + grain * 0.6 + noise(board * 3.7, 1) * 0.22);
    spot.height = seam ? -2 : grain * 0.5;
    spot.gloss = 0.12;
    return true;
  });
}

export function stone(surface: Surface, hex = "#2f4550") {
  const own = colour(hex);
  surface.paint(MIDDLE.x, MIDDLE.y, 400, 0, (u, v, spot) => {
    const cloud = rough(u / 60 + 30, v / 60 + 30);
    const grit = noise(u * 1.7, v * 1.7);
    tint(spot, own);
    shade(spot, 0.66 + cloud * 0.55 + (grit > 0.86 ? 0.25 : 0));
    spot.height = cloud * 1.6 + grit * 0.25;
    spot.gloss = 0.06;
    return true;
  });
}

export function linen(surface: Surface, hex = "#e8dcc4") {
  const thread = colour(hex);
  surface.paint(MIDDLE.x, MIDDLE.y, 400, 0.06, (u, v, spot) => {
    const fold = noise(u / 130 + 5, v / 210 + 2) * 9;
    const weave = Math.sin(u * 2.1) * Math.sin(v * 2.1);
    tint(spot, thread);
    shade(spot, 0.82 + weave * 0.07 + noise(u / 3, v / 40) * 0.12);
    spot.height = fold + weave * 0.22;
    spot.gloss = 0;
    return true;
  });
}

type Plate = { x?: number; y?: number; hex?: string; line?: string; speckled?: boolean };

export function plate(
  surface: Surface,
  radius: number,
  { x = MIDDLE.x, y = MIDDLE.y, hex = "#f1ece2", line, speckled = true }: Plate = {},
) {
  const glaze = colour(hex);
  const stripe = line && colour(line);
  surface.paint(x, y, radius, 0, (u, v, spot) => {
    const out = Math.hypot(u, v) / radius;
    if (out > 1) return false;
    tint(spot, glaze);
    if (stripe && out > 0.925 && out < 0.955) tint(spot, stripe, 0.85);
    if (speckled && noise(u * 0.9 + x, v * 0.9) > 0.9) shade(spot, 0.62);
    // Flat at 6 in the middle, climbing towards the rim and dropping at the very edge, where 6 +
    // 13 - 9 leaves 10.
    spot.height = 6 + ramp(0.66, 0.98, out) * 13 - ramp(0.965, 1, out) * 9;
    spot.gloss = 0.4;
    spot.metal = 0;
    return true;
  });
}

type Bowl = {
  x?: number;
  y?: number;
  hex?: string;
  metal?: number;
  tall?: number;
  hammered?: boolean;
};

/** Answers what fills it: the radius and height of a surface a little below the rim. */
export function bowl(
  surface: Surface,
  radius: number,
  { x = MIDDLE.x, y = MIDDLE.y, hex = "#31434f", metal = 0, tall = 40, hammered }: Bowl = {},
) {
  const glaze = colour(hex);
  // Read before painting, since the bowl overwrites the height at its own centre. Anything meant
  // to lie under it has to be painted by then; a plank seam at -2 counts as 0.
  const ground = Math.max(0, surface.heightAt(x, y));
  surface.paint(x, y, radius, 0, (u, v, spot) => {
    const out = Math.hypot(u, v) / radius;
    if (out > 1) return false;
    tint(spot, glaze);
    if (hammered) shade(spot, 0.75 + noise(u / 7, v / 7) * 0.5);
    // A rounded ridge: 1 at 0.95 of the radius, 0 at 0.9 and at 1. At 0.925 it is 1 - 0.5 ** 2 =
    // 0.75, which adds 4.5 to the height.
    const rim = 1 - Math.min(1, Math.abs(out - 0.95) / 0.05) ** 2;
    spot.height =
      ground +
      (out > 0.95 ? tall - 8 : blend(tall * 0.45, tall - 5, ramp(0.72, 0.95, out))) +
      rim * 6;
    if (hammered) spot.height += noise(u / 7, v / 7) * 1.2;
    spot.gloss = metal ? 0.9 : 0.55;
    spot.metal = metal;
    return true;
  });
  // With tall = 40 on the bare table the rim peaks at 41 and the level is 31. The radius stops at
  // 0.9, where the ridge begins, so a filling leaves the rim bare.
  return { x, y, radius: radius * 0.9, level: ground + tall - 9 };
}

/** A copper pan with two handles, in which curries come to the table. */
export function handi(surface: Surface, radius: number, at: { x?: number; y?: number } = {}) {
  const { x = MIDDLE.x, y = MIDDLE.y } = at;
  for (const side of [-1, 1]) {
    // The handles come before the pan, which then covers the part of each ring that lies inside
    // its rim.
    surface.paint(x + side * (radius + 4), y, 44, 0, (u, v, spot) => {
      const ring = Math.abs(Math.hypot(u * 1.15, v) - 27) / 6.5;
      if (ring > 1) return false;
      tint(spot, colour("#c99a4b"));
      spot.height = 26 + Math.sqrt(1 - ring * ring) * 7;
      spot.gloss = 0.9;
      spot.metal = 0.9;
      return true;
    });
  }
  return bowl(surface, radius, { x, y, hex: "#b8643a", metal: 0.9, hammered: true });
}

export function board(surface: Surface, wide: number, high: number, angle = -0.1, hex = "#a9743f") {
  const own = colour(hex);
  surface.paint(MIDDLE.x, MIDDLE.y, Math.hypot(wide, high), angle, (u, v, spot) => {
    // wide and high are half the sides. Only the distance beyond an inner rectangle 26 smaller
    // counts, which rounds the corners: for 200 by 100, the spot (190, 90) gives 22.6 / 26 = 0.87
    // and belongs to the board, while the corner itself gives 1.41 and doesn't.
    const edge =
      Math.max(Math.abs(u) - wide + 26, 0) ** 2 + Math.max(Math.abs(v) - high + 26, 0) ** 2;
    const out = Math.sqrt(edge) / 26;
    if (out > 1 || Math.abs(u) > wide || Math.abs(v) > high) return false;
    const grain = rough(u / 70 + 40, v / 4);
    tint(spot, own);
    shade(spot, 0.68 + grain * 0.62);
    spot.height = 12 - ramp(0.8, 1, out) * 5 + grain * 0.5;
    spot.gloss = 0.16;
    return true;
  });
}

/** A banana leaf as a plate. */
export function leafPlate(surface: Surface, wide = 250, high = 165) {
  const green = colour("#35691f");
  surface.paint(MIDDLE.x, MIDDLE.y, wide + 10, -0.05, (u, v, spot) => {
    // The fifth power makes a rectangle with soft corners: at 0.8 of both half sizes the sum is
    // 0.66 and inside, where the squares of an ellipse would give 1.28.
    const out = (Math.abs(u) / wide) ** 5 + (Math.abs(v) / high) ** 5;
    if (out > 1) return false;
    const rib = Math.abs(v) < 4.5;
    const veins = Math.sin((u + Math.abs(v) * 0.35) * 0.85);
    tint(spot, green);
    shade(spot, rib ? 1.5 : 0.78 + veins * 0.1 + rough(u / 60, v / 60) * 0.35);
    spot.height = 4 + (rib ? 2.5 : veins * 0.35) + noise(u / 80, v / 80) * 4;
    spot.gloss = 0.35;
    return true;
  });
}

/** A glass seen from above; answers the drink's surface. */
export function glass(
  surface: Surface,
  radius: number,
  { x = MIDDLE.x, y = MIDDLE.y, drink = "#dfe9e6" } = {},
) {
  const through = colour(drink);
  const clear = colour("#eef4f2");
  surface.paint(x, y, radius, 0, (u, v, spot) => {
    const out = Math.hypot(u, v) / radius;
    if (out > 1) return false;
    const rim = Math.abs(out - 0.965) / 0.035;
    tint(spot, through, 0.75);
    tint(spot, clear, 0.22 + (rim < 1 ? (1 - rim) * 0.4 : 0));
    spot.height = rim < 1 ? 57 + Math.sqrt(1 - rim * rim) * 4 : 48;
    spot.gloss = 1;
    spot.metal = 0;
    return true;
  });
  return { x, y, radius: radius * 0.935, level: 50 };
}

export type Filled = { x: number; y: number; radius: number; level: number };

type Liquid = {
  hex: string;
  /**
   * Second colour, mixed in with the waves and towards the edge; left out, it equals hex and the
   * mix changes nothing.
   */
  deep?: string;
  /** How thick it is: 0 lies flat like tea, 1 stands in waves like a curry. */
  thick?: number;
  oil?: string;
  gloss?: number;
  size?: number;
};

/** Curry, soup, yoghurt or tea, up to the rim. */
export function pour(
  surface: Surface,
  { x, y, radius, level }: Filled,
  { hex, deep = hex, thick = 0.7, oil, gloss = 0.75, size = 1 }: Liquid,
) {
  const top = colour(hex);
  const below = colour(deep);
  const fat: Colour | undefined = oil ? colour(oil) : undefined;
  surface.paint(x, y, radius, 0, (u, v, spot) => {
    const out = Math.hypot(u, v) / radius;
    if (out > 1) return false;
    // Adding x and y ties the pattern to the picture rather than the vessel, so two bowls of the
    // same curry differ.
    const waves =
      hills((u + x) / (27 * size) + 3, (v + y) / (27 * size) + 8) * 0.72 +
      hills((u + x) / (12 * size), (v + y) / (12 * size)) * 0.28;
    const small = noise((u + x) / 4.5, (v + y) / 4.5);
    tint(spot, top);
    tint(spot, below, ramp(0.38, 0.62, waves) * 0.75 + ramp(0.86, 1, out) * 0.25);
    // thick = 0 leaves only the small lift at the edge. With 0.7 and waves at 0.5 the surface
    // stands 0.7 * (7.5 - 4) = 2.45 above level, before the fine noise.
    spot.height = level + thick * (waves * 15 + small * 0.35 - 4) + ramp(0.93, 1, out) * 1.4;
    spot.gloss = gloss;
    // Without this a curry would keep the 0.9 that handi sets over its whole disc.
    spot.metal = 0;
    if (fat) {
      const pool = ramp(0.54, 0.6, hills((u + x) / 17 + 50, (v + y) / 17));
      tint(spot, fat, pool * 0.8);
      spot.gloss = blend(gloss, 1, pool);
    }
    return true;
  });
}

/** Points within a circle, apart from each other as long as there are few. */
export function spread(
  chance: Chance,
  { x, y, radius }: Omit<Filled, "level">,
  count: number,
  share = 0.8,
) {
  const points: { x: number; y: number }[] = [];
  while (points.length < count) {
    // Of nine random points the one farthest from its nearest neighbour wins, which favours gaps
    // but guarantees no distance. Above 60 a single draw is taken as it comes. Crossing that
    // number also changes how much is drawn from chance, and so whatever uses it afterwards.
    const candidates = Array.from({ length: count > 60 ? 1 : 9 }, () => {
      const angle = chance.turn();
      // The square root spreads points evenly by area: a draw of 0.25 lands at half the reach,
      // whose circle holds a quarter of the area.
      const out = Math.sqrt(chance.next()) * radius * share;
      const point = { x: x + Math.cos(angle) * out, y: y + Math.sin(angle) * out };
      const free = points.map((other) => Math.hypot(other.x - point.x, other.y - point.y));
      // The first point has no neighbours, and Math.min of nothing is Infinity; 999 caps it.
      return { point, free: count > 60 ? 0 : Math.min(...free, 999) };
    });
    const best = candidates.reduce((a, b) => (b.free > a.free ? b : a));
    points.push(best.point);
  }
  return points;
}

export const MINT_DIP = "#4c7022";

/** A small bowl with a dip. */
export function dip(
  surface: Surface,
  x: number,
  y: number,
  hex: string,
  radius = 42,
  vessel = "#ece2d0",
) {
  // With the default radius on the bare table the dip lies at 26 - 9 = 17, within a radius of
  // 37.8. pour needs this answer and paints over the cup, so it comes second.
  const cup = bowl(surface, radius, { x, y, hex: vessel, tall: 26 });
  pour(surface, cup, { hex, thick: 0.3, size: 0.5 });
  return cup;
}
