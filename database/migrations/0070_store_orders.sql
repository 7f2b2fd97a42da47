-- The restaurant's own online store: guests order from outside, pay online and follow their order by a link.
--
-- An order waits twice, as its meta says: `awaiting_online_payment` until the money is there, then
-- `awaiting_staff_confirmation` until staff have looked at it and send it to the kitchen. Money never closes it:
-- handing it over does.

create table if not exists store_orders (
  order_id uuid primary key,
  restaurant_id uuid not null references restaurants on delete cascade,
  -- Whoever holds it follows the order and pays it. A uuid, because phones wait for news of it (backend/rest/news.ts).
  tracking_token uuid not null unique,
  -- The lines as the guest ordered them. What staff take off shows against these.
  ordered jsonb not null default '[]',
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade
);
-- Who changes his cart while a payment is on its way begins another order, and only one of them is cooked. All go by the
-- first one's id.
alter table store_orders add column if not exists cart uuid;
create index if not exists store_orders_cart_idx on store_orders (cart);
alter table store_orders enable row level security;
revoke all on store_orders from anon, authenticated;

-- Where guests had their orders brought, for those who have shown who they are.
create table if not exists guest_addresses (
  customer_id uuid not null references customers on delete cascade,
  label text not null,
  address text not null,
  phone text,
  used_at timestamptz not null default now(),
  primary key (customer_id, label)
);
alter table guest_addresses enable row level security;
revoke all on guest_addresses from anon, authenticated;

-- What the store offers ---------------------------------------------------------------------------

create or replace function store_of(p_slug text) returns restaurants
language sql stable security definer set search_path = public, pg_temp as $$
  select r.* from online_store_slugs s join restaurants r on r.id = s.restaurant_id
  where s.slug = lower(btrim(p_slug)) and r.account_type <> 'franchise_company'
$$;

-- Settings written by hand or by an older version may hold anything.
create or replace function amount_in(p_value jsonb) returns numeric language sql immutable as $$
  select case when jsonb_typeof(p_value) = 'number' then greatest(p_value::numeric, 0) end
$$;

create or replace function store_rules(p_restaurant restaurants) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    -- Without a way to pay nobody could end what he begins.
    'enabled', rules -> 'enabled' is distinct from 'false' and (delivers or hands_out)
      and exists (select from ways_to_pay(p_restaurant, 'store') where missing is null),
    'allow_delivery', delivers, 'allow_pickup', hands_out,
    'min_order', coalesce(round(amount_in(rules -> 'min_order'), digits), 0),
    'delivery_fee', coalesce(round(amount_in(rules -> 'delivery_fee'), digits), 0),
    'free_delivery_above', round(amount_in(rules -> 'free_delivery_above'), digits),
    'estimated_prep_minutes', coalesce(round(amount_in(rules -> 'estimated_prep_minutes')), 30),
    'welcome_note', nullif(btrim(rules ->> 'welcome_note'), ''))
  from (select p_restaurant.settings -> 'direct_online' as rules, money_digits(p_restaurant.currency) as digits) stored
  cross join lateral (select rules -> 'allow_delivery' is distinct from 'false' as delivers,
    rules -> 'allow_pickup' is distinct from 'false' as hands_out) ways
$$;

-- The dishes that the store sells now.
create or replace function store_menu(p_restaurant restaurants) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    'categories', (
      select coalesce(jsonb_agg(category order by n), '[]')
      from jsonb_array_elements(menu -> 'categories') with ordinality c (category, n)
      where category ->> 'id' in (select category_id::text from menu_items where restaurant_id = p_restaurant.id and available)),
    'items', (
      select coalesce(jsonb_agg(item - array['groups', 'available'] || jsonb_build_object(
        'tax_rate', coalesce(t.rate, p_restaurant.default_tax_rate),
        'modifier_groups', case when item -> 'groups' = '[]' then item -> 'groups' else (
          select coalesce(jsonb_agg(jsonb_build_object('id', g -> 'id', 'name', g -> 'name', 'min_select', g -> 'min',
            'max_select', g -> 'max', 'modifiers', g -> 'options') order by place), '[]')
          from jsonb_array_elements(item -> 'groups') with ordinality groups (g, place)) end) order by n), '[]')
      from jsonb_array_elements(menu -> 'items') with ordinality offered (item, n)
      join menu_items m on m.id = (item ->> 'id')::uuid
      left join tax_rates t on t.id = m.tax_rate_id
      where item -> 'available' = 'true'))
  from guests_menu(p_restaurant, 'table') menu
