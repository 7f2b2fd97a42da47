-- A record stays with its restaurant. Whoever works at two could otherwise make one where he may, and move it to where he
-- may not: a guest with points, a dish, a coupon. The last file calls this for all tables.
create or replace function keep_restaurant() returns trigger language plpgsql as $$
begin
  raise exception 'A record stays with its restaurant' using errcode = '42501';
end $$;

create or replace function keep_restaurants() returns void language plpgsql set search_path = public, pg_temp as $$
declare
  v_table regclass;
begin
  for v_table in
    select c.oid from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attname = 'restaurant_id'
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
      and has_column_privilege('authenticated', c.oid, a.attnum, 'update')
  loop
    execute format('create or replace trigger keep_restaurant before update of restaurant_id on %s for each row
      when (new.restaurant_id <> old.restaurant_id and is_client_write()) execute function keep_restaurant()', v_table);
  end loop;
  -- New tables are watched, too.
  perform watch_tables();
end $$;

-- When a record was made is the server's to say: of two guests with one number, the first is the one whose it is.
create or replace function keep_time_made() returns trigger language plpgsql as $$
begin
  if is_client_write() then new.created_at := case tg_op when 'INSERT' then clock_timestamp() else old.created_at end; end if;
  return new;
end $$;

create or replace function keep_times_made() returns void language plpgsql set search_path = public, pg_temp as $$
declare
  v_table regclass;
begin
  for v_table in
    select c.oid from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attname = 'created_at'
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
      and (has_column_privilege('authenticated', c.oid, a.attnum, 'insert') or has_column_privilege('authenticated', c.oid, a.attnum, 'update'))
      -- These set it with the rest that is the server's. A demo's cars have stood there for a while.
      and c.relname not in ('order_items', 'restaurants', 'valet_tickets')
  loop
    -- Their names sort before those of triggers that go by it.
    execute format('create or replace trigger a_keep_time_made before insert on %s for each row
      when (new.created_at <> now()) execute function keep_time_made()', v_table);
    execute format('create or replace trigger a_keep_time_made_later before update of created_at on %s for each row
      when (new.created_at <> old.created_at) execute function keep_time_made()', v_table);
  end loop;
end $$;
