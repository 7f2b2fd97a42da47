-- A restaurant's settings: how they are saved, who may change which, what its head office has
-- locked, where the secrets among them lie, and what was changed when. And what a person or a
-- platform admin sets about themselves.

-- Secrets ---------------------------------------------------------------------------------

-- Written through the settings, read by server functions only.
create table if not exists restaurant_secrets (
  restaurant_id uuid not null references restaurants on delete cascade,
  path text not null,
  value text not null check (value <> ''),
  primary key (restaurant_id, path)
);
alter table restaurant_secrets enable row level security;
revoke all on restaurant_secrets from anon, authenticated;

-- A list, because names tell nothing: one provider's `api_key` is public, another's is secret.
create or replace function secret_settings() returns setof text language sql immutable as $$
  select unnest(array[
    'payments.upi.webhook_secret', 'payments.upi.vision_api_key',
    'sms_gateway.twilio.auth_token', 'sms_gateway.vonage.api_secret',
    'sms_gateway.messagebird.api_key', 'sms_gateway.generic_webhook.auth_header',
    'smtp.password'
  ])
  union all
  select format('payments.%s.%s', provider, name) from gateway_keys_named(), unnest(array[secret_name, 'webhook_secret']) name
  union all
  -- One service speaks for several partners.
  select format('aggregators.%s.%s', partner, name)
  from unnest(delivery_partners() || 'urbanpiper'::text) partner, unnest('{api_key, webhook_secret}'::text[]) name
$$;

-- For server functions: the stored value, or null.
create or replace function restaurant_secret(p_restaurant uuid, p_path text) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select value from restaurant_secrets where restaurant_id = p_restaurant and path = p_path
$$;

-- Who sells at a restaurant, as gateways and delivery partners know him: each owner has accounts of his own there. What was
-- begun there notes whose they were, and ends with his keys, also once he has sold the store. The first one has the
-- restaurant's own id, and no row until then.
create table if not exists merchants (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  -- His account with the head office, since he has sold the store. By it his keys and settings are found (`hand_over_store`).
  account_id uuid
);
create unique index if not exists merchants_present_idx on merchants (restaurant_id) where account_id is null;
alter table merchants enable row level security;
revoke all on merchants from anon, authenticated;

create or replace function present_merchant(p_restaurant uuid) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((select id from merchants where restaurant_id = p_restaurant and account_id is null), p_restaurant)
$$;
create or replace function note_merchant() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.merchant_id := present_merchant(new.restaurant_id);
  return new;
end $$;

