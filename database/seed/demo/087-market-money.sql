-- What the markets' sellers were paid last week, and what they owe the platform.

insert into platform_manual_upi (enabled, vpa, merchant_name) values (true, 'market@examplebank', 'Dizodad') on conflict do nothing;
update marketplace_settings set monthly_seller_fee_cents = 49900 where id = 'default';

select pay_out_sellers(now() - interval '7 days');
update seller_payouts set created_at = now() - interval '3 days', paid_at = now() - interval '3 days';
update platform_invoices set created_at = now() - interval '3 days' where kind = 'grocery_commission';

select issue_platform_invoice('seller_monthly_fee', user_id, 49900, 'INR', jsonb_build_object('seller_id', id,
  'period_start', (date_trunc('month', now()) - interval '1 month')::date, 'period_end', (date_trunc('month', now()) - interval '1 day')::date))
from grocery_sellers where status = 'approved';

-- One seller says that the fee is paid, another has typed the bank's number of the transfer.
create function seed.pay_fee(p_seller text, p_utr text) returns void language plpgsql as $$
declare
  v_request jsonb;
begin
  perform seed.act_as(p_seller);
  select create_manual_upi_payment_request('seller_invoice', jsonb_build_object('invoice_id', id)) into v_request
  from platform_invoices where kind = 'seller_monthly_fee' and payer_user_id = seed.id('account ' || p_seller);
  perform verify_manual_upi_payment_request((v_request ->> 'request_id')::uuid, p_utr, p_utr is null);
end $$;
select seed.pay_fee('demo.dairy', null), seed.pay_fee('demo.spices', '412233445566');
select seed.act_as();
