-- The delivery and table-booking partners of a restaurant: whether they know its keys, and what we ask of them. Their
-- settings lie in `settings.aggregators`.

create table if not exists aggregator_webhook_logs (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  direction text not null check (direction in ('inbound', 'outbound')),
  provider text not null,
  event_type text,
  external_id text,
  -- Null where no answer came.
  http_status integer,
  processed boolean not null,
  error_message text,
  created_at timestamptz not null default clock_timestamp()
);
create index if not exists aggregator_webhook_logs_rest_idx on aggregator_webhook_logs (restaurant_id, created_at desc);
alter table aggregator_webhook_logs enable row level security;
revoke all on aggregator_webhook_logs from anon, authenticated;
grant select on aggregator_webhook_logs to authenticated;
drop policy if exists aggregator_webhook_logs_select on aggregator_webhook_logs;
create policy aggregator_webhook_logs_select on aggregator_webhook_logs for select to authenticated
  using (restaurant_id in (select my_restaurants_with('settings')));

-- Keys and addresses --------------------------------------------------------------------------

create or replace function partner_name(p_provider text) returns text language sql immutable as $$
  select case p_provider when 'urbanpiper' then 'UrbanPiper' when 'swiggy' then 'Swiggy' when 'zomato' then 'Zomato'
    when 'magicpin' then 'Magicpin' when 'ubereats' then 'Uber Eats' end
$$;

-- The key that signs a request. A typed one holds before the stored one, and an emptied field means none; the stored
-- one goes to the address that it was stored for and nowhere else.
create or replace function partner_key(p_restaurant uuid, p_provider text, p_typed jsonb) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select nullif(btrim(case
    when jsonb_typeof(p_typed -> 'api_key') = 'string' then p_typed ->> 'api_key'
    when secret_place(jsonb_build_object('aggregators', jsonb_build_object(p_provider, p_typed)), path)
      is not distinct from secret_place(settings, path) then restaurant_secret(id, path)
  end), '')
  from restaurants, format('aggregators.%s.api_key', p_provider) path
  where id = p_restaurant
$$;

-- The keys that a demo shows work nowhere else.
create or replace function is_sample_key(p_key text) returns boolean language sql immutable as $$
  select p_key in ('swiggy-sample-key', 'zomato-sample-key', 'magicpin-sample-key')
$$;

create or replace function is_web_address(p_text text) returns boolean language sql immutable as $$
  select p_text ~* '^https?://[^\s/]+(/\S*)?$'
$$;

-- What is missing before UrbanPiper can be asked, or null.
create or replace function urbanpiper_gap(p_hub jsonb, p_key text) returns text language sql immutable as $$
  select case
    when coalesce(btrim(p_hub ->> 'api_username'), '') = '' then 'Enter the API username of UrbanPiper'
    when p_key is null then 'Enter the API key of UrbanPiper (a stored one holds for its own host only)'
    when coalesce(btrim(p_hub ->> 'store_ref_id'), '') = '' then 'Enter the store reference of UrbanPiper'
    when btrim(p_hub ->> 'base_url') <> '' and not is_web_address(btrim(p_hub ->> 'base_url'))
      then 'The custom host of UrbanPiper starts with https://'
  end
$$;

create or replace function ask_urbanpiper(p_hub jsonb, p_key text, p_method text, p_path text, p_body jsonb default null)
returns jsonb language sql security definer set search_path = public, pg_temp as $$
  select ask_outside(jsonb_strip_nulls(jsonb_build_object('method', p_method,
    'url', coalesce(nullif(rtrim(btrim(p_hub ->> 'base_url'), '/'), ''), case when p_hub -> 'sandbox' = 'true'
      then 'https://pos-int.urbanpiper.com' else 'https://api.urbanpiper.com' end) || p_path,
    'headers', jsonb_build_object('authorization', format('apikey %s:%s', btrim(p_hub ->> 'api_username'), p_key),
      'x-upr-biz-id', nullif(btrim(p_hub ->> 'biz_id'), ''),
      'content-type', case when p_body is not null then 'application/json' end),
    'body', p_body::text)))
