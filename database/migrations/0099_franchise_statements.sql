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

-- What an outlet's terms were. Each day of its bills counts at those that held on it: what is changed today changes nothing that
-- lies before.
create table if not exists franchise_past_terms (
  outlet_id uuid not null references restaurants on delete cascade,
  -- The beginning of the business day from which on others held.
  until timestamptz not null,
  terms jsonb not null,
  primary key (outlet_id, until)
);
alter table franchise_past_terms enable row level security;
revoke all on franchise_past_terms from anon, authenticated;

-- From when on an outlet's terms were corrected: bills of that time may have asked too much.
create table if not exists franchise_corrections (
  outlet_id uuid primary key references restaurants on delete cascade,
  since timestamptz not null
);
alter table franchise_corrections enable row level security;
revoke all on franchise_corrections from anon, authenticated;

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

-- A sale counts when it is paid, and what goes back to a guest when it goes. Days that are long over are added up already.
drop function if exists sales_within(uuid, tstzmultirange);
create or replace function sales_within(p_outlet restaurants, p_span tstzmultirange, out gross numeric, out orders integer)
language sql stable as $$
  with kept as materialized (
    select k.hours, tstzrange(k.starts_at, k.ends_at) as day from sales_days k
    where k.restaurant_id = p_outlet.id and tstzrange(k.starts_at, k.ends_at) <@ p_span
      -- Sums of another time zone cover other days, and those of another version may be reckoned in another way.
      and k.starts_at = business_day_begins(p_outlet, k.business_date) and k.ends_at = business_day_begins(p_outlet, k.business_date + 1)
      and k.made_by = (select calculation_of('sum_sales'))
  ), others as materialized (
    select unnest(p_span - coalesce((select range_agg(day) from kept), '{}')) as part
  )
  select coalesce(sum(total), 0), coalesce(sum(number), 0)::integer from (
    select h.gross as total, h.orders as number from kept, jsonb_to_recordset(hours) h (gross numeric, orders integer)
    union all
    select o.total, 1 from others join orders o on o.restaurant_id = p_outlet.id and o.status = 'paid'
      and o.closed_at >= lower(part) and o.closed_at < upper(part)
    union all
    select -b.sales, 0 from others cross join money_given_back(p_outlet.id, lower(part), upper(part)) b
  ) sold
$$;

-- What an outlet's valid statements have taken, each at noon of its first day. Those from before it left and came back
-- (`is_earlier`) are settled by what was agreed then.
drop function if exists billed_time(restaurants);
create or replace function billed_time(p_outlet restaurants)
returns table (fee text, month date, span tstzmultirange, earned numeric, asked numeric, noon timestamptz, tax_rate numeric,
  is_known boolean, is_earlier boolean)
language sql stable as $$
  with statements as materialized (
    select *, least(period_start::timestamp at time zone 'UTC', business_day_begins(p_outlet, period_start)) as begins,
      business_day_begins(p_outlet, period_start) + interval '12 hours' as noon,
      coalesce(period_start < (p_outlet.franchise_policies ->> '_joined_on')::date
        and created_at < business_day_begins(p_outlet, (p_outlet.franchise_policies ->> '_joined_on')::date), false) as is_earlier
    from franchise_invoices
    where franchisee_id = p_outlet.id and franchisor_id = p_outlet.parent_franchise_id and status <> 'cancelled'
  )
  select b.fee, b.month, b.span, b.earned, b.asked, i.noon, i.tax_rate, true, i.is_earlier from statements i join franchise_billed b on b.invoice_id = i.id
  union all
  -- Statements that know no more than their dates took days as UTC has them, up to the moment when they were written. What
  -- is left of the first business day before that belongs to nobody else.
  select f.fee, m.month::date, case f.fee when 'fixed_fee' then month_span(p_outlet, m.month::date)
      else month_span(p_outlet, m.month::date) * tstzmultirange(tstzrange(i.begins,
        greatest(i.begins, least(i.created_at, (i.period_end + 1)::timestamp at time zone 'UTC')))) end,
    case f.fee when 'royalty' then round(i.outlet_gross_sales * i.royalty_rate / 100 / m.months, 2) else 0 end,
    case f.fee when 'royalty' then round(i.royalty_amount / m.months, 2)
      when 'fixed_fee' then round(i.fixed_fee_amount / m.months, 2) else 0 end,
    i.noon, i.tax_rate, false, i.is_earlier
  from statements i, unnest(fees_of_statement(i.billing_type)) f (fee), lateral (
    -- Whatever dates it names, nothing is billed before the outlet joined, nor after today.
    select month, 12 * (extract(year from i.period_end) - extract(year from i.period_start))
      + extract(month from i.period_end) - extract(month from i.period_start) + 1 as months
    from generate_series(
      date_trunc('month', greatest(i.period_start, (p_outlet.franchise_policies ->> '_joined_on')::date)::timestamp),
      least(i.period_end, business_day_of(p_outlet, now()))::timestamp, interval '1 month') month
  ) m
  where not exists (select from franchise_billed b where b.invoice_id = i.id)
