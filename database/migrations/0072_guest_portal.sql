-- What a guest sees of himself and changes: points, past orders, offers, coupons, profile.
-- Whoever hasn't shown that the account is his sees only what he brought in this session (0035_guest_accounts.sql).

-- Reading -----------------------------------------------------------------------------------------

create or replace function portal_orders(p_session guest_sessions) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(jsonb_agg(jsonb_build_object('id', o.id, 'order_no', o.order_no, 'created_at', o.opened_at,
    'status', o.status, 'total', o.total, 'loyalty_points_used', o.loyalty_points_used, 'items', dishes.list)
    order by o.opened_at desc), '[]')
  from (select * from orders_of_guest(p_session) order by opened_at desc limit 50) mine
  cross join lateral (select seen.* from orders b, seen_by_guests(b) seen where b.id = mine.id) o
  -- What he has ordered himself is his before staff have confirmed it.
  cross join lateral (
    select jsonb_agg(jsonb_build_object('qty', qty, 'name', name, 'total', line_total) order by created_at, id) as list
    from order_items i where order_id = o.id and status <> 'void' and not is_still_typed(o, i)) dishes
  where dishes.list is not null
$$;

create or replace function portal_points(p_session guest_sessions) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(jsonb_agg(jsonb_build_object('reason', reason, 'created_at', created_at, 'delta', delta) order by created_at desc, id desc), '[]')
  from (
    select l.* from customers c join loyalty_ledger l on l.balance_id = c.balance_id
    where c.id = p_session.customer_id and (is_proven(p_session)
      or l.order_id in (select id from orders_of_guest(p_session))
      or (l.created_at = p_session.created_at and l.delta = p_session.welcome))
    order by l.created_at desc, l.id desc limit 100) latest
$$;

