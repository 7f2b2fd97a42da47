/*
 * Asks PostgreSQL's own system tables once what the schema `public` holds, and arranges the answer
 * for lookup by name. The query returns a single row with three JSON lists, which is the
 * `CatalogRecord`; `catalogOf` turns it into maps without touching the database, so a record that
 * was written down earlier can take the same path. The types mirror the keys that the SQL builds,
 * and nothing checks them at run time: a field renamed on one side must be renamed on the other.
 */
import type { Database } from "../database";

/**
 * Also describes the output parameters of a function. Those have no default, and their three flags
 * are fixed at false.
 */
export type Column = {
  name: string;
  /**
   * With its modifier for a table's column, such as `numeric(10,2)`; without one for an output
   * parameter.
   */
  type: string;
  /**
   * The expression as SQL text, not its value. A generated column has null here, although
   * `isOptional` is true for it.
   */
  default: string | null;
  isNullable: boolean;
  /** A new row may leave it out. */
  isOptional: boolean;
  /** Nobody may write it. */
  isGenerated: boolean;
};
/**
 * `primaryKey` follows the order within the key, not that of the table, and is empty where there
 * is none. Materialized views count as views; partitioned and foreign tables don't.
 */
export type Relation = { name: string; columns: Column[]; primaryKey: string[]; isView: boolean };
/**
 * The two lists of columns belong together by position: `fromColumns[0]` refers to `toColumns[0]`,
 * and so on.
 */
export type ForeignKey = {
  name: string;
  from: string;
  fromColumns: string[];
  to: string;
  toColumns: string[];
  /** No two rows of `from` share a key: the other side has at most one. */
  isUnique: boolean;
};
/**
 * Only what a caller passes in; pure output parameters are left out. An argument without a name
 * has an empty one. PostgreSQL allows defaults only at the end, so of five arguments with two
 * defaults the fourth and fifth have `hasDefault`.
 */
export type Argument = { name: string; type: string; hasDefault: boolean; isVariadic: boolean };
export type ServerFunction = {
  name: string;
  arguments: Argument[];
  /** It changes nothing. */
  onlyReads: boolean;
  returnsSet: boolean;
  returnsVoid: boolean;
  returns: string;
  /** The fields of a row that it returns; nothing for a single value. */
  columns: Column[] | null;
  /** The table whose rows it returns. */
  relation: string | null;
};

/** What the schema `public` offers. */
export type Catalog = {
  relations: Map<string, Relation>;
  foreignKeys: ForeignKey[];
  /**
   * A list for each name, because PostgreSQL lets functions share one when their arguments differ.
   */
  functions: Map<string, ServerFunction[]>;
};

/** A table that a key of the catalogue names. */
export function relationOf({ relations }: Catalog, name: string): Relation {
  // The query takes only foreign keys with both ends in `public`, so the tables they name are
  // among the relations it lists.
  const relation = relations.get(name);
  if (!relation) throw new Error(`${name} is missing from the catalogue`);
  return relation;
}

/** The catalogue as the database tells it: what can be written down and given to `createBackend`. */
export type CatalogRecord = {
  relations: Relation[];
  foreign_keys: ForeignKey[];
  functions: ServerFunction[];
};

/**
 * The outer select has no `from`, so there is one row even for an empty schema, with `[]` for each
 * list.
 */
export async function readCatalogRecord(database: Database) {
  const { rows } = await database.transaction((query) => query(CATALOG));
  return rows[0] as CatalogRecord;
}

export async function readCatalog(database: Database): Promise<Catalog> {
  return catalogOf(await readCatalogRecord(database));
}

export function catalogOf(found: CatalogRecord): Catalog {
  const functions = new Map<string, ServerFunction[]>();
  for (const one of found.functions) {
    // Overloads stay in the order in which they were found.
    functions.set(one.name, [...(functions.get(one.name) ?? []), one]);
  }
  return {
    relations: new Map(found.relations.map((relation) => [relation.name, relation])),
    foreignKeys: found.foreign_keys,
    functions,
  };
}

/**
 * A key is `isUnique` when a unique index covers some or all of its columns: one on `a` is enough
 * for a key on `a, b`. Indexes with a condition or an expression don't count, for they leave
 * duplicates possible. `conparentid = 0` skips the copies of a key that partitions inherit. A
 * function's `columns` come from its output parameters, otherwise from the row type it returns,
 * and are null for a plain value. `onlyReads` rests on the function being declared stable or
 * immutable. Procedures, aggregates and trigger functions are left out.
 */
