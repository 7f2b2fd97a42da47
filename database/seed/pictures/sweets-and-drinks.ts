/*
 * Lays out desserts and drinks, one function per name, on a surface that the caller hands in.
 * Sweets are built like a plate of food: ground, dish, sauce, pieces, then nuts, saffron or mint.
 * Drinks go through a shared helper that sets the glass, fills it and hands back its area, so that
 * a recipe can place what floats in it relative to the glass. Three places write to the surface
 * point by point: the dusting on the layered cake, the pattern in the milk foam and the groove of
 * a coffee bean. They depend on what was drawn just before them.
 */
import type { Chance } from "./chance";
import * as food from "./food";
import type { Recipes } from "./recipe";
import { colour, type Surface, shade, tint } from "./surface";
import * as table from "./tableware";

const CENTRE = { x: 240, y: 180 };
const PISTACHIO = ["#8aa83a", "#a3bd52", "#6f8f2c"];

/**
 * Takes any circle, with or without a fill level, so the same scattering serves a whole bowl and a
 * small patch on a single piece.
 */
const nuts = (
  s: Surface,
  c: Chance,
  area: Omit<table.Filled, "level">,
  count: number,
  share = 0.8,
) => food.bits(s, c, area, count, PISTACHIO, 4.4, { high: 2.4, tall: 3 }, share);

const saffron = (s: Surface, c: Chance, area: Omit<table.Filled, "level">, count: number) =>
  food.shreds(s, c, area, count, ["#b5341a", "#d0501c"], 7, 0.9);

/**
 * The height follows the size: a scoop of 53 becomes about 45 tall. A change of size therefore
 * keeps the shape.
 */
function scoop(s: Surface, x: number, y: number, size: number, hex: string, deep: string) {
  food.piece(s, x, y, {
    hex,
    deep,
    wide: size,
    tall: size * 0.85,
    wobble: 0.06,
    bumps: 1.5,
    grain: 9,
    gloss: 0.45,
    sunk: 0.1,
  });
}

/**
 * Five leaves in a full circle, since 1.257 is a fifth of a turn. They sit three quarters of their
 * size from the centre, 12 units for a size of 16. Nothing here is random, so two sprigs of one
 * size are alike.
 */
function mintSprig(s: Surface, x: number, y: number, size = 17) {
  for (let place = 0; place < 5; place++) {
    const angle = place * 1.257 + 0.4;
    food.leaf(s, x + Math.cos(angle) * size * 0.75, y + Math.sin(angle) * size * 0.75, {
      hex: place % 2 ? "#3f8424" : "#347320",
      size,
      angle,
      narrow: 0.5,
      gloss: 0.5,
    });
  }
}

/**
 * Position and size may be left out; `drink` then uses its own defaults. Just the colour has to be
 * given.
 */
type Drink = {
  x?: number;
  y?: number;
  size?: number;
  hex: string;
  deep?: string;
  cubes?: number;
  straw?: string;
  bubbles?: number;
};

/** A tall glass from above; what floats in it comes afterwards. */
function drink(
  s: Surface,
  c: Chance,
  { x = 212, y = 184, size = 118, hex, deep = hex, cubes = 0, straw, bubbles = 0 }: Drink,
) {
  const cup = table.glass(s, size, { x, y, drink: hex });
  table.pour(s, cup, { hex, deep, thick: 0.06, gloss: 1 });
  // The callback calls its position `at` and `down`, as `x` and `y` already mean the glass in here
  // and the straw below still needs them. A glass of 118 gets ice of about 28.
  food.strew(c, cup, cubes, (at, down) => food.ice(s, at, down, size * 0.24, c.turn()), 0.62);
  food.bits(s, c, cup, bubbles, ["#fbfaf0"], 2.4, { tall: 2, gloss: 1, wobble: 0 }, 0.95);
  // The straw starts just beside the centre and leaves over the upper right rim. For the default
  // glass it runs from (226, 176) to about (360, 60). It comes after ice and bubbles and so lies
  // over them.
  if (straw)
    food.cord(
      s,
      [
        [x + 14, y - 8],
        [x + size * 1.25, y - size * 1.05],
      ],
      { hex: straw, stripes: "#fbf6ea", thick: 7, on: 66, gloss: 0.8 },
    );
  // Callers get the glass's area and add fruit, leaves or foam afterwards. Added before this call,
  // these would end up under the drink.
  return cup;
}

