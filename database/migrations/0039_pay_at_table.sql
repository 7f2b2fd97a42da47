-- Guests who pay their bill at the table, from their own phones. The code on the table is their only credential, and
-- their word confirms nothing: gateway, bank or staff do.

-- What a phone sends to be recognized when it comes back, after a reload or an empty battery.
create index if not exists payment_transactions_phone_idx on payment_transactions ((meta ->> 'phone'))
  where meta ? 'phone' and status in ('pending', 'processing');

-- What guests can pay by themselves.
drop function if exists due_from_guests(orders);
create or replace function due_from_guests(p_order orders, p_seen orders default null) returns numeric
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if p_seen.id is null then p_seen := seen_by_guests(p_order); end if;
  return greatest(p_order.still_due - (p_order.total - p_seen.total), 0);
end $$;

-- The open bill of a table, held, on which this much must be due.
create or replace function guests_bill(p_token text, p_amount numeric default 0, p_phone text default null) returns orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables := guests_table(p_token, p_phone);
  v_order orders;
begin
  if v_table.id is null then raise exception 'Invalid table code'; end if;
  perform refuse_nameless_phone(v_table, p_phone);
  select * into v_order from orders where id = (guests_order(v_table, p_phone)).id for no key update;
  if awaits_party(v_order) then raise exception 'Your waiter comes to ask whose order this is. Then you can pay it here.'; end if;
  if v_order.id is null or v_order.status = any (ended_states()) then
    raise exception 'There is nothing to pay at this table any more';
  end if;
  -- His phone may still show the share that his friends have paid.
  if p_amount > due_from_guests(v_order) + 0.001 + cents_of_shares(v_order.id) then
    raise exception 'This bill has changed: % is due now', due_from_guests(v_order);
  end if;
  return v_order;
end $$;

-- A payment that was started at this table, or by guests who have been moved to it.
create or replace function guests_collection(p_token text, p_transaction uuid) returns payment_transactions
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
begin
  select x.* into v_tx from payment_transactions x join dining_tables t on t.restaurant_id = x.restaurant_id
  join orders o on o.id = x.order_id
  where x.id = p_transaction and x.started_by_guest and t.qr_token = p_token and (t.id::text in (x.meta ->> 'table_id', o.table_id::text)
    or exists (select from party_phones where order_id = o.id and table_id = t.id));
  if not found then raise exception 'Payment not found'; end if;
  return v_tx;
end $$;

