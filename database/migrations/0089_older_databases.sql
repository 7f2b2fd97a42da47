-- What only databases from before the first release still hold. An older form of a function that has the same name today is
-- dropped where that one stands.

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

-- Checks that named each column, and triggers with conditions of their own.
drop function if exists is_sound_table(text, text, integer, numeric, numeric, numeric, numeric, jsonb),
  is_sound_order(text, text, integer, integer, numeric), is_sound_line(text, text, integer);
drop trigger if exists trg_order_items_before_void on order_items;
drop function if exists keep_sold_amounts(), keep_partner_total() cascade;
alter table order_items drop constraint if exists order_items_restaurant_id_fkey;
drop function if exists move_lines(uuid, uuid, text, text[], text), refuse_changed_bill(uuid, numeric);

-- The platform's turnover in rupees alone.
drop function if exists restaurants_turnover();

-- A gateway was asked for a refund before anybody had written it down.
drop function if exists refund_by_gateway(uuid), send_refund(uuid), ask_for_refund(uuid, jsonb, numeric, uuid);
