-- What outlets buy from their head office: ordered at its prices, on credit, and booked into their own stock once.

-- Orders come from the function below alone: prices, taxes and sums are the head office's.
revoke insert on franchise_supply_orders from authenticated;
revoke insert, update, delete on franchise_supply_order_items from authenticated;

-- An outlet that owes too much, or too long, still gets its food, but no machines.
create or replace function credit_hold(p_outlet restaurants) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(terms ->> 'ownership_model', 'FOFO') <> 'COCO' and coalesce(terms -> 'credit_hold_override', 'false') <> 'true'
    and (open > coalesce((terms ->> 'credit_limit')::numeric, 250000) or late > 0)
  from (select coalesce(p_outlet.franchise_policies, '{}') as terms) t, (
    select coalesce(sum(total_amount), 0) as open,
      count(*) filter (where status = 'overdue' or due_date < (now() at time zone 'UTC')::date) as late
    from franchise_invoices where franchisee_id = p_outlet.id and franchisor_id = p_outlet.parent_franchise_id
      and not of_former_partner and status not in ('paid', 'cancelled') and total_amount > 0) owed
$$;

-- `p_items` holds catalog_item_id and qty. The page makes the order's id: sent again after a lost answer, it is the same order.
create or replace function submit_franchise_supply_order(p_outlet_id uuid, p_order_id uuid, p_items jsonb,
  p_delivery_date date default null, p_notes text default null) returns franchise_supply_orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants;
  v_order franchise_supply_orders;
  v_digits integer;
begin
  perform require_permission(p_outlet_id, 'franchise_supply', 'Ordering from the head office requires a manager');
  perform refuse_unavailable(p_outlet_id, 'supplies', 'ordering supplies');
  select * into v_outlet from restaurants where id = p_outlet_id for no key update;
  if v_outlet.parent_franchise_id is null then raise exception 'This outlet has no head office'; end if;
  select * into v_order from franchise_supply_orders where id = p_order_id;
  if found then
    if v_order.franchisee_id <> p_outlet_id then raise exception 'This order does not exist'; end if;
    return v_order;
  end if;
  if jsonb_typeof(p_items) <> 'array' or jsonb_array_length(p_items) not between 1 and 500 then
    raise exception 'Put something into the cart first';
  end if;
  if exists (select from jsonb_to_recordset(p_items) w (catalog_item_id uuid, qty numeric)
    left join franchise_catalog_items i on i.id = w.catalog_item_id and i.franchisor_id = v_outlet.parent_franchise_id and i.active
    where i.id is null or w.qty is null or w.qty <= 0 or w.qty > 1000000) then
    raise exception 'Something in the cart can''t be ordered any more. Look at the catalog again.';
  end if;
  if credit_hold(v_outlet) and exists (select from jsonb_to_recordset(p_items) w (catalog_item_id uuid)
    join franchise_catalog_items i on i.id = w.catalog_item_id where i.category in ('equipment', 'store_asset', 'signage_it')) then
    raise exception '🔒 Credit Hold Active: Settle overdue HQ bills before ordering non-essential equipment or store assets. Core food & spice requisitions remain permitted.';
  end if;

  select money_digits(currency) into v_digits from restaurants where id = v_outlet.parent_franchise_id;
  insert into franchise_supply_orders (id, po_number, franchisor_id, franchisee_id, status, payment_status,
    requested_delivery_date, notes)
  values (p_order_id, format('FPO-%s-%s', coalesce(v_outlet.franchise_code, 'OUT'), 1000 + floor(random() * 9000)::integer),
    v_outlet.parent_franchise_id, p_outlet_id, 'submitted', 'unbilled', p_delivery_date, nullif(btrim(p_notes), ''));
  insert into franchise_supply_order_items (supply_order_id, catalog_item_id, sku, item_name, category, unit, qty, unit_price,
    tax_rate, line_subtotal, line_tax, line_total)
  select p_order_id, i.id, i.sku, i.name, i.category, i.unit, w.qty, i.transfer_price, i.tax_rate,
    round(w.qty * i.transfer_price, v_digits), round(w.qty * i.transfer_price * i.tax_rate / 100, v_digits),
    round(w.qty * i.transfer_price * (1 + i.tax_rate / 100), v_digits)
  from (select catalog_item_id, sum(qty) as qty from jsonb_to_recordset(p_items) l (catalog_item_id uuid, qty numeric) group by 1) w
  join franchise_catalog_items i on i.id = w.catalog_item_id;
  update franchise_supply_orders o set subtotal = sums.subtotal, tax_total = sums.tax, grand_total = sums.total
  from (select round(sum(qty * unit_price), v_digits) as subtotal, round(sum(qty * unit_price * tax_rate / 100), v_digits) as tax,
    round(sum(qty * unit_price * (1 + tax_rate / 100)), v_digits) as total from franchise_supply_order_items where supply_order_id = p_order_id) sums
  where o.id = p_order_id returning o.* into v_order;
  return v_order;
end $$;

-- What leaves for an outlet, with the lot of each line: `p_lots` holds them by the line's id. Whoever presses twice sends once.
create or replace function dispatch_franchise_supply_order(p_order_id uuid, p_carrier text default null,
  p_reference text default null, p_lots jsonb default '{}') returns franchise_supply_orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order franchise_supply_orders;
