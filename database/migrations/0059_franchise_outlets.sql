-- How a restaurant becomes a head office, what its outlets may decide themselves, and how an outlet gets its menu.

-- Outlets see prices and bills of their head office in its currency.
create or replace function get_parent_franchisor_summary(p_outlet_id uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('id', hq.id, 'name', hq.name, 'currency', hq.currency)
  from restaurants outlet join restaurants hq on hq.id = outlet.parent_franchise_id
  where outlet.id = p_outlet_id and has_restaurant_access(p_outlet_id)
$$;

-- Whom an outlet had to do with before, for its own people: what they billed stands in their money.
create or replace function former_head_offices(p_outlet_id uuid) returns table (id uuid, name text, currency text)
language sql stable security definer set search_path = public, pg_temp as $$
  select hq.id, hq.name, hq.currency from restaurants hq
  where p_outlet_id in (select my_employers()) and has_restaurant_permission(p_outlet_id, 'franchise_supply')
    and hq.id is distinct from (select parent_franchise_id from restaurants where id = p_outlet_id)
    and hq.id in (select franchisor_id from franchise_invoices where franchisee_id = p_outlet_id
      union select franchisor_id from franchise_supply_orders where franchisee_id = p_outlet_id)
$$;

-- Links between head office and outlet ---------------------------------------------------------

-- What ended for an outlet when it left a head office. That may have been a slip: put right on the same business day, it comes
-- back. Later it never does. (`owner` stands in older databases for what is in `franchise_accounts` now.)
create table if not exists franchise_ended_terms (
  outlet_id uuid not null references restaurants on delete cascade,
  franchisor_id uuid not null references restaurants on delete cascade,
  what text not null check (what in ('chain', 'owner')),
  ended_at timestamptz not null default now(),
  before jsonb not null,
  primary key (outlet_id, franchisor_id, what)
);
alter table franchise_ended_terms enable row level security;
revoke all on franchise_ended_terms from anon, authenticated;

drop function if exists keep_ended_terms(restaurants, text, jsonb);
create or replace function keep_ended_terms(p_outlet restaurants, p_before jsonb) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into franchise_ended_terms values (p_outlet.id, p_outlet.parent_franchise_id, 'chain', now(), p_before)
  on conflict (outlet_id, franchisor_id, what) do update set ended_at = excluded.ended_at, before = excluded.before
$$;
-- With the head office that it has now.
drop function if exists terms_ended_today(restaurants, text);
create or replace function terms_ended_today(p_outlet restaurants) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select before from franchise_ended_terms
  where outlet_id = p_outlet.id and franchisor_id = p_outlet.parent_franchise_id and what = 'chain'
    and business_day(p_outlet.timezone, p_outlet.business_day_start, ended_at)
      = business_day(p_outlet.timezone, p_outlet.business_day_start, now())
$$;

-- The day on which an outlet leaves is billed by the head office that it leaves: another one begins with the next. Back on the
-- same day, it never left.
create or replace function first_day_in_chain(p_outlet restaurants) returns date
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((terms_ended_today(p_outlet) ->> 'joined')::date, today + case when exists (
    select from franchise_ended_terms where outlet_id = p_outlet.id and what = 'chain'
      and business_day(p_outlet.timezone, p_outlet.business_day_start, ended_at) = today) then 1 else 0 end)
  from (select business_day(p_outlet.timezone, p_outlet.business_day_start, now()) as today) t
$$;

-- What ended, with what somebody has just written. Forms send along what stood there, and an empty text for what didn't.
create or replace function with_ended_terms(p_ended jsonb, p_new jsonb, p_old jsonb) returns jsonb language sql immutable as $$
  select nullif(coalesce(nullif(p_ended, 'null'), '{}') || coalesce((select jsonb_object_agg(key, value) from jsonb_each(p_new)
    where value is distinct from coalesce(p_old -> key, '""')), '{}'), '{}')
$$;

create or replace function with_hq_names(p_policies jsonb, p_hq restaurants) returns jsonb language sql immutable as $$
  select p_policies || jsonb_build_object('_hq_name', p_hq.name, '_hq_currency', p_hq.currency)
$$;

drop trigger if exists keep_chain_terms on restaurants;
drop function if exists keep_chain_terms();
-- An outlet can't read its head office's row, so it carries a copy of what binds it.
create or replace function keep_chain_terms(p_new restaurants, p_old restaurants) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants;
  v_ended jsonb;
begin
  if p_new.account_type = 'franchise_company' and p_new.parent_franchise_id is not null then
    raise exception 'A head office can''t be the outlet of another one';
  end if;
  if p_old.id is not null and p_old.parent_franchise_id is distinct from p_new.parent_franchise_id then
    -- What it had agreed with another head office is no matter of the next one's, which begins anew.
    if p_old.parent_franchise_id is not null then
      perform name_owner(p_old);
      perform keep_ended_terms(p_old, jsonb_build_object('contract', p_old.franchise_contract,
        'joined', p_old.franchise_policies -> '_joined_on', 'policies', p_old.franchise_policies - array['_joined_on', '_hq_name', '_hq_currency'],
        'past_terms', (select jsonb_agg(to_jsonb(t)) from franchise_past_terms t where outlet_id = p_old.id)));
    end if;
    v_ended := terms_ended_today(p_new);
    p_new.franchise_contract := with_ended_terms(v_ended -> 'contract', p_new.franchise_contract, p_old.franchise_contract);
    p_new.franchise_policies := with_ended_terms(v_ended -> 'policies', p_new.franchise_policies, p_old.franchise_policies);
  end if;
  if p_new.parent_franchise_id is null then
    if p_old.parent_franchise_id is not null then
      p_new.hq_policy := null;
      p_new.franchise_policies := '{"can_modify_menu": true, "allow_local_specials": true, "can_modify_prices": true,
        "can_create_local_coupons": true, "mandatory_hq_supply": false, "enforce_brand_receipt": false}';
      -- Its menu is its own from now on: no other head office takes anything back.
      update menu_items set hq_price = null where restaurant_id = p_new.id and hq_item_id is null and hq_price is not null;
      update menu_categories set hq_category_id = null where restaurant_id = p_new.id and hq_category_id is not null;
    end if;
    return p_new;
  end if;
  select * into v_hq from restaurants where id = p_new.parent_franchise_id;
  p_new.hq_policy := v_hq.hq_policy;
  if p_old.parent_franchise_id is distinct from p_new.parent_franchise_id then
    -- Terms that nobody has set yet are written down, so that screens and server read the same.
    p_new.franchise_policies := '{"ownership_model": "FOFO", "store_format": "qsr_counter", "price_tier": "standard",
      "price_multiplier": 1, "can_modify_menu": false, "allow_local_specials": false, "can_modify_prices": false,
      "max_price_variance_pct": 0, "can_create_local_coupons": false, "mandatory_hq_supply": true,
      "enforce_brand_receipt": true}'::jsonb
      -- From this day on it owes the head office its fees.
      || jsonb_build_object('_joined_on', first_day_in_chain(p_new))
      || coalesce(p_new.franchise_policies, '{}');
  else
    -- Exceptions are granted one by one: whoever saves a whole form from an older reading takes none back.
    if is_form_write() then
      p_new.franchise_policies := coalesce(p_new.franchise_policies, '{}')
          - array['policy_overrides', 'territory_pincodes', '_joined_on']
        || coalesce((select jsonb_object_agg(key, value) from jsonb_each(p_old.franchise_policies)
          where key in ('policy_overrides', 'territory_pincodes', '_joined_on')), '{}');
    end if;
  end if;
  p_new.franchise_policies := with_hq_names(p_new.franchise_policies, v_hq);
  return p_new;
end $$;

