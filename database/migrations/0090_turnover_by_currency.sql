-- What the restaurants have taken, in each currency by itself. As before, what is older than a day has been added up.
create or replace function turnover_by_currency() returns table (currency text, total numeric, count bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_until constant timestamptz := date_trunc('hour', now()) - interval '1 day';
begin
  -- Of two operators who ask at the same moment one waits here, and finds it done.
  insert into platform_turnover as t (restaurant_id, counted_until, total, count)
  select r.id, v_until, new.total, new.count
  from restaurants r left join platform_turnover known on known.restaurant_id = r.id
  cross join lateral turnover_between(r.id, coalesce(known.counted_until, '-infinity'), v_until) new
  where coalesce(known.counted_until, '-infinity') < v_until
  order by r.id
  on conflict (restaurant_id) do update set counted_until = excluded.counted_until,
    total = t.total + excluded.total, count = t.count + excluded.count
  where t.counted_until < excluded.counted_until;

  return query
  select upper(r.currency), sum(t.total + latest.total), sum(t.count + latest.count)::bigint
  from platform_turnover t join restaurants r on r.id = t.restaurant_id
  cross join lateral turnover_between(r.id, t.counted_until, 'infinity') latest
  group by 1;
end $$;
revoke execute on function turnover_by_currency from public, anon, authenticated;

-- The platform at a glance. What it earned is what the ledger says that it kept. Single figures are in rupees, the
-- currency of the markets; `volumes` has a row for each currency, the busiest first.
create or replace function platform_get_analytics() returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_market jsonb;
  v_volumes jsonb;
  v_rupees jsonb;
begin
  perform require_platform_admin();
  select jsonb_build_object(
    'total_platform_income', coalesce(sum(fee), 0),
    'grocery_platform_fees', coalesce(sum(fee) filter (where transaction_type in ('grocery_order', 'other')), 0),
    'listing_fees', coalesce(sum(fee) filter (where transaction_type in ('listing_fee_fixed', 'listing_fee_auction', 'auction_settlement')), 0),
    'ad_revenue', coalesce(sum(fee) filter (where transaction_type = 'ad_placement_fee'), 0),
    'seller_subscription_fees', coalesce(sum(fee) filter (where transaction_type = 'subscription_fee'), 0),
    'grocery_sales', coalesce(sum(gross) filter (where transaction_type = 'grocery_order'), 0)) into v_market
  from (
    select transaction_type, sum(platform_fee_cents) / 100.0 as fee, sum(gross_amount_cents) / 100.0 as gross
    from marketplace_transactions where coalesce(currency, 'INR') = 'INR' group by 1) streams;

  select jsonb_agg(jsonb_build_object('currency', v.currency, 'sales', v.sales, 'orders', v.orders, 'gmv', v.sales + v.goods)
    order by v.orders desc, v.currency <> 'INR', v.currency) into v_volumes
  from (
    select s.currency, sum(s.sales) as sales, sum(s.orders) as orders, sum(s.goods) as goods
    from (
      select t.currency, t.total as sales, t.count as orders, 0 as goods from turnover_by_currency() t
      union all select 'INR', 0, 0, (v_market ->> 'grocery_sales')::numeric) s
    group by 1) v;
  select v into v_rupees from jsonb_array_elements(v_volumes) v where v ->> 'currency' = 'INR';

  return v_market || jsonb_build_object(
    'volumes', v_volumes,
    'restaurant_sales', v_rupees -> 'sales', 'restaurant_order_count', v_rupees -> 'orders', 'total_gmv', v_rupees -> 'gmv',
    'active_restaurants', (select count(*) from restaurants),
    'total_clients', (select count(*) from clients),
    'total_staff', (select count(distinct user_id) from memberships where active),
    'approved_sellers', (select count(*) from grocery_sellers where status = 'approved'),
    'total_products', (select count(*) from grocery_products p join grocery_sellers s on s.id = p.seller_id
      where p.active and s.status = 'approved'),
    'payouts_pending', (select coalesce(sum(seller_net_cents), 0) / 100.0 from grocery_orders
      where payout_status = 'pending' and status <> 'cancelled'),
    'payouts_completed', (select coalesce(sum(net_payout_cents), 0) / 100.0 from seller_payouts));
end $$;
