/*
 * Holds the recipes for starters, grills, soups, salads, burgers, rolls, pizza, pasta and risotto,
 * keyed by dish name. A recipe receives the surface and a source of chance and paints from the
 * bottom up: the ground, then a plate, bowl or board, then the food, then garnish and dips. That
 * order has to be kept, since food takes its height from what is already painted and grill marks
 * burn what is there at that moment. Bowls and dips return their area, which the recipes pass on
 * to fill them. Helpers above and below the table paint what several dishes share.
 */
import type { Chance } from "./chance";
import * as food from "./food";
import type { Recipes } from "./recipe";
import { colour, type Surface, shade, tint } from "./surface";
import * as table from "./tableware";

/**
 * The pizza's crust, sauce and cuts, among others, have the same 240 and 180 written out, so a
 * change here alone would move toppings off their base.
 */
const CENTRE = { x: 240, y: 180 };

/** What lies beside everything from the clay oven. */
function tandoorSides(s: Surface, c: Chance, x: number, y: number) {
  // Rings overlap, and each later one is measured on those before it. With the lemon above them
  // the group reaches about 45 up and 40 to the right of its place, which the recipes have to
  // leave free.
  for (const [right, down, radius] of [
    [0, 0, 24],
    [19, 9, 19],
    [-10, 14, 17],
  ] as const)
    food.onionRing(s, x + right, y + down, radius);
  food.slice(s, x + 8, y - 26, 19, food.LEMON);
  food.coriander(s, c, x - 18, y - 12);
}

const ironPlate = (s: Surface) => table.plate(s, 172, { hex: "#2b2a2b", speckled: false });

function skewer(s: Surface, x: number, y: number, long: number, angle: number) {
  // `long` is half the skewer: 172 gives 344 from end to end.
  const side: food.Point = [Math.cos(angle) * long, Math.sin(angle) * long];
  // The fixed height keeps the metal straight instead of letting it follow the plate. Its top is
  // at 23.6, so anything higher hides it.
  food.cord(
    s,
    [
      [x - side[0], y - side[1]],
      [x + side[0], y + side[1]],
    ],
    { hex: "#d3d6d8", thick: 2.6, on: 21, gloss: 1 },
  );
}

/** Burns the pattern of a grill into what lies there. */
function grillMarks(
  s: Surface,
  x: number,
  y: number,
  reach: number,
  angle: number,
  over: number,
  wide = reach,
) {
  // One grid for everything within reach, so neighbouring pieces look as if they shared a grill.
  // Call it after the food and before whatever should stay unburnt.
  const black = colour("#43200e");
  s.paint(x, y, reach, angle, (u, v, spot) => {
    // `over` keeps the marks off the plate or board by letting only higher spots through. The bars
    // are 5 wide every 19, and the added 300 keeps the remainder from turning negative.
    if (spot.height < over || Math.abs(v) > wide || Math.abs((u + 300) % 19) > 5) return false;
    tint(spot, black, 0.68);
    // Sinks the bar slightly as well as darkening it, so it also counts in the relief.
    spot.height -= 0.9;
    return true;
  });
}

function drumstick(s: Surface, x: number, y: number, angle: number, hex: string, deep: string) {
  // A point on the drumstick's axis, measured from the thick end; negative values lie behind it.
  const way = (out: number): food.Point => [x + Math.cos(angle) * out, y + Math.sin(angle) * out];
  // The bone's top stays at 26.5, while the meat painted next falls from about 38 at the thick end
  // to 21 at the thin one. The bone therefore comes out of the meat roughly 40 along.
  food.cord(s, [way(20), way(88)], { hex: "#f0e2c6", thick: 6.5, gloss: 0.4, on: 20 });
  food.piece(s, ...way(88), { hex: "#f3e8d0", wide: 9, tall: 9, wobble: 0.3 });
  food.cord(s, [way(-14), way(64)], {
    hex,
    deep,
    thick: 33,
    end: 11,
    tall: 0.8,
    bumps: 6,
    gloss: 0.6,
    on: 12,
  });
  // Rounds off the thick end. The ground here is the meat itself, about 38 high, so a sunk of 0.9
  // takes 32 off again and the bulge ends near 42 rather than at 74.
  food.piece(s, ...way(-12), {
    hex,
    deep,
    wide: 39,
    high: 34,
    angle,
    tall: 36,
    char: 0.4,
    bumps: 1.8,
    grain: 9,
    gloss: 0.6,
    sunk: 0.9,
  });
}

