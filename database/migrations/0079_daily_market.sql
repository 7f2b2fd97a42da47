-- Daily goods: a cart is priced, becomes one order for each seller, and each seller packs and delivers his own.
--
-- Locks come in this order: the checkout, its products by id, the new orders.

-- Short enough to read out on the phone, and by chance: it tells nobody how much the platform sells.
create or replace function new_grocery_order_no() returns text language plpgsql as $$
declare
  v_no text;
begin
  loop
    v_no := 'ORD-' || lpad(floor(random() * 1e8)::text, 8, '0');
    exit when not exists (select from grocery_orders where order_no = v_no);
  end loop;
  return v_no;
end $$;

-- Nothing for a text that is no id: carts come from anybody.
create or replace function as_uuid(p_text text) returns uuid language sql immutable as $$
  select case when p_text ~* '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' then p_text::uuid end
$$;

-- The restaurant for which somebody buys: where he works now, as his screens choose it.
create or replace function buyers_restaurant(p_buyer uuid) returns restaurants
language sql stable security definer set search_path = public, pg_temp as $$
  select r from profiles p
  join memberships m on m.user_id = p.id and m.active
  join restaurants r on r.id = m.restaurant_id or r.parent_franchise_id = m.restaurant_id
  where p.id = p_buyer
  order by r.id::text = p.preferences ->> 'last_restaurant' desc nulls last,
    array_position(array['franchise_company', 'franchisee'], r.account_type), r.name limit 1
$$;

-- A restaurant whose place nobody knows isn't far away, nor is a seller who left the pin where the map showed it.
create or replace function is_out_of_reach(p_seller grocery_sellers, p_restaurant restaurants) returns boolean
language sql immutable as $$
  select (p_seller.latitude, p_seller.longitude, p_seller.service_radius_km) <> (28.6139, 77.209, 25)
    and coalesce(distance_m(p_seller.latitude, p_seller.longitude, p_restaurant.lat, p_restaurant.lng)
      > p_seller.service_radius_km * 1000, false)
$$;

-- Which sellers don't deliver to the caller's restaurant.
create or replace function sellers_out_of_reach() returns setof uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select s.id from buyers_restaurant(auth.uid()) here, grocery_sellers s where s.status = 'approved' and is_out_of_reach(s, here)
$$;

-- What approved sellers offer now. Anybody may look. Pages load what they show: so what they count, and choose from, is worked
-- out here.
create or replace function is_product_wanted(p_product grocery_products, p_category text, p_seller uuid, p_search text)
returns boolean language sql immutable as $$
  select p_product.active and (p_category is null or coalesce(nullif(p_product.category, ''), 'other') = p_category)
    and (p_seller is null or p_product.seller_id = p_seller)
    and (coalesce(btrim(p_search), '') = '' or strpos(lower(p_product.name), lower(btrim(left(p_search, 100)))) > 0
      or coalesce(strpos(lower(p_product.description), lower(btrim(left(p_search, 100)))) > 0, false))
$$;

-- With `p_ids` those of a cart, whatever else is chosen.
create or replace function products_on_sale(p_category text default null, p_seller uuid default null, p_search text default null,
  p_skip integer default 0, p_limit integer default 24, p_ids uuid[] default null) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(jsonb_agg(to_jsonb(p) || jsonb_build_object('seller', s) order by p.name, p.id), '[]')
  from (
    select * from grocery_products p
    where seller_id in (select id from grocery_sellers where status = 'approved')
      and case when p_ids is null then is_product_wanted(p, p_category, p_seller, p_search) else p.active and p.id = any (p_ids[1:500]) end
    order by name, id offset greatest(p_skip, 0) limit case when p_ids is null then least(greatest(p_limit, 1), 100) end
  ) p join grocery_sellers s on s.id = p.seller_id
$$;

