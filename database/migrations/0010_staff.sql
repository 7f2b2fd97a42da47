-- Who works at a restaurant, how they join, and the four digits by which they prove it at a shared terminal.

drop function if exists list_staff(uuid);
create or replace function list_staff(p_restaurant uuid)
returns table (user_id uuid, full_name text, username text, role text, category text, active boolean, phone text,
  avatar_url text, supervisor_id uuid, supervisor_name text, last_sign_in_at timestamptz, invited boolean,
  is_invitation_over boolean)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  -- Every terminal names its people; what is private goes to those who lead the team.
  v_leads boolean := has_restaurant_permission(p_restaurant, 'team');
begin
  if not is_terminal_of(p_restaurant) then return; end if;
  return query
    select m.user_id, case when m.invited_at is null then p.full_name end, p.username, m.role, m.category, m.active,
      case when v_leads and m.invited_at is null then p.phone end,
      case when m.invited_at is null then p.avatar_url end, m.supervisor_id, s.full_name,
      case when v_leads and m.invited_at is null then u.last_sign_in_at end, m.invited_at is not null,
      m.invitation_ended_at is not null
    from memberships m
    join profiles p on p.id = m.user_id
    join auth.users u on u.id = m.user_id
    left join profiles s on s.id = m.supervisor_id
    where m.restaurant_id = p_restaurant and (m.active or v_leads)
    -- Without ties: long lists are read in pages.
    order by p.full_name, p.username, p.id;
end $$;

-- Joining a team ------------------------------------------------------------------------------

-- What somebody with this role and these extras may do at a restaurant.
create or replace function permissions_at(p_restaurant uuid, p_role text, p_extras text[] default '{}') returns text[]
language sql stable security definer set search_path = public, pg_temp as $$
  select role_permissions(p_role,
    (select permissions from restaurant_role_templates where restaurant_id = p_restaurant and role = p_role), p_extras)
$$;

-- Whoever calls this puts the caller's claims back, or raises an error.
create or replace function act_as(p_user uuid) returns void language sql as $$
  select set_config('request.jwt.claims', jsonb_build_object('role', 'authenticated', 'sub', p_user)::text, true)
$$;

-- Nobody hands out, or takes over, more than he has: names of roles say little where roles are made to measure. A
-- colleague who has taken over a terminal needs the right himself: with the account's he would get at its people.
create or replace function require_own_permissions(p_restaurant uuid, p_keys text[]) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_own memberships := membership_in_force(p_restaurant);
  v_person constant uuid := person_at_terminal();
  v_caller constant text := current_setting('request.jwt.claims', true);
begin
  if v_person <> auth.uid() then
    perform act_as(v_person);
    perform require_own_permissions(p_restaurant, p_keys);
    perform set_config('request.jwt.claims', v_caller, true);
  end if;
  if has_restaurant_role(p_restaurant, array['restaurant_admin'])
    or p_keys <@ permissions_at(p_restaurant, v_own.role, v_own.extra_perms) then
    return;
  end if;
  raise exception 'This goes with permissions that you don''t have yourself. Ask an owner.' using errcode = '42501';
end $$;

-- Gives somebody a role here, with the extras that stay with the person. The defaults of those who serve and cook may be given
-- by everybody who may give the role, but not to oneself. Whoever makes a leader has all that one may do: he types his password.
-- Where somebody has the role already, others have decided that: he can be taken back and paid.
create or replace function require_assignable(p_restaurant uuid, p_user uuid, p_role text, p_extras text[] default '{}')
returns void language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_staff_right(p_restaurant, p_role);
  perform require_own_permissions(p_restaurant, array(
    select unnest(permissions_at(p_restaurant, p_role, p_extras))
    except select unnest(default_role_permissions(p_role))
      where not is_oneself(p_user) and (p_role in ('waiter', 'cashier', 'kitchen', 'bar') or exists (select from memberships
        where restaurant_id = p_restaurant and user_id = p_user and role = p_role))));
end $$;

-- Everybody leads those who serve and cook; only owners decide who else leads.
create or replace function require_staff_right(p_restaurant uuid, p_role text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant, 'team', 'Only those who lead the team can change it');
  if p_role not in ('waiter', 'cashier', 'kitchen', 'bar', 'supervisor')
    and not (p_role = 'manager' and has_restaurant_permission(p_restaurant, 'settings'))
    and not has_restaurant_role(p_restaurant, array['restaurant_admin']) then
    raise exception 'Only an owner can decide about this role' using errcode = '42501';
  end if;
