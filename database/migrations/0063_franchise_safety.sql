-- A spoiled batch leaves every kitchen of the chain in one press; and what outlets buy from the vendors that their head
-- office chose, at its prices.

revoke insert, update, delete on franchise_lot_recalls from authenticated;

-- Which dishes a recall took off sale. Only those come back, and only when no other recall holds them.
create table if not exists franchise_recalled_dishes (
  recall_id uuid not null references franchise_lot_recalls on delete cascade,
  menu_item_id uuid not null references menu_items on delete cascade,
  primary key (recall_id, menu_item_id)
);
create index if not exists franchise_recalled_dishes_dish_idx on franchise_recalled_dishes (menu_item_id);
alter table franchise_recalled_dishes enable row level security;
revoke all on franchise_recalled_dishes from anon, authenticated;

-- A recall and the dishes that reach an outlet meanwhile take turns: neither misses the other.
create or replace function recall_key(p_franchisor uuid) returns bigint language sql immutable as $$
  select hashtextextended('recalls of ' || p_franchisor, 0)
$$;

-- The outlets' dishes whose recipe holds what is recalled: those that follow a master dish or bear its name, and pilots.
create or replace function recalled_dishes(p_recall franchise_lot_recalls, p_outlets uuid[]) returns uuid[]
language sql stable security definer set search_path = public, pg_temp as $$
  with recipes as materialized (
    select distinct r.id, r.menu_item_id, lower(btrim(r.dish_name_match)) as name
    from franchise_bom_recipes r join franchise_bom_components c on c.bom_id = r.id
    where r.franchisor_id = p_recall.franchisor_id and r.bom_type = 'outlet_menu_dish' and r.active
      and (c.catalog_item_id = p_recall.catalog_item_id or c.sku = p_recall.sku)
  ), master as materialized (
    select distinct m.id, lower(btrim(m.name)) as name from recipes r join menu_items m on m.restaurant_id = p_recall.franchisor_id
      and (m.id = r.menu_item_id or r.menu_item_id is null and lower(btrim(m.name)) = r.name)
  )
  select coalesce(array_agg(own.id order by own.id), '{}') from menu_items own
  where own.restaurant_id = any (p_outlets) and (own.hq_item_id in (select id from master)
    or own.hq_item_id is null and (lower(btrim(own.name)) in (select name from master) or own.attributes ->> 'pilot_id' in (
      select p.id::text from franchise_pilot_rollouts p join recipes r on r.id = p.bom_recipe_id)))
$$;

-- Takes off sale what the running recalls hold at these outlets, and says how many dishes that were.
create or replace function hold_recalled_dishes(p_franchisor uuid, p_outlets uuid[]) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_count integer := 0;
  v_off integer;
  v_recall franchise_lot_recalls;
  v_dishes uuid[];
begin
  perform pg_advisory_xact_lock_shared(recall_key(p_franchisor));
  for v_recall in
    select * from franchise_lot_recalls where franchisor_id = p_franchisor and status = 'active'
      and coalesce(takes_off_sale, affected_menu_item_names <> '{}')
      and (affected_outlet_ids = '{}' or affected_outlet_ids && p_outlets) order by created_at
  loop
    v_dishes := array(select id from menu_items m where id = any (recalled_dishes(v_recall, case v_recall.affected_outlet_ids
        when '{}' then p_outlets else array(select unnest(p_outlets) intersect select unnest(v_recall.affected_outlet_ids)) end))
      and (available or sold_out or exists (select from franchise_recalled_dishes held where held.menu_item_id = m.id))
      and not exists (select from franchise_recalled_dishes held where held.recall_id = v_recall.id and held.menu_item_id = m.id)
      order by id for no key update);
    insert into franchise_recalled_dishes (recall_id, menu_item_id) select v_recall.id, unnest(v_dishes);
    -- Portions that come back put no recalled dish on sale.
    update menu_items set available = false, sold_out = false where id = any (v_dishes) and (available or sold_out);
    get diagnostics v_off = row_count;
    v_count := v_count + v_off;
  end loop;
  return v_count;
end $$;

create or replace function hold_new_dishes() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_chain record;
begin
  for v_chain in
    select o.parent_franchise_id as hq, array_agg(o.id) as outlets from restaurants o
    where o.id in (select restaurant_id from new_dishes) and o.parent_franchise_id is not null group by 1
  loop
    perform hold_recalled_dishes(v_chain.hq, v_chain.outlets);
  end loop;
  return null;
