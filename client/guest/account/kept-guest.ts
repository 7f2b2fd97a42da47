import { modeStorageKey } from "../../core/backend/app-mode";
import { isPlainObject } from "../../core/plain-object";
import type { GuestCustomer } from "./queries";

/** Who has signed in at a table stays so when the page is loaded again. */
const keyOf = (table: string) => modeStorageKey(`guest_cust_${table}`);

export function readKeptGuest(table: string): GuestCustomer | null {
  try {
    const kept = JSON.parse(localStorage.getItem(keyOf(table)) ?? "null");
    return isPlainObject(kept) && kept.id && kept.token ? (kept as GuestCustomer) : null;
  } catch {
    return null;
  }
}

export function keepGuest(table: string, guest: GuestCustomer | null) {
  try {
    if (guest) localStorage.setItem(keyOf(table), JSON.stringify(guest));
    else localStorage.removeItem(keyOf(table));
  } catch {
    // Without storage the guest is signed in as long as the page is open.
  }
}

/** Staff may give a party another table; its guests stay signed in. */
export function carryKeptGuest(from: string, to: string) {
  const guest = readKeptGuest(from);
  keepGuest(from, null);
  if (guest) keepGuest(to, guest);
}
