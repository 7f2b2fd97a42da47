/**
 * The ids are what dishes store, and what guests hide. The words are those of the labels, as people write them into
 * files, in each language of the screens; a Latin one stands for its plural too.
 */
export const ALLERGENS = [
  {
    id: "gluten",
    label: "Gluten / Wheat",
    icon: "🌾",
    words: ["gluten", "wheat", "ग्लूटेन", "गेहूँ", "गेहूं", "글루텐", "밀"],
  },
  {
    id: "dairy",
    label: "Dairy / Milk",
    icon: "🥛",
    words: ["dairy", "milk", "डेयरी", "दूध", "유제품", "우유"],
  },
  { id: "eggs", label: "Eggs", icon: "🥚", words: ["egg", "अंडा", "अंडे", "달걀", "계란"] },
  {
    id: "nuts",
    label: "Tree Nuts",
    icon: "🥜",
    words: ["nut", "tree nuts", "मेवा", "मेवे", "견과", "견과류"],
  },
  {
    id: "peanuts",
    label: "Peanuts",
    icon: "🥜",
    words: ["peanut", "मूँगफली", "मूंगफली", "땅콩"],
  },
  { id: "soy", label: "Soy / Soya", icon: "🫘", words: ["soy", "soya", "सोया", "대두"] },
  { id: "fish", label: "Fish", icon: "🐟", words: ["fish", "मछली", "मछलियाँ", "생선"] },
  {
    id: "shellfish",
    label: "Shellfish / Crustaceans",
    icon: "🦐",
    words: ["shellfish", "crustacean", "झींगा", "झींगे", "केकड़ा", "केकड़े", "갑각류"],
  },
  { id: "sesame", label: "Sesame", icon: "🌱", words: ["sesame", "तिल", "참깨"] },
  { id: "mustard", label: "Mustard", icon: "🟡", words: ["mustard", "सरसों", "겨자"] },
  { id: "celery", label: "Celery", icon: "🥬", words: ["celery", "सेलरी", "셀러리"] },
  { id: "lupin", label: "Lupin", icon: "🌸", words: ["lupin", "ल्यूपिन", "루핀"] },
  {
    id: "molluscs",
    label: "Molluscs",
    icon: "🦪",
    words: ["mollusc", "mollusk", "सीपी", "घोंघा", "घोंघे", "연체동물"],
  },
  {
    id: "sulphites",
    label: "Sulphites",
    icon: "🍷",
    words: ["sulphite", "sulfite", "सल्फ़ाइट", "아황산염"],
  },
] as const;
export type AllergenId = (typeof ALLERGENS)[number]["id"];

const plain = (word: string) => word.normalize("NFC").trim().toLowerCase().replace(/s$/, "");
const IDS = new Map(ALLERGENS.flatMap(({ id, words }) => words.map((word) => [plain(word), id])));

export const isAllergen = (id: string): id is AllergenId => ALLERGENS.some((one) => one.id === id);

/** What somebody wrote into a file. Guests with an allergy rely on it, so that an unknown word stays as it is. */
export function readAllergens(words: readonly string[]): string[] {
  return [...new Set(words.flatMap(idsOf))];
}

function idsOf(text: string): string[] {
  // A label whole: "Dairy / Milk".
  const ids = text.split("/").map((word) => IDS.get(plain(word)));
  const isKnown = (id: AllergenId | undefined) => id !== undefined;
  return ids.every(isKnown) ? ids : [text.trim().toLowerCase()].filter(Boolean);
}
