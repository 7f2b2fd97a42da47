-- Orders: numbers, prices, totals, and the way of each line through the kitchen.
--
-- Whoever changes an order holds its row first, then its lines, its table and the stock, always in
-- this order. A new order takes the restaurant's counter before all of these.

create or replace function lock_order(p_order uuid) returns boolean
language plpgsql security definer set search_path = public, pg_temp cost 10000 as $$
begin
  perform from orders where id = p_order for no key update;
  return true;
end $$;

-- Rules for single rows: they ask about the row's restaurant, where reading compares with a list. For new rows the triggers
-- below ask, which come first: they must tell a stranger nothing about the order or its table. Asking again would take a
-- tenth of the time that a dish needs.
drop policy if exists orders_insert on orders;
create policy orders_insert on orders for insert to authenticated with check (true);
drop policy if exists orders_update on orders;
create policy orders_update on orders for update to authenticated
  using (may_change(restaurant_id, 'pos'));
drop policy if exists orders_delete on orders;
create policy orders_delete on orders for delete to authenticated
  using (may_change(restaurant_id, 'pos'));

-- A statement locks the rows it changes before any trigger runs. The row rule comes earlier:
-- so a till that edits a line waits for the order like everybody else, and never holds the
-- line while a colleague who holds the order waits for it.
drop policy if exists order_items_insert on order_items;
create policy order_items_insert on order_items for insert to authenticated with check (true);
drop policy if exists order_items_update on order_items;
create policy order_items_update on order_items for update to authenticated
  using (may_change(restaurant_id, 'pos') and lock_order(order_id))
  with check (may_change(restaurant_id, 'pos'));
drop policy if exists order_items_delete on order_items;
create policy order_items_delete on order_items for delete to authenticated
  using (may_change(restaurant_id, 'pos') and lock_order(order_id));

-- Floor and till ask for the open orders every few seconds, among years of closed ones. An index can't follow a function that
-- changes: with another one in `ended_states()` it is dropped and made anew.
create index if not exists orders_open_idx on orders (restaurant_id, table_id)
  where status not in ('paid', 'cancelled');

-- What a client may write ------------------------------------------------------------------------

-- Of an order's meta a client writes who its guests are and how they sit; the rest records money, progress and
-- where the order came from. What the client names is merged into what is there, and null removes it.
create or replace function with_guest_details(p_meta jsonb, p_written jsonb) returns jsonb
language plpgsql immutable as $$
begin
  return (select p_meta - coalesce(array_agg(key), '{}')
    || coalesce(jsonb_object_agg(key, value) filter (where value <> 'null'), '{}')
  from jsonb_each(case jsonb_typeof(p_written) when 'object' then p_written end)
  where key in ('customer_name', 'customer_phone', 'phone', 'address', 'entry_id',
    'party_size', 'seated_count', 'extra_guests', 'is_split_group', 'temp_over_capacity')
    and jsonb_typeof(value) not in ('object', 'array') and length(value::text) <= 2000);
end $$;

-- An order to which nothing has happened. A new column that takes no null is missing here until it is named, and no order opens.
create or replace function blank_order() returns orders language plpgsql as $$
declare
  v_order orders;
begin
  v_order.order_no := 0;
  v_order.status := 'open';
  v_order.opened_at := now();
  v_order.updated_at := now();
  v_order.subtotal := 0;
  v_order.tax_total := 0;
  v_order.discount_total := 0;
  v_order.tip_total := 0;
  v_order.total := 0;
  v_order.manual_discount := 0;
  v_order.coupon_discount := 0;
  v_order.loyalty_discount := 0;
  v_order.loyalty_points_used := 0;
  v_order.delivery_fee := 0;
  v_order.received := 0;
  v_order.still_due := 0;
  return v_order;
end $$;

create or replace function guard_orders() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_free orders;
begin
  if tg_op = 'DELETE' then
    raise exception 'Orders are cancelled, not deleted' using errcode = '42501';
  end if;

  if tg_op = 'INSERT' then
    if not has_restaurant_permission(new.restaurant_id, 'pos') then
      raise exception 'Your role does not open orders here' using errcode = '42501';
    end if;
    -- What a partner or the online store sends in is paid there: an order typed in here is not.
    if new.channel not in ('dine_in', 'takeaway', 'qr', 'delivery') then
      raise exception 'Online orders come from the partner or the online store' using errcode = '42501';
    end if;
    -- An order begins as `blank_order` has it, also in columns that come later. This is what a client may write.
    v_free := blank_order();
    v_free.id := new.id;
    v_free.restaurant_id := new.restaurant_id;
    v_free.table_id := new.table_id;
    v_free.channel := new.channel;
    v_free.customer_id := new.customer_id;
    v_free.guest_count := new.guest_count;
    v_free.is_held := new.is_held;
    v_free.notes := new.notes;
    v_free.meta := with_guest_details('{}', new.meta);
    v_free.opened_by := person_at_terminal();
    return v_free;
  end if;

  new.meta := with_guest_details(old.meta, new.meta);

  if new.status <> old.status then
    if new.status = 'cancelled' and old.status <> 'paid' then
      if exists (select from payments where order_id = old.id and status = 'completed' and amount > returned)
        or (old.meta ->> 'original_paid_amount')::numeric > coalesce((old.meta ->> 'refunded_amount')::numeric, 0) then
        raise exception 'This order has payments. Once its dishes are voided, “Close bill” puts the money on the list of what is owed' using errcode = '42501';
      end if;
      if exists (select from order_items where order_id = old.id and status not in ('draft', 'void')) then
        raise exception 'Dishes of this order are with the kitchen: void them first' using errcode = '42501';
      end if;
    elsif old.channel <> 'direct_online' or new.status not in ('ready', 'paid')
      or old.status = any (ended_states())
      or coalesce(old.meta ->> 'awaiting_online_payment', 'false') = 'true'
      or coalesce(old.meta ->> 'awaiting_staff_confirmation', 'false') = 'true' then
      raise exception 'The state of an order follows from its lines and payments' using errcode = '42501';
    elsif new.status = 'paid' and old.still_due > 0.01 then
      raise exception 'This order is not paid yet' using errcode = '42501';
    elsif new.status = 'paid' and exists (select from order_items where order_id = old.id and status = 'draft') then
      raise exception 'Dishes of this order were never sent: send or remove them first' using errcode = '42501';
    elsif new.status = 'paid' then
      perform set_excess_aside(old.id);
    end if;
  end if;

  if new.guest_count <> old.guest_count and old.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  -- Everything else that differs is not a client's to write.
  v_free := new;
  v_free.status := old.status;
  v_free.closed_at := old.closed_at;
  v_free.updated_at := old.updated_at;
  v_free.meta := old.meta;
  v_free.notes := old.notes;
  v_free.guest_count := old.guest_count;
  if v_free is distinct from old then
    raise exception 'Amounts, table and guest of an order are changed by the till''s own actions'
      using errcode = '42501';
  end if;
  new.closed_at := case when new.status = any (ended_states()) then coalesce(old.closed_at, now()) end;
  new.updated_at := now();
  return new;
