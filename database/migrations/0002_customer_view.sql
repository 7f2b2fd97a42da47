-- What a guest sees and does at a table. The code on the table is the only credential.

create table if not exists service_calls (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  table_id uuid not null,
  order_id uuid,
  reason text not null check (reason in ('assistance', 'bill', 'complaint', 'other')),
  status text not null default 'open' check (status in ('open', 'ack', 'done')),
  created_at timestamptz not null default now(),
  handled_by uuid references auth.users on delete set null,
  handled_at timestamptz,
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete set null (order_id)
);
create index if not exists service_calls_rest_status_idx on service_calls (restaurant_id, status, created_at);
create index if not exists service_calls_table_idx on service_calls (table_id, created_at);
select publish_changes('service_calls', true);
alter table service_calls enable row level security;
drop policy if exists service_calls_select on service_calls;
create policy service_calls_select on service_calls for select to authenticated
  using (restaurant_id in (select my_restaurants()));
drop policy if exists service_calls_update on service_calls;
create policy service_calls_update on service_calls for update to authenticated
  using (may_change(restaurant_id, 'pos')) with check (may_change(restaurant_id, 'pos'));

-- What guests did lately, to slow down who does it too often.
create table if not exists qr_events (
  id bigint generated always as identity primary key,
  table_id uuid not null references dining_tables on delete cascade,
  kind text not null,
  created_at timestamptz not null default now()
);
create index if not exists qr_events_table_idx on qr_events (table_id, kind, created_at);
-- A phone that lost the reply sends its order again and gets this answer.
alter table qr_events add column if not exists idempotency_key uuid;
alter table qr_events add column if not exists answer jsonb;
drop index if exists qr_events_key_idx;
create unique index if not exists qr_events_answer_idx on qr_events (idempotency_key, table_id);
alter table qr_events enable row level security;
revoke all on qr_events from anon, authenticated;

-- Weekdays count from Sunday = 0. A window may cross midnight; its end is no longer part of it.
create or replace function menu_item_in_schedule(p_from time, p_to time, p_days integer[], p_tz text,
  p_now timestamptz default now()) returns boolean language sql stable set search_path = public as $$
  select (coalesce(cardinality(p_days), 0) = 0 or extract(dow from local)::integer = any (p_days))
    and case
      when p_from is null or p_to is null then true
      when p_from <= p_to then local::time >= p_from and local::time < p_to
      else local::time >= p_from or local::time < p_to
    end
  from (select p_now at time zone p_tz as local) clock
$$;

-- What guests thought of a visit.
create table if not exists feedback (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  order_id uuid not null,
  table_id uuid,
  rating integer not null check (rating between 1 and 5),
  comment text,
  item_ratings jsonb not null default '[]',
  status text not null default 'new' check (status in ('new', 'handled')),
  recovery_status text check (recovery_status in ('new', 'assigned', 'contacted', 'resolved')),
  assigned_to uuid references auth.users on delete set null,
  tags text[] not null default '{}',
  response_draft text,
  response_draft_source text check (response_draft_source in ('ai', 'manual')),
  response_approved_by uuid references auth.users on delete set null,
  response_approved_at timestamptz,
  response_copied_by uuid references auth.users on delete set null,
  response_copied_at timestamptz,
  response_posted_by uuid references auth.users on delete set null,
  response_posted_at timestamptz,
  response_release_mode text check (response_release_mode in ('manual_external', 'api_dispatched')),
  response_sent_at timestamptz,
  escalated_to_audit boolean not null default false,
  hq_note text,
  created_at timestamptz not null default now(),
  unique (restaurant_id, id),
  -- A table shares its bill, and its say.
  unique (order_id),
  foreign key (restaurant_id, order_id) references orders (restaurant_id, id) on delete cascade,
  foreign key (restaurant_id, table_id) references dining_tables (restaurant_id, id) on delete set null (table_id)
);
create index if not exists feedback_rest_idx on feedback (restaurant_id, created_at desc);
alter table feedback enable row level security;
drop policy if exists feedback_select on feedback;
create policy feedback_select on feedback for select to authenticated
  using (restaurant_id in (select my_restaurants_with('guests', 'marketing')));
drop policy if exists feedback_update on feedback;
create policy feedback_update on feedback for update to authenticated
  using (may_change(restaurant_id, 'guests', 'marketing')) with check (may_change(restaurant_id, 'guests', 'marketing'));

create or replace function guard_feedback() returns trigger language plpgsql as $$
begin
  if (new.restaurant_id, new.order_id, new.table_id, new.rating, new.comment, new.item_ratings, new.created_at)
    is distinct from
    (old.restaurant_id, old.order_id, old.table_id, old.rating, old.comment, old.item_ratings, old.created_at) then
    raise exception 'What a guest wrote stays as it is' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_feedback before update on feedback
  for each row when (is_client_write()) execute function guard_feedback();

-- Settings ----------------------------------------------------------------------------------------

