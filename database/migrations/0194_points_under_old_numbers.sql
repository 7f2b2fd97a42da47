-- A number that a guest had given up kept the password that he had chosen at a restaurant, and whoever has it next was asked for it.
update guest_accounts a set phone = null, phone_key = null
where kept_by is not null and phone_key is not null and email is not null
  and not exists (select from customers c where c.restaurant_id = a.kept_by and c.phone_key = a.phone_key);
update guest_accounts a set password_hash = null, is_password_proven = false
where kept_by is not null and phone_key is not null and is_password_proven
  and not exists (select from customers c where c.restaurant_id = a.kept_by and c.phone_key = a.phone_key);

-- Where restaurants share a program, it kept his points as well, though all of them knew his new one. And the points of a record that
-- had become one with another stayed behind under the number that both have.
do $$
declare
  v_one record;
begin
  for v_one in
    select b.id, b.pool, min(guest_key(b.pool, c)) as guest from loyalty_balances b join customers c on c.balance_id = b.id
    where b.pool <> c.restaurant_id group by b.id
    having min(guest_key(b.pool, c)) = max(guest_key(b.pool, c)) and min(guest_key(b.pool, c)) <> b.guest order by b.id
  loop
    insert into loyalty_balances (pool, guest) values (v_one.pool, v_one.guest) on conflict do nothing;
    perform join_balances((select id from loyalty_balances where pool = v_one.pool and guest = v_one.guest), v_one.id);
  end loop;
  for v_one in
    select distinct on (b.id) b.id, c.balance_id from loyalty_balances b
    join loyalty_ledger l on l.balance_id = b.id
    join customers c on c.id = l.customer_id and c.balance_id <> b.id and guest_key(b.pool, c) = b.guest
    join loyalty_balances own on own.id = c.balance_id and own.pool = b.pool
    where b.points > 0 and not exists (select from customers where balance_id = b.id) order by b.id, c.id
  loop
    perform join_balances(v_one.balance_id, v_one.id);
  end loop;
end $$;
