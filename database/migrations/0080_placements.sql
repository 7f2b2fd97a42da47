-- Advertising: places are bought at a fixed price or won in an auction, a campaign runs at its days and hours, and
-- what guests saw and tapped is counted.

-- For buying, selling and bidding on the market of equipment and advertising.
create or replace function require_ad_market() returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if auth.uid() is null then raise exception 'Please sign in first' using errcode = '42501'; end if;
  perform require_own_terminal();
  perform refuse_in_maintenance();
  if not may_use_market('ad_market') then
    raise exception 'Your restaurant hasn''t opened the ad market to you' using errcode = '42501';
  end if;
end $$;

-- The places that there are. An operator gives them a price and puts them on sale.
insert into ad_placement_slots (id, name, description, placement, currency, active)
select overlay(overlay(md5('slot ' || placement) placing '4' from 13) placing '8' from 17)::uuid, name, description, placement, 'INR', false
from (values
  ('guest_footer', 'Guest menu footer', 'Below the menu on the phones of guests at the table'),
  ('guest_bill', 'Bill & receipt perk', 'Beside the bill, and on the receipt once a guest has paid'),
  ('marketplace', 'Marketplace banner', 'On top of the equipment and ad market'),
  ('staff_announcements', 'Staff noticeboard', 'Among the team''s announcements'),
  ('pos_footer', 'Floor status bar', 'Below the floor plan'),
  ('pos_sidebar', 'Order pad sidebar', 'Beside the order at the till')
) place (placement, name, description)
on conflict (id) do nothing;

-- What runs now -------------------------------------------------------------------------------------------

-- A window that passes midnight belongs to the day on which it starts.
create or replace function is_ad_running(p_ad ad_campaigns, p_at timestamp) returns boolean language sql immutable as $$
  select day between p_ad.start_date and p_ad.end_date and extract(dow from day) = any (p_ad.active_days)
    and case when p_ad.start_time <= p_ad.end_time then clock between p_ad.start_time and p_ad.end_time
      else clock >= p_ad.start_time or clock <= p_ad.end_time end
  from (select date_trunc('second', p_at)::time as clock) now_there,
    lateral (select p_at::date - case when p_ad.start_time > p_ad.end_time and clock <= p_ad.end_time then 1 else 0 end as day) begun
$$;

-- Those who may be shown at a place now, in an order by chance, so that all who paid for it get their share. Days and
-- hours count by the clock of the restaurant where the viewer is, and circles are drawn around it; a page that belongs
-- to none names none.
create or replace function get_active_ads(p_placement text, p_restaurant uuid default null) returns setof ad_campaigns
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_here restaurants;
begin
  -- Over everywhere on earth: it rests from now on, for those, too, who read the campaigns themselves.
  update ad_campaigns set status = 'paused' where id in (
    select id from ad_campaigns where status = 'active' and end_date < (now() at time zone 'UTC' - interval '12 hours')::date
    for update skip locked);

  if not is_module_on('placements') then return; end if;

  select * into v_here from restaurants where id = p_restaurant;
  return query
  -- What was paid, and who paid, is nobody's business.
  select shown.* from (
    select c as campaign from ad_campaigns c
    where c.placement = p_placement and c.status = 'active'
      and is_ad_running(c, now() at time zone coalesce(v_here.timezone, 'UTC'))
      and c.target_audience = any (case when auth.uid() is null then '{all,guests,loyalty_members}'::text[] else '{all,staff}' end)
      and (c.radius_km is null or distance_m(c.lat, c.lng, v_here.lat, v_here.lng) <= c.radius_km * 1000)
    order by random() limit 10
  ) running, jsonb_populate_record(null::ad_campaigns, to_jsonb(campaign) - array['advertiser_user_id', 'slot_id',
    'payment_status', 'agreed_price_cents', 'fee_cents', 'currency', 'pricing_model', 'purchase_id', 'impressions_count',
    'clicks_count']) shown;
end $$;

-- The rule above would take it back at the next look.
create or replace function check_ad_activation() returns trigger language plpgsql as $$
begin
  raise exception 'This campaign has ended. Give it a later end date first.';
