/*
 * Holds the fixed data and small rules of reward programs: types taken from the database schema,
 * default tiers and rewards, the choices for channels and scopes, and functions that derive values
 * from a scope. The scope ties these together, as it picks the texts to show, the fields that
 * belong together and whether a group name is kept. Nothing here loads or stores data.
 */
import type { Database, Row } from "../../../backend/schema";

type Programs = Database["public"]["Tables"]["platform_reward_programs"];
/**
 * Taken from the column's type, so it follows the schema without a second list of values.
 */
export type ProgramScope = Row<"platform_reward_programs">["program_scope"];
export type RewardTier = { name: string; min_points: number; multiplier: number; perks: string };
export type ProgramWrite = Programs["Insert"];
export type ListedRestaurant = {
  id: string;
  name: string;
  currency: string;
  /**
   * The values are unknown, so a caller has to check a setting's type before using it.
   */
  settings: Record<string, unknown>;
};

export const SAMPLE_GROUP_NAME = "Sunrise Dining Group";

/**
 * Thresholds rise from 0, so a balance of zero already reaches a tier: 1600 points reach Gold
 * (1500) but not Platinum (3000). The perks repeat the multiplier as text, so change both
 * together.
 */
export const DEFAULT_REWARD_TIERS: RewardTier[] = [
  {
    name: "Bronze",
    min_points: 0,
    multiplier: 1,
    perks: "Base earning rate across participating venues",
  },
  {
    name: "Silver",
    min_points: 500,
    multiplier: 1.25,
    perks: "1.25x points + Priority waitlist seating",
  },
  {
    name: "Gold",
    min_points: 1500,
    multiplier: 1.5,
    perks: "1.5x points + Complimentary birthday dessert",
  },
  {
    name: "Platinum",
    min_points: 3000,
    multiplier: 2,
    perks: "2x points + Chef table & VIP valet",
  },
];

/**
 * The size of a discount stands in the title alone; type tells just its kind.
 */
export const DEFAULT_REWARD_CATALOG = [
  {
    id: "rw-1",
    title: "Free Artisan Starter or Dessert",
    points_cost: 150,
    type: "free_item",
  },
  { id: "rw-2", title: "10% Off Total Dining Bill", points_cost: 300, type: "percent_off" },
  { id: "rw-3", title: "VIP Chef Tasting Upgrade", points_cost: 600, type: "vip_perk" },
];

export const REWARD_CHANNEL_OPTIONS = [
  { id: "dine_in", label: "🍽️ Dine-In" },
  { id: "takeaway", label: "🛍️ Takeaway" },
  { id: "delivery", label: "🛵 Delivery" },
  { id: "qr", label: "📱 QR Table Order" },
] as const;

/** So many points for so much money, and a scope with its restaurants. The only one of a program is no list. */
export const fieldsTogether = (scope: ProgramScope) =>
  [
    ["earn_points", "spend_unit"],
    ["program_scope", "participating_restaurant_ids"],
    ...(scope === "single_restaurant" ? [["participating_restaurant_ids"] as const] : []),
  ] as const;

/**
 * The short text already contains the icon, so showing both side by side would print it twice.
 */
export const PROGRAM_SCOPES = [
  {
    scope: "global",
    icon: "🌐",
    title: "Platform Global Program",
    short: "🌐 Platform Global",
    note: "Defined by Platform Admin. Any restaurant can opt in from Settings.",
  },
  {
    scope: "restaurant_group",
    icon: "🏢",
    title: "Restaurant Group Program",
    short: "🏢 Restaurant Group",
    note: "Shared across multiple restaurants belonging to a group/chain.",
  },
  {
    scope: "single_restaurant",
    icon: "🏪",
    title: "Single-Restaurant Program",
    short: "🏪 Single Restaurant",
    note: "Specific to one individual restaurant location.",
  },
] as const;

/** Only a group has a name of its own. */
export const groupNameFor = (scope: ProgramScope, name: string) =>
  scope === "restaurant_group" ? name.trim() || "Restaurant Group" : null;
