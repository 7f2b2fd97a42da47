-- Rooms and tables. Their QR codes are fixed: links to the demo lead to table 1 of Marigold Kitchen.

insert into floor_plans (id, restaurant_id, name, sort_order, layout)
select seed.id('floor ' || restaurant || name), seed.id(restaurant), name, place, jsonb_build_object('elements', elements::jsonb)
from (values
  ('marigold kitchen', 'Main Dining', 0, '[
    {"id": "demo_rug", "type": "shape_rect", "variant": "zone", "color": "wood", "x": 48, "y": 410, "w": 352, "h": 164},
    {"id": "demo_wall_top", "type": "wall", "x": 20, "y": 16, "w": 740, "h": 14},
    {"id": "demo_wall_left", "type": "wall", "x": 20, "y": 16, "w": 14, "h": 688},
    {"id": "demo_wall_right", "type": "wall", "x": 746, "y": 16, "w": 14, "h": 688},
    {"id": "demo_wall_corner", "type": "wall", "x": 20, "y": 690, "w": 34, "h": 14},
    {"id": "demo_wall_bottom", "type": "wall", "x": 144, "y": 690, "w": 616, "h": 14},
    {"id": "demo_window_1", "type": "window", "x": 62, "y": 16, "w": 186, "h": 14, "zIndex": 13},
    {"id": "demo_window_2", "type": "window", "x": 296, "y": 16, "w": 186, "h": 14, "zIndex": 13},
    {"id": "demo_window_3", "type": "window", "x": 530, "y": 16, "w": 186, "h": 14, "zIndex": 13},
    {"id": "demo_door", "type": "door", "variant": "double", "x": 54, "y": 646, "w": 90, "h": 58},
    {"id": "demo_host", "type": "host_stand", "color": "wood", "x": 178, "y": 620, "w": 84, "h": 56},
    {"id": "demo_counter", "type": "counter", "label": "Cashier", "icon": "🧾", "color": "wood", "x": 300, "y": 620, "w": 150, "h": 56},
    {"id": "demo_pass", "type": "kitchen_pass", "label": "Kitchen pass", "icon": "🍳", "x": 496, "y": 640, "w": 236, "h": 50},
    {"id": "demo_plant_1", "type": "plant", "x": 44, "y": 590, "w": 40, "h": 40},
    {"id": "demo_plant_2", "type": "plant", "x": 696, "y": 42, "w": 40, "h": 40}]'),
  ('marigold kitchen', 'Garden', 1, '[
    {"id": "demo_lawn", "type": "shape_rect", "variant": "zone", "color": "emerald", "x": 34, "y": 40, "w": 700, "h": 480, "zIndex": 1},
    {"id": "demo_railing_top", "type": "railing", "x": 24, "y": 24, "w": 720, "h": 12},
    {"id": "demo_railing_left", "type": "railing", "x": 24, "y": 24, "w": 12, "h": 500},
    {"id": "demo_railing_right", "type": "railing", "x": 732, "y": 24, "w": 12, "h": 500},
    {"id": "demo_wall", "type": "wall", "label": "To the dining room", "x": 24, "y": 524, "w": 720, "h": 24},
    {"id": "demo_bar", "type": "bar", "label": "Garden bar", "color": "wood", "x": 52, "y": 430, "w": 250, "h": 80},
    {"id": "demo_plant_1", "type": "plant", "x": 330, "y": 460, "w": 44, "h": 44},
    {"id": "demo_plant_2", "type": "plant", "x": 674, "y": 460, "w": 44, "h": 44},
    {"id": "demo_plant_3", "type": "plant", "x": 674, "y": 230, "w": 44, "h": 44}]'),
  ('marigold terrace', 'Terrace', 0, '[
    {"id": "demo_railing", "type": "railing", "x": 24, "y": 24, "w": 560, "h": 12},
    {"id": "demo_plant_1", "type": "plant", "x": 40, "y": 440, "w": 44, "h": 44},
    {"id": "demo_plant_2", "type": "plant", "x": 520, "y": 440, "w": 44, "h": 44}]'),
  ('greenfield', 'Orchard', 0, '[
    {"id": "demo_lawn", "type": "shape_rect", "variant": "zone", "color": "emerald", "x": 34, "y": 50, "w": 560, "h": 180, "zIndex": 1},
    {"id": "demo_counter", "type": "counter", "label": "Juice counter", "icon": "🍉", "color": "wood", "x": 60, "y": 290, "w": 320, "h": 60},
    {"id": "demo_plant_1", "type": "plant", "x": 520, "y": 300, "w": 44, "h": 44}]'),
  ('saffron harbour', 'Main Dining', 0, '[
    {"id": "demo_window", "type": "window", "x": 24, "y": 20, "w": 560, "h": 14},
    {"id": "demo_counter", "type": "counter", "label": "Order here", "icon": "🧾", "color": "wood", "x": 60, "y": 450, "w": 320, "h": 60}]'),
  ('saffron station', 'Main Dining', 0, '[
    {"id": "demo_window", "type": "window", "x": 24, "y": 20, "w": 560, "h": 14},
    {"id": "demo_counter", "type": "counter", "label": "Order here", "icon": "🧾", "color": "wood", "x": 60, "y": 450, "w": 320, "h": 60}]')
) plan (restaurant, name, place, elements);

