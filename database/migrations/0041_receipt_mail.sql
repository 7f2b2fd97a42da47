-- The receipt of a bill by e-mail, for staff and for guests who have paid at their table.

create or replace function money_text(p_amount numeric, p_currency text) returns text language sql immutable as $$
  select coalesce(symbol, p_currency || ' ')
    || btrim(to_char(p_amount, case money_digits(p_currency) when 0 then '999,999,999,990' else '999,999,999,990.00' end))
  from (select case p_currency when 'INR' then '₹' when 'USD' then '$' when 'EUR' then '€' when 'GBP' then '£' end as symbol) signs
$$;

create or replace function receipt_html(p_order uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  with bill as materialized (
    select seen.* from orders b cross join lateral seen_by_guests(b) seen where b.id = p_order
  ), rows as (
    select 1 as part, i.created_at as at, trim_scale(i.qty) || ' × ' || i.name as label, i.line_total as amount
    from orders o join order_items i on i.order_id = o.id
    where o.id = p_order and (i.status <> 'void' or i.line_total > 0) and not is_still_typed(o, i)
    union all
    select 1 + n, null, label, amount from bill o, lateral (values
      (1, 'Discount', -o.discount_total), (2, 'Delivery', o.delivery_fee), (3, 'Tip', o.tip_total)) extras (n, label, amount)
    where amount <> 0
    union all
    select 6, created_at, 'Paid by ' || case method when 'upi' then 'UPI' else method end
      || coalesce(' (' || reference || ')', ''), amount - excess + tip
    from payments where order_id = p_order and status = 'completed' and amount > excess
    union all
    select n, null, label, amount from (
      select coalesce(sum(amount - excess), 0) as paid, coalesce(sum(returned + tip_returned), 0) as back
      from payments where order_id = p_order and status = 'completed') received
    cross join bill o cross join lateral (values (7, 'Refunded', -back),
      (8, 'Still to pay', case when o.status <> all (ended_states()) and paid > 0 then greatest(o.total - paid, 0) else 0 end)
    ) news (n, label, amount)
    where amount <> 0
  )
  select format('<div style="font-family:sans-serif;max-width:30em;margin:auto"><h2>%s</h2>%s<p>%s</p><p>Order #%s%s · %s</p>'
      || '<table style="width:100%%;border-collapse:collapse">%s</table><p>%s</p><p>%s</p></div>',
    escape_html(r.name), coalesce('<p>' || escape_html(nullif(nullif(btrim(r.legal_name), ''), r.name)) || '</p>', ''),
    escape_html(coalesce(nullif(receipt ->> 'header', ''), 'Thank you for your visit')), o.order_no,
    coalesce(' · Table ' || escape_html(t.label), ''),
    to_char(coalesce(o.closed_at, now()) at time zone r.timezone, 'DD Mon YYYY, HH24:MI'),
    (select string_agg(format('<tr%s><td style="padding:4px 0">%s</td><td style="text-align:right">%s</td></tr>',
      case when part = 5 then ' style="font-weight:bold;border-top:1px solid"' end,
      escape_html(label), escape_html(money_text(amount, r.currency))), '' order by part, at)
    from (select * from rows union all select 5, null, 'Total', o.total + o.tip_total) lines),
    coalesce('Tax included: ' || nullif(money_text(o.tax_total, r.currency), money_text(0, r.currency)) || (
        select coalesce(' (' || case count(*) when 1 then min(trim_scale(rate)) || '%' else string_agg(
          format('%s%% on %s: %s', trim_scale(rate), money_text(net, r.currency), money_text(tax, r.currency)), ', ' order by rate) end || ')', '')
        from split_by_rate(array[o.id], array[o.subtotal], array[o.tax_total], money_digits(r.currency),
          array(select i.id from orders b join order_items i on i.order_id = b.id where b.id = o.id and is_still_typed(b, i)))), '')
      || coalesce('<br>Tax ID: ' || escape_html(nullif(receipt ->> 'tax_id', '')), ''),
    escape_html(coalesce(nullif(receipt ->> 'footer', ''), 'Thank you for dining with us!')))
  from bill o
  join restaurants r on r.id = o.restaurant_id
  left join dining_tables t on t.id = o.table_id
  cross join lateral (select r.settings -> 'receipt' as receipt) settings
$$;

-- A guest knows the order from his own receipt. A stranger who learned of it could send mail in the restaurant's
-- name: so there is little of it, and only around the visit.
create or replace function send_receipt_email(p_order_id uuid, p_email text, p_customer_id uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_occasion text := 'receipt:' || p_order_id;
  v_is_staff boolean;
begin
  select * into v_order from orders where id = p_order_id for no key update;
  v_is_staff := has_any_permission(v_order.restaurant_id, 'pos', 'cash');
  if v_order.id is null or (not v_is_staff and not exists (select from payments
    where order_id = p_order_id and status = 'completed' and created_at > now() - interval '1 day')) then
    raise exception 'Order not found';
  end if;
  if (select count(*) from outbound_emails where restaurant_id = v_order.restaurant_id and occasion = v_occasion
    and is_recent(created_at, '1 hour')) >= (case when v_is_staff then 20 else 5 end) then
    raise exception 'This receipt was sent several times already. Please ask a member of staff.';
  end if;
  if not v_is_staff and mail_server(v_order.restaurant_id) is null
    and not (select is_demo from restaurants where id = v_order.restaurant_id) then
    raise exception 'This restaurant can''t send e-mail yet. Please ask a member of staff.';
  end if;
  perform write_audit(v_order.restaurant_id, 'order.email_receipt', 'order', p_order_id, null,
    jsonb_strip_nulls(jsonb_build_object('customer_id', (select id from customers
      where id = p_customer_id and restaurant_id = v_order.restaurant_id))));
  return queue_email(v_order.restaurant_id, p_email,
    format('Your receipt from %s (order #%s)', (select name from restaurants where id = v_order.restaurant_id), v_order.order_no),
    receipt_html(p_order_id), '[]', null, v_occasion) || jsonb_build_object('recipient', btrim(p_email));
end $$;

grant execute on function send_receipt_email to anon, authenticated;