begin
  select * into v_order from franchise_supply_orders where id = p_order_id for update;
  if not found or not may_lead_chain(v_order.franchisor_id) then raise exception 'This order does not exist'; end if;
  if v_order.status = 'dispatched' then return v_order; end if;
  if v_order.status not in ('approved', 'preparing') then raise exception 'This order is % by now', v_order.status; end if;
  update franchise_supply_order_items set lot_number = nullif(left(btrim(p_lots ->> id::text), 60), '')
  where supply_order_id = p_order_id and p_lots ? id::text;
  update franchise_supply_orders set status = 'dispatched', dispatched_at = now(), updated_at = now(),
    vehicle_or_courier = nullif(btrim(p_carrier), ''), tracking_reference = nullif(btrim(p_reference), '')
  where id = p_order_id returning * into v_order;
  return v_order;
end $$;
grant execute on function dispatch_franchise_supply_order to authenticated;

-- Everything into the outlet's stock and the order delivered, or nothing; a second press finds it booked. An item that is
-- counted in another unit than it was bought in is converted, its cost, too. Where nothing tells how, tubs and kilograms
-- are two items of one name.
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
    select l.*, concat_ws(' ', c.pack_size_label, l.item_name) as described from franchise_supply_order_items l
    left join franchise_catalog_items c on c.id = l.catalog_item_id
    where l.supply_order_id = p_order_id and coalesce(l.category, '') not in ('store_asset', 'signage_it') order by lower(l.item_name), l.id
  loop
    select * into v_item from stock_items where restaurant_id = v_order.franchisee_id and lower(name) = lower(v_line.item_name)
      and pack_size(v_line.described, v_line.unit, unit) is not null
    order by active desc, id limit 1 for no key update;
    if not found then
      insert into stock_items (restaurant_id, name, unit, qty, min_qty, cost, category, active)
      values (v_order.franchisee_id, v_line.item_name, v_line.unit, 0, 5,
        case when v_is_same_money then v_line.unit_price else 0 end, 'HQ ' || coalesce(v_line.category, 'item'), true)
      returning * into v_item;
    end if;
    v_size := pack_size(v_line.described, v_line.unit, v_item.unit);
    -- An item that was taken off the list is in use again.
    update stock_items set active = true, qty = qty + v_line.qty * v_size,
      cost = case when v_is_same_money then round(v_line.unit_price / v_size, 4) else cost end where id = v_item.id;
    insert into stock_movements (restaurant_id, stock_item_id, delta, reason, note, created_by)
    values (v_order.franchisee_id, v_item.id, v_line.qty * v_size, 'purchase', 'Delivery ' || v_order.po_number, person_at_terminal());
  end loop;
  update franchise_supply_orders set status = 'delivered', delivered_at = coalesce(delivered_at, now()), synced_to_outlet_stock = true,
    updated_at = now() where id = p_order_id returning * into v_order;
  return v_order;
end $$;

-- The head office's credit rules, and nothing else of the outlet's terms: somebody may be changing those just now.
create or replace function patch_franchise_policies(p_outlet_id uuid, p_patch jsonb) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants := require_outlet(p_outlet_id);
begin
  if exists (select from jsonb_object_keys(p_patch) key where key not in ('credit_limit', 'payment_terms_days', 'credit_hold_override')) then
    raise exception 'Only credit rules are set here';
  end if;
  if coalesce((p_patch ->> 'credit_limit')::numeric, 0) < 0 or coalesce((p_patch ->> 'payment_terms_days')::numeric, 1) < 1 then
    raise exception 'Check the limit and the days';
  end if;
  update restaurants set franchise_policies = coalesce(v_outlet.franchise_policies, '{}') || p_patch where id = p_outlet_id;
end $$;

-- What a guest spent at one outlet of what another one sold: fee and credit follow from its kind. Who owes it, the head
-- office says, among its own outlets.
-- In the head office's money, as everything between it and its outlets. These can't read its row.
create or replace function net_of_clearing(p_franchisor uuid, p_gross numeric, p_fee_pct numeric) returns numeric
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform refuse_fractions(p_franchisor, p_gross);
  return round_money(p_gross * (1 - p_fee_pct / 100), p_franchisor);
end $$;
grant execute on function net_of_clearing to authenticated;
create or replace function price_clearing_entry() returns trigger language plpgsql as $$
begin
  if is_client_write() then
    if new.gross_amount is null or new.gross_amount <= 0 then raise exception 'Enter valid redemption amount'; end if;
    new.hq_clearing_fee_pct := case new.entry_type when 'gift_card_redemption' then 2 else 0 end;
    new.net_settlement_amount := net_of_clearing(new.franchisor_id, new.gross_amount, new.hq_clearing_fee_pct);
    if new.issuing_outlet_id <> new.redeeming_outlet_id and not (has_restaurant_permission(new.franchisor_id, 'franchise_hq')
      and exists (select from restaurants where id = new.issuing_outlet_id and parent_franchise_id = new.franchisor_id)) then
      raise exception 'Only the head office can charge another outlet' using errcode = '42501';
    end if;
  end if;
  return new;
end $$;
create or replace trigger price_entry before insert on franchise_clearing_ledger
  for each row execute function price_clearing_entry();

grant execute on function submit_franchise_supply_order, receive_franchise_supply_order, patch_franchise_policies
  to authenticated;
