-- What a head office's rules need to be felt at its outlets.

-- Outlets of older databases take over what was closed to them, once.
update restaurants set hq_policy = hq_policy
where parent_franchise_id is not null and not coalesce(franchise_policies, '{}') ? '_hq_currency';
