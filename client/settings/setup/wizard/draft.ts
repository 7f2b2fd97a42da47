/*
 * Turns a stored restaurant into the starting values for the fields of the whole setup, and
 * derives the draft's type from that result. Missing or unknown values are replaced here, so the
 * panels can bind to the draft directly.
 */
import type { Restaurant } from "../../../core/session/app-context";
import { normalizeQrSettings } from "../../../core/session/settings-sections";
import { workflowsFromSettings } from "../../../core/workflows/journeys";
import { partOf } from "../setup-health";

/**
 * The ids are the values stored as `coupon_print_mode`; changing one would make stored choices
 * fall back to "bill_only".
 */
export const PRINTOUTS = [
  { id: "bill_only", label: "Standard Customer Bill Only (Table Service)" },
  { id: "bill_and_food_coupon", label: "Customer Bill + Tear-off Food Counter Coupon" },
  { id: "bill_as_food_coupon", label: "Combined Bill-cum-Food Token" },
];

/** What stands in the fields of all steps when the setup opens. */
export function setupDraft(restaurant: Restaurant) {
  // `settings` is loosely shaped, so its parts are read through helpers before any key is used.
  const { settings } = restaurant;
  const { active_preset } = workflowsFromSettings(settings);
  const printout = partOf(settings, "receipt").coupon_print_mode;
  const upi = partOf(partOf(settings, "payments"), "upi");
  const qr = normalizeQrSettings(settings);
  // Numbers are kept as text so that a field can be empty or half typed: a rate of 5 becomes "5".
  // `??` keeps a stored rate of 0, whereas `||` on currency and time zone also replaces an empty
  // string. A preset such as "custom" is offered as "casual".
  return {
    name: restaurant.name,
    legalName: restaurant.legal_name ?? "",
    currency: restaurant.currency || "INR",
    timezone: restaurant.timezone || "UTC",
    address: restaurant.address ?? "",
    preset: ["fine_dining", "express"].includes(active_preset) ? active_preset : "casual",
    printout: PRINTOUTS.find(({ id }) => id === printout)?.id ?? "bill_only",
    category: "Mains",
    dish: "",
    price: "250",
    taxRate: String(restaurant.default_tax_rate ?? 5),
    includesTax: Boolean(restaurant.price_includes_tax),
    /** Until one is typed, the next number. */
    tableLabel: null as string | null,
    seats: "4",
    upiId: String(upi.vpa ?? ""),
    payee: String(upi.merchant_name ?? "") || restaurant.name,
    allowsQrOrders: qr.orderingEnabled,
    asksWaiter: qr.requireWaiterConfirmation,
  };
}
export type SetupDraft = ReturnType<typeof setupDraft>;

/** What every step is given: the fields of all of them, and whether something is being saved. */
export type StepProps = {
  draft: SetupDraft;
  /**
   * Takes just the keys that change; the others keep their values.
   */
  set: (change: Partial<SetupDraft>) => void;
  isBusy: boolean;
};
