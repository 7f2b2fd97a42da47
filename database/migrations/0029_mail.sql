-- Outgoing e-mail. Server functions write and queue it; the web host's relay claims each mail with a token that works
-- once, speaks with the mail server, and says how it went.

-- What this installation keeps to itself. The web host writes it at its start.
create table if not exists platform_secrets (
  -- `mail_relay`: what the relay proves itself with. `mail_server`: the operator's own, as a JSON object.
  name text primary key,
  value text not null check (value <> '')
);
alter table platform_secrets enable row level security;
revoke all on platform_secrets from anon, authenticated;

-- Keys that belong to the records: without them a copy of the database couldn't read itself.
create table if not exists platform_keys (
  -- `ai_keys`: what the restaurants' keys for AI are encrypted with. `smtp`: the password of the platform's mail server.
  name text primary key,
  value text not null check (value <> '')
);
alter table platform_keys enable row level security;
revoke all on platform_keys from anon, authenticated;

create table if not exists outbound_emails (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid references restaurants on delete cascade,
  token_hash bytea not null unique,
  status text not null default 'queued' check (status in ('queued', 'sending', 'sent', 'failed')),
  to_email text not null,
  subject text not null,
  html_body text,
  attachments jsonb not null default '[]',
  -- Names the occasion where a second mail would be one too many.
  occasion text,
  -- For a test of settings that aren't saved; otherwise the restaurant's server is looked up when the mail leaves.
  server jsonb,
  error text,
  created_at timestamptz not null default now(),
  completed_at timestamptz
);
create index if not exists outbound_emails_rest_idx on outbound_emails (restaurant_id, created_at desc);
alter table outbound_emails enable row level security;
revoke all on outbound_emails from anon, authenticated;

create or replace function escape_html(p_text text) returns text language sql immutable as $$
  select replace(replace(replace(replace(p_text, '&', '&amp;'), '<', '&lt;'), '>', '&gt;'), '"', '&quot;')
$$;

create or replace function email_mode(p_smtp jsonb) returns text language sql immutable as $$
  select case when lower(btrim(p_smtp ->> 'provider')) = 'custom' then 'custom' else 'platform' end
$$;

create or replace function platform_smtp_password(p_host text, p_user text) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select value::jsonb ->> 'password' from platform_keys where name = 'smtp'
    and value::jsonb ->> 'host' = lower(btrim(p_host)) and coalesce(value::jsonb ->> 'user', '') = coalesce(btrim(p_user), '')
$$;

-- A password travels encrypted or not at all.
create or replace function platform_smtp_encryption(p_is_secure boolean, p_password text) returns text
language sql immutable as $$
  select case when p_is_secure then 'ssl' when p_password is null then 'auto' else 'tls' end
$$;

-- The platform's own mail server: what its operators have entered, else what the web host was started with.
create or replace function platform_mail_server() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_settings platform_settings;
  v_password text;
begin
  select * into v_settings from platform_settings where id = 'default' and btrim(smtp_host) <> '';
  if not found then return (select value::jsonb from platform_secrets where name = 'mail_server'); end if;
  v_password := platform_smtp_password(v_settings.smtp_host, v_settings.smtp_user);
  return jsonb_build_object('host', btrim(v_settings.smtp_host), 'port', v_settings.smtp_port,
    'encryption', platform_smtp_encryption(v_settings.smtp_secure, v_password), 'username', btrim(v_settings.smtp_user),
    'password', v_password, 'from_email', v_settings.smtp_from_email, 'from_name', v_settings.smtp_from_name);
end $$;

-- The server that sends a restaurant's mail, with its password; null when there is none. A draft without a password
-- gets the stored one only for the place that it was stored for.
create or replace function mail_server(p_restaurant uuid, p_draft jsonb default null) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_smtp jsonb;
  v_stored jsonb;
