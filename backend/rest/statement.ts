import type { Text } from "../database";
import { checkJson, Unacceptable } from "../incoming";
import type { Column, Relation } from "./catalog";
import { RestError } from "./errors";
import { type Comparison, type Condition, type Field, parseList } from "./parse";

/** Collects the values of a statement; its text only ever holds their numbers. */
export class Statement {
  readonly params: Text[] = [];
  /** How many times texts are searched so far. */
  searches = 0;
  private aliases = 0;

  bind(value: Text): string {
    if (value) checkJson(value);
    this.params.push(value);
    return `$${this.params.length}`;
  }
  alias(): string {
    this.aliases += 1;
    // Each is a table, or nearly so. Planning takes longer with every one.
    if (this.aliases > 60) throw new Unacceptable(400, "This request asks for too many tables");
    return `t${this.aliases}`;
  }
}

export function quote(name: string): string {
  // The protocol ends a statement's text at this character, whatever stands around it.
  if (name.includes("\0")) throw new RestError(400, "PGRST100", "A name holds a null character");
  return `"${name.replaceAll('"', '""')}"`;
}

/** Rows that a statement can read: a table, or the answer of a function. */
export class Source {
  /** The columns that the statement reads of these rows. */
  readonly used = new Set<string>();

  constructor(
    readonly relation: Relation,
    readonly alias: string,
  ) {}

  has(name: string): boolean {
    return this.relation.columns.some((column) => column.name === name);
  }
  column(name: string): string {
    if (!this.has(name)) {
      throw new RestError(400, "42703", `column ${this.relation.name}.${name} does not exist`);
    }
    this.used.add(name);
    return `${this.alias}.${quote(name)}`;
  }
}

/** Texts, JSON, lists: these may be millions of letters long. */
export const isLong = ({ type }: Column) =>
  /^(text|character varying|jsonb?|bytea)|\[\]$/.test(type);

/**
 * A value that is read to its end. Long ones are counted, an eighth of what an answer's letters count: a few letters out of
 * hundreds of them keep everybody waiting.
 */
export const wholeSql = (source: Source, name: string) =>
  countedSql(source, name, LONG_ROW, (length) => `${length} / 8`);

/** It takes each text apart into words, which costs more than five others. */
const WORD_SEARCH = 5;

/** How many searches a comparison is worth: `like(any)` compares with each text of a list. */
export function searchesOf({ operator, quantifier, value }: Comparison): number {
  const count = quantifier ? value.split(",").length : 1;
  return operator.endsWith("fts") ? count * WORD_SEARCH : count;
}

/**
 * All texts of a table are searched, however few are found. To take one apart into words takes longest. Where much is searched,
 * names and numbers remain free.
 */
function searchedSql(statement: Statement, source: Source, condition: Comparison): string {
  const { field, operator } = condition;
  statement.searches += searchesOf(condition);
  const longest = statement.searches > MANY_SEARCHES ? LONG_AMONG_MANY : LONG_SEARCHED;
  const weight = operator.endsWith("fts") ? "* 4" : operator === "ilike" ? "/ 2" : "/ 8";
  return countedSql(source, field.column, longest, (length) => `${length} ${weight}`);
}

function countedSql(
  source: Source,
  name: string,
  longest: number,
  costOf: (length: string) => string,
): string {
  const value = source.column(name);
  const column = source.relation.columns.find((one) => one.name === name);
  if (!column || !isLong(column)) return value;
  const length = `${column.type === "text" ? "octet_length" : "pg_column_size"}(${value})`;
  return `case when ${length} < ${longest} or auth.has_room(${costOf(length)}) then ${value} end`;
}

export function fieldSql(statement: Statement, source: Source, field: Field): string {
  if (!field.path.length) return source.column(field.column);
  const steps = field.path.map(({ key, asText }) => {
    const type = /^-?\d{1,9}$/.test(key) ? "int" : "text";
    return `${asText ? "->>" : "->"} ${statement.bind(key)}::${type}`;
  });
  return `(to_jsonb(${wholeSql(source, field.column)}) ${steps.join(" ")})`;
}

const COMPARISONS: Record<string, string> = {
  eq: "=",
  neq: "<>",
  gt: ">",
  gte: ">=",
  lt: "<",
  lte: "<=",
  like: "like",
  ilike: "ilike",
  isdistinct: "is distinct from",
  cs: "@>",
  cd: "<@",
  ov: "&&",
  sl: "<<",
  sr: ">>",
  nxr: "&<",
  nxl: "&>",
  adj: "-|-",
};
const TEXT_SEARCHES: Record<string, string> = {
  fts: "to_tsquery",
  plfts: "plainto_tsquery",
  phfts: "phraseto_tsquery",
  wfts: "websearch_to_tsquery",
};
const STATES: Record<string, string> = {
  null: "is null",
  not_null: "is not null",
  true: "is true",
  false: "is false",
  unknown: "is unknown",
};

