/*
 * Turns the loosely typed settings of a restaurant into values that callers can use without
 * checking them again. The normalizers pick a section with sectionOf and pass its fields through
 * isOn or numberOr, so a missing or wrongly typed field becomes its default and not an error. The
 * kitchen flow also keeps its two time limits in order, which ticketUrgency relies on, and
 * offerStackingMode yields the mode that applyOffers takes. Nothing here keeps state or changes
 * its input.
 */
import { roundMoney } from "../money";
import { isPlainObject, sectionOf } from "../plain-object";

/** What each section of a restaurant's settings means, with defaults for what was never set. */

export type KitchenFlow = {
  require_start_step: boolean;
  direct_finish_allowed: boolean;
  show_served_step: boolean;
  /**
   * Any stored value other than the two narrower ones reads as "both".
   */
  action_level: "both" | "order_only" | "item_only";
  /**
   * At least 1 after normalizing, so a stored 0 or a negative number becomes 1.
   */
  warn_minutes: number;
  /**
   * At least one more than warn_minutes after normalizing.
   */
  late_minutes: number;
  sound_alerts: boolean;
  auto_recall_enabled: boolean;
};

/**
 * Builds the result field by field, so unknown keys in the stored section are dropped.
 */
export function normalizeKitchenFlow(settings: unknown): KitchenFlow {
  const flow = sectionOf(settings, "kitchen_flow");
  // Worked out ahead of the result because the late limit depends on the corrected value, not on
  // the stored one.
  const warnMinutes = Math.max(1, numberOr(flow.warn_minutes, 8));
  return {
    require_start_step: isOn(flow.require_start_step, true),
    direct_finish_allowed: isOn(flow.direct_finish_allowed, true),
    show_served_step: isOn(flow.show_served_step, true),
    action_level:
      flow.action_level === "order_only" || flow.action_level === "item_only"
        ? flow.action_level
        : "both",
    warn_minutes: warnMinutes,
    // A ticket can't be late before it is due soon.
    late_minutes: Math.max(warnMinutes + 1, numberOr(flow.late_minutes, 15)),
    sound_alerts: isOn(flow.sound_alerts, true),
    auto_recall_enabled: isOn(flow.auto_recall_enabled, true),
  };
}

/**
 * Lays the patch over a complete flow and normalizes again, so that a patch can't break the order
 * of the limits. With nothing stored, a patch of warn_minutes 30 meets the default late limit of
 * 15, which then moves up to 31.
 */
export function kitchenFlowWithPatch(settings: unknown, patch: Partial<KitchenFlow>): KitchenFlow {
  // The patch is spread last so that it wins. A key that is present but undefined also overwrites,
  // and then yields the default instead of the stored value.
  return normalizeKitchenFlow({ kitchen_flow: { ...normalizeKitchenFlow(settings), ...patch } });
}

/**
 * Both limits are inclusive: with 8 and 15, an age of 8 is "warn" and an age of 15 is "late". It
 * expects limits that were normalized, with the late one above the other.
 */
export function ticketUrgency(
  ageMinutes: number,
  { warn_minutes, late_minutes }: Pick<KitchenFlow, "warn_minutes" | "late_minutes">,
): "ok" | "warn" | "late" {
  // Tested first, because an age past this limit is past the warning limit too and would otherwise
  // come out as "warn".
  if (ageMinutes >= late_minutes) return "late";
  return ageMinutes >= warn_minutes ? "warn" : "ok";
}

/**
 * Ordering counts as on until false is stored, while the waiter's confirmation has to be switched
 * on with a stored true.
 */
export function normalizeQrSettings(settings: unknown) {
  const qr = sectionOf(settings, "qr");
  return {
    orderingEnabled: isOn(qr.enabled, true),
    requireWaiterConfirmation: isOn(qr.require_confirmation, false),
  };
}

/**
 * A stored 0 is a valid number and is kept, so earn_per_100 of 0 stays 0 and does not become 5.
 */
export function normalizeLoyaltySettings(settings: unknown) {
  const loyalty = sectionOf(settings, "loyalty");
  return {
    enabled: isOn(loyalty.enabled, true),
    earnPer100: numberOr(loyalty.earn_per_100, 5),
    redeemValue: numberOr(loyalty.redeem_value, 1),
    minRedeem: numberOr(loyalty.min_redeem, 50),
    allowPooling: isOn(loyalty.allow_pooling, true),
  };
}

