-- Guests across restaurants. The directory knows a guest by the phone, else by the e-mail address. Staff find strangers
-- there only by what the guest tells them; names are searched among the guests of their own restaurants.

create index if not exists global_guest_directory_email_idx on global_guest_directory (lower(email));

-- Forty in a quarter of an hour are more strangers than a host greets, and too few to copy the directory.
create or replace function may_find_strangers() returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  return not is_tried_too_often('strangers found by ' || auth.uid(), 40);
end $$;

create or replace function lookup_global_guest(p_query text) returns setof global_guest_directory
language plpgsql security definer set search_path = public, pg_temp rows 10 as $$
declare
  v_text text := lower(btrim(left(coalesce(p_query, ''), 201)));
  v_digits text := regexp_replace(v_text, '\D', '', 'g');
  v_phone text := case when v_text !~ '[[:alpha:]@]' and length(v_digits) >= 6 then right(v_digits, 10) end;
  v_own uuid[] := array(select my_restaurants_with('guests', 'pos', 'valet'));
  -- The number as it is understood where the caller works.
  v_keys text[] := array(select distinct phone_key_at(v_text, phone_home(currency, timezone)) from (
    select distinct currency, timezone from restaurants where v_phone is not null and id = any (v_own)) places);
  v_known text[];
  v_stranger text;
begin
  if cardinality(v_own) = 0 or length(v_text) > 200 then return; end if;
  v_known := array(
    select coalesce(c.phone_key, 'email:' || lower(btrim(c.email))) from customers c
    where c.restaurant_id = any (v_own) and case when v_phone is not null
      then c.phone_key like any (select key || '%' from unnest(v_keys || v_phone) key)
      else v_text in ('', '*') or strpos(lower(c.name), v_text) > 0 or lower(btrim(c.email)) = v_text end
    order by c.points desc, c.last_visit_at desc nulls last limit 50);
  -- Who isn't known here is found by the whole number or address that he tells.
  select phone_key into v_stranger from global_guest_directory d
  where (d.phone_key = any (v_keys) or (v_text like '%_@_%' and lower(d.email) = v_text)) and d.phone_key <> all (v_known) limit 1;
  if found and not may_find_strangers() then v_stranger := null; end if;
  return query
    select * from global_guest_directory d where d.phone_key = any (v_known) or d.phone_key = v_stranger
    order by (d.phone_key = any (v_keys)) desc, d.global_points desc, d.name limit 15;
end $$;

-- How a number is written where restaurants of other countries read it, too: a short one with its country's code.
create or replace function phone_abroad(p_phone text, p_key text) returns text language sql immutable as $$
  select case when p_key like '+%' and p_phone not like '+%' then p_key else p_phone end
$$;

