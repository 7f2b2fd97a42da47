-- The restaurant's devices: what prints, pays and opens the drawer, the kitchen stations' printers,
-- and the browsers that may act as its terminals.

create table if not exists network_hardware (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  device_type text not null check (device_type in
    ('desktop_printer', 'barcode_printer', 'bill_printer', 'kitchen_printer', 'cash_drawer', 'card_terminal')),
  name text not null check (btrim(name) <> ''),
  brand text,
  model text,
  connection_protocol text not null check (connection_protocol in
    ('ipp_airprint', 'pcl_jetdirect', 'lpd_515', 'zpl_raw', 'tspl_raw', 'raw_tcp', 'local_bridge', 'direct_usb',
     'epos_http', 'star_webprnt', 'qz_tray', 'web_usb', 'web_bluetooth', 'web_serial', 'rawbt', 'airprint_os',
     'rj11_printer_kick', 'pax_poslink', 'pine_labs', 'cashfree_softpos', 'stripe_terminal')),
  -- Text, because a printer on a computer's USB port has a device path here.
  ip_address text,
  port integer check (port between 0 and 65535),
  mac_address text,
  linked_printer_id uuid,
  status text not null default 'online',
  settings jsonb not null default '{}' check (jsonb_typeof(settings) = 'object'),
  created_at timestamptz not null default now(),
  unique (restaurant_id, id),
  -- A printer can be removed while its drawer stays on the list.
  foreign key (restaurant_id, linked_printer_id) references network_hardware (restaurant_id, id)
    on delete set null (linked_printer_id)
);
create index if not exists network_hardware_linked_idx on network_hardware (linked_printer_id);

create table if not exists printers (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (btrim(name) <> ''),
  connection_type text not null default 'network_ip'
    check (connection_type in ('network_ip', 'bluetooth', 'usb', 'browser')),
  ip_address text,
  port integer not null default 9100 check (port between 1 and 65535),
  paper_width text not null default '80mm',
  is_active boolean not null default true,
  -- The device whose language it speaks, whatever the two are called. It leaves the stations together with the device.
  hardware_id uuid,
  created_at timestamptz not null default now(),
  unique (restaurant_id, id),
  foreign key (restaurant_id, hardware_id) references network_hardware (restaurant_id, id) on delete cascade
);
create index if not exists printers_hardware_idx on printers (hardware_id);

-- A printer that the kitchen enters by hand is the device at its address.
create or replace function link_station_printer() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.hardware_id := (
    select id from network_hardware
    where restaurant_id = new.restaurant_id and ip_address = new.ip_address and port = new.port and device_type like '%_printer'
    order by device_type = 'kitchen_printer' desc, created_at desc limit 1);
  return new;
end $$;
create or replace trigger link_station_printer before insert on printers
  for each row when (new.hardware_id is null) execute function link_station_printer();

-- A kitchen's printer prints from the moment it is connected: it gets the stations where none works. Whoever has chosen printers
-- for his stations keeps them.
create or replace function serve_free_stations(p_printer printers) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Two that are connected at once don't both get them.
  perform from kitchen_stations where restaurant_id = p_printer.restaurant_id order by id for no key update;
  if not p_printer.is_active or exists (
    select from kitchen_stations s join printers own on own.id = any (s.assigned_printer_ids)
    where s.restaurant_id = p_printer.restaurant_id and own.restaurant_id = p_printer.restaurant_id
      and (own.id = p_printer.id or own.hardware_id = p_printer.hardware_id)
  ) then return; end if;
  update kitchen_stations s set assigned_printer_ids = assigned_printer_ids || p_printer.id, updated_at = now()
  where restaurant_id = p_printer.restaurant_id and not exists (
    select from printers chosen
    where chosen.restaurant_id = s.restaurant_id and chosen.id = any (s.assigned_printer_ids) and chosen.is_active);
end $$;

create or replace function printer_listed() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- One for bills or labels is there to be chosen.
  if not exists (select from network_hardware where id = new.hardware_id and device_type <> 'kitchen_printer') then
    perform serve_free_stations(new);
  end if;
  return null;
end $$;
create or replace trigger printer_listed after insert on printers for each row execute function printer_listed();

-- The kitchen's stations choose from a list of their own: every printer comes there that is connected, in whatever way.
create or replace function offer_to_stations(p_device network_hardware) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_port constant integer := coalesce(nullif(p_device.port, 0),
    case p_device.connection_protocol when 'ipp_airprint' then 631 when 'lpd_515' then 515 else 9100 end);
  v_medium constant text := p_device.settings ->> 'connection_medium';
