-- Cars that guests hand over: one ticket a car, from the kerb to the handing back of the keys. Whoever has the ticket's
-- link sees the car and calls it.

create table if not exists valet_tickets (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  tag_number text not null default '',
  license_plate text not null
    check (must(btrim(license_plate) <> '', 'Please enter the vehicle license plate.')),
  car_make text,
  car_model text,
  car_color text,
  -- As people say it: a bay, an area, or any words.
  parking_spot text,
  zone_id uuid,
  bay_id uuid,
  table_id uuid,
  customer_id uuid,
  customer_name text,
  customer_phone text,
  customer_email text,
  status text not null default 'requested' check (status in ('requested', 'parked', 'retrieval_requested', 'in_transit',
    'ready_at_door', 'completed', 'cancelled')),
  media_urls text[] not null default '{}',
  condition_notes text,
  sms_status text not null default 'not_sent' check (sms_status in ('not_sent', 'sent', 'paper_tag_only', 'failed')),
  sms_sent_at timestamptz,
  retrieval_requested_at timestamptz,
  ready_at timestamptz,
  completed_at timestamptz,
  access_token text not null unique default encode(extensions.gen_random_bytes(16), 'hex'),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  -- Every board holds every car.
  check (must(length(concat(tag_number, license_plate, car_make, car_model, car_color, parking_spot, customer_name,
    customer_phone, customer_email, condition_notes)) <= 3000, 'That is too much text for a valet ticket')),
  foreign key (restaurant_id, zone_id) references valet_zones (restaurant_id, id) on delete set null (zone_id),
  foreign key (restaurant_id, bay_id) references valet_bays (restaurant_id, id) on delete set null (bay_id),
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id) on delete set null (table_id),
  foreign key (restaurant_id, customer_id) references customers (restaurant_id, id) on delete set null (customer_id)
);
-- Two cars with one tag would mean the wrong keys.
create unique index if not exists valet_tickets_tag_idx on valet_tickets (restaurant_id, tag_number)
  where status not in ('completed', 'cancelled');
create index if not exists valet_tickets_arrival_idx on valet_tickets (restaurant_id, created_at desc);
create index if not exists valet_tickets_return_idx on valet_tickets (restaurant_id, completed_at);
create index if not exists valet_tickets_customer_idx on valet_tickets (customer_id);

select set_restaurant_rules('valet_tickets', 'valet'), set_restaurant_readers('valet_tickets', 'valet', 'guests'),
  publish_changes('valet_tickets', true);
-- A ticket ends, and stays: somebody may ask about a scratch next week.
drop policy if exists valet_tickets_delete on valet_tickets;

-- Tags ----------------------------------------------------------------------------------------------

create table if not exists valet_counters (
  restaurant_id uuid primary key references restaurants on delete cascade,
  last_tag integer not null default 100
);
alter table valet_counters enable row level security;
revoke all on valet_counters from anon, authenticated;

-- Short enough to be called across a car park. After 9999 it begins again, past the cars that are still here.
create or replace function next_valet_tag(p_restaurant uuid) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tag integer;
begin
  insert into valet_counters (restaurant_id) values (p_restaurant) on conflict do nothing;
  select last_tag into v_tag from valet_counters where restaurant_id = p_restaurant for no key update;
  for v_tried in 101..9999 loop
    v_tag := case when v_tag >= 9999 then 101 else v_tag + 1 end;
    if not is_valet_tag_taken(p_restaurant, 'VP-' || v_tag) then
      update valet_counters set last_tag = v_tag where restaurant_id = p_restaurant;
      return 'VP-' || v_tag;
    end if;
  end loop;
  raise exception 'Every valet tag belongs to a car that is still here. Hand back or cancel the tickets of those that have left.';
end $$;

create or replace function is_valet_tag_taken(p_restaurant uuid, p_tag text) returns boolean
language sql volatile security definer set search_path = public, pg_temp as $$
  select exists (select from valet_tickets where restaurant_id = p_restaurant and tag_number = p_tag
    and status not in ('completed', 'cancelled'))
$$;

create or replace function valet_generate_tag(p_restaurant_id uuid) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant_id, 'valet', 'This is for the valet staff');
  return next_valet_tag(p_restaurant_id);
end $$;

-- What the valets write ------------------------------------------------------------------------------

create or replace function valet_photos_are_ours(p_restaurant uuid, p_addresses text[]) returns boolean
language sql immutable as $$
  select coalesce(cardinality(p_addresses), 0) <= 60 and not exists (select from unnest(p_addresses) address
    where address is null or length(address) > 500
      or address !~ ('^(https?://[^/?#\s]+(/[\w.-]+)*)?/storage/v1/object/public/valet-media/' || p_restaurant || '/[\w.-]+$'))
$$;

