/*
 * Turns a call of a database function into one SQL statement, which it plans but doesn't run. The
 * arguments come from the address when the request only reads, otherwise from the JSON body; their
 * names choose among the overloads. A function that returns a plain value or nothing gets a short
 * select. One that returns rows is treated like a table: its result is named `called`, and the
 * filters, order and embedding of the address apply to that.
 */
import { parseJson } from "../incoming";
import type { Catalog, ServerFunction } from "./catalog";
import { RestError } from "./errors";
import { Reading, readSelection } from "./read";
import { type Plan, packRows, type Request } from "./request";
import { quote, Source, Statement } from "./statement";
import {
  mostValuesOf,
  recordSql,
  refuseListsInWords,
  refuseLongLists,
  refuseNonNumbers,
} from "./write";

/** Whoever counts a large store's stock sends all of it at once. */
const LONGEST_LIST = 5_000;

export function callFunction(
  catalog: Catalog,
  name: string,
  request: Request,
  maxRows: number,
): Plan {
  // An unknown name gives an empty list, which `findFunction` answers with 404.
  const overloads = catalog.functions.get(name) ?? [];
  const values = request.isRead ? null : readArguments(request);
  const given = values ? Object.keys(values) : argumentsInAddress(overloads, request.search);
  const called = findFunction(overloads, name, given);

  const statement = new Statement();
  // Arguments that weren't given are left out of the call, so that the database fills in their
  // defaults.
  const types = called.arguments.filter((argument) => given.includes(argument.name));
  if (values) {
    refuseNonNumbers(values, types);
    refuseLongLists(values, LONGEST_LIST, request.role);
    refuseListsInWords(values, types, LONGEST_LIST, request.role);
  }
  const row = statement.alias();
  // Arguments are passed by name, so their order doesn't matter. From a body, `a` becomes a field
  // of the record that is read from the JSON; from the address it becomes a bound value with a
  // cast, like `$1::integer`. If the address repeats a name, its first value counts.
  const call = `public.${quote(name)}(${types
    .map((argument) => {
      const value = values
        ? `${row}.${quote(argument.name)}`
        : `${statement.bind(request.search.get(argument.name))}::${argument.type}`;
      return `${argument.isVariadic ? "variadic " : ""}${quote(argument.name)} := ${value}`;
    })
    .join(", ")})`;
  const from =
    values && types.length
      ? ` from ${recordSql(`${statement.bind(request.body)}::json`, row, types)}`
      : "";

  const { onlyReads } = called;
  // Without columns there is nothing to filter. A void function is still selected, since that is
  // what runs it; a set becomes an array, `[]` when it is empty.
  if (!called.columns) {
    const nothing = { statement, sql: `select ${call}::text${from}`, status: 204, onlyReads };
    if (called.returnsVoid) return nothing;
    const value = called.returnsSet
      ? `select coalesce(json_agg(v), '[]')::text from (select ${call} v${from}) r`
      : `select to_json(${call})::text${from}`;
    return { statement, sql: value, status: 200, isValue: true, onlyReads };
  }

  // Stands in for a table. Under the name of the real one, where the function returns its rows,
  // that table's foreign keys can be found.
  const relation = {
    name: called.relation ?? name,
    columns: called.columns,
    primaryKey: [],
    isView: true,
  };
  // In the address, arguments and filters stand side by side, so the last parameter tells them
  // apart. With a body, the whole address is left to the selection.
  const selection = readSelection(
    request,
    relation,
    catalog,
    (key) => !values && given.includes(key),
  );
  const reading = new Reading(catalog, statement, called.returnsSet ? maxRows : null);
  const rows = request.wantsBody
    ? reading.rows(new Source(relation, statement.alias()), "called", selection)
    : null;
  const total =
    request.prefer.has("count") || !request.wantsBody
      ? reading.count(relation, "called", selection)
      : null;
  const answer = packRows(rows, request.wantsObject || !called.returnsSet, total);
  // `lateral` lets the call use the fields of the record before it. Without a record the call
  // stands alone.
  const source = from ? `${from}, lateral ${call}` : ` from ${call}`;
  // `materialized` makes the database run the function once, even when both the rows and the count
  // read from `called`.
  return {
    statement,
    sql: `with called as materialized (select f.*${source} f) ${answer}`,
    status: 200,
    offset: selection.offset,
    isValue: !called.returnsSet,
    onlyReads,
  };
}

/**
 * An empty body means no arguments. Arrays and null need their own checks, because `typeof` calls
 * them objects too.
 */
function readArguments({ body, role }: Request): Record<string, unknown> {
  const values = body ? parseJson(body, mostValuesOf(role)) : {};
  if (typeof values === "object" && values && !Array.isArray(values)) {
    return values as Record<string, unknown>;
  }
  throw new RestError(400, "PGRST102", "The arguments must be an object");
}

/**
 * With an argument `day`, the address `?day=1&limit=5&day=2` gives only `day`; `limit` is left to
 * the selection. If no function has this name, all keys are kept for the error message.
 */
function argumentsInAddress(overloads: ServerFunction[], search: URLSearchParams): string[] {
  const known = new Set(overloads.flatMap((one) => one.arguments.map(({ name }) => name)));
  const first = overloads.length
    ? [...search.keys()].filter((name) => known.has(name))
    : [...search.keys()];
  return [...new Set(first)];
}

/**
 * An overload fits when it knows all given names and lacks none without a default. With `f(a)` and
 * `f(a, b default 0)`, giving `a` and `b` finds the second, `a` alone fits both and is answered
 * with 300, and `b` alone fits neither and gives 404.
 */
function findFunction(overloads: ServerFunction[], name: string, given: string[]): ServerFunction {
  const fitting = overloads.filter(
    (one) =>
      given.every((key) => one.arguments.some((argument) => argument.name === key)) &&
      one.arguments.every((argument) => argument.hasDefault || given.includes(argument.name)),
  );
  const [first, ...others] = fitting;
  if (!first) {
    const list = given.length ? `(${given.join(", ")})` : " without parameters";
    const searched = given.length ? `with parameters ${given.join(", ")}` : "without parameters";
    throw new RestError(
      404,
      "PGRST202",
      `Could not find the function public.${name}${list} in the schema cache`,
      `Searched for the function public.${name} ${searched}, but no matches were found in the schema cache.`,
    );
  }
  if (others.length) {
    const signatures = fitting.map(
      (one) => `public.${name}(${one.arguments.map((a) => `${a.name} => ${a.type}`).join(", ")})`,
    );
    throw new RestError(
      300,
      "PGRST203",
      `Could not choose the best candidate function between: ${signatures.join(", ")}`,
      null,
      "Try renaming the parameters or the function itself in the database so function overloading can be resolved",
    );
  }
  return first;
}
