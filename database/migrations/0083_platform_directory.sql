-- The platform's customers and their outlets, as its own administrators see and change them. Nobody else gets an answer.

-- The directory ---------------------------------------------------------------------------------

create or replace function directory_outlets()
returns table (id uuid, client_id uuid, name text, account_type text, parent_franchise_id uuid, is_demo boolean, currency text,
  timezone text, franchise_code text, territory_name text, legal_name text, address text, tax_id text, orders_30d bigint,
  created_at timestamptz)
language sql stable as $$
  select r.id, r.client_id, r.name, r.account_type, r.parent_franchise_id, r.is_demo, r.currency, r.timezone, r.franchise_code,
    r.territory_name, r.legal_name, r.address, r.settings -> 'receipt' ->> 'tax_id',
    -- Orders are numbered without end. Counting those of thousands of restaurants would take seconds.
    coalesce(c.last_order_no - coalesce((select o.order_no from orders o
      where o.restaurant_id = r.id and o.closed_at <= now() - interval '30 days' order by o.closed_at desc limit 1), 0), 0),
    r.created_at
  from restaurants r left join restaurant_counters c on c.restaurant_id = r.id
$$;

drop function if exists directory_tenants();
create or replace function directory_tenants(p_clients uuid[])
returns table (client_id uuid, tenant_name text, tenant_kind text, is_demo_tenant boolean, outlet_count bigint,
  user_count bigint, orders_30d numeric, notes text)
language sql stable as $$
  select c.id, c.name, case when c.kind = 'franchise_company' or o.has_head_office then 'franchise'
      when o.number > 1 then 'multi_outlet' else 'single_outlet' end,
    coalesce(o.is_demo, false), coalesce(o.number, 0), coalesce(p.number, 0), coalesce(o.orders_30d, 0), c.notes
  from clients c left join (
    select client_id, count(*) as number, sum(orders_30d) as orders_30d, bool_or(is_demo) as is_demo,
      bool_or(account_type = 'franchise_company') as has_head_office
    from directory_outlets() where client_id = any (p_clients) group by client_id
  ) o on o.client_id = c.id left join (
    select r.client_id, count(distinct m.user_id) as number
    from memberships m join restaurants r on r.id = m.restaurant_id where r.client_id = any (p_clients) group by r.client_id
  ) p on p.client_id = c.id
  where c.id = any (p_clients)
$$;

-- How many there are of each, as the screen counts them in a whole directory.
create or replace function directory_figures() returns json language sql stable as $$
  with tenants as (
    select c.id, case when c.kind = 'franchise_company' or bool_or(r.account_type = 'franchise_company') then 'franchise'
        when count(r.id) > 1 then 'multi_outlet' else 'single_outlet' end as kind, coalesce(bool_or(r.is_demo), false) as is_demo
    from clients c left join restaurants r on r.client_id = c.id group by c.id
  )
  select json_build_object('outlets', o.number, 'head_offices', o.offices, 'franchisees', o.franchisees, 'users', p.number,
    'multi_outlet_users', w.many, 'single_outlet_users', w.one,
    'tenants', (select json_build_object('all', count(*), 'franchise', count(*) filter (where kind = 'franchise'),
      'multi_outlet', count(*) filter (where kind = 'multi_outlet'), 'single_outlet', count(*) filter (where kind = 'single_outlet'),
      'live', count(*) filter (where not is_demo), 'demo', count(*) filter (where is_demo)) from tenants))
  from (select count(*) as number, count(*) filter (where account_type = 'franchise_company') as offices,
      count(*) filter (where account_type = 'franchisee') as franchisees from restaurants) o,
    (select count(*) as number from profiles p join auth.users u on u.id = p.id where u.deleted_at is null) p,
    (select count(*) filter (where places > 1) as many, count(*) filter (where places = 1) as one from (
      select count(*) as places from memberships m join auth.users u on u.id = m.user_id and u.deleted_at is null
      group by m.user_id) busy) w
$$;

create or replace function directory_users()
returns table (user_id uuid, full_name text, email text, username text, phone text, platform_role text)
language sql stable as $$
  select p.id, coalesce(p.full_name, p.username, ''), u.email::text, p.username, p.phone, p.platform_role
  from profiles p join auth.users u on u.id = p.id where u.deleted_at is null
