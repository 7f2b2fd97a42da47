-- The cash drawer: opened with a float, counted and locked at the end of the day.

create table if not exists cash_sessions (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  status text not null default 'open' check (status in ('open', 'closed')),
  opening_float numeric(12, 2) not null check (opening_float >= 0),
  opened_at timestamptz not null default clock_timestamp(),
  opened_by uuid references auth.users on delete set null,
  closed_at timestamptz,
  closed_by uuid references auth.users on delete set null,
  counted_cash numeric(12, 2) check (counted_cash >= 0),
  variance numeric(12, 2),
  notes text,
  z_report jsonb,
  unique (restaurant_id, id)
);
-- Two tablets may open the day at the same moment: the index lets one win.
create unique index if not exists cash_sessions_one_open on cash_sessions (restaurant_id) where status = 'open';
-- Each day's count has a number, and what is part of it notes that number. By their times alone, a clock that was wrong for
-- an hour would put yesterday's money into today's drawer.
alter table cash_sessions add column if not exists count_no integer;
create unique index if not exists cash_sessions_count_key on cash_sessions (restaurant_id, count_no);
create index if not exists cash_sessions_closed_idx on cash_sessions (restaurant_id, closed_at desc);

create table if not exists cash_movements (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  session_id uuid not null,
  kind text not null check (kind in ('pay_in', 'pay_out', 'safe_drop')),
  amount numeric(12, 2) not null check (amount > 0),
  reason text,
  idempotency_key text,
  created_by uuid references auth.users on delete set null,
  created_at timestamptz not null default now(),
  unique (restaurant_id, idempotency_key),
  check (kind <> 'pay_out' or btrim(reason) <> ''),
  foreign key (restaurant_id, session_id) references cash_sessions (restaurant_id, id) on delete cascade
);
create index if not exists cash_movements_session_idx on cash_movements (session_id);

do $$
declare
  v_table text;
