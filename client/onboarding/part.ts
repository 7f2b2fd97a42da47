import { isPlainObject } from "../core/plain-object";

/** An object somewhere within stored settings; an empty one where there is none. */
export function part(value: unknown, ...path: string[]): Record<string, unknown> {
  let found = value;
  for (const key of path) found = isPlainObject(found) ? found[key] : undefined;
  return isPlainObject(found) ? found : {};
}
