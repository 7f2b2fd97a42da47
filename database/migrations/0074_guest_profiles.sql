-- A guest is whoever the records of a restaurant tell of: changed and removed in all of them at once.

-- Orders that carry the guest's record or phone, and of those that the caller names the ones without either.
create or replace function traced_orders(p_restaurant uuid, p_customers uuid[], p_contact text, p_traces uuid[])
returns setof uuid language sql stable as $$
  -- What is asked for is made ready once, and not for each order.
  select o.id from (
    select home, phone_key(p_contact) as key, phone_key_at(p_contact, home) as key_at from restaurant_phone_home(p_restaurant) home offset 0
  ) asked cross join orders o
  cross join lateral (select coalesce(nullif(btrim(o.meta ->> 'phone'), ''), o.meta ->> 'customer_phone') as phone) told
  where o.restaurant_id = p_restaurant and (o.customer_id = any (p_customers)
    -- Most numbers end in another way, which is told sooner.
    or case when right(phone_key(told.phone), 4) = right(asked.key, 4)
      then phone_key_at(told.phone, asked.home) = asked.key_at end
    or (o.id = any (p_traces) and o.customer_id is null and phone_key(told.phone) is null))
$$;

-- Who is known from orders or the host's desk alone gets a record with what he spent so far, and no gift.
create or replace function record_known_guest(p_restaurant uuid, p_name text, p_phone text, p_email text,
  p_contact text, p_traces uuid[], p_new_id uuid default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := coalesce(p_new_id, gen_random_uuid());
begin
  perform require_permission(p_restaurant, 'guests', 'Your role does not change guests');
  -- It is compared with every record, and no contact is longer.
  p_contact := left(p_contact, case when p_contact like '%@%' then 200 else 40 end);
  insert into customers (id, restaurant_id, name, phone, email, visits, lifetime_spend, last_visit_at)
  select v_id, p_restaurant, p_name, p_phone, p_email, greatest(1, count(distinct coalesce(party_id, id))),
    coalesce(sum(total - coalesce((select sum(sales) from refunds where order_id = orders.id), 0)), 0), max(opened_at)
  from orders where status <> 'cancelled' and id in (select traced_orders(p_restaurant, '{}', p_contact, p_traces))
  on conflict (id) do nothing;
  return v_id;
end $$;

-- Whether a record names this contact, however each was typed.
create or replace function names_contact(p_typed text, p_contact text, p_home text[]) returns boolean language sql immutable as $$
  select lower(btrim(p_typed)) = lower(btrim(p_contact)) or (length(phone_key(p_typed)) >= 6
    -- Most numbers end in another way, which is told sooner.
    and right(phone_key(p_typed), 4) = right(phone_key(p_contact), 4) and phone_key_at(p_typed, p_home) = phone_key_at(p_contact, p_home))
$$;

-- Whoever writes a guest's new number, staff or the guest himself, his bookings and places in the queue keep a way to reach him.
create or replace function follow_new_number() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_home constant text[] := restaurant_phone_home(new.restaurant_id);
  v_contact constant text := coalesce(nullif(btrim(new.phone), ''), new.email);
begin
  if v_contact is null then return null; end if;
  update entry_register set phone = v_contact where restaurant_id = new.restaurant_id and names_contact(phone, old.phone, v_home);
  update waitlist set phone = v_contact where restaurant_id = new.restaurant_id and names_contact(phone, old.phone, v_home);
  update reservations set phone = v_contact where restaurant_id = new.restaurant_id and names_contact(phone, old.phone, v_home);
  update valet_tickets set customer_phone = new.phone
  where restaurant_id = new.restaurant_id and names_contact(customer_phone, old.phone, v_home);
  return null;
end $$;
create or replace trigger follow_new_number after update of phone on customers
  for each row when (old.phone <> '' and new.phone is distinct from old.phone) execute function follow_new_number();

create or replace function rename_guest_in_records(p_restaurant uuid, p_customer uuid, p_contact text, p_traces uuid[],
  p_name text, p_phone text, p_email text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- A coming booking must keep a way to reach its guest.
  v_contact constant text := coalesce(p_phone, p_email);
  v_home constant text[] := restaurant_phone_home(p_restaurant);
begin
  perform require_permission(p_restaurant, 'guests', 'Your role does not change guests');
  -- It is compared with every record, and no contact is longer.
  p_contact := left(p_contact, case when p_contact like '%@%' then 200 else 40 end);
  update orders set
    meta = meta - 'guest_name' || jsonb_build_object('customer_name', p_name, 'phone', p_phone, 'customer_phone', p_phone),
    -- Without a phone only the record still tells whose they are. Points are given when an order is paid, not here.
    customer_id = case when status = 'paid' then coalesce(customer_id, p_customer) else customer_id end
  where id in (select traced_orders(p_restaurant, array[p_customer], p_contact, p_traces));
  -- Those with the new number have got it a moment ago.
  update entry_register set guest_name = p_name, phone = v_contact where restaurant_id = p_restaurant
    and (names_contact(phone, p_contact, v_home) or phone = v_contact or (id = any (p_traces) and phone is null));
  update waitlist set guest_name = p_name, phone = v_contact where restaurant_id = p_restaurant
    and (names_contact(phone, p_contact, v_home) or phone = v_contact or (id = any (p_traces) and phone is null));
  update reservations set guest_name = p_name, phone = v_contact where restaurant_id = p_restaurant
    and (names_contact(phone, p_contact, v_home) or phone = v_contact or (id = any (p_traces) and phone is null));
  update valet_tickets set customer_name = p_name, customer_phone = p_phone where restaurant_id = p_restaurant
    and (names_contact(customer_phone, p_contact, v_home) or customer_phone = p_phone);
end $$;

-- p_guest holds only what was changed in the form: points that were spent meanwhile stay spent. Its key is the same for
-- each try after a lost reply. The record itself is written with the caller's rights, so that its guards decide about
-- visits and contacts. `p_shown` is what the form said of the guest when it was opened.
drop function if exists change_guest(uuid, uuid, text, uuid[], jsonb);
create or replace function change_guest(p_restaurant uuid, p_customer uuid, p_contact text, p_traces uuid[], p_guest jsonb,
  p_shown jsonb default null) returns customers language plpgsql as $$
declare
  v_name text := nullif(btrim(p_guest ->> 'name'), '');
  v_phone text := nullif(btrim(p_guest ->> 'phone'), '');
  v_email text := nullif(btrim(p_guest ->> 'email'), '');
  v_customer customers;
begin
  perform require_permission(p_restaurant, 'guests', 'Your role does not change guests');
  if v_name is null then raise exception 'Guest name is required'; end if;
  p_customer := coalesce(p_customer, record_known_guest(p_restaurant, v_name, v_phone, v_email, p_contact, p_traces,
    (p_guest ->> 'key')::uuid));
  select * into v_customer from customers where id = p_customer and restaurant_id = p_restaurant for no key update;
  if found then
    v_customer := with_form(v_customer, '{"phone": null, "email": null, "birthday": null, "notes": null}' || p_guest, p_shown);
    v_name := coalesce(nullif(btrim(v_customer.name), ''), v_name);
    v_phone := nullif(btrim(v_customer.phone), '');
    v_email := nullif(btrim(v_customer.email), '');
  end if;
  perform adjust_points(id, (p_guest ->> 'more_points')::integer, null, p_guest ->> 'key') from customers
  where id = p_customer and restaurant_id = p_restaurant and (p_guest ->> 'more_points')::integer <> 0
    and has_restaurant_permission(p_restaurant, 'marketing');
  update customers set name = v_name, phone = v_phone, email = v_email,
    birthday = v_customer.birthday,
    notes = v_customer.notes,
    marketing_opt_in = coalesce(v_customer.marketing_opt_in, marketing_opt_in),
    visits = coalesce((p_guest ->> 'visits')::integer, visits)
  where id = p_customer and restaurant_id = p_restaurant returning * into v_customer;
  if not found then raise exception 'This guest was removed meanwhile'; end if;
  perform rename_guest_in_records(p_restaurant, p_customer, p_contact, p_traces, v_name, v_phone, v_email);
  return v_customer;
end $$;

-- Orders stay, without the guest. So do valet tickets, and what other restaurants know.
create or replace function remove_guest_from_records(p_restaurant uuid, p_customers uuid[], p_contact text, p_traces uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_contact constant text := lower(nullif(btrim(p_contact), ''));
  v_home constant text[] := restaurant_phone_home(p_restaurant);
  v_key constant text := phone_key_at(p_contact, v_home);
begin
  update orders set customer_id = null,
    meta = meta - array['customer_name', 'guest_name', 'phone', 'customer_phone'] || '{"guest_deleted": true}'
  where id in (select traced_orders(p_restaurant, p_customers, p_contact, p_traces));
  -- The next one with this number has a password of his own.
  delete from guest_accounts a using customers c where c.id = any (p_customers) and a.kept_by = p_restaurant
    and (a.phone_key = c.phone_key or a.email = lower(c.email))
    and not exists (select from customers other where other.restaurant_id = p_restaurant and other.id <> all (p_customers)
      and (other.phone_key = a.phone_key or lower(other.email) = a.email));
  delete from entry_register where restaurant_id = p_restaurant
    and (phone_key_at(phone, v_home) = v_key or lower(btrim(phone)) = v_contact or (id = any (p_traces) and phone is null));
  delete from waitlist where restaurant_id = p_restaurant
    and (phone_key_at(phone, v_home) = v_key or lower(btrim(phone)) = v_contact or (id = any (p_traces) and phone is null));
  delete from reservations where restaurant_id = p_restaurant
    and (phone_key_at(phone, v_home) = v_key or lower(btrim(phone)) = v_contact);
end $$;

create or replace function remove_guest(p_restaurant uuid, p_customer uuid, p_contact text, p_traces uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- It is compared with every record, and no contact is longer.
  v_contact constant text := left(p_contact, 200);
  v_key constant text := phone_key_at(v_contact, restaurant_phone_home(p_restaurant));
  v_customers uuid[];
begin
  perform require_permission(p_restaurant, 'guests', 'Your role does not remove guests');
  v_customers := array(select id from customers
    where restaurant_id = p_restaurant and (id = p_customer or phone_key = v_key));
  perform remove_guest_from_records(p_restaurant, v_customers, v_contact, p_traces);
  delete from customers where id = any (v_customers);
  perform write_audit(p_restaurant, 'guest.removed', 'customer', p_customer);
end $$;

-- The same where somebody deletes the row itself. What only the number tells of stays while a second record has it.
create or replace function note_deleted_guest() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_count constant integer := coalesce(nullif(current_setting('guests.deleted', true), ''), '0')::integer + 1;
begin
  -- For each of them all orders are looked through, while others wait.
  if v_count > 10 then raise exception 'At most 10 guests are removed at once'; end if;
  perform set_config('guests.deleted', v_count::text, true);
  perform remove_guest_from_records(old.restaurant_id, array[old.id], case when not exists (
    select from customers where restaurant_id = old.restaurant_id and id <> old.id
      and (phone_key = old.phone_key or lower(email) = lower(old.email)))
    then left(coalesce(nullif(btrim(old.phone), ''), old.email), 200) end, '{}');
  perform write_audit(old.restaurant_id, 'guest.removed', 'customer', old.id);
  return old;
end $$;
create or replace trigger note_deleted_guest before delete on customers
  for each row when (is_client_write()) execute function note_deleted_guest();

-- The points that guests who have paid here have in the network.
create or replace function network_points_of_guests(p_restaurant uuid) returns table (guest text, points integer)
language sql stable security definer set search_path = public, pg_temp as $$
  select d.phone_key, d.global_points from global_guest_directory d
  where d.global_points > 0 and has_restaurant_permission(p_restaurant, 'guests')
    and exists (select from customers c join credited_bills b on b.customer_id = c.id
      where c.restaurant_id = p_restaurant and c.phone_key = d.phone_key)
  order by d.phone_key
$$;

-- The directory folds years of records into profiles. These answer with thousands at once, where tables are read in pages
-- of a thousand; more would keep the tills waiting. The caller's row rules hold.
create or replace function guests_on_file(p_restaurant uuid, p_skip integer default 0) returns json
language sql stable as $$
  select coalesce(json_agg(c), '[]') from (
    select * from customers where restaurant_id = p_restaurant order by created_at desc, id offset p_skip limit 5000
  ) c
$$;

-- Newest first, from below an order's number on. Orders that name nobody are left out.
create or replace function orders_of_guests(p_restaurant uuid, p_before bigint default null) returns json
language sql stable as $$
  select coalesce(json_agg(o), '[]') from (
    select id, status, channel, customer_id, opened_at, total, order_no, table_id, guest_count, party_id,
      case when meta ? 'refunded_amount' then (select sum(sales) from refunds where order_id = orders.id) end as refunded,
      json_strip_nulls(json_build_object('phone', coalesce(nullif(btrim(meta ->> 'phone'), ''), meta ->> 'customer_phone'),
        'customer_name', coalesce(nullif(btrim(meta ->> 'customer_name'), ''), meta ->> 'guest_name'),
        'delivery_notes', meta ->> 'delivery_notes', 'aggregator', meta ->> 'aggregator',
        'aggregator_order_id', meta ->> 'aggregator_order_id')) as meta
    from orders
    where restaurant_id = p_restaurant and status <> 'cancelled' and (p_before is null or order_no < p_before)
      and (customer_id is not null or meta ?| array['phone', 'customer_phone', 'customer_name', 'guest_name'])
      and not meta @> '{"guest_deleted": true}'
    order by order_no desc limit 5000
  ) o
$$;

grant execute on function record_known_guest, rename_guest_in_records, change_guest, remove_guest,
  network_points_of_guests, guests_on_file, orders_of_guests to authenticated;
