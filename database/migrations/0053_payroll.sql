-- What people earn for a period, and what they were paid.

create table if not exists payroll_runs (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  title text not null,
  run_type text not null default 'regular' check (run_type in ('regular', 'adhoc')),
  period_month text not null,
  period_start date not null,
  period_end date not null,
  country text not null,
  status text not null default 'draft' check (status in ('draft', 'approved', 'paid', 'cancelled')),
  employee_count integer not null default 0,
  notes text,
  total_gross numeric(14, 2) not null default 0,
  total_employee_deductions numeric(14, 2) not null default 0,
  total_employer_contributions numeric(14, 2) not null default 0,
  total_net_pay numeric(14, 2) not null default 0,
  paid_at timestamptz,
  created_at timestamptz not null default now(),
  check (must(period_end >= period_start, 'A pay period ends after it starts')),
  unique (restaurant_id, id)
);
create index if not exists payroll_runs_period_idx on payroll_runs (restaurant_id, period_start);

create table if not exists payroll_slips (
  id uuid primary key default gen_random_uuid(),
  payroll_run_id uuid not null,
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles,
  position_title text,
  period_start date not null,
  period_end date not null,
  days_in_period integer not null default 0,
  days_compensated integer,
  days_worked integer,
  is_partial_period boolean not null default false,
  prior_compensated_days integer not null default 0,
  overlap_hint text,
  -- No day is paid twice: the days that this payslip settles. Payments out of turn settle none.
  days_paid_for datemultirange not null default '{}',
  punch_in_days integer not null default 0,
  hours_worked numeric(8, 2) not null default 0,
  regular_hours numeric(8, 2) not null default 0,
  overtime_hours numeric(8, 2) not null default 0,
  base_salary numeric(12, 2) not null default 0,
  allowances numeric(12, 2) not null default 0,
  overtime_pay numeric(12, 2) not null default 0,
  gross_pay numeric(12, 2) not null default 0,
  statutory_deductions jsonb not null default '{}',
  custom_deductions numeric(12, 2) not null default 0,
  total_deductions numeric(12, 2) not null default 0,
  employer_contributions jsonb not null default '{}',
  total_employer_cost numeric(12, 2) not null default 0,
  net_pay numeric(12, 2) not null default 0,
  payment_status text not null default 'unpaid' check (payment_status in ('unpaid', 'paid')),
  paid_via text,
  paid_at timestamptz,
  custom_adjustments jsonb not null default '[]' check (jsonb_typeof(custom_adjustments) = 'array'),
  admin_notes text,
  slip_meta jsonb not null default '{}',
  created_at timestamptz not null default now(),
  unique (payroll_run_id, user_id),
  unique (restaurant_id, id),
  foreign key (restaurant_id, payroll_run_id) references payroll_runs (restaurant_id, id) on delete cascade
);
create index if not exists payroll_slips_user_idx on payroll_slips (restaurant_id, user_id, period_start);
-- The clock-ins that a regular payslip settles, whatever day they count for later. Older ones have none: all clock-ins of
-- their days are settled.
alter table payroll_slips add column if not exists paid_entries uuid[];
-- A salary pays a day's ordinary hours, also those that come after payday.
alter table payroll_slips add column if not exists pay_type text check (pay_type in ('monthly', 'hourly', 'daily'));
-- The days for which a wage by the day was paid, and when the restaurant's day began then.
alter table payroll_slips add column if not exists day_start time;
alter table payroll_slips add column if not exists wage_days date[];
-- What its hint stands for, by the names that `payslip_notices` gives: an advance is named by one paid payslip.
alter table payroll_slips add column if not exists told text[];
-- The days that it names because earlier runs left them out and it doesn't pay them either. Older payslips named none.
alter table payroll_slips add column if not exists left_out datemultirange;

create table if not exists payroll_payments (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles,
  payroll_run_id uuid,
  payroll_slip_id uuid,
  amount numeric(12, 2) not null,
  is_adjustment boolean not null default false,
  payment_method text not null,
  payment_reference text,
  note text,
  period_from date not null,
  period_to date not null,
  idempotency_key text,
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, payroll_run_id) references payroll_runs (restaurant_id, id),
  foreign key (restaurant_id, payroll_slip_id) references payroll_slips (restaurant_id, id)
);
create index if not exists payroll_payments_restaurant_idx on payroll_payments (restaurant_id, created_at);
create index if not exists payroll_payments_key_idx on payroll_payments (restaurant_id, idempotency_key);
create index if not exists payroll_payments_slip_idx on payroll_payments (payroll_slip_id);
create index if not exists payroll_payments_user_idx on payroll_payments (user_id);

create table if not exists payroll_audit_log (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  payroll_run_id uuid,
  action text not null,
  summary text not null default '',
  amount numeric(14, 2),
  actor_user_id uuid references profiles on delete set null,
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, payroll_run_id) references payroll_runs (restaurant_id, id)
    on delete set null (payroll_run_id)
);
create index if not exists payroll_audit_log_restaurant_idx on payroll_audit_log (restaurant_id, created_at);

select set_restaurant_rules('payroll_runs'), set_restaurant_readers('payroll_runs', 'payroll'),
  set_restaurant_rules('payroll_slips'), set_staff_readers('payroll_slips', 'payroll'),
  set_restaurant_rules('payroll_payments'), set_staff_readers('payroll_payments', 'payroll'),
  set_restaurant_rules('payroll_audit_log'), set_restaurant_readers('payroll_audit_log', 'payroll');

-- Whoever is taken off a restaurant, or whose account is deleted, stays on the payroll alone until he has his money.
create table if not exists former_members (
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  role text not null,
  left_on date not null,
  -- The first day on which he works here again.
  back_on date,
  primary key (restaurant_id, user_id, left_on)
);
create index if not exists former_members_user_idx on former_members (user_id);
alter table former_members enable row level security;
revoke all on former_members from anon, authenticated;

create or replace function keep_former_member() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Not where the restaurant or the person is deleted for good.
  if exists (select from restaurants where id = old.restaurant_id) and exists (select from profiles where id = old.user_id) then
    -- He can't clock out any more, and hours without an end are never paid.
    update time_entries set clock_out = greatest(now(), clock_in)
    where restaurant_id = old.restaurant_id and user_id = old.user_id and clock_out is null;
    insert into former_members (restaurant_id, user_id, role, left_on)
    values (old.restaurant_id, old.user_id, old.role, restaurant_today(old.restaurant_id))
    on conflict (restaurant_id, user_id, left_on) do update set role = excluded.role, back_on = null;
  end if;
  return null;
end $$;
create or replace trigger keep_former_member after delete on memberships for each row
  when (old.invited_at is null) execute function keep_former_member();

create or replace function take_member_back() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_today constant date := restaurant_today(new.restaurant_id);
begin
  update former_members set back_on = v_today
  where restaurant_id = new.restaurant_id and user_id = new.user_id and back_on is null;
  -- Who says no stays away.
  if not new.active then return null; end if;
  -- Nobody thinks of the last day that was typed then, and what he works from now on would never be paid.
  insert into former_members (restaurant_id, user_id, role, left_on, back_on)
  select restaurant_id, user_id, new.role, resignation_date, v_today from staff_payroll_profiles
  where restaurant_id = new.restaurant_id and user_id = new.user_id and resignation_date < v_today
  on conflict (restaurant_id, user_id, left_on) do nothing;
  update staff_payroll_profiles set resignation_date = null
  where restaurant_id = new.restaurant_id and user_id = new.user_id and resignation_date < v_today;
  return null;
end $$;
create or replace trigger take_member_back after insert or update of invited_at on memberships for each row
  when (new.invited_at is null) execute function take_member_back();

-- Whoever comes back gets another joining date. What he worked before is still his.
create table if not exists former_terms (
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  joined_on date not null,
  left_on date not null,
  primary key (restaurant_id, user_id, joined_on)
);
create index if not exists former_terms_user_idx on former_terms (user_id);
alter table former_terms enable row level security;
revoke all on former_terms from anon, authenticated;

create or replace function keep_former_term() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_joined date := coalesce(old.joining_date, '-infinity');
  v_left date;
begin
  if new.resignation_date is null or new.joining_date > old.resignation_date then v_left := old.resignation_date; end if;
  -- For whom was taken off the team, nobody need have typed a last day.
  v_left := coalesce(v_left, (select max(left_on) from former_members
    where restaurant_id = old.restaurant_id and user_id = old.user_id and left_on >= v_joined and left_on < new.joining_date));
  if v_left >= v_joined then
    insert into former_terms values (old.restaurant_id, old.user_id, v_joined, v_left)
    on conflict (restaurant_id, user_id, joined_on) do update set left_on = excluded.left_on;
  end if;
  return null;
end $$;
create or replace trigger keep_former_term after update on staff_payroll_profiles for each row
  when ((old.joining_date, old.resignation_date) is distinct from (new.joining_date, new.resignation_date))
  execute function keep_former_term();

-- Who may change payroll ----------------------------------------------------------------------

create or replace function write_payroll_audit(p_run payroll_runs, p_action text, p_summary text,
  p_amount numeric default null) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into payroll_audit_log (restaurant_id, payroll_run_id, action, summary, amount, actor_user_id, created_at)
  values (p_run.restaurant_id, p_run.id, p_action, p_summary, p_amount, person_at_terminal(),
    -- The last payslip is paid, and then the run is.
    greatest(now(), (select max(created_at) + interval '1 microsecond' from payroll_audit_log where restaurant_id = p_run.restaurant_id)))
$$;

