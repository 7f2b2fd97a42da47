-- The menu: who may change what on it, and saving a dish, its extras and its place in one go.

drop function if exists outlet_may_edit_menu(uuid);
-- The head office's dishes are one thing, an outlet's own specials another: those are open wherever its dishes are, unless
-- a rule says otherwise.
create or replace function outlet_may_edit_menu(p_restaurant uuid, p_is_own boolean default false) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if p_is_own then
    if outlet_may(p_restaurant, 'menu.local_specials', 'allow_local_specials') then return true; end if;
    if (hq_policy(p_restaurant, 'menu.local_specials')).source in ('outlet_override', 'hq_policy') then return false; end if;
  end if;
  return outlet_may(p_restaurant, 'menu.edit_items', 'can_modify_menu');
end $$;
grant execute on function outlet_may_edit_menu to authenticated;

-- Outlets may always say what is sold out and how many portions are left; the rest is their head office's.
create or replace function guard_menu_items() returns trigger language plpgsql as $$
declare
  v_rest menu_items;
begin
  if tg_op = 'UPDATE' then
    new.sold_out := old.sold_out and not new.available;
    v_rest := new;
    v_rest.available := old.available;
    v_rest.sold_out := old.sold_out;
    v_rest.stock_qty := old.stock_qty;
    v_rest.updated_at := old.updated_at;
    if v_rest is not distinct from old then return new; end if;
    if new.price <> old.price and not outlet_may(old.restaurant_id, 'menu.edit_prices', 'can_modify_prices')
      -- Nobody else knows what a special costs.
      and not (old.hq_item_id is null and outlet_may_edit_menu(old.restaurant_id, true)) then
      raise exception 'Your head office sets the price of %', old.name using errcode = '42501';
    end if;
    v_rest.price := old.price;
    if v_rest is not distinct from old then return new; end if;
  end if;
  if not outlet_may_edit_menu(case tg_op when 'INSERT' then new.restaurant_id else old.restaurant_id end,
    tg_op = 'INSERT' or old.hq_item_id is null) then
    raise exception 'Your head office decides what is on this menu' using errcode = '42501';
  end if;
  return case tg_op when 'DELETE' then old else new end;
end $$;
create or replace trigger guard_menu_items before insert or update or delete on menu_items
  for each row when (is_client_write()) execute function guard_menu_items();

create or replace function guard_menu_categories() returns trigger language plpgsql as $$
begin
  if not outlet_may_edit_menu(case tg_op when 'INSERT' then new.restaurant_id else old.restaurant_id end,
    tg_op = 'INSERT' or old.hq_category_id is null) then
    raise exception 'Your head office decides what is on this menu' using errcode = '42501';
  end if;
  return case tg_op when 'DELETE' then old else new end;
end $$;
create or replace trigger guard_menu_categories before insert or update or delete on menu_categories
  for each row when (is_client_write()) execute function guard_menu_categories();

-- Extras are an outlet's own unless the whole menu, or its prices, are locked in so many words.
create or replace function guard_extras() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid := case tg_op when 'INSERT' then new.restaurant_id else old.restaurant_id end;
  v_menu record := hq_policy(v_restaurant, 'menu');
  v_prices record := hq_policy(v_restaurant, 'menu.edit_prices');
begin
  if is_bound_by_head_office(v_restaurant) then
    if v_menu.source in ('outlet_override', 'hq_policy') and v_menu.state <> 'editable' then
      raise exception 'Your head office decides what is on this menu' using errcode = '42501';
    end if;
    if tg_table_name = 'modifiers' and tg_op <> 'DELETE'
      and v_prices.source in ('outlet_override', 'hq_policy') and v_prices.state <> 'editable'
      and to_jsonb(new) -> 'price_delta' <> coalesce(to_jsonb(old) -> 'price_delta', '0') then
      raise exception 'Your head office sets the price of %', to_jsonb(new) ->> 'name' using errcode = '42501';
    end if;
  end if;
  return case tg_op when 'DELETE' then old else new end;
end $$;
create or replace trigger guard_extras before insert or update or delete on modifier_groups
  for each row when (is_client_write()) execute function guard_extras();
create or replace trigger guard_extras before insert or update or delete on modifiers
  for each row when (is_client_write()) execute function guard_extras();
create or replace trigger guard_extras before insert or update or delete on item_modifier_groups
  for each row when (is_client_write()) execute function guard_extras();

-- A description carries a line for each language. Each of them is a text of its own, and so is what stands before them.
create or replace function texts_by_language(p_description text) returns jsonb language sql immutable as $$
  select coalesce(jsonb_object_agg(language, said), '{}') from (
    select coalesce(substring(line from '^\s*(\[[^]]+\])'), '') as language, btrim(string_agg(line, E'\n' order by place), E'\n') as said
    from regexp_split_to_table(p_description, '\r?\n') with ordinality lines (line, place) group by 1) texts
