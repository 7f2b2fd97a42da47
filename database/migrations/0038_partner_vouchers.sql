-- Vouchers that guests bought from a partner and show at the till.

-- Only a demo can play the partner: no interface of his is connected that could tell whether a voucher is good.
create or replace function redeem_magicpin_voucher(p_restaurant_id uuid, p_order_id uuid, p_voucher_code text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order_id);
  v_code text := upper(btrim(p_voucher_code));
  v_discount numeric;
begin
  if v_order.restaurant_id is distinct from p_restaurant_id then raise exception 'Order not found'; end if;
  if v_order.status in ('paid', 'cancelled') then raise exception 'Order is closed'; end if;
  if v_order.meta ->> 'magicpin_voucher_code' is not null then
    return '{"valid": false, "message": "This bill has a voucher already"}';
  elsif not (select is_demo from restaurants where id = p_restaurant_id) then
    return '{"valid": false, "message": "Magicpin can''t be asked from here. Take the voucher as a Magicpin payment, with its reference."}';
  elsif v_code is null or v_code !~ '^MAGICPIN[1-9]\d{0,3}$' then
    return '{"valid": false, "message": "Invalid voucher code"}';
  end if;
  v_discount := least(substring(v_code from '\d+$')::numeric, balance_at_till(v_order));
  if v_discount <= 0 then return '{"valid": false, "message": "The bill is already fully covered"}'; end if;
  update orders set manual_discount = manual_discount + v_discount,
    meta = meta || jsonb_build_object('magicpin_voucher_code', v_code, 'magicpin_voucher_discount', v_discount)
  where id = p_order_id;
  perform recalc_order(p_order_id, true);
  perform write_audit(p_restaurant_id, 'order.voucher', 'order', p_order_id, v_code, jsonb_build_object('amount', v_discount));
  return jsonb_build_object('valid', true, 'discount_value', v_discount, 'message', format('Voucher %s takes %s off', v_code, v_discount));
end $$;

grant execute on function redeem_magicpin_voucher to authenticated;
