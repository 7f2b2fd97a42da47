/*
 * Paints curries, dry vegetable dishes and a thali, each as a recipe that takes a surface and a
 * source of chance. A recipe works in layers: the ground, the vessel, the gravy or a heap, the
 * pieces, and herbs towards the end. Those with gravy are described by colours and a filling,
 * which curry turns into a recipe; the others draw their steps themselves. Variation comes from
 * the chance passed in, so one more or one fewer draw also shifts what is drawn after it.
 */
import * as food from "./food";
import type { Recipe, Recipes } from "./recipe";
import type { Surface } from "./surface";
import * as table from "./tableware";

type Pot = table.Filled;
/**
 * What table.pour needs for the gravy, plus the choices of a dish. Only the filling is required
 * here; curry has defaults for ground, vessel and herbs.
 */
type Curry = Parameters<typeof table.pour>[2] & {
  on?: (surface: Surface) => void;
  served?: (surface: Surface) => Pot;
  with: (surface: Surface, chance: Parameters<Recipe>[1], pot: Pot) => void;
  herbs?: number;
};

const walnut = (surface: Surface) => table.wood(surface, "#5b3a24", 0.1);
const slate = (surface: Surface) => table.stone(surface, "#33464f");
const copper = (surface: Surface) => table.handi(surface, 146);
/**
 * Returns a function because the bowl can only be made once a surface exists, while the colour is
 * chosen beforehand.
 */
const inBowl = (hex: string) => (surface: Surface) => table.bowl(surface, 160, { hex });

/**
 * The filling is renamed because with is a reserved word and can't be a variable. Whatever isn't
 * named here stays in gravy and goes to table.pour. The defaults apply only to missing values, so
 * herbs: 0 really means none.
 */
const curry =
  ({ on = walnut, served = copper, with: fill, herbs = 6, ...gravy }: Curry): Recipe =>
  (surface, chance) => {
    on(surface);
    // The vessel says where its inside is; gravy, filling and herbs are all placed by this pot, so
    // it must come before them.
    const pot = served(surface);
    table.pour(surface, pot, gravy);
    fill(surface, chance, pot);
    food.garnish(surface, chance, pot, herbs, 0.7);
  };

/**
 * Scatters pieces of one look. Gloss and sunk are defaults that the look may replace, whereas
 * width and angle are set after it and drawn anew for each piece: a width of 30 varies between
 * 25.5 and 34.5.
 */
const chunks =
  (count: number, look: food.Piece): Curry["with"] =>
  (s, c, pot) =>
    food.strew(
      c,
      pot,
      count,
      (x, y) =>
        food.piece(s, x, y, {
          gloss: 0.65,
          sunk: 0.25,
          ...look,
          wide: look.wide * c.between(0.85, 1.15),
          angle: c.turn(),
        }),
      0.74,
    );

/**
 * Cubes of one kind for several dishes, which change only the colour or the count. Its own gloss
 * of 0.45 and sunk of 0.1 win over the defaults in chunks.
 */
const paneer = (hex = "#f6e3bd", count = 10) =>
  chunks(count, {
    hex,
    deep: "#e3a95c",
    wide: 21,
    high: 18,
    tall: 17,
    ...food.CUBE,
    bumps: 0.6,
    gloss: 0.45,
    sunk: 0.1,
  });

/**
 * Joins fillings into one with the same signature, so the result fits wherever a single filling
 * does.
 */
const both =
  (...parts: Curry["with"][]): Curry["with"] =>
  (...all) => {
    // The parts run in the order given and share surface, chance and pot. Swapping two of them
    // changes the layers and also the random numbers each receives.
    for (const part of parts) part(...all);
  };

/**
 * Already a filling, so it is passed by name; redChillies must first be called with a count.
 */
const curryLeaves: Curry["with"] = (s, c, pot) =>
  food.strew(
    c,
    pot,
    7,
    (x, y) => food.leaf(s, x, y, { hex: "#2f5c18", size: 15, angle: c.turn(), narrow: 0.36 }),
    0.7,
  );
const redChillies =
  (count: number): Curry["with"] =>
  (s, c, pot) =>
    food.strew(c, pot, count, (x, y) => food.chilli(s, x, y, 25, c.turn(), "#8f130a"), 0.6);

/**
 * The calls to curry run when the module loads but paint nothing yet: they return recipes that
 * wait for a surface. The helpers are constants and must therefore stand above this object.
 */
