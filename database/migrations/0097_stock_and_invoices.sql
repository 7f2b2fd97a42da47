-- What each line that was sent to the kitchen took from the shelves: its recipe may change before it is given back. Lines
-- give back only until somebody begins to cook, so days that are over leave this table.
create table if not exists line_ingredients (
  order_item_id uuid primary key,
  -- By stock item, in its own unit.
  taken jsonb not null,
  created_at timestamptz not null default now()
);
alter table line_ingredients enable row level security;
revoke all on line_ingredients from anon, authenticated;

-- An invoice with a number is one expense, however many deliveries name it. Without one, each delivery has brought its own.
do $$ begin
  if exists (select from pg_indexes where schemaname = 'public' and indexname = 'expenses_invoice_key' and indexdef like '%amount%') then
    drop index expenses_invoice_key;
  end if;
end $$;
create unique index if not exists expenses_invoice_key on expenses (purchase_order_id, invoice_no);