begin
  foreach v_table in array array['cash_sessions', 'cash_movements'] loop
    execute format('alter table %I enable row level security', v_table);
    execute format('drop policy if exists %I on %I', v_table || '_select', v_table);
    execute format('create policy %I on %I for select to authenticated
      using (restaurant_id in (select my_restaurants_with(''cash'')))', v_table || '_select', v_table);
  end loop;
end $$;

create or replace function cash_count_key(p_restaurant uuid) returns bigint language sql immutable as $$
  select hashtextextended('cash count of ' || p_restaurant::text, 0)
$$;

-- The number of the count that is open, or else of the next one. Asked four times for each bill.
create or replace function running_count(p_restaurant uuid) returns integer
language plpgsql stable as $$
begin
  return coalesce((select count_no + case status when 'closed' then 1 else 0 end from cash_sessions
    where restaurant_id = p_restaurant and count_no is not null order by count_no desc limit 1), 1);
end $$;

-- What happened before counts had numbers is found by its time, and the first count with a number takes what no earlier one
-- has taken. Later ones take nothing without a number.
create or replace function takes_unnumbered_since(p_restaurant uuid, p_count_no integer) returns timestamptz
language sql stable security definer set search_path = public, pg_temp as $$
  select case when p_count_no > 1 then 'infinity' else coalesce(
    (select closed_at from cash_sessions where restaurant_id = p_restaurant and count_no = 0), '-infinity') end
$$;

-- Where no count has a number yet, the last one gets 0 and the day that is open 1: what happened since then has no number either,
-- and belongs to count 1.
create or replace function number_older_counts() returns void
language sql security definer set search_path = public, pg_temp as $$
  update cash_sessions s set count_no = case status when 'open' then 1 else 0 end
  where count_no is null and (status = 'open' or id = (
      select id from cash_sessions where restaurant_id = s.restaurant_id and status = 'closed'
      -- One that was closed while the clock was ahead is the last only where there is no other.
      order by closed_at > now(), abs(extract(epoch from closed_at - now())) limit 1))
    and not exists (select from cash_sessions where restaurant_id = s.restaurant_id and count_no is not null)
$$;

-- The count for what is written now. Most who write hold it already (`hold_cash_count`). Who doesn't, and comes while a day
-- is being counted, is part of the next: to wait for the count now, with the order in hand, could last for ever.
create or replace function count_to_note(p_restaurant uuid) returns integer
language plpgsql as $$
declare
  v_running constant integer := running_count(p_restaurant);
begin
  if not pg_try_advisory_xact_lock_shared(cash_count_key(p_restaurant)) then return v_running + 1; end if;
  -- It may have ended a moment ago.
  return running_count(p_restaurant);
end $$;

create or replace function note_count() returns trigger language plpgsql as $$
begin
  new.count_no := count_to_note(new.restaurant_id);
  return new;
end $$;
create or replace trigger note_count before insert on payments for each row execute function note_count();
create or replace trigger note_count before insert on audit_log for each row when (new.action = 'order_item.void')
  execute function note_count();

-- Money is part of the count during which it went back, and of none until then.
create or replace function note_count_of_return() returns trigger language plpgsql as $$
begin
  if tg_table_name = 'payments' then
    if (new.excess_returned_at is null) <> (old.excess_returned_at is null) then
      new.excess_count_no := case when new.excess_returned_at is not null then count_to_note(new.restaurant_id) end;
    end if;
  elsif (new.returned_at is null) <> (old.returned_at is null) then
    new.count_no := case when new.returned_at is not null then count_to_note(new.restaurant_id) end;
  end if;
  return new;
end $$;
create or replace trigger note_count_of_return before update of returned_at on refunds
  for each row execute function note_count_of_return();
create or replace trigger note_count_of_return before update of excess_returned_at on payments
  for each row execute function note_count_of_return();

create or replace function open_cash_session(p_restaurant uuid, p_float numeric) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session uuid;
begin
  perform require_permission(p_restaurant, 'cash', 'Opening the drawer requires the cash permission');
  if p_float is null or p_float < 0 then raise exception 'The opening float cannot be negative'; end if;
  perform refuse_fractions(p_restaurant, p_float);
  -- A day that is being counted ends first: this one goes on where that one stopped.
  perform pg_advisory_xact_lock_shared(cash_count_key(p_restaurant));
  insert into cash_sessions (restaurant_id, opening_float, opened_by, opened_at, count_no)
  values (p_restaurant, round(p_float, 2), person_at_terminal(), clock_timestamp(), running_count(p_restaurant))
  returning id into v_session;
  perform write_audit(p_restaurant, 'cash.open', 'cash_session', v_session, null, jsonb_build_object('float', p_float));
  return v_session;
exception when unique_violation then
  raise exception 'The drawer is already open';
end $$;

create or replace function add_cash_movement(p_restaurant uuid, p_kind text, p_amount numeric, p_reason text default null,
  p_idempotency_key text default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session uuid;
  v_movement uuid;
  v_known cash_movements;
begin
  perform require_permission(p_restaurant, 'cash', 'Moving cash requires the cash permission');
  if p_kind is null or p_kind not in ('pay_in', 'pay_out', 'safe_drop') then raise exception 'Unknown cash movement'; end if;
  if p_amount is null or round(p_amount, 2) <= 0 then raise exception 'Amount must be positive'; end if;
  perform refuse_fractions(p_restaurant, p_amount);
  if p_kind = 'pay_out' and coalesce(btrim(p_reason), '') = '' then raise exception 'A pay out needs a reason'; end if;
  select id into v_session from cash_sessions where restaurant_id = p_restaurant and status = 'open' for share;
  -- The drawer gave the money once, however often the request arrives.
  select * into v_known from cash_movements where restaurant_id = p_restaurant and idempotency_key = p_idempotency_key;
  if found then
    if (v_known.kind, v_known.amount, v_known.reason) is distinct from (p_kind, round(p_amount, 2), nullif(btrim(p_reason), '')) then
      raise exception 'The try before this one was recorded, with %. Look at the drawer''s movements', v_known.amount;
    end if;
    return v_known.id;
  end if;
  if v_session is null then raise exception 'The drawer is closed. Start the day first.'; end if;
  insert into cash_movements (restaurant_id, session_id, kind, amount, reason, idempotency_key, created_by)
  values (p_restaurant, v_session, p_kind, round(p_amount, 2), nullif(btrim(p_reason), ''), p_idempotency_key, person_at_terminal())
  on conflict (restaurant_id, idempotency_key) do nothing returning id into v_movement;
  if v_movement is null then
    -- The same request came twice at this very moment.
    return (select id from cash_movements where restaurant_id = p_restaurant and idempotency_key = p_idempotency_key);
  end if;
  perform write_audit(p_restaurant, 'cash.' || p_kind, 'cash_session', v_session, p_reason, jsonb_build_object('amount', p_amount));
  return v_movement;
end $$;

drop function if exists last_cash_count(uuid, timestamptz);

-- Whether a day is open, and the cash that came in since the last count.
create or replace function cash_drawer_state(p_restaurant uuid)
returns table (is_open boolean, uncounted_cash numeric, uncounted_since timestamptz)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_count constant integer := running_count(p_restaurant);
  v_older_since constant timestamptz := takes_unnumbered_since(p_restaurant, v_count);
begin
  if not has_restaurant_permission(p_restaurant, 'pos') then
    perform require_permission(p_restaurant, 'cash', 'The drawer belongs to the till');
  end if;
  return query
    select exists (select from cash_sessions where restaurant_id = p_restaurant and status = 'open'),
      coalesce(sum(cash), 0), min(at)
    from (
      select amount + tip as cash, created_at as at from payments
      where restaurant_id = p_restaurant and method = 'cash' and status = 'completed'
        and (count_no = v_count or count_no is null and created_at >= v_older_since)
      union all
      select -amount, returned_at from refunds where restaurant_id = p_restaurant and method = 'cash'
        and (count_no = v_count or count_no is null and returned_at >= v_older_since)
    ) moved;
end $$;

-- What delivery partners have collected from guests. They pay it out later, so no payment of the till's stands for it.
create or replace function money_with_partners(p_restaurant uuid, p_since timestamptz, p_until timestamptz)
returns table (count bigint, amount numeric)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return query select count(*), sum(t.amount) from payment_transactions t
    where t.restaurant_id = p_restaurant and p_restaurant in (select my_restaurants()) and t.method = 'aggregator'
      and t.status = 'confirmed' and t.confirmed_at >= p_since and t.confirmed_at < p_until
    having count(*) > 0;
end $$;

-- What was paid beyond the bills, less what of it the bank has taken back.
create or replace function paid_beyond(p_restaurant uuid, p_since timestamptz, p_until timestamptz) returns numeric
language sql stable as $$
  select coalesce((select sum(excess) from payments
      where restaurant_id = p_restaurant and status = 'completed' and created_at >= p_since and created_at < p_until), 0)
    - coalesce((select sum(excess) from money_given_back(p_restaurant, p_since, p_until)), 0)
$$;

-- The figures of a session up to its end, or to now while it runs. They begin where the day before ended, so that
-- what was sold while the drawer was closed is in one report, and in one only.
create or replace function build_cash_report(p_session cash_sessions) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  with span as materialized (
    select coalesce(
        (select closed_at from cash_sessions where restaurant_id = r.id and count_no = p_session.count_no - 1),
        least(r.created_at, p_session.opened_at)) as since,
      coalesce(p_session.closed_at, clock_timestamp()) as until, takes_unnumbered_since(r.id, p_session.count_no) as older_since
    from restaurants r where r.id = p_session.restaurant_id
  ), bills as materialized (
    -- What has no number is looked for by itself, and by the first count alone: that may take long.
    select * from orders where restaurant_id = p_session.restaurant_id and status = 'paid' and count_no = p_session.count_no
    union all
    select * from orders where p_session.count_no = 1 and restaurant_id = p_session.restaurant_id and status = 'paid'
      and count_no is null and closed_at >= (select older_since from span)
  ), taken as materialized (
    select * from payments where restaurant_id = p_session.restaurant_id and status = 'completed' and count_no = p_session.count_no
    union all
    select * from payments where p_session.count_no = 1 and restaurant_id = p_session.restaurant_id and status = 'completed'
      and count_no is null and created_at >= (select older_since from span)
  ), given_back as materialized (
    select r.*, o.order_no, coalesce(r.fee, round_money(o.delivery_fee * r.sales / nullif(o.total, 0), o.restaurant_id)) as fee_part
    from money_given_back(p_session.restaurant_id, '-infinity', 'infinity') r join orders o on o.id = r.order_id
    where r.count_no = p_session.count_no or r.count_no is null and r.at >= (select older_since from span)
  ), with_partners as materialized (
    select * from payment_transactions where restaurant_id = p_session.restaurant_id and method = 'aggregator' and status = 'confirmed'
      and (count_no = p_session.count_no or count_no is null and confirmed_at >= (select older_since from span))
  ), sold as (
    select count(bills.id) as orders, coalesce(sum(total), 0) - back.sales as gross, coalesce(sum(subtotal), 0) - back.net as net,
      coalesce(sum(tax_total), 0) - back.tax as tax, coalesce(sum(delivery_fee), 0) - back.fees as fees,
      coalesce(sum(discount_total), 0) as discounts,
      coalesce(sum(tip_total), 0) - back.tips as tips
    from (
      select coalesce(sum(sales), 0) as sales, coalesce(sum(net), 0) as net, coalesce(sum(tax), 0) as tax,
        coalesce(sum(fee_part), 0) as fees, coalesce(sum(tip), 0) as tips from given_back
    ) back left join bills on true
    group by back.sales, back.net, back.tax, back.fees, back.tips
  ), taxed as (
    select rate, sum(net) as net, sum(tax) as tax
    from (
      select s.rate, s.net, s.tax from (
        select array_agg(id) as ids, array_agg(net) as nets, array_agg(tax) as taxes from (
          select id, subtotal as net, tax_total as tax from bills
          union all
          select order_id, -net, -tax from given_back where taxes is null and excess = 0
        ) moved
      ) bills, split_by_rate(ids, nets, taxes, (
        select money_digits(currency) from restaurants where id = p_session.restaurant_id)) s
      union all
      select t.rate, -t.net, -t.tax from given_back, jsonb_to_recordset(given_back.taxes) t (rate numeric, net numeric, tax numeric)
    ) parts group by rate
  ), voided as (
    select count(*) as count, coalesce(sum(
      case jsonb_typeof(payload -> 'amount') when 'number' then (payload ->> 'amount')::numeric end), 0) as amount
    from (
      select payload from audit_log where restaurant_id = p_session.restaurant_id and count_no = p_session.count_no
      union all
      select payload from audit_log where p_session.count_no = 1 and restaurant_id = p_session.restaurant_id
        and action = 'order_item.void' and count_no is null and created_at >= (select older_since from span)
    ) voids
  ), paid as (
    select method, sum(count) as count, sum(amount) as amount, sum(tips) as tips
    from (
      select method, 1 as count, amount, tip as tips from taken
      union all
      select method, 0, tip - amount, -tip from given_back
      union all
      select method, 1, amount, 0 from with_partners
    ) parts group by method
  ), shifted as (
    -- Bills count when they close, money when it comes: what was paid on another day explains the difference.
    select coalesce(sum(money) filter (where money > 0), 0) as ahead, coalesce(-sum(money) filter (where money < 0), 0) as earlier,
      (select coalesce(sum(excess), 0) from taken) - (select coalesce(sum(excess), 0) from given_back) as beyond
    from (
      select sum(money) as money from (
        select order_id, amount - excess as money from taken
        union all
        select order_id, tip - amount + excess + sales from given_back
        union all
        select order_id, amount from with_partners
        union all
        select id, -total from bills
      ) parts group by order_id
    ) bills
  ), moved as (
    select coalesce(sum(amount) filter (where kind = 'pay_in'), 0) as pay_in,
      coalesce(sum(amount) filter (where kind = 'pay_out'), 0) as pay_out,
      coalesce(sum(amount) filter (where kind = 'safe_drop'), 0) as safe_drop,
      coalesce(jsonb_agg(jsonb_build_object('at', created_at, 'kind', kind, 'amount', amount, 'reason', reason)
        order by created_at), '[]') as list
    from (
      select created_at, kind, amount, reason from cash_movements where session_id = p_session.id
      union all
      select at, 'refund', amount, format('#%s: %s', order_no, reason) from given_back where method = 'cash'
    ) movements
  ), cash as (
    select coalesce(sum(amount), 0) as sales, coalesce(sum(tips), 0) as tips from paid where method = 'cash'
  ), cash_back as (
    select coalesce(sum(amount - tip), 0) as sales, coalesce(sum(tip), 0) as tips from given_back where method = 'cash'
  )
  select jsonb_build_object(
    'from', since, 'to', until, 'opening_float', p_session.opening_float,
    'sales', (select to_jsonb(sold) from sold), 'voids', (select to_jsonb(voided) from voided),
    'refunds', (select coalesce(sum(amount - excess), 0) from given_back),
    'taxes', (select coalesce(jsonb_agg(to_jsonb(taxed) order by rate), '[]') from taxed),
    'payments', coalesce((select jsonb_object_agg(method, jsonb_build_object('count', count, 'amount', amount)
      order by amount desc) from paid), '{}'),
    'shifted', (select to_jsonb(shifted) from shifted),
    'cash', jsonb_build_object('sales', cash.sales + cash_back.sales, 'tips', cash.tips + cash_back.tips,
      'refunds', cash_back.sales + cash_back.tips, 'pay_in', pay_in, 'pay_out', pay_out, 'safe_drop', safe_drop,
      'expected', p_session.opening_float + cash.sales + cash.tips + pay_in - pay_out - safe_drop),
    'movements', moved.list)
  from span, moved, cash, cash_back
$$;

create or replace function cash_session_report(p_session uuid) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_session cash_sessions;
begin
  select * into v_session from cash_sessions where id = p_session;
  perform require_permission(v_session.restaurant_id, 'cash', 'The drawer''s report requires the cash permission');
  return coalesce(v_session.z_report, build_cash_report(v_session));
end $$;

drop function if exists close_cash_session(uuid, numeric, text);
-- `p_expected` is what the screen showed when the cash was counted.
create or replace function close_cash_session(p_session uuid, p_counted numeric, p_notes text default null,
  p_expected numeric default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant constant uuid := (select restaurant_id from cash_sessions where id = p_session);
  v_session cash_sessions;
  v_approver uuid;
begin
  if not coalesce(has_restaurant_permission(v_restaurant, 'cash'), false) then
    perform require_permission(v_restaurant, 'discount', 'A manager signs off the day');
  end if;
  -- Waits for the payments that are under way, and they for the count: see hold_cash_count.
  perform pg_advisory_xact_lock(cash_count_key(restaurant_id)) from cash_sessions where id = p_session;
  select * into v_session from cash_sessions where id = p_session for update;
  -- A second close is a retry after a lost reply: the first count stands.
  if v_session.status = 'closed' then
    if v_session.counted_cash <> round(p_counted, 2) then
      raise exception 'This day is closed already, with % counted', v_session.counted_cash;
    end if;
    return;
  end if;
  if not has_restaurant_permission(v_restaurant, 'discount') then
    v_approver := consume_approval(v_restaurant, null, null, 'Close the day');
    if v_approver is null then raise exception 'A manager signs off the day' using errcode = '42501'; end if;
  end if;
  if p_counted is null or p_counted < 0 then raise exception 'Count the cash in the drawer first'; end if;
  perform refuse_fractions(v_session.restaurant_id, p_counted);

  v_session.closed_at := clock_timestamp();
  v_session.z_report := build_cash_report(v_session);
  if p_expected <> (v_session.z_report #>> '{cash,expected}')::numeric then
    raise exception 'Cash has come or gone since you counted. Compare your count with the new figure.' using errcode = 'PT409';
  end if;
  update cash_sessions set status = 'closed', closed_at = v_session.closed_at, closed_by = person_at_terminal(),
    counted_cash = round(p_counted, 2), notes = nullif(btrim(p_notes), ''), z_report = v_session.z_report,
    variance = round(p_counted - (v_session.z_report #>> '{cash,expected}')::numeric, 2)
  where id = p_session;
  perform write_audit(v_session.restaurant_id, 'cash.close', 'cash_session', p_session, p_notes,
    jsonb_strip_nulls(jsonb_build_object('counted', p_counted, 'approved_by', v_approver)));
end $$;

grant execute on function open_cash_session, add_cash_movement, cash_drawer_state, cash_session_report,
  close_cash_session to authenticated;