end $$;
create or replace trigger guard_orders before insert or update or delete on orders
  for each row when (is_client_write()) execute function guard_orders();

create or replace function guard_order_items() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_free order_items;
  v_order record;
begin
  if tg_op = 'INSERT' then
    if not has_restaurant_permission(new.restaurant_id, 'pos') then
      raise exception 'Your role does not change orders here' using errcode = '42501';
    end if;
    select status into v_order from orders
    where id = new.order_id and restaurant_id = new.restaurant_id for no key update;
    if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
    new.source := 'staff';
    new.created_at := clock_timestamp();
    new.sent_at := null;
    new.ready_at := null;
    new.served_at := null;
    new.void_reason := null;
    new.voided_by := null;
    new.voided_at := null;
    return new;
  end if;

  select status, channel into v_order from orders where id = old.order_id;
  if tg_op = 'DELETE' then
    if old.status <> 'draft' then
      raise exception 'Sent items are voided, not deleted' using errcode = '42501';
    end if;
    if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
    return old;
  end if;

  if new.qty <> old.qty then
    if old.status <> 'draft' then
      raise exception 'Sent items keep their quantity: void the item or add another' using errcode = '42501';
    end if;
    if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  end if;
  if new.status <> old.status and not (v_order.channel = 'direct_online' and (
    (new.status = 'ready' and old.status in ('new', 'preparing'))
    or (new.status = 'served' and old.status in ('new', 'preparing', 'ready')))) then
    raise exception 'Items move through the kitchen''s and the till''s own actions' using errcode = '42501';
  end if;
  v_free := new;
  v_free.qty := old.qty;
  v_free.note := old.note;
  v_free.seat := old.seat;
  v_free.course := old.course;
  v_free.status := old.status;
  v_free.ready_at := old.ready_at;
  v_free.served_at := old.served_at;
  if v_free is distinct from old then
    raise exception 'The price of an item comes from the menu' using errcode = '42501';
  end if;
  new.ready_at := case when new.status = 'ready' and old.status <> 'ready' then now() else old.ready_at end;
  new.served_at := case when new.status = 'served' and old.status <> 'served' then now() else old.served_at end;
  return new;
end $$;
-- Its name sorts before the pricing trigger's, so that it sees what the client wrote.
create or replace trigger guard_order_items before insert or update or delete on order_items
  for each row when (is_client_write()) execute function guard_order_items();

-- Numbers and tables of new orders -----------------------------------------------------------------

