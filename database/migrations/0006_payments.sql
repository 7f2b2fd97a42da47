-- Taking money. Every tender, whoever confirms it first, is recorded by settle_payment, once.

create table if not exists payment_transactions (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  order_id uuid,
  method text not null check (method in ('upi', 'card', 'cash', 'aggregator')),
  provider text not null default 'direct_vpa',
  provider_app text,
  status text not null default 'pending'
    check (status in ('pending', 'processing', 'confirmed', 'cancelled', 'failed', 'expired')),
  amount numeric(12, 2) not null check (amount > 0),
  tip numeric(12, 2) not null default 0 check (tip >= 0),
  total_charged numeric(12, 2) not null,
  bank_verified_amount numeric(12, 2),
  transaction_ref text not null,
  utr_number text,
  upi_vpa text,
  customer_upi_id text,
  customer_vpa text,
  payer_name text,
  card_brand text,
  card_last4 text check (card_last4 ~ '^\d{4}$'),
  cash_tendered numeric(12, 2),
  cash_change_due numeric(12, 2),
  verification_mode text,
  verification_source text,
  verified_by uuid references auth.users on delete set null,
  verified_by_name text,
  started_by_guest boolean not null default false,
  meta jsonb not null default '{}',
  created_by uuid references auth.users on delete set null,
  created_at timestamptz not null default now(),
  expires_at timestamptz,
  confirmed_at timestamptz,
  unique (restaurant_id, id),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete set null (order_id)
);
-- The count of the drawer of which it is part what a delivery partner has collected: see 0005_cash.sql.
alter table payment_transactions add column if not exists count_no integer;
-- The payment that has settled it: its own, or the one by which the till has taken the same money another way.
alter table payment_transactions add column if not exists payment_id uuid;
create or replace trigger note_count before insert on payment_transactions for each row when (new.method = 'aggregator')
  execute function note_count();
create index if not exists payment_transactions_rest_idx on payment_transactions (restaurant_id, created_at desc);
create index if not exists payment_transactions_order_idx on payment_transactions (order_id);
create index if not exists payment_transactions_partners_idx on payment_transactions (restaurant_id, confirmed_at)
  where method = 'aggregator';
-- A bank reference settles one collection only.
create unique index if not exists payment_transactions_utr_key on payment_transactions (restaurant_id, utr_number)
  where status = 'confirmed' and utr_number is not null;

-- Credits that the bank or a gateway reported, matched to a collection or not.
create table if not exists upi_bank_webhook_feed (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  transaction_id uuid,
  matched_tx_id uuid,
  claimed_by_tx_id uuid,
  utr_number text,
  transaction_ref text,
  provider_app text,
  amount numeric(12, 2) not null,
  payer_vpa text,
  customer_vpa text,
  payer_name text,
  paid_at timestamptz,
  -- A gateway tells of one payment several times, always with this id.
  provider text,
  gateway_payment_id text,
  gateway_order text,
  currency text,
  -- Why the money pays no bill and has to go back to the guest.
  owed_because text,
  returned_at timestamptz,
  created_at timestamptz not null default now(),
  unique (restaurant_id, provider, gateway_payment_id),
  foreign key (restaurant_id, transaction_id) references payment_transactions (restaurant_id, id) on delete set null (transaction_id)
);
-- In whose account it is (`merchants`).
alter table upi_bank_webhook_feed add column if not exists merchant_id uuid;
create or replace trigger note_merchant before insert on upi_bank_webhook_feed
  for each row when (new.merchant_id is null) execute function note_merchant();
create index if not exists upi_bank_webhook_feed_rest_idx on upi_bank_webhook_feed (restaurant_id, created_at desc);
create index if not exists upi_bank_webhook_feed_utr_idx on upi_bank_webhook_feed (restaurant_id, utr_number);

do $$
declare
  v_table text;
