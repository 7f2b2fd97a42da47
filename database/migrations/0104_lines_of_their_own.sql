-- Delivery partners whose address doesn't answer, for each restaurant that has entered it.
create table if not exists silent_partners (
  restaurant_id uuid not null references restaurants on delete cascade,
  provider text not null,
  times integer not null,
  silent_until timestamptz not null,
  primary key (restaurant_id, provider)
);
alter table silent_partners enable row level security;
revoke all on silent_partners from anon, authenticated;
