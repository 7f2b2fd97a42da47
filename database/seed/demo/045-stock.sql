-- What lies on the Marigold's shelves, and what its dishes take from there.

insert into suppliers (id, restaurant_id, name, phone, delivery_days, payment_terms)
select seed.id('supplier ' || name || restaurant), seed.id(restaurant), name, phone, delivery_days, payment_terms
from (values
  ('Greenfield Farms', '+91 00000 00601', 'Mon, Thu', 'Net 15'),
  ('Lakeside Dairy', '+91 00000 00602', 'Daily', 'Net 7'),
  ('Harbour Catch', '+91 00000 00603', 'Tue, Fri', 'On delivery')
) supplier (name, phone, delivery_days, payment_terms), unnest(array['marigold kitchen', 'marigold terrace']) restaurant;

insert into stock_items (id, restaurant_id, name, unit, qty, min_qty, par_qty, cost, supplier_id)
select seed.id('stock ' || name || restaurant), seed.id(restaurant), name, unit, qty, min_qty, par_qty, cost,
  seed.id('supplier ' || supplier || restaurant)
from (values
  ('Paneer', 'kg', 11.5, 6, 18, 380, 'Lakeside Dairy'), ('Butter', 'kg', 4.2, 5, 12, 520, 'Lakeside Dairy'),
  ('Cream', 'l', 7, 4, 10, 260, 'Lakeside Dairy'), ('Yoghurt', 'kg', 14, 8, 20, 90, 'Lakeside Dairy'),
  ('Chicken thigh', 'kg', 18, 10, 30, 290, 'Greenfield Farms'), ('Lamb shoulder', 'kg', 6.5, 6, 14, 780, 'Greenfield Farms'),
  ('Basmati rice', 'kg', 42, 25, 75, 128, 'Greenfield Farms'), ('Flour', 'kg', 36, 20, 60, 46, 'Greenfield Farms'),
  ('Tomatoes', 'kg', 9, 12, 30, 38, 'Greenfield Farms'), ('Onions', 'kg', 22, 15, 40, 32, 'Greenfield Farms'),
  ('Kingfish', 'kg', 2.8, 3, 8, 690, 'Harbour Catch'), ('Tiger prawns', 'kg', 3.4, 2, 6, 920, 'Harbour Catch')
) item (name, unit, qty, min_qty, par_qty, cost, supplier), unnest(array['marigold kitchen', 'marigold terrace']) restaurant;

insert into recipes (menu_item_id, stock_item_id, restaurant_id, qty)
select m.id, s.id, m.restaurant_id, line.qty
from (values
  ('Butter Chicken', 'Chicken thigh', 0.18), ('Butter Chicken', 'Tomatoes', 0.15), ('Butter Chicken', 'Butter', 0.03), ('Butter Chicken', 'Cream', 0.04),
  ('Paneer Butter Masala', 'Paneer', 0.14), ('Paneer Butter Masala', 'Tomatoes', 0.15), ('Paneer Butter Masala', 'Butter', 0.03),
  ('Paneer Tikka', 'Paneer', 0.2), ('Paneer Tikka', 'Yoghurt', 0.05), ('Palak Paneer', 'Paneer', 0.14),
  ('Chicken Tikka', 'Chicken thigh', 0.22), ('Chicken Tikka', 'Yoghurt', 0.06), ('Dal Makhani', 'Butter', 0.04), ('Dal Makhani', 'Cream', 0.03),
  ('Lamb Rogan Josh', 'Lamb shoulder', 0.2), ('Lamb Rogan Josh', 'Onions', 0.12), ('Goan Fish Curry', 'Kingfish', 0.18),
  ('Malabar Prawn Curry', 'Tiger prawns', 0.16), ('Tandoori Prawns', 'Tiger prawns', 0.2),
  ('Hyderabadi Chicken Biryani', 'Chicken thigh', 0.16), ('Hyderabadi Chicken Biryani', 'Basmati rice', 0.14), ('Hyderabadi Chicken Biryani', 'Onions', 0.08),
  ('Steamed Rice', 'Basmati rice', 0.12), ('Jeera Rice', 'Basmati rice', 0.12), ('Butter Naan', 'Flour', 0.09), ('Butter Naan', 'Butter', 0.01),
  ('Garlic Naan', 'Flour', 0.09), ('Mango Lassi', 'Yoghurt', 0.15)
) line (dish, item, qty)
join menu_items m on m.name = line.dish
join stock_items s on s.restaurant_id = m.restaurant_id and s.name = line.item;
