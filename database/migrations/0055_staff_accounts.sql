-- Accounts that a restaurant makes for its staff, and what its leaders change about them.

-- Staff sign in with a username; behind it stands an address in this installation's own domain. The first account
-- shows it, and it is kept from then on: that account may get another address, or go.
create table if not exists staff_login_domains (
  id boolean primary key default true check (id),
  domain text not null
);
alter table staff_login_domains enable row level security;
revoke all on staff_login_domains from anon, authenticated;

create or replace function staff_login_domain() returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_domain text := (select domain from staff_login_domains);
begin
  if v_domain is not null then return v_domain; end if;
  select split_part(u.email, '@', 2) into v_domain from auth.users u join profiles p on p.id = u.id
  where split_part(u.email, '@', 1) = p.username order by u.created_at, u.id limit 1;
  if found then insert into staff_login_domains (domain) values (v_domain) on conflict do nothing; end if;
  return v_domain;
end $$;

create or replace function require_staff_password(p_password text) returns void language plpgsql immutable as $$
begin
  if length(coalesce(p_password, '')) < 8 then raise exception 'A password has at least 8 characters'; end if;
  -- bcrypt reads no further.
  if octet_length(p_password) > 72 then raise exception 'A password has at most 72 characters'; end if;
end $$;

-- A restaurant without anybody who may do everything could not be opened again. A head office leads a company's own stores, and
-- those that were sold until the buyer is there: the partner who has sold one can go.
drop function if exists require_remaining_owner(uuid);
create or replace function require_remaining_owner(p_restaurant uuid, p_without uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Two owners may put each other out at the same moment: the second waits here, and finds that he is the last.
  perform from restaurants where id = p_restaurant for no key update;
  if not exists (select from memberships where restaurant_id = p_restaurant and active
      and role = any (owner_roles()))
    and not exists (select from restaurants r where id = p_restaurant and parent_franchise_id is not null and (is_own_store(r)
      or exists (select from memberships m join franchise_accounts a on a.outlet_id = r.id and a.is_holder and a.closed_at is null
        where m.restaurant_id = r.id and m.user_id = p_without and m.created_at < a.opened_at
          and exists (select from franchise_accounts where outlet_id = r.id and kept is not null)))) then
    raise exception 'The restaurant needs an owner: give somebody else that role first';
  end if;
end $$;

-- The row of an account, as the sign-in service would write it.
create or replace function make_account(p_user uuid, p_email text, p_password text, p_about jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_blanks text;
begin
  -- Kept before an account with an address of its own could be taken for the first.
  perform staff_login_domain();
  insert into auth.users (id, instance_id, aud, role, email, encrypted_password, email_confirmed_at,
    raw_app_meta_data, raw_user_meta_data, created_at, updated_at)
  values (p_user, '00000000-0000-0000-0000-000000000000', 'authenticated', 'authenticated', p_email,
    extensions.crypt(p_password, extensions.gen_salt('bf', 10)), now(), '{"provider": "email", "providers": ["email"]}',
    p_about, now(), now());
  insert into auth.identities (user_id, provider, provider_id, identity_data)
  values (p_user, 'email', p_user::text, jsonb_build_object('sub', p_user, 'email', p_email));
  -- Supabase's own sign-in service stumbles over accounts where these texts are null.
  select string_agg(format('%I = ''''', attname), ', ') into v_blanks from pg_attribute
  where attrelid = 'auth.users'::regclass and attname in ('confirmation_token', 'email_change', 'email_change_token_new',
    'email_change_token_current', 'phone_change', 'phone_change_token', 'reauthentication_token');
  if v_blanks is not null then
    execute format('update auth.users set recovery_token = '''', %s where id = $1', v_blanks) using p_user;
  end if;
end $$;

-- Who types a password for somebody else can sign in with it, and has all that the account is given elsewhere.
--
-- At that company this is agreed between the two. Another one's invitation is answered, and what is his own there opens, only
-- with a password that he has chosen since it asked him: one that was changed before may have been changed by whoever knew it.
-- An account under somebody's own mail address belongs to whoever reads his mail, and waits for him: a head office may have made
-- it with a stranger's address. There he chooses it by a mailed link. One from the platform does, too; and the platform gives
-- neither of them another company's restaurant, nor rights of its own, while somebody else's password holds.
create table if not exists typed_passwords (
  user_id uuid primary key references auth.users on delete cascade,
  client_id uuid references clients on delete set null,
  -- When it was last changed by whoever was signed in.
  changed_at timestamptz,
  is_owners boolean not null default false
);
-- Whoever had the company may know the password when the company is gone.
alter table typed_passwords drop constraint if exists typed_passwords_client_id_fkey,
  add constraint typed_passwords_client_id_fkey foreign key (client_id) references clients on delete set null;
create index if not exists typed_passwords_client_idx on typed_passwords (client_id);
alter table typed_passwords enable row level security;
revoke all on typed_passwords from anon, authenticated;

create or replace function note_typed_password(p_user uuid, p_restaurant uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into typed_passwords (user_id, client_id, restaurant_id) select p_user, client_id, id from restaurants where id = p_restaurant
  on conflict (user_id) do update set client_id = excluded.client_id, restaurant_id = excluded.restaurant_id, typed_at = now(),
    changed_at = null, is_owners = false
$$;

create or replace function note_changed_password() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update typed_passwords set changed_at = now() where user_id = new.id;
  return null;
end $$;
create or replace trigger note_changed_password after update of encrypted_password on auth.users
  for each row when (new.encrypted_password is distinct from old.encrypted_password) execute function note_changed_password();

-- A sign-in by a mailed link says so.
create or replace function has_come_by_mail() returns boolean language sql stable as $$
  select exists (select from jsonb_array_elements(auth.jwt() -> 'amr') sign_in where sign_in ->> 'method' in ('otp', 'recovery'))
$$;

-- A password that somebody else chooses ends it, and links that were sent before.
create or replace function keep_own_password() returns void
language sql security definer set search_path = public, pg_temp as $$
  update typed_passwords set is_owners = true
  where user_id = auth.uid() and not is_owners and changed_at >= (select recovery_sent_at from auth.users where id = auth.uid())
    and has_come_by_mail()
$$;

create or replace function has_mail_address(p_user uuid) returns boolean
language sql security definer set search_path = public, pg_temp as $$
  select split_part(email, '@', 2) <> staff_login_domain() from auth.users where id = p_user
$$;

-- Whether a restaurant belongs to somebody else since then: its partner has sold it, or none of those who lead it did so before.
create or replace function is_sold_since(p_restaurant uuid, p_since timestamptz) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from franchise_accounts where outlet_id = p_restaurant and taken_over_at > p_since)
    or not coalesce((select bool_or(created_at <= p_since) from memberships
      where restaurant_id = p_restaurant and active and invited_at is null and role = any (owner_roles())), true)
$$;

-- Whether one owner has led both since before then: two branches that the platform puts under two clients are still his.
create or replace function are_one_owners(p_restaurant uuid, p_other uuid, p_since timestamptz) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from memberships m join memberships other on other.user_id = m.user_id
    where m.restaurant_id = p_restaurant and other.restaurant_id = p_other and greatest(m.created_at, other.created_at) <= p_since
      and m.active and m.invited_at is null and m.role = any (owner_roles())
      and other.active and other.invited_at is null and other.role = any (owner_roles()))
$$;

-- Whether a company other than this restaurant's knows the password, as far as nobody has changed it since. Without a
-- restaurant, any company. What a restaurant has typed goes with it when the platform puts it under another client, and stays
-- with the seller when it is sold.
drop function if exists is_anothers_password(uuid, uuid);
create or replace function is_anothers_password(p_user uuid, p_restaurant uuid, p_since timestamptz default '-infinity')
returns boolean language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from typed_passwords t where user_id = p_user and not is_owners
    and (changed_at is null or changed_at < p_since or has_mail_address(p_user))
    and not exists (select from restaurants r left join restaurants typed on typed.id = t.restaurant_id
      where r.id = p_restaurant
        and (r.client_id = t.client_id or not is_sold_since(typed.id, typed_at) and (r.client_id = typed.client_id
          or not is_sold_since(r.id, typed_at) and are_one_owners(r.id, typed.id, typed_at)))))
$$;

create or replace function refuse_anothers_password(p_user uuid, p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if is_anothers_password(p_user, p_restaurant) then
    raise exception 'Another company has set the password of this account, and could use it here. Set a new one in the same form, or let the person choose one first.'
      using errcode = '42501';
  end if;
end $$;

-- Whoever changes his own password or login shows the present password first, or comes by a mailed link: colleagues see his
-- PIN whenever he types it. The account service notes what it was shown.
create table if not exists shown_passwords (
  session_id uuid primary key,
  shown_at timestamptz not null default now()
);
alter table shown_passwords enable row level security;
revoke all on shown_passwords from anon, authenticated;

create or replace function note_shown_password(p_session uuid) returns void language sql as $$
  delete from shown_passwords where not is_recent(shown_at, '1 minute') or session_id = p_session;
  insert into shown_passwords (session_id) values (p_session);
$$;

create or replace function require_shown_password(p_user uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_user in (auth.uid(), person_at_terminal()) and not (is_own_terminal() and (has_come_by_mail() or exists (
    select from shown_passwords where session_id = own_session_id() and is_recent(shown_at, '1 minute')))) then
    raise exception 'To change your own password or login, sign in yourself and enter your present password, too'
      using errcode = '42501';
  end if;
end $$;

create or replace function require_own_password(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform keep_own_password();
  if is_open_to_password(p_restaurant) then return; end if;
  if has_mail_address(auth.uid()) then
    raise exception 'Somebody else has set the password of this account. Sign out and choose “Forgot password?”: with a password of your own you can answer. If no mail arrives, the administrator of this platform sets a new one for you.'
      using errcode = '42501';
  end if;
  raise exception 'Another company has set the password of this account, and could work here in your name. Choose a new password first.'
    using errcode = '42501';
end $$;

-- A database works on each password for a while, in which others wait. Nobody enters so many people in a quarter of an hour.
create or replace function refuse_many_passwords() returns void language plpgsql as $$
begin
  if is_tried_too_often('passwords set by ' || auth.uid(), 100) then
    raise exception 'You have set many passwords in a short time. Please go on in a quarter of an hour.';
  end if;
end $$;

-- Makes a new account. Who has one already is invited with it, not taken over.
create or replace function create_staff(p_restaurant uuid, p_username text, p_full_name text, p_password text,
  p_role text, p_category text default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_username text := lower(btrim(p_username));
  v_name text := btrim(p_full_name);
  v_email text;
  v_user uuid := gen_random_uuid();
  v_known uuid;
begin
  perform require_assignable(p_restaurant, null, p_role);
  perform may_change(p_restaurant, 'team');
  if coalesce(v_name, '') = '' then raise exception 'Enter a name'; end if;
  if coalesce(v_username, '') !~ '^[a-z0-9][a-z0-9._-]{0,59}$' then
    raise exception 'A username has letters from a to z, digits, dots, hyphens and underscores';
  end if;
  perform require_staff_password(p_password);
  v_email := v_username || '@' || staff_login_domain();
  -- A retry after a lost reply gets the account that the first try made.
  select u.id into v_known from auth.users u
  join memberships m on m.user_id = u.id and m.restaurant_id = p_restaurant and m.role = p_role and m.active
  where lower(u.email) = v_email and u.created_at > now() - interval '15 minutes'
    and u.encrypted_password = extensions.crypt(p_password, u.encrypted_password);
  if found then return v_known; end if;
  if exists (select from profiles where username = v_username)
    or exists (select from auth.users where lower(email) = v_email) then
    raise exception 'The username "%" is taken. Choose another, or invite this person if the account is theirs.', v_username
      using errcode = '23505';
  end if;

  perform refuse_many_passwords();
  perform make_account(v_user, v_email, p_password, jsonb_build_object('username', v_username, 'full_name', v_name));

  insert into memberships (user_id, restaurant_id, role, category)
  values (v_user, p_restaurant, p_role, nullif(btrim(p_category), ''));
  if not is_platform_admin() then perform note_typed_password(v_user, p_restaurant); end if;
  perform write_audit(p_restaurant, 'team.create', 'profile', v_user, null, jsonb_build_object('role', p_role));
  return v_user;
exception when unique_violation then
  -- Two managers may add the same person at the same moment.
  raise exception 'The username "%" is taken. Choose another, or invite this person if the account is theirs.', v_username
    using errcode = '23505';
end $$;

-- The member's row, locked, for who leads the team.
create or replace function staff_member_to_change(p_restaurant uuid, p_user uuid) returns memberships
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_member memberships;
begin
  perform require_permission(p_restaurant, 'team', 'Only those who lead the team can change it');
  perform may_change(p_restaurant, 'team');
  select * into v_member from memberships where restaurant_id = p_restaurant and user_id = p_user for update;
  if not found then raise exception 'This person is not on the team'; end if;
  return v_member;
end $$;

drop function if exists update_staff(uuid, uuid, text, text, text, text);
create or replace function update_staff(p_restaurant uuid, p_user uuid, p_full_name text, p_role text,
  p_category text default null, p_phone text default null, p_shown jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_member memberships := staff_member_to_change(p_restaurant, p_user);
  v_name text := nullif(btrim(p_full_name), '');
  v_phone text := nullif(btrim(p_phone), '');
  v_person profiles;
begin
  select role, category into p_role, p_category
  from with_form(v_member, jsonb_build_object('role', p_role, 'category', nullif(btrim(p_category), '')), p_shown);
  select * into v_person from profiles where id = p_user for no key update;
  select full_name, phone into v_name, v_phone
  from with_form(v_person, jsonb_build_object('full_name', v_name, 'phone', v_phone), p_shown);
  if p_role is distinct from v_member.role then
    perform require_staff_right(p_restaurant, v_member.role),
      require_assignable(p_restaurant, p_user, p_role, v_member.extra_perms);
  end if;
  -- Name and phone number go with the account to wherever the person works.
  if exists (select from profiles where id = p_user and (full_name, phone) is distinct from (v_name, v_phone)) then
    if v_name is null then raise exception 'Enter a name'; end if;
    if not may_change_account(p_restaurant, p_user) then
      raise exception 'This person changes their own name and phone number' using errcode = '42501';
    end if;
    update profiles set full_name = v_name, phone = v_phone where id = p_user;
  end if;
  update memberships set role = p_role, category = nullif(btrim(p_category), '') where id = v_member.id;
  if p_role is distinct from v_member.role then
    if v_member.role = any (owner_roles()) then
      perform require_remaining_owner(p_restaurant, p_user);
    end if;
    perform write_audit(p_restaurant, 'team.role', 'profile', p_user, null,
      jsonb_build_object('from', v_member.role, 'to', p_role));
  end if;
end $$;

-- Whoever had the old password is signed out everywhere.
create or replace function set_account_password(p_user uuid, p_password text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_shown_password(p_user), require_staff_password(p_password);
  -- Whoever enters his present one again has chosen none.
  update auth.users set encrypted_password = extensions.crypt(p_password, case
      when p_user = auth.uid() and encrypted_password like '$2a$%' and length(encrypted_password) = 60
        and extensions.crypt(p_password, encrypted_password) = encrypted_password then encrypted_password
      else extensions.gen_salt('bf', 10) end),
    recovery_token = '', updated_at = now()
  where id = p_user;
  delete from auth.sessions where user_id = p_user and id is distinct from own_session_id();
  -- The platform knows to whom it gives one.
  insert into typed_passwords (user_id, is_owners) select p_user, true where is_platform_admin()
  on conflict (user_id) do update set is_owners = true;
end $$;

-- Whoever has set somebody's password could say yes in his name, and work at another company. Where his mail is asked for, he
-- couldn't, and the invitation stays.
create or replace function end_others_invitations(p_user uuid, p_restaurant uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  with ended as (
    update memberships m set invitation_ended_at = now() from restaurants theirs, restaurants own
    where m.user_id = p_user and m.invited_at is not null and m.invitation_ended_at is null and not has_mail_address(p_user)
      and theirs.id = m.restaurant_id and own.id = p_restaurant and theirs.client_id is distinct from own.client_id
    returning m.restaurant_id
  )
  insert into audit_log (restaurant_id, action, entity, entity_id, reason)
  select restaurant_id, 'team.invitation_ended', 'profile', p_user, 'An employer has set a new password' from ended
$$;

create or replace function reset_staff_password(p_restaurant uuid, p_user uuid, p_password text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform staff_member_to_change(p_restaurant, p_user);
  if not may_change_account(p_restaurant, p_user) then
    raise exception 'This person sets the password themselves: it counts in more places or for more than you lead'
      using errcode = '42501';
  end if;
  perform refuse_many_passwords();
  perform set_account_password(p_user, p_password);
  if p_user <> auth.uid() and not is_platform_admin() then
    perform note_typed_password(p_user, p_restaurant), end_others_invitations(p_user, p_restaurant);
  end if;
  perform write_audit(p_restaurant, 'team.password', 'profile', p_user);
end $$;

-- Ends or renews somebody's place here; their account stays. An invitation that nobody has answered is taken back.
create or replace function set_staff_active(p_restaurant uuid, p_user uuid, p_active boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_member memberships := staff_member_to_change(p_restaurant, p_user);
begin
  if is_oneself(p_user) then raise exception 'Somebody else has to end your own place on the team'; end if;
  if p_active then
    perform require_assignable(p_restaurant, p_user, v_member.role, v_member.extra_perms);
  else
    perform require_staff_right(p_restaurant, v_member.role);
  end if;
  if v_member.invited_at is not null then
    if not p_active then perform end_invitation(v_member); end if;
  elsif v_member.active <> p_active then
    update memberships set active = p_active where id = v_member.id;
    -- His last shift ends here: he can't clock out any more, and hours without an end are never paid.
    update time_entries set clock_out = greatest(now(), clock_in)
    where restaurant_id = p_restaurant and user_id = p_user and clock_out is null and not p_active;
    -- The roster shows who is missing there, not who won't come.
    delete from shifts where restaurant_id = p_restaurant and user_id = p_user and starts_at > now() and not p_active;
    if v_member.role = any (owner_roles()) then
      perform require_remaining_owner(p_restaurant, p_user);
    end if;
  else
    return;
  end if;
  perform write_audit(p_restaurant, case when p_active then 'team.activate' else 'team.deactivate' end, 'profile', p_user);
end $$;

-- Whom somebody reports to and, where given, what they may do beyond their role or less than it.
drop function if exists update_staff_terms(uuid, uuid, uuid, text[]);
create or replace function update_staff_terms(p_restaurant uuid, p_user uuid, p_supervisor uuid default null,
  p_extra_perms text[] default null, p_shown jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_member memberships := staff_member_to_change(p_restaurant, p_user);
  v_perms text[] := coalesce(ticked(p_extra_perms, p_shown -> 'extra_perms', v_member.extra_perms), v_member.extra_perms);
begin
  select supervisor_id into p_supervisor from with_form(v_member, jsonb_build_object('supervisor_id', p_supervisor), p_shown - 'extra_perms');
  if p_supervisor = p_user then raise exception 'Nobody reports to themselves'; end if;
  if p_supervisor is not null and not exists (select from memberships
    where user_id = p_supervisor and restaurant_id = p_restaurant and invited_at is null) then
    raise exception 'The supervisor is not on the team';
  end if;
  -- Whom somebody reports to decides about his leave.
  if p_supervisor is distinct from v_member.supervisor_id then
    perform require_staff_right(p_restaurant, v_member.role);
    if is_oneself(p_user) and not has_restaurant_permission(p_restaurant, 'settings') then
      raise exception 'Somebody else has to say whom you report to' using errcode = '42501';
    end if;
  end if;
  if not (v_perms @> v_member.extra_perms and v_perms <@ v_member.extra_perms) then
    perform require_permission(p_restaurant, 'settings', 'Your role may not change what others may do');
    perform refuse_locked_change(p_restaurant, 'team.roles', 'the permissions of roles');
    perform require_staff_right(p_restaurant, v_member.role);
    if is_oneself(p_user) and not has_restaurant_role(p_restaurant, array['restaurant_admin']) then
      raise exception 'Nobody decides about their own permissions' using errcode = '42501';
    end if;
    -- Taking back a "no" gives, too.
    perform require_own_permissions(p_restaurant, array(
      select unnest(permissions_at(p_restaurant, v_member.role, v_perms))
      except select unnest(permissions_at(p_restaurant, v_member.role, v_member.extra_perms))));
    perform write_audit(p_restaurant, 'team.permissions', 'profile', p_user, null,
      jsonb_build_object('from', v_member.extra_perms, 'to', v_perms));
  end if;
  update memberships set supervisor_id = p_supervisor, extra_perms = v_perms where id = v_member.id;
end $$;

grant execute on function create_staff, update_staff, reset_staff_password, set_staff_active, update_staff_terms
  to authenticated;
