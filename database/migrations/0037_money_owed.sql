-- Money that came and no bill needed: a guest paid twice or too late, or nobody knows what for. It is his, and stays on
-- this list until somebody has given it back.

create index if not exists payments_owed_idx on payments (restaurant_id) where excess > 0 and excess_returned_at is null;
create index if not exists upi_bank_webhook_feed_owed_idx on upi_bank_webhook_feed (restaurant_id)
  where owed_because is not null and returned_at is null;

-- Razorpay's first news of a code's payment doesn't name the code. It may be one that is still asked about, here or at another
-- outlet with the same account: until that is known, the money is nobody's to give back.
create or replace function may_be_asked_for(p_credit upi_bank_webhook_feed) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return coalesce(p_credit.gateway_order, '') = '' and p_credit.gateway_payment_id <> '' and is_recent(p_credit.created_at, '1 hour')
    and exists (select from gateway_orders g join payment_transactions t on t.id = g.transaction_id
      where g.ask_at is not null and g.provider = p_credit.provider and g.created_at <= p_credit.created_at
        and t.total_charged = p_credit.amount);
end $$;

-- What no bill has used of a gateway's credit. The till may have taken the same money by its bank reference, for one
-- bill or several. Where several credits share a reference, it hides none that is still owed.
create or replace function unused_credit(p_credit upi_bank_webhook_feed) returns numeric
language sql stable as $$
  select case when may_be_asked_for(p_credit) then 0 else least(p_credit.amount, greatest(0, (
    select sum(f.amount) - coalesce((
      select sum(amount + tip) from payments where credit_id = any (array_agg(f.id)) and status = 'completed'), 0)
    from upi_bank_webhook_feed f
    where f.restaurant_id = p_credit.restaurant_id and (f.id = p_credit.id or f.gateway_payment_id <> '' and f.utr_number = p_credit.utr_number)
  ))) end
$$;

-- Why a payment's money is the guest's. Staff read it on their list, and he on his phone.
create or replace function why_owed(p_payment payments, p_order orders) returns text language sql immutable as $$
  select case when coalesce(p_payment.created_at <= p_order.closed_at, true) then 'More was paid than the bill needed'
    when p_order.status <> 'cancelled' then 'The bill was already paid'
    when p_order.meta @> '{"order_terminal": true, "cancel_reason": "Not paid"}' then 'The order had ended before the money came: nothing was cooked'
    else 'The order was cancelled before the money came' end
$$;

create or replace function is_sellers_money(p_payment payments) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from upi_bank_webhook_feed f where f.id = p_payment.credit_id
    and coalesce(f.merchant_id, f.restaurant_id) <> present_merchant(f.restaurant_id))
$$;

-- `is_sellers`: it lies in the account of whoever has sold the store. `paid_by`: the references by which the same bill was paid. One that somebody has mistyped is seen there.
drop function if exists money_owed(uuid);
create or replace function money_owed(p_restaurant uuid)
returns table (id uuid, order_no bigint, table_label text, amount numeric, currency text, method text, payer text,
  reference text, because text, received_at timestamptz, gateway text, paid_by text, is_sellers boolean)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_permission(p_restaurant, 'cash') then
    perform require_permission(p_restaurant, 'pos', 'Payments belong to the till');
  end if;
  return query
    select p.id, o.order_no, t.label, p.excess, r.currency, p.method, coalesce(x.payer_name, x.customer_vpa), p.reference,
      why_owed(p, o), p.created_at, paid_by_gateway(p, p.id) ->> 'provider', (
        select string_agg(q.reference, ', ' order by q.created_at) from payments q
        where q.order_id = p.order_id and q.id <> p.id and q.status = 'completed' and q.method = p.method and q.reference <> p.reference),
      is_sellers_money(p)
    from payments p
    join restaurants r on r.id = p.restaurant_id
    join orders o on o.id = p.order_id
    left join dining_tables t on t.id = o.table_id
    left join payment_transactions x on x.id = p.collection_id
    where p.restaurant_id = p_restaurant and p.excess > 0 and p.excess_returned_at is null and p.status = 'completed'
    union all
    select b.id, o.order_no, t.label, b.amount, r.currency, p.method, null, p.reference, b.reason, b.created_at,
      paid_by_gateway(p, b.id) ->> 'provider', null, is_sellers_money(p)
    from refunds b
    join restaurants r on r.id = b.restaurant_id
    join payments p on p.id = b.payment_id
    join orders o on o.id = b.order_id
    left join dining_tables t on t.id = o.table_id
    where b.restaurant_id = p_restaurant and b.returned_at is null
    union all
    select f.id, null, null, unused, coalesce(f.currency, r.currency), 'upi', coalesce(f.payer_name, f.payer_vpa),
      coalesce(f.utr_number, f.gateway_payment_id), f.owed_because, f.created_at, case when f.gateway_payment_id <> '' and may_send_back(f, f.id) then f.provider end, null,
      coalesce(f.merchant_id, f.restaurant_id) <> present_merchant(f.restaurant_id)
    from upi_bank_webhook_feed f join restaurants r on r.id = f.restaurant_id cross join unused_credit(f) unused
    where f.restaurant_id = p_restaurant and f.owed_because is not null and f.returned_at is null and unused > 0
    order by 10 desc limit 100;
