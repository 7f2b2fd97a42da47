import { Unacceptable } from "../incoming";
import type { Column } from "./catalog";
import type { Condition } from "./parse";
import type { Selection } from "./read";
import { isLong } from "./statement";

/**
 * How many comparisons one request may ask for, and how many of them may read every letter of a table. The database makes each
 * of them for every row. Guests' pages ask functions, and hardly ever a table.
 */
const MOST = { guest: { all: 10, searches: 0 }, staff: { all: 100, searches: 5 } };
/** It takes each text apart into words, which costs more than five others. */
const WORD_SEARCH = 5;

/** These look at the beginning of a value, or at its length. */
const QUICK = /^(is|isdistinct|in|eq|neq|gte?|lte?)$/;
/** To find out which of two values comes first, the database unpacks a long one. */
const ORDERED = /^[gl]te?$/;
const COMPARED_IN_ORDER = 5;

export function refuseCostly(selection: Selection, role: string) {
  const most = MOST[role === "anon" ? "guest" : "staff"];
  const { all, searches } = costOf(selection);
  if (all > most.all) throw new Unacceptable(400, "This request has too many conditions");
  if (searches <= most.searches) return;
  throw new Unacceptable(400, "This request searches through too many texts");
}

/**
 * Whether it reads every letter of a long value. Whether two texts are the same their lengths tell; to find out which comes first,
 * the database reads both.
 */
export function readsLetters(condition: Condition, columns: Column[]): boolean {
  if (condition.kind !== "compare") {
    return condition.conditions.some((one) => readsLetters(one, columns));
  }
  const { field, operator } = condition;
  const column = columns.find(({ name }) => name === field.column);
  if (!column || !isLong(column) || (operator === "is" && !field.path.length)) return false;
  return (
    field.path.length > 0 ||
    !column.type.startsWith("text") ||
    !/^(isdistinct|in|n?eq)$/.test(operator)
  );
}

type Cost = { all: number; searches: number };

function costOf({ conditions, order, embedded }: Selection): Cost {
  const own = conditions.map(costOfCondition);
  const sorting = order.map(({ field }) => ({ all: 1, searches: field.path.length ? 1 : 0 }));
  return sum([...own, ...sorting, ...embedded.map(({ selection }) => costOf(selection))]);
}

function costOfCondition(condition: Condition): Cost {
  if (condition.kind !== "compare") return sum(condition.conditions.map(costOfCondition));
  const { field, operator, quantifier, value } = condition;
  if (QUICK.test(operator) && !field.path.length) {
    return { all: ORDERED.test(operator) ? COMPARED_IN_ORDER : 1, searches: 0 };
  }
  // `like(any)` compares with each text of a list.
  const count = quantifier ? value.split(",").length : 1;
  return { all: count, searches: operator.endsWith("fts") ? count * WORD_SEARCH : count };
}

const sum = (costs: Cost[]): Cost => ({
  all: costs.reduce((total, { all }) => total + all, 0),
  searches: costs.reduce((total, { searches }) => total + searches, 0),
});