end $$;
create or replace trigger hold_new_dishes after insert on menu_items
  referencing new table as new_dishes for each statement execute function hold_new_dishes();

-- As a recall names them: the head office's dishes, and those that are tried out.
create or replace function names_of_recalled_dishes(p_recall franchise_lot_recalls) returns text[]
language sql stable security definer set search_path = public, pg_temp as $$
  select array(select distinct name from menu_items
    where id = any (recalled_dishes(p_recall, array(
      select id from restaurants where id = p_recall.franchisor_id or parent_franchise_id = p_recall.franchisor_id
        and (p_recall.affected_outlet_ids = '{}' or id = any (p_recall.affected_outlet_ids)))))
      and (restaurant_id = p_recall.franchisor_id or attributes ? 'pilot_id') order by name)
$$;

-- A recipe that gets a recalled ingredient while the recall runs takes its dish off sale, too.
create or replace function hold_dishes_of_recipes() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq uuid;
begin
  for v_hq in
    select distinct r.franchisor_id from franchise_bom_recipes r
    where r.id in (select (to_jsonb(saved) ->> tg_argv[0])::uuid from saved) and r.active order by 1
  loop
    perform hold_recalled_dishes(v_hq, array(select id from restaurants where parent_franchise_id = v_hq));
    update franchise_lot_recalls r set affected_menu_item_names = names_of_recalled_dishes(r)
    where franchisor_id = v_hq and status = 'active' and coalesce(takes_off_sale, affected_menu_item_names <> '{}')
      and affected_menu_item_names <> names_of_recalled_dishes(r);
  end loop;
  return null;
end $$;
create or replace trigger hold_dishes_of_recipes after update on franchise_bom_recipes
  referencing new table as saved for each statement execute function hold_dishes_of_recipes('id');
create or replace trigger hold_dishes_of_recipes after insert on franchise_bom_components
  referencing new table as saved for each statement execute function hold_dishes_of_recipes('bom_id');
create or replace trigger hold_dishes_of_changed_recipes after update on franchise_bom_components
  referencing new table as saved for each statement execute function hold_dishes_of_recipes('bom_id');

-- Why dishes are off sale that no person took off, for whoever is about to put them back.
create or replace function get_recalled_dishes(p_restaurant uuid)
returns table (menu_item_id uuid, item_name text, lot_number text, reason text)
language sql stable security definer set search_path = public, pg_temp as $$
  select distinct on (m.id) m.id, r.item_name, r.lot_number, r.reason
  from menu_items m join franchise_recalled_dishes held on held.menu_item_id = m.id
  join franchise_lot_recalls r on r.id = held.recall_id and r.status = 'active'
  where m.restaurant_id = p_restaurant and not m.available and has_restaurant_access(p_restaurant)
  order by m.id, r.created_at desc
$$;

