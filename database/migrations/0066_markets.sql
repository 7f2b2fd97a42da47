-- The platform's two markets, daily goods and equipment, and advertising: their records, and who reads and writes them.
-- Buying, bidding, billing and paying out are decided in the files of their capabilities, which come after this one.
--
-- Money stands in whole minor units (paise) in columns whose names end in `_cents`. Visitors who aren't signed in may
-- look at what is for sale: their rules ask nothing that only signed-in callers may ask.

create table if not exists marketplace_settings (
  id text primary key default 'default' check (id = 'default'),
  listing_fee_fixed_cents bigint not null default 0 check (listing_fee_fixed_cents >= 0),
  listing_fee_auction_cents bigint not null default 0 check (listing_fee_auction_cents >= 0),
  final_value_fee_pct numeric(6, 3) not null default 5 check (final_value_fee_pct between 0 and 100),
  grocery_platform_fee_pct numeric(6, 3) not null default 5 check (grocery_platform_fee_pct between 0 and 100),
  card_processing_fee_pct numeric(6, 3) not null default 2 check (card_processing_fee_pct between 0 and 100),
  upi_processing_fee_pct numeric(6, 3) not null default 0 check (upi_processing_fee_pct between 0 and 100),
  ad_fee_pct numeric(6, 3) not null default 0 check (ad_fee_pct between 0 and 100),
  ad_fee_flat_cents bigint not null default 0 check (ad_fee_flat_cents >= 0),
  payout_interval text not null default 'weekly'
    check (payout_interval in ('daily', 'weekly', 'biweekly', 'monthly', 'manual')),
  monthly_seller_fee_cents bigint not null default 0 check (monthly_seller_fee_cents >= 0),
  payment_providers jsonb,
  updated_at timestamptz not null default now()
);

-- What the platform keeps of an amount: percent and a flat part, rounded half up to what the currency can pay.
create or replace function market_fee(p_amount_cents bigint, p_pct numeric, p_flat_cents bigint default 0,
  p_currency text default 'INR') returns bigint language sql immutable as $$
  select (round(p_amount_cents * coalesce(p_pct, 0) / 100 / unit) * unit)::bigint + coalesce(p_flat_cents, 0)
  from (select case money_digits(coalesce(p_currency, 'INR')) when 0 then 100 else 1 end) as smallest (unit)
$$;

-- Daily goods -----------------------------------------------------------------------------------

