-- Payslips that were made before they kept what they had told, and wait to be paid: they are made anew for what has happened
-- since. The rest they have told, or there was no need to.
update payroll_slips s set told = array(
  select notice.key from restaurants venue
  cross join lateral (
    select min(business_day(venue.timezone, venue.business_day_start, clock_in)) as day from time_entries where id = any (s.paid_entries)) first_shift
  cross join lateral jsonb_each_text(
    payroll_overlap(s.restaurant_id, s.user_id, s.period_start, s.period_end, first_shift.day) -> 'notices') notice
  left join payroll_payments p on notice.key in (p.id::text, p.id || ' by hand')
  left join payroll_slips advance on advance.id = p.payroll_slip_id
  left join payroll_runs adhoc on adhoc.id = advance.payroll_run_id
  where venue.id = s.restaurant_id and case when p.id is null then strpos(s.overlap_hint, notice.value) > 0
    else p.created_at < s.created_at or not s.days_paid_for && datemultirange(daterange(advance.period_start, advance.period_end, '[]'))
      or strpos(s.overlap_hint, format(' for %s to %s in "%s"', advance.period_start, advance.period_end, adhoc.title)) > 0 end)
from payroll_runs r
where r.id = s.payroll_run_id and r.run_type = 'regular' and s.payment_status = 'unpaid' and s.told is null;
