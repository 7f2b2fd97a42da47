/**
 * The ids are what dishes store, and what guests hide. The words are what people write for them into files: the labels, what
 * the law calls them, single cereals and nuts, in English and German and in the languages of the screens. A Latin one stands
 * for its plural too.
 */
export const ALLERGENS = [
  {
    id: "gluten",
    label: "Gluten / Wheat",
    icon: "🌾",
    letter: "a",
    words:
      "gluten, wheat, barley, rye, oat, spelt, kamut, khorasan, khorasan wheat, durum, durum wheat, emmer, einkorn, triticale, cereal, cereal containing gluten, weizen, hartweizen, gerste, roggen, hafer, dinkel, grünkern, getreide, glutenhaltiges getreide, ग्लूटेन, गेहूँ, गेहूं, जौ, जई, 글루텐, 밀, 보리, 호밀, 귀리",
  },
  {
    id: "dairy",
    label: "Dairy / Milk",
    icon: "🥛",
    letter: "g",
    words: "dairy, milk, lactose, milch, laktose, milcheiweiß, डेयरी, दूध, 유제품, 우유, 유당",
  },
  {
    id: "eggs",
    label: "Eggs",
    icon: "🥚",
    letter: "c",
    words: "egg, ei, eier, hühnerei, hühnereier, अंडा, अंडे, 달걀, 계란, 난류, 알류",
  },
  {
    id: "nuts",
    label: "Tree Nuts",
    icon: "🥜",
    letter: "h",
    words:
      "nut, tree nut, almond, hazelnut, walnut, cashew, cashew nut, pecan, pecan nut, brazil nut, pistachio, pistachio nut, macadamia, macadamia nut, queensland nut, nuss, nüsse, schalenfrucht, schalenfrüchte, mandel, mandeln, haselnuss, haselnüsse, walnuss, walnüsse, cashewnuss, cashewnüsse, cashewkerne, pekannuss, pekannüsse, paranuss, paranüsse, pistazie, pistazien, macadamianuss, macadamianüsse, मेवा, मेवे, बादाम, काजू, अखरोट, पिस्ता, 견과, 견과류, 아몬드, 호두, 캐슈넛, 피스타치오, 헤이즐넛",
  },
  {
    id: "peanuts",
    label: "Peanuts",
    icon: "🥜",
    letter: "e",
    words: "peanut, groundnut, erdnuss, erdnüsse, मूँगफली, मूंगफली, 땅콩",
  },
  {
    id: "soy",
    label: "Soy / Soya",
    icon: "🫘",
    letter: "f",
    words:
      "soy, soya, soybean, soy bean, soyabean, soya bean, soja, sojabohne, sojabohnen, सोया, सोयाबीन, 대두, 콩",
  },
  {
    id: "fish",
    label: "Fish",
    icon: "🐟",
    letter: "d",
    words: "fish, fisch, fische, मछली, मछलियाँ, 생선, 고등어",
  },
  {
    id: "shellfish",
    label: "Shellfish / Crustaceans",
    icon: "🦐",
    letter: "b",
    words:
      "shellfish, crustacean, prawn, shrimp, crab, lobster, krebstiere, krustentiere, garnelen, झींगा, झींगे, केकड़ा, केकड़े, 갑각류, 새우, 게",
  },
  {
    id: "sesame",
    label: "Sesame",
    icon: "🌱",
    letter: "n",
    words: "sesame, sesame seed, sesam, sesamsamen, तिल, 참깨",
  },
  {
    id: "mustard",
    label: "Mustard",
    icon: "🟡",
    letter: "m",
    words: "mustard, mustard seed, senf, सरसों, राई, 겨자",
  },
  {
    id: "celery",
    label: "Celery",
    icon: "🥬",
    letter: "l",
    words: "celery, celeriac, sellerie, सेलरी, 셀러리",
  },
  {
    id: "lupin",
    label: "Lupin",
    icon: "🌸",
    letter: "p",
    words: "lupin, lupine, lupinen, ल्यूपिन, 루핀",
  },
  {
    id: "molluscs",
    label: "Molluscs",
    icon: "🦪",
    letter: "r",
    words:
      "mollusc, mollusk, squid, mussel, oyster, clam, scallop, weichtiere, muscheln, सीपी, घोंघा, घोंघे, 연체동물, 오징어, 조개류",
  },
  {
    id: "sulphites",
    label: "Sulphites",
    icon: "🍷",
    letter: "o",
    words:
      "sulphite, sulfite, sulphur dioxide, sulfur dioxide, sulfit, schwefeldioxid, सल्फ़ाइट, 아황산염, 아황산류",
  },
] as const;
export type AllergenId = (typeof ALLERGENS)[number]["id"];