$$;

-- Accounts with the outlets where they work: some, or all.
drop function if exists users_with_assignments(uuid);
create or replace function users_with_assignments(p_users uuid[] default null) returns json
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return (
    with places as materialized (
      select m.user_id, json_agg(json_build_object('membership_id', m.id, 'restaurant_id', r.id, 'client_id', c.id,
          'outlet_name', r.name, 'tenant_name', c.name, 'role', m.role, 'category', m.category, 'active', m.active)
          order by lower(c.name), c.id, r.created_at, r.id) as assignments,
        array_agg(distinct c.name) as tenants
      from memberships m join restaurants r on r.id = m.restaurant_id join clients c on c.id = r.client_id
      where p_users is null or m.user_id = any (p_users)
      group by m.user_id
    )
    select coalesce(json_agg(json_build_object('user_id', u.user_id, 'display_id', 'USR-' || upper(left(u.user_id::text, 8)),
        'full_name', full_name, 'email', email, 'username', username, 'phone', phone, 'platform_role', platform_role,
        'tenant_names', coalesce(p.tenants, '{}'), 'assignments', coalesce(p.assignments, '[]'))
        order by lower(full_name), u.user_id), '[]')
    from directory_users() u left join places p on p.user_id = u.user_id
    where p_users is null or u.user_id = any (p_users)
  );
end $$;

-- The same records without a name at each value, and each once. Twenty thousand people are a fifth of the bytes so, and
-- reach the screen within a second. Memberships name people and outlets by their place in the lists.
-- `p_first` asks for so many tenants with their people, and for as many of all people: what a screen shows before anybody
-- searches. The figures that count all come along.
drop function if exists packed_directory();
create or replace function packed_directory(p_first integer default null) returns json
language sql stable security definer set search_path = public, pg_temp as $$
  with first_tenants as materialized (
    select id from clients order by lower(name), id limit p_first
  ), tenants as materialized (
    select *, row_number() over (order by lower(tenant_name), client_id) - 1 as place
    from directory_tenants((select array_agg(id) from first_tenants))
  ), outlets as materialized (
    select o.*, t.place as tenant, row_number() over (order by t.place, o.created_at, o.id) - 1 as place
    from directory_outlets() o join tenants t on t.client_id = o.client_id
  ), users as materialized (
    select *, row_number() over (order by lower(full_name), user_id) - 1 as place from directory_users()
    where p_first is null or user_id in (select m.user_id from memberships m join outlets o on o.id = m.restaurant_id)
  )
  select json_build_object(
    'figures', case when p_first is not null then directory_figures() end,
    'first_users', case when p_first is not null then users_with_assignments(array(
      select user_id from directory_users() order by lower(full_name), user_id limit p_first)) end,
    'tenants', (select coalesce(json_agg(json_build_array(client_id, tenant_name, tenant_kind, is_demo_tenant, outlet_count,
      user_count, orders_30d, notes) order by place), '[]') from tenants),
    'outlets', (select coalesce(json_agg(json_build_array(tenant, id, name, account_type, parent_franchise_id, is_demo, currency,
      timezone, franchise_code, territory_name, legal_name, address, tax_id, orders_30d) order by place), '[]') from outlets),
    'users', (select coalesce(json_agg(json_build_array(user_id, full_name, email, username, phone, platform_role)
      order by place), '[]') from users),
    'memberships', (select coalesce(json_agg(json_build_array(u.place, o.place, m.id, m.role, m.category, m.active)
      order by o.place, u.place), '[]')
      from memberships m join users u on u.user_id = m.user_id join outlets o on o.id = m.restaurant_id))
$$;