begin
  select * into v_restaurant from restaurants where id = p_restaurant;
  v_stored := coalesce(v_restaurant.settings -> 'smtp', '{}');
  v_smtp := coalesce(p_draft, v_stored);
  if email_mode(v_smtp) = 'custom' then
    if coalesce(btrim(v_smtp ->> 'host'), '') = '' then return null; end if;
    return jsonb_build_object('host', btrim(v_smtp ->> 'host'), 'port', v_smtp -> 'port',
      'encryption', v_smtp -> 'encryption', 'username', btrim(v_smtp ->> 'username'),
      'from_email', coalesce(nullif(btrim(v_smtp ->> 'from_email'), ''), btrim(v_smtp ->> 'username')),
      'from_name', coalesce(nullif(btrim(v_smtp ->> 'from_name'), ''), v_restaurant.name),
      'password', coalesce(nullif(v_smtp ->> 'password', ''), case
        when lower(btrim(v_smtp ->> 'host')) = lower(btrim(v_stored ->> 'host'))
          and btrim(v_smtp ->> 'username') = btrim(v_stored ->> 'username')
        then restaurant_secret(p_restaurant, 'smtp.password') end));
  end if;
  v_stored := platform_mail_server();
  return v_stored || jsonb_build_object('is_managed', true,
    'from_name', coalesce(nullif(btrim(v_smtp ->> 'from_name'), ''), v_restaurant.name, v_stored ->> 'from_name'));
end $$;