create or replace function customer_get_portal_data(p_customer_id uuid, p_session_token text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
  v_restaurant restaurants;
  v_rules jsonb := loyalty_in_force(v_session.restaurant_id);
  v_guest jsonb := guest_record(v_session);
begin
  select * into v_restaurant from restaurants where id = v_session.restaurant_id;
  return jsonb_build_object(
    'restaurant', jsonb_build_object('id', v_restaurant.id, 'currency', v_restaurant.currency, 'locale', v_restaurant.locale,
      'timezone', v_restaurant.timezone),
    'customer', v_guest,
    'loyalty', jsonb_strip_nulls(jsonb_build_object('enabled', v_rules -> 'enabled', 'effective_scope', v_rules -> 'effective_scope',
      'program_name', v_rules -> 'program_name', 'redeem_value', v_rules -> 'redeem_value',
      'earn_per_100', v_rules -> 'earn_per_100', 'min_redeem', v_rules -> 'min_redeem', 'allow_pooling', v_rules -> 'allow_pooling',
      'worth', round_money((v_guest ->> 'points')::integer * (v_rules ->> 'redeem_value')::numeric, v_restaurant.id))),
    'orders', portal_orders(v_session),
    'offers', (
      select coalesce(jsonb_agg(guest_offer(h) || jsonb_build_object('description', h.description)
        order by h.priority desc, h.discount_value desc), '[]')
      from happy_hours h where h.restaurant_id = v_restaurant.id and h.active
        and (h.end_date is null or h.end_date >= (now() at time zone v_restaurant.timezone)::date)),
    'active_offers', (select coalesce(jsonb_agg(jsonb_build_object('id', id)), '[]') from running_happy_hours(v_restaurant.id)),
    'coupons', (
      select coalesce(jsonb_agg(jsonb_build_object('id', a.id, 'code', a.code, 'kind', a.kind, 'value', a.value,
        'usage_scope', a.usage_scope, 'description', a.description, 'min_order', a.min_order, 'max_order', a.max_order,
        'valid_to', c.valid_to)), '[]')
      from get_available_coupons(v_restaurant.id, null, null, p_customer_id, p_session_token) a join coupons c on c.id = a.id
      where a.is_eligible),
    'ledger', portal_points(v_session));
end $$;

create or replace function customer_get_marketing_consent(p_customer_id uuid, p_session_token text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
begin
  return jsonb_build_object('marketing_opt_in', case when is_proven(v_session)
    then (select marketing_opt_in from customers where id = p_customer_id)
    else coalesce((v_session.typed ->> 'offers')::boolean, false) end);
end $$;

-- Changing ----------------------------------------------------------------------------------------

-- Two records that a restaurant has of one guest become one, which is about to get this phone or e-mail.
create or replace function merge_guests(p_kept uuid, p_other uuid, p_phone text, p_email text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_kept customers;
  v_other customers;
  v_balance loyalty_balances;
begin
  -- Orders come before guests and their balances.
  perform from orders where customer_id in (p_kept, p_other) order by id for no key update;
  perform from customers where id in (p_kept, p_other) order by id for no key update;
  select * into v_kept from customers where id = p_kept;
  select * into v_other from customers where id = p_other;
  v_kept.phone := coalesce(p_phone, v_kept.phone);
  v_kept.phone_key := coalesce(phone_key_at(p_phone, restaurant_phone_home(v_kept.restaurant_id)), v_kept.phone_key);
  v_kept.email := coalesce(p_email, v_kept.email);

  if v_kept.balance_id <> v_other.balance_id then
    perform from loyalty_balances where id in (v_kept.balance_id, v_other.balance_id) order by id for no key update;
    select * into v_balance from loyalty_balances where id = v_other.balance_id;
    -- Where restaurants share a program a balance may come with the contact, or belong to whom others know by it.
    if v_balance.guest <> guest_key(v_balance.pool, v_kept)
      and not exists (select from customers where balance_id = v_balance.id and id <> p_other) then
      v_balance.waiting := least(v_balance.waiting, v_balance.points);
      -- A guest is welcomed once: the second welcome goes, and an only one comes along.
      if v_balance.waiting > 0 and exists (select from loyalty_balances b where id = v_kept.balance_id
        and (waiting > 0 or welcomed_at is not null
          or exists (select from loyalty_ledger where balance_id = b.id and reason = 'Welcome'))) then
        perform book_points(p_other, v_balance.id, -v_balance.waiting, 'given', 'Carried over');
        v_balance.waiting := 0;
      end if;
      update loyalty_ledger set balance_id = v_kept.balance_id where balance_id = v_balance.id;
      update loyalty_balances k set points = k.points + o.points, waiting = k.waiting + v_balance.waiting,
        welcomed_at = least(k.welcomed_at, o.welcomed_at), birthday_given_on = greatest(k.birthday_given_on, o.birthday_given_on)
      from loyalty_balances o where k.id = v_kept.balance_id and o.id = v_balance.id;
      update customers set points = (select points from loyalty_balances where id = v_kept.balance_id) where balance_id = v_kept.balance_id;
    elsif v_balance.guest <> guest_key(v_balance.pool, v_kept) then
      -- What he has collected here under the other contact comes along.
      update customers set balance_id = v_kept.balance_id where id = p_other;
      perform carry_points(array[p_other], array[v_balance.id]);
    end if;
  end if;

  update orders set customer_id = p_kept where customer_id = p_other;
  update loyalty_ledger set customer_id = p_kept where customer_id = p_other;
  update credited_bills set customer_id = p_kept where customer_id = p_other;
  update coupon_redemptions set customer_id = p_kept where customer_id = p_other;
  -- Who has shown a contact of the other record alone isn't therefore the guest whose record this is.
  update guest_sessions set customer_id = p_kept, proven_at = case when coalesce(p_phone, p_email) is null then proven_at end,
    code_hash = null
  where customer_id = p_other;
  update valet_tickets set customer_id = p_kept where customer_id = p_other;
  update table_customer_sessions t set customer_id = p_kept, is_proven = is_proven and coalesce(p_phone, p_email) is null
  where customer_id = p_other
    and not exists (select from table_customer_sessions k where k.customer_id = p_kept and k.table_id = t.table_id);
  update guest_addresses a set customer_id = p_kept where customer_id = p_other
    and not exists (select from guest_addresses k where k.customer_id = p_kept and k.label = a.label);
  -- What only the other record knew of him. Under its other contact he may be somebody else by now.
  execute format('update customers set %s where id = $2', columns_of('customers',
    '{id, restaurant_id, phone, email, contact_changed_at, balance_id, points, visits, lifetime_spend, last_visit_at, notes}',
    '%1$I = coalesce(%1$I, ($1).%1$I)'))
  using v_other, p_kept;
  update customers set visits = visits + v_other.visits, lifetime_spend = lifetime_spend + v_other.lifetime_spend,
    last_visit_at = greatest(last_visit_at, v_other.last_visit_at), notes = nullif(concat_ws(E'\n', notes, v_other.notes), '')
  where id = p_kept;
  delete from customers where id = p_other;
  perform write_audit(v_kept.restaurant_id, 'guest.merged', 'customer', p_kept, null, to_jsonb(v_other));
end $$;

-- The session has just shown that it reads what is sent to this contact. Other restaurants find him by it too where both are
-- shown by the platform's mail: the new address, and that the old one was his.
create or replace function adopt_contact(p_session guest_sessions, p_contact text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_email constant text := case when p_contact like '%@%' then lower(btrim(p_contact)) end;
  v_phone constant text := case when v_email is null then btrim(p_contact) end;
  v_key constant text := phone_key_at(v_phone, restaurant_phone_home(p_session.restaurant_id));
  v_is_everywhere constant boolean := p_session.is_proven_everywhere and p_session.is_code_platforms;
  v_account guest_accounts;
  v_own guest_accounts;
  v_other uuid;
  v_customer customers;
  v_twin customers;
  v_is_shared boolean := false;
begin
  select * into v_customer from customers where id = p_session.customer_id;
  for v_twin in select * from customers where restaurant_id = p_session.restaurant_id and id <> v_customer.id
    and (phone_key = v_key or lower(email) = v_email)
  loop
    -- A couple may share a letter box: whoever has come by another number since this one is known is somebody else. If he has only
    -- told the address, it isn't his.
    if v_email is not null and v_twin.phone_key <> v_customer.phone_key and v_twin.last_visit_at > v_customer.created_at then
      v_is_shared := exists (
        select from guest_sessions where customer_id = v_twin.id and proven_at is not null and lower(typed ->> 'email') = v_email);
      update customers set email = null where id = v_twin.id and not v_is_shared;
      continue;
    end if;
    -- Otherwise a waiter would write his number into a regular's record, and have the regular's points.
    if v_twin.contact_changed_at is not null then
      raise exception 'This contact was written into another guest''s record here. Please ask a manager.';
    end if;
    perform merge_guests(p_session.customer_id, v_twin.id, v_phone, v_email);
  end loop;

  select * into v_account from guest_accounts where id = p_session.account_id for update;
  v_own := own_account(p_session);
  v_other := (guest_account(p_session.restaurant_id, v_phone, v_email, true)).id;
  if v_other <> v_own.id and not v_is_shared then
    -- Whoever reads the contact's messages owns what stands under it, but not the other contact there: numbers get new owners.
    delete from guest_accounts where id = v_other and (phone is null or email is null);
    update guest_accounts set phone = case when v_phone is null then phone end, phone_key = case when v_phone is null then phone_key end,
      email = case when v_email is null then email end
    where id = v_other;
  end if;
  update guest_accounts set phone = coalesce(phone_abroad(v_phone, v_key), phone), phone_key = coalesce(v_key, phone_key),
    email = case when v_is_shared then email else coalesce(v_email, email) end,
    -- The password that he has opens this record by the new contact, too.
    password_hash = case when p_session.is_proven_everywhere and v_account.is_password_proven then v_account.password_hash else password_hash end,
    is_password_proven = is_password_proven or (p_session.is_proven_everywhere and v_account.is_password_proven)
  where id = v_own.id;
  perform set_config('guest.has_shown_contact', p_session.id::text, true);
  update customers set phone = coalesce(phone_abroad(v_phone, v_key), phone), email = coalesce(v_email, email)
  where id = p_session.customer_id;
  perform set_config('guest.has_shown_contact', '', true);
  update guest_sessions set typed = typed || jsonb_strip_nulls(jsonb_build_object('phone', case when typed ->> 'phone' is not null then v_phone end,
    'email', case when typed ->> 'email' is not null then v_email end))
  where id = p_session.id;

  if v_is_everywhere and v_email <> v_account.email then
    delete from guest_accounts where id = (guest_account(p_session.restaurant_id, null, v_email)).id;
    update guest_accounts set email = v_email where id = v_account.id;
    -- Where they knew him by the old one.
    update customers c set email = v_email
    where c.id in (select customer_id from guest_sessions
        where account_id = v_account.id and proven_at is not null and not is_proven_here_only)
      and c.contact_changed_at is null and lower(c.email) = v_account.email
      and not exists (select from customers o where o.restaurant_id = c.restaurant_id and o.id <> c.id and lower(o.email) = v_email);
    update guest_accounts a set email = v_email where kept_by is not null and email = v_account.email
      and not exists (select from guest_accounts o where o.kept_by = a.kept_by and o.email = v_email);
    -- The next owner of the old address finds nothing under it.
    delete from guest_accounts where kept_by is not null and email = v_account.email;
  end if;
end $$;

-- Answers the guest's record, and in `unconfirmed` a contact that waits for its code (`customer_request_code`).
drop function if exists customer_update_profile(uuid, text, text, text, text, text, date, text);
create or replace function customer_update_profile(p_customer_id uuid, p_session_token text, p_name text, p_phone text default null,
  p_email text default null, p_gender text default null, p_dob date default null, p_new_password text default null,
  p_shown jsonb default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_session guest_sessions := guest_session(p_customer_id, p_session_token);
  v_phone text;
  v_email text;
  v_key text;
  v_is_demo constant boolean := (select is_demo from restaurants where id = v_session.restaurant_id);
  v_known customers;
  v_own guest_accounts;
  v_unconfirmed text;
begin
  perform require_proven(v_session);
  -- Staff may have written a new number for him since he opened the form.
  select * into v_known from customers where id = p_customer_id for no key update;
  select name, phone, email, gender, birthday into p_name, p_phone, p_email, p_gender, p_dob
  from with_form(v_known, jsonb_build_object('name', p_name, 'phone', p_phone, 'email', p_email, 'gender', p_gender, 'birthday', p_dob), p_shown);
  v_phone := nullif(left(btrim(p_phone), 40), '');
  v_email := lower(nullif(left(btrim(p_email), 200), ''));
  v_key := phone_key_at(v_phone, restaurant_phone_home(v_session.restaurant_id));
  if nullif(btrim(p_name), '') is null then raise exception 'Please enter your name'; end if;
  if coalesce(v_phone, v_email) is null then raise exception 'Keep a phone number or an e-mail address: we find your account by it'; end if;
  if v_phone is not null and coalesce(length(phone_key(v_phone)), 0) < 6 then raise exception 'This is no phone number'; end if;
  if v_email !~ '^[^@\s<>]+@[^@\s<>]+\.[^@\s<>]+$' then raise exception 'This is no e-mail address'; end if;
  if p_gender not in ('male', 'female', 'other', 'prefer_not_to_say') then raise exception 'Please choose one of the answers'; end if;
  if p_dob not between '1900-01-01' and (now() at time zone 'UTC')::date then raise exception 'This is no date of birth'; end if;
  if length(p_new_password) not between 8 and 72 then raise exception 'Password must be at least 8 characters'; end if;

  if v_phone is null and v_known.phone is not null or v_email is null and v_known.email is not null then
    v_own := own_account(v_session);
  end if;
  v_unconfirmed := case
    when v_key <> coalesce(v_known.phone_key, '') then v_phone
    when v_email <> coalesce(lower(v_known.email), '') then v_email
    -- By what he takes out he was found: what remains has to be his.
    when v_phone is null and v_known.phone is not null and v_own.email is distinct from v_email then v_email
    when v_email is null and v_known.email is not null and v_own.phone_key is distinct from v_key then v_phone
  end;
  if v_is_demo then
    -- No code arrives there, and everybody is anybody: nothing of it may reach a real account.
    v_unconfirmed := null;
  elsif (v_key, v_email) is distinct from (v_known.phone_key, lower(v_known.email)) then
    perform require_own_account(v_session);
  end if;

  if p_new_password is not null then
    if v_is_demo then raise exception 'This is a demo: every guest here opens without a password'; end if;
    perform choose_guest_password(v_session, p_new_password);
  end if;

  perform set_config('guest.has_shown_contact', case when v_is_demo then '' else v_session.id::text end, true);
  update customers set name = left(btrim(p_name), 80), gender = p_gender, birthday = p_dob,
    phone = case when v_unconfirmed is null then v_phone else phone end,
    email = case when v_unconfirmed is null then v_email else email end
  where id = p_customer_id;
  perform set_config('guest.has_shown_contact', '', true);
  -- By what he takes out he isn't found here any more, and by the account that holds everywhere he may have been.
  if v_unconfirmed is null and not v_is_demo and not v_session.is_proven_here_only and v_own.phone_key is not null and v_own.email is not null then
    update guest_accounts set phone = case when v_phone is not null then phone end,
      phone_key = case when v_phone is not null then phone_key end, email = case when v_email is not null then email end
    where id = v_own.id;
    update guest_sessions set account_id = v_own.id, is_proven_everywhere = false,
      typed = typed || jsonb_build_object('phone', v_phone, 'email', v_email)
    where id = v_session.id;
  end if;
  return customer_get_session(p_customer_id, p_session_token) || jsonb_strip_nulls(jsonb_build_object('unconfirmed', v_unconfirmed));
end $$;

grant execute on function customer_get_portal_data, customer_get_marketing_consent, customer_update_profile
  to anon, authenticated;
