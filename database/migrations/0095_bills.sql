-- What later changes to bills need beside the tables of the first release.

-- How much offers may take off a bill, and what its dishes cost when that was settled: see recalc_order.
alter table orders add column if not exists discount_limit numeric(12, 2);
alter table orders add column if not exists discount_limit_gross numeric(12, 2);
update orders o set discount_limit = least(gross, greatest(b.discount_total, gross + b.delivery_fee - paid)), discount_limit_gross = gross
from orders b
cross join lateral (select coalesce(sum(line_total), 0) as gross from order_items where order_id = b.id) dishes
cross join lateral (
  select coalesce(sum(amount - excess - returned), 0) as paid from payments where order_id = b.id and status = 'completed') money
where o.id = b.id and b.status not in ('paid', 'cancelled') and b.discount_limit is null
  and (b.coupon_id is not null or b.manual_discount + b.coupon_discount + b.loyalty_discount > 0);

-- For which dishes money went back, as `[{id, qty}]`, and where somebody said so: what it takes off each rate of tax, and off
-- the delivery's fee. Without a word a refund takes the same share of everything.
alter table refunds add column if not exists dishes jsonb;
alter table refunds add column if not exists taxes jsonb;
alter table refunds add column if not exists fee numeric(12, 2);

-- 'covered': points and offers have paid all of it, so that no payment stands for it. 'taken_back': and have come back.
alter table orders add column if not exists covered_state text;
create index if not exists orders_covered_idx on orders (restaurant_id, closed_at) where covered_state is not null;
update orders o set covered_state = 'covered'
where status = 'paid' and total = 0 and covered_state is null and not exists (
  select from payments where order_id = o.id and status = 'completed');

-- Whether a guest has been here before is asked with each payment.
create index if not exists credited_bills_customer_idx on credited_bills (customer_id);
