-- Fees of older databases: those whose payment nobody has found yet count as unchecked.
update platform_invoices i set is_payment_checked = false
from marketplace_transactions t where t.id = i.transaction_id and not t.is_checked and i.is_payment_checked;

-- What was posted and never paid for. A listing whose fee was waived counts as paid.
select issue_platform_invoice('listing_fee', seller_id, listing_fee_cents, 'INR',
  jsonb_build_object('reference_id', id, 'listing_type', listing_type, 'title', title))
from marketplace_listings l
where not listing_fee_paid and listing_fee_cents > 0 and not exists (
  select from platform_invoices i where i.kind = 'listing_fee' and i.metadata ->> 'reference_id' = l.id::text);