end $$;
create or replace trigger check_ad_activation before update of status on ad_campaigns for each row
  when (new.status = 'active' and old.status <> 'active' and new.end_date < (now() at time zone 'UTC' - interval '12 hours')::date)
  execute function check_ad_activation();

create or replace function track_ad_event(p_campaign_id uuid, p_event text) returns void
language sql security definer set search_path = public, pg_temp as $$
  update ad_campaigns set impressions_count = impressions_count + (p_event = 'impression')::integer,
    clicks_count = clicks_count + (p_event = 'click')::integer
  where id = p_campaign_id and status = 'active' and p_event in ('impression', 'click')
$$;

-- Drafts and prices ---------------------------------------------------------------------------------------------

-- The flat part is set in rupees. Nobody says what it is elsewhere, and as many euros would be a hundred times as much.
create or replace function ad_fee_cents(p_price bigint, p_currency text) returns bigint
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((select market_fee(p_price, ad_fee_pct,
    case coalesce(p_currency, 'INR') when 'INR' then ad_fee_flat_cents else 0 end, p_currency) from marketplace_settings), 0)
$$;

-- A buyer's draft as it will be published.
create or replace function read_ad_draft(p_slot ad_placement_slots, p_draft jsonb) returns jsonb
language plpgsql stable set search_path = public, pg_temp as $$
declare
  v_text record;
  v_draft jsonb := '{}';
  v_today date := (now() at time zone 'UTC')::date;
  v_start date;
  v_end date;
begin
  for v_text in select * from (values ('title', 'title', 120), ('image_url', 'image_url', 2000), ('description', 'description', 500),
    ('cta_text', 'cta_text', 40), ('cta_url', 'target_url', 2000), ('badge_text', 'badge_text', 40)) as field (name, stored, longest)
  loop
    if length(p_draft ->> v_text.name) > v_text.longest then raise exception 'These texts are too long'; end if;
    v_draft := v_draft || jsonb_build_object(v_text.stored, nullif(btrim(p_draft ->> v_text.name), ''));
  end loop;
  if v_draft ->> 'title' is null or v_draft ->> 'image_url' is null then
    raise exception 'Campaign title and image URL are required';
  end if;
  if v_draft ->> 'image_url' !~* '^https?://' or v_draft ->> 'target_url' !~* '^https?://' then
    raise exception 'Web addresses of a campaign begin with https://';
  end if;
  begin
    v_start := coalesce((nullif(p_draft ->> 'start_date', ''))::date, v_today);
    v_end := coalesce((nullif(p_draft ->> 'end_date', ''))::date, v_start + p_slot.slot_duration_days);
  exception when others then v_start := 'infinity';
  end;
  if not (isfinite(v_start) and isfinite(v_end)) then raise exception 'Check the dates of the campaign'; end if;
  if v_end < v_start then raise exception 'A campaign can''t end before it starts'; end if;
  if v_end < v_today then raise exception 'This campaign would be over already'; end if;
  -- The price is for that many days.
  if v_end > v_start + p_slot.slot_duration_days then
    raise exception 'This placement runs for % days at most', p_slot.slot_duration_days;
  end if;
  return jsonb_strip_nulls(v_draft) || jsonb_build_object('start_date', v_start, 'end_date', v_end);
end $$;

-- `p_order` has the slot, the draft as read above and what was agreed. Days that went by before the payment was
-- confirmed or the auction closed are not lost.
create or replace function publish_ad(p_order jsonb, p_buyer uuid, p_payment_status text) returns ad_campaigns
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_draft jsonb := p_order -> 'campaign';
  v_late integer := greatest((now() at time zone 'UTC')::date - (v_draft ->> 'start_date')::date, 0);
  v_ad ad_campaigns;
begin
  insert into ad_campaigns (title, description, image_url, target_url, cta_text, badge_text, placement, start_date, end_date,
    advertiser_user_id, slot_id, pricing_model, payment_status, agreed_price_cents, fee_cents, currency, purchase_id)
  values (v_draft ->> 'title', v_draft ->> 'description', v_draft ->> 'image_url', v_draft ->> 'target_url',
    coalesce(v_draft ->> 'cta_text', 'Learn More'), coalesce(v_draft ->> 'badge_text', 'Sponsored'), p_order ->> 'placement',
    (v_draft ->> 'start_date')::date + v_late, (v_draft ->> 'end_date')::date + v_late,
    p_buyer, (select id from ad_placement_slots where id = (p_order ->> 'slot_id')::uuid), p_order ->> 'pricing_model',
    p_payment_status, (p_order ->> 'price_cents')::bigint, (p_order ->> 'fee_cents')::bigint, p_order ->> 'currency',
    (p_order ->> 'purchase_id')::uuid)
  returning * into v_ad;
  return v_ad;
