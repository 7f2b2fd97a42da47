import { ALLERGENS, type AllergenId, isAllergen, readAllergens } from "../../core/allergens";
import { roundMoney } from "../../core/money";
import { isPlainObject } from "../../core/plain-object";
import { readNumber } from "../../core/read-number";

/** Bad input or an answer that can't be used; the sentence is for the user. */
export class AiTaskInputError extends Error {
  override name = "AiTaskInputError";
}

/** A photo or PDF for the AI: its bytes in base64, without a data URL's beginning. */
export type AiAttachment = { mime: string; data: string; name: string };

export const AI_ALLERGEN_IDS = ALLERGENS.map(({ id }) => id);
export type AiDiet = "veg" | "non-veg" | "egg" | "vegan" | "jain";

/** About the base64 of six megabytes. */
const LARGEST_FILE = 9_000_000;

export function clipAiText(value: unknown, limit = 2000): string {
  const text = typeof value === "string" ? value.trim() : String(value ?? "");
  // A badly escaped "é" begins with this letter, which no database takes.
  return text.replaceAll("\0", "").slice(0, limit);
}

export function clipAiTextOrNull(value: unknown, limit = 300): string | null {
  return clipAiText(value, limit) || null;
}

export function asList(value: unknown): unknown[] {
  return Array.isArray(value) ? value : [];
}

/** The entries of a list that are records; an AI may put anything else between them. */
export function asRecords(value: unknown): Record<string, unknown>[] {
  return asList(value).filter(isPlainObject);
}

export function requireAiField(value: unknown, label: string) {
  if (!clipAiText(value)) throw new AiTaskInputError(`${label} is required.`);
}

export function assertAiUploadFile(file: AiAttachment | null | undefined) {
  if (!file?.data || !file.mime) throw new AiTaskInputError("Choose a photo or PDF first.");
  if (file.data.length > LARGEST_FILE) {
    throw new AiTaskInputError("That file is too large. Use a photo under 6 MB.");
  }
}

export function parseAiNumber(value: unknown): number | null {
  const number = typeof value === "string" ? readNumber(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? roundMoney(number) : null;
}

export function parseAiDate(value: unknown): string | null {
  const [date] = /^\d{4}-\d{2}-\d{2}/.exec(clipAiText(value, 40)) ?? [];
  if (!date) return null;
  const day = new Date(`${date}T00:00:00Z`);
  // The 30th of February would become a day in March.
  return !Number.isNaN(day.getTime()) && day.toISOString().startsWith(date) ? date : null;
}

const DIET_WORDS: Record<AiDiet, string[]> = {
  jain: ["jain"],
  vegan: ["vegan", "vg"],
  "non-veg": ["non-veg", "non_veg", "nonveg", "non veg", "nv", "red", "meat"],
  egg: ["egg", "eggs", "eggetarian", "contains egg", "contains-egg", "contains_egg", "yellow", "e"],
  veg: ["veg", "vegetarian", "green", "v"],
};

export function normalizeDietWord(value: unknown): AiDiet | null {
  if (typeof value !== "string") return null;
  const word = value.trim().toLowerCase();
  const diets = Object.entries(DIET_WORDS) as [AiDiet, string[]][];
  return diets.find(([, words]) => words.includes(word))?.[0] ?? null;
}

export function readSpice(value: unknown): number | null {
  const spice = value === null || value === undefined || value === "" ? Number.NaN : Number(value);
  return spice >= 0 && spice <= 4 ? Math.round(spice) : null;
}

/** What no allergen of ours is, the AI has made up. */
export const readKnownAllergens = (value: unknown): AllergenId[] =>
  readAllergens(asList(value).map((entry) => clipAiText(entry, 30))).filter(isAllergen);

/** What of the answer's list really was in the question. */
export function readKnownIds(value: unknown, known: readonly { id: string }[], limit = 40) {
  const ids = new Set(known.map(({ id }) => id));
  const named = asList(value).map((entry) => clipAiText(entry, limit));
  return [...new Set(named)].filter((id) => ids.has(id));
}