$$;

-- Why a partner did not do as asked, for the person who asked; null where he did.
create or replace function partner_refusal(p_name text, p_answer jsonb) returns text language sql immutable as $$
  select case
    when status = 0 then p_name || ' did not answer. Check the address, or try again later.'
      || case when p_answer ->> 'error' like '%LAN_SERVICES%' then ' ' || (p_answer ->> 'error') else '' end
    when status in (408, 429) or status >= 500 then p_name || ' can''t be reached now. Try again later.'
    when status in (401, 403) then p_name || ' does not know these keys'
    when status between 200 and 299 and lower(p_answer #>> '{json,status}') is distinct from 'error' then null
    else left(p_name || ' refused: ' || coalesce(p_answer #>> '{json,message}', p_answer #>> '{json,error,message}',
      p_answer #>> '{json,error_message}', 'HTTP ' || status), 300)
  end
  from (select (p_answer ->> 'status')::integer as status) answer
$$;

-- Checking keys -----------------------------------------------------------------------------

create or replace function check_urbanpiper(p_restaurant uuid, p_hub jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_key text := partner_key(p_restaurant, 'urbanpiper', p_hub);
  v_gap text := urbanpiper_gap(p_hub, v_key);
  v_answer jsonb;
begin
  if v_gap is not null then return jsonb_build_object('ok', false, 'message', v_gap); end if;
  v_answer := ask_urbanpiper(p_hub, v_key, 'GET', '/external/api/v1/webhooks/');
  v_gap := partner_refusal('UrbanPiper', v_answer);
  return jsonb_build_object('ok', v_gap is null, 'status', v_answer -> 'status',
    'mode', case when p_hub -> 'sandbox' = 'true' then 'sandbox' else 'production' end,
    'message', coalesce(v_gap, 'UrbanPiper accepts these keys'));
end $$;

create or replace function verify_aggregator_credentials(p_restaurant_id uuid, p_provider text, p_credentials jsonb)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text := partner_name(p_provider);
  v_typed jsonb := coalesce(p_credentials, '{}');
  v_hub jsonb := coalesce(p_credentials -> 'urbanpiper', '{}');
  v_store text := btrim(v_typed ->> case p_provider when 'zomato' then 'restaurant_id' when 'magicpin' then 'merchant_id' else 'store_id' end);
  v_address text := btrim(coalesce(v_typed ->> 'api_base_url', v_typed ->> 'status_callback_url', ''));
  v_key text;
  v_answer jsonb;
  v_refusal text;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Checking a partner''s keys requires the settings permission');
  if v_name is null then raise exception 'There is no check for %', coalesce(p_provider, 'this'); end if;
  if jsonb_typeof(v_typed) <> 'object' or jsonb_typeof(v_hub) <> 'object' then
    raise exception 'A partner''s keys are sent as an object' using errcode = '22023';
  end if;
  if (select is_demo from restaurants where id = p_restaurant_id) then
    return '{"ok": true, "mode": "demo", "message": "Demo restaurant: the check is simulated, nobody was asked"}';
  end if;
  if p_provider = 'urbanpiper' then return check_urbanpiper(p_restaurant_id, v_typed); end if;

  v_key := partner_key(p_restaurant_id, p_provider, v_typed);
  if is_sample_key(v_key) then v_key := null; end if;
  if coalesce(v_store, '') = '' then
    return jsonb_build_object('ok', false, 'message', format('Enter the id that your restaurant has at %s', v_name));
  elsif v_address = '' and v_key is null and p_provider <> 'ubereats' then
    if v_hub -> 'enabled' is distinct from 'true' then
      return jsonb_build_object('ok', false, 'message',
        format('Connect UrbanPiper, or enter the address and key of %s''s own API', v_name));
    end if;
    v_answer := check_urbanpiper(p_restaurant_id, v_hub);
    return v_answer || jsonb_build_object('mode', 'urbanpiper') || case when v_answer -> 'ok' = 'true'
      then jsonb_build_object('message', format('%s is reached through UrbanPiper, which accepts these keys', v_name)) else '{}' end;
  elsif v_key is null then
    return jsonb_build_object('ok', false, 'message',
      format('Enter the API key of %s (a stored one holds for its own address only)', v_name));
  elsif v_address = '' and p_provider <> 'ubereats' then
    return jsonb_build_object('ok', false, 'message', format('Enter the address that the API key of %s is for', v_name));
  elsif btrim(v_typed ->> 'voucher_verify_url') <> '' and not is_web_address(btrim(v_typed ->> 'voucher_verify_url')) then
    return jsonb_build_object('ok', false, 'message', format('The voucher address of %s starts with https://', v_name));
  elsif v_address <> '' and not is_web_address(v_address) then
    return jsonb_build_object('ok', false, 'message', format('The API address of %s starts with https://', v_name));
  end if;

  v_answer := ask_outside(jsonb_build_object('method', 'GET',
    'url', case when v_address = '' then 'https://api.uber.com/v1/eats/stores/' || url_encode(v_store) else v_address end,
    'headers', jsonb_build_object('authorization', 'Bearer ' || v_key)));
  -- An address that only takes reports is there, but tells nothing of the key.
  v_refusal := case when v_answer -> 'status' <> '405' then partner_refusal(v_name, v_answer) end;
  return jsonb_build_object('ok', v_refusal is null, 'status', v_answer -> 'status', 'mode', 'direct',
    'message', coalesce(v_refusal, format(case v_answer -> 'status' when '405'
      then 'The address of %s answers. Whether it knows the key shows with the first order.'
      else '%s accepts this key' end, v_name)));
end $$;

-- Asking UrbanPiper ---------------------------------------------------------------------------

-- The stored keys, or why there is nobody to ask: `{"hub", "key"}` or `{"refusal"}`.
create or replace function open_urbanpiper(p_restaurant uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hub jsonb;
  v_key text := restaurant_secret(p_restaurant, 'aggregators.urbanpiper.api_key');
  v_is_demo boolean;
begin
  perform require_permission(p_restaurant, 'settings', 'This requires the settings permission');
  perform refuse_locked_change(p_restaurant, 'integrations', 'delivery apps, SMS and email');
  select coalesce(settings #> '{aggregators,urbanpiper}', '{}'), is_demo into v_hub, v_is_demo
  from restaurants where id = p_restaurant;
  return case
    when v_is_demo then '{"refusal": {"ok": true, "message": "Demo restaurant: this is simulated, nobody was asked"}}'
    when v_hub -> 'enabled' is distinct from 'true'
      then '{"refusal": {"ok": false, "message": "Connect UrbanPiper and save it first"}}'
    when urbanpiper_gap(v_hub, v_key) is not null
      then jsonb_build_object('refusal', jsonb_build_object('ok', false, 'message', urbanpiper_gap(v_hub, v_key) || ', then save'))
    else jsonb_build_object('hub', v_hub, 'key', v_key)
  end;
end $$;

-- Records what UrbanPiper was asked, and returns what the screen says about it.
create or replace function close_urbanpiper(p_restaurant uuid, p_event text, p_reference text, p_answer jsonb, p_done text)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_refusal text := partner_refusal('UrbanPiper', p_answer);
begin
  insert into aggregator_webhook_logs
    (restaurant_id, direction, provider, event_type, external_id, http_status, processed, error_message)
  values (p_restaurant, 'outbound', 'urbanpiper', p_event, left(p_reference, 200),
    nullif((p_answer ->> 'status')::integer, 0), v_refusal is null, v_refusal);
  return jsonb_build_object('ok', v_refusal is null, 'status', p_answer -> 'status', 'message', coalesce(v_refusal, p_done));
end $$;

-- The whole menu as UrbanPiper takes it: what is missing in it leaves the apps. Where prices include the tax, none is
-- named, since it would be added on top.
create or replace function urbanpiper_menu(p_restaurant uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    'flush_categories', true, 'flush_items', true, 'flush_option_groups', true, 'flush_options', true, 'flush_taxes', true,
    'categories', (
      select coalesce(jsonb_agg(jsonb_strip_nulls(jsonb_build_object('ref_id', id, 'name', name, 'active', true,
        'sort_order', sort_order, 'parent_ref_id', parent_id)) order by sort_order, id), '[]')
      from menu_categories where restaurant_id = r.id),
    'items', (
      select coalesce(jsonb_agg(jsonb_build_object('ref_id', id, 'title', name, 'description', coalesce(description, ''),
        'price', price, 'available', available and (stock_qty is distinct from 0 or not counts_portions(r.settings)), 'sold_at_store', true,
        'current_stock', case when counts_portions(r.settings) then coalesce(stock_qty, -1) else -1 end, 'sort_order', sort_order,
        'food_type', case
          when diet_labels && '{non-veg,nonveg,non_veg}' then 2 when diet_labels && '{egg,contains-egg}' then 3
          when diet_labels && '{veg,vegetarian,vegan,jain}' then 1 else 4 end,
        'category_ref_ids', array_remove(array[category_id], null),
        'fulfillment_modes', array['delivery', 'pickup']) order by sort_order, id), '[]')
      from menu_items where restaurant_id = r.id),
    'option_groups', (
      select coalesce(jsonb_agg(jsonb_build_object('ref_id', id, 'title', name, 'active', true, 'sort_order', sort_order,
        'min_selectable', min_select, 'max_selectable', case max_select when 0 then -1 else max_select end,
        'item_ref_ids', array(select item_id from item_modifier_groups where group_id = g.id order by item_id))
        order by sort_order, id), '[]')
      from modifier_groups g where restaurant_id = r.id),
    'options', (
      select coalesce(jsonb_agg(jsonb_build_object('ref_id', id, 'title', name, 'price', price_delta, 'available', true,
        'sold_at_store', true, 'sort_order', sort_order, 'opt_grp_ref_ids', array[group_id]) order by sort_order, id), '[]')
      from modifiers where restaurant_id = r.id),
    'taxes', (
      select coalesce(jsonb_agg(jsonb_build_object('code', 'TAX_' || round(rate, greatest(min_scale(rate), 2)),
        'title', trim_scale(rate) || '% tax', 'active', true,
        'description', '', 'structure', jsonb_build_object('value', rate), 'item_ref_ids', dishes) order by rate), '[]')
      from (
        select coalesce(t.rate, r.default_tax_rate) as rate, array_agg(m.id order by m.id) as dishes
        from menu_items m left join tax_rates t on t.id = m.tax_rate_id
        where m.restaurant_id = r.id and not r.price_includes_tax
        group by 1
      ) rates where rate > 0))
  from restaurants r where r.id = p_restaurant
$$;

create or replace function sync_aggregator_menu_catalogue(p_restaurant_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_open jsonb := open_urbanpiper(p_restaurant_id);
  v_menu jsonb;
  v_answer jsonb;
begin
  if v_open ? 'refusal' then return v_open -> 'refusal'; end if;
  v_menu := urbanpiper_menu(p_restaurant_id);
  if v_menu -> 'items' = '[]' then return '{"ok": false, "message": "The menu has no dishes yet"}'; end if;
  v_answer := ask_urbanpiper(v_open -> 'hub', v_open ->> 'key', 'POST',
    format('/external/api/v1/inventory/locations/%s/', url_encode(btrim(v_open #>> '{hub,store_ref_id}'))), v_menu);
  return close_urbanpiper(p_restaurant_id, 'menu_push', v_answer #>> '{json,reference}', v_answer,
    format('UrbanPiper took the menu with %s dishes', jsonb_array_length(v_menu -> 'items')));
end $$;

-- With each report UrbanPiper sends the signing secret, so the address must be this restaurant's own, as saved.
create or replace function register_urbanpiper_webhooks(p_restaurant_id uuid, p_webhook_url text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_open jsonb := open_urbanpiper(p_restaurant_id);
  v_secret text := restaurant_secret(p_restaurant_id, 'aggregators.urbanpiper.webhook_secret');
  v_known jsonb;
  v_id text;
  v_answer jsonb;
  v_event text;
  v_result jsonb;
begin
  if v_open ? 'refusal' then return v_open -> 'refusal'; end if;
  if p_webhook_url is distinct from v_open #>> '{hub,webhook_url}'
    or p_webhook_url !~ ('^https?://[^\s?#]+/api/webhooks/aggregators/urbanpiper/' || p_restaurant_id || '$') then
    return '{"ok": false, "message": "The webhook address has changed. Save the settings first."}';
  elsif v_secret is null then
    return '{"ok": false, "message": "Create the signing secret first, with Copy & Use"}';
  end if;

  -- Registered twice, every order would come twice.
  v_known := ask_urbanpiper(v_open -> 'hub', v_open ->> 'key', 'GET', '/external/api/v1/webhooks/');
  if partner_refusal('UrbanPiper', v_known) is not null then
    return close_urbanpiper(p_restaurant_id, 'webhooks', null, v_known, null);
  end if;
  foreach v_event in array array['order_placed', 'order_status_update', 'rider_status_update'] loop
    select hook ->> 'id' into v_id from jsonb_path_query(v_known, '$.json.**{0 to 2} ? (exists (@.event_type))') hook
    where hook ->> 'event_type' = v_event and hook ->> 'url' = p_webhook_url limit 1;
    v_answer := ask_urbanpiper(v_open -> 'hub', v_open ->> 'key', case when v_id is null then 'POST' else 'PUT' end,
      '/external/api/v1/webhooks/' || case when v_id is null then '' else url_encode(v_id) || '/' end, jsonb_build_object(
        'event_type', v_event, 'url', p_webhook_url, 'active', true, 'retrial_interval_units', 'seconds',
        'headers', jsonb_build_object('content-type', 'application/json', 'x_api_token', v_secret)));
    v_result := close_urbanpiper(p_restaurant_id, 'webhook ' || v_event, v_answer #>> '{json,webhook_id}', v_answer,
      'UrbanPiper now sends orders and rider updates here');
    exit when v_result -> 'ok' = 'false';
  end loop;
  return v_result;
end $$;

create or replace function toggle_aggregator_store_status(p_restaurant_id uuid, p_action text, p_platforms text[])
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_open jsonb := open_urbanpiper(p_restaurant_id);
  v_names text := (select string_agg(partner_name(platform), ', ') from unnest(p_platforms) platform);
  v_answer jsonb;
begin
  if p_action is null or p_action not in ('enable', 'disable') then
    raise exception 'Online orders are paused or resumed' using errcode = '22023';
  elsif v_names is null or not p_platforms <@ array['swiggy', 'zomato', 'magicpin'] then
    raise exception 'Online orders are paused at Swiggy, Zomato and Magicpin' using errcode = '22023';
  end if;
  if v_open ? 'refusal' then return v_open -> 'refusal'; end if;
  v_answer := ask_urbanpiper(v_open -> 'hub', v_open ->> 'key', 'POST', '/hub/api/v1/location/', jsonb_build_object(
    'location_ref_id', btrim(v_open #>> '{hub,store_ref_id}'), 'platforms', p_platforms, 'action', p_action));
  return close_urbanpiper(p_restaurant_id, 'store_' || p_action, array_to_string(p_platforms, ', '), v_answer,
    format(case p_action when 'disable' then 'Online orders are paused at %s' else 'Online orders are on again at %s' end, v_names));
end $$;

grant execute on function verify_aggregator_credentials, sync_aggregator_menu_catalogue, register_urbanpiper_webhooks,
  toggle_aggregator_store_status to authenticated;
