-- What a head office bills its outlets for: which time each statement has taken, and what is due for the rest. Time is
-- kept in moments, not in dates, so that an outlet that changes its time zone is billed neither twice nor too little.

-- One row for each fee and month that a statement asks for.
create table if not exists franchise_billed (
  invoice_id uuid not null references franchise_invoices on delete cascade,
  fee text not null check (fee in ('royalty', 'marketing_fund', 'fixed_fee', 'per_order_fee')),
  month date not null,
  span tstzmultirange not null,
  -- What the sales came to, and what the bill asked for: a guaranteed minimum is more.
  earned numeric(14, 2) not null default 0,
  asked numeric(14, 2) not null default 0,
  primary key (invoice_id, fee, month)
);
alter table franchise_billed enable row level security;
revoke all on franchise_billed from anon, authenticated;

create or replace function fees_of_statement(p_billing_type text) returns text[] language sql immutable as $$
  select case p_billing_type when 'combined' then array['royalty', 'marketing_fund', 'fixed_fee', 'per_order_fee']
    when 'royalty_only' then array['royalty'] when 'marketing_fund' then array['marketing_fund']
    when 'fixed_license' then array['fixed_fee'] when 'per_order_fee' then array['per_order_fee'] else '{}' end
$$;

create or replace function business_day_begins(p_restaurant restaurants, p_day date) returns timestamptz
language sql stable as $$
  select (p_day + p_restaurant.business_day_start) at time zone p_restaurant.timezone
$$;
create or replace function business_day_of(p_restaurant restaurants, p_at timestamptz) returns date
language sql stable as $$
  select business_day(p_restaurant.timezone, p_restaurant.business_day_start, p_at)
$$;
create or replace function month_span(p_restaurant restaurants, p_month date) returns tstzmultirange
language sql stable as $$
  select tstzmultirange(tstzrange(business_day_begins(p_restaurant, p_month),
    business_day_begins(p_restaurant, (p_month + interval '1 month')::date)))
$$;

-- A sale counts when it is paid, and what goes back to a guest when it goes.
create or replace function sales_within(p_restaurant uuid, p_span tstzmultirange, out gross numeric, out orders integer)
language sql stable as $$
  select coalesce(sum(o.total), 0) - (
    select coalesce(sum(b.sales), 0) from unnest(p_span) part cross join money_given_back(p_restaurant, lower(part), upper(part)) b),
    count(*)::integer
  from unnest(p_span) part join orders o on o.restaurant_id = p_restaurant and o.status = 'paid'
    and o.closed_at >= lower(part) and o.closed_at < upper(part)
$$;

-- What an outlet's valid statements have taken.
create or replace function billed_time(p_outlet restaurants)
returns table (fee text, month date, span tstzmultirange, earned numeric, asked numeric)
language sql stable as $$
  with statements as materialized (
    select *, least(period_start::timestamp at time zone 'UTC', business_day_begins(p_outlet, period_start)) as begins
    from franchise_invoices
    where franchisee_id = p_outlet.id and franchisor_id = p_outlet.parent_franchise_id and status <> 'cancelled'
  )
  select b.fee, b.month, b.span, b.earned, b.asked from statements i join franchise_billed b on b.invoice_id = i.id
  union all
  -- Statements that know no more than their dates took days as UTC has them, up to the moment when they were written. What
  -- is left of the first business day before that belongs to nobody else.
  select f.fee, m.month::date, case f.fee when 'fixed_fee' then month_span(p_outlet, m.month::date)
      else month_span(p_outlet, m.month::date) * tstzmultirange(tstzrange(i.begins,
        greatest(i.begins, least(i.created_at, (i.period_end + 1)::timestamp at time zone 'UTC')))) end,
    case f.fee when 'royalty' then round(i.outlet_gross_sales * i.royalty_rate / 100 / m.months, 2) else 0 end,
    case f.fee when 'royalty' then round(i.royalty_amount / m.months, 2) else 0 end
  from statements i, unnest(fees_of_statement(i.billing_type)) f (fee), lateral (
    select month, count(*) over () as months
    from generate_series(date_trunc('month', i.period_start::timestamp), i.period_end::timestamp, interval '1 month') month
  ) m
  where not exists (select from franchise_billed b where b.invoice_id = i.id)
