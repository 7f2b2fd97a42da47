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
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, payroll_run_id) references payroll_runs (restaurant_id, id),
  foreign key (restaurant_id, payroll_slip_id) references payroll_slips (restaurant_id, id)
);
create index if not exists payroll_payments_restaurant_idx on payroll_payments (restaurant_id, created_at);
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
