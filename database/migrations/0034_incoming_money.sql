-- All money that reached a restaurant, in one list, whichever way it was recorded.

create index if not exists payment_transactions_time_idx
  on payment_transactions (restaurant_id, (coalesce(confirmed_at, created_at)));
create index if not exists payment_transactions_waiting_idx on payment_transactions (restaurant_id)
  where status in ('pending', 'processing');
create index if not exists payments_reference_idx on payments (restaurant_id, reference) where reference is not null;

-- Where money came from. Terminals come first: a card that was tapped on one is terminal money.
create or replace function classify_payment_source(p_method text, p_provider text, p_reference text, p_proof text)
returns table (category text, label text, badge_color text) language sql immutable as $$
  select source[1], source[2], source[3]
  from (select lower(coalesce(p_provider, '')) as provider, upper(coalesce(p_reference, '')) as reference,
    lower(coalesce(p_proof, '')) as proof) known,
  lateral (select case
    when provider like '%softpos%' or reference ~ '^(CFSP|SOFTPOS)-' or proof like '%softpos%' then
      array['softpos', case when provider like '%cashfree%' or reference like 'CFSP-%'
        then 'Cashfree SoftPOS (NFC/QR)' else 'SoftPOS Tap-to-Pay' end, 'teal']
    when provider ~ 'pinelabs|pine_labs|pax|edc|terminal' or reference like 'EDC-%' then
      array['softpos', 'Counter EDC (' || coalesce(nullif(p_provider, ''), 'Terminal') || ')', 'cyan']
    when lower(p_method) = 'upi' then case
      when provider like '%cashfree%' or reference like 'CF-%' or proof like '%cashfree%' then
        array['upi', 'Cashfree UPI Dynamic QR', 'emerald']
      when provider like '%razorpay%' then array['upi', 'Razorpay UPI', 'indigo']
      when provider ~ 'gpay|phonepe|paytm|bhim' then array['upi', 'UPI (' || upper(provider) || ')', 'emerald']
      else array['upi', 'Direct UPI QR (VPA)', 'emerald'] end
    when lower(p_method) = 'card' then case
      when provider like '%cashfree%' then array['card', 'Cashfree Card Gateway', 'blue']
      when provider like '%direct_bank%' or proof like '%bank%' then array['card', 'Card → Direct Bank Settlement', 'blue']
      when provider <> '' then array['card', 'Card (' || p_provider || ')', 'blue']
      else array['card', 'POS Card Payment', 'blue'] end
    when lower(p_method) = 'covered' then array['covered', 'Points / Discount', 'fuchsia']
    when lower(p_method) = 'magicpin' then array['magicpin', 'Magicpin Voucher', 'fuchsia']
    when lower(p_method) = 'aggregator' then array['aggregator',
      coalesce(partner_name(lower(split_part(reference, '-', 1))), 'Aggregator') || ' Prepaid Settlement', 'orange']
    else array['cash', 'POS Cash Counter', 'amber'] end as source) named
$$;

-- Each payment once. A confirmed collection was also recorded as a tender, which knows how much really came, and a
-- bank's notice may tell of money that is known already. What is still awaited concerns today, whenever it was
-- asked for. What was given back has a row of its own, by the way and on the day on which it went, also where the drawer
-- paid it out for money that had come another way: so the sums are what has stayed in the house.
create or replace function find_incoming_money(p_restaurant uuid, p_since timestamptz, p_until timestamptz,
  p_with_awaited boolean, p_source text, p_status text, p_search text)
returns table (id text, order_id uuid, order_no integer, table_label text, source_category text, source_label text,
  badge_color text, channel text, status text, amount numeric, tip numeric, total_received numeric, utr_or_ref text,
  payer_details text, tendered numeric, received_at timestamptz)