-- Fills what the directory doesn't know. What it knows stays: guests sign in with it, so no restaurant may change it.
drop function if exists remember_global_guest(text, text, text);
create or replace function remember_global_guest(p_phone text, p_name text, p_email text, p_home text[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_email text := lower(nullif(btrim(p_email), ''));
  v_key text := case when length(phone_key(p_phone)) >= 6 then phone_key_at(p_phone, p_home) else 'email:' || v_email end;
begin
  if v_key is null or nullif(btrim(p_name), '') is null then return; end if;
  insert into global_guest_directory as d (phone_key, display_phone, email, name)
  values (v_key, left(coalesce(phone_abroad(nullif(btrim(p_phone), ''), v_key), v_email), 100), left(v_email, 200), left(btrim(p_name), 200))
  on conflict (phone_key) do update set email = coalesce(d.email, excluded.email), name = coalesce(d.name, excluded.name),
    updated_at = now()
  where d.email is null and excluded.email is not null or d.name is null;
end $$;

create or replace function sync_global_guest_identity(p_phone text, p_name text, p_email text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not exists (select from my_restaurants_with('guests', 'pos', 'valet')) then
    raise exception 'This is for the service staff' using errcode = '42501';
  end if;
  -- Somebody who works in two countries types the number of either.
  perform remember_global_guest(p_phone, p_name, p_email, (select phone_home(currency, timezone) from restaurants
    where id in (select my_restaurants_with('guests', 'pos', 'valet')) order by created_at limit 1));
end $$;

-- The restaurant's own record of a guest, made when there is none. Callers have checked who asks.
create or replace function own_record_of_guest(p_restaurant uuid, p_name text, p_phone text, p_email text) returns customers
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_customer customers;
  v_email text := lower(nullif(btrim(p_email), ''));
  v_phone text := nullif(btrim(p_phone), '');
  v_home constant text[] := restaurant_phone_home(p_restaurant);
  v_key text := coalesce(case when length(phone_key(v_phone)) >= 6 then phone_key_at(v_phone, v_home) end, v_email);
begin
  if v_key is null then raise exception 'A phone number or an e-mail address is needed'; end if;
  -- Two tills may look the same guest up.
  perform pg_advisory_xact_lock(hashtextextended('guest ' || p_restaurant || v_key, 0));
  select * into v_customer from customers
  where restaurant_id = p_restaurant and (phone_key = v_key or lower(email) = v_email)
  order by (phone_key = v_key) desc nulls last, last_visit_at desc nulls last limit 1;
  if found then return v_customer; end if;

  insert into customers (restaurant_id, name, phone, email)
  values (p_restaurant, coalesce(nullif(btrim(p_name), ''), (
    select name from global_guest_directory where phone_key = v_key or phone_key = 'email:' || v_key), 'Guest'), v_phone, v_email)
  returning * into v_customer;
  perform remember_global_guest(v_phone, v_customer.name, v_email, v_home);
  return v_customer;
end $$;

create or replace function provision_global_customer_for_restaurant(p_restaurant_id uuid, p_name text default null,
  p_phone text default null, p_email text default null, p_identifier text default null) returns customers
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_permission(p_restaurant_id, 'guests') then
    perform require_permission(p_restaurant_id, 'pos', 'This is for the service staff');
  end if;
  perform refuse_unavailable(p_restaurant_id, 'guests', 'guest records');
  p_phone := coalesce(p_phone, case when p_identifier not like '%@%' then p_identifier end);
  p_email := coalesce(p_email, case when p_identifier like '%@%' then p_identifier end);
  -- The new record tells the name that goes with the number.
  if nullif(btrim(p_name), '') is null and not exists (select from customers where restaurant_id = p_restaurant_id
    and (phone_key = (select phone_key_at(p_phone, restaurant_phone_home(p_restaurant_id))) or lower(email) = lower(btrim(p_email)))) and not may_find_strangers() then
    raise exception 'Many guests were looked up just now. Please type the name, or wait a quarter of an hour.';
  end if;
  return own_record_of_guest(p_restaurant_id, p_name, p_phone, p_email);
end $$;

-- The restaurant's own guests. Typed text is matched as it stands, a number by its digits alone.
create or replace function search_customers(p_restaurant uuid, p_query text) returns setof customers
language sql stable rows 8 as $$
  select c.* from customers c
  -- Somebody may paste a whole page by mistake, and it is held against every guest.
  cross join (select btrim(left(p_query, 100)) as query) pasted
  cross join lateral (select lower(query) as words, right(regexp_replace(query, '\D', '', 'g'), 10) as digits) typed
  where c.restaurant_id = p_restaurant and (words = '' or strpos(lower(c.name), words) > 0 or strpos(lower(c.email), words) > 0
    or (length(digits) >= 3 and strpos(regexp_replace(c.phone, '\D', '', 'g'), digits) > 0)
    -- As a question of its own it is answered once, and not for each guest.
    or c.phone_key = (select phone_key_at(left(p_query, 100), restaurant_phone_home(p_restaurant))))
  order by c.last_visit_at desc nulls last, c.name limit 8
$$;

grant execute on function lookup_global_guest, sync_global_guest_identity, provision_global_customer_for_restaurant,
  search_customers to authenticated;
