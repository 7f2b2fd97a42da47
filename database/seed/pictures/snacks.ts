/*
 * Lays out snacks and street food, one function per dish name, on a surface that the caller hands
 * in. Each recipe covers the table, sets down what the food lies on and then builds the dish
 * upwards, since what is drawn later may hide what is there. Small helpers place the side dishes
 * that several recipes share. Two places write to the surface point by point instead of using the
 * food helpers: the rolled crêpe and the slatted floor under the dumplings. Those two must handle
 * heights themselves, because the light and shadow of the finished picture come from them.
 */
import type { Chance } from "./chance";
import * as food from "./food";
import type { Recipes } from "./recipe";
import { colour, type Surface, shade, tint } from "./surface";
import * as table from "./tableware";

const CENTRE = { x: 240, y: 180 };

const TAMARIND = "#5c2410";
const COCONUT = "#f3ead2";

/**
 * The dip hands back its own area, so the pieces follow the cup wherever a recipe puts it.
 */
function sambar(s: Surface, c: Chance, x: number, y: number) {
  const cup = table.dip(s, x, y, "#c76a1c", 50, "#c9cdd0");
  food.bits(s, c, cup, 7, ["#d8492a", "#e2a030", "#5f8f2c"], 7, food.CUBE);
}
function coconut(s: Surface, c: Chance, x: number, y: number) {
  const cup = table.dip(s, x, y, COCONUT, 42, "#c9cdd0");
  food.bits(s, c, cup, 16, ["#2a1810"], 2.4);
  // The leaf lies at the very centre of the cup and goes in last, above the specks; just its
  // direction is left to chance.
  food.leaf(s, x, y, { hex: "#2f5c18", size: 12, angle: c.turn(), narrow: 0.36 });
}

/** A crisp crêpe with the spiral that the ladle left, rolled up or flat. */
function dosa(surface: Surface, x: number, y: number, long: number, high: number, angle: number) {
  // Both colours are converted once out here, because the function passed to `paint` runs for
  // every point in reach.
  const gold = colour("#d99a3e");
  const brown = colour("#9c5216");
  // The height under the centre is read once, before painting starts, and carries the whole roll.
  // It therefore lies level and does not follow each bump below it.
  const base = surface.heightAt(x, y);
  // `paint` visits an upright square, not a turned one, so the reach has to cover the corners at
  // the given angle. For 186 by 46 a corner lies about 192 from the centre and the reach is 195. A
  // roll wider than roughly a third of `long` could lose its corners.
  surface.paint(x, y, long * 1.05, angle, (u, v, spot) => {
    // The long edges waver by two percent, about 0.9 either way for a `high` of 46.
    const edge = 1 + Math.sin(u / 9) * 0.02;
    if (Math.abs(u) > long || Math.abs(v) > high * edge) return false;
    // The strip beyond 42 percent of the half width counts as the overlapping flap. For a `high`
    // of 46 it starts at about v = 19, and its extra 3.5 in height gives the light an edge to
    // catch.
    const fold = v > high * 0.42;
    const across = v / high;
    // The rings are centred at v = -80, outside the roll, so they cross it as shallow arcs. Height
    // and browning both use this value, which keeps the dark lines on the ridges.
    const rings = Math.sin(Math.hypot(u * 0.9, v * 2 + 160) / 3.1);
    // The cross-section is half an ellipse: 30 above the base at v = 0 and about 26 halfway out,
    // where the flap lifts it to 29.5. The wavy edge lets `across` go slightly past 1, and without
    // the lower limit of 0 the root would give NaN there.
    const height =
      base + 30 * Math.sqrt(Math.max(0, 1 - across * across)) + (fold ? 3.5 : 0) + rings * 0.6;
    // Anything already as high as the roll stays in front of it. Returning before `spot` is
    // touched leaves that point as it was.
    if (height <= spot.height) return false;
    spot.height = height;
    tint(spot, gold);
    // The rings add up to 0.4 of brown and the broad patches up to 0.35, so at least a quarter of
    // the gold remains.
    tint(spot, brown, (rings * 0.5 + 0.5) * 0.4 + Math.max(0, Math.sin(u / 31 + v / 47)) * 0.35);
    shade(spot, Math.abs(u) > long - 5 ? 0.75 : 1);
    spot.gloss = 0.5;
    return true;
  });
}

const sev = (s: Surface, c: Chance, area: Omit<table.Filled, "level">, count: number) =>
  food.shreds(s, c, area, count, ["#e8ae2c", "#f2c246", "#d99a1c"], 11, 1.5);

