-- Sales reports: paid orders by business day, clock hour, payment method and dish. What went back to guests counts on the
-- day on which it went, so that a day that is over keeps its figures.
--
-- Days that are long over are kept added up, so that a year is summed from 365 rows and not from a million lines.
-- What isn't kept is summed from the orders themselves, with the same result. A kept sum stands until `renew_sums`
-- has made it anew.

create table if not exists sales_days (
  restaurant_id uuid not null references restaurants on delete cascade,
  business_date date not null,
  -- Another time zone or start of the day makes other days: then these sums no longer count.
  starts_at timestamptz not null,
  ends_at timestamptz not null,
  hours jsonb not null,
  dishes jsonb not null,
  taxes jsonb not null,
  primary key (restaurant_id, business_date)
);
-- What made these sums: an empty word for those of the first release. Others than today's are made anew.
alter table sales_days add column if not exists made_by text not null default '';
create index if not exists sales_days_made_by_idx on sales_days (made_by, restaurant_id, business_date);
select set_restaurant_rules('sales_days');

-- Orders by the hour in which they were paid, and portions by the hour in which the kitchen got them.
create or replace function sum_sales(p_restaurant uuid, p_starts timestamptz, p_ends timestamptz,
  out hours jsonb, out dishes jsonb, out taxes jsonb)
language sql stable set search_path = public, pg_temp as $$
  with sold as materialized (
    select o.*, r.timezone from orders o join restaurants r on r.id = o.restaurant_id
    where o.restaurant_id = p_restaurant and o.status = 'paid' and o.closed_at >= p_starts and o.closed_at < p_ends
  ), given_back as materialized (
    -- In the hour in which the bill was paid, where its sum stands.
    select b.*, o.channel, extract(hour from o.closed_at at time zone r.timezone)::integer as hour,
      coalesce(b.fee, round_money(o.delivery_fee * b.sales / nullif(o.total, 0), r.id)) as fee_part
    from money_given_back(p_restaurant, p_starts, p_ends) b join orders o on o.id = b.order_id join restaurants r on r.id = o.restaurant_id
    where o.closed_at is not null and b.excess = 0
  ), lines as materialized (
    select o.channel, i.menu_item_id, i.name, i.qty, i.line_total,
      case when i.ready_at > i.sent_at then greatest(extract(epoch from i.ready_at - i.sent_at) / 60, 1) end as prep_minutes,
      extract(hour from coalesce(i.sent_at, o.opened_at) at time zone o.timezone)::integer as hour
    from sold o join order_items i on i.order_id = o.id
      -- What was cancelled on a later day was sold on this one.
      and (i.status <> 'void' or i.voided_at >= p_ends)
  )
  select
    (select coalesce(jsonb_agg(h), '[]') from (
      select channel, hour, sum(orders) as orders, sum(gross) as gross, sum(net) as net, sum(tax) as tax,
        sum(fees) as fees, sum(discounts) as discounts, sum(tips) as tips, sum(portions) as portions
      from (
        select channel, extract(hour from closed_at at time zone timezone)::integer as hour, 1 as orders, total as gross,
          subtotal as net, tax_total as tax, delivery_fee as fees, discount_total as discounts, tip_total as tips, 0 as portions from sold
        union all
        select channel, hour, 0, -sales, -net, -tax, -fee_part, 0, -tip, 0 from given_back
        union all
        select channel, hour, 0, 0, 0, 0, 0, 0, 0, qty from lines
      ) parts group by channel, hour
    ) h),
    (select coalesce(jsonb_agg(d), '[]') from (
      select channel, menu_item_id as id, name, sum(qty) as qty, sum(line_total) as revenue,
        count(prep_minutes) as prepared, round(sum(prep_minutes)::numeric, 2) as prep_minutes
      from lines group by channel, menu_item_id, name
    ) d),
    (select coalesce(jsonb_agg(t), '[]') from (
      select o.channel, s.rate, sum(s.net) as net, sum(s.tax) as tax
      from (
        select split.* from (
          select array_agg(id) as ids, array_agg(net) as nets, array_agg(tax) as taxes from (
            select id, subtotal as net, tax_total as tax from sold
            union all
            select order_id, -net, -tax from given_back where taxes is null
          ) moved
        ) bills, split_by_rate(ids, nets, taxes, (select money_digits(currency) from restaurants where id = p_restaurant)) split
        union all
        select order_id, t.rate, -t.net, -t.tax
        from given_back b, jsonb_to_recordset(b.taxes) t (rate numeric, net numeric, tax numeric)
      ) s
      join orders o on o.id = s.order_id
      group by 1, 2
    ) t)
