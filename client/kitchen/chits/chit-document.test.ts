/*
 * Checks the kitchen slip from chit to printed text. One sample chit goes through chitDocument;
 * the first test also encodes the result for the printer and reads the text back, so wrapping and
 * the printer language's own marks are checked together. The others look at the document's
 * headings and at wrapWords alone.
 */
import { expect, test } from "vitest";
import { encodePrintDocument, padTwoColumns } from "../../printing";
import { chitDocument, wrapWords } from "./chit-document";

const chit = {
  id: "1",
  attempt: 1,
  restaurant: "Saffron",
  time_zone: "Asia/Kolkata",
  station: "Hot Kitchen",
  order_no: 1042,
  place: "Table 7",
  sent_at: "2026-03-14T14:45:00Z",
  wishes: "Ring twice, and no cutlery please",
  lines: [
    {
      qty: 12,
      name: "Paneer Tikka Masala with Butter Naan",
      modifiers: [{ name: "Extra spicy" }, { name: "Large" }],
      note: "Guest at seat two has a severe allergy against peanuts",
      course: 2,
    },
  ],
};

// With 32 columns a dish name gets 32 - 11 = 21 characters: "Paneer Tikka Masala" (19) fits, and
// "with" would make it 24, so the rest becomes a note. Notes get 32 - 5 = 27, which "NOTE: Guest
// at seat two has" fills exactly.
test("the kitchen reads every word, on the narrowest paper too", () => {
  const document = { ...chitDocument(chit, 32), paperWidth: "58mm" } as const;
  const bytes = encodePrintDocument(document, "escpos");
  const text = new TextDecoder().decode(bytes);
  const between = text.slice(text.indexOf("TIME SENT"), text.indexOf("*** END"));
  // 14:45 UTC is 20:15 in Kolkata. The whole list is compared, so an extra or missing line fails
  // too.
  expect(between.split("\n")).toEqual([
    "TIME SENT: 20:15",
    "NOTE: Ring twice, and no cutlery",
    "please",
    "-".repeat(32),
    padTwoColumns("12x Paneer Tikka Masala", "[C2]", 32),
    "   + with Butter Naan",
    "   + * Extra spicy, Large",
    "   + NOTE: Guest at seat two has",
    "   + a severe allergy against",
    "   + peanuts",
    "-".repeat(32),
    expect.anything(),
  ]);
  expect(text).toContain("STATION: HOT KITCHEN");
  expect(text).toContain("TABLE 7 #1042");
});

// Both kinds get moved_from, but only the move puts it on paper.
test("a slip that takes a dish back, or to another table, says so where a new order has its restaurant", () => {
  const [taken, moved] = (["void", "move"] as const).map((kind) =>
    chitDocument({ ...chit, kind, moved_from: "3" }, 48),
  );
  expect(taken).toMatchObject({ title: "DON'T COOK", orderBadge: "TABLE 7 #1042" });
  expect(moved).toMatchObject({ title: "NOW TABLE 7", orderBadge: "WAS TABLE 3 #1042" });
});

// The broken word's remainder "ij" shares its line with "k", and blank text gives no line at all.
test("a word longer than the paper is broken, not lost", () => {
  expect(wrapWords("ab abcdefghij k", 4)).toEqual(["ab", "abcd", "efgh", "ij k"]);
  expect(wrapWords(" ", 4)).toEqual([]);
});