create or replace function require_payroll_writer(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not coalesce(has_restaurant_access(p_restaurant), false) then
    raise exception 'This payroll run does not exist' using errcode = 'P0002';
  end if;
  perform may_change(p_restaurant, 'payroll'), may_change(p_restaurant, 'team');
  -- Two runs may hold the same person: whoever pays one of them must see what the other has paid.
  perform pg_advisory_xact_lock(hashtextextended('payroll ' || p_restaurant, 0));
end $$;

-- The run, locked for the caller's change.
create or replace function payroll_run_to_change(p_run uuid, p_is_payment boolean) returns payroll_runs
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs;
begin
  select * into v_run from payroll_runs where id = p_run;
  if p_is_payment and has_restaurant_access(v_run.restaurant_id)
    and not has_restaurant_role(v_run.restaurant_id, array['restaurant_admin', 'manager']) then
    raise exception 'This is for only a restaurant admin or manager' using errcode = '42501';
  end if;
  perform require_payroll_writer(v_run.restaurant_id);
  select * into v_run from payroll_runs where id = p_run for update;
  if v_run.status = 'cancelled' then raise exception 'This payroll run was cancelled'; end if;
  -- The amounts come from whoever makes the run: nobody is the only one to see his own.
  if p_is_payment and exists (
    select from payroll_slips where payroll_run_id = p_run and is_own_matter(restaurant_id, user_id)) then
    raise exception 'Who gets a payslip of this run can''t approve or pay it: ask a colleague who isn''t in it, or an owner'
      using errcode = '42501';
  end if;
  return v_run;
end $$;

-- Who may not change his own pay adds nothing to his own payslip either, and pays himself nothing on top.
create or replace function added_by_hand(p_adjustments jsonb) returns numeric language sql immutable as $$
  select coalesce(sum(case type when 'earning' then amount else -amount end), 0)
  from jsonb_to_recordset(p_adjustments) lines (type text, amount numeric, breakage_id uuid) where breakage_id is null
$$;
create or replace function refuse_own_raise() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if is_own_matter(new.restaurant_id, new.user_id) then
    raise exception 'Somebody else has to add to your own wages' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger trg_payroll_slips_own_raise before update of custom_adjustments on payroll_slips
  for each row when (added_by_hand(new.custom_adjustments) > added_by_hand(old.custom_adjustments))
  execute function refuse_own_raise();
create or replace trigger trg_payroll_payments_own_raise before insert on payroll_payments
  for each row when (new.is_adjustment) execute function refuse_own_raise();

-- An approval is for the amounts that were read. When one of them rises, the run waits for the next.
create or replace function approve_raise_again() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update payroll_runs set status = 'draft' where id = new.payroll_run_id and status = 'approved';
  return null;
end $$;
create or replace trigger trg_payroll_slips_raise after update of net_pay on payroll_slips
  for each row when (new.net_pay > old.net_pay) execute function approve_raise_again();

-- Days --------------------------------------------------------------------------------------

create or replace function count_days(p_days datemultirange) returns integer language sql immutable as $$
  select coalesce(sum(upper(span) - lower(span)), 0)::integer from unnest(p_days) span
$$;

create or replace function days_away(p_restaurant uuid, p_user uuid) returns datemultirange
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(range_agg(daterange(left_on + 1, case when back_on is not null then greatest(back_on, left_on + 1) end)), '{}') from former_members
  where restaurant_id = p_restaurant and user_id = p_user
$$;

-- From the day on which somebody joined to the one on which he leaves, and the same of earlier times.
create or replace function term_days(p_restaurant uuid, p_user uuid) returns datemultirange
language sql stable security definer set search_path = public, pg_temp as $$
  select datemultirange(daterange(p.joining_date, null) * daterange(null, p.resignation_date, '[]')) + coalesce((
    select range_agg(daterange(t.joined_on, t.left_on, '[]')) from former_terms t
    where t.restaurant_id = p_restaurant and t.user_id = p_user and t.left_on < p.joining_date), '{}')
  from (select) once left join staff_payroll_profiles p on p.restaurant_id = p_restaurant and p.user_id = p_user
$$;

-- The days of a period on which somebody is employed.
create or replace function employed_days(p_restaurant uuid, p_user uuid, p_start date, p_end date) returns datemultirange
language sql stable security definer set search_path = public, pg_temp as $$
  select datemultirange(daterange(p_start, p_end, '[]')) * term_days(p_restaurant, p_user) - days_away(p_restaurant, p_user)
$$;

create or replace function paid_days(p_restaurant uuid, p_user uuid) returns datemultirange
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(range_agg(span), '{}') from payroll_slips s, unnest(s.days_paid_for) span
  where s.restaurant_id = p_restaurant and s.user_id = p_user and s.payment_status = 'paid'
$$;

-- The regular runs that began before a day and have paid somebody.
create or replace function runs_before(p_restaurant uuid, p_before date) returns setof payroll_runs language sql stable as $$
  select * from payroll_runs r
  where r.restaurant_id = p_restaurant and r.run_type = 'regular' and r.period_start < p_before
    and exists (select from payroll_slips where payroll_run_id = r.id and payment_status = 'paid')
$$;

-- What follows is asked for each person, and PL/pgSQL keeps its plans.

-- The day on which somebody began or came back, if his first days come with the next run: he began since the first day of the
-- last one before it, and no payslip has paid him since.
create or replace function began_lately(p_restaurant uuid, p_user uuid, p_before date) returns date
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return (
    select began.day from restaurants r
    cross join lateral (
      select nullif(lower(span), '-infinity') as day from unnest(employed_days(r.id, p_user, null, p_before - 1)) span order by span desc limit 1
    ) term
    cross join lateral (select coalesce(term.day, (
      select business_day(r.timezone, r.business_day_start, min(clock_in)) from time_entries where restaurant_id = r.id and user_id = p_user)) as day) began
    where r.id = p_restaurant and began.day between p_before - 365 and p_before - 1
      -- The kitchen may have a run of its own, and the office another: all that reach the next one count.
      and began.day >= (
        select period_start from runs_before(p_restaurant, p_before) order by least(period_end, p_before - 1) desc, period_start limit 1)
      and (upper(paid_days(r.id, p_user)) > began.day) is not true);
end $$;

-- Days of earlier runs that come with the next one: those that somebody's own payslip left open, for whoever is paid by the
-- clock gets the days that are over on payday, the first ones of a new colleague, and where a run has left out hours that are
-- still paid, all of its days: allowances and deductions go by them. What was left for a year stays as it is.
create or replace function left_out_days(p_restaurant uuid, p_user uuid, p_before date) returns datemultirange
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return (
    with paid_by_clock as materialized (
      select r.id, r.timezone, r.business_day_start, f.joining_date,
        employed_days(r.id, p_user, null, p_before - 1) * datemultirange(daterange(wages_since(r.id, p_user, p_before), null))
          - paid_days(r.id, p_user) as unpaid,
        case when f.joining_date is null then (
          select business_day(r.timezone, r.business_day_start, min(clock_in)) from time_entries
          where restaurant_id = r.id and user_id = p_user) end as first_shift
      from restaurants r left join staff_payroll_profiles f on f.restaurant_id = r.id and f.user_id = p_user
      -- Whose pay nobody has entered is paid like the last time. Before somebody's first payslip only his first days count.
      where r.id = p_restaurant and exists (
          select from payroll_slips s join payroll_runs run on run.id = s.payroll_run_id and run.run_type = 'regular'
          where s.restaurant_id = r.id and s.user_id = p_user and s.payment_status = 'paid')
        and coalesce(pay_of(r.id, p_user) ->> 'per', (
          select pay_type from payroll_slips where restaurant_id = r.id and user_id = p_user order by created_at desc limit 1)) <> 'monthly'
    )
    select coalesce(range_agg(days), '{}') * employed_days(p_restaurant, p_user, null, p_before - 1)
      * datemultirange(daterange((select first_shift from paid_by_clock), null)) - paid_days(p_restaurant, p_user) from (
      select daterange(least(r.period_start, upper(s.days_paid_for)), r.period_end, '[]') as days
      from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'regular'
      where s.restaurant_id = p_restaurant and s.user_id = p_user and s.payment_status = 'paid' and r.period_end >= p_before - 365
        and (s.period_end < r.period_end or s.pay_type <> 'monthly')
      union all
      select daterange(greatest(r.period_start, began.day), r.period_end, '[]')
      from began_lately(p_restaurant, p_user, p_before) began (day) join runs_before(p_restaurant, p_before) r on r.period_end >= began.day
      -- What waits on his own payslip isn't left out.
      where r.id not in (
        select payroll_run_id from payroll_slips where restaurant_id = p_restaurant and user_id = p_user and payment_status = 'unpaid')
      union all
      select unnest(open.days) from paid_by_clock p join runs_before(p.id, p_before) r on r.period_end >= p_before - 365
      cross join lateral (select datemultirange(daterange(r.period_start, r.period_end, '[]')) * p.unpaid as days) open
      where not isempty(open.days) and r.id not in (
          select payroll_run_id from payroll_slips where restaurant_id = p.id and user_id = p_user and payment_status = 'unpaid')
        -- Older runs don't know their clock-ins: whom they left out may have had his money with a later payslip.
        and exists (select from payroll_slips where payroll_run_id = r.id and payment_status = 'paid' and paid_entries is not null)
        and (p.joining_date >= p_before - 365 and p.joining_date <@ open.days or exists (
          select from time_entries e where e.restaurant_id = p.id and e.user_id = p_user
            and e.clock_in > r.period_start - 1 and e.clock_in < r.period_end + 3
            and business_day(p.timezone, p.business_day_start, e.clock_in) <@ open.days
            and not exists (select from payroll_slips paid where paid.restaurant_id = p.id and paid.user_id = p_user
              and paid.payment_status = 'paid' and e.id = any (paid.paid_entries))))
    ) found);
end $$;

-- The first day whose clock-ins a run has to pay.
create or replace function wages_since(p_restaurant uuid, p_user uuid, p_start date) returns date
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return (
    select coalesce(min(least(r.period_start, lower(s.days_paid_for))), began_lately(p_restaurant, p_user, p_start), p_start)
    from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'regular'
    where s.restaurant_id = p_restaurant and s.user_id = p_user and s.payment_status = 'paid');
end $$;

-- All other days that earlier runs left out were left out on purpose: somebody has a standing order, is paid in cash or was away.
-- No run pays them by itself. Whoever is paid by the clock has lost only days on which he came.
create or replace function passed_days(p_restaurant uuid, p_user uuid, p_before date) returns table (made_at timestamptz, days datemultirange)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
begin
  return query
    with person as materialized (
      select r.timezone, r.business_day_start, pay.is_by_clock, employed_days(r.id, p_user, null, p_before - 1)
        * datemultirange(daterange(case when f.joining_date is null then business_day(r.timezone, r.business_day_start, coalesce(
            (select min(clock_in) from time_entries where restaurant_id = r.id and user_id = p_user),
            (select created_at from memberships where restaurant_id = r.id and user_id = p_user))) end, null))
        * datemultirange(daterange(null, case when pay.is_by_clock then wages_since(r.id, p_user, p_before) end))
        - paid_days(r.id, p_user) - left_out_days(r.id, p_user, p_before) as open
      from restaurants r
      left join staff_payroll_profiles f on f.restaurant_id = r.id and f.user_id = p_user
      cross join lateral (select coalesce(pay_of(r.id, p_user) ->> 'per', 'monthly') <> 'monthly' as is_by_clock) pay
      where r.id = p_restaurant
    )
    select run.created_at, passed.days from person p
    cross join runs_before(p_restaurant, p_before) run
    cross join lateral (select datemultirange(daterange(run.period_start, run.period_end, '[]')) * p.open as days) passed
    where not isempty(passed.days)
      and run.id not in (
        select payroll_run_id from payroll_slips where restaurant_id = p_restaurant and user_id = p_user and payment_status = 'unpaid')
      and (not p.is_by_clock or exists (
        select from time_entries e where e.restaurant_id = p_restaurant and e.user_id = p_user
          and e.clock_in > run.period_start - 1 and e.clock_in < run.period_end + 3
          and business_day(p.timezone, p.business_day_start, e.clock_in) <@ passed.days));
end $$;

-- The payslips out of turn that paid such days, and were no advance: somebody had left them out before.
create or replace function slips_for_passed_days(p_restaurant uuid, p_user uuid, p_before date) returns setof payroll_slips
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return query
    with passed as materialized (select * from passed_days(p_restaurant, p_user, p_before))
    select s.* from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'adhoc'
    cross join lateral employed_days(s.restaurant_id, s.user_id, s.period_start, s.period_end) employed
    where exists (select from passed) and s.restaurant_id = p_restaurant and s.user_id = p_user and s.payment_status = 'paid'
      and s.period_start < p_before and not isempty(employed)
      and employed <@ (select range_agg(span) from passed, unnest(passed.days) span where passed.made_at < s.paid_at);
end $$;

-- Whom a run left out before his first payslip got his money elsewhere. What he was lent or given until then was settled there.
create or replace function settled_elsewhere_until(p_restaurant uuid, p_user uuid, p_before date) returns timestamptz
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return (
    select max(passed.made_at) from passed_days(p_restaurant, p_user, p_before) passed
    where not exists (
      select from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'regular'
      where s.restaurant_id = p_restaurant and s.user_id = p_user and s.payment_status = 'paid' and r.created_at < passed.made_at));
end $$;

-- What lies before an older payslip is an old story.
create or replace function named_by(p_slip payroll_slips) returns datemultirange language sql immutable as $$
  select coalesce(p_slip.left_out, datemultirange(daterange(null, p_slip.period_end, '[]')))
$$;

-- Those of them that no payslip has paid or named yet.
create or replace function days_to_name(p_restaurant uuid, p_user uuid, p_before date) returns datemultirange
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return (
    select case when isempty(passed.days) then '{}' else passed.days * coalesce((
      -- Nobody has typed when a first term began: not before the first shift, or the first day that was paid.
      select range_agg(daterange(t.joined_on, t.left_on, '[]') * daterange(case when t.joined_on = '-infinity' then least(
          lower(paid_days(r.id, p_user)), business_day(r.timezone, r.business_day_start, coalesce(
            (select min(clock_in) from time_entries where restaurant_id = r.id and user_id = p_user),
            (select created_at from memberships where restaurant_id = r.id and user_id = p_user and created_at < t.left_on + 1)))) end, null))
        + datemultirange(daterange(f.joining_date, null))
      from restaurants r join former_terms t on t.restaurant_id = r.id and t.user_id = p_user
      join staff_payroll_profiles f on f.restaurant_id = r.id and f.user_id = p_user
      where r.id = p_restaurant group by f.joining_date), '{(,)}') - coalesce((
      select range_agg(known) from (
        select unnest(named_by(s)) from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'regular'
        where s.restaurant_id = p_restaurant and s.user_id = p_user and s.payment_status = 'paid'
        union all
        select daterange(period_start, period_end, '[]') from slips_for_passed_days(p_restaurant, p_user, p_before)) slips (known)), '{}') end
    from (
      select coalesce(range_agg(span), '{}') as days from passed_days(p_restaurant, p_user, p_before) run, unnest(run.days) span) passed);
end $$;

-- The clock-ins that a run has to pay: those of its days, and those of earlier runs' days that no payslip has paid, also
-- where such a run has left the person out. What came before somebody's first payslip, or was left for a year, stays as it
-- is; the first days of a new colleague come with it. A run out of turn takes those of its days, paid or not. Pages from
-- before the update would settle what somebody worked before his present joining date, and pay nothing for it: who doesn't
-- say that he knows of earlier terms gets none of that.
drop function if exists payroll_clock_ins(uuid, date, date, text, uuid);
create or replace function payroll_clock_ins(p_restaurant_id uuid, p_start date, p_end date, p_run_type text default 'regular',
  p_user_id uuid default null, p_knows_terms boolean default false)
returns table (id uuid, user_id uuid, clock_in timestamptz, clock_out timestamptz, day date, is_salaried boolean)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
begin
  perform require_permission(p_restaurant_id, 'payroll', 'Your role may not see wages');
  return query
    with slips as materialized (
      select s.user_id, s.paid_entries, s.days_paid_for, s.pay_type, daterange(r.period_start, r.period_end, '[]') as period
      from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'regular'
      where s.restaurant_id = p_restaurant_id and s.user_id = coalesce(p_user_id, s.user_id) and s.payment_status = 'paid'
        and p_run_type <> 'adhoc'
    ), wages as materialized (
      -- A wage has paid one day. When the restaurant's day begins at another time now, that is the one on which its shifts lie
      -- today; where another wage has paid that, the one that it was then.
      select user_id, case row_number() over (partition by user_id, now_day order by now_day <> then_day, then_day)
        when 1 then now_day else then_day end as day
      from (
        select s.user_id, then_day, case when bool_or(now_day = then_day) then then_day else min(now_day) end as now_day
        from payroll_slips s join payroll_runs run on run.id = s.payroll_run_id and run.run_type = 'regular'
        join restaurants r on r.id = s.restaurant_id
        join time_entries e on e.id = any (s.paid_entries) and e.clock_in >= p_start - interval '1 year 2 days'
        cross join lateral business_day(r.timezone, coalesce(s.day_start, r.business_day_start), e.clock_in) then_day
        cross join lateral business_day(r.timezone, r.business_day_start, e.clock_in) now_day
        where s.restaurant_id = p_restaurant_id and s.user_id = coalesce(p_user_id, s.user_id) and s.payment_status = 'paid'
          and s.pay_type = 'daily' and p_run_type <> 'adhoc' and then_day = any (coalesce(s.wage_days, array[then_day]))
        group by s.user_id, then_day
      ) paid
    ), people as materialized (
      select user_id, range_agg(period) as periods, range_agg(days_paid_for) filter (where paid_entries is null) as settled,
        range_agg(days_paid_for) filter (where pay_type = 'monthly') as salaried
      from slips group by user_id
    ), runs as materialized (
      -- Older runs don't know their clock-ins. Whom they left out may have had his money with a later payslip, if he has any.
      select range_agg(period) as periods, range_agg(period) filter (where knows_entries) as known from (
        select daterange(r.period_start, r.period_end, '[]') as period, bool_or(s.paid_entries is not null) as knows_entries
        from payroll_runs r join payroll_slips s on s.payroll_run_id = r.id and s.payment_status = 'paid'
        where r.restaurant_id = p_restaurant_id and r.run_type = 'regular' and p_run_type <> 'adhoc' group by r.id) run
    ), beginnings as materialized (
      select user_id, wages_since(p_restaurant_id, user_id, p_start) as since from (
        select m.user_id from memberships m where m.restaurant_id = p_restaurant_id
        union select f.user_id from former_members f where f.restaurant_id = p_restaurant_id) team
      where user_id = coalesce(p_user_id, user_id) and p_run_type <> 'adhoc'
    ), terms as materialized (
      select f.user_id, term_days(f.restaurant_id, f.user_id)
        * datemultirange(daterange(case when not p_knows_terms then f.joining_date end, null)) as days from staff_payroll_profiles f
      where f.restaurant_id = p_restaurant_id and f.user_id = coalesce(p_user_id, f.user_id)
    ), found as materialized (
      select e.id, e.user_id, e.clock_in, e.clock_out, day, coalesce(day <@ p.salaried, false)
        or (e.user_id, day) in (select w.user_id, w.day from wages w) as is_salaried
      from restaurants r
      join time_entries e on e.restaurant_id = r.id and e.clock_in >= p_start - interval '1 year' and e.clock_in < p_end + 3
        and e.id not in (select unnest(paid_entries) from slips)
      left join people p on p.user_id = e.user_id
      left join beginnings b on b.user_id = e.user_id
      left join terms t on t.user_id = e.user_id
      cross join runs
      cross join lateral business_day(r.timezone, r.business_day_start, e.clock_in) day
      where r.id = p_restaurant_id and e.user_id = coalesce(p_user_id, e.user_id) and (day between p_start and p_end
          or (day < p_start and day >= b.since and (day <@ p.periods or day <@ case when p.user_id is null then runs.periods else runs.known end)))
        and (day <@ p.settled) is not true and (day <@ t.days) is not false
    ), paid_late as materialized (
      select s.* from (select distinct found.user_id from found where found.day < p_start) late
      cross join lateral slips_for_passed_days(p_restaurant_id, late.user_id, p_start) s where s.pay_type = 'monthly'
    )
    select * from found e
    -- A salary that was left out may be paid out of turn. The overtime of its days comes once, with that or with the next run.
    where not case p_run_type
      when 'adhoc' then exists (
        select from payroll_slips s join payroll_runs run on run.id = s.payroll_run_id and run.run_type <> 'adhoc'
        where s.restaurant_id = p_restaurant_id and s.user_id = e.user_id and s.payment_status = 'paid' and s.pay_type = 'monthly'
          and e.id = any (s.paid_entries) and not e.day <@ paid_days(p_restaurant_id, e.user_id))
      else e.day < p_start and exists (
        select from paid_late s where s.user_id = e.user_id and e.day between s.period_start and s.period_end) end
    order by e.clock_in, e.id;
end $$;

-- What is worth a look before a payslip is paid: another pay since the first day that it pays, money that was paid out of turn,
-- and days off the team. Each sentence has a name for what it stands for, by which a payslip knows what it has told.
drop function if exists payslip_notices(restaurants, uuid, date, datemultirange);
create or replace function payslip_notices(p_restaurant restaurants, p_user uuid, p_start date, p_since date, p_away datemultirange)
returns table (about text, sentence text)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_now jsonb := pay_of(p_restaurant.id, p_user);
  v_before jsonb;
  v_changed date;
begin
  select (array_agg(pay order by until))[1], business_day(p_restaurant.timezone, p_restaurant.business_day_start, max(until))
  into v_before, v_changed from former_pay
  where restaurant_id = p_restaurant.id and user_id = p_user
    and until >= (p_since + p_restaurant.business_day_start) at time zone p_restaurant.timezone;
  if v_before - 'allowances' <> v_now - 'allowances' then
    return query select concat('pay ', v_before - 'allowances', ' ', v_now - 'allowances'),
      format('Pay changed on %s: it was %s %s and is %s %s now. All days count at the new one: settle the difference as an adjustment.',
        v_changed, money_text((v_before ->> 'amount')::numeric, p_restaurant.currency), pay_per(v_before ->> 'per'),
        money_text((v_now ->> 'amount')::numeric, p_restaurant.currency), pay_per(v_now ->> 'per'));
  end if;
  if v_before -> 'allowances' <> v_now -> 'allowances' then
    return query select concat('allowances ', v_before -> 'allowances', ' ', v_now -> 'allowances'),
      format('Allowances changed on %s: they were %s a month and are %s now. All days count at the new ones.',
        v_changed, money_text((v_before ->> 'allowances')::numeric, p_restaurant.currency),
        money_text((v_now ->> 'allowances')::numeric, p_restaurant.currency));
  end if;
  return query
    select notice.* from payroll_payments p
    join payroll_slips s on s.id = p.payroll_slip_id
    join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'adhoc'
    -- What was kept back of it, for a breakage say, has paid for that: he got this money, too.
    cross join lateral (select coalesce(sum(amount), 0) as kept, sum(amount) filter (where breakage_id is null) as by_hand
      from jsonb_to_recordset(s.custom_adjustments) lines (amount numeric, type text, breakage_id uuid)
      where type = 'deduction' and not p.is_adjustment) lines
    cross join lateral (select least(p.amount + kept, greatest(p.amount, s.gross_pay)) as worth) given
    cross join lateral (values
      (p.id::text, format('%s was paid ad hoc for %s to %s in "%s" on %s. If it was an advance, take it off as an adjustment.',
        money_text(worth, p_restaurant.currency), s.period_start, s.period_end, r.title,
        business_day(p_restaurant.timezone, p_restaurant.business_day_start, p.created_at))),
      -- Some take off a part to give less: who reads it knows.
      (p.id || ' by hand', format('Of that, %s was kept back by hand in "%s".', money_text(by_hand, p_restaurant.currency), r.title))
    ) notice (about, sentence)
    where p.restaurant_id = p_restaurant.id and p.user_id = p_user and worth > 0 and (notice.about = p.id::text or by_hand > 0)
      and not exists (select from payroll_slips named where named.restaurant_id = p.restaurant_id and named.user_id = p_user
        and named.payment_status = 'paid' and p.id::text = any (named.told))
      -- Together, so that it is asked for these payments alone.
      and (r.run_type = 'adhoc' and s.period_start < p_start and (
        s.id in (select id from slips_for_passed_days(p_restaurant.id, p_user, p_start))
        or (s.period_end < p_start and p.created_at < (select settled_elsewhere_until(p_restaurant.id, p_user, p_start))))) is not true
    order by p.created_at, notice.about;
  if not isempty(p_away) then
    return query select concat('away ', lower(p_away)), format('Not on the team from %s on.', lower(p_away));
  end if;
end $$;

create or replace function pay_per(p_pay_type text) returns text language sql immutable as $$
  select case p_pay_type when 'hourly' then 'an hour' when 'daily' then 'a day' else 'a month' end
$$;

-- What earlier runs paid a person of a period, and what is left to pay. Null when there is nothing to say: the payslip then
-- follows the dates of joining and leaving. `p_first_shift` is the first one that it pays. Callers have checked who asks.
create or replace function payroll_overlap(p_restaurant_id uuid, p_user_id uuid, p_start date, p_end date, p_first_shift date)
returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_paid datemultirange;
  v_left datemultirange;
  v_late datemultirange;
  v_passed datemultirange;
  v_period constant datemultirange := datemultirange(daterange(p_start, p_end, '[]'));
  v_employed constant datemultirange := employed_days(p_restaurant_id, p_user_id, p_start, p_end);
  v_away constant datemultirange := days_away(p_restaurant_id, p_user_id) * v_period;
  v_title text;
  v_notices jsonb;
  v_hint text;
begin
  v_paid := paid_days(p_restaurant_id, p_user_id) * v_period;
  v_left := v_employed - v_paid;
  v_late := left_out_days(p_restaurant_id, p_user_id, p_start);
  v_passed := days_to_name(p_restaurant_id, p_user_id, p_start);
  select jsonb_object_agg(about, sentence), string_agg(sentence, E'\n') into v_notices, v_hint
  from restaurants r, payslip_notices(r, p_user_id, p_start, least(lower(v_left), p_first_shift), v_away) where r.id = p_restaurant_id;
  if isempty(v_paid) and isempty(v_late) and isempty(v_passed) and v_notices is null and not exists (
    select from former_terms where restaurant_id = p_restaurant_id and user_id = p_user_id) then return null; end if;

  select r.title into v_title from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id
  where s.restaurant_id = p_restaurant_id and s.user_id = p_user_id and s.payment_status = 'paid'
    and s.days_paid_for && v_paid
  order by s.paid_at desc limit 1;
  return jsonb_build_object(
    'already_fully_paid', isempty(v_left) and isempty(v_late) and not isempty(v_paid),
    'already_paid_days', count_days(v_paid),
    'prior_run_title', v_title,
    'remaining_days', count_days(v_left),
    'remaining_start', lower(v_left),
    -- A sentence a line.
    'hint', nullif(concat_ws(E'\n', case when not isempty(v_paid) then
      format('%s of these %s days were paid in "%s". This payslip pays the other %s.',
        count_days(v_paid), p_end - p_start + 1, v_title, count_days(v_left)) end, v_hint), ''),
    'notices', coalesce(v_notices, '{}'),
    'employed_periods', list_of_days(v_employed),
    -- Those that this run has nothing to pay for.
    'paid_periods', list_of_days(v_period - v_left),
    'late_periods', list_of_days(v_late),
    -- Those that earlier runs left out, and that this one doesn't pay either.
    'passed_periods', list_of_days(v_passed));
end $$;

create or replace function list_of_days(p_days datemultirange) returns jsonb language sql immutable as $$
  select coalesce(jsonb_agg(jsonb_build_object('start', lower(span), 'end', upper(span) - 1) order by span), '[]') from unnest(p_days) span
$$;

create or replace function check_employee_payroll_overlap(p_restaurant_id uuid, p_user_id uuid, p_start date, p_end date)
returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant_id, 'payroll', 'Your role may not see wages');
  if p_end < p_start then raise exception 'A pay period ends after it starts'; end if;
  return payroll_overlap(p_restaurant_id, p_user_id, p_start, p_end, (
    select min(day) from payroll_clock_ins(p_restaurant_id, p_start, p_end, p_user_id => p_user_id, p_knows_terms => true)));
