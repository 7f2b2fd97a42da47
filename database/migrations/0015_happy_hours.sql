-- Happy hours: which offer runs now, and what a dish costs under it.

-- The offers in force, the leading one first. A window past midnight belongs to the day it began. Unless the restaurant
-- lets offers run side by side, the highest discount is the only one, and priority decides between equal ones.
create or replace function running_happy_hours(p_restaurant uuid, p_now timestamptz default now())
returns setof happy_hours language plpgsql stable security definer set search_path = public, pg_temp rows 2 as $$
declare
  v_stacks boolean := (select settings #>> '{offers,allow_overlap}' = 'true' from restaurants where id = p_restaurant);
begin
  return query
    select h.*
    from restaurants r
    join happy_hours h on h.restaurant_id = r.id and h.active
    cross join lateral (select p_now at time zone r.timezone as local) clock
    cross join lateral (select local::time as t, local::date
      - case when h.end_time < h.start_time and local::time < h.end_time then 1 else 0 end as day) moment
    where r.id = p_restaurant
      and extract(dow from day)::integer = any (h.days)
      and (h.start_date is null or day >= h.start_date) and (h.end_date is null or day <= h.end_date)
      and case when h.start_time <= h.end_time then t >= h.start_time and t < h.end_time
        else t >= h.start_time or t < h.end_time end
    order by case when v_stacks then 0 else h.discount_value end desc, h.priority desc, h.discount_value desc, h.created_at
    limit case when v_stacks then null else 1 end;
end $$;

-- Not rounded yet: whoever rounds twice is a yen off.
create or replace function price_under_offer(p_offer happy_hours, p_item uuid, p_category uuid, p_price numeric)
returns numeric language sql immutable as $$
  select case when p_offer.applies_to = 'all'
    or (p_offer.applies_to = 'category' and p_offer.category_id = p_category)
    or (p_offer.applies_to = 'items' and p_item = any (p_offer.item_ids))
  then greatest(0, case p_offer.discount_type
    when 'percent' then p_price * (100 - p_offer.discount_value) / 100
    else p_price - p_offer.discount_value end)
  end
$$;

-- Offers that run side by side each take their part of what the one before left. Null when none covers the dish.
create or replace function price_under_offers(p_offers happy_hours[], p_item uuid, p_category uuid, p_price numeric)
returns numeric language plpgsql immutable as $$
declare
  v_offer happy_hours;
  v_price numeric;
begin
  foreach v_offer in array p_offers loop
    v_price := coalesce(price_under_offer(v_offer, p_item, p_category, coalesce(v_price, p_price)), v_price);
  end loop;
  return v_price;
end $$;

create or replace function happy_hour_price(p_restaurant uuid, p_item uuid, p_category uuid, p_price numeric)
returns numeric language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return round_money(
    price_under_offers(array(select h from running_happy_hours(p_restaurant) h), p_item, p_category, p_price), p_restaurant);
end $$;

-- An offer as guests read it.
create or replace function guest_offer(p_offer happy_hours) returns jsonb language sql immutable as $$
  select to_jsonb(p_offer) - array['restaurant_id', 'description', 'priority', 'active', 'created_at']
$$;

create or replace function get_active_happy_hour(p_restaurant_id uuid) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_access(p_restaurant_id) then return null; end if;
  return (select to_jsonb(h) from running_happy_hours(p_restaurant_id) h limit 1);
end $$;

-- All that run now, for those who schedule them.
create or replace function current_offers(p_restaurant uuid) returns setof happy_hours
language plpgsql stable security definer set search_path = public, pg_temp rows 2 as $$
begin
  if has_restaurant_access(p_restaurant) then return query select * from running_happy_hours(p_restaurant); end if;
end $$;

grant execute on function get_active_happy_hour, current_offers to authenticated;
