-- What a new installation starts with: the administrator and one restaurant of his, ready to trade
-- as soon as the first dishes are on the menu.

select seed.account('admin', 'Administrator');
update profiles set platform_role = 'platform_admin' where username = 'admin';

insert into clients (id, name) values (seed.id('client'), 'My company');
insert into restaurants (id, client_id, name, timezone)
values (seed.id('restaurant'), seed.id('client'), 'My restaurant', 'Asia/Kolkata');
select seed.member('admin', seed.id('restaurant'), 'restaurant_admin');

insert into tax_rates (restaurant_id, name, rate, is_default) values (seed.id('restaurant'), 'GST 5%', 5, true);
insert into kitchen_stations (restaurant_id, name, code, icon, color, sort_order, description) values
  (seed.id('restaurant'), 'Hot Kitchen', 'kitchen', '🍳', '#f97316', 1, 'Cook line for hot dishes & mains'),
  (seed.id('restaurant'), 'Bar & Beverages', 'bar', '🍺', '#06b6d4', 2, 'Cocktails, draught beer & drinks'),
  (seed.id('restaurant'), 'Desserts & Bakery', 'dessert', '🍰', '#ec4899', 3, 'Sweets, breads & desserts');

insert into floor_plans (id, restaurant_id, name, layout)
values (seed.id('floor'), seed.id('restaurant'), 'Main Dining', jsonb_build_object('elements', jsonb_build_array(
  jsonb_build_object('id', 'first_door', 'type', 'door', 'x', 40, 'y', 520, 'w', 70, 'h', 40),
  jsonb_build_object('id', 'first_counter', 'type', 'counter', 'label', 'Cashier', 'x', 160, 'y', 500, 'w', 180, 'h', 50),
  jsonb_build_object('id', 'first_pass', 'type', 'kitchen_pass', 'label', 'Kitchen', 'x', 420, 'y', 500, 'w', 220, 'h', 50)
)));
select seed.tables(seed.id('floor'), array['T1', 'T2', 'T3', 'T4'], 'square', 4, 60, 60),
  seed.tables(seed.id('floor'), array['T5', 'T6'], 'rectangle', 6, 60, 270, 160, 90),
  seed.tables(seed.id('floor'), array['T7', 'T8'], 'round', 2, 520, 270);
