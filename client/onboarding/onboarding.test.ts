import { beforeEach, expect, test } from "vitest";
import type { Restaurant } from "../core/session/app-context";
import { answersOfToday, defaultAnswers, loadOnboardingAnswers } from "./answers";
import { chooseCurrency, chooseServiceStyle, chooseTimezone, problemOf } from "./changes";
import { readOnboardingDraft, saveOnboardingDraft } from "./draft";
import { shouldAutoOpenOnboarding } from "./opening";
import { buildOnboardingSetup } from "./setup";
import { sampleBill } from "./sketches/sample-bill";
import { starterDishPrice, stationForCategory } from "./starter-menu";

/**
 * Fields in `more` replace whole top-level fields: passing `settings` drops the empty one rather
 * than merging into it. The 9 percent differs from the fallback of 10, so a test can tell a saved
 * rate from a default.
 */
const restaurant = (more: object = {}) =>
  ({
    id: "r1",
    name: "Lumen",
    currency: "EUR",
    locale: "de-CH",
    timezone: "Europe/Paris",
    default_tax_rate: 9,
    price_includes_tax: true,
    account_type: "restaurant",
    settings: {},
    ...more,
  }) as unknown as Restaurant;

const store = new Map<string, string>();
beforeEach(() => {
  store.clear();
  // `Map.get` gives undefined for a missing key where the browser gives null, hence the `??`.
  globalThis.localStorage = {
    getItem: (key: string) => store.get(key) ?? null,
    setItem: (key: string, value: string) => store.set(key, value),
    removeItem: (key: string) => store.delete(key),
  } as unknown as Storage;
});

/**
 * The one combination in which everything speaks for opening. Each case below changes a single
 * thing, so a failure points to the rule that broke.
 */
const owner = {
  restaurant: restaurant({ settings: { onboarding: { status: "pending" } }, is_demo: false }),
  role: "restaurant_admin",
  canSettings: true,
  isPlatformAdmin: false,
  supportModeRestaurantId: null,
  hasSwitchedUser: false,
  isTerminalLocked: false,
  pathname: "/today",
};
/**
 * `more` is spread last, which lets the demo case override `is_demo: false`.
 */
const state = (onboarding: object, more = {}) => ({
  restaurant: restaurant({ settings: { onboarding }, is_demo: false, ...more }),
});
test.each([
  { what: "a new restaurant's owner", change: {}, opens: true },
  { what: "an outlet's owner", change: { role: "franchisee_owner" }, opens: true },
  { what: "a manager", change: { role: "manager" }, opens: false },
  { what: "a demo", change: state({ status: "pending" }, { is_demo: true }), opens: false },
  {
    what: "a finished setup",
    change: state({ status: "completed", required: true }),
    opens: false,
  },
  {
    what: "one that isn't asked for",
    change: state({ status: "pending", required: false }),
    opens: false,
  },
  { what: "a restaurant from before", change: state({}), opens: false },
  { what: "the settings", change: { pathname: "/settings/setup" }, opens: false },
  { what: "a path that only begins alike", change: { pathname: "/settingsx" }, opens: true },
  { what: "a colleague on the terminal", change: { hasSwitchedUser: true }, opens: false },
  { what: "the platform's support", change: { supportModeRestaurantId: "r1" }, opens: false },
])("for $what the assistant opens itself: $opens", ({ change, opens }) => {
  // The merge is shallow: a case that brings its own restaurant replaces the owner's completely.
  expect(shouldAutoOpenOnboarding({ ...owner, ...change })).toBe(opens);
});

