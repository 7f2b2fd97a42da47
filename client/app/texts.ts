import type { TextSource, Texts } from "../core/language/interface-language";
import { isForGuests } from "./for-guests";

// Hindi and Korean stand beside the screens that show them. Nothing lists these files.

type Files = Record<string, () => Promise<Texts>>;
const FILES: Record<string, Files> = {
  hi: import.meta.glob<Texts>("../**/texts.hi.ts", { import: "TEXTS" }),
  ko: import.meta.glob<Texts>("../**/texts.ko.ts", { import: "TEXTS" }),
};

/** Pages that guests open on their own phones. */
const GUEST_PAGES = /^\/(t|order|valet|v)\//;

/** What every page needs comes first; the staff's areas follow, each as one file. */
export const collectTexts: TextSource = async (language, pathname, learn) => {
  const paths = Object.keys(FILES[language] ?? {});
  const first = paths.filter((path) => isForGuests(path.replace("../", "")));
  const rest = paths.filter((path) => !first.includes(path));
  const parts = GUEST_PAGES.test(pathname) ? [first] : [first, rest];
  await Promise.all(parts.map(async (part) => learn(await read(part, FILES[language] ?? {}))));
};

async function read(paths: string[], files: Files): Promise<Texts> {
  return Object.assign({}, ...(await Promise.all(paths.map((path) => files[path]?.()))));
}
