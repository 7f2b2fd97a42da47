-- What people earn, what they broke, and last month's wages: run, approved, paid and booked by the owner.

select seed.act_as('demo.admin');
select seed_default_salary_positions(id) from seed.houses;
insert into salary_positions (restaurant_id, title, department, base_pay, overtime_eligible)
values (seed.id('marigold kitchen'), 'Managing Partner', 'Management', 75000, false),
  (seed.id('marigold kitchen'), 'Valet', 'Floor / Service', 18000, true),
  (seed.id('marigold kitchen'), 'Host', 'Floor / Service', 21000, true);
update salary_positions set allowances = '[{"name": "Transport Allowance", "amount": 2500, "is_taxable": true}]'
where restaurant_id = seed.id('marigold kitchen') and title = 'Head Chef';

create table seed.wages as
select m.restaurant_id, seed.id('account ' || username) as user_id, username, title, pay_type, pay, has_overtime, payment_method, joined
from (values
  ('demo.owner', 'Managing Partner', 'monthly', 75000, false, 'bank_transfer', 1900),
  ('demo.manager', 'Restaurant Manager', 'monthly', 48000, false, 'bank_transfer', 1250),
  ('demo.cashier', 'Cashier', 'monthly', 23000, true, 'bank_transfer', 610),
  ('demo.waiter', 'Waiter / Server', 'monthly', 19500, true, 'upi', 420),
  ('demo.waiter2', 'Waiter / Server', 'monthly', 19000, true, 'bank_transfer', 300),
  ('demo.waiter3', 'Waiter / Server', 'hourly', 115, true, 'cash', 140),
  ('demo.kitchen', 'Head Chef', 'monthly', 52000, true, 'bank_transfer', 980),
  ('demo.valet', 'Valet', 'monthly', 18000, true, 'upi', 190),
  ('demo.host', 'Host', 'monthly', 21000, true, 'bank_transfer', 260),
  ('demo.bar', 'Bartender', 'hourly', 160, true, 'upi', 230),
  ('demo.terrace', 'Restaurant Manager', 'monthly', 42000, false, 'bank_transfer', 820),
  ('demo.terrace2', 'Waiter / Server', 'monthly', 18500, true, 'upi', 210),
  ('demo.terrace3', 'Line Cook', 'monthly', 27000, true, 'bank_transfer', 540),
  ('demo.harbour2', 'Cashier', 'monthly', 19000, true, 'upi', 330),
  ('demo.harbour3', 'Line Cook', 'monthly', 24000, true, 'bank_transfer', 470),
  ('demo.station2', 'Cashier', 'monthly', 17500, true, 'upi', 150),
  ('demo.station3', 'Line Cook', 'monthly', 22000, true, 'bank_transfer', 280),
  ('demo.farm2', 'Cashier', 'monthly', 16000, true, 'cash', 240)
) people (username, title, pay_type, pay, has_overtime, payment_method, joined)
-- The owner of two places is paid by the first.
join memberships m on m.user_id = seed.id('account ' || username) and (username, m.restaurant_id) <> ('demo.owner', seed.id('marigold terrace'));

insert into staff_pay (restaurant_id, user_id, pay_type, monthly_salary, hourly_rate)
select restaurant_id, user_id, pay_type, case pay_type when 'monthly' then pay end, case pay_type when 'hourly' then pay end
from seed.wages;

insert into staff_payroll_profiles (restaurant_id, user_id, position_id, custom_base_pay, joining_date, payment_method,
  bank_name, bank_account_no, bank_ifsc_or_routing, upi_id, overtime_eligible, emergency_contact_name, emergency_contact_phone)
select p.restaurant_id, w.user_id, p.id, w.pay, current_date - w.joined, w.payment_method,
  case w.payment_method when 'bank_transfer' then 'Lakeside Bank' end,
  case w.payment_method when 'bank_transfer' then '0000' || lpad(seed.chance('bank ' || username, 100000000)::text, 8, '0') end,
  case w.payment_method when 'bank_transfer' then 'LAKE0000014' end,
  case w.payment_method when 'upi' then replace(username, 'demo.', '') || '@example' end,
  w.has_overtime, 'Family', '+91 00000 000' || 10 + seed.chance('family ' || username, 90)
from seed.wages w join salary_positions p on p.restaurant_id = w.restaurant_id and p.title = w.title;

