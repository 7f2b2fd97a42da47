-- Accounts of guests, who sign in to order, to collect points and to spend them. One account holds at every restaurant.
--
-- A guest's session is proven or not. A phone number or an address alone opens one, and whoever knows it could: so it may
-- order and collect points, and sees nothing that is on file. It is proven by a code that was sent to the contact, by
-- staff at the till, or by a password that was set in a proven session.
--
-- A proof counts where it was given. A code that went out by a restaurant's own mail server or SMS service can be read
-- there, and its staff know a guest at their tables: its owner could be any guest of the platform. So such a proof changes
-- only the account that this restaurant keeps of the guest, beside the one that holds everywhere (`kept_by`). What the
-- platform's mail server has carried counts everywhere. Who carried a code is stored as it leaves.
--
-- Functions with a guest's id and token begin so:
--
--   v_session := guest_session(p_customer_id, p_session_token);   -- raises when it has ended
--   if is_proven(v_session) then …                                -- may see and change what is on file
--
-- `require_proven(v_session)` refuses in words. `guest_record(v_session)` is the guest as this session may see him, and
-- `orders_of_guest(v_session)` are the orders it may see. Whoever makes an order for a session that sits at no table
-- calls `remember_guests_order(v_session, order)`. In the client, `GuestCustomer.is_proven` says the same.

create table if not exists guest_accounts (
  id uuid primary key default gen_random_uuid(),
  -- The contact that opened it, and at a restaurant's own others once they were proven there: two that a stranger typed
  -- together prove nothing.
  phone text,
  email text unique check (email = lower(email)),
  password_hash text,
  -- Whoever typed it first may have been a stranger: until then it opens nothing.
  is_password_proven boolean not null default false,
  -- Up to 1.0 (`0121_guests_own_accounts.sql`).
  password_restaurant_id uuid,
  -- Sent by mail to whoever has no password, or forgot it. It waits in the own account of the restaurant that was asked.
  code_hash bytea,
  code_until timestamptz,
  created_at timestamptz not null default now(),
  check (phone is not null or email is not null)
);
alter table guest_accounts add column if not exists phone_key text;
create unique index if not exists guest_accounts_phone_idx on guest_accounts (phone_key(phone));
alter table guest_accounts add column if not exists contacts_word uuid;
-- Whose word stands behind all of it: it opens this restaurant alone. Null for the one that holds everywhere.
alter table guest_accounts add column if not exists kept_by uuid references restaurants on delete cascade;
alter table guest_accounts add column if not exists is_code_platforms boolean not null default false;
-- Whether no more than the word of staff stands behind the password.
alter table guest_accounts add column if not exists is_password_staffs boolean not null default false;
alter table guest_accounts drop constraint if exists guest_accounts_email_key;
create unique index if not exists guest_accounts_email_idx on guest_accounts (email, coalesce(kept_by, '00000000-0000-0000-0000-000000000000'));
create index if not exists guest_accounts_kept_idx on guest_accounts (kept_by) where kept_by is not null;

create table if not exists guest_sessions (
  id uuid primary key default gen_random_uuid(),
  token_hash bytea not null unique,
  account_id uuid not null references guest_accounts on delete cascade,
  restaurant_id uuid not null,
  customer_id uuid not null,
  table_id uuid,
  -- What it brought, and all that it sees unless it is proven: name, phone and email as they were typed, the welcome points.
  typed jsonb not null default '{}',
  welcome integer not null default 0,
  proven_at timestamptz,
  -- By this number, which the guest's phone shows, staff know which phone they vouch for.
  desk_number text not null default lpad(floor(random() * 10000)::text, 4, '0'),
  code_hash bytea,
  code_until timestamptz,
  -- Where the code went, when it is a contact that he adds to his account.
  new_contact text,
  -- Proven by staff, or by a password that opens this restaurant alone: he changes no contact with it.
  is_proven_here_only boolean not null default false,
  created_at timestamptz not null default now(),
  used_at timestamptz not null default now(),
  foreign key (restaurant_id, customer_id) references customers (restaurant_id, id) on delete cascade
);
-- A code shows that its guest reads what is sent to this contact, whatever the session names by the time that he types it.
alter table guest_sessions add column if not exists code_contact text;
-- Whether the platform's mail server carried the code, and so the proof.
alter table guest_sessions add column if not exists is_code_platforms boolean not null default false;
alter table guest_sessions add column if not exists is_proven_everywhere boolean not null default false;
create index if not exists guest_sessions_customer_idx on guest_sessions (customer_id);
create index if not exists guest_sessions_account_idx on guest_sessions (account_id);

create table if not exists guest_session_orders (
  session_id uuid not null references guest_sessions on delete cascade,
  order_id uuid not null references orders on delete cascade,
  primary key (session_id, order_id)
);
create index if not exists guest_session_orders_order_idx on guest_session_orders (order_id);

create table if not exists guest_tries (
  what text not null,
  created_at timestamptz not null default now()
);
create index if not exists guest_tries_idx on guest_tries (what, created_at);

alter table guest_accounts enable row level security;
alter table guest_sessions enable row level security;
alter table guest_session_orders enable row level security;
alter table guest_tries enable row level security;
revoke all on guest_accounts, guest_sessions, guest_session_orders, guest_tries from anon, authenticated;

-- What is counted for each address counts apart: a stranger uses up nobody else's tries. The service knows the address, and
-- nothing that a caller writes himself takes its place. Where it doesn't, all are counted together.
create or replace function by_sender(p_what text) returns text language sql stable as $$
  select p_what || coalesce(' from ' || (nullif(current_setting('request.headers', true), '')::jsonb ->> ':sender'), '')
$$;

-- Who guesses is slowed down. Refusals are answers and no errors: an error would undo the count.
drop function if exists is_tried_too_often(text, integer);
create or replace function is_tried_too_often(p_what text, p_max integer, p_window interval default '15 minutes') returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform pg_advisory_xact_lock(hashtextextended('guest try ' || p_what, 0));
  if (select count(*) from guest_tries where what = p_what and is_recent(created_at, p_window)) >= p_max then
    return true;
  end if;
  insert into guest_tries (what) values (p_what);
  -- One guest waits for it: neither for all that a flood has left, nor for another who is at it.
  if random() < 0.02 then
    delete from guest_tries where ctid = any (array(
      select ctid from guest_tries where created_at < now() - interval '1 day' limit 2000 for update skip locked));
  end if;
  return false;
end $$;

create or replace function are_guests_in_a_hurry(p_restaurant uuid, p_table uuid) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_table is not null and not exists (select from dining_tables where id = p_table and restaurant_id = p_restaurant) then
    raise exception 'Invalid table code';
  end if;
  return is_tried_too_often(by_sender(coalesce('table ' || p_table, 'restaurant ' || p_restaurant)), case when p_table is null then 100 else 20 end)
    -- Guests share the restaurant's Wi-Fi. Who tries one number after the other goes from table to table.
    or p_table is not null and is_tried_too_often(by_sender('tables of ' || p_restaurant), 300);
