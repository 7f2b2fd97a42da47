-- What the platform earns and owes: sellers' payouts and monthly fees, and the sums that its money desk shows. Every
-- figure comes from the ledger, the orders and the invoices, so they can't disagree.

-- Receiving accounts ----------------------------------------------------------------------------

-- The gateways' secret keys. Everybody in the markets reads the settings, nobody reads these.
create table if not exists marketplace_gateway_secrets (
  provider text primary key check (provider in ('stripe', 'razorpay')),
  secret text not null check (secret <> '')
);
alter table marketplace_gateway_secrets enable row level security;
revoke all on marketplace_gateway_secrets from anon, authenticated;

create or replace function keep_gateway_secrets() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_gateway record;
  v_secret text;
begin
  for v_gateway in select * from (values ('stripe', 'secret_key'), ('card', 'secret_key'), ('razorpay', 'key_secret')) as gateway (name, key)
  loop
    continue when jsonb_typeof(new.payment_providers -> v_gateway.name) is distinct from 'object';
    v_secret := nullif(btrim(new.payment_providers -> v_gateway.name ->> v_gateway.key), '');
    -- A save without a secret keeps the old one.
    if v_secret is not null and v_gateway.name <> 'card' then
      insert into marketplace_gateway_secrets values (v_gateway.name, v_secret)
      on conflict (provider) do update set secret = excluded.secret;
    end if;
    new.payment_providers := new.payment_providers #- array[v_gateway.name, v_gateway.key];
    if v_gateway.name <> 'card' then
      new.payment_providers := jsonb_set(new.payment_providers, array[v_gateway.name, 'has_' || v_gateway.key],
        to_jsonb(exists (select from marketplace_gateway_secrets where provider = v_gateway.name)));
    end if;
  end loop;
  return new;
end $$;
create or replace trigger trg_marketplace_settings_secrets before insert or update on marketplace_settings
  for each row when (new.payment_providers is not null) execute function keep_gateway_secrets();

-- Looks whether what was typed can be right. Nobody outside is asked and no money moves, and the answer says so.
create or replace function simulate_platform_gateway_ping(p_provider text, p_credentials jsonb) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_is_live boolean := p_credentials ->> 'mode' = 'live';
  v_fault text;
begin
  perform require_platform_admin();
  v_fault := case p_provider
    when 'upi' then case
      when coalesce(p_credentials ->> 'vpa', '') !~ '^[A-Za-z0-9._-]+@[A-Za-z0-9._-]+$' then 'This is no UPI ID'
      when coalesce(p_credentials ->> 'merchant_name', '') = '' then 'Payers need a name to read'
      when coalesce(p_credentials ->> 'mcc', '') !~ '^(\d{4})?$' then 'A merchant category code has 4 digits' end
    when 'stripe' then case
      when coalesce(p_credentials ->> 'publishable_key', '') !~ '^pk_(test|live)_\w+$' then 'A publishable key begins with pk_test_ or pk_live_'
      when p_credentials ->> 'secret_key' !~ '^[sr]k_(test|live)_\w+$' then 'A secret key begins with sk_test_ or sk_live_'
      when v_is_live <> (p_credentials ->> 'publishable_key' like 'pk_live_%')
        or v_is_live <> (p_credentials ->> 'secret_key' like '_k_live_%') then 'These keys belong to the other mode' end
    when 'razorpay' then case
      when coalesce(p_credentials ->> 'key_id', '') !~ '^rzp_(test|live)_\w+$' then 'A key ID begins with rzp_test_ or rzp_live_'
      when v_is_live <> (p_credentials ->> 'key_id' like 'rzp_live_%') then 'This key belongs to the other mode' end
    when 'bank_escrow' then case
      when coalesce(p_credentials ->> 'account_name', '') = '' or coalesce(p_credentials ->> 'bank_name', '') = '' then 'Enter the account''s owner and bank'
      when coalesce(p_credentials ->> 'account_number', '') !~ '^[A-Za-z0-9 -]{6,34}$' then 'This is no account number'
      when coalesce(upper(p_credentials ->> 'routing_ifsc'), '') !~ '^([A-Z]{4}0[A-Z0-9]{6}|\d{6,9})$' then 'This is no IFSC or routing code'
      when coalesce(upper(p_credentials ->> 'swift_code'), '') !~ '^([A-Z]{6}[A-Z0-9]{2}([A-Z0-9]{3})?)?$' then 'A SWIFT code has 8 or 11 characters' end
    else 'There is no such provider'
  end;
  return jsonb_build_object('ok', v_fault is null,
    'message', coalesce(v_fault, 'The details are well-formed. The provider itself wasn''t asked.'));
