-- What reaches an outlet that joins a running chain, and a guest whose restaurant joins a running program.

do $$
declare
  v_guests uuid[];
  v_balances uuid[];
begin
  if exists (select from pg_attribute where attrelid = 'franchise_lot_recalls'::regclass and attname = 'takes_off_sale') then return; end if;
  -- Whether a recall takes dishes off sale, also those that come to an outlet while it runs. Unknown in older recalls, which
  -- do when they name dishes.
  alter table franchise_lot_recalls add column takes_off_sale boolean;

  -- Until now guests left their points behind when their restaurant joined a program or left it. They lie in balances that
  -- no guest's record shows any more, and come back. Only now: later such a balance is that of a guest who was removed.
  select array_agg(customer_id), array_agg(balance_id) into v_guests, v_balances from (
    select distinct l.customer_id, l.balance_id
    from loyalty_balances b join loyalty_ledger l on l.balance_id = b.id join customers c on c.id = l.customer_id
    where b.points > 0 and c.balance_id is not null and not exists (select from customers where balance_id = b.id)
  ) left_behind;
  if v_guests is not null then perform carry_points(v_guests, v_balances); end if;
end $$;
