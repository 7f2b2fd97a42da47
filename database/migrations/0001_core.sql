-- The records that everything else stands on: tenants and their people, who may do what,
-- and the tables of menu, floor, orders and payments. What happens to them is decided in
-- the files of their domains.

create schema if not exists extensions;
create extension if not exists pgcrypto with schema extensions;

-- Functions are closed until a migration opens them by name, also those that a page never calls but a row rule, a check
-- or another function in the caller's name. What is no longer named is closed again in databases that had it open.
alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke execute on functions from public, anon, authenticated;
alter default privileges in schema public grant execute on functions to service_role;
revoke execute on all functions in schema public from public, anon, authenticated;

-- The number rises with each release. An older program keeps off a database that a newer one has worked with: it would put
-- its own functions in place of those that the records need by now.
do $$
declare
  v_release constant integer := 2;
  v_found integer := 0;
begin
  if to_regprocedure('public.database_release()') is not null then
    execute 'select public.database_release()' into v_found;
  end if;
  if v_found > v_release then
    raise exception 'A newer version of this program has worked with this database. To move an older server here, update that one first.'
      using errcode = 'DZ001';
  end if;
  execute format('create or replace function public.database_release() returns integer language sql immutable as %L',
    'select ' || v_release);
end $$;

-- For the checks that people can run into: the table refuses in words, whoever writes.
create or replace function must(p_holds boolean, p_sentence text) returns boolean language plpgsql immutable as $$
begin
  if not p_holds then raise exception '%', p_sentence using errcode = '23514'; end if;
  return true;
end $$;

create or replace function is_mail_address(p_text text) returns boolean language sql immutable as $$
  select btrim(p_text) ~ '^[^@\s<>]+@[^@\s<>]+$'
$$;

-- For what copies rows or merges them: all columns of a table, later ones too, less those that a row has for itself. Each is
-- written as the pattern says.
create or replace function columns_of(p_table regclass, p_less text[], p_pattern text default '%1$I') returns text
language sql stable as $$
  select string_agg(format(p_pattern, attname), ', ' order by attnum) from pg_attribute
  where attrelid = p_table and attnum > 0 and not attisdropped and attgenerated = '' and attname <> all (p_less)
$$;

-- What somebody can be at a restaurant, who brings its orders, how its bills are paid, and the states of all of these. All
-- that depends on one of these lists asks for it here; the pages' types are made of them and of the checks of each column, so
-- that the compiler names what a new entry still lacks.
create or replace function staff_roles() returns text[] language plpgsql immutable as $$ begin
  return array['restaurant_admin', 'franchise_admin', 'franchisee_owner', 'manager', 'supervisor', 'cashier', 'waiter',
    'kitchen', 'bar'];
end $$;
create or replace function owner_roles() returns text[] language plpgsql immutable as $$ begin
  return array['restaurant_admin', 'franchise_admin', 'franchisee_owner'];
end $$;
create or replace function delivery_partners() returns text[] language plpgsql immutable as $$ begin
  return array['swiggy', 'zomato', 'magicpin', 'ubereats'];
end $$;
create or replace function payment_methods() returns text[] language plpgsql immutable as $$ begin
  return array['cash', 'card', 'upi', 'magicpin'];
end $$;
-- Of several that take cards, the first is asked.
create or replace function payment_gateways() returns text[] language plpgsql immutable as $$ begin
  return array['stripe', 'razorpay', 'cashfree'];
end $$;
-- What each calls its keys. The second is secret, and so is what signs its messages.
create or replace function gateway_keys_named(out provider text, out id_name text, out secret_name text) returns setof record
language sql immutable as $$
  values ('stripe', 'publishable_key', 'secret_key'), ('razorpay', 'key_id', 'key_secret'), ('cashfree', 'app_id', 'secret_key')
$$;
-- Where something is said of each gateway, this stands for those of which nothing is: a new one gets no other's keys.
create or replace function unknown_gateway(p_provider text) returns text language plpgsql as $$ begin
  raise exception 'Nothing is known here of the gateway "%"', p_provider;
end $$;
-- In these an order is over: its table is free for the next party, and nobody changes it any more. In all others it is open.
create or replace function ended_states() returns text[] language plpgsql immutable as $$ begin
  return array['paid', 'cancelled'];
end $$;
create or replace function order_states() returns text[] language plpgsql immutable as $$ begin
  return array['open', 'placed', 'preparing', 'ready', 'served', 'bill_requested'] || public.ended_states();
end $$;
create or replace function order_channels() returns text[] language plpgsql immutable as $$ begin
  return array['dine_in', 'takeaway', 'qr', 'delivery', 'direct_online'] || public.delivery_partners();
end $$;
create or replace function line_states() returns text[] language plpgsql immutable as $$ begin
  return array['draft', 'new', 'preparing', 'ready', 'served', 'void'];
end $$;
create or replace function line_sources() returns text[] language plpgsql immutable as $$ begin
  return array['staff', 'qr', 'partner'];
end $$;
create or replace function table_states() returns text[] language plpgsql immutable as $$ begin
  return array['free', 'occupied', 'food_pending', 'served', 'bill_requested', 'payment', 'reserved', 'needs_cleaning'];
end $$;
create or replace function table_shapes() returns text[] language plpgsql immutable as $$ begin
  return array['round', 'square', 'rectangle'];
end $$;
create or replace function payment_states() returns text[] language plpgsql immutable as $$ begin
  return array['completed', 'failed', 'refunded'];
end $$;
grant execute on function staff_roles, owner_roles, delivery_partners, payment_methods, payment_gateways, order_states, ended_states, order_channels,
  line_states, line_sources, table_states, table_shapes, payment_states to authenticated;

create table if not exists _migrations (
  name text primary key,
  applied_at timestamptz not null default now()
);
alter table _migrations enable row level security;
revoke all on _migrations from anon, authenticated;
-- A restored database has made this table before the role had its rights.
grant all on _migrations to service_role;

-- Tenants ---------------------------------------------------------------------------------

create table if not exists clients (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  kind text not null default 'restaurant' check (kind in ('restaurant', 'franchise_company')),
  -- What the platform's team wrote about the customer, who doesn't read it.
  notes text,
  created_at timestamptz not null default now()
);

create table if not exists brands (
  id uuid primary key default gen_random_uuid(),
  client_id uuid not null references clients on delete cascade,
  name text not null,
  created_at timestamptz not null default now()
);
create index if not exists brands_client_idx on brands (client_id);