export function conditionSql(statement: Statement, source: Source, condition: Condition): string {
  const not = condition.isNegated ? "not " : "";
  if (condition.kind !== "compare") {
    const parts = condition.conditions.map((one) => conditionSql(statement, source, one));
    return `${not}(${parts.join(condition.kind === "all" ? " and " : " or ")})`;
  }
  const { field, value } = condition;
  const column = source.relation.columns.find(({ name }) => name === field.column);
  // A few letters can name a number of a hundred thousand digits, and a list thousands of them.
  if (column?.type.startsWith("numeric") && /e\+?\d{3}/i.test(value)) {
    throw new Unacceptable(400, "This number is too large");
  }
  const isSearch = /like|fts/.test(condition.operator) && !field.path.length;
  const left = isSearch
    ? `(${searchedSql(statement, source, condition)})`
    : fieldSql(statement, source, field);
  return `${not}(${left} ${comparisonSql(statement, condition)})`;
}

function comparisonSql(
  statement: Statement,
  { operator, quantifier, value }: Condition & { kind: "compare" },
): string {
  if (operator === "is") {
    return STATES[value.toLowerCase()] ?? refuse(`failed to parse filter (is.${value})`);
  }
  if (operator === "in") return `= any (${statement.bind(arrayText(parseList(value)))})`;

  // Even a short regular expression can keep the database busy for hours.
  if (operator.endsWith("match")) {
    throw new Unacceptable(400, "Regular expressions are not searched for here");
  }
  // So can other patterns that are long.
  if (/like|fts/.test(operator) && value.length > 500) {
    throw new Unacceptable(400, "This search text is too long");
  }
  const search = TEXT_SEARCHES[operator];
  if (search) {
    const language = quantifier ? `${statement.bind(quantifier)}::regconfig, ` : "";
    return `@@ ${search}(${language}${statement.bind(value)})`;
  }
  const symbol = COMPARISONS[operator] ?? refuse(`failed to parse filter (${operator}.${value})`);
  const text = operator.endsWith("like") ? value.replaceAll("*", "%") : value;
  if (!quantifier) return `${symbol} ${statement.bind(text)}`;
  if (quantifier !== "any" && quantifier !== "all")
    refuse(`failed to parse filter (${quantifier})`);
  return `${symbol} ${quantifier} (${statement.bind(text)})`;
}

function refuse(message: string): never {
  throw new RestError(400, "PGRST100", `"${message}"`);
}

/** A list in PostgreSQL's text form of an array. */
function arrayText(values: string[]): string {
  for (const value of values) checkJson(value);
  return `{${values.map((value) => `"${value.replace(/["\\]/g, "\\$&")}"`).join(",")}}`;
}

const TYPES = new Set(
  `text varchar char int integer int2 int4 int8 smallint bigint numeric decimal real float4 float8
  bool boolean date time timetz timestamp timestamptz interval uuid json jsonb inet`.split(/\s+/),
);

export function castSql(value: string, type: string | null): string {
  if (!type) return value;
  const name = type.trim().toLowerCase().replace("double precision", "float8");
  if (!TYPES.has(name.replace("[]", ""))) {
    throw new RestError(400, "42704", `type "${type}" does not exist`);
  }
  return `${value}::${name}`;
}

/**
 * Rows as JSON, to be gathered by `listOf`. Without the `offset` each would be written once for its length and once for the
 * list.
 */
export const asJson = (rows: string, alias: string) =>
  `(select row_to_json(${alias}.*) as json from (${rows}) ${alias} offset 0) ${alias}`;

/** Shorter rows aren't counted: a thousand of them are no burden. */
const LONG_ROW = 16 * 1024;
const LONG_SEARCHED = 1024;
const LONG_AMONG_MANY = 128;
/** Five texts, which are searched again where the rows are counted, too. */
const MANY_SEARCHES = 10;

/** One person's thousand pictures, asked for many times at once, would take all the memory of a database server. */
export const listOf = (alias: string) =>
  `coalesce(json_agg(${alias}.json) filter (where pg_column_size(${alias}.json) < ${LONG_ROW} or auth.has_room(pg_column_size(${alias}.json))), '[]')`;