end $$;

-- The same for everybody about whom there is something to say, in one answer.
create or replace function payroll_overlaps(p_restaurant_id uuid, p_start date, p_end date)
returns table (user_id uuid, overlap jsonb)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant_id, 'payroll', 'Your role may not see wages');
  if p_end < p_start then raise exception 'A pay period ends after it starts'; end if;
  return query
    with late as materialized (
      select c.user_id, min(c.day) as day from payroll_clock_ins(p_restaurant_id, p_start, p_end, p_knows_terms => true) c
      where c.day < p_start group by 1
    )
    select people.user_id, found.overlap from (
      select s.user_id from payroll_slips s join payroll_runs r on r.id = s.payroll_run_id
      where s.restaurant_id = p_restaurant_id and s.payment_status = 'paid'
        -- Payments out of turn have no days.
        and (s.days_paid_for && datemultirange(daterange(p_start, p_end, '[]')) or upper(s.days_paid_for) <= r.period_end
          or isempty(s.days_paid_for))
      union
      select f.user_id from staff_payroll_profiles f
      where f.restaurant_id = p_restaurant_id and f.joining_date between p_start - 365 and p_start - 1 and not exists (
        select from payroll_slips s where s.restaurant_id = p_restaurant_id and s.user_id = f.user_id and s.payment_status = 'paid'
          and f.joining_date <@ s.days_paid_for)
      union
      select t.user_id from former_terms t where t.restaurant_id = p_restaurant_id
      union
      select f.user_id from former_pay f where f.restaurant_id = p_restaurant_id and f.until > p_start - 1
      union
      select f.user_id from former_members f where f.restaurant_id = p_restaurant_id and f.left_on < p_end
      union
      select late.user_id from late
      union
      -- Whom a run has left out, as far as no payslip of his has paid or named its days.
      select m.user_id from memberships m
      left join staff_payroll_profiles f on f.restaurant_id = m.restaurant_id and f.user_id = m.user_id
      left join (
        select s.user_id, range_agg(span) as days from payroll_slips s
        join payroll_runs r on r.id = s.payroll_run_id and r.run_type = 'regular'
        cross join unnest(s.days_paid_for + named_by(s)) span
        where s.restaurant_id = p_restaurant_id and s.payment_status = 'paid' group by 1) known on known.user_id = m.user_id
      where m.restaurant_id = p_restaurant_id and not (
        select range_agg(daterange(r.period_start, least(r.period_end, p_start - 1), '[]')) from runs_before(p_restaurant_id, p_start) r
      ) * datemultirange(daterange(coalesce(f.joining_date, (
        select min(clock_in)::date from time_entries e where e.restaurant_id = m.restaurant_id and e.user_id = m.user_id)), null))
        <@ coalesce(known.days, '{}')
    ) people
    left join late on late.user_id = people.user_id
    cross join lateral payroll_overlap(p_restaurant_id, people.user_id, p_start, p_end, late.day) found (overlap)
    where found.overlap is not null;
