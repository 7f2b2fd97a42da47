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

-- The one thing that everybody may know: whether the platform is open, and which modules it has switched off.
create or replace function platform_status() returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object(
    'maintenance', jsonb_build_object('active', coalesce(s.maintenance_mode, false),
      'platform_name', nullif(btrim(s.platform_name), ''), 'support_email', nullif(btrim(s.support_email), '')),
    'disabled_modules', coalesce(
      (select jsonb_agg(key order by key) from jsonb_each(s.enabled_modules) where value = 'false'), '[]'))
  from (select) one left join platform_settings s on s.id = 'default'
$$;

revoke execute on function platform_status from public;
grant execute on function platform_status to anon, authenticated;

create or replace function require_platform_admin() returns void language plpgsql stable as $$
begin
  if not is_platform_admin() then
    raise exception 'This is for the platform''s administrators' using errcode = '42501';
  end if;
end $$;