function burger(s: Surface, c: Chance, filling: { hex: string; deep: string; round: boolean }) {
  // Left of the middle, which leaves the right side for fries or dips.
  const [x, y] = [196, 180];
  // The layers shift up and to the left as they rise, from +15, +20 here to -6, -9 for the top, so
  // every one shows at the lower right. Each is measured on the one below, so the calls must stay
  // in stacking order.
  food.bun(s, c, x + 15, y + 20, 92, "#e8c893");
  // 15 steps of 0.42 go once around, and the two greens alternate.
  for (let place = 0; place < 15; place++) {
    const angle = place * 0.42;
    food.leaf(s, x + 9 + Math.cos(angle) * 80, y + 12 + Math.sin(angle) * 80, {
      hex: place % 2 ? "#5f8f2c" : "#4c7a22",
      size: 29,
      angle: angle + 0.3,
      narrow: 0.85,
      curl: 0.4,
    });
  }
  // A sunk of 0 sets the filling fully on the layers below. Corners of 2.2 make it nearly round, 7
  // nearly square.
  food.piece(s, x + 9, y + 13, {
    hex: filling.hex,
    deep: filling.deep,
    wide: 88,
    tall: 30,
    angle: 0.2,
    corners: filling.round ? 2.2 : 7,
    flat: 5,
    bumps: 2.6,
    wobble: 0.06,
    gloss: 0.5,
    sunk: 0,
  });
  food.piece(s, x + 5, y + 8, {
    hex: "#f2b62c",
    wide: 76,
    tall: 10,
    angle: 0.75,
    corners: 9,
    flat: 6,
    bumps: 0.2,
    wobble: 0.02,
    gloss: 0.6,
    sunk: 0,
  });
  food.slice(s, x + 52, y + 48, 32, { ...food.TOMATO, tall: 7 });
  // Smaller than the lower half and painted last, with 55 sesame seeds.
  food.bun(s, c, x - 6, y - 9, 84, "#c97a2c", 55);
}

function fries(
  s: Surface,
  c: Chance,
  x: number,
  y: number,
  radius: number,
  count: number,
  dust?: string,
) {
  food.strew(
    c,
    { x, y, radius },
    count,
    (at, down) => {
      // Drawn before the piece so that each one lies its own way. `long` goes in as the piece's
      // `wide`, its half length, and `wide` as its `high`.
      const angle = c.turn();
      const long = c.between(22, 36);
      const wide = c.between(5, 6.4);
      food.piece(s, at, down, {
        hex: c.pick(["#e8b548", "#dea63a", "#efc362"]),
        deep: "#b9741c",
        wide: long,
        high: wide,
        angle,
        tall: 11,
        corners: 9,
        flat: 4,
        wobble: 0.03,
        bumps: 0.6,
        gloss: 0.4,
        sunk: 0.1,
      });
    },
    0.85,
  );
  // Strewn when all the fries are down, so the dust settles on the upper ones.
  if (dust) food.bits(s, c, { x, y, radius }, 260, [dust, "#8c2410"], 1.9, { tall: 1.6 }, 0.95);
}

function pizza(s: Surface, c: Chance, top: (area: Omit<table.Filled, "level">) => void) {
  table.wood(s, "#3f2a1e", 0.15);
  table.board(s, 178, 172, 0.1, "#a9743f");
  // The crust reaches 160, the sauce 136 and the cheese area 132, which leaves a bare rim of
  // bread.
  food.flatbread(s, 240, 180, {
    hex: "#dca65a",
    brown: "#9c5a22",
    wide: 160,
    high: 158,
    thick: 17,
    char: 0.55,
    blisters: 0.8,
  });
  const area = { ...CENTRE, radius: 132 };
  // The negative sunk lifts the sauce by 0.5 above the height in the middle. It lies level from
  // there, so bread that rises higher still shows through.
  food.piece(s, 240, 180, {
    hex: "#bf3414",
    deep: "#94200a",
    wide: 136,
    tall: 5,
    wobble: 0.07,
    bumps: 0.8,
    flat: 6,
    gloss: 0.7,
    sunk: -0.1,
  });
  food.strew(
    c,
    area,
    30,
    (x, y) =>
      food.piece(s, x, y, {
        hex: "#f9e9bd",
        deep: "#e8b860",
        wide: c.between(18, 32),
        high: c.between(14, 24),
        angle: c.turn(),
        tall: 5,
        wobble: 0.4,
        bumps: 0.7,
        grain: 11,
        char: 0.08,
        flat: 3,
        gloss: 0.7,
      }),
    0.92,
  );
  // Toppings come after the cheese and before the cuts, and get the same area the cheese was
  // strewn over.
  top(area);
  // Four cuts through the middle, 45 degrees apart, make eight slices. They come last so that they
  // run through the toppings too.
  for (let cut = 0; cut < 4; cut++)
    s.paint(240, 180, 158, cut * 0.785 + 0.3, (u, v, spot) => {
      // A groove 2.6 wide that stops at 157, just inside the crust's 160.
      if (Math.abs(v) > 1.3 || Math.abs(u) > 157) return false;
      shade(spot, 0.5);
      spot.height -= 6;
      return true;
    });
}

const basil = (s: Surface, c: Chance, area: Omit<table.Filled, "level">, count: number) =>
  food.strew(
    c,
    area,
    count,
    (x, y) =>
      food.leaf(s, x, y, { hex: "#2f6a1c", size: 20, angle: c.turn(), narrow: 0.55, gloss: 0.6 }),
    0.7,
  );

const croutons = (s: Surface, c: Chance, area: Omit<table.Filled, "level">, count: number) =>
  food.bits(
    s,
    c,
    area,
    count,
    ["#d9a04a", "#c98a36"],
    12,
    { ...food.CUBE, bumps: 1.2, tall: 14, char: 0.2 },
    0.7,
  );

const leaves = (s: Surface, c: Chance, area: Omit<table.Filled, "level">, count: number) =>
  food.strew(
    c,
    area,
    count,
    (x, y) =>
      food.leaf(s, x, y, {
        hex: c.pick(["#5f8f2c", "#7fa63a", "#4c7a22", "#93b552"]),
        size: c.between(32, 48),
        angle: c.turn(),
        narrow: 0.6,
        curl: 0.35,
      }),
    0.85,
  );

