-- Guests across restaurants. The directory knows a guest by the phone, else by the e-mail address. Staff find strangers
-- there only by what the guest tells them; names are searched among the guests of their own restaurants.
--
-- What a restaurant writes about a guest proves nothing: a thief's address beside a regular's number would bring him the
-- codes for her points. So with a number the directory tells no address, and with an address no number: that both are one
-- guest's he has only ever shown to a restaurant (`guest_accounts`).

create index if not exists global_guest_directory_email_idx on global_guest_directory (lower(email));

-- Forty in a quarter of an hour are more strangers than a host greets, and too few to copy the directory. Accounts are
-- made in no time: those of one restaurant, and those at one address, have a common share.
drop function if exists may_find_strangers();
create or replace function may_find_strangers(p_restaurant uuid) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_address constant text := by_sender('strangers found');
begin
  return not (auth.uid() is not null and is_tried_too_often('strangers found by ' || auth.uid(), 40)
    or is_tried_too_often('strangers found at ' || p_restaurant, 120)
    or is_tried_too_often('strangers found today at ' || p_restaurant, 1000, '1 day')
    or v_address <> 'strangers found' and is_tried_too_often(v_address, 150));
end $$;

-- By what the directory knows somebody with these contacts.
create or replace function directory_key(p_phone text, p_email text, p_home text[]) returns text language sql immutable as $$
  select case when length(phone_key(p_phone)) >= 6 then phone_key_at(p_phone, p_home)
    else 'email:' || lower(nullif(btrim(p_email), '')) end
$$;

-- What a guest has in the network, for a restaurant where he has paid a bill: who is merely written down may be anybody.
create or replace function points_in_network(p_customer uuid, p_key text) returns integer
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((select global_points from global_guest_directory where phone_key = p_key
    and exists (select from credited_bills where customer_id = p_customer)), 0)
$$;

-- Their own guests are shown as their restaurants know them: whoever writes down all numbers of a range learns nothing.
create or replace function lookup_global_guest(p_query text) returns setof global_guest_directory
language plpgsql security definer set search_path = public, pg_temp rows 10 as $$
declare
  v_text text := lower(btrim(left(coalesce(p_query, ''), 201)));
  v_digits text := regexp_replace(v_text, '\D', '', 'g');
  v_phone text := case when v_text !~ '[[:alpha:]@]' and length(v_digits) >= 6 then right(v_digits, 10) end;
  v_own uuid[] := array(select id from restaurants where id in (select my_restaurants_with('guests', 'pos', 'valet')) order by created_at, id);
  -- The number as it is understood where the caller works.
  v_keys text[] := array(select distinct phone_key_at(v_text, phone_home(currency, timezone)) from (
    select distinct currency, timezone from restaurants where v_phone is not null and id = any (v_own)) places);
  v_stranger global_guest_directory;
begin
  if cardinality(v_own) = 0 or length(v_text) > 200 then return; end if;
  return query
    select known.* from (
      select distinct on (1) coalesce(c.phone_key, 'email:' || lower(btrim(c.email))) as phone_key, coalesce(c.phone, c.email),
        c.email, c.name, points_in_network(c.id, c.phone_key) as points, null::text, c.created_at, c.created_at
      from (
        select * from customers c
        where c.restaurant_id = any (v_own) and coalesce(c.phone_key, c.email) is not null and case when v_phone is not null
          then c.phone_key like any (select key || '%' from unnest(v_keys || v_phone) key)
          else v_text in ('', '*') or strpos(lower(c.name), v_text) > 0 or lower(btrim(c.email)) = v_text end
        order by c.phone_key = any (v_keys) desc nulls last, c.points desc, c.last_visit_at desc nulls last limit 50) c
      order by 1, c.last_visit_at desc nulls last) known
    order by (known.phone_key = any (v_keys)) desc, known.points desc, known.name limit 15;

  -- Who isn't known here is found by the whole number or address that he tells.
  if exists (select from customers where restaurant_id = any (v_own) and (phone_key = any (v_keys) or lower(btrim(email)) = v_text)) then
    return;
  end if;
  if v_text like '%_@_%' then v_keys := array['email:' || v_text]; end if;
  select * into v_stranger from global_guest_directory where phone_key = any (v_keys) order by phone_key limit 1;
  if not found or not may_find_strangers(v_own[1]) then return; end if;
  v_stranger.display_phone := coalesce(case when v_phone is not null then btrim(p_query) end, v_text);
  v_stranger.email := case when v_phone is null then v_text end;
  return next v_stranger;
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
  v_key text := directory_key(p_phone, p_email, p_home);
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
  -- The first name for a number is what all others read: nobody names a whole range of them.
  if auth.uid() is not null and is_tried_too_often('guests named by ' || auth.uid(), 200) then return; end if;
  -- Somebody who works in two countries types the number of either.
  perform remember_global_guest(p_phone, p_name, p_email, (select phone_home(currency, timezone) from restaurants
    where id in (select my_restaurants_with('guests', 'pos', 'valet')) order by created_at limit 1));
end $$;

