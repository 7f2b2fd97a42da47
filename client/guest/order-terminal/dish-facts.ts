import { clearAllergens, openAllergens } from "../../core/allergens";

export const capitalized = (key: string) =>
  key.replaceAll("_", " ").replace(/(^|\s)\S/g, (letter) => letter.toUpperCase());

/** An answer that doesn't speak of allergens hasn't said that there are none. */
export function allergenNotice(allergens: readonly string[] | undefined) {
  if (!allergens) return;
  const clear = clearAllergens(allergens);
  if (clear.length > 0) {
    return { tone: "tone-warning", text: `⚠️ Allergens: ${clear.map(capitalized).join(", ")}` };
  }
  return openAllergens(allergens).length > 0
    ? undefined
    : { tone: "tone-success", text: "✓ Allergens: No major allergens listed for this dish." };
}