create or replace function trigger_franchise_lot_recall(p_franchisor_id uuid, p_catalog_item_id uuid, p_item_name text, p_sku text,
  p_lot_number text, p_severity text, p_reason text, p_action_instructions text default null, p_affected_outlet_ids uuid[] default null,
  p_auto_86 boolean default true, p_issued_by_name text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_item franchise_catalog_items;
  v_recall franchise_lot_recalls;
  v_outlets uuid[];
  v_count integer := 0;
begin
  if not may_lead_chain(p_franchisor_id) then raise exception 'This head office does not exist'; end if;
  perform pg_advisory_xact_lock(recall_key(p_franchisor_id));
  if btrim(coalesce(p_lot_number, '')) = '' or btrim(coalesce(p_reason, '')) = '' then
    raise exception 'Enter Lot Number and Recall Reason';
  end if;
  select * into v_item from franchise_catalog_items where id = p_catalog_item_id and franchisor_id = p_franchisor_id;
  v_outlets := array(select id from restaurants where parent_franchise_id = p_franchisor_id
    and (coalesce(cardinality(p_affected_outlet_ids), 0) = 0 or id = any (p_affected_outlet_ids)));
  if coalesce(cardinality(p_affected_outlet_ids), 0) > 0 and cardinality(v_outlets) = 0 then
    raise exception 'These outlets do not exist';
  end if;
  insert into franchise_lot_recalls (franchisor_id, recall_code, status, catalog_item_id, sku, item_name, lot_number, severity,
    reason, action_instructions, affected_outlet_ids, issued_by_name, takes_off_sale)
  values (p_franchisor_id, format('RCL-%s-%s', to_char(now(), 'YYYY'), upper(left(replace(gen_random_uuid()::text, '-', ''), 5))), 'active',
    v_item.id, coalesce(v_item.sku, nullif(btrim(p_sku), '')), coalesce(v_item.name, nullif(btrim(p_item_name), ''), 'HQ Commissary Batch'),
    btrim(p_lot_number), p_severity, btrim(p_reason), nullif(btrim(p_action_instructions), ''),
    case when coalesce(cardinality(p_affected_outlet_ids), 0) = 0 then '{}' else v_outlets end, nullif(btrim(p_issued_by_name), ''),
    p_auto_86)
  returning * into v_recall;

  if p_auto_86 then
    v_count := hold_recalled_dishes(p_franchisor_id, v_outlets);
    update franchise_lot_recalls set affected_menu_item_names = names_of_recalled_dishes(v_recall) where id = v_recall.id;
  end if;
  return jsonb_build_object('recall_id', v_recall.id, 'recall_code', v_recall.recall_code, 'auto_86_dishes_count', v_count);
end $$;

create or replace function resolve_franchise_lot_recall(p_recall_id uuid, p_restore_menu boolean default true) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_recall franchise_lot_recalls;
  v_count integer := 0;
begin
  select * into v_recall from franchise_lot_recalls where id = p_recall_id for update;
  if not found or not coalesce(may_lead_chain(v_recall.franchisor_id), false) then raise exception 'This recall does not exist'; end if;
  if v_recall.status <> 'active' then return jsonb_build_object('restored_dishes_count', 0); end if;
  update franchise_lot_recalls set status = 'resolved', resolved_at = now() where id = p_recall_id;
  if p_restore_menu then
    perform from menu_items where id in (select menu_item_id from franchise_recalled_dishes where recall_id = p_recall_id)
    order by id for no key update;
    with back as (
      update menu_items m set available = m.stock_qty is distinct from 0, sold_out = m.stock_qty is not distinct from 0
      where not m.available
        and id in (select menu_item_id from franchise_recalled_dishes where recall_id = p_recall_id)
        and not exists (select from franchise_recalled_dishes held where held.menu_item_id = m.id and held.recall_id <> p_recall_id)
      returning available
    ) select count(*) into v_count from back where available;
  end if;
  delete from franchise_recalled_dishes where recall_id = p_recall_id;
  return jsonb_build_object('restored_dishes_count', v_count);
end $$;

-- Contract prices stand in the recipes: an order names what and how much, and everything else follows.
create or replace function price_vendor_order() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_lines jsonb;
begin
  if jsonb_typeof(new.line_items) <> 'array' or jsonb_array_length(new.line_items) not between 1 and 200 then
    raise exception 'Enter quantity for at least 1 contract SKU';
  end if;
  select jsonb_agg(jsonb_build_object('sku', line.sku, 'item_name', deal.component_name, 'qty', line.qty, 'unit', deal.unit,
    'contract_unit_price', deal.unit_cost, 'line_total', round(line.qty * deal.unit_cost, 2)) order by line.place)
  into v_lines
  from rows from (jsonb_to_recordset(new.line_items) as (sku text, qty numeric)) with ordinality line (sku, qty, place)
  join lateral (
    select c.component_name, c.unit, c.unit_cost from franchise_bom_recipes r join franchise_bom_components c on c.bom_id = r.id
    where r.franchisor_id = new.franchisor_id and c.source_type = 'approved_supplier' and c.approved_supplier_name = new.vendor_name
      and coalesce(nullif(c.approved_supplier_sku, ''), nullif(c.sku, ''), c.component_name) = line.sku
    order by r.name, r.id, c.sort_order limit 1
  ) deal on true
  where line.qty > 0;
  if v_lines is null or jsonb_array_length(v_lines) <> jsonb_array_length(new.line_items) then
    raise exception 'This vendor has no contract for everything on this order';
  end if;
  new.line_items := v_lines;
  new.subtotal := (select sum((line ->> 'line_total')::numeric) from jsonb_array_elements(v_lines) line);
  new.tax_amount := round(new.subtotal * 0.05, 2);
  new.total_amount := new.subtotal + new.tax_amount;
  new.hq_rebate_pct := 4;
  new.hq_rebate_amount := round(new.subtotal * 0.04, 2);
  return new;
end $$;
create or replace trigger price_order before insert on franchise_vendor_orders
  for each row when (is_client_write()) execute function price_vendor_order();

grant execute on function get_recalled_dishes, trigger_franchise_lot_recall, resolve_franchise_lot_recall to authenticated;
