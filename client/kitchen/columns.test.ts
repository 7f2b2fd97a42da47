/*
 * Checks how dealColumns spreads tickets, with short words for whole boards: "a9 b1" is a ticket
 * of nine dishes and one of a single dish. Each result is written as one string per column, from
 * top to bottom.
 */
import { expect, test } from "vitest";
import { dealColumns } from "./columns";
import { line } from "./sample-lines";

/** Tickets named by letter, oldest first, each with as many dishes as its digit says. */
const tickets = (text: string) =>
  text.split(" ").map((word) => ({
    orderId: word,
    lines: Array.from({ length: Number(word.slice(1)) }, (_, n) => line(`${word}${n}`)),
  }));
const deal = (text: string, count: number, before?: ReturnType<typeof dealColumns>) =>
  dealColumns(tickets(text), count, before);
const names = (columns: ReturnType<typeof deal>) =>
  columns.map((column) => column.map(({ orderId }) => orderId).join(" "));

test("the oldest tickets stand on top, and a long one lets the next go where there is room", () => {
  expect(names(deal("a9 b1 c1 d1 e1 f1", 3))).toEqual(["a9", "b1 d1 f1", "c1 e1"]);
  // Equally short columns fill from the left, and spare ones stay empty.
  expect(names(deal("a1 b1", 4))).toEqual(["a1", "b1", "", ""]);
});

test("whoever works a ticket off finds the others where they were", () => {
  const before = deal("a1 b1 c1 d1 e1 f1 g1 h1 i1", 3);
  expect(names(before)).toEqual(["a1 d1 g1", "b1 e1 h1", "c1 f1 i1"]);
  // b1 has left, so its column is the shortest and the new j1 goes there.
  const after = deal("a1 c1 d1 e1 f1 g1 h1 i1 j1", 3, before);
  expect(names(after)).toEqual(["a1 d1 g1", "e1 h1 j1", "c1 f1 i1"]);
});

test("a column that was cleared takes over the newest tickets of the others", () => {
  const before = deal("a1 b1 c1 d1 e1 f1", 2);
  expect(names(before)).toEqual(["a1 c1 e1", "b1 d1 f1"]);
  // Only f1 moves: after that the columns differ by one ticket's height, and moving d1 as well
  // would gain nothing.
  expect(names(deal("b1 d1 f1", 2, before))).toEqual(["f1", "b1 d1"]);
});
