import { modeStorageKey } from "../../core/backend/app-mode";
import { newId } from "../../core/new-id";

/** Without storage, the page is known for as long as it is open. */
let ownName = newId();

// The page's first question, in index.html, reads the same key.
const keyOfName = () => modeStorageKey("dizodad.phone");

/** Tells the phones at a table apart: whose bill it is, and whose payment a new try replaces. */
export function thisPhone(): string {
  try {
    const known = localStorage.getItem(keyOfName()) ?? ownName;
    localStorage.setItem(keyOfName(), known);
    return known;
  } catch {
    return ownName;
  }
}

/**
 * Who sat down beside others has seen their bill until staff opened his own. Under a new name this phone is in nobody's
 * party.
 */
export function renameThisPhone() {
  ownName = newId();
  try {
    localStorage.removeItem(keyOfName());
  } catch {
    // Without storage it is the page's name that counts.
  }
}
