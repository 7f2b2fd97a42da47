-- The floor: what tables show, who may change them, and parties that move.

create or replace function set_table_status(p_table uuid, p_status text) returns void
language plpgsql as $$
begin
  if p_table is null then return; end if;
  update dining_tables set status = p_status, status_since = now() where id = p_table and status <> p_status;
end $$;

-- What a table shows by its newest open order; free without one.
create or replace function table_status_by_orders(p_restaurant uuid, p_table uuid) returns text
language plpgsql stable as $$
begin
  return coalesce((
    select table_status_of(status) from orders
    where restaurant_id = p_restaurant and table_id = p_table and status <> all (ended_states())
    order by opened_at desc limit 1), 'free');
end $$;

-- After a party left without paying here. Another party may still sit there.
drop function if exists release_table(uuid);
create or replace function release_table(p_table uuid, p_sat_since timestamptz) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables;
  v_status text;
begin
  select * into v_table from dining_tables where id = p_table for no key update;
  if not found then return; end if;
  v_status := table_status_by_orders(v_table.restaurant_id, p_table);
  -- Others have eaten beside them and paid.
  if v_status = 'free' and exists (select from orders where restaurant_id = v_table.restaurant_id
    and closed_at > p_sat_since and table_id = p_table and status = 'paid') then v_status := 'needs_cleaning'; end if;
  if v_status <> 'free' or v_table.status <> 'needs_cleaning' then perform set_table_status(p_table, v_status); end if;
end $$;

-- The later of two people who take one free table hears who was faster, and can open that order. `p_theirs`: who is to be
-- seated may be the party of this one.
drop function if exists refuse_taken_table(uuid, uuid, uuid);
create or replace function refuse_taken_table(p_restaurant uuid, p_table uuid, p_own_order uuid default null,
  p_theirs uuid default null) returns void
language plpgsql as $$
declare
  v_taken record;
begin
  -- Most tables are free, and who sits there is looked up in three tables.
  if not exists (select from orders where restaurant_id = p_restaurant and table_id = p_table
    and status <> all (ended_states()) and id is distinct from p_own_order) then
    return;
  end if;
  select o.id as order_id, o.order_no, t.id as table_id, t.label as "table", nullif(btrim(p.full_name), '') as opened_by,
    o.opened_at, o.guest_count, o.meta ->> 'customer_name' as customer_name, o.id is not distinct from p_theirs as may_be_theirs
  into v_taken
  from orders o
  join dining_tables t on t.id = o.table_id
  left join profiles p on p.id = o.opened_by
  where o.restaurant_id = p_restaurant and o.table_id = p_table and o.status <> all (ended_states())
    and o.id is distinct from p_own_order
  order by o.id is not distinct from p_theirs desc, o.opened_at desc limit 1;
  if found then
    raise exception '%', case when v_taken.opened_by is null
      then format('Table %s already has an open order', v_taken."table")
      else format('%s has already opened an order at table %s', v_taken.opened_by, v_taken."table") end
      using errcode = 'PT409', detail = to_jsonb(v_taken)::text;
  end if;
end $$;

create or replace function refuse_order_at_taken_table() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Only who has seen the others at the table says that this is one more party.
  if new.meta -> 'is_split_group' is distinct from 'true' then
    perform refuse_taken_table(new.restaurant_id, new.table_id, new.id);
  end if;
  return new;
end $$;
-- Its name sorts after the numbering trigger's, which holds the counter: nobody else can open an order meanwhile.
create or replace trigger trg_orders_taken_table before insert on orders
  for each row when (new.table_id is not null and is_client_write()) execute function refuse_order_at_taken_table();

create or replace function guard_dining_tables() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rest dining_tables := new;
begin
  v_rest.status := old.status;
  v_rest.status_since := old.status_since;
  if v_rest is distinct from old then perform may_change(old.restaurant_id, 'floor_edit'); end if;
  -- A table is cleaned or let go while another party has an open order there: it shows that party.
  if new.status = 'free' and old.status <> 'free' then
    new.status := table_status_by_orders(new.restaurant_id, new.id);
  end if;
  new.status_since := case when new.status = old.status then old.status_since else now() end;
  return new;
end $$;
create or replace trigger guard_dining_tables before update on dining_tables
  for each row when (is_client_write()) execute function guard_dining_tables();

