-- Used ovens and surplus plates, at a fixed price or by auction: who may offer and bid, when an auction is over, who won
-- it, and that the fee for it is paid once.

-- The lowest price at which a seller parts with something. Bidders don't read it.
create table if not exists marketplace_reserves (
  -- It is written a moment before the listing itself.
  listing_id uuid primary key references marketplace_listings on delete cascade deferrable initially deferred,
  price_cents bigint not null check (price_cents >= 0)
);
alter table marketplace_reserves enable row level security;
revoke all on marketplace_reserves from anon, authenticated;

create or replace function refuse_parts_of_coins(p_cents bigint, p_currency text) returns void language plpgsql immutable as $$
begin
  if money_digits(p_currency) = 0 and p_cents % 100 <> 0 then raise exception 'This currency has no decimals'; end if;
end $$;

-- Offering --------------------------------------------------------------------------------------------------

-- The seller describes; names, fee, dates and all that bids change are the server's.
create or replace function check_new_listing() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_place restaurants;
begin
  perform require_ad_market();
  if new.restaurant_id is not null then
    select * into v_place from restaurants where id = new.restaurant_id and has_restaurant_access(id);
    if not found then raise exception 'This restaurant does not exist'; end if;
  end if;
  if length(new.title) > 200 or length(new.description) > 5000 or length(new.image_url) > 2000 or length(new.category) > 40
    or length(new.condition) > 40 or length(new.contact_phone) > 40 or length(new.contact_email) > 200 then
    raise exception 'These texts are too long';
  end if;
  if new.image_url !~* '^https?://' then raise exception 'The photo''s web address begins with https://'; end if;
  if new.duration_days <> all (case new.listing_type when 'auction' then '{1,3,5,7,10}'::int[] else '{7,14,30,60}' end) then
    raise exception 'Choose one of the durations that are offered';
  end if;

  select coalesce(nullif(full_name, ''), nullif(username, ''), 'Verified Seller') into new.seller_name
  from profiles where id = new.seller_id;
  new.restaurant_name := coalesce(v_place.name, new.seller_name, 'Independent Seller');
  new.currency := coalesce(v_place.currency, 'INR');
  new.expires_at := now() + new.duration_days * interval '1 day';
  if new.listing_type = 'auction' then
    new.price_cents := coalesce(new.starting_price_cents, new.price_cents);
    new.starting_price_cents := new.price_cents;
    new.current_bid_cents := new.price_cents;
    new.auction_ends_at := new.expires_at;
    if new.reserve_price_cents < new.price_cents then raise exception 'Reserve price cannot be less than starting price'; end if;
  else
    new.starting_price_cents := null;
    new.current_bid_cents := null;
    new.auction_ends_at := null;
    new.reserve_price_cents := null;
  end if;
  if new.price_cents <= 0 then raise exception 'Please enter a price'; end if;
  perform refuse_parts_of_coins(new.price_cents, new.currency), refuse_parts_of_coins(new.reserve_price_cents, new.currency);
  if greatest(new.price_cents, new.reserve_price_cents) > 1e11 then raise exception 'Check the amount: it is more than anybody pays'; end if;
  new.listing_fee_cents := coalesce((
    select case new.listing_type when 'auction' then listing_fee_auction_cents else listing_fee_fixed_cents end
    from marketplace_settings), 0);
  new.listing_fee_paid := new.listing_fee_cents = 0;
  new.listing_fee_payment_method := case when new.listing_fee_paid then 'free' end;
  new.status := 'active';
  new.reserve_state := 'none';
  new.bid_count := 0;
  new.highest_bidder_id := null;
  new.highest_bidder_name := null;
  new.settled_at := null;
  new.paid_at := null;
  new.is_payment_checked := true;
  new.created_at := now();
  return new;
end $$;
create or replace trigger check_new_listing before insert on marketplace_listings
  for each row when (is_client_write()) execute function check_new_listing();

create or replace function hide_reserve() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- An insert that is skipped, because this listing exists, comes by here all the same. It may be anybody's.
  if new.reserve_price_cents > 0 and not exists (select from marketplace_listings where id = new.id) then
    insert into marketplace_reserves (listing_id, price_cents) values (new.id, new.reserve_price_cents);
    new.reserve_state := case when new.current_bid_cents >= new.reserve_price_cents then 'met' else 'hidden' end;
  end if;
  new.reserve_price_cents := null;
  return new;
