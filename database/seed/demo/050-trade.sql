-- Four weeks of trade and the evening that is going on. Prices and totals come from the order engine.

insert into customers (id, restaurant_id, name, phone, email, birthday, marketing_opt_in, created_at)
select seed.id('guest ' || name || restaurant_id), restaurant_id, name, '+91 00000 000' || lpad(place::text, 2, '0'),
  case when place % 4 = 1 then lower(split_part(name, ' ', 1)) || '@example.com' end,
  -- One of them celebrates today.
  case when place % 4 = 1 then restaurant_today(restaurant_id) - 9 * (place::integer - 5) - interval '31 years' end,
  place % 3 > 0, now() - interval '200 days'
from (select distinct restaurant_id from menu_items where restaurant_id <> seed.id('saffron hq')) houses,
  unnest(array['Asha R.', 'Bela M.', 'Chirag T.', 'Dina F.', 'Eshan K.', 'Falguni P.', 'Gopal N.', 'Hema S.', 'Ishaan V.',
    'Jaya L.', 'Kiran B.', 'Leela D.', 'Manav J.', 'Nina C.', 'Omkar G.', 'Pia W.']) with ordinality guest (name, place);

-- Past days keep to lunch and dinner, today to the hours that have passed.
create temp table seed_visits on commit drop as
with days as (
  select r.id as restaurant_id, day, number, r.id || '-' || day || '-' || number as key,
    (date_trunc('day', now() at time zone r.timezone - interval '4 hours') + interval '4 hours') at time zone r.timezone as today
  from (values ('marigold kitchen', 14), ('marigold terrace', 6), ('saffron harbour', 7), ('saffron station', 5),
    ('greenfield', 4)) house (name, visits)
  join restaurants r on r.id = seed.id(house.name), generate_series(0, 27) day,
    -- Mondays are calm, and at the weekend the house is full.
    generate_series(1, case when day = 0 then visits
      else round(visits * (array[0.55, 0.75, 0.85, 0.9, 1.25, 1.6, 1.3])[extract(isodow from current_date - day)::integer]) end::integer) number
)
select seed.id('order ' || key) as id, restaurant_id, key,
  case when day = 0
    then now() - interval '50 minutes' - least(interval '6 hours', greatest(now() - today - interval '1 hour', '0'))
      * (seed.chance('time ' || key, 100) / 100.0)
    else today - make_interval(days => day) + interval '8 hours' + interval '5 minutes' * seed.chance('time ' || key, 30)
      + case when number % 3 = 0 then '0' else interval '6 hours 30 minutes' end
  end as opened_at,
  seed.chance('table ' || key, 4) > 0 as at_table
from days;

insert into orders (id, restaurant_id, table_id, channel, guest_count, customer_id, opened_by, opened_at, manual_discount, discount_reason)
select v.id, v.restaurant_id, t.id, case when at_table then 'dine_in' else 'takeaway' end, 1 + seed.chance('guests ' || key, 4),
  c.id, m.user_id, v.opened_at, case when is_regular then 50 else 0 end, case when is_regular then 'Regular guest' end
from (select *, seed.chance('regular ' || key, 12) = 0 as is_regular from seed_visits) v
left join lateral (select id from dining_tables t where at_table and t.restaurant_id = v.restaurant_id
  order by md5(t.id || key) limit 1) t on true
left join lateral (select id from customers c where seed.chance('known ' || key, 5) < 2 and c.restaurant_id = v.restaurant_id
  order by md5(c.id || key) limit 1) c on true
left join lateral (select user_id from memberships m where m.restaurant_id = v.restaurant_id
  order by '-pos' = any (extra_perms), role <> 'waiter', role <> 'cashier', md5(m.id || key) limit 1) m on true
order by v.opened_at;

insert into order_items (id, order_id, restaurant_id, menu_item_id, qty)
-- A full table shares more of each dish.
select seed.id('line ' || key || dish.id), v.id, v.restaurant_id, dish.id,
  ceil((1 + seed.chance('guests ' || key, 4)) * 0.6) + seed.chance('qty ' || key || dish.id, 2)