-- Who is on file here by this number or address. Two may be: of one that staff have written into both records, he whose it was
-- first, and of numbers in two countries that end in the same, whoever has this very one.
create or replace function guest_on_file(p_restaurant uuid, p_phone text, p_email text) returns customers
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_home constant text[] := restaurant_phone_home(p_restaurant);
  v_key constant text := case when length(phone_key(p_phone)) >= 6 then phone_key_at(p_phone, v_home) end;
  v_email constant text := lower(nullif(btrim(p_email), ''));
  v_customer customers;
begin
  select * into v_customer from customers
  where restaurant_id = p_restaurant and (phone_key = v_key or lower(email) = v_email)
  order by (phone_key = v_key) desc nulls last, international_phone(phone, v_home) is distinct from international_phone(p_phone, v_home),
    coalesce(contact_changed_at, created_at), id limit 1;
  return v_customer;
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
  v_name text := nullif(btrim(p_name), '');
begin
  if v_key is null then raise exception 'A phone number or an e-mail address is needed'; end if;
  -- Two tills may look the same guest up.
  perform pg_advisory_xact_lock(hashtextextended('guest ' || p_restaurant || v_key, 0));
  v_customer := guest_on_file(p_restaurant, v_phone, v_email);
  -- A couple with one letter box are two guests: each has a phone.
  if v_customer.id is not null and (v_customer.phone_key = v_key or v_customer.phone_key is null or v_key = v_email) then
    return v_customer;
  end if;

  if v_name is null then
    select name into v_name from global_guest_directory where phone_key = directory_key(v_phone, v_email, v_home);
    -- Else somebody signs in as one guest after the other, and reads their names in this restaurant's list.
    if v_name is not null and not may_find_strangers(p_restaurant) then v_name := null; end if;
  end if;
  insert into customers (restaurant_id, name, phone, email) values (p_restaurant, coalesce(v_name, 'Guest'), v_phone, v_email)
  returning * into v_customer;
  perform remember_global_guest(v_phone, v_customer.name, v_email, v_home);
  return v_customer;
end $$;

create or replace function provision_global_customer_for_restaurant(p_restaurant_id uuid, p_name text default null,
  p_phone text default null, p_email text default null, p_identifier text default null) returns customers
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not has_any_permission(p_restaurant_id, 'guests', 'valet', 'pos') then
    perform require_permission(p_restaurant_id, 'pos', 'This is for the service staff');
  end if;
  perform refuse_unavailable(p_restaurant_id, 'guests', 'guest records');
  p_phone := coalesce(p_phone, case when p_identifier not like '%@%' then p_identifier end);
  p_email := coalesce(p_email, case when p_identifier like '%@%' then p_identifier end);
  -- The new record tells the name that goes with the number.
  if nullif(btrim(p_name), '') is null and not exists (select from customers where restaurant_id = p_restaurant_id
    and (phone_key = (select phone_key_at(p_phone, restaurant_phone_home(p_restaurant_id))) or lower(email) = lower(btrim(p_email)))) then
    if not may_find_strangers(p_restaurant_id) then
      raise exception 'Many guests were looked up just now. Please type the name, or wait a quarter of an hour.';
    end if;
    p_name := coalesce((select name from global_guest_directory
      where phone_key = directory_key(p_phone, p_email, restaurant_phone_home(p_restaurant_id))), 'Guest');
  end if;
  return own_record_of_guest(p_restaurant_id, p_name, p_phone, p_email);
end $$;

-- A guest whom staff write down. Whoever is on file under this number already is no new one: he would get his welcome and
-- his coupons once more. The form names the new record, so that it finds it when it is sent again.
create or replace function register_guest(p_restaurant_id uuid, p_guest jsonb) returns customers
language plpgsql set search_path = public, pg_temp as $$
declare
  v_new customers := jsonb_populate_record(null::customers, p_guest);
  v_known customers;
  v_email constant text := lower(nullif(btrim(v_new.email), ''));
  v_key constant text := case when length(phone_key(v_new.phone)) >= 6
    then phone_key_at(v_new.phone, restaurant_phone_home(p_restaurant_id)) end;
begin
  perform pg_advisory_xact_lock(hashtextextended('guest ' || p_restaurant_id || coalesce(v_key, v_email, v_new.id::text, ''), 0));
  select * into v_known from customers
  where restaurant_id = p_restaurant_id and (id = v_new.id or phone_key = v_key or v_key is null and lower(email) = v_email)
  order by id = v_new.id desc nulls last, coalesce(contact_changed_at, created_at), id limit 1;
  if found then return v_known; end if;
  insert into customers (id, restaurant_id, name, phone, email, birthday, notes, marketing_opt_in, points, visits, last_visit_at)
  values (coalesce(v_new.id, gen_random_uuid()), p_restaurant_id, v_new.name, v_new.phone, v_new.email, v_new.birthday, v_new.notes,
    coalesce(v_new.marketing_opt_in, false), coalesce(v_new.points, 0), coalesce(v_new.visits, 0), v_new.last_visit_at)
  returning * into v_known;
  return v_known;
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
  register_guest, search_customers to authenticated;
