-- Money on its way back to a guest that came home again: a gateway couldn't bring it to him. It is owed once more, and the
-- day on which it went keeps its figures: it counts the other way round on the day on which that was heard.

create table if not exists lost_refunds (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  order_id uuid not null,
  payment_id uuid not null,
  method text not null,
  -- As in refunds. Of money that no bill had needed, `excess` is all of it.
  amount numeric(12, 2) not null,
  excess numeric(12, 2) not null default 0,
  tip numeric(12, 2) not null default 0,
  sales numeric(12, 2) not null default 0,
  net numeric(12, 2) not null default 0,
  tax numeric(12, 2) not null default 0,
  fee numeric(12, 2),
  taxes jsonb,
  went_at timestamptz not null,
  came_back_at timestamptz not null default clock_timestamp(),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id),
  foreign key (restaurant_id, payment_id) references payments (restaurant_id, id)
);
-- The counts of the drawer that know of both ways.
alter table lost_refunds add column if not exists went_count_no integer;
alter table lost_refunds add column if not exists count_no integer;
create or replace trigger note_count before insert on lost_refunds for each row execute function note_count();
create index if not exists lost_refunds_order_idx on lost_refunds (restaurant_id, order_id);
create index if not exists lost_refunds_payment_idx on lost_refunds (restaurant_id, payment_id);
select set_restaurant_rules('lost_refunds');

-- By which way money goes that isn't taken from the drawer. Cash that goes back by the bank stays in the drawer, and leaves
-- where the bank's money is counted.
create or replace function way_by_bank(p_paid_by text, p_currency text) returns text language sql immutable as $$
  select case when p_paid_by <> 'cash' then p_paid_by when p_currency = 'INR' then 'upi' else 'card' end
$$;

create index if not exists payments_excess_returned_idx on payments (restaurant_id, excess_returned_at) where refunded > 0;

-- What went back to guests in a span of time, as all reports count it: on its day, by its way. What leaves the drawer for
-- money that no bill needed is a pay-out, and no part of it.
drop function if exists money_given_back(uuid, timestamptz, timestamptz);
create or replace function money_given_back(p_restaurant uuid, p_since timestamptz, p_until timestamptz)
returns table (id text, order_id uuid, payment_id uuid, at timestamptz, method text, amount numeric, excess numeric, tip numeric,
  sales numeric, net numeric, tax numeric, fee numeric, taxes jsonb, reason text, count_no integer)
language sql stable as $$
  select id::text, order_id, payment_id, returned_at, method, amount, 0.00, tip, sales, net, tax, fee, taxes, reason, count_no
  from refunds where restaurant_id = p_restaurant and returned_at >= p_since and returned_at < p_until
  union all
  select p.id::text, p.order_id, p.id, p.excess_returned_at, way_by_bank(p.method, r.currency), p.refunded, p.refunded, 0, 0, 0, 0, 0, null,
    'More was paid than the bill needed', p.excess_count_no
  from payments p join restaurants r on r.id = p.restaurant_id
  where p.restaurant_id = p_restaurant and p.refunded > 0 and p.status = 'completed'
    and p.excess_returned_at >= p_since and p.excess_returned_at < p_until
  union all
  select l.id || side, l.order_id, l.payment_id, leg.at, l.method, sign * l.amount, sign * l.excess, sign * l.tip, sign * l.sales,
    sign * l.net, sign * l.tax, sign * l.fee, (
      select jsonb_agg(jsonb_build_object('rate', t.rate, 'net', sign * t.net, 'tax', sign * t.tax))
      from jsonb_to_recordset(l.taxes) t (rate numeric, net numeric, tax numeric)),
    'The gateway could not bring it to the guest', leg.count_no
  from lost_refunds l cross join lateral (
    values (l.went_at, 1, '', l.went_count_no), (l.came_back_at, -1, ' back', l.count_no)) leg (at, sign, side, count_no)
  where l.restaurant_id = p_restaurant and leg.at >= p_since and leg.at < p_until
$$;
grant execute on function way_by_bank, money_given_back to authenticated;
