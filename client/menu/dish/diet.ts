/**
 * Sorts a dish into one diet class by its tags, and holds the wording and the colours in which
 * each class is shown. The tags are folded to lower case and compared whole with the words of each
 * class, and the first class in the list that matches wins. The filter then looks at that one
 * class and no longer at the tags. A dish whose tags name no class has null, which passes only
 * when there is no filter or the filter is "all".
 */
export type DietClass = "veg" | "non-veg" | "egg" | "vegan" | "jain";

type DietType = {
  label: string;
  shortLabel: string;
  symbol: string;
  description: string;
  /** Green for vegetarian, red for meat and yellow for egg, as printed menus have it. */
  badge: string;
};

/**
 * The Record type demands an entry for each class, so a class added to DietClass doesn't compile
 * until it has its texts and badge here.
 */
export const DIET_TYPES: Record<DietClass, DietType> = {
  veg: {
    label: "Vegetarian",
    shortLabel: "VEG",
    symbol: "🟢",
    description: "100% Vegetarian (meat, fish & egg free)",
    badge:
      "border-green-600/40 bg-green-50 text-green-800 dark:border-green-400/40 dark:bg-green-950 dark:text-green-200",
  },
  "non-veg": {
    label: "Non-Vegetarian",
    shortLabel: "NON-VEG",
    symbol: "🔴",
    description: "Contains meat, poultry, or seafood",
    badge:
      "border-red-600/40 bg-red-50 text-red-800 dark:border-red-400/40 dark:bg-red-950 dark:text-red-200",
  },
  egg: {
    label: "Contains Egg",
    shortLabel: "EGG",
    symbol: "🟡",
    description: "Contains egg (vegetarian with egg, no meat or seafood)",
    badge:
      "border-yellow-600/40 bg-yellow-50 text-yellow-800 dark:border-yellow-400/40 dark:bg-yellow-950 dark:text-yellow-200",
  },
  vegan: {
    label: "Vegan",
    shortLabel: "VEGAN",
    symbol: "🌿",
    description: "100% Plant-Based (no dairy, egg, meat or honey)",
    badge:
      "border-teal-600/40 bg-teal-50 text-teal-800 dark:border-teal-400/40 dark:bg-teal-950 dark:text-teal-200",
  },
  jain: {
    label: "Jain",
    shortLabel: "JAIN",
    symbol: "🪷",
    description: "Strict Jain (no root vegetables, no onion, no garlic)",
    badge:
      "border-amber-600/40 bg-amber-50 text-amber-800 dark:border-amber-400/40 dark:bg-amber-950 dark:text-amber-200",
  },
};

/**
 * Unlike the record above, this list compiles with a class missing, so a new one has to be added
 * by hand.
 */
export const DIET_ORDER: readonly DietClass[] = ["veg", "non-veg", "egg", "vegan", "jain"];

/** The first class that one of the tags names. Whole tags only: "chicken curry" says nothing. */
const CLASS_WORDS: readonly [DietClass, readonly string[]][] = [
  ["jain", ["jain"]],
  ["vegan", ["vegan"]],
  [
    "non-veg",
    [
      ...["non-veg", "non_veg", "nonveg", "meat", "chicken", "fish", "mutton"],
      ...["seafood", "pork", "beef", "lamb", "prawn"],
    ],
  ],
  ["egg", ["egg", "eggs", "eggetarian", "contains-egg", "contains_egg", "contains egg", "ovo"]],
  ["veg", ["veg", "vegetarian"]],
];

export function dietClassFromTags(tags: readonly string[] | null | undefined): DietClass | null {
  if (!tags?.length) return null;
  // String() keeps a tag that isn't text at run time from throwing in toLowerCase.
  const said = new Set(tags.map((tag) => String(tag).toLowerCase().trim()));
  // The order of CLASS_WORDS decides, not that of the tags: "Veg" and " CHICKEN " become veg and
  // chicken, and non-veg is tried before veg, so the dish is non-veg.
  return CLASS_WORDS.find(([, words]) => words.some((word) => said.has(word)))?.[0] ?? null;
}

/** Who looks for vegetarian dishes also eats the vegan and the Jain ones. */
export function matchesDietFilter(
  tags: readonly string[] | null | undefined,
  filter: string | null | undefined,
): boolean {
  if (!filter || filter === "all") return true;
  const diet = dietClassFromTags(tags);
  // A filter that is no class at all matches nothing, as does any class for a dish without one.
  return diet === filter || (filter === "veg" && (diet === "vegan" || diet === "jain"));
}