end $$;

create or replace function refuse_guest(p_message text) returns jsonb language sql immutable as $$
  select jsonb_build_object('message', p_message)
$$;

-- Accounts ------------------------------------------------------------------------------------

drop function if exists guest_account(text, text);
drop function if exists guest_account(uuid, text, text);
create or replace function guest_account(p_restaurant uuid, p_phone text, p_email text, p_is_own boolean default false)
returns guest_accounts language sql stable security definer set search_path = public, pg_temp as $$
  select * from guest_accounts
  where coalesce(kept_by, '00000000-0000-0000-0000-000000000000')
      = case when p_is_own then p_restaurant else '00000000-0000-0000-0000-000000000000' end
    and case when p_email is null then phone_key = (select phone_key_at(p_phone, restaurant_phone_home(p_restaurant))) else email = lower(btrim(p_email)) end
$$;

-- The accounts by which this record opens here. Anybody may tell a waiter his own number and another guest's address: so an account
-- belongs to whoever was first known by the contact, and to nobody beside him. A contact that staff have changed proves nothing.
create or replace function accounts_of_guest(p_customer customers) returns setof guest_accounts
language sql stable security definer set search_path = public, pg_temp rows 1 as $$
  select a.* from guest_accounts a
  where (a.phone_key = p_customer.phone_key or a.email = lower(p_customer.email)) and p_customer.contact_changed_at is null
    and (a.kept_by is null or a.kept_by = p_customer.restaurant_id)
    and not exists (
      select from customers o where o.restaurant_id = p_customer.restaurant_id and o.id <> p_customer.id and (
        o.phone_key = a.phone_key and (o.phone_key is distinct from p_customer.phone_key or o.created_at < p_customer.created_at)
        or lower(o.email) = a.email and (lower(o.email) is distinct from lower(p_customer.email) or o.created_at < p_customer.created_at)))
$$;

-- Whether another guest is on file by one of his contacts and by another one of his own: a couple has one letter box and two phones.
-- What the one has chosen there is no password for the other's number.
create or replace function shares_contact(p_customer customers) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from customers o where o.restaurant_id = p_customer.restaurant_id and (
    lower(o.email) = lower(p_customer.email) and o.phone_key <> p_customer.phone_key
    or o.phone_key = p_customer.phone_key and lower(o.email) <> lower(p_customer.email)))
$$;

-- The account that the session's restaurant keeps of its guest.
create or replace function own_account(p_session guest_sessions) returns guest_accounts
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_account guest_accounts;
  v_own guest_accounts;
  v_customer customers;
begin
  select * into v_account from guest_accounts where id = p_session.account_id;
  if v_account.kept_by is not null then return v_account; end if;
  select * into v_customer from customers where id = p_session.customer_id;
  -- Under the other contact that is on file, when it has a password: there is one for both.
  select * into v_own from guest_accounts where not shares_contact(v_customer) and id in (
    select id from accounts_of_guest(v_customer) where kept_by is not null and is_password_proven) limit 1 for update;
  if found then return v_own; end if;
  -- The contact with which this phone has signed in may have been given up since, and be somebody else's.
  if v_customer.contact_changed_at is null
    and (v_account.phone_key = v_customer.phone_key or v_account.email = lower(v_customer.email)) is not true then
    v_account.phone := v_customer.phone;
    v_account.phone_key := v_customer.phone_key;
    v_account.email := case when v_customer.phone_key is null then lower(v_customer.email) end;
  end if;
  insert into guest_accounts (kept_by, phone, phone_key, email)
  values (p_session.restaurant_id, v_account.phone, v_account.phone_key, v_account.email) on conflict do nothing;
  select * into v_own from guest_accounts where kept_by = p_session.restaurant_id
    and (phone_key = v_account.phone_key or email = v_account.email) for update;
  return v_own;
end $$;

-- A guest of whom the restaurant has both contacts on file has one password for either: the account with it, by the other one.
drop function if exists account_on_file(uuid, text, text);
create or replace function account_on_file(p_customer customers) returns guest_accounts
language sql stable security definer set search_path = public, pg_temp as $$
  select * from accounts_of_guest(p_customer) where is_password_proven order by kept_by is null limit 1
$$;

