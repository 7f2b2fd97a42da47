-- Whom restaurants buy their daily goods from. One more seller waits for the platform's answer.

select seed.account(username, full_name) from (values
  ('demo.dairy', 'Harpreet Dhillonkar'), ('demo.spices', 'Yusuf Malabarkar'), ('demo.packaging', 'Anita Kulkarnekar'),
  ('demo.fish', 'Rosa Fernandekar')
) people (username, full_name);

insert into grocery_sellers (id, user_id, business_name, category, description, phone, email, address, latitude, longitude,
  service_radius_km, lead_time_hours, delivery_fee_cents, free_delivery_above_cents, payout_upi_id, payout_bank_name,
  payout_account_no, status, rating, review_count, created_at)
select seed.id('seller ' || key), seed.id('account ' || username), name, category, about, phone, key || '@supplies.example',
  address, lat, lng, radius, lead, fee * 100, free_above * 100, upi, bank, account, status, rating, reviews,
  now() - make_interval(days => days)
from (values
  ('greenfield', 'demo.seller', 'Greenfield Farms', 'produce', 'Vegetables and fruit, picked the evening before they are delivered.',
    '+91 00000 00601', '5 Orchard Road, Devanahalli', 13.2437, 77.7172, 60, 12, 150, 3000, 'greenfield@examplebank', null, null,
    'approved', 4.7, 132, 400),
  ('amrit', 'demo.dairy', 'Amrit Dairy', 'dairy', 'Milk, paneer and butter from forty small farms, chilled to your door.',
    '+91 00000 00611', '21 Canal Road, Bengaluru', 12.9352, 77.6245, 30, 12, 100, 2500, null, 'Example Bank', '000123456789 / EXAM0000001',
    'approved', 4.9, 87, 310),
  ('malabar', 'demo.spices', 'Malabar Spice House', 'spices', 'Whole and ground spices, roasted every week.',
    '+91 00000 00612', '9 Harbour Street, Kochi', 9.9658, 76.2421, 1500, 48, 200, 5000, 'malabar@examplebank', null, null,
    'approved', 4.8, 214, 520),
  ('leafpack', 'demo.packaging', 'Leafpack', 'packaging', 'Boxes and bowls of sugarcane and areca leaf.',
    '+91 00000 00613', '44 Mill Road, Bengaluru', 13.0104, 77.5512, 1000, 24, 120, 4000, 'leafpack@examplebank', null, null,
    'approved', 4.5, 41, 180),
  ('coastal', 'demo.fish', 'Coastal Catch', 'meat', 'Fish and prawns from the morning''s boats.',
    '+91 00000 00614', '2 Jetty Lane, Mangaluru', 12.8698, 74.8431, 80, 12, 250, 6000, null, null, null,
    'pending_approval', null, 0, 1)
) seller (key, username, name, category, about, phone, address, lat, lng, radius, lead, fee, free_above, upi, bank, account,
  status, rating, reviews, days);

insert into grocery_products (id, seller_id, name, category, price_cents, unit, min_order_qty, stock_qty, organic, active,
  description, created_at)
select seed.id('product ' || seller || name), seed.id('seller ' || seller), name, category, (price * 100)::bigint, unit, least_order,
  stock, organic, active, about, now() - make_interval(days => 100 - place)
from (values
  (1, 'greenfield', 'Vine tomatoes', 'vegetables', 38, 'kg', 5, 240, false, true, 'Firm and red, for gravies and salads.'),
  (2, 'greenfield', 'Red onions', 'vegetables', 32, 'kg', 10, 600, false, true, 'Dry-cured, keep for three weeks.'),
  (3, 'greenfield', 'Potatoes', 'vegetables', 28, 'kg', 10, 800, false, true, 'Low in sugar: they fry pale and crisp.'),
  (4, 'greenfield', 'Baby spinach', 'vegetables', 62.5, 'kg', 2, 36, true, true, 'Washed twice, packed in bags of 500 g.'),
  (5, 'greenfield', 'Green chillies', 'vegetables', 74, 'kg', 1, 25, false, true, null),
  (6, 'greenfield', 'Coriander', 'vegetables', 12, 'bunch', 10, 150, true, true, 'With roots, so that it stays fresh for two days.'),
  (7, 'greenfield', 'Nagpur oranges', 'fruits', 85, 'kg', 5, 120, false, true, 'For juice: thin skin, few seeds.'),
  (8, 'greenfield', 'Alphonso mangoes', 'fruits', 960, 'crate', 1, 0, false, false, 'Back in April.'),
  (9, 'greenfield', 'Limes', 'fruits', 6, 'piece', 50, 900, false, true, null),
  (10, 'amrit', 'Full-cream milk', 'dairy', 64, 'litre', 10, 400, false, true, 'Pasteurised, in cans of 10 litres.'),
  (11, 'amrit', 'Malai paneer', 'dairy', 340, 'kg', 2, 60, false, true, 'Pressed this morning; soft enough for tikka.'),
  (12, 'amrit', 'Unsalted butter', 'dairy', 520, 'kg', 1, 45, false, true, null),
  (13, 'amrit', 'Set curd', 'dairy', 78, 'kg', 5, 110, true, true, 'In clay pots of 5 kg; bring the last one back.'),
  (14, 'malabar', 'Green cardamom, 8 mm', 'spices', 2850, 'kg', 0.5, 18, false, true, 'Bold and green, of this season.'),
  (15, 'malabar', 'Black pepper', 'spices', 690, 'kg', 1, null, true, true, null),
  (16, 'malabar', 'House garam masala', 'spices', 880, 'kg', 1, 40, false, true, 'Eleven spices, roasted and ground to order.'),
  (17, 'malabar', 'Aged basmati rice', 'grains', 142, 'kg', 25, 1500, false, true, 'Two years old, in sacks of 25 kg.'),
  (18, 'leafpack', 'Sugarcane meal box, 3 parts', 'packaging', 9.8, 'piece', 100, 6000, false, true, 'Holds hot gravy for two hours.'),
  (19, 'leafpack', 'Areca leaf bowl', 'packaging', 4.25, 'piece', 200, null, false, true, null),
  (20, 'leafpack', 'Paper carry bag', 'packaging', 7.5, 'piece', 100, 3500, false, true, 'Carries 6 kg.'),
  (21, 'coastal', 'Seer fish steaks', 'seafood', 780, 'kg', 2, 30, false, true, 'Cleaned and cut 2 cm thick.'),
  (22, 'coastal', 'Tiger prawns', 'seafood', 920, 'kg', 2, 25, false, true, null)
) product (place, seller, name, category, price, unit, least_order, stock, organic, active, about);

