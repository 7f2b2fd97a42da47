export function isPlainObject(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

/** An object somewhere within stored settings, such as `sectionOf(settings, "payments", "upi")`; empty where there is none. */
export function sectionOf(value: unknown, ...path: string[]): Record<string, unknown> {
  let found = value;
  for (const key of path) found = isPlainObject(found) ? found[key] : undefined;
  return isPlainObject(found) ? found : {};
}

/** The keys of a table that is written down, in their order. */
export const keysOf = <Key extends string>(table: Readonly<Record<Key, unknown>>) =>
  Object.keys(table) as Key[];

/** What such a table has for a text from outside, if anything. */
export const entryOf = <Key extends string, Value>(
  table: Readonly<Partial<Record<Key, Value>>>,
  key: string | null | undefined,
): Value | undefined => (Object.hasOwn(table, key ?? "") ? table[key as Key] : undefined);
