/*
 * Paints one picture for each product of a market, keyed by product name in a table of recipes. A
 * recipe first lays a ground over the surface (wood, stone or linen) and then paints the goods on
 * it, so later calls cover earlier ones and their order matters. Loose goods are strewn by a
 * shared grid filler that calls back with a jittered position, and the round ones get their whole
 * recipe from a factory. Vessels and single objects are placed at fixed coordinates instead.
 */
import type { Chance } from "./chance";
import {
  arc,
  bits,
  CUBE,
  cord,
  coriander,
  heap,
  leaf,
  type Piece,
  piece,
  prawn,
  rice,
} from "./food";
import type { Recipes } from "./recipe";
import { colour, HEIGHT, MIDDLE, type Surface, tint, WIDTH } from "./surface";
import { board, bowl, linen, pour, stone, wood } from "./tableware";

/** Fills the whole picture, as one looks into a crate: nothing of its bottom is seen. */
function crate(chance: Chance, gap: number, put: (x: number, y: number) => void) {
  // The second layer is painted after the whole of the first and starts half a gap further up and
  // left, so its pieces land over the holes between the first ones. With a gap of 58 it starts at
  // -29, -29. Both loops step by a share of the gap, so a gap of zero would never end.
  for (const layer of [0, 1]) {
    // Running one gap past the far edge keeps the border filled, even when the shift pulls a piece
    // back by a fifth of a gap.
    for (let y = -gap * layer * 0.5; y < HEIGHT + gap; y += gap * 0.86) {
      for (let x = -gap * layer * 0.5; x < WIDTH + gap; x += gap) {
        // Drawn anew for x and for y, so pieces stray in both directions independently. A gap of
        // 88 gives at most 17.6 either way.
        const shift = () => chance.between(-0.2, 0.2) * gap;
        put(x + shift(), y + shift());
      }
    }
  }
}

/**
 * Builds a recipe for round goods. The stalks are named here only as a type, but the table below
 * reads them while the module loads, so they must stay declared above it.
 */
const round =
  (wide: number, hexes: readonly string[], more: Partial<Piece>, top?: (typeof stalks)[string]) =>
  (surface: Surface, chance: Chance) => {
    wood(surface);
    crate(chance, wide * 2.05, (x, y) => {
      // The spread comes last, so a recipe's own fields beat the random ones: potatoes are always
      // 34 high, not somewhere between 39.1 and 46.
      piece(surface, x, y, {
        hex: chance.pick(hexes),
        wide: wide * chance.between(0.9, 1.1),
        high: wide * chance.between(0.85, 1),
        angle: chance.turn(),
        sunk: 0.3,
        ...more,
      });
      // Gets the already shifted position, so the stalk sits on the centre of the fruit just
      // painted and over it. Without a stalk, as for limes, nothing is called.
      top?.(surface, chance, x, y);
    });
  };

const stalks: Record<string, (surface: Surface, chance: Chance, x: number, y: number) => void> = {
  tomato(surface, chance, x, y) {
    const from = chance.turn();
    for (let turn = 0; turn < 5; turn++) {
      // 1.26 is about a fifth of a full turn in radians, so five leaves make an even star around a
      // random start.
      const angle = from + turn * 1.26;
      leaf(surface, x + Math.cos(angle) * 9, y + Math.sin(angle) * 9, {
        hex: "#4c7d2a",
        size: 10,
        angle,
        narrow: 0.24,
      });
    }
  },
  onion(surface, chance, x, y) {
    piece(surface, x, y, { hex: "#b98a5c", wide: 5, tall: 9, angle: chance.turn(), gloss: 0.1 });
  },
  orange(surface, _chance, x, y) {
    piece(surface, x, y, { hex: "#6f7f33", wide: 3.2, tall: 3 });
  },
};

/** A box of pressed fibre: one long hollow, and two short ones beside it. */
function mealBox(surface: Surface) {
  const fibre = colour("#e3d5b5");
  const [wide, high] = [190, 128];
  // The dividing wall runs at u = 20: the long hollow spans -190 to 20, the short ones 20 to 190.
  surface.paint(MIDDLE.x, MIDDLE.y, 240, -0.08, (u, v, spot) => {
    // How far it is to the nearest wall, seen from within a hollow.
    const across = u < 20 ? Math.min(u + wide, 20 - u) : Math.min(u - 20, wide - u);
    // Right of the divider, the distance to v = 0 counts too, which raises a second wall there and
    // splits that side in two.
    const along = u < 20 ? high - Math.abs(v) : Math.min(high - Math.abs(v), Math.abs(v));
    const inside = Math.min(across, along);
    // Leaves a rim of 12 beyond the outer walls; spots further out are refused before anything is
    // written to them.
    if (Math.abs(u) > wide + 12 || Math.abs(v) > high + 12) return false;
    tint(spot, fibre);
    // Stays at the rim's 44 up to 7 from a wall, slopes down over the next 16, then lies flat at
    // 8. At 15 from a wall it is halfway, 44 - 18 = 26. Outside the hollows the distance is
    // negative and is clamped to the rim.
    spot.height = 44 - 36 * Math.min(1, Math.max(0, inside - 7) / 16);
    spot.gloss = 0.08;
    return true;
  });
}

