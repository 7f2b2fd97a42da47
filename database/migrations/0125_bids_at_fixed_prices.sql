-- Placements that were given a fixed price while somebody led their auction.
update ad_bids b set status = 'lost' from ad_placement_slots s
where s.id = b.slot_id and s.pricing_model = 'fixed' and b.status = 'active';
