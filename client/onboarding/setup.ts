/*
 * Turns the finished answers into one payload and applies it to the restaurant. The builder writes
 * nothing itself: it compares the answers with the current settings and leaves out the sections
 * that a repeated setup shouldn't touch. The payload goes to a database function first, and to the
 * ordinary settings save where that function is missing. The local draft is cleared only once one
 * of the two has succeeded.
 */
import type { Json } from "../../backend/schema";
import type { AppMode } from "../core/backend/app-mode";
import { supabase } from "../core/backend/supabase";
import { PAYMENT_GATEWAYS } from "../core/payments/ways";
import { sectionOf } from "../core/plain-object";
import type { Restaurant } from "../core/session/app-context";
import { isMissingRpcError, saveRestaurantSettings } from "../core/session/settings";
import { applyWorkflowPreset } from "../core/workflows/editing";
import { buildWorkflowSettingsPatch, workflowsFromSettings } from "../core/workflows/journeys";
import { type OnboardingAnswers, type ServiceStyle, serviceStyleOf, takesCards } from "./answers";
import { clearOnboardingDraft } from "./draft";
import { localeForCurrency } from "./region";

/** What a way of serving means for journeys, kitchen and receipts. */
const STYLES = {
  table_service: {
    preset: "casual",
    coupon: "bill_only",
    warn: 10,
    late: 18,
    tips: [5, 10, 15],
    hasStart: true,
    hasServed: true,
  },
  cafe_counter: {
    preset: "casual",
    coupon: "bill_and_food_coupon",
    warn: 6,
    late: 12,
    tips: [5, 10],
    hasStart: false,
    hasServed: true,
  },
  quick_takeaway: {
    preset: "express",
    coupon: "bill_and_food_coupon",
    warn: 5,
    late: 10,
    tips: [0, 5, 10],
    hasStart: false,
    hasServed: false,
  },
  cloud_kitchen: {
    preset: "express",
    coupon: "bill_only",
    warn: 8,
    late: 15,
    tips: [0, 5, 10],
    hasStart: false,
    hasServed: false,
  },
} satisfies Record<ServiceStyle, object>;

/**
 * NaN passes through unchanged, so both callers deal with it: the tax rate tests for a finite
 * number, the table count turns NaN into 0.
 */
const within = (value: number, least: number, most: number) =>
  Math.min(Math.max(value, least), most);

/**
 * Text that isn't a number gives 5; numbers are kept within 0 and 100, so "130" becomes 100 and
 * "-3" becomes 0.
 */
const taxRateOf = (typed: string) => {
  const rate = Number(typed);
  return Number.isFinite(rate) ? within(rate, 0, 100) : 5;
};

