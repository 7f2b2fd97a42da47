-- How Saffron Street leads its two outlets: contracts, supplies, standards, campaigns.

create table seed.chain as
select seed.id('saffron hq') as hq, seed.id('saffron harbour') as harbour, seed.id('saffron station') as station;
select seed.act_as('demo.franchisor');

update restaurants o set franchise_code = code, territory_name = territory,
  franchise_policies = coalesce(o.franchise_policies, '{}') || jsonb_build_object('ownership_model', model, 'store_format', format),
  franchise_contract = coalesce(o.franchise_contract, '{}') || jsonb_build_object('royalty_percent', 6,
    'marketing_fund_percent', 2, 'fixed_monthly_fee', 5000, 'per_order_fee', 0, 'minimum_guarantee', 6000,
    'credit_limit', 250000, 'contract_status', 'active', 'owner_name', owner, 'terms_since', o.franchise_policies -> '_joined_on')
from (values
  ('saffron harbour', 'SAF-MUM-01', 'Harbour, Mumbai', 'FOFO', 'flagship_dinein', 'Farah Merchantkar'),
  ('saffron station', 'SAF-PUN-02', 'Station, Pune', 'FOFO', 'qsr_counter', 'Platform Meals LLP')
) deal (key, code, territory, model, format, owner)
where o.id = seed.id(key);

-- The outlets' dishes are the head office's: its next push changes them, and adds none a second time.
update menu_items own set hq_item_id = above.id, hq_price = own.price
from seed.chain c, menu_items above
where above.restaurant_id = c.hq and own.restaurant_id in (c.harbour, c.station) and own.name = above.name;

insert into franchise_catalog_items (id, franchisor_id, sku, name, category, unit, pack_size_label, transfer_price,
  production_cost, tax_rate, min_order_qty, hq_stock_qty, is_mandatory_from_hq)
select seed.id('sku ' || sku), hq, sku, name, category, unit, pack, price, cost, tax, least_order, stock, mandatory
from seed.chain, (values
  ('SPC-01', 'Street chaat masala', 'ingredient', 'kg', 'Bag of 1 kg', 640, 410, 5, 2, 180, true),
  ('SAU-02', 'Tamarind chutney base', 'ingredient', 'kg', 'Bucket of 5 kg', 220, 138, 5, 5, 240, true),
  ('PAT-03', 'Frozen potato fritter mix', 'semi_finished', 'kg', 'Case of 10 kg', 190, 121, 5, 10, 320, true),
  ('BOX-04', 'Printed meal boxes', 'packaging', 'pack', 'Pack of 100', 780, 520, 12, 1, 96, true),
  ('BAG-05', 'Carry bags with seal', 'packaging', 'pack', 'Pack of 200', 560, 375, 12, 1, 140, false),
  ('UNI-06', 'Crew apron and cap', 'beverage_merch', 'set', 'One size', 450, 290, 12, 1, 60, false),
  ('FRY-07', 'Double fryer, 2 × 10 l', 'store_asset', 'unit', null, 46500, 38000, 18, 1, 3, false),
  ('SCO-08', 'Portion scoop 80 g', 'equipment', 'unit', null, 240, 150, 18, 2, 75, false)
) item (sku, name, category, unit, pack, price, cost, tax, least_order, stock, mandatory);

-- What two dishes are made of, and where each part is bought.
insert into franchise_bom_recipes (id, franchisor_id, menu_item_id, dish_name_match, code, name, bom_type, output_qty, output_unit,
  labor_overhead_cost, total_component_cost, unit_production_cost, prep_instructions)
select seed.id('bom ' || code), hq, (select m.id from menu_items m where m.restaurant_id = hq and m.name = dish), dish, code, dish,
  'outlet_menu_dish', 1, 'portion', 8, cost, cost + 8, prep
from seed.chain, (values
  ('BOM-VADA', 'Vada Pav', 14.9, 'Fry at 178 °C for four minutes and serve at once.'),
  ('BOM-BHEL', 'Bhel Puri', 21.6, 'Toss to order: it turns soft within five minutes.')
) recipe (code, dish, cost, prep);
insert into franchise_bom_components (bom_id, component_type, source_type, catalog_item_id, sku, approved_supplier_name,
  approved_supplier_contact, component_name, qty_required, unit, unit_cost, wastage_percent, sort_order)
select seed.id('bom ' || code), kind, source, case when source = 'hq' then seed.id('sku ' || sku) end, sku, vendor, contact, name, qty, unit,
  cost, 2, place