-- What the kitchen cooked and never tapped must not pile up: with the first order of a business day, the
-- lines of orders that were closed before it are done. Until then the kitchen's screen leaves them out.
create or replace function open_business_day(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_today date := restaurant_today(p_restaurant);
  v_day record;
  -- Asked for once: held against each dish of each bill, it would keep the first order of the day waiting for a minute.
  v_owed_since constant timestamptz := food_owed_since(p_restaurant);
  v_left uuid[];
begin
  select * into v_day from report_window(p_restaurant, v_today, v_today);
  -- The days before are added up beside the sale, not before it (`due_sums`).
  update restaurant_counters set day_ends_at = v_day.ends, has_days_to_keep = true where restaurant_id = p_restaurant;
  select array_agg(id) into v_left from (
    select o.id from orders o
    where o.restaurant_id = p_restaurant and o.status = 'paid' and o.closed_at < v_owed_since and o.id = any (array(
      select distinct order_id from order_items
      where restaurant_id = p_restaurant and status in ('new', 'preparing', 'ready')))
    order by o.id for no key update of o
  ) closed;
  update order_items i set status = 'served', served_at = o.closed_at
  from orders o
  where o.id = i.order_id and o.id = any (v_left) and i.status in ('new', 'preparing', 'ready');
  -- The waiter went there and didn't say so.
  update service_calls set status = 'done', handled_at = now()
  where restaurant_id = p_restaurant and status in ('open', 'ack') and created_at < v_owed_since;
  -- Nobody asks for the kitchen's paper tickets of last week.
  delete from kitchen_chits where restaurant_id = p_restaurant and requested_at < v_day.starts - interval '7 days' - clock_was_behind_by();
end $$;

create or replace function orders_before_insert() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_day_ends_at timestamptz;
begin
  insert into restaurant_counters as c (restaurant_id, last_order_no) values (new.restaurant_id, 1)
  on conflict (restaurant_id) do update set last_order_no = c.last_order_no + 1
  returning last_order_no, day_ends_at into new.order_no, v_day_ends_at;
  -- A day that ends later than tomorrow was opened while the clock was ahead.
  if v_day_ends_at is null or v_day_ends_at <= now() or v_day_ends_at > now() + interval '26 hours' then
    perform open_business_day(new.restaurant_id);
  end if;
  new.opened_by := coalesce(new.opened_by, person_at_terminal());
  return new;
end $$;
create or replace trigger trg_orders_before_insert before insert on orders
  for each row execute function orders_before_insert();

create or replace function orders_after_insert() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- A large party takes several tables in one statement: in one order, so that no two wait for each other.
  perform set_table_status(table_id, 'occupied') from (
    select distinct table_id from new_orders
    where table_id is not null and status <> all (ended_states()) order by table_id
  ) taken;
  -- A sale that is written down late belongs to its own day.
  perform forget_changed_day(null, o) from new_orders n join orders o on o.id = n.id where n.closed_at < now() - interval '1 day';
  return null;
end $$;
create or replace trigger trg_orders_after_insert after insert on orders
  referencing new table as new_orders for each statement execute function orders_after_insert();

create or replace function let_go_of_cancelled(p_order orders, p_was_paid boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_order.loyalty_points_used > 0 then perform return_redeemed_points(p_order.id); end if;
  -- The guests of a bill that was paid have long left.
  if p_order.table_id is not null and not p_was_paid then perform release_table(p_order.table_id, here_since(p_order)); end if;
  update payment_transactions set status = 'expired' where order_id = p_order.id and status = 'pending';
end $$;

-- Prices and totals ----------------------------------------------------------------------------------

create or replace function order_items_before_write() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant record;
  v_dish record;
  v_options record;
  v_offer_price numeric;
  v_includes_tax boolean;
  v_digits integer;
  v_gross numeric;
begin
  if tg_op = 'INSERT' then
    -- Bills and kitchens list dishes in the order in which they were chosen. Those of one round come in one moment, some
    -- clocks count whole milliseconds, and one may be set back.
    new.created_at := greatest(new.created_at,
      (select max(created_at) + interval '1 microsecond' from order_items where order_id = new.order_id));
  end if;
  if tg_op = 'INSERT' and new.source = 'partner' then
    -- Sold by a delivery partner, at his prices and also when it is sold out here. Only server functions write such lines.
    select price_includes_tax, money_digits(currency) into v_includes_tax, v_digits from restaurants where id = new.restaurant_id;
  elsif tg_op = 'INSERT' then
    -- Not joined: PostgreSQL would describe all columns of both tables anew for each dish.
    select m.name, m.station, m.price, m.category_id, m.available, m.available_from, m.available_to, m.available_days,
      (select rate from tax_rates where id = m.tax_rate_id) as tax_rate
    into v_dish from menu_items m
    where m.id = new.menu_item_id and m.restaurant_id = new.restaurant_id for key share;
    if not found then raise exception 'Menu item not found for this restaurant'; end if;
    select r.price_includes_tax, r.currency, r.timezone, r.default_tax_rate,
      exists (select from happy_hours where restaurant_id = r.id and active) as has_offers
    into v_restaurant from restaurants r where id = new.restaurant_id;
    if not v_dish.available then raise exception '% is currently unavailable', v_dish.name; end if;
    if (v_dish.available_from is not null or v_dish.available_days is not null) and not menu_item_in_schedule(
      v_dish.available_from, v_dish.available_to, v_dish.available_days, v_restaurant.timezone) then
      raise exception '% is not available at this time', v_dish.name;
    end if;

    new.name := v_dish.name;
    new.station := working_station(new.restaurant_id, v_dish.station);
    new.tax_rate := coalesce(v_dish.tax_rate, v_restaurant.default_tax_rate);
    new.status := 'draft';
    new.unit_price := v_dish.price;
    new.happy_hour_discount := 0;
    if v_restaurant.has_offers then
      v_offer_price := happy_hour_price(new.restaurant_id, new.menu_item_id, v_dish.category_id, v_dish.price);
      if v_offer_price is not null then
        new.unit_price := v_offer_price;
        new.happy_hour_discount := (v_dish.price - v_offer_price) * new.qty;
      end if;
    end if;
    new.modifier_ids := coalesce(new.modifier_ids, '{}');
    new.modifiers := '[]';
    if cardinality(new.modifier_ids) > 0 then
      select coalesce(sum(o.price_delta), 0) as price, coalesce(jsonb_agg(jsonb_build_object(
        'id', o.id, 'name', o.name, 'price_delta', o.price_delta) order by g.sort_order, o.sort_order, o.name), '[]') as list,
        count(*) < (select count(distinct id) from unnest(new.modifier_ids) id) as has_lost
      into v_options
      from modifiers o
      join modifier_groups g on g.id = o.group_id
      join item_modifier_groups l on l.group_id = g.id and l.item_id = new.menu_item_id
      where o.id = any (new.modifier_ids);
      -- The one that is gone may be "No nuts".
      if v_options.has_lost then
        raise exception 'The options of % have changed. Please choose them again.', v_dish.name;
      end if;
      new.unit_price := greatest(new.unit_price + v_options.price, 0);
      new.modifiers := v_options.list;
    end if;
    v_includes_tax := v_restaurant.price_includes_tax;
    v_digits := money_digits(v_restaurant.currency);
  else
    if new.qty = old.qty and new.unit_price = old.unit_price or new.status = 'void' then return new; end if;
    select price_includes_tax, money_digits(currency) into v_includes_tax, v_digits from restaurants where id = new.restaurant_id;
    -- The owner may have changed the rule since. What the line costs tells by which it was sold.
    if old.line_tax > 0 then
      v_includes_tax := abs(old.line_total - old.unit_price * old.qty) < abs(old.line_net - old.unit_price * old.qty);
    end if;
    new.happy_hour_discount := old.happy_hour_discount / old.qty * new.qty;
  end if;

  v_gross := round(new.unit_price * new.qty, v_digits);
  if v_includes_tax then
    new.line_total := v_gross;
    new.line_tax := round(v_gross * new.tax_rate / (100 + new.tax_rate), v_digits);
    new.line_net := v_gross - new.line_tax;
  else
    new.line_net := v_gross;
    new.line_tax := round(v_gross * new.tax_rate / 100, v_digits);
    new.line_total := v_gross + new.line_tax;
  end if;
  return new;
end $$;
create or replace trigger trg_order_items_before_write before insert or update of qty, unit_price on order_items
  for each row execute function order_items_before_write();

-- Most changes are steps in the kitchen. A condition of the trigger's own would be read anew with each of them.
create or replace function order_items_before_status() returns trigger language plpgsql as $$
begin
  if new.status = 'void' and old.status <> 'void' then
    new.voided_at := coalesce(new.voided_at, now());
    -- A guest who paid early gets money back, and his dishes leave the kitchen's board. The bill was made with them: its
    -- taxes by rate, and the copy that he asks for, still need to know what they cost.
    if (select status <> 'paid' from public.orders where id = new.order_id) then
      new.happy_hour_discount := 0;
      new.line_net := 0;
      new.line_tax := 0;
      new.line_total := 0;
    end if;
  end if;
  return new;
end $$;
create or replace trigger trg_order_items_before_status before update of status on order_items
  for each row execute function order_items_before_status();

-- What offers of this worth take off dishes of this sum. They take off what was left to pay when the last one was given
-- or changed, never what was paid; what is ordered later raises that limit. So nothing depends on whether a dish was
-- voided before or after its guests paid.
create or replace function offers_take_off(p_worth numeric, p_gross numeric, p_limit numeric, p_limit_gross numeric) returns numeric
language sql immutable as $$
  select least(p_worth, p_gross, p_limit + greatest(p_gross - p_limit_gross, 0))
$$;

-- Each order is summed eight times in its life. `p_has_new_offer`: an offer was given, changed or taken off just now. Answers
-- how many lines it has, unless it is closed.
drop function if exists recalc_order(uuid);
drop function if exists recalc_order(uuid, boolean);
create or replace function recalc_order(p_order uuid, p_has_new_offer boolean default false) returns bigint
language plpgsql set plan_cache_mode = force_generic_plan as $$
declare
  v_order orders;
  v_lines record;
  v_coupon numeric := 0;
  v_off numeric := 0;
  v_net numeric;
  v_tax numeric;
  v_status text;
begin
  -- Two statements on purpose: the second sees every line that was committed while the first waited.
  -- A closed bill keeps its figures, whatever becomes of its food.
  v_order := (select o from orders o where id = p_order and status <> all (ended_states()) for no key update);
  if v_order.id is null then return null; end if;
  -- Its step is that of the dish which is furthest behind. With "offset 0" PostgreSQL takes the few columns out of the lines
  -- before it adds them up, and spares itself describing the others.
  select coalesce(sum(line_net), 0) as net, coalesce(sum(line_tax), 0) as tax, coalesce(sum(line_total), 0) as gross,
    min(array_position('{new,preparing,ready,served}', status)) as step, count(*) as count
  into v_lines from (select line_net, line_tax, line_total, status from order_items where order_id = p_order offset 0) lines;

  if v_order.coupon_id is not null or v_order.coupon_terms is not null
    or v_order.manual_discount + v_order.coupon_discount + v_order.loyalty_discount > 0 then
    -- A coupon goes by the whole bill, also by what is ordered later.
    v_coupon := coupon_on_bill(v_order, v_lines.gross);
    if p_has_new_offer then
      v_order.discount_limit := least(v_lines.gross,
        greatest(v_order.discount_total, v_lines.gross + v_order.delivery_fee - v_order.received));
      v_order.discount_limit_gross := v_lines.gross;
      update orders set discount_limit = v_order.discount_limit, discount_limit_gross = v_order.discount_limit_gross where id = p_order;
    end if;
    v_off := offers_take_off(v_order.manual_discount + v_coupon + v_order.loyalty_discount, v_lines.gross,
      v_order.discount_limit, v_order.discount_limit_gross);
  end if;
  v_net := v_lines.net;
  v_tax := v_lines.tax;
  if v_off > 0 then
    v_net := round_money(v_net * (v_lines.gross - v_off) / v_lines.gross, v_order.restaurant_id);
    v_tax := round_money(v_tax * (v_lines.gross - v_off) / v_lines.gross, v_order.restaurant_id);
  end if;
  v_status := case
    when v_order.status not in ('open', 'placed', 'preparing', 'ready', 'served') then v_order.status
    else coalesce((array['placed', 'preparing', 'ready', 'served'])[v_lines.step], v_order.status)
  end;

  -- Most calls follow a step in the kitchen, which changes no amount. PostgreSQL looks at the triggers of those columns
  -- alone that a statement names: the fewer, the faster. A trigger completes the sums of a partner's faulty order.
  if not v_order.meta ? 'partner_faults' and v_net = v_order.subtotal and v_tax = v_order.tax_total and v_off = v_order.discount_total
    and v_lines.gross - v_off + v_order.delivery_fee = v_order.total
    and v_order.loyalty_discount <= v_off and v_order.manual_discount <= v_lines.gross
    and least(v_coupon, greatest(v_off - v_order.loyalty_discount, 0)) = v_order.coupon_discount then
    if v_status = v_order.status then
      update orders set updated_at = now() where id = p_order;
    else
      update orders set status = v_status, updated_at = now() where id = p_order;
    end if;
  else
    update orders set
      subtotal = v_net,
      tax_total = v_tax,
      total = v_lines.gross - v_off + delivery_fee,
      discount_total = v_off,
      -- Removed lines can leave less than was taken off: the parts shrink, what the guest paid in points last. What a
      -- manager gave stays as he gave it, so that it counts in full again once a coupon or points are taken off.
      loyalty_discount = least(loyalty_discount, v_off),
      coupon_discount = least(v_coupon, greatest(v_off - loyalty_discount, 0)),
      manual_discount = least(manual_discount, v_lines.gross),
      updated_at = now()
    where id = p_order returning coupon_discount into v_order.coupon_discount;
    if v_status <> v_order.status then update orders set status = v_status where id = p_order; end if;
  end if;

  if v_order.coupon_id is not null then
    update coupon_redemptions set amount = v_order.coupon_discount
    where order_id = p_order and amount <> v_order.coupon_discount;
  end if;
  if (select status from dining_tables where id = v_order.table_id) <> table_status_of(v_status) then
    perform set_table_status(v_order.table_id, table_status_of(v_status));
  end if;
  if v_order.channel = 'direct_online' then perform note_removed_items(p_order); end if;
  return v_lines.count;
end $$;

-- Parts the net and the tax of bills among the rates of their dishes. A discount comes off all rates alike, and the
-- parts add up to the cent. `p_hidden` are lines whose prices aren't in these sums.
drop function if exists split_by_rate(uuid[], numeric[], numeric[], integer);
create or replace function split_by_rate(p_orders uuid[], p_nets numeric[], p_taxes numeric[], p_digits integer,
  p_hidden uuid[] default '{}')
returns table (order_id uuid, rate numeric, net numeric, tax numeric) language sql stable as $$
  select b.id, l.tax_rate,
    coalesce(round(b.net * sum(l.net) over up_to / nullif(sum(l.net) over whole, 0), p_digits)
      - round(b.net * (sum(l.net) over up_to - l.net) / nullif(sum(l.net) over whole, 0), p_digits), 0),
    coalesce(round(b.tax * sum(l.tax) over up_to / nullif(sum(l.tax) over whole, 0), p_digits)
      - round(b.tax * (sum(l.tax) over up_to - l.tax) / nullif(sum(l.tax) over whole, 0), p_digits), 0)
  from unnest(p_orders, p_nets, p_taxes) with ordinality b (id, net, tax, n)
  join (
    select i.order_id, i.tax_rate, sum(i.line_net) as net, sum(i.line_tax) as tax
    from order_items i
    where i.order_id = any (p_orders) and (i.status <> 'void' or i.line_total > 0) and i.id <> all (p_hidden) group by 1, 2
  ) l on l.order_id = b.id
  window whole as (partition by b.n), up_to as (partition by b.n order by l.tax_rate)
$$;

-- The tax on a bill, by rate.
create or replace function order_taxes(p_order uuid) returns table (rate numeric, net numeric, tax numeric)
language sql stable as $$
  select s.rate, s.net, s.tax
  from orders o join restaurants r on r.id = o.restaurant_id,
    split_by_rate(array[o.id], array[o.subtotal], array[o.tax_total], money_digits(r.currency)) s
  where o.id = p_order order by s.rate
$$;

-- The state of a table whose order is in this state.
create or replace function table_status_of(p_order_status text) returns text language sql immutable as $$
  select case p_order_status
    when 'open' then 'occupied'
    when 'served' then 'served'
    when 'bill_requested' then 'bill_requested'
    when 'placed' then 'food_pending'
    when 'preparing' then 'food_pending'
    when 'ready' then 'food_pending'
  end
$$;

-- Once a statement: sending a round of ten dishes adds up the order one time, not ten.
create or replace function order_items_after_write() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order uuid;
begin
  for v_order in select distinct order_id from changed_lines order by order_id loop
    -- The kitchen, the bill and the shelves go through them one by one, while everybody waits.
    if recalc_order(v_order) > 500 and tg_op = 'INSERT' then
      raise exception 'A bill has room for 500 lines. Open another one for what comes now.';
    end if;
  end loop;
  return null;
end $$;
-- A note changes no total. Nor does a dish that leaves the menu, which touches every line it was ever sold on.
create or replace function order_items_after_update() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order uuid;
begin
  for v_order in
    select distinct n.order_id from new_lines n join old_lines o on o.id = n.id
    where (n.status, n.line_net, n.line_tax, n.line_total) is distinct from (o.status, o.line_net, o.line_tax, o.line_total)
    order by n.order_id
  loop
    perform recalc_order(v_order);
    -- Most changes are steps in the kitchen.
    if exists (select from new_lines where status = 'void') then
      perform queue_correcting_chits(v_order, array(select n.id from new_lines n join old_lines o on o.id = n.id
        where n.order_id = v_order and n.status = 'void' and o.status in ('new', 'preparing', 'ready')), 'void');
    end if;
  end loop;
  return null;
end $$;
create or replace trigger trg_order_items_after_insert after insert on order_items
  referencing new table as changed_lines for each statement execute function order_items_after_write();
create or replace trigger trg_order_items_after_update after update on order_items
  referencing old table as old_lines new table as new_lines for each statement execute function order_items_after_update();
create or replace trigger trg_order_items_after_delete after delete on order_items
  referencing old table as changed_lines for each statement execute function order_items_after_write();

-- Stock -----------------------------------------------------------------------------------------------

-- An owner who switches stock off finds no field for portions any more: what was entered before counts for nothing then.
create or replace function counts_portions(p_settings jsonb) returns boolean language sql immutable as $$
  select p_settings -> 'inventory_enabled' is distinct from 'false'
$$;

-- What each line that was sent took from its dish's count of portions: less than was ordered when fewer were left. A line
-- gives it back once, and only until somebody begins to cook.
create table if not exists line_portions (
  order_item_id uuid primary key,
  taken integer not null check (taken > 0),
  created_at timestamptz not null default now()
);
alter table line_portions enable row level security;
revoke all on line_portions from anon, authenticated;

-- Counts sold dishes down and switches off what is sold out. Selling never switches a dish on again.
drop function if exists take_stock(uuid[], numeric[]);
create or replace function take_stock(p_items uuid[], p_quantities numeric[], p_lines uuid[] default null) returns void
language plpgsql as $$
begin
  -- Two statements on purpose: one that locks rows and changes them can wait for somebody who waits for it.
  perform from menu_items where id = any (p_items) and stock_qty is not null order by id for no key update;
  if not found or not (select counts_portions(settings) from restaurants
    where id = (select restaurant_id from menu_items where id = any (p_items) limit 1)) then return; end if;
  -- Of the last portions the first line gets its own: what more was ordered than is there can't come back.
  insert into line_portions (order_item_id, taken)
  select l.line, least(l.quantity, m.stock_qty - l.before)
  from (
    select line, item, quantity, sum(quantity) over (partition by item order by n) - quantity as before
    from unnest(p_lines, p_items, p_quantities) with ordinality lines (line, item, quantity, n)
  ) l join menu_items m on m.id = l.item
  where l.line is not null and m.stock_qty > l.before;
  update menu_items m set stock_qty = greatest(m.stock_qty - sold.quantity, 0),
    available = m.available and m.stock_qty - sold.quantity > 0,
    sold_out = m.sold_out or (m.available and m.stock_qty - sold.quantity <= 0)
  from (select item, sum(quantity) as quantity from unnest(p_items, p_quantities) lines (item, quantity) group by item) sold
  where m.id = sold.item and m.stock_qty is not null;
  if random() < 0.005 then
    delete from line_portions where order_item_id in (
      select order_item_id from line_portions where created_at < now() - interval '7 days' for update skip locked);
  end if;
end $$;

-- Portions that the kitchen had not begun can be sold again, and a dish that was off sale only for want of them is back.
-- Not those of an earlier day: its portions have been counted anew since.
drop function if exists return_portions(uuid[], numeric[]);
create or replace function return_portions(p_lines uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_items uuid[];
  v_portions integer[];
begin
  with back as (delete from line_portions where order_item_id = any (p_lines) returning order_item_id, taken, created_at)
  select array_agg(i.menu_item_id), array_agg(b.taken) into v_items, v_portions
  from back b join order_items i on i.id = b.order_item_id where b.created_at >= food_owed_since(i.restaurant_id);
  if v_items is null then return; end if;
  perform from menu_items where id = any (v_items) and stock_qty is not null order by id for no key update;
  update menu_items m set stock_qty = m.stock_qty + back.quantity, available = m.available or m.sold_out, sold_out = false
  from (select item, sum(quantity) as quantity from unnest(v_items, v_portions) lines (item, quantity) group by item) back
  where m.id = back.item and m.stock_qty is not null;
end $$;

create or replace function consume_stock(p_item uuid, p_qty numeric) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_permission((select restaurant_id from menu_items where id = p_item), 'pos',
    'Counting stock down requires the till');
  if p_qty is null or p_qty < 0 then raise exception 'Invalid quantity'; end if;
  perform take_stock(array[p_item], array[p_qty]);
end $$;

create or replace function set_menu_item_availability(p_item_id uuid, p_available boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid;
begin
  select restaurant_id into v_restaurant from menu_items where id = p_item_id;
  if v_restaurant is null or not has_restaurant_permission(v_restaurant, 'menu') then
    perform require_permission(v_restaurant, 'dish_availability', 'Switching dishes on and off requires the kitchen or a manager');
  end if;
  -- Whoever takes a dish off that is sold out wants it off, also when portions come back.
  update menu_items set available = p_available, sold_out = false
  where id = p_item_id and (available <> p_available or sold_out);
end $$;

-- The till's actions ------------------------------------------------------------------------------------

-- The order, held until the end of the transaction, for a caller who may work on it.
create or replace function staff_order(p_order uuid, variadic p_keys text[] default '{pos}') returns orders
language plpgsql as $$
declare
  v_order orders;
  v_key text;
begin
  -- As one value: a row's many columns would each be looked up.
  v_order := (select o from orders o where id = p_order for no key update);
  if v_order.id is not null then
    foreach v_key in array p_keys loop
      if has_restaurant_permission(v_order.restaurant_id, v_key) then return v_order; end if;
    end loop;
    if has_restaurant_access(v_order.restaurant_id) then
      raise exception 'Your role does not change orders' using errcode = '42501';
    end if;
  end if;
  raise exception 'Order not found';
end $$;

-- Sends what was entered but not sent, of one course, of some lines or all of it, and counts the
-- stock down.
create or replace function send_drafts(p_order uuid, p_course integer default null, p_lines uuid[] default null)
returns integer
language plpgsql as $$
declare
  -- One moment for the whole round: it is what tells this round from the next.
  v_now timestamptz := clock_timestamp();
  v_lines uuid[];
  v_items uuid[];
  v_quantities numeric[];
begin
  if exists (select from orders where id = p_order
    and 'true' in (meta ->> 'awaiting_online_payment', meta ->> 'awaiting_staff_confirmation')) then
    raise exception 'This order waits for its payment or for your confirmation';
  end if;
  with sent as (
    -- Its station may have closed since the dish was entered.
    update order_items set status = 'new', sent_at = v_now, station = working_station(restaurant_id, station)
    where order_id = p_order and status = 'draft' and (p_course is null or course = p_course)
      and (p_lines is null or id = any (p_lines))
    returning id, menu_item_id, qty
  )
  select array_agg(id), array_agg(menu_item_id), array_agg(qty) into v_lines, v_items, v_quantities from sent;
  if v_lines is null then return 0; end if;
  -- With its first dish in the kitchen a partner's order is accepted, and a new phone at a shared table is a party.
  update orders set meta = meta - array['awaiting_acceptance', 'cook_at', 'new_phone']
  where id = p_order and meta ?| '{awaiting_acceptance,cook_at,new_phone}';
  perform take_stock(v_items, v_quantities, v_lines);
  perform queue_kitchen_chits(p_order, v_lines);
  return cardinality(v_items);
end $$;

-- `p_lines`: what a waiter has read and approves, while a colleague may still be typing on the same bill.
drop function if exists send_to_kitchen(uuid);
create or replace function send_to_kitchen(p_order uuid, p_lines uuid[] default null) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order);
  v_sent integer;
begin
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  if is_for_later(v_order) then
    perform accept_for_later(v_order);
    return 0;
  end if;
  v_sent := send_drafts(p_order, null, p_lines);
  perform write_audit(v_order.restaurant_id, 'order.send_to_kitchen', 'order', p_order, null,
    jsonb_build_object('items', v_sent));
  return v_sent;
end $$;

create or replace function fire_course(p_order_id uuid, p_course integer) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order_id);
  v_sent integer;
begin
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  if not exists (select from order_items where order_id = p_order_id and course = p_course and status <> 'void') then
    raise exception 'This order has no course %', p_course;
  end if;
  if is_for_later(v_order) then
    perform accept_for_later(v_order);
    return 0;
  end if;
  v_sent := send_drafts(p_order_id, p_course);
  if not coalesce(v_order.meta -> 'fired_courses', '[]') @> to_jsonb(p_course) then
    update orders set updated_at = now(), meta = jsonb_set(meta, '{fired_courses}',
      coalesce(meta -> 'fired_courses', '[]') || to_jsonb(p_course)) where id = p_order_id;
  end if;
  perform write_audit(v_order.restaurant_id, 'order.send_to_kitchen', 'order', p_order_id, null,
    jsonb_build_object('items', v_sent, 'course', p_course));
  return v_sent;
end $$;

-- Enters the dishes of the last round that was sent once more, at today's prices. `p_first_line` is the id of the first one:
-- after a lost answer the same tap enters nothing again.
drop function if exists repeat_round(uuid);
create or replace function repeat_round(p_order_id uuid, p_first_line uuid default gen_random_uuid()) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order_id);
  v_added integer;
begin
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  if exists (select from order_items where id = p_first_line and order_id = p_order_id) then return 0; end if;
  insert into order_items (id, order_id, restaurant_id, menu_item_id, qty, modifier_ids, note, seat, course)
  select case when row_number() over (order by created_at) = 1 then p_first_line else gen_random_uuid() end, order_id, restaurant_id,
    menu_item_id, qty, modifier_ids, note, seat, course
  from order_items
  where order_id = p_order_id and status not in ('draft', 'void') and menu_item_id is not null and sent_at = (
    select max(sent_at) from order_items where order_id = p_order_id and status not in ('draft', 'void'))
  order by created_at;
  get diagnostics v_added = row_count;
  if v_added = 0 then raise exception 'There is no earlier round to repeat'; end if;
  return v_added;
end $$;

-- One line of an order, or all that the given states and station cover.
create or replace function move_order_lines(p_order orders, p_items uuid[], p_status text, p_from text[], p_station text)
returns integer language plpgsql set plan_cache_mode = force_generic_plan as $$
declare
  v_moved integer;
begin
  update order_items set status = p_status,
    ready_at = case p_status when 'ready' then now() when 'served' then ready_at end,
    served_at = case p_status when 'served' then now() end
  where order_id = p_order.id and (p_items is null or id = any (p_items)) and status = any (p_from)
    and (p_station is null or lower(station) = lower(p_station));
  get diagnostics v_moved = row_count;
  -- A closed bill no longer follows its lines, but a partner whose rider pays early still waits for the food.
  if p_order.status = 'paid' and is_partner_order(p_order.channel, p_order.meta) then
    perform note_partner_news(o) from orders o where id = p_order.id;
  end if;
  return v_moved;
end $$;

create or replace function set_item_status(p_item uuid, p_status text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_states constant text[] := array['new', 'preparing', 'ready', 'served'];
  v_id uuid;
  v_order orders;
begin
  if p_status is null or p_status <> all (v_states) then raise exception 'Invalid status'; end if;
  select order_id into v_id from order_items where id = p_item;
  if v_id is null then raise exception 'Item cannot change status'; end if;
  if p_status = 'served' then perform hold_cash_count(v_id); end if;
  v_order := staff_order(v_id, 'kds', 'pos');
  if p_status <> 'served' then perform refuse_unavailable(v_order.restaurant_id, 'kds', 'kitchen screens'); end if;
  if p_status = 'served' and is_partner_order(v_order.channel, v_order.meta) then
    perform serve_partner_lines(v_order, array[p_item], v_states, null);
  elsif move_order_lines(v_order, array[p_item], p_status, v_states, null) = 0 then
    raise exception 'Item cannot change status';
  end if;
end $$;

-- All that the states and the station cover, or what of it the screen showed: dishes that were sent a moment ago wait for
-- a cook who has seen them.
create or replace function set_order_items_status(p_order_id uuid, p_status text, p_from_status text default null,
  p_station text default null, p_items uuid[] default null) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_states constant text[] := array['new', 'preparing', 'ready', 'served'];
  v_from text[];
  v_order orders;
begin
  if p_status is null or p_status <> all (v_states) or p_from_status <> all (v_states) then
    raise exception 'Invalid status';
  end if;
  if p_status = 'served' then perform hold_cash_count(p_order_id); end if;
  -- Who does it most is asked for first.
  v_order := staff_order(p_order_id, variadic case p_status when 'served' then array['pos', 'kds'] else array['kds', 'pos'] end);
  if p_status <> 'served' then perform refuse_unavailable(v_order.restaurant_id, 'kds', 'kitchen screens'); end if;
  -- Without a starting state the kitchen means all that it has not handed out yet.
  v_from := array_remove(case when p_from_status is null then array['new', 'preparing', 'ready'] else array[p_from_status] end, p_status);
  if p_status = 'served' and is_partner_order(v_order.channel, v_order.meta) then
    return serve_partner_lines(v_order, p_items, v_from, p_station);
  end if;
  return move_order_lines(v_order, p_items, p_status, v_from, p_station);
end $$;

create or replace function void_item(p_item uuid, p_reason text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_item order_items;
  v_approver uuid;
begin
  select * into v_item from order_items where id = p_item;
  if not found or not has_restaurant_access(v_item.restaurant_id) then raise exception 'Item not found'; end if;
  perform lock_order(v_item.order_id);
  select * into v_item from order_items where id = p_item;
  if not found then raise exception 'Item not found'; end if;
  if v_item.status = 'void' then return; end if;

  if (select status = any (ended_states()) from orders where id = v_item.order_id) then
    raise exception 'Order is closed';
  end if;
  if v_item.status = 'draft' then
    perform staff_order(v_item.order_id);
  else
    if not has_restaurant_permission(v_item.restaurant_id, 'void_order') then
      v_approver := consume_approval(v_item.restaurant_id, 'void_order', v_item.order_id, v_item.name);
      if v_approver is null then
        raise exception 'Voiding a sent item requires manager permission' using errcode = '42501';
      end if;
    end if;
    if coalesce(btrim(p_reason), '') = '' then raise exception 'A reason is required'; end if;
    perform write_audit(v_item.restaurant_id, 'order_item.void', 'order_item', p_item, p_reason,
      jsonb_strip_nulls(jsonb_build_object('name', v_item.name, 'qty', v_item.qty, 'amount', v_item.line_total,
        'approved_by', v_approver)));
  end if;
  update order_items set status = 'void', void_reason = p_reason, voided_by = person_at_terminal() where id = p_item;
  if v_item.status = 'new' then perform return_portions(array[p_item]); end if;
end $$;

-- Sets what a manager takes off; coupons and points on the order stay as they are.
create or replace function apply_discount(p_order uuid, p_amount numeric, p_reason text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_approver uuid;
  v_gross numeric;
begin
  select * into v_order from orders where id = p_order for no key update;
  if not found or not has_restaurant_access(v_order.restaurant_id) then raise exception 'Order not found'; end if;
  if not has_restaurant_permission(v_order.restaurant_id, 'discount') then
    v_approver := consume_approval(v_order.restaurant_id, 'discount', p_order);
    if v_approver is null then
      raise exception 'Discounts require manager permission' using errcode = '42501';
    end if;
  end if;
  if coalesce(btrim(p_reason), '') = '' then raise exception 'A reason is required'; end if;
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  if is_paid_to_partner(v_order) then raise exception 'The guest has paid the partner: discounts are given there'; end if;
  if p_amount > 0 then perform refuse_locked_change(v_order.restaurant_id, 'pricing.discounts', 'discounts'); end if;
  select coalesce(sum(line_total), 0) into v_gross from order_items where order_id = p_order;
  p_amount := round_money(p_amount, v_order.restaurant_id);
  if p_amount is null or p_amount < 0 or p_amount > v_gross then raise exception 'Invalid discount amount'; end if;

  -- A partner's voucher stays what it is, and so does his own offer.
  update orders set manual_discount = p_amount + coalesce((meta ->> 'magicpin_voucher_discount')::numeric, 0)
      + coalesce((meta ->> 'partner_discount')::numeric, 0),
    discount_reason = p_reason where id = p_order;
  perform recalc_order(p_order, true);
  perform write_audit(v_order.restaurant_id, 'order.discount', 'order', p_order, p_reason,
    jsonb_strip_nulls(jsonb_build_object('amount', p_amount, 'approved_by', v_approver)));
end $$;

create or replace function request_bill(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  if not exists (select from orders where id = p_order) then raise exception 'Order not payable'; end if;
  v_order := staff_order(p_order);
  if v_order.status = any (ended_states()) then raise exception 'Order not payable'; end if;
  update orders set status = 'bill_requested', updated_at = now() where id = p_order;
  perform set_table_status(v_order.table_id, 'bill_requested');
end $$;

create or replace function hold_order(p_order_id uuid, p_is_held boolean, p_note text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order_id);
begin
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  update orders set is_held = p_is_held, notes = coalesce(nullif(btrim(p_note), ''), notes), updated_at = now()
  where id = p_order_id;
end $$;

create or replace function set_order_customer(p_order uuid, p_customer uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order);
begin
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  if v_order.customer_id is not distinct from p_customer then return; end if;
  if p_customer is not null and not exists (
    select from customers where id = p_customer and restaurant_id = v_order.restaurant_id) then
    raise exception 'This guest does not exist';
  end if;
  -- Points that were spent on this bill belong to the guest who leaves it.
  if v_order.loyalty_points_used > 0 then perform clear_redeemed_points(p_order); end if;
  update orders set customer_id = p_customer, updated_at = now() where id = p_order returning * into v_order;
  perform give_birthday_points(p_customer);
  -- A coupon that each guest may use once was the other guest's.
  if coalesce(v_order.coupon_terms ->> 'usage_scope', (select usage_scope from coupons where id = v_order.coupon_id)) = 'per_customer' then
    perform drop_coupon(v_order);
  end if;
end $$;

-- Takes orders off the till that somebody opened and nobody used. A party that sits and reads
-- the menu has an empty order too: it gets hours, a stray takeaway half an hour.
create or replace function cleanup_empty_orders(p_restaurant uuid) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_empty uuid[];
  v_removed integer;
begin
  perform require_permission(p_restaurant, 'pos', 'Your role does not change orders');
  perform expire_store_orders(p_restaurant);
  perform expire_kiosk_orders(p_restaurant);
  select array_agg(id) into v_empty from (
    select o.id from orders o
    where o.restaurant_id = p_restaurant and o.status = 'open' and not o.is_held
      and o.channel in ('dine_in', 'takeaway', 'delivery', 'qr')
      and o.loyalty_points_used = 0
      and o.opened_at < now() - case when o.table_id is null then interval '30 minutes' else interval '3 hours' end - clock_was_behind_by()
      and not exists (select from order_items i where i.order_id = o.id)
      and not exists (select from payments p where p.order_id = o.id)
      and not exists (select from payment_transactions t
        where t.order_id = o.id and t.status in ('pending', 'processing', 'confirmed'))
    order by o.id
    for no key update of o skip locked
  ) empty;
  if v_empty is null then return 0; end if;
  perform from dining_tables where id in (select table_id from orders where id = any (v_empty))
  order by id for no key update;
  -- Now that nobody else can touch them: a first dish may have come in while we waited.
  update orders o set status = 'cancelled', closed_at = now(), updated_at = now(),
    meta = meta || '{"cancel_reason": "Opened by mistake"}'
  where id = any (v_empty) and not exists (select from order_items i where i.order_id = o.id);
  get diagnostics v_removed = row_count;
  return v_removed;
end $$;

create or replace function log_paper_receipt_printed(p_order_id uuid, p_restaurant_id uuid default null,
  p_printer_name text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid;
begin
  select restaurant_id into v_restaurant from orders
  where id = p_order_id and restaurant_id = coalesce(p_restaurant_id, restaurant_id);
  if v_restaurant is null or not is_terminal_of(v_restaurant) then raise exception 'Order not found'; end if;
  if not holds_permission(auth.uid(), v_restaurant, 'cash') then
    perform require_account_permission(v_restaurant, 'pos', 'Printing bills requires the till');
  end if;
  perform write_audit(v_restaurant, 'order.receipt_printed', 'order', p_order_id, null,
    jsonb_strip_nulls(jsonb_build_object('printer', p_printer_name)));
end $$;

-- The business day -----------------------------------------------------------------------------------------

-- From the start of the first business day to the end of the last, in the restaurant's own time.
create or replace function report_window(p_restaurant uuid, p_from date, p_to date,
  out starts timestamptz, out ends timestamptz, out timezone text, out day_start interval)
language sql stable set search_path = public, pg_temp as $$
  select (p_from + business_day_start) at time zone r.timezone, (p_to + 1 + business_day_start) at time zone r.timezone,
    r.timezone, business_day_start::interval
  from restaurants r where id = p_restaurant
$$;

-- A small computer starts with the time at which its battery ended, and learns the right one in the middle of service. The host
-- notes by how much its clock went forward then: what was paid a minute ago wasn't paid on another day.
create table if not exists clock_steps (
  at timestamptz primary key default now(),
  forward interval not null
);
alter table clock_steps enable row level security;
revoke all on clock_steps from anon, authenticated;

create or replace function clock_was_behind_by() returns interval
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(sum(forward), '0') from clock_steps where is_recent(at, '12 hours')
$$;

-- Who paid earlier has long eaten, though nobody tapped the dishes. Who paid minutes before a business day ended, as
-- around the clock somebody does, still waits.
create or replace function food_owed_since(p_restaurant uuid) returns timestamptz
language sql stable set search_path = public, pg_temp as $$
  select least(starts, now() - interval '3 hours') - clock_was_behind_by()
  from report_window(p_restaurant, restaurant_today(p_restaurant), restaurant_today(p_restaurant))
$$;

grant execute on function lock_order, split_by_rate, order_taxes, consume_stock, set_menu_item_availability,
  send_to_kitchen, fire_course, repeat_round, set_item_status, set_order_items_status, void_item, apply_discount,
  request_bill, hold_order, set_order_customer, cleanup_empty_orders, log_paper_receipt_printed, report_window,
  food_owed_since, clock_was_behind_by to authenticated;