/**
 * A radius of 5.6 with a thickness of 3.4 leaves a hole of 2.2 in each ring. 6.3 is slightly more
 * than a full turn, so the ring closes.
 */
const olives = (s: Surface, c: Chance, area: Omit<table.Filled, "level">, count: number) =>
  food.strew(c, area, count, (x, y) =>
    food.cord(s, food.arc(x, y, 5.6, 0, 6.3, 14), { hex: "#2b1d26", thick: 3.4, gloss: 0.95 }),
  );

const mushrooms = (s: Surface, c: Chance, area: Omit<table.Filled, "level">, count: number) =>
  food.strew(c, area, count, (x, y) => {
    // Shared by cap and stalk, which keeps the two lined up however the slice is turned.
    const angle = c.turn();
    food.piece(s, x, y, {
      hex: "#b98a58",
      deep: "#7a4c26",
      wide: 15,
      high: 9,
      angle,
      tall: 6,
      flat: 4,
      gloss: 0.5,
    });
    // Set off by 8 at right angles to the cap's long side, so it grows out of the middle of that
    // side.
    food.piece(s, x - Math.sin(angle) * 8, y + Math.cos(angle) * 8, {
      hex: "#d9b98c",
      wide: 5,
      high: 8,
      angle,
      tall: 5,
      flat: 4,
    });
  });

