-- The people who eat here: customers and their points, offers made to them, and the lists on
-- which they wait, book and are let in.

create table if not exists customers (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (must(btrim(name) <> '', 'A guest needs a name')),
  phone text,
  email text,
  birthday date,
  -- As the guest himself says it, if he does.
  gender text check (gender in ('male', 'female', 'other', 'prefer_not_to_say')),
  notes text,
  marketing_opt_in boolean not null default false,
  points integer not null default 0 check (must(points >= 0, 'A guest cannot have fewer than 0 points')),
  visits integer not null default 0 check (must(visits >= 0, 'A guest cannot have fewer than 0 visits')),
  lifetime_spend numeric(12, 2) not null default 0,
  last_visit_at timestamptz,
  -- Set when staff write another phone or e-mail here: the points then wait for a manager.
  contact_changed_at timestamptz,
  -- Where the guest's points lie; "points" repeats what is there.
  balance_id uuid,
  created_at timestamptz not null default now(),
  -- The directory holds every guest.
  check (must(length(concat(name, phone, email, notes)) <= 6000, 'That is too much text for one guest')),
  unique (restaurant_id, id)
);
alter table customers add column if not exists phone_key text;
create index if not exists customers_balance_idx on customers (balance_id);

-- Guests are matched by their phone, however it was typed: by its last ten digits, or with the country's code where
-- numbers are shorter. "phone_key" keeps that with the record, as it was understood when the number was written
-- (0096_phone_keys.sql). The field may hold an e-mail address: the digits in one name nobody.
create or replace function phone_key(p_phone text) returns text language sql immutable as $$
  select case when p_phone not like '%@%' then nullif(right(regexp_replace(p_phone, '\D', '', 'g'), 10), '') end
$$;
create or replace function phone_key_at(p_phone text, p_home text[]) returns text language sql immutable as $$
  select case
    when coalesce(length(phone_key(p_phone)), 0) < 6 or (p_home is null and p_phone !~ '^\s*(\+|00)') then phone_key(p_phone)
    else (
      select case when length(regexp_replace(number, '^\+' || country_codes(), '')) >= 10 then right(number, 10) else number end
      from international_phone(p_phone, p_home) number)
  end
$$;
create index if not exists customers_phone_idx on customers (restaurant_id, phone_key(phone));
create index if not exists customers_email_idx on customers (restaurant_id, lower(email));
create index if not exists customers_visit_idx on customers (restaurant_id, last_visit_at desc nulls last);

-- What a guest has to spend: one balance in each pool. A pool is a restaurant, or the restaurants that share a program.
create table if not exists loyalty_balances (
  id uuid primary key default gen_random_uuid(),
  pool uuid not null,
  guest text not null,
  points integer not null default 0 check (must(points >= 0, 'A guest cannot have fewer than 0 points')),
  -- When the program's gifts were given: each comes once.
  welcomed_at timestamptz,
  birthday_given_on date,
  -- The welcome of whoever joined by himself waits here for his first paid bill: made-up addresses bring nothing.
  waiting integer not null default 0 check (waiting >= 0),
  unique (pool, guest)
);
alter table loyalty_balances enable row level security;
revoke all on loyalty_balances from anon, authenticated;

-- Every movement of points. A balance is the sum of its rows here.
create table if not exists loyalty_ledger (
  id bigint generated always as identity primary key,
  restaurant_id uuid not null references restaurants on delete cascade,
  customer_id uuid not null,
  balance_id uuid not null references loyalty_balances on delete cascade,
  order_id uuid,
  kind text not null check (kind in ('earned', 'redeemed', 'given')),
  delta integer not null,
  reason text,
  created_by uuid,
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, customer_id) references customers (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete set null (order_id)
);
alter table loyalty_ledger add column if not exists idempotency_key text;
alter table loyalty_ledger alter column created_by set default person_at_terminal();
create index if not exists loyalty_ledger_customer_idx on loyalty_ledger (customer_id, created_at);
create index if not exists loyalty_ledger_order_idx on loyalty_ledger (order_id);
create index if not exists loyalty_ledger_balance_idx on loyalty_ledger (balance_id);

