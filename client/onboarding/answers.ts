/*
 * Works out which answers the assistant begins with. `defaultAnswers` reads them from the
 * restaurant's present settings, and the two other entry points mix that with what was answered
 * before. `loadOnboardingAnswers` resumes an interrupted setup, so earlier answers lie on top of
 * the defaults. `answersOfToday` serves a repeated setup and works the other way round: present
 * settings lie on top of earlier answers.
 */
import type { AppMode } from "../core/backend/app-mode";
import { sectionOf } from "../core/plain-object";
import type { Restaurant } from "../core/session/app-context";
import { normalizeQrSettings } from "../core/session/settings-sections";
import { browserTimeZone, isValidTimeZone } from "../core/venue-time";
import { workflowsFromSettings } from "../core/workflows/journeys";
import { readOnboardingDraft } from "./draft";

export type ServiceStyle = "table_service" | "cafe_counter" | "quick_takeaway" | "cloud_kitchen";
export type GuestOrdering = "qr_waiter_confirm" | "qr_instant" | "staff_only";

/**
 * Saved whole, both in the browser's draft and in the restaurant's settings, so a renamed field
 * loses what was stored under its old name.
 */
export type OnboardingAnswers = {
  venueName: string;
  legalName: string;
  currency: string;
  timezone: string;
  address: string;
  serviceStyle: ServiceStyle;
  tableCount: number;
  includePatio: boolean;
  includeBarSeats: boolean;
  guestOrdering: GuestOrdering;
  enableDirectOnline: boolean;
  /** Codes of `kitchen`, `bar` and `dessert`; the kitchen is always among them. */
  stations: string[];
  kitchenDisplay: "kds_screen" | "printed_tickets";
  /** As typed. */
  taxRate: string;
  /** Until the owner has said one himself, the country decides the tax. */
  isTaxChosen?: boolean;
  priceIncludesTax: boolean;
  acceptCash: boolean;
  acceptUpi: boolean;
  upiVpa: string;
  upiMerchantName: string;
  acceptCardTerminal: boolean;
  menuChoice: "scan_now" | "quick_add_now" | "later";
  hqOwnershipDefault: string;
  hqAllowOutletMenuEdits: boolean;
};

/** What stands at the restaurant already, as far as it is known. */
type Venue = { existingMainTables?: number; activeStationCodes?: readonly string[] };

/**
 * Settings are loosely typed; whatever isn't a string counts as blank.
 */
const text = (value: unknown) => (typeof value === "string" ? value : "");

/** What a till takes beside cash: there is a card machine, and nobody has switched cards off since. */
export const takesCards = (settings: unknown) =>
  sectionOf(settings, "payments", "terminal").enabled !== false &&
  sectionOf(settings, "payments", "bank_direct").instant_card_settlement !== false;

/**
 * The order decides. Online ordering makes a cloud kitchen only with a table count of exactly 0;
 * an unknown count goes on to the next test. Then any preset but "express" means table service,
 * and within "express" the printed food coupon tells takeaway from a café counter.
 */
export function serviceStyleOf({ settings }: Restaurant, tables?: number): ServiceStyle {
  if (sectionOf(settings, "direct_online").enabled === true && tables === 0) return "cloud_kitchen";
  if (workflowsFromSettings(settings).active_preset !== "express") return "table_service";
  const printsCoupon = sectionOf(settings, "receipt").coupon_print_mode === "bill_and_food_coupon";
  return printsCoupon ? "quick_takeaway" : "cafe_counter";
}

function guestOrderingOf({ settings }: Restaurant): GuestOrdering {
  // Who has never decided is offered what is recommended.
  const isUndecided = sectionOf(settings, "onboarding").status === "pending" && !settings.qr;
  const { orderingEnabled, requireWaiterConfirmation } = normalizeQrSettings(settings);
  if (!orderingEnabled) return "staff_only";
  // While undecided, waiter confirmation is offered even if the normalized settings don't require
  // it.
  return isUndecided || requireWaiterConfirmation ? "qr_waiter_confirm" : "qr_instant";
}

function zoneOf({ timezone, settings }: Restaurant): string {
  // Nobody has chosen the zone of a new installation yet: whoever sets it up mostly stands in it.
  const isUntouched = sectionOf(settings, "onboarding").status === "pending" && timezone === "UTC";
  // The browser's zone is taken only if it is valid. A pending restaurant on "UTC" opened in Paris
  // gets "Europe/Paris"; one that has finished its setup keeps "UTC".
  const here = browserTimeZone();
  return isUntouched && isValidTimeZone(here) ? here : timezone || "UTC";
}

