-- Coupons on bills. Whoever gives one holds the order, then the coupon, so that its limits hold at several tills.

-- What it takes off a bill of this amount; nothing while the bill is below or above what it asks for.
create or replace function coupon_worth(p_coupon coupons, p_gross numeric) returns numeric language sql stable as $$
  select case
    when p_gross < p_coupon.min_order or p_gross > p_coupon.max_order then 0
    when p_coupon.kind = 'percent' then round_money(p_gross * p_coupon.value / 100, p_coupon.restaurant_id)
    else least(round_money(p_coupon.value, p_coupon.restaurant_id), p_gross)
  end
$$;

-- A bill keeps the terms that it was given, whatever becomes of the coupon: its guests have read what they owe, and a friend
-- may have paid his half. Earlier versions noted none.
create or replace function coupon_on_bill(p_order orders, p_gross numeric) returns numeric language sql stable as $$
  select case when p_order.coupon_terms is null
    then coalesce((select coupon_worth(c, p_gross) from coupons c where c.id = p_order.coupon_id), p_order.coupon_discount)
    else coupon_worth(jsonb_populate_record(null::coupons, p_order.coupon_terms), p_gross) end
$$;

-- Why a bill can't have a coupon, in words for the person at the till; null when it can. Without an order it tells
-- whether anybody can.
create or replace function coupon_problem(p_coupon coupons, p_order orders) returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_gross numeric;
  v_offer text;
  v_currency text := (select currency from restaurants where id = p_coupon.restaurant_id);
begin
  if not p_coupon.active then return 'This coupon is paused'; end if;
  if p_coupon.valid_from > now() then return 'This coupon isn''t valid yet'; end if;
  if p_coupon.valid_to < now() then return 'This coupon has expired'; end if;
  select name into v_offer from running_happy_hours(p_coupon.restaurant_id) where not allow_coupons limit 1;
  if found then return format('Coupons aren''t taken during %s', v_offer); end if;
  if (select count(*) from coupon_redemptions where coupon_id = p_coupon.id and order_id is distinct from p_order.id) >= p_coupon.max_uses then
    return 'This coupon is used up';
  end if;
  if p_order.id is null then return null; end if;
  if is_paid_to_partner(p_order) then return 'The guest has paid the partner: discounts are given there'; end if;

  select coalesce(sum(line_total), 0) into v_gross from order_items where order_id = p_order.id;
  if v_gross < p_coupon.min_order then return format('For bills from %s', money_text(p_coupon.min_order, v_currency)); end if;
  if v_gross > p_coupon.max_order then return format('For bills up to %s', money_text(p_coupon.max_order, v_currency)); end if;
  if p_coupon.usage_scope = 'per_customer' then
    if p_order.customer_id is null then return 'Add the guest to this bill first'; end if;
    if (select count(*) from coupon_redemptions
      where coupon_id = p_coupon.id and customer_id = p_order.customer_id and order_id is distinct from p_order.id)
      >= coalesce(p_coupon.max_uses_per_customer, 1) then
      return 'This guest has used the coupon';
    end if;
  end if;
  -- A party keeps its session when it pays, orders again or moves. Who sits beside it has one of his own.
  if p_coupon.usage_scope = 'per_table' and (
    select count(*) from orders o join coupon_redemptions r on r.order_id = o.id
    where party_of(p_order) in (o.id, o.party_id) and o.id <> p_order.id and r.coupon_id = p_coupon.id)
    >= coalesce(p_coupon.max_uses_per_table, 1) then
    return 'This table has used the coupon';
  end if;
  return null;
end $$;

-- Gives a bill the coupon in place of the one it has. Callers have held the order and checked who asks.
create or replace function use_coupon(p_order orders, p_code text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_coupon coupons;
  v_problem text;
  v_discount numeric;
begin
  if p_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  select * into v_coupon from coupons
  where restaurant_id = p_order.restaurant_id and code = upper(btrim(p_code)) for no key update;
  if not found then raise exception 'There is no coupon “%”', left(upper(btrim(p_code)), 40); end if;
  v_problem := coupon_problem(v_coupon, p_order);
  if v_problem is not null then raise exception '%', v_problem; end if;

  delete from coupon_redemptions where order_id = p_order.id;
  insert into coupon_redemptions (restaurant_id, coupon_id, order_id, customer_id, amount)
  values (p_order.restaurant_id, v_coupon.id, p_order.id, p_order.customer_id, 0);
  update orders set coupon_id = v_coupon.id, coupon_terms = jsonb_build_object('restaurant_id', v_coupon.restaurant_id,
    'kind', v_coupon.kind, 'value', v_coupon.value, 'min_order', v_coupon.min_order, 'max_order', v_coupon.max_order,
    'usage_scope', v_coupon.usage_scope) where id = p_order.id;
  perform recalc_order(p_order.id, true);
  select coupon_discount into v_discount from orders where id = p_order.id;
  if v_discount = 0 then raise exception 'The bill is already fully covered'; end if;
end $$;

create or replace function drop_coupon(p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  delete from coupon_redemptions where order_id = p_order.id;
  update orders set coupon_id = null, coupon_terms = null, coupon_discount = 0 where id = p_order.id;
  perform recalc_order(p_order.id, true);
end $$;

create or replace function apply_coupon(p_order uuid, p_code text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform use_coupon(staff_order(p_order), p_code);
end $$;

create or replace function remove_coupon(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform drop_coupon(staff_order(p_order));
end $$;

-- A bill that was cancelled, or too small in the end, has used none.
create or replace function forget_unused_coupon(p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  delete from coupon_redemptions where order_id = p_order.id and (p_order.status = 'cancelled' or amount = 0);
end $$;

-- The coupons in force, those that save most first. Guests ask too, with the restaurant alone.
create or replace function get_available_coupons(p_restaurant_id uuid, p_order_id uuid default null, p_table_id uuid default null,
  p_customer_id uuid default null, p_session_token text default null)
returns table (id uuid, code text, kind text, value numeric, min_order numeric, max_order numeric, usage_scope text,
  description text, is_eligible boolean, reason_ineligible text)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  if has_restaurant_permission(p_restaurant_id, 'pos') then
    select * into v_order from orders o where o.restaurant_id = p_restaurant_id and o.id = p_order_id;
  end if;
  return query
    select c.id, c.code, c.kind, c.value, c.min_order, c.max_order, c.usage_scope, c.description, problem is null, problem
    from coupons c
    cross join lateral (select coalesce(coupon_problem(c, v_order), case
      when v_order.id is null then guests_coupon_problem(c, p_customer_id, p_session_token) end) as problem) checked
    cross join lateral (select coalesce(sum(line_total), 0) as gross from order_items i where i.order_id = v_order.id) bill
    where c.restaurant_id = p_restaurant_id and c.active
      and (c.valid_from is null or c.valid_from <= now()) and (c.valid_to is null or c.valid_to >= now())
    order by problem is not null, coupon_worth(c, gross) desc, c.created_at desc, c.code
    limit 100;
end $$;

-- How often each coupon was used, and what it gave away.
create or replace function coupon_usage(p_restaurant uuid) returns table (coupon_id uuid, uses integer, given numeric)
language sql stable as $$
  select c.id, count(*)::integer, sum(r.amount)
  from coupons c join coupon_redemptions r on r.coupon_id = c.id
  where c.restaurant_id = p_restaurant group by c.id
$$;

grant execute on function apply_coupon, remove_coupon, coupon_usage to authenticated;
grant execute on function get_available_coupons to anon, authenticated;