end $$;

-- Runs and payslips -----------------------------------------------------------------------------

create or replace function sum_payroll_run(p_run uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  update payroll_runs r set total_gross = s.gross, total_employee_deductions = s.deductions,
    total_employer_contributions = s.contributions, total_net_pay = s.net, employee_count = s.people
  from (
    select count(*) as people, coalesce(sum(gross_pay), 0) as gross, coalesce(sum(total_deductions), 0) as deductions,
      coalesce(sum(total_employer_cost - gross_pay), 0) as contributions, coalesce(sum(net_pay), 0) as net
    from payroll_slips where payroll_run_id = p_run) s
  where r.id = p_run
$$;

create or replace function sum_of_amounts(p_amounts jsonb) returns numeric language sql immutable as $$
  select coalesce(sum(value::numeric), 0) from jsonb_each_text(p_amounts)
$$;

-- A salary goes by days, and so do the allowances of whoever is paid by the clock.
create or replace function pays_by_the_day(p_pay jsonb) returns boolean language sql immutable as $$
  select p_pay is null or p_pay ->> 'per' = 'monthly' or (p_pay ->> 'allowances')::numeric > 0
$$;

-- Who has left the team and still gets money: for hours, or for days. What was left for a year stays as it is.
create or replace function payroll_leavers(p_restaurant_id uuid) returns table (user_id uuid, full_name text, role text, left_on date)
language plpgsql stable security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
begin
  perform require_permission(p_restaurant_id, 'payroll', 'Your role may not see wages');
  return query
    select f.user_id, p.full_name, f.role, f.left_on from former_members f
    join profiles p on p.id = f.user_id
    left join staff_payroll_profiles terms on terms.restaurant_id = f.restaurant_id and terms.user_id = f.user_id
    -- The first day that isn't paid.
    cross join lateral (select least(f.left_on + 1, coalesce(upper(paid_days(f.restaurant_id, f.user_id)), terms.joining_date,
      (select min(e.clock_in)::date from time_entries e where e.restaurant_id = f.restaurant_id and e.user_id = f.user_id
        and e.clock_in > f.left_on - interval '1 year'),
      date_trunc('month', f.left_on)::date)) as day) since
    where f.restaurant_id = p_restaurant_id and f.back_on is null and f.left_on > current_date - 365
      and ((pays_by_the_day(pay_of(f.restaurant_id, f.user_id)) and since.day <= f.left_on
          and not isempty(employed_days(f.restaurant_id, f.user_id, since.day, f.left_on)))
        or exists (
          select from payroll_clock_ins(f.restaurant_id, least(since.day, f.left_on), f.left_on, p_user_id => f.user_id, p_knows_terms => true) c
          group by c.day
          having sum(c.clock_out - c.clock_in) > case when bool_or(c.is_salaried)
            then coalesce(terms.daily_working_hours, 8) * interval '1 hour' else '0' end))
    order by p.full_name, f.user_id;
end $$;

-- Stores payslips, new or made anew. Their figures come worked out; what is decided here is that they add up, that they are
-- for the team, and that they pay no day that was paid before. A payslip may end before its run does: the days after it
-- stay to be paid.
create or replace function store_payslips(p_run payroll_runs, p_slips jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_start constant date := p_run.period_start;
  v_people uuid[];
begin
  with stored as (
    insert into payroll_slips (payroll_run_id, restaurant_id, user_id, position_title, period_start, period_end,
      days_in_period, days_compensated, days_worked, is_partial_period, prior_compensated_days, overlap_hint, days_paid_for,
      punch_in_days, hours_worked, regular_hours, overtime_hours, base_salary, allowances, overtime_pay, gross_pay,
      statutory_deductions, custom_deductions, total_deductions, employer_contributions, total_employer_cost, net_pay,
      slip_meta, paid_entries, pay_type, day_start, told, left_out)
    select p_run.id, p_run.restaurant_id, s.user_id, s.position_title, v_start, last_day,
      last_day - v_start + 1, s.days_compensated, coalesce(s.days_worked, s.days_compensated), s.is_partial_period, s.prior_compensated_days, s.overlap_hint,
      (employed_days(p_run.restaurant_id, s.user_id, v_start, p_run.period_end)
          -- Pages from before the update don't ask for them.
          + case when s.paid_entries is not null then left_out_days(p_run.restaurant_id, s.user_id, v_start) else '{}' end)
        * datemultirange(daterange(null, s.period_end, '[]'))
        - case when p_run.run_type = 'regular' then paid_days(p_run.restaurant_id, s.user_id) else '{}' end,
      s.punch_in_days, s.hours_worked, s.regular_hours, s.overtime_hours, s.base_salary, s.allowances, s.overtime_pay,
      s.gross_pay, s.statutory_deductions, s.custom_deductions, s.total_deductions, s.employer_contributions,
      s.total_employer_cost, s.net_pay, s.slip_meta, case when p_run.run_type = 'regular' then s.paid_entries end, s.pay_type,
      r.business_day_start, '{}', coalesce(s.left_out, '{}')
    from jsonb_populate_recordset(null::payroll_slips, p_slips) s
    join restaurants r on r.id = p_run.restaurant_id
    cross join lateral (select greatest(v_start, least(p_run.period_end, s.period_end)) as last_day) ends
    where exists (select from memberships m where m.restaurant_id = r.id and m.user_id = s.user_id and m.invited_at is null)
      or exists (select from former_members f where f.restaurant_id = r.id and f.user_id = s.user_id)
    on conflict (payroll_run_id, user_id) do update set position_title = excluded.position_title, period_end = excluded.period_end,
      days_in_period = excluded.days_in_period, days_compensated = excluded.days_compensated, days_worked = excluded.days_worked,
      is_partial_period = excluded.is_partial_period, prior_compensated_days = excluded.prior_compensated_days,
      overlap_hint = excluded.overlap_hint, days_paid_for = excluded.days_paid_for, punch_in_days = excluded.punch_in_days,
      hours_worked = excluded.hours_worked, regular_hours = excluded.regular_hours, overtime_hours = excluded.overtime_hours,
      base_salary = excluded.base_salary, allowances = excluded.allowances, overtime_pay = excluded.overtime_pay,
      gross_pay = excluded.gross_pay, statutory_deductions = excluded.statutory_deductions,
      custom_deductions = excluded.custom_deductions, total_deductions = excluded.total_deductions,
      employer_contributions = excluded.employer_contributions, total_employer_cost = excluded.total_employer_cost,
      net_pay = excluded.net_pay, slip_meta = excluded.slip_meta, paid_entries = excluded.paid_entries,
      pay_type = excluded.pay_type, day_start = excluded.day_start, told = '{}', left_out = excluded.left_out
    where payroll_slips.payment_status = 'unpaid'
    returning user_id
  )
  select array_agg(user_id) into v_people from stored;

  if coalesce(cardinality(v_people), 0) <> jsonb_array_length(p_slips) then
    raise exception 'Somebody on this list has left the team. Open the run again.';
  end if;
  if exists (select from payroll_slips s cross join unnest(s.paid_entries) entry left join time_entries e
    on e.id = entry and e.restaurant_id = s.restaurant_id and e.user_id = s.user_id and e.clock_out is not null
    where s.payroll_run_id = p_run.id and s.user_id = any (v_people) and e.id is null) then
    raise exception 'These payslips don''t add up';
  end if;
  if exists (select from payroll_slips s where payroll_run_id = p_run.id and user_id = any (v_people) and (count_days(days_paid_for) <> days_compensated
    or exists (select from payroll_slips paid where paid.restaurant_id = p_run.restaurant_id and paid.user_id = s.user_id
      and paid.payment_status = 'paid' and paid.paid_entries && s.paid_entries))) then
    raise exception 'Somebody was paid meanwhile, or their dates have changed. Open the run again.';
  end if;
  if exists (
    select from payroll_slips where payroll_run_id = p_run.id and user_id = any (v_people) and (
      least(base_salary, allowances, overtime_pay, custom_deductions) < 0
      or abs(gross_pay - base_salary - allowances - overtime_pay) > 0.51
      or abs(total_deductions - custom_deductions - sum_of_amounts(statutory_deductions)) >= 0.01
      or abs(total_employer_cost - gross_pay - sum_of_amounts(employer_contributions)) >= 0.01
      or net_pay <> greatest(0, gross_pay - total_deductions))) then
    raise exception 'These payslips don''t add up';
  end if;
  if p_run.run_type = 'adhoc' then
    update payroll_slips set days_paid_for = '{}' where payroll_run_id = p_run.id;
  elsif exists (select from payroll_slips where payroll_run_id = p_run.id and pay_type = 'daily') then
    with clock_ins as materialized (select * from payroll_clock_ins(p_run.restaurant_id, p_run.period_start, p_run.period_end, p_knows_terms => true))
    update payroll_slips s set wage_days = array(select distinct c.day from clock_ins c where c.id = any (s.paid_entries) and not c.is_salaried)
    where s.payroll_run_id = p_run.id and s.pay_type = 'daily' and s.payment_status = 'unpaid';
  end if;
  -- Whoever made them has read no more than what stands in their hints: something may have happened since.
  with notices as materialized (select * from notices_of(p_run))
  update payroll_slips s set told = array(
    select about from notices n where n.slip_id = s.id and strpos(s.overlap_hint, n.sentence) > 0)
  where s.payroll_run_id = p_run.id and s.user_id = any (v_people);
end $$;

-- Stores a run with all its payslips or none.
create or replace function create_payroll_run(p_id uuid, p_restaurant_id uuid, p_title text, p_run_type text,
  p_start date, p_end date, p_country text, p_slips jsonb) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs;
begin
  perform require_payroll_writer(p_restaurant_id);
  select * into v_run from payroll_runs where id = p_id and restaurant_id = p_restaurant_id;
  if found then return v_run.id; end if;
  if p_end < p_start then raise exception 'A pay period ends after it starts'; end if;
  if jsonb_typeof(p_slips) is distinct from 'array' or p_slips = '[]' then
    raise exception 'Please select at least one employee for this payroll run';
  end if;

  insert into payroll_runs (id, restaurant_id, title, run_type, period_month, period_start, period_end, country, notes)
  values (p_id, p_restaurant_id, coalesce(nullif(btrim(p_title), ''), format('Payroll %s to %s', p_start, p_end)), p_run_type,
    to_char(p_start, 'YYYY-MM'), p_start, p_end, p_country,
    case when p_run_type = 'adhoc' then 'Out-of-cycle ad-hoc payment run' end)
  returning * into v_run;
  perform store_payslips(v_run, p_slips), sum_payroll_run(v_run.id);
  select * into v_run from payroll_runs where id = v_run.id;
  perform write_payroll_audit(v_run, 'run.created', format('%s: %s payslip(s) for %s to %s', v_run.title,
    v_run.employee_count, p_start, p_end), v_run.total_net_pay);
  return v_run.id;
end $$;

-- A payslip's figures with the lines that were added by hand. What the law takes stays as it was worked out.
create or replace function add_up_payslip(p_slip payroll_slips) returns payroll_slips
language plpgsql immutable as $$
declare
  v_earned numeric;
  v_taken numeric;
begin
  select coalesce(sum(amount) filter (where type = 'earning'), 0), coalesce(sum(amount) filter (where type = 'deduction'), 0)
  into v_earned, v_taken from jsonb_to_recordset(p_slip.custom_adjustments) lines (type text, amount numeric);
  p_slip.gross_pay := round(p_slip.base_salary + p_slip.overtime_pay + p_slip.allowances + v_earned);
  p_slip.total_deductions := round(sum_of_amounts(p_slip.statutory_deductions) + p_slip.custom_deductions + v_taken);
  p_slip.net_pay := greatest(0, p_slip.gross_pay - p_slip.total_deductions);
  p_slip.total_employer_cost := p_slip.gross_pay + sum_of_amounts(p_slip.employer_contributions);
  return p_slip;
end $$;

create or replace function save_payslip(p_slip payroll_slips) returns void
language sql security definer set search_path = public, pg_temp as $$
  update payroll_slips set custom_adjustments = p_slip.custom_adjustments, admin_notes = p_slip.admin_notes,
    slip_meta = p_slip.slip_meta || jsonb_build_object('adjustments', p_slip.custom_adjustments),
    gross_pay = p_slip.gross_pay, total_deductions = p_slip.total_deductions, net_pay = p_slip.net_pay,
    total_employer_cost = p_slip.total_employer_cost
  where id = p_slip.id
$$;

create or replace function breakage_line(p_id uuid, p_item text, p_on date, p_charge numeric, p_notes text) returns jsonb
language sql immutable as $$
  select jsonb_build_object('title', 'Breakage: ' || p_item, 'amount', p_charge, 'type', 'deduction', 'breakage_id', p_id,
    'comment', concat('Breakage charge for ', p_item, ' on ', p_on, ' (' || nullif(p_notes, '') || ')',
      ' [Ref: #', left(p_id::text, 8), ']'))
$$;

-- A charge that an unpaid payslip was going to deduct leaves it again.
create or replace function drop_breakage_line(p_slip uuid, p_breakage uuid) returns payroll_slips
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_slip payroll_slips;
begin
  select * into v_slip from payroll_slips where id = p_slip and payment_status = 'unpaid' for update;
  if not found then return null; end if;
  select coalesce(jsonb_agg(line order by place), '[]') into v_slip.custom_adjustments
  from jsonb_array_elements(v_slip.custom_adjustments) with ordinality lines (line, place)
  where line ->> 'breakage_id' is distinct from p_breakage::text;
  v_slip := add_up_payslip(v_slip);
  perform save_payslip(v_slip), sum_payroll_run(v_slip.payroll_run_id);
  return v_slip;
end $$;

-- Takes what people owe for breakages off the run's payslips, oldest first. What is more than somebody gets waits. What an
-- earlier draft was going to deduct comes along: nobody knows whether that will ever be paid.
create or replace function take_breakages(v_run payroll_runs, p_people uuid[] default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_slip payroll_slips;
  v_charge record;
  v_count integer := 0;
  v_total numeric := 0;
begin
  for v_charge in
    select b.*, s.id as slip_id from staff_breakages b
    join payroll_slips s on s.payroll_run_id = v_run.id and s.user_id = b.user_id and s.payment_status = 'unpaid'
    left join payroll_slips draft on draft.id = b.payroll_slip_id and draft.id <> s.id and draft.payment_status = 'unpaid'
    left join payroll_runs earlier on earlier.id = draft.payroll_run_id
    where b.restaurant_id = v_run.restaurant_id and b.amount_charged > 0 and s.user_id = any (coalesce(p_people, array[s.user_id]))
      and (b.payment_status = 'pending_payroll_deduction'
        or (earlier.status = 'draft' and earlier.created_at < v_run.created_at)
        or draft.days_paid_for && paid_days(draft.restaurant_id, draft.user_id))
    order by b.incident_date, b.created_at, b.id for update of b
  loop
    select * into v_slip from payroll_slips where id = v_charge.slip_id for update;
    continue when v_charge.amount_charged > v_slip.net_pay;
    if v_charge.payroll_slip_id is not null then perform drop_breakage_line(v_charge.payroll_slip_id, v_charge.id); end if;
    v_slip.custom_adjustments := v_slip.custom_adjustments || breakage_line(v_charge.id, v_charge.item_name,
      v_charge.incident_date, v_charge.amount_charged, v_charge.notes);
    perform save_payslip(add_up_payslip(v_slip));
    update staff_breakages set payment_status = 'deducted_in_payroll', payroll_slip_id = v_slip.id, deducted_at = now()
    where id = v_charge.id;
    v_count := v_count + 1;
    v_total := v_total + v_charge.amount_charged;
  end loop;
  if v_count = 0 then
    return jsonb_build_object('applied_count', 0, 'applied_total', 0,
      'message', 'No pending breakage deductions to apply for this run');
  end if;
  perform sum_payroll_run(v_run.id);
  perform write_payroll_audit(v_run, 'slip.adjusted', format('%s breakage charge(s) taken off payslips', v_count), v_total);
  return jsonb_build_object('applied_count', v_count, 'applied_total', v_total);
end $$;

create or replace function apply_breakage_deductions(p_payroll_run_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs := payroll_run_to_change(p_payroll_run_id, false);
begin
  if v_run.status = 'paid' then raise exception 'This payroll run is paid' using detail = 'already_paid'; end if;
  return take_breakages(v_run);
end $$;

-- Replaces the lines that were added to a payslip by hand. The breakage charges among them are taken, those no
-- longer among them wait again; answers how many were let go.
drop function if exists adjust_payroll_slip(uuid, jsonb, text);
create or replace function adjust_payroll_slip(p_slip_id uuid, p_adjustments jsonb, p_notes text default null, p_shown jsonb default null)
returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs := payroll_run_to_change((select payroll_run_id from payroll_slips where id = p_slip_id), false);
  v_slip payroll_slips;
  v_lines jsonb := '[]';
  v_line record;
  v_charge record;
  v_taken uuid[] := '{}';
  v_released integer;
begin
  select * into v_slip from payroll_slips where id = p_slip_id for update;
  if v_slip.payment_status = 'paid' or v_run.status = 'paid' then
    raise exception 'This payslip has already been paid' using detail = 'already_paid';
  end if;
  if jsonb_typeof(p_adjustments) is distinct from 'array' or jsonb_array_length(p_adjustments) > 200 then
    raise exception 'These adjustments can''t be read';
  end if;
  -- A colleague may have added a bonus since the payslip was opened.
  select custom_adjustments, admin_notes into p_adjustments, p_notes
  from with_form(v_slip, jsonb_build_object('custom_adjustments', p_adjustments, 'admin_notes', nullif(btrim(p_notes), '')), p_shown);

  for v_line in
    select * from jsonb_to_recordset(p_adjustments) lines (title text, amount numeric, type text, comment text, breakage_id uuid)
  loop
    if v_line.breakage_id is not null then
      continue when v_line.breakage_id = any (v_taken);
      select * into v_charge from staff_breakages
      where id = v_line.breakage_id and restaurant_id = v_slip.restaurant_id and user_id = v_slip.user_id for update;
      if not found or not (v_charge.payment_status = 'pending_payroll_deduction'
        or (v_charge.payment_status = 'deducted_in_payroll' and v_charge.payroll_slip_id = v_slip.id)) then
        raise exception '"%" was settled meanwhile', v_line.title;
      end if;
      v_taken := v_taken || v_charge.id;
      v_lines := v_lines || breakage_line(v_charge.id, v_charge.item_name, v_charge.incident_date,
        v_charge.amount_charged, v_charge.notes);
    else
      if coalesce(btrim(v_line.title), '') = '' or coalesce(btrim(v_line.comment), '') = '' then
        raise exception 'Every adjustment needs a title and a reason';
      end if;
      v_line.amount := round_money(v_line.amount, v_slip.restaurant_id);
      if v_line.amount is null or not v_line.amount between 0.01 and 9999999999 then
        raise exception 'Please enter a valid positive amount';
      end if;
      if v_line.type is null or v_line.type not in ('earning', 'deduction') then raise exception 'Unknown adjustment'; end if;
      v_lines := v_lines || jsonb_build_object('title', btrim(v_line.title), 'amount', v_line.amount,
        'type', v_line.type, 'comment', btrim(v_line.comment));
    end if;
  end loop;

  v_slip.custom_adjustments := v_lines;
  v_slip.admin_notes := nullif(btrim(p_notes), '');
  v_slip := add_up_payslip(v_slip);
  perform save_payslip(v_slip);
  update staff_breakages set payment_status = 'pending_payroll_deduction', payroll_slip_id = null, deducted_at = null
  where payroll_slip_id = v_slip.id and payment_status = 'deducted_in_payroll' and id <> all (v_taken);
  get diagnostics v_released = row_count;
  update staff_breakages set payment_status = 'deducted_in_payroll', payroll_slip_id = v_slip.id, deducted_at = now()
  where id = any (v_taken) and payment_status = 'pending_payroll_deduction';

  perform sum_payroll_run(v_run.id);
  perform write_payroll_audit(v_run, 'slip.adjusted', format('%s: %s adjustment(s)',
    coalesce(v_slip.slip_meta ->> 'employee_name', 'Staff'), jsonb_array_length(v_lines)), v_slip.net_pay);
  return jsonb_build_object('released', v_released, 'net_pay', v_slip.net_pay);
end $$;

-- Payslips that were made before something happened -----------------------------------------------

-- The payslips that have paid some of what another one would pay.
create or replace function paid_twice(p_slip payroll_slips) returns setof payroll_slips language sql stable as $$
  select * from payroll_slips paid
  where paid.restaurant_id = p_slip.restaurant_id and paid.user_id = p_slip.user_id and paid.payment_status = 'paid'
    and (paid.days_paid_for && p_slip.days_paid_for or paid.paid_entries && p_slip.paid_entries)
$$;

-- What there is to tell by now on each unpaid payslip of a run.
create or replace function notices_of(p_run payroll_runs) returns table (slip_id uuid, about text, sentence text)
language sql stable security definer set search_path = public, pg_temp as $$
  with found as materialized (
    -- For everybody at once: there are as many ends as there are days on which somebody was still clocked in.
    select ends.period_end, o.user_id, o.overlap
    from (select distinct period_end from payroll_slips
      where payroll_run_id = p_run.id and payment_status = 'unpaid' and p_run.run_type = 'regular') ends
    cross join lateral payroll_overlaps(p_run.restaurant_id, p_run.period_start, ends.period_end) o
  )
  select s.id, notice.key, notice.value from payroll_slips s
  join found o on o.user_id = s.user_id and o.period_end = s.period_end
  cross join lateral jsonb_each_text(o.overlap -> 'notices') notice
  where s.payroll_run_id = p_run.id and s.payment_status = 'unpaid'
$$;

-- Which unpaid payslips of a run don't say, or pay, what has happened since: another run's payment, an advance, another pay,
-- a first or last day.
create or replace function changed_since(p_run payroll_runs) returns table (slip_id uuid, user_id uuid, full_name text, reason text)
language sql stable security definer set search_path = public, pg_temp as $$
  with notices as materialized (select * from notices_of(p_run))
  select s.id, s.user_id, coalesce(s.slip_meta ->> 'employee_name', 'Staff'), concat_ws(E'\n', paid.reason, dates.reason, news.reason, past.reason)
  from payroll_slips s
  cross join lateral employed_days(s.restaurant_id, s.user_id, s.period_start, s.period_end) employed
  cross join lateral (select case when exists (select from paid_twice(s)) then 'Another run has paid some of these days.' end as reason) paid
  cross join lateral (select case when case
      when p_run.run_type = 'adhoc' then count_days(employed) <> s.days_compensated
      else not s.days_paid_for <@ employed_days(s.restaurant_id, s.user_id, null, s.period_end)
        -- Whoever is paid by the clock gets the days that were over then.
        or (s.pay_type = 'monthly' and not employed - paid_days(s.restaurant_id, s.user_id) <@ s.days_paid_for) end
    then 'The first or the last day has changed.'
    -- Older payslips paid them all at once.
    when s.left_out is null and not s.days_paid_for <@ (employed + left_out_days(s.restaurant_id, s.user_id, s.period_start))
    then 'It pays days that earlier runs had left out on purpose.' end as reason) dates
  cross join lateral (select string_agg(n.sentence, E'\n') as reason from notices n
    where n.slip_id = s.id and (n.about = any (s.told)) is not true) news
  -- Another payslip has named the advance, or the pay is what it was.
  cross join lateral (select case when exists (
      select from unnest(s.told) about where about not in (select n.about from notices n where n.slip_id = s.id))
    then 'What it says about an advance or a change of pay no longer holds: look at its adjustments.' end as reason) past
  where s.payroll_run_id = p_run.id and s.payment_status = 'unpaid' and num_nonnulls(paid.reason, dates.reason, news.reason, past.reason) > 0
  order by 3, 1
$$;

create or replace function outdated_payslips(p_run_id uuid) returns table (slip_id uuid, user_id uuid, full_name text, reason text)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs;
begin
  select * into v_run from payroll_runs where id = p_run_id;
  perform require_permission(v_run.restaurant_id, 'payroll', 'Your role may not see wages');
  return query select * from changed_since(v_run);
end $$;

-- Puts payslips in the place of those that the same people have in a run. What was added by hand stays; charges are taken
-- anew, as far as the new wage goes. An approval was for what was read then, the account that the money goes to included.
create or replace function renew_payslips(p_run_id uuid, p_slips jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs := payroll_run_to_change(p_run_id, false);
  v_people uuid[] := array(select (slip ->> 'user_id')::uuid from jsonb_array_elements(p_slips) slip);
  v_slip payroll_slips;
begin
  if v_run.status = 'paid' then raise exception 'This payroll run is paid' using detail = 'already_paid'; end if;
  if v_people = '{}' or not v_people <@ array(
    select user_id from payroll_slips where payroll_run_id = v_run.id and payment_status = 'unpaid') then
    raise exception 'This payslip does not exist, or it is paid' using errcode = 'P0002';
  end if;
  perform store_payslips(v_run, p_slips);
  for v_slip in select * from payroll_slips where payroll_run_id = v_run.id and user_id = any (v_people) order by id for update loop
    update staff_breakages set payment_status = 'pending_payroll_deduction', payroll_slip_id = null, deducted_at = null
    where payroll_slip_id = v_slip.id and payment_status = 'deducted_in_payroll';
    continue when v_slip.custom_adjustments = '[]';
    select coalesce(jsonb_agg(line order by place), '[]') into v_slip.custom_adjustments
    from jsonb_array_elements(v_slip.custom_adjustments) with ordinality lines (line, place) where not line ? 'breakage_id';
    perform save_payslip(add_up_payslip(v_slip));
  end loop;
  perform take_breakages(v_run, v_people), sum_payroll_run(v_run.id);
  update payroll_runs set status = 'draft' where id = v_run.id and status = 'approved';
  perform write_payroll_audit(v_run, 'slip.adjusted', format('%s payslip(s) made anew', cardinality(v_people)));
end $$;

-- Approval and payment --------------------------------------------------------------------------

create or replace function approve_unified_payroll_run(p_run_id uuid, p_notes text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs := payroll_run_to_change(p_run_id, true);
begin
  if v_run.status = 'approved' then return; end if;
  if v_run.status = 'paid' then
    raise exception 'This payroll run has already been paid' using detail = 'already_paid';
  end if;
  update payroll_runs set status = 'approved' where id = v_run.id;
  perform write_payroll_audit(v_run, 'run.approved', concat_ws(': ', v_run.title, nullif(btrim(p_notes), '')),
    v_run.total_net_pay);
end $$;

-- Books paid wages among the restaurant's expenses.
create or replace function book_salary(p_run payroll_runs, p_amount numeric, p_paid_via text, p_payee text, p_note text)
returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_category uuid;
begin
  if p_amount <= 0 then return; end if;
  -- Nobody has opened the expenses yet. With the wages' own category there, the usual ones would never be offered.
  perform from restaurants where id = p_run.restaurant_id for no key update;
  if not exists (select from expense_categories where restaurant_id = p_run.restaurant_id and name <> 'Salaries & Wages') then
    perform add_usual_categories(p_run.restaurant_id);
  end if;
  select id into v_category from expense_categories
  where restaurant_id = p_run.restaurant_id and name = 'Salaries & Wages' order by active desc limit 1;
  if found then
    update expense_categories set active = true where id = v_category and not active;
  else
    insert into expense_categories (restaurant_id, name, color, sort_order)
    select p_run.restaurant_id, 'Salaries & Wages', '#0ea5e9', count(*) + 1
    from expense_categories where restaurant_id = p_run.restaurant_id and active
    returning id into v_category;
  end if;
  insert into expenses (restaurant_id, category_id, amount, paid_via, vendor, note, spent_on, source)
  values (p_run.restaurant_id, v_category, p_amount, p_paid_via, p_payee, p_note, restaurant_today(p_run.restaurant_id), 'payroll');
end $$;

-- Records that people got their money: for one payslip, or for all of the run that are still unpaid. What goes beyond
-- a paid payslip is an adjustment with a reason. The same key again is a retry after a lost reply.
create or replace function record_unified_payroll_payment(p_run_id uuid, p_slip_id uuid default null,
  p_paid_via text default 'bank', p_reference text default null, p_note text default null,
  p_is_adjustment boolean default false, p_adjustment_amount numeric default null, p_idempotency_key text default null)
returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_run payroll_runs := payroll_run_to_change(p_run_id, true);
  v_slip payroll_slips;
  v_slips uuid[];
  v_total numeric;
  v_name text;
  v_note text := nullif(btrim(p_note), '');
begin
  select sum(amount) into v_total from payroll_payments
  where restaurant_id = v_run.restaurant_id and idempotency_key = p_idempotency_key;
  if v_total is not null then
    if (p_is_adjustment and v_total <> round_money(p_adjustment_amount, v_run.restaurant_id)) or exists (select from payroll_payments
      where restaurant_id = v_run.restaurant_id and idempotency_key = p_idempotency_key
        and (payment_method, payment_reference, note) is distinct from (p_paid_via, nullif(btrim(p_reference), ''), v_note)) then
      raise exception 'The try before this one was recorded, with %. Look at what was paid', v_total;
    end if;
    return jsonb_build_object('total_paid', v_total);
  end if;
  if p_paid_via is null or p_paid_via not in ('bank', 'upi', 'cash', 'card') then
    raise exception 'Choose how the money was paid';
  end if;
  if p_slip_id is not null then
    select * into v_slip from payroll_slips where id = p_slip_id and payroll_run_id = v_run.id for update;
    if not found then raise exception 'This payslip does not exist' using errcode = 'P0002'; end if;
    v_name := coalesce(v_slip.slip_meta ->> 'employee_name', 'Staff');
  end if;

  if p_is_adjustment then
    if v_slip.payment_status is distinct from 'paid' then raise exception 'Pay the payslip itself first'; end if;
    v_total := round_money(p_adjustment_amount, v_run.restaurant_id);
    if v_total is null or not v_total between 0.01 and 9999999999 then
      raise exception 'Enter an adjustment payout amount greater than zero.';
    end if;
    if v_note is null then
      raise exception 'Enter a short reason explaining this post-payment adjustment for the audit trail.';
    end if;
    v_slips := array[v_slip.id];
  else
    v_slips := array(select id from payroll_slips
      where payroll_run_id = v_run.id and payment_status = 'unpaid' and (p_slip_id is null or id = p_slip_id)
      order by id for update);
    if v_slips = '{}' then
      raise exception 'This payroll run or payslip has already been paid' using detail = 'already_paid';
    end if;
    select coalesce(s.slip_meta ->> 'employee_name', 'Staff') into v_name from payroll_slips s
    where s.id = any (v_slips) and exists (select from paid_twice(s)) limit 1;
    if found then
      raise exception 'Another run with an overlapping regular period has paid % for some of these days. Make the payslip anew: it pays the rest.', v_name
        using detail = 'duplicate_period_payment';
    end if;
    select string_agg(full_name, ', ') into v_name from changed_since(v_run) where slip_id = any (v_slips);
    if found and v_name is not null then
      raise exception 'An advance, another pay or another last day came after the payslip of % was made. Make it anew, then pay.', v_name
        using detail = 'payslip_outdated';
    end if;
    v_name := coalesce(v_slip.slip_meta ->> 'employee_name', v_run.title);
    update payroll_slips set payment_status = 'paid', paid_via = p_paid_via, paid_at = now() where id = any (v_slips);
    select sum(net_pay) into v_total from payroll_slips where id = any (v_slips);
  end if;

  insert into payroll_payments (restaurant_id, user_id, payroll_run_id, payroll_slip_id, amount, is_adjustment,
    payment_method, payment_reference, note, period_from, period_to, idempotency_key)
  select restaurant_id, user_id, payroll_run_id, id, case when p_is_adjustment then v_total else net_pay end, p_is_adjustment,
    p_paid_via, nullif(btrim(p_reference), ''), v_note, period_start, period_end, p_idempotency_key
  from payroll_slips where id = any (v_slips);
  perform book_salary(v_run, v_total, p_paid_via, v_name,
    nullif(concat_ws(' · ', nullif(v_run.title, v_name), v_note), ''));

  if p_is_adjustment then
    perform write_payroll_audit(v_run, 'payment.adjustment_recorded', v_name || ': ' || v_note, v_total);
    return jsonb_build_object('total_paid', v_total);
  end if;
  if p_slip_id is not null then perform write_payroll_audit(v_run, 'slip.paid', v_name, v_total); end if;
  if not exists (select from payroll_slips where payroll_run_id = v_run.id and payment_status = 'unpaid') then
    update payroll_runs set status = 'paid', paid_at = now() where id = v_run.id;
    perform write_payroll_audit(v_run, 'run.paid', v_run.title, v_run.total_net_pay);
  elsif p_slip_id is null then
    raise exception 'This payroll run has changed. Try again.';
  end if;
  return jsonb_build_object('total_paid', v_total);
end $$;

-- Positions and hours ---------------------------------------------------------------------------

-- The jobs of most restaurants, so that the first run needs no set-up. Pay is a first guess between what dishwashers and head
-- chefs get a month where the currency is from; elsewhere nobody has guessed.
create or replace function seed_default_salary_positions(p_restaurant_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant_id, 'payroll', 'Your role may not see wages');
  perform pg_advisory_xact_lock(hashtextextended('payroll ' || p_restaurant_id, 0));
  if exists (select from salary_positions where restaurant_id = p_restaurant_id) then return; end if;
  insert into salary_positions (restaurant_id, title, department, base_pay)
  select r.id, title, department, coalesce(round(pay / step) * step, 0)
  from restaurants r
  cross join (values
    ('Restaurant Manager', 'Management', 0.875), ('Floor Supervisor', 'Floor / Service', 0.425),
    ('Waiter / Server', 'Floor / Service', 0.125), ('Cashier', 'Cash & Billing', 0.175), ('Head Chef', 'Kitchen', 1),
    ('Line Cook', 'Kitchen', 0.25), ('Kitchen Helper', 'Kitchen', 0.025), ('Bartender', 'Bar', 0.275),
    ('Dishwasher', 'Stewarding & Cleanliness', 0), ('Delivery Rider', 'Delivery', 0.075)
  ) jobs (title, department, rank)
  left join (values
    ('INR', 15000, 55000), ('LKR', 45000, 165000), ('USD', 2500, 5500), ('EUR', 2000, 4200), ('GBP', 2200, 4000),
    ('AED', 1800, 9000), ('SGD', 2000, 5500), ('AUD', 4300, 7500), ('CAD', 3000, 5800), ('JPY', 200000, 400000),
    ('THB', 12000, 45000), ('MYR', 1700, 7000), ('ZAR', 5500, 30000)
  ) levels (currency, least, most) on levels.currency = r.currency
  cross join lateral (select least + rank * (most - least) as pay) guess
  -- A twentieth of the figure's first digit: 2,775 is 2,800.
  cross join lateral (select 10 ^ floor(log(pay)) / 20 as step) figure
  where r.id = p_restaurant_id;
end $$;

-- Hours of everybody on the team between two instants, and what they come to. Monthly pay counts by the day. A wage by
-- the day comes from the position, and its amount stands where a monthly one would.
create or replace function team_hours(p_restaurant uuid, p_from timestamptz, p_to timestamptz)
returns table (user_id uuid, full_name text, role text, hours numeric, pay_type text, monthly_salary numeric,
  hourly_rate numeric, estimated_pay numeric)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_zone text := restaurant_tz(p_restaurant);
  v_day_start time := (select business_day_start from restaurants where id = p_restaurant);
  v_months numeric;
begin
  perform require_permission(p_restaurant, 'team', 'Only those who lead the team see its hours');
  -- Forever isn't longer than forever, and has no last day.
  if not isfinite(p_from) or not isfinite(p_to) or p_to > p_from + interval '1 year 1 day' then
    raise exception 'Choose a period of a year at most';
  end if;
  select coalesce(sum(1.0 / extract(day from date_trunc('month', day) + interval '1 month - 1 day')), 0) into v_months
  from generate_series((p_from at time zone v_zone)::date, (p_to at time zone v_zone)::date - 1, interval '1 day') day;
  return query
    select m.user_id, coalesce(p.full_name, p.username), m.role, round(worked.hours, 2), by.pay_type, pay.monthly_salary,
      pay.hourly_rate,
      round(case by.pay_type when 'monthly' then pay.monthly_salary * v_months
        when 'daily' then pay.monthly_salary * coalesce(clocked.days, 0) else pay.hourly_rate * worked.hours end, 2)
    from memberships m
    join profiles p on p.id = m.user_id
    left join staff_pay pay on pay.restaurant_id = m.restaurant_id and pay.user_id = m.user_id
    left join (
      select e.user_id, sum(extract(epoch from e.clock_out - e.clock_in)) / 3600 as hours,
        count(distinct business_day(v_zone, v_day_start, e.clock_in)) as days from time_entries e
      where e.restaurant_id = p_restaurant and e.clock_in >= p_from and e.clock_in < p_to and e.clock_out is not null
      group by e.user_id) clocked on clocked.user_id = m.user_id
    cross join lateral (select coalesce(clocked.hours, 0) as hours) worked
    cross join lateral (select case when pay.pay_type = 'monthly' and exists (
      select from staff_payroll_profiles f join salary_positions s on s.id = f.position_id
      where f.restaurant_id = m.restaurant_id and f.user_id = m.user_id and s.pay_type = 'daily')
      then 'daily' else pay.pay_type end as pay_type) by
    where m.restaurant_id = p_restaurant and m.invited_at is null and (m.active or clocked.hours > 0)
    order by coalesce(p.full_name, p.username), m.user_id;
end $$;

grant execute on function check_employee_payroll_overlap, payroll_overlaps, payroll_clock_ins, create_payroll_run,
  apply_breakage_deductions, adjust_payroll_slip, approve_unified_payroll_run, record_unified_payroll_payment,
  seed_default_salary_positions, team_hours, payroll_leavers, outdated_payslips, renew_payslips to authenticated;
