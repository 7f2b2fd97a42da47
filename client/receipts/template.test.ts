import { expect, test, vi } from "vitest";
import { BUILTIN_RECEIPT_TEMPLATES, DEFAULT_RECEIPT_TEMPLATE } from "./builtin-templates";
import { switchPaperFormat } from "./paper-format";
import { paperRows } from "./paper-rows";
import { applyPrintFilter } from "./print-filter";
import { receiptQrDataUrl } from "./qr-image";
import { withLogo } from "./restaurant-logo";
import { buildSampleReceiptValues } from "./sample-values";
import { fillTemplateVariables, type ReceiptElement } from "./template";

const sample = buildSampleReceiptValues(null);

// A name with spaces or a hyphen doesn't fit the pattern, and `items_table` fits but has no value:
// all three stay as written. A value that is there but empty does replace its token.
test.each([
  ["Order {{order_no}} at {{table_name}}", "Order 104 at Table 4 (Patio)"],
  ["{{ order_no }} {{order-no}} {{items_table}}", "{{ order_no }} {{order-no}} {{items_table}}"],
  // As a plain replacement text, "$1" would mean something else.
  ["{{price}}", "$1,340.00 {{order_no}}"],
  ["<{{nothing}}>", "<>"],
  [undefined, ""],
])("%s is filled in one pass", (text, filled) => {
  // The price holds both "$1" and a token, so it shows that values are neither read as replacement
  // patterns nor filled a second time.
  const values = { ...sample, price: "$1,340.00 {{order_no}}", nothing: "" };
  expect(fillTemplateVariables(text, values)).toBe(filled);
});

test("the built-in templates lie on their paper and show no raw variable in a preview", () => {
  // The number of elements in each layout, in order: adding or removing one means changing it here
  // too.
  expect(BUILTIN_RECEIPT_TEMPLATES.map(({ elements }) => elements.length)).toEqual([
    31, 17, 14, 9, 10,
  ]);
  for (const template of BUILTIN_RECEIPT_TEMPLATES) {
    for (const { id, type, x, width, content, qrValue } of template.elements) {
      // The second argument of `expect` names the element in a failure message.
      expect(x + width, id).toBeLessThanOrEqual(template.canvasWidthPx);
      if (type === "items_table") continue;
      // A missing field turns into the text "undefined", which has no braces, so one check covers
      // both fields.
      expect(fillTemplateVariables(`${content}${qrValue}`, sample), id).not.toContain("{{");
    }
  }
});

// The tax is taken from 1,340: 18% gives 241.20, and 8.875% gives 118.925, which rounds up to
// 118.93. Lower-case "usd" falls back to ₹, and a rate of 0 is not replaced by 5.
test.each([
  [{ currency: "USD", default_tax_rate: 18 }, "18.0", "$241.20"],
  [{ currency: "usd", default_tax_rate: 0 }, "0.0", "₹0.00"],
  [{ currency: "USD", default_tax_rate: 8.875 }, "8.875", "$118.93"],
  [undefined, "5.0", "₹67.00"],
])("sample taxes of %j", (restaurant, tax_rate, tax_amount) => {
  expect(buildSampleReceiptValues(restaurant)).toMatchObject({ tax_rate, tax_amount });
});

test("a picture in black and white: what is as light as the threshold is white", () => {
  // Two greys on either side of the default threshold of 135, then pure red and pure green. The
  // alpha of 7 shows that the filter leaves the fourth byte alone.
  const pixels = [[135, 135, 135, 7], [134, 134, 134, 255], [255, 0, 0, 255], [0, 255, 0, 255]]; // biome-ignore format: one line
  const shown = (mode: "grayscale" | "thermal_1bit" | "none") => {
    // The filter changes `data` in place, so the surface can hand out this one object and ignore
    // what is put back. A clamped array rounds as a real canvas does, and each call starts from a
    // new copy.
    const image = { data: Uint8ClampedArray.from(pixels.flat()) } as unknown as ImageData;
    applyPrintFilter({ getImageData: () => image, putImageData: () => {} }, 4, 1, mode);
    return [...image.data];
  };
  expect(shown("thermal_1bit")).toEqual(
    [
      [255, 255, 255, 7],
      [0, 0, 0, 255],
      [0, 0, 0, 255],
      [255, 255, 255, 255],
    ].flat(),
  );
  // Red weighs 0.2126 * 255 = 54.2 and green 0.7152 * 255 = 182.4. That is also why red turned
  // black and green white above.
  expect(shown("grayscale").slice(8)).toEqual([54, 54, 54, 255, 182, 182, 182, 255]);
  expect(shown("none")).toEqual(pixels.flat());
});

test("a QR code that can't be made is tried again, one that was made is kept", async () => {
  const report = vi.spyOn(console, "error").mockReturnValue();
  // 9000 letters are more than any QR code can hold, so making it fails. The error is logged,
  // hence the muted console.
  expect(await receiptQrDataUrl("x".repeat(9000))).toBe("");
  report.mockRestore();
  const image = await receiptQrDataUrl("https://restaurant.example/104");
  expect(image).toMatch(/^data:image\/png;base64,/);
  expect(await receiptQrDataUrl("https://restaurant.example/104")).toBe(image);
});