update grocery_products set image_url = '/demo-images/' || regexp_replace(lower(name), '[^a-z0-9]+', '-', 'g') || '.webp';

-- What the Marigold restaurants have ordered, by the same way as everybody. Each line: how long ago, who, how he pays,
-- what, and how far it has come.
create function seed.groceries(p_hours numeric, p_buyer text, p_method text, p_goods jsonb, p_status text) returns void
language plpgsql as $$
declare
  v_buyer uuid := seed.id('account ' || p_buyer);
  v_cart jsonb := jsonb_build_object('delivery_address', '14 Lakeside Road, Bengaluru, back entrance', 'payment_method', p_method,
    'buyer_phone', '+91 00000 00701', 'buyer_email', 'kitchen@marigold.example', 'groups', (
      select jsonb_agg(jsonb_build_object('items', jsonb_build_array(jsonb_build_object(
        'product_id', p.id, 'qty', (p_goods ->> p.name)::numeric))))
      from grocery_products p where p_goods ? p.name));
  v_placed jsonb := price_market_purchase_grocery_cart(v_cart, v_buyer) -> 'payload';
begin
  perform complete_market_purchase_grocery_cart(v_placed, v_buyer, jsonb_build_object('provider', p_method));
  update marketplace_transactions t set created_at = t.created_at - make_interval(mins => (p_hours * 60)::integer)
  from grocery_orders o where o.order_no = t.reference_id and o.checkout_group_id = (v_placed ->> 'checkout_id')::uuid;
  update grocery_orders set status = p_status, created_at = created_at - make_interval(mins => (p_hours * 60)::integer),
    expected_delivery_at = expected_delivery_at - make_interval(mins => (p_hours * 60)::integer),
    carrier_name = case when p_status in ('out_for_delivery', 'delivered') then 'Own cold van' end,
    tracking_no = case when p_status in ('out_for_delivery', 'delivered') then 'TRK-' || right(order_no, 6) end
  where checkout_group_id = (v_placed ->> 'checkout_id')::uuid;
end $$;

update profiles set preferences = preferences || jsonb_build_object('last_restaurant', seed.id('marigold kitchen'))
where username in ('demo.owner', 'demo.manager');
select seed.groceries(hours, buyer, method, goods::jsonb, status) from (values
  (260.0, 'demo.manager', 'upi', '{"Vine tomatoes": 20, "Red onions": 40, "Malai paneer": 8, "Full-cream milk": 40}', 'delivered'),
  (170.5, 'demo.owner', 'bank_escrow', '{"Aged basmati rice": 75, "House garam masala": 2, "Green cardamom, 8 mm": 0.5}', 'delivered'),
  (92.0, 'demo.manager', 'upi', '{"Potatoes": 50, "Vine tomatoes": 25, "Coriander": 20, "Unsalted butter": 6}', 'delivered'),
  (21.0, 'demo.owner', 'card', '{"Sugarcane meal box, 3 parts": 500, "Paper carry bag": 300}', 'out_for_delivery'),
  (4.5, 'demo.manager', 'upi', '{"Baby spinach": 4, "Green chillies": 2, "Limes": 100, "Malai paneer": 6}', 'packed'),
  (0.6, 'demo.owner', 'upi', '{"Red onions": 30, "Nagpur oranges": 10, "Set curd": 10}', 'confirmed')
) ordered (hours, buyer, method, goods, status);
