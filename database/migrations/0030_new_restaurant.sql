-- A further restaurant: ready for its first dishes as soon as it is there.

create or replace function equip_new_restaurant(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into floor_plans (restaurant_id, name) values (p_restaurant, 'Main Dining');
  insert into kitchen_stations (restaurant_id, name, code, icon, color, sort_order, description) values
    (p_restaurant, 'Hot Kitchen', 'kitchen', '🍳', '#f97316', 1, 'Cook line for hot dishes & mains'),
    (p_restaurant, 'Bar & Beverages', 'bar', '🍺', '#06b6d4', 2, 'Cocktails, draught beer & drinks');
end $$;

create or replace function create_restaurant(p_name text, p_timezone text default 'UTC', p_currency text default 'INR',
  p_locale text default 'en-IN', p_legal_name text default null, p_default_tax_rate numeric default 5,
  p_price_includes_tax boolean default true, p_business_day_start time default '04:00', p_address text default null)
returns restaurants language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_last uuid;
  v_client uuid;
  v_new restaurants;
begin
  -- It belongs to the company of the restaurant where the caller decides about settings, the last one first.
  select case when preferences ->> 'last_restaurant' ~ '^[0-9a-f-]{36}$' then (preferences ->> 'last_restaurant')::uuid end
  into v_last from profiles where id = auth.uid();
  select r.client_id into v_client from restaurants r
  where has_restaurant_permission(r.id, 'settings') and (r.id = v_last or exists (
    select from memberships m where m.restaurant_id = r.id and m.user_id = auth.uid() and m.active))
  order by r.id = v_last desc nulls last, r.created_at limit 1;
  if v_client is null and not is_platform_admin() then
    raise exception 'Opening another restaurant requires the settings permission' using errcode = '42501';
  end if;
  -- Its owner is the account that opens it.
  perform require_own_terminal();
  if coalesce(btrim(p_name), '') = '' then raise exception 'Please enter a restaurant name'; end if;
  if v_client is null then
    insert into clients (name) values (btrim(p_name)) returning id into v_client;
  end if;

  insert into restaurants (client_id, name, legal_name, timezone, currency, locale, default_tax_rate,
    price_includes_tax, business_day_start, address, settings)
  values (v_client, btrim(p_name), nullif(btrim(p_legal_name), ''), coalesce(nullif(btrim(p_timezone), ''), 'UTC'),
    upper(coalesce(nullif(btrim(p_currency), ''), 'INR')), coalesce(nullif(btrim(p_locale), ''), 'en-IN'),
    coalesce(p_default_tax_rate, 5), coalesce(p_price_includes_tax, true), coalesce(p_business_day_start, '04:00'),
    nullif(left(btrim(p_address), 300), ''), '{"onboarding": {"status": "pending", "required": true}}')
  returning * into v_new;
  insert into memberships (user_id, restaurant_id, role) values (auth.uid(), v_new.id, 'restaurant_admin');

  perform equip_new_restaurant(v_new.id);
  perform write_audit(v_new.id, 'restaurant.create', 'restaurant', v_new.id, null, jsonb_build_object('name', v_new.name));
  return v_new;
end $$;

-- What the overview of all restaurants shows of each.
create or replace function restaurant_card_stats()
returns table (restaurant_id uuid, tables integer, menu_items integer, team integer, stations integer)
language sql stable as $$
  select r.id,
    (select count(*) from dining_tables t where t.restaurant_id = r.id)::integer,
    (select count(*) from menu_items m where m.restaurant_id = r.id)::integer,
    (select count(*) from memberships m where m.restaurant_id = r.id and m.active)::integer,
    (select count(*) from kitchen_stations s where s.restaurant_id = r.id)::integer
  from restaurants r
$$;

grant execute on function create_restaurant, restaurant_card_stats to authenticated;