create table if not exists global_guest_directory (
  phone_key text primary key,
  display_phone text,
  email text,
  name text,
  global_points integer not null default 0,
  network_tier text,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table if not exists coupons (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  code text not null check (code = upper(btrim(code)) and code <> ''),
  description text,
  kind text not null default 'percent' check (kind in ('percent', 'fixed')),
  value numeric(12, 2) not null check (must(value > 0, 'A coupon takes something off')),
  min_order numeric(12, 2) not null default 0 check (must(min_order >= 0, 'An amount cannot be below zero')),
  max_order numeric(12, 2),
  valid_from timestamptz,
  valid_to timestamptz,
  usage_scope text not null default 'per_order'
    check (usage_scope in ('per_customer', 'per_table', 'per_order', 'unlimited')),
  max_uses_per_customer integer check (max_uses_per_customer > 0),
  max_uses_per_table integer check (max_uses_per_table > 0),
  max_uses integer check (must(max_uses > 0, 'A coupon can be used at least once')),
  active boolean not null default true,
  source_franchisor_id uuid references restaurants on delete set null,
  cost_split text check (cost_split in ('hq_ad_fund', 'coop_50_50', 'outlet')),
  created_at timestamptz not null default now(),
  check (must(kind <> 'percent' or value <= 100, 'A coupon takes off 100 percent at most')),
  check (must(max_order >= min_order, 'The highest amount of a coupon is below its lowest')),
  check (must(valid_to > valid_from, 'A coupon cannot end before it begins')),
  unique (restaurant_id, id),
  unique (restaurant_id, code)
);

create or replace function guard_coupons() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant uuid := case tg_op when 'INSERT' then new.restaurant_id else old.restaurant_id end;
begin
  if not outlet_may(v_restaurant, 'marketing.local_coupons', 'can_create_local_coupons') then
    raise exception 'Your head office decides about coupons' using errcode = '42501';
  end if;
  if is_bound_by_head_office(v_restaurant) and (
    (tg_op <> 'INSERT' and old.source_franchisor_id is not null)
    or (tg_op <> 'DELETE' and new.source_franchisor_id is not null)) then
    raise exception 'Your head office runs this campaign' using errcode = '42501';
  end if;
  return case tg_op when 'DELETE' then old else new end;
end $$;
create or replace trigger guard_coupons before insert or update or delete on coupons
  for each row when (is_client_write()) execute function guard_coupons();

create table if not exists coupon_redemptions (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  coupon_id uuid not null,
  order_id uuid,
  customer_id uuid,
  amount numeric(12, 2) not null,
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, coupon_id) references coupons (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, customer_id) references customers (restaurant_id, id) on delete set null (customer_id)
);
create index if not exists coupon_redemptions_coupon_idx on coupon_redemptions (coupon_id);
create index if not exists coupon_redemptions_order_idx on coupon_redemptions (order_id);

create table if not exists happy_hours (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null,
  days integer[] not null default '{0,1,2,3,4,5,6}' check (days <@ '{0,1,2,3,4,5,6}'),
  start_time time not null,
  end_time time not null,
  start_date date,
  end_date date,
  priority integer not null default 0 check (priority between 0 and 999),
  discount_type text not null default 'percent' check (discount_type in ('percent', 'fixed')),
  discount_value numeric(12, 2) not null check (must(discount_value > 0, 'An offer takes something off')),
  applies_to text not null default 'all' check (applies_to in ('all', 'category', 'items')),
  category_id uuid,
  item_ids uuid[] not null default '{}',
  allow_coupons boolean not null default true,
  allow_loyalty_points boolean not null default true,
  banner_message text,
  description text,
  active boolean not null default true,
  created_at timestamptz not null default now(),
  check (must(discount_type <> 'percent' or discount_value <= 100, 'An offer takes off 100 percent at most')),
  check (must(end_date >= start_date, 'An offer cannot end before it begins')),
  foreign key (restaurant_id, category_id) references menu_categories (restaurant_id, id) on delete cascade
);
create index if not exists happy_hours_rest_idx on happy_hours (restaurant_id) where active;

