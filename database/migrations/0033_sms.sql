-- Text messages to guests, through the SMS service that the restaurant has chosen.

-- The chosen service with its secrets, as it is asked. A draft comes from the settings screen's test; it gets a stored
-- secret only for the account or address that it was stored for.
create or replace function sms_secret(p_restaurant uuid, p_gateway jsonb, p_service text, p_secret text, p_beside text)
returns text language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(nullif(btrim(p_gateway #>> array[p_service, p_secret]), ''), case
    when p_beside is null or btrim(p_gateway #>> array[p_service, p_beside])
      = btrim(settings #>> array['sms_gateway', p_service, p_beside])
    then restaurant_secret(id, format('sms_gateway.%s.%s', p_service, p_secret)) end)
  from restaurants where id = p_restaurant
$$;

-- What to send to the service, or null for one that isn't known. Each takes numbers in its own form.
create or replace function sms_request(p_restaurant uuid, p_gateway jsonb, p_to text, p_message text) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_service text := p_gateway ->> 'provider';
  v_own jsonb := coalesce(p_gateway -> v_service, '{}');
  v_digits text := regexp_replace(p_to, '\D', '', 'g');
  v_secret text;
  v_now text := to_char(now() at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS"Z"');
  v_query text;
begin
  v_secret := case v_service
    when 'twilio' then sms_secret(p_restaurant, p_gateway, v_service, 'auth_token', 'account_sid')
    when 'vonage' then sms_secret(p_restaurant, p_gateway, v_service, 'api_secret', 'api_key')
    when 'messagebird' then sms_secret(p_restaurant, p_gateway, v_service, 'api_key', null)
    when 'generic_webhook' then sms_secret(p_restaurant, p_gateway, v_service, 'auth_header', 'endpoint_url')
  end;
  if v_secret is null and v_service <> 'generic_webhook' then return null; end if;
  case v_service
    when 'twilio' then
      return jsonb_build_object('method', 'POST',
        'url', format('https://api.twilio.com/2010-04-01/Accounts/%s/Messages.json', url_encode(btrim(v_own ->> 'account_sid'))),
        'headers', jsonb_build_object('content-type', 'application/x-www-form-urlencoded',
          'authorization', basic_sign_in(btrim(v_own ->> 'account_sid'), v_secret)),
        'body', format('To=%s&From=%s&Body=%s', url_encode('+' || v_digits), url_encode(btrim(v_own ->> 'from_number')),
          url_encode(left(p_message, 1600))));
    when 'vonage' then
      return jsonb_build_object('method', 'POST', 'url', 'https://rest.nexmo.com/sms/json',
        'headers', '{"content-type": "application/json"}'::jsonb,
        'body', jsonb_build_object('api_key', btrim(v_own ->> 'api_key'), 'api_secret', v_secret,
          'from', v_own ->> 'from_name', 'to', v_digits, 'text', p_message,
          -- Anything beyond plain letters, such as a price in rupees.
          'type', case when octet_length(p_message) > length(p_message) then 'unicode' else 'text' end)::text);
    when 'messagebird' then
      return jsonb_build_object('method', 'POST', 'url', 'https://rest.messagebird.com/messages',
        'headers', jsonb_build_object('content-type', 'application/json', 'authorization', 'AccessKey ' || v_secret),
        'body', jsonb_build_object('originator', v_own ->> 'originator', 'recipients', jsonb_build_array(v_digits),
          'body', p_message, 'datacoding', 'auto')::text);
    when 'generic_webhook' then
      v_query := format('to=%s&message=%s&timestamp=%s', url_encode(p_to), url_encode(p_message), url_encode(v_now));
      return jsonb_build_object('headers', jsonb_strip_nulls(jsonb_build_object('authorization', v_secret,
          'content-type', case when v_own ->> 'http_method' is distinct from 'GET' then 'application/json' end)))
        || case when v_own ->> 'http_method' = 'GET' then jsonb_build_object('method', 'GET', 'url',
          btrim(v_own ->> 'endpoint_url') || case when v_own ->> 'endpoint_url' like '%?%' then '&' else '?' end || v_query)
        else jsonb_build_object('method', 'POST', 'url', btrim(v_own ->> 'endpoint_url'),
          'body', jsonb_build_object('to', p_to, 'message', p_message, 'timestamp', v_now)::text) end;
    else return null;
  end case;
end $$;

-- The service's own words for what went wrong; null when it took the message.
create or replace function sms_refusal(p_service text, p_answer jsonb) returns text language sql immutable as $$
  select case
    when (p_answer ->> 'status')::integer = 0 then 'No answer: ' || coalesce(p_answer ->> 'error', 'the service cannot be reached')
    when p_service = 'vonage' and (p_answer ->> 'status')::integer = 200 then (
      select coalesce(message ->> 'error-text', 'Refused with status ' || (message ->> 'status'))
      from jsonb_path_query(p_answer, '$.json.messages[*]') message where message ->> 'status' <> '0' limit 1)
    when (p_answer ->> 'status')::integer between 200 and 299 then null
    else coalesce(p_answer #>> '{json,message}', p_answer #>> '{json,errors,0,description}',
      'Refused with HTTP ' || (p_answer ->> 'status'))
  end
$$;

-- For server functions, which have checked their caller. `p_id` comes from lasting_id() where the message depends on it.
create or replace function send_sms(p_restaurant uuid, p_to text, p_message text, p_draft jsonb default null,
  p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_gateway jsonb;
  v_service text;
  v_phone text := btrim(p_to);
  v_request jsonb;
  v_answer jsonb;
  v_refusal text;
begin
  select * into v_restaurant from restaurants where id = p_restaurant;
  v_gateway := coalesce(p_draft, v_restaurant.settings -> 'sms_gateway', '{}');
  v_service := coalesce(nullif(v_gateway ->> 'provider', ''), 'none');

  if v_gateway -> 'enabled' is distinct from 'true' or v_service = 'none' then
    return jsonb_build_object('success', false, 'reason', 'paper_tag_only',
      'error', 'SMS gateway not configured or disabled (fallback to paper tag)');
  end if;
  if coalesce(p_message, '') = '' or v_phone !~ '^\+?[\d\s().-]{6,24}$' then
    return jsonb_build_object('success', false, 'provider', v_service, 'reason', 'invalid_phone',
      'error', 'This is no phone number that a message can be sent to');
  end if;
  if v_service = 'simulation' then
    if v_restaurant.is_demo then
      return jsonb_build_object('success', true, 'simulated', true, 'provider', v_service,
        'messageId', 'sim-' || substr(gen_random_uuid()::text, 1, 8));
    end if;
    return jsonb_build_object('success', false, 'provider', v_service, 'reason', 'disabled',
      'error', 'SMS is simulated in demo restaurants only. Choose a service that sends.');
  end if;

  v_request := sms_request(p_restaurant, v_gateway, international_phone(v_phone, v_restaurant.currency, v_restaurant.timezone), p_message);
  if coalesce(v_request ->> 'url', '') = '' then
    return jsonb_build_object('success', false, 'provider', v_service, 'reason', 'not_configured',
      'error', 'The SMS settings are incomplete: enter the service''s keys');
  end if;
  v_answer := ask_outside(v_request || jsonb_strip_nulls(jsonb_build_object('lasting_id', p_id)));
  v_refusal := sms_refusal(v_service, v_answer);
  return jsonb_strip_nulls(jsonb_build_object('success', v_refusal is null, 'simulated', false, 'provider', v_service,
    'messageId', coalesce(v_answer #>> '{json,sid}', v_answer #>> '{json,messages,0,message-id}', v_answer #>> '{json,id}'),
    'reason', case when v_refusal is not null then 'api_error' end, 'error', v_refusal));
end $$;

create or replace function dispatch_live_sms(p_restaurant_id uuid, p_to_phone text, p_message text,
  p_override_settings jsonb default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_access(p_restaurant_id) then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  -- Whoever sends a ticket sends it through the stored service, whatever the screen passes along.
  return send_sms(p_restaurant_id, p_to_phone, p_message, case when jsonb_typeof(p_override_settings) = 'object'
    and has_restaurant_permission(p_restaurant_id, 'settings') then p_override_settings end);
end $$;

-- Staff type a guest's number as people say it; services want the country's code before it. The euro has many countries,
-- which the restaurant's clock tells apart.
create or replace function international_phone(p_phone text, p_currency text, p_timezone text) returns text
language sql immutable as $$
  select case
    when p_phone like '+%' then '+' || digits
    when digits like '00%' then '+' || substr(digits, 3)
    when country is null or (digits like country || '%' and length(digits) >= length(country) + shortest) then '+' || digits
    -- Only Italians dial their zero from abroad, too.
    else '+' || country || case country when '39' then digits else ltrim(digits, '0') end
  end
  -- "+49 (0)170": the zero is for those who call from inside.
  from regexp_replace(p_phone, '\(0\)|\D', '', 'g') digits left join (values
    ('INR', '91', 10), ('GBP', '44', 10), ('USD', '1', 10), ('CAD', '1', 10), ('AED', '971', 8), ('SGD', '65', 8),
    ('AUD', '61', 9), ('JPY', '81', 9), ('THB', '66', 8), ('MYR', '60', 8), ('ZAR', '27', 9),
    ('Europe/Amsterdam', '31', 9), ('Europe/Athens', '30', 10), ('Europe/Berlin', '49', 8), ('Europe/Bratislava', '421', 9),
    ('Europe/Brussels', '32', 8), ('Europe/Dublin', '353', 8), ('Europe/Helsinki', '358', 8), ('Europe/Lisbon', '351', 9),
    ('Europe/Ljubljana', '386', 8), ('Europe/Luxembourg', '352', 8), ('Europe/Madrid', '34', 9), ('Europe/Malta', '356', 8),
    ('Europe/Paris', '33', 9), ('Europe/Riga', '371', 8), ('Europe/Rome', '39', 9), ('Europe/Tallinn', '372', 7),
    ('Europe/Vienna', '43', 8), ('Europe/Vilnius', '370', 8), ('Europe/Zagreb', '385', 8), ('Asia/Nicosia', '357', 8)
  ) countries (place, country, shortest) on place = case p_currency when 'EUR' then p_timezone else p_currency end
$$;

grant execute on function dispatch_live_sms to authenticated;
