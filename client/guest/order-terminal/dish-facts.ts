export const capitalized = (key: string) =>
  key.replaceAll("_", " ").replace(/(^|\s)\S/g, (letter) => letter.toUpperCase());

/** An answer that doesn't speak of allergens hasn't said that there are none. */
export function allergenNotice(allergens: readonly string[] | undefined) {
  if (!allergens) return;
  return allergens.length > 0
    ? { tone: "tone-warning", text: `⚠️ Allergens: ${allergens.map(capitalized).join(", ")}` }
    : { tone: "tone-success", text: "✓ Allergens: No major allergens listed for this dish." };
}
