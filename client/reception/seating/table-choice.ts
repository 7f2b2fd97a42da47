type Table = { label: string; seats: number };

/** Says in words which tables are chosen, and whether the party will sit close together. */
export function describeChoice(tables: readonly Table[], partySize: number) {
  const seats = tables.reduce((sum, table) => sum + (table.seats || 0), 0);
  const [first] = tables;
  if (!first) return { text: "Tap a free table to seat the party.", isTight: false };
  const labels = tables.map(({ label }) => label).join(", ");
  return {
    text:
      tables.length === 1
        ? `Seating at table ${first.label} (${seats} seats)`
        : `Splitting across ${tables.length} tables: ${labels} (${seats} seats)`,
    isTight: partySize > seats,
  };
}

type FreeTable = Table & { id: string };

/** Tables that hold the party come first, the smallest of them before the others. */
export function freeTablesFor<T extends FreeTable>(
  tables: readonly T[],
  takenIds: ReadonlySet<string | null>,
  partySize: number,
  compareLabels: (a: T, b: T) => number,
): T[] {
  const isSmall = ({ seats }: T) => Number(seats < partySize);
  return tables
    .filter(({ id }) => !takenIds.has(id))
    .sort((a, b) => isSmall(a) - isSmall(b) || a.seats - b.seats || compareLabels(a, b));
}
