-- Pictures of a guest's phone that show a payment to the restaurant's own UPI address, of which no gateway tells.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('upi-payment-proofs', 'upi-payment-proofs', false, 3145728, array['image/jpeg', 'image/png', 'image/webp'])
on conflict (id) do nothing;

-- Phones make their pictures smaller before they send them.
update storage.buckets set file_size_limit = 1048576 where id = 'upi-payment-proofs' and file_size_limit > 1048576;

-- Files are named `<restaurant>/<payment>_<anything>.jpg`. Guests may add some to their own payment, whose id nobody
-- else knows, and can neither read nor replace them. A table sends 20 MB a day at most: more than any evening needs, and
-- too little to fill the disk.
create or replace function takes_payment_proof(p_name text) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_folder text := split_part(p_name, '/', 1);
  v_tx payment_transactions;
  v_place text;
begin
  select * into v_tx from payment_transactions
  where id::text = substring(p_name from '^[^/]+/([0-9a-f-]{36})_[\w-]+\.jpg$') and restaurant_id::text = v_folder
    and method = 'upi' and status <> 'confirmed' and created_at > now() - interval '1 day';
  if not found then return false; end if;
  -- What the till collects has no phone's table.
  v_place := coalesce(v_tx.meta ->> 'table_id', v_tx.order_id::text);
  perform pg_advisory_xact_lock(hashtextextended('payment proofs ' || v_place, 0));
  return (
    select count(*) filter (where t.id = v_tx.id) < 5 and coalesce(sum((o.metadata ->> 'size')::bigint), 0) < 20 * 1048576
    -- By payment, as the index has them: a folder fills over the years.
    from payment_transactions t
    join storage.objects o on o.bucket_id = 'upi-payment-proofs'
      and o.name collate "C" > v_folder || '/' || t.id || '_' and o.name collate "C" < v_folder || '/' || t.id || '`'
    where t.restaurant_id = v_tx.restaurant_id and t.created_at > now() - interval '2 days'
      and o.created_at > now() - interval '1 day' and coalesce(t.meta ->> 'table_id', t.order_id::text) = v_place);
end $$;

drop policy if exists "payment proofs add" on storage.objects;
create policy "payment proofs add" on storage.objects for insert to anon, authenticated
  with check (bucket_id = 'upi-payment-proofs' and takes_payment_proof(name));
drop policy if exists "payment proofs read" on storage.objects;
create policy "payment proofs read" on storage.objects for select to authenticated
  using (bucket_id = 'upi-payment-proofs'
    and (storage.foldername(name))[1] in (select id::text from my_restaurants_with('pos', 'cash') id));

create or replace function proven_payment(p_tx payment_transactions, p_picture text) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('ok', true, 'verified', true, 'utr_number', p_tx.utr_number, 'proof_image_url', p_picture,
    'verification_mode', p_tx.verification_mode, 'remaining_balance', (select still_due from orders where id = p_tx.order_id))
$$;

create or replace function unproven_payment(p_is_guest boolean, p_why text) returns jsonb language sql immutable as $$
  select jsonb_build_object('ok', true, 'verified', false, 'message', p_why || case when p_is_guest
    then '. Your waiter has been told and looks whether the money has arrived.'
    else '. Take another one, or look whether the money has arrived and confirm the payment by its reference.' end)
$$;

-- Staff who have seen the phone settle the payment with its picture. A guest's picture is his word: it goes to the
-- staff. Where the owner wants pictures read, the answer holds a token: the page hands it to the AI gateway, which tells
-- what came of it.
create or replace function submit_upi_payment_proof_photo(p_transaction_id uuid, p_proof_image_url text,
  p_image_base64 text default null, p_mime_type text default null, p_table_token text default null,
  p_demo_ai_config jsonb default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_is_guest boolean := p_table_token is not null;
  v_tx payment_transactions;
  v_restaurant restaurants;
  v_is_read boolean;
  v_picture text;
  v_copy text := case when p_table_token is null then nullif(p_image_base64, '') end;
  v_staff text := (select full_name from profiles where id = person_at_terminal());
  v_token text;
begin
  if v_is_guest then v_tx := guests_collection(p_table_token, p_transaction_id);
  else v_tx := reachable_collection(p_transaction_id, null); end if;
  select * into v_restaurant from restaurants where id = v_tx.restaurant_id;
  if v_tx.method <> 'upi' or v_tx.provider <> 'direct_vpa' then
    raise exception 'The payment gateway confirms this payment by itself';
  end if;
  if v_restaurant.settings #> '{payments,upi,allow_screenshot_upload}' = 'false' then
    raise exception 'This restaurant takes no pictures as proof of a payment';
  end if;
  -- Each may cost the restaurant a question to its AI.
  if v_is_guest then perform qr_throttle((v_tx.meta ->> 'table_id')::uuid, 'photo', 15, interval '1 hour'); end if;
  v_is_read := v_restaurant.settings #> '{payments,upi,auto_verify_screenshot}' is not distinct from 'true';
  if length(v_copy) > 1500000 then raise exception 'This picture is too large' using errcode = '54000'; end if;
  -- Some callers send the whole address.
  select name into v_picture from storage.objects where bucket_id = 'upi-payment-proofs'
    and name = substring(p_proof_image_url from format('%s/%s_[\w-]+\.jpg', v_tx.restaurant_id, v_tx.id));
  if v_tx.status = 'confirmed' then return proven_payment(v_tx, v_picture); end if;

  -- Before the payment, as the till takes them.
  perform from orders where id = v_tx.order_id for no key update;
  if v_is_guest and not v_restaurant.is_demo then
    perform note_guests_word(v_tx.id, jsonb_strip_nulls(jsonb_build_object('proof_image', v_picture)));
  end if;
  update payment_transactions set meta = meta - 'proof_problem' || jsonb_strip_nulls(jsonb_build_object('proof_image', v_picture))
  where id = v_tx.id;
  if v_restaurant.is_demo then
    return proven_payment(confirm_collection(v_tx.id, v_tx.meta ->> 'expected_bank_utr',
      case when v_is_read then 'ai_screenshot_verified' else 'screenshot_uploaded' end, v_staff), v_picture);
  end if;
  if v_picture is null and v_copy is null then
    return unproven_payment(v_is_guest, 'The picture did not arrive. Please send it again');
  end if;
  if not v_is_read then
    if v_is_guest then return unproven_payment(true, 'Not confirmed yet'); end if;
    return proven_payment(confirm_collection(v_tx.id, null, 'screenshot_uploaded', v_staff), v_picture);
  end if;

  delete from payment_photo_checks where created_at < now() - interval '1 day';
  v_token := encode(extensions.gen_random_bytes(32), 'hex');
  insert into payment_photo_checks (token_hash, restaurant_id, transaction_id, picture, image_base64, is_by_guest, staff_name)
  values (extensions.digest(v_token, 'sha256'), v_tx.restaurant_id, v_tx.id, coalesce(v_picture, 'inline'),
    case when v_picture is null then v_copy end, v_is_guest, v_staff);
  return unproven_payment(v_is_guest, 'The picture could not be checked')
    || jsonb_build_object('requires_relay_dispatch', true, 'relay_token', v_token);
end $$;

grant execute on function takes_payment_proof, submit_upi_payment_proof_photo to anon, authenticated;
