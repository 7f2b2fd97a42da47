-- Who wants to open the next Saffron Street, whose district is taken, what the crews have learned, and the papers.

insert into franchise_territories (territory_code, franchisor_id, outlet_id, territory_name, city, protected_pincodes, radius_km, created_at)
select code, hq, seed.id(outlet), name, city, pincodes, radius, now() - make_interval(days => days)
from seed.chain, (values
  ('TER-MUM-01', 'saffron harbour', 'Harbour', 'Mumbai', array['400001', '400038'], 3, 410),
  ('TER-PUN-01', 'saffron station', 'Station', 'Pune', array['411001'], 2.5, 290)
) zone (code, outlet, name, city, pincodes, radius, days);

insert into franchise_leads (application_code, franchisor_id, applicant_name, company_name, phone, email, city, proposed_area,
  proposed_pincode, proposed_ownership, liquid_capital, net_worth, property_sqft, stage, vetting_score, notes, created_at, updated_at)
select format('APP-%s-%s', to_char(now(), 'YYYY'), 210 + place), hq, name, company, '+91 00000 0080' || place, lower(split_part(name, ' ', 1)) || '@example.com',
  city, area, pincode, 'FOFO', capital, worth, sqft, stage, score, notes, now() - make_interval(days => days), now() - make_interval(days => days / 3)
from seed.chain, (values
  (1, 'Leena Karkhandar', 'Deccan Table LLP', 'Pune', 'Riverside Road', '411014', 4200000, 11000000, 1400, 'site_inspection', 86,
    'Exhaust shaft reaches the roof. The landlord signs for nine years.', 48),
  (2, 'Tushar Bhosalkar', 'TB Foods', 'Nashik', 'College Road', '422005', 2800000, 6500000, 950, 'kyc_vetting', 71, 'Runs two juice bars.', 17),
  (3, 'Mira Shenoykar', null, 'Mumbai', 'Old Fort', '400001', 3500000, 9000000, 800, 'new_lead', 64, 'Asks about a kiosk near the harbour.', 2),
  (4, 'Aditya Rautkar', 'Station Eats', 'Nagpur', 'Airport Road', '440005', 1200000, 2100000, 600, 'rejected', 38, 'Too little capital for the fit-out.', 75)
) lead (place, name, company, city, area, pincode, capital, worth, sqft, stage, score, notes, days);

insert into franchise_agreements_vault (franchisor_id, outlet_id, doc_type, doc_number, title, security_deposit, effective_date, expiry_date,
  renewal_notice_days, verified_by_hq, created_at)
select hq, seed.id(outlet), kind, number, title, deposit, current_date - since, current_date + left_days, 60, is_checked, now() - make_interval(days => since)
from seed.chain, (values
  ('saffron harbour', 'franchise_agreement', 'FA-MUM-01', 'Franchise agreement, five years', 500000, 410, 1415, true),
  ('saffron harbour', 'fssai_license', 'FSSAI-0000-4471', 'Food licence', 0, 330, 35, true),
  ('saffron station', 'franchise_agreement', 'FA-PUN-02', 'Franchise agreement, five years', 400000, 290, 1535, true),
  ('saffron station', 'fire_noc', 'FIRE-0000-0917', 'Fire certificate', 0, 371, -6, true)
) paper (outlet, kind, number, title, deposit, since, left_days, is_checked);

-- The Station's third gate is still open: its card terminal was swapped.
insert into franchise_nso_milestones (franchisor_id, outlet_id, phase, milestone_code, title, owner_role, due_date, min_certified_crew, status,
  sort_order, verified_by_hq, completed_at, created_at)
select hq, station, phase, 'NSO-0' || place, title, owner_role, current_date - 290 + days, crew, 'completed', place, true,
  now() - make_interval(days => 290 - days + 2), now() - interval '350 days'
from seed.chain, (values
  (1, 'legal_licenses', 'Upload Signed Franchise Agreement, FSSAI & Fire NOC in Vault', 'Franchisee', -46, 0),
  (2, 'fit_out_civil', 'Kitchen Exhaust, Gas Bank & Brand Fascia Civil QA', 'HQ Projects', -30, 0),
  (3, 'equipment_it', 'Install 24L Digital Fryer & Counter SoftPOS Starter Kit', 'HQ IT & Projects', -20, 0),
  (4, 'crew_academy', 'Certify Minimum 3 Kitchen & Counter Crew in Interactive Academy', 'Store Manager', -10, 3),
  (5, 'final_qa', 'Dry-Run Trial Service & HQ Final Launch Gate Sign-Off', 'HQ Area Manager', 0, 0)
) gate (place, phase, title, owner_role, days, crew);

-- The Harbour's crew has passed its course and signed; the Station's has yet to begin.
insert into franchise_course_progress (course_id, franchisor_id, outlet_id, user_id, staff_name, staff_role, completed_lesson_ids, checked_step_ids,
  quiz_score, quiz_attempts, status, certificate_code, completed_at, created_at, updated_at)
select seed.id('course fryer'), hq, harbour, p.id, p.full_name, role, array[(select id::text from franchise_course_lessons where course_id = seed.id('course fryer'))], '{s1}', score, attempts,
  'certified', 'CERT-CRS-01-' || 4100 + attempts * 37, now() - make_interval(days => days), now() - make_interval(days => days), now() - make_interval(days => days)
from seed.chain, (values ('demo.harbour3', 'kitchen', 100, 1, 44), ('demo.harbour2', 'cashier', 100, 2, 31)) passed (username, role, score, attempts, days)
join profiles p using (username);
insert into franchise_sop_acknowledgments (sop_id, franchisor_id, outlet_id, user_id, staff_name, staff_role, acknowledged_at)
select seed.id('sop ' || sop), hq, harbour, p.id, p.full_name, role, now() - make_interval(days => days)
from seed.chain, (values ('demo.harbour3', 'kitchen', 'SOP-FR-02', 45), ('demo.harbour3', 'kitchen', 'SOP-FS-01', 45), ('demo.harbour2', 'cashier', 'SOP-FS-01', 30))
  signed (username, role, sop, days)
join profiles p using (username);
insert into franchise_bulletin_reads (bulletin_id, franchisor_id, outlet_id, reader_name, reader_role, read_at)
select b.id, hq, harbour, 'Farah Merchantkar', 'franchisee_owner', now() - interval '2 days' from seed.chain, franchise_bulletins b;

-- A dish on trial at one outlet, measured by its own sales.
insert into franchise_pilot_rollouts (pilot_code, franchisor_id, menu_item_id, sop_id, course_id, dish_name, dish_item_number, pilot_price,
  pilot_outlet_ids, target_daily_units, start_date, end_date, target_prep_minutes, target_guest_rating, notes, created_at)
select 'PIL-301', hq, m.id, seed.id('sop SOP-FR-02'), seed.id('course fryer'), m.name, m.item_number, m.price, array[harbour], 2,
  current_date - 20, current_date + 10, 9, 4.3, 'Do guests take it with a drink?', now() - interval '21 days'
from seed.chain join menu_items m on m.restaurant_id = hq and m.name = 'Ghee Podi Dosa';
select measure_franchise_pilots(hq) from seed.chain;
select push_franchise_campaign_to_outlets(id) from franchise_campaigns;
select seed.act_as();
drop table seed.chain;