create table if not exists loyalty_programs (
  id uuid primary key default gen_random_uuid(),
  name text not null check (btrim(name) <> ''),
  description text,
  program_type text check (program_type in ('single_restaurant', 'restaurant_group')),
  group_name text,
  status text not null default 'active' check (status in ('active', 'paused', 'draft')),
  earn_per_100 numeric(12, 2) not null default 5 check (earn_per_100 >= 0),
  redeem_value numeric(12, 2) not null default 1 check (redeem_value >= 0.01),
  min_redeem integer not null default 50 check (min_redeem >= 0),
  max_bill_discount_pct numeric(5, 2) not null default 25 check (max_bill_discount_pct between 0 and 100),
  allow_pooling boolean not null default false,
  welcome_bonus_points integer not null default 100 check (welcome_bonus_points >= 0),
  birthday_bonus_points integer not null default 50 check (birthday_bonus_points >= 0),
  -- A renewed program goes on with the points of the one before it.
  pool_id uuid,
  valid_from timestamptz not null default now(),
  valid_until timestamptz check (must(valid_until >= valid_from, 'A programme cannot end before it begins')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
-- Which head office chose it for its outlets: where that one decides about points, nobody else's programs count.
alter table loyalty_programs add column if not exists head_office_id uuid;
create table if not exists loyalty_program_restaurants (
  program_id uuid not null references loyalty_programs on delete cascade,
  restaurant_id uuid not null references restaurants on delete cascade,
  primary key (program_id, restaurant_id)
);
create index if not exists loyalty_program_restaurants_rest_idx on loyalty_program_restaurants (restaurant_id);

-- Guests who signed in at their table.
create table if not exists table_customer_sessions (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  table_id uuid not null,
  customer_id uuid not null,
  -- The guest has shown more than a phone number, which others may know.
  is_proven boolean not null default false,
  last_active_at timestamptz not null default now(),
  created_at timestamptz not null default now(),
  unique (table_id, customer_id),
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, customer_id) references customers (restaurant_id, id) on delete cascade
);
-- Null while nobody has a bill at the table, or while it isn't known whose guest this is.
alter table table_customer_sessions add column if not exists party_id uuid;
create index if not exists table_customer_sessions_party_idx on table_customer_sessions (party_id) where party_id is not null;
create index if not exists table_customer_sessions_rest_idx on table_customer_sessions (restaurant_id);

create table if not exists waitlist (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  guest_name text not null check (must(btrim(guest_name) <> '', 'Name is required')),
  party_size integer not null default 1 check (must(party_size between 1 and 200, 'A party has 1 to 200 guests')),
  phone text,
  notes text,
  quoted_wait_min integer check (quoted_wait_min >= 0),
  status text not null default 'waiting' check (status in ('waiting', 'notified', 'seated', 'left')),
  created_at timestamptz not null default now(),
  notified_at timestamptz,
  seated_at timestamptz,
  table_id uuid,
  order_id uuid,
  -- Every tablet of the house reads the list every few seconds.
  check (must(length(concat(guest_name, phone, notes)) <= 3000, 'That is too much text for one party')),
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id) on delete set null (table_id),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete set null (order_id)
);
create index if not exists waitlist_rest_idx on waitlist (restaurant_id, created_at);
create index if not exists waitlist_order_idx on waitlist (order_id) where order_id is not null;

create table if not exists entry_register (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  guest_name text not null check (must(btrim(guest_name) <> '', 'Name is required')),
  phone text,
  party_size integer not null default 1 check (must(party_size between 1 and 200, 'A party has 1 to 200 guests')),
  notes text,
  status text not null default 'waiting' check (status in ('waiting', 'seated', 'left', 'cancelled')),
  table_ids uuid[] not null default '{}',
  order_id uuid,
  created_by uuid references auth.users on delete set null,
  created_at timestamptz not null default now(),
  seated_at timestamptz,
  left_at timestamptz,
  check (must(length(concat(guest_name, phone, notes)) <= 3000, 'That is too much text for one party')),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete set null (order_id)
);
-- Every tablet of the house reads the register every few seconds.
do $$ begin
  if not exists (select from pg_constraint where conname = 'entry_register_tables_check') then
    alter table entry_register add constraint entry_register_tables_check check (cardinality(table_ids) <= 200) not valid;
  end if;
end $$;
create index if not exists entry_register_rest_idx on entry_register (restaurant_id, created_at);
create index if not exists entry_register_order_idx on entry_register (order_id) where order_id is not null;