update memberships m set created_at = now() - make_interval(days => joined)
from seed.wages w where w.user_id = m.user_id and w.restaurant_id = m.restaurant_id;
update memberships m set created_at = r.created_at from restaurants r where r.id = m.restaurant_id and m.created_at = now();
update profiles p set created_at = coalesce((select min(created_at) from memberships where user_id = p.id), now() - interval '600 days');

create table seed.last_month as
select (first - interval '1 month')::date as first_day, (first - interval '1 day')::date as last_day
from date_trunc('month', now() at time zone 'Asia/Kolkata' - interval '4 hours') first;

insert into staff_breakages (id, restaurant_id, user_id, incident_date, item_name, category, total_cost, amount_charged, notes,
  recorded_by)
select seed.id('breakage ' || item), seed.id('marigold kitchen'), seed.id('account ' || username), last_day - days, item, category,
  cost, charged, notes, seed.id('account demo.manager')
from seed.last_month, (values
  ('demo.waiter2', 12, 'Serving platter', 'crockery_glassware', 850, 400, 'Slipped at the pass, half is on the house')
) broken (username, days, item, category, cost, charged, notes);

-- The same figures that the payroll screen works out for India.
create function seed.run_payroll(p_house uuid) returns uuid language sql as $$
with worked as (
  select user_id, count(*) as days, round(sum(regular), 2) as regular, round(sum(hours - regular), 2) as overtime
  from (
    select w.user_id, sum(spent.hours) as hours, case when w.has_overtime then least(8, sum(spent.hours)) else sum(spent.hours) end as regular
    from seed.wages w join time_entries e on e.user_id = w.user_id and e.restaurant_id = w.restaurant_id, seed.last_month,
      lateral (select extract(epoch from e.clock_out - e.clock_in) / 3600 as hours) spent
    where w.restaurant_id = p_house and (e.clock_in at time zone 'UTC')::date between first_day and last_day and e.clock_out is not null
    group by w.user_id, w.has_overtime, (e.clock_in at time zone 'UTC')::date
  ) by_day
  group by user_id
), earned as (
  select w.*, coalesce(days, 0) as days, coalesce(regular, 0) as regular, coalesce(overtime, 0) as overtime, p.allowances as extras,
    coalesce((select sum((a ->> 'amount')::numeric) from jsonb_array_elements(p.allowances) a), 0) as allowances,
    case w.pay_type when 'hourly' then round(coalesce(regular, 0) * pay) else pay end as base,
    round(coalesce(overtime, 0) * 1.5 * case w.pay_type when 'hourly' then pay else pay / (6 * 4.33 * 8) end) as overtime_pay
  from seed.wages w left join worked using (user_id)
  join salary_positions p on p.restaurant_id = p_house and p.title = w.title
  where w.restaurant_id = p_house
), taxed as (
  select e.*, gross,
    jsonb_strip_nulls(jsonb_build_object('EPF (Employee 12%)', round(least(base, 15000) * 0.12),
      'ESI (Employee 0.75%)', case when gross <= 21000 then round(gross * 0.0075) end,
      'Professional Tax (PT)', case when gross >= 15000 then 200 end)) as statutory,
    jsonb_strip_nulls(jsonb_build_object('EPF (Employer 3.67% + EPS 8.33%)', round(least(base, 15000) * 0.12),
      'EPF Admin & EDLI (1%)', round(least(base, 15000) * 0.01),
      'ESI (Employer 3.25%)', case when gross <= 21000 then round(gross * 0.0325) end,
      'Gratuity Provision (Act 1972)', round(base * 15 / 26 / 12))) as employer
  from earned e, lateral (select base + overtime_pay + allowances as gross) sums
)
select create_payroll_run(seed.id('wages ' || p_house), p_house, 'Payroll ' || to_char(first_day, 'YYYY-MM'), 'regular',
  first_day, last_day, 'IN', (select jsonb_agg(jsonb_build_object(
    'user_id', t.user_id, 'position_title', t.title, 'days_compensated', last_day - first_day + 1, 'is_partial_period', false,
    'prior_compensated_days', 0, 'punch_in_days', days, 'hours_worked', regular + overtime, 'regular_hours', regular,
    'overtime_hours', overtime, 'base_salary', base, 'allowances', allowances, 'overtime_pay', overtime_pay, 'gross_pay', gross,
    'statutory_deductions', statutory, 'custom_deductions', 0, 'total_deductions', sum_of_amounts(statutory),
    'employer_contributions', employer, 'total_employer_cost', gross + sum_of_amounts(employer),
    'net_pay', gross - sum_of_amounts(statutory),
    'slip_meta', jsonb_build_object('employee_name', p.full_name, 'payment_method', f.payment_method, 'bank_name', f.bank_name,
      'bank_account', f.bank_account_no, 'routing_or_ifsc', f.bank_ifsc_or_routing, 'upi_id', f.upi_id,
      'joining_date', f.joining_date, 'allowances_breakdown', extras, 'custom_deductions_breakdown', '[]'::jsonb)))
  from taxed t join profiles p on p.id = t.user_id
  join staff_payroll_profiles f on f.restaurant_id = p_house and f.user_id = t.user_id))
