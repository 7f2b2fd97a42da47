-- What one restaurant or person stores never grows so large that the others of the same server feel it.

-- Menus as guests read them (`guests_menu`). After a crash they are put together again.
create unlogged table if not exists kept_menus (
  restaurant_id uuid not null references restaurants on delete cascade,
  place text not null,
  state text not null,
  menu jsonb not null,
  primary key (restaurant_id, place)
);
alter table kept_menus enable row level security;
revoke all on kept_menus from anon, authenticated;

-- Far above what any restaurant has. Whoever has more from earlier days keeps it, and adds none.
create or replace function refuse_crowd() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_most constant integer := tg_argv[0];
  v_restaurant uuid;
  v_is_full boolean;
begin
  for v_restaurant in select distinct restaurant_id from added loop
    execute format('select count(*) > $2 from (select from %s where restaurant_id = $1 limit $2 + 1) rows', tg_relid::regclass)
    into v_is_full using v_restaurant, v_most;
    if v_is_full then raise exception 'A restaurant has room for % %, and no more', v_most, tg_argv[1]; end if;
  end loop;
  return null;
end $$;

do $$
declare
  v_bound record;
begin
  for v_bound in select * from (values
    ('menu_items', 5000, 'dishes'), ('menu_categories', 500, 'categories'), ('modifier_groups', 2000, 'groups of extras'),
    ('modifiers', 10000, 'extras'), ('item_modifier_groups', 20000, 'groups of extras at its dishes'),
    ('happy_hours', 500, 'offers'), ('tax_rates', 100, 'taxes'), ('floor_plans', 200, 'floors'), ('dining_tables', 2000, 'tables'),
    ('kitchen_stations', 200, 'stations'), ('printers', 500, 'printers'), ('coupons', 20000, 'coupons'),
    ('suppliers', 5000, 'suppliers'), ('stock_items', 10000, 'stock items'), ('recipes', 100000, 'lines of recipes'),
    -- With those who have left.
    ('memberships', 10000, 'people')
  ) bounds (name, most, things)
  loop
    execute format('create or replace trigger refuse_crowd after insert on %I referencing new table as added
      for each statement execute function refuse_crowd(%L, %L)', v_bound.name, v_bound.most, v_bound.things);
  end loop;
end $$;

-- Each portion that is sent takes all of them from their shelves. A longer recipe from earlier days can still be changed.
create or replace function refuse_long_recipe() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if tg_op = 'UPDATE' and new.menu_item_id = old.menu_item_id then return null; end if;
  if (select count(*) from (select from recipes where menu_item_id = new.menu_item_id limit 201) lines) > 200 then
    raise exception 'A dish has room for 200 ingredients, and no more';
  end if;
  return null;
end $$;
create or replace trigger refuse_long_recipe after insert or update of menu_item_id on recipes
  for each row execute function refuse_long_recipe();

-- The same for those who sell on the markets. Accounts are made in no time: those of one company have a bound together, too.
create or replace function refuse_sellers_crowd() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_seller uuid;
  v_client uuid;
begin
  for v_seller in select distinct seller_id from added loop
    if tg_table_name = 'grocery_products' then
      if (select count(*) from (select from grocery_products where seller_id = v_seller limit 5001) mine) > 5000 then
        raise exception 'A seller has room for 5000 products, and no more';
      end if;
      continue;
    end if;
    if (select count(*) from (select from marketplace_listings where seller_id = v_seller and status = 'active' limit 501) mine) > 500 then
      raise exception 'A seller has room for 500 listings at a time, and no more';
    elsif (select count(*) from (select from marketplace_listings where seller_id = v_seller limit 5001) mine) > 5000 then
      raise exception 'A seller has room for 5000 listings. Delete some that are over.';
    end if;
    v_client := (buyers_restaurant(v_seller)).client_id;
    if (select count(*) from (select from marketplace_listings where status = 'active' and seller_id in (
        select m.user_id from memberships m join restaurants r on r.id = m.restaurant_id where r.client_id = v_client and m.invited_at is null) limit 2001) ours) > 2000 then
      raise exception 'A company has room for 2000 listings at a time, and no more';
    end if;
  end loop;
  return null;
end $$;
create or replace trigger refuse_crowd after insert on grocery_products referencing new table as added
  for each statement execute function refuse_sellers_crowd();
create or replace trigger refuse_crowd after insert on marketplace_listings referencing new table as added
  for each statement execute function refuse_sellers_crowd();

-- A further restaurant is open in no time, and brings shares of its own of much that all use.
create or replace function refuse_many_restaurants() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if auth.uid() is null or is_platform_admin() then return null; end if;
  if exists (select from (select distinct client_id from added) owner where (
      select count(*) from restaurants r where r.client_id = owner.client_id and is_recent(r.created_at, '1 day')) > 100) then
    raise exception 'A company opens 100 restaurants a day at most';
  end if;
  return null;
end $$;
create or replace trigger refuse_crowd after insert on restaurants referencing new table as added
  for each statement execute function refuse_many_restaurants();

drop trigger if exists refuse_crowd on franchise_invoices;
drop function if exists refuse_statements_crowd;

-- How many bytes guests read of a dish, roughly.
create or replace function dish_length(p_dish menu_items) returns integer language sql stable as $$
  select 500 + octet_length(p_dish.name) + coalesce(octet_length(p_dish.description), 0)
    + case when pg_column_size(p_dish.attributes) > 200 then octet_length(p_dish.attributes::text) else 200 end
    + coalesce(octet_length(array_to_string(p_dish.images || p_dish.videos || p_dish.allergens || p_dish.diet_labels, ' ')), 0)
$$;
-- And of a menu. The extras of a group come again with each of its dishes.
create or replace function menu_length(p_restaurant uuid) returns bigint language sql stable as $$
  select (select coalesce(sum(dish_length(m)), 0) from menu_items m where restaurant_id = p_restaurant)
    + (
      select coalesce(sum(g.length), 0) from item_modifier_groups l join (
        select g.id, 150 + octet_length(g.name) + coalesce(sum(110 + octet_length(o.name)), 0) as length
        from modifier_groups g left join modifiers o on o.group_id = g.id where g.restaurant_id = p_restaurant group by g.id
      ) g on g.id = l.group_id where l.restaurant_id = p_restaurant)
$$;

-- A menu goes to every phone as a whole: one that is long beyond reason would keep all others waiting each time.
create or replace function refuse_long_menu() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurants uuid[];
begin
  if tg_op = 'UPDATE' and tg_table_name = 'menu_items' then
    -- Not when a portion is sold or a price changes.
    select array_agg(distinct a.restaurant_id) into v_restaurants from added a join replaced r on r.id = a.id
    where (a.name, a.description, a.attributes, a.images, a.videos) is distinct from (r.name, r.description, r.attributes, r.images, r.videos)
      and dish_length(a) > 1200;
  elsif tg_table_name = 'menu_items' then
    -- As many of these as a restaurant may have are short enough. An import adds thousands, one by one.
    select array_agg(distinct restaurant_id) into v_restaurants from added a where dish_length(a) > 1200;
  else
    select array_agg(distinct restaurant_id) into v_restaurants from added;
  end if;
  if v_restaurants is null then return null; end if;
  if exists (select from unnest(v_restaurants) id where menu_length(id) > 8000000) then
    raise exception 'This menu is too long for guests'' phones. Shorten its texts, or offer fewer extras with its dishes.'
      using errcode = '54000';
  end if;
  return null;
end $$;
do $$
declare
  v_table text;
begin
  foreach v_table in array array['menu_items', 'modifier_groups', 'modifiers', 'item_modifier_groups'] loop
    execute format('create or replace trigger refuse_long_menu after insert on %I referencing new table as added
      for each statement execute function refuse_long_menu()', v_table);
    execute format('create or replace trigger refuse_longer_menu after update on %I referencing old table as replaced new table as added
      for each statement execute function refuse_long_menu()', v_table);
  end loop;
end $$;

drop trigger if exists refuse_growing_settings on restaurants;
drop trigger if exists refuse_growing_theme on restaurants;
-- What is merged piece by piece grows with each piece. Whoever is above the bound from earlier days can still make it smaller.
create or replace function refuse_growth(p_new jsonb, p_old jsonb, p_bound integer, p_what text) returns void
language plpgsql immutable as $$
begin
  if pg_column_size(p_new) > greatest(coalesce(pg_column_size(p_old), 0), p_bound) then
    raise exception 'There is no more room in these %', p_what using errcode = '54000';
  end if;
end $$;
create or replace function refuse_growing_preferences() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform refuse_growth(new.preferences, old.preferences, 100000, 'preferences');
  return new;
end $$;
create or replace trigger refuse_growing_preferences before update of preferences on profiles
  for each row when (pg_column_size(new.preferences) > 100000) execute function refuse_growing_preferences();
drop function if exists refuse_growth();