drop trigger if exists keep_chains_currency on restaurants;
drop function if exists keep_chains_currency();
-- A head office's taxes, points and fees count in its own currency, and an outlet with another one is free of them. So its
-- owner chooses it before the first sale. Bills of a head office are in its currency, also the old ones: it keeps it.
create or replace function keep_chains_currency(p_new restaurants, p_old restaurants) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if auth.uid() is null then return; end if;
  if exists (select from franchise_invoices where franchisor_id = p_new.id) then
    raise exception '% has billed its outlets in %, and keeps this currency', p_new.name, p_old.currency;
  end if;
  if is_platform_admin() then return; end if;
  if p_new.parent_franchise_id is not null
    and exists (select from orders where restaurant_id = p_new.id and status = 'paid') then
    raise exception '% has sold in %: only the platform can change its currency', p_new.name, p_old.currency using errcode = '42501';
  end if;
end $$;

-- Where an owner's money arrives, and the services that he pays for.
create or replace function owners_accounts() returns text[] language sql immutable as $$
  select array['payments', 'aggregators', 'sms_gateway', 'smtp', 'ai']
$$;

-- What a bill says of who sells is the new owner's from now on. A company has its own at hand; a partner is asked for his, and
-- the till goes on selling meanwhile.
create or replace function sold_store(p_new restaurants, p_old restaurants) returns restaurants
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants;
begin
  select * into v_hq from restaurants where id = p_new.parent_franchise_id;
  -- The store stays where it is.
  p_old.address := null;
  -- Guests and delivery partners paid into the seller's accounts. Without an own service, mail goes through the platform's.
  p_new.settings := (p_new.settings - owners_accounts()) || receipts_for_partner(p_new.settings, v_hq, p_old);
  p_new.legal_name := null;
  if is_own_store(p_new) then
    p_new.legal_name := v_hq.legal_name;
    p_new.settings := with_tax_id(p_new.settings, v_hq.settings #>> '{receipt,tax_id}');
  end if;
  return p_new;
end $$;

drop function if exists receipt_settings;
create or replace function seller_settings(p_settings jsonb) returns jsonb language sql immutable as $$
  select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(p_settings)
  where key = any (array['receipt', 'receipt_template', 'receipt_templates'] || owners_accounts())
$$;

-- The history of the settings puts back what stood there, and guests would pay into a seller's account again.
create or replace function sales_of_stores() returns table (outlet_id uuid, at timestamptz)
language sql stable security definer set search_path = public, pg_temp as $$
  select a.outlet_id, max(a.taken_over_at) from franchise_accounts a
  where a.outlet_id in (select my_restaurants()) and a.taken_over_at is not null group by 1
$$;
create or replace function is_sellers_setting(p_keys text[]) returns boolean language sql immutable as $$
  select p_keys && array(select 'legal_name' union all select 'settings.' || key
    from unnest(array['receipt', 'receipt_template', 'receipt_templates'] || owners_accounts()) key)
$$;
grant execute on function sales_of_stores, is_sellers_setting, owners_accounts to authenticated;
drop policy if exists restaurant_settings_history_former on restaurant_settings_history;
create policy restaurant_settings_history_former on restaurant_settings_history as restrictive for select to authenticated
  using (not is_sellers_setting(changed_keys) or not exists (
    select from sales_of_stores() sale where sale.outlet_id = restaurant_id and sale.at >= changed_at));

-- What was agreed with one owner is no matter of the next one's. `p_free` are keys that hold as they were saved.
create or replace function terms_of_next_owner(p_kept jsonb, p_new jsonb, p_old jsonb, p_free text[]) returns jsonb
language sql immutable as $$
  select coalesce(with_ended_terms(nullif(p_kept, 'null') - p_free, p_new - p_free, p_old - p_free), '{}')
    || coalesce((select jsonb_object_agg(key, value) from jsonb_each(p_new) where key = any (p_free)), '{}')
$$;

-- By whom the head office knows the present owner.
create or replace function owner_of_store(p_outlet restaurants) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(nullif(btrim(p_outlet.franchise_contract ->> 'owner_name'), ''), (
    select string_agg(p.full_name, ', ' order by p.full_name) from memberships m join profiles p on p.id = m.user_id
    where m.restaurant_id = p_outlet.id and m.active and m.invited_at is null and m.role = 'franchisee_owner' and btrim(p.full_name) <> ''))
  where not is_own_store(p_outlet)
$$;
create or replace function name_owner(p_outlet restaurants) returns void
language sql security definer set search_path = public, pg_temp as $$
  update franchise_accounts set name = owner_of_store(p_outlet), legal_name = p_outlet.legal_name
  where outlet_id = p_outlet.id and is_holder and closed_at is null
$$;

drop function if exists returning_owner;
drop function if exists change_owner(restaurants, restaurants);
drop function if exists change_owner(restaurants, restaurants, jsonb);
-- A store goes from one account to another. What says who sells, where guests pay and what was agreed goes with its owner, and
-- comes back with him. The fees are those that the head office has just saved.
create or replace function hand_over_store(p_new restaurants, p_old restaurants, p_from uuid, p_to uuid) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_kept constant jsonb := (select kept from franchise_accounts where id = p_to);
  v_fees constant text[] := array(select jsonb_object_keys(contract_fees(p_new)));
  v_credit constant text[] := '{credit_limit, payment_terms_days, credit_hold_override}';
begin
  p_new := sold_store(p_new, p_old);
  perform name_owner(p_old);
  update franchise_accounts set kept = jsonb_build_object('legal_name', p_old.legal_name, 'contract', p_old.franchise_contract,
    'policies', p_old.franchise_policies, 'settings', changed_part(seller_settings(p_old.settings), seller_settings(p_new.settings)),
    'ai_keys', (select jsonb_agg(to_jsonb(k)) from ai_keys k where restaurant_id = p_new.id))
  where id = p_from;
  -- Whoever switches a service on again would sell into the seller's account, or at his cost.
  delete from ai_keys where restaurant_id = p_new.id;
  insert into ai_keys select * from jsonb_populate_recordset(null::ai_keys, nullif(v_kept -> 'ai_keys', 'null'));
  -- What was begun with his accounts outside ends with them.
  insert into merchants (id, restaurant_id) select p_new.id, p_new.id where not exists (select from merchants where restaurant_id = p_new.id);
  update merchants set account_id = p_from where restaurant_id = p_new.id and account_id is null;
  update merchants set account_id = null where restaurant_id = p_new.id and account_id = p_to;
  if not found then insert into merchants (restaurant_id) values (p_new.id); end if;
  update restaurant_secrets set path = p_from || '.' || path where restaurant_id = p_new.id and path in (select secret_settings());
  update restaurant_secrets set path = substr(path, length(p_to::text) + 2) where restaurant_id = p_new.id and path like p_to || '.%';

  p_new.franchise_contract := terms_of_next_owner(v_kept -> 'contract', p_new.franchise_contract, p_old.franchise_contract, v_fees);
  p_new.franchise_policies := terms_of_next_owner((
    select jsonb_object_agg(key, value) from jsonb_each(v_kept -> 'policies') where key = any (v_credit)),
    p_new.franchise_policies, p_old.franchise_policies, array(select jsonb_object_keys(p_new.franchise_policies) except select unnest(v_credit)));
  if v_kept is not null then
    p_new.legal_name := v_kept ->> 'legal_name';
    p_new.settings := merge_settings(p_new.settings, v_kept -> 'settings');
  end if;
  return p_new;
end $$;

-- Whom a head office can name as the one who has a store: all who have had it since it joined, the present one first.
create or replace function owners_of_outlet(p_outlet_id uuid)
returns table (account_id uuid, is_own boolean, is_holder boolean, name text, first_day date, last_day date, contract jsonb)
language sql stable security definer set search_path = public, pg_temp as $$
  select a.id, a.is_own, a.is_holder, case when a.is_holder then owner_of_store(o) else a.name end,
    greatest((o.franchise_policies ->> '_joined_on')::date, business_day_of(o, (select max(lower(run)) from unnest(t.span) run))),
    business_day_of(o, upper(t.span) - interval '1 microsecond'),
    case when a.is_holder then o.franchise_contract else a.kept -> 'contract' end
  from restaurants o cross join lateral accounts_over_time(o) t join franchise_accounts a on a.id = t.account
  where o.id = p_outlet_id and has_restaurant_permission(o.parent_franchise_id, 'franchise_hq')
  order by a.is_holder desc, upper(t.span) desc nulls last, a.opened_at desc
$$;
grant execute on function owners_of_outlet to authenticated;

-- Whom a head office that takes a store back asks about: the partner still sees guests and sales there.
create or replace function partners_of_outlet(p_outlet_id uuid) returns table (user_id uuid, name text)
language sql stable security definer set search_path = public, pg_temp as $$
  select m.user_id, coalesce(nullif(btrim(p.full_name), ''), p.username)
  from restaurants o join memberships m on m.restaurant_id = o.id join profiles p on p.id = m.user_id
  where o.id = p_outlet_id and has_restaurant_permission(o.parent_franchise_id, 'franchise_hq')
    and m.active and m.invited_at is null and m.role = any (owner_roles())
    and not exists (select from memberships own where own.restaurant_id = o.parent_franchise_id and own.user_id = m.user_id and own.active)
  order by 2, 1
$$;
grant execute on function partners_of_outlet to authenticated;

drop trigger if exists pass_chain_policy_on on restaurants;
drop function if exists pass_chain_policy_on();
create or replace function pass_chain_policy_on(p_hq restaurants) returns void
language sql security definer set search_path = public, pg_temp as $$
  update restaurants set hq_policy = p_hq.hq_policy, franchise_policies = with_hq_names(franchise_policies, p_hq)
  where parent_franchise_id = p_hq.id
$$;

-- What a head office decides is in force at its outlets ---------------------------------------------
-- Taxes, branding, discount rules, loyalty and what roles may do have their page at the head office. Where a rule closes
-- one of them to an outlet, the head office's stand there, at once and after each change. Opened again, the outlet goes
-- on from them. All other closed settings are the outlet's, and the head office's people change them there.

create or replace function follows_chain(p_outlet restaurants, p_hq restaurants, p_policy_key text) returns boolean
language sql stable as $$
  select (p_outlet.currency = p_hq.currency or p_policy_key not in ('settings.tax', 'loyalty.rules'))
    and hq_policy_state(p_outlet.id, p_policy_key) in ('readonly', 'unavailable')
$$;

-- One section of the settings. What the head office hasn't set stays the outlet's own; what it has taken back since
-- `p_before` goes where it had come from there.
create or replace function section_from_chain(p_own jsonb, p_chain jsonb, p_before jsonb) returns jsonb
language sql immutable as $$
  select case
    when jsonb_typeof(p_chain) = 'object' or jsonb_typeof(p_before) = 'object' then
      coalesce((select jsonb_object_agg(key, value)
        from jsonb_each(case jsonb_typeof(p_own) when 'object' then p_own else '{}' end)
        where value = 'null' or value is distinct from p_before -> key), '{}')
      || jsonb_strip_nulls(case jsonb_typeof(p_chain) when 'object' then p_chain else '{}' end)
    else coalesce(nullif(p_chain, 'null'), case when p_own is distinct from p_before then p_own end)
  end
$$;

create or replace function with_chain_settings(p_outlet restaurants, p_hq restaurants, p_before restaurants)
returns restaurants language plpgsql stable as $$
declare
  v_section text;
  v_value jsonb;
begin
  if follows_chain(p_outlet, p_hq, 'settings.tax') then
    p_outlet.default_tax_rate := p_hq.default_tax_rate;
    p_outlet.price_includes_tax := p_hq.price_includes_tax;
  end if;
  foreach v_section in array array['branding', 'offers', 'loyalty', 'reward_mode'] loop
    if follows_chain(p_outlet, p_hq, (setting_rule('settings.' || v_section, null)).policy_key) then
      -- Colours and pictures add up. Of rules, those that the head office has left as they are hold there, too: its page shows
      -- them, and the outlet's own would go on.
      v_value := section_from_chain(case v_section when 'branding' then p_outlet.settings -> v_section end,
        p_hq.settings -> v_section, p_before.settings -> v_section);
      p_outlet.settings := case when v_value is null or v_value = '{}' and not p_outlet.settings ? v_section
        then p_outlet.settings - v_section else p_outlet.settings || jsonb_build_object(v_section, v_value) end;
    end if;
  end loop;
  return p_outlet;
end $$;

-- For all outlets, or for one. `p_before` is the head office before its change.
create or replace function put_chain_settings_in_force(p_hq restaurants, p_outlet uuid, p_before restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_mark constant text := coalesce(current_setting('chain.writes_terms', true), '');
  v_outlet restaurants;
  v_new restaurants;
  v_after jsonb;
begin
  perform set_config('chain.writes_terms', 'yes', true);
  for v_outlet in select * from restaurants
    where parent_franchise_id = p_hq.id and (p_outlet is null or id = p_outlet) order by id for no key update
  loop
    v_new := with_chain_settings(v_outlet, p_hq, p_before);
    v_after := changed_settings(settings_record(v_new), settings_record(v_outlet));
    continue when v_after = '{}';
    update restaurants set default_tax_rate = v_new.default_tax_rate, price_includes_tax = v_new.price_includes_tax,
      settings = v_new.settings where id = v_outlet.id;
    insert into restaurant_settings_history
      (restaurant_id, changed_by, section, summary, changed_keys, before_value, after_value)
    values (v_outlet.id, person_at_terminal(), 'hq_policy', 'The head office''s settings are in force',
      array(select jsonb_object_keys(v_after)), changed_settings(settings_record(v_outlet), settings_record(v_new)), v_after);
  end loop;
  perform set_config('chain.writes_terms', v_mark, true);
end $$;

-- A tax category is known by its name, so that the dishes that bear it keep it. A name can stand for several rates: then only
-- a rate changes that the head office doesn't have under it.
create or replace function put_tax_in_force(p_tax tax_rates, p_outlets uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update tax_rates set rate = p_tax.rate
  where restaurant_id = any (p_outlets) and lower(name) = lower(p_tax.name) and rate <> all (
    select rate from tax_rates where restaurant_id = p_tax.restaurant_id and lower(name) = lower(p_tax.name));
  insert into tax_rates (restaurant_id, name, rate, is_default)
  select outlet, p_tax.name, p_tax.rate, p_tax.is_default from unnest(p_outlets) outlet
  where not exists (select from tax_rates
    where restaurant_id = outlet and lower(name) = lower(p_tax.name) and rate = p_tax.rate);
end $$;

create or replace function put_chain_rows_in_force(p_hq restaurants, p_outlet restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_mark constant text := coalesce(current_setting('chain.writes_terms', true), '');
begin
  perform set_config('chain.writes_terms', 'yes', true);
  if follows_chain(p_outlet, p_hq, 'settings.tax') then
    perform put_tax_in_force(t, array[p_outlet.id]) from (
      select * from tax_rates where restaurant_id = p_hq.id order by id::text) t;
  end if;
  if follows_chain(p_outlet, p_hq, 'team.roles') then
    insert into restaurant_role_templates (restaurant_id, role, permissions)
    select p_outlet.id, role, permissions from restaurant_role_templates where restaurant_id = p_hq.id
    on conflict (restaurant_id, role) do update set permissions = excluded.permissions
    where restaurant_role_templates.permissions <> excluded.permissions;
  end if;
  perform set_config('chain.writes_terms', v_mark, true);
end $$;

drop trigger if exists follow_head_office_from_start on restaurants;
drop trigger if exists follow_head_office on restaurants;
drop function if exists follow_head_office();
create or replace function follow_head_office(p_outlet restaurants, p_is_new boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants;
begin
  -- A change at the head office doesn't see an outlet that is only being made: the outlet waits for it.
  if p_is_new then perform from restaurants where id = p_outlet.parent_franchise_id for share; end if;
  select * into v_hq from restaurants where id = p_outlet.parent_franchise_id;
  perform put_chain_settings_in_force(v_hq, p_outlet.id, null), put_chain_rows_in_force(v_hq, p_outlet);
end $$;
drop trigger if exists lead_outlets on restaurants;
drop function if exists lead_outlets();

-- The outlets that take over a change in one of the head office's tables; none for an ordinary restaurant.
create or replace function following_outlets(p_restaurant uuid, p_policy_key text) returns uuid[]
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(array_agg(o.id order by o.id), '{}')
  from restaurants hq join restaurants o on o.parent_franchise_id = hq.id
  where hq.id = p_restaurant and hq.account_type = 'franchise_company' and follows_chain(o, hq, p_policy_key)
$$;

create or replace function lead_tax_rates() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlets constant uuid[] := following_outlets(coalesce(new.restaurant_id, old.restaurant_id), 'settings.tax');
begin
  if v_outlets = '{}' then return null; end if;
  if tg_op = 'DELETE' then
    -- Somebody may tidy up what was entered twice.
    delete from tax_rates where restaurant_id = any (v_outlets) and lower(name) = lower(old.name) and rate = old.rate
      and not exists (select from tax_rates same
        where same.restaurant_id = old.restaurant_id and lower(same.name) = lower(old.name) and same.rate = old.rate);
    return null;
  end if;
  if tg_op = 'UPDATE' then
    update tax_rates set name = new.name, rate = new.rate
    where restaurant_id = any (v_outlets) and lower(name) = lower(old.name) and rate = old.rate;
  end if;
  perform put_tax_in_force(new, v_outlets);
  return null;
end $$;
create or replace trigger lead_outlets after insert or update or delete on tax_rates
  for each row execute function lead_tax_rates();

create or replace function lead_role_templates() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlets constant uuid[] := following_outlets(coalesce(new.restaurant_id, old.restaurant_id), 'team.roles');
begin
  if v_outlets = '{}' then return null; end if;
  if tg_op = 'DELETE' then
    delete from restaurant_role_templates
    where restaurant_id = any (v_outlets) and role = old.role and permissions = old.permissions;
    return null;
  end if;
  insert into restaurant_role_templates (restaurant_id, role, permissions)
  select id, new.role, new.permissions from unnest(v_outlets) id
  on conflict (restaurant_id, role) do update set permissions = excluded.permissions;
  return null;
end $$;
create or replace trigger lead_outlets after insert or update or delete on restaurant_role_templates
  for each row execute function lead_role_templates();

-- From a restaurant to a head office, and back ------------------------------------------------------

-- A database whose language is "C" would leave É as it is.
create or replace function lower_name(p_name text) returns text language sql immutable as $$
  select lower(translate(btrim(p_name), 'ÀÁÂÃÄÅÆÇÈÉÊËÌÍÎÏÐÑÒÓÔÕÖØÙÚÛÜÝÞŠŽŒ', 'àáâãäåæçèéêëìíîïðñòóôõöøùúûüýþšžœ'))
$$;

create or replace function restaurant_to_convert(p_restaurant uuid, p_confirm_name text) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
begin
  select * into v_restaurant from restaurants where id = p_restaurant for update;
  if not found or not has_restaurant_access(p_restaurant) then raise exception 'This restaurant does not exist'; end if;
  if not has_restaurant_role(p_restaurant, array['restaurant_admin']) then
    raise exception 'Only the owner can change what kind of account this is' using errcode = '42501';
  end if;
  if lower_name(p_confirm_name) is distinct from lower_name(v_restaurant.name) then
    raise exception 'Type the restaurant''s name “%” to confirm', v_restaurant.name;
  end if;
  return v_restaurant;
end $$;

create or replace function record_conversion(p_before restaurants, p_summary text) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into restaurant_settings_history (restaurant_id, changed_by, section, summary, changed_keys, before_value, after_value)
  select p_before.id, person_at_terminal(), 'account', p_summary, '{account_type}',
    jsonb_build_object('account_type', p_before.account_type), jsonb_build_object('account_type', account_type)
  from restaurants where id = p_before.id
$$;

create or replace function convert_standalone_to_franchise_hq(p_restaurant_id uuid, p_confirm_name text,
  p_brand_code text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants := restaurant_to_convert(p_restaurant_id, p_confirm_name);
begin
  if v_restaurant.account_type = 'franchisee' or v_restaurant.parent_franchise_id is not null then
    raise exception 'An outlet can''t become a head office of its own';
  end if;
  if v_restaurant.account_type = 'franchise_company' then raise exception '% is a head office already', v_restaurant.name; end if;
  update restaurants set account_type = 'franchise_company',
    franchise_code = upper(left(coalesce(nullif(btrim(p_brand_code), ''), franchise_code, 'HQ-BRAND'), 24)),
    hq_policy = coalesce(hq_policy, '{"modules": {}, "actions": {}, "allow_override_requests": true}')
  where id = p_restaurant_id;
  update memberships set role = 'franchise_admin'
  where restaurant_id = p_restaurant_id and user_id = auth.uid() and role = 'restaurant_admin';
  perform record_conversion(v_restaurant, 'Converted to a franchise head office');
end $$;

create or replace function revert_franchise_hq_to_standalone(p_restaurant_id uuid, p_confirm_name text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants := restaurant_to_convert(p_restaurant_id, p_confirm_name);
  v_outlets integer;
begin
  if v_restaurant.account_type <> 'franchise_company' then raise exception '% is no head office', v_restaurant.name; end if;
  select count(*) into v_outlets from restaurants where parent_franchise_id = p_restaurant_id;
  if v_outlets > 0 then raise exception 'Unlink the % outlets of this head office first', v_outlets; end if;
  update restaurants set account_type = 'restaurant' where id = p_restaurant_id;
  update memberships set role = 'restaurant_admin'
  where restaurant_id = p_restaurant_id and role in ('franchise_admin', 'franchisee_owner');
  perform record_conversion(v_restaurant, 'Reverted to a single restaurant');
end $$;

-- Rules and exceptions ---------------------------------------------------------------------------------

-- Whoever gives outlets to a head office, or gives something to all of its outlets, holds it: neither misses the other, and
-- no outlet comes under a restaurant that has just ceased to be one. False when it is none.
create or replace function hold_head_office(p_hq uuid) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from restaurants where id = p_hq and account_type = 'franchise_company' for no key update;
  return found;
end $$;

create or replace function require_head_office(p_hq uuid) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants;
begin
  select * into v_hq from restaurants where id = p_hq and account_type = 'franchise_company';
  if not found or not has_restaurant_access(p_hq) then raise exception 'This head office does not exist'; end if;
  perform require_permission(p_hq, 'franchise_hq', 'This is for those who lead the chain');
  return v_hq;
end $$;

-- The head office of an outlet, for those who may decide there.
create or replace function require_outlet(p_outlet uuid) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants;
begin
  select * into v_outlet from restaurants where id = p_outlet for no key update;
  if not found or v_outlet.parent_franchise_id is null or not has_restaurant_access(p_outlet) then
    raise exception 'This outlet does not exist';
  end if;
  if not has_restaurant_permission(v_outlet.parent_franchise_id, 'franchise_hq') then
    raise exception 'Only the head office can change this' using errcode = '42501';
  end if;
  return v_outlet;
end $$;

-- A rule that says what holds anyway is not kept.
create or replace function policy_restrictions(p_rules jsonb) returns jsonb language sql immutable as $$
  select coalesce(jsonb_object_agg(key, value), '{}')
  from jsonb_each(case jsonb_typeof(p_rules) when 'object' then p_rules else '{}' end)
  where value in ('"readonly"', '"approval"', '"unavailable"') and length(key) <= 60
$$;

drop function if exists set_hq_policy(uuid, jsonb);
create or replace function set_hq_policy(p_hq_id uuid, p_policy jsonb, p_shown jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants := require_head_office(p_hq_id);
  v_policy jsonb := jsonb_build_object('modules', policy_restrictions(p_policy -> 'modules'),
    'actions', policy_restrictions(p_policy -> 'actions'),
    'allow_override_requests', coalesce(p_policy -> 'allow_override_requests', 'true') <> 'false');
begin
  if p_shown is not null and v_hq.hq_policy is not null then v_policy := merged_form(v_policy, p_shown, p_shown, v_hq.hq_policy); end if;
  update restaurants set hq_policy = v_policy where id = p_hq_id;
  insert into restaurant_settings_history (restaurant_id, changed_by, section, summary, changed_keys, before_value, after_value)
  values (p_hq_id, person_at_terminal(), 'hq_policy', 'Changed the chain''s rules', '{hq_policy}',
    jsonb_build_object('hq_policy', v_hq.hq_policy), jsonb_build_object('hq_policy', v_policy));
end $$;

create or replace function write_policy_override(p_outlet restaurants, p_key text, p_state text, p_summary text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_before jsonb := coalesce(p_outlet.franchise_policies -> 'policy_overrides', '{}');
  v_after jsonb := case when p_state is null then v_before - p_key else v_before || jsonb_build_object(p_key, p_state) end;
begin
  perform set_config('chain.writes_terms', 'yes', true);
  update restaurants
  set franchise_policies = coalesce(franchise_policies, '{}') || jsonb_build_object('policy_overrides', v_after)
  where id = p_outlet.id;
  perform set_config('chain.writes_terms', '', true);
  insert into restaurant_settings_history (restaurant_id, changed_by, section, summary, changed_keys, before_value, after_value)
  values (p_outlet.id, person_at_terminal(), 'hq_policy', p_summary, array['policy_overrides.' || p_key],
    jsonb_build_object(p_key, v_before -> p_key), jsonb_build_object(p_key, v_after -> p_key));
end $$;

create or replace function set_outlet_policy_override(p_outlet_id uuid, p_policy_key text, p_state text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants := require_outlet(p_outlet_id);
begin
  if p_state not in ('editable', 'readonly', 'approval', 'unavailable') then raise exception 'No such rule: %', p_state; end if;
  if coalesce(p_policy_key, '') !~ '^[a-z_]+(\.[a-z_]+)?$' then raise exception 'No such rule: %', p_policy_key; end if;
  perform write_policy_override(v_outlet, p_policy_key, p_state,
    case when p_state is null then 'Head office took an exception back' else 'Head office made an exception' end);
end $$;

create or replace function decide_hq_override_request(p_request_id uuid, p_approve boolean, p_note text default null)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_request hq_override_requests;
  v_outlet restaurants;
begin
  select * into v_request from hq_override_requests where id = p_request_id for update;
  if not found or not has_restaurant_access(v_request.hq_id) then raise exception 'This request does not exist'; end if;
  perform require_head_office(v_request.hq_id);
  if v_request.status <> 'pending' then raise exception 'This request was decided already'; end if;
  if p_approve then
    v_outlet := require_outlet(v_request.outlet_id);
    perform write_policy_override(v_outlet, v_request.policy_key, v_request.requested_state, 'Head office approved a request');
    -- An exception for one action does nothing while its whole module stays closed.
    if v_request.requested_state = 'editable' and hq_policy_state(v_outlet.id, v_request.policy_key) <> 'editable' then
      raise exception 'This would change nothing while “%” stays closed to the outlet. Open it there first.',
        policy_owner(v_request.policy_key);
    end if;
  end if;
  update hq_override_requests set status = case when p_approve then 'approved' else 'rejected' end,
    decision_note = nullif(left(btrim(p_note), 500), ''), decided_by = person_at_terminal(), decided_at = now()
  where id = p_request_id;
end $$;

-- The chain's menu -----------------------------------------------------------------------------------------

-- As the price matrix shows it: whole units, halves up, on the binary value. A price that would vanish keeps its cents.
create or replace function tier_price(p_price numeric, p_multiplier numeric) returns numeric language sql immutable as $$
  select case when p_multiplier = 1 or p_price = 0 then p_price
    else coalesce(nullif(floor(p_price::float8 * p_multiplier::float8 + 0.5)::numeric, 0), round(p_price * p_multiplier, 2)) end
$$;

create or replace function price_multiplier(p_policies jsonb) returns numeric language sql immutable as $$
  select case p_policies ->> 'price_tier' when 'premium_hub' then 1.15 when 'tier2_value' then 0.90 else 1 end
$$;

-- The extras of all master dishes, or of one, as they are at the head office now: prices, rules, and what belongs to which
-- dish. An outlet's own groups and extras stay.
create or replace function push_master_extras(p_hq uuid, p_outlets uuid[], p_only_dish uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_groups uuid[] := array(select id from modifier_groups g where restaurant_id = p_hq
    and (p_only_dish is null or exists (select from item_modifier_groups where group_id = g.id and item_id = p_only_dish)));
  -- What is not taken over as it stands at the head office.
  v_own text[] := '{id, restaurant_id, hq_group_id, group_id, hq_modifier_id, price_delta, hq_price_delta}';
begin
  -- What the outlet had before under the same name is the chain's from now on.
  update modifier_groups own set hq_group_id = g.id
  from modifier_groups g
  where g.id = any (v_groups) and own.restaurant_id = any (p_outlets) and own.hq_group_id is null
    and lower(btrim(own.name)) = lower(btrim(g.name))
    and not exists (select from modifier_groups taken where taken.restaurant_id = own.restaurant_id and taken.hq_group_id = g.id)
    and own.id = (select min(same.id::text)::uuid from modifier_groups same where same.restaurant_id = own.restaurant_id
      and same.hq_group_id is null and lower(btrim(same.name)) = lower(btrim(g.name)))
    and g.id = (select min(same.id::text)::uuid from modifier_groups same where same.restaurant_id = p_hq
      and lower(btrim(same.name)) = lower(btrim(g.name)));
  execute format($sql$
    insert into modifier_groups as own (restaurant_id, hq_group_id, %1$s)
    select o.id, g.id, %2$s from restaurants o, modifier_groups g where o.id = any ($1) and g.id = any ($2)
    on conflict (restaurant_id, hq_group_id) do update set %3$s where (%4$s) is distinct from (%5$s)
  $sql$, columns_of('modifier_groups', v_own), columns_of('modifier_groups', v_own, 'g.%I'),
    columns_of('modifier_groups', v_own, '%1$I = excluded.%1$I'), columns_of('modifier_groups', v_own, 'own.%I'),
    columns_of('modifier_groups', v_own, 'excluded.%I'))
  using p_outlets, v_groups;

  update modifiers own set hq_modifier_id = m.id
  from modifiers m, modifier_groups g
  where m.group_id = any (v_groups) and g.hq_group_id = m.group_id and g.restaurant_id = any (p_outlets)
    and own.group_id = g.id and own.hq_modifier_id is null and lower(btrim(own.name)) = lower(btrim(m.name))
    and not exists (select from modifiers taken where taken.restaurant_id = own.restaurant_id and taken.hq_modifier_id = m.id)
    and own.id = (select min(same.id::text)::uuid from modifiers same where same.group_id = own.group_id
      and same.hq_modifier_id is null and lower(btrim(same.name)) = lower(btrim(m.name)))
    and m.id = (select min(same.id::text)::uuid from modifiers same where same.group_id = m.group_id
      and lower(btrim(same.name)) = lower(btrim(m.name)));
  delete from modifiers own using modifier_groups g
  where g.id = own.group_id and g.restaurant_id = any (p_outlets) and g.hq_group_id = any (v_groups)
    and own.hq_modifier_id is not null and not exists (select from modifiers where id = own.hq_modifier_id and group_id = g.hq_group_id);
  execute format($sql$
    insert into modifiers as own (restaurant_id, group_id, hq_modifier_id, price_delta, hq_price_delta, %1$s)
    select g.restaurant_id, g.id, m.id, price, price, %2$s
    from modifiers m join modifier_groups g on g.hq_group_id = m.group_id and g.restaurant_id = any ($1)
    join restaurants o on o.id = g.restaurant_id,
      lateral tier_price(m.price_delta, price_multiplier(o.franchise_policies)) price
    where m.group_id = any ($2)
    on conflict (restaurant_id, hq_modifier_id) do update set group_id = excluded.group_id, %3$s,
      -- Extras are an outlet's own unless its prices are locked in so many words: what it has set itself stays.
      price_delta = case when own.price_delta <> own.hq_price_delta and (select p.state = 'editable'
          or p.source not in ('outlet_override', 'hq_policy') from hq_policy(own.restaurant_id, 'menu.edit_prices') p)
        then own.price_delta else excluded.price_delta end,
      hq_price_delta = excluded.hq_price_delta
    where (own.group_id, own.price_delta, own.hq_price_delta, %4$s)
      is distinct from (excluded.group_id, excluded.price_delta, excluded.hq_price_delta, %5$s)
  $sql$, columns_of('modifiers', v_own), columns_of('modifiers', v_own, 'm.%I'),
    columns_of('modifiers', v_own, '%1$I = excluded.%1$I'), columns_of('modifiers', v_own, 'own.%I'),
    columns_of('modifiers', v_own, 'excluded.%I'))
  using p_outlets, v_groups;

  delete from item_modifier_groups link where restaurant_id = any (p_outlets) and (
    select not exists (select from item_modifier_groups above where above.item_id = own.hq_item_id and above.group_id = g.hq_group_id)
    from menu_items own, modifier_groups g
    where own.id = link.item_id and g.id = link.group_id and own.hq_item_id is not null and g.hq_group_id is not null
      and (p_only_dish is null or own.hq_item_id = p_only_dish));
  insert into item_modifier_groups (item_id, group_id, restaurant_id)
  select own.id, g.id, own.restaurant_id
  from item_modifier_groups above
  join menu_items own on own.hq_item_id = above.item_id and own.restaurant_id = any (p_outlets)
  join modifier_groups g on g.restaurant_id = own.restaurant_id and g.hq_group_id = above.group_id
  where above.restaurant_id = p_hq
  on conflict do nothing;
end $$;

-- What came from the head office's menu and is no longer there. The price that came with a dish stays with it when the dish
-- above is deleted, and tells it from the outlet's own. Old bills keep its name.
create or replace function take_back_master_menu(p_hq uuid, p_outlets uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_groups uuid[] := array(select id from modifier_groups own where restaurant_id = any (p_outlets) and hq_group_id is not null
    and not exists (select from modifier_groups where id = own.hq_group_id));
begin
  delete from menu_items own
  where restaurant_id = any (p_outlets) and hq_item_id is null and hq_price is not null and not exists (
    select from franchise_pilot_rollouts pilot
    where pilot.franchisor_id = p_hq and pilot.status = 'active_pilot' and own.restaurant_id = any (pilot.pilot_outlet_ids)
      and lower(btrim(pilot.dish_name)) = lower(btrim(own.name)));
  delete from menu_categories own
  where restaurant_id = any (p_outlets) and hq_category_id is not null
    and not exists (select from menu_categories where id = own.hq_category_id)
    and not exists (select from menu_items where restaurant_id = own.restaurant_id and category_id = own.id)
    and not exists (select from menu_categories below where below.restaurant_id = own.restaurant_id and below.parent_id = own.id);
  delete from modifiers own where restaurant_id = any (p_outlets) and hq_modifier_id is not null
    and not exists (select from modifiers where id = own.hq_modifier_id);
  delete from modifiers where group_id = any (v_groups) and hq_modifier_id is not null;
  delete from modifier_groups g where id = any (v_groups) and not exists (select from modifiers where group_id = g.id);
end $$;

-- An outlet's own category under the name of one of the chain's, also of one that has just got this name: its dishes, and
-- the offers for them, go on in the chain's, and it doesn't stand there twice.
create or replace function join_same_categories(p_hq uuid, p_outlets uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_same record;
begin
  for v_same in
    select own.id, chains.id as into_id
    from (select distinct on (lower(btrim(name))) id, lower(btrim(name)) as name from menu_categories
      where restaurant_id = p_hq order by lower(btrim(name)), id::text) c
    join menu_categories chains on chains.hq_category_id = c.id and chains.restaurant_id = any (p_outlets)
    join menu_categories own on own.restaurant_id = chains.restaurant_id and own.id <> chains.id
      and lower(btrim(own.name)) = c.name
    where not exists (select from menu_categories where id = own.hq_category_id)
    order by own.id
  loop
    update menu_items set category_id = v_same.into_id where category_id = v_same.id;
    update happy_hours set category_id = v_same.into_id where category_id = v_same.id;
    update menu_categories set parent_id = v_same.into_id where parent_id = v_same.id and id <> v_same.into_id;
    delete from menu_categories where id = v_same.id;
  end loop;
end $$;

-- Everything for all outlets at once, so that a push is everywhere or nowhere. An outlet's dishes keep their ids, what is
-- sold out there, their stock, and their prices where it sets them itself; dishes of its own stay.
-- PostgreSQL hasn't counted a new chain's dishes yet. Where a statement doesn't name the outlets once more, it reads those of all
-- others, too, for each.
create or replace function push_master_menu(p_hq uuid, p_outlets uuid[], p_only_dish uuid default null) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- What is not taken over as it stands at the head office.
  v_own text[] := '{id, restaurant_id, hq_item_id, hq_category_id, category_id, tax_rate_id, price, hq_price, cost_price,
    available, stock_qty, sold_out, is_default, parent_id, created_at, updated_at}';
  v_dishes integer;
begin
  perform pg_advisory_xact_lock(hashtext('menu of ' || p_hq));

  execute format($sql$
    insert into tax_rates (restaurant_id, %s)
    select o.id, %s from restaurants o, tax_rates t
    where o.id = any ($1) and t.restaurant_id = $2 and not exists (
      select from tax_rates own where own.restaurant_id = o.id and own.rate = t.rate)
  $sql$, columns_of('tax_rates', v_own), columns_of('tax_rates', v_own, 't.%I')) using p_outlets, p_hq;

  -- So is a category that the outlet has under the same name. A tie to one that is gone counts as none.
  update menu_categories own set hq_category_id = c.id
  from menu_categories c
  where c.restaurant_id = p_hq and own.restaurant_id = any (p_outlets) and lower(own.name) = lower(c.name)
    and not exists (select from menu_categories where id = own.hq_category_id)
    and not exists (select from menu_categories tied where tied.restaurant_id = own.restaurant_id and tied.hq_category_id = c.id)
    and own.id = (select min(same.id::text)::uuid from menu_categories same where same.restaurant_id = own.restaurant_id
      and lower(same.name) = lower(c.name) and not exists (select from menu_categories where id = same.hq_category_id))
    and c.id = (select min(same.id::text)::uuid from menu_categories same where same.restaurant_id = p_hq
      and lower(same.name) = lower(c.name));
  execute format($sql$
    insert into menu_categories (restaurant_id, hq_category_id, %s)
    select o.id, c.id, %s from restaurants o, menu_categories c
    where o.id = any ($1) and c.restaurant_id = $2 and not exists (
      select from menu_categories own where own.restaurant_id = o.id and own.hq_category_id = c.id)
  $sql$, columns_of('menu_categories', v_own), columns_of('menu_categories', v_own, 'c.%I')) using p_outlets, p_hq;
  perform join_same_categories(p_hq, p_outlets);
  update menu_categories own set name = above.name, parent_id = above.parent_id
  from (
    select own.id, c.name, coalesce((select parent.id from menu_categories parent
      where parent.restaurant_id = own.restaurant_id and parent.hq_category_id = c.parent_id), own.parent_id) as parent_id
    from menu_categories own join menu_categories c on c.id = own.hq_category_id
    where c.restaurant_id = p_hq and own.restaurant_id = any (p_outlets)
  ) above
  where own.id = above.id and (own.name, own.parent_id) is distinct from (above.name, above.parent_id);

  -- A dish that the outlet had before it joined is the chain's from now on, if it bears the same name.
  update menu_items own set hq_item_id = m.id
  from menu_items m
  where m.restaurant_id = p_hq and own.restaurant_id = any (p_outlets) and own.hq_item_id is null
    and lower(btrim(own.name)) = lower(btrim(m.name))
    and not exists (select from menu_items taken where taken.restaurant_id = own.restaurant_id and taken.hq_item_id = m.id)
    and own.id = (select min(same.id::text)::uuid from menu_items same where same.restaurant_id = own.restaurant_id
      and same.hq_item_id is null and lower(btrim(same.name)) = lower(btrim(m.name)))
    and m.id = (select min(same.id::text)::uuid from menu_items same where same.restaurant_id = p_hq
      and lower(btrim(same.name)) = lower(btrim(m.name)));

  create temporary table pushed_dishes on commit drop as
  with outlets as materialized (
    select id, franchise_policies, (
      -- As long as nobody has allowed it, an outlet's own price gives way.
      select case when p.source in ('outlet_override', 'hq_policy') then p.state = 'editable'
        else coalesce((franchise_policies -> 'can_modify_prices')::boolean, false) end
      from hq_policy(id, 'menu.edit_prices') p) as keeps_prices
    from restaurants where id = any (p_outlets)
  )
  select m.*, o.id as outlet_id, o.keeps_prices and pilot.price is null as keeps_prices,
    coalesce(pilot.price, tier_price(m.price, price_multiplier(o.franchise_policies))) as outlet_price,
    (select c.id from menu_categories c where c.restaurant_id = o.id and c.hq_category_id = m.category_id) as outlet_category_id,
    (select t.id from tax_rates t join tax_rates above on above.id = m.tax_rate_id
      where t.restaurant_id = o.id and t.rate = above.rate order by t.name = above.name desc, t.id limit 1) as outlet_tax_rate_id
  from outlets o cross join menu_items m
  -- A pilot's price is the same at all of its outlets, and holds until the dish is for everybody.
  left join lateral (select pilot_price as price from franchise_pilot_rollouts
    where franchisor_id = p_hq and status = 'active_pilot' and menu_item_id = m.id and o.id = any (pilot_outlet_ids)
    order by created_at desc limit 1) pilot on true
  where m.restaurant_id = p_hq and (p_only_dish is null or m.id = p_only_dish);

  execute format($sql$
    update menu_items own
    set %s, category_id = p.outlet_category_id, tax_rate_id = p.outlet_tax_rate_id, hq_price = p.outlet_price,
      price = case when p.keeps_prices and own.hq_price is not null and own.price <> own.hq_price then own.price else p.outlet_price end
    from pushed_dishes p
    where own.restaurant_id = p.outlet_id and own.hq_item_id = p.id and own.restaurant_id = any ($1)
      and ((own.category_id, own.tax_rate_id, own.hq_price, %s)
        is distinct from (p.outlet_category_id, p.outlet_tax_rate_id, p.outlet_price, %s)
        or (own.price <> p.outlet_price and not p.keeps_prices))
  $sql$, columns_of('menu_items', v_own, '%1$I = p.%1$I'), columns_of('menu_items', v_own, 'own.%I'),
    columns_of('menu_items', v_own, 'p.%I')) using p_outlets;

  execute format($sql$
    insert into menu_items (restaurant_id, hq_item_id, price, hq_price, category_id, tax_rate_id, available, %s)
    select p.outlet_id, p.id, p.outlet_price, p.outlet_price, p.outlet_category_id, p.outlet_tax_rate_id, p.available, %s
    from pushed_dishes p
    where not exists (
      select from menu_items own where own.restaurant_id = p.outlet_id and own.hq_item_id = p.id and own.restaurant_id = any ($1))
  $sql$, columns_of('menu_items', v_own), columns_of('menu_items', v_own, 'p.%I')) using p_outlets;

  perform push_master_extras(p_hq, p_outlets, p_only_dish);
  if p_only_dish is null then perform take_back_master_menu(p_hq, p_outlets); end if;
  select count(*) into v_dishes from pushed_dishes;
  drop table pushed_dishes;
  return v_dishes;
end $$;

-- Nobody ties a dish to another restaurant's by hand, nor takes one out of a recall's reach.
create or replace function keep_master_dish() returns trigger language plpgsql as $$
begin
  new.hq_item_id := case when tg_op = 'UPDATE' then old.hq_item_id end;
  new.hq_price := case when tg_op = 'UPDATE' then old.hq_price end;
  return new;
end $$;
create or replace trigger keep_master_dish before insert or update on menu_items
  for each row when (is_client_write()) execute function keep_master_dish();
create or replace function keep_master_category() returns trigger language plpgsql as $$
begin
  new.hq_category_id := case when tg_op = 'UPDATE' then old.hq_category_id end;
  return new;
end $$;
create or replace trigger keep_master_category before insert or update on menu_categories
  for each row when (is_client_write()) execute function keep_master_category();

-- A chain's whole menu would keep everybody else on the server waiting. So it leaves in turns: whoever names an outlet in
-- `p_after` (zeros at first) has it brought to some of those behind it, and hears in `next` where to go on.
drop function if exists sync_master_menu_to_franchisees(uuid, uuid);
create or replace function sync_master_menu_to_franchisees(p_franchisor_id uuid, p_franchisee_id uuid default null,
  p_after uuid default null)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants;
  v_outlet restaurants;
  v_outlets uuid[];
  v_dishes integer := (select count(*) from menu_items where restaurant_id = p_franchisor_id);
  -- A third of a second: whoever brings much longer work again and again has to pause in between.
  v_turn integer := greatest(1, 500 / greatest(v_dishes, 50));
  v_next uuid;
begin
  select * into v_hq from restaurants where id = p_franchisor_id and account_type = 'franchise_company';
  if not found or not has_restaurant_access(p_franchisor_id) then raise exception 'This head office does not exist'; end if;
  if not has_restaurant_permission(p_franchisor_id, 'franchise_hq') then
    perform require_permission(p_franchisor_id, 'menu', 'Pushing the menu requires a manager of the head office');
  end if;
  if p_franchisee_id is not null then
    select * into v_outlet from restaurants where id = p_franchisee_id and parent_franchise_id = p_franchisor_id;
    if not found then raise exception 'This outlet does not exist'; end if;
    if v_outlet.currency <> v_hq.currency then
      raise exception '% sells in %: set its prices there', v_outlet.name, v_outlet.currency;
    end if;
  end if;
  -- Prices of another currency would be plainly wrong.
  v_outlets := array(select id from restaurants where parent_franchise_id = p_franchisor_id and currency = v_hq.currency
    and (p_franchisee_id is null or id = p_franchisee_id) and (p_after is null or id > p_after) order by id);
  if p_after is not null and cardinality(v_outlets) > v_turn then
    v_outlets := v_outlets[:v_turn];
    v_next := v_outlets[cardinality(v_outlets)];
  -- Pages of the version before know of no turns.
  elsif p_after is null and cardinality(v_outlets) > 1 and cardinality(v_outlets) * greatest(v_dishes, 50) > 10000 then
    raise exception 'This menu goes to many outlets, and leaves in turns now. Reload this page, and push it again.';
  end if;
  v_dishes := push_master_menu(p_franchisor_id, v_outlets);
  -- Taking away needs no price.
  if p_franchisee_id is null and v_next is null then
    perform take_back_master_menu(p_franchisor_id, array(
      select id from restaurants where parent_franchise_id = p_franchisor_id and currency <> v_hq.currency order by id));
  end if;
  return jsonb_strip_nulls(jsonb_build_object('items_synced', v_dishes, 'outlets_synced', cardinality(v_outlets), 'next', v_next));
end $$;

-- A new outlet ---------------------------------------------------------------------------------------------------

create or replace function provision_franchise_outlet(p_payload jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants := require_head_office((p_payload ->> 'franchisor_id')::uuid);
  v_name text := btrim(p_payload ->> 'outlet_name');
  v_code text := upper(btrim(p_payload ->> 'franchise_code'));
  v_model text := coalesce(p_payload ->> 'ownership_model', 'FOFO');
  v_email text := lower(nullif(btrim(p_payload ->> 'owner_email'), ''));
  v_password text := nullif(btrim(p_payload ->> 'owner_password'), '');
  v_user uuid;
  v_outlet restaurants;
  v_login text;
begin
  if not hold_head_office(v_hq.id) then raise exception 'This head office does not exist'; end if;
  if coalesce(v_name, '') = '' or coalesce(v_code, '') = '' then
    raise exception 'Enter Outlet Name and Store Code (e.g. SR-DEL-01)';
  end if;
  if v_model not in ('COCO', 'FOFO', 'FOCO') then raise exception 'No such ownership model: %', v_model; end if;
  if v_model <> 'COCO' and v_email is not null then
    if v_email !~ '^[^\s@]+@[^\s@]+\.[^\s@]+$' then raise exception '% is no e-mail address', v_email; end if;
    if length(v_password) < 6 then raise exception 'Franchisee initial password must be at least 6 characters'; end if;
    if octet_length(v_password) > 72 then raise exception 'A password has at most 72 characters'; end if;
  end if;
  -- Two presses of one button open one store.
  perform pg_advisory_xact_lock(hashtext('outlets of ' || v_hq.id));
  if exists (select from restaurants where parent_franchise_id = v_hq.id and franchise_code = v_code) then
    raise exception 'The store code % belongs to another outlet', v_code;
  end if;

  insert into restaurants (client_id, brand_id, name, timezone, business_day_start, currency, locale, price_includes_tax,
    default_tax_rate, languages, theme, opening_hours, is_demo, account_type, parent_franchise_id, franchise_code,
    territory_name, address, legal_name, settings, franchise_policies, franchise_contract)
  values (v_hq.client_id, v_hq.brand_id, v_name, v_hq.timezone, v_hq.business_day_start, v_hq.currency, v_hq.locale,
    v_hq.price_includes_tax, v_hq.default_tax_rate, v_hq.languages, v_hq.theme, v_hq.opening_hours, v_hq.is_demo, 'franchisee',
    v_hq.id, v_code, nullif(btrim(p_payload ->> 'territory_name'), ''), nullif(btrim(p_payload ->> 'address'), ''),
    case v_model when 'COCO' then v_hq.legal_name end,
    -- How the chain works is the same everywhere. Money, keys and what says who sells are the outlet's own.
    coalesce((select jsonb_object_agg(key, value) from jsonb_each(v_hq.settings)
      where key in ('kitchen_flow', 'workflows', 'receipt', 'receipt_template', 'tip_suggestions', 'inventory_enabled')), '{}')
      || case v_model when 'COCO' then '{}' else receipts_for_partner(v_hq.settings - 'receipt_templates', v_hq) end
      || '{"onboarding": {"status": "completed", "required": false}}',
    jsonb_strip_nulls(jsonb_build_object('ownership_model', v_model, 'store_format', p_payload -> 'store_format',
      'price_tier', coalesce(p_payload ->> 'price_tier', 'standard'), 'price_multiplier', price_multiplier(p_payload),
      'can_modify_menu', coalesce((p_payload -> 'can_modify_menu')::boolean, false),
      'can_modify_prices', coalesce((p_payload -> 'can_modify_prices')::boolean, false),
      'can_create_local_coupons', coalesce((p_payload -> 'can_create_local_coupons')::boolean, false),
      -- The credit rules read it here.
      'credit_limit', case when v_model <> 'COCO' then p_payload -> 'credit_limit' end)),
    jsonb_strip_nulls(jsonb_build_object('royalty_percent', p_payload -> 'royalty_percent',
      'marketing_fund_percent', p_payload -> 'marketing_fund_percent', 'fixed_monthly_fee', p_payload -> 'fixed_monthly_fee',
      'per_order_fee', p_payload -> 'per_order_fee', 'minimum_guarantee', p_payload -> 'minimum_guarantee',
      'credit_limit', p_payload -> 'credit_limit', 'contract_status', 'active', 'owner_name', p_payload -> 'owner_name',
      'owner_email', v_email, 'owner_phone', p_payload -> 'owner_phone')))
  returning * into v_outlet;

  execute format('insert into kitchen_stations (restaurant_id, %1$s) select $1, %1$s from kitchen_stations where restaurant_id = $2',
    columns_of('kitchen_stations', '{id, restaurant_id, assigned_printer_ids, assigned_device_ids, created_at, updated_at}'))
  using v_outlet.id, v_hq.id;
  perform choose_starter_stations(v_outlet.id, array(select code from kitchen_stations
    where restaurant_id = v_outlet.id and is_active union select 'bar'));
  if v_outlet.franchise_policies ->> 'store_format' <> 'cloud_kitchen' then
    perform lay_out_starter_floor(v_outlet.id, 8, false, false);
  end if;
  if coalesce((p_payload -> 'copy_master_menu')::boolean, true) then
    perform push_master_menu(v_hq.id, array[v_outlet.id]);
  end if;

  if v_email is not null and v_model <> 'COCO' then
    select id into v_user from auth.users where lower(email) = v_email;
    if found then
      -- Somebody's own account keeps its password, and is asked first (`ask_before_joining`).
      insert into memberships (user_id, restaurant_id, role) values (v_user, v_outlet.id, 'franchisee_owner');
    else
      v_user := gen_random_uuid();
      v_login := v_email;
      -- Without a password nobody knows this one: the partner chooses his own from the mail that follows.
      perform make_account(v_user, v_email, coalesce(v_password, encode(extensions.gen_random_bytes(24), 'hex')),
        jsonb_build_object('full_name', p_payload ->> 'owner_name'));
      perform note_typed_password(v_user, v_hq.id);
      insert into memberships (user_id, restaurant_id, role) values (v_user, v_outlet.id, 'franchisee_owner');
    end if;
  end if;
  perform write_audit(v_hq.id, 'franchise.launch', 'restaurant', v_outlet.id, null,
    jsonb_build_object('name', v_name, 'franchise_code', v_code, 'ownership_model', v_model));
  return jsonb_build_object('franchisee_id', v_outlet.id, 'restaurant_id', v_outlet.id, 'owner_login_email', v_login);
end $$;

grant execute on function get_parent_franchisor_summary, former_head_offices, convert_standalone_to_franchise_hq,
  revert_franchise_hq_to_standalone, set_hq_policy, set_outlet_policy_override, decide_hq_override_request,
  sync_master_menu_to_franchisees, provision_franchise_outlet to authenticated;
