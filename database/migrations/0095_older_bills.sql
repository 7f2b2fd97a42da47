-- What bills of the first release lack. It is looked for once, or each update would read all bills ever written while the
-- tills wait.
do $$ begin
  if exists (select from pg_attribute where attrelid = 'orders'::regclass and attname = 'covered_state') then return; end if;
  -- 'covered': points and offers have paid all of it, so that no payment stands for it. 'taken_back': and have come back.
  alter table orders add column covered_state text;
  update orders o set covered_state = 'covered'
  where status = 'paid' and total = 0 and not exists (select from payments where order_id = o.id and status = 'completed');

  update orders o set discount_limit = least(gross, greatest(b.discount_total, gross + b.delivery_fee - paid)), discount_limit_gross = gross
  from orders b
  cross join lateral (select coalesce(sum(line_total), 0) as gross from order_items where order_id = b.id) dishes
  cross join lateral (
    select coalesce(sum(amount - excess - returned), 0) as paid from payments where order_id = b.id and status = 'completed') money
  where o.id = b.id and b.status not in ('paid', 'cancelled') and b.discount_limit is null
    and (b.coupon_id is not null or b.manual_discount + b.coupon_discount + b.loyalty_discount > 0);
end $$;
create index if not exists orders_covered_idx on orders (restaurant_id, closed_at) where covered_state is not null;
