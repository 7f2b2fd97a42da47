-- What a head office bills its outlets for: what each owner of a store owes for his days, less what his statements have asked
-- for. Whatever changes afterwards, a correction, a cancelled bill or a sale that is written down late, changes one of the two,
-- and the next statement asks for the difference. Time is kept in moments, not in dates, so that an outlet that changes its time
-- zone is billed neither twice nor too little.

-- One row for each fee and month that a statement asks for.
create table if not exists franchise_billed (
  invoice_id uuid not null references franchise_invoices on delete cascade,
  fee text not null check (fee in ('royalty', 'marketing_fund', 'fixed_fee', 'per_order_fee')),
  month date not null,
  -- The days that it was the first to bill.
  span tstzmultirange not null,
  -- What the sales came to, and what the bill asked for: a guaranteed minimum is more.
  earned numeric(14, 2) not null default 0,
  asked numeric(14, 2) not null default 0,
  primary key (invoice_id, fee, month)
);
alter table franchise_billed enable row level security;
revoke all on franchise_billed from anon, authenticated;

-- What an outlet's terms were, and who had it. Each day of its bills counts at those that held on it: what is changed today
-- changes nothing that lies before.
create table if not exists franchise_past_terms (
  outlet_id uuid not null references restaurants on delete cascade,
  -- The beginning of the business day from which on others held.
  until timestamptz not null,
  terms jsonb not null,
  primary key (outlet_id, until)
);
alter table franchise_past_terms add column if not exists account_id uuid;
-- That day, as it was called then: hours change, and what was paid for a day stays paid.
alter table franchise_past_terms add column if not exists next_day date;
alter table franchise_past_terms enable row level security;
revoke all on franchise_past_terms from anon, authenticated;

-- When an outlet's months began, and its first day in the chain, before its clock or its hours were changed.
create table if not exists franchise_old_days (
  outlet_id uuid not null references restaurants on delete cascade,
  day date not null,
  begins timestamptz not null,
  primary key (outlet_id, day)
);
alter table franchise_old_days enable row level security;
revoke all on franchise_old_days from anon, authenticated;

drop trigger if exists note_stores_owner on franchise_supply_orders;
drop function if exists note_stores_owner;
drop function if exists owner_of_order;
drop function if exists owners_over_time;
drop function if exists billed_time;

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
create or replace function billed_day_begins(p_outlet restaurants, p_day date) returns timestamptz
language sql stable as $$
  select coalesce((select begins from franchise_old_days where outlet_id = p_outlet.id and day = p_day),
    business_day_begins(p_outlet, p_day))
$$;
create or replace function month_span(p_restaurant restaurants, p_month date) returns tstzmultirange
language sql stable as $$
  select tstzmultirange(tstzrange(billed_day_begins(p_restaurant, p_month),
    billed_day_begins(p_restaurant, (p_month + interval '1 month')::date)))
$$;

