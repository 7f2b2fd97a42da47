import type { LanguagePack } from "../pack";
import { COUNTS } from "./counts";
import { EVENING } from "./evening";
import { GENERAL } from "./general";
import { GUEST } from "./guest";
import { CATEGORIES, DISHES } from "./menu";
import { OFFICE } from "./office";
import { PEOPLE } from "./people";
import { SETTINGS } from "./settings";

export const HINDI: LanguagePack = {
  texts: { ...COUNTS, ...EVENING, ...GENERAL, ...GUEST, ...OFFICE, ...PEOPLE, ...SETTINGS },
  categories: CATEGORIES,
  dishes: DISHES,
};
