-- A chain whose outlets sell in different currencies, an outlet that leaves its chain, and what a market's seller has to
-- know before he sends his goods.

-- What bound an outlet to its head office ends with it: nobody else could open what it had closed, end its campaign or
-- leave its programme. Without `p_outlet` all of them leave because there is no head office any more: they share their
-- guests' points until the platform ends the programme, for points are money.
create or replace function release_outlets(p_head_office uuid, p_outlet uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlets uuid[] := array(select id from restaurants
    where parent_franchise_id = p_head_office and (p_outlet is null or id = p_outlet) order by id);
begin
  if v_outlets = '{}' then return; end if;
  -- What they owe stays in the chain's books, under the name that they had.
  update franchise_invoices i set former_outlet = r.name from restaurants r
  where r.id = i.franchisee_id and r.id = any (v_outlets) and i.franchisor_id = p_head_office;
  update coupons set active = false, source_franchisor_id = null
  where restaurant_id = any (v_outlets) and source_franchisor_id = p_head_office;
  -- The next head office finds the dishes by their names.
  update menu_items set hq_item_id = null, hq_price = null where restaurant_id = any (v_outlets) and hq_item_id is not null;
  update modifier_groups set hq_group_id = null where restaurant_id = any (v_outlets) and hq_group_id is not null;
  update modifiers set hq_modifier_id = null, hq_price_delta = null
  where restaurant_id = any (v_outlets) and hq_modifier_id is not null;
  if p_outlet is not null then
    delete from loyalty_program_restaurants l using loyalty_programs p
    where p.id = l.program_id and p.group_name = 'chain:' || p_head_office and l.restaurant_id = p_outlet;
  end if;
  update restaurants set parent_franchise_id = null, settings = settings #- '{loyalty,managed_by_hq}',
    franchise_policies = (coalesce(franchise_policies, '{}') - array['policy_overrides', '_hq_name'])
      || '{"can_modify_menu": true, "allow_local_specials": true, "can_modify_prices": true,
        "can_create_local_coupons": true, "mandatory_hq_supply": false, "enforce_brand_receipt": false}'
  where id = any (v_outlets);
end $$;

-- Which of the head office's extras an outlet's came from: a chain may have two groups called "Size". The numbers stay when
-- the head office deletes its own, so that the next push takes them away at the outlets, too.
alter table modifier_groups add column if not exists hq_group_id uuid;
alter table modifiers add column if not exists hq_modifier_id uuid, add column if not exists hq_price_delta numeric(12, 2);
create unique index if not exists modifier_groups_hq_idx on modifier_groups (restaurant_id, hq_group_id);
create unique index if not exists modifiers_hq_idx on modifiers (restaurant_id, hq_modifier_id);

