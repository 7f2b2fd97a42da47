-- A guest stays signed in on his phone for months. At the table he leaves with his party: when he orders again, after
-- paying or next week, he sits there anew, and collects his points without another sign-in.

create or replace function qr_sit_down(p_token text, p_customer_id uuid, p_session_token text, p_phone text default null)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
  v_table dining_tables := guests_table(p_token, p_phone);
  v_order uuid;
begin
  if v_table.restaurant_id is distinct from v_session.restaurant_id then raise exception 'Invalid table code'; end if;
  select id into v_order from orders
  where id = (guests_order(v_table, p_phone)).id and status not in ('paid', 'cancelled') for no key update;
  if v_order is null then return; end if;
  update guest_sessions set table_id = v_table.id where id = v_session.id;
  insert into table_customer_sessions as s (restaurant_id, table_id, customer_id, is_proven)
  values (v_table.restaurant_id, v_table.id, p_customer_id, is_proven(v_session))
  on conflict (table_id, customer_id) do update set last_active_at = now(), is_proven = s.is_proven or excluded.is_proven;
  -- Who signs in first collects the points of the bill.
  update orders set customer_id = p_customer_id, updated_at = now() where id = v_order and customer_id is null;
  perform remember_guests_order(v_session, v_order);
  perform give_birthday_points(p_customer_id);
end $$;

revoke execute on function qr_sit_down from public;
grant execute on function qr_sit_down to anon, authenticated;
