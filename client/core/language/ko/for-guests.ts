/*
 * Assembles the Korean pack for guests from four text tables plus separate category and dish
 * names. The device and frame tables are not merged here, so text found only in them is absent
 * from this pack.
 */
import type { LanguagePack } from "../pack";
import { COUNTS } from "./counts";
import { GENERAL } from "./general";
import { GUEST } from "./guest";
import { GUEST_PAGE } from "./guest-page";
import { CATEGORIES, DISHES } from "./menu";

/**
 * Spread order decides clashes: a key present in two tables silently takes the later value, so
 * GUEST_PAGE wins over GUEST, GENERAL and COUNTS.
 */
export const KOREAN_FOR_GUESTS: LanguagePack = {
  texts: { ...COUNTS, ...GENERAL, ...GUEST, ...GUEST_PAGE },
  categories: CATEGORIES,
  dishes: DISHES,
};
