/*
 * Checks the body of a write and builds the insert, update or delete for it. The body is parsed
 * only to be checked; its text is then bound as a single value, which PostgreSQL unpacks into
 * typed rows, so what a client writes into a field doesn't become part of the SQL. Updates and
 * deletes share one where clause, which insists on a filter and limits how many rows it may hit.
 * The checks throw when they refuse and otherwise return nothing.
 */
import { MOST_VALUES, parseJson, Unacceptable } from "../incoming";
import type { Column, Relation } from "./catalog";
import { RestError } from "./errors";
import { parseNames } from "./parse";
import type { Reading, Selection } from "./read";
import type { Request } from "./request";
import { quote, Source, type Statement } from "./statement";

/** The rows of a request's body, as one JSON array, and the columns that they fill. */
export type Body = { text: string; columns: Column[]; count: number };

export function readBody(
  relation: Relation,
  { body: text, search, role }: Request,
  maxRows: number,
): Body {
  const value = parseJson(text, mostValuesOf(role));
  const rows = Array.isArray(value) ? value : [value];
  refuseMany(rows, maxRows, role);
  if (rows.some((row) => typeof row !== "object" || row === null || Array.isArray(row))) {
    throw new RestError(400, "PGRST102", "All elements must be objects");
  }
  const asked = search.get("columns");
  // Without a columns parameter the first row decides, and the others must have the same keys.
  // With one, a row may lack some of the columns, and keys that it doesn't list are left out of
  // the statement.
  const names = asked ? parseNames(asked) : Object.keys(rows[0] ?? {});
  if (!asked && rows.some((row) => !hasSameKeys(row, names))) {
    throw new RestError(400, "PGRST102", "All object keys must match");
  }
  const columns = names.map((name) => {
    const column = relation.columns.find((one) => one.name === name);
    if (column) return column;
    const message = `Could not find the '${name}' column of '${relation.name}' in the schema cache`;
    throw new RestError(400, "PGRST204", message);
  });
  for (const row of rows) refuseNonNumbers(row, columns);
  // The text goes on as it came, so 9007199254740993 keeps its last digit, which a JavaScript
  // number would lose. A single object gets brackets, because the SQL expects a list.
  return { text: Array.isArray(value) ? text : `[${text}]`, columns, count: rows.length };
}

export const mostValuesOf = (role: string) => MOST_VALUES[role === "anon" ? "guest" : "staff"];

/** Each row has its rules and triggers, while others wait. This server's own key copies whole databases. */
export function refuseMany(rows: unknown, most: number, role: string) {
  if (!Array.isArray(rows) || rows.length <= most || role === "service_role") return;
  throw new Unacceptable(413, `At most ${most} rows are written at once`);
}

/** The same for lists and the fields of records within what a function is given. */
export function refuseLongLists(value: unknown, most: number, role: string) {
  if (typeof value !== "object" || !value) return;
  // Lists and objects are treated alike, so an object with too many fields is refused as well, at
  // whatever depth it stands.
  const parts = Object.values(value);
  refuseMany(parts, most, role);
  for (const part of parts) refuseLongLists(part, most, role);
}

/** PostgreSQL reads a list also from one text, such as "{a,b}". */
export function refuseListsInWords(
  given: Record<string, unknown>,
  fields: readonly { name: string; type: string }[],
  most: number,
  role: string,
) {
  for (const { name, type } of fields) {
    const value = given[name];
    // Commas within quotes count too: {"a,b",c} makes three parts of two elements.
    if (typeof value === "string" && type.endsWith("[]")) refuseMany(value.split(","), most, role);
  }
}

/** The database reads the words "NaN" and "Infinity" as numbers, and every sum that counts them is ruined. */
export function refuseNonNumbers(
  given: Record<string, unknown>,
  fields: readonly { name: string; type: string }[],
) {
  for (const { name, type } of fields) {
    const value = given[name];
    // JSON has no such numbers, so they can only come as strings. " -inf " is caught and "info" is
    // not; a text column may hold either.
    const isWord = typeof value === "string" && /^\s*[+-]?(nan|inf(inity)?)\s*$/i.test(value);
    if (isWord && /^(numeric|real|double)/.test(type)) {
      throw new RestError(400, "22P02", `"${name}" must be a number`);
    }
  }
}

function hasSameKeys(row: object, names: string[]): boolean {
  const keys = Object.keys(row);
  // With equal counts, finding each name is enough to prove the sets equal; the order of the keys
  // doesn't matter.
  return keys.length === names.length && names.every((name) => Object.hasOwn(row, name));
}

