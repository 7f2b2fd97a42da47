/*
 * Runs the palette's search against the app's own navigation, settings, views and actions, so a
 * change to a label, synonym, keyword or translation can fail here. The other sources are spread
 * from `owner` with a few fields changed. The `ids` helper reduces a search to its row ids in
 * order, which lets a test check either that a row is found or that it comes first. Two tests
 * await `loadLanguage` before they search in Korean or Hindi.
 */
import { expect, test } from "vitest";
import { collectTexts } from "../../app/texts";
import { loadLanguage, textsComeFrom } from "../../core/language/interface-language";
import { HQ_NAV, RESTAURANT_NAV } from "../../core/navigation";
import { WORKSPACES } from "../../core/session/workspaces";
import { settingsEntriesFor } from "../../settings";
import { PALETTE_ACTIONS } from "./actions";
import { PALETTE_PLACES } from "./places";
import { findPaletteRows, type PaletteSource } from "./rows";

// Registered at module level, so that the source of the translations is in place before a test
// awaits `loadLanguage`.
textsComeFrom(collectTexts);

/**
 * A place is kept only where its `within` equals a page's `to`: "/guests?tab=waitlist" needs
 * "/guests" in `RESTAURANT_NAV`. `perm` and `roles` aren't applied, so Seller Portal and Reviews
 * count for this source too.
 */
const owner: PaletteSource = {
  pages: RESTAURANT_NAV,
  places: PALETTE_PLACES.filter(({ within }) => RESTAURANT_NAV.some(({ to }) => to === within)),
  settings: settingsEntriesFor("restaurant"),
  maySet: true,
  workspaces: WORKSPACES,
  actions: PALETTE_ACTIONS,
  language: "en",
};
/**
 * Differs from `owner` in the settings permission alone, so any difference in the results comes
 * from `maySet`.
 */
const waiter = { ...owner, maySet: false };
const ids = (typed: string, source = owner) => findPaletteRows(typed, source).map(({ id }) => id);

// The prefix of an id names its kind: "page:", "setting:", "act:" or "ws:". These cases ask only
// that the row is somewhere in the list, not that it leads.
test.each([
  { typed: "till", finds: "page:/pos" },
  { typed: "reservation", finds: "page:/bookings" },
  { typed: "언어", finds: "act:display" },
  // In any order, and inside longer words.
  { typed: "tickets kitch", finds: "page:/kds" },
  { typed: "GST", finds: "setting:tax" },
  { typed: "kitchen timing", finds: "setting:kitchen" },
  { typed: "waiter", finds: "ws:waiter" },
  { typed: "dark mode", finds: "act:display" },
])("“$typed” finds $finds", ({ typed, finds }) => {
  expect(ids(typed)).toContain(finds);
});

// Without a query the groups tie on fit and keep their fixed order: pages, settings, actions.
// Places and views are left out.
test("before anything is typed it offers every page, the first settings and the tools", () => {
  // The first five of the restaurant's settings, as `SETTINGS_BEFORE_TYPING` allows. Moving an
  // entry in the settings list can change what is expected here.
  const settings = ["profile", "timezone", "location", "branding", "tax"];
  const all = [
    ...RESTAURANT_NAV.map(({ to }) => `page:${to}`),
    ...settings.map((id) => `setting:${id}`),
    ...PALETTE_ACTIONS.map(({ id }) => `act:${id}`),
  ];
  expect(ids("")).toEqual(all);
  // Signs and spaces alone normalise to an empty query, which counts as nothing typed.
  expect(ids(" && ")).toEqual(all);
  expect(ids("", waiter).filter((id) => id.startsWith("setting:"))).toEqual([]);
  const hq = { ...owner, pages: HQ_NAV, settings: settingsEntriesFor("franchise_company") };
  // Passes only while "payments" is among the first five settings of a franchise company, since no
  // more are shown before typing.
  expect(ids("", hq)).toContain("setting:payments");
});

test("settings that somebody may not open are shown with a lock", () => {
  // Looks at settings alone, because locked ones rank last and other rows that match would stand
  // before them.
  const [first] = findPaletteRows("gst", waiter).filter(({ category }) => category === "Settings");
  expect(first).toMatchObject({ id: "setting:tax", isLocked: true });
  expect(first?.subtitle).toMatch(/ \(Requires Settings permission\)$/);
});

test("a word that many settings have lists the ten best", () => {
  // Needs at least ten settings that match "e"; with fewer, the limit of `MOST_SETTINGS` wouldn't
  // be reached.
  expect(ids("e").filter((id) => id.startsWith("setting:"))).toHaveLength(10);
});

test("people find things in the language that they read", async () => {
  await loadLanguage("ko");
  const korean = { ...owner, language: "ko" };
  expect(ids("주방", korean)).toContain("page:/kds");
  expect(ids("세금", korean)).toContain("setting:tax");
  // English still works for a Korean reader, because the original text is searched along with its
  // translation.
  expect(ids("kitchen", korean)).toContain("page:/kds");
});