export function defaultAnswers(
  restaurant: Restaurant,
  { existingMainTables, activeStationCodes }: Venue = {},
): OnboardingAnswers {
  const { settings } = restaurant;
  const upi = sectionOf(settings, "payments", "upi");
  // Upper case comes first because the tax and UPI defaults below compare with "INR"; a stored
  // "inr" gets them too.
  const currency = (restaurant.currency || "INR").toUpperCase();
  // `??` keeps a real zero: 0 existing tables stay 0 and a tax rate of 0 becomes "0", while
  // missing values give 6 tables and 5 or 10 percent. Without station codes the bar is suggested
  // beside the kitchen; with ["kitchen", "dessert"] it is left out.
  return {
    venueName: restaurant.name ?? "",
    legalName: restaurant.legal_name ?? "",
    currency,
    timezone: zoneOf(restaurant),
    address: restaurant.address || text(sectionOf(settings, "location").address),
    serviceStyle: serviceStyleOf(restaurant, existingMainTables),
    tableCount: existingMainTables ?? 6,
    includePatio: false,
    includeBarSeats: false,
    guestOrdering: guestOrderingOf(restaurant),
    enableDirectOnline: sectionOf(settings, "direct_online").enabled === true,
    stations: [
      "kitchen",
      ...(!activeStationCodes || activeStationCodes.includes("bar") ? ["bar"] : []),
      ...(activeStationCodes?.includes("dessert") ? ["dessert"] : []),
    ],
    kitchenDisplay:
      sectionOf(settings, "receipt").auto_print_on_payment === true
        ? "printed_tickets"
        : "kds_screen",
    taxRate: String(restaurant.default_tax_rate ?? (currency === "INR" ? 5 : 10)),
    priceIncludesTax: restaurant.price_includes_tax ?? true,
    acceptCash: true,
    acceptUpi: text(upi.vpa).trim() !== "" || upi.enabled === true || currency === "INR",
    upiVpa: text(upi.vpa),
    upiMerchantName: text(upi.merchant_name) || restaurant.name || "",
    acceptCardTerminal: takesCards(settings),
    menuChoice: "quick_add_now",
    hqOwnershipDefault: "FOFO",
    hqAllowOutletMenuEdits: false,
  };
}

/**
 * For somebody who goes through the questions again, perhaps years later: what was chosen in the settings since then
 * stands in for the answers of the first day.
 */
export function answersOfToday(
  restaurant: Restaurant,
  activeStationCodes?: readonly string[],
): OnboardingAnswers {
  const { settings } = restaurant;
  // The cast promises more than is certain: without earlier answers this is an empty object, and
  // fields not replaced below are then missing.
  const before = sectionOf(sectionOf(settings, "onboarding").answers) as OnboardingAnswers;
  const now = defaultAnswers(restaurant, { activeStationCodes });
  // Table count, patio, bar seats and service style aren't listed, so they stay as answered.
  // Stations are replaced only when the active codes are known, since the defaults would otherwise
  // add a bar. UPI needs the extra test because the defaults accept it for any INR restaurant,
  // even one that has switched it off.
  return {
    ...before,
    venueName: now.venueName,
    legalName: now.legalName,
    currency: restaurant.currency,
    timezone: restaurant.timezone,
    address: now.address,
    taxRate: now.taxRate,
    priceIncludesTax: Boolean(restaurant.price_includes_tax),
    guestOrdering: now.guestOrdering,
    enableDirectOnline: now.enableDirectOnline,
    kitchenDisplay: now.kitchenDisplay,
    stations: activeStationCodes ? now.stations : before.stations,
    acceptUpi: now.acceptUpi && sectionOf(settings, "payments", "upi").enabled !== false,
    upiVpa: now.upiVpa,
    upiMerchantName: now.upiMerchantName,
    acceptCardTerminal: now.acceptCardTerminal,
  };
}

type Loading = Venue & { restaurant: Restaurant; appMode: AppMode; maxStepIndex: number };

/** Goes on where this person stopped, on whichever device; a newer draft of this browser wins. */
export function loadOnboardingAnswers({ restaurant, appMode, maxStepIndex, ...venue }: Loading) {
  const stored = sectionOf(restaurant.settings, "onboarding");
  const draft = readOnboardingDraft(restaurant.id, appMode);
  const storedAt = stored.updated_at ? Date.parse(text(stored.updated_at)) : 0;
  // On equal times the stored copy wins. A date that can't be parsed gives NaN, which is never
  // greater, so such a draft is ignored.
  const newer = draft && Date.parse(text(draft.updated_at)) > storedAt ? draft : null;

  // Later spreads win, field by field: an answer missing from the draft comes from the stored
  // ones, and one missing there from the defaults.
  const answers: OnboardingAnswers = {
    ...defaultAnswers(restaurant, venue),
    ...sectionOf(stored.answers),
    ...sectionOf(newer?.answers),
  };
  // Stored data may hold anything here. A value that isn't a list becomes an empty one, and the
  // kitchen is put in front if absent: ["bar"] turns into ["kitchen", "bar"].
  const stations = Array.isArray(answers.stations) ? answers.stations : [];
  answers.stations = stations.includes("kitchen") ? stations : ["kitchen", ...stations];

  const storedStep = typeof stored.current_step === "number" ? stored.current_step : 0;
  const step = Number(newer?.step ?? storedStep);
  // Keeps the index inside the present list of steps. With a last index of 5, a 9 becomes 5, 2.7
  // becomes 2, -1 becomes 0, and what isn't a number starts at 0.
  return {
    step: Number.isFinite(step) ? Math.min(Math.max(Math.trunc(step), 0), maxStepIndex) : 0,
    answers,
  };
}
