-- What the markets' sellers were paid last week, and what they owe the platform.

insert into platform_manual_upi (enabled, vpa, merchant_name) values (true, 'market@examplebank', 'Dizodad') on conflict do nothing;
update marketplace_settings set monthly_seller_fee_cents = 49900 where id = 'default';

select pay_out_sellers(now() - interval '7 days');
update seller_payouts set created_at = now() - interval '3 days', paid_at = now() - interval '3 days';
update platform_invoices set created_at = now() - interval '3 days' where kind = 'grocery_commission';

select issue_platform_invoice('seller_monthly_fee', user_id, 49900, 'INR', jsonb_build_object('seller_id', id,
  'period_start', (date_trunc('month', now()) - interval '1 month')::date, 'period_end', (date_trunc('month', now()) - interval '1 day')::date))
from grocery_sellers where status = 'approved';
