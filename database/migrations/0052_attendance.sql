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

-- The server's clock was ahead when somebody came, and has been put right since: he still goes home, with no hours.
create or replace function end_shift_after_it_began() returns trigger language plpgsql as $$
begin
  new.clock_out := new.clock_in;
  return new;
end $$;
create or replace trigger end_after_it_began before update of clock_out on time_entries
  for each row when (new.clock_out < new.clock_in) execute function end_shift_after_it_began();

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
    update time_entries set clock_out = greatest(now(), clock_in), device_info = 'manager_override', note = concat_ws(' · ', note, v_reason)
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
  check (must(end_date >= start_date, 'A leave ends after it starts')),
  check (must(length(concat(reason, emergency_contact, reviewer_notes)) <= 6000, 'This text is too long'))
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
  created_at timestamptz not null default now(),
  -- A call for help goes to every device of the restaurant.
  check (must(length(concat(title, description, location_or_station)) <= 6000, 'This text is too long'))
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
  created_at timestamptz not null default now(),
  check (must(length(concat(summary, cash_notes, stock_notes, open_issues)) <= 12000, 'This text is too long'))
);
create index if not exists shift_handovers_restaurant_idx on shift_handovers (restaurant_id, created_at);

select set_restaurant_rules('shifts', 'team'),
  set_restaurant_rules('time_entries'), set_restaurant_rules('shift_handovers');
-- Whoever works there reads his clock with any password.
drop policy if exists time_entries_select on time_entries;
create policy time_entries_select on time_entries for select to authenticated
  using ((user_id = (select own_id()) and (restaurant_id in (select my_restaurants()) or is_open_to_password(restaurant_id)))
    or restaurant_id in (select my_restaurants_with('team', 'payroll')));
create or replace trigger trg_shifts_member before insert or update of user_id, restaurant_id
  on shifts for each row execute function require_team_member('active');

-- The roster ----------------------------------------------------------------------------------

-- Copies the shifts of a stretch of time to a later one, at the same hours of the clock, and answers how many.
-- What is there already isn't copied again, so a second tap adds nothing.
create or replace function copy_shifts(p_restaurant uuid, p_from timestamptz, p_to timestamptz, p_offset interval)
returns integer language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_zone text := restaurant_tz(p_restaurant);
  -- What is noted for a day was meant for that day.
  v_own text[] := '{id, starts_at, ends_at, note}';
  v_count integer;
begin
  perform require_permission(p_restaurant, 'team', 'Only those who lead the team plan its shifts');
  perform may_change(p_restaurant, 'team');
  if p_to - p_from > interval '32 days' then raise exception 'Copy a month at most'; end if;
  perform pg_advisory_xact_lock(hashtextextended('shifts of ' || p_restaurant, 0));
  execute format($sql$
    insert into shifts (starts_at, ends_at, %s)
    select distinct moved.starts_at, moved.ends_at, %s
    from shifts s
    -- Who has left is not planned any more.
    join memberships m on m.restaurant_id = s.restaurant_id and m.user_id = s.user_id and m.active
    cross join lateral (select
      (s.starts_at at time zone $1 + $2) at time zone $1 as starts_at,
      (s.ends_at at time zone $1 + $2) at time zone $1 as ends_at) moved
    where s.restaurant_id = $3 and s.starts_at >= $4 and s.starts_at < $5 and moved.ends_at > moved.starts_at
      and not exists (
        select from shifts there
        where there.restaurant_id = s.restaurant_id and there.user_id = s.user_id
          and there.starts_at = moved.starts_at and there.ends_at = moved.ends_at)
  $sql$, columns_of('shifts', v_own), columns_of('shifts', v_own, 's.%I'))
  using v_zone, p_offset, p_restaurant, p_from, p_to;
  get diagnostics v_count = row_count;
  return v_count;
end $$;