from seed.last_month;
$$;

create table seed.wage_runs as
select h.id as house, seed.id('wages ' || h.id) as id, u.username from seed.houses h
join lateral (select p.username from memberships m join profiles p on p.id = m.user_id
  where m.restaurant_id = h.id and m.role in ('restaurant_admin', 'franchisee_owner')) u on true;
do $$
declare
  v_run seed.wage_runs;
begin
  for v_run in select * from seed.wage_runs loop
    perform seed.act_as(v_run.username);
    perform seed.run_payroll(v_run.house);
    perform apply_breakage_deductions(v_run.id);
    perform approve_unified_payroll_run(v_run.id);
    perform record_unified_payroll_payment(v_run.id, null, 'bank', 'UTR' || lpad(seed.chance('transfer ' || v_run.id, 100000000)::text, 9, '0'));
  end loop;
end $$;
select seed.act_as();

-- All of that happened on the last evening of the month.
create function seed.evening(p_minutes integer) returns timestamptz language sql as $$
  select (last_day + time '18:00' + make_interval(mins => p_minutes)) at time zone 'Asia/Kolkata' from seed.last_month
$$;
update payroll_runs set created_at = seed.evening(0), paid_at = seed.evening(25) where id in (select id from seed.wage_runs);
update payroll_slips set created_at = seed.evening(0), paid_at = seed.evening(25) where payroll_run_id in (select id from seed.wage_runs);
update payroll_payments set created_at = seed.evening(25) where payroll_run_id in (select id from seed.wage_runs);
update payroll_audit_log set created_at = seed.evening(case action when 'run.created' then 0 when 'slip.adjusted' then 1
  when 'run.approved' then 20 else 25 end) where payroll_run_id in (select id from seed.wage_runs);
update expenses set created_at = seed.evening(25), spent_on = (select last_day from seed.last_month) where source = 'payroll';
update staff_breakages set deducted_at = seed.evening(1) where payroll_slip_id is not null;

-- For the next run.
insert into staff_breakages (id, restaurant_id, user_id, incident_date, item_name, category, total_cost, amount_charged,
  payment_status, notes, recorded_by)
select seed.id('breakage ' || item), seed.id('marigold kitchen'), seed.id('account ' || username), current_date - days, item, category,
  cost, charged, status, notes, seed.id('account demo.manager')
from (values
  ('demo.waiter2', 6, 'Four wine glasses', 'crockery_glassware', 960, 480, 'pending_payroll_deduction', 'Tray overloaded'),
  ('demo.bar', 3, 'Bottle of single malt', 'other', 3200, 800, 'pending_payroll_deduction', null),
  ('demo.kitchen', 9, 'Blender jar', 'kitchen_equipment', 1450, 0, 'waived', 'Worn out, not careless')
) broken (username, days, item, category, cost, charged, status, notes);

insert into staff_disciplinary_actions (id, restaurant_id, user_id, incident_date, action_type, title, infraction_category,
  severity, description, improvement_plan, review_date, status, issued_by)
values (seed.id('warning late'), seed.id('marigold kitchen'), seed.id('account demo.waiter2'), current_date - 11,
  'verbal_warning', 'Late three times in one week', 'attendance', 'low', 'Came more than twenty minutes late on three evenings.',
  'Calls before six when the bus is late.', current_date + 19, 'active', seed.id('account demo.manager'));
