-- Loyalty: whose rules apply to a restaurant's guests.

-- Programs of the platform, which restaurants may follow.
create table if not exists platform_reward_programs (
  id uuid primary key default gen_random_uuid(),
  name text not null check (btrim(name) <> ''),
  description text,
  program_scope text not null default 'global' check (program_scope in ('global', 'restaurant_group', 'single_restaurant')),
  group_name text,
  status text not null default 'active' check (status in ('active', 'paused')),
  earn_points integer not null default 10 check (earn_points >= 0),
  spend_unit integer not null default 100 check (spend_unit > 0),
  min_bill_amount numeric(12, 2) not null default 0 check (min_bill_amount >= 0),
  redeem_value_per_point numeric(12, 4) not null default 1 check (redeem_value_per_point > 0),
  min_redeem_points integer not null default 50 check (min_redeem_points >= 0),
  max_bill_discount_pct numeric(5, 2) not null default 25 check (max_bill_discount_pct between 0 and 100),
  welcome_bonus_points integer not null default 50 check (welcome_bonus_points >= 0),
  birthday_bonus_points integer not null default 100 check (birthday_bonus_points >= 0),
  points_expiry_days integer check (points_expiry_days > 0),
  allow_pooling boolean not null default true,
  eligible_channels text[] not null default '{dine_in,takeaway,delivery,qr}',
  happy_hour_multiplier numeric(4, 2) not null default 1.5 check (happy_hour_multiplier > 0),
  tiers jsonb not null default '[]',
  reward_catalog jsonb not null default '[]',
  participating_restaurant_ids uuid[] not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
alter table platform_reward_programs enable row level security;
drop policy if exists platform_reward_programs_select on platform_reward_programs;
create policy platform_reward_programs_select on platform_reward_programs for select to authenticated using (true);
drop policy if exists platform_reward_programs_admin on platform_reward_programs;
create policy platform_reward_programs_admin on platform_reward_programs for all to authenticated
  using ((select is_platform_admin())) with check ((select is_platform_admin()));

-- Guests of one program share their points where they pay in the same money: a hundred yen must not earn what pays
-- a hundred euros.
create or replace function platform_pool(p_program platform_reward_programs, p_restaurant uuid) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select case p_program.program_scope when 'single_restaurant' then id else md5(p_program.id || currency)::uuid end
  from restaurants where id = p_restaurant
$$;

-- The rules in force. The restaurant's own or group program comes first, then one of the platform that it follows, the
-- narrowest first, then the plain rates of its settings; its reward mode can narrow this down. Where a head office keeps the
-- rules to itself, only what it has chosen counts: for this outlet, else the program that runs at the head office.
create or replace function restaurant_loyalty(p_restaurant uuid) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_settings jsonb;
  v_hq uuid;
  v_mode text;
  v_rules jsonb;
begin
  select settings, case when parent_franchise_id is not null then (
    select hq.id from restaurants hq where hq.id = r.parent_franchise_id and follows_chain(r, hq, 'loyalty.rules')) end
  into v_settings, v_hq from restaurants r where id = p_restaurant;
  v_mode := coalesce(v_settings ->> 'reward_mode', 'parallel');

  if v_mode <> 'none' and v_settings #> '{loyalty,enabled}' is distinct from 'false' and is_module_on('loyalty') then
    if v_mode <> 'platform_only' then
      select jsonb_build_object('effective_scope', coalesce(p.program_type, 'single_restaurant'), 'program_name', p.name,
        'pool', case p.program_type when 'restaurant_group' then coalesce(p.pool_id, p.id) else p_restaurant end,
        'earn_per_100', p.earn_per_100, 'redeem_value', p.redeem_value, 'min_redeem', p.min_redeem,
        'max_bill_discount_pct', p.max_bill_discount_pct, 'allow_pooling', p.allow_pooling,
        'welcome_bonus', p.welcome_bonus_points, 'birthday_bonus', p.birthday_bonus_points)
      into v_rules
      from loyalty_program_restaurants l join loyalty_programs p on p.id = l.program_id
      where p.status = 'active' and (
          l.restaurant_id = p_restaurant and (v_hq is null or p.head_office_id = v_hq or p.group_name = 'chain:' || v_hq)
          or l.restaurant_id = v_hq and p.program_type is distinct from 'restaurant_group')
        and p.valid_from <= now() and (p.valid_until is null or p.valid_until > now())
        and (v_mode <> 'own_only' or p.program_type is distinct from 'restaurant_group')
        and (v_mode <> 'group_only' or p.program_type = 'restaurant_group')
      order by l.restaurant_id <> p_restaurant, p.program_type = 'restaurant_group', p.valid_from desc limit 1;
    end if;
    if v_rules is null then
      select jsonb_build_object('effective_scope', program_scope, 'program_name', name, 'program', id,
        'pool', platform_pool(p, p_restaurant), 'points_expiry_days', points_expiry_days,
        'earn_per_100', round(earn_points * 100.0 / spend_unit, 2), 'redeem_value', redeem_value_per_point,
        'min_redeem', min_redeem_points, 'max_bill_discount_pct', max_bill_discount_pct, 'allow_pooling', allow_pooling,
        'welcome_bonus', welcome_bonus_points, 'birthday_bonus', birthday_bonus_points)
      into v_rules
      from platform_reward_programs p
      where status = 'active' and p_restaurant = any (participating_restaurant_ids)
        and (v_hq is null or v_hq = any (participating_restaurant_ids))
        and program_scope = any (case v_mode when 'own_only' then array['single_restaurant']
          when 'group_only' then array['restaurant_group'] when 'platform_only' then array['global']
          else array['single_restaurant', 'restaurant_group', 'global'] end)
      order by array_position(array['single_restaurant', 'restaurant_group', 'global'], program_scope), created_at limit 1;
    end if;
    if v_rules is null and v_mode in ('parallel', 'own_only') then
      v_rules := jsonb_build_object('effective_scope', 'single_restaurant', 'pool', p_restaurant,
        'program_name', coalesce(v_settings #>> '{loyalty,program_name}', 'Rewards'),
        'earn_per_100', 5, 'redeem_value', 1, 'min_redeem', 50, 'max_bill_discount_pct', 100, 'allow_pooling', true)
        || coalesce((select jsonb_object_agg(key, value) from jsonb_each(v_settings -> 'loyalty')
          where key in ('earn_per_100', 'redeem_value', 'min_redeem', 'allow_pooling', 'welcome_bonus')), '{}');
    end if;
  end if;
  return jsonb_build_object('enabled', v_rules is not null, 'reward_mode', v_mode, 'effective_scope', 'none')
    || coalesce(v_rules, '{}');
end $$;

-- A point is worth one rupee, and whoever joins gets a hundred. In euros that would be a hundred euros for a name: where
-- money is worth more, a guest gets a point for each unit that he spends, and it pays a twentieth of one. That is the
-- same five percent. Owners see these rates in their settings, and change them there.
create or replace function is_small_unit(p_currency text) returns boolean language sql immutable as $$
  select public.money_digits(p_currency) = 0 or upper(p_currency) in ('INR', 'THB', 'ZAR', 'PHP', 'LKR', 'NPR', 'PKR', 'BDT', 'IDR',
    'TWD', 'KES', 'NGN', 'EGP', 'HUF', 'CZK', 'TRY')
$$;
drop trigger if exists zz_suit_points_to_currency on restaurants;
drop function if exists suit_points_to_currency();
create or replace function with_points_suiting(p_settings jsonb, p_currency text) returns jsonb language plpgsql immutable as $$
declare
  v_usual constant jsonb := '{"earn_per_100": 100, "redeem_value": 0.05}';
  v_rates constant jsonb := coalesce(p_settings -> 'loyalty', '{}');
begin
  if is_small_unit(p_currency) then
    if v_rates @> v_usual then return p_settings || jsonb_build_object('loyalty', v_rates - 'earn_per_100' - 'redeem_value'); end if;
  elsif jsonb_typeof(v_rates) = 'object' and not v_rates ? 'redeem_value' then
    return p_settings || jsonb_build_object('loyalty', v_rates || v_usual);
  end if;
  return p_settings;
end $$;
-- What a guest is welcomed with, unless the owner says otherwise: a point may be worth a whole euro.
create or replace function usual_welcome(p_restaurant uuid, p_points integer) returns integer
language sql stable security definer set search_path = public, pg_temp as $$
  select case when is_small_unit(currency) then p_points
    else least(p_points, floor(p_points * 0.05 / nullif((restaurant_loyalty(id) ->> 'redeem_value')::numeric, 0))::integer) end
  from restaurants where id = p_restaurant
$$;

-- As a guest's page tells of it, with the points that whoever joins there gets.
create or replace function guests_loyalty(p_restaurant uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select rules || jsonb_build_object('welcome_points', case when (rules -> 'enabled')::boolean
    then coalesce((rules ->> 'welcome_bonus')::numeric::integer, usual_welcome(p_restaurant, 100)) else 0 end)
  from restaurant_loyalty(p_restaurant) rules
$$;
