/*
 * Reads the query string of a request into a tree of `Selection`s, one for each embedded table,
 * and writes that tree as SQL. `readSelection` builds the tree from `select`, hangs filters, order
 * and page on the node that a parameter's path leads to, and has `refuseCostly` look at the
 * result. `Reading` then walks it: `select` calls `columns`, which calls `embed` for a related
 * table, which calls `select` again. Aliases and bound values come from the one `Statement` that
 * all these calls share. `isShared` is handed down, and once true it stays true for everything
 * further in.
 */
import { type Catalog, type Relation, relationOf } from "./catalog";
import { readsLetters, refuseCostly } from "./cost";
import { RestError } from "./errors";
import {
  type Condition,
  type Field,
  type OrderTerm,
  parseFilter,
  parseLogic,
  parseOrder,
  parseSelect,
  parseTarget,
  type SelectItem,
  type SelectRelation,
} from "./parse";
import { findRelationship, type Relationship } from "./relationships";
import type { Request } from "./request";
import {
  asJson,
  castSql,
  conditionSql,
  fieldSql,
  isLong,
  listOf,
  quote,
  Source,
  type Statement,
  wholeSql,
} from "./statement";

/** What an address asks of one table and, in `embedded`, of the tables around it. */
export type Selection = {
  items: SelectItem[];
  conditions: Condition[];
  order: OrderTerm[];
  /**
   * Null means that the request names no limit; 0 is a real limit and asks for no rows.
   */
  limit: number | null;
  offset: number;
  /**
   * `item` is the same object that stands in `items`; `columns` finds the selection by that
   * identity.
   */
  embedded: { item: SelectRelation; selection: Selection }[];
};

/**
 * Left out of the loop below, where any other name would be read as a filter on a column.
 */
const NOT_FILTERS = new Set(["select", "columns", "on_conflict"]);

/**
 * `isArgument` tells which parameters belong to the caller, so that they aren't taken for filters.
 * By default none do.
 */
export function readSelection(
  { search, role }: Request,
  relation: Relation,
  catalog: Catalog,
  isArgument = (_name: string) => false,
): Selection {
  const root = emptySelection(parseSelect(search.get("select") ?? "*"));
  for (const [name, value] of search) {
    if (NOT_FILTERS.has(name) || isArgument(name)) continue;
    const { path, field } = parseTarget(name);
    // `orders.not.and=(…)` arrives as path `orders`, `not` and column `and`. The `not` is no
    // table, so it is cut off before `descend` looks for `orders`.
    const isNegated = path.at(-1) === "not" && ["and", "or"].includes(field.column);
    const selection = descend(root, isNegated ? path.slice(0, -1) : path);
    // With a JSON path the name is a column's after all: `order->x` goes to the default branch. A
    // plain column called `limit` can still be filtered inside `and=(limit.eq.5)`.
    switch (field.path.length ? "" : field.column) {
      case "order":
        // `parseOrder` needs at least one name and would fail on an empty value. Order, limit and
        // offset replace what was set before, while conditions add up.
        selection.order = value ? parseOrder(value) : [];
        break;
      case "limit":
        selection.limit = wholeNumber(value);
        break;
      case "offset":
        selection.offset = wholeNumber(value);
        break;
      case "and":
        selection.conditions.push(parseLogic("all", isNegated, value));
        break;
      case "or":
        selection.conditions.push(parseLogic("any", isNegated, value));
        break;
      default:
        selection.conditions.push(parseFilter(field, value));
    }
  }
  // Comes last, because filters and limits in later parameters are part of what it judges.
  refuseCostly(root, relation, catalog, role);
  return root;
}

/**
 * Makes the nodes for all levels at once, so that a filter finds its table wherever its parameter
 * stands in the address.
 */
function emptySelection(items: SelectItem[]): Selection {
  return {
    items,
    conditions: [],
    order: [],
    limit: null,
    offset: 0,
    embedded: items.flatMap((item) =>
      item.kind === "relation" ? [{ item, selection: emptySelection(item.items) }] : [],
    ),
  };
}

function descend(selection: Selection, path: string[]): Selection {
  // An empty path returns the selection itself. A name that `select` doesn't embed at that level
  // ends in the error of `findEmbedded`.
  return path.reduce((current, name) => findEmbedded(current, name).selection, selection);
}