$$;

-- What an outlet pays, by its terms of today. A contract that says nothing of it has the usual royalty (`USUAL_FEES` in the
-- client begins with it, too), and a company asks its own outlets for none.
create or replace function contract_fees(p_outlet restaurants) returns jsonb language sql immutable as $$
  select '{"royalty_percent": 6, "marketing_fund_percent": 2, "fixed_monthly_fee": 0, "per_order_fee": 0,
      "minimum_guarantee": 0, "fee_tax_percent": 18}'::jsonb
    || coalesce((select jsonb_object_agg(key, value) from jsonb_each(jsonb_strip_nulls(p_outlet.franchise_contract))
      where key in ('royalty_percent', 'marketing_fund_percent', 'fixed_monthly_fee', 'per_order_fee', 'minimum_guarantee',
        'fee_tax_percent')), '{}')
$$;
create or replace function franchise_terms(p_outlet restaurants) returns jsonb language sql immutable as $$
  select contract_fees(p_outlet)
    || case when is_own_store(p_outlet) then '{"royalty_percent": 0, "fixed_monthly_fee": 0, "minimum_guarantee": 0}'::jsonb else '{}' end
    || jsonb_build_object('is_own', is_own_store(p_outlet), 'currency', p_outlet.currency,
      'hq_currency', coalesce(p_outlet.franchise_policies ->> '_hq_currency', p_outlet.currency))
    || jsonb_strip_nulls(jsonb_build_object('partner', p_outlet.franchise_policies -> '_partner'))
$$;
create or replace function is_own_store(p_outlet restaurants) returns boolean language sql immutable as $$
  select coalesce(p_outlet.franchise_policies ->> 'ownership_model', 'FOFO') = 'COCO'
$$;

-- Those of today hold since the last change. Before the first one nothing is known of, as in databases that are older than
-- this table, what is known first held all the time. Nothing held before the outlet joined, so the first terms are those of its
-- whole first month. Its head office bills in one currency, also what was sold before it had chosen it.
create or replace function terms_over_time(p_outlet restaurants) returns table (span tstzrange, terms jsonb)
language sql stable as $$
  select tstzrange(lag(until) over (order by until), until), held.terms || jsonb_build_object('hq_currency', now.terms -> 'hq_currency')
  from (select franchise_terms(p_outlet) as terms) now, lateral (
    select until, past.terms from franchise_past_terms past where outlet_id = p_outlet.id
      and until > coalesce(business_day_begins(p_outlet, (p_outlet.franchise_policies ->> '_joined_on')::date), '-infinity')
    union all
    select null, now.terms
  ) held
$$;

-- Who had the store, one after the other: the company or a partner. Each is settled for himself. Who had it for no whole day
-- comes before all, and may still have ordered something.
create or replace function owners_over_time(p_outlet restaurants)
returns table (owner integer, span tstzrange, is_own boolean) language sql stable as $$
  with held as (
    select t.span, (t.terms -> 'is_own')::boolean as is_own, t.terms -> 'partner' as partner from terms_over_time(p_outlet) t
  ), changes as (
    select *, (is_own, partner) is distinct from (lag(is_own) over (order by span), lag(partner) over (order by span)) as is_new
    from held
  ), numbered as (
    select *, (count(*) filter (where is_new) over (order by span))::integer as owner from changes
  )
  select owner, range_merge(range_agg(span)), bool_or(is_own) from numbered group by owner
  union all
  select 0, 'empty', false from numbered where owner = 1 group by owner having bool_or(is_own)