/**
 * Printing on payment has to be chosen: without a stored true it stays off.
 */
export function normalizeReceiptSettings(settings: unknown) {
  return { autoPrintOnPayment: isOn(sectionOf(settings, "receipt").auto_print_on_payment, false) };
}

export type OfferStackingMode = "stack" | "best_single";

/**
 * Compares with true itself, so a missing value or a string such as "true" gives "best_single",
 * the mode that grants one discount at most.
 */
export function offerStackingMode(settings: unknown): OfferStackingMode {
  return sectionOf(settings, "offers").allow_overlap === true ? "stack" : "best_single";
}

/** The example that explains both modes; a real bill's discounts come from the back end. */
export function applyOffers(
  subtotal: number,
  offers: readonly { label: string; percent: number }[],
  mode: OfferStackingMode,
) {
  // Starting from undefined lets an empty list pass, where reduce without a start value would
  // throw. On equal percentages the earlier offer stays on top.
  const best = offers.reduce<(typeof offers)[number] | undefined>(
    (top, offer) => (top && top.percent >= offer.percent ? top : offer),
    undefined,
  );
  const lines: { label: string; amount: number }[] = [];
  let total = subtotal;
  // Stacked offers apply in list order, and the order shapes the lines: on 1000, 20% then 10%
  // gives 200 and 80, while 10% then 20% gives 100 and 180. Both end at 720. Without a best offer
  // the loop has nothing to do, and the subtotal is returned as it came.
  for (const { label, percent } of mode === "stack" ? offers : best ? [best] : []) {
    // Taken from the running total, so each further offer discounts only what the ones before have
    // left.
    const amount = roundMoney((total * percent) / 100);
    lines.push({ label, amount });
    // Subtracts the rounded amount, the same one the line shows, so that the lines and the total
    // agree; the difference is rounded again to remove floating-point residue.
    total = roundMoney(total - amount);
  }
  return { lines, total };
}

/**
 * The coordinates here are the restaurant's own; those in its location settings take precedence.
 */
type PlacedRestaurant = { settings?: unknown; lat?: number | null; lng?: number | null };

/**
 * A missing restaurant gives null coordinates and the default rules. Each coordinate falls back
 * separately, from the location settings to the restaurant's own value and then to null. Since ??
 * and numberOr both keep 0, a coordinate of 0 is not mistaken for an unset one.
 */
export function attendanceRules(restaurant: PlacedRestaurant | null | undefined) {
  const location = sectionOf(restaurant?.settings, "location");
  return {
    lat: numberOr(location.lat, restaurant?.lat ?? null),
    lng: numberOr(location.lng, restaurant?.lng ?? null),
    radiusMeters: numberOr(location.geofence_radius_meters, 100),
    enforceGeofence: isOn(location.enforce_geofence, true),
    requireShift: isOn(location.require_shift_to_clock_in, false),
    shiftBufferMinutes: numberOr(location.shift_buffer_minutes, 30),
  };
}

/**
 * Needs a stored true. Settings that don't mention stock read as off here, although countsPortions
 * still says true for them.
 */
export function isInventoryEnabled(restaurant: { settings?: unknown } | null | undefined): boolean {
  return isPlainObject(restaurant?.settings) && restaurant.settings.inventory_enabled === true;
}

/** Portions that were entered stop counting when the owner switches stock off. */
export function countsPortions({ settings }: { settings?: unknown }): boolean {
  // Only a stored false stops the counting; settings that are absent or silent on stock let
  // portions count.
  return !isPlainObject(settings) || settings.inventory_enabled !== false;
}

/**
 * Accepts real booleans only. Strings and numbers are not judged by truthiness, so "false" or 0
 * gives the fallback.
 */
function isOn(value: unknown, fallback: boolean): boolean {
  return typeof value === "boolean" ? value : fallback;
}

/**
 * Takes finite numbers and strings that hold one: "20" gives 20, while "12 min" and Infinity give
 * the fallback. The fallback has a type of its own so that callers can pass null for "not set".
 */
function numberOr<T>(value: unknown, fallback: T): number | T {
  // The type has to be checked before converting, because Number turns null, false and a blank
  // string into 0, which would then pass for a stored value.
  const isNumber = typeof value === "number" || (typeof value === "string" && value.trim() !== "");
  return isNumber && Number.isFinite(Number(value)) ? Number(value) : fallback;
}
