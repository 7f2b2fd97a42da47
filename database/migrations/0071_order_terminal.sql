-- Terminals at which guests order and pay by themselves. They run under the sign-in of the staff who set them up.
--
-- An order waits for its money where staff don't see it (`awaiting_online_payment` in its meta). The payment that settles
-- it sends it to the kitchen; without one it ends by itself.

-- Whether this terminal serves the restaurant's guests: for the server it is a locked one, and nothing else opens there. Who
-- tries it out, or has a page of the version before, stands there himself.
create or replace function takes_guests_orders(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return has_restaurant_access(p_restaurant) or is_terminal_of(p_restaurant)
    and exists (select from terminal_locks where session_id = own_session_id() and takes_orders);
end $$;

-- The dishes that a terminal sells now.
create or replace function kiosk_menu(p_restaurant restaurants) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('categories', menu -> 'categories',
    'items', (
      select coalesce(jsonb_agg(item || jsonb_build_object('item_number', m.item_number, 'station', m.station,
        'tax_rate', coalesce(t.rate, p_restaurant.default_tax_rate)) order by n), '[]')
      from jsonb_array_elements(menu -> 'items') with ordinality offered (item, n)
      join menu_items m on m.id = (item ->> 'id')::uuid
      left join tax_rates t on t.id = m.tax_rate_id
      where item -> 'available' = 'true'))
  from guests_menu(p_restaurant, 'table') menu
$$;

create or replace function kiosk_get_menu(p_restaurant_id uuid) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
begin
  select * into v_restaurant from restaurants where id = p_restaurant_id and takes_guests_orders(id);
  if not found then raise exception 'This restaurant does not exist' using errcode = 'P0002'; end if;
  return guests_menu(v_restaurant, 'kiosk') || jsonb_build_object(
    'ways', (select coalesce(jsonb_agg(method), '[]') from ways_to_pay(v_restaurant, 'kiosk') where missing is null));
end $$;

-- Money that still comes is booked and stands among what the restaurant owes.
create or replace function end_kiosk_order(p_order uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  -- Without a total it is no loss of sales, and stands on no list of cancelled orders. Nobody needs the number of a guest
  -- who has bought nothing.
  update orders set status = 'cancelled', closed_at = now(), updated_at = now(), subtotal = 0, tax_total = 0, total = 0,
    meta = meta - array['customer_phone', 'number_text'] || '{"cancel_reason": "Not paid"}'
  where id = p_order and status <> all (ended_states())
    and meta @> '{"order_terminal": true, "awaiting_online_payment": true}'
$$;

-- Ends orders that nobody pays any more, and leaves those alone whose guests say that they have paid.
create or replace function expire_kiosk_orders(p_restaurant uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  select end_kiosk_order(id) from (
    select o.id from orders o
    where o.restaurant_id = p_restaurant and o.status <> all (ended_states())
      and o.meta @> '{"order_terminal": true, "awaiting_online_payment": true}'
      and not exists (select from payment_transactions t where t.order_id = o.id
        and (t.status = 'pending' and t.expires_at > now() - interval '1 minute'
          or t.created_at > now() - interval '1 hour' and (t.status = 'processing'
            -- A phone may have paid at the last moment, while nobody was there to ask for its money.
            or exists (select from gateway_orders g where g.transaction_id = t.id and g.ask_at is not null
              and (g.unanswered_since is not null or coalesce(g.asked_at < t.expires_at, true))))))
    order by o.id for no key update skip locked
  ) abandoned
$$;

-- It waits for money that has come.
create or replace function is_paid_kiosk_order(p_order orders) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return p_order.meta @> '{"order_terminal": true, "awaiting_online_payment": true}'
    and exists (select from payments where order_id = p_order.id and status = 'completed');
end $$;

drop function if exists kiosk_create_order_and_initiate_payment(uuid, jsonb, text, text, text, text);
create or replace function kiosk_create_order_and_initiate_payment(p_restaurant_id uuid, p_items jsonb,
  p_dining_option text, p_payment_method text, p_customer_phone text default null, p_return_url text default null,
  p_total numeric default null)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_payment jsonb;
begin
  if not takes_guests_orders(p_restaurant_id) then
    raise exception 'This restaurant does not exist' using errcode = 'P0002';
  end if;
  if p_dining_option is null or p_dining_option not in ('eat_in', 'takeaway') then
    raise exception 'Please choose to eat in or to take away';
  end if;
  if p_payment_method is null or p_payment_method not in ('upi', 'card') then raise exception 'Invalid payment method'; end if;
  perform refuse_missing_way(p_restaurant_id, 'kiosk', p_payment_method);
  perform expire_kiosk_orders(p_restaurant_id);

  insert into orders (restaurant_id, channel, meta)
  values (p_restaurant_id, case p_dining_option when 'eat_in' then 'dine_in' else 'takeaway' end,
    jsonb_strip_nulls(jsonb_build_object('order_terminal', true, 'awaiting_online_payment', true,
      'dining_option', p_dining_option, 'customer_phone', nullif(left(btrim(p_customer_phone), 40), ''),
      'number_text', case when btrim(p_customer_phone) <> '' then 'promised' end)))
  returning * into v_order;
  perform add_guests_lines(v_order, p_items);
  select * into v_order from orders where id = v_order.id;
  if v_order.total <= 0 then raise exception 'This order costs nothing. Please order it at the counter.'; end if;
  perform refuse_other_total(v_order, p_total);

  v_payment := case
    when p_payment_method = 'upi' then collect_upi(v_order, v_order.total, 0, true, p_return_url)
    when exists (select from restaurants r cross join ways_to_pay(r, 'kiosk') w
      where r.id = p_restaurant_id and w.method = 'card' and w.collector = 'card_terminal')
      then upi_collection(start_collection(v_order, 'card', v_order.total, 0, true, 'card_terminal'))
    else collect_by_card_gateway(v_order, v_order.total, 0, true, p_return_url) end;
  return v_payment || jsonb_build_object('order_id', v_order.id, 'order_no', v_order.order_no,
    'subtotal', v_order.subtotal, 'tax_total', v_order.tax_total, 'total', v_order.total);
end $$;

create or replace function kiosk_collection(p_order uuid, p_transaction uuid) returns payment_transactions
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions;
begin
  select t.* into v_tx from payment_transactions t join orders o on o.id = t.order_id
  where t.id = p_transaction and o.id = p_order and o.meta @> '{"order_terminal": true}' and takes_guests_orders(o.restaurant_id);
  if not found then raise exception 'Payment not found'; end if;
  return v_tx;
end $$;

-- What the terminal shows of a payment. `ended`: it stops waiting, because nobody will pay this any more.
create or replace function kiosk_payment(p_transaction uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select case when o.status = 'paid' then jsonb_build_object('paid', true, 'order_id', o.id, 'order_no', o.order_no,
      'subtotal', o.subtotal, 'tax_total', o.tax_total, 'total', o.total, 'method', t.method,
      'taxes', (select coalesce(jsonb_agg(by_rate order by rate), '[]') from order_taxes(o.id) by_rate),
      'reference', coalesce(p.reference, t.transaction_ref), 'paid_at', coalesce(p.created_at, o.closed_at))
    else jsonb_build_object('paid', false, 'status', t.status, 'gateway_step', t.meta -> 'gateway_step',
      'ended', p.id is not null or o.status = 'cancelled' or t.created_at < now() - interval '15 minutes',
      'message', case
        when p.id is not null then 'Your money has come, but your order had ended or costs more. Please show this at the counter.'
        when t.status = 'cancelled' then 'Our staff have not found your payment. Please show it at the counter, or pay another way.'
        when o.status = 'cancelled' and t.provider = any (payment_gateways())
          then 'This payment has ended. If your phone says that you have paid, please ask at the counter before you pay again.'
        when o.status = 'cancelled' then 'This payment has ended. Please choose how you want to pay.'
        when t.status = 'processing' and t.created_at < now() - interval '15 minutes'
          then 'Our staff still look for your payment. Please ask at the counter before you pay again.'
        when t.provider = 'card_terminal' then 'A member of staff confirms card payments with their PIN.'
        when t.status = 'processing' then 'Not confirmed yet. Our staff look whether your money has arrived.'
        else 'Payment not confirmed yet. If you have already paid, wait a moment.' end)
    end
  from payment_transactions t
  join orders o on o.id = t.order_id
  left join payments p on p.id = t.payment_id and p.collection_id = t.id
  where t.id = p_transaction
$$;

-- The same for the terminal that asks. Who left his phone's number is texted the one of his order, by the terminal once it
-- has heard that he has paid. Where it was loaded anew or has no connection, the host does it.
create or replace function tell_kiosk(p_transaction uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_payment jsonb := kiosk_payment(p_transaction);
begin
  if not (v_payment -> 'paid')::boolean then return v_payment; end if;
  -- A page of the version before, which isn't locked, writes and sends the text by itself.
  update orders set meta = meta || '{"number_text": "by terminal"}'
  where id = (v_payment ->> 'order_id')::uuid and meta @> '{"number_text": "promised"}' and has_restaurant_access(restaurant_id);
  return v_payment || jsonb_build_object('is_texted', exists (
    select from orders where id = (v_payment ->> 'order_id')::uuid and meta ->> 'number_text' in ('by host', 'sent')));
end $$;

-- `p_card_terminal_approved` and `p_says_paid` are the word of whoever stands at the terminal, and prove nothing: the order
-- waits for staff, and kiosk_approve_payment asks for a PIN. `p_is_waiting`: the terminal asks by itself, so in a demo
-- nobody plays the bank.
drop function if exists kiosk_confirm_order_payment(uuid, uuid, text, boolean, boolean);
create or replace function kiosk_confirm_order_payment(p_order_id uuid, p_transaction_id uuid, p_utr_number text default null,
  p_card_terminal_approved boolean default false, p_is_waiting boolean default false, p_says_paid boolean default false)
returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := kiosk_collection(p_order_id, p_transaction_id);
  -- The bank may tell of the money after the guest has typed its reference.
  v_utr constant text := coalesce(nullif(regexp_replace(p_utr_number, '\D', '', 'g'), ''), v_tx.meta ->> 'guest_submitted_utr');
begin
  -- A gateway can still take money for what has run out here.
  if v_tx.status in ('pending', 'processing', 'expired') then
    if (select is_demo from restaurants where id = v_tx.restaurant_id) then
      if not p_is_waiting and v_tx.status <> 'expired' then
        perform confirm_collection(v_tx.id, case when v_tx.method = 'upi' then v_tx.meta ->> 'expected_bank_utr' end,
          v_tx.method || '_verified', p_app => 'sandbox');
      end if;
    elsif v_tx.provider = any (payment_gateways()) then
      perform ask_about_collection(v_tx.id);
    elsif v_tx.method = 'upi' and length(v_utr) = 12 and v_tx.status <> 'expired' and not match_bank_credit(v_tx.id, v_utr)
      and v_tx.meta ->> 'guest_submitted_utr' is distinct from v_utr then
      perform note_guests_word(v_tx.id, jsonb_build_object('guest_submitted_utr', v_utr));
    elsif v_tx.status = 'pending' and (p_says_paid or p_card_terminal_approved and v_tx.provider = 'card_terminal') then
      perform note_guests_word(v_tx.id);
    end if;
  end if;
  if exists (select from payment_transactions where id = v_tx.id
    and (status in ('cancelled', 'expired') or status = 'pending' and expires_at < now() - interval '10 seconds')) then
    perform end_kiosk_order(p_order_id);
  end if;
  return tell_kiosk(v_tx.id);
end $$;

-- Somebody of the staff has seen the money, on the card reader or at the bank, and says so with their PIN.
create or replace function kiosk_approve_payment(p_order_id uuid, p_transaction_id uuid, p_pin text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_tx payment_transactions := kiosk_collection(p_order_id, p_transaction_id);
  v_match record;
  v_name text;
begin
  if v_tx.provider not in ('card_terminal', 'direct_vpa') then raise exception 'The gateway confirms this payment'; end if;
  v_match := match_staff_pin(v_tx.restaurant_id, p_pin, null);
  -- Not raised, because that would take back the count of wrong PINs.
  if v_match.refusal is not null then return jsonb_build_object('paid', false, 'message', v_match.refusal); end if;
  if not (holds_permission((v_match.member).user_id, v_tx.restaurant_id, 'pos')
    or holds_permission((v_match.member).user_id, v_tx.restaurant_id, 'cash')) then
    return '{"paid": false, "message": "Confirming payments requires the till"}';
  end if;
  if v_tx.status in ('pending', 'processing') then
    select coalesce(full_name, username) into v_name from profiles where id = (v_match.member).user_id;
    perform confirm_collection(v_tx.id, v_tx.meta ->> 'guest_submitted_utr', 'staff_pin', v_name);
    perform write_audit(v_tx.restaurant_id, 'payment.confirm_at_terminal', 'payment_transaction', v_tx.id, null,
      jsonb_build_object('amount', v_tx.total_charged, 'user_id', (v_match.member).user_id, 'name', v_name));
  end if;
  return tell_kiosk(v_tx.id);
end $$;

create or replace function kiosk_cancel_unpaid_order(p_order_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not exists (select from orders where id = p_order_id and takes_guests_orders(restaurant_id)) then
    raise exception 'Order not found';
  end if;
  -- The guest may have paid on his phone a moment ago.
  perform ask_about_gateway_order(g) from gateway_orders g
  where g.ask_at is not null and transaction_id in (select id from payment_transactions where order_id = p_order_id);
  perform end_kiosk_order(p_order_id);
end $$;

-- The text of an order, to the number that its guest has typed, and a single time, whoever asks how often.
create or replace function send_number_text(p_order uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_text text;
  v_phone text;
begin
  select * into v_restaurant from restaurants where id = (select restaurant_id from orders where id = p_order);
  select o.meta ->> 'customer_phone', format(
    '%s: Your Order Number is #%s (%s). Items: %s. Paid: %s.%s Please watch for #%2$s at the counter!', v_restaurant.name, number,
    case o.meta ->> 'dining_option' when 'eat_in' then 'Eat In' else 'Takeaway' end, list,
    money_text(o.total, v_restaurant.currency), coalesce(' Ref: ' || reference || '.', ''))
  into v_phone, v_text
  from orders o
  cross join lateral (select lpad(o.order_no::text, greatest(length(o.order_no::text), 2), '0') as number) shown
  cross join lateral (
    select string_agg(qty || 'x ' || name, ', ' order by n) filter (where n <= 4)
      || coalesce(' +' || nullif(greatest(count(*) - 4, 0), 0) || ' more', '') as list
    from (select qty, name, row_number() over (order by created_at, id) as n from order_items where order_id = o.id and status <> 'void') lines) dishes
  left join lateral (
    select coalesce(p.reference, t.transaction_ref) as reference
    from payments p left join payment_transactions t on t.payment_id = p.id
    where p.order_id = o.id and p.status = 'completed' order by p.created_at limit 1) paid on true
  where o.id = p_order;
  return send_sms(v_restaurant.id, v_phone, v_text, case when v_restaurant.is_demo and not sends_texts(v_restaurant)
    then '{"enabled": true, "provider": "simulation"}'::jsonb end, p_once => p_order);
end $$;

-- A terminal is locked, and behind the lock nobody texts what he likes to whom he likes: it only says that the guest waits for
-- his number. Answers with what went wrong, if anything.
create or replace function kiosk_text_order_number(p_order_id uuid) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_answer jsonb;
begin
  select * into v_order from orders o
  where id = p_order_id and meta @> '{"order_terminal": true}' and takes_guests_orders(restaurant_id) for no key update;
  -- Later nobody waits for it any more, and the service outside is no longer kept from sending it twice.
  if not found or v_order.status <> 'paid' or v_order.closed_at < now() - interval '1 hour' then raise exception 'Order not found'; end if;
  if v_order.meta ->> 'number_text' in ('by host', 'sent') then return null; end if;
  if not v_order.meta ? 'number_text' then return 'No phone number provided'; end if;
  v_answer := send_number_text(p_order_id);
  update orders set meta = meta || jsonb_build_object('number_text', case when v_answer @> '{"success": true}' then 'sent' else 'by terminal' end)
  where id = p_order_id;
  return v_answer ->> 'error';
end $$;

-- Where nobody stands at the terminal any more ----------------------------------------------------

create index if not exists orders_number_text_idx on orders (closed_at) where meta @> '{"number_text": "promised"}';

-- Paid a while ago, and no terminal has heard of it. Who takes such a text here sends it, so nobody else does.
create or replace function due_number_texts(p_relay_token text, p_relay_hmac text) returns setof uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order uuid;
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  for v_order in
    select o.id from orders o join restaurants r on r.id = o.restaurant_id
    where o.meta @> '{"number_text": "promised"}' and o.status = 'paid' and sends_texts(r)
      and o.closed_at between now() - interval '1 hour' and now() - interval '30 seconds'
    order by o.closed_at limit 50
  loop
    begin
      update orders set meta = meta || '{"number_text": "by host"}'
      where id = v_order and meta @> '{"number_text": "promised"}';
      if found then return next v_order; end if;
    exception
      -- These are tried again at once.
      when deadlock_detected or serialization_failure then raise;
      -- One order that refuses the change keeps no other guest waiting for his number.
      when others then null;
    end;
  end loop;
end $$;

create or replace function text_order_number(p_order uuid, p_relay_token text, p_relay_hmac text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  perform send_number_text(id) from orders where id = p_order and meta @> '{"number_text": "by host"}';
end $$;

grant execute on function due_number_texts, text_order_number to anon;
grant execute on function kiosk_get_menu, kiosk_create_order_and_initiate_payment, kiosk_confirm_order_payment,
  kiosk_approve_payment, kiosk_cancel_unpaid_order, kiosk_text_order_number to authenticated;