$$;
create or replace function note_stores_owner() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.for_own_store := (select is_own_store(r) from restaurants r where id = new.franchisee_id);
  return new;
end $$;
create or replace trigger note_stores_owner before insert on franchise_supply_orders
  for each row when (new.for_own_store is null) execute function note_stores_owner();
create or replace function owner_of_order(p_outlet restaurants, p_order franchise_supply_orders) returns integer
language sql stable as $$
  -- On the day on which a store changes hands, who had it before may have ordered something.
  select owner - case when is_own <> p_order.for_own_store then 1 else 0 end
  from owners_over_time(p_outlet) where span @> p_order.created_at
$$;

-- New terms hold from today on, or from the day that the contract names as `terms_since`: so a wrong entry is corrected without
-- a trace, and a change that was typed late holds in time. Only what was changed goes back to that day; where nothing was, the
-- owner and the fees as they stand. What bills had asked too much comes back; they ask for no more afterwards.
create or replace function keep_past_terms() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_today constant timestamptz := business_day_begins(new, business_day_of(new, now()));
  v_since constant timestamptz := least(v_today, business_day_begins(new, nullif(new.franchise_contract ->> 'terms_since', '')::date));
  v_old restaurants := old;
  v_terms jsonb;
  v_typed jsonb;
  v_past franchise_past_terms[];
begin
  new.franchise_contract := new.franchise_contract - 'terms_since';
  if new.parent_franchise_id is distinct from old.parent_franchise_id then
    if new.parent_franchise_id is not null and terms_ended_today(new, 'chain') is null then
      delete from franchise_past_terms where outlet_id = new.id;
      delete from franchise_corrections where outlet_id = new.id;
    end if;
    return new;
  end if;
  -- A database of the first release learns only now in which money its head offices bill.
  if not coalesce(old.franchise_policies, '{}') ? '_hq_currency' then return new; end if;
  if is_own_store(new) <> is_own_store(old) then new := change_owner(new, old); end if;
  -- A new outlet begins with its head office's currency until its owner has set his own.
  if new.currency <> old.currency and not exists (select from orders where restaurant_id = new.id and status = 'paid') then
    update franchise_past_terms set terms = terms || jsonb_build_object('currency', new.currency) where outlet_id = new.id;
    v_old.currency := new.currency;
  end if;
  v_terms := franchise_terms(new);
  if v_since = v_today and v_terms = franchise_terms(v_old) then return new; end if;

  select coalesce(jsonb_object_agg(key, value), v_terms) - array['currency', 'hq_currency'] into v_typed from (
    select key, value from jsonb_each(v_terms) where value is distinct from franchise_terms(v_old) -> key
    union all
    -- Of a company's own store the fees may be written down afterwards, for the days when it had a partner.
    select key, value from jsonb_each(contract_fees(new)) where value <> contract_fees(old) -> key
  ) changed;
  select array_agg(row(new.id, until, terms)::franchise_past_terms) into v_past from (
    select upper(span) as until, terms, lead(terms) over (order by span) as next_terms from (
      select span * tstzrange(null, v_since) as span, terms from terms_over_time(v_old)
      union all
      select span * tstzrange(v_since, v_today), terms || v_typed || case when terms || v_typed @> '{"is_own": true}'
        then '{"royalty_percent": 0, "fixed_monthly_fee": 0, "minimum_guarantee": 0}'::jsonb else '{}' end from terms_over_time(v_old)
      union all
      select tstzrange(v_today, null), v_terms
    ) held where not isempty(span)
  ) held
  -- Nothing held before there was an outlet.
  where terms <> next_terms and until > business_day_begins(new, business_day_of(new, new.created_at));
  delete from franchise_past_terms where outlet_id = new.id;
  insert into franchise_past_terms select * from unnest(v_past);
  if v_since < v_today then
    insert into franchise_corrections values (new.id, v_since)
    on conflict (outlet_id) do update set since = least(franchise_corrections.since, excluded.since);
  end if;
  return new;
