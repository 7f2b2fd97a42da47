-- A guest asks for the waiter, to pay in cash or by card, and the till charges it. That is one payment, whatever a second
-- device still lists as awaited: confirmed there too, the drawer would be short at night, and the guest be owed money.

create or replace function take_announced_cash() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update payment_transactions t set status = 'expired', meta = meta || jsonb_build_object('payment_id', new.id)
  from (
    select id, sum(amount) over (order by created_at, id) as so_far from payment_transactions
    where order_id = new.order_id and started_by_guest and method = new.method and provider = 'waiter' and status = 'pending'
      and amount <= new.amount
  ) announced
  where t.id = announced.id and announced.so_far <= new.amount;
  return null;
end $$;
create or replace trigger trg_payments_announced_cash after insert on payments
  for each row when (new.method in ('cash', 'card') and coalesce(new.idempotency_key, '') not like 'collection:%')
  execute function take_announced_cash();

create or replace function confirm_collection(p_transaction uuid, p_utr text, p_mode text, p_verifier text default null,
  p_app text default null, p_payer_vpa text default null, p_bank_amount numeric default null)
returns payment_transactions language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
  v_utr text := nullif(btrim(p_utr), '');
  v_tip numeric;
begin
  select * into v_tx from payment_transactions where id = p_transaction;
  perform hold_cash_count(v_tx.order_id);
  perform from orders where id = v_tx.order_id for no key update;
  select * into v_tx from payment_transactions where id = p_transaction for update;
  -- What a guest had announced and the till has taken meanwhile is counted: a waiter's list may be behind.
  if v_tx.status = 'confirmed' or v_tx.meta ? 'payment_id' then return v_tx; end if;
  if v_utr is not null and exists (
    select from payment_transactions where restaurant_id = v_tx.restaurant_id and utr_number = v_utr
      and status = 'confirmed'
  ) then
    raise exception 'The reference % has already settled another payment', v_utr;
  end if;

  p_bank_amount := coalesce(p_bank_amount, v_tx.total_charged);
  -- What comes after the bill was paid goes back whole.
  v_tip := case when (select status in ('paid', 'cancelled') from orders where id = v_tx.order_id) then 0
    else least(v_tx.tip, greatest(p_bank_amount - v_tx.amount, 0)) end;
  perform settle_payment(v_tx.order_id, v_tx.method, p_bank_amount - v_tip, v_tip, v_tx.cash_tendered,
    v_tx.cash_change_due, coalesce(v_utr, v_tx.transaction_ref), 'collection:' || v_tx.id);
  update payment_transactions set status = 'confirmed', confirmed_at = now(), utr_number = v_utr,
    verification_mode = p_mode, verification_source = p_mode, verified_by = auth.uid(), verified_by_name = p_verifier,
    provider_app = coalesce(p_app, provider_app), customer_vpa = coalesce(p_payer_vpa, customer_vpa),
    bank_verified_amount = p_bank_amount
  where id = v_tx.id returning * into v_tx;
  return v_tx;
end $$;
