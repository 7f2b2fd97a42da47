-- What is cooked. The sister restaurant cooks the same; the chain has a short menu from its head office.

create temp table seed_dishes on commit drop as
select house, place, category, name, price::numeric, station, minutes::integer, diet, spice::integer, allergens::text[], description
from (values
  ('marigold', 1, 'Starters', 'Charred Corn Chaat', 240, 'kitchen', 8, 'vegan', 1, '{}', 'Grilled corn, lime, black salt and crushed peanuts'),
  ('marigold', 2, 'Starters', 'Paneer Tikka', 340, 'kitchen', 14, 'veg', 2, '{dairy,mustard}', 'Cottage cheese and peppers from the clay oven'),
  ('marigold', 3, 'Starters', 'Pepper Chicken Bites', 380, 'kitchen', 14, 'non-veg', 3, '{}', 'Crisp chicken with curry leaves and cracked pepper'),
  ('marigold', 4, 'Starters', 'Tomato Coconut Soup', 190, 'kitchen', 6, 'vegan', 1, '{}', 'With ginger and a little jaggery'),
  ('marigold', 5, 'Mains', 'Marigold Dal', 310, 'kitchen', 8, 'veg', 1, '{dairy}', 'Black lentils, simmered overnight'),
  ('marigold', 6, 'Mains', 'Butter Paneer', 390, 'kitchen', 12, 'veg', 1, '{dairy,nuts}', 'Tomato, cashew and fenugreek'),
  ('marigold', 7, 'Mains', 'Coastal Fish Curry', 520, 'kitchen', 16, 'non-veg', 3, '{fish,mustard}', 'Kingfish, coconut and kokum'),
  ('marigold', 8, 'Mains', 'Chicken Dum Biryani', 460, 'kitchen', 18, 'non-veg', 2, '{dairy}', 'Sealed with dough, served with raita'),
  ('marigold', 9, 'Mains', 'Garden Vegetable Biryani', 390, 'kitchen', 18, 'veg', 2, '{dairy}', 'Seasonal vegetables, saffron and mint'),
  ('marigold', 10, 'Mains', 'Slow Lamb Korma', 580, 'kitchen', 18, 'non-veg', 2, '{dairy,nuts}', 'Lamb shoulder, almond and cardamom'),
  ('marigold', 11, 'Breads & Rice', 'Butter Naan', 70, 'kitchen', 5, 'veg', 0, '{gluten,dairy}', null),
  ('marigold', 12, 'Breads & Rice', 'Garlic Naan', 85, 'kitchen', 5, 'veg', 0, '{gluten,dairy}', null),
  ('marigold', 13, 'Breads & Rice', 'Cumin Rice', 160, 'kitchen', 6, 'vegan', 0, '{}', null),
  ('marigold', 14, 'Desserts', 'Rose Kulfi', 180, 'dessert', 3, 'veg', 0, '{dairy,nuts}', 'Slow-reduced milk with rose and pistachio'),
  ('marigold', 15, 'Desserts', 'Warm Carrot Halwa', 190, 'dessert', 5, 'veg', 0, '{dairy,nuts}', 'With a spoon of cream'),
  ('marigold', 16, 'Drinks', 'Masala Lemonade', 130, 'bar', 3, 'vegan', 0, '{}', null),
  ('marigold', 17, 'Drinks', 'Mango Lassi', 160, 'bar', 3, 'veg', 0, '{dairy}', null),
  ('marigold', 18, 'Drinks', 'Filter Coffee', 90, 'bar', 4, 'veg', 0, '{dairy}', null),
  ('marigold', 19, 'Drinks', 'Passion Fruit Cooler', 210, 'bar', 4, 'vegan', 0, '{}', null),
  ('saffron', 1, 'Wraps', 'Paneer Street Wrap', 180, 'kitchen', 6, 'veg', 2, '{gluten,dairy}', null),
  ('saffron', 2, 'Wraps', 'Chicken Street Wrap', 210, 'kitchen', 7, 'non-veg', 2, '{gluten}', null),
  ('saffron', 3, 'Bowls', 'Saffron Rice Bowl', 230, 'kitchen', 7, 'veg', 1, '{dairy}', null),
  ('saffron', 4, 'Bowls', 'Tandoori Chicken Bowl', 270, 'kitchen', 8, 'non-veg', 2, '{dairy}', null),
  ('saffron', 5, 'Sides', 'Masala Fries', 120, 'kitchen', 5, 'vegan', 1, '{}', null),
  ('saffron', 6, 'Drinks', 'Mint Buttermilk', 80, 'bar', 2, 'veg', 0, '{dairy}', null)
) dish (house, place, category, name, price, station, minutes, diet, spice, allergens, description);

create temp table seed_houses on commit drop as
select seed.id(restaurant) as restaurant_id, house from (values
  ('marigold kitchen', 'marigold'), ('marigold terrace', 'marigold'),
  ('saffron hq', 'saffron'), ('saffron harbour', 'saffron'), ('saffron station', 'saffron')
) houses (restaurant, house);

insert into menu_categories (id, restaurant_id, name, color, sort_order)
select seed.id('category ' || category || restaurant_id), restaurant_id, category,
  (array['#f97316', '#dc2626', '#ca8a04', '#db2777', '#0ea5e9'])[row_number() over (partition by restaurant_id order by min(place))],
  min(place)
from seed_houses join seed_dishes using (house) group by restaurant_id, category;

insert into menu_items (id, restaurant_id, category_id, item_number, name, description, price, cost_price, tax_rate_id, station,
  prep_minutes, diet_labels, spice_level, allergens, sort_order)
select seed.id('dish ' || name || restaurant_id), restaurant_id, seed.id('category ' || category || restaurant_id),
  (100 + place)::text, name, description, price, round(price * 0.31), seed.id('tax ' || restaurant_id), station,
  minutes, array[diet], spice, allergens, place
from seed_houses join seed_dishes using (house);

insert into modifier_groups (id, restaurant_id, name, min_select, max_select, sort_order)
select seed.id('options ' || name || restaurant_id), restaurant_id, name, least_picks, most_picks, place
from seed_houses, (values ('Spice level', 1, 1, 1), ('Extras', 0, 3, 2)) options (name, least_picks, most_picks, place);
insert into modifiers (id, group_id, restaurant_id, name, price_delta, sort_order)
select seed.id('option ' || name || restaurant_id), seed.id('options ' || options || restaurant_id), restaurant_id, name, price, place
from seed_houses, (values ('Spice level', 'Mild', 0, 1), ('Spice level', 'Medium', 0, 2), ('Spice level', 'Hot', 0, 3),
  ('Extras', 'Extra raita', 40, 1), ('Extras', 'Fried onions', 30, 2)) choice (options, name, price, place);
insert into item_modifier_groups (item_id, group_id, restaurant_id)
select m.id, seed.id('options ' || options || m.restaurant_id), m.restaurant_id
from menu_items m, unnest(array['Spice level', 'Extras']) options
where m.name like '%Biryani' or m.name like '%Curry' or m.name like '%Bowl';
