-- Points of guests: earned by paid bills, spent on others, and given by hand. Whoever moves points holds the order
-- first, then the guest's balance, then the guest.

-- The pool whose balances a restaurant's guests see. Without a row it is the restaurant's own.
create table if not exists loyalty_pools (
  restaurant_id uuid primary key references restaurants on delete cascade,
  pool uuid not null
);
-- What a paid bill brought its guest, so that it is given once, and a refund takes back its share.
create table if not exists credited_bills (
  order_id uuid primary key,
  restaurant_id uuid not null,
  customer_id uuid not null,
  spend numeric(12, 2) not null,
  points integer not null,
  refunded numeric(12, 2) not null default 0,
  points_taken_back integer not null default 0,
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, customer_id) references customers (restaurant_id, id) on delete cascade
);
-- Whether a guest has been here before is asked with each payment.
create index if not exists credited_bills_customer_idx on credited_bills (customer_id);

-- Up to which day a pool's old points have expired.
create table if not exists expired_pools (
  pool uuid primary key,
  until timestamptz not null
);
alter table expired_pools enable row level security;
revoke all on expired_pools from anon, authenticated;
alter table loyalty_pools enable row level security;
alter table credited_bills enable row level security;
revoke all on loyalty_pools, credited_bills from anon, authenticated;

-- Balances -------------------------------------------------------------------------------------------

-- Whom a pool takes a customer for. A restaurant knows its own; where several share a program, the same phone or
-- e-mail is the same guest.
create or replace function guest_key(p_pool uuid, p_customer customers) returns text language sql immutable as $$
  select coalesce(
    case when p_pool <> p_customer.restaurant_id then coalesce(
      case when length(p_customer.phone_key) >= 6 then p_customer.phone_key end,
      'email:' || lower(nullif(btrim(coalesce(p_customer.email, p_customer.phone)), ''))) end,
    p_customer.id::text)
$$;

-- Whoever moves a restaurant's guests to another pool holds it alone, and whoever adds a guest meanwhile waits.
create or replace function pool_key(p_restaurant uuid) returns bigint language sql immutable as $$
  select hashtextextended('pool of ' || p_restaurant, 0)
$$;

create or replace function pool_of(p_restaurant uuid) returns uuid
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce((select pool from loyalty_pools where restaurant_id = p_restaurant), p_restaurant)
$$;

-- The customer's balance at this moment, held.
create or replace function open_balance(p_customer customers) returns loyalty_balances
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_pool uuid;
  v_balance loyalty_balances;
begin
  perform pg_advisory_xact_lock_shared(pool_key(p_customer.restaurant_id));
  v_pool := pool_of(p_customer.restaurant_id);
  insert into loyalty_balances (pool, guest) values (v_pool, guest_key(v_pool, p_customer))
  on conflict (pool, guest) do update set pool = excluded.pool returning * into v_balance;
  return v_balance;
end $$;

-- Moves points, and tells every restaurant that shares the balance.
create or replace function book_points(p_customer uuid, p_balance uuid, p_delta integer, p_kind text, p_reason text,
  p_order uuid default null, p_at timestamptz default now()) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_balance loyalty_balances;
begin
  perform from loyalty_balances where id = p_balance for no key update;
  -- While this waited, the guest's points may have moved to the pool of another program.
  select mine.id into v_balance.id from customers c join loyalty_balances mine on mine.id = c.balance_id
  where c.id = p_customer and mine.pool <> (select pool from loyalty_balances where id = p_balance);
  p_balance := coalesce(v_balance.id, p_balance);
  update loyalty_balances set points = points + p_delta where id = p_balance returning * into v_balance;
  insert into loyalty_ledger (restaurant_id, customer_id, balance_id, order_id, kind, delta, reason, created_at)
  select restaurant_id, id, p_balance, p_order, p_kind, p_delta, p_reason, p_at from customers where id = p_customer;
  update customers set points = v_balance.points where balance_id = p_balance and points <> v_balance.points;
  if exists (select from platform_reward_programs p join customers c on c.id = p_customer
    where p.program_scope = 'global' and platform_pool(p, c.restaurant_id) = v_balance.pool) then
    update global_guest_directory set global_points = v_balance.points, updated_at = now() where phone_key = v_balance.guest;
  end if;
  return v_balance.points;
end $$;

-- Points are money, and visits and spend decide who is treated as a regular. From those who run the marketing they count
-- as typed, with a row in the ledger. From others a new guest gets the same welcome whatever was sent, and what they
-- type later is ignored: forms send the whole record back.
create or replace function guard_customer_points() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_runs_marketing constant boolean := has_restaurant_permission(new.restaurant_id, 'marketing');
  v_balance uuid;
begin
  if tg_op = 'INSERT' then
    new.balance_id := null;
    new.contact_changed_at := null;
    if not v_runs_marketing then
      new.points := usual_welcome(new.restaurant_id, 50);
      new.visits := 1;
      new.lifetime_spend := 0;
      new.last_visit_at := least(new.last_visit_at, now());
      -- Another address beside a guest's number, or a number abroad that ends like his, shows nothing either.
      if length(new.phone_key) >= 6 and exists (
        select from customers c, restaurant_phone_home(c.restaurant_id) home
        where c.restaurant_id = new.restaurant_id and c.phone_key = new.phone_key and (new.email <> ''
          or international_phone(c.phone, home) <> international_phone(new.phone, home))) then
        new.contact_changed_at := now();
      end if;
    end if;
    -- Somebody whom the pool knows has had his welcome. A new guest spends it after his first paid bill.
    v_balance := (open_balance(new)).id;
    if exists (select from loyalty_ledger where balance_id = v_balance) then new.points := 0; end if;
    update loyalty_balances set waiting = least(new.points, 50) where id = v_balance and new.points > 0;
    return new;
  end if;

  new.balance_id := old.balance_id;
  new.contact_changed_at := old.contact_changed_at;
  if not v_runs_marketing then
    new.points := old.points;
    new.visits := old.visits;
    new.lifetime_spend := old.lifetime_spend;
    new.last_visit_at := old.last_visit_at;
  elsif new.points <> old.points then
    update loyalty_balances set points = points + new.points - old.points where id = old.balance_id;
    insert into loyalty_ledger (restaurant_id, customer_id, balance_id, kind, delta, reason, created_by)
    values (old.restaurant_id, old.id, old.balance_id, 'given', new.points - old.points, 'Changed by hand', person_at_terminal());
    update customers set points = new.points where balance_id = old.balance_id and id <> old.id;
  end if;
  if (new.phone_key, lower(btrim(new.email))) is distinct from (old.phone_key, lower(btrim(old.email))) then
    if not has_restaurant_permission(old.restaurant_id, 'discount') then new.contact_changed_at := now(); end if;
    perform write_audit(old.restaurant_id, 'guest.contact', 'customer', old.id, null, jsonb_build_object(
      'from', jsonb_build_object('phone', old.phone, 'email', old.email),
      'to', jsonb_build_object('phone', new.phone, 'email', new.email)));
  end if;
  return new;
