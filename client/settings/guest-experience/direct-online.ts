/*
 * Converts the direct online ordering rules between stored settings and form fields.
 * readDirectOnline fills the gaps with defaults, directOnlineErrors checks a draft, and
 * directOnlinePatch builds the values to save, relying on that check having passed.
 */
import { isPlainObject } from "../../core/plain-object";

export type DirectOnlineFields = {
  allowDelivery: boolean;
  allowPickup: boolean;
  deliveryFee: string;
  freeDeliveryAbove: string;
  minOrder: string;
  prepMinutes: string;
  welcomeNote: string;
};

/**
 * Switches count as on unless stored as false, so a missing section reads as enabled with delivery
 * and pickup allowed.
 */
export function readDirectOnline(settings: Record<string, unknown>) {
  const stored = isPlainObject(settings.direct_online) ? settings.direct_online : {};
  const fields: DirectOnlineFields = {
    allowDelivery: stored.allow_delivery !== false,
    allowPickup: stored.allow_pickup !== false,
    deliveryFee: String(stored.delivery_fee ?? 0),
    freeDeliveryAbove: String(stored.free_delivery_above ?? ""),
    minOrder: String(stored.min_order ?? 0),
    prepMinutes: String(stored.estimated_prep_minutes ?? 30),
    welcomeNote: String(stored.welcome_note ?? ""),
  };
  return { enabled: stored.enabled !== false, fields };
}

export function directOnlineErrors(fields: DirectOnlineFields) {
  // An empty input becomes 0, so it's refused here, whereas an empty fee or minimum order passes
  // as 0.
  const prepMinutes = Number(fields.prepMinutes);
  return {
    allowDelivery:
      fields.allowDelivery || fields.allowPickup
        ? ""
        : "Enable at least Home Delivery or Self Pickup.",
    deliveryFee: Number(fields.deliveryFee) >= 0 ? "" : "Enter 0 or a positive delivery fee.",
    minOrder: Number(fields.minOrder) >= 0 ? "" : "Enter 0 or a positive minimum order.",
    prepMinutes:
      prepMinutes >= 5 && prepMinutes <= 180 ? "" : "Prep time must be between 5 and 180 minutes.",
  };
}

export function directOnlinePatch(fields: DirectOnlineFields) {
  // Negative, empty or unreadable text becomes 0.
  const amount = (text: string) => Math.max(0, Number(text) || 0);
  // An empty free_delivery_above is saved as null, but "0" as 0, which keeps no threshold apart
  // from a threshold of zero. Prep time has no fallback: "5.4" rounds to 5, but unreadable text
  // would give NaN.
  return {
    allow_delivery: fields.allowDelivery,
    allow_pickup: fields.allowPickup,
    delivery_fee: amount(fields.deliveryFee),
    free_delivery_above: fields.freeDeliveryAbove.trim() ? amount(fields.freeDeliveryAbove) : null,
    min_order: amount(fields.minOrder),
    estimated_prep_minutes: Math.round(Number(fields.prepMinutes)),
    welcome_note: fields.welcomeNote.trim() || null,
    require_staff_confirmation: true,
  };
}
