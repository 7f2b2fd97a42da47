-- What the platform's operators set for everybody: name, mail server, maintenance; and how its database does.

alter table platform_settings enable row level security;
drop policy if exists platform_settings_all on platform_settings;
create policy platform_settings_all on platform_settings for all to authenticated
  using ((select is_platform_admin())) with check ((select is_platform_admin()));
-- Modules and the database's settings have functions of their own.
revoke all on platform_settings from anon, authenticated;
grant select on platform_settings to authenticated;
grant insert (id, platform_name, support_email, allow_public_seller_registration, maintenance_mode, smtp_host, smtp_port,
    smtp_user, smtp_password, smtp_from_name, smtp_from_email, smtp_secure, updated_at),
  update (id, platform_name, support_email, allow_public_seller_registration, maintenance_mode, smtp_host, smtp_port,
    smtp_user, smtp_password, smtp_from_name, smtp_from_email, smtp_secure, updated_at) on platform_settings to authenticated;

-- Tells two databases apart, whatever their addresses say. No copy brings it along.
create table if not exists database_identity (
  is_ours boolean primary key default true check (is_ours),
  id uuid not null default gen_random_uuid()
);
alter table database_identity enable row level security;
revoke all on database_identity from anon, authenticated;
-- Our own service does this at its start: new databases begin as copies of a ready-made one.
insert into database_identity select from pg_roles where rolname = 'supabase_admin' on conflict do nothing;

-- The one thing that everybody may know: whether the platform is open, which modules it has switched off, and whether it
-- takes new sellers.
create or replace function platform_status() returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    'maintenance', jsonb_build_object('active', coalesce(s.maintenance_mode, false),
      'platform_name', nullif(btrim(s.platform_name), ''), 'support_email', nullif(btrim(s.support_email), '')),
    'disabled_modules', coalesce(
      (select jsonb_agg(key order by key) from jsonb_each(s.enabled_modules) where value = 'false'), '[]'),
    'takes_sellers', coalesce(s.allow_public_seller_registration, true),
    'database', (select id from database_identity))
  from (select) one left join platform_settings s on s.id = 'default'
$$;

-- The platform's mail server ------------------------------------------------------------------------

-- The password is kept with the place that it was typed for, and goes nowhere else.
create or replace function keep_platform_smtp_password() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if new.smtp_password <> '' then
    insert into platform_keys values ('smtp', jsonb_build_object('host', lower(btrim(new.smtp_host)),
      'user', btrim(new.smtp_user), 'password', new.smtp_password))
    on conflict (name) do update set value = excluded.value;
  end if;
  new.smtp_password := null;
  return new;
end $$;
create or replace trigger trg_platform_settings_smtp before insert or update on platform_settings
  for each row execute function keep_platform_smtp_password();

