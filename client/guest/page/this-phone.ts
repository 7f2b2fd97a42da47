import { modeStorageKey } from "../../core/backend/app-mode";
import { newId } from "../../core/new-id";

/** Without storage, the page is known for as long as it is open. */
const ownName = newId();

/** Tells the phones at a table apart: whose bill it is, and whose payment a new try replaces. */
export function thisPhone(): string {
  // The page's first question, in index.html, reads the same key.
  const key = modeStorageKey("dizodad.phone");
  try {
    const known = localStorage.getItem(key) ?? ownName;
    localStorage.setItem(key, known);
    return known;
  } catch {
    return ownName;
  }
}
