-- Pictures of payments that the AI reads, where the owner wants it: who was paid, how much, and under which reference.

-- The AI gateway reads a picture for whoever holds the token of its check, as often as the token is given out: once. It
-- proves itself as for keys.
create table if not exists payment_photo_checks (
  token_hash bytea primary key,
  restaurant_id uuid not null,
  transaction_id uuid not null,
  picture text not null,
  is_by_guest boolean not null,
  staff_name text,
  usage_id uuid,
  claimed_at timestamptz,
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, transaction_id) references payment_transactions (restaurant_id, id) on delete cascade
);
-- The picture itself, where it could not be stored and the till has sent it along.
alter table payment_photo_checks add column if not exists image_base64 text;
create index if not exists payment_photo_checks_transaction_idx on payment_photo_checks (transaction_id);
alter table payment_photo_checks enable row level security;
revoke all on payment_photo_checks from anon, authenticated;

create or replace function is_ai_gateway(p_text text, p_hmac text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from platform_secrets
    where name = 'ai_gateway' and p_hmac = encode(extensions.hmac(p_text, value, 'sha256'), 'hex'))
$$;

create or replace function is_picture_for_gateway(p_name text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select is_ai_gateway(p_name, nullif(current_setting('request.headers', true), '')::jsonb ->> 'x-relay-hmac')
$$;
drop policy if exists "payment proofs check" on storage.objects;
create policy "payment proofs check" on storage.objects for select to anon
  using (bucket_id = 'upi-payment-proofs' and is_picture_for_gateway(name));

-- The key for it: one of its own, else that of the restaurant's AI. Without either, the operator's AI may help.
create or replace function picture_reading_key(p_restaurant uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(
    (select jsonb_build_object('provider', coalesce(r.settings #>> '{payments,upi,vision_provider}', 'gemini'), 'api_key', own)
      from restaurant_secret(r.id, 'payments.upi.vision_api_key') own where own <> ''),
    (select jsonb_build_object('provider', k.provider, 'api_key', extensions.pgp_sym_decrypt(k.value, ai_key_cipher()),
        'vision_model', case side when 'text' then r.settings #>> '{ai,text,visionModel}' end)
      from unnest(array['text', 'media']) with ordinality sides (side, n)
      join ai_keys k on k.restaurant_id = r.id and k.provider = r.settings #>> array['ai', side, 'provider']
      where r.settings #> array['ai', side, 'hasKey'] = 'true' and k.provider <> 'minimax'
        and r.settings #>> '{ai,mode}' is distinct from 'off'
      order by n limit 1),
    '{}')
  from restaurants r where r.id = p_restaurant
$$;

create or replace function claim_payment_photo_check(p_relay_token text, p_relay_hmac text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_check payment_photo_checks;
  v_key jsonb;
  v_mode text;
  v_credit jsonb;
begin
  if not is_ai_gateway(p_relay_token, p_relay_hmac) then
    raise exception 'Only this installation''s AI gateway reads pictures' using errcode = '42501';
  end if;
  update payment_photo_checks set claimed_at = now()
  where token_hash = extensions.digest(p_relay_token, 'sha256') and claimed_at is null and created_at > now() - interval '10 minutes'
  returning * into v_check;
  if not found then raise exception 'This picture was checked already'; end if;
  v_key := picture_reading_key(v_check.restaurant_id);
  v_mode := case when v_key ? 'api_key' then 'advanced' else 'managed' end;
  v_credit := spend_ai_units(v_check.restaurant_id, null, 'payment_photo', 2, v_mode, v_key ->> 'provider');
  update payment_photo_checks set usage_id = (v_credit ->> 'log_id')::uuid where token_hash = v_check.token_hash;
  return v_key || jsonb_build_object('configured', v_key ? 'api_key', 'mode', v_mode, 'picture', v_check.picture,
    'image_base64', v_check.image_base64,
    'refusal', v_credit -> 'message');
end $$;

create or replace function same_name(p_one text, p_other text) returns boolean language sql immutable as $$
  select length(one) >= 3 and length(other) >= 3 and (position(one in other) > 0 or position(other in one) > 0)
  from (select lower(regexp_replace(p_one, '[^[:alnum:]]', '', 'g')) as one,
    lower(regexp_replace(p_other, '[^[:alnum:]]', '', 'g')) as other) names
$$;

-- Why a payment that was read from a picture is not this one, for whoever looks at it next; null where it is.
create or replace function payment_photo_problem(p_tx payment_transactions, p_read jsonb) returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_utr text := regexp_replace(p_read ->> 'reference', '\s', '', 'g');
  v_amount numeric := case when p_read ->> 'amount' ~ '^\d{1,9}(\.\d{1,2})?$' then (p_read ->> 'amount')::numeric end;
  v_payee text := lower(btrim(p_read ->> 'payee_upi_id'));
  v_paid_at timestamptz;
begin
  select * into v_restaurant from restaurants where id = p_tx.restaurant_id;
  if p_read -> 'is_paid' is distinct from 'true' then return 'The picture shows no completed payment'; end if;
  if v_amount is null then return 'The amount can''t be read'; end if;
  if v_amount <> p_tx.total_charged then return format('The picture shows %s, but %s is due', v_amount, p_tx.total_charged); end if;
  -- Apps hide a part of the address with stars.
  if not coalesce(v_payee = lower(p_tx.upi_vpa), false) and not exists (
    select from unnest(array[upi_payee(v_restaurant), v_restaurant.name, v_restaurant.legal_name,
      v_restaurant.settings #>> '{payments,bank_direct,account_holder}']) own where same_name(own, p_read ->> 'payee_name')) then
    return format('The picture shows a payment to %s', coalesce(nullif(left(p_read ->> 'payee_name', 80), ''), nullif(left(v_payee, 80), ''), 'nobody'));
  end if;
  if coalesce(v_utr, '') !~ '^\d{12}$' then return 'The reference with 12 digits can''t be read'; end if;
  if exists (select from payment_transactions where restaurant_id = p_tx.restaurant_id and utr_number = v_utr and status = 'confirmed')
    or exists (select from payments where restaurant_id = p_tx.restaurant_id and reference = v_utr) then
    return format('The reference %s has settled a payment before', v_utr);
  end if;
  begin
    v_paid_at := (p_read ->> 'paid_at')::timestamp at time zone v_restaurant.timezone;
  exception when others then
    -- It is as good as missing.
  end;
  if v_paid_at is null then return 'The time of the payment can''t be read'; end if;
  -- A new code for another sum is a new payment; the guest may have paid by the last one.
  if v_paid_at not between p_tx.created_at - interval '1 hour' and now() + interval '10 minutes' then
    return 'The picture shows an older payment';
  end if;
  return null;
end $$;

-- `p_read`: what stands in the picture. `p_problem`: why it could not be read; `not_configured` where there is no AI.
create or replace function complete_payment_photo_check(p_relay_token text, p_relay_hmac text, p_read jsonb default null,
  p_problem text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_check payment_photo_checks;
  v_tx payment_transactions;
  v_why text;
  v_utr constant text := bank_reference(p_read ->> 'reference');
begin
  if not is_ai_gateway(p_relay_token, p_relay_hmac) then
    raise exception 'Only this installation''s AI gateway reads pictures' using errcode = '42501';
  end if;
  delete from payment_photo_checks where token_hash = extensions.digest(p_relay_token, 'sha256') and claimed_at is not null
  returning * into v_check;
  if not found then raise exception 'This picture was checked already'; end if;
  v_check.picture := nullif(v_check.picture, 'inline');
  update ai_usage set status = case when p_read is not null then 'ok' when p_problem = 'not_configured' then p_problem else 'error' end,
    completed_at = now() where id = v_check.usage_id;
  select * into v_tx from payment_transactions where id = v_check.transaction_id;
  if exists (select from payments where order_id = v_tx.order_id and reference = v_utr and status = 'completed') then
    -- The till has taken the same payment meanwhile.
    perform note_guests_word(v_tx.id, jsonb_build_object('guest_submitted_utr', v_utr));
    select * into v_tx from payment_transactions where id = v_tx.id;
  end if;
  if v_tx.status = 'confirmed' or v_tx.payment_id is not null then return proven_payment(v_tx, v_check.picture); end if;

  if p_read is null then
    if p_problem = 'not_configured' and not v_check.is_by_guest then
      return proven_payment(confirm_collection(v_tx.id, null, 'screenshot_uploaded', v_check.staff_name), v_check.picture);
    end if;
    return unproven_payment(v_check.is_by_guest, 'The picture could not be checked');
  end if;
  v_why := payment_photo_problem(v_tx, p_read);
  perform write_audit(v_tx.restaurant_id, 'payment.photo_check', 'payment_transaction', v_tx.id, v_why, p_read);
  if v_why is null then
    v_tx := confirm_collection(v_tx.id, regexp_replace(p_read ->> 'reference', '\s', '', 'g'), 'ai_screenshot_verified',
      v_check.staff_name, left(p_read ->> 'app', 40));
    return proven_payment(v_tx, v_check.picture) || jsonb_strip_nulls(jsonb_build_object('detected_app', p_read -> 'app',
      'detected_amount', p_read -> 'amount', 'detected_receiver', p_read -> 'payee_name'));
  end if;
  update payment_transactions set meta = meta || jsonb_build_object('proof_problem', v_why) where id = v_tx.id;
  return unproven_payment(v_check.is_by_guest, v_why);
end $$;

grant execute on function is_picture_for_gateway, claim_payment_photo_check, complete_payment_photo_check to anon;
