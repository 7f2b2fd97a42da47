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

select limit_numbers(), keep_restaurants();
