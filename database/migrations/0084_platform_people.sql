-- Accounts as the platform's administrators see and change them, and who belongs to the platform's own team.

-- Whoever signs in ------------------------------------------------------------------------------------

-- The address behind a login: people type theirs, or the username that the restaurant gave them.
create or replace function login_address(p_login text) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_login text := lower(btrim(p_login));
begin
  if v_login like '%@%' then
    if v_login !~ '^[^\s@]+@[^\s@]+\.[^\s@]+$' or length(v_login) > 255 then
      raise exception '% is no e-mail address', v_login;
    end if;
    return v_login;
  end if;
  if coalesce(v_login, '') !~ '^[a-z0-9][a-z0-9._-]{0,59}$' then
    raise exception 'A username has letters from a to z, digits, dots, hyphens and underscores';
  end if;
  return v_login || '@' || staff_login_domain();
end $$;

-- The username of who signs in with this address: the same word for those who type it, else one that is free.
create or replace function username_for(p_address text, p_wish text, p_user uuid) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_wish text := nullif(ltrim(lower(btrim(p_wish)), '@'), '');
  v_name text := split_part(p_address, '@', 1);
  v_domain text := staff_login_domain();
  v_free text;
  v_number integer := 1;
begin
  if split_part(p_address, '@', 2) = v_domain then return v_name; end if;
  if v_wish is not null then
    perform login_address(v_wish);
    return v_wish;
  end if;
  v_name := coalesce(nullif(left(ltrim(regexp_replace(v_name, '[^a-z0-9._-]', '', 'g'), '._-'), 50), ''), 'user');
  -- Two people with the same first name, entered at the same moment, get a username each.
  perform pg_advisory_xact_lock(hashtextextended('username ' || v_name, 0));
  v_free := v_name;
  while exists (select from profiles where username = v_free and id <> p_user)
    -- Somebody who signs in with this very word would be taken for him.
    or exists (select from auth.users where lower(email) = v_free || '@' || v_domain and id <> p_user) loop
    v_number := v_number + 1;
    v_free := v_name || v_number;
  end loop;
  return v_free;
end $$;

