/*
 * Gathers the recipes of every group under their dish names and draws one dish by running its
 * recipe on a new surface.
 */
import { chanceFrom } from "./chance";
import { CURRIES } from "./curries";
import { PLATES } from "./plates";
import { PRODUCE } from "./produce";
import { RICE_AND_BREADS } from "./rice-and-breads";
import { SNACKS } from "./snacks";
import { Surface } from "./surface";
import { SWEETS_AND_DRINKS } from "./sweets-and-drinks";

export const DISHES = {
  ...CURRIES,
  ...RICE_AND_BREADS,
  ...SNACKS,
  ...PLATES,
  ...SWEETS_AND_DRINKS,
  ...PRODUCE,
};

export function draw(name: string) {
  const surface = new Surface();
  // A name without a recipe leaves the surface bare instead of failing.
  DISHES[name]?.(surface, chanceFrom(name));
  return surface.develop();
}
