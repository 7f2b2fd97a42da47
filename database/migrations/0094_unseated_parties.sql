-- The wrong party was tapped, and its empty order taken back at once: these guests still wait for a table, and keep their
-- place in the queue. Whoever leaves later, without having ordered, has left.

create or replace function return_unseated_party() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_party uuid := substring(new.meta ->> 'entry_id' from '^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$')::uuid;
begin
  if exists (select from order_items where order_id = new.id and status <> 'draft')
    -- It sits at another of its tables.
    or exists (select from orders where restaurant_id = new.restaurant_id and status not in ('paid', 'cancelled')
      and id <> new.id and meta ->> 'entry_id' = v_party::text) then return null; end if;
  update waitlist set status = 'waiting', seated_at = null, table_id = null, order_id = null
  where restaurant_id = new.restaurant_id and status = 'seated' and (id = v_party or order_id = new.id);
  update entry_register set status = 'waiting', seated_at = null, table_ids = '{}', order_id = null
  where restaurant_id = new.restaurant_id and status = 'seated' and (id = v_party or order_id = new.id);
  update reservations set status = 'confirmed', order_id = null
  where restaurant_id = new.restaurant_id and status = 'seated' and (id = v_party or order_id = new.id);
  return null;
end $$;
create or replace trigger trg_orders_unseated_party after update of status on orders
  for each row when (new.status = 'cancelled' and old.status = 'open' and new.table_id is not null
    and new.meta ? 'entry_id' and new.opened_at > now() - interval '5 minutes')
  execute function return_unseated_party();

revoke execute on function return_unseated_party from public, anon, authenticated;