end $$;
-- Triggers run in the order of their names: this one after the check.
create or replace trigger hide_reserve before insert on marketplace_listings
  for each row when (new.reserve_price_cents is not null) execute function hide_reserve();

-- The fee for being listed is owed from then on, however the seller's page is closed.
create or replace function bill_listing() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform issue_platform_invoice('listing_fee', new.seller_id, new.listing_fee_cents, 'INR',
    jsonb_build_object('reference_id', new.id, 'listing_type', new.listing_type, 'title', new.title));
  return null;
end $$;
create or replace trigger bill_listing after insert on marketplace_listings
  for each row when (new.listing_fee_cents > 0 and not new.listing_fee_paid) execute function bill_listing();

create or replace function settle_listing_fee() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update marketplace_listings set listing_fee_paid = new.status <> 'issued', updated_at = now(),
    listing_fee_payment_method = case new.status when 'void' then 'free' when 'recorded_paid' then
      (select payment_provider from marketplace_transactions where id = new.transaction_id) end
  where id::text = new.metadata ->> 'reference_id';
  return null;
end $$;
create or replace trigger settle_listing_fee after update of status on platform_invoices
  for each row when (new.kind = 'listing_fee' and new.status <> old.status) execute function settle_listing_fee();

create or replace function has_auction_ended(p_listing marketplace_listings) returns boolean language sql volatile as $$
  -- Not the time at which the transaction began: it may have waited for other bids since.
  select coalesce(clock_timestamp() >= p_listing.auction_ends_at, false)
$$;

-- Whether the highest bidder has a right to the item. An operator who takes it off the board after the auction's end takes it
-- neither from its winner nor from its seller.
create or replace function is_won(p_listing marketplace_listings) returns boolean language sql volatile as $$
  select p_listing.listing_type = 'auction' and p_listing.highest_bidder_id is not null and p_listing.reserve_state <> 'hidden'
    and has_auction_ended(p_listing) and case p_listing.status
      when 'active' then true
      when 'sold' then p_listing.settled_at is not null
      else p_listing.settled_at is null and (p_listing.paid_at is not null or coalesce(p_listing.off_board_at >= p_listing.auction_ends_at, false)) end
$$;

create or replace function note_off_board() returns trigger language plpgsql as $$
begin
  new.off_board_at := case when new.status in ('suspended', 'closed') then coalesce(old.off_board_at, clock_timestamp()) end;
  return new;
end $$;
create or replace trigger note_off_board before update of status on marketplace_listings
  for each row when (new.status <> old.status) execute function note_off_board();

create or replace function check_listing_change() returns trigger language plpgsql as $$
begin
  if tg_op = 'DELETE' and old.paid_at is not null then
    raise exception '% is paid: it stays until its winner has it. If he can''t get it, the platform calls the sale off and returns his money.', old.title;
  end if;
  -- Whoever has won must find it to pay for it, and the platform's fee comes with the closing.
  if (old.status = 'active' or old.settled_at is null and is_won(old)) and old.listing_type = 'auction' and old.highest_bidder_id is not null
    and old.reserve_state <> 'hidden' and not (tg_op = 'DELETE' and is_platform_admin()) then
    raise exception 'There are bids on this item: it is sold when its auction is closed';
  end if;
  if tg_op = 'DELETE' then return old; end if;
  if old.status <> 'active' or new.status <> 'sold' or to_jsonb(new) - '{status,updated_at}'::text[] <> to_jsonb(old) - '{status,updated_at}'::text[] then
    raise exception 'A listing can only be marked as sold while it is active';
  end if;
  new.updated_at := now();
  return new;
end $$;
create or replace trigger check_listing_change before update or delete on marketplace_listings
  for each row when (is_client_write()) execute function check_listing_change();

-- Nobody owes a fee for a sale that didn't come about. Who has paid it gets it back; answers the mail that says so. Where only
-- his word is there, that is settled with the payment.
create or replace function waive_final_value_fee(p_listing marketplace_listings, p_is_untold boolean default false) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_invoice platform_invoices := final_value_invoice(p_listing.id);
  v_paid marketplace_transactions;
  v_owed manual_upi_payment_requests;