from seed_visits v, lateral (
  select id from menu_items m where m.restaurant_id = v.restaurant_id and available
    and available_from is null and available_days is null
  -- Every house has dishes that a quarter of the tables ask for.
  order by not (seed.chance('favourite ' || m.id || key, 4) = 0 and name in ('Vada Pav', 'Bhel Puri', 'Masala Dosa', 'Butter Chicken',
    'Butter Naan', 'Hyderabadi Chicken Biryani', 'Margherita Pizza', 'Watermelon Cooler', 'Masala Chai')), md5(m.id || key)
  limit 2 + seed.chance('lines ' || key, 3)
) dish;

update order_items i set status = 'served', created_at = v.opened_at + (i.created_at - now()), sent_at = v.opened_at + interval '4 minutes',
  ready_at = v.opened_at + interval '1 minute' * (12 + seed.chance('cooking ' || i.id, 12)), served_at = v.opened_at + interval '26 minutes'
from seed_visits v where i.order_id = v.id;

insert into payments (id, order_id, restaurant_id, method, amount, tip, created_by, created_at)
select seed.id('payment ' || key), o.id, o.restaurant_id, (array['upi', 'upi', 'card', 'cash'])[1 + seed.chance('method ' || key, 4)],
  o.total, case when seed.chance('tip ' || key, 4) = 0 then 50 else 0 end, o.opened_by, v.opened_at + interval '45 minutes'
from seed_visits v join orders o on o.id = v.id;

update orders o set status = 'paid', closed_at = p.created_at, tip_total = p.tip, updated_at = p.created_at
from payments p where p.order_id = o.id;

insert into cash_sessions (id, restaurant_id, opening_float, opened_at, opened_by)
select seed.id('cash ' || restaurant_id), restaurant_id, 3000, min(opened_at) - interval '5 minutes',
  seed.member_as(restaurant_id, '{cashier,manager}')
from seed_visits where opened_at > now() - interval '7 hours'
  -- Whoever tries the outlet begins the day himself.
  and restaurant_id <> seed.id('saffron harbour') group by restaurant_id;

-- Parties at Marigold Kitchen that need a waiter now. What its kitchen is cooking follows in a later file.
create temp table seed_parties on commit drop as
select *, seed.id('order now ' || place) as id from (values
  ('2', 'dine_in', 4, 62, 'served', '{Paneer Tikka,Paneer Butter Masala,Dal Makhani,Garlic Naan}'::text[], '{}'::text[]),
  ('6', 'dine_in', 6, 41, 'served', '{Chicken 65,Lamb Rogan Josh,Butter Naan}', '{Pistachio Kulfi,Gajar Halwa}'),
  ('9', 'dine_in', 2, 2, 'draft', '{Fresh Lime Soda,Filter Coffee}', '{}'),
  ('G1', 'dine_in', 4, 13, 'preparing', '{Paneer Tikka,Watermelon Cooler}', '{Butter Chicken,Garlic Naan}')
) party (place, channel, guests, minutes, progress, dishes, next_dishes);

insert into orders (id, restaurant_id, table_id, channel, guest_count, opened_by, opened_at)
select p.id, seed.id('marigold kitchen'), t.id, channel, guests, seed.id('account demo.waiter'), now() - make_interval(mins => minutes)
from seed_parties p left join dining_tables t on t.restaurant_id = seed.id('marigold kitchen') and t.label = place
order by minutes desc;

insert into order_items (order_id, restaurant_id, menu_item_id, qty, course)
select p.id, m.restaurant_id, m.id, 1 + (guests > 3)::integer, case when m.name = any (dishes) then 1 else 2 end
from seed_parties p join menu_items m on m.restaurant_id = seed.id('marigold kitchen') and m.name = any (dishes || next_dishes);

update order_items i set status = p.progress, created_at = ordered + (i.created_at - now()), sent_at = ordered + interval '1 minute',
  ready_at = case when progress in ('ready', 'served') then ordered + interval '15 minutes' end,
  served_at = case when progress = 'served' then ordered + interval '18 minutes' end