create or replace function qr_settings(p_settings jsonb) returns jsonb language sql immutable as $$
  select jsonb_build_object(
    'enabled', p_settings #> '{qr,enabled}' is distinct from 'false',
    'require_confirmation', p_settings #> '{qr,require_confirmation}' is not distinct from 'true')
$$;

-- As they hold now: the platform can close ordering at tables for everybody.
create or replace function qr_settings_in_force(p_settings jsonb) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select qr_settings(p_settings) || case when is_module_on('qr_ordering') then '{}' else '{"enabled": false}'::jsonb end
$$;

create or replace function qr_get_branding(p_token text) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select r.settings -> 'branding' from dining_tables t join restaurants r on r.id = t.restaurant_id where t.qr_token = p_token
$$;

-- The journeys without the notes that the team keeps on its steps.
create or replace function guests_workflows(p_workflows jsonb) returns jsonb language sql immutable as $$
  select jsonb_object_agg(key, case jsonb_typeof(value) when 'array' then (
    select coalesce(jsonb_agg(step - 'description' order by place), '[]')
    from jsonb_array_elements(value) with ordinality steps (step, place) where jsonb_typeof(step) = 'object')
    else value end)
  from jsonb_each(case jsonb_typeof(p_workflows) when 'object' then p_workflows end)
$$;

-- What shapes a guest's way and no more: the rest of a restaurant's settings is not for guests.
create or replace function qr_get_guest_flow(p_token text) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_strip_nulls(jsonb_build_object('qr', r.settings -> 'qr', 'workflows', guests_workflows(r.settings -> 'workflows'),
    -- Where Ready completes a ticket, no waiter says that food is on its way.
    'kitchen_flow', case when r.settings #> '{kitchen_flow,show_served_step}' = 'false' then
      jsonb_build_object('show_served_step', false) end))
  from dining_tables t join restaurants r on r.id = t.restaurant_id where t.qr_token = p_token
$$;

-- What guests read ------------------------------------------------------------------------------

drop function if exists last_paid_order(dining_tables);
create or replace function open_table_order(p_restaurant uuid, p_table uuid) returns orders
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  select * into v_order from orders
  where restaurant_id = p_restaurant and table_id = p_table and status <> all (ended_states())
  order by opened_at desc, order_no desc limit 1;
  return v_order;
end $$;

-- Parties: a table may have several ------------------------------------------------------------------------

-- A party is named after its first bill.
create or replace function party_of(p_order orders) returns uuid language sql immutable as $$
  select coalesce(p_order.party_id, p_order.id)
$$;

-- Since when the party of this bill sits at its table. Who paid there before it came was never its company.
create or replace function here_since(p_order orders) returns timestamptz
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(p_order.moved_here_at, (
    select coalesce(moved_here_at, opened_at) from orders where id = p_order.party_id and table_id = p_order.table_id), p_order.opened_at)
$$;

-- A party that has paid sat here with others, who are still eating.
create or replace function sat_with_others(p_order orders) returns boolean
language plpgsql stable as $$
begin
  return exists (select from orders o
    where o.restaurant_id = p_order.restaurant_id and o.table_id = p_order.table_id and o.status <> all (ended_states())
      and party_of(o) <> party_of(p_order) and here_since(o) < p_order.closed_at);
end $$;

-- Whether a phone that nobody knows could be one of several parties'. Who has paid may have coffee for another hour.
create or replace function is_shared_table(p_restaurant uuid, p_table uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_order constant orders := open_table_order(p_restaurant, p_table);
  v_party constant uuid := party_of(v_order);
begin
  return v_party is not null and (
    exists (select from orders o where restaurant_id = p_restaurant and table_id = p_table
      and status <> all (ended_states()) and party_of(o) <> v_party)
    or exists (select from orders o where restaurant_id = p_restaurant and closed_at > now() - interval '1 hour'
      and table_id = p_table and status = 'paid' and party_of(o) <> v_party
      -- They sat here together.
      and closed_at > here_since(v_order)));
end $$;

-- Whether the party of this paid bill may still sit over it: beside others, or until the table is cleaned for the next.
create or replace function still_sits(p_order orders) returns boolean
language plpgsql stable as $$
begin
  return p_order.status = 'paid' and p_order.closed_at > now() - interval '3 hours' and (sat_with_others(p_order)
    or (exists (select from dining_tables where id = p_order.table_id and status = 'needs_cleaning')
      and not exists (select from orders where restaurant_id = p_order.restaurant_id and closed_at > now() - interval '3 hours'
        and table_id = p_order.table_id and opened_at > p_order.closed_at and status = 'paid')));
end $$;

-- Whether nobody knows yet with whom this phone sits: several parties are here, or were when it first asked, and one of
-- them has since left it alone with the other.
create or replace function is_new_phone(p_table dining_tables, p_phone text) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_order orders := open_table_order(p_table.restaurant_id, p_table.id);
begin
  return v_order.id is not null and (is_shared_table(p_table.restaurant_id, p_table.id) or exists (
    select from new_phones(p_table.id, v_order) phone where phone = p_phone)
    -- Somebody has made up so many that the next ones found no place. Who they were isn't known: staff say whose guest it is.
    or (select count(*) from new_phones(p_table.id, v_order)) >= 100);
end $$;

-- Those that asked here since this party sat down, while several were at the table.
create or replace function new_phones(p_table uuid, p_order orders) returns setof text
language sql stable security definer set search_path = public, pg_temp rows 5 as $$
  select substr(kind, 11) from qr_events where table_id = p_table and kind like 'new phone %'
    and created_at > here_since(p_order)
$$;

create or replace function note_new_phone(p_table dining_tables, p_phone text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_phones text[] := array(select new_phones(p_table.id, open_table_order(p_table.restaurant_id, p_table.id)));
begin
  if length(p_phone) <= 64 and p_phone <> all (v_phones) and cardinality(v_phones) < 100 then
    insert into qr_events (table_id, kind) values (p_table.id, 'new phone ' || p_phone);
  end if;
end $$;

-- The bill with which this phone's party has left the table: it was shown here, wherever staff have moved the party since.
drop function if exists party_that_paid(dining_tables, text);
create or replace function ended_bill(p_table dining_tables, p_phone text) returns orders
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  select o.* into v_order from party_phones p join orders o on o.id = p.order_id
  where p.phone = p_phone and p_table.id in (p.table_id, o.table_id) and o.status = any (ended_states())
    and o.closed_at > now() - interval '3 hours'
  order by o.closed_at desc limit 1;
  return v_order;
end $$;

-- Which bill is this phone's? Every question about "the bill" is asked here. Where one party sits, its open bill is the
-- guest's. Where several do, a phone has the bill of its own party, open or paid, and a new one has none until staff say
-- whose it is: by his own word nobody may order at strangers' cost.
create or replace function guests_order(p_table dining_tables, p_phone text) returns orders
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
  v_ended orders;
begin
  select o.* into v_order from party_phones p join orders seen on seen.id = p.order_id
  join orders o on o.restaurant_id = p_table.restaurant_id and o.table_id = p_table.id
    and o.status <> all (ended_states()) and party_of(o) = party_of(seen)
  where p.phone = p_phone order by p.joined_at desc, o.opened_at desc limit 1;
  if found then return v_order; end if;

  v_ended := ended_bill(p_table, p_phone);
  v_order := open_table_order(p_table.restaurant_id, p_table.id);
  -- Who has left, or has paid, reads no bill of those who sit there now.
  if v_ended.id is not null and (v_order.id is not null or p_table.status = 'needs_cleaning') then return v_ended; end if;
  if is_new_phone(p_table, p_phone) then return null; end if;
  return v_order;
end $$;

-- A new phone has ordered at a table of several parties: staff have yet to say whose it is.
create or replace function awaits_party(p_order orders) returns boolean language sql immutable as $$
  select coalesce(p_order.meta ? 'new_phone', false)
$$;

-- What a phone knows of its party: whether it is `alone` at the table or `known` among several. There a phone is `new` before
-- its first order, and `asked` until staff have answered.
drop function if exists phones_party(dining_tables, orders);
create or replace function phones_party(p_table dining_tables, p_order orders, p_phone text) returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return case when awaits_party(p_order) then 'asked'
    when p_order.status = 'paid' and (open_table_order(p_table.restaurant_id, p_table.id)).id is not null then 'known'
    -- They have left without a bill, and others sit there now.
    when p_order.status = 'cancelled' then case when (open_table_order(p_table.restaurant_id, p_table.id)).id is null then 'alone' else 'new' end
    when p_order.id is null then case when is_new_phone(p_table, p_phone) then 'new' else 'alone' end
    when is_shared_table(p_table.restaurant_id, p_table.id) then 'known' else 'alone' end;
end $$;

-- Pages of earlier versions don't say which phone they are.
create or replace function refuse_nameless_phone(p_table dining_tables, p_phone text) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if p_phone is null and is_shared_table(p_table.restaurant_id, p_table.id) then
    raise exception 'Several parties sit at this table now. Please reload this page.';
  end if;
end $$;

create or replace function qr_menu(p_restaurant restaurants) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return (
    with options as (
      select group_id, jsonb_agg(jsonb_build_object('id', id, 'name', name, 'price_delta', price_delta)
        order by sort_order, name) as list
      from modifiers where restaurant_id = p_restaurant.id group by group_id
    ), groups as (
      select l.item_id, jsonb_agg(jsonb_build_object('id', g.id, 'name', g.name, 'min', g.min_select,
        'max', g.max_select, 'options', coalesce(o.list, '[]')) order by g.sort_order, g.name) as list
      from item_modifier_groups l
      join modifier_groups g on g.id = l.group_id
      left join options o on o.group_id = g.id
      where l.restaurant_id = p_restaurant.id group by l.item_id
    ), offers as materialized (
      select array(select h from running_happy_hours(p_restaurant.id) h) as running
    )
    select jsonb_build_object(
      'categories', (
        select coalesce(jsonb_agg(jsonb_build_object('id', id, 'name', name, 'color', color) order by sort_order, name), '[]')
        from menu_categories where restaurant_id = p_restaurant.id),
      'items', coalesce(jsonb_agg(jsonb_build_object(
        'id', m.id, 'category_id', m.category_id, 'name', m.name, 'description', m.description,
        'attributes', m.attributes, 'price', m.price, 'prep_minutes', m.prep_minutes, 'allergens', m.allergens,
        'diet_labels', m.diet_labels, 'spice_level', m.spice_level, 'image_path', m.image_path,
        'images', coalesce(m.images, '{}'), 'videos', coalesce(m.videos, '{}'),
        'available', m.available and menu_item_in_schedule(m.available_from, m.available_to, m.available_days, p_restaurant.timezone),
        'left', case when m.stock_qty <= 5 and counts_portions(p_restaurant.settings) then m.stock_qty end, 'groups', coalesce(g.list, '[]'),
        'happy_hour_price', best.price, 'happy_hour_discount', best.percent, 'offer_name', best.name
      ) order by m.sort_order, m.name), '[]'))
    from menu_items m
    left join groups g on g.item_id = m.id
    left join lateral (
      select price, (select string_agg(o.name, ' + ') from unnest(running) o
          where price_under_offer(o, m.id, m.category_id, m.price) is not null) as name,
        case when cardinality(running) = 1 and running[1].discount_type = 'percent' then running[1].discount_value
          else round((m.price - price) * 100 / nullif(m.price, 0)) end as percent
      from offers, round(price_under_offers(running, m.id, m.category_id, m.price), money_digits(p_restaurant.currency)) price
      where price is not null
    ) best on true
    where m.restaurant_id = p_restaurant.id
  );
end $$;

-- What changes a menu: each change of a row gives it a higher number, so that a sum never comes back to what it was. What
-- goes by the clock (offers, dishes of certain hours) changes with the minute.
create or replace function menu_state(p_restaurant restaurants) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select concat_ws(' ', date_trunc('minute', now()), p_restaurant.currency, p_restaurant.timezone, p_restaurant.default_tax_rate,
    (select string_agg(concat_ws('/', count, changes), ' ' order by n) from (
      select 1, count(*), sum(xmin::text::bigint) from menu_items where restaurant_id = p_restaurant.id
      union all select 2, count(*), sum(xmin::text::bigint) from menu_categories where restaurant_id = p_restaurant.id
      union all select 3, count(*), sum(xmin::text::bigint) from modifier_groups where restaurant_id = p_restaurant.id
      union all select 4, count(*), sum(xmin::text::bigint) from modifiers where restaurant_id = p_restaurant.id
      union all select 5, count(*), sum(xmin::text::bigint) from item_modifier_groups where restaurant_id = p_restaurant.id
      union all select 6, count(*), sum(xmin::text::bigint) from happy_hours where restaurant_id = p_restaurant.id
      union all select 7, count(*), sum(xmin::text::bigint) from tax_rates where restaurant_id = p_restaurant.id
    ) tables (n, count, changes)))
$$;

-- A menu as guests get it at the table, in the store or at a terminal. Anybody may ask for it without end, so it is put
-- together once and kept until it changes.
create or replace function guests_menu(p_restaurant restaurants, p_place text) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_state constant text := menu_state(p_restaurant);
  v_menu jsonb;
begin
  select menu into v_menu from kept_menus where restaurant_id = p_restaurant.id and place = p_place and state = v_state;
  if found then return v_menu; end if;
  v_menu := case p_place when 'table' then qr_menu(p_restaurant) when 'store' then store_menu(p_restaurant)
    when 'kiosk' then kiosk_menu(p_restaurant) end;
  -- Whoever else has put it together at the same moment doesn't wait.
  if current_setting('transaction_read_only') = 'off'
    and pg_try_advisory_xact_lock(hashtextextended('menu ' || p_place || p_restaurant.id, 0)) then
    insert into kept_menus values (p_restaurant.id, p_place, v_state, v_menu)
    on conflict (restaurant_id, place) do update set state = excluded.state, menu = excluded.menu;
  end if;
  return v_menu;
end $$;

-- What a waiter is still typing is not the guests' business. At the store and at a terminal they chose it themselves.
create or replace function is_still_typed(p_order orders, p_line order_items) returns boolean language sql immutable as $$
  select p_line.status = 'draft' and p_line.source = 'staff' and p_order.status <> all (ended_states())
    and p_order.channel <> 'direct_online' and not p_order.meta ? 'order_terminal'
$$;

-- The bill as its guests see it: what isn't sent costs them nothing yet.
create or replace function seen_by_guests(p_order orders) returns orders
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_sent record;
  v_off numeric;
begin
  if p_order.status = any (ended_states()) then return p_order; end if;
  select coalesce(sum(line_net) filter (where is_seen), 0) as net, coalesce(sum(line_tax) filter (where is_seen), 0) as tax,
    coalesce(sum(line_total) filter (where is_seen), 0) as gross, coalesce(sum(line_total) filter (where not is_seen), 0) as hidden
  into v_sent from (select i.*, not is_still_typed(p_order, i) as is_seen from order_items i where order_id = p_order.id) lines;
  if v_sent.hidden = 0 then return p_order; end if;

  v_off := offers_take_off(p_order.manual_discount + p_order.loyalty_discount + coupon_on_bill(p_order, v_sent.gross),
    v_sent.gross, p_order.discount_limit, p_order.discount_limit_gross);
  -- A coupon may count because of what is still typed: the part must not cost more than the whole.
  v_off := least(greatest(v_off, p_order.discount_total - v_sent.hidden), v_sent.gross);
  p_order.subtotal := round_money(v_sent.net * (v_sent.gross - v_off) / greatest(v_sent.gross, 0.01), p_order.restaurant_id);
  p_order.tax_total := round_money(v_sent.tax * (v_sent.gross - v_off) / greatest(v_sent.gross, 0.01), p_order.restaurant_id);
  p_order.discount_total := v_off;
  p_order.loyalty_discount := least(p_order.loyalty_discount, v_off);
  p_order.total := v_sent.gross - v_off + p_order.delivery_fee;
  return p_order;
end $$;

create or replace function qr_order(p_order orders) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_paid numeric;
  v_returned numeric;
  v_due numeric;
  v_seen orders;
begin
  if p_order.id is null or p_order.status = 'cancelled' or awaits_party(p_order) then return null; end if;
  v_seen := seen_by_guests(p_order);
  v_due := due_from_guests(p_order, v_seen);
  p_order := v_seen;
  -- What came on top belongs to whoever paid it.
  select coalesce(sum(amount - excess), 0), coalesce(sum(returned), 0) into v_paid, v_returned
  from payments where order_id = p_order.id and status = 'completed';
  return jsonb_build_object('id', p_order.id, 'order_no', p_order.order_no, 'status', p_order.status,
    'subtotal', p_order.subtotal, 'tax_total', p_order.tax_total, 'discount_total', p_order.discount_total,
    'total', p_order.total, 'paid', v_paid, 'returned', v_returned, 'balance', v_due,
    'loyalty_discount', p_order.loyalty_discount, 'loyalty_points_used', p_order.loyalty_points_used,
    -- At which step it is, and nothing else: a table's code doesn't show whose car it is.
    'car', (select status from cars_at_table(p_order.restaurant_id, p_order.table_id, party_of(p_order))
      where not is_shared_table(p_order.restaurant_id, p_order.table_id) order by created_at desc limit 1)
  ) || (
    select jsonb_build_object('happy_hour_savings', coalesce(sum(happy_hour_discount), 0),
      'tax_rates', coalesce(jsonb_agg(distinct tax_rate), '[]'),
      'items', coalesce(jsonb_agg(jsonb_build_object('name', name, 'qty', qty, 'status', status, 'source', source, 'sent_at', coalesce(to_jsonb(sent_at) #>> '{}', ''),
        'line_total', line_total, 'note', note, 'happy_hour_discount', happy_hour_discount,
        'modifiers', jsonb_path_query_array(modifiers, '$[*].name')) order by created_at), '[]'))
    from order_items
    -- What was taken off after the payment is still part of the bill that was paid.
    where order_id = p_order.id and (status <> 'void' or line_total > 0) and (status <> 'draft' or source = 'qr'));
end $$;

-- The visit that its guests may rate, once they have paid. Nobody asks those who got nothing how it was.
create or replace function qr_feedback_request(p_order orders) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if p_order.status is distinct from 'paid' or exists (select from feedback where order_id = p_order.id)
    or not exists (select from order_items where order_id = p_order.id and status not in ('void', 'draft')) then
    return null;
  end if;
  return jsonb_build_object('order_id', p_order.id, 'items', (
    select coalesce(jsonb_agg(name order by first), '[]') from (
      select name, min(created_at) as first from order_items
      where order_id = p_order.id and status not in ('void', 'draft') group by name) dishes));
end $$;

create or replace function guests_table_card(p_table dining_tables) returns jsonb language sql immutable as $$
  select jsonb_build_object('id', p_table.id, 'label', p_table.label, 'seats', p_table.seats)
$$;

drop function if exists qr_open_calls(uuid);
create or replace function qr_open_calls(p_table uuid, p_order orders) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(jsonb_agg(jsonb_build_object('reason', c.reason, 'status', c.status, 'created_at', c.created_at) order by c.created_at), '[]')
  from service_calls c left join orders o on o.id = c.order_id
  where c.table_id = p_table and c.status <> 'done' and c.created_at >= now() - interval '3 hours'
    and (o.id is null or party_of(o) = party_of(p_order)
      -- Who has left is not told what the next party wants.
      or (coalesce(p_order.status, 'open') <> all (ended_states()) and not is_shared_table(c.restaurant_id, c.table_id)))
$$;

-- Cheap phones take a tenth of a second to work out the time in another zone.
create or replace function venue_clock(p_restaurant uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select to_char(now() at time zone timezone, 'HH24:MI') from restaurants where id = p_restaurant
$$;

-- What changes from minute to minute at a table. Phones ask for it every few seconds, and for the
-- menu seldom.
create or replace function qr_get_progress(p_token text, p_phone text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables := guests_table(p_token, p_phone);
  v_order orders;
begin
  if v_table.id is null then return null; end if;
  v_order := guests_order(v_table, p_phone);
  perform join_party(p_phone, v_order);
  if v_order.id is null and is_new_phone(v_table, p_phone) then perform note_new_phone(v_table, p_phone); end if;
  return jsonb_build_object('token', v_table.qr_token, 'table', guests_table_card(v_table), 'order', qr_order(v_order),
    'party', phones_party(v_table, v_order, p_phone),
    'calls', qr_open_calls(v_table.id, v_order), 'feedback', qr_feedback_request(v_order), 'server_time', now(),
    'clock', venue_clock(v_table.restaurant_id),
    -- Tells phones when to read the restaurant's settings again.
    'settings_at', (select updated_at from restaurants where id = v_table.restaurant_id));
end $$;

create or replace function qr_get_state(p_token text, p_phone text default null) returns jsonb
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables := guests_table(p_token, p_phone);
  v_order orders;
  v_restaurant restaurants;
  v_offers jsonb;
begin
  if v_table.id is null then return null; end if;
  v_order := guests_order(v_table, p_phone);
  select * into v_restaurant from restaurants where id = v_table.restaurant_id;
  select coalesce(jsonb_agg(guest_offer(h)), '[]') into v_offers from running_happy_hours(v_restaurant.id) h;

  return jsonb_build_object(
    'token', v_table.qr_token, 'table', guests_table_card(v_table),
    'restaurant', jsonb_build_object('id', v_restaurant.id, 'name', v_restaurant.name, 'currency', v_restaurant.currency,
      'locale', v_restaurant.locale, 'timezone', v_restaurant.timezone, 'price_includes_tax', v_restaurant.price_includes_tax,
      'languages', v_restaurant.languages, 'theme', v_restaurant.theme, 'qr', qr_settings_in_force(v_restaurant.settings)),
    'menu', guests_menu(v_restaurant, 'table'),
    'order', qr_order(v_order), 'party', phones_party(v_table, v_order, p_phone),
    'calls', qr_open_calls(v_table.id, v_order),
    'feedback', qr_feedback_request(v_order),
    'offers', v_offers, 'happy_hour', v_offers -> 0,
    'all_offers', (
      select coalesce(jsonb_agg(guest_offer(h) order by h.priority desc, h.discount_value desc), '[]') from happy_hours h
      where h.restaurant_id = v_restaurant.id and h.active
        and (h.end_date is null or h.end_date >= (now() at time zone v_restaurant.timezone)::date)),
    'loyalty', guests_loyalty(v_restaurant.id),
    'table_customers', table_guests(v_table.id, v_order),
    'server_time', now(), 'clock', venue_clock(v_restaurant.id), 'settings_at', v_restaurant.updated_at);
end $$;

-- What guests do -----------------------------------------------------------------------------------

-- Two phones at one table take turns.
create or replace function qr_hold_table(p_table uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  select pg_advisory_xact_lock(hashtextextended(p_table::text, 0))
$$;

create or replace function qr_throttle(p_table uuid, p_kind text, p_max integer, p_window interval) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform qr_hold_table(p_table);
  if (select count(*) from qr_events where table_id = p_table and kind = p_kind and is_recent(created_at, p_window)) >= p_max then
    raise exception 'Too many requests — please ask a member of staff.';
  end if;
  insert into qr_events (table_id, kind) values (p_table, p_kind);
  if random() < 0.02 then
    delete from qr_events where id in (
      select id from qr_events where created_at < now() - interval '1 day' for update skip locked);
  end if;
end $$;

-- The open order of a table, held, or a new one. Whoever opens an order holds the restaurant's
-- counter: under it nobody else can have opened one in the meantime, staff included.
create or replace function qr_join_order(p_table dining_tables, p_phone text) returns orders
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_order orders;
begin
  for v_try in 1..2 loop
    v_order := guests_order(p_table, p_phone);
    if v_order.status <> all (ended_states()) then
      begin
        select * into v_order from orders where id = v_order.id for no key update;
        if v_order.table_id = p_table.id and v_order.status <> all (ended_states()) then return v_order; end if;
        raise exception using errcode = 'KV001';
      exception when sqlstate 'KV001' then
        -- It was paid or moved while we waited for it. Let go of it, because the counter comes before all orders.
      end;
    end if;
    perform from restaurant_counters where restaurant_id = p_table.restaurant_id for no key update;
  end loop;
  -- Who has paid is still in his party, also where the table was cleaned meanwhile: his friends' phones find the new bill. A
  -- new phone at a shared table gets a bill of its own, and staff say whose it is. So does one whose party has left: others
  -- sit there now, and it may be anywhere.
  insert into orders (restaurant_id, table_id, channel, party_id, meta)
  values (p_table.restaurant_id, p_table.id, 'qr', coalesce(party_of(v_order), party_of(ended_bill(p_table, p_phone))),
    case when phones_party(p_table, v_order, p_phone) = 'new' or (v_order.status = 'paid' and not still_sits(v_order)
      and (open_table_order(p_table.restaurant_id, p_table.id)).id is not null) then '{"new_phone": true}' else '{}' end::jsonb)
  returning * into v_order;
  return v_order;
end $$;

-- Checks one dish of a guest's cart and returns its quantity.
create or replace function qr_check_line(p_restaurant uuid, p_line jsonb, p_most integer default 20) returns integer
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_uuid constant text := '^[0-9a-fA-F]{8}(-[0-9a-fA-F]{4}){3}-[0-9a-fA-F]{12}$';
  v_qty text := coalesce(p_line ->> 'qty', '1');
  v_chosen text[];
  v_dish menu_items;
  v_group record;
begin
  if v_qty !~ '^\d{1,2}$' or v_qty::integer not between 1 and p_most then raise exception 'Invalid quantity'; end if;
  if p_line ->> 'menu_item_id' ~ v_uuid then
    select * into v_dish from menu_items where id = (p_line ->> 'menu_item_id')::uuid and restaurant_id = p_restaurant;
  end if;
  if v_dish.id is null then raise exception 'An item on your order no longer exists'; end if;

  v_chosen := case when jsonb_typeof(p_line -> 'modifier_ids') = 'array'
    then array(select distinct lower(id) from jsonb_array_elements_text(p_line -> 'modifier_ids') id) else '{}' end;
  if exists (
    select from unnest(v_chosen) as chosen (option) where option is null or not exists (
      select from item_modifier_groups l join modifiers o on o.group_id = l.group_id
      where l.item_id = v_dish.id and o.id::text = option)
  ) then
    raise exception 'Invalid options for %', v_dish.name;
  end if;

  select g.name, g.min_select, g.max_select into v_group
  from item_modifier_groups l
  join modifier_groups g on g.id = l.group_id
  -- A group without options asks for nothing; a maximum of 0 means no limit.
  join modifiers o on o.group_id = g.id
  where l.item_id = v_dish.id
  group by g.id
  having count(*) filter (where o.id::text = any (v_chosen)) < g.min_select
    or (g.max_select > 0 and count(*) filter (where o.id::text = any (v_chosen)) > g.max_select)
  order by g.sort_order, g.name limit 1;
  if found then
    raise exception 'Please choose % option(s) for "%" on %', case when v_group.min_select = v_group.max_select
      then v_group.min_select::text else v_group.min_select || '–' || v_group.max_select end, v_group.name, v_dish.name;
  end if;
  return v_qty::integer;
end $$;

-- Whether an order has arrived whose answer got lost, and what was in it: by now the phone's cart may hold more.
create or replace function qr_find_order(p_idempotency_key uuid) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select answer from qr_events where idempotency_key = p_idempotency_key
$$;

-- `p_total` is what the page showed, with tax or before it.
drop function if exists qr_place_order(text, jsonb, uuid, text);
create or replace function qr_place_order(p_token text, p_items jsonb, p_idempotency_key uuid default null,
  p_phone text default null, p_total numeric default null, p_includes_tax boolean default true) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables := guests_table(p_token, p_phone);
  v_settings jsonb;
  v_order orders;
  v_quantities integer[] := '{}';
  v_now timestamptz;
  v_line jsonb;
  v_lines uuid[];
  v_is_sent boolean;
  v_answer jsonb;
begin
  if v_table.id is null then raise exception 'Invalid table code'; end if;
  perform refuse_in_maintenance();
  if p_idempotency_key is not null then
    -- A slow first try may still be at work, also at the table from which staff have moved the party since.
    perform qr_hold_table(p_idempotency_key);
    v_answer := qr_find_order(p_idempotency_key);
    if v_answer is not null then return v_answer; end if;
  end if;
  select qr_settings_in_force(settings) into v_settings from restaurants where id = v_table.restaurant_id;
  if not (v_settings ->> 'enabled')::boolean then
    raise exception 'Ordering from the table is not enabled — please ask a waiter.';
  end if;
  if jsonb_typeof(p_items) is distinct from 'array' or jsonb_array_length(p_items) not between 1 and 30 then
    raise exception 'Your order must contain between 1 and 30 lines';
  end if;
  perform refuse_nameless_phone(v_table, p_phone);
  perform qr_throttle(v_table.id, 'order', 8, interval '5 minutes');
  for v_line in select value from jsonb_array_elements(p_items) loop
    v_quantities := v_quantities || qr_check_line(v_table.restaurant_id, v_line);
  end loop;

  v_order := qr_join_order(v_table, p_phone);
  perform join_party(p_phone, v_order);
  if v_order.status = 'bill_requested' then update orders set status = 'open' where id = v_order.id; end if;
  -- One moment for all of it: it tells this guest's dishes from those of friends, for whom he may have waited.
  v_now := clock_timestamp();
  with added as (
    insert into order_items (order_id, restaurant_id, menu_item_id, qty, modifier_ids, note, source, created_at)
    select v_order.id, v_table.restaurant_id, (line ->> 'menu_item_id')::uuid, v_quantities[n],
      array(select id::uuid from jsonb_array_elements_text(
        case when jsonb_typeof(line -> 'modifier_ids') = 'array' then line -> 'modifier_ids' else '[]' end) id),
      nullif(left(line ->> 'note', 200), ''), 'qr', v_now
    from jsonb_array_elements(p_items) with ordinality lines (line, n) order by n
    returning id, created_at
  )
  select array_agg(id order by created_at) into v_lines from added;
  -- An offer may have ended since the guest looked, or tax comes on top of the prices now. He pays what he saw, or is asked again.
  if exists (
    select from jsonb_array_elements(p_items) with ordinality lines (line, n)
    join order_items i on i.id = v_lines[n]
    where jsonb_typeof(line -> 'price') = 'number' and (line -> 'price')::numeric <> i.unit_price
  ) or p_total <> (select sum(case when p_includes_tax then line_total else line_net end) from order_items where id = any (v_lines)) then
    raise exception 'Prices have changed — please look at your order and send it again';
  end if;

  v_is_sent := not (v_settings ->> 'require_confirmation')::boolean and not awaits_party(v_order);
  if v_is_sent then perform send_drafts(v_order.id, null, v_lines); end if;
  v_answer := jsonb_build_object('order_id', v_order.id, 'order_no', v_order.order_no, 'items', cardinality(v_lines),
    'sent_to_kitchen', v_is_sent, 'lines', (
      select jsonb_agg(jsonb_build_object('menu_item_id', line -> 'menu_item_id', 'qty', v_quantities[n],
        'modifier_ids', coalesce(line -> 'modifier_ids', '[]'), 'note', left(line ->> 'note', 200)) order by n)
      from jsonb_array_elements(p_items) with ordinality lines (line, n)));
  if p_idempotency_key is not null then
    insert into qr_events (table_id, kind, idempotency_key, answer) values (v_table.id, 'answer', p_idempotency_key, v_answer);
  end if;
  return v_answer;
end $$;

drop function if exists qr_call_waiter(text, text);
create or replace function qr_call_waiter(p_token text, p_reason text default 'assistance', p_phone text default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_reason text := coalesce(p_reason, 'assistance');
  v_table dining_tables := guests_table(p_token, p_phone);
  v_order uuid;
  v_call uuid;
begin
  if v_reason not in ('assistance', 'bill', 'complaint', 'other') then raise exception 'Invalid reason'; end if;
  if v_table.id is null then raise exception 'Invalid table code'; end if;
  perform qr_hold_table(v_table.id);
  v_order := (guests_order(v_table, p_phone)).id;
  select id into v_call from service_calls
  where table_id = v_table.id and reason = v_reason and status in ('open', 'ack') and created_at > now() - interval '2 minutes'
    and (order_id is not distinct from v_order or not is_shared_table(v_table.restaurant_id, v_table.id))
  limit 1;
  if found then return jsonb_build_object('call_id', v_call, 'duplicate', true); end if;

  perform qr_throttle(v_table.id, 'call', 6, interval '10 minutes');
  insert into service_calls (restaurant_id, table_id, order_id, reason)
  values (v_table.restaurant_id, v_table.id, v_order, v_reason) returning id into v_call;
  return jsonb_build_object('call_id', v_call, 'duplicate', false);
end $$;

create or replace function qr_request_bill(p_token text, p_phone text default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables := guests_table(p_token, p_phone);
  v_order uuid;
begin
  if v_table.id is null then raise exception 'Invalid table code'; end if;
  perform refuse_nameless_phone(v_table, p_phone);
  select o.id into v_order from guests_order(v_table, p_phone) o where status <> all (ended_states()) and not awaits_party(o);
  if v_order is null then raise exception 'There is no open order at this table'; end if;
  perform qr_call_waiter(v_table.qr_token, 'bill', p_phone);
  update orders set status = 'bill_requested', updated_at = now()
  where id = v_order and status <> all (ended_states() || 'bill_requested'::text);
  if found then perform set_table_status(v_table.id, 'bill_requested'); end if;
end $$;

-- Whoever has paid waits for no bill, and no waiter should walk for it.
create or replace function end_bill_calls(p_order orders) returns void
language plpgsql as $$
begin
  update service_calls set status = 'done', handled_at = now()
  where restaurant_id = p_order.restaurant_id and status in ('open', 'ack') and order_id = p_order.id and reason = 'bill';
end $$;

create or replace function qr_submit_feedback(p_token text, p_order uuid, p_rating integer, p_comment text default null,
  p_items jsonb default '[]') returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_table dining_tables;
  v_order orders;
begin
  select * into v_table from dining_tables where qr_token = p_token;
  if not found then raise exception 'Invalid table code'; end if;
  if p_rating is null or p_rating not between 1 and 5 then raise exception 'Please choose one to five stars'; end if;
  -- Who wrote it on his way out is heard as well: only his party knows the bill's id, and it may have moved before it paid.
  select * into v_order from orders where id = p_order and closed_at > now() - interval '3 hours'
    and (table_id = v_table.id or exists (select from party_phones where order_id = p_order and table_id = v_table.id));
  if qr_feedback_request(v_order) is null then
    raise exception 'This visit can no longer be rated';
  end if;
  insert into feedback (restaurant_id, order_id, table_id, rating, comment, item_ratings)
  values (v_table.restaurant_id, p_order, v_table.id, p_rating, nullif(left(btrim(p_comment), 2000), ''), (
    select coalesce(jsonb_agg(jsonb_build_object('name', left(vote ->> 'name', 200), 'up', vote -> 'up' = 'true')), '[]')
    from jsonb_path_query(p_items, '$[0 to 7]') vote where vote ->> 'name' is not null))
  on conflict (order_id) do nothing;
  -- While the guests still sit there, somebody can make it good.
  if found and p_rating <= 3 and still_sits(v_order) then
    insert into service_calls (restaurant_id, table_id, order_id, reason)
    values (v_table.restaurant_id, v_table.id, p_order, 'complaint');
  end if;
end $$;

grant execute on function menu_item_in_schedule, qr_settings to authenticated;
grant execute on function qr_get_branding, qr_get_guest_flow, qr_get_progress, qr_get_state, qr_find_order, qr_place_order,
  qr_call_waiter, qr_request_bill, qr_submit_feedback to anon, authenticated;
