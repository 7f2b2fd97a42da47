/*
 * Forms for menu work: describing and translating a dish, suggesting allergens, reading a menu
 * from photos or PDFs, and researching the dishes found. Each `ask` checks and clips its input and
 * builds the prompt; each `read` rebuilds the result field by field, so that nothing unexpected in
 * the answer gets through. Import and enrichment share the idea of a printed diet: import marks
 * whether the menu itself showed it, and enrichment keeps such a diet over the AI's own finding.
 */
import type { AllergenId } from "../../core/allergens";
import {
  AI_ALLERGEN_IDS,
  type AiAttachment,
  type AiDiet,
  AiTaskInputError,
  asRecords,
  assertAiUploadFile,
  clipAiText,
  normalizeDietWord,
  parseAiNumber,
  readKnownAllergens,
  readSpice,
  requireAiField,
} from "./reading";
import { type AiTaskForm, aiRequest, filled } from "./request";

/**
 * These words must stay ones that `normalizeDietWord` understands, since it reads the diet back
 * from the answer.
 */
const DIET_KEY =
  '"veg", "non-veg", "egg", "vegan", "jain" or null when unsure ("egg": vegetarian with egg and no meat or fish; "non-veg": with meat, poultry or seafood)';

export type MenuDescriptionInput = { name: string; category?: string; notes?: string };

export const menuDescription: AiTaskForm<MenuDescriptionInput, { description: string }> = {
  // Category and notes are optional. When one is blank, `filled` gets an empty value in its place
  // instead of a label with nothing after it.
  ask({ name, category, notes }) {
    requireAiField(name, "Dish name");
    return aiRequest(
      "You write short, appetising menu descriptions for a restaurant.",
      filled(
        `Dish: ${clipAiText(name, 120)}`,
        clipAiText(category) && `Category: ${clipAiText(category, 80)}`,
        clipAiText(notes) &&
          `The owner's notes are the only facts about it; put them into new words: ${clipAiText(notes, 600)}`,
        "Write one or two sentences of at most 220 characters in the language of the dish name. No price, no emojis, no health claims, and never say that the dish is free of any allergen.",
        'Answer as {"description": text}.',
      ),
    );
  },
  read(answer) {
    // The limit is wider than the 220 characters asked for, so a description that runs a little
    // over keeps its end.
    const description = clipAiText(answer.description, 400);
    if (!description) throw new AiTaskInputError("The AI returned an empty description.");
    return { description };
  },
};

export type MenuTranslationInput = { name: string; targetLanguage: string; description?: string };
export type MenuTranslation = { name: string; description: string; language: string };

/**
 * Unlike the description form, this one names a missing description as "(none)", because the
 * prompt tells the AI what to do in that case.
 */
export const menuTranslation: AiTaskForm<MenuTranslationInput, MenuTranslation> = {
  ask({ name, targetLanguage, description }) {
    requireAiField(name, "Dish name");
    requireAiField(targetLanguage, "Target language");
    return aiRequest(
      "You translate menu text faithfully and keep the proper names of dishes recognisable.",
      [
        `Target language: ${clipAiText(targetLanguage, 40)}`,
        `Dish: ${clipAiText(name, 120)}`,
        `Description: ${clipAiText(description, 600) || "(none)"}`,
        "",
        "Translate both and add nothing. Where there is no description, leave it empty.",
        'Answer as {"name": text, "description": text}.',
      ],
    );
  },
  read(answer, { targetLanguage }) {
    // Only the name is required. An empty description is a valid result, as the dish may have had
    // none.
    const name = clipAiText(answer.name, 160);
    if (!name) throw new AiTaskInputError("The AI returned an empty translation.");
    // The language is taken from the input, as the AI isn't asked to repeat it.
    return {
      name,
      description: clipAiText(answer.description, 800),
      language: clipAiText(targetLanguage, 40),
    };
  },
};

/**
 * Null means unsure, which differs from a spice of 0, not spicy.
 */
export type AllergenSuggestion = {
  allergens: AllergenId[];
  diet: AiDiet | null;
  spice: number | null;
};

export const allergenSuggest: AiTaskForm<
  { name: string; description?: string },
  AllergenSuggestion
