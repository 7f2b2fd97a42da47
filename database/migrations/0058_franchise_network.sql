-- What a head office and its outlets share: every table of the chain, and who reads and writes it.
-- What happens in them is decided in the files of their capabilities, which come after this one.
--
-- `franchisor_id` is the head office. The outlet stands in `franchisee_id` or `outlet_id`; a trigger sets its head
-- office, so that no row of one chain ever points into another.

-- Who belongs to which chain ----------------------------------------------------------------

-- The head offices that the caller works at and leads the chain from.
create or replace function my_chains() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 2 as $$
begin
  return query select r.id from places_to_change('franchise_hq', 'franchise_supply') my (id)
    join restaurants r on r.id = my.id and r.account_type = 'franchise_company';
end $$;

-- The head offices whose courses, manuals, recipes and bulletins the caller may read: everybody who works in the chain.
create or replace function my_head_offices() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 2 as $$
begin
  return query select distinct case when r.account_type = 'franchise_company' then r.id else r.parent_franchise_id end
    from my_restaurants() my (id) join restaurants r on r.id = my.id
    where r.account_type = 'franchise_company' or r.parent_franchise_id is not null;
end $$;

create or replace function may_lead_chain(p_franchisor uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if has_any_permission(p_franchisor, 'franchise_hq', 'franchise_supply') then return true; end if;
  if p_franchisor in (select my_head_offices()) then
    raise exception 'Only the head office can change this' using errcode = '42501';
  end if;
  return false;
end $$;

-- Contracts, bills and campaigns are for those who lead the chain, and not for all who deal with its supplies.
create or replace function may_run_chain(p_franchisor uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if has_restaurant_permission(p_franchisor, 'franchise_hq') then return true; end if;
  if p_franchisor in (select my_chains()) then
    raise exception 'This is for those who lead the chain' using errcode = '42501';
  end if;
  return false;
end $$;

-- The head office of an outlet; a head office is its own.
create or replace function head_office_of(p_outlet uuid) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select case when account_type = 'franchise_company' then id else parent_franchise_id end
  from restaurants where id = p_outlet
$$;

-- Triggers and rules that the tables below share ------------------------------------------------

-- Argument: the column of the outlet. A row never changes its outlet, nor its chain.
create or replace function keep_chain() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet uuid := to_jsonb(new) ->> tg_argv[0];
begin
  if tg_op = 'UPDATE' then
    if (to_jsonb(old) ->> tg_argv[0])::uuid is distinct from v_outlet
      and (v_outlet is not null or exists (select from restaurants where id = (to_jsonb(old) ->> tg_argv[0])::uuid)) then
      raise exception 'A record of one outlet can''t move to another';
    end if;
    new.franchisor_id := old.franchisor_id;
    return new;
  end if;
  -- A statement of an outlet that has left is written again for the chain that it was in.
  if is_form_write() or new.franchisor_id is null then new.franchisor_id := head_office_of(v_outlet); end if;
  if new.franchisor_id is null then raise exception 'This outlet has no head office'; end if;
  return new;
end $$;

-- Arguments: the columns that an outlet's own staff may change by hand. Everything else is the head office's.
create or replace function guard_outlet_columns() returns trigger language plpgsql as $$
declare
  -- Without arguments a trigger has null here, not an empty list.
  v_free text[] := coalesce(tg_argv, '{}');
begin
  if is_client_write() and new.franchisor_id not in (select my_chains())
    and (to_jsonb(new) - v_free) is distinct from (to_jsonb(old) - v_free) then
    raise exception 'Only the head office can change this' using errcode = '42501';
  end if;
  return new;
end $$;

-- For what the head office publishes and everybody in the chain reads. `p_writers` answers who may write it.
drop function if exists set_published_rules(regclass);
create or replace function set_published_rules(p_table regclass, p_writers text default 'may_lead_chain') returns void
language plpgsql as $$
begin
  execute format('alter table %s enable row level security', p_table);
  execute format('drop policy if exists %I on %s', p_table || '_select', p_table);
  execute format('create policy %I on %s for select to authenticated
    using (franchisor_id in (select my_head_offices()))', p_table || '_select', p_table);
  execute format('drop policy if exists %I on %s', p_table || '_insert', p_table);
  execute format('create policy %I on %s for insert to authenticated
    with check (%I(franchisor_id))', p_table || '_insert', p_table, p_writers);
  execute format('drop policy if exists %I on %s', p_table || '_update', p_table);
  execute format('create policy %I on %s for update to authenticated
    using (%I(franchisor_id)) with check (%3$I(franchisor_id))', p_table || '_update', p_table, p_writers);
  execute format('drop policy if exists %I on %s', p_table || '_delete', p_table);
  execute format('create policy %I on %s for delete to authenticated
    using (%I(franchisor_id))', p_table || '_delete', p_table, p_writers);
  execute format('revoke all on %s from anon', p_table);
end $$;

-- For the records of one outlet: the head office sees all, the outlet its own. `p_readers` and `p_writers` are the
-- outlet's staff: `crew` for everybody there, `supply` for those who deal with the head office, `none`. What it has from a
-- former head office is for its own people, and not for those of the present one.
create or replace function set_outlet_record_rules(p_table regclass, p_outlet text, p_readers text, p_writers text)
returns void language plpgsql as $$
declare
  v_people constant jsonb := '{"crew": "my_restaurants()", "supply": "my_restaurants_with(''franchise_supply'')"}';
  v_own constant text := format(' and (%I in (select my_employers())
    or franchisor_id in (select my_restaurants()) or franchisor_id = (select office_at_terminal()))', p_outlet);
  v_read text := 'franchisor_id in (select my_chains())'
    || case when p_readers = 'none' then '' else format(' or %I in (select %s)', p_outlet, v_people ->> p_readers) || v_own end;
  v_write text := 'franchisor_id in (select my_chains())'
    || case p_writers when 'crew' then format(' or %I in (select my_workplaces())', p_outlet) || v_own
      when 'supply' then format(' or %I in (select places_to_change(''franchise_supply''))', p_outlet) || v_own else '' end;
begin
  execute format('alter table %s enable row level security', p_table);
  execute format('drop policy if exists %I on %s', p_table || '_select', p_table);
  execute format('create policy %I on %s for select to authenticated using (%s)', p_table || '_select', p_table, v_read);
  execute format('drop policy if exists %I on %s', p_table || '_insert', p_table);
  execute format('create policy %I on %s for insert to authenticated with check (%s)', p_table || '_insert', p_table, v_write);
  execute format('drop policy if exists %I on %s', p_table || '_update', p_table);
  execute format('create policy %I on %s for update to authenticated using (%s) with check (%3$s)',
    p_table || '_update', p_table, v_write);
  execute format('drop policy if exists %I on %s', p_table || '_delete', p_table);
  execute format('create policy %I on %s for delete to authenticated using (franchisor_id in (select my_chains()))',
    p_table || '_delete', p_table);
  execute format('revoke all on %s from anon', p_table);
  execute format('create or replace trigger %I before insert or update on %s for each row execute function keep_chain(%L)',
    -- The first of the triggers: the others, and the row rules, rely on the head office.
    'a_keep_chain', p_table, p_outlet);
end $$;

-- Supplies ------------------------------------------------------------------------------------

create table if not exists franchise_catalog_items (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  sku text not null check (must(btrim(sku) <> '', 'An item needs an SKU code')),
  name text not null check (must(btrim(name) <> '', 'An item needs a name')),
  category text not null default 'ingredient' check (category in
    ('ingredient', 'packaging', 'semi_finished', 'beverage_merch', 'store_asset', 'signage_it', 'equipment')),
  unit text not null default 'unit',
  pack_size_label text,
  transfer_price numeric(12, 2) not null default 0 check (must(transfer_price >= 0, 'A price cannot be below zero')),
  production_cost numeric(12, 2) not null default 0 check (must(production_cost >= 0, 'A cost cannot be below zero')),
  tax_rate numeric not null default 5 check (must(tax_rate between 0 and 100, 'A tax rate is between 0 and 100 percent')),
  min_order_qty numeric(12, 3) not null default 1 check (must(min_order_qty >= 0, 'A quantity cannot be below zero')),
  hq_stock_qty numeric(14, 3) not null default 0,
  is_mandatory_from_hq boolean not null default false,
  active boolean not null default true,
  has_bom boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (franchisor_id, id)
);
select keep_decimals('franchise_catalog_items', 'tax_rate');

create table if not exists franchise_bom_recipes (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  catalog_item_id uuid,
  menu_item_id uuid,
  dish_name_match text,
  code text not null check (must(btrim(code) <> '', 'A recipe needs a code')),
  name text not null check (must(btrim(name) <> '', 'A recipe needs a name')),
  bom_type text not null default 'commissary_product' check (bom_type in ('commissary_product', 'outlet_menu_dish')),
  output_qty numeric(14, 3) not null default 1 check (output_qty > 0),
  output_unit text not null default 'unit',
  prep_instructions text,
  packaging_notes text,
  labor_overhead_cost numeric(12, 2) not null default 0,
  total_component_cost numeric(12, 2) not null default 0,
  unit_production_cost numeric(12, 2) not null default 0,
  active boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (franchisor_id, id),
  foreign key (franchisor_id, catalog_item_id) references franchise_catalog_items (franchisor_id, id)
    on delete set null (catalog_item_id),
  foreign key (franchisor_id, menu_item_id) references menu_items (restaurant_id, id) on delete set null (menu_item_id)
);

create table if not exists franchise_bom_components (
  id uuid primary key default gen_random_uuid(),
  bom_id uuid not null references franchise_bom_recipes on delete cascade,
  component_type text not null default 'raw_ingredient'
    check (component_type in ('raw_ingredient', 'sub_recipe', 'packaging', 'consumable')),
  source_type text not null default 'hq' check (source_type in ('hq', 'approved_supplier', 'outlet_local')),
  catalog_item_id uuid references franchise_catalog_items on delete set null,
  sku text,
  approved_supplier_name text,
  approved_supplier_contact text,
  approved_supplier_sku text,
  component_name text not null check (must(btrim(component_name) <> '', 'An ingredient needs a name')),
  qty_required numeric(14, 4) not null default 0 check (must(qty_required >= 0, 'A quantity cannot be below zero')),
  unit text not null default 'kg',
  unit_cost numeric(14, 4) not null default 0 check (must(unit_cost >= 0, 'A cost cannot be below zero')),
  wastage_percent numeric(6, 2) not null default 0 check (must(wastage_percent >= 0, 'Waste cannot be below zero')),
  quality_spec text,
  notes text,
  sort_order integer not null default 1
);
create index if not exists franchise_bom_components_bom_idx on franchise_bom_components (bom_id, sort_order);

-- Where an outlet buys what it may choose itself.
create table if not exists franchise_outlet_bom_sources (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  bom_component_id uuid not null references franchise_bom_components on delete cascade,
  local_supplier_id uuid references suppliers on delete set null,
  local_supplier_name text not null,
  local_supplier_contact text,
  local_unit_cost numeric(14, 4) not null default 0 check (must(local_unit_cost >= 0, 'A cost cannot be below zero')),
  notes text,
  updated_at timestamptz not null default now(),
  unique (outlet_id, bom_component_id)
);

-- Who has had an outlet since it joined its chain, one after the other: a partner, or the company itself. Each has an account of
-- his own. It is opened when the store changes hands, and closed when it leaves the chain.
create table if not exists franchise_accounts (
  id uuid primary key default gen_random_uuid(),
  outlet_id uuid not null references restaurants on delete cascade,
  franchisor_id uuid not null references restaurants on delete cascade,
  is_own boolean not null,
  -- Whose the store is now, or was when it left.
  is_holder boolean not null default true,
  opened_at timestamptz not null default now(),
  closed_at timestamptz,
  -- For all months before this one his statements ask what is due. It only saves reading them again.
  agreed_until date
);
-- What he was called, and who sold there then, since he has handed the store on.
alter table franchise_accounts add column if not exists name text;
alter table franchise_accounts add column if not exists legal_name text;
-- His contract, and what says who sells and where guests pay: gone with him, and back when he is.
alter table franchise_accounts add column if not exists kept jsonb;
-- When he last got the store from somebody else.
alter table franchise_accounts add column if not exists taken_over_at timestamptz;
create unique index if not exists franchise_accounts_holder_idx on franchise_accounts (outlet_id) where is_holder and closed_at is null;
create index if not exists franchise_accounts_outlet_idx on franchise_accounts (outlet_id);
alter table franchise_accounts enable row level security;
revoke all on franchise_accounts from anon, authenticated;

create table if not exists franchise_supply_orders (
  id uuid primary key default gen_random_uuid(),
  po_number text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  franchisee_id uuid not null references restaurants on delete cascade,
  status text not null default 'submitted'
    check (status in ('draft', 'submitted', 'approved', 'preparing', 'dispatched', 'delivered', 'cancelled')),
  payment_status text not null default 'unbilled' check (payment_status in ('unbilled', 'invoiced', 'paid')),
  requested_delivery_date date,
  subtotal numeric(14, 2) not null default 0,
  tax_total numeric(14, 2) not null default 0,
  shipping_fee numeric(12, 2) not null default 0,
  grand_total numeric(14, 2) not null default 0,
  notes text,
  invoice_id uuid,
  dispatched_at timestamptz,
  delivered_at timestamptz,
  tracking_reference text,
  vehicle_or_courier text,
  synced_to_outlet_stock boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
-- Whose order it is.
alter table franchise_supply_orders add column if not exists account_id uuid;
create index if not exists franchise_supply_orders_chain_idx on franchise_supply_orders (franchisor_id, created_at desc);
create index if not exists franchise_supply_orders_outlet_idx on franchise_supply_orders (franchisee_id, created_at desc);

create table if not exists franchise_supply_order_items (
  id uuid primary key default gen_random_uuid(),
  supply_order_id uuid not null references franchise_supply_orders on delete cascade,
  catalog_item_id uuid references franchise_catalog_items on delete set null,
  sku text,
  item_name text not null,
  category text,
  unit text not null default 'unit',
  qty numeric(14, 3) not null check (must(qty > 0, 'Order at least something')),
  unit_price numeric(12, 2) not null default 0,
  tax_rate numeric not null default 0,
  line_subtotal numeric(14, 2) not null default 0,
  line_tax numeric(14, 2) not null default 0,
  line_total numeric(14, 2) not null default 0,
  lot_number text
);
select keep_decimals('franchise_supply_order_items', 'tax_rate');
create index if not exists franchise_supply_order_items_order_idx on franchise_supply_order_items (supply_order_id);

create table if not exists franchise_vendor_orders (
  id uuid primary key default gen_random_uuid(),
  po_number text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  vendor_name text not null,
  vendor_contact text,
  line_items jsonb not null default '[]' check (jsonb_typeof(line_items) = 'array'),
  subtotal numeric(14, 2) not null default 0,
  tax_amount numeric(14, 2) not null default 0,
  total_amount numeric(14, 2) not null default 0,
  hq_rebate_pct numeric(5, 2) not null default 4,
  hq_rebate_amount numeric(14, 2) not null default 0,
  rebate_status text not null default 'accrued' check (rebate_status in ('accrued', 'claimed', 'settled')),
  status text not null default 'ordered' check (status in ('ordered', 'dispatched', 'delivered', 'cancelled')),
  notes text,
  delivered_at timestamptz,
  lot_number text,
  expected_delivery date,
  created_at timestamptz not null default now()
);
-- Whose order it is.
alter table franchise_vendor_orders add column if not exists account_id uuid;
create index if not exists franchise_vendor_orders_chain_idx on franchise_vendor_orders (franchisor_id, created_at desc);
create index if not exists franchise_vendor_orders_outlet_idx on franchise_vendor_orders (outlet_id, created_at desc);

create table if not exists franchise_lot_recalls (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  recall_code text not null,
  status text not null default 'active' check (status in ('active', 'resolved')),
  catalog_item_id uuid references franchise_catalog_items on delete set null,
  sku text,
  item_name text not null,
  lot_number text not null,
  severity text not null default 'critical_food_safety'
    check (severity in ('critical_food_safety', 'quality_withdrawal', 'packaging_defect')),
  reason text not null,
  action_instructions text,
  affected_outlet_ids uuid[] not null default '{}',
  affected_menu_item_names text[] not null default '{}',
  issued_by_name text,
  resolved_at timestamptz,
  created_at timestamptz not null default now(),
  unique (franchisor_id, id)
);
create index if not exists franchise_lot_recalls_chain_idx on franchise_lot_recalls (franchisor_id, created_at desc);

create table if not exists franchise_lot_recall_acks (
  id uuid primary key default gen_random_uuid(),
  recall_id uuid not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  quarantined_qty numeric(14, 3) not null default 0 check (must(quarantined_qty >= 0, 'A quantity cannot be below zero')),
  unit text not null default 'kg',
  disposal_action text not null default 'quarantined_for_pickup'
    check (disposal_action in ('quarantined_for_pickup', 'destroyed_with_photo', 'zero_stock_on_hand')),
  acknowledged_by_name text not null,
  notes text,
  acknowledged_at timestamptz not null default now(),
  unique (recall_id, outlet_id),
  foreign key (franchisor_id, recall_id) references franchise_lot_recalls (franchisor_id, id) on delete cascade
);
create index if not exists franchise_lot_recall_acks_outlet_idx on franchise_lot_recall_acks (outlet_id);

-- Manuals and the academy -----------------------------------------------------------------------

create table if not exists franchise_sops (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  code text not null,
  title text not null check (must(btrim(title) <> '', 'A procedure needs a title')),
  category text not null default 'food_prep',
  version text not null default '1.0',
  linked_menu_item_id uuid,
  linked_catalog_item_id uuid,
  summary text,
  content_markdown text,
  critical_limits text,
  steps jsonb not null default '[]' check (jsonb_typeof(steps) = 'array'),
  attachments jsonb not null default '[]' check (jsonb_typeof(attachments) = 'array'),
  is_mandatory_ack boolean not null default true,
  active boolean not null default true,
  target_roles text[],
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (franchisor_id, id),
  foreign key (franchisor_id, linked_menu_item_id) references menu_items (restaurant_id, id)
    on delete set null (linked_menu_item_id),
  foreign key (franchisor_id, linked_catalog_item_id) references franchise_catalog_items (franchisor_id, id)
    on delete set null (linked_catalog_item_id)
);

create table if not exists franchise_sop_acknowledgments (
  id uuid primary key default gen_random_uuid(),
  sop_id uuid not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  user_id uuid references auth.users on delete set null,
  staff_name text not null check (must(btrim(staff_name) <> '', 'Enter your name first')),
  staff_role text not null default 'staff',
  acknowledged_version text not null default '1.0',
  acknowledged_at timestamptz not null default now(),
  unique (sop_id, outlet_id, staff_name, acknowledged_version),
  foreign key (franchisor_id, sop_id) references franchise_sops (franchisor_id, id) on delete cascade
);
create index if not exists franchise_sop_acknowledgments_chain_idx
  on franchise_sop_acknowledgments (franchisor_id, acknowledged_at desc);
create index if not exists franchise_sop_acknowledgments_outlet_idx on franchise_sop_acknowledgments (outlet_id);

create table if not exists franchise_courses (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  code text not null,
  title text not null check (must(btrim(title) <> '', 'A course needs a title')),
  category text not null default 'food_preparation',
  difficulty text not null default 'station_certified',
  thumbnail_emoji text not null default '🎓',
  estimated_minutes integer not null default 15 check (estimated_minutes >= 0),
  passing_score integer not null default 80 check (passing_score between 0 and 100),
  is_mandatory boolean not null default false,
  linked_menu_item_id uuid,
  linked_catalog_item_id uuid,
  linked_sop_id uuid,
  description text,
  attachments jsonb not null default '[]' check (jsonb_typeof(attachments) = 'array'),
  quiz_questions jsonb not null default '[]' check (jsonb_typeof(quiz_questions) = 'array'),
  target_roles text[] not null default '{}',
  active boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (franchisor_id, id),
  foreign key (franchisor_id, linked_menu_item_id) references menu_items (restaurant_id, id)
    on delete set null (linked_menu_item_id),
  foreign key (franchisor_id, linked_catalog_item_id) references franchise_catalog_items (franchisor_id, id)
    on delete set null (linked_catalog_item_id),
  foreign key (franchisor_id, linked_sop_id) references franchise_sops (franchisor_id, id)
    on delete set null (linked_sop_id)
);

create table if not exists franchise_course_lessons (
  id uuid primary key default gen_random_uuid(),
  course_id uuid not null references franchise_courses on delete cascade,
  sort_order integer not null default 1,
  title text not null,
  lesson_type text not null default 'video_interactive',
  duration_minutes integer not null default 5 check (duration_minutes >= 0),
  video_url text,
  video_caption text,
  summary_markdown text,
  key_takeaways text[] not null default '{}',
  interactive_steps jsonb not null default '[]' check (jsonb_typeof(interactive_steps) = 'array'),
  attachments jsonb not null default '[]' check (jsonb_typeof(attachments) = 'array')
);
create index if not exists franchise_course_lessons_course_idx on franchise_course_lessons (course_id, sort_order);

create table if not exists franchise_course_progress (
  id uuid primary key default gen_random_uuid(),
  course_id uuid not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  -- The head office's own id where it looks at a course before it has outlets.
  outlet_id uuid not null references restaurants on delete cascade,
  user_id uuid references auth.users on delete set null,
  staff_name text not null check (must(btrim(staff_name) <> '', 'Enter your name first')),
  staff_role text not null default 'staff',
  completed_lesson_ids text[] not null default '{}',
  checked_step_ids text[] not null default '{}',
  quiz_score integer check (quiz_score between 0 and 100),
  quiz_attempts integer not null default 0,
  status text not null default 'in_progress' check (status in ('in_progress', 'certified')),
  certificate_code text,
  completed_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (course_id, outlet_id, staff_name),
  foreign key (franchisor_id, course_id) references franchise_courses (franchisor_id, id) on delete cascade
);
create index if not exists franchise_course_progress_chain_idx on franchise_course_progress (franchisor_id, updated_at desc);
create index if not exists franchise_course_progress_outlet_idx on franchise_course_progress (outlet_id);

create table if not exists franchise_bulletins (
  id uuid primary key default gen_random_uuid(),
  bulletin_code text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  title text not null check (must(btrim(title) <> '', 'A bulletin needs a title')),
  body text not null default '',
  priority text not null default 'important' check (priority in ('urgent', 'important', 'celebration', 'info')),
  category text not null default 'operations',
  is_pinned boolean not null default false,
  requires_acknowledgment boolean not null default false,
  attachments jsonb not null default '[]' check (jsonb_typeof(attachments) = 'array'),
  published_by_name text,
  target_outlet_ids uuid[] not null default '{}',
  created_at timestamptz not null default now(),
  unique (franchisor_id, id)
);
create index if not exists franchise_bulletins_chain_idx on franchise_bulletins (franchisor_id, is_pinned desc, created_at desc);

create table if not exists franchise_bulletin_reads (
  id uuid primary key default gen_random_uuid(),
  bulletin_id uuid not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  reader_name text not null,
  reader_role text not null default 'staff',
  read_at timestamptz not null default now(),
  unique (bulletin_id, outlet_id),
  foreign key (franchisor_id, bulletin_id) references franchise_bulletins (franchisor_id, id) on delete cascade
);
create index if not exists franchise_bulletin_reads_outlet_idx on franchise_bulletin_reads (outlet_id);

-- Menu and marketing ------------------------------------------------------------------------------

create table if not exists franchise_campaigns (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  code text not null check (must(btrim(code) <> '', 'A campaign needs a coupon code')),
  title text not null check (must(btrim(title) <> '', 'A campaign needs a headline')),
  campaign_type text not null default 'coupon_promo',
  description text,
  discount_kind text not null default 'percent' check (discount_kind in ('percent', 'fixed')),
  discount_value numeric(12, 2) not null check (must(discount_value >= 0, 'A discount cannot be below zero')),
  min_order numeric(12, 2) not null default 0 check (must(min_order >= 0, 'A minimum bill cannot be below zero')),
  cost_split text not null default 'coop_50_50' check (cost_split in ('coop_50_50', 'hq_ad_fund', 'outlet')),
  target_scope text not null default 'all_outlets' check (target_scope in ('all_outlets', 'coco_only', 'fofo_only')),
  valid_to timestamptz,
  active boolean not null default true,
  pushed_count integer not null default 0,
  created_at timestamptz not null default now(),
  check (must(discount_kind <> 'percent' or discount_value <= 100, 'A discount of more than 100 % can''t be given'))
);
create index if not exists franchise_campaigns_chain_idx on franchise_campaigns (franchisor_id, created_at desc);

create table if not exists franchise_pilot_rollouts (
  id uuid primary key default gen_random_uuid(),
  pilot_code text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  menu_item_id uuid,
  bom_recipe_id uuid,
  sop_id uuid,
  course_id uuid,
  dish_name text not null check (must(btrim(dish_name) <> '', 'A pilot needs a dish')),
  dish_item_number text,
  pilot_price numeric(12, 2) not null check (must(pilot_price >= 0, 'A price cannot be below zero')),
  pilot_outlet_ids uuid[] not null default '{}',
  target_daily_units integer not null default 0,
  status text not null default 'active_pilot' check (status in ('active_pilot', 'promoted_chainwide')),
  start_date date not null default current_date,
  end_date date not null default current_date + 30,
  recorded_units_sold integer not null default 0,
  recorded_revenue numeric(14, 2) not null default 0,
  avg_prep_minutes numeric(8, 2),
  target_prep_minutes numeric(8, 2),
  avg_guest_rating numeric(3, 2),
  target_guest_rating numeric(3, 2),
  notes text,
  created_at timestamptz not null default now(),
  foreign key (franchisor_id, menu_item_id) references menu_items (restaurant_id, id) on delete set null (menu_item_id),
  foreign key (franchisor_id, bom_recipe_id) references franchise_bom_recipes (franchisor_id, id)
    on delete set null (bom_recipe_id),
  foreign key (franchisor_id, sop_id) references franchise_sops (franchisor_id, id) on delete set null (sop_id),
  foreign key (franchisor_id, course_id) references franchise_courses (franchisor_id, id) on delete set null (course_id)
);
create index if not exists franchise_pilot_rollouts_chain_idx on franchise_pilot_rollouts (franchisor_id, created_at desc);

-- Money between head office and outlets ------------------------------------------------------------

create table if not exists franchise_invoices (
  id uuid primary key default gen_random_uuid(),
  invoice_number text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  -- Empty when the outlet is gone: what it was billed stays in its head office's books, with its name.
  franchisee_id uuid references restaurants on delete set null,
  former_outlet text,
  billing_type text not null default 'combined' check (billing_type in
    ('combined', 'royalty_only', 'marketing_fund', 'fixed_license', 'supply_orders', 'per_order_fee', 'custom')),
  period_start date not null,
  period_end date not null,
  outlet_gross_sales numeric(16, 2) not null default 0,
  outlet_order_count integer not null default 0,
  royalty_rate numeric(6, 2) not null default 0,
  royalty_amount numeric(14, 2) not null default 0,
  minimum_guarantee_applied boolean not null default false,
  marketing_fund_rate numeric(6, 2) not null default 0,
  marketing_fund_amount numeric(14, 2) not null default 0,
  fixed_fee_amount numeric(14, 2) not null default 0,
  per_order_fee_rate numeric(12, 2) not null default 0,
  per_order_fee_amount numeric(14, 2) not null default 0,
  supply_orders_amount numeric(14, 2) not null default 0,
  custom_items jsonb not null default '[]' check (jsonb_typeof(custom_items) = 'array'),
  subtotal numeric(14, 2) not null default 0,
  tax_rate numeric not null default 0,
  tax_amount numeric(14, 2) not null default 0,
  total_amount numeric(14, 2) not null default 0,
  status text not null default 'issued' check (status in ('issued', 'paid', 'overdue', 'cancelled')),
  due_date date,
  notes text,
  payment_method text,
  payment_reference text,
  paid_at timestamptz,
  created_at timestamptz not null default now(),
  unique (franchisor_id, invoice_number),
  unique (franchisor_id, id)
);
select keep_decimals('franchise_invoices', 'tax_rate');
-- Cancelled when the outlet had left: no next statement takes its days and supplies.
alter table franchise_invoices add column if not exists is_renewable boolean not null default false;
-- Whose statement it is, for good. That of a partner who has sold the store is no matter of the next one's.
alter table franchise_invoices add column if not exists account_id uuid;
alter table franchise_invoices add column if not exists of_former_partner boolean not null default false;
alter table franchise_invoices add column if not exists cancelled_at timestamptz;
-- What he was called. His head office would ask the present one for his debts.
alter table franchise_invoices add column if not exists former_partner text;
create index if not exists franchise_invoices_chain_idx on franchise_invoices (franchisor_id, created_at desc);
create index if not exists franchise_invoices_outlet_idx on franchise_invoices (franchisee_id, created_at desc);
do $$ begin
  if not exists (select from pg_constraint where conname = 'franchise_supply_orders_invoice') then
    alter table franchise_supply_orders add constraint franchise_supply_orders_invoice
      foreign key (franchisor_id, invoice_id) references franchise_invoices (franchisor_id, id) on delete set null (invoice_id);
  end if;
end $$;

create table if not exists franchise_clearing_ledger (
  id uuid primary key default gen_random_uuid(),
  entry_code text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  entry_type text not null check (entry_type in ('gift_card_redemption', 'loyalty_redemption', 'national_voucher')),
  issuing_outlet_id uuid references restaurants on delete set null,
  redeeming_outlet_id uuid not null references restaurants on delete cascade,
  customer_name text not null default 'Brand Guest',
  reference_code text not null,
  points_or_units numeric(14, 2) not null default 1,
  gross_amount numeric(14, 2) not null check (must(gross_amount >= 0, 'An amount cannot be below zero')),
  hq_clearing_fee_pct numeric(5, 2) not null default 0,
  net_settlement_amount numeric(14, 2) not null default 0,
  status text not null default 'pending' check (status in ('pending', 'settled')),
  settled_at timestamptz,
  created_at timestamptz not null default now()
);
-- Whose each of the two outlets was on that day: he is owed for it, or owes it.
alter table franchise_clearing_ledger add column if not exists issuing_account_id uuid;
alter table franchise_clearing_ledger add column if not exists redeeming_account_id uuid;
create index if not exists franchise_clearing_ledger_chain_idx on franchise_clearing_ledger (franchisor_id, created_at desc);
create index if not exists franchise_clearing_ledger_redeeming_idx on franchise_clearing_ledger (redeeming_outlet_id);
create index if not exists franchise_clearing_ledger_issuing_idx on franchise_clearing_ledger (issuing_outlet_id);

-- Standards -------------------------------------------------------------------------------------------

create table if not exists franchise_audits (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  franchisee_id uuid not null references restaurants on delete cascade,
  parent_audit_id uuid references franchise_audits on delete set null,
  audit_round integer not null default 1 check (audit_round >= 1),
  audit_type text not null default 'qscv_scheduled'
    check (audit_type in ('qscv_scheduled', 'food_safety_haccp', 'mystery_shopper', 're_audit')),
  audit_date date not null default current_date,
  auditor_name text not null default 'HQ QA Auditor',
  food_bom_score numeric(5, 2) not null default 0 check (food_bom_score between 0 and 100),
  packaging_brand_score numeric(5, 2) not null default 0 check (packaging_brand_score between 0 and 100),
  hygiene_safety_score numeric(5, 2) not null default 0 check (hygiene_safety_score between 0 and 100),
  service_speed_score numeric(5, 2) not null default 0 check (service_speed_score between 0 and 100),
  overall_score integer not null default 0 check (overall_score between 0 and 100),
  status text not null default 'passed' check (status in ('excellent', 'passed', 'needs_improvement', 'critical')),
  resolution_status text not null default 'closed'
    check (resolution_status in ('open_capa', 'closed', 'ready_for_reaudit', 'reaudited_closed')),
  next_reaudit_date date,
  findings text,
  created_at timestamptz not null default now()
);
create index if not exists franchise_audits_chain_idx on franchise_audits (franchisor_id, audit_date desc, created_at desc);
create index if not exists franchise_audits_outlet_idx on franchise_audits (franchisee_id, audit_date desc);

create table if not exists franchise_audit_actions (
  id uuid primary key default gen_random_uuid(),
  audit_id uuid not null references franchise_audits on delete cascade,
  franchisor_id uuid not null references restaurants on delete cascade,
  franchisee_id uuid not null references restaurants on delete cascade,
  category text not null default 'food_safety' check (category in
    ('food_safety', 'bom_recipe', 'packaging_brand', 'equipment_asset', 'speed_service', 'cleanliness')),
  severity text not null default 'major' check (severity in ('critical', 'major', 'minor')),
  finding_title text not null,
  corrective_action_required text not null default 'Submit corrective action & photo proof',
  due_date date,
  status text not null default 'open'
    check (status in ('open', 'in_progress', 'outlet_resolved', 'hq_verified', 'reopened')),
  outlet_resolution_notes text,
  outlet_resolved_at timestamptz,
  hq_verification_notes text,
  hq_verified_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index if not exists franchise_audit_actions_audit_idx on franchise_audit_actions (audit_id);
create index if not exists franchise_audit_actions_chain_idx on franchise_audit_actions (franchisor_id, created_at desc);
create index if not exists franchise_audit_actions_outlet_idx on franchise_audit_actions (franchisee_id, created_at desc);

create table if not exists franchise_support_tickets (
  id uuid primary key default gen_random_uuid(),
  ticket_number text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  franchisee_id uuid not null references restaurants on delete cascade,
  category text not null default 'equipment_asset' check (category in
    ('equipment_asset', 'supply_claim', 'menu_price_request', 'marketing_promo', 'it_pos_support')),
  priority text not null default 'normal' check (priority in ('low', 'normal', 'high', 'urgent')),
  subject text not null check (must(btrim(subject) <> '', 'A ticket needs a subject')),
  description text,
  status text not null default 'open' check (status in ('open', 'in_review', 'approved_resolved', 'rejected')),
  hq_response text,
  resolved_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index if not exists franchise_support_tickets_chain_idx on franchise_support_tickets (franchisor_id, created_at desc);
create index if not exists franchise_support_tickets_outlet_idx on franchise_support_tickets (franchisee_id, created_at desc);

create table if not exists franchise_store_assets (
  id uuid primary key default gen_random_uuid(),
  asset_tag text not null check (must(btrim(asset_tag) <> '', 'A machine needs a tag')),
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  catalog_item_id uuid,
  linked_sop_id uuid,
  linked_course_id uuid,
  equipment_name text not null check (must(btrim(equipment_name) <> '', 'A machine needs a name')),
  category text not null default 'cooking'
    check (category in ('cooking', 'refrigeration', 'pos_it', 'hvac_exhaust', 'beverage', 'packaging_seal')),
  model_number text,
  serial_number text not null,
  warranty_expires_at date,
  amc_provider text,
  service_interval_days integer not null default 30 check (service_interval_days >= 7),
  last_serviced_at date,
  next_service_due date,
  maintenance_logs jsonb not null default '[]' check (jsonb_typeof(maintenance_logs) = 'array'),
  status text not null default 'operational' check (status in ('operational', 'maintenance_due', 'under_repair')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  foreign key (franchisor_id, catalog_item_id) references franchise_catalog_items (franchisor_id, id)
    on delete set null (catalog_item_id),
  foreign key (franchisor_id, linked_sop_id) references franchise_sops (franchisor_id, id) on delete set null (linked_sop_id),
  foreign key (franchisor_id, linked_course_id) references franchise_courses (franchisor_id, id)
    on delete set null (linked_course_id)
);
create index if not exists franchise_store_assets_chain_idx on franchise_store_assets (franchisor_id, asset_tag);
create index if not exists franchise_store_assets_outlet_idx on franchise_store_assets (outlet_id, asset_tag);

-- Growth ------------------------------------------------------------------------------------------------

create table if not exists franchise_leads (
  id uuid primary key default gen_random_uuid(),
  application_code text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  applicant_name text not null check (must(btrim(applicant_name) <> '', 'An applicant needs a name')),
  company_name text,
  phone text,
  email text,
  city text not null,
  proposed_area text not null,
  proposed_pincode text not null,
  proposed_ownership text not null default 'FOFO' check (proposed_ownership in ('COCO', 'FOFO', 'FOCO')),
  liquid_capital numeric(16, 2) not null default 0,
  net_worth numeric(16, 2) not null default 0,
  property_sqft integer not null default 1200,
  stage text not null default 'new_lead' check (stage in ('new_lead', 'kyc_vetting', 'site_inspection',
    'agreement_signed', 'fit_out_nso', 'launched', 'rejected')),
  vetting_score integer not null default 0 check (vetting_score between 0 and 100),
  notes text,
  converted_outlet_id uuid references restaurants on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index if not exists franchise_leads_chain_idx on franchise_leads (franchisor_id, created_at desc);

create table if not exists franchise_territories (
  id uuid primary key default gen_random_uuid(),
  territory_code text not null,
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid references restaurants on delete set null,
  territory_name text not null check (must(btrim(territory_name) <> '', 'A territory needs a name')),
  city text not null,
  protected_pincodes text[] not null default '{}',
  radius_km numeric(8, 2) not null default 3 check (radius_km > 0),
  exclusivity_status text not null default 'active_protected',
  created_at timestamptz not null default now()
);
create index if not exists franchise_territories_chain_idx on franchise_territories (franchisor_id, city);

create table if not exists franchise_nso_milestones (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  phase text not null,
  milestone_code text not null,
  title text not null,
  owner_role text,
  due_date date,
  is_mandatory boolean not null default true,
  min_certified_crew integer not null default 0,
  status text not null default 'pending' check (status in ('pending', 'in_progress', 'completed', 'waived')),
  sort_order integer not null default 1,
  verified_by_hq boolean not null default false,
  completed_at timestamptz,
  notes text,
  created_at timestamptz not null default now(),
  unique (outlet_id, milestone_code)
);
create index if not exists franchise_nso_milestones_chain_idx on franchise_nso_milestones (franchisor_id, sort_order);

create table if not exists franchise_agreements_vault (
  id uuid primary key default gen_random_uuid(),
  franchisor_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  doc_type text not null check (doc_type in ('franchise_agreement', 'fssai_license', 'fire_noc', 'gst_registration',
    'lease_deed', 'insurance_policy', 'health_trade_license')),
  doc_number text not null,
  title text not null,
  security_deposit numeric(14, 2) not null default 0,
  effective_date date,
  expiry_date date,
  renewal_notice_days integer,
  attachments jsonb not null default '[]' check (jsonb_typeof(attachments) = 'array'),
  verified_by_hq boolean not null default false,
  notes text,
  created_at timestamptz not null default now()
);
-- Whose paper it is.
alter table franchise_agreements_vault add column if not exists account_id uuid;
create index if not exists franchise_agreements_vault_chain_idx on franchise_agreements_vault (franchisor_id, expiry_date);
create index if not exists franchise_agreements_vault_outlet_idx on franchise_agreements_vault (outlet_id, expiry_date);

-- Who reads and writes --------------------------------------------------------------------------------

select set_published_rules('franchise_catalog_items'), set_published_rules('franchise_bom_recipes'),
  set_published_rules('franchise_sops'), set_published_rules('franchise_courses'),
  set_published_rules('franchise_bulletins'), set_published_rules('franchise_campaigns', 'may_run_chain'),
  set_published_rules('franchise_lot_recalls');
-- A recall takes dishes off sale, so it comes from a function alone.
revoke insert, update, delete on franchise_lot_recalls from authenticated;

-- Lines and lessons follow their recipe, order and course.
do $$
declare
  v_child record;
begin
  for v_child in
    select * from (values
      ('franchise_bom_components', 'bom_id', 'franchise_bom_recipes'),
      ('franchise_course_lessons', 'course_id', 'franchise_courses')) as child (name, key, parent)
  loop
    execute format('alter table %I enable row level security', v_child.name);
    execute format('revoke all on %I from anon', v_child.name);
    execute format('drop policy if exists %I on %I', v_child.name || '_select', v_child.name);
    execute format('create policy %I on %I for select to authenticated using (%I in (select id from %I))',
      v_child.name || '_select', v_child.name, v_child.key, v_child.parent);
    execute format('drop policy if exists %I on %I', v_child.name || '_write', v_child.name);
    execute format('create policy %I on %I for all to authenticated
      using (%I in (select id from %I where franchisor_id in (select my_chains())))
      with check (%3$I in (select id from %4$I where franchisor_id in (select my_chains())))',
      v_child.name || '_write', v_child.name, v_child.key, v_child.parent);
  end loop;
end $$;

select
  set_outlet_record_rules('franchise_supply_orders', 'franchisee_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_outlet_bom_sources', 'outlet_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_vendor_orders', 'outlet_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_lot_recall_acks', 'outlet_id', 'crew', 'crew'),
  set_outlet_record_rules('franchise_sop_acknowledgments', 'outlet_id', 'crew', 'crew'),
  set_outlet_record_rules('franchise_course_progress', 'outlet_id', 'crew', 'crew'),
  set_outlet_record_rules('franchise_bulletin_reads', 'outlet_id', 'crew', 'crew'),
  set_outlet_record_rules('franchise_invoices', 'franchisee_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_clearing_ledger', 'redeeming_outlet_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_audits', 'franchisee_id', 'supply', 'none'),
  set_outlet_record_rules('franchise_audit_actions', 'franchisee_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_support_tickets', 'franchisee_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_store_assets', 'outlet_id', 'crew', 'supply'),
  set_outlet_record_rules('franchise_nso_milestones', 'outlet_id', 'supply', 'supply'),
  set_outlet_record_rules('franchise_agreements_vault', 'outlet_id', 'supply', 'supply');

-- Who has had these stores before their present owners. Whoever had one when it left a chain has it still when it is back, until
-- it is sold there.
create or replace function accounts_of_sellers() returns setof uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select a.id from franchise_accounts a where a.outlet_id in (select my_restaurants()) and (not a.is_holder or exists (
    select from franchise_accounts buyer join franchise_accounts seller on seller.outlet_id = buyer.outlet_id
      and seller.closed_at is not distinct from buyer.closed_at and seller.opened_at < buyer.opened_at
    where buyer.outlet_id = a.outlet_id and buyer.is_holder and seller.opened_at >= a.closed_at))
$$;
grant execute on function accounts_of_sellers to authenticated;
-- What a seller has ordered, signed and owed is between him and the head office. What is still on its way comes to the store.
do $$
declare
  v_table text;
begin
  foreach v_table in array array['franchise_invoices', 'franchise_supply_orders', 'franchise_vendor_orders', 'franchise_agreements_vault'] loop
    execute format('drop policy if exists %I on %I', v_table || '_former', v_table);
    execute format('create policy %I on %I as restrictive for select to authenticated
      using (account_id is null or account_id not in (select accounts_of_sellers()) or franchisor_id in (select my_chains()) %s)',
      v_table || '_former', v_table, case when v_table like '%\_orders' then 'or status not in (''delivered'', ''cancelled'')' end);
  end loop;
end $$;
-- Of cards and points that were redeemed elsewhere, each side sees what is of its own days.
drop policy if exists franchise_clearing_ledger_former on franchise_clearing_ledger;
create policy franchise_clearing_ledger_former on franchise_clearing_ledger as restrictive for select to authenticated
  using (franchisor_id in (select my_chains())
    or redeeming_outlet_id in (select my_restaurants_with('franchise_supply'))
      and (redeeming_account_id is null or redeeming_account_id not in (select accounts_of_sellers()))
    or issuing_outlet_id in (select my_restaurants_with('franchise_supply'))
      and (issuing_account_id is null or issuing_account_id not in (select accounts_of_sellers())));

-- A statement is the head office's to write and to settle. The outlet's own people say when they have paid it, and those of the
-- head office don't do so in their place.
drop policy if exists franchise_invoices_insert on franchise_invoices;
create policy franchise_invoices_insert on franchise_invoices for insert to authenticated with check (may_run_chain(franchisor_id));
drop policy if exists franchise_invoices_update on franchise_invoices;
create policy franchise_invoices_update on franchise_invoices for update to authenticated
  using ((franchisee_id in (select my_employers()) or franchisor_id = (select office_at_terminal()))
      and franchisee_id in (select places_to_change('franchise_supply'))
    or may_run_chain(franchisor_id));
drop policy if exists franchise_invoices_delete on franchise_invoices;
create policy franchise_invoices_delete on franchise_invoices for delete to authenticated
  using (status = 'cancelled' and may_run_chain(franchisor_id));
drop policy if exists franchise_clearing_ledger_delete on franchise_clearing_ledger;
create policy franchise_clearing_ledger_delete on franchise_clearing_ledger for delete to authenticated
  using (may_run_chain(franchisor_id));
-- The statement asks for what was ordered.
drop policy if exists franchise_supply_orders_delete on franchise_supply_orders;
create policy franchise_supply_orders_delete on franchise_supply_orders for delete to authenticated
  using (invoice_id is null and franchisor_id in (select my_chains()));

-- Who works at a machine logs its service. What stands where is for those who deal with the head office.
drop policy if exists franchise_store_assets_update on franchise_store_assets;
create policy franchise_store_assets_update on franchise_store_assets for update to authenticated
  using (franchisor_id in (select my_chains()) or outlet_id in (select my_workplaces()))
  with check (franchisor_id in (select my_chains()) or outlet_id in (select my_workplaces()));
create or replace function guard_machine() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_free constant text[] := array['status', 'last_serviced_at', 'next_service_due', 'maintenance_logs', 'updated_at'];
begin
  if new.franchisor_id in (select my_chains()) or has_restaurant_permission(old.outlet_id, 'franchise_supply') then return new; end if;
  if to_jsonb(new) - v_free <> to_jsonb(old) - v_free
    -- The newest entry stands first, and nobody rewrites those before.
    or old.maintenance_logs not in (new.maintenance_logs, new.maintenance_logs - 0) then
    raise exception 'Changing the equipment register requires a manager' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_machine before update on franchise_store_assets
  for each row when (is_client_write()) execute function guard_machine();

-- The outlet that issued a card or voucher sees what it owes for it.
drop policy if exists franchise_clearing_ledger_issuer on franchise_clearing_ledger;
create policy franchise_clearing_ledger_issuer on franchise_clearing_ledger for select to authenticated
  using (issuing_outlet_id in (select my_restaurants_with('franchise_supply')));

alter table franchise_supply_order_items enable row level security;
revoke all on franchise_supply_order_items from anon;
drop policy if exists franchise_supply_order_items_select on franchise_supply_order_items;
create policy franchise_supply_order_items_select on franchise_supply_order_items for select to authenticated
  using (supply_order_id in (select id from franchise_supply_orders));
drop policy if exists franchise_supply_order_items_write on franchise_supply_order_items;

-- Applicants, territories and pilots are the head office's own business.
do $$
declare
  v_table text;
begin
  foreach v_table in array array['franchise_leads', 'franchise_territories', 'franchise_pilot_rollouts'] loop
    execute format('alter table %I enable row level security', v_table);
    execute format('revoke all on %I from anon', v_table);
    execute format('drop policy if exists %I on %I', v_table || '_hq', v_table);
    execute format('create policy %I on %I for all to authenticated
      using (franchisor_id in (select my_chains())) with check (franchisor_id in (select my_chains()))',
      v_table || '_hq', v_table);
  end loop;
end $$;
-- A pilot's price holds from the next push of the menu on.
create or replace function guard_pilot() returns trigger language plpgsql as $$
begin
  if is_client_write() then perform may_run_chain(coalesce(new.franchisor_id, old.franchisor_id)); end if;
  return coalesce(new, old);
end $$;
create or replace trigger guard_pilot before insert or update or delete on franchise_pilot_rollouts
  for each row execute function guard_pilot();

-- What an outlet writes by hand in records that are otherwise the head office's.
create or replace trigger guard_outlet before update on franchise_supply_orders for each row
  execute function guard_outlet_columns('status', 'delivered_at', 'updated_at');
create or replace trigger guard_outlet before update on franchise_vendor_orders for each row
  execute function guard_outlet_columns('status', 'delivered_at', 'lot_number');
create or replace function guard_statement() returns trigger language plpgsql as $$
declare
  v_free text[] := '{status, payment_method, payment_reference, paid_at}';
  v_is_hq boolean;
begin
  if not is_client_write() then return new; end if;
  v_is_hq := has_restaurant_permission(new.franchisor_id, 'franchise_hq');
  if v_is_hq then v_free := v_free || '{due_date, notes}'; end if;
  if to_jsonb(new) - v_free <> to_jsonb(old) - v_free then
    raise exception '%', case when v_is_hq then 'A written statement keeps its amounts. Cancel it, and write another.'
      else 'Only the head office can change this' end using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_outlet before update on franchise_invoices for each row execute function guard_statement();
-- What is billed, and what has been paid, is for who writes the bills.
create or replace function guard_billed_order() returns trigger language plpgsql as $$
begin
  if is_client_write() then new.account_id := old.account_id; end if;
  if is_client_write() and (new.payment_status, new.invoice_id) is distinct from (old.payment_status, old.invoice_id)
    and not has_restaurant_permission(new.franchisor_id, 'franchise_hq') then
    raise exception 'This is for those who lead the chain' using errcode = '42501';
  end if;
  if is_client_write() and old.invoice_id is not null and (new.subtotal, new.tax_total, new.shipping_fee, new.grand_total)
    is distinct from (old.subtotal, old.tax_total, old.shipping_fee, old.grand_total) then
    raise exception 'This order was billed already';
  end if;
  return new;
end $$;
create or replace trigger guard_billed before update on franchise_supply_orders for each row execute function guard_billed_order();
-- As his head office knows him, once the store is another one's.
create or replace function former_partner(p_account franchise_accounts) returns text language sql immutable as $$
  select nullif(concat_ws(' · ', p_account.name, nullif(p_account.legal_name, p_account.name)), '')
  where not p_account.is_holder
$$;
-- For a head office's lists of orders, papers and cards: whose they are, where the store is another one's by now.
create or replace function former_partners(p_franchisor_id uuid) returns table (account_id uuid, name text)
language sql stable security definer set search_path = public, pg_temp as $$
  select a.id, former_partner(a) from franchise_accounts a
  where a.franchisor_id = p_franchisor_id and not a.is_holder and a.franchisor_id in (select my_chains())
$$;
grant execute on function former_partners to authenticated;

create or replace function holders_account(p_outlet uuid, p_franchisor uuid) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select id from franchise_accounts where outlet_id = p_outlet and franchisor_id = p_franchisor and is_holder and closed_at is null
$$;
-- Statements, orders and papers belong to whoever has the outlet when they are written, whatever a page says.
create or replace function note_account() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.account_id := holders_account((coalesce(to_jsonb(new) ->> 'franchisee_id', to_jsonb(new) ->> 'outlet_id'))::uuid, new.franchisor_id);
  return new;
end $$;
create or replace function note_clearing_accounts() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.issuing_account_id := holders_account(new.issuing_outlet_id, new.franchisor_id);
  new.redeeming_account_id := holders_account(new.redeeming_outlet_id, new.franchisor_id);
  return new;
end $$;
create or replace trigger note_accounts before insert or update of issuing_outlet_id, redeeming_outlet_id on franchise_clearing_ledger
  for each row execute function note_clearing_accounts();
create or replace trigger note_account before insert on franchise_supply_orders
  for each row when (new.account_id is null or is_client_write()) execute function note_account();
create or replace trigger note_account before insert on franchise_invoices
  for each row when (new.account_id is null or is_client_write()) execute function note_account();
create or replace trigger note_account before insert on franchise_vendor_orders
  for each row when (new.account_id is null or is_client_write()) execute function note_account();
create or replace trigger note_account before insert on franchise_agreements_vault
  for each row when (new.account_id is null or is_client_write()) execute function note_account();
-- By it a buyer doesn't read the seller's: forms write the whole record back, and it stays.
create or replace function keep_account() returns trigger language plpgsql as $$
begin
  if is_client_write() then new.account_id := old.account_id; end if;
  return new;
end $$;
create or replace trigger keep_account before update of account_id on franchise_vendor_orders
  for each row execute function keep_account();
create or replace trigger keep_account before update of account_id on franchise_agreements_vault
  for each row execute function keep_account();
-- Whoever writes a statement, its head office reads whose it is. Runs after `note_account`, by its name.
create or replace function note_former_partner() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_account franchise_accounts;
begin
  select * into v_account from franchise_accounts where id = new.account_id;
  -- Those of a deleted outlet keep what they say.
  if found then
    new.of_former_partner := not v_account.is_holder;
    new.former_partner := former_partner(v_account);
  end if;
  return new;
end $$;
create or replace trigger note_former_partner before insert on franchise_invoices
  for each row execute function note_former_partner();
create or replace trigger guard_outlet before update on franchise_audit_actions for each row
  execute function guard_outlet_columns('status', 'outlet_resolution_notes', 'outlet_resolved_at', 'updated_at');
create or replace trigger guard_outlet before update on franchise_support_tickets for each row
  execute function guard_outlet_columns('updated_at');
create or replace function guard_clearing() returns trigger language plpgsql as $$
begin
  if is_client_write() and not may_run_chain(new.franchisor_id) then
    raise exception 'Only the head office can change this' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_outlet before update on franchise_clearing_ledger for each row execute function guard_clearing();
create or replace trigger guard_outlet before update on franchise_nso_milestones for each row
  execute function guard_outlet_columns('status', 'completed_at');
create or replace trigger guard_outlet before update on franchise_agreements_vault for each row
  execute function guard_outlet_columns();

-- Whom a record names beside its own outlet is one of the chain's, too: a competitor read that he owed its gift cards.
create or replace function require_outlet_of_chain() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet constant uuid := to_jsonb(new) ->> tg_argv[0];
begin
  if v_outlet is distinct from (to_jsonb(old) ->> tg_argv[0])::uuid
    and not exists (select from restaurants where id = v_outlet and parent_franchise_id = new.franchisor_id) then
    raise exception 'This outlet does not exist';
  end if;
  return new;
end $$;
create or replace trigger own_outlet before insert or update of outlet_id on franchise_territories
  for each row when (is_client_write() and new.outlet_id is not null) execute function require_outlet_of_chain('outlet_id');
create or replace trigger own_outlet before insert or update of converted_outlet_id on franchise_leads
  for each row when (is_client_write() and new.converted_outlet_id is not null) execute function require_outlet_of_chain('converted_outlet_id');
create or replace trigger own_outlet before update of issuing_outlet_id on franchise_clearing_ledger
  for each row when (is_client_write() and new.issuing_outlet_id is not null) execute function require_outlet_of_chain('issuing_outlet_id');

-- New records of an outlet start where its head office expects them.
create or replace function start_outlet_record() returns trigger language plpgsql as $$
begin
  if is_client_write() and new.franchisor_id not in (select my_chains()) then
    if tg_table_name = 'franchise_invoices' or tg_table_name = 'franchise_audit_actions' or tg_table_name = 'franchise_nso_milestones' then
      raise exception 'Only the head office can add this' using errcode = '42501';
    end if;
    new := jsonb_populate_record(new, case tg_table_name
      when 'franchise_supply_orders' then '{"status": "submitted", "payment_status": "unbilled", "invoice_id": null,
        "dispatched_at": null, "delivered_at": null, "synced_to_outlet_stock": false}'
      when 'franchise_support_tickets' then '{"status": "open", "hq_response": null, "resolved_at": null}'
      when 'franchise_clearing_ledger' then '{"status": "pending", "settled_at": null}'
      when 'franchise_agreements_vault' then '{"verified_by_hq": false}'
      when 'franchise_vendor_orders' then '{"status": "ordered", "rebate_status": "accrued", "delivered_at": null}'
      else '{}' end::jsonb);
  end if;
  return new;
end $$;
do $$
declare
  v_table text;
begin
  foreach v_table in array array['franchise_supply_orders', 'franchise_support_tickets', 'franchise_clearing_ledger',
    'franchise_agreements_vault', 'franchise_vendor_orders', 'franchise_invoices', 'franchise_audit_actions',
    'franchise_nso_milestones'] loop
    execute format('create or replace trigger start_outlet_record before insert on %I
      for each row execute function start_outlet_record()', v_table);
  end loop;
end $$;

grant execute on function my_chains, my_head_offices, may_lead_chain, may_run_chain to authenticated;
