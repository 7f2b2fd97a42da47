-- Bills keep what they sold, whatever becomes of their dishes.

-- A guest who paid early gets money back, and his dishes leave the kitchen's board. The bill was made with them: its
-- taxes by rate, and the copy that he asks for, still need to know what they cost.
create or replace function keep_sold_amounts() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if (select status = 'paid' from orders where id = new.order_id) then
    new.happy_hour_discount := old.happy_hour_discount;
    new.line_net := old.line_net;
    new.line_tax := old.line_tax;
    new.line_total := old.line_total;
  end if;
  return new;
end $$;
-- Its name sorts after the pricing trigger's, which empties a line that is voided.
create or replace trigger trg_order_items_keep_sold before update of status on order_items
  for each row when (new.status = 'void' and old.status <> 'void') execute function keep_sold_amounts();

create or replace function split_by_rate(p_orders uuid[], p_nets numeric[], p_taxes numeric[], p_digits integer)
returns table (order_id uuid, rate numeric, net numeric, tax numeric) language sql stable as $$
  select b.id, l.tax_rate,
    coalesce(round(b.net * sum(l.net) over up_to / nullif(sum(l.net) over whole, 0), p_digits)
      - round(b.net * (sum(l.net) over up_to - l.net) / nullif(sum(l.net) over whole, 0), p_digits), 0),
    coalesce(round(b.tax * sum(l.tax) over up_to / nullif(sum(l.tax) over whole, 0), p_digits)
      - round(b.tax * (sum(l.tax) over up_to - l.tax) / nullif(sum(l.tax) over whole, 0), p_digits), 0)
  from unnest(p_orders, p_nets, p_taxes) with ordinality b (id, net, tax, n)
  join (
    select i.order_id, i.tax_rate, sum(i.line_net) as net, sum(i.line_tax) as tax
    from order_items i where i.order_id = any (p_orders) and (i.status <> 'void' or i.line_total > 0) group by 1, 2
  ) l on l.order_id = b.id
  window whole as (partition by b.n), up_to as (partition by b.n order by l.tax_rate)
$$;

