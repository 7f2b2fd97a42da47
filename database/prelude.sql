-- What the migrations expect of a Supabase host, for hosts that are none: roles, accounts, files.
-- Runs before every start; it changes nothing that exists.

do $$
declare
  v_role text;
begin
  foreach v_role in array array['anon', 'authenticated', 'service_role'] loop
    if not exists (select from pg_roles where rolname = v_role) then
      execute format('create role %I nologin noinherit', v_role);
    end if;
  end loop;
  -- Roles belong to the whole server: writing them anew would fail beside another database that is doing the same.
  if not (select rolbypassrls from pg_roles where rolname = 'service_role') then
    execute 'alter role service_role bypassrls';
  end if;
  -- The service signs in as one user and takes on the role of each request.
  foreach v_role in array array['anon', 'authenticated', 'service_role'] loop
    if not exists (
      select from pg_auth_members m
        join pg_roles granted on granted.oid = m.roleid join pg_roles own on own.oid = m.member
      where granted.rolname = v_role and own.rolname = current_user
    ) then
      execute format('grant %I to %I', v_role, current_user);
    end if;
  end loop;
end $$;

create schema if not exists extensions;
create schema if not exists auth;
create schema if not exists storage;
create extension if not exists pgcrypto with schema extensions;
grant usage on schema public, extensions, auth, storage to anon, authenticated, service_role;

-- As on Supabase: tables are open to the three roles and the row rules decide; a migration takes back what must stay closed.
alter default privileges in schema public grant all on tables to anon, authenticated, service_role;
alter default privileges in schema public grant all on sequences to anon, authenticated, service_role;

create or replace function auth.jwt() returns jsonb language sql stable as $$
  select coalesce(nullif(current_setting('request.jwt.claims', true), ''), '{}')::jsonb
$$;
create or replace function auth.uid() returns uuid language sql stable as $$
  select nullif(nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'sub', '')::uuid
$$;
create or replace function auth.role() returns text language sql stable as $$
  select nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'role'
$$;
grant execute on function auth.jwt, auth.uid, auth.role to anon, authenticated, service_role;

create table if not exists auth.users (
  id uuid primary key default gen_random_uuid(),
  instance_id uuid,
  aud text default 'authenticated',
  role text default 'authenticated',
  email text,
  encrypted_password text,
  email_confirmed_at timestamptz,
  last_sign_in_at timestamptz,
  raw_app_meta_data jsonb not null default '{}',
  raw_user_meta_data jsonb not null default '{}',
  is_super_admin boolean,
  phone text,
  banned_until timestamptz,
  recovery_token text,
  recovery_sent_at timestamptz,
  created_at timestamptz default now(),
  updated_at timestamptz default now(),
  deleted_at timestamptz
);
create unique index if not exists users_email_key on auth.users (lower(email));

create table if not exists auth.identities (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  provider text not null,
  provider_id text not null,
  identity_data jsonb not null default '{}',
  last_sign_in_at timestamptz,
  created_at timestamptz default now(),
  updated_at timestamptz default now(),
  unique (provider, provider_id)
);

create table if not exists auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  -- How often the session was refreshed. A refresh token carries this number and works once. -1: a PIN has opened it, and
  -- nobody has used it yet, because the answer may have got lost.
  refreshes integer not null default 0,
  created_at timestamptz not null default now()
);
-- The sign-in by password with which this one's terminal began, when a PIN has opened it there since.
alter table auth.sessions add column if not exists terminal_id uuid;
-- Whether a mailed link has opened it, until that has led to a new password.
alter table auth.sessions add column if not exists is_by_mail boolean not null default false;
create index if not exists sessions_user_id on auth.sessions (user_id);

-- From its first use on, a sign-in is given to nobody again.
create or replace function auth.take_session(p_session uuid) returns boolean
language plpgsql security definer set search_path = auth, pg_temp as $$
begin
  -- The screens of a page ask at once, and none waits for another.
  update sessions set refreshes = 0
  where id = (select id from sessions where id = p_session and refreshes = -1 for update skip locked);
  return true;
end $$;
revoke execute on function auth.take_session from public;

-- What a request hears whose sign-in has ended, however long its token would still be good.
create or replace function auth.refuse_session() returns text language plpgsql as $$
begin
  raise exception 'This sign-in has ended. Sign in again.' using errcode = 'PT401';
