-- Vouchers that guests bought from a partner and show at the till.

/*
 * How the partner is asked. His own format is unconfirmed, so this is ours: he gets
 * `{"voucher_code", "merchant_id", "reference", "bill_amount", "currency"}` and answers `{"valid": true, "amount": 50}` or
 * `{"valid": false, "message": "…"}`. Returns `{"valid": true, "amount"}`, `{"valid": false, "message"}`, or null where
 * the answer says neither.
 */
create or replace function ask_for_voucher(p_restaurant restaurants, p_order orders, p_code text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_partner jsonb := p_restaurant.settings #> '{aggregators,magicpin}';
  v_key text := restaurant_secret(p_restaurant.id, 'aggregators.magicpin.api_key');
  v_answer jsonb;
  v_amount text;
begin
  v_answer := ask_outside(jsonb_build_object('method', 'POST', 'url', btrim(v_partner ->> 'voucher_verify_url'),
    'headers', jsonb_strip_nulls(jsonb_build_object('content-type', 'application/json',
      'authorization', 'Bearer ' || case when not is_sample_key(v_key) then v_key end)),
    'body', jsonb_build_object('voucher_code', p_code, 'merchant_id', v_partner ->> 'merchant_id',
      -- The same for this voucher on this bill, however often it is sent: he redeems it once.
      'reference', md5(p_order.id || ' ' || p_code), 'bill_amount', p_order.total, 'currency', p_restaurant.currency)::text));
  v_amount := v_answer #>> '{json,amount}';
  return case
    when v_answer #> '{json,valid}' = 'false' and (v_answer ->> 'status')::integer between 200 and 499 then jsonb_build_object('valid', false,
      'message', coalesce(nullif(left(btrim(v_answer #>> '{json,message}'), 200), ''), 'Magicpin says that this voucher isn''t valid'))
    when v_answer #> '{json,valid}' = 'true' and (v_answer ->> 'status')::integer between 200 and 299
      and coalesce(upper(v_answer #>> '{json,currency}'), p_restaurant.currency) = p_restaurant.currency
      and v_amount ~ '^\d{1,8}(\.\d{1,6})?$' and v_amount ~ '[1-9]' then jsonb_build_object('valid', true, 'amount', v_amount::numeric)
  end;
end $$;

-- What a signed booking brought along: once, on one bill.
create or replace function take_booking_voucher(p_order orders, p_code text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_booking partner_orders;
begin
  select * into v_booking from partner_orders b
  where restaurant_id = p_order.restaurant_id and provider = 'magicpin' and voucher_code = p_code and voucher_amount > 0
    and exists (select from reservations where id = b.reservation_id and status not in ('cancelled', 'no_show'))
  order by created_at desc limit 1 for update;
  if not found then return null; end if;
  if exists (select from orders where id = v_booking.voucher_order_id and status <> 'cancelled') then
    return '{"valid": false, "message": "This voucher was used already"}';
  end if;
  update partner_orders set voucher_order_id = p_order.id
  where restaurant_id = v_booking.restaurant_id and provider = v_booking.provider and reference = v_booking.reference;
  return jsonb_build_object('valid', true, 'amount', v_booking.voucher_amount);
end $$;

create or replace function redeem_magicpin_voucher(p_restaurant_id uuid, p_order_id uuid, p_voucher_code text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order_id);
  v_restaurant restaurants;
  v_partner jsonb;
  v_code text := upper(btrim(p_voucher_code));
  v_due numeric;
  v_voucher jsonb;
  v_discount numeric;
begin
  if v_order.restaurant_id is distinct from p_restaurant_id then raise exception 'Order not found'; end if;
  if v_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  select * into v_restaurant from restaurants where id = p_restaurant_id;
  v_partner := v_restaurant.settings #> '{aggregators,magicpin}';
  v_due := v_order.still_due;
  if v_order.meta ->> 'magicpin_voucher_code' is not null then
    return '{"valid": false, "message": "This bill has a voucher already"}';
  elsif not v_restaurant.is_demo and not coalesce(v_partner @> '{"enabled": true, "voucher_redemption_enabled": true}', false) then
    return '{"valid": false, "message": "Vouchers are switched off in the settings. Take the voucher as a Magicpin payment, with its reference."}';
  elsif coalesce(v_code, '') = '' or length(v_code) > 80 then
    return '{"valid": false, "message": "Invalid voucher code"}';
  elsif v_due <= 0 then
    return '{"valid": false, "message": "The bill is already fully covered"}';
  end if;

  if v_restaurant.is_demo then
    -- Nobody is asked there: the code says what it is worth.
    v_voucher := case when v_code ~ '^MAGICPIN[1-9]\d{0,3}$' then jsonb_build_object('valid', true, 'amount', substring(v_code from '\d+$')::numeric)
      else '{"valid": false, "message": "Invalid voucher code"}' end;
  elsif exists (select from coupons where restaurant_id = p_restaurant_id and code = v_code and active) then
    if v_order.coupon_id is not null or v_order.coupon_terms is not null then return '{"valid": false, "message": "This bill has a coupon already"}'; end if;
    perform use_coupon(v_order, v_code);
    select * into v_order from orders where id = p_order_id;
    return jsonb_build_object('valid', true, 'discount_value', v_due - v_order.still_due,
      'message', format('Coupon %s takes %s off', v_code, v_order.coupon_discount));
  elsif btrim(v_partner ->> 'voucher_verify_url') <> '' then
    v_voucher := ask_for_voucher(v_restaurant, v_order, v_code);
  else
    v_voucher := take_booking_voucher(v_order, v_code);
  end if;
  if v_voucher is null then
    return '{"valid": false, "message": "Magicpin can''t say whether this voucher is good. Take the voucher as a Magicpin payment, with its reference."}';
  elsif v_voucher -> 'valid' = 'false' then
    return v_voucher;
  end if;

  v_discount := least(round_money((v_voucher ->> 'amount')::numeric, p_restaurant_id), v_due);
  update orders set manual_discount = manual_discount + v_discount,
    meta = meta || jsonb_build_object('magicpin_voucher_code', v_code, 'magicpin_voucher_discount', v_discount)
  where id = p_order_id;
  perform recalc_order(p_order_id, true);
  perform write_audit(p_restaurant_id, 'order.voucher', 'order', p_order_id, v_code, jsonb_build_object('amount', v_discount));
  return jsonb_build_object('valid', true, 'discount_value', v_discount, 'message', format('Voucher %s takes %s off', v_code, v_discount));
end $$;

grant execute on function redeem_magicpin_voucher to authenticated;
