/*
 * Lists tabs within screens that a search can reach by their own names. The restaurant's entries
 * are written out, while the console's are derived from `PLATFORM_CONSOLE_TABS`, with extra search
 * words looked up by tab id. `findPaletteRows` takes places in only once something is typed, then
 * filters and ranks them together with the pages. It doesn't look at `within`, `perm` or `roles`,
 * so a source's places have to be narrowed by these beforehand.
 */
import type { NavEntry } from "../../core/navigation";
import { PLATFORM_CONSOLE_TABS } from "../../core/platform-tabs";
import type { Permission } from "../../core/session/permissions";
import { WORKSPACE_LEAD_ROLES } from "../../core/session/workspaces";

/** What lies within a screen and people ask for by its own name. */
export type PalettePlace = Pick<NavEntry, "to" | "label" | "description" | "icon" | "synonyms"> & {
  /** The screen that it is part of: whoever has that in the navigation finds this. */
  within: string;
  perm?: Permission;
  /** Where the screen shows it to some roles only. */
  roles?: readonly string[];
};

/**
 * Keyed by the id of a console tab. A tab without an entry gets undefined as its synonyms, which
 * `findPaletteRows` reads as an empty list.
 */
const WORDS_OF_CONSOLE: Partial<Record<string, readonly string[]>> = {
  restaurants: ["new restaurant", "reset password"],
  rewards: ["loyalty programme"],
  modules: ["switch off features"],
  smtp: ["backup", "mail server"],
  prompts: ["ai instructions"],
};

/**
 * A place whose `to` is also a page's `to` is dropped from the search. A console tab with the id
 * "overview" would give "/platform?tab=overview", so where the navigation holds that page, only
 * the page is listed.
 */
export const PALETTE_PLACES: readonly PalettePlace[] = [
  {
    within: "/guests",
    to: "/guests?tab=waitlist",
    label: "Walk-in Waitlist",
    icon: "clock",
    description: "Who waits for a table, and how long",
    synonyms: ["waiting list", "queue"],
  },
  {
    within: "/guests",
    to: "/guests?tab=reviews",
    roles: WORKSPACE_LEAD_ROLES,
    label: "Reviews & Recovery",
    icon: "chat",
    description: "Ratings, complaints and your answers",
    synonyms: ["complaints", "rating", "answer a review"],
  },
  {
    within: "/daily-market",
    to: "/daily-market?tab=orders",
    label: "My Market Orders",
    icon: "orders",
    description: "What you ordered from suppliers, and where it is",
    synonyms: ["tracking number", "where is my delivery"],
  },
  {
    within: "/daily-market",
    to: "/daily-market?tab=seller",
    perm: "seller_portal",
    label: "Seller Portal",
    icon: "market",
    description: "Your goods on sale, orders to pack and your earnings",
    synonyms: ["sell goods", "become a seller"],
  },
  {
    within: "/ad-market",
    to: "/ad-market?tab=listings",
    label: "Equipment & Auctions",
    icon: "tag",
    description: "Used ovens, fridges and furniture among restaurants",
    synonyms: ["used equipment", "auction", "sell equipment"],
  },
  {
    within: "/ad-market",
    to: "/ad-market?tab=placements",
    label: "Ad Placements",
    icon: "ads",
    description: "Places where other restaurants' guests see you",
    synonyms: ["advertise", "book an advertisement"],
  },
  ...PLATFORM_CONSOLE_TABS.map(({ id, label, icon, hint }) => ({
    within: "/platform?tab=overview",
    to: `/platform?tab=${id}`,
    label,
    icon,
    description: hint,
    synonyms: WORDS_OF_CONSOLE[id],
  })),
];