-- What a phone shows of its payment. The receipt tells what came, which can be more than was asked for.
create or replace function guests_payment(p_tx payment_transactions) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select upi_collection(p_tx) || jsonb_build_object('gateway_step', p_tx.meta -> 'gateway_step')
    || case when p.id is null then '{}' else jsonb_build_object('status', 'confirmed',
      'order_id', o.id, 'order_no', o.order_no, 'table_name', coalesce('Table ' || t.label, 'Counter'),
      'restaurant_name', r.name, 'timezone', r.timezone, 'card_brand', p_tx.card_brand, 'card_last4', p_tx.card_last4,
      'amount', paid.amount, 'tip', paid.tip, 'total_paid', paid.amount + paid.tip, 'excess', p.excess,
      'owed_because', case when p.excess > 0 then why_owed(p, o) end,
      'remaining_balance', due_from_guests(o), 'utr_number', p_tx.utr_number, 'reference', p.reference,
      'settlement_bank_name', case when p_tx.method = 'card' then nullif(bank ->> 'bank_name', '') end,
      'settlement_account_last4', case when p_tx.method = 'card' then nullif(right(bank ->> 'account_number', 4), '') end,
      'paid_at', coalesce(p_tx.confirmed_at, p.created_at)) end
  from restaurants r
  join orders o on o.id = p_tx.order_id
  left join dining_tables t on t.id = o.table_id
  left join payments p on p.id = p_tx.payment_id
  -- One tender at the till can be the cash of several guests.
  -- Nor does the phone tell of the cents that equal shares have left over: he reads what it had shown.
  cross join lateral (select case when as_shown then p_tx.amount else p.amount end as amount, case when as_shown then p_tx.tip else p.tip end as tip
    from (select p_tx.status = 'confirmed' and p.excess = 0 and p.amount + p.tip = p_tx.total_charged) x (as_shown)
    where p_tx.status = 'confirmed' or p.amount = p_tx.amount
    union all select p_tx.amount, 0 where p_tx.status <> 'confirmed' and p.amount is distinct from p_tx.amount) paid
  cross join lateral (select case when r.settings #> '{payments,bank_direct,enabled}' = 'true'
    then r.settings #> '{payments,bank_direct}' end as bank) account
  where r.id = p_tx.restaurant_id
$$;

-- Waiters -----------------------------------------------------------------------------------

-- Somebody has to go there: with the card reader, for cash, or to look whether money has come.
create or replace function needs_waiter(p_tx payment_transactions) returns boolean language sql immutable as $$
  select p_tx.started_by_guest and (p_tx.status = 'processing' and not p_tx.meta ? 'gateway_silent'
    or (p_tx.status = 'pending' and p_tx.provider = 'waiter'))
$$;

create or replace function call_waiter_to_payment() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table uuid;
begin
  select table_id into v_table from orders where id = new.order_id;
  if needs_waiter(new) then
    insert into service_calls (restaurant_id, table_id, order_id, reason)
    select new.restaurant_id, v_table, new.order_id, 'bill'
    where v_table is not null and not exists (select from service_calls
      where table_id = v_table and order_id = new.order_id and reason = 'bill' and status in ('open', 'ack'));
  elsif not exists (select from payment_transactions t where t.order_id = new.order_id and needs_waiter(t)) then
    update service_calls set status = 'done', handled_at = now()
    where order_id = new.order_id and reason = 'bill' and status in ('open', 'ack')
      -- Somebody else at the table may have asked for the bill itself.
      and exists (select from orders where id = new.order_id and status <> 'bill_requested');
  end if;
  return null;
end $$;
create or replace trigger trg_payment_transactions_asked after insert on payment_transactions
  for each row when (new.started_by_guest and new.provider = 'waiter') execute function call_waiter_to_payment();
create or replace trigger trg_payment_transactions_waiter after update of status on payment_transactions
  for each row when (new.started_by_guest and new.status <> old.status) execute function call_waiter_to_payment();

-- A guest asks for the waiter, to pay in cash or by card, and the till charges it. That is one payment, whatever a second
-- device still lists as awaited: confirmed there too, the drawer would be short at night, and the guest be owed money.
create or replace function take_announced_cash() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Asked here and not in the trigger's condition, which PostgreSQL reads anew with each payment.
  if new.method = 'upi' then perform take_announced_upi(new.order_id); end if;
  if new.method not in ('cash', 'card') or new.collection_id is not null then return null; end if;
  update payment_transactions t set status = 'expired', payment_id = new.id
  from (
    -- Each of several equal shares may have been rounded up: three of 66.67 are a bill of 200.
    select id, sum(amount - cent) over (order by created_at, id) as so_far
    from payment_transactions
    cross join (select power(10.0, -money_digits(currency)) as cent from restaurants where id = new.restaurant_id) money
    where order_id = new.order_id and started_by_guest and method = new.method and amount - cent <= new.amount
      -- At an order terminal he says that the card machine has taken it.
      and (provider = 'waiter' and status = 'pending' or provider = 'card_terminal' and status in ('pending', 'processing'))
  ) announced
  where t.id = announced.id and announced.so_far <= new.amount;
  return null;
end $$;
-- By UPI, guest and till may report one payment as well. It is one where both name the same reference; and once nothing is
-- due, where the till's payment was the last or the same sum, unless two references are known. Before that, what the guest
-- says may be his friend's half.
create or replace function take_announced_upi(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
  v_payment uuid;
  v_is_named boolean;
  v_is_mistaken boolean := false;
begin
  for v_tx in select * from payment_transactions
    where order_id = p_order and started_by_guest and status = 'processing' and method = 'upi' and provider = 'direct_vpa'
    order by meta ? 'guest_submitted_utr' desc, created_at, id for update
  loop
    with taken as (
      select p.id, p.amount, p.amount + p.tip as total, p.created_at, p.credit_id, nullif(p.reference, t.transaction_ref) as reference
      -- One that is being confirmed doesn't know its payment yet.
      from payments p left join payment_transactions t on t.id = p.collection_id and coalesce(t.payment_id, p.id) = p.id
      where p.order_id = p_order and p.method = 'upi' and p.status = 'completed' and t.started_by_guest is not true
    ), free as (
      select *, amount - (
        select coalesce(sum(amount), 0) from payment_transactions where payment_id = taken.id and started_by_guest) as nobodys
      -- What came by a gateway didn't go to the UPI ID.
      from taken where credit_id is null and coalesce(reference = v_tx.meta ->> 'guest_submitted_utr', true)
    )
    select id, is_same into v_payment, v_is_named from (
      select id, created_at, reference, 0 as nobodys, true as is_same from taken where reference = v_tx.meta ->> 'guest_submitted_utr'
      union all
      select id, created_at, reference, nobodys, false from free
      where (total = v_tx.total_charged
          or id = (select id from payments where order_id = p_order and status = 'completed' and amount > excess order by created_at desc limit 1))
        and (select status <> 'cancelled' and due_from_guests(o) = 0 from orders o where id = p_order)
        and (select sum(nobodys) from free) >= v_tx.amount - cents_of_shares(p_order, v_tx.id)
    -- One without a reference is left to a friend who has yet to name his.
    ) found order by is_same desc, least(nobodys, v_tx.amount) desc, reference is null, created_at desc limit 1;
    if found then
      update payment_transactions set status = 'expired', payment_id = v_payment where id = v_tx.id;
    end if;
    -- A friend who had only said so was taken for the one who had paid it: somebody looks for the friend's money again.
    if v_is_named and (select sum(amount) from payment_transactions where payment_id = v_payment and started_by_guest)
      > (select amount from payments where id = v_payment) + cents_of_shares(p_order) then
      update payment_transactions set status = 'processing', payment_id = null
      where payment_id = v_payment and status = 'expired' and started_by_guest and not meta ? 'guest_submitted_utr';
      v_is_mistaken := v_is_mistaken or found;
    end if;
  end loop;
  if v_is_mistaken then perform take_announced_upi(p_order); end if;
end $$;
-- Once nothing is left for guests to pay, whoever took the money and however, nobody goes to those who had only chosen a way
-- to pay. Whoever says that he has paid may have paid it a second time: somebody looks, and what has come is owed back.
create or replace function end_announced(p_order uuid) returns void
language plpgsql as $$
begin
  if not exists (select from payment_transactions where order_id = p_order and started_by_guest and status in ('pending', 'processing'))
    or (select due_from_guests(o) > 0 from orders o where id = p_order) then return; end if;
  perform take_announced_upi(p_order);
  update payment_transactions set status = 'expired'
  where order_id = p_order and started_by_guest and provider <> all (payment_gateways()) and status = 'pending';
end $$;
create or replace trigger trg_payments_announced_cash after insert on payments
  for each row execute function take_announced_cash();

-- The phone that waits for it hears at once.
create or replace function call_out_payment() returns trigger language plpgsql as $$
begin
  perform pg_notify('news', new.id::text);
  return null;
end $$;
create or replace trigger trg_payment_transactions_news after update of status, meta on payment_transactions
  for each row when (new.started_by_guest and (new.status, new.meta -> 'gateway_step')
    is distinct from (old.status, old.meta -> 'gateway_step')) execute function call_out_payment();

-- Keeps what a guest says about money that no gateway reports, where staff see it.
create or replace function note_guests_word(p_transaction uuid, p_word jsonb default '{}') returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order uuid := (select order_id from payment_transactions where id = p_transaction);
begin
  -- The till may be taking the same money at this moment.
  perform from orders where id = v_order for no key update;
  update payment_transactions set status = 'processing', meta = meta || p_word
  where id = p_transaction and payment_id is null and (status in ('pending', 'processing', 'expired')
    -- Somebody has looked, and the guest has found the right reference since.
    or (status = 'cancelled' and not meta @> p_word));
  if found then perform take_announced_upi(v_order); end if;
end $$;

-- Somebody has looked: what the guest speaks of has not come.
create or replace function dismiss_guests_payment(p_transaction_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := reachable_collection(p_transaction_id, null);
begin
  update payment_transactions set status = 'cancelled' where id = v_tx.id and status in ('pending', 'processing');
  if found then
    perform write_audit(v_tx.restaurant_id, 'payment.dismiss', 'payment_transaction', v_tx.id, null,
      jsonb_build_object('amount', v_tx.total_charged));
  end if;
end $$;

-- What phones ask -------------------------------------------------------------------------------

create or replace function qr_get_payment_config(p_token text, p_phone text default null) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables;
  v_restaurant restaurants;
  v_upi jsonb;
  v_ways jsonb;
  v_started payment_transactions;
begin
  select * into v_table from dining_tables where qr_token = p_token;
  if not found then raise exception 'Invalid table code'; end if;
  select * into v_restaurant from restaurants where id = v_table.restaurant_id;
  v_upi := v_restaurant.settings #> '{payments,upi}';
  select jsonb_object_agg(method, jsonb_build_object('collector', collector, 'is_ready', missing is null)) into v_ways
  from ways_to_pay(v_restaurant, 'table');
  -- The phone was reloaded, or has a new battery: it goes on where a waiter is on his way.
  select * into v_started from payment_transactions t
  where meta ? 'phone' and meta ->> 'phone' = p_phone and status in ('pending', 'processing')
    and restaurant_id = v_restaurant.id and needs_waiter(t) and not meta ? 'guest_went_on'
    and (guests_table(p_token, p_phone)).id in (select table_id from orders where id = t.order_id)
    -- What he has said of a bill that is paid is for the staff.
    and (select due_from_guests(o) > 0 from orders o where id = t.order_id)
  order by created_at desc limit 1;

  return jsonb_build_object('is_demo', v_restaurant.is_demo,
    'online_card_provider', coalesce(nullif(v_ways #>> '{card,collector}', 'staff'), 'none'),
    'upi', jsonb_build_object('vpa', upi_address(v_restaurant.id),
      'merchant_name', upi_payee(v_restaurant),
      'mcc', coalesce(nullif(v_upi ->> 'mcc', ''), '5812'),
      'provider_active', coalesce(v_ways #>> '{upi,collector}' <> 'direct_vpa', false),
      'active_api_provider', coalesce(v_ways #>> '{upi,collector}', 'direct_vpa'),
      'allow_screenshot_upload', v_upi -> 'allow_screenshot_upload' is distinct from 'false',
      'auto_verify_screenshot', v_upi -> 'auto_verify_screenshot' is not distinct from 'true'),
    'ways', v_ways,
    'tip_suggestions', v_restaurant.settings -> 'tip_suggestions',
    'started', case when v_started.id is not null then guests_payment(v_started) end,
    -- What went to a gateway and didn't come back. His phone asks about it before it opens another payment.
    'unconfirmed', (
      select coalesce(jsonb_agg(id), '[]') from (
        select id from payment_transactions
        where order_id = (guests_order(v_table, p_phone)).id and started_by_guest and status <> 'confirmed'
          and provider = any (payment_gateways()) and created_at > now() - interval '3 hours'
        order by coalesce(meta ->> 'phone' = p_phone, false) desc, created_at desc limit 4) asked));
end $$;

-- `p_phone` names the device. What it started before makes room, while others at the table go on paying.
create or replace function replace_guests_payment(p_order uuid, p_phone text) returns void
language sql security definer set search_path = public, pg_temp as $$
  update payment_transactions set status = 'expired'
  where order_id = p_order and started_by_guest and status = 'pending' and meta ? 'phone' and meta ->> 'phone' = p_phone
$$;

create or replace function qr_initiate_payment_transaction(p_token text, p_method text, p_amount numeric,
  p_tip numeric default 0, p_provider_app text default null, p_payer_name text default null,
  p_customer_upi_id text default null, p_card_brand text default null, p_card_last4 text default null,
  p_card_holder text default null, p_cash_tendered numeric default null, p_notes text default null,
  p_phone text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table uuid;
  v_order orders;
  v_is_demo boolean;
  v_app text;
  v_shown jsonb;
  v_tx payment_transactions;
  v_tendered numeric;
begin
  select id into v_table from dining_tables where qr_token = p_token;
  if v_table is null then raise exception 'Invalid table code'; end if;
  if p_method is null or p_method not in ('upi', 'card', 'cash') then raise exception 'Invalid payment method'; end if;
  perform qr_throttle(v_table, 'pay', 100, interval '10 minutes');
  v_order := guests_bill(p_token, p_amount, p_phone);
  perform refuse_missing_way(v_order.restaurant_id, 'table', p_method);
  select is_demo into v_is_demo from restaurants where id = v_order.restaurant_id;
  perform replace_guests_payment(v_order.id, p_phone);

  if p_method = 'upi' then
    v_app := case when p_provider_app in ('gpay', 'phonepe', 'paytm', 'bhim', 'amazonpay') then p_provider_app else 'upi_qr' end;
    v_shown := collect_upi(v_order, p_amount, p_tip, true);
  else
    v_app := case when p_method = 'cash' then 'cash_at_table'
      when v_is_demo and p_provider_app = 'direct_bank_card' then p_provider_app else 'card_at_table' end;
    v_tx := start_collection(v_order, p_method, p_amount, p_tip, true,
      case v_app when 'direct_bank_card' then 'direct_bank' else 'waiter' end);
    v_shown := jsonb_build_object('transaction_id', v_tx.id);
    if p_method = 'cash' then
      v_tendered := round(coalesce(p_cash_tendered, v_tx.total_charged), 2);
      if v_tendered not between v_tx.total_charged and 10000000 then
        raise exception 'Tendered amount is less than the amount due';
      end if;
    end if;
  end if;

  update payment_transactions set provider_app = v_app, payer_name = nullif(left(btrim(p_payer_name), 80), ''),
    customer_upi_id = nullif(left(btrim(p_customer_upi_id), 80), ''),
    card_brand = case when p_method = 'card' then nullif(left(p_card_brand, 40), '') end,
    card_last4 = case when p_method = 'card' then substring(p_card_last4 from '^\d{4}$') end,
    cash_tendered = v_tendered, cash_change_due = v_tendered - total_charged,
    -- A waiter comes when he can.
    expires_at = case when provider <> 'waiter' then expires_at end,
    meta = meta || jsonb_strip_nulls(jsonb_build_object('table_id', v_table, 'phone', left(p_phone, 64),
      'guest_note', nullif(left(btrim(p_notes), 200), '')))
  where id = (v_shown ->> 'transaction_id')::uuid returning * into v_tx;
  return guests_payment(v_tx) || (v_shown - array['provider_app', 'cash_tendered', 'cash_change_due']);
end $$;

create or replace function qr_initiate_card_gateway_session(p_token text, p_amount numeric, p_tip numeric default 0,
  p_return_url text default null, p_payer_name text default null, p_phone text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table uuid;
  v_order orders;
  v_shown jsonb;
begin
  select id into v_table from dining_tables where qr_token = p_token;
  if v_table is null then raise exception 'Invalid table code'; end if;
  perform qr_throttle(v_table, 'pay', 100, interval '10 minutes');
  v_order := guests_bill(p_token, p_amount, p_phone);
  perform replace_guests_payment(v_order.id, p_phone);
  v_shown := collect_by_card_gateway(v_order, p_amount, p_tip, true, p_return_url);
  update payment_transactions set payer_name = nullif(left(btrim(p_payer_name), 80), ''),
    meta = meta || jsonb_strip_nulls(jsonb_build_object('table_id', v_table, 'phone', left(p_phone, 64)))
  where id = (v_shown ->> 'transaction_id')::uuid;
  return v_shown;
end $$;

-- `p_says_paid`: the guest has paid to the restaurant's own address, of which no gateway tells.
create or replace function qr_get_payment_transaction_status(p_token text, p_transaction_id uuid,
  p_says_paid boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := guests_collection(p_token, p_transaction_id);
begin
  if v_tx.status = 'confirmed' then return guests_payment(v_tx); end if;
  if v_tx.provider = any (payment_gateways()) then
    perform ask_about_collection(v_tx.id);
  elsif p_says_paid and v_tx.method = 'upi' then
    perform note_guests_word(v_tx.id);
  end if;
  select * into v_tx from payment_transactions where id = v_tx.id;
  if v_tx.status = 'confirmed' or v_tx.payment_id is not null then return guests_payment(v_tx); end if;
  return jsonb_build_object('transaction_id', v_tx.id, 'gateway_step', v_tx.meta -> 'gateway_step',
    'status', case when v_tx.status = 'pending' and v_tx.expires_at < now() then 'expired' else v_tx.status end);
end $$;

-- Settles a payment by money that the bank has reported under this reference, if it has.
create or replace function match_bank_credit(p_transaction uuid, p_utr text) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
  v_credit uuid;
begin
  -- Locks in the order in which gateways' deliveries take them.
  select * into v_tx from payment_transactions where id = p_transaction;
  perform hold_cash_count(v_tx.order_id);
  perform from orders where id = v_tx.order_id for no key update;
  select * into v_tx from payment_transactions where id = p_transaction for update;
  perform hold_reference(v_tx.restaurant_id, p_utr);
  select id into v_credit from upi_bank_webhook_feed
  where restaurant_id = v_tx.restaurant_id and utr_number = p_utr and amount = v_tx.total_charged
    and matched_tx_id is null and claimed_by_tx_id is null and returned_at is null
    and not exists (select from gateway_refunds where owed_id = upi_bank_webhook_feed.id)
    and (currency is null or currency = (select r.currency from restaurants r where r.id = v_tx.restaurant_id))
  limit 1 for update;
  if v_credit is null or v_tx.status = 'confirmed' or is_counted(v_tx.restaurant_id, p_utr) then return v_tx.status = 'confirmed'; end if;
  perform confirm_collection(v_tx.id, p_utr, 'auto_webhook');
  update upi_bank_webhook_feed set matched_tx_id = v_tx.id, transaction_id = v_tx.id, owed_because = null where id = v_credit;
  return true;
end $$;

-- In a demo the guest plays the bank. Elsewhere the reference that he types is looked for and kept for the staff: an
-- error would undo that, so the answer says in words that nothing is confirmed yet.
create or replace function qr_confirm_payment_transaction(p_token text, p_transaction_id uuid, p_utr_number text default null,
  p_verification_mode text default 'upi_verified') returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := guests_collection(p_token, p_transaction_id);
  v_utr text := upper(regexp_replace(p_utr_number, '\s', '', 'g'));
begin
  if v_tx.status = 'confirmed' or v_tx.payment_id is not null then return guests_payment(v_tx); end if;
  if p_verification_mode is null or p_verification_mode not in ('upi_verified', 'card_verified', 'cash_confirmed',
    'upi_live_callback', 'direct_bank_card_verified') then raise exception 'Unknown way to confirm a payment'; end if;
  if (select is_demo from restaurants where id = v_tx.restaurant_id) then
    v_tx := confirm_collection(v_tx.id, case when v_tx.method = 'upi' then v_tx.meta ->> 'expected_bank_utr' end,
      p_verification_mode);
    return guests_payment(v_tx);
  end if;

  if p_verification_mode <> 'upi_verified' or v_tx.method <> 'upi' then
    raise exception 'Your waiter confirms this payment' using errcode = '42501';
  end if;
  if v_utr is null or v_utr !~ '^[A-Z0-9_-]{6,40}$' then
    raise exception 'This is no bank reference. Your UPI app shows one with 12 digits.';
  end if;
  perform qr_throttle((v_tx.meta ->> 'table_id')::uuid, 'reference', 10, interval '10 minutes');
  if match_bank_credit(v_tx.id, v_utr) then
    select * into v_tx from payment_transactions where id = v_tx.id;
    return guests_payment(v_tx);
  end if;
  perform note_guests_word(v_tx.id, jsonb_build_object('guest_submitted_utr', v_utr));
  select * into v_tx from payment_transactions where id = v_tx.id;
  if v_tx.payment_id is not null then return guests_payment(v_tx); end if;
  return jsonb_build_object('transaction_id', v_tx.id, 'status', 'processing', 'message',
    'Not confirmed yet. Your waiter has the reference and looks whether the money has arrived.');
end $$;

-- Money that still comes is booked all the same. For what the guest has named or shown somebody still looks, while he goes
-- on to another way to pay.
create or replace function qr_cancel_payment_transaction(p_token text, p_transaction_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := guests_collection(p_token, p_transaction_id);
begin
  update payment_transactions set meta = meta || '{"guest_went_on": true}', status = case
    when status = 'processing' and meta ?| array['guest_submitted_utr', 'proof_image'] then status else 'cancelled' end
  where id = v_tx.id and status in ('pending', 'processing', 'expired');
end $$;

create or replace function qr_apply_coupon(p_token text, p_code text, p_phone text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table uuid;
begin
  select id into v_table from dining_tables where qr_token = p_token;
  if v_table is null then raise exception 'Invalid table code'; end if;
  perform qr_throttle(v_table, 'coupon', 10, interval '5 minutes');
  perform use_coupon(guests_bill(p_token, 0, p_phone), p_code);
end $$;

grant execute on function dismiss_guests_payment to authenticated;
grant execute on function qr_get_payment_config, qr_initiate_payment_transaction, qr_initiate_card_gateway_session,
  qr_get_payment_transaction_status, qr_confirm_payment_transaction, qr_cancel_payment_transaction, qr_apply_coupon
  to anon, authenticated;
