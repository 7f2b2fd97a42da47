/*
 * Builds the English prompts for dish photos and videos. The photo prompt either restyles an
 * existing picture or describes a new one from name, description and diet; both forms share the
 * look and the ban on text, logos and people. The video prompt needs the name alone.
 */
import type { AiDiet } from "../tasks/reading";

const LOOK = "natural soft light, a 45° angle and shallow depth of field";
const NOTHING_ELSE = "No text, no logos and no people.";

const DIETS: Record<AiDiet, string> = {
  veg: "The dish is strictly vegetarian: show no meat, fish or egg.",
  vegan: "The dish is strictly plant-based and vegan: show no meat, dairy or egg.",
  jain: "The dish is strictly Jain vegetarian: show no meat, no onion and no garlic.",
  egg: "The dish contains egg: it is vegetarian with egg, so show no meat or seafood.",
  "non-veg": "This is a non-vegetarian dish.",
};

export function buildDishPhotoPrompt(
  name: string,
  description: string,
  isRestyle: boolean,
  diet?: AiDiet | null,
): string {
  // A blank name still gives a readable sentence: "photo of this dish".
  const dish = name.trim() || "this dish";
  if (isRestyle) {
    return `Turn this phone photo of ${dish} into a professional restaurant menu photo. Keep the same dish, portion and ingredients, and improve the lighting, plating and background: ${LOOK}. ${NOTHING_ELSE}`;
  }
  // The template adds its own full stop, so "Rich gravy." becomes "… — Rich gravy." and not "Rich
  // gravy..".
  const said = description.trim().replace(/\.$/, "");
  const about = said && ` — ${said}`;
  // A missing diet leaves null or undefined here, which the filter drops before the sentences are
  // joined.
  return [
    `A professional restaurant menu photo of ${dish}${about}.`,
    diet && DIETS[diet],
    `One plated, appetising serving in ${LOOK}, before a clean neutral background.`,
    NOTHING_ELSE,
  ]
    .filter(Boolean)
    .join(" ");
}

export function buildDishVideoPrompt(name: string): string {
  return `A slow cinematic push-in on ${name.trim() || "the dish"}, with gentle steam rising, soft light glistening on the food, a warm restaurant ambience and shallow depth of field. The dish stays exactly as it is in the photo. No text and no people.`;
}
