/** Where a booking came from. */
export const BOOKING_CHANNEL_OPTIONS = [
  { value: "staff", label: "Direct / Phone" },
  { value: "online", label: "Website" },
  { value: "swiggy_dineout", label: "Swiggy Dineout" },
  { value: "zomato_dining", label: "Zomato Dining" },
  { value: "magicpin_dining", label: "Magicpin" },
] as const;

/**
 * Here "all" is no channel but the value filterBookings reads as no restriction; the other values
 * are matched exactly against a booking's source.
 */
export const BOOKING_SOURCE_OPTIONS = [
  { value: "all", label: "All Channels" },
  { value: "staff", label: "Direct / Phone" },
  { value: "online", label: "Online Web" },
  { value: "swiggy_dineout", label: "Swiggy Dineout" },
  { value: "zomato_dining", label: "Zomato Dining" },
  { value: "magicpin_dining", label: "Magicpin Dining" },
] as const;

/**
 * The null in the element type lets includes take a booking's nullable source without a cast.
 */
export const PARTNER_BOOKING_SOURCES: readonly (string | null)[] = [
  "swiggy_dineout",
  "zomato_dining",
  "magicpin_dining",
  "google_reserve",
];

/**
 * The keys are the source values as bookings store them; a source without an entry falls back in
 * partnerBadge.
 */
const PARTNERS: Record<string, { label: string; tone: string }> = {
  swiggy_dineout: { label: "Swiggy Dineout", tone: "tone-warning" },
  zomato_dining: { label: "Zomato Dining", tone: "tone-danger" },
  magicpin_dining: { label: "Magicpin Dining", tone: "tone-loyalty" },
};
/**
 * A null source becomes "", which has no entry, so it gets "Online Partner", and so does
 * "google_reserve".
 */
export const partnerBadge = (source: string | null) =>
  PARTNERS[source ?? ""] ?? { label: "Online Partner", tone: "tone-info" };