end $$;
create or replace trigger guard_customer_points before insert or update on customers
  for each row when (is_client_write()) execute function guard_customer_points();

-- Two balances of a program that turn out to be one guest's. `p_written` is being written by the caller, who sets its points.
drop function if exists join_balances(uuid, uuid);
create or replace function join_balances(p_kept uuid, p_other uuid, p_written customers default null) returns loyalty_balances
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_kept loyalty_balances;
  v_brought integer;
begin
  update loyalty_ledger set balance_id = p_kept where balance_id = p_other;
  update loyalty_balances k set points = k.points + o.points, waiting = k.waiting + o.waiting,
    welcomed_at = least(k.welcomed_at, o.welcomed_at), birthday_given_on = greatest(k.birthday_given_on, o.birthday_given_on)
  from loyalty_balances o where k.id = p_kept and o.id = p_other returning k.* into v_kept;
  select points into v_brought from loyalty_balances where id = p_other;
  update customers set balance_id = p_kept where balance_id = p_other and id is distinct from p_written.id;
  -- Points that came by a contact which staff had changed wait for a manager in every record that shows them.
  update customers set points = v_kept.points,
    contact_changed_at = greatest(contact_changed_at, case when v_brought > 0 then p_written.contact_changed_at end)
  where balance_id = p_kept and id is distinct from p_written.id and points <> v_kept.points;
  delete from loyalty_balances where id = p_other;
  return v_kept;
end $$;

create or replace function open_guest_balance() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_old loyalty_balances;
  v_new loyalty_balances := open_balance(new);
begin
  if tg_op = 'UPDATE' and v_new.id <> old.balance_id then
    select * into v_old from loyalty_balances where id = old.balance_id for no key update;
    -- The last restaurant that knew him by the old number hears of the new one: nothing of his stays for that number's next owner.
    if v_old.pool = v_new.pool and (
      select count(*) > 0 and bool_and(guest_key(v_old.pool, c) = v_new.guest) from customers c where balance_id = v_old.id and id <> new.id) then
      v_new := join_balances(v_new.id, v_old.id, new);
      new.balance_id := v_new.id;
      new.points := v_new.points;
      return new;
    end if;
    -- A guest who has shown here that his new number is his goes on with what he has, and so does one who is known by his address
    -- and gets a number beside it. The program's other restaurants still know him by the old contact.
    if v_old.pool = v_new.pool and v_old.points >= v_new.points and exists (select from customers where balance_id = v_old.id and id <> new.id)
      and ((new.phone_key, lower(new.email)) is not distinct from (old.phone_key, lower(old.email))
        or v_old.guest = 'email:' || lower(btrim(new.email)) or current_setting('guest.has_shown_contact', true) <> '') then
      -- What nobody else has under the new one comes along.
      if not exists (select from customers where balance_id = v_new.id and id <> new.id) then
        v_old := join_balances(v_old.id, v_new.id, new);
        new.points := v_old.points;
      end if;
      new.balance_id := v_old.id;
      return new;
    end if;
  end if;
  -- Made-up records of all numbers would show who is a guest of the program's other restaurants, and what he has there.
  if v_new.points > 0 and (tg_op = 'INSERT' or v_new.id <> old.balance_id) and auth.uid() is not null
    and not has_restaurant_permission(new.restaurant_id, 'marketing')
    and not exists (select from customers where balance_id = v_new.id and restaurant_id = new.restaurant_id and id <> new.id)
    and not may_find_strangers(new.restaurant_id) then
    raise exception 'Many guests of other restaurants were added just now. Please wait a quarter of an hour.';
  end if;
  if tg_op = 'INSERT' then
    -- The welcome is booked once the guest is there.
    new.points := new.points + v_new.points;
    -- An e-mail that a waiter writes beside a regular's number would bring the code for the regular's points.
    if v_new.points > 0 and v_new.guest <> 'email:' || lower(btrim(new.email)) and auth.uid() is not null
      and not has_restaurant_permission(new.restaurant_id, 'discount')
      -- Whoever wrote both down elsewhere may have been told the same. Only the record with which the points began is hers.
      and lower(btrim(new.email)) is distinct from (select lower(btrim(email)) from customers where balance_id = v_new.id
        order by coalesce(contact_changed_at, created_at), id limit 1) then
      new.contact_changed_at := now();
    end if;
  elsif v_new.id <> old.balance_id then
    if not exists (select from customers where balance_id = old.balance_id and id <> new.id) then
      perform return_parts_left_behind(array[new.id], new.id);
      select * into v_new from loyalty_balances where id = v_new.id;
    end if;
    -- A corrected number takes its points along. Where others are known by the old one it takes what it had brought
    -- there and not spent: it was a mistake, or somebody wanted to have a regular's points under his own number.
    select * into v_old from loyalty_balances where id = old.balance_id for no key update;
    if exists (select from customers where balance_id = v_old.id and id <> new.id) then
      select least(v_old.points, sum(delta), coalesce(sum(delta) filter (where reason = 'New contact'), 0)) into v_old.points
      from loyalty_ledger where balance_id = v_old.id and customer_id = new.id;
      v_old.waiting := least(v_old.waiting, v_old.points);
      v_old.welcomed_at := null;
      v_old.birthday_given_on := null;
    end if;
    if v_old.points > 0 then
      update loyalty_balances set points = points - v_old.points, waiting = waiting - v_old.waiting where id = v_old.id;
      update customers set points = points - v_old.points where balance_id = v_old.id and id <> new.id;
      insert into loyalty_ledger (restaurant_id, customer_id, balance_id, kind, delta, reason)
      values (new.restaurant_id, new.id, v_old.id, 'given', -v_old.points, 'New contact');
      -- A guest is welcomed once: he brings no second welcome to a balance that has a life already.
      if exists (select from loyalty_ledger where balance_id = v_new.id) then
        v_old.points := v_old.points - least(v_old.points, v_old.waiting);
        v_old.waiting := 0;
      end if;
      update loyalty_balances set points = points + v_old.points, waiting = waiting + v_old.waiting
      where id = v_new.id returning * into v_new;
      update customers set points = v_new.points,
        contact_changed_at = greatest(contact_changed_at, case when v_old.points > 0 then new.contact_changed_at end)
      where balance_id = v_new.id;
      insert into loyalty_ledger (restaurant_id, customer_id, balance_id, kind, delta, reason)
      values (new.restaurant_id, new.id, v_new.id, 'given', v_old.points, 'New contact');
    end if;
    -- Another number brings no second welcome or birthday, also to whoever has spent all that he had.
    update loyalty_balances set welcomed_at = coalesce(welcomed_at, v_old.welcomed_at),
      birthday_given_on = greatest(birthday_given_on, v_old.birthday_given_on)
    where id = v_new.id and (v_old.welcomed_at is not null or v_old.birthday_given_on is not null);
    new.points := v_new.points;
  end if;
  -- Points that came by a contact which staff had changed wait for a manager in every record that shows them.
  if new.balance_id is distinct from v_new.id and exists (select from loyalty_ledger
    where balance_id = v_new.id and delta > 0 and reason in ('New contact', 'Carried over')) then
    new.contact_changed_at := greatest(new.contact_changed_at,
      (select max(contact_changed_at) from customers where balance_id = v_new.id));
  end if;
  new.balance_id := v_new.id;
  return new;
