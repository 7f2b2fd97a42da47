/*
 * Turns the texts of a request's query parameters into typed trees: selected columns and embedded
 * tables, sort terms, filters and groups of filters. The exported functions each put a new
 * `Reader` over one text, and the helpers pass that reader along, so its `position` is the state
 * they share. Nested parts recurse through `inside`, which checks the depth on the way in. Text
 * that doesn't fit ends in a `RestError` with status 400 that gives the column where reading
 * stopped. Values of filters stay raw text here; `parseList` takes a list apart in a later step.
 */
import { refuseBeyond, Unacceptable } from "../incoming";
import { RestError } from "./errors";

/** A column, or a place inside a JSON column: `meta->address->>city`. */
export type Field = { column: string; path: { key: string; asText: boolean }[] };
export type SelectColumn = {
  kind: "column";
  field: Field;
  alias: string | null;
  cast: string | null;
};
/**
 * `a:b!c!inner(id)` gives alias `a`, name `b`, hint `c`, `isInner` true and one item.
 */
export type SelectRelation = {
  kind: "relation";
  name: string;
  alias: string | null;
  hint: string | null;
  isInner: boolean;
  items: SelectItem[];
};
export type SelectItem =
  { kind: "all" } | { kind: "count"; alias: string | null } | SelectColumn | SelectRelation;

/**
 * `not.in.(1,2)` gives `isNegated` true, operator `in`, and the value `(1,2)` with its brackets.
 * `quantifier` is the word in brackets after an operator: `any` in `eq(any).5`.
 */
export type Comparison = {
  kind: "compare";
  isNegated: boolean;
  field: Field;
  operator: string;
  quantifier: string | null;
  value: string;
};
export type Condition =
  { kind: "all" | "any"; isNegated: boolean; conditions: Condition[] } | Comparison;

export type OrderTerm = {
  relation: string | null;
  field: Field;
  isDescending: boolean;
  nulls: "first" | "last" | null;
};

/** With every table inside another the answer grows a thousandfold, at worst. */
const DEEPEST_TABLE = 5;
/** Screens embed four. Every one more takes the database time to plan, and memory for as long as it keeps the plan. */
const MOST_EMBEDDED = 10;

/** Reads a text from left to right. */
class Reader {
  position = 0;
  /**
   * Counts the embedded tables of the whole text and never goes down again, unlike `depth`, which
   * falls when a bracket closes.
   */
  embedded = 0;
  private depth = 0;
  constructor(
    readonly text: string,
    readonly what: string,
  ) {}

  get atEnd() {
    return this.position >= this.text.length;
  }
  sees(token: string) {
    return this.text.startsWith(token, this.position);
  }
  take(token: string): boolean {
    if (!this.sees(token)) return false;
    this.position += token.length;
    return true;
  }
  expect(token: string) {
    if (!this.take(token)) this.fail();
  }
  /**
   * Patterns need the sticky flag `y`: without it they could match further on, and `position`
   * would move by the wrong length. An empty match returns an empty string, not null, so a
   * fallback after `??` doesn't run for it.
   */
  match(pattern: RegExp): string | null {
    pattern.lastIndex = this.position;
    const found = pattern.exec(this.text)?.[0];
    if (found === undefined) return null;
    this.position += found.length;
    return found;
  }
  /**
   * The return type `never` lets a call stand after `??` where a string is needed. `position`
   * counts from 0, the reported column from 1.
   */
  fail(): never {
    const message = `"failed to parse ${this.what} (${this.text})" (line 1, column ${this.position + 1})`;
    throw new RestError(400, "PGRST100", message, "unexpected input");
  }

  /** What stands between brackets, and may hold more of its kind. */
  inside<T>(read: () => T, deepest?: number): T {
    this.expect("(");
    // Checked before `read` runs, so that recursion stops at the limit and not after it.
    refuseBeyond(++this.depth, deepest);
    const found = read();
    this.depth--;
    this.expect(")");
    return found;
  }

