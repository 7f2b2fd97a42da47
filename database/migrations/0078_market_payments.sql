-- What the markets' participants pay to the platform: one ledger, the platform's invoices, and payments by UPI to the
-- platform's own address, which an operator compares with the bank's statement.
--
-- Whoever sells something writes two functions for its kind of payment, and grants neither to clients:
--   price_market_purchase_<kind>(p_payload jsonb, p_buyer uuid) returns jsonb
--     checks it and answers {"amount_cents", "currency", "payload", "label"}: the payload with the prices of this moment
--     and, if it likes, what the operator reads about it.
--   complete_market_purchase_<kind>(p_payload jsonb, p_buyer uuid, p_payment jsonb) returns jsonb
--     completes it once, writes it to the ledger and answers what the buyer's page reads. What can't be completed
--     raises: the payment then waits at the operator's desk with that sentence.
-- What was paid already, or called off, raises PT409: that money is owed back to its payer.
-- `p_payment` has `provider`, `reference`, `request_id`, `amount_cents`, and `is_checked`, false while no operator has
-- looked at a typed reference. Hand it on to the ledger: record_market_transaction(…, p_payment || '{…}').
--
-- Locks come in this order: the payment request, what is bought, its invoice.

-- The ledger ------------------------------------------------------------------------------------

-- An invoice's number has no gaps: each year has one row, and whoever takes a number holds it.
create table if not exists platform_invoice_numbers (
  year integer primary key,
  last_number bigint not null
);
alter table platform_invoice_numbers enable row level security;
revoke all on platform_invoice_numbers from anon, authenticated;

create or replace function next_platform_invoice_no() returns text language sql as $$
  insert into platform_invoice_numbers as numbers (year, last_number) values (extract(year from now()), 1)
  on conflict (year) do update set last_number = numbers.last_number + 1
  returning format('INV-%s-%s', year, lpad(last_number::text, 5, '0'))
$$;

