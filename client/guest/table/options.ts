import type { DishOption, OptionGroup } from "./queries";

type Chosen = ReadonlySet<string>;

const countIn = (group: OptionGroup, chosen: Chosen) =>
  group.options.filter(({ id }) => chosen.has(id)).length;

/** Whether the guest still has to choose in this group. */
export const isShort = (group: OptionGroup, chosen: Chosen) => countIn(group, chosen) < group.min;

export const missingGroup = (groups: readonly OptionGroup[], chosen: Chosen) =>
  groups.find((group) => isShort(group, chosen));

export const chosenOptions = (groups: readonly OptionGroup[], chosen: Chosen): DishOption[] =>
  groups.flatMap(({ options }) => options.filter(({ id }) => chosen.has(id)));

/** A single choice gives way to the next one; where several are allowed, a full group takes no more. */
export function toggleOption(chosen: Chosen, group: OptionGroup, option: string): Chosen {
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
