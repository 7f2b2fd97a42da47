/*
 * Puts the same questions to parsePackSize and to the database's pack_size and expects the same
 * answer from both, so that a rule changed on one side only is noticed. The tests share one
 * backend, opened before them and closed after. The last table checks convertUnit, which builds on
 * parsePackSize.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../backend/testing";
import { convertUnit, parsePackSize } from "./units";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

// In each row: name, label, unit it is bought by, unit asked for, expected size. "Case of 24 × 500
// g" asked in kg gives 24 × 500 / 1000 = 12; asked in packets, which are no known measure, it
// gives the bare count of 24.
test.each([
  // By weight and volume, whatever a pack holds.
  ["Cups 5 kg", null, "KG", "kg", 1],
  ["Chutney, bucket of 5 kg", null, "kg", "g", 1000],
  ["Saffron, tin of 100", null, "g", "kg", 0.001],
  ["Salt", null, "Kgs.", "grams", 1000],
  ["Butter", null, "lb", "oz", 16],
  ["Wine", null, "litres", "cl", 100],
  ["Oil", "Can of 5 l", "kg", "l", null],
  ["Eggs", "Tray of 30", "kg", "pcs", null],
  // What a pack says that it holds.
  ["Paneer 5 kg", null, "block", "kg", 5],
  ["Paneer Block 2.5 kg", null, "block", "g", 2500],
  ["Oil 1 l", null, "can", "ml", 1000],
  ["Oil 2 litre", null, "can", "l", 2],
  ["Saffron", "Tin of 500 g", "tin", "kg", 0.5],
  ["Masala, packet of 500 gms", null, "packet", "g", 500],
  ["Cola 330 ml", null, "bottle", "l", 0.33],
  ["Butter", "Stück zu 0,25 kg", "Stück", "g", 250],
  ["Sugar 1,000 g", null, "bag", "kg", 1],
  ["Cream", null, "500 ml carton", "l", 0.5],
  ["Honey", "Jar of 500 g", "pcs", "g", 500],
  // Packs of packs. The label tells of what is sold, the name often of what lies in it.
  ["Masala 500 g", "Case of 24 × 500 g", "case", "kg", 12],
  ["Masala", "24x500g", "case", "g", 12_000],
  ["Masala", "500 g x 12", "case", "kg", 6],
  ["Water", "Crate: 6 bottles of 1.5 l", "crate", "l", 9],
  ["Masala", "Case of 24 × 500 g", "case", "packet", 24],
  // Pieces.
  ["Cups, carton of 24", null, "carton", "pcs", 24],
  ["Boxes", "Pack of 100", "unit", "pcs", 100],
  ["Buns", "Bag of 2 dozen", "bag", "piece", 24],
  ["Eggs", null, "dozen", "pcs", 12],
  ["Buns", null, "unit", "pcs", 1],
  ["Boxes", "Pack of 100", "pcs", "pieces", 1],
  ["Lids", null, "boxes", "box", 1],
  // Nothing tells.
  ["Sauce", null, "tub", "kg", null],
  ["Cups, carton of 24", null, "carton", "kg", null],
  ["Saffron", "Tin of 500 g", "tin", "pcs", null],
  ["Oil 5 litres", null, "can", "l", null],
  ["Flour, 1/2 kg", null, "bag", "kg", null],
  ["Sauce, 0 kg", null, "tub", "kg", null],
  ["Lot de 5 gâteaux", null, "lot", "g", null],
  ["Boxes, 10 x 20 cm", null, "pack", "pcs", null],
])("%s (%s) by the %s holds in %s: %s", async (name, label, unit, wanted, size) => {
  const read = parsePackSize({ name, unit, pack_size_label: label }, wanted);
  // concat_ws leaves out a null label, so the name still reaches the function.
  const [row] = await back.sql(
    "select pack_size(concat_ws(' ', $1::text, $2::text), $3, $4)::float8 as size",
    [label, name, unit, wanted],
  );
  // Nine decimals hide the rounding noise of floating point. Null is kept apart because
  // Number(null) is 0, which would blur "nothing tells" with a size.
  const rounded = (value: unknown) => (value === null ? null : Number(Number(value).toFixed(9)));
  expect([rounded(read), rounded(row?.size)]).toEqual([size, size]);
});

// Nothing tells directly how many tubs a gram is, so the 5000 g of a tub are turned round: 1 /
// 5000 = 0.0002. A box learns nothing from what a tub holds.
test.each([
  ["g", "kg", 0.001],
  ["g", "tub", 0.0002],
  ["tub", "g", 5000],
  ["box", "kg", null],
  ["pcs", "kg", null],
])("a tub of 5 kg is known to whoever asks for %s in %s", (from, to, size) => {
  expect(convertUnit(from, to, { name: "Sauce 5 kg", unit: "tub" })).toBe(size);
});
