-- What everybody lands on: how the restaurant stands at this moment, in one answer. Row rules decide what of it a
-- person gets to see.
create or replace function today_digest(p_restaurant uuid) returns json
language sql stable set search_path = public, pg_temp as $$
  select json_build_object(
    'tables', (select coalesce(json_agg(json_build_object('id', id, 'label', label, 'status', status)), '[]')
      from dining_tables where restaurant_id = r.id),
    'open_orders', (select coalesce(json_agg(json_build_object('id', id, 'order_no', order_no, 'table_id', table_id,
        'channel', channel, 'status', status, 'guest_count', guest_count, 'total', total, 'still_due', still_due, 'opened_at', opened_at,
        -- For pages of the version before.
        'due', still_due, 'meta', meta) order by opened_at, order_no), '[]')
      from orders where restaurant_id = r.id
        and status <> all (ended_states())
        and not meta @> '{"awaiting_online_payment": true}'),
    'paid', (select json_build_object('orders', count(*), 'total', coalesce(sum(total), 0) - (
        select coalesce(sum(sales), 0) from money_given_back(r.id, today.starts, today.ends)),
        'guests', coalesce(sum(guest_count), 0))
      from orders where restaurant_id = r.id and status = 'paid' and closed_at >= today.starts and closed_at < today.ends),
    'calls', (select coalesce(json_agg(json_build_object('id', id, 'table_id', table_id, 'order_id', order_id,
        'reason', reason, 'created_at', created_at) order by created_at, id), '[]')
      from service_calls where restaurant_id = r.id and status in ('open', 'ack')),
    'kitchen', kitchen_orders(r.id),
    'cash_session', (select json_build_object('opened_at', opened_at, 'opening_float', opening_float)
      from cash_sessions where restaurant_id = r.id and status = 'open'),
    'bookings', (select coalesce(json_agg(json_build_object('starts_at', starts_at, 'party_size', party_size)
        order by starts_at), '[]')
      from reservations where restaurant_id = r.id and status = 'confirmed'
        and starts_at >= today.starts and starts_at < today.ends),
    'waiting', (select json_build_object('parties', count(*), 'guests', coalesce(sum(party_size), 0))
      from waitlist where restaurant_id = r.id and status in ('waiting', 'notified')
        -- Who left without a word still stands there.
        and created_at > now() - interval '12 hours'),
    'clocked_in', (select count(*) from time_entries where restaurant_id = r.id and clock_out is null),
    'leave_requests', (select count(*) from team_leaves(r.id)),
    -- Who has dealt with the last twenty has looked into what went wrong.
    'low_reviews', (select count(*) filter (where status = 'new') from (
      select status from feedback where restaurant_id = r.id and rating <= 3 order by created_at desc limit 20) latest),
    'dishes', (select json_build_object('total', count(*), 'sold_out', count(*) filter (where not available))
      from menu_items where restaurant_id = r.id),
    'override_requests', (select count(*) from hq_override_requests where outlet_id = r.id and status = 'pending')
  )
  from restaurants r cross join report_window(r.id, restaurant_today(r.id), restaurant_today(r.id)) today
  where r.id = p_restaurant
$$;

grant execute on function today_digest to authenticated;
