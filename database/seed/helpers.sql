-- At hand while a seed runs, and gone with its last statement.
create schema seed;

-- The same words always give the same id, so that a later file can point at a record of an earlier one.
create function seed.id(p_words text) returns uuid language sql immutable as $$
  select overlay(overlay(md5(p_words) placing '4' from 13) placing '8' from 17)::uuid
$$;

-- An account with the environment's password; the answer is its id.
create function seed.account(p_username text, p_full_name text) returns uuid language plpgsql as $$
declare
  v_id uuid := seed.id('account ' || p_username);
  v_email text := p_username || '@' || current_setting('seed.domain');
begin
  insert into auth.users (id, instance_id, aud, role, email, encrypted_password, email_confirmed_at,
    raw_app_meta_data, raw_user_meta_data, created_at, updated_at)
  values (v_id, '00000000-0000-0000-0000-000000000000', 'authenticated', 'authenticated', v_email,
    nullif(current_setting('seed.password_hash'), ''), now(),
    '{"provider": "email", "providers": ["email"]}',
    jsonb_build_object('username', p_username, 'full_name', p_full_name), now(), now());
  insert into auth.identities (user_id, provider, provider_id, identity_data)
  values (v_id, 'email', v_id::text, jsonb_build_object('sub', v_id, 'email', v_email));
  return v_id;
end $$;

create function seed.member(p_username text, p_restaurant uuid, p_role text, p_category text default null) returns void
language sql as $$
  insert into memberships (id, user_id, restaurant_id, role, category)
  values (seed.id('member ' || p_username || p_restaurant), seed.id('account ' || p_username), p_restaurant, p_role, p_category)
$$;

-- Who does a job at a restaurant: the first of these roles that it has.
create function seed.member_as(p_restaurant uuid, p_roles text[]) returns uuid language sql as $$
  select user_id from memberships where restaurant_id = p_restaurant and role = any (p_roles) and not '-pos' = any (extra_perms)
  order by array_position(p_roles, role), id limit 1
$$;

-- Server functions see this person until the next call; nobody, without a name.
create function seed.act_as(p_username text default null) returns void language sql as $$
  select set_config('request.jwt.claims', coalesce(
    jsonb_build_object('sub', seed.id('account ' || p_username), 'role', 'authenticated')::text, ''), true)
$$;

-- A row of tables on a floor plan, with 60 pixels between them.
create function seed.tables(p_plan uuid, p_labels text[], p_shape text, p_seats integer, p_x integer, p_y integer,
  p_w integer default 90, p_h integer default 90, p_token text default null) returns void
language sql as $$
  insert into dining_tables (id, restaurant_id, floor_plan_id, label, shape, seats, x, y, w, h, qr_token)
  select seed.id('table ' || label || plan.id), plan.restaurant_id, plan.id, label, p_shape, p_seats,
    p_x + (place - 1) * (p_w + 78), p_y, p_w, p_h,
    coalesce(p_token || lower(label), replace(gen_random_uuid()::text, '-', ''))
  from floor_plans plan, unnest(p_labels) with ordinality labels (label, place)
  where plan.id = p_plan
$$;

-- A number from 0 to below p_count that looks like chance but is the same in every seed.
create function seed.chance(p_words text, p_count integer) returns integer language sql immutable as $$
  select (('x' || substr(md5(p_words), 1, 7))::bit(28)::integer % p_count)
$$;
