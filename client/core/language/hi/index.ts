/*
 * Gathers the Hindi wording, which is split by area into separate modules, into the single object
 * that the LanguagePack type describes. The area tables are flattened into one map of texts, so an
 * entry no longer shows which module it came from. Menu categories and dishes come from one module
 * and stay in maps of their own, apart from the screen texts. There is no logic beyond the merge,
 * which runs once when the module is loaded. A new area table has to be both imported and spread
 * here before its entries become part of the pack.
 */
import type { LanguagePack } from "../pack";
import { ASSISTANT } from "./assistant";
import { COMMON } from "./common";
import { COUNTS } from "./counts";
import { DEVICES } from "./devices";
import { EVENING } from "./evening";
import { FRAME } from "./frame";
import { GENERAL } from "./general";
import { GUEST } from "./guest";
import { GUEST_PAGE } from "./guest-page";
import { MARKETING } from "./marketing";
import { CATEGORIES, DISHES } from "./menu";
import { OFFICE } from "./office";
import { ONBOARDING } from "./onboarding";
import { PAYROLL } from "./payroll";
import { PEOPLE } from "./people";
import { RECEIPTS } from "./receipts";
import { REPORTS } from "./reports";
import { ROOM } from "./room";
import { SEARCH } from "./search";
import { SEARCH_WORDS } from "./search-words";
import { SETTINGS } from "./settings";
import { SETTINGS_DEVICES } from "./settings-devices";
import { SETTINGS_GENERAL } from "./settings-general";
import { SETTINGS_GUESTS } from "./settings-guests";
import { SETTINGS_PARTNERS } from "./settings-partners";
import { SETTINGS_PAYMENTS } from "./settings-payments";
import { SETTINGS_RESTAURANT } from "./settings-restaurant";
import { SETTINGS_SERVICE } from "./settings-service";
import { SETTINGS_TEAM } from "./settings-team";
import { STEPS } from "./steps";
import { STOCK } from "./stock";
import { STUDIO } from "./studio";
import { TEAM } from "./team";
import { TILL } from "./till";

/**
 * Spread order settles duplicates: when two tables hold the same key, the later one replaces the
 * earlier value without any error. For instance, DEVICES has "USB Printer"; if RECEIPTS held that
 * key as well, its wording would win, since it is spread last, while the same key in
 * SETTINGS_DEVICES would lose to DEVICES. Moving a line can therefore change the wording of a
 * shared key in every place that reads it. Before adding a key to one table, look for it in the
 * others, because texts keeps just one translation per key. Categories and dishes can't clash with
 * texts, as they are separate properties.
 */
export const HINDI: LanguagePack = {
  texts: {
    // First: where a screen has the same text, its own translation counts.
    ...SEARCH_WORDS,
    ...ONBOARDING,
    ...MARKETING,
    ...REPORTS,
    ...STOCK,
    ...PAYROLL,
    ...TEAM,
    ...COUNTS,
    ...EVENING,
    ...GENERAL,
    ...GUEST,
    ...OFFICE,
    ...PEOPLE,
    ...SEARCH,
    ...SETTINGS,
    ...SETTINGS_DEVICES,
    ...SETTINGS_GENERAL,
    ...SETTINGS_GUESTS,
    ...SETTINGS_PARTNERS,
    ...SETTINGS_PAYMENTS,
    ...SETTINGS_RESTAURANT,
    ...SETTINGS_SERVICE,
    ...SETTINGS_TEAM,
    ...TILL,
    ...ROOM,
    ...STUDIO,
    ...FRAME,
    ...COMMON,
    ...ASSISTANT,
    ...DEVICES,
    ...GUEST_PAGE,
    ...STEPS,
    ...RECEIPTS,
  },
  categories: CATEGORIES,
  dishes: DISHES,
};
