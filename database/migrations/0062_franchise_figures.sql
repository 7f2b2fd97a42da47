-- A chain's figures, added up here: a month of 2 million orders is no list for a browser.

-- Paid sales by outlet and channel, since the first day. Days that are long over are added up already.
create or replace function chain_sales(p_hq_id uuid)
returns table (restaurant_id uuid, channel text, orders bigint, total numeric)
language sql stable security definer set search_path = public, pg_temp as $$
  with outlets as materialized (
    select r.id from restaurants r where r.parent_franchise_id = p_hq_id and p_hq_id in (select my_chains())
  ), days as materialized (
    select o.id, d.*, k.hours from outlets o cross join lateral trading_days(o.id, '-infinity', current_date + 2) d
    left join sales_days k on k.restaurant_id = o.id and k.business_date = d.day and k.starts_at = d.starts and k.ends_at = d.ends
  )
  select id, channel, sum(orders)::bigint, sum(total) from (
    select d.id, h.channel, h.orders, h.gross as total
    from days d, jsonb_to_recordset(d.hours) h (channel text, orders bigint, gross numeric) where d.hours is not null
    union all
    select d.id, o.channel, 1, o.total from days d join orders o on o.restaurant_id = d.id and o.status = 'paid'
      and o.closed_at >= d.starts and o.closed_at < d.ends
    where d.hours is null
    union all
    select d.id, o.channel, 0, -b.amount from days d
    join refunds b on b.restaurant_id = d.id and b.returned_at >= d.starts and b.returned_at < d.ends
    join orders o on o.id = b.order_id and o.closed_at is not null
    where d.hours is null
  ) parts group by 1, 2
$$;

-- Guests, reviews and coupons of every outlet. Outlets whose guests share their points have one balance together: it is
-- counted at the first of them.
create or replace function chain_guests(p_hq_id uuid)
returns table (restaurant_id uuid, members bigint, points numeric, lifetime_spend numeric, reviews bigint, rating numeric,
  low_reviews bigint, redemptions bigint)
language sql stable security definer set search_path = public, pg_temp as $$
  with outlets as materialized (
    select r.id from restaurants r where r.parent_franchise_id = p_hq_id and p_hq_id in (select my_chains())
  ), guests as (
    select known.restaurant_id, count(*) as members, sum(points) filter (where place = 1) as points,
      sum(lifetime_spend) as lifetime_spend
    from (
      select c.restaurant_id, c.points, c.lifetime_spend, row_number() over (
        partition by coalesce(p.pool, c.restaurant_id), guest_key(coalesce(p.pool, c.restaurant_id), c)
        order by c.restaurant_id) as place
      from customers c left join loyalty_pools p on p.restaurant_id = c.restaurant_id
      where c.restaurant_id in (select id from outlets)
    ) known group by 1
  ), reviews as (
    select f.restaurant_id, count(*) as reviews, avg(f.rating) as rating, count(*) filter (where f.rating <= 2) as low_reviews
    from feedback f where f.restaurant_id in (select id from outlets) group by 1
  ), uses as (
    select u.restaurant_id, count(*) as redemptions
    from coupon_redemptions u where u.restaurant_id in (select id from outlets) group by 1
  )
  select o.id, coalesce(g.members, 0), coalesce(g.points, 0), coalesce(g.lifetime_spend, 0), coalesce(f.reviews, 0),
    f.rating, coalesce(f.low_reviews, 0), coalesce(u.redemptions, 0)
  from outlets o left join guests g on g.restaurant_id = o.id left join reviews f on f.restaurant_id = o.id
  left join uses u on u.restaurant_id = o.id
$$;

-- What was sold of each dish in the last days, at every outlet of a head office or at one.
create or replace function chain_dish_sales(p_restaurant_id uuid, p_days integer default 30)
returns table (restaurant_id uuid, menu_item_id uuid, name text, qty numeric, prepared bigint, prep_minutes numeric)
language sql stable security definer set search_path = public, pg_temp as $$
  select r.id, d.id, d.name, sum(d.qty), coalesce(sum(d.prepared), 0)::bigint, coalesce(sum(d.prep_minutes), 0)
  from restaurants r,
    sales_of_days(r.id, restaurant_today(r.id) - greatest(least(p_days, 366), 1) + 1, restaurant_today(r.id)) sales,
    jsonb_to_recordset(sales.dishes) d (id uuid, name text, qty numeric, prepared bigint, prep_minutes numeric)
  where has_restaurant_permission(p_restaurant_id, 'franchise_supply')
    and (r.id = p_restaurant_id or r.parent_franchise_id = p_restaurant_id)
  group by 1, 2, 3
$$;

revoke execute on function chain_sales, chain_guests, chain_dish_sales from public, anon;
grant execute on function chain_sales, chain_guests, chain_dish_sales to authenticated;