$$;

create or replace function online_store_get_state(p_slug text) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants := store_of(p_slug);
begin
  if v_restaurant.id is null then return null; end if;
  return jsonb_build_object(
    'restaurant', jsonb_build_object('id', v_restaurant.id, 'name', v_restaurant.name, 'address', v_restaurant.address,
      'lat', v_restaurant.lat, 'lng', v_restaurant.lng, 'currency', v_restaurant.currency, 'locale', v_restaurant.locale, 'languages', v_restaurant.languages,
      'price_includes_tax', v_restaurant.price_includes_tax, 'default_tax_rate', v_restaurant.default_tax_rate,
      'branding', v_restaurant.settings -> 'branding', 'is_demo', v_restaurant.is_demo),
    'direct_online', store_rules(v_restaurant), 'loyalty', guests_loyalty(v_restaurant.id),
    'payment_config', (
      select jsonb_build_object(
        'upi_enabled', coalesce(bool_or(method = 'upi' and missing is null), false),
        'card_enabled', coalesce(bool_or(method = 'card' and missing is null), false),
        'upi_provider', coalesce(max(collector) filter (where method = 'upi'), 'none'),
        'card_provider', coalesce(max(collector) filter (where method = 'card'), 'none'))
      from ways_to_pay(v_restaurant, 'store')))
    || guests_menu(v_restaurant, 'store');
end $$;

-- Ordering ----------------------------------------------------------------------------------------

