import type { TextSource, Texts, TranslatedLanguage } from "../core/language/interface-language";
import { entryOf } from "../core/plain-object";
import { isForGuests } from "./for-guests";

// Hindi and Korean stand beside the screens that show them. Nothing lists these files.

type Files = Record<string, () => Promise<Texts>>;
const FILES: Record<TranslatedLanguage, Files> = {
  hi: import.meta.glob<Texts>("../**/texts.hi.ts", { import: "TEXTS" }),
  ko: import.meta.glob<Texts>("../**/texts.ko.ts", { import: "TEXTS" }),
};

/** Pages that guests open on their own phones. */
const GUEST_PAGES = /^\/(t|order|valet|v)\//;

/**
 * First what every page needs and what the opened one shows; the staff's other areas follow while
 * they look at it, because most screens show parts of others.
 */
export const collectTexts: TextSource = async (language, pathname, learn) => {
  const files = entryOf(FILES, language) ?? {};
  const isGuest = GUEST_PAGES.test(pathname);
  const [, opened] = pathname.split("/");
  const isFirst = (path: string) => {
    const [, area] = path.split("/");
    return (
      isForGuests(path.replace("../", "")) || (!isGuest && (area === "shell" || area === opened))
    );
  };
  const paths = Object.keys(files);
  learn(await read(paths.filter(isFirst), files));
  if (!isGuest)
    learn(
      await read(
        paths.filter((path) => !isFirst(path)),
        files,
      ),
    );
};

async function read(paths: string[], files: Files): Promise<Texts> {
  return Object.assign({}, ...(await Promise.all(paths.map((path) => files[path]?.()))));
}
