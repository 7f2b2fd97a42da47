-- Stock: what the kitchen keeps on its shelves, what a dish uses of it, who sells it, and what was ordered there.

-- Units and packs ------------------------------------------------------------------------------------------
-- The screens read them by the same rules (`client/core/units.ts`), and a test asks both.

create or replace function unit_measures() returns table (name text, kind text, size numeric) language sql immutable as $$
  select unnest(string_to_array(names, ' ')), of_kind, amount from (values
    ('mg', 'weight', 0.001), ('g gr gm gram gramme', 'weight', 1), ('kg kilo kilogram', 'weight', 1000),
    ('oz ounce', 'weight', 28.349523125), ('lb pound', 'weight', 453.59237),
    ('ml millilitre milliliter', 'volume', 1), ('cl', 'volume', 10), ('dl', 'volume', 100), ('l lt ltr litre liter', 'volume', 1000),
    ('pc piece no ea each unit', 'pieces', 1), ('dozen', 'pieces', 12)) known (names, of_kind, amount)
$$;

-- How many `p_unit` one `p_own_unit` of an item holds, as `p_text` tells, its label first: a "Case of 24 × 500 g" holds 12 kg.
-- Null where nothing tells, and between pieces and kilograms.
create or replace function pack_size(p_text text, p_own_unit text, p_unit text) returns numeric
language plpgsql stable as $$
declare
  v_own text := regexp_replace(rtrim(lower(btrim(p_own_unit)), '.'), '(x)es$|s$', '\1');
  v_wanted text := regexp_replace(rtrim(lower(btrim(p_unit)), '.'), '(x)es$|s$', '\1');
  v_from record;
  v_to record;
  v_ratio numeric;
  v_text text := lower(concat_ws(' ', p_own_unit, p_text));
  v_found text[];
  v_contents numeric;
begin
  if v_own = v_wanted then return 1; end if;
  select kind, size into v_from from unit_measures() where name = v_own;
  select kind, size into v_to from unit_measures() where name = v_wanted;
  v_ratio := case when v_from.kind = v_to.kind then v_from.size / v_to.size end;
  -- What is bought by weight or volume is that much, whatever a pack holds. A "unit" may be anything.
  if v_from.kind <> 'pieces' or v_ratio is not null and v_own <> 'unit' then return v_ratio; end if;

  -- "24 × 500 g", "6 bottles of 1 l", "500 g x 12". The first group finds "1/2 kg", which isn't two.
  v_found := regexp_match(v_text, format('(\d\s*/\s*)?(?:(\d+)\s*(?:[x×*]|[a-z]{3,}\s+of)\s*)?(\d+(?:[.,]\d+)?)\s*(%s)%s(?![a-zà-öø-ɏ])(?:\s*[x×*]\s*(\d+))?',
    (select string_agg(name, '|') from unit_measures() where kind = coalesce(v_to.kind, 'pieces')),
    -- A can is a "5 litre" one; "5 litres" is how much somebody wants.
    case when v_to.kind = 'volume' then '' else 's?' end));
  if v_found is not null then
    v_contents := case when v_found[1] is null then coalesce(v_found[2], '1')::numeric * coalesce(v_found[5], '1')::numeric
      * replace(regexp_replace(v_found[3], '^([1-9]\d*),(\d{3})$', '\1\2'), ',', '.')::numeric
      * (select size from unit_measures() where name = v_found[4]) end;
  elsif coalesce(v_to.kind, 'pieces') = 'pieces' then
    -- "Carton of 24", "Case of 24 × 500 g", but not "Tin of 500 g".
    v_contents := substring(v_text from format('of\s*(\d+)(?!\d|[.,]\d|\s*(?:%s)s?(?:[^a-z]|$))',
      (select string_agg(name, '|') from unit_measures() where kind <> 'pieces')))::numeric;
  end if;
  return coalesce(nullif(v_contents, 0) / coalesce(v_to.size, 1), v_ratio);
end $$;

-- Suppliers and shelves --------------------------------------------------------------------------------------