-- The name under which the platform's people know somebody: his business, or the restaurant he works at.
create or replace function market_business_name(p_user uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(
    (select business_name from grocery_sellers where user_id = p_user),
    (select r.name from memberships m join restaurants r on r.id = m.restaurant_id
     where m.user_id = p_user and m.active order by r.name limit 1))
$$;

-- Writes a payment to the ledger, once for each thing bought. `p_reference` names it: a listing's or a slot's id, an
-- order's number. `p_buyer` and `p_seller` are accounts. `p_details` is what `p_payment` holds, and further
-- `platform_fee_cents`, what the platform keeps (everything, if nothing is said), `payer_name` and `payer_restaurant`
-- where they are known better than from the account, `invoice_id` if an invoice is paid, and what else is worth
-- keeping. A fee that was paid without an invoice gets one. Answers the row's id.
create or replace function record_market_transaction(p_type text, p_amount_cents bigint, p_currency text, p_buyer uuid,
  p_seller uuid, p_reference text, p_details jsonb default '{}') returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := gen_random_uuid();
  v_fee bigint := coalesce((p_details ->> 'platform_fee_cents')::bigint, p_amount_cents);
begin
  insert into marketplace_transactions (id, transaction_no, transaction_type, reference_id, payer_user_id, payer_name,
    payer_restaurant, payer_client_id, seller_user_id, payment_provider, gateway_reference, request_id, is_checked, gross_amount_cents,
    platform_fee_cents, seller_net_cents, currency, status, metadata)
  values (v_id, 'TXN-' || upper(left(replace(v_id::text, '-', ''), 12)), p_type, p_reference, p_buyer,
    coalesce(nullif(p_details ->> 'payer_name', ''), (select full_name from profiles where id = p_buyer), 'Unknown'),
    coalesce(nullif(p_details ->> 'payer_restaurant', ''), market_business_name(p_buyer)),
    (buyers_restaurant(p_buyer)).client_id, p_seller,
    coalesce(nullif(p_details ->> 'provider', ''), 'upi'), nullif(p_details ->> 'reference', ''),
    (p_details ->> 'request_id')::uuid, coalesce((p_details ->> 'is_checked')::boolean, true), p_amount_cents, v_fee,
    p_amount_cents - v_fee, coalesce(p_currency, 'INR'),
    -- What belongs to a seller lies with the platform until it is paid out.
    case when p_amount_cents > v_fee and p_seller is not null then 'escrowed' else 'completed' end,
    coalesce(p_details, '{}') - '{provider,reference,request_id,is_checked,amount_cents,platform_fee_cents}'::text[]);
  if p_type in ('listing_fee_fixed', 'listing_fee_auction', 'ad_placement_fee') and not p_details ? 'invoice_id' then
    perform issue_platform_invoice(case p_type when 'ad_placement_fee' then p_type else 'listing_fee' end, p_buyer,
      p_amount_cents, p_currency, jsonb_build_object('transaction_id', v_id, 'reference_id', p_reference));
  end if;
  return v_id;
end $$;

-- How many purchases somebody may still make on his word. They keep goods and placements from others, and an operator has to
-- look for each. Once a payment of his was found he may have more under way. Accounts are made in no time, so those of one
-- company have a common share, too. Whoever asks holds the buyer until he has bought.
create or replace function purchases_left(p_buyer uuid) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_client uuid := (buyers_restaurant(p_buyer)).client_id;
begin
  perform pg_advisory_xact_lock(hashtextextended('buys on his word ' || p_buyer, 0));
  return (
    select least(
      case when bool_or(is_checked and payer_user_id = p_buyer) then 100 else 20 end
        -- A cart is one purchase, however many sellers have their part in it.
        - count(distinct created_at) filter (where is_waiting and payer_user_id = p_buyer),
      case when bool_or(is_checked) then 1000 else 100 end - count(distinct (payer_user_id, created_at)) filter (where is_waiting))
    from (
      select payer_user_id, created_at, is_checked, not is_checked and rejected_at is null as is_waiting
      from marketplace_transactions
      where (payer_user_id = p_buyer or payer_client_id = v_client) and gross_amount_cents > 0) bought);
end $$;

create or replace function refuse_more_purchases(p_left integer) returns void language plpgsql immutable as $$
begin
  if p_left <= 0 then
    raise exception 'The platform has yet to check your last payments. You can buy more once it has found them.';
  end if;
end $$;

-- Takes ordered goods from their sellers' stock, as far as there are any. Answers what is missing, by the product's id: what has
-- run out, and what its seller has taken out of his shop.
create or replace function take_off_shelf(p_items jsonb) returns jsonb language plpgsql as $$
declare
  v_missing jsonb;
begin
  perform from grocery_products where stock_qty is not null and id in
    (select (item ->> 'product_id')::uuid from jsonb_array_elements(p_items) item)
  order by id for no key update;
  with line as (
    select * from jsonb_to_recordset(p_items) as sold (product_id uuid, name text, unit text, quantity numeric)
  ), taken as (
    update grocery_products p set stock_qty = greatest(p.stock_qty - line.quantity, 0)
    from line where p.id = line.product_id and p.active and p.stock_qty is not null
  )
  select jsonb_object_agg(line.product_id, jsonb_build_object('name', line.name, 'unit', line.unit,
    'quantity', trim_scale(line.quantity - case when p.active then p.stock_qty else 0 end))) into v_missing
  from line left join grocery_products p on p.id = line.product_id
  where p.active is not true or p.stock_qty < line.quantity;
  return v_missing;
end $$;

-- Whoever types a reference has bought at once, and his seller is paid when an operator has found the money. Until then
-- the order says so: its goods may leave for nothing. If no money came, what hasn't left yet isn't sent; if it comes late,
-- it is.
create or replace function put_back_on_shelf(p_order grocery_orders) returns void language sql as $$
  update grocery_products p set stock_qty = p.stock_qty + greatest(taken, 0)
  from jsonb_to_recordset(p_order.items) as line (product_id uuid, name text, unit text, quantity numeric)
  -- What had run out was never taken off the shelf.
  cross join lateral (select line.quantity - coalesce(sum(quantity), 0) as taken
    from jsonb_to_recordset(p_order.flags -> 'missing') as short (name text, unit text, quantity numeric)
    where (short.name, short.unit) = (line.name, line.unit)) there
  where p.id = line.product_id and p.stock_qty is not null
$$;
create or replace function follow_order_payment() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order grocery_orders;
  v_is_refused boolean := new.rejected_at is not null;
  v_flags jsonb;
  v_missing jsonb;
begin
  select * into v_order from grocery_orders where order_no = new.reference_id for no key update;
  if not found then return null; end if;
  v_flags := v_order.flags - '{unchecked,unpaid}'::text[]
    || case when v_is_refused then '{"unpaid": true}' when new.is_checked then '{}' else '{"unchecked": true}' end::jsonb;
  if v_is_refused and v_order.status in ('confirmed', 'packed') then
    perform put_back_on_shelf(v_order);
    v_order.status := 'cancelled';
  elsif not v_is_refused and v_order.status = 'cancelled' and v_order.flags ? 'unpaid' then
    -- Somebody else may have bought them since.
    v_missing := take_off_shelf(v_order.items);
    v_flags := v_flags - 'missing' || case when v_missing is null then '{}' else jsonb_build_object('missing',
      (select jsonb_agg(v_missing -> (item ->> 'product_id')) from jsonb_array_elements(v_order.items) item
       where v_missing ? (item ->> 'product_id'))) end;
    v_order.status := 'confirmed';
  end if;
  update grocery_orders set flags = v_flags, status = v_order.status, updated_at = now(),
    payment_status = case when v_is_refused then 'unpaid' else 'paid' end
  where id = v_order.id;
  return null;
end $$;
create or replace trigger note_unchecked_payment after insert on marketplace_transactions
  for each row when (new.transaction_type = 'grocery_order' and not new.is_checked) execute function follow_order_payment();
create or replace trigger follow_order_payment after update of is_checked, rejected_at on marketplace_transactions
  for each row when (new.transaction_type = 'grocery_order'
    and (new.is_checked, new.rejected_at) is distinct from (old.is_checked, old.rejected_at))
  execute function follow_order_payment();
drop trigger if exists note_checked_payment on marketplace_transactions;
drop function if exists note_unchecked_payment();

-- Invoices --------------------------------------------------------------------------------------

-- Bills somebody. `p_details` may have `seller_id` (of daily goods), `period_start`, `period_end`, and `transaction_id`
-- or `payout_id` if it is paid already, by that payment or out of that payout; the rest stays with the invoice.
create or replace function issue_platform_invoice(p_kind text, p_payer uuid, p_amount_cents bigint, p_currency text,
  p_details jsonb default '{}') returns platform_invoices
language sql security definer set search_path = public, pg_temp as $$
  insert into platform_invoices (invoice_no, kind, payer_user_id, seller_id, amount_cents, currency, period_start,
    period_end, transaction_id, status, is_payment_checked, metadata)
  values (next_platform_invoice_no(), p_kind, p_payer, (p_details ->> 'seller_id')::uuid, p_amount_cents,
    coalesce(p_currency, 'INR'), (p_details ->> 'period_start')::date, (p_details ->> 'period_end')::date,
    (p_details ->> 'transaction_id')::uuid, case when p_details ?| '{transaction_id,payout_id}' then 'recorded_paid' else 'issued' end,
    is_payment_found((p_details ->> 'transaction_id')::uuid),
    jsonb_strip_nulls(jsonb_build_object('seller_name',
      coalesce(market_business_name(p_payer), (select full_name from profiles where id = p_payer))))
      || p_details - '{seller_id,period_start,period_end,transaction_id}'::text[])
  returning *
$$;

-- Whether somebody has found the money of a payment. True for what was settled without one.
create or replace function is_payment_found(p_transaction uuid) returns boolean language sql stable as $$
  select coalesce((select is_checked from marketplace_transactions where id = p_transaction), true)
$$;

create or replace function record_invoice_payment(p_invoice platform_invoices, p_payment jsonb) returns uuid language sql as $$
  select record_market_transaction(
    case p_invoice.kind when 'seller_monthly_fee' then 'subscription_fee' when 'listing_fee' then 'listing_fee_' || coalesce(p_invoice.metadata ->> 'listing_type', 'fixed')
      when 'auction_final_value' then 'auction_settlement' when 'ad_placement_fee' then 'ad_placement_fee' else 'other' end,
    p_invoice.amount_cents, p_invoice.currency, p_invoice.payer_user_id, null,
    coalesce(p_invoice.metadata ->> 'reference_id', p_invoice.invoice_no), p_payment || jsonb_build_object(
      'invoice_id', p_invoice.id, 'invoice_kind', p_invoice.kind)
      -- What a seller returns has gone to the buyer: the platform earns nothing by it.
      || case p_invoice.kind when 'payout_return' then '{"platform_fee_cents": 0}' else '{}' end::jsonb)
$$;

-- However an invoice is paid, also by an operator who ticks it off by hand, the ledger knows of it, once.
create or replace function settle_platform_invoice() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- A payment that never came is taken out again. Clients write the status alone.
  if old.status <> 'issued' and not (new.status = 'issued' and old.transaction_id is not null and new.transaction_id is null) then
    raise exception 'Invoice % isn''t due any more', old.invoice_no;
  end if;
  if new.status = 'recorded_paid' and new.transaction_id is null then
    new.transaction_id := record_invoice_payment(new, '{"provider": "manual"}');
  end if;
  new.is_payment_checked := is_payment_found(new.transaction_id);
  new.updated_at := now();
  return new;
end $$;
create or replace trigger trg_platform_invoices_settle before update of status on platform_invoices
  for each row when (old.status is distinct from new.status) execute function settle_platform_invoice();

-- An invoice counts as income once the money for it was found.
create or replace function check_paid_invoice() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update platform_invoices set is_payment_checked = new.is_checked, updated_at = now() where transaction_id = new.id;
  return null;
end $$;
create or replace trigger check_paid_invoice after update of is_checked on marketplace_transactions
  for each row when (new.is_checked <> old.is_checked) execute function check_paid_invoice();

-- Marks an invoice that is due as paid. With `transaction_id` in `p_payment` it was settled by a payment that the
-- ledger has already, such as a fee that was kept from an auction's price.
create or replace function pay_platform_invoice(p_invoice uuid, p_payment jsonb) returns platform_invoices
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_invoice platform_invoices;
begin
  select * into v_invoice from platform_invoices where id = p_invoice for update;
  if not found then raise exception 'This invoice does not exist'; end if;
  if v_invoice.status <> 'issued' then
    raise exception 'Invoice % isn''t due any more', v_invoice.invoice_no using errcode = 'PT409';
  end if;
  update platform_invoices set status = 'recorded_paid',
    transaction_id = coalesce((p_payment ->> 'transaction_id')::uuid, record_invoice_payment(v_invoice, p_payment))
  where id = p_invoice returning * into v_invoice;
  return v_invoice;
end $$;

create or replace function price_market_purchase_seller_invoice(p_payload jsonb, p_buyer uuid) returns jsonb
language plpgsql stable as $$
declare
  v_invoice platform_invoices;
begin
  select * into v_invoice from platform_invoices
  where id::text = p_payload ->> 'invoice_id' and payer_user_id = p_buyer;
  if not found then raise exception 'This invoice does not exist'; end if;
  if v_invoice.status <> 'issued' then raise exception 'Invoice % isn''t due any more', v_invoice.invoice_no; end if;
  return jsonb_build_object('amount_cents', v_invoice.amount_cents, 'currency', v_invoice.currency,
    'payload', jsonb_build_object('invoice_id', v_invoice.id), 'label', 'Invoice ' || v_invoice.invoice_no);
end $$;

create or replace function complete_market_purchase_seller_invoice(p_payload jsonb, p_buyer uuid, p_payment jsonb)
returns jsonb language sql as $$
  select jsonb_build_object('invoice_id', id, 'invoice_no', invoice_no)
  from pay_platform_invoice((p_payload ->> 'invoice_id')::uuid, p_payment)
$$;

-- A participant's own invoices, newest first. A payout that goes back names its order.
do $$ begin
  if pg_get_function_result(to_regprocedure('get_my_invoices()')) not like '%order_no%' then drop function get_my_invoices(); end if;
end $$;
create or replace function get_my_invoices()
returns table (id uuid, invoice_no text, kind text, period_start date, period_end date, created_at timestamptz,
  amount_cents bigint, currency text, status text, order_no text)
language sql stable security definer set search_path = public, pg_temp as $$
  select i.id, i.invoice_no, i.kind, i.period_start, i.period_end, i.created_at, i.amount_cents, coalesce(i.currency, 'INR'),
    i.status, i.metadata ->> 'order_no'
  from platform_invoices i where i.payer_user_id = own_id() order by i.created_at desc, i.invoice_no desc
$$;

create or replace function seller_pay_invoice(p_invoice_id uuid) returns platform_invoices
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_invoice platform_invoices;
begin
  perform require_own_terminal();
  select * into v_invoice from platform_invoices where id = p_invoice_id and payer_user_id = auth.uid();
  if not found then raise exception 'This invoice does not exist'; end if;
  if v_invoice.amount_cents > 0 then perform refuse_more_purchases(purchases_left(auth.uid())); end if;
  -- Where the platform takes money, a debtor's word alone settles nothing.
  if v_invoice.amount_cents > 0 and v_invoice.currency = 'INR' and (platform_upi_payee()).enabled then
    raise exception 'Please pay this invoice by UPI';
  end if;
  return pay_platform_invoice(p_invoice_id,
    jsonb_build_object('provider', 'manual', 'is_checked', v_invoice.amount_cents = 0));
end $$;

-- Paying by UPI ---------------------------------------------------------------------------------

-- A `case` of statements: a kind's functions are looked up only when it is bought.
create or replace function price_market_purchase(p_kind text, p_payload jsonb, p_buyer uuid) returns jsonb
language plpgsql as $$
begin
  case p_kind
    when 'grocery_cart' then return price_market_purchase_grocery_cart(p_payload, p_buyer);
    when 'ad_placement_fee' then return price_market_purchase_ad_placement_fee(p_payload, p_buyer);
    when 'listing_fee_fixed', 'listing_fee_auction' then
      return price_market_purchase_listing_fee(p_payload || jsonb_build_object('kind', p_kind), p_buyer);
    when 'auction_settlement' then return price_market_purchase_auction_settlement(p_payload, p_buyer);
    when 'seller_invoice' then return price_market_purchase_seller_invoice(p_payload, p_buyer);
    else raise exception 'Nothing of this kind is for sale';
  end case;
end $$;

create or replace function complete_market_purchase(p_kind text, p_payload jsonb, p_buyer uuid, p_payment jsonb) returns jsonb
language plpgsql as $$
begin
  case p_kind
    when 'grocery_cart' then return complete_market_purchase_grocery_cart(p_payload, p_buyer, p_payment);
    when 'ad_placement_fee' then return complete_market_purchase_ad_placement_fee(p_payload, p_buyer, p_payment);
    when 'listing_fee_fixed', 'listing_fee_auction' then
      return complete_market_purchase_listing_fee(p_payload || jsonb_build_object('kind', p_kind), p_buyer, p_payment);
    when 'auction_settlement' then return complete_market_purchase_auction_settlement(p_payload, p_buyer, p_payment);
    when 'seller_invoice' then return complete_market_purchase_seller_invoice(p_payload, p_buyer, p_payment);
  end case;
end $$;

-- What a payment is for: somebody who opens another code for it pays for the same.
create or replace function paid_thing(p_payload jsonb) returns text language sql immutable as $$
  select coalesce(p_payload ->> 'checkout_id', p_payload ->> 'invoice_id', p_payload ->> 'purchase_id', p_payload ->> 'listing_id')
$$;

-- The caller's last code for the same that nobody has decided about. He may have paid with it, left the page and come back.
create or replace function open_market_payment(p_payload jsonb) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('request_ref', request_ref, 'amount_cents', amount_cents, 'currency', currency, 'created_at', created_at,
    'is_announced', customer_marked_paid or utr_number is not null)
  from manual_upi_payment_requests
  where payer_user_id = auth.uid() and status = 'pending' and paid_thing(payload) = paid_thing(p_payload)
  order by customer_marked_paid or utr_number is not null desc, created_at desc limit 1
$$;

create or replace function create_manual_upi_payment_request(p_kind text, p_payload jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_payee platform_manual_upi;
  v_price jsonb;
  v_request manual_upi_payment_requests;
  v_open jsonb;
begin
  perform require_own_terminal();
  if auth.uid() is null then raise exception 'Please sign in first' using errcode = '42501'; end if;
  perform refuse_in_maintenance();
  if jsonb_typeof(p_payload) is distinct from 'object' or length(p_payload::text) > 100000 then
    raise exception 'This purchase can''t be read';
  end if;
  v_payee := platform_upi_payee();
  if v_payee.enabled is not true then raise exception 'Paying by UPI QR is switched off at the moment'; end if;
  if (select count(*) from manual_upi_payment_requests
      where payer_user_id = auth.uid() and created_at > now() - interval '1 hour') >= 100 then
    raise exception 'You have opened many payments. Please wait an hour, or finish one of them.';
  end if;

  v_price := price_market_purchase(p_kind, p_payload, auth.uid());
  if (v_price ->> 'amount_cents')::bigint <= 0 then raise exception 'There is nothing to pay'; end if;
  -- An app that reads 500 euros as 500 rupees would pay a hundredth.
  if v_price ->> 'currency' <> 'INR' then raise exception 'UPI pays in rupees only. Please choose another way to pay.'; end if;
  -- Checkouts that nobody finished leave the operator's desk after a week.
  update manual_upi_payment_requests set status = 'cancelled', error_message = 'Nobody paid within a week'
  where id in (select id from manual_upi_payment_requests where status = 'pending' and not customer_marked_paid
    and utr_number is null and created_at < now() - interval '7 days' limit 100 for update skip locked);

  v_open := open_market_payment(coalesce(v_price -> 'payload', p_payload));
  v_request.id := gen_random_uuid();
  insert into manual_upi_payment_requests (id, request_ref, kind, payload, item_label, reference_id, payer_user_id,
    amount_cents, currency, upi_vpa, upi_merchant_name)
  values (v_request.id, 'UPI-' || upper(left(replace(v_request.id::text, '-', ''), 10)), p_kind,
    coalesce(v_price -> 'payload', p_payload), v_price ->> 'label',
    coalesce(v_price #>> '{payload,invoice_id}', v_price #>> '{payload,listing_id}', v_price #>> '{payload,slot_id}'), auth.uid(),
    (v_price ->> 'amount_cents')::bigint, coalesce(v_price ->> 'currency', 'INR'), v_payee.vpa,
    coalesce(v_payee.merchant_name, 'Dizodad'))
  returning * into v_request;

  return jsonb_build_object('request_id', v_request.id, 'request_ref', v_request.request_ref, 'open_payment', v_open,
    'amount_cents', v_request.amount_cents, 'currency', v_request.currency, 'upi_vpa', v_request.upi_vpa,
    'upi_merchant_name', v_request.upi_merchant_name,
    'upi_uri', 'upi://pay?pa=' || url_encode(v_request.upi_vpa) || '&pn=' || url_encode(v_request.upi_merchant_name)
      || '&am=' || to_char(v_request.amount_cents / 100.0, 'FM999999999999990.00') || '&cu=' || v_request.currency
      || '&tr=' || v_request.request_ref || '&tn=' || v_request.request_ref
      || case when v_payee.mcc <> '' then '&mc=' || url_encode(v_payee.mcc) else '' end);
end $$;

-- What the ledger has of the purchase that a payment is for, whoever of its codes, invoices and references brought it.
create or replace function payments_for_same(p_request manual_upi_payment_requests) returns setof marketplace_transactions
language sql stable as $$
  select t.* from marketplace_transactions t
  where p_request.kind = 'grocery_cart' and t.transaction_type = 'grocery_order' and t.reference_id in (select order_no
    from grocery_orders where checkout_group_id = (p_request.payload ->> 'checkout_id')::uuid and buyer_user_id = p_request.payer_user_id)
  union all
  select t.* from platform_invoices i join marketplace_transactions t on t.id = i.transaction_id
  where p_request.kind = 'seller_invoice' and i.id = (p_request.payload ->> 'invoice_id')::uuid
    and i.payer_user_id = p_request.payer_user_id
  union all
  select t.* from marketplace_transactions t
  where p_request.kind in ('listing_fee_fixed', 'listing_fee_auction', 'auction_settlement') and t.transaction_type = p_request.kind
    and t.reference_id = p_request.payload ->> 'listing_id' and t.payer_user_id = p_request.payer_user_id
  union all
  select t.* from ad_campaigns c join marketplace_transactions t on t.reference_id = c.id::text
  where p_request.kind = 'ad_placement_fee' and t.transaction_type = p_request.kind
    and c.purchase_id = (p_request.payload ->> 'purchase_id')::uuid and c.advertiser_user_id = p_request.payer_user_id
$$;

-- What the payer's page reads once another payment has bought what this one is for. A buyer's word alone is no payment.
create or replace function settled_otherwise(p_request manual_upi_payment_requests) returns jsonb language plpgsql stable as $$
begin
  return (
    select case p_request.kind when 'grocery_cart' then grocery_checkout_result((p_request.payload ->> 'checkout_id')::uuid)
      else coalesce((select result - 'relay_token' from manual_upi_payment_requests where id = t.request_id),
        jsonb_build_object('transaction_no', t.transaction_no)) end
    from payments_for_same(p_request) t
    where t.request_id is distinct from p_request.id and t.rejected_at is null and (t.is_checked or t.request_id is not null) limit 1);
end $$;

-- Who has bought on his word, or with a payment that was refused, has now paid for that. Answers nothing where there is no
-- such purchase, or where it cost something else.
create or replace function pay_for_recorded(p_request manual_upi_payment_requests, p_payment jsonb) returns jsonb
language plpgsql as $$
declare
  v_said uuid[];
  v_cents bigint;
  v_told text;
begin
  if p_request.kind = 'grocery_cart' then
    perform pg_advisory_xact_lock(hashtextextended(p_request.payload ->> 'checkout_id', 113));
  end if;
  select array_agg(t.id), sum(t.gross_amount_cents) into v_said, v_cents from payments_for_same(p_request) t
  -- The number of another transfer is worth a look of its own.
  where not t.is_checked and (t.request_id is null and t.gateway_reference is null or t.rejected_at is not null);
  if v_cents is distinct from p_request.amount_cents then return null; end if;
  update marketplace_transactions set request_id = p_request.id, gateway_reference = p_payment ->> 'reference',
    is_checked = (p_payment ->> 'is_checked')::boolean, rejected_at = null
  where id = any (v_said);
  if p_request.kind = 'grocery_cart' then
    return grocery_checkout_result((p_request.payload ->> 'checkout_id')::uuid);
  end if;
  if (p_payment ->> 'is_checked')::boolean then
    select tell_seller_of_payment(t, 'arrived') into v_told from marketplace_transactions t where id = any (v_said) limit 1;
  end if;
  return (select jsonb_strip_nulls(jsonb_build_object('transaction_no', transaction_no, 'listing_id', p_request.payload -> 'listing_id',
    'relay_token', v_told)) from marketplace_transactions where id = any (v_said) limit 1);
end $$;

-- Completes what a payment was made for, and marks the request as confirmed. Its caller has locked it. Where a payment was
-- refused that had bought something already, its invoice is what the money settles now.
create or replace function confirm_upi_payment(p_request manual_upi_payment_requests, p_utr text, p_mode text,
  p_notes text default null) returns jsonb
language plpgsql as $$
declare
  v_payment constant jsonb := jsonb_build_object('provider', coalesce(p_request.payload ->> 'provider', 'upi'), 'reference', coalesce(p_utr, p_request.request_ref),
    'request_id', p_request.id, 'amount_cents', p_request.amount_cents, 'is_checked', p_mode = 'admin_confirmed');
  v_owed uuid;
  v_result jsonb;
begin
  if p_request.status = 'rejected' then
    select id into v_owed from platform_invoices where payer_user_id = p_request.payer_user_id
      and metadata ->> 'request_id' = p_request.id::text;
  end if;
  if v_owed is null then
    v_result := coalesce(pay_for_recorded(p_request, v_payment),
      complete_market_purchase(p_request.kind, p_request.payload, p_request.payer_user_id, v_payment));
  else
    v_result := complete_market_purchase_seller_invoice(jsonb_build_object('invoice_id', v_owed), p_request.payer_user_id, v_payment);
  end if;
  update manual_upi_payment_requests set status = 'confirmed', utr_number = p_utr, verification_mode = p_mode,
    admin_notes = p_notes, error_message = null, result = v_result, confirmed_at = now(),
    checked_at = case p_mode when 'admin_confirmed' then now() end
  where id = p_request.id;
  -- His other codes for the same. Where he has said that he paid with them, too, an operator looks.
  update manual_upi_payment_requests set status = 'cancelled', error_message = 'Paid with another code'
  where id in (select id from manual_upi_payment_requests other where payer_user_id = p_request.payer_user_id and status = 'pending'
    and not customer_marked_paid and utr_number is null
    and exists (select from payments_for_same(other) bought where bought.request_id = p_request.id) order by id for update skip locked);
  return v_result;
end $$;

-- As many as he may buy on his word.
create or replace function may_announce_payment(p_payer uuid) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select (select count(*) from manual_upi_payment_requests where payer_user_id = p_payer and status = 'pending' and customer_marked_paid)
    < case when exists (select from marketplace_transactions where payer_user_id = p_payer and is_checked and gross_amount_cents > 0)
      then 100 else 20 end
$$;

-- The payer's side: asks how it stands, says that he has paid, or hands in the bank's number of his transfer. That
-- completes the purchase at once; sellers are paid when an operator has found the money.
create or replace function verify_manual_upi_payment_request(p_request_id uuid, p_utr_number text default null,
  p_mark_paid_notify boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_request manual_upi_payment_requests;
  v_utr text := nullif(regexp_replace(p_utr_number, '\s', '', 'g'), '');
  v_refusal text;
  v_constraint text;
  v_settled jsonb;
begin
  perform require_own_terminal();
  select * into v_request from manual_upi_payment_requests where id = p_request_id and payer_user_id = auth.uid();
  if not found then raise exception 'This payment does not exist'; end if;
  if v_request.status in ('pending', 'cancelled') and (v_utr is not null or p_mark_paid_notify) then
    select * into v_request from manual_upi_payment_requests where id = p_request_id for update;
    -- Nobody had waited for it any more, and it has been paid all the same.
    if v_request.status = 'cancelled' and v_request.owed_back_at is null then v_request.status := 'pending'; end if;
  end if;

  if v_request.status = 'pending' and v_utr is not null then
    v_refusal := case
      when (select sum(utr_attempts) from manual_upi_payment_requests
          where payer_user_id = auth.uid() and created_at > now() - interval '1 day') >= 10
        then 'Too many numbers were tried. Please request manual confirmation instead.'
      when purchases_left(auth.uid()) <= 0
        then 'The platform has yet to check your last payments. Please request manual confirmation instead.'
      when v_utr !~ '^[0-9]{12}$' then 'A UTR has exactly 12 digits. Your UPI app shows it with the payment.'
      when exists (select from manual_upi_payment_requests where utr_number = v_utr and id <> v_request.id
          and (status = 'confirmed' or owed_back_at is not null or payer_user_id is distinct from auth.uid()))
        -- Some checkouts take it as a note, without a request.
        or exists (select from marketplace_transactions where gateway_reference = v_utr and request_id is null)
        then 'This UTR was used for another payment'
    end;
    if v_refusal is null then
      begin
        perform confirm_upi_payment(v_request, v_utr, 'customer_utr');
      exception
        -- A deadlock is nobody's fault; the page asks again.
        when transaction_rollback then raise;
        when others then
          get stacked diagnostics v_constraint = constraint_name;
          if v_constraint = 'manual_upi_payment_requests_paid_utr_idx' then
            return jsonb_build_object('status', 'pending', 'utr_error', 'This UTR was used for another payment');
          end if;
          -- The money may well have arrived, so the operator sees the payment, its number and what went wrong.
          update manual_upi_payment_requests set customer_marked_paid = customer_marked_paid or may_announce_payment(auth.uid()),
            status = 'pending', utr_number = v_utr, error_message = sqlerrm
          where id = v_request.id;
          return jsonb_build_object('status', 'pending', 'utr_error', format('%s. The platform has been told of your payment.',
            case when sqlstate in ('P0001', 'PT409', '23514', '42501') then rtrim(sqlerrm, '.') else 'This purchase can''t be completed by itself' end));
      end;
    end if;
    if v_refusal is not null then
      -- An exception would forget the try.
      update manual_upi_payment_requests set utr_attempts = utr_attempts + 1 where id = v_request.id;
      return jsonb_build_object('status', 'pending', 'utr_error', v_refusal);
    end if;
    select * into v_request from manual_upi_payment_requests where id = p_request_id;
  end if;

  if v_request.status = 'pending' and p_mark_paid_notify and not v_request.customer_marked_paid then
    if not may_announce_payment(auth.uid()) then
      raise exception 'The platform has yet to check the payments that you have announced. It will look for this one, too.';
    end if;
    update manual_upi_payment_requests set customer_marked_paid = true, status = 'pending',
      error_message = case when status = 'pending' then error_message end where id = v_request.id;
  end if;
  if v_request.status <> 'confirmed' then v_settled := settled_otherwise(v_request); end if;
  if v_settled is not null then return jsonb_build_object('status', 'confirmed', 'result', v_settled); end if;
  return jsonb_build_object('status', v_request.status, 'result', v_request.result,
    'error', case when v_request.status in ('rejected', 'cancelled') then v_request.error_message end);
end $$;

-- The operator's desk ---------------------------------------------------------------------------

-- What an operator can search a payment by, beside its payer.
create or replace function request_text(p_request manual_upi_payment_requests) returns text language sql stable as $$
  select concat_ws(' · ', p_request.request_ref, p_request.utr_number, p_request.item_label, p_request.payload ->> 'buyer_phone',
    p_request.payload ->> 'buyer_email', p_request.payload ->> 'listing_title', p_request.payload ->> 'slot_name',
    p_request.payload #>> '{groups,0,seller_name}')
$$;
create or replace function transaction_text(p_payment marketplace_transactions) returns text language sql stable as $$
  select concat_ws(' · ', p_payment.transaction_no, p_payment.gateway_reference, p_payment.reference_id, p_payment.payer_name,
    p_payment.payer_restaurant, p_payment.metadata ->> 'listing_title', p_payment.metadata ->> 'slot_name')
$$;

-- Whether an operator's choice and search take a payment. `p_people`: who is found by a name or an address.
create or replace function is_payment_wanted(p_filter text, p_search text, p_people uuid[], p_payer uuid, p_is_ad boolean,
  p_is_waiting boolean, p_is_refused boolean, p_text text) returns boolean language sql immutable as $$
  select case p_filter when 'pending' then p_is_waiting when 'ads' then p_is_ad when 'marketplace' then not p_is_ad
      when 'rejected' then p_is_refused else true end
    and case when p_search is null then true else coalesce(p_payer = any (p_people), false) or strpos(lower(p_text), p_search) > 0 end
$$;

-- What came in and what is announced: first what waits for an operator, the longest first, then unpaid checkouts, then the
-- newest. A payment that a request brought is listed as that request. Sums are in rupees; money in other currencies is
-- listed, not added. With a filter the answer says how many payments each filter has.
drop function if exists platform_list_incoming_payments(integer);
create or replace function platform_list_incoming_payments(p_limit integer default 250, p_filter text default null,
  p_search text default null) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_limit integer := least(greatest(coalesce(p_limit, 250), 1), 1000);
  -- Addresses in it belong to usernames, not to letter boxes.
  v_login_domain text := (select domain from staff_login_domains);
  v_search text := lower(nullif(btrim(left(p_search, 200)), ''));
  v_people uuid[];
begin
  perform require_platform_admin();
  if v_search is not null then
    v_people := array(
      select id from profiles where strpos(lower(full_name), v_search) > 0
      union select id from auth.users where strpos(lower(concat_ws(' ', email, raw_user_meta_data ->> 'contact_email')), v_search) > 0
      union select user_id from grocery_sellers where strpos(lower(business_name), v_search) > 0
      union select m.user_id from memberships m join restaurants r on r.id = m.restaurant_id
        where m.active and strpos(lower(r.name), v_search) > 0);
  end if;
  return (
    with listed as (
      select * from (
        (select 'manual_request' as source, r.id, r.created_at, 1 + customer_marked_paid::integer as urgency
         from manual_upi_payment_requests r where status = 'pending' and is_payment_wanted(p_filter, v_search, v_people,
           payer_user_id, kind = 'ad_placement_fee', true, false, request_text(r))
         order by customer_marked_paid desc, created_at limit v_limit)
        union all
        (select 'manual_request', r.id, r.created_at, 2 from manual_upi_payment_requests r
         where status = 'confirmed' and checked_at is null and is_payment_wanted(p_filter, v_search, v_people,
           payer_user_id, kind = 'ad_placement_fee', true, false, request_text(r))
         order by created_at limit v_limit)
        union all
        (select 'manual_request', r.id, r.created_at, 2 from manual_upi_payment_requests r
         where owed_back_at is not null and returned_at is null and is_payment_wanted(p_filter, v_search, v_people,
           payer_user_id, kind = 'ad_placement_fee', true, false, request_text(r))
         order by created_at limit v_limit)
        union all
        (select 'manual_request', r.id, r.created_at, 0 from manual_upi_payment_requests r
         where status <> 'pending' and not (status = 'confirmed' and checked_at is null)
           and (owed_back_at is null or returned_at is not null) and is_payment_wanted(p_filter, v_search,
           v_people, payer_user_id, kind = 'ad_placement_fee', false, status <> 'confirmed', request_text(r))
         order by created_at desc limit v_limit)
        union all
        (select 'market_transaction', t.id, t.created_at, 2 from marketplace_transactions t
         where request_id is null and not is_checked and rejected_at is null and is_payment_wanted(p_filter, v_search, v_people,
           payer_user_id, transaction_type = 'ad_placement_fee', true, false, transaction_text(t))
         order by created_at limit v_limit)
        union all
        (select 'market_transaction', t.id, t.created_at, 0 from marketplace_transactions t
         where request_id is null and (is_checked or rejected_at is not null) and is_payment_wanted(p_filter, v_search, v_people,
           payer_user_id, transaction_type = 'ad_placement_fee', false, rejected_at is not null, transaction_text(t))
         order by created_at desc limit v_limit)) found
      order by urgency desc, case when urgency > 0 then created_at end, created_at desc limit v_limit
    ), item as (
      -- Money can still come for what was refused or given up: see below.
      select l.urgency, l.source, l.id, l.created_at, r.request_ref as reference, r.payer_user_id, null as payer_restaurant,
        null as payer_name, coalesce(r.payload ->> 'buyer_phone', '') as phone, r.payload ->> 'buyer_email' as email,
        r.kind as payment_type, coalesce(r.payload ->> 'provider', 'upi') as provider, coalesce(r.item_label, r.payload ->> 'listing_title',
          r.payload ->> 'slot_name', r.payload #>> '{groups,0,seller_name}') as item_label, r.amount_cents, r.currency,
        r.utr_number, r.verification_mode, r.admin_notes, r.status, r.customer_marked_paid, r.error_message,
        r.checked_at is not null as is_checked, r.status in ('rejected', 'cancelled') and r.owed_back_at is null as may_come_late,
        r.owed_back_at, r.returned_at, r.status = 'pending' and settled_otherwise(r) is not null as is_settled,
        (select i.invoice_no from marketplace_transactions t join platform_invoices i on i.transaction_id = t.id
         where t.request_id = r.id limit 1) as invoice_number
      from listed l join manual_upi_payment_requests r on l.source = 'manual_request' and r.id = l.id
      union all
      select l.urgency, l.source, l.id, l.created_at, t.transaction_no, t.payer_user_id, t.payer_restaurant, t.payer_name,
        null, null, t.transaction_type, t.payment_provider, coalesce(t.metadata ->> 'listing_title', t.metadata ->> 'slot_name',
          t.reference_id), t.gross_amount_cents, t.currency, t.gateway_reference, null, null,
        case when t.rejected_at is null then 'confirmed' else 'rejected' end, false, t.metadata ->> 'rejection',
        t.is_checked, t.rejected_at is not null, null, null, false, (select i.invoice_no from platform_invoices i where i.transaction_id = t.id limit 1)
      from listed l join marketplace_transactions t on l.source = 'market_transaction' and t.id = l.id
    )
    select jsonb_build_object(
      'items', (select coalesce(jsonb_agg(jsonb_build_object('source', i.source, 'id', i.id, 'reference', i.reference,
          'created_at', i.created_at,
          'entity_name', coalesce(i.payer_restaurant, market_business_name(i.payer_user_id), i.payer_name, p.full_name, ''),
          'payer_name', coalesce(i.payer_name, p.full_name, ''),
          'payer_email', coalesce(i.email, u.raw_user_meta_data ->> 'contact_email',
            case when split_part(u.email, '@', 2) is distinct from v_login_domain then u.email end),
          'payer_phone', nullif(i.phone, ''),
          'category', case i.payment_type when 'ad_placement_fee' then 'ads' else 'marketplace' end,
          'payment_type', i.payment_type, 'provider', i.provider, 'item_label', coalesce(i.item_label, ''),
          'amount', i.amount_cents / 100.0, 'currency', coalesce(i.currency, 'INR'), 'utr_number', i.utr_number,
          'verification_mode', i.verification_mode, 'admin_notes', i.admin_notes, 'status', i.status,
          'customer_marked_paid', i.customer_marked_paid, 'is_checked', i.is_checked, 'may_come_late', i.may_come_late, 'invoice_number', i.invoice_number,
          'error_message', i.error_message, 'owed_back_at', i.owed_back_at, 'returned_at', i.returned_at,
          'is_settled', i.is_settled)
          order by i.urgency desc, case when i.urgency > 0 then i.created_at end, i.created_at desc), '[]')
        from item i left join profiles p on p.id = i.payer_user_id left join auth.users u on u.id = i.payer_user_id),
      'summary', (
        select jsonb_build_object(
          'pending_marked_paid_count', count(*) filter (where status = 'pending' and customer_marked_paid),
          -- A number that a buyer typed proves nothing until somebody has found it in the bank's statement.
          'utr_verified_count', count(*) filter (
            where status = 'confirmed' and verification_mode = 'customer_utr' and checked_at is not null),
          'utr_verified_amount', coalesce(sum(amount_cents) filter (where status = 'confirmed'
            and verification_mode = 'customer_utr' and checked_at is not null and currency = 'INR'), 0) / 100.0,
          'unchecked_count', count(*) filter (where status = 'confirmed' and checked_at is null),
          'admin_confirmed_count', count(*) filter (where status = 'confirmed' and verification_mode = 'admin_confirmed'),
          'admin_confirmed_amount', coalesce(sum(amount_cents) filter (
            where status = 'confirmed' and verification_mode = 'admin_confirmed' and currency = 'INR'), 0) / 100.0)
        from manual_upi_payment_requests
      ) || (
        -- All that an operator has to look for: what is announced, and what a typed reference has completed already.
        select jsonb_build_object('pending_count', count(*), 'pending_amount', coalesce(sum(cents), 0) / 100.0)
        from (
          select case currency when 'INR' then amount_cents end as cents from manual_upi_payment_requests where status = 'pending'
          union all
          select case currency when 'INR' then amount_cents end from manual_upi_payment_requests
          where status = 'confirmed' and checked_at is null
          union all
          select case coalesce(currency, 'INR') when 'INR' then gross_amount_cents end from marketplace_transactions
          where request_id is null and not is_checked and rejected_at is null) waiting
      ) || (
        select jsonb_build_object('confirmed_30d_count', sum(count), 'confirmed_30d_amount', coalesce(sum(cents), 0) / 100.0)
        from (
          select count(*) as count, sum(amount_cents) filter (where currency = 'INR') as cents from manual_upi_payment_requests
          where status = 'confirmed' and checked_at is not null and confirmed_at > now() - interval '30 days'
          union all
          select count(*), sum(gross_amount_cents) filter (where coalesce(currency, 'INR') = 'INR') from marketplace_transactions
          where request_id is null and is_checked and created_at > now() - interval '30 days') recent),
      'counts', case when p_filter is not null then (
        select jsonb_build_object('all', count(*), 'pending', count(*) filter (where is_waiting), 'ads', count(*) filter (where is_ad),
          'marketplace', count(*) filter (where not is_ad), 'rejected', count(*) filter (where is_refused))
        from (
          select kind = 'ad_placement_fee' as is_ad, status = 'pending' or status = 'confirmed' and checked_at is null
              or owed_back_at is not null and returned_at is null as is_waiting,
            status not in ('pending', 'confirmed') and (owed_back_at is null or returned_at is not null) as is_refused
          from manual_upi_payment_requests
          union all
          select transaction_type = 'ad_placement_fee', not is_checked and rejected_at is null, rejected_at is not null
          from marketplace_transactions where request_id is null) payments) end,
      'manual_upi', coalesce((
        select jsonb_build_object('enabled', enabled, 'vpa', vpa, 'merchant_name', merchant_name,
          'instructions', instructions, 'currency_symbol', '₹') from platform_manual_upi),
        '{"enabled": false, "currency_symbol": "₹"}')));
end $$;

-- Money for what was called off buys nothing, also where its payer's word had bought it before.
create or replace function refuse_called_off(p_transaction uuid, p_request uuid default null) returns void language plpgsql as $$
declare
  v_item text;
begin
  select coalesce(i.metadata ->> 'title', i.invoice_no) into v_item
  from marketplace_transactions t join platform_invoices i on i.transaction_id = t.id
  where (t.id = p_transaction or t.request_id = p_request) and i.metadata ? 'is_called_off' limit 1;
  if found then raise exception '% was called off: this money belongs to its payer', v_item using errcode = 'PT409'; end if;
end $$;

-- The money is there. What nobody has completed yet is completed now; where the buyer's reference had done so, the
-- sellers can be paid from now on.
create or replace function platform_confirm_incoming_payment(p_source text, p_id uuid, p_utr_number text default null,
  p_admin_notes text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_request manual_upi_payment_requests;
  v_utr text := left(upper(nullif(btrim(p_utr_number), '')), 60);
  v_notes text := left(nullif(btrim(p_admin_notes), ''), 500);
  v_invoice text;
  v_done jsonb;
  v_noted marketplace_transactions;
  v_seller_token text;
begin
  perform require_platform_admin();
  if p_source = 'market_transaction' then
    select * into v_noted from marketplace_transactions where id = p_id and request_id is null for update;
    if not v_noted.is_checked then
      perform refuse_called_off(p_id);
      if exists (select from manual_upi_payment_requests where utr_number = coalesce(v_utr, v_noted.gateway_reference)
          and (status = 'confirmed' or owed_back_at is not null)) then
        raise exception 'This UTR was used for another payment';
      end if;
    end if;
    update marketplace_transactions set is_checked = true, rejected_at = null,
      gateway_reference = coalesce(v_utr, gateway_reference)
    where id = p_id and request_id is null;
    if not found then raise exception 'This payment does not exist'; end if;
    perform write_audit(null, 'platform.payment_confirm', 'marketplace_transaction', p_id, v_notes,
      (select jsonb_build_object('reference', transaction_no, 'amount_cents', gross_amount_cents) from marketplace_transactions where id = p_id));
    select invoice_no into v_invoice from platform_invoices where transaction_id = p_id limit 1;
    return jsonb_strip_nulls(jsonb_build_object('invoice_number', v_invoice,
      'seller_relay_token', case when not v_noted.is_checked then tell_seller_of_payment(v_noted, 'arrived') end));
  end if;

  select * into v_request from manual_upi_payment_requests where id = p_id and p_source = 'manual_request' for update;
  if not found then raise exception 'This payment does not exist'; end if;
  if v_request.owed_back_at is not null then
    raise exception 'Payment % was decided about meanwhile', v_request.request_ref;
  end if;
  if exists (select from manual_upi_payment_requests
      where utr_number = v_utr and (status = 'confirmed' or owed_back_at is not null) and id <> p_id) then
    raise exception 'This UTR was used for another payment';
  end if;
  -- Money may come long after a refusal, or after nobody waited for it any more. Only an order whose goods may be under way is
  -- on record already.
  if v_request.status <> 'confirmed' and not exists (select from marketplace_transactions where request_id = p_id) then
    v_done := confirm_upi_payment(v_request, v_utr, 'admin_confirmed', v_notes);
  -- A colleague's answer stands.
  elsif v_request.checked_at is null then
    perform refuse_called_off(null, p_id);
    update manual_upi_payment_requests set checked_at = now(), utr_number = coalesce(v_utr, utr_number), admin_notes = v_notes,
      status = 'confirmed', error_message = null, confirmed_at = coalesce(confirmed_at, now()),
      verification_mode = coalesce(verification_mode, 'admin_confirmed')
    where id = p_id;
    update marketplace_transactions set is_checked = true, rejected_at = null, gateway_reference = coalesce(v_utr, gateway_reference)
    where request_id = p_id;
    select tell_seller_of_payment(t, 'arrived') into v_seller_token from marketplace_transactions t where request_id = p_id limit 1;
  elsif v_utr <> v_request.utr_number then
    raise exception 'Payment % was decided about meanwhile', v_request.request_ref;
  end if;
  if v_request.checked_at is null then
    perform write_audit(null, 'platform.payment_confirm', 'manual_upi_payment_request', p_id, v_notes,
      jsonb_build_object('reference', v_request.request_ref, 'amount_cents', v_request.amount_cents));
  end if;
  select i.invoice_no into v_invoice
  from marketplace_transactions t join platform_invoices i on i.transaction_id = t.id where t.request_id = p_id limit 1;
  return jsonb_strip_nulls(jsonb_build_object('invoice_number', v_invoice,
    'relay_token', case when v_done is not null then tell_payer(v_request, v_invoice) end,
    'seller_relay_token', coalesce(v_done ->> 'relay_token', v_seller_token)));
end $$;

-- Where somebody reads his mail. Accounts that the system made have no letter box.
create or replace function letter_box(p_user uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select address from (
    select coalesce(nullif(btrim(raw_user_meta_data ->> 'contact_email'), ''), email) as address from auth.users where id = p_user) own
  where split_part(address, '@', 2) is distinct from (select domain from staff_login_domains)
$$;

-- Queues a mail about a payment. Nothing depends on it, so nothing fails with it.
create or replace function tell_by_mail(p_address text, p_subject text, p_html text) returns text language plpgsql as $$
begin
  if p_address is null or split_part(p_address, '@', 2) = staff_login_domain() or mail_server(null) is null then return null; end if;
  return queue_email(null, p_address, p_subject, p_html) ->> 'relay_token';
exception when raise_exception then return null;
end $$;

create or replace function tell_payer(p_request manual_upi_payment_requests, p_invoice text) returns text
language sql as $$
  select tell_by_mail(coalesce(nullif(btrim(p_request.payload ->> 'buyer_email'), ''), letter_box(p_request.payer_user_id)),
    format('Payment %s is confirmed', p_request.request_ref), format(
    '<p>We have received your payment of <b>%s</b>%s.</p><p>Reference: %s%s</p>',
    escape_html(money_text(p_request.amount_cents / 100.0, p_request.currency)),
    coalesce(' for ' || escape_html(p_request.item_label), ''), p_request.request_ref, coalesce('<br>Invoice: ' || p_invoice, '')))
$$;

-- Who has said that he paid must hear that nobody found it.
create or replace function tell_payer_of_missing(p_address text, p_reference text, p_cents bigint, p_currency text, p_label text,
  p_reason text) returns text language sql as $$
  select tell_by_mail(p_address, format('Payment %s has not arrived', p_reference), format(
    '<p>We have looked for your payment of <b>%s</b>%s, and found none.%s</p><p>Reference: %s</p>',
    escape_html(money_text(p_cents / 100.0, p_currency)), coalesce(' for ' || escape_html(p_label), ''),
    coalesce(' ' || escape_html(p_reason), ''), escape_html(p_reference)))
$$;

-- Undoes what a payment has settled. Whatever it was for is owed again: an auction's price by its winner, a fee by its invoice,
-- unless that was called off. The desk keeps the payment as a request, refused until money comes for it. Answers that.
create or replace function unbook_payment(p_payment marketplace_transactions, p_reason text) returns manual_upi_payment_requests
language plpgsql as $$
declare
  v_invoice platform_invoices;
  v_request manual_upi_payment_requests;
  v_utr text := substring(p_payment.gateway_reference from '^[0-9]{12}$');
begin
  if p_payment.transaction_type = 'auction_settlement' and p_payment.metadata ? 'listing_id' then
    update marketplace_listings set paid_at = null, is_payment_checked = true, updated_at = now()
    where id::text = p_payment.metadata ->> 'listing_id';
  end if;
  update platform_invoices set status = 'issued', transaction_id = null,
    metadata = metadata || jsonb_strip_nulls(jsonb_build_object('request_id', p_payment.request_id))
  where transaction_id = p_payment.id returning * into v_invoice;
  update platform_invoices set status = 'void' where id = v_invoice.id and metadata ? 'is_called_off';
  delete from marketplace_transactions where id = p_payment.id;

  select * into v_request from manual_upi_payment_requests where id = p_payment.request_id;
  if found then return v_request; end if;
  insert into manual_upi_payment_requests (id, request_ref, kind, payload, item_label, reference_id, payer_user_id, amount_cents,
    currency, upi_vpa, upi_merchant_name, status, error_message, utr_number, admin_notes, created_at)
  values (p_payment.id, p_payment.transaction_no, case when v_invoice.id is null then 'auction_settlement' else 'seller_invoice' end,
    jsonb_strip_nulls(case when v_invoice.id is not null then jsonb_build_object('invoice_id', v_invoice.id)
      else p_payment.metadata || jsonb_build_object('seller_id', p_payment.seller_user_id, 'price_cents', p_payment.gross_amount_cents,
        'fee_cents', p_payment.platform_fee_cents, 'currency', p_payment.currency) end
      || jsonb_build_object('provider', p_payment.payment_provider)),
    coalesce(v_invoice.metadata ->> 'title', p_payment.metadata ->> 'listing_title', v_invoice.invoice_no), p_payment.reference_id,
    p_payment.payer_user_id, p_payment.gross_amount_cents, coalesce(p_payment.currency, 'INR'), '', '', 'rejected', p_reason,
    case when not exists (select from manual_upi_payment_requests where utr_number = v_utr) then v_utr end,
    case when v_utr is null then p_payment.gateway_reference end, p_payment.created_at)
  returning * into v_request;
  return v_request;
end $$;

-- No money has come for this payment. An unpaid order isn't sent. As its goods may be on their way all the same, the ledger keeps
-- its payment, in case it comes late.
create or replace function take_back_payment(p_payment marketplace_transactions, p_reason text) returns void language plpgsql as $$
begin
  if p_payment.transaction_type = 'grocery_order' then
    update marketplace_transactions set rejected_at = now(),
      metadata = metadata || jsonb_strip_nulls(jsonb_build_object('rejection', p_reason)) where id = p_payment.id;
  else
    perform unbook_payment(p_payment, p_reason);
  end if;
end $$;

-- No such money has come. Answers the mails that tell its payer and an auction's seller.
do $$ begin
  if (select prorettype from pg_proc where oid = to_regprocedure('platform_reject_incoming_payment(text, uuid, text)')) = 'void'::regtype then
    drop function platform_reject_incoming_payment(text, uuid, text);
  end if;
end $$;
create or replace function platform_reject_incoming_payment(p_source text, p_id uuid, p_reason text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_request manual_upi_payment_requests;
  v_noted marketplace_transactions;
  v_reason text := left(nullif(btrim(p_reason), ''), 500);
  v_seller_token text;
  v_is_settled boolean;
begin
  perform require_platform_admin();
  if p_source = 'market_transaction' then
    select * into v_noted from marketplace_transactions where id = p_id and request_id is null for update;
    -- A second tap.
    if not found or v_noted.rejected_at is not null then return '{}'; end if;
    if v_noted.is_checked then raise exception 'Payment % was decided about meanwhile', v_noted.transaction_no; end if;
    v_seller_token := tell_seller_of_payment(v_noted, 'missing');
    perform take_back_payment(v_noted, v_reason);
    -- No request keeps what was said.
    perform write_audit(null, 'platform.payment_reject', 'marketplace_transaction', p_id, v_reason, to_jsonb(v_noted));
    return jsonb_strip_nulls(jsonb_build_object('seller_relay_token', v_seller_token, 'relay_token', tell_payer_of_missing(
      letter_box(v_noted.payer_user_id), v_noted.transaction_no, v_noted.gross_amount_cents, v_noted.currency,
      v_noted.metadata ->> 'listing_title', v_reason)));
  end if;
  select * into v_request from manual_upi_payment_requests where id = p_id and p_source = 'manual_request' for update;
  if not found then raise exception 'This payment does not exist'; end if;
  if v_request.status = 'rejected' then return '{}'; end if;
  -- Its payer has what he wanted, and has paid for it.
  v_is_settled := v_request.status = 'pending' and settled_otherwise(v_request) is not null;
  if v_request.status = 'confirmed' and v_request.checked_at is null then
    for v_noted in select * from marketplace_transactions where request_id = p_id order by id for update loop
      v_seller_token := coalesce(tell_seller_of_payment(v_noted, 'missing'), v_seller_token);
      perform take_back_payment(v_noted, v_reason);
    end loop;
  elsif v_request.status <> 'pending' then
    raise exception 'Payment % was decided about meanwhile', v_request.request_ref;
  end if;
  update manual_upi_payment_requests set status = 'rejected', error_message = v_reason,
    verification_mode = null, result = null, confirmed_at = null
  where id = p_id;
  perform write_audit(null, 'platform.payment_reject', 'manual_upi_payment_request', p_id, v_reason,
    jsonb_build_object('reference', v_request.request_ref, 'amount_cents', v_request.amount_cents));
  return jsonb_strip_nulls(jsonb_build_object('seller_relay_token', v_seller_token,
    'relay_token', case when not v_is_settled then tell_payer_of_missing(
      coalesce(nullif(btrim(v_request.payload ->> 'buyer_email'), ''), letter_box(v_request.payer_user_id)), v_request.request_ref,
      v_request.amount_cents, v_request.currency, v_request.item_label, v_reason) end));
end $$;

-- Money that buys nothing ----------------------------------------------------------------------------------

create or replace function tell_payer_of_return(p_request manual_upi_payment_requests) returns text language sql as $$
  select tell_by_mail(coalesce(nullif(btrim(p_request.payload ->> 'buyer_email'), ''), letter_box(p_request.payer_user_id)),
    format('Payment %s goes back to you', p_request.request_ref), format(
    '<p>Your payment of <b>%s</b>%s has arrived, and goes back to you.</p><p>%s</p><p>Reference: %s</p>',
    escape_html(money_text(p_request.amount_cents / 100.0, p_request.currency)),
    coalesce(' for ' || escape_html(p_request.item_label), ''), escape_html(p_request.error_message), escape_html(p_request.request_ref)))
$$;

-- Takes a payment out of the books whose purchase was called off, with its invoice. Its payer gets it back. Where no page waits
-- that could send a mail now (`p_is_untold`), he hears of it when the money leaves.
create or replace function owe_payment_back(p_payment marketplace_transactions, p_why text, p_is_untold boolean default false)
returns manual_upi_payment_requests
language plpgsql as $$
declare
  v_request manual_upi_payment_requests;
begin
  update platform_invoices set metadata = metadata || '{"is_called_off": true}' where transaction_id = p_payment.id;
  v_request := unbook_payment(p_payment, p_why);
  update manual_upi_payment_requests set status = 'cancelled', owed_back_at = now(), error_message = p_why, result = null,
    payload = payload || case when p_is_untold then '{"is_untold": true}' else '{}' end::jsonb, verification_mode = null,
    confirmed_at = null, checked_at = now()
  where id = v_request.id returning * into v_request;
  return v_request;
end $$;

-- An operator has found money that can't be confirmed, because it is for what was paid already or called off.
create or replace function platform_owe_back_payment(p_source text, p_id uuid, p_utr_number text default null,
  p_admin_notes text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_request manual_upi_payment_requests;
  v_bought marketplace_transactions;
  v_why text;
begin
  perform require_platform_admin();
  select * into v_request from manual_upi_payment_requests where id = p_id and p_source = 'manual_request' for update;
  -- A second tap.
  if v_request.owed_back_at is not null then return '{}'; end if;
  begin
    perform platform_confirm_incoming_payment(p_source, p_id, p_utr_number, p_admin_notes);
    raise exception 'This payment has bought something: confirm it';
  exception when sqlstate 'PT409' then v_why := sqlerrm;
  end;
  select * into v_bought from marketplace_transactions
  where (id = p_id and request_id is null and p_source = 'market_transaction') or request_id = v_request.id for update;
  if found then v_request := owe_payment_back(v_bought, v_why); end if;
  update manual_upi_payment_requests set status = 'cancelled', owed_back_at = now(), checked_at = now(), error_message = v_why,
    utr_number = coalesce(left(upper(nullif(btrim(p_utr_number), '')), 60), utr_number),
    admin_notes = coalesce(left(nullif(btrim(p_admin_notes), ''), 500), admin_notes)
  where id = v_request.id returning * into v_request;
  perform write_audit(null, 'platform.payment_owed_back', 'manual_upi_payment_request', v_request.id, v_why,
    jsonb_build_object('reference', v_request.request_ref, 'amount_cents', v_request.amount_cents));
  return jsonb_strip_nulls(jsonb_build_object('relay_token', tell_payer_of_return(v_request)));
end $$;

-- The operator has sent it back. Answers the mail to its payer, if he has had none.
create or replace function platform_return_payment(p_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_request manual_upi_payment_requests;
begin
  perform require_platform_admin();
  select * into v_request from manual_upi_payment_requests where id = p_id and owed_back_at is not null for update;
  if not found then raise exception 'This payment isn''t owed back'; end if;
  if v_request.returned_at is not null then return '{}'; end if;
  update manual_upi_payment_requests set returned_at = now() where id = p_id;
  perform write_audit(null, 'platform.payment_return', 'manual_upi_payment_request', p_id, null,
    jsonb_build_object('reference', v_request.request_ref, 'amount_cents', v_request.amount_cents));
  return jsonb_strip_nulls(jsonb_build_object('relay_token',
    case when v_request.payload ? 'is_untold' then tell_payer_of_return(v_request) end));
end $$;
drop function if exists owe_auction_price(text);

grant execute on function get_my_invoices, seller_pay_invoice, create_manual_upi_payment_request,
  verify_manual_upi_payment_request, platform_list_incoming_payments, platform_confirm_incoming_payment,
  platform_reject_incoming_payment, platform_owe_back_payment, platform_return_payment to authenticated;
