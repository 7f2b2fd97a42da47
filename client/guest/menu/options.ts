import { useState } from "react";
import { roundMoney } from "../../core/money";
import { guestCartUnitPrice } from "./cart";
import type { DishOption, GuestDish, OptionGroup } from "./dishes";

type Chosen = ReadonlySet<string>;

const countIn = (group: OptionGroup, chosen: Chosen) =>
  group.options.filter(({ id }) => chosen.has(id)).length;

/** Whether the guest still has to choose in this group. */
export const isShort = (group: OptionGroup, chosen: Chosen) => countIn(group, chosen) < group.min;

export const missingGroup = (groups: readonly OptionGroup[], chosen: Chosen) =>
  groups.find((group) => isShort(group, chosen));

export const chosenOptions = (groups: readonly OptionGroup[], chosen: Chosen): DishOption[] =>
  groups.flatMap(({ options }) => options.filter(({ id }) => chosen.has(id)));

/** What most guests take: the first option of each group that asks for one. */
export const firstChoice = (groups: readonly OptionGroup[]): Chosen =>
  new Set(
    groups.flatMap(({ min, options }) => (min > 0 ? options.slice(0, 1) : [])).map(({ id }) => id),
  );

/**
 * A single choice gives way to the next one; where several are allowed, a full group takes no more. `isKept`: a single
 * choice stays when it is tapped again.
 */
export function toggleOption(
  chosen: Chosen,
  group: OptionGroup,
  option: string,
  isKept = false,
): Chosen {
  if (isKept && group.max === 1 && chosen.has(option)) return chosen;
  const next = new Set(chosen);
  if (next.delete(option)) return next;
  if (group.max === 1) for (const { id } of group.options) next.delete(id);
  else if (group.max > 0 && countIn(group, chosen) >= group.max) return chosen;
  return next.add(option);
}

export function pickHint({ min, max, options }: OptionGroup): string {
  const count = max > min ? `${min}–${max}` : min;
  return `Required — pick ${count} of ${options.length}`;
}

/** What a guest chooses of one dish before he takes it. `isPreset`: he begins with the first choices. */
export function useDishChoice(dish: GuestDish, { isPreset = false, quantity: first = 1 } = {}) {
  const groups = dish.groups.filter(({ options }) => options.length > 0);
  const [chosen, setChosen] = useState<Chosen>(() => (isPreset ? firstChoice(groups) : new Set()));
  const [quantity, setQuantity] = useState(first);
  const [note, setNote] = useState("");
  const mods = chosenOptions(groups, chosen);
  return {
    groups,
    chosen,
    toggle: (group: OptionGroup, option: string) =>
      setChosen((now) => toggleOption(now, group, option, isPreset)),
    quantity,
    setQuantity,
    note,
    setNote,
    mods,
    /** The first group in which he still has to choose. */
    missing: missingGroup(groups, chosen),
    total: roundMoney(guestCartUnitPrice({ item: dish, mods }) * quantity),
  };
}
