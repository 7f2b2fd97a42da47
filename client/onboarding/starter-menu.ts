/*
 * Holds sample dishes a new venue can start from, in packs of four, and works out what each costs
 * in the venue's currency. Rows are written as positional tuples and turned into named objects by
 * `pack` when the module loads. No exchange rate is fetched: a dish carries a base price and a
 * rupee price, and `starterDishPrice` picks or scales one of them. `stationForCategory` works from
 * a category name alone and does not consult the stations written in the packs.
 */
import type { AllergenId } from "../core/allergens";

type StarterDish = {
  category: string;
  categoryColor: string;
  name: string;
  description: string;
  station: "kitchen" | "bar" | "dessert";
  diet: "veg" | "non-veg" | "egg";
  /**
   * Charged as it stands in a currency without an entry in `TIMES_BASE`, and multiplied in one
   * that has an entry.
   */
  basePrice: number;
  /**
   * Set by hand for each dish, not a fixed multiple of `basePrice`: the brownie pairs 7.5 with
   * 210, the naan 3.5 with 75.
   */
  inrPrice: number;
  /** What its description names, and what no kitchen makes it without. */
  allergens: AllergenId[];
};
/**
 * Position is all that tells the fields apart. The first four are plain strings, so swapping two
 * of them, or the two prices, still type-checks.
 */
type Row = [
  category: string,
  categoryColor: string,
  name: string,
  description: string,
  station: StarterDish["station"],
  diet: StarterDish["diet"],
  basePrice: number,
  inrPrice: number,
  allergens: AllergenId[],
];

const pack = (id: string, title: string, emoji: string, rows: Row[]) => ({
  id,
  title,
  emoji,
  dishes: rows.map(
    ([
      category,
      categoryColor,
      name,
      description,
      station,
      diet,
      basePrice,
      inrPrice,
      allergens,
    ]): StarterDish => ({
      ...{ category, categoryColor, name, description },
      ...{ station, diet, basePrice, inrPrice, allergens },
    }),
  ),
});

// biome-ignore format: one dish a line reads like a menu.
export const STARTER_MENU_PACKS = [
  pack("bistro_grill", "Bistro & Grill", "🍽️", [
    ["Starters", "#10b981", "Garlic Herb Bruschetta", "Toasted sourdough topped with vine tomatoes, basil & olive oil", "kitchen", "veg", 8.5, 220, ["gluten"]],
    ["Mains", "#f97316", "Chargrilled Lemon Herb Chicken", "Served with roasted baby potatoes & seasonal greens", "kitchen", "non-veg", 16.5, 390, []],
    ["Drinks", "#06b6d4", "Fresh Mint Lemonade", "Crushed garden mint, fresh lemon & sparkling soda", "bar", "veg", 5, 140, []],
    ["Desserts", "#ec4899", "Warm Chocolate Brownie", "Rich dark chocolate brownie with vanilla bean ice cream", "dessert", "egg", 7.5, 210, ["gluten", "dairy", "eggs"]],
  ]),
  pack("cafe_bakery", "Café & Bakery", "☕", [
    ["Coffee & Hot Drinks", "#06b6d4", "Artisan Cappuccino", "Double espresso with velvety steamed microfoam", "bar", "veg", 4.5, 180, ["dairy"]],
    ["Bakery", "#ec4899", "Butter Croissant", "Freshly baked flaky French butter croissant", "dessert", "egg", 3.8, 150, ["gluten", "dairy", "eggs"]],
    ["All-Day Brunch", "#10b981", "Avocado Sourdough Toast", "Smashed avocado, cherry tomatoes, chilli flakes & lemon", "kitchen", "veg", 10.5, 280, ["gluten"]],
    ["Cold Drinks", "#0ea5e9", "Iced Vanilla Latte", "Chilled espresso over ice with milk & Madagascar vanilla", "bar", "veg", 5.2, 210, ["dairy"]],
  ]),
  pack("indian_kitchen", "Indian Kitchen", "🍛", [
    ["Starters", "#f97316", "Paneer Tikka", "Charcoal-roasted cottage cheese marinated in spiced yoghurt", "kitchen", "veg", 11, 280, ["dairy"]],
    ["Mains", "#ef4444", "Classic Butter Chicken", "Tandoori chicken simmered in velvety tomato & fenugreek gravy", "kitchen", "non-veg", 15.5, 360, ["dairy", "nuts"]],
    ["Breads & Rice", "#eab308", "Garlic Butter Naan", "Tandoor-baked leavened flatbread brushed with roasted garlic butter", "kitchen", "veg", 3.5, 75, ["gluten", "dairy"]],
    ["Beverages", "#06b6d4", "Alphonso Mango Lassi", "Chilled churned yoghurt blended with sweet Alphonso mango", "bar", "veg", 5, 140, ["dairy"]],
  ]),
  pack("mediterranean", "Mediterranean & Taverna", "🫒", [
    ["Meze & Salads", "#10b981", "Village Greek Salad (Horiatiki)", "Vine tomatoes, cucumber, Kalamata olives, barrel-aged feta & oregano", "kitchen", "veg", 9.5, 290, ["dairy"]],
    ["From the Grill", "#f97316", "Chicken Souvlaki Platter", "Skewered lemon-oregano chicken with warm pita & handmade tzatziki", "kitchen", "non-veg", 15, 380, ["gluten", "dairy"]],
    ["Drinks", "#06b6d4", "Freddo Espresso", "Double-shot Greek iced espresso shaken to a cold crema", "bar", "veg", 4.2, 190, []],
    ["Desserts", "#ec4899", "Honey Pistachio Baklava", "Crisp phyllo pastry layered with roasted pistachios & thyme honey", "dessert", "veg", 6.8, 220, ["gluten", "dairy", "nuts"]],
  ]),
];

/** Currencies whose prices look different from a euro's or dollar's. */
const TIMES_BASE: Record<string, number> = { JPY: 150, THB: 35, AED: 3.7, ZAR: 18 };

/**
 * For the bruschetta (8.5 base, 220 rupees) this gives 220 in INR, 1275 in JPY (8.5 × 150), 31 in
 * AED (31.45 rounded) and 8.5 in EUR.
 */
export function starterDishPrice(
  { basePrice, inrPrice }: Pick<StarterDish, "basePrice" | "inrPrice">,
  currency: string,
): number {
  const code = currency.toUpperCase();
  if (code === "INR") return inrPrice;
  const times = TIMES_BASE[code];
  // A currency not in the table gives `undefined` and keeps the decimals of its base price; only
  // scaled prices are rounded to whole units.
  return times ? Math.round(basePrice * times) : basePrice;
}

/** Where a dish is made, by the name of its category. */
export function stationForCategory(category: string): StarterDish["station"] {
  // Tested first, so a name that matches both patterns, such as "Coffee & Desserts", goes to the
  // bar. Matching ignores case and finds the word anywhere in the name.
  if (/drink|beverage|coffee|bar/i.test(category)) return "bar";
  // The kitchen takes whatever neither pattern matches, an empty name included: "All-Day Brunch"
  // ends here.
  return /dessert|bakery|sweet/i.test(category) ? "dessert" : "kitchen";
}