export const SNACKS: Recipes = {
  "pani-puri": (s, c) => {
    table.linen(s, "#a83e2c");
    table.plate(s, 170, { hex: "#c9cdd0", speckled: false });
    const cup = table.dip(s, 240, 180, "#5a7422", 52, "#b5602e");
    food.garnish(s, c, cup, 2, 0.4);
    // Six shells stand on a circle of radius 104. The step of 1.047 is a sixth of a full turn, and
    // the 0.3 turns the whole ring: the first shell lands at about (339, 211).
    for (let place = 0; place < 6; place++) {
      const angle = place * 1.047 + 0.3;
      const x = 240 + Math.cos(angle) * 104;
      const y = 180 + Math.sin(angle) * 104;
      food.piece(s, x, y, {
        hex: "#e0a248",
        deep: "#b06a20",
        wide: 40,
        tall: 42,
        wobble: 0.05,
        bumps: 0.8,
        grain: 12,
        gloss: 0.45,
        sunk: 0,
      });
      // The opening sits 3 right and 2 up from the middle of its shell, and the filling below uses
      // the same shifted centre. Move one and the other has to follow.
      food.piece(s, x + 3, y - 2, {
        hex: "#5a3414",
        wide: 18,
        high: 15,
        tall: 3,
        sunk: -0.2,
        flat: 6,
      });
      food.bits(s, c, { x: x + 3, y: y - 2, radius: 15 }, 9, ["#e8c060", "#8c5a28", "#5f8f2c"], 6, {
        ...food.CUBE,
        sunk: 0,
      });
    }
  },
  "papdi-chaat": (s, c) => {
    table.stone(s, "#2f5a52");
    table.plate(s, 166, { hex: "#ece2d0", line: "#c9702a" });
    const area = { ...CENTRE, radius: 112 };
    food.strew(
      c,
      area,
      17,
      (x, y) =>
        food.flatbread(s, x, y, {
          hex: "#dfa650",
          wide: 32,
          high: 30,
          thick: 5,
          char: 0.2,
          blisters: 0.5,
        }),
      0.9,
    );
    food.strew(c, area, 10, (x, y) =>
      food.piece(s, x, y, {
        hex: "#fdf8ec",
        wide: 30,
        high: 24,
        angle: c.turn(),
        tall: 8,
        gloss: 0.8,
        bumps: 0.4,
        wobble: 0.35,
        flat: 3,
      }),
    );
    // Sauces alternate: mint on the four even lines, tamarind on the three odd ones. The arc's two
    // ends come from separate draws, so its length changes from line to line. Crisp threads, seeds
    // and herbs come afterwards and lie over the sauce.
    for (let line = 0; line < 7; line++) {
      const x = 240 + c.between(-80, 80);
      food.cord(s, food.arc(x, 180 + c.between(-60, 60), 34, c.turn(), c.turn() + 3), {
        hex: line % 2 ? TAMARIND : table.MINT_DIP,
        thick: 3.6,
        tall: 0.4,
        gloss: 1,
      });
    }
    sev(s, c, area, 150);
    food.bits(s, c, area, 26, ["#a3122a"], 5.4, { gloss: 0.9 });
    food.garnish(s, c, area, 8, 0.9);
  },
  "bhel-puri": (s, c) => {
    table.wood(s, "#6b4226");
    const pot = table.bowl(s, 160, { hex: "#2c5560" });
    food.heap(s, { ...pot, radius: pot.radius * 0.98 }, 24, "#d9b070", 0.05);
    // Colour and angle are picked inside the callback, so each of the 420 grains gets its own.
    // Picked outside, they would all look alike.
    food.strew(
      c,
      pot,
      420,
      (x, y) =>
        food.piece(s, x, y, {
          hex: c.pick(["#f5e6c4", "#edd5a4", "#f9efd8"]),
          wide: 7.4,
          high: 4.2,
          angle: c.turn(),
          tall: 5.5,
          bumps: 0.5,
          grain: 3,
        }),
      0.95,
    );
    food.bits(s, c, pot, 34, ["#c8321a", "#dc4a2a"], 7.5, { ...food.CUBE, gloss: 0.7 });
    food.bits(s, c, pot, 26, ["#a85a30", "#8f4622"], 7, { high: 5, gloss: 0.5 });
    food.bits(s, c, pot, 26, ["#e2d27a", "#c9db80"], 7, food.CUBE);
    sev(s, c, pot, 130);
    food.garnish(s, c, pot, 10, 0.85);
  },
  "punjabi-samosa": (s, c) => {
    table.linen(s, "#3f5a50");
    table.board(s, 215, 145, 0.06);
    for (const [x, y, angle] of [
      [170, 195, 0.2],
      [290, 150, 2.4],
    ] as const)
      food.wedge(s, x, y, {
        hex: "#d9943c",
        brown: "#9a5216",
        size: 118,
        tall: 66,
        angle,
        peaked: true,
        char: 0.35,
        gloss: 0.45,
      });
    table.dip(s, 302, 268, TAMARIND, 42);
    table.dip(s, 388, 226, table.MINT_DIP, 40);
    food.garnish(s, c, { x: 160, y: 105, radius: 40 }, 3);
  },
  "onion-bhaji": (s, c) => {
    table.wood(s, "#4b3020", 0.1);
    table.plate(s, 166, { hex: "#ece2d0" });
    // Each fritter is finished before the next: a lump, then 22 shreds in a circle of 36 around
    // the same point, just inside its width of 41. Shreds strewn over the whole plate would not
    // stay with their fritter.
    food.strew(
      c,
      { ...CENTRE, radius: 110 },
      7,
      (x, y) => {
        food.piece(s, x, y, {
          hex: "#c9782a",
          deep: "#8a4412",
          wide: 41,
          tall: 34,
          wobble: 0.24,
          bumps: 3,
        });
        food.shreds(
          s,
          c,
          { x, y, radius: 36 },
          22,
          ["#d08a32", "#c47a26", "#dc9a3c"],
          13,
          4.6,
          0.9,
          0.5,
        );
      },
      0.72,
    );
    table.dip(s, 372, 74, table.MINT_DIP, 42, "#b5602e");
    food.chilli(s, 108, 262, 30, 0.4, "#4d8a22");
  },
  "pav-bhaji": (s, c) => {
    table.stone(s, "#33464f");
    table.plate(s, 174, { hex: "#c9cdd0", speckled: false });
    const pot = table.bowl(s, 96, { x: 176, y: 176, hex: "#b5602e", tall: 30 });
    // The pour needs the bowl's returned area, and the butter, herbs and green pieces go on after
    // it; poured last, the mash would cover them.
    table.pour(s, pot, { hex: "#c4471a", deep: "#9a2d0c", oil: "#d8641c", thick: 1.3, size: 0.5 });
    food.bits(s, c, pot, 16, ["#5f9426"], 5.5, { gloss: 0.5 });
    food.piece(s, 176, 172, {
      hex: "#f9dc74",
      wide: 18,
      tall: 13,
      angle: 0.4,
      ...food.CUBE,
      bumps: 0.2,
      gloss: 0.95,
    });
    food.garnish(s, c, pot, 6, 0.8);
    food.bun(s, c, 320, 128, 52);
    food.bun(s, c, 326, 232, 52);
    food.bits(s, c, { x: 246, y: 288, radius: 22 }, 26, ["#e9c9dd", "#c98db4"], 6.5, food.CUBE);
    food.slice(s, 238, 66, 19, food.LEMON);
  },
  "vada-pav": (s, c) => {
    table.linen(s, "#c98a3a");
    table.board(s, 210, 145, -0.06, "#7d4f2a");
    // Built from the bottom up: lower bun, fritter, sauce, upper bun. Each layer moves a little to
    // the upper left, so an edge of the one below stays in view at the lower right. For the first
    // bun the centres go from (177, 172) over (176, 168) and (172, 164) to (163, 150).
    for (const [x, y] of [
      [168, 158],
      [300, 206],
    ] as const) {
      food.bun(s, c, x + 9, y + 14, 62, "#e8c893");
      food.piece(s, x + 8, y + 10, {
        hex: "#dc9a2a",
        deep: "#a85f10",
        wide: 59,
        tall: 24,
        wobble: 0.14,
        bumps: 2,
        flat: 4,
        gloss: 0.5,
        sunk: 0.2,
      });
      food.cord(s, food.arc(x + 4, y + 6, 55, 0, 2.4), { hex: "#a8281a", thick: 4, bumps: 2 });
      food.bun(s, c, x - 5, y - 8, 58);
    }
    food.chilli(s, 280, 72, 40, 0.5, "#4d8a22");
    food.chilli(s, 128, 262, 36, 5.8, "#4d8a22");
    food.bits(s, c, { x: 386, y: 112, radius: 26 }, 60, ["#b5341a", "#cf5024"], 4.2);
  },
  "chole-bhature": (s, c) => {
    table.wood(s, "#5b3a24");
    table.plate(s, 176, { hex: "#ece2d0", line: "#2c5560" });
    for (const [x, y] of [
      [306, 130],
      [318, 226],
    ] as const)
      food.piece(s, x, y, {
        hex: "#e3ad5a",
        deep: "#b5701e",
        wide: 76,
        high: 66,
        angle: 0.3,
        tall: 44,
        wobble: 0.08,
        bumps: 1.6,
        grain: 24,
        gloss: 0.5,
        sunk: 0,
      });
    // The bowl is set down after the two breads, so it stands in front of them where they meet.
    const pot = table.bowl(s, 84, { x: 164, y: 188, hex: "#b8643a", metal: 0.9, tall: 34 });
    table.pour(s, pot, { hex: "#71371a", deep: "#4a200c", oil: "#8a3d10", size: 0.6 });
    food.strew(
      c,
      pot,
      34,
      (x, y) =>
        food.piece(s, x, y, {
          hex: c.pick(["#b97a35", "#a86a2c"]),
          deep: "#7a4218",
          wide: 10.5,
          tall: 11,
          gloss: 0.75,
        }),
      0.9,
    );
    food.shreds(s, c, pot, 6, ["#f0d890"], 12, 1.7, 0.4);
    food.garnish(s, c, pot, 3, 0.6);
    food.onionRing(s, 196, 76, 17);
    food.onionRing(s, 214, 84, 13);
  },
  "chicken-momos": (s, c) => {
    table.stone(s, "#5d2f26");
    table.bowl(s, 166, { hex: "#b98a4a", tall: 30 });
    // Draws the slatted floor inside the steamer. The height is set outright and not added to, so
    // whatever stood within radius 146 is levelled to between 16 and 18. That is why this has to
    // run before the dumplings are placed.
    s.paint(240, 180, 148, 0, (u, v, spot) => {
      if (Math.hypot(u, v) > 146) return false;
      // A slat repeats about every 27.6 units along u. The same wave sets height and shade, so the
      // ridges are the light parts, at 0.94, and the grooves the dark ones, at 0.66.
      const slat = Math.sin(u / 4.4);
      tint(spot, colour("#d9b57a"));
      shade(spot, 0.8 + slat * 0.14);
      spot.height = 17 + slat;
      spot.gloss = 0.2;
      return true;
    });
    // Seven steps of 0.897 make one full turn, which puts neighbouring centres about 85 apart on a
    // circle of radius 98. The middle stays free for the dip.
    for (let place = 0; place < 7; place++) {
      const angle = place * 0.897;
      food.dumpling(s, 240 + Math.cos(angle) * 98, 180 + Math.sin(angle) * 98, 42, c.turn());
    }
    const cup = table.dip(s, 240, 180, "#c2301a", 42);
    food.bits(s, c, cup, 24, ["#f0d27a"], 2.4);
    food.garnish(s, c, { ...CENTRE, radius: 120 }, 5, 0.95);
  },
  "hakka-noodles": (s, c) => {
    table.linen(s, "#3d4a55");
    const pot = table.bowl(s, 162, { hex: "#b23a24" });
    food.heap(s, { ...pot, radius: pot.radius * 0.97 }, 16, "#b97a2c", 0.05);
    food.noodles(
      s,
      c,
      { ...pot, radius: pot.radius * 0.95 },
      95,
      ["#dba24a", "#cf9138", "#e6b564"],
      3.6,
    );
    food.shreds(s, c, pot, 24, ["#e0701c", "#e88430"], 20, 2.6, 0.8);
    food.shreds(s, c, pot, 18, ["#cfdc9a", "#a9c46a"], 20, 3, 0.8);
    // Fourteen more noodles after the vegetables run over some of the strips, so these look tossed
    // in and not scattered on top.
    food.noodles(s, c, { ...pot, radius: pot.radius * 0.9 }, 14, ["#dba24a", "#e6b564"], 3.6);
    // The arc runs to 6.3, a touch more than a full turn of 6.283, which closes each little ring.
    food.strew(
      c,
      pot,
      26,
      (x, y) => food.cord(s, food.arc(x, y, 4.4, 0, 6.3, 10), { hex: "#6fa632", thick: 1.6 }),
      0.85,
    );
    food.bits(s, c, pot, 60, ["#f6e3b8"], 2.6, { high: 1.6 });
  },
  "masala-dosa": (s, c) => {
    table.wood(s, "#4b3020");
    table.leafPlate(s, 226, 152);
    // The filling goes down before the crêpe, whose right end reaches x = 418 at about y = 203.
    // That end therefore covers part of the cubes, and the rest seems to spill out of the roll.
    food.strew(
      c,
      { x: 410, y: 196, radius: 26 },
      12,
      (x, y) =>
        food.piece(s, x, y, { hex: "#e2b02c", deep: "#b9801c", wide: 10, tall: 12, ...food.CUBE }),
      0.9,
    );
    dosa(s, 232, 214, 186, 46, -0.06);
    sambar(s, c, 150, 98);
    coconut(s, c, 258, 92);
    table.dip(s, 346, 98, "#b5341a", 36, "#c9cdd0");
  },
  "ghee-podi-dosa": (s, c) => {
    table.stone(s, "#33464f");
    table.leafPlate(s, 226, 156);
    food.flatbread(s, 200, 190, {
      hex: "#dc9c3c",
      brown: "#a3591a",
      wide: 128,
      high: 122,
      thick: 4,
      char: 0.1,
      blisters: 0.3,
      gloss: 0.6,
    });
    // Eighteen rings from radius 8 to 118.5 stay inside the bread's 128 by 122. As `out` also
    // gives the starting angle, the gaps left by the span of 6.1 radians are spread around.
    for (let out = 8; out < 120; out += 6.5)
      food.cord(s, food.arc(200, 190, out, out, out + 6.1, 40), {
        hex: "#d08a2c",
        deep: "#9c5216",
        thick: 2.3,
        tall: 0.35,
        gloss: 0.6,
      });
    food.bits(
      s,
      c,
      { x: 200, y: 190, radius: 116 },
      420,
      ["#b0371a", "#c9571f", "#8c2a10"],
      2.3,
      { tall: 2 },
      0.95,
    );
    sambar(s, c, 376, 110);
    coconut(s, c, 382, 226);
  },
  "idli-sambar": (s, c) => {
    table.linen(s, "#7b8f55");
    table.leafPlate(s, 222, 156);
    for (const [x, y] of [
      [128, 206],
      [218, 240],
      [206, 142],
    ] as const)
      food.piece(s, x, y, {
        hex: "#fbf7ec",
        deep: "#efe7d4",
        wide: 52,
        tall: 26,
        wobble: 0.03,
        bumps: 0.6,
        grain: 3,
        flat: 2.4,
        gloss: 0.2,
        sunk: 0,
      });
    sambar(s, c, 338, 132);
    coconut(s, c, 348, 242);
    // These leaves belong to the third cake: same centre, and a radius of 40 within its width of
    // 52. If that cake moves, this circle has to move too.
    food.strew(c, { x: 206, y: 142, radius: 40 }, 2, (x, y) =>
      food.leaf(s, x, y, { hex: "#2f5c18", size: 14, angle: c.turn(), narrow: 0.36 }),
    );
  },
  "medu-vada": (s, c) => {
    table.wood(s, "#6b4226", 0.1);
    table.leafPlate(s, 222, 156);
    for (const [x, y] of [
      [126, 200],
      [214, 246],
      [214, 134],
    ] as const)
      food.cord(s, food.arc(x, y, 29, 0, 6.4, 44), {
        hex: "#cf8a30",
        deep: "#9c5216",
        thick: 22,
        tall: 1,
        bumps: 5,
        gloss: 0.45,
        on: 6,
      });
    sambar(s, c, 338, 128);
    coconut(s, c, 344, 240);
  },
  "onion-uttapam": (s, c) => {
    table.stone(s, "#2f5a52");
    table.plate(s, 170, { hex: "#ece2d0" });
    food.flatbread(s, 216, 188, {
      hex: "#edd09a",
      brown: "#b9742a",
      wide: 122,
      high: 118,
      thick: 10,
      char: 0.2,
      blisters: 0.4,
    });
    // Toppings share one circle of radius 106, inside the bread's 122 by 118. The side dish comes
    // last, with a centre of its own.
    const area = { x: 216, y: 188, radius: 106 };
    food.bits(s, c, area, 70, ["#e9c9dd", "#c98db4", "#f4e4ec"], 8, {
      high: 5.5,
      ...food.CUBE,
      gloss: 0.5,
    });
    food.bits(s, c, area, 44, ["#c8321a", "#dc4a2a"], 7.5, { ...food.CUBE, gloss: 0.7 });
    food.strew(c, area, 20, (x, y) =>
      food.cord(s, food.arc(x, y, 4, 0, 6.3, 10), { hex: "#4d8a22", thick: 1.7 }),
    );
    food.garnish(s, c, area, 9, 0.9);
    coconut(s, c, 366, 88);
  },
};
