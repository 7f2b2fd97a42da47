-- Before payments had keys of their own, texts told which collection had asked for one, and which payment had settled a collection.
create or replace function link_older_payments(p_restaurant uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update payments p set collection_id = t.id from payment_transactions t
  where p.idempotency_key like 'collection:%' and p.restaurant_id = coalesce(p_restaurant, p.restaurant_id)
    and t.restaurant_id = p.restaurant_id and t.id::text = split_part(p.idempotency_key, ':', 2);
  update payment_transactions t set payment_id = p.id from payments p
  where t.restaurant_id = coalesce(p_restaurant, t.restaurant_id) and p.collection_id = t.id and p.idempotency_key = 'collection:' || t.id;
  update payment_transactions t set payment_id = p.id from payments p
  where t.restaurant_id = coalesce(p_restaurant, t.restaurant_id) and t.meta ? 'payment_id' and t.payment_id is null
    and p.restaurant_id = t.restaurant_id and p.id::text = t.meta ->> 'payment_id';
  -- Of two payments by one code the second has the gateway's number in its key. What nobody had named is the one that was asked for.
  update payments p set credit_id = f.id from upi_bank_webhook_feed f
  where f.restaurant_id = coalesce(p_restaurant, f.restaurant_id) and p.restaurant_id = f.restaurant_id and f.gateway_payment_id <> ''
    and p.idempotency_key = 'collection:' || p.collection_id || ':' || f.gateway_payment_id;
  update payments p set credit_id = credit_of(p.restaurant_id, p.reference)
  where p.restaurant_id = coalesce(p_restaurant, p.restaurant_id) and p.credit_id is null and p.reference in (
    select unnest(array[utr_number, gateway_payment_id]) from upi_bank_webhook_feed f where f.restaurant_id = p.restaurant_id);
  update payments p set credit_id = f.id from upi_bank_webhook_feed f
  where f.restaurant_id = coalesce(p_restaurant, f.restaurant_id) and p.collection_id in (f.matched_tx_id, f.claimed_by_tx_id)
    and p.credit_id is null and p.idempotency_key = 'collection:' || p.collection_id
    and not exists (select from payments other where other.credit_id = f.id);
end $$;
do $$ begin
  if current_setting('payments.lack_keys', true) = 'yes' then perform link_older_payments(); end if;
  if exists (select from pg_constraint where conrelid = 'payments'::regclass and conname = 'payments_collection_fkey') then return; end if;
  alter table payments add constraint payments_collection_fkey foreign key (restaurant_id, collection_id)
    references payment_transactions (restaurant_id, id) on delete set null (collection_id);
  alter table payment_transactions add constraint payment_transactions_payment_fkey foreign key (restaurant_id, payment_id)
    references payments (restaurant_id, id) on delete set null (payment_id);
  alter table upi_bank_webhook_feed add constraint upi_bank_webhook_feed_key unique (restaurant_id, id);
  alter table payments add constraint payments_credit_fkey foreign key (restaurant_id, credit_id)
    references upi_bank_webhook_feed (restaurant_id, id) on delete set null (credit_id);
end $$;
create index if not exists payment_transactions_payment_idx on payment_transactions (payment_id) where payment_id is not null;