end $$;

-- Payouts ---------------------------------------------------------------------------------------

-- The orders whose sellers can be paid: on their way, their money checked, and with an account to pay to. A shop that was
-- closed is paid for what it has delivered, and so is an order whose goods had run out.
create or replace function payable_grocery_orders() returns setof grocery_orders
language sql stable security definer set search_path = public, pg_temp as $$
  select o.* from grocery_orders o
  where o.payout_status = 'pending' and o.status in ('confirmed', 'packed', 'out_for_delivery', 'delivered')
    and exists (select from marketplace_transactions t
      where t.reference_id = o.order_no and t.transaction_type = 'grocery_order' and t.is_checked)
    and (o.status = 'delivered' or not o.flags ? 'missing' and exists (select from grocery_sellers s where s.id = o.seller_id and s.status = 'approved'))
    and exists (select from seller_payout_accounts a
      where a.seller_id = o.seller_id and coalesce(a.payout_upi_id, a.payout_account_no) is not null)
$$;

-- Settles with each seller in one sum for what was ordered before a moment. The operator moves the money himself.
create or replace function pay_out_sellers(p_before timestamptz) returns jsonb
language plpgsql as $$
declare
  v_seller record;
  v_payout seller_payouts;
  v_count integer := 0;
  v_total bigint := 0;
  v_paid jsonb := '[]';
  v_failed jsonb := '[]';
begin
  -- Two operators press the button: the second finds nothing left.
  perform pg_advisory_xact_lock(hashtextextended('seller payouts', 0));
  for v_seller in
    with ready as (
      select id from grocery_orders where id in (select id from payable_grocery_orders() where created_at < p_before)
      order by id for no key update)
    select o.seller_id, array_agg(o.id) as orders, array_agg(o.order_no) as numbers, count(*) as order_count,
      sum(o.platform_fee_cents)::bigint as fee, sum(o.seller_net_cents)::bigint as net, s.user_id,
      s.business_name, (select coalesce(payout_upi_id, payout_account_no) from seller_payout_accounts where seller_id = s.id) as account
    from grocery_orders o join ready using (id) join grocery_sellers s on s.id = o.seller_id
    group by o.seller_id, s.id order by o.seller_id
  loop
    begin
      v_payout.id := gen_random_uuid();
      insert into seller_payouts (id, seller_id, reference_no, order_count, gross_amount_cents, platform_fee_cents,
        net_payout_cents, status, paid_at)
      values (v_payout.id, v_seller.seller_id, 'PAY-' || upper(left(replace(v_payout.id::text, '-', ''), 10)),
        v_seller.order_count, v_seller.net + v_seller.fee, v_seller.fee, v_seller.net, 'completed', now())
      returning * into v_payout;
      update grocery_orders set payout_status = 'paid', payout_id = v_payout.id, updated_at = now() where id = any (v_seller.orders);
      update marketplace_transactions set status = 'completed'
      where transaction_type = 'grocery_order' and reference_id = any (v_seller.numbers);
      -- The seller's receipt for what was kept.
      if v_seller.fee > 0 then
        perform issue_platform_invoice('grocery_commission', v_seller.user_id, v_seller.fee, 'INR',
          jsonb_build_object('seller_id', v_seller.seller_id, 'payout_id', v_payout.id, 'payout_no', v_payout.reference_no));
      end if;
    exception
      -- These are tried again at once.
      when deadlock_detected or serialization_failure or lock_not_available then raise;
      -- What is wrong with one seller keeps no other from his money.
      when others then
        v_failed := v_failed || jsonb_build_object('seller', v_seller.business_name, 'why', sqlerrm);
        continue;
    end;
    v_count := v_count + 1;
    v_total := v_total + v_seller.net;
    v_paid := v_paid || jsonb_build_object('seller', v_seller.business_name, 'amount', money_text(v_seller.net / 100.0, 'INR'),
      'account', v_seller.account, 'payout', v_payout.reference_no);
  end loop;
  return jsonb_build_object('payouts_created', v_count, 'total_disbursed_cents', v_total, 'paid', v_paid)
    || case when v_failed <> '[]' then jsonb_build_object('failed', v_failed) else '{}' end;
end $$;

-- Up to when orders are due: `all` is for every order, a cadence for those from before the current day, week (from
-- Monday), half month or month. Who pays out by hand only has none.
create or replace function payout_due_before(p_interval text, p_now timestamptz default now()) returns timestamptz language sql stable as $$
  select case p_interval
    when 'all' then 'infinity'
    when 'daily' then date_trunc('day', p_now)
    when 'weekly' then date_trunc('week', p_now)
    when 'biweekly' then date_trunc('month', p_now) + case when extract(day from p_now) >= 15 then interval '14 days' else '0' end
    when 'monthly' then date_trunc('month', p_now)
  end
