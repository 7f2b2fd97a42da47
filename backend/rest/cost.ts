import { Unacceptable } from "../incoming";
import { type Catalog, type Column, type Relation, relationOf } from "./catalog";
import type { Condition } from "./parse";
import type { Selection } from "./read";
import { findRelationship } from "./relationships";
import { isLong, searchesOf } from "./statement";

/**
 * How many comparisons one request may ask for, and how many of them may read every letter of a table. The database makes each
 * of them for every row. Guests' pages ask functions, and hardly ever a table.
 */
const MOST = { guest: { all: 10, searches: 0 }, staff: { all: 100, searches: 20 } };
/** Two words are looked for in a guest's name, number, address and notes. Nobody looks for twenty in one of them. */
const MOST_IN_ONE_COLUMN = 5;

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
  const inOneColumn = Math.max(0, ...searches.values());
  const together = [...searches.values()].reduce((total, count) => total + count, 0);
  if (together <= most.searches && inOneColumn <= MOST_IN_ONE_COLUMN) return;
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

/** `searches`: how many there are in each column. */
type Cost = { all: number; searches: Map<string, number> };
const NO_SEARCH: Cost["searches"] = new Map();
/** What is taken out of long values is looked for in all of them, whichever part it is. */
const PARTS = "->";

function costOf(selection: Selection, relation: Relation, catalog: Catalog): Cost {
  const { conditions, order, embedded } = selection;
  const own = conditions.map((one) => costOfCondition(one, relation));
  const sorting = order.map(({ field }) => ({
    all: 1,
    searches: field.path.length ? new Map([[PARTS, 1]]) : NO_SEARCH,
  }));
  const others = embedded.filter(({ selection }) => isFiltered(selection));
  const related = others.map(({ item, selection }) => {
    const { target } = findRelationship(catalog, relation.name, item.name, item.hint);
    return costOf(selection, relationOf(catalog, target), catalog);
  });
  return sum([...own, ...sorting, ...related]);
}

const isFiltered = ({ conditions, order, embedded }: Selection): boolean =>
  conditions.length + order.length > 0 || embedded.some(({ selection }) => isFiltered(selection));

function costOfCondition(condition: Condition, relation: Relation): Cost {
  if (condition.kind !== "compare") {
    return sum(condition.conditions.map((one) => costOfCondition(one, relation)));
  }
  const { field, operator } = condition;
  const { column: name, path } = field;
  if (QUICK.test(operator) && !path.length) {
    const isLongValue = relation.columns.some((one) => one.name === name && isLong(one));
    const all = isLongValue && ORDERED.test(operator) ? TEXTS_IN_ORDER : 1;
    return { all, searches: NO_SEARCH };
  }
  const count = searchesOf(condition);
  const place = path.length ? PARTS : `${relation.name}.${name}`;
  return { all: count, searches: new Map([[place, count]]) };
}

function sum(costs: Cost[]): Cost {
  const searches = new Map<string, number>();
  for (const cost of costs) {
    for (const [place, count] of cost.searches) {
      searches.set(place, (searches.get(place) ?? 0) + count);
    }
  }
  return { all: costs.reduce((total, { all }) => total + all, 0), searches };
}
