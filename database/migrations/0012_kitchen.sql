-- The kitchen's stations: where dishes are cooked, and which printers and screens stand there.

create table if not exists kitchen_stations (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (btrim(name) <> ''),
  code text not null check (code ~ '^[a-z0-9_]+$'),
  description text,
  icon text not null default '🍳',
  color text not null default '#f97316' check (color ~ '^#[0-9a-fA-F]{6}$'),
  sort_order integer not null default 0,
  is_active boolean not null default true,
  -- Lists, not references: a printer or screen can go while the station keeps its place for the next.
  assigned_printer_ids uuid[] not null default '{}',
  assigned_device_ids uuid[] not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (restaurant_id, id),
  constraint kitchen_stations_code_key unique (restaurant_id, code)
);

select set_restaurant_rules('kitchen_stations', 'settings', 'menu'), publish_changes('kitchen_stations', true);

create or replace function refuse_taken_station_code() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if exists (
    select from kitchen_stations where restaurant_id = new.restaurant_id and code = new.code and id <> new.id
  ) then
    raise exception 'Another station already has the routing code "%"', new.code using errcode = '23505';
  end if;
  return new;
end $$;
create or replace trigger trg_kitchen_stations_code before insert or update of code on kitchen_stations
  for each row execute function refuse_taken_station_code();

-- Where a dish is made: at its own station while that one works, else in the kitchen, else at the first that works. No
-- screen would show it elsewhere. Asked for each dish that is ordered, so the usual answer comes first.
create or replace function working_station(p_restaurant uuid, p_station text) returns text language plpgsql stable as $$
begin
  if exists (select from kitchen_stations where restaurant_id = p_restaurant and code = lower(p_station) and is_active) then
    return p_station;
  end if;
  -- A restaurant without any has the codes of its menu on its screens.
  return coalesce((select code from kitchen_stations where restaurant_id = p_restaurant and is_active
    order by code = 'kitchen' desc, sort_order, code limit 1), p_station);
end $$;

-- Dishes follow their station to its new code, and go to the kitchen when it is gone. The lines that it has not handed out
-- yet go to a station that works: no screen would show them any more.
create or replace function reroute_station() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_code text := case tg_op when 'UPDATE' then new.code else 'kitchen' end;
  v_working text;
begin
  if not exists (select from restaurants where id = old.restaurant_id) then return null; end if;
  v_working := case tg_op when 'UPDATE' then v_code else working_station(old.restaurant_id, v_code) end;
  if v_working = old.code then return null; end if;
  perform from orders where id in (
    select order_id from order_items
    where restaurant_id = old.restaurant_id and status in ('draft', 'new', 'preparing', 'ready')
      and lower(station) = old.code
  ) order by id for no key update;
  update order_items set station = v_working
  where restaurant_id = old.restaurant_id and status in ('draft', 'new', 'preparing', 'ready')
    and lower(station) = old.code;
  if v_code = old.code then return null; end if;
  perform from menu_items where restaurant_id = old.restaurant_id and lower(station) = old.code
  order by id for no key update;
  update menu_items set station = v_code where restaurant_id = old.restaurant_id and lower(station) = old.code;
  return null;
end $$;
create or replace trigger trg_kitchen_stations_reroute after delete or update of code on kitchen_stations
  for each row execute function reroute_station();

-- The kitchen's board -----------------------------------------------------------------------------

-- Every order with food that the kitchen still holds, oldest first. In a rush each screen asks for it several
-- times a second, so it tells of each order once and of each line only what a ticket shows.
create or replace function kitchen_orders(p_restaurant uuid) returns json
language sql stable set search_path = public, pg_temp as $$
  select coalesce(json_agg(json_build_object('id', o.id, 'order_no', o.order_no, 'status', o.status,
    'channel', o.channel, 'total', o.total, 'still_due', o.still_due, 'meta', o.meta, 'closed_at', o.closed_at,
    'table', t.label, 'lines', held.lines) order by held.sent_at, o.order_no), '[]')
  from (
    select order_id, min(sent_at) as sent_at, json_agg(json_build_object('id', id, 'name', name, 'qty', qty,
      'modifiers', modifiers, 'note', note, 'course', course, 'station', station, 'status', status,
      'sent_at', sent_at, 'ready_at', ready_at, 'served_at', served_at, 'line_total', line_total)
      order by sent_at, created_at, id) as lines
    from order_items where restaurant_id = p_restaurant and status in ('new', 'preparing', 'ready')
    group by order_id
  ) held
  join orders o on o.id = held.order_id
  left join dining_tables t on t.id = o.table_id
  cross join food_owed_since(p_restaurant) since
  -- Whoever paid on an earlier day has long eaten, though nobody tapped the dishes.
  where o.status <> 'cancelled' and (o.closed_at is null or o.closed_at >= since)
$$;

grant execute on function kitchen_orders to authenticated;