> = {
  ask({ name, description }) {
    requireAiField(name, "Dish name");
    return aiRequest(
      "You are a careful food-safety assistant. Staff check your suggestions against the real recipe.",
      filled(
        `Dish: ${clipAiText(name, 120)}`,
        clipAiText(description) && `Description: ${clipAiText(description, 600)}`,
        `allergens: only ids of this list, each where a typical recipe very likely contains it: ${AI_ALLERGEN_IDS.join(", ")}`,
        `diet: ${DIET_KEY}`,
        "spice: a whole number from 0 (not spicy) to 4 (extra hot), or null when unsure",
        'Answer as {"allergens": [ids], "diet": text or null, "spice": number or null}.',
      ),
    );
  },
  // Throws no error for an empty result, unlike the two forms above: no allergens, an unsure diet
  // and an unsure spice are a valid answer.
  read: ({ allergens, diet, spice }) => ({
    allergens: readKnownAllergens(allergens),
    diet: normalizeDietWord(diet),
    spice: readSpice(spice),
  }),
};

export type MenuImportInput = {
  files: AiAttachment[];
  pageNumber?: number;
  totalPages?: number;
  currency?: string;
  existingCategories?: string[];
};
/**
 * One dish as read from the page. `allergens` is text here, whereas suggestions and enriched
 * dishes carry allergen ids.
 */
export type MenuImportItem = {
  name: string;
  price: number | null;
  category: string;
  description: string;
  /**
   * Null when the answer holds no diet that can be read.
   */
  diet: AiDiet | null;
  /** Read off the menu, not guessed. */
  dietPrinted: boolean;
  spice: number | null;
  /** As the page prints them for this dish, or empty. */
  allergens: string;
  hasPhotoOnMenu: boolean;
};
export type MenuImport = { items: MenuImportItem[]; hasPhotosOnMenu: boolean };

/**
 * The rules name the JSON keys that `readMenuItem` looks up, such as `diet_printed`, so a key has
 * to change in the rules, in the answer line of the prompt and in the reader together.
 */
const SCANNING_RULES = [
  "1. Scan from top to bottom: the whole left column first, then the middle and right columns, then boxes at the bottom, add-ons and drinks. Extract every line item and do not stop early.",
  "2. A dish with sizes or variants at different prices becomes either clearly named items with the variant in brackets after the name, or one item at its base price with all sizes in the description.",
  "3. Prices are plain numbers without currency signs. Where a price is missing or can't be read it is null, and the dish is still included.",
  '4. Read the diet from every dot, square, triangle, leaf or heading: green, "Veg" or "(V)" is veg; red, brown, "Non-Veg" or "(NV)" is non-veg; yellow, an egg icon, "Egg" or "(E)" is egg; "Vegan" or "(VG)" is vegan; "Jain" is jain; each with diet_printed true. A heading that marks a diet holds for every dish below it. Without any marking, diet is null and diet_printed false: it is looked up later.',
  "5. has_photos_on_menu is true when the page shows printed photos or drawings of food.",
  '6. allergens is what the page prints for the allergens of this dish, as it stands: "A, C, G" or "wheat, milk". Where the page explains its signs, write their words instead. It is null where nothing is printed: never guess.',
  "7. Keep dish names in the language printed. Copy printed descriptions word for word, or leave them empty. At most 200 items a page.",
];

