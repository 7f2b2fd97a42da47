/*
 * Holds the Hindi and Korean packs to the same keys and places, then runs sample texts through the
 * translator. The first checks read the imported packs directly, while the samples go through the
 * loaded languages and so depend on the setup step. A text added to one pack alone, or with a
 * place lost in translation, fails here.
 */
import { beforeAll, expect, test } from "vitest";
import { HINDI } from "./hi";
import { loadLanguage } from "./interface-language";
import { KOREAN } from "./ko";
import { translateText } from "./translate-text";

// Translation is synchronous and hands a text back unchanged where its language has no texts, so
// both packs must have loaded before the samples run.
beforeAll(async () => {
  await loadLanguage("hi");
  await loadLanguage("ko");
});

test.each(["texts", "categories", "dishes"] as const)(
  "both languages know the same %s, and none is empty",
  (part) => {
    // Sorted, because the packs may list their keys in different orders; a key missing on either
    // side fails.
    expect(Object.keys(HINDI[part]).sort()).toEqual(Object.keys(KOREAN[part]).sort());
    // Searching the JSON also reaches the name and description inside each dish. Quotes within a
    // text are escaped there, so only a truly empty value matches. An empty translation would
    // count as known and blank the label on screen.
    expect(JSON.stringify([HINDI[part], KOREAN[part]])).not.toContain(':""');
  },
);

test("a translated sentence keeps each number and name of the English one", () => {
  // Sorting lets a language move its places: "Step {n} of {n2}" gives "{n},{n2}" even where the
  // translation puts {n2} first. In a pattern, a place unknown to the key would be filled with the
  // whole matched text, since its index of -1 plus 1 picks the full match.
  const places = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join();
  for (const { texts } of [HINDI, KOREAN]) {
    // Collects the failing pairs instead of stopping at the first, so that one run names all of
    // them for that language.
    const wrong = Object.entries(texts).filter(([key, said]) => places(key) !== places(said));
    expect(wrong).toEqual([]);
  }
});

// Many rows guard a near miss. "Open Kitchen" is translated because its rest is known, while "Open
// Sandwich" stays a dish. "Order Summary" has no digit, so it is no order number. "1 minute"
// stays, as the spelling takes min, mins or minutes. "constructor" must not find an inherited
// object property. "Fri 25 Dec" has no year, so the date code steps from 2024 (Wednesday) through
// 2025 (Thursday) to 2026, where the 25th is a Friday. "  Save " keeps its outer spaces.
test.each([
  ["  Save ", "hi", "  सेव करें "],
  ["SAVE", "ko", "저장"],
  [" Table 12 ", "ko", "테이블 12"],
  ["Table", "ko", "테이블"],
  ["1 item", "hi", "1 आइटम"],
  ["5 guests", "ko", "고객 5명"],
  ["Step 2 of 9", "ko", "9단계 중 2단계"],
  ["15min", "hi", "15 मिनट"],
  ["1 minute", "hi", "1 minute"],
  ["Order #1042", "ko", "주문 #1042"],
  ["Order Summary", "ko", "주문 요약"],
  ["Search guests...", "hi", "मेहमान खोजें…"],
  [
    "Could not reach Gemini. Check your internet connection.",
    "ko",
    "Gemini에 연결하지 못했습니다. 인터넷을 확인하세요.",
  ],
  ["Butter Chicken", "hi", "Butter Chicken"],
  ["Open Sandwich", "ko", "Open Sandwich"],
  ["Open Kitchen", "ko", "주방 열기"],
  ["constructor", "hi", "constructor"],
  ["Points per 100 INR spent", "ko", "100 INR당 포인트"],
  ["📟 Counter Card Machine (EDC Slip Verification)", "ko", "📟 카운터 카드 단말기 (전표 확인)"],
  ["Fri 25 Dec 08:00–16:00", "ko", "12월 25일 (금) 08:00–16:00"],
  ["Table 5 #417", "ko", "테이블 5 #417"],
  ["takeaway #422", "hi", "टेकअवे #422"],
  ["Save", "en", "Save"],
])("%j in %s is %j", (text, language, said) => {
  // The language is passed each time, so the result does not hang on the interface's current one;
  // the meaning stays empty, so entries that need a meaning are not covered here.
  expect(translateText(text, language)).toBe(said);
});
