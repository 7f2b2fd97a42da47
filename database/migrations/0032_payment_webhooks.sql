-- What payment gateways report by themselves: who signed it, which bill it pays, and every delivery on record.

create table if not exists payment_webhook_logs (
  id bigint generated always as identity primary key,
  restaurant_id uuid not null references restaurants on delete cascade,
  provider text not null,
  event_type text,
  external_id text,
  http_status integer not null,
  processed boolean not null,
  error_message text,
  created_at timestamptz not null default clock_timestamp()
);
create index if not exists payment_webhook_logs_rest_idx on payment_webhook_logs (restaurant_id, created_at desc);
alter table payment_webhook_logs enable row level security;
revoke all on payment_webhook_logs from anon, authenticated;
grant select on payment_webhook_logs to authenticated;
drop policy if exists payment_webhook_logs_select on payment_webhook_logs;
create policy payment_webhook_logs_select on payment_webhook_logs for select to authenticated
  using (restaurant_id in (select my_restaurants_with('settings')));

-- Who signed it -----------------------------------------------------------------------------

drop function if exists signature_fault(uuid, text, text, text, text);
-- Null when the signature is right, else what is wrong. The text is checked as it came: JSON that was read and
-- written again has other slashes and decimals.
create or replace function signature_fault(p_restaurant uuid, p_provider text, p_body text, p_signature text,
  p_timestamp text, p_merchant uuid default null) returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_secret text := nullif(btrim(merchants_secret(p_restaurant, p_merchant, case p_provider
    when 'cashfree' then 'payments.cashfree.secret_key' else 'payments.' || p_provider || '.webhook_secret' end)), '');
  v_signed_at text;
begin
  if v_secret is null then return 'No signing secret is stored for ' || initcap(p_provider); end if;
  if coalesce(p_signature, '') = '' then return 'The delivery is not signed'; end if;

  if p_provider = 'stripe' then
    v_signed_at := substring(p_signature from '(?:^|,)\s*t=(\d{1,12})');
    if v_signed_at is null or abs(extract(epoch from clock_timestamp()) - v_signed_at::bigint) > 300 then
      return 'The signature is too old';
    end if;
    if encode(extensions.hmac(v_signed_at || '.' || p_body, v_secret, 'sha256'), 'hex') in (
      select (regexp_matches(p_signature, '(?:^|,)\s*v1=([0-9a-f]+)', 'g'))[1]) then return null; end if;
  elsif p_provider = 'cashfree' then
    if p_signature = encode(extensions.hmac(coalesce(p_timestamp, '') || p_body, v_secret, 'sha256'), 'base64') then
      return null;
    end if;
  elsif p_provider = 'razorpay' then
    if p_signature = encode(extensions.hmac(p_body, v_secret, 'sha256'), 'hex') then return null; end if;
  else
    perform unknown_gateway(p_provider);
  end if;
  return 'The signature does not match the stored secret';
end $$;

-- What it says ------------------------------------------------------------------------------

-- The same of every gateway: `event`, the `references` that can name our collection, and the `credit`, if money came.
create or replace function gateway_event(p_provider text, p_body jsonb) returns jsonb
language plpgsql immutable as $$
declare
  v_event text := p_body ->> case p_provider when 'razorpay' then 'event' else 'type' end;
  v_payment jsonb;
  v_order jsonb;
