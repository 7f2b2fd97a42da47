/**
 * The ids are what dishes store, and what guests hide. The words are what people write for them into files: the labels, what
 * the law calls them, single cereals and nuts, in English and German and in the languages of the screens. A Latin one stands
 * for its plural too. The letters stand for them on menus in Germany and in Austria.
 */
export const ALLERGENS = [
  {
    id: "gluten",
    label: "Gluten / Wheat",
    icon: "🌾",
    letters: "aa",
    words:
      "gluten, wheat, barley, rye, oat, spelt, kamut, khorasan, khorasan wheat, durum, durum wheat, emmer, einkorn, triticale, cereal, cereal containing gluten, weizen, hartweizen, gerste, roggen, hafer, dinkel, grünkern, getreide, glutenhaltiges getreide, ग्लूटेन, गेहूँ, गेहूं, जौ, जई, 글루텐, 밀, 보리, 호밀, 귀리",
  },
  {
    id: "dairy",
    label: "Dairy / Milk",
    icon: "🥛",
    letters: "gg",
    words: "dairy, milk, lactose, milch, laktose, milcheiweiß, डेयरी, दूध, 유제품, 우유, 유당",
  },
  {
    id: "eggs",
    label: "Eggs",
    icon: "🥚",
    letters: "cc",
    words: "egg, ei, eier, hühnerei, hühnereier, अंडा, अंडे, 달걀, 계란, 난류, 알류",
  },
  {
    id: "nuts",
    label: "Tree Nuts",
    icon: "🥜",
    letters: "hh",
    words:
      "nut, tree nut, almond, hazelnut, walnut, cashew, cashew nut, pecan, pecan nut, brazil nut, pistachio, pistachio nut, macadamia, macadamia nut, queensland nut, nuss, nüsse, schalenfrucht, schalenfrüchte, mandel, mandeln, haselnuss, haselnüsse, walnuss, walnüsse, cashewnuss, cashewnüsse, cashewkerne, pekannuss, pekannüsse, paranuss, paranüsse, pistazie, pistazien, macadamianuss, macadamianüsse, मेवा, मेवे, बादाम, काजू, अखरोट, पिस्ता, 견과, 견과류, 아몬드, 호두, 캐슈넛, 피스타치오, 헤이즐넛",
  },
  {
    id: "peanuts",
    label: "Peanuts",
    icon: "🥜",
    letters: "ee",
    words: "peanut, groundnut, erdnuss, erdnüsse, मूँगफली, मूंगफली, 땅콩",
  },
  {
    id: "soy",
    label: "Soy / Soya",
    icon: "🫘",
    letters: "ff",
    words:
      "soy, soya, soybean, soy bean, soyabean, soya bean, soja, sojabohne, sojabohnen, सोया, सोयाबीन, 대두, 콩",
  },
  {
    id: "fish",
    label: "Fish",
    icon: "🐟",
    letters: "dd",
    words: "fish, fisch, fische, मछली, मछलियाँ, 생선, 고등어",
  },
  {
    id: "shellfish",
    label: "Shellfish / Crustaceans",
    icon: "🦐",
    letters: "bb",
    words:
      "shellfish, crustacean, prawn, shrimp, crab, lobster, krebstiere, krustentiere, garnelen, झींगा, झींगे, केकड़ा, केकड़े, 갑각류, 새우, 게",
  },
  {
    id: "sesame",
    label: "Sesame",
    icon: "🌱",
    letters: "kn",
    words: "sesame, sesame seed, sesam, sesamsamen, तिल, 참깨",
  },
  {
    id: "mustard",
    label: "Mustard",
    icon: "🟡",
    letters: "jm",
    words: "mustard, mustard seed, senf, सरसों, राई, 겨자",
  },
  {
    id: "celery",
    label: "Celery",
    icon: "🥬",
    letters: "il",
    words: "celery, celeriac, sellerie, सेलरी, 셀러리",
  },
  {
    id: "lupin",
    label: "Lupin",
    icon: "🌸",
    letters: "mp",
    words: "lupin, lupine, lupinen, ल्यूपिन, 루핀",
  },
  {
    id: "molluscs",
    label: "Molluscs",
    icon: "🦪",
    letters: "nr",
    words:
      "mollusc, mollusk, squid, mussel, oyster, clam, scallop, weichtiere, muscheln, सीपी, घोंघा, घोंघे, 연체동물, 오징어, 조개류",
  },
  {
    id: "sulphites",
    label: "Sulphites",
    icon: "🍷",
    letters: "lo",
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
    .replace(/(?<=\S)s\b/g, "");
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

function idsOf(written: string): string[] {
  const text = written.normalize("NFC").toLowerCase().replace(/\s+/g, " ");
  const id = IDS.get(plain(text));
  if (id) return [id];
  if (NOTHING.has(plain(text))) return [];
  // "Dairy / Milk", "Wheat and eggs": each protects for itself, and whoever explains an unknown one explains no other.
  const parts = text.split(/[/&+]|\s(?:and|und|et)\s/);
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

const COUNTRIES = [0, 1].map(
  (country) => new Map(ALLERGENS.map(({ id, letters }) => [letters.charAt(country), id])),
);
/** Cereals and nuts are also told apart: A1 is wheat. */
const LETTER = "(?:[ah]\\d|[a-z])";
const ONLY_LETTERS = new RegExp(`^${LETTER}(?:[\\s,;./+]+${LETTER})*[.,;]?$`, "i");
/** "ACG" is written in the order of the law, and "HAFER" is a word. */
const JOINED_LETTERS = /^A?B?C?D?E?F?G?H?(?:I?J?K?L?M?N?|L?M?N?O?P?R?)$/;
const EXPLAINED = new RegExp(`(?<![\\p{L}\\d])(${LETTER})\\s*[=:]\\s*([^,;()\\n]+)`, "giu");

/**
 * What a menu has in the place for allergens, a text for each dish. Letters alone mean what the menu itself says of them
 * ("L = Sellerie"), else what they mean in each country that it can come from. The others stay, and guests are to ask.
 */
export function readAllergenCells(cells: readonly string[]): string[][] {
  const read = cells.map((cell) => {
    const text = cell.replace(EXPLAINED, "$2");
    const letters = lettersOf(text);
    return { letters, words: letters ?? readAllergens(text.split(/[,;()\n、，；،・·•|]/)) };
  });
  const explained = explainedIn(cells);
  const meanings = explained.size > 0 ? explained : meaningsOf(read.flatMap(({ words }) => words));
  const meant = (letter: string) =>
    meanings.get(letter) ?? meanings.get(letter.charAt(0)) ?? letter;
  return read.map(({ letters, words }) => (letters ? [...new Set(letters.flatMap(meant))] : words));
}

const explainedIn = (cells: readonly string[]) =>
  new Map(
    cells
      .flatMap((cell) => [...cell.matchAll(EXPLAINED)])
      .map(([, letter = "", word = ""]) => [letter.toLowerCase(), readAllergens([word])]),
  );

/** What letters mean in each country whose list has all of them. "L" alone is celery in one and sulphites in the other. */
function meaningsOf(words: readonly string[]): Map<string, string | string[]> {
  const letters = words.filter((word) => /^[a-z]$/.test(word));
  const [list, ...others] = COUNTRIES.filter((country) => letters.every((one) => country.has(one)));
  return new Map(
    [...(list ?? [])].filter(([letter, id]) => others.every((other) => other.get(letter) === id)),
  );
}

function lettersOf(cell: string): string[] | undefined {
  const text = cell.replace(/[()]/g, " ").trim();
  if (NOTHING.has(plain(text)) || IDS.has(plain(text))) return undefined;
  const isLetters = ONLY_LETTERS.test(text) || JOINED_LETTERS.test(text);
  return isLetters ? (text.toLowerCase().match(/[a-z]\d?/g) ?? undefined) : undefined;
}
