import type { Caller, Database, Row } from "../database";

export type Change = {
  schema: string;
  table: string;
  relation: string;
  type: "INSERT" | "UPDATE" | "DELETE";
  at: string;
  new_row: Row | null;
  old_row: Row | null;
  /** The columns that old rows are published with; null stands for all. */
  key: string[] | null;
};

/** Marks that somebody listens; from now on changes are kept. */
export async function startRecording(database: Database) {
  await database.transaction(async (query) => {
    await query("select realtime.watch_published_tables()");
    await query(`insert into realtime.audience (present_until) values (now() + interval '2 minutes')
      on conflict (id) do update set present_until = excluded.present_until`);
  });
}

/**
 * What was committed after `moment`, oldest first, and the moment up to which this is all: unless nothing is
 * recorded any more. A database that failed forgets who listens.
 */
export async function readChanges(database: Database, moment: string) {
  const { rows } = await database.transaction((query) =>
    query(
      `select pg_current_snapshot()::text as moment,
        exists (select from realtime.audience where present_until > now()) as "isRecording", (
        select coalesce(jsonb_agg(jsonb_build_object(
          'schema', n.nspname, 'table', r.relname, 'relation', c.relation::text, 'type', c.type, 'at', c.at,
          'new_row', c.new_row, 'old_row', c.old_row,
          'key', case when r.relreplident <> 'f' then array(
            select attname from pg_index i join pg_attribute a on a.attrelid = r.oid and a.attnum = any(i.indkey)
            where i.indrelid = r.oid and i.indisprimary
          ) end
        ) order by c.id), '[]')
        from realtime.changes c join pg_class r on r.oid = c.relation join pg_namespace n on n.oid = r.relnamespace
        where not pg_visible_in_snapshot(c.transaction, $1::pg_snapshot)
      ) as changes`,
      [moment],
    ),
  );
  return rows[0] as { moment: string; isRecording: boolean; changes: Change[] };
}

export async function currentMoment(database: Database) {
  const { rows } = await database.transaction((query) =>
    query("select pg_current_snapshot()::text as moment"),
  );
  return String(rows[0]?.moment);
}

/** Forgets what every reader has had time to read. */
export async function trimChanges(database: Database, moment: string) {
  await database.transaction((query) =>
    query(
      `delete from realtime.changes
      where at < now() - interval '1 minute' and pg_visible_in_snapshot(transaction, $1::pg_snapshot)`,
      [moment],
    ),
  );
}

/** Those of the changes' rows, new and old, that the caller may read. */
export async function findReadable(database: Database, caller: Caller, changes: Set<Change>) {
  const tables = new Map<string, Row[]>();
  for (const { relation, new_row, old_row } of changes) {
    const rows = tables.get(relation) ?? [];
    tables.set(relation, rows);
    for (const row of [new_row, old_row]) if (row) rows.push(row);
  }
  const [answer] = await database.run(
    { ...caller, readOnly: true },
    `select json_agg(realtime.readable(relation::oid, rows) order by place)
    from json_to_recordset($1::json) as question (place int, relation text, rows jsonb)`,
    [JSON.stringify([...tables].map(([relation, rows], place) => ({ place, relation, rows })))],
  );
  const positions: number[][] = JSON.parse(answer?.[0] ?? "[]");
  const all = [...tables.values()];
  return new Set(
    positions.flatMap((found, table) => found.map((position) => all[table]?.[position - 1] as Row)),
  );
}