/** What people type who have never seen the system, by the place that they mean. */
const MEANT: Record<string, string> = {
  "page:/payments": "refund, money back, 환불, रिफंड",
  "page:/team":
    "password, who is working, holiday, sick, new employee, add staff, fire employee, roster, 비밀번호, 직원, 휴가, पासवर्ड, कर्मचारी, छुट्टी",
  "page:/myself": "change pin, time off",
  "page:/menu": "delete dish, new dish, change price, allergens, menu, 메뉴 삭제, डिश हटाएँ",
  "page:/kds": "sold out, kitchen, 주방, किचन",
  "page:/pos": "split bill, takeaway, cancel order, void, print bill",
  "page:/cash": "close day, end of day, z report, 마감, दिन बंद करें",
  "page:/marketing": "discount, coupon, happy hour, 할인, छूट",
  "page:/payroll": "salary, overtime, payslip, 월급, तनख्वाह",
  "page:/reports": "revenue, profit, export, tax report, 보고서, मुनाफ़ा",
  "page:/expenses": "invoice, rent",
  "page:/stock": "recipe, supplier, stock count, ingredients",
  "page:/floor": "move table, floor plan, 테이블 이동",
  "page:/qr-codes": "qr code",
  "page:/today": "sales today",
  "page:/bookings": "reserve, new booking, cancel booking, no-show, 예약, बुकिंग",
  "page:/entry-register": "walk-in visitor, seat guests",
  "page:/guests": "customers, regulars, 고객, मेहमान",
  "page:/guests?tab=waitlist": "waiting list, queue, 대기 명단, प्रतीक्षा सूची",
  "page:/guests?tab=reviews": "complaint, rating, reviews, 불만",
  "page:/valet": "cars, park a car, bring the car, car key, 주차, पार्किंग",
  "page:/daily-market": "vegetables, wholesale, order goods, 식자재 주문, थोक",
  "page:/daily-market?tab=seller": "sell goods, become a seller, 상품 판매, सामान बेचें",
  "page:/ad-market": "auction, 경매, नीलामी",
  "page:/ad-market?tab=listings": "used equipment, 중고 장비",
  "page:/ad-market?tab=placements": "advertise, 광고하기, विज्ञापन दें",
  "page:/franchise": "royalties, order from head office, 본사 주문, मुख्यालय से मँगाएँ",
  "page:/academy": "training, courses, 교육, प्रशिक्षण",
  "setting:order-terminal": "kiosk, self order, 키오스크",
  "setting:direct-online": "online store, storefront, 온라인 스토어",
  "setting:aggregators": "delivery partner, 배달 파트너",
  "setting:timezone": "opening hours, midnight, 영업시간, खुलने का समय",
  "setting:hardware": "wifi, printer, 프린터, वाईफ़ाई",
  "setting:tips": "tip, service charge, 팁, टिप",
  "setting:branding": "logo, receipt logo, 로고, लोगो",
  "setting:tax": "tax, vat, 세금, 부가세, टैक्स",
  "setting:profile": "currency, restaurant name",
  "setting:location": "address",
  "setting:roles": "permissions, 권한",
  "setting:kitchen": "late orders",
  "act:display": "dark mode, change language",
  "page:/support": "problem, 지원, 문의, सहायता",
  "page:/settings": "settings, 설정, सेटिंग",
  "setting:payments": "card machine, bank account, 결제 수단, भुगतान के तरीके",
  "setting:offers": "overlapping offers",
  "setting:qr": "order from the table",
  "setting:loyalty": "points, 포인트, पॉइंट",
  "setting:birthday": "birthday, 생일, जन्मदिन",
  "setting:valet": "valet zones, 주차 구역",
  "setting:stations": "grill, kitchen stations, 주방 스테이션",
  "setting:workflow": "service steps",
  "setting:clock-in": "clock in location, 출근 위치",
  "setting:receipt": "receipt, bill layout, 영수증, रसीद",
  "setting:terminals": "new tablet, pair a device, 기기 등록, नया टैबलेट",
  "setting:inventory": "deduct stock",
  "setting:ai": "ai, 인공지능, एआई",
  "setting:email": "mail, 이메일, ईमेल",
  "setting:sms": "sms, text message, 문자, एसएमएस",
  "setting:history": "who changed, undo, 변경 기록, बदलाव",
  "setting:account": "second restaurant, become a franchise, 가맹, फ़्रैंचाइज़",
  "setting:market-access": "seller rights",
  "act:help": "help, 도움말, मदद",
};

test("the first row is what people mean", async () => {
  await Promise.all([loadLanguage("ko"), loadLanguage("hi")]);
  // The script of a word picks its language: "sms" is searched in English and "문자" in Korean,
  // though both stand in one list.
  const languageOf = (word: string) =>
    /\p{Script=Hangul}/u.test(word) ? "ko" : /\p{Script=Devanagari}/u.test(word) ? "hi" : "en";
  // Gathers the mismatches before asserting, so one run shows all the words that fail. Splitting
  // at a comma and a space keeps phrases such as "money back" whole.
  const wrong = Object.entries(MEANT).flatMap(([place, words]) =>
    words.split(", ").flatMap((word) => {
      const [first] = ids(word, { ...owner, language: languageOf(word) });
      return first === place ? [] : `${word}: ${first}, not ${place}`;
    }),
  );
  expect(wrong).toEqual([]);
});

// For `waiter` each setting is "locked", the last fit, while a hit in the keywords of the display
// action is "mentioned", so that action goes first. "언어" works under "en" as well because the word
// is written in those keywords.
test("what one may open stands before what is locked", () => {
  for (const [word, language] of [
    ["language", "en"],
    ["언어", "ko"],
    ["भाषा", "hi"],
    ["언어", "en"],
  ]) {
    expect(ids(word ?? "", { ...waiter, language: language ?? "" })[0]).toBe("act:display");
  }
});