-- A car at the kerb is taken in whatever has changed meanwhile: a bay that is gone, a tag that somebody else drew. So
-- nothing here refuses what can be put right. Only of cars that never leave there is an end: every board holds them all.
create or replace function take_in_car() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_is_demo constant boolean := (select is_demo from restaurants where id = new.restaurant_id);
begin
  -- Of two who come with the same tag, the second gets another.
  insert into valet_counters (restaurant_id) values (new.restaurant_id) on conflict do nothing;
  perform from valet_counters where restaurant_id = new.restaurant_id for no key update;
  if (select count(*) from (select from valet_tickets where restaurant_id = new.restaurant_id
      and status not in ('completed', 'cancelled') limit 2000) here) = 2000 then
    raise exception '2,000 cars are still here by this list. Hand back or cancel the tickets of those that have left.';
  end if;
  new.tag_number := upper(btrim(coalesce(new.tag_number, '')));
  if new.tag_number = '' or is_valet_tag_taken(new.restaurant_id, new.tag_number) then
    new.tag_number := next_valet_tag(new.restaurant_id);
  end if;

  -- A guessable link would show the car to strangers. A demo's links lead to the demo.
  new.access_token := case when v_is_demo then 'demo-local-' else '' end || encode(extensions.gen_random_bytes(16), 'hex');
  if not v_is_demo then new.created_at := now(); end if;
  return new;
end $$;

create or replace function guard_valet_tickets() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.license_plate := upper(btrim(new.license_plate));
  new.table_id := (select id from dining_tables where id = new.table_id and restaurant_id = new.restaurant_id);
  new.customer_id := (select id from customers where id = new.customer_id and restaurant_id = new.restaurant_id);
  new.bay_id := (select id from valet_bays where id = new.bay_id and restaurant_id = new.restaurant_id);
  new.zone_id := coalesce((select zone_id from valet_bays where id = new.bay_id),
    (select id from valet_zones where id = new.zone_id and restaurant_id = new.restaurant_id));
  new.media_urls := coalesce(new.media_urls, '{}');
  -- Guests and colleagues open them with a tap.
  if not valet_photos_are_ours(new.restaurant_id, new.media_urls) then
    raise exception 'Photos of a car have to be uploaded here';
  end if;
  return new;
end $$;

create or replace function valet_moves(p_status text) returns text[] language sql immutable as $$
  select case p_status
    when 'requested' then array['parked', 'cancelled']
    when 'parked' then array['retrieval_requested', 'in_transit', 'cancelled']
    when 'retrieval_requested' then array['in_transit', 'parked', 'cancelled']
    when 'in_transit' then array['ready_at_door', 'parked']
    when 'ready_at_door' then array['completed', 'parked']
    else '{}'
  end
$$;

-- A board that has not heard the latest must not bring back a car that has left. Times are this clock's: a phone's may be
-- wrong, and the longest waiting guest comes first.
create or replace function move_car() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_has_moved constant boolean := new.status <> old.status;
begin
  if (new.id, new.restaurant_id, new.tag_number, new.access_token, new.created_at) is distinct from
    (old.id, old.restaurant_id, old.tag_number, old.access_token, old.created_at) then
    raise exception 'A ticket keeps its tag and its link' using errcode = '42501';
  end if;
  if v_has_moved and new.status <> all (valet_moves(old.status)) then
    raise exception 'Somebody else has moved ticket % meanwhile. Please look again.', old.tag_number;
  end if;
  new.retrieval_requested_at := case when new.status = 'retrieval_requested'
    and (v_has_moved or new.retrieval_requested_at is distinct from old.retrieval_requested_at)
    then now()
    -- Whoever had called it has let it stand.
    when new.status = 'parked' and v_has_moved then null else old.retrieval_requested_at end;
  new.ready_at := case when new.status = 'ready_at_door' and (v_has_moved or new.ready_at is distinct from old.ready_at)
    then now() else old.ready_at end;
  new.completed_at := case when new.status = 'completed' and v_has_moved then now() else old.completed_at end;
  new.updated_at := now();
  return new;
end $$;

create or replace trigger trg_valet_tickets_arrive before insert on valet_tickets
  for each row when (is_client_write()) execute function take_in_car();
create or replace trigger trg_valet_tickets_guard before insert or update on valet_tickets
  for each row when (is_client_write()) execute function guard_valet_tickets();
create or replace trigger trg_valet_tickets_move before update on valet_tickets
  for each row when (is_client_write()) execute function move_car();

-- What a board shows: every car that is here, however long, those that left within a day, and the latest hundred.
create or replace function valet_board(p_restaurant_id uuid) returns setof valet_tickets language sql stable rows 200 as $$
  select * from valet_tickets
  where id in (
    select id from valet_tickets where restaurant_id = p_restaurant_id and status not in ('completed', 'cancelled')
    union select id from valet_tickets where restaurant_id = p_restaurant_id and completed_at > now() - interval '1 day'
    union (select id from valet_tickets where restaurant_id = p_restaurant_id order by created_at desc limit 100))
  order by created_at desc, id
