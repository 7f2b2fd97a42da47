type Answer<Row> = { data: Row[] | null; error: { message: string } | null };

const PAGE = 1000;

export function rowsOrThrow<Row>({ data, error }: Answer<Row>): Row[] {
  if (error) throw new Error(error.message);
  return data ?? [];
}

/**
 * Reads a list of any length. Back ends cut long answers off without a word, so it comes in pages; the query
 * needs an order without ties, or rows between two pages would be missed.
 */
export async function allRows<Row>(query: {
  range(first: number, last: number): PromiseLike<Answer<Row>>;
}): Promise<Row[]> {
  const rows: Row[] = [];
  while (true) {
    const page = rowsOrThrow(await query.range(rows.length, rows.length + PAGE - 1));
    rows.push(...page);
    if (page.length < PAGE) return rows;
  }
}
