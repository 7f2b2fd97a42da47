-- Bills that are paid while some of their food isn't: guests who wait for dessert, and bags to hand over.

-- Those of this business day (`food_owed_since`), until everything is served or somebody says that the guests have left or
-- have their bag. Where the kitchen never taps they pile up, so the newest come first.
create or replace function paid_orders_to_serve(p_restaurant uuid)
returns table (id uuid, order_no bigint, table_id uuid, channel text, guest_count integer, total numeric, meta jsonb,
  opened_at timestamptz, closed_at timestamptz, dishes text, is_ready boolean)
language sql stable set search_path = public, pg_temp as $$
  select o.id, o.order_no, o.table_id, o.channel, o.guest_count, o.total, o.meta, o.opened_at, o.closed_at,
    held.dishes, held.is_ready
  from (
    select order_id, string_agg(qty || '× ' || name, ', ' order by created_at, id) as dishes, bool_and(status = 'ready') as is_ready
    from order_items where restaurant_id = p_restaurant and status in ('new', 'preparing', 'ready') group by order_id
  ) held
  join orders o on o.id = held.order_id
  cross join food_owed_since(p_restaurant) since
  where o.status = 'paid' and o.closed_at >= since and not o.meta ? 'guests_left'
  order by o.closed_at desc, o.id
$$;

-- What was ready for them is nobody's any more. What still cooks stays on the kitchen's board, and says so there:
-- a wrong tap takes nobody's food away.
create or replace function let_guests_go(p_orders uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from orders where id = any (p_orders) order by id for no key update;
  update order_items set status = 'served', served_at = now() where order_id = any (p_orders) and status = 'ready';
  update orders set meta = meta || '{"guests_left": true}', updated_at = now() where id = any (p_orders);
end $$;

create or replace function guests_have_left(p_table uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid := (select restaurant_id from dining_tables where id = p_table);
begin
  perform require_seating(v_restaurant, 'Your role does not free tables');
  perform let_guests_go(array(
    select id from paid_orders_to_serve(v_restaurant) where table_id = p_table
    -- Also where all was served: the next bill there is for others (`keep_party`).
    union select id from orders where restaurant_id = v_restaurant and table_id = p_table and status = 'paid'
      and closed_at > now() - interval '3 hours'));
end $$;

create or replace function hand_over_order(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if (staff_order(p_order)).status <> 'paid' then raise exception 'This order isn''t paid yet'; end if;
  perform let_guests_go(array[p_order]);
end $$;

grant execute on function paid_orders_to_serve, guests_have_left, hand_over_order to authenticated;
