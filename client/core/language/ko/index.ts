/*
 * Assembles the Korean language pack from its separate tables of texts, categories and dishes.
 */
import type { LanguagePack } from "../pack";
import { COUNTS } from "./counts";
import { GENERAL } from "./general";
import { CATEGORIES, DISHES } from "./menu";

/**
 * GENERAL is spread after COUNTS, so where both hold the same key, the text from GENERAL wins
 * without a warning.
 */
export const KOREAN: LanguagePack = {
  texts: { ...COUNTS, ...GENERAL },
  categories: CATEGORIES,
  dishes: DISHES,
};