/**
 * Sets saucer, handle and cup in that order. The handle's open ends lie about 97 from the cup's
 * centre, inside its radius of 104, so the cup covers them and the two look joined. The returned
 * area is still empty; the recipe pours the drink.
 */
const cup = (s: Surface, hex: string, saucer: string) => {
  table.plate(s, 152, { x: 216, y: 184, hex: saucer });
  food.cord(s, food.arc(318, 184, 27, -1.9, 1.9), { hex, thick: 8.5, on: 34, gloss: 0.8 });
  return table.bowl(s, 104, { x: 216, y: 184, hex, tall: 44 });
};

export const SWEETS_AND_DRINKS: Recipes = {
  "gulab-jamun": (s, c) => {
    table.linen(s, "#6b2a3d");
    const pot = table.bowl(s, 150, { hex: "#ece2d0" });
    // The syrup comes before the balls, so they rise out of it; the nuts and saffron below then
    // fall on both.
    table.pour(s, pot, { hex: "#c4761c", deep: "#a85c12", thick: 0.06, gloss: 1 });
    for (const [x, y] of [
      [196, 148],
      [284, 152],
      [240, 226],
    ] as const)
      food.piece(s, x, y, {
        hex: "#8a3d14",
        deep: "#6a2a0c",
        wide: 45,
        tall: 50,
        wobble: 0.03,
        bumps: 0.25,
        gloss: 1,
        sunk: 0.25,
      });
    nuts(s, c, pot, 55, 0.7);
    saffron(s, c, pot, 12);
  },
  rasmalai: (s, c) => {
    table.stone(s, "#2f5a52");
    const pot = table.bowl(s, 156, { hex: "#b5602e" });
    table.pour(s, pot, { hex: "#f6dd92", deep: "#efcb6c", thick: 0.15, gloss: 0.9 });
    for (const [x, y] of [
      [192, 146],
      [288, 150],
      [238, 232],
    ] as const)
      food.piece(s, x, y, {
        hex: "#fbeec4",
        deep: "#f0d68e",
        wide: 46,
        tall: 25,
        flat: 3.4,
        wobble: 0.05,
        bumps: 1,
        grain: 5,
        gloss: 0.6,
        sunk: 0.2,
      });
    nuts(s, c, pot, 60, 0.75);
    saffron(s, c, pot, 26);
  },
  "gajar-halwa": (s, c) => {
    table.wood(s, "#5b3a24", 0.1);
    const pot = table.handi(s, 142);
    // One solid mound lies under the 520 shreds, so no bottom of the pot shows between them.
    food.heap(s, { ...pot, radius: pot.radius * 0.96 }, 26, "#c44a12", 0.05);
    food.shreds(s, c, pot, 520, ["#d9581c", "#c9480f", "#e56e28", "#b83c0c"], 10, 2.5, 0.95, 0.75);
    food.bits(s, c, pot, 12, ["#eccb92", "#e2b878"], 10, { high: 6, gloss: 0.5 }, 0.75);
    nuts(s, c, pot, 50);
    food.bits(s, c, pot, 9, ["#5a3214"], 7, { high: 5, gloss: 0.8 });
  },
  "pistachio-kulfi": (s, c) => {
    table.linen(s, "#b9653a");
    table.plate(s, 168, { hex: "#2c4b50" });
    // Each ice is finished before the next one is laid: stick, body, then nuts.
    for (const [x, y] of [
      [202, 122],
      [212, 196],
      [206, 266],
    ] as const) {
      // The stick starts at x + 60, while the body reaches to x + 72. Drawn first, its last 12
      // units disappear under the ice, and it looks stuck in.
      food.cord(
        s,
        [
          [x + 60, y],
          [x + 142, y - 8],
        ],
        { hex: "#dcb67c", thick: 5.5, on: 18, gloss: 0.15 },
      );
      food.cord(
        s,
        [
          [x - 82, y + 8],
          [x + 72, y - 4],
        ],
        {
          hex: "#dfe0a4",
          deep: "#c4c67c",
          thick: 27,
          end: 31,
          tall: 0.85,
          bumps: 1.4,
          gloss: 0.5,
          on: 8,
        },
      );
      // The two patches sit at x - 40 and x + 10, with the radius equal to the body's thickness of
      // 27, and together they follow its length.
      nuts(s, c, { x: x - 40, y: y + 2, radius: 27 }, 40, 0.95);
      nuts(s, c, { x: x + 10, y, radius: 27 }, 26, 0.95);
    }
    saffron(s, c, { ...CENTRE, radius: 100 }, 16);
  },
  "jalebi-with-rabri": (s, c) => {
    table.stone(s, "#5d2f26");
    table.plate(s, 170, { hex: "#ece2d0", line: "#c9a25e" });
    for (const [x, y, turn] of [
      [156, 130, 0],
      [172, 240, 2],
      [270, 250, 4],
    ] as const) {
      // The 90 points wind about three times around the centre. The radius grows by 0.52 a step,
      // from 5 to about 51, which sets the coils some 15 units apart. The sine adds up to 2.4
      // either way so that the spiral looks poured by hand.
      const spiral = Array.from({ length: 90 }, (_, step): food.Point => {
        const angle = step * 0.215 + turn;
        const out = 5 + step * 0.52 + Math.sin(step * 0.9) * 2.4;
        return [x + Math.cos(angle) * out, y + Math.sin(angle) * out];
      });
      food.cord(s, spiral, { hex: "#ef8a14", deep: "#c45c08", thick: 7.4, bumps: 1.6, gloss: 1 });
    }
    // The bowl is set down after the spirals, so it stands over any coil that comes near it.
    const pot = table.bowl(s, 62, { x: 296, y: 130, hex: "#2c4b50", tall: 30 });
    table.pour(s, pot, { hex: "#fbf0d4", deep: "#f0dcae", thick: 0.6, size: 0.5 });
    nuts(s, c, pot, 22);
    saffron(s, c, pot, 8);
  },
  "mango-ice-cream": (s, c) => {
    table.linen(s, "#2f5a60");
    const pot = table.bowl(s, 148, { hex: "#ece2d0" });
    table.pour(s, pot, { hex: "#f0a01c", deep: "#e28c10", thick: 0.2, gloss: 0.95 });
    // The sauce is already in the bowl, and the fruit cubes come after the scoops, so they can lie
    // on them as well as between them.
    for (const [x, y] of [
      [200, 154],
      [282, 158],
      [238, 226],
    ] as const)
      scoop(s, x, y, 53, "#f9c04a", "#f0a62c");
    food.bits(
      s,
      c,
      { ...CENTRE, radius: 110 },
      16,
      ["#f2960f", "#f7a826"],
      12,
      { ...food.CUBE, tall: 14, gloss: 0.9 },
      0.95,
    );
    mintSprig(s, 240, 176, 16);
  },
  "chocolate-brownie": (s, c) => {
    table.wood(s, "#6b4226", 0.1);
    table.plate(s, 170, { hex: "#ece2d0" });
    // Five sauce lines, each moved to the right and up from the one before. The first runs from
    // (96, 262) over (170, 130) to (230, 232), the last from (184, 238) over (290, 94) to (358,
    // 200). They are drawn before the cakes, which then stand on them.
    for (let line = 0; line < 5; line++)
      food.cord(
        s,
        [
          [96 + line * 22, 262 - line * 6],
          [170 + line * 30, 130 - line * 9],
          [230 + line * 32, 232 - line * 8],
        ],
        { hex: "#3a1a0e", thick: 3.8, tall: 0.4, gloss: 1 },
      );
    for (const [x, y, angle] of [
      [176, 196, 0.2],
      [246, 222, -0.35],
    ] as const) {
      food.piece(s, x, y, {
        hex: "#54291a",
        deep: "#35160c",
        wide: 52,
        angle,
        tall: 38,
        corners: 9,
        flat: 5,
        bumps: 2.4,
        grain: 12,
        wobble: 0.05,
        gloss: 0.55,
        sunk: 0,
      });
      food.bits(s, c, { x, y, radius: 42 }, 9, ["#c98a42", "#b5763a"], 9, { high: 6, bumps: 1.5 });
    }
    scoop(s, 268, 126, 50, "#fbf0d4", "#f0dfb8");
    // The sauce curls around the same centre as the scoop above it; the two have to move together.
    food.cord(s, food.arc(268, 126, 22, 0.5, 5), {
      hex: "#4a2212",
      thick: 6.5,
      tall: 0.4,
      gloss: 1,
    });
    mintSprig(s, 326, 170, 14);
  },
  tiramisu: (s, c) => {
    table.linen(s, "#d8c3a0");
    table.plate(s, 170, { hex: "#38464a" });
    // From the lowest layer to the top one. The second number shifts a layer right and, by 1.2
    // times as much, down: the bottom one is centred at (246, 194), the top one at (226, 170).
    // This leaves a strip of each layer in view at the lower right.
    const layers = [
      ["#f7ead0", 20],
      ["#8c5a34", 15],
      ["#f7ead0", 10],
      ["#8c5a34", 5],
      ["#f9eed8", 0],
    ] as const;
    for (const [hex, aside] of layers)
      food.piece(s, 226 + aside, 170 + aside * 1.2, {
        hex,
        wide: 106,
        high: 72,
        angle: -0.12,
        tall: 15,
        corners: 12,
        flat: 9,
        wobble: 0.025,
        bumps: 0.6,
        gloss: 0.35,
        sunk: 0,
      });
    // Dusts the top layer, so centre and angle repeat that layer's. The reach of 124 just covers
    // the corners of the dusted field, which lie about 122.6 from the middle.
    s.paint(226, 170, 124, -0.12, (u, v, spot) => {
      // The limits of 102 and 68 leave a pale rim inside the layer's 106 by 72. Points lower than
      // 40 are left alone, so the powder stays on the stack and keeps off the plate.
      if (Math.abs(u) > 102 || Math.abs(v) > 68 || spot.height < 40) return false;
      tint(spot, colour("#5a2f1a"), 0.96);
      // A large factor and the remainder turn the sine into grain that looks random but comes out
      // the same for the same point. The remainder may be negative in JavaScript, so the factor
      // lies between 0.57 and 0.93.
      shade(spot, 0.75 + ((Math.sin(u * 12.9 + v * 78.2) * 43758.5) % 1) * 0.18);
      // Two shallow waves are added to the height already there, so the surface dips and swells
      // without losing the shape of the layer.
      spot.height += Math.sin(u / 9) * 1.5 + Math.sin(v / 11) * 1.2;
      spot.gloss = 0.03;
      return true;
    });
    food.bits(s, c, { x: 246, y: 160, radius: 26 }, 5, ["#3a1a0e"], 9, { high: 6.5, gloss: 0.8 });
    food.bits(s, c, { ...CENTRE, radius: 150 }, 120, ["#5a2f1a"], 1.7, { tall: 1 }, 0.95);
    mintSprig(s, 186, 146, 15);
  },
  "masala-chai": (s, c) => {
    table.wood(s, "#5b3a24", 0.1);
    // The helper returns the empty cup, and its area then serves for the tea as well as for the
    // bubbles.
    const tea = cup(s, "#b5602e", "#d9a878");
    table.pour(s, tea, { hex: "#c78a4e", deep: "#b5763a", thick: 0.05, gloss: 0.9 });
    food.bits(
      s,
      c,
      { ...tea, radius: tea.radius * 1.02 },
      70,
      ["#e8c79a", "#dcb27c"],
      3.4,
      { tall: 2, wobble: 0, gloss: 0.9 },
      0.98,
    );
    food.cord(
      s,
      [
        [356, 92],
        [420, 48],
      ],
      { hex: "#8a4a20", deep: "#5a2a10", thick: 8, bumps: 2 },
    );
    food.cord(
      s,
      [
        [370, 106],
        [434, 66],
      ],
      { hex: "#9a562a", deep: "#5a2a10", thick: 7.5, bumps: 2 },
    );
    food.strew(c, { x: 396, y: 262, radius: 40 }, 5, (x, y) =>
      food.piece(s, x, y, {
        hex: "#9cae5e",
        deep: "#75863c",
        wide: 14,
        high: 7,
        angle: c.turn(),
        gloss: 0.3,
      }),
    );
    for (const [x, y] of [
      [128, 286],
      [96, 252],
    ] as const)
      food.piece(s, x, y, {
        hex: "#dba55a",
        deep: "#b5762c",
        wide: 29,
        tall: 9,
        flat: 6,
        wobble: 0.04,
        bumps: 0.8,
        gloss: 0.2,
        sunk: 0,
      });
  },
  "filter-coffee": (s, c) => {
    table.stone(s, "#6a4a34");
    const saucer = table.bowl(s, 146, { x: 228, y: 186, hex: "#c9a25e", metal: 0.85, tall: 28 });
    // The wide bowl is filled just to level 10, given here in place of its own level. The tall cup
    // of radius 92 is set into it afterwards, so this coffee shows as a ring around the cup.
    table.pour(
      s,
      { ...saucer, level: 10 },
      { hex: "#8c5a34", deep: "#7a4a28", thick: 0.05, gloss: 1 },
    );
    const inside = table.bowl(s, 92, { x: 222, y: 180, hex: "#c9a25e", metal: 0.85, tall: 62 });
    table.pour(s, inside, { hex: "#d9ae7c", deep: "#c4925a", thick: 0.12, gloss: 0.5, size: 0.5 });
    food.bits(
      s,
      c,
      inside,
      260,
      ["#e8c79a", "#f0d6ae", "#d9ae7c"],
      4,
      { tall: 3, wobble: 0, gloss: 0.7 },
      0.97,
    );
    // `coffeeBean` stands at the end of the file; as a function declaration it can be used here
    // all the same.
    food.strew(c, { x: 410, y: 90, radius: 46 }, 11, (x, y) => coffeeBean(s, x, y, c.turn()), 0.95);
  },
  cappuccino: (s, c) => {
    table.linen(s, "#8c7a62");
    const coffee = cup(s, "#f1ece2", "#f1ece2");
    table.pour(s, coffee, { hex: "#a3622c", deep: "#8c4f20", thick: 0.06, gloss: 0.55 });
    const milk = colour("#fbf0dc");
    // Changes the colour of the drink and leaves height and gloss alone, so the pattern lies flush
    // in the surface. It has to follow the pour, which would cover it.
    s.paint(coffee.x, coffee.y, coffee.radius, 0, (u, v, spot) => {
      // A leaf, as the barista pours it.
      const along = (v + 62) / 124;
      // Along the leaf, 0 is the top at v = -62 and 1 the bottom at v = 62. Values outside must
      // leave here, since a negative base with a fractional power would give NaN below.
      if (along < 0 || along > 1) return false;
      // Half the width at this place: 0 at both ends and at most 62. The power of 0.72 moves the
      // widest part up, to `along` = 0.38 or about v = -15.
      const half = 62 * Math.sin(Math.PI * along ** 0.72) ** 0.8;
      // Seven bands along the leaf. As the distance from the middle line is subtracted, they bend
      // alike on both sides: 46 units out, a band is shifted by one whole period. Where the wave
      // drops below -0.15 the coffee shows, except for a stem 3 wide on either side.
      const band = Math.sin((along * 7 - Math.abs(u) / 46) * Math.PI * 2);
      if (Math.abs(u) > half || (band < -0.15 && Math.abs(u) > 3)) return false;
      tint(spot, milk, 0.95);
      return true;
    });
    food.strew(c, { x: 402, y: 88, radius: 44 }, 8, (x, y) => coffeeBean(s, x, y, c.turn()), 0.95);
    food.piece(s, 112, 284, {
      hex: "#c98a42",
      deep: "#9c5f22",
      wide: 34,
      high: 15,
      angle: 0.5,
      tall: 12,
      corners: 5,
      flat: 5,
    });
  },
  "mango-lassi": (s, c) => {
    table.linen(s, "#3f5a50");
    const glass = drink(s, c, { hex: "#f6b32c", deep: "#f0a41c", size: 122 });
    // A second, thicker pour goes over the one from `drink` and gives the smooth, less glossy top
    // that the nuts and saffron lie on.
    table.pour(s, glass, { hex: "#f7b93a", deep: "#f2a824", thick: 0.5, gloss: 0.7 });
    // The circle keeps the glass's centre and level but has a radius of its own, which gathers the
    // nuts around the middle.
    nuts(s, c, { ...glass, radius: 66 }, 50);
    saffron(s, c, { ...glass, radius: 70 }, 18);
    food.strew(
      c,
      { x: 392, y: 236, radius: 52 },
      9,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#f7a21a",
          deep: "#e88c0c",
          wide: 17,
          angle: c.turn(),
          tall: 17,
          ...food.CUBE,
          gloss: 0.9,
        }),
      0.9,
    );
    mintSprig(s, 372, 92, 20);
  },
  "salted-buttermilk": (s, c) => {
    table.wood(s, "#6b4226");
    const pot = table.bowl(s, 126, { x: 216, y: 184, hex: "#a8582c", tall: 56 });
    table.pour(s, pot, { hex: "#fbf7ea", deep: "#f2ecd8", thick: 0.08, gloss: 0.85 });
    food.bits(s, c, pot, 50, ["#fdfbf4"], 4, { tall: 2.4, wobble: 0, gloss: 0.9 }, 0.98);
    // Radius 70 replaces the pot's own, so the spices stay near the centre while the bubbles above
    // may spread further.
    food.bits(s, c, { ...pot, radius: 70 }, 90, ["#5a3214", "#8c5a28"], 2.6, { high: 1.4 });
    food.strew(
      c,
      pot,
      5,
      (x, y) => food.leaf(s, x, y, { hex: "#2f5c18", size: 17, angle: c.turn(), narrow: 0.36 }),
      0.5,
    );
    food.garnish(s, c, pot, 4, 0.6);
    food.chilli(s, 376, 96, 38, 0.8, "#4d8a22");
    food.chilli(s, 386, 230, 34, 5.2, "#4d8a22");
  },
  "fresh-lime-soda": (s, c) => {
    table.stone(s, "#2f5a66");
    const glass = drink(s, c, {
      hex: "#dfe6b4",
      deep: "#cfdc96",
      cubes: 5,
      bubbles: 90,
      straw: "#4d8a22",
    });
    // Fruit and mint are placed from the returned `glass`, so they move along when the glass does.
    // The two slices on the table further down have fixed places.
    food.slice(s, glass.x - 34, glass.y + 14, 38, food.LIME);
    food.slice(s, glass.x + 32, glass.y + 44, 32, food.LIME);
    mintSprig(s, glass.x - 12, glass.y - 46, 17);
    for (const [x, y] of [
      [396, 232],
      [424, 274],
    ] as const)
      food.slice(s, x, y, 33, { ...food.LIME, tall: 15 });
  },
  "watermelon-cooler": (s, c) => {
    table.linen(s, "#7b8f55");
    const glass = drink(s, c, {
      hex: "#cf2f35",
      deep: "#b51f2a",
      cubes: 4,
      bubbles: 30,
      straw: "#f0f0e4",
    });
    mintSprig(s, glass.x - 22, glass.y - 30, 19);
    food.strew(
      c,
      glass,
      5,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#e04448",
          deep: "#c22c34",
          wide: 15,
          angle: c.turn(),
          tall: 14,
          ...food.CUBE,
          gloss: 0.9,
        }),
      0.7,
    );
    // Each wedge takes two shapes, first the rind of size 66 and then the flesh of size 55 on top.
    // The flesh moves 5 units along the wedge's own angle, for 0.4 radians about 4.6 right and 1.9
    // down. Turned the other way round, the rind would cover the flesh.
    for (const [x, y, angle] of [
      [398, 216, 0.4],
      [372, 286, 2.2],
    ] as const) {
      food.wedge(s, x, y, { hex: "#3b7a24", brown: "#2a5a18", size: 66, angle, tall: 12, char: 0 });
      food.wedge(s, x + Math.cos(angle) * 5, y + Math.sin(angle) * 5, {
        hex: "#dd3a40",
        brown: "#e88a80",
        size: 55,
        angle,
        tall: 5,
        char: 0,
        gloss: 0.8,
      });
      food.bits(s, c, { x, y, radius: 20 }, 7, ["#1f120c"], 3.4, { high: 2.2 });
    }
  },
  "tender-coconut-water": (s, c) => {
    table.leafPlate(s, 270, 210);
    food.piece(s, 218, 188, {
      hex: "#6f8f34",
      deep: "#4d6a20",
      wide: 142,
      high: 134,
      tall: 72,
      wobble: 0.06,
      bumps: 1.5,
      grain: 20,
      gloss: 0.45,
      sunk: 0,
    });
    food.piece(s, 218, 188, {
      hex: "#e9dfbf",
      deep: "#cfc294",
      wide: 94,
      high: 88,
      tall: 9,
      flat: 9,
      wobble: 0.08,
      gloss: 0.2,
      sunk: 0,
    });
    // No vessel hands back an area here, so centre, radius and level are written out. The centre
    // repeats that of the shell and its cut face, and the three have to move together.
    const water = { x: 218, y: 188, radius: 68, level: 74 };
    table.pour(s, water, { hex: "#fbfaf0", deep: "#fbfaf0", thick: 0, gloss: 0.6 });
    // The liquid is narrower by 11 and lower by 5 than the white pour before it, which leaves a
    // rim of flesh standing around it.
    table.pour(
      s,
      { ...water, radius: 57, level: 69 },
      { hex: "#dfe6d4", deep: "#cfdac4", thick: 0.05, gloss: 1 },
    );
    food.cord(
      s,
      [
        [232, 182],
        [352, 62],
      ],
      { hex: "#d9541c", stripes: "#fbf6ea", thick: 7, on: 88, gloss: 0.8 },
    );
    food.bits(s, c, water, 14, ["#fbfaf0"], 3, { tall: 1.6, gloss: 1 }, 0.7);
  },
  "virgin-mojito": (s, c) => {
    table.wood(s, "#4b3020", 0.1);
    const glass = drink(s, c, {
      hex: "#c4d69a",
      deep: "#a9c27a",
      cubes: 7,
      bubbles: 60,
      straw: "#2b1d26",
    });
    food.strew(
      c,
      glass,
      9,
      (x, y) =>
        food.leaf(s, x, y, { hex: c.pick(["#3f8424", "#347320"]), size: 18, angle: c.turn() }),
      0.78,
    );
    food.slice(s, glass.x + 40, glass.y + 38, 34, food.LIME);
    food.slice(s, glass.x - 48, glass.y + 30, 30, food.LIME);
    mintSprig(s, glass.x - 16, glass.y - 34, 22);
    mintSprig(s, 404, 256, 26);
  },
  "draught-lager": (s, c) => {
    table.wood(s, "#3f2a1e", 0.1);
    table.plate(s, 142, { x: 208, y: 184, hex: "#c9a25e", speckled: false });
    // Set to x = 208 to stand in the middle of the plate above; y can stay at the default of 184,
    // which the plate uses too.
    const glass = drink(s, c, { hex: "#e0a020", deep: "#cf8c12", size: 116, x: 208 });
    // The foam is a second pour in 88 percent of the glass's radius, so a ring of beer stays in
    // view around it. Its level is set by hand, and the bubbles go on afterwards.
    table.pour(
      s,
      { ...glass, radius: glass.radius * 0.88, level: 54 },
      { hex: "#fdf6e2", deep: "#f7ebc8", thick: 0.4, gloss: 0.3, size: 0.5 },
    );
    food.bits(
      s,
      c,
      glass,
      240,
      ["#fffaf0", "#f7ebc8"],
      4.2,
      { tall: 3, wobble: 0, gloss: 0.4 },
      0.9,
    );
    const bar = table.bowl(s, 66, { x: 396, y: 246, hex: "#38464a", tall: 26 });
    food.bits(
      s,
      c,
      bar,
      58,
      ["#c98a42", "#b5763a", "#d99f58"],
      10,
      { high: 6.5, tall: 10, gloss: 0.5 },
      0.85,
    );
    food.bits(s, c, bar, 40, ["#fdfaf2"], 1.6);
  },
  "marigold-spritz": (s, c) => {
    table.stone(s, "#33464f");
    const glass = drink(s, c, {
      hex: "#f0701c",
      deep: "#de560c",
      cubes: 5,
      bubbles: 70,
      size: 124,
    });
    food.slice(s, glass.x + 40, glass.y - 26, 46, food.ORANGE);
    // Two flowers from the same loops, a small one placed from the glass and a larger one at a
    // fixed place on the table.
    for (const [x, y, size] of [
      [glass.x - 30, glass.y + 32, 25],
      [400, 240, 38],
    ] as const)
      for (let ring = 3; ring > 0; ring--)
        for (let petal = 0; petal < 6 + ring * 3; petal++) {
          const angle = (petal / (6 + ring * 3)) * 6.283 + ring;
          const out = (size * ring) / 3.6;
          food.leaf(s, x + Math.cos(angle) * out, y + Math.sin(angle) * out, {
            hex: ring % 2 ? "#f29a0c" : "#ee8208",
            size: size * 0.4,
            angle,
            narrow: 0.75,
            curl: 0.35,
          });
        }
  },
  "old-fashioned": (s, c) => {
    table.wood(s, "#5b3a24", 0.1);
    const glass = drink(s, c, { hex: "#c4661a", deep: "#a34c0c", size: 126 });
    // No `cubes` are asked for above, because this drink takes one big block: 56, where a loose
    // cube in a glass of 126 would be about 30.
    food.ice(s, glass.x - 8, glass.y + 8, 56, 0.4, "#e8c9a0");
    food.cord(s, food.arc(glass.x + 30, glass.y - 10, 52, 3.6, 6), {
      hex: "#ee8a1c",
      deep: "#d06a0c",
      thick: 12,
      end: 8,
      tall: 0.5,
      gloss: 0.6,
      on: 66,
    });
    food.piece(s, glass.x + 54, glass.y + 46, {
      hex: "#6a0c1c",
      wide: 15,
      tall: 18,
      wobble: 0.02,
      bumps: 0.1,
      gloss: 1,
    });
    food.slice(s, 406, 250, 38, { ...food.ORANGE, tall: 14 });
    food.bits(s, c, { x: 392, y: 96, radius: 34 }, 5, ["#b5702a", "#a8622a"], 13, {
      ...food.CUBE,
      tall: 16,
      bumps: 1.5,
    });
  },
  "red-sangria": (s, c) => {
    table.linen(s, "#c98a3a");
    // Three loose ice cubes go in with the drink; the fruit is laid over them afterwards, from the
    // large slices down to the seeds and the mint.
    const glass = drink(s, c, { hex: "#7a0f22", deep: "#5c0816", cubes: 3, size: 126 });
    food.slice(s, glass.x - 40, glass.y - 22, 42, food.ORANGE);
    food.slice(s, glass.x + 42, glass.y + 34, 36, food.LEMON);
    food.bits(s, c, glass, 34, ["#b5122c", "#cf2440"], 6.5, { tall: 8, gloss: 1 });
    mintSprig(s, glass.x + 30, glass.y - 46, 17);
    food.cord(
      s,
      [
        [352, 276],
        [436, 220],
      ],
      { hex: "#8a4a20", deep: "#5a2a10", thick: 9, bumps: 2 },
    );
    food.slice(s, 404, 96, 36, { ...food.ORANGE, tall: 14 });
  },
};

/**
 * Draws one bean and then cuts its groove into it. The groove changes what it finds on the
 * surface, so the bean has to be there first, with the same centre and angle.
 */
function coffeeBean(s: Surface, x: number, y: number, angle: number) {
  food.piece(s, x, y, {
    hex: "#54291a",
    deep: "#35160c",
    wide: 13,
    high: 9,
    angle,
    tall: 11,
    wobble: 0.04,
    bumps: 0.3,
    gloss: 0.7,
  });
  // The length of this pair is 11 whatever the angle, so the groove ends 2 units short of the
  // bean's tips at 13.
  const tip: food.Point = [Math.cos(angle) * 11, Math.sin(angle) * 11];
  s.paint(x, y, 13, angle, (u, v, spot) => {
    // Keeps a band one unit to either side of a shallow S curve along the bean; the rest stays
    // untouched.
    if (Math.abs(v + Math.sin(u / 4)) > 1 || Math.abs(u) > Math.hypot(...tip)) return false;
    shade(spot, 0.35);
    // Lowering the band as well as darkening it lets the light treat it as a real dent.
    spot.height -= 1.5;
    return true;
  });
}
