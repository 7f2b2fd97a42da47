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

-- For server functions, which have checked their caller. `p_id` comes from lasting_id() where the message depends on it. `p_once`
-- names what may be texted a single time.
drop function if exists send_sms(uuid, text, text, jsonb, uuid);
create or replace function send_sms(p_restaurant uuid, p_to text, p_message text, p_draft jsonb default null,
  p_id uuid default null, p_once uuid default null) returns jsonb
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
  if coalesce(p_message, '') = '' or v_phone !~ '^\+?[\d\s()./-]{6,24}$' then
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

  v_request := sms_request(p_restaurant, v_gateway, international_phone(v_phone, restaurant_phone_home(p_restaurant)), p_message);
  if coalesce(v_request ->> 'url', '') = '' then
    return jsonb_build_object('success', false, 'provider', v_service, 'reason', 'not_configured',
      'error', 'The SMS settings are incomplete: enter the service''s keys');
  end if;
  v_answer := ask_outside(v_request || jsonb_strip_nulls(jsonb_build_object('lasting_id', p_id, 'once', p_once)));
  v_refusal := sms_refusal(v_service, v_answer);
  return jsonb_strip_nulls(jsonb_build_object('success', v_refusal is null, 'simulated', false, 'provider', v_service,
    'messageId', coalesce(v_answer #>> '{json,sid}', v_answer #>> '{json,messages,0,message-id}', v_answer #>> '{json,id}'),
    'reason', case when v_refusal is not null then 'api_error' end, 'error', v_refusal));
end $$;

create or replace function dispatch_live_sms(p_restaurant_id uuid, p_to_phone text, p_message text,
  p_override_settings jsonb default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not exists (select from my_workplaces() id where id = p_restaurant_id) then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  -- Each costs the restaurant money, and says its name: to any number, in any words.
  if not has_any_permission(p_restaurant_id, 'pos', 'guests', 'valet', 'settings') then
    raise exception 'Your role does not text guests' using errcode = '42501';
  end if;
  if is_tried_too_often(concat('texts of ', person_at_terminal(), ' at ', p_restaurant_id), 200) then
    raise exception 'You have sent many texts in a short time. Please go on in a quarter of an hour.';
  end if;
  -- Whoever sends a ticket sends it through the stored service, whatever the screen passes along.
  return send_sms(p_restaurant_id, p_to_phone, p_message, case when jsonb_typeof(p_override_settings) = 'object'
    and has_restaurant_permission(p_restaurant_id, 'settings') then p_override_settings end);
end $$;

-- Phone numbers are typed as people say them; services and other countries want the country's code before them. This is the
-- only list of the codes: the screens' own is written from it (npm run types). A currency names the country; where several
-- share one, the restaurant's clock tells them apart. Behind the code: the fewest digits that follow it, and what is dialled
-- before a number inside the country.
create or replace function dialling_codes() returns table (currency text, zone text, code text, fewest_digits integer, trunk text)
language sql immutable as $$
  values
    ('AED', '', '971', 8, '0'), ('AFN', '', '93', 9, '0'), ('ALL', '', '355', 8, '0'), ('AMD', '', '374', 8, '0'),
    ('ANG', '', '599', 7, '0'), ('AOA', '', '244', 9, '0'), ('ARS', '', '54', 10, '0'), ('AUD', '', '61', 9, '0'),
    ('AUD', 'Pacific/Nauru', '674', 7, '0'), ('AUD', 'Pacific/Tarawa', '686', 5, '0'), ('AWG', '', '297', 7, '0'),
    ('AZN', '', '994', 9, '0'), ('BAM', '', '387', 8, '0'), ('BBD', '', '1', 10, '0'), ('BDT', '', '880', 8, '0'),
    ('BGN', '', '359', 8, '0'), ('BIF', '', '257', 8, '0'), ('BMD', '', '1', 10, '0'), ('BND', '', '673', 7, '0'),
    ('BOB', '', '591', 8, '0'), ('BRL', '', '55', 10, '0'), ('BSD', '', '1', 10, '0'), ('BTN', '', '975', 7, '0'),
    ('BWP', '', '267', 7, '0'), ('BYN', '', '375', 9, '8'), ('BZD', '', '501', 7, '0'), ('CAD', '', '1', 10, '0'),
    ('CDF', '', '243', 9, '0'), ('CHF', '', '41', 9, '0'), ('CHF', 'Europe/Vaduz', '423', 7, '0'),
    ('CLP', '', '56', 9, '0'), ('CNY', '', '86', 10, '0'), ('COP', '', '57', 10, '0'), ('CRC', '', '506', 8, '0'),
    ('CUP', '', '53', 8, '0'), ('CVE', '', '238', 7, '0'), ('CZK', '', '420', 9, '0'), ('DJF', '', '253', 8, '0'),
    ('DKK', '', '45', 8, '0'), ('DKK', 'America/Nuuk', '299', 6, '0'), ('DKK', 'Atlantic/Faroe', '298', 6, '0'),
    ('DOP', '', '1', 10, '0'), ('DZD', '', '213', 8, '0'), ('EGP', '', '20', 8, '0'), ('ERN', '', '291', 7, '0'),
    ('ETB', '', '251', 9, '0'), ('EUR', 'Africa/Ceuta', '34', 9, '0'), ('EUR', 'America/Cayenne', '594', 9, '0'),
    ('EUR', 'America/Guadeloupe', '590', 9, '0'), ('EUR', 'America/Martinique', '596', 9, '0'),
    ('EUR', 'Asia/Famagusta', '357', 8, '0'), ('EUR', 'Asia/Nicosia', '357', 8, '0'),
    ('EUR', 'Atlantic/Azores', '351', 9, '0'), ('EUR', 'Atlantic/Canary', '34', 9, '0'),
    ('EUR', 'Atlantic/Madeira', '351', 9, '0'), ('EUR', 'Europe/Amsterdam', '31', 9, '0'),
    ('EUR', 'Europe/Andorra', '376', 6, '0'), ('EUR', 'Europe/Athens', '30', 10, '0'),
    ('EUR', 'Europe/Belgrade', '383', 8, '0'), ('EUR', 'Europe/Berlin', '49', 8, '0'),
    ('EUR', 'Europe/Bratislava', '421', 9, '0'), ('EUR', 'Europe/Brussels', '32', 8, '0'),
    ('EUR', 'Europe/Dublin', '353', 8, '0'), ('EUR', 'Europe/Helsinki', '358', 8, '0'),
    ('EUR', 'Europe/Lisbon', '351', 9, '0'), ('EUR', 'Europe/Ljubljana', '386', 8, '0'),
    ('EUR', 'Europe/Luxembourg', '352', 8, '0'), ('EUR', 'Europe/Madrid', '34', 9, '0'),
    ('EUR', 'Europe/Malta', '356', 8, '0'), ('EUR', 'Europe/Mariehamn', '358', 8, '0'),
    ('EUR', 'Europe/Monaco', '377', 8, '0'), ('EUR', 'Europe/Paris', '33', 9, '0'),
    ('EUR', 'Europe/Podgorica', '382', 8, '0'), ('EUR', 'Europe/Riga', '371', 8, '0'), ('EUR', 'Europe/Rome', '39', 9, '0'),
    ('EUR', 'Europe/San_Marino', '378', 6, '0'), ('EUR', 'Europe/Sofia', '359', 8, '0'),
    ('EUR', 'Europe/Tallinn', '372', 7, '0'), ('EUR', 'Europe/Vatican', '39', 9, '0'),
    ('EUR', 'Europe/Vienna', '43', 8, '0'), ('EUR', 'Europe/Vilnius', '370', 8, '8'),
    ('EUR', 'Europe/Zagreb', '385', 8, '0'), ('EUR', 'Indian/Mayotte', '262', 9, '0'),
    ('EUR', 'Indian/Reunion', '262', 9, '0'), ('FJD', '', '679', 7, '0'), ('FKP', '', '500', 5, '0'),
    ('GBP', '', '44', 10, '0'), ('GEL', '', '995', 9, '0'), ('GHS', '', '233', 9, '0'), ('GIP', '', '350', 8, '0'),
    ('GMD', '', '220', 7, '0'), ('GNF', '', '224', 9, '0'), ('GTQ', '', '502', 8, '0'), ('GYD', '', '592', 7, '0'),
    ('HKD', '', '852', 8, '0'), ('HNL', '', '504', 8, '0'), ('HTG', '', '509', 8, '0'), ('HUF', '', '36', 8, '06'),
    ('IDR', '', '62', 8, '0'), ('ILS', '', '972', 8, '0'), ('INR', '', '91', 10, '0'), ('IRR', '', '98', 10, '0'),
    ('ISK', '', '354', 7, '0'), ('JMD', '', '1', 10, '0'), ('JPY', '', '81', 9, '0'), ('KES', '', '254', 9, '0'),
    ('KGS', '', '996', 9, '0'), ('KHR', '', '855', 8, '0'), ('KMF', '', '269', 7, '0'), ('KRW', '', '82', 8, '0'),
    ('KYD', '', '1', 10, '0'), ('KZT', '', '7', 10, '8'), ('LAK', '', '856', 8, '0'), ('LBP', '', '961', 7, '0'),
    ('LKR', '', '94', 9, '0'), ('LRD', '', '231', 7, '0'), ('LSL', '', '266', 8, '0'), ('MAD', '', '212', 9, '0'),
    ('MAD', 'Africa/El_Aaiun', '212', 9, '0'), ('MDL', '', '373', 8, '0'), ('MGA', '', '261', 9, '0'),
    ('MKD', '', '389', 8, '0'), ('MMK', '', '95', 7, '0'), ('MNT', '', '976', 8, '0'), ('MOP', '', '853', 8, '0'),
    ('MRU', '', '222', 8, '0'), ('MUR', '', '230', 7, '0'), ('MVR', '', '960', 7, '0'), ('MWK', '', '265', 7, '0'),
    ('MXN', '', '52', 10, '0'), ('MYR', '', '60', 8, '0'), ('MZN', '', '258', 8, '0'), ('NAD', '', '264', 8, '0'),
    ('NGN', '', '234', 8, '0'), ('NIO', '', '505', 8, '0'), ('NOK', '', '47', 8, '0'), ('NPR', '', '977', 8, '0'),
    ('NZD', '', '64', 8, '0'), ('NZD', 'Pacific/Rarotonga', '682', 5, '0'), ('PAB', '', '507', 7, '0'),
    ('PEN', '', '51', 8, '0'), ('PGK', '', '675', 7, '0'), ('PHP', '', '63', 8, '0'), ('PKR', '', '92', 9, '0'),
    ('PLN', '', '48', 9, '0'), ('PYG', '', '595', 8, '0'), ('QAR', '', '974', 8, '0'), ('RON', '', '40', 9, '0'),
    ('RSD', '', '381', 8, '0'), ('RUB', '', '7', 10, '8'), ('RWF', '', '250', 9, '0'), ('SAR', '', '966', 8, '0'),
    ('SBD', '', '677', 5, '0'), ('SCR', '', '248', 7, '0'), ('SDG', '', '249', 9, '0'), ('SEK', '', '46', 7, '0'),
    ('SGD', '', '65', 8, '0'), ('SLE', '', '232', 8, '0'), ('SOS', '', '252', 7, '0'), ('SRD', '', '597', 6, '0'),
    ('SSP', '', '211', 9, '0'), ('STN', '', '239', 7, '0'), ('SYP', '', '963', 8, '0'), ('SZL', '', '268', 8, '0'),
    ('THB', '', '66', 8, '0'), ('TJS', '', '992', 9, '0'), ('TMT', '', '993', 8, '8'), ('TOP', '', '676', 5, '0'),
    ('TRY', '', '90', 10, '0'), ('TTD', '', '1', 10, '0'), ('TWD', '', '886', 8, '0'), ('TZS', '', '255', 9, '0'),
    ('UAH', '', '380', 9, '0'), ('UGX', '', '256', 9, '0'), ('USD', '', '1', 10, '0'),
    ('USD', 'America/El_Salvador', '503', 8, '0'), ('USD', 'America/Guayaquil', '593', 8, '0'),
    ('USD', 'America/Panama', '507', 7, '0'), ('USD', 'Asia/Dili', '670', 7, '0'), ('USD', 'Pacific/Palau', '680', 7, '0'),
    ('UYU', '', '598', 8, '0'), ('UZS', '', '998', 9, '0'), ('VES', '', '58', 10, '0'), ('VND', '', '84', 9, '0'),
    ('VUV', '', '678', 5, '0'), ('WST', '', '685', 5, '0'), ('XAF', 'Africa/Bangui', '236', 8, '0'),
    ('XAF', 'Africa/Brazzaville', '242', 9, '0'), ('XAF', 'Africa/Douala', '237', 9, '0'),
    ('XAF', 'Africa/Libreville', '241', 8, '0'), ('XAF', 'Africa/Malabo', '240', 9, '0'),
    ('XAF', 'Africa/Ndjamena', '235', 8, '0'), ('XCD', '', '1', 10, '0'), ('XCG', '', '599', 7, '0'),
    ('XOF', 'Africa/Abidjan', '225', 10, '0'), ('XOF', 'Africa/Bamako', '223', 8, '0'),
    ('XOF', 'Africa/Bissau', '245', 7, '0'), ('XOF', 'Africa/Dakar', '221', 9, '0'), ('XOF', 'Africa/Lome', '228', 8, '0'),
    ('XOF', 'Africa/Niamey', '227', 8, '0'), ('XOF', 'Africa/Ouagadougou', '226', 8, '0'),
    ('XOF', 'Africa/Porto-Novo', '229', 10, '0'), ('XPF', 'Pacific/Noumea', '687', 6, '0'),
    ('XPF', 'Pacific/Tahiti', '689', 8, '0'), ('XPF', 'Pacific/Wallis', '681', 6, '0'), ('YER', '', '967', 7, '0'),
    ('ZAR', '', '27', 9, '0'), ('ZMW', '', '260', 9, '0'), ('ZWG', '', '263', 8, '0')
$$;

-- Where numbers are typed: the code, the fewest digits behind it and the trunk prefix. Null where nobody knows the country.
create or replace function phone_home(p_currency text, p_timezone text) returns text[] language plpgsql immutable as $$
begin
  -- In plain SQL the whole list would be planned anew for each guest who is stored, which takes longer than all the rest.
  return (select array[code, fewest_digits::text, trunk] from dialling_codes()
    where currency = upper(p_currency) and zone in ('', p_timezone) order by zone desc limit 1);
end $$;
create or replace function restaurant_phone_home(p_restaurant uuid) returns text[] language sql stable as $$
  select phone_home(currency, timezone) from restaurants where id = p_restaurant
$$;

-- All codes, of one to three digits: none begins another.
create or replace function country_codes() returns text language sql immutable as $$
  select '(?:1|7|2[07]|2[1-689]\d|3[0-469]|3[578]\d|4[013-9]|42\d|5[1-8]|5[09]\d|6[0-6]|6[7-9]\d|8[1246]|8[035789]\d|9[0-58]|9[679]\d)'
$$;

drop function if exists international_phone(text, text, text);
create or replace function international_phone(p_phone text, p_home text[]) returns text language sql immutable as $$
  select '+' || case
    when btrim(p_phone) like '+%' or digits like '00%' then
      -- "+49 0170": as with "(0)", the zero is for those who call from inside. A few countries dial theirs from abroad, too.
      regexp_replace(ltrim(digits, '0'), '^(?!39|225|229|242|378)(' || country_codes() || ')0+', '\1')
    when p_home is null or (digits like p_home[1] || '%' and length(digits) >= length(p_home[1]) + p_home[2]::integer) then digits
    when p_home[1] in ('39', '225', '229', '242', '378') then p_home[1] || digits
    when digits like p_home[3] || '%' and length(digits) > p_home[2]::integer then p_home[1] || substr(digits, length(p_home[3]) + 1)
    else p_home[1] || ltrim(digits, '0')
  end
  from regexp_replace(p_phone, '\(0\)|\D', '', 'g') digits
$$;

grant execute on function dispatch_live_sms to authenticated;
-- The guest search of staff asks by the number, too.
grant execute on function dialling_codes, country_codes, phone_home, restaurant_phone_home, international_phone to authenticated;
