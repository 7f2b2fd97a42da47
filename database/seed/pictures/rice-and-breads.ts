/*
 * Lays out rice dishes and breads, one function per dish name, by changing a surface that the
 * caller hands in. A recipe first covers the table, then sets down a vessel, plate or board, and
 * then adds food from the bottom up. The surface keeps one height and one colour per point, so the
 * order of calls decides what stays visible. Bowls and pots hand back the area they offer, and the
 * helpers at the top fill that area, so a new pot size carries over to its contents.
 */
import type { Chance } from "./chance";
import * as food from "./food";
import type { Recipes } from "./recipe";
import type { Surface } from "./surface";
import * as table from "./tableware";

const SAFFRON = ["#f5ead0", "#f0d9a0", "#e6a532", "#fbf4e4", "#d98a22"];
const WHITE = ["#fbf6ea", "#f3ead6", "#fffaf2"];
const CENTRE = { x: 240, y: 180 };

/**
 * Fills a pot in two layers, a mound in one plain colour and then single grains over it. The mound
 * takes the second entry of `colours`, so a list needs at least two; the cast keeps the compiler
 * from pointing out a shorter one.
 */
function riceIn(
  surface: Surface,
  chance: Chance,
  pot: table.Filled,
  colours: readonly string[],
  count = 2300,
) {
  // The mound comes first so that gaps between the grains show a rice colour and not the bottom of
  // the pot. It also reaches slightly further out: for a pot radius of 100 it gets 99 and the
  // grains get 96.
  food.heap(surface, { ...pot, radius: pot.radius * 0.99 }, 22, colours[1] as string, 0.05);
  food.rice(surface, chance, { ...pot, radius: pot.radius * 0.96 }, colours, count, 7.4);
}

const friedOnions = (s: Surface, c: Chance, pot: table.Filled, count = 60) =>
  food.shreds(s, c, pot, count, ["#6f3410", "#8c4a18", "#572608"], 13, 1.9, 0.55);

/**
 * The area needs no fill level here, so a plain circle does as well as a pot. The steamed rice
 * relies on that for its single sprig.
 */
const mint = (s: Surface, c: Chance, pot: Omit<table.Filled, "level">, count = 5, share = 0.6) =>
  food.strew(
    c,
    pot,
    count,
    (x, y) => {
      // One angle serves both leaves, which fan out 0.7 radians to either side of it. With an
      // angle of 0 they sit at about (x + 6.9, y - 5.8) and (x + 6.9, y + 5.8). Drawing a new
      // angle for each leaf would pull the pair apart.
      const angle = c.turn();
      for (const turn of [-0.7, 0.7])
        food.leaf(s, x + Math.cos(angle + turn) * 9, y + Math.sin(angle + turn) * 9, {
          hex: "#3f8424",
          size: 11,
          angle: angle + turn,
        });
    },
    share,
  );

