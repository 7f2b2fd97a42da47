/** "dish" or "dishes", without the number. */
export const plural = (count: number, one: string, many = severalOf(one)) =>
  count === 1 ? one : many;

/** "1 dish", "2 dishes". */
export const counted = (count: number, one: string, many?: string) =>
  `${count} ${plural(count, one, many)}`;

/** "All (3)", and "All" until the number is known. */
export const withCount = (label: string, count: number | undefined) =>
  count === undefined ? label : `${label} (${count})`;

export const severalOf = (noun: string) =>
  /[^aeiou]y$/.test(noun)
    ? `${noun.slice(0, -1)}ies`
    : noun + (/(s|x|ch|sh)$/.test(noun) ? "es" : "s");