$$;

-- What an outlet pays. A contract that says nothing of it has the usual royalty (`USUAL_FEES` in the client begins with it,
-- too), and a company asks its own outlets for none.
create or replace function franchise_terms(p_outlet restaurants) returns jsonb language sql immutable as $$
  select '{"royalty_percent": 6, "marketing_fund_percent": 2, "fixed_monthly_fee": 0, "per_order_fee": 0, "minimum_guarantee": 0}'::jsonb
    || jsonb_strip_nulls(coalesce(p_outlet.franchise_contract, '{}'))
    || case p_outlet.franchise_policies ->> 'ownership_model' when 'COCO'
      then '{"royalty_percent": 0, "fixed_monthly_fee": 0, "minimum_guarantee": 0}'::jsonb else '{}' end
$$;

-- Two decimals as programs write them; a currency without cents has none here either.
create or replace function round_fee(p_amount float8, p_currency text) returns numeric language sql immutable as $$
  select case money_digits(p_currency) when 0 then round(p_amount::numeric) else two_decimals(p_amount) end
$$;

-- The days of an outlet that a statement can take: whole ones that are over, since it joined. A payment of the last second
-- may still be on its way.
create or replace function billable_span(p_outlet restaurants, p_from date, p_to date) returns tstzmultirange
language sql stable as $$
  select tstzmultirange(tstzrange(first, greatest(first, last))) from (
    select greatest(business_day_begins(p_outlet, (p_outlet.franchise_policies ->> '_joined_on')::date),
        business_day_begins(p_outlet, p_from)) as first,
      least(business_day_begins(p_outlet, business_day_of(p_outlet, now() - interval '10 minutes')),
        business_day_begins(p_outlet, p_to + 1)) as last
  ) days
$$;

-- What an outlet owes for the days that no statement of a fee has yet. A fixed fee counts once a month. The guaranteed
-- minimum is held against the month's whole royalty, and earlier bills of the month have asked for a part of it.
create or replace function franchise_fees_due(p_outlet restaurants, p_billing_type text, p_from date, p_to date)
returns table (fee text, month date, span tstzmultirange, gross numeric, orders integer, earned numeric, asked numeric,
  is_guarantee boolean)
language sql stable as $$
  with terms as materialized (
    select (t ->> 'royalty_percent')::numeric as royalty, (t ->> 'marketing_fund_percent')::numeric as marketing_fund,
      (t ->> 'fixed_monthly_fee')::numeric as fixed_fee, (t ->> 'per_order_fee')::numeric as per_order,
      (t ->> 'minimum_guarantee')::numeric as guarantee, hq.currency
    from restaurants hq, franchise_terms(p_outlet) t
    where hq.id = p_outlet.parent_franchise_id
  ), billed as materialized (
    select * from billed_time(p_outlet)
  ), open as materialized (
    select f.fee, billable_span(p_outlet, p_from, p_to)
      - coalesce((select range_agg(b.span) from billed b where b.fee = f.fee), '{}') as span
    from unnest(fees_of_statement(p_billing_type)) f (fee)
  ), months as materialized (
    select o.fee, m::date as month, o.span * month_span(p_outlet, m::date) as span
    from open o, generate_series(date_trunc('month', business_day_of(p_outlet, lower(o.span))::timestamp),
      business_day_of(p_outlet, upper(o.span))::timestamp, interval '1 month') m
    where not isempty(o.span)
  ), priced as (
    select m.*, s.*, t.*, before.*, case m.fee when 'royalty' then round_fee(s.gross::float8 * t.royalty::float8 / 100, t.currency)
      when 'marketing_fund' then round_fee(s.gross::float8 * t.marketing_fund::float8 / 100, t.currency)
      when 'per_order_fee' then round_fee(s.orders * t.per_order::float8, t.currency) else t.fixed_fee end as worth
    from terms t, months m cross join lateral sales_within(p_outlet.id, m.span) s cross join lateral (
      select count(*) as bills, coalesce(sum(b.earned), 0) as earned_before, coalesce(sum(b.asked), 0) as asked_before
      from billed b where b.fee = m.fee and b.month = m.month
    ) before
    where not isempty(m.span) and (m.fee <> 'fixed_fee' or before.bills = 0)
  )
  select p.fee, p.month, p.span, p.gross, p.orders, p.worth,
    case when p.fee <> 'royalty' then p.worth when p.guarantee > 0 then greatest(p.guarantee, p.earned_before + p.worth) - p.asked_before
      else p.earned_before + p.worth - p.asked_before end,
    p.fee = 'royalty' and p.guarantee > p.earned_before + p.worth
  from priced p