test("answers go on where they stopped, and only a newer draft of this browser wins", () => {
  // Awkward on purpose: step 9 lies beyond the last index of 5, the kitchen is missing from the
  // stations, and most answers are absent.
  const stored = {
    status: "in_progress",
    current_step: 9,
    updated_at: "2026-05-01T10:00:00.000Z",
    answers: { venueName: "Stored", stations: ["bar"] },
  };
  // A function, because each call has to read the draft that is in the store at that moment.
  const load = () =>
    loadOnboardingAnswers({
      restaurant: restaurant({ settings: { onboarding: stored } }),
      appMode: "live",
      maxStepIndex: 5,
    });
  const answers = { ...defaultAnswers(restaurant()), venueName: "Draft" };
  const draft = (updated_at: string) =>
    saveOnboardingDraft("r1", "live", { step: 2, updated_at, answers });

  // Same time as the stored copy, so the draft must lose.
  draft(stored.updated_at);
  // Step 9 is cut to 5, the kitchen is added, and currency and table count come from the defaults.
  expect(load()).toMatchObject({
    step: 5,
    answers: { venueName: "Stored", stations: ["kitchen", "bar"], currency: "EUR", tableCount: 6 },
  });
  // One millisecond later is enough for the draft to win, with its own step 2.
  draft("2026-05-01T10:00:00.001Z");
  expect(load()).toMatchObject({ step: 2, answers: { venueName: "Draft" } });
  // Each mode has its own key, so a live draft never shows up in the demo.
  expect(readOnboardingDraft("r1", "public-demo")).toBeNull();
  // Valid JSON but no object: it has to be refused just like text that can't be parsed.
  store.set("kv_onboarding_draft:r1", "7");
  expect(readOnboardingDraft("r1", "live")).toBeNull();
});

test("a kitchen without a room gets no tables, pays first and sells online", () => {
  // Contradictory on purpose: a cloud kitchen with 12 tables and a patio, 150 percent tax and a
  // UPI ID without "@". `buildOnboardingSetup` has to straighten this out itself, since nothing
  // here passes through `chooseServiceStyle` or `problemOf`.
  const answers = {
    ...defaultAnswers(restaurant()),
    serviceStyle: "cloud_kitchen" as const,
    guestOrdering: "qr_waiter_confirm" as const,
    tableCount: 12,
    includePatio: true,
    taxRate: "150",
    acceptUpi: true,
    upiVpa: "no address",
  };
  const setup = buildOnboardingSetup(restaurant(), answers);
  expect(setup).toMatchObject({
    columns: { default_tax_rate: 100, locale: "en-IE" },
    settings: {
      workflows: { active_preset: "express" },
      qr: { enabled: true, require_confirmation: true },
      direct_online: { enabled: true, allow_delivery: true },
      payments: { terminal: { enabled: true } },
      onboarding: { status: "completed", required: false, current_step: 5 },
    },
    table_count: 0,
    include_patio: false,
    summary: "Completed Onboarding Assistant (Lumen · cloud kitchen)",
  });
  // UPI was accepted, but the unusable ID keeps the whole section out.
  expect(setup.settings.payments).not.toHaveProperty("upi");

  // A lower-case currency is still recognised, and a rate that is no number gives 5, not the
  // restaurant's saved 9.
  const swiss = { ...answers, currency: "chf", taxRate: "none" };
  const hq = buildOnboardingSetup(restaurant({ account_type: "franchise_company" }), swiss);
  expect(hq).toMatchObject({ columns: { currency: "CHF", locale: "de-CH", default_tax_rate: 5 } });
  // A franchise company gets no tables at all, not even a count of 0, and its last step is 3
  // instead of 5.
  expect(hq).not.toHaveProperty("table_count");
  expect(hq.settings.onboarding.current_step).toBe(3);
});

test("guests who pay by UPI see the name that the restaurant has now", () => {
  // The defaults have already copied "Lumen" as the merchant name. Renaming the venue afterwards
  // must carry over to what guests see.
  const answers = { ...defaultAnswers(restaurant()), venueName: "Annapurna", upiVpa: "own@bank" };
  const { settings } = buildOnboardingSetup(restaurant(), { ...answers, acceptUpi: true });
  expect(settings.payments.upi?.merchant_name).toBe("Annapurna");
});