end $$;
-- After the guard: who may not change the terms changes no past ones either.
create or replace trigger trg_restaurants_terms before update of parent_franchise_id, hq_policy, franchise_policies,
  franchise_contract, currency on restaurants for each row when (coalesce(new.parent_franchise_id, old.parent_franchise_id) is not null)
  execute function keep_past_terms();

-- What an outlet has paid since it joined, fee by fee: from sales (`rate`), and each month whatever it sells (`monthly`).
-- Where it sells in another currency, nobody here knows what a share of its sales is worth.
create or replace function franchise_prices(p_outlet restaurants)
returns table (span tstzrange, terms jsonb, fee text, rate numeric, monthly numeric) language sql stable as $$
  select t.span, t.terms, f.fee, f.rate::numeric, f.monthly::numeric
  from terms_over_time(p_outlet) t, lateral (values
    ('royalty', terms ->> 'royalty_percent', terms ->> 'minimum_guarantee'),
    ('marketing_fund', terms ->> 'marketing_fund_percent', '0'),
    ('fixed_fee', '0', terms ->> 'fixed_monthly_fee'),
    ('per_order_fee', terms ->> 'per_order_fee', '0')) f (fee, rate, monthly)
  where terms ->> 'currency' = terms ->> 'hq_currency' or f.fee in ('fixed_fee', 'per_order_fee')
$$;

-- Two decimals as programs write them; a currency without cents has none here either.
create or replace function round_fee(p_amount float8, p_currency text) returns numeric language sql immutable as $$
  select case money_digits(p_currency) when 0 then round(p_amount::numeric) else two_decimals(p_amount) end
$$;

-- The days of an outlet that a statement can take: whole ones that are over, since it joined. A payment of the last second
-- may still be on its way. Who leaves is billed up to that moment (`p_until`).
drop function if exists billable_span(restaurants, date, date);
create or replace function billable_span(p_outlet restaurants, p_from date, p_to date, p_until timestamptz default null)
returns tstzmultirange
language sql stable as $$
  select tstzmultirange(tstzrange(first, greatest(first, last))) from (
    select greatest(business_day_begins(p_outlet, (p_outlet.franchise_policies ->> '_joined_on')::date),
        business_day_begins(p_outlet, p_from)) as first,
      least(coalesce(p_until, business_day_begins(p_outlet, business_day_of(p_outlet, now() - interval '10 minutes'))),
        business_day_begins(p_outlet, p_to + 1)) as last
  ) days
$$;

-- What an outlet owes for the days that no statement of a fee has yet, each at the terms that held on it: `held_from` tells
-- them apart. What is due by the month counts by its days where it changed within one, and what earlier bills of the month
-- have asked for is taken off, also when that was more: because the terms were corrected, or the company has taken the store
-- back. The guaranteed minimum is held against the month's whole royalty. Each owner has months of his own.
-- Of its own stores a company asks nothing by the monthly press (`p_only_partners`), and nobody for the time before he had
-- the store.
drop function if exists franchise_fees_due(restaurants, text, date, date);
drop function if exists franchise_fees_due(restaurants, text, date, date, boolean, boolean);
create or replace function franchise_fees_due(p_outlet restaurants, p_billing_type text, p_from date, p_to date,
  p_only_partners boolean, p_only_home boolean, p_until timestamptz default null)
returns table (owner integer, held_from timestamptz, terms jsonb, fee text, month date, span tstzmultirange, gross numeric,
  orders integer, earned numeric, asked numeric, is_guarantee boolean, asked_tax_rate numeric)
