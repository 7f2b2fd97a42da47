/*
 * Turns a request on a table into a Plan, without running it. A read selects from the table
 * itself; a write puts its change into a "with written" clause and builds the answer from the rows
 * that clause returns. Either way one Statement collects the bound values and aliases, so all
 * pieces of the SQL have to be built with the same one.
 */
import type { Catalog, Relation } from "./catalog";
import { RestError } from "./errors";
import { Reading, readSelection, type Selection } from "./read";
import { type Plan, packRows, type Request } from "./request";
import { quote, Source, Statement } from "./statement";
import { type Body, deleteSql, insertSql, namesRow, readBody, updateSql } from "./write";

/** In bytes. One long text in a thousand rows would fill the disk, and keep everybody waiting for minutes. */
const MOST_COPIED = 200_000;

export function askTable(catalog: Catalog, name: string, request: Request, maxRows: number): Plan {
  const relation = catalog.relations.get(name);
  if (!relation) {
    const message = `Could not find the table 'public.${name}' in the schema cache`;
    // Schema.use knows this code: it may read the catalogue anew and do the work once more, so a
    // table created a moment ago can still be found.
    throw new RestError(404, "PGRST205", message);
  }
  const selection = readSelection(request, relation, catalog);
  if (!request.isRead) {
    // A write sends rows back only when asked to, whereas readRequest takes a missing preference
    // for a yes.
    const wantsBody = request.prefer.get("return") === "representation";
    return writeTable(catalog, relation, { ...request, wantsBody }, selection, maxRows);
  }

  const statement = new Statement();
  const reading = new Reading(catalog, statement, maxRows);
  const from = `public.${quote(relation.name)}`;
  // Without a body the total is all there is to tell, so it is counted even if no count was asked
  // for.
  const isCounted = request.prefer.has("count") || !request.wantsBody;
  const rows = request.wantsBody
    ? reading.rows(new Source(relation, statement.alias()), from, selection)
    : null;
  const total = isCounted ? reading.count(relation, from, selection) : null;
  const sql = packRows(rows, request.wantsObject, total);
  return { statement, sql, status: 200, offset: selection.offset };
}

function writeTable(
  catalog: Catalog,
  relation: Relation,
  request: Request,
  selection: Selection,
  maxRows: number,
): Plan {
  const { method, search, prefer, wantsBody, wantsObject } = request;
  const statement = new Statement();
  const reading = new Reading(catalog, statement, null);
  const status = method === "POST" ? 201 : wantsBody ? 200 : 204;

  // This server's own key copies whole databases.
  const most = request.role === "service_role" ? Number.POSITIVE_INFINITY : maxRows;
  const body = method === "DELETE" ? null : readBody(relation, request, maxRows);
  const isForMany = method === "PATCH" && !namesRow(relation, selection);
  // A text of 50,000 characters may go into 4 rows, and one beyond 200,000 still into one.
  const copies = body && isForMany ? Math.max(1, Math.floor(MOST_COPIED / body.text.length)) : 1;
  const change = body ? writeSql(body) : deleteSql(reading, relation, selection, most);
  // An update that names no columns has nothing to set, so the table isn't touched.
  if (!change) return { statement, sql: "select '[]', '0', '0'", status };
  const written = new Source(relation, "written");
  // What the filters chose to change need not match them afterwards.
  const rows = wantsBody
    ? reading.rows(written, "written", { ...selection, conditions: [] })
    : null;
  // This has to follow the building of rows, which fills written.used. If no column is read, the
  // constant keeps the clause valid and the rows countable.
  const returning =
    [...written.used].map((name) => `target.${quote(name)}`).join(", ") || "1 as one";
  // Too many or too few rows must undo the change, so the statement itself has to fail.
  const total = wantsObject
    ? "(select case count(*) when 1 then 1 else ('single row expected, got ' || count(*))::int end from written)"
    : "(select count(*) from written)";
  // Change and answer are one statement: with three rows, the cast of "single row expected, got 3"
  // to int fails and takes the change back.
  const sql = `with written as (${change} returning ${returning}) ${packRows(rows, wantsObject, total)}`;
  return { statement, sql, status, rows: body?.count, copies };

  function writeSql(body: Body): string | null {
    if (method === "POST") return insertSql(statement, relation, body, search, prefer);
    if (method !== "PATCH") {
      throw new RestError(405, "PGRST117", `Unsupported HTTP method: ${method}`);
    }
    return body.columns.length
      ? updateSql(
          statement,
          reading,
          relation,
          body,
          selection,
          isForMany ? Math.min(most, copies) : most,
        )
      : null;
  }
}
