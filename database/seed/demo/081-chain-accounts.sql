-- What the outlets owe Saffron Street: royalties of two fortnights, the advertising fund and the licence.

create function seed.statement(p_outlet text, p_kind text, p_from integer, p_to integer, p_days_ago integer, p_is_paid boolean) returns void
language plpgsql as $$
declare
  v_bill franchise_invoices := issue_franchise_statement(seed.id(p_outlet), p_kind, current_date - p_from, current_date - p_to);
begin
  update franchise_invoices set created_at = now() - make_interval(days => p_days_ago), due_date = due_date - p_days_ago,
    status = case when p_is_paid then 'paid' else status end,
    payment_method = case when p_is_paid then 'bank_transfer' end,
    payment_reference = case when p_is_paid then 'NEFT-' || 77100000 + seed.chance(p_outlet || p_kind, 90000) end,
    paid_at = case when p_is_paid then now() - make_interval(days => p_days_ago - 4) end
  where id = v_bill.id;
end $$;
select seed.statement(outlet, kind, from_day, to_day, issued, is_paid) from (values
  ('saffron harbour', 'royalty_only', 28, 15, 14, true), ('saffron station', 'royalty_only', 28, 15, 14, true),
  ('saffron harbour', 'fixed_license', 28, 1, 9, true), ('saffron station', 'fixed_license', 28, 1, 9, false),
  ('saffron harbour', 'royalty_only', 14, 1, 0, false), ('saffron station', 'royalty_only', 14, 1, 0, false),
  ('saffron harbour', 'marketing_fund', 28, 1, 0, false)
) bill (outlet, kind, from_day, to_day, issued, is_paid);

-- Guests spend at one outlet what they were given by the other.
insert into franchise_clearing_ledger (entry_code, franchisor_id, entry_type, issuing_outlet_id, redeeming_outlet_id, customer_name,
  reference_code, points_or_units, gross_amount, hq_clearing_fee_pct, net_settlement_amount, status, settled_at, created_at)
select 'CLR-' || 3100 + place, hq, kind, case when from_harbour then harbour else station end, case when from_harbour then station else harbour end,
  guest, reference, points, amount, fee, round(amount * (1 - fee / 100.0), 2), case when days > 7 then 'settled' else 'pending' end,
  case when days > 7 then now() - interval '7 days' end, now() - make_interval(days => days, hours => place)
from seed.chain, (values
  (1, 'gift_card_redemption', true, 'Asha R.', 'GC-4471', 1, 1000, 2, 19), (2, 'loyalty_redemption', false, 'Kiran B.', 'LOY-0011', 240, 240, 0, 12),
  (3, 'gift_card_redemption', true, 'Manav J.', 'GC-4502', 1, 750, 2, 5), (4, 'national_voucher', false, 'Pia W.', 'NV-2207', 1, 180, 0, 2),
  (5, 'loyalty_redemption', true, 'Dina F.', 'LOY-0004', 150, 150, 0, 1)
) spent (place, kind, from_harbour, guest, reference, points, amount, fee, days);

-- Buns come from the baker that the recipes name.
insert into franchise_vendor_orders (po_number, franchisor_id, outlet_id, vendor_name, vendor_contact, line_items, subtotal, tax_amount,
  total_amount, hq_rebate_amount, rebate_status, status, delivered_at, lot_number, expected_delivery, created_at)
select 'VPO-' || 5200 + place, hq, seed.id(outlet), 'Lakeside Bakers', 'orders@lakeside.example', jsonb_build_array(jsonb_build_object(
    'sku', 'PAV-21', 'item_name', 'Pav buns', 'qty', buns, 'unit', 'pcs', 'contract_unit_price', 3.2, 'line_total', buns * 3.2)),
  buns * 3.2, round(buns * 0.16, 2), round(buns * 3.36, 2), round(buns * 0.128, 2), rebate, status,
  case status when 'delivered' then now() - make_interval(days => days - 1) end,
  case status when 'delivered' then 'PAV-' || to_char(now() - make_interval(days => days - 1), 'MMDD') end, current_date - days + 1,
  now() - make_interval(days => days)
from seed.chain, (values
  (1, 'saffron harbour', 80, 'claimed', 'delivered', 16), (2, 'saffron station', 100, 'accrued', 'delivered', 11),
  (3, 'saffron harbour', 80, 'accrued', 'delivered', 6), (4, 'saffron harbour', 40, 'accrued', 'ordered', 0)
) bought (place, outlet, buns, rebate, status, days);
