-- What a guest sees and does at a table. The code on the table is the only credential.

create table if not exists service_calls (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  table_id uuid not null,
  order_id uuid,
  reason text not null check (reason in ('assistance', 'bill', 'complaint', 'other')),
  status text not null default 'open' check (status in ('open', 'ack', 'done')),
  created_at timestamptz not null default now(),
  handled_by uuid references auth.users on delete set null,
  handled_at timestamptz,
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete set null (order_id)
);
create index if not exists service_calls_rest_status_idx on service_calls (restaurant_id, status, created_at);
create index if not exists service_calls_table_idx on service_calls (table_id, created_at);
alter table service_calls enable row level security;
drop policy if exists service_calls_select on service_calls;
create policy service_calls_select on service_calls for select to authenticated
  using (restaurant_id in (select my_restaurants()));
drop policy if exists service_calls_update on service_calls;
create policy service_calls_update on service_calls for update to authenticated
  using (restaurant_id in (select my_restaurants_with('pos')))
  with check (restaurant_id in (select my_restaurants_with('pos')));

-- What guests did lately, to slow down who does it too often.
create table if not exists qr_events (
  id bigint generated always as identity primary key,
  table_id uuid not null references dining_tables on delete cascade,
  kind text not null,
  created_at timestamptz not null default now()
);
create index if not exists qr_events_table_idx on qr_events (table_id, kind, created_at);
alter table qr_events enable row level security;
revoke all on qr_events from anon, authenticated;

-- Weekdays count from Sunday = 0. A window may cross midnight; its end is no longer part of it.
create or replace function menu_item_in_schedule(p_from time, p_to time, p_days integer[], p_tz text,
  p_now timestamptz default now()) returns boolean language sql stable set search_path = public as $$
  select (coalesce(cardinality(p_days), 0) = 0 or extract(dow from local)::integer = any (p_days))
    and case
      when p_from is null or p_to is null then true
      when p_from <= p_to then local::time >= p_from and local::time < p_to
      else local::time >= p_from or local::time < p_to
    end
  from (select p_now at time zone p_tz as local) clock
$$;