language sql stable as $$
  with owners as materialized (
    select * from owners_over_time(p_outlet)
  ), all_prices as materialized (
    select p.*, o.owner, o.is_own, upper_inf(o.span) as is_present from franchise_prices(p_outlet) p join owners o on o.span @> p.span
    where p.fee = any (fees_of_statement(p_billing_type))
  ), prices as materialized (
    select *, coalesce(business_day_of(p_outlet, lower(span)), '-infinity') as first_day,
      coalesce(business_day_of(p_outlet, upper(span)), 'infinity') as next_day
    from all_prices
    where (not is_own or not p_only_partners and is_own_store(p_outlet))
      -- Whoever is gone gets no other bill.
      and (not p_only_home or terms ->> 'currency' = terms ->> 'hq_currency' or not is_present)
  ), billed as materialized (
    select b.*, o.owner from billed_time(p_outlet) b join owners o on o.span @> b.noon
    -- The month in which an outlet has come back is paid once.
    where not b.is_earlier or b.fee in ('royalty', 'fixed_fee')
      and b.month = date_trunc('month', (p_outlet.franchise_policies ->> '_joined_on')::timestamp)
  ), overcharged as materialized (
    -- What bills of corrected days took of sales, above today's word for these days. Where they took less, it stays so.
    select b.fee, b.owner, b.month, sum(b.earned - right_now.worth) as amount
    from franchise_corrections c join billed b on b.is_known and not b.is_earlier and b.earned > 0
      and b.span && tstzmultirange(tstzrange(c.since, null))
    cross join lateral (
      select coalesce(sum(round_fee(case p.fee when 'per_order_fee' then s.orders * p.rate::float8
        else s.gross::float8 * p.rate::float8 / 100 end, p.terms ->> 'hq_currency')), 0) as worth, count(*) as parts
      from all_prices p cross join lateral sales_within(p_outlet, b.span * tstzmultirange(p.span)) s
      where p.fee = b.fee and p.owner = b.owner and p.rate > 0 and p.span && range_merge(b.span)
    ) right_now
    -- A cent may come of other parts.
    where c.outlet_id = p_outlet.id and b.fee in ('royalty', 'marketing_fund', 'per_order_fee')
      and b.earned - right_now.worth > 0.01 * (right_now.parts + 1)
    group by b.fee, b.owner, b.month
  ), open as materialized (
    select f.fee, o.owner, (billable_span(p_outlet, p_from, p_to, p_until)
      - coalesce((select range_agg(b.span) from billed b where b.fee = f.fee), '{}')) * tstzmultirange(o.span) as span,
      asked.from_month, asked.to_month
    from (select distinct fee, owner from prices) f join owners o on o.owner = f.owner left join lateral (
      -- For these months too much may have been asked, also when none of their days is open.
      select to_month, least(to_month, (select date_trunc('month', business_day_of(p_outlet, since)::timestamp)
        from franchise_corrections where outlet_id = p_outlet.id)) as from_month
      from date_trunc('month', business_day_of(p_outlet, least(now(), upper(o.span) - interval '1 microsecond'))::timestamp) to_month
    ) asked on p_from is null and p_to is null and (not p_only_home or not upper_inf(o.span))
  ), months as materialized (
    select o.fee, o.owner, m.*, (m.month + interval '1 month')::date as next_month, before.*
    from open o cross join lateral (
      select month, o.span * month_span(p_outlet, month) as span from (
        select generate_series(date_trunc('month', business_day_of(p_outlet, lower(o.span))::timestamp),
          business_day_of(p_outlet, upper(o.span))::timestamp, interval '1 month')::date as month
        union select generate_series(o.from_month, o.to_month, interval '1 month')::date) m
    ) m cross join lateral (
      select coalesce(sum(b.earned) filter (where not b.is_earlier), 0) - coalesce((select amount from overcharged v
          where v.fee = o.fee and v.owner = o.owner and v.month = m.month), 0)
          + coalesce(least(sum(b.earned) filter (where b.is_earlier), sum(b.asked) filter (where b.is_earlier)), 0) as earned_before,
        coalesce(sum(b.asked), 0) as asked_before, coalesce(sum(b.asked) filter (where b.is_earlier), 0) as asked_earlier,
        max(b.tax_rate) filter (where b.asked > 0) as asked_tax_rate, coalesce(bool_and(b.is_known), true) as is_known
      from billed b where b.fee = o.fee and b.owner = o.owner and b.month = m.month
    ) before
    where not isempty(m.span) or before.asked_before > 0 and m.month between o.from_month and o.to_month
  ), parts as materialized (
    select m.*, p.terms, p.rate, lower(p.span) as held_from, m.span * tstzmultirange(p.span) as part,
      -- Also where the days that are left ask for nothing: the outlet sold in other money by then.
      bool_and(isempty(m.span * tstzmultirange(p.span))) over (partition by m.fee, m.owner, m.month) as is_billed,
      p.monthly * greatest(0, least(p.next_day, m.next_month) - greatest(p.first_day, m.month)) / (m.next_month - m.month) as monthly,
      sum(p.monthly * greatest(0, least(p.next_day, m.next_month) - greatest(p.first_day, m.month)))
        over (partition by m.fee, m.owner, m.month) / (m.next_month - m.month) as whole_month
    from months m join prices p on p.fee = m.fee and p.owner = m.owner and p.next_day > m.month and p.first_day < m.next_month
  ), sold as materialized (
    select s.part, w.* from (select distinct part from parts where rate > 0 and not isempty(part)) s, sales_within(p_outlet, s.part) w
  ), priced as materialized (
    select p.*, coalesce(s.gross, 0) as gross, coalesce(s.orders, 0) as orders, p.terms ->> 'hq_currency' as currency,
      coalesce(round_fee(case when p.is_billed then 0 when p.fee = 'fixed_fee' then p.monthly::float8
        when p.fee = 'per_order_fee' then s.orders * p.rate::float8
        else s.gross::float8 * p.rate::float8 / 100 end, p.terms ->> 'hq_currency'), 0) as earned
    from parts p left join sold s on p.rate > 0 and s.part = p.part
    where (p.is_billed or not isempty(p.part)) and (p.rate > 0 or p.monthly > 0 or p.asked_before <> 0)
  ), totals as (
    select p.*, sum(p.earned) over whole as earned_now,
      row_number() over (partition by p.fee, p.owner, p.month order by p.held_from desc nulls last) = 1 as is_last,
      round_fee(p.whole_month::float8, p.currency) as month_worth
    from priced p window whole as (partition by p.fee, p.owner, p.month)
  ), claims as (
    select *, case
        when fee in ('marketing_fund', 'per_order_fee') then earned + case when is_last then earned_before - asked_before else 0 end
        -- The last part of a month brings it to its sum.
        when is_last then greatest(asked_earlier, month_worth, case fee when 'royalty' then earned_before + earned_now end)
          - asked_before - case when is_even then earned_now - earned else 0 end
        when is_even then earned else 0 end as asked
    from totals, lateral (select asked_before = case fee when 'royalty' then earned_before else 0 end as is_even) e
  )
  select owner, held_from, terms, fee, month, part, gross, orders, earned, asked,
    fee = 'royalty' and is_last and month_worth > earned_before + earned_now, asked_tax_rate
  -- Of statements that know no more than their dates it is a guess what they asked for a month: no reason to give any of it back.
  from claims where case when asked < 0 then is_known else not is_billed end
