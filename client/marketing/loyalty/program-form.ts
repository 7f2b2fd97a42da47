/*
 * Turns a loyalty program into form values and these into the parameters that are stored. A form
 * begins in `programForm`, changes through helpers that return new values instead of altering the
 * old, and is checked by `problemIn` before `storedProgram` reads it. Start and end stay clock
 * times while they are edited and become instants in `windowOf`, which the check and the storing
 * share. Both must therefore be given the same zone.
 */
import { formatVenueDateTime, venueWallTimeToInstant } from "../../core/venue-time";
import { type LoyaltyProgram, type ProgramKind, programKindOf } from "./program";

export const SAMPLE_GROUP_NAME = "Our Restaurants Club";

/** A moment as a date-and-time field holds it: `2026-05-31T18:30` on the restaurant's clock. */
export const wallTime = (instant: string | Date, zone: string) =>
  formatVenueDateTime(instant, zone, "yyyy-MM-dd'T'HH:mm");

/**
 * "2026-05-31T10:00" in Asia/Kolkata becomes "2026-05-31T04:30:00.000Z". A field that is empty or
 * lacks its date or time gives null, and so does an impossible date, on which `toISOString` would
 * throw.
 */
export function instantOf(wall: string, zone: string): string | null {
  const [date = "", time = ""] = wall.split("T");
  if (!date || !time) return null;
  const instant = venueWallTimeToInstant(date, time, zone);
  return Number.isNaN(instant.getTime()) ? null : instant.toISOString();
}

type Places = {
  restaurants: readonly { id: string }[];
  currentRestaurantId: string;
  zone: string;
  /** What the restaurant has set for itself: a point that is worth a rupee is not worth a euro. */
  rates?: StoredRates;
};
export type StoredRates = { earn_per_100?: number; redeem_value?: number };

/**
 * Rates that the restaurant has stored win, even a 0, since `??` skips only null and undefined.
 * Without them a group earns 10 points per 100 and a single restaurant 5. The form's type is taken
 * from this result, so a field added here is also demanded of `programForm`.
 */
const newProgram = (
  kind: ProgramKind,
  { restaurants, currentRestaurantId, zone, rates }: Places,
) => ({
  kind,
  groupName: kind === "restaurant_group" ? SAMPLE_GROUP_NAME : "",
  name: "",
  description: "",
  status: "active",
  earnPer100: rates?.earn_per_100 ?? (kind === "restaurant_group" ? 10 : 5),
  redeemValue: rates?.redeem_value ?? 1,
  minRedeem: 50,
  maxBillDiscountPct: 25,
  allowsPooling: true,
  welcomeBonus: 100,
  birthdayBonus: 50,
  start: wallTime(new Date(), zone),
  end: "",
  isOngoing: true,
  restaurantIds:
    kind === "restaurant_group" ? restaurants.map(({ id }) => id) : [currentRestaurantId],
});
export type ProgramForm = ReturnType<typeof newProgram>;

/**
 * `kind` matters only for a new program; a stored one brings its own. Its numbers are taken over
 * without a fallback, which is what keeps a 0. If no restaurant is linked, the current one is
 * filled in.
 */
export function programForm(
  program: LoyaltyProgram | null,
  kind: ProgramKind,
  places: Places,
): ProgramForm {
  if (!program) return newProgram(kind, places);
  const linked = program.loyalty_program_restaurants.map(({ restaurant_id }) => restaurant_id);
  return {
    kind: programKindOf(program),
    groupName: program.group_name ?? "",
    name: program.name,
    description: program.description ?? "",
    status: program.status,
    earnPer100: program.earn_per_100,
    redeemValue: program.redeem_value,
    minRedeem: program.min_redeem,
    maxBillDiscountPct: program.max_bill_discount_pct,
    allowsPooling: program.allow_pooling,
    welcomeBonus: program.welcome_bonus_points,
    birthdayBonus: program.birthday_bonus_points,
    start: wallTime(program.valid_from, places.zone),
    end: program.valid_until ? wallTime(program.valid_until, places.zone) : "",
    isOngoing: !program.valid_until,
    restaurantIds: linked.length > 0 ? linked : [places.currentRestaurantId],
  };
}

/** Another kind of program brings the restaurants that it is meant for. */
export function withKind(form: ProgramForm, kind: ProgramKind, places: Places): ProgramForm {
  const { restaurantIds } = form;
  if (kind === "single_restaurant") {
    // One chosen restaurant stays even if it isn't the current one, while "a" and "c" together
    // give way to the current one. An empty choice stays empty, and `problemIn` reports it.
    const isOne = restaurantIds.length <= 1;
    return { ...form, kind, restaurantIds: isOne ? restaurantIds : [places.currentRestaurantId] };
  }
  // With at most one restaurant chosen, a group starts with all of them; a choice of two or more
  // is kept.
  const takesAll = restaurantIds.length <= 1 && places.restaurants.length > 1;
  return {
    ...form,
    kind,
    groupName: form.groupName.trim() ? form.groupName : SAMPLE_GROUP_NAME,
    restaurantIds: takesAll ? places.restaurants.map(({ id }) => id) : restaurantIds,
  };
}

/** The last restaurant stays: a program without one runs nowhere. */
export function withRestaurant(restaurantIds: readonly string[], id: string): string[] {
  if (!restaurantIds.includes(id)) return [...restaurantIds, id];
  return restaurantIds.length === 1 ? [id] : restaurantIds.filter((known) => known !== id);
}

/** When it runs, as instants; the end is null for an ongoing program, and undefined for one that makes no sense. */
export function windowOf({ start, end, isOngoing }: ProgramForm, zone: string) {
  const from = instantOf(start, zone);
  if (isOngoing) return { from, until: null };
  const until = instantOf(end, zone);
  // Both are ISO texts in UTC with the same layout, so comparing them as text puts them in order
  // of time. An end equal to the start is refused too.
  return { from, until: from && until && until > from ? until : undefined };
}

/** What is stored of it. */
export function storedProgram(form: ProgramForm, zone: string) {
  // An end that makes no sense is stored as null, just like that of an ongoing program, so
  // `problemIn` has to have passed the form first.
  const { from, until } = windowOf(form, zone);
  return {
    p_name: form.name.trim(),
    p_description: form.description.trim() || null,
    p_status: form.status,
    p_earn_per_100: form.earnPer100,
    p_redeem_value: form.redeemValue,
    p_min_redeem: form.minRedeem,
    p_allow_pooling: form.allowsPooling,
    p_welcome_bonus_points: form.welcomeBonus,
    p_birthday_bonus_points: form.birthdayBonus,
    p_max_bill_discount_pct: form.maxBillDiscountPct,
    p_valid_from: from,
    p_valid_until: until ?? null,
    p_restaurant_ids: form.restaurantIds,
    p_program_type: form.kind,
    p_group_name:
      form.kind === "restaurant_group" ? form.groupName.trim() || "Restaurant Group" : null,
  };
}

/**
 * Gives the first problem found, or undefined if there is none. The start is tested before the end
 * because a start that can't be read also leaves the end undefined, and the message would then
 * blame the wrong field.
 */
export function problemIn(form: ProgramForm, zone: string): string | undefined {
  if (!form.name.trim()) return "Please provide a program name";
  if (form.restaurantIds.length === 0) return "Please select at least one applicable restaurant";
  if (!form.start) return "Please specify the start date and time";
  const { from, until } = windowOf(form, zone);
  if (!from) return "Invalid start date and time";
  return until === undefined
    ? "The end date and time must be strictly after the start date and time"
    : undefined;
}
