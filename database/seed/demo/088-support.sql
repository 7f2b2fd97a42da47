-- What staff asked the platform's support, and what it answered.

insert into support_tickets (id, reporter_id, reporter_name, reporter_email, reporter_role, restaurant_id, restaurant_name, category, priority,
  status, subject, description, page_url, assigned_to, assigned_name, feedback_rating, feedback_comment, feedback_submitted_at, resolved_at,
  created_at, updated_at, last_activity_at)
select seed.id('ticket ' || place), p.id, p.full_name, p.username || '@example.com', m.role, r.id, r.name, asked.category, priority, asked.status, subject, about,
  page, case when asked.status <> 'open' then seed.id('account demo.admin') end, case when asked.status <> 'open' then 'Usha Parabkar' end, rating, comment,
  case when rating is not null then now() - make_interval(hours => hours - 20) end,
  case when asked.status = 'resolved' then now() - make_interval(hours => hours - 18) end,
  now() - make_interval(hours => hours), now() - make_interval(hours => hours), now() - make_interval(hours => hours)
from (values
  (1, 'demo.kitchen', 'marigold kitchen', 'printer_hardware', 'high', 'resolved', 'Hot line printer cuts off the last line',
    'The note under the last dish is missing on the slip.', '/kds', 5, 'Solved within the hour.', 150),
  (2, 'demo.seller', 'greenfield', 'payments_billing', 'normal', 'resolved', 'When is a market order paid out?',
    'An order from last week is delivered but not in my payouts.', '/daily-market', 4, null, 96),
  (3, 'demo.franchisee', 'saffron harbour', 'orders_pos', 'normal', 'waiting_on_user', 'Takeaway boxes are not on the bill',
    'We would like to charge for boxes on takeaway orders only.', '/pos', null, null, 30),
  (4, 'demo.manager', 'marigold kitchen', 'feature_request', 'low', 'in_progress', 'See tomorrow''s bookings on the floor plan',
    'The host prints them today.', '/floor', null, null, 26),
  (5, 'demo.cashier', 'marigold kitchen', 'performance', 'normal', 'open', 'The counter tablet is slow after lunch',
    'It takes some seconds to open an order. A restart helps.', '/pos', null, null, 3)
) asked (place, username, house, category, priority, status, subject, about, page, rating, comment, hours)
join profiles p using (username)
join restaurants r on r.id = seed.id(house)
join memberships m on m.user_id = p.id and m.restaurant_id = r.id
order by place;

insert into support_ticket_messages (ticket_id, author_id, author_name, author_role, is_internal, body, created_at)
select t.id, p.id, p.full_name, role, is_internal, body, t.created_at + make_interval(mins => minutes)
from (values
  (1, 'demo.admin', 'support_admin', false, 'This printer needs one more line feed before it cuts. It is set now: please try a slip.', 25),
  (1, 'demo.kitchen', 'user', false, 'The note is there. Thank you!', 41),
  (2, 'demo.admin', 'support_admin', false, 'Payouts go out once a week, seven days after delivery. Yours is in the next one.', 130),
  (3, 'demo.admin', 'support_admin', false, 'You can add the box as an extra and ask for it on takeaway orders. Shall we set it up with you?', 190),
  (4, 'demo.admin', 'support_admin', false, 'Good idea, we are looking into it.', 65),
  (4, 'demo.admin', 'support_admin', true, 'Third restaurant that asks.', 66)
) said (place, username, role, is_internal, body, minutes)
join support_tickets t on t.id = seed.id('ticket ' || place)
join profiles p using (username);
update support_tickets t set last_activity_at = coalesce((select max(created_at) from support_ticket_messages where ticket_id = t.id), created_at);

-- What the team writes to each other this evening.
insert into chat_messages (channel_id, restaurant_id, sender_id, sender_name, sender_role, content, created_at)
select c.id, c.restaurant_id, p.id, p.full_name, m.role, content, now() - make_interval(mins => minutes)
from (values
  ('marigold kitchen', 'demo.manager', 'Table 8 is booked for a birthday: a candle with dessert, please.', 95),
  ('marigold kitchen', 'demo.kitchen', 'Candle is ready. Four portions of Goan fish curry are left.', 88),
  ('marigold kitchen', 'demo.waiter2', 'Garden is full, I send the next ones inside.', 24),
  ('saffron harbour', 'demo.harbour3', 'New boxes are on the shelf above the griddle.', 140),
  ('saffron harbour', 'demo.franchisee', 'Good. Use up the old ones first.', 132)
) said (house, username, content, minutes)
join profiles p using (username)
join memberships m on m.user_id = p.id and m.restaurant_id = seed.id(house)
join lateral (select * from chat_channels where restaurant_id = seed.id(house) order by created_at, id limit 1) c on true;
