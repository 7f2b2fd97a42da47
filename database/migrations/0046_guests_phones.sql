-- The phones of a party. A phone names itself by a number that nobody else knows, so that the party's bill stays its
-- own: it follows the guests to another table, and the next ones here don't see it.

create table if not exists party_phones (
  -- With orders and tables in its key, this would become a second way from one to the other for whoever embeds them.
  id bigint generated always as identity primary key,
  phone text not null,
  order_id uuid not null references orders on delete cascade,
  -- Where the phone has shown it. Staff may have moved the party since, and the phone's page doesn't know yet.
  table_id uuid not null references dining_tables on delete cascade,
  joined_at timestamptz not null default now(),
  unique (phone, order_id, table_id)
);
create index if not exists party_phones_order_idx on party_phones (order_id);
create index if not exists party_phones_table_idx on party_phones (table_id);
alter table party_phones enable row level security;
revoke all on party_phones from anon, authenticated;

create or replace function is_in_party(p_phone text, p_order uuid) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from party_phones where phone = p_phone and order_id = p_order)
$$;

-- Whoever reads an open bill at its table sits there.
create or replace function join_party(p_phone text, p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_phone is null or length(p_phone) > 64 or p_order.table_id is null or p_order.status in ('paid', 'cancelled')
    or exists (select from party_phones where phone = p_phone and order_id = p_order.id and table_id = p_order.table_id)
    -- No party has more phones; somebody makes them up.
    or (select count(*) from party_phones where order_id = p_order.id) >= 100 then
    return;
  end if;
  insert into party_phones (phone, order_id, table_id) values (p_phone, p_order.id, p_order.table_id)
  on conflict do nothing;
end $$;

-- The table of a code, or the one to which staff have moved this phone's party from there.
create or replace function guests_table(p_token text, p_phone text) returns dining_tables
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables;
  v_order orders;
  v_now dining_tables;
begin
  select * into v_table from dining_tables where qr_token = p_token;
  select o.* into v_order from party_phones p join orders o on o.id = p.order_id
  where p.phone = p_phone and p.table_id = v_table.id order by p.joined_at desc limit 1;
  if v_order.table_id <> v_table.id then
    select * into v_now from dining_tables where id = v_order.table_id;
    -- Once they have paid and left, the other table is somebody else's.
    if (guests_order(v_now, p_phone)).id = v_order.id then return v_now; end if;
  end if;
  return v_table;
end $$;

-- What guests have asked for, and who of them has signed in, goes with them.
create or replace function follow_moved_party() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update service_calls set table_id = new.table_id where order_id = new.id and status in ('open', 'ack');
  with moved as (
    update guest_sessions g set table_id = new.table_id
    from guest_session_orders o where o.session_id = g.id and o.order_id = new.id and g.table_id = old.table_id
    returning g.customer_id
  ), left_behind as (
    delete from table_customer_sessions where table_id = old.table_id and customer_id in (select customer_id from moved)
    returning customer_id, is_proven
  )
  insert into table_customer_sessions (restaurant_id, table_id, customer_id, is_proven)
  select new.restaurant_id, new.table_id, customer_id, is_proven from left_behind on conflict do nothing;
  return null;
end $$;
create or replace trigger trg_orders_moved_party after update of table_id on orders
  for each row when (new.table_id <> old.table_id and new.status not in ('paid', 'cancelled'))
  execute function follow_moved_party();