$$;
create or replace function merged_description(p_new text, p_shown text, p_stored text) returns text language sql immutable as $$
  select nullif(concat_ws(E'\n\n', nullif(texts ->> '', ''), (
    select string_agg(value, E'\n' order by strpos(concat(p_new, p_stored), key)) from jsonb_each_text(texts) where key <> '')), '')
  from merged_form(texts_by_language(p_new), texts_by_language(p_shown), texts_by_language(p_shown), texts_by_language(p_stored)) texts
$$;
-- Of each stock item as much as all lines say. Pages that have summed them up themselves send the amounts.
create or replace function recipe_amounts(p_recipe jsonb) returns jsonb language sql immutable as $$
  select case when jsonb_typeof(p_recipe) = 'object' then p_recipe else (
    select coalesce(jsonb_object_agg(stock_item_id, qty), '{}') from (
      select stock_item_id, sum(qty) as qty from jsonb_to_recordset(p_recipe) line (stock_item_id uuid, qty numeric)
      where stock_item_id is not null and qty > 0 group by 1) amounts) end
$$;

-- Writes what the form changed and nothing else: portions that were sold meanwhile stay sold.
drop function if exists save_dish(uuid, uuid, boolean, jsonb, uuid[], uuid[], jsonb);
create or replace function save_dish(p_restaurant uuid, p_dish uuid, p_is_new boolean, p_changes jsonb,
  p_linked uuid[] default '{}', p_unlinked uuid[] default '{}', p_recipe jsonb default null, p_shown jsonb default null) returns void
language plpgsql as $$
declare
  v_stored jsonb;
  v_recipe jsonb := recipe_amounts(p_recipe);