end $$;

-- `p_from_drawer`: in cash, which the day's count must know of. Otherwise it went back by the bank or the gateway.
create or replace function return_owed_money(p_id uuid, p_from_drawer boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_payment payments;
  v_credit upi_bank_webhook_feed;
  v_restaurant uuid;
  v_amount numeric;
  v_key text := 'owed:' || p_id;
begin
  select restaurant_id into v_restaurant from refunds where id = p_id;
  if found then
    perform require_permission(v_restaurant, 'cash', 'Giving money back requires the cash permission');
    perform return_refund(p_id, p_from_drawer);
    return;
  end if;
  select * into v_payment from payments where id = p_id and excess > 0;
  -- Tells the tills, and makes a colleague who gives it back at the same moment wait.
  perform hold_cash_count(v_payment.order_id);
  update orders set updated_at = now() where id = v_payment.order_id;
  select * into v_payment from payments where id = v_payment.id;
  select * into v_credit from upi_bank_webhook_feed where id = p_id and owed_because is not null for update;
  v_restaurant := coalesce(v_payment.restaurant_id, v_credit.restaurant_id);
  if v_restaurant is null then raise exception 'This money is not owed any more'; end if;
  v_amount := coalesce(v_payment.excess, unused_credit(v_credit));
  perform require_permission(v_restaurant, 'cash', 'Giving money back requires the cash permission');
  if coalesce(v_payment.excess_returned_at, v_credit.returned_at) is not null then
    -- The same again is a retry after a lost reply. The other way would be a second time.
    if p_from_drawer <> exists (select from cash_movements where restaurant_id = v_restaurant and idempotency_key = v_key) then
      raise exception 'This money was given back already';
    end if;
    return;
  end if;
  if v_amount = 0 then raise exception 'This money is not owed any more'; end if;
  if p_from_drawer then
    perform refuse_money_on_its_way(p_id);
    if v_credit.currency <> (select currency from restaurants where id = v_restaurant) then
      raise exception 'This money came in %, which the drawer does not hold', v_credit.currency;
    end if;
    perform add_cash_movement(v_restaurant, 'pay_out', v_amount, 'Given back to a guest who had paid too much'
      || coalesce(', order #' || (select order_no from orders where id = v_payment.order_id), ''), v_key);
  end if;
  -- The count that ends the day may have kept this waiting.
  update payments set excess_returned_at = clock_timestamp(), refunded = case when p_from_drawer then 0 else excess end
  where id = v_payment.id;
  update upi_bank_webhook_feed set returned_at = clock_timestamp() where id = v_credit.id;
  perform write_audit(v_restaurant, 'payment.return_owed', 'payment', p_id, null,
    jsonb_build_object('amount', v_amount, 'from_drawer', p_from_drawer));
end $$;

grant execute on function money_owed, return_owed_money to authenticated;