-- The extras of all master dishes, or of one, as they are at the head office now: prices, rules, and what belongs to which
-- dish. An outlet's own groups and extras stay.
create or replace function push_master_extras(p_hq uuid, p_outlets uuid[], p_only_dish uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_groups uuid[] := array(select id from modifier_groups g where restaurant_id = p_hq
    and (p_only_dish is null or exists (select from item_modifier_groups where group_id = g.id and item_id = p_only_dish)));
begin
  -- What the outlet had before under the same name is the chain's from now on.
  update modifier_groups own set hq_group_id = g.id
  from modifier_groups g
  where g.id = any (v_groups) and own.restaurant_id = any (p_outlets) and own.hq_group_id is null
    and lower(btrim(own.name)) = lower(btrim(g.name))
    and not exists (select from modifier_groups taken where taken.restaurant_id = own.restaurant_id and taken.hq_group_id = g.id)
    and own.id = (select min(same.id::text)::uuid from modifier_groups same where same.restaurant_id = own.restaurant_id
      and same.hq_group_id is null and lower(btrim(same.name)) = lower(btrim(g.name)))
    and g.id = (select min(same.id::text)::uuid from modifier_groups same where same.restaurant_id = p_hq
      and lower(btrim(same.name)) = lower(btrim(g.name)));
  insert into modifier_groups as own (restaurant_id, hq_group_id, name, min_select, max_select, sort_order)
  select o.id, g.id, g.name, g.min_select, g.max_select, g.sort_order from restaurants o, modifier_groups g
  where o.id = any (p_outlets) and g.id = any (v_groups)
  on conflict (restaurant_id, hq_group_id) do update set name = excluded.name, min_select = excluded.min_select,
    max_select = excluded.max_select, sort_order = excluded.sort_order
  where (own.name, own.min_select, own.max_select, own.sort_order)
    is distinct from (excluded.name, excluded.min_select, excluded.max_select, excluded.sort_order);

  update modifiers own set hq_modifier_id = m.id
  from modifiers m, modifier_groups g
  where m.group_id = any (v_groups) and g.hq_group_id = m.group_id and g.restaurant_id = any (p_outlets)
    and own.group_id = g.id and own.hq_modifier_id is null and lower(btrim(own.name)) = lower(btrim(m.name))
    and not exists (select from modifiers taken where taken.restaurant_id = own.restaurant_id and taken.hq_modifier_id = m.id)
    and own.id = (select min(same.id::text)::uuid from modifiers same where same.group_id = own.group_id
      and same.hq_modifier_id is null and lower(btrim(same.name)) = lower(btrim(m.name)))
    and m.id = (select min(same.id::text)::uuid from modifiers same where same.group_id = m.group_id
      and lower(btrim(same.name)) = lower(btrim(m.name)));
  delete from modifiers own using modifier_groups g
  where g.id = own.group_id and g.restaurant_id = any (p_outlets) and g.hq_group_id = any (v_groups)
    and own.hq_modifier_id is not null and not exists (select from modifiers where id = own.hq_modifier_id and group_id = g.hq_group_id);
  insert into modifiers as own (restaurant_id, group_id, hq_modifier_id, name, price_delta, hq_price_delta, sort_order)
  select g.restaurant_id, g.id, m.id, m.name, price, price, m.sort_order
  from modifiers m join modifier_groups g on g.hq_group_id = m.group_id and g.restaurant_id = any (p_outlets)
  join restaurants o on o.id = g.restaurant_id,
    lateral tier_price(m.price_delta, price_multiplier(o.franchise_policies)) price
  where m.group_id = any (v_groups)
  on conflict (restaurant_id, hq_modifier_id) do update set group_id = excluded.group_id, name = excluded.name,
    sort_order = excluded.sort_order,
    -- Extras are an outlet's own unless its prices are locked in so many words: what it has set itself stays.
    price_delta = case when own.price_delta <> own.hq_price_delta and (select p.state = 'editable'
        or p.source not in ('outlet_override', 'hq_policy') from hq_policy(own.restaurant_id, 'menu.edit_prices') p)
      then own.price_delta else excluded.price_delta end,
    hq_price_delta = excluded.hq_price_delta
  where (own.group_id, own.name, own.sort_order, own.price_delta, own.hq_price_delta)
    is distinct from (excluded.group_id, excluded.name, excluded.sort_order, excluded.price_delta, excluded.hq_price_delta);

  delete from item_modifier_groups link using menu_items own, modifier_groups g
  where own.id = link.item_id and g.id = link.group_id and link.restaurant_id = any (p_outlets)
    and own.hq_item_id is not null and g.hq_group_id is not null and (p_only_dish is null or own.hq_item_id = p_only_dish)
    and not exists (select from item_modifier_groups above where above.item_id = own.hq_item_id and above.group_id = g.hq_group_id);
  insert into item_modifier_groups (item_id, group_id, restaurant_id)
  select own.id, g.id, own.restaurant_id
  from item_modifier_groups above
  join menu_items own on own.hq_item_id = above.item_id and own.restaurant_id = any (p_outlets)
  join modifier_groups g on g.restaurant_id = own.restaurant_id and g.hq_group_id = above.group_id
  where above.restaurant_id = p_hq
  on conflict do nothing;
end $$;

-- Everything for all outlets at once, so that a push is everywhere or nowhere. An outlet's dishes keep their ids, what is
-- sold out there, their stock, and their prices where it sets them itself; dishes of its own stay.
create or replace function push_master_menu(p_hq uuid, p_outlets uuid[], p_only_dish uuid default null) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_dishes integer;
begin
  perform pg_advisory_xact_lock(hashtext('menu of ' || p_hq));

  insert into tax_rates (restaurant_id, name, rate, is_default)
  select o.id, t.name, t.rate, false from restaurants o, tax_rates t
  where o.id = any (p_outlets) and t.restaurant_id = p_hq and not exists (
    select from tax_rates own where own.restaurant_id = o.id and own.rate = t.rate);

  insert into menu_categories (restaurant_id, name, color, sort_order, layout)
  select o.id, c.name, c.color, c.sort_order, c.layout from restaurants o, menu_categories c
  where o.id = any (p_outlets) and c.restaurant_id = p_hq and not exists (
    select from menu_categories own where own.restaurant_id = o.id and lower(own.name) = lower(c.name));
  update menu_categories own set parent_id = parent.id
  from menu_categories c join menu_categories above on above.id = c.parent_id, menu_categories parent
  where c.restaurant_id = p_hq and own.restaurant_id = any (p_outlets) and lower(own.name) = lower(c.name)
    and parent.restaurant_id = own.restaurant_id and lower(parent.name) = lower(above.name)
    and own.parent_id is distinct from parent.id and own.id <> parent.id;

  -- A dish that the outlet had before it joined is the chain's from now on, if it bears the same name.
  update menu_items own set hq_item_id = m.id
  from menu_items m
  where m.restaurant_id = p_hq and own.restaurant_id = any (p_outlets) and own.hq_item_id is null
    and lower(btrim(own.name)) = lower(btrim(m.name))
    and not exists (select from menu_items taken where taken.restaurant_id = own.restaurant_id and taken.hq_item_id = m.id)
    and own.id = (select min(same.id::text)::uuid from menu_items same where same.restaurant_id = own.restaurant_id
      and same.hq_item_id is null and lower(btrim(same.name)) = lower(btrim(m.name)))
    and m.id = (select min(same.id::text)::uuid from menu_items same where same.restaurant_id = p_hq
      and lower(btrim(same.name)) = lower(btrim(m.name)));

  create temporary table pushed_dishes on commit drop as
  select o.id as restaurant_id, m.id as hq_item_id, m.name, m.item_number, m.description,
    tier_price(m.price, price_multiplier(o.franchise_policies)) as price,
    coalesce((o.franchise_policies -> 'can_modify_prices')::boolean, false) as keeps_prices,
    (select c.id from menu_categories c join menu_categories above on above.id = m.category_id
      where c.restaurant_id = o.id and lower(c.name) = lower(above.name) order by c.id limit 1) as category_id,
    (select t.id from tax_rates t join tax_rates above on above.id = m.tax_rate_id
      where t.restaurant_id = o.id and t.rate = above.rate order by t.name = above.name desc, t.id limit 1) as tax_rate_id,
    m.station, m.prep_minutes, m.allergens, m.diet_labels, m.image_path, m.images, m.videos, m.spice_level,
    m.available_from, m.available_to, m.available_days, m.sort_order, m.attributes, m.layout, m.available
  from restaurants o, menu_items m where o.id = any (p_outlets) and m.restaurant_id = p_hq
    and (p_only_dish is null or m.id = p_only_dish);

  update menu_items own
  set (name, item_number, description, category_id, tax_rate_id, station, prep_minutes, allergens, diet_labels, image_path,
    images, videos, spice_level, available_from, available_to, available_days, sort_order, attributes, layout) =
    (p.name, p.item_number, p.description, p.category_id, p.tax_rate_id, p.station, p.prep_minutes, p.allergens,
    p.diet_labels, p.image_path, p.images, p.videos, p.spice_level, p.available_from, p.available_to, p.available_days,
    p.sort_order, p.attributes, p.layout),
    price = case when p.keeps_prices and own.hq_price is not null and own.price <> own.hq_price then own.price else p.price end,
    hq_price = p.price
  from pushed_dishes p
  where own.restaurant_id = p.restaurant_id and own.hq_item_id = p.hq_item_id
    and ((own.name, own.item_number, own.description, own.category_id, own.tax_rate_id, own.station, own.prep_minutes,
      own.allergens, own.diet_labels, own.image_path, own.images, own.videos, own.spice_level, own.available_from,
      own.available_to, own.available_days, own.sort_order, own.attributes, own.layout, own.hq_price)
    is distinct from (p.name, p.item_number, p.description, p.category_id, p.tax_rate_id, p.station, p.prep_minutes,
      p.allergens, p.diet_labels, p.image_path, p.images, p.videos, p.spice_level, p.available_from, p.available_to,
      p.available_days, p.sort_order, p.attributes, p.layout, p.price)
    or (own.price <> p.price and not p.keeps_prices));

  insert into menu_items (restaurant_id, hq_item_id, name, item_number, description, price, hq_price, category_id,
    tax_rate_id, station, prep_minutes, allergens, diet_labels, image_path, images, videos, spice_level, available_from,
    available_to, available_days, sort_order, attributes, layout, available)
  select p.restaurant_id, p.hq_item_id, p.name, p.item_number, p.description, p.price, p.price, p.category_id,
    p.tax_rate_id, p.station, p.prep_minutes, p.allergens, p.diet_labels, p.image_path, p.images, p.videos, p.spice_level,
    p.available_from, p.available_to, p.available_days, p.sort_order, p.attributes, p.layout, p.available
  from pushed_dishes p
  where not exists (select from menu_items own
    where own.restaurant_id = p.restaurant_id and own.hq_item_id = p.hq_item_id);

  perform push_master_extras(p_hq, p_outlets, p_only_dish);
  select count(*) into v_dishes from pushed_dishes;
  drop table pushed_dishes;
  return v_dishes;
end $$;

-- Outlets see prices and bills of their head office in its currency.
create or replace function get_parent_franchisor_summary(p_outlet_id uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('id', hq.id, 'name', hq.name, 'currency', hq.currency)
  from restaurants outlet join restaurants hq on hq.id = outlet.parent_franchise_id
  where outlet.id = p_outlet_id and has_restaurant_access(p_outlet_id)
$$;

-- The end of a campaign is the end of its last day at each outlet. A coupon that an outlet made itself under the same
-- code stays its own.
create or replace function push_franchise_campaign_to_outlets(p_campaign_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_campaign franchise_campaigns;
  v_hq restaurants;
  v_pushed integer;
begin
  select * into v_campaign from franchise_campaigns where id = p_campaign_id for update;
  if not found then raise exception 'This campaign does not exist'; end if;
  v_hq := require_head_office(v_campaign.franchisor_id);
  insert into coupons (restaurant_id, code, description, kind, value, min_order, valid_to, usage_scope, active,
    source_franchisor_id, cost_split)
  select o.id, upper(btrim(v_campaign.code)), coalesce(v_campaign.description, v_campaign.title), v_campaign.discount_kind,
    v_campaign.discount_value, v_campaign.min_order,
    ((v_campaign.valid_to at time zone 'UTC')::date + time '23:59:59') at time zone o.timezone, 'per_order', v_campaign.active,
    v_campaign.franchisor_id, v_campaign.cost_split
  from restaurants o
  where o.parent_franchise_id = v_campaign.franchisor_id and case v_campaign.target_scope
    when 'coco_only' then o.franchise_policies ->> 'ownership_model' = 'COCO'
    when 'fofo_only' then coalesce(o.franchise_policies ->> 'ownership_model', 'FOFO') <> 'COCO' else true end
    -- A hundred rupees off aren't a hundred dollars off.
    and (o.currency = v_hq.currency or v_campaign.discount_kind = 'percent' and v_campaign.min_order = 0)
  on conflict (restaurant_id, code) do update set description = excluded.description, kind = excluded.kind,
    value = excluded.value, min_order = excluded.min_order, valid_to = excluded.valid_to, active = excluded.active,
    cost_split = excluded.cost_split
  where coupons.source_franchisor_id = excluded.source_franchisor_id;
  get diagnostics v_pushed = row_count;
  update franchise_campaigns set pushed_count = v_pushed where id = p_campaign_id;
  return jsonb_build_object('outlets_pushed', v_pushed);
end $$;

-- What an outlet owes for a period, after one of the fee models. Supply orders are billed once, whoever presses.
create or replace function issue_franchise_statement(p_outlet_id uuid, p_billing_type text, p_period_start date,
  p_period_end date, p_tax_rate numeric default 18, p_rebate numeric default 0, p_custom_items jsonb default '[]',
  p_notes text default null) returns franchise_invoices
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants := require_outlet(p_outlet_id);
  v_terms jsonb := coalesce(v_outlet.franchise_contract, '{}');
  v_currency text := (select currency from restaurants where id = v_outlet.parent_franchise_id);
  v_has_royalty boolean := p_billing_type in ('combined', 'royalty_only');
  v_has_supplies boolean := p_billing_type in ('combined', 'supply_orders');
  v_sales record;
  v_supplies record;
  v_guarantee numeric := coalesce((v_terms ->> 'minimum_guarantee')::numeric, 0);
  v_custom jsonb := coalesce(p_custom_items, '[]');
  v_bill franchise_invoices;
begin
  if p_period_end < p_period_start then raise exception 'The period ends before it begins'; end if;
  if p_tax_rate not between 0 and 100 then raise exception 'A tax rate is between 0 and 100 percent'; end if;
  if p_rebate < 0 then raise exception 'A rebate cannot be below zero'; end if;
  -- Bills are in the head office's currency, and nobody here knows what another one is worth that day.
  if v_outlet.currency <> v_currency and p_billing_type in ('combined', 'royalty_only', 'marketing_fund') then
    raise exception '% sells in %: bill its share of sales as a custom charge in %', v_outlet.name, v_outlet.currency, v_currency;
  end if;
  -- Until the first moment of the next day: an order in the last second belongs to this bill.
  select coalesce(sum(total), 0) as gross, count(*)::integer as orders into v_sales from orders
  where restaurant_id = p_outlet_id and status = 'paid' and opened_at >= p_period_start::timestamp at time zone 'UTC'
    and opened_at < (p_period_end + 1)::timestamp at time zone 'UTC';
  -- Nobody owes a share of what went back to the guests.
  v_sales.gross := case when v_outlet.currency = v_currency then greatest(v_sales.gross - (
    select coalesce(sum(sales), 0) from refunds where restaurant_id = p_outlet_id
      and returned_at >= p_period_start::timestamp at time zone 'UTC'
      and returned_at < (p_period_end + 1)::timestamp at time zone 'UTC'), 0) else 0 end;
  select array_agg(id) as ids, coalesce(sum(grand_total), 0) as amount into v_supplies from (
    select id, grand_total from franchise_supply_orders
    where v_has_supplies and franchisor_id = v_outlet.parent_franchise_id and franchisee_id = p_outlet_id
      and status <> 'cancelled' and invoice_id is null order by id for update
  ) open_orders;

  v_bill.id := gen_random_uuid();
  v_bill.franchisor_id := v_outlet.parent_franchise_id;
  v_bill.franchisee_id := p_outlet_id;
  v_bill.billing_type := p_billing_type;
  v_bill.period_start := p_period_start;
  v_bill.period_end := p_period_end;
  v_bill.outlet_gross_sales := v_sales.gross;
  v_bill.outlet_order_count := v_sales.orders;
  v_bill.royalty_rate := case when v_has_royalty then coalesce((v_terms ->> 'royalty_percent')::numeric, 6) else 0 end;
  v_bill.royalty_amount := two_decimals(v_sales.gross::float8 * v_bill.royalty_rate::float8 / 100);
  v_bill.minimum_guarantee_applied := v_has_royalty and v_guarantee > 0 and v_bill.royalty_amount < v_guarantee;
  if v_bill.minimum_guarantee_applied then v_bill.royalty_amount := v_guarantee; end if;
  v_bill.marketing_fund_rate := case when p_billing_type in ('combined', 'marketing_fund')
    then coalesce((v_terms ->> 'marketing_fund_percent')::numeric, 2) else 0 end;
  v_bill.marketing_fund_amount := two_decimals(v_sales.gross::float8 * v_bill.marketing_fund_rate::float8 / 100);
  v_bill.fixed_fee_amount := case when p_billing_type in ('combined', 'fixed_license')
    then coalesce((v_terms ->> 'fixed_monthly_fee')::numeric, 0) else 0 end;
  v_bill.per_order_fee_rate := case when p_billing_type in ('combined', 'per_order_fee')
    then coalesce((v_terms ->> 'per_order_fee')::numeric, 0) else 0 end;
  v_bill.per_order_fee_amount := two_decimals(v_sales.orders * v_bill.per_order_fee_rate::float8);
  v_bill.supply_orders_amount := v_supplies.amount;
  if p_rebate > 0 then
    v_custom := v_custom || jsonb_build_array(jsonb_build_object('description', 'Co-Op Marketing / Volume Rebate Credit',
      'qty', 1, 'unit_price', -p_rebate, 'amount', -p_rebate));
  end if;
  v_bill.custom_items := v_custom;
  v_bill.subtotal := greatest(0, two_decimals((v_bill.royalty_amount + v_bill.marketing_fund_amount + v_bill.fixed_fee_amount
    + v_bill.per_order_fee_amount + v_bill.supply_orders_amount
    + coalesce((select sum((line ->> 'amount')::numeric) from jsonb_array_elements(v_custom) line), 0))::float8));
  v_bill.tax_rate := coalesce(p_tax_rate, 0);
  v_bill.tax_amount := two_decimals(v_bill.subtotal::float8 * v_bill.tax_rate::float8 / 100);
  v_bill.total_amount := v_bill.subtotal + v_bill.tax_amount;
  v_bill.status := 'issued';
  v_bill.due_date := (now() at time zone 'UTC')::date + 10;
  v_bill.notes := nullif(btrim(p_notes), '');
  v_bill.created_at := clock_timestamp();
  v_bill.invoice_number := next_franchise_invoice_number(v_bill.franchisor_id, to_char(p_period_end, 'YYYY'));
  insert into franchise_invoices select v_bill.*;
  update franchise_supply_orders set invoice_id = v_bill.id, payment_status = 'invoiced' where id = any (v_supplies.ids);
  return v_bill;
end $$;

-- Everything into the outlet's stock and the order delivered, or nothing; a second press finds it booked. An item that is
-- counted in another unit than it was bought in is converted, its cost, too.
create or replace function receive_franchise_supply_order(p_order_id uuid) returns franchise_supply_orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order franchise_supply_orders;
  v_line record;
  v_item stock_items;
  v_size numeric;
  v_is_same_money boolean;
begin
  select * into v_order from franchise_supply_orders where id = p_order_id for update;
  perform require_permission(v_order.franchisee_id, 'franchise_supply', 'Booking deliveries requires a manager');
  if v_order.synced_to_outlet_stock then return v_order; end if;
  if v_order.status not in ('dispatched', 'delivered') then raise exception 'This order is not on its way yet'; end if;
  -- The outlet's own books know its own currency. What another one cost, its manager writes down.
  select outlet.currency = hq.currency into v_is_same_money from restaurants outlet, restaurants hq
  where outlet.id = v_order.franchisee_id and hq.id = v_order.franchisor_id;
  for v_line in
    select l.*, concat_ws(' ', l.item_name, c.pack_size_label) as described from franchise_supply_order_items l
    left join franchise_catalog_items c on c.id = l.catalog_item_id
    where l.supply_order_id = p_order_id and coalesce(l.category, '') not in ('store_asset', 'signage_it') order by lower(l.item_name), l.id
  loop
    select * into v_item from stock_items where restaurant_id = v_order.franchisee_id and lower(name) = lower(v_line.item_name)
    order by active desc, id limit 1 for no key update;
    if not found then
      insert into stock_items (restaurant_id, name, unit, qty, min_qty, cost, category, active)
      values (v_order.franchisee_id, v_line.item_name, v_line.unit, 0, 5,
        case when v_is_same_money then v_line.unit_price else 0 end, 'HQ ' || coalesce(v_line.category, 'item'), true)
      returning * into v_item;
    end if;
    v_size := pack_size(v_line.described, v_line.unit, v_item.unit);
    update stock_items set qty = qty + v_line.qty * v_size,
      cost = case when v_is_same_money then round(v_line.unit_price / v_size, 4) else cost end where id = v_item.id;
    insert into stock_movements (restaurant_id, stock_item_id, delta, reason, note, created_by)
    values (v_order.franchisee_id, v_item.id, v_line.qty * v_size, 'purchase', 'Delivery ' || v_order.po_number, auth.uid());
  end loop;
  update franchise_supply_orders set status = 'delivered', delivered_at = coalesce(delivered_at, now()), synced_to_outlet_stock = true,
    updated_at = now() where id = p_order_id returning * into v_order;
  return v_order;
end $$;

-- What a guest spent at one outlet of what another one sold: fee and credit follow from its kind. Who owes it, the head
-- office says, among its own outlets.
create or replace function price_clearing_entry() returns trigger language plpgsql as $$
begin
  if is_client_write() then
    if new.gross_amount is null or new.gross_amount <= 0 then raise exception 'Enter valid redemption amount'; end if;
    new.hq_clearing_fee_pct := case new.entry_type when 'gift_card_redemption' then 2 else 0 end;
    new.net_settlement_amount := round(new.gross_amount * (1 - new.hq_clearing_fee_pct / 100), 2);
    if new.issuing_outlet_id <> new.redeeming_outlet_id and not (new.franchisor_id in (select my_chains())
      and exists (select from restaurants where id = new.issuing_outlet_id and parent_franchise_id = new.franchisor_id)) then
      raise exception 'Only the head office can charge another outlet' using errcode = '42501';
    end if;
  end if;
  return new;
end $$;

-- Whoever types a reference has bought at once, and his seller is paid when an operator has found the money. Until then
-- the order says so: its goods may leave for nothing.
create or replace function note_unchecked_payment() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update grocery_orders set flags = case when new.is_checked then flags - 'unchecked' else flags || '{"unchecked": true}' end
  where order_no = new.reference_id;
  return null;
end $$;
create or replace trigger note_unchecked_payment after insert on marketplace_transactions
  for each row when (new.transaction_type = 'grocery_order' and not new.is_checked) execute function note_unchecked_payment();
create or replace trigger note_checked_payment after update of is_checked on marketplace_transactions
  for each row when (new.transaction_type = 'grocery_order' and new.is_checked <> old.is_checked)
  execute function note_unchecked_payment();

revoke execute on function push_master_extras, note_unchecked_payment from public, anon, authenticated;
select limit_numbers();
