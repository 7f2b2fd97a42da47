-- What the records of the last days keep: who opened and counted the drawers, gave discounts, and called dishes off.

insert into audit_log (restaurant_id, user_id, action, entity, entity_id, reason, payload, created_at)
select restaurant_id, opened_by, 'cash.open', 'cash_session', id, null, jsonb_build_object('float', opening_float), opened_at
from cash_sessions where opened_at > now() - interval '3 days'
union all
select restaurant_id, closed_by, 'cash.close', 'cash_session', id, notes, jsonb_build_object('counted', counted_cash), closed_at
from cash_sessions where closed_at > now() - interval '3 days'
union all
select restaurant_id, created_by, 'cash.' || kind, 'cash_session', session_id, reason, jsonb_build_object('amount', amount), created_at
from cash_movements where created_at > now() - interval '3 days'
union all
select restaurant_id, opened_by, 'order.discount', 'order', id, discount_reason, 
  jsonb_build_object('amount', manual_discount, 'approved_by', seed.member_as(restaurant_id, '{manager,franchisee_owner,restaurant_admin}')), opened_at + interval '40 minutes'
from orders where manual_discount > 0 and opened_at > now() - interval '7 days'
union all
select i.restaurant_id, seed.member_as(i.restaurant_id, '{manager}'), 'order_item.void', 'order_item', i.id, i.void_reason,
  jsonb_build_object('name', i.name, 'qty', i.qty, 'amount', i.qty * i.unit_price), o.closed_at
from order_items i join orders o on o.id = i.order_id where i.status = 'void'
order by 8;
