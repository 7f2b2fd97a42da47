-- Orders and table bookings that delivery partners send in: who signed them, how they reach till and kitchen, how staff
-- move them on, and what the partner hears of it.

create table if not exists partner_orders (
  restaurant_id uuid not null references restaurants on delete cascade,
  -- Who tells of it: a partner, or the hub that speaks for several.
  provider text not null,
  -- The sender's own id. It makes one order of however many deliveries.
  reference text not null,
  order_id uuid,
  reservation_id uuid,
  -- Word of a cancellation can overtake the order itself.
  cancelled_because text,
  -- What was sent, where nobody could read it.
  body text,
  created_at timestamptz not null default now(),
  primary key (restaurant_id, provider, reference),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade
);
-- A voucher that came along with a table booking.
alter table partner_orders add column if not exists voucher_code text;
alter table partner_orders add column if not exists voucher_amount numeric(12, 2);
-- The bill that it was taken off.
alter table partner_orders add column if not exists voucher_order_id uuid;
-- Whose account at the partner it came by (`merchants`).
alter table partner_orders add column if not exists merchant_id uuid;
create or replace trigger note_merchant before insert on partner_orders for each row execute function note_merchant();
create index if not exists partner_orders_voucher_idx on partner_orders (restaurant_id, voucher_code) where voucher_code is not null;
create index if not exists partner_orders_order_idx on partner_orders (order_id);
alter table partner_orders enable row level security;
revoke all on partner_orders from anon, authenticated;

-- What partners must hear, in this order. It waits here until they have taken it.
create table if not exists partner_news (
  order_id uuid not null,
  restaurant_id uuid not null references restaurants on delete cascade,
  step text not null check (step in ('accepted', 'ready', 'handed_over', 'cancelled')),
  attempts integer not null default 0,
  -- Null once it is settled: told, known to the partner before, or refused by him for good.
  due_at timestamptz default now(),
  primary key (order_id, step),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade
);
create index if not exists partner_news_due_idx on partner_news (due_at) where due_at is not null;
alter table partner_news enable row level security;
revoke all on partner_news from anon, authenticated;

-- Moving orders on ------------------------------------------------------------------------------

-- A rider comes for these, and the partner has the guest's money. Not so those of the restaurant's own store.
create or replace function is_partner_order(p_channel text, p_meta jsonb) returns boolean language plpgsql immutable as $$
begin
  return p_channel = any (public.delivery_partners())
    or (p_channel <> 'direct_online' and coalesce(btrim(p_meta ->> 'aggregator'), '') <> '');
end $$;

-- Nothing that the till takes off reaches this guest. One who pays on delivery may still get a better price.
create or replace function is_paid_to_partner(p_order orders) returns boolean language plpgsql immutable as $$
begin
  return is_partner_order(p_order.channel, p_order.meta) and p_order.meta ->> 'payment_mode' is distinct from 'cod';
end $$;

