-- Older entries of gift cards and points belong to whoever had the two outlets then.
update franchise_clearing_ledger c set redeeming_account_id = t.account
from restaurants o cross join lateral accounts_over_time(o) t
where c.redeeming_account_id is null and c.redeeming_outlet_id = o.id and c.franchisor_id = o.parent_franchise_id and t.span @> c.created_at
  and o.id in (select redeeming_outlet_id from franchise_clearing_ledger where redeeming_account_id is null);
update franchise_clearing_ledger c set issuing_account_id = t.account
from restaurants o cross join lateral accounts_over_time(o) t
where c.issuing_account_id is null and c.issuing_outlet_id = o.id and c.franchisor_id = o.parent_franchise_id and t.span @> c.created_at
  and o.id in (select issuing_outlet_id from franchise_clearing_ledger where issuing_account_id is null);