from (values
  ('BOM-VADA', 1, 'sub_recipe', 'hq', 'PAT-03', null, null, 'Frozen potato fritter mix', 0.06, 'kg', 190),
  ('BOM-VADA', 2, 'raw_ingredient', 'approved_supplier', 'PAV-21', 'Lakeside Bakers', 'orders@lakeside.example', 'Pav buns', 1, 'pcs', 3.2),
  ('BOM-BHEL', 1, 'raw_ingredient', 'hq', 'SAU-02', null, null, 'Tamarind chutney base', 0.05, 'kg', 220),
  ('BOM-BHEL', 2, 'raw_ingredient', 'outlet_local', 'VEG-11', null, null, 'Onion and raw mango', 0.08, 'kg', 60)
) part (code, place, kind, source, sku, vendor, contact, name, qty, unit, cost);

-- What the head office's own kitchen makes for them. The cost of a kilogram goes into the catalogue.
select save_franchise_bom(hq, jsonb_build_object('id', seed.id('bom ' || code), 'code', code, 'name', name, 'bom_type', 'commissary_product',
    'catalog_item_id', seed.id('sku ' || sku), 'output_qty', made, 'output_unit', 'kg', 'labor_overhead_cost', work, 'prep_instructions', prep,
    'total_component_cost', cost, 'unit_production_cost', round((cost + work) / made, 2)), lines)
from seed.chain, (values
  ('BOM-MASALA', 'Street chaat masala', 'SPC-01', 20, 640, 'Roast, cool, grind, and sieve twice. Fill on the same day.',
    '[["Cumin seed", 9, 420, 2], ["Dried mango powder", 6, 310, 1], ["Black salt", 4, 60, 0], ["Black pepper", 1.5, 690, 2]]'),
  ('BOM-FRITTER', 'Frozen potato fritter mix', 'PAT-03', 50, 900, 'Boil, mash, season at 60 °C, shape, and freeze below −18 °C.',
    '[["Potatoes", 46, 28, 12], ["Chickpea flour", 8, 96, 2], ["Green chillies and ginger", 2.5, 110, 5], ["Vacuum bags", 5, 12, 0]]')
) recipe (code, name, sku, made, work, prep, parts)
cross join lateral (
  select round(sum((part ->> 1)::numeric * (part ->> 2)::numeric * (1 + (part ->> 3)::numeric / 100)), 2) as cost,
    jsonb_agg(jsonb_build_object('component_name', part ->> 0, 'qty_required', part -> 1, 'unit_cost', part -> 2, 'wastage_percent', part -> 3,
      'component_type', case part ->> 0 when 'Vacuum bags' then 'packaging' else 'raw_ingredient' end,
      'unit', case part ->> 0 when 'Vacuum bags' then 'pcs' else 'kg' end)) as lines
  from jsonb_array_elements(parts::jsonb) part
) sums;

-- One order has arrived, one is on its way and one waits for an answer.
insert into franchise_supply_orders (id, po_number, franchisor_id, franchisee_id, status, requested_delivery_date, created_at,
  dispatched_at, delivered_at, tracking_reference, vehicle_or_courier, synced_to_outlet_stock)
select seed.id('supply ' || number), number, hq, seed.id(outlet), status, (now() + make_interval(days => 3 - days))::date,
  now() - make_interval(days => days), case when days > 1 then now() - make_interval(days => days - 1) end,
  case when status = 'delivered' then now() - make_interval(days => days - 2) end,
  case when days > 1 then 'AWB-48213' || days end, case when days > 1 then 'HQ Cold-Chain Fleet' end, false
from seed.chain, (values
  ('SPO-2001', 'saffron harbour', 'delivered', 9), ('SPO-2002', 'saffron station', 'dispatched', 2),
  ('SPO-2003', 'saffron harbour', 'submitted', 0)
) placed (number, outlet, status, days);
insert into franchise_supply_order_items (supply_order_id, catalog_item_id, sku, item_name, category, unit, qty, unit_price,
  tax_rate, line_subtotal, line_tax, line_total, lot_number)
select seed.id('supply ' || number), i.id, i.sku, i.name, i.category, i.unit, qty, i.transfer_price, i.tax_rate,
  qty * i.transfer_price, round(qty * i.transfer_price * i.tax_rate / 100, 2),
  qty * i.transfer_price + round(qty * i.transfer_price * i.tax_rate / 100, 2), lot
