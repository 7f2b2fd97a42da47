-- What a restaurant knows about the people who work for it: their jobs, their pay, and their papers.

-- What is somebody's own at a restaurant opens to no password that another company knows: his old employer would read what the
-- new one pays, and the new one what the last has paid. Where he works no more, nobody has asked him anything since.
create or replace function is_open_to_password(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return p_restaurant is null or not is_anothers_password(auth.uid(), p_restaurant, coalesce((
    select coalesce(invited_at, created_at) from memberships
    where restaurant_id = p_restaurant and user_id = auth.uid() and (active or invited_at is not null)), 'infinity'));
end $$;
grant execute on function is_open_to_password to authenticated;

-- A person reads their own rows; everybody else's are for who holds one of the keys.
create or replace function set_staff_readers(p_table regclass, variadic p_readers text[]) returns void
language plpgsql as $$
begin
  execute format('drop policy if exists %I on %s', p_table || '_select', p_table);
  execute format('create policy %I on %s for select to authenticated using ((user_id = (select own_id()) and is_open_to_password(restaurant_id))
    or restaurant_id in (select my_restaurants_with(variadic %L::text[])))', p_table || '_select', p_table, p_readers);
end $$;

-- Rows about a person are only for the people of that restaurant; with the argument, for those who work there now.
create or replace function require_team_member() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not exists (select from memberships
    where user_id = new.user_id and restaurant_id = new.restaurant_id and invited_at is null
      and (active or tg_nargs = 0)) then
    raise exception 'This person is not on the team';
  end if;
  return new;
end $$;

-- Writes the caller's name into the column that says who it was, whatever the client sent. It stays that.
create or replace function sign_record() returns trigger language plpgsql as $$
begin
  if is_client_write() then
    new := jsonb_populate_record(new, jsonb_build_object(tg_argv[0],
      case tg_op when 'INSERT' then to_jsonb(person_at_terminal()) else to_jsonb(old) -> tg_argv[0] end));
  end if;
  return new;
end $$;

create table if not exists salary_positions (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  title text not null check (must(btrim(title) <> '', 'Position title is required')),
  department text not null default 'Other',
  pay_type text not null default 'monthly' check (pay_type in ('monthly', 'hourly', 'daily')),
  base_pay numeric(12, 2) not null default 0 check (base_pay >= 0),
  working_days_per_week integer not null default 6 check (working_days_per_week between 1 and 7),
  daily_working_hours integer not null default 8 check (daily_working_hours between 1 and 24),
  overtime_eligible boolean not null default true,
  overtime_rate_multiplier numeric(4, 2) not null default 1.5 check (overtime_rate_multiplier between 1 and 3),
  allowances jsonb not null default '[]' check (jsonb_typeof(allowances) = 'array'),
  custom_deductions jsonb not null default '[]' check (jsonb_typeof(custom_deductions) = 'array'),
  notes text,
  updated_at timestamptz not null default now(),
  unique (restaurant_id, id)
);

create table if not exists staff_pay (
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  pay_type text not null default 'monthly' check (pay_type in ('monthly', 'hourly')),
  hourly_rate numeric(12, 2) check (hourly_rate >= 0),
  monthly_salary numeric(12, 2) check (monthly_salary >= 0),
  primary key (restaurant_id, user_id)
);
create index if not exists staff_pay_user_idx on staff_pay (user_id);

create table if not exists staff_payroll_profiles (
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  position_id uuid,
  supervisor_id uuid,
  custom_base_pay numeric(12, 2) check (custom_base_pay >= 0),
  joining_date date,
  resignation_date date,
  email text,
  emergency_contact_name text,
  emergency_contact_phone text,
  residential_address text,
  payment_method text not null default 'bank_transfer'
    check (payment_method in ('bank_transfer', 'upi', 'wps', 'cash', 'cheque')),
  bank_name text,
  bank_account_no text,
  bank_ifsc_or_routing text,
  bank_iban text,
  upi_id text,
  daily_working_hours numeric(4, 2) not null default 8 check (daily_working_hours > 0 and daily_working_hours <= 24),
  working_days_per_week numeric(3, 1) not null default 6
    check (working_days_per_week > 0 and working_days_per_week <= 7),
  overtime_eligible boolean not null default true,
  overtime_multiplier numeric(4, 2) not null default 1.5 check (overtime_multiplier >= 0),
  nationality text not null default 'citizen' check (nationality in ('citizen', 'expat', 'pr')),
  national_id_number text,
  tax_id_number text,
  social_security_number text,
  custom_allowances jsonb,
  custom_deductions jsonb,
  updated_at timestamptz not null default now(),
  primary key (restaurant_id, user_id),
  foreign key (restaurant_id, position_id) references salary_positions (restaurant_id, id)
    on delete set null (position_id),
  foreign key (supervisor_id, restaurant_id) references memberships (user_id, restaurant_id)
    on delete set null (supervisor_id)
);
create index if not exists staff_payroll_profiles_user_idx on staff_payroll_profiles (user_id);

select set_money_columns('salary_positions', '{base_pay,allowances,custom_deductions}'),
  set_money_columns('staff_pay', '{hourly_rate,monthly_salary}'),
  set_money_columns('staff_payroll_profiles', '{custom_base_pay,custom_allowances,custom_deductions}');
select set_restaurant_rules('salary_positions'), set_restaurant_readers('salary_positions', 'team', 'payroll'),
  set_restaurant_rules('staff_pay', 'team'), set_staff_readers('staff_pay', 'team', 'payroll'),
  set_restaurant_rules('staff_payroll_profiles', 'team'), set_staff_readers('staff_payroll_profiles', 'team', 'payroll');

drop policy if exists salary_positions_write on salary_positions;
create policy salary_positions_write on salary_positions for all to authenticated
  using (restaurant_id in (select places_to_change('team')) and restaurant_id in (select places_to_change('payroll')))
  with check (may_change(restaurant_id, 'payroll') and may_change(restaurant_id, 'team'));

-- People keep their own address and emergency contact; the guard below leaves the rest to who leads them.
drop policy if exists staff_payroll_profiles_insert on staff_payroll_profiles;
create policy staff_payroll_profiles_insert on staff_payroll_profiles for insert to authenticated
  with check ((user_id = (select auth.uid()) and (select is_own_terminal()) and restaurant_id in (select my_restaurants())) or may_change(restaurant_id, 'team'));
drop policy if exists staff_payroll_profiles_update on staff_payroll_profiles;
create policy staff_payroll_profiles_update on staff_payroll_profiles for update to authenticated
  using ((user_id = (select auth.uid()) and (select is_own_terminal()) and is_open_to_password(restaurant_id))
    or may_change(restaurant_id, 'team'))
  with check (user_id = (select auth.uid()) or may_change(restaurant_id, 'team'));

-- What decides how much somebody gets, and where it goes.
create or replace function pay_fields(p_row jsonb) returns jsonb language sql immutable as $$
  select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(p_row)
  where value <> 'null' and key in ('pay_type', 'hourly_rate', 'monthly_salary', 'position_id', 'custom_base_pay',
    'payment_method', 'bank_name', 'bank_account_no', 'bank_ifsc_or_routing', 'bank_iban', 'upi_id', 'daily_working_hours',
    'working_days_per_week', 'overtime_eligible', 'overtime_multiplier', 'custom_allowances', 'custom_deductions',
    'base_pay', 'overtime_rate_multiplier', 'allowances', 'joining_date', 'resignation_date')
$$;

-- Rates, overtime and deductions are a head office's to decide. Who holds which position, and which account the money
-- goes to, is the outlet's.
create or replace function pay_rule_fields() returns text[] language sql immutable as $$
  select array['pay_type', 'hourly_rate', 'monthly_salary', 'custom_base_pay', 'daily_working_hours', 'working_days_per_week',
    'overtime_eligible', 'overtime_multiplier', 'custom_allowances', 'custom_deductions', 'base_pay',
    'overtime_rate_multiplier', 'allowances']
$$;

-- What a position pays, as those who hold it have it in their own rows.
create or replace function pay_of_position(p_restaurant uuid, p_position uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('custom_base_pay', base_pay, 'daily_working_hours', daily_working_hours,
    'working_days_per_week', working_days_per_week, 'overtime_eligible', overtime_eligible,
    'overtime_multiplier', overtime_rate_multiplier)
    || case pay_type when 'hourly' then jsonb_build_object('pay_type', 'hourly', 'hourly_rate', base_pay, 'monthly_salary', null)
      else jsonb_build_object('pay_type', 'monthly', 'hourly_rate', null, 'monthly_salary', base_pay) end
  from salary_positions where restaurant_id = p_restaurant and id = p_position
$$;

-- Nobody raises his own pay, or sends it elsewhere, without the right to decide about everything; and others' only where
-- he may also give them their role. The log names what changed, with the end of an account: managers read it.
create or replace function check_pay_change(p_restaurant uuid, p_user uuid, p_old jsonb, p_new jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_changed jsonb := (
    select jsonb_object_agg(key, case when key in ('bank_account_no', 'bank_iban', 'upi_id')
      then jsonb_build_object('from', '…' || right(p_old ->> key, 4), 'to', '…' || right(p_new ->> key, 4)) else 'true' end)
    from (select jsonb_object_keys(pay_fields(p_old) || pay_fields(p_new)) as key) fields
    where pay_fields(p_old) -> key is distinct from pay_fields(p_new) -> key);
  v_member memberships;
  v_position jsonb;
begin
  -- The row of somebody who earns more, written over to another name, would be a raise without a changed figure.
  if p_old ->> 'user_id' <> p_new ->> 'user_id' or p_old ->> 'restaurant_id' <> p_new ->> 'restaurant_id' then
    raise exception 'A place on the team stays with its person' using errcode = '42501';
  end if;
  if v_changed is null then return; end if;
  if v_changed ?| pay_rule_fields() then
    -- Whoever gives somebody a position gives him its pay, and changes no rule.
    v_position := pay_of_position(p_restaurant, coalesce((p_new ->> 'position_id')::uuid,
      (select position_id from staff_payroll_profiles where restaurant_id = p_restaurant and user_id = p_user)));
    if exists (select from jsonb_object_keys(v_changed) key
      where key = any (pay_rule_fields()) and (v_position is null or p_new -> key is distinct from v_position -> key)) then
      perform refuse_locked_change(p_restaurant, 'payroll.rules', 'pay rules');
    end if;
  end if;
  if is_own_matter(p_restaurant, p_user) then
    raise exception 'Somebody else has to change your own pay and bank account' using errcode = '42501';
  end if;
  if not has_restaurant_permission(p_restaurant, 'settings') then
    select * into v_member from memberships where restaurant_id = p_restaurant and user_id = p_user;
    perform require_assignable(p_restaurant, p_user, v_member.role, v_member.extra_perms);
  end if;
  perform write_audit(p_restaurant, 'team.pay', 'profile', p_user, null, v_changed);
end $$;

create or replace function guard_payroll_profile() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_old staff_payroll_profiles := old;
  v_own constant text[] := array['email', 'residential_address', 'emergency_contact_name', 'emergency_contact_phone', 'updated_at'];
begin
  if tg_op = 'DELETE' then
    perform check_pay_change(old.restaurant_id, old.user_id, to_jsonb(old), '{}');
    return old;
  end if;
  if tg_op = 'INSERT' then
    -- Forms insert or update in one go: where the row exists, the update is looked at.
    perform from staff_payroll_profiles where restaurant_id = new.restaurant_id and user_id = new.user_id for update;
    if found then return new; end if;
    -- What a row has before anybody decides about pay.
    v_old := jsonb_populate_record(null::staff_payroll_profiles, jsonb_build_object(
      'restaurant_id', new.restaurant_id, 'user_id', new.user_id, 'payment_method', 'bank_transfer',
      'daily_working_hours', 8, 'working_days_per_week', 6, 'overtime_eligible', true, 'overtime_multiplier', 1.5,
      'nationality', 'citizen'));
  end if;
  if not has_restaurant_permission(new.restaurant_id, 'team') and to_jsonb(new) - v_own is distinct from to_jsonb(v_old) - v_own then
    raise exception 'Only those who lead the team change pay, bank account and dates' using errcode = '42501';
  end if;
  perform check_pay_change(new.restaurant_id, new.user_id, to_jsonb(v_old), to_jsonb(new));
  return new;
end $$;
create or replace trigger trg_payroll_profiles_guard before insert or update or delete on staff_payroll_profiles
  for each row when (is_client_write()) execute function guard_payroll_profile();
create or replace trigger trg_payroll_profiles_touch before update on staff_payroll_profiles
  for each row execute function touch_updated_at();

create or replace function guard_staff_pay() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if tg_op = 'INSERT' then
    perform from staff_pay where restaurant_id = new.restaurant_id and user_id = new.user_id for update;
    if found then return new; end if;
  end if;
  perform check_pay_change(coalesce(new.restaurant_id, old.restaurant_id), coalesce(new.user_id, old.user_id),
    coalesce(to_jsonb(old), '{}'), coalesce(to_jsonb(new), '{}'));
  return coalesce(new, old);
end $$;
create or replace trigger trg_staff_pay_guard before insert or update or delete on staff_pay
  for each row when (is_client_write()) execute function guard_staff_pay();

create or replace function refuse_locked_position() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if tg_op <> 'UPDATE' or pay_fields(to_jsonb(new)) <> pay_fields(to_jsonb(old)) then
    perform refuse_locked_change(coalesce(new.restaurant_id, old.restaurant_id), 'payroll.rules', 'pay rules');
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger trg_salary_positions_locked before insert or update or delete on salary_positions
  for each row when (is_client_write()) execute function refuse_locked_position();

-- A position's pay is the pay of those who hold it.
create or replace function guard_salary_position() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_holder uuid;
begin
  for v_holder in select user_id from staff_payroll_profiles
    where restaurant_id = old.restaurant_id and position_id = old.id order by user_id
  loop
    perform check_pay_change(old.restaurant_id, v_holder, to_jsonb(old), to_jsonb(new));
  end loop;
  return new;
end $$;
create or replace trigger trg_salary_positions_guard before update on salary_positions
  for each row when (is_client_write()) execute function guard_salary_position();

create or replace trigger trg_payroll_profiles_member before insert or update of user_id, restaurant_id
  on staff_payroll_profiles for each row execute function require_team_member();
create or replace trigger trg_staff_pay_member before insert or update of user_id, restaurant_id
  on staff_pay for each row execute function require_team_member();
create or replace trigger trg_salary_positions_touch before update on salary_positions
  for each row execute function touch_updated_at();

-- What people earned until a moment. A payslip counts at the pay of today, and names another one that held in its period.
create table if not exists former_pay (
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  until timestamptz not null,
  pay jsonb not null,
  primary key (restaurant_id, user_id, until)
);
alter table former_pay enable row level security;
revoke all on former_pay from anon, authenticated;

create or replace function sum_of_list(p_list jsonb) returns numeric language sql immutable as $$
  select coalesce(sum((line ->> 'amount')::numeric), 0)
  from jsonb_array_elements(case jsonb_typeof(p_list) when 'array' then p_list else '[]' end) line
  where line ->> 'amount' ~ '^\s*-?[0-9]{1,12}(\.[0-9]+)?\s*$'
$$;

-- By the same rules as payslips (`payTypeOf`); null while nobody has entered anything.
create or replace function pay_of(p_restaurant uuid, p_user uuid) returns jsonb language sql stable as $$
  select jsonb_build_object('amount', coalesce(f.custom_base_pay, s.base_pay), 'per', case
      when f.custom_base_pay is null or p.pay_type is null or (p.pay_type = 'monthly' and s.pay_type = 'daily')
        then coalesce(s.pay_type, 'monthly')
      else p.pay_type end,
    'allowances', sum_of_list(s.allowances) + sum_of_list(f.custom_allowances))
  from staff_payroll_profiles f
  left join salary_positions s on s.restaurant_id = f.restaurant_id and s.id = f.position_id
  left join staff_pay p on p.restaurant_id = f.restaurant_id and p.user_id = f.user_id
  where f.restaurant_id = p_restaurant and f.user_id = p_user and (f.custom_base_pay is not null or s.id is not null)
$$;

create or replace function keep_former_pay() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Forms insert or update in one go: where the row exists, the update comes here, too.
  if tg_op = 'INSERT' then
    if exists (select from staff_pay where restaurant_id = new.restaurant_id and user_id = new.user_id) then return new; end if;
  end if;
  insert into former_pay
  select restaurant_id, user_id, clock_timestamp(), pay_of(restaurant_id, user_id) from staff_payroll_profiles f
  where restaurant_id = coalesce(old.restaurant_id, new.restaurant_id) and pay_of(restaurant_id, user_id) is not null
    -- Not where the whole restaurant is being deleted.
    and exists (select from restaurants where id = f.restaurant_id)
    and case tg_table_name when 'salary_positions' then position_id = (to_jsonb(old) ->> 'id')::uuid
      else user_id = (coalesce(to_jsonb(old), to_jsonb(new)) ->> 'user_id')::uuid end
  on conflict do nothing;
  return coalesce(new, old);
end $$;
create or replace trigger keep_former_pay before update on salary_positions for each row
  when ((old.base_pay, old.pay_type, old.allowances) is distinct from (new.base_pay, new.pay_type, new.allowances))
  execute function keep_former_pay();
create or replace trigger keep_former_pay before update on staff_payroll_profiles for each row
  when ((old.custom_base_pay, old.position_id, old.custom_allowances)
    is distinct from (new.custom_base_pay, new.position_id, new.custom_allowances))
  execute function keep_former_pay();
create or replace trigger keep_former_pay before update on staff_pay for each row
  when (old.pay_type <> new.pay_type) execute function keep_former_pay();
create or replace trigger keep_former_pay_before before insert or delete on staff_pay
  for each row execute function keep_former_pay();

-- What somebody's own page says about their place in the team. Whom they report to, they may also call.
create or replace function own_workplace(p_restaurant uuid)
returns table (role text, category text, supervisor_name text, supervisor_phone text)
language sql stable security definer set search_path = public, pg_temp as $$
  select m.role, m.category, coalesce(s.full_name, s.username), s.phone
  from memberships m left join profiles s on s.id = m.supervisor_id
  where m.restaurant_id = p_restaurant and m.user_id = own_id() and m.active
$$;

-- Papers --------------------------------------------------------------------------------------
-- Medical notes and warnings lie under <restaurant>/<person>/ in a private bucket. The record keeps the path, and
-- whoever opens a paper gets an address that works for two minutes.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('staff-documents', 'staff-documents', false, 26214400, null),
  ('staff-avatars', 'staff-avatars', true, 10485760, array['image/jpeg', 'image/png', 'image/webp'])
on conflict (id) do nothing;

-- The caller's own folder, that of somebody who reports to them, or any of a team that they lead.
create or replace function may_use_staff_folder(p_path text, p_as_supervisor boolean) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from memberships m
    where m.restaurant_id::text = (storage.foldername(p_path))[1] and m.user_id::text = (storage.foldername(p_path))[2]
      and m.invited_at is null
      and ((m.user_id = own_id() and m.active and (not p_as_supervisor or is_open_to_password(m.restaurant_id)))
        or (p_as_supervisor and m.supervisor_id = own_id() and has_restaurant_access(m.restaurant_id))
        or has_restaurant_permission(m.restaurant_id, 'team')))
$$;

drop policy if exists "staff documents read" on storage.objects;
create policy "staff documents read" on storage.objects for select to authenticated
  using (bucket_id = 'staff-documents' and may_use_staff_folder(name, true));
drop policy if exists "staff files add" on storage.objects;
create policy "staff files add" on storage.objects for insert to authenticated
  with check (bucket_id in ('staff-documents', 'staff-avatars') and may_use_staff_folder(name, false)
    -- A list shows the pictures of a whole team.
    and (bucket_id <> 'staff-avatars' or coalesce((metadata ->> 'pixels')::integer, 0) <= 2000000));

grant execute on function own_workplace, may_use_staff_folder to authenticated;