export function insertSql(
  statement: Statement,
  relation: Relation,
  body: Body,
  search: URLSearchParams,
  prefer: Map<string, string>,
): string {
  const resolution = prefer.get("resolution");
  const table = `public.${quote(relation.name)}`;
  const names = body.columns.map(({ name }) => quote(name));
  const row = statement.alias();
  const element = statement.alias();
  const values = body.columns.map((column) => {
    const value = `${row}.${quote(column.name)}`;
    if (prefer.get("missing") !== "default" || !column.default) return value;
    // The arrow gives an SQL null only where the key is absent. For {"a": null} it gives a JSON
    // null, so a null that was sent on purpose is kept and doesn't turn into the default.
    const given = `${element}.value -> ${statement.bind(column.name)}::text`;
    return `case when ${given} is null then ${column.default} else ${value} end`;
  });
  // This is a function so that "default values" doesn't bind a body to which the statement never
  // refers.
  const rows = () => `json_array_elements(${statement.bind(body.text)}::json) ${element}`;
  const source = names.length
    ? `(${names.join(", ")}) select ${values.join(", ")} from ${rows()}, ${recordSql(`${element}.value`, row, body.columns)}`
    : "default values";
  return `insert into ${table} as target ${source}${resolution ? conflictSql(relation, body, search, resolution) : ""}`;
}

function conflictSql(relation: Relation, body: Body, search: URLSearchParams, resolution: string) {
  const asked = search.get("on_conflict");
  // Without a key to compare by, the insert stays plain, and a duplicate fails.
  const target = asked ? parseNames(asked) : relation.primaryKey;
  if (!target.length) return "";
  const names = target.map(quote).join(", ");
  // An update needs at least one column to set.
  if (resolution === "ignore-duplicates" || !body.columns.length) {
    return ` on conflict (${names}) do nothing`;
  }
  // Here excluded is the row that could not be inserted. Columns that the body doesn't fill keep
  // their old values.
  const changes = body.columns.map(({ name }) => `${quote(name)} = excluded.${quote(name)}`);
  return ` on conflict (${names}) do update set ${changes.join(", ")}`;
}

export function updateSql(
  statement: Statement,
  reading: Reading,
  relation: Relation,
  body: Body,
  selection: Selection,
  most: number,
): string {
  const target = new Source(relation, "target");
  const row = statement.alias();
  const changes = body.columns.map(({ name }) => `${quote(name)} = ${row}.${quote(name)}`);
  // readBody hands over a list even for a single object, hence the element 0.
  const record = recordSql(`${statement.bind(body.text)}::json -> 0`, row, body.columns);
  const where = whereSql("UPDATE", reading, target, selection, most);
  return `update public.${quote(relation.name)} target set ${changes.join(", ")} from ${record} ${where}`;
}

export function deleteSql(
  reading: Reading,
  relation: Relation,
  selection: Selection,
  most: number,
): string {
  const target = new Source(relation, "target");
  const where = whereSql("DELETE", reading, target, selection, most);
  return `delete from public.${quote(relation.name)} target ${where}`;
}

/** A filter forgotten by mistake must not change a whole table, nor one that fits too many rows keep everybody waiting. */
function whereSql(
  verb: string,
  reading: Reading,
  target: Source,
  selection: Selection,
  most: number,
): string {
  const conditions = reading.conditions(target, selection);
  // This has to come before the guard below is added, or the guard itself would pass for a filter.
  if (!conditions.length) throw new RestError(400, "21000", `${verb} requires a WHERE clause`);
  // An equality on a key of one column hits one row at most and needs no count. Otherwise, looking
  // for one row more than allowed is enough: with a limit of 1000, a count of 1001 yields a text
  // that can't be cast to boolean, and the statement fails.
  if (most < Number.POSITIVE_INFINITY && !namesRow(target.relation, selection)) {
    // Known before the first row is changed.
    conditions.push(
      `(select case when count(*) <= ${most} then true else ('at most ${most} rows expected, got ' || count(*))::boolean end
        from (${reading.some(target.relation, selection, most + 1)}) chosen)`,
    );
  }
  return `where ${conditions.join(" and ")}`;
}

/** What screens change, they know by its id. */
export const namesRow = ({ primaryKey }: Relation, { conditions }: Selection) =>
  conditions.some(
    (one) =>
      one.kind === "compare" &&
      one.operator === "eq" &&
      !one.isNegated &&
      !one.quantifier &&
      !one.field.path.length &&
      primaryKey.length === 1 &&
      one.field.column === primaryKey[0],
  );

/** A JSON object as a row whose fields have the types of the table. */
export function recordSql(
  json: string,
  alias: string,
  columns: { name: string; type: string }[],
): string {
  // The type is written as it stands, since quotes would make "character varying" a name of its
  // own. It must therefore come from the catalogue and not from the request.
  const fields = columns.map(({ name, type }) => `${quote(name)} ${type}`);
  return `json_to_record(${json}) ${alias}(${fields.join(", ")})`;
}
