import { TEXTS as HINDI } from "./texts.hi";
import { TEXTS as KOREAN } from "./texts.ko";

/** The words that every page knows, in both languages. */
export const UI_TEXT_DICTIONARY = Object.fromEntries(
  Object.entries(KOREAN).map(([text, ko]) => [text, { hi: HINDI[text as keyof typeof HINDI], ko }]),
);