end $$;

-- Buying ------------------------------------------------------------------------------------------------------------

create or replace function price_market_purchase_ad_placement_fee(p_payload jsonb, p_buyer uuid) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_slot ad_placement_slots;
  v_price bigint;
  v_fee bigint;
begin
  perform require_ad_market();
  select * into v_slot from ad_placement_slots where id::text = p_payload ->> 'slot_id' and active;
  if not found then raise exception 'This placement is no longer on sale'; end if;
  if v_slot.pricing_model = 'auction' then raise exception 'This placement is sold by auction: place a bid'; end if;
  v_price := coalesce(v_slot.fixed_price_cents, 0);
  v_fee := ad_fee_cents(v_price, v_slot.currency);
  return jsonb_build_object('amount_cents', v_price + v_fee, 'currency', coalesce(v_slot.currency, 'INR'),
    'label', concat_ws(' · ', v_slot.name, p_payload -> 'campaign' ->> 'title'), 'payload', jsonb_build_object('slot_id', v_slot.id, 'slot_name', v_slot.name, 'placement', v_slot.placement,
      'pricing_model', 'fixed', 'campaign', read_ad_draft(v_slot, p_payload -> 'campaign'),
      'purchase_id', as_uuid(p_payload #>> '{campaign,purchase_id}'),
      'price_cents', v_price, 'fee_cents', v_fee, 'currency', coalesce(v_slot.currency, 'INR')));
end $$;

create or replace function complete_market_purchase_ad_placement_fee(p_payload jsonb, p_buyer uuid, p_payment jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_charged bigint := (p_payload ->> 'price_cents')::bigint + (p_payload ->> 'fee_cents')::bigint;
  v_ad ad_campaigns;
begin
  perform pg_advisory_xact_lock(hashtextextended('ad purchase ' || (p_payload ->> 'purchase_id'), 0));
  if exists (select from ad_campaigns where advertiser_user_id = p_buyer and purchase_id = (p_payload ->> 'purchase_id')::uuid) then
    raise exception 'This campaign was bought already' using errcode = 'PT409';
  end if;
  v_ad := publish_ad(p_payload, p_buyer, case when v_charged > 0 then 'paid' else 'waived' end);
  if v_charged > 0 then
    perform record_market_transaction('ad_placement_fee', v_charged, v_ad.currency, p_buyer, null, v_ad.id::text,
      p_payment || jsonb_build_object('platform_fee_cents', v_charged, 'title', v_ad.title, 'slot_name', p_payload ->> 'slot_name'));
  end if;
  return ad_purchase_answer(v_ad);
end $$;

create or replace function ad_purchase_answer(p_ad ad_campaigns) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('campaign_id', p_ad.id, 'payment_status', p_ad.payment_status,
    'charged_cents', p_ad.agreed_price_cents + p_ad.fee_cents, 'currency', p_ad.currency, 'transaction_no', (
      select transaction_no from marketplace_transactions
      where reference_id = p_ad.id::text and transaction_type = 'ad_placement_fee' limit 1))
$$;

create or replace function purchase_ad_slot(p_slot_id uuid, p_campaign jsonb) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_purchase uuid;
  v_left integer;
  v_ad ad_campaigns;
  v_order jsonb;
begin
  perform require_ad_market();
  v_left := purchases_left(auth.uid());
  begin
    v_purchase := (p_campaign ->> 'purchase_id')::uuid;
  exception when others then v_purchase := null;
  end;
  if v_purchase is not null then
    perform pg_advisory_xact_lock(hashtextextended('ad purchase ' || v_purchase, 0));
    select * into v_ad from ad_campaigns where advertiser_user_id = auth.uid() and purchase_id = v_purchase;
    if found then return ad_purchase_answer(v_ad); end if;
  end if;
  perform refuse_more_purchases(v_left);
  v_order := price_market_purchase_ad_placement_fee(
    jsonb_build_object('slot_id', p_slot_id, 'campaign', p_campaign), auth.uid());
  return complete_market_purchase_ad_placement_fee(
    (v_order -> 'payload') || jsonb_build_object('purchase_id', v_purchase), auth.uid(), jsonb_build_object(
      'provider', coalesce(p_campaign ->> 'payment_provider', 'upi'), 'amount_cents', v_order -> 'amount_cents',
      'is_checked', false));
end $$;

-- Bidding ---------------------------------------------------------------------------------------------------------------

create or replace function place_ad_bid(p_slot_id uuid, p_campaign_draft jsonb, p_amount_cents bigint) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_slot ad_placement_slots;
  v_draft jsonb;
  v_leading ad_bids;
begin
  perform require_ad_market();
  -- Bids on a slot come one after the other, and none while its auction is being closed.
  select * into v_slot from ad_placement_slots where id = p_slot_id and active for update;
  if not found then raise exception 'This placement is no longer on sale'; end if;
  if v_slot.pricing_model <> 'auction' then raise exception 'This placement has a fixed price'; end if;
  v_draft := read_ad_draft(v_slot, p_campaign_draft);
  if coalesce(p_amount_cents, 0) <= 0 then raise exception 'Please enter your bid amount'; end if;
  perform refuse_parts_of_coins(p_amount_cents, v_slot.currency);
  if p_amount_cents < v_slot.min_bid_cents then
    raise exception 'Bid must be at least %', money_text(v_slot.min_bid_cents / 100.0, coalesce(v_slot.currency, 'INR'));
  end if;
  select * into v_leading from ad_bids where slot_id = p_slot_id and status = 'active' order by amount_cents desc, created_at limit 1;
  -- Sent again after a lost answer.
  if v_leading.bidder_user_id = auth.uid() and v_leading.amount_cents = p_amount_cents then return; end if;
  if p_amount_cents <= v_leading.amount_cents then
    raise exception 'The leading bid is %. Please bid more.', money_text(v_leading.amount_cents / 100.0, v_leading.currency);
  end if;
  perform refuse_joke_bid(p_amount_cents, greatest(v_slot.min_bid_cents, (select max(amount_cents) from ad_bids
    where slot_id = p_slot_id and bidder_user_id <> auth.uid()
      -- Since the last auction of this placement.
      and created_at > coalesce((select max(created_at) from ad_bids where slot_id = p_slot_id and status in ('won', 'paid')), '-infinity'))),
    coalesce(v_slot.currency, 'INR'));
  update ad_bids set status = 'lost' where slot_id = p_slot_id and status = 'active';
  insert into ad_bids (slot_id, bidder_user_id, amount_cents, currency, campaign_draft)
  values (p_slot_id, auth.uid(), p_amount_cents, coalesce(v_slot.currency, 'INR'), v_draft);
end $$;

create or replace function close_ad_auction(p_slot_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_slot ad_placement_slots;
  v_bid ad_bids;
  v_fee bigint;
  v_ad ad_campaigns;
  v_invoice platform_invoices;
begin
  if not is_platform_admin() then raise exception 'This is for the platform''s administrators' using errcode = '42501'; end if;
  select * into v_slot from ad_placement_slots where id = p_slot_id for update;
  if not found then raise exception 'This placement does not exist'; end if;
  select * into v_bid from ad_bids where slot_id = p_slot_id and status = 'active' and bidder_user_id is not null
  order by amount_cents desc, created_at limit 1;
  if not found then raise exception 'There is no open bid on this placement'; end if;

  v_fee := ad_fee_cents(v_bid.amount_cents, v_bid.currency);
  v_ad := publish_ad(jsonb_build_object('slot_id', p_slot_id, 'placement', v_slot.placement, 'pricing_model', 'auction',
    'campaign', v_bid.campaign_draft, 'price_cents', v_bid.amount_cents, 'fee_cents', v_fee,
    'currency', coalesce(v_bid.currency, v_slot.currency, 'INR')), v_bid.bidder_user_id, 'invoiced');
  v_invoice := issue_platform_invoice('ad_placement_fee', v_bid.bidder_user_id, v_bid.amount_cents + v_fee, v_ad.currency,
    jsonb_build_object('campaign_id', v_ad.id, 'bid_id', v_bid.id, 'title', v_ad.title, 'slot_name', v_slot.name));
  update ad_bids set status = case when id = v_bid.id then 'won' else 'lost' end where slot_id = p_slot_id and status = 'active';
  return jsonb_build_object('campaign', jsonb_build_object('id', v_ad.id, 'title', v_ad.title, 'currency', v_ad.currency),
    'invoice', jsonb_build_object('invoice_no', v_invoice.invoice_no), 'bid_amount_cents', v_bid.amount_cents);
end $$;

-- At a fixed price nobody leads any more.
create or replace function end_ad_auction() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update ad_bids set status = 'lost' where slot_id = new.id and status = 'active';
  return null;
end $$;
create or replace trigger end_ad_auction after update of pricing_model on ad_placement_slots
  for each row when (old.pricing_model = 'auction' and new.pricing_model = 'fixed') execute function end_ad_auction();

-- Whoever settles a placement's invoice settles its campaign, and the bid that won it. A campaign that was bought and not
-- paid rests until its invoice is paid, and then has all its days.
create or replace function settle_won_ad() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_ad ad_campaigns;
  v_late integer;
begin
  select * into v_ad from ad_campaigns
  where id::text = coalesce(new.metadata ->> 'campaign_id', new.metadata ->> 'reference_id') for update;
  if new.status = 'issued' and not new.metadata ? 'campaign_id' then
    update ad_campaigns set status = 'paused', payment_status = 'unpaid' where id = v_ad.id;
  elsif new.status = 'recorded_paid' and v_ad.payment_status = 'unpaid' then
    v_late := greatest((now() at time zone 'UTC')::date - v_ad.start_date, 0);
    update ad_campaigns set status = 'active', payment_status = 'paid', start_date = start_date + v_late,
      end_date = end_date + v_late where id = v_ad.id;
  elsif v_ad.payment_status is distinct from 'unpaid' then
    update ad_campaigns set payment_status = case new.status when 'recorded_paid' then 'paid' when 'void' then 'waived' else 'invoiced' end
    where id = v_ad.id;
  end if;
  update ad_bids set status = case new.status when 'recorded_paid' then 'paid' else 'won' end
  where id::text = new.metadata ->> 'bid_id';
  return null;
end $$;
create or replace trigger settle_won_ad after update of status on platform_invoices
  for each row when (new.kind = 'ad_placement_fee' and new.status <> old.status) execute function settle_won_ad();

-- Nobody owes for a campaign that an operator deletes before its time, and who has paid gets it back. Where its buyer only says
-- that he has paid, that is settled with the payment.
create or replace function call_off_ad() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_paid marketplace_transactions;
begin
  for v_paid in
    select t.* from platform_invoices i join marketplace_transactions t on t.id = i.transaction_id
    where i.kind = 'ad_placement_fee' and old.id::text in (i.metadata ->> 'campaign_id', i.metadata ->> 'reference_id')
      and i.status = 'recorded_paid' and i.is_payment_checked and t.gross_amount_cents > 0
  loop
    perform owe_payment_back(v_paid, format('The campaign %s was called off', old.title), true);
  end loop;
  update platform_invoices set status = case status when 'issued' then 'void' else status end,
    metadata = metadata || '{"is_called_off": true}'
  where kind = 'ad_placement_fee' and old.id::text in (metadata ->> 'campaign_id', metadata ->> 'reference_id')
    and (status = 'issued' or status = 'recorded_paid' and not is_payment_checked);
  return null;
end $$;
create or replace trigger call_off_ad after delete on ad_campaigns
  for each row when (old.advertiser_user_id is not null and old.end_date >= (now() at time zone 'UTC')::date)
  execute function call_off_ad();

grant execute on function purchase_ad_slot, place_ad_bid, close_ad_auction to authenticated;
grant execute on function get_active_ads, track_ad_event to anon, authenticated;
revoke select on ad_campaigns from anon;
grant select (id, title, description, image_url, target_url, cta_text, badge_text, placement, status, created_at) on ad_campaigns to anon;
