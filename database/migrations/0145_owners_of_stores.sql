-- In older databases no statement and no supply order says whose it is. Each gets the account of whoever had the store then, by
-- the reckoning of its time, and what was billed stays billed.
do $$ begin
  if not exists (select from restaurants r where parent_franchise_id is not null
      and not exists (select from franchise_accounts where outlet_id = r.id and closed_at is null))
    and not exists (select from franchise_invoices where account_id is null and franchisee_id is not null) then return; end if;

  create temporary table owners_of_stores on commit drop as
  with outlets as materialized (
    select r as outlet from restaurants r where parent_franchise_id is not null
      and not exists (select from franchise_accounts where outlet_id = r.id and closed_at is null)
  ), changes as (
    select o.outlet, t.span, t.terms @> '{"is_own": true}' as is_own, (t.terms @> '{"is_own": true}', t.terms -> 'partner')
      is distinct from (lag(t.terms @> '{"is_own": true}') over earlier, lag(t.terms -> 'partner') over earlier) as is_new
    from outlets o, terms_over_time(o.outlet) t window earlier as (partition by (o.outlet).id order by t.span)
  ), numbered as (
    select *, count(*) filter (where is_new) over (partition by (outlet).id order by span) as owner from changes
  ), owners as (
    select outlet, owner, range_merge(range_agg(span)) as span, bool_or(is_own) as is_own from numbered group by outlet, owner
  )
  select gen_random_uuid() as account, (outlet).id as outlet_id, o.*,
    -- What is older than an outlet's return is of its earlier stay.
    coalesce((select ended_at from franchise_ended_terms e where e.outlet_id = (outlet).id and what = 'chain'
      and franchisor_id = (outlet).parent_franchise_id
      and ended_at < business_day_begins(outlet, ((outlet).franchise_policies ->> '_joined_on')::date)), '-infinity') as was_away
  from (
    select * from owners
    union all
    -- Whoever had it before on the first day may have ordered something.
    select outlet, 0, 'empty', not is_own from owners where owner = 1 and exists (select from franchise_supply_orders s
      where franchisee_id = (outlet).id and (to_jsonb(s) ->> 'for_own_store')::boolean <> is_own
        and created_at >= business_day_begins(outlet, ((outlet).franchise_policies ->> '_joined_on')::date))
  ) o;

  insert into franchise_accounts (id, outlet_id, franchisor_id, is_own, is_holder, opened_at)
  select account, outlet_id, (outlet).parent_franchise_id, is_own, upper_inf(span),
    coalesce(lower(span), business_day_begins(outlet, ((outlet).franchise_policies ->> '_joined_on')::date))
  from owners_of_stores;
  update franchise_past_terms t set account_id = o.account, next_day = business_day_of(o.outlet, t.until), terms = t.terms - 'partner'
  from owners_of_stores o where o.outlet_id = t.outlet_id and o.span @> t.until - interval '1 microsecond';
  -- On the day on which a store changed hands, who had it before may have ordered something.
  update franchise_supply_orders s set account_id = coalesce((select before.account from owners_of_stores before
    where before.outlet_id = o.outlet_id and before.owner = o.owner - 1 and (to_jsonb(s) ->> 'for_own_store')::boolean <> o.is_own), o.account)
  from owners_of_stores o
  where s.account_id is null and s.franchisee_id = o.outlet_id and s.franchisor_id = (o.outlet).parent_franchise_id
    and o.span @> s.created_at and s.created_at > o.was_away;
  -- A bill over fees is of whoever had its first day. One over supplies alone goes with them, and any other was written to
  -- whoever had the store then: its dates are those of the month.
  update franchise_invoices i set account_id = coalesce((select min(account_id::text)::uuid from franchise_supply_orders s
    where s.invoice_id = i.id and not f.has_fees), o.account)
  from owners_of_stores o, franchise_invoices b cross join lateral (select coalesce(b.royalty_amount, 0) <> 0
    or coalesce(b.marketing_fund_amount, 0) <> 0 or coalesce(b.fixed_fee_amount, 0) <> 0 or coalesce(b.per_order_fee_amount, 0) <> 0) f (has_fees)
  where i.account_id is null and i.franchisee_id = o.outlet_id and i.franchisor_id = (o.outlet).parent_franchise_id
    and b.id = i.id
    and o.span @> case when f.has_fees then business_day_begins(o.outlet, i.period_start) + interval '12 hours' else i.created_at end
    -- What it was billed before it left and came back is settled.
    and (i.period_start, i.created_at) is not null and not coalesce(i.period_start < ((o.outlet).franchise_policies ->> '_joined_on')::date
      and i.created_at < business_day_begins(o.outlet, ((o.outlet).franchise_policies ->> '_joined_on')::date), false);

  -- Who has left a head office has an account there that is closed.
  with left_over as (
    select franchisee_id, franchisor_id, min(created_at) as first, max(created_at) as last from (
      select franchisee_id, franchisor_id, created_at from franchise_invoices where account_id is null and franchisee_id is not null
      union all
      select franchisee_id, franchisor_id, created_at from franchise_supply_orders where account_id is null
    ) papers group by 1, 2
  )
  insert into franchise_accounts (outlet_id, franchisor_id, is_own, opened_at, closed_at)
  select franchisee_id, franchisor_id, false, first, last from left_over;
  update franchise_invoices i set account_id = a.id from franchise_accounts a
  where i.account_id is null and a.outlet_id = i.franchisee_id and a.franchisor_id = i.franchisor_id and a.closed_at is not null;
  update franchise_supply_orders s set account_id = a.id from franchise_accounts a
  where s.account_id is null and a.outlet_id = s.franchisee_id and a.franchisor_id = s.franchisor_id and a.closed_at is not null;

  update franchise_invoices i set of_former_partner = true from franchise_accounts a where a.id = i.account_id and not a.is_holder;

  -- Those of the first release know only their dates.
  perform take_as_billed(i) from (
    select * from franchise_invoices i where status <> 'cancelled' and franchisee_id in (select outlet_id from owners_of_stores)
      and not exists (select from franchise_billed where invoice_id = i.id)
    order by created_at
  ) i;
  -- Bills asked for no raise that had been typed late, and each of them rounded its part of a month.
  update franchise_billed b set asked = b.asked + d.asked
  from (
    select d.account, d.fee, d.month, sum(d.asked) as asked, (
      select i.id from franchise_invoices i join franchise_billed b on b.invoice_id = i.id and b.fee = d.fee and b.month = d.month
      where i.account_id = d.account and i.status <> 'cancelled' order by i.created_at desc, i.id limit 1) as invoice_id
    from (select distinct on (outlet_id) outlet from owners_of_stores) o, franchise_fees_due(o.outlet, 'combined', null, null, false, false) d
    group by d.account, d.fee, d.month having range_agg(d.span) = '{}' and sum(d.asked) > -0.1
  ) d where b.invoice_id = d.invoice_id and b.fee = d.fee and b.month = d.month;

  perform set_config('chain.writes_terms', 'yes', true);
  update restaurants set franchise_policies = franchise_policies - '_partner' where franchise_policies ? '_partner';
  perform set_config('chain.writes_terms', '', true);
end $$;
alter table franchise_supply_orders drop column if exists for_own_store;
drop table if exists franchise_corrections;
