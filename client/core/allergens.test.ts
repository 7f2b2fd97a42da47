/*
 * Checks how allergen letters and words on a menu are read, with the cells of a menu given
 * together because one cell can decide what another means.
 */
import { expect, test } from "vitest";
import { openAllergens, readAllergenCells } from "./allergens";

/**
 * In the order of the letters in both countries' lists, since the test compares the ids as they
 * were read.
 */
const ALL =
  "gluten shellfish eggs fish peanuts soy dairy nuts celery mustard sesame sulphites lupin molluscs";

test.each<[string, string[], string[]]>([
  ["Germany's whole list", ["A,B,C,D,E,F,G,H,I,J,K,L,M,N"], [ALL]],
  ["Austria's whole list", ["A,B,C,D,E,F,G,H,L,M,N,O,P,R"], [ALL]],
  ["nothing that proves a list", ["A,G,L", "L/M", "n"], ["gluten dairy l", "l m", "n"]],
  ["a German letter", ["l", "(A1, G)", "ACI"], ["sulphites", "gluten dairy", "gluten eggs celery"]],
  ["a German letter among words", ["L", "Milch, J"], ["sulphites", "dairy j"]],
  ["an Austrian letter", ["L M N", "o"], ["celery mustard sesame", "sulphites"]],
  ["letters of both", ["A, L", "I", "O"], ["a l", "i", "o"]],
  ["letters of neither", ["A, L", "I", "S"], ["a l", "i", "s"]],
  ["a word in capitals", ["A, L", "BIO"], ["gluten l", "bio"]],
  ["a key of its own", ["A, L, G", "A = Eier; L: Sellerie"], ["eggs celery g", "eggs celery"]],
])("letters on a menu with %s", (_, cells, meanings) => {
  expect(readAllergenCells(cells).map((words) => words.join(" "))).toEqual(meanings);
});

test("no letter is taken for nothing", () => {
  // "S" is the delicate one: were it cut off as a plural ending, nothing would remain, and an
  // empty word counts as "no allergens".
  for (const letter of "ABCDEFGHIJKLMNOPQRSTUVWXYZ")
    expect(openAllergens([letter])).toEqual([letter]);
});
