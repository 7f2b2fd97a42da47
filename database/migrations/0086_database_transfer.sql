-- How a whole database leaves for a file or another server while restaurants go on selling, and how it arrives there.
--
-- A table is read in pages. Where each begins is laid down when the copy starts, so that rows which disappear meanwhile
-- move no page and none is skipped. What has been written since then follows, first in pieces and the last of it in one. What
-- has been deleted since then doesn't: rows that were read before stay in the copy.

create unlogged table if not exists database_copies (
  reader uuid primary key,
  -- All earlier transactions were over, and their rows are on the pages.
  began_with xid8 not null,
  began_at timestamptz not null default now()
);
-- What is written while a copy is made leaves in pieces, too (`export_platform_changes_sql`): since when, and how often they were
-- laid down.
alter table database_copies add column if not exists changed_since xid8;
alter table database_copies add column if not exists rounds integer not null default 0;
create unlogged table if not exists database_copy_pages (
  reader uuid references database_copies on delete cascade,
  table_name text,
  page integer,
  -- Null where a page has no beginning: on the first.
  first_key text[],
  is_read boolean not null default false,
  primary key (reader, table_name, page)
);
alter table database_copies enable row level security;
alter table database_copy_pages enable row level security;
revoke all on database_copies, database_copy_pages from anon, authenticated;

-- Each sign-in may make a copy of its own.
create or replace function copy_reader() returns uuid language sql stable as $$
  select coalesce((auth.jwt() ->> 'session_id')::uuid, auth.uid())
$$;

-- The columns of a table's primary key, in the key's order.
create or replace function key_columns(p_table regclass) returns name[] language sql stable as $$
  select array_agg(a.attname order by k.n)
  from pg_index i, unnest(i.indkey::smallint[]) with ordinality k (attnum, n), pg_attribute a
  where i.indrelid = p_table and i.indisprimary and a.attrelid = p_table and a.attnum = k.attnum
$$;

-- What a copy holds: parents before their children. What an installation keeps to itself is of no use to another, and
-- without a key are only counts that wear off within minutes.
create or replace function tables_to_copy() returns table (name name, relation regclass)
language sql stable set search_path = public, pg_temp as $$
  select relname, oid::regclass from pg_class
  where relnamespace = 'public'::regnamespace and relkind = 'r' and relpersistence = 'p'
    and relname not in ('_migrations', 'database_identity', 'platform_secrets') and key_columns(oid) is not null
  order by oid
$$;

-- How many bytes the long values of a row take once they are written out. Short ones aren't worth the look.
create or replace function long_values(p_table regclass) returns text language sql stable as $$
  select coalesce(string_agg(format(case when atttypid = 'text'::regtype
      then 'case when octet_length(%1$I) > 2000 then octet_length(%1$I) else 0 end'
      else 'case when pg_column_size(%1$I) > 2000 then octet_length(%1$I::text) else 0 end' end, attname), ' + '), '0')
  from pg_attribute where attrelid = p_table and attnum > 0 and not attisdropped and attlen = -1 and attstorage <> 'p'
    and atttypid <> 'numeric'::regtype
$$;

-- Lays down the pages of a table and answers how many rows they have. A page counts as 250 rows, and has fewer where they are
-- long: four megabytes fill one.
drop function if exists lay_down_pages(uuid, text, regclass);
create or replace function lay_down_pages(p_reader uuid, p_name text, p_table regclass, p_condition text default 'true') returns bigint
language plpgsql set search_path = public, pg_temp as $$
declare
  v_keys text := (select string_agg(quote_ident(key), ', ') from unnest(key_columns(p_table)) key);
  v_texts text := (select string_agg(quote_ident(key) || '::text', ', ') from unnest(key_columns(p_table)) key);
  v_count bigint;
