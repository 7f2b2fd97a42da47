-- An evening in the kitchens: tickets of every age, some cooked, one called off.

-- Sends a round of dishes; each letter of p_lines is a line that is (n)ew, (p)reparing, (r)eady or (s)erved.
create function seed.kitchen_ticket(p_restaurant uuid, p_words text, p_minutes_ago numeric, p_channel text,
  p_lines text, p_meta jsonb, p_note text) returns uuid language plpgsql as $$
declare
  v_sent_at timestamptz := now() - p_minutes_ago * interval '1 minute';
  v_order uuid := seed.id('order ' || p_words || p_restaurant);
begin
  insert into orders (id, restaurant_id, channel, table_id, guest_count, opened_at, meta)
  select v_order, p_restaurant, p_channel, chosen.id, case when chosen.id is null then 1 else least(chosen.seats, 3) end,
    v_sent_at - interval '6 minutes', p_meta
  from (select) one left join lateral (
    select id, seats from dining_tables
    -- Table 1 waits for the visitor who tries the guest's phone.
    where restaurant_id = p_restaurant and status = 'free' and label <> '1' and p_channel in ('dine_in', 'qr')
    order by length(label), label limit 1
  ) chosen on true;

  insert into order_items (id, order_id, restaurant_id, menu_item_id, qty, course, note)
  select seed.id('line ' || place || v_order), v_order, p_restaurant, dish.id,
    1 + (place + length(p_words)) % 3 / 2, case when p_channel = 'dine_in' and place > 3 then 2 else 1 end,
    case place when 1 then p_note end
  from (
    select id, row_number() over (order by md5(id::text || p_words)) as place from menu_items
    where restaurant_id = p_restaurant and available and available_from is null and available_days is null
  ) dish where place <= length(p_lines);

  update order_items i set status = step.status, sent_at = v_sent_at,
    ready_at = case when step.status in ('ready', 'served') then least(now(), v_sent_at + interval '11 minutes') end,
    served_at = case step.status when 'served' then least(now(), v_sent_at + interval '14 minutes') end
  from (
    select seed.id('line ' || place || v_order) as id,
      case substr(p_lines, place, 1) when 'n' then 'new' when 'p' then 'preparing' when 'r' then 'ready' else 'served' end as status
    from generate_series(1, length(p_lines)) place
  ) step where i.id = step.id;
  return v_order;
end $$;

select seed.kitchen_ticket(restaurant.id, words, minutes_ago, channel, lines, meta::jsonb, note)
from restaurants restaurant, (values
  ('anniversary', 19.5, 'dine_in', 'ppnn', '{"fired_courses": [2]}', 'No onion, no garlic'),
  ('lake view', 15.4, 'dine_in', 'prp', '{}', null),
  ('rain', 12.2, 'swiggy', 'pp', '{"aggregator_order_id": "SW-48213", "customer_name": "Ananya R.", "rider_name": "Irfan S.", "rider_status": "arriving", "pickup_otp": "4471", "payment_mode": "prepaid"}', null),
  ('office', 9.1, 'takeaway', 'np', '{}', 'Pack the gravy apart'),
  ('scan', 8.3, 'qr', 'nnn', '{}', 'Allergy! Peanuts'),
  ('window', 5.2, 'dine_in', 'nnnn', '{}', null),
  ('sofa', 3.6, 'zomato', 'nn', '{"aggregator_order_id": "ZO-90177", "customer_name": "Vimal T.", "payment_mode": "cod"}', null),
  ('paid ahead', 2.7, 'takeaway', 'nn', '{"customer_name": "Noor"}', null),
  ('quick', 1.4, 'dine_in', 'nn', '{}', 'Extra spicy'),
  ('pass', 13.0, 'dine_in', 'rr', '{}', null),
  ('early', 48.0, 'dine_in', 'sss', '{}', null),
  ('earlier', 61.0, 'dine_in', 'ssss', '{}', null),
  ('called off', 11.0, 'takeaway', 'nn', '{}', null)
) ticket (words, minutes_ago, channel, lines, meta, note)
where restaurant.id in (seed.id('marigold kitchen'), seed.id('marigold terrace'))
  -- The smaller houses are calmer.
  or restaurant.id in (seed.id('saffron harbour'), seed.id('saffron station')) and words in ('office', 'window', 'quick', 'pass', 'early')
  or restaurant.id = seed.id('greenfield') and words in ('window', 'pass')
order by restaurant.id, minutes_ago desc;

update order_items set status = 'void', void_reason = 'Guest had to leave'
where order_id in (select seed.id('order called off' || id) from restaurants);
update orders set status = 'cancelled', closed_at = now() - interval '4 minutes',
  meta = '{"cancel_reason": "Guest had to leave"}'
where id in (select seed.id('order called off' || id) from restaurants);

-- Paid at the counter, and the kitchen has yet to cook it.
insert into payments (order_id, restaurant_id, method, amount, created_at)
select id, restaurant_id, 'upi', total, opened_at from orders
where id in (select seed.id('order paid ahead' || id) from restaurants);
update orders set status = 'paid', closed_at = opened_at
where id in (select seed.id('order paid ahead' || id) from restaurants);
