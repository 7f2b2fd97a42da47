-- Giving a guest back what he paid: all of it or a sum, out of the drawer, by the gateway that took it, or later. The
-- bill stays closed. First it is written down as owed, then it goes: so it goes once, and nothing is forgotten when
-- the gateway doesn't answer.

-- What gateways were asked to send back, written down before they are asked. An answer can get lost, and until it is
-- known no cash goes out for the same money. What a gateway refuses, or couldn't bring to the guest, leaves this table.
create table if not exists gateway_refunds (
  -- A refund, or money that no bill needed.
  owed_id uuid primary key,
  restaurant_id uuid not null references restaurants on delete cascade,
  -- By this name the gateway sends the money once, however often it is asked.
  request uuid not null default gen_random_uuid(),
  gateway_refund_id text,
  created_at timestamptz not null default now()
);
-- An earlier try has brought no answer, so the money may have gone.
alter table gateway_refunds add column if not exists was_asked boolean not null default false;
-- Whose keys they were asked with (`merchants`).
alter table gateway_refunds add column if not exists merchant_id uuid;
create or replace trigger note_merchant before insert on gateway_refunds for each row execute function note_merchant();
create index if not exists gateway_refunds_rest_idx on gateway_refunds (restaurant_id, gateway_refund_id);
alter table gateway_refunds enable row level security;
revoke all on gateway_refunds from anon, authenticated;

