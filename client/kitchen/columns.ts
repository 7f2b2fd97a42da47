import { type KitchenLine, optionNames } from "./tickets";

/** Lays tickets out in columns without gaps, the oldest on top. */

type Card = { orderId: string; lines: readonly KitchenLine[] };

/** In lines of text. A guess is enough: it decides only which column is the shortest. */
const heightOf = ({ lines }: Card) =>
  lines.reduce((sum, line) => sum + 2 + (optionNames(line) ? 1 : 0) + (line.note ? 1 : 0), 4);

/**
 * A ticket stays in its column for as long as it can: were all dealt anew whenever one leaves, cooks would
 * look for theirs again. Only when a column runs short do the newest tickets of the longest one move over.
 */
export function dealColumns<T extends Card>(
  cards: readonly T[],
  count: number,
  before: readonly (readonly Card[])[] = [],
): T[][] {
  const places = new Map(
    before.length === count
      ? before.flatMap((column, place) => column.map(({ orderId }) => [orderId, place] as const))
      : [],
  );
  const columns = Array.from({ length: count }, () => ({ cards: [] as T[], height: 0 }));
  const byHeight = () => [...columns].sort((a, b) => a.height - b.height);
  for (const card of cards) {
    const column = columns[places.get(card.orderId) ?? -1] ?? byHeight()[0];
    column?.cards.push(card);
    if (column) column.height += heightOf(card);
  }
  for (;;) {
    const sorted = byHeight();
    const [shortest, longest] = [sorted[0], sorted.at(-1)];
    const last = longest?.cards.at(-1);
    if (!shortest || !longest || !last) break;
    const height = heightOf(last);
    if (longest.height - shortest.height <= height) break;
    longest.cards.pop();
    longest.height -= height;
    shortest.cards.push(last);
    shortest.height += height;
  }
  const age = new Map(cards.map(({ orderId }, place) => [orderId, place]));
  const ageOf = ({ orderId }: T) => age.get(orderId) ?? 0;
  return columns.map((column) => column.cards.sort((a, b) => ageOf(a) - ageOf(b)));
}
