-- Numbers for the counts of a restaurant that has counted its drawer before they had any: 0 for the last one, 1 for the day
-- that is open. What happened since then has no number, and belongs to count 1.
update cash_sessions s set count_no = case status when 'open' then 1 else 0 end
where count_no is null and (status = 'open' or id = (
    select id from cash_sessions where restaurant_id = s.restaurant_id and status = 'closed'
    -- One that was closed while the clock was ahead is the last only where there is no other.
    order by closed_at > now(), abs(extract(epoch from closed_at - now())) limit 1))
  and not exists (select from cash_sessions where restaurant_id = s.restaurant_id and count_no is not null);
