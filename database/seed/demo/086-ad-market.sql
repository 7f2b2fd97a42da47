-- What restaurants sell each other and who advertises: auctions that run, one that its winner can pay, one that its
-- seller can close, and campaigns on the guests' pages.

insert into marketplace_settings (listing_fee_auction_cents, ad_fee_pct) values (9900, 10) on conflict (id) do nothing;

-- They belong to no restaurant's own records: putting one back to its beginning leaves the others' bids alone.
insert into marketplace_listings (id, seller_id, seller_name, restaurant_name, title, description, category, condition,
  listing_type, price_cents, starting_price_cents, current_bid_cents, reserve_price_cents, duration_days, auction_ends_at,
  expires_at, image_url, contact_phone, contact_email, listing_fee_cents, listing_fee_paid, listing_fee_payment_method, status,
  created_at)
select seed.id('listing ' || picture), p.id, p.full_name, shop, title, about, category, condition, type, price * 100,
  case type when 'auction' then price * 100 end, case type when 'auction' then price * 100 end, reserve * 100, days,
  case type when 'auction' then now() + ends end, now() + ends, '/demo-images/market/' || picture || '.svg',
  '+91 00000 0' || listing.phone, split_part(username, '.', 2) || '@example.com', case type when 'auction' then 9900 else 0 end, true,
  case type when 'auction' then 'upi' else 'free' end, status, now() + ends - make_interval(days => days)
from (values
  ('combi-oven', 'demo.franchisee', 'Saffron Street Harbour', 'Combi steamer oven, 10 trays',
    'Three phase, 18 kW, with core probe and hand shower. Serviced in spring; we moved to a bigger one.',
    'equipment', 'good', 'auction', 85000, 110000, 7, interval '2 days 3 hours', '0701', 'active'),
  ('planetary-mixer', 'demo.franchisee', 'Saffron Street Harbour', 'Planetary mixer, 20 litres',
    'Whisk, hook and beater. The bowl has a dent, the motor runs like new.',
    'equipment', 'fair', 'auction', 18000, null, 5, interval '-3 hours', '0701', 'active'),
  ('espresso-machine', 'demo.station', 'Saffron Street Station', 'Espresso machine, two groups',
    'Red, with a rotary pump and a fresh set of seals. Comes with four cups and a knock box.',
    'equipment', 'like_new', 'auction', 65000, 90000, 5, interval '3 days 20 hours', '0702', 'active'),
  ('tandoor', 'demo.owner', 'Marigold Kitchen', 'Clay tandoor in a steel drum',
    'For 40 naan an hour. On wheels, charcoal, one careful owner.',
    'equipment', 'good', 'auction', 12000, null, 3, interval '-26 hours', '0703', 'active'),
  ('refrigerator', 'demo.station', 'Saffron Street Station', 'Two-door reach-in refrigerator',
    'Glass doors, 900 litres, holds 3 °C in a hot kitchen.',
    'equipment', 'good', 'fixed', 48000, null, 30, interval '24 days', '0702', 'active'),
  ('cafe-chairs', 'demo.terrace', 'Marigold Terrace', '24 bentwood chairs',
    'Beech, stackable by four. Sold together.',
    'furniture', 'like_new', 'fixed', 36000, null, 30, interval '19 days', '0704', 'active'),
  ('dinner-plates', 'demo.terrace', 'Marigold Terrace', '120 dinner plates, blue rim',
    '27 cm, hotel china. Never left their boxes after we changed the menu.',
    'tableware', 'brand_new', 'fixed', 14400, null, 14, interval '9 days', '0704', 'active'),
  ('steel-table', 'demo.seller', 'Greenfield Farm Shop', 'Steel work table, 180 cm',
    'With a lower shelf. We packed vegetables on it.',
    'furniture', 'fair', 'fixed', 5500, null, 60, interval '40 days', '0601', 'sold')
) listing (picture, username, shop, title, about, category, condition, type, price, reserve, days, ends, phone, status)
join profiles p using (username);

insert into marketplace_bids (listing_id, bidder_user_id, amount_cents, bidder_name, bidder_restaurant, created_at)
select l.id, p.id, amount * 100, p.full_name, shop, least(l.auction_ends_at, now()) - ago
from (values
  ('combi-oven', 'demo.terrace', 'Marigold Terrace', 90000, interval '4 days'),
  ('combi-oven', 'demo.station', 'Saffron Street Station', 96000, interval '3 days 5 hours'),
  ('combi-oven', 'demo.terrace', 'Marigold Terrace', 104000, interval '26 hours'),
  ('combi-oven', 'demo.seller', 'Greenfield Farm Shop', 112000, interval '50 minutes'),
  ('planetary-mixer', 'demo.station', 'Saffron Street Station', 19500, interval '2 days'),
  ('planetary-mixer', 'demo.terrace', 'Marigold Terrace', 21000, interval '3 hours'),
  ('planetary-mixer', 'demo.owner', 'Marigold Kitchen', 23500, interval '4 minutes'),
  ('tandoor', 'demo.franchisee', 'Saffron Street Harbour', 13000, interval '1 day'),
  ('tandoor', 'demo.station', 'Saffron Street Station', 14800, interval '40 seconds')
) bid (picture, username, shop, amount, ago)
join profiles p using (username) join marketplace_listings l on l.id = seed.id('listing ' || picture);