const AROUND_A_NAME = /^contains\b:?|^including\b|\band products thereof$/g;
const plain = (word: string) =>
  word
    .normalize("NFC")
    .toLowerCase()
    .replace(/[\s_-]+/g, " ")
    .trim()
    .replace(AROUND_A_NAME, "")
    .trim()
    .replace(/s\b/g, "");
const IDS = new Map(
  ALLERGENS.flatMap(({ id, words }) => words.split(", ").map((word) => [plain(word), id])),
);
const NOTHING = new Set(
  ["none", "no", "nil", "n/a", "n.a.", "-", "–", "—", "keine", "k.a.", "k. a."].map(plain),
);

export const isAllergen = (id: string): id is AllergenId => ALLERGENS.some((one) => one.id === id);

/** What somebody wrote for a dish. Guests with an allergy rely on it, so that an unknown word stays as it is. */
export function readAllergens(words: readonly string[]): string[] {
  return [...new Set(words.flatMap(idsOf))];
}

function idsOf(text: string): string[] {
  const id = IDS.get(plain(text));
  if (id) return [id];
  if (NOTHING.has(plain(text))) return [];
  // "Dairy / Milk", "Wheat and eggs": each protects for itself, and whoever explains an unknown one explains no other.
  const parts = text.toLowerCase().split(/[/&+]|\s(?:and|und|et)\s/);
  return parts.flatMap((part) => IDS.get(plain(part)) ?? (part.trim() || []));
}

/** Of a dish's allergens, the words that nobody has put to one of ours, as guests are to ask for them. */
export const openAllergens = (words: readonly string[]) =>
  readAllergens(words)
    .filter((word) => !isAllergen(word))
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1));

/** The others, in the words of the dish. */
export const clearAllergens = (words: readonly string[]) =>
  words.filter((word) => readAllergens([word]).some(isAllergen));

/**
 * What a menu has in the place for allergens, a text for each dish. Where one holds nothing but letters, they are those of
 * Austrian law, unless the menu also has others: it then counts in a way of its own.
 */
export function readAllergenCells(cells: readonly string[]): string[][] {
  const letters = cells.map(lettersOf);
  const isAustrian = letters
    .flat()
    .every((letter) => letter === undefined || IDS_OF_LETTERS.has(letter));
  return cells.map((cell, place) => {
    const found = letters[place];
    if (!found) return readAllergens(cell.split(/[,;()\n、，；،・·•|]/));
    return [...new Set(isAustrian ? found.flatMap((one) => IDS_OF_LETTERS.get(one) ?? []) : found)];
  });
}

const IDS_OF_LETTERS = new Map<string, AllergenId>(ALLERGENS.map(({ id, letter }) => [letter, id]));

function lettersOf(cell: string): string[] | undefined {
  const text = cell.replace(/[()]/g, " ").trim();
  if (NOTHING.has(plain(text)) || IDS.has(plain(text))) return undefined;
  if (/^[a-z](?:[\s,;./+]+[a-z])*[.,;]?$/i.test(text)) {
    return text.toLowerCase().match(/[a-z]/g) ?? undefined;
  }
  // "ACG" is written in the order of the law, and "HAFER" is a word.
  const letters = /^[A-PR]+$/.test(text) ? [...text] : [];
  const isInOrder = letters.every(
    (letter, place) => place === 0 || letter > (letters[place - 1] ?? ""),
  );
  return letters.length > 0 && isInOrder
    ? letters.map((letter) => letter.toLowerCase())
    : undefined;
}
