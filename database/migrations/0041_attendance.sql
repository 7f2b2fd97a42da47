-- Who works when, who is here, who is away, and what they tell each other.

create table if not exists shifts (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  starts_at timestamptz not null,
  ends_at timestamptz not null,
  label text,
  note text,
  check (must(ends_at > starts_at, 'A shift ends after it starts')),
  unique (restaurant_id, id)
);
create index if not exists shifts_week_idx on shifts (restaurant_id, starts_at);
create index if not exists shifts_user_idx on shifts (user_id, starts_at);

-- Only functions write these: nobody sets a clock by hand.
create table if not exists time_entries (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles,
  shift_id uuid,
  clock_in timestamptz not null default now(),
  clock_out timestamptz,
  is_gps_verified boolean not null default false,
  clock_in_distance_m numeric(10, 1),
  clock_out_distance_m numeric(10, 1),
  device_info text,
  note text,
  check (clock_out >= clock_in),
  foreign key (restaurant_id, shift_id) references shifts (restaurant_id, id) on delete set null (shift_id)
);
-- Two taps on the clock may arrive at the same moment: the index lets one win.
create unique index if not exists time_entries_one_open on time_entries (restaurant_id, user_id) where clock_out is null;
create index if not exists time_entries_period_idx on time_entries (restaurant_id, clock_in);
create index if not exists time_entries_user_idx on time_entries (user_id, clock_in);
create index if not exists time_entries_shift_idx on time_entries (shift_id);

-- For somebody whose phone can't tell where they are. The reason stays with the entry and in the audit log.
create or replace function manager_clock_override(p_restaurant uuid, p_user_id uuid, p_action text, p_reason text)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_reason text := btrim(p_reason);
begin
  perform require_permission(p_restaurant, 'team', 'Only those who lead the team can clock others in and out');
  if coalesce(v_reason, '') = '' then raise exception 'Enter a short reason for the attendance override'; end if;
  if p_action = 'clock_in' then
    if not exists (select from memberships where restaurant_id = p_restaurant and user_id = p_user_id and active) then
      raise exception 'This person is not on the team';
    end if;
    insert into time_entries (restaurant_id, user_id, device_info, note)
    values (p_restaurant, p_user_id, 'manager_override', v_reason)
    on conflict (restaurant_id, user_id) where clock_out is null do nothing;
    if not found then raise exception 'This person is on the clock already'; end if;
  elsif p_action = 'clock_out' then
    update time_entries set clock_out = now(), device_info = 'manager_override', note = concat_ws(' · ', note, v_reason)
    where restaurant_id = p_restaurant and user_id = p_user_id and clock_out is null;
    if not found then raise exception 'This person is not on the clock'; end if;
  else
    raise exception 'Choose clock_in or clock_out';
  end if;
  perform write_audit(p_restaurant, 'attendance.' || p_action, 'profile', p_user_id, v_reason);
end $$;

create table if not exists staff_leaves (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  leave_type text not null
    check (leave_type in ('annual', 'sick', 'casual', 'emergency', 'unpaid', 'maternity_paternity', 'other')),
  start_date date not null,
  end_date date not null,
  days integer not null,
  reason text not null check (btrim(reason) <> ''),
  emergency_contact text,
  document_url text,
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected', 'cancelled')),
  reviewed_by uuid references profiles on delete set null,
  reviewed_at timestamptz,
  reviewer_notes text,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  check (must(end_date >= start_date, 'A leave ends after it starts'))
);
create index if not exists staff_leaves_restaurant_idx on staff_leaves (restaurant_id, start_date);
create index if not exists staff_leaves_user_idx on staff_leaves (user_id, start_date);

create table if not exists staff_incident_reports (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references profiles on delete cascade,
  report_type text not null check (report_type in ('issue', 'sos', 'maintenance', 'safety', 'dispute', 'other')),
  urgency text not null default 'medium' check (urgency in ('low', 'medium', 'urgent', 'emergency_sos')),
  title text not null check (btrim(title) <> ''),
  description text,
  location_or_station text,
  attachment_url text,
  status text not null default 'open' check (status in ('open', 'resolved')),
  resolved_by uuid references profiles on delete set null,
  created_at timestamptz not null default now()
);
create index if not exists staff_incident_reports_restaurant_idx on staff_incident_reports (restaurant_id, created_at);
create index if not exists staff_incident_reports_user_idx on staff_incident_reports (user_id);

create table if not exists shift_handovers (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  author_name text not null,
  summary text not null check (btrim(summary) <> ''),
  cash_notes text,
  stock_notes text,
  open_issues text,
  created_at timestamptz not null default now()
);
create index if not exists shift_handovers_restaurant_idx on shift_handovers (restaurant_id, created_at);

select set_restaurant_rules('shifts', 'team'),
  set_restaurant_rules('time_entries'), set_staff_readers('time_entries', 'team', 'payroll'),
  set_restaurant_rules('staff_leaves'), set_staff_readers('staff_leaves', 'team'),
  set_restaurant_rules('staff_incident_reports'), set_staff_readers('staff_incident_reports', 'team'),
  set_restaurant_rules('shift_handovers');
create or replace trigger trg_shifts_member before insert or update of user_id, restaurant_id
  on shifts for each row execute function require_team_member();
