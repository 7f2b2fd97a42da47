-- The first ten minutes of a new restaurant: what its owner answered becomes settings, stations and tables, all at
-- once or not at all. What is there already stays: tables carry codes that guests scan, and orders.

-- Puts tables where nothing stands yet, row by row. Their labels go on from the highest one in use.
create or replace function add_starter_tables(p_room uuid, p_prefix text, p_count integer, p_has_variety boolean)
returns void language sql security definer set search_path = public, pg_temp as $$
  with room as (select * from floor_plans where id = p_room),
  taken as (
    select t.x, t.y, t.w, t.h from dining_tables t where t.floor_plan_id = p_room
    union all
    select (e ->> 'x')::numeric, (e ->> 'y')::numeric, (e ->> 'w')::numeric, (e ->> 'h')::numeric
    from room, jsonb_array_elements(case jsonb_typeof(layout -> 'elements') when 'array' then layout -> 'elements' else '[]' end) e
    where 'number' = all (array[jsonb_typeof(e -> 'x'), jsonb_typeof(e -> 'y'), jsonb_typeof(e -> 'w'), jsonb_typeof(e -> 'h')])
  ),
  -- Every table has chairs around it, and the widest is 148 wide.
  spots as (
    select across as x, down as y, row_number() over (order by down, across) as n
    from generate_series(56, 692, 212) across, generate_series(128, 128 + 188 * 40, 188) down
    where not exists (select from taken where taken.x < across + 148 + 42 and taken.x + taken.w > across - 42
      and taken.y < down + 96 + 42 and taken.y + taken.h > down - 42)
    order by down, across limit greatest(p_count, 0)
  ),
  used as (
    select coalesce(max(substring(label from '^\s*' || p_prefix || '\s*(\d{1,6})$')::integer), 0) as highest
    from dining_tables, room where dining_tables.restaurant_id = room.restaurant_id
  )
  insert into dining_tables (restaurant_id, floor_plan_id, label, shape, seats, x, y, w, h)
  select room.restaurant_id, room.id, p_prefix || (used.highest + n), look.shape, look.seats, x, y, look.w, 96
  from room, used, spots cross join lateral (
    select case when not p_has_variety or n % 4 = 1 then 'round' when n % 4 = 0 then 'rectangle' else 'square' end as shape,
      case when p_prefix = 'B' then 1 when p_has_variety and n % 4 = 0 then 6 else 4 end as seats,
      case when p_has_variety and n % 4 = 0 then 148 when p_has_variety and n % 4 <> 1 then 100 else 96 end as w
  ) look
$$;

-- Adds what is missing to the wished number of tables, four on a terrace and three seats at the bar.
create or replace function lay_out_starter_floor(p_restaurant uuid, p_tables integer, p_has_patio boolean, p_has_bar boolean)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_room floor_plans;
  v_patio uuid;
  v_main integer;
  v_patio_tables integer;
  v_bar_seats integer;
  v_prefix text;
begin
  select count(*) filter (where label !~* '^\s*[bp]'), count(*) filter (where label ~* '^\s*p'),
    count(*) filter (where label ~* '^\s*b')
  into v_main, v_patio_tables, v_bar_seats from dining_tables where restaurant_id = p_restaurant;
  -- A restaurant that numbers its tables goes on doing so.
  v_prefix := case when v_main > 0 and not exists (
    select from dining_tables where restaurant_id = p_restaurant and label ~* '^\s*t') then '' else 'T' end;

  select * into v_room from floor_plans where restaurant_id = p_restaurant order by sort_order, name, id limit 1;
  if not found then
    insert into floor_plans (restaurant_id, name) values (p_restaurant, 'Main Dining') returning * into v_room;
  end if;
  if v_room.layout = '{}' and not exists (select from dining_tables where floor_plan_id = v_room.id) then
    update floor_plans set layout = jsonb_build_object('elements', jsonb_build_array(
      '{"id": "first_door", "type": "door", "variant": "double", "x": 40, "y": 20, "w": 90, "h": 54}'::jsonb,
      '{"id": "first_counter", "type": "counter", "label": "Cashier", "icon": "🧾", "color": "wood", "x": 170, "y": 20, "w": 180, "h": 54}'::jsonb,
      '{"id": "first_pass", "type": "kitchen_pass", "label": "Kitchen", "icon": "🍳", "x": 390, "y": 20, "w": 230, "h": 54}'::jsonb)
      || case when p_has_bar then
        '[{"id": "first_bar", "type": "bar", "label": "Bar", "icon": "🍸", "color": "wood", "x": 660, "y": 20, "w": 180, "h": 54}]'::jsonb
        else '[]' end)
    where id = v_room.id;
  end if;

  if p_has_bar then perform add_starter_tables(v_room.id, 'B', 3 - v_bar_seats, false); end if;
  perform add_starter_tables(v_room.id, v_prefix, p_tables - v_main, true);
  if p_has_patio and v_patio_tables < 4 then
    select id into v_patio from floor_plans where restaurant_id = p_restaurant and lower(btrim(name)) = 'patio' limit 1;
    if not found then
      insert into floor_plans (restaurant_id, name, sort_order)
      select p_restaurant, 'Patio', max(sort_order) + 1 from floor_plans where restaurant_id = p_restaurant
      returning id into v_patio;
    end if;
    perform add_starter_tables(v_patio, 'P', 4 - v_patio_tables, false);
  end if;
