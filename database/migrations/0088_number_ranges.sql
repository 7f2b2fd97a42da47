-- Numbers that nobody can reckon with: PostgreSQL stores "not a number" and infinity in a sum of money, and every
-- total that counts it is ruined from then on. No table takes them, whoever writes: the last file calls this for all.

create or replace function limit_numbers() returns void
language plpgsql set search_path = public, pg_temp as $$
declare
  v_table record;
begin
  for v_table in
    select c.oid::regclass as name, array_agg(a.attnum order by a.attnum) as keys,
      string_agg(quote_ident(a.attname), ', ' order by a.attnum) as columns
    from pg_class c
    join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
      and a.atttypid in ('numeric'::regtype, 'real'::regtype, 'double precision'::regtype)
    -- Some tables look at their numbers together with everything else (0001_core.sql).
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
      and not exists (select from pg_constraint where conrelid = c.oid and conname = 'sound_values')
    group by c.oid
  loop
    continue when exists (select from pg_constraint
      where conrelid = v_table.name and conname = 'number_ranges' and conkey @> v_table.keys and conkey <@ v_table.keys);
    execute format('alter table %s drop constraint if exists number_ranges', v_table.name);
    -- One check for the whole table keeps writing fast. "Not a number" counts as greater than all others. An old
    -- row that breaks the rule must not keep the database from opening.
    execute format('alter table %s add constraint number_ranges check (greatest(%s) < 1e15 and least(%2$s) > -1e15) not valid',
      v_table.name, v_table.columns);
  end loop;
end $$;