create or replace function cancel_partner_order(p_order orders, p_reason text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- For dishes that staff had added, at the till.
  v_paid numeric := store_money_left(p_order.id);
begin
  if v_paid > 0 then perform book_refund(p_order, v_paid, coalesce(p_reason, 'Order cancelled'), 'owed'); end if;
  perform cancel_waiting_dishes(p_order.id, coalesce(p_reason, 'Order cancelled'));
  update order_items set status = 'void', void_reason = coalesce(p_reason, 'Order cancelled'), voided_by = person_at_terminal()
  where order_id = p_order.id and status <> 'void';
  update orders set status = 'cancelled', closed_at = now(), updated_at = now(), delivery_fee = 0, total = 0,
    meta = meta - array['awaiting_acceptance', 'cook_at'] || jsonb_strip_nulls(jsonb_build_object(
      'cancelled_total', p_order.total, 'cancel_reason', p_reason))
  where id = p_order.id;
  perform write_audit(p_order.restaurant_id, 'order.cancel', 'order', p_order.id, p_reason,
    jsonb_build_object('channel', p_order.channel, 'amount', p_order.total));
end $$;

-- What is open beyond what the partner has collected from the guest: dishes that staff have added.
create or replace function due_at_till(p_order orders) returns numeric
language sql stable security definer set search_path = public, pg_temp as $$
  select greatest(order_balance(p_order.id) - (p_order.meta ->> 'partner_order_total')::numeric, 0)
$$;

-- The partner has collected what is still open, and pays it out to the restaurant. With more on it the bill stays open.
create or replace function close_partner_order(p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_due numeric;
begin
  if due_at_till(p_order) > 0.01 and is_partner_order(p_order.channel, p_order.meta) then return; end if;
  perform set_excess_aside(p_order.id);
  update orders set received = null where id = p_order.id and received > 0;
  v_due := order_balance(p_order.id);
  if v_due > 0 and is_partner_order(p_order.channel, p_order.meta) then
    insert into payment_transactions (restaurant_id, order_id, method, provider, status, amount, total_charged,
      transaction_ref, payer_name, created_by, confirmed_at)
    select p_order.restaurant_id, p_order.id, 'aggregator', name, 'confirmed', v_due, v_due,
      upper(name) || '-' || coalesce(p_order.meta ->> 'aggregator_order_id', p_order.order_no::text),
      p_order.meta ->> 'customer_name', person_at_terminal(), clock_timestamp()
    from (select case p_order.channel when 'delivery' then p_order.meta ->> 'aggregator' else p_order.channel end) partner (name);
  end if;
  perform close_settled_order(p_order);
end $$;

-- Dinner that was ordered at noon: the kitchen gets it, with what staff have added, when it is time to begin.
create or replace function is_for_later(p_order orders) returns boolean language plpgsql stable as $$
begin
  return p_order.status = 'placed' and p_order.meta ? 'cook_at' and partner_time(p_order.meta ->> 'cook_at', 'UTC') > now();
end $$;

create or replace function accept_for_later(p_order orders) returns void
language sql security definer set search_path = public, pg_temp as $$
  update orders set meta = meta - 'awaiting_acceptance', updated_at = now()
  where id = p_order.id and meta ? 'awaiting_acceptance'
$$;

-- The lines go along, so the kitchen's queues agree. Whoever hands an order over holds the cash count already.
create or replace function move_online_order(p_order orders, p_status text, p_rider_status text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_order.meta ?| '{awaiting_acceptance,cook_at}' then perform send_drafts(p_order.id); end if;
  perform move_order_lines(p_order, null, case p_status when 'paid' then 'served' else p_status end,
    case p_status when 'preparing' then array['new'] when 'ready' then array['new', 'preparing']
      else array['new', 'preparing', 'ready'] end, null);
  update orders set updated_at = now(), meta = meta - 'awaiting_acceptance' || jsonb_strip_nulls(
      jsonb_build_object('rider_status', p_rider_status)),
    -- An order that nobody could read has no lines to follow.
    status = case when p_status = 'paid' or status = 'paid' or exists (
      select from order_items where order_id = p_order.id and status <> 'void') then status else p_status end
  where id = p_order.id;
  if p_status = 'paid' and p_order.status <> 'paid' then perform close_partner_order(p_order); end if;
end $$;

-- `p_accepts`: the button said "Accept". A colleague may have tapped it a moment before, and the second tap begins nothing.
drop function if exists update_aggregator_order_status(uuid, text, text, text);
create or replace function update_aggregator_order_status(p_order_id uuid, p_status text,
  p_rider_status text default null, p_cancel_reason text default null, p_accepts boolean default false) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_is_direct boolean;
  v_cooking text;
begin
  if p_status = any (ended_states()) then perform hold_cash_count(p_order_id); end if;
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
  if p_status = 'preparing' and is_for_later(v_order) and (p_accepts or v_order.meta @> '{"awaiting_acceptance": true}') then
    perform accept_for_later(v_order);
    return;
  end if;
  -- At a station one sees one's own dishes only: who hands over there would end the others' too.
  if p_status = 'paid' and not has_restaurant_permission(v_order.restaurant_id, 'pos') then
    select string_agg(format('%s× %s', qty, name), ', ' order by created_at, id) into v_cooking
    from order_items where order_id = p_order_id and status in ('new', 'preparing');
    if v_cooking is not null then raise exception 'Still being made: %', v_cooking; end if;
  end if;
  perform move_online_order(v_order, p_status, left(btrim(p_rider_status), 80));
end $$;

-- The kitchen's "served" on food that a rider takes: it is ready first, and with the last of it the order is handed over.
create or replace function serve_partner_lines(p_order orders, p_items uuid[], p_from text[], p_station text) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_moved integer := move_order_lines(p_order, p_items, 'ready', array(
    select state from unnest(p_from) state where state in ('new', 'preparing')), p_station);
begin
  if v_moved > 0 then return v_moved; end if;
  v_moved := move_order_lines(p_order, p_items, 'served', array['ready'], p_station);
  if v_moved > 0 and p_order.status <> 'paid' and not exists (
    select from order_items where order_id = p_order.id and status in ('draft', 'new', 'preparing', 'ready')) then
    perform close_partner_order(p_order);
  end if;
  return v_moved;
end $$;

-- What the partner hears -------------------------------------------------------------------------

-- Whoever moves an order on, at the till, in the kitchen or by a payment: its lines say how far it is.
create or replace function note_partner_news(p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_is_cancelled boolean := p_order.status = 'cancelled';
  v_waits boolean;
  v_cooks boolean;
  v_has_lines boolean;
  v_stage integer;
begin
  if not exists (select from partner_orders where order_id = p_order.id)
    or (select is_demo from restaurants where id = p_order.restaurant_id) then return; end if;
  select coalesce(bool_or(status in ('draft', 'new', 'preparing')), false), coalesce(bool_or(status = 'ready'), false), count(*) > 0
  into v_cooks, v_waits, v_has_lines from order_items where order_id = p_order.id and status <> 'void';
  v_stage := case
    when v_is_cancelled or p_order.meta @> '{"awaiting_acceptance": true}' then 0
    when v_cooks then 1
    when v_waits then 2
    when v_has_lines or p_order.status = 'paid' then 3
    when p_order.status = 'ready' then 2
    else 1 end;
  if v_is_cancelled then
    update partner_news set due_at = null where order_id = p_order.id and due_at is not null and step <> 'cancelled';
  end if;
  insert into partner_news (order_id, restaurant_id, step)
  select p_order.id, p_order.restaurant_id, step
  from unnest(array['accepted', 'ready', 'handed_over']) step where partner_step_rank(step) <= v_stage
  union all select p_order.id, p_order.restaurant_id, 'cancelled' where v_is_cancelled
  on conflict do nothing;
end $$;

-- The request that tells a partner, or `{"refusal"}`. How the hub is told is published. Partners of their own take a
-- report at the address that the restaurant has entered for them.
create or replace function partner_report(p_sent partner_orders, p_step text) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_merchant constant uuid := coalesce(p_sent.merchant_id, p_sent.restaurant_id);
  v_settings jsonb := merchants_settings(p_sent.restaurant_id, v_merchant) #> array['aggregators', p_sent.provider];
  v_key text := merchants_secret(p_sent.restaurant_id, v_merchant, format('aggregators.%s.api_key', p_sent.provider));
  v_address text := coalesce(nullif(btrim(v_settings ->> 'api_base_url'), ''), nullif(btrim(v_settings ->> 'status_callback_url'), ''));
  v_order orders;
  v_message text;
begin
  select * into v_order from orders where id = p_sent.order_id;
  v_message := case p_step when 'cancelled' then coalesce(v_order.meta ->> 'cancel_reason', 'Cancelled by the restaurant') else '' end;
  if p_sent.provider = 'urbanpiper' then
    return jsonb_build_object('hub', v_settings, 'key', v_key, 'refusal', urbanpiper_gap(v_settings, v_key),
      'path', format('/external/api/v1/orders/%s/status/', url_encode(p_sent.reference)),
      'body', jsonb_build_object('message', v_message, 'new_status', case p_step when 'accepted' then 'Acknowledged'
        when 'ready' then 'Food Ready' when 'handed_over' then 'Dispatched' else 'Cancelled' end));
  elsif is_sample_key(v_key) or (v_address is null and p_sent.provider <> 'ubereats') then
    return jsonb_build_object('refusal', format('No address to report to is entered for %s: use its own app', partner_name(p_sent.provider)));
  elsif v_address is null and v_key is null then
    return '{"refusal": "No API key of Uber Eats is entered: use its own app"}';
  end if;
  return jsonb_build_object('method', 'POST',
    'url', coalesce(v_address, format('https://api.uber.com/v1/delivery/order/%s/%s', url_encode(p_sent.reference),
      case p_step when 'accepted' then 'accept' when 'cancelled' then 'cancel' else 'ready' end)),
    'headers', jsonb_strip_nulls(jsonb_build_object('content-type', 'application/json', 'authorization', 'Bearer ' || v_key)),
    'body', jsonb_build_object('order_id', p_sent.reference, 'status', p_step, 'message', v_message,
      'store_id', coalesce(v_settings -> 'store_id', v_settings -> 'restaurant_id', v_settings -> 'merchant_id'))::text);
end $$;

create or replace function log_partner_word(p_sent partner_orders, p_step text, p_status integer, p_fault text) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into aggregator_webhook_logs (restaurant_id, direction, provider, event_type, external_id, http_status, processed, error_message)
  values (p_sent.restaurant_id, 'outbound', p_sent.provider, 'order ' || p_step, p_sent.reference, nullif(p_status, 0), p_fault is null, p_fault)
$$;

-- Delivery partners whose address doesn't answer, for each restaurant that has entered it.
create table if not exists silent_partners (
  restaurant_id uuid not null references restaurants on delete cascade,
  provider text not null,
  times integer not null,
  silent_until timestamptz not null,
  primary key (restaurant_id, provider)
);
alter table silent_partners enable row level security;
revoke all on silent_partners from anon, authenticated;

-- All that goes to an address which doesn't answer waits, and longer each time: from five seconds to ten minutes.
create or replace function note_silence(p_sent partner_orders, p_is_silent boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not p_is_silent then
    delete from silent_partners where restaurant_id = p_sent.restaurant_id and provider = p_sent.provider;
    return;
  end if;
  -- Several were on their way when it fell silent: they count once.
  insert into silent_partners values (p_sent.restaurant_id, p_sent.provider, 1, now() + interval '5 seconds')
  on conflict (restaurant_id, provider) do update set times = silent_partners.times + 1,
    silent_until = now() + least(interval '5 seconds' * power(2, least(silent_partners.times, 10)), interval '10 minutes')
  where is_due(silent_partners.silent_until, '11 minutes');
end $$;

create or replace function partner_step_rank(p_step text) returns integer language sql immutable as $$
  select array_position(array['accepted', 'ready', 'handed_over', 'cancelled'], p_step)
$$;

create index if not exists orders_for_later_idx on orders (restaurant_id) where meta ? 'cook_at';
drop function if exists cook_due_orders();
-- One that could not be sent stands among those to accept, and is tried again all the same.
create or replace function is_accepted_for_later(p_meta jsonb) returns boolean language sql immutable as $$
  select not p_meta @> '{"awaiting_acceptance": true}' or p_meta @> '{"partner_faults": [{"reason": "not_cooked"}]}'
$$;
create or replace function due_orders_for_later(p_relay_token text, p_relay_hmac text) returns setof uuid
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  return query select begin_work('cook', array(
    -- The next ones follow in a moment, so that nobody's thousands hold up the others'.
    select id from (
      select id, row_number() over (partition by restaurant_id order by partner_time(meta ->> 'cook_at', 'UTC'), id) as place
      from orders where meta ? 'cook_at' and status = 'placed' and partner_time(meta ->> 'cook_at', 'UTC') <= now()
        and is_accepted_for_later(meta)
        and may_begin_work('cook', id)) due
    where place <= 10 order by place limit 50));
end $$;

create or replace function cook_order_for_later(p_order uuid, p_relay_token text, p_relay_hmac text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  -- Staff who hold it at this moment may be sending it themselves.
  perform from orders where id = p_order and status = 'placed' and meta ? 'cook_at' and is_accepted_for_later(meta)
  for no key update skip locked;
  if found then
    perform send_drafts(p_order);
    update orders set meta = meta || jsonb_build_object('partner_faults', other_faults(meta))
    where id = p_order and meta -> 'partner_faults' @> '[{"reason": "not_cooked"}]';
  end if;
  perform end_work('cook', p_order);
end $$;

-- One that can't be sent by itself waits for staff, among those that they have to accept.
create or replace function note_uncooked_order(p_order uuid, p_reason text, p_relay_token text, p_relay_hmac text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  update orders set updated_at = now(), meta = meta || jsonb_build_object('awaiting_acceptance', true,
    'partner_faults', other_faults(meta) || jsonb_build_array(jsonb_build_object('reason', 'not_cooked', 'why', left(p_reason, 200))))
  where id = p_order and status = 'placed' and meta ? 'cook_at'
    and not coalesce(meta -> 'partner_faults' @> '[{"reason": "not_cooked"}]', false);
end $$;

create or replace function other_faults(p_meta jsonb) returns jsonb language sql immutable as $$
  select coalesce(jsonb_agg(fault order by n), '[]')
  from jsonb_array_elements(case jsonb_typeof(p_meta -> 'partner_faults') when 'array' then p_meta -> 'partner_faults' else '[]' end)
    with ordinality faults (fault, n)
  where fault ->> 'reason' is distinct from 'not_cooked'
$$;

-- The host asks every few seconds whom to tell what, and proves itself as it does for the mails. One that is lost on its
-- way leaves its claim for a minute. Each restaurant has a line of its own, and who doesn't answer is asked ever more seldom.
create or replace function due_partner_news(p_relay_token text, p_relay_hmac text) returns table (p_order uuid, p_step text)
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  return query
    update partner_news set due_at = now() + interval '1 minute'
    where (order_id, step) in (
      select order_id, step from (
        select n.order_id, n.step, n.due_at, row_number() over (partition by n.restaurant_id order by n.due_at, n.order_id) as place
        from partner_news n
        where is_due(n.due_at, '11 minutes') and not exists (
            select from partner_news earlier where earlier.order_id = n.order_id and earlier.due_at is not null
              and partner_step_rank(earlier.step) < partner_step_rank(n.step))
          and not exists (
            select from silent_partners s join partner_orders o on o.provider = s.provider
            where s.restaurant_id = n.restaurant_id and not is_due(s.silent_until, '11 minutes') and o.order_id = n.order_id)) due
      where place <= 5 order by place, due_at limit 100)
    -- Another host may have claimed it a moment ago.
    and is_due(due_at, '11 minutes')
    returning order_id, step;
end $$;

-- Tells one of them, and answers whether something else of this order waits. Who doesn't answer hears it again, ever more
-- seldom, for a day.
create or replace function tell_partner(p_order uuid, p_step text, p_relay_token text, p_relay_hmac text) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_sent partner_orders;
  v_news partner_news;
  v_report jsonb;
  v_answer jsonb;
  v_status integer;
  v_fault text;
  v_is_over boolean;
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  select * into v_sent from partner_orders where order_id = p_order order by created_at, provider = 'urbanpiper' desc limit 1;
  select * into v_news from partner_news where order_id = p_order and step = p_step;
  if v_news.due_at is null or v_sent.order_id is null then return false; end if;
  -- Uber's own riders report the handover themselves.
  if v_sent.provider = 'ubereats' and p_step = 'handed_over' and partner_report(v_sent, p_step) ->> 'url' like 'https://api.uber.com/%' then
    update partner_news set due_at = null where order_id = p_order and step = p_step;
    return false;
  end if;

  v_report := partner_report(v_sent, p_step);
  if v_report ->> 'refusal' is null then
    v_answer := case when v_report ? 'hub'
      then ask_urbanpiper(v_report -> 'hub', v_report ->> 'key', 'PUT', v_report ->> 'path', v_report -> 'body')
      else ask_outside(v_report) end;
  end if;
  v_status := coalesce((v_answer ->> 'status')::integer, 0);
  if v_answer is not null then perform note_silence(v_sent, v_status = 0); end if;
  v_fault := coalesce(v_report ->> 'refusal', partner_refusal(partner_name(v_sent.provider), v_answer));
  -- What is missing or wrong in the settings can be mended, and a partner who is busy asks for patience. Any other
  -- refusal stays one, and so does a partner who takes no reports.
  v_is_over := v_fault is null or (v_report ? 'refusal' and not v_report ? 'hub') or v_news.attempts >= 150
    or (v_status between 200 and 499 and v_status not in (401, 403, 408, 425, 429));
  update partner_news set attempts = attempts + 1, due_at = case when not v_is_over
    then now() + least(interval '5 seconds' * power(2, least(attempts, 10)), interval '10 minutes') end
  where order_id = p_order and step = p_step;
  -- The log tells that somebody doesn't answer, not how often he was asked.
  if v_is_over or v_news.attempts < 3 then perform log_partner_word(v_sent, p_step, v_status, v_fault); end if;
  return v_is_over and exists (select from partner_news where order_id = p_order and due_at <= now());
end $$;

-- Reading what came -----------------------------------------------------------------------------

drop function if exists partner_signature_fault(uuid, text, text, jsonb);
-- Null when the delivery is signed, else what is wrong. The hub sends its secret along; the others sign the text with
-- theirs. Only Uber Eats says in which header: that of the others is unconfirmed.
create or replace function partner_signature_fault(p_restaurant uuid, p_provider text, p_body text, p_headers jsonb,
  p_merchant uuid default null) returns text language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_secret text := nullif(btrim(merchants_secret(p_restaurant, p_merchant, format('aggregators.%s.webhook_secret', p_provider))), '');
  v_given text := btrim(case p_provider when 'urbanpiper' then coalesce(p_headers ->> 'x_api_token', p_headers ->> 'x-api-token')
    else coalesce(p_headers ->> 'x-uber-signature', p_headers ->> 'x-signature') end);
begin
  if v_secret is null then return 'No signing secret is stored for ' || partner_name(p_provider); end if;
  if coalesce(v_given, '') = '' then return 'The delivery is not signed'; end if;
  if extensions.digest(case p_provider when 'urbanpiper' then v_given else regexp_replace(lower(v_given), '^sha256=', '') end, 'sha256')
    is distinct from extensions.digest(case p_provider when 'urbanpiper' then v_secret
      else encode(extensions.hmac(p_body, v_secret, 'sha256'), 'hex') end, 'sha256') then
    return 'The signature does not match the stored secret';
  end if;
  return null;
end $$;

-- Half an emoji or a zero byte in a guest's name must not cost the order: the database takes neither.
create or replace function partner_json(p_text text) returns jsonb language sql immutable as $$
  select coalesce(json_or_null(p_text),
    json_or_null(regexp_replace(p_text, '(?<!\\)((?:\\\\)*)\\u(?:0000|d[89a-f][0-9a-f]{2})', '\1', 'gi')))
$$;

-- The first of these fields that says something. An order asks this dozens of times: in SQL each would be planned anew.
create or replace function partner_text(p_record jsonb, variadic p_fields text[]) returns text language plpgsql immutable as $$
declare
  v_field text;
  v_value jsonb;
begin
  foreach v_field in array p_fields loop
    v_value := p_record #> string_to_array(v_field, '.');
    if jsonb_typeof(v_value) in ('string', 'number') and btrim(v_value #>> '{}') <> '' then
      return left(btrim(v_value #>> '{}'), 300);
    end if;
  end loop;
  return null;
end $$;
create or replace function partner_list(p_record jsonb, variadic p_fields text[]) returns jsonb language plpgsql immutable as $$
declare
  v_field text;
begin
  foreach v_field in array p_fields loop
    if jsonb_typeof(p_record -> v_field) = 'array' then return p_record -> v_field; end if;
  end loop;
  return '[]';
end $$;
create or replace function partner_amount(p_record jsonb, variadic p_fields text[]) returns numeric language plpgsql immutable as $$
declare
  v_sent text := partner_text(p_record, variadic p_fields);
  -- 1,099.50 and 1,00,000, or 1.099,50 where people write it so.
  v_typed text := case when v_sent ~ ',\d{1,2}\D{0,4}$' then translate(v_sent, ',.', '.') else replace(v_sent, ',', '') end;
begin
  return case when v_typed ~ '^\D{0,4}\d{1,8}(\.\d+)?\D{0,4}$' then left(substring(v_typed from '\d+(?:\.\d+)?'), 20)::numeric end;
end $$;

create or replace function partner_time(p_text text, p_timezone text) returns timestamptz language plpgsql stable as $$
begin
  return case
    when p_text ~ '^\d{13}$' then to_timestamp(p_text::bigint / 1000)
    when p_text ~ '^\d{10}$' then to_timestamp(p_text::bigint)
    when p_text ~ '^\d{4}-\d\d-\d\d[T ]\d\d:\d\d.*(Z|[+-]\d\d:?\d\d)$' then p_text::timestamptz
    when p_text ~ '^\d{4}-\d\d-\d\d[T ]\d\d?:\d\d' then p_text::timestamp at time zone p_timezone end;
exception when others then
  return null;
end $$;

-- Only the hub publishes what it sends. The others are read as far as their fields have the usual names, whatever they
-- are wrapped in.
create or replace function read_partner_delivery(p_provider text, p_body jsonb) returns jsonb
language plpgsql immutable strict as $$
declare
  v_body jsonb := p_body;
  v_wrapping text;
  v_event text;
  v_state text;
  v_items jsonb;
  v_channel text;
  v_kind text;
begin
  foreach v_wrapping in array array['data', 'payload', 'booking', 'reservation', 'order', 'details', 'cart'] loop
    if jsonb_typeof(v_body -> v_wrapping) = 'object' then v_body := v_body || (v_body -> v_wrapping); end if;
  end loop;
  v_event := partner_text(p_body, 'event_type', 'event', 'event_name', 'type', 'topic');
  v_items := partner_list(v_body, 'items', 'order_items', 'dishes', 'products', 'line_items');
  v_state := regexp_replace(lower(coalesce(partner_text(v_body, 'new_state', 'new_status', 'order_status', 'status', 'state'), '')), '[^a-z]', '', 'g');
  v_kind := case
    when p_body ?| '{booking,reservation}' or v_event ~* 'booking|reserv|dineout' then 'booking'
    when v_items = '[]' and (p_body ?| '{delivery_info,rider}' or v_event ~* 'rider|courier') then 'rider'
    -- Some send the whole order along with its end.
    when p_body ? 'new_state' or v_event ~* 'cancel|status' or v_state ~ '^(cancel|reject|declin)'
      or (v_items = '[]' and v_state <> '' and not p_body ?| '{order,customer}') then 'status'
    when v_items <> '[]' or p_body ?| '{order,customer,items}' or v_event ~* 'order|placed' then 'order'
    else 'other' end;
  if v_event ~* 'cancel' then v_state := 'cancelled'; end if;
  v_channel := regexp_replace(lower(coalesce(case when p_provider = 'urbanpiper' then partner_text(v_body, 'channel',
    'additional_info.external_channel.name') else p_provider end, 'urbanpiper')), '[^a-z0-9]', '', 'g');

  return jsonb_build_object('kind', v_kind, 'event', coalesce(v_event, case v_kind when 'order' then 'order_placed'
      when 'status' then 'order_status_update' when 'rider' then 'rider_status_update' else v_kind end),
    'reference', case v_kind when 'booking' then partner_text(v_body, 'booking_id', 'reservation_id', 'id')
      else partner_text(v_body, 'order_id', 'id', 'orderId', 'order', 'meta.resource_id') end,
    'step', case
      when v_state in ('acknowledged', 'accepted', 'confirmed') then 'accepted'
      when v_state in ('foodready', 'ready', 'readyforpickup', 'prepared') then 'ready'
      when v_state in ('dispatched', 'pickedup', 'outfordelivery', 'completed', 'delivered') then 'handed_over'
      when v_state ~ '^(cancel|reject|declin)' then 'cancelled' end,
    'reason', partner_text(v_body, 'message', 'cancel_reason', 'cancellation_reason', 'reason'),
    'rider', jsonb_strip_nulls(jsonb_build_object(
      'rider_name', partner_text(v_body, 'delivery_info.delivery_person_details.name', 'rider.name', 'rider_name', 'courier.name'),
      'rider_phone', partner_text(v_body, 'delivery_info.delivery_person_details.phone', 'rider.phone', 'rider_phone', 'courier.phone'),
      'rider_status', partner_text(v_body, 'delivery_info.current_state', 'rider.status', 'rider_status', 'courier.status'),
      'rider_eta_min', round(partner_amount(v_body, 'delivery_info.eta_min', 'rider.eta_min', 'rider_eta_min', 'eta_min')),
      'pickup_otp', partner_text(v_body, 'pickup_otp', 'otp', 'delivery_info.otp', 'rider.otp'))),
    'channel', coalesce(nullif(v_channel, ''), 'urbanpiper'),
    'number', partner_text(v_body, 'ext_platforms.0.id', 'display_id', 'order_number', 'additional_info.external_channel.order_id'),
    'guest', partner_text(v_body, 'customer.name', 'customer_name', 'guest_name', 'guest.name', 'name', 'eater.first_name'),
    'phone', partner_text(v_body, 'customer.phone', 'customer_phone', 'guest.phone', 'phone', 'mobile', 'eater.phone'),
    'address', coalesce(partner_text(v_body, 'customer.address', 'delivery_address', 'address'), nullif(concat_ws(', ',
      partner_text(v_body, 'customer.address.line_1'), partner_text(v_body, 'customer.address.line_2'),
      partner_text(v_body, 'customer.address.landmark'), partner_text(v_body, 'customer.address.sub_locality'),
      partner_text(v_body, 'customer.address.city'), partner_text(v_body, 'customer.address.pin')), '')),
    'notes', partner_text(v_body, 'instructions', 'special_instructions', 'delivery_notes', 'notes', 'note'),
    'due', partner_text(v_body, 'delivery_datetime', 'scheduled_at', 'deliver_at'),
    'is_cash', exists (select from jsonb_array_elements(partner_list(v_body, 'payment') || jsonb_build_array(v_body)) paid
      where lower(partner_text(paid, 'option', 'payment.option', 'payment.mode', 'payment_mode', 'payment_method', 'payment_type', 'payment'))
        in ('cash', 'cod', 'cash_on_delivery', 'cash on delivery', 'pay_on_delivery')),
    'total', partner_amount(v_body, 'order_total', 'total', 'grand_total', 'total_amount', 'amount', 'bill_amount'),
    'subtotal', partner_amount(v_body, 'order_subtotal', 'subtotal', 'sub_total'),
    'discount', partner_amount(v_body, 'discount', 'total_discount', 'discount_total'),
    'party_size', round(partner_amount(v_body, 'party_size', 'guests', 'guest_count', 'pax', 'covers')),
    'starts', coalesce(partner_text(v_body, 'starts_at', 'booking_time', 'reservation_time', 'slot', 'datetime'),
      partner_text(v_body, 'date') || ' ' || partner_text(v_body, 'time')),
    'offer', partner_text(v_body, 'offer_name', 'offer', 'offer_text', 'deal', 'offer.name'),
    'voucher', partner_text(v_body, 'voucher_code', 'voucher.code', 'voucher', 'deal_code', 'coupon_code'),
    'voucher_amount', partner_amount(v_body, 'voucher_amount', 'voucher_value', 'voucher.amount', 'voucher.value'),
    -- Which restaurant it is for, as the sender knows it.
    'outlets', jsonb_build_array(partner_text(v_body, 'outlet_id'), partner_text(v_body, 'outlet.id'), partner_text(v_body, 'restaurant_id'),
      partner_text(v_body, 'restaurant.id'), partner_text(v_body, 'store_id'), partner_text(v_body, 'store.id'), partner_text(v_body, 'merchant_id')),
    'items', v_items);
end $$;

-- Where nobody could read the dishes, staff enter them by hand. The guest has paid what he has paid all the same.
create or replace function with_partner_total(p_order orders) returns orders language plpgsql as $$
declare
  v_paid numeric := (p_order.meta ->> 'partner_order_total')::numeric;
  v_dishes numeric := p_order.total - p_order.delivery_fee;
begin
  if p_order.status = any (ended_states()) or not p_order.meta ? 'partner_order_total' or not (
    p_order.meta @> '{"partner_faults": [{"reason": "empty"}]}' or p_order.meta @> '{"partner_faults": [{"reason": "unreadable"}]}') then
    return p_order;
  end if;
  p_order.delivery_fee := greatest(v_paid - v_dishes, 0);
  if v_dishes > v_paid then
    p_order.discount_total := p_order.discount_total + v_dishes - v_paid;
    p_order.subtotal := round_money(p_order.subtotal * v_paid / v_dishes, p_order.restaurant_id);
    p_order.tax_total := round_money(p_order.tax_total * v_paid / v_dishes, p_order.restaurant_id);
  end if;
  p_order.total := v_paid;
  return p_order;
end $$;

-- Uber Eats only announces an order, and tells what is in it to whoever asks with the restaurant's key. Written from what
-- is known of its format, and unconfirmed. Null where it doesn't answer: then staff look the order up.
create or replace function uber_order(p_restaurant uuid, p_notice jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id text := partner_text(p_notice, 'meta.resource_id');
  v_key text := restaurant_secret(p_restaurant, 'aggregators.ubereats.api_key');
  v_order jsonb;
  v_money text;
begin
  if v_id is null or v_key is null or exists (select from restaurants, jsonb_extract_path(settings, 'aggregators', 'ubereats') own
    where id = p_restaurant and coalesce(own ->> 'api_base_url', own ->> 'status_callback_url', '') <> '') then return null; end if;
  v_order := ask_outside(jsonb_build_object('method', 'GET', 'url', 'https://api.uber.com/v2/eats/order/' || url_encode(v_id),
    'headers', jsonb_build_object('authorization', 'Bearer ' || v_key))) -> 'json';
  if jsonb_typeof(v_order #> '{cart,items}') is distinct from 'array' then return null; end if;
  v_money := coalesce(v_order #>> '{payment,charges,total,currency_code}', (select currency from restaurants where id = p_restaurant));
  return jsonb_build_object('event_type', p_notice -> 'event_type', 'order_id', v_id, 'display_id', v_order -> 'display_id',
    'customer', jsonb_build_object('name', v_order #> '{eater,first_name}', 'phone', v_order #> '{eater,phone}'),
    'notes', v_order #> '{cart,special_instructions}',
    'total', from_subunits(partner_amount(v_order, 'payment.charges.total.amount'), v_money),
    'items', (
      select jsonb_agg(jsonb_build_object('id', item -> 'external_data', 'title', item -> 'title', 'quantity', item -> 'quantity',
        'note', item -> 'special_instructions', 'price', from_subunits(partner_amount(item, 'price.unit_price.amount'), v_money),
        'options', (select jsonb_agg(jsonb_build_object('id', chosen -> 'external_data', 'title', chosen -> 'title',
            'price', from_subunits(partner_amount(chosen, 'price.unit_price.amount'), v_money)))
          from jsonb_path_query(item, '$.selected_modifier_groups[*].selected_items[*]') chosen)) order by n)
      from jsonb_array_elements(v_order #> '{cart,items}') with ordinality items (item, n)));
end $$;

-- Taking orders in -------------------------------------------------------------------------------

create or replace function uuid_or_null(p_text text) returns uuid language sql immutable as $$
  select case when p_text ~* '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' then p_text::uuid end
$$;

-- The lines at the partner's prices, with what staff must look at. Dishes are known by the id that the hub got with the
-- menu, else by their name. Nothing is refused: it is paid.
create or replace function partner_lines(p_restaurant uuid, p_items jsonb, p_subtotal numeric)
returns table (n bigint, dish uuid, name text, station text, tax_rate numeric, price numeric, qty integer,
  option_ids uuid[], options jsonb, note text, faults jsonb) language plpgsql stable
-- Or the whole menu would be looked through for each line. What is left of loops looks so dear then that a server would compile it.
set search_path = public, pg_temp set enable_nestloop = off set jit = off as $$
#variable_conflict use_column
begin
  -- This plan is dear to make, and here it is kept.
  return query select sent.n, m.id, coalesce(m.name, sent.name, 'Unnamed dish'),
    working_station(r.id, coalesce(m.station, 'kitchen')),
    coalesce(t.rate, r.default_tax_rate), round(coalesce(sent.price, m.price, 0)
      -- Whether dishes cost their options already shows in the subtotal.
      + case when p_subtotal = sum(sent.price * sent.qty) over () then 0 else added.price end, money_digits(r.currency)),
    sent.qty, added.ids, added.list, sent.note,
    to_jsonb(array_remove(array[
      case when m.id is null then jsonb_build_object('reason', 'unknown', 'dish', sent.name)
        when not m.available or (m.stock_qty <= 0 and counts_portions(r.settings)) then jsonb_build_object('reason', 'sold_out', 'dish', m.name) end,
      case when sent.asked is distinct from sent.qty then jsonb_build_object('reason', 'quantity', 'dish', coalesce(m.name, sent.name)) end,
      case when sent.price <> m.price or sent.price is null then jsonb_build_object('reason', 'price',
        'dish', coalesce(m.name, sent.name), 'theirs', sent.price, 'ours', m.price) end], null))
  from restaurants r
  cross join lateral (
    select item, place as n, asked, least(greatest(coalesce(round(asked), 1), 1), 999)::integer as qty,
      partner_text(item, 'merchant_id', 'ref_id', 'external_id', 'item_id', 'id') as ref,
      coalesce(partner_text(item, 'title', 'name', 'item_name'), partner_text(jsonb_build_object('name', item), 'name')) as name,
      partner_amount(item, 'price', 'unit_price', 'rate') as price,
      partner_text(item, 'instructions', 'special_instructions', 'notes', 'note') as note
    from jsonb_array_elements(p_items) with ordinality items (item, place)
    cross join lateral (select partner_amount(item, 'quantity', 'qty', 'count')) counted (asked)
    -- Read once, not again for each dish of the menu.
    offset 0
  ) sent
  left join menu_items referred on referred.restaurant_id = p_restaurant and referred.id = uuid_or_null(sent.ref)
  left join (
    select distinct on (lower(btrim(d.name))) lower(btrim(d.name)) as name, d.id from menu_items d
    where d.restaurant_id = p_restaurant order by lower(btrim(d.name)), d.available desc, d.id
  ) named on named.name = lower(sent.name)
  left join menu_items m on m.id = coalesce(referred.id, named.id)
  left join tax_rates t on t.id = m.tax_rate_id
  cross join lateral (
    select coalesce(sum(option.price), 0) as price, coalesce(array_agg(o.id) filter (where o.id is not null), '{}') as ids,
      coalesce(jsonb_agg(jsonb_build_object('id', o.id, 'name', coalesce(o.name, option.name, '?'), 'price_delta', option.price)
        order by place), '[]') as list
    from jsonb_array_elements(partner_list(sent.item, 'options_to_add', 'options', 'addons', 'add_ons', 'modifiers', 'variants'))
      with ordinality options (chosen, place)
    cross join lateral (select partner_text(chosen, 'merchant_id', 'ref_id', 'external_id', 'id') as ref,
      coalesce(partner_text(chosen, 'title', 'name'), partner_text(jsonb_build_object('name', chosen), 'name')) as name,
      coalesce(partner_amount(chosen, 'price', 'unit_price'), 0) as price) option
    left join modifiers o on o.restaurant_id = p_restaurant and o.id = uuid_or_null(option.ref)
  ) added
  where r.id = p_restaurant;
end $$;

-- Makes one order of what `read_partner_delivery` found, however often it comes. Accepted by itself it is with the kitchen
-- at once; else it waits for staff, as does an order without a dish to cook.
create or replace function take_partner_order(p_restaurant uuid, p_provider text, p_sent jsonb, p_body text default null)
returns uuid language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_known partner_orders;
  v_partner text := p_sent ->> 'channel';
  v_channel text := case when v_partner = any (delivery_partners()) then v_partner else 'delivery' end;
  v_rules jsonb;
  v_minutes numeric;
  v_now timestamptz := clock_timestamp();
  v_due timestamptz;
  v_order orders;
  v_waits boolean;
  v_faults jsonb;
  v_gross numeric;
  v_total numeric;
  v_off numeric;
begin
  -- No guest orders so much, and all others would wait while it is worked through.
  if jsonb_array_length(p_sent -> 'items') > 500 then
    p_sent := p_sent || '{"items": [], "faults": [{"reason": "unreadable"}]}';
  end if;
  -- What can't be read is kept for a look at it, but not without end.
  if p_body is not null and (select sum(octet_length(body)) from partner_orders
    where restaurant_id = p_restaurant and created_at > now() - interval '1 day') > 20000000 then
    p_body := null;
  end if;
  -- Of two deliveries at the same moment the second waits here, and finds the order.
  insert into partner_orders (restaurant_id, provider, reference, body) values (p_restaurant, p_provider, p_sent ->> 'reference', p_body)
  on conflict do nothing;
  select * into v_known from partner_orders
  where restaurant_id = p_restaurant and provider = p_provider and reference = p_sent ->> 'reference' for update;
  if v_known.order_id is not null then return v_known.order_id; end if;
  -- A restaurant may be connected to the partner and to the hub that speaks for him: it cooks once. Some partners begin
  -- their numbers anew.
  if p_provider = 'urbanpiper' and v_channel <> 'delivery' and p_sent ->> 'number' is not null then
    insert into partner_orders as known (restaurant_id, provider, reference) values (p_restaurant, v_channel, p_sent ->> 'number')
    on conflict (restaurant_id, provider, reference) do update set order_id = null, created_at = now()
      where known.created_at < now() - interval '12 hours';
    update partner_orders hub set order_id = own.order_id from partner_orders own
    where hub.restaurant_id = p_restaurant and hub.provider = p_provider and hub.reference = p_sent ->> 'reference'
      and own.restaurant_id = p_restaurant and own.provider = v_channel and own.reference = p_sent ->> 'number'
    returning hub.order_id into v_known.order_id;
    if v_known.order_id is not null then return v_known.order_id; end if;
  end if;

  select * into v_restaurant from restaurants where id = p_restaurant;
  v_rules := v_restaurant.settings #> array['aggregators', v_partner];
  v_minutes := coalesce((p_sent ->> 'minutes')::numeric, nullif(partner_amount(v_rules, 'default_prep_time_min'), 0),
    case v_partner when 'zomato' then 25 else 20 end);
  v_waits := v_rules -> 'auto_accept' is not distinct from 'false' or p_sent -> 'items' = '[]';
  v_due := partner_time(p_sent ->> 'due', v_restaurant.timezone);
  -- Ordered now for the evening: the kitchen gets it in time, and reads among the guest's wishes when it is wanted.
  if v_due > v_now + interval '2 hours' then
    p_sent := p_sent || jsonb_build_object('notes', concat_ws(' · ',
      '⏰ ' || to_char(v_due at time zone v_restaurant.timezone, 'YYYY-MM-DD HH24:MI'), p_sent ->> 'notes'));
    v_due := v_due - v_minutes * interval '1 minute';
  else
    v_due := null;
  end if;

  insert into orders (restaurant_id, channel, status, notes, meta)
  values (p_restaurant, v_channel, case when v_waits or v_due is not null then 'placed' else 'open' end, p_sent ->> 'notes', jsonb_strip_nulls(jsonb_build_object(
    'aggregator', v_partner, 'aggregator_order_id', coalesce(p_sent ->> 'number', p_sent ->> 'reference'),
    'customer_name', p_sent -> 'guest', 'customer_phone', p_sent -> 'phone', 'delivery_address', p_sent -> 'address',
    'delivery_notes', p_sent -> 'notes', 'payment_mode', case when p_sent -> 'is_cash' = 'true' then 'cod' else 'prepaid' end,
    'partner_order_total', round((p_sent ->> 'total')::numeric, money_digits(v_restaurant.currency)), 'awaiting_acceptance', case when v_waits then true end,
    'cook_at', v_due - v_minutes * interval '1 minute',
    'target_ready_at', coalesce(v_due, v_now + v_minutes * interval '1 minute')))
    || coalesce(p_sent -> 'rider', '{}'))
  returning * into v_order;
  update partner_orders set order_id = v_order.id
  where restaurant_id = p_restaurant and ((provider = p_provider and reference = p_sent ->> 'reference')
    or (p_provider = 'urbanpiper' and provider = v_channel and reference = p_sent ->> 'number'));

  with lines as materialized (
    select * from partner_lines(p_restaurant, p_sent -> 'items', (p_sent ->> 'subtotal')::numeric)
  ), put as (
    insert into order_items (order_id, restaurant_id, menu_item_id, name, station, tax_rate, unit_price, qty, modifier_ids,
      modifiers, note, source)
    select v_order.id, p_restaurant, dish, name, station, tax_rate, price, qty, option_ids, options, note, 'partner'
    from lines order by n
  )
  select coalesce(jsonb_agg(fault order by n), '[]') into v_faults from lines cross join lateral jsonb_array_elements(faults) fault;
  v_faults := coalesce(p_sent -> 'faults', '[]') || v_faults
    || case when p_sent -> 'items' = '[]' and not p_sent ? 'faults' then '[{"reason": "empty"}]'::jsonb else '[]' end
    || case when v_due is null then '[]' else jsonb_build_array(jsonb_build_object('reason', 'later', 'at', v_due + v_minutes * interval '1 minute')) end;

  -- The bill is what the guest paid: the partner's own charges come on top, and his offers off.
  select coalesce(sum(line_total), 0) into v_gross from order_items where order_id = v_order.id;
  v_total := round((p_sent ->> 'total')::numeric, money_digits(v_restaurant.currency));
  v_off := least(greatest(coalesce(round((p_sent ->> 'discount')::numeric, money_digits(v_restaurant.currency)), 0), v_gross - v_total), v_gross);
  update orders set manual_discount = greatest(v_off, 0), delivery_fee = greatest(coalesce(v_total - (v_gross - greatest(v_off, 0)), 0), 0),
    discount_reason = case when v_off > 0 then partner_title(v_partner) end,
    meta = meta || case when v_faults <> '[]' then jsonb_build_object('partner_faults', v_faults) else '{}' end
      -- Who names no sum has collected what his dishes cost.
      || case when v_total is null and v_gross > 0 then jsonb_build_object('partner_order_total', v_gross - greatest(v_off, 0)) else '{}' end
      || case when v_off > 0 then jsonb_build_object('partner_discount', v_off) else '{}' end
  where id = v_order.id;
  perform recalc_order(v_order.id, true);

  if v_known.cancelled_because is not null then
    select * into v_order from orders where id = v_order.id;
    perform settle_partner_news(v_order, 'cancelled');
    perform cancel_partner_order(v_order, v_known.cancelled_because);
  elsif v_due is not null and not v_waits then
    perform note_partner_news(v_order);
  elsif not v_waits then
    perform send_drafts(v_order.id);
  end if;
  return v_order.id;
end $$;

create or replace function partner_title(p_partner text) returns text language sql immutable as $$
  select coalesce(partner_name(p_partner), initcap(p_partner))
$$;

-- Who said it himself need not be told.
create or replace function settle_partner_news(p_order orders, p_step text) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into partner_news (order_id, restaurant_id, step, due_at)
  select p_order.id, p_order.restaurant_id, step, null from unnest(array['accepted', 'ready', 'handed_over', 'cancelled']) step
  where partner_step_rank(step) <= partner_step_rank(p_step) and (step = 'cancelled') = (p_step = 'cancelled')
  on conflict (order_id, step) do update set due_at = null
$$;

-- Later news of an order: its state at the partner, and its rider.
create or replace function follow_partner(p_restaurant uuid, p_provider text, p_sent jsonb) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_step text := p_sent ->> 'step';
  v_order uuid;
  v_now orders;
begin
  if v_step = 'cancelled' then
    insert into partner_orders (restaurant_id, provider, reference, cancelled_because)
    values (p_restaurant, p_provider, p_sent ->> 'reference', coalesce(p_sent ->> 'reason', 'Cancelled by ' || partner_title(p_sent ->> 'channel')))
    on conflict (restaurant_id, provider, reference) do update set cancelled_because = excluded.cancelled_because
    returning order_id into v_order;
    if v_order is null then return null; end if;
  else
    select order_id into v_order from partner_orders
    where restaurant_id = p_restaurant and provider = p_provider and reference = p_sent ->> 'reference';
    if v_order is null then return 'This order is not known here'; end if;
  end if;

  perform hold_cash_count(v_order);
  select * into v_now from orders where id = v_order for no key update;
  -- What a rider says of himself ends an order only once there is food to take.
  if p_sent ->> 'kind' = 'rider' then
    v_step := case when v_now.status = 'ready' and p_sent #>> '{rider,rider_status}' ~* '^(picked|out|deliver)' then 'handed_over' end;
  end if;
  if p_sent -> 'rider' <> '{}' then
    update orders set meta = meta || (p_sent -> 'rider'), updated_at = now() where id = v_order returning * into v_now;
  end if;
  if v_step is null then return null; end if;
  perform settle_partner_news(v_now, v_step);
  if v_now.status = 'cancelled' then return null; end if;
  if v_step = 'cancelled' then
    if v_now.status = 'paid' then
      update orders set meta = meta || '{"partner_faults": [{"reason": "cancelled_late"}]}' where id = v_order;
      return 'Cancelled after it was handed over: settle it with the partner';
    end if;
    perform cancel_partner_order(v_now, coalesce(p_sent ->> 'reason', 'Cancelled by ' || partner_title(v_now.meta ->> 'aggregator')));
  elsif v_now.status = 'paid' then
    return null;
  elsif v_step = 'handed_over' then
    perform move_online_order(v_now, 'paid', coalesce(p_sent #>> '{rider,rider_status}', 'picked_up'));
  elsif v_step = 'ready' and v_now.status in ('placed', 'preparing') then
    perform move_online_order(v_now, 'ready');
  elsif v_step = 'accepted' and v_now.meta @> '{"awaiting_acceptance": true}' then
    if not is_for_later(v_now) then perform send_drafts(v_order); end if;
    update orders set meta = meta - 'awaiting_acceptance' where id = v_order and meta ? 'awaiting_acceptance';
  end if;
  return null;
end $$;

-- Table bookings ----------------------------------------------------------------------------------

-- Why this restaurant takes no such booking, or null. The hub speaks for the partner whose booking it is.
create or replace function partner_booking_refusal(p_restaurant uuid, p_provider text, p_sent jsonb) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select case
    when settings -> (field || '_enabled') is distinct from 'true' then format('Table bookings of %s are switched off in the settings', partner_name(partner))
    when btrim(settings ->> (field || '_outlet_id')) <> '' and sent.outlets <> '{}' and not sent.outlets && array[
      lower(btrim(settings ->> (field || '_outlet_id'))), lower(btrim(settings ->> store))]
      then format('This booking is for another outlet (%s)', sent.outlets[1]) end
  from (select case when p_provider = 'urbanpiper' then p_sent ->> 'channel' else p_provider end as partner) sender
  join (values ('swiggy', 'dineout', 'store_id'), ('zomato', 'dining', 'restaurant_id'), ('magicpin', 'dining', 'merchant_id'))
    fields (name, field, store) on name = partner
  cross join lateral (select restaurants.settings #> array['aggregators', partner] as settings from restaurants where id = p_restaurant) r
  cross join lateral (select array(select lower(id) from jsonb_array_elements_text(p_sent -> 'outlets') id where id is not null) as outlets) sent
$$;

create or replace function take_partner_booking(p_restaurant uuid, p_provider text, p_sent jsonb) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_reference text := 'booking ' || (p_sent ->> 'reference');
  v_known partner_orders;
  v_start timestamptz;
  v_offer text;
  v_refusal text;
begin
  insert into partner_orders (restaurant_id, provider, reference) values (p_restaurant, p_provider, v_reference) on conflict do nothing;
  select * into v_known from partner_orders where restaurant_id = p_restaurant and provider = p_provider and reference = v_reference for update;
  select * into v_restaurant from restaurants where id = p_restaurant;
  v_start := partner_time(p_sent ->> 'starts', v_restaurant.timezone);
  if v_known.reservation_id is not null then
    -- Guests who sit here already are the host's.
    if p_sent ->> 'step' = 'cancelled' then
      update reservations set status = 'cancelled' where id = v_known.reservation_id and status in ('booked', 'confirmed');
    elsif p_sent ->> 'event' ~* 'updat|modif|chang|resched' then
      update reservations set starts_at = coalesce(v_start, starts_at),
        party_size = coalesce(nullif(least((p_sent ->> 'party_size')::integer, 500), 0), party_size)
      where id = v_known.reservation_id and status in ('booked', 'confirmed');
    end if;
    return v_known.reservation_id;
  end if;
  -- What is known already can still change and go.
  v_refusal := partner_booking_refusal(p_restaurant, p_provider, p_sent);
  if v_refusal is not null and not v_restaurant.is_demo then raise exception using errcode = 'P0403', message = v_refusal; end if;

  v_offer := coalesce(p_sent ->> 'offer', nullif(btrim(coalesce(v_restaurant.settings #>> array['aggregators', p_provider, 'dineout_offer'],
    v_restaurant.settings #>> array['aggregators', p_provider, 'dining_offer'])), ''));
  insert into reservations (restaurant_id, guest_name, phone, party_size, starts_at, source, status, notes, meta)
  values (p_restaurant, coalesce(p_sent ->> 'guest', partner_title(p_provider) || ' guest'), p_sent ->> 'phone',
    coalesce(nullif(least((p_sent ->> 'party_size')::integer, 500), 0), 2), coalesce(v_start, date_trunc('minute', now())),
    case p_provider when 'swiggy' then 'swiggy_dineout' when 'zomato' then 'zomato_dining' when 'magicpin' then 'magicpin_dining' else 'online' end,
    case p_sent ->> 'step' when 'cancelled' then 'cancelled' else 'confirmed' end,
    concat_ws(' · ', case when v_start is null then format('Time unknown: see the app of %s', partner_title(p_provider)) end, p_sent ->> 'notes'),
    jsonb_strip_nulls(jsonb_build_object('offer_name', v_offer, 'partner_booking_id', p_sent ->> 'reference')))
  returning id into v_known.reservation_id;
  update partner_orders set reservation_id = v_known.reservation_id, voucher_code = upper(p_sent ->> 'voucher'),
    voucher_amount = (p_sent ->> 'voucher_amount')::numeric
  where restaurant_id = p_restaurant and provider = p_provider and reference = v_reference;
  return v_known.reservation_id;
end $$;

-- Deliveries -------------------------------------------------------------------------------------

create or replace function log_partner_delivery(p_restaurant uuid, p_provider text, p_sent jsonb, p_status integer, p_fault text)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Anybody can send nonsense here. An hour of it leaves a page, not a full disk.
  if p_status <> 401 or (select count(*) from (select from aggregator_webhook_logs where restaurant_id = p_restaurant
    and is_recent(created_at, '1 hour') and http_status = 401 and direction = 'inbound' limit 50) refused) < 50 then
    insert into aggregator_webhook_logs (restaurant_id, direction, provider, event_type, external_id, http_status, processed, error_message)
    values (p_restaurant, 'inbound', p_provider, left(coalesce(p_sent ->> 'event', 'unknown'), 80), left(p_sent ->> 'reference', 200),
      p_status, p_fault is null, p_fault);
  end if;
  -- Riders report every few minutes, for years.
  if random() < 0.01 then
    delete from aggregator_webhook_logs
    where restaurant_id = p_restaurant and created_at < now() - make_interval(days => webhook_log_days());
  end if;
  return jsonb_strip_nulls(jsonb_build_object('ok', p_status = 200, 'message', p_fault, 'http_status', p_status));
end $$;

-- Books one thing that a partner tells. Returns null, or why it came to nothing.
create or replace function book_partner_delivery(p_restaurant uuid, p_provider text, p_sent jsonb) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  case p_sent ->> 'kind'
    when 'order' then perform take_partner_order(p_restaurant, p_provider, p_sent);
    when 'booking' then perform take_partner_booking(p_restaurant, p_provider, p_sent);
    when 'other' then return 'Nothing here is concerned by this';
    else
      -- The order itself may have been lost on its way.
      if p_sent -> 'items' <> '[]' then perform take_partner_order(p_restaurant, p_provider, p_sent); end if;
      return follow_partner(p_restaurant, p_provider, p_sent);
  end case;
  return null;
end $$;

-- Partners tell one thing at a time, or a few. Of more, each call takes some in, and answers `after` how many: who calls again
-- with that number gives the others a turn in between.
drop function if exists receive_aggregator_webhook(text, uuid, text, jsonb, jsonb);
create or replace function receive_aggregator_webhook(p_provider text, p_restaurant_id uuid, p_raw_body text,
  p_headers jsonb default '{}', p_query jsonb default '{}', p_after integer default 0) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_provider text := lower(btrim(p_provider));
  v_settings jsonb;
  v_body jsonb;
  v_part jsonb;
  v_sent jsonb;
  v_fault text;
  v_answer jsonb;
  v_place bigint;
  v_lines integer := 0;
  v_refusal text;
  v_seller uuid;
begin
  if not exists (select from restaurants where id = p_restaurant_id) then return '{"ok": false, "message": "There is no such restaurant", "http_status": 404}'; end if;
  if partner_name(v_provider) is null then return '{"ok": false, "message": "There is no such partner", "http_status": 404}'; end if;
  v_refusal := partner_signature_fault(p_restaurant_id, v_provider, p_raw_body, p_headers);
  if v_refusal is not null then
    select id into v_seller from merchants m where restaurant_id = p_restaurant_id and account_id is not null
      and partner_signature_fault(p_restaurant_id, v_provider, p_raw_body, p_headers, m.id) is null limit 1;
    if not found then return log_partner_delivery(p_restaurant_id, v_provider, '{}', 401, v_refusal); end if;
  end if;
  v_settings := merchants_settings(p_restaurant_id, v_seller) -> 'aggregators' -> v_provider;

  v_body := partner_json(p_raw_body);
  for v_part, v_place in
    select value, n from jsonb_array_elements(case jsonb_typeof(v_body) when 'array' then v_body else jsonb_build_array(v_body) end)
      with ordinality parts (value, n)
    where n > p_after order by n
  loop
    if v_place > p_after + 5 or v_lines > 100 then return v_answer || jsonb_build_object('after', v_place - 1); end if;
    v_fault := null;
    begin
      v_sent := read_partner_delivery(v_provider, case jsonb_typeof(v_part) when 'object' then v_part else '{}' end);
      if v_provider = 'ubereats' and v_seller is null and v_sent ->> 'kind' = 'order' and v_sent -> 'items' = '[]' then
        v_sent := coalesce(read_partner_delivery(v_provider, uber_order(p_restaurant_id, v_part)), v_sent);
      end if;
      v_lines := v_lines + jsonb_array_length(v_sent -> 'items');
      if jsonb_typeof(v_part) is distinct from 'object' and p_raw_body ~* 'items|customer|order_placed|quantity' then
        v_sent := v_sent || '{"kind": "order", "event": "unreadable", "faults": [{"reason": "unreadable"}]}';
      end if;
      -- Without an id of the sender's, the same text is the same order.
      v_sent := v_sent || jsonb_build_object('reference', coalesce(v_sent ->> 'reference', 'text ' || md5(case jsonb_typeof(v_part) when 'object' then v_part::text else p_raw_body end)));
      -- By a seller's account come news of what he had taken in. Guests who order there now don't order here.
      if v_seller is not null and not exists (select from partner_orders where restaurant_id = p_restaurant_id and provider = v_provider
        and reference in (v_sent ->> 'reference', 'booking ' || (v_sent ->> 'reference')) and coalesce(merchant_id, restaurant_id) = v_seller) then
        v_answer := log_partner_delivery(p_restaurant_id, v_provider, '{}', 401, v_refusal);
        continue;
      end if;
      if v_sent ->> 'kind' in ('order', 'booking') and v_settings -> 'enabled' is distinct from 'true' then
        v_answer := log_partner_delivery(p_restaurant_id, v_provider, v_sent, 403, partner_name(v_provider) || ' is switched off in the settings');
        continue;
      end if;
      v_fault := book_partner_delivery(p_restaurant_id, v_provider, v_sent);
    exception
      -- The caller tries these again at once.
      when deadlock_detected or serialization_failure or lock_not_available then raise;
      when others then
        v_fault := sqlerrm;
        if v_sent ->> 'kind' is distinct from 'order' then
          v_answer := log_partner_delivery(p_restaurant_id, v_provider, v_sent, case sqlstate when 'P0403' then 403 else 500 end, v_fault);
          continue;
        end if;
        -- It is paid. Staff get what can be said of it, and look up the rest at the partner's.
        perform take_partner_order(p_restaurant_id, v_provider, v_sent - array['discount', 'subtotal', 'due', 'rider']
          || '{"items": [], "faults": [{"reason": "unreadable"}]}', p_raw_body);
    end;
    v_answer := log_partner_delivery(p_restaurant_id, v_provider, v_sent, 200, v_fault);
  end loop;
  return coalesce(v_answer, '{"ok": true}');
end $$;

-- Demo restaurants play the partners ------------------------------------------------------------

create or replace function require_demo_staff(p_restaurant uuid) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_permission(p_restaurant, 'guests') and not has_restaurant_permission(p_restaurant, 'settings') then
    perform require_permission(p_restaurant, 'pos', 'Your role does not take orders or bookings');
  end if;
  if not (select is_demo from restaurants where id = p_restaurant) then
    raise exception 'Partners are simulated in demo restaurants only' using errcode = '42501';
  end if;
end $$;

create or replace function simulate_aggregator_order(p_restaurant_id uuid, p_aggregator text, p_customer_name text default null,
  p_customer_phone text default null, p_delivery_address text default null, p_notes text default null,
  p_prep_time_min integer default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_number integer := floor(random() * 90000 + 10000);
  v_items jsonb;
begin
  perform require_demo_staff(p_restaurant_id);
  if p_aggregator is null or p_aggregator <> all (delivery_partners()) then
    raise exception 'There is no such partner';
  end if;
  select jsonb_agg(jsonb_build_object('merchant_id', id, 'title', name, 'price', price, 'quantity', 1 + n % 2)) into v_items
  from (select id, name, price, row_number() over () as n from (
    select * from menu_items where restaurant_id = p_restaurant_id and available and price > 0
    -- Whoever asks for food without meat gets none where the menu tells.
    order by p_notes ~* 'vegetarian' and diet_labels && '{veg,vegetarian,vegan,jain}' desc nulls last, random() limit 3) dishes) chosen;
  if v_items is null then raise exception 'The menu has no dishes yet'; end if;
  return take_partner_order(p_restaurant_id, p_aggregator, jsonb_build_object('reference', 'demo ' || gen_random_uuid(),
    'number', upper(left(p_aggregator, 2)) || '-' || v_number, 'channel', p_aggregator, 'items', v_items,
    'guest', coalesce(nullif(left(btrim(p_customer_name), 80), ''), 'Asha Verma'),
    'phone', coalesce(nullif(left(btrim(p_customer_phone), 40), ''), '+91 98200 12345'),
    'address', coalesce(nullif(left(btrim(p_delivery_address), 300), ''), 'Flat 12, Lake View, Powai, Mumbai'),
    'notes', nullif(left(btrim(p_notes), 300), ''), 'minutes', least(greatest(p_prep_time_min, 0), 600),
    'rider', jsonb_build_object('rider_name', 'Ravi Kumar', 'rider_phone', '+91 98200 54321', 'rider_status', 'assigned',
      'rider_eta_min', 12, 'pickup_otp', lpad((v_number % 10000)::text, 4, '0'))));
end $$;

create or replace function simulate_aggregator_booking(p_restaurant_id uuid, p_aggregator text, p_guest_name text default null,
  p_phone text default null, p_party_size integer default null, p_offer_text text default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_provider text := case p_aggregator when 'swiggy_dineout' then 'swiggy' when 'zomato_dining' then 'zomato' when 'magicpin_dining' then 'magicpin' end;
  v_today date := restaurant_today(p_restaurant_id);
begin
  perform require_demo_staff(p_restaurant_id);
  if v_provider is null then raise exception 'There is no such partner'; end if;
  return take_partner_booking(p_restaurant_id, v_provider, jsonb_build_object('reference', 'demo ' || gen_random_uuid(),
    'guest', coalesce(nullif(left(btrim(p_guest_name), 80), ''), 'Kabir Mehta'),
    'phone', coalesce(nullif(left(btrim(p_phone), 40), ''), '+91 98111 24680'),
    'party_size', greatest(coalesce(p_party_size, 2), 1), 'offer', nullif(left(btrim(p_offer_text), 300), ''),
    -- Within the day that the host looks at.
    'starts', to_char(least(date_bin('30 minutes', now(), '2000-01-01') + interval '90 minutes',
      (select ends - interval '1 minute' from report_window(p_restaurant_id, v_today, v_today))) at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS"Z"')));
end $$;

grant execute on function update_aggregator_order_status, simulate_aggregator_order, simulate_aggregator_booking
  to authenticated;
-- The web host hands deliveries on, as any visitor could: the signature decides.
grant execute on function due_orders_for_later, cook_order_for_later, note_uncooked_order, due_partner_news, tell_partner,
  receive_aggregator_webhook to anon;