begin
  foreach v_table in array array['payment_transactions', 'upi_bank_webhook_feed'] loop
    execute format('alter table %I enable row level security', v_table);
    execute format('drop policy if exists %I on %I', v_table || '_select', v_table);
    execute format('create policy %I on %I for select to authenticated
      using (restaurant_id in (select my_restaurants_with(''pos'', ''cash'')))', v_table || '_select', v_table);
  end loop;
end $$;
select publish_changes('payment_transactions', true), publish_changes('upi_bank_webhook_feed', false);

-- Settling ------------------------------------------------------------------------------------

-- What no payment covers yet, also where a delivery partner has the guest's money. The till asks for `still_due`.
create or replace function order_balance(p_order uuid) returns numeric
language plpgsql stable as $$
begin
  return (select case when status = any (ended_states()) then 0.00 else greatest(total - received, 0.00) end
    from orders where id = p_order);
end $$;
drop function if exists balance_at_till(orders);

-- What is still to be paid on each open bill, for those who settle them.
create or replace function open_bills(p_restaurant uuid) returns table (order_id uuid, due numeric)
language sql stable security definer set search_path = public, pg_temp as $$
  select o.id, o.still_due from orders o
  where o.restaurant_id = p_restaurant and o.status <> all (ended_states())
    and not o.meta @> '{"awaiting_online_payment": true}'
    and (select has_any_permission(p_restaurant, 'pos', 'cash'))
$$;

-- A dish that was added on another device while the checkout stood open must not be charged unseen:
-- the screen says what it showed, and hears what is due now.
create or replace function refuse_unseen_charge(p_order orders, p_expected_due numeric) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if abs(p_order.still_due - p_expected_due) > 0.001 then
    raise exception 'The bill has changed: % is due now, not %', p_order.still_due, round(p_expected_due, 2)
      using errcode = 'PT409', detail = jsonb_build_object('due', p_order.still_due)::text;
  end if;
end $$;

-- Payments run beside each other but not beside the count that ends the day, so that none slips past
-- it. Whoever closes an order calls this first, before holding the order.
create or replace function hold_cash_count(p_order uuid) returns void
language plpgsql as $$
begin
  perform pg_advisory_xact_lock_shared(cash_count_key(restaurant_id)) from orders where id = p_order;
end $$;

-- Whether the day of a payment is still open, in the reports and in the drawer.
drop function if exists is_day_open(uuid, timestamptz);
create or replace function is_day_open(p_payment payments) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select p_payment.created_at >= starts and coalesce(p_payment.count_no = count,
    p_payment.created_at >= takes_unnumbered_since(p_payment.restaurant_id, count))
  from running_count(p_payment.restaurant_id) count, restaurant_today(p_payment.restaurant_id) today,
    report_window(p_payment.restaurant_id, today, today)
$$;

-- What was paid for dishes that were voided afterwards is the guest's, whoever paid last. Of a partner's order the till
-- took money for what staff had added, and for nothing that the partner has collected.
create or replace function set_excess_aside(p_order uuid) returns void
language plpgsql as $$
declare
  v_over numeric;
  v_payment payments;
begin
  select sum(amount - excess - returned) - (
    select greatest(total - case when is_paid_to_partner(o) then coalesce((meta ->> 'partner_order_total')::numeric, 0) else 0 end, 0)
    from orders o where id = p_order) into v_over
  from payments where order_id = p_order and status = 'completed';
  for v_payment in select * from payments
    where order_id = p_order and status = 'completed' and amount > excess + returned order by created_at desc
  loop
    exit when v_over <= 0;
    if v_payment.excess_returned_at is null and is_day_open(v_payment) then
      update payments set excess = excess + least(v_over, amount - excess - returned) where id = v_payment.id;
    else
      -- The payment counts in a day that is over, or what came on top of it before has gone back already: both stay.
      insert into refunds (id, restaurant_id, order_id, payment_id, amount, reason)
      select gen_random_uuid(), v_payment.restaurant_id, p_order, v_payment.id,
        least(v_over, v_payment.amount - v_payment.excess - v_payment.returned), 'More was paid than the bill needed';
      update payments set returned = returned + least(v_over, amount - excess - returned) where id = v_payment.id;
    end if;
    v_over := v_over - (v_payment.amount - v_payment.excess - v_payment.returned);
  end loop;
end $$;

-- Ends an order whose balance is settled. What was entered and never sent goes to the kitchen now, the last time
-- that it can. Whatever isn't ready stays there until it is cooked, also where guests pay at the end: they may
-- pay before dessert. What got ready just now is still to be carried out; what has stood there for longer was
-- served by somebody who didn't say so.
create or replace function close_settled_order(p_order orders) returns void
language plpgsql as $$
declare
  v_sent integer;
  v_lines record;
  v_covered text;
begin
  perform set_excess_aside(p_order.id);
  -- Mostly there is neither, and a statement that changes no line sets off the triggers all the same.
  select bool_or(status = 'ready' and ready_at <= now() - interval '15 minutes') as has_ready, bool_or(status = 'draft') as has_drafts
  into v_lines from order_items where order_id = p_order.id;
  if v_lines.has_ready then
    update order_items set status = 'served', served_at = now()
    where order_id = p_order.id and status = 'ready' and ready_at <= now() - interval '15 minutes';
  end if;
  -- What was paid before the last points came is owed, and pays for nothing.
  if p_order.total = 0 then
    v_covered := (select 'covered' where not exists (select from payments
      where order_id = p_order.id and status = 'completed' and amount > excess + returned));
  end if;
  update orders set status = 'paid', closed_at = clock_timestamp(), updated_at = now(), covered_state = v_covered
  where id = p_order.id;
  -- Others may go on eating there.
  perform set_table_status(p_order.table_id,
    coalesce(nullif(table_status_by_orders(p_order.restaurant_id, p_order.table_id), 'free'), 'needs_cleaning'));
  -- Nobody waits for the other codes any more. Money that still comes by one is recorded as excess.
  update payment_transactions set status = 'expired' where order_id = p_order.id and status = 'pending';
  perform end_announced(p_order.id);
  -- At the end, because it holds the stock.
  if v_lines.has_drafts or p_order.meta ?| '{awaiting_online_payment,awaiting_staff_confirmation}' then
    v_sent := send_drafts(p_order.id);
    if v_sent > 0 then
      perform write_audit(p_order.restaurant_id, 'order.send_to_kitchen', 'order', p_order.id, null,
        jsonb_build_object('items', v_sent));
    end if;
  end if;
end $$;

-- The first answer again, for a payment whose reply was lost on the way.
create or replace function repeated_payment(p_payment payments) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('payment_id', p_payment.id, 'duplicate', true,
    'method', p_payment.method, 'amount', p_payment.amount, 'change', coalesce(p_payment.change_due, 0),
    'balance', o.still_due, 'closed', status = 'paid')
  from orders o where id = p_payment.order_id
$$;

-- Friends who pay equal shares at the same time leave a few cents open or bring them on top: one for each share at most.
drop function if exists cents_of_shares(uuid, text);
create or replace function cents_of_shares(p_order uuid, p_collection uuid default null) returns numeric
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(sum(cent), 0) from orders o join restaurants r on r.id = o.restaurant_id
  cross join lateral (select power(10.0, -money_digits(r.currency)) as cent) money
  join payment_transactions t on t.order_id = o.id
  where o.id = p_order and o.table_id is not null and t.started_by_guest and t.amount > 10 * cent
    and (t.status = 'confirmed' or t.payment_id is not null or t.id = p_collection)
$$;

-- A guest who has paid all that his phone showed gets his dishes, also where a waiter still types something on his bill or
-- a friend orders at that moment: what payments cover goes to the kitchen, the oldest orders first.
create or replace function send_paid_dishes(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_seen orders;
  v_paid numeric;
  v_lines uuid[];
begin
  if not exists (select from order_items where order_id = p_order and status = 'draft' and source = 'qr') then return; end if;
  select (seen_by_guests(o)).* into v_seen from orders o where id = p_order;
  select received + cents_of_shares(p_order) into v_paid from orders where id = p_order;
  select array_agg(id) filter (where status = 'draft' and source = 'qr') into v_lines from (
    select *, sum(line_total) over (order by round) as so_far, sum(line_total) over () as gross from (
      select *, count(*) filter (where is_next) over (order by created_at) as round from (
        -- The dishes of one order come within a moment.
        select i.*, created_at - lag(created_at) over (order by created_at) > interval '1 millisecond' as is_next
        from order_items i where order_id = p_order and not is_still_typed(v_seen, i)
      ) lines
    ) rounds
  ) summed
  where round_money(v_seen.total * so_far / greatest(gross, 0.01), v_seen.restaurant_id) <= v_paid;
  if v_lines is null then return; end if;
  perform write_audit(v_seen.restaurant_id, 'order.send_to_kitchen', 'order', p_order, null,
    jsonb_build_object('items', cardinality(v_lines)));
  perform send_drafts(p_order, null, v_lines);
end $$;

-- As banks and gateways write it. People copy the digits in groups.
create or replace function bank_reference(p_typed text) returns text language plpgsql immutable as $$
declare
  v_bare constant text := regexp_replace(p_typed, '\s', '', 'g');
begin
  return case when v_bare ~ '^\d{12}$' then v_bare else nullif(btrim(p_typed), '') end;
end $$;

-- One bank reference is one payment, whichever bill it has settled. Beside it, people type a card's last digits or "Visa".
create or replace function is_counted(p_restaurant uuid, p_reference text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from payment_transactions where restaurant_id = p_restaurant and utr_number = p_reference and status = 'confirmed')
    or p_reference ~ '^(?=.*\d)[A-Za-z0-9_-]{6,40}$' and exists (
      select from payments where restaurant_id = p_restaurant and reference = p_reference and status = 'completed')
$$;

-- The bank's or gateway's news of the money that somebody has named by its reference.
create or replace function credit_of(p_restaurant uuid, p_reference text) returns uuid
language plpgsql stable as $$
begin
  if p_reference is null then return null; end if;
  return (select id from upi_bank_webhook_feed
    where restaurant_id = p_restaurant and p_reference in (utr_number, gateway_payment_id)
    order by returned_at is not null, created_at limit 1);
end $$;

-- The till may know of the money before the bank tells of it.
create or replace function link_payments_to_credit() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update payments set credit_id = new.id
  where restaurant_id = new.restaurant_id and reference in (new.utr_number, new.gateway_payment_id) and credit_id is null
    and new.id = credit_of(new.restaurant_id, reference);
  return null;
end $$;
create or replace trigger link_payments after insert on upi_bank_webhook_feed
  for each row execute function link_payments_to_credit();

-- What is left of the money that a gateway has reported under a reference: guests show one receipt for two bills, and some show
-- an old one. Null where it has reported none.
create or replace function left_of_reference(p_restaurant uuid, p_reference text) returns numeric
language sql stable security definer set search_path = public, pg_temp as $$
  select sum(f.amount) filter (where f.returned_at is null) - coalesce((
    select sum(amount + tip) from payments where credit_id = any (array_agg(f.id)) and status = 'completed'), 0)
  from upi_bank_webhook_feed f
  where f.restaurant_id = p_restaurant and f.utr_number = p_reference and p_reference ~ '^(?=.*\d)[A-Za-z0-9_-]{6,40}$'
$$;

-- Two who name the same one for two bills take turns. Callers hold the order by then, and no credit yet.
create or replace function hold_reference(p_restaurant uuid, p_reference text) returns void
language sql security definer set search_path = public, pg_temp as $$
  select pg_advisory_xact_lock(hashtextextended(concat_ws(' ', 'reference', p_restaurant, p_reference), 0)) where p_reference is not null
$$;

-- Records money that has arrived. It never refuses: what comes late or twice is kept and
-- marked as excess. The key names the one event that brought the money.
drop function if exists settle_payment(uuid, text, numeric, numeric, numeric, numeric, text, text);
create or replace function settle_payment(p_order uuid, p_method text, p_amount numeric, p_tip numeric, p_tendered numeric,
  p_change numeric, p_reference text, p_key text, p_collection uuid default null, p_credit uuid default null) returns jsonb
language plpgsql as $$
declare
  v_order orders;
  v_payment payments;
  v_due numeric;
  v_cents numeric := 0;
  v_closed boolean;
begin
  perform hold_cash_count(p_order);
  v_order := (select o from orders o where id = p_order for no key update);
  if p_key is not null then
    select * into v_payment from payments where restaurant_id = v_order.restaurant_id and idempotency_key = p_key;
    if found then return repeated_payment(v_payment); end if;
  end if;

  if v_order.channel = 'direct_online' then v_order := revive_store_order(v_order); end if;
  v_due := order_balance(p_order);
  if v_due not in (0, p_amount) and cents_of_shares(p_order, p_collection) > 0 then
    v_cents := due_from_guests(v_order) - p_amount;
    if abs(v_cents) > cents_of_shares(p_order, p_collection) then v_cents := 0; end if;
    -- What is on top, nobody comes back for.
    p_amount := p_amount + least(v_cents, 0);
    p_tip := coalesce(p_tip, 0) - least(v_cents, 0);
  end if;
  insert into payments (order_id, restaurant_id, method, amount, excess, tip, tendered, change_due, reference,
    idempotency_key, collection_id, credit_id, created_by, created_at)
  values (p_order, v_order.restaurant_id, p_method, p_amount, greatest(p_amount - v_due, 0),
    coalesce(p_tip, 0), p_tendered, p_change, bank_reference(p_reference), p_key, p_collection,
    coalesce(p_credit, credit_of(v_order.restaurant_id, bank_reference(p_reference))), person_at_terminal(), clock_timestamp())
  returning * into v_payment;
  if v_cents > 0 then
    update orders set received = null, manual_discount = manual_discount + v_cents, discount_reason = coalesce(discount_reason, 'Rounding of equal shares')
    where id = p_order;
    perform recalc_order(p_order, true);
    v_due := order_balance(p_order) + p_amount;
  end if;

  -- A dinner that is paid at noon stays open, and is cooked in time.
  v_closed := v_order.channel <> 'direct_online' and v_order.status <> all (ended_states()) and v_due - p_amount <= 0.001
    and not is_for_later(v_order);
  -- Closing it changes the order anyway.
  if p_tip > 0 or not v_closed then
    update orders set updated_at = now(), received = null, tip_total = (
      select sum(tip) from payments where order_id = p_order and status = 'completed'
    ) where id = p_order;
  end if;
  if v_closed then
    perform close_settled_order(v_order);
  elsif v_order.channel = 'direct_online' and v_order.status <> all (ended_states()) then
    -- Paid from afar, and not eaten yet: staff close it when they hand it over.
    perform note_store_payment(p_order);
    perform end_announced(p_order);
  elsif v_order.status = 'served' and is_paid_to_partner(v_order) and due_at_till(v_order) <= 0.01 then
    -- The rider has the food already: only what staff had added kept it open.
    perform close_partner_order(v_order);
    v_closed := true;
  elsif v_order.status <> all (ended_states()) then
    perform send_paid_dishes(p_order);
    perform end_announced(p_order);
  end if;
  if p_collection is not null then perform leave_to_seller(v_payment.id); end if;
  perform write_audit(v_order.restaurant_id, 'payment.create', 'payment', v_payment.id, null,
    jsonb_strip_nulls(jsonb_build_object('method', p_method, 'amount', p_amount, 'tip', coalesce(p_tip, 0),
      'excess', nullif(v_payment.excess, 0))));
  return jsonb_build_object('payment_id', v_payment.id, 'change', coalesce(p_change, 0),
    'balance', case when v_closed then 0 else (select still_due from orders where id = p_order) end, 'closed', v_closed);
end $$;

create or replace function pay_order(p_order uuid, p_method text, p_amount numeric, p_tip numeric default 0,
  p_tendered numeric default null, p_reference text default null, p_idempotency_key text default null,
  p_expected_due numeric default null) returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_payment payments;
  v_due numeric;
  v_amount numeric := round(p_amount, 2);
  v_tip numeric := round(coalesce(p_tip, 0), 2);
  v_change numeric := 0;
begin
  perform hold_cash_count(p_order);
  -- As one value: a row's many columns would each be looked up.
  v_order := (select o from orders o where id = p_order for no key update);
  if v_order.id is null then raise exception 'Order not found'; end if;
  if not has_any_permission(v_order.restaurant_id, 'pos', 'cash') then
    if not has_restaurant_access(v_order.restaurant_id) then raise exception 'Order not found'; end if;
    raise exception 'Taking payments requires the till' using errcode = '42501';
  end if;
  perform refuse_unavailable(v_order.restaurant_id, 'payments', 'payments');
  -- Keys of this form belong to the collections below: a till that took one would hide a guest's payment.
  if p_idempotency_key like 'collection:%' then raise exception 'Invalid payment key'; end if;
  if p_idempotency_key is not null then
    select * into v_payment from payments
    where restaurant_id = v_order.restaurant_id and idempotency_key = p_idempotency_key;
    if found then return repeated_payment(v_payment); end if;
  end if;

  if v_order.status = any (ended_states()) then raise exception 'Order is already closed'; end if;
  if p_expected_due is not null then perform refuse_unseen_charge(v_order, p_expected_due); end if;
  if p_method is null or p_method <> all (payment_methods()) then
    raise exception 'Invalid payment method';
  end if;
  if v_amount is null or v_amount <= 0 then raise exception 'Amount must be positive'; end if;
  if v_tip < 0 then raise exception 'A tip cannot be negative'; end if;
  v_due := order_balance(p_order);
  if v_amount > v_due + 0.001 then raise exception 'Amount exceeds balance due (%)', v_due; end if;
  -- A balance from before the restaurant changed its currency can still be paid to its end.
  perform refuse_fractions(v_order.restaurant_id, v_due - v_amount, v_tip, p_tendered);
  if p_method = 'cash' and p_tendered is not null then
    v_change := round(p_tendered - v_amount - v_tip, 2);
    if v_change < 0 then raise exception 'Tendered amount is less than the amount due'; end if;
  end if;
  if p_reference <> '' then
    perform hold_reference(v_order.restaurant_id, bank_reference(p_reference));
    if v_amount + v_tip > left_of_reference(v_order.restaurant_id, bank_reference(p_reference)) then
      raise exception 'The reference % has already settled another payment', bank_reference(p_reference);
    end if;
  end if;
  return settle_payment(p_order, p_method, v_amount, v_tip, p_tendered, v_change, p_reference, p_idempotency_key);
end $$;

-- A bill that points or offers have paid in full leaves nothing to tender.
create or replace function close_zero_balance_order(p_order uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_due numeric;
begin
  perform hold_cash_count(p_order);
  select * into v_order from orders where id = p_order for no key update;
  if not found or not has_restaurant_access(v_order.restaurant_id) then
    raise exception 'Order not found';
  end if;
  perform require_permission(v_order.restaurant_id, 'pos', 'Closing an order requires the till');
  if v_order.status = 'cancelled' then raise exception 'Order is already closed'; end if;
  if v_order.status <> 'paid' then
    v_due := order_balance(p_order);
    if v_due > 0.001 then raise exception 'There is still a balance of % to pay', v_due; end if;
    if not exists (select from order_items where order_id = p_order and status <> 'void')
      and not exists (select from payments where order_id = p_order and status = 'completed') then
      raise exception 'An empty order is cancelled, not paid';
    end if;
    perform close_settled_order(v_order);
    perform write_audit(v_order.restaurant_id, 'order.close_zero_balance', 'order', p_order);
  end if;
  return jsonb_build_object('closed', true, 'change', 0, 'balance', 0);
end $$;

-- Live collections ------------------------------------------------------------------------------

create or replace function url_encode(p_text text) returns text language sql immutable as $$
  select coalesce(string_agg(
    case when letter ~ '^[A-Za-z0-9._~-]$' then letter
      else regexp_replace(upper(encode(convert_to(letter, 'UTF8'), 'hex')), '(..)', '%\1', 'g') end,
    '' order by n), '')
  from regexp_split_to_table(p_text, '') with ordinality as letters (letter, n)
$$;

-- The name that a guest reads in his UPI app.
create or replace function upi_payee(p_restaurant restaurants) returns text language sql immutable as $$
  select coalesce(nullif(btrim(p_restaurant.settings #>> '{payments,upi,merchant_name}'), ''), p_restaurant.name)
$$;

-- What a screen needs to show the code of a collection to the restaurant's own UPI address.
create or replace function upi_collection(p_tx payment_transactions) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    'transaction_id', p_tx.id, 'transaction_ref', p_tx.transaction_ref, 'status', p_tx.status,
    'method', p_tx.method, 'provider', p_tx.provider, 'provider_app', p_tx.provider_app,
    'upi_vpa', p_tx.upi_vpa, 'upi_merchant_name', payee, 'upi_uri', case when p_tx.upi_vpa is not null then
      'upi://pay?pa=' || url_encode(p_tx.upi_vpa) || '&pn=' || url_encode(payee)
      || '&mc=' || url_encode(coalesce(nullif(upi ->> 'mcc', ''), '5812'))
      || '&am=' || trim_scale(p_tx.total_charged) || '&cu=INR&tr=' || url_encode(p_tx.transaction_ref)
      || '&tn=' || url_encode('Bill ' || o.order_no) end,
    'amount', p_tx.amount, 'tip', p_tx.tip, 'total_charged', p_tx.total_charged,
    'cash_tendered', p_tx.cash_tendered, 'cash_change_due', p_tx.cash_change_due, 'is_demo', r.is_demo,
    'qr_expires_at_epoch', floor(extract(epoch from p_tx.expires_at)),
    'expires_in_sec', greatest(round(extract(epoch from p_tx.expires_at - now())), 0)
  ) || case when r.is_demo and not p_tx.started_by_guest then jsonb_build_object(
    'expected_bank_utr', p_tx.meta -> 'expected_bank_utr', 'mismatch_test_utr', p_tx.meta -> 'mismatch_test_utr',
    'mismatch_test_amount', p_tx.meta -> 'mismatch_test_amount') else '{}' end
  from restaurants r
  join orders o on o.id = p_tx.order_id
  cross join lateral (select r.settings #> '{payments,upi}' as upi) settings
  cross join lateral (select upi_payee(r) as payee) names
  where r.id = p_tx.restaurant_id
$$;

-- Live restaurants collect to their own address; a demo one without an address gets a made-up one.
create or replace function upi_address(p_restaurant uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(nullif(btrim(settings #>> '{payments,upi,vpa}'), ''), case when is_demo then 'demo.restaurant@upi' end)
  from restaurants where id = p_restaurant
$$;

-- No code asks a guest for more than the bill still needs.
create or replace function refuse_more_than_due(p_order uuid, p_amount numeric) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_due numeric := order_balance(p_order);
begin
  if (select status = any (ended_states()) from orders where id = p_order) then
    raise exception 'Order is already closed';
  end if;
  if p_amount > v_due + 0.001 + cents_of_shares(p_order) then raise exception 'Amount exceeds balance due (%)', v_due; end if;
end $$;

-- Opens a collection on an order; the caller has been checked.
create or replace function start_collection(p_order orders, p_method text, p_amount numeric, p_tip numeric,
  p_by_guest boolean, p_gateway text default null, p_id uuid default gen_random_uuid()) returns payment_transactions
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
  v_amount numeric := round(p_amount, 2);
  v_tip numeric := round(coalesce(p_tip, 0), 2);
  v_vpa text;
  v_is_demo boolean;
  v_digits text;
begin
  if v_amount is null or v_amount <= 0 then raise exception 'Amount must be positive'; end if;
  if v_tip < 0 then raise exception 'A tip cannot be negative'; end if;
  perform refuse_more_than_due(p_order.id, v_amount);
  perform refuse_fractions(p_order.restaurant_id, order_balance(p_order.id) - v_amount, v_tip);
  if p_method = 'upi' and p_gateway is null then
    v_vpa := upi_address(p_order.restaurant_id);
    if v_vpa is null then
      raise exception 'UPI is not configured: add the restaurant''s UPI address in the payment settings';
    end if;
  end if;
  select is_demo into v_is_demo from restaurants where id = p_order.restaurant_id;
  v_digits := lpad((('x' || substr(md5(gen_random_uuid()::text), 1, 12))::bit(48)::bigint % 1000000000000)::text, 12, '0');

  -- A new code replaces the last one that the till showed; money sent to the old one still counts. Guests may pay from
  -- several phones at once.
  update payment_transactions set status = 'expired'
  where order_id = p_order.id and status = 'pending' and not started_by_guest and not p_by_guest
    and created_by is not distinct from auth.uid() and method = p_method;

  insert into payment_transactions (id, restaurant_id, order_id, method, provider, amount, tip, total_charged,
    transaction_ref, upi_vpa, started_by_guest, created_by, expires_at, meta)
  values (p_id, p_order.restaurant_id, p_order.id, p_method, coalesce(p_gateway, 'direct_vpa'), v_amount, v_tip, v_amount + v_tip,
    upper(p_method) || '-' || upper(substr(md5(v_digits), 1, 8)) || '-' || p_order.order_no,
    v_vpa, p_by_guest, auth.uid(), now() + interval '5 minutes',
    case when v_is_demo then jsonb_build_object('expected_bank_utr', v_digits,
      'mismatch_test_utr', lpad(((v_digits::bigint + 7) % 1000000000000)::text, 12, '0'),
      'mismatch_test_amount', greatest(v_amount + v_tip - 10, 1)) else '{}' end)
  returning * into v_tx;
  return v_tx;
end $$;

-- The bank's reference of the money that a collection has brought. Null where nobody has told it, as of cards, or only the
-- gateway's own number is known.
create or replace function counted_reference(p_tx payment_transactions) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select reference from (
    select case when p_tx.status = 'confirmed' then p_tx.utr_number else (
      select nullif(p.reference, t.transaction_ref) from payments p left join payment_transactions t on t.id = p.collection_id
      where p.id = p_tx.payment_id) end as reference
  ) known
  where not exists (select from upi_bank_webhook_feed where restaurant_id = p_tx.restaurant_id
    and provider = any (payment_gateways()) and gateway_payment_id = known.reference)
$$;

-- Confirms a collection and records its money. Whoever comes second finds it done. A gateway says how much came:
-- first of all it pays the bill, the rest is the tip.
drop function if exists confirm_collection(uuid, text, text, text, text, text, numeric);
create or replace function confirm_collection(p_transaction uuid, p_utr text, p_mode text, p_verifier text default null,
  p_app text default null, p_payer_vpa text default null, p_bank_amount numeric default null, p_credit uuid default null)
returns payment_transactions language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
  v_utr text := bank_reference(p_utr);
  v_tip numeric;
  v_settled jsonb;
begin
  select * into v_tx from payment_transactions where id = p_transaction;
  perform hold_cash_count(v_tx.order_id);
  perform from orders where id = v_tx.order_id for no key update;
  select * into v_tx from payment_transactions where id = p_transaction for update;
  perform hold_reference(v_tx.restaurant_id, v_utr);
  -- What a guest had announced and the till has taken meanwhile is counted: a waiter's list may be behind.
  if v_tx.status = 'confirmed' or v_tx.payment_id is not null then
    -- Another reference is another payment: the guest has paid by the code and to the UPI ID. A manager has looked.
    if p_mode = 'manager_manual_crosscheck' and not is_counted(v_tx.restaurant_id, v_utr) then
      if counted_reference(v_tx) is not null then
        perform settle_payment(v_tx.order_id, v_tx.method, v_tx.total_charged, 0, null, null, v_utr, 'collection:' || v_tx.id || ':' || v_utr, v_tx.id);
      elsif v_tx.status = 'confirmed' then
        update payment_transactions set utr_number = v_utr where id = v_tx.id returning * into v_tx;
      end if;
    end if;
    return v_tx;
  end if;
  if is_counted(v_tx.restaurant_id, v_utr) then
    raise exception 'The reference % has already settled another payment', v_utr;
  end if;

  p_bank_amount := coalesce(p_bank_amount, v_tx.total_charged);
  -- What comes after the bill was paid goes back whole.
  v_tip := case when (select status = any (ended_states()) from orders where id = v_tx.order_id) then 0
    else least(v_tx.tip, greatest(p_bank_amount - v_tx.amount, 0)) end;
  v_settled := settle_payment(v_tx.order_id, v_tx.method, p_bank_amount - v_tip, v_tip, v_tx.cash_tendered,
    v_tx.cash_change_due, coalesce(v_utr, v_tx.transaction_ref), 'collection:' || v_tx.id, v_tx.id, p_credit);
  update payment_transactions set status = 'confirmed', payment_id = (v_settled ->> 'payment_id')::uuid, utr_number = v_utr,
    verification_mode = p_mode, verification_source = p_mode, verified_by = person_at_terminal(), verified_by_name = p_verifier,
    provider_app = coalesce(p_app, provider_app), customer_vpa = coalesce(p_payer_vpa, customer_vpa),
    bank_verified_amount = p_bank_amount,
    confirmed_at = (select least(now(), created_at) from payments where id = (v_settled ->> 'payment_id')::uuid)
  where id = v_tx.id returning * into v_tx;
  return v_tx;
end $$;

-- The transaction for staff of its restaurant, or for guests who hold the code of their table or of their online order.
create or replace function reachable_collection(p_transaction uuid, p_table_token text) returns payment_transactions
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
begin
  select * into v_tx from payment_transactions where id = p_transaction;
  if found and (
    has_any_permission(v_tx.restaurant_id, 'pos', 'cash')
    or (p_table_token is not null and exists (
      select from orders o join dining_tables t on t.id = o.table_id
      where o.id = v_tx.order_id and t.qr_token = p_table_token))
    or v_tx.order_id = (store_order(p_table_token)).order_id
  ) then
    return v_tx;
  end if;
  raise exception 'Payment not found';
end $$;

create or replace function pos_initiate_upi_payment(p_order_id uuid, p_amount numeric, p_tip numeric default 0,
  p_expected_due numeric default null) returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  select * into v_order from orders where id = p_order_id for no key update;
  if not found or not has_restaurant_access(v_order.restaurant_id) then raise exception 'Order not found'; end if;
  perform require_permission(v_order.restaurant_id, 'pos', 'Taking payments requires the till');
  perform refuse_unavailable(v_order.restaurant_id, 'payments', 'payments');
  perform refuse_missing_way(v_order.restaurant_id, 'till', 'upi');
  if v_order.status <> all (ended_states()) then perform refuse_unseen_charge(v_order, p_expected_due); end if;
  return collect_upi(v_order, p_amount, p_tip, false);
end $$;

-- By the restaurant's gateway, or straight to its own UPI address. Also for guests who pay at the table.
create or replace function collect_upi(p_order orders, p_amount numeric, p_tip numeric, p_by_guest boolean,
  p_return_url text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := lasting_id();
  v_gateway text;
  v_tx payment_transactions;
begin
  select upi_gateway(settings -> 'payments') into v_gateway from restaurants where id = p_order.restaurant_id and not is_demo;
  v_tx := start_collection(p_order, 'upi', p_amount, p_tip, p_by_guest, v_gateway, v_id);
  return upi_collection(v_tx)
    || case when v_gateway is null then '{}' else open_gateway_order(v_tx, v_id, p_return_url) end;
end $$;

-- On the gateway's own page. In a demo nobody is asked: the till plays the guest.
create or replace function collect_by_card_gateway(p_order orders, p_amount numeric, p_tip numeric, p_by_guest boolean,
  p_return_url text) returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := lasting_id();
  v_restaurant restaurants;
  v_gateway text;
  v_tx payment_transactions;
begin
  select * into v_restaurant from restaurants where id = p_order.restaurant_id;
  v_gateway := card_gateway(v_restaurant.settings -> 'payments');
  if v_gateway is null and not v_restaurant.is_demo then
    raise exception 'Online card payment is not configured for this restaurant. Use the card machine at the counter.';
  end if;
  v_tx := start_collection(p_order, 'card', p_amount, p_tip, p_by_guest, coalesce(v_gateway, 'sandbox'), v_id);
  return upi_collection(v_tx) || case when v_restaurant.is_demo then '{}' else open_gateway_order(v_tx, v_id, p_return_url) end;
end $$;

create or replace function pos_initiate_card_gateway_session(p_order_id uuid, p_amount numeric, p_tip numeric default 0,
  p_return_url text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  select * into v_order from orders where id = p_order_id for no key update;
  if not found or not has_restaurant_access(v_order.restaurant_id) then raise exception 'Order not found'; end if;
  perform require_permission(v_order.restaurant_id, 'pos', 'Taking payments requires the till');
  perform refuse_unavailable(v_order.restaurant_id, 'payments', 'payments');
  return collect_by_card_gateway(v_order, p_amount, p_tip, false, p_return_url);
end $$;

create or replace function pos_check_upi_transaction_status(p_transaction_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := reachable_collection(p_transaction_id, null);
begin
  perform ask_about_collection(v_tx.id);
  select * into v_tx from payment_transactions where id = v_tx.id;
  return jsonb_build_object(
    'status', case when v_tx.status = 'pending' and v_tx.expires_at < now() then 'expired' else v_tx.status end,
    'gateway_step', v_tx.meta -> 'gateway_step', 'guest_submitted_utr', v_tx.meta -> 'guest_submitted_utr',
    'utr_number', v_tx.utr_number, 'transaction_ref', v_tx.transaction_ref,
    'verification_mode', v_tx.verification_mode, 'verification_source', v_tx.verification_source,
    'total_charged', v_tx.total_charged, 'bank_verified_amount', v_tx.bank_verified_amount,
    'verified_by_name', v_tx.verified_by_name, 'provider_app', v_tx.provider_app, 'customer_vpa', v_tx.customer_vpa,
    'remaining_balance', (select still_due from orders where id = v_tx.order_id));
end $$;

create or replace function pos_confirm_payment_transaction(p_transaction_id uuid, p_utr_number text default null)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := reachable_collection(p_transaction_id, null);
begin
  v_tx := confirm_collection(v_tx.id, coalesce(nullif(btrim(p_utr_number), ''), v_tx.meta ->> 'guest_submitted_utr'),
    'staff_confirmed', (select full_name from profiles where id = person_at_terminal()));
  return jsonb_build_object('utr_number', v_tx.utr_number, 'transaction_ref', v_tx.transaction_ref,
    'remaining_balance', (select still_due from orders where id = v_tx.order_id),
    'cash_change_due', v_tx.cash_change_due);
end $$;

create or replace function pos_simulate_customer_upi_webhook(p_transaction_id uuid, p_provider_app text,
  p_customer_vpa text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := reachable_collection(p_transaction_id, null);
begin
  if not (select is_demo from restaurants where id = v_tx.restaurant_id) then
    raise exception 'Payments are simulated in demo restaurants only' using errcode = '42501';
  end if;
  v_tx := confirm_collection(v_tx.id, v_tx.meta ->> 'expected_bank_utr', 'auto_webhook', null, p_provider_app, p_customer_vpa);
  return jsonb_build_object('utr_number', v_tx.utr_number);
end $$;

create or replace function regenerate_payment_qr_session(p_transaction_id uuid, p_table_token text default null,
  p_return_url text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := reachable_collection(p_transaction_id, p_table_token);
  v_id uuid := lasting_id();
  v_is_demo constant boolean := (select is_demo from restaurants where id = v_tx.restaurant_id);
begin
  -- Held, because the payment may be arriving at this moment.
  select * into v_tx from payment_transactions where id = v_tx.id for update;
  if v_tx.status = 'confirmed' then
    return jsonb_build_object('already_confirmed', true, 'status', 'confirmed');
  end if;
  perform refuse_more_than_due(v_tx.order_id, v_tx.amount);
  -- The store may have another owner since, with accounts of his own or none yet.
  if v_tx.provider = 'direct_vpa' then v_tx.upi_vpa := upi_address(v_tx.restaurant_id); end if;
  if v_tx.provider = 'direct_vpa' and v_tx.upi_vpa is null or v_tx.provider = any (payment_gateways()) and not v_is_demo
    and gateway_keys(v_tx.restaurant_id, v_tx.provider) ->> 'secret' is null then
    raise exception 'This payment was cancelled. Start a new one.';
  end if;
  update payment_transactions set expires_at = now() + interval '5 minutes', upi_vpa = v_tx.upi_vpa,
    -- Whoever has said that he paid is not forgotten with the old code.
    status = case when status = 'processing' and provider = 'direct_vpa' then status else 'pending' end
  where id = v_tx.id and (status in ('pending', 'processing', 'expired')
    -- Staff haven't found the money of an online order: its guest may pay now.
    or exists (select from store_orders where order_id = v_tx.order_id)) returning * into v_tx;
  if found then
    return upi_collection(v_tx) || case when v_tx.provider = any (payment_gateways()) and not v_is_demo
      then open_gateway_order(v_tx, v_id, p_return_url) else '{}' end;
  end if;
  raise exception 'This payment was cancelled. Start a new one.';
end $$;

create or replace function pos_switch_upi_tx_to_direct_vpa(p_transaction_id uuid, p_table_token text default null)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := reachable_collection(p_transaction_id, p_table_token);
  v_vpa text := upi_address(v_tx.restaurant_id);
begin
  if v_vpa is null then raise exception 'UPI is not configured for this restaurant'; end if;
  if v_tx.status <> 'confirmed' then perform refuse_more_than_due(v_tx.order_id, v_tx.amount); end if;
  update payment_transactions set provider = 'direct_vpa', upi_vpa = v_vpa, expires_at = now() + interval '5 minutes'
  where id = v_tx.id and status <> 'confirmed' returning * into v_tx;
  if not found then raise exception 'This payment is already confirmed'; end if;
  return upi_collection(v_tx);
end $$;

-- A manager settles a collection by the bank's reference. Where the bank reported the credit,
-- its amount must agree; otherwise the manager vouches for what the bank app shows.
create or replace function pos_manager_crosscheck_upi_transaction(p_transaction_id uuid, p_entered_tx_id text,
  p_manager_pin text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := reachable_collection(p_transaction_id, null);
  v_utr text := bank_reference(p_entered_tx_id);
  v_staff jsonb;
  v_credit upi_bank_webhook_feed;
  v_bank_amount numeric;
  v_answer jsonb := jsonb_build_object('valid', false, 'expected_amount', v_tx.total_charged);
begin
  if p_manager_pin is not null then
    v_staff := verify_staff_pin(v_tx.restaurant_id, p_manager_pin);
    if not coalesce((v_staff ->> 'ok')::boolean, false) then
      return v_answer || jsonb_build_object('code', 'INVALID_PIN', 'message', coalesce(v_staff ->> 'error', 'Invalid Manager PIN'));
    end if;
    if v_staff ->> 'role' <> all (owner_roles() || 'manager'::text) then
      return v_answer || jsonb_build_object('code', 'NOT_A_MANAGER', 'message', 'Only a manager or the owner can settle a payment by its reference.');
    end if;
  elsif has_restaurant_role(v_tx.restaurant_id, array['restaurant_admin', 'manager']) then
    select jsonb_build_object('full_name', full_name) into v_staff from profiles where id = person_at_terminal();
  else
    return v_answer || jsonb_build_object('code', 'NOT_A_MANAGER', 'message', 'Only a manager or the owner can settle a payment by its reference.');
  end if;
  if v_utr is null or v_utr !~ '^[A-Za-z0-9_-]{6,40}$' then
    return v_answer || jsonb_build_object('code', 'INVALID_ID', 'message', 'This is no bank reference. A UPI reference has 12 digits.');
  end if;
  if is_counted(v_tx.restaurant_id, v_utr) and not exists (select from payments where restaurant_id = v_tx.restaurant_id
    and reference = v_utr and collection_id = v_tx.id) then
    return v_answer || jsonb_build_object('code', 'ALREADY_USED', 'message', 'This reference has already settled another payment.');
  end if;

  select * into v_credit from upi_bank_webhook_feed
  where restaurant_id = v_tx.restaurant_id and v_utr in (utr_number, gateway_payment_id) order by created_at limit 1;
  -- Perhaps it is on its way back.
  if exists (select from gateway_refunds where owed_id = v_credit.id) then v_credit.returned_at := now(); end if;
  if v_credit.returned_at is not null or coalesce(v_credit.matched_tx_id, v_credit.claimed_by_tx_id) <> v_tx.id then
    return v_answer || jsonb_build_object('code', 'ALREADY_USED', 'message', case when v_credit.returned_at is null
      then 'This reference has already settled another payment.' else 'This money was given back to the guest.' end);
  end if;
  v_bank_amount := v_credit.amount;
  if v_bank_amount is null and v_utr = v_tx.meta ->> 'mismatch_test_utr' then
    v_bank_amount := (v_tx.meta ->> 'mismatch_test_amount')::numeric;
  end if;
  if v_bank_amount <> v_tx.total_charged
    or v_credit.currency <> (select currency from restaurants where id = v_tx.restaurant_id) then
    return v_answer || jsonb_build_object('code', 'VALUE_MISMATCH', 'bank_amount', v_bank_amount, 'message', format(
      'The bank credited %s for this reference, but %s is due.', concat_ws(' ', v_bank_amount, v_credit.currency), v_tx.total_charged));
  end if;

  v_tx := confirm_collection(v_tx.id, v_utr, 'manager_manual_crosscheck', v_staff ->> 'full_name');
  update upi_bank_webhook_feed set claimed_by_tx_id = v_tx.id, owed_because = null
  where restaurant_id = v_tx.restaurant_id and v_utr in (utr_number, gateway_payment_id);
  perform write_audit(v_tx.restaurant_id, 'payment.manager_crosscheck', 'payment_transaction', v_tx.id, null,
    jsonb_build_object('utr', v_utr, 'manager', v_staff ->> 'full_name', 'matched_by_bank', v_bank_amount is not null));
  return jsonb_build_object('valid', true, 'code', 'VERIFIED_MATCH', 'expected_amount', v_tx.total_charged,
    'bank_amount', coalesce(v_bank_amount, v_tx.total_charged), 'utr_number', v_tx.utr_number, 'transaction_ref', v_tx.transaction_ref,
    'verified_by', v_staff ->> 'full_name', 'remaining_balance', (select still_due from orders where id = v_tx.order_id),
    'message', case when v_tx.utr_number <> v_utr then 'The bill was paid before by another payment: this one is owed back to the guest.'
      when v_bank_amount is null then 'Settled on the manager''s word. The bank has not reported this credit.'
      else 'The credited amount matches.' end);
end $$;

-- The till that took a payment prints its bill, once. What no till took, because guests paid by themselves, every
-- open till hears of: the first to ask prints.
create or replace function claim_bill_print(p_order_id uuid, p_took_payment boolean default false) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid;
begin
  select restaurant_id into v_restaurant from orders where id = p_order_id for no key update;
  if v_restaurant is null or not is_terminal_of(v_restaurant) then raise exception 'Order not found'; end if;
  if not holds_permission(auth.uid(), v_restaurant, 'cash') then
    perform require_account_permission(v_restaurant, 'pos', 'Printing bills requires the till');
  end if;
  update payments p set bill_print_claimed_at = now()
  where p.order_id = p_order_id and p.status = 'completed' and p.bill_print_claimed_at is null
    and (p_took_payment or exists (
      select from payment_transactions t
      where t.id = p.collection_id and t.payment_id = p.id
        and t.started_by_guest and t.verified_by_name is null
        -- Of an online order, staff may still take dishes off. An order terminal has a printer of its own.
        and not exists (select from orders where id = p_order_id and (channel = 'direct_online' or meta ? 'order_terminal'))
        -- What came for a bill that was paid already makes no second receipt.
        and p.excess < p.amount));
  return found;
end $$;

grant execute on function open_bills, pay_order, close_zero_balance_order, pos_initiate_upi_payment,
  pos_initiate_card_gateway_session, pos_check_upi_transaction_status, pos_confirm_payment_transaction,
  pos_simulate_customer_upi_webhook, pos_manager_crosscheck_upi_transaction, claim_bill_print to authenticated;
grant execute on function regenerate_payment_qr_session, pos_switch_upi_tx_to_direct_vpa to anon, authenticated;
