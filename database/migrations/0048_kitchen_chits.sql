-- Kitchen tickets on paper. What is sent to a station waits here as one ticket for each of its printers, until a
-- till that reaches the printer has printed it.

create table if not exists kitchen_chits (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  order_id uuid not null,
  printer_id uuid not null,
  station text not null,
  line_ids uuid[] not null,
  -- `unsure`: the printer had part of it when something broke. Paper may lie there, so only a person sends it again.
  state text not null default 'waiting' check (state in ('waiting', 'printing', 'printed', 'failed', 'unsure')),
  -- Tells the word of a till that comes late from that of the till which prints it now.
  attempt integer not null default 0,
  requested_at timestamptz not null default now(),
  changed_at timestamptz not null default now(),
  unique (restaurant_id, id),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade
);
-- A printer can go while its tickets wait: they go to another, or stay in sight.
alter table kitchen_chits drop constraint if exists kitchen_chits_restaurant_id_printer_id_fkey;
-- `void`: don't cook these. `move`: they go to another table than the paper says.
alter table kitchen_chits add column if not exists kind text not null default 'order' check (kind in ('order', 'void', 'move'));
alter table kitchen_chits add column if not exists moved_from text;
create index if not exists kitchen_chits_open_idx on kitchen_chits (restaurant_id, printer_id, requested_at)
  where state <> 'printed';
create index if not exists kitchen_chits_order_idx on kitchen_chits (order_id);
create index if not exists kitchen_chits_printer_idx on kitchen_chits (printer_id);

select set_restaurant_rules('kitchen_chits'), publish_changes('kitchen_chits', false);
revoke insert, update, delete, truncate on kitchen_chits from anon, authenticated;

-- Called with the lines that have just been sent, whoever sent them.
create or replace function queue_kitchen_chits(p_order uuid, p_lines uuid[]) returns void
language plpgsql set plan_cache_mode = force_generic_plan as $$
begin
  insert into kitchen_chits (restaurant_id, order_id, printer_id, station, line_ids, requested_at)
  select i.restaurant_id, i.order_id, p.id, s.code, array_agg(i.id),
    clock_timestamp() + row_number() over (order by s.sort_order, s.code) * interval '1 microsecond'
  from order_items i
  join kitchen_stations s on s.restaurant_id = i.restaurant_id and s.code = lower(i.station)
  join printers p on p.restaurant_id = s.restaurant_id and p.id = any (s.assigned_printer_ids) and p.is_active
  where i.order_id = p_order and i.id = any (p_lines)
  group by i.restaurant_id, i.order_id, p.id, s.code, s.sort_order;
end $$;

create or replace function station_printers(p_restaurant uuid, p_station text) returns setof uuid
language sql stable set search_path = public, pg_temp as $$
  select p.id from kitchen_stations s
  join printers p on p.restaurant_id = s.restaurant_id and p.id = any (s.assigned_printer_ids) and p.is_active
  where s.restaurant_id = p_restaurant and s.code = p_station
$$;

