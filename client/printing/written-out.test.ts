import { expect, test } from "vitest";
import { encodePrintDocument } from "./encode";
import { legible, writtenOut } from "./written-out";

test.each([
  ["Café Linden", "Cafe Linden"],
  ["Käsespätzle, GRÜNE Soße, Öl", "Kaesespaetzle, GRUENE Sosse, Oel"],
  ["Cafe\u0301 Smørrebrød, œuf, Şiş, Łosoś", "Cafe Smorrebrod, oeuf, Sis, Losos"],
  ["½ Hähnchen – ₹5", "1/2 Haehnchen – ₹5"],
  ["पनीर", "पनीर"],
])("%s is printed as %s", (text, plain) => {
  expect(writtenOut({ notes: [text] })).toEqual({ notes: [plain] });
});

test("an allergy reaches the kitchen whole", () => {
  const printer = { name: "Pass", connection_protocol: "raw_tcp" };
  const item = { qty: 1, name: "Crêpe", notes: ["NOTE: Nüsse!"] };
  const bytes = encodePrintDocument(legible(printer, { items: [item] }));
  expect(new TextDecoder().decode(bytes)).toContain("1x Crepe\n   + NOTE: Nuesse!\n");
});