test("going through the questions again keeps what was set since, until another way of serving", () => {
  const first = buildOnboardingSetup(restaurant(), defaultAnswers(restaurant())).settings;
  // The result of the first round becomes the restaurant's settings, with a tip list and a locale
  // changed by hand since.
  const place = restaurant({ locale: "pt-PT", settings: { ...first, tip_suggestions: [7] } });
  const again = buildOnboardingSetup(place, answersOfToday(place));
  expect(again.columns.locale).toBe("pt-PT");
  // What hasn't changed must be absent from the result; if it were present with a default, it
  // would replace the owner's own value, here the tip of 7.
  for (const kept of ["tip_suggestions", "kitchen_flow", "direct_online"]) {
    expect(again.settings).not.toHaveProperty(kept);
  }
  expect(again.settings.receipt).not.toHaveProperty("coupon_print_mode");
  expect(again.settings.workflows).toEqual(first.workflows);

  const serviceStyle = "quick_takeaway" as const;
  // Another service style is a new decision, so its tips, kitchen timing and coupon printing are
  // written again, even over the [7].
  const anew = buildOnboardingSetup(place, { ...answersOfToday(place), serviceStyle });
  expect(anew.settings).toMatchObject({
    tip_suggestions: [0, 5, 10],
    kitchen_flow: { late_minutes: 10 },
    receipt: { coupon_print_mode: "bill_and_food_coupon" },
  });
});

test("who has no card machine takes no cards, unless a gateway takes them", () => {
  // Returns what would be written: true, false, or undefined when the setting is left alone.
  const cards = (acceptCardTerminal: boolean, payments: object = {}) => {
    const place = restaurant({ settings: { payments } });
    const { settings } = buildOnboardingSetup(place, {
      ...defaultAnswers(place),
      acceptCardTerminal,
    });
    return settings.payments.bank_direct?.instant_card_settlement;
  };
  // With empty settings cards count as accepted, so a "no" is a change and is written. An enabled
  // gateway prevents that, and a "yes" after a disabled terminal switches cards on again.
  expect(cards(false)).toBe(false);
  expect(cards(false, { stripe: { enabled: true } })).toBeUndefined();
  expect(cards(true, { terminal: { enabled: false } })).toBe(true);
  // Going through the questions again changes nothing that nobody answered anew.
  expect(cards(false, { terminal: { enabled: false } })).toBeUndefined();
});

test("one answer changes those that follow from it", () => {
  const answers = defaultAnswers(restaurant());
  const cloud = chooseServiceStyle(answers, "cloud_kitchen");
  expect(cloud).toMatchObject({ tableCount: 0, enableDirectOnline: true });
  // Leaving the cloud kitchen starts from 0 tables, so a usual number is filled in: 8 for table
  // service, 4 for a café. Takeaway can do without and stays at 0.
  expect(chooseServiceStyle(cloud, "table_service").tableCount).toBe(8);
  expect(chooseServiceStyle(cloud, "cafe_counter").tableCount).toBe(4);
  expect(chooseServiceStyle(cloud, "quick_takeaway").tableCount).toBe(0);
  // Choosing the same currency again returns the answers untouched, so the 7 survives although
  // nobody marked the tax as chosen.
  expect(chooseCurrency({ ...answers, taxRate: "7" }, "EUR").taxRate).toBe("7");
  expect(chooseCurrency(answers, "GBP").taxRate).toBe("20");
  // The zone stays in Berlin and only the currency changes: the euro gives the 7 percent that goes
  // with this zone, the yen 10.
  const inBerlin = { ...answers, currency: "INR", timezone: "Europe/Berlin" };
  expect(chooseCurrency(inBerlin, "EUR").taxRate).toBe("7");
  expect(chooseCurrency(inBerlin, "JPY").taxRate).toBe("10");
});

test("the country decides the tax, until the owner has", () => {
  const inIndia = { ...defaultAnswers(restaurant()), currency: "INR", taxRate: "5" };
  const typed = ["Europe/Ber", "Europe/Berlin"];
  // Goes through the zones as if typed. The unfinished "Europe/Ber" also sets the usual rate for
  // that text; therefore the next call still recognises the rate as usual and may replace it with
  // Berlin's 7.
  const german = typed.reduce(chooseTimezone, chooseCurrency(inIndia, "EUR"));
  expect(german.taxRate).toBe("7");

  // The rate is the same 7 as before; only the flag differs, and it alone stops zone and currency
  // from changing the tax.
  const chosen = { ...german, taxRate: "7", isTaxChosen: true };
  expect(chooseTimezone(chosen, "Europe/Paris").taxRate).toBe("7");
  expect(chooseCurrency(chosen, "GBP").taxRate).toBe("7");
  // 12 isn't the usual rate for Berlin, so it counts as set on purpose even without the flag.
  expect(chooseTimezone({ ...german, taxRate: "12" }, "Europe/Paris").taxRate).toBe("12");
});

