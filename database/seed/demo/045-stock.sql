-- What lies on the restaurants' shelves, and what their dishes take from there.

create table seed.kitchens as
select seed.id(key) as id, key, size, size < 0.5 as is_street from (values
  ('marigold kitchen', 1.0), ('marigold terrace', 0.8), ('saffron harbour', 0.45), ('saffron station', 0.35)
) kitchen (key, size);

insert into suppliers (id, restaurant_id, name, phone, contact_name, email, delivery_days, payment_terms, notes)
select seed.id('supplier ' || name || k.key), k.id, name, phone, contact, email, delivery_days, payment_terms, notes
from (values
  ('Greenfield Farms', '+91 00000 00601', 'Mohan', 'orders@greenfield.example', 'Mon, Thu', 'Net 15', 'Order before 6 pm for the next morning'),
  ('Lakeside Dairy', '+91 00000 00602', 'Revathi', null, 'Daily', 'Net 7', null),
  ('Harbour Catch', '+91 00000 00603', null, null, 'Tue, Fri', 'On delivery', 'Check the ice before signing'),
  ('Spice Route Traders', '+91 00000 00604', 'Imran', 'hello@spiceroute.example', 'Wed', 'Net 30', null),
  ('Leaf & Box Packaging', null, 'Sunita', 'sunita@leafbox.example', 'On request', 'Net 15', null)
) supplier (name, phone, contact, email, delivery_days, payment_terms, notes), seed.kitchens k
-- Saffron Street's outlets have neither fish nor boxes of their own.
where not (is_street and name in ('Harbour Catch', 'Leaf & Box Packaging'));

insert into stock_items (id, restaurant_id, name, unit, qty, min_qty, par_qty, cost, supplier_id, category)
select seed.id('stock ' || name || k.key), k.id, name, unit, round(qty * size, (unit <> 'pcs')::integer), ceil(min_qty * size),
  ceil(par_qty * size), cost, seed.id('supplier ' || supplier || k.key), category
from (values
  ('Paneer', 'kg', 11.5, 6, 18, 380, 'Lakeside Dairy', 'Dairy & eggs'), ('Butter', 'kg', 4.2, 5, 12, 520, 'Lakeside Dairy', 'Dairy & eggs'),
  ('Cream', 'l', 7, 4, 10, 260, 'Lakeside Dairy', 'Dairy & eggs'), ('Yoghurt', 'kg', 14, 8, 20, 90, 'Lakeside Dairy', 'Dairy & eggs'),
  ('Milk', 'l', 19, 12, 30, 58, 'Lakeside Dairy', 'Dairy & eggs'), ('Ice cream', 'l', 5.5, 4, 10, 240, 'Lakeside Dairy', 'Dairy & eggs'),
  ('Eggs', 'pcs', 64, 30, 120, 7, 'Greenfield Farms', 'Dairy & eggs'),
  ('Chicken thigh', 'kg', 18, 10, 30, 290, 'Greenfield Farms', 'Meat & fish'), ('Lamb shoulder', 'kg', 6.5, 6, 14, 780, 'Greenfield Farms', 'Meat & fish'),
  ('Kingfish', 'kg', 2.8, 3, 8, 690, 'Harbour Catch', 'Meat & fish'), ('Tiger prawns', 'kg', 3.4, 2, 6, 920, 'Harbour Catch', 'Meat & fish'),
  ('Tomatoes', 'kg', 9, 12, 30, 38, 'Greenfield Farms', 'Fruit & vegetables'), ('Onions', 'kg', 22, 15, 40, 32, 'Greenfield Farms', 'Fruit & vegetables'),
  ('Potatoes', 'kg', 17, 10, 30, 28, 'Greenfield Farms', 'Fruit & vegetables'), ('Cauliflower', 'kg', 8, 4, 12, 45, 'Greenfield Farms', 'Fruit & vegetables'),
  ('Spinach', 'kg', 3.5, 2, 6, 60, 'Greenfield Farms', 'Fruit & vegetables'), ('Mixed vegetables', 'kg', 12, 8, 20, 55, 'Greenfield Farms', 'Fruit & vegetables'),
  ('Herbs & limes', 'kg', 2.1, 1.5, 4, 110, 'Greenfield Farms', 'Fruit & vegetables'), ('Fresh fruit', 'kg', 11, 6, 18, 75, 'Greenfield Farms', 'Fruit & vegetables'),
  ('Basmati rice', 'kg', 42, 25, 75, 128, 'Spice Route Traders', 'Dry goods'), ('Flour', 'kg', 36, 20, 60, 46, 'Spice Route Traders', 'Dry goods'),
  ('Lentils & chickpeas', 'kg', 21, 10, 30, 105, 'Spice Route Traders', 'Dry goods'), ('Cooking oil', 'l', 16, 10, 30, 150, 'Spice Route Traders', 'Dry goods'),
  ('Spice mix', 'kg', 3.8, 2, 6, 640, 'Spice Route Traders', 'Dry goods'), ('Cashews & pistachios', 'kg', 2.6, 2, 6, 860, 'Spice Route Traders', 'Dry goods'),
  ('Coconut milk', 'l', 6, 4, 12, 210, 'Spice Route Traders', 'Dry goods'), ('Sugar', 'kg', 13, 6, 20, 46, 'Spice Route Traders', 'Dry goods'),
  ('Tea & coffee', 'kg', 2.2, 1, 4, 520, 'Spice Route Traders', 'Dry goods'),
  ('Takeaway boxes', 'pcs', 140, 150, 500, 6, 'Leaf & Box Packaging', 'Packaging'), ('Napkins', 'pack', 24, 10, 40, 85, 'Leaf & Box Packaging', 'Packaging')
) item (name, unit, qty, min_qty, par_qty, cost, supplier, category), seed.kitchens k
where not (is_street and (supplier in ('Harbour Catch', 'Leaf & Box Packaging') or name in ('Lamb shoulder', 'Spinach', 'Coconut milk')));