begin
  -- Entered by hand before.
  update printers set hardware_id = p_device.id
  where restaurant_id = p_device.restaurant_id and hardware_id is null and ip_address is not distinct from p_device.ip_address
    and (lower(name) = lower(p_device.name) or (ip_address is not null and port = v_port));
  -- Two of the same make often have the same name. Those that don't stand in the kitchen needn't be told apart there.
  insert into printers (restaurant_id, name, connection_type, ip_address, port, paper_width, hardware_id)
  select p_device.restaurant_id, p_device.name, case
      when p_device.ip_address not like '/%' then 'network_ip'
      when v_medium = 'bluetooth' or p_device.connection_protocol = 'web_bluetooth' then 'bluetooth'
      when v_medium = 'usb' or p_device.connection_protocol in ('direct_usb', 'web_usb', 'web_serial') then 'usb'
      else 'browser' end,
    p_device.ip_address, v_port, coalesce(p_device.settings ->> 'paper_width', '80mm'), p_device.id
  where not exists (select from printers where restaurant_id = p_device.restaurant_id
    and (hardware_id = p_device.id or (p_device.device_type <> 'kitchen_printer' and lower(name) = lower(p_device.name))));
end $$;

-- One that is connected again is followed to its new address, and keeps the name that the kitchen gave it.
create or replace function printer_connected() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_printer printers;
begin
  if tg_op = 'UPDATE' then
    update printers set name = case lower(name) when lower(old.name) then new.name else name end, is_active = true,
      ip_address = new.ip_address, port = coalesce(nullif(new.port, 0), port),
      paper_width = coalesce(new.settings ->> 'paper_width', paper_width)
    where restaurant_id = new.restaurant_id and hardware_id = new.id;
  end if;
  perform offer_to_stations(new);
  if new.device_type = 'kitchen_printer' then
    select * into v_printer from printers
    where restaurant_id = new.restaurant_id and hardware_id = new.id order by is_active desc, created_at, id limit 1;
    perform serve_free_stations(v_printer);
  end if;
  return null;
end $$;
create or replace trigger printer_connected
  after insert or update of name, connection_protocol, ip_address, port, settings on network_hardware
  for each row when (new.device_type like '%_printer') execute function printer_connected();
drop trigger if exists link_station_printer on network_hardware;

create table if not exists devices (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (btrim(name) <> ''),
  role text not null default 'all' check (role in ('pos', 'kds', 'display', 'manager', 'all')),
  fingerprint text not null check (char_length(btrim(fingerprint)) between 1 and 64),
  status text not null default 'pending' check (status in ('pending', 'approved', 'revoked')),
  activation_code text not null check (activation_code ~ '^[A-Z0-9]{6}$'),
  last_seen_at timestamptz,
  created_at timestamptz not null default now(),
  unique (restaurant_id, id),
  unique (restaurant_id, fingerprint),
  unique (restaurant_id, activation_code)
);

-- The menu studio has the kitchen's printers too.
select set_restaurant_rules('network_hardware', 'settings'), set_restaurant_rules('printers', 'settings', 'menu');

-- A terminal becomes approved by the functions below alone; by hand only its screen role changes.
select set_restaurant_rules('devices', 'settings');
select set_restaurant_readers('devices', 'settings', 'menu');
revoke insert, update, truncate on devices from anon, authenticated;
grant update (role) on devices to authenticated;

-- The sign-ins made on a terminal: they end with its approval, for whoever holds their tokens.
create table if not exists device_sessions (
  device_id uuid not null references devices on delete cascade,
  session_id uuid not null,
  primary key (device_id, session_id)
);
alter table device_sessions enable row level security;
revoke all on device_sessions from anon, authenticated;

create or replace function end_device_sessions() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  delete from auth.sessions where id in (select session_id from device_sessions where device_id = old.id)
    -- The manager may be tidying up at this very terminal.
    and id is distinct from own_session_id();
  return old;
end $$;
create or replace trigger devices_end_sessions after update of status on devices
for each row when (old.status = 'approved' and new.status <> 'approved') execute function end_device_sessions();
create or replace trigger devices_end_sessions_removed before delete on devices
for each row when (old.status = 'approved') execute function end_device_sessions();

-- A browser asks to act as a terminal, and on every later visit learns whether it may.
create or replace function register_device(p_restaurant_id uuid, p_fingerprint text, p_name text) returns devices
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  -- Without the characters that look alike when read out across a room.
  v_letters constant text := 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
  v_device devices;
  v_random bytea;