create or replace function open_account(p_user uuid, p_login text, p_username text, p_full_name text, p_password text,
  p_contact_email text default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_address text := login_address(p_login);
begin
  perform require_staff_password(p_password);
  if exists (select from auth.users where lower(email) = v_address) then raise unique_violation; end if;
  perform make_account(p_user, v_address, p_password, jsonb_strip_nulls(jsonb_build_object('full_name', btrim(p_full_name),
    'username', username_for(v_address, p_username, p_user), 'contact_email', nullif(btrim(p_contact_email), ''))));
  insert into typed_passwords (user_id, is_owners) values (p_user, true);
  return p_user;
exception when unique_violation then
  raise exception 'An account with the login "%" exists already', btrim(p_login) using errcode = '23505';
end $$;

create or replace function require_open_account(p_user uuid) returns profiles
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_person profiles;
begin
  select p.* into v_person from profiles p join auth.users u on u.id = p.id
  where p.id = p_user and u.deleted_at is null for update of p;
  if not found then raise exception 'This user does not exist' using errcode = 'P0002'; end if;
  return v_person;
end $$;

-- Every change of who administers the platform comes through here, one after the other, so that one of them always stays.
create or replace function set_platform_role(p_user uuid, p_role text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform pg_advisory_xact_lock(hashtext('platform administrators'));
  -- A colleague may have taken the caller's own role while this waited.
  perform require_platform_admin();
  if p_role <> 'user' then perform refuse_anothers_password(p_user, null); end if;
  update profiles set platform_role = p_role where id = p_user;
  if not exists (select from profiles p join auth.users u on u.id = p.id
    where p.platform_role = 'platform_admin' and u.deleted_at is null and coalesce(u.banned_until <= now(), true)) then
    raise exception 'The platform needs an administrator: give somebody else that role first';
  end if;
end $$;

-- Users -------------------------------------------------------------------------------------------------

-- `p_assignments` names all outlets where the person works from now on; null leaves them, as it does the platform role.
drop function if exists platform_save_user(uuid, text, text, text, text, text, text, jsonb, uuid);
create or replace function platform_save_user(p_user_id uuid, p_full_name text, p_email text, p_username text default null,
  p_phone text default null, p_password text default null, p_platform_role text default null,
  p_assignments jsonb default null, p_new_id uuid default null, p_shown jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := coalesce(p_user_id, p_new_id, gen_random_uuid());
  v_name text := nullif(btrim(p_full_name), '');
  v_login text := coalesce(nullif(btrim(p_email), ''), nullif(btrim(p_username), ''));
  v_password text := nullif(btrim(p_password), '');
  v_before profiles;
  v_old_address text;
  v_address text;
begin
  perform require_platform_admin();
  if v_name is null then raise exception 'Full name is required'; end if;
  if v_login is null then raise exception 'Email or login username is required'; end if;

  if p_user_id is null then
    if exists (select from profiles where id = v_user) then return; end if;
    perform open_account(v_user, v_login, p_username, v_name, v_password);
    v_before := require_open_account(v_user);
  else
    v_before := require_open_account(v_user);
    select lower(email) into v_old_address from auth.users where id = v_user;
    select full_name, phone into v_name, p_phone
    from with_form(v_before, jsonb_build_object('full_name', v_name, 'phone', nullif(btrim(p_phone), '')), p_shown);
    if (p_email, p_username) is not distinct from (p_shown ->> 'email', p_shown ->> 'username') then
      v_login := v_old_address;
      p_username := v_before.username;
    end if;
    p_assignments := merged_assignments(v_user, p_assignments, p_shown -> 'assignments');
    v_address := case
      -- Forms send back what they were given.
      when lower(v_login) in (v_before.username, v_old_address) then v_old_address
      else login_address(v_login) end;
    -- Whoever signs in with his username gets another login with it.
    if v_address = v_old_address and split_part(v_address, '@', 2) = staff_login_domain()
      and lower(btrim(p_username)) <> v_before.username then
      v_address := login_address(p_username);
    end if;
    if v_address <> v_old_address then
      perform require_shown_password(v_user);
      update auth.users set email = v_address, email_confirmed_at = coalesce(email_confirmed_at, now()), updated_at = now()
      where id = v_user;
      update auth.identities set identity_data = identity_data || jsonb_build_object('email', v_address)
      where user_id = v_user and provider = 'email';
    end if;
    if v_address <> v_old_address or nullif(btrim(p_username), '') is distinct from v_before.username then
      update profiles set username = username_for(v_address, p_username, v_user) where id = v_user;
    end if;
    if v_password is not null then perform set_account_password(v_user, v_password); end if;
  end if;
  update profiles set full_name = v_name, phone = nullif(btrim(p_phone), '') where id = v_user;
  if p_platform_role <> v_before.platform_role then perform set_platform_role(v_user, p_platform_role); end if;
  if p_assignments is not null then perform set_assignments(v_user, p_assignments); end if;
  perform write_audit(null, case when p_user_id is null then 'platform.user_create' else 'platform.user_save' end,
    'profile', v_user, null, jsonb_strip_nulls(jsonb_build_object('name', v_name,
      'login', case when v_address is distinct from v_old_address then v_address end,
      'password', case when p_user_id is not null and v_password is not null then 'changed' end,
      'platform_role', case when p_platform_role <> v_before.platform_role then p_platform_role end)));
exception when unique_violation then
  raise exception '%', case when p_user_id is null and sqlerrm like 'An account%' then sqlerrm
    else 'Somebody else has this login or username' end using errcode = '23505';
end $$;

-- A colleague may have hired or dismissed the person elsewhere since the form was opened.
create or replace function merged_assignments(p_user uuid, p_new jsonb, p_shown jsonb) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_stored constant jsonb := (select coalesce(jsonb_object_agg(restaurant_id,
    jsonb_build_object('role', role, 'category', category, 'active', active)), '{}') from memberships where user_id = p_user);
  v_new constant jsonb := (select jsonb_object_agg(a ->> 'restaurant_id', a - 'restaurant_id') from jsonb_array_elements(p_new) a);
  v_shown constant jsonb := (select jsonb_object_agg(a ->> 'restaurant_id', a - 'restaurant_id') from jsonb_array_elements(p_shown) a);
begin
  if p_new is null or p_shown is null then return p_new; end if;
  return (select coalesce(jsonb_agg(value || jsonb_build_object('restaurant_id', key)), '[]')
    from jsonb_each(merged_form(coalesce(v_new, '{}'), coalesce(v_shown, '{}'), coalesce(v_shown, '{}'), v_stored)) where value <> 'null');
end $$;

-- Rows that stay are changed in place: what somebody may do beyond the role stands in them, too.
create or replace function set_assignments(p_user uuid, p_assignments jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  with gone as (
    delete from memberships where user_id = p_user
      and restaurant_id not in (select (a ->> 'restaurant_id')::uuid from jsonb_array_elements(p_assignments) a)
    returning restaurant_id, role
  )
  insert into audit_log (restaurant_id, user_id, action, entity, entity_id, payload)
  select restaurant_id, auth.uid(), 'team.remove', 'profile', p_user, jsonb_build_object('role', role) from gone;

  with wanted as (
    select distinct on (restaurant_id) restaurant_id, coalesce(nullif(role, ''), 'waiter') as role,
      nullif(btrim(category), '') as category, coalesce(active, true) as active
    from jsonb_to_recordset(p_assignments) a (restaurant_id uuid, role text, category text, active boolean)
    order by restaurant_id
  ), saved as (
    insert into memberships as m (user_id, restaurant_id, role, category, active)
    select p_user, w.* from wanted w
    on conflict (user_id, restaurant_id) do update set role = excluded.role, category = excluded.category,
      active = excluded.active, invited_at = case when not excluded.active then m.invited_at end
    where (m.role, m.category, m.active) is distinct from (excluded.role, excluded.category, excluded.active)
    returning restaurant_id, role, active
  )
  insert into audit_log (restaurant_id, user_id, action, entity, entity_id, payload)
  select restaurant_id, auth.uid(), 'team.role', 'profile', p_user, jsonb_build_object('to', role, 'active', active) from saved;
exception when foreign_key_violation then
  raise exception 'One of these outlets does not exist any more' using errcode = 'P0002';
end $$;

create or replace function platform_reset_user_password(p_user_id uuid, p_new_password text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  perform require_open_account(p_user_id);
  perform set_account_password(p_user_id, p_new_password);
  perform write_audit(null, 'platform.user_password', 'profile', p_user_id);
end $$;

-- Nobody signs in with the account again, and it works nowhere. Its name stays on the bills, wages and records that it
-- made; login and username are free for somebody else.
create or replace function platform_delete_user(p_user_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_person profiles;
begin
  perform require_platform_admin();
  if p_user_id = auth.uid() then raise exception 'You cannot delete your own account'; end if;
  v_person := require_open_account(p_user_id);
  if v_person.platform_role <> 'user' then perform set_platform_role(p_user_id, 'user'); end if;
  perform set_assignments(p_user_id, '[]');
  delete from staff_pins where user_id = p_user_id;
  delete from auth.sessions where user_id = p_user_id;
  delete from auth.identities where user_id = p_user_id;
  update auth.users set deleted_at = now(), email = null, phone = null, encrypted_password = null, recovery_token = '',
    raw_user_meta_data = '{}', updated_at = now()
  where id = p_user_id;
  update profiles set username = null, phone = null, avatar_url = null, preferences = '{}' where id = p_user_id;
  -- Nobody would ship what is still on offer.
  update grocery_sellers set status = 'suspended' where user_id = p_user_id;
  update marketplace_listings set status = 'closed' where seller_id = p_user_id and status = 'active';
  update marketplace_listings set off_board_at = null where seller_id = p_user_id and paid_at is null;
  perform write_audit(null, 'platform.user_delete', 'profile', p_user_id, null, jsonb_build_object('name', v_person.full_name));
end $$;

-- The platform's own team ----------------------------------------------------------------------------------

create or replace function platform_list_team()
returns table (user_id uuid, full_name text, username text, email text, platform_role text, active boolean, created_at timestamptz)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  return query
    select p.id, p.full_name, p.username, coalesce(u.raw_user_meta_data ->> 'contact_email', u.email::text), p.platform_role,
      coalesce(u.banned_until <= now(), true), p.created_at
    from profiles p join auth.users u on u.id = p.id
    where p.platform_role <> 'user' and u.deleted_at is null
    order by array_position(array['platform_admin', 'platform_support', 'platform_finance'], p.platform_role),
      lower(p.full_name), p.id;
end $$;

create or replace function platform_set_user_platform_role(p_user_id uuid, p_role text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_person profiles;
begin
  perform require_platform_admin();
  v_person := require_open_account(p_user_id);
  perform set_platform_role(p_user_id, p_role);
  perform write_audit(null, 'platform.role', 'profile', p_user_id, null,
    jsonb_build_object('name', v_person.full_name, 'from', v_person.platform_role, 'to', p_role));
end $$;

-- Colleagues sign in with their username, as everybody does; the address is for writing to them.
create or replace function platform_create_team_member(p_email text, p_username text, p_full_name text, p_password text,
  p_role text, p_new_id uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user uuid := coalesce(p_new_id, gen_random_uuid());
begin
  perform require_platform_admin();
  if exists (select from profiles where id = v_user) then return; end if;
  if nullif(btrim(p_full_name), '') is null then raise exception 'Full name is required'; end if;
  if p_username like '%@%' then raise exception 'A username has no @'; end if;
  perform open_account(v_user, p_username, null, p_full_name, p_password, p_email);
  perform set_platform_role(v_user, p_role);
  perform write_audit(null, 'platform.role', 'profile', v_user, null,
    jsonb_build_object('name', btrim(p_full_name), 'from', 'user', 'to', p_role));
end $$;

grant execute on function platform_save_user, platform_reset_user_password, platform_delete_user, platform_list_team,
  platform_set_user_platform_role, platform_create_team_member to authenticated;
