import { readFileSync, writeFileSync } from "node:fs";
import type { Database } from "../backend/database";
import {
  type Catalog,
  type Column,
  type ForeignKey,
  type Relation,
  readCatalog,
  type ServerFunction,
} from "../backend/rest/catalog";
import { openTestBackend } from "../backend/testing";
import { readAllowedValues } from "./allowed-values";
import { typeOfAnswers } from "./answer-types";
import { agreeingGateway, exampleAnswers } from "./example-answers";

// `npm run types` writes what supabase-js is typed with, and the countries' codes that screens need; `-- --check` fails
// when a file is out of date.

/** Whose state an answer tells, by what its record is called there: a payment's, where the answer itself has one. */
const STATES: Record<string, string> = {
  "": "payment_transactions",
  started: "payment_transactions",
  payment: "payment_transactions",
  order: "orders",
  items: "order_items",
  calls: "service_calls",
};
const typeOfState = (field: string, holder: string) =>
  field === "status" ? values.get(`${STATES[holder]}.status`) : undefined;

const back = await openTestBackend({ outside: agreeingGateway });
const { database } = back;
const lists = await readLists();
const values = await readAllowedValues(database, lists);
const answers = await exampleAnswers(back);
const open = await functionsOfPages();
const published = await publishedTables();
const files = {
  "backend/schema.ts": schemaTypes(await readCatalog(database)),
  "client/core/guests/dialling-codes.ts": await diallingCodes(database),
};
await database.close();

for (const [name, text] of Object.entries(files)) {
  const file = new URL(`../${name}`, import.meta.url);
  if (!process.argv.includes("--check")) {
    writeFileSync(file, text);
  } else if (readFileSync(file, "utf8") !== text) {
    console.error(`${name} is out of date: run \`npm run types\` and commit it.`);
    process.exitCode = 1;
  }
}

async function diallingCodes(from: Database): Promise<string> {
  const read = (sql: string) => from.transaction((query) => query(sql));
  const { rows } = await read("select * from dialling_codes()");
  const { rows: codes } = await read("select country_codes() as pattern");
  const lines = rows.map(({ currency, zone, code, fewest_digits, trunk }) => {
    const place = zone ? `"${currency} ${zone}"` : currency;
    return `  ${place}: ["${code}", ${fewest_digits}, "${trunk}"],`;
  });
  return `// Written by \`npm run types\` from the server's list. Do not edit.

/** All codes as a pattern: none begins another. */
export const COUNTRY_CODE =
  ${JSON.stringify(codes[0]?.pattern)};

/** By currency, and by time zone where countries share one: the code, the fewest digits behind it, what is dialled first at home. */
export const DIALLING_CODES: Record<string, readonly [string, number, string]> = {
${lines.join("\n")}
};
`;
}

/** Pages call no others: a forgotten grant is a wrong type, and not a refusal at the till. */
async function functionsOfPages(): Promise<Set<unknown>> {
  const names =
    await database.exec(`select proname as name from pg_proc where pronamespace = 'public'::regnamespace
    and (has_function_privilege('anon', oid, 'execute') or has_function_privilege('authenticated', oid, 'execute'))`);
  return new Set(names.map(({ name }) => name));
}

async function publishedTables(): Promise<string[]> {
  const names = await database.exec(
    "select tablename as name from pg_publication_tables where pubname = 'supabase_realtime'",
  );
  return names.map(({ name }) => JSON.stringify(name)).sort();
}

/** What functions like `staff_roles()` list, each as a type of one entry: a `Record<Role, …>` then lacks a new entry wherever it is missing. */
async function readLists(): Promise<Map<string, string>> {
  const names =
    await database.exec(`select proname as name from pg_proc where pronamespace = 'public'::regnamespace
    and provolatile = 'i' and pronargs = 0 and prorettype = 'text[]'::regtype`);
  const lists = new Map<string, string>();
  for (const { name } of names) {
    const entries = await database.exec(`select unnest(${name}()) as entry`);
    const type = entries.map(({ entry }) => JSON.stringify(entry)).join(" | ");
    lists.set(String(name), type);
  }
  return lists;
}

