/*
 * Decides which entries a person gets, in what order, and which one matches the current address.
 * The functions are pure: the catalogue is filtered first, the saved paths then order what is
 * left, and a move yields a new list whose paths can be saved again. Saved orders may be stale or
 * malformed, so unknown paths are ignored and missing ones are fitted in.
 */
import { HQ_NAV, type NavEntry, PLATFORM_NAV, RESTAURANT_NAV } from "../../core/navigation";
import type { Restaurant } from "../../core/session/app-context";
import { hasBeenInChain } from "../../core/session/hq-policy";
import type { Permission } from "../../core/session/permissions";
import { isPageOpen } from "../../core/session/platform-modules";
import { isInventoryEnabled } from "../../core/session/settings-sections";
import { parseFranchiseTab } from "../../franchise";

/** Whose navigation it is: the platform's console, a chain's head office or a restaurant's staff. */
export type NavCatalogue = "platform" | "hq" | "restaurant";

/**
 * Matched as prefixes, so an entry with a longer path or a query after one of these is hidden too
 * while no restaurant is chosen.
 */
const RESTAURANT_BOUND_PATHS = [
  "/today",
  "/pos",
  "/payments",
  "/franchise",
  "/academy",
  "/floor",
  "/bookings",
  "/reservations",
  "/entry-register",
  "/valet",
  "/guests",
  "/team",
  "/myself",
  "/payroll",
  "/kds",
  "/cash",
  "/menu",
  "/expenses",
  "/marketing",
  "/stock",
  "/reports",
  "/qr-codes",
  "/settings",
];

export function visibleNavEntries(
  catalogue: NavCatalogue,
  restaurant: Restaurant | null,
  can: (key: Permission) => boolean,
  closedModules: readonly string[] = [],
): readonly NavEntry[] {
  // The console's list is returned whole; neither rights nor closed modules are asked.
  if (catalogue === "platform") return PLATFORM_NAV;
  // An entry without `perm` needs no right, but its page must still be open.
  const isAllowed = ({ perm, to }: NavEntry) =>
    (!perm || can(perm)) && isPageOpen(to, closedModules);
  if (catalogue === "hq") return HQ_NAV.filter(isAllowed);

  const isInChain = restaurant?.account_type === "franchisee" || restaurant?.parent_franchise_id;
  return RESTAURANT_NAV.filter((entry) => {
    if (!restaurant && RESTAURANT_BOUND_PATHS.some((path) => entry.to.startsWith(path))) {
      return false;
    }
    if (entry.to === "/stock" && !isInventoryEnabled(restaurant)) return false;
    if (entry.to === "/academy" && !isInChain) return false;
    if (entry.to === "/franchise" && !isInChain && !hasBeenInChain(restaurant)) return false;
    return isAllowed(entry);
  });
}

/**
 * Entries that the person never placed follow the one before them in the catalogue, but stay off
 * the first four places: those are the bottom bar of a phone, and the person's own choice.
 */
export function applySavedNavOrder(
  entries: readonly NavEntry[],
  saved: readonly string[],
): readonly NavEntry[] {
  if (!saved.length) return entries;
  // Half a step below the next whole place: with six saved paths it is 3.5, behind the fourth;
  // with two it is 1.5, behind both.
  const floor = Math.min(4, saved.length) - 0.5;
  const keys = new Map(saved.map((path, position) => [path, position]));
  entries.forEach(({ to }, position) => {
    if (keys.has(to)) return;
    // The entry before may have got its key just now in this same loop, so a run of new entries
    // stays together. The very first entry has none before it and falls back on its position.
    const before = keys.get(entries[position - 1]?.to ?? "") ?? position;
    // The small fraction keeps new entries apart in catalogue order. With "abcdef" saved and
    // "abcdexyf" offered, e has 4, x gets 4.06 and y 4.13, all below f at 5.
    keys.set(to, Math.max(floor, before) + 0.01 * (position + 1));
  });
  const key = ({ to }: NavEntry) => keys.get(to) ?? 0;
  return [...entries].sort((a, b) => key(a) - key(b));
}

/**
 * Anything but an array, such as the null left by a reset, means no order of one's own.
 */
export function readNavOrder(value: unknown): string[] {
  return Array.isArray(value) ? value.filter((path) => typeof path === "string") : [];
}

/** The list with one entry at another place, or nothing when there is nothing to move. */
export function moveEntry<T>(list: readonly T[], from: number, to: number): T[] | undefined {
  const entry = list[from];
  // A `from` of -1 finds no entry, so a failed search ends here as well.
  if (entry === undefined || from === to || to < 0 || to >= list.length) return undefined;
  // Both steps copy, so the given list stays as it was. `to` counts in the shortened list and is
  // the entry's final index: "abcd" from 1 to 3 becomes "acdb".
  return list.toSpliced(from, 1).toSpliced(to, 0, entry);
}

type Location = { pathname: string; search: string };

export function isNavEntryActive(
  to: string,
  { pathname, search }: Location,
  catalogue: NavCatalogue,
) {
  if (catalogue === "hq" && to === "/franchise?tab=menu" && pathname === "/menu") return true;

  const [path = "", query] = to.split("?");
  // The slash lets "/pos" match "/pos/7" but not "/position".
  if (!query) return pathname === path || pathname.startsWith(`${path}/`);
  if (pathname !== path) return false;
  const wanted = new URLSearchParams(query);
  const current = new URLSearchParams(search);
  if (path === "/franchise") {
    const sectionOf = (from: URLSearchParams) => parseFranchiseTab(from.get("tab")).section;
    // Compares sections rather than raw tabs, so tabs that share a section light the same entry.
    return sectionOf(wanted) === sectionOf(current);
  }
  if (to === "/platform?tab=overview" && !current.has("tab")) return true;
  // Only the entry's own parameters must agree; extra ones in the address, such as a page number,
  // do not matter.
  return [...wanted].every(([name, value]) => current.get(name) === value);
}
