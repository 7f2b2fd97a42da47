import { modeStorageKey } from "../../core/backend/app-mode";
import { newId } from "../../core/new-id";
import type { ValetGuestEntry } from "./guest-directory";
import { UNDAMAGED } from "./vocabulary";

/** What the attendant has typed of a car. */
export type CheckInDraft = {
  /** The ticket's id: a car that is sent twice, because the answer got lost, is taken in once. */
  id: string;
  guest: ValetGuestEntry | null;
  customerId: string | null;
  name: string;
  /** A phone number or an e-mail address. */
  contact: string;
  keptEmail: string;
  tableId: string;
  plate: string;
  spot: string;
  zoneId: string | null;
  bayId: string | null;
  make: string;
  model: string;
  colour: string;
  conditions: string[];
  notes: string;
};

export const newDraft = (): CheckInDraft => ({
  id: newId(),
  guest: null,
  customerId: null,
  name: "",
  contact: "",
  keptEmail: "",
  tableId: "",
  plate: "",
  spot: "",
  zoneId: null,
  bayId: null,
  make: "",
  model: "",
  colour: "Black",
  conditions: [UNDAMAGED],
  notes: "",
});

const carOf = (plate: string) => plate.replace(/\s/g, "").toUpperCase();

/**
 * Another plate is another car, with a ticket of its own: the one before may be parked, and only the answer was lost. A
 * mistyped letter then makes two tickets, which is better than a car without one.
 */
export function changeDraft(draft: CheckInDraft, change: Partial<CheckInDraft>): CheckInDraft {
  const next = { ...draft, ...change };
  return carOf(next.plate) === carOf(draft.plate) ? next : { ...next, id: newId() };
}

// Phones close a page in the pocket. Later than this, it is another car that stands at the kerb.
const KEPT_MS = 15 * 60_000;
const storageKey = (restaurantId: string) => modeStorageKey(`valet_check_in:${restaurantId}`);

export function readKeptDraft(restaurantId: string): CheckInDraft | null {
  try {
    const kept = JSON.parse(localStorage.getItem(storageKey(restaurantId)) ?? "null");
    return kept && Date.now() - kept.at < KEPT_MS ? { ...newDraft(), ...kept.draft } : null;
  } catch {
    return null;
  }
}

/** Null forgets it. */
export function keepDraft(restaurantId: string, draft: CheckInDraft | null) {
  try {
    const key = storageKey(restaurantId);
    if (draft) localStorage.setItem(key, JSON.stringify({ at: Date.now(), draft }));
    else localStorage.removeItem(key);
  } catch {
    // Without storage the form itself holds it.
  }
}