$$;

-- The cars that were put down for a table, of the party that sits there now: the one before may still wait for its own.
create or replace function cars_at_table(p_restaurant uuid, p_table uuid, p_party uuid) returns setof valet_tickets
language sql stable rows 1 as $$
  select t.* from valet_tickets t
  where restaurant_id = p_restaurant and created_at > now() - interval '1 day' and table_id = p_table
    and status not in ('completed', 'cancelled')
    and not exists (select from orders o where restaurant_id = p_restaurant and closed_at > t.created_at and table_id = p_table
      and party_of(o) <> p_party)
$$;

-- What guests may ------------------------------------------------------------------------------------

-- A page that already has the logo asks without it: it can be larger than all the rest.
create or replace function valet_get_by_token(p_token text, p_with_logo boolean default true) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((
    select jsonb_build_object('found', true,
      'ticket', jsonb_build_object('tag_number', t.tag_number, 'license_plate', t.license_plate, 'car_make', t.car_make,
        'car_model', t.car_model, 'car_color', t.car_color, 'status', t.status, 'parking_spot', t.parking_spot,
        'created_at', t.created_at, 'customer_name', t.customer_name, 'media_urls', t.media_urls,
        'condition_notes', t.condition_notes),
      'restaurant', jsonb_build_object('name', r.name, 'timezone', r.timezone, 'phone', nullif(r.settings ->> 'phone', ''),
        'logo_url', case when p_with_logo then r.settings #>> '{branding,logo_data_url}' end))
    from valet_tickets t join restaurants r on r.id = t.restaurant_id where t.access_token = p_token),
    jsonb_build_object('found', false, 'error', 'Valet ticket not found'))
$$;

create or replace function valet_request_car(p_token text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_status text;
begin
  select status into v_status from valet_tickets where access_token = p_token for no key update;
  if v_status = 'parked' then
    update valet_tickets set status = 'retrieval_requested', retrieval_requested_at = now(), updated_at = now()
    where access_token = p_token;
  end if;
  -- A second tap is a call that has been heard.
  if v_status in ('parked', 'retrieval_requested') then return jsonb_build_object('success', true); end if;
  return jsonb_build_object('success', false, 'error', case v_status
    when 'requested' then 'Your car is not parked yet. Please ask the valet at the entrance.'
    when 'in_transit' then 'Your car is already on its way.'
    when 'ready_at_door' then 'Your car is already at the entrance.'
    when 'completed' then 'Your car was already handed over.'
    when 'cancelled' then 'This valet ticket was cancelled.'
    else 'Valet ticket not found' end);
end $$;

-- Whoever knows a phone number must not find out where its owner's car stands: only a proven session does.
create or replace function valet_get_customer_active_ticket(p_restaurant_id uuid, p_customer_id uuid default null,
  p_session_token text default null, p_phone text default null) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions;
  v_ticket jsonb;
begin
  select * into v_session from guest_sessions
  where token_hash = extensions.digest(coalesce(p_session_token, ''), 'sha256') and customer_id = p_customer_id
    and restaurant_id = p_restaurant_id and used_at > now() - interval '90 days';
  if found and is_proven(v_session) then
    select jsonb_build_object('status', t.status, 'tag_number', t.tag_number, 'license_plate', t.license_plate,
      'car_make', t.car_make, 'car_model', t.car_model, 'car_color', t.car_color, 'parking_spot', t.parking_spot,
      'access_token', t.access_token, 'media_urls', t.media_urls, 'condition_notes', t.condition_notes)
    into v_ticket
    from valet_tickets t join customers c on c.id = p_customer_id
    where t.restaurant_id = p_restaurant_id and t.status not in ('completed', 'cancelled')
      and (t.customer_id = c.id or phone_key_at(t.customer_phone, restaurant_phone_home(p_restaurant_id)) = c.phone_key)
    order by t.customer_id is distinct from c.id, t.created_at desc limit 1;
  end if;
  return jsonb_strip_nulls(jsonb_build_object('found', v_ticket is not null, 'ticket', v_ticket));
end $$;

-- Photos ---------------------------------------------------------------------------------------------
-- They open by their address alone, and nobody can list them.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('valet-media', 'valet-media', true, 104857600, array['image/*', 'video/*'])
on conflict (id) do nothing;
drop policy if exists "valet media add" on storage.objects;
create policy "valet media add" on storage.objects for insert to authenticated
  with check (bucket_id = 'valet-media'
    and (storage.foldername(name))[1] in (select id::text from places_to_change('valet') id));

grant execute on function valet_generate_tag, valet_board to authenticated;
grant execute on function valet_get_by_token, valet_request_car, valet_get_customer_active_ticket
  to anon, authenticated;