$$;

-- The business days of a range in which the restaurant may have sold something, each with its own window.
create or replace function trading_days(p_restaurant uuid, p_from date, p_to date)
returns table (day date, starts timestamptz, ends timestamptz)
language sql stable set search_path = public, pg_temp as $$
  select first + n, (first + n + r.business_day_start) at time zone r.timezone,
    (first + n + 1 + r.business_day_start) at time zone r.timezone
  from restaurants r, lateral (
    -- Whoever asks for a thousand years gets those that had orders.
    select greatest(p_from, min(closed_at)::date - 2) as first, least(p_to, current_date + 1) as last
    from orders where restaurant_id = p_restaurant having min(closed_at) is not null
  ) span, generate_series(0, last - first) n
  where r.id = p_restaurant
$$;

-- Who plans a chain's supplies goes by what its outlets sell.
create or replace function may_see_reports(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform refuse_unavailable(p_restaurant, 'reports', 'reports');
  return has_restaurant_permission(p_restaurant, 'reports') or exists (select from restaurants
    where id = p_restaurant and has_restaurant_permission(parent_franchise_id, 'franchise_supply'));
end $$;
grant execute on function may_see_reports to authenticated;

create or replace function sales_of_days(p_restaurant uuid, p_from date, p_to date)
returns table (business_date date, hours jsonb, dishes jsonb, taxes jsonb)
language sql stable set search_path = public, pg_temp as $$
  with days as materialized (
    select * from trading_days(p_restaurant, p_from, p_to) where may_see_reports(p_restaurant)
  ), kept as materialized (
    select k.* from days join sales_days k on k.restaurant_id = p_restaurant and k.business_date = day
      and k.starts_at = starts and k.ends_at = ends
  ), others as materialized (
    select * from days where day not in (select business_date from kept)
  )
  select business_date, hours, dishes, taxes from kept
  union all
  select day, s.hours, s.dishes, s.taxes from others, sum_sales(p_restaurant, starts, ends) s
$$;

create or replace function sales_days_key(p_restaurant uuid) returns bigint language sql immutable as $$
  select hashtextextended('sales days of ' || p_restaurant, 0)
$$;

-- Tells a calculation from what it was in another version: by its own text and that of all functions which it calls.
create or replace function calculation_of(p_function text) returns text language sql stable as $$
  with recursive parts (name, text) as (
    select proname, prosrc from pg_proc where proname = p_function and pronamespace = 'public'::regnamespace
    union
    select p.proname, p.prosrc from parts, regexp_matches(parts.text, '\m(\w+)\s*\(', 'g') called
      join pg_proc p on p.proname = called[1] and p.pronamespace = 'public'::regnamespace
  )
  select md5(string_agg(text, '' order by name, text)) from parts
$$;

-- Runs soon after a business day has opened. The day before may still see a refund, so it is left for tomorrow; days that
-- are missing for another reason come a month at a time. Named ones are made whether they are missing or not. Answers how many
-- it has made.
drop function if exists keep_sales_days(uuid), keep_sales_days(uuid, date[]);
create function keep_sales_days(p_restaurant uuid, p_days date[] default null) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_made_by text := calculation_of('sum_sales');
  v_made integer;
begin
  perform pg_advisory_xact_lock(sales_days_key(p_restaurant));
  insert into sales_days (restaurant_id, business_date, starts_at, ends_at, hours, dishes, taxes, made_by)
  select p_restaurant, day, starts, ends, s.hours, s.dishes, s.taxes, v_made_by
  from (
    select * from trading_days(p_restaurant, '-infinity', restaurant_today(p_restaurant) - 2)
    where day = any (p_days) or (p_days is null and not exists (select from sales_days k
      where k.restaurant_id = p_restaurant and k.business_date = day and k.starts_at = starts and k.ends_at = ends))
    order by day desc limit 31
  ) missing, sum_sales(p_restaurant, starts, ends) s
  on conflict (restaurant_id, business_date) do update set starts_at = excluded.starts_at, ends_at = excluded.ends_at,
    hours = excluded.hours, dishes = excluded.dishes, taxes = excluded.taxes, made_by = excluded.made_by;
  get diagnostics v_made = row_count;
  return v_made;
end $$;

-- Where a business day has opened lately, or days have other hours now, the days before are added up, a month at a time. Answers
-- whether some may be left.
drop function if exists keep_due_days(timestamptz), keep_due_days(uuid);
create function keep_due_days(p_restaurant uuid) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not exists (select from restaurant_counters where restaurant_id = p_restaurant and has_days_to_keep) then return false; end if;
  if keep_sales_days(p_restaurant) = 31 then return true; end if;
  -- At the very end: each new order needs this row.
  update restaurant_counters set has_days_to_keep = false where restaurant_id = p_restaurant;
  return false;
end $$;

-- The days that another version's calculation has added up, a week at a time until the moment is over. Answers whether
-- some are left.
drop function if exists renew_sales_days(timestamptz);
create or replace function renew_sales_days(p_restaurant uuid, p_until timestamptz) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_made_by text := calculation_of('sum_sales');
  v_days date[];
begin
  loop
    v_days := array(select business_date from sales_days
      where restaurant_id = p_restaurant and made_by <> v_made_by order by business_date desc limit 7);
    if v_days = '{}' then return false; end if;
    if clock_timestamp() > p_until then return true; end if;
    -- One that is no trading day any more, in another time zone, doesn't come back.
    delete from sales_days where restaurant_id = p_restaurant and business_date = any (v_days);
    perform keep_sales_days(p_restaurant, v_days);
  end loop;
end $$;

-- A late refund or correction, or an order on a day that was taken for over while the clock was ahead.
create or replace function forget_changed_day(p_old orders, p_new orders) returns void
language plpgsql as $$
begin
  if (p_old.status, p_old.closed_at, p_old.channel, p_old.total, p_old.subtotal, p_old.tax_total, p_old.discount_total, p_old.tip_total)
    is not distinct from (p_new.status, p_new.closed_at, p_new.channel, p_new.total, p_new.subtotal, p_new.tax_total,
      p_new.discount_total, p_new.tip_total)
  then return; end if;
  -- It waits for sums that are being made, and they for it: neither misses the other. Today's is in no such sum.
  if least(p_old.closed_at, p_new.closed_at) < now() - interval '1 day' then
    perform pg_advisory_xact_lock_shared(sales_days_key(p_new.restaurant_id));
    -- A chain's bills of that month have asked for a share of other sums.
    perform look_again(p_new.restaurant_id, least(p_old.closed_at, p_new.closed_at)::date - 2);
  end if;
  delete from sales_days using (values (p_old.closed_at), (p_new.closed_at)) changed (at)
  where restaurant_id = p_new.restaurant_id and business_date between at::date - 2 and at::date + 1
    and at >= starts_at and at < ends_at;
end $$;

-- What the reports ask -----------------------------------------------------------------------------------

-- `delivery` is what drivers of any partner carry; the restaurant's own online store counts with all channels only.
create or replace function channel_matches(p_channel text, p_filter text) returns boolean language sql immutable as $$
  select p_filter = 'all' or p_channel = p_filter
    or (p_filter = 'delivery' and p_channel = any (delivery_partners()))
$$;

create or replace function report_sales_daily(p_restaurant uuid, p_from date, p_to date, p_channel text default 'all')
returns table (business_date date, orders bigint, gross numeric, net numeric, tax numeric, discounts numeric, tips numeric,
  fees numeric)
language sql stable set search_path = public, pg_temp as $$
  select d.business_date, sum(h.orders)::bigint, sum(h.gross), sum(h.net), sum(h.tax), sum(h.discounts), sum(h.tips),
    coalesce(sum(h.fees), 0)
  from sales_of_days(p_restaurant, p_from, p_to) d, jsonb_to_recordset(d.hours) h
    (channel text, orders bigint, gross numeric, net numeric, tax numeric, discounts numeric, tips numeric, fees numeric)
  where (h.orders > 0 or h.gross <> 0 or h.tips <> 0) and channel_matches(h.channel, p_channel)
  group by 1 order by 1
$$;

create or replace function report_sales_hourly(p_restaurant uuid, p_from date, p_to date, p_channel text default 'all')
returns table (hour integer, orders bigint, gross numeric)
language sql stable set search_path = public, pg_temp as $$
  select h.hour, sum(h.orders)::bigint, sum(h.gross)
  from sales_of_days(p_restaurant, p_from, p_to) d,
    jsonb_to_recordset(d.hours) h (channel text, hour integer, orders bigint, gross numeric)
  where (h.orders > 0 or h.gross <> 0) and channel_matches(h.channel, p_channel)
  group by 1 order by 1
$$;

-- When the kitchen gets its work.
create or replace function report_kitchen_hourly(p_restaurant uuid, p_from date, p_to date, p_channel text default 'all')
returns table (hour integer, portions bigint)
language sql stable set search_path = public, pg_temp as $$
  select h.hour, sum(h.portions)::bigint
  from sales_of_days(p_restaurant, p_from, p_to) d,
    jsonb_to_recordset(d.hours) h (channel text, hour integer, portions bigint)
  where h.portions > 0 and channel_matches(h.channel, p_channel)
  group by 1 order by 1
$$;

create or replace function report_payments_by_method(p_restaurant uuid, p_from date, p_to date)
returns table (method text, payments bigint, amount numeric, tips numeric)
language sql stable security definer set search_path = public, pg_temp as $$
  -- Who may read reports may not read every payment.
  select method, sum(number)::bigint, sum(moved.amount), sum(tip)
  from report_window(p_restaurant, p_from, p_to) w, lateral (
    select p.method, 1 as number, p.amount, p.tip from payments p
    where p.restaurant_id = p_restaurant and p.status = 'completed' and p.created_at >= w.starts and p.created_at < w.ends
    union all
    select b.method, 0, b.tip - b.amount, -b.tip from money_given_back(p_restaurant, w.starts, w.ends) b
    union all
    select 'aggregator', m.count, m.amount, 0 from money_with_partners(p_restaurant, w.starts, w.ends) m
  ) moved
  where p_restaurant in (select my_restaurants_with('reports', 'pos', 'cash'))
  group by 1 order by 3 desc
$$;

-- Why the payments above can be more than the sales, or less on the day on which the bank took it back.
create or replace function report_paid_beyond(p_restaurant uuid, p_from date, p_to date) returns numeric
language sql stable security definer set search_path = public, pg_temp as $$
  select paid_beyond(p_restaurant, w.starts, w.ends) from report_window(p_restaurant, p_from, p_to) w
  where p_restaurant in (select my_restaurants_with('reports', 'pos', 'cash'))
$$;

create or replace function report_taxes(p_restaurant uuid, p_from date, p_to date, p_channel text default 'all')
returns table (rate numeric, net numeric, tax numeric) language sql stable set search_path = public, pg_temp as $$
  select t.rate, sum(t.net), sum(t.tax)
  from sales_of_days(p_restaurant, p_from, p_to) d,
    jsonb_to_recordset(d.taxes) t (channel text, rate numeric, net numeric, tax numeric)
  where channel_matches(t.channel, p_channel)
  group by 1 order by 1
$$;

-- What the figures above have less because it went back to guests.
create or replace function report_refunds(p_restaurant uuid, p_from date, p_to date, p_channel text default 'all')
returns numeric language sql stable set search_path = public, pg_temp as $$
  select coalesce(sum(r.amount - r.excess), 0)
  from report_window(p_restaurant, p_from, p_to) w cross join money_given_back(p_restaurant, w.starts, w.ends) r
  join orders o on o.id = r.order_id and channel_matches(o.channel, p_channel)
$$;

create or replace function report_top_items(p_restaurant uuid, p_from date, p_to date, p_limit integer default 10,
  p_channel text default 'all')
returns table (name text, qty bigint, revenue numeric)
language sql stable set search_path = public, pg_temp as $$
  select s.name, sum(s.qty)::bigint, sum(s.revenue)
  from sales_of_days(p_restaurant, p_from, p_to) d,
    jsonb_to_recordset(d.dishes) s (channel text, name text, qty bigint, revenue numeric)
  where channel_matches(s.channel, p_channel)
  group by 1 order by 3 desc, 1 limit p_limit
$$;

-- Every dish that was sold. One that was renamed meanwhile is still one dish.
create or replace function report_sold_dishes(p_restaurant uuid, p_from date, p_to date, p_channel text default 'all')
returns table (menu_item_id uuid, name text, qty bigint)
language sql stable set search_path = public, pg_temp as $$
  select s.id, max(s.name), sum(s.qty)::bigint
  from sales_of_days(p_restaurant, p_from, p_to) d,
    jsonb_to_recordset(d.dishes) s (channel text, id uuid, name text, qty bigint)
  where channel_matches(s.channel, p_channel)
  group by s.id, case when s.id is null then s.name end order by 3 desc, 2, 1
$$;

grant execute on function sum_sales, trading_days, sales_of_days, channel_matches, report_sales_daily,
  report_sales_hourly, report_kitchen_hourly, report_payments_by_method, report_paid_beyond, report_taxes, report_refunds,
  report_top_items, report_sold_dishes to authenticated;
