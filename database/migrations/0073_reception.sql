-- The host stand: whoever waits at the door, on the list or with a booking gets a table here.

-- Seats one party at one table or several, and opens an order at each; answers with the order of the first table.
-- The party's row is claimed before its tables, so that two hosts can't seat it twice, nor two parties at one table. A
-- second tap of the same host gets the same answer again. `p_joins`: the host knows that others sit there already.
-- `p_order`: the party itself does, and has this bill.
drop function if exists seat_party(text, uuid, uuid[], boolean);
create or replace function seat_party(p_source text, p_party uuid, p_tables uuid[], p_joins boolean default false,
  p_order uuid default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_count integer := cardinality(p_tables);
  v_restaurant uuid;
  v_party record;
  v_table dining_tables;
  v_left integer;
  v_guests integer;
  v_present integer;
  v_free integer;
  v_order uuid;
  v_first uuid;
  v_customer uuid;
begin
  if coalesce(v_count, 0) not between 1 and 50 or v_count <> (select count(distinct t) from unnest(p_tables) t) then
    raise exception 'Choose a table for the party';
  end if;
  select restaurant_id into v_restaurant from dining_tables where id = p_tables[1];
  perform require_seating(v_restaurant);
  -- Orders follow: the counter comes before everything else.
  perform from restaurant_counters where restaurant_id = v_restaurant for no key update;
  perform from orders where id = p_order and restaurant_id = v_restaurant for no key update;
  case p_source
    when 'waitlist' then
      select w.id, w.guest_name, w.phone, w.party_size, w.status, w.order_id, array[w.table_id] as table_ids into v_party
      from waitlist w where w.id = p_party and w.restaurant_id = v_restaurant for no key update;
    when 'entry_register' then
      select e.id, e.guest_name, e.phone, e.party_size, e.status, e.order_id, e.table_ids into v_party
      from entry_register e where e.id = p_party and e.restaurant_id = v_restaurant for no key update;
    when 'reservations' then
      select r.id, r.guest_name, r.phone, r.party_size, r.status, r.order_id, array[r.table_id] as table_ids into v_party
      from reservations r where r.id = p_party and r.restaurant_id = v_restaurant for no key update;
  end case;
  if v_party.id is null then raise exception 'This party is no longer on the list'; end if;
  if v_party.status = 'seated' and v_party.table_ids = p_tables then return v_party.order_id; end if;
  if v_party.status not in ('waiting', 'notified', 'booked', 'confirmed') then
    raise exception '% has already %', v_party.guest_name, case v_party.status
      when 'seated' then 'been seated by somebody else' when 'left' then 'left' else 'been taken off the list' end;
  end if;

  if p_order is not null then
    if v_count > 1 or p_order is distinct from bill_of_arrived(v_restaurant, p_tables[1], p_source, p_party, v_party.guest_name,
      v_party.party_size, v_party.phone, p_order) then
      raise exception 'This order is closed by now, or was opened for another party';
    end if;
    update orders set meta = jsonb_build_object('entry_id', p_party) || meta where id = p_order;
    perform note_seated(p_source, p_party, p_tables, p_order);
    return p_order;
  end if;

  -- Who is on file here finds his name, and later his points, on the bill. Of several bills the first is his.
  v_customer := (guest_on_file(v_restaurant, v_party.phone, v_party.phone)).id;

  perform from dining_tables where id = any (p_tables) order by id for no key update;
  v_left := v_party.party_size;
  for i in 1 .. v_count loop
    select * into v_table from dining_tables where id = p_tables[i] and restaurant_id = v_restaurant;
    if not found then raise exception 'This table does not exist'; end if;
    if not p_joins then
      perform refuse_taken_table(v_restaurant, v_table.id, null, case v_count when 1 then bill_of_arrived(v_restaurant, v_table.id,
        p_source, p_party, v_party.guest_name, v_party.party_size, v_party.phone) end);
    end if;
    select coalesce(sum(guest_count), 0) into v_present from orders
    where restaurant_id = v_restaurant and table_id = v_table.id and status <> all (ended_states());
    v_free := greatest(0, v_table.seats - v_present);
    -- The tables fill up in the order in which they were chosen; whoever remains squeezes in at the last.
    v_guests := case when i = v_count then greatest(1, v_left) else greatest(1, least(v_left - (v_count - i), v_free)) end;
    v_left := v_left - v_guests;
    insert into orders (restaurant_id, table_id, channel, guest_count, customer_id, party_id, meta)
    values (v_restaurant, v_table.id, 'dine_in', v_guests, case when i = 1 then v_customer end, v_first, jsonb_strip_nulls(jsonb_build_object(
      'customer_name', v_party.guest_name, 'customer_phone', nullif(btrim(v_party.phone), ''), 'entry_id', v_party.id,
      'party_size', v_party.party_size, 'group_part', case when v_count > 1 then format('%s/%s', i, v_count) end,
      'seated_count', least(v_guests, v_free), 'extra_guests', greatest(0, v_guests - v_free),
      'is_split_group', v_present > 0, 'temp_over_capacity', v_guests > v_free)))
    returning id into v_order;
    v_first := coalesce(v_first, v_order);
  end loop;

  perform give_birthday_points(v_customer);

  perform note_seated(p_source, p_party, p_tables, v_first);
  return v_first;
end $$;

create or replace function note_seated(p_source text, p_party uuid, p_tables uuid[], p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  case p_source
    when 'waitlist' then
      update waitlist set status = 'seated', seated_at = now(), table_id = p_tables[1], order_id = p_order where id = p_party;
    when 'entry_register' then
      update entry_register set status = 'seated', seated_at = now(), table_ids = p_tables, order_id = p_order
      where id = p_party;
    when 'reservations' then
      update reservations set status = 'seated', table_id = p_tables[1], order_id = p_order where id = p_party;
  end case;
end $$;

drop function if exists seat_waitlist(uuid, uuid, boolean);
create or replace function seat_waitlist(p_entry uuid, p_table uuid, p_joins boolean default false, p_order uuid default null)
returns uuid language sql as $$
  select seat_party('waitlist', p_entry, array[p_table], p_joins, p_order)
$$;
drop function if exists seat_door_entry(uuid, uuid[], boolean);
create or replace function seat_door_entry(p_entry uuid, p_tables uuid[], p_joins boolean default false, p_order uuid default null)
returns uuid language sql as $$
  select seat_party('entry_register', p_entry, p_tables, p_joins, p_order)
$$;
drop function if exists seat_reservation(uuid, uuid, boolean);
create or replace function seat_reservation(p_res uuid, p_table uuid, p_joins boolean default false, p_order uuid default null)
returns uuid language sql as $$
  select seat_party('reservations', p_res, array[p_table], p_joins, p_order)
$$;

-- Whom the host's lists name as the party of these bills.
drop function if exists listed_as(uuid, uuid);
create or replace function listed_as(p_restaurant uuid, p_party uuid)
returns table (source text, id uuid, guest_name text, party_size integer, phone text, notes text)
language sql stable security definer rows 1 set search_path = public, pg_temp as $$
  with bills as materialized (select o.id from orders o where o.restaurant_id = p_restaurant and p_party in (o.id, o.party_id))
  select 'waitlist', w.id, w.guest_name, w.party_size, w.phone, w.notes from waitlist w where w.order_id in (select b.id from bills b)
  union all
  select 'entry_register', e.id, e.guest_name, e.party_size, e.phone, e.notes from entry_register e where e.order_id in (select b.id from bills b)
  union all
  select 'reservations', r.id, r.guest_name, r.party_size, r.phone, r.notes from reservations r where r.order_id in (select b.id from bills b)
$$;

-- What the waiter has to know of a party: an allergy that was taken down with its booking, or at the door. What is noted about
-- its guest himself is for those who look after guests. Neither stands on the order, whose papers and screens guests read.
create or replace function notes_on_guests(p_order uuid) returns table (wishes text, private_notes text)
language sql stable security definer set search_path = public, pg_temp as $$
  select (select string_agg(distinct btrim(known.notes), ' · ') from listed_as(o.restaurant_id, party_of(o)) known
      where btrim(known.notes) <> ''),
    case when has_restaurant_permission(o.restaurant_id, 'guests') then (
      select nullif(btrim(c.notes), '') from customers c where c.id = o.customer_id) end
  from orders o
  where o.id = p_order and has_any_permission(o.restaurant_id, 'pos', 'guests')
$$;
grant execute on function notes_on_guests to authenticated;

-- A waiter has let a party sit down and knew of no list: the bill there that may be its own. What was opened for others on
-- the lists isn't, unless they are the same guests, who have booked and then also given their name at the door.
create or replace function bill_of_arrived(p_restaurant uuid, p_table uuid, p_source text, p_party uuid, p_name text,
  p_size integer, p_phone text, p_order uuid default null) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select o.id from orders o
  where o.restaurant_id = p_restaurant and o.table_id = p_table and o.status <> all (ended_states())
    and (p_order is null or o.id = p_order)
    and not exists (select from listed_as(p_restaurant, party_of(o)) known
      where known.id <> p_party and (known.source = p_source or not (
        is_one_party(p_name, p_size, p_phone, known.guest_name, known.party_size, known.phone, restaurant_phone_home(p_restaurant))
        or coalesce(names_contact(p_phone, known.phone, restaurant_phone_home(p_restaurant)), false))))
  order by o.guest_count = p_size desc, o.opened_at desc limit 1
$$;

-- The host's lists name the tables at which a party sits: late friends are sent there. After it has left, they keep the last.
create or replace function note_party_tables(p_restaurant uuid, p_party uuid) returns void
language plpgsql set plan_cache_mode = force_generic_plan as $$
declare
  v_bills constant uuid[] := array(select id from orders where restaurant_id = p_restaurant and p_party in (id, party_id));
  v_open constant uuid[] := array(select table_id from orders
    where id = any (v_bills) and table_id is not null and status <> all (ended_states())
    group by table_id order by min(opened_at), min(order_no));
  -- Whoever has paid may still sit there, and never comes back to a table.
  v_all constant uuid[] := v_open || array(select distinct table_id from orders o
    where id = any (v_bills) and table_id <> all (v_open) and still_sits(o));
begin
  if v_all = '{}' then return; end if;
  update entry_register set table_ids = array(select id from unnest(table_ids) id where id = any (v_all))
    || array(select id from unnest(v_open) id where id <> all (table_ids))
  where order_id = any (v_bills) and status = 'seated' and not (table_ids <@ v_all and v_open <@ table_ids)
    and (table_ids && v_all or v_open <> '{}');
  update waitlist set table_id = v_all[1]
  where order_id = any (v_bills) and status = 'seated' and table_id = any (v_all) is not true;
  update reservations set table_id = v_all[1]
  where order_id = any (v_bills) and status = 'seated' and table_id = any (v_all) is not true;
end $$;

-- The wrong party was tapped, and its empty order taken back at once: these guests still wait for a table, and keep their
-- place in the queue. Whoever leaves later, without having ordered, has left.
create or replace function take_back_unseated(p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_party uuid := substring(p_order.meta ->> 'entry_id' from '^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$')::uuid;
  v_other orders;
begin
  if exists (select from order_items where order_id = p_order.id and status <> 'draft') then return; end if;
  select * into v_other from orders o
  where restaurant_id = p_order.restaurant_id and status <> all (ended_states()) and id <> p_order.id
    and party_of(o) = party_of(p_order) order by opened_at, order_no limit 1;
  if found then
    -- It sits at another table by now (`note_party_tables`).
    update waitlist set order_id = v_other.id where restaurant_id = p_order.restaurant_id and order_id = p_order.id;
    update entry_register set order_id = v_other.id where restaurant_id = p_order.restaurant_id and order_id = p_order.id;
    update reservations set order_id = v_other.id where restaurant_id = p_order.restaurant_id and order_id = p_order.id;
    return;
  end if;
  update waitlist set status = 'waiting', seated_at = null, table_id = null, order_id = null
  where restaurant_id = p_order.restaurant_id and status = 'seated' and (id = v_party or order_id = p_order.id);
  update entry_register set status = 'waiting', seated_at = null, table_ids = '{}', order_id = null
  where restaurant_id = p_order.restaurant_id and status = 'seated' and (id = v_party or order_id = p_order.id);
  update reservations set status = 'confirmed', order_id = null
  where restaurant_id = p_order.restaurant_id and status = 'seated' and (id = v_party or order_id = p_order.id);
end $$;

-- Messages --------------------------------------------------------------------------------------

-- A host tells a party that its table is ready, or texts it about its booking. Answers whether a text is to follow: who
-- presses the same button within a minute sends no second one, unless the first has failed. It is asked before the text,
-- because nothing is held while a service sends.
create or replace function call_party(p_source text, p_party uuid, p_has_failed boolean default false) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_party record;
begin
  case p_source
    when 'waitlist' then select restaurant_id, guest_name, status into v_party from waitlist where id = p_party for no key update;
    when 'entry_register' then
      select restaurant_id, guest_name, status into v_party from entry_register where id = p_party for no key update;
    when 'reservations' then
      select restaurant_id, guest_name, status into v_party from reservations where id = p_party for no key update;
  end case;
  if not has_restaurant_permission(v_party.restaurant_id, 'guests') then
    perform require_permission(v_party.restaurant_id, 'pos', 'Your role does not call guests');
  end if;
  if p_has_failed then
    perform end_work('call', p_party);
    return true;
  end if;
  if p_source <> 'reservations' and v_party.status not in ('waiting', 'notified') then
    raise exception '% is no longer waiting', v_party.guest_name;
  end if;
  delete from begun_work where kind = 'call' and next_at < now() - interval '1 day';
  insert into begun_work as known (kind, subject, next_at) values ('call', p_party, now() + interval '1 minute')
  -- Who has waited here for a colleague began a moment before him.
  on conflict (kind, subject) do update set next_at = excluded.next_at where is_due(known.next_at, '2 minutes');
  if not found then return false; end if;
  update waitlist set status = 'notified', notified_at = now() where id = p_party;
  return true;
end $$;


-- Writes and queues a booking's reminder. What becomes of the mail is noted on the booking when the relay has sent it.
create or replace function queue_booking_reminder(p_booking reservations) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_email text := coalesce(nullif(btrim(p_booking.meta ->> 'email'), ''),
    case when p_booking.phone like '%@%' then btrim(p_booking.phone) end);
  v_answer jsonb;
begin
  if v_email is null then raise exception 'This booking has no e-mail address'; end if;
  select * into v_restaurant from restaurants where id = p_booking.restaurant_id;
  v_answer := queue_email(v_restaurant.id, v_email, 'Your table at ' || v_restaurant.name,
    format('<p>Dear %s,</p><p>this is a reminder of your table for %s at <strong>%s</strong> on %s.</p><p>We look forward to seeing you.</p>',
      escape_html(p_booking.guest_name), p_booking.party_size, escape_html(v_restaurant.name),
      booking_time_text(p_booking.starts_at, v_restaurant.id)),
    p_occasion => 'booking ' || p_booking.id);
  -- A demo's mail goes nowhere, and no relay reports back.
  if v_answer ->> 'relay_token' like 'local-demo-%' then
    perform note_booking_reminder(p_booking.id, 'email', null);
  end if;
  return v_answer;
end $$;

create or replace function booking_time_text(p_start timestamptz, p_restaurant uuid) returns text language sql stable as $$
  select to_char(p_start at time zone restaurant_tz(p_restaurant), 'Dy FMDD Mon, FMHH12:MI AM')
$$;

create or replace function note_booking_reminder(p_booking uuid, p_channel text, p_error text) returns void
language sql security definer set search_path = public, pg_temp as $$
  update reservations set reminder_channel = p_channel, reminder_error = left(p_error, 500),
    reminder_status = case when p_error is null then 'sent' else 'failed' end,
    reminder_sent_at = case when p_error is null then now() else reminder_sent_at end
  where id = p_booking
$$;

create or replace function note_reminder_mail() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform note_booking_reminder(substr(new.occasion, 9)::uuid, 'email', case new.status when 'failed' then coalesce(new.error, 'The mail could not be sent') end);
  return null;
end $$;
create or replace trigger trg_outbound_emails_reminder after update of status on outbound_emails
  for each row when (new.status in ('sent', 'failed') and old.status = 'sending' and new.occasion like 'booking %')
  execute function note_reminder_mail();

create or replace function send_booking_reminder_email(p_reservation_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_booking reservations;
begin
  select * into v_booking from reservations where id = p_reservation_id for no key update;
  if not has_restaurant_permission(v_booking.restaurant_id, 'guests') then
    perform require_permission(v_booking.restaurant_id, 'pos', 'Your role does not remind guests');
  end if;
  -- A colleague has pressed the same button a moment ago.
  if exists (select from outbound_emails where restaurant_id = v_booking.restaurant_id and occasion = 'booking ' || v_booking.id
    and status in ('sending', 'sent') and is_recent(created_at, '1 minute')) then
    return jsonb_build_object('success', true, 'requires_relay_dispatch', false);
  end if;
  return queue_booking_reminder(v_booking);
end $$;

-- The host asks every minute whose reminder is due, and proves itself as it does for the mails. What can't be sent,
-- because neither SMS nor mail is set up, stays scheduled. A host that is lost on its way leaves its claim for ten minutes.
create or replace function due_booking_reminders(p_relay_token text, p_relay_hmac text) returns setof uuid
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  -- Noted beside the bookings: one that refuses each change would keep all others' guests waiting.
  return query
    with due as materialized (
      select b.id, b.restaurant_id, b.starts_at, phone_key(b.phone) <> '' as has_phone,
        b.phone like '%@%' or coalesce(b.meta ->> 'email', '') <> '' as has_mail
      from (
        select *, row_number() over (partition by restaurant_id order by starts_at, id) as place from reservations
        where reminder_status = 'scheduled' and reminder_due_at <= now() and starts_at > now() and status = 'confirmed'
          and arrived_at is null
          and id not in (select subject from begun_work where kind = 'remind' and not is_due(next_at, '7 hours'))) b
      -- To read everybody's numbers takes too long where somebody has entered a million bookings.
      where b.place <= 1000),
    -- Asked once for each restaurant: its settings may be long, and its bookings many.
    ways as materialized (
      select r.id, sends_texts(r) as texts, r.is_demo or mail_server(r.id) is not null as mails
      from restaurants r where r.id in (select restaurant_id from due))
    select begin_work('remind', array(
      -- Each restaurant has its turn, however many another one has. So a slow mail server keeps nobody else's guests waiting.
      select placed.id from (
        select due.id, due.starts_at, row_number() over (partition by restaurant_id order by due.starts_at, due.id) as place
        from due join ways on ways.id = restaurant_id
        where has_phone and texts or has_mail and mails) placed
      where place <= 20 order by place, starts_at limit 200), '10 minutes');
end $$;

create or replace function sends_texts(p_restaurant restaurants) returns boolean language sql immutable as $$
  select coalesce(p_restaurant.settings #> '{sms_gateway,enabled}' = 'true'
    and coalesce(p_restaurant.settings #>> '{sms_gateway,provider}', '') not in ('', 'none'), false)
$$;
create or replace function can_text_guest(p_restaurant restaurants, p_phone text) returns boolean language sql immutable as $$
  select coalesce(phone_key(p_phone) <> '' and sends_texts(p_restaurant), false)
$$;
drop function if exists can_mail_guest(restaurants, reservations);

-- Sends one of them by SMS, else answers with the token of its mail. What went wrong is noted on the booking.
create or replace function send_due_booking_reminder(p_booking uuid, p_relay_token text, p_relay_hmac text) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_booking reservations;
  v_restaurant restaurants;
  v_answer jsonb;
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  select * into v_booking from reservations where id = p_booking for no key update;
  if v_booking.reminder_status is distinct from 'scheduled' or v_booking.status <> 'confirmed' then return null; end if;
  select * into v_restaurant from restaurants where id = v_booking.restaurant_id;
  if not can_text_guest(v_restaurant, v_booking.phone) then
    return queue_booking_reminder(v_booking) ->> 'relay_token';
  end if;
  v_answer := send_sms(v_restaurant.id, v_booking.phone, format('Hi %s, reminder of your table for %s at %s on %s.',
    v_booking.guest_name, v_booking.party_size, v_restaurant.name, booking_time_text(v_booking.starts_at, v_restaurant.id)));
  perform note_booking_reminder(p_booking, 'sms', case when v_answer -> 'success' is distinct from 'true'
    then coalesce(v_answer ->> 'error', 'SMS send failed') end);
  return null;
exception
  -- These are tried again at once.
  when deadlock_detected or serialization_failure or lock_not_available then raise;
  when others then
    perform note_booking_reminder(p_booking, 'email', sqlerrm);
    return null;
end $$;

grant execute on function seat_party, seat_waitlist, seat_door_entry, seat_reservation, call_party, send_booking_reminder_email
  to authenticated;
create or replace trigger sign before insert or update of created_by on entry_register
  for each row execute function sign_record('created_by');

grant execute on function due_booking_reminders, send_due_booking_reminder to anon;
