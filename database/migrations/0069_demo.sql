-- Demo restaurants show a believable evening whenever somebody looks, and can be put back to how
-- they were delivered.

create table if not exists demo_baselines (
  restaurant_id uuid not null references restaurants on delete cascade,
  table_name text not null,
  records jsonb not null,
  taken_at timestamptz not null default now(),
  primary key (restaurant_id, table_name)
);
alter table demo_baselines enable row level security;
revoke all on demo_baselines from anon, authenticated;

-- Where a restaurant's records lie, and by which column they belong to it.
create or replace function tables_of_restaurant() returns table (table_name text, owner_column text, insertable text)
language sql stable as $$
  select c.relname::text, max(a.attname) filter (where a.attname = 'restaurant_id' or c.relname = 'restaurants' and a.attname = 'id'),
    string_agg(quote_ident(a.attname), ', ') filter (where a.attgenerated = '')
  from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
  where c.relnamespace = 'public'::regnamespace and c.relkind = 'r' and c.relname <> 'demo_baselines'
  group by c.relname
  having bool_or(a.attname = 'restaurant_id' or c.relname = 'restaurants')
$$;

-- Whoever fills a demo restaurant calls this at the end.
create or replace function keep_demo_baseline(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table record;
begin
  delete from demo_baselines where restaurant_id = p_restaurant;
  for v_table in select * from tables_of_restaurant() loop
    execute format('insert into demo_baselines (restaurant_id, table_name, records)
      select $1, %L, jsonb_agg(to_jsonb(t)) from %I t where %I = $1 having count(*) > 0',
      v_table.table_name, v_table.table_name, v_table.owner_column) using p_restaurant;
  end loop;
end $$;

-- Moves records from the moment they were made to now. What happened on that day stays as long ago
-- as it was, so the kitchen's tickets are minutes old; earlier days move by whole days, so lunch
-- stays at noon in the reports. Without a restaurant, everything moves.
create or replace function shift_demo_instants(p_made_at timestamptz, p_restaurant uuid default null)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_zone text;
  v_made date;
  v_days integer;
  v_day_start timestamptz;
  -- Joined below, it would be worked out for every column.
  v_owners jsonb := '{}';
  v_table record;
begin
  select coalesce((select timezone from restaurants where p_restaurant is null or id = p_restaurant
    group by 1 order by count(*) desc limit 1), 'UTC') into v_zone;
  v_made := (p_made_at at time zone v_zone) - interval '4 hours';
  v_days := ((now() at time zone v_zone) - interval '4 hours')::date - v_made;
  v_day_start := (v_made + time '04:00') at time zone v_zone;

  if p_restaurant is not null then
    select jsonb_object_agg(table_name, owner_column) into v_owners from tables_of_restaurant();
  end if;
  -- Triggers would date the records anew and count them twice.
  perform set_config('session_replication_role', 'replica', true);
  if p_restaurant is null then
    -- Which days of an outlet are billed follows from the dates of its statements, below.
    delete from franchise_billed;
    update franchise_accounts set agreed_until = null;
    update restaurants set franchise_policies = franchise_policies
      || jsonb_build_object('_joined_on', (franchise_policies ->> '_joined_on')::date + v_days)
    where franchise_policies ? '_joined_on';
  end if;
  for v_table in
    select format('%I.%I', n.nspname, c.relname) as name,
      string_agg(case t.typname
        when 'date' then format('%1$I = %1$I + $1', a.attname)
        when 'timestamptz' then format(case c.relname
          -- A plan keeps to the clock.
          when 'shifts' then '%1$I = %1$I + make_interval(days => $1)'
          -- Guests book for a quarter past, not for seven past.
          when 'reservations' then '%1$I = date_bin(''15 minutes'', %1$I + case when %1$I < $3 then make_interval(days => $1) else $2 end,
            ''2020-01-01 00:00+00'')'
          else '%1$I = %1$I + case when %1$I < $3 then make_interval(days => $1) else $2 end' end, a.attname)
      end, ', ') as changes,
      -- Within the day the long history stays as it is, which saves nearly all the work.
      string_agg(case when v_days <> 0 then format('%I is not null', a.attname)
        when t.typname = 'date' then 'false' else format('%I >= $3', a.attname) end, ' or ') as any_moved,
      v_owners ->> c.relname as owner_column
    from pg_attribute a
    join pg_class c on c.oid = a.attrelid and c.relkind = 'r' and pg_relation_size(c.oid) > 0
    join pg_namespace n on n.oid = c.relnamespace and n.nspname in ('public', 'auth', 'storage')
    join pg_type t on t.oid = a.atttypid and t.typname in ('timestamptz', 'date')
    where a.attnum > 0 and not a.attisdropped and a.attgenerated = ''
      -- Baselines keep their records as they were, and so their date.
      and c.relname <> 'demo_baselines' and (p_restaurant is null or n.nspname = 'public' and v_owners ? c.relname)
      -- Wages are paid for a month of the calendar, and it stays the same month.
      and not (t.typname = 'date' and c.relname in ('payroll_runs', 'payroll_slips', 'payroll_payments'))
    group by name, c.relname
  loop
    execute format('update %s set %s where (%s) and %s', v_table.name, v_table.changes, v_table.any_moved,
      case when p_restaurant is null then 'true' else format('%I = $4', v_table.owner_column) end)
    using v_days, now() - p_made_at, v_day_start, p_restaurant;
  end loop;
  perform set_config('session_replication_role', 'origin', true);
  if p_restaurant is null then
    perform take_as_billed(i) from (select * from franchise_invoices where status <> 'cancelled' order by created_at) i;
  end if;
end $$;

create or replace function restore_demo_baseline(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_made_at timestamptz;
  v_table record;
  v_columns text;
begin
  select min(taken_at) into v_made_at from demo_baselines where restaurant_id = p_restaurant;
  if v_made_at is null then raise exception 'This demo restaurant has nothing to go back to'; end if;

  -- Whole tables are exchanged: neither counters nor guards nor references have a say until they are.
  perform set_config('session_replication_role', 'replica', true);
  for v_table in
    select t.*, b.records from tables_of_restaurant() t
    left join demo_baselines b on b.restaurant_id = p_restaurant and b.table_name = t.table_name
  loop
    execute format('delete from %I where %I = $1', v_table.table_name, v_table.owner_column) using p_restaurant;
    -- What the table has got since they were kept begins as in older rows.
    select string_agg(name, ', ') into v_columns from unnest(string_to_array(v_table.insertable, ', ')) name
    where v_table.records -> 0 ? btrim(name, '"');
    continue when v_columns is null;
    execute format('insert into %1$I (%2$s) overriding system value
      select %2$s from jsonb_populate_recordset(null::%1$I, $1)', v_table.table_name, v_columns)
    using v_table.records;
  end loop;
  perform shift_demo_instants(v_made_at, p_restaurant);
  -- It may have been kept before they had numbers, and payments keys.
  perform number_older_counts();
  perform link_older_payments(p_restaurant);
  update orders set received = null where restaurant_id = p_restaurant and status <> all (ended_states());
end $$;

create or replace function reset_demo_restaurant(p_restaurant_id uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid;
begin
  for v_restaurant in
    select id from restaurants
    where is_demo and (p_restaurant_id is null or id = p_restaurant_id) and has_restaurant_permission(id, 'settings')
    order by id for update
  loop
    perform restore_demo_baseline(v_restaurant);
  end loop;
  if not found then
    raise exception 'There is no demo restaurant here that you may reset' using errcode = '42501';
  end if;
end $$;

grant execute on function reset_demo_restaurant to authenticated;
