import { newId } from "../new-id";

/**
 * For `useState(entryIds)`: names what a form sends. The same entry sent again is a retry after a lost answer, and keeps
 * its id; a corrected one is another. Begin anew after each success: the next may be the same on purpose.
 */
export function entryIds(): (entry: unknown) => string {
  const ids = new Map<string, string>();
  return (entry) => {
    const text = JSON.stringify(entry);
    const id = ids.get(text) ?? newId();
    ids.set(text, id);
    return id;
  };
}
