-- The same answers with less work: what an order costs the database between being opened and being paid.

-- Asked twice for every dish that is entered.
create or replace function has_restaurant_permission(p_restaurant uuid, p_key text) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_member memberships;
  v_restaurant record;
  v_module text;
begin
  -- Nearly everybody works in a restaurant without a head office: there one statement tells it all.
  if p_key not in ('platform', 'seller_portal', 'ad_market', 'franchise_hq') then
    select m.role, m.extra_perms, t.permissions, r.account_type, r.parent_franchise_id into v_restaurant
    from memberships m
    join restaurants r on r.id = m.restaurant_id
    left join restaurant_role_templates t on t.restaurant_id = m.restaurant_id and t.role = m.role
    where m.user_id = auth.uid() and m.restaurant_id = p_restaurant and m.active and not exists (
      select from platform_settings where maintenance_mode or enabled_modules -> module_of_permission(p_key) = 'false');
    if v_restaurant.account_type <> 'franchisee' and v_restaurant.parent_franchise_id is null then
      return p_key = any (role_permissions(v_restaurant.role, v_restaurant.permissions, v_restaurant.extra_perms))
        is true or is_platform_admin();
    end if;
  end if;

  if is_platform_admin() then return true; end if;
  if p_key = 'platform' or auth.uid() is null then return false; end if;
  v_module := module_of_permission(p_key);
  if v_module is not null and not is_module_on(v_module) then return false; end if;
  -- Sellers and buyers of the markets belong to no restaurant.
  if p_restaurant is null then return p_key in ('seller_portal', 'ad_market'); end if;
  v_member := membership_in_force(p_restaurant);
  if v_member.role is null then return false; end if;
  if p_key in ('seller_portal', 'ad_market') then
    return v_member.role in ('restaurant_admin', 'franchise_admin', 'franchisee_owner')
      or v_member.extra_perms && array[p_key, '+' || p_key]
      or exists (
        select from restaurants r
        where r.id = p_restaurant and r.settings -> 'market_access' -> p_key ? v_member.role
      );
  end if;

  select r.account_type, r.parent_franchise_id, t.permissions into v_restaurant
  from restaurants r left join restaurant_role_templates t on t.restaurant_id = r.id and t.role = v_member.role
  where r.id = p_restaurant;
  if p_key = 'franchise_hq'
    and (v_member.role = 'franchisee_owner' or v_restaurant.account_type <> 'franchise_company') then
    return false;
  end if;
  if p_key <> all (role_permissions(v_member.role, v_restaurant.permissions, v_member.extra_perms)) then
    return false;
  end if;

  if v_restaurant.account_type <> 'franchisee' and v_restaurant.parent_franchise_id is null then
    return true;
  end if;
  v_module := policy_module(p_key);
  return v_module is null or hq_policy_state(p_restaurant, v_module) <> 'unavailable';
end $$;

