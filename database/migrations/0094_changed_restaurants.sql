-- What follows when a restaurant changes, in its order. A step that is added gets a line here and no trigger of its own: triggers
-- run by their names, and PostgreSQL reads the condition of each anew with every statement.

-- What somebody writes by hand. Only the trigger's condition knows that: functions with owner's rights see no client.
create or replace function guard_restaurants() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- Whatever somebody sends of what an outlet carries along from its head office, `keep_chain_terms` puts it back.
  v_carried constant text[] := case when new.parent_franchise_id is null then '{}'
    else '{policy_overrides, territory_pincodes, _joined_on, _hq_name, _hq_currency}' end;
begin
  -- It would pass by the history and lay secrets open.
  if new.settings is distinct from old.settings then
    raise exception 'Settings are saved with save_restaurant_settings_deep_patch' using errcode = '42501';
  end if;
  if new.online_store_slug is distinct from old.online_store_slug then
    raise exception 'The store''s link is changed with rotate_online_store_slug' using errcode = '42501';
  end if;
  if not is_platform_admin() and (
    (new.id, new.client_id, new.brand_id, new.is_demo, new.account_type, new.parent_franchise_id) is distinct from
      (old.id, old.client_id, old.brand_id, old.is_demo, old.account_type, old.parent_franchise_id)
    or new.parent_franchise_id is null and new.hq_policy is distinct from old.hq_policy
    or (new.franchise_policies - v_carried, new.franchise_contract, new.franchise_code, new.territory_name) is distinct from
      (old.franchise_policies - v_carried, old.franchise_contract, old.franchise_code, old.territory_name)
      and not coalesce(has_restaurant_permission(old.parent_franchise_id, 'franchise_hq'), false)) then
    raise exception 'Tenant, account type and head-office terms are set by the platform or the head office'
      using errcode = '42501';
  end if;
  perform refuse_locked_settings(new, old, true);
  -- A new restaurant has not yet all that others have.
  new.created_at := old.created_at;
  perform record_settings_by_hand(new, old);
  return new;
end $$;
-- Its name sorts before those of the others.
create or replace trigger guard_restaurants before update on restaurants
  for each row when (is_client_write()) execute function guard_restaurants();

-- Of a restaurant that is being made, all of `old` is null.
create or replace function restaurants_before_write() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if coalesce(new.parent_franchise_id, old.parent_franchise_id) is not null and (
    (new.account_type, new.parent_franchise_id, new.hq_policy, new.franchise_policies) is distinct from
      (old.account_type, old.parent_franchise_id, old.hq_policy, old.franchise_policies)
    -- Outlets of the first release have no copy yet.
    or new.parent_franchise_id is not null and not coalesce(new.franchise_policies, '{}') ? '_hq_currency') then
    new := keep_chain_terms(new, old);
  end if;
  if tg_op = 'UPDATE' then
    if new.currency <> old.currency then perform keep_chains_currency(new, old); end if;
    if pg_column_size(new.settings) > 2000000 then perform refuse_growth(new.settings, old.settings, 2000000, 'settings'); end if;
    if pg_column_size(new.theme) > 200000 then perform refuse_growth(new.theme, old.theme, 200000, 'colours'); end if;
    perform refuse_locked_settings(new, old, false);
    -- After the guards: who may not change the terms changes no past ones either.
    if coalesce(new.parent_franchise_id, old.parent_franchise_id) is not null and (
      (new.parent_franchise_id, new.franchise_policies, new.franchise_contract, new.currency) is distinct from
        (old.parent_franchise_id, old.franchise_policies, old.franchise_contract, old.currency)
      or new.franchise_contract ? 'terms_since') then
      new := keep_past_terms(new, old);
    end if;
  end if;
  if new.timezone is distinct from old.timezone then perform require_timezone(new.timezone); end if;
  -- After the guards, too: whoever may change the currency needs no right to change the rates.
  if new.currency is distinct from old.currency then
    if new.parent_franchise_id = old.parent_franchise_id then
      new.settings := without_chains_rates(new.settings, new.parent_franchise_id);
    end if;
    new.settings := with_points_suiting(new.settings, new.currency);
  end if;
  return new;
end $$;
create or replace trigger trg_restaurants_before_write before insert or update on restaurants
  for each row execute function restaurants_before_write();

create or replace function restaurants_after_write() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Before an outlet joins what its chain runs in the new currency.
  if new.currency <> old.currency then perform leave_shared_points(new); end if;
  if new.parent_franchise_id is not null then
    if (new.parent_franchise_id, new.hq_policy, new.franchise_policies, new.currency) is distinct from
      (old.parent_franchise_id, old.hq_policy, old.franchise_policies, old.currency) then
      perform follow_head_office(new, tg_op = 'INSERT');
    end if;
    -- With the head office's rules in force.
    if (new.parent_franchise_id, new.currency) is distinct from (old.parent_franchise_id, old.currency) then
      perform join_chain(new, old);
    end if;
  end if;
  if new.parent_franchise_id is distinct from old.parent_franchise_id then perform keep_accounts(new); end if;

  if tg_op = 'INSERT' then
    perform give_chat_channels(new.id);
  else
    if (new.timezone, new.business_day_start) is distinct from (old.timezone, old.business_day_start) then
      -- Reports would add up each order anew until the sums of the other days are made.
      update restaurant_counters set has_days_to_keep = true where restaurant_id = new.id;
      if new.parent_franchise_id is not null then perform keep_old_days(old); end if;
    end if;
    if new.account_type = 'franchise_company' then
      if (new.default_tax_rate, new.price_includes_tax, new.settings -> 'branding', new.settings -> 'offers',
          new.settings -> 'loyalty', new.settings -> 'reward_mode')
        is distinct from (old.default_tax_rate, old.price_includes_tax, old.settings -> 'branding', old.settings -> 'offers',
          old.settings -> 'loyalty', old.settings -> 'reward_mode') then
        perform put_chain_settings_in_force(new, null, old);
      end if;
      if (new.hq_policy, new.name, new.currency) is distinct from (old.hq_policy, old.name, old.currency) then
        perform pass_chain_policy_on(new);
      end if;
    end if;
  end if;
  if new.name is distinct from old.name then perform name_store_link(new); end if;
  return null;
end $$;
create or replace trigger trg_restaurants_after_write after insert or update on restaurants
  for each row execute function restaurants_after_write();