drop trigger if exists keep_old_days on restaurants;
drop function if exists keep_old_days();
create or replace function keep_old_days(p_old restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_first constant date := (p_old.franchise_policies ->> '_joined_on')::date;
begin
  insert into franchise_old_days
  select p_old.id, day, business_day_begins(p_old, day) from (
    select v_first as day
    union select generate_series(date_trunc('month', v_first::timestamp), business_day_of(p_old, now())::timestamp, '1 month')::date
  ) days where day is not null
  on conflict do nothing;
end $$;

-- A sale counts when it is paid, and what goes back to a guest when it goes. Days that are long over are added up already.
drop function if exists sales_within(uuid, tstzmultirange);
create or replace function sales_within(p_outlet restaurants, p_span tstzmultirange, out gross numeric, out orders integer)
language sql stable as $$
  with kept as materialized (
    select k.hours, tstzrange(k.starts_at, k.ends_at) as day from sales_days k
    where k.restaurant_id = p_outlet.id and tstzrange(k.starts_at, k.ends_at) <@ p_span
      and k.business_date between lower(p_span)::date - 2 and upper(p_span)::date + 1
      -- Sums of another time zone cover other days, and those of another version may be reckoned in another way.
      and k.starts_at = business_day_begins(p_outlet, k.business_date) and k.ends_at = business_day_begins(p_outlet, k.business_date + 1)
      and k.made_by = (select calculation_of('sum_sales'))
  ), others as materialized (
    select unnest(p_span - coalesce((select range_agg(day) from kept), '{}')) as part
  )
  select coalesce(sum(total), 0), coalesce(sum(number), 0)::integer from (
    select h.gross as total, h.orders as number from kept, jsonb_to_recordset(hours) h (gross numeric, orders integer)
    union all
    -- Worked out for itself, or all orders ever paid would be read.
    select o.total, 1 from others cross join lateral (select total from orders
      where restaurant_id = p_outlet.id and status = 'paid' and closed_at >= lower(part) and closed_at < upper(part) offset 0) o
    union all
    select -b.sales, 0 from others cross join money_given_back(p_outlet.id, lower(part), upper(part)) b
  ) sold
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
create or replace function without_own_fees(p_terms jsonb) returns jsonb language sql immutable as $$
  select p_terms || case when p_terms @> '{"is_own": true}'
    then '{"royalty_percent": 0, "fixed_monthly_fee": 0, "minimum_guarantee": 0}'::jsonb else '{}' end
$$;
create or replace function franchise_terms(p_outlet restaurants) returns jsonb language sql immutable as $$
  select without_own_fees(contract_fees(p_outlet) || jsonb_build_object('is_own', is_own_store(p_outlet),
    'currency', p_outlet.currency, 'hq_currency', coalesce(p_outlet.franchise_policies ->> '_hq_currency', p_outlet.currency)))
$$;
create or replace function is_own_store(p_outlet restaurants) returns boolean language sql immutable as $$
  select coalesce(p_outlet.franchise_policies ->> 'ownership_model', 'FOFO') = 'COCO'
$$;

-- Those of today hold since the last change. Before the first one nothing is known of, as in databases that are older than
-- this table, what is known first held all the time. Nothing held before the outlet joined, so the first terms are those of its
-- whole first month. Its head office bills in one currency, also what was sold before it had chosen it.
drop function if exists terms_over_time(restaurants);
create or replace function terms_over_time(p_outlet restaurants)
returns table (span tstzrange, terms jsonb, account uuid, first_day date, next_day date)
language sql stable as $$
  select tstzrange(lag(held.until) over earlier, held.until), held.terms || jsonb_build_object('hq_currency', now.terms -> 'hq_currency'),
    held.account_id, coalesce(lag(held.next_day) over earlier, '-infinity'), held.next_day
  from (select franchise_terms(p_outlet) as terms) now, lateral (
    select past.until, past.terms, past.account_id, past.next_day from franchise_past_terms past where past.outlet_id = p_outlet.id
      and past.until > coalesce(billed_day_begins(p_outlet, (p_outlet.franchise_policies ->> '_joined_on')::date), '-infinity')
    union all
    select null, now.terms, (select id from franchise_accounts where outlet_id = p_outlet.id and is_holder and closed_at is null),
      'infinity'
  ) held window earlier as (order by held.until)
$$;

-- Who had the store, and when. Who had it for no whole day comes before all, and may still have ordered something.
drop function if exists accounts_over_time(restaurants);
create or replace function accounts_over_time(p_outlet restaurants)
returns table (account uuid, is_own boolean, is_holder boolean, span tstzmultirange) language sql stable as $$
  select a.id, a.is_own, a.is_holder, coalesce(range_agg(t.span), '{}')
  from franchise_accounts a left join terms_over_time(p_outlet) t on t.account = a.id
  where a.outlet_id = p_outlet.id and a.closed_at is null group by a.id
$$;

-- Whose name and tax number stand on a copy of a bill from before the store was sold. Nothing where the present owner sold it.
create or replace function seller_of_bill(p_order uuid) returns table (legal_name text, tax_id text)
language sql stable security definer set search_path = public, pg_temp as $$
  select a.legal_name, a.kept #>> '{settings,receipt,tax_id}'
  from orders o join restaurants r on r.id = o.restaurant_id cross join lateral accounts_over_time(r) t
  join franchise_accounts a on a.id = t.account and not a.is_holder and a.kept is not null
  where o.id = p_order and o.restaurant_id in (select my_workplaces()) and t.span @> o.closed_at
$$;
grant execute on function seller_of_bill to authenticated;

-- A guest had paid a seller before the store changed hands, and the news came later: then the payment is of the seller's last day, and
-- so is its bill, once all its money was his. One that was begun on the buyer's first day is the buyer's.
create or replace function leave_to_seller(p_payment uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order uuid;
  v_outlet restaurants;
  v_until timestamptz;
begin
  -- Nearly all restaurants have one owner.
  if not exists (select from merchants m join payments p on p.restaurant_id = m.restaurant_id where p.id = p_payment) then return; end if;
  select o.id, upper(run) - interval '1 microsecond' into v_order, v_until
  from payments p
  join payment_transactions t on t.id = p.collection_id
  join orders o on o.id = p.order_id
  join restaurants r on r.id = o.restaurant_id
  left join upi_bank_webhook_feed f on f.id = p.credit_id and f.gateway_payment_id <> ''
  cross join lateral accounts_over_time(r) had cross join unnest(had.span) run
  join franchise_accounts a on a.id = had.account and not a.is_holder
  join merchants m on m.account_id = a.id
  where p.id = p_payment and run @> o.opened_at and case
    when f.id is not null then coalesce(f.merchant_id, f.restaurant_id) = m.id
    -- Somebody has looked, or taken the guest's word.
    when t.provider = 'direct_vpa' then t.upi_vpa = btrim(a.kept #>> '{settings,payments,upi,vpa}')
    else exists (select from gateway_orders g where g.transaction_id = t.id and coalesce(g.merchant_id, g.restaurant_id) = m.id) end;
  if v_until is null then return; end if;
  update payments set created_at = v_until where id = p_payment;
  update orders set closed_at = v_until where id = v_order and status = 'paid' and closed_at > v_until
    and not exists (select from payments where order_id = v_order and status = 'completed' and created_at > v_until);
  if found then
    select r.* into v_outlet from restaurants r join orders o on o.restaurant_id = r.id where o.id = v_order;
    perform look_again(v_outlet.id, business_day_of(v_outlet, v_until));
  end if;
end $$;

-- Whatever changes what was due or asked in an old month says so here: its statements may no longer agree. Who writes a bill
-- holds these rows, so that it either knows of the change or is followed by it.
create or replace function look_again(p_outlet uuid, p_since date) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from franchise_accounts where outlet_id = p_outlet and closed_at is null order by id for no key update;
  update franchise_accounts set agreed_until = date_trunc('month', p_since::timestamp)
  where outlet_id = p_outlet and closed_at is null and agreed_until > p_since;
end $$;

drop trigger if exists keep_accounts_from_start on restaurants;
drop trigger if exists keep_accounts on restaurants;
drop function if exists keep_accounts();
-- An outlet that joins opens an account, and one that leaves closes its own. Back on the same day it never left: then the next
-- statement takes what a cancelled one has left.
create or replace function keep_accounts(p_outlet restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_reopened uuid[];
begin
  update franchise_accounts set closed_at = now() where outlet_id = p_outlet.id and closed_at is null;
  with reopened as (
    update franchise_accounts set closed_at = null, agreed_until = null
    where outlet_id = p_outlet.id and franchisor_id = p_outlet.parent_franchise_id and terms_ended_today(p_outlet) is not null
      and business_day_of(p_outlet, closed_at) = business_day_of(p_outlet, now())
    returning id
  )
  select array_agg(id) into v_reopened from reopened;
  if v_reopened is not null then
    update franchise_supply_orders set invoice_id = null, payment_status = 'unbilled'
    where invoice_id in (select id from franchise_invoices where account_id = any (v_reopened) and is_renewable);
    update franchise_invoices set is_renewable = false where account_id = any (v_reopened) and is_renewable;
  elsif p_outlet.parent_franchise_id is not null then
    insert into franchise_accounts (outlet_id, franchisor_id, is_own) values (p_outlet.id, p_outlet.parent_franchise_id, is_own_store(p_outlet));
  end if;
end $$;

-- Which days of which owner are on bills, by what they pay for them. What is paid by the month is, once the whole month is.
create or replace function days_on_bills(p_outlet restaurants)
returns table (account uuid, term text, span tstzmultirange) language sql stable as $$
  with billed as materialized (
    select i.account_id, b.fee, range_agg(b.span) as span, array_agg(distinct b.month) as months
    from franchise_invoices i join franchise_billed b on b.invoice_id = i.id
    where i.franchisee_id = p_outlet.id and i.status <> 'cancelled' group by 1, 2
  )
  select b.account_id, t.term, case when t.is_monthly then coalesce((
      select range_agg(month_span(p_outlet, m)) from unnest(b.months) m
      where isempty(month_span(p_outlet, m) * a.span * tstzmultirange(tstzrange(
        billed_day_begins(p_outlet, (p_outlet.franchise_policies ->> '_joined_on')::date), null)) - b.span)), '{}')
    else b.span end
  from billed b join accounts_over_time(p_outlet) a on a.account = b.account_id join (values
    ('royalty', 'royalty_percent', false), ('royalty', 'minimum_guarantee', true), ('marketing_fund', 'marketing_fund_percent', false),
    ('fixed_fee', 'fixed_monthly_fee', true), ('per_order_fee', 'per_order_fee', false)) t (fee, term, is_monthly) on t.fee = b.fee
$$;

create or replace function refuse_terms_since(p_outlet restaurants, p_day date, p_today date) returns void
language plpgsql stable as $$
declare
  v_first constant date := least((p_outlet.franchise_policies ->> '_joined_on')::date, (select business_day_of(p_outlet, min(opened_at))
    from franchise_accounts where outlet_id = p_outlet.id and closed_at is null));
begin
  if p_day > p_today then
    raise exception 'Owner and fees can''t hold from a day to come. Save them on that day.';
  elsif p_day < least(v_first, p_today) then
    raise exception '% joined on %: nothing holds from a day before', p_outlet.name, v_first;
  end if;
end $$;

-- Who has a store from now on. The head office says it in its contract as `store_goes_to`: one of `owners_of_outlet`, or an
-- id that its page has made for somebody else; sent again, that one is there already. A page that doesn't ask leaves the store
-- with its partner, and gives what was the company's to a new one.
create or replace function next_owner(p_new restaurants, p_old restaurants, p_holder uuid) returns uuid
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_named constant uuid := nullif(btrim(p_new.franchise_contract ->> 'store_goes_to'), '');
begin
  if is_own_store(p_new) then
    if is_own_store(p_old) then return p_holder; end if;
    return coalesce((select id from franchise_accounts where outlet_id = p_new.id and is_own and closed_at is null
      order by opened_at desc limit 1), gen_random_uuid());
  end if;
  if exists (select from franchise_accounts where id = v_named and (outlet_id <> p_new.id or is_own or closed_at is not null)) then
    raise exception 'This partner has never had %', p_new.name;
  end if;
  return coalesce(v_named, case when is_own_store(p_old) then gen_random_uuid() else p_holder end);
end $$;

-- Another account is that of the store, an old one or a new one. Statements say from now on whose they are.
create or replace function pass_account_on(p_outlet restaurants, p_from uuid, p_to uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update franchise_accounts set is_holder = false where id = p_from;
  insert into franchise_accounts (id, outlet_id, franchisor_id, is_own, taken_over_at, agreed_until)
  select p_to, p_outlet.id, p_outlet.parent_franchise_id, is_own_store(p_outlet), now(),
    case when count(*) = count(agreed_until) then min(agreed_until) end
  from franchise_accounts where outlet_id = p_outlet.id and closed_at is null
  on conflict (id) do update set is_holder = true, taken_over_at = now();
  update franchise_invoices i set of_former_partner = not a.is_holder, former_partner = former_partner(a) from franchise_accounts a
  where i.franchisee_id = p_outlet.id and a.id = i.account_id and a.id in (p_from, p_to);
end $$;

drop trigger if exists trg_restaurants_terms on restaurants;
drop function if exists keep_past_terms();
-- Who had a store on which day, and at which fees. New ones hold from today on, or from the day that the contract names as
-- `terms_since`: so a wrong entry is corrected without a trace, and a change that was typed late holds in time.
--
-- On 20 June a head office writes down that Mina has had Ravi's store since the 11th, at 8 %. On the 25th it corrects her royalty:
-- 7 %, "from the 1st". That is no sale, so it changes her days alone:
--
--                       since May     since 11 June   since 20 June   since 25 June
--   until the 20th      Ravi, 6 %     Ravi, 6 %
--   on the 20th         Ravi, 6 %     Mina, 8 %       Mina, 8 %
--   on the 25th         Ravi, 6 %     Mina, 7 %       Mina, 7 %       Mina, 7 %
--
-- Had she been billed until the 24th and paid more instead, 9 %, those days would stay at 8 %: an owner's raise that is typed
-- late is waived for the days that are on his bills.
create or replace function keep_past_terms(p_new restaurants, p_old restaurants) returns restaurants
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_today constant date := business_day_of(p_new, now());
  v_now constant timestamptz := business_day_begins(p_new, v_today);
  v_day date := coalesce(nullif(btrim(p_new.franchise_contract ->> 'terms_since'), '')::date, v_today);
  v_since timestamptz;
  v_old restaurants := p_old;
  v_holder uuid;
  v_owner uuid;
  -- Since when the present owner has it, without a day in between.
  v_his_first timestamptz;
  v_is_sale boolean;
  v_was_his_yesterday boolean;
  v_terms jsonb;
  v_fees jsonb;
  -- What changes on days that were his already.
  v_typed jsonb;
  v_past franchise_past_terms[];
begin
  if p_new.parent_franchise_id is distinct from p_old.parent_franchise_id then
    p_new.franchise_contract := p_new.franchise_contract - array['terms_since', 'store_goes_to'];
    if p_new.parent_franchise_id is not null then
      delete from franchise_past_terms where outlet_id = p_new.id;
      insert into franchise_past_terms
      select * from jsonb_populate_recordset(null::franchise_past_terms, nullif(terms_ended_today(p_new) -> 'past_terms', 'null'));
    end if;
    return p_new;
  end if;
  -- A database of the first release learns only now in which money its head offices bill.
  if not coalesce(p_old.franchise_policies, '{}') ? '_hq_currency' then return p_new; end if;
  perform refuse_terms_since(p_new, v_day, v_today);
  v_since := least(v_now, billed_day_begins(p_new, v_day));

  select id into v_holder from franchise_accounts where outlet_id = p_new.id and is_holder and closed_at is null;
  v_owner := next_owner(p_new, p_old, v_holder);
  v_is_sale := v_owner <> v_holder or p_new.franchise_contract ? 'store_goes_to';
  p_new.franchise_contract := p_new.franchise_contract - array['terms_since', 'store_goes_to'];
  if v_owner <> v_holder then p_new := hand_over_store(p_new, p_old, v_holder, v_owner); end if;
  -- A new outlet begins with its head office's currency until its owner has set his own.
  if p_new.currency <> p_old.currency and not exists (select from orders where restaurant_id = p_new.id and status = 'paid') then
    update franchise_past_terms set terms = terms || jsonb_build_object('currency', p_new.currency) where outlet_id = p_new.id;
    v_old.currency := p_new.currency;
    perform look_again(p_new.id, '-infinity');
  end if;
  v_terms := franchise_terms(p_new);
  if v_since = v_now and v_owner = v_holder and v_terms = franchise_terms(v_old) then return p_new; end if;

  v_fees := v_terms - array['currency', 'hq_currency'];
  select max(upper(span)) filter (where account <> v_holder), bool_or(account = v_owner and span @> v_now - interval '1 microsecond')
  into v_his_first, v_was_his_yesterday from terms_over_time(v_old);
  select jsonb_object_agg(key, value) into v_typed from jsonb_each(v_fees) where value <> franchise_terms(v_old) -> key;
  if v_typed is null and contract_fees(p_new) = contract_fees(p_old) then
    -- Nothing but a day: that of the fees that were changed last, or of the sale where none were since.
    select jsonb_object_agg(key, value) into v_typed from jsonb_each(v_fees) where value <> (
      select terms -> key from terms_over_time(v_old) where account = v_holder and upper(span) > coalesce(v_his_first, '-infinity')
        and not terms @> v_fees order by span desc limit 1);
    v_is_sale := v_is_sale or v_typed is null and v_since < v_his_first;
  end if;
  v_typed := case when v_is_sale then v_fees else coalesce(v_typed, '{}') end;
  if v_since < v_his_first and not v_is_sale then
    v_since := v_his_first;
    v_day := business_day_of(p_new, v_since);
  end if;

  with held as materialized (
    select *, span * tstzrange(v_since, v_now) as since from terms_over_time(v_old)
  ), billed as materialized (
    select * from days_on_bills(v_old) where v_since < v_now and account = v_owner
  ), his_own as (
    -- Cut where his bills begin and end.
    select h.terms, tstzrange(cut, lead(cut, 1, upper(h.since)) over (partition by h.span order by cut)) as span
    from held h cross join lateral (
      select lower(h.since) as cut
      union
      select cut from billed b, unnest(b.span) s, lateral (values (lower(s)), (upper(s))) c (cut) where h.since @> cut
    ) cuts where h.account = v_owner and not isempty(h.since)
  ), changed as (
    select terms, account, span * tstzrange(null, v_since) as span from held
    union all
    -- What was agreed with another one is no matter of his.
    select terms || v_fees, v_owner, since from held where account <> v_owner
    union all
    select without_own_fees(terms || v_typed || coalesce((select jsonb_object_agg(b.term, terms -> b.term) from billed b
      where b.span @> h.span and (v_typed ->> b.term)::numeric > (terms ->> b.term)::numeric), '{}')), v_owner, span
    from his_own h
    union all
    select v_terms, v_owner, tstzrange(v_now, null)
  )
  select array_agg(row(p_new.id, until, terms, account, coalesce(
    (select next_day from franchise_past_terms where outlet_id = p_new.id and until = c.until),
    case until when v_since then v_day else business_day_of(p_new, until) end))::franchise_past_terms) into v_past
  from (
    select upper(span) as until, terms, account, lead(terms) over later as next_terms, lead(account) over later as next_account
    from changed where not isempty(span) window later as (order by span)
  ) c
  -- Nothing held before there was an outlet.
  where (terms, account) is distinct from (next_terms, next_account)
    and until > business_day_begins(p_new, business_day_of(p_new, p_new.created_at));
  delete from franchise_past_terms where outlet_id = p_new.id;
  insert into franchise_past_terms select * from unnest(v_past);

  perform look_again(p_new.id, v_day);
  if v_owner <> v_holder then perform pass_account_on(p_new, v_holder, v_owner); end if;
  -- Supplies and papers go with the store, by the same day; who is back on the day on which he sold it never did. What is on a statement
  -- stays there.
  if v_is_sale and (v_since < v_now or v_was_his_yesterday) then
    update franchise_supply_orders set account_id = v_owner
    where franchisee_id = p_new.id and franchisor_id = p_new.parent_franchise_id and invoice_id is null and created_at >= v_since;
    update franchise_vendor_orders set account_id = v_owner
    where outlet_id = p_new.id and franchisor_id = p_new.parent_franchise_id and created_at >= v_since;
    update franchise_agreements_vault set account_id = v_owner
    where outlet_id = p_new.id and franchisor_id = p_new.parent_franchise_id and created_at >= v_since;
    update franchise_clearing_ledger set issuing_account_id = case when issuing_outlet_id = p_new.id then v_owner else issuing_account_id end,
      redeeming_account_id = case when redeeming_outlet_id = p_new.id then v_owner else redeeming_account_id end
    where p_new.id in (issuing_outlet_id, redeeming_outlet_id) and franchisor_id = p_new.parent_franchise_id
      and status = 'pending' and created_at >= v_since;
  end if;
  return p_new;
end $$;

-- What an outlet has paid since it joined, fee by fee: from sales (`rate`), and each month whatever it sells (`monthly`).
-- Where it sells in another currency, nobody here knows what a share of its sales is worth.
drop function if exists franchise_prices(restaurants);
create or replace function franchise_prices(p_outlet restaurants)
returns table (account uuid, span tstzrange, first_day date, next_day date, terms jsonb, fee text, rate numeric, monthly numeric)
language sql stable as $$
  select t.account, t.span, t.first_day, t.next_day, t.terms, f.fee, f.rate::numeric, f.monthly::numeric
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
    select greatest(billed_day_begins(p_outlet, (p_outlet.franchise_policies ->> '_joined_on')::date),
        business_day_begins(p_outlet, p_from)) as first,
      least(coalesce(p_until, business_day_begins(p_outlet, business_day_of(p_outlet, now() - interval '10 minutes'))),
        business_day_begins(p_outlet, p_to + 1)) as last
  ) days
$$;

-- What each owner owes, fee by fee and month by month, less what his statements have asked for. Each day counts at the terms that
-- held on it: `held_from` tells them apart.
--
-- Ravi pays 6 % of his sales. On 11 June a statement asks for 600, for 10,000 that he has sold. From the 21st on he pays 4 %. On
-- 1 July his royalty is
--
--                    sold     `worth`   `sums`   `due`    `asked`   claim
--   1 – 20 June      18,000   1,080     1,080    1,080    600       480
--   21 – 30 June      5,000     200     1,280    1,280              200
--
-- and two statements ask for it. Then somebody sees that 4 % was agreed for all of June: 920 are due and 1,280 were asked, so the
-- claim is -360, which the next statement takes off. With a minimum of 1,500 guaranteed, the last days of the month would bring it
-- to that sum, for it is held against the whole month's royalty. What is paid by the month counts by its days where it changed
-- within one.
--
-- Dates only narrow it: then their days are added to those that are billed, and nothing is given back. Of its own stores a company
-- asks nothing by the monthly press (`p_only_partners`), and nobody for the time before he had the store.
drop function if exists franchise_fees_due(restaurants, text, date, date);
drop function if exists franchise_fees_due(restaurants, text, date, date, boolean, boolean);
drop function if exists franchise_fees_due(restaurants, text, date, date, boolean, boolean, timestamptz);
create or replace function franchise_fees_due(p_outlet restaurants, p_billing_type text, p_from date, p_to date,
  p_only_partners boolean, p_only_home boolean, p_until timestamptz default null)
returns table (account uuid, held_from timestamptz, terms jsonb, fee text, month date, span tstzmultirange,
  orders integer, earned numeric, asked numeric, is_guarantee boolean, asked_tax_rate numeric)
language sql stable as $$
  with owners as materialized (
    select * from accounts_over_time(p_outlet) where not is_own or not p_only_partners and is_own_store(p_outlet)
  ), question as materialized (
    select coalesce(p_from, p_to) is not null as is_narrow, billable_span(p_outlet, p_from, p_to, p_until) as days,
      -- What a company asks of its own store it asks by hand, whenever it likes.
      case when coalesce(p_from, p_to) is null and (p_only_partners or not is_own_store(p_outlet)) and count(*) = count(agreed_until)
        then date_trunc('month', min(agreed_until)::timestamp)::date end as agreed_until
    from franchise_accounts where outlet_id = p_outlet.id and closed_at is null
  ), asked as materialized (
    select i.account_id as account, b.fee, b.month, sum(b.asked) as asked, sum(b.earned) as earned, range_agg(b.span) as span,
      max(i.tax_rate) filter (where b.asked > 0) as tax_rate
    from franchise_invoices i join franchise_billed b on b.invoice_id = i.id, question q
    where i.franchisee_id = p_outlet.id and i.status <> 'cancelled' and i.account_id in (select account from owners)
      and b.fee = any (fees_of_statement(p_billing_type)) and b.month >= coalesce(q.agreed_until, '-infinity')
    group by 1, 2, 3
  ), carried as materialized (
    -- The month in which an outlet has come back is paid once.
    select o.account, b.fee, b.month, sum(b.asked) as asked, least(sum(b.earned), sum(b.asked)) as earned
    from franchise_accounts a join franchise_invoices i on i.account_id = a.id and i.status <> 'cancelled'
    join franchise_billed b on b.invoice_id = i.id and b.fee in ('royalty', 'fixed_fee')
      and b.month = date_trunc('month', (p_outlet.franchise_policies ->> '_joined_on')::timestamp)
    join owners o on not isempty(o.span) and lower_inf(o.span)
    where a.outlet_id = p_outlet.id and a.franchisor_id = p_outlet.parent_franchise_id and a.closed_at is not null
      and i.franchisee_id = p_outlet.id
    group by 1, 2, 3
  ), months as materialized (
    select month, (month + interval '1 month')::date as next_month, q.days * month_span(p_outlet, month) as days
    from question q, lateral (
      select generate_series(date_trunc('month', greatest(q.agreed_until, business_day_of(p_outlet, lower(q.days)))::timestamp),
        business_day_of(p_outlet, upper(q.days))::timestamp, '1 month')::date as month
      union select a.month from asked a where q.is_narrow
    ) m
  ), agreed as materialized (
    select o.account, p.fee, m.month, p.terms, p.terms ->> 'hq_currency' as currency, lower(p.span) as held_from, p.rate,
      taken.days * tstzmultirange(p.span) as part, p.monthly * greatest(0, least(p.next_day, m.next_month) - greatest(p.first_day, m.month))
        / (m.next_month - m.month) as monthly
    from owners o cross join months m join franchise_prices(p_outlet) p on p.account = o.account
      and p.fee = any (fees_of_statement(p_billing_type)) and p.first_day < m.next_month and p.next_day > m.month
    left join asked a on (select is_narrow from question) and a.account = o.account and a.fee = p.fee and a.month = m.month
    cross join lateral (select (m.days + coalesce(a.span, '{}')) * o.span as days) taken
    where not isempty(taken.days)
  ), parts as materialized (
    -- What is agreed for the rest of a month counts with the days that are over.
    select * from (select *, sum(monthly) over (partition by account, fee, month) as whole_month from agreed) a where not isempty(part)
  ), sold as materialized (
    select s.part, w.* from (select distinct part from parts where rate > 0) s, sales_within(p_outlet, s.part) w
  ), worth as (
    select p.*, coalesce(round_fee(case p.fee when 'per_order_fee' then s.orders * p.rate::float8
      else s.gross::float8 * p.rate::float8 / 100 end, p.currency), 0) as earned
    from parts p left join sold s on p.rate > 0 and s.part = p.part
  ), sums as (
    select w.*, sum(w.earned) over so_far + coalesce(c.earned, 0) as earned_so_far, c.asked as carried,
      round_fee((case when w.is_last then w.whole_month else sum(w.monthly) over so_far end)::float8, w.currency) as monthly_so_far
    from (select *, row_number() over (partition by account, fee, month order by held_from desc nulls last) = 1 as is_last from worth) w
    left join carried c on c.account = w.account and c.fee = w.fee and c.month = w.month
    window so_far as (partition by w.account, w.fee, w.month order by w.held_from nulls first)
  ), due as (
    -- The last days of a month bring it to its sum.
    select *, case when fee in ('marketing_fund', 'per_order_fee') then earned_so_far
      when fee = 'fixed_fee' then greatest(carried, monthly_so_far)
      -- What went back to guests takes its royalty along, where no minimum is guaranteed.
      when is_last then greatest(carried, earned_so_far, nullif(monthly_so_far, 0)) else greatest(carried, earned_so_far) end as due
    from sums
  ), book as (
    select coalesce(d.account, a.account) as account, case when d.account is null then '-infinity' else d.held_from end as held_from,
      coalesce(d.terms, franchise_terms(p_outlet)) as terms, coalesce(d.fee, a.fee) as fee, coalesce(d.month, a.month) as month,
      coalesce(d.part, '{}') - coalesce(a.span, '{}') as span, d.rate, a.tax_rate, coalesce(d.is_last, true) as is_last,
      case when d.is_last then d.earned_so_far - coalesce(a.earned, 0) else 0 end as earned,
      coalesce(d.is_last and d.fee = 'royalty' and nullif(d.monthly_so_far, 0) > d.earned_so_far, false) as is_guarantee,
      coalesce(a.asked, 0) + coalesce(d.carried, 0) as asked, coalesce(d.due, 0) as due,
      lag(d.due) over (partition by d.account, d.fee, d.month order by d.held_from nulls first) as due_before
    from due d full join asked a on a.account = d.account and a.fee = d.fee and a.month = d.month
  )
  select b.account, b.held_from, b.terms, b.fee, b.month, b.span,
    case when b.fee = 'per_order_fee' and b.rate > 0 then round(c.claim / b.rate)::integer end, b.earned, c.claim, b.is_guarantee, b.tax_rate
  from book b join owners o on o.account = b.account cross join lateral (
    select greatest(b.asked, b.due) - greatest(b.asked, b.due_before)
      + case when b.is_last and not q.is_narrow then least(0, b.due - b.asked) else 0 end as claim from question q
  ) c
  where (c.claim <> 0 or not isempty(b.span)) and (not p_only_home or b.terms ->> 'currency' = b.terms ->> 'hq_currency' or not o.is_holder)
$$;

-- A statement that no function has written names only its dates. It has asked for what was due for these days.
create or replace function take_as_billed(p_invoice franchise_invoices) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into franchise_billed (invoice_id, fee, month, span, earned, asked)
  select p_invoice.id, d.fee, d.month, range_agg(d.span), sum(d.earned), sum(d.asked)
  from restaurants o, franchise_fees_due(o, p_invoice.billing_type, p_invoice.period_start, p_invoice.period_end, false, false,
    p_invoice.created_at) d
  where o.id = p_invoice.franchisee_id and o.parent_franchise_id = p_invoice.franchisor_id and d.account = p_invoice.account_id
    and fees_of_statement(p_invoice.billing_type) <> '{}'
  group by 2, 3
$$;
create or replace function take_days_of_statement() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform take_as_billed(new);
  return null;
end $$;
create or replace trigger take_days after insert on franchise_invoices
  for each row when (is_client_write()) execute function take_days_of_statement();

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
      select k.fee, range_agg(k.span) as span from (
        select b.fee, range_agg(case b.fee when 'fixed_fee' then b.span + month_span(v_outlet, b.month) else b.span end)
          * a.span as span
        from accounts_over_time(v_outlet) a join franchise_invoices i on i.account_id = a.account and i.status <> 'cancelled'
        join franchise_billed b on b.invoice_id = i.id
        where i.franchisee_id = v_outlet.id group by b.fee, a.account, a.span
      ) k group by k.fee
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