/** The answers as columns, settings, tables and stations: one payload that the server applies as a whole. */
export function buildOnboardingSetup(restaurant: Restaurant, answers: OnboardingAnswers) {
  // One moment for the whole payload, so the completion times under setup and onboarding are
  // equal.
  const now = new Date().toISOString();
  const { settings } = restaurant;
  // A head office gets no tables or stations in its payload, and its last step is recorded as 3
  // instead of 5.
  const isHeadOffice = restaurant.account_type === "franchise_company";
  const { serviceStyle, guestOrdering } = answers;
  // Answers may hold a style that isn't in the table; it is then treated as table service.
  const style = STYLES[serviceStyle] ?? STYLES.table_service;
  const name = answers.venueName.trim() || restaurant.name;
  const currency = (answers.currency || restaurant.currency || "INR").toUpperCase();
  const address = answers.address.trim();
  // An address counts only with an "@" in it. If UPI is accepted without one, the payload has no
  // upi entry at all; if UPI is declined, the entry switches it off.
  const vpa = answers.upiVpa.trim();
  // Nobody is asked for it: what stands there is the name from before this setup.
  const payee = answers.upiMerchantName.trim();
  // Drives both the waiter_confirm step of the journey and require_confirmation under qr, so the
  // two agree.
  const asksWaiter = guestOrdering === "qr_waiter_confirm";
  // Rounded, then held between 0 and 40, with anything unreadable as 0: 12.6 gives 13 and 55 gives
  // 40. A cloud kitchen has none, whatever was answered.
  const tables =
    serviceStyle === "cloud_kitchen"
      ? 0
      : within(Math.round(Number(answers.tableCount)) || 0, 0, 40);
  // These styles don't get QR ordering from the ordering answer alone: a takeaway with no tables
  // has it off, while a café with no tables keeps it on.
  const needsTables = serviceStyle === "cloud_kitchen" || serviceStyle === "quick_takeaway";
  const isOnline = serviceStyle === "cloud_kitchen" || answers.enableDirectOnline;

  // Whoever goes through the questions again keeps what was set since, unless he serves in another way now.
  const setup = sectionOf(settings, "setup");
  // The completion time written by an earlier run marks this one as a repeat. On a repeat with the
  // same currency the locale is kept too; otherwise it follows from the currency.
  const isAgain = Boolean(setup.completed_at);
  // A first run always counts as a new style. Later the stored style is compared, or, where none
  // is stored, the one worked out from the restaurant. Only a new style rewrites kitchen timings,
  // tips and the coupon print mode.
  const isNewStyle =
    !isAgain || serviceStyle !== (setup.service_style ?? serviceStyleOf(restaurant));
  // True when a repeat leaves online ordering on or off as it was. The direct_online section is
  // then left out, so that it doesn't reset delivery and pickup.
  const isOnlineSet =
    isAgain && isOnline === (sectionOf(settings, "direct_online").enabled === true);

  const today = workflowsFromSettings(settings);
  // A repeat with the same style keeps the journeys as they stand. The waiter_confirm step is set
  // from the answer in either case, because guest ordering can change without the style.
  const journeys = isNewStyle ? applyWorkflowPreset(style.preset, today) : today;
  const patch = buildWorkflowSettingsPatch(settings, {
    ...journeys,
    dine_in: journeys.dine_in.map((step) =>
      step.id === "waiter_confirm" ? { ...step, enabled: asksWaiter } : step,
    ),
  });
  // A header or footer that is already there is kept; the standard texts only fill gaps.
  const receipt = sectionOf(settings, "receipt");
  const payments = sectionOf(settings, "payments");
  // Only a gateway stored as exactly true counts as on. With one on, or with the card answer
  // unchanged, bank_direct is left out of the payload.
  const isEnabled = (section: string) => sectionOf(payments, section).enabled;
  // Whoever has just said that there is no card machine takes no cards, unless a gateway takes them.
  const changesCards =
    answers.acceptCardTerminal !== takesCards(settings) &&
    !PAYMENT_GATEWAYS.some((gateway) => isEnabled(gateway) === true);

  return {
    columns: {
      name,
      legal_name: answers.legalName.trim() || null,
      currency,
      locale:
        isAgain && currency === restaurant.currency
          ? restaurant.locale
          : localeForCurrency(currency, restaurant.locale || "en-GB"),
      timezone: answers.timezone.trim() || restaurant.timezone || "UTC",
      address: address || null,
      default_tax_rate: taxRateOf(answers.taxRate),
      price_includes_tax: Boolean(answers.priceIncludesTax),
    },
    settings: {
      workflows: patch.workflows,
      ...(isNewStyle && {
        kitchen_flow: {
          ...sectionOf(patch.kitchen_flow),
          warn_minutes: style.warn,
          late_minutes: style.late,
          sound_alerts: true,
          require_start_step: style.hasStart,
          show_served_step: style.hasServed,
          direct_finish_allowed: true,
        },
        tip_suggestions: style.tips,
      }),
      qr: {
        enabled: guestOrdering !== "staff_only" && (!needsTables || answers.tableCount > 0),
        require_confirmation: asksWaiter,
      },
      ...(!isOnlineSet && {
        direct_online: { enabled: isOnline, allow_delivery: isOnline, allow_pickup: true },
      }),
      receipt: {
        header: receipt.header || `Welcome to ${name}`,
        footer: receipt.footer || "Thank you for dining with us!",
        ...(isNewStyle && { coupon_print_mode: style.coupon }),
        auto_print_on_payment: answers.kitchenDisplay === "printed_tickets",
      },
      payments: {
        terminal: { enabled: answers.acceptCardTerminal },
        ...(changesCards && {
          bank_direct: { instant_card_settlement: answers.acceptCardTerminal },
        }),
        ...(!answers.acceptUpi && { upi: { enabled: false } }),
        ...(answers.acceptUpi &&
          vpa.includes("@") && {
            upi: {
              enabled: true,
              vpa,
              merchant_name: payee && payee !== restaurant.name ? payee : name,
            },
          }),
      },
      ...(address && { location: { address } }),
      setup: {
        completed_at: now,
        payments_reviewed: true,
        menu_deferred: answers.menuChoice === "later",
        service_style: serviceStyle,
      },
      onboarding: {
        status: "completed",
        required: false,
        current_step: isHeadOffice ? 3 : 5,
        started_at: sectionOf(settings, "onboarding").started_at ?? now,
        updated_at: now,
        completed_at: now,
        answers,
      },
    },
    ...(!isHeadOffice && {
      table_count: tables,
      include_patio: answers.includePatio && tables > 0,
      include_bar_seats: answers.includeBarSeats,
      stations: answers.stations,
    }),
    summary: `Completed Onboarding Assistant (${name} · ${serviceStyle.replaceAll("_", " ")})`,
  };
}

type Applied = { ok: true } | { ok: false; error: string };

/**
 * An error reported by the back end comes back in the result with its message, and the draft then
 * stays for another try.
 */
export async function applyOnboardingSetup(
  restaurant: Restaurant,
  appMode: AppMode,
  answers: OnboardingAnswers,
): Promise<Applied> {
  const setup = buildOnboardingSetup(restaurant, answers);
  let { error }: { error: { message: string } | null } = await supabase.rpc(
    "apply_onboarding_assistant_setup",
    { p_restaurant_id: restaurant.id, p_payload: setup as unknown as Json },
  );
  // An older back end lays out no tables, but its restaurant is set up all the same.
  if (isMissingRpcError(error?.message)) {
    // Only these three parts fit the settings save; the table and station fields are dropped.
    const { columns, settings, summary } = setup;
    const change = { restaurantId: restaurant.id, columns, settings, summary };
    // Replaces the error about the missing function, so only a failure of this save is reported.
    ({ error } = await saveRestaurantSettings({ ...change, section: "onboarding" }));
  }
  if (error) return { ok: false, error: error.message };
  clearOnboardingDraft(restaurant.id, appMode);
  return { ok: true };
}
