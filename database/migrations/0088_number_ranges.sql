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

-- A date of the year 200000, typed with a digit too many, ends a screen, and keeps a server busy that counts up to it. Not a
-- check of the table: a row from earlier days must not refuse its other changes.
create or replace function refuse_far_date() returns trigger language plpgsql as $$
begin
  raise exception 'Check the dates: a year has four digits' using errcode = '23514';
end $$;

-- For what people enter. In bills and payments the server writes every date itself (0001_core.sql).
create or replace function limit_dates() returns void
language plpgsql set search_path = public, pg_temp as $$
declare
  v_table record;
begin
  for v_table in
    select c.oid::regclass as name, string_agg(quote_ident(a.attname), ', ' order by a.attnum) as columns,
      string_agg(format('new.%I not between %L and %L', a.attname, '0001-01-01', '9999-12-31'), ' or ' order by a.attnum) as is_far
    from pg_class c
    join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
      and a.atttypid in ('date'::regtype, 'timestamptz'::regtype)
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
      and (has_column_privilege('authenticated', c.oid, a.attnum, 'insert') or has_column_privilege('authenticated', c.oid, a.attnum, 'update'))
      and not exists (select from pg_constraint where conrelid = c.oid and conname = 'sound_values')
    group by c.oid
  loop
    -- Its name sorts behind those of triggers that know what is wrong more exactly.
    execute format('create or replace trigger years_have_four_digits before insert or update of %s on %s
      for each row when (%s) execute function refuse_far_date()', v_table.columns, v_table.name, v_table.is_far);
  end loop;
end $$;
