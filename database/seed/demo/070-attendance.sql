-- Two months of work that lie behind, and a fortnight that is planned. Who was due came, give or take some minutes.

insert into shifts (id, restaurant_id, user_id, starts_at, ends_at, label)
select seed.id('shift ' || m.id || day), m.restaurant_id, m.user_id, (midnight + from_hour) at time zone r.timezone,
  (midnight + from_hour + hours) at time zone r.timezone, hours_of.label
from memberships m
join restaurants r on r.id = m.restaurant_id and r.account_type <> 'franchise_company'
cross join generate_series(-62, 13) day
cross join lateral (select date_trunc('day', now() at time zone r.timezone - interval '4 hours') + make_interval(days => day) as midnight) on_day
-- People keep to their usual half of the day, and the weekend is busy.
cross join lateral (select (seed.chance('half ' || m.id, 2) + (seed.chance('turn ' || m.id || day, 5) = 0)::integer) % 2 as half) usual
join (values
  ('manager', 0, interval '10 hours', interval '9 hours', 'Day lead'), ('manager', 1, '14 hours', '9 hours', 'Evening lead'),
  ('cashier', 0, '10 hours', '8 hours', 'Morning'), ('cashier', 1, '15 hours', '8 hours', 'Dinner Shift'),
  ('waiter', 0, '11 hours', '6 hours', 'Lunch Rush'), ('waiter', 1, '16 hours', '7 hours', 'Dinner Shift'),
  ('kitchen', 0, '8 hours', '8 hours', 'Morning'), ('kitchen', 1, '14 hours', '9 hours', 'Dinner Shift'),
  ('bar', 0, '18 hours', '8 hours', 'Night Close'), ('bar', 1, '17 hours', '7 hours', 'Dinner Shift')
) hours_of (role, half, from_hour, hours, label) on hours_of.role = m.role and hours_of.half = usual.half
where m.active and day <> 0 and seed.chance('off ' || m.id || day, 7) > case when extract(isodow from midnight) < 5 then 1 else 0 end;

-- Whatever the hour at which somebody looks: the evening goes on, and those who cook and serve it are there.
insert into shifts (id, restaurant_id, user_id, starts_at, ends_at, label)
select seed.id('shift ' || m.id || 'now'), m.restaurant_id, m.user_id, hour - interval '3 hours', hour + interval '5 hours', 'Dinner Shift'
from memberships m
join restaurants r on r.id = m.restaurant_id and r.account_type <> 'franchise_company'
cross join lateral (select date_trunc('hour', now()) - make_interval(hours => seed.chance('half ' || m.id, 2)) as hour) begun
where m.active and m.role not in ('restaurant_admin', 'franchisee_owner') and m.user_id <> seed.id('account demo.waiter3');

insert into time_entries (id, restaurant_id, user_id, shift_id, clock_in, clock_out, is_gps_verified, clock_in_distance_m,
  clock_out_distance_m, device_info)
select seed.id('entry ' || id), restaurant_id, user_id, id,
  starts_at + make_interval(mins => seed.chance('came ' || id, 18) - 12),
  case when ends_at < now() then ends_at + make_interval(mins => seed.chance('left ' || id, 25) - 5) end,
  true, 5 + seed.chance('near ' || id, 60), case when ends_at < now() then 5 + seed.chance('gone ' || id, 80) end,
  'Mozilla/5.0 (Linux; Android 14; Mobile) (manual)'
from shifts
where starts_at < now() - interval '20 minutes'
  -- Whoever tries the demo as the waiter clocks in themselves.
  and not (ends_at > now() and user_id = seed.id('account demo.waiter'));

insert into staff_leaves (id, restaurant_id, user_id, leave_type, start_date, end_date, days, reason, emergency_contact,
  status, reviewed_by, reviewed_at, reviewer_notes, created_at)
select seed.id('leave ' || username || leave_type), seed.id('marigold kitchen'), seed.id('account ' || username), leave_type,
  current_date + first_day, current_date + first_day + days - 1, days, reason, '+91 00000 00077', status,
  case when status <> 'pending' then seed.id('account demo.manager') end,
  case when status <> 'pending' then now() - interval '3 days' end, notes, now() - interval '1 hour' * asked
from (values
  ('demo.waiter2', 'annual', 16, 5, 'My sister''s wedding in Darjeeling', 'pending', null, 20),
  ('demo.kitchen', 'casual', 5, 1, 'School admission of my daughter', 'pending', null, 5),
  ('demo.waiter3', 'annual', 9, 3, 'Family visit', 'approved', 'Joel covers the garden', 120),
  ('demo.waiter', 'sick', -12, 2, 'Fever', 'approved', null, 300),
  ('demo.waiter', 'casual', 3, 1, 'Concert', 'rejected', 'Saturday evening is fully booked', 90)
) asked (username, leave_type, first_day, days, reason, status, notes, asked);

insert into shift_handovers (restaurant_id, author_name, summary, cash_notes, stock_notes, open_issues, created_at)
select seed.id(house), author, summary, cash, stock, issues, now() - make_interval(hours => hours) from (values
  ('marigold kitchen', 'Arjun Velankar', 'Steady lunch, two large tables stayed until four.', null,
    'Mint is low, more comes at nine tomorrow.', 'Table 4 has a nut allergy tonight.', 3),
  ('marigold kitchen', 'Nisha Borade', 'Quiet evening after the rain.', 'Twenty rupees over, counted twice.', null, null, 20),
  ('marigold terrace', 'Sunil Warekar', 'Full until sunset, then the wind came.', null, 'One keg is left.', 'Table 3 wobbles.', 4),
  ('saffron harbour', 'Mithun Palavkar', 'Ferry crowd at noon, forty vada pav in an hour.', null,
    'Fritter mix for two days.', 'Card terminal needs its charger.', 5),
  ('saffron harbour', 'Farah Merchantkar', 'Calm evening. The new boxes are here.', 'Balanced.', null, null, 21),
  ('saffron station', 'Gauri Lonarkar', 'Two trains late, so dinner began at nine.', null, 'Dosa batter is low.',
    'Left fryer heats slowly, the head office knows.', 17),
  ('greenfield', 'Neel Sonarkar', 'A school class came for juice.', 'Balanced.', 'Watermelons for tomorrow are in the shade.', null, 19)
) handed (house, author, summary, cash, stock, issues, hours);

insert into staff_incident_reports (id, restaurant_id, user_id, report_type, urgency, title, description, location_or_station,
  status, resolved_by, created_at)
values
  (seed.id('report 1'), seed.id('marigold kitchen'), seed.id('account demo.kitchen'), 'maintenance', 'medium',
    'Dishwasher leaks at the door', 'A towel holds it for tonight.', 'Dish pit', 'open', null, now() - interval '4 hours'),
  (seed.id('report 2'), seed.id('marigold kitchen'), seed.id('account demo.waiter'), 'safety', 'urgent',
    'Loose step to the garden', null, 'Garden', 'resolved', seed.id('account demo.manager'), now() - interval '6 days');
