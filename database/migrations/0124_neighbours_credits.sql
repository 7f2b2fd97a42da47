-- Before, an outlet listed as owed what guests had paid at another one with the same merchant account.
delete from upi_bank_webhook_feed f
where owed_because is not null and returned_at is null and transaction_id is null and claimed_by_tx_id is null
  and not exists (select from gateway_refunds where owed_id = f.id)
  and (exists (select from gateway_orders g
      where g.reference = f.gateway_order and g.provider = f.provider and g.restaurant_id <> f.restaurant_id)
    or exists (select from upi_bank_webhook_feed o where o.gateway_payment_id = f.gateway_payment_id and o.provider = f.provider
      and o.restaurant_id <> f.restaurant_id and o.transaction_id is not null));