-- Guests who signed in at a table leave with their party, and no waiter walks there for them any more; who came since the
-- last bill stays.
create or replace function end_table_presence() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Asked here, because PostgreSQL reads a trigger's own condition anew with each statement, and functions once.
  if new.status = old.status or (new.status <> 'free' and old.status <> 'needs_cleaning') then return null; end if;
  delete from table_customer_sessions
  where table_id = new.id and (old.status <> 'needs_cleaning' or created_at < old.status_since);
  update service_calls c set status = 'done', handled_at = now()
  where table_id = new.id and status in ('open', 'ack') and case when order_id is null
    then old.status <> 'needs_cleaning' or created_at < old.status_since
    else (select o.status = any (ended_states()) from orders o where o.id = c.order_id) end;
  -- Of a party at two tables, those who sat here have paid and gone.
  perform note_party_tables(new.restaurant_id, party) from (
    select distinct party_of(o) as party from orders o
    where restaurant_id = new.restaurant_id and closed_at > now() - interval '3 hours' and table_id = new.id and status = 'paid') gone;
  return null;
end $$;
create or replace trigger trg_dining_tables_presence after update of status on dining_tables
  for each row execute function end_table_presence();

create or replace function move_table(p_order_id uuid, p_target_table_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order_id);
  v_target dining_tables;
  v_since constant timestamptz := here_since(v_order);
begin
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  if v_order.table_id = p_target_table_id then return; end if;
  perform from dining_tables where id in (v_order.table_id, p_target_table_id) order by id for no key update;
  select * into v_target from dining_tables where id = p_target_table_id and restaurant_id = v_order.restaurant_id;
  if not found then raise exception 'This table does not exist'; end if;
  perform refuse_taken_table(v_order.restaurant_id, v_target.id);
  if v_target.status not in ('free', 'needs_cleaning') then
    raise exception 'Table % has just been taken', v_target.label;
  end if;
  update orders set table_id = v_target.id, updated_at = now() where id = p_order_id;
  perform set_table_status(v_target.id, table_status_of(v_order.status));
  perform release_table(v_order.table_id, v_since);
end $$;

