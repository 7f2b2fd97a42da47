/*
 * Gives each role its look on the roster. One table holds colours alone, the other pairs colours
 * with an icon, and barStyle reads the second by a plain string. Both tables are records over
 * Role, so a role added to that type doesn't compile until it has an entry in each.
 */
import { entryOf } from "../../core/plain-object";
import type { Role } from "../../core/session/roles";

/**
 * Colours differ from those in ROSTER_ROLE_STYLES: cashier is lime here and emerald there, kitchen
 * orange here and amber there. A change to one table leaves the other as it is.
 */
export const ROSTER_ROLE_COLOURS: Record<Role, string> = {
  restaurant_admin: "bg-fuchsia-100 text-fuchsia-900 dark:bg-fuchsia-950 dark:text-fuchsia-200",
  manager: "bg-indigo-100 text-indigo-900 dark:bg-indigo-950 dark:text-indigo-200",
  cashier: "bg-lime-100 text-lime-900 dark:bg-lime-950 dark:text-lime-200",
  waiter: "bg-sky-100 text-sky-900 dark:bg-sky-950 dark:text-sky-200",
  kitchen: "bg-orange-100 text-orange-900 dark:bg-orange-950 dark:text-orange-200",
  bar: "bg-pink-100 text-pink-900 dark:bg-pink-950 dark:text-pink-200",
  supervisor: "bg-violet-100 text-violet-900 dark:bg-violet-950 dark:text-violet-200",
  franchise_admin: "bg-sunk text-ink",
  franchisee_owner: "bg-sunk text-ink",
};

type BarStyle = { colour: string; icon: string };

/**
 * One object shared by four roles and by the fallback in barStyle, so an edit here shows in all of
 * them.
 */
const WAITER: BarStyle = {
  colour:
    "border-sky-300 bg-sky-100 text-sky-950 dark:border-sky-700 dark:bg-sky-950 dark:text-sky-100",
  icon: "🍽️",
};

export const ROSTER_ROLE_STYLES: Record<Role, BarStyle> = {
  restaurant_admin: {
    colour:
      "border-fuchsia-300 bg-fuchsia-100 text-fuchsia-950 dark:border-fuchsia-700 dark:bg-fuchsia-950 dark:text-fuchsia-100",
    icon: "👑",
  },
  manager: {
    colour:
      "border-indigo-300 bg-indigo-100 text-indigo-950 dark:border-indigo-700 dark:bg-indigo-950 dark:text-indigo-100",
    icon: "👔",
  },
  cashier: {
    colour:
      "border-emerald-300 bg-emerald-100 text-emerald-950 dark:border-emerald-700 dark:bg-emerald-950 dark:text-emerald-100",
    icon: "💵",
  },
  waiter: WAITER,
  kitchen: {
    colour:
      "border-amber-300 bg-amber-100 text-amber-950 dark:border-amber-700 dark:bg-amber-950 dark:text-amber-100",
    icon: "👨‍🍳",
  },
  bar: {
    colour:
      "border-pink-300 bg-pink-100 text-pink-950 dark:border-pink-700 dark:bg-pink-950 dark:text-pink-100",
    icon: "🍸",
  },
  supervisor: WAITER,
  franchise_admin: WAITER,
  franchisee_owner: WAITER,
};

/**
 * Takes a string because a Person's role is one and may be empty.
 */
export const barStyle = (role: string): BarStyle => entryOf(ROSTER_ROLE_STYLES, role) ?? WAITER;