language sql stable as $$
  with asked as (
    select t.*, coalesce(nullif(utr_number, ''), transaction_ref) as reference,
      coalesce(nullif(verification_mode, ''), verification_source) as proof
    from payment_transactions t
    where restaurant_id = p_restaurant
      and coalesce(confirmed_at, created_at) >= p_since and coalesce(confirmed_at, created_at) < p_until
    union all
    select t.*, coalesce(nullif(utr_number, ''), transaction_ref),
      coalesce(nullif(verification_mode, ''), verification_source)
    from payment_transactions t
    where p_with_awaited and restaurant_id = p_restaurant and status in ('pending', 'processing')
      and coalesce(confirmed_at, created_at) < p_since
  ), money as (
    select 'tx_' || t.id as id, t.order_id, t.method, provider_app as provider, t.reference, proof,
      null::text as channel, case when t.status = 'pending' and t.expires_at < now() then 'expired' else t.status end as status,
      coalesce(p.amount, t.amount) as amount, coalesce(p.tip, t.tip) as tip, coalesce(p.amount + p.tip, total_charged) as total_received,
      coalesce(nullif(concat_ws(' · ', coalesce(nullif(customer_upi_id, ''), nullif(customer_vpa, '')),
        nullif(payer_name, ''), case when card_brand <> '' or card_last4 <> '' then
          btrim(coalesce(nullif(card_brand, ''), 'Card') || ' •••• ' || coalesce(card_last4, '')) end), ''),
        provider_app) as payer_details, null::numeric as tendered, coalesce(confirmed_at, t.created_at) as received_at
    from asked t
    left join payments p on p.id = t.payment_id and p.collection_id = t.id
    -- A guest's phone shows a code as soon as he looks how to pay, and many look at an online store.
    where t.status in ('confirmed', 'processing') or not t.started_by_guest
      or coalesce(t.provider_app, '') not in ('upi_qr', 'store_card')
    union all
    select 'pay_' || id, order_id, method, null, reference, 'pos_settlement', 'POS / Order Counter',
      case when status = 'completed' then 'confirmed' else status end, amount, tip, amount + tip, null,
      case when method = 'cash' then tendered end, created_at
    from payments
    where restaurant_id = p_restaurant and created_at >= p_since and created_at < p_until
      -- A second payment of one collection has no other row here.
      and (collection_id is null or id <> (select t.payment_id from payment_transactions t where t.id = collection_id))
    union all
    select 'ref_' || b.id, b.order_id, b.method, case when b.method = p.method then t.provider_app end,
      case when b.method = p.method then coalesce(nullif(t.utr_number, ''), t.transaction_ref, p.reference) end,
      case when b.method = p.method then coalesce(nullif(t.verification_mode, ''), t.verification_source) end, 'Refund',
      'returned', b.tip - b.amount, -b.tip, -b.amount, b.reason, null, b.at
    from money_given_back(p_restaurant, p_since, p_until) b join payments p on p.id = b.payment_id
    left join payment_transactions t on t.id = p.collection_id and t.payment_id = p.id
    union all
    select 'out_' || m.id, p.order_id, 'cash', null, null, null, 'Refund', 'returned', -m.amount, 0, -m.amount, m.reason, null, m.created_at
    from cash_movements m
    join payments p on p.id = case when m.idempotency_key like 'owed:%' then substr(m.idempotency_key, 6)::uuid end
    where m.restaurant_id = p_restaurant and m.kind = 'pay_out' and m.created_at >= p_since and m.created_at < p_until
    union all
    select 'free_' || id, id, 'covered', null, null, null, 'POS / Order Counter', covered_state, 0, 0, 0, null, null, closed_at
    from orders
    where restaurant_id = p_restaurant and covered_state is not null and closed_at >= p_since and closed_at < p_until
    union all
    select moved.list || n.id, null, case when sign < 0 and exists (select from cash_movements
        where restaurant_id = p_restaurant and idempotency_key = 'owed:' || n.id) then 'cash' else 'notice' end,
      provider_app, coalesce(nullif(utr_number, ''), transaction_ref), 'bank_webhook',
      'Webhook / AutoCollect', case when currency <> (select r.currency from restaurants r where r.id = p_restaurant)
        then 'paid in ' || currency when sign < 0 then 'returned' else 'confirmed' end, sign * amount, 0, sign * amount,
      coalesce(nullif(payer_vpa, ''), nullif(customer_vpa, ''), payer_name), null, moved.at
    from upi_bank_webhook_feed n
    cross join lateral (values ('wh_', 1, coalesce(paid_at, created_at)), ('home_', -1, returned_at)) moved (list, sign, at)
    where restaurant_id = p_restaurant and moved.at >= p_since and moved.at < p_until
      and matched_tx_id is null and claimed_by_tx_id is null and not may_be_asked_for(n)
      and not exists (select from payments p where p.credit_id = n.id)
      -- The bank and a gateway may both tell of it.
      and not exists (select from upi_bank_webhook_feed f where f.restaurant_id = p_restaurant
        and f.utr_number = n.utr_number and (f.created_at, f.id) < (n.created_at, n.id))
  )
  select m.id, m.order_id, o.order_no, labels.of_table, source.category, labels.of_source, source.badge_color,
    labels.of_channel, m.status, m.amount, m.tip, m.total_received, m.reference, m.payer_details, m.tendered,
    m.received_at
  from money m
  left join orders o on o.id = m.order_id
  left join dining_tables d on d.id = o.table_id
  cross join lateral classify_payment_source(case m.method when 'notice' then 'upi' else m.method end,
    m.provider, m.reference, m.proof) source
  cross join lateral (select
    case when m.method = 'notice' then 'Webhook Feed' when d.label is not null then 'Table ' || d.label
      when o.table_id is not null then 'Table' else 'Order Counter' end as of_table,
    source.label || case m.method when 'notice' then ' (Webhook)' else '' end as of_source,
    coalesce(m.channel, case when m.proof = 'bank_webhook' then 'Webhook / AutoCollect'
      when o.table_id is not null then 'Table QR / Guest' else 'POS / Order Counter' end) as of_channel) labels
  where (p_source = 'all' or source.category = p_source
      or (p_source = 'cashfree' and source.label ilike '%cashfree%'))
    and (p_status = 'all' or m.status = p_status or (p_status = 'pending' and m.status = 'processing')
      or (p_status = 'confirmed' and m.status = 'returned')
      or (p_status = 'failed' and m.status = 'expired'))
    and (p_search = '' or position(lower(p_search) in lower(concat_ws(' ', '#' || o.order_no, m.reference,
      m.payer_details, 'Tendered ' || m.tendered, labels.of_source, labels.of_table, labels.of_channel))) > 0)