export const PLATES: Recipes = {
  "paneer-tikka": (s, c) => {
    table.wood(s, "#5b3a24", 0.1);
    ironPlate(s);
    // Two skewers; the row number also shifts the pattern of pieces below.
    for (const [row, y] of [128, 214].entries()) {
      // The skewer goes first, so the pieces are measured on it and cover it.
      skewer(s, 222, y, 172, -0.08);
      for (let place = 0; place < 7; place++) {
        const x = 106 + place * 39;
        // Follows the skewer's lean: at x = 106 the piece sits 9.3 lower in the picture than the
        // row's y, right on the metal.
        const on = y - (x - 222) * 0.08;
        // Puts vegetables at places 1 and 4 of the first row and at 0, 3 and 6 of the second, so
        // they do not line up. Even places are red, odd ones green.
        if ((place + row) % 3 === 1)
          food.piece(s, x, on, {
            hex: place % 2 ? "#5f8f2c" : "#c23a1c",
            deep: "#3a5a18",
            wide: 13,
            high: 25,
            tall: 22,
            ...food.CUBE,
            char: 0.35,
            gloss: 0.75,
            sunk: 0.3,
          });
        else
          food.piece(s, x, on, {
            hex: "#e8a648",
            deep: "#c4641c",
            wide: 19,
            high: 24,
            tall: 28,
            ...food.CUBE,
            bumps: 1.2,
            char: 0.42,
            gloss: 0.45,
            sunk: 0.2,
          });
      }
    }
    tandoorSides(s, c, 240, 292);
    table.dip(s, 366, 70, table.MINT_DIP, 40);
  },
  "chicken-tikka": (s, c) => {
    table.stone(s, "#33464f");
    table.plate(s, 170, { hex: "#ece2d0", line: "#b5502a" });
    // The heap is centred left of the middle to leave room for the sides and the dip. Pieces with
    // a sunk of 0 climb on each other.
    food.strew(
      c,
      { x: 220, y: 184, radius: 108 },
      9,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#cf5a1c",
          deep: "#98300c",
          wide: 34,
          high: 27,
          tall: 27,
          angle: c.turn(),
          corners: 3,
          char: 0.45,
          bumps: 1.6,
          gloss: 0.6,
          sunk: 0,
        }),
      0.8,
    );
    food.garnish(s, c, { x: 220, y: 184, radius: 100 }, 4, 0.9);
    tandoorSides(s, c, 346, 216);
    table.dip(s, 358, 96, table.MINT_DIP, 42);
  },
  "lamb-seekh-kebab": (s, c) => {
    table.linen(s, "#7d2f2a");
    table.board(s, 212, 140, 0.05, "#7d4f2a");
    for (const y of [112, 176, 240]) {
      skewer(s, 226, y, 178, 0.06);
      // The three points follow the skewer's lean of 0.06: 134 to the left makes 8 up, 120 to the
      // right makes 7 down. The metal reaches from about 48 to 404, well beyond the meat at both
      // ends.
      food.cord(
        s,
        [
          [92, y - 8],
          [226, y],
          [346, y + 7],
        ],
        { hex: "#8a451c", deep: "#5a270e", thick: 22, tall: 0.95, bumps: 6, gloss: 0.6, on: 14 },
      );
      food.bits(s, c, { x: 226, y, radius: 20 }, 9, ["#3f7d22"], 4, { high: 2.2 });
    }
    // The meat's top is near 35, so a threshold of 27 marks its upper part and spares the plainly
    // lower board. The sides and dip follow and stay unmarked.
    grillMarks(s, 226, 176, 132, 0.3, 27);
    tandoorSides(s, c, 392, 268);
    table.dip(s, 392, 92, table.MINT_DIP, 38);
  },
  "tandoori-prawns": (s, c) => {
    table.wood(s, "#4b3020");
    ironPlate(s);
    for (let place = 0; place < 7; place++) {
      // Seven steps of 0.9 go once around. Adding 2 to the same angle turns each curl along with
      // its place, so all of them face the middle alike.
      const angle = place * 0.9;
      food.prawn(
        s,
        240 + Math.cos(angle) * 90,
        180 + Math.sin(angle) * 86,
        28,
        angle + 2,
        "#d9541c",
      );
    }
    food.slice(s, 232, 172, 24, food.LEMON);
    food.slice(s, 256, 192, 22, food.LIME);
    food.garnish(s, c, { ...CENTRE, radius: 120 }, 8, 0.95);
    food.bits(s, c, { ...CENTRE, radius: 120 }, 90, ["#8c2410", "#c9571f"], 2);
  },
  "tandoori-chicken": (s, c) => {
    table.linen(s, "#c9a25e");
    ironPlate(s);
    // The two legs differ slightly in angle and colour so that they do not look copied.
    drumstick(s, 150, 128, 0.45, "#b5361a", "#7a1c0a");
    drumstick(s, 168, 226, 0.1, "#bf3f1c", "#80200c");
    food.piece(s, 320, 196, {
      hex: "#b93a1a",
      deep: "#7a1c0a",
      wide: 60,
      high: 46,
      angle: 0.9,
      tall: 40,
      char: 0.42,
      bumps: 2,
      grain: 10,
      gloss: 0.6,
      sunk: 0,
    });
    tandoorSides(s, c, 330, 104);
    food.garnish(s, c, { x: 200, y: 180, radius: 100 }, 5);
  },
  "hara-bhara-kebab": (s, _c) => {
    table.stone(s, "#6a4a34");
    table.plate(s, 168, { hex: "#ece2d0" });
    for (let place = 0; place < 6; place++) {
      // 1.047 is a sixth of a turn. At 88 from the middle neighbours are also 88 apart, which
      // leaves about 10 between patties of 39, and the dip of 40 fits inside the ring.
      const angle = place * 1.047;
      const [x, y] = [240 + Math.cos(angle) * 88, 180 + Math.sin(angle) * 88];
      food.piece(s, x, y, {
        hex: "#66782a",
        deep: "#7a4a18",
        wide: 39,
        tall: 24,
        flat: 3.6,
        wobble: 0.08,
        bumps: 1.8,
        grain: 6,
        char: 0.32,
        gloss: 0.45,
        sunk: 0,
      });
      food.piece(s, x, y, { hex: "#eccb92", deep: "#c98a42", wide: 11, high: 6, angle, tall: 7 });
    }
    table.dip(s, 240, 180, "#5c2410", 40);
  },
  "chicken-65": (s, c) => {
    table.linen(s, "#3f5a50");
    const pot = table.bowl(s, 160, { hex: "#ece2d0" });
    // A dark floor under the pieces, so the bottom of the bowl does not show between them. Other
    // bowls here use a heap in the same way.
    food.heap(s, { ...pot, radius: 120 }, 14, "#8c2a10");
    food.strew(
      c,
      pot,
      20,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#c23a14",
          deep: "#80200a",
          wide: 27,
          high: 22,
          tall: 26,
          angle: c.turn(),
          bumps: 2.4,
          grain: 5,
          gloss: 0.6,
          char: 0.15,
        }),
      0.8,
    );
    food.strew(c, pot, 13, (x, y) =>
      food.leaf(s, x, y, { hex: "#2f5c18", size: 17, angle: c.turn(), narrow: 0.36, gloss: 0.7 }),
    );
    food.strew(c, pot, 4, (x, y) => food.chilli(s, x, y, 26, c.turn(), "#8f130a"), 0.7);
  },
  "gobi-manchurian": (s, c) => {
    table.wood(s, "#5b3a24");
    const pot = table.bowl(s, 160, { hex: "#2c4b50" });
    // The sauce goes in first and the florets stand in it, since they are measured on its surface.
    table.pour(s, pot, { hex: "#7a2c10", deep: "#4f1808", gloss: 1, thick: 0.5 });
    food.strew(c, pot, 15, (x, y) => food.floret(s, c, x, y, 29, "#a9481a", "#6a220a", 0), 0.8);
    food.strew(
      c,
      pot,
      44,
      (x, y) => food.cord(s, food.arc(x, y, 4.4, 0, 6.3, 10), { hex: "#6fa632", thick: 1.7 }),
      0.85,
    );
    food.bits(s, c, pot, 110, ["#f6e3b8"], 2.7, { high: 1.7 });
  },
  "peri-peri-fries": (s, c) => {
    table.stone(s, "#33464f");
    table.board(s, 205, 148, -0.08);
    const pot = table.bowl(s, 132, { x: 208, y: 182, hex: "#b23a24" });
    food.heap(s, { ...pot, radius: 112 }, 18, "#c98f2c");
    // Spread slightly wider than the heap of 112 below, so the fries hide its edge.
    fries(s, c, 208, 182, 118, 88, "#b5341a");
    table.dip(s, 372, 112, "#d9541c", 44);
    food.slice(s, 372, 226, 22, food.LEMON);
  },
  "tomato-basil-soup": (s, c) => {
    table.linen(s, "#55695e");
    const pot = table.bowl(s, 158, { hex: "#ece2d0" });
    table.pour(s, pot, { hex: "#cf4416", deep: "#b5330d", thick: 0.2 });
    // Drawn on the poured soup before the croutons and basil, which then lie on the spiral.
    food.cream(s, 240, 180, 84, "#fdf3de", 3.2);
    croutons(s, c, { x: 262, y: 192, radius: 50 }, 6);
    basil(s, c, { x: 222, y: 168, radius: 22 }, 4);
    food.bits(s, c, pot, 60, ["#2a1810"], 1.8);
  },
  "lemon-coriander-soup": (s, c) => {
    table.wood(s, "#6b4226");
    const pot = table.bowl(s, 156, { hex: "#2c4b50" });
    table.pour(s, pot, { hex: "#c9b552", deep: "#a8983a", thick: 0.08, gloss: 1 });
    food.bits(s, c, pot, 30, ["#e0701c", "#e88430"], 8, { ...food.CUBE, tall: 8, gloss: 0.8 });
    food.bits(s, c, pot, 30, ["#cfdc9a", "#7fa63a"], 8, { ...food.CUBE, tall: 8, gloss: 0.8 });
    food.slice(s, 236, 172, 29, food.LEMON);
    food.garnish(s, c, pot, 18, 0.85);
  },
  "kachumber-salad": (s, c) => {
    table.linen(s, "#c98a3a");
    const pot = table.bowl(s, 158, { hex: "#ece2d0" });
    food.heap(s, { ...pot, radius: pot.radius * 0.96 }, 14, "#9cb85a");
    // Three layers of dice, 250 in all. Each later one is measured on those below, so the last
    // colours lie uppermost.
    for (const [hexes, count] of [
      [["#c8321a", "#dc4a2a"], 90],
      [["#cfe0a0", "#b5d080", "#5f8f2c"], 100],
      [["#f0dbe4", "#b9749c"], 60],
    ] as const)
      food.bits(s, c, pot, count, hexes, 11, { ...food.CUBE, tall: 13, gloss: 0.75 }, 0.88);
    food.garnish(s, c, pot, 11, 0.85);
    food.slice(s, 318, 112, 25, food.LEMON);
  },
  "greek-salad": (s, c) => {
    table.stone(s, "#8c7a62");
    const pot = table.bowl(s, 160, { hex: "#27506b" });
    food.heap(s, { ...pot, radius: pot.radius * 0.95 }, 10, "#6f8f3c");
    leaves(s, c, pot, 18);
    food.strew(
      c,
      pot,
      13,
      (x, y) => food.slice(s, x, y, 22, { ...food.CUCUMBER, angle: c.turn() }),
      0.82,
    );
    food.strew(
      c,
      pot,
      11,
      (x, y) =>
        food.wedge(s, x, y, {
          hex: "#cf3418",
          brown: "#a8200c",
          size: 30,
          tall: 17,
          angle: c.turn(),
          gloss: 0.9,
          char: 0,
        }),
      0.8,
    );
    food.strew(c, pot, 5, (x, y) => food.onionRing(s, x, y, c.between(14, 21)), 0.7);
    olives(s, c, pot, 12);
    // Among the last things in the bowl, so the pale cubes stay visible on top.
    food.bits(
      s,
      c,
      pot,
      13,
      ["#fbf7ec"],
      14,
      { ...food.CUBE, tall: 16, bumps: 0.8, gloss: 0.2 },
      0.72,
    );
  },
  "chicken-caesar-salad": (s, c) => {
    table.wood(s, "#5b3a24", 0.1);
    const pot = table.bowl(s, 162, { hex: "#ece2d0" });
    food.heap(s, { ...pot, radius: pot.radius * 0.95 }, 10, "#6f8f3c");
    leaves(s, c, pot, 42);
    croutons(s, c, pot, 12);
    for (let place = 0; place < 6; place++) {
      // Each step of 17, -12 is about 21 long and nearly at right angles to the slices' angle of
      // 0.95. Slices 24 across therefore overlap by about 3, like a fanned breast.
      const [x, y] = [196 + place * 17, 214 - place * 12];
      food.piece(s, x, y, {
        hex: "#dfa65a",
        deep: "#b5702a",
        wide: 50,
        high: 12,
        angle: 0.95,
        tall: 15,
        corners: 3.4,
        flat: 4,
        bumps: 1,
        char: 0.25,
        sunk: 0,
      });
    }
    food.strew(c, pot, 24, (x, y) =>
      food.piece(s, x, y, {
        hex: "#f7e6b4",
        wide: 17,
        high: 5,
        angle: c.turn(),
        tall: 3,
        corners: 5,
        flat: 6,
        sunk: 0,
      }),
    );
    food.bits(s, c, pot, 60, ["#2a1810"], 1.8);
  },
  "grilled-fish-in-lemon-butter": (s, c) => {
    table.linen(s, "#3d5a66");
    table.plate(s, 172, { hex: "#f1ece2" });
    // A shallow pool with a strongly uneven outline, painted first so that the fish and greens lie
    // in it.
    food.piece(s, 234, 196, {
      hex: "#e8b53c",
      deep: "#d99a22",
      wide: 126,
      high: 78,
      tall: 4,
      wobble: 0.3,
      flat: 6,
      gloss: 1,
      bumps: 0.2,
    });
    // The ends are thicker than the starts, 7.5 against 5, so the stalks swell towards the right.
    for (const y of [224, 240, 256])
      food.cord(
        s,
        [
          [138, y + 4],
          [230, y + 6],
          [330, y - 10],
        ],
        { hex: "#5f8f2c", deep: "#3a5a18", thick: 5, end: 7.5, bumps: 1.4, gloss: 0.7 },
      );
    food.piece(s, 240, 152, {
      hex: "#f0d3a0",
      deep: "#cf9448",
      wide: 116,
      high: 47,
      angle: -0.2,
      tall: 26,
      flat: 3,
      corners: 2.6,
      bumps: 1.6,
      grain: 15,
      gloss: 0.65,
      sunk: 0,
    });
    // The threshold of 29 and the width of 70 hold the marks to the fish. The lemon slices follow,
    // so no bars run across them.
    grillMarks(s, 240, 146, 104, 0.5, 29, 70);
    food.slice(s, 204, 152, 24, food.LEMON);
    food.slice(s, 240, 142, 24, food.LEMON);
    food.garnish(s, c, { x: 266, y: 146, radius: 50 }, 5, 0.9);
  },
  "peri-peri-chicken": (s, c) => {
    table.wood(s, "#3f2a1e", 0.1);
    table.board(s, 210, 148, 0.05);
    for (const [x, y, angle] of [
      [150, 142, 0.5],
      [262, 128, -0.3],
      [212, 226, 0.1],
    ] as const)
      food.piece(s, x, y, {
        hex: "#d0641c",
        deep: "#98380c",
        wide: 64,
        high: 44,
        angle,
        tall: 32,
        flat: 2.6,
        char: 0.38,
        bumps: 2,
        grain: 12,
        gloss: 0.7,
        sunk: 0,
      });
    // Reaches to x = 328, into the space of the peppers that follow. They have to be painted after
    // it to stay free of these bars.
    grillMarks(s, 206, 170, 122, 0.7, 34);
    for (const [x, y, hex] of [
      [322, 214, "#c23a1c"],
      [352, 190, "#e2a030"],
      [340, 244, "#5f8f2c"],
      [368, 222, "#c23a1c"],
    ] as const)
      food.piece(s, x, y, {
        hex,
        wide: 21,
        high: 14,
        angle: x,
        tall: 12,
        corners: 4,
        char: 0.4,
        gloss: 0.8,
      });
    food.slice(s, 340, 96, 23, food.LIME);
    food.slice(s, 366, 112, 21, food.LIME);
    food.garnish(s, c, { x: 206, y: 170, radius: 90 }, 6);
  },
  "lamb-chops": (s, c) => {
    table.stone(s, "#33464f");
    table.plate(s, 172, { hex: "#ece2d0" });
    food.strew(
      c,
      { x: 322, y: 226, radius: 56 },
      7,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#e2b04c",
          deep: "#b5761c",
          wide: 21,
          high: 17,
          angle: c.turn(),
          tall: 22,
          char: 0.25,
          gloss: 0.6,
        }),
      0.85,
    );
    for (const [x, y, angle] of [
      [148, 222, -0.95],
      [212, 204, -0.8],
      [274, 176, -0.65],
    ] as const) {
      // A point on the bone's axis, measured from the middle of the meat.
      const way = (out: number): food.Point => [
        x + Math.cos(angle) * out,
        y + Math.sin(angle) * out,
      ];
      // Starts 20 out with a radius of 7, so it does not reach the middle, where the meat takes
      // its height. The meat then covers the inner part and the bone sticks out beyond 44.
      food.cord(s, [way(20), way(112)], {
        hex: "#efe0c0",
        deep: "#cfae7c",
        thick: 7,
        end: 6,
        on: 23,
        gloss: 0.4,
      });
      food.piece(s, x, y, {
        hex: "#8c431f",
        deep: "#5a240e",
        wide: 44,
        high: 35,
        angle,
        tall: 30,
        flat: 3,
        char: 0.35,
        bumps: 1.8,
        gloss: 0.7,
        sunk: 0,
      });
    }
    // Two small bunches 20 apart, each leaning its own way by up to 0.5 radians either side. A
    // narrow of 0.2 makes the leaves needles.
    for (const turn of [0, 0.5])
      food.strew(c, { x: 200, y: 160 + turn * 40, radius: 26 }, 12, (x, y) =>
        food.leaf(s, x, y, {
          hex: "#3a5a2a",
          size: 11,
          angle: turn + c.between(-0.5, 0.5),
          narrow: 0.2,
        }),
      );
    table.dip(s, 346, 100, table.MINT_DIP, 38, "#2c4b50");
  },
  "chicken-kathi-roll": (s, c) =>
    kathiRoll(s, c, "#3f5a50", { hex: "#cf5a1c", deep: "#98300c" }, 0),
  "paneer-kathi-roll": (s, c) => kathiRoll(s, c, "#c98a3a", { hex: "#f3cf8c", deep: "#d08a3c" }, 1),
  "tandoori-chicken-burger": (s, c) => {
    table.wood(s, "#4b3020", 0.1);
    table.board(s, 214, 152, 0.04);
    burger(s, c, { hex: "#c9571f", deep: "#8c2c0c", round: true });
    fries(s, c, 376, 184, 58, 26);
  },
  "crispy-paneer-burger": (s, c) => {
    table.stone(s, "#5d2f26");
    table.board(s, 214, 152, -0.04, "#8f5c30");
    burger(s, c, { hex: "#dfa03a", deep: "#b0661a", round: false });
    // The dip returns its area, so the shreds can be strewn inside the cup.
    const cup = table.dip(s, 380, 112, "#f1e6cc", 46, "#2c4b50");
    food.shreds(s, c, cup, 40, ["#e8e2c0", "#cfdc9a", "#e0701c", "#b9749c"], 12, 2.2);
    table.dip(s, 384, 236, "#a8200c", 38, "#ece2d0");
  },
  "bombay-sandwich": (s, c) => {
    table.linen(s, "#a83e2c");
    table.board(s, 212, 148, 0.03);
    // Angles of about 0 and π point the two halves at each other. The small extra turns let their
    // tips pass, one ending near y = 194 and the other near 172.
    for (const [x, y, angle] of [
      [134, 178, 0.15],
      [318, 178, 3.2],
    ] as const) {
      // From the bottom up, each colour with its shift to the lower right. It shrinks from 14 to
      // 0, so every layer shows as a stripe beside the ones above it.
      const layers = [
        ["#c9a05c", 14],
        ["#5f8f2c", 11],
        ["#a3122a", 9],
        ["#f3dfa0", 7],
        ["#f2c040", 4],
        ["#d39a48", 0],
      ] as const;
      // Each wedge is measured on the one before, so the order of the list is the order of the
      // stack. Only the last, layer 5, is toasted and marked; the others use their own colour as
      // `brown`, which hides the darker patches.
      layers.forEach(([hex, aside], layer) => {
        food.wedge(s, x + aside, y + aside * 1.25, {
          hex,
          brown: layer === 5 ? "#7a3c12" : hex,
          size: layer === 5 ? 108 : 110,
          angle,
          tall: layer ? 8 : 16,
          char: layer === 5 ? 0.25 : 0,
          marks: layer === 5,
          gloss: 0.4,
        });
      });
    }
    table.dip(s, 226, 268, table.MINT_DIP, 38);
    food.garnish(s, c, { x: 226, y: 72, radius: 26 }, 3);
  },
  "margherita-pizza": (s, c) => pizza(s, c, (area) => basil(s, c, area, 11)),
  "farmhouse-pizza": (s, c) =>
    pizza(s, c, (area) => {
      mushrooms(s, c, area, 13);
      // Start and end angles are drawn separately, so the strips vary in length.
      food.strew(c, area, 13, (x, y) =>
        food.cord(s, food.arc(x, y, 16, c.turn(), c.turn() + 2.6, 12), {
          hex: c.pick(["#5f8f2c", "#c23a1c", "#e2a030"]),
          thick: 3.6,
          gloss: 0.8,
        }),
      );
      food.strew(c, area, 7, (x, y) => food.onionRing(s, x, y, c.between(10, 16)));
      olives(s, c, area, 15);
    }),
  "tandoori-chicken-pizza": (s, c) =>
    pizza(s, c, (area) => {
      food.strew(c, area, 15, (x, y) =>
        food.piece(s, x, y, {
          hex: "#cf5a1c",
          deep: "#98300c",
          wide: 18,
          high: 14,
          angle: c.turn(),
          tall: 15,
          char: 0.3,
          gloss: 0.6,
        }),
      );
      food.strew(c, area, 11, (x, y) => food.onionRing(s, x, y, c.between(10, 17)));
      // A tall of 0.4 lets the trickles lie flat over the chicken and onions.
      food.strew(c, area, 9, (x, y) =>
        food.cord(s, food.arc(x, y, 26, c.turn(), c.turn() + 2), {
          hex: "#e8eed0",
          thick: 2.6,
          tall: 0.4,
          gloss: 0.9,
        }),
      );
      food.garnish(s, c, area, 12, 0.9);
    }),
  "spaghetti-aglio-e-olio": (s, c) => {
    table.linen(s, "#55695e");
    const pot = table.bowl(s, 164, { hex: "#f1ece2" });
    food.heap(s, { ...pot, radius: 116 }, 26, "#d9a84a", 0.05);
    // Loops may reach 118 from the middle, just past the heap's 116, so its smooth edge disappears
    // under them.
    food.noodles(s, c, { ...pot, radius: 122 }, 110, ["#f0cc7a", "#e8bf66", "#f6d88e"], 3.1, 0.75);
    food.bits(s, c, { ...CENTRE, radius: 104 }, 26, ["#f3dca0", "#dfae54"], 8, {
      high: 5.5,
      tall: 3,
      flat: 5,
      gloss: 0.7,
    });
    food.bits(s, c, { ...CENTRE, radius: 110 }, 70, ["#c2301a", "#a8200c"], 3, {
      high: 2,
      gloss: 0.8,
    });
    food.garnish(s, c, { ...CENTRE, radius: 100 }, 14, 0.95);
  },
  "penne-arrabbiata": (s, c) => {
    table.wood(s, "#5b3a24");
    const pot = table.bowl(s, 162, { hex: "#2c4b50" });
    table.pour(s, pot, { hex: "#bf3414", deep: "#94200a", oil: "#d05a1c", thick: 0.8 });
    food.strew(
      c,
      pot,
      58,
      (x, y) => {
        const angle = c.turn();
        // Kept in a variable because the tube ends here and its opening is painted at the same
        // point.
        const end: food.Point = [x + Math.cos(angle) * 25, y + Math.sin(angle) * 25];
        food.cord(s, [[x, y], end], {
          hex: c.pick(["#e89a4c", "#dc8236", "#eca85e"]),
          deep: "#b5481a",
          thick: 7.4,
          gloss: 0.8,
          tall: 0.9,
        });
        // A dark disc of 4.6 within the tube's 7.4 leaves a pale rim, which makes the end look
        // hollow. It must follow the tube to lie on top.
        food.piece(s, ...end, { hex: "#7a1c0a", wide: 4.6, tall: 1.6, sunk: 0 });
      },
      0.82,
    );
    food.strew(c, pot, 14, (x, y) =>
      food.piece(s, x, y, {
        hex: "#c2381a",
        deep: "#94200a",
        wide: 13,
        tall: 6,
        wobble: 0.4,
        gloss: 0.95,
      }),
    );
    basil(s, c, { ...CENTRE, radius: 46 }, 4);
    food.bits(s, c, pot, 60, ["#f7e6b4"], 4, { high: 2 });
  },
  "mushroom-risotto": (s, c) => {
    table.stone(s, "#6a4a34");
    const pot = table.bowl(s, 162, { hex: "#ece2d0" });
    table.pour(s, pot, { hex: "#e6c27a", deep: "#cc9c4e", thick: 0.9, gloss: 0.85, size: 0.8 });
    // Grains cover the poured base, which fills the gaps between them; `radius` is cut to 0.96 to
    // keep them off the bowl's edge.
    food.rice(
      s,
      c,
      { ...pot, radius: pot.radius * 0.96 },
      ["#f0d8a0", "#e8c680", "#f4e2b8"],
      1500,
      5.4,
    );
    mushrooms(s, c, pot, 17);
    food.strew(
      c,
      pot,
      12,
      (x, y) =>
        food.piece(s, x, y, {
          hex: "#f9ecc4",
          wide: 16,
          high: 6,
          angle: c.turn(),
          tall: 3,
          corners: 5,
          flat: 6,
          sunk: 0,
        }),
      0.7,
    );
    food.garnish(s, c, pot, 9, 0.75);
    food.bits(s, c, pot, 70, ["#2a1810"], 1.8);
  },
};