-- Preparing machine code takes longer than the answer.
drop function if exists platform_directory_tree(boolean);
create or replace function platform_directory_tree(p_packed boolean default false, p_first integer default null) returns json
language plpgsql stable security definer set search_path = public, pg_temp set jit = off as $$
begin
  perform require_platform_admin();
  if p_packed then return packed_directory(p_first); end if;
  return (
    with members as materialized (
      select m.restaurant_id, json_agg(json_build_object('membership_id', m.id, 'user_id', m.user_id, 'full_name', full_name,
        'email', email, 'username', username, 'role', m.role, 'active', m.active) order by lower(full_name), m.user_id) as users
      from memberships m join directory_users() u on u.user_id = m.user_id
      group by m.restaurant_id
    ), outlets as materialized (
      select o.client_id, json_agg(to_jsonb(o) - array['client_id', 'created_at']
        || jsonb_build_object('users', coalesce(m.users, '[]')) order by o.created_at, o.id) as outlets
      from directory_outlets() o left join members m on m.restaurant_id = o.id group by o.client_id
    )
    select json_build_object('users', users_with_assignments(), 'tenants', coalesce(json_agg(to_jsonb(t)
      || jsonb_build_object('outlets', coalesce(o.outlets, '[]')) order by lower(t.tenant_name), t.client_id), '[]'))
    from directory_tenants((select array_agg(id) from clients)) t left join outlets o on o.client_id = t.client_id
  );
end $$;

-- One account as it is now. A directory that was read an hour ago would undo what colleagues changed since.
create or replace function platform_directory_user(p_user_id uuid) returns json
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  return users_with_assignments(array[p_user_id]) -> 0;
end $$;

-- Customers and outlets ---------------------------------------------------------------------------

create or replace function require_currency(p_currency text) returns text language plpgsql immutable as $$
begin
  -- Screens can't write prices in what isn't a currency's code.
  if coalesce(upper(btrim(p_currency)), '') !~ '^[A-Z]{3}$' then
    raise exception 'A currency is written with three letters, such as INR';
  end if;
  return upper(btrim(p_currency));
end $$;

-- The settings of an outlet whose bills carry this tax number.
create or replace function with_tax_id(p_settings jsonb, p_tax_id text) returns jsonb language sql immutable as $$
  select p_settings || jsonb_build_object('receipt', case when jsonb_typeof(p_settings -> 'receipt') = 'object'
    then p_settings -> 'receipt' else '{}' end || jsonb_build_object('tax_id', coalesce(upper(btrim(p_tax_id)), '')))
$$;

