-- Rooms and tables. Their QR codes are fixed: links to the demo lead to table 1 of Marigold Kitchen.

insert into floor_plans (id, restaurant_id, name, sort_order, layout)
select seed.id('floor ' || restaurant || name), seed.id(restaurant), name, place, jsonb_build_object('elements', elements::jsonb)
from (values
  ('marigold kitchen', 'Main Dining', 0, '[
    {"id": "demo_door", "type": "door", "variant": "double", "x": 40, "y": 640, "w": 90, "h": 50},
    {"id": "demo_host", "type": "host_stand", "x": 170, "y": 630, "w": 90, "h": 60},
    {"id": "demo_counter", "type": "counter", "label": "Cashier", "x": 330, "y": 640, "w": 180, "h": 50},
    {"id": "demo_pass", "type": "kitchen_pass", "label": "Kitchen pass", "x": 600, "y": 640, "w": 260, "h": 50},
    {"id": "demo_plant", "type": "plant", "x": 880, "y": 60, "w": 50, "h": 50}]'),
  ('marigold kitchen', 'Garden', 1, '[
    {"id": "demo_railing", "type": "railing", "x": 40, "y": 30, "w": 760, "h": 14},
    {"id": "demo_bar", "type": "bar", "label": "Garden bar", "x": 560, "y": 330, "w": 240, "h": 60}]'),
  ('marigold terrace', 'Terrace', 0, '[{"id": "demo_railing", "type": "railing", "x": 40, "y": 30, "w": 760, "h": 14}]'),
  ('saffron harbour', 'Main Dining', 0, '[{"id": "demo_counter", "type": "counter", "label": "Order here", "x": 60, "y": 420, "w": 320, "h": 60}]'),
  ('saffron station', 'Main Dining', 0, '[{"id": "demo_counter", "type": "counter", "label": "Order here", "x": 60, "y": 420, "w": 320, "h": 60}]')
) plan (restaurant, name, place, elements);

select
  seed.tables(main, array['1', '2', '3', '4', '5'], 'square', 4, 60, 60, p_token => 'demo-local-table-'),
  seed.tables(main, array['6', '7', '8'], 'rectangle', 6, 60, 250, 170, 90, 'demo-local-table-'),
  seed.tables(main, array['9', '10', '11', '12'], 'round', 2, 60, 440, p_token => 'demo-local-table-'),
  seed.tables(garden, array['G1', 'G2', 'G3', 'G4'], 'round', 4, 60, 90, p_token => 'demo-local-table-'),
  seed.tables(garden, array['G5', 'G6'], 'rectangle', 8, 60, 300, 180, 90, 'demo-local-table-')
from (select seed.id('floor marigold kitchenMain Dining') as main, seed.id('floor marigold kitchenGarden') as garden) plans;
select seed.tables(seed.id('floor marigold terraceTerrace'), array['1', '2', '3', '4', '5', '6'], 'square', 4, 60, 90, p_token => 'demo-local-terrace-'),
  seed.tables(seed.id('floor saffron harbourMain Dining'), array['1', '2', '3', '4', '5', '6'], 'square', 4, 60, 90, p_token => 'demo-local-harbour-'),
  seed.tables(seed.id('floor saffron stationMain Dining'), array['1', '2', '3', '4'], 'square', 4, 60, 90, p_token => 'demo-local-station-');