-- Abandoned checkouts leave the open orders. Money that still comes brings them back.
create or replace function expire_store_orders(p_restaurant uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  update orders set status = 'cancelled', closed_at = now(), updated_at = now(),
    meta = meta || '{"cancel_reason": "Not paid"}'
  where id in (
    select o.id from orders o
    where o.restaurant_id = p_restaurant and o.status <> all (ended_states()) and o.channel = 'direct_online'
      and o.meta @> '{"awaiting_online_payment": true}' and o.opened_at < now() - interval '1 hour' - clock_was_behind_by()
      and not exists (select from payment_transactions t where t.order_id = o.id and t.status = 'processing')
    order by o.id for no key update skip locked)
$$;

-- This function runs again once the gateway has answered, which was told by then where the guest comes back to.
create or replace function new_tracking_token() returns uuid language sql volatile as $$
  select coalesce(substring(nullif(current_setting('request.headers', true), '')::jsonb #>> '{:outside,answers,0,request,body}'
    from 'track(?:=|%3D)([0-9a-f-]{36})')::uuid, gen_random_uuid())
$$;

-- Puts on a new order what a guest has chosen, at the store or at a terminal.
create or replace function add_guests_lines(p_order orders, p_items jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_quantities integer[] := '{}';
  v_line jsonb;
  v_lines uuid[];
begin
  if jsonb_typeof(p_items) is distinct from 'array' or jsonb_array_length(p_items) not between 1 and 100 then
    raise exception 'Your order must contain between 1 and 100 lines';
  end if;
  for v_line in select value from jsonb_array_elements(p_items) loop
    v_quantities := v_quantities || qr_check_line(p_order.restaurant_id, v_line, 99);
  end loop;
  with added as (
    insert into order_items (order_id, restaurant_id, menu_item_id, qty, modifier_ids, note)
    select p_order.id, p_order.restaurant_id, (line ->> 'menu_item_id')::uuid, v_quantities[n],
      array(select id::uuid from jsonb_array_elements_text(
        case when jsonb_typeof(line -> 'modifier_ids') = 'array' then line -> 'modifier_ids' else '[]' end) id),
      nullif(left(line ->> 'note', 200), '')
    from jsonb_array_elements(p_items) with ordinality lines (line, n) order by n
    returning id, created_at
  )
  select array_agg(id order by created_at) into v_lines from added;
  -- An offer may have ended since the guest looked. He pays what he saw, or is asked again.
  if exists (
    select from jsonb_array_elements(p_items) with ordinality lines (line, n)
    join order_items i on i.id = v_lines[n]
    where jsonb_typeof(line -> 'price') = 'number' and (line -> 'price')::numeric <> i.unit_price
  ) then
    raise exception 'Prices have changed — please look at your order and send it again';
  end if;
end $$;

-- A guest pays the total that his page has shown, or is asked again: by the new one, which stands in the error's details.
-- Pages of earlier versions don't say what they have shown.
create or replace function refuse_other_total(p_order orders, p_shown numeric) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if p_shown <> p_order.total then
    raise exception 'Your order costs % now. Please pay again if that is all right.',
      money_text(p_order.total, (select currency from restaurants where id = p_order.restaurant_id))
      using detail = jsonb_build_object('total', p_order.total, 'subtotal', p_order.subtotal, 'tax_total', p_order.tax_total,
        'delivery_fee', p_order.delivery_fee);
  end if;
end $$;

drop function if exists online_store_create_checkout(text, jsonb, text, text, text, text, text, text, uuid, text, text);
drop function if exists online_store_create_checkout(text, jsonb, text, text, text, text, text, text, uuid, text, text, numeric);
create or replace function online_store_create_checkout(p_slug text, p_items jsonb, p_fulfillment_type text default 'delivery',
  p_customer_name text default null, p_customer_phone text default null, p_delivery_address text default null,
  p_delivery_notes text default null, p_payment_method text default 'upi', p_customer_id uuid default null,
  p_session_token text default null, p_return_url text default null, p_total numeric default null,
  p_instead_of text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants := store_of(p_slug);
  v_before store_orders := store_order(p_instead_of);
  v_rules jsonb := store_rules(v_restaurant);
  v_delivers constant boolean := p_fulfillment_type = 'delivery';
  v_phone constant text := left(btrim(p_customer_phone), 40);
  v_address constant text := case when v_delivers then left(btrim(p_delivery_address), 400) end;
  v_token uuid := new_tracking_token();
  v_guest guest_sessions;
  v_order orders;
  v_subtotal numeric;
  v_page text;
  v_payment jsonb;
begin
  if v_restaurant.id is null then raise exception 'Online store not found.'; end if;
  perform refuse_in_maintenance();
  if not (v_rules -> 'enabled')::boolean then
    raise exception '% is not accepting online orders right now.', v_restaurant.name;
  end if;
  if p_fulfillment_type is null or not coalesce((v_rules -> case p_fulfillment_type
    when 'delivery' then 'allow_delivery' when 'pickup' then 'allow_pickup' end)::boolean, false) then
    raise exception '%', case when v_delivers then 'This restaurant doesn''t deliver. Please choose pickup.'
      else 'Orders can''t be picked up here. Please choose delivery.' end;
  end if;
  if coalesce(length(regexp_replace(v_phone, '\D', '', 'g')), 0) < 7 then
    raise exception 'Please enter a valid phone number so the restaurant can reach you.';
  end if;
  if v_delivers and coalesce(length(v_address), 0) < 5 then raise exception 'Please enter your full delivery address.'; end if;
  if p_payment_method is null or p_payment_method not in ('upi', 'card') then raise exception 'Invalid payment method'; end if;
  perform refuse_missing_way(v_restaurant.id, 'store', p_payment_method);

  select * into v_guest from guest_sessions
  where customer_id = p_customer_id and restaurant_id = v_restaurant.id and used_at > now() - interval '90 days'
    and token_hash = extensions.digest(coalesce(p_session_token, ''), 'sha256');
  if random() < 0.05 then perform expire_store_orders(v_restaurant.id); end if;
  perform refuse_store_flood(v_restaurant.id);

  insert into orders (restaurant_id, channel, customer_id, notes, meta)
  values (v_restaurant.id, 'direct_online', v_guest.customer_id, nullif(left(btrim(p_delivery_notes), 400), ''),
    jsonb_strip_nulls(jsonb_build_object('awaiting_online_payment', true, 'fulfillment_type', p_fulfillment_type,
      'customer_name', coalesce(nullif(left(btrim(p_customer_name), 80), ''), 'Online Customer'), 'customer_phone', v_phone,
      'delivery_address', v_address, 'delivery_notes', nullif(left(btrim(p_delivery_notes), 400), ''),
      'estimated_prep_minutes', v_rules -> 'estimated_prep_minutes')))
  returning * into v_order;
  perform add_guests_lines(v_order, p_items);

  select sum(unit_price * qty) into v_subtotal from order_items where order_id = v_order.id;
  if v_subtotal < (v_rules -> 'min_order')::numeric - 0.01 then
    raise exception 'Minimum order amount is %.', v_rules -> 'min_order';
  end if;
  if v_delivers and not coalesce(v_subtotal >= nullif((v_rules ->> 'free_delivery_above')::numeric, 0), false) then
    update orders set delivery_fee = (v_rules -> 'delivery_fee')::numeric where id = v_order.id;
  end if;
  perform recalc_order(v_order.id);
  select * into v_order from orders where id = v_order.id;
  perform refuse_other_total(v_order, p_total);
  insert into store_orders (order_id, restaurant_id, tracking_token, cart, ordered)
  select v_order.id, v_restaurant.id, v_token, case when v_before.restaurant_id = v_restaurant.id then coalesce(v_before.cart, v_before.order_id) end,
    jsonb_agg(jsonb_build_object('id', id, 'name', name, 'qty', qty, 'line_total', line_total) order by created_at)
  from order_items where order_id = v_order.id;
  if v_guest.id is not null then perform remember_guests_order(v_guest, v_order.id); end if;

  -- Only ever back to this store.
  v_page := substring(p_return_url from '^https?://[^/?#]+/order/[^/?#]+$') || '?track=' || v_token;
  v_payment := case p_payment_method when 'upi' then collect_upi(v_order, v_order.total, 0, true, v_page)
    else collect_by_card_gateway(v_order, v_order.total, 0, true, v_page) end;
  update payment_transactions set payer_name = v_order.meta ->> 'customer_name',
    provider_app = case when method = 'upi' then 'upi_qr' else 'store_card' end
  where id = (v_payment ->> 'transaction_id')::uuid;
  return v_payment || jsonb_build_object('order_no', v_order.order_no, 'tracking_token', v_token, 'total', v_order.total);
end $$;

drop function if exists refuse_store_flood(uuid, text);
-- Orders cost a guest nothing until he pays, and a prankster as little. Only those of the same address count, and a whole
-- hotel may stand behind one.
create or replace function refuse_store_flood(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_what constant text := 'store ' || p_restaurant;
begin
  if by_sender(v_what) <> v_what and is_tried_too_often(by_sender(v_what), 300) then
    raise exception 'Too many orders were begun and not paid. Please wait a few minutes, or call the restaurant.';
  end if;
end $$;

-- Paying ------------------------------------------------------------------------------------------

-- Whoever pays late gets his food, or his money back from staff. It goes back where he has paid the order that took the place
-- of this one.
create or replace function revive_store_order(p_order orders) returns orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_cart uuid := (select coalesce(cart, order_id) from store_orders where order_id = p_order.id);
begin
  if p_order.meta @> '{"awaiting_online_payment": true}' then
    -- Both may be paid in the same second.
    perform pg_advisory_xact_lock(hashtextextended(v_cart::text, 0));
    if exists (
      select from store_orders s join payments p on p.order_id = s.order_id
      where v_cart in (s.cart, s.order_id) and s.order_id <> p_order.id and p.status = 'completed' and p.amount > p.excess + p.returned
    ) then
      update orders set status = 'cancelled', closed_at = coalesce(closed_at, now()), updated_at = now(),
        meta = meta || '{"cancel_reason": "Another order was paid in its place"}'
      where id = p_order.id returning * into p_order;
      return p_order;
    end if;
  end if;
  if p_order.status = 'cancelled' and p_order.meta @> '{"awaiting_online_payment": true}' then
    -- Since it ended, points and coupon that were used on it can be used on others.
    update orders set status = 'open', closed_at = null, meta = meta - array['cancel_reason', 'point_value'],
      loyalty_discount = 0, loyalty_points_used = 0, coupon_id = null, coupon_terms = null, coupon_discount = 0
    where id = p_order.id;
    perform recalc_order(p_order.id);
    select * into p_order from orders where id = p_order.id;
  end if;
  return p_order;
end $$;

-- Money has come for an order, which its payments hold by now. From here on it is the staff's.
create or replace function note_store_payment(p_order uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  update orders o set updated_at = now(), meta = o.meta - 'awaiting_online_payment'
    || jsonb_build_object('original_paid_amount', paid.amount)
    || case when paid.amount >= o.total - 0.001 then '{"payment_status": "paid_online"}'::jsonb else '{}' end
    || case when o.meta @> '{"awaiting_online_payment": true}' then '{"awaiting_staff_confirmation": true}'::jsonb else '{}' end
  from (select sum(amount - excess) as amount from payments where order_id = p_order and status = 'completed') paid
  where o.id = p_order
$$;

create or replace function store_order(p_token text) returns store_orders
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_store_order store_orders;
begin
  if p_token ~ '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' then
    select * into v_store_order from store_orders where tracking_token = p_token::uuid;
  end if;
  return v_store_order;
end $$;

-- What the guest reads of his order, as staff leave it.
create or replace function store_order_record(p_order uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    'order', jsonb_build_object('order_no', o.order_no, 'status', o.status,
      'fulfillment_type', o.meta -> 'fulfillment_type', 'estimated_prep_minutes', o.meta -> 'estimated_prep_minutes',
      'awaiting_online_payment', o.meta @> '{"awaiting_online_payment": true}',
      'awaiting_staff_confirmation', o.meta @> '{"awaiting_staff_confirmation": true}',
      'customer_name', o.meta -> 'customer_name', 'customer_phone', o.meta -> 'customer_phone',
      'delivery_address', o.meta -> 'delivery_address', 'delivery_fee', o.delivery_fee, 'total', o.total,
      'tax_total', case when exists (
        select from order_items where order_id = o.id and line_total > unit_price * qty) then o.tax_total else 0 end, 'discount_total', o.discount_total,
      'taxes', (select coalesce(jsonb_agg(by_rate order by rate), '[]') from order_taxes(o.id) by_rate),
      'original_paid_amount', paid.original, 'refunded_amount', paid.returned, 'net_paid_amount', paid.original - paid.returned,
      'refund_on_its_way', exists (select from refunds where order_id = o.id and returned_at is null),
      'cancel_reason', o.meta -> 'cancel_reason', 'removed_items', coalesce(o.meta -> 'removed_items', '[]')),
    'restaurant', jsonb_build_object('name', r.name, 'currency', r.currency, 'locale', r.locale),
    'items', (
      select coalesce(jsonb_agg(jsonb_build_object('id', id, 'qty', qty, 'name', name, 'note', note,
        'options', jsonb_path_query_array(modifiers, '$[*].name'), 'line_total', line_total) order by created_at), '[]')
      from order_items where order_id = o.id and status <> 'void'),
    -- Until it is paid: what he began, and whether somebody looks for his money.
    'payment', case when o.meta @> '{"awaiting_online_payment": true}' then (
      select jsonb_build_object('transaction_id', id, 'method', method, 'provider', provider, 'status', status)
      from payment_transactions where order_id = o.id order by created_at desc limit 1) end)
  from orders o join restaurants r on r.id = o.restaurant_id
  cross join lateral (select coalesce(sum(amount - excess), 0) as original, coalesce(sum(returned), 0) as returned
    from payments where order_id = o.id and status = 'completed') paid
  where o.id = p_order
$$;

create or replace function online_store_get_order_status(p_tracking_token text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order uuid := (store_order(p_tracking_token)).order_id;
begin
  if v_order is null then return null; end if;
  if exists (select from orders where id = v_order and meta @> '{"awaiting_online_payment": true}') then
    perform ask_about_collection((select id from payment_transactions where order_id = v_order order by created_at desc limit 1));
  end if;
  return store_order_record(v_order);
end $$;

-- In a demo the guest plays the bank. Money that goes straight to the restaurant's own address only staff can see: his
-- word is kept for them, and he waits for them on the page of his order.
create or replace function online_store_confirm_payment(p_tracking_token text, p_transaction_id uuid,
  p_utr_number text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_tx payment_transactions;
  v_utr text := nullif(upper(regexp_replace(p_utr_number, '\s', '', 'g')), '');
begin
  select * into v_order from orders where id = (store_order(p_tracking_token)).order_id;
  select * into v_tx from payment_transactions where id = p_transaction_id and order_id = v_order.id;
  if v_tx.id is null then raise exception 'Payment not found'; end if;
  if v_order.meta @> '{"awaiting_online_payment": true}' then
    if (select is_demo from restaurants where id = v_order.restaurant_id) then
      perform confirm_collection(v_tx.id, v_tx.meta ->> 'expected_bank_utr', 'upi_verified', p_app => 'sandbox');
    elsif v_tx.provider <> 'direct_vpa' then
      perform ask_about_collection(v_tx.id);
      if (select status <> 'confirmed' from payment_transactions where id = v_tx.id) then
        raise exception 'Payment not confirmed yet. If you have already paid, wait a moment and try again.';
      end if;
    elsif v_utr !~ '^[A-Z0-9_-]{6,40}$' then
      raise exception 'This is no bank reference. Your UPI app shows one with 12 digits.';
    elsif v_utr is null or not match_bank_credit(v_tx.id, v_utr) then
      perform note_guests_word(v_tx.id, jsonb_strip_nulls(jsonb_build_object('guest_submitted_utr', v_utr)));
    end if;
  end if;
  return store_order_record(v_order.id);
end $$;

-- What staff do -----------------------------------------------------------------------------------

-- What the guest ordered and no longer gets, worked out anew with each change: staff may put a dish back.
create or replace function note_removed_items(p_order uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  update orders o set meta = o.meta || jsonb_build_object('removed_items', removed.list)
  from (
    select coalesce(jsonb_agg(jsonb_build_object('qty', missing, 'name', line ->> 'name',
      'line_total', round((line ->> 'line_total')::numeric * missing / (line ->> 'qty')::integer, 2)) order by n), '[]') as list
    from store_orders s
    cross join lateral jsonb_array_elements(s.ordered) with ordinality lines (line, n)
    left join order_items i on i.id = (line ->> 'id')::uuid
    cross join lateral (select (line ->> 'qty')::integer - case when i.status <> 'void' then i.qty else 0 end as missing) counted
    where s.order_id = p_order and missing > 0
  ) removed
  where o.id = p_order and coalesce(o.meta -> 'removed_items', '[]') <> removed.list
$$;

-- Writes down that money of an order goes back: by the gateway where one took it, else by staff. Callers hold the cash
-- count and the order. `gateway` lists the refunds that `refund_by_gateway` has yet to send: no row is locked while
-- somebody outside is asked, and what he refuses stays on the list of what is owed.
create or replace function book_store_refund(p_order orders, p_amount numeric, p_reason text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_by_gateway numeric;
  v_ids uuid[];
begin
  if p_amount <= 0 then return '{"refunded_amount": 0, "gateway": []}'; end if;
  select coalesce(sum(amount - excess - returned), 0) into v_by_gateway from payments p
  where order_id = p_order.id and status = 'completed' and paid_by_gateway(p) is not null;
  v_ids := book_refund(p_order, p_amount, p_reason, case when v_by_gateway >= p_amount then 'gateway' else 'owed' end);
  if (select is_demo from restaurants where id = p_order.restaurant_id) then
    perform return_refund(id, false, 'demo-' || id) from unnest(v_ids) id;
    v_ids := '{}';
  end if;
  return jsonb_build_object('refunded_amount', p_amount,
    'gateway', case when v_by_gateway >= p_amount then to_jsonb(v_ids) else '[]' end,
    'is_owed', v_by_gateway < p_amount and cardinality(v_ids) > 0);
end $$;

create or replace function paid_store_order(p_order uuid) returns orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  perform hold_cash_count(p_order);
  v_order := staff_order(p_order);
  if v_order.channel <> 'direct_online' then raise exception 'This is not an order of the online store'; end if;
  if v_order.meta @> '{"awaiting_online_payment": true}' then raise exception 'This order is not paid yet'; end if;
  return v_order;
end $$;

create or replace function store_money_left(p_order uuid) returns numeric
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(sum(amount - excess - returned), 0) from payments where order_id = p_order and status = 'completed'
$$;

create or replace function confirm_direct_online_order(p_order_id uuid, p_auto_refund_difference boolean default true)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := paid_store_order(p_order_id);
  v_refund jsonb := '{"refunded_amount": 0, "gateway": []}';
  v_sent integer;
begin
  if v_order.status = 'cancelled' then raise exception 'This order was cancelled'; end if;
  -- A second tap, or a colleague's.
  if not v_order.meta @> '{"awaiting_staff_confirmation": true}' then return jsonb_build_object('refund', v_refund); end if;
  if not exists (select from order_items where order_id = p_order_id and status <> 'void') then
    raise exception 'No dish is left on this order: cancel it and refund the guest';
  end if;
  if p_auto_refund_difference then
    v_refund := book_store_refund(v_order, store_money_left(p_order_id) - v_order.total, 'Unavailable dishes');
  end if;
  update orders set meta = meta - 'awaiting_staff_confirmation', updated_at = now() where id = p_order_id;
  v_sent := send_drafts(p_order_id);
  perform write_audit(v_order.restaurant_id, 'order.confirm_online', 'order', p_order_id, null,
    jsonb_build_object('items', v_sent, 'refunded', v_refund -> 'refunded_amount'));
  return jsonb_build_object('refund', v_refund);
end $$;

-- What dishes that were taken off had cost, any waiter gives back, and all of it while the kitchen hasn't begun. More is
-- a manager's decision.
create or replace function refund_direct_online_order(p_order_id uuid, p_refund_amount numeric default null,
  p_reason text default null, p_cancel_entire_order boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := paid_store_order(p_order_id);
  v_left numeric := store_money_left(p_order_id);
  v_amount numeric := case when p_cancel_entire_order or p_refund_amount is null then v_left
    else round_money(p_refund_amount, v_order.restaurant_id) end;
  v_refund jsonb;
begin
  if v_order.status = 'cancelled' then
    -- A second tap, or a colleague's.
    return jsonb_build_object('refunded_amount', coalesce(v_order.meta -> 'refunded_amount', '0'), 'gateway', '[]'::jsonb);
  end if;
  if v_order.status = 'paid' then raise exception 'This order was handed over: refund its bill'; end if;
  if coalesce(btrim(p_reason), '') = '' then raise exception 'A reason is required'; end if;
  if p_cancel_entire_order then
    if exists (select from order_items where order_id = p_order_id and status not in ('draft', 'void')) then
      perform require_refund_permission(v_order.restaurant_id);
    end if;
  elsif v_amount > greatest(v_left - v_order.total, 0) + 0.001 then
    if p_refund_amount is not null then
      -- Perhaps a colleague was faster.
      if v_left <= v_order.total then raise exception 'There is nothing to give back on this order'; end if;
      raise exception 'Only % of this order is to be given back', v_left - v_order.total;
    end if;
    perform require_refund_permission(v_order.restaurant_id);
  end if;

  v_refund := book_store_refund(v_order, v_amount, p_reason);
  if p_cancel_entire_order then
    perform cancel_waiting_dishes(p_order_id, p_reason);
    update orders set status = 'cancelled', closed_at = now(), updated_at = now(), delivery_fee = 0, total = 0,
      meta = meta - 'awaiting_staff_confirmation'
        || jsonb_build_object('cancelled_total', v_order.total, 'cancel_reason', btrim(p_reason))
    where id = p_order_id;
    perform write_audit(v_order.restaurant_id, 'order.cancel', 'order', p_order_id, p_reason,
      jsonb_build_object('channel', v_order.channel, 'amount', v_order.total));
  end if;
  return v_refund;
end $$;

-- Guests who have signed in -----------------------------------------------------------------------

-- With the addresses that this session may see.
create or replace function store_guest(p_session guest_sessions) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select guest_record(p_session) || jsonb_build_object('saved_addresses', list, 'delivery_address', list #> '{0,address}')
  from (
    select coalesce(jsonb_agg(jsonb_strip_nulls(jsonb_build_object('label', label, 'address', address, 'phone', phone))
      order by used_at desc), '[]') as list
    from (
      select label, address, phone, used_at from guest_addresses
      where customer_id = p_session.customer_id and is_proven(p_session)
      union all
      select a.*, now() from jsonb_to_record(p_session.typed -> 'address') a (label text, address text, phone text)
      where not is_proven(p_session) and a.address is not null
    ) known
  ) addresses
$$;

create or replace function online_customer_get_profile(p_customer_id uuid, p_session_token text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  return jsonb_build_object('ok', true, 'customer', store_guest(guest_session(p_customer_id, p_session_token)));
end $$;

-- What an unproven guest typed waits in his session: nobody writes addresses into somebody else's account.
create or replace function keep_typed_address(p_session guest_sessions) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into guest_addresses (customer_id, label, address, phone)
  select p_session.customer_id, label, address, phone
  from jsonb_to_record(p_session.typed -> 'address') a (label text, address text, phone text) where address is not null
  on conflict (customer_id, label) do update set address = excluded.address, phone = excluded.phone, used_at = now()
$$;

create or replace function online_customer_save_profile(p_customer_id uuid, p_session_token text, p_name text default null,
  p_phone text default null, p_delivery_address text default null, p_label text default 'Home') returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
  v_address text := nullif(left(btrim(p_delivery_address), 400), '');
begin
  if v_address is not null then
    update guest_sessions set typed = typed || jsonb_build_object('address', jsonb_build_object('address', v_address,
      'label', coalesce(nullif(left(btrim(p_label), 40), ''), 'Home'), 'phone', nullif(left(btrim(p_phone), 40), '')))
    where id = v_session.id returning * into v_session;
    if is_proven(v_session) then perform keep_typed_address(v_session); end if;
  end if;
  return jsonb_build_object('customer', store_guest(v_session));
end $$;

-- The phone that follows an order hears at once what becomes of it.
create or replace function tell_store_guest(p_order uuid) returns void language plpgsql
security definer set search_path = public, pg_temp as $$
begin
  perform pg_notify('news', tracking_token::text) from store_orders where order_id = p_order;
end $$;

grant execute on function confirm_direct_online_order, refund_direct_online_order to authenticated;
grant execute on function online_store_get_state, online_store_create_checkout, online_store_get_order_status,
  online_store_confirm_payment, online_customer_get_profile, online_customer_save_profile to anon, authenticated;
