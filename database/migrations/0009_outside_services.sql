-- Payment gateways, SMS services and others outside, as server functions ask them.

-- Null also for what is nested deeper than anybody means it, on which the embedded database breaks, and for numbers that grow to
-- thousands of digits when they are written out.
create or replace function json_or_null(p_text text) returns jsonb language plpgsql immutable as $$
declare
  v_bare text := regexp_replace(p_text, '"(?:[^"\\]|\\.)*(?:"|$)', '', 'g');
  v_brackets text := regexp_replace(v_bare, '[^][{}]', '', 'g');
begin
  if v_bare ~* '\de[+-]?0*[1-9]\d\d' then return null; end if;
  for depth in 1 .. 50 loop
    exit when v_brackets = '';
    v_brackets := replace(replace(v_brackets, '[]', ''), '{}', '');
  end loop;
  if v_brackets <> '' then return null; end if;
  return p_text::jsonb;
exception when others then
  return null;
end $$;

/*
 * Sends `{"method", "url", "headers": {…}, "body": "text"}` and returns
 * `{"status", "body": "text", "json", "error", "request"}`. Status 0 means that no answer came.
 *
 * SQL must not hold locks while it waits for a network. Our own service therefore rolls back at the
 * first call, sends the request itself and runs the function again from its start, with the answer at
 * hand. So take references that were made for the request from the answer's `request`: those of
 * the second run are others.
 *
 * Two callers at the same moment both ask. Where that must not be, and the service outside knows no key by which it would
 * notice, name the matter by an id in `"once"`: for six hours every further caller gets status 0.
 */
create or replace function ask_outside(p_request jsonb) returns jsonb
language plpgsql set search_path = public, pg_temp as $$
declare
  v_service jsonb := nullif(current_setting('request.headers', true), '')::jsonb -> ':outside';
  v_used integer := coalesce(nullif(current_setting('request.answers_used', true), ''), '0');
  v_answer jsonb := v_service -> 'answers' -> v_used;
begin
  if v_answer is not null then
    perform set_config('request.answers_used', (v_used + 1)::text, true);
    return v_answer;
  end if;

  if v_service is not null then
    -- Code P0004 passes by every "when others". The request may hold a gateway's secret, and PostgreSQL
    -- writes errors to its log: hence the cipher, whose key the service makes at its start.
    raise exception 'This needs a service outside the database' using errcode = 'P0004',
      detail = coalesce(encode(extensions.encrypt(convert_to(p_request::text, 'UTF8'),
        decode(v_service ->> 'key', 'hex'), 'aes'), 'hex'), p_request::text);
  end if;

  if to_regtype('extensions.http_request') is null then
    raise exception 'The database cannot reach services outside: it needs the extension "http"';
  end if;
  -- Restaurants enter addresses of their own. Those that name a place in the server's network are refused.
  if p_request ->> 'url' !~* '^https?://([a-z0-9-]+\.)+[a-z]{2,}(:\d+)?([/?]|$)'
    or p_request ->> 'url' ~* '^https?://[^/?:]+\.(local|localhost|internal|lan)([:/?]|$)' then
    return jsonb_build_object('status', 0, 'error', 'This address is not asked', 'request', p_request);
  end if;
  perform set_config('http.curlopt_timeout_ms', '15000', true);
  begin
    execute $http$
      select jsonb_build_object('status', a.status, 'body', a.content, 'json', json_or_null(a.content), 'request', $1)
      from extensions.http((
        $1 ->> 'method', $1 ->> 'url',
        array(select extensions.http_header(key, value) from jsonb_each_text($1 -> 'headers')),
        coalesce($1 -> 'headers' ->> 'content-type', 'application/json'), $1 ->> 'body'
      )::extensions.http_request) a
    $http$ into v_answer using p_request;
    return v_answer;
  exception when others then
    return jsonb_build_object('status', 0, 'error', sqlerrm, 'request', p_request);
  end;
end $$;

-- An id for something that a service outside is told of: the function that asks runs several times, this stays. Ask for
-- it once, and send it along as the request's `lasting_id`.
create or replace function lasting_id() returns uuid language sql as $$
  select coalesce((nullif(current_setting('request.headers', true), '')::jsonb
    #>> '{:outside,answers,0,request,lasting_id}')::uuid, gen_random_uuid())
$$;

-- PostgreSQL breaks base64 after 76 characters, which no header may hold.
create or replace function basic_sign_in(p_name text, p_secret text) returns text language sql immutable as $$
  select 'Basic ' || translate(encode(convert_to(p_name || ':' || p_secret, 'UTF8'), 'base64'), E'\n', '')
$$;
