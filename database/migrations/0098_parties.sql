-- A table is furniture, a party is people: it may pay and order again, sit at several tables, and move. It is named after
-- its first bill, which all others name.

do $$ begin
  if not exists (select from pg_constraint where conname = 'orders_party_fkey') then
    alter table orders add constraint orders_party_fkey foreign key (restaurant_id, party_id)
      references orders (restaurant_id, id) on delete set null (party_id);
    alter table table_customer_sessions add constraint table_customer_sessions_party_fkey foreign key (restaurant_id, party_id)
      references orders (restaurant_id, id) on delete set null (party_id);
    -- Who has signed in before parties were told apart belongs to the open bill that his phone has shown, else to the oldest.
    -- Only now: later, whose guest somebody is may be for staff to say.
    update table_customer_sessions s set party_id = (
      select o.id from orders o
      where o.restaurant_id = s.restaurant_id and o.table_id = s.table_id and o.status <> all (ended_states())
      order by exists (select from guest_session_orders so join guest_sessions g on g.id = so.session_id
        where so.order_id = o.id and g.customer_id = s.customer_id) desc, o.opened_at limit 1);
  end if;
end $$;

-- Until a table is cleaned, what staff open there is for the party that has paid, if it sat alone and hasn't left. The host's
-- list brings others, and so may a phone that none of the party's bills was shown on: a party is known by its phones.
create or replace function keep_party() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Asked here and not in the trigger's condition, which PostgreSQL reads anew with each new bill.
  if new.table_id is null or new.party_id is not null or new.channel = 'qr' or new.meta ? 'entry_id'
    or new.meta @> '{"is_split_group": true}' then
    return new;
  end if;
  -- Most tables were cleaned.
  if not exists (select from dining_tables where id = new.table_id and status = 'needs_cleaning') then return new; end if;
  if exists (select from orders where restaurant_id = new.restaurant_id and table_id = new.table_id
    and status <> all (ended_states())) then
    return new;
  end if;
  select last.party into new.party_id from (
    select coalesce(party_id, id) as party, meta from orders where restaurant_id = new.restaurant_id
      and closed_at > now() - interval '3 hours' and table_id = new.table_id and status = 'paid' order by closed_at desc limit 1) last
  where not last.meta @> '{"guests_left": true}' and not exists (select from orders where restaurant_id = new.restaurant_id and closed_at > now() - interval '1 day'
    and table_id = new.table_id and status = 'paid' and coalesce(party_id, id) <> last.party
    and closed_at > (select opened_at from orders where id = last.party))
  -- Others were here and have moved on: one of their phones may not know yet.
  and not exists (select from qr_events where table_id = new.table_id and kind like 'new phone %'
    and created_at > (select opened_at from orders where id = last.party));
  return new;
end $$;
create or replace trigger keep_party before insert on orders
  for each row execute function keep_party();

-- Whoever signs in where one party sits is with it.
create or replace function find_guests_party() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not is_shared_table(new.restaurant_id, new.table_id) then
    new.party_id := party_of(open_table_order(new.restaurant_id, new.table_id));
  end if;
  return new;
end $$;
create or replace trigger find_guests_party before insert on table_customer_sessions
  for each row when (new.party_id is null) execute function find_guests_party();