end $$;
revoke execute on function auth.refuse_session from public;

-- Adds up the long rows of an answer. What would be refused for its length anyway isn't built first.
create or replace function auth.has_room(p_length integer) returns boolean language plpgsql as $$
declare
  v_length bigint := coalesce(nullif(current_setting('request.length', true), ''), '0')::bigint + p_length;
begin
  if v_length > 32 * 1024 * 1024 then
    raise exception 'This is too much at once. Ask for less at a time.' using errcode = 'PT413';
  end if;
  perform set_config('request.length', v_length::text, true);
  return true;
end $$;
revoke execute on function auth.has_room from public;
grant execute on function auth.has_room to anon, authenticated, service_role;

-- Guesses at passwords, by whom and at what. They wear off, a whole limit within the window.
create table if not exists auth.attempts (
  key text primary key,
  attempts double precision not null,
  at timestamptz not null
);
-- In older databases it was empty after each crash, and whoever made them crash had all his guesses again.
do $$ begin
  if (select relpersistence from pg_class where oid = 'auth.attempts'::regclass) = 'u' then
    alter table auth.attempts set logged;
  end if;
end $$;
create index if not exists attempts_at on auth.attempts (at);

-- Adds to the counts of all keys, or to none and answers how many minutes the fullest of them refuses one more.
create or replace function auth.count_attempts(p_limits jsonb, p_attempts integer, p_window double precision,
  p_may_refuse boolean) returns double precision
language plpgsql as $$
declare
  v_now timestamptz = clock_timestamp();
  v_minutes double precision;
begin
  delete from auth.attempts where at < v_now - interval '1 day';
  insert into auth.attempts select key, 0, v_now from jsonb_object_keys(p_limits) key order by key
  on conflict (key) do nothing;
  -- Always in the same order: two that count the same keys would wait for each other.
  perform from auth.attempts where key in (select jsonb_object_keys(p_limits)) order by key for update;
  update auth.attempts
  -- A clock that was set back makes no time pass.
  set attempts = greatest(0, attempts
      - greatest(0, extract(epoch from v_now - at)) / 60 * (p_limits ->> key)::double precision / p_window), at = v_now
  where key in (select jsonb_object_keys(p_limits));

  -- What is counted must fit as a whole. Who only asks, asks for one.
  select max((attempts + greatest(p_attempts, 1) - limits.value::double precision) * p_window / limits.value::double precision) into v_minutes
  from auth.attempts join jsonb_each_text(p_limits) limits using (key);
  if p_may_refuse and v_minutes > 0 then return v_minutes; end if;

  update auth.attempts
  set attempts = greatest(0, least(attempts + p_attempts, (p_limits ->> key)::double precision))
  where key in (select jsonb_object_keys(p_limits));
  return 0;
end $$;
revoke execute on function auth.count_attempts from public;

create table if not exists storage.buckets (
  id text primary key,
  name text not null unique,
  public boolean not null default false,
  file_size_limit bigint,
  allowed_mime_types text[],
  created_at timestamptz default now(),
  updated_at timestamptz default now()
);
create table if not exists storage.objects (
  id uuid primary key default gen_random_uuid(),
  bucket_id text not null references storage.buckets,
  name text collate "C" not null,
  owner uuid,
  owner_id text,
  metadata jsonb,
  -- Names the stored bytes. A new upload to the same name gets new ones, so no reader meets half a file.
  version text,
  created_at timestamptz default now(),
  updated_at timestamptz default now(),
  unique (bucket_id, name)
);
-- The bytes themselves, where no folder holds them.
create table if not exists storage.blobs (
  version text primary key,
  bytes bytea not null
);
-- Uncompressed, so that a part of a video is read without the rest.
alter table storage.blobs alter column bytes set storage external;
alter table storage.objects enable row level security;
alter table storage.buckets enable row level security;
grant select, insert, update, delete on storage.objects to anon, authenticated, service_role;
grant select on storage.buckets to anon, authenticated, service_role;

create or replace function storage.foldername(name text) returns text[] language sql immutable as $$
  select (string_to_array(name, '/'))[1 : cardinality(string_to_array(name, '/')) - 1]
$$;

do $$ begin
  if not exists (select from pg_publication where pubname = 'supabase_realtime') then
    create publication supabase_realtime;
  end if;
end $$;

-- Changes of published tables, for the service to hand on to the screens that follow them ----------