-- Each order is summed eight times in its life.
create or replace function recalc_order(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp set plan_cache_mode = force_generic_plan as $$
declare
  v_order record;
  v_lines record;
  v_paid numeric;
  v_coupon numeric := 0;
  v_off numeric := 0;
  v_net numeric;
  v_tax numeric;
  v_status text;
begin
  -- Two statements on purpose: the second sees every line that was committed while the first waited.
  -- A closed bill keeps its figures, whatever becomes of its food.
  select o.table_id, o.status, o.channel, o.coupon_id, o.subtotal, o.tax_total, o.total, o.discount_total,
    o.manual_discount, o.coupon_discount, o.loyalty_discount, o.delivery_fee, o.meta ? 'partner_faults' as has_faults,
    (select money_digits(r.currency) from restaurants r where r.id = o.restaurant_id) as digits
  into v_order from orders o where o.id = p_order and o.status not in ('paid', 'cancelled') for no key update;
  if not found then return; end if;
  select coalesce(sum(line_net), 0) as net, coalesce(sum(line_tax), 0) as tax, coalesce(sum(line_total), 0) as gross,
    bool_or(status = 'new') as has_new, bool_or(status = 'preparing') as has_preparing,
    bool_or(status = 'ready') as has_ready, bool_or(status = 'served') as has_served
  into v_lines from order_items where order_id = p_order;

  if v_order.coupon_id is not null or v_order.manual_discount + v_order.coupon_discount + v_order.loyalty_discount > 0 then
    -- A coupon goes by the whole bill, also by what is ordered later.
    v_coupon := coalesce((select coupon_worth(c, v_lines.gross) from coupons c where c.id = v_order.coupon_id), v_order.coupon_discount);
    -- Offers take off what is left to pay, never what was paid.
    select coalesce(sum(amount - excess - returned), 0) into v_paid from payments where order_id = p_order and status = 'completed';
    v_off := least(v_order.manual_discount + v_coupon + v_order.loyalty_discount,
      greatest(least(v_lines.gross, v_lines.gross + v_order.delivery_fee - v_paid), 0));
  end if;
  v_net := v_lines.net;
  v_tax := v_lines.tax;
  if v_lines.gross > 0 then
    v_net := round(v_net * (v_lines.gross - v_off) / v_lines.gross, v_order.digits);
    v_tax := round(v_tax * (v_lines.gross - v_off) / v_lines.gross, v_order.digits);
  end if;
  v_status := case
    when v_order.status not in ('open', 'placed', 'preparing', 'ready', 'served') then v_order.status
    when v_lines.has_new then 'placed'
    when v_lines.has_preparing then 'preparing'
    when v_lines.has_ready then 'ready'
    when v_lines.has_served then 'served'
    else v_order.status
  end;

  -- Most calls follow a step in the kitchen, which changes no amount. PostgreSQL looks at the triggers of those columns
  -- alone that a statement names: the fewer, the faster. A trigger completes the sums of a partner's faulty order.
  if not v_order.has_faults and v_net = v_order.subtotal and v_tax = v_order.tax_total and v_off = v_order.discount_total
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
  if v_order.table_id is not null then perform set_table_status(v_order.table_id, table_status_of(v_status)); end if;
  if v_order.channel = 'direct_online' then perform note_removed_items(p_order); end if;
end $$;

-- Ends an order whose balance is settled. What was entered and never sent goes to the kitchen now, the last time
-- that it can. Whatever isn't ready stays there until it is cooked, also where guests pay at the end: they may
-- pay before dessert. What got ready just now is still to be carried out; what has stood there for longer was
-- served by somebody who didn't say so.
create or replace function close_settled_order(p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_sent integer;
  v_over numeric;
  v_payment payments;
  v_lines record;
begin
  -- What was paid for dishes that were voided afterwards is the guest's, whoever paid last.
  select sum(amount - excess - returned) - (select total from orders where id = p_order.id) into v_over
  from payments where order_id = p_order.id and status = 'completed';
  for v_payment in select * from payments
    where order_id = p_order.id and status = 'completed' and amount > excess + returned order by created_at desc
  loop
    exit when v_over <= 0;
    update payments set excess = excess + least(v_over, amount - excess - returned) where id = v_payment.id;
    v_over := v_over - (v_payment.amount - v_payment.excess - v_payment.returned);
  end loop;
  -- Mostly there is neither, and a statement that changes no line sets off the triggers all the same.
  select bool_or(status = 'ready' and ready_at <= now() - interval '15 minutes') as has_ready, bool_or(status = 'draft') as has_drafts
  into v_lines from order_items where order_id = p_order.id;
  if v_lines.has_ready then
    update order_items set status = 'served', served_at = now()
    where order_id = p_order.id and status = 'ready' and ready_at <= now() - interval '15 minutes';
  end if;
  update orders set status = 'paid', closed_at = clock_timestamp(), updated_at = now() where id = p_order.id;
  perform set_table_status(p_order.table_id, 'needs_cleaning');
  -- Nobody waits for the other codes any more. Money that still comes by one is recorded as excess.
  update payment_transactions set status = 'expired' where order_id = p_order.id and status = 'pending';
  -- At the end, because it holds the stock.
  if v_lines.has_drafts or p_order.meta ?| '{awaiting_online_payment,awaiting_staff_confirmation}' then
    v_sent := send_drafts(p_order.id);
    if v_sent > 0 then
      perform write_audit(p_order.restaurant_id, 'order.send_to_kitchen', 'order', p_order.id, null,
        jsonb_build_object('items', v_sent));
    end if;
  end if;
end $$;

-- PostgreSQL reads the text of every check anew with each statement that writes to a table, which took a quarter of the
-- time. So the tables that change with each step have one short check, which asks a function; functions are read once.
create or replace function is_sound_order(p_status text, p_channel text, p_guests integer, p_points integer, p_discount numeric)
returns boolean language plpgsql immutable as $$
begin
  return p_channel in ('dine_in', 'takeaway', 'qr', 'delivery', 'direct_online', 'swiggy', 'zomato', 'magicpin', 'ubereats')
    and public.must(p_guests > 0, 'A party has at least one guest') and p_points >= 0 and p_discount >= 0
    and p_status in ('open', 'placed', 'preparing', 'ready', 'served', 'bill_requested', 'paid', 'cancelled');
end $$;

create or replace function is_sound_line(p_status text, p_source text, p_qty integer) returns boolean language plpgsql immutable as $$
begin
  return p_qty > 0 and p_source in ('staff', 'qr', 'partner')
    and p_status in ('draft', 'new', 'preparing', 'ready', 'served', 'void');
end $$;

create or replace function is_sound_table(p_status text, p_shape text, p_seats integer, p_x numeric, p_y numeric, p_w numeric,
  p_h numeric, p_layout jsonb) returns boolean language plpgsql immutable as $$
begin
  return public.must(greatest(abs(p_x), abs(p_y)) <= 50000 and greatest(p_w, p_h) <= 5000, 'This table does not fit into the room')
    and p_h > 0 and p_w > 0 and not p_layout @? '$[*] ? (@.type() <> "object")'
    and public.must(p_seats between 1 and 100, 'A table has 1 to 100 seats')
    and p_shape in ('round', 'square', 'rectangle')
    and p_status in ('free', 'occupied', 'food_pending', 'served', 'bill_requested', 'payment', 'reserved', 'needs_cleaning');
end $$;

-- "Not valid" saves reading years of orders: they all passed the same rules.
do $$
begin
  if not exists (select from pg_constraint where conrelid = 'orders'::regclass and conname = 'sound_values') then
    alter table orders
      drop constraint if exists orders_channel_check,
      drop constraint if exists orders_status_check,
      drop constraint if exists orders_guest_count_check,
      drop constraint if exists orders_manual_discount_check,
      drop constraint if exists orders_coupon_discount_check,
      drop constraint if exists orders_loyalty_discount_check,
      drop constraint if exists orders_loyalty_points_used_check,
      drop constraint if exists orders_delivery_fee_check,
      drop constraint if exists number_ranges,
      add constraint sound_values check (is_sound_order(status, channel, guest_count, loyalty_points_used,
        least(manual_discount, coupon_discount, loyalty_discount, delivery_fee))) not valid,
      -- A type with a fixed number of digits refuses infinity by itself; "not a number" counts as greater than all others.
      add constraint number_ranges check (greatest(subtotal, tax_total, discount_total, tip_total, total, manual_discount,
        coupon_discount, loyalty_discount, delivery_fee) < 1e15) not valid;
  end if;
  if not exists (select from pg_constraint where conrelid = 'order_items'::regclass and conname = 'sound_values') then
    alter table order_items
      drop constraint if exists order_items_qty_check,
      drop constraint if exists order_items_source_check,
      drop constraint if exists order_items_status_check,
      drop constraint if exists number_ranges,
      add constraint sound_values check (is_sound_line(status, source, qty)) not valid,
      add constraint number_ranges check (greatest(unit_price, tax_rate, line_net, line_tax, line_total, happy_hour_discount)
        < 1e15) not valid;
  end if;
  if not exists (select from pg_constraint where conrelid = 'dining_tables'::regclass and conname = 'sound_values') then
    alter table dining_tables
      drop constraint if exists dining_tables_check,
      drop constraint if exists dining_tables_h_check,
      drop constraint if exists dining_tables_w_check,
      drop constraint if exists dining_tables_seats_check,
      drop constraint if exists dining_tables_seat_layout_check,
      drop constraint if exists dining_tables_shape_check,
      drop constraint if exists dining_tables_status_check,
      add constraint sound_values check (is_sound_table(status, shape, seats, x, y, w, h, seat_layout)) not valid;
  end if;
end $$;
