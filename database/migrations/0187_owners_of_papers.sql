-- Orders from vendors and agreements say whose they are. Those from before are of whoever had the store then.
do $$
declare
  v_table text;
begin
  foreach v_table in array array['franchise_vendor_orders', 'franchise_agreements_vault'] loop
    execute format('update %I p set account_id = t.account from restaurants o cross join lateral accounts_over_time(o) t
      where p.account_id is null and p.outlet_id = o.id and p.franchisor_id = o.parent_franchise_id and t.span @> p.created_at
        and o.id in (select outlet_id from %1$I where account_id is null)', v_table);
  end loop;
end $$;

-- Whoever has come after another one has taken the store over.
update franchise_accounts a set taken_over_at = a.opened_at
where taken_over_at is null and exists (select from franchise_accounts before where before.outlet_id = a.outlet_id
  and before.closed_at is not distinct from a.closed_at and before.opened_at < a.opened_at);