/** What the market's sellers offer, by the product's name. */
export const PRODUCE: Recipes = {
  "vine-tomatoes": round(
    43,
    ["#c8200f", "#d22c12", "#b81a0e"],
    { deep: "#8f1209", wobble: 0.07, bumps: 0.2, gloss: 0.95, tall: 44 },
    stalks.tomato,
  ),
  "red-onions": round(
    40,
    ["#8c2350", "#7b1c45", "#9c2f5c"],
    { deep: "#55102f", wobble: 0.07, bumps: 0.5, grain: 16, gloss: 0.65, tall: 40 },
    stalks.onion,
  ),
  potatoes: round(46, ["#c99f5e", "#bd9150", "#d3ab6c"], {
    deep: "#8f6631",
    high: 34,
    wobble: 0.12,
    bumps: 0.9,
    gloss: 0.08,
    tall: 34,
  }),
  "nagpur-oranges": round(
    44,
    ["#ee7d0e", "#f28a17", "#e67209"],
    { deep: "#c75a06", wobble: 0.05, bumps: 0.55, grain: 3, gloss: 0.5, tall: 44 },
    stalks.orange,
  ),
  limes: round(31, ["#7fa722", "#91b52c", "#6e981c"], {
    deep: "#56791a",
    wobble: 0.05,
    bumps: 0.4,
    grain: 3,
    gloss: 0.65,
    tall: 30,
  }),
  "baby-spinach"(surface, chance) {
    wood(surface, "#24380f");
    crate(chance, 27, (x, y) =>
      leaf(surface, x, y, {
        hex: chance.pick(["#2f6b1c", "#3b7d24", "#28601a"]),
        size: chance.between(26, 38),
        angle: chance.turn(),
        narrow: 0.62,
        gloss: 0.5,
      }),
    );
  },
  coriander(surface, chance) {
    wood(surface, "#24380f");
    // The inner call reaches the imported function, not this recipe: a method's name is not in
    // scope within its own body.
    crate(chance, 19, (x, y) => coriander(surface, chance, x, y, chance.between(15, 21)));
  },
  "malai-paneer"(surface, chance) {
    wood(surface, "#6b4226", 0.05);
    crate(chance, 62, (x, y) =>
      piece(surface, x, y, {
        ...CUBE,
        hex: chance.pick(["#f6efdc", "#faf4e4", "#f1e8d2"]),
        deep: "#e2d5b6",
        wide: chance.between(27, 33),
        angle: chance.between(-0.4, 0.4),
        tall: 30,
        bumps: 0.6,
        gloss: 0.3,
      }),
    );
  },
  "set-curd"(surface) {
    wood(surface);
    const pot = bowl(surface, 150, { ...MIDDLE, hex: "#a4552f", tall: 40 });
    // Needs the radius the bowl returns, so the bowl has to be made first.
    heap(surface, { ...MIDDLE, radius: pot.radius }, 5, "#fbf7ec", 0.02);
  },
  "black-pepper"(surface, chance) {
    wood(surface, "#1d1510");
    crate(chance, 15, (x, y) =>
      piece(surface, x, y, {
        hex: chance.pick(["#35271d", "#453226", "#281d16"]),
        deep: "#120c08",
        wide: 8.5,
        bumps: 1,
        grain: 2.4,
        gloss: 0.2,
      }),
    );
  },
  "house-garam-masala"(surface, chance) {
    wood(surface);
    const cup = bowl(surface, 150, { ...MIDDLE, hex: "#d8c7a2", tall: 30 });
    heap(surface, { ...MIDDLE, radius: cup.radius * 0.97 }, 34, "#8a4f22", 0.05);
    // Scattered after the heap so that the flecks lie on top of it, and over the full radius,
    // slightly wider than the heap's 0.97.
    bits(
      surface,
      chance,
      { ...MIDDLE, radius: cup.radius },
      420,
      ["#6d3a16", "#a5652f", "#55290e"],
      1.8,
      {},
    );
  },
  "aged-basmati-rice"(surface, chance) {
    wood(surface, "#d9cba6");
    const everywhere = { ...MIDDLE, radius: 330 };
    rice(surface, chance, everywhere, ["#f0e4c3", "#e6d6ae", "#f6edd3"], 9000, 11);
  },
  "green-chillies"(surface, chance) {
    wood(surface, "#24380f");
    crate(chance, 58, (x, y) => {
      const angle = chance.turn();
      // Spans one radian, so a chilli is about as long as its radius, 95 to 125, and bends gently.
      const line = arc(x, y, chance.between(95, 125), angle, angle + 1, 24);
      const hex = chance.pick(["#4f8f1f", "#5f9f2a", "#3f7d18"]);
      cord(surface, line, { hex, deep: "#27500d", thick: 15, end: 2, gloss: 0.9 });
      // The stalk goes on the line's first point; the default covers a line without points.
      const [stalk = [x, y]] = line;
      piece(surface, stalk[0], stalk[1], { hex: "#7f9a4a", wide: 9, tall: 8 });
    });
  },
  "alphonso-mangoes": round(
    62,
    ["#f2a71f", "#eeb02f", "#f09a1c"],
    { deep: "#ea9422", high: 48, wobble: 0.07, bumps: 0.1, grain: 30, gloss: 0.45, tall: 46 },
    stalks.onion,
  ),
  "full-cream-milk"(surface) {
    stone(surface);
    const can = bowl(surface, 158, { ...MIDDLE, hex: "#c6ccd0", metal: 0.85, tall: 70 });
    pour(surface, can, { hex: "#fdfaf1", deep: "#f3ecd9", thick: 0.05, gloss: 0.6 });
  },
  "unsalted-butter"(surface) {
    linen(surface);
    board(surface, 205, 130);
    const butter = { ...CUBE, hex: "#f8e39a", deep: "#e9c868", bumps: 0.25, gloss: 0.45 };
    piece(surface, 190, 180, { ...butter, wide: 100, high: 66, tall: 58, angle: -0.1 });
    // Two slices beside the block, the further one lower, at 22 against 34.
    for (const [x, tall] of [
      [322, 34],
      [362, 22],
    ] as const) {
      piece(surface, x, 170, { ...butter, wide: 16, high: 64, tall, angle: -0.02 });
    }
  },
  "green-cardamom-8-mm"(surface, chance) {
    wood(surface, "#4a4a20");
    crate(chance, 34, (x, y) =>
      piece(surface, x, y, {
        hex: chance.pick(["#a3b05f", "#93a350", "#b2bb72"]),
        deep: "#66752f",
        wide: chance.between(27, 32),
        high: 14,
        angle: chance.turn(),
        corners: 1.7,
        wobble: 0.05,
        bumps: 0.3,
        gloss: 0.2,
      }),
    );
  },
  "sugarcane-meal-box-3-parts"(surface) {
    stone(surface);
    mealBox(surface);
  },
  "areca-leaf-bowl"(surface) {
    linen(surface);
    for (const [x, y, radius] of [
      [150, 130, 105],
      [345, 150, 95],
      [240, 270, 110],
    ] as const) {
      bowl(surface, radius, { x, y, hex: "#c49a63", tall: 34, hammered: true });
    }
  },
  "paper-carry-bag"(surface) {
    wood(surface);
    const paper = { ...CUBE, corners: 14, hex: "#c0935f", deep: "#a97c4a", gloss: 0.05 };
    piece(surface, 240, 215, { ...paper, wide: 130, high: 130, tall: 26, bumps: 0.5 });
    for (const radius of [44, 52]) {
      // Half a circle from π to 2π, where the sine is negative, so the handle rises from y = 88
      // towards the top of the picture.
      const handle = arc(240, 88, radius, Math.PI, Math.PI * 2, 40);
      cord(surface, handle, { hex: "#a87a48", thick: 5, gloss: 0.1 });
    }
  },
  "seer-fish-steaks"(surface, chance) {
    stone(surface, "#b9c9cf");
    for (const [x, y] of [
      [130, 110],
      [320, 105],
      [215, 225],
      [405, 245],
      [50, 270],
    ] as const) {
      const angle = chance.between(-0.5, 0.5);
      // One angle is shared by both layers of a steak, so the smaller one lies square within the
      // larger and leaves an even edge of 8 showing.
      const cut = { ...CUBE, corners: 2.4, angle, tall: 26, gloss: 0.5 };
      piece(surface, x, y, { ...cut, hex: "#75838a", wide: 92, high: 68 });
      // Must follow the larger, darker piece, which would otherwise hide it; its own height of 8
      // replaces the shared 26.
      piece(surface, x, y, {
        ...cut,
        hex: "#efd3c6",
        deep: "#d9a593",
        wide: 84,
        high: 60,
        tall: 8,
      });
      piece(surface, x, y, { hex: "#f6ece2", wide: 11, tall: 5 });
    }
  },
  "tiger-prawns"(surface, chance) {
    stone(surface, "#b9c9cf");
    crate(chance, 92, (x, y) => prawn(surface, x, y, chance.between(32, 38), chance.turn()));
  },
};
