import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import type { Texts } from "../core/language/interface-language";
import { DINE_IN_DEFAULT_STEPS, WORKFLOW_STEP_CATALOGUE } from "../core/workflows/steps";
import { collectTexts } from "./texts";

/** What guests' phones show at a table, besides the steps that their order goes through. */
const SCREENS = [
  "client/guest/table",
  "client/guest/store",
  "client/guest/menu",
  "client/guest/page",
  "client/guest/account",
  "client/guest/payment",
  "client/core/payments",
];

const sourceOf = (path: string): string =>
  path.endsWith(".ts") || path.endsWith(".tsx")
    ? readFileSync(path, "utf8")
    : readdirSync(path)
        .filter((name) => !name.includes(".test."))
        .map((name) => sourceOf(join(path, name)))
        .join("\n");

const written = (text: string) => text.replace(/\s+/g, " ").trim();
/** Names and numbers in a text stand for themselves. */
const withoutPlaces = (text: string) => text.replace(/\$?\{[^{}]*\}/g, "¤");
const textsIn = (source: string) =>
  [/>([^<>]+)</g, /"([^"\n]+)"/g, /`([^`]+)`/g].flatMap((form) =>
    [...source.matchAll(form)].map(([, text = ""]) => written(text)),
  );

test("a guest's phone carries each text of its screens", async () => {
  // An icon's name is no text, nor is a word that a type allows or a state is compared with, or the name of a field.
  const source = SCREENS.map(sourceOf)
    .join("\n")
    .replace(/\sname=\{[^{}]*\}|(?<!\|)\| "[^"]*"|[!=]== "\w*"|\["\w+"\]/g, "");
  const steps = [
    ...DINE_IN_DEFAULT_STEPS.map(({ name }) => name),
    ...Object.values(WORKFLOW_STEP_CATALOGUE).map(({ guestText }) => guestText),
  ];
  const shown = new Set([...textsIn(source), ...textsIn(withoutPlaces(source)), ...steps]);
  const [all, guests] = [await textsAt("/floor"), await textsAt("/t/table")];
  const missing = Object.keys(all).filter(
    (key) => !Object.hasOwn(guests, key) && shown.has(written(withoutPlaces(key))),
  );
  expect(missing).toEqual([]);
});

async function textsAt(pathname: string) {
  const texts: Texts = {};
  await collectTexts("ko", pathname, (part) => Object.assign(texts, part));
  return texts;
}