end $$;
create or replace trigger open_guest_balance before insert or update of phone, email on customers
  for each row execute function open_guest_balance();

create or replace function welcome_guest() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_welcome integer := new.points - (select points from loyalty_balances where id = new.balance_id);
begin
  if v_welcome > 0 then perform book_points(new.id, new.balance_id, v_welcome, 'given', 'Welcome'); end if;
  return null;
end $$;
create or replace trigger welcome_guest after insert on customers
  for each row when (new.points > 0) execute function welcome_guest();

-- A guest who is removed leaves the ledger too. What other restaurants of the pool know of the same guest stays.
create or replace function close_guest_balance() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_share record;
  v_heir record;
begin
  for v_share in
    select id, sum(delta)::integer as points from (
      select old.balance_id as id, 0 as delta
      union all select balance_id, delta from loyalty_ledger where customer_id = old.id
    ) moved group by id order by id
  loop
    perform from loyalty_balances where id = v_share.id for no key update;
    select c.id, c.restaurant_id into v_heir
    from customers c join restaurants r on r.id = c.restaurant_id
    where c.id <> old.id and c.id in (
      select id from customers where balance_id = v_share.id
      union select customer_id from loyalty_ledger where balance_id = v_share.id)
    limit 1;
    if not found then
      delete from loyalty_balances where id = v_share.id;
    elsif v_share.points <> 0 then
      insert into loyalty_ledger (restaurant_id, customer_id, balance_id, kind, delta, reason)
      values (v_heir.restaurant_id, v_heir.id, v_share.id, 'given', v_share.points, 'Carried over');
    end if;
  end loop;
  return old;
end $$;
create or replace trigger close_guest_balance before delete on customers
  for each row execute function close_guest_balance();

-- Takes points off that are older than a program keeps them. Guests spend the oldest first. Each day has its turn once,
-- and only those are looked at who got points on the days that have run out since.
create or replace function expire_points(p_pool uuid, p_days integer) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_until constant timestamptz := date_trunc('day', now()) - p_days * interval '1 day';
  v_before timestamptz;
  v_due record;
begin
  if exists (select from expired_pools where pool = p_pool and until >= v_until) or not has_clock_stood() then return; end if;
  insert into expired_pools values (p_pool, '-infinity') on conflict do nothing;
  select until into v_before from expired_pools where pool = p_pool for update;
  if v_before >= v_until then return; end if;
  update expired_pools set until = v_until where pool = p_pool;

  for v_due in
    select b.id, max(l.customer_id::text)::uuid as customer_id, least(b.points,
      coalesce(sum(l.delta) filter (where l.delta > 0 and l.kind <> 'redeemed' and l.created_at < v_until), 0)
      + coalesce(sum(l.delta) filter (where l.delta < 0 or l.kind = 'redeemed'), 0)) as points
    from loyalty_balances b join loyalty_ledger l on l.balance_id = b.id
    where b.pool = p_pool and b.points > 0 and exists (
      select from loyalty_ledger old where old.balance_id = b.id and old.delta > 0
        and old.created_at >= v_before and old.created_at < v_until)
    group by b.id order by b.id
  loop
    continue when v_due.points <= 0;
    perform book_points(v_due.customer_id, v_due.id, -v_due.points::integer, 'given', 'Expired');
    update loyalty_balances set waiting = least(waiting, points) where id = v_due.id;
  end loop;
end $$;

