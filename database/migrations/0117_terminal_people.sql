-- Who stands at a shared terminal, when it isn't the account that is signed in there. His PIN has proven who he is: the
-- records name him, and what may be done there is what the account and he may both do (`has_restaurant_permission`).

create table if not exists terminal_people (
  session_id uuid primary key,
  user_id uuid not null references auth.users on delete cascade,
  person_id uuid not null references auth.users on delete cascade,
  restaurant_id uuid not null,
  since timestamptz not null default now()
);
-- When his restaurant is deleted, the till isn't its account's again: he still stands there.
alter table terminal_people drop constraint if exists terminal_people_restaurant_id_fkey;
-- Nor when his own account is: whoever is gone may do nothing.
alter table terminal_people drop constraint if exists terminal_people_person_id_fkey;
alter table terminal_people enable row level security;
revoke all on terminal_people from anon, authenticated;

-- What a terminal hears depends on whose hands it is in: it follows anew, and asks who stands there.
do $$
declare
  v_table regclass;
begin
  if to_regproc('realtime.forget_session') is null then return; end if;
  foreach v_table in array array['terminal_locks', 'terminal_people']::regclass[] loop
    execute format('create or replace trigger zz_forget_session after insert or update of user_id or delete on %s
      for each row execute function realtime.forget_session(''session_id'')', v_table);
  end loop;
end $$;

-- Who leaves the team while he stands at a till: it hears of it at once.
create or replace function tell_terminals_of_leaver() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update terminal_people set user_id = user_id where person_id = old.user_id and restaurant_id = old.restaurant_id;
  return null;
end $$;
create or replace trigger tell_terminals_of_leaver after update of active or delete on memberships
  for each row when (old.active) execute function tell_terminals_of_leaver();

-- What a terminal prints goes on in whosever hands it is, and behind its lock.
do $$
declare
  v_table text;
begin
  foreach v_table in array array['kitchen_chits', 'printers', 'network_hardware', 'restaurant_role_templates'] loop
    execute format('drop policy if exists %I on %I', v_table || '_terminal', v_table);
    execute format('create policy %I on %I for select to authenticated using (restaurant_id = (select terminals_restaurant()))',
      v_table || '_terminal', v_table);
  end loop;
end $$;

-- The terminal is this member's now. The account's own person needs no record.
create or replace function hand_over_terminal(p_member memberships) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Sign-ins that ended go later (`lock_terminal`).
  delete from terminal_people t where user_id = auth.uid() and (session_id = own_session_id()
    or (since < now() - interval '30 days' and not exists (select from auth.sessions where id = t.session_id)));
  insert into terminal_people (session_id, user_id, person_id, restaurant_id)
  select own_session_id(), auth.uid(), p_member.user_id, p_member.restaurant_id
  where own_session_id() is not null and p_member.user_id <> auth.uid();
end $$;

-- Whoever stood at a terminal before may have copied its sign-in. So the next one gets another, and what is left of the old
-- can do no more than a locked till until its last token has run out.
drop function if exists leave_sign_in(uuid, uuid);
create or replace function leave_sign_in(p_old uuid, p_new uuid, p_restaurant uuid, p_name uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- No refresh token has this number.
  v_over constant integer := 2147483647;
begin
  -- The answer that told of the new one may have got lost, and somebody else enters his PIN.
  delete from terminal_people where session_id = p_new;
  update terminal_people set session_id = p_new where session_id = p_old;
  insert into device_sessions select device_id, p_new from device_sessions where session_id = p_old on conflict do nothing;
  insert into terminal_locks (session_id, user_id, locked_user, restaurant_id, next_name, next_id)
  values (p_old, auth.uid(), '{}', p_restaurant, p_name, p_new);
  update auth.sessions set refreshes = v_over where id = p_old;
  delete from auth.sessions s using terminal_locks t
  where s.user_id = auth.uid() and s.refreshes = v_over and t.session_id = s.id and t.locked_at < now() - interval '1 hour';
end $$;

-- How this sign-in's terminal was left: whom its lock names, and which colleague has taken it over, with what he is and
-- may do today. Who has left the team since may do nothing.
create or replace function terminal_state() returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('locked_user', terminal_lock(), 'person', (
    select terminal_person(t.person_id, t.restaurant_id, coalesce(m.role, 'none'), m.category, m.extra_perms)
    from terminal_people t
    left join memberships m on m.user_id = t.person_id and m.restaurant_id = t.restaurant_id and m.active and is_in_use(m.user_id)
    where t.session_id = own_session_id() and t.user_id = auth.uid()))
$$;

grant execute on function terminal_state to authenticated;