create schema if not exists realtime;
grant usage on schema realtime to anon, authenticated, service_role;

-- The processes that read the changes. Where there is none, a change costs one look here.
create unlogged table if not exists realtime.audience (
  reader uuid primary key,
  -- How far it has read. What every reader has read is forgotten.
  moment pg_snapshot not null,
  present_until timestamptz not null,
  -- It looks by itself. To call a sleeping one, PostgreSQL lets all who commit with a call wait for each other.
  is_awake boolean not null
);
create unlogged table if not exists realtime.changes (
  id bigint generated always as identity primary key,
  -- Tells a reader which changes were committed since it last looked.
  transaction xid8 not null default pg_current_xact_id(),
  at timestamptz not null default clock_timestamp(),
  relation oid not null,
  -- INSERT, UPDATE or DELETE; RIGHTS when people may read other rows than before; SIGNED_OUT when a sign-in has ended or
  -- got into other hands.
  type text not null,
  new_row json,
  old_row json
);
-- Older databases have "jsonb", which sorts the keys of each row: too slow for what every step of an order writes.
do $$ begin
  if exists (select from pg_attribute where attrelid = 'realtime.changes'::regclass and attname = 'new_row' and atttypid = 'jsonb'::regtype) then
    alter table realtime.changes alter column new_row type json, alter column old_row type json;
  end if;
end $$;
-- They are read within a moment and forgotten: to compress them takes longer than to write them.
alter table realtime.changes set (toast_tuple_target = 8160);
-- How much room its rows take in memory.
alter table realtime.changes add column if not exists bytes integer not null default 0;
-- Whether their long values are missing. Each device that follows a row is told of it: whoever needs those reads them himself.
alter table realtime.changes add column if not exists is_short boolean not null default false;
create index if not exists changes_transaction on realtime.changes (transaction);

create or replace function realtime.record_change() returns trigger
language plpgsql security definer set search_path = realtime, pg_temp as $$
declare
  v_all_awake boolean;
  v_new json;
  v_old json;
  v_bytes integer;
  v_is_short boolean;
begin
  select bool_and(is_awake) into v_all_awake from audience where present_until > now();
  if v_all_awake is null then return null; end if;
  v_new := to_json(new);
  v_old := to_json(old);
  v_bytes := coalesce(pg_column_size(v_new), 0) + coalesce(pg_column_size(v_old), 0);
  v_is_short := v_bytes > 20000;
  if v_is_short then
    v_new := short_row(v_new);
    v_old := short_row(v_old);
    v_bytes := coalesce(pg_column_size(v_new), 0) + coalesce(pg_column_size(v_old), 0);
  end if;
  insert into changes (relation, type, new_row, old_row, bytes, is_short)
  values (tg_relid, tg_op, v_new, v_old, v_bytes, v_is_short);
  if not v_all_awake then perform pg_notify('realtime', ''); end if;
  return null;
end $$;
revoke execute on function realtime.record_change from public;

-- A row without its long values: who it belongs to, and what is asked of it.
drop function if exists realtime.short_row(jsonb);
create or replace function realtime.short_row(p_row json) returns json language sql immutable as $$
  select json_object_agg(key, value) from json_each(p_row) where octet_length(value::text) < 200
$$;
revoke execute on function realtime.short_row from public;

-- Tables may be published at any time, so this runs whenever somebody starts to listen.
create or replace function realtime.watch_published_tables() returns void language plpgsql as $$
declare
  v_table regclass;