end $$;

-- Name, password and PIN belong to a person's account and hold wherever they work. Whoever changes
-- them for somebody needs the right at every one of these places.
create or replace function may_change_account(p_restaurant uuid, p_user uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_member memberships;
begin
  -- A colleague at somebody's terminal is not that somebody.
  if is_own_terminal() and (p_user = auth.uid() or is_platform_admin()) then return true; end if;
  if not exists (select from memberships where user_id = p_user and restaurant_id = p_restaurant and invited_at is null)
    or (select platform_role from profiles where id = p_user) <> 'user'
    -- The platform pays a seller to the bank account that he names when he is signed in.
    or exists (select from grocery_sellers where user_id = p_user) then
    return false;
  end if;
  for v_member in select * from memberships where user_id = p_user and (active or restaurant_id = p_restaurant) loop
    perform require_staff_right(v_member.restaurant_id, v_member.role),
      require_own_permissions(v_member.restaurant_id,
        permissions_at(v_member.restaurant_id, v_member.role, v_member.extra_perms));
  end loop;
  return true;
exception when insufficient_privilege or no_data_found then
  return false;
end $$;

create or replace function has_worked_at(p_restaurant uuid, p_user uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return exists (select from time_entries where restaurant_id = p_restaurant and user_id = p_user)
    or exists (select from payroll_slips where restaurant_id = p_restaurant and user_id = p_user);
end $$;

-- Somebody who has an account already is invited and says yes or no, whichever way the row was
-- written. An account that was just made for the restaurant, and people whom the caller employs
-- wherever they work, join at once.
create or replace function ask_before_joining() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if auth.uid() is null then return new; end if;
  if is_platform_admin() then
    if new.active and not exists (select from memberships
      where user_id = new.user_id and restaurant_id = new.restaurant_id and active and role = new.role) then
      perform refuse_anothers_password(new.user_id, new.restaurant_id);
    end if;
    return new;
  end if;
  if tg_op = 'UPDATE' then
    if (new.user_id, new.restaurant_id) is distinct from (old.user_id, old.restaurant_id) then
      raise exception 'A place on the team stays with its person' using errcode = '42501';
    end if;
    if old.invited_at is not null and old.user_id <> auth.uid()
      and (new.active or (new.invited_at is null and not has_worked_at(old.restaurant_id, old.user_id))) then
      raise exception 'This person has not accepted the invitation yet' using errcode = '42501';
    end if;
    -- Who left and works for somebody else now is asked again.
    if new.active and not old.active and old.invited_at is null and old.user_id <> auth.uid() and exists (
      select from memberships where user_id = old.user_id and active
        and not has_restaurant_role(restaurant_id, array['restaurant_admin'])) then
      new.invited_at := now();
      new.active := false;
    end if;
    return new;
  end if;

  new.invited_at := null;
  if new.user_id <> auth.uid()
    and not exists (select from memberships where user_id = new.user_id and restaurant_id = new.restaurant_id)
    and not exists (select from auth.users where id = new.user_id and created_at = now())
    and not ((select platform_role from profiles where id = new.user_id) = 'user' and (
      select bool_and(has_restaurant_role(restaurant_id, array['restaurant_admin']))
      from memberships where user_id = new.user_id and active) is true)
  then
    new.invited_at := now();
    new.active := false;
  end if;
  return new;
end $$;
create or replace trigger ask_before_joining before insert or update on memberships
  for each row execute function ask_before_joining();

-- The screens' functions ask for this, and write it down. Whoever changes the table by hand comes no further, and no more quietly.
create or replace function guard_members() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform may_change(coalesce(new.restaurant_id, old.restaurant_id), 'team');
  if tg_op <> 'DELETE' and new.extra_perms <> coalesce(old.extra_perms, '{}') then
    perform refuse_locked_change(new.restaurant_id, 'team.roles', 'the permissions of roles');
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger guard_members before insert or update or delete on memberships
  for each row when (is_client_write()) execute function guard_members();

create or replace function watch_members() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_old constant jsonb := coalesce(to_jsonb(old), '{}');
  v_new constant jsonb := coalesce(to_jsonb(new), '{}');
  v_member constant memberships := coalesce(new, old);
begin
  if old.role = any (owner_roles()) then perform require_remaining_owner(v_member.restaurant_id, v_member.user_id); end if;
  -- What the platform's people do is written down as theirs.
  if not is_platform_admin() then
    perform write_audit(v_member.restaurant_id, 'team.by_hand', 'profile', v_member.user_id, null, (
      select jsonb_object_agg(key, jsonb_build_object('from', v_old -> key, 'to', v_new -> key))
      from unnest('{role,active,extra_perms,supervisor_id,invited_at}'::text[]) key where v_old -> key is distinct from v_new -> key));
  end if;
  return null;
end $$;
create or replace trigger watch_members after insert or update or delete on memberships
  for each row when (is_client_write()) execute function watch_members();

-- Adds somebody who has an account, by the name they sign in with.
create or replace function invite_staff(p_restaurant uuid, p_username text, p_role text, p_category text default null)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid;
  v_member memberships;
begin
  perform require_assignable(p_restaurant, null, p_role);
  select id into v_user from profiles where username = lower(btrim(p_username));
  if v_user is null then raise exception 'Nobody has the username "%"', btrim(p_username); end if;
  select * into v_member from memberships where user_id = v_user and restaurant_id = p_restaurant for update;
  if v_member.invited_at is not null then
    -- Invited again, somebody gets what the second invitation says.
    if (v_member.role, v_member.category) is distinct from (p_role, p_category) then
      perform require_staff_right(p_restaurant, v_member.role),
        require_assignable(p_restaurant, v_user, p_role, v_member.extra_perms);
      update memberships set role = p_role, category = p_category where id = v_member.id;
      perform write_audit(p_restaurant, 'team.invite', 'profile', v_user, null, jsonb_build_object('role', p_role));
    end if;
    update memberships set invited_at = now(), invitation_ended_at = null
    where id = v_member.id and invitation_ended_at is not null;
    return;
  end if;
  if found then raise exception 'This person is already on the team'; end if;
  insert into memberships (user_id, restaurant_id, role, category) values (v_user, p_restaurant, p_role, p_category);
  perform write_audit(p_restaurant, 'team.invite', 'profile', v_user, null, jsonb_build_object('role', p_role));
end $$;

create or replace function own_invitations()
returns table (restaurant_id uuid, restaurant_name text, role text, invited_at timestamptz)
language sql security definer set search_path = public, pg_temp as $$
  -- Screens ask at every start, also right after somebody has chosen a password.
  select keep_own_password();
  select r.id, r.name, m.role, m.invited_at from memberships m join restaurants r on r.id = m.restaurant_id
  where m.user_id = own_id() and m.invited_at is not null and m.invitation_ended_at is null order by m.invited_at
$$;

-- Of an invitation that came to nothing no trace is left. But who was asked to come back has hours and wages here.
create or replace function end_invitation(p_member memberships) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if has_worked_at(p_member.restaurant_id, p_member.user_id) then
    update memberships set invited_at = null, invitation_ended_at = null where id = p_member.id;
  else
    delete from memberships where id = p_member.id;
  end if;
end $$;

create or replace function answer_invitation(p_restaurant uuid, p_accepts boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_member memberships;
begin
  perform require_own_terminal();
  select * into v_member from memberships where user_id = auth.uid() and restaurant_id = p_restaurant for update;
  if v_member.active or (not found and not p_accepts) then return; end if;
  if v_member.invited_at is null or v_member.invitation_ended_at is not null then
    raise exception 'This invitation was taken back';
  end if;
  -- Whoever reads a mail says no, too. With a username he needs no other password for that.
  if p_accepts or has_mail_address(auth.uid()) then perform require_own_password(p_restaurant); end if;
  if p_accepts then
    update memberships set active = true, invited_at = null where id = v_member.id;
  else
    perform end_invitation(v_member);
  end if;
  perform write_audit(p_restaurant, case when p_accepts then 'team.join' else 'team.decline' end, 'profile', auth.uid());
end $$;

-- PINs ----------------------------------------------------------------------------------------

-- A person has one PIN, wherever they work.
create table if not exists staff_pins (
  user_id uuid primary key references auth.users on delete cascade,
  set_by uuid references auth.users on delete set null,
  pin_hash text not null,
  changes integer not null default 1,
  changes_since timestamptz not null default now(),
  changes_today integer not null default 1,
  today_since timestamptz not null default now()
);
-- Which of 64 heaps the PIN lies in, so that a terminal compares it with a few of the team's. It tells less than the hash, which
-- a computer opens in seconds. Null until an older PIN is entered again.
alter table staff_pins add column if not exists heap smallint;
create or replace function pin_heap(p_pin text) returns smallint language sql immutable as $$
  select get_byte(sha256(convert_to('pin ' || p_pin, 'UTF8')), 0)::smallint % 64::smallint
$$;
alter table staff_pins enable row level security;
revoke all on staff_pins from anon, authenticated;

-- Counted for the terminal, for the restaurant, and for the person who was picked: whoever guesses may have many terminals, and
-- make accounts. Zeros stand for any person, or any terminal.
create table if not exists staff_pin_failures (
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null,
  session_id uuid not null default '00000000-0000-0000-0000-000000000000',
  failures integer not null default 1,
  failed_at timestamptz not null default now(),
  -- Slips are forgiven within minutes, but not a guess every few minutes all day long.
  failures_today integer not null default 1,
  today_since timestamptz not null default now(),
  blocked_until timestamptz,
  primary key (restaurant_id, user_id, session_id)
);
alter table staff_pin_failures drop constraint if exists staff_pin_failures_user_id_fkey;
alter table staff_pin_failures enable row level security;
revoke all on staff_pin_failures from anon, authenticated;

-- Who has entered his PIN at a terminal. Wrong ones that somebody types elsewhere don't keep him out there.
create table if not exists terminal_regulars (
  terminal_id uuid not null,
  user_id uuid not null references auth.users on delete cascade,
  seen_at timestamptz not null default now(),
  primary key (terminal_id, user_id)
);
alter table terminal_regulars enable row level security;
revoke all on terminal_regulars from anon, authenticated;

-- Whose PIN counts here: the team's, and the caller's own where somebody of the head office stands at an outlet.
create or replace function pin_holders(p_restaurant uuid) returns setof memberships
language sql stable security definer set search_path = public, pg_temp as $$
  select distinct on (m.user_id) m.* from restaurants r
  join memberships m on m.restaurant_id = r.id or (m.restaurant_id = r.parent_franchise_id and m.user_id = auth.uid())
  where r.id = p_restaurant and m.active and is_in_use(m.user_id)
  order by m.user_id, m.restaurant_id <> r.id
$$;

-- The one place that compares PINs: the active member whose PIN it is, or the sentence to show.
-- It never raises, because that would take back the count of failures. `p_elsewhere`: where else the terminal may stand.
drop function if exists match_staff_pin(uuid, text, uuid);
create or replace function match_staff_pin(p_restaurant uuid, p_pin text, p_user uuid, p_elsewhere uuid[] default '{}',
  out member memberships, out refusal text)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_any constant uuid := '00000000-0000-0000-0000-000000000000';
  v_terminal constant uuid := coalesce(own_terminal_id(), auth.uid());
  v_here_until timestamptz;
  v_others_until timestamptz;
  v_found uuid[];
begin
  if not coalesce(p_restaurant = any (p_elsewhere) or is_terminal_of(p_restaurant), false) then
    refusal := 'You have no access to this restaurant';
    return;
  end if;
  -- Whoever has copied a sign-in that the next PIN has replaced gets it back by none, and doesn't guess in the terminal's name.
  -- Only a till that has lost the answer asks again with it, for its new one.
  if current_setting('terminal.gets_sign_in', true) is distinct from 'yes'
    and exists (select from terminal_locks where session_id = own_session_id() and next_id is not null) then
    refusal := 'This sign-in has ended. Sign in again.';
    return;
  end if;
  -- Guesses wait for each other, or many at once would slip past the count.
  perform pg_advisory_xact_lock(hashtextextended('pins at ' || p_restaurant, 0));
  select max(blocked_until) filter (where session_id = v_terminal), max(blocked_until) filter (where session_id = v_any)
  into v_here_until, v_others_until from staff_pin_failures
  where restaurant_id = p_restaurant
    and (user_id, session_id) in ((v_any, v_terminal), (v_any, v_any), (coalesce(p_user, v_any), v_any))
    -- No block lasts longer than an hour. One that ends later was set while the clock was ahead.
    and blocked_until > now() and blocked_until <= now() + interval '1 hour';
  if v_here_until is not null then
    refusal := format('Too many wrong PINs. Try again in %s seconds.', ceil(extract(epoch from v_here_until - now())));
    return;
  end if;

  v_found := array(
    -- First the team, then the hashes: to compare those of a whole server takes seconds.
    with team as materialized (
      select distinct on (m.user_id) m.id, s.pin_hash
      from unnest(p_restaurant || p_elsewhere) place, pin_holders(place) m join staff_pins s on s.user_id = m.user_id
      where coalesce(s.heap = pin_heap(p_pin), true) and (p_user is null or m.user_id = p_user) and (v_others_until is null or m.user_id = auth.uid()
        or exists (select from terminal_regulars where terminal_id = v_terminal and user_id = m.user_id))
      order by m.user_id, place <> p_restaurant)
    select id from team where pin_hash = extensions.crypt(p_pin, pin_hash));
  if cardinality(v_found) = 1 then
    select * into member from memberships where id = v_found[1];
    update staff_pins set heap = pin_heap(p_pin) where user_id = member.user_id and heap is null;
    insert into terminal_regulars (terminal_id, user_id) values (v_terminal, member.user_id)
    on conflict (terminal_id, user_id) do update set seen_at = now() where not is_recent(terminal_regulars.seen_at, '1 day');
    -- Most terminals begin anew within weeks.
    if found then delete from terminal_regulars where seen_at < now() - interval '90 days'; end if;
    return;
  end if;
  if cardinality(v_found) > 1 then
    refusal := 'More than one person has this PIN. One of them needs a new one.';
    return;
  end if;

  -- A right PIN in between forgives nothing, or people could guess between entries of their own.
  -- Time does: one slip every three minutes.
  insert into staff_pin_failures as known (restaurant_id, user_id, session_id)
  select p_restaurant, person, terminal from (values (v_any, v_terminal), (v_any, v_any), (p_user, v_any)) counted (person, terminal)
  -- What was compared with the regulars of one terminal says nothing of the others.
  where person is not null and (terminal = v_terminal or v_others_until is null)
  on conflict (restaurant_id, user_id, session_id) do update set failed_at = now(),
    failures_today = case when is_recent(known.today_since, '1 day') then known.failures_today + 1 else 1 end,
    today_since = case when is_recent(known.today_since, '1 day') then known.today_since else now() end,
    failures = 1 + greatest(0, known.failures - greatest(0, floor(extract(epoch from now() - known.failed_at) / 180))::integer);
  update staff_pin_failures set blocked_until = case
    -- So many a day are slips. From then on each costs an hour.
    when failures_today > a_day then now() + interval '1 hour'
    when failures >= allowed then now() + interval '30 seconds' * 2 ^ least(failures - allowed, 5) end
  from (values (v_any, v_terminal, 5, 30), (v_any, v_any, 25, 60), (p_user, v_any, 10, 30)) limits (person, terminal, allowed, a_day)
  where restaurant_id = p_restaurant and user_id = person and session_id = terminal and failed_at = now();
  perform write_audit(p_restaurant, 'pin.wrong', 'profile', auth.uid());
  refusal := case when v_others_until is null then 'Wrong PIN' else format(
    'Too many wrong PINs. Who is new at this terminal tries again in %s seconds, or signs in with the password.',
    ceil(extract(epoch from v_others_until - now()))) end;
end $$;

create or replace function terminal_person(p_user uuid, p_restaurant uuid, p_role text, p_category text, p_extra_perms text[])
returns jsonb language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('user_id', p_user, 'full_name', coalesce(full_name, username), 'username', username,
    'avatar_url', avatar_url, 'role', p_role, 'category', p_category, 'extra_perms', coalesce(p_extra_perms, '{}'),
    'restaurant_id', p_restaurant)
  -- Without a profile his account is deleted, and he still stands there.
  from (select) asked left join profiles on id = p_user
$$;

-- What a page of the version before has locked doesn't say where it stands: at any place where its account works, unless a
-- colleague has taken it over.
create or replace function places_of_old_lock() returns uuid[]
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(array_agg(m.restaurant_id), '{}') from terminal_locks l join memberships m on m.user_id = l.user_id and m.active
  where l.session_id = own_session_id() and l.is_place_guessed
    and not exists (select from terminal_people p where p.session_id = l.session_id)
$$;

-- With `p_takes_over` the terminal is that person's from now on. So is a locked one, whatever was asked: otherwise any
-- colleague's PIN would open the account.
drop function if exists verify_staff_pin(uuid, text, uuid);
create or replace function verify_staff_pin(p_restaurant_id uuid, p_pin text, p_user_id uuid default null,
  p_takes_over boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_elsewhere constant uuid[] := places_of_old_lock();
  v_match record := match_staff_pin(p_restaurant_id, p_pin, p_user_id, v_elsewhere);
  v_member memberships := v_match.member;
begin
  if v_match.refusal is not null then return jsonb_build_object('ok', false, 'error', v_match.refusal); end if;
  -- His PIN has told where it stands.
  if v_member.restaurant_id = any (v_elsewhere) then p_restaurant_id := v_member.restaurant_id; end if;
  delete from terminal_locks where session_id = own_session_id();
  if found or p_takes_over then perform hand_over_terminal(v_member); end if;
  return jsonb_build_object('ok', true, 'error', null) || terminal_person(v_member.user_id, p_restaurant_id, v_member.role,
    v_member.category, v_member.extra_perms);
end $$;

create or replace function check_restaurant_has_staff_pin(p_restaurant_id uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    'has_pin', is_terminal_of(p_restaurant_id) and exists (
      select from pin_holders(p_restaurant_id) m join staff_pins s on s.user_id = m.user_id),
    -- Null for whoever helps here without being on the team: his PIN wouldn't count.
    'own_pin', (select exists (select from staff_pins s where s.user_id = m.user_id)
      from pin_holders(p_restaurant_id) m where m.user_id = auth.uid() and is_terminal_of(p_restaurant_id)))
$$;

create or replace function set_staff_pin(p_pin text, p_restaurant_id uuid default null, p_user_id uuid default null)
returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := coalesce(p_user_id, auth.uid());
  v_pin staff_pins;
begin
  if v_user is distinct from auth.uid() then
    perform require_permission(p_restaurant_id, 'team', 'Only those who lead the team can set a colleague''s PIN');
    if not exists (
      select from memberships where restaurant_id = p_restaurant_id and user_id = v_user and invited_at is null) then
      raise exception 'This person is not on the team';
    end if;
    -- It would open every till where the person works.
  end if;
  if not may_change_account(p_restaurant_id, v_user) then
    raise exception 'This person sets the PIN themselves: it counts in more places or for more than you lead'
      using errcode = '42501';
  end if;
  if coalesce(p_pin, '') !~ '^[0-9]{4}$' then raise exception 'A PIN has exactly 4 digits'; end if;

  perform pg_advisory_xact_lock(hashtextextended('staff pins', 0));
  select * into v_pin from staff_pins where user_id = v_user;
  -- The refusal below tells that somebody has this PIN. Whoever changes theirs again and again is looking for it.
  if v_pin.changes >= 5 and is_recent(v_pin.changes_since, '1 hour') then
    raise exception 'This PIN was changed several times. Wait an hour before the next change.';
  end if;
  if v_pin.changes_today >= 10 and is_recent(v_pin.today_since, '1 day') then
    raise exception 'This PIN was changed ten times today. Wait until tomorrow before the next change.';
  end if;
  -- And whoever makes accounts could look for it with each of them.
  if exists (select from memberships where user_id = v_user and active
    and is_tried_too_often('new pins at ' || restaurant_id, 100, '1 day')) then
    raise exception 'Many PINs were set here today. Wait until tomorrow before the next change.';
  end if;
  if exists (
    with colleagues as materialized (
      select pin_hash from staff_pins where user_id <> v_user and coalesce(heap = pin_heap(p_pin), true) and user_id in (
        select theirs.user_id from memberships own join memberships theirs using (restaurant_id)
        where own.user_id = v_user and own.active and theirs.active))
    select from colleagues where pin_hash = extensions.crypt(p_pin, pin_hash)) then
    raise exception 'Choose a different PIN';
  end if;

  insert into staff_pins (user_id, set_by, heap, pin_hash)
  -- Four digits gain nothing from a slow hash, and a terminal compares the whole team's.
  values (v_user, person_at_terminal(), pin_heap(p_pin), extensions.crypt(p_pin, extensions.gen_salt('bf', 5)))
  on conflict (user_id) do update set heap = excluded.heap, pin_hash = excluded.pin_hash, set_by = excluded.set_by,
    changes = case when is_recent(v_pin.changes_since, '1 hour') then v_pin.changes + 1 else 1 end,
    changes_since = case when is_recent(v_pin.changes_since, '1 hour') then v_pin.changes_since else now() end,
    changes_today = case when is_recent(v_pin.today_since, '1 day') then v_pin.changes_today + 1 else 1 end,
    today_since = case when is_recent(v_pin.today_since, '1 day') then v_pin.today_since else now() end;
  -- Whoever knows a colleague's PIN acts in his name: the log tells who could, also after he has chosen another.
  perform write_audit(coalesce(p_restaurant_id, usual_restaurant(v_user)), 'team.pin', 'profile', v_user);
end $$;

-- Payments, notes and tickets keep the name that somebody had then. So does the log, where he calls himself by a colleague's.
create or replace function note_new_name() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform write_audit(usual_restaurant(new.id), 'team.name', 'profile', new.id, null,
    jsonb_build_object('from', old.full_name, 'to', new.full_name));
  return null;
end $$;
create or replace trigger note_new_name after update of full_name on profiles
  for each row when (auth.uid() is not null and new.full_name is distinct from old.full_name) execute function note_new_name();

-- Approvals on the spot -----------------------------------------------------------------------
-- A manager's PIN lets the person at this terminal do one thing, once.

create table if not exists action_approvals (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references auth.users on delete cascade,
  manager_id uuid not null references auth.users on delete cascade,
  -- The bill that it is for: it serves no other.
  order_id uuid,
  -- As the manager read it on the dialog, such as "Void item: Lassi".
  action text not null,
  permission text generated always as (case
    when lower(action) like '%void%' then 'void_order'
    when lower(action) like '%discount%' then 'discount'
    when lower(action) like '%refund%' then 'refund'
  end) stored,
  expires_at timestamptz not null default now() + interval '5 minutes',
  used_at timestamptz,
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade
);
-- Whose points it opens although somebody has changed their phone or e-mail: theirs alone, whoever is put on the bill afterwards.
alter table action_approvals add column if not exists guests uuid[];
create index if not exists action_approvals_open_idx on action_approvals (restaurant_id, user_id) where used_at is null;
alter table action_approvals enable row level security;
revoke all on action_approvals from anon, authenticated;

-- Uses up the caller's approval for what the permission covers on this bill and names the manager who gave it.
-- With a subject, only an approval that named it counts: who may void a lassi may not void the lobster. With guests, only one that
-- was given for them, with the contact that they had then.
drop function if exists consume_approval(uuid, text, uuid, text);
create or replace function consume_approval(p_restaurant uuid, p_permission text, p_order uuid, p_subject text default '',
  p_guests uuid[] default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_manager uuid;
begin
  update action_approvals set used_at = now()
  where id = (
    select id from action_approvals
    where restaurant_id = p_restaurant and user_id = person_at_terminal() and order_id is not distinct from p_order
      and case when p_guests is null then guests is null and permission is not distinct from p_permission
        else p_guests <@ guests and not exists (select from customers c where c.id = any (p_guests)
          and c.contact_changed_at > action_approvals.created_at) end
      and (p_subject = '' or coalesce(substring(action from ': *(.*)'), action) = btrim(p_subject))
      and used_at is null and expires_at > now()
    order by created_at limit 1 for update skip locked)
  returning manager_id into v_manager;
  return v_manager;
end $$;

drop function if exists member_has_permission(uuid, uuid, text);

-- Only who may change the settings decides about his own pay: that holds for the account and for the colleague who has
-- taken over its terminal.
create or replace function is_own_matter(p_restaurant uuid, p_user uuid) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  return is_oneself(p_user) and not holds_permission(p_user, p_restaurant, 'settings');
end $$;

-- A PIN that a boss elsewhere has chosen, and knows, doesn't come along to the next team.
create or replace function forget_pin_of_other_boss() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  delete from staff_pins where user_id = new.user_id and set_by <> user_id
    and not holds_permission(set_by, new.restaurant_id, 'team');
  return null;
end $$;
create or replace trigger forget_pin_of_other_boss after insert or update of active on memberships
  for each row when (new.active) execute function forget_pin_of_other_boss();

create or replace function authorize_action_with_pin(p_restaurant_id uuid, p_pin text, p_action text,
  p_order_id uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_match record := match_staff_pin(p_restaurant_id, p_pin, null);
  v_manager memberships := v_match.member;
  v_approval action_approvals;
  v_permission text;
  v_name text;
begin
  if v_match.refusal is not null then
    return jsonb_build_object('authorized', false, 'error', v_match.refusal);
  end if;
  insert into action_approvals (restaurant_id, user_id, manager_id, order_id, action, guests)
  values (p_restaurant_id,
    -- The colleague who stands there. One whose account was deleted gets nothing by it.
    coalesce((select id from auth.users where id = person_at_terminal()), auth.uid()), v_manager.user_id,
    (select id from orders where id = p_order_id and restaurant_id = p_restaurant_id),
    coalesce(nullif(btrim(p_action), ''), 'Authorize Action'), case when p_action like 'Use points: %' then array(
      -- The manager allows what he has read, and not who else may sit at the table.
      select c.id from orders o join customers c on c.id = any (guests_of_bill(o))
      where o.id = p_order_id and o.restaurant_id = p_restaurant_id
        and position(format('; %s;', guest_in_words(c)) in format('; %s;', substr(p_action, 13))) > 0) end)
  returning * into v_approval;
  -- What no permission covers is for those who lead the shift.
  v_permission := case when v_approval.guests is not null or v_approval.action = 'Close the day' then 'discount'
    else v_approval.permission end;
  if not (case when v_permission is null
    then v_manager.role = any (owner_roles() || array['manager', 'supervisor'])
    else holds_permission(v_manager.user_id, p_restaurant_id, v_permission) end) then
    delete from action_approvals where id = v_approval.id;
    return jsonb_build_object('authorized', false, 'error', 'This PIN may not approve that. Ask a manager.');
  end if;

  select coalesce(full_name, username) into v_name from profiles where id = v_manager.user_id;
  perform write_audit(p_restaurant_id, 'approval.granted', 'approval', v_approval.id, v_approval.action,
    jsonb_strip_nulls(jsonb_build_object('approved_by', v_manager.user_id, 'approver', v_name, 'order', v_approval.order_id)));
  return jsonb_build_object('authorized', true, 'error', null, 'manager_id', v_manager.user_id, 'manager_name', v_name);
end $$;

-- Locked terminals ----------------------------------------------------------------------------

-- The browser remembers its lock, but whoever stands before it could make it forget.
create table if not exists terminal_locks (
  session_id uuid primary key,
  user_id uuid not null references auth.users on delete cascade,
  -- Whom the lock screen names.
  locked_user jsonb not null,
  locked_at timestamptz not null default now()
);
-- Whose paper it prints meanwhile, and whose people open it. Of a sign-in that was left for another one, what the page calls
-- that. An order terminal is locked too: guests stand there, with the sign-in of whoever has set it up.
alter table terminal_locks add column if not exists restaurant_id uuid, add column if not exists next_name uuid,
  add column if not exists next_id uuid, add column if not exists takes_orders boolean not null default false,
  add column if not exists is_place_guessed boolean not null default false;
alter table terminal_locks enable row level security;
revoke all on terminal_locks from anon, authenticated;

-- Where somebody's terminal most likely stands. Pages of the version before don't say it.
create or replace function usual_restaurant(p_user uuid) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select m.restaurant_id from memberships m join profiles p on p.id = m.user_id
  where m.user_id = p_user and m.active
  order by m.restaurant_id::text = p.preferences ->> 'last_restaurant' desc nulls last, m.created_at, m.id limit 1
$$;

create or replace function lock_terminal(p_locked_user jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Sign-ins that ended while they were locked, and some time ago: a Supabase's token outlives them, and would be the account's own.
  delete from terminal_locks t where user_id = auth.uid() and not exists (select from auth.sessions where id = t.session_id)
    and locked_at < now() - case when next_id is null then interval '30 days' else interval '7 days' end;
  insert into terminal_locks (session_id, user_id, locked_user, restaurant_id, takes_orders, is_place_guessed)
  select own_session_id(), auth.uid(), p_locked_user,
    coalesce((p_locked_user ->> 'restaurant_id')::uuid, usual_restaurant(auth.uid())), p_locked_user @> '{"takes_orders": true}',
    p_locked_user ->> 'restaurant_id' is null
  where own_session_id() is not null
  on conflict (session_id) do nothing;
end $$;

-- The person whom this sign-in's lock names, or null: only a right PIN takes the lock away.
create or replace function terminal_lock() returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select locked_user from terminal_locks where session_id = own_session_id()
$$;

grant execute on function list_staff, invite_staff, own_invitations, answer_invitation, verify_staff_pin,
  check_restaurant_has_staff_pin, set_staff_pin, authorize_action_with_pin, lock_terminal, terminal_lock
  to authenticated;
