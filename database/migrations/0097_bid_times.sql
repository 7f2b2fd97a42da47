-- A bid in an auction's last moment counts by one look at the clock.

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
  -- Nobody could bid after it.
  if p_bid_amount_cents > 1e11 then raise exception 'Check the amount: it is more than anybody pays'; end if;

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
