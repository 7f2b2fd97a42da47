-- Databases that are older than the first release still have a check for each column of these tables, beside the one that
-- asks it all (`sound_values` in 0001_core.sql).
alter table dining_tables
  drop constraint if exists dining_tables_check,
  drop constraint if exists dining_tables_h_check,
  drop constraint if exists dining_tables_w_check,
  drop constraint if exists dining_tables_seats_check,
  drop constraint if exists dining_tables_seat_layout_check,
  drop constraint if exists dining_tables_shape_check,
  drop constraint if exists dining_tables_status_check;
alter table orders
  drop constraint if exists orders_channel_check,
  drop constraint if exists orders_status_check,
  drop constraint if exists orders_guest_count_check,
  drop constraint if exists orders_manual_discount_check,
  drop constraint if exists orders_coupon_discount_check,
  drop constraint if exists orders_loyalty_discount_check,
  drop constraint if exists orders_loyalty_points_used_check,
  drop constraint if exists orders_delivery_fee_check;
alter table order_items
  drop constraint if exists order_items_qty_check,
  drop constraint if exists order_items_source_check,
  drop constraint if exists order_items_status_check;
