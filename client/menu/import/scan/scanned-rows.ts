/*
 * Merges what was read from the menu with what research found and gives one draft row per dish.
 * Each dish finds its research by the key they share and its printed allergens by its place. A row
 * also lists which of its fields didn't come from the print. Rows are then grouped by category,
 * with the groups in order of first appearance, so a dish may move up to join its category.
 */
import type { EnrichedMenuItem, MenuImportItem } from "../../../ai";
import { readAllergenCells } from "../../../core/allergens";
import { type MenuImportRow, newRow, RESEARCHED_FIELDS, type ResearchedField } from "../draft";

/** How the AI names the category of a dish under no heading. */
const NO_HEADING = "Imported";

/** The dishes under their categories, both in the order of the menu. */
export function scannedRows(
  dishes: ReadonlyMap<string, MenuImportItem>,
  research: ReadonlyMap<string, EnrichedMenuItem>,
  firstCategory = "Mains",
): MenuImportRow[] {
  const groups = new Map<string, MenuImportRow[]>();
  // All cells are read together, because the letters used by one dish can settle what those of
  // another mean. The answers are matched by place, so the order must stay that of dishes.
  const printed = readAllergenCells([...dishes.values()].map(({ allergens }) => allergens));
  for (const [place, [key, dish]] of [...dishes].entries()) {
    const row = scannedRow(dish, printed[place] ?? [], research.get(key), firstCategory);
    // Only the grouping ignores case and outer spaces. Each row keeps its own spelling of the
    // category.
    const category = row.categoryName.trim().toLowerCase();
    const group = groups.get(category);
    if (group) group.push(row);
    else groups.set(category, [row]);
  }
  return [...groups.values()].flat();
}

function scannedRow(
  dish: MenuImportItem,
  allergens: readonly string[],
  found: EnrichedMenuItem | undefined,
  firstCategory: string,
): MenuImportRow {
  // Research goes first, since it sorts dishes into better categories, then the heading on the
  // menu. firstCategory serves when both are empty.
  const categoryName = found?.category || dish.category || firstCategory;
  const description = found?.description || dish.description;
  // Decided by comparing the final value with the printed one, so research that repeats the print
  // counts as printed. Spice and station are always listed as researched.
  const isPrinted: Record<ResearchedField, boolean> = {
    categoryName: categoryName === dish.category && categoryName !== NO_HEADING,
    description: description === dish.description,
    diet: dish.dietPrinted,
    spice: false,
    allergens: allergens.length > 0,
    station: false,
  };
  // Printed allergens replace the researched ones and aren't mixed with them. With neither, the
  // row gets null and not an empty list.
  const named = isPrinted.allergens ? allergens : (found?.allergens ?? []);
  // A price of 0 is included, while a missing or negative one isn't. For the diet a printed mark
  // wins, then research, and last a diet that was read but not printed as a mark.
  return newRow({
    included: dish.price !== null && dish.price >= 0,
    name: dish.name,
    categoryName,
    price: dish.price === null ? "" : String(dish.price),
    station: found?.station ?? null,
    allergens: named.length > 0 ? named : null,
    diet: (dish.dietPrinted && dish.diet) || found?.diet || dish.diet,
    spice: found?.spice ?? dish.spice,
    description,
    researched: RESEARCHED_FIELDS.filter((field) => !isPrinted[field]),
  });
}
