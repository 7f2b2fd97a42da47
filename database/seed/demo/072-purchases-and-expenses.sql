-- What the restaurants bought, used, threw away and paid in the past weeks.

create table seed.houses as
select r.id, restaurant_today(r.id) as today, size from (values ('marigold kitchen', 1.0), ('marigold terrace', 0.6), ('saffron harbour', 0.45),
  ('saffron station', 0.35), ('greenfield', 0.2)) house (key, size)
join restaurants r on r.id = seed.id(key);

select seed.act_as('demo.admin');
select ensure_default_expense_categories(id) from seed.houses;
update expense_categories c set monthly_budget = budget * h.size
from seed.houses h, (values ('Ingredients', 150000), ('Beverages', 20000), ('Rent', 65000), ('Utilities', 24000),
  ('Repairs & Maintenance', 10000), ('Cleaning & Supplies', 8000), ('Marketing', 12000)) plan (name, budget)
where c.restaurant_id = h.id and c.name = plan.name;

-- Each supplier brought something in the past weeks; one delivery came short, and one order is on its way.
insert into purchase_orders (id, restaurant_id, supplier_id, status, created_at, sent_at, received_at, invoice_no)
select seed.id('purchase ' || s.id || days), s.restaurant_id, s.id, status, at, at + interval '20 minutes',
  case when status <> 'sent' then at + interval '14 hours' end,
  case when status <> 'sent' then upper(left(s.name, 2)) || '-' || 2400 + seed.chance('invoice ' || s.id || days, 600) end
from (values
  ('Greenfield Farms', 18, 'received'), ('Greenfield Farms', 11, 'received'), ('Greenfield Farms', 4, 'received'),
  ('Lakeside Dairy', 13, 'received'), ('Lakeside Dairy', 6, 'received'), ('Lakeside Dairy', 2, 'partial'),
  ('Harbour Catch', 9, 'received'), ('Harbour Catch', 3, 'received'), ('Spice Route Traders', 15, 'received'), ('Leaf & Box Packaging', 1, 'sent')
) bought (supplier, days, status)
join suppliers s on s.name = supplier,
  lateral (select date_trunc('day', now()) - make_interval(days => days) + interval '11 hours' as at) moment;

insert into purchase_order_lines (po_id, restaurant_id, stock_item_id, qty_ordered, unit_cost, qty_received)
select o.id, o.restaurant_id, i.id, ceil(i.par_qty * 0.6), i.cost,
  case when o.status = 'received' then ceil(i.par_qty * 0.6) when o.status = 'partial' and i.name <> 'Butter' then ceil(i.par_qty * 0.6) else 0 end
from purchase_orders o join stock_items i on i.supplier_id = o.supplier_id order by o.created_at, i.name;

update purchase_orders o set invoice_total = (select sum(qty_received * unit_cost) from purchase_order_lines where po_id = o.id)
where invoice_no is not null;

insert into stock_movements (restaurant_id, stock_item_id, delta, reason, note, created_by, created_at)
select o.restaurant_id, l.stock_item_id, l.qty_received, 'purchase', 'Delivery ' || o.invoice_no, seed.member_as(o.restaurant_id, '{manager,franchisee_owner}'), o.received_at
from purchase_orders o join purchase_order_lines l on l.po_id = o.id where l.qty_received > 0
union all
select i.restaurant_id, i.id, -waste.qty, 'waste', why, seed.member_as(i.restaurant_id, '{kitchen}'), now() - make_interval(hours => hours)
from (values ('Tomatoes', 1.5, 'Spoiled', 20), ('Spinach', 0.8, 'Spoiled', 44), ('Yoghurt', 1, 'Broken', 70), ('Chicken thigh', 0.6, 'Staff meal', 93),
  ('Kingfish', 0.4, 'Spoiled', 120), ('Basmati rice', 1.2, 'Staff meal', 141)) waste (name, qty, why, hours)
join stock_items i on i.name = waste.name;

-- Today's dishes took their ingredients from the shelves. One day is enough: the demo moves with the calendar, and two
-- days of one item would meet on the way.
insert into stock_movements as m (restaurant_id, stock_item_id, delta, reason, sold_on, created_at)
select l.restaurant_id, r.stock_item_id, -sum(r.qty * l.qty), 'sale', l.day, min(l.sent_at)
from (select i.*, (sent_at at time zone 'Asia/Kolkata' - interval '4 hours')::date as day from order_items i where status = 'served') l
join recipes r on r.menu_item_id = l.menu_item_id
where l.day = (select min(today) from seed.houses)
group by l.restaurant_id, r.stock_item_id, l.day
on conflict (stock_item_id, sold_on) do update set delta = m.delta + excluded.delta;

insert into expenses (restaurant_id, category_id, amount, paid_via, vendor, note, spent_on, purchase_order_id, invoice_no, source, created_at)
select o.restaurant_id, c.id, o.invoice_total, 'bank', s.name, 'Invoice ' || o.invoice_no, (o.received_at at time zone 'Asia/Kolkata')::date,
  o.id, o.invoice_no, 'supplier_invoice', o.received_at
from purchase_orders o join suppliers s on s.id = o.supplier_id
join expense_categories c on c.restaurant_id = o.restaurant_id and c.name = 'Ingredients'
where o.invoice_total > 0;

-- Bills of this month and the two before it, each on its day of the month, and what is bought every few days.
insert into expenses (restaurant_id, category_id, amount, paid_via, vendor, note, spent_on, created_at)
select h.id, c.id, round(amount * h.size * case category when 'Rent' then 1 else 0.9 + seed.chance(vendor || day || h.id, 20) / 100.0 end), paid_via, vendor, note, day, day + interval '12 hours'
from seed.houses h, (values
  (1, null, 'Rent', 65000, 'bank', 'Keystone Estates', 'Monthly rent'), (1, null, 'Utilities', 1500, 'card', 'FibreLine', 'Internet'),
  (4, null, 'Utilities', 14800, 'bank', 'City Power', 'Electricity'), (6, null, 'Utilities', 2600, 'bank', 'Water Board', null),
  (3, null, 'Marketing', 4500, 'card', 'Corner Print Shop', 'Menu cards and flyers'), (12, null, 'Repairs & Maintenance', 3800, 'upi', 'CoolFix', 'Freezer service'),
  (17, null, 'Repairs & Maintenance', 1900, 'cash', 'Ravi Electricals', 'Two lamps at the entrance'), (20, null, 'Marketing', 6500, 'card', 'City FM', 'Weekend spot'),
  (null, 3, 'Ingredients', 1400, 'cash', 'Morning Market', 'Fresh herbs and fruit'), (null, 7, 'Utilities', 1850, 'upi', 'Blue Flame Gas', 'Cylinder'),
  (null, 6, 'Beverages', 3900, 'upi', 'Fizz & Co', 'Soda and juices'), (null, 9, 'Cleaning & Supplies', 1300, 'cash', 'Shine Store', null)
) bill (day_of_month, every, category, amount, paid_via, vendor, note)
join expense_categories c on c.name = category,
  generate_series(date_trunc('month', h.today) - interval '2 months', h.today, '1 day') moment, lateral (select moment::date as day) d
where c.restaurant_id = h.id and (extract(day from day) = day_of_month or (day - date '2020-01-01') % every = 0);
select seed.act_as();