begin
  execute format('select count(*) from %s where %s', p_table, p_condition) into v_count;
  if v_count > 0 then insert into database_copy_pages values (p_reader, p_name, 0); end if;
  if v_count > 1 then
    execute format('insert into database_copy_pages
      select $1, $2, row_number() over (order by page), first_key from (
        select distinct on (page) page, array[%1$s] as first_key from (
          select *, floor((sum(greatest(4000, length)) over (order by %2$s rows unbounded preceding) - 1) / 1000000) as page
          from (select %2$s, 0.25 * (%3$s) as length from %4$s where %5$s) rows) placed
        order by page, %2$s) pages
      where page > 0', v_texts, v_keys, long_values(p_table), p_table, p_condition) using p_reader, p_name;
  end if;
  return v_count;
end $$;

-- Which rows stand on so many pages: a condition, and whether the list of pages knows them.
create or replace function rows_on_pages(p_table regclass, p_name text, p_offset integer, p_limit integer) returns text
language plpgsql set search_path = public, pg_temp as $$
declare
  v_keys text := (select string_agg(quote_ident(key), ', ') from unnest(key_columns(p_table)) key);
  v_from text[];
  v_to text[];
begin
  if p_offset < 0 or p_offset % 250 <> 0 or p_limit < 250 or p_limit % 250 <> 0 then
    raise exception 'Tables are read in pages of 250 rows, or several at once';
  end if;
  -- Whoever starts anew gets other pages. Half a table by the old ones and half by the new would have a gap.
  if not exists (select from database_copy_pages where reader = copy_reader() and table_name = p_name)
    or p_offset > 0 and not coalesce((select is_read from database_copy_pages
      where reader = copy_reader() and table_name = p_name and page < p_offset / 250 order by page desc limit 1), false) then
    raise exception 'Another copy was started meanwhile: start this one again';
  end if;
  update database_copy_pages set is_read = true where reader = copy_reader() and table_name = p_name
    and page >= p_offset / 250 and page < (p_offset + p_limit) / 250;
  if p_offset > 0 and not found then return 'false'; end if;
  -- A row that is longer than a page leaves the next number out.
  select first_key into v_from from database_copy_pages
  where reader = copy_reader() and table_name = p_name and page >= p_offset / 250 order by page limit 1;
  select first_key into v_to from database_copy_pages
  where reader = copy_reader() and table_name = p_name and page >= (p_offset + p_limit) / 250 order by page limit 1;
  return concat_ws(' and ', 'true',
    '(' || v_keys || ') >= (' || (select string_agg(quote_literal(key), ', ') from unnest(v_from) key) || ')',
    '(' || v_keys || ') < (' || (select string_agg(quote_literal(key), ', ') from unnest(v_to) key) || ')');
end $$;

-- Rows as a script that puts them into a table, over those that are there by the same key.
create or replace function rows_as_sql(p_table regclass, p_condition text, out row_count bigint, out sql text)
language plpgsql stable set search_path = public, pg_temp as $$
declare
  v_name text := format('public.%I', (select relname from pg_class where oid = p_table));
  v_columns text;
  v_values text;
begin
  select string_agg(quote_ident(attname), ', ' order by attnum),
    string_agg(format('quote_nullable(%I)', attname), $s$ || ', ' || $s$ order by attnum)
  into v_columns, v_values
  from pg_attribute where attrelid = p_table and attnum > 0 and not attisdropped and attgenerated = '';
  execute format($s$select count(*), string_agg('(' || %s || ')', E',\n') from %s where %s$s$, v_values, p_table, p_condition)
  into row_count, sql;
  sql := format(E'begin;\ncreate temp table incoming_rows (like %s including generated) on commit drop;\n'
      'insert into incoming_rows (%s) values\n', v_name, v_columns)
    || sql || format(E';\nselect public.take_rows(%L);\ncommit;\n', v_name);
end $$;

-- Puts the rows of such a script in place. No trigger does its work a second time, and no order of the tables matters.
create or replace function take_rows(p_table regclass) returns void
language plpgsql set search_path = public, pg_temp as $$
declare
  v_keys name[] := key_columns(p_table);
  v_key text := (select string_agg(quote_ident(key), ', ') from unnest(v_keys) key);
  v_columns text;
  v_changes text;
  v_insert text;
  v_index record;
begin
  perform set_config('session_replication_role', 'replica', true);
  select string_agg(quote_ident(attname), ', ' order by attnum),
    string_agg(format('%I = excluded.%1$I', attname), ', ' order by attnum) filter (where attname <> all (v_keys) and attidentity <> 'a')
  into v_columns, v_changes
  from pg_attribute where attrelid = p_table and attnum > 0 and not attisdropped and attgenerated = '';
  v_insert := format('insert into %s (%s) overriding system value select %2$s from incoming_rows', p_table, v_columns);
  begin
    execute v_insert || format(' on conflict (%s) do ', v_key) || coalesce('update set ' || v_changes, 'nothing');
  exception when unique_violation then
    -- Two orders with one number were taken on two servers. Neither comes anew.
    if p_table = 'orders'::regclass then
      raise exception 'The new server has taken orders of its own since. A copy would replace them.';
    end if;
    -- An older row still has what now belongs to another: the open cash session, a table's name. It comes anew itself.
    perform set_config('enable_seqscan', 'off', true);
    for v_index in
      select pg_get_expr(indpred, indrelid) as condition,
        (select string_agg(pg_get_indexdef(indexrelid, n, true), ', ') from generate_series(1, indnkeyatts) n) as expressions
      from pg_index where indrelid = p_table and indisunique
    loop
      execute format('delete from %s where (%s) in (select %2$s from incoming_rows where %s) and %3$s',
        p_table, v_index.expressions, coalesce(v_index.condition, 'true'));
    end loop;
    perform set_config('enable_seqscan', 'on', true);
    execute v_insert;
  end;
  perform set_config('session_replication_role', 'origin', true);
end $$;

-- Accounts as sign-in services everywhere know them.
create or replace function accounts_to_copy(p_condition text, out users jsonb, out identities jsonb)
language plpgsql stable set search_path = public, pg_temp as $$
begin
  execute format($s$
    with account as (select * from auth.users where %s)
    select coalesce((select jsonb_agg(jsonb_build_object('id', id, 'email', email, 'phone', phone,
          'encrypted_password', encrypted_password, 'email_confirmed_at', email_confirmed_at, 'last_sign_in_at', last_sign_in_at,
          'raw_app_meta_data', raw_app_meta_data, 'raw_user_meta_data', raw_user_meta_data, 'banned_until', banned_until,
          'created_at', created_at, 'updated_at', updated_at, 'deleted_at', deleted_at) order by id) from account), '[]'),
      coalesce((select jsonb_agg(jsonb_build_object('id', i.id, 'user_id', i.user_id, 'provider', i.provider,
          'provider_id', i.provider_id, 'identity_data', i.identity_data, 'created_at', i.created_at,
          'updated_at', i.updated_at) order by i.id) from auth.identities i join account on account.id = i.user_id), '[]')
  $s$, p_condition) into users, identities;
end $$;

-- Puts copied accounts in place. Copies call it; it belongs to nobody else.
create or replace function take_accounts(p_users jsonb, p_identities jsonb) returns void
language plpgsql set search_path = public, pg_temp as $$
declare
  v_blanks text;
  v_taken text;
begin
  -- A mirror has emptied all tables, and with them the profiles. What is left of the accounts may go.
  delete from auth.users u using jsonb_to_recordset(p_users) copy (id uuid, email text)
  where lower(u.email) = lower(copy.email) and u.id <> copy.id and not exists (select from profiles where id = u.id);
  select string_agg(u.email, ', ') into v_taken
  from auth.users u join jsonb_to_recordset(p_users) copy (id uuid, email text) on lower(u.email) = lower(copy.email) and u.id <> copy.id;
  if v_taken is not null then
    raise exception 'The new server has accounts of its own for %. Remove them there, or choose the clean mirror, which replaces all that it holds.',
      v_taken;
  end if;

  perform set_config('session_replication_role', 'replica', true);
  insert into auth.users (id, instance_id, aud, role, email, phone, encrypted_password, email_confirmed_at, last_sign_in_at,
    raw_app_meta_data, raw_user_meta_data, banned_until, created_at, updated_at, deleted_at)
  select id, '00000000-0000-0000-0000-000000000000', 'authenticated', 'authenticated', email, phone, encrypted_password,
    email_confirmed_at, last_sign_in_at, raw_app_meta_data, raw_user_meta_data, banned_until, created_at, updated_at, deleted_at
  from jsonb_populate_recordset(null::auth.users, p_users)
  on conflict (id) do update set email = excluded.email, phone = excluded.phone, encrypted_password = excluded.encrypted_password,
    email_confirmed_at = excluded.email_confirmed_at, last_sign_in_at = excluded.last_sign_in_at,
    raw_app_meta_data = excluded.raw_app_meta_data, raw_user_meta_data = excluded.raw_user_meta_data,
    banned_until = excluded.banned_until, updated_at = excluded.updated_at, deleted_at = excluded.deleted_at;
  delete from auth.identities i using jsonb_to_recordset(p_users) copy (id uuid) where i.user_id = copy.id;
  insert into auth.identities (id, user_id, provider, provider_id, identity_data, created_at, updated_at)
  select id, user_id, provider, provider_id, identity_data, created_at, updated_at
  from jsonb_populate_recordset(null::auth.identities, p_identities);
  -- Supabase's own sign-in service stumbles over accounts where these texts are null.
  select string_agg(format('%I = coalesce(%1$I, '''')', attname), ', ') into v_blanks from pg_attribute
  where attrelid = 'auth.users'::regclass and attname in ('confirmation_token', 'recovery_token', 'email_change',
    'email_change_token_new', 'email_change_token_current', 'phone_change', 'phone_change_token', 'reauthentication_token');
  if v_blanks is not null then
    execute format('update auth.users set %s where id in (select id from jsonb_to_recordset($1) copy (id uuid))', v_blanks)
    using p_users;
  end if;
  perform set_config('session_replication_role', 'origin', true);
end $$;

-- The same for buckets and the list of their files. The files themselves are copied by hand, to another service of ours.
create or replace function take_files(p_buckets jsonb, p_objects jsonb) returns void
language plpgsql set search_path = public, pg_temp as $$
begin
  insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
  select id, name, public, file_size_limit, allowed_mime_types from jsonb_populate_recordset(null::storage.buckets, p_buckets)
  on conflict (id) do update set public = excluded.public, file_size_limit = excluded.file_size_limit,
    allowed_mime_types = excluded.allowed_mime_types;
  if to_regclass('storage.blobs') is null then return; end if;
  insert into storage.objects (id, bucket_id, name, owner, owner_id, metadata, version, created_at, updated_at)
  select id, bucket_id, name, owner, owner_id, metadata, version, created_at, updated_at
  from jsonb_populate_recordset(null::storage.objects, p_objects)
  on conflict (bucket_id, name) do update set owner = excluded.owner, owner_id = excluded.owner_id,
    metadata = excluded.metadata, version = excluded.version, updated_at = excluded.updated_at;
end $$;

-- What the wizard calls ----------------------------------------------------------------------------

create or replace function get_platform_database_identity() returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  insert into database_identity default values on conflict do nothing;
  return (select id from database_identity);
end $$;

-- How many restaurants have sold on another server by themselves. Order numbers only grow, and no order is ever deleted:
-- each one's newest order there tells.
create or replace function count_foreign_orders(p_newest jsonb) returns bigint
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  return (select count(*) from jsonb_to_recordset(p_newest) newest (id uuid, restaurant_id uuid)
    where exists (select from restaurants r where r.id = newest.restaurant_id)
      and not exists (select from orders o where o.id = newest.id));
end $$;

create or replace function get_platform_backup_manifest() returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tables jsonb;
begin
  perform require_platform_admin();
  -- All accounts leave with it. The nightly copy, which nobody has signed in for, has entries of its own.
  if exists (select from auth.sessions where id::text = auth.jwt() ->> 'session_id') then
    perform write_audit(null, 'platform.export', 'platform_settings', null, null, '{"what": "all records and accounts"}');
  end if;
  delete from database_copies where reader = copy_reader() or began_at < now() - interval '2 days';
  insert into database_copies values (copy_reader(), pg_snapshot_xmin(pg_current_snapshot()));
  perform lay_down_pages(copy_reader(), 'auth.users', 'auth.users');
  perform lay_down_pages(copy_reader(), 'storage.objects', 'storage.objects');
  select jsonb_agg(jsonb_build_object('table_name', name, 'row_count', lay_down_pages(copy_reader(), name, relation)) order by n)
  into v_tables from tables_to_copy() with ordinality tables (name, relation, n);
  return jsonb_build_object('pg_version', current_setting('server_version'),
    'db_size_pretty', pg_size_pretty(pg_database_size(current_database())), 'tables', v_tables,
    'storage_buckets', coalesce((select jsonb_agg(jsonb_build_object('id', id, 'name', name, 'public', public) order by id)
      from storage.buckets), '[]'),
    'sequences', coalesce((select jsonb_agg(sequencename order by sequencename) from pg_sequences where schemaname = 'public'), '[]'));
end $$;

create or replace function export_platform_auth_batch(p_offset integer, p_limit integer,
  out user_count integer, out sql text, out users jsonb, out identities jsonb)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_buckets jsonb;
  v_objects jsonb;
begin
  perform require_platform_admin();
  select a.users, a.identities into users, identities
  from accounts_to_copy(rows_on_pages('auth.users', 'auth.users', p_offset, p_limit)) a;
  -- As long as pages follow, one counts as full whoever has left it meanwhile: the reader goes on until one isn't.
  user_count := case when exists (select from database_copy_pages
      where reader = copy_reader() and table_name in ('auth.users', 'storage.objects') and page >= (p_offset + p_limit) / 250) then p_limit
    else jsonb_array_length(users) end;
  sql := format(E'select public.take_accounts(%L, %L);\n', users, identities);
  -- The list of files comes along, as many with each batch as of the accounts.
  select jsonb_agg(to_jsonb(b)) into v_buckets from storage.buckets b;
  if exists (select from database_copy_pages where reader = copy_reader() and table_name = 'storage.objects') then
    execute format('select jsonb_agg(to_jsonb(o)) from storage.objects o where %s',
      rows_on_pages('storage.objects', 'storage.objects', p_offset, p_limit)) into v_objects;
  end if;
  sql := sql || format(E'select public.take_files(%L, %L);\n', coalesce(v_buckets, '[]'), coalesce(v_objects, '[]'));
end $$;

-- A reader that takes either the SQL or the rows says so: each costs as much as the other.
create or replace function export_platform_table_batch(p_table_name text, p_offset integer, p_limit integer,
  p_form text default null, out row_count integer, out sql text, out rows jsonb)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table regclass;
  v_condition text;
begin
  perform require_platform_admin();
  select relation into v_table from tables_to_copy() where name = p_table_name;
  if not found then raise exception 'No copy holds the table %', p_table_name; end if;
  v_condition := rows_on_pages(v_table, p_table_name, p_offset, p_limit);
  if p_form is distinct from 'rows' then
    select r.row_count, r.sql into row_count, sql from rows_as_sql(v_table, v_condition) r;
  end if;
  if p_form is distinct from 'sql' then
    execute format('select count(*), coalesce(jsonb_agg(to_jsonb(t)), ''[]'') from %s t where %s', v_table, v_condition)
    into row_count, rows;
  end if;
  if exists (select from database_copy_pages
    where reader = copy_reader() and table_name = p_table_name and page >= (p_offset + p_limit) / 250) then
    row_count := p_limit;
  end if;
end $$;

-- Before the end of a copy: a piece of what has been written since it began, and nothing when the rest is short. A large copy
-- takes minutes, in which anybody may write more than fits into one answer.
create or replace function export_platform_changes_sql(p_limit integer default 1000) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_copy database_copies;
  v_next record;
  v_condition text;
  v_sql text;
begin
  perform require_platform_admin();
  if not exists (select from database_copy_pages where reader = copy_reader() and table_name not in ('auth.users', 'storage.objects') and is_read) then
    return null;
  end if;
  loop
    select * into v_copy from database_copies where reader = copy_reader();
    v_condition := format('age(xmin) <= %s', age(v_copy.changed_since::xid));
    loop
      select p.page, p.table_name, t.relation into v_next
      from database_copy_pages p join tables_to_copy() t on p.table_name = 'changed ' || t.name
      where p.reader = copy_reader() and not p.is_read order by p.table_name, p.page limit 1;
      exit when not found;
      v_sql := (select sql from rows_as_sql(v_next.relation,
        rows_on_pages(v_next.relation, v_next.table_name, v_next.page * 250, p_limit) || ' and ' || v_condition));
      if v_sql is not null then return v_sql; end if;
    end loop;

    -- Each round is shorter than the one before, and so is what is written meanwhile.
    if v_copy.rounds = 5 then return null; end if;
    delete from database_copy_pages where reader = copy_reader() and table_name like 'changed %';
    v_condition := format('age(xmin) <= %s', age(v_copy.began_with::xid));
    perform lay_down_pages(copy_reader(), 'changed ' || name, relation, v_condition) from tables_to_copy();
    if not exists (select from database_copy_pages where reader = copy_reader() and table_name like 'changed %' and page > 0) then
      delete from database_copy_pages where reader = copy_reader() and table_name like 'changed %';
      return null;
    end if;
    update database_copies set changed_since = began_with, began_with = pg_snapshot_xmin(pg_current_snapshot()), rounds = rounds + 1
    where reader = copy_reader();
  end loop;
end $$;

-- The end of a copy: first what has been written since its beginning, all as of one moment, then the counters.
create or replace function export_platform_sequences_sql() returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_copy database_copies;
  v_since text;
  v_table record;
  v_users jsonb;
  v_identities jsonb;
  v_objects jsonb;
  v_sql text := '';
begin
  perform require_platform_admin();
  select * into v_copy from database_copies where reader = copy_reader();
  v_since := format('age(xmin) <= %s', age(v_copy.began_with::xid));
  if exists (select from database_copy_pages where reader = copy_reader() and table_name = 'auth.users' and is_read) then
    select users, identities into v_users, v_identities from accounts_to_copy(v_since);
    if v_users <> '[]' then v_sql := format(E'select public.take_accounts(%L, %L);\n', v_users, v_identities); end if;
    execute format('select jsonb_agg(to_jsonb(o)) from storage.objects o where %s', v_since) into v_objects;
    if v_objects is not null then v_sql := v_sql || format(E'select public.take_files(''[]'', %L);\n', v_objects); end if;
  end if;
  if exists (select from database_copy_pages where reader = copy_reader() and table_name not in ('auth.users', 'storage.objects') and is_read) then
    for v_table in select * from tables_to_copy() loop
      v_sql := v_sql || coalesce(
        (select sql from rows_as_sql(v_table.relation, v_since)), '');
    end loop;
  end if;
  -- Where the copy arrives, the counters may be further. With an order's number again, no till could open another.
  return v_sql || E'update public.restaurant_counters c set last_order_no = newest.order_no
from (select restaurant_id, max(order_no) as order_no from public.orders group by restaurant_id) newest
where newest.restaurant_id = c.restaurant_id and newest.order_no > c.last_order_no;\n' || coalesce((
    select string_agg(format(E'select setval(%L, greatest(%s, (select last_value from %1$s)));\n',
      format('%I.%I', schemaname, sequencename), last_value), '' order by sequencename)
    from pg_sequences where schemaname = 'public' and last_value is not null), '');
end $$;

-- Any PostgreSQL server, for a copy that goes there. Our own service knows the way by itself, as to other services.
create or replace function platform_exec_remote_pg(p_conn jsonb, p_sql text, p_return_json boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_answer jsonb;
  v_place text;
  v_dblink text := (select extnamespace::regnamespace from pg_extension where extname = 'dblink');
begin
  perform require_platform_admin();
  if coalesce(btrim(p_conn ->> 'host'), '') = '' or coalesce(p_sql, '') = '' then
    raise exception 'Enter the Target PostgreSQL Host and Password.';
  end if;
  if nullif(current_setting('request.headers', true), '')::jsonb ? ':outside' then
    v_answer := ask_outside(jsonb_build_object('method', 'SQL', 'url', 'postgresql:', 'headers', p_conn, 'body', p_sql));
    if v_answer ->> 'status' <> '200' then
      raise exception '%', coalesce(v_answer ->> 'error', 'The server didn''t answer');
    end if;
    return case when p_return_json then v_answer -> 'json' end;
  end if;

  if v_dblink is null then
    raise exception 'This database can''t reach other servers: it needs the extension "dblink". Or give the address of a Supabase server.';
  end if;
  if lower(btrim(p_conn ->> 'host')) ~ '^(localhost|127\.|0\.|\[?::1?\]?$|/)' or btrim(p_conn ->> 'host') = host(inet_server_addr()) then
    raise exception 'This is the server that the copy comes from';
  end if;
  select string_agg(format('%s=''%s''', key, regexp_replace(value, '([\\''])', '\\\1', 'g')), ' ') into v_place
  from jsonb_each_text(p_conn) where key in ('host', 'port', 'dbname', 'user', 'password', 'sslmode');
  if p_return_json then
    execute format('select answer from %s.dblink($1, $2) as t (answer jsonb)', v_dblink)
    into v_answer using v_place, format('select coalesce(jsonb_agg(r), ''[]'') from (%s) r', rtrim(btrim(p_sql), ';'));
  else
    -- It takes no script whose last statement answers with rows.
    execute format('select %s.dblink_exec($1, $2)', v_dblink) using v_place, p_sql || E'\n;do ''begin end''';
  end if;
  return v_answer;
end $$;

grant execute on function get_platform_database_identity, count_foreign_orders, get_platform_backup_manifest,
  export_platform_auth_batch, export_platform_table_batch, export_platform_changes_sql, export_platform_sequences_sql, platform_exec_remote_pg
  to authenticated;
