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

drop function if exists is_in_party(text, uuid);

-- Whoever reads an open bill at its table sits there.
create or replace function join_party(p_phone text, p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_phone is null or length(p_phone) > 64 or p_order.table_id is null or p_order.status = any (ended_states())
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
  v_seen orders;
  v_last orders;
begin
  select * into v_table from dining_tables where qr_token = p_token;
  select o.* into v_seen from party_phones p join orders o on o.id = p.order_id
  where p.phone = p_phone and p.table_id = v_table.id order by p.joined_at desc limit 1;
  if not found or (v_seen.table_id = v_table.id and v_seen.status <> all (ended_states())) then return v_table; end if;
  -- The party may have another bill by now: opened after paying, or when its guests went over one by one.
  select o.* into v_last from orders o
  where restaurant_id = v_table.restaurant_id and party_of(v_seen) in (id, party_id) and status <> 'cancelled'
  order by status <> 'paid' desc, table_id = v_table.id desc, closed_at desc, opened_at desc limit 1;
  -- Once they have paid and left, the other table is somebody else's.
  if v_last.table_id <> v_table.id and (v_last.status <> 'paid' or still_sits(v_last)) then
    select * into v_table from dining_tables where id = v_last.table_id;
  end if;
  return v_table;
end $$;

-- What guests have asked for, who of them has signed in, and what host and valet know of them goes with them, and their
-- dishes are brought to the new table.
create or replace function follow_moved_party() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_is_alone boolean := open_table_order(old.restaurant_id, old.table_id) is null;
begin
  perform note_party_tables(new.restaurant_id, party_of(new));
  update service_calls c set table_id = new.table_id
  where restaurant_id = new.restaurant_id and table_id = old.table_id and status in ('open', 'ack')
    and case when order_id is null then v_is_alone else party_of(new) = (select party_of(o) from orders o where o.id = c.order_id) end;
  update valet_tickets set table_id = new.table_id, updated_at = now()
  where id in (select id from cars_at_table(new.restaurant_id, old.table_id, party_of(new)))
    -- Of several parties' cars, the one that is known to be theirs.
    and (v_is_alone or customer_id = new.customer_id
      or names_contact(customer_phone, new.meta ->> 'customer_phone', restaurant_phone_home(new.restaurant_id)));
  with left_behind as (
    delete from table_customer_sessions
    where table_id = old.table_id and case when party_id is null then v_is_alone else party_id = party_of(new) end
    returning customer_id, is_proven
  ), moved as (
    update guest_sessions set table_id = new.table_id
    where table_id = old.table_id and customer_id in (select customer_id from left_behind)
  )
  insert into table_customer_sessions (restaurant_id, table_id, customer_id, is_proven, party_id)
  select new.restaurant_id, new.table_id, customer_id, is_proven, party_of(new) from left_behind
  on conflict (table_id, customer_id) do update set party_id = excluded.party_id;
  perform queue_correcting_chits(new.id, array(select id from order_items where order_id = new.id
    and status in ('new', 'preparing', 'ready')), 'move', (select label from dining_tables where id = old.table_id));
  -- Who went ahead and signed in there is one of them.
  update table_customer_sessions set party_id = party_of(new)
  where table_id = new.table_id and party_id is null and not is_shared_table(new.restaurant_id, new.table_id);
  return null;
end $$;
create or replace trigger trg_orders_moved_party after update of table_id on orders
  for each row when (new.table_id <> old.table_id and new.status <> all (ended_states()))
  execute function follow_moved_party();

-- Staff say whose phone it was that ordered at a shared table: its dishes and its guest go on that party's bill. Without
-- a word from them, sending the dishes makes the phone a party of its own.
create or replace function join_bill(p_order uuid, p_bill uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_bill orders;
begin
  perform from orders where id in (p_order, p_bill) order by id for no key update;
  v_order := staff_order(p_order);
  v_bill := staff_order(p_bill);
  if v_order.status = 'cancelled' and v_order.meta ->> 'joined' = p_bill::text then return; end if;
  if not awaits_party(v_order) then raise exception 'Somebody has already said whose order this is'; end if;
  if v_bill.table_id is distinct from v_order.table_id or v_bill.status = any (ended_states()) or awaits_party(v_bill) then
    raise exception 'This party no longer has a bill here';
  end if;
  if exists (select from payments where order_id = p_order and status = 'completed' and amount > returned) then
    raise exception 'This order has payments of its own: send its dishes, and it keeps its own bill';
  end if;

  update order_items set order_id = v_bill.id where order_id = v_order.id;
  perform recalc_order(id) from unnest(array[v_order.id, v_bill.id]) id;
  insert into party_phones (phone, order_id, table_id) select phone, v_bill.id, table_id from party_phones where order_id = v_order.id
  on conflict do nothing;
  insert into guest_session_orders select session_id, v_bill.id from guest_session_orders where order_id = v_order.id
  on conflict do nothing;
  delete from party_phones where order_id = v_order.id;
  delete from guest_session_orders where order_id = v_order.id;
  update table_customer_sessions set party_id = party_of(v_bill) where party_id = v_order.id;
  update service_calls set order_id = v_bill.id where order_id = v_order.id;
  update orders set customer_id = coalesce(customer_id, v_order.customer_id), updated_at = now() where id = v_bill.id;
  update orders set status = 'cancelled', closed_at = now(), updated_at = now(), customer_id = null,
    meta = meta - 'new_phone' || jsonb_build_object('joined', v_bill.id, 'cancel_reason', format('Joined bill #%s', v_bill.order_no))
  where id = v_order.id;
  perform write_audit(v_order.restaurant_id, 'order.join_bill', 'order', v_bill.id, null, jsonb_build_object('from', v_order.order_no));
end $$;

grant execute on function join_bill to authenticated;
