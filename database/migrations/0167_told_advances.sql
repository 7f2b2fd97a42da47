-- Payslips from before they kept what they had told. What was paid to somebody before the last one that he got is an old story.
-- The ledger knows until when there were such payslips.
update payroll_slips s set told = coalesce(s.told, '{}') || older.payments
from (
  select regular.id, array_agg(p.id::text) as payments
  from payroll_slips regular
  join payroll_runs r on r.id = regular.payroll_run_id and r.run_type = 'regular'
  join payroll_payments p on p.restaurant_id = regular.restaurant_id and p.user_id = regular.user_id and p.created_at <= regular.paid_at
  join payroll_slips advance on advance.id = p.payroll_slip_id
  join payroll_runs on payroll_runs.id = advance.payroll_run_id and payroll_runs.run_type = 'adhoc'
  where regular.payment_status = 'paid' and (p.id::text = any (regular.told)) is not true
    and (regular.told is null or regular.paid_at < (select applied_at from _migrations where name = '0167_told_advances.sql'))
  group by regular.id
) older
where older.id = s.id;