create table if not exists suppliers (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (must(btrim(name) <> '', 'A supplier needs a name')),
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
  name text not null check (must(btrim(name) <> '', 'A stock item needs a name')),
  unit text not null default 'kg',
  -- A pinch of saffron counts, too.
  qty numeric(12, 4) not null default 0,
  min_qty numeric(12, 3) not null default 0 check (min_qty >= 0),
  par_qty numeric(12, 3) check (par_qty >= 0),
  -- For one unit: a gram costs less than a cent.
  cost numeric(12, 4) not null default 0 check (cost >= 0),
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
-- A ton of one thing, or a thousand litres. An older recipe of more can still be changed to less.
do $$ begin
  if not exists (select from pg_constraint where conrelid = 'recipes'::regclass and conname = 'recipes_sound_qty') then
    alter table recipes add constraint recipes_sound_qty
      check (must(qty <= 1000000, 'No dish takes so much of one ingredient: check the quantity and its unit')) not valid;
  end if;
end $$;
create index if not exists recipes_rest_idx on recipes (restaurant_id);
create index if not exists recipes_stock_idx on recipes (stock_item_id);

select set_restaurant_rules('suppliers', 'stock'),
  set_restaurant_rules('stock_items', 'stock'),
  set_restaurant_rules('recipes', 'menu', 'stock');
select set_restaurant_readers('suppliers', 'stock');

-- What is on the shelf -----------------------------------------------------------------------------------
-- Sales, deliveries, counts and write-offs move the quantity, each through a function that holds the items in the
-- order of their ids. By hand it is entered once, with a new item. Items and suppliers are hidden, not deleted.

revoke update, delete on stock_items from authenticated;
grant update (name, unit, min_qty, par_qty, cost, supplier_id, category, active) on stock_items to authenticated;
revoke delete on suppliers from authenticated;

create table if not exists stock_movements (
  id bigint generated always as identity primary key,
  restaurant_id uuid not null references restaurants on delete cascade,
  stock_item_id uuid not null,
  delta numeric(12, 4) not null,
  reason text not null check (reason in ('purchase', 'waste', 'correction', 'count', 'sale')),
  note text,
  -- What the dishes of one business day took is one movement: a busy house sells thousands of lines.
  sold_on date check ((sold_on is not null) = (reason = 'sale')),
  idempotency_key text,
  created_by uuid references auth.users on delete set null,
  created_at timestamptz not null default now(),
  unique (stock_item_id, sold_on),
  unique (restaurant_id, idempotency_key),
  foreign key (restaurant_id, stock_item_id) references stock_items (restaurant_id, id) on delete cascade
);
create index if not exists stock_movements_reason_idx on stock_movements (restaurant_id, reason, created_at);
select set_restaurant_rules('stock_movements'), set_restaurant_readers('stock_movements', 'stock');

-- What each line that was sent to the kitchen took from the shelves: its recipe may change before it is given back, or the
-- shelves weren't kept when it was sent. Lines give back only until somebody begins to cook, so days that are over leave
-- this table.
do $$ begin
  if to_regclass('public.line_ingredients') is null then
    create table line_ingredients (
      order_item_id uuid primary key,
      -- By stock item, in its own unit.
      taken jsonb not null,
      created_at timestamptz not null default now()
    );
    -- For dishes that wait while the server is updated, nobody has noted it.
    insert into line_ingredients (order_item_id, taken)
    select i.id, jsonb_object_agg(p.stock_item_id, p.qty * i.qty)
    from order_items i join restaurants r on r.id = i.restaurant_id join recipes p on p.menu_item_id = i.menu_item_id
    where i.status = 'new' and r.settings -> 'inventory_enabled' = 'true' group by i.id;
  end if;
end $$;
alter table line_ingredients enable row level security;
revoke all on line_ingredients from anon, authenticated;

-- The fullest and the emptiest that a shelf is counted. A quantity that is out of all reason must not keep a dish from the
-- kitchen.
create or replace function shelf_quantity(p_quantity numeric) returns numeric language sql immutable as $$
  select least(greatest(p_quantity, -99999999), 99999999)
$$;

-- Dishes take their ingredients when they go to the kitchen, and give them back when they are voided before it began.
create or replace function use_ingredients() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid;
  v_is_kept boolean;
  v_items uuid[];
  v_used numeric[];
begin
  -- Most changes are steps in the kitchen.
  if not exists (select from new_lines where status in ('new', 'void')) then return null; end if;
  for v_restaurant in
    select distinct n.restaurant_id from new_lines n join old_lines o on o.id = n.id
    where (o.status, n.status) in (('draft', 'new'), ('new', 'void')) order by 1
  loop
    v_is_kept := is_module_on('inventory')
      and (select settings -> 'inventory_enabled' is not distinct from 'true' from restaurants where id = v_restaurant);
    -- What was taken comes back also where the shelves aren't kept any more.
    continue when not v_is_kept and not exists (select from new_lines where status = 'void');
    insert into line_ingredients (order_item_id, taken)
    select n.id, (select coalesce(jsonb_object_agg(stock_item_id, r.qty * n.qty), '{}') from recipes r where r.menu_item_id = n.menu_item_id)
    from new_lines n join old_lines o on o.id = n.id
    where v_is_kept and n.restaurant_id = v_restaurant and (o.status, n.status) = ('draft', 'new')
    on conflict (order_item_id) do update set taken = excluded.taken;
    if random() < 0.005 then
      -- Two kitchens' orders don't wait for each other's tidying.
      delete from line_ingredients where order_item_id in (
        select order_item_id from line_ingredients where created_at < now() - interval '7 days' for update skip locked);
    end if;

    select array_agg(id), array_agg(used) into v_items, v_used from (
      select s.id, sum(part.qty * case n.status when 'new' then 1 else -1 end) as used
      from new_lines n join old_lines o on o.id = n.id join line_ingredients l on l.order_item_id = n.id
      cross join lateral (select key::uuid as item, value::numeric as qty from jsonb_each_text(l.taken)) part
      join stock_items s on s.id = part.item
      where n.restaurant_id = v_restaurant and (o.status, n.status) in (('draft', 'new'), ('new', 'void'))
      group by s.id
    ) lines;
    continue when v_items is null;

    -- Two statements on purpose: one that locks rows and changes them can wait for somebody who waits for it.
    perform from stock_items where id = any (v_items) order by id for no key update;
    update stock_items s set qty = shelf_quantity(s.qty - u.used) from unnest(v_items, v_used) u (item, used) where s.id = u.item;
    insert into stock_movements as m (restaurant_id, stock_item_id, delta, reason, sold_on)
    select v_restaurant, item, shelf_quantity(-used), 'sale', restaurant_today(v_restaurant) from unnest(v_items, v_used) u (item, used)
    on conflict (stock_item_id, sold_on) do update set delta = shelf_quantity(m.delta + excluded.delta);
  end loop;
  return null;
end $$;
-- Its name sorts behind the trigger that adds up the order and holds its table: the stock comes last.
create or replace trigger trg_order_items_use_ingredients after update on order_items
  referencing old table as old_lines new table as new_lines for each statement execute function use_ingredients();

-- A delivery or a write-off of one item. The same key again is a retry after a lost reply.
create or replace function adjust_stock(p_item uuid, p_delta numeric, p_reason text, p_note text default null,
  p_idempotency_key text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_item stock_items;
  v_known stock_movements;
begin
  perform require_permission((select restaurant_id from stock_items where id = p_item), 'stock', 'Changing the stock requires a manager');
  if p_reason is null or p_reason not in ('purchase', 'waste', 'correction') then raise exception 'Unknown reason'; end if;
  if p_delta is null or round(p_delta, 4) = 0 then raise exception 'Enter a quantity'; end if;
  select * into v_item from stock_items where id = p_item for no key update;
  if p_reason = 'purchase' and comes_from_head_office(v_item.restaurant_id, v_item.name) then
    raise exception '% comes from your head office', v_item.name using errcode = '42501';
  end if;
  select * into v_known from stock_movements where restaurant_id = v_item.restaurant_id and idempotency_key = p_idempotency_key;
  if found then
    if (v_known.stock_item_id, v_known.delta, v_known.reason, v_known.note)
      is distinct from (p_item, round(p_delta, 4), p_reason, nullif(btrim(p_note), '')) then
      raise exception 'The try before this one was recorded, with %. Look at the stock', trim_scale(v_known.delta);
    end if;
    return;
  end if;
  update stock_items set qty = qty + p_delta where id = p_item;
  insert into stock_movements (restaurant_id, stock_item_id, delta, reason, note, idempotency_key, created_by)
  values (v_item.restaurant_id, p_item, p_delta, p_reason, nullif(btrim(p_note), ''), p_idempotency_key, person_at_terminal());
end $$;

create or replace function set_stock_counts(p_restaurant uuid, p_counts jsonb)
returns table (name text, unit text, expected numeric, counted numeric, diff numeric, value numeric)
language plpgsql security definer set search_path = public, pg_temp as $$
#variable_conflict use_column
declare
  v_items uuid[];
  v_counted numeric[];
begin
  perform require_permission(p_restaurant, 'stock', 'Changing the stock requires a manager');
  -- An item that was counted twice has its later count.
  select array_agg(id), array_agg(qty) into v_items, v_counted from (
    select distinct on (id) id, qty from rows from (jsonb_to_recordset(p_counts) as (id uuid, qty numeric))
      with ordinality c (id, qty, n) order by id, n desc
  ) counts;
  if array_position(v_counted, null) is not null then raise exception 'One of the counts is not a number'; end if;
  perform from stock_items where restaurant_id = p_restaurant and id = any (v_items) order by id for no key update;
  if (select count(*) from stock_items where restaurant_id = p_restaurant and id = any (v_items)) < cardinality(v_items) then
    raise exception 'One of these items does not exist';
  end if;
  return query
    with before as (
      select s.id, s.name, s.unit, s.qty, s.cost, round(c.counted, 4) as counted
      from stock_items s join unnest(v_items, v_counted) c (item, counted) on s.id = c.item
    ), changed as (
      update stock_items s set qty = b.counted from before b where s.id = b.id and b.counted <> b.qty
    ), moved as (
      insert into stock_movements (restaurant_id, stock_item_id, delta, reason, created_by)
      select p_restaurant, id, counted - qty, 'count', person_at_terminal() from before where counted <> qty
    )
    select name, unit, qty, counted, counted - qty, round_money((counted - qty) * cost, p_restaurant) from before order by name;
end $$;

-- Orders to suppliers ------------------------------------------------------------------------------------

create table if not exists purchase_orders (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  supplier_id uuid not null,
  status text not null default 'draft' check (status in ('draft', 'sent', 'partial', 'received', 'cancelled')),
  created_at timestamptz not null default clock_timestamp(),
  sent_at timestamptz,
  received_at timestamptz,
  invoice_no text,
  invoice_total numeric(12, 2) check (must(invoice_total >= 0, 'An invoice is not below zero')),
  -- Of the deliveries that were booked: one that arrives again is a retry.
  delivery_keys text[] not null default '{}',
  unique (restaurant_id, id),
  foreign key (restaurant_id, supplier_id) references suppliers (restaurant_id, id)
);
create index if not exists purchase_orders_recent_idx on purchase_orders (restaurant_id, created_at desc);

create table if not exists purchase_order_lines (
  id bigint generated always as identity primary key,
  po_id uuid not null,
  restaurant_id uuid not null references restaurants on delete cascade,
  stock_item_id uuid not null,
  qty_ordered numeric(12, 3) not null check (must(qty_ordered > 0, 'Order more than zero')),
  unit_cost numeric(12, 4) not null default 0 check (must(unit_cost >= 0, 'A price is not below zero')),
  qty_received numeric(12, 3) not null default 0 check (qty_received >= 0),
  unique (po_id, stock_item_id),
  foreign key (restaurant_id, po_id) references purchase_orders (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, stock_item_id) references stock_items (restaurant_id, id) on delete cascade
);

select set_money_columns('purchase_orders', '{invoice_total}');
select set_restaurant_rules('purchase_orders', 'stock'), set_restaurant_readers('purchase_orders', 'stock'),
  set_restaurant_rules('purchase_order_lines', 'stock'), set_restaurant_readers('purchase_order_lines', 'stock');

-- By hand an order is opened, sent, cancelled, or deleted while it is a draft. Deliveries do the rest.
revoke insert, update on purchase_orders from authenticated;
grant insert (id, restaurant_id, supplier_id), update (status, sent_at) on purchase_orders to authenticated;

create or replace function guard_purchase_orders() returns trigger language plpgsql as $$
begin
  if tg_op = 'DELETE' then
    if old.status <> 'draft' then raise exception 'An order that was sent is cancelled, not deleted' using errcode = '42501'; end if;
    return old;
  end if;
  -- A screen that was opened long ago must not bring a delivered order back.
  if new.status <> old.status
    and (old.status, new.status) not in (('draft', 'sent'), ('sent', 'cancelled'), ('partial', 'cancelled')) then
    raise exception 'This order is % by now', old.status using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger trg_purchase_orders_guard before update or delete on purchase_orders
  for each row when (is_client_write()) execute function guard_purchase_orders();

-- Lines change while the order is a draft, and nobody sends or receives it meanwhile. The row rule holds the order
-- first, so that a line never waits for somebody who waits for it.
create or replace function hold_draft_order(p_po uuid) returns boolean
language plpgsql security definer set search_path = public, pg_temp cost 10000 as $$
declare
  v_order purchase_orders;
begin
  select * into v_order from purchase_orders where id = p_po for no key update;
  if not found or not has_restaurant_permission(v_order.restaurant_id, 'stock') then return false; end if;
  if v_order.status <> 'draft' then raise exception 'This order is % by now', v_order.status using errcode = '42501'; end if;
  return true;
end $$;
alter policy purchase_order_lines_insert on purchase_order_lines
  with check (may_change(restaurant_id, 'stock') and hold_draft_order(po_id));
alter policy purchase_order_lines_update on purchase_order_lines
  using (may_change(restaurant_id, 'stock') and hold_draft_order(po_id));
alter policy purchase_order_lines_delete on purchase_order_lines
  using (may_change(restaurant_id, 'stock') and hold_draft_order(po_id));
revoke insert, update on purchase_order_lines from authenticated;
grant insert (po_id, restaurant_id, stock_item_id, qty_ordered, unit_cost), update (qty_ordered, unit_cost)
  on purchase_order_lines to authenticated;

-- An outlet buys elsewhere what its head office doesn't keep to itself. Its ordinary terms name what the catalogue marks,
-- as long as the head office sells to it; a rule of its own keeps everything.
create or replace function comes_from_head_office(p_restaurant uuid, p_item text) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_policy record := hq_policy(p_restaurant, 'supplies.local_purchasing');
begin
  if v_policy.state = 'editable' or not is_bound_by_head_office(p_restaurant) then return false; end if;
  return v_policy.source <> 'legacy_flag' or hq_policy_state(p_restaurant, 'supplies') <> 'unavailable' and exists (
    select from restaurants r join franchise_catalog_items i on i.franchisor_id = r.parent_franchise_id
    where r.id = p_restaurant and i.active and i.is_mandatory_from_hq and lower(btrim(i.name)) = lower(btrim(p_item)));
end $$;

create or replace function refuse_outside_purchase() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_item text := (select name from stock_items where id = new.stock_item_id and restaurant_id = new.restaurant_id);
begin
  if comes_from_head_office(new.restaurant_id, v_item) then
    raise exception '% comes from your head office', v_item using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger trg_purchase_order_lines_outside before insert or update of stock_item_id, qty_ordered
  on purchase_order_lines for each row execute function refuse_outside_purchase();

-- How much brings an item back to its level: at least one, and whole units.
create or replace function suggested_order_qty(p_item stock_items) returns numeric language sql immutable as $$
  select greatest(1, ceil(round(coalesce(p_item.par_qty, 2 * p_item.min_qty) - p_item.qty, 3)))
$$;

create or replace function create_po_for_supplier(p_supplier uuid) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_supplier suppliers;
  v_order uuid;
begin
  select * into v_supplier from suppliers where id = p_supplier;
  perform require_permission(v_supplier.restaurant_id, 'stock', 'Ordering from suppliers requires a manager');
  insert into purchase_orders (restaurant_id, supplier_id) values (v_supplier.restaurant_id, p_supplier) returning id into v_order;
  insert into purchase_order_lines (po_id, restaurant_id, stock_item_id, qty_ordered, unit_cost)
  select v_order, restaurant_id, id, suggested_order_qty(s), cost from stock_items s
  where restaurant_id = v_supplier.restaurant_id and supplier_id = p_supplier and active and min_qty > 0 and qty <= min_qty
    and not comes_from_head_office(restaurant_id, name)
  order by name;
  if not found then raise exception 'Nothing from % needs reordering', v_supplier.name; end if;
  return v_order;
end $$;

create or replace function receive_purchase_order(p_po uuid, p_invoice_no text, p_invoice_total numeric, p_lines jsonb,
  p_idempotency_key text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order purchase_orders;
  v_invoice_no text := nullif(btrim(p_invoice_no), '');
begin
  select * into v_order from purchase_orders where id = p_po for no key update;
  perform require_permission(v_order.restaurant_id, 'stock', 'Booking deliveries requires a manager');
  if p_idempotency_key = any (v_order.delivery_keys) then return; end if;
  if v_order.status in ('received', 'cancelled') then raise exception 'This order is % by now', v_order.status; end if;

  if exists (select from jsonb_to_recordset(p_lines) d (qty_received numeric, unit_cost numeric)
    where coalesce(qty_received, -1) < 0 or unit_cost < 0) then
    raise exception 'Check the quantities and prices: one of them is not a number';
  end if;
  -- Two people may be counting the same boxes: whoever comes second sees what the first has booked.
  if exists (select from jsonb_to_recordset(p_lines) d (line_id bigint, received_before numeric)
    join purchase_order_lines l on l.id = d.line_id and l.po_id = p_po where d.received_before <> l.qty_received) then
    raise exception 'Somebody has booked a delivery of this order meanwhile. Check what is still missing.'
      using detail = 'received_meanwhile';
  end if;
  if v_invoice_no is null and p_invoice_total is null
    and not exists (select from jsonb_to_recordset(p_lines) d (qty_received numeric) where qty_received > 0) then
    raise exception 'Enter what arrived';
  end if;

  perform from stock_items where id in (select stock_item_id from purchase_order_lines where po_id = p_po)
  order by id for no key update;
  with delivered as (
    update purchase_order_lines l set qty_received = l.qty_received + d.qty_received, unit_cost = coalesce(d.unit_cost, l.unit_cost)
    from jsonb_to_recordset(p_lines) d (line_id bigint, qty_received numeric, unit_cost numeric)
    where l.id = d.line_id and l.po_id = p_po
    returning l.stock_item_id, d.qty_received as qty, d.unit_cost
  ), booked as (
    insert into stock_movements (restaurant_id, stock_item_id, delta, reason, note, created_by)
    select v_order.restaurant_id, stock_item_id, qty, 'purchase', concat_ws(' ', 'Delivery', v_invoice_no), person_at_terminal()
    from delivered where qty > 0
  )
  update stock_items s set qty = s.qty + d.qty, cost = case when d.unit_cost > 0 then d.unit_cost else s.cost end
  from delivered d where s.id = d.stock_item_id and d.qty > 0;

  update purchase_orders set received_at = now(), invoice_no = coalesce(v_invoice_no, invoice_no),
    invoice_total = coalesce(p_invoice_total, invoice_total), delivery_keys = array_append(delivery_keys, p_idempotency_key),
    status = case when exists (select from purchase_order_lines where po_id = p_po and qty_received < qty_ordered)
      then 'partial' else 'received' end
  where id = p_po;
  if p_invoice_total > 0 then perform book_supplier_invoice(v_order, v_invoice_no, p_invoice_total); end if;
end $$;

grant execute on function adjust_stock, set_stock_counts, hold_draft_order, create_po_for_supplier,
  receive_purchase_order to authenticated;
