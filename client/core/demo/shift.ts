import type { Query } from "../../../backend/database";

/**
 * Moves the demo's records from the time they were made to now. What happened on the day of the image stays as
 * long ago as it was, so the kitchen's tickets are minutes old; earlier days move by whole days, so lunch stays
 * at noon in the reports.
 */
export async function shiftInstants(query: Query, builtAt: string) {
  const { rows } = await query(
    `with zone as (
      select coalesce((select timezone from public.restaurants group by 1 order by count(*) desc limit 1), 'UTC') as name
    ), business as (
      select name, (($1::timestamptz at time zone name) - interval '4 hours')::date as built,
        ((now() at time zone name) - interval '4 hours')::date as today
      from zone
    )
    select today - built as days, extract(epoch from now() - $1::timestamptz) as seconds,
      ((built + time '04:00') at time zone name)::text as day_start
    from business`,
    [builtAt],
  );
  const { days, seconds, day_start } = rows[0] as Record<string, string>;

  const { rows: tables } = await query(
    `select format('%I.%I', n.nspname, c.relname) as name,
      string_agg(case t.typname
        when 'date' then format('%1$I = %1$I + $days', a.attname)
        else format('%1$I = %1$I + case when %1$I < $day_start then $whole else $exact end', a.attname)
      end, ', ') as changes,
      string_agg(format('%I is not null', a.attname), ' or ') as any_given
    from pg_attribute a
    join pg_class c on c.oid = a.attrelid and c.relkind = 'r'
    join pg_namespace n on n.oid = c.relnamespace and n.nspname in ('public', 'auth', 'storage')
    join pg_type t on t.oid = a.atttypid and t.typname in ('timestamptz', 'date')
    where a.attnum > 0 and not a.attisdropped and a.attgenerated = ''
    group by 1`,
  );
  const values: Record<string, string> = {
    $days: `${days}`,
    $whole: `interval '${days} days'`,
    $exact: `interval '${seconds} seconds'`,
    $day_start: `timestamptz '${day_start}'`,
  };
  // Triggers would date the records anew and count them twice.
  await query("set local session_replication_role = replica");
  for (const { name, changes, any_given } of tables as Record<string, string>[]) {
    const set = changes?.replace(/\$\w+/g, (word) => values[word] ?? word);
    await query(`update ${name} set ${set} where ${any_given}`);
  }
}