$$;

-- A page of that list, newest first, beginning after the row where the page before it ended. The first page brings
-- the sums of everything that was found.
create or replace function incoming_money(p_restaurant uuid, p_since timestamptz default null,
  p_until timestamptz default null, p_with_awaited boolean default false, p_source text default 'all',
  p_status text default 'all', p_search text default '', p_limit integer default 100,
  p_after_time timestamptz default null, p_after_id text default null)
returns jsonb language plpgsql stable security definer
set search_path = public, pg_temp set plan_cache_mode = force_custom_plan as $$
declare
  v_since timestamptz := coalesce(p_since, '-infinity');
  v_until timestamptz := least(p_until, p_after_time + interval '1 microsecond', 'infinity');
  v_search text := left(btrim(coalesce(p_search, '')), 100);
  v_totals jsonb;
begin
  if not has_restaurant_permission(p_restaurant, 'cash') then
    perform require_permission(p_restaurant, 'pos', 'Payments belong to the till');
  end if;
  if p_after_id is null then
    select jsonb_build_object('found', coalesce(sum(number), 0),
      'waiting', coalesce(sum(number) filter (where is_awaited), 0),
      'received', coalesce(jsonb_object_agg(kind, jsonb_build_object('sum', total, 'count', payments))
        filter (where is_received), '{}'))
    into v_totals
    from (
      select case when source_category in ('upi', 'softpos', 'card') then source_category else 'other' end as kind,
        status in ('confirmed', 'returned') as is_received, status in ('pending', 'processing') as is_awaited,
        count(*) as number, count(*) filter (where status = 'confirmed') as payments, sum(total_received) as total
      from find_incoming_money(p_restaurant, v_since, v_until, p_with_awaited, p_source, p_status, v_search)
      group by 1, 2, 3
    ) groups;
  end if;
  return jsonb_build_object('totals', v_totals, 'rows', (
    select coalesce(jsonb_agg(to_jsonb(page) order by received_at desc, id desc), '[]')
    from (
      select * from find_incoming_money(p_restaurant, v_since, v_until, p_with_awaited, p_source, p_status, v_search)
      where p_after_id is null or (received_at, id) < (p_after_time, p_after_id)
      order by received_at desc, id desc limit least(greatest(p_limit, 1), 5000)
    ) page));
end $$;

grant execute on function incoming_money to authenticated;
