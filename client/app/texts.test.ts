/*
 * Guards the translations from two sides. The tables beside the screens are read directly through
 * an eager glob and compared with each other, while the sample sentences go through translateText
 * as a page would use it. That second way needs loaded languages, so beforeAll prepares them
 * before the first test runs.
 */
import { beforeAll, expect, test } from "vitest";
import {
  loadLanguage,
  type Texts,
  TRANSLATED_LANGUAGES,
  textsComeFrom,
} from "../core/language/interface-language";
import { translateText } from "../core/language/translate-text";
import { UI_TEXT_DICTIONARY } from "../core/language/ui-text-dictionary";
import { collectTexts } from "./texts";

const FILES = Object.entries(
  import.meta.glob<Texts>("../**/texts.*.ts", { eager: true, import: "TEXTS" }),
);
/**
 * Keyed by folder, so that the tables of different languages can be matched: "../menu/texts.hi.ts"
 * becomes "../menu".
 */
const filesOf = (language: string) =>
  new Map(
    FILES.filter(([file]) => file.endsWith(`/texts.${language}.ts`)).map(([file, texts]) => [
      file.replace(/\/texts\.\w+\.ts$/, ""),
      texts,
    ]),
  );

beforeAll(async () => {
  // The source has to be set before loadLanguage asks it for texts.
  textsComeFrom(collectTexts);
  await Promise.all(TRANSLATED_LANGUAGES.map(({ code }) => loadLanguage(code)));
});

test.each(TRANSLATED_LANGUAGES)(
  "$label has every text, each with the names and numbers of the English one, and says it in one way",
  ({ code }) => {
    // Sorted, because a translation may put its places in another order: "Step {n} of {m}" and a
    // wording that begins with {m} both give "{m},{n}".
    const places = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join();
    const files = filesOf(code);
    // The files of one folder share a key here and the last one stays, so the test below holds the
    // languages against each other. A folder with a table in one language only still appears.
    const all = new Map(
      FILES.map(([file, texts]) => [file.replace(/\/texts\.\w+\.ts$/, ""), texts]),
    );
    const known = new Map<string, { said: string; folder: string }>();
    const twice: string[] = [];
    for (const [folder, texts] of all) {
      // A folder without a table in this language counts as empty, so the comparison fails with
      // the folder's name.
      const translated = files.get(folder) ?? {};
      expect(Object.keys(translated).sort(), folder).toEqual(Object.keys(texts).sort());
      for (const [text, said] of Object.entries(translated)) {
        expect([text, places(said)], folder).toEqual([text, places(text)]);
        expect(said, text).toBeTruthy();
        // What means several things has a text for each meaning: “Today|date”.
        const other = known.get(text);
        // Tables are merged by key when they load, so of two different wordings the one that came
        // later would win on every screen. Clashes are gathered to be reported together.
        if (other && other.said !== said) twice.push(`${text}: ${other.folder} and ${folder}`);
        known.set(text, { said, folder });
      }
    }
    expect(twice).toEqual([]);
  },
);

test("the words that every page knows are the agreed ones", () => {
  // The exact size makes any added or removed entry show up: whoever changes the dictionary has to
  // change this number as well.
  expect(Object.keys(UI_TEXT_DICTIONARY)).toHaveLength(332);
  expect(UI_TEXT_DICTIONARY).toMatchObject({
    Today: { hi: "आज का सारांश", ko: "오늘의 현황" },
    "Order Terminal": { hi: "ऑर्डर टर्मिनल (POS)", ko: "주문 터미널 (POS)" },
    "Sold out": { hi: "समाप्त (सोल्ड आउट)", ko: "품절" },
    "Loading...": { hi: "लोड हो रहा है...", ko: "불러오는 중..." },
    "Floor Plan": { hi: "फ़्लोर प्लान", ko: "홀 배치도" },
  });
});

// Each row holds a text, a language and the expected answer. Spaces around a text survive and
// capitals don't matter. Rows that come back unchanged matter as much as the others: "Open
// Kitchen" is translated while "Open Sandwich" stays, and "constructor" must not find the property
// that plain objects inherit.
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
  ["21 Dec – 27 May 2026", "ko", "12월 21일 – 2026년 5월 27일"],
  ["December 2026", "ko", "2026년 12월"],
  ["23 Dec, 21:40 · Table 1", "hi", "23 दिस॰, 21:40 · टेबल 1"],
  ["Thursday, Dec 24, 2026 • 9:28 PM", "ko", "2026년 12월 24일 (목) • 9:28 PM"],
  ["Checkout · Dec 24, 2026 05:39", "hi", "चेकआउट · 24 दिस॰ 2026 05:39"],
  ["May", "ko", "May"],
  [
    "🎯 Effective Customer Benefits Applied at May Right Now:",
    "ko",
    "🎯 지금 May에서 적용되는 고객 혜택:",
  ],
  ["₹12 of ₹10 budget (₹2 over)", "ko", "예산 ₹10 중 ₹12 (₹2 초과)"],
  ["Table 5 #417", "ko", "테이블 5 #417"],
  ["takeaway #422", "hi", "टेकअवे #422"],
  ["Save", "en", "Save"],
])("%j in %s is %j", (text, language, said) => {
  expect(translateText(text, language)).toBe(said);
});
