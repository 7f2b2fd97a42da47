-- What head office and outlets do with each other day by day: pilots, campaigns, supplies, bills, audits and answers.
-- Screens may write the tables directly; triggers then keep prices, states and totals right. The functions here do
-- several steps as one.

-- Pilots and campaigns -------------------------------------------------------------------------------

create or replace function deploy_franchise_pilot_rollout(p_pilot_id uuid, p_promote_all boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_pilot franchise_pilot_rollouts;
  v_hq restaurants;
  v_outlets uuid[];
  v_dish uuid;
begin
  select * into v_pilot from franchise_pilot_rollouts where id = p_pilot_id for update;
  if not found then raise exception 'This pilot does not exist'; end if;
  v_hq := require_head_office(v_pilot.franchisor_id);
  v_outlets := array(select id from restaurants where parent_franchise_id = v_hq.id and currency = v_hq.currency
    and (p_promote_all or id = any (v_pilot.pilot_outlet_ids)) order by id);
  v_dish := v_pilot.menu_item_id;

  if p_promote_all then
    if v_dish is null then
      -- Until now only the pilot stores sold it. It joins the master menu, with what they have written about it, and their
      -- dishes follow it from here on.
      insert into menu_items (restaurant_id, name, item_number, price)
      values (v_hq.id, v_pilot.dish_name, v_pilot.dish_item_number, v_pilot.pilot_price) returning id into v_dish;
      execute format($sql$
        update menu_items master set %s, attributes = tried.attributes - 'pilot_id',
          category_id = (select c.id from menu_categories c join menu_categories theirs on theirs.id = tried.category_id
            where c.restaurant_id = master.restaurant_id and lower(c.name) = lower(theirs.name) order by c.id limit 1),
          tax_rate_id = (select t.id from tax_rates t join tax_rates theirs on theirs.id = tried.tax_rate_id
            where t.restaurant_id = master.restaurant_id and t.rate = theirs.rate order by t.id limit 1)
        from (select * from menu_items where restaurant_id = any ($1) and hq_item_id is null and attributes ->> 'pilot_id' = $2
          order by updated_at desc, id limit 1) tried
        where master.id = $3
      $sql$, columns_of('menu_items', '{id, restaurant_id, name, item_number, price, hq_item_id, hq_price, cost_price, available,
        stock_qty, sold_out, attributes, category_id, tax_rate_id, created_at, updated_at}', '%1$I = tried.%1$I'))
      using v_outlets, p_pilot_id::text, v_dish;
      update menu_items set hq_item_id = v_dish
      where restaurant_id = any (v_outlets) and hq_item_id is null and attributes ->> 'pilot_id' = p_pilot_id::text;
    end if;
    -- From here on each outlet's tier counts.
    update franchise_pilot_rollouts set status = 'promoted_chainwide', menu_item_id = v_dish where id = p_pilot_id;
    perform push_master_menu(v_hq.id, v_outlets, v_dish);
  else
    if v_dish is not null then perform push_master_menu(v_hq.id, v_outlets, v_dish); end if;
    update menu_items set price = v_pilot.pilot_price
    where restaurant_id = any (v_outlets) and (hq_item_id = v_dish or attributes ->> 'pilot_id' = p_pilot_id::text);
    if v_dish is null then
      insert into menu_items (restaurant_id, name, item_number, price, attributes)
      select o, v_pilot.dish_name, v_pilot.dish_item_number, v_pilot.pilot_price, jsonb_build_object('pilot_id', p_pilot_id)
      from unnest(v_outlets) o where not exists (
        select from menu_items m where m.restaurant_id = o and m.attributes ->> 'pilot_id' = p_pilot_id::text);
    end if;
  end if;
  return jsonb_build_object('outlets_synced', cardinality(v_outlets));
end $$;

-- How the running pilots do, worked out when somebody looks.
create or replace function measure_franchise_pilots(p_hq_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_hq_id not in (select my_chains()) then return; end if;
  update franchise_pilot_rollouts p
  set recorded_units_sold = found.units, recorded_revenue = found.revenue, avg_prep_minutes = found.minutes,
    avg_guest_rating = found.rating, target_prep_minutes = coalesce(p.target_prep_minutes, 15),
    target_guest_rating = coalesce(p.target_guest_rating, 4.2)
  from (
    select pilot.id, coalesce(sum(i.qty), 0)::integer as units, coalesce(sum(i.line_total), 0) as revenue,
      round((avg(extract(epoch from i.ready_at - i.sent_at)) filter (where i.ready_at > i.sent_at) / 60)::numeric, 1) as minutes,
      (select round(avg(f.rating), 2) from feedback f where f.restaurant_id = any (pilot.pilot_outlet_ids)
        and f.created_at >= pilot.start_date) as rating
    from franchise_pilot_rollouts pilot
    left join menu_items m on m.restaurant_id = any (pilot.pilot_outlet_ids)
      and (m.hq_item_id = pilot.menu_item_id or m.attributes ->> 'pilot_id' = pilot.id::text)
    left join order_items i on i.menu_item_id = m.id and i.status <> 'void' and i.sent_at >= pilot.start_date
    where pilot.franchisor_id = p_hq_id and pilot.status = 'active_pilot'
    group by pilot.id
  ) found
  where p.id = found.id and (p.recorded_units_sold, p.recorded_revenue, p.avg_prep_minutes, p.avg_guest_rating)
    is distinct from (found.units, found.revenue, found.minutes, found.rating);
end $$;

-- The end of a campaign is the end of its last day at each outlet. A coupon that an outlet made itself under the same
-- code stays its own. Answers how many outlets have it now.
create or replace function put_campaign_at(p_campaign franchise_campaigns, p_outlet uuid default null) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_currency text := (select currency from restaurants where id = p_campaign.franchisor_id);
  v_pushed integer;
begin
  insert into coupons (restaurant_id, code, description, kind, value, min_order, valid_to, usage_scope, active,
    source_franchisor_id, cost_split)
  select o.id, upper(btrim(p_campaign.code)), coalesce(p_campaign.description, p_campaign.title), p_campaign.discount_kind,
    p_campaign.discount_value, p_campaign.min_order,
    ((p_campaign.valid_to at time zone 'UTC')::date + time '23:59:59') at time zone o.timezone, 'per_order', p_campaign.active,
    p_campaign.franchisor_id, p_campaign.cost_split
  from restaurants o
  where o.parent_franchise_id = p_campaign.franchisor_id and (p_outlet is null or o.id = p_outlet) and case p_campaign.target_scope
    when 'coco_only' then o.franchise_policies ->> 'ownership_model' = 'COCO'
    when 'fofo_only' then coalesce(o.franchise_policies ->> 'ownership_model', 'FOFO') <> 'COCO' else true end
    -- A hundred rupees off aren't a hundred dollars off.
    and (o.currency = v_currency or p_campaign.discount_kind = 'percent' and p_campaign.min_order = 0)
  on conflict (restaurant_id, code) do update set description = excluded.description, kind = excluded.kind,
    value = excluded.value, min_order = excluded.min_order, valid_to = excluded.valid_to, active = excluded.active,
    cost_split = excluded.cost_split
  where coupons.source_franchisor_id = excluded.source_franchisor_id;
  get diagnostics v_pushed = row_count;
  return v_pushed;
end $$;

create or replace function push_franchise_campaign_to_outlets(p_campaign_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_campaign franchise_campaigns;
  v_pushed integer;
  v_other uuid;
begin
  select * into v_campaign from franchise_campaigns where id = p_campaign_id for update;
  if not found then raise exception 'This campaign does not exist'; end if;
  perform hold_head_office((require_head_office(v_campaign.franchisor_id)).id);
  v_pushed := put_campaign_at(v_campaign);
  update franchise_campaigns set pushed_count = v_pushed where id = p_campaign_id;
  -- A paused campaign takes its coupon along. Others with the same code bring theirs back, the one that lasts longest last.
  if not v_campaign.active then
    for v_other in select id from franchise_campaigns where franchisor_id = v_campaign.franchisor_id and active
      and upper(btrim(code)) = upper(btrim(v_campaign.code)) order by valid_to, created_at loop
      perform push_franchise_campaign_to_outlets(v_other);
    end loop;
  end if;
  return jsonb_build_object('outlets_pushed', v_pushed);
end $$;

-- One programme for the whole chain, so that guests earn and redeem at every outlet.
create or replace function sync_franchise_loyalty_to_outlets(p_franchisor_id uuid, p_program_name text, p_earn_per_100 numeric,
  p_redeem_value numeric, p_min_redeem integer, p_welcome_bonus integer) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants := require_head_office(p_franchisor_id);
  v_outlets uuid[];
  v_program uuid;
  v_answer jsonb;
  v_rules jsonb := jsonb_build_object('enabled', true, 'program_name', btrim(p_program_name), 'earn_per_100', p_earn_per_100,
    'redeem_value', p_redeem_value, 'min_redeem', p_min_redeem, 'welcome_bonus', p_welcome_bonus, 'managed_by_hq', true);
begin
  perform hold_head_office(p_franchisor_id);
  v_outlets := array(select id from restaurants where parent_franchise_id = p_franchisor_id and currency = v_hq.currency order by id);
  if cardinality(v_outlets) = 0 then raise exception 'This head office has no outlets yet'; end if;
  if coalesce(btrim(p_program_name), '') = '' then raise exception 'Please provide a program name'; end if;
  select p.id into v_program from loyalty_programs p join loyalty_program_restaurants l on l.program_id = p.id
  where p.group_name = 'chain:' || p_franchisor_id and l.restaurant_id = any (v_outlets) and p.status = 'active'
    and coalesce(p.valid_until, 'infinity') > now() limit 1;
  v_answer := save_loyalty_program(v_program, p_program_name, null, 'active', p_earn_per_100, p_redeem_value, p_min_redeem, true,
    p_welcome_bonus, 50, 25, coalesce((select valid_from from loyalty_programs where id = v_program), now()), null, v_outlets,
    true, 'end_existing', 'restaurant_group', 'chain:' || p_franchisor_id);
  if v_answer ->> 'ok' = 'false' then raise exception '%', coalesce(v_answer ->> 'message', 'Another program is in the way'); end if;
  -- Screens read who decides from the head office's settings, and outlets from their own.
  update restaurants set settings = settings || jsonb_build_object('loyalty', coalesce(settings -> 'loyalty', '{}') || v_rules)
  where id = p_franchisor_id or id = any (v_outlets);
  return jsonb_build_object('outlets_updated', cardinality(v_outlets));
end $$;

drop trigger if exists join_chain_from_start on restaurants;
drop trigger if exists join_chain on restaurants;
drop function if exists join_chain();
-- What the chain runs already, an outlet has from the day on which it joins: the shared points, the campaigns that are
-- meant for its kind, and the recalls. Its guests bring along the points that they have there. With another currency
-- it begins anew: it keeps no coupon over amounts of the old one, and its shared points have gone (`leave_shared_points`).
create or replace function join_chain(p_new restaurants, p_old restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_program uuid;
  v_campaign franchise_campaigns;
begin
  if p_old.parent_franchise_id = p_new.parent_franchise_id then
    update coupons set active = false where restaurant_id = p_new.id and source_franchisor_id = p_new.parent_franchise_id and active;
  end if;
  select p.id into v_program from loyalty_programs p
  where p.group_name = 'chain:' || p_new.parent_franchise_id and p.status = 'active' and coalesce(p.valid_until, 'infinity') > now()
    and exists (select from loyalty_program_restaurants l join restaurants r on r.id = l.restaurant_id
      where l.program_id = p.id and r.currency = p_new.currency)
  order by p.valid_from desc limit 1;
  if found then
    perform pg_advisory_xact_lock(hashtextextended('loyalty ' || p_new.id, 0));
    -- At any moment at most one program is active in a restaurant.
    update loyalty_programs p set valid_until = greatest(now(), valid_from), updated_at = now()
    where status = 'active' and coalesce(valid_until, 'infinity') > now()
      and p.id in (select program_id from loyalty_program_restaurants where restaurant_id = p_new.id)
      and not exists (select from loyalty_program_restaurants where program_id = p.id and restaurant_id <> p_new.id);
    delete from loyalty_program_restaurants l using loyalty_programs p
    where p.id = l.program_id and l.restaurant_id = p_new.id and p.status = 'active' and coalesce(p.valid_until, 'infinity') > now();
    insert into loyalty_program_restaurants (program_id, restaurant_id) values (v_program, p_new.id);
    perform loyalty_in_force(p_new.id);
  end if;
  -- Of several with one code, the one that lasts longest counts.
  for v_campaign in select * from franchise_campaigns where franchisor_id = p_new.parent_franchise_id and active
    and coalesce(valid_to, 'infinity') > now() - interval '1 day' order by valid_to, created_at
  loop
    if put_campaign_at(v_campaign, p_new.id) > 0 then
      update franchise_campaigns set pushed_count = pushed_count + 1 where id = v_campaign.id;
    end if;
  end loop;
  perform hold_recalled_dishes(p_new.parent_franchise_id, array[p_new.id]);
end $$;

drop trigger if exists zy_drop_chains_rates on restaurants;
drop function if exists drop_chains_rates();
-- The rates of the chain's points go, too.
create or replace function without_chains_rates(p_settings jsonb, p_head_office uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select p_settings - 'loyalty' || jsonb_strip_nulls(jsonb_build_object('loyalty', section_from_chain(p_settings -> 'loyalty', null,
    (select settings -> 'loyalty' from restaurants where id = p_head_office)) - 'managed_by_hq'))
$$;

-- Recipes and supplies -------------------------------------------------------------------------------------

-- Orders know an ingredient by its SKU. One that a line was born with, or kept from what the head office sells itself, names
-- another ingredient; then the name counts.
create or replace function is_foreign_sku(p_franchisor_id uuid, p_line franchise_bom_components) returns boolean
language sql stable as $$
  select coalesce(p_line.source_type, 'hq') <> 'hq' and (p_line.sku in ('SUP-PRO-01', 'LOC-VEG-01') or exists (
    select from franchise_catalog_items where franchisor_id = p_franchisor_id and sku = p_line.sku))
$$;

-- What an outlet pays for a kilogram is not what it pays for a gram. Where nothing tells, the head office's estimate counts.
create or replace function convert_local_costs() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update franchise_outlet_bom_sources set local_unit_cost = coalesce(local_unit_cost * pack_size(new.component_name, new.unit, old.unit),
    local_unit_cost / pack_size(new.component_name, old.unit, new.unit), 0)
  where bom_component_id = new.id;
  return null;
end $$;
create or replace trigger convert_local_costs after update of unit on franchise_bom_components
  for each row when (new.unit <> old.unit) execute function convert_local_costs();

-- A recipe with all its lines, or nothing. `p_recipe` and its lines have the columns of their tables, and so has `p_opened`: what
-- was stored when the form was opened.
drop function if exists save_franchise_bom(uuid, jsonb, jsonb);
drop function if exists save_franchise_bom(uuid, jsonb, jsonb, jsonb);
create or replace function save_franchise_bom(p_franchisor_id uuid, p_recipe jsonb, p_lines jsonb, p_shown jsonb default null,
  p_opened jsonb default null) returns uuid language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := coalesce((p_recipe ->> 'id')::uuid, gen_random_uuid());
  v_stored jsonb;
  v_form jsonb;
begin
  if not may_lead_chain(p_franchisor_id) then raise exception 'This head office does not exist'; end if;
  if jsonb_typeof(p_lines) <> 'array' or jsonb_array_length(p_lines) not between 1 and 500 then
    raise exception 'Add at least one component line to the BOM';
  end if;
  if exists (select from franchise_bom_recipes where id = v_id and franchisor_id <> p_franchisor_id) then
    raise exception 'This recipe does not exist';
  end if;
  select jsonb_build_object('recipe', to_jsonb(r), 'lines', (
    select coalesce(jsonb_agg(to_jsonb(c) order by c.sort_order, c.id), '[]') from franchise_bom_components c where c.bom_id = r.id))
  into v_stored from franchise_bom_recipes r where r.id = v_id for update;
  if p_shown is not null and v_stored is not null then
    v_form := merged_form(jsonb_build_object('recipe', p_recipe, 'lines', p_lines), p_shown, coalesce(p_opened, p_shown), v_stored);
    p_lines := v_form -> 'lines';
    if p_lines = '[]' then raise exception 'Add at least one component line to the BOM'; end if;
    -- The page has added up its own lines alone.
    select v_form -> 'recipe' || jsonb_build_object('total_component_cost', round(total, 2), 'unit_production_cost',
      round((total + coalesce(r.labor_overhead_cost, 0)) / greatest(0.001, coalesce(r.output_qty, 1)), 2)) into p_recipe
    from jsonb_populate_record(null::franchise_bom_recipes, v_form -> 'recipe') r, (
      select sum(coalesce(qty_required, 0) * coalesce(unit_cost, 0) * (1 + coalesce(wastage_percent, 0) / 100)) as total
      from jsonb_populate_recordset(null::franchise_bom_components, p_lines)) lines;
  end if;
  insert into franchise_bom_recipes (id, franchisor_id, catalog_item_id, menu_item_id, dish_name_match, code, name, bom_type,
    output_qty, output_unit, prep_instructions, packaging_notes, labor_overhead_cost, total_component_cost,
    unit_production_cost, active)
  select v_id, p_franchisor_id, r.catalog_item_id, r.menu_item_id, r.dish_name_match, upper(btrim(r.code)), btrim(r.name),
    coalesce(r.bom_type, 'commissary_product'), coalesce(r.output_qty, 1), coalesce(nullif(btrim(r.output_unit), ''), 'unit'),
    r.prep_instructions, r.packaging_notes, coalesce(r.labor_overhead_cost, 0), coalesce(r.total_component_cost, 0),
    coalesce(r.unit_production_cost, 0), coalesce(r.active, true)
  from jsonb_populate_record(null::franchise_bom_recipes, p_recipe) r
  on conflict (id) do update set catalog_item_id = excluded.catalog_item_id, menu_item_id = excluded.menu_item_id,
    dish_name_match = excluded.dish_name_match, code = excluded.code, name = excluded.name, output_qty = excluded.output_qty,
    output_unit = excluded.output_unit, prep_instructions = excluded.prep_instructions,
    packaging_notes = excluded.packaging_notes, labor_overhead_cost = excluded.labor_overhead_cost,
    total_component_cost = excluded.total_component_cost, unit_production_cost = excluded.unit_production_cost,
    active = excluded.active, updated_at = now();
  -- Lines keep their ids: outlets have chosen suppliers for them.
  delete from franchise_bom_components where bom_id = v_id and id not in (
    select (line ->> 'id')::uuid from jsonb_array_elements(p_lines) line where line ->> 'id' is not null);
  insert into franchise_bom_components (id, bom_id, component_type, source_type, catalog_item_id, sku, approved_supplier_name,
    approved_supplier_contact, approved_supplier_sku, component_name, qty_required, unit, unit_cost, wastage_percent,
    quality_spec, notes, sort_order)
  select coalesce((select known.id from franchise_bom_components known where known.id = c.id and known.bom_id = v_id),
      gen_random_uuid()), v_id, coalesce(c.component_type, 'raw_ingredient'), coalesce(c.source_type, 'hq'),
    (select k.id from franchise_catalog_items k where k.id = c.catalog_item_id and k.franchisor_id = p_franchisor_id),
    case when not is_foreign_sku(p_franchisor_id, c) then c.sku end,
    c.approved_supplier_name, c.approved_supplier_contact, c.approved_supplier_sku, btrim(c.component_name),
    coalesce(c.qty_required, 0), coalesce(nullif(btrim(c.unit), ''), 'kg'), coalesce(c.unit_cost, 0),
    coalesce(c.wastage_percent, 0), c.quality_spec, c.notes, line.place
  from jsonb_array_elements(p_lines) with ordinality line (value, place),
    jsonb_populate_record(null::franchise_bom_components, line.value) c
  on conflict (id) do update set component_type = excluded.component_type, source_type = excluded.source_type,
    catalog_item_id = excluded.catalog_item_id, sku = excluded.sku, approved_supplier_name = excluded.approved_supplier_name,
    approved_supplier_contact = excluded.approved_supplier_contact, approved_supplier_sku = excluded.approved_supplier_sku,
    component_name = excluded.component_name, qty_required = excluded.qty_required, unit = excluded.unit,
    unit_cost = excluded.unit_cost, wastage_percent = excluded.wastage_percent, quality_spec = excluded.quality_spec,
    notes = excluded.notes, sort_order = excluded.sort_order;
  -- A kilogram's cost is not that of a tub.
  update franchise_catalog_items set has_bom = true, updated_at = now(), production_cost = (p_recipe ->> 'unit_production_cost')::numeric
    * coalesce(pack_size(concat_ws(' ', pack_size_label, name), unit, p_recipe ->> 'output_unit'), 1)
  where id = (p_recipe ->> 'catalog_item_id')::uuid and franchisor_id = p_franchisor_id;
  return v_id;
end $$;

-- An order moves on, never back: two people at two screens see the same parcel.
create or replace function guard_supply_order_state() returns trigger language plpgsql as $$
declare
  v_is_hq boolean;
begin
  if not is_client_write() then return new; end if;
  v_is_hq := new.franchisor_id in (select my_chains());
  if new.status is distinct from old.status then
    if not (case old.status
        when 'draft' then new.status in ('submitted', 'cancelled')
        when 'submitted' then v_is_hq and new.status in ('approved', 'cancelled') or new.status = 'cancelled'
        when 'approved' then v_is_hq and new.status in ('preparing', 'dispatched', 'cancelled')
        when 'preparing' then v_is_hq and new.status in ('dispatched', 'cancelled')
        when 'dispatched' then new.status = 'delivered'
        else false end) then
      raise exception 'This order is % already. Look at it again.', replace(old.status, '_', ' ');
    end if;
    if new.status = 'dispatched' then new.dispatched_at := coalesce(new.dispatched_at, now()); end if;
    if new.status = 'delivered' then new.delivered_at := coalesce(old.delivered_at, new.delivered_at, now()); end if;
  end if;
  if new.status = 'cancelled' and old.status <> 'cancelled' and old.invoice_id is not null then
    raise exception 'This order was billed already';
  end if;
  if (new.payment_status, new.invoice_id) is distinct from (old.payment_status, old.invoice_id) and old.invoice_id is not null
    and new.invoice_id is distinct from old.invoice_id then
    raise exception 'This order was billed already';
  end if;
  new.updated_at := now();
  return new;
end $$;
create or replace trigger guard_state before update on franchise_supply_orders
  for each row execute function guard_supply_order_state();

-- Bills -------------------------------------------------------------------------------------------------------

-- As programs write two decimals: on the binary value, where 8.25 at 6 % is 0.49.
create or replace function two_decimals(p_amount float8) returns numeric language sql immutable as $$
  select sign(p_amount)::numeric * round(trunc(abs(p_amount))::numeric
    + (((abs(p_amount) - trunc(abs(p_amount))) * 9007199254740992)::bigint)::numeric / 9007199254740992, 2)
$$;

create or replace function next_franchise_invoice_number(p_franchisor uuid, p_middle text) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_number text;
begin
  for digits in 4..9 loop
    for attempt in 1..20 loop
      v_number := format('FINV-%s-%s', p_middle, (10 ^ (digits - 1) + floor(random() * 9 * 10 ^ (digits - 1)))::bigint);
      if not exists (select from franchise_invoices where franchisor_id = p_franchisor and invoice_number = v_number) then
        return v_number;
      end if;
    end loop;
  end loop;
  raise exception 'No number is left for this bill';
end $$;

-- Bills are due by the terms that the head office set for the outlet.
create or replace function statement_due_date(p_outlet restaurants) returns date language sql stable as $$
  select (now() at time zone 'UTC')::date + greatest(coalesce((p_outlet.franchise_policies ->> 'payment_terms_days')::numeric::integer, 10), 0)
$$;

-- One statement over these fees of an account, all at `p_terms`, with its open supplies, or nothing when nothing is due. More was asked than is due: that waits for the next statement, which takes it off. Where none will come
-- (`p_is_final`), the statement is a credit note: below zero, and paid out by the head office.
-- Callers hold the outlet: so each day and each supply order is billed once, whoever presses.
drop function if exists write_franchise_statement(restaurants, text, date, date, numeric, numeric, jsonb, text, uuid);
drop function if exists write_franchise_statement(restaurants, text, jsonb, jsonb, boolean, date, date, numeric, numeric, jsonb, text, uuid);
drop function if exists write_franchise_statement(restaurants, text, jsonb, jsonb, integer, boolean, date, date, numeric, numeric, jsonb, text, uuid);
create or replace function write_franchise_statement(p_outlet restaurants, p_account uuid, p_billing_type text, p_terms jsonb, p_due jsonb,
  p_has_supplies boolean, p_is_final boolean, p_from date, p_to date, p_tax_rate numeric, p_rebate numeric, p_custom_items jsonb,
  p_notes text, p_id uuid)
returns franchise_invoices language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_currency constant text := p_terms ->> 'hq_currency';
  v_fees text[] := fees_of_statement(p_billing_type);
  v_custom jsonb := coalesce(p_custom_items, '[]');
  v_due record;
  v_sales record;
  v_supplies record;
  v_charges numeric;
  v_taxed numeric;
  v_bill franchise_invoices;
begin
  v_bill.id := coalesce(p_id, gen_random_uuid());
  v_bill.franchisor_id := p_outlet.parent_franchise_id;
  v_bill.franchisee_id := p_outlet.id;
  v_bill.account_id := p_account;
  v_bill.billing_type := p_billing_type;
  v_bill.is_renewable := false;
  v_bill.tax_rate := coalesce(p_tax_rate, (p_terms ->> 'fee_tax_percent')::numeric);

  select range_agg(d.span) filter (where d.asked <> 0) as span,
    coalesce(sum(d.asked) filter (where d.fee = 'royalty'), 0) as royalty, coalesce(bool_or(d.is_guarantee), false) as is_guarantee,
    coalesce(sum(d.asked) filter (where d.fee = 'marketing_fund'), 0) as marketing_fund,
    coalesce(sum(d.asked) filter (where d.fee = 'fixed_fee'), 0) as fixed_fee,
    coalesce(sum(d.asked) filter (where d.fee = 'per_order_fee'), 0) as per_order_fee,
    nullif(sum(d.orders), 0) as orders,
    -- What was asked too much goes back with the tax that was asked for it.
    coalesce(sum(d.asked) filter (where d.asked < 0 and d.asked_tax_rate <> v_bill.tax_rate), 0) as taxed_otherwise,
    coalesce(sum(d.asked::float8 * d.asked_tax_rate::float8 / 100) filter (where d.asked < 0 and d.asked_tax_rate <> v_bill.tax_rate), 0)
      as other_tax
  into v_due from jsonb_to_recordset(p_due) d (fee text, span tstzmultirange, orders integer, asked numeric, is_guarantee boolean,
    asked_tax_rate numeric);
  v_bill.period_start := coalesce(business_day_of(p_outlet, lower(v_due.span)), p_from,
    date_trunc('month', business_day_of(p_outlet, now())::timestamp)::date);
  v_bill.period_end := greatest(v_bill.period_start, coalesce(
    business_day_of(p_outlet, upper(v_due.span) - interval '1 microsecond'), p_to, business_day_of(p_outlet, now())));
  select * into v_sales from sales_within(p_outlet, coalesce(v_due.span, tstzmultirange(tstzrange(
    business_day_begins(p_outlet, v_bill.period_start), business_day_begins(p_outlet, v_bill.period_end + 1)))));
  -- Supplies that were sold with a tax of their own, be it none, are not taxed once more.
  select array_agg(id) as ids, coalesce(sum(total), 0) as amount, coalesce(sum(total) filter (where not has_tax), 0) as untaxed
  into v_supplies from (
    select id, round(grand_total, money_digits(v_currency)) as total,
      tax_total > 0 or exists (select from franchise_supply_order_items where supply_order_id = s.id) as has_tax
    from franchise_supply_orders s
    where p_billing_type in ('combined', 'supply_orders') and p_has_supplies and franchisor_id = p_outlet.parent_franchise_id
      and franchisee_id = p_outlet.id and account_id = p_account and status <> 'cancelled' and invoice_id is null
    order by id for update
  ) open_orders;

  -- Sales in another currency are no sum of the head office's books.
  v_bill.outlet_gross_sales := case when p_terms ->> 'currency' = v_currency then v_sales.gross else 0 end;
  v_bill.outlet_order_count := coalesce(v_due.orders, v_sales.orders);
  v_bill.royalty_rate := case when 'royalty' = any (v_fees) then (p_terms ->> 'royalty_percent')::numeric else 0 end;
  v_bill.royalty_amount := v_due.royalty;
  v_bill.minimum_guarantee_applied := v_due.is_guarantee;
  v_bill.marketing_fund_rate := case when 'marketing_fund' = any (v_fees) then (p_terms ->> 'marketing_fund_percent')::numeric else 0 end;
  v_bill.marketing_fund_amount := v_due.marketing_fund;
  v_bill.fixed_fee_amount := v_due.fixed_fee;
  v_bill.per_order_fee_rate := case when 'per_order_fee' = any (v_fees) then (p_terms ->> 'per_order_fee')::numeric else 0 end;
  v_bill.per_order_fee_amount := v_due.per_order_fee;
  v_bill.supply_orders_amount := v_supplies.amount;
  v_taxed := v_due.royalty + v_due.marketing_fund + v_due.fixed_fee + v_due.per_order_fee + v_supplies.untaxed
    + coalesce((select sum((line ->> 'amount')::numeric) from jsonb_array_elements(v_custom) line), 0);
  v_charges := v_taxed + v_supplies.amount - v_supplies.untaxed;
  v_taxed := v_taxed - v_due.taxed_otherwise;
  v_bill.tax_amount := round_fee(v_taxed::float8 * v_bill.tax_rate::float8 / 100 + v_due.other_tax, v_currency);
  v_bill.subtotal := round_fee(v_charges::float8, v_currency);
  v_bill.total_amount := v_bill.subtotal + v_bill.tax_amount;
  if v_bill.total_amount = 0 or v_bill.total_amount < 0 and not p_is_final then return null; end if;
  if p_rebate > 0 then
    v_custom := v_custom || jsonb_build_array(jsonb_build_object('description', 'Co-Op Marketing / Volume Rebate Credit',
      'qty', 1, 'unit_price', -p_rebate, 'amount', -p_rebate));
    -- It takes tax off the fees, and none off supplies.
    v_taxed := case when v_taxed > 0 then greatest(v_taxed - p_rebate, 0) else v_taxed end;
    v_bill.subtotal := greatest(0, round_fee((v_charges - p_rebate)::float8, v_currency));
    v_bill.tax_amount := greatest(-v_bill.subtotal,
      round_fee(v_taxed::float8 * v_bill.tax_rate::float8 / 100 + v_due.other_tax, v_currency));
    v_bill.total_amount := v_bill.subtotal + v_bill.tax_amount;
  end if;
  v_bill.custom_items := v_custom;
  -- Nobody could pay a bill over nothing, and it would be overdue one day. What a head office owes never is.
  v_bill.status := case when v_bill.total_amount = 0 then 'paid' else 'issued' end;
  v_bill.paid_at := case when v_bill.total_amount = 0 then now() end;
  v_bill.due_date := case when v_bill.total_amount >= 0 then statement_due_date(p_outlet) end;
  v_bill.notes := nullif(btrim(p_notes), '');
  v_bill.created_at := clock_timestamp();
  v_bill.invoice_number := next_franchise_invoice_number(v_bill.franchisor_id, to_char(v_bill.period_end, 'YYYY'));
  insert into franchise_invoices select v_bill.* returning * into v_bill;
  insert into franchise_billed (invoice_id, fee, month, span, earned, asked)
  select v_bill.id, d.fee, d.month, range_agg(d.span), sum(d.earned), sum(d.asked)
  from jsonb_to_recordset(p_due) d (fee text, month date, span tstzmultirange, earned numeric, asked numeric) group by d.fee, d.month;
  update franchise_supply_orders set invoice_id = v_bill.id, payment_status = 'invoiced' where id = any (v_supplies.ids);
  return v_bill;
end $$;

-- What an outlet owes, after one of the fee models: for each of its owners a statement for each of the terms that held on his
-- open days. What was free leaves none. Supplies and custom charges are on the last, and a rebate that is more than it asks for
-- begins before. An outlet that leaves is billed up to that moment (`p_until`).
drop function if exists write_franchise_statements(restaurants, text, date, date, numeric, numeric, jsonb, text, uuid, boolean, boolean);
create or replace function write_franchise_statements(p_outlet restaurants, p_billing_type text, p_from date default null,
  p_to date default null, p_tax_rate numeric default null, p_rebate numeric default 0, p_custom_items jsonb default '[]',
  p_notes text default null, p_id uuid default null, p_only_partners boolean default true, p_only_home boolean default false,
  p_until timestamptz default null)
returns setof franchise_invoices language plpgsql security definer set search_path = public, pg_temp set jit = off as $$
declare
  v_part record;
  v_account uuid;
  v_due jsonb;
  v_charges numeric;
  v_rebate numeric := coalesce(p_rebate, 0);
  v_bill franchise_invoices;
  -- Whether all that a partner owes, or is owed, is on his statements by then.
  v_is_even boolean := p_billing_type = 'combined' and p_only_partners and not p_only_home and coalesce(p_from, p_to) is null;
begin
  -- Dates leave out what went back to guests on other days: the next press finds it.
  perform look_again(p_outlet.id, case when coalesce(p_from, p_to) is null then 'infinity' else '-infinity' end::date);
  for v_part in
    with fees as materialized (
      select d.account, d.held_from, d.terms, jsonb_agg(to_jsonb(d)) as due, sum(d.asked) as charges
      from franchise_fees_due(p_outlet, p_billing_type, p_from, p_to, p_only_partners, p_only_home, p_until) d
      group by d.account, d.held_from, d.terms having bool_or(d.asked <> 0)
    )
    select o.account, o.is_holder, o.last_day, greatest(o.first_day, date_trunc('month', o.last_day::timestamp)::date) as last_from,
      coalesce(f.terms, franchise_terms(p_outlet)) as terms, coalesce(f.due, '[]') as due, coalesce(f.charges, 0) as charges,
      row_number() over (partition by o.account order by f.held_from desc nulls last) = 1 as is_last
    from (
      select *, business_day_of(p_outlet, lower(span)) as first_day,
        business_day_of(p_outlet, upper(span) - interval '1 microsecond') as last_day
      from accounts_over_time(p_outlet)
    ) o left join fees f on f.account = o.account
    where not o.is_own or not p_only_partners and is_own_store(p_outlet)
    -- Who had it for no whole day comes first.
    order by o.span, o.account, f.held_from nulls first
  loop
    if v_part.account is distinct from v_account then
      v_account := v_part.account;
      v_due := '[]';
      v_charges := 0;
    end if;
    -- A credit of earlier days goes on the next statement.
    v_due := v_due || v_part.due;
    v_charges := v_charges + v_part.charges;
    continue when not v_part.is_last and v_charges <= 0;
    v_bill := write_franchise_statement(p_outlet, v_account, p_billing_type, v_part.terms, v_due,
      -- An outlet that sells in other money gets the bill for its supplies by hand.
      p_has_supplies => v_part.is_last and not (p_only_home and v_part.is_holder),
      p_is_final => v_part.is_last and p_billing_type = 'combined' and p_from is null and p_to is null
        and (p_until is not null or not v_part.is_holder),
      p_from => coalesce(p_from, v_part.last_from), p_to => coalesce(p_to, v_part.last_day), p_tax_rate => p_tax_rate,
      p_rebate => case when not v_part.is_holder then 0 when v_part.is_last then v_rebate else least(v_rebate, v_charges) end,
      p_custom_items => case when v_part.is_last and v_part.is_holder and not p_only_home then p_custom_items end,
      p_notes => p_notes, p_id => p_id);
    v_is_even := v_is_even and (v_bill.id is not null or v_due = '[]');
    continue when v_bill.id is null;
    return next v_bill;
    if v_part.is_holder then v_rebate := v_rebate - least(v_rebate, v_charges); end if;
    v_due := '[]';
    v_charges := 0;
    p_id := null;
  end loop;
  if v_is_even then
    update franchise_accounts set agreed_until = date_trunc('month', business_day_of(p_outlet, now() - interval '1 day')::timestamp)
    where outlet_id = p_outlet.id and closed_at is null;
  end if;
end $$;

-- What waits until a statement takes it off: a head office has asked its outlet for more than is due. For all outlets of a head
-- office, or for one: who has it reads of no credit but his own.
drop function if exists franchise_credits(uuid);
create or replace function franchise_credits(p_restaurant_id uuid)
returns table (outlet_id uuid, amount numeric, of_former_partner boolean, former_partner text)
language plpgsql stable security definer set search_path = public, pg_temp set jit = off as $$
begin
  if not coalesce(p_restaurant_id in (select my_chains()) or has_restaurant_permission(p_restaurant_id, 'franchise_supply'), false) then
    raise exception 'This restaurant does not exist';
  end if;
  return query
    select o.id, -c.amount, not a.is_holder, former_partner(a) from restaurants o cross join lateral (
      select d.account, round_fee(sum(d.asked::float8 * (1 + coalesce(case when d.asked < 0 then d.asked_tax_rate end,
        (d.terms ->> 'fee_tax_percent')::numeric)::float8 / 100)), min(d.terms ->> 'hq_currency')) as amount
      from franchise_fees_due(o, 'combined', null, null, true, false) d group by d.account
    ) c join franchise_accounts a on a.id = c.account and (o.id <> p_restaurant_id or a.is_holder)
    where p_restaurant_id in (o.id, o.parent_franchise_id) and o.parent_franchise_id is not null and c.amount < 0
      and exists (select from franchise_invoices i where i.franchisee_id = o.id and i.franchisor_id = o.parent_franchise_id);
end $$;
grant execute on function franchise_credits to authenticated;

-- One bill by hand. Dates only narrow it. The page makes the statement's id: sent again after a lost answer, it finds the
-- statement. Where terms changed within its days there is one for each, and the first bears the id.
create or replace function issue_franchise_statement(p_outlet_id uuid, p_billing_type text, p_period_start date default null,
  p_period_end date default null, p_tax_rate numeric default null, p_rebate numeric default 0, p_custom_items jsonb default '[]',
  p_notes text default null, p_id uuid default null) returns franchise_invoices
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants := require_outlet(p_outlet_id);
  v_currency text := (select currency from restaurants where id = v_outlet.parent_franchise_id);
  v_is_abroad boolean := v_outlet.currency <> v_currency and p_billing_type in ('combined', 'royalty_only', 'marketing_fund');
  v_bill franchise_invoices;
begin
  select * into v_bill from franchise_invoices where id = p_id;
  if found then
    if v_bill.franchisee_id is distinct from p_outlet_id then raise exception 'This record does not exist' using errcode = 'P0002'; end if;
    return v_bill;
  end if;
  if p_period_end < p_period_start then raise exception 'The period ends before it begins'; end if;
  if p_tax_rate not between 0 and 100 then raise exception 'A tax rate is between 0 and 100 percent'; end if;
  if p_rebate < 0 then raise exception 'A rebate cannot be below zero'; end if;
  perform refuse_fractions(v_outlet.parent_franchise_id, variadic
    array(select (line ->> 'amount')::numeric from jsonb_array_elements(p_custom_items) line) || p_rebate);
  select * into v_bill from write_franchise_statements(v_outlet, p_billing_type, p_period_start, p_period_end, p_tax_rate, p_rebate,
    p_custom_items, p_notes, p_id, false, v_is_abroad) limit 1;
  if v_bill.id is null then
    -- Bills are in the head office's currency, and nobody here knows what another one is worth that day.
    if v_is_abroad then
      raise exception '% sells in %: bill its share of sales as a custom charge in %', v_outlet.name, v_outlet.currency, v_currency;
    end if;
    raise exception '%', case p_billing_type when 'custom' then 'Enter the amount of this charge'
      when 'supply_orders' then 'No supply order of this outlet is open for a bill'
      else 'Nothing is due: these days are billed already, or not over yet' end;
  end if;
  return v_bill;
end $$;

-- The monthly press: every franchisee, for all days that no statement has yet. `next` names the outlet after which the next
-- call goes on: so what is done stays done, however large the chain. A page that says where it is (`p_after`, at first an id of
-- zeros) gets its answer soon, and tills have their turn in between; one of the version before presses again. Pressed again,
-- or on two devices at once, it finds nothing left.
drop function if exists issue_monthly_statements(uuid);
create or replace function issue_monthly_statements(p_franchisor_id uuid, p_after uuid default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_hq restaurants := require_head_office(p_franchisor_id);
  v_until constant timestamptz := clock_timestamp() + case when p_after is null then interval '15 seconds' else interval '0.2 seconds' end;
  v_id uuid;
  v_outlet restaurants;
  v_done uuid := p_after;
  v_next uuid;
  v_bills integer;
  v_issued integer := 0;
  v_abroad integer := 0;
  v_settled integer := 0;
  v_failed jsonb := '[]';
begin
  for v_id in select id from restaurants where parent_franchise_id = p_franchisor_id and (p_after is null or id > p_after) order by id loop
    if clock_timestamp() > v_until then
      v_next := v_done;
      exit;
    end if;
    v_done := v_id;
    select * into v_outlet from restaurants where id = v_id for no key update;
    continue when v_outlet.parent_franchise_id is distinct from p_franchisor_id;
    begin
      select count(*) into v_bills from write_franchise_statements(v_outlet, 'combined',
        p_notes => 'Monthly Combined Royalty, Ad-Fund & Supply Statement', p_only_home => v_outlet.currency <> v_hq.currency);
    exception
      -- These are tried again at once.
      when deadlock_detected or serialization_failure or lock_not_available then raise;
      -- What is wrong at one outlet keeps no other from its bill.
      when others then
        v_failed := v_failed || jsonb_build_object('outlet', v_outlet.name, 'why', sqlerrm);
        continue;
    end;
    if v_bills > 0 then v_issued := v_issued + 1; end if;
    continue when is_own_store(v_outlet);
    if v_outlet.currency <> v_hq.currency then
      v_abroad := v_abroad + 1;
    elsif v_bills = 0 then
      v_settled := v_settled + 1;
    end if;
  end loop;
  return jsonb_strip_nulls(jsonb_build_object('issued', v_issued, 'up_to_date', v_settled, 'abroad', v_abroad, 'next', v_next,
    'failed', nullif(v_failed, '[]')));
end $$;

create or replace function bill_franchise_supply_order(p_order_id uuid) returns franchise_invoices
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order franchise_supply_orders;
  v_today date := (now() at time zone 'UTC')::date;
  v_base numeric;
  v_bill franchise_invoices;
begin
  select * into v_order from franchise_supply_orders where id = p_order_id for update;
  if not found or not coalesce(may_run_chain(v_order.franchisor_id), false) then raise exception 'This order does not exist'; end if;
  if v_order.status = 'cancelled' then raise exception 'A cancelled order can''t be billed'; end if;
  if v_order.invoice_id is not null then raise exception 'This order was billed already'; end if;
  select round(v_order.subtotal, digits), round(v_order.tax_total, digits), round(v_order.grand_total, digits)
  into v_order.subtotal, v_order.tax_total, v_order.grand_total
  from (select money_digits(currency) as digits from restaurants where id = v_order.franchisor_id) hq;
  v_base := coalesce(nullif(v_order.subtotal, 0), v_order.grand_total, 0);
  insert into franchise_invoices (invoice_number, franchisor_id, franchisee_id, account_id, billing_type,
    period_start, period_end, supply_orders_amount, subtotal, tax_rate, tax_amount, total_amount, status, due_date, notes)
  select next_franchise_invoice_number(v_order.franchisor_id, coalesce(r.franchise_code, 'OUT')), v_order.franchisor_id,
    v_order.franchisee_id, v_order.account_id, 'supply_orders', date_trunc('month', v_today)::date, v_today, v_base, v_base,
    -- Of rounded sums comes 8.87 where each item was sold with 8.875.
    case when v_base = 0 then 5 else coalesce(
      (select min(tax_rate) from franchise_supply_order_items where supply_order_id = p_order_id having count(distinct tax_rate) = 1),
      round(v_order.tax_total / v_base * 100, 2)) end, v_order.tax_total,
    coalesce(nullif(v_order.grand_total, 0), v_base + v_order.tax_total), 'issued', statement_due_date(r),
    'Generated from Supply/Asset Order ' || v_order.po_number
  from restaurants r where r.id = v_order.franchisee_id
  returning * into v_bill;
  update franchise_supply_orders set invoice_id = v_bill.id, payment_status = 'invoiced' where id = p_order_id;
  return v_bill;
end $$;

-- An outlet that has left gets no next statement which could take the days and supplies of a cancelled one: that one is
-- written again as it was, once. `p_id` is made by the page, as above.
create or replace function renew_franchise_statement(p_invoice_id uuid, p_id uuid default null) returns franchise_invoices
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_old franchise_invoices;
  v_new franchise_invoices;
  v_other text;
begin
  select * into v_old from franchise_invoices where id = p_invoice_id for update;
  if not found or not coalesce(may_run_chain(v_old.franchisor_id), false) then raise exception 'This statement does not exist'; end if;
  select * into v_new from franchise_invoices where id = p_id and franchisor_id = v_old.franchisor_id;
  if found then return v_new; end if;
  if not v_old.is_renewable then
    raise exception '%', case when v_old.status = 'cancelled' then 'Another statement has taken these days and supplies, or the next one will'
      else 'Only a cancelled statement is written again' end;
  end if;
  perform look_again(v_old.franchisee_id, (select min(month) from franchise_billed where invoice_id = v_old.id));
  -- The month in which an outlet has come back is paid once: what this one left of it, the next has asked for.
  select i.invoice_number into v_other from franchise_billed old
  join franchise_billed b on b.fee = old.fee and b.month = old.month and b.asked > b.earned
  join franchise_invoices i on i.id = b.invoice_id and i.status <> 'cancelled' and i.created_at > v_old.cancelled_at
  where old.invoice_id = v_old.id and old.asked > old.earned and i.account_id <> v_old.account_id
    and i.franchisee_id = v_old.franchisee_id and i.franchisor_id = v_old.franchisor_id limit 1;
  if found then
    raise exception '% has asked for the same month. Cancel it first, write this one again, and bill the outlet after that.', v_other;
  end if;
  v_new := v_old;
  v_new.cancelled_at := null;
  v_new.id := coalesce(p_id, gen_random_uuid());
  v_new.is_renewable := false;
  v_new.invoice_number := next_franchise_invoice_number(v_old.franchisor_id, to_char(v_old.period_end, 'YYYY'));
  v_new.status := case when v_old.total_amount = 0 then 'paid' else 'issued' end;
  -- As many days as it was given then: with the chain the outlet has left its terms. A credit note has none.
  v_new.due_date := case when v_old.total_amount >= 0 then (now() at time zone 'UTC')::date
    + coalesce(v_old.due_date - (v_old.created_at at time zone 'UTC')::date, 10) end;
  v_new.created_at := clock_timestamp();
  perform set_config('chain.writes_terms', 'yes', true);
  insert into franchise_invoices select v_new.* returning * into v_new;
  perform set_config('chain.writes_terms', '', true);
  insert into franchise_billed (invoice_id, fee, month, span, earned, asked)
  select v_new.id, fee, month, span, earned, asked from franchise_billed where invoice_id = v_old.id;
  update franchise_supply_orders set invoice_id = v_new.id, payment_status = 'invoiced' where invoice_id = v_old.id;
  update franchise_invoices set is_renewable = false where id = v_old.id;
  return v_new;
end $$;
grant execute on function renew_franchise_statement to authenticated;

-- Paid by whichever side says so, until the head office finds that nothing came. The supplies on the bill go with it, and
-- a cancelled bill leaves them to the next.
create or replace function settle_franchise_invoice() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if new.status = 'cancelled' then
    perform look_again(new.franchisee_id, (select min(month) from franchise_billed where invoice_id = new.id));
  end if;
  update franchise_supply_orders set invoice_id = case when new.status <> 'cancelled' or new.is_renewable then invoice_id end,
    payment_status = case new.status when 'paid' then 'paid' when 'cancelled' then 'unbilled' else 'invoiced' end
  where invoice_id = new.id;
  return null;
end $$;
create or replace trigger settle_supplies after update of status on franchise_invoices
  for each row when (new.status <> old.status and old.status || new.status ~ 'paid|cancelled')
  execute function settle_franchise_invoice();

create or replace function is_open_account(p_account uuid) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select exists (select from franchise_accounts where id = p_account and closed_at is null)
$$;
grant execute on function is_open_account to authenticated;
create or replace function guard_franchise_invoice_state() returns trigger language plpgsql as $$
begin
  if is_client_write() and new.status is distinct from old.status then
    if old.status = 'cancelled' or old.status = 'paid' and not (has_restaurant_permission(new.franchisor_id, 'franchise_hq')
      and (new.status = 'issued' or new.status = 'cancelled' and old.total_amount = 0)) then
      raise exception 'This statement is settled already';
    end if;
    -- A credit note is paid by the head office.
    if (new.status <> 'paid' or new.total_amount < 0) and not has_restaurant_permission(new.franchisor_id, 'franchise_hq') then
      raise exception 'Only the head office can change this' using errcode = '42501';
    end if;
  end if;
  if new.status = 'cancelled' and old.status <> 'cancelled' then
    new.is_renewable := not is_open_account(new.account_id);
    new.cancelled_at := now();
  elsif is_client_write() then
    new.is_renewable := old.is_renewable;
  end if;
  return new;
end $$;
create or replace trigger guard_state before update on franchise_invoices
  for each row execute function guard_franchise_invoice_state();

-- Audits and findings ----------------------------------------------------------------------------------------------

create or replace function audit_grade(p_score integer) returns text language sql immutable as $$
  select case when p_score >= 90 then 'excellent' when p_score >= 75 then 'passed'
    when p_score >= 60 then 'needs_improvement' else 'critical' end
$$;

-- An audit with all its findings, or nothing. Each finding: category, severity, title, action, due_date.
create or replace function record_franchise_audit(p_outlet_id uuid, p_audit_type text, p_auditor_name text,
  p_scores numeric[], p_findings text, p_next_reaudit_date date, p_parent_audit_id uuid, p_actions jsonb)
returns franchise_audits language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants;
  v_parent franchise_audits;
  v_audit franchise_audits;
  v_overall integer := floor((p_scores[1] + p_scores[2] + p_scores[3] + p_scores[4]) / 4 + 0.5);
  v_actions jsonb := coalesce((select jsonb_agg(line) from jsonb_array_elements(p_actions) line
    where btrim(coalesce(line ->> 'title', '')) <> ''), '[]');
begin
  select * into v_outlet from restaurants where id = p_outlet_id;
  if v_outlet.parent_franchise_id is null or not coalesce(may_lead_chain(v_outlet.parent_franchise_id), false) then
    raise exception 'This outlet does not exist';
  end if;
  if p_parent_audit_id is not null then
    select * into v_parent from franchise_audits where id = p_parent_audit_id and franchisee_id = p_outlet_id for update;
    if not found then raise exception 'This audit does not exist'; end if;
    if exists (select from franchise_audits where parent_audit_id = p_parent_audit_id) then
      raise exception 'This audit was followed up already';
    end if;
  end if;
  insert into franchise_audits (franchisor_id, franchisee_id, parent_audit_id, audit_round, audit_type, audit_date,
    auditor_name, food_bom_score, packaging_brand_score, hygiene_safety_score, service_speed_score, overall_score, status,
    resolution_status, next_reaudit_date, findings)
  values (v_outlet.parent_franchise_id, p_outlet_id, p_parent_audit_id, coalesce(v_parent.audit_round, 0) + 1, p_audit_type,
    (now() at time zone 'UTC')::date, coalesce(nullif(btrim(p_auditor_name), ''), 'HQ QA Auditor'), p_scores[1], p_scores[2],
    p_scores[3], p_scores[4], v_overall, audit_grade(v_overall),
    case when v_actions = '[]' then 'closed' else 'open_capa' end, p_next_reaudit_date, nullif(btrim(p_findings), ''))
  returning * into v_audit;
  insert into franchise_audit_actions (audit_id, franchisor_id, franchisee_id, category, severity, finding_title,
    corrective_action_required, due_date)
  select v_audit.id, v_audit.franchisor_id, p_outlet_id, line ->> 'category', line ->> 'severity', btrim(line ->> 'title'),
    coalesce(nullif(btrim(line ->> 'action'), ''), 'Submit corrective action & photo proof'), (nullif(line ->> 'due_date', ''))::date
  from jsonb_array_elements(v_actions) line;
  update franchise_audits set resolution_status = 'reaudited_closed' where id = p_parent_audit_id;
  return v_audit;
end $$;

-- The outlet answers, the head office decides, and a verified finding stays closed. The audit follows its findings.
create or replace function guard_audit_action() returns trigger language plpgsql as $$
begin
  if is_client_write() and new.status is distinct from old.status then
    if old.status = 'hq_verified' then raise exception 'This finding is verified and closed'; end if;
    if new.status <> 'outlet_resolved' and new.franchisor_id not in (select my_chains()) then
      raise exception 'Only the head office verifies a finding' using errcode = '42501';
    end if;
  end if;
  new.updated_at := now();
  return new;
end $$;
create or replace trigger guard_state before update on franchise_audit_actions
  for each row execute function guard_audit_action();

create or replace function follow_audit_actions() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from franchise_audits where id = new.audit_id for update;
  update franchise_audits a set resolution_status = case when exists (
    select from franchise_audit_actions x where x.audit_id = a.id and x.status <> 'hq_verified') then 'open_capa' else 'ready_for_reaudit' end
  where a.id = new.audit_id;
  return null;
end $$;
create or replace trigger follow_actions after update of status on franchise_audit_actions for each row
  when (new.status in ('hq_verified', 'reopened') and new.status <> old.status) execute function follow_audit_actions();

-- A guest's complaint becomes a finding, once.
create or replace function escalate_franchise_review(p_review_id uuid) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_review feedback;
  v_outlet restaurants;
  v_audit uuid;
  v_action uuid;
begin
  select * into v_review from feedback where id = p_review_id for update;
  select * into v_outlet from restaurants where id = v_review.restaurant_id;
  if v_outlet.parent_franchise_id is null or not coalesce(may_lead_chain(v_outlet.parent_franchise_id), false) then
    raise exception 'This review does not exist';
  end if;
  if v_review.escalated_to_audit then raise exception 'This review was escalated already'; end if;
  -- What its former chain has looked at, nobody can close any more.
  select id into v_audit from franchise_audits where franchisee_id = v_outlet.id and franchisor_id = v_outlet.parent_franchise_id
  order by audit_date desc, created_at desc limit 1;
  if not found then
    insert into franchise_audits (franchisor_id, franchisee_id, audit_type, audit_date, auditor_name, food_bom_score,
      packaging_brand_score, hygiene_safety_score, service_speed_score, overall_score, status, resolution_status, findings)
    values (v_outlet.parent_franchise_id, v_outlet.id, 'mystery_shopper', (now() at time zone 'UTC')::date,
      'Guest Feedback Escalation', 70, 70, 75, 70, 71, 'needs_improvement', 'open_capa',
      format('Triggered from %s★ guest review: "%s"', v_review.rating, coalesce(v_review.comment, '')))
    returning id into v_audit;
  end if;
  insert into franchise_audit_actions (audit_id, franchisor_id, franchisee_id, category, severity, finding_title,
    corrective_action_required, due_date)
  values (v_audit, v_outlet.parent_franchise_id, v_outlet.id, 'packaging_brand',
    case when v_review.rating <= 2 then 'critical' else 'major' end,
    format('Guest %s★ Escalation: %s', v_review.rating,
      left(coalesce(nullif(btrim(v_review.comment), ''), 'Service / Quality issue'), 80)),
    'Investigate shift root cause, retrain crew on SOP, and submit resolution to HQ.', (now() at time zone 'UTC')::date + 5)
  returning id into v_action;
  update feedback set escalated_to_audit = true where id = p_review_id;
  return v_action;
end $$;

create or replace function save_review_hq_note(p_review_id uuid, p_note text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update feedback f set hq_note = nullif(left(btrim(p_note), 2000), '') from restaurants o
  where f.id = p_review_id and o.id = f.restaurant_id and o.parent_franchise_id in (select my_chains());
  if not found then raise exception 'This review does not exist'; end if;
end $$;

-- A decision on a ticket stands.
create or replace function guard_franchise_ticket() returns trigger language plpgsql as $$
begin
  if is_client_write() and old.status in ('approved_resolved', 'rejected') and new.status is distinct from old.status then
    raise exception 'This request was decided already';
  end if;
  new.updated_at := now();
  return new;
end $$;
create or replace trigger guard_state before update on franchise_support_tickets
  for each row execute function guard_franchise_ticket();

grant execute on function deploy_franchise_pilot_rollout, measure_franchise_pilots,
  push_franchise_campaign_to_outlets, sync_franchise_loyalty_to_outlets, save_franchise_bom,
  issue_franchise_statement, issue_monthly_statements, bill_franchise_supply_order, record_franchise_audit,
  escalate_franchise_review, save_review_hq_note to authenticated;
