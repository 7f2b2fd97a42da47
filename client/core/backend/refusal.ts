type Refusal = { message: string; code?: string };

/**
 * What the server says, in a sentence for people. Nearly all refusals are one; of a name or code that may exist only once
 * the database tells in its own words. `row` is what was to be written.
 */
export function sentenceOf({ message, code }: Refusal, row: object = {}): string {
  if (code !== "23505" || !message.startsWith("duplicate key")) return message;
  // … violates unique constraint "coupons_restaurant_id_code_key"
  const constraint = message.match(/"(.*)"/)?.[1] ?? "";
  const [, taken] =
    Object.entries(row).find(
      ([column, value]) =>
        typeof value === "string" && !column.endsWith("_id") && constraint.includes(`_${column}`),
    ) ?? [];
  return taken ? `"${taken}" exists already` : "This exists already";
}