-- A printer that is removed, switched off or taken off its station leaves what hasn't come out to the others there: to those
-- that have no ticket of their own for these dishes. Without another it stays in sight, until there is one or somebody has
-- answered. What may have come out goes along only when a person wants it again.
create or replace function hand_over_chits(p_restaurant uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  with left_behind as (
    delete from kitchen_chits c
    where restaurant_id = p_restaurant and state in ('waiting', 'failed') and requested_at > now() - interval '12 hours'
      and printer_id not in (select station_printers(p_restaurant, c.station))
      and exists (select from station_printers(p_restaurant, c.station))
    returning *
  )
  insert into kitchen_chits (restaurant_id, order_id, printer_id, station, line_ids, kind, moved_from, requested_at)
  select p_restaurant, order_id, printer, station, array_agg(line), kind, moved_from, requested_at
  from (
    -- Two that are replaced by one leave it one ticket.
    select distinct on (printer, kind, line) c.*, printer, line
    from left_behind c, station_printers(p_restaurant, c.station) printer, unnest(c.line_ids) line
    where not exists (select from kitchen_chits own
      where own.order_id = c.order_id and own.printer_id = printer and own.kind = 'order' and line = any (own.line_ids))
    order by printer, kind, line, requested_at desc, id
  ) missing
  group by id, order_id, printer, station, kind, moved_from, requested_at
$$;

create or replace function follow_station_printers() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_station text;
begin
  if not exists (select from restaurants where id = old.restaurant_id) then return null; end if;
  if tg_table_name = 'kitchen_stations' then
    -- Its tickets go where its dishes go.
    v_station := case tg_op when 'UPDATE' then new.code else lower(working_station(old.restaurant_id, 'kitchen')) end;
    if v_station <> old.code then
      update kitchen_chits set station = v_station
      where restaurant_id = old.restaurant_id and station = old.code and requested_at > now() - interval '12 hours';
    end if;
  end if;
  perform hand_over_chits(old.restaurant_id);
  -- What was sent while the old printer was gone and the new one not there yet has no ticket at all.
  perform queue_kitchen_chits(order_id, array_agg(id)) from order_items i
  where restaurant_id = old.restaurant_id and status = 'new' and sent_at > now() - interval '15 minutes' and not exists (
    select from kitchen_chits c where c.order_id = i.order_id and c.kind = 'order' and i.id = any (c.line_ids))
  group by order_id;
  return null;
end $$;
create or replace trigger trg_printers_tickets after delete or update of is_active on printers
  for each row execute function follow_station_printers();
create or replace trigger trg_kitchen_stations_tickets after delete or update of code, assigned_printer_ids on kitchen_stations
  for each row execute function follow_station_printers();

-- Where what this slip corrects stands on paper: it came out of the same printer, or of one that the station had before.
create or replace function papers_before(p_chit kitchen_chits) returns setof kitchen_chits
language sql stable set search_path = public, pg_temp as $$
  select * from kitchen_chits c
  where c.order_id = p_chit.order_id and c.kind = 'order' and c.state in ('printing', 'printed', 'unsure')
    and c.line_ids && p_chit.line_ids and (c.printer_id = p_chit.printer_id
      or (c.station = p_chit.station and c.printer_id not in (select station_printers(c.restaurant_id, c.station))))
$$;

-- A cook who works from paper hears of what changed by another slip, from each printer that has printed the dish. One that
-- is being printed, or is about to be, counts too: is_chit_wanted looks again what became of it.
create or replace function queue_correcting_chits(p_order uuid, p_lines uuid[], p_kind text, p_moved_from text default null)
returns void language sql security definer set search_path = public, pg_temp as $$
  -- Who moves on before the slip is out is told of once, with the table that stands on the paper.
  with earlier as (
    delete from kitchen_chits where order_id = p_order and p_kind = 'move' and (kind, state) = ('move', 'waiting')
    returning printer_id, station, moved_from
  )
  insert into kitchen_chits (restaurant_id, order_id, printer_id, station, line_ids, kind, moved_from, requested_at)
  select c.restaurant_id, c.order_id, c.printer_id, c.station, array_agg(distinct line), p_kind,
    coalesce((select min(moved_from) from earlier e where (e.printer_id, e.station) = (c.printer_id, c.station)), p_moved_from),
    clock_timestamp()
  from kitchen_chits c, unnest(c.line_ids) line
  where c.order_id = p_order and c.kind = 'order' and line = any (p_lines)
    and (c.state in ('printing', 'printed', 'unsure') or (c.state = 'waiting' and p_kind = 'void'))
  group by c.restaurant_id, c.order_id, c.printer_id, c.station;
  select hand_over_chits(restaurant_id) from orders where id = p_order
$$;

-- A ticket is worth printing while the kitchen still has something of it to do; a correction, if what it corrects has come
-- out.
create or replace function is_chit_wanted(p_chit kitchen_chits) returns boolean
language sql stable set search_path = public, pg_temp as $$
  select p_chit.requested_at > now() - interval '12 hours'
    and (p_chit.kind = 'void' or exists (select from order_items where id = any (p_chit.line_ids)
      and (status in ('new', 'preparing') or (status = 'ready' and p_chit.kind = 'move'))))
    and (p_chit.kind = 'order' or exists (select from papers_before(p_chit)))
    and case when p_chit.kind = 'move'
      then p_chit.moved_from is distinct from (select t.label from orders o join dining_tables t on t.id = o.table_id where o.id = p_chit.order_id)
      else p_chit.kind = 'void' or (select status <> 'cancelled' from orders where id = p_chit.order_id) end
$$;

-- The tickets that have not come out, with all that a till needs to reach their printers, whoever stands there. What has
-- waited for a quarter of an hour is not printed any more by itself: the kitchen was told by mouth, or nobody was there.
-- Pages of the version before would print a correction as a new order: they don't hear of them. `has_printer`: something at
-- the station could print it.
drop function if exists open_kitchen_chits(uuid);
drop function if exists open_kitchen_chits(uuid, boolean);
create or replace function open_kitchen_chits(p_restaurant uuid, p_with_corrections boolean default false)
returns table (id uuid, kind text, state text, waits_seconds integer, station text, order_no bigint, place text,
  printer_id uuid, printer jsonb, has_printer boolean)
language sql stable security definer set search_path = public, pg_temp as $$
  select c.id, c.kind, case
      when c.state = 'waiting' and (not own.is_there or c.requested_at < now() - interval '15 minutes') then 'failed'
      when c.state = 'printing' and c.changed_at < now() - interval '30 seconds' then 'unsure'
      else c.state
    end,
    extract(epoch from now() - c.requested_at)::integer, coalesce(s.name, 'Kitchen'), o.order_no, coalesce('Table ' || t.label, o.channel), c.printer_id,
    jsonb_build_object('name', coalesce(p.name, s.name, 'Kitchen'), 'ip_address', p.ip_address, 'port', p.port, 'device_type', 'kitchen_printer',
      'brand', h.brand, 'model', h.model, 'connection_protocol', coalesce(h.connection_protocol,
        case p.connection_type when 'network_ip' then 'raw_tcp' when 'bluetooth' then 'web_bluetooth'
          when 'usb' then 'direct_usb' else 'airprint_os' end),
      'hardware_id', h.id, 'mac_address', h.mac_address, 'settings', coalesce(h.settings, '{}') || jsonb_build_object('paper_width', p.paper_width)),
    own.has_any
  from kitchen_chits c
  join orders o on o.id = c.order_id
  left join printers p on p.restaurant_id = c.restaurant_id and p.id = c.printer_id
  left join dining_tables t on t.id = o.table_id
  left join kitchen_stations s on s.restaurant_id = c.restaurant_id and s.code = c.station
  cross join lateral (select count(*) > 0 as has_any, coalesce(bool_or(printer = c.printer_id), false) as is_there
    from station_printers(c.restaurant_id, c.station) printer) own
  -- The set-up assistant enters a printer in both lists, and knows more of it than a station's editor asks.
  left join network_hardware h on h.restaurant_id = c.restaurant_id and h.id = p.hardware_id
  where c.restaurant_id = p_restaurant and is_terminal_of(p_restaurant) and c.state <> 'printed'
    and (p_with_corrections or c.kind = 'order') and is_chit_wanted(c)
  order by c.requested_at, c.id
  limit 200
$$;

-- Gives a till the next ticket of a printer. One till prints on a printer at a time, so that tickets come out in
-- their order and a printer that takes one connection is never asked for two.
drop function if exists claim_kitchen_chit(uuid);
create or replace function claim_kitchen_chit(p_printer uuid, p_with_corrections boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_printer printers;
  v_chit kitchen_chits;
begin
  select * into v_printer from printers where id = p_printer for no key update;
  perform require_account_permission(v_printer.restaurant_id, 'pos', 'Printing kitchen tickets requires the till');
  update kitchen_chits set state = 'unsure', changed_at = now()
  where restaurant_id = v_printer.restaurant_id and printer_id = p_printer and state = 'printing'
    and changed_at < now() - interval '30 seconds';
  if exists (
    select from kitchen_chits
    where restaurant_id = v_printer.restaurant_id and printer_id = p_printer and state = 'printing'
  ) then return null; end if;

  -- It keeps the dishes that come to stand on this paper: only they can be taken back by another one.
  update kitchen_chits set state = 'printing', attempt = attempt + 1, changed_at = now(), line_ids = array(
    select i.id from order_items i where i.id = any (kitchen_chits.line_ids) and case kitchen_chits.kind
      when 'order' then i.status <> 'void'
      else (i.status = 'void') = (kitchen_chits.kind = 'void') and i.status <> 'served' and exists (
        select from papers_before(kitchen_chits) paper where i.id = any (paper.line_ids)) end)
  where id = (
    select c.id from kitchen_chits c
    where c.restaurant_id = v_printer.restaurant_id and c.printer_id = p_printer and c.state = 'waiting'
      and c.requested_at > now() - interval '15 minutes' and (p_with_corrections or c.kind = 'order') and is_chit_wanted(c)
      and p_printer in (select station_printers(c.restaurant_id, c.station))
    order by c.requested_at, c.id limit 1
  ) returning * into v_chit;
  if not found then return null; end if;
  return (
    select jsonb_build_object('id', v_chit.id, 'attempt', v_chit.attempt, 'kind', v_chit.kind, 'moved_from', v_chit.moved_from,
      'restaurant', r.name, 'time_zone', r.timezone,
      'station', coalesce(s.name, 'Kitchen'), 'order_no', o.order_no, 'place', coalesce('Table ' || t.label, o.channel),
      'sent_at', lines.sent_at, 'wishes', o.meta -> 'delivery_notes', 'lines', lines.list)
    from orders o
    join restaurants r on r.id = o.restaurant_id
    left join dining_tables t on t.id = o.table_id
    left join kitchen_stations s on s.restaurant_id = o.restaurant_id and s.code = v_chit.station
    cross join (
      select min(sent_at) as sent_at, jsonb_agg(jsonb_build_object('qty', qty, 'name', name, 'modifiers', modifiers,
        'note', note, 'course', course) order by sent_at, created_at, id) as list
      from order_items where id = any (v_chit.line_ids)
    ) lines
    where o.id = v_chit.order_id
  );
end $$;

-- What became of a ticket at the till that took it. `waiting` leaves it to another till.
create or replace function report_kitchen_chit(p_chit uuid, p_attempt integer, p_state text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_account_permission((select restaurant_id from kitchen_chits where id = p_chit), 'pos',
    'Printing kitchen tickets requires the till');
  if p_state is null or p_state not in ('waiting', 'printed', 'failed', 'unsure') then
    raise exception 'Invalid state';
  end if;
  update kitchen_chits set state = p_state, changed_at = now()
  where id = p_chit and attempt = p_attempt and (state = 'printing' or (state = 'unsure' and p_state = 'printed'));
  -- The printer may have gone meanwhile.
  if found and p_state in ('waiting', 'failed') then
    perform hand_over_chits((select restaurant_id from kitchen_chits where id = p_chit));
  end if;
end $$;

-- A person has looked at the printer: print these again, or leave them, because the kitchen has them.
create or replace function settle_kitchen_chits(p_restaurant uuid, p_chits uuid[], p_print_again boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant, 'pos', 'Printing kitchen tickets requires the till');
  perform from kitchen_chits where restaurant_id = p_restaurant and id = any (p_chits) order by id for no key update;
  update kitchen_chits set state = case when p_print_again then 'waiting' else 'printed' end,
    requested_at = case when p_print_again then clock_timestamp() else requested_at end, changed_at = now()
  where restaurant_id = p_restaurant and id = any (p_chits)
    -- Tapped twice, or on two tills: what is on its way already is not sent once more.
    and (state in ('failed', 'unsure') or (state = 'printing' and changed_at < now() - interval '30 seconds')
      or (state = 'waiting' and (not p_print_again or requested_at < now() - interval '15 minutes')));
  if p_print_again then perform hand_over_chits(p_restaurant); end if;
end $$;

grant execute on function is_chit_wanted, papers_before, station_printers, open_kitchen_chits, claim_kitchen_chit, report_kitchen_chit,
  settle_kitchen_chits to authenticated;
