-- What guests are given and what is theirs.

-- A point is worth one rupee, and whoever joins gets a hundred. In euros that would be a hundred euros for a name: where
-- money is worth more, a guest gets a point for each unit that he spends, and it pays a twentieth of one. That is the
-- same five percent. Owners see these rates in their settings, and change them there.
create or replace function suit_points_to_currency() returns trigger language plpgsql
set search_path = public, pg_temp as $$
declare
  v_usual constant jsonb := '{"earn_per_100": 100, "redeem_value": 0.05}';
  v_rates constant jsonb := coalesce(new.settings -> 'loyalty', '{}');
begin
  if money_digits(new.currency) = 0 or upper(new.currency) in ('INR', 'THB', 'ZAR', 'PHP', 'LKR', 'NPR', 'PKR', 'BDT', 'IDR',
    'TWD', 'KES', 'NGN', 'EGP', 'HUF', 'CZK', 'TRY') then
    if v_rates @> v_usual then new.settings := new.settings || jsonb_build_object('loyalty', v_rates - 'earn_per_100' - 'redeem_value'); end if;
  elsif jsonb_typeof(v_rates) = 'object' and not v_rates ?| '{earn_per_100,redeem_value}' then
    new.settings := new.settings || jsonb_build_object('loyalty', v_rates || v_usual);
  end if;
  return new;
end $$;
-- After the guards: whoever may change the currency needs no right to change the rates.
create or replace trigger zz_suit_points_to_currency before insert or update of currency on restaurants
  for each row execute function suit_points_to_currency();

-- A partner's order that is cancelled ------------------------------------------------------------

create or replace function cancel_partner_order(p_order orders, p_reason text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- For dishes that staff had added, at the till.
  v_paid numeric := store_money_left(p_order.id);
begin
  if v_paid > 0 then perform book_refund(p_order, v_paid, coalesce(p_reason, 'Order cancelled'), 'owed'); end if;
  perform cancel_waiting_dishes(p_order.id, coalesce(p_reason, 'Order cancelled'));
  update order_items set status = 'void', void_reason = coalesce(p_reason, 'Order cancelled'), voided_by = auth.uid()
  where order_id = p_order.id and status <> 'void';
  update orders set status = 'cancelled', closed_at = now(), updated_at = now(), delivery_fee = 0, total = 0,
    meta = meta - array['awaiting_acceptance', 'cook_at'] || jsonb_strip_nulls(jsonb_build_object(
      'cancelled_total', p_order.total, 'cancel_reason', p_reason))
  where id = p_order.id;
  perform write_audit(p_order.restaurant_id, 'order.cancel', 'order', p_order.id, p_reason,
    jsonb_build_object('channel', p_order.channel, 'amount', p_order.total));
end $$;

create or replace function update_aggregator_order_status(p_order_id uuid, p_status text,
  p_rider_status text default null, p_cancel_reason text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_is_direct boolean;
begin
  if p_status in ('paid', 'cancelled') then perform hold_cash_count(p_order_id); end if;
  v_order := staff_order(p_order_id, 'kds', 'pos');
  v_is_direct := v_order.channel = 'direct_online';
  if p_status is null or p_status not in ('preparing', 'ready', 'paid', 'cancelled') then
    raise exception 'Invalid status';
  end if;
  if not v_is_direct and not is_partner_order(v_order.channel, v_order.meta) then
    raise exception 'This is not an online order';
  end if;
  if v_order.status = 'cancelled' then
    if p_status = 'cancelled' then return; end if;
    raise exception 'This order was cancelled';
  end if;

  if p_status = 'cancelled' then
    perform require_permission(v_order.restaurant_id, 'pos', 'Rejecting an order requires the till');
    if v_order.status = 'paid' then raise exception 'Order is closed'; end if;
    if v_is_direct then raise exception 'Cancel this order together with its refund, at the till'; end if;
    perform cancel_partner_order(v_order, left(btrim(p_cancel_reason), 300));
    return;
  end if;

  if v_is_direct and 'true' in (v_order.meta ->> 'awaiting_online_payment', v_order.meta ->> 'awaiting_staff_confirmation') then
    raise exception 'This order waits for its payment or for your confirmation';
  end if;
  if v_is_direct and p_status = 'paid' and order_balance(p_order_id) > 0.01 then
    raise exception 'There is still a balance of % to pay', order_balance(p_order_id);
  end if;
  if not v_is_direct and p_status = 'paid' and v_order.status <> 'paid' and due_at_till(v_order) > 0.01 then
    raise exception 'There is still a balance of % to pay', due_at_till(v_order);
  end if;
  perform move_online_order(v_order, p_status, left(btrim(p_rider_status), 80));
end $$;

revoke execute on function suit_points_to_currency from public, anon, authenticated;