create or replace function products_on_sale_figures(p_seller uuid default null, p_search text default null) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  with shop as materialized (select id, business_name from grocery_sellers where status = 'approved')
  select jsonb_build_object(
    'categories', (select coalesce(jsonb_agg(jsonb_build_object('id', id, 'count', count) order by first), '[]') from (
      select coalesce(nullif(category, ''), 'other') as id, count(*), min(name) as first from grocery_products p
      where seller_id in (select id from shop) and is_product_wanted(p, null, p_seller, p_search) group by 1) categories),
    'sellers', (select coalesce(jsonb_agg(jsonb_build_object('id', id, 'business_name', business_name) order by business_name, id), '[]')
      from shop where exists (select from grocery_products where seller_id = shop.id and active)))
$$;

-- What a cart costs now. The answer's `payload` holds all that is needed to place the orders later at these prices.
-- `p_payload`: `delivery_address`, `buyer_phone`, `buyer_email`, `payment_method`, `checkout_id` (optional: the same
-- checkout is placed once), `groups` with `seller_id`, `delivery_mode` and `items` of `product_id` and `qty`.
create or replace function price_market_purchase_grocery_cart(p_payload jsonb, p_buyer uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_address text := btrim(p_payload ->> 'delivery_address');
  v_method text := coalesce(p_payload ->> 'payment_method', 'upi');
  v_checkout uuid := coalesce(as_uuid(p_payload ->> 'checkout_id'), gen_random_uuid());
  v_here restaurants := buyers_restaurant(p_buyer);
  v_fault text;
  v_groups jsonb;
  v_total numeric;
begin
  perform refuse_switched_off('marketplace');
  if length(p_payload::text) > 100000 then raise exception 'This cart is too large: order it in parts'; end if;
  if coalesce(v_address, '') = '' then raise exception 'Please enter a delivery address'; end if;
  if length(concat(v_address, p_payload ->> 'buyer_phone', p_payload ->> 'buyer_email')) > 1000 then
    raise exception 'These texts are too long';
  end if;
  if v_method not in ('upi', 'card', 'bank_escrow') then raise exception 'Please choose how to pay'; end if;
  if exists (select from grocery_orders where checkout_group_id = v_checkout) then
    raise exception 'This cart was ordered already';
  end if;

  with wish as (
    select as_uuid(item ->> 'product_id') as product_id, min(place) as place,
      sum(case when jsonb_typeof(item -> 'qty') = 'number' then (item ->> 'qty')::numeric end) as quantity
    from jsonb_path_query(p_payload, 'lax $.groups[*].items[*]') with ordinality line (item, place)
    group by 1
  ), line as (
    select product_id, place, case when quantity between 0.001 and 1000000 and quantity = round(quantity, 3) then quantity end as quantity
    from wish
  ), priced as (
    select line.place, line.quantity, p.id, p.name, p.unit, p.price_cents, p.min_order_qty, p.stock_qty, p.seller_id,
      round(p.price_cents * line.quantity) as line_total, s.business_name, s.lead_time_hours, s.delivery_fee_cents,
      s.free_delivery_above_cents, s.user_id = p_buyer as is_own, is_out_of_reach(s, v_here) as is_far, s.service_radius_km,
      p.active and s.status = 'approved' as is_on_sale,
      coalesce((select wish ->> 'delivery_mode' from jsonb_path_query(p_payload, 'lax $.groups[*]') wish
        where as_uuid(wish ->> 'seller_id') = s.id limit 1), 'standard') = 'express' as is_express
    from line left join grocery_products p on p.id = line.product_id left join grocery_sellers s on s.id = p.seller_id
  ), fault as (
    select case
        when is_on_sale is not true then coalesce(name || ' is no longer on sale', 'One of these products is no longer on sale')
        when is_own then 'You can''t buy from your own shop'
        when is_far then format('%s delivers up to %s km away, and %s is farther', business_name, trim_scale(service_radius_km), v_here.name)
        when quantity is null then format('Check the quantity of %s', name)
        when stock_qty < least(quantity, min_order_qty) then name || ' is sold out'
        when quantity < min_order_qty then format('%s: the smallest order is %s %s', name, trim_scale(min_order_qty), unit)
        when stock_qty < quantity then format('Only %s %s of %s are left', trim_scale(stock_qty), unit, name)
      end as sentence, place
    from priced
  ), parcel as (
    select seller_id, min(place) as place, min(business_name) as seller_name, bool_or(is_express) as is_express,
      -- Who pays for express waits half as long.
      greatest(ceil(coalesce(min(lead_time_hours), 24) / case when bool_or(is_express) then 2.0 else 1 end), 2) as hours,
      sum(line_total) as subtotal,
      case when sum(line_total) < min(free_delivery_above_cents) then min(delivery_fee_cents) else 0 end
        + case when bool_or(is_express) then 20000 else 0 end as delivery,
      jsonb_agg(jsonb_build_object('product_id', id, 'name', name, 'unit', unit, 'quantity', trim_scale(quantity),
        'price_cents', price_cents, 'line_total_cents', line_total) order by place) as items
    from priced group by seller_id
  ), bill as (
    select parcel.*, round(subtotal * coalesce(rate.grocery_platform_fee_pct, 5) / 100) as platform_fee,
      round((subtotal + delivery) * case v_method when 'card' then coalesce(rate.card_processing_fee_pct, 2)
        else coalesce(rate.upi_processing_fee_pct, 0) end / 100) as payment_fee
    from parcel left join marketplace_settings rate on rate.id = 'default'
  )
  select (select sentence from fault where sentence is not null order by place limit 1),
    jsonb_agg(jsonb_build_object('seller_id', seller_id, 'seller_name', seller_name, 'items', items,
      'delivery_mode', case when is_express then 'express' else 'standard' end, 'lead_time_hours', hours,
      'subtotal_cents', subtotal, 'delivery_fee_cents', delivery, 'platform_fee_cents', platform_fee,
      'payment_fee_cents', payment_fee, 'total_cents', subtotal + delivery + payment_fee) order by place),
    sum(subtotal + delivery + payment_fee)
  into v_fault, v_groups, v_total from bill;

  if v_groups is null then raise exception 'Your cart is empty'; end if;
  if v_fault is not null then raise exception '%', v_fault; end if;
  if v_total > 1e13 then raise exception 'This cart is too large: order it in parts'; end if;
  return jsonb_build_object('amount_cents', v_total, 'currency', 'INR',
    'label', (select string_agg(parcel ->> 'seller_name', ', ') from jsonb_array_elements(v_groups) parcel),
    'payload', jsonb_build_object('checkout_id', v_checkout, 'delivery_address', v_address, 'payment_method', v_method,
      'buyer_phone', nullif(btrim(p_payload ->> 'buyer_phone'), ''),
      'buyer_email', nullif(btrim(p_payload ->> 'buyer_email'), ''), 'groups', v_groups));
end $$;

-- What the buyer's page shows of a placed checkout.
create or replace function grocery_checkout_result(p_checkout uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('checkout_id', p_checkout, 'order_count', count(*), 'grand_total_cents', sum(o.total_cents),
    'orders', jsonb_agg(jsonb_build_object('order_id', o.id, 'order_no', o.order_no, 'seller_name', s.business_name,
      'transaction_no', t.transaction_no, 'subtotal_cents', o.subtotal_cents, 'delivery_fee_cents', o.delivery_fee_cents,
      'total_cents', o.total_cents, 'expected_delivery_at', o.expected_delivery_at,
      -- What of the cart has arrived.
      'items', (select jsonb_agg(jsonb_build_object('product_id', item -> 'product_id', 'quantity', item -> 'quantity'))
        from jsonb_array_elements(o.items) item)) order by o.created_at))
  from grocery_orders o join grocery_sellers s on s.id = o.seller_id
  left join marketplace_transactions t on t.reference_id = o.order_no and t.transaction_type = 'grocery_order'
  where o.checkout_group_id = p_checkout
$$;

-- Places the orders of a priced cart. Money that has arrived is never sent back: if goods ran out between its request
-- and its arrival, the order is placed and says what is missing.
create or replace function complete_market_purchase_grocery_cart(p_payload jsonb, p_buyer uuid, p_payment jsonb)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_checkout uuid := p_payload ->> 'checkout_id';
  v_is_paid boolean := p_payment ->> 'request_id' is not null;
  v_missing jsonb;
  v_buyer text := (select full_name from profiles where id = p_buyer);
  v_here restaurants := buyers_restaurant(p_buyer);
begin
  perform pg_advisory_xact_lock(hashtextextended(v_checkout::text, 113));
  if exists (select from grocery_orders where checkout_group_id = v_checkout) then
    raise exception 'This cart was ordered already' using errcode = 'PT409';
  end if;

  v_missing := take_off_shelf(jsonb_path_query_array(p_payload, '$.groups[*].items[*]'));
  if v_missing is not null and not v_is_paid then
    raise exception '% is sold out', (select string_agg(value ->> 'name', ', ') from jsonb_each(v_missing));
  end if;

  insert into grocery_orders (order_no, checkout_group_id, seller_id, buyer_user_id, buyer_restaurant_id, buyer_name, buyer_phone,
    buyer_email, delivery_address, delivery_mode, items, subtotal_cents, delivery_fee_cents, payment_fee_cents,
    platform_fee_cents, seller_net_cents, total_cents, payment_method, flags, expected_delivery_at, created_at)
  select new_grocery_order_no(), v_checkout, (parcel ->> 'seller_id')::uuid, p_buyer, v_here.id,
    concat_ws(' · ', v_here.name, v_buyer), p_payload ->> 'buyer_phone', p_payload ->> 'buyer_email',
    p_payload ->> 'delivery_address', parcel ->> 'delivery_mode', parcel -> 'items', sum.subtotal_cents, sum.delivery_fee_cents,
    sum.payment_fee_cents, sum.platform_fee_cents, sum.subtotal_cents + sum.delivery_fee_cents - sum.platform_fee_cents,
    sum.total_cents, p_payload ->> 'payment_method',
    case when short.goods is null then '{}' else jsonb_build_object('missing', short.goods) end,
    now() + make_interval(hours => (parcel ->> 'lead_time_hours')::integer),
    -- They keep the cart's order.
    now() + place * interval '1 microsecond'
  from jsonb_array_elements(p_payload -> 'groups') with ordinality groups (parcel, place),
    jsonb_to_record(parcel) as sum (subtotal_cents bigint, delivery_fee_cents bigint, payment_fee_cents bigint,
      platform_fee_cents bigint, total_cents bigint),
    lateral (select jsonb_agg(v_missing -> (item ->> 'product_id')) as goods
      from jsonb_array_elements(parcel -> 'items') item where v_missing ? (item ->> 'product_id')) short;

  perform record_market_transaction('grocery_order', o.total_cents, o.currency, p_buyer, s.user_id, o.order_no,
    p_payment || jsonb_build_object('platform_fee_cents', o.platform_fee_cents + o.payment_fee_cents,
      'payer_name', v_buyer, 'payer_restaurant', v_here.name, 'seller_name', s.business_name))
  from grocery_orders o join grocery_sellers s on s.id = o.seller_id where o.checkout_group_id = v_checkout;
  return grocery_checkout_result(v_checkout);
end $$;

-- Orders the cart at once; the platform records how it is paid. Sent again after a lost answer, with the same
-- `checkout_id`, it answers the same. With `expected_total_cents` nobody pays more than his page said.
-- A buyer's word alone pays no seller: an operator looks for the payment first.
create or replace function place_grocery_cart(p_checkout jsonb, p_buyer_phone text default null,
  p_buyer_email text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_checkout uuid := as_uuid(p_checkout ->> 'checkout_id');
  v_left integer;
  v_price jsonb;
begin
  perform require_own_terminal();
  if auth.uid() is null then raise exception 'Please sign in first' using errcode = '42501'; end if;
  perform refuse_in_maintenance();
  v_left := purchases_left(auth.uid());
  perform pg_advisory_xact_lock(hashtextextended(v_checkout::text, 113));
  if exists (select from grocery_orders where checkout_group_id = v_checkout and buyer_user_id = auth.uid()) then
    return grocery_checkout_result(v_checkout);
  end if;
  perform refuse_more_purchases(v_left);
  v_price := price_market_purchase_grocery_cart(p_checkout || jsonb_strip_nulls(
    jsonb_build_object('buyer_phone', p_buyer_phone, 'buyer_email', p_buyer_email)), auth.uid());
  if p_checkout ->> 'expected_total_cents' <> v_price ->> 'amount_cents' then
    raise exception 'Prices have changed. Look at the new total and order again';
  end if;
  return complete_market_purchase_grocery_cart(v_price -> 'payload', auth.uid(),
    jsonb_build_object('provider', v_price #> '{payload,payment_method}', 'amount_cents', v_price -> 'amount_cents',
      'is_checked', false));
end $$;

-- What became of a cart that was sent: `placed`, once its orders are there, and `open_payment`, a code that nobody has decided
-- about yet.
create or replace function find_grocery_checkout(p_checkout_id uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('open_payment', open_market_payment(jsonb_build_object('checkout_id', p_checkout_id)),
    'placed', case when exists (select from grocery_orders where checkout_group_id = p_checkout_id and buyer_user_id = own_id())
      then grocery_checkout_result(p_checkout_id) end)
$$;

-- The seller takes an order on its way: packed (which he may skip), out for delivery, delivered. Nothing goes back.
create or replace function seller_update_order_status(p_order_id uuid, p_status text, p_carrier text default null,
  p_tracking text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order grocery_orders;
begin
  perform require_own_terminal();
  perform refuse_in_maintenance();
  select o.* into v_order from grocery_orders o join grocery_sellers s on s.id = o.seller_id
  where o.id = p_order_id and s.user_id = auth.uid() and s.status = 'approved' for no key update of o;
  if not found then raise exception 'This order does not exist'; end if;
  -- A second tap, or a retry after a lost answer.
  if v_order.status = p_status then return; end if;
  if not coalesce(case p_status
    when 'packed' then v_order.status = 'confirmed'
    when 'out_for_delivery' then v_order.status in ('confirmed', 'packed')
    when 'delivered' then v_order.status = 'out_for_delivery'
  end, false) then
    raise exception 'Order % is % now', v_order.order_no, replace(v_order.status, '_', ' ');
  end if;
  if length(concat(p_carrier, p_tracking)) > 300 then raise exception 'These texts are too long'; end if;
  update grocery_orders set status = p_status, updated_at = now(),
    carrier_name = coalesce(nullif(btrim(p_carrier), ''), carrier_name),
    tracking_no = coalesce(nullif(btrim(p_tracking), ''), tracking_no)
  where id = p_order_id;
end $$;

-- A seller whose shop was closed can't say any more that a parcel has left or arrived. An operator who has heard of it does.
create or replace function platform_mark_order_delivered(p_order_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order grocery_orders;
begin
  perform require_platform_admin();
  select o.* into v_order from grocery_orders o join grocery_sellers s on s.id = o.seller_id
  where o.id = p_order_id and s.status <> 'approved' for no key update of o;
  if not found then raise exception 'This order''s seller looks after it himself'; end if;
  if v_order.status = 'delivered' then return; end if;
  if v_order.status = 'cancelled' then
    raise exception 'Order % is % now', v_order.order_no, replace(v_order.status, '_', ' ');
  end if;
  update grocery_orders set status = 'delivered', updated_at = now() where id = p_order_id;
  perform write_audit(null, 'platform.order_delivered', 'grocery_orders', p_order_id, null,
    jsonb_build_object('order', v_order.order_no, 'seller_net_cents', v_order.seller_net_cents));
end $$;

-- What a closed shop hasn't brought, nobody will bring. Its buyer gets his money back, and a seller who was paid for it owes
-- that. Answers the mails that say so.
create or replace function platform_call_off_order(p_order_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order grocery_orders;
  v_shop grocery_sellers;
  v_return platform_invoices;
  v_payment marketplace_transactions;
  v_owed manual_upi_payment_requests;
begin
  perform require_platform_admin();
  select s.* into v_shop from grocery_sellers s join grocery_orders o on o.seller_id = s.id
  where o.id = p_order_id and s.status <> 'approved';
  if not found then raise exception 'This order''s seller looks after it himself'; end if;
  select * into v_order from grocery_orders where id = p_order_id;
  -- First the payment, as whoever finds or refuses it does.
  select * into v_payment from marketplace_transactions
  where transaction_type = 'grocery_order' and reference_id = v_order.order_no for update;
  select * into v_order from grocery_orders where id = p_order_id for no key update;
  -- A second tap.
  if v_order.flags ? 'called_off' then return '{}'; end if;
  if v_order.status not in ('confirmed', 'packed', 'out_for_delivery') then
    raise exception 'Order % is % now', v_order.order_no, replace(v_order.status, '_', ' ');
  end if;
  if v_payment.is_checked is not true then
    raise exception 'Look for its payment first, and confirm or reject it.';
  end if;
  perform put_back_on_shelf(v_order);
  update grocery_orders set status = 'cancelled', flags = flags || '{"called_off": true}', updated_at = now() where id = p_order_id;
  delete from marketplace_transactions where id = v_payment.id;
  -- A cart has one payment for several shops: what goes back is this one's part.
  insert into manual_upi_payment_requests (id, request_ref, kind, payload, item_label, reference_id, payer_user_id, amount_cents,
    currency, upi_vpa, upi_merchant_name, status, error_message, owed_back_at, checked_at)
  values (v_payment.id, v_payment.transaction_no, 'grocery_cart', jsonb_build_object('provider', v_payment.payment_provider,
      'buyer_email', v_order.buyer_email, 'buyer_phone', v_order.buyer_phone), v_order.order_no, v_order.order_no,
    v_order.buyer_user_id, v_order.total_cents, v_order.currency, '', '', 'cancelled',
    format('%s has closed before it sent your order', v_shop.business_name), now(), now())
  returning * into v_owed;
  if v_order.payout_status = 'paid' and v_order.seller_net_cents > 0 then
    v_return := issue_platform_invoice('payout_return', v_shop.user_id, v_order.seller_net_cents, v_order.currency,
      jsonb_build_object('seller_id', v_shop.id, 'seller_name', v_shop.business_name, 'order_no', v_order.order_no));
  end if;
  perform write_audit(null, 'platform.order_called_off', 'grocery_orders', p_order_id, null,
    jsonb_strip_nulls(jsonb_build_object('order', v_order.order_no, 'total_cents', v_order.total_cents, 'seller_owes_cents', v_return.amount_cents)));
  return jsonb_strip_nulls(jsonb_build_object('relay_token', tell_payer_of_return(v_owed),
    'seller_relay_token', case when v_return.id is not null then tell_by_mail(
      coalesce(nullif(btrim(v_shop.email), ''), letter_box(v_shop.user_id)), format('Order %s was called off', v_order.order_no), format(
      '<p>Your shop has closed before order <b>%s</b> arrived, and its buyer gets his money back. Please return the <b>%s</b> that you were paid for it: the Seller Portal shows how.</p><p>Invoice: %s</p>',
      v_order.order_no, escape_html(money_text(v_return.amount_cents / 100.0, v_return.currency)), v_return.invoice_no)) end));
end $$;

-- Whoever has applied was promised word of it. The answer goes to the mail relay, if there is a mail.
create or replace function tell_approved_seller(p_seller_id uuid) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  return (select tell_by_mail(coalesce(nullif(btrim(email), ''), letter_box(user_id)), 'Your seller account is approved', format(
    '<p><b>%s</b> is approved as a seller. Open the Seller Portal to put your products on sale.</p>', escape_html(business_name)))
    from grocery_sellers where id = p_seller_id and status = 'approved');
end $$;

grant execute on function sellers_out_of_reach, place_grocery_cart, find_grocery_checkout, seller_update_order_status,
  platform_mark_order_delivered, platform_call_off_order, tell_approved_seller to authenticated;
grant execute on function products_on_sale, products_on_sale_figures to anon, authenticated;
