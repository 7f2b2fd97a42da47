-- What we ask of payment gateways: whether keys are right, a code or page to pay by, and whether somebody has paid.

-- What was opened at a gateway, by each name that its deliveries may call it. A collection can have several: a code
-- that ran out here can still be paid there.
create table if not exists gateway_orders (
  restaurant_id uuid not null references restaurants on delete cascade,
  provider text not null,
  reference text not null,
  transaction_id uuid not null,
  created_at timestamptz not null default now(),
  asked_at timestamptz,
  primary key (restaurant_id, provider, reference),
  foreign key (restaurant_id, transaction_id) references payment_transactions (restaurant_id, id) on delete cascade
);
alter table gateway_orders drop constraint if exists gateway_orders_provider_check;
-- When the host asks about it next. Null: the gateway has nothing more to say, or goes by another of its names. What was
-- opened shortly before the update that brought this is asked about at once.
do $$ begin
  if exists (select from pg_attribute where attrelid = 'gateway_orders'::regclass and attname = 'ask_at') then return; end if;
  alter table gateway_orders add column ask_at timestamptz;
  update gateway_orders g set ask_at = now() from payment_transactions t
  where t.id = g.transaction_id and t.status <> 'confirmed' and g.created_at > now() - interval '3 days'
    and (g.provider = 'cashfree' or g.reference !~ '^[0-9a-f]{8}-');
end $$;
-- Since when the gateway hasn't answered the questions about it. Null: it has, or wasn't asked.
alter table gateway_orders add column if not exists unanswered_since timestamptz;
-- Whose keys opened it (`merchants`). Null: the first owner's.
alter table gateway_orders add column if not exists merchant_id uuid;
create index if not exists gateway_orders_transaction_idx on gateway_orders (transaction_id);
create index if not exists gateway_orders_ask_idx on gateway_orders (ask_at) where ask_at is not null;
alter table gateway_orders enable row level security;
revoke all on gateway_orders from anon, authenticated;

-- Which gateway ---------------------------------------------------------------------------