-- Moves guests to another table: of these parties, or of the one that has sat longest. Who goes as a whole takes its bill
-- along; of one party some may go, and start a bill of their own there.
drop function if exists move_table_order(uuid, uuid, integer, integer);
create or replace function move_table_order(p_source_table_id uuid, p_target_table_id uuid, p_moving_seats integer,
  p_extra_guests integer default 0, p_orders uuid[] default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_guests integer := coalesce(p_moving_seats, 0) + coalesce(p_extra_guests, 0);
  v_chairs integer := coalesce(p_moving_seats, 0);
  v_target dining_tables;
  v_here uuid[];
  v_since timestamptz;
  v_order orders;
  v_seating jsonb;
begin
  if v_guests < 1 or p_moving_seats < 0 or p_extra_guests < 0 then raise exception 'Nobody is chosen to move'; end if;
  select * into v_target from dining_tables where id = p_target_table_id;
  perform require_permission(v_target.restaurant_id, 'pos', 'Your role does not move guests');
  if p_source_table_id = p_target_table_id then raise exception 'The guests already sit at this table'; end if;

  -- A new order may follow: the counter comes before the orders.
  perform from restaurant_counters where restaurant_id = v_target.restaurant_id for no key update;
  -- Whoever waits for the first order may find it gone, and take the next: so all are held, by id as everywhere.
  perform from orders
  where restaurant_id = v_target.restaurant_id and table_id = p_source_table_id and status <> all (ended_states())
  order by id for no key update;
  v_here := array(select id from orders
    where restaurant_id = v_target.restaurant_id and table_id = p_source_table_id and status <> all (ended_states())
    order by opened_at, order_no);
  if v_here = '{}' then raise exception 'This table has no open order'; end if;
  if not p_orders <@ v_here or p_orders = '{}' then raise exception 'These guests have left the table meanwhile'; end if;
  select * into v_order from orders where id = coalesce(p_orders[1], v_here[1]);
  v_since := here_since(v_order);
  -- Who doesn't say which party counts everybody at the table.
  if p_orders is null and cardinality(v_here) > 1 then v_guests := least(v_guests, v_order.guest_count); end if;

  if coalesce(cardinality(p_orders), 1) = 1 and v_guests < v_order.guest_count then
    update orders set guest_count = guest_count - v_guests, updated_at = now(),
      meta = meta || jsonb_build_object('seated_count', guest_count - v_guests, 'extra_guests', 0, 'temp_over_capacity', false)
    where id = v_order.id;
    insert into orders (restaurant_id, table_id, channel, guest_count, customer_id, party_id, meta)
    values (v_target.restaurant_id, v_target.id, 'dine_in', v_guests, null, party_of(v_order),
      seating_in_meta(v_target, v_guests, v_chairs) || jsonb_strip_nulls(jsonb_build_object('customer_name', v_order.meta -> 'customer_name')));
    perform note_party_tables(v_target.restaurant_id, party_of(v_order));
    return;
  end if;
  perform from dining_tables where id in (p_source_table_id, v_target.id) order by id for no key update;
  for v_order in select * from orders where id = any (coalesce(p_orders, v_here[:1])) order by opened_at, order_no loop
    if cardinality(p_orders) > 1 then v_guests := v_order.guest_count; end if;
    update orders set table_id = v_target.id, guest_count = v_guests, updated_at = now(),
      meta = meta || seating_in_meta(v_target, v_guests, v_chairs)
    where id = v_order.id;
    v_chairs := greatest(0, v_chairs - v_guests);
  end loop;
  perform set_table_status(v_target.id, table_status_of(v_order.status));
  perform release_table(p_source_table_id, v_since);
end $$;

-- How guests who come to a table with so many free chairs sit there.
create or replace function seating_in_meta(p_table dining_tables, p_guests integer, p_chairs integer) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('seated_count', least(p_guests, p_chairs), 'extra_guests', greatest(0, p_guests - p_chairs),
    'temp_over_capacity', p_guests > p_chairs, 'is_split_group', table_status_by_orders(p_table.restaurant_id, p_table.id) <> 'free')
$$;

-- Whoever writes it down by hand is named, too.
create or replace function sign_service_call() returns trigger language plpgsql as $$
begin
  new.handled_by := case when new.status <> old.status then person_at_terminal() else old.handled_by end;
  return new;
end $$;
create or replace trigger sign before update on service_calls
  for each row when (is_client_write()) execute function sign_service_call();

create or replace function set_service_call(p_call uuid, p_status text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid;
begin
  if p_status is null or p_status not in ('open', 'ack', 'done') then raise exception 'Invalid status'; end if;
  select restaurant_id into v_restaurant from service_calls where id = p_call;
  perform require_permission(v_restaurant, 'pos', 'Answering guests requires the service role');
  update service_calls set status = p_status, handled_by = person_at_terminal(), handled_at = now() where id = p_call;
end $$;

-- Hosts seat guests without having a till, and whoever does may free the table for them.
create or replace function require_seating(p_restaurant uuid, p_refusal text default 'Your role does not seat guests') returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_permission(p_restaurant, 'guests') then perform require_permission(p_restaurant, 'pos', p_refusal); end if;
end $$;

-- Seats a party from the waiting list or the door register at a table on the floor plan, and tells who got a chair.
drop function if exists seat_waiting_party(uuid, text, uuid, boolean);
create or replace function seat_waiting_party(p_party uuid, p_source text, p_table uuid, p_expects_free boolean default false,
  p_order uuid default null)
returns table (order_id uuid, seated_count integer, extra_guests integer, is_split_group boolean)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables;
begin
  select * into v_table from dining_tables where id = p_table;
  perform require_seating(v_table.restaurant_id);
  if v_table.status = 'needs_cleaning' then
    raise exception 'Table % needs cleaning before seating guests. Clean it first or select another table.', v_table.label;
  end if;
  order_id := seat_party(p_source, p_party, array[p_table], not p_expects_free, p_order);
  return query select o.id, (o.meta ->> 'seated_count')::integer, (o.meta ->> 'extra_guests')::integer,
    (o.meta ->> 'is_split_group')::boolean from orders o where o.id = seat_waiting_party.order_id;
end $$;

-- A table with an open order stays, also when its whole room is deleted: the screen's list of orders may be old.
create or replace function keep_tables_in_use() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if exists (
    select from orders o join dining_tables t on t.id = o.table_id
    where t.restaurant_id = old.restaurant_id and old.id in (t.id, t.floor_plan_id)
      and o.status <> all (ended_states())
  ) then
    raise exception 'This table has an open order.';
  end if;
  return old;
end $$;
create or replace trigger keep_tables_in_use before delete on dining_tables
  for each row when (is_client_write()) execute function keep_tables_in_use();
create or replace trigger keep_tables_in_use before delete on floor_plans
  for each row when (is_client_write()) execute function keep_tables_in_use();

-- One step on the drawing board, whole or not at all. It changes tables and never replaces them, so their
-- codes and open orders stay. A step may arrive twice: what it adds brings its own id. `p_elements_seen` is what
-- stood there before the step as far as its device knew: what others have drawn since stays.
create or replace function save_floor_layout(
  p_floor_plan uuid, p_elements jsonb default null, p_tables jsonb default '[]', p_added jsonb default '[]',
  p_removed uuid[] default '{}', p_elements_seen jsonb default null) returns void
language plpgsql set search_path = public, pg_temp as $$
declare
  v_restaurant uuid := (select restaurant_id from floor_plans where id = p_floor_plan);
begin
  perform require_permission(v_restaurant, 'floor_edit', 'Changing the floor plan requires a manager');
  if jsonb_array_length(coalesce(p_elements, '[]')) > 2000
    or jsonb_array_length(p_added) > 500 or jsonb_array_length(p_tables) > 2000 then
    raise exception 'This is more than one floor can hold';
  end if;

  -- Two tablets may arrange the same tables.
  perform from dining_tables
  where floor_plan_id = p_floor_plan
    and (id = any (p_removed) or id in (select (c ->> 'id')::uuid from jsonb_array_elements(p_tables) c))
  order by id for no key update;

  delete from dining_tables where floor_plan_id = p_floor_plan and id = any (p_removed);
  update dining_tables t
  set label = coalesce(c.label, t.label), shape = coalesce(c.shape, t.shape), seats = coalesce(c.seats, t.seats),
    x = coalesce(c.x, t.x), y = coalesce(c.y, t.y), w = coalesce(c.w, t.w), h = coalesce(c.h, t.h),
    rotation = coalesce(c.rotation, t.rotation), seat_layout = coalesce(c.seat_layout, t.seat_layout)
  from jsonb_to_recordset(p_tables) c (id uuid, label text, shape text, seats integer, x numeric, y numeric,
    w numeric, h numeric, rotation numeric, seat_layout jsonb)
  where t.id = c.id and t.floor_plan_id = p_floor_plan;
  insert into dining_tables (id, restaurant_id, floor_plan_id, label, shape, seats, x, y, w, h, rotation, seat_layout,
    qr_token)
  select c.id, v_restaurant, p_floor_plan, c.label, c.shape, c.seats, c.x, c.y, c.w, c.h, c.rotation, c.seat_layout,
    coalesce(c.qr_token, replace(gen_random_uuid()::text, '-', ''))
  from jsonb_to_recordset(p_added) c (id uuid, label text, shape text, seats integer, x numeric, y numeric,
    w numeric, h numeric, rotation numeric, seat_layout jsonb, qr_token text)
  on conflict (id) do nothing;

  if p_elements is not null then
    update floor_plans set layout = layout || jsonb_build_object('elements', case
      when p_elements_seen is null then p_elements
      else (
        with mine as (select * from jsonb_array_elements(p_elements) with ordinality e (element, place)),
          seen as (select * from jsonb_array_elements(p_elements_seen) e (element)),
          here as (select * from jsonb_array_elements(coalesce(layout -> 'elements', '[]')) with ordinality
            e (element, place))
        select coalesce(jsonb_agg(element order by is_theirs, place), '[]') from (
          select case when mine.element = seen.element then here.element else mine.element end as element,
            mine.place, false as is_theirs
          from mine
          left join seen on seen.element ->> 'id' = mine.element ->> 'id'
          left join here on here.element ->> 'id' = mine.element ->> 'id'
          union all
          select element, place, true from here
          where element ->> 'id' not in (select element ->> 'id' from mine union all select element ->> 'id' from seen)
        ) merged
        where element is not null
      )
    end)
    where id = p_floor_plan;
  end if;
end $$;

grant execute on function move_table, move_table_order, set_service_call, seat_waiting_party, save_floor_layout
  to authenticated;
