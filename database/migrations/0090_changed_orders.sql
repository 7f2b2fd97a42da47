-- What follows when an order changes. One trigger does it all, because PostgreSQL reads the condition of every trigger anew
-- with each statement, and an order changes with each step in the kitchen.

create or replace function orders_before_update() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if new.table_id <> old.table_id then new.moved_here_at := now(); end if;
  if new.status = 'paid' and old.status <> 'paid' then new.count_no := count_to_note(new.restaurant_id); end if;
  if new.status = 'paid' and old.status <> 'paid' and (new.customer_id is not null or new.loyalty_points_used > 0) then
    new := credit_guests_bill(new);
  end if;
  -- With its first money an order of a terminal is the staff's, as the kitchen can see in the same moment.
  if new.meta ? 'order_terminal' and is_paid_kiosk_order(new) then new.meta := new.meta - 'awaiting_online_payment'; end if;
  if new.meta ? 'partner_faults' then new := with_partner_total(new); end if;
  -- Whoever changes payments and goes on with the bill sets this to null. Bills that were closed long ago lack it.
  if new.received is null or new.status <> old.status
    and (new.status = any (ended_states()) or old.status = any (ended_states())) then
    new.received := (select coalesce(sum(amount - excess - returned), 0) from payments where order_id = new.id and status = 'completed');
  end if;
  -- What is still to pay is `still_due`, and nobody works it out anew. Some ask for something else: `order_balance` with what
  -- a delivery partner has collected, `due_at_till` beyond it before he is known to have, `due_from_guests` without what
  -- staff are still typing, and `dueWith` at the till with dishes that are on their way here.
  if new.status = any (ended_states()) then
    -- It stays paid, whatever goes back to the guest, and also where a delivery partner has collected it.
    new.still_due := 0;
  else
    new.still_due := greatest(new.total - new.received, 0);
    -- What staff have added to his order.
    if new.still_due > 0 and is_paid_to_partner(new) then
      new.still_due := greatest(new.still_due - (new.meta ->> 'partner_order_total')::numeric, 0);
    end if;
  end if;
  return new;
end $$;
-- Its name sorts after that of the trigger that looks at what a client writes.
create or replace trigger trg_orders_before_update before update on orders
  for each row execute function orders_before_update();

create or replace function orders_after_update() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if new.status <> old.status and new.status = any (ended_states()) then
    if new.status = 'cancelled' then perform let_go_of_cancelled(new, old.status = 'paid'); end if;
    if new.coupon_id is not null then perform forget_unused_coupon(new); end if;
    perform end_bill_calls(new);
    if new.status = 'cancelled' and old.status = 'paid' then perform take_back_refunded_share(new.id); end if;
    if new.status = 'cancelled' and old.status = 'open' and new.table_id is not null
      and new.opened_at > now() - interval '5 minutes' then perform take_back_unseated(new); end if;
    if new.status = 'cancelled' and new.table_id is not null then perform note_party_tables(new.restaurant_id, party_of(new)); end if;
  end if;
  if old.closed_at is not null or new.closed_at is not null then perform forget_changed_day(old, new); end if;

  -- Who waits for it elsewhere: the partner, and the phone that follows an order of the online store.
  if is_partner_order(new.channel, new.meta)
    and (new.status, new.meta -> 'awaiting_acceptance') is distinct from (old.status, old.meta -> 'awaiting_acceptance') then
    perform note_partner_news(new);
  end if;
  if new.channel = 'direct_online' and (new.status, new.meta, new.total) is distinct from (old.status, old.meta, old.total) then
    perform tell_store_guest(new.id);
  end if;
  return null;
end $$;
create or replace trigger trg_orders_after_update after update on orders
  for each row execute function orders_after_update();

-- Whoever forgets that, or writes payments by other ways, is made up for when he is done.
create or replace function count_forgotten_payment() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order constant uuid := case tg_op when 'DELETE' then old.order_id else new.order_id end;
begin
  update orders set received = null where id = v_order and received <> (
    select coalesce(sum(amount - excess - returned), 0) from payments where order_id = v_order and status = 'completed');
  return null;
end $$;
do $$ begin
  if exists (select from pg_trigger where tgrelid = 'payments'::regclass and tgname = 'count_forgotten_payment') then return; end if;
  create constraint trigger count_forgotten_payment after insert or update of amount, excess, returned, status or delete on payments
    deferrable initially deferred for each row execute function count_forgotten_payment();
end $$;