$$;

-- Which days of an outlet are billed, and which the next statement of this kind takes. A month's fixed fee is billed with its
-- first day.
create or replace function franchise_billing_days(p_outlet_id uuid, p_billing_type text)
returns table (fee text, first_day date, last_day date, is_billed boolean)
language plpgsql stable security definer set search_path = public, pg_temp set jit = off as $$
declare
  v_outlet restaurants;
begin
  select * into v_outlet from restaurants where id = p_outlet_id and parent_franchise_id in (select my_chains());
  if not found then raise exception 'This outlet does not exist'; end if;
  return query
    with known as materialized (
      select b.fee, range_agg(case b.fee when 'fixed_fee' then b.span + month_span(v_outlet, b.month) else b.span end) as span
      from billed_time(v_outlet) b group by b.fee
    ), paid as materialized (
      -- What this outlet doesn't pay is no matter for its bill.
      select p.fee, range_agg(p.span) as span from franchise_prices(v_outlet) p
      where (p.rate > 0 or p.monthly > 0) and (not (p.terms -> 'is_own')::boolean or is_own_store(v_outlet)) group by p.fee
    )
    select f.fee, business_day_of(v_outlet, lower(part)), business_day_of(v_outlet, upper(part) - interval '1 microsecond'), s.is_billed
    from unnest(fees_of_statement(p_billing_type)) with ordinality f (fee, place) join paid on paid.fee = f.fee
    left join known k on k.fee = f.fee cross join lateral (values
      (true, billable_span(v_outlet, null, null) * k.span),
      (false, billable_span(v_outlet, null, null) * paid.span - coalesce(k.span, '{}'))
    ) s (is_billed, span), unnest(s.span) part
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