create table if not exists grocery_sellers (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null unique references auth.users on delete cascade,
  business_name text not null check (must(btrim(business_name) <> '', 'Enter the name of your business')),
  -- Everybody loads these texts with the catalogue.
  check (must(length(concat(business_name, description, category, phone, email, address)) <= 4000, 'These texts are too long')),
  category text not null default 'produce',
  description text,
  phone text,
  email text,
  address text,
  latitude double precision,
  longitude double precision,
  service_radius_km numeric(8, 2) not null default 25 check (service_radius_km >= 0),
  delivery_modes text[] not null default '{standard,express}',
  lead_time_hours integer default 24 check (lead_time_hours between 0 and 1000),
  delivery_fee_cents bigint not null default 0
    check (must(delivery_fee_cents between 0 and 10000000000, 'Check the delivery fee')),
  free_delivery_above_cents bigint not null default 0 check (free_delivery_above_cents >= 0),
  -- Where the platform pays him. Written here, and moved at once to `seller_payout_accounts`.
  payout_upi_id text,
  payout_bank_name text,
  payout_account_no text,
  status text not null default 'pending_approval'
    check (status in ('pending_approval', 'approved', 'rejected', 'suspended')),
  monthly_fee_cents bigint check (monthly_fee_cents >= 0),
  rating numeric(3, 2),
  review_count integer not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

-- A seller's bank data: the catalogue shows sellers to everybody, these are for him and the platform's operators.
create table if not exists seller_payout_accounts (
  seller_id uuid primary key references grocery_sellers on delete cascade,
  payout_upi_id text,
  payout_bank_name text,
  payout_account_no text,
  check (must(length(concat(payout_upi_id, payout_bank_name, payout_account_no)) <= 500, 'These texts are too long'))
);

create or replace function keep_payout_account() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into seller_payout_accounts as kept values (new.id, nullif(btrim(new.payout_upi_id), ''),
    nullif(btrim(new.payout_bank_name), ''), nullif(btrim(new.payout_account_no), ''))
  -- What isn't named stays; an empty text removes it.
  on conflict (seller_id) do update set
    payout_upi_id = case when new.payout_upi_id is null then kept.payout_upi_id else excluded.payout_upi_id end,
    payout_bank_name = case when new.payout_bank_name is null then kept.payout_bank_name else excluded.payout_bank_name end,
    payout_account_no = case when new.payout_account_no is null then kept.payout_account_no else excluded.payout_account_no end;
  update grocery_sellers set payout_upi_id = null, payout_bank_name = null, payout_account_no = null where id = new.id;
  return null;
end $$;
create or replace trigger trg_grocery_sellers_account after insert or update on grocery_sellers for each row
  when (coalesce(new.payout_upi_id, new.payout_bank_name, new.payout_account_no) is not null)
  execute function keep_payout_account();

-- Who may use a market's side of the platform: people without a restaurant, and those whom one of theirs lets.
create or replace function may_use_market(p_key text) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return auth.uid() is not null and is_own_terminal() and (is_platform_admin()
    or (is_module_on(module_of_permission(p_key)) and not exists (select from memberships where user_id = auth.uid() and active))
    or exists (select from memberships m where m.user_id = auth.uid() and m.active
      and has_restaurant_permission(m.restaurant_id, p_key)));
end $$;

-- People apply as sellers and describe their business; what becomes of them and what they owe, the platform says.
create or replace function guard_grocery_sellers() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if tg_op = 'INSERT' then
    if not may_use_market('seller_portal') then
      raise exception 'Your restaurant hasn''t opened the Seller Portal to you' using errcode = '42501';
    end if;
    if (select not allow_public_seller_registration from platform_settings where id = 'default') then
      raise exception 'The platform takes no new sellers at the moment';
    end if;
    -- Two taps come one after the other, so that the second is told in words.
    perform pg_advisory_xact_lock(hashtextextended(new.user_id::text, 70));
    if exists (select from grocery_sellers where user_id = new.user_id) then
      raise exception 'You have applied already';
    end if;
    new.status := 'pending_approval';
    new.monthly_fee_cents := null;
    new.rating := null;
    new.review_count := 0;
    new.created_at := now();
    return new;
  end if;

  if (new.id, new.user_id, new.created_at, new.rating, new.review_count)
      is distinct from (old.id, old.user_id, old.created_at, old.rating, old.review_count)
    or ((new.status, new.monthly_fee_cents) is distinct from (old.status, old.monthly_fee_cents) and not is_platform_admin()) then
    raise exception 'This is for the platform''s administrators' using errcode = '42501';
  end if;
  -- An operator may look at a list in which a colleague has decided meanwhile.
  if new.status <> old.status and not (case new.status
    when 'approved' then true
    when 'rejected' then old.status = 'pending_approval'
    when 'suspended' then old.status = 'approved'
    else false
  end) then
    raise exception '% was decided about meanwhile', old.business_name;
  end if;
  new.updated_at := now();
  return new;
end $$;
create or replace trigger guard_grocery_sellers before insert or update on grocery_sellers
  for each row when (is_client_write()) execute function guard_grocery_sellers();

create table if not exists grocery_products (
  id uuid primary key default gen_random_uuid(),
  seller_id uuid not null references grocery_sellers on delete cascade,
  name text not null check (must(btrim(name) <> '', 'A product needs a name')),
  description text,
  category text not null default 'other',
  check (must(length(concat(name, description, category, unit, image_url)) <= 4000, 'These texts are too long')),
  price_cents bigint not null check (must(price_cents >= 0, 'A price cannot be below zero'))
    check (must(price_cents <= 10000000000, 'Check the price')),
  unit text not null default 'kg',
  min_order_qty numeric(12, 3) not null default 1 check (must(min_order_qty > 0, 'The smallest order is at least something')),
  -- Empty: without a limit.
  stock_qty numeric(14, 3) check (must(stock_qty >= 0, 'Stock cannot be below zero')),
  image_url text,
  organic boolean not null default false,
  active boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index if not exists grocery_products_seller_idx on grocery_products (seller_id, name);
create index if not exists grocery_products_category_idx on grocery_products (category) where active;

create table if not exists seller_payouts (
  id uuid primary key default gen_random_uuid(),
  seller_id uuid not null references grocery_sellers on delete restrict,
  reference_no text,
  order_count integer not null default 0,
  gross_amount_cents bigint not null default 0,
  platform_fee_cents bigint not null default 0,
  net_payout_cents bigint not null default 0,
  status text not null default 'pending',
  paid_at timestamptz,
  created_at timestamptz not null default now()
);
create index if not exists seller_payouts_seller_idx on seller_payouts (seller_id, created_at desc);

create table if not exists grocery_orders (
  id uuid primary key default gen_random_uuid(),
  order_no text not null unique,
  -- The buyer's page makes it: the same checkout, sent again after a lost answer, is the same order.
  checkout_group_id uuid,
  seller_id uuid not null references grocery_sellers on delete restrict,
  buyer_user_id uuid references auth.users on delete set null,
  buyer_restaurant_id uuid references restaurants on delete set null,
  buyer_name text,
  buyer_phone text,
  buyer_email text,
  delivery_address text not null,
  delivery_mode text not null default 'standard' check (delivery_mode in ('standard', 'express')),
  items jsonb not null default '[]' check (jsonb_typeof(items) = 'array'),
  subtotal_cents bigint not null default 0,
  delivery_fee_cents bigint not null default 0,
  payment_fee_cents bigint not null default 0,
  platform_fee_cents bigint not null default 0,
  seller_net_cents bigint not null default 0,
  total_cents bigint not null default 0,
  -- The buyer pays goods, delivery and the payment's fee; the seller gets the first two without the platform's cut.
  check (total_cents = subtotal_cents + delivery_fee_cents + payment_fee_cents),
  check (seller_net_cents = subtotal_cents + delivery_fee_cents - platform_fee_cents),
  currency text not null default 'INR',
  status text not null default 'confirmed'
    check (status in ('confirmed', 'packed', 'out_for_delivery', 'delivered', 'cancelled')),
  payment_method text not null default 'upi',
  payment_status text not null default 'paid',
  payout_status text not null default 'pending',
  payout_id uuid references seller_payouts on delete set null,
  -- What somebody has to look at, such as goods that ran out before the payment arrived.
  flags jsonb not null default '{}',
  carrier_name text,
  tracking_no text,
  expected_delivery_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (checkout_group_id, seller_id)
);
create index if not exists grocery_orders_buyer_idx on grocery_orders (buyer_user_id, created_at desc);
create index if not exists grocery_orders_seller_idx on grocery_orders (seller_id, created_at desc);
create index if not exists grocery_orders_payout_idx on grocery_orders (seller_id) where payout_status = 'pending';

-- Who has paid a seller can reach him, even if the platform closes his shop before he delivers.
create or replace function my_market_sellers() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 10 as $$
begin
  return query select distinct seller_id from grocery_orders where buyer_user_id = own_id();
end $$;

-- Equipment -----------------------------------------------------------------------------------------

create table if not exists marketplace_listings (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid references restaurants on delete set null,
  seller_id uuid not null references auth.users on delete cascade,
  seller_name text,
  restaurant_name text,
  title text not null check (must(btrim(title) <> '', 'Enter a title first')),
  description text,
  category text not null default 'equipment',
  condition text not null default 'good',
  listing_type text not null default 'fixed' check (listing_type in ('fixed', 'auction')),
  price_cents bigint not null check (must(price_cents >= 0, 'A price cannot be below zero')),
  starting_price_cents bigint check (starting_price_cents >= 0),
  current_bid_cents bigint check (current_bid_cents >= 0),
  -- The lowest price at which the seller parts with it. It comes with a new listing and is then kept out of the
  -- bidders' sight; the state is what they may know.
  reserve_price_cents bigint check (reserve_price_cents >= 0),
  reserve_state text not null default 'none' check (reserve_state in ('none', 'hidden', 'met')),
  duration_days integer not null default 7 check (duration_days between 1 and 60),
  auction_ends_at timestamptz,
  expires_at timestamptz,
  currency text not null default 'INR',
  image_url text,
  contact_phone text,
  contact_email text,
  listing_fee_cents bigint not null default 0 check (listing_fee_cents >= 0),
  listing_fee_paid boolean not null default false,
  listing_fee_payment_method text,
  status text not null default 'active' check (status in ('active', 'suspended', 'sold', 'closed')),
  bid_count integer not null default 0,
  highest_bidder_id uuid references auth.users on delete set null,
  highest_bidder_name text,
  -- When the auction was closed and settled, and when its winner paid.
  settled_at timestamptz,
  paid_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
-- False while only the winner says that he has paid.
alter table marketplace_listings add column if not exists is_payment_checked boolean not null default true;
-- When an operator took it off the board.
alter table marketplace_listings add column if not exists off_board_at timestamptz;
create index if not exists marketplace_listings_board_idx on marketplace_listings (status, created_at desc);
create index if not exists marketplace_listings_seller_idx on marketplace_listings (seller_id);

create table if not exists marketplace_bids (
  id uuid primary key default gen_random_uuid(),
  listing_id uuid not null references marketplace_listings on delete cascade,
  bidder_user_id uuid references auth.users on delete set null,
  amount_cents bigint not null check (amount_cents > 0),
  bidder_name text not null,
  bidder_restaurant text,
  created_at timestamptz not null default now()
);
create index if not exists marketplace_bids_listing_idx on marketplace_bids (listing_id, amount_cents desc, created_at);

-- Advertising -----------------------------------------------------------------------------------------

create table if not exists ad_placement_slots (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  placement text not null check (placement in
    ('guest_footer', 'guest_bill', 'marketplace', 'staff_announcements', 'pos_footer', 'pos_sidebar')),
  pricing_model text not null default 'fixed' check (pricing_model in ('fixed', 'auction')),
  fixed_price_cents bigint check (fixed_price_cents >= 0),
  min_bid_cents bigint check (min_bid_cents >= 0),
  slot_duration_days integer not null default 30 check (slot_duration_days >= 1),
  currency text,
  active boolean not null default true,
  created_at timestamptz not null default now()
);

create table if not exists ad_campaigns (
  id uuid primary key default gen_random_uuid(),
  title text not null check (must(btrim(title) <> '', 'A campaign needs a headline')),
  description text,
  image_url text not null check (must(btrim(image_url) <> '', 'A campaign needs a picture')),
  target_url text,
  cta_text text not null default 'Learn More',
  badge_text text not null default 'Sponsored',
  placement text not null check (placement in
    ('guest_footer', 'guest_bill', 'marketplace', 'staff_announcements', 'pos_footer', 'pos_sidebar')),
  target_audience text not null default 'all' check (target_audience in ('all', 'guests', 'staff', 'loyalty_members')),
  start_date date not null default current_date,
  end_date date not null default current_date + 30,
  start_time time not null default '00:00:00',
  end_time time not null default '23:59:59',
  active_days integer[] not null default '{0,1,2,3,4,5,6}' check (active_days <@ '{0,1,2,3,4,5,6}'),
  lat double precision,
  lng double precision,
  radius_km numeric(10, 3) check (radius_km > 0),
  location_name text,
  geo_region text not null default 'all',
  status text not null default 'active' check (status in ('active', 'paused')),
  impressions_count bigint not null default 0,
  clicks_count bigint not null default 0,
  advertiser_user_id uuid references auth.users on delete set null,
  slot_id uuid references ad_placement_slots on delete set null,
  payment_status text check (payment_status in ('unpaid', 'invoiced', 'paid', 'waived')),
  agreed_price_cents bigint,
  fee_cents bigint,
  currency text,
  pricing_model text,
  -- The buyer's page makes it: the same purchase, sent again after a lost answer, is the same campaign.
  purchase_id uuid,
  created_at timestamptz not null default now(),
  unique (advertiser_user_id, purchase_id)
);
create index if not exists ad_campaigns_running_idx on ad_campaigns (placement, end_date) where status = 'active';
create index if not exists ad_campaigns_advertiser_idx on ad_campaigns (advertiser_user_id);

create table if not exists ad_bids (
  id uuid primary key default gen_random_uuid(),
  slot_id uuid not null references ad_placement_slots on delete cascade,
  bidder_user_id uuid references auth.users on delete set null,
  amount_cents bigint not null check (amount_cents > 0),
  currency text,
  status text not null default 'active' check (status in ('active', 'won', 'lost', 'paid')),
  campaign_draft jsonb not null default '{}' check (jsonb_typeof(campaign_draft) = 'object'),
  created_at timestamptz not null default now()
);
create index if not exists ad_bids_slot_idx on ad_bids (slot_id, amount_cents desc, created_at);
create index if not exists ad_bids_bidder_idx on ad_bids (bidder_user_id);

-- The platform's money ------------------------------------------------------------------------------------

create or replace function invoice_kinds() returns text[] language plpgsql immutable as $$ begin
  return array['ad_placement_fee', 'listing_fee', 'auction_final_value', 'seller_monthly_fee', 'grocery_commission', 'payout_return'];
end $$;
grant execute on function invoice_kinds to authenticated;
create table if not exists platform_invoices (
  id uuid primary key default gen_random_uuid(),
  invoice_no text not null unique,
  kind text not null,
  seller_id uuid references grocery_sellers on delete set null,
  -- Who owes it: a seller's own account, an advertiser, or who listed a machine.
  payer_user_id uuid references auth.users on delete set null,
  -- The payment in the ledger that settled it.
  transaction_id uuid,
  metadata jsonb not null default '{}' check (jsonb_typeof(metadata) = 'object'),
  period_start date,
  period_end date,
  amount_cents bigint not null check (amount_cents >= 0),
  currency text default 'INR',
  status text not null default 'issued' check (status in ('issued', 'recorded_paid', 'void')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
select check_by_list('platform_invoices', 'kind', 'invoice_kinds');
-- Whether somebody has found its payment in the bank's statement: income counts only that.
alter table platform_invoices add column if not exists is_payment_checked boolean not null default true;
create index if not exists platform_invoices_listing_fee_idx on platform_invoices ((metadata ->> 'reference_id'))
  where kind = 'listing_fee';
create index if not exists platform_invoices_newest_idx on platform_invoices (created_at desc);
create index if not exists platform_invoices_payer_idx on platform_invoices (payer_user_id);
-- One monthly fee for each seller and period, whoever presses the button twice.
create unique index if not exists platform_invoices_monthly_idx on platform_invoices (seller_id, period_start, period_end)
  where kind = 'seller_monthly_fee' and status <> 'void';

create table if not exists marketplace_transactions (
  id uuid primary key default gen_random_uuid(),
  transaction_no text not null unique,
  transaction_type text not null check (transaction_type in ('grocery_order', 'listing_fee_fixed',
    'listing_fee_auction', 'auction_settlement', 'subscription_fee', 'ad_placement_fee', 'other')),
  reference_id text,
  payer_user_id uuid references auth.users on delete set null,
  payer_name text not null,
  payer_restaurant text,
  seller_user_id uuid references auth.users on delete set null,
  payment_provider text not null default 'upi',
  gateway_reference text,
  -- The UPI payment that an operator can check, where there is one.
  request_id uuid,
  -- False while nobody has compared the buyer's reference with the bank's statement: until then no seller is paid.
  is_checked boolean not null default true,
  gross_amount_cents bigint not null default 0,
  platform_fee_cents bigint not null default 0,
  seller_net_cents bigint not null default 0,
  check (gross_amount_cents = platform_fee_cents + seller_net_cents),
  currency text default 'INR',
  status text not null default 'completed' check (status in ('escrowed', 'completed')),
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now()
);
-- When an operator said that no such money came. The payment stays on record where it can still come.
alter table marketplace_transactions add column if not exists rejected_at timestamptz;
-- The company for which the payer bought.
alter table marketplace_transactions add column if not exists payer_client_id uuid;
create index if not exists marketplace_transactions_payer_idx on marketplace_transactions (payer_user_id);
create index if not exists marketplace_transactions_client_idx on marketplace_transactions (payer_client_id);
create index if not exists marketplace_transactions_newest_idx on marketplace_transactions (created_at desc);
create index if not exists marketplace_transactions_reference_idx on marketplace_transactions (reference_id);
create index if not exists marketplace_transactions_request_idx on marketplace_transactions (request_id);
create index if not exists marketplace_transactions_noted_idx on marketplace_transactions (gateway_reference)
  where request_id is null;
create index if not exists marketplace_transactions_unchecked_idx on marketplace_transactions (created_at desc) where not is_checked;
create index if not exists platform_invoices_transaction_idx on platform_invoices (transaction_id);

-- What somebody is about to pay by UPI. Closed to clients: the amount and what was ordered stay as they were.
create table if not exists manual_upi_payment_requests (
  id uuid primary key default gen_random_uuid(),
  request_ref text not null unique,
  kind text not null check (kind in ('auction_settlement', 'listing_fee_fixed', 'listing_fee_auction',
    'ad_placement_fee', 'seller_invoice', 'grocery_cart')),
  payload jsonb not null default '{}',
  item_label text,
  reference_id text,
  payer_user_id uuid references auth.users on delete set null,
  amount_cents bigint not null check (amount_cents > 0),
  currency text not null default 'INR',
  upi_vpa text not null,
  upi_merchant_name text not null,
  status text not null default 'pending' check (status in ('pending', 'confirmed', 'rejected', 'cancelled', 'failed')),
  utr_number text,
  utr_attempts integer not null default 0,
  customer_marked_paid boolean not null default false,
  verification_mode text check (verification_mode in ('customer_utr', 'admin_confirmed')),
  admin_notes text,
  error_message text,
  result jsonb,
  confirmed_at timestamptz,
  -- When an operator found the money in the bank's statement.
  checked_at timestamptz,
  created_at timestamptz not null default now()
);
create index if not exists manual_upi_payment_requests_desk_idx on manual_upi_payment_requests (status, created_at desc);
create index if not exists manual_upi_payment_requests_newest_idx on manual_upi_payment_requests (created_at desc);
create index if not exists manual_upi_payment_requests_unchecked_idx on manual_upi_payment_requests (created_at desc)
  where status = 'confirmed' and checked_at is null;
create index if not exists manual_upi_payment_requests_payer_idx on manual_upi_payment_requests (payer_user_id, created_at desc);
-- Money that came and buys nothing: since when its payer gets it back, and when an operator has sent it. However it was paid,
-- it stands here.
alter table manual_upi_payment_requests add column if not exists owed_back_at timestamptz;
alter table manual_upi_payment_requests add column if not exists returned_at timestamptz;
create index if not exists manual_upi_payment_requests_owed_idx on manual_upi_payment_requests (owed_back_at)
  where owed_back_at is not null and returned_at is null;
-- The bank's number of a transfer pays once, and what goes back pays nothing.
create unique index if not exists manual_upi_payment_requests_paid_utr_idx on manual_upi_payment_requests (utr_number)
  where (status = 'confirmed' or owed_back_at is not null) and utr_number is not null;
drop index if exists manual_upi_payment_requests_utr_idx;

-- For the rules below, which also hold for guests.
create or replace function are_ads_on() returns boolean
language sql stable security definer set search_path = public, pg_temp as $$ select is_module_on('placements') $$;

grant execute on function my_market_sellers to authenticated;
grant execute on function are_ads_on to anon;

-- Who reads and writes ---------------------------------------------------------------------------------------

do $$
declare
  v_rule record;
begin
  for v_rule in
    -- Table, command, who, what must hold.
    select * from (values
      ('marketplace_settings', 'select', 'authenticated', 'true'),
      ('marketplace_settings', 'all', 'authenticated', '(select is_platform_admin())'),
      ('grocery_sellers', 'select', 'anon', $s$status = 'approved'$s$),
      ('grocery_sellers', 'select', 'authenticated',
        $s$status = 'approved' or user_id = (select own_id()) or (select is_platform_admin())
          or id in (select my_market_sellers())$s$),
      ('grocery_sellers', 'insert', 'authenticated', 'user_id = (select own_id())'),
      ('grocery_sellers', 'update', 'authenticated', 'user_id = (select own_id()) or (select is_platform_admin())'),
      ('seller_payout_accounts', 'select', 'authenticated',
        'seller_id in (select id from grocery_sellers where user_id = (select own_id())) or (select is_platform_admin())'),
      ('grocery_products', 'select', 'anon',
        $s$active and seller_id in (select id from grocery_sellers where status = 'approved')$s$),
      ('grocery_products', 'select', 'authenticated',
        $s$(active and seller_id in (select id from grocery_sellers where status = 'approved'))
          or seller_id in (select id from grocery_sellers where user_id = (select own_id()))
          or (select is_platform_admin())$s$),
      ('grocery_products', 'all', 'authenticated',
        'seller_id in (select id from grocery_sellers where user_id = (select own_id())) or (select is_platform_admin())'),
      ('grocery_orders', 'select', 'authenticated',
        $s$buyer_user_id = (select own_id())
          or seller_id in (select id from grocery_sellers where user_id = (select own_id()))
          or (select is_platform_admin())$s$),
      ('seller_payouts', 'select', 'authenticated',
        'seller_id in (select id from grocery_sellers where user_id = (select own_id())) or (select is_platform_admin())'),
      -- An auction is over when it is settled, anything else when its time is up.
      ('marketplace_listings', 'select', 'anon', $s$status = 'active' and (listing_type = 'auction' or expires_at > now())$s$),
      ('marketplace_listings', 'select', 'authenticated',
        -- Who bid the most sees what became of it: once it is settled, he has yet to pay.
        $s$(status = 'active' and (listing_type = 'auction' or expires_at > now())) or seller_id = (select own_id())
          or highest_bidder_id = (select own_id()) or (select is_platform_admin())$s$),
      ('marketplace_listings', 'insert', 'authenticated', 'seller_id = (select own_id())'),
      ('marketplace_listings', 'update', 'authenticated', 'seller_id = (select own_id()) or (select is_platform_admin())'),
      ('marketplace_listings', 'delete', 'authenticated', 'seller_id = (select own_id()) or (select is_platform_admin())'),
      ('marketplace_bids', 'select', 'anon', 'listing_id in (select id from marketplace_listings)'),
      ('marketplace_bids', 'select', 'authenticated', 'listing_id in (select id from marketplace_listings)'),
      ('ad_placement_slots', 'select', 'anon', 'active'),
      ('ad_placement_slots', 'select', 'authenticated', 'active or (select is_platform_admin())'),
      ('ad_placement_slots', 'all', 'authenticated', '(select is_platform_admin())'),
      ('ad_campaigns', 'select', 'anon', $s$status = 'active' and (select are_ads_on())$s$),
      ('ad_campaigns', 'select', 'authenticated',
        -- What others paid stands in the row. Whoever looks for any campaign asks as a visitor, who reads its texts only.
        'advertiser_user_id = (select own_id()) or (select is_platform_admin())'),
      ('ad_campaigns', 'all', 'authenticated', '(select is_platform_admin())'),
      ('ad_bids', 'select', 'authenticated', 'bidder_user_id = (select own_id()) or (select is_platform_admin())'),
      ('platform_invoices', 'all', 'authenticated', '(select is_platform_admin())'),
      ('marketplace_transactions', 'select', 'authenticated', '(select is_platform_admin())'),
      ('manual_upi_payment_requests', 'none', 'authenticated', null)
    ) as rule (name, command, who, holds)
  loop
    execute format('alter table %I enable row level security', v_rule.name);
    execute format('revoke all on %I from anon, authenticated', v_rule.name);
    continue when v_rule.command = 'none';
    execute format('drop policy if exists %I on %I', v_rule.name || '_' || v_rule.command || '_' || v_rule.who, v_rule.name);
    -- What somebody trades is his own: whoever has taken over his terminal only looks at it.
    if v_rule.command <> 'select' then v_rule.holds := format('(select is_own_terminal()) and (%s)', v_rule.holds); end if;
    execute format('create policy %I on %I for %s to %I %s', v_rule.name || '_' || v_rule.command || '_' || v_rule.who,
      v_rule.name, v_rule.command, v_rule.who, concat_ws(' ',
        case when v_rule.command <> 'insert' then format('using (%s)', v_rule.holds) end,
        case when v_rule.command in ('insert', 'update', 'all') then format('with check (%s)', v_rule.holds) end));
  end loop;
end $$;
grant select on grocery_sellers, grocery_products, marketplace_listings, marketplace_bids, ad_placement_slots, ad_campaigns
  to anon, authenticated;
grant select on marketplace_settings, seller_payout_accounts, grocery_orders, seller_payouts, ad_bids, platform_invoices, marketplace_transactions
  to authenticated;
grant insert, update, delete on grocery_products, ad_placement_slots, ad_campaigns to authenticated;
grant insert, update on marketplace_settings, grocery_sellers to authenticated;
grant update (status) on platform_invoices to authenticated;
grant insert, update, delete on marketplace_listings to authenticated;