begin
  if v_invoice.status = 'issued' then
    update platform_invoices set status = 'void' where id = v_invoice.id;
  elsif v_invoice.status = 'recorded_paid' and not v_invoice.is_payment_checked then
    update platform_invoices set metadata = metadata || '{"is_called_off": true}' where id = v_invoice.id;
  elsif v_invoice.status = 'recorded_paid' then
    select * into v_paid from marketplace_transactions where id = v_invoice.transaction_id for update;
    v_owed := owe_payment_back(v_paid, format('The sale of %s was called off', p_listing.title), p_is_untold);
    return case when not p_is_untold then tell_payer_of_return(v_owed) end;
  end if;
  return null;
end $$;

-- A sold item can be closed, too, where nobody pays for it or it can't be handed over: its winner gets his money back, and its
-- seller the fee for the sale. Answers the mails that tell them.
do $$ begin
  if (select prorettype from pg_proc where oid = to_regprocedure('moderate_marketplace_listing(uuid, text)')) = 'void'::regtype then
    drop function moderate_marketplace_listing(uuid, text);
  end if;
end $$;
create or replace function moderate_marketplace_listing(p_listing_id uuid, p_status text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_listing marketplace_listings;
  v_told text;
  v_payment marketplace_transactions;
  v_payer_told text;
begin
  if not is_platform_admin() then raise exception 'This is for the platform''s administrators' using errcode = '42501'; end if;
  select * into v_listing from marketplace_listings where id = p_listing_id for update;
  if not found then raise exception 'This listing does not exist'; end if;
  if v_listing.status = p_status then return '{}'; end if;
  if v_listing.status = 'sold' and p_status = 'closed' and v_listing.settled_at is not null then
    if v_listing.paid_at is not null then
      select * into v_payment from marketplace_transactions
      where transaction_type = 'auction_settlement' and metadata ->> 'listing_id' = p_listing_id::text for update;
      if v_payment.is_checked is not true then
        raise exception 'Its winner says that he has paid. Reject that payment first, if no money has come.';
      end if;
      v_payer_told := tell_payer_of_return(owe_payment_back(v_payment, format('The sale of %s was called off', v_listing.title)));
    end if;
    v_told := waive_final_value_fee(v_listing);
  elsif (v_listing.status, p_status) not in (('active', 'suspended'), ('active', 'closed'), ('suspended', 'active')) then
    raise exception 'This listing is %', v_listing.status;
  end if;
  update marketplace_listings set status = p_status, updated_at = now() where id = p_listing_id;
  return jsonb_strip_nulls(jsonb_build_object('relay_token', v_told, 'payer_relay_token', v_payer_told));
end $$;

-- Whoever deletes such an item calls its sale off, too.
create or replace function call_off_deleted_sale() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform waive_final_value_fee(old, true);
  return null;
end $$;
create or replace trigger call_off_deleted_sale after delete on marketplace_listings for each row
  when (old.status = 'sold' and old.settled_at is not null and old.paid_at is null and is_platform_admin())
  execute function call_off_deleted_sale();

-- The board -------------------------------------------------------------------------------------------------

-- What is on sale, and what is the caller's business besides: his own items and those that he has won. Pages load what they
-- show, so what they count is worked out here.
create or replace function listings_on_board(p_category text, p_condition text, p_type text, p_search text)
returns setof marketplace_listings language sql stable security definer set search_path = public, pg_temp as $$
  select * from marketplace_listings
  where (status = 'active' and (listing_type = 'auction' or expires_at > now()) or seller_id = own_id()
      or highest_bidder_id = own_id() and is_won(marketplace_listings)
      or (select is_platform_admin()))
    and (p_category is null or coalesce(nullif(category, ''), 'other') = p_category)
    and (p_condition is null or condition = p_condition) and (p_type is null or listing_type = p_type)
    and (coalesce(btrim(p_search), '') = '' or strpos(lower(title), lower(btrim(left(p_search, 100)))) > 0
      or coalesce(strpos(lower(description), lower(btrim(left(p_search, 100)))) > 0, false))
$$;

create or replace function equipment_on_sale(p_category text default null, p_condition text default null, p_type text default null,
  p_search text default null, p_skip integer default 0, p_limit integer default 24) returns setof marketplace_listings
language sql stable security definer set search_path = public, pg_temp rows 24 as $$
  select * from listings_on_board(p_category, p_condition, p_type, p_search) order by created_at desc, id
  offset greatest(p_skip, 0) limit least(greatest(p_limit, 1), 100)
$$;

create or replace function equipment_on_sale_figures(p_category text default null, p_condition text default null,
  p_type text default null, p_search text default null) returns table (category text, count bigint)
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(nullif(l.category, ''), 'other'), count(*) from listings_on_board(p_category, p_condition, p_type, p_search) l
  group by 1 order by max(created_at) desc
$$;
grant execute on function equipment_on_sale, equipment_on_sale_figures to anon, authenticated;

-- Bidding -----------------------------------------------------------------------------------------------------

create or replace function minimum_next_bid(p_listing marketplace_listings) returns bigint language sql immutable as $$
  select case when p_listing.current_bid_cents > 0
    then p_listing.current_bid_cents + greatest(100, market_fee(p_listing.current_bid_cents, 5, 0, p_listing.currency))
    else coalesce(p_listing.starting_price_cents, p_listing.price_cents, 100) end
$$;

-- One bid beyond all reason ends an auction for everybody else. `p_standing` is what others have bid, or the first price.
create or replace function refuse_joke_bid(p_bid_cents bigint, p_standing_cents bigint, p_currency text) returns void
language plpgsql stable as $$
declare
  -- Cheap things may well be worth much more.
  v_most bigint := greatest(5 * coalesce(p_standing_cents, 0), 500000);
begin
  if p_bid_cents > v_most then
    raise exception 'Check the amount: for now, nobody can bid more than %', money_text(v_most / 100.0, p_currency);
  end if;
end $$;

create or replace function place_marketplace_bid(p_listing_id uuid, p_bid_amount_cents bigint) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_bidder uuid := auth.uid();
  v_listing marketplace_listings;
  v_now timestamptz;
begin
  if v_bidder is null then raise exception 'Please sign in to place a bid' using errcode = '42501'; end if;
  perform require_ad_market();
  -- One bid after the other.
  select * into v_listing from marketplace_listings where id = p_listing_id for update;
  if not found or v_listing.status <> 'active' then raise exception 'This item is no longer on sale'; end if;
  if v_listing.listing_type <> 'auction' then raise exception 'This item has a fixed price. Please contact its seller.'; end if;
  -- Read once, after the wait for other bids: a bid that is let in must not be stamped after the end.
  v_now := clock_timestamp();
  if v_now >= v_listing.auction_ends_at then raise exception 'This auction has ended'; end if;
  -- A seller and his colleagues would only drive up the price.
  if v_listing.seller_id = v_bidder or exists (
    select from memberships where restaurant_id = v_listing.restaurant_id and user_id = v_bidder and active) then
    raise exception 'You can''t bid on what you sell yourself';
  end if;
  -- Sent again after a lost answer.
  if v_listing.highest_bidder_id = v_bidder and v_listing.current_bid_cents = p_bid_amount_cents then return; end if;
  if p_bid_amount_cents is null or p_bid_amount_cents < minimum_next_bid(v_listing) then
    raise exception 'Bid must be at least %', money_text(minimum_next_bid(v_listing) / 100.0, v_listing.currency);
  end if;
  perform refuse_parts_of_coins(p_bid_amount_cents, v_listing.currency);
  perform refuse_joke_bid(p_bid_amount_cents, greatest(coalesce(v_listing.starting_price_cents, v_listing.price_cents),
    (select max(amount_cents) from marketplace_bids where listing_id = p_listing_id and bidder_user_id <> v_bidder)),
    v_listing.currency);

  insert into marketplace_bids (listing_id, bidder_user_id, amount_cents, bidder_name, bidder_restaurant, created_at)
  select p_listing_id, v_bidder, p_bid_amount_cents, coalesce(nullif(full_name, ''), nullif(username, ''), 'Bidder'),
    market_business_name(v_bidder), v_now
  from profiles where id = v_bidder;
  update marketplace_listings l set current_bid_cents = p_bid_amount_cents, bid_count = bid_count + 1,
    highest_bidder_id = v_bidder,
    highest_bidder_name = (select coalesce(nullif(full_name, ''), nullif(username, ''), 'Bidder') from profiles where id = v_bidder),
    reserve_state = case
      when reserve_state = 'hidden' and p_bid_amount_cents >= (select price_cents from marketplace_reserves where listing_id = l.id)
      then 'met' else reserve_state end,
    updated_at = now()
  where id = p_listing_id;
end $$;

-- Settling ------------------------------------------------------------------------------------------------------

create or replace function final_value_fee(p_bid_cents bigint, p_currency text) returns bigint
language sql stable security definer set search_path = public, pg_temp as $$
  select market_fee(p_bid_cents, coalesce((select final_value_fee_pct from marketplace_settings), 5), 0, p_currency)
$$;

-- The seller's bill for a sold item, if he got one.
create or replace function final_value_invoice(p_listing uuid) returns platform_invoices
language sql volatile security definer set search_path = public, pg_temp as $$
  select i from platform_invoices i where kind = 'auction_final_value' and metadata ->> 'listing_id' = p_listing::text for update
$$;
create index if not exists platform_invoices_listing_idx on platform_invoices ((metadata ->> 'listing_id'))
  where kind = 'auction_final_value';

create or replace function close_marketplace_auction(p_listing_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_listing marketplace_listings;
  v_best marketplace_bids;
  v_reserve bigint;
  v_outcome text;
  v_fee bigint;
  v_payment marketplace_transactions;
  v_invoice platform_invoices;
begin
  perform require_own_terminal();
  select * into v_listing from marketplace_listings where id = p_listing_id for update;
  if not found or not (v_listing.seller_id = auth.uid() or is_platform_admin()) then
    raise exception 'This listing does not exist';
  end if;
  if v_listing.listing_type <> 'auction' then raise exception 'This item has a fixed price'; end if;
  if not has_auction_ended(v_listing) then raise exception 'This auction hasn''t ended yet'; end if;
  if v_listing.status <> 'active' and v_listing.settled_at is null and not is_won(v_listing) then
    raise exception 'This listing is %', v_listing.status;
  end if;

  select * into v_best from marketplace_bids where listing_id = p_listing_id order by amount_cents desc, created_at limit 1;
  select price_cents into v_reserve from marketplace_reserves where listing_id = p_listing_id;
  v_outcome := case when v_best.id is null then 'no_bids' when v_best.amount_cents < v_reserve then 'reserve_not_met' else 'sold' end;

  -- Asked again after a lost answer, it says what was decided then.
  if v_listing.settled_at is null then
    update marketplace_listings set status = case v_outcome when 'sold' then 'sold' else 'closed' end, settled_at = now(), updated_at = now()
    where id = p_listing_id;
    if v_outcome = 'sold' then
      -- The fee was kept from the winner's payment, if he was faster and his money has come.
      select * into v_payment from marketplace_transactions
      where reference_id = p_listing_id::text and transaction_type = 'auction_settlement' order by created_at limit 1;
      v_fee := coalesce(v_payment.platform_fee_cents, final_value_fee(v_best.amount_cents, v_listing.currency));
      if v_fee > 0 then
        perform issue_platform_invoice('auction_final_value', v_listing.seller_id, v_fee, v_listing.currency,
          jsonb_strip_nulls(jsonb_build_object('listing_id', p_listing_id, 'title', v_listing.title,
            'transaction_id', case when v_payment.is_checked then v_payment.id end)));
      end if;
    end if;
  end if;

  if v_outcome = 'sold' then
    v_invoice := final_value_invoice(p_listing_id);
    return jsonb_build_object('outcome', v_outcome, 'winner_name', v_best.bidder_name, 'bid_cents', v_best.amount_cents,
      'fee_cents', coalesce(v_invoice.amount_cents, 0), 'invoice_no', v_invoice.invoice_no);
  end if;
  return jsonb_build_object('outcome', v_outcome) || case v_outcome when 'reserve_not_met'
    then jsonb_build_object('highest_bid_cents', v_best.amount_cents, 'reserve_price_cents', v_reserve) else '{}' end;
end $$;

-- The winner pays. He may do so before the auction is closed or after it.
create or replace function price_market_purchase_auction_settlement(p_payload jsonb, p_buyer uuid) returns jsonb
language plpgsql volatile security definer set search_path = public, pg_temp as $$
declare
  v_listing marketplace_listings;
begin
  select * into v_listing from marketplace_listings where id::text = p_payload ->> 'listing_id' and listing_type = 'auction';
  if not found then raise exception 'This auction does not exist'; end if;
  if not has_auction_ended(v_listing) then raise exception 'This auction hasn''t ended yet'; end if;
  if v_listing.highest_bidder_id is distinct from p_buyer then raise exception 'Somebody else won this auction'; end if;
  if v_listing.reserve_state = 'hidden' then raise exception 'Your bid stayed below the reserve price, so the item isn''t sold'; end if;
  if not is_won(v_listing) then raise exception 'This item is no longer on sale'; end if;
  if v_listing.paid_at is not null then raise exception 'You have paid for this item already'; end if;
  return jsonb_build_object('amount_cents', v_listing.current_bid_cents, 'currency', v_listing.currency,
    'label', v_listing.title, 'payload', jsonb_build_object('listing_id', v_listing.id, 'listing_title', v_listing.title,
      'seller_id', v_listing.seller_id, 'seller_name', v_listing.seller_name, 'price_cents', v_listing.current_bid_cents,
      'currency', v_listing.currency, 'fee_cents', final_value_fee(v_listing.current_bid_cents, v_listing.currency)));
end $$;

create or replace function complete_market_purchase_auction_settlement(p_payload jsonb, p_buyer uuid, p_payment jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_listing marketplace_listings;
  v_invoice platform_invoices;
  v_fee bigint := (p_payload ->> 'fee_cents')::bigint;
  v_is_checked boolean := p_payment ->> 'is_checked';
  v_transaction uuid;
begin
  select * into v_listing from marketplace_listings where id = (p_payload ->> 'listing_id')::uuid for update;
  if not found then raise exception 'This listing is gone' using errcode = 'PT409'; end if;
  if v_listing.paid_at is not null then raise exception 'This item is paid already' using errcode = 'PT409'; end if;
  -- Its seller may have sold it to somebody else since.
  if v_listing.status not in ('active', 'sold') and not is_won(v_listing) then
    raise exception 'The sale of % was called off: this money belongs to its payer', v_listing.title using errcode = 'PT409';
  end if;
  update marketplace_listings set paid_at = now(), is_payment_checked = v_is_checked, updated_at = now() where id = v_listing.id;
  -- The platform keeps its fee from the price, unless the seller has paid it meanwhile.
  v_invoice := final_value_invoice(v_listing.id);
  if v_invoice.id is not null then
    v_fee := case v_invoice.status when 'issued' then v_invoice.amount_cents else 0 end;
  end if;
  v_transaction := record_market_transaction('auction_settlement', (p_payload ->> 'price_cents')::bigint, p_payload ->> 'currency',
    p_buyer, (select id from auth.users where id = (p_payload ->> 'seller_id')::uuid), p_payload ->> 'listing_id',
    p_payment || jsonb_build_object('platform_fee_cents', v_fee, 'listing_id', p_payload ->> 'listing_id',
      'listing_title', p_payload ->> 'listing_title', 'seller_name', p_payload ->> 'seller_name', 'winning_bidder_id', p_buyer));
  if v_invoice.status = 'issued' and v_is_checked then
    perform pay_platform_invoice(v_invoice.id, jsonb_build_object('transaction_id', v_transaction));
  end if;
  return jsonb_strip_nulls(jsonb_build_object('listing_id', p_payload ->> 'listing_id',
    'transaction_no', (select transaction_no from marketplace_transactions where id = v_transaction),
    'relay_token', tell_auction_seller(v_listing, p_buyer, case when v_is_checked then 'arrived' else 'recorded' end)));
end $$;

-- How to reach somebody: as far as he has said.
create or replace function market_contact(p_user uuid) returns table (name text, phone text, email text)
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(nullif(full_name, ''), username), nullif(btrim(phone), ''), letter_box(id) from profiles where id = p_user
$$;

-- Who has sold and won something: seller and winner see how to reach each other once the payment is recorded.
create or replace function my_auction_handovers()
returns table (listing_id uuid, title text, is_seller boolean, price_cents bigint, currency text, paid_at timestamptz,
  is_payment_checked boolean, name text, phone text, email text)
language sql stable security definer set search_path = public, pg_temp as $$
  select l.id, l.title, l.seller_id = auth.uid(), l.current_bid_cents, l.currency, l.paid_at, l.is_payment_checked, other.name,
    case when l.seller_id = auth.uid() then other.phone else coalesce(nullif(l.contact_phone, ''), other.phone) end,
    case when l.seller_id = auth.uid() then other.email else coalesce(nullif(l.contact_email, ''), other.email) end
  from marketplace_listings l,
    lateral market_contact(case when l.seller_id = auth.uid() then l.highest_bidder_id else l.seller_id end) other
  where own_id() in (l.seller_id, l.highest_bidder_id) and l.listing_type = 'auction' and l.paid_at > now() - interval '60 days'
  order by l.paid_at desc limit 50
$$;

-- `p_payment` is 'recorded' by the winner, 'arrived', or 'missing': nobody has found it. The page says the same (`Handovers`).
drop function if exists tell_auction_seller(marketplace_listings, uuid);
create or replace function tell_auction_seller(p_listing marketplace_listings, p_winner uuid, p_payment text) returns text language sql as $$
  select tell_by_mail(coalesce(nullif(btrim(p_listing.contact_email), ''), letter_box(p_listing.seller_id)),
    case when p_payment = 'missing' then format('No payment has arrived for %s', p_listing.title) else concat_ws(' ', p_listing.title, 'is sold') end,
    format('<p><b>%s</b> won your auction of <b>%s</b> for %s.</p><p>%s</p><p>How to reach the winner: %s</p>',
    escape_html(winner.name), escape_html(p_listing.title), escape_html(money_text(p_listing.current_bid_cents / 100.0, p_listing.currency)),
    case p_payment when 'arrived' then 'The payment has arrived: arrange the handover.'
      when 'recorded' then 'The winner has recorded the payment, and the platform is still looking for it. Arrange the handover for afterwards.'
      else 'The platform has looked for the payment that the winner had recorded, and found none. Keep the item until it is paid.' end,
    coalesce(escape_html(nullif(concat_ws(' · ', winner.phone, winner.email), '')), 'the winner has left no phone number or e-mail address.')))
  from market_contact(p_winner) winner
$$;

-- Tells the seller what became of a payment, where it was for an auction.
create or replace function tell_seller_of_payment(p_payment marketplace_transactions, p_news text) returns text language sql as $$
  select tell_auction_seller(l, p_payment.payer_user_id, p_news) from marketplace_listings l
  where p_payment.transaction_type = 'auction_settlement' and l.id::text = p_payment.metadata ->> 'listing_id'
$$;

-- An operator has found the winner's money: the seller can hand the item over, and the platform keeps its fee from it.
create or replace function settle_checked_auction() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_listing uuid := new.metadata ->> 'listing_id';
  v_invoice platform_invoices;
begin
  update marketplace_listings set is_payment_checked = true, updated_at = now() where id = v_listing;
  v_invoice := final_value_invoice(v_listing);
  -- Not closed yet: the closing will find this payment.
  if v_invoice.id is null then return new; end if;
  if v_invoice.status = 'issued' then
    new.platform_fee_cents := v_invoice.amount_cents;
    perform pay_platform_invoice(v_invoice.id, jsonb_build_object('transaction_id', new.id));
  else
    -- The seller has paid it himself meanwhile.
    new.platform_fee_cents := 0;
    new.status := 'escrowed';
  end if;
  new.seller_net_cents := new.gross_amount_cents - new.platform_fee_cents;
  return new;
end $$;
-- A seller's payment for such a fee has the same type, and names no listing.
create or replace trigger settle_checked_auction before update of is_checked on marketplace_transactions
  for each row when (new.transaction_type = 'auction_settlement' and new.metadata ? 'listing_id' and new.is_checked and not old.is_checked)
  execute function settle_checked_auction();

-- The seller pays for being listed.
create or replace function price_market_purchase_listing_fee(p_payload jsonb, p_buyer uuid) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_listing marketplace_listings;
begin
  select * into v_listing from marketplace_listings where id::text = p_payload ->> 'listing_id' and seller_id = p_buyer;
  if not found then raise exception 'This listing does not exist'; end if;
  if v_listing.listing_fee_paid then raise exception 'The fee for this listing is paid already'; end if;
  return jsonb_build_object('amount_cents', v_listing.listing_fee_cents, 'currency', 'INR', 'label', v_listing.title,
    'payload', jsonb_build_object('kind', 'listing_fee_' || v_listing.listing_type, 'listing_id', v_listing.id,
      'listing_title', v_listing.title, 'restaurant_name', v_listing.restaurant_name, 'price_cents', v_listing.listing_fee_cents));
end $$;

create or replace function complete_market_purchase_listing_fee(p_payload jsonb, p_buyer uuid, p_payment jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_transaction uuid;
  v_invoice uuid;
  v_is_open boolean;
begin
  update marketplace_listings set listing_fee_paid = true, listing_fee_payment_method = p_payment ->> 'provider', updated_at = now()
  where id = (p_payload ->> 'listing_id')::uuid and not listing_fee_paid;
  v_is_open := found;
  select id into v_invoice from platform_invoices
  where kind = 'listing_fee' and metadata ->> 'reference_id' = p_payload ->> 'listing_id' and status = 'issued' for update;
  -- The fee of a deleted listing is still owed.
  if not v_is_open and v_invoice is null then
    raise exception 'The fee for this listing is paid already, or the listing is gone' using errcode = 'PT409';
  end if;
  v_transaction := record_market_transaction(p_payload ->> 'kind', (p_payload ->> 'price_cents')::bigint, 'INR', p_buyer, null,
    p_payload ->> 'listing_id', p_payment || jsonb_build_object('payer_restaurant', p_payload ->> 'restaurant_name',
      'listing_id', p_payload ->> 'listing_id', 'listing_title', p_payload ->> 'listing_title')
      || case when v_invoice is null then '{}' else jsonb_build_object('invoice_id', v_invoice) end);
  if v_invoice is not null then perform pay_platform_invoice(v_invoice, jsonb_build_object('transaction_id', v_transaction)); end if;
  return jsonb_build_object('listing_id', p_payload ->> 'listing_id',
    'transaction_no', (select transaction_no from marketplace_transactions where id = v_transaction));
end $$;

-- Records what a seller or a winner says to have paid. What he owes is known here; the amounts that come along are not read.
create or replace function record_participant_payment(p_type text, p_reference_id uuid, p_provider text,
  p_gross_cents bigint default null, p_platform_fee_cents bigint default null, p_gateway_reference text default null,
  p_metadata jsonb default '{}') returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_known text;
  v_left integer;
  v_payload jsonb := jsonb_build_object('listing_id', p_reference_id);
  v_payment jsonb := jsonb_build_object('provider', p_provider, 'reference', nullif(left(btrim(p_gateway_reference), 100), ''),
    'is_checked', false);
begin
  perform require_own_terminal();
  if auth.uid() is null then raise exception 'Please sign in first' using errcode = '42501'; end if;
  if p_type not in ('listing_fee_fixed', 'listing_fee_auction', 'auction_settlement') or p_provider not in ('upi', 'card', 'bank_escrow') then
    raise exception 'This payment can''t be recorded';
  end if;
  v_left := purchases_left(auth.uid());
  perform from marketplace_listings where id = p_reference_id for update;
  -- Sent again after a lost answer.
  select transaction_no into v_known from marketplace_transactions
  where reference_id = p_reference_id::text and transaction_type = p_type and payer_user_id = auth.uid() limit 1;
  if found then return jsonb_build_object('transaction_no', v_known); end if;
  perform refuse_more_purchases(v_left);
  if p_type = 'auction_settlement' then
    v_payload := price_market_purchase_auction_settlement(v_payload, auth.uid()) -> 'payload';
    return complete_market_purchase_auction_settlement(v_payload, auth.uid(), v_payment);
  end if;
  v_payload := price_market_purchase_listing_fee(v_payload, auth.uid()) -> 'payload';
  return complete_market_purchase_listing_fee(v_payload, auth.uid(), v_payment);
end $$;

grant execute on function has_auction_ended, is_won, my_auction_handovers, moderate_marketplace_listing, close_marketplace_auction, record_participant_payment
  to authenticated;
-- Visitors see the form, and are told to sign in.
grant execute on function place_marketplace_bid to anon, authenticated;