create or replace function test_platform_smtp(p_recipient text, p_subject text, p_override_smtp jsonb,
  p_is_demo boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_user text := btrim(p_override_smtp ->> 'user');
  v_password text := coalesce(nullif(p_override_smtp ->> 'password', ''),
    platform_smtp_password(p_override_smtp ->> 'host', v_user));
  v_job jsonb;
begin
  perform require_platform_admin();
  if p_is_demo then
    return jsonb_build_object('success', true, 'message', 'A demonstration sends no real mail',
      'requires_relay_dispatch', true, 'relay_token', 'local-demo-' || gen_random_uuid());
  end if;
  if v_user <> '' and v_password is null then
    return jsonb_build_object('success', false, 'message', 'Enter the password for this mail server');
  end if;
  v_job := queue_email(null, p_recipient, coalesce(nullif(btrim(p_subject), ''), 'Platform SMTP Verification Test'),
    '<p>This is a test message.</p><p>Password resets and notices will arrive like this.</p>', '[]',
    jsonb_build_object('provider', 'custom', 'host', p_override_smtp ->> 'host', 'port', p_override_smtp -> 'port',
      'encryption', platform_smtp_encryption((p_override_smtp ->> 'secure')::boolean, v_password), 'username', v_user,
      'password', v_password, 'from_name', p_override_smtp ->> 'from_name', 'from_email', p_override_smtp ->> 'from_email'));
  -- The operator's own server may stand anywhere.
  update outbound_emails set server = server || '{"is_managed": true}'
  where token_hash = extensions.digest(v_job ->> 'relay_token', 'sha256');
  return jsonb_build_object('success', true, 'message', 'The test mail is on its way') || v_job;
exception when raise_exception then
  return jsonb_build_object('success', false, 'message', sqlerrm);
end $$;

-- The database ------------------------------------------------------------------------------------------

create index if not exists audit_log_database_idx on audit_log (created_at) where entity = 'platform_database';

-- Counting millions of rows one by one takes seconds; PostgreSQL knows about how many they are.
create or replace function count_rows(p_table regclass) returns bigint language plpgsql stable as $$
declare
  v_count bigint := (select reltuples from pg_class where oid = p_table);
begin
  if v_count < 500000 then execute format('select count(*) from %s', p_table) into v_count; end if;
  return v_count;
end $$;

-- Each table of the schema with the column that ties its rows to a tenant.
create or replace function public_tables() returns table (relation regclass, name name, scope text, is_protected boolean)
language sql stable set search_path = public, pg_temp as $$
  select c.oid, c.relname, coalesce((
      select a.attname from pg_attribute a join unnest(array['restaurant_id', 'client_id', 'brand_id', 'seller_id'])
        with ordinality keys (key, n) on a.attname = key
      where a.attrelid = c.oid and not a.attisdropped order by n limit 1), 'global_platform'), c.relrowsecurity
  from pg_class c where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
$$;

create or replace function get_platform_database_diagnostics() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_core constant name[] := array['clients', 'brands', 'restaurants', 'profiles', 'memberships', 'menu_items', 'orders', 'payments'];
begin
  perform require_platform_admin();
  return jsonb_build_object(
    'engine', (
      select jsonb_build_object('pg_version', current_setting('server_version'), 'is_embedded', version() like '%emscripten%',
        'uptime_seconds', greatest(extract(epoch from now() - pg_postmaster_start_time())::bigint, 0),
        'server_timezone', current_setting('timezone'), 'db_size_pretty', pg_size_pretty(pg_database_size(d.datname)),
        'cache_hit_ratio', coalesce(round(100.0 * d.blks_hit / nullif(d.blks_hit + d.blks_read, 0), 1), 100),
        'database_name', d.datname, 'max_connections', current_setting('max_connections')::integer,
        'xact_commit', d.xact_commit) || (
          select jsonb_build_object('total_connections', count(*), 'active_connections', count(*) filter (where state = 'active'),
            'idle_connections', count(*) filter (where state = 'idle'))
          from pg_stat_activity where datname = d.datname)
      from pg_stat_database d where d.datname = current_database()),
    'storage_buckets', (
      select coalesce(jsonb_agg(jsonb_build_object('id', b.id, 'name', b.name, 'public', b.public,
        'object_count', (select count(*) from storage.objects o where o.bucket_id = b.id)) order by b.id), '[]')
      from storage.buckets b),
    'rls', (
      select jsonb_build_object('rls_enabled_tables', count(*) filter (where is_protected), 'total_public_tables', count(*),
        'total_rls_policies', (select count(*) from pg_policies where schemaname = 'public'),
        'tenant_scoped_tables', count(*) filter (where scope <> 'global_platform'),
        'unprotected_tables', coalesce(jsonb_agg(name order by name) filter (where not is_protected), '[]'))
      from public_tables()),
    'tenancy', (select jsonb_object_agg(name, count_rows(name::text::regclass)) from unnest(v_core) name),
    'migrations', (
      select jsonb_build_object('applied_count', count(*),
        'latest', (select jsonb_build_object('name', name) from _migrations order by name desc limit 1),
        'recent', (select coalesce(jsonb_agg(m order by m.name desc), '[]')
          from (select name, applied_at from _migrations order by name desc limit 12) m))
      from _migrations),
    'tables', (
      select jsonb_agg(jsonb_build_object('table_name', t.name, 'tenancy_scope', t.scope, 'rls_enabled', t.is_protected,
          'policy_count', (select count(*) from pg_policy where polrelid = t.relation),
          'approx_rows', greatest(c.reltuples, 0)::bigint, 'size_pretty', pg_size_pretty(pg_total_relation_size(t.relation)))
        order by array_position(v_core, t.name), pg_total_relation_size(t.relation) desc, t.name)
      from public_tables() t join pg_class c on c.oid = t.relation),
    'db_config', (select db_config from platform_settings where id = 'default'),
    'last_checkpoint', (
      select jsonb_build_object('action', action, 'created_at', created_at)
      from audit_log where entity = 'platform_database' and action not in ('snapshot_begun', 'snapshot_failed')
      order by id desc limit 1),
    -- Until the next one succeeds.
    'failed_snapshot', (
      select jsonb_build_object('created_at', created_at, 'reason', reason) from (
        select * from audit_log where entity = 'platform_database' and action in ('snapshot', 'snapshot_failed')
        order by id desc limit 1) last
      where action = 'snapshot_failed'));
end $$;

-- Keeps what a call doesn't carry.
create or replace function save_platform_database_settings(p_db_config jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_key text;
  v_value jsonb;
begin
  perform require_platform_admin();
  for v_key, v_value in select * from jsonb_each(p_db_config) loop
    if not coalesce(case v_key
      when 'backup_cadence' then v_value in ('"hourly"', '"daily"', '"weekly"')
      when 'retention_days' then jsonb_typeof(v_value) = 'number' and v_value::numeric between 7 and 3650
      when 'webhook_log_retention_days' then jsonb_typeof(v_value) = 'number' and v_value::numeric between 7 and 365
      when 'audit_retention_days' then jsonb_typeof(v_value) = 'number' and v_value::numeric between 30 and 3650
      when 'slow_query_threshold_ms' then jsonb_typeof(v_value) = 'number' and v_value::numeric between 250 and 30000
      when 'auto_prune_webhook_logs' then jsonb_typeof(v_value) = 'boolean'
      when 'enforce_rls_shield' then jsonb_typeof(v_value) = 'boolean'
    end, false) then
      raise exception 'The setting % can''t be %', v_key, v_value;
    end if;
  end loop;
  insert into platform_settings (id, db_config) values ('default', p_db_config)
  on conflict (id) do update set db_config = coalesce(platform_settings.db_config, '{}') || excluded.db_config, updated_at = now();
  -- Whoever shortens the memory is remembered.
  perform write_audit(null, 'platform.database_settings', 'platform_settings', null, null, p_db_config);
  if p_db_config ? 'slow_query_threshold_ms' then
    begin
      -- PostgreSQL itself writes down what takes longer.
      execute format('alter database %I set log_min_duration_statement = %L', current_database(),
        p_db_config ->> 'slow_query_threshold_ms');
    exception when insufficient_privilege then null;
    end;
  end if;
end $$;

create or replace function run_platform_database_maintenance(p_action text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_config jsonb := coalesce((select db_config from platform_settings where id = 'default'), '{}');
  v_days integer := webhook_log_days();
  v_payments bigint;
  v_partners bigint;
  v_done jsonb;
begin
  perform require_platform_admin();
  case p_action
    when 'verify_checkpoint' then
      v_done := jsonb_build_object('row_counts', jsonb_build_object('restaurants', (select count(*) from restaurants),
          'orders', (select count(*) from orders), 'payments', (select count(*) from payments)))
        || case when v_config -> 'enforce_rls_shield' = 'false' then '{}'
          else jsonb_build_object('unprotected_tables', (select count(*) from public_tables() where not is_protected)) end;
    when 'analyze_tables' then
      analyze;
      v_done := jsonb_build_object('analyzed_tables', (select count(*) from public_tables()));
    when 'prune_webhook_logs' then
      if v_days is null then
        raise exception 'The settings don''t allow webhook logs to be removed';
      end if;
      delete from payment_webhook_logs where created_at < now() - make_interval(days => v_days);
      get diagnostics v_payments = row_count;
      delete from aggregator_webhook_logs where created_at < now() - make_interval(days => v_days);
      get diagnostics v_partners = row_count;
      v_done := jsonb_build_object('deleted_rows', v_payments + v_partners, 'retention_days', v_days);
    else raise exception 'There is no such maintenance: %', p_action;
  end case;
  perform write_audit(null, p_action, 'platform_database', null, null, v_done);
  return v_done;
end $$;

-- Whether a copy of the database is due, in whose name it is made, how long it is kept, and how many are made in that time.
-- Who hears of it makes it, and nobody else: several hosts may stand before one database. One that hasn't told of its end
-- within hours has failed. What was written while the clock was ahead counts for nothing.
drop function if exists claim_database_snapshot();
create or replace function claim_database_snapshot(out administrator uuid, out retention_days integer, out copies_in_that_time integer)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_config jsonb := coalesce((select db_config from platform_settings where id = 'default'), '{}');
  -- A Saturday and a Sunday at three.
  v_due timestamptz := case v_config ->> 'backup_cadence'
    when 'hourly' then date_bin('6 hours', now(), '2000-01-01 03:00+00')
    when 'weekly' then date_bin('7 days', now(), '2000-01-02 03:00+00')
    else date_bin('1 day', now(), '2000-01-01 03:00+00') end;
begin
  perform pg_advisory_xact_lock(7203943);
  if exists (select from audit_log where entity = 'platform_database' and is_recent(created_at, now() - v_due)
      and (action = 'snapshot' or action = 'snapshot_begun' and created_at > now() - interval '3 hours'))
    or (select is_recent(min(created_at), now() - v_due) from profiles) then
    return;
  end if;
  select id into administrator from profiles where platform_role = 'platform_admin' order by created_at, id limit 1;
  retention_days := coalesce((v_config ->> 'retention_days')::integer, 30);
  copies_in_that_time := case v_config ->> 'backup_cadence' when 'hourly' then retention_days * 4
    when 'weekly' then retention_days / 7 else retention_days end;
  if administrator is not null then perform write_audit(null, 'snapshot_begun', 'platform_database', null); end if;
end $$;

grant execute on function test_platform_smtp, get_platform_database_diagnostics, save_platform_database_settings,
  run_platform_database_maintenance to authenticated;
grant execute on function platform_status to anon, authenticated;
