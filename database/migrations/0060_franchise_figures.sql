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
    select d.id, o.channel, 0, -b.sales from days d
    cross join money_given_back(d.id, d.starts, d.ends) b join orders o on o.id = b.order_id and o.closed_at is not null
    where d.hours is null
  ) parts group by 1, 2
$$;

-- Guests, reviews and coupons of every outlet, or of the one that asks for itself. Outlets whose guests share their points
-- have one balance together: it is counted at the first of them.
create or replace function chain_guests(p_hq_id uuid)
returns table (restaurant_id uuid, members bigint, points numeric, lifetime_spend numeric, reviews bigint, rating numeric,
  low_reviews bigint, redemptions bigint)
language sql stable security definer set search_path = public, pg_temp as $$
  with outlets as materialized (
    select r.id from restaurants r where r.parent_franchise_id = p_hq_id and p_hq_id in (select my_chains())
      or r.id = p_hq_id and r.parent_franchise_id is not null and has_restaurant_permission(r.id, 'franchise_supply')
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

-- The head office's morning: its network in the last days, and what waits at each outlet. One day is the last 24 hours,
-- because a business day that has just begun says nothing.
create or replace function get_franchise_hq_outlet_kpis(p_hq_restaurant_id uuid, p_days integer default 30) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  with outlets as materialized (
    select r.*, restaurant_today(r.id) as today from restaurants r
    where r.parent_franchise_id = p_hq_restaurant_id and p_hq_restaurant_id in (select my_chains())
  ), days as materialized (
    select o.id, d.starts, d.ends, k.hours from outlets o
    cross join lateral trading_days(o.id, o.today - least(p_days, 366) + 1, o.today) d
    left join sales_days k on k.restaurant_id = o.id and k.business_date = d.day and k.starts_at = d.starts and k.ends_at = d.ends
    where p_days > 1
    union all
    select id, now() - interval '24 hours', now(), null from outlets where p_days <= 1
  ), sales as (
    select id, sum(orders) as orders, sum(total) as total from (
      select d.id, h.orders, h.gross as total from days d, jsonb_to_recordset(d.hours) h (orders bigint, gross numeric)
      where d.hours is not null
      union all
      select d.id, 1, o.total from days d join orders o on o.restaurant_id = d.id and o.status = 'paid'
        and o.closed_at >= d.starts and o.closed_at < d.ends
      where d.hours is null
      union all
      select d.id, 0, -b.sales from days d
      cross join money_given_back(d.id, d.starts, d.ends) b
      where d.hours is null
    ) parts group by 1
  ), figures as materialized (
    select o.id as outlet_id, o.name, o.currency, coalesce(o.franchise_policies ->> 'ownership_model', 'FOFO') as ownership_model,
      coalesce(s.total, 0) as paid_sales, coalesce(s.orders, 0) as paid_orders,
      (select count(*) from orders x where x.restaurant_id = o.id and x.status <> all (ended_states())) as open_orders,
      round(s.total / nullif(s.orders, 0), 2) as avg_ticket,
      (select round(avg(f.rating), 1) from feedback f where f.restaurant_id = o.id) as avg_rating, o.territory_name,
      coalesce(i.open, 0) as open_receivables, coalesce(i.overdue, 0) as overdue_invoices, coalesce(i.collected, 0) as collected,
      (select count(*) from hq_override_requests q where q.outlet_id = o.id and q.hq_id = p_hq_restaurant_id and q.status = 'pending') as pending_override_requests,
      (select count(*) from franchise_audit_actions a where a.franchisee_id = o.id and a.franchisor_id = p_hq_restaurant_id
        and a.status <> 'hq_verified') as open_capas,
      (select count(*) from franchise_supply_orders p where p.franchisee_id = o.id and p.franchisor_id = p_hq_restaurant_id
        and p.status in ('submitted', 'approved', 'preparing')) as supply,
      (select count(*) from feedback f where f.restaurant_id = o.id and f.rating <= 3 and f.status <> 'handled'
        and f.recovery_status is distinct from 'resolved' and not f.escalated_to_audit) as low_reviews
    from outlets o left join sales s on s.id = o.id left join lateral (
      select sum(total_amount) filter (where status in ('issued', 'overdue') and total_amount > 0) as open,
        count(*) filter (where total_amount > 0 and (status = 'overdue' or status = 'issued' and due_date < o.today)) as overdue,
        sum(total_amount) filter (where status = 'paid') as collected
      from franchise_invoices where franchisee_id = o.id and franchisor_id = p_hq_restaurant_id and not of_former_partner
    ) i on true
    order by o.name
  ), former as (
    -- An outlet that has left may still owe something, and so may who has sold his.
    select coalesce(sum(total_amount) filter (where status in ('issued', 'overdue') and total_amount > 0), 0) as open,
      count(*) filter (where total_amount > 0 and (status = 'overdue' or status = 'issued' and due_date < (select restaurant_today(p_hq_restaurant_id)))) as overdue,
      coalesce(sum(total_amount) filter (where status = 'paid'), 0) as collected
    from franchise_invoices i where franchisor_id = p_hq_restaurant_id and p_hq_restaurant_id in (select my_chains())
      and (of_former_partner or not exists (select from outlets where id = i.franchisee_id))
  )
  select jsonb_build_object(
    -- Nobody here knows what another currency is worth: those sales are left out, and so are the orders that made them.
    'totals', (select jsonb_build_object('paid_sales', coalesce(sum(paid_sales) filter (where is_home), 0),
      'paid_orders', coalesce(sum(paid_orders) filter (where is_home), 0),
      'open_orders', coalesce(sum(open_orders), 0), 'outlet_count', count(*),
      'coco_count', count(*) filter (where ownership_model = 'COCO'), 'fofo_count', count(*) filter (where ownership_model <> 'COCO'),
      'open_receivables', coalesce(sum(open_receivables), 0) + (select open from former),
      'overdue_invoices', coalesce(sum(overdue_invoices), 0) + (select overdue from former),
      'collected_fees', coalesce(sum(collected), 0) + (select collected from former), 'pending_supply_orders', coalesce(sum(supply), 0),
      'open_capas', coalesce(sum(open_capas), 0), 'negative_unresolved_reviews', coalesce(sum(low_reviews), 0))
      from (select f.*, f.currency = (select currency from restaurants where id = p_hq_restaurant_id) as is_home from figures f) f),
    'outlets', coalesce((select jsonb_agg(to_jsonb(f) - array['collected', 'supply', 'low_reviews'] order by f.name) from figures f), '[]'))
$$;

grant execute on function chain_sales, chain_guests, chain_dish_sales, get_franchise_hq_outlet_kpis to authenticated;
