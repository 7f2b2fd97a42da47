-- Stock: what the kitchen keeps on its shelves, who sells it, and what a dish uses of it.

create table if not exists suppliers (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null,
  phone text,
  contact_name text,
  email text,
  delivery_days text,
  payment_terms text,
  notes text,
  active boolean not null default true,
  unique (restaurant_id, id)
);

-- A dish sells on when the shelf is wrongly counted, so quantities may fall below zero.
create table if not exists stock_items (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null,
  unit text not null default 'kg',
  qty numeric(12, 3) not null default 0,
  min_qty numeric(12, 3) not null default 0 check (min_qty >= 0),
  par_qty numeric(12, 3) check (par_qty >= 0),
  cost numeric(12, 2) not null default 0 check (cost >= 0),
  supplier_id uuid,
  category text,
  active boolean not null default true,
  unique (restaurant_id, id),
  foreign key (restaurant_id, supplier_id) references suppliers (restaurant_id, id) on delete set null (supplier_id)
);

-- What one portion of a dish uses, in the stock item's own unit.
create table if not exists recipes (
  menu_item_id uuid not null,
  stock_item_id uuid not null,
  restaurant_id uuid not null references restaurants on delete cascade,
  qty numeric(12, 4) not null check (qty > 0),
  primary key (menu_item_id, stock_item_id),
  foreign key (restaurant_id, menu_item_id) references menu_items (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, stock_item_id) references stock_items (restaurant_id, id) on delete cascade
);
create index if not exists recipes_rest_idx on recipes (restaurant_id);
create index if not exists recipes_stock_idx on recipes (stock_item_id);

select set_restaurant_rules('suppliers', 'stock'),
  set_restaurant_rules('stock_items', 'stock'),
  set_restaurant_rules('recipes', 'menu', 'stock');
select set_restaurant_readers('suppliers', 'stock');