-- What the outlets have from their head office, by the names of its catalogue, and from bakers next door.
insert into stock_items (id, restaurant_id, name, unit, qty, min_qty, par_qty, cost, category)
select seed.id('stock ' || name || k.key), k.id, name, unit, qty, min_qty, par_qty, cost, category
from (values
  ('Street chaat masala', 'kg', 3.4, 2, 8, 640, 'HQ ingredient'), ('Tamarind chutney base', 'kg', 6.5, 5, 15, 220, 'HQ ingredient'),
  ('Frozen potato fritter mix', 'kg', 14, 12, 40, 190, 'HQ semi_finished'), ('Printed meal boxes', 'pack', 3, 2, 8, 780, 'HQ packaging'),
  ('Pav buns', 'pcs', 96, 40, 160, 3.2, 'Bakery'), ('Dosa batter', 'kg', 11, 6, 20, 70, 'Dry goods')
) item (name, unit, qty, min_qty, par_qty, cost, category), seed.kitchens k where is_street;

insert into recipes (menu_item_id, stock_item_id, restaurant_id, qty)
select m.id, s.id, m.restaurant_id, split_part(part, ' ', 1)::numeric
from (values
  ('Pani Puri', '0.05 Flour, 0.08 Potatoes, 0.02 Herbs & limes'), ('Papdi Chaat', '0.05 Flour, 0.08 Yoghurt, 0.06 Potatoes'),
  ('Punjabi Samosa', '0.06 Flour, 0.12 Potatoes, 0.03 Cooking oil'), ('Onion Bhaji', '0.15 Onions, 0.04 Flour, 0.03 Cooking oil'),
  ('Paneer Tikka', '0.2 Paneer, 0.05 Yoghurt, 0.01 Spice mix'), ('Chicken Tikka', '0.22 Chicken thigh, 0.06 Yoghurt, 0.01 Spice mix'),
  ('Lamb Seekh Kebab', '0.18 Lamb shoulder, 0.02 Herbs & limes, 0.01 Spice mix'), ('Tandoori Prawns', '0.2 Tiger prawns, 0.04 Yoghurt, 0.01 Spice mix'),
  ('Tandoori Chicken', '0.4 Chicken thigh, 0.06 Yoghurt, 0.01 Spice mix'), ('Hara Bhara Kebab', '0.08 Spinach, 0.12 Potatoes, 0.03 Cooking oil'),
  ('Chicken 65', '0.2 Chicken thigh, 0.04 Cooking oil, 0.01 Spice mix'), ('Gobi Manchurian', '0.25 Cauliflower, 0.04 Flour, 0.04 Cooking oil'),
  ('Tomato Basil Soup', '0.25 Tomatoes, 0.03 Cream'), ('Lemon Coriander Soup', '0.1 Mixed vegetables, 0.03 Herbs & limes'),
  ('Kachumber Salad', '0.1 Tomatoes, 0.06 Onions, 0.08 Mixed vegetables'),
  ('Butter Chicken', '0.18 Chicken thigh, 0.15 Tomatoes, 0.03 Butter, 0.04 Cream'), ('Paneer Butter Masala', '0.14 Paneer, 0.15 Tomatoes, 0.03 Butter'),
  ('Jain Paneer Makhani', '0.14 Paneer, 0.18 Tomatoes, 0.03 Butter, 0.03 Cream'), ('Palak Paneer', '0.14 Paneer, 0.2 Spinach, 0.02 Cream'),
  ('Malai Kofta', '0.12 Paneer, 0.03 Cashews & pistachios, 0.04 Cream'), ('Dal Makhani', '0.09 Lentils & chickpeas, 0.04 Butter, 0.03 Cream'),
  ('Dal Tadka', '0.09 Lentils & chickpeas, 0.02 Butter'), ('Chana Masala', '0.1 Lentils & chickpeas, 0.08 Tomatoes, 0.06 Onions'),
  ('Baingan Bharta', '0.25 Mixed vegetables, 0.08 Onions'), ('Aloo Gobi', '0.12 Potatoes, 0.14 Cauliflower, 0.02 Cooking oil'),
  ('Bhindi Masala', '0.2 Mixed vegetables, 0.08 Onions, 0.03 Cooking oil'), ('Chicken Chettinad', '0.2 Chicken thigh, 0.06 Coconut milk, 0.015 Spice mix'),
  ('Lamb Rogan Josh', '0.2 Lamb shoulder, 0.12 Onions, 0.01 Spice mix'), ('Goan Fish Curry', '0.18 Kingfish, 0.1 Coconut milk'),
  ('Malabar Prawn Curry', '0.16 Tiger prawns, 0.1 Coconut milk'), ('Egg Curry', '2 Eggs, 0.1 Onions, 0.1 Tomatoes'),
  ('Marigold Thali', '0.08 Paneer, 0.08 Lentils & chickpeas, 0.1 Basmati rice, 0.06 Flour, 0.06 Yoghurt, 0.1 Mixed vegetables'),
  ('Hyderabadi Chicken Biryani', '0.16 Chicken thigh, 0.14 Basmati rice, 0.08 Onions'), ('Lamb Biryani', '0.16 Lamb shoulder, 0.14 Basmati rice, 0.08 Onions'),
  ('Vegetable Biryani', '0.15 Mixed vegetables, 0.14 Basmati rice, 0.08 Onions'), ('Jeera Rice', '0.12 Basmati rice, 0.01 Butter'),
  ('Steamed Rice', '0.12 Basmati rice'), ('Curd Rice', '0.1 Basmati rice, 0.12 Yoghurt'),
  ('Butter Naan', '0.09 Flour, 0.01 Butter'), ('Garlic Naan', '0.09 Flour, 0.01 Butter'), ('Tandoori Roti', '0.08 Flour'),
  ('Laccha Paratha', '0.09 Flour, 0.015 Butter'), ('Amritsari Kulcha', '0.09 Flour, 0.08 Potatoes, 0.01 Butter'),
  ('Masala Papad', '0.02 Lentils & chickpeas, 0.05 Tomatoes, 0.03 Onions'), ('Boondi Raita', '0.15 Yoghurt, 0.02 Flour'),
  ('Gulab Jamun', '0.12 Milk, 0.05 Sugar'), ('Rasmalai', '0.2 Milk, 0.04 Sugar, 0.01 Cashews & pistachios'),
  ('Gajar Halwa', '0.15 Mixed vegetables, 0.12 Milk, 0.04 Sugar'), ('Pistachio Kulfi', '0.15 Milk, 0.02 Cashews & pistachios, 0.03 Sugar'),
  ('Jalebi with Rabri', '0.05 Flour, 0.15 Milk, 0.06 Sugar'), ('Mango Ice Cream', '0.12 Ice cream'), ('Chocolate Brownie', '0.05 Flour, 1 Eggs, 0.06 Ice cream'),
  ('Masala Chai', '0.12 Milk, 0.005 Tea & coffee, 0.01 Sugar'), ('Filter Coffee', '0.12 Milk, 0.012 Tea & coffee, 0.01 Sugar'),
  ('Mango Lassi', '0.15 Yoghurt, 0.08 Fresh fruit'), ('Salted Buttermilk', '0.12 Yoghurt'), ('Fresh Lime Soda', '0.05 Herbs & limes, 0.02 Sugar'),
  ('Watermelon Cooler', '0.35 Fresh fruit'), ('Tender Coconut Water', '0.6 Fresh fruit'), ('Virgin Mojito', '0.06 Herbs & limes, 0.03 Sugar'),
  ('Pani Puri', '0.04 Tamarind chutney base'), ('Papdi Chaat', '0.04 Tamarind chutney base, 0.01 Street chaat masala'),
  ('Bhel Puri', '0.05 Tamarind chutney base, 0.05 Onions, 0.01 Street chaat masala'), ('Vada Pav', '0.06 Frozen potato fritter mix, 1 Pav buns'),
  ('Pav Bhaji', '0.2 Potatoes, 0.03 Butter, 2 Pav buns, 0.01 Street chaat masala'), ('Chole Bhature', '0.12 Lentils & chickpeas, 0.1 Flour, 0.04 Cooking oil'),
  ('Chicken Momos', '0.14 Chicken thigh, 0.08 Flour'), ('Hakka Noodles', '0.12 Flour, 0.12 Mixed vegetables, 0.02 Cooking oil'),
  ('Masala Dosa', '0.18 Dosa batter, 0.12 Potatoes, 0.01 Butter'), ('Ghee Podi Dosa', '0.18 Dosa batter, 0.02 Butter'),
  ('Idli Sambar', '0.15 Dosa batter, 0.04 Lentils & chickpeas'), ('Medu Vada', '0.09 Lentils & chickpeas, 0.03 Cooking oil'),
  ('Onion Uttapam', '0.2 Dosa batter, 0.06 Onions, 0.04 Tomatoes'), ('Peri Peri Fries', '0.25 Potatoes, 0.04 Cooking oil'),
  ('Chicken Kathi Roll', '0.14 Chicken thigh, 0.09 Flour, 0.04 Onions'), ('Paneer Kathi Roll', '0.12 Paneer, 0.09 Flour, 0.04 Onions'),
  ('Tandoori Chicken Burger', '0.15 Chicken thigh, 0.09 Flour'), ('Crispy Paneer Burger', '0.13 Paneer, 0.09 Flour, 0.03 Cooking oil'),
  ('Bombay Sandwich', '0.08 Flour, 0.1 Potatoes, 0.02 Butter'), ('Greek Salad', '0.15 Mixed vegetables, 0.1 Tomatoes, 0.06 Paneer'),
  ('Chicken Caesar Salad', '0.12 Chicken thigh, 0.12 Mixed vegetables'), ('Grilled Fish in Lemon Butter', '0.22 Kingfish, 0.03 Butter'),
  ('Peri Peri Chicken', '0.28 Chicken thigh, 0.08 Mixed vegetables'), ('Lamb Chops', '0.3 Lamb shoulder, 0.15 Potatoes'),
  ('Margherita Pizza', '0.16 Flour, 0.12 Tomatoes, 0.1 Paneer'), ('Farmhouse Pizza', '0.16 Flour, 0.12 Mixed vegetables, 0.1 Paneer'),
  ('Tandoori Chicken Pizza', '0.16 Flour, 0.12 Chicken thigh, 0.08 Paneer'), ('Spaghetti Aglio e Olio', '0.13 Flour, 0.03 Cooking oil'),
  ('Penne Arrabbiata', '0.13 Flour, 0.15 Tomatoes'), ('Mushroom Risotto', '0.11 Basmati rice, 0.12 Mixed vegetables, 0.03 Cream'),
  ('Tiramisu', '1 Eggs, 0.06 Cream, 0.01 Tea & coffee'), ('Cappuccino', '0.15 Milk, 0.018 Tea & coffee')
) recipe (dish, uses), regexp_split_to_table(uses, ', ') part
join stock_items s on s.name = substr(part, strpos(part, ' ') + 1)
join menu_items m on m.restaurant_id = s.restaurant_id
where m.name = recipe.dish;
