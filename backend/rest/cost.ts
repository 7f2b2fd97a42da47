import { Unacceptable } from "../incoming";
import { type Catalog, type Column, type Relation, relationOf } from "./catalog";
import type { Condition } from "./parse";
import type { Selection } from "./read";
import { findRelationship } from "./relationships";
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
/** To find out which of two texts comes first, the database unpacks a long one. Numbers and dates cost nothing. */
const ORDERED = /^[gl]te?$/;
const TEXTS_IN_ORDER = 5;

export function refuseCostly(
  selection: Selection,
  relation: Relation,
  catalog: Catalog,
  role: string,
) {
  const most = MOST[role === "anon" ? "guest" : "staff"];
  const { all, searches } = costOf(selection, relation, catalog);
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

function costOf(selection: Selection, relation: Relation, catalog: Catalog): Cost {
  const { conditions, order, embedded } = selection;
  const own = conditions.map((one) => costOfCondition(one, relation.columns));
  const sorting = order.map(({ field }) => ({ all: 1, searches: field.path.length ? 1 : 0 }));
  const others = embedded.filter(({ selection }) => isFiltered(selection));
  const related = others.map(({ item, selection }) => {
    const { target } = findRelationship(catalog, relation.name, item.name, item.hint);
    return costOf(selection, relationOf(catalog, target), catalog);
  });
  return sum([...own, ...sorting, ...related]);
}

const isFiltered = ({ conditions, order, embedded }: Selection): boolean =>
  conditions.length + order.length > 0 || embedded.some(({ selection }) => isFiltered(selection));

function costOfCondition(condition: Condition, columns: Column[]): Cost {
  if (condition.kind !== "compare") {
    return sum(condition.conditions.map((one) => costOfCondition(one, columns)));
  }
  const { field, operator, quantifier, value } = condition;
  if (QUICK.test(operator) && !field.path.length) {
    const isLongValue = columns.some((one) => one.name === field.column && isLong(one));
    return { all: isLongValue && ORDERED.test(operator) ? TEXTS_IN_ORDER : 1, searches: 0 };
  }
  // `like(any)` compares with each text of a list.
  const count = quantifier ? value.split(",").length : 1;
  return { all: count, searches: operator.endsWith("fts") ? count * WORD_SEARCH : count };
}

const sum = (costs: Cost[]): Cost => ({
  all: costs.reduce((total, { all }) => total + all, 0),
  searches: costs.reduce((total, { searches }) => total + searches, 0),
});