begin
  perform require_permission(p_restaurant, 'menu', 'Changing the menu requires a manager');
  -- What a colleague has saved since the form was opened stays: another language, allergen or line of the recipe.
  if p_shown is not null then
    select to_jsonb(m) into v_stored from menu_items m where id = p_dish and restaurant_id = p_restaurant for update;
    select coalesce(jsonb_object_agg(key, case key
      when 'description' then to_jsonb(merged_description(value #>> '{}', p_shown ->> key, v_stored ->> key))
      else merged_form(value, p_shown -> key, p_shown -> key, v_stored -> key) end), '{}') into p_changes from jsonb_each(p_changes);
    v_stored := (select recipe_amounts(jsonb_agg(to_jsonb(r))) from recipes r where menu_item_id = p_dish);
    v_recipe := merged_form(v_recipe, recipe_amounts(p_shown -> 'recipe'), recipe_amounts(p_shown -> 'recipe'), v_stored);
  end if;

  -- A new dish may be there already: its first save arrived, but not the answer.
  if p_is_new then
    insert into menu_items (id, restaurant_id, name, price)
    select p_dish, p_restaurant, name, price from jsonb_populate_record(null::menu_items, p_changes)
    on conflict (id) do nothing;
  end if;
  -- Every column that a form may change stands in both lists. Those that can't be empty stay as they are instead.
  update menu_items m
  set (name, price, category_id, tax_rate_id, station, prep_minutes, stock_qty, item_number, description,
    available, image_path, images, videos, diet_labels, allergens, spice_level) = (
    select name, price, category_id, tax_rate_id, coalesce(station, m.station), prep_minutes, stock_qty, item_number, description,
      coalesce(available, m.available), image_path, images, videos, coalesce(diet_labels, m.diet_labels),
      coalesce(allergens, m.allergens), spice_level
    from jsonb_populate_record(m, p_changes)
  )
  where m.id = p_dish and m.restaurant_id = p_restaurant;
  if not found then raise exception 'Somebody has deleted this dish meanwhile'; end if;

  delete from item_modifier_groups where item_id = p_dish and group_id = any (p_unlinked);
  insert into item_modifier_groups (item_id, group_id, restaurant_id)
  select p_dish, id, p_restaurant from modifier_groups where restaurant_id = p_restaurant and id = any (p_linked)
  on conflict do nothing;

  if p_recipe is not null then
    delete from recipes where menu_item_id = p_dish;
    insert into recipes (menu_item_id, stock_item_id, restaurant_id, qty)
    select p_dish, key::uuid, p_restaurant, value::numeric from jsonb_each_text(v_recipe) where value is not null;
  end if;
end $$;

-- Dishes from a spreadsheet or a scanned menu: all of them or none. Each brings an id, also a new one, so that a
-- second attempt finds it, and only what its source says: an import empties nothing and reopens nothing sold out.
create or replace function import_menu(p_restaurant uuid, p_dishes jsonb) returns void language plpgsql as $$
begin
  perform require_permission(p_restaurant, 'menu', 'Changing the menu requires a manager');
  if jsonb_array_length(p_dishes) > 2000 then raise exception 'Import at most 2000 dishes at a time'; end if;
  -- Two imports at once would make a category twice.
  perform pg_advisory_xact_lock(hashtextextended('menu import ' || p_restaurant, 0));

  insert into menu_categories (restaurant_id, name, color, sort_order)
  select p_restaurant, min(name), '#6366f1',
    (select count(*) + 10 from menu_categories where restaurant_id = p_restaurant)
  from (select trim(dish ->> 'category') as name from jsonb_array_elements(p_dishes) dish) named
  where name <> '' and not exists (
    select from menu_categories c where c.restaurant_id = p_restaurant and lower(trim(c.name)) = lower(named.name)
  )
  group by lower(name);

  perform save_dish(p_restaurant, (dish ->> 'id')::uuid, (dish ->> 'is_new')::boolean, changes)
  from (
    select dish, jsonb_strip_nulls(
      case when dish -> 'available' = 'true' then dish - 'available' else dish end
      || jsonb_build_object('category_id', (
        select c.id from menu_categories c
        where c.restaurant_id = p_restaurant and lower(trim(c.name)) = lower(trim(dish ->> 'category'))
        order by c.sort_order, c.id limit 1
      ))
    ) as changes
    from jsonb_array_elements(p_dishes) dish
    order by dish ->> 'id'
  ) lines;
end $$;

-- Each price comes with the one that it replaces, so that no dish is raised twice: neither by a second attempt
-- after a lost answer, nor on top of what somebody else has changed meanwhile.
create or replace function change_dish_prices(p_restaurant uuid, p_prices jsonb) returns void language plpgsql as $$
declare
  v_name text;
begin
  perform require_permission(p_restaurant, 'menu', 'Changing the menu requires a manager');
  perform from menu_items where restaurant_id = p_restaurant order by id for no key update;
  select m.name into v_name
  from jsonb_to_recordset(p_prices) change (id uuid, old numeric, new numeric)
  join menu_items m on m.id = change.id and m.restaurant_id = p_restaurant
  where m.price <> change.old and m.price <> change.new limit 1;
  if found then
    raise exception 'Somebody has changed the price of % meanwhile. Nothing was changed: look at the list again.', v_name;
  end if;
  update menu_items m set price = change.new
  from jsonb_to_recordset(p_prices) change (id uuid, old numeric, new numeric)
  where m.id = change.id and m.restaurant_id = p_restaurant and m.price <> change.new;
end $$;

-- Translations take their time. They are written only where the dish still says what they were made from.
create or replace function save_dish_translations(p_dish uuid, p_name text, p_was text, p_description text)
returns boolean language plpgsql as $$
begin
  update menu_items set description = p_description
  where id = p_dish and name = p_name and description is not distinct from p_was;
  return found;
end $$;

-- Options keep their ids, because open carts and tills refer to them. New ones bring an id of their own.
-- Only what the form took away goes: it may not know yet what somebody else has added. `p_shown` is what it said when it was opened.
drop function if exists save_extras_group(uuid, uuid, text, integer, integer, jsonb, uuid[]);
create or replace function save_extras_group(p_restaurant uuid, p_group uuid, p_name text, p_min_select integer,
  p_max_select integer, p_options jsonb, p_removed uuid[] default '{}', p_shown jsonb default null) returns void
language plpgsql as $$
declare
  v_stored jsonb;
  v_form jsonb;
begin
  perform require_permission(p_restaurant, 'menu', 'Changing the menu requires a manager');
  perform from modifier_groups where id = p_group for update;
  select jsonb_build_object('name', name, 'min_select', min_select, 'max_select', max_select, 'options', (
    select coalesce(jsonb_object_agg(m.id, jsonb_build_object('name', m.name, 'price_delta', m.price_delta)), '{}')
    from modifiers m where m.group_id = g.id)) into v_stored
  from modifier_groups g where id = p_group;
  v_form := jsonb_build_object('name', p_name, 'min_select', p_min_select, 'max_select', p_max_select, 'options', (
    select coalesce(jsonb_object_agg(option ->> 'id', option - 'id'), '{}') from jsonb_array_elements(p_options) option));
  if p_shown is not null and v_stored is not null then
    v_form := merged_form(v_form, p_shown, p_shown, v_stored);
    -- What two have set may not fit together. Then both limits are those of this form.
    if (v_form ->> 'max_select')::integer between 1 and (v_form ->> 'min_select')::integer - 1 then
      v_form := v_form || jsonb_build_object('min_select', p_min_select, 'max_select', p_max_select);
    end if;
  end if;
  insert into modifier_groups (id, restaurant_id, name, min_select, max_select)
  values (p_group, p_restaurant, v_form ->> 'name', (v_form ->> 'min_select')::integer, (v_form ->> 'max_select')::integer)
  on conflict (id) do update
  set name = excluded.name, min_select = excluded.min_select, max_select = excluded.max_select;

  delete from modifiers where group_id = p_group and id = any (p_removed);
  insert into modifiers (id, group_id, restaurant_id, name, price_delta, sort_order)
  select (option ->> 'id')::uuid, p_group, p_restaurant, merged ->> 'name', (merged ->> 'price_delta')::numeric, place - 1
  from jsonb_array_elements(p_options) with ordinality options (option, place)
  cross join lateral (select v_form -> 'options' -> (option ->> 'id') as merged) stored
  -- A colleague has taken it away.
  where merged <> 'null'
  on conflict (id) do update
  set name = excluded.name, price_delta = excluded.price_delta, sort_order = excluded.sort_order;
end $$;

-- Both take the ids in their new order and number them from 0.
create or replace function arrange_categories(p_categories uuid[]) returns void language plpgsql as $$
begin
  perform require_permission((select restaurant_id from menu_categories where id = p_categories[1]), 'menu',
    'Changing the menu requires a manager');
  perform from menu_categories where id = any (p_categories) order by id for no key update;
  update menu_categories c set sort_order = place - 1
  from unnest(p_categories) with ordinality list (id, place)
  where c.id = list.id and c.sort_order <> place - 1;
end $$;

create or replace function arrange_dishes(p_dishes uuid[]) returns void language plpgsql as $$
begin
  perform require_permission((select restaurant_id from menu_items where id = p_dishes[1]), 'menu',
    'Changing the menu requires a manager');
  perform from menu_items where id = any (p_dishes) order by id for no key update;
  update menu_items m set sort_order = place - 1
  from unnest(p_dishes) with ordinality list (id, place)
  where m.id = list.id and m.sort_order <> place - 1;
end $$;

-- Tills and guests' phones keep the whole menu, and hear of changed dishes: whatever else of it changes is told as a change of
-- one. Of a dish that somebody holds, others hear anyway.
create or replace function tell_of_menu() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update menu_items set sort_order = sort_order where id in (
    select dish.id from (select distinct restaurant_id from changed_rows) place cross join lateral (
      select id from menu_items where restaurant_id = place.restaurant_id order by id limit 1 for no key update skip locked) dish);
  return null;
end $$;
do $$
declare
  v_table text;
  v_event text;
begin
  foreach v_table in array array['menu_categories', 'modifier_groups', 'modifiers', 'item_modifier_groups', 'tax_rates'] loop
    foreach v_event in array array['insert', 'update', 'delete'] loop
      execute format('create or replace trigger tell_of_menu_after_%1$s after %1$s on %2$I referencing %3$s table as changed_rows
        for each statement execute function tell_of_menu()', v_event, v_table, case v_event when 'delete' then 'old' else 'new' end);
    end loop;
  end loop;
end $$;

-- Which of this restaurant's files no dish shows any more, wherever: outlets show their head office's pictures until its
-- next push, and go on doing so when they leave the chain.
create or replace function unused_menu_files(p_restaurant uuid, p_paths text[]) returns setof text
language sql stable security definer set search_path = public, pg_temp as $$
  select path from unnest(p_paths) path
  where has_restaurant_permission(p_restaurant, 'menu') and starts_with(path, p_restaurant || '/')
  except
  select shown from menu_items, unnest(images || videos || image_path) shown
  where image_path = any (p_paths) or images && p_paths or videos && p_paths
$$;

-- The photos that lists still load whole: they were stored before small copies were, or by somebody else's program. What is
-- small or moves gets none. Only our own service keeps such copies.
create or replace function photos_without_small_copy(p_restaurant uuid) returns table (path text, version text)
language plpgsql stable as $$
begin
  if to_regclass('storage.blobs') is null then return; end if;
  return query select o.name, o.version from storage.objects o
  where o.bucket_id = 'menu-images' and (o.metadata ->> 'size')::bigint > 40000 and not o.metadata ? 'small'
    and o.metadata ->> 'mimetype' in ('image/jpeg', 'image/png', 'image/webp', 'image/avif')
    and starts_with(o.name, p_restaurant || '/')
    and o.name in (select shown from menu_items m, unnest(m.images || m.image_path) shown where m.restaurant_id = p_restaurant)
  order by o.name limit 1000;
end $$;

grant execute on function outlet_may_edit_menu, save_dish, import_menu, change_dish_prices, save_dish_translations,
  texts_by_language, merged_description, recipe_amounts, save_extras_group, arrange_categories, arrange_dishes, unused_menu_files,
  photos_without_small_copy to authenticated;