begin
  for v_table in
    select prrelid from pg_publication_rel pr join pg_publication p on p.oid = pr.prpubid
    where p.pubname = 'supabase_realtime'
      and not exists (select from pg_trigger t where t.tgrelid = prrelid and t.tgname = 'zz_record_change')
  loop
    execute format('create or replace trigger zz_record_change after insert or update or delete on %s
      for each row execute function realtime.record_change()', v_table);
  end loop;
end $$;
revoke execute on function realtime.watch_published_tables from public;

-- For tables on which row rules depend: who reads for others then asks again what each may read.
create or replace function realtime.forget_rights() returns trigger
language plpgsql security definer set search_path = realtime, pg_temp as $$
begin
  insert into changes (relation, type)
  select tg_relid, 'RIGHTS' where exists (select from audience where present_until > now());
  return null;
end $$;
revoke execute on function realtime.forget_rights from public;

create or replace function realtime.forget_session() returns trigger
language plpgsql security definer set search_path = realtime, pg_temp as $$
begin
  insert into changes (relation, type, old_row)
  select tg_relid, 'SIGNED_OUT', json_build_object('id', to_json(coalesce(new, old)) ->> coalesce(tg_argv[0], 'id'))
  where exists (select from audience where present_until > now());
  -- Whoever may stay no longer is told at once, also in a quiet hour.
  if exists (select from audience where present_until > now() and not is_awake) then perform pg_notify('realtime', ''); end if;
  return null;
end $$;
revoke execute on function realtime.forget_session from public;
create or replace trigger zz_forget_session after delete on auth.sessions
for each row execute function realtime.forget_session();

-- What decides who may read a table's rows: its rules, and the columns that they look at (null stands for all).
create or replace function realtime.deciding(p_table oid, out rule text, out columns name[])
language sql stable as $$
  select md5(concat(c.relacl, c.relrowsecurity, (
      select string_agg(concat(polroles, polpermissive, pg_get_expr(polqual, polrelid)), ' ' order by polname)
      from pg_policy where polrelid = p_table and polcmd in ('r', '*')
    ))),
    case when not exists (
      select from pg_depend d join pg_policy p on p.oid = d.objid
      where d.classid = 'pg_policy'::regclass and p.polrelid = p_table
        and d.refobjid = p_table and d.refobjsubid = 0 and d.deptype = 'n'
    ) then array(
      select distinct a.attname from pg_depend d join pg_policy p on p.oid = d.objid
        join pg_attribute a on a.attrelid = d.refobjid and a.attnum = d.refobjsubid
      where d.classid = 'pg_policy'::regclass and p.polrelid = p_table and d.refobjid = p_table
      order by a.attname
    ) end
  from pg_class c where c.oid = p_table
$$;
revoke execute on function realtime.deciding from public;

-- Which of these rows (by position) the caller may read. The row rules are asked about the rows as they were in the change:
-- a deleted row is in no table any more.
create or replace function realtime.readable(p_table oid, p_rows jsonb) returns integer[]
language plpgsql stable as $$
declare
  v_rules text;
  v_answer integer[];
begin
  if not has_table_privilege(p_table, 'select') then return '{}'; end if;
  if row_security_active(p_table) then
    select '(' || coalesce(string_agg('(' || rule || ')', ' or ') filter (where polpermissive), 'false') || ')'
      || coalesce(' and ' || string_agg('(' || rule || ')', ' and ') filter (where not polpermissive), '')
    into v_rules
    from pg_policy, pg_get_expr(polqual, polrelid) rule
    where polrelid = p_table and polcmd in ('r', '*')
      and exists (select from unnest(polroles) r where r = 0 or pg_has_role(r, 'usage'));
  end if;
  execute format(
    'select array_agg(change_position) from (
      select change_position::integer, fields.* from jsonb_array_elements($1) with ordinality change (row, change_position),
        jsonb_populate_record(null::%s, change.row) fields
    ) %I where %s',
    p_table::regclass, (select relname from pg_class where oid = p_table), coalesce(v_rules, 'true')
  ) into v_answer using p_rows;
  return coalesce(v_answer, '{}');
end $$;

-- The same for many people at once: each is given with the tables and rows in question.
create or replace function realtime.readable_to_each(p_people jsonb) returns jsonb
language plpgsql as $$
declare
  v_person jsonb;
  v_question jsonb;
  v_answers jsonb;
  v_all jsonb = '[]';
begin
  for v_person in select value from jsonb_array_elements(p_people) loop
    perform set_config('request.jwt.claims', v_person ->> 'claims', true),
      set_config('request.headers', v_person ->> 'headers', true), set_config('role', v_person ->> 'role', true);
    v_answers = '[]';
    for v_question in select value from jsonb_array_elements(v_person -> 'questions') loop
      v_answers = v_answers || jsonb_build_array(
        realtime.readable((v_question ->> 'relation')::oid, v_question -> 'rows')
      );
    end loop;
    v_all = v_all || jsonb_build_array(v_answers);
  end loop;
  return v_all;
end $$;
revoke execute on function realtime.readable_to_each from public;

-- By name: on a database that has the migrations, new functions start closed.
grant execute on function storage.foldername, realtime.readable to anon, authenticated, service_role;