export const CURRIES: Recipes = {
  "butter-chicken": curry({
    hex: "#d4621c",
    deep: "#b03f0f",
    oil: "#e0741c",
    with: both(
      chunks(9, { hex: "#d97a30", deep: "#ac4511", wide: 30, high: 22, char: 0.35 }),
      (s, _, pot) => food.cream(s, pot.x, pot.y, 66),
    ),
  }),
  "paneer-butter-masala": curry({
    on: slate,
    served: inBowl("#efe4d2"),
    hex: "#cf5219",
    deep: "#a8330d",
    oil: "#dd6a1c",
    with: both(paneer(), (s, _, pot) => food.cream(s, pot.x + 20, pot.y - 14, 46)),
  }),
  "jain-paneer-makhani": curry({
    on: (s) => table.linen(s, "#c9ad7c"),
    // An arrow function instead of inBowl, which passes on a colour but no metal.
    served: (s) => table.bowl(s, 158, { hex: "#c9cdd0", metal: 0.8 }),
    hex: "#d97a2c",
    deep: "#bd5516",
    with: both(paneer("#f8ead0", 9), (s, c, pot) =>
      food.bits(s, c, pot, 9, ["#eed3a0"], 9, { high: 5, gloss: 0.4 }, 0.7),
    ),
    herbs: 5,
  }),
  "palak-paneer": curry({
    hex: "#4d701f",
    deep: "#2f4f12",
    with: both(paneer("#f8ecd2", 10), (s, _, pot) => food.cream(s, pot.x, pot.y, 40)),
    herbs: 0,
  }),
  "malai-kofta": curry({
    on: slate,
    served: inBowl("#7c3428"),
    hex: "#e7bd74",
    deep: "#d19a4b",
    oil: "#e6a83c",
    with: both(
      (s, c, pot) =>
        food.strew(
          c,
          pot,
          5,
          (x, y) =>
            food.piece(s, x, y, {
              hex: "#b9702a",
              deep: "#8c4714",
              wide: 35,
              tall: 34,
              wobble: 0.06,
              bumps: 0.7,
              gloss: 0.5,
            }),
          0.6,
        ),
      (s, _, pot) => food.cream(s, pot.x, pot.y, 70),
      (s, c, pot) => food.bits(s, c, pot, 26, ["#8aa83a", "#f0dcae"], 5, { high: 3 }, 0.8),
    ),
    herbs: 3,
  }),
  "dal-makhani": curry({
    hex: "#64301a",
    deep: "#47200f",
    oil: "#85401a",
    with: both(
      (s, c, pot) =>
        food.bits(
          s,
          c,
          pot,
          130,
          ["#4c2214", "#5e2c18", "#3a1a10"],
          8,
          { high: 5.5, gloss: 0.8, sunk: 0.4 },
          0.95,
        ),
      (s, _, pot) => food.cream(s, pot.x, pot.y, 78, "#fbefd8", 3.4),
      (s, _, pot) =>
        food.piece(s, pot.x + 4, pot.y, {
          hex: "#f8d766",
          wide: 15,
          angle: 0.4,
          tall: 12,
          ...food.CUBE,
          bumps: 0.2,
          gloss: 0.8,
        }),
    ),
    herbs: 5,
  }),
  "dal-tadka": curry({
    on: slate,
    served: inBowl("#e9dfcd"),
    hex: "#dd9f22",
    deep: "#c07c12",
    oil: "#c85f12",
    thick: 0.5,
    with: both(
      (s, c, pot) =>
        food.bits(
          s,
          c,
          pot,
          110,
          ["#e3ad38", "#d0901f"],
          5,
          { high: 3.6, sunk: 0.4, gloss: 0.6 },
          0.95,
        ),
      redChillies(3),
      (s, c, pot) => food.bits(s, c, pot, 50, ["#4a2a12"], 3.4, { high: 1.3 }, 0.6),
    ),
    herbs: 7,
  }),
  "chana-masala": curry({
    hex: "#8c4418",
    deep: "#652a0c",
    oil: "#a34d14",
    with: both(
      (s, c, pot) =>
        food.strew(
          c,
          pot,
          75,
          (x, y) =>
            food.piece(s, x, y, {
              hex: c.pick(["#c98d45", "#b97a35", "#d39c56"]),
              deep: "#8c4f1e",
              wide: 11,
              tall: 12,
              bumps: 0.6,
              gloss: 0.7,
              sunk: 0.25,
            }),
          0.92,
        ),
      (s, c, pot) =>
        food.strew(c, pot, 3, (x, y) => food.onionRing(s, x, y, c.between(15, 22)), 0.45),
      (s, c, pot) => food.shreds(s, c, pot, 9, ["#f0d890"], 14, 1.8, 0.4),
    ),
  }),
  "baingan-bharta": curry({
    on: slate,
    served: inBowl("#d9b27a"),
    hex: "#7a3c1a",
    deep: "#4f2410",
    thick: 1.5,
    size: 0.55,
    with: both(
      (s, c, pot) =>
        food.bits(s, c, pot, 45, ["#a8502a", "#8c4a20"], 9, { high: 6, sunk: 0.4 }, 0.95),
      (s, c, pot) =>
        food.bits(s, c, pot, 26, ["#5f9426", "#6fa530"], 7.5, {
          tall: 9,
          gloss: 0.6,
          wobble: 0.03,
        }),
    ),
    herbs: 8,
  }),
  "chicken-chettinad": curry({
    hex: "#71371a",
    deep: "#4a200c",
    oil: "#8a3d10",
    with: both(
      chunks(9, { hex: "#93501f", deep: "#5f2a0e", wide: 31, high: 23, char: 0.25 }),
      redChillies(3),
      curryLeaves,
      (s, c, pot) => food.bits(s, c, pot, 60, ["#1f120a"], 2.4),
    ),
    herbs: 0,
  }),
  "lamb-rogan-josh": curry({
    on: slate,
    hex: "#8f2411",
    deep: "#5f1208",
    oil: "#b3310d",
    with: chunks(9, {
      hex: "#7f3a1c",
      deep: "#4f1f0e",
      wide: 30,
      high: 25,
      corners: 3,
      bumps: 1.6,
    }),
    herbs: 7,
  }),
  "goan-fish-curry": curry({
    served: inBowl("#274a55"),
    on: (s) => table.linen(s, "#d9c7a5"),
    hex: "#d67a36",
    deep: "#b9551c",
    oil: "#cf5a17",
    with: both(
      chunks(5, {
        hex: "#eed7b4",
        deep: "#cf8a4e",
        wide: 40,
        high: 25,
        tall: 20,
        corners: 3.4,
        bumps: 1.3,
        grain: 9,
      }),
      (s, c, pot) =>
        food.strew(c, pot, 3, (x, y) => food.chilli(s, x, y, 27, c.turn(), "#4d8a22"), 0.6),
      curryLeaves,
    ),
    herbs: 3,
  }),
  "malabar-prawn-curry": curry({
    hex: "#dfa040",
    deep: "#c67d22",
    oil: "#cf7a1a",
    with: both(
      (s, c, pot) => food.strew(c, pot, 8, (x, y) => food.prawn(s, x, y, 21, c.turn()), 0.7),
      curryLeaves,
      redChillies(2),
    ),
    herbs: 0,
  }),
  "egg-curry": curry({
    served: inBowl("#ece2d0"),
    on: slate,
    hex: "#a94f1b",
    deep: "#7f300e",
    oil: "#bd5c18",
    // A single filling needs no both.
    with: (s, c, pot) => food.strew(c, pot, 4, (x, y) => food.egg(s, x, y, 39, c.turn()), 0.5),
    herbs: 8,
  }),
  "aloo-gobi": (s, c) => {
    table.linen(s, "#b9653a");
    table.plate(s, 166, { hex: "#38464a" });
    // A plate with a heap has no pot to ask, so the area is written out by hand. It shares the
    // plate's centre, and its radius of 118 stays within the plate's 166.
    const area = { x: 240, y: 180, radius: 118 };
    // The heap goes down first, as a bed for the pieces that are strewn over the same area.
    food.heap(s, area, 16, "#b9801e");
    food.strew(
      c,
      area,
      15,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#e8b93c",
          deep: "#c48a1c",
          wide: 21,
          high: 18,
          angle: c.turn(),
          ...food.CUBE,
          char: 0.22,
          gloss: 0.4,
        }),
      0.9,
    );
    food.strew(c, area, 9, (x, y) => food.floret(s, c, x, y, 25), 0.85);
    food.bits(s, c, area, 34, ["#4a2a12"], 3.4, { high: 1.4 });
    food.garnish(s, c, area, 11, 0.85);
  },
  "bhindi-masala": (s, c) => {
    table.wood(s, "#4b3020");
    table.plate(s, 166, { hex: "#efe6d6", line: "#b5502a" });
    const area = { x: 240, y: 180, radius: 116 };
    food.heap(s, area, 13, "#7a4a1c");
    food.strew(
      c,
      area,
      46,
      (x, y) => {
        // Angle and length are drawn once and kept, because both coordinates of the far end need
        // the same values.
        const angle = c.turn();
        const tip = c.between(16, 25);
        // The pod runs from the strewn point to its tip: with an angle of 0 and a length of 20 it
        // ends at x + 20, y. It narrows from 7 to 5.5 on the way.
        food.cord(
          s,
          [
            [x, y],
            [x + Math.cos(angle) * tip, y + Math.sin(angle) * tip],
          ],
          {
            hex: c.pick(["#5d8028", "#4d7020", "#6f8c30"]),
            deep: "#3a4c14",
            thick: 7,
            end: 5.5,
            bumps: 1.5,
            gloss: 0.45,
          },
        );
        // A small pale piece sits on the starting point, where the pod is thickest.
        food.piece(s, x, y, { hex: "#dfe3a8", wide: 4.6, tall: 3 });
      },
      0.95,
    );
    food.shreds(s, c, area, 22, ["#c98f5a", "#b06a34"], 14, 2.6);
    food.bits(s, c, area, 16, ["#c23a1c", "#d6502a"], 8, food.CUBE);
    food.garnish(s, c, area, 5, 0.8);
  },
  "marigold-thali": (s, c) => {
    table.linen(s, "#7d2f2a");
    table.plate(s, 178, { hex: "#d3d6d8", speckled: false });
    // Goes over the plate just drawn and changes the metal value only where the height is above
    // 4.5; lower spots keep what they had.
    s.paint(240, 180, 178, 0, (_u, _v, spot) => {
      spot.metal = spot.height > 4.5 ? 0.75 : spot.metal;
      return true;
    });
    // Places a cup on a circle of 118 around the plate's centre. Place 0 comes to about x 131, y
    // 135 and place 4 to about x 358, y 176, so the five form an arc and leave the rest of the
    // plate for rice and bread.
    const around = (place: number) => {
      // A step of 0.68 puts neighbouring centres about 79 apart, a little more than twice the 38
      // that the bowls are given. A larger bowl or a smaller step would bring them together.
      const angle = -2.75 + place * 0.68;
      return {
        x: 240 + Math.cos(angle) * 118,
        y: 180 + Math.sin(angle) * 118,
        hex: "#d3d6d8",
        metal: 0.8,
        tall: 26,
      };
    };
    // The position in this list decides both where a cup stands and what goes into it below, so a
    // change of order must be made in the conditions too.
    const fills: Parameters<typeof table.pour>[2][] = [
      { hex: "#cf5219", deep: "#a8330d" },
      { hex: "#4d701f", deep: "#2f4f12" },
      { hex: "#dd9f22", deep: "#c07c12" },
      { hex: "#f5eee0", thick: 0.3 },
      { hex: "#c77a1e", deep: "#a85f12", thick: 0.05 },
    ];
    fills.forEach((fill, place) => {
      const cup = table.bowl(s, 38, around(place));
      // size comes after the spread and so holds for all five cups, even if a fill brought its
      // own.
      table.pour(s, cup, { ...fill, size: 0.5 });
      // The first two cups, whose colours are those of the paneer dishes in bowl and pot above,
      // get three small cubes each.
      if (place < 2)
        food.strew(
          c,
          cup,
          3,
          (x, y) =>
            food.piece(s, x, y, {
              hex: "#f6e3bd",
              deep: "#e3a95c",
              wide: 9,
              tall: 9,
              angle: c.turn(),
              ...food.CUBE,
            }),
          0.5,
        );
      if (place === 3) food.bits(s, c, cup, 18, ["#e2a83a"], 3);
      // The last cup gets one large glossy piece in its middle and no coriander; the else belongs
      // to this condition alone, so the other four cups all get some.
      if (place === 4)
        food.piece(s, cup.x, cup.y, {
          hex: "#8a3d14",
          deep: "#5f230a",
          wide: 17,
          tall: 18,
          wobble: 0.03,
          bumps: 0.2,
          gloss: 1,
        });
      else food.coriander(s, c, cup.x, cup.y, 6);
    });
    // Heap and rice must have the same centre and radius, or grains would lie beside their mound.
    // Whoever moves one has to move both.
    food.heap(s, { x: 222, y: 196, radius: 52 }, 20, "#efe4c8");
    food.rice(s, c, { x: 222, y: 196, radius: 52 }, ["#fbf5e4", "#f3e6c6", "#fffaf0"], 700, 6);
    // The breads and the lemon come after the rice because they reach over its edge: the lemon's
    // centre is about 74 from the middle of the rice, the first bread's about 78.
    food.flatbread(s, 205, 272, { wide: 66, high: 42, angle: 0.25, char: 0.5 });
    food.flatbread(s, 150, 245, { wide: 40, high: 34, hex: "#e9cf8e", thick: 4, char: 0.3 });
    food.slice(s, 282, 240, 15, food.LEMON);
  },
};