create or replace function has_gateway_keys(p_payments jsonb, p_provider text) returns boolean
language sql immutable as $$
  select exists (select from gateway_keys_named() where provider = p_provider
    and p_payments #>> array[provider, id_name] <> '' and p_payments #> array[provider, 'has_' || secret_name] = 'true')
$$;

-- Who makes a restaurant's UPI codes; null where they lead straight to its bank account.
create or replace function upi_gateway(p_payments jsonb) returns text language sql immutable as $$
  select case
    when chosen = 'cashfree' or (chosen <> 'razorpay' and p_payments #> '{cashfree,enabled}' = 'true'
      and has_gateway_keys(p_payments, 'cashfree')) then 'cashfree'
    when chosen = 'razorpay' or (p_payments #> '{razorpay,enabled}' = 'true'
      and has_gateway_keys(p_payments, 'razorpay')) then 'razorpay'
  end
  from (select coalesce(p_payments #>> '{upi,webhook_provider}', 'none') as chosen) settings
$$;

create or replace function card_gateway(p_payments jsonb) returns text language sql immutable as $$
  select provider from unnest(payment_gateways()) with ordinality choices (provider, n)
  where has_gateway_keys(p_payments, provider) and (p_payments #> array[provider, 'enabled'] = 'true'
    or (provider = 'cashfree' and p_payments #>> '{upi,webhook_provider}' = 'cashfree'))
  order by n limit 1
$$;

-- How a bill can be paid at a place of the restaurant: its 'till', a 'table', the online 'store' or a 'kiosk'. One row
-- for each way that the owner has not switched off, as screens offer them. `collector` brings the money in: a gateway,
-- the restaurant's own UPI address (`direct_vpa`), its `card_terminal`, or `staff`. `missing` says what has to be set up
-- before the way takes any money.
create or replace function ways_to_pay(p_restaurant restaurants, p_place text)
returns table (method text, collector text, missing text) language sql stable set search_path = public, pg_temp as $$
  select way.method, way.collector, case when p_restaurant.is_demo then null else way.missing end
  from (select p_restaurant.settings -> 'payments' as payments) settings
  cross join lateral (select upi_gateway(payments) as upi, card_gateway(payments) as card,
    nullif(btrim(payments #>> '{upi,vpa}'), '') as vpa, p_restaurant.currency = 'INR' as is_indian) found
  cross join lateral (values
    (1, 'cash', 'staff', null, p_place in ('till', 'table')),
    (2, 'card', coalesce(card, case p_place when 'kiosk' then 'card_terminal' when 'store' then 'none' else 'staff' end),
      case when card is null and p_place = 'store'
          then 'Card payments are not configured. Connect a payment gateway in Settings → Sales & Payments.'
        when card is null and p_place = 'kiosk' and payments #> '{terminal,enabled}' is distinct from 'true'
          and payments #> '{cashfree,softpos_enabled}' is distinct from 'true'
          then 'Card payments are not configured. Connect a card terminal or a gateway in Settings → Sales & Payments.' end,
      payments #> '{bank_direct,instant_card_settlement}' is distinct from 'false'),
    (3, 'upi', coalesce(case when not p_restaurant.is_demo then upi end, 'direct_vpa'),
      case when upi is null and vpa is null
          then 'UPI is not configured. Add your UPI ID or a gateway in Settings → Sales & Payments.'
        -- The app would take as many rupees as the bill has dollars.
        when upi is null and p_restaurant.currency <> 'INR' then 'A UPI ID takes rupees only.' end,
      -- Both are ways of India. Elsewhere nobody asks for them who hasn't connected them.
      payments #> '{upi,enabled}' is distinct from 'false' and (is_indian or upi is not null or vpa is not null)),
    (4, 'magicpin', 'staff', case when p_restaurant.settings #> '{aggregators,magicpin,enabled}' is distinct from 'true'
      then 'Magicpin is not connected. Connect it in Settings → Modules & Integrations.' end,
      p_place = 'till' and (is_indian or p_restaurant.settings #> '{aggregators,magicpin,enabled}' = 'true'))
  ) way (place, method, collector, missing, is_offered)
  where way.is_offered order by way.place
$$;

-- Staff hear what has to be set up; guests, that they need another way.
create or replace function refuse_missing_way(p_restaurant uuid, p_place text, p_method text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_way record;
begin
  select w.* into v_way from restaurants r cross join lateral ways_to_pay(r, p_place) w
  where r.id = p_restaurant and w.method = p_method;
  if v_way.method is not null and v_way.missing is null then return; end if;
  raise exception '%', case when p_place = 'till'
    then coalesce(v_way.missing, 'This way to pay is switched off in Settings → Sales & Payments')
    else 'This way to pay isn''t available here. Please choose another one.' end;
end $$;

-- For a screen of the restaurant's staff, with the address to which a UPI payment without a gateway goes.
create or replace function get_ways_to_pay(p_restaurant_id uuid, p_place text default 'till')
returns table (method text, collector text, missing text, upi_vpa text, upi_merchant_name text)
language sql stable security definer set search_path = public, pg_temp as $$
  select w.*, upi_address(r.id), upi_payee(r)
  from restaurants r cross join lateral ways_to_pay(r, p_place) w
  where r.id = p_restaurant_id and has_restaurant_access(r.id)
$$;

-- Asking ----------------------------------------------------------------------------------

drop function if exists gateway_keys(uuid, text, jsonb);
-- The keys that sign a request: typed ones, else the stored. They go to the gateway's own address and nowhere else.
-- `p_merchant`: whose account it is about, where that isn't the present owner's.
create or replace function gateway_keys(p_restaurant uuid, p_provider text, p_typed jsonb default '{}',
  p_merchant uuid default null) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('provider', p_provider, 'merchant', coalesce(p_merchant, present_merchant(p_restaurant)),
    'id', btrim(coalesce(p_typed ->> id_name, settings #>> array['payments', p_provider, id_name])),
    'secret', btrim(coalesce(nullif(btrim(p_typed ->> secret_name), ''),
      merchants_secret(p_restaurant, p_merchant, format('payments.%s.%s', p_provider, secret_name)))),
    'is_test', coalesce(p_typed -> 'test_mode', settings #> array['payments', p_provider, 'test_mode']) is not distinct from 'true')
  from merchants_settings(p_restaurant, p_merchant) settings, gateway_keys_named()
  where provider = p_provider
$$;

-- `p_id` comes from lasting_id(); as its idempotency key the gateway makes nothing twice.
create or replace function ask_gateway(p_keys jsonb, p_method text, p_path text, p_body jsonb default null,
  p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_provider text := p_keys ->> 'provider';
  v_secret text := p_keys ->> 'secret';
begin
  if coalesce(v_secret, '') = '' then raise exception 'Enter the keys of % in the payment settings', initcap(v_provider); end if;
  return ask_outside(jsonb_strip_nulls(jsonb_build_object('lasting_id', p_id, 'method', p_method,
    'url', case v_provider
      when 'razorpay' then 'https://api.razorpay.com/v1'
      when 'stripe' then 'https://api.stripe.com/v1'
      when 'cashfree' then case when (p_keys -> 'is_test')::boolean then 'https://sandbox.cashfree.com/pg' else 'https://api.cashfree.com/pg' end
      else unknown_gateway(v_provider) end || p_path,
    'headers', case v_provider
      when 'razorpay' then jsonb_build_object('authorization', basic_sign_in(p_keys ->> 'id', v_secret),
        'x-refund-idempotency', case when p_path like '%/refund' then p_id end)
      when 'stripe' then jsonb_build_object('authorization', 'Bearer ' || v_secret, 'idempotency-key', p_id)
      when 'cashfree' then jsonb_build_object('x-client-id', p_keys -> 'id', 'x-client-secret', v_secret, 'x-api-version', '2023-08-01',
        'x-idempotency-key', case when p_method = 'POST' then p_id || p_path end)
    end || jsonb_build_object('content-type', case
      when p_body is null then null when v_provider = 'stripe' then 'application/x-www-form-urlencoded' else 'application/json' end),
    'body', case when v_provider = 'stripe' then (
      select string_agg(url_encode(key) || '=' || url_encode(value), '&') from jsonb_each_text(p_body)) else p_body::text end)));
end $$;

-- The gateway's words for a refusal, for the person at the till; null where it did as asked. What is no JSON came from
-- somebody else, such as a proxy or a hotel's sign-in page.
create or replace function gateway_refusal(p_provider text, p_answer jsonb) returns text language sql immutable as $$
  select case when (p_answer ->> 'status')::integer between 200 and 299 and jsonb_typeof(p_answer -> 'json') in ('object', 'array')
    then null else initcap(p_provider) || case
    when (p_answer ->> 'status')::integer between 0 and 299 then ' did not answer. Try again, or pay another way.'
    when (p_answer ->> 'status')::integer in (408, 429) or (p_answer ->> 'status')::integer >= 500
      then ' can''t be reached now. Try again, or pay another way.'
    else ' refused: ' || coalesce(p_answer #>> '{json,error,description}', p_answer #>> '{json,error,message}',
      p_answer #>> '{json,message}', 'HTTP ' || (p_answer ->> 'status')) end end
$$;

-- Gateways count in the smallest coin. A few currencies have none, and in some a thousand make one.
create or replace function from_subunits(p_amount numeric, p_currency text) returns numeric
language sql immutable as $$
  select case when upper(p_currency) in ('BIF', 'CLP', 'DJF', 'GNF', 'JPY', 'KMF', 'KRW', 'MGA', 'PYG', 'RWF', 'VND',
    'VUV', 'XAF', 'XOF', 'XPF') then p_amount
    when upper(p_currency) in ('BHD', 'IQD', 'JOD', 'KWD', 'LYD', 'OMR', 'TND') then p_amount / 1000 else p_amount / 100 end
$$;

create or replace function to_subunits(p_amount numeric, p_currency text) returns bigint language sql immutable as $$
  select round(p_amount / from_subunits(1, p_currency))::bigint
$$;

-- Checking keys -----------------------------------------------------------------------------

-- Also proves the keys.
create or replace function ask_cashfree_for_upi(p_keys jsonb) returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select ask_gateway(p_keys, 'POST', '/eligibility/payment_methods',
    '{"queries": {"amount": 100}, "filters": {"payment_methods": ["upi"]}}')
$$;
create or replace function has_cashfree_upi(p_answer jsonb) returns boolean language sql immutable as $$
  select coalesce(bool_or((method -> 'eligibility')::boolean), false)
  from jsonb_path_query(p_answer, '$.json[*]') method where method ->> 'entity_value' = 'upi'
$$;

create or replace function check_cashfree_keys(p_keys jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_answer jsonb := ask_cashfree_for_upi(p_keys);
  v_switched text;
  v_has_upi boolean;
begin
  if v_answer -> 'status' = '401' then
    -- The right keys at the wrong door look the same as wrong keys.
    p_keys := p_keys || jsonb_build_object('is_test', not (p_keys -> 'is_test')::boolean);
    v_answer := ask_cashfree_for_upi(p_keys);
    v_switched := case when (p_keys -> 'is_test')::boolean then 'auto_switched_to_sandbox' else 'auto_switched_to_production' end;
  end if;
  if v_answer -> 'status' = '401' then
    return '{"ok": false, "message": "Cashfree does not know this App ID with this secret key"}';
  elsif gateway_refusal('cashfree', v_answer) is not null then
    return jsonb_build_object('ok', false, 'message', gateway_refusal('cashfree', v_answer));
  end if;
  v_has_upi := has_cashfree_upi(v_answer);
  return jsonb_build_object('ok', true, 'upi_enabled', v_has_upi, 'message', format(
    'Cashfree accepts these keys (%s)%s', case when (p_keys -> 'is_test')::boolean then 'sandbox' else 'live' end,
    case when v_has_upi then '' else ', but UPI is not enabled on this account. Ask Cashfree to enable it.' end))
    || case when v_switched is null then '{}' else jsonb_build_object(v_switched, true) end;
end $$;

create or replace function check_bank_code(p_code text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_code text := upper(regexp_replace(p_code, '[\s-]', '', 'g'));
  v_answer jsonb;
begin
  if v_code ~ '^[A-Z]{4}0[A-Z0-9]{6}$' then
    v_answer := ask_outside(jsonb_build_object('method', 'GET', 'url', 'https://ifsc.razorpay.com/' || v_code));
    return case
      when v_answer -> 'status' = '200' and v_answer #>> '{json,BANK}' <> '' then jsonb_build_object('ok', true,
        'message', format('%s, %s', v_answer #>> '{json,BANK}', v_answer #>> '{json,BRANCH}'),
        'bank_name', v_answer #> '{json,BANK}', 'branch', v_answer #> '{json,BRANCH}', 'city', v_answer #> '{json,CITY}',
        'state', v_answer #> '{json,STATE}')
      when v_answer -> 'status' = '404' then jsonb_build_object('ok', false, 'message',
        'The bank directory does not know this IFSC code. Check it against your cheque book.')
      else jsonb_build_object('ok', false, 'message',
        'The bank directory cannot be reached, so this code could not be checked. Try again later, or switch the settlement account off to save the rest.')
    end;
  elsif v_code ~ '^[A-Z]{6}[A-Z0-9]{2}([A-Z0-9]{3})?$' or v_code ~ '^\d{6}$' then
    return jsonb_build_object('ok', true, 'is_unchecked', true, 'message',
      'This code is well formed. No directory of SWIFT and sort codes is asked, so compare it with your bank''s papers.');
  end if;
  return jsonb_build_object('ok', false, 'message', 'This is no IFSC, SWIFT or sort code');
end $$;

create or replace function verify_payment_gateway_credentials(p_restaurant_id uuid, p_provider text, p_credentials jsonb)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_keys jsonb;
  v_answer jsonb;
  v_is_test boolean;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Checking payment keys requires the settings permission');
  if p_provider is null or p_provider <> all (payment_gateways() || 'bank_ifsc'::text) then
    raise exception 'There is no check for %', coalesce(p_provider, 'this');
  end if;
  if (select is_demo from restaurants where id = p_restaurant_id) then
    return jsonb_build_object('ok', true, 'message', 'Demo restaurant: the check is simulated, nobody was asked')
      || case when p_provider = 'cashfree' then '{"upi_enabled": true}'::jsonb else '{}' end;
  end if;
  if p_provider = 'bank_ifsc' then return check_bank_code(p_credentials ->> 'ifsc_swift'); end if;

  v_keys := gateway_keys(p_restaurant_id, p_provider, coalesce(p_credentials, '{}'));
  if coalesce(v_keys ->> 'id', '') = '' or coalesce(v_keys ->> 'secret', '') = '' then
    return jsonb_build_object('ok', false, 'message', format('Enter both keys of %s', initcap(p_provider)));
  end if;
  if p_provider = 'cashfree' then return check_cashfree_keys(v_keys); end if;

  v_is_test := case p_provider when 'razorpay' then v_keys ->> 'id' like 'rzp\_test\_%' else v_keys ->> 'secret' like '_k\_test\_%' end;
  if p_provider = 'stripe' and (v_keys ->> 'id' like 'pk\_test\_%') <> v_is_test then
    return '{"ok": false, "message": "One of these Stripe keys is for tests and the other is live"}';
  end if;
  v_answer := ask_gateway(v_keys, 'GET', case p_provider when 'razorpay' then '/payments?count=1' else '/balance' end);
  return jsonb_build_object('ok', gateway_refusal(p_provider, v_answer) is null,
    'environment', case when v_is_test then 'test' else 'production' end,
    'message', case when v_answer -> 'status' = '401' then initcap(p_provider) || ' does not know these keys'
      else coalesce(gateway_refusal(p_provider, v_answer), format('%s accepts these keys (%s)', initcap(p_provider),
        case when v_is_test then 'test' else 'live' end)) end);
end $$;

-- Paying ------------------------------------------------------------------------------------

-- Opens a collection at its gateway and returns what shows it: a code, or what the gateway's own page needs. `p_id`
-- names this try and comes from lasting_id(): a code that ran out gets a new one.
create or replace function open_gateway_order(p_tx payment_transactions, p_id uuid, p_return_url text default null)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_keys jsonb := gateway_keys(p_tx.restaurant_id, p_tx.provider);
  v_page text := substring(p_return_url from '^https?://[^#]+');
  -- Every page that guests come back to knows their payment by this name.
  v_way_back text := v_page || case when v_page like '%?%' then '&' else '?' end || 'stripe_tx=' || p_tx.id;
  v_title text;
  v_answer jsonb;
  v_code jsonb;
  v_shown jsonb := jsonb_build_object('provider', p_tx.provider);
  v_references text[];
  v_bill orders;
  v_is_from_afar boolean;
begin
  select * into v_restaurant from restaurants where id = p_tx.restaurant_id;
  select * into v_bill from orders where id = p_tx.order_id;
  v_is_from_afar := v_bill.channel = 'direct_online';
  -- An order of the store or of a terminal isn't stored before the gateway has answered, and may get another number then.
  v_title := left(v_restaurant.name || case when v_is_from_afar then ', online order'
    when v_bill.meta ? 'order_terminal' then ', order' else ', bill ' || v_bill.order_no end, 200);
  case p_tx.provider
    when 'cashfree' then
      v_answer := ask_gateway(v_keys, 'POST', '/orders', jsonb_strip_nulls(jsonb_build_object('order_id', p_id,
        'order_amount', p_tx.total_charged, 'order_currency', v_restaurant.currency,
        -- Guests at a table are nobody known, and the gateway wants a number.
        'customer_details', jsonb_build_object('customer_id', 'guest', 'customer_phone', '9999999999'),
        'order_expiry_time', to_char((now() + interval '16 minutes') at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS"Z"'),
        'order_meta', case when v_page like 'https://%' and length(v_way_back) <= 250
          then jsonb_build_object('return_url', v_way_back) end)), p_id);
      if gateway_refusal('cashfree', v_answer) is not null then raise exception '%', gateway_refusal('cashfree', v_answer); end if;
      v_references := array[case when v_answer #>> '{json,payment_session_id}' <> '' then p_id::text end];
      v_shown := v_shown || jsonb_build_object('cf_order_id', v_answer #> '{json,cf_order_id}',
        'payment_session_id', v_answer #> '{json,payment_session_id}',
        'cashfree_mode', case when (v_keys -> 'is_test')::boolean then 'sandbox' else 'production' end);
      if p_tx.method = 'upi' then
        -- Accounts need a permission for this. Without it the page draws the code with the gateway's own element.
        v_code := ask_gateway(v_keys, 'POST', '/orders/sessions', jsonb_build_object(
          'payment_session_id', v_answer #> '{json,payment_session_id}',
          'payment_method', '{"upi": {"channel": "qrcode"}}'::jsonb), p_id);
        v_shown := v_shown || jsonb_build_object('qr_image', v_code #> '{json,data,payload,qrcode}',
          's2s_error_code', v_code #> '{json,code}', 's2s_error_message', v_code #> '{json,message}');
        if v_shown ->> 'qr_image' is null then
          -- Without UPI that element draws nothing either, and staff should know at once.
          v_answer := ask_cashfree_for_upi(v_keys);
          if gateway_refusal('cashfree', v_answer) is null then
            v_shown := v_shown || jsonb_build_object('cf_upi_enabled', has_cashfree_upi(v_answer));
          end if;
        end if;
      end if;
    when 'razorpay' then
      if p_tx.method = 'upi' then
        v_code := ask_gateway(v_keys, 'POST', '/payments/qr_codes', jsonb_build_object('type', 'upi_qr',
          'usage', 'single_use', 'fixed_amount', true, 'payment_amount', to_subunits(p_tx.total_charged, v_restaurant.currency),
          'close_by', floor(extract(epoch from now() + interval '5 minutes'))::bigint, 'description', v_title,
          'notes', jsonb_build_object('transaction_id', p_id)), p_id);
      end if;
      if gateway_refusal('razorpay', v_code) is null and v_code is not null then
        v_references := array[v_code #>> '{json,id}'];
        v_shown := v_shown || jsonb_build_object('rzp_qr_id', v_code #> '{json,id}', 'qr_image', v_code #> '{json,image_url}');
      end if;
      -- Codes are switched on per account; the gateway's own page takes UPI and cards without. And nobody scans the
      -- phone on which he orders from home.
      if v_references is null or v_is_from_afar then
        v_answer := ask_gateway(v_keys, 'POST', '/orders', jsonb_build_object('amount',
          to_subunits(p_tx.total_charged, v_restaurant.currency), 'currency', v_restaurant.currency, 'receipt', p_id,
          'notes', jsonb_build_object('transaction_id', p_id)), p_id);
        if gateway_refusal('razorpay', v_answer) is not null then raise exception '%', gateway_refusal('razorpay', v_answer); end if;
        -- The last one opened is the one that is asked about.
        v_references := v_references || (v_answer #>> '{json,id}');
        v_shown := v_shown || jsonb_build_object('razorpay_key_id', v_keys -> 'id', 'rzp_order_id', v_answer #> '{json,id}');
      end if;
    when 'stripe' then
      if v_page is null then raise exception 'Stripe needs to know which page the guest comes back to'; end if;
      v_answer := ask_gateway(v_keys, 'POST', '/checkout/sessions', jsonb_build_object('mode', 'payment',
        'success_url', v_way_back, 'cancel_url', replace(v_way_back, 'stripe_tx=' || p_tx.id, 'stripe_cancel=' || p_tx.id),
        -- Otherwise his phone could pay for a day what has ended here within the hour.
        'expires_at', floor(extract(epoch from now() + interval '1 hour'))::bigint,
        'client_reference_id', p_id, 'metadata[transaction_id]', p_id, 'payment_intent_data[metadata][transaction_id]', p_id,
        'line_items[0][quantity]', 1, 'line_items[0][price_data][currency]', lower(v_restaurant.currency),
        'line_items[0][price_data][unit_amount]', to_subunits(p_tx.total_charged, v_restaurant.currency),
        'line_items[0][price_data][product_data][name]', v_title), p_id);
      if gateway_refusal('stripe', v_answer) is not null then raise exception '%', gateway_refusal('stripe', v_answer); end if;
      v_references := array[v_answer #>> '{json,id}', p_id::text];
      v_shown := v_shown || jsonb_build_object('checkout_url', v_answer #> '{json,url}');
  end case;
  -- An answer that names nothing opened nothing.
  if array_position(v_references, null) is not null then
    raise exception '%', gateway_refusal(p_tx.provider, '{"status": 0}');
  end if;
  insert into gateway_orders (restaurant_id, provider, reference, transaction_id, merchant_id, ask_at)
  select p_tx.restaurant_id, p_tx.provider, reference, p_tx.id, (v_keys ->> 'merchant')::uuid,
    -- Only Cashfree can be asked by our own name.
    case when p_tx.provider = 'cashfree' or reference <> p_id::text then now() + interval '1 minute' end
  from unnest(v_references) reference;
  return jsonb_strip_nulls(v_shown || jsonb_build_object('upi_uri', '', 'fallback_vpa',
    case when p_tx.method = 'upi' then upi_address(p_tx.restaurant_id) end));
end $$;

-- When the host asks next about a code that isn't paid: ever more seldom, and for a day.
create or replace function next_payment_question(p_order gateway_orders) returns timestamptz language sql stable as $$
  select case when p_order.created_at > now() - interval '1 day'
    then now() + greatest((now() - p_order.created_at) / 2, interval '1 minute') end
$$;

-- What was opened or put off while the clock was ahead doesn't wait for that date.
create or replace function is_question_due(p_order gateway_orders) returns boolean language sql stable as $$
  select is_due(p_order.ask_at, '4 days') or p_order.ask_at is not null and p_order.created_at > now() + interval '1 minute'
$$;

-- Asks a gateway whether one of its codes or pages was paid, and books what has come. A question without an answer stays open:
-- no network yet, a gateway in trouble, keys that are gone.
create or replace function ask_about_gateway_order(p_order gateway_orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_keys jsonb := gateway_keys(p_order.restaurant_id, p_order.provider, '{}', coalesce(p_order.merchant_id, p_order.restaurant_id));
  v_answer jsonb;
  v_event jsonb;
  v_paid jsonb;
  v_is_answered boolean;
begin
  -- The guest who waits can't enter them.
  if coalesce(v_keys ->> 'secret', '') = '' then return; end if;
  v_answer := ask_gateway(v_keys, 'GET', case
    when p_order.provider = 'stripe' then '/checkout/sessions/' || p_order.reference
    when p_order.reference like 'qr\_%' then format('/payments/qr_codes/%s/payments', p_order.reference)
    else format('/orders/%s/payments', p_order.reference) end);
  v_is_answered := v_answer -> 'status' = '200' and jsonb_path_exists(v_answer -> 'json', case p_order.provider
    when 'razorpay' then 'strict $.items.type() ? (@ == "array")' when 'cashfree' then 'strict $.type() ? (@ == "array")'
    else 'strict $.payment_status' end::jsonpath, silent => true);
  for v_paid in select jsonb_path_query(v_answer -> 'json', case p_order.provider
    when 'razorpay' then '$.items[*] ? (@.status == "captured" || @.status == "authorized")'
    when 'cashfree' then '$[*] ? (@.payment_status == "SUCCESS")' else '$ ? (@.payment_status == "paid")' end::jsonpath)
  loop
    if v_paid ->> 'status' = 'authorized' then
      -- The guest has paid, and the account waits until the money is fetched. After three days he would get it back.
      v_paid := ask_gateway(v_keys, 'POST', format('/payments/%s/capture', v_paid ->> 'id'),
        jsonb_build_object('amount', v_paid -> 'amount', 'currency', v_paid -> 'currency')) -> 'json';
      if v_paid ->> 'status' is distinct from 'captured' then
        v_is_answered := false;
        continue;
      end if;
    end if;
    -- As if the gateway had reported it by itself.
    v_event := gateway_event(p_order.provider, case p_order.provider
      when 'razorpay' then jsonb_build_object('event', 'order.paid', 'payload', jsonb_build_object('payment', jsonb_build_object('entity', v_paid)))
      when 'cashfree' then jsonb_build_object('type', 'PAYMENT_SUCCESS_WEBHOOK', 'data', jsonb_build_object('payment', v_paid, 'order', v_paid))
      else jsonb_build_object('type', 'checkout.session.completed', 'data', jsonb_build_object('object', v_paid)) end);
    perform book_gateway_payment(p_order.restaurant_id, p_order.provider, jsonb_build_array(p_order.reference), v_event -> 'credit');
  end loop;
  update gateway_orders g set asked_at = now(),
    unanswered_since = case when not v_is_answered then coalesce(unanswered_since, now()) end,
    ask_at = case when not v_is_answered then ask_at when v_event is not null or v_answer #>> '{json,status}' = 'expired' then null
      when unanswered_since is not null then next_payment_question(g) else ask_at end
  where restaurant_id = p_order.restaurant_id and provider = p_order.provider and reference = p_order.reference;
  if v_is_answered then
    update payment_transactions set status = 'expired', meta = meta - 'gateway_silent'
    where id = p_order.transaction_id and status = 'processing' and meta ? 'gateway_silent'
      and not exists (select from gateway_orders where transaction_id = p_order.transaction_id and unanswered_since is not null);
  end if;
end $$;

-- While somebody waits for a collection, its gateway is asked now and then: a delivery can be late, and a restaurant may
-- never have entered our address there.
create or replace function ask_about_collection(p_transaction uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order gateway_orders;
begin
  select g.* into v_order from gateway_orders g join payment_transactions t on t.id = g.transaction_id
  where t.id = p_transaction and t.status <> 'confirmed'
    -- The gateway's own name for it comes first; only Cashfree goes by ours.
    and (g.provider = 'cashfree' or g.reference !~ '^[0-9a-f]{8}-')
  -- A code and a page that were opened together take turns.
  order by g.created_at desc, g.asked_at nulls first limit 1;
  if v_order is null or exists (select from gateway_orders where transaction_id = p_transaction
    and created_at = v_order.created_at and is_recent(asked_at, '6 seconds')) then return; end if;
  perform ask_about_gateway_order(v_order);
end $$;

-- Who pays on his own phone by the code of a terminal or a till comes back to a page that knows his payment and nothing else.
create or replace function get_phone_payment(p_transaction_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform ask_about_collection(p_transaction_id);
  return (
    select jsonb_build_object('restaurant', jsonb_build_object('name', r.name, 'currency', r.currency, 'locale', r.locale),
      'state', case when p.excess_returned_at is not null then 'returned' when p.excess > 0 then 'owed' when p.id is not null then 'paid'
        when o.status = any (ended_states()) then 'ended' else 'waiting' end,
      'is_from_terminal', o.meta ? 'order_terminal', 'was_cancelled', o.status = 'cancelled', 'order_no', o.order_no,
      'total', case when p.excess > 0 then p.excess else t.total_charged end, 'reference', coalesce(p.reference, t.transaction_ref))
    from payment_transactions t
    join orders o on o.id = t.order_id
    join restaurants r on r.id = t.restaurant_id
    left join payments p on p.id = t.payment_id and p.collection_id = t.id
    where t.id = p_transaction_id and t.provider = any (payment_gateways()));
end $$;
grant execute on function get_phone_payment to anon, authenticated;

-- Nobody may be waiting any more: the guest's phone is dead, his browser closed. So the host asks about every code and page
-- that is still unpaid, also those that ran out or were replaced. What it takes here it asks at once, so no other host does,
-- and counts as unanswered until it has an answer: the host may end in between. So it is asked again after a minute, then ever
-- more seldom, and for a week. After that staff have to look. Each restaurant has its turn, however many another one has.
create or replace function due_payment_questions(p_relay_token text, p_relay_hmac text)
returns table (p_restaurant uuid, p_provider text, p_reference text)
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  update payment_transactions set status = 'processing', meta = meta || '{"gateway_silent": true}'
  where status in ('pending', 'expired', 'cancelled') and not meta ? 'gateway_silent' and payment_id is null and id in (
    select transaction_id from gateway_orders where ask_at <= now() and unanswered_since <= now() - interval '1 week');
  return query
    update gateway_orders set unanswered_since = least(unanswered_since, now()),
      ask_at = case when unanswered_since is null then now() + interval '1 minute'
        when unanswered_since > now() - interval '1 week' then least(unanswered_since + interval '1 week',
          now() + greatest((now() - unanswered_since) / 2, interval '1 minute')) end
    where (restaurant_id, provider, reference) in (
      select restaurant_id, provider, reference from (
        select g.*, row_number() over (partition by g.restaurant_id order by g.created_at desc, g.reference) as place
        from gateway_orders g where g.ask_at is not null and is_question_due(g)) due
      where place <= 10 order by place, ask_at limit 100)
    -- Another host may have taken it a moment ago.
    and is_question_due(gateway_orders)
    returning restaurant_id, provider, reference;
end $$;

create or replace function ask_due_payment_question(p_restaurant uuid, p_provider text, p_reference text,
  p_relay_token text, p_relay_hmac text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  perform ask_about_gateway_order(g) from gateway_orders g
  where restaurant_id = p_restaurant and provider = p_provider and reference = p_reference;
end $$;

grant execute on function due_payment_questions, ask_due_payment_question to anon;
grant execute on function get_ways_to_pay, verify_payment_gateway_credentials to authenticated;