$$;

create or replace function trigger_seller_payouts(p_interval text default 'all') returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_before timestamptz := payout_due_before(p_interval);
  v_result jsonb;
begin
  perform require_platform_admin();
  if v_before is null then raise exception 'There are no payouts at this interval'; end if;
  v_result := pay_out_sellers(v_before);
  -- Accounts change: the trail says where the money went.
  perform write_audit(null, 'platform.payouts', 'seller_payouts', null, null, v_result);
  return v_result - 'paid';
end $$;

-- Monthly fees ----------------------------------------------------------------------------------

create or replace function bill_seller_monthly_fees(p_period_start date, p_period_end date) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_default bigint := coalesce((select monthly_seller_fee_cents from marketplace_settings), 0);
  v_result jsonb;
begin
  perform require_platform_admin();
  if not coalesce(p_period_end >= p_period_start and isfinite(p_period_start) and isfinite(p_period_end), false) then
    raise exception 'Pick a valid billing period first';
  end if;
  perform pg_advisory_xact_lock(hashtextextended('seller fees', 0));
  with approved as (
    select id, user_id, coalesce(monthly_fee_cents, v_default) as fee from grocery_sellers where status = 'approved'
  ), billed as materialized (
    select a.fee, issue_platform_invoice('seller_monthly_fee', a.user_id, a.fee, 'INR', jsonb_build_object(
      'seller_id', a.id, 'period_start', p_period_start, 'period_end', p_period_end))
    from approved a
    -- A month is paid once, also where two periods overlap or begin in the same month.
    where a.fee > 0 and not exists (select from platform_invoices i where i.kind = 'seller_monthly_fee' and i.status <> 'void'
      and i.seller_id = a.id and (i.period_start <= p_period_end and i.period_end >= p_period_start
        or date_trunc('month', i.period_start) = date_trunc('month', p_period_start)))
  )
  select jsonb_build_object('invoices_created', count(*), 'total_billed_cents', coalesce(sum(fee), 0),
    'sellers_skipped', (select count(*) from approved) - count(*)) into v_result from billed;
  perform write_audit(null, 'platform.seller_billing', 'platform_invoices', null, null,
    v_result || jsonb_build_object('period_start', p_period_start, 'period_end', p_period_end));
  return v_result;
end $$;

-- Sums ------------------------------------------------------------------------------------------

-- The figures above the money desk's lists. Those are read in pages, so no page can add them up. The ledger's stand for
-- each currency, and count what somebody has found; what payers only say stands beside it.
create or replace function market_money_figures() returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  return jsonb_build_object(
    'ledger', (select coalesce(jsonb_agg(sums order by sums.currency <> 'INR', sums.currency), '[]') from (
      select coalesce(currency, 'INR') as currency, count(*) filter (where is_checked) as count,
        coalesce(sum(gross_amount_cents) filter (where is_checked), 0) as gross_cents,
        coalesce(sum(platform_fee_cents) filter (where is_checked), 0) as fee_cents,
        coalesce(sum(seller_net_cents) filter (where is_checked), 0) as net_cents,
        count(*) filter (where is_checked and payment_provider = 'upi') as upi_count,
        count(*) filter (where is_checked and payment_provider in ('stripe', 'razorpay')) as card_count,
        count(*) filter (where not is_checked) as unchecked_count,
        coalesce(sum(gross_amount_cents) filter (where not is_checked), 0) as unchecked_cents
      from marketplace_transactions where rejected_at is null group by 1) sums),
    'payouts', (
      select jsonb_build_object('pending_count', count(*), 'pending_net_cents', coalesce(sum(seller_net_cents), 0),
        'pending_fee_cents', coalesce(sum(platform_fee_cents), 0),
        -- What the chosen cadence asks to be paid by now.
        'due_net_cents', coalesce(sum(seller_net_cents) filter (where created_at <
          payout_due_before(coalesce((select payout_interval from marketplace_settings), 'weekly'))), 0))
      from payable_grocery_orders()
    ) || (
      select jsonb_build_object('waiting_net_cents', coalesce(sum(seller_net_cents), 0)) from grocery_orders
      -- Goods that left for nothing are owed to nobody.
      where payout_status = 'pending' and status <> 'cancelled' and payment_status <> 'unpaid' and id not in (select id from payable_grocery_orders())
    ) || (
      select jsonb_build_object('disbursed_count', count(*), 'disbursed_cents', coalesce(sum(net_payout_cents), 0)) from seller_payouts
    ) || (
      -- For orders that were called off after their sellers had been paid.
      select jsonb_build_object('owed_back_cents', coalesce(sum(amount_cents), 0)) from platform_invoices
      where kind = 'payout_return' and (status = 'issued' or status = 'recorded_paid' and not is_payment_checked)),
    'open_invoices_cents', (select coalesce(sum(amount_cents), 0) from platform_invoices
      where status = 'issued' and coalesce(currency, 'INR') = 'INR'),
    'open_invoices', (select coalesce(jsonb_agg(sums order by sums.currency <> 'INR', sums.currency), '[]') from (
      select coalesce(currency, 'INR') as currency, sum(amount_cents) / 100.0 as amount
      from platform_invoices where status = 'issued' group by 1) sums));