-- For server functions, never for people: whoever has the store now reads nothing of a seller's. Null stands for the present owner.
create or replace function merchants_secret(p_restaurant uuid, p_merchant uuid, p_path text) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select restaurant_secret(p_restaurant, concat_ws('.', (select account_id from merchants where id = p_merchant), p_path))
$$;
create or replace function merchants_settings(p_restaurant uuid, p_merchant uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select case when m.account_id is null then r.settings
    else (select kept -> 'settings' from franchise_accounts where id = m.account_id) end
  from restaurants r left join merchants m on m.id = p_merchant where r.id = p_restaurant
$$;

create or replace function store_restaurant_secret(p_restaurant uuid, p_path text, p_value text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if coalesce(btrim(p_value), '') = '' then
    delete from restaurant_secrets where restaurant_id = p_restaurant and path = p_path;
  else
    insert into restaurant_secrets (restaurant_id, path, value) values (p_restaurant, p_path, p_value)
    on conflict (restaurant_id, path) do update set value = excluded.value;
  end if;
end $$;

-- `{payments,stripe,secret_key}` becomes `{payments,stripe,has_secret_key}`.
create or replace function beside_secret(p_path text, p_format text) returns text[]
language sql immutable as $$
  select keys[1:cardinality(keys) - 1] || format(p_format, keys[cardinality(keys)])
  from string_to_array(p_path, '.') keys
$$;

-- What clients may send and see of the secrets: nothing of a value.
create or replace function without_secrets(p_settings jsonb) returns jsonb
language plpgsql immutable as $$
declare
  v_path text;
begin
  for v_path in select secret_settings() loop
    p_settings := p_settings #- string_to_array(v_path, '.')
      #- beside_secret(v_path, 'has_%s') #- beside_secret(v_path, '%s_hint');
  end loop;
  return p_settings;
end $$;

-- In place of each stored secret the settings say that there is one, and how it ends.
create or replace function with_secret_hints(p_restaurant uuid, p_settings jsonb) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_secret restaurant_secrets;
begin
  p_settings := without_secrets(p_settings);
  -- Those of a partner who has sold the store lie there under other names (`hand_over_store`).
  for v_secret in select * from restaurant_secrets where restaurant_id = p_restaurant and path in (select secret_settings()) loop
    p_settings := merge_settings(p_settings, nested_value(beside_secret(v_secret.path, 'has_%s'), 'true'));
    p_settings := merge_settings(p_settings, nested_value(beside_secret(v_secret.path, '%s_hint'),
      to_jsonb(case when length(v_secret.value) < 4 then '' else '••••' || right(v_secret.value, 4) end)));
  end loop;
  return with_ai_key_hints(p_restaurant, p_settings);
end $$;

create or replace function nested_value(p_path text[], p_value jsonb) returns jsonb
language sql immutable as $$
  select case when cardinality(p_path) = 0 then p_value
    else jsonb_build_object(p_path[1], nested_value(p_path[2:], p_value)) end
$$;

-- Stores the secrets that a patch carries and names their sections: text replaces, empty text
-- clears, nothing keeps.
create or replace function take_secrets(p_restaurant uuid, p_patch jsonb) returns text[]
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_path text;
  v_value jsonb;
  v_sections text[] := '{}';
begin
  for v_path in select secret_settings() loop
    v_value := p_patch #> string_to_array(v_path, '.');
    if jsonb_typeof(v_value) = 'string' then
      perform store_restaurant_secret(p_restaurant, v_path, v_value #>> '{}');
      v_sections := v_sections || ('settings.' || split_part(v_path, '.', 1));
    end if;
  end loop;
  return v_sections;
end $$;

-- The place that a secret was given for; null where a service has only its own.
create or replace function secret_place(p_settings jsonb, p_path text) returns text language sql immutable as $$
  select nullif(btrim(case
    when p_path = 'smtp.password' then concat_ws(' ', p_settings #>> '{smtp,host}', p_settings #>> '{smtp,username}')
    when p_path = 'sms_gateway.generic_webhook.auth_header' then p_settings #>> '{sms_gateway,generic_webhook,endpoint_url}'
    when p_path like 'aggregators.urbanpiper.%' then p_settings #>> '{aggregators,urbanpiper,base_url}'
    when p_path like 'aggregators.%.api_key' then (
      select concat_ws(' ', place, case when voucher_host <> coalesce(substring(place from '^\s*(https?://[^/?#]+)'), '') then voucher_host end)
      from (select coalesce(partner ->> 'api_base_url', partner ->> 'status_callback_url') as place,
          -- Vouchers are checked with the same key.
          substring(partner ->> 'voucher_verify_url' from '^\s*(https?://[^/?#]+)') as voucher_host
        from (select p_settings #> array['aggregators', split_part(p_path, '.', 2)] as partner) stored) places)
  end), '')
$$;

-- Where a save names another place, the secret has to be given again: whoever may change the address must not learn
-- the secret by it.
create or replace function forget_moved_secrets(p_restaurant uuid, p_before jsonb, p_after jsonb, p_patch jsonb)
returns void language sql security definer set search_path = public, pg_temp as $$
  delete from restaurant_secrets
  where restaurant_id = p_restaurant and coalesce(p_patch #>> string_to_array(path, '.'), '') = ''
    and secret_place(p_before, path) is distinct from secret_place(p_after, path)
$$;

-- The UPI gateway's signing secret is also kept where older records had it. Both stay equal while
-- the gateway stays the same; one gateway's secret never becomes another's.
create or replace function mirror_upi_secret(p_restaurant uuid, p_before jsonb, p_after jsonb, p_patch jsonb)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_upi constant text := 'payments.upi.webhook_secret';
  v_gateway text := p_after #>> '{payments,upi,webhook_provider}';
  v_own text := 'payments.' || v_gateway || '.webhook_secret';
  v_is_cleared boolean;
begin
  if v_gateway is null or v_gateway not in ('cashfree', 'razorpay') then return; end if;
  v_is_cleared := '' in (
    p_patch #>> string_to_array(v_own, '.'),
    p_patch #>> string_to_array(v_upi, '.'));
  if v_is_cleared then
    perform store_restaurant_secret(p_restaurant, v_own, null);
  elsif restaurant_secret(p_restaurant, v_own) is null
    and v_gateway = p_before #>> '{payments,upi,webhook_provider}' then
    perform store_restaurant_secret(p_restaurant, v_own, restaurant_secret(p_restaurant, v_upi));
  end if;
  perform store_restaurant_secret(p_restaurant, v_upi, restaurant_secret(p_restaurant, v_own));
end $$;

-- A new key says itself whether it is for tests.
create or replace function test_mode_of_keys(p_patch jsonb) returns jsonb language sql immutable as $$
  select jsonb_build_object('payments',
    coalesce(jsonb_object_agg(gateway, jsonb_build_object('test_mode', key like any (test_prefixes))), '{}'))
  from (values
    ('stripe', p_patch #>> '{payments,stripe,secret_key}',
      array['sk\_test\_%', 'rk\_test\_%'], array['sk\_live\_%', 'rk\_live\_%']),
    ('cashfree', p_patch #>> '{payments,cashfree,secret_key}',
      array['cfsk\_ma\_test\_%'], array['cfsk\_ma\_prod\_%'])
  ) keys (gateway, key, test_prefixes, live_prefixes)
  where key like any (test_prefixes || live_prefixes)
$$;

-- Merging and history -----------------------------------------------------------------------

-- Sections that are one thing: a save replaces them as a whole, and their history keeps them whole. What is left of
-- the one before would become a part of the new one.
create or replace function whole_settings() returns text[] language sql immutable as $$
  select array['workflows', 'receipt_template']
$$;

-- Objects merge, everything else replaces, nothing is ever deleted. The client knows the same rule.
create or replace function merge_settings(p_base jsonb, p_patch jsonb) returns jsonb
language sql immutable as $$
  select case when jsonb_typeof(p_base) = 'object' and jsonb_typeof(p_patch) = 'object' then
    p_base || coalesce(
      (select jsonb_object_agg(key, merge_settings(p_base -> key, value)) from jsonb_each(p_patch)), '{}')
    else p_patch end
$$;

-- The part of a value that differs from another one, as a patch that would bring it back: a patch
-- can't delete, so what the other one had added comes back as null.
create or replace function changed_part(p_value jsonb, p_other jsonb) returns jsonb
language sql immutable as $$
  select case
    when 'object' in (jsonb_typeof(p_value), jsonb_typeof(p_other))
      and coalesce(jsonb_typeof(p_value), 'null') in ('object', 'null')
      and coalesce(jsonb_typeof(p_other), 'null') in ('object', 'null') then (
        select coalesce(jsonb_object_agg(key, changed_part(p_value -> key, p_other -> key)), '{}')
        from (
          select jsonb_object_keys(case jsonb_typeof(p_value) when 'object' then p_value else '{}' end)
          union
          select jsonb_object_keys(case jsonb_typeof(p_other) when 'object' then p_other else '{}' end)
        ) keys (key)
        where coalesce(p_value -> key, 'null') <> coalesce(p_other -> key, 'null'))
    else coalesce(p_value, 'null')
  end
$$;

-- The same for two records of all settings.
create or replace function changed_settings(p_record jsonb, p_other jsonb) returns jsonb
language sql immutable as $$
  select coalesce(jsonb_object_agg(key, case
    when key = any (select 'settings.' || unnest(whole_settings())) then coalesce(p_record -> key, 'null')
    else value end), '{}')
  from jsonb_each(changed_part(p_record, p_other))
$$;

create table if not exists restaurant_settings_history (
  id bigint generated always as identity primary key,
  restaurant_id uuid not null references restaurants on delete cascade,
  changed_at timestamptz not null default now(),
  changed_by uuid references auth.users on delete set null,
  section text not null default 'general',
  summary text,
  changed_keys text[] not null default '{}',
  before_value jsonb not null default '{}',
  after_value jsonb not null default '{}'
);
create index if not exists restaurant_settings_history_idx on restaurant_settings_history (restaurant_id, changed_at desc);
alter table restaurant_settings_history enable row level security;
revoke all on restaurant_settings_history from anon, authenticated;
grant select on restaurant_settings_history to authenticated;
drop policy if exists restaurant_settings_history_select on restaurant_settings_history;
create policy restaurant_settings_history_select on restaurant_settings_history for select to authenticated
  using (restaurant_id in (select my_restaurants_with('settings')));

create or replace function settings_columns() returns text[] language sql immutable as $$
  select array['name', 'legal_name', 'currency', 'locale', 'timezone', 'business_day_start', 'address',
    'default_tax_rate', 'price_includes_tax', 'lat', 'lng', 'geofence_radius']
$$;

-- All that the settings screens own, flat: columns by name, settings as `settings.<section>`.
create or replace function settings_record(p_restaurant restaurants) returns jsonb
language sql immutable as $$
  select jsonb_object_agg(key, value) from (
    select key, value from jsonb_each(to_jsonb(p_restaurant)) where key = any (settings_columns())
    union all
    select 'settings.' || key, value from jsonb_each(p_restaurant.settings)
  ) parts
$$;

-- Rights and locks --------------------------------------------------------------------------

create or replace function changes_only(p_change jsonb, p_key text) returns boolean
language sql immutable as $$
  select case jsonb_typeof(p_change) when 'object' then p_change - p_key = '{}' else false end
$$;

-- Most settings need the permission `settings`. Whoever runs payroll, marketing or the till also
-- changes the few that their own screen shows.
create or replace function may_change_setting(p_restaurant uuid, p_key text, p_change jsonb) returns boolean
language sql stable as $$
  select has_restaurant_permission(p_restaurant, 'settings') or case p_key
    when 'settings.payroll_country' then has_restaurant_permission(p_restaurant, 'payroll')
    when 'settings.loyalty' then has_restaurant_permission(p_restaurant, 'marketing')
    when 'settings.reward_mode' then has_restaurant_permission(p_restaurant, 'marketing')
    when 'settings.receipt' then changes_only(p_change, 'auto_print_on_payment')
      and has_restaurant_permission(p_restaurant, 'pos')
    else false
  end
$$;

-- Functions that write what a head office has decided say so; everything else is somebody's form.
create or replace function is_form_write() returns boolean language sql stable as $$
  select coalesce(current_setting('chain.writes_terms', true), '') <> 'yes'
$$;

-- Also for other tables whose rows a head office can lock.
create or replace function refuse_locked_change(p_restaurant uuid, p_policy_key text, p_what text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if is_form_write() and is_bound_by_head_office(p_restaurant) and hq_policy_state(p_restaurant, p_policy_key) <> 'editable' then
    raise exception 'Your head office decides about %', p_what using errcode = '42501';
  end if;
end $$;

-- For what goes on under every rule until a head office switches it off for its outlets.
create or replace function refuse_unavailable(p_restaurant uuid, p_module text, p_what text) returns void
language plpgsql stable as $$
begin
  -- Nearly everybody works in a restaurant without a head office, and the kitchen asks with each tap.
  if exists (select from restaurants where id = p_restaurant and parent_franchise_id is not null)
    and hq_policy_state(p_restaurant, p_module) = 'unavailable' and is_bound_by_head_office(p_restaurant) then
    raise exception 'Your head office has switched off % for its outlets', p_what using errcode = '42501';
  end if;
end $$;

-- The menu and coupons are the head office's until it leaves them to an outlet: by its policy, else by
-- any of these flags in the outlet's terms.
create or replace function outlet_may(p_restaurant uuid, p_policy_key text, variadic p_flags text[]) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_policy record := hq_policy(p_restaurant, p_policy_key);
begin
  return case
    when v_policy.source in ('standalone', 'hq_self') or not is_bound_by_head_office(p_restaurant) then true
    when v_policy.source in ('outlet_override', 'hq_policy') then v_policy.state = 'editable'
    else exists (
      select from restaurants r, unnest(p_flags) flag where r.id = p_restaurant and r.franchise_policies -> flag = 'true')
  end;
end $$;

-- What a bill says of who sells is an outlet's own, whatever its head office locks.
create or replace function seller_receipt_fields() returns text[] language sql immutable as $$
  select array['tax_id']
$$;

-- How receipts look where somebody else sells from now on. Where these sellers wrote their own name, address or tax number
-- into a layout, the new one's stand there; a header or footer goes without them.
drop function if exists receipts_for_partner(restaurants);
create or replace function receipts_for_partner(p_settings jsonb, variadic p_sellers restaurants[]) returns jsonb
language plpgsql stable as $$
declare
  v_receipt text := (p_settings -> 'receipt') - seller_receipt_fields();
  v_layouts text := jsonb_strip_nulls(jsonb_build_object('receipt_template', p_settings -> 'receipt_template',
    'receipt_templates', p_settings -> 'receipt_templates'));
  v_own record;
begin
  for v_own in
    select substr(value, 2, length(value) - 2) as value, token from (
      select to_json(btrim(value))::text as value, token from unnest(p_sellers) seller, lateral (values
        (seller.settings #>> '{receipt,tax_id}', '{{tax_id}}'),
        -- A name that the brand bears, too, is no seller's alone.
        (case when position(lower(btrim(seller.legal_name)) in lower(seller.name)) = 0 then seller.legal_name end, '{{legal_name}}'),
        (seller.address, '{{restaurant_address}}')) own (value, token)
      where length(btrim(value)) > 3
    ) written order by length(value) desc
  loop
    v_receipt := replace(v_receipt, v_own.value, '');
    v_layouts := replace(v_layouts, v_own.value, v_own.token);
  end loop;
  return jsonb_strip_nulls(jsonb_build_object('receipt', v_receipt::jsonb)) || v_layouts::jsonb;
end $$;

-- The rule of a head office that a setting falls under, and what people call it; null for what is always the outlet's.
-- Some sections hold parts of two: `p_part` is a key in one.
drop function if exists setting_rule(text, jsonb);
create or replace function setting_rule(p_key text, p_part text default null, out policy_key text, out what text)
language plpgsql immutable as $$
begin
  case
    when p_key in ('name', 'legal_name', 'address', 'lat', 'lng', 'settings.onboarding')
      or (p_key = 'settings.receipt' and p_part = any (seller_receipt_fields() || 'auto_print_on_payment'::text)) then
      null;
    when p_key in ('default_tax_rate', 'price_includes_tax') then
      policy_key := 'settings.tax';
      what := 'taxes';
    when p_key = 'settings.payments' then
      policy_key := 'settings.payments';
      what := 'payment methods';
    when p_key in ('settings.workflows', 'settings.kitchen_flow')
      -- Whether a waiter looks at guests' orders first is a step of the journey.
      or (p_key = 'settings.qr' and p_part = 'require_confirmation') then
      policy_key := 'settings.service_workflow';
      what := 'the service workflow';
    when p_key in ('settings.branding', 'settings.receipt', 'settings.receipt_template', 'settings.receipt_templates') then
      policy_key := 'receipt.branding';
      what := 'receipts and branding';
    when p_key = 'settings.offers' then
      policy_key := 'pricing.discounts';
      what := 'discounts';
    when p_key in ('settings.loyalty', 'settings.reward_mode') then
      policy_key := 'loyalty.rules';
      what := 'the loyalty programme';
    when p_key in ('settings.aggregators', 'settings.sms_gateway', 'settings.smtp') then
      policy_key := 'integrations';
      what := 'delivery apps, SMS and email';
    when p_key = 'settings.birthday_email' then
      policy_key := 'marketing.campaigns';
      what := 'messages to many guests';
    when p_key = 'settings.payroll_country' then
      policy_key := 'payroll.rules';
      what := 'pay rules';
    else
      policy_key := 'settings';
      what := 'these settings';
  end case;
end $$;

create or replace function parts_of_setting(p_change jsonb) returns setof text language sql immutable as $$
  select jsonb_object_keys(p_change) where jsonb_typeof(p_change) = 'object' and p_change <> '{}'
  union all select null where jsonb_typeof(p_change) is distinct from 'object' or p_change = '{}'
$$;

drop function if exists refuse_locked_setting(uuid, text, jsonb);
-- Functions write other settings, too, while those who set the outlet up may not: `p_is_form` tells.
create or replace function refuse_locked_setting(p_restaurant uuid, p_key text, p_change jsonb, p_is_form boolean default true)
returns void language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform refuse_locked_change(p_restaurant, policy_key, what)
  from (select distinct r.* from parts_of_setting(p_change) part, setting_rule(p_key, part) r) rules
  where policy_key is not null and (p_is_form or policy_key <> 'settings');
end $$;

-- What is left of a change, keyed as in the history, when everything goes that the head office decides.
create or replace function open_settings(p_restaurant uuid, p_changes jsonb) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  with parts as (
    select c.key, c.value, part, not coalesce(is_bound_by_head_office(p_restaurant)
      and hq_policy_state(p_restaurant, (setting_rule(c.key, part)).policy_key) <> 'editable', false) as is_open
    from jsonb_each(p_changes) c, parts_of_setting(c.value) part
  )
  select coalesce(jsonb_object_agg(key, value), '{}') from (
    select key, case when bool_and(is_open) then (array_agg(value))[1]
      else jsonb_object_agg(part, value -> part) filter (where is_open and part is not null) end as value
    from parts group by key
  ) sections where value is not null
$$;

drop trigger if exists trg_restaurants_settings on restaurants;
drop trigger if exists trg_restaurants_settings_by_hand on restaurants;
drop function if exists guard_restaurant_settings();
create or replace function refuse_locked_settings(p_new restaurants, p_old restaurants, p_is_form boolean) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  -- Without a head office nothing is locked.
  if p_old.parent_franchise_id is null and p_old.account_type <> 'franchisee' then return; end if;
  perform refuse_locked_setting(p_new.id, key, value, p_is_form)
  from jsonb_each(changed_part(settings_record(p_new), settings_record(p_old)));
end $$;

drop trigger if exists trg_restaurants_direct_settings on restaurants;
drop function if exists refuse_direct_settings();

create or replace function guard_tax_rates() returns trigger language plpgsql as $$
begin
  perform refuse_locked_change(coalesce(new.restaurant_id, old.restaurant_id), 'settings.tax', 'taxes');
  return coalesce(new, old);
end $$;
create or replace trigger trg_tax_rates_locked before insert or update or delete on tax_rates
  for each row execute function guard_tax_rates();

-- Saving ------------------------------------------------------------------------------------

create or replace function save_settings(p_restaurant uuid, p_columns jsonb, p_patch jsonb,
  p_merges boolean, p_section text, p_summary text) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_columns jsonb := coalesce(p_columns, '{}');
  v_patch jsonb := coalesce(p_patch, '{}');
  v_old restaurants;
  v_new restaurants;
  v_before jsonb;
  v_after jsonb;
  v_changed text[];
  v_key text;
begin
  if not has_restaurant_access(p_restaurant) then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  if jsonb_typeof(v_columns) <> 'object' or jsonb_typeof(v_patch) <> 'object' then
    raise exception 'Settings are saved as an object' using errcode = '22023';
  end if;
  select * into v_old from restaurants where id = p_restaurant for update;
  select key into v_key from jsonb_object_keys(v_columns) key where key <> all (settings_columns()) limit 1;
  if found then
    raise exception 'The settings have no column %', v_key using errcode = '42501';
  end if;

  select * into v_new from jsonb_populate_record(v_old, v_columns);
  if coalesce(btrim(v_new.name), '') = '' then raise exception 'A restaurant needs a name'; end if;
  v_new.settings := case
    when p_merges then merge_settings(
      v_old.settings - array(select key from jsonb_object_keys(v_patch) key where key = any (whole_settings())),
      without_secrets(v_patch))
    else v_old.settings || without_secrets(v_patch)
  end;
  v_changed := take_secrets(p_restaurant, v_patch);
  perform forget_moved_secrets(p_restaurant, v_old.settings, v_new.settings, v_patch);
  if v_patch ? 'payments' then
    v_new.settings := merge_settings(v_new.settings, test_mode_of_keys(v_patch));
    perform mirror_upi_secret(p_restaurant, v_old.settings, v_new.settings, v_patch);
  end if;
  v_new.settings := with_secret_hints(p_restaurant, v_new.settings);

  v_before := changed_settings(settings_record(v_old), settings_record(v_new));
  v_after := changed_settings(settings_record(v_new), settings_record(v_old));
  v_changed := array(select unnest(v_changed) union select jsonb_object_keys(v_after));
  if v_changed = '{}' then return v_old; end if;
  foreach v_key in array v_changed loop
    if not may_change_setting(p_restaurant, v_key, v_after -> v_key) then
      raise exception 'Your role may not change these settings' using errcode = '42501';
    end if;
  end loop;
  -- A new secret can leave all that one sees of it as it was: the lock on it is asked for here.
  perform refuse_locked_setting(p_restaurant, key, v_after -> key) from unnest(v_changed) key;

  update restaurants set
    name = v_new.name, legal_name = v_new.legal_name, currency = v_new.currency, locale = v_new.locale,
    timezone = v_new.timezone, business_day_start = v_new.business_day_start, address = v_new.address,
    default_tax_rate = v_new.default_tax_rate, price_includes_tax = v_new.price_includes_tax,
    lat = v_new.lat, lng = v_new.lng, geofence_radius = v_new.geofence_radius, settings = v_new.settings
  where id = p_restaurant returning * into v_new;
  insert into restaurant_settings_history
    (restaurant_id, changed_by, section, summary, changed_keys, before_value, after_value)
  values (p_restaurant, person_at_terminal(), coalesce(nullif(p_section, ''), 'general'), p_summary,
    v_changed, v_before, v_after);
  return v_new;
end $$;

-- What is changed in the table by hand stands in the history, too: a tax of nothing, and the old one again by the evening.
create or replace function record_settings_by_hand(p_new restaurants, p_old restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_after constant jsonb := changed_settings(settings_record(p_new), settings_record(p_old));
begin
  if v_after = '{}' then return; end if;
  insert into restaurant_settings_history (restaurant_id, changed_by, section, changed_keys, before_value, after_value)
  values (p_new.id, person_at_terminal(), 'general', array(select jsonb_object_keys(v_after)),
    changed_settings(settings_record(p_old), settings_record(p_new)), v_after);
end $$;

drop function if exists save_restaurant_settings_deep_patch(uuid, jsonb, jsonb, text, text);
-- A list is one value, and a patch replaces it. Where its lines are fields of their own, `p_shown` says how it was when the form
-- was opened: what a colleague has added since stays.
create or replace function save_restaurant_settings_deep_patch(p_restaurant_id uuid,
  p_columns jsonb default '{}', p_settings_patch jsonb default '{}',
  p_section text default 'general', p_summary text default null, p_shown jsonb default null) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_settings jsonb;
begin
  if jsonb_typeof(p_shown) = 'object' and jsonb_typeof(p_settings_patch) = 'object' and has_restaurant_access(p_restaurant_id) then
    select settings into v_settings from restaurants where id = p_restaurant_id for update;
    select p_settings_patch || coalesce(jsonb_object_agg(key, merged_form(value, p_shown -> key, null, v_settings -> key)), '{}')
    into p_settings_patch from jsonb_each(p_settings_patch) where p_shown ? key;
  end if;
  return save_settings(p_restaurant_id, p_columns, p_settings_patch, true, p_section, p_summary);
end $$;

-- Replaces each section that the patch names as a whole.
create or replace function save_restaurant_settings_patch(p_restaurant_id uuid,
  p_columns jsonb default '{}', p_settings_patch jsonb default '{}') returns restaurants
language sql security definer set search_path = public, pg_temp as $$
  select save_settings(p_restaurant_id, p_columns, p_settings_patch, false, null, null)
$$;

-- What people set about themselves ------------------------------------------------------------

-- Two devices may save at the same moment: each brings only the keys that it changed.
create or replace function save_preferences(p_patch jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if jsonb_typeof(p_patch) is distinct from 'object' then
    raise exception 'Preferences are saved as an object' using errcode = '22023';
  end if;
  if (terminal_hands()).is_locked then raise exception 'This terminal is locked' using errcode = '42501'; end if;
  update profiles set preferences = preferences || p_patch where id = auth.uid();
end $$;

-- A platform admin who enters a restaurant leaves a trace there.
create or replace function log_impersonation(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not is_platform_admin() then
    raise exception 'Only the platform''s administrators support a restaurant' using errcode = '42501';
  end if;
  perform write_audit(p_restaurant, 'impersonation_started', 'restaurant', p_restaurant);
end $$;

-- The demo's accounts are shared, so a visit ends its own sign-in and no other.
create or replace function end_internal_demo_session() returns void
language sql security definer set search_path = public, pg_temp as $$
  delete from auth.sessions where user_id = auth.uid() and id::text = auth.jwt() ->> 'session_id'
$$;

grant execute on function refuse_locked_change, outlet_may, save_restaurant_settings_deep_patch,
  save_restaurant_settings_patch, save_preferences, log_impersonation, end_internal_demo_session to authenticated;
