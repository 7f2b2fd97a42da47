-- Orders that delivery partners and the restaurant's own online store bring in.

-- The stages of an online order, as staff move it: the lines go along, so the kitchen's queues agree.
create or replace function update_aggregator_order_status(p_order_id uuid, p_status text,
  p_rider_status text default null, p_cancel_reason text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_is_direct boolean;
begin
  if p_status = 'paid' then perform hold_cash_count(p_order_id); end if;
  v_order := staff_order(p_order_id, 'kds', 'pos');
  v_is_direct := v_order.channel = 'direct_online';
  if p_status is null or p_status not in ('preparing', 'ready', 'paid', 'cancelled') then
    raise exception 'Invalid status';
  end if;
  if v_order.channel not in ('direct_online', 'swiggy', 'zomato', 'magicpin', 'ubereats')
    and coalesce(btrim(v_order.meta ->> 'aggregator'), '') = '' then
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
    update order_items set status = 'void', void_reason = coalesce(p_cancel_reason, 'Order cancelled'), voided_by = auth.uid()
    where order_id = p_order_id and status <> 'void';
    update orders set status = 'cancelled', closed_at = now(), updated_at = now(),
      meta = meta - 'awaiting_acceptance' || jsonb_strip_nulls(jsonb_build_object(
        'cancelled_total', v_order.total, 'cancel_reason', p_cancel_reason))
    where id = p_order_id;
    perform write_audit(v_order.restaurant_id, 'order.cancel', 'order', p_order_id, p_cancel_reason,
      jsonb_build_object('channel', v_order.channel, 'amount', v_order.total));
    return;
  end if;

  if v_is_direct and 'true' in (v_order.meta ->> 'awaiting_online_payment', v_order.meta ->> 'awaiting_staff_confirmation') then
    raise exception 'This order waits for its payment or for your confirmation';
  end if;
  if v_is_direct and p_status = 'paid' and order_balance(p_order_id) > 0.01 then
    raise exception 'There is still a balance of % to pay', order_balance(p_order_id);
  end if;
  perform move_lines(p_order_id, null, case p_status when 'paid' then 'served' else p_status end,
    case p_status when 'preparing' then array['new'] when 'ready' then array['new', 'preparing']
      else array['new', 'preparing', 'ready'] end, null);
  update orders set updated_at = now(), meta = meta - 'awaiting_acceptance' || jsonb_strip_nulls(
    jsonb_build_object('rider_status', p_rider_status))
  where id = p_order_id;
  -- Partners collect their guests' money.
  if p_status = 'paid' and v_order.status <> 'paid' then perform close_settled_order(v_order); end if;
end $$;
