-- Whether the money of a recorded payment has come: income counts what somebody has found in the bank's statement.

-- When an operator said that no such money came. The payment stays on record where it can still come.
alter table marketplace_transactions add column if not exists rejected_at timestamptz;
create or replace trigger follow_order_payment after update of is_checked, rejected_at on marketplace_transactions
  for each row when (new.transaction_type = 'grocery_order'
    and (new.is_checked, new.rejected_at) is distinct from (old.is_checked, old.rejected_at))
  execute function follow_order_payment();

alter table platform_invoices add column if not exists is_payment_checked boolean not null default true;
update platform_invoices i set is_payment_checked = false
from marketplace_transactions t where t.id = i.transaction_id and not t.is_checked and i.is_payment_checked;

create index if not exists platform_invoices_listing_fee_idx on platform_invoices ((metadata ->> 'reference_id'))
  where kind = 'listing_fee';
-- What was posted and never paid for. A listing whose fee was waived counts as paid.
select issue_platform_invoice('listing_fee', seller_id, listing_fee_cents, 'INR',
  jsonb_build_object('reference_id', id, 'listing_type', listing_type, 'title', title))
from marketplace_listings l
where not listing_fee_paid and listing_fee_cents > 0 and not exists (
  select from platform_invoices i where i.kind = 'listing_fee' and i.metadata ->> 'reference_id' = l.id::text);
