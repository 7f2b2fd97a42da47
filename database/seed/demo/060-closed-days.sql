-- The drawers of the past two weeks, counted and locked. Now and then a coin is missing or too many.

with days as (
  select restaurant_id, day, min(opened_at) - interval '20 minutes' as opened_at, max(closed_at) + interval '5 minutes' as closed_at
  from (
    select o.*, (o.opened_at at time zone r.timezone - interval '4 hours')::date as day,
      (now() at time zone r.timezone - interval '4 hours')::date as today
    from orders o join restaurants r on r.id = o.restaurant_id where o.status = 'paid'
  ) orders
  where day between today - 14 and today - 1
  group by 1, 2
), sessions as (
  insert into cash_sessions (id, restaurant_id, status, opening_float, opened_at, opened_by, closed_at, closed_by)
  select seed.id('cash ' || restaurant_id || day), restaurant_id, 'closed', 3000,
    opened_at, seed.member_as(restaurant_id, '{cashier,manager}'), closed_at,
    seed.member_as(restaurant_id, '{manager,franchisee_owner,restaurant_admin}')
  from days
  returning *
)
insert into cash_movements (restaurant_id, session_id, kind, amount, reason, created_by, created_at)
select restaurant_id, id, kind, amount, reason, opened_by, opened_at + after
from sessions, (values
  ('pay_out', 240, 'Ice / supplies', interval '2 hours'),
  ('pay_out', 150, 'Delivery', interval '5 hours'),
  ('safe_drop', 2000, 'Moved to safe', interval '8 hours')
) movement (kind, amount, reason, after)
where seed.chance('movement ' || reason || id, 3) = 0
  -- What goes into the safe was in the drawer.
  and (kind <> 'safe_drop' or 2500 < (select sum(p.amount) from payments p where p.restaurant_id = sessions.restaurant_id
    and p.method = 'cash' and p.created_at between opened_at and opened_at + after));

-- Each day's money and bills know their count.
update cash_sessions s set count_no = place
from (select id, row_number() over (partition by restaurant_id order by opened_at) as place from cash_sessions) days
where days.id = s.id;
update payments p set count_no = 1 + (
  select count(*) from cash_sessions s where s.restaurant_id = p.restaurant_id and s.closed_at <= p.created_at);
update orders o set count_no = 1 + (
  select count(*) from cash_sessions s where s.restaurant_id = o.restaurant_id and s.closed_at <= o.closed_at)
where status = 'paid';

update cash_sessions s set z_report = build_cash_report(s)
where status = 'closed' and z_report is null;

with counts as (
  select id, (z_report #>> '{cash,expected}')::numeric as expected,
    (array[0, 0, 0, 0, 0, -10, 20, -50])[1 + seed.chance('count ' || id, 8)] as difference
  from cash_sessions where status = 'closed' and counted_cash is null
)
update cash_sessions s set counted_cash = expected + difference, variance = difference,
  notes = case when difference < 0 then 'Counted twice' end
from counts c where c.id = s.id;