-- For the settings: whether mail can leave at all.
create or replace function can_send_mail(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_access(p_restaurant) then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  return mail_server(p_restaurant) is not null or (select is_demo from restaurants where id = p_restaurant);
end $$;

-- The platform's mail server is everybody's. Restaurants of one company have one share of it in their first week, or a
-- further restaurant would bring 500 mails more.
create or replace function mail_share(p_restaurant uuid, p_is_code boolean) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select case when p_is_code then 'codes by mail of ' else 'mails of ' end
    || case when created_at > now() - interval '7 days' then client_id else id end
  from restaurants where id = p_restaurant
$$;
-- Codes open guests' accounts, also on the day of a large mailing.
create or replace function mails_a_day(p_is_code boolean) returns integer language sql immutable as $$
  select case when p_is_code then 1000 else 500 end
$$;

create or replace function mails_left_today(p_restaurant uuid, p_is_code boolean default false) returns integer
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return mails_a_day(p_is_code)
    - (select count(*) from guest_tries where what = mail_share(p_restaurant, p_is_code) and is_recent(created_at, '1 day'))
    - (select count(*) from outbound_emails where restaurant_id = p_restaurant and status = 'queued'
        and is_recent(created_at, '1 day') and (occasion is not distinct from 'code') = p_is_code);
end $$;

create or replace function refuse_more_mail(p_is_code boolean) returns void language plpgsql immutable as $$
begin
  if p_is_code then raise exception 'Too many codes were sent by e-mail today. Please ask a member of staff.'; end if;
  raise exception 'This restaurant has sent % e-mails within a day: the shared mail server takes no more for now. With a mail server of your own there is no such limit.',
    mails_a_day(false);
end $$;

-- Queues a mail and returns what the screen hands to the relay. For server functions, which have checked their caller.
-- A demo restaurant's guests are made up: only a mail server of its own is really asked.
create or replace function queue_email(p_restaurant uuid, p_to text, p_subject text, p_html text,
  p_attachments jsonb default '[]', p_draft jsonb default null, p_occasion text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_token text := encode(extensions.gen_random_bytes(32), 'hex');
  v_mode text := email_mode(coalesce(p_draft, (select settings -> 'smtp' from restaurants where id = p_restaurant)));
begin
  if is_mail_address(p_to) is not true then raise exception '% is no e-mail address', coalesce(p_to, 'This'); end if;
  if v_mode = 'platform' and (select is_demo from restaurants where id = p_restaurant) then
    return jsonb_build_object('provider', v_mode, 'requires_relay_dispatch', true, 'relay_token', 'local-demo-' || v_token);
  end if;
  if mail_server(p_restaurant, p_draft) is null then
    raise exception '%', case v_mode when 'custom' then 'Enter your mail server''s host name'
      else 'E-mail isn''t set up yet: enter a mail server of your own in the e-mail settings' end;
  end if;
  if v_mode = 'platform' and mails_left_today(p_restaurant, p_occasion is not distinct from 'code') <= 0 then
    perform refuse_more_mail(p_occasion is not distinct from 'code');
  end if;
  insert into outbound_emails (restaurant_id, token_hash, to_email, subject, html_body, attachments, server, occasion)
  values (p_restaurant, extensions.digest(v_token, 'sha256'), btrim(p_to), p_subject, p_html,
    coalesce(p_attachments, '[]'), case when p_draft is not null then mail_server(p_restaurant, p_draft) end,
    case when p_occasion = 'code' and v_mode = 'custom' then 'own code' else p_occasion end);
  -- Nobody came for these. What they hold, perhaps a password, has no business here any longer.
  update outbound_emails set status = 'failed', error = 'Nobody sent it', server = null, html_body = null, attachments = '[]'
  where restaurant_id = p_restaurant and status = 'queued' and created_at < now() - interval '1 day';
  return jsonb_build_object('provider', v_mode, 'requires_relay_dispatch', true, 'relay_token', v_token);
end $$;

-- The relay ---------------------------------------------------------------------------------

create or replace function require_mail_relay(p_token text, p_hmac text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if p_hmac is distinct from (
    select encode(extensions.hmac(p_token, value, 'sha256'), 'hex') from platform_secrets where name = 'mail_relay') then
    raise exception 'Only this installation''s mail relay sends mail' using errcode = '42501';
  end if;
end $$;

create or replace function claim_outbound_email_relay_job(p_relay_token text, p_relay_hmac text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_job outbound_emails;
  v_server jsonb;
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  select * into v_job from outbound_emails
  where token_hash = extensions.digest(p_relay_token, 'sha256') and status = 'queued'
    and created_at > now() - interval '1 day' for update;
  if not found then raise exception 'This mail was sent before, or is too old'; end if;
  v_server := coalesce(v_job.server, mail_server(v_job.restaurant_id));
  -- A code that the platform was to send tells more than one that the restaurant can read.
  if v_job.occasion = 'code' and not v_server ? 'is_managed' then
    raise exception 'The e-mail settings have changed meanwhile. Please ask for a new code.';
  end if;
  -- Counted as it leaves: the settings may have named another server when it was written.
  if v_job.restaurant_id is not null and v_server ? 'is_managed' and is_tried_too_often(
    mail_share(v_job.restaurant_id, v_job.occasion is not distinct from 'code'),
    mails_a_day(v_job.occasion is not distinct from 'code'), '1 day') then
    perform refuse_more_mail(v_job.occasion is not distinct from 'code');
  end if;
  update outbound_emails set status = 'sending', server = null where id = v_job.id;
  return v_server || jsonb_build_object('to_email', v_job.to_email,
    'subject', v_job.subject, 'html_body', v_job.html_body, 'attachments', v_job.attachments);
end $$;

create or replace function complete_outbound_email_relay_job(p_relay_token text, p_relay_hmac text, p_ok boolean,
  p_error text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  update outbound_emails set status = case when p_ok then 'sent' else 'failed' end, error = left(p_error, 500),
    html_body = null, attachments = '[]', completed_at = now()
  where token_hash = extensions.digest(p_relay_token, 'sha256') and status = 'sending';
end $$;

-- What restaurants send -----------------------------------------------------------------------

create or replace function test_smtp_connection(p_restaurant_id uuid, p_target_email text, p_override_smtp jsonb default null)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Testing the e-mail settings requires the settings permission');
  select name into v_name from restaurants where id = p_restaurant_id;
  if email_mode(p_override_smtp) = 'custom' and btrim(p_override_smtp ->> 'username') <> ''
    and mail_server(p_restaurant_id, p_override_smtp) ->> 'password' is null then
    return jsonb_build_object('ok', false, 'provider', 'custom', 'message', 'Enter the password for this mail server');
  end if;
  return jsonb_build_object('ok', true, 'message', 'The test mail is on its way') || queue_email(p_restaurant_id,
    p_target_email, 'Test message from ' || v_name, format(
      '<p>This is a test message from <strong>%s</strong>.</p><p>Your guests'' receipts and confirmations will arrive like this.</p>',
      escape_html(v_name)), '[]', p_override_smtp);
exception when raise_exception then
  return jsonb_build_object('ok', false, 'message', sqlerrm, 'provider', email_mode(p_override_smtp));
end $$;

grant execute on function can_send_mail, test_smtp_connection to authenticated;
grant execute on function claim_outbound_email_relay_job, complete_outbound_email_relay_job to anon;
