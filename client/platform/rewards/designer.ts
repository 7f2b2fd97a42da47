/*
 * Holds the logic of the program designer without any interface. A design starts from the empty
 * one, from a scope, from a template or from a stored program; helpers then adjust its
 * restaurants, lists and tiers, and rowOfDesign turns it into the row to be written. The
 * simulation works on the same design, so a preview reflects values not yet saved. Nothing here
 * changes its arguments, and defaults are filled in both on reading and on writing.
 */
import type { PlatformRewardProgram } from "../../marketing";
import {
  DEFAULT_REWARD_CATALOG,
  DEFAULT_REWARD_TIERS,
  groupNameFor,
  type ProgramScope,
  type ProgramWrite,
  REWARD_CHANNEL_OPTIONS,
  type RewardTier,
  SAMPLE_GROUP_NAME,
} from "./reward-program";

/**
 * Typed as plain strings so that a design can also hold channel ids from a stored program.
 */
const CHANNELS: string[] = REWARD_CHANNEL_OPTIONS.map(({ id }) => id);

/** What is being designed: a whole program, and which stored one it changes. */
export const EMPTY_DESIGN = {
  /** The program that is changed, as it was when it was loaded. */
  edited: null as PlatformRewardProgram | null,
  scope: "global" as ProgramScope,
  groupName: SAMPLE_GROUP_NAME,
  name: "",
  description: "",
  status: "active" as PlatformRewardProgram["status"],
  earnPoints: 10,
  spendUnit: 100,
  minBill: 0,
  pointValue: 1,
  minRedeem: 50,
  maxDiscountPct: 25,
  welcomeBonus: 50,
  birthdayBonus: 100,
  expiryDays: null as number | null,
  allowsPooling: true,
  happyHourMultiplier: 1.5,
  channels: CHANNELS,
  tiers: DEFAULT_REWARD_TIERS,
  catalog: DEFAULT_REWARD_CATALOG as unknown,
  restaurantIds: [] as string[],
};
/**
 * Taken from the value above, which is why some of its fields carry casts: without them expiryDays
 * would be typed as null alone and could not hold a number.
 */
export type Design = typeof EMPTY_DESIGN;
type Place = { id: string; name: string };

/**
 * An empty list counts as missing, so a program stored with no tiers opens with the default ones.
 * The entries of a list that is there are taken as they are.
 */
const filled = <T>(list: unknown, fallback: T) =>
  Array.isArray(list) && list.length > 0 ? (list as T) : fallback;

/**
 * Maps stored columns to design fields. Numbers are copied unchanged, so a stored welcome bonus of
 * 0 stays 0, and any status other than "paused" opens as active.
 */
export const designOf = (program: PlatformRewardProgram): Design => ({
  edited: program,
  scope: program.program_scope,
  groupName: program.group_name || SAMPLE_GROUP_NAME,
  name: program.name,
  description: program.description ?? "",
  status: program.status === "paused" ? "paused" : "active",
  earnPoints: program.earn_points,
  spendUnit: program.spend_unit,
  minBill: program.min_bill_amount,
  pointValue: program.redeem_value_per_point,
  minRedeem: program.min_redeem_points,
  maxDiscountPct: program.max_bill_discount_pct,
  welcomeBonus: program.welcome_bonus_points,
  birthdayBonus: program.birthday_bonus_points,
  expiryDays: program.points_expiry_days,
  allowsPooling: program.allow_pooling,
  happyHourMultiplier: program.happy_hour_multiplier,
  channels: filled(program.eligible_channels, CHANNELS),
  tiers: filled(program.tiers, DEFAULT_REWARD_TIERS),
  catalog: filled(program.reward_catalog, DEFAULT_REWARD_CATALOG),
  restaurantIds: program.participating_restaurant_ids,
});

export function newDesign(scope: ProgramScope, restaurants: readonly Place[]): Design {
  // Undefined when there are no restaurants; the name of the single-restaurant program then begins
  // with "Restaurant".
  const [first] = restaurants;
  const start = {
    global: {
      name: "Dizodad Global Coalition Pass",
      description:
        "Universal platform loyalty program where guests earn & redeem points across participating restaurants.",
      earnPoints: 10,
    },
    restaurant_group: {
      name: "Hospitality Group Shared Rewards",
      description:
        "Multi-restaurant group loyalty program shared across all sister branches in the group.",
      earnPoints: 12,
    },
    single_restaurant: {
      name: `${first?.name ?? "Restaurant"} VIP Club`,
      description: "Dedicated store-specific loyalty program for repeat guests at this location.",
      earnPoints: 8,
    },
  }[scope];
  const taken = scope === "single_restaurant" ? restaurants.slice(0, 1) : restaurants;
  // Later spreads win: the scope's own texts and earn points replace the empty design's, which
  // supplies the rest. The copy is shallow, so channels, tiers and catalog are shared with the
  // defaults and must be replaced, not changed in place.
  return { ...EMPTY_DESIGN, ...start, scope, restaurantIds: taken.map(({ id }) => id) };
}

export const DESIGNER_TEMPLATES = [
  { id: "global_pass", label: "🌐 Platform Global Pass" },
  { id: "group_club", label: "🏢 Restaurant Group Club" },
  { id: "single_vip", label: "🏪 Single-Restaurant VIP" },
  { id: "fine_dining", label: "💎 Fine-Dining 4-Tier Miles" },
] as const;
export type TemplateId = (typeof DESIGNER_TEMPLATES)[number]["id"];

