-- The demo's businesses: a restaurant with its sister, a chain with two outlets, and a wholesale seller.

insert into clients (id, name) values
  (seed.id('client marigold'), 'Marigold Hospitality'),
  (seed.id('client saffron'), 'Saffron Street Foods'),
  (seed.id('client greenfield'), 'Greenfield Farms');

insert into brands (id, client_id, name) values
  (seed.id('brand marigold'), seed.id('client marigold'), 'Marigold'),
  (seed.id('brand saffron'), seed.id('client saffron'), 'Saffron Street');

insert into restaurants (id, client_id, brand_id, name, legal_name, account_type, parent_franchise_id, address, lat, lng,
  timezone, is_demo, settings, franchise_policies)
select seed.id(key), seed.id('client ' || client), seed.id('brand ' || brand), name, legal_name, account_type,
  seed.id(parent), address, lat, lng, 'Asia/Kolkata', true, settings::jsonb,
  case when parent is not null then jsonb_build_object('_joined_on', current_date - 28) end
from (values
  ('marigold kitchen', 'marigold', 'marigold', 'Marigold Kitchen', 'Marigold Hospitality LLP', 'restaurant', null,
    '14 Lakeside Road, Bengaluru', 12.9716, 77.5946, '{"inventory_enabled": true}'),
  ('marigold terrace', 'marigold', 'marigold', 'Marigold Terrace', 'Marigold Hospitality LLP', 'restaurant', null,
    '3 Hill View, Bengaluru', 12.9822, 77.6081, '{"inventory_enabled": true}'),
  ('saffron hq', 'saffron', 'saffron', 'Saffron Street HQ', 'Saffron Street Foods Pvt Ltd', 'franchise_company', null,
    '200 Mill Lane, Pune', 18.5204, 73.8567, '{}'),
  ('saffron harbour', 'saffron', 'saffron', 'Saffron Street Harbour', 'Harbour Dining LLP', 'franchisee', 'saffron hq',
    '8 Harbour Walk, Mumbai', 18.9543, 72.8496, '{"inventory_enabled": true}'),
  ('saffron station', 'saffron', 'saffron', 'Saffron Street Station', 'Platform Meals LLP', 'franchisee', 'saffron hq',
    '1 Station Square, Pune', 18.5289, 73.8744, '{"inventory_enabled": true}'),
  ('greenfield', 'greenfield', null, 'Greenfield Farm Shop', 'Greenfield Farms LLP', 'restaurant', null,
    '5 Orchard Road, Devanahalli', 13.2437, 77.7172, '{}')
) venue (key, client, brand, name, legal_name, account_type, parent, address, lat, lng, settings);

-- They have traded for a while, each under its own tax number.
update restaurants r set created_at = now() - make_interval(days => age), updated_at = now() - interval '9 days',
  settings = settings || jsonb_build_object('receipt', jsonb_build_object('tax_id', tax_id))
from (values
  ('marigold kitchen', 1900, '29AAAFM0014L1Z0'), ('marigold terrace', 820, '29AAAFM0014L2Z9'), ('saffron hq', 1400, '27AAACS0200F1Z0'),
  ('saffron harbour', 410, '27AAAFH0008D1Z0'), ('saffron station', 290, '27AAAFP0001M1Z0'), ('greenfield', 400, '27AAAFG0005R1Z0')
) since (key, age, tax_id)
where r.id = seed.id(key);
update clients c set created_at = (select min(created_at) from restaurants where client_id = c.id),
  kind = case when id = seed.id('client saffron') then 'franchise_company' else kind end;
update brands b set created_at = (select min(created_at) from restaurants where brand_id = b.id);

insert into tax_rates (id, restaurant_id, name, rate, is_default)
select seed.id('tax ' || id), id, 'GST 5%', 5, true from restaurants;
