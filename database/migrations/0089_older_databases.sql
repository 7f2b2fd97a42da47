-- What only databases from before the first release still hold.

-- A check for each column of these tables, beside the one that asks it all (`sound_values` in 0001_core.sql).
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

-- A trigger for each thing that follows when an order changes, where 0090_changed_orders.sql has one for all.
drop function if exists orders_after_cancel(), orders_after_close_with_coupon(), answer_bill_calls(), credit_guest(),
  take_back_after_cancel(), forget_sales_day(), call_out_store_order(), show_paid_kiosk_order(), return_unseated_party(),
  note_moved_order() cascade;

-- The platform's turnover in rupees alone.
drop function if exists restaurants_turnover();
