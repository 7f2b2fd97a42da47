-- What a new installation starts with: one restaurant, ready to trade as soon as the first dishes are
-- on the menu, its owner, and the administrator of the whole installation.

select seed.account('owner', 'Owner'), seed.account('admin', 'Administrator');
update profiles set platform_role = 'platform_admin' where username = 'admin';

insert into clients (id, name) values (seed.id('client'), 'My company');
-- The assistant asks its owner what it is called, where it stands and how it works.
insert into restaurants (id, client_id, name, settings)
values (seed.id('restaurant'), seed.id('client'), 'My restaurant',
  '{"onboarding": {"status": "pending", "required": true}}');
select seed.member('owner', seed.id('restaurant'), 'restaurant_admin');

insert into kitchen_stations (restaurant_id, name, code, icon, color, sort_order, description) values
  (seed.id('restaurant'), 'Hot Kitchen', 'kitchen', '🍳', '#f97316', 1, 'Cook line for hot dishes & mains'),
  (seed.id('restaurant'), 'Bar & Beverages', 'bar', '🍺', '#06b6d4', 2, 'Cocktails, draught beer & drinks');
insert into floor_plans (restaurant_id, name) values (seed.id('restaurant'), 'Main Dining');