$$;

-- Which days of an outlet are billed, and which the next statement of this kind takes.
create or replace function franchise_billing_days(p_outlet_id uuid, p_billing_type text)
returns table (fee text, first_day date, last_day date, is_billed boolean)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants;
begin
  select * into v_outlet from restaurants where id = p_outlet_id and parent_franchise_id in (select my_chains());
  if not found then raise exception 'This outlet does not exist'; end if;
  return query
    with known as materialized (
      select b.fee, range_agg(b.span) as span from billed_time(v_outlet) b group by b.fee
    )
    select f.fee, business_day_of(v_outlet, lower(part)), business_day_of(v_outlet, upper(part) - interval '1 microsecond'), s.is_billed
    from unnest(fees_of_statement(p_billing_type)) with ordinality f (fee, place) left join known k on k.fee = f.fee cross join lateral (values
      (true, billable_span(v_outlet, null, null) * k.span),
      (false, billable_span(v_outlet, null, null) - coalesce(k.span, '{}'))
    ) s (is_billed, span), unnest(s.span) part
    -- What this outlet doesn't pay is no matter for its bill.
    where case f.fee when 'royalty' then array['royalty_percent', 'minimum_guarantee'] when 'marketing_fund' then array['marketing_fund_percent']
      when 'fixed_fee' then array['fixed_monthly_fee'] else array[f.fee] end && array(
        select key from jsonb_each_text(franchise_terms(v_outlet)) where key ~ '_(percent|fee|guarantee)$' and value::numeric > 0)
    order by f.place, 2;
end $$;
grant execute on function franchise_billing_days to authenticated;

-- Outlets that joined before this was written down: when the platform or the head office made them outlets, or their first
-- bill. Of others nothing tells, and they are billed from this month on, as until now.
do $$ begin
  if not exists (select from restaurants where parent_franchise_id is not null
    and not coalesce(franchise_policies, '{}') ? '_joined_on') then return; end if;
  perform set_config('chain.writes_terms', 'yes', true);
  with opened as (
    select entity_id, min(created_at) as at from audit_log
    where action = 'franchise.launch'
      or action in ('platform.outlet_create', 'platform.outlet_save') and payload ->> 'account_type' = 'franchisee'
    group by 1
  )
  update restaurants o set franchise_policies = coalesce(franchise_policies, '{}') || jsonb_build_object('_joined_on', coalesce(
    least((select min(period_start) from franchise_invoices i where i.franchisee_id = o.id and i.franchisor_id = o.parent_franchise_id),
      (select business_day_of(o, at) from opened where entity_id = o.id)),
    date_trunc('month', business_day_of(o, now())::timestamp)::date))
  where parent_franchise_id is not null and not coalesce(franchise_policies, '{}') ? '_joined_on';
  perform set_config('chain.writes_terms', '', true);
end $$;
