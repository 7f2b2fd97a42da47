-- An applicant becomes an outlet with its sixty days of gates, once: outlet, gates and applicant change together.
create or replace function open_outlet_from_lead(p_lead_id uuid, p_payload jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_lead franchise_leads;
  v_made jsonb;
begin
  select * into v_lead from franchise_leads where id = p_lead_id for update;
  if not found or not coalesce(may_lead_chain(v_lead.franchisor_id), false) then raise exception 'This applicant does not exist'; end if;
  if v_lead.converted_outlet_id is not null then raise exception 'This applicant has an outlet already'; end if;
  v_made := provision_franchise_outlet(p_payload || jsonb_build_object('franchisor_id', v_lead.franchisor_id));
  update franchise_leads set stage = 'fit_out_nso', converted_outlet_id = (v_made ->> 'restaurant_id')::uuid, updated_at = now()
  where id = p_lead_id;
  insert into franchise_nso_milestones (franchisor_id, outlet_id, phase, milestone_code, title, owner_role, due_date, is_mandatory,
    min_certified_crew, status, sort_order)
  select v_lead.franchisor_id, (v_made ->> 'restaurant_id')::uuid, phase, 'NSO-0' || place, title, owner_role,
    (now() at time zone 'UTC')::date + days, true, crew, status, place
  from (values
    (1, 'legal_licenses', 'Upload Signed Franchise Agreement, FSSAI & Fire NOC in Vault', 'Franchisee', 14, 0, 'in_progress'),
    (2, 'fit_out_civil', 'Kitchen Exhaust, Gas Bank & Brand Fascia Civil QA', 'HQ Projects', 30, 0, 'pending'),
    (3, 'equipment_it', 'Install 24L Digital Fryer & Counter SoftPOS Starter Kit', 'HQ IT & Projects', 40, 0, 'pending'),
    (4, 'crew_academy', 'Certify Minimum 3 Kitchen & Counter Crew in Interactive Academy', 'Store Manager', 50, 3, 'pending'),
    (5, 'final_qa', 'Dry-Run Trial Service & HQ Final Launch Gate Sign-Off', 'HQ Area Manager', 60, 0, 'pending')
  ) gate (place, phase, title, owner_role, days, crew, status);
  return v_made;
end $$;

grant execute on function open_outlet_from_lead to authenticated;