-- Whether two who gave a name are one party. Families of one name are told apart by their size and their numbers.
create or replace function is_one_party(p_name text, p_size integer, p_contact text, p_other_name text, p_other_size integer,
  p_other_contact text, p_home text[]) returns boolean language sql immutable as $$
  select lower(btrim(p_name)) = lower(btrim(p_other_name)) and p_size = p_other_size
    and coalesce(names_contact(p_contact, p_other_contact, p_home), not (p_contact like '%@%' and p_other_contact like '%@%'), true)
$$;

-- Who gave a name at the door and again to the host is one party, and leaves both lists at once. Two entries of one list
-- are two parties: of two couples called "Guest" each takes along no more than its own other entry, the nearest in time.
create or replace function leave_both_lists() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_home constant text[] := restaurant_phone_home(new.restaurant_id);
  v_pair record;
  v_paired uuid[] := '{}';
  v_twin uuid;
begin
  -- This one goes along.
  if pg_trigger_depth() > 1 then return null; end if;
  for v_pair in
    select w.id as listed, e.id as at_door
    from waitlist w join entry_register e on e.restaurant_id = w.restaurant_id
      and e.created_at > w.created_at - interval '60 seconds' and e.created_at < w.created_at + interval '60 seconds'
    where w.restaurant_id = new.restaurant_id
      and w.created_at > new.created_at - interval '10 minutes' and w.created_at < new.created_at + interval '10 minutes'
      and (w.id = new.id or w.status in ('waiting', 'notified')) and (e.id = new.id or e.status = 'waiting')
      and is_one_party(w.guest_name, w.party_size, w.phone, new.guest_name, new.party_size, null, v_home)
      and is_one_party(w.guest_name, w.party_size, w.phone, e.guest_name, e.party_size, e.phone, v_home)
    order by coalesce(names_contact(w.phone, e.phone, v_home), false) desc,
      greatest(w.created_at, e.created_at) - least(w.created_at, e.created_at), w.created_at, e.created_at, w.id, e.id
  loop
    continue when v_paired && array[v_pair.listed, v_pair.at_door];
    v_paired := v_paired || array[v_pair.listed, v_pair.at_door];
    if new.id = any (v_paired) then
      v_twin := case new.id when v_pair.listed then v_pair.at_door else v_pair.listed end;
      exit;
    end if;
  end loop;
  if v_twin is null then return null; end if;

  update entry_register set status = new.status, order_id = new.order_id,
    table_ids = coalesce((select array[table_id] from orders where id = new.order_id and table_id is not null), '{}'),
    seated_at = case new.status when 'seated' then now() end, left_at = case new.status when 'left' then now() end
  where id = v_twin;
  update waitlist set status = new.status, order_id = new.order_id,
    table_id = (select table_id from orders where id = new.order_id),
    seated_at = case new.status when 'seated' then now() end
  where id = v_twin;
  return null;
end $$;
create or replace trigger trg_waitlist_leave_both after update of status on waitlist
  for each row when (new.status in ('seated', 'left') and old.status in ('waiting', 'notified'))
  execute function leave_both_lists();
create or replace trigger trg_entry_register_leave_both after update of status on entry_register
  for each row when (new.status in ('seated', 'left') and old.status = 'waiting')
  execute function leave_both_lists();

create table if not exists reservations (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  guest_name text not null check (must(btrim(guest_name) <> '', 'Name is required')),
  phone text,
  party_size integer not null default 2 check (must(party_size between 1 and 500, 'A party has 1 to 500 guests')),
  starts_at timestamptz not null check (isfinite(starts_at)),
  duration_min integer check (duration_min > 0),
  table_id uuid,
  source text,
  status text not null default 'confirmed'
    check (status in ('booked', 'confirmed', 'seated', 'no_show', 'cancelled')),
  tags text[] not null default '{}',
  notes text,
  meta jsonb not null default '{}',
  order_id uuid,
  arrived_at timestamptz,
  reminder_status text check (reminder_status in ('not_scheduled', 'scheduled', 'sent', 'failed', 'skipped')),
  reminder_due_at timestamptz,
  -- Written by earlier versions only (`begun_work`).
  reminder_claimed_at timestamptz,
  reminder_sent_at timestamptz,
  reminder_channel text,
  reminder_error text,
  follow_up_status text check (follow_up_status in ('none', 'pending', 'contacted', 'resolved')),
  follow_up_note text,
  follow_up_at timestamptz,
  created_at timestamptz not null default now(),
  check (must(length(concat(guest_name, phone, source, tags, notes, meta, reminder_channel, reminder_error, follow_up_note))
    <= 5000, 'That is too much text for one party')),
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id) on delete set null (table_id),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete set null (order_id)
);
create index if not exists reservations_rest_idx on reservations (restaurant_id, starts_at);
create index if not exists reservations_order_idx on reservations (order_id) where order_id is not null;

