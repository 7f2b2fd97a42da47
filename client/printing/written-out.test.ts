/*
 * Checks how text is made printable before it reaches a printer: accented letters are written out
 * in plain ones, and where plain text would lose something the paper is drawn as a picture. The
 * first tests compare text and encoded bytes. The later ones replace the browser's canvas with a
 * stub that records each written string, and so can tell whether drawing took place and what was
 * drawn.
 */
import { afterEach, expect, test, vi } from "vitest";
import { encodePrintDocument } from "./encode";
import { legible, writtenOut } from "./written-out";

// Without this, the fake document from stubCanvas would remain for the tests that follow.
afterEach(() => vi.unstubAllGlobals());

// Umlauts and ß become two letters, while other accents are dropped. The third row writes é as e
// plus a combining accent, so both spellings of the letter are covered. The rupee sign and Hindi
// text have to come through unchanged.
test.each([
  ["Café Linden", "Cafe Linden"],
  ["Käsespätzle, GRÜNE Soße, Öl", "Kaesespaetzle, GRUENE Sosse, Oel"],
  ["Cafe\u0301 Smørrebrød, œuf, Şiş, Łosoś", "Cafe Smorrebrod, oeuf, Sis, Losos"],
  ["½ Hähnchen – ₹5", "1/2 Haehnchen – ₹5"],
  ["पनीर", "पनीर"],
])("%s is printed as %s", (text, plain) => {
  // The text sits in an array inside an object, so this also shows that nested values are
  // converted.
  expect(writtenOut({ notes: [text] })).toEqual({ notes: [plain] });
});

// Runs the real path, legible and then the encoder, because a note could be lost in either step.
// The expected line break right after the note shows that nothing of it is cut or moved to another
// line.
test("an allergy reaches the kitchen whole", () => {
  const printer = { name: "Pass", connection_protocol: "raw_tcp" };
  const item = { qty: 1, name: "Crêpe", notes: ["NOTE: Nüsse!"] };
  const bytes = encodePrintDocument(legible(printer, { items: [item] }));
  expect(new TextDecoder().decode(bytes)).toContain("1x Crepe\n   + NOTE: Nuesse!\n");
});

/** A canvas that remembers what is written on it. */
function stubCanvas() {
  // The same array is returned to the test and filled later, while legible draws. Strings are
  // trimmed on entry, so an expected text must not include its indentation.
  const written: string[] = [];
  const context = {
    fillRect() {},
    fillText: (text: string) => written.push(text.trim()),
    // Every character counts as 12 wide, which makes line breaking depend on length alone and not
    // on an installed font.
    measureText: ({ length }: string) => ({ width: length * 12 }),
    // The pixels are all zero, at four bytes each, so these tests can judge the written strings
    // but not the dots of the picture.
    getImageData: (_x: number, _y: number, width: number, height: number) => ({
      data: new Uint8ClampedArray(width * height * 4),
    }),
  };
  // Any element asked for gets the same context, and nothing else of document exists. The stub
  // therefore has to be in place before legible is called.
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => context }) });
  return written;
}

const dish = { qty: 1, name: "Satay" };
// The third column is the text expected on the canvas, and undefined means that no picture may be
// made. The same note is drawn for star_webprnt but not for raw_tcp, and an amount in Devanagari
// digits is drawn where 120.00 in ordinary digits is not.
test.each([
  ["star_webprnt", { ...dish, notes: ["* No nuts"] }, "+ * No nuts"],
  ["star_webprnt", dish, undefined],
  ["raw_tcp", { ...dish, notes: ["* No nuts"] }, undefined],
  ["raw_tcp", { ...dish, amount: "₹१२०.००" }, "₹१२०.००"],
  ["raw_tcp", { ...dish, amount: "₹120.00" }, undefined],
])("on %s, %j is drawn where text would lose something", (connection_protocol, item, drawn) => {
  const written = stubCanvas();
  const { picture } = legible({ name: "Pass", connection_protocol }, { items: [item] });
  // Checked in both directions, since a needless picture is as wrong here as a missing one.
  expect(Boolean(picture)).toBe(drawn !== undefined);
  if (drawn) expect(written).toContain(drawn);
});

test("where text is broken into notes, the drawn paper has the whole name", () => {
  const written = stubCanvas();
  const printer = { name: "Pass", connection_protocol: "star_webprnt" };
  const broken = { items: [{ ...dish, notes: ["without nuts"] }] };
  // The third argument is the document before its text was broken up. The drawing has to come from
  // it, so the dish appears as one string and not as a name with a separate note.
  legible(printer, broken, { items: [{ qty: 1, name: "Satay without nuts" }] });
  expect(written).toContain("1x Satay without nuts");
});
