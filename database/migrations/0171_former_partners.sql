-- What a partner leaves behind when he sells his store lies with his account now. Until then only the last change of an outlet was
-- kept, and who owned an older database's papers was guessed in part. Runs while there are such records.
do $$ begin
  if not exists (select from franchise_ended_terms where what = 'owner') then return; end if;

  update franchise_accounts a set name = case when not a.is_own then nullif(btrim(e.before #>> '{contract,owner_name}'), '') end,
    legal_name = e.before ->> 'legal_name', kept = e.before - 'account'
  from franchise_ended_terms e
  where e.what = 'owner' and a.id = (e.before ->> 'account')::uuid and not a.is_holder and a.kept is null;

  -- A bill over supplies alone was given to whoever had the store on the first of the month.
  update franchise_invoices i set account_id = s.account_id
  from franchise_supply_orders s
  where s.invoice_id = i.id and s.account_id <> i.account_id and i.billing_type = 'supply_orders'
    and not exists (select from franchise_supply_orders where invoice_id = i.id and account_id <> s.account_id);

  -- So was any other bill without fees, until accounts were there.
  update franchise_invoices i set account_id = t.account
  from restaurants o cross join lateral accounts_over_time(o) t
  where i.franchisee_id = o.id and i.franchisor_id = o.parent_franchise_id and t.span @> i.created_at and i.account_id <> t.account
    and is_open_account(i.account_id) and i.created_at < (select applied_at from _migrations where name = '0145_owners_of_stores.sql')
    and not exists (select from franchise_billed where invoice_id = i.id) and not exists (select from franchise_supply_orders where invoice_id = i.id);

  -- An outlet that leaves is billed for what its partner has ordered. What was open when it came back was its company's.
  with before_return as (
    select s.id, o.id as outlet_id, o.parent_franchise_id as franchisor_id, e.ended_at
    from restaurants o join franchise_ended_terms e on e.outlet_id = o.id and e.franchisor_id = o.parent_franchise_id and e.what = 'chain'
      and e.ended_at < business_day_begins(o, (o.franchise_policies ->> '_joined_on')::date)
    join franchise_supply_orders s on s.franchisee_id = o.id and s.franchisor_id = o.parent_franchise_id and s.invoice_id is null
      and s.created_at <= e.ended_at and is_open_account(s.account_id)
  ), accounts as (
    insert into franchise_accounts (outlet_id, franchisor_id, is_own, opened_at, closed_at)
    select distinct outlet_id, franchisor_id, true, ended_at, ended_at from before_return returning id, outlet_id
  )
  update franchise_supply_orders s set account_id = a.id
  from before_return b join accounts a on a.outlet_id = b.outlet_id where s.id = b.id;

  update franchise_invoices i set of_former_partner = not a.is_holder, former_partner = former_partner(a)
  from franchise_accounts a
  where a.id = i.account_id and (i.of_former_partner, i.former_partner) is distinct from (not a.is_holder, former_partner(a));
  delete from franchise_ended_terms where what = 'owner';
end $$;