-- `p_new_id` is the id that a new customer gets: a request that arrives twice makes one.
drop function if exists platform_save_tenant(uuid, text, text, text, text, text, text, text, text, text, text, text, text, uuid);
create or replace function platform_save_tenant(p_client_id uuid, p_tenant_name text, p_tenant_kind text,
  p_first_outlet_name text default null, p_timezone text default null, p_currency text default null,
  p_address text default null, p_legal_name text default null, p_tax_id text default null, p_notes text default null,
  p_owner_name text default null, p_owner_email text default null, p_owner_password text default null,
  p_new_id uuid default null, p_shown jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text := btrim(p_tenant_name);
  v_notes text := nullif(btrim(p_notes), '');
  v_client uuid;
  v_outlet uuid;
  v_owner uuid;
begin
  perform require_platform_admin();
  if coalesce(v_name, '') = '' then raise exception 'Tenant name is required'; end if;
  if p_client_id is not null then
    update clients set (name, kind, notes) = (select form.name, form.kind, form.notes from with_form(clients,
      jsonb_build_object('name', v_name, 'kind', p_tenant_kind, 'notes', v_notes), case when p_shown is not null then jsonb_build_object(
      'name', p_shown -> 'tenant_name', 'kind', p_shown -> 'tenant_kind', 'notes', p_shown -> 'notes') end) form)
    where id = p_client_id;
    if not found then raise exception 'This tenant does not exist' using errcode = 'P0002'; end if;
    perform write_audit(null, 'platform.tenant_save', 'client', p_client_id, null, jsonb_build_object('name', v_name));
    return;
  end if;

  insert into clients (id, name, kind, notes) values (coalesce(p_new_id, gen_random_uuid()), v_name, p_tenant_kind, v_notes)
  on conflict (id) do nothing returning id into v_client;
  if v_client is null then return; end if;
  insert into restaurants (client_id, name, account_type, timezone, currency, address, legal_name, hq_policy, settings)
  values (v_client, coalesce(nullif(btrim(p_first_outlet_name), ''), v_name), p_tenant_kind,
    coalesce(nullif(btrim(p_timezone), ''), 'UTC'), require_currency(coalesce(p_currency, 'INR')),
    nullif(btrim(p_address), ''), nullif(btrim(p_legal_name), ''),
    case when p_tenant_kind = 'franchise_company' then '{"modules": {}, "actions": {}, "allow_override_requests": true}'::jsonb end,
    with_tax_id('{"onboarding": {"status": "pending", "required": true}}', p_tax_id))
  returning id into v_outlet;
  perform equip_new_restaurant(v_outlet);
  if nullif(btrim(p_owner_email), '') is not null then
    v_owner := open_account(gen_random_uuid(), p_owner_email, null, coalesce(nullif(btrim(p_owner_name), ''), v_name || ' Owner'),
      p_owner_password);
    insert into memberships (user_id, restaurant_id, role)
    values (v_owner, v_outlet, case p_tenant_kind when 'franchise_company' then 'franchise_admin' else 'restaurant_admin' end);
  end if;
  perform write_audit(v_outlet, 'platform.tenant_create', 'client', v_client, null, jsonb_build_object('name', v_name));
end $$;

-- What bound an outlet to its head office ends with it: nobody else could open what it had closed, end its campaign or
-- leave its programme. Without `p_outlet` all of them leave because there is no head office any more: they share their
-- guests' points until the platform ends the programme, for points are money.
create or replace function release_outlets(p_head_office uuid, p_outlet uuid default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlets uuid[] := array(select id from restaurants
    where parent_franchise_id = p_head_office and (p_outlet is null or id = p_outlet) order by id);
begin
  if v_outlets = '{}' then return; end if;
  -- Nobody could bill its last days afterwards.
  if p_outlet is not null then
    perform write_franchise_statements(o, 'combined', p_notes => 'Closing statement: this outlet has left the chain',
      p_until => clock_timestamp() + interval '1 microsecond')
    from restaurants o where o.id = p_outlet;
  end if;
  -- What they owe stays in the chain's books, under the name that they had.
  update franchise_invoices i set former_outlet = r.name from restaurants r
  where r.id = i.franchisee_id and r.id = any (v_outlets) and i.franchisor_id = p_head_office;
  update coupons set active = false, source_franchisor_id = null
  where restaurant_id = any (v_outlets) and source_franchisor_id = p_head_office;
  -- The next head office finds the dishes by their names.
  update menu_items set hq_item_id = null, hq_price = null where restaurant_id = any (v_outlets) and hq_item_id is not null;
  update modifier_groups set hq_group_id = null where restaurant_id = any (v_outlets) and hq_group_id is not null;
  update modifiers set hq_modifier_id = null, hq_price_delta = null
  where restaurant_id = any (v_outlets) and hq_modifier_id is not null;
  if p_outlet is not null then
    delete from loyalty_program_restaurants l using loyalty_programs p
    where p.id = l.program_id and p.group_name = 'chain:' || p_head_office and l.restaurant_id = p_outlet;
  end if;
  update hq_override_requests set status = 'rejected', decision_note = 'The outlet has left the chain', decided_at = now()
  where outlet_id = any (v_outlets) and hq_id = p_head_office and status = 'pending';
  -- What they had agreed goes, too (`keep_chain_terms`).
  update restaurants set parent_franchise_id = null, settings = settings #- '{loyalty,managed_by_hq}' where id = any (v_outlets);
  -- Guests take along what they have from here.
  perform loyalty_in_force(id) from unnest(v_outlets) id;
end $$;

-- A code that no other outlet has.
create or replace function free_franchise_code(p_head_office uuid) returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_prefix text := coalesce((select franchise_code from restaurants where id = p_head_office), 'FR');
  v_number integer := (select count(*) from restaurants where parent_franchise_id = p_head_office);
  v_code text;
begin
  loop
    v_number := v_number + 1;
    v_code := v_prefix || '-' || lpad(v_number::text, 3, '0');
    exit when not exists (select from restaurants where franchise_code = v_code);
  end loop;
  return v_code;
end $$;

drop function if exists platform_save_outlet(uuid, uuid, text, text, uuid, text, text, text, text, text, text, text, uuid);
create or replace function platform_save_outlet(p_restaurant_id uuid, p_client_id uuid, p_name text, p_account_type text,
  p_parent_franchise_id uuid default null, p_timezone text default null, p_currency text default null,
  p_address text default null, p_legal_name text default null, p_territory_name text default null,
  p_franchise_code text default null, p_tax_id text default null, p_new_id uuid default null, p_shown jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text;
  v_parent uuid;
  v_code text;
  v_before restaurants;
  v_id uuid;
begin
  perform require_platform_admin();
  if p_restaurant_id is not null and p_shown is not null then
    select form.client_id, form.name, form.account_type, form.parent_franchise_id, form.timezone, form.currency, form.address,
      form.legal_name, form.territory_name, form.franchise_code,
      case when p_tax_id is distinct from p_shown ->> 'tax_id' then p_tax_id else known.settings -> 'receipt' ->> 'tax_id' end
    into p_client_id, p_name, p_account_type, p_parent_franchise_id, p_timezone, p_currency, p_address,
      p_legal_name, p_territory_name, p_franchise_code, p_tax_id
    from restaurants known cross join lateral with_form(known, jsonb_build_object('client_id', p_client_id, 'name', p_name,
      'account_type', p_account_type, 'parent_franchise_id', p_parent_franchise_id, 'timezone', p_timezone, 'currency', p_currency,
      'address', p_address, 'legal_name', p_legal_name, 'territory_name', p_territory_name, 'franchise_code', p_franchise_code), p_shown) form
    where known.id = p_restaurant_id;
  end if;
  v_name := btrim(p_name);
  v_parent := case when p_account_type = 'franchisee' then p_parent_franchise_id end;
  v_code := nullif(upper(btrim(p_franchise_code)), '');
  if coalesce(v_name, '') = '' then raise exception 'Outlet name is required'; end if;
  if not exists (select from clients where id = p_client_id) then
    raise exception 'This tenant does not exist' using errcode = 'P0002';
  end if;
  if v_parent is not null and (v_parent = p_restaurant_id or not coalesce(hold_head_office(v_parent), false)) then
    raise exception 'Choose a head office for this outlet';
  end if;
  if p_restaurant_id is not null then
    select * into v_before from restaurants where id = p_restaurant_id for update;
    if not found then raise exception 'This outlet does not exist' using errcode = 'P0002'; end if;
  end if;
  if p_account_type = 'franchisee' then
    -- Two stores that open at the same moment get two codes.
    perform pg_advisory_xact_lock(hashtext('outlets of ' || coalesce(v_parent::text, '')));
    if v_code is null then
      v_code := free_franchise_code(v_parent);
    elsif exists (select from restaurants where parent_franchise_id = v_parent and franchise_code = v_code
      and id not in (coalesce(p_restaurant_id, p_client_id), coalesce(p_new_id, p_client_id))) then
      raise exception 'The store code % belongs to another outlet', v_code;
    end if;
  end if;

  if p_restaurant_id is null then
    insert into restaurants (id, client_id, name, is_demo, settings)
    select coalesce(p_new_id, gen_random_uuid()), p_client_id, v_name,
      coalesce((select bool_and(is_demo) from restaurants where client_id = p_client_id), false),
      '{"onboarding": {"status": "pending", "required": true}}'
    on conflict (id) do nothing returning id into v_id;
    if v_id is null then return; end if;
    perform equip_new_restaurant(v_id);
  else
    v_id := p_restaurant_id;
    if v_before.account_type = 'franchise_company' and p_account_type <> 'franchise_company' then
      perform release_outlets(v_id);
      update memberships set role = case p_account_type when 'franchisee' then 'franchisee_owner' else 'restaurant_admin' end
      where restaurant_id = v_id and role = 'franchise_admin';
    end if;
    if v_before.parent_franchise_id is distinct from v_parent then
      perform release_outlets(v_before.parent_franchise_id, v_id);
    end if;
  end if;
  update restaurants set client_id = p_client_id, name = v_name, account_type = p_account_type, parent_franchise_id = v_parent,
    hq_policy = case when p_account_type = 'franchise_company'
      then coalesce(hq_policy, '{"modules": {}, "actions": {}, "allow_override_requests": true}') else hq_policy end,
    brand_id = case when client_id = p_client_id then brand_id end,
    -- Who names none leaves these as they are.
    timezone = coalesce(nullif(btrim(p_timezone), ''), v_before.timezone, 'UTC'),
    currency = require_currency(coalesce(p_currency, v_before.currency, 'INR')),
    address = nullif(btrim(p_address), ''), legal_name = nullif(btrim(p_legal_name), ''),
    territory_name = nullif(btrim(p_territory_name), ''), franchise_code = v_code, settings = with_tax_id(settings, p_tax_id)
  where id = v_id;
  perform write_audit(v_id, case when p_restaurant_id is null then 'platform.outlet_create' else 'platform.outlet_save' end,
    'restaurant', v_id, null, jsonb_build_object('name', v_name, 'account_type', p_account_type));
end $$;

-- What is gone for good -------------------------------------------------------------------------------

-- Years of bills go at once. One by one, each would be added up anew and looked for in twenty tables: that takes minutes.
create or replace function delete_bills(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_bills constant regclass[] := array['refunds', 'payments', 'order_items', 'orders'];
  v_reference record;
  v_table regclass;
begin
  perform set_config('session_replication_role', 'replica', true);
  -- What belongs to the restaurant goes with it, right after. Here is what points to a bill alone.
  for v_reference in
    select conrelid::regclass as from_table, confrelid::regclass as to_table, confdeltype,
      (select attname from pg_attribute where attrelid = conrelid and attnum = conkey[1]) as from_column,
      (select attname from pg_attribute where attrelid = confrelid and attnum = confkey[1]) as to_column
    from pg_constraint where contype = 'f' and confrelid = any (v_bills) and cardinality(conkey) = 1
  loop
    execute format(case v_reference.confdeltype when 'n' then 'update %1$s set %2$I = null' else 'delete from %1$s' end
      || ' where %2$I in (select %3$I from %4$s where restaurant_id = $1)',
      v_reference.from_table, v_reference.from_column, v_reference.to_column, v_reference.to_table) using p_restaurant;
  end loop;
  foreach v_table in array v_bills loop
    execute format('delete from %s where restaurant_id = $1', v_table) using p_restaurant;
  end loop;
  perform set_config('session_replication_role', 'origin', true);
exception when insufficient_privilege then
  -- Some hosts don't let a database do that; there it takes its time.
  return;
end $$;

-- With an outlet goes what happened in it. Its people, the audit trail, tickets and what the markets billed stay.
create or replace function platform_delete_outlet(p_restaurant_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants;
begin
  perform require_platform_admin();
  select * into v_outlet from restaurants where id = p_restaurant_id for update;
  if not found then raise exception 'This outlet does not exist' using errcode = 'P0002'; end if;
  perform release_outlets(v_outlet.parent_franchise_id, p_restaurant_id), release_outlets(p_restaurant_id);
  update franchise_invoices set former_outlet = v_outlet.name where franchisee_id = p_restaurant_id;
  perform delete_bills(p_restaurant_id);
  delete from restaurants where id = p_restaurant_id;
  perform write_audit(null, 'platform.outlet_delete', 'restaurant', p_restaurant_id, null,
    jsonb_build_object('name', v_outlet.name, 'client_id', v_outlet.client_id));
end $$;

create or replace function platform_delete_tenant(p_client_id uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_name text;
  v_outlet uuid;
begin
  perform require_platform_admin();
  select name into v_name from clients where id = p_client_id for update;
  if not found then raise exception 'This tenant does not exist' using errcode = 'P0002'; end if;
  -- A chain that goes as a whole bills nobody any more.
  perform release_outlets(id) from restaurants where client_id = p_client_id and account_type = 'franchise_company';
  -- Outlets before their head office: their records point to it.
  for v_outlet in select id from restaurants where client_id = p_client_id
    order by account_type = 'franchise_company', created_at, id loop
    perform platform_delete_outlet(v_outlet);
  end loop;
  delete from clients where id = p_client_id;
  perform write_audit(null, 'platform.tenant_delete', 'client', p_client_id, null, jsonb_build_object('name', v_name));
end $$;

grant execute on function platform_directory_tree, platform_directory_user, platform_save_tenant,
  platform_save_outlet, platform_delete_outlet, platform_delete_tenant to authenticated;