export const RICE_AND_BREADS: Recipes = {
  "hyderabadi-chicken-biryani": (s, c) => {
    table.wood(s, "#4b3020", -0.1);
    const pot = table.handi(s, 148);
    riceIn(s, c, pot, SAFFRON);
    food.strew(
      c,
      pot,
      6,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#b5652a",
          deep: "#7a3610",
          wide: 31,
          high: 23,
          angle: c.turn(),
          char: 0.3,
          gloss: 0.55,
          sunk: 0.25,
        }),
      0.66,
    );
    // A thin second helping after the meat, 220 grains against the first 2300, puts some rice over
    // the pieces so that they look buried. Onions and mint follow because they belong above it.
    food.rice(s, c, { ...pot, radius: pot.radius * 0.9 }, SAFFRON, 220, 7.4);
    friedOnions(s, c, pot, 40);
    mint(s, c, pot);
  },
  "lamb-biryani": (s, c) => {
    table.stone(s, "#5d2f26");
    const pot = table.bowl(s, 162, { hex: "#ece1cc" });
    riceIn(s, c, pot, ["#ecd6a8", "#dcb978", "#c98f42", "#f6ead0"]);
    food.strew(
      c,
      pot,
      7,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#7a3c1c",
          deep: "#4a200e",
          wide: 27,
          high: 22,
          angle: c.turn(),
          corners: 3.2,
          gloss: 0.6,
          sunk: 0.25,
          bumps: 1.6,
        }),
      0.7,
    );
    food.rice(s, c, { ...pot, radius: pot.radius * 0.9 }, ["#f6ead0", "#dcb978"], 240, 7.4);
    friedOnions(s, c, pot, 90);
    food.bits(s, c, pot, 9, ["#eccb92"], 8, { high: 5 }, 0.7);
    mint(s, c, pot, 4);
  },
  "vegetable-biryani": (s, c) => {
    table.linen(s, "#c98a3a");
    const pot = table.bowl(s, 162, { hex: "#2c4b50" });
    riceIn(s, c, pot, SAFFRON);
    // `CUBE` is spread before `gloss` and `tall`, so the values written here win over its own.
    // Moving the spread to the end would turn that round.
    food.bits(s, c, pot, 24, ["#dd6a1c", "#e67c28"], 9, { ...food.CUBE, gloss: 0.5, tall: 10 });
    food.bits(s, c, pot, 30, ["#5c9427", "#6fa632"], 7, { tall: 9, wobble: 0.03, gloss: 0.5 });
    food.strew(c, pot, 5, (x, y) => food.floret(s, c, x, y, 20, "#f0e2b8", "#c9a860"), 0.7);
    food.rice(s, c, { ...pot, radius: pot.radius * 0.9 }, SAFFRON, 240, 7.4);
    friedOnions(s, c, pot, 25);
    mint(s, c, pot, 5, 0.75);
  },
  "jeera-rice": (s, c) => {
    table.wood(s, "#5b3a24", 0.1);
    const pot = table.handi(s, 146);
    riceIn(s, c, pot, WHITE);
    food.bits(s, c, pot, 150, ["#5a3214", "#6f4018"], 4.6, { high: 1.5, tall: 2 }, 0.92);
    food.garnish(s, c, pot, 6, 0.6);
  },
  "steamed-rice": (s, c) => {
    table.linen(s, "#8d9c7a");
    // The bowl goes straight into the helper because nothing else needs its area; the mint below
    // uses a small circle around the middle instead.
    riceIn(s, c, table.bowl(s, 156, { hex: "#27404b" }), WHITE, 2500);
    mint(s, c, { ...CENTRE, radius: 20 }, 1);
  },
  "curd-rice": (s, c) => {
    table.stone(s, "#6a4a34");
    const pot = table.bowl(s, 158, { hex: "#b5602e" });
    table.pour(s, pot, { hex: "#fbf6ea", deep: "#efe6d2", thick: 0.9, size: 0.7 });
    // No mound here: the poured curd is the ground, and 900 grains leave much of it in view.
    // Pouring after the rice would put the curd on top.
    food.rice(s, c, { ...pot, radius: pot.radius * 0.95 }, WHITE, 900, 6);
    food.bits(
      s,
      c,
      pot,
      46,
      ["#a3122a", "#c01f38"],
      6.5,
      { tall: 8, gloss: 0.95, wobble: 0.06 },
      0.75,
    );
    food.bits(s, c, pot, 60, ["#2a1810"], 2.6, { tall: 3 }, 0.6);
    food.strew(
      c,
      pot,
      6,
      (x, y) => food.leaf(s, x, y, { hex: "#2f5c18", size: 15, angle: c.turn(), narrow: 0.36 }),
      0.5,
    );
    food.chilli(s, 225, 150, 30, 0.6);
  },
  "butter-naan": (s, c) => {
    table.linen(s, "#55695e");
    table.board(s, 225, 140, -0.12);
    food.flatbread(s, 190, 206, { wide: 138, high: 88, angle: -0.5, pointed: 0.4 });
    // The second naan is laid after the first and partly over it, so the butter and the garnish
    // are placed around this one, close to (258, 168).
    food.flatbread(s, 258, 166, {
      wide: 145,
      high: 88,
      angle: -0.12,
      pointed: 0.45,
      char: 0.55,
      gloss: 0.6,
    });
    food.piece(s, 250, 160, {
      hex: "#f9dc74",
      wide: 16,
      tall: 12,
      angle: 0.5,
      ...food.CUBE,
      bumps: 0.2,
      gloss: 0.9,
    });
    food.garnish(s, c, { x: 258, y: 168, radius: 100 }, 5, 0.8);
  },
  "garlic-naan": (s, c) => {
    table.wood(s, "#4b3020", 0.2);
    table.board(s, 215, 150, 0.08, "#8f5c30");
    // Bread and toppings share one pass, so the second naan comes after the toppings of the first
    // and can cover them. The centres are about 102 apart and the topping circles have a radius of
    // 84, so the two do overlap.
    for (const [x, y, angle] of [
      [190, 140, 0.5],
      [262, 212, 0.25],
    ] as const) {
      food.flatbread(s, x, y, { wide: 140, high: 84, angle, pointed: 0.42, char: 0.6, gloss: 0.5 });
      food.bits(
        s,
        c,
        { x, y, radius: 84 },
        70,
        ["#f6ecc8", "#e9d292"],
        4.2,
        { tall: 4, corners: 4 },
        0.95,
      );
      food.bits(
        s,
        c,
        { x, y, radius: 84 },
        90,
        ["#3f7d22", "#548f2c"],
        4,
        { high: 2.4, tall: 2.6 },
        0.95,
      );
    }
  },
  "tandoori-roti": (s) => {
    table.linen(s, "#d8c3a0");
    table.plate(s, 168, { hex: "#3b4a4e" });
    food.flatbread(s, 215, 190, {
      hex: "#c08a48",
      brown: "#8a5226",
      wide: 118,
      high: 112,
      char: 0.75,
      thick: 6,
      blisters: 0.8,
    });
    food.flatbread(s, 262, 168, {
      hex: "#c69250",
      brown: "#8f572a",
      wide: 118,
      high: 113,
      angle: 1,
      char: 0.8,
      thick: 6,
      blisters: 0.9,
    });
  },
  "laccha-paratha": (s) => {
    table.wood(s, "#6b4226");
    table.plate(s, 166, { hex: "#ece2d0", line: "#3a6a72" });
    for (const [x, y] of [
      [218, 188],
      [258, 172],
    ] as const) {
      food.flatbread(s, x, y, {
        hex: "#d29a4c",
        wide: 110,
        high: 108,
        char: 0.4,
        thick: 9,
        blisters: 0.5,
        gloss: 0.45,
      });
      // Eleven cords, from radius 14 to 104, make the layers. `out` is also the starting angle, so
      // each ring begins somewhere else and the joints don't line up. The span is 5.6 to 6
      // radians, for example 6 at radius 14 and 5.9 at 23, which stays below a full turn of 6.283
      // and leaves each ring open.
      for (let out = 14; out < 106; out += 9)
        food.cord(s, food.arc(x, y, out, out, out + 5.6 + (out % 5) * 0.1, 40), {
          hex: "#dba050",
          deep: "#c08a44",
          thick: 5.2,
          end: 3,
          bumps: 3,
          gloss: 0.5,
          tall: 0.38,
        });
    }
  },
  "amritsari-kulcha": (s, c) => {
    table.stone(s, "#33464f");
    table.board(s, 200, 150, -0.05);
    food.flatbread(s, 222, 180, {
      hex: "#d59f54",
      wide: 122,
      high: 118,
      char: 0.65,
      thick: 12,
      gloss: 0.55,
    });
    // A radius of 108 is below the bread's 122 by 118, which keeps the toppings off its rim.
    const area = { x: 222, y: 180, radius: 108 };
    food.bits(s, c, area, 60, ["#3f7d22"], 4.4, { high: 2.4 });
    food.bits(s, c, area, 40, ["#2a1810"], 2.6);
    food.bits(s, c, area, 16, ["#a3122a"], 5.6, { gloss: 0.9 });
    food.piece(s, 216, 174, {
      hex: "#f9dc74",
      wide: 17,
      tall: 12,
      angle: 0.3,
      ...food.CUBE,
      bumps: 0.2,
      gloss: 0.9,
    });
    const cup = table.bowl(s, 48, { x: 382, y: 96, hex: "#ece2d0", tall: 28 });
    table.pour(s, cup, { hex: "#8c4418", deep: "#652a0c", size: 0.5 });
    food.bits(s, c, cup, 12, ["#c98d45"], 8, { gloss: 0.7 });
  },
  "masala-papad": (s, c) => {
    table.linen(s, "#7d2f2a");
    table.plate(s, 168, { hex: "#efe6d6" });
    food.flatbread(s, 240, 180, {
      hex: "#dfa23e",
      brown: "#b9782a",
      wide: 132,
      high: 128,
      thick: 4,
      char: 0.3,
      blisters: 1.3,
      gloss: 0.35,
    });
    const area = { x: 240, y: 180, radius: 104 };
    food.bits(s, c, area, 58, ["#c8321a", "#dc4a2a"], 7.5, { ...food.CUBE, gloss: 0.7 });
    food.bits(s, c, area, 50, ["#f0dbe4", "#c98db4"], 7, { ...food.CUBE, gloss: 0.5, high: 5 });
    food.bits(s, c, area, 26, ["#4d8a22"], 5.5, { gloss: 0.6 });
    food.garnish(s, c, area, 9, 0.9);
  },
  "boondi-raita": (s, c) => {
    table.stone(s, "#2f5a52");
    const pot = table.bowl(s, 150, { hex: "#b5602e" });
    table.pour(s, pot, { hex: "#fbf6ea", deep: "#f0e8d6", thick: 0.35 });
    food.bits(
      s,
      c,
      pot,
      130,
      ["#e0a336", "#eab650", "#cf8f26"],
      6,
      { tall: 8, wobble: 0.05, gloss: 0.5 },
      0.88,
    );
    // The spices get a circle of radius 70, less than half the bowl's 150, so they gather in the
    // middle while the pearls above spread through the bowl.
    food.bits(s, c, { x: 240, y: 180, radius: 70 }, 160, ["#a8281a", "#7a4a20"], 1.8, {
      tall: 1.6,
    });
    mint(s, c, pot, 3, 0.3);
  },
};
