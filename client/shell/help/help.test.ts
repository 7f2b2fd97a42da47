/*
 * Tests path lookup, search and translation of the help guides against the real guide list. The
 * first tests use the guides in English; the later ones pass them through `speak`, which looks up
 * whole sentences in the help texts and quoted button names in the screen's own texts.
 */
import { expect, test } from "vitest";
import { collectTexts } from "../../app/texts";
import {
  loadLanguage,
  TRANSLATED_LANGUAGES,
  textsComeFrom,
} from "../../core/language/interface-language";
import { HELP_GUIDES, helpGuideForPath } from "./guides";
import { HELP_TEXTS, speak } from "./help-language";
import { KOREAN_HELP } from "./ko";
import { findHelpGuides } from "./search";

textsComeFrom(collectTexts);

// Prefixes match whole path segments: “/posters” begins with “/pos” but finds no guide, while
// “/pos/3f” does. The order terminal lies under “/settings” yet opens the store's guide.
test.each([
  { path: "/settings/modules-integrations/ai", guide: "ai" },
  { path: "/settings/restaurant/tax", guide: "settings" },
  { path: "/pos/3f", guide: "pos" },
  { path: "/payments", guide: "pos" },
  { path: "/qr-codes", guide: "floor" },
  { path: "/posters", guide: undefined },
  { path: "/settings/guest-experience/order-terminal", guide: "store" },
  { path: "/guests", guide: "guests" },
])("on $path the help opens with $guide", ({ path, guide }) => {
  expect(helpGuideForPath(path)?.id).toBe(guide);
});

test("the page's guide leads the list, and a search keeps the order", () => {
  const kitchen = helpGuideForPath("/kds");
  const ids = (typed: string) => findHelpGuides(typed, kitchen).map(({ id }) => id);
  // A lone space counts as an empty search, so every guide is listed.
  expect(ids(" ")).toHaveLength(HELP_GUIDES.length);
  expect(ids("").slice(0, 3)).toEqual(["kds", "today", "ai"]);
  expect(ids("Gemini")).toEqual(["ai"]);
  expect(ids("api KEY")).toEqual(["ai"]);
  expect(ids("mark 86")).toEqual(["kds"]);
  expect(ids("nothing says this")).toEqual([]);
});

test.each(TRANSLATED_LANGUAGES)(
  "no sentence of a guide is left in English in $label",
  async ({ code }) => {
    const say = speak(code, await HELP_TEXTS[code]());
    for (const { id, title, summary, steps, tips, faqs } of HELP_GUIDES) {
      const sentences = [title, summary, ...steps, ...tips, ...faqs].flatMap((part) =>
        typeof part === "string" ? part : Object.values<string>(part),
      );
      // `say` returns a text unchanged when it has no translation, so equality reveals a missing
      // entry.
      expect(
        sentences.filter((text) => say(text) === text),
        id,
      ).toEqual([]);
    }
  },
);

test("a translated guide names buttons as the translated screen does", async () => {
  await loadLanguage("ko");
  const kitchen = speak("ko", KOREAN_HELP)(helpGuideForPath("/kds"));
  expect(kitchen?.steps[1]?.desc).toContain("“조리 시작”");
  expect(kitchen?.tips[0]).toContain("주방 및 서비스 → ");
  // `say` walks every string in the guide, so identifiers must come through untouched.
  expect(kitchen).toMatchObject({ icon: "kitchen", path: "/kds", perm: "kds" });
});
