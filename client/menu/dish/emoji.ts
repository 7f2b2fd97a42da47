/** The first rule with a word that occurs anywhere in the text decides; short ones stand alone: there is cola in chocolate. */
export const DISH_EMOJI_RULES: readonly [words: RegExp, emoji: string][] = [
  [/biryani|rice|risotto|pulao/i, "🍛"],
  [/chicken|wing|65/i, "🍗"],
  [/paneer|cheese/i, "🧀"],
  [/naan|bread|roti|toast|paratha/i, "🫓"],
  [/burger/i, "🍔"],
  [/pizza/i, "🍕"],
  [/fish|prawn|shrimp|seafood|\bcod\b/i, "🐟"],
  [/chips|fries/i, "🍟"],
  [/soup/i, "🥣"],
  [/salad/i, "🥗"],
  [/roll|wrap|samosa|spring/i, "🌯"],
  [/egg/i, "🥚"],
  [/dal|curry|masala|makhani|stew/i, "🍲"],
  [/steak|beef|lamb|mutton|kebab|tikka/i, "🍖"],
  [/chai|\btea/i, "🍵"],
  [/coffee|latte|flat white|espresso|cappuccino/i, "☕"],
  [/lassi|shake|smoothie|milk/i, "🥛"],
  [/soda|juice|lime|lemonade|\bcola\b|water/i, "🥤"],
  [/beer|lager|\bales?\b|stout/i, "🍺"],
  [/wine/i, "🍷"],
  [/cocktail|mojito/i, "🍹"],
  [/kulfi|ice cream|gelato/i, "🍨"],
  [/gulab|jamun|pudding|cake|brownie|dessert|halwa|\btarte?s?\b|\bpies?\b/i, "🍰"],
  [/noodle|pasta|spaghetti/i, "🍝"],
  [/sandwich/i, "🥪"],
];

/**
 * Tries the name against all the rules before it looks at the category, so a word in the name
 * beats one in the category. "Chef's Special" of "Desserts" matches nothing by its name and gets 🍰
 * from its category.
 */
export function dishEmoji(name: string | null | undefined, category?: string | null): string {
  for (const text of [name, category]) {
    // The expressions have no g flag, so test() keeps no position between calls and they can be
    // shared. An empty or missing text is skipped.
    const rule = text && DISH_EMOJI_RULES.find(([words]) => words.test(text));
    if (rule) return rule[1];
  }
  return "🍽️";
}
