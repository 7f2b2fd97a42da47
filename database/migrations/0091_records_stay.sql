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