begin
  case p_provider
    when 'razorpay' then
      v_payment := p_body #> '{payload,payment,entity}';
      return jsonb_build_object('event', v_event,
        'failed_refund', case when v_event = 'refund.failed' then p_body #> '{payload,refund,entity,id}' end,
        'references', jsonb_build_array(v_payment -> 'order_id', p_body #> '{payload,qr_code,entity,id}'),
        'credit', case when v_event in ('order.paid', 'qr_code.credited', 'payment.captured') then jsonb_build_object(
          'gateway_payment_id', v_payment -> 'id', 'currency', upper(v_payment ->> 'currency'),
          'amount', from_subunits((v_payment ->> 'amount')::numeric, v_payment ->> 'currency'),
          'utr_number', coalesce(v_payment #> '{acquirer_data,rrn}', v_payment #> '{acquirer_data,bank_transaction_id}'),
          'payer_vpa', v_payment -> 'vpa') end);
    when 'cashfree' then
      v_payment := p_body #> '{data,payment}';
      v_order := p_body #> '{data,order}';
      return jsonb_build_object('event', v_event, 'references', jsonb_build_array(v_order -> 'order_id'),
        'failed_refund', case when p_body #>> '{data,refund,refund_status}' in ('FAILED', 'CANCELLED')
          then p_body #> '{data,refund,cf_refund_id}' end,
        'credit', case when v_event = 'PAYMENT_SUCCESS_WEBHOOK' then jsonb_build_object(
          'gateway_payment_id', v_payment -> 'cf_payment_id', 'currency', upper(v_payment ->> 'payment_currency'),
          -- Guests may pay the gateway's fee on top, which the restaurant never sees.
          'amount', least((v_payment ->> 'payment_amount')::numeric, (v_order ->> 'order_amount')::numeric),
          'utr_number', v_payment -> 'bank_reference',
          'payer_vpa', v_payment #> '{payment_method,upi,upi_id}') end);
    when 'stripe' then
      v_payment := p_body #> '{data,object}';
      return jsonb_build_object('event', v_event,
        'failed_refund', case when v_event like 'refund.%' and v_payment ->> 'status' in ('failed', 'canceled') then v_payment -> 'id' end,
        'references', jsonb_build_array(v_payment -> 'id', v_payment -> 'client_reference_id',
          v_payment #> '{metadata,transaction_id}'),
        'credit', case when v_event in ('checkout.session.async_payment_succeeded', 'payment_intent.succeeded')
          or (v_event = 'checkout.session.completed' and v_payment ->> 'payment_status' = 'paid')
        then jsonb_build_object(
          'gateway_payment_id', coalesce(v_payment -> 'payment_intent', v_payment -> 'id'),
          'currency', upper(v_payment ->> 'currency'), 'amount', from_subunits(
            coalesce(v_payment -> 'amount_received', v_payment -> 'amount_total')::numeric, v_payment ->> 'currency'),
          'payer_name', v_payment #> '{customer_details,name}') end);
  end case;
end $$;

-- Which bill it pays ------------------------------------------------------------------------

-- Where a bank reference has been counted before, by the till or for another code, the guest who paid it reads so. On
-- another bill it was a mistake: then staff are told, and the reference pays nothing twice.
create or replace function note_counted_money(p_tx payment_transactions, p_reference text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_payment uuid;
begin
  if p_tx.status = 'confirmed' or p_tx.payment_id is not null then return; end if;
  select id into v_payment from payments
  where restaurant_id = p_tx.restaurant_id and order_id = p_tx.order_id and reference = p_reference and status = 'completed' limit 1;
  if found then
    update payment_transactions set status = 'expired', payment_id = v_payment where id = p_tx.id;
  else
    perform note_guests_word(p_tx.id, jsonb_build_object('guest_submitted_utr', p_reference));
  end if;
end $$;

-- Outlets with one merchant account are told of each other's payments. Which restaurant of this server has asked for one,
-- by the names of its code; Razorpay's first news of a code's payment has none.
create or replace function asked_by(p_provider text, p_references jsonb, p_payment text) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((
    select restaurant_id from gateway_orders
    where provider = p_provider and reference in (select jsonb_array_elements_text(p_references)) limit 1
  ), (
    select restaurant_id from upi_bank_webhook_feed
    where provider = p_provider and gateway_payment_id = p_payment and coalesce(transaction_id, claimed_by_tx_id) is not null
      and not exists (select from jsonb_array_elements_text(p_references) reference where reference <> '') limit 1))
$$;

-- Takes what such news has left off the lists, here or at the neighbours, unless somebody has used it meanwhile.
create or replace function forget_nameless_credit(p_restaurant uuid, p_is_here boolean, p_provider text, p_payment text) returns void
language sql security definer set search_path = public, pg_temp as $$
  delete from upi_bank_webhook_feed f
  where provider = p_provider and gateway_payment_id = p_payment and coalesce(gateway_order, '') = ''
    and (restaurant_id = p_restaurant) = p_is_here
    and transaction_id is null and claimed_by_tx_id is null and returned_at is null
    and not exists (select from gateway_refunds where owed_id = f.id)
$$;
create index if not exists gateway_orders_reference_idx on gateway_orders (reference);
create index if not exists upi_bank_webhook_feed_payment_idx on upi_bank_webhook_feed (gateway_payment_id);

-- Books a payment that a gateway has confirmed, once, however many deliveries and questions tell of it. Returns
-- null, or why the money belongs to no bill: then it is kept in the feed of credits, marked as owed.
create or replace function book_gateway_payment(p_restaurant uuid, p_provider text, p_references jsonb, p_credit jsonb)
returns text language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_credit upi_bank_webhook_feed := jsonb_populate_record(null::upi_bank_webhook_feed, p_credit);
  v_tx payment_transactions;
  v_owner uuid;
  v_counted text;
  v_known text;
  v_left numeric;
begin
  if v_credit.gateway_payment_id is null or coalesce(v_credit.amount, 0) <= 0 or v_credit.currency is null then
    raise exception 'The delivery names no payment, amount or currency';
  end if;
  select t.* into v_tx from gateway_orders g join payment_transactions t on t.id = g.transaction_id
  where g.restaurant_id = p_restaurant and g.provider = p_provider
    and g.reference in (select jsonb_array_elements_text(p_references)) and t.order_id is not null
  limit 1;
  if found then
    -- In the order in which tills take these locks.
    perform hold_cash_count(v_tx.order_id);
    perform from orders where id = v_tx.order_id for no key update;
    select * into v_tx from payment_transactions where id = v_tx.id for update;
  end if;
  -- Its other addresses are told at the same moment.
  perform pg_advisory_xact_lock(hashtextextended(concat_ws(' ', 'credit', p_provider, v_credit.gateway_payment_id), 0));
  perform hold_reference(p_restaurant, nullif(btrim(v_credit.utr_number), ''));
  v_owner := case when v_tx.id is null then asked_by(p_provider, p_references, v_credit.gateway_payment_id) else p_restaurant end;
  if v_owner is not null then
    perform forget_nameless_credit(p_restaurant, v_owner <> p_restaurant, p_provider, v_credit.gateway_payment_id);
  end if;
  if v_owner <> p_restaurant then
    -- Perhaps only this address is known to the gateway. What it says is asked with the other restaurant's own keys.
    update gateway_orders set ask_at = now() where restaurant_id = v_owner and provider = p_provider and ask_at > now()
      and reference in (select jsonb_array_elements_text(p_references));
    return null;
  end if;

  insert into upi_bank_webhook_feed (restaurant_id, provider, gateway_payment_id, gateway_order, amount, currency, utr_number,
    payer_vpa, customer_vpa, payer_name, provider_app, paid_at, owed_because, merchant_id)
  values (p_restaurant, p_provider, v_credit.gateway_payment_id, p_references ->> 0, v_credit.amount, v_credit.currency,
    nullif(btrim(v_credit.utr_number), ''), v_credit.payer_vpa, v_credit.payer_vpa, v_credit.payer_name, p_provider,
    now(), 'No bill here asked for this payment', (select coalesce(merchant_id, restaurant_id) from gateway_orders
      where restaurant_id = p_restaurant and provider = p_provider and reference in (select jsonb_array_elements_text(p_references)) limit 1))
  on conflict (restaurant_id, provider, gateway_payment_id) do nothing;
  select * into v_credit from upi_bank_webhook_feed where restaurant_id = p_restaurant and provider = p_provider
    and gateway_payment_id = v_credit.gateway_payment_id for update;
  if coalesce(v_credit.matched_tx_id, v_credit.claimed_by_tx_id) is not null or v_credit.returned_at is not null
    or exists (select from gateway_refunds where owed_id = v_credit.id) then
    return null;
  end if;
  -- Another delivery may name the bill that this one doesn't.
  if v_tx.id is null then return v_credit.owed_because; end if;

  if v_credit.currency <> (select currency from restaurants where id = p_restaurant) then
    update upi_bank_webhook_feed set transaction_id = v_tx.id, owed_because = format(
      'Paid in %s, which this restaurant''s bills are not in', currency)
    where id = v_credit.id returning owed_because into v_credit.owed_because;
    return v_credit.owed_because;
  end if;

  v_credit.gateway_order := v_tx.id;
  -- Under the bank's reference, or the gateway's own, staff may have counted it: for this code, another or none.
  v_counted := case when is_counted(p_restaurant, v_credit.gateway_payment_id) then v_credit.gateway_payment_id
    when is_counted(p_restaurant, v_credit.utr_number) then v_credit.utr_number end;
  v_left := case when v_counted is null then v_credit.amount else unused_credit(v_credit) end;
  v_known := case when v_tx.status = 'processing' and v_tx.payment_id is null then v_tx.meta ->> 'guest_submitted_utr'
    else counted_reference(v_tx) end;
  if v_left = 0 then
    if coalesce(v_known = v_counted, true) then perform note_counted_money(v_tx, v_counted); end if;
  elsif v_known <> v_credit.utr_number or exists (
    select from upi_bank_webhook_feed where matched_tx_id = v_tx.id or claimed_by_tx_id = v_tx.id) then
    -- Paid twice, by the old code and the new one, or to the restaurant's UPI ID as well.
    perform settle_payment(v_tx.order_id, v_tx.method, v_left, 0, null, null,
      coalesce(v_credit.utr_number, v_credit.gateway_payment_id),
      'collection:' || v_tx.id || ':' || v_credit.gateway_payment_id, v_tx.id, v_credit.id);
  elsif v_tx.status <> 'confirmed' then
    perform confirm_collection(v_tx.id,
      coalesce(case when v_counted is null then v_credit.utr_number end, v_credit.gateway_payment_id), 'auto_webhook', null,
      p_provider, v_credit.payer_vpa, v_left, v_credit.id);
  else
    -- Somebody at the till had confirmed it without a reference: this is the same money.
    update payments set credit_id = v_credit.id where id = v_tx.payment_id and credit_id is null;
  end if;
  update upi_bank_webhook_feed set transaction_id = v_tx.id, matched_tx_id = v_tx.id, owed_because = null
  where id = v_credit.id;
  return null;
end $$;

-- Deliveries --------------------------------------------------------------------------------

-- How many days the operators keep what was delivered. Null where they let nothing be removed.
create or replace function webhook_log_days() returns integer
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((db_config ->> 'webhook_log_retention_days')::integer, 90)
  from (select) one left join platform_settings on id = 'default'
  where db_config -> 'auto_prune_webhook_logs' is distinct from 'false'
$$;

create or replace function log_webhook(p_restaurant uuid, p_provider text, p_event jsonb, p_status integer, p_fault text)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Anybody can send nonsense here. An hour of it leaves a page, not a full disk.
  if p_status <> 401 or (select count(*) from (select from payment_webhook_logs where restaurant_id = p_restaurant
    and is_recent(created_at, '1 hour') and http_status = 401 limit 50) refused) < 50 then
    insert into payment_webhook_logs (restaurant_id, provider, event_type, external_id, http_status, processed, error_message)
    values (p_restaurant, p_provider, left(p_event ->> 'event', 80), left((
      select reference from jsonb_array_elements_text(p_event -> 'references') reference where reference <> '' limit 1), 80),
      p_status, p_fault is null, p_fault);
  end if;
  if random() < 0.01 then
    delete from payment_webhook_logs
    where restaurant_id = p_restaurant and created_at < now() - make_interval(days => webhook_log_days());
  end if;
  return jsonb_strip_nulls(jsonb_build_object('ok', p_status = 200, 'message', p_fault, 'http_status', p_status));
end $$;

-- A refund that a gateway couldn't bring to its guest. Gateways tell it twice: whoever waited for the other finds nothing left.
create or replace function owe_again(p_restaurant uuid, p_gateway_refund_id text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_refund refunds;
  v_owed uuid;
begin
  for v_refund in select * from refunds
    where restaurant_id = p_restaurant and gateway_refund_id = p_gateway_refund_id and returned_at is not null for update
  loop
    insert into lost_refunds (restaurant_id, order_id, payment_id, method, amount, tip, sales, net, tax, fee, taxes, went_at, went_count_no)
    select p_restaurant, v_refund.order_id, v_refund.payment_id, v_refund.method, v_refund.amount, v_refund.tip, v_refund.sales,
      v_refund.net, v_refund.tax, v_refund.fee, v_refund.taxes, v_refund.returned_at, v_refund.count_no;
    update refunds set method = null, returned_at = null, gateway_refund_id = null where id = v_refund.id;
  end loop;
  for v_owed in delete from gateway_refunds
    where restaurant_id = p_restaurant and gateway_refund_id = p_gateway_refund_id returning owed_id
  loop
    insert into lost_refunds (restaurant_id, order_id, payment_id, method, amount, excess, went_at, went_count_no)
    select p_restaurant, p.order_id, p.id, way_by_bank(p.method, r.currency), p.refunded, p.refunded, p.excess_returned_at,
      p.excess_count_no
    from payments p join restaurants r on r.id = p.restaurant_id where p.id = v_owed and p.refunded > 0;
    update payments set excess_returned_at = null, refunded = 0 where id = v_owed;
    update upi_bank_webhook_feed set returned_at = null where id = v_owed;
  end loop;
end $$;

-- A seller's account goes on telling this address of what guests pay there. What was opened here with his keys is booked; the
-- rest is no matter of this store, and his word for it proves nothing. Returns what is left of the event, or null.
create or replace function sellers_event(p_restaurant uuid, p_provider text, p_event jsonb, p_merchant uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select case when his.list is null and his.refund is null then null
    else p_event || jsonb_build_object('references', coalesce(his.list, '[]'), 'failed_refund', his.refund,
      'credit', case when his.list is not null then p_event -> 'credit' end) end
  from (
    select (
      select jsonb_agg(g.reference order by n) from jsonb_array_elements_text(p_event -> 'references') with ordinality named (reference, n)
      join gateway_orders g on g.restaurant_id = p_restaurant and g.provider = p_provider and g.reference = named.reference
      where coalesce(g.merchant_id, g.restaurant_id) = p_merchant) as list, (
      select gateway_refund_id from gateway_refunds where restaurant_id = p_restaurant
        and gateway_refund_id = p_event ->> 'failed_refund' and coalesce(merchant_id, restaurant_id) = p_merchant limit 1) as refund
  ) his
$$;

create or replace function receive_payment_webhook(p_restaurant uuid, p_provider text, p_body text, p_signature text,
  p_timestamp text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_event jsonb := '{}';
  v_body jsonb;
  v_fault text;
  v_seller uuid;
begin
  if not exists (select from restaurants where id = p_restaurant) then
    return jsonb_build_object('ok', false, 'message', 'There is no such restaurant', 'http_status', 404);
  end if;
  v_fault := signature_fault(p_restaurant, p_provider, p_body, p_signature, p_timestamp);
  if v_fault is not null then
    select id into v_seller from merchants m where restaurant_id = p_restaurant and account_id is not null
      and signature_fault(p_restaurant, p_provider, p_body, p_signature, p_timestamp, m.id) is null limit 1;
    if not found then return log_webhook(p_restaurant, p_provider, '{}', 401, v_fault); end if;
    v_fault := null;
  end if;

  begin
    v_body := json_or_null(p_body);
    if v_body is null then raise exception 'The delivery is no JSON'; end if;
    v_event := gateway_event(p_provider, v_body);
    if v_seller is not null then
      v_event := sellers_event(p_restaurant, p_provider, v_event, v_seller);
      if v_event is null then return '{"ok": true, "http_status": 200}'; end if;
    end if;
    if jsonb_typeof(v_event -> 'credit') = 'object' then
      v_fault := book_gateway_payment(p_restaurant, p_provider, v_event -> 'references', v_event -> 'credit');
    end if;
    if v_event ->> 'failed_refund' <> '' then perform owe_again(p_restaurant, v_event ->> 'failed_refund'); end if;
  exception
    -- The caller tries these again at once.
    when deadlock_detected or serialization_failure or lock_not_available then raise;
    -- The gateway sends it again, later and for hours: until then somebody can mend what is wrong.
    when others then return log_webhook(p_restaurant, p_provider, v_event, 500, sqlerrm);
  end;
  -- Gateways repeat what isn't answered with 200, and switch a webhook off in the end.
  return log_webhook(p_restaurant, p_provider, v_event, 200, v_fault);
end $$;

create or replace function receive_cashfree_webhook(p_raw_body text, p_signature text, p_timestamp text,
  p_restaurant_id uuid) returns jsonb language sql security definer set search_path = public, pg_temp as $$
  select receive_payment_webhook(p_restaurant_id, 'cashfree', p_raw_body, p_signature, p_timestamp)
$$;
create or replace function receive_razorpay_webhook(p_raw_body text, p_signature text, p_restaurant_id uuid)
returns jsonb language sql security definer set search_path = public, pg_temp as $$
  select receive_payment_webhook(p_restaurant_id, 'razorpay', p_raw_body, p_signature)
$$;
create or replace function receive_stripe_webhook(p_raw_body text, p_signature text, p_restaurant_id uuid)
returns jsonb language sql security definer set search_path = public, pg_temp as $$
  select receive_payment_webhook(p_restaurant_id, 'stripe', p_raw_body, p_signature)
$$;

-- For whoever opens a webhook's address in a browser, to see that it is the right one.
create or replace function get_webhook_endpoint_info(p_restaurant_id uuid, p_provider text) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((
    select jsonb_build_object('ok', true, 'status', 'ready', 'provider', p_provider, 'restaurant_id', id,
      'restaurant_name', name)
    from restaurants where id = p_restaurant_id
  ), jsonb_build_object('ok', false, 'error', 'There is no such restaurant', 'provider', p_provider))
$$;

-- The web host hands these deliveries on, as any visitor could: the signature decides.
grant execute on function receive_cashfree_webhook, receive_razorpay_webhook, receive_stripe_webhook,
  get_webhook_endpoint_info to anon;
