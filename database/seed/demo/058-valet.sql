-- Where guests' cars stand. At Marigold Kitchen, who dines has his there this evening, and one guest waits for his.

insert into valet_zones (id, restaurant_id, name, tone, capacity, sort_order)
select seed.id('valet zone ' || name), seed.id('marigold kitchen'), name, tone, capacity, place
from (values ('Front Porch', 'warning', 4, 1), ('Lot A', 'primary', 8, 2), ('Banyan Street', 'success', 15, 3))
  zone (name, tone, capacity, place);

insert into valet_bays (id, restaurant_id, zone_id, label, sort_order)
select seed.id('valet bay ' || prefix || n), seed.id('marigold kitchen'), seed.id('valet zone ' || zone),
  prefix || lpad(n::text, 2, '0'), n
from (values ('Front Porch', 'VIP-', 4), ('Lot A', 'Lot A - ', 8)) bays (zone, prefix, count), generate_series(1, count) n;

-- The other houses have a few places of their own.
insert into valet_zones (id, restaurant_id, name, tone, capacity, sort_order)
select seed.id('valet zone ' || zone.name || r.id), r.id, zone.name, tone, capacity, place
from restaurants r, (values ('Front Porch', 'warning', 3, 1), ('Lot A', 'primary', 4, 2), ('Lot B', 'success', 2, 3)) zone (name, tone, capacity, place)
where account_type <> 'franchise_company' and r.id <> seed.id('marigold kitchen');
insert into valet_bays (restaurant_id, zone_id, label, sort_order)
select restaurant_id, id, case name when 'Front Porch' then 'VIP-' else name || ' - ' end || lpad(n::text, 2, '0'), n
from valet_zones, generate_series(1, capacity) n where restaurant_id <> seed.id('marigold kitchen');

insert into valet_tickets (id, restaurant_id, tag_number, license_plate, car_make, car_model, car_color, parking_spot, bay_id,
  zone_id, table_id, customer_id, customer_name, customer_phone, customer_email, status, condition_notes, sms_status, sms_sent_at,
  created_at, retrieval_requested_at, ready_at, completed_at, updated_at, access_token)
select seed.id('valet ' || tag), seed.id('marigold kitchen'), 'VP-' || tag, plate, make, model, colour, spot, b.id,
  coalesce(b.zone_id, z.id), t.id, c.id, guest, c.phone, c.email, car.status, car.notes,
  case when c.id is null then 'paper_tag_only' else 'sent' end, case when c.id is not null then arrived end,
  arrived, now() - make_interval(mins => called), now() - make_interval(mins => ready),
  case car.status when 'completed' then now() - make_interval(mins => ready - 2) end, now() - make_interval(mins => coalesce(ready, called, came)),
  -- The demo's guest finds his car under this link.
  'demo-local-valet' || case when tag <> 103 then '-' || tag else '' end
from (values
  (101, 'KA 05 MN 2281', 'Hyundai', 'Creta', 'Silver', 'Lot A - 01', 'Jaya L.', null, 'completed', 190, 52, 47, 'Clean / No Damage'),
  (102, 'KA 03 HB 7719', 'Maruti Suzuki', 'Baleno', 'Blue', 'Banyan Street', null, null, 'completed', 140, 34, 28, 'Left Door Ding'),
  (103, 'KA 01 MJ 4521', 'Volvo', 'XC60', 'Black', 'VIP-01', 'Asha R.', '2', 'parked', 64, null, null, 'Clean / No Damage'),
  (104, 'KA 51 MD 0908', 'Toyota', 'Innova', 'White', 'VIP-02', 'Kiran B.', '6', 'retrieval_requested', 43, 2, null, 'Rear Bumper Scuff · Child seat in the back'),
  (105, 'TN 09 CX 1207', 'Tata', 'Nexon', 'Red', 'Lot A - 03', 'Pia W.', null, 'in_transit', 88, 5, null, 'Clean / No Damage'),
  (106, 'KA 04 ZA 6644', 'BMW', '3 Series', 'White', 'VIP-04', 'Manav J.', null, 'ready_at_door', 97, 9, 1, 'Alloy Rim Scuff'),
  (107, 'MH 12 RT 3090', 'Audi', 'Q5', 'Gray', 'Lot A - 04', 'Bela M.', 'G1', 'parked', 15, null, null, 'Clean / No Damage'),
  (108, 'KA 02 EE 5150', 'Hyundai', 'i20', 'Red', 'Banyan Street', null, null, 'parked', 31, null, null, 'Windshield Chip'),
  (109, 'DL 8C AF 3316', 'Mercedes-Benz', 'C-Class', 'Black', null, null, null, 'requested', 1, null, null, 'Clean / No Damage')
) car (tag, plate, make, model, colour, spot, guest, at_table, status, came, called, ready, notes)
cross join lateral (select now() - make_interval(mins => came) as arrived) times
left join valet_bays b on b.restaurant_id = seed.id('marigold kitchen') and b.label = spot
left join valet_zones z on z.restaurant_id = seed.id('marigold kitchen') and z.name = spot
left join dining_tables t on t.restaurant_id = seed.id('marigold kitchen') and t.label = at_table
left join customers c on c.restaurant_id = seed.id('marigold kitchen') and c.name = guest;

insert into valet_counters values (seed.id('marigold kitchen'), 109);
