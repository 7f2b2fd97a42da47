/**
 * A 5 by 7 font in five bytes a character, one for each column from the left; bit 0 is the top dot. Capitals only:
 * whoever draws with it turns the text to capitals first.
 */
const ROWS: Record<string, string> = {
  " ": "0 0 0 0 0",
  '"': "0 7 0 7 0",
  "!": "0 0 95 0 0",
  "#": "20 127 20 127 20",
  $: "36 42 127 42 18",
  "%": "35 19 8 100 98",
  "&": "54 73 85 34 80",
  "'": "0 5 3 0 0",
  "(": "0 28 34 65 0",
  ")": "0 65 34 28 0",
  "*": "20 8 62 8 20",
  "+": "8 8 62 8 8",
  ",": "0 80 48 0 0",
  "-": "8 8 8 8 8",
  ".": "0 96 96 0 0",
  "/": "32 16 8 4 2",
  ":": "0 54 54 0 0",
  ";": "0 86 54 0 0",
  "<": "8 20 34 65 0",
  "=": "20 20 20 20 20",
  ">": "0 65 34 20 8",
  "?": "2 1 81 9 6",
  "@": "50 73 121 65 62",
  "[": "0 127 65 65 0",
  "]": "0 65 65 127 0",
  _: "64 64 64 64 64",
  0: "62 81 73 69 62",
  1: "0 66 127 64 0",
  2: "66 97 81 73 70",
  3: "33 65 69 75 49",
  4: "24 20 18 127 16",
  5: "39 69 69 69 57",
  6: "60 74 73 73 48",
  7: "1 113 9 5 3",
  8: "54 73 73 73 54",
  9: "6 73 73 41 30",
  A: "126 17 17 17 126",
  B: "127 73 73 73 54",
  C: "62 65 65 65 34",
  D: "127 65 65 34 28",
  E: "127 73 73 73 65",
  F: "127 9 9 9 1",
  G: "62 65 73 73 122",
  H: "127 8 8 8 127",
  I: "0 65 127 65 0",
  J: "32 64 65 63 1",
  K: "127 8 20 34 65",
  L: "127 64 64 64 64",
  M: "127 2 12 2 127",
  N: "127 4 8 16 127",
  O: "62 65 65 65 62",
  P: "127 9 9 9 6",
  Q: "62 65 81 33 94",
  R: "127 9 25 41 70",
  S: "70 73 73 73 49",
  T: "1 1 127 1 1",
  U: "63 64 64 64 63",
  V: "31 32 64 32 31",
  W: "63 64 56 64 63",
  X: "99 20 8 20 99",
  Y: "7 8 112 8 7",
  Z: "97 81 73 69 67",
};

export const GLYPHS_5X7: Readonly<Record<string, readonly number[]>> = Object.fromEntries(
  Object.entries(ROWS).map(([character, columns]) => [character, columns.split(" ").map(Number)]),
);

const BLANK = [0, 0, 0, 0, 0];

/** Calls `paint` for each dot of a line of text, with its column and row; a character takes `cellDots` columns. */
export function forEachDot(
  text: string,
  cellDots: number,
  maxCharacters: number,
  paint: (column: number, row: number) => void,
): void {
  const characters = [...text.toUpperCase()].slice(0, Math.max(0, maxCharacters));
  for (const [place, character] of characters.entries()) {
    const glyph = GLYPHS_5X7[character] ?? BLANK;
    for (const [column, dots] of glyph.entries()) {
      for (let row = 0; row < 7; row++) {
        if (dots & (1 << row)) paint(place * cellDots + column, row);
      }
    }
  }
}
