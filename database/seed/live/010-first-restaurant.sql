-- What a new installation starts with: one restaurant, ready to trade as soon as the first dishes are
-- on the menu, its owner, and the administrator of the whole installation.

select seed.account('owner', 'Owner'), seed.account('admin', 'Administrator');
update profiles set platform_role = 'platform_admin' where username = 'admin';

insert into clients (id, name) values (seed.id('client'), 'My company');
insert into restaurants (id, client_id, name, timezone)
values (seed.id('restaurant'), seed.id('client'), 'My restaurant', 'Asia/Kolkata');
select seed.member('owner', seed.id('restaurant'), 'restaurant_admin');

insert into tax_rates (restaurant_id, name, rate, is_default) values (seed.id('restaurant'), 'GST 5%', 5, true);
insert into kitchen_stations (restaurant_id, name, code, icon, color, sort_order, description) values
  (seed.id('restaurant'), 'Hot Kitchen', 'kitchen', '🍳', '#f97316', 1, 'Cook line for hot dishes & mains'),
  (seed.id('restaurant'), 'Bar & Beverages', 'bar', '🍺', '#06b6d4', 2, 'Cocktails, draught beer & drinks'),
  (seed.id('restaurant'), 'Desserts & Bakery', 'dessert', '🍰', '#ec4899', 3, 'Sweets, breads & desserts');

insert into floor_plans (id, restaurant_id, name, layout)
values (seed.id('floor'), seed.id('restaurant'), 'Main Dining', jsonb_build_object('elements', '[
  {"id": "first_wall", "type": "wall", "x": 20, "y": 16, "w": 832, "h": 14},
  {"id": "first_window_1", "type": "window", "x": 70, "y": 16, "w": 250, "h": 14, "zIndex": 13},
  {"id": "first_window_2", "type": "window", "x": 552, "y": 16, "w": 250, "h": 14, "zIndex": 13},
  {"id": "first_door", "type": "door", "variant": "double", "x": 54, "y": 444, "w": 90, "h": 58},
  {"id": "first_counter", "type": "counter", "label": "Cashier", "icon": "🧾", "color": "wood", "x": 200, "y": 440, "w": 180, "h": 56},
  {"id": "first_pass", "type": "kitchen_pass", "label": "Kitchen", "icon": "🍳", "x": 460, "y": 446, "w": 260, "h": 50}
]'::jsonb));
select seed.tables(seed.id('floor'), array['T1', 'T2', 'T3', 'T4'], 'square', 4, 74, 84),
  seed.tables(seed.id('floor'), array['T5', 'T6'], 'rectangle', 6, 74, 272, 160, 90),
  seed.tables(seed.id('floor'), array['T7', 'T8'], 'round', 2, 540, 272);