function schemaTypes({ relations, foreignKeys, functions }: Catalog): string {
  // One line for each table and function, so that two branches that add some merge by themselves.
  const tables = sorted([...relations.values()]).map((relation) => {
    const keys = foreignKeys.filter((key) => key.from === relation.name);
    return {
      isView: relation.isView,
      line: `      ${relation.name}: ${relationType(relation, keys)};`,
    };
  });
  const lines = (isView: boolean) =>
    tables.filter((one) => one.isView === isView).map(({ line }) => line);
  return `// Written by \`npm run types\` from the migrations. Do not edit.

export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

export type Database = {
  public: {
    Tables: {
${lines(false).join("\n")}
    };
    Views: {
${lines(true).join("\n")}
    };
    Functions: {
${[...functions.keys()]
  .filter((name) => open.has(name))
  .sort()
  .map(
    (name) => `      ${name}: ${(functions.get(name) ?? []).map(functionType).sort().join(" | ")};`,
  )
  .join("\n")}
    };
    Enums: {};
    CompositeTypes: {};
  };
};

/** An entry of a list that the server keeps: \`Listed["payment_gateways"]\` is one of them. */
export type Listed = {
${[...lists]
  .sort()
  .map(([name, type]) => `  ${name}: ${type};`)
  .join("\n")}
};

/** Tables whose changes the server tells (\`publish_changes\`): a page that follows another one hears nothing. */
export type Published = ${published.join(" | ")};

/** A stored row of a table: \`Row<"orders">["status"]\` is one of an order's states. */
export type Row<Table extends keyof Database["public"]["Tables"]> = Database["public"]["Tables"][Table]["Row"];
`;
}

function relationType({ name, columns: stored, isView }: Relation, keys: ForeignKey[]): string {
  const columns = stored.map((one) => ({
    ...one,
    written: values.get(`${name}.${one.name}`) ?? typeScript(one.type),
  }));
  const parts = [
    `Row: ${fields(columns, (one) => `${one.name}: ${orNull(one.written, isView || one.isNullable)}`)}`,
    `Insert: ${fields(columns, (one) => `${one.name}${one.isOptional ? "?" : ""}: ${writable(one)}`)}`,
    `Update: ${fields(columns, (one) => `${one.name}?: ${writable(one)}`)}`,
    `Relationships: [${sorted(keys).map(relationshipType).join(", ")}]`,
  ];
  return `{ ${parts.join("; ")} }`;
}

function writable({ written, isNullable, isGenerated }: Column & { written: string }): string {
  return isGenerated ? "never" : orNull(written, isNullable);
}

function relationshipType(key: ForeignKey): string {
  const [name, columns, to, toColumns] = [key.name, key.fromColumns, key.to, key.toColumns].map(
    (value) => JSON.stringify(value),
  );
  return `{ foreignKeyName: ${name}; columns: ${columns}; isOneToOne: ${key.isUnique}; referencedRelation: ${to}; referencedColumns: ${toColumns} }`;
}

function functionType(one: ServerFunction): string {
  const args = one.arguments.map(
    ({ name, type, hasDefault }) =>
      `${name}${hasDefault ? "?" : ""}: ${orNull(typeScript(type), true)}`,
  );
  const row = one.relation
    ? `Database["public"]["Tables"]["${one.relation}"]["Row"]`
    : one.columns
      ? fields(one.columns, ({ name, type }) => `${name}: ${typeScript(type)}`)
      : one.returnsVoid
        ? "undefined"
        : answers.has(one.name)
          ? typeOfAnswers(answers.get(one.name) ?? [], typeOfState)
          : (listType(one.name) ?? typeScript(one.returns));
  const origin = one.relation
    ? `; SetofOptions: { from: "*"; to: "${one.relation}"; isOneToOne: ${!one.returnsSet}; isSetofReturn: ${one.returnsSet} }`
    : "";
  const list = args.length ? `{ ${args.join("; ")} }` : "never";
  return `{ Args: ${list}; Returns: ${row}${one.returnsSet ? "[]" : ""}${origin} }`;
}

function listType(name: string) {
  const entry = lists.get(name);
  return entry && `(${entry})[]`;
}

function fields<C extends Column>(columns: C[], write: (column: C) => string): string {
  return `{ ${columns.map(write).join("; ")} }`;
}

function orNull(type: string, isNullable: boolean): string {
  return isNullable && type !== "Json" ? `${type} | null` : type;
}

function typeScript(type: string): string {
  if (type.endsWith("[]")) return `${typeScript(type.slice(0, -2))}[]`;
  if (/^(smallint|integer|bigint|numeric|real|double precision)/.test(type)) return "number";
  if (type === "boolean") return "boolean";
  if (type === "json" || type === "jsonb") return "Json";
  return "string";
}

function sorted<T extends { name: string }>(list: T[]): T[] {
  return list.sort((a, b) => (a.name < b.name ? -1 : 1));
}
