-- AI services: whose key a restaurant's AI works with, and how much of it may be used. The web host's gateway asks the
-- providers; it claims a key for one request at a time, with its own proof and in the name of whoever asked.

create or replace function ai_providers() returns text[] language sql immutable as $$
  select array['openai', 'gemini', 'grok', 'minimax', 'openrouter']
$$;

-- Keys ------------------------------------------------------------------------------------------

create table if not exists ai_keys (
  restaurant_id uuid not null references restaurants on delete cascade,
  provider text not null check (provider = any (ai_providers())),
  value bytea not null,
  -- All that a screen ever shows of it.
  hint text not null,
  primary key (restaurant_id, provider)
);
alter table ai_keys enable row level security;
revoke all on ai_keys from anon, authenticated;

-- What the keys are encrypted with, made up at the first one. A copy of `ai_keys` alone is worth nothing.
create or replace function ai_key_cipher() returns text
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into platform_keys values ('ai_keys', encode(extensions.gen_random_bytes(32), 'hex')) on conflict do nothing;
  return (select value from platform_keys where name = 'ai_keys');
end $$;

create or replace function store_ai_key(p_restaurant uuid, p_provider text, p_key text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- It travels in a header, which a line break would end.
  if p_key !~ '^[!-~]+$' or length(p_key) > 4000 then raise exception 'This is no AI key: it holds blanks or other characters'; end if;
  insert into ai_keys values (p_restaurant, p_provider, extensions.pgp_sym_encrypt(p_key, ai_key_cipher()),
    case when length(p_key) < 4 then '' else '••••' || right(p_key, 4) end)
  on conflict (restaurant_id, provider) do update set value = excluded.value, hint = excluded.hint;
end $$;

-- Every save of settings passes here: what they say about keys is what is really stored, and no key stands in them.
create or replace function with_ai_key_hints(p_restaurant uuid, p_settings jsonb) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_ai jsonb := p_settings -> 'ai';
  v_saved jsonb;
  v_side text;
  v_key jsonb;
begin
  if jsonb_typeof(v_ai) is distinct from 'object' then return p_settings; end if;
  select coalesce(jsonb_object_agg(provider, jsonb_build_object('hasKey', true, 'keyHint', hint)), '{}') into v_saved
  from ai_keys where restaurant_id = p_restaurant;
  v_ai := v_ai - array['text_api_key', 'photo_api_key', 'video_api_key'] || jsonb_build_object('savedProviders', v_saved);
  foreach v_side in array array['text', 'media'] loop
    if jsonb_typeof(v_ai -> v_side) = 'object' then
      v_key := case when v_ai #> array[v_side, 'hasKey'] = 'true' then v_saved -> (v_ai #>> array[v_side, 'provider']) end;
      v_ai := jsonb_set(v_ai, array[v_side], (v_ai -> v_side) - 'apiKey'
        || coalesce(v_key, '{"hasKey": false, "keyHint": ""}'));
    end if;
  end loop;
  return jsonb_set(p_settings, '{ai}', v_ai);
end $$;

create or replace function ai_choice(p_side text, p_typed jsonb) returns jsonb language sql immutable as $$
  select jsonb_build_object('provider', p_typed ->> 'provider', 'hasKey', btrim(coalesce(p_typed ->> 'apiKey', ''), E' \t\r\n') <> '')
    || case p_side
      when 'text' then jsonb_build_object('model', left(p_typed ->> 'model', 200), 'visionModel', left(p_typed ->> 'visionModel', 200))
      else jsonb_build_object('imageModel', left(p_typed ->> 'imageModel', 200), 'videoModel', left(p_typed ->> 'videoModel', 200)) end
$$;

-- What a colleague has chosen since the form was opened stays, where it wasn't touched here. Keys and models mean nothing without
-- their provider: with another one they are said anew.
create or replace function merged_ai_choice(p_side text, p_typed jsonb, p_shown jsonb, p_stored jsonb) returns jsonb
language sql immutable as $$
  select case
    when p_shown is null or jsonb_typeof(p_stored) is distinct from 'object' then typed
    when p_typed = p_shown then p_stored
    when typed -> 'provider' <> shown -> 'provider' or p_stored -> 'provider' is distinct from shown -> 'provider' then typed
    else merged_form(typed, shown, shown, p_stored)
      || case when p_typed -> 'apiKey' is distinct from p_shown -> 'apiKey' then jsonb_build_object('hasKey', typed -> 'hasKey') else '{}' end
  end
  from ai_choice(p_side, p_typed) typed, ai_choice(p_side, p_shown) shown
$$;

-- A side's key: typed text is stored for the side's provider, `__KEEP__` takes the one that is stored for it already,
-- and empty text leaves the side without; the provider's key stays for the day when it is chosen again.
drop function if exists save_restaurant_ai_config(uuid, text, jsonb, jsonb);
create or replace function save_restaurant_ai_config(p_restaurant_id uuid, p_mode text, p_text jsonb, p_media jsonb,
  p_shown jsonb default null) returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_stored jsonb;
  v_ai jsonb;
  v_side record;
  v_provider text;
  v_key text;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Changing the AI settings requires the settings permission');
  if p_mode is null or p_mode not in ('managed', 'advanced', 'off') then raise exception 'There is no AI mode "%"', p_mode; end if;
  select settings -> 'ai' into v_stored from restaurants where id = p_restaurant_id for no key update;
  v_ai := jsonb_build_object('mode', case when p_mode = p_shown ->> 'mode' then coalesce(v_stored ->> 'mode', p_mode) else p_mode end);
  for v_side in select key, value from jsonb_each(jsonb_build_object('text', p_text, 'media', p_media)) loop
    v_provider := v_side.value ->> 'provider';
    if v_provider is null or v_provider <> all (ai_providers()) then raise exception 'There is no AI provider "%"', v_provider; end if;
    v_key := btrim(coalesce(v_side.value ->> 'apiKey', ''), E' \t\r\n');
    if v_key not in ('', '__KEEP__') then perform store_ai_key(p_restaurant_id, v_provider, v_key); end if;
    v_ai := v_ai || jsonb_build_object(v_side.key,
      merged_ai_choice(v_side.key, v_side.value, p_shown -> v_side.key, v_stored -> v_side.key));
  end loop;
  perform save_settings(p_restaurant_id, '{}', jsonb_build_object('ai', v_ai), true, 'ai', 'AI assistant: ' || case v_ai ->> 'mode'
    when 'managed' then 'managed by this server' when 'off' then 'turned off' else 'own key for ' || (v_ai #>> '{text,provider}') end);
end $$;

-- For the gateway: the key of a side (`text`, `media`) or of a provider (`provider:openai`).
create or replace function claim_ai_gateway_secret(p_restaurant_id uuid, p_group text, p_relay_hmac text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_side jsonb;
  v_provider text;
  v_key bytea;
begin
  if p_relay_hmac is distinct from (
    select encode(extensions.hmac(p_restaurant_id || ':' || p_group, value, 'sha256'), 'hex')
    from platform_secrets where name = 'ai_gateway') then
    raise exception 'Only this installation''s AI gateway reads keys' using errcode = '42501';
  end if;
  if not has_restaurant_permission(p_restaurant_id, 'settings') then
    perform require_permission(p_restaurant_id, 'ai_tools', 'Your role does not include AI tools permission.');
  end if;
  select settings #> array['ai', p_group] into v_side from restaurants where id = p_restaurant_id;
  v_provider := case when p_group like 'provider:%' then substr(p_group, 10) else v_side ->> 'provider' end;
  select value into v_key from ai_keys where restaurant_id = p_restaurant_id and provider = v_provider
    and (p_group like 'provider:%' or v_side -> 'hasKey' = 'true');
  return jsonb_build_object('configured', v_key is not null, 'provider', v_provider, 'model', v_side -> 'model',
    'vision_model', v_side -> 'visionModel', 'image_model', v_side -> 'imageModel', 'video_model', v_side -> 'videoModel',
    'api_key', case when v_key is not null then extensions.pgp_sym_decrypt(v_key, ai_key_cipher()) end);
end $$;

-- Quota -----------------------------------------------------------------------------------------

create table if not exists ai_usage (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid references auth.users on delete set null,
  task text not null,
  units integer not null check (units > 0),
  mode text not null,
  provider text,
  -- Tells equal questions from different ones; what was asked is not kept.
  prompt_hash text,
  trace_id text,
  status text not null default 'running' check (status in ('running', 'ok', 'error', 'not_configured')),
  created_at timestamptz not null default now(),
  completed_at timestamptz
);
create index if not exists ai_usage_rest_idx on ai_usage (restaurant_id, created_at desc);
alter table ai_usage enable row level security;
revoke all on ai_usage from anon, authenticated;

-- What was used in the current minute and on the current day. Its row is the lock that parallel requests wait at.
create table if not exists ai_quotas (
  restaurant_id uuid primary key references restaurants on delete cascade,
  minute timestamptz not null default '-infinity',
  minute_units integer not null default 0,
  day date not null default '-infinity',
  day_units integer not null default 0
);
alter table ai_quotas enable row level security;
revoke all on ai_quotas from anon, authenticated;

-- Enough to read a large menu and photograph its dishes in a day. The operator pays for managed AI; with a key of its own
-- a restaurant does, and the limit only stops what has run wild.
create or replace function ai_units_a_minute() returns integer language sql immutable as $$ select 60 $$;
create or replace function ai_units_a_day(p_mode text) returns integer language sql immutable as $$
  select case p_mode when 'advanced' then 5000 else 1000 end
$$;

-- Anybody may try a demo, and its managed AI is the operator's too: enough to see what it does.
create or replace function ai_units_a_day_of(p_restaurant uuid, p_mode text) returns integer
language sql stable security definer set search_path = public, pg_temp as $$
  select case when is_demo and p_mode is distinct from 'advanced' then 40 else ai_units_a_day(p_mode) end
  from restaurants where id = p_restaurant
$$;

-- For whoever has been checked.
create or replace function spend_ai_units(p_restaurant_id uuid, p_user uuid, p_task text, p_units integer, p_mode text,
  p_provider text default null, p_prompt_hash text default null, p_trace_id text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_used ai_quotas;
  v_minute timestamptz;
  v_today constant date := restaurant_today(p_restaurant_id);
  v_log uuid;
  v_of_others integer := 0;
  v_client uuid;
  v_is_new boolean;
begin
  select client_id, created_at > now() - interval '7 days' into v_client, v_is_new from restaurants where id = p_restaurant_id;
  if p_units is null or p_units not between 1 and 10 then raise exception 'An AI task takes 1 to 10 units'; end if;
  insert into ai_quotas (restaurant_id) values (p_restaurant_id) on conflict do nothing;
  select * into v_used from ai_quotas where restaurant_id = p_restaurant_id for update;
  -- Read after the lock: whoever waited long would otherwise open an older minute once more.
  v_minute := date_trunc('minute', clock_timestamp());
  if v_used.minute < v_minute then v_used.minute_units := 0; end if;
  if v_used.day < v_today then
    v_used.day_units := 0;
    delete from ai_usage where restaurant_id = p_restaurant_id and created_at < now() - interval '90 days';
  end if;
  if v_used.minute_units + p_units > ai_units_a_minute() then
    return jsonb_build_object('ok', false, 'reason', 'rate_limited',
      'message', 'Too many AI requests at once. Wait a minute and try again.');
  end if;
  -- The operator pays for managed AI. As for his mails, restaurants of one company have one share in their first week.
  if p_mode is distinct from 'advanced' and v_is_new then
    select coalesce(sum(q.day_units), 0) into v_of_others from restaurants r join ai_quotas q on q.restaurant_id = r.id
    where r.client_id = v_client and r.id <> p_restaurant_id and r.created_at > now() - interval '7 days' and q.day >= v_today;
  end if;
  if v_used.day_units + v_of_others + p_units > ai_units_a_day_of(p_restaurant_id, p_mode) then
    return jsonb_build_object('ok', false, 'reason', 'quota',
      'message', 'This restaurant has used up its AI requests for today. Tomorrow there are new ones.');
  end if;
  update ai_quotas set minute = greatest(minute, v_minute), minute_units = v_used.minute_units + p_units,
    day = greatest(day, v_today), day_units = v_used.day_units + p_units
  where restaurant_id = p_restaurant_id;
  insert into ai_usage (restaurant_id, user_id, task, units, mode, provider, prompt_hash, trace_id)
  values (p_restaurant_id, p_user, left(p_task, 60), p_units, case p_mode when 'advanced' then p_mode else 'managed' end,
    left(p_provider, 20), left(p_prompt_hash, 64), left(p_trace_id, 100))
  returning id into v_log;
  return jsonb_build_object('ok', true, 'log_id', v_log);
end $$;

create or replace function ai_consume_quota(p_restaurant_id uuid, p_task text, p_units integer, p_mode text,
  p_provider text default null, p_prompt_hash text default null, p_trace_id text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant_id, 'ai_tools', 'Your role does not include AI tools permission.');
  return jsonb_strip_nulls(jsonb_build_object('prompt', central_ai_prompt(p_task)))
    || spend_ai_units(p_restaurant_id, auth.uid(), p_task, p_units, p_mode, p_provider, p_prompt_hash, p_trace_id);
end $$;

create or replace function ai_complete_usage(p_log_id uuid, p_status text, p_provider text default null) returns void
language sql security definer set search_path = public, pg_temp as $$
  update ai_usage set status = p_status, provider = left(p_provider, 20), completed_at = now()
  where id = p_log_id and user_id = auth.uid() and status = 'running'
$$;

grant execute on function save_restaurant_ai_config, claim_ai_gateway_secret, ai_consume_quota, ai_complete_usage
  to authenticated;