update marketplace_listings l set current_bid_cents = best.amount_cents, bid_count = best.bids,
  highest_bidder_id = best.bidder_user_id, highest_bidder_name = best.bidder_name,
  reserve_state = case reserve_state when 'none' then 'none' else 'met' end
from (
  select distinct on (listing_id) *, count(*) over (partition by listing_id) as bids
  from marketplace_bids order by listing_id, amount_cents desc
) best where best.listing_id = l.id;

-- Places for advertising --------------------------------------------------------------------------------

update ad_placement_slots s set active = true, pricing_model = model, fixed_price_cents = price * 100, min_bid_cents = least_bid * 100,
  slot_duration_days = days
from (values
  ('guest_footer', 'fixed', 12000, null, 30), ('guest_bill', 'fixed', 18000, null, 30), ('marketplace', 'auction', 9000, 5000, 14)
) offer (placement, model, price, least_bid, days) where s.placement = offer.placement;

-- Bought as anybody buys them, so that ledger and invoices know of it.
select complete_market_purchase_ad_placement_fee(jsonb_build_object('slot_id', s.id, 'slot_name', s.name, 'placement', placement,
  'pricing_model', 'fixed', 'price_cents', s.fixed_price_cents, 'fee_cents', s.fixed_price_cents / 10, 'currency', 'INR',
  'campaign', jsonb_build_object('title', title, 'description', about, 'image_url', '/demo-images/market/' || picture || '.svg',
    'target_url', 'https://example.com/' || picture, 'cta_text', button, 'badge_text', badge,
    'start_date', current_date, 'end_date', current_date + s.slot_duration_days)),
  seed.id('account demo.seller'), '{"provider": "upi", "reference": "Demo"}')
from (values
  ('guest_bill', 'masala-chai', 'A free masala chai at the farm shop', 'Show this bill at Greenfield Farm Shop before Sunday.',
    'Claim Voucher', 'Diner Perk')
) campaign (placement, picture, title, about, button, badge)
join ad_placement_slots s using (placement);

insert into ad_campaigns (title, description, image_url, target_url, cta_text, badge_text, placement, start_date, end_date, start_time,
  end_time, status, impressions_count, clicks_count, lat, lng, radius_km, location_name, geo_region, created_at)
select title, about, '/demo-images/market/' || picture || '.svg', 'https://example.com/' || picture, button, badge, placement,
  current_date - 9, current_date + 21, start_time::time, end_time::time, status, seen, tapped, lat, lng, radius, area,
  coalesce(area, 'all'), now() - interval '9 days'
from (values
  ('guest_footer', 'ride-home', '₹75 off your ride home', 'A cab at the door in five minutes. Code: LATE75.', 'Book a Cab', 'Sponsored',
    '00:00:00', '23:59:59', 'active', 4812, 236, 12.9716, 77.5946, 25, 'Bengaluru'),
  ('marketplace', 'kitchen-sale', 'Copper pots, 20 % less', 'Handis and kadais for the pass, re-tinned for life.', 'See the Pots',
    'Partner Offer', '00:00:00', '23:59:59', 'active', 1290, 71, null, null, null, null),
  ('guest_bill', 'movie-night', 'Popcorn with your late show', 'Bring your bill to the Lakeside Cinema.', 'Find a Film', 'Diner Perk',
    '18:00:00', '23:00:59', 'paused', 907, 18, null, null, null, null)
) campaign (placement, picture, title, about, button, badge, start_time, end_time, status, seen, tapped, lat, lng, radius, area);

insert into ad_bids (slot_id, bidder_user_id, amount_cents, currency, status, campaign_draft, created_at)
select s.id, seed.id('account ' || username), amount * 100, 'INR', status, jsonb_build_object('title', title,
  'image_url', '/demo-images/market/kitchen-sale.svg', 'start_date', current_date, 'end_date', current_date + s.slot_duration_days),
  now() - ago
from ad_placement_slots s, (values
  ('demo.franchisor', 5500, 'lost', 'Open your own Saffron Street', interval '2 days'),
  ('demo.seller', 6800, 'active', 'Vegetable boxes for small kitchens', interval '5 hours')
) bid (username, amount, status, title, ago) where s.placement = 'marketplace';
