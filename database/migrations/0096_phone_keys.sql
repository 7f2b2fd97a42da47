-- By which key a guest's phone is found, kept with the record: the same digits are another number in another country, so
-- it is made where the number was written. Numbers of fewer than ten digits had one key as people say them and another
-- with the country's code.

create or replace function renew_phone_keys() returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_one record;
  v_twin uuid;
  v_email text;
begin
  create temp table guests_numbers on commit drop as
    with homes as materialized (select id, phone_home(currency, timezone) as home from restaurants)
    select c.id, phone_key(c.phone) as old_key, phone_key_at(c.phone, h.home) as new_key, c.created_at
    from customers c join homes h on h.id = c.restaurant_id where phone_key(c.phone) is not null;
  create index on guests_numbers (id);
  analyze guests_numbers;
  update customers c set phone_key = n.new_key from guests_numbers n where n.id = c.id;

  -- Balances that restaurants share go by the phone, also those that wait for their program to return.
  for v_one in
    select distinct on (b.id) b.id, b.pool, n.new_key
    from guests_numbers n
    join lateral (select balance_id from customers where id = n.id
      union select balance_id from loyalty_ledger where customer_id = n.id) o on true
    join loyalty_balances b on b.id = o.balance_id and b.guest = n.old_key
    where n.new_key <> n.old_key order by b.id, n.created_at, n.id
  loop
    select id into v_twin from loyalty_balances where pool = v_one.pool and guest = v_one.new_key;
    if found then
      perform join_balances(v_twin, v_one.id);
    else
      update loyalty_balances set guest = v_one.new_key where id = v_one.id;
    end if;
  end loop;

  -- An account and an entry of the directory belong to no restaurant: the guest's records tell where the number was
  -- written.
  create temp table known_numbers on commit drop as
    select distinct on (old_key) old_key, new_key from guests_numbers order by old_key, created_at, id;
  create index on known_numbers (old_key);
  analyze known_numbers;
  update guest_accounts a set phone_key = coalesce(
    (select n.new_key from guest_sessions s join guests_numbers n on n.id = s.customer_id
      where s.account_id = a.id and n.old_key = phone_key(a.phone) order by s.created_at limit 1),
    (select new_key from known_numbers where old_key = phone_key(a.phone)), phone_key_at(a.phone, null))
  where phone is not null;
  -- Of two accounts the number stays with the one that was proven by a code, else with the older.
  for v_one in
    select id, email, first_value(id) over same as kept from (
      select a.*, (is_password_proven and password_restaurant_id is null) or exists (select from guest_sessions
        where account_id = a.id and proven_at is not null and not is_proven_here_only) as is_proven
      from guest_accounts a where phone_key in (
        select phone_key from guest_accounts where phone_key is not null group by phone_key having count(*) > 1)
    ) twins window same as (partition by phone_key order by is_proven desc, created_at, id)
  loop
    continue when v_one.id = v_one.kept;
    if v_one.email is null then
      update guest_sessions set account_id = v_one.kept where account_id = v_one.id;
      delete from guest_accounts where id = v_one.id;
    else
      update guest_accounts set phone = null, phone_key = null where id = v_one.id;
    end if;
  end loop;
  update guest_accounts set phone = phone_abroad(phone, phone_key) where phone_key like '+%';

  create temp table directory_numbers on commit drop as
    select d.phone_key as old_key, coalesce(n.new_key, phone_key_at(d.display_phone, null), d.phone_key) as new_key,
      row_number() over (partition by coalesce(n.new_key, phone_key_at(d.display_phone, null), d.phone_key)
        order by d.created_at, d.phone_key) as place
    from global_guest_directory d left join known_numbers n on n.old_key = d.phone_key where d.phone_key not like 'email:%';
  update global_guest_directory k set email = coalesce(k.email, o.email), name = coalesce(k.name, o.name),
    global_points = k.global_points + o.global_points, network_tier = coalesce(k.network_tier, o.network_tier)
  from directory_numbers n join (
    select n.new_key, max(d.email) as email, max(d.name) as name, sum(d.global_points)::integer as global_points,
      max(d.network_tier) as network_tier
    from directory_numbers n join global_guest_directory d on d.phone_key = n.old_key where n.place > 1 group by n.new_key) o
    on o.new_key = n.new_key
  where n.place = 1 and k.phone_key = n.old_key;
  delete from global_guest_directory where phone_key in (select old_key from directory_numbers where place > 1);
  update global_guest_directory d set phone_key = n.new_key, display_phone = phone_abroad(d.display_phone, n.new_key)
  from directory_numbers n where n.old_key = d.phone_key and n.new_key <> n.old_key;

  -- A regular who gave his number in the other way began anew at the same restaurant. His records become one, but where
  -- staff changed a contact a manager has to look first.
  for v_one in
    select c.id, c.email, first_value(c.id) over same as kept
    from customers c join guests_numbers n on n.id = c.id
    where c.contact_changed_at is null and (c.restaurant_id, c.phone_key) in (
      select o.restaurant_id, o.phone_key from customers o join guests_numbers m on m.id = o.id
      where o.contact_changed_at is null and length(o.phone_key) >= 6
      group by 1, 2 having count(distinct m.old_key) > 1)
    window same as (partition by c.restaurant_id, c.phone_key order by c.created_at, c.id)
  loop
    continue when v_one.id = v_one.kept;
    perform merge_guests(v_one.kept, v_one.id, null, null);
    update customers set email = v_one.email where id = v_one.kept and email is null and v_one.email is not null;
  end loop;
  drop table guests_numbers, known_numbers, directory_numbers;
end $$;

-- While the old index stands, so do the old keys.
do $$ begin
  if exists (select from pg_indexes where schemaname = 'public' and indexname = 'guest_accounts_phone_idx'
    and indexdef like '%phone_key(phone)%') then
    drop index customers_phone_idx, guest_accounts_phone_idx;
    perform renew_phone_keys();
  end if;
end $$;
create index if not exists customers_phone_idx on customers (restaurant_id, phone_key);
do $$ begin
  if exists (select from pg_indexes where schemaname = 'public' and indexname = 'guest_accounts_phone_idx'
    and indexdef not like '%kept_by%') then
    drop index guest_accounts_phone_idx;
  end if;
end $$;
create unique index if not exists guest_accounts_phone_idx on guest_accounts (phone_key, coalesce(kept_by, '00000000-0000-0000-0000-000000000000'));

create or replace function fill_phone_key() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if tg_op = 'INSERT' or new.phone is distinct from old.phone or old.phone_key is null then
    new.phone_key := phone_key_at(new.phone, restaurant_phone_home(new.restaurant_id));
  else
    new.phone_key := old.phone_key;
  end if;
  return new;
end $$;
-- Its name sorts before those of the triggers that look for the guest's balance.
create or replace trigger fill_phone_key before insert or update of phone, phone_key on customers
  for each row execute function fill_phone_key();
