export function isPlainObject(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

/** An object somewhere within stored settings, such as `sectionOf(settings, "payments", "upi")`; empty where there is none. */
export function sectionOf(value: unknown, ...path: string[]): Record<string, unknown> {
  let found = value;
  for (const key of path) found = isPlainObject(found) ? found[key] : undefined;
  return isPlainObject(found) ? found : {};
}