-- Whoever gives money back in cash and whoever announces it to a gateway take turns.
create or replace function hold_owed_money(p_id uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  select pg_advisory_xact_lock(hashtextextended('owed ' || p_id, 0))
$$;

-- Callers hold the order, if there is one.
create or replace function refuse_money_on_its_way(p_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform hold_owed_money(p_id);
  if exists (select from gateway_refunds where owed_id = p_id and gateway_refund_id is null) then
    raise exception 'The gateway was asked to send this money back, and may have done so. Let it try once more, or look there.';
  end if;
end $$;

-- What a refund can still take from a bill. Money that the bill never needed is owed anyway: see money_owed.
create or replace function refundable(p_order uuid) returns numeric
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(sum(amount - excess - returned + tip - tip_returned), 0)
  from payments where order_id = p_order and status = 'completed'
$$;

-- Money in the account of whoever has sold the store is his to send back. What he had asked for before, goes on (`p_owed`).
create or replace function may_send_back(p_credit upi_bank_webhook_feed, p_owed uuid) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(p_credit.merchant_id, p_credit.restaurant_id) = present_merchant(p_credit.restaurant_id)
    or exists (select from gateway_refunds where owed_id = p_owed and gateway_refund_id is null)
$$;

drop function if exists paid_by_gateway(payments);
-- The gateway that can send a payment back, and its names for it.
create or replace function paid_by_gateway(p_payment payments, p_owed uuid default null) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('provider', coalesce(f.provider, t.provider), 'payment', f.gateway_payment_id, 'order', f.gateway_order)
  from payment_transactions t left join upi_bank_webhook_feed f on f.id = p_payment.credit_id and f.gateway_payment_id <> ''
  where t.id = p_payment.collection_id and coalesce(f.provider, t.provider) = any (payment_gateways())
    and (f.id is not null and may_send_back(f, p_owed) or (select is_demo from restaurants where id = p_payment.restaurant_id))
$$;

-- What refunds have taken back of each rate of a bill. A sum that went back without a word for what comes off all alike.
create or replace function refunded_by_rate(p_order uuid) returns table (rate numeric, net numeric, tax numeric)
language sql stable as $$
  select known.rate, sum(known.net), sum(known.tax) from (
    select s.rate, s.net, s.tax from (
      select array_agg(order_id) as ids, array_agg(refunds.net) as nets, array_agg(refunds.tax) as taxes
      from refunds where order_id = p_order and refunds.taxes is null
    ) plain, split_by_rate(ids, nets, taxes, (
      select money_digits(currency) from restaurants r join orders o on o.restaurant_id = r.id where o.id = p_order)) s
    union all
    select t.* from refunds, jsonb_to_recordset(refunds.taxes) t (rate numeric, net numeric, tax numeric) where order_id = p_order
  ) known group by known.rate
$$;

-- The lines of a bill, with what each costs after the bill's discount, and how many portions haven't gone back.
create or replace function refundable_dishes(p_order orders)
returns table (id uuid, name text, qty integer, qty_left integer, worth numeric, tax_rate numeric, status text, at timestamptz)
language sql stable as $$
  select i.id, i.name, i.qty, i.qty - coalesce(back.qty, 0)::integer,
    round_money(i.line_total * (p_order.total - p_order.delivery_fee)
      / nullif(p_order.total - p_order.delivery_fee + p_order.discount_total, 0), i.restaurant_id),
    i.tax_rate, i.status, i.created_at
  from order_items i
  left join (
    select d.id, sum(d.qty) as qty from refunds f, jsonb_to_recordset(f.dishes) d (id uuid, qty integer)
    where f.order_id = p_order.id group by d.id
  ) back on back.id = i.id
  where i.order_id = p_order.id and i.line_total > 0
$$;

-- Shares a refund among the rates of its bill where somebody has said for which dishes money went back: `p_on_dishes` of it
-- is theirs, and the rest comes off what is left of the bill. What is left in the end takes every cent along.
create or replace function split_refund(p_order orders, p_sales numeric, p_on_dishes numeric, p_dishes jsonb,
  out fee numeric, out taxes jsonb) language sql stable as $$
  with before as (
    select coalesce(sum(sales), 0) as sales, coalesce(sum(coalesce(refunds.fee,
      round_money(p_order.delivery_fee * sales / nullif(p_order.total, 0), restaurant_id))), 0) as fee
    from refunds where order_id = p_order.id
  ), ticked as (
    select tax_rate as rate, sum(worth * d.qty / r.qty) as worth
    from jsonb_to_recordset(p_dishes) d (id uuid, qty integer) join refundable_dishes(p_order) r on r.id = d.id group by 1
  ), rates as (
    select rate, t.net - coalesce(b.net, 0) as net, t.tax - coalesce(b.tax, 0) as tax,
      least(greatest(t.net + t.tax - coalesce(b.net + b.tax, 0), 0),
        coalesce(p_on_dishes * worth / nullif(sum(worth) over (), 0), 0)) as on_dishes
    from order_taxes(p_order.id) t left join refunded_by_rate(p_order.id) b using (rate) left join ticked using (rate)
  ), rest as (
    select before.fee, p_order.total - before.sales = p_sales as is_all, case when p_order.total - before.sales = p_sales then 1
      else least(greatest(coalesce((p_sales - sum(on_dishes)) / nullif(p_order.total - before.sales - sum(on_dishes), 0), 0), 0), 1) end as share
    from before left join rates on true group by before.fee, before.sales
  ), shares as (
    select rate, net, tax, is_all,
      case when is_all then 1 else coalesce((on_dishes + (net + tax - on_dishes) * share) / nullif(net + tax, 0), 0) end as part
    from rates, rest
  ), sums as (
    select rate, is_all, round_money(sum(net * part) over up_to, p_order.restaurant_id)
        - round_money(sum(net * part) over up_to - net * part, p_order.restaurant_id) as net,
      round_money(sum(tax * part) over up_to, p_order.restaurant_id)
        - round_money(sum(tax * part) over up_to - tax * part, p_order.restaurant_id) as tax
    from shares window up_to as (order by rate)
  )
  select round_money((p_order.delivery_fee - rest.fee) * share, p_order.restaurant_id), (
    select coalesce(jsonb_agg(jsonb_build_object('rate', rate, 'tax', tax, 'net', net + case
      -- A cent that rounding leaves over belongs to the largest.
      when n = 1 and not is_all then p_sales - round_money((p_order.delivery_fee - rest.fee) * share, p_order.restaurant_id) - whole
      else 0 end)), '[]')
    from (select *, row_number() over (order by net desc, rate) as n, sum(net + tax) over () as whole from sums) ranked)
  from rest
$$;

-- Nobody has bought anything in the end: what the guest gave besides money is his again, too.
create or replace function return_offers(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update orders set loyalty_points_used = loyalty_points_used - return_redeemed_points(id)
  where id = p_order and loyalty_points_used > 0;
  delete from coupon_redemptions where order_id = p_order;
end $$;

-- No money moves. The caller holds the order and has checked who asks.
create or replace function take_back_covered_bill(p_order orders, p_reason text, p_cancel_dishes boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if coalesce(btrim(p_reason), '') = '' then raise exception 'A reason is required'; end if;
  update orders set covered_state = 'taken_back', updated_at = now() where id = p_order.id;
  perform return_offers(p_order.id);
  if p_cancel_dishes then perform cancel_waiting_dishes(p_order.id, p_reason); end if;
  perform write_audit(p_order.restaurant_id, 'order.refund', 'order', p_order.id, left(btrim(p_reason), 300), '{"amount": 0}');
end $$;

-- Writes down that a sum of a bill goes back to its guest, and lets everything follow that hung on the money. Callers
-- have checked who asks and hold the cash count (`hold_cash_count`), then the order. What the dishes cost goes first,
-- tips last. `p_way` is 'drawer', 'gateway' or 'owed', and decides whose payment it is taken from. `p_dishes` names those
-- that it is for, as `[{id, qty}]`. Returns the refunds, one for each payment that it touches, to be carried out by
-- `return_refund` or `refund_by_gateway`.
drop function if exists book_refund(orders, numeric, text, text, text);
create or replace function book_refund(p_order orders, p_amount numeric, p_reason text, p_way text,
  p_idempotency_key text default null, p_dishes jsonb default null) returns uuid[]
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_amount numeric := round_money(p_amount, p_order.restaurant_id);
  v_digits integer := (select money_digits(currency) from restaurants where id = p_order.restaurant_id);
  v_part record;
  v_before record;
  v_share numeric;
  v_on_dishes numeric := 0;
  v_net numeric;
  v_tax numeric;
  v_fee numeric;
  v_taxes jsonb;
  v_ids uuid[] := '{}';
begin
  p_reason := left(btrim(p_reason), 300);
  if coalesce(p_reason, '') = '' then raise exception 'A reason is required'; end if;
  if v_amount is null or v_amount <= 0 then raise exception 'Amount must be positive'; end if;
  if p_dishes is not null then
    select round_money(sum(worth * d.qty / r.qty), p_order.restaurant_id) into v_on_dishes
    from jsonb_to_recordset(p_dishes) d (id uuid, qty integer) join refundable_dishes(p_order) r on r.id = d.id;
  end if;

  for v_part in
    with rooms as (
      select p.id, false as is_tip, amount - excess - returned as room, method, created_at from payments p
      where order_id = p_order.id and status = 'completed' and (p_way <> 'gateway' or paid_by_gateway(p) is not null)
      union all
      select p.id, true, tip - tip_returned, method, created_at from payments p
      where order_id = p_order.id and status = 'completed' and (p_way <> 'gateway' or paid_by_gateway(p) is not null)
    ), placed as (
      select *, least(room, greatest(v_amount - (sum(room) over turn - room), 0)) as part from rooms
      window turn as (order by is_tip, (method = 'cash') <> (p_way = 'drawer'), created_at desc, id)
    )
    select p.id, p.returned, p.tip_returned, sum(part) filter (where not is_tip) as bill, sum(part) filter (where is_tip) as tip
    from placed join payments p using (id) group by p.id having sum(part) > 0
  loop
    v_amount := v_amount - v_part.bill - v_part.tip;
    select coalesce(sum(sales), 0) as sales, coalesce(sum(net), 0) as net, coalesce(sum(tax), 0) as tax, coalesce(sum(coalesce(fee,
      round(p_order.delivery_fee * sales / nullif(p_order.total, 0), v_digits))), 0) as fee into v_before
    from refunds where order_id = p_order.id;
    v_share := (v_before.sales + v_part.bill) / nullif(p_order.total, 0);
    v_tax := coalesce(round(p_order.tax_total * v_share, v_digits) - v_before.tax, 0);
    v_fee := coalesce(round(p_order.delivery_fee * v_share, v_digits) - v_before.fee, 0);
    -- What follows from the others agrees with them. In the end nothing is left of any.
    v_net := case when v_share = 1 then p_order.subtotal - v_before.net else v_part.bill - v_tax - v_fee end;
    v_taxes := null;
    if p_dishes is not null or exists (select from refunds where order_id = p_order.id and taxes is not null) then
      select fee, taxes into v_fee, v_taxes from split_refund(p_order, v_part.bill, least(v_part.bill, v_on_dishes), p_dishes);
      select coalesce(sum(net), 0), coalesce(sum(tax), 0) into v_net, v_tax from jsonb_to_recordset(v_taxes) t (net numeric, tax numeric);
      v_on_dishes := greatest(v_on_dishes - v_part.bill, 0);
    end if;
    insert into refunds (id, restaurant_id, order_id, payment_id, amount, tip, sales, net, tax, fee, taxes, dishes, reason,
      idempotency_key, created_by)
    -- Two devices that ask the gateway for the same refund at the same moment name it alike, and it is made once.
    select md5(concat_ws(' ', v_part.id, v_part.returned, v_part.tip_returned))::uuid, p_order.restaurant_id, p_order.id,
      v_part.id, v_part.bill + v_part.tip, v_part.tip, v_part.bill, v_net, v_tax, v_fee, v_taxes,
      case when v_ids = '{}' then p_dishes end, p_reason, p_idempotency_key, person_at_terminal()
    returning v_ids || id into v_ids;
    update payments set returned = returned + v_part.bill, tip_returned = tip_returned + v_part.tip where id = v_part.id;
  end loop;
  if v_amount > 0 then
    raise exception 'Only % of this bill can be given back%', round_money(p_amount, p_order.restaurant_id) - v_amount,
      case p_way when 'gateway' then ' by the gateway' else '' end;
  end if;

  -- A bill that is still open closes with what it is worth by then: its sales never counted this money.
  if p_order.status <> 'paid' then
    update refunds set sales = 0, net = 0, tax = 0, fee = null, taxes = null where id = any (v_ids);
  end if;
  update orders set updated_at = now(), received = null, meta = jsonb_set(meta, '{refunded_amount}', (
    select to_jsonb(sum(amount - tip)) from refunds where order_id = p_order.id)) where id = p_order.id;
  if p_order.status = 'paid' then
    -- A tip bought nothing.
    if exists (select from refunds where id = any (v_ids) and amount > tip)
      and not exists (select from payments where order_id = p_order.id and status = 'completed' and amount - excess > returned) then
      perform return_offers(p_order.id);
    end if;
    perform take_back_refunded_share(p_order.id);
  end if;
  perform write_audit(p_order.restaurant_id, 'order.refund', 'order', p_order.id, p_reason,
    jsonb_build_object('amount', round_money(p_amount, p_order.restaurant_id), 'way', p_way));
  return v_ids;
end $$;

-- Notes that a refund has gone: in cash, by the gateway, or as the staff did it at the bank.
create or replace function return_refund(p_id uuid, p_from_drawer boolean, p_gateway_refund_id text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_refund refunds;
  v_method text;
begin
  select * into v_refund from refunds where id = p_id;
  perform hold_cash_count(v_refund.order_id);
  -- Tells the tills, and makes a colleague who gives it back at the same moment wait.
  update orders set updated_at = now() where id = v_refund.order_id;
  select * into v_refund from refunds where id = p_id;
  if v_refund.returned_at is not null then
    -- The same again is a retry after a lost reply. Another way would be a second time.
    if p_from_drawer = (v_refund.method = 'cash') and p_gateway_refund_id is not distinct from v_refund.gateway_refund_id then return; end if;
    raise exception 'This money was given back already';
  end if;
  if p_from_drawer then perform refuse_money_on_its_way(p_id); end if;
  select case when p_from_drawer then 'cash' else way_by_bank(p.method, r.currency) end into v_method
  from payments p join restaurants r on r.id = p.restaurant_id where p.id = v_refund.payment_id;
  update refunds set returned_at = clock_timestamp(), method = v_method, gateway_refund_id = p_gateway_refund_id where id = p_id;
end $$;

-- Asks the gateway to send money back to whoever paid it, and returns its number of that. Null while nobody knows
-- whether it has done so.
create or replace function request_refund(p_request gateway_refunds, p_paid jsonb, p_amount numeric) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_provider text := p_paid ->> 'provider';
  v_keys jsonb := gateway_keys(p_request.restaurant_id, v_provider, '{}', coalesce(p_request.merchant_id, p_request.restaurant_id));
  v_currency text;
  v_is_demo boolean;
  v_answer jsonb;
  v_number text;
begin
  select coalesce(p_paid ->> 'currency', currency), is_demo into v_currency, v_is_demo from restaurants
  where id = p_request.restaurant_id;
  if v_is_demo then return 'demo-' || p_request.owed_id; end if;
  -- Keys that are gone, wrong or another account's say nothing of what an earlier try has sent. Such errors have a code of
  -- their own, which leaves the announcement where it is.
  if p_request.was_asked and coalesce(v_keys ->> 'secret', '') = '' then
    raise exception 'Enter the keys of % in the payment settings', initcap(v_provider) using errcode = 'PT409';
  end if;
  -- Stripe forgets requests after a day, and would send the money once more.
  if v_provider = 'stripe' and p_request.created_at < now() - interval '23 hours' then
    v_answer := ask_gateway(v_keys, 'GET', '/refunds?limit=100&payment_intent=' || url_encode(p_paid ->> 'payment'));
    if v_answer -> 'status' <> '200' then return null; end if;
    select refund ->> 'id' into v_number from jsonb_path_query(v_answer, '$.json.data[*]') refund
    where refund #>> '{metadata,request}' = p_request.request::text and refund ->> 'status' not in ('failed', 'canceled');
    if v_number is not null then return v_number; end if;
  end if;

  v_answer := ask_gateway(v_keys, 'POST', case v_provider
      when 'razorpay' then format('/payments/%s/refund', url_encode(p_paid ->> 'payment'))
      when 'cashfree' then format('/orders/%s/refunds', url_encode(p_paid ->> 'order'))
      when 'stripe' then '/refunds' else unknown_gateway(v_provider) end,
    case v_provider
      when 'razorpay' then jsonb_build_object('amount', to_subunits(p_amount, v_currency))
      when 'cashfree' then jsonb_build_object('refund_id', p_request.request, 'refund_amount', p_amount)
      else jsonb_build_object('payment_intent', p_paid -> 'payment', 'amount', to_subunits(p_amount, v_currency),
        'metadata[request]', p_request.request) end, p_request.request);
  -- Too many requests, or one still under way: neither says what became of an earlier try.
  if (v_answer ->> 'status')::integer in (0, 409, 429) or (v_answer ->> 'status')::integer >= 500
    -- Somebody else has answered: a proxy, or a sign-in page.
    or (v_answer ->> 'status')::integer < 300 and jsonb_typeof(v_answer -> 'json') is distinct from 'object' then
    return null;
  elsif gateway_refusal(v_provider, v_answer) is not null then
    raise exception '%', gateway_refusal(v_provider, v_answer) using errcode = case
      when p_request.was_asked and ((v_answer ->> 'status')::integer in (401, 403, 404)
        or gateway_refusal(v_provider, v_answer) ~* 'does not exist|no such') then 'PT409' else 'P0001' end;
  elsif lower(coalesce(v_answer #>> '{json,refund_status}', v_answer #>> '{json,status}')) in ('failed', 'canceled', 'cancelled') then
    raise exception '% could not send the money back', initcap(v_provider);
  end if;
  return coalesce(v_answer #>> '{json,cf_refund_id}', v_answer #>> '{json,id}');
end $$;

-- Lets the gateway send back what is owed to a guest, in two calls: one announces it, the next asks. What the gateway
-- refuses is returned, because an error would undo that the money can go another way again.
create or replace function refund_by_gateway(p_id uuid, p_is_announced boolean) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_request gateway_refunds;
  v_owed record;
  v_number text;
begin
  if not p_is_announced then perform hold_owed_money(p_id); end if;
  select * into v_request from gateway_refunds where owed_id = p_id;
  select * into v_owed from (
    select f.restaurant_id, true as is_refund, f.amount, paid_by_gateway(p, p_id) as paid, f.returned_at, f.gateway_refund_id
    from refunds f join payments p on p.id = f.payment_id where f.id = p_id
    union all
    select restaurant_id, false, excess, paid_by_gateway(p, p_id), excess_returned_at, v_request.gateway_refund_id
    from payments p where id = p_id and excess > 0
    union all
    select restaurant_id, false, unused_credit(f), case when may_send_back(f, p_id) then jsonb_build_object('provider', provider,
      'payment', gateway_payment_id, 'order', gateway_order, 'currency', currency) end, returned_at, v_request.gateway_refund_id
    from upi_bank_webhook_feed f where id = p_id and owed_because is not null and gateway_payment_id <> ''
  ) owed;
  -- What goes back for online orders, waiters have decided.
  if not exists (select from refunds f join orders o on o.id = f.order_id
    where f.id = p_id and o.channel = 'direct_online' and has_restaurant_permission(f.restaurant_id, 'pos')) then
    perform require_refund_permission(v_owed.restaurant_id);
  end if;
  if not v_owed.is_refund then
    -- Before the gateway is asked: what it has sent can't be refused any more.
    perform require_permission(v_owed.restaurant_id, 'cash', 'Giving money back requires the cash permission');
  end if;
  if v_owed.returned_at is not null then
    -- A retry after a lost reply.
    if v_owed.gateway_refund_id is not null then return null; end if;
    raise exception 'This money was given back already';
  end if;
  if v_owed.amount = 0 then raise exception 'This money is not owed any more'; end if;
  if v_owed.paid is null then raise exception 'No gateway of yours has this money'; end if;
  if not p_is_announced then
    -- What a gateway refuses leaves this table: whoever is still in it got no answer.
    insert into gateway_refunds (owed_id, restaurant_id) values (p_id, v_owed.restaurant_id)
    on conflict (owed_id) do update set was_asked = true;
    return null;
  end if;

  if v_request.owed_id is not null then
    begin
      v_number := request_refund(v_request, v_owed.paid, v_owed.amount);
    exception when raise_exception then
      delete from gateway_refunds where owed_id = p_id;
      return sqlerrm;
    end;
  end if;
  if v_number is null then
    raise exception '% did not answer. The money stays on the list of what is owed: try again from there.',
      initcap(v_owed.paid ->> 'provider');
  end if;
  if v_owed.is_refund then perform return_refund(p_id, false, v_number);
  else perform return_owed_money(p_id, false); end if;
  update gateway_refunds set gateway_refund_id = v_number where owed_id = p_id;
  return null;
end $$;

create or replace function require_refund_permission(p_restaurant uuid) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant, 'refund', 'Refunds require manager permission');
end $$;

-- What the till shows before somebody decides.
create or replace function bill_refunds(p_order uuid) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  select * into v_order from orders where id = p_order;
  if not found or not has_restaurant_access(v_order.restaurant_id) then raise exception 'Order not found'; end if;
  perform require_refund_permission(v_order.restaurant_id);
  return jsonb_build_object('left', refundable(p_order), 'is_paid', v_order.status = 'paid',
    'is_covered', v_order.covered_state is not distinct from 'covered',
    'tip', (select coalesce(sum(tip - tip_returned), 0) from payments where order_id = p_order and status = 'completed'),
    'gateways', (
      select coalesce(jsonb_object_agg(provider, room), '{}') from (
        select paid_by_gateway(p) ->> 'provider' as provider, sum(amount - excess - returned + tip - tip_returned) as room
        from payments p where order_id = p_order and status = 'completed' group by 1
      ) taken where provider is not null and room > 0),
    'waiting_dishes', (
      select coalesce(sum(qty), 0) from order_items where order_id = p_order and status in ('new', 'preparing', 'ready')),
    'dishes', (
      select coalesce(jsonb_agg(jsonb_build_object('id', id, 'name', name, 'qty', qty, 'qty_left', qty_left, 'worth', worth,
        'is_waiting', status in ('new', 'preparing', 'ready')) order by at, id), '[]') from refundable_dishes(v_order)),
    'refunds', (
      select coalesce(jsonb_agg(jsonb_build_object('id', r.id, 'amount', r.amount, 'reason', r.reason, 'method', r.method,
        'dishes', (select string_agg(d.qty || ' × ' || i.name, ', ') from jsonb_to_recordset(r.dishes) d (id uuid, qty integer)
          join order_items i on i.id = d.id),
        'at', coalesce(r.returned_at, r.created_at), 'by', p.full_name) order by r.created_at desc, r.id), '[]')
      from refunds r left join profiles p on p.id = r.created_by where r.order_id = p_order));
end $$;

-- Gives back money of a paid bill. `p_expected_left` is what the screen showed: when a colleague was faster, nothing
-- happens. `p_dishes` says for which, as `[{id, qty}]`: then their taxes fall, and only they leave the kitchen. What the
-- gateway shall return is only written down here, and sent by `refund_by_gateway`.
drop function if exists refund_bill(uuid, numeric, text, text, numeric, boolean, text);
create or replace function refund_bill(p_order uuid, p_amount numeric, p_reason text, p_way text,
  p_expected_left numeric default null, p_cancel_dishes boolean default false, p_idempotency_key text default null,
  p_dishes jsonb default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_left numeric;
  v_ids uuid[];
  v_lines uuid[];
begin
  perform hold_cash_count(p_order);
  select * into v_order from orders where id = p_order for no key update;
  if not found or not has_restaurant_access(v_order.restaurant_id) then raise exception 'Order not found'; end if;
  perform require_refund_permission(v_order.restaurant_id);
  select array_agg(id) into v_ids from refunds where order_id = p_order and idempotency_key = p_idempotency_key;
  if v_ids is not null then
    if (select sum(amount) <> round_money(p_amount, v_order.restaurant_id) or (p_way = 'drawer') <> bool_or(method is not distinct from 'cash')
      from refunds where id = any (v_ids)) then
      raise exception 'The try before this one went through. Look at what was given back so far';
    end if;
    return jsonb_build_object('refunds', v_ids, 'left', refundable(p_order));
  end if;

  if p_way is null or p_way not in ('drawer', 'gateway', 'owed') then raise exception 'Say how the money goes back'; end if;
  if v_order.status <> 'paid' then raise exception 'This bill is still open. “Close bill” puts what was paid too much on the list of what is owed'; end if;
  if v_order.covered_state is not null and p_amount = 0 then
    -- A second tap, or a colleague's, finds it done.
    if v_order.covered_state = 'covered' then perform take_back_covered_bill(v_order, p_reason, p_cancel_dishes); end if;
    return '{"refunds": [], "left": 0}';
  end if;
  v_left := refundable(p_order);
  if abs(v_left - p_expected_left) > 0.001 then
    raise exception 'Somebody has given money back meanwhile: % of this bill is left', v_left using errcode = 'PT409';
  end if;
  p_dishes := nullif(p_dishes, '[]');
  if p_dishes is not null then
    if exists (select from jsonb_to_recordset(p_dishes) d (id uuid, qty integer) left join refundable_dishes(v_order) r on r.id = d.id
      group by d.id having sum(d.qty) between 1 and min(r.qty_left) is not true) then
      raise exception 'These dishes were given back already, or are not on this bill';
    end if;
    -- Half a line can't leave the kitchen's board.
    select coalesce(array_agg(r.id), '{}') into v_lines
    from jsonb_to_recordset(p_dishes) d (id uuid, qty integer) join refundable_dishes(v_order) r on r.id = d.id and r.qty_left = d.qty;
  end if;
  v_ids := book_refund(v_order, p_amount, p_reason, p_way, p_idempotency_key, p_dishes);
  if p_way = 'drawer' then perform return_refund(id, true) from unnest(v_ids) id; end if;
  if p_cancel_dishes then perform cancel_waiting_dishes(p_order, p_reason, v_lines); end if;
  return jsonb_build_object('refunds', v_ids, 'left', refundable(p_order));
end $$;

-- Takes what nobody has served yet off the kitchen's board. Portions that it had not begun can be sold again; their
-- ingredients go back by themselves.
drop function if exists cancel_waiting_dishes(uuid, text);
create or replace function cancel_waiting_dishes(p_order uuid, p_reason text, p_lines uuid[] default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_not_begun uuid[] := array(select id from order_items
    where order_id = p_order and status = 'new' and (p_lines is null or id = any (p_lines)));
begin
  update order_items set status = 'void', void_reason = left(btrim(p_reason), 300), voided_by = person_at_terminal()
  where order_id = p_order and status in ('draft', 'new', 'preparing', 'ready') and (p_lines is null or id = any (p_lines));
  perform return_portions(v_not_begun);
end $$;

grant execute on function refund_by_gateway, bill_refunds, refund_bill to authenticated;
