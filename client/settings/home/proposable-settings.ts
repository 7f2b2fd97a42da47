/*
 * Builds the list of simple switches and numbers whose change can be proposed, each with its
 * present value and a function that turns a new value into a settings patch. Present values are
 * read through the normalizers of the settings sections, not from the raw settings. Two local
 * builders, `aSwitch` and `minutes`, give the entries their shape. The kitchen limits go through
 * `changesOf`, because changing one may alter the other.
 */
import type { Restaurant } from "../../core/session/app-context";
import {
  attendanceRules,
  type KitchenFlow,
  kitchenFlowWithPatch,
  normalizeKitchenFlow,
  normalizeLoyaltySettings,
  normalizeQrSettings,
  normalizeReceiptSettings,
  offerStackingMode,
} from "../../core/session/settings-sections";

export type SettingValue = boolean | number;

/** A setting so simple that the assistant may propose a change of it. */
export type ProposableSetting = {
  /**
   * Section and name joined by a dot, such as "kitchen_flow.warn_minutes".
   */
  key: string;
  areaId: string;
  label: string;
  type: "boolean" | "number";
  /**
   * Only number settings carry limits; switches leave both out.
   */
  min?: number;
  max?: number;
  current: SettingValue;
  /**
   * Returns section, then name, then value, and holds only what is to change.
   */
  buildPatch: (value: SettingValue) => Record<string, Record<string, SettingValue | string>>;
};

export function proposableSettings(restaurant: Restaurant): ProposableSetting[] {
  const { settings } = restaurant;
  const qr = normalizeQrSettings(settings);
  const flow = normalizeKitchenFlow(settings);
  // `section` and `name` are the stored keys, which can differ from the normalized ones:
  // `require_confirmation` is read as `requireWaiterConfirmation`.
  const aSwitch = (
    section: string,
    name: string,
    areaId: string,
    label: string,
    current: boolean,
  ): ProposableSetting => ({
    key: `${section}.${name}`,
    areaId,
    label,
    type: "boolean",
    current,
    // The value may be typed as a number, so it is turned into a boolean before it is stored: 0
    // becomes false, 1 true.
    buildPatch: (value) => ({ [section]: { [name]: Boolean(value) } }),
  });
  const minutes = (
    name: "warn_minutes" | "late_minutes",
    label: string,
    [min, max]: [number, number],
  ): ProposableSetting => ({
    key: `kitchen_flow.${name}`,
    areaId: "kitchen",
    label,
    type: "number",
    min,
    max,
    current: flow[name],
    // Compares with the `flow` read when the list was built, so a list kept for long compares with
    // old values.
    buildPatch: (value) => ({ kitchen_flow: changesOf(flow, { [name]: Number(value) }) }),
  });

  return [
    aSwitch(
      "qr",
      "enabled",
      "qr",
      "Allow guests to place orders from table QR code",
      qr.orderingEnabled,
    ),
    aSwitch(
      "qr",
      "require_confirmation",
      "qr",
      "Require waiter confirmation on table QR orders",
      qr.requireWaiterConfirmation,
    ),
    aSwitch(
      "kitchen_flow",
      "sound_alerts",
      "kitchen",
      "Kitchen screen sound alerts on new tickets",
      flow.sound_alerts,
    ),
    minutes("warn_minutes", "Kitchen ticket amber warning threshold (minutes)", [1, 60]),
    minutes("late_minutes", "Kitchen ticket red late threshold (minutes)", [2, 120]),
    aSwitch(
      "receipt",
      "auto_print_on_payment",
      "receipt",
      "Automatically print receipt when bill is paid",
      normalizeReceiptSettings(settings).autoPrintOnPayment,
    ),
    aSwitch(
      "loyalty",
      "enabled",
      "loyalty",
      "Enable loyalty points earning & redemption",
      normalizeLoyaltySettings(settings).enabled,
    ),
    aSwitch(
      "location",
      "enforce_geofence",
      "clock-in",
      "Require staff to be within restaurant geofence to clock in",
      attendanceRules(restaurant).enforceGeofence,
    ),
    aSwitch(
      "offers",
      "allow_overlap",
      "offers",
      "Allow overlapping offers to stack on the same bill",
      offerStackingMode(settings) === "stack",
    ),
  ];
}

/** One limit may push the other along; what stays as it was is left to whoever edits it meanwhile. */
function changesOf(flow: KitchenFlow, patch: Partial<KitchenFlow>) {
  const next = kitchenFlowWithPatch({ kitchen_flow: flow }, patch);
  // If a new `warn_minutes` moves `late_minutes` too, both end up in the patch; a field equal to
  // its value in `flow` is left out.
  const changed = Object.entries(next).filter(
    ([key, value]) => flow[key as keyof KitchenFlow] !== value,
  );
  return Object.fromEntries(changed);
}

/**
 * true gives "On", false gives "Off", and 15 gives "15".
 */
export const formatSettingValue = (value: unknown) =>
  value === true ? "On" : value === false ? "Off" : String(value);