test.each([
  { step: "style", change: { venueName: "  " }, says: /name/ },
  { step: "style", change: { timezone: "Mars/Base" }, says: /time zone/ },
  { step: "payments", change: { taxRate: "" }, says: /percentage/ },
  { step: "payments", change: { acceptUpi: true, upiVpa: "cafe" }, says: /@/ },
  { step: "payments", change: { acceptUpi: true, upiVpa: "" }, says: null },
] as const)("$step can't be left with $change", ({ step, change, says }) => {
  // The last argument leaves the tax unlocked; locked, the blank rate would pass. Blank has to be
  // caught separately, because `Number` turns it into 0, which lies within the range. A blank UPI
  // ID is allowed, as it can follow later.
  const problem = problemOf(step, { ...defaultAnswers(restaurant()), ...change }, false);
  if (says) expect(problem).toMatch(says);
  else expect(problem).toBeNull();
});

// Included tax is taken out of the price: 200 / 1.05 gives 190.48 net and 9.52 tax. Otherwise it
// is added: 200 plus 10 is 210. A rate that can't be read counts as no tax.
test.each([
  { currency: "INR", rate: "5", isIncluded: true, net: 190.48, tax: 9.52, total: 200 },
  { currency: "INR", rate: "5", isIncluded: false, net: 200, tax: 10, total: 210 },
  { currency: "EUR", rate: "18", isIncluded: true, net: 16.95, tax: 3.05, total: 20 },
  { currency: "GBP", rate: "x", isIncluded: false, net: 20, tax: 0, total: 20 },
])(
  "a bill in $currency at $rate %, included: $isIncluded",
  ({ currency, rate, isIncluded, ...bill }) => {
    expect(sampleBill(currency, rate, isIncluded)).toMatchObject(bill);
  },
);

test("starter dishes cost what they would there, and go where they are made", () => {
  const dish = { basePrice: 8.5, inrPrice: 220 };
  const prices = ["inr", "EUR", "JPY", "AED", "ZAR"].map((code) => starterDishPrice(dish, code));
  // Rupees use the dish's own INR price, in lower case too. The others follow from 8.5: 150 times
  // that is 1275 yen, 18 times is 153 rand, and the dirham price comes out whole.
  expect(prices).toEqual([220, 8.5, 1275, 31, 153]);
  const stations = ["Coffee cakes", "Sweets", "Mains"].map(stationForCategory);
  // "Coffee cakes" goes to the bar, not to dessert, and a category without a match goes to the
  // kitchen.
  expect(stations).toEqual(["bar", "dessert", "kitchen"]);
});

test("asked again years later, the questions begin with what is in force", () => {
  const answers = {
    upiVpa: "old@bank",
    stations: ["kitchen"],
    includePatio: true,
    guestOrdering: "staff_only",
  };
  // Contradicts the old answers on purpose: another UPI ID, and guests who may order themselves.
  const settings = {
    onboarding: { status: "completed", answers },
    payments: { upi: { vpa: "new@bank", enabled: true } },
    qr: { ordering_enabled: true, require_waiter_confirmation: false },
  };
  const now = answersOfToday(restaurant({ settings }), ["kitchen", "dessert"]);
  // The patio has no counterpart in the settings read here, so the old answer stays.
  expect(now).toMatchObject({
    upiVpa: "new@bank",
    stations: ["kitchen", "dessert"],
    includePatio: true,
  });
  expect(now.guestOrdering).not.toBe("staff_only");
  // Without station codes the old list is kept; the defaults would have added a bar.
  expect(answersOfToday(restaurant({ settings })).stations).toEqual(["kitchen"]);
});