export const menuImport: AiTaskForm<MenuImportInput, MenuImport> = {
  ask({ files, pageNumber, totalPages, currency, existingCategories = [] }) {
    // Runs first because `files` may be missing at run time, and the checks below would then fail
    // with an unclear error.
    if (!files?.length) throw new AiTaskInputError("Choose at least one menu photo or PDF.");
    if (files.length > 6) throw new AiTaskInputError("Upload at most 6 pages at a time.");
    // One file that fails its check stops the whole request.
    files.forEach(assertAiUploadFile);
    // With 50 categories the first 40 are sent. An empty list gives an empty string, and the line
    // about existing categories is then left without text.
    const categories = existingCategories.slice(0, 40).join(", ");
    return aiRequest(
      "You digitise restaurant menus, and your first duty is completeness: every dish, side, drink and dessert anywhere on the page, in every column, box and small print. Nothing is summarised, skipped or cut.",
      filled(
        pageNumber && totalPages ? `This is page ${pageNumber} of ${totalPages}.` : null,
        clipAiText(currency) && `Currency: ${clipAiText(currency, 8)}`,
        categories && `Categories that exist already; use them where they match: ${categories}`,
        ...SCANNING_RULES,
        'Answer as {"has_photos_on_menu": true or false, "items": [{"name": text, "price": number or null, "category": text, "description": text, "diet": "veg", "non-veg", "egg", "vegan", "jain" or null, "diet_printed": true or false, "spice": 0 to 4 or null, "allergens": text or null, "has_photo_on_menu": true or false}]}.',
      ),
      { files, maxTokens: 16384 },
    );
  },
  read(answer) {
    // Nameless entries are dropped before the cut to 200, so they don't push out real dishes.
    const items = asRecords(answer.items)
      .map(readMenuItem)
      .filter(({ name }) => name)
      .slice(0, 200);
    // Accepts both spellings of the key. `??` and not `||` keeps an explicit false from the first
    // one. A false for the page still becomes true below if one of the kept dishes has a photo.
    const hasPhotos = answer.has_photos_on_menu ?? answer.hasPhotosOnMenu;
    return {
      items,
      hasPhotosOnMenu: Boolean(hasPhotos) || items.some(({ hasPhotoOnMenu }) => hasPhotoOnMenu),
    };
  },
};

function readMenuItem(entry: Record<string, unknown>): MenuImportItem {
  // The answer may put the diet under another key. The first of the three that gives a known diet
  // wins.
  const diet =
    normalizeDietWord(entry.diet) ??
    normalizeDietWord(entry.dietary) ??
    normalizeDietWord(entry.symbol);
  // A diet without a true or false flag counts as printed, since the prompt asks for null where
  // the menu has no marking. So "veg" without a flag gives true, and an unreadable diet gives
  // false whatever the flag says.
  const isPrinted = entry.diet_printed ?? entry.dietPrinted;
  // The category "Imported" stands for a missing one, and the research rules name that very word
  // as not a clear category, so the two must change together. A list of allergens such as
  // ["wheat", "milk"] becomes "wheat, milk".
  return {
    name: clipAiText(entry.name, 120),
    price: parseAiNumber(entry.price),
    category: clipAiText(entry.category, 80) || "Imported",
    description: clipAiText(entry.description, 400),
    diet,
    dietPrinted: diet !== null && (typeof isPrinted === "boolean" ? isPrinted : true),
    spice: readSpice(entry.spice),
    allergens: clipAiText(
      Array.isArray(entry.allergens) ? entry.allergens.join(", ") : entry.allergens,
      300,
    ),
    hasPhotoOnMenu: Boolean(entry.has_photo_on_menu ?? entry.hasPhotoOnMenu),
  };
}

/**
 * `index` ties an answer to its dish, so it must be unique within one request.
 */
export type MenuEnrichInput = {
  items: {
    index: number;
    name: string;
    category?: string;
    description?: string;
    diet?: AiDiet | null;
    dietPrinted?: boolean;
    price?: number | null;
  }[];
  restaurantName?: string;
  currency?: string;
  existingCategories?: string[];
};
/**
 * `dietEstimated` marks a diet that was worked out and not printed on the menu.
 */
export type EnrichedMenuItem = {
  index: number;
  name: string;
  category: string;
  description: string;
  diet: AiDiet | null;
  dietEstimated: boolean;
  spice: number | null;
  allergens: AllergenId[];
  station: "kitchen" | "bar" | "dessert";
};

/**
 * The rules speak of `diet_printed` and "Imported" as they stand in the dishes sent along. Rule 1
 * is also enforced in `enrichDish`, which doesn't depend on the AI obeying it.
 */
const RESEARCH_RULES = [
  '1. Diet: a dish with diet_printed true and a diet keeps it, with diet_estimated false. Otherwise find out its authentic diet, with diet_estimated true: "veg" is strictly vegetarian without meat, fish or egg, "egg" has egg but no meat or fish, "non-veg" has meat, poultry, fish or seafood, "vegan" and "jain" only where that is explicit.',
  "2. Description: where the printed one is empty or shorter than five words, write one accurate, appetising sentence of 12 to 25 words on the authentic dish, its key ingredients and how it is cooked. Otherwise keep or polish it.",
  '3. Category: keep a clear printed one (not "Imported" or "Uncategorised") and even out its letter case, so that related dishes stand together. Otherwise give it a clean restaurant category: starters, soups and salads, grills, vegetarian or non-vegetarian mains, egg specials, breads and rice, pasta and pizza, beverages, desserts.',
  `4. Allergens: only ids of this list, those likely in the traditional recipe: ${AI_ALLERGEN_IDS.join(", ")}.`,
  "5. Spice: a whole number from 0 (not spicy) to 4 (extra hot).",
  '6. Station: "bar" for drinks (juices, mocktails, cocktails, tea, coffee, shakes), "dessert" for sweets (cakes, ice cream, pastries), otherwise "kitchen".',
  "7. One entry for every index given.",
];

