/*
 * What a quantity is worth in another unit, and what a pack holds. Deliveries are booked by the same rules in SQL
 * (`pack_size`); `units.database.test.ts` asks both.
 */

type Kind = "weight" | "volume" | "pieces";
type Measure = { kind: Kind; size: number };
const named = (kind: Kind, sizes: Record<string, number>) =>
  Object.entries(sizes).map(([name, size]): [string, Measure] => [name, { kind, size }]);
const MEASURES = new Map([
  ...named("weight", { mg: 0.001, g: 1, gr: 1, gm: 1, gram: 1, gramme: 1 }),
  ...named("weight", { kg: 1000, kilo: 1000, kilogram: 1000 }),
  ...named("weight", { oz: 28.349523125, ounce: 28.349523125, lb: 453.59237, pound: 453.59237 }),
  ...named("volume", { ml: 1, millilitre: 1, milliliter: 1, cl: 10, dl: 100 }),
  ...named("volume", { l: 1000, lt: 1000, ltr: 1000, litre: 1000, liter: 1000 }),
  ...named("pieces", { pc: 1, piece: 1, no: 1, ea: 1, each: 1, unit: 1, dozen: 12 }),
]);

/** What is bought by a unit, and the words that may tell what one of it holds. */
export type Pack = { name: string; unit: string; pack_size_label?: string | null };

const namesOf = (...kinds: Kind[]) =>
  [...MEASURES].flatMap(([name, { kind }]) => (kinds.includes(kind) ? name : [])).join("|");

/** "24 × 500 g", "6 bottles of 1 l", "500 g x 12". The first group finds "1/2 kg", which isn't two. */
const amountOf = (kind: Kind) =>
  new RegExp(
    `(\\d\\s*/\\s*)?(?:(\\d+)\\s*(?:[x×*]|[a-z]{3,}\\s+of)\\s*)?(\\d+(?:[.,]\\d+)?)\\s*(${namesOf(kind)})` +
      // A can is a "5 litre" one; "5 litres" is how much somebody wants.
      `${kind === "volume" ? "" : "s?"}(?![a-zà-öø-ɏ])(?:\\s*[x×*]\\s*(\\d+))?`,
  );
const AMOUNTS = {
  weight: amountOf("weight"),
  volume: amountOf("volume"),
  pieces: amountOf("pieces"),
};
/** "Carton of 24", "Case of 24 × 500 g", but not "Tin of 500 g". */
const COUNT = new RegExp(
  `of\\s*(\\d+)(?!\\d|[.,]\\d|\\s*(?:${namesOf("weight", "volume")})s?(?:[^a-z]|$))`,
);

const numberOf = (text: string) =>
  Number(text.replace(/^([1-9]\d*),(\d{3})$/, "$1$2").replace(",", "."));

function contentsOf(text: string, kind: Kind) {
  const found = AMOUNTS[kind].exec(text);
  if (found) {
    const [, part, times = 1, amount = "", name = "", more = 1] = found;
    const size = MEASURES.get(name)?.size ?? 0;
    return part ? 0 : Number(times) * numberOf(amount) * size * Number(more);
  }
  return kind === "pieces" ? Number(COUNT.exec(text)?.[1] ?? 0) : 0;
}

const singular = (unit: string) =>
  unit
    .trim()
    .toLowerCase()
    .replace(/\.$/, "")
    .replace(/(x)es$|s$/, "$1");

/** How many of a unit one pack holds; null where nothing tells, and between pieces and kilograms. */
export function parsePackSize(pack: Pack, unit: string): number | null {
  const own = singular(pack.unit);
  const wanted = singular(unit);
  if (own === wanted) return 1;
  const from = MEASURES.get(own);
  const { kind, size } = MEASURES.get(wanted) ?? { kind: undefined, size: 1 };
  const ratio = from && from.kind === kind ? from.size / size : null;
  // What is bought by weight or volume is that much, whatever a pack holds. A "unit" may be anything.
  if (from && (from.kind !== "pieces" || (ratio && own !== "unit"))) return ratio;
  const text = [pack.unit, pack.pack_size_label, pack.name].join(" ").toLowerCase();
  return contentsOf(text, kind ?? "pieces") / size || ratio;
}

/** How many of one unit make up one of another; `pack` tells what its own unit holds. */
export function convertUnit(from: string, to: string, pack?: Pack): number | null {
  const sizeOf = (unit: string, other: string) =>
    parsePackSize(
      pack && singular(unit) === singular(pack.unit) ? pack : { name: "", unit },
      other,
    );
  const back = sizeOf(to, from);
  return sizeOf(from, to) ?? (back && 1 / back);
}
