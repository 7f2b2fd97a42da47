-- Vouchers that partners send along with a table booking.

alter table partner_orders add column if not exists voucher_code text;
alter table partner_orders add column if not exists voucher_amount numeric(12, 2);
-- The bill that it was taken off.
alter table partner_orders add column if not exists voucher_order_id uuid;
create index if not exists partner_orders_voucher_idx on partner_orders (restaurant_id, voucher_code) where voucher_code is not null;
