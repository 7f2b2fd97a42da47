import type { Texts } from "../core/language/pack";

const FILES = {
  hi: import.meta.glob<Texts>("../**/texts.hi.ts", { import: "TEXTS" }),
  ko: import.meta.glob<Texts>("../**/texts.ko.ts", { import: "TEXTS" }),
};

/** Pages that guests open on their own phones; they show nothing of what only the staff read. */
const GUEST_PAGES = /^\/(t|order|valet|v)\//;
const FOR_GUESTS = /^\.\.\/(core|guest)\//;

/** Every folder's texts in a language, or those that guests read. */
export async function collectTexts(language: string, pathname: string): Promise<Texts> {
  const files = Object.entries(FILES[language as keyof typeof FILES] ?? {});
  const isGuest = GUEST_PAGES.test(pathname);
  const wanted = files.filter(([path]) => !isGuest || FOR_GUESTS.test(path));
  return Object.assign({}, ...(await Promise.all(wanted.map(([, load]) => load()))));
}