end $$;

-- The kitchen always cooks. A counter that was not chosen rests, and its dishes are made in the kitchen. A new one prints where the
-- kitchen does: its printer may have been connected before.
create or replace function choose_starter_stations(p_restaurant uuid, p_codes text[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_codes text[] := p_codes || 'kitchen'::text;
begin
  -- Some restaurants call it so.
  if exists (select from kitchen_stations where restaurant_id = p_restaurant and code = 'hot') then
    v_codes := v_codes || 'hot'::text;
  end if;
  insert into kitchen_stations (restaurant_id, assigned_printer_ids, name, code, icon, color, sort_order, description)
  select p_restaurant, coalesce((
      select assigned_printer_ids from kitchen_stations where restaurant_id = p_restaurant and code in ('kitchen', 'hot')
      order by code = 'kitchen' desc limit 1), '{}'), starter.*
  from (values
    ('Hot Kitchen', 'kitchen', '🍳', '#f97316', 1, 'Cook line for hot dishes & mains'),
    ('Bar & Beverages', 'bar', '🍺', '#06b6d4', 2, 'Cocktails, draught beer & drinks'),
    ('Desserts & Bakery', 'dessert', '🍰', '#ec4899', 3, 'Sweets, breads & desserts')
  ) starter (name, code, icon, color, sort_order, description)
  where code = any (v_codes) and not (code = 'kitchen' and 'hot' = any (v_codes))
    and not exists (select from kitchen_stations known where known.restaurant_id = p_restaurant and known.code = starter.code);
  update kitchen_stations set is_active = code = any (v_codes), updated_at = now()
  where restaurant_id = p_restaurant and code in ('kitchen', 'hot', 'bar', 'dessert') and is_active <> (code = any (v_codes));
  update menu_items set station = 'kitchen'
  where restaurant_id = p_restaurant and lower(station) in ('bar', 'dessert') and lower(station) <> all (v_codes);
end $$;

create or replace function apply_onboarding_assistant_setup(p_restaurant_id uuid, p_payload jsonb) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_columns jsonb := coalesce(p_payload -> 'columns', '{}');
  v_settings jsonb := coalesce(p_payload -> 'settings', '{}');
  v_saved restaurants;
  v_tables integer := 0;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Setting the restaurant up requires its owner');
  if jsonb_typeof(p_payload) is distinct from 'object' or length(p_payload::text) > 200000
    or jsonb_typeof(v_columns) <> 'object' or jsonb_typeof(v_settings) <> 'object' then
    raise exception 'These are no answers of the setup assistant' using errcode = '22023';
  end if;
  if jsonb_typeof(v_settings -> 'workflows') = 'object' then perform check_workflows(v_settings -> 'workflows'); end if;

  -- What the head office decides stays as it is, also when the answers are older than its decision.
  v_columns := open_settings(p_restaurant_id, v_columns);
  select coalesce(jsonb_object_agg(substr(key, 10), value), '{}') into v_settings
  from jsonb_each(open_settings(p_restaurant_id, (
    select coalesce(jsonb_object_agg('settings.' || key, value), '{}') from jsonb_each(v_settings))));
  v_saved := save_settings(p_restaurant_id, v_columns, v_settings, true, 'onboarding', left(p_payload ->> 'summary', 300));

  if v_saved.account_type = 'franchise_company' or not p_payload ? 'table_count' then return v_saved; end if;
  if jsonb_typeof(p_payload -> 'table_count') = 'number' then
    v_tables := least(greatest((p_payload ->> 'table_count')::numeric, 0), 40);
  end if;
  if not is_bound_by_head_office(p_restaurant_id) or hq_policy_state(p_restaurant_id, 'floor') = 'editable' then
    perform lay_out_starter_floor(p_restaurant_id, v_tables, p_payload -> 'include_patio' = 'true',
      p_payload -> 'include_bar_seats' = 'true');
  end if;
  if jsonb_typeof(p_payload -> 'stations') = 'array' then
    perform choose_starter_stations(p_restaurant_id, array(select jsonb_array_elements_text(p_payload -> 'stations')));
  end if;
  return v_saved;
end $$;

grant execute on function apply_onboarding_assistant_setup to authenticated;