/**
 * Each template is the new design of its scope with a few fields replaced, so whatever it does not
 * name follows newDesign. The fine-dining one, for example, keeps the default tiers but earns 15
 * points instead of 10.
 */
export function designFromTemplate(id: TemplateId, restaurants: readonly Place[]): Design {
  switch (id) {
    case "global_pass":
      return {
        ...newDesign("global", restaurants),
        name: "Dizodad Global Network Pass",
        welcomeBonus: 75,
      };
    case "group_club":
      return {
        ...newDesign("restaurant_group", restaurants),
        name: "Sister Restaurants Group Club",
        groupName: "Sister Restaurants",
        maxDiscountPct: 30,
        welcomeBonus: 100,
      };
    case "single_vip":
      return {
        ...newDesign("single_restaurant", restaurants),
        name: `${restaurants[0]?.name ?? "Branch"} Local Cashback Rewards`,
        maxDiscountPct: 20,
      };
    case "fine_dining":
      return {
        ...newDesign("global", restaurants),
        name: "Signature Connoisseur Dining Miles",
        earnPoints: 15,
        maxDiscountPct: 35,
        welcomeBonus: 150,
        birthdayBonus: 250,
      };
  }
}

/** A program of one restaurant keeps the first; a shared one takes all when hardly any was chosen. */
export function restaurantsForScope(
  scope: ProgramScope,
  chosen: readonly string[],
  restaurants: readonly Place[],
): string[] {
  if (scope === "single_restaurant") {
    // An empty choice stays empty here; rowOfDesign fills it when the row is made.
    return chosen.length > 1 && restaurants.length > 0 ? chosen.slice(0, 1) : [...chosen];
  }
  return chosen.length <= 1 ? restaurants.map(({ id }) => id) : [...chosen];
}

/** Adds the entry or takes it out; the last one stays. */
export function toggledButLast<T>(list: readonly T[], entry: T): T[] {
  // Gives back a new array in each case, even when nothing changes, so the result can go into
  // state without touching the old list.
  if (!list.includes(entry)) return [...list, entry];
  return list.length === 1 ? [...list] : list.filter((known) => known !== entry);
}

/**
 * The threshold is 1500 above that of the last tier: after 3000 comes 4500. A last threshold of 0,
 * or no tier at all, counts as 1000 and leads to 2500.
 */
export const nextTier = (tiers: readonly RewardTier[]): RewardTier => ({
  name: `Tier ${tiers.length + 1}`,
  min_points: (tiers.at(-1)?.min_points || 1000) + 1500,
  multiplier: 2,
  perks: "Exclusive VIP perks & priority reservations",
});

/** What a bill would bring its guest. The back end credits by the same steps. */
export function simulateRewardBill(design: Design, bill: number, place: number) {
  // A place beyond the list falls back to the first tier. With no tiers at all the multiplier
  // below is 1.
  const tier = design.tiers[place] ?? design.tiers[0];
  // Multiplies before dividing, so part of a spending step still earns, and then rounds down. The
  // divisor is at least 1, which keeps a spend unit of 0 from dividing by zero.
  const basePoints = Math.floor((bill * design.earnPoints) / Math.max(1, design.spendUnit));
  // The tier's multiplier applies to points already rounded down, and this result is rounded to
  // the nearest: 110 × 1.25 = 137.5 gives 138. Swapping the two roundings would change the
  // credited points.
  const points = Math.round(basePoints * (tier?.multiplier || 1));
  const worth = points * design.pointValue;
  // The worth is not cut to maxDiscount; the two are separate figures. A bill of 0 gets a return
  // of 0 instead of a division by zero.
  return {
    basePoints,
    points,
    worth,
    maxDiscount: (bill * design.maxDiscountPct) / 100,
    returnPct: bill > 0 ? (worth / bill) * 100 : 0,
  };
}

export function rowOfDesign(design: Design, restaurants: readonly Place[]): ProgramWrite {
  const everybody = restaurants.map(({ id }) => id);
  // Used when no restaurant is chosen: the first one for a single-restaurant program, all of them
  // for a shared one.
  const whenNone = design.scope === "single_restaurant" ? everybody.slice(0, 1) : everybody;
  // Zero counts as not filled in for the numbers with a non-zero default: 0 earn points are
  // written as 10, and a 0 discount limit as 25. For the bonuses and the minimum bill zero is a
  // real value and stays. A null expiry is passed on as null.
  return {
    name: design.name.trim(),
    description: design.description.trim() || null,
    program_scope: design.scope,
    group_name: groupNameFor(design.scope, design.groupName),
    status: design.status,
    earn_points: design.earnPoints || 10,
    spend_unit: design.spendUnit || 100,
    min_bill_amount: design.minBill || 0,
    redeem_value_per_point: design.pointValue || 1,
    min_redeem_points: design.minRedeem || 50,
    max_bill_discount_pct: design.maxDiscountPct || 25,
    welcome_bonus_points: design.welcomeBonus || 0,
    birthday_bonus_points: design.birthdayBonus || 0,
    points_expiry_days: design.expiryDays,
    allow_pooling: design.allowsPooling,
    eligible_channels: design.channels,
    happy_hour_multiplier: design.happyHourMultiplier || 1,
    tiers: design.tiers,
    reward_catalog: design.catalog as ProgramWrite["reward_catalog"],
    participating_restaurant_ids: design.restaurantIds.length > 0 ? design.restaurantIds : whenNone,
    updated_at: new Date().toISOString(),
  };
}
