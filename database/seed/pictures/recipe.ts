import type { Chance } from "./chance";
import type { Surface } from "./surface";

/** How a dish is laid out on an empty surface. */
export type Recipe = (surface: Surface, chance: Chance) => void;
export type Recipes = Record<string, Recipe>;