function findEmbedded({ embedded }: Selection, name: string) {
  // The name shown in the answer goes first, then the table's own. With `x:lines(id)` both
  // `x.price` and `lines.price` lead to the same node, unless another embedded table is shown as
  // `lines`.
  const found =
    embedded.find(({ item }) => (item.alias ?? item.name) === name) ??
    embedded.find(({ item }) => item.name === name);
  if (found) return found;
  const message = `'${name}' is not an embedded resource in this request`;
  const hint = `Verify that '${name}' is included in the 'select' query parameter.`;
  throw new RestError(400, "PGRST108", message, null, hint);
}

function wholeNumber(text: string): number {
  // Fifteen digits stay below the largest integer that a number holds exactly, so `String` later
  // gives the same digits back. Signs, fractions and empty texts are refused.
  if (!/^\d{1,15}$/.test(text)) {
    throw new RestError(400, "PGRST100", `"failed to parse a whole number (${text})"`);
  }
  return Number(text);
}

/** Writes the SQL of reads. */
export class Reading {
  /**
   * `maxRows` caps each `select` by itself, embedded lists included; null sets no cap.
   */
  constructor(
    private readonly catalog: Catalog,
    private readonly statement: Statement,
    private readonly maxRows: number | null,
  ) {}

  /** The rows of a table (or of something like it) that an address asks for, one column a field. */
  rows(source: Source, table: string, selection: Selection): string {
    return this.select(source, `${table} ${source.alias}`, selection, []);
  }

  /** How many rows there are, whatever page was asked for. */
  count(relation: Relation, table: string, selection: Selection): string {
    // Takes an alias of its own and writes the filters anew, so it doesn't depend on the text that
    // `rows` returns. Embedded tables with `!inner` still count as filters.
    const source = new Source(relation, this.statement.alias());
    const where = this.conditions(source, selection);
    const filter = where.length ? ` where ${where.join(" and ")}` : "";
    return `(select count(*) from ${table} ${source.alias}${filter})`;
  }

  /** So many of the rows that the filters choose, without their columns. */
  some(relation: Relation, selection: Selection, most: number): string {
    const source = new Source(relation, this.statement.alias());
    // The selection must hold at least one filter, since `where` is written in any case.
    const where = this.conditions(source, selection).join(" and ");
    return `select from public.${quote(relation.name)} ${source.alias} where ${where} limit ${most}`;
  }

  /** `isShared`: several rows further out may lead to the same row here. */
  private select(
    source: Source,
    from: string,
    selection: Selection,
    filters: string[],
    isShared = false,
  ): string {
    const columns = this.columns(source, selection, isShared);
    // `filters` are the join conditions when the rows are embedded; for the outermost table there
    // are none.
    const where = [...filters, ...this.conditions(source, selection, isShared)];
    const order = selection.order.map((term) => this.order(source, selection, term, isShared));
    // Parts that don't apply are 0 or an empty text here, and `filter(Boolean)` drops them. An
    // offset of 0 therefore adds nothing.
    return [
      `select ${columns.join(", ")} from ${from}`,
      where.length && `where ${where.join(" and ")}`,
      order.length && `order by ${order.join(", ")}`,
      this.limit(selection),
      selection.offset && `offset ${this.statement.bind(String(selection.offset))}::int8`,
    ]
      .filter(Boolean)
      .join(" ");
  }

  /** Bound only when the request names it, so that most statements keep one text. */
  private limit({ limit }: Selection): string {
    const most = this.maxRows;
    // With `maxRows` 1000, no limit and a limit of 5000 both become `limit 1000`, while 20 is
    // bound as a value. Without a cap only a missing limit comes in here, and then nothing is
    // written.
    if (limit === null || (most !== null && limit > most))
      return most === null ? "" : `limit ${most}`;
    return `limit ${this.statement.bind(String(limit))}::int8`;
  }

