-- What went wrong: things broken and lost, and the warnings that people got.

create table if not exists staff_breakages (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles,
  incident_date date not null,
  item_name text not null check (btrim(item_name) <> ''),
  category text not null default 'other',
  total_cost numeric(12, 2) not null default 0 check (must(total_cost >= 0, 'A loss is not below zero')),
  amount_charged numeric(12, 2) not null default 0 check (must(amount_charged >= 0, 'A charge is not below zero')),
  payment_status text not null default 'pending_payroll_deduction'
    check (payment_status in ('pending_payroll_deduction', 'deducted_in_payroll', 'paid_cash', 'waived')),
  notes text,
  recorded_by uuid references profiles on delete set null,
  payroll_slip_id uuid,
  deducted_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  foreign key (restaurant_id, payroll_slip_id) references payroll_slips (restaurant_id, id)
);
create index if not exists staff_breakages_restaurant_idx on staff_breakages (restaurant_id, incident_date);
create index if not exists staff_breakages_user_idx on staff_breakages (user_id);
create index if not exists staff_breakages_slip_idx on staff_breakages (payroll_slip_id);

create table if not exists staff_disciplinary_actions (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles,
  incident_date date not null,
  action_type text not null default 'written_warning',
  title text not null check (btrim(title) <> ''),
  infraction_category text not null default 'attendance',
  severity text not null default 'medium' check (severity in ('low', 'medium', 'high', 'critical')),
  description text not null check (btrim(description) <> ''),
  improvement_plan text,
  review_date date,
  status text not null default 'active'
    check (status in ('active', 'review_pending', 'resolved_satisfactory', 'escalated', 'dismissed')),
  documents jsonb not null default '[]' check (jsonb_typeof(documents) = 'array'),
  issued_by uuid references profiles on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index if not exists staff_disciplinary_actions_restaurant_idx on staff_disciplinary_actions (restaurant_id, incident_date);
create index if not exists staff_disciplinary_actions_user_idx on staff_disciplinary_actions (user_id);

select set_money_columns('staff_breakages', '{total_cost,amount_charged}');
select set_restaurant_rules('staff_breakages', 'team'), set_staff_readers('staff_breakages', 'team'),
  set_restaurant_rules('staff_disciplinary_actions', 'settings'), set_staff_readers('staff_disciplinary_actions', 'team');

-- Who leads a shift charges others, not themselves.
drop policy if exists staff_breakages_not_own_insert on staff_breakages;
create policy staff_breakages_not_own_insert on staff_breakages as restrictive for insert to authenticated
  with check (user_id not in ((select auth.uid()), (select person_at_terminal())) or restaurant_id in (select places_to_change('settings')));
drop policy if exists staff_breakages_not_own_update on staff_breakages;
create policy staff_breakages_not_own_update on staff_breakages as restrictive for update to authenticated
  using (user_id not in ((select auth.uid()), (select person_at_terminal())) or restaurant_id in (select places_to_change('settings')));
drop policy if exists staff_breakages_not_own_delete on staff_breakages;
create policy staff_breakages_not_own_delete on staff_breakages as restrictive for delete to authenticated
  using (user_id not in ((select auth.uid()), (select person_at_terminal())) or restaurant_id in (select places_to_change('settings')));

-- Payroll books what it deducts, and a settled charge stays settled.
create or replace function guard_breakage() returns trigger language plpgsql as $$
begin
  if not is_client_write() then return new; end if;
  if tg_op = 'INSERT' then
    new.payroll_slip_id := null;
    new.deducted_at := null;
    return new;
  end if;
  if (new.recorded_by, new.payroll_slip_id, new.deducted_at)
      is distinct from (old.recorded_by, old.payroll_slip_id, old.deducted_at)
    or (old.payment_status <> 'pending_payroll_deduction'
      and (new.payment_status, new.amount_charged, new.user_id) is distinct from (old.payment_status, old.amount_charged, old.user_id))
  then
    raise exception 'This charge is settled already' using errcode = '42501';
  end if;
  return new;
end $$;

-- A charge that is deleted leaves the payslip that was going to deduct it. What was paid stays as it was.
create or replace function release_deleted_breakage() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_slip payroll_slips;
begin
  v_slip := drop_breakage_line(old.payroll_slip_id, old.id);
  if v_slip.id is null then return old; end if;
  perform write_payroll_audit(run, 'slip.adjusted', format('%s: the charge for "%s" was deleted',
    coalesce(v_slip.slip_meta ->> 'employee_name', 'Staff'), old.item_name), v_slip.net_pay)
  from payroll_runs run where run.id = v_slip.payroll_run_id;
  return old;
end $$;

-- What somebody was warned of can't be rewritten afterwards; only how it went on is added.
create or replace function guard_disciplinary_action() returns trigger language plpgsql as $$
begin
  if is_client_write() and (to_jsonb(new) - array['status', 'updated_at'] is distinct from to_jsonb(old) - array['status', 'updated_at']
    or old.status in ('resolved_satisfactory', 'dismissed')) then
    raise exception 'A notice stays as it was issued' using errcode = '42501';
  end if;
  return new;
end $$;

create or replace trigger trg_staff_breakages_guard before insert or update on staff_breakages
  for each row execute function guard_breakage();
create or replace trigger trg_staff_breakages_release before delete on staff_breakages
  for each row when (is_client_write()) execute function release_deleted_breakage();
create or replace trigger trg_disciplinary_actions_guard before update on staff_disciplinary_actions
  for each row execute function guard_disciplinary_action();
create or replace trigger trg_staff_breakages_member before insert or update of user_id, restaurant_id
  on staff_breakages for each row execute function require_team_member();
create or replace trigger trg_staff_breakages_sign before insert on staff_breakages
  for each row execute function sign_record('recorded_by');
create or replace trigger trg_staff_breakages_touch before update on staff_breakages
  for each row execute function touch_updated_at();
create or replace trigger trg_disciplinary_actions_member before insert or update of user_id, restaurant_id
  on staff_disciplinary_actions for each row execute function require_team_member();
create or replace trigger trg_disciplinary_actions_sign before insert on staff_disciplinary_actions
  for each row execute function sign_record('issued_by');
create or replace trigger trg_disciplinary_actions_touch before update on staff_disciplinary_actions
  for each row execute function touch_updated_at();