create table if not exists restaurants (
  id uuid primary key default gen_random_uuid(),
  client_id uuid not null references clients on delete cascade,
  brand_id uuid references brands on delete set null,
  name text not null,
  legal_name text,
  timezone text not null default 'UTC',
  business_day_start time not null default '04:00',
  -- Amounts are kept with two decimals.
  currency text not null default 'INR'
    check (must(currency !~* '^(BHD|IQD|JOD|KWD|LYD|OMR|TND)$', 'Currencies with three decimals can''t be used here')),
  -- Screens that write dates and prices stand still at one that browsers can't read.
  locale text not null default 'en-IN' check (must(locale ~* '^[a-z]{2,3}(-[a-z]{4})?(-([a-z]{2}|[0-9]{3}))?$',
    'Write the locale as a language and a region, such as en-IN')),
  price_includes_tax boolean not null default true,
  default_tax_rate numeric not null default 5.00
    check (must(default_tax_rate between 0 and 100, 'A tax rate is between 0 and 100 percent')),
  languages text[] not null default '{en}',
  settings jsonb not null default '{}',
  theme jsonb not null default '{}',
  opening_hours jsonb not null default '{}',
  is_demo boolean not null default false,
  account_type text not null default 'restaurant'
    check (account_type in ('restaurant', 'franchise_company', 'franchisee')),
  parent_franchise_id uuid references restaurants on delete set null,
  hq_policy jsonb,
  franchise_policies jsonb,
  franchise_contract jsonb,
  -- The brand's code at a head office, the store's code at an outlet.
  franchise_code text,
  territory_name text,
  online_store_slug text,
  address text,
  lat double precision,
  lng double precision,
  geofence_radius integer check (must(geofence_radius > 0, 'The radius around the restaurant is at least one metre')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index if not exists restaurants_client_idx on restaurants (client_id);
create index if not exists restaurants_parent_idx on restaurants (parent_franchise_id);

-- Some currencies have no cents: what a guest can't hand over stands on no bill.
create or replace function money_digits(p_currency text) returns integer language sql immutable as $$
  select case when upper(p_currency) in ('BIF', 'CLP', 'DJF', 'GNF', 'ISK', 'JPY', 'KMF', 'KRW', 'PYG', 'RWF', 'UGX',
    'VND', 'VUV', 'XAF', 'XOF', 'XPF') then 0 else 2 end
$$;

create or replace function round_money(p_amount numeric, p_restaurant uuid) returns numeric language sql stable as $$
  select round(p_amount, money_digits(currency)) from restaurants where id = p_restaurant
$$;

-- For what somebody enters: there is no coin for half a yen. Money that has arrived is recorded as it came.
create or replace function refuse_fractions(p_restaurant uuid, variadic p_amounts numeric[]) returns void
language plpgsql stable as $$
declare
  v_currency text := (select currency from restaurants where id = p_restaurant);
begin
  if money_digits(v_currency) = 0 and exists (select from unnest(p_amounts) amount where round(amount, 2) <> round(amount)) then
    raise exception 'There are no decimals in %: enter a whole amount', v_currency;
  end if;
end $$;

-- The sums of a table that people write: a currency without cents drops them here, as `numeric(12, 2)` drops a third decimal.
-- What was stored before stays until somebody changes it.
create or replace function settle_sums() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if money_digits((select currency from restaurants where id = new.restaurant_id)) = 0 then
    new := jsonb_populate_record(new, (
      select coalesce(jsonb_object_agg(key, without_cents(value)), '{}') from jsonb_each(to_jsonb(new))
      where key = any (tg_argv) and value is distinct from to_jsonb(old) -> key));
  end if;
  return new;
end $$;

-- An amount, or a list of things with one each.
create or replace function without_cents(p_sum jsonb) returns jsonb language sql immutable as $$
  select case jsonb_typeof(p_sum)
    when 'number' then to_jsonb(round(p_sum::numeric))
    when 'array' then (select coalesce(jsonb_agg(case when jsonb_typeof(line -> 'amount') = 'number'
        then line || jsonb_build_object('amount', without_cents(line -> 'amount')) else line end order by n), '[]')
      from jsonb_array_elements(p_sum) with ordinality lines (line, n))
    else p_sum end
$$;

-- With `p_where` only the rows that are meant as money: a coupon may be for 12.5 %.
create or replace function set_money_columns(p_table regclass, p_columns text[], p_where text default 'true') returns void
language plpgsql as $$
begin
  -- Its name lets guards compare first what was sent.
  execute format('create or replace trigger %I before insert or update of %s on %s for each row when (%s) execute function settle_sums(%s)',
    'zz_settle_' || p_columns[1], (select string_agg(quote_ident(name), ', ') from unnest(p_columns) name), p_table, p_where,
    (select string_agg(quote_literal(name), ', ') from unnest(p_columns) name));
end $$;

-- Tax rates stay as they are typed: New York has 8.875 %, Québec 9.975 %. Columns that were made with two decimals turned them
-- into others without a word. To free them writes no row anew, so no till waits for years of dishes.
create or replace function keep_decimals(p_table regclass, p_column text) returns void language plpgsql as $$
begin
  if exists (select from pg_attribute where attrelid = p_table and attname = p_column and atttypmod >= 0) then
    execute format('alter table %s alter column %I type numeric', p_table, p_column);
  end if;
end $$;
-- A trigger of older databases names this column, and would hold it.
drop trigger if exists lead_outlets on restaurants;
select keep_decimals('restaurants', 'default_tax_rate');

create table if not exists tax_rates (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null,
  rate numeric not null check (must(rate between 0 and 100, 'A tax rate is between 0 and 100 percent')),
  is_default boolean not null default false,
  unique (restaurant_id, id)
);
select keep_decimals('tax_rates', 'rate');

-- People ----------------------------------------------------------------------------------

create table if not exists profiles (
  id uuid primary key references auth.users on delete cascade,
  full_name text,
  username text unique,
  platform_role text not null default 'user'
    check (platform_role in ('user', 'platform_admin', 'platform_support', 'platform_finance')),
  account_type text check (account_type in ('restaurant', 'franchise_company', 'franchisee')),
  avatar_url text,
  phone text,
  preferences jsonb not null default '{}',
  created_at timestamptz not null default now()
);
-- Every terminal names its people.
do $$ begin
  if not exists (select from pg_constraint where conname = 'profiles_length_check') then
    alter table profiles add constraint profiles_length_check
      check (must(length(concat(full_name, phone)) <= 1000, 'This text is too long')) not valid;
  end if;
end $$;

create table if not exists memberships (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references profiles on delete cascade,
  restaurant_id uuid not null references restaurants on delete cascade,
  role text not null,
  category text,
  extra_perms text[] not null default '{}',
  active boolean not null default true,
  -- Set while the person has not said yes: such a row has no force.
  invited_at timestamptz,
  supervisor_id uuid,
  created_at timestamptz not null default now(),
  unique (user_id, restaurant_id),
  check (invited_at is null or not active),
  foreign key (supervisor_id, restaurant_id) references memberships (user_id, restaurant_id)
    on delete set null (supervisor_id)
);
create index if not exists memberships_restaurant_idx on memberships (restaurant_id);
-- Somebody else could answer the invitation by now. It stays in the team's list until it is sent again or taken back.
alter table memberships add column if not exists invitation_ended_at timestamptz;

create table if not exists restaurant_role_templates (
  restaurant_id uuid not null references restaurants on delete cascade,
  role text not null,
  permissions text[] not null default '{}',
  updated_at timestamptz not null default now(),
  primary key (restaurant_id, role)
);

-- What the platform's operators decide for everybody: one row.
create table if not exists platform_settings (
  id text primary key default 'default' check (id = 'default'),
  -- By module key; one that isn't named is on.
  enabled_modules jsonb not null default '{}' check (jsonb_typeof(enabled_modules) = 'object'),
  platform_name text,
  support_email text,
  allow_public_seller_registration boolean default true,
  maintenance_mode boolean default false,
  smtp_host text,
  smtp_port integer check (must(smtp_port between 1 and 65535, 'A port is a number from 1 to 65535')),
  smtp_user text,
  -- Always null: what is written here goes to where nobody reads it.
  smtp_password text,
  smtp_from_name text,
  smtp_from_email text,
  smtp_secure boolean,
  db_config jsonb check (jsonb_typeof(db_config) = 'object'),
  updated_at timestamptz not null default now()
);

-- Who may do what -------------------------------------------------------------------------

-- True for a statement that a client wrote itself, false inside a function with owner's rights:
-- the guards below let only the latter touch what the server owns.
-- PL/pgSQL, because PostgreSQL prepares the condition of a trigger anew for each statement, and would read the text of an
-- SQL function each time.
create or replace function is_client_write() returns boolean language plpgsql stable as $$
begin
  return current_user in ('anon', 'authenticated');
end $$;

-- These answer at every request. They are written in PL/pgSQL because it keeps their plans, where
-- the plan of an SQL function with owner's rights would be made anew at each call.
-- What only functions with owner's rights call needs none of its own. To take them on costs as much as looking up a row, and a
-- waiter's tap would do it dozens of times.
create or replace function is_administrator(p_user uuid) returns boolean
language plpgsql stable as $$
begin
  if not exists (select from profiles where id = p_user and platform_role = 'platform_admin') then return false; end if;
  -- Whoever changes something at a restaurant by this right is watched from here on (`watch_platform_people`).
  perform set_config('app.is_watched', 'on', true);
  return true;
end $$;

-- Whose account is banned, or deleted in whichever way, also in a Supabase's console, may do nothing: nor by his PIN at a
-- colleague's terminal.
create or replace function is_in_use(p_user uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return exists (select from auth.users where id = p_user and deleted_at is null and coalesce(banned_until <= now(), true));
end $$;

-- Who stands at the terminal that asks: a colleague may have taken it over by PIN, and a locked one may be in anybody's
-- hands. In both cases it is a terminal of that restaurant alone. Whoever is asked about by `act_as` stands for himself.
drop function if exists terminal_hands();
create function terminal_hands(out person_id uuid, out is_locked boolean, out restaurant_id uuid)
language plpgsql stable as $$
declare
  v_session constant uuid := own_session_id();
begin
  person_id := auth.uid();
  is_locked := false;
  -- Asked several times by each request, and most terminals are in their owners' hands.
  if v_session is null or not exists (select from terminal_people where session_id = v_session)
    and not exists (select from terminal_locks where session_id = v_session) then return; end if;
  select case when p.person_id is null then auth.uid() when is_in_use(p.person_id) then p.person_id
      else '00000000-0000-0000-0000-000000000000'::uuid end, l.session_id is not null, coalesce(p.restaurant_id, l.restaurant_id,
    -- Locked by somebody who works nowhere: it is no restaurant's.
    case when l.session_id is not null then '00000000-0000-0000-0000-000000000000'::uuid end)
  into person_id, is_locked, restaurant_id
  from (select) asked left join terminal_people p on p.session_id = v_session and p.user_id = auth.uid()
  left join terminal_locks l on l.session_id = v_session;
end $$;

-- From a head office's terminal its outlets are led, too.
create or replace function is_within(p_restaurant uuid, p_terminals uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return p_terminals is null or p_terminals = p_restaurant
    or exists (select from restaurants where id = p_restaurant and parent_franchise_id = p_terminals);
end $$;

-- Whether the account's own person stands there. What is his alone, such as his pay, is nobody else's to change.
create or replace function is_own_terminal() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hands record := terminal_hands();
begin
  return v_hands.person_id is not distinct from auth.uid() and not v_hands.is_locked;
end $$;

-- For reading what is somebody's own: nobody's, while somebody else stands at his terminal.
create or replace function own_id() returns uuid language plpgsql stable as $$
begin
  return case when is_own_terminal() then auth.uid() end;
end $$;

-- Whoever stands there, for reading what he has written himself: nobody does behind a lock.
create or replace function reader_id() returns uuid language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hands record := terminal_hands();
begin
  return case when not v_hands.is_locked then v_hands.person_id end;
end $$;

create or replace function require_own_terminal() returns void language plpgsql stable as $$
begin
  if not is_own_terminal() then
    raise exception 'This belongs to the account that is signed in here, and somebody else stands at the terminal'
      using errcode = '42501';
  end if;
end $$;

create or replace function is_platform_admin() returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hands record;
begin
  if not is_administrator(auth.uid()) then return false; end if;
  v_hands := terminal_hands();
  return not v_hands.is_locked and (v_hands.person_id = auth.uid() or is_administrator(v_hands.person_id));
end $$;

-- A function, because PostgreSQL reads a trigger's condition anew with each statement: the shorter, the faster.
create or replace function is_watched() returns boolean language plpgsql stable as $$
begin
  return current_setting('app.is_watched', true) = 'on';
end $$;

create or replace function require_platform_admin() returns void language plpgsql stable as $$
begin
  if not is_platform_admin() then raise exception 'This is for the platform''s administrators' using errcode = '42501'; end if;
end $$;

create or replace function is_in_maintenance() returns boolean
language plpgsql stable as $$
begin
  return exists (select from platform_settings where maintenance_mode);
end $$;

-- For what anybody may begin: guests hold no rights that maintenance could take.
create or replace function refuse_in_maintenance() returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if is_in_maintenance() and not is_platform_admin() then
    raise exception 'The system is being maintained and opens again soon. Nothing is lost.';
  end if;
end $$;

-- What the platform's operators haven't switched off for everybody.
create or replace function is_module_on(p_module text) returns boolean
language plpgsql stable as $$
begin
  return not exists (select from platform_settings where enabled_modules -> p_module = 'false');
end $$;

-- Guests hold no rights that a switch could take, and some modules have no right of their own: their functions ask this.
create or replace function refuse_switched_off(p_module text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not is_module_on(p_module) and not is_platform_admin() then
    raise exception 'This part of the system is switched off for everybody at the moment' using errcode = '42501';
  end if;
end $$;

-- The module that a permission belongs to; most have no switch.
create or replace function module_of_permission(p_key text) returns text language sql immutable as $$
  select case p_key when 'kds' then 'kds' when 'payroll' then 'payroll' when 'stock' then 'inventory'
    when 'seller_portal' then 'marketplace' when 'ad_market' then 'placements' end
$$;

-- Somebody's membership that counts at a restaurant: their own there, else the one at its
-- head office, whose leading staff act at every outlet. None does while the platform is maintained.
create or replace function membership_of(p_user uuid, p_restaurant uuid) returns memberships
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_member memberships;
begin
  if is_in_maintenance() then return null; end if;
  select m.* into v_member from memberships m
  where m.user_id = p_user and m.restaurant_id = p_restaurant and m.active;
  if not found then
    select m.* into v_member
    from restaurants r join memberships m on m.restaurant_id = r.parent_franchise_id
    where r.id = p_restaurant and m.user_id = p_user and m.active
      and m.role in ('franchise_admin', 'restaurant_admin', 'manager', 'supervisor');
  end if;
  return v_member;
end $$;

create or replace function membership_in_force(p_restaurant uuid) returns memberships
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return membership_of(auth.uid(), p_restaurant);
end $$;

-- Whether this is a terminal of the restaurant, whoever stands there: the next PIN is checked for it, and its paper comes out.
create or replace function is_terminal_of(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if (membership_in_force(p_restaurant)).id is not null or is_administrator(auth.uid()) then
    return is_within(p_restaurant, (terminal_hands()).restaurant_id);
  end if;
  if auth.uid() is not null then perform refuse_in_maintenance(); end if;
  return false;
end $$;

-- Whether whoever stands at the account's terminal may look there, too: nobody does behind a lock.
create or replace function is_in_sight(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hands record := terminal_hands();
begin
  return not v_hands.is_locked and (v_hands.person_id is not distinct from auth.uid()
    or is_within(p_restaurant, v_hands.restaurant_id)
      and ((membership_of(v_hands.person_id, p_restaurant)).id is not null or is_administrator(v_hands.person_id)));
end $$;

create or replace function has_restaurant_access(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return is_terminal_of(p_restaurant) and is_in_sight(p_restaurant);
end $$;

-- The owner roles of franchise companies and outlets count as restaurant_admin.
create or replace function holds_role(p_user uuid, p_restaurant uuid, p_roles text[]) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_role text := (membership_of(p_user, p_restaurant)).role;
begin
  return coalesce(v_role = any (p_roles)
      or (v_role in ('franchise_admin', 'franchisee_owner') and 'restaurant_admin' = any (p_roles)), false)
    or is_administrator(p_user);
end $$;

-- What is done at a terminal needs the right of its account and of the person who stands there. Behind a lock nobody leads.
create or replace function has_restaurant_role(p_restaurant uuid, p_roles text[]) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hands record;
begin
  if not holds_role(auth.uid(), p_restaurant, p_roles) then return false; end if;
  v_hands := terminal_hands();
  return not v_hands.is_locked and (v_hands.person_id = auth.uid()
    or (is_within(p_restaurant, v_hands.restaurant_id) and holds_role(v_hands.person_id, p_restaurant, p_roles)));
end $$;

create or replace function has_client_access(p_client uuid) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from restaurants r join memberships m on m.restaurant_id = r.id
    where r.client_id = p_client and m.user_id = (select auth.uid()) and m.active and r.id in (select my_restaurants())
  ) or is_platform_admin()
$$;

create or replace function default_role_permissions(p_role text) returns text[]
language plpgsql immutable as $$
begin
  return case
    when p_role = any (owner_roles()) then array['pos',
      'discount', 'void_order', 'refund', 'cash', 'kds', 'valet', 'dish_availability', 'guests', 'menu',
      'floor_edit', 'stock', 'ai_tools', 'reports', 'expenses', 'marketing', 'team', 'payroll', 'settings',
      'franchise_supply', 'seller_portal', 'ad_market']
      || case when p_role = 'franchisee_owner' then '{}'::text[] else array['franchise_hq'] end
    when p_role = 'manager' then array['pos', 'discount', 'void_order', 'refund', 'cash', 'kds', 'valet',
      'dish_availability', 'guests', 'menu', 'floor_edit', 'stock', 'ai_tools', 'reports',
      'expenses', 'marketing', 'team', 'payroll', 'franchise_supply']
    when p_role = 'supervisor' then array['pos', 'discount', 'void_order', 'cash', 'kds', 'valet',
      'dish_availability', 'guests', 'menu', 'floor_edit', 'stock', 'ai_tools', 'reports', 'team',
      'franchise_supply']
    when p_role = 'cashier' then array['pos', 'cash', 'valet', 'guests']
    when p_role = 'waiter' then array['pos', 'valet', 'guests']
    when p_role in ('kitchen', 'bar') then array['kds', 'dish_availability']
    else '{}'
  end;
end $$;

create or replace function role_permissions(p_role text, p_template text[], p_extras text[]) returns text[]
language plpgsql immutable as $$
declare
  v_keys text[] := default_role_permissions(p_role);
begin
  if p_role = any (owner_roles()) then return v_keys; end if;
  if cardinality(p_template) > 0 then v_keys := array_remove(p_template, 'platform'); end if;
  if cardinality(p_extras) > 0 then
    v_keys := array(
      select key from unnest(v_keys) key where '-' || key <> all (p_extras)
      union
      -- Additions come after removals: a key that is both removed and added is granted.
      select ltrim(extra, '+') from unnest(p_extras) extra
      where extra not like '-%' and ltrim(extra, '+') <> 'platform'
    );
  end if;
  return v_keys;
end $$;

-- The module that an action of a head office's rules belongs to.
create or replace function policy_owner(p_key text) returns text language sql immutable as $$
  select case
    when p_key = 'receipt.branding' then 'settings'
    when p_key = 'pricing.discounts' then 'pos'
    when p_key in ('menu.edit_items', 'menu.edit_prices', 'menu.local_specials', 'marketing.local_coupons',
      'marketing.campaigns', 'loyalty.rules', 'supplies.local_purchasing', 'settings.tax', 'settings.payments',
      'settings.service_workflow', 'team.roles', 'payroll.rules') then split_part(p_key, '.', 1)
  end
$$;
revoke execute on function policy_owner from public, anon, authenticated;

-- What the head office of an outlet decided about a module ("menu") or an action
-- ("menu.edit_prices"): editable, readonly, approval or unavailable, and where that is written.
create or replace function hq_policy(p_restaurant uuid, p_key text, out state text, out source text)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_states constant text[] := array['editable', 'readonly', 'approval', 'unavailable'];
  v_module text;
  v_outlet restaurants;
  v_chain jsonb;
  v_hq_loyalty jsonb;
  v_currency text;
  v_flag jsonb;
  v_above record;
begin
  state := 'editable';
  select * into v_outlet from restaurants where id = p_restaurant;
  if v_outlet.account_type = 'franchise_company' then
    source := 'hq_self';
    return;
  end if;
  if not found or (v_outlet.account_type <> 'franchisee' and v_outlet.parent_franchise_id is null) then
    source := 'standalone';
    return;
  end if;
  select hq_policy, settings -> 'loyalty', currency into v_chain, v_hq_loyalty, v_currency
  from restaurants where id = v_outlet.parent_franchise_id;

  source := 'outlet_override';
  state := v_outlet.franchise_policies -> 'policy_overrides' ->> p_key;
  if state is null or state <> all (v_states) then
    -- A chain's taxes and points are those of its own country: an outlet that bills in other money sets its own.
    if p_key in ('settings.tax', 'loyalty.rules') and v_outlet.currency <> v_currency then
      state := 'editable';
      source := 'default';
      return;
    end if;
    source := 'hq_policy';
    state := v_chain -> case when p_key like '%.%' then 'actions' else 'modules' end ->> p_key;
  end if;
  if state is null or state <> all (v_states) then
    v_flag := v_outlet.franchise_policies -> case p_key
      when 'menu' then 'can_modify_menu'
      when 'menu.edit_items' then 'can_modify_menu'
      when 'menu.edit_prices' then 'can_modify_prices'
      when 'menu.local_specials' then 'allow_local_specials'
      when 'marketing.local_coupons' then 'can_create_local_coupons'
      when 'supplies.local_purchasing' then 'mandatory_hq_supply'
      when 'receipt.branding' then 'enforce_brand_receipt'
    end;
    source := case when jsonb_typeof(v_flag) = 'boolean' then 'legacy_flag' else 'default' end;
    if p_key in ('loyalty', 'loyalty.rules')
      and coalesce(v_hq_loyalty ->> 'managed_by_hq', 'false') not in ('false', '', '0') then
      source := 'legacy_flag';
      v_flag := 'false';
    end if;
    state := case
      when source = 'default' then 'editable'
      when p_key = 'supplies.local_purchasing' then case when v_flag::boolean then 'approval' else 'editable' end
      when p_key = 'receipt.branding' then case when v_flag::boolean then 'readonly' else 'editable' end
      when v_flag::boolean then 'editable'
      when p_key in ('menu.local_specials', 'marketing.local_coupons') then 'unavailable'
      else 'readonly'
    end;
    -- Whoever may change every dish may add some, and an exception for the menu is one for its dishes.
    if state <> 'editable' and p_key in ('menu.edit_items', 'menu.local_specials') then
      v_above := hq_policy(p_restaurant, case p_key when 'menu.edit_items' then 'menu' else 'menu.edit_items' end);
      if v_above.state = 'editable' and v_above.source <> 'default' then
        state := v_above.state;
        source := v_above.source;
      end if;
    end if;
  end if;

  -- A switched-off or read-only module holds for its actions too. Where only the outlet's terms close it, what they, or an
  -- exception, leave to the outlet in so many words stays with it.
  if state = 'editable' and p_key like '%.%' then
    -- Whoever gets nothing from his head office has to buy elsewhere.
    v_module := case when p_key <> 'supplies.local_purchasing' then policy_owner(p_key) end;
    if v_module is not null then
      v_above := hq_policy(p_restaurant, v_module);
      if v_above.state in ('readonly', 'unavailable') and (v_above.source <> 'legacy_flag' or source = 'default') then
        state := v_above.state;
        source := v_above.source;
      end if;
    end if;
  end if;
end $$;

create or replace function hq_policy_state(p_restaurant uuid, p_key text) returns text
language plpgsql stable as $$
begin
  return (hq_policy(p_restaurant, p_key)).state;
end $$;

-- True for everybody whom a head office's decisions bind: not for itself, nor for the platform. At a terminal, they bind
-- whoever stands there.
create or replace function is_bound_by_head_office(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return auth.uid() is not null and exists (
    select from unnest(array[auth.uid(), person_at_terminal()]) person
    where not is_administrator(person) and not exists (
      select from restaurants r
      join memberships m on m.restaurant_id = r.parent_franchise_id and m.user_id = person and m.active
      where r.id = p_restaurant and m.role in ('franchise_admin', 'restaurant_admin', 'manager', 'supervisor')));
end $$;

-- The module of a head office's policy that a permission belongs to.
create or replace function policy_module(p_permission text) returns text language sql immutable as $$
  select case
    when p_permission in ('pos', 'discount', 'void_order') then 'pos'
    when p_permission = 'refund' then 'payments'
    when p_permission in ('dish_availability', 'menu') then 'menu'
    when p_permission = 'floor_edit' then 'floor'
    when p_permission in ('cash', 'kds', 'guests', 'stock', 'reports', 'expenses', 'marketing', 'team',
      'payroll', 'settings', 'valet') then p_permission
  end
$$;

-- What somebody may do at a restaurant.
create or replace function holds_permission(p_user uuid, p_restaurant uuid, p_key text) returns boolean
language plpgsql stable as $$
declare
  v_member memberships;
  v_restaurant record;
  v_module text;
begin
  -- Nearly everybody works in a restaurant without a head office: there one statement tells it all. It has no joins, because
  -- PostgreSQL describes all columns of a joined table anew with each statement.
  if p_key not in ('platform', 'seller_portal', 'ad_market', 'franchise_hq') then
    select m.role, m.extra_perms, (
        select permissions from restaurant_role_templates where restaurant_id = m.restaurant_id and role = m.role) as permissions, (
        select account_type <> 'franchisee' and parent_franchise_id is null from restaurants where id = m.restaurant_id) as is_alone
    into v_restaurant from memberships m
    where m.user_id = p_user and m.restaurant_id = p_restaurant and m.active and not exists (
      select from platform_settings where maintenance_mode or enabled_modules -> module_of_permission(p_key) = 'false');
    if v_restaurant.is_alone then
      return p_key = any (role_permissions(v_restaurant.role, v_restaurant.permissions, v_restaurant.extra_perms))
        is true or is_administrator(p_user);
    end if;
  end if;

  if is_administrator(p_user) then return true; end if;
  if p_key = 'platform' or p_user is null then return false; end if;
  v_module := module_of_permission(p_key);
  if v_module is not null and not is_module_on(v_module) then return false; end if;
  -- Sellers and buyers of the markets belong to no restaurant.
  if p_restaurant is null then return p_key in ('seller_portal', 'ad_market'); end if;
  v_member := membership_of(p_user, p_restaurant);
  if v_member.role is null then return false; end if;
  if p_key in ('seller_portal', 'ad_market') then
    return v_member.role = any (owner_roles())
      or v_member.extra_perms && array[p_key, '+' || p_key]
      or exists (
        select from restaurants r
        where r.id = p_restaurant and r.settings -> 'market_access' -> p_key ? v_member.role
      );
  end if;

  select r.account_type, r.parent_franchise_id, t.permissions into v_restaurant
  from restaurants r left join restaurant_role_templates t on t.restaurant_id = r.id and t.role = v_member.role
  where r.id = p_restaurant;
  if p_key = 'franchise_hq'
    and (v_member.role = 'franchisee_owner' or v_restaurant.account_type <> 'franchise_company') then
    return false;
  end if;
  if p_key <> all (role_permissions(v_member.role, v_restaurant.permissions, v_member.extra_perms)) then
    return false;
  end if;

  if v_restaurant.account_type <> 'franchisee' and v_restaurant.parent_franchise_id is null then
    return true;
  end if;
  v_module := policy_module(p_key);
  return v_module is null or hq_policy_state(p_restaurant, v_module) <> 'unavailable';
end $$;

-- The one answer to "may this be done here?"; `can` in the client says the same. Asked twice for every dish that is
-- entered. The account must hold the right, and whoever has taken over its terminal too: else the one would act with what
-- the other may. What needs no restaurant, such as trading on the markets, is the account's own.
create or replace function has_restaurant_permission(p_restaurant uuid, p_key text) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_account constant uuid := auth.uid();
  v_session constant uuid := own_session_id();
  v_hands record;
begin
  if not holds_permission(v_account, p_restaurant, p_key) then return false; end if;
  -- Every request asks, and most terminals are in their owners' hands. `terminal_hands` would say so too, but takes longer.
  if v_session is null or not exists (select from terminal_people where session_id = v_session)
    and not exists (select from terminal_locks where session_id = v_session) then return true; end if;
  v_hands := terminal_hands();
  return not v_hands.is_locked and (v_hands.person_id = v_account
    or (p_restaurant is not null and is_within(p_restaurant, v_hands.restaurant_id)
      and holds_permission(v_hands.person_id, p_restaurant, p_key)));
end $$;

-- Any one of the keys is enough. The account may come by one of them, and whoever stands at its terminal by another.
create or replace function has_any_permission(p_restaurant uuid, variadic p_keys text[]) returns boolean
language plpgsql stable as $$
declare
  v_key text;
begin
  foreach v_key in array p_keys loop
    if has_restaurant_permission(p_restaurant, v_key) then return true; end if;
  end loop;
  return cardinality(p_keys) > 1 and not is_own_terminal() and has_restaurant_access(p_restaurant) and not exists (
    select from unnest(array[auth.uid(), (terminal_hands()).person_id]) person
    where not exists (select from unnest(p_keys) key where holds_permission(person, p_restaurant, key)));
end $$;

-- Row rules compare with these lists, which are worked out once a query, not once a row: where the account and whoever
-- stands at its terminal may look.
create or replace function my_restaurants() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 10 as $$
begin
  return query select id from restaurants_of_account() id where (select is_own_terminal()) or is_in_sight(id);
end $$;

create or replace function restaurants_of_account() returns setof uuid
language plpgsql stable rows 10 as $$
declare
  v_terminals uuid;
begin
  if is_administrator(auth.uid()) then
    -- There are thousands, and each would be asked about.
    v_terminals := (terminal_hands()).restaurant_id;
    return query select r.id from restaurants r where v_terminals is null or v_terminals in (r.id, r.parent_franchise_id);
  elsif not is_in_maintenance() then
    return query
      select m.restaurant_id from memberships m where m.user_id = auth.uid() and m.active
      union
      select r.id from memberships m join restaurants r on r.parent_franchise_id = m.restaurant_id
      where m.user_id = auth.uid() and m.active
        and m.role in ('franchise_admin', 'restaurant_admin', 'manager', 'supervisor');
  end if;
end $$;

-- Where the caller is on the staff himself. The people of a head office act at its outlets without: what those have with others
-- is none of theirs.
create or replace function my_employers() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 5 as $$
begin
  return query select my.id from my_restaurants() my (id) where (select is_platform_admin()) or not exists (
    select from unnest(array[auth.uid(), person_at_terminal()]) person where not is_administrator(person)
      and not exists (select from memberships m where m.restaurant_id = my.id and m.user_id = person and m.active));
end $$;

-- An outlet's people also work at a terminal that their head office has signed in. There the account comes to what the two
-- have with each other by its office, and whoever stands there by the outlet: the office where that is so.
create or replace function office_at_terminal() returns uuid
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hands record := terminal_hands();
begin
  if v_hands.is_locked or v_hands.person_id is not distinct from auth.uid() then return null; end if;
  return (select r.parent_franchise_id from restaurants r
    join memberships theirs on theirs.restaurant_id = r.id and theirs.user_id = v_hands.person_id and theirs.active
    join memberships office on office.restaurant_id = r.parent_franchise_id and office.user_id = auth.uid() and office.active
    where r.id = v_hands.restaurant_id);
end $$;

create or replace function my_restaurants_with(variadic p_keys text[]) returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 10 as $$
begin
  -- Each is asked for at each restaurant, also those that somebody has made up.
  if cardinality(p_keys) > 30 then raise exception 'There are not so many permissions'; end if;
  return query select id from my_restaurants() id
    -- An administrator may do everything, and has thousands to ask about.
    where (select is_platform_admin()) or has_any_permission(id, variadic p_keys);
end $$;

-- The same for writing, where a rule looks at a list.
create or replace function places_to_change(variadic p_keys text[]) returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 10 as $$
begin
  return query select my_restaurants_with(variadic p_keys);
end $$;

-- Where everybody on the team may write.
create or replace function my_workplaces() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 10 as $$
begin
  return query select my_restaurants();
end $$;

-- Daily work goes on whatever the head office decides; what is set up once can be its own to change.
create or replace function is_ours_to_change(p_restaurant uuid, p_key text) returns boolean
language plpgsql stable as $$
begin
  return p_key not in ('floor_edit', 'stock', 'marketing', 'settings', 'team', 'payroll')
    or hq_policy_state(p_restaurant, policy_module(p_key)) = 'editable'
    or not is_bound_by_head_office(p_restaurant);
end $$;

-- The row rules for writing ask this: whether the caller holds one of the permissions. A rule that only
-- says no turns a refused change into one that changes nothing, so colleagues are told why.
create or replace function may_change(p_restaurant uuid, variadic p_keys text[]) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_key text;
  v_is_locked boolean := false;
begin
  if cardinality(p_keys) > 30 then raise exception 'There are not so many permissions'; end if;
  foreach v_key in array p_keys loop
    if has_restaurant_permission(p_restaurant, v_key) then
      if is_ours_to_change(p_restaurant, v_key) then return true; end if;
      v_is_locked := true;
    end if;
  end loop;
  -- Somebody else at the terminal may come by another permission than its account.
  if cardinality(p_keys) > 1 and not is_own_terminal() then
    if has_any_permission(p_restaurant, variadic array(select key from unnest(p_keys) key where is_ours_to_change(p_restaurant, key))) then
      return true;
    end if;
    v_is_locked := v_is_locked or has_any_permission(p_restaurant, variadic p_keys);
  end if;
  if v_is_locked then raise exception 'Your head office decides about this' using errcode = '42501'; end if;
  perform refuse_switched_off(module_of_permission(p_keys[1]));
  if has_restaurant_access(p_restaurant) then
    raise exception '%', case p_keys[1]
      when 'pos' then 'This is for the service staff'
      when 'guests' then 'This is for the service staff'
      when 'menu' then 'Changing the menu requires a manager'
      when 'floor_edit' then 'Changing the floor plan requires a manager'
      when 'stock' then 'Changing the stock requires a manager'
      when 'marketing' then 'Changing offers requires a manager'
      when 'settings' then 'Your role may not change these settings'
      else 'Your role may not change this'
    end using errcode = '42501';
  end if;
  return false;
end $$;

create or replace function may_change_as_owner(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if has_restaurant_role(p_restaurant, array['restaurant_admin']) then return true; end if;
  if has_restaurant_access(p_restaurant) then
    raise exception 'Only an owner can change this' using errcode = '42501';
  end if;
  return false;
end $$;

-- Refuses unless the caller holds the permission; another restaurant's record "does not exist".
create or replace function require_permission(p_restaurant uuid, p_key text, p_refusal text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if p_restaurant is null or not has_restaurant_access(p_restaurant) then
    -- What was on its way when somebody locked it, or was dismissed.
    if p_restaurant = terminals_restaurant() then raise exception 'This terminal is locked' using errcode = '42501'; end if;
    raise exception 'This record does not exist' using errcode = 'P0002';
  end if;
  if not has_restaurant_permission(p_restaurant, p_key) then
    perform refuse_switched_off(module_of_permission(p_key));
    raise exception '%', p_refusal using errcode = '42501';
  end if;
end $$;

-- Paper comes out wherever a till of the restaurant is open, whoever stands before it, and also while it is locked: for that
-- the account's right suffices.
create or replace function require_account_permission(p_restaurant uuid, p_key text, p_refusal text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not (is_terminal_of(p_restaurant) and holds_permission(auth.uid(), p_restaurant, p_key)) then
    perform require_permission(p_restaurant, p_key, p_refusal);
  end if;
end $$;

-- The business day ----------------------------------------------------------------------------

create or replace function restaurant_tz(p_restaurant uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select timezone from restaurants where id = p_restaurant
$$;

-- The business day of a moment: the one whose span holds it. Where clocks change, a day may begin at a time that they show
-- twice or not at all, and the hands alone would be ahead of it.
create or replace function business_day(p_timezone text, p_day_start time, p_at timestamptz) returns date
language sql stable as $$
  select day - case when p_at < (day + p_day_start) at time zone p_timezone then 1 else 0 end
  from (select ((p_at at time zone p_timezone) - p_day_start)::date as day) by_hands
$$;

create or replace function restaurant_today(p_restaurant uuid) returns date
language sql stable security definer set search_path = public, pg_temp as $$
  select business_day(timezone, business_day_start, now()) from restaurants where id = p_restaurant
$$;

-- Whether something happened so lately. What a clock that went wrong has dated ahead didn't: it would count for days.
create or replace function is_recent(p_at timestamptz, p_span interval) returns boolean language sql stable as $$
  select p_at > now() - p_span and p_at <= now() + interval '1 minute'
$$;

-- Whether the time has come for what was put off. Nothing is put off for longer than `p_longest`: what seems to be, was so
-- while the clock was ahead.
create or replace function is_due(p_at timestamptz, p_longest interval) returns boolean language sql stable as $$
  select p_at <= now() or p_at > now() + p_longest
$$;

-- Triggers ------------------------------------------------------------------------------------

create or replace function touch_updated_at() returns trigger language plpgsql as $$
begin
  new.updated_at := now();
  return new;
end $$;

drop trigger if exists trg_restaurants_timezone on restaurants;
drop function if exists check_timezone();
create or replace function require_timezone(p_timezone text) returns void language plpgsql stable as $$
begin
  -- The list, not a trial conversion: PostgreSQL also takes forms such as XYZ+3.
  if not exists (select from pg_timezone_names where name = p_timezone) then
    raise exception 'Invalid time zone: %', p_timezone using errcode = '22023';
  end if;
end $$;

-- What else follows when a restaurant changes has one order (`restaurants_before_write`).
create or replace trigger trg_restaurants_touch before update on restaurants
  for each row execute function touch_updated_at();
drop trigger if exists trg_restaurants_guard on restaurants;
drop function if exists guard_restaurant_columns();

create or replace function guard_profile_columns() returns trigger language plpgsql as $$
begin
  if is_client_write() then
    if (new.id, new.platform_role, new.account_type) is distinct from
      (old.id, old.platform_role, old.account_type) then
      raise exception 'Your platform role is not yours to change' using errcode = '42501';
    end if;
    -- People sign in with it, and colleagues know each other by it.
    if new.username is distinct from old.username then
      raise exception 'A username stays as it was given' using errcode = '42501';
    end if;
    -- Everybody's screens show it: from elsewhere it could follow them, or freeze them with its size.
    if new.avatar_url is distinct from old.avatar_url
      and new.avatar_url !~ ('/storage/v1/object/public/staff-avatars/[0-9a-f-]{36}/' || new.id || '/[\w.-]+$') then
      raise exception 'A profile picture has to be uploaded here' using errcode = '42501';
    end if;
  end if;
  return new;
end $$;
create or replace trigger trg_profiles_guard before update on profiles
  for each row execute function guard_profile_columns();

create or replace function handle_new_user() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into profiles (id, full_name, username)
  values (
    new.id,
    coalesce(nullif(new.raw_user_meta_data ->> 'full_name', ''), split_part(new.email, '@', 1)),
    nullif(new.raw_user_meta_data ->> 'username', '')
  )
  on conflict (id) do nothing;
  return new;
end $$;
create or replace trigger on_auth_user_created after insert on auth.users
  for each row execute function handle_new_user();

-- Menu ----------------------------------------------------------------------------------------

create table if not exists menu_categories (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  parent_id uuid,
  name text not null,
  color text not null default '#6366f1',
  sort_order integer not null default 0,
  layout jsonb not null default '{}',
  unique (restaurant_id, id),
  foreign key (restaurant_id, parent_id) references menu_categories (restaurant_id, id)
    on delete set null (parent_id)
);
create index if not exists menu_categories_rest_idx on menu_categories (restaurant_id);

create table if not exists menu_items (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  category_id uuid,
  item_number text,
  name text not null,
  description text,
  price numeric(12, 2) not null check (must(price >= 0, 'A price cannot be below zero')),
  tax_rate_id uuid,
  station text not null default 'kitchen',
  prep_minutes integer check (must(prep_minutes >= 0, 'Preparing a dish cannot take less than no time')),
  available boolean not null default true,
  stock_qty numeric(12, 2) check (must(stock_qty >= 0 and stock_qty = trunc(stock_qty),
    'Portions left are a whole number, zero or more')),
  cost_price numeric(12, 2) check (must(cost_price >= 0, 'A cost cannot be below zero')),
  allergens text[] not null default '{}',
  diet_labels text[] not null default '{}',
  image_path text,
  images text[],
  videos text[],
  spice_level smallint check (spice_level between 0 and 4),
  available_from time,
  available_to time,
  available_days integer[] check (available_days <@ '{0,1,2,3,4,5,6}'),
  sort_order integer not null default 0,
  attributes jsonb not null default '{}',
  layout jsonb not null default '{}',
  -- At an outlet: the dish of its head office that this one follows, and the price that came with it.
  hq_item_id uuid references menu_items on delete set null,
  hq_price numeric(12, 2),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (restaurant_id, id),
  foreign key (restaurant_id, category_id) references menu_categories (restaurant_id, id)
    on delete set null (category_id),
  foreign key (restaurant_id, tax_rate_id) references tax_rates (restaurant_id, id)
    on delete set null (tax_rate_id)
);
-- Off sale for want of portions, and for no other reason.
alter table menu_items add column if not exists sold_out boolean not null default false;
create index if not exists menu_items_rest_idx on menu_items (restaurant_id);
create index if not exists menu_items_cat_idx on menu_items (category_id);
create unique index if not exists menu_items_hq_idx on menu_items (hq_item_id, restaurant_id) where hq_item_id is not null;
create or replace trigger trg_menu_items_touch before update on menu_items
  for each row execute function touch_updated_at();

create table if not exists modifier_groups (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null,
  min_select integer not null default 0,
  -- 0 means any number.
  max_select integer not null default 1,
  sort_order integer not null default 0,
  check (must(min_select >= 0 and (max_select = 0 or max_select >= greatest(min_select, 1)),
    'Guests cannot be asked to choose more options than they may')),
  unique (restaurant_id, id)
);
create index if not exists modifier_groups_rest_idx on modifier_groups (restaurant_id);
-- At an outlet: which of the head office's groups this one follows, for a chain may have two called "Size". The number stays
-- when the head office deletes its own, so that the next push takes the outlet's away, too.
alter table modifier_groups add column if not exists hq_group_id uuid;
create unique index if not exists modifier_groups_hq_idx on modifier_groups (restaurant_id, hq_group_id);

create table if not exists modifiers (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null,
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null,
  price_delta numeric(12, 2) not null default 0,
  sort_order integer not null default 0,
  foreign key (restaurant_id, group_id) references modifier_groups (restaurant_id, id) on delete cascade
);
create index if not exists modifiers_group_idx on modifiers (group_id);
create index if not exists modifiers_rest_idx on modifiers (restaurant_id);
-- The same for the options, with the price that came with each.
alter table modifiers add column if not exists hq_modifier_id uuid, add column if not exists hq_price_delta numeric(12, 2);
create unique index if not exists modifiers_hq_idx on modifiers (restaurant_id, hq_modifier_id);

create table if not exists item_modifier_groups (
  item_id uuid not null,
  group_id uuid not null,
  restaurant_id uuid not null references restaurants on delete cascade,
  primary key (item_id, group_id),
  foreign key (restaurant_id, item_id) references menu_items (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, group_id) references modifier_groups (restaurant_id, id) on delete cascade
);
create index if not exists item_modifier_groups_rest_idx on item_modifier_groups (restaurant_id);
create index if not exists item_modifier_groups_group_idx on item_modifier_groups (group_id);

-- Floor ---------------------------------------------------------------------------------------

create table if not exists floor_plans (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null,
  sort_order integer not null default 0,
  -- One thing that can't be drawn would leave the whole floor blank.
  layout jsonb not null default '{}' check (must(not layout @?
    '$.elements[*] ? (@.type() <> "object" || @.x > 50000 || @.y > 50000 || @.w > 50000 || @.h > 50000)',
    'This room holds something that cannot be drawn')),
  unique (restaurant_id, id)
);
create index if not exists floor_plans_rest_idx on floor_plans (restaurant_id);

create table if not exists dining_tables (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  floor_plan_id uuid not null,
  label text not null,
  shape text not null default 'square',
  seats integer not null default 4,
  -- Place and size have limits: every phone and till draws the whole room.
  x numeric not null default 40,
  y numeric not null default 40,
  w numeric not null default 90,
  h numeric not null default 90,
  rotation numeric default 0,
  seat_layout jsonb not null default '[]',
  status text not null default 'free',
  status_since timestamptz not null default now(),
  qr_token text not null default replace(gen_random_uuid()::text, '-', ''),
  unique (restaurant_id, id),
  foreign key (restaurant_id, floor_plan_id) references floor_plans (restaurant_id, id) on delete cascade
);
create index if not exists dining_tables_rest_idx on dining_tables (restaurant_id);
create index if not exists dining_tables_plan_idx on dining_tables (floor_plan_id);
create unique index if not exists dining_tables_qr_token_key on dining_tables (qr_token);

-- Orders and payments -------------------------------------------------------------------------

create table if not exists restaurant_counters (
  restaurant_id uuid primary key references restaurants on delete cascade,
  last_order_no bigint not null default 0,
  -- The first order after this moment opens the next business day.
  day_ends_at timestamptz
);
-- Its business day has opened since its days were last added up.
alter table restaurant_counters add column if not exists has_days_to_keep boolean not null default false;
create index if not exists restaurant_counters_days_to_keep_idx on restaurant_counters (restaurant_id) where has_days_to_keep;
alter table restaurant_counters enable row level security;
revoke all on restaurant_counters from anon, authenticated;

create table if not exists orders (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  order_no bigint not null default 0,
  table_id uuid,
  channel text not null default 'dine_in',
  status text not null default 'open',
  is_held boolean not null default false,
  guest_count integer not null default 1,
  opened_by uuid references auth.users on delete set null,
  opened_at timestamptz not null default now(),
  closed_at timestamptz,
  subtotal numeric(12, 2) not null default 0,
  tax_total numeric(12, 2) not null default 0,
  discount_total numeric(12, 2) not null default 0,
  discount_reason text,
  tip_total numeric(12, 2) not null default 0,
  total numeric(12, 2) not null default 0,
  customer_id uuid,
  coupon_id uuid,
  manual_discount numeric(12, 2) not null default 0,
  coupon_discount numeric(12, 2) not null default 0,
  loyalty_discount numeric(12, 2) not null default 0,
  loyalty_points_used integer not null default 0,
  -- Known once the bill is paid.
  loyalty_points_earned integer,
  delivery_fee numeric(12, 2) not null default 0,
  notes text,
  meta jsonb not null default '{}',
  updated_at timestamptz not null default now(),
  unique (restaurant_id, id),
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id)
    on delete set null (table_id)
);
-- How much offers may take off the bill, and what its dishes cost when that was settled: see recalc_order.
alter table orders add column if not exists discount_limit numeric(12, 2);
alter table orders add column if not exists discount_limit_gross numeric(12, 2);
-- What the bill's coupon promised when it was given: see 0013_coupons.sql.
alter table orders add column if not exists coupon_terms jsonb;
-- The first bill of the party that sits here: see 0098_parties.sql.
alter table orders add column if not exists party_id uuid;
-- When staff brought it to the table where it stands; null where it was opened there.
alter table orders add column if not exists moved_here_at timestamptz;
-- The count of the drawer that a bill is part of: see 0005_cash.sql.
alter table orders add column if not exists count_no integer;
-- What its payments have brought, without what is owed back, and what the till still has to take. The order's trigger keeps
-- both: see 0090_changed_orders.sql.
do $$ begin
  if exists (select from pg_attribute where attrelid = 'orders'::regclass and attname = 'received') then return; end if;
  alter table orders add column received numeric(12, 2) not null default 0, add column still_due numeric(12, 2) not null default 0;
  perform set_config('orders.lack_due', 'yes', true);
end $$;
create index if not exists orders_count_idx on orders (restaurant_id, count_no) where count_no is not null;
create index if not exists orders_party_idx on orders (party_id) where party_id is not null;
create index if not exists orders_rest_status_idx on orders (restaurant_id, status);
create index if not exists orders_rest_closed_idx on orders (restaurant_id, closed_at);
create index if not exists orders_table_idx on orders (table_id);
create unique index if not exists orders_number_key on orders (restaurant_id, order_no);

create table if not exists order_items (
  id uuid primary key default gen_random_uuid(),
  order_id uuid not null,
  -- The order's. A reference to the restaurant itself would hold its row for each dish, among all the tills.
  restaurant_id uuid not null,
  menu_item_id uuid,
  name text not null default '',
  unit_price numeric(12, 2) not null default 0,
  tax_rate numeric not null default 0,
  qty integer not null default 1,
  modifier_ids uuid[] not null default '{}',
  modifiers jsonb not null default '[]',
  note text,
  seat integer,
  course integer not null default 1,
  station text not null default 'kitchen',
  status text not null default 'draft',
  source text not null default 'staff',
  line_net numeric(12, 2) not null default 0,
  line_tax numeric(12, 2) not null default 0,
  line_total numeric(12, 2) not null default 0,
  happy_hour_discount numeric(12, 2) not null default 0,
  sent_at timestamptz,
  ready_at timestamptz,
  served_at timestamptz,
  void_reason text,
  voided_by uuid references auth.users on delete set null,
  voided_at timestamptz,
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, menu_item_id) references menu_items (restaurant_id, id)
    on delete set null (menu_item_id)
);
select keep_decimals('order_items', 'tax_rate');
create index if not exists order_items_order_idx on order_items (order_id);
-- The kitchen lists its last served dishes every few seconds: they are found in order, not sorted out of years.
create index if not exists order_items_rest_status_idx on order_items (restaurant_id, status, served_at);
-- The kitchen hears of the few that were taken off just now.
create index if not exists order_items_voided_idx on order_items (restaurant_id, voided_at) where voided_at is not null;
create index if not exists order_items_dish_idx on order_items (menu_item_id);

-- What these tables take. PostgreSQL reads the text of every check anew with each statement that writes to a table, and they
-- change with each step of an order: so each has one short check, which asks a function; functions are read once. As in all
-- tables no number may be one that nobody can reckon with ("not a number" counts as greater than all others).
create or replace function is_sound_table(p_table dining_tables) returns boolean language plpgsql immutable as $$
begin
  return greatest(p_table.x, p_table.y, p_table.w, p_table.h, p_table.rotation) < 1e15
    and least(p_table.x, p_table.y, p_table.w, p_table.h, p_table.rotation) > -1e15
    and public.must(greatest(abs(p_table.x), abs(p_table.y)) <= 50000 and greatest(p_table.w, p_table.h) <= 5000,
      'This table does not fit into the room')
    and p_table.h > 0 and p_table.w > 0 and not p_table.seat_layout @? '$[*] ? (@.type() <> "object")'
    and public.must(p_table.seats between 1 and 100, 'A table has 1 to 100 seats')
    and p_table.shape = any (public.table_shapes()) and p_table.status = any (public.table_states());
end $$;
create or replace function is_sound_order(p_order orders) returns boolean language plpgsql immutable as $$
begin
  return p_order.status = any (public.order_states()) and p_order.channel = any (public.order_channels())
    and public.must(p_order.guest_count > 0, 'A party has at least one guest') and p_order.loyalty_points_used >= 0
    and least(p_order.manual_discount, p_order.coupon_discount, p_order.loyalty_discount, p_order.delivery_fee) >= 0
    -- All tills read all open orders, again and again.
    and public.must(coalesce(length(p_order.notes), 0) + coalesce(length(p_order.discount_reason), 0) <= 6000, 'This text is too long')
    and greatest(p_order.subtotal, p_order.tax_total, p_order.discount_total, p_order.tip_total, p_order.total,
      p_order.manual_discount, p_order.coupon_discount, p_order.loyalty_discount, p_order.discount_limit,
      p_order.discount_limit_gross, p_order.delivery_fee, p_order.received, p_order.still_due) < 1e15;
end $$;
create or replace function is_sound_line(p_line order_items) returns boolean language plpgsql immutable as $$
begin
  return p_line.status = any (public.line_states()) and p_line.source = any (public.line_sources()) and p_line.qty > 0
    and public.must(coalesce(length(p_line.note), 0) + coalesce(length(p_line.void_reason), 0) <= 6000, 'This text is too long')
    and p_line.tax_rate between 0 and 100
    and greatest(p_line.unit_price, p_line.line_net, p_line.line_tax, p_line.line_total, p_line.happy_hour_discount) < 1e15;
end $$;

-- "Not valid" saves reading years of orders: they all passed the same rules.
do $$
declare
  v_check record;
begin
  for v_check in select * from (values ('dining_tables', 'is_sound_table'), ('orders', 'is_sound_order'),
    ('order_items', 'is_sound_line')) checks (name, rule)
  loop
    continue when exists (select from pg_constraint
      where conrelid = v_check.name::regclass and conname = 'sound_values' and pg_get_constraintdef(oid) like '%(' || v_check.name || '.*)%');
    execute format('alter table %1$I drop constraint if exists sound_values, drop constraint if exists number_ranges,
      add constraint sound_values check (%2$I(%1$I)) not valid', v_check.name, v_check.rule);
  end loop;
end $$;

create table if not exists payments (
  id uuid primary key default gen_random_uuid(),
  order_id uuid not null,
  restaurant_id uuid not null references restaurants on delete cascade,
  method text not null,
  amount numeric(12, 2) not null check (amount > 0),
  -- The part of the amount that the bill no longer needed when the money arrived: owed to the guest.
  excess numeric(12, 2) not null default 0 check (excess between 0 and amount),
  excess_returned_at timestamptz,
  -- What of it went back by the bank or the gateway. Out of the drawer it is a pay-out.
  refunded numeric(12, 2) not null default 0 check (refunded between 0 and excess),
  tip numeric(12, 2) not null default 0 check (tip >= 0),
  -- What refunds have taken back of the bill's part and of the tip.
  returned numeric(12, 2) not null default 0,
  tip_returned numeric(12, 2) not null default 0 check (tip_returned between 0 and tip),
  tendered numeric(12, 2),
  change_due numeric(12, 2),
  reference text,
  idempotency_key text,
  status text not null default 'completed' check (status in ('completed', 'failed', 'refunded')),
  bill_print_claimed_at timestamptz,
  created_by uuid references auth.users on delete set null,
  created_at timestamptz not null default now(),
  unique (restaurant_id, id),
  unique (restaurant_id, idempotency_key),
  check (returned between 0 and amount - excess),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id)
);
-- The counts of the drawer that its money is part of, when it came and when the bank took some back: see 0005_cash.sql.
alter table payments add column if not exists count_no integer;
alter table payments add column if not exists excess_count_no integer;
-- One payment is one piece of money. These say which (`settle_payment`): the collection that asked for it, and the bank's or
-- gateway's news of it. The payment's key only keeps it from being written twice.
do $$ begin
  if exists (select from pg_attribute where attrelid = 'payments'::regclass and attname = 'collection_id') then return; end if;
  alter table payments add column collection_id uuid, add column credit_id uuid;
  perform set_config('payments.lack_keys', 'yes', true);
end $$;
create index if not exists payments_collection_idx on payments (collection_id) where collection_id is not null;
create index if not exists payments_credit_idx on payments (credit_id) where credit_id is not null;
create index if not exists payments_count_idx on payments (restaurant_id, count_no) where count_no is not null;
create index if not exists payments_rest_created_idx on payments (restaurant_id, created_at);
create index if not exists payments_order_idx on payments (order_id);

-- Every payment is written while a guest waits: so they have one short check, too.
create or replace function is_sound_payment(p_payment payments) returns boolean language plpgsql immutable as $$
begin
  return p_payment.status = any (public.payment_states()) and p_payment.amount > 0
    and p_payment.excess between 0 and p_payment.amount and p_payment.refunded between 0 and p_payment.excess
    and p_payment.returned between 0 and p_payment.amount - p_payment.excess
    and p_payment.tip >= 0 and p_payment.tip_returned between 0 and p_payment.tip
    and greatest(p_payment.amount, p_payment.excess, p_payment.refunded, p_payment.tip, p_payment.returned,
      p_payment.tip_returned, p_payment.tendered, p_payment.change_due) < 1e15;
end $$;

-- "Not valid" saves reading years of payments: they all passed the same rules.
do $$ begin
  if not exists (select from pg_constraint where conrelid = 'payments'::regclass and conname = 'sound_values') then
    alter table payments drop constraint if exists payments_status_check, drop constraint if exists payments_amount_check,
      drop constraint if exists payments_check, drop constraint if exists payments_check1, drop constraint if exists payments_check2,
      drop constraint if exists payments_check3, drop constraint if exists payments_tip_check,
      drop constraint if exists number_ranges, add constraint sound_values check (is_sound_payment(payments)) not valid;
  end if;
end $$;

-- Money of a payment that somebody decided to give back. Every report counts it on the day on which it went.
create table if not exists refunds (
  id uuid primary key,
  restaurant_id uuid not null references restaurants on delete cascade,
  order_id uuid not null,
  payment_id uuid not null,
  amount numeric(12, 2) not null check (amount > 0),
  tip numeric(12, 2) not null default 0 check (tip between 0 and amount),
  -- What it takes off the sales. Nothing where the bill was still open: that closes with its own figures.
  sales numeric(12, 2) not null default 0,
  net numeric(12, 2) not null default 0,
  tax numeric(12, 2) not null default 0,
  reason text not null check (btrim(reason) <> ''),
  -- How and when it went; until then it is owed.
  method text,
  returned_at timestamptz,
  gateway_refund_id text,
  idempotency_key text,
  created_by uuid references auth.users on delete set null,
  created_at timestamptz not null default clock_timestamp(),
  check ((method is null) = (returned_at is null)),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id),
  foreign key (restaurant_id, payment_id) references payments (restaurant_id, id)
);
-- For which dishes money went back, as `[{id, qty}]`, and where somebody said so: what it takes off each rate of tax, and off
-- the delivery's fee. Without a word a refund takes the same share of everything.
alter table refunds add column if not exists dishes jsonb;
alter table refunds add column if not exists taxes jsonb;
alter table refunds add column if not exists fee numeric(12, 2);
-- The count of the drawer that it is part of, once it has gone.
alter table refunds add column if not exists count_no integer;
create index if not exists refunds_returned_idx on refunds (restaurant_id, returned_at);
create index if not exists refunds_order_idx on refunds (order_id);

-- Says which list tells what a column may hold. A table may have been made with the entries of its time written out: its rows
-- passed the same rule then, and "not valid" saves reading them.
create or replace function check_by_list(p_table text, p_column text, p_list text) returns void language plpgsql as $$
declare
  v_check constant text := p_table || '_' || p_column || '_check';
begin
  if exists (select from pg_constraint where conrelid = p_table::regclass and conname = v_check
    and pg_get_constraintdef(oid) like '%' || p_list || '()%') then return; end if;
  execute format('alter table %1$I drop constraint if exists %2$I, add constraint %2$I check (%3$I = any (%4$I())) not valid',
    p_table, v_check, p_column, p_list);
end $$;
select check_by_list('memberships', 'role', 'staff_roles'), check_by_list('payments', 'method', 'payment_methods'),
  check_by_list('refunds', 'method', 'payment_methods');

create table if not exists audit_log (
  id bigint generated always as identity primary key,
  restaurant_id uuid references restaurants on delete set null,
  user_id uuid,
  action text not null,
  entity text,
  entity_id uuid,
  reason text,
  payload jsonb not null default '{}',
  created_at timestamptz not null default now()
);
-- What was voided is part of a count of the drawer.
alter table audit_log add column if not exists count_no integer;
create index if not exists audit_log_count_idx on audit_log (restaurant_id, count_no) where count_no is not null;
create index if not exists audit_log_rest_created_idx on audit_log (restaurant_id, created_at);
create index if not exists audit_log_operators_idx on audit_log (id) where action like 'platform.%' or entity = 'platform_database';

-- Whether somebody has worked here yesterday, or some days ago, by the clock of now. One that was set to next year a moment ago
-- must not decide that old things are over for good.
create or replace function has_clock_stood() returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from restaurants r, lateral (
    select from audit_log where restaurant_id = r.id
      and created_at between now() - interval '7 days' and now() - interval '12 hours' limit 1) worked)
$$;

-- Lets go of the oldest records once the operators keep them no longer. Until they have set a time, all are kept.
create or replace function remove_old_audit() returns void
language sql security definer set search_path = public, pg_temp as $$
  delete from audit_log where id in (
    select id from audit_log
    -- Only so many at once: somebody's order waits for it.
    where has_clock_stood() and id < (select min(id) from audit_log) + 1000 and created_at < now() - make_interval(days =>
      (select (db_config ->> 'audit_retention_days')::integer from platform_settings where id = 'default'))
    for update skip locked)
$$;

-- For server functions alone: what anybody could write would prove nothing.
create or replace function own_session_id() returns uuid language sql stable as $$
  select (nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'session_id')::uuid
$$;

-- The terminal stays the same one, whoever's PIN has given it a new sign-in since somebody signed in with a password.
create or replace function own_terminal_id() returns uuid language sql stable as $$
  select coalesce((nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'terminal_id')::uuid, own_session_id())
$$;

-- Whom the records name: the colleague who has taken over this terminal by PIN, else the account that is signed in.
create or replace function person_at_terminal() returns uuid
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_session constant uuid := own_session_id();
begin
  if v_session is null then return auth.uid(); end if;
  return coalesce((select person_id from terminal_people where session_id = v_session and user_id = auth.uid()), auth.uid());
end $$;

-- What nobody decides about himself he doesn't decide at a colleague's terminal either. Null is somebody who is just joining.
create or replace function is_oneself(p_user uuid) returns boolean language plpgsql stable as $$
begin
  return coalesce(p_user in (auth.uid(), person_at_terminal()), false);
end $$;

grant execute on function person_at_terminal to authenticated;

create or replace function write_audit(p_rest uuid, p_action text, p_entity text, p_entity_id uuid,
  p_reason text default null, p_payload jsonb default '{}') returns void
language plpgsql as $$
declare
  v_person constant uuid := person_at_terminal();
begin
  insert into audit_log (restaurant_id, user_id, action, entity, entity_id, reason, payload)
  values (p_rest, v_person, p_action, p_entity, p_entity_id, p_reason, coalesce(p_payload, '{}')
    || case when v_person <> auth.uid() then jsonb_build_object('signed_in_as', auth.uid()) else '{}' end);
  if random() < 0.01 then perform remove_old_audit(); end if;
end $$;

-- Row rules -----------------------------------------------------------------------------------

-- What a terminal does for its restaurant goes on in whosever hands it is, also locked, and when the last one there was
-- dismissed: it prints, calls for help, and checks the next PIN. Null where the account's own person stands there.
create or replace function terminals_restaurant() returns uuid
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_restaurant constant uuid := (terminal_hands()).restaurant_id;
begin
  return case when v_restaurant is not null and is_terminal_of(v_restaurant) then v_restaurant end;
end $$;

-- Where the account's roles are shown to whoever stands there: at an outlet it may be the head office's.
create or replace function terminals_offices() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 2 as $$
begin
  return query select unnest(array[r.id, r.parent_franchise_id]) from restaurants r where r.id = terminals_restaurant();
end $$;

alter table clients enable row level security;
drop policy if exists clients_select on clients;
create policy clients_select on clients for select to authenticated using (has_client_access(id));
revoke select on clients from anon, authenticated;
grant select (id, name, kind, created_at) on clients to authenticated;
drop policy if exists clients_admin on clients;
create policy clients_admin on clients for all to authenticated
  using ((select is_platform_admin())) with check ((select is_platform_admin()));

alter table brands enable row level security;
drop policy if exists brands_select on brands;
create policy brands_select on brands for select to authenticated using (has_client_access(client_id));
drop policy if exists brands_admin on brands;
create policy brands_admin on brands for all to authenticated
  using ((select is_platform_admin())) with check ((select is_platform_admin()));

alter table restaurants enable row level security;
drop policy if exists restaurants_select on restaurants;
create policy restaurants_select on restaurants for select to authenticated
  using (id in (select my_restaurants()) or id = (select terminals_restaurant()));
drop policy if exists restaurants_update on restaurants;
create policy restaurants_update on restaurants for update to authenticated
  using (may_change_as_owner(id)) with check (may_change_as_owner(id));
drop policy if exists restaurants_admin_ins on restaurants;
create policy restaurants_admin_ins on restaurants for insert to authenticated
  with check ((select is_platform_admin()));

-- Colleagues see each other's names although they may not read each other's memberships.
create or replace function my_colleagues() returns setof uuid
language sql stable security definer set search_path = public, pg_temp as $$
  -- Every terminal names its people.
  select m.user_id from memberships m where m.invited_at is null
    and (m.restaurant_id in (select my_restaurants()) or m.restaurant_id = (select terminals_restaurant()))
$$;

alter table profiles enable row level security;
drop policy if exists profiles_select on profiles;
create policy profiles_select on profiles for select to authenticated
  using (id = (select auth.uid()) or (select is_platform_admin()) or id in (select my_colleagues()));
drop policy if exists profiles_update_own on profiles;
create policy profiles_update_own on profiles for update to authenticated
  using (id = (select auth.uid()) and (select is_own_terminal())) with check (id = (select auth.uid()));

-- Colleagues read who somebody is. Phone number and preferences are that person's alone; those who
-- lead a team find its numbers in list_staff.
revoke select on profiles from anon, authenticated;
grant select (id, full_name, username, platform_role, account_type, avatar_url, created_at) on profiles to authenticated;

create or replace function own_profile() returns setof profiles
language sql stable security definer set search_path = public, pg_temp rows 1 as $$
  select * from profiles where id = auth.uid()
$$;

alter table memberships enable row level security;
drop policy if exists memberships_select on memberships;
create policy memberships_select on memberships for select to authenticated
  using (user_id = (select own_id())
    or (supervisor_id = (select own_id()) and restaurant_id in (select my_restaurants()))
    or (user_id = (select auth.uid()) and restaurant_id in (select terminals_offices()))
    or has_restaurant_role(restaurant_id, array['restaurant_admin', 'manager'])
    or has_restaurant_permission(restaurant_id, 'team'));
drop policy if exists memberships_insert on memberships;
create policy memberships_insert on memberships for insert to authenticated
  with check (may_change_as_owner(restaurant_id));
drop policy if exists memberships_update on memberships;
create policy memberships_update on memberships for update to authenticated
  using (may_change_as_owner(restaurant_id)) with check (may_change_as_owner(restaurant_id));
drop policy if exists memberships_delete on memberships;
create policy memberships_delete on memberships for delete to authenticated
  using (may_change_as_owner(restaurant_id));

alter table restaurant_role_templates enable row level security;
drop policy if exists restaurant_role_templates_select on restaurant_role_templates;
create policy restaurant_role_templates_select on restaurant_role_templates for select to authenticated
  using (restaurant_id in (select my_restaurants()));

-- The usual rules of a restaurant's table: every member reads, and who holds one of the keys writes.
-- Each command has a rule of its own: one for all of them would be worked out for reading too.
create or replace function set_restaurant_rules(p_table regclass, variadic p_writers text[] default '{}') returns void
language plpgsql as $$
declare
  v_may_write text := 'may_change(restaurant_id, '
    || (select string_agg(quote_literal(key), ', ' order by n) from unnest(p_writers) with ordinality keys (key, n)) || ')';
  v_command text;
begin
  execute format('alter table %s enable row level security', p_table);
  execute format('drop policy if exists %I on %s', p_table || '_select', p_table);
  execute format('create policy %I on %s for select to authenticated
    using (restaurant_id in (select my_restaurants()))', p_table || '_select', p_table);
  foreach v_command in array array['insert', 'update', 'delete'] loop
    execute format('drop policy if exists %I on %s', p_table || '_' || v_command, p_table);
    continue when v_may_write is null;
    execute format('create policy %I on %s for %s to authenticated %s',
      p_table || '_' || v_command, p_table, v_command, concat_ws(' ',
        case when v_command <> 'insert' then format('using (%s)', v_may_write) end,
        case when v_command <> 'delete' then format('with check (%s)', v_may_write) end));
  end loop;
end $$;

-- For what not every member needs to see: only who holds one of the keys reads.
create or replace function set_restaurant_readers(p_table regclass, variadic p_readers text[]) returns void
language plpgsql as $$
begin
  execute format('drop policy if exists %I on %s', p_table || '_select', p_table);
  execute format('create policy %I on %s for select to authenticated
    using (restaurant_id in (select my_restaurants_with(variadic %L::text[])))', p_table || '_select', p_table, p_readers);
end $$;

select set_money_columns('menu_items', '{price,cost_price,hq_price}'),
  set_money_columns('modifiers', '{price_delta,hq_price_delta}');
select set_restaurant_rules('tax_rates', 'settings', 'menu'),
  set_restaurant_rules('menu_categories', 'menu'),
  set_restaurant_rules('menu_items', 'menu'),
  set_restaurant_rules('modifier_groups', 'menu'),
  set_restaurant_rules('modifiers', 'menu'),
  set_restaurant_rules('item_modifier_groups', 'menu'),
  set_restaurant_rules('floor_plans', 'floor_edit'),
  set_restaurant_rules('dining_tables', 'floor_edit');

-- Whoever serves changes a table's status; the guard of the floor keeps the rest from them.
drop policy if exists dining_tables_update on dining_tables;
create policy dining_tables_update on dining_tables for update to authenticated
  using (may_change(restaurant_id, 'pos', 'floor_edit')) with check (may_change(restaurant_id, 'pos', 'floor_edit'));

alter table orders enable row level security;
drop policy if exists orders_select on orders;
create policy orders_select on orders for select to authenticated
  using (restaurant_id in (select my_restaurants()));

alter table order_items enable row level security;
drop policy if exists order_items_select on order_items;
create policy order_items_select on order_items for select to authenticated
  using (restaurant_id in (select my_restaurants()));
-- The rules for writing orders and lines stand with the order engine.

-- Payments come from functions alone; nobody writes one by hand.
alter table payments enable row level security;
drop policy if exists payments_select on payments;
create policy payments_select on payments for select to authenticated
  using (restaurant_id in (select my_restaurants_with('pos', 'cash')));

select set_restaurant_rules('refunds');

alter table audit_log enable row level security;
drop policy if exists audit_log_select on audit_log;
create policy audit_log_select on audit_log for select to authenticated
  using (has_restaurant_role(restaurant_id, array['restaurant_admin', 'manager']));

-- Change feeds and files ----------------------------------------------------------------------

-- Later files publish their tables with this too; a table that is already there is no error.
create or replace function publish_changes(p_table regclass, p_whole_old_rows boolean) returns void
language plpgsql as $$
begin
  if not exists (
    select from pg_publication_rel pr join pg_publication p on p.oid = pr.prpubid
    where p.pubname = 'supabase_realtime' and pr.prrelid = p_table
  ) then
    execute format('alter publication supabase_realtime add table %s', p_table);
  end if;
  if p_whole_old_rows and (select relreplident from pg_class where oid = p_table) <> 'f' then
    execute format('alter table %s replica identity full', p_table);
  end if;
end $$;

-- The row rules depend on these tables. Our own change feed remembers whom it may tell what, until one of them changes.
do $$
declare
  v_change text;
begin
  if to_regproc('realtime.forget_rights') is null then return; end if;
  foreach v_change in array array[
    'insert or delete or update on memberships',
    'insert or delete or update on restaurant_role_templates',
    'insert or update on platform_settings',
    'insert or delete or update of platform_role on profiles',
    'insert or delete or update of account_type, parent_franchise_id, settings, hq_policy, franchise_policies,
      franchise_contract on restaurants'
  ] loop
    execute format('create or replace trigger zz_forget_rights after %s for each statement
      execute function realtime.forget_rights()', v_change);
  end loop;
end $$;

select publish_changes('orders', true), publish_changes('order_items', true),
  publish_changes('dining_tables', true), publish_changes('floor_plans', false), publish_changes('menu_items', true),
  publish_changes('payments', false), publish_changes('restaurants', false), publish_changes('memberships', true);

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('menu-images', 'menu-images', true, 104857600, array['image/*', 'video/*'])
on conflict (id) do nothing;

-- The first folder is compared as text: other folder names must not fail as broken uuids.
drop policy if exists "menu images staff write" on storage.objects;
create policy "menu images staff write" on storage.objects for all to authenticated
  using (bucket_id = 'menu-images'
    and (storage.foldername(name))[1] in (select id::text from places_to_change('menu') id))
  with check (bucket_id = 'menu-images'
    and (storage.foldername(name))[1] in (select id::text from places_to_change('menu') id));

grant execute on function must, is_mail_address, money_digits, round_money, is_client_write, is_platform_admin, is_watched,
  has_restaurant_access, has_restaurant_role, has_client_access, hq_policy, has_restaurant_permission, my_restaurants,
  my_restaurants_with, places_to_change, my_workplaces, my_employers, office_at_terminal, is_own_terminal, may_change, may_change_as_owner, require_permission, restaurant_tz, restaurant_today, business_day,
  is_recent, is_sound_table, is_sound_order, is_sound_line, my_colleagues, own_profile, own_id, reader_id,
  terminals_restaurant, terminals_offices to authenticated;