-- Orders were created before these tables: their links are added here.
do $$ begin
  if not exists (select from pg_constraint where conname = 'orders_customer_fkey') then
    alter table orders add constraint orders_customer_fkey foreign key (restaurant_id, customer_id)
      references customers (restaurant_id, id) on delete set null (customer_id);
  end if;
  if not exists (select from pg_constraint where conname = 'orders_coupon_fkey') then
    alter table orders add constraint orders_coupon_fkey foreign key (restaurant_id, coupon_id)
      references coupons (restaurant_id, id) on delete set null (coupon_id);
  end if;
end $$;
create index if not exists orders_customer_idx on orders (customer_id) where customer_id is not null;

select set_money_columns('coupons', '{min_order,max_order}'), set_money_columns('coupons', '{value}', 'new.kind = ''fixed'''),
  set_money_columns('happy_hours', '{discount_value}', 'new.discount_type = ''fixed''');
select set_restaurant_rules('customers', 'guests', 'pos', 'marketing'),
  set_restaurant_rules('loyalty_ledger'),
  set_restaurant_rules('coupons', 'marketing'),
  set_restaurant_rules('coupon_redemptions'),
  set_restaurant_rules('happy_hours', 'marketing'),
  set_restaurant_rules('loyalty_program_restaurants'),
  set_restaurant_rules('table_customer_sessions'),
  set_restaurant_rules('waitlist', 'guests', 'pos'),
  set_restaurant_rules('entry_register', 'guests', 'pos'),
  set_restaurant_rules('reservations', 'guests', 'pos');

-- What a head office has switched off is not begun anew: bookings that stand are still kept.
create or replace function refuse_switched_off_records() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform refuse_unavailable(new.restaurant_id, tg_argv[0], tg_argv[1]);
  return new;
end $$;
create or replace trigger refuse_switched_off before insert on reservations
  for each row when (is_client_write()) execute function refuse_switched_off_records('bookings', 'bookings and the register');
create or replace trigger refuse_switched_off before insert on waitlist
  for each row when (is_client_write()) execute function refuse_switched_off_records('bookings', 'bookings and the register');
create or replace trigger refuse_switched_off before insert on entry_register
  for each row when (is_client_write()) execute function refuse_switched_off_records('bookings', 'bookings and the register');
create or replace trigger refuse_switched_off before insert or update on customers
  for each row when (is_client_write()) execute function refuse_switched_off_records('guests', 'guest records');

-- Names and numbers of guests are for those who look after them.
select set_restaurant_readers('customers', 'guests', 'pos', 'marketing', 'valet'),
  set_restaurant_readers('loyalty_ledger', 'guests', 'pos', 'marketing', 'valet'),
  set_restaurant_readers('coupon_redemptions', 'guests', 'pos', 'marketing'),
  set_restaurant_readers('table_customer_sessions', 'guests', 'pos'),
  set_restaurant_readers('waitlist', 'guests', 'pos', 'valet'),
  set_restaurant_readers('entry_register', 'guests', 'pos', 'valet'),
  set_restaurant_readers('reservations', 'guests', 'pos', 'valet');

alter table loyalty_programs enable row level security;
drop policy if exists loyalty_programs_select on loyalty_programs;
create policy loyalty_programs_select on loyalty_programs for select to authenticated
  using ((select is_platform_admin()) or id in (
    select program_id from loyalty_program_restaurants where restaurant_id in (select my_restaurants())));

-- Restaurants search the network's directory through functions; only the platform's own people list it.
alter table global_guest_directory enable row level security;
drop policy if exists global_guest_directory_admin on global_guest_directory;
create policy global_guest_directory_admin on global_guest_directory for select to authenticated
  using ((select is_platform_admin()));

select publish_changes('waitlist', true), publish_changes('entry_register', true),
  publish_changes('reservations', true);

grant execute on function phone_key, phone_key_at to authenticated;