export const menuEnrich: AiTaskForm<MenuEnrichInput, { items: EnrichedMenuItem[] }> = {
  ask({ items, restaurantName, currency, existingCategories = [] }) {
    if (!items?.length) throw new AiTaskInputError("No dishes provided to research.");
    // Only the first 30 dishes are sent: of 45, the last 15 are not researched, so callers with
    // more must split them. Null replaces a missing diet or price because `JSON.stringify` would
    // leave out an undefined one.
    const dishes = items.slice(0, 30).map((item) => ({
      index: item.index,
      name: clipAiText(item.name, 120),
      category: clipAiText(item.category, 80),
      description: clipAiText(item.description, 300),
      diet: item.diet ?? null,
      diet_printed: Boolean(item.dietPrinted),
      price: item.price ?? null,
    }));
    const categories = existingCategories.slice(0, 40).join(", ");
    return aiRequest(
      "You are a culinary researcher and menu architect. For each dish you find its authentic diet class, write a concise, appetising description where one is missing, and give it a logical menu category, its common allergens, its spice level from 0 to 4 and the station that prepares it (kitchen, bar, dessert).",
      filled(
        clipAiText(restaurantName) && `Restaurant: ${clipAiText(restaurantName, 80)}`,
        clipAiText(currency) && `Currency: ${clipAiText(currency, 8)}`,
        categories && `Preferred categories: ${categories}`,
        `Dishes: ${JSON.stringify(dishes)}`,
        ...RESEARCH_RULES,
        'Answer as {"items": [{"index": number, "category": text, "description": text, "diet": text or null, "diet_estimated": true or false, "spice": 0 to 4, "allergens": [ids], "station": "kitchen", "bar" or "dessert"}]}.',
      ),
      { maxTokens: 8192, webSearch: false },
    );
  },
  // Needs the same `items` as `ask`. Results come in the order of the answer and may be fewer than
  // the dishes sent, so match them by `index` and not by position.
  read(answer, { items }) {
    return {
      items: asRecords(answer.items).flatMap((entry) => {
        // `Number` lets an index written as "3" match dish 3. An entry with an index that no dish
        // has is dropped.
        const dish = items.find(({ index }) => index === Number(entry.index));
        return dish ? [enrichDish(dish, entry)] : [];
      }),
    };
  },
};

/**
 * Lays the answer over the dish: index and name stay the dish's own, and an empty category or
 * description falls back to what the dish had.
 */
function enrichDish(
  dish: MenuEnrichInput["items"][number],
  entry: Record<string, unknown>,
): EnrichedMenuItem {
  // Null also when the dish is flagged as printed but has no diet; the answer then decides.
  const printed = dish.dietPrinted ? dish.diet : null;
  // The order of trust: the printed diet, then the AI's finding, then the unprinted diet that the
  // dish came with.
  const diet = printed ?? normalizeDietWord(entry.diet) ?? dish.diet ?? null;
  // In lower case, so that "Bar" counts as "bar". Other words, and a missing station, end up as
  // "kitchen".
  const station = clipAiText(entry.station, 20).toLowerCase();
  // A printed diet is never marked as estimated. Without a flag from the AI, a diet that was found
  // counts as estimated: an unprinted dish answered with just "veg" gives true, and one with no
  // diet at all gives false.
  return {
    index: dish.index,
    name: dish.name,
    category: clipAiText(entry.category, 80) || dish.category || "Mains",
    description: clipAiText(entry.description, 400) || dish.description || "",
    diet,
    dietEstimated: !printed && Boolean(entry.diet_estimated ?? diet !== null),
    spice: readSpice(entry.spice),
    allergens: readKnownAllergens(entry.allergens),
    station: station === "bar" || station === "dessert" ? station : "kitchen",
  };
}