from (values
  ('SPO-2001', 'SPC-01', 6, 'LOT-1120'), ('SPO-2001', 'SAU-02', 10, 'LOT-1181'), ('SPO-2001', 'BOX-04', 4, null), ('SPO-2002', 'PAT-03', 30, 'LOT-1204'),
  ('SPO-2002', 'SAU-02', 10, 'LOT-1188'), ('SPO-2003', 'PAT-03', 20, null), ('SPO-2003', 'BAG-05', 3, null)
) line (number, sku, qty, lot) join franchise_catalog_items i on i.id = seed.id('sku ' || line.sku);
update franchise_supply_orders o set subtotal = sums.subtotal, tax_total = sums.tax, grand_total = sums.total
from (select supply_order_id, sum(line_subtotal) as subtotal, sum(line_tax) as tax, sum(line_total) as total
  from franchise_supply_order_items group by 1) sums where sums.supply_order_id = o.id;

-- The outlet has booked what arrived, and its bill is paid.
select bill_franchise_supply_order(seed.id('supply SPO-2001'));
update franchise_invoices set status = 'paid', payment_method = 'bank_transfer', payment_reference = 'NEFT-77120418',
  created_at = now() - interval '8 days', due_date = current_date + 2, paid_at = now() - interval '5 days'
where billing_type = 'supply_orders';
select seed.act_as('demo.franchisee');
select receive_franchise_supply_order(seed.id('supply SPO-2001'));
update stock_movements set created_at = now() - interval '7 days' where note = 'Delivery SPO-2001';
select seed.act_as('demo.franchisor');

insert into franchise_sops (id, franchisor_id, code, title, category, version, summary, critical_limits, steps)
select seed.id('sop ' || code), hq, code, title, category, '1.0', summary, limits, steps::jsonb
from seed.chain, (values
  ('SOP-FS-01', 'Cold storage and chutneys', 'food_safety', 'How chutneys and yoghurt are kept through a day.',
    'Cold food at 5 °C or below. Throw away what stood above 5 °C for two hours.',
    '[{"step_no": 1, "title": "Read the thermometer", "instruction": "Before opening, at 15:00 and before closing", "target_temp_or_metric": "0–5 °C"},
      {"step_no": 2, "title": "Label each tub", "instruction": "Write what it is, the day and the hour", "target_temp_or_metric": null},
      {"step_no": 3, "title": "Empty old tubs", "instruction": "Nothing that was opened is used on the third day", "target_temp_or_metric": "48 hours"}]'),
  ('SOP-FR-02', 'Frying vada and samosa', 'food_prep', 'Crisp outside, hot inside, every time.',
    'Oil between 175 and 180 °C. Change it when it turns dark or foams.',
    '[{"step_no": 1, "title": "Heat the oil", "instruction": "Wait for the lamp to go out", "target_temp_or_metric": "178 °C"},
      {"step_no": 2, "title": "Fry", "instruction": "At most ten pieces in one basket", "target_temp_or_metric": "4 minutes"}]')
) sop (code, title, category, summary, limits, steps);

insert into franchise_courses (id, franchisor_id, code, title, category, description, is_mandatory, linked_sop_id, quiz_questions)
select seed.id('course fryer'), hq, 'CRS-01', 'Safe at the fryer', 'food_preparation',
  'What everybody learns before the first shift at the fryer.', true, seed.id('sop SOP-FR-02'),
  '[{"id": "q1", "question": "How hot is the oil?", "options": ["140 °C", "178 °C", "220 °C"], "correct_index": 1, "explanation": "Cooler oil soaks in, hotter oil burns the crust."},
    {"id": "q2", "question": "How many pieces go into one basket?", "options": ["At most ten", "As many as fit"], "correct_index": 0, "explanation": "More pieces cool the oil."}]'
from seed.chain;
insert into franchise_course_lessons (course_id, sort_order, title, summary_markdown, key_takeaways, interactive_steps)
values (seed.id('course fryer'), 1, 'Heat, load, lift', 'The fryer is the hottest place of the kitchen. Work slowly and keep the floor dry.',
  array['Never leave hot oil alone', 'Dry the food before it goes in', 'Lift the basket away from you'],
  '[{"id": "s1", "title": "Find the fire blanket", "timestamp_label": "0:45", "action_prompt": "Show where it hangs", "critical_warning": "Never put water on burning oil"}]');

insert into franchise_courses (id, franchisor_id, code, title, category, thumbnail_emoji, estimated_minutes, description, linked_sop_id, target_roles,
  quiz_questions)