const CATALOG = `
with columns as (
  select a.attrelid, json_agg(json_build_object(
      'name', a.attname,
      'type', format_type(a.atttypid, a.atttypmod),
      -- Without the table, which it would wait for when somebody has locked it. A default names none of its columns.
      'default', case when a.attgenerated = '' then pg_get_expr(d.adbin, 0) end,
      'isNullable', not a.attnotnull,
      'isOptional', not a.attnotnull or d.oid is not null or a.attidentity <> '',
      'isGenerated', a.attgenerated <> '' or a.attidentity = 'a'
    ) order by a.attnum) as list
  from pg_attribute a
  left join pg_attrdef d on d.adrelid = a.attrelid and d.adnum = a.attnum
  where a.attnum > 0 and not a.attisdropped
  group by a.attrelid
),
relations as (
  select c.relname as name, columns.list as columns, c.relkind in ('v', 'm') as "isView", coalesce((
      select json_agg(a.attname order by k.position)
      from pg_constraint p, unnest(p.conkey) with ordinality k(attnum, position), pg_attribute a
      where p.conrelid = c.oid and p.contype = 'p' and a.attrelid = c.oid and a.attnum = k.attnum
    ), '[]') as "primaryKey"
  from pg_class c
  join columns on columns.attrelid = c.oid
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p', 'v', 'm', 'f')
),
foreign_keys as (
  select k.conname as name, f.relname as "from", t.relname as "to",
    (select json_agg(a.attname order by i) from unnest(k.conkey) with ordinality u(n, i)
      join pg_attribute a on a.attrelid = k.conrelid and a.attnum = u.n) as "fromColumns",
    (select json_agg(a.attname order by i) from unnest(k.confkey) with ordinality u(n, i)
      join pg_attribute a on a.attrelid = k.confrelid and a.attnum = u.n) as "toColumns",
    exists (
      select from pg_index x
      where x.indrelid = k.conrelid and x.indisunique and x.indpred is null
        and x.indkey::int2[] <@ k.conkey and not 0 = any (x.indkey::int2[])
    ) as "isUnique"
  from pg_constraint k
  join pg_class f on f.oid = k.conrelid
  join pg_class t on t.oid = k.confrelid
  where k.contype = 'f' and k.conparentid = 0
    and f.relnamespace = 'public'::regnamespace and t.relnamespace = 'public'::regnamespace
),
functions as (
  select p.proname as name, p.provolatile <> 'v' as "onlyReads", p.proretset as "returnsSet", p.prorettype = 'void'::regtype as "returnsVoid",
    format_type(p.prorettype, null) as returns,
    r.relname as relation,
    coalesce((
      select json_agg(json_build_object(
          'name', a.name,
          'type', format_type(a.type, null),
          'hasDefault', a.number > p.pronargs - p.pronargdefaults,
          'isVariadic', a.mode = 'v'
        ) order by a.number)
      from (
        select u.type, coalesce(p.proargnames[u.i], '') as name, coalesce(p.proargmodes[u.i], 'i') as mode,
          row_number() over (order by u.i) as number
        from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[])) with ordinality u(type, i)
        where coalesce(p.proargmodes[u.i], 'i') in ('i', 'b', 'v')
      ) a
    ), '[]') as arguments,
    coalesce(
      (select json_agg(json_build_object('name', p.proargnames[u.i], 'type', format_type(u.type, null),
            'default', null, 'isNullable', false, 'isOptional', false, 'isGenerated', false) order by u.i)
        from unnest(p.proallargtypes) with ordinality u(type, i)
        where p.proargmodes[u.i] in ('o', 'b', 't')),
      (select list from columns where columns.attrelid = t.typrelid)
    ) as columns
  from pg_proc p
  join pg_type t on t.oid = p.prorettype
  left join pg_class r on r.oid = t.typrelid and r.relnamespace = 'public'::regnamespace and r.relkind <> 'c'
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype not in ('trigger'::regtype, 'event_trigger'::regtype)
)
select
  (select coalesce(json_agg(r), '[]') from relations r) as relations,
  (select coalesce(json_agg(k), '[]') from foreign_keys k) as foreign_keys,
  (select coalesce(json_agg(f), '[]') from functions f) as functions`;