test("a template moves to narrower paper, also when the format is chosen again", () => {
  const narrow = switchPaperFormat(DEFAULT_RECEIPT_TEMPLATE, "thermal_58mm");
  // 740 is the height that belongs to the narrow layout; below, a height of 1200 goes back to it
  // when the same format is chosen again.
  expect(narrow).toMatchObject({ paperWidthMm: 58, canvasWidthPx: 384, canvasHeightPx: 740 });
  expect(narrow.elements[1]).toMatchObject({ x: 14, width: 357, y: 60, fontSize: 22 });
  const again = switchPaperFormat({ ...narrow, canvasHeightPx: 1200 }, "thermal_58mm");
  expect(again.canvasHeightPx).toBe(740);
  // `toBe` asks for the very same object: an unknown format changes nothing and makes no copy.
  expect(switchPaperFormat(narrow, "papyrus")).toBe(narrow);
});

test("on paper the list of dishes takes the room it needs, and nobody's name leaves no labels", () => {
  const text = (id: string, y: number, content: string): ReceiptElement => {
    return { id, type: "text", x: 0, y, width: 100, height: 20, content };
  };
  // Without a phone, "head" loses only its first part, while "guest" and "code" go entirely, and
  // "scan" goes with the code it speaks of. "cut off" starts below the paper.
  const elements: ReceiptElement[] = [
    text("head", 10, "Tel: {{phone}}  |  Tax: {{tax}}"),
    { id: "dishes", type: "items_table", x: 0, y: 40, width: 100, height: 200 },
    text("guest", 250, "Member: {{phone}}"),
    text("total", 280, "{{grand_total}}"),
    { ...text("code", 310, ""), type: "qr_code", qrValue: "http://localhost/receipt/{{phone}}" },
    text("scan", 340, "Scan for your receipt"),
    text("cut off", 900, "Below the paper"),
  ];
  const { rows, placed } = paperRows(
    { ...DEFAULT_RECEIPT_TEMPLATE, elements },
    { phone: "", tax: "29AB", grand_total: "₹5" },
  );
  // Stripping `minmax` and `auto` leaves the least heights. The dishes alone have a plain `auto`
  // row; the 40px after them run from their end at 240 to the total at 280, across the place of
  // the dropped guest line.
  expect(rows.replaceAll("minmax", "").replaceAll(", auto", "")).toBe("(10px) (20px) (10px) auto (40px) (20px) (10px) 0px (10px) 0px"); // biome-ignore format: one line
  expect(placed.map(({ element, row }) => [element.content, row])).toEqual([
    ["Tax: {{tax}}", "2 / 1 / 3"],
    [undefined, "4 / 1 / 5"],
    ["{{grand_total}}", "6 / 1 / 7"],
  ]);
});

test("a phone that a restaurant hasn't and a sample network are not printed", () => {
  const box = { type: "text" as const, x: 0, width: 100, height: 20 };
  // Only the network with the sample name disappears. A restaurant's own network in the same
  // wording stays, so the wording alone must not decide.
  const elements = [
    { ...box, id: "head", y: 0, content: "Tel: {{phone}}  GST: {{tax}}" },
    { ...box, id: "wifi", y: 30, content: "📶 Guest Wi-Fi: GuestNetwork / Key: ask our team" },
    { ...box, id: "own", y: 60, content: "📶 Guest Wi-Fi: Tejo / Key: bacalhau" },
  ];
  const { placed } = paperRows(
    { ...DEFAULT_RECEIPT_TEMPLATE, elements },
    { phone: "", tax: "PT50" },
  );
  expect(placed.map(({ element }) => element.content)).toEqual([
    "GST: {{tax}}",
    "📶 Guest Wi-Fi: Tejo / Key: bacalhau",
  ]);
});

test("a restaurant's logo takes the place of the sign in our layouts, and follows when it is changed", () => {
  const shown = withLogo(DEFAULT_RECEIPT_TEMPLATE, "data:first");
  const [head, name] = shown.elements;
  expect(head).toMatchObject({ type: "image", content: "data:first" });
  // The logo ends above the name, which shows that the elements below the sign moved down.
  expect((head?.y ?? 0) + (head?.height ?? 0)).toBeLessThan(name?.y ?? 0);
  expect(withLogo(shown, "data:second").elements[0]?.content).toBe("data:second");
  // Without a logo its element is removed and the sign doesn't come back, so the name comes first.
  expect(withLogo(shown, undefined).elements[0]?.id).toBe(name?.id);
  // The ids stay the same, but another `iconName` makes it the restaurant's own sign, which no
  // logo may replace.
  const ownSign = DEFAULT_RECEIPT_TEMPLATE.elements.map((one) => ({ ...one, iconName: "🍷" }));
  expect(
    withLogo({ ...DEFAULT_RECEIPT_TEMPLATE, elements: ownSign }, "data:first").elements[0]?.type,
  ).toBe("icon");
});