end $$;

-- The platform at a glance. What it earned is what the ledger says that it kept of the money that somebody has found;
-- `income_to_confirm` is its share of what payers only say. Single figures are in rupees, the currency of the markets;
-- `incomes` has them for each currency, rupees first, and `volumes` a row for each, the busiest first.
create or replace function platform_get_analytics() returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_incomes jsonb;
  v_market jsonb;
  v_volumes jsonb;
  v_rupees jsonb;
begin
  perform require_platform_admin();
  select jsonb_agg(to_jsonb(sums) order by sums.currency <> 'INR', sums.currency) into v_incomes
  from (
    select currency, coalesce(sum(fee) filter (where not is_checked), 0) as income_to_confirm,
      coalesce(sum(fee) filter (where is_checked), 0) as total_platform_income,
      coalesce(sum(fee) filter (where is_checked and type in ('grocery_order', 'other')), 0) as grocery_platform_fees,
      coalesce(sum(fee) filter (where is_checked and type in ('listing_fee_fixed', 'listing_fee_auction', 'auction_settlement')), 0) as listing_fees,
      coalesce(sum(fee) filter (where is_checked and type = 'ad_placement_fee'), 0) as ad_revenue,
      coalesce(sum(fee) filter (where is_checked and type = 'subscription_fee'), 0) as seller_subscription_fees,
      coalesce(sum(gross) filter (where is_checked and type = 'grocery_order'), 0) as grocery_sales
    from (
      select coalesce(currency, 'INR') as currency, transaction_type as type, is_checked, sum(platform_fee_cents) / 100.0 as fee,
        sum(gross_amount_cents) / 100.0 as gross
      from marketplace_transactions where rejected_at is null group by 1, 2, 3
      union all select 'INR', null, true, 0, 0) streams
    group by 1) sums;
  v_market := v_incomes -> 0 || jsonb_build_object('incomes', v_incomes);

  select jsonb_agg(jsonb_build_object('currency', v.currency, 'sales', v.sales, 'orders', v.orders, 'gmv', v.sales + v.goods)
    order by v.orders desc, v.currency <> 'INR', v.currency) into v_volumes
  from (
    select s.currency, sum(s.sales) as sales, sum(s.orders) as orders, sum(s.goods) as goods
    from (
      select t.currency, t.total as sales, t.count as orders, 0 as goods from turnover_by_currency() t
      union all select 'INR', 0, 0, (v_market ->> 'grocery_sales')::numeric) s
    group by 1) v;
  select v into v_rupees from jsonb_array_elements(v_volumes) v where v ->> 'currency' = 'INR';

  return v_market || jsonb_build_object(
    'volumes', v_volumes,
    'restaurant_sales', v_rupees -> 'sales', 'restaurant_order_count', v_rupees -> 'orders', 'total_gmv', v_rupees -> 'gmv',
    'active_restaurants', (select count(*) from restaurants),
    'total_clients', (select count(*) from clients),
    'total_staff', (select count(distinct user_id) from memberships where active),
    'approved_sellers', (select count(*) from grocery_sellers where status = 'approved'),
    'total_products', (select count(*) from grocery_products p join grocery_sellers s on s.id = p.seller_id
      where p.active and s.status = 'approved'),
    'payouts_pending', (select coalesce(sum(seller_net_cents), 0) / 100.0 from grocery_orders
      where payout_status = 'pending' and status <> 'cancelled' and payment_status <> 'unpaid'),
    'payouts_completed', (select coalesce(sum(net_payout_cents), 0) / 100.0 from seller_payouts));
end $$;

grant execute on function simulate_platform_gateway_ping, trigger_seller_payouts, bill_seller_monthly_fees,
  market_money_figures, platform_get_analytics to authenticated;