  /** Text between double quotes, where a backslash protects the next character. */
  quoted(): string | null {
    // Without a closing quote nothing matches and `position` stays, so the caller can try another
    // form.
    const found = this.match(/"(?:[^"\\]|\\.)*"/suy);
    return found === null ? null : found.slice(1, -1).replace(/\\(.)/gsu, "$1");
  }
  /** A value up to the next comma or bracket; one that holds such characters stands in quotes. */
  listed(): string {
    const start = this.position;
    const quoted = this.quoted();
    // Quotes count as such only if the value ends with them. For `"a"b,` the reader goes back to
    // the start and returns `"a"b` with its quotes.
    if (quoted !== null && (this.sees(",") || this.sees(")"))) return quoted;
    this.position = start;
    // May match nothing: `(1,,2)` holds an empty text in the middle.
    return this.match(/[^,)]*/suy) ?? "";
  }
  /**
   * A hyphen belongs to the name unless `>` follows, so `a-b->c` stops after `a-b`. A space
   * belongs to it only between two name characters.
   */
  name(): string {
    return (
      this.quoted() ??
      this.match(/(?:[^\s,.:!()"\-<>=]|-(?!>)| (?=[^\s,.:!()"\-<>=]))+/uy) ??
      this.fail()
    );
  }
  field(): Field {
    const field: Field = { column: this.name(), path: [] };
    while (this.sees("->")) {
      // The longer arrow has to be tried first, since `->` would also match the start of `->>`. As
      // one of them is known to be there, `->` yields false here.
      const asText = this.take("->>") || !this.take("->");
      field.path.push({
        key: this.quoted() ?? this.match(/(?:[^,.:!()"\->]|-(?!>))+/uy) ?? this.fail(),
        asText,
      });
      refuseBeyond(field.path.length);
    }
    return field;
  }
}

export function parseSelect(text: string): SelectItem[] {
  const reader = new Reader(text.trim(), "select parameter");
  const items = selectItems(reader);
  if (!reader.atEnd) reader.fail();
  return items;
}

function selectItems(reader: Reader): SelectItem[] {
  const items: SelectItem[] = [];
  do {
    // Looking for the end before each item allows an empty list, as in `lines()`, and a comma at
    // the end. The closing bracket is left for `inside`.
    if (reader.atEnd || reader.sees(")")) break;
    items.push(selectItem(reader));
  } while (reader.take(","));
  return items;
}

function selectItem(reader: Reader): SelectItem {
  if (reader.take("*")) return { kind: "all" };
  let alias: string | null = null;
  let field = reader.field();
  // What was read first may turn out to be an alias. In `total:price::text` the single colon makes
  // `total` the alias, while the double one is left for the cast.
  if (reader.sees(":") && !reader.sees("::")) {
    reader.expect(":");
    alias = field.column;
    field = reader.field();
  }
  // Has to come before the look for `(` below, or `count()` would be read as an embedded table.
  if (field.column === "count" && reader.take("()")) return { kind: "count", alias };

  let hint: string | null = null;
  let isInner = false;
  while (reader.take("!")) {
    const word = reader.name();
    if (word === "inner") isInner = true;
    else if (word !== "left") hint = word;
  }
  if (reader.sees("(")) {
    // The depth limit alone would still let any number of tables stand side by side.
    if (++reader.embedded > MOST_EMBEDDED) {
      throw new Unacceptable(400, "This request asks for too many tables");
    }
    const items = reader.inside(() => selectItems(reader), DEEPEST_TABLE);
    return { kind: "relation", name: field.column, alias, hint, isInner, items };
  }
  if (hint || isInner) reader.fail();
  // Other characters stay unread: in `price::int;x` the type is `int`, and `parseSelect` then
  // fails at the semicolon.
  const cast = reader.take("::")
    ? (reader.match(/[a-z0-9_ ]+(?:\[\])?/iuy) ?? reader.fail())
    : null;
  return { kind: "column", field, alias, cast };
}

export function parseOrder(text: string): OrderTerm[] {
  const reader = new Reader(text, "order");
  const terms: OrderTerm[] = [];
  do {
    let field = reader.field();
    let relation: string | null = null;
    // `customers(name).desc` sorts by a column of an embedded table: what was read first is then
    // the relation.
    if (reader.take("(")) {
      relation = field.column;
      field = reader.field();
      reader.expect(")");
    }
    // The direction stands before the place of nulls. `price.nullslast.desc` fails, because
    // `.desc` is still unread at the end.
    const isDescending = reader.take(".desc");
    if (!isDescending) reader.take(".asc");
    const nulls = reader.take(".nullsfirst") ? "first" : reader.take(".nullslast") ? "last" : null;
    terms.push({ relation, field, isDescending, nulls });
  } while (reader.take(","));
  if (!reader.atEnd) reader.fail();
  return terms;
}

/** A list of names, each perhaps quoted: `"id","name"`. */
export function parseNames(text: string): string[] {
  const reader = new Reader(text, "columns parameter");
  const names: string[] = [];
  do names.push(reader.name());
  while (reader.take(","));
  if (!reader.atEnd) reader.fail();
  return names;
}

/** The name of a query parameter: `orders.lines.price` filters two levels down. */
export function parseTarget(text: string): { path: string[]; field: Field } {
  const reader = new Reader(text, "filter");
  const path: string[] = [];
  let field = reader.field();
  while (reader.take(".")) {
    // Only the last name may lead into JSON; those before a dot name tables.
    if (field.path.length) reader.fail();
    path.push(field.column);
    field = reader.field();
  }
  if (!reader.atEnd) reader.fail();
  return { path, field };
}

/** A filter's right side as it stands in the address: `not.in.(1,2)`. */
export function parseFilter(field: Field, text: string): Condition {
  const reader = new Reader(text, "filter");
  const isNegated = reader.take("not.");
  const { operator, quantifier } = readOperator(reader);
  return {
    kind: "compare",
    isNegated,
    field,
    operator,
    quantifier,
    value: text.slice(reader.position),
  };
}

function readOperator(reader: Reader) {
  const operator = reader.match(/[a-z]+/uy) ?? reader.fail();
  const quantifier = reader.match(/\([a-z_]+\)/iuy)?.slice(1, -1) ?? null;
  reader.expect(".");
  return { operator, quantifier };
}

/** `(a.eq.1,and(b.gt.2,not.or(…)))` */
export function parseLogic(kind: "all" | "any", isNegated: boolean, text: string): Condition {
  const reader = new Reader(text, "logic tree");
  const condition = logicGroup(reader, kind, isNegated);
  if (!reader.atEnd) reader.fail();
  return condition;
}

function logicGroup(reader: Reader, kind: "all" | "any", isNegated: boolean): Condition {
  const conditions = reader.inside(() => {
    const terms = [logicTerm(reader)];
    while (reader.take(",")) terms.push(logicTerm(reader));
    return terms;
  });
  return { kind, isNegated, conditions };
}

function logicTerm(reader: Reader): Condition {
  // The lookahead keeps columns such as `order` or `and` from being taken for a group, and leaves
  // the bracket to `inside`.
  const group = reader.match(/(?:not\.)?(?:and|or)(?=\()/uy);
  if (group)
    return logicGroup(reader, group.endsWith("and") ? "all" : "any", group.startsWith("not."));
  const field = reader.field();
  reader.expect(".");
  // For a single comparison `not.` stands after the column, `a.not.eq.1`, but for a group before
  // it.
  const isNegated = reader.take("not.");
  const { operator, quantifier } = readOperator(reader);
  return {
    kind: "compare",
    isNegated,
    field,
    operator,
    quantifier,
    value: logicValue(reader, operator),
  };
}

function logicValue(reader: Reader, operator: string): string {
  // Lists and arrays keep their commas; the text is taken apart later.
  if (operator === "in")
    return reader.match(/\((?:"(?:[^"\\]|\\.)*"|[^")])*\)/suy) ?? reader.fail();
  // The array ends at the first `}` outside quotes that a comma or bracket follows, so `{a,b}`
  // stays whole.
  if (reader.sees("{"))
    return reader.match(/\{(?:"(?:[^"\\]|\\.)*"|[^"])*?\}(?=[,)])/suy) ?? reader.fail();
  return reader.listed();
}

/** `(1,2,"a,b")` */
export function parseList(text: string): string[] {
  const reader = new Reader(text, "in filter");
  const values: string[] = [];
  reader.expect("(");
  // Without this, `()` would give a list with one empty text.
  if (reader.take(")")) return values;
  do values.push(reader.listed());
  while (reader.take(","));
  reader.expect(")");
  if (!reader.atEnd) reader.fail();
  return values;
}
