-- Paid payslips from before they kept what they had told: an advance that stands in the hint of one isn't asked for again. Those
-- that wait to be paid are held against what there is to tell now, and made anew where they lack it.
update payroll_slips s set told = array(
  select p.id::text from payroll_payments p
  join payroll_slips advance on advance.id = p.payroll_slip_id
  join payroll_runs r on r.id = advance.payroll_run_id and r.run_type = 'adhoc'
  where p.restaurant_id = s.restaurant_id and p.user_id = s.user_id and p.created_at <= s.paid_at
    and strpos(s.overlap_hint, format(' for %s to %s in "%s"', advance.period_start, advance.period_end, r.title)) > 0)
where s.told is null and s.payment_status = 'paid';
