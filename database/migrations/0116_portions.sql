-- What each line that was sent took from its dish's count of portions: less than was ordered when fewer were left. A line
-- gives it back once, and only until somebody begins to cook.
create table if not exists line_portions (
  order_item_id uuid primary key,
  taken integer not null check (taken > 0),
  created_at timestamptz not null default now()
);
alter table line_portions enable row level security;
revoke all on line_portions from anon, authenticated;

-- Off sale for want of portions, and for no other reason.
alter table menu_items add column if not exists sold_out boolean not null default false;
