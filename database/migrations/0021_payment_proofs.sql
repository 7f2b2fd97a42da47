-- Pictures of a guest's phone that show a payment to the restaurant's own UPI address, of which no gateway tells.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('upi-payment-proofs', 'upi-payment-proofs', false, 3145728, array['image/*'])
on conflict (id) do nothing;

-- Files are named `<restaurant>/<payment>_<anything>.jpg`. Guests may add some to their own payment, whose id nobody
-- else knows, and can neither read nor replace them.
create or replace function takes_payment_proof(p_name text) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (
    select from payment_transactions
    where id::text = substring(p_name from '^[^/]+/([0-9a-f-]{36})_[\w-]+\.jpg$')
      and restaurant_id::text = split_part(p_name, '/', 1)
      and method = 'upi' and status <> 'confirmed' and created_at > now() - interval '1 day'
  ) and (select count(*) from storage.objects
    where bucket_id = 'upi-payment-proofs' and starts_with(name, split_part(p_name, '_', 1))) < 5
$$;

drop policy if exists "payment proofs add" on storage.objects;
create policy "payment proofs add" on storage.objects for insert to anon, authenticated
  with check (bucket_id = 'upi-payment-proofs' and takes_payment_proof(name));
drop policy if exists "payment proofs read" on storage.objects;
create policy "payment proofs read" on storage.objects for select to authenticated
  using (bucket_id = 'upi-payment-proofs'
    and (storage.foldername(name))[1] in (select id::text from my_restaurants_with('pos', 'cash') id));

-- Staff who have seen the phone settle the payment with its picture. A guest's picture is his word: it goes to the
-- staff. Outside a demo nothing here reads pictures, so where the restaurant wants them read, people look.
create or replace function submit_upi_payment_proof_photo(p_transaction_id uuid, p_proof_image_url text,
  p_image_base64 text default null, p_mime_type text default null, p_table_token text default null,
  p_demo_ai_config jsonb default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_is_guest boolean := p_table_token is not null;
  v_tx payment_transactions;
  v_restaurant restaurants;
  v_is_read boolean;
  v_mode text;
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
  v_is_read := v_restaurant.settings #> '{payments,upi,auto_verify_screenshot}' is not distinct from 'true';

  if v_tx.status <> 'confirmed' then
    update payment_transactions set meta = meta || jsonb_build_object('proof_image', left(p_proof_image_url, 300))
    where id = v_tx.id;
    if not v_restaurant.is_demo and (v_is_guest or v_is_read) then
      if v_is_guest then perform note_guests_word(v_tx.id); end if;
      return jsonb_build_object('ok', true, 'verified', false, 'message', case when v_is_guest
        then 'Not confirmed yet. Your waiter has the picture and looks whether the money has arrived.'
        else 'Pictures can''t be checked automatically here. Look whether the money has arrived, then confirm the payment by its reference.' end);
    end if;
    v_mode := case when v_is_read then 'ai_screenshot_verified' else 'screenshot_uploaded' end;
    v_tx := confirm_collection(v_tx.id, v_tx.meta ->> 'expected_bank_utr', v_mode,
      (select full_name from profiles where id = auth.uid()));
  end if;
  return jsonb_build_object('ok', true, 'verified', true, 'utr_number', v_tx.utr_number,
    'verification_mode', v_tx.verification_mode, 'proof_image_url', p_proof_image_url,
    'remaining_balance', order_balance(v_tx.order_id));
end $$;

grant execute on function takes_payment_proof, submit_upi_payment_proof_photo to anon;