select seed.id('course counter'), hq, 'CRS-02', 'Fast and friendly at the counter', 'counter_guest_service', '🤝', 10,
  'Greet, repeat, seal: three habits that guests remember.', seed.id('sop SOP-FS-01'), '{cashier}',
  '[{"id": "q1", "question": "What do you do before you take the money?", "options": ["Repeat the order", "Call the next guest"], "correct_index": 0, "explanation": "A mistake costs nothing before the money is taken."}]'
from seed.chain;
insert into franchise_course_lessons (course_id, sort_order, title, summary_markdown, key_takeaways, interactive_steps)
values (seed.id('course counter'), 1, 'Greet, repeat, seal', 'A queue is calm when everybody knows that he was seen.',
  array['Look up within five seconds', 'Repeat each order', 'The seal goes over the lid and both sides'],
  '[{"id": "s1", "title": "Seal one box", "timestamp_label": "1:40", "action_prompt": "Show it to your shift lead"}]');

insert into franchise_campaigns (franchisor_id, code, title, campaign_type, description, discount_kind, discount_value, min_order,
  valid_to, active)
select hq, 'STREET15', 'Street food week', 'coupon_promo', 'Everything from the griddle, a little cheaper.', 'percent', 15, 400,
  now() + interval '30 days', true
from seed.chain;

insert into franchise_audits (id, franchisor_id, franchisee_id, audit_type, audit_date, auditor_name, food_bom_score,
  packaging_brand_score, hygiene_safety_score, service_speed_score, overall_score, status, resolution_status, findings)
select seed.id('audit ' || outlet), hq, seed.id(outlet), 'qscv_scheduled', current_date - days, 'Rohan Salgarkar', food, boxes,
  clean, speed, floor((food + boxes + clean + speed) / 4.0 + 0.5), grade, state, found
from seed.chain, (values
  ('saffron harbour', 12, 94, 92, 96, 90, 'excellent', 'closed', 'A pleasure to visit. Boxes closed, counters dry, nobody waited.'),
  ('saffron station', 6, 78, 84, 66, 72, 'passed', 'open_capa', 'Good food, but the cold storage was too warm at noon.')
) visit (outlet, days, food, boxes, clean, speed, grade, state, found);
insert into franchise_audit_actions (audit_id, franchisor_id, franchisee_id, category, severity, finding_title,
  corrective_action_required, due_date)
select seed.id('audit saffron station'), hq, station, 'food_safety', 'major', 'Chutney tubs at 9 °C at noon',
  'Have the door seal replaced and send three days of temperatures', current_date + 4
from seed.chain;
insert into franchise_support_tickets (ticket_number, franchisor_id, franchisee_id, category, priority, subject, description)
select 'FST-1001', hq, station, 'equipment_asset', 'high', 'Left fryer heats slowly',
  'It takes half an hour to reach 178 °C since Monday.'
from seed.chain;
insert into franchise_bulletins (bulletin_code, franchisor_id, title, body, priority, category, is_pinned,
  requires_acknowledgment, published_by_name)
select 'BUL-01', hq, 'New boxes from Monday', 'Use up the old ones first. The new seal goes over the lid and both sides.',
  'important', 'operations', true, true, 'Rohan Salgarkar'
from seed.chain;
insert into franchise_store_assets (asset_tag, franchisor_id, outlet_id, linked_sop_id, linked_course_id, equipment_name, category,
  model_number, serial_number, warranty_expires_at, amc_provider, last_serviced_at, next_service_due)
select tag, hq, seed.id(outlet), seed.id('sop SOP-FR-02'), seed.id('course fryer'), name, category, model, serial, current_date + 300,
  'City Kitchen Services', current_date - ago, current_date - ago + 30
from seed.chain, (values
  ('EQP-MUM-01', 'saffron harbour', 'Double fryer, 2 × 10 l', 'cooking', 'DF-210', 'SN-210-4471', 8),
  ('EQP-PUN-01', 'saffron station', 'Double fryer, 2 × 10 l', 'cooking', 'DF-210', 'SN-210-4502', 34),
  ('EQP-PUN-02', 'saffron station', 'Counter chiller', 'refrigeration', 'CC-3', 'SN-CC3-0917', 12)
) machine (tag, outlet, name, category, model, serial, ago);
update franchise_sops set created_at = now() - interval '140 days', updated_at = now() - interval '52 days';
update franchise_courses set created_at = now() - interval '138 days', updated_at = now() - interval '50 days';
update franchise_bulletins set created_at = now() - interval '3 days';
update franchise_support_tickets set created_at = now() - interval '26 hours', updated_at = now() - interval '26 hours';
update franchise_campaigns set created_at = now() - interval '6 days';