create or replace function create_shift_handover(p_restaurant_id uuid, p_summary text, p_cash_notes text default null,
  p_stock_notes text default null, p_open_issues text default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid;
begin
  if not exists (select from my_workplaces() id where id = p_restaurant_id) then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  if coalesce(btrim(p_summary), '') = '' then raise exception 'Say in a few words how the shift went'; end if;
  insert into shift_handovers (restaurant_id, author_name, summary, cash_notes, stock_notes, open_issues)
  select p_restaurant_id, coalesce(full_name, username, 'Staff'), btrim(p_summary),
    nullif(btrim(p_cash_notes), ''), nullif(btrim(p_stock_notes), ''), nullif(btrim(p_open_issues), '')
  from profiles where id = person_at_terminal()
  returning id into v_id;
  return v_id;
end $$;

-- The clock -----------------------------------------------------------------------------------

-- The rules that owners set for clocking in, with the defaults that the screens show.
create or replace function attendance_rules(p_restaurant uuid, out lat double precision, out lng double precision,
  out radius_m numeric, out is_enforced boolean, out needs_shift boolean, out buffer_minutes numeric)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_place restaurants;
  v_rules jsonb;
begin
  select * into v_place from restaurants where id = p_restaurant;
  -- Numbers may have been stored as texts; what is neither counts as not set.
  select coalesce(jsonb_object_agg(key, value), '{}') into v_rules
  from jsonb_each_text(case when jsonb_typeof(v_place.settings -> 'location') = 'object'
    then v_place.settings -> 'location' else '{}' end)
  where value ~ '^\s*-?[0-9]{1,9}(\.[0-9]+)?\s*$' or value in ('true', 'false');
  lat := coalesce((v_rules ->> 'lat')::double precision, v_place.lat);
  lng := coalesce((v_rules ->> 'lng')::double precision, v_place.lng);
  radius_m := coalesce((v_rules ->> 'geofence_radius_meters')::numeric, 100);
  is_enforced := coalesce((v_rules ->> 'enforce_geofence') <> 'false', true);
  needs_shift := coalesce((v_rules ->> 'require_shift_to_clock_in') = 'true', false);
  buffer_minutes := coalesce((v_rules ->> 'shift_buffer_minutes')::numeric, 30);
end $$;

-- Metres between two places, along the ground.
create or replace function distance_m(p_lat double precision, p_lng double precision, p_other_lat double precision,
  p_other_lng double precision) returns numeric language sql immutable strict as $$
  select round((12742000 * asin(least(1, sqrt(
    sin(radians(p_other_lat - p_lat) / 2) ^ 2
    + cos(radians(p_lat)) * cos(radians(p_other_lat)) * sin(radians(p_other_lng - p_lng) / 2) ^ 2))))::numeric, 1)
$$;

-- The detail of a refusal names its kind, for the screen that explains what to do about it.
create or replace function clock_in_gps(p_restaurant uuid, p_lat double precision, p_lng double precision,
  p_device_info text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rules record := attendance_rules(p_restaurant);
  v_entry time_entries;
  v_distance numeric;
  v_shift uuid;
begin
  perform require_own_terminal();
  if not exists (select from memberships where user_id = auth.uid() and restaurant_id = p_restaurant and active) then
    raise exception 'You are not on the team of this restaurant' using errcode = '42501';
  end if;
  select * into v_entry from time_entries
  where restaurant_id = p_restaurant and user_id = auth.uid() and clock_out is null;
  -- A second tap, or a retry after a lost reply: the first clock-in stands.
  if found then return jsonb_build_object('distance_m', v_entry.clock_in_distance_m); end if;
  perform refuse_switched_off('attendance');

  if v_rules.lat is null or v_rules.lng is null then
    raise exception 'Clock-in is locked until a manager pins the restaurant location on the map.'
      using detail = 'location_not_set';
  end if;
  v_distance := distance_m(p_lat, p_lng, v_rules.lat, v_rules.lng);
  if v_rules.is_enforced and v_distance is null then
    raise exception 'Your phone has not told where you are.' using detail = 'gps_required';
  end if;
  if v_rules.is_enforced and v_distance > v_rules.radius_m then
    raise exception 'You are % m from the restaurant. Clock-in works within % m.', round(v_distance), round(v_rules.radius_m)
      using detail = 'outside_geofence';
  end if;
  select id into v_shift from shifts
  where restaurant_id = p_restaurant and user_id = auth.uid() and ends_at > now()
    and starts_at <= now() + v_rules.buffer_minutes * interval '1 minute'
  order by starts_at limit 1;
  if v_rules.needs_shift and v_shift is null then
    raise exception 'You have no shift that begins within % minutes.', round(v_rules.buffer_minutes) using detail = 'no_shift';
  end if;

  insert into time_entries (restaurant_id, user_id, shift_id, is_gps_verified, clock_in_distance_m, device_info)
  values (p_restaurant, auth.uid(), v_shift, coalesce(v_distance <= v_rules.radius_m, false), v_distance,
    left(p_device_info, 120))
  on conflict do nothing;
  return jsonb_build_object('distance_m', v_distance);
end $$;

create or replace function clock_out_gps(p_restaurant uuid, p_lat double precision, p_lng double precision,
  p_device_info text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rules record := attendance_rules(p_restaurant);
  v_entry time_entries;
begin
  perform require_own_terminal();
  update time_entries
  set clock_out = greatest(now(), clock_in), clock_out_distance_m = distance_m(p_lat, p_lng, v_rules.lat, v_rules.lng)
  where restaurant_id = p_restaurant and user_id = auth.uid() and clock_out is null
  returning * into v_entry;
  if not found then
    -- The reply to the first try may have got lost.
    select * into v_entry from time_entries
    where restaurant_id = p_restaurant and user_id = auth.uid() and (is_recent(clock_out, '2 minutes') or clock_out > now())
    order by clock_out desc limit 1;
    if not found then raise exception 'You are not clocked in'; end if;
  end if;
  return jsonb_build_object('hours', round(extract(epoch from v_entry.clock_out - v_entry.clock_in) / 3600, 2));
end $$;

-- Leave ---------------------------------------------------------------------------------------

-- Owners and managers decide about everybody, other leaders about the people who report to them.
create or replace function may_decide_leave(p_restaurant uuid, p_user uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return has_restaurant_permission(p_restaurant, 'settings')
    or has_restaurant_role(p_restaurant, array['restaurant_admin', 'manager'])
    or (has_restaurant_access(p_restaurant) and is_own_terminal() and exists (
      select from memberships where restaurant_id = p_restaurant and user_id = p_user and supervisor_id = auth.uid()));
end $$;

alter table staff_leaves enable row level security;
drop policy if exists staff_leaves_select on staff_leaves;
create policy staff_leaves_select on staff_leaves for select to authenticated
  using ((user_id = (select own_id()) and is_open_to_password(restaurant_id)) or may_decide_leave(restaurant_id, user_id));

create or replace function request_leave(p_restaurant uuid, p_leave_type text, p_start date, p_end date, p_reason text,
  p_emergency_contact text default null, p_document text default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid;
begin
  perform require_own_terminal();
  -- Taps that follow each other closely wait here, and find the first one's request.
  perform from memberships where user_id = auth.uid() and restaurant_id = p_restaurant and active for update;
  if not found then
    raise exception 'You are not on the team of this restaurant' using errcode = '42501';
  end if;
  if p_end - p_start > 730 then raise exception 'Ask for two years at most'; end if;
  if coalesce(btrim(p_reason), '') = '' then raise exception 'Please provide a reason for the leave request'; end if;
  -- Where storage refused the paper, the request carries it whole.
  if p_document not like 'data:%' and p_document not like p_restaurant || '/' || auth.uid() || '/%' then
    raise exception 'This paper is not yours';
  end if;
  select id into v_id from staff_leaves
  where restaurant_id = p_restaurant and user_id = auth.uid() and status = 'pending'
    and (leave_type, start_date, end_date, reason) = (p_leave_type, p_start, p_end, btrim(p_reason));
  if found then return v_id; end if;
  insert into staff_leaves (restaurant_id, user_id, leave_type, start_date, end_date, days, reason, emergency_contact,
    document_url)
  values (p_restaurant, auth.uid(), p_leave_type, p_start, p_end, p_end - p_start + 1, btrim(p_reason),
    nullif(btrim(p_emergency_contact), ''), p_document)
  returning id into v_id;
  return v_id;
end $$;

create or replace function cancel_leave(p_leave uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_leave staff_leaves;
begin
  perform require_own_terminal();
  select * into v_leave from staff_leaves where id = p_leave and user_id = auth.uid() for update;
  if not found then raise exception 'This request does not exist'; end if;
  if v_leave.status = 'cancelled' then return; end if;
  if v_leave.status <> 'pending' then raise exception 'This request was % in the meantime', v_leave.status; end if;
  update staff_leaves set status = 'cancelled', updated_at = now() where id = p_leave;
end $$;

create or replace function review_leave(p_leave uuid, p_decision text, p_notes text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_leave staff_leaves;
begin
  select * into v_leave from staff_leaves where id = p_leave for update;
  if not found or not may_decide_leave(v_leave.restaurant_id, v_leave.user_id) then
    raise exception 'This request does not exist';
  end if;
  if p_decision is null or p_decision not in ('approved', 'rejected') then
    raise exception 'A request is approved or rejected';
  end if;
  if v_leave.status = p_decision and v_leave.reviewed_by = person_at_terminal() then return; end if;
  if v_leave.status <> 'pending' then raise exception 'This request was % in the meantime', v_leave.status; end if;
  if p_decision = 'rejected' and coalesce(btrim(p_notes), '') = '' then
    raise exception 'Say why the request is rejected';
  end if;
  update staff_leaves set status = p_decision, reviewed_by = person_at_terminal(), reviewed_at = now(), updated_at = now(),
    reviewer_notes = nullif(btrim(p_notes), '')
  where id = p_leave;
end $$;

-- What the caller decides about: the requests that wait, or those that are settled, newest first.
-- Every count of "leave to decide" is a count of these rows.
create or replace function team_leaves(p_restaurant uuid, p_is_pending boolean default true)
returns table (id uuid, user_id uuid, full_name text, username text, avatar_url text, role text, leave_type text,
  start_date date, end_date date, days integer, reason text, emergency_contact text, document_url text, status text,
  reviewer_name text, reviewed_at timestamptz, reviewer_notes text, created_at timestamptz)
language sql stable security definer set search_path = public, pg_temp as $$
  select l.id, l.user_id, p.full_name, p.username, p.avatar_url, m.role, l.leave_type, l.start_date, l.end_date, l.days,
    l.reason, l.emergency_contact, l.document_url, l.status, r.full_name, l.reviewed_at, l.reviewer_notes, l.created_at
  from staff_leaves l
  join profiles p on p.id = l.user_id
  left join profiles r on r.id = l.reviewed_by
  left join memberships m on m.restaurant_id = l.restaurant_id and m.user_id = l.user_id
  where l.restaurant_id = p_restaurant and (l.status = 'pending') = p_is_pending
    and may_decide_leave(l.restaurant_id, l.user_id)
  order by l.created_at desc, l.id
$$;

-- Who is away, for every colleague. Why, only for the person and for who decides about it.
drop function if exists approved_leaves(uuid);
create or replace function approved_leaves(p_restaurant uuid)
returns table (id uuid, user_id uuid, full_name text, leave_type text, start_date date, end_date date, days integer, reason text)
language sql stable security definer set search_path = public, pg_temp as $$
  select l.id, l.user_id, coalesce(p.full_name, p.username), l.leave_type, l.start_date, l.end_date, l.days,
    case when (l.user_id = own_id() and is_open_to_password(l.restaurant_id)) or may_decide_leave(l.restaurant_id, l.user_id) then l.reason end
  from staff_leaves l join profiles p on p.id = l.user_id
  where l.restaurant_id = p_restaurant and l.status = 'approved' and has_restaurant_access(p_restaurant)
  order by l.start_date, l.id
$$;

-- Incidents -----------------------------------------------------------------------------------

-- At a colleague's terminal its writer finds what he has reported there.
alter table staff_incident_reports add column if not exists signed_in_as uuid default auth.uid();
-- A call for help is for every colleague at once; other reports are for those who lead the team, and for whoever their
-- sender reports to.
alter table staff_incident_reports enable row level security;
drop policy if exists staff_incident_reports_select on staff_incident_reports;
create policy staff_incident_reports_select on staff_incident_reports for select to authenticated
  using (((user_id = (select own_id()) or (user_id = (select reader_id()) and signed_in_as = (select auth.uid())))
      and (restaurant_id in (select my_restaurants()) or is_open_to_password(restaurant_id)))
    or (report_type = 'sos' and restaurant_id in (select my_restaurants()))
    -- A call for help sounds at every terminal.
    or (report_type = 'sos' and status = 'open' and restaurant_id = (select terminals_restaurant()))
    or restaurant_id in (select my_restaurants_with('team'))
    or (user_id, restaurant_id) in (select m.user_id, m.restaurant_id from memberships m
      where m.supervisor_id = (select own_id()) and m.restaurant_id in (select my_restaurants())));
drop policy if exists staff_incident_reports_insert on staff_incident_reports;
create policy staff_incident_reports_insert on staff_incident_reports for insert to authenticated
  with check (user_id = (select person_at_terminal()) and restaurant_id in (select my_restaurants())
    and status = 'open' and resolved_by is null);
select publish_changes('staff_incident_reports', false);

create or replace function resolve_incident(p_report uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_report staff_incident_reports;
begin
  select * into v_report from staff_incident_reports where id = p_report for update;
  if not has_restaurant_access(v_report.restaurant_id) or not is_own_terminal() or not exists (select from memberships
    where restaurant_id = v_report.restaurant_id and user_id = v_report.user_id and supervisor_id = auth.uid()) then
    perform require_permission(v_report.restaurant_id, 'team', 'Only those who lead the team settle a report');
  end if;
  if v_report.status = 'resolved' then return; end if;
  -- A call for help is called off by its sender as well. What else somebody reports is for another one to settle.
  if v_report.report_type <> 'sos' and is_own_matter(v_report.restaurant_id, v_report.user_id) then
    raise exception 'Somebody else settles your own report' using errcode = '42501';
  end if;
  update staff_incident_reports set status = 'resolved', resolved_by = person_at_terminal() where id = p_report;
end $$;

grant execute on function manager_clock_override, copy_shifts, create_shift_handover, clock_in_gps, clock_out_gps,
  may_decide_leave, request_leave, cancel_leave, review_leave, team_leaves, approved_leaves, resolve_incident
  to authenticated;
