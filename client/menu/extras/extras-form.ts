/*
 * Turns an extras group into the state of an edit form, and that state back into the parameters
 * that are stored. A form begins either in openExtrasForm, from a saved group or from nothing, or
 * in formFromPreset. storedExtras then trims and checks it, and shownExtras regroups that result
 * by option id, so that each option can be compared by itself. The stored maximum is split in two
 * here: a switch for several picks, and a number that keeps its value while the switch is off.
 */
import { newId } from "../../core/new-id";
import type { Extra, ExtrasGroup } from "../menu-data";

export type OptionRow = { id: string; name: string; price: string };
export type ExtrasForm = {
  name: string;
  several: boolean;
  upTo: number;
  required: boolean;
  options: OptionRow[];
};

export const FEWEST_OF_SEVERAL = 2;
export const MOST_OF_SEVERAL = 20;

/**
 * Takes one parameter, so that it can be handed to map directly: the index that map adds is
 * ignored.
 */
export const emptyOption = (name = ""): OptionRow => ({ id: newId(), name, price: "" });

export function extrasGroupSummary({
  min_select,
  max_select,
}: Pick<ExtrasGroup, "min_select" | "max_select">) {
  const picks = max_select <= 1 ? "pick one" : `up to ${max_select}`;
  return `${picks} · ${min_select > 0 ? "required" : "optional"}`;
}

export function openExtrasForm(group: ExtrasGroup | null, options: readonly Extra[]): ExtrasForm {
  // A surcharge of 0 opens as an empty field, which storedExtras turns back into 0.
  const rows = options.map(({ id, name, price_delta }) => ({
    id,
    name,
    price: price_delta ? String(price_delta) : "",
  }));
  // Without a group the form starts as optional and pick one, with 3 waiting in upTo. A saved
  // maximum of 1 gives several = false and upTo = 2.
  return {
    name: group?.name ?? "",
    several: (group?.max_select ?? 1) > 1,
    upTo: Math.max(FEWEST_OF_SEVERAL, group?.max_select ?? 3),
    required: (group?.min_select ?? 0) > 0,
    options: rows.length > 0 ? rows : [emptyOption()],
  };
}

/** The form as the back end stores it; rows without a name are left out. */
export function storedExtras(
  { name, several, upTo, required, options }: ExtrasForm,
  opened: readonly { id: string }[],
) {
  // An option that was there on opening and has lost its name drops out here, and so ends up in
  // p_removed.
  const named = options.filter((option) => option.name.trim());
  return {
    p_name: name.trim(),
    p_min_select: required ? 1 : 0,
    p_max_select: several ? Math.max(FEWEST_OF_SEVERAL, upTo) : 1,
    p_options: named.map((option) => ({
      id: option.id,
      name: option.name.trim(),
      price_delta: Number(option.price) || 0,
    })),
    p_removed: opened.map(({ id }) => id).filter((id) => !named.some((option) => option.id === id)),
  };
}

/** What somebody can change in it, each thing by itself. */
export const shownExtras = (stored: ReturnType<typeof storedExtras>) => ({
  name: stored.p_name,
  min_select: stored.p_min_select,
  max_select: stored.p_max_select,
  options: Object.fromEntries(stored.p_options.map(({ id, ...option }) => [id, option])),
});

type Preset = { label: string; name: string; min: number; max: number; options: string[] };

export const EXTRAS_PRESETS: readonly Preset[] = [
  { label: "📏 Size", name: "Size", min: 1, max: 1, options: ["Regular", "Large"] },
  {
    label: "🧀 Extra toppings",
    name: "Extra toppings",
    min: 0,
    max: 5,
    options: ["Extra cheese", "Mushrooms"],
  },
  { label: "🥣 Sides", name: "Choose a side", min: 0, max: 1, options: ["Fries", "Salad"] },
  {
    label: "🥤 Add a drink",
    name: "Add a drink",
    min: 0,
    max: 1,
    options: ["Soft drink", "Fresh juice"],
  },
];

export const formFromPreset = ({ name, min, max, options }: Preset): ExtrasForm => ({
  name,
  several: max > 1,
  upTo: Math.max(FEWEST_OF_SEVERAL, max),
  required: min > 0,
  options: options.map(emptyOption),
});