-- Whoever is signed in on another phone could be the reason for a new password: he has to enter it.
create or replace function set_guest_password(p_account guest_accounts, p_password text, p_session uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hash constant text := extensions.crypt(p_password, extensions.gen_salt('bf', 8));
begin
  -- With one that counts everywhere the guest replaces all that he had.
  update guest_accounts set password_hash = v_hash, is_password_proven = true, is_password_staffs = false
  where id = p_account.id or (p_account.kept_by is null and email = p_account.email);
  delete from guest_sessions s using guest_accounts a
  where a.id = s.account_id and s.id is distinct from p_session and case when p_account.kept_by is null
    then a.id = p_account.id or a.email = p_account.email
    else s.restaurant_id = p_account.kept_by and (a.id = p_account.id or exists (
      select from customers c where c.id = s.customer_id and (c.phone_key = p_account.phone_key or lower(c.email) = p_account.email))) end;
end $$;

-- Whether nobody but staff says that this phone is the guest's: they have vouched for it, or for the one that chose its password.
create or replace function has_staffs_word(p_session guest_sessions) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select p_session.proven_at is not null and p_session.is_proven_here_only and (kept_by is null or is_password_staffs)
  from guest_accounts where id = p_session.account_id
$$;

create or replace function choose_guest_password(p_session guest_sessions, p_password text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_account guest_accounts;
  v_is_staffs constant boolean := has_staffs_word(p_session);
begin
  if p_session.is_proven_everywhere then
    select * into v_account from guest_accounts where id = p_session.account_id;
  else
    v_account := own_account(p_session);
  end if;
  perform set_guest_password(v_account, p_password, p_session.id);
  if v_is_staffs then update guest_accounts set is_password_staffs = true where id = v_account.id; end if;
end $$;

-- Whether there may be points behind this contact that belong to somebody.
create or replace function is_guest_known(p_restaurant uuid, p_phone text, p_email text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from customers where restaurant_id = p_restaurant and phone_key = (select phone_key_at(p_phone, restaurant_phone_home(p_restaurant))))
    or exists (select from customers where restaurant_id = p_restaurant and lower(email) = lower(btrim(p_email)))
    or exists (select from global_guest_directory
      where phone_key in ((select phone_key_at(p_phone, restaurant_phone_home(p_restaurant))), 'email:' || lower(btrim(p_email))) or lower(email) = lower(btrim(p_email)))
$$;

-- Sessions --------------------------------------------------------------------------------------

-- Pages know by the detail that somebody has to log in anew; those of the version before know it by the words "log in".
create or replace function guest_session(p_customer uuid, p_token text) returns guest_sessions
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions;
begin
  update guest_sessions set used_at = now()
  where token_hash = extensions.digest(coalesce(p_token, ''), 'sha256') and customer_id = p_customer
    and used_at > now() - interval '90 days'
  returning * into v_session;
  if not found then raise exception 'Your session has ended. Please log in again.' using detail = 'signed_out'; end if;
  return v_session;
end $$;

create or replace function is_proven(p_session guest_sessions) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select r.is_demo -- The guests of a demo are made up.
    or coalesce(p_session.proven_at > coalesce(c.contact_changed_at, '-infinity'), false)
  from customers c join restaurants r on r.id = c.restaurant_id where c.id = p_session.customer_id
$$;

create or replace function require_proven(p_session guest_sessions) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not is_proven(p_session) then
    raise exception 'First show that this account is yours: enter the code that we send you, or ask your waiter.'
      using errcode = '42501';
  end if;
end $$;

-- By his contacts a guest is found: to change them he needs more than the word of staff.
create or replace function require_own_account(p_session guest_sessions) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_proven(p_session);
  if p_session.is_proven_here_only or (select is_demo from restaurants where id = p_session.restaurant_id) then
    raise exception 'Please ask our staff to change your phone or e-mail: they know you here' using errcode = '42501';
  end if;
end $$;

-- Whether the guest is known here by another phone or e-mail since. The one with which this session was opened may be somebody
-- else's by now: to him it says no more than that he should log in.
create or replace function has_old_contact(p_session guest_sessions) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select contact_changed_at is null and (phone_key = phone_key_at(contact, restaurant_phone_home(restaurant_id))
    or lower(email) = lower(contact)) is not true
  from customers, coalesce(p_session.typed ->> 'email', p_session.typed ->> 'phone') contact where id = p_session.customer_id
$$;

create or replace function remember_guests_order(p_session guest_sessions, p_order uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into guest_session_orders values (p_session.id, p_order) on conflict do nothing
$$;

create or replace function orders_of_guest(p_session guest_sessions) returns setof orders
language plpgsql stable security definer set search_path = public, pg_temp rows 20 as $$
begin
  if is_proven(p_session) then
    return query select * from orders where customer_id = p_session.customer_id;
  else
    return query select o.* from guest_session_orders s join orders o on o.id = s.order_id
      where s.session_id = p_session.id and o.customer_id = p_session.customer_id;
  end if;
end $$;

create or replace function guest_record(p_session guest_sessions) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_customer customers;
  v_waiting integer;
begin
  select * into v_customer from customers where id = p_session.customer_id;
  select waiting into v_waiting from loyalty_balances where id = v_customer.balance_id;
  if is_proven(p_session) then
    return jsonb_build_object('id', v_customer.id, 'name', v_customer.name, 'phone', v_customer.phone,
      'email', v_customer.email, 'points', v_customer.points, 'waiting', v_waiting, 'gender', coalesce(v_customer.gender, ''),
      'birthday', coalesce(v_customer.birthday::text, ''), 'is_proven', true,
      'is_known_everywhere', p_session.is_proven_everywhere);
  end if;
  return jsonb_build_object('id', p_session.customer_id, 'name', coalesce(p_session.typed ->> 'name', 'Guest'),
    'phone', p_session.typed -> 'phone', 'email', p_session.typed -> 'email',
    'points', p_session.welcome + (
      select coalesce(sum(b.points - b.points_taken_back), 0) from credited_bills b
      join orders_of_guest(p_session) o on o.id = b.order_id where b.customer_id = p_session.customer_id),
    'waiting', least(v_waiting, p_session.welcome), 'gender', '', 'birthday', '', 'is_proven', false,
    'desk_number', p_session.desk_number, 'has_old_contact', has_old_contact(p_session));
end $$;

-- What every sign-in answers. `p_proof` is null for whoever gave no more than a contact, `here` where this restaurant's word
-- stands behind it, else `everywhere`.
create or replace function open_guest_session(p_account guest_accounts, p_restaurant uuid, p_table uuid, p_typed jsonb,
  p_proof text default null, p_is_new boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_customer customers;
  v_session guest_sessions;
  v_token text := encode(extensions.gen_random_bytes(24), 'hex');
  v_rules jsonb;
  v_order uuid;
begin
  -- Where several parties sit, his phone tells in which he is (`qr_sit_down`).
  select (guests_order(t, null)).id into v_order from dining_tables t where id = p_table and restaurant_id = p_restaurant;
  -- The order comes before the balances of guests.
  perform from orders where id = v_order for no key update;
  v_rules := loyalty_in_force(p_restaurant);
  -- By what he has typed, and nothing else: another contact of the account may have a new owner by now.
  v_customer := own_record_of_guest(p_restaurant, p_typed ->> 'name',
    case when p_typed ->> 'email' is null then p_typed ->> 'phone' end, p_typed ->> 'email');
  delete from guest_sessions where account_id = p_account.id and used_at < now() - interval '90 days';
  insert into guest_sessions (token_hash, account_id, restaurant_id, customer_id, table_id, typed, welcome, proven_at,
    is_proven_here_only, is_proven_everywhere)
  values (extensions.digest(v_token, 'sha256'), p_account.id, p_restaurant, v_customer.id, p_table, jsonb_strip_nulls(p_typed),
    case when p_is_new then welcome_to_program(v_customer, v_rules, true) else 0 end,
    -- A password was set before staff changed the contact by which it finds this record.
    case when p_proof is not null and v_customer.contact_changed_at is null then now() end, p_proof is not distinct from 'here',
    p_proof is not distinct from 'everywhere')
  returning * into v_session;

  if p_table is not null and not is_shared_table(p_restaurant, p_table) then
    insert into table_customer_sessions as s (restaurant_id, table_id, customer_id, is_proven)
    values (p_restaurant, p_table, v_customer.id, is_proven(v_session))
    on conflict (table_id, customer_id) do update set last_active_at = now(),
      is_proven = excluded.is_proven or (s.is_proven and s.party_id is not distinct from excluded.party_id);
    -- Who signs in first collects the points of the bill.
    update orders set customer_id = v_customer.id, updated_at = now()
    where id = v_order and customer_id is null and status <> all (ended_states());
    if v_order is not null then perform remember_guests_order(v_session, v_order); end if;
  end if;
  perform give_birthday_points(v_customer.id, v_rules);
  return jsonb_build_object('customer', guest_record(v_session) || jsonb_build_object('token', v_token));
end $$;

-- A guest takes his password along to a new number or address, and whoever has the old one next is asked for none. The phones
-- that came in by the old one may be that next owner's, but for the one at which the guest has changed it.
create or replace function leave_old_contact() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_home constant text[] := restaurant_phone_home(new.restaurant_id);
  v_old_email constant text := lower(btrim(old.email));
  v_new_email constant text := lower(btrim(new.email));
  v_phone text;
  v_email text;
  v_account guest_accounts;
begin
  perform end_proofs(array(select id from guest_sessions
    where customer_id = new.id and proven_at is not null and id::text <> coalesce(current_setting('guest.has_shown_contact', true), '')
      and case when typed ->> 'email' is not null then lower(typed ->> 'email') is distinct from v_new_email
        else phone_key_at(typed ->> 'phone', v_home) is distinct from new.phone_key end));
  -- Somebody may have named the new number as his before, and would have the points that come to it.
  if new.balance_id is distinct from old.balance_id then
    perform end_proofs(array(select s.id from customers c join guest_sessions s on s.customer_id = c.id
      where c.balance_id = new.balance_id and c.id <> new.id and has_staffs_word(s)));
  end if;
  for v_account in
    select * from guest_accounts a where kept_by = new.restaurant_id
      and (phone_key = old.phone_key and old.phone_key is distinct from new.phone_key
        or email = v_old_email and v_old_email is distinct from v_new_email)
      and not exists (select from customers c where c.restaurant_id = new.restaurant_id and c.id <> new.id
        and (c.phone_key = a.phone_key or lower(c.email) = a.email))
    for update
  loop
    -- What he has told beside the contact of his account is no part of it, unless nothing else remains.
    v_phone := case when v_account.phone_key = old.phone_key then new.phone_key else v_account.phone_key end;
    v_email := case when v_account.email = v_old_email then v_new_email else v_account.email end;
    if coalesce(v_phone, v_email) is null then
      v_phone := new.phone_key;
      v_email := v_new_email;
    end if;
    -- It never goes where another guest is on file, or has a password of his own.
    if exists (select from customers where restaurant_id = new.restaurant_id and id <> new.id and phone_key = v_phone)
      or exists (select from guest_accounts where kept_by = new.restaurant_id and id <> v_account.id and phone_key = v_phone) then
      v_phone := null;
    end if;
    if exists (select from customers where restaurant_id = new.restaurant_id and id <> new.id and lower(email) = v_email)
      or exists (select from guest_accounts where kept_by = new.restaurant_id and id <> v_account.id and email = v_email) then
      v_email := null;
    end if;
    -- Nor to a contact that a waiter has written: he would set another password there, and write hers back.
    if new.contact_changed_at is not null or coalesce(v_phone, v_email) is null then
      update guest_accounts set password_hash = null, is_password_proven = false, is_password_staffs = false, code_hash = null
      where id = v_account.id;
    else
      update guest_accounts set phone = case when v_phone is not null then phone_abroad(new.phone, v_phone) end, phone_key = v_phone,
        email = v_email
      where id = v_account.id;
    end if;
  end loop;
  return null;
end $$;
create or replace trigger leave_old_contact after update of phone, email on customers
  for each row when (new.phone is distinct from old.phone or new.email is distinct from old.email)
  execute function leave_old_contact();

-- Guests at a table -----------------------------------------------------------------------------

-- Those who sit there now: the party that has paid may still be listed.
create or replace function guests_at_table(p_table uuid) returns setof table_customer_sessions
language plpgsql stable security definer set search_path = public, pg_temp rows 5 as $$
begin
  return query select s.* from table_customer_sessions s join dining_tables t on t.id = s.table_id
  where s.table_id = p_table and (t.status <> 'needs_cleaning' or s.created_at >= t.status_since);
end $$;

-- Those of a party among them.
create or replace function party_at_table(p_table uuid, p_party uuid) returns setof table_customer_sessions
language sql stable security definer set search_path = public, pg_temp rows 5 as $$
  select * from guests_at_table(p_table) where party_id = p_party
$$;

-- A bill that is opened later belongs to those who sit there already: of the same party, or without one.
create or replace function name_tables_guest() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_is_alone boolean;
begin
  -- Asked here and not in the triggers' conditions, which PostgreSQL reads anew with each statement.
  if new.table_id is null or (tg_when = 'BEFORE' and new.customer_id is not null) then return new; end if;
  -- At most tables nobody has signed in.
  if not exists (select from table_customer_sessions where table_id = new.table_id) then
    return new;
  end if;
  v_is_alone := not exists (select from orders
    where restaurant_id = new.restaurant_id and table_id = new.table_id and status <> all (ended_states()) and id <> new.id);
  if tg_when = 'AFTER' then
    update table_customer_sessions set party_id = party_of(new) where table_id = new.table_id and party_id is null and v_is_alone;
    insert into guest_session_orders
    select g.id, new.id from party_at_table(new.table_id, party_of(new)) s
    join guest_sessions g on g.customer_id = s.customer_id and g.table_id = s.table_id and g.used_at >= s.created_at
    on conflict do nothing;
    return null;
  end if;
  select customer_id into new.customer_id from guests_at_table(new.table_id)
  where restaurant_id = new.restaurant_id
    and (party_id = new.party_id or (party_id is null and v_is_alone)) order by created_at limit 1;
  return new;
end $$;
create or replace trigger name_tables_guest before insert on orders
  for each row execute function name_tables_guest();
create or replace trigger trg_orders_of_guests after insert on orders
  for each row execute function name_tables_guest();

-- The guests of a party as all of it see them.
drop function if exists table_guests(uuid);
create or replace function table_guests(p_table uuid, p_order orders) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(jsonb_agg(case when s.is_proven or g.id is null
      then jsonb_build_object('name', c.name, 'points', c.points, 'waiting', b.waiting)
      else jsonb_build_object('name', shown -> 'name', 'points', shown -> 'points', 'waiting', shown -> 'waiting') end
    || jsonb_build_object('id', c.id, 'is_proven', s.is_proven) order by s.created_at), '[]')
  from table_customer_sessions s join customers c on c.id = s.customer_id join loyalty_balances b on b.id = c.balance_id
  left join lateral (
    select * from guest_sessions where customer_id = s.customer_id and table_id = s.table_id order by used_at desc limit 1) g on true
  left join lateral (select guest_record(g) as shown where g.id is not null and not s.is_proven) seen on true
  where s.table_id = p_table and s.party_id is not distinct from party_of(p_order)
$$;

-- A guest stays signed in on his phone for months. At the table he leaves with his party: when he orders again, after
-- paying or next week, he sits there anew, and collects his points without another sign-in.
create or replace function qr_sit_down(p_token text, p_customer_id uuid, p_session_token text, p_phone text default null)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
  v_table dining_tables := guests_table(p_token, p_phone);
  v_order uuid;
begin
  if v_table.restaurant_id is distinct from v_session.restaurant_id then raise exception 'Invalid table code'; end if;
  select id into v_order from orders
  where id = (guests_order(v_table, p_phone)).id and status <> all (ended_states()) for no key update;
  if v_order is null then
    -- Who signs in after paying is no guest of the next party's.
    update table_customer_sessions set party_id = party_of(guests_order(v_table, p_phone))
    where table_id = v_table.id and customer_id = p_customer_id and party_id is null;
    return;
  end if;
  update guest_sessions set table_id = v_table.id where id = v_session.id;
  insert into table_customer_sessions as s (restaurant_id, table_id, customer_id, is_proven, party_id)
  values (v_table.restaurant_id, v_table.id, p_customer_id, is_proven(v_session), (select party_of(o) from orders o where id = v_order))
  -- What somebody has proven in one party says nothing of who sits here with the next.
  on conflict (table_id, customer_id) do update set last_active_at = now(), party_id = excluded.party_id,
    is_proven = excluded.is_proven or (s.is_proven and s.party_id is not distinct from excluded.party_id);
  -- Who signs in first collects the points of the bill.
  update orders set customer_id = p_customer_id, updated_at = now() where id = v_order and customer_id is null;
  perform remember_guests_order(v_session, v_order);
  perform give_birthday_points(p_customer_id);
end $$;

-- Joining and signing in ------------------------------------------------------------------------

create or replace function join_as_guest(p_restaurant uuid, p_table uuid, p_name text, p_phone text, p_email text,
  p_password text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_phone text := nullif(left(btrim(p_phone), 40), '');
  v_email text := lower(nullif(btrim(p_email), ''));
  v_key constant text := phone_key_at(v_phone, restaurant_phone_home(p_restaurant));
  v_typed constant jsonb := jsonb_build_object('name', left(btrim(p_name), 80), 'phone', v_phone, 'email', v_email);
  v_account guest_accounts;
begin
  if nullif(btrim(p_name), '') is null then raise exception 'Please enter your name'; end if;
  if v_phone is null and v_email is null then raise exception 'Please enter your email address or phone number'; end if;
  if v_phone is not null and coalesce(length(phone_key(v_phone)), 0) < 6 then raise exception 'This is no phone number'; end if;
  if v_email is not null and (v_email !~ '^[^@\s<>]+@[^@\s<>]+\.[^@\s<>]+$' or length(v_email) > 200) then
    raise exception 'This is no e-mail address';
  end if;
  if length(p_password) not between 8 and 72 then raise exception 'Password must be at least 8 characters'; end if;
  if are_guests_in_a_hurry(p_restaurant, p_table) then return refuse_guest('Too many requests — please ask a member of staff.'); end if;

  v_account := guest_account(p_restaurant, v_phone, v_email);
  if v_account.id is null then
    -- Nobody has shown yet that two contacts are one person's: an address opens the account, else the number.
    insert into guest_accounts (phone, phone_key, email, password_hash)
    values (case when v_email is null then phone_abroad(v_phone, v_key) end, case when v_email is null then v_key end, v_email, extensions.crypt(p_password, extensions.gen_salt('bf', 8)))
    returning * into v_account;
    return open_guest_session(v_account, p_restaurant, p_table, v_typed, null, true);
  elsif p_password is not null then
    return refuse_guest(case when v_account.is_password_proven or (guest_account(p_restaurant, v_phone, v_email, true)).is_password_proven
      then 'You have an account with a password already. Please log in with it.'
      -- Otherwise a stranger would set it.
      else 'We know you already. Please log in; “Forgot password?” sends you a code to set a password.' end);
  end if;
  return open_guest_session(v_account, p_restaurant, p_table, v_typed);
exception when unique_violation then
  return refuse_guest('You have joined a moment ago. Please log in.');
end $$;

create or replace function customer_express_join(p_restaurant_id uuid, p_name text, p_contact text default null,
  p_phone text default null, p_table_id uuid default null) returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select join_as_guest(p_restaurant_id, p_table_id, p_name,
    case when p_contact like '%@%' then null else coalesce(nullif(btrim(p_contact), ''), p_phone) end,
    case when p_contact like '%@%' then p_contact end, null)
$$;

create or replace function customer_register(p_restaurant_id uuid, p_name text, p_phone text default null,
  p_email text default null, p_password text default null, p_table_id uuid default null) returns jsonb
language sql security definer set search_path = public, pg_temp as $$
  select join_as_guest(p_restaurant_id, p_table_id, p_name, p_phone, p_email, coalesce(p_password, ''))
$$;

create or replace function customer_login(p_restaurant_id uuid, p_identifier text, p_password text default '',
  p_table_id uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_email text := case when p_identifier like '%@%' then lower(btrim(p_identifier)) end;
  v_phone text := case when v_email is null and length(phone_key(p_identifier)) >= 6 then left(btrim(p_identifier), 40) end;
  v_key constant text := phone_key_at(v_phone, restaurant_phone_home(p_restaurant_id));
  v_typed constant jsonb := jsonb_build_object('phone', v_phone, 'email', v_email);
  v_account guest_accounts;
  v_own guest_accounts := guest_account(p_restaurant_id, v_phone, v_email, true);
  v_customer customers;
  v_proof text;
begin
  if are_guests_in_a_hurry(p_restaurant_id, p_table_id) then return refuse_guest('Too many requests — please ask a member of staff.'); end if;
  v_account := guest_account(p_restaurant_id, v_phone, v_email);
  if v_account.id is null then
    -- Staff have put this guest on a bill before.
    if not is_guest_known(p_restaurant_id, v_phone, v_email) then
      return refuse_guest('We don''t know this contact yet. Create an account: it takes a moment.');
    end if;
    insert into guest_accounts (phone, phone_key, email) values (phone_abroad(v_phone, v_key), v_key, v_email) on conflict do nothing;
    v_account := guest_account(p_restaurant_id, v_phone, v_email);
  end if;
  if not (v_account.is_password_proven or coalesce(v_own.is_password_proven, false)) then
    v_customer := guest_on_file(p_restaurant_id, v_phone, v_email);
    if p_password <> '' or not shares_contact(v_customer) then v_own := account_on_file(v_customer); end if;
  end if;
  if not (v_account.is_password_proven or coalesce(v_own.is_password_proven, false)) then
    return open_guest_session(v_account, p_restaurant_id, p_table_id, v_typed);
  elsif coalesce(p_password, '') = '' then
    return refuse_guest('This account has a password: please enter it.');
  elsif is_tried_too_often(by_sender('password ' || v_account.id), 8) or is_tried_too_often('password ' || v_account.id, 60) then
    return refuse_guest('Too many tries. Please wait a quarter of an hour.');
  end if;
  v_proof := case
    when v_account.is_password_proven and extensions.crypt(p_password, v_account.password_hash) = v_account.password_hash then 'everywhere'
    when v_own.is_password_proven and extensions.crypt(p_password, v_own.password_hash) = v_own.password_hash then 'here' end;
  if v_proof is null then return refuse_guest('This password is wrong.'); end if;
  delete from guest_tries where what in ('password ' || v_account.id, by_sender('password ' || v_account.id));
  return open_guest_session(case v_proof when 'here' then v_own else v_account end, p_restaurant_id, p_table_id, v_typed, v_proof);
end $$;

-- Everybody gets a mail: neither the answer nor the relay tells a stranger who has an account.
create or replace function customer_forgot_password(p_restaurant_id uuid, p_email text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_email text := lower(btrim(p_email));
  v_restaurant restaurants;
  v_code text;
  v_sent jsonb;
  v_answer constant jsonb := refuse_guest('If an account exists for this email, a reset code has been sent.');
begin
  select * into v_restaurant from restaurants where id = p_restaurant_id;
  if v_restaurant.is_demo then return refuse_guest('This is a demo: no code is sent. Every guest here opens without a password.'); end if;
  if v_email is null or v_email !~ '^[^@\s<>]+@[^@\s<>]+\.[^@\s<>]+$' then raise exception 'This is no e-mail address'; end if;
  if mail_server(p_restaurant_id) is null then
    raise exception 'This restaurant can''t send e-mail yet. Please ask a member of staff.';
  end if;
  if is_tried_too_often(by_sender('restaurant mail ' || p_restaurant_id), 20)
    or is_tried_too_often(by_sender('restaurant mail today ' || p_restaurant_id), 300, '1 day')
    or is_tried_too_often('restaurant mail ' || p_restaurant_id, 200) or is_tried_too_often('mail ' || v_email, 3) then
    return v_answer;
  end if;

  if is_guest_known(p_restaurant_id, null, v_email) or (guest_account(p_restaurant_id, null, v_email)).id is not null then
    insert into guest_accounts (kept_by, email) values (p_restaurant_id, v_email) on conflict do nothing;
    v_code := lpad((('x' || encode(extensions.gen_random_bytes(6), 'hex'))::bit(48)::bigint % 1000000)::text, 6, '0');
  end if;
  v_sent := queue_email(p_restaurant_id, v_email,
    case when v_code is null then 'Your guest account' else 'Your code: ' || v_code end,
    format(case when v_code is null
      then '<p>Somebody asked %s for a code to this address. There is no guest account for it yet: you can make one at your table.</p>'
      else '<p>Your code to set a new password at %s is <strong>%s</strong>. It holds for 15 minutes.</p>' end
      || '<p>If this wasn''t you, there is nothing to do.</p>', escape_html(v_restaurant.name), v_code),
    p_occasion => 'code');
  if v_code is not null then
    update guest_accounts set code_hash = extensions.digest(concat(v_code, id, email), 'sha256'), code_until = now() + interval '15 minutes',
      is_code_platforms = v_sent ->> 'provider' = 'platform'
    where kept_by = p_restaurant_id and email = v_email;
    delete from guest_tries where what = format('code %s %s', p_restaurant_id, v_email);
  end if;
  return v_answer || v_sent;
end $$;

create or replace function customer_reset_password(p_restaurant_id uuid, p_email text, p_token text, p_new_password text)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_email text := lower(btrim(p_email));
  v_account guest_accounts;
begin
  if coalesce(length(p_new_password), 0) not between 8 and 72 then raise exception 'Password must be at least 8 characters'; end if;
  if is_tried_too_often(format('code %s %s', p_restaurant_id, v_email), 5) then
    return refuse_guest('Too many tries. Please ask for a new code.');
  end if;
  update guest_accounts set code_hash = null, code_until = null
  where kept_by = p_restaurant_id and email = v_email and code_until > now()
    and code_hash = extensions.digest(concat(btrim(p_token), id, email), 'sha256')
  returning * into v_account;
  if not found then return refuse_guest('This code is wrong or too old.'); end if;
  if v_account.is_code_platforms then
    insert into guest_accounts (email) values (v_email) on conflict do nothing;
    v_account := guest_account(p_restaurant_id, null, v_email);
  end if;
  perform set_guest_password(v_account, p_new_password);
  return '{"ok": true}';
end $$;

-- Proving who one is ------------------------------------------------------------------------------

-- The guest as this phone may see him by now: staff may have vouched for him meanwhile.
create or replace function customer_get_session(p_customer_id uuid, p_session_token text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  return jsonb_build_object('customer', guest_record(guest_session(p_customer_id, p_session_token))
    || jsonb_build_object('token', p_session_token));
end $$;

-- Guests are matched by ten digits, and other countries have numbers that end in the same: whose code would open the record.
-- So it goes to the number on file, here and where the same points count, or to nobody.
create or replace function is_number_on_file(p_restaurant uuid, p_phone text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((
    select international_phone(c.phone, restaurant_phone_home(c.restaurant_id)) is not distinct from international_phone(p_phone, home)
    from restaurant_phone_home(p_restaurant) home, phone_key_at(p_phone, home) key, customers c
    -- Whoever has another number by now may have left his points under this one.
    where (c.restaurant_id = p_restaurant and c.phone_key = key)
      or c.balance_id = (select id from loyalty_balances where pool = pool_of(p_restaurant) and guest = key)
    -- Whose it was first: a stranger may have signed in at the next restaurant since, or staff written it into an older record. But
    -- a number of this country is still his here when another restaurant knows him by a new one.
    order by (c.phone_key = key and international_phone(p_phone, home) like '+' || home[1] || '%') desc nulls last,
      coalesce(c.contact_changed_at, c.created_at), c.id limit 1), true)
$$;

-- Sends a code to the contact with which this phone has signed in, or to one that the guest adds to his account.
create or replace function customer_request_code(p_customer_id uuid, p_session_token text, p_contact text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
  -- As it will be stored: a letter that looks alike may lead to another letter box.
  v_new constant text := nullif(left(btrim(case when p_contact like '%@%' then lower(p_contact) else p_contact end), 200), '');
  v_contact text := coalesce(v_new, v_session.typed ->> 'email', v_session.typed ->> 'phone');
  v_name text;
  -- The message is composed anew when the function runs again after the service's answer.
  v_id uuid := lasting_id();
  v_code text := lpad((('x' || substr(encode(extensions.digest(v_id::text, 'sha256'), 'hex'), 1, 12))::bit(48)::bigint % 1000000)::text, 6, '0');
  v_sent jsonb;
begin
  if v_new is not null then
    perform require_own_account(v_session);
  -- Whoever writes his own number into a regular's record would get the code for it, also once the old one is back. And who
  -- has signed in with a contact that the guest has given up since may be its next owner.
  elsif not exists (select from customers where id = v_session.customer_id and contact_changed_at is null
    and (phone_key = phone_key_at(v_contact, restaurant_phone_home(restaurant_id)) or lower(email) = lower(v_contact))) then
    return refuse_guest(case when has_old_contact(v_session)
      then 'Our staff have changed your phone or e-mail here. Please log in again, with the one that you have now.'
      else 'Our staff have changed your phone or e-mail here. Please ask a manager.' end);
  end if;
  if v_contact not like '%@%' and not is_number_on_file(v_session.restaurant_id, v_contact) then
    return refuse_guest('We know this number with another country''s code. Please ask your waiter.');
  end if;
  select name into v_name from restaurants where id = v_session.restaurant_id;
  -- Messages cost the restaurant money, and the guest his patience.
  if is_tried_too_often('code to ' || coalesce(phone_key_at(v_contact, restaurant_phone_home(v_session.restaurant_id)), v_contact), 3)
    or is_tried_too_often('codes by ' || v_session.id, 8)
    or is_tried_too_often(by_sender('codes of ' || v_session.restaurant_id), 20)
    -- A stranger would spend a restaurant's money all day. Its own guests may all be in its Wi-Fi.
    or is_tried_too_often(by_sender('codes today of ' || v_session.restaurant_id), 300, '1 day')
    or is_tried_too_often('codes of ' || v_session.restaurant_id, 120) then
    return refuse_guest('Several codes were sent already. Please wait a quarter of an hour, or ask your waiter.');
  end if;
  update guest_sessions set code_hash = extensions.digest(v_code || id, 'sha256'), code_until = now() + interval '15 minutes',
    new_contact = v_new, code_contact = v_contact, is_code_platforms = false
  where id = v_session.id;
  delete from guest_tries where what = 'code of ' || v_session.id;

  if v_contact like '%@%' then
    if mail_server(v_session.restaurant_id) is null then
      return refuse_guest('This restaurant can''t send e-mail yet. Please ask your waiter.');
    end if;
    v_sent := queue_email(v_session.restaurant_id, v_contact, 'Your code: ' || v_code,
      format('<p>Your code for %s is <strong>%s</strong>. It holds for 15 minutes.</p><p>If this wasn''t you, there is nothing to do.</p>',
        escape_html(v_name), v_code), p_occasion => 'code');
    update guest_sessions set is_code_platforms = v_sent ->> 'provider' = 'platform' where id = v_session.id;
    return jsonb_build_object('sent_to', v_contact) || v_sent;
  end if;
  v_sent := send_sms(v_session.restaurant_id, v_contact, format('%s is your code for %s. It holds for 15 minutes.', v_code, v_name),
    null, v_id);
  if not (v_sent ->> 'success')::boolean then
    return refuse_guest('This restaurant can''t send text messages right now. Please ask your waiter.');
  end if;
  return jsonb_build_object('sent_to', v_contact);
end $$;

drop function if exists own_word(uuid, text), code_word(guest_sessions), session_word(guest_sessions), prove_session(guest_sessions, boolean);

-- These phones show what is on file once more when they have shown again who holds them.
create or replace function end_proofs(p_sessions uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update guest_sessions set proven_at = null, code_hash = null where id = any (p_sessions);
  update table_customer_sessions t set is_proven = false from guest_sessions s
  where s.id = any (p_sessions) and t.table_id = s.table_id and t.customer_id = s.customer_id and not exists (
    select from guest_sessions other where other.table_id = t.table_id and other.customer_id = t.customer_id and is_proven(other));
end $$;

-- Staff know a face, and not whose number it told them. Once somebody reads what is sent there, whoever was let in by their word
-- has to show that it is his as well, the password that he chose opens nothing, and staff read the name of the one who has shown it.
create or replace function end_staffs_word(p_session guest_sessions) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_others uuid[];
begin
  if has_staffs_word(p_session) then
    -- It was the same guest all along.
    update guest_accounts set is_password_staffs = false where id in (
      select a.id from customers c, accounts_of_guest(c) a where c.id = p_session.customer_id);
    return;
  end if;
  v_others := array(select id from guest_sessions s
    where customer_id = p_session.customer_id and id <> p_session.id and has_staffs_word(s));
  if v_others <> '{}' then
    perform end_proofs(v_others);
    update customers set name = p_session.typed ->> 'name' where id = p_session.customer_id and p_session.typed ->> 'name' <> '';
  end if;
  update guest_accounts set password_hash = null, is_password_proven = false, is_password_staffs = false
  where is_password_staffs and id in (select a.id from customers c, accounts_of_guest(c) a where c.id = p_session.customer_id);
end $$;

-- From now on this session is the guest's own. With a password the next one needs no code. `p_word` says who knows him: the
-- `platform`, whose mail has reached him, the `restaurant`, which carried the code itself, or its `staff`.
create or replace function prove_session(p_session guest_sessions, p_word text) returns guest_sessions
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_account guest_accounts;
  v_own uuid;
begin
  if p_word <> 'staff' then perform end_staffs_word(p_session); end if;
  if p_word = 'platform' then
    insert into guest_accounts (email) values (lower(p_session.typed ->> 'email')) on conflict do nothing;
    v_account := guest_account(p_session.restaurant_id, null, p_session.typed ->> 'email');
    -- A password that came with this very sign-in is the guest's; an older one may be a stranger's.
    update guest_accounts set is_password_proven = password_hash is not null and created_at = p_session.created_at,
      password_hash = case when created_at = p_session.created_at then password_hash end
    where id = v_account.id and not is_password_proven;
  else
    select * into v_account from guest_accounts where id = p_session.account_id;
    if v_account.kept_by is null and not v_account.is_password_proven and v_account.password_hash is not null
      and v_account.created_at = p_session.created_at then
      -- Made before the update begins, which wouldn't see it otherwise.
      v_own := (own_account(p_session)).id;
      update guest_accounts set password_hash = v_account.password_hash, is_password_proven = true, is_password_staffs = p_word = 'staff'
      where id = v_own;
      update guest_accounts set password_hash = null where id = v_account.id;
    end if;
  end if;
  update guest_sessions set proven_at = now(), is_proven_here_only = p_word = 'staff', is_proven_everywhere = p_word = 'platform',
    account_id = v_account.id, code_hash = null, code_until = null
  where id = p_session.id returning * into p_session;
  update table_customer_sessions set is_proven = true
  where table_id = p_session.table_id and customer_id = p_session.customer_id;
  perform keep_typed_address(p_session);
  if p_session.typed ? 'offers' then
    update customers set marketing_opt_in = (p_session.typed ->> 'offers')::boolean where id = p_session.customer_id;
  end if;
  return p_session;
end $$;

create or replace function customer_confirm_code(p_customer_id uuid, p_session_token text, p_code text,
  p_new_password text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
begin
  if length(p_new_password) not between 8 and 72 then raise exception 'Password must be at least 8 characters'; end if;
  if is_tried_too_often('code of ' || v_session.id, 5) then return refuse_guest('Too many tries. Please ask for a new code.'); end if;
  if v_session.code_until < now() or v_session.code_hash is distinct from extensions.digest(btrim(p_code) || v_session.id, 'sha256')
    or v_session.code_contact <> coalesce(v_session.new_contact, v_session.typed ->> 'email', v_session.typed ->> 'phone') then
    return refuse_guest('This code is wrong or too old.');
  end if;
  if v_session.new_contact is not null then
    perform require_own_account(v_session);
    perform adopt_contact(v_session, v_session.new_contact);
    update guest_sessions set new_contact = null, code_hash = null where id = v_session.id;
    return customer_get_session(p_customer_id, p_session_token);
  end if;
  v_session := prove_session(v_session, case when v_session.is_code_platforms then 'platform' else 'restaurant' end);
  if p_new_password is not null then perform choose_guest_password(v_session, p_new_password); end if;
  return customer_get_session(p_customer_id, p_session_token);
end $$;

-- The phone that shows this number.
create or replace function session_at_desk(p_restaurant_id uuid, p_number text) returns guest_sessions
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions;
begin
  perform require_permission(p_restaurant_id, 'pos', 'This is for the service staff');
  if (select count(*) from guest_sessions s where restaurant_id = p_restaurant_id and desk_number = btrim(p_number)
    and not is_proven(s) and used_at > now() - interval '1 hour') > 1 then
    raise exception 'Two phones show this number. Ask the guest to log in again for another one.';
  end if;
  select * into v_session from guest_sessions s where restaurant_id = p_restaurant_id and desk_number = btrim(p_number)
    and not is_proven(s) and used_at > now() - interval '1 hour';
  if not found then raise exception 'No guest''s phone shows this number'; end if;
  return v_session;
end $$;

-- Whose account it opens. He may have typed anybody's number, and staff know him by another name. Under this one somebody else may
-- have collected points, at another restaurant of the program, too: then they read both names, and have the number shown to them.
create or replace function guest_at_desk(p_restaurant_id uuid, p_number text) returns table (name text, contacts text)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := session_at_desk(p_restaurant_id, p_number);
  v_customer customers;
  v_first customers;
begin
  select * into v_customer from customers where id = v_session.customer_id;
  select * into v_first from customers c where c.balance_id = v_customer.balance_id
  order by coalesce(c.contact_changed_at, c.created_at), c.id limit 1;
  if v_first.points > 0 and v_first.name <> v_customer.name then
    if v_first.restaurant_id <> p_restaurant_id and not may_find_strangers(p_restaurant_id) then
      raise exception 'Many guests of other restaurants were added just now. Please wait a quarter of an hour.';
    end if;
    v_customer.name := format('%s / %s', v_customer.name, v_first.name);
  end if;
  return query select v_customer.name, concat_ws(' · ', coalesce(v_customer.phone, v_session.typed ->> 'phone'), v_customer.email);
end $$;

-- Staff know the guest, or have seen that the number is his: the phone that shows this number is his own.
create or replace function vouch_for_guest(p_restaurant_id uuid, p_number text) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := session_at_desk(p_restaurant_id, p_number);
  v_customer customers;
begin
  perform from guest_sessions where id = v_session.id for update;
  select * into v_customer from customers where id = v_session.customer_id;
  -- Otherwise whoever changed the contact would vouch for himself.
  if v_customer.contact_changed_at is not null and not has_restaurant_permission(p_restaurant_id, 'discount') then
    raise exception 'This guest''s phone or e-mail was changed: a manager has to do this' using errcode = '42501';
  end if;
  -- From now on codes and passwords open the record again.
  update customers set contact_changed_at = null where id = v_customer.id and contact_changed_at is not null;
  perform prove_session(v_session, 'staff');
  -- The number that he gave beside his address is his as well, unless somebody else is known by it.
  update customers c set phone = v_session.typed ->> 'phone'
  from phone_key_at(v_session.typed ->> 'phone', restaurant_phone_home(p_restaurant_id)) key
  where c.id = v_customer.id and c.phone is null and length(key) >= 6
    and not exists (select from customers where restaurant_id = p_restaurant_id and phone_key = key)
    and not exists (select from loyalty_balances where pool = pool_of(p_restaurant_id) and guest = key);
  perform write_audit(p_restaurant_id, 'guest.vouched', 'customer', v_customer.id);
  return v_customer.name;
end $$;

create or replace function customer_set_marketing_consent(p_customer_id uuid, p_session_token text, p_opt_in boolean)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
begin
  -- Nobody agrees for somebody else. Who has just joined speaks for the record that he brought.
  if is_proven(v_session) then
    update customers set marketing_opt_in = coalesce(p_opt_in, false) where id = p_customer_id;
  else
    update customers set marketing_opt_in = coalesce(p_opt_in, false)
    where id = p_customer_id and created_at = v_session.created_at;
    -- Otherwise the wish waits until he has proven who he is.
    update guest_sessions set typed = typed || jsonb_build_object('offers', coalesce(p_opt_in, false)) where id = v_session.id;
  end if;
  return jsonb_build_object('marketing_opt_in', coalesce(p_opt_in, false));
end $$;

-- Why this guest can't have a coupon that each guest gets once; null when he can.
create or replace function guests_coupon_problem(p_coupon coupons, p_customer uuid, p_session_token text) returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions;
begin
  if p_coupon.usage_scope <> 'per_customer' then return null; end if;
  select * into v_session from guest_sessions where restaurant_id = p_coupon.restaurant_id and customer_id = p_customer
    and token_hash = extensions.digest(coalesce(p_session_token, ''), 'sha256');
  if not found then return 'Log in first: this coupon is for each guest once'; end if;
  -- What somebody has used is on file.
  if is_proven(v_session) and (select count(*) from coupon_redemptions where coupon_id = p_coupon.id and customer_id = p_customer)
    >= coalesce(p_coupon.max_uses_per_customer, 1) then
    return 'You have used this coupon';
  end if;
  return null;
end $$;

-- Points at the table ----------------------------------------------------------------------------

-- The bill of the party with which this guest has signed in.
drop function if exists signed_in_guests_bill(text, uuid, text);
create or replace function signed_in_guests_bill(p_token text, p_customer uuid, p_session_token text, p_phone text) returns orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  perform guest_session(p_customer, p_session_token);
  v_order := guests_bill(p_token, 0, p_phone);
  if not exists (select from table_customer_sessions
    where table_id = v_order.table_id and customer_id = p_customer and party_id = party_of(v_order)) then
    raise exception 'Please log in at this table first' using detail = 'signed_out';
  end if;
  return v_order;
end $$;

drop function if exists qr_redeem_points(text, uuid, text, integer, boolean);
create or replace function qr_redeem_points(p_token text, p_customer_id uuid, p_session_token text, p_points integer,
  p_use_pooling boolean default false, p_phone text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := signed_in_guests_bill(p_token, p_customer_id, p_session_token, p_phone);
begin
  perform require_proven(guest_session(p_customer_id, p_session_token));
  return spend_points(v_order, p_points, case when p_use_pooling then array(
    -- Nobody spends the points of a friend whose number he merely knows.
    select customer_id from party_at_table(v_order.table_id, party_of(v_order)) where is_proven)
    else array[p_customer_id] end, due_from_guests(v_order));
end $$;

drop function if exists qr_clear_points(text, uuid, text);
create or replace function qr_clear_points(p_token text, p_customer_id uuid, p_session_token text, p_phone text default null)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform clear_points_of(signed_in_guests_bill(p_token, p_customer_id, p_session_token, p_phone));
end $$;

create or replace function qr_leave_table_session(p_token text, p_customer_id uuid, p_session_token text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform guest_session(p_customer_id, p_session_token);
  delete from table_customer_sessions
  where customer_id = p_customer_id and table_id = (select id from dining_tables where qr_token = p_token);
  delete from guest_sessions where token_hash = extensions.digest(p_session_token, 'sha256');
end $$;

grant execute on function guest_at_desk, vouch_for_guest to authenticated;
grant execute on function qr_sit_down, customer_express_join, customer_register, customer_login,
  customer_forgot_password, customer_reset_password, customer_get_session, customer_request_code,
  customer_confirm_code, customer_set_marketing_consent, qr_redeem_points, qr_clear_points, qr_leave_table_session
  to anon, authenticated;
