import type { Database } from "../backend/database";

/**
 * What the checks let a column hold, as a type, by `table.column`: lists as they stand in a check, and those of functions
 * such as `order_states()`, of which `lists` has the types. A table whose check asks a function (`is_sound_order`) has them there.
 */
export async function readAllowedValues(
  database: Database,
  lists: ReadonlyMap<string, string>,
): Promise<Map<string, string>> {
  const checks = await database.exec(`select c.conrelid::regclass::text as relation,
      pg_get_constraintdef(c.oid) as check, p.prosrc as rule
    from pg_constraint c
    left join pg_depend d on d.classid = 'pg_constraint'::regclass and d.objid = c.oid and d.refclassid = 'pg_proc'::regclass
    left join pg_proc p on p.oid = d.refobjid and p.proargtypes[0] = (select reltype from pg_class where oid = c.conrelid)
    where c.contype = 'c' and c.connamespace = 'public'::regnamespace`);
  const values = new Map<string, string>();
  for (const { relation, check, rule } of checks) {
    const [, column, list] = ONE_OF.exec(String(check)) ?? [];
    if (column && list) values.set(`${relation}.${column}`, typeOfList(list));
    for (const [, asked, name = ""] of `${check} ${rule}`.matchAll(ONE_OF_FUNCTION)) {
      const type = lists.get(name);
      if (type) values.set(`${relation}.${asked}`, type);
    }
  }
  return values;
}

// A check that allows more than its list ("… or it is paid") says nothing about the column alone.
const ONE_OF = /^CHECK \(\((\w+) = ANY \(ARRAY\[(.*)\]\)\)\)( NOT VALID)?$/;
const ONE_OF_FUNCTION = /(\w+) = any \((?:public\.)?(\w+)\(\)\)/gi;

function typeOfList(list: string): string {
  const entries = [...list.matchAll(/'((?:[^']|'')*)'::text/g)];
  return entries.map(([, entry = ""]) => JSON.stringify(entry.replaceAll("''", "'"))).join(" | ");
}