create or replace function receipt_html(p_order uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  with rows as (
    select 1 as part, created_at as at, trim_scale(qty) || ' × ' || name as label, line_total as amount
    from order_items where order_id = p_order and (status <> 'void' or line_total > 0)
    union all
    select 1 + n, null, label, amount from orders o, lateral (values
      (1, 'Discount', -o.discount_total), (2, 'Delivery', o.delivery_fee), (3, 'Tip', o.tip_total)) extras (n, label, amount)
    where o.id = p_order and amount <> 0
    union all
    select 6, created_at, 'Paid by ' || case method when 'upi' then 'UPI' else method end
      || coalesce(' (' || reference || ')', ''), amount - excess + tip
    from payments where order_id = p_order and status = 'completed' and amount > excess
  )
  select format('<div style="font-family:sans-serif;max-width:30em;margin:auto"><h2>%s</h2><p>%s</p><p>Order #%s%s · %s</p>'
      || '<table style="width:100%%;border-collapse:collapse">%s</table><p>%s</p><p>%s</p></div>',
    escape_html(r.name), escape_html(coalesce(nullif(receipt ->> 'header', ''), 'Thank you for your visit')), o.order_no,
    coalesce(' · Table ' || escape_html(t.label), ''),
    to_char(coalesce(o.closed_at, now()) at time zone r.timezone, 'DD Mon YYYY, HH24:MI'),
    (select string_agg(format('<tr%s><td style="padding:4px 0">%s</td><td style="text-align:right">%s</td></tr>',
      case when part = 5 then ' style="font-weight:bold;border-top:1px solid"' end,
      escape_html(label), escape_html(money_text(amount, r.currency))), '' order by part, at)
    from (select * from rows union all select 5, null, 'Total', o.total + o.tip_total) lines),
    coalesce('Tax included: ' || nullif(money_text(o.tax_total, r.currency), money_text(0, r.currency)) || (
        select case when count(*) > 1 then format(' (%s)', string_agg(
          format('%s%% on %s: %s', trim_scale(rate), money_text(net, r.currency), money_text(tax, r.currency)), ', ' order by rate)) else '' end
        from order_taxes(o.id)), '')
      || coalesce('<br>Tax ID: ' || escape_html(nullif(receipt ->> 'tax_id', '')), ''),
    escape_html(coalesce(nullif(receipt ->> 'footer', ''), 'Thank you for dining with us!')))
  from orders o
  join restaurants r on r.id = o.restaurant_id
  left join dining_tables t on t.id = o.table_id
  cross join lateral (select r.settings -> 'receipt' as receipt) settings
  where o.id = p_order
$$;

-- Who may not change his own pay adds nothing to his own payslip either, and pays himself nothing on top.
create or replace function added_by_hand(p_adjustments jsonb) returns numeric language sql immutable as $$
  select coalesce(sum(case type when 'earning' then amount else -amount end), 0)
  from jsonb_to_recordset(p_adjustments) lines (type text, amount numeric, breakage_id uuid) where breakage_id is null
$$;
create or replace function refuse_own_raise() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if new.user_id = auth.uid() and not has_restaurant_permission(new.restaurant_id, 'settings') then
    raise exception 'Somebody else has to add to your own wages' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger trg_payroll_slips_own_raise before update of custom_adjustments on payroll_slips
  for each row when (added_by_hand(new.custom_adjustments) > added_by_hand(old.custom_adjustments))
  execute function refuse_own_raise();
create or replace trigger trg_payroll_payments_own_raise before insert on payroll_payments
  for each row when (new.is_adjustment) execute function refuse_own_raise();
revoke execute on function keep_sold_amounts, added_by_hand, refuse_own_raise from authenticated;

-- Who paid earlier has long eaten, though nobody tapped the dishes. Who paid minutes before a business day ended, as
-- around the clock somebody does, still waits.
create or replace function food_owed_since(p_restaurant uuid) returns timestamptz
language sql stable set search_path = public, pg_temp as $$
  select least(starts, now() - interval '3 hours')
  from report_window(p_restaurant, restaurant_today(p_restaurant), restaurant_today(p_restaurant))
$$;

create or replace function open_business_day(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_today date := restaurant_today(p_restaurant);
  v_day record;
  v_left uuid[];
begin
  select * into v_day from report_window(p_restaurant, v_today, v_today);
  update restaurant_counters set day_ends_at = v_day.ends where restaurant_id = p_restaurant;
  select array_agg(id) into v_left from (
    select o.id from orders o
    where o.restaurant_id = p_restaurant and o.status = 'paid' and o.closed_at < food_owed_since(p_restaurant) and o.id in (
      select order_id from order_items
      where restaurant_id = p_restaurant and status in ('new', 'preparing', 'ready'))
    order by o.id for no key update of o
  ) closed;
  update order_items i set status = 'served', served_at = o.closed_at
  from orders o
  where o.id = i.order_id and o.id = any (v_left) and i.status in ('new', 'preparing', 'ready');
  -- Nobody asks for the kitchen's paper tickets of last week.
  delete from kitchen_chits where restaurant_id = p_restaurant and requested_at < v_day.starts - interval '7 days';
  perform keep_sales_days(p_restaurant);
end $$;

create or replace function kitchen_orders(p_restaurant uuid) returns json
language sql stable set search_path = public, pg_temp as $$
  select coalesce(json_agg(json_build_object('id', o.id, 'order_no', o.order_no, 'status', o.status,
    'channel', o.channel, 'total', o.total, 'meta', o.meta, 'closed_at', o.closed_at,
    'table', t.label, 'lines', held.lines) order by held.sent_at, o.id), '[]')
  from (
    select order_id, min(sent_at) as sent_at, json_agg(json_build_object('id', id, 'name', name, 'qty', qty,
      'modifiers', modifiers, 'note', note, 'course', course, 'station', station, 'status', status,
      'sent_at', sent_at, 'ready_at', ready_at, 'served_at', served_at, 'line_total', line_total)
      order by sent_at, created_at, id) as lines
    from order_items where restaurant_id = p_restaurant and status in ('new', 'preparing', 'ready')
    group by order_id
  ) held
  join orders o on o.id = held.order_id
  left join dining_tables t on t.id = o.table_id
  cross join food_owed_since(p_restaurant) since
  -- Whoever paid on an earlier day has long eaten, though nobody tapped the dishes.
  where o.status <> 'cancelled' and (o.closed_at is null or o.closed_at >= since)
$$;

create or replace function paid_orders_to_serve(p_restaurant uuid)
returns table (id uuid, order_no bigint, table_id uuid, channel text, guest_count integer, total numeric, meta jsonb,
  opened_at timestamptz, closed_at timestamptz, dishes text, is_ready boolean)
language sql stable set search_path = public, pg_temp as $$
  select o.id, o.order_no, o.table_id, o.channel, o.guest_count, o.total, o.meta, o.opened_at, o.closed_at,
    held.dishes, held.is_ready
  from (
    select order_id, string_agg(qty || '× ' || name, ', ' order by created_at, id) as dishes, bool_and(status = 'ready') as is_ready
    from order_items where restaurant_id = p_restaurant and status in ('new', 'preparing', 'ready') group by order_id
  ) held
  join orders o on o.id = held.order_id
  cross join food_owed_since(p_restaurant) since
  where o.status = 'paid' and o.closed_at >= since and not o.meta ? 'guests_left'
  order by o.closed_at desc, o.id
$$;

-- A station that is switched off takes no dishes: theirs come out at the kitchen, as do those of a station that never was.
create or replace function queue_kitchen_chits(p_order uuid, p_lines uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp set plan_cache_mode = force_generic_plan as $$
begin
  insert into kitchen_chits (restaurant_id, order_id, printer_id, station, line_ids, requested_at)
  select i.restaurant_id, i.order_id, p.id, s.code, array_agg(i.id),
    clock_timestamp() + row_number() over (order by s.sort_order, s.code) * interval '1 microsecond'
  from order_items i
  join kitchen_stations s on s.restaurant_id = i.restaurant_id and s.is_active and s.code = coalesce((
    select own.code from kitchen_stations own
    where own.restaurant_id = i.restaurant_id and own.code = lower(i.station) and own.is_active), 'kitchen')
  join printers p on p.restaurant_id = s.restaurant_id and p.id = any (s.assigned_printer_ids) and p.is_active
  where i.order_id = p_order and i.id = any (p_lines)
  group by i.restaurant_id, i.order_id, p.id, s.code, s.sort_order;
end $$;