  /** Every filter on the rows themselves, with those that `!inner` puts on related rows. */
  conditions(source: Source, selection: Selection, isShared = false): string[] {
    // Serves both `!inner` and the filters that ask whether related rows exist.
    const exists = ({ item, selection: inner }: Selection["embedded"][number]) =>
      `exists (${this.related(source, item, inner, isShared)})`;
    const { primaryKey, columns } = source.relation;
    const [key, ...otherKeys] = primaryKey;
    // `askedOnce` compares rows by one key column, so a table without a primary key, or with one
    // of several columns, keeps its filters where they are.
    const isAskedOnce = isShared && key && !otherKeys.length;
    const long = selection.conditions.filter((one) => isAskedOnce && readsLetters(one, columns));
    const others = selection.conditions.filter((one) => !long.includes(one));
    return [
      ...others.map((condition) => {
        // `lines=is.null` becomes `not exists (…)`, and `lines=not.is.null` becomes `exists (…)`.
        const related = relatedIn(selection, source, condition);
        if (!related) return conditionSql(this.statement, source, condition);
        return condition.isNegated ? exists(related) : `not ${exists(related)}`;
      }),
      ...(long.length ? [this.askedOnce(source, quote(key ?? ""), long)] : []),
      ...selection.embedded.filter(({ item }) => item.isInner).map(exists),
    ];
  }

  /** Thousands of rows may lead to one with long texts. Those are read once, and not again for each. */
  private askedOnce({ relation, alias }: Source, key: string, conditions: Condition[]): string {
    // The inner query needs an alias of its own, as it reads the same table again. It mentions
    // nothing of the outer row, which is what lets the database run it a single time and compare
    // keys with the finished array.
    const same = new Source(relation, this.statement.alias());
    const where = conditions.map((one) => conditionSql(this.statement, same, one)).join(" and ");
    return `${alias}.${key} = any (array(select ${key} from public.${quote(relation.name)} ${same.alias} where ${where}))`;
  }

  private related(
    source: Source,
    item: SelectRelation,
    selection: Selection,
    isShared: boolean,
  ): string {
    const { target, from, join, sharesRows } = this.join(source, item, isShared);
    // Takes over the filters of the related table but not its order or page, which choose what is
    // shown and not whether the outer row counts. The join conditions keep `where` from being
    // empty.
    const where = [...join, ...this.conditions(target, selection, isShared || sharesRows)];
    return `select from ${from} where ${where.join(" and ")}`;
  }

  private columns(source: Source, selection: Selection, isShared: boolean): string[] {
    // Keyed by the item and not by its name, so one table embedded twice under two aliases keeps
    // two selections.
    const embedded = new Map(selection.embedded.map((one) => [one.item, one.selection]));
    return selection.items.flatMap((item): string[] => {
      if (item.kind === "all")
        return source.relation.columns.map(({ name }) => source.column(name));
      if (item.kind === "count") return [`count(*) as ${quote(item.alias ?? "count")}`];
      if (item.kind === "relation") {
        const inner = embedded.get(item);
        // `lines!inner()` only filters.
        if (!inner?.items.length) return [];
        return [
          `${this.embed(source, item, inner, isShared)} as ${quote(item.alias ?? item.name)}`,
        ];
      }
      const { field, alias, cast } = item;
      // A real column called `count` wins over the aggregate.
      if (field.column === "count" && !source.has("count"))
        return [`count(*) as ${quote(alias ?? "count")}`];
      // True for `price` and for `meta->>a::int`, which go through `fieldSql`. A column with a
      // cast but no path, such as `price::text`, goes through `wholeSql`.
      const isWhole = field.path.length || !cast;
      const value = isWhole
        ? castSql(fieldSql(this.statement, source, field), cast)
        : castSql(`(${wholeSql(source, field.column)})`, cast);
      // Without an alias the last key of the path gives the name: `meta->address->>city` comes out
      // as `city`.
      return [`${value} as ${quote(alias ?? field.path.at(-1)?.key ?? field.column)}`];
    });
  }

  private embed(
    source: Source,
    item: SelectRelation,
    selection: Selection,
    isShared: boolean,
  ): string {
    const { target, from, join, isMany, sharesRows } = this.join(source, item, isShared);
    const row = this.statement.alias();
    // The join goes in as a filter, so order and limit apply to the related rows of one outer row,
    // before they are gathered into a list.
    const rows = this.select(target, from, selection, join, isShared || sharesRows);
    if (isMany) return `(select ${listOf(row)} from ${asJson(rows, row)})`;
    // A subquery used as a value may return one row at most, which `isMany` being false stands
    // for. Without a related row the field is null.
    return `(select row_to_json(${row}.*) from (${rows}) ${row})`;
  }