-- These guests bring along what they have in the balances beside them, and the ledger's rows with it, so that a refund finds
-- the points that it takes back. Where others go on to share a balance, each guest takes what his own rows there have come
-- to, at most what is left; the last one takes it all. So no point is lost, and none is there twice.
-- `p_written` is being written by the caller, who sets its points.
drop function if exists carry_points(uuid[], uuid[]);
create or replace function carry_points(p_guests uuid[], p_balances uuid[], p_written uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform from loyalty_balances where id = any (p_balances)
    or id in (select balance_id from customers where id = any (p_guests)) order by id for no key update;
  with claims as materialized (
    select c.id, c.restaurant_id, c.contact_changed_at, b.id as source, c.balance_id as target, b.points as held, b.waiting,
      b.welcomed_at, b.birthday_given_on, exists (select from customers stays where stays.balance_id = b.id) as is_shared,
      coalesce((select sum(delta) from loyalty_ledger l where l.customer_id = c.id and l.balance_id = b.id), 0)::integer as brought
    from unnest(p_guests, p_balances) moving (id, balance_id)
    join customers c on c.id = moving.id join loyalty_balances b on b.id = moving.balance_id
    where b.id <> c.balance_id
  ), shares as (
    select *, least(greatest(brought, 0), greatest(0, held - coalesce(sum(greatest(brought, 0)) over (
        partition by source order by id rows between unbounded preceding and 1 preceding), 0)))::integer as points,
      row_number() over (partition by source order by id) = 1 as is_first
    from claims
  ), moves as materialized (
    select id, restaurant_id, contact_changed_at, source, target, waiting, welcomed_at, birthday_given_on, is_shared, brought,
      points + case when is_first and not is_shared then held - sum(points) over (partition by source) else 0 end::integer as points
    from shares
  ), balances as (
    update loyalty_balances b set points = b.points + n.points, waiting = greatest(0, least(b.waiting + n.waiting, b.points + n.points)),
      welcomed_at = coalesce(b.welcomed_at, n.welcomed_at), birthday_given_on = greatest(b.birthday_given_on, n.birthday_given_on)
    from (
      select balance_id, sum(points)::integer as points, sum(waiting)::integer as waiting, min(welcomed_at) as welcomed_at,
        max(birthday_given_on) as birthday_given_on, max(contact_changed_at) as contact_changed_at
      from (
        select target as balance_id, points, least(waiting, points) as waiting, welcomed_at, birthday_given_on,
          case when points > 0 then contact_changed_at end as contact_changed_at from moves
        union all
        select source, -points, 0, null, null, null from moves
      ) parts group by 1
    ) n
    where b.id = n.balance_id returning b.id, b.points, n.contact_changed_at
  ), rows_moved as (
    update loyalty_ledger l set balance_id = m.target from moves m where l.customer_id = m.id and l.balance_id = m.source
  ), rows_added as (
    -- What he had spent of others' points there, or others of his.
    insert into loyalty_ledger (restaurant_id, customer_id, balance_id, kind, delta, reason)
    select restaurant_id, id, target, 'given', points - brought, 'Carried over' from moves where points <> brought
    union all
    select stays.restaurant_id, stays.id, source, 'given', rest, 'Carried over'
    from (select source, sum(brought - points)::integer as rest, array_agg(id) as moved from moves group by 1) owed cross join lateral (
      select c.id, c.restaurant_id from customers c where c.balance_id = source or c.id = any (moved)
      order by c.balance_id <> source,
        sign(rest) * (select coalesce(sum(delta), 0) from loyalty_ledger l where l.customer_id = c.id and l.balance_id = source), c.id
      limit 1
    ) stays where rest <> 0
  )
  update customers c set points = b.points, contact_changed_at = greatest(c.contact_changed_at, b.contact_changed_at)
  from balances b where c.balance_id = b.id and c.id is distinct from p_written;
end $$;

-- A guest whose number was corrected at one restaurant has left what he had there with the program's others, who know him by
-- the old one. When he leaves the program, or the last of them gives the old number up, each restaurant's part goes to the
-- guest whom it knows. `p_leaving` are the guests who go now.
create or replace function return_parts_left_behind(p_leaving uuid[], p_written uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_guests uuid[];
  v_balances uuid[];
begin
  with touched as (
    select c.balance_id as id from customers c where c.id = any (p_leaving)
    union select l.balance_id from loyalty_ledger l where l.customer_id = any (p_leaving)
  ), parts as (
    select distinct l.customer_id, l.balance_id from touched t join loyalty_ledger l on l.balance_id = t.id
  )
  select array_agg(c.id order by c.id, left_in.id), array_agg(left_in.id order by c.id, left_in.id) into v_guests, v_balances
  from parts p
  join customers c on c.id = p.customer_id and c.balance_id <> p.balance_id
  join loyalty_balances left_in on left_in.id = p.balance_id
  join loyalty_balances own on own.id = c.balance_id and own.pool = left_in.pool
  where c.id <> all (p_leaving) and not exists (
      select from customers stays where stays.balance_id = left_in.id and stays.id <> all (p_leaving))
    or c.id = any (p_leaving) and c.id is distinct from p_written;
  if v_guests is not null then perform carry_points(v_guests, v_balances, p_written); end if;
end $$;

-- From here on the guests of these restaurants have their balances in this pool. Without their points, those stay where they
-- are, for whoever finds them there by the guest's phone.
drop function if exists move_to_pool(uuid[], uuid);
create or replace function move_to_pool(p_restaurants uuid[], p_pool uuid, p_with_points boolean default true) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_guests uuid[];
  v_before uuid[];
begin
  perform pg_advisory_xact_lock(pool_key(id)) from (select id from unnest(p_restaurants) id order by id) ordered;
  p_restaurants := array(select id from unnest(p_restaurants) id where pool_of(id) <> p_pool order by id);
  if p_restaurants = '{}' then return; end if;
  if p_with_points and exists (select from unnest(p_restaurants) id where pool_of(id) <> id) then
    perform return_parts_left_behind(array(select id from customers where restaurant_id = any (p_restaurants)));
  end if;
  insert into loyalty_pools select id, p_pool from unnest(p_restaurants) id
  on conflict (restaurant_id) do update set pool = excluded.pool;
  perform from loyalty_balances where pool = p_pool or id in (
    select balance_id from customers where restaurant_id = any (p_restaurants)) order by id for update;
  -- Whom the pool doesn't know yet brings his balance as it is, unless others go on to share it.
  with arriving as materialized (
    select c.balance_id, min(guest_key(p_pool, c)) as guest, max(c.points) as points
    from customers c where c.restaurant_id = any (p_restaurants) group by 1
    having min(guest_key(p_pool, c)) = max(guest_key(p_pool, c))
      and count(*) = (select count(*) from customers everybody where everybody.balance_id = c.balance_id)
  ), first as (
    select distinct on (guest) balance_id, guest from arriving
    where not exists (select from loyalty_balances known where known.pool = p_pool and known.guest = arriving.guest)
    order by guest, points desc, balance_id
  )
  update loyalty_balances b set pool = p_pool, guest = first.guest from first where p_with_points and b.id = first.balance_id;

  -- The others join it, or get one of their own.
  select array_agg(c.id), array_agg(c.balance_id) into v_guests, v_before
  from customers c left join loyalty_balances b on b.id = c.balance_id
  where c.restaurant_id = any (p_restaurants) and b.pool is distinct from p_pool;
  if v_guests is not null then
    insert into loyalty_balances (pool, guest)
    select distinct p_pool, guest_key(p_pool, c) from customers c where c.id = any (v_guests) on conflict do nothing;
    -- Points that came by a contact which staff had changed wait for a manager in every record that shows them.
    update customers c set balance_id = b.id, points = b.points, contact_changed_at = greatest(c.contact_changed_at, (
      select max(contact_changed_at) from customers known where known.balance_id = b.id and b.points > 0))
    from loyalty_balances b where c.id = any (v_guests) and b.pool = p_pool and b.guest = guest_key(p_pool, c);
    if p_with_points then perform carry_points(v_guests, v_before); end if;
  end if;
  -- The platform's directory shows what guests have in its programs.
  update global_guest_directory g set global_points = b.points, updated_at = now()
  from loyalty_balances b join customers c on c.balance_id = b.id
  where c.restaurant_id = any (p_restaurants) and g.phone_key = b.guest and exists (
    select from platform_reward_programs p where p.program_scope = 'global' and platform_pool(p, c.restaurant_id) = p_pool);
end $$;

-- Programs begin and end by the calendar, and nobody is there to notice. So whoever is about to use the rules asks
-- here: when another pool counts by now, the restaurant's guests move there with their points. Those of a group's other
-- restaurants come at the same time, or a guest would miss what he has with them. Where they are so many that all tills
-- would wait, each restaurant's come when it has its next guest.
--
-- They stay there until the caller is done. He may hold a guest's balance next, and somebody who moved the guest then would
-- wait for it with all the others in hand.
create or replace function loyalty_in_force(p_restaurant uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rules jsonb := restaurant_loyalty(p_restaurant);
  v_pool uuid := v_rules ->> 'pool';
  v_together uuid[];
begin
  if v_rules ->> 'points_expiry_days' is not null then
    perform expire_points(v_pool, (v_rules ->> 'points_expiry_days')::integer);
  end if;
  if v_pool is null or v_pool = pool_of(p_restaurant) then
    perform pg_advisory_xact_lock_shared(pool_key(p_restaurant));
    return v_rules;
  end if;
  v_together := array(
    select l.restaurant_id from loyalty_program_restaurants l join loyalty_programs p on p.id = l.program_id
    where p.program_type = 'restaurant_group' and coalesce(p.pool_id, p.id) = v_pool and p.status = 'active'
      and restaurant_loyalty(l.restaurant_id) ->> 'pool' = v_pool::text);
  if (select count(*) from customers where restaurant_id = any (v_together)) > 50000 then v_together := '{}'; end if;
  perform move_to_pool(array(select p_restaurant union select unnest(v_together)), v_pool);
  return v_rules;
end $$;

drop trigger if exists change_points_currency on restaurants;
drop function if exists leave_shared_points();
-- Points that several restaurants share pay in the money in which they were earned: 250 points for ₹250 are no AED 250. A
-- restaurant that changes its currency leaves them to the others, where its guests go on spending them.
create or replace function leave_shared_points(p_restaurant restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  delete from loyalty_program_restaurants l using loyalty_programs p
  where p.id = l.program_id and l.restaurant_id = p_restaurant.id and p.program_type = 'restaurant_group' and (
    p.group_name = 'chain:' || p_restaurant.parent_franchise_id or exists (
      select from loyalty_program_restaurants other join restaurants r on r.id = other.restaurant_id
      where other.program_id = p.id and r.currency <> p_restaurant.currency));
  perform move_to_pool(array[p_restaurant.id], p_restaurant.id, false);
end $$;

create or replace function get_active_restaurant_loyalty(p_restaurant uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_access(p_restaurant) then return null; end if;
  return loyalty_in_force(p_restaurant);
end $$;

-- Ending a group's program and starting the next must not empty its guests' accounts.
create or replace function inherit_loyalty_pool() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  with members as (
    select program_id, array_agg(restaurant_id order by restaurant_id) as restaurants
    from loyalty_program_restaurants group by program_id having count(*) > 1
  )
  update loyalty_programs p set pool_id = (
    select coalesce(before.pool_id, before.id)
    from members mine
    join members theirs on theirs.restaurants = mine.restaurants and theirs.program_id <> mine.program_id
    join loyalty_programs before on before.id = theirs.program_id
    where mine.program_id = p.id and before.program_type = 'restaurant_group' and before.created_at < p.created_at
    order by before.created_at desc limit 1)
  where p.id in (select program_id from new_links) and p.pool_id is null and p.program_type = 'restaurant_group';
  return null;
end $$;
create or replace trigger inherit_loyalty_pool after insert on loyalty_program_restaurants
  referencing new table as new_links for each statement execute function inherit_loyalty_pool();

-- Gives or takes points by hand, and returns the balance. The same key again is a retry after a lost reply.
create or replace function adjust_points(p_customer uuid, p_delta integer, p_reason text, p_idempotency_key text default null)
returns integer language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_customer customers;
  v_balance loyalty_balances;
  v_known integer;
begin
  select * into v_customer from customers where id = p_customer;
  perform require_permission(v_customer.restaurant_id, 'marketing',
    'Only those who run the marketing can change a guest''s points');
  if coalesce(p_delta, 0) = 0 then raise exception 'Say how many points'; end if;
  perform loyalty_in_force(v_customer.restaurant_id);
  select * into v_balance from loyalty_balances where id = (select balance_id from customers where id = p_customer)
  for no key update;
  select delta into v_known from loyalty_ledger where customer_id = p_customer and idempotency_key = p_idempotency_key;
  if v_known = p_delta then return v_balance.points; end if;
  if found then raise exception 'The try before this one went through, with % points. Look at the balance', v_known; end if;
  v_balance.points := book_points(p_customer, v_balance.id, p_delta, 'given',
    left(coalesce(nullif(btrim(p_reason), ''), 'Changed by hand'), 200));
  update loyalty_ledger set idempotency_key = p_idempotency_key
  where p_idempotency_key is not null and id = (select max(id) from loyalty_ledger where balance_id = v_balance.id);
  return v_balance.points;
end $$;

-- Earning --------------------------------------------------------------------------------------------

-- The rules of the platform's programs know more than a rate.
create or replace function points_for_bill(p_order orders, p_rules jsonb) returns integer
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_program platform_reward_programs;
  v_held integer;
  v_points numeric;
begin
  if not (p_rules ->> 'enabled')::boolean then return 0; end if;
  select * into v_program from platform_reward_programs where id = (p_rules ->> 'program')::uuid;
  if not found then return floor(p_order.total * (p_rules ->> 'earn_per_100')::numeric / 100); end if;

  if p_order.total < v_program.min_bill_amount or not v_program.eligible_channels @> array[
    case when p_order.channel in ('dine_in', 'takeaway', 'qr') then p_order.channel else 'delivery' end] then
    return 0;
  end if;
  select points into v_held from customers where id = p_order.customer_id;
  v_points := floor(p_order.total * v_program.earn_points / v_program.spend_unit) * coalesce((
    select (tier ->> 'multiplier')::numeric from jsonb_array_elements(v_program.tiers) tier
    where (tier ->> 'min_points')::numeric <= v_held order by (tier ->> 'min_points')::numeric desc limit 1), 1);
  if exists (select from order_items where order_id = p_order.id and happy_hour_discount > 0) then
    v_points := v_points * v_program.happy_hour_multiplier;
  end if;
  return round(v_points);
end $$;

-- A program's welcome: for whoever joins by himself at once, for others with their first bill. Both spend it afterwards.
-- Returns what was given.
create or replace function welcome_to_program(p_customer customers, p_rules jsonb, p_has_joined boolean default false)
returns integer language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_points integer := coalesce((p_rules ->> 'welcome_bonus')::numeric::integer, 
    case when p_has_joined then usual_welcome(p_customer.restaurant_id, 100) else 0 end);
begin
  if not (p_rules ->> 'enabled')::boolean or v_points <= 0 then return 0; end if;
  update loyalty_balances b set welcomed_at = now(), waiting = case when p_has_joined then v_points else 0 end
  where id = p_customer.balance_id and welcomed_at is null
    and (p_has_joined or not exists (select from loyalty_ledger where balance_id = b.id and kind = 'earned'));
  if not found then return 0; end if;
  perform book_points(p_customer.id, p_customer.balance_id, v_points, 'given', 'Welcome');
  return v_points;
end $$;

-- Once a year, as soon as the guest shows up on that day: on a bill, at a table, or by the greeting that he gets.
drop function if exists give_birthday_points(uuid);
create or replace function give_birthday_points(p_customer uuid, p_rules jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_customer customers;
  v_today date;
  v_points integer;
begin
  select * into v_customer from customers where id = p_customer;
  v_today := restaurant_today(v_customer.restaurant_id);
  if to_char(v_customer.birthday, 'MM-DD') is distinct from to_char(v_today, 'MM-DD') then return; end if;
  v_points := (coalesce(p_rules, loyalty_in_force(v_customer.restaurant_id)) ->> 'birthday_bonus')::numeric;
  if coalesce(v_points, 0) <= 0 then return; end if;
  -- A birthday that was "corrected" brings no second gift in the same year.
  update loyalty_balances set birthday_given_on = v_today
  where id = (select balance_id from customers where id = p_customer)
    and (birthday_given_on is null or birthday_given_on < v_today - 330)
  returning id into v_customer.balance_id;
  if found then perform book_points(p_customer, v_customer.balance_id, v_points, 'given', 'Birthday'); end if;
end $$;

-- A bill that turns paid, whoever settles it, credits its guest once: points, visit, spend and date.
create or replace function credit_guests_bill(p_order orders) returns orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_at timestamptz := coalesce(p_order.closed_at, now());
  v_bill text := format('Bill #%s', p_order.order_no);
  v_rules jsonb;
  v_points integer;
begin
  -- Before anything is held: guests may be on their way to another pool.
  v_rules := loyalty_in_force(p_order.restaurant_id);
  -- Dishes that left the bill can leave more points on it than it needed.
  if p_order.loyalty_points_used > 0 then
    p_order.loyalty_points_used := p_order.loyalty_points_used - return_redeemed_points(p_order.id, greatest(0,
      p_order.loyalty_points_used - ceil(p_order.loyalty_discount / (p_order.meta ->> 'point_value')::numeric)::integer));
  end if;
  if p_order.customer_id is null or exists (select from credited_bills where order_id = p_order.id) then return p_order; end if;

  perform welcome_to_program(c, v_rules) from customers c where id = p_order.customer_id;
  update loyalty_balances set waiting = 0 where waiting > 0 and id = (select balance_id from customers where id = p_order.customer_id);
  perform give_birthday_points(p_order.customer_id, v_rules);
  v_points := points_for_bill(p_order, v_rules);
  insert into credited_bills (order_id, restaurant_id, customer_id, spend, points)
  values (p_order.id, p_order.restaurant_id, p_order.customer_id, p_order.total, v_points);
  if v_points > 0 then
    perform book_points(p_order.customer_id, (select balance_id from customers where id = p_order.customer_id), v_points,
      'earned', v_bill, p_order.id, v_at);
  end if;
  -- Two statements on purpose: the second sees the guest's other bill, which was paid while the first waited.
  perform from customers where id = p_order.customer_id for no key update;
  update customers set lifetime_spend = lifetime_spend + p_order.total,
    -- Whoever was registered when he came in pays for that visit, and who pays each round has come once.
    visits = visits + case when visits = 1 and created_at > now() - interval '12 hours' and not exists (
        select from credited_bills where customer_id = p_order.customer_id and order_id <> p_order.id)
      or exists (select from orders o join credited_bills b on b.order_id = o.id
        where party_of(p_order) in (o.id, o.party_id) and o.id <> p_order.id and b.customer_id = p_order.customer_id) then 0 else 1 end,
    last_visit_at = greatest(last_visit_at, v_at)
  where id = p_order.customer_id;
  p_order.loyalty_points_earned := v_points;
  return p_order;
end $$;

-- Takes back what money earned that goes back to the guest. It works out where things stand, so it may run at any time.
-- Points that the guest had spent on this bill are back with him before.
create or replace function take_back_refunded_share(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_credit credited_bills;
  v_refunded numeric;
  v_points integer;
  v_balance loyalty_balances;
  v_missed integer;
begin
  select * into v_order from orders where id = p_order for no key update;
  select * into v_credit from credited_bills where order_id = p_order for update;
  if not found or v_credit.spend = 0 then return; end if;
  v_refunded := least(v_credit.spend, case v_order.status when 'cancelled' then v_credit.spend
    else (select coalesce(sum(sales), 0) from refunds where order_id = p_order) end);
  if v_refunded <= v_credit.refunded then return; end if;

  v_points := round(v_credit.points * v_refunded / v_credit.spend) - v_credit.points_taken_back;
  update credited_bills set refunded = v_refunded, points_taken_back = points_taken_back + v_points where order_id = p_order;
  select b.* into v_balance from loyalty_ledger l join loyalty_balances b on b.id = l.balance_id
  where l.order_id = p_order and l.kind = 'earned' order by l.id limit 1 for no key update of b;
  -- Whoever has spent them meanwhile owes nothing, but for the points that this bill has just given back to him.
  select least(v_credit.points_taken_back + coalesce(sum(delta) filter (where kind = 'earned' and delta < 0), 0),
    coalesce(sum(delta) filter (where kind = 'redeemed' and delta > 0 and created_at >= v_order.closed_at), 0)) into v_missed
  from loyalty_ledger where order_id = p_order and balance_id = v_balance.id;
  v_points := v_points + greatest(v_missed, 0);
  if least(v_points, v_balance.points) > 0 then
    perform book_points(v_credit.customer_id, v_balance.id, -least(v_points, v_balance.points), 'earned',
      format('Refund of bill #%s', v_order.order_no), p_order);
  end if;
  update customers set lifetime_spend = lifetime_spend - (v_refunded - v_credit.refunded) where id = v_credit.customer_id;
end $$;

-- Spending -------------------------------------------------------------------------------------------

-- Gives points that were spent on a bill back to the guests they came from, all or some, and says how many.
-- The ledger knows what is still out, so a second call gives nothing.
create or replace function return_redeemed_points(p_order uuid, p_points integer default null) returns integer
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_share record;
  v_left integer := p_points;
  v_returned integer := 0;
begin
  for v_share in
    select l.customer_id, l.balance_id, -sum(l.delta)::integer as points, format('Back from bill #%s', min(o.order_no)) as reason
    from loyalty_ledger l join orders o on o.id = l.order_id
    where l.order_id = p_order and l.kind = 'redeemed'
    group by l.customer_id, l.balance_id having sum(l.delta) < 0 order by l.balance_id
  loop
    v_share.points := least(v_share.points, v_left);
    continue when v_share.points = 0;
    perform book_points(v_share.customer_id, v_share.balance_id, v_share.points, 'redeemed', v_share.reason, p_order);
    v_left := v_left - v_share.points;
    v_returned := v_returned + v_share.points;
  end loop;
  return v_returned;
end $$;

create or replace function clear_points_of(p_order orders) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if p_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  perform return_redeemed_points(p_order.id);
  update orders set loyalty_discount = 0, loyalty_points_used = 0, meta = meta - 'point_value' where id = p_order.id;
  perform recalc_order(p_order.id, true);
end $$;

-- Pays part of a bill with points of these guests, who put them together: the bill's own guest first, then whoever
-- has most. `p_most`: what they can see of it. Callers have held the order and checked who asks.
drop function if exists spend_points(orders, integer, uuid[]);
create or replace function spend_points(p_order orders, p_points integer, p_guests uuid[], p_most numeric default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_rules jsonb := loyalty_in_force(p_order.restaurant_id);
  -- A stored 0 stands for "not set".
  v_value numeric := coalesce(nullif((v_rules ->> 'redeem_value')::numeric, 0), 1);
  v_percent numeric := coalesce(nullif((v_rules ->> 'max_bill_discount_pct')::numeric, 0), 100);
  v_held integer;
  v_waiting integer;
  v_room numeric;
  v_discount numeric;
  v_left integer;
  v_offer text;
  v_guest record;
begin
  if p_order.status = any (ended_states()) then raise exception 'Order is closed'; end if;
  if not (v_rules ->> 'enabled')::boolean then raise exception 'This restaurant has no points program'; end if;
  select name into v_offer from running_happy_hours(p_order.restaurant_id) where not allow_loyalty_points limit 1;
  if found then raise exception 'Points can''t be used during %', v_offer; end if;
  if p_order.loyalty_points_used > 0 then raise exception 'Points are already used on this bill: give them back first'; end if;
  if coalesce(p_points, 0) <= 0 then raise exception 'Say how many points'; end if;
  if cardinality(p_guests) > 1 and not coalesce((v_rules ->> 'allow_pooling')::boolean, false) then
    raise exception 'Guests can''t put their points together here';
  end if;

  perform from loyalty_balances where id in (select balance_id from customers where id = any (p_guests)) order by id for no key update;
  select coalesce(sum(greatest(points - waiting, 0)), 0), sum(waiting) into v_held, v_waiting from loyalty_balances
  where id in (select balance_id from customers where id = any (p_guests));
  if v_waiting > 0 and p_points > v_held then raise exception 'Welcome points can be used from the second bill on'; end if;
  if v_held < (v_rules ->> 'min_redeem')::integer then
    raise exception 'At least % points are needed', v_rules ->> 'min_redeem';
  end if;
  if p_points > v_held then raise exception 'Only % points are available', v_held; end if;

  select least(p_order.still_due, p_most, round_money(coalesce(sum(line_total), 0) * v_percent / 100, p_order.restaurant_id))
  into v_room from order_items where order_id = p_order.id;
  if v_room <= 0 then raise exception 'The bill is already fully covered'; end if;
  p_points := least(p_points, ceil(v_room / v_value));
  v_discount := least(round_money(p_points * v_value, p_order.restaurant_id), v_room);

  v_left := p_points;
  for v_guest in
    select min(c.id::text)::uuid as id, b.id as balance_id, b.points - b.waiting as points
    from customers c join loyalty_balances b on b.id = c.balance_id
    where c.id = any (p_guests) and b.points > b.waiting
    group by b.id order by bool_or(c.id is not distinct from p_order.customer_id) desc, b.points - b.waiting desc, b.id
  loop
    exit when v_left = 0;
    perform book_points(v_guest.id, v_guest.balance_id, -least(v_guest.points, v_left), 'redeemed',
      format('Bill #%s', p_order.order_no), p_order.id);
    v_left := v_left - least(v_guest.points, v_left);
  end loop;

  update orders set loyalty_discount = v_discount, loyalty_points_used = p_points,
    meta = meta || jsonb_build_object('point_value', v_value) where id = p_order.id;
  perform recalc_order(p_order.id, true);
  return jsonb_build_object('discount_value', v_discount, 'points_redeemed', p_points);
end $$;

-- As a manager reads him whose PIN opens his points: from then on, codes go to this phone and e-mail.
create or replace function guest_in_words(p_guest customers) returns text language sql immutable as $$
  select concat_ws(', ', nullif(p_guest.name, ''), nullif(p_guest.phone, ''), nullif(p_guest.email, ''))
$$;

-- Whoever writes his own number into a guest's record must not get at the guest's points with it. A manager settles it,
-- here or by vouching for the guest: a code would go to the new number. The detail names what his PIN has to allow.
create or replace function require_settled_contacts(p_order orders, p_guests uuid[]) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_changed uuid[] := array(select id from customers where id = any (p_guests) and contact_changed_at is not null);
  v_manager uuid;
begin
  if cardinality(v_changed) = 0 then return; end if;
  if not has_restaurant_permission(p_order.restaurant_id, 'discount') then
    -- One for a discount doesn't do: from here on, codes for all that is on file about the guest go to the new contact.
    v_manager := consume_approval(p_order.restaurant_id, null, p_order.id, p_guests => v_changed);
    if v_manager is null then
      raise exception 'This guest''s phone or e-mail was changed: a manager has to allow the points. Use “Manager PIN” first.'
        using errcode = '42501', detail = (
          select 'Use points: ' || string_agg(guest_in_words(c), '; ' order by c.name, c.id) from customers c where id = any (v_changed));
    end if;
  end if;
  update customers set contact_changed_at = null where id = any (v_changed);
  perform write_audit(p_order.restaurant_id, 'guest.contact_allowed', 'order', p_order.id, null,
    jsonb_strip_nulls(jsonb_build_object('guests', v_changed, 'approved_by', v_manager)));
end $$;

create or replace function redeem_points(p_order uuid, p_points integer) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order);
begin
  if v_order.customer_id is null then raise exception 'Add the guest to this bill first'; end if;
  perform require_settled_contacts(v_order, array[v_order.customer_id]);
  return spend_points(v_order, p_points, array[v_order.customer_id]);
end $$;

create or replace function clear_redeemed_points(p_order uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform clear_points_of(staff_order(p_order));
end $$;

-- Those of the party who signed in at the table, and the guest whose name is on the bill.
create or replace function guests_of_bill(p_order orders) returns uuid[]
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(array_agg(id), '{}') from (
    select customer_id as id from party_at_table(p_order.table_id, party_of(p_order))
    union select p_order.customer_id where p_order.customer_id is not null
  ) guests
$$;

create or replace function pos_redeem_points(p_order_id uuid, p_points integer, p_customer_id uuid default null,
  p_use_pooling boolean default false) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders := staff_order(p_order_id);
  v_guests uuid[] := guests_of_bill(v_order);
begin
  if p_use_pooling then
    perform require_settled_contacts(v_order, v_guests);
    return spend_points(v_order, p_points, v_guests);
  end if;
  if p_customer_id is null or p_customer_id <> all (v_guests) then raise exception 'This guest is not at the table'; end if;
  perform require_settled_contacts(v_order, array[p_customer_id]);
  return spend_points(v_order, p_points, array[p_customer_id]);
end $$;

grant execute on function get_active_restaurant_loyalty, adjust_points, redeem_points, clear_redeemed_points,
  pos_redeem_points to authenticated;