from (select *, now() - make_interval(mins => minutes - 1) as ordered from seed_parties where progress <> 'draft') p
where i.order_id = p.id and i.course = 1;

update orders set status = 'bill_requested' where id = seed.id('order now 2');

update dining_tables t set status = table_status_by_orders(restaurant_id, id), status_since = coalesce(
  (select opened_at from orders o where o.table_id = t.id and o.status not in ('paid', 'cancelled') limit 1), now() - interval '40 minutes');
update dining_tables set status = 'needs_cleaning', status_since = now() - interval '4 minutes'
where restaurant_id = seed.id('marigold kitchen') and label = '11';

insert into service_calls (restaurant_id, table_id, order_id, reason, created_at)
select restaurant_id, table_id, id, 'assistance', now() - interval '2 minutes' from orders where id = seed.id('order now 6');

insert into reservations (restaurant_id, guest_name, phone, party_size, starts_at, duration_min, table_id, source, status, notes)
select seed.id(house), name, phone, party, date_trunc('hour', now()) + starts_in::interval, 90,
  (select id from dining_tables where restaurant_id = seed.id(house) and label = place), 'staff', 'confirmed', notes
from (values
  ('marigold kitchen', 'Hema S.', '+91 00000 00008', 4, '1 hour 30 minutes', '8', 'Birthday: a candle with dessert'),
  ('marigold kitchen', 'Omkar G.', '+91 00000 00015', 2, '2 hours', '10', null),
  ('marigold kitchen', 'Leela D.', '+91 00000 00012', 7, '3 hours', 'G5', 'One high chair'),
  ('marigold kitchen', 'Eshan K.', '+91 00000 00005', 5, '1 day 2 hours', null, null),
  ('marigold terrace', 'Falguni P.', '+91 00000 00006', 4, '1 hour', '6', 'Sunset, if we can'),
  ('marigold terrace', 'Ishaan V.', '+91 00000 00009', 3, '2 hours', null, null),
  ('saffron harbour', 'Chirag T.', '+91 00000 00003', 4, '2 hours', '6', 'Off the evening ferry'),
  ('saffron harbour', 'Jaya L.', '+91 00000 00010', 3, '1 day 1 hour', null, null)
) booking (house, name, phone, party, starts_in, place, notes);

-- Whom the host let in at the door this evening.
insert into entry_register (restaurant_id, guest_name, phone, party_size, notes, status, table_ids, order_id, created_by, created_at, seated_at)
select o.restaurant_id, guest, '+91 00000 000' || last_digits, o.guest_count, wish, 'seated', array[o.table_id], o.id, seed.id('account demo.host'),
  o.opened_at - interval '5 minutes', o.opened_at
from (values ('6', 'Kiran B.', '11', null), ('G1', 'Bela M.', '02', 'Would like the shade')) party (place, guest, last_digits, wish)
join orders o on o.id = seed.id('order now ' || place);

insert into waitlist (restaurant_id, guest_name, party_size, phone, quoted_wait_min, created_at) values
  (seed.id('marigold kitchen'), 'Nina C.', 3, '+91 00000 00014', 15, now() - interval '6 minutes'),
  (seed.id('marigold kitchen'), 'Gopal N.', 2, '+91 00000 00007', 20, now() - interval '3 minutes');

insert into feedback (restaurant_id, order_id, table_id, rating, comment, item_ratings, created_at)
select restaurant_id, id, table_id, rating, case when rating <= 2 then 'We waited long for the bill.'
    else (array['The dal was the best part of our week.', null, 'Lovely service, we will be back.', null])[1 + place % 4] end,
  (select jsonb_agg(jsonb_build_object('name', name, 'up', seed.chance('vote ' || dish.id, 5) > 0))
    from (select id, name from order_items where order_id = visits.id order by id limit 3) dish),
  closed_at + interval '20 minutes'
from (select *, case when place % 7 = 3 then 2 when place % 5 = 1 then 4 else 5 end as rating from (
  select *, row_number() over (order by closed_at)::integer as place from orders
  where status = 'paid' and table_id is not null and seed.chance('feedback ' || id, 9) = 0) rated) visits;