  private join(source: Source, item: SelectRelation, isShared: boolean) {
    const relationship = findRelationship(this.catalog, source.relation.name, item.name, item.hint);
    const relation = relationOf(this.catalog, relationship.target);
    // Each call makes a new alias, so the same relation can be joined for its columns, its
    // `exists` and its sorting within one statement.
    const target = new Source(relation, this.statement.alias());
    const { isMany, through } = relationship;
    // A thousand orders would bring the thousand orders of their restaurant each, or have them looked through.
    if (isMany && isShared) {
      const message = `Ask for '${item.name}' by itself: here its rows would come many times over`;
      throw new RestError(400, "PGRST108", message);
    }
    // Many orders may point at one restaurant, and rows reached through a table between may belong
    // to several outer rows. Rows that hold the key themselves belong to one outer row, so a
    // direct list shares nothing.
    const sharesRows = !isMany || through !== null;
    return { target, isMany, sharesRows, ...this.joinSql(source, target, relationship) };
  }

  private joinSql(source: Source, target: Source, { outer, through }: Relationship) {
    const table = `public.${quote(target.relation.name)} ${target.alias}`;
    const outerColumns = outer.columns.map((name) => source.column(name));
    if (!through) {
      const join = equalities(outerColumns, target.alias, outer.otherColumns);
      return { from: table, join };
    }
    // Here `outer.otherColumns` are columns of the table between. The conditions run from the
    // outer table to that one, and from there to the target.
    const between = this.statement.alias();
    const farColumns = through.link.columns.map((name) => `${between}.${quote(name)}`);
    return {
      from: `${table}, public.${quote(through.table)} ${between}`,
      join: [
        ...equalities(outerColumns, between, outer.otherColumns),
        ...equalities(farColumns, target.alias, through.link.otherColumns),
      ],
    };
  }

  private order(source: Source, selection: Selection, term: OrderTerm, isShared: boolean): string {
    // Without `nulls` PostgreSQL decides: last when ascending, first when descending.
    const direction = `${term.isDescending ? " desc" : ""}${term.nulls ? ` nulls ${term.nulls}` : ""}`;
    if (!term.relation) return sortingSql(this.statement, source, term.field) + direction;
    // The table to sort by must also be embedded in `select`, or this throws.
    const { item } = findEmbedded(selection, term.relation);
    const { target, from, join } = this.join(source, item, isShared);
    const value = beginningSql(this.statement, target, term.field);
    // Only the join chooses the row here; filters that the request puts on the related table play
    // no part in the sorting.
    return `(select ${value} from ${from} where ${join.join(" and ")})${direction}`;
  }
}

/** The database reads both of two texts to their ends, each time it compares them. */
function sortingSql(statement: Statement, source: Source, field: Field) {
  const value = fieldSql(statement, source, field);
  const column = source.relation.columns.find(({ name }) => name === field.column);
  if (column?.type !== "text" || field.path.length) return value;
  // The length is in bytes, the cut in characters. A text of 5000 bytes is sorted by its first 200
  // characters, so two long ones that begin alike count as equal.
  return `case when octet_length(${value}) < 2000 then ${value} else left(${value}, 200) end`;
}

/** To sort thousands of rows by one long value, the database reads it again for each two of them. */
function beginningSql(statement: Statement, source: Source, field: Field) {
  const value = fieldSql(statement, source, field);
  const column = source.relation.columns.find(({ name }) => name === field.column);
  // Short columns sort by their full value. Long text is cut to 200 characters, and other long
  // values, or a path into them, are refused with status 400.
  if (!column || !isLong(column)) return value;
  if (column.type === "text" && !field.path.length) return `left(${value}, 200)`;
  const message = `Rows can't be sorted by '${field.column}' of '${source.relation.name}'`;
  throw new RestError(400, "PGRST108", message);
}

/** A filter may also ask whether there are related rows at all: `lines=is.null`. */
function relatedIn({ embedded }: Selection, source: Source, condition: Condition) {
  if (condition.kind !== "compare" || condition.operator !== "is" || condition.value !== "null") {
    return undefined;
  }
  const { column, path } = condition.field;
  // A column of the table itself wins over an embedded table of the same name. Undefined tells
  // `conditions` to write an ordinary filter.
  if (path.length || source.has(column)) return undefined;
  return embedded.find(({ item }) => (item.alias ?? item.name) === column);
}

/**
 * Pairs the two lists by position, so both must have the same length and order: `t1.a`, `t1.b`
 * with names `x`, `y` of `t2` give `t1.a = t2.x` and `t1.b = t2.y`, with the names quoted.
 */
function equalities(columns: string[], alias: string, names: string[]): string[] {
  return columns.map((column, i) => `${column} = ${alias}.${quote(names[i] ?? "")}`);
}
