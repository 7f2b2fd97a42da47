-- Where the demo's dishes are cooked, and the printers that stand there.

insert into printers (id, restaurant_id, name, ip_address)
select seed.id('printer ' || name || restaurant), seed.id(restaurant), name, ip_address
from (values ('Hot line printer', '192.0.2.41'), ('Bar printer', '192.0.2.42')) printer (name, ip_address),
  unnest(array['marigold kitchen', 'marigold terrace', 'saffron harbour', 'saffron station', 'greenfield']) restaurant;

insert into kitchen_stations (id, restaurant_id, name, code, icon, color, sort_order, description, assigned_printer_ids)
select seed.id('station ' || code || restaurant), seed.id(restaurant), name, code, icon, color, place, description,
  array_remove(array[seed.id('printer ' || printer || restaurant)], null)
from (values
  (1, 'kitchen', 'Hot Kitchen', '🍳', '#f97316', 'Cook line for hot dishes & mains', 'Hot line printer'),
  (2, 'bar', 'Bar & Beverages', '🍺', '#06b6d4', 'Cocktails, draught beer & drinks', 'Bar printer'),
  (3, 'dessert', 'Desserts & Bakery', '🍰', '#ec4899', 'Sweets, breads & desserts', null)
) station (place, code, name, icon, color, description, printer),
  unnest(array['marigold kitchen', 'marigold terrace', 'saffron harbour', 'saffron station', 'greenfield']) restaurant;
