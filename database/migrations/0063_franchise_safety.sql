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

create or replace function trigger_franchise_lot_recall(p_franchisor_id uuid, p_catalog_item_id uuid, p_item_name text, p_sku text,
  p_lot_number text, p_severity text, p_reason text, p_action_instructions text default null, p_affected_outlet_ids uuid[] default null,
  p_auto_86 boolean default true, p_issued_by_name text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_item franchise_catalog_items;
  v_recall franchise_lot_recalls;
  v_outlets uuid[];
  v_dishes uuid[];
  v_count integer := 0;
begin
  if not may_lead_chain(p_franchisor_id) then raise exception 'This head office does not exist'; end if;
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
    reason, action_instructions, affected_outlet_ids, issued_by_name)
  values (p_franchisor_id, format('RCL-%s-%s', to_char(now(), 'YYYY'), upper(left(replace(gen_random_uuid()::text, '-', ''), 5))), 'active',
    v_item.id, coalesce(v_item.sku, nullif(btrim(p_sku), '')), coalesce(v_item.name, nullif(btrim(p_item_name), ''), 'HQ Commissary Batch'),
    btrim(p_lot_number), p_severity, btrim(p_reason), nullif(btrim(p_action_instructions), ''),
    case when coalesce(cardinality(p_affected_outlet_ids), 0) = 0 then '{}' else v_outlets end, nullif(btrim(p_issued_by_name), ''))
  returning * into v_recall;

  if p_auto_86 then
    -- The master dishes whose recipe holds it, and at the outlets what is linked to them or bears their name.
    v_dishes := array(select distinct m.id from franchise_bom_recipes r join franchise_bom_components c on c.bom_id = r.id
      join menu_items m on m.restaurant_id = p_franchisor_id
        and (m.id = r.menu_item_id or r.menu_item_id is null and lower(btrim(m.name)) = lower(btrim(r.dish_name_match)))
      where r.franchisor_id = p_franchisor_id and r.bom_type = 'outlet_menu_dish' and r.active
        and (c.catalog_item_id = v_item.id or c.sku = v_recall.sku));
    -- In the order of their ids, as everybody who changes many dishes.
    perform from menu_items where restaurant_id = any (v_outlets) and hq_item_id = any (v_dishes) order by id for no key update;
    with hit as (
      select own.id, own.available from menu_items own where own.restaurant_id = any (v_outlets)
        and (own.hq_item_id = any (v_dishes) or own.hq_item_id is null and exists (
          select from menu_items m where m.id = any (v_dishes) and lower(btrim(m.name)) = lower(btrim(own.name))))
        and (own.available or exists (select from franchise_recalled_dishes held where held.menu_item_id = own.id))
    ), kept as (
      insert into franchise_recalled_dishes (recall_id, menu_item_id) select v_recall.id, id from hit returning 1
    ), off as (
      update menu_items set available = false where id in (select id from hit where available) returning 1
    )
    select count(*) into v_count from off;
    update franchise_lot_recalls set affected_menu_item_names = array(select name from menu_items where id = any (v_dishes) order by name)
    where id = v_recall.id;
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
      update menu_items m set available = true where not m.available
        and id in (select menu_item_id from franchise_recalled_dishes where recall_id = p_recall_id)
        and not exists (select from franchise_recalled_dishes held where held.menu_item_id = m.id and held.recall_id <> p_recall_id)
      returning 1
    ) select count(*) into v_count from back;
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

grant execute on function trigger_franchise_lot_recall, resolve_franchise_lot_recall to authenticated;