begin
  if p_restaurant_id is null or not has_restaurant_access(p_restaurant_id) then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  loop
    v_random := extensions.gen_random_bytes(6);
    insert into devices (restaurant_id, fingerprint, name, activation_code, last_seen_at)
    values (p_restaurant_id, btrim(p_fingerprint), coalesce(nullif(left(btrim(p_name), 80), ''), 'Terminal'),
      (select string_agg(substr(v_letters, get_byte(v_random, i) % 32 + 1, 1), '') from generate_series(0, 5) i), now())
    on conflict do nothing;
    update devices set last_seen_at = now()
    where restaurant_id = p_restaurant_id and fingerprint = btrim(p_fingerprint) returning * into v_device;
    -- Not found: the code was taken by another terminal.
    exit when found;
  end loop;
  delete from device_sessions s
  where device_id = v_device.id and not exists (select from auth.sessions where id = s.session_id);
  insert into device_sessions select v_device.id, own_session_id() where own_session_id() is not null
  on conflict do nothing;
  return v_device;
end $$;

create or replace function approve_device(p_device_id uuid, p_code text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_device devices;
begin
  select * into v_device from devices where id = p_device_id for update;
  perform require_permission(v_device.restaurant_id, 'settings', 'Approving a terminal requires the settings permission');
  if p_code is not null and upper(btrim(p_code)) <> v_device.activation_code then
    raise exception 'The pairing code does not match this terminal';
  end if;
  if v_device.status = 'approved' then return; end if;
  update devices set status = 'approved' where id = p_device_id;
  perform write_audit(v_device.restaurant_id, 'device.approve', 'device', p_device_id, null,
    jsonb_build_object('name', v_device.name));
end $$;

create or replace function revoke_device(p_device_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_device devices;
begin
  select * into v_device from devices where id = p_device_id for update;
  perform require_permission(v_device.restaurant_id, 'settings', 'Revoking a terminal requires the settings permission');
  if v_device.status = 'revoked' then return; end if;
  update devices set status = 'revoked' where id = p_device_id;
  perform write_audit(v_device.restaurant_id, 'device.revoke', 'device', p_device_id, null,
    jsonb_build_object('name', v_device.name));
end $$;

-- The codes of the stations whose view a terminal is locked to. Cooks read no list of devices.
create or replace function stations_of_device(p_restaurant uuid, p_fingerprint text) returns text[]
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(array_agg(s.code order by s.sort_order, s.code), '{}')
  from devices d join kitchen_stations s on s.restaurant_id = d.restaurant_id and d.id = any (s.assigned_device_ids)
  where d.restaurant_id = p_restaurant and d.fingerprint = btrim(p_fingerprint) and d.status <> 'revoked'
    and s.is_active and has_restaurant_access(p_restaurant)
$$;

-- A demo has no printers to find, so its list of devices comes filled.
create or replace function seed_default_network_hardware(p_restaurant_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_printer uuid;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Adding devices requires the settings permission');
  -- Two tabs ask at once: the second waits here and finds the list filled.
  perform from restaurants where id = p_restaurant_id and is_demo for no key update;
  if not found then raise exception 'Only a demo restaurant gets sample devices'; end if;
  if exists (select from network_hardware where restaurant_id = p_restaurant_id) then return; end if;

  -- Addresses that no device anywhere has: a try must not print on somebody's real printer.
  insert into network_hardware (restaurant_id, device_type, name, brand, model, connection_protocol, ip_address, port, settings)
  values (p_restaurant_id, 'bill_printer', 'Counter Receipt Printer', 'Epson', 'TM-T82', 'raw_tcp', '192.0.2.200', 9100,
    '{"paper_width": "80mm", "has_cash_drawer": true}')
  returning id into v_printer;
  insert into network_hardware (restaurant_id, device_type, name, brand, model, connection_protocol, ip_address, port,
    linked_printer_id, settings)
  values
    (p_restaurant_id, 'kitchen_printer', 'Kitchen Line Printer', 'Star', 'mC-Print3', 'raw_tcp', '192.0.2.201', 9100, null,
      '{"paper_width": "80mm", "buzzer": true}'),
    (p_restaurant_id, 'cash_drawer', 'Counter Receipt Printer Cash Drawer', 'Epson', 'RJ11 Solenoid Cash Drawer',
      'rj11_printer_kick', '192.0.2.200', 9100, v_printer,
      '{"pin_number": 2, "pin_pulse_ms": 100, "relay_via_printer": "Counter Receipt Printer"}'),
    (p_restaurant_id, 'card_terminal', 'Counter Card Terminal', 'PAX', 'A920', 'pax_poslink', '192.0.2.210', 10009, null, '{}');
end $$;

grant execute on function register_device, approve_device, revoke_device, stations_of_device,
  seed_default_network_hardware to authenticated;
