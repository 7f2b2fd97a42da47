type Group = { id: string; min_select: number; max_select: number };

/** The chosen options of each group, in the order of the taps. */
export type ExtrasChoice = Record<string, readonly string[]>;

export function groupRule({ min_select: min, max_select: max }: Group): string {
  if (min === 0) return max > 0 ? `· optional, up to ${max}` : "· optional";
  return min === max ? `· pick ${min}` : `· pick ${min}–${max}`;
}

/** A group with room for one works like a row of radio buttons that can be cleared. Zero means no limit. */
export function toggleExtra(choice: ExtrasChoice, group: Group, id: string): ExtrasChoice {
  const chosen = choice[group.id] ?? [];
  if (chosen.includes(id)) {
    return { ...choice, [group.id]: chosen.filter((other) => other !== id) };
  }
  if (group.max_select === 1) return { ...choice, [group.id]: [id] };
  if (group.max_select > 0 && chosen.length >= group.max_select) return choice;
  return { ...choice, [group.id]: [...chosen, id] };
}

export function isComplete(choice: ExtrasChoice, { id, min_select }: Group): boolean {
  return (choice[id]?.length ?? 0) >= min_select;
}
