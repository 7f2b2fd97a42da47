-- Where the valets park: areas, and the named bays in them.

create table if not exists valet_zones (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (must(btrim(name) <> '', 'Enter a zone name first')),
  tone text not null default 'primary'
    check (tone in ('primary', 'warning', 'success', 'info', 'loyalty', 'danger', 'neutral')),
  capacity integer not null default 0
    check (must(capacity between 0 and 2000, 'A parking zone holds 0 to 2000 cars')),
  sort_order integer not null default 1,
  active boolean not null default true,
  updated_at timestamptz not null default now(),
  unique (restaurant_id, id)
);
create or replace trigger trg_valet_zones_touch before update on valet_zones
  for each row execute function touch_updated_at();

create table if not exists valet_bays (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  zone_id uuid not null,
  label text not null check (must(btrim(label) <> '', 'A bay needs a name')),
  sort_order integer not null default 1,
  active boolean not null default true,
  foreign key (restaurant_id, zone_id) references valet_zones (restaurant_id, id) on delete cascade,
  unique (restaurant_id, id)
);
create unique index if not exists valet_bays_label_idx on valet_bays (zone_id, lower(btrim(label)));
create index if not exists valet_bays_restaurant_idx on valet_bays (restaurant_id, zone_id);

select set_restaurant_rules('valet_zones', 'settings', 'floor_edit'),
  set_restaurant_rules('valet_bays', 'settings', 'floor_edit'),
  publish_changes('valet_zones', true), publish_changes('valet_bays', true);

-- A new bay goes to the end, and a zone holds at least as many cars as it has bays.
create or replace function place_valet_bay() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from valet_zones where id = new.zone_id for no key update;
  new.sort_order := (select coalesce(max(sort_order), 0) + 1 from valet_bays where zone_id = new.zone_id);
  return new;
end $$;
create or replace trigger trg_valet_bays_place before insert on valet_bays
  for each row when (is_client_write()) execute function place_valet_bay();

create or replace function widen_valet_zone() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update valet_zones z set capacity = b.bays
  from (select count(*) as bays from valet_bays where zone_id = new.zone_id and active) b
  where z.id = new.zone_id and z.capacity < b.bays;
  return null;
end $$;
create or replace trigger trg_valet_bays_widen after insert on valet_bays
  for each row execute function widen_valet_zone();

-- With a prefix, a zone of up to 50 places gets its bays at once: B2-01, B2-02 and so on.
create or replace function add_valet_zone(p_restaurant_id uuid, p_name text, p_capacity integer,
  p_tone text default 'primary', p_bay_prefix text default null) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_zone uuid;
begin
  if not may_change(p_restaurant_id, 'settings', 'floor_edit') then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  perform from restaurants where id = p_restaurant_id for no key update;
  insert into valet_zones (restaurant_id, name, capacity, tone, sort_order)
  select p_restaurant_id, btrim(p_name), p_capacity, p_tone, coalesce(max(sort_order), 0) + 1
  from valet_zones where restaurant_id = p_restaurant_id
  returning id into v_zone;
  if btrim(p_bay_prefix) <> '' and p_capacity <= 50 then
    insert into valet_bays (restaurant_id, zone_id, label, sort_order)
    select p_restaurant_id, v_zone, format('%s-%s', btrim(p_bay_prefix), lpad(n::text, 2, '0')), n
    from generate_series(1, p_capacity) n;
  end if;
  return v_zone;
end $$;

-- All of a restaurant's zones, in their new order.
create or replace function sort_valet_zones(p_restaurant_id uuid, p_zones uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not may_change(p_restaurant_id, 'settings', 'floor_edit') then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  perform from valet_zones where restaurant_id = p_restaurant_id order by id for no key update;
  update valet_zones z set sort_order = place
  from unnest(p_zones) with ordinality wanted (id, place)
  where z.id = wanted.id and z.restaurant_id = p_restaurant_id;
end $$;

grant execute on function add_valet_zone, sort_valet_zones to authenticated;