select
  seed.tables(main, array['1', '2', '3', '4', '5'], 'square', 4, 60, 60, p_token => 'demo-local-table-'),
  seed.tables(main, array['6', '7', '8'], 'rectangle', 6, 60, 250, 170, 90, 'demo-local-table-'),
  seed.tables(main, array['9', '10', '11', '12'], 'round', 2, 60, 440, p_token => 'demo-local-table-'),
  seed.tables(garden, array['G1', 'G2', 'G3', 'G4'], 'round', 4, 60, 90, p_token => 'demo-local-table-'),
  seed.tables(garden, array['G5', 'G6'], 'rectangle', 8, 60, 300, 180, 90, 'demo-local-table-')
from (select seed.id('floor marigold kitchenMain Dining') as main, seed.id('floor marigold kitchenGarden') as garden) plans;
select seed.tables(seed.id('floor marigold terraceTerrace'), array['1', '2', '3', '4', '5', '6'], 'square', 4, 60, 90, p_token => 'demo-local-terrace-'),
  seed.tables(seed.id('floor greenfieldOrchard'), array['1', '2', '3'], 'round', 4, 60, 90, p_token => 'demo-local-farm-'),
  seed.tables(seed.id('floor saffron harbourMain Dining'), array['1', '2', '3', '4', '5', '6'], 'square', 4, 60, 90, p_token => 'demo-local-harbour-'),
  seed.tables(seed.id('floor saffron stationMain Dining'), array['1', '2', '3', '4'], 'square', 4, 60, 90, p_token => 'demo-local-station-');

-- The tables of each room stand as a host would place them, not in one line.
update dining_tables set x = place.x, y = place.y, w = place.w, h = place.h, rotation = place.rotation
from (values
  ('Main Dining', '1', 74, 84, 92, 92, 0), ('Main Dining', '2', 242, 84, 92, 92, 0),
  ('Main Dining', '3', 410, 84, 92, 92, 0), ('Main Dining', '4', 578, 84, 92, 92, 0),
  ('Main Dining', '5', 452, 446, 92, 92, 0), ('Main Dining', '6', 74, 262, 160, 92, 0),
  ('Main Dining', '7', 300, 262, 160, 92, 0), ('Main Dining', '8', 556, 304, 160, 92, 90),
  ('Main Dining', '9', 70, 450, 84, 84, 0), ('Main Dining', '10', 182, 450, 84, 84, 0),
  ('Main Dining', '11', 294, 450, 84, 84, 0), ('Main Dining', '12', 624, 490, 84, 84, 0),
  ('Garden', 'G1', 82, 84, 96, 96, 0), ('Garden', 'G2', 246, 84, 96, 96, 0),
  ('Garden', 'G3', 410, 84, 96, 96, 0), ('Garden', 'G4', 574, 84, 96, 96, 0),
  ('Garden', 'G5', 92, 272, 180, 92, 0), ('Garden', 'G6', 400, 272, 180, 92, 0),
  ('Terrace', '1', 64, 84, 92, 92, 0), ('Terrace', '2', 240, 84, 92, 92, 0), ('Terrace', '3', 416, 84, 92, 92, 0),
  ('Terrace', '4', 64, 272, 92, 92, 0), ('Terrace', '5', 240, 272, 92, 92, 0), ('Terrace', '6', 416, 272, 92, 92, 0)
) place (plan, label, x, y, w, h, rotation)
join floor_plans plan on plan.name = place.plan
  and plan.restaurant_id in (seed.id('marigold kitchen'), seed.id('marigold terrace'))
where floor_plan_id = plan.id and dining_tables.label = place.label;
update dining_tables set x = 64 + 176 * ((label::integer - 1) % 3), y = 84 + 188 * ((label::integer - 1) / 3), w = 92, h = 92
where restaurant_id in (seed.id('saffron harbour'), seed.id('saffron station'));