function kathiRoll(
  s: Surface,
  c: Chance,
  cloth: string,
  filling: { hex: string; deep: string },
  variant: number,
) {
  table.linen(s, cloth);
  // `variant` only chooses the colour of the board.
  table.board(s, 214, 146, 0.04, variant ? "#7d4f2a" : "#a9743f");
  for (const y of [118, 224]) {
    const lean = y === 118 ? -0.1 : -0.06;
    // A point on the roll's axis, which passes through x = 230 at height y. The slope doubles as
    // the angle for paint, since at 0.1 radians or less the two are nearly equal.
    const way = (x: number): food.Point => [x, y + (x - 230) * lean];
    food.cord(s, [way(126), way(316)], {
      hex: "#dda85c",
      deep: "#b5742c",
      thick: 41,
      tall: 0.85,
      bumps: 2,
      gloss: 0.45,
      on: 12,
    });
    s.paint(230, y, 190, lean, (u, v, spot) => {
      // Only the roll, whose top is near 47, is higher than 24, so board and cloth keep their
      // colour.
      if (spot.height < 24 || Math.abs(v) > 44 || u < -150 || u > 140) return false;
      // Two crossing waves add up to 2 at most, so a limit of 1.1 leaves separate brown patches
      // where both are high.
      const scorch = Math.sin(u / 13 + v / 9) + Math.sin(u / 7 - v / 15);
      if (scorch > 1.1) tint(spot, colour("#8a4a18"), 0.6);
      return true;
    });
    // Paper around the lower half.
    s.paint(...way(160), 86, lean, (u, v, spot) => {
      // The paper ends at u = 30, about x = 190, with a wavy edge. It comes after the scorching,
      // so no brown patches lie on it.
      if (spot.height < 16 || Math.abs(v) > 45 || u > 30 + Math.sin(v / 5) * 3) return false;
      tint(spot, colour("#f4efe4"));
      // A crease 4.8 wide every 24, running at a slant. The added 200 keeps the remainder positive
      // within the reach of 86.
      shade(spot, Math.abs(((u + v * 0.4 + 200) % 24) - 12) < 2.4 ? 0.75 : 1);
      // Lifts the paper by 1 to 3 above the bread, so it has an edge and slight folds.
      spot.height += 2 + Math.sin(u / 6 + v / 11);
      spot.gloss = 0.1;
      return true;
    });
    // The roll's last disc has a radius of 41 around x = 316 and ends near 357, so filling centred
    // at 352 spills out of its open end.
    const mouth = way(352);
    const open = { x: mouth[0], y: mouth[1], radius: 35 };
    food.bits(
      s,
      c,
      open,
      11,
      [filling.hex],
      14,
      { deep: filling.deep, tall: 17, char: 0.3, gloss: 0.6 },
      0.85,
    );
    food.bits(s, c, open, 9, ["#5f8f2c", "#e9c9dd"], 8, { tall: 9 }, 0.9);
  }
  table.dip(s, 412, 176, table.MINT_DIP, 34);
}
