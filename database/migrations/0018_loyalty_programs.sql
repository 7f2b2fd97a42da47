-- Programs of restaurants and their groups. At any moment at most one is active in a restaurant; whoever saves one
-- holds its restaurants, in the order of their ids.

-- The marketing runs loyalty, and so do the settings, unless the head office keeps it to itself.
create or replace function may_run_loyalty(p_restaurant uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return has_any_permission(p_restaurant, 'marketing', 'settings')
    and (not is_bound_by_head_office(p_restaurant) or hq_policy_state(p_restaurant, 'loyalty.rules') = 'editable');
end $$;

-- A program that several restaurants share is changed by those who run all of them.
create or replace function may_run_program(p_program uuid) returns boolean
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  return coalesce((select bool_and(may_run_loyalty(restaurant_id)) from loyalty_program_restaurants where program_id = p_program),
    is_platform_admin());
end $$;

drop policy if exists loyalty_programs_update on loyalty_programs;
create policy loyalty_programs_update on loyalty_programs for update to authenticated
  using (may_run_program(id)) with check (may_run_program(id));
drop policy if exists loyalty_programs_delete on loyalty_programs;
create policy loyalty_programs_delete on loyalty_programs for delete to authenticated using (may_run_program(id));
-- Screens pause, resume and end a program; everything else is saved as a whole.
revoke insert, update on loyalty_programs from authenticated;
grant update (status, valid_until, updated_at) on loyalty_programs to authenticated;

create or replace function require_loyalty_right(p_restaurant uuid) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_permission(p_restaurant, 'marketing') then
    perform require_permission(p_restaurant, 'settings', 'Only those who run the marketing can change loyalty programs');
  end if;
  perform refuse_locked_change(p_restaurant, 'loyalty.rules', 'the loyalty programme');
end $$;

create or replace function overlapping_programs(p_program uuid, p_restaurants uuid[], p_from timestamptz, p_until timestamptz)
returns table (restaurant_id uuid, program_id uuid) language sql stable as $$
  select l.restaurant_id, p.id
  from loyalty_program_restaurants l join loyalty_programs p on p.id = l.program_id
  where l.restaurant_id = any (p_restaurants) and p.id is distinct from p_program and p.status = 'active'
    and p.valid_from < coalesce(p_until, 'infinity') and coalesce(p.valid_until, 'infinity') > p_from
    -- One that ended as it began never ran.
    and p.valid_until is distinct from p.valid_from
$$;

create or replace function check_loyalty_overlaps(p_program_id uuid, p_restaurant_ids uuid[], p_valid_from timestamptz,
  p_valid_until timestamptz)
returns table (restaurant_name text, conflicting_program_name text, conflicting_valid_from timestamptz,
  conflicting_valid_until timestamptz, overlap_start timestamptz, overlap_end timestamptz)
language sql stable as $$
  select r.name, p.name, p.valid_from, p.valid_until, greatest(p.valid_from, p_valid_from), least(p.valid_until, p_valid_until)
  from overlapping_programs(p_program_id, p_restaurant_ids, p_valid_from, p_valid_until) found
  join restaurants r on r.id = found.restaurant_id
  join loyalty_programs p on p.id = found.program_id
  order by r.name, p.valid_from, p.name
$$;

drop function if exists save_loyalty_program(uuid, text, text, text, numeric, numeric, integer, boolean, integer, integer, numeric,
  timestamptz, timestamptz, uuid[], boolean, text, text, text);
create or replace function save_loyalty_program(p_program_id uuid, p_name text, p_description text, p_status text,
  p_earn_per_100 numeric, p_redeem_value numeric, p_min_redeem integer, p_allow_pooling boolean,
  p_welcome_bonus_points integer, p_birthday_bonus_points integer, p_max_bill_discount_pct numeric,
  p_valid_from timestamptz, p_valid_until timestamptz, p_restaurant_ids uuid[], p_auto_fix boolean default false,
  p_fix_strategy text default 'end_existing', p_program_type text default 'single_restaurant', p_group_name text default null,
  p_shown jsonb default null)
returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_program uuid := p_program_id;
  v_restaurant uuid;
  v_conflicts jsonb;
  v_others uuid[];
  v_foreign text;
begin
  if coalesce(btrim(p_name), '') = '' then raise exception 'Please provide a program name'; end if;
  if coalesce(cardinality(p_restaurant_ids), 0) = 0 then raise exception 'Please select at least one applicable restaurant'; end if;
  if p_valid_from is null then raise exception 'Please specify the start date and time'; end if;
  if p_valid_until <= p_valid_from then
    raise exception 'The end date and time must be strictly after the start date and time';
  end if;
  if p_fix_strategy <> 'end_existing' then raise exception 'Other programs can only be ended'; end if;
  for v_restaurant in
    select unnest(p_restaurant_ids) as id
    union select restaurant_id from loyalty_program_restaurants where program_id = p_program_id
    order by id
  loop
    perform require_loyalty_right(v_restaurant);
    perform pg_advisory_xact_lock(hashtextextended('loyalty ' || v_restaurant, 0));
  end loop;
  if p_program_id is not null and not may_run_program(p_program_id) then raise exception 'This program does not exist'; end if;
  if p_program_id is not null and p_shown is not null then
    select form.name, form.description, form.status, form.earn_per_100, form.redeem_value, form.min_redeem, form.allow_pooling,
      form.welcome_bonus_points, form.birthday_bonus_points, form.max_bill_discount_pct, form.valid_from, form.valid_until,
      form.program_type, form.group_name
    into p_name, p_description, p_status, p_earn_per_100, p_redeem_value, p_min_redeem, p_allow_pooling,
      p_welcome_bonus_points, p_birthday_bonus_points, p_max_bill_discount_pct, p_valid_from, p_valid_until,
      p_program_type, p_group_name
    from loyalty_programs known cross join lateral with_form(known, jsonb_build_object('name', p_name, 'description', p_description,
      'status', p_status, 'earn_per_100', p_earn_per_100, 'redeem_value', p_redeem_value, 'min_redeem', p_min_redeem,
      'allow_pooling', p_allow_pooling, 'welcome_bonus_points', p_welcome_bonus_points, 'birthday_bonus_points', p_birthday_bonus_points,
      'max_bill_discount_pct', p_max_bill_discount_pct, 'valid_from', p_valid_from, 'valid_until', p_valid_until,
      'program_type', p_program_type, 'group_name', p_group_name), p_shown) form
    where known.id = p_program_id;
    p_restaurant_ids := ticked(p_restaurant_ids::text[], p_shown -> 'restaurant_ids', array(
      select restaurant_id::text from loyalty_program_restaurants where program_id = p_program_id))::uuid[];
    if p_valid_until <= p_valid_from then
      raise exception 'The end date and time must be strictly after the start date and time';
    end if;
    if p_restaurant_ids = '{}' then raise exception 'Please select at least one applicable restaurant'; end if;
  end if;
  -- A group's guests have one balance: points of a hundred yen would pay a hundred euros' worth.
  if p_program_type = 'restaurant_group'
    and (select count(distinct currency) from restaurants where id = any (p_restaurant_ids)) > 1 then
    raise exception 'These restaurants bill in different currencies and can''t share points: make one program for each currency';
  end if;

  if p_status = 'active' then
    select jsonb_agg(c) into v_conflicts
    from check_loyalty_overlaps(p_program_id, p_restaurant_ids, p_valid_from, p_valid_until) c;
  end if;
  if v_conflicts is not null then
    v_others := array(select distinct program_id
      from overlapping_programs(p_program_id, p_restaurant_ids, p_valid_from, p_valid_until));
    select string_agg(format('“%s”', name), ', ' order by name) into v_foreign
    from loyalty_programs where id = any (v_others) and not may_run_program(id);
    if not coalesce(p_auto_fix, false) or v_foreign is not null then
      return jsonb_build_object('ok', false, 'has_overlap', true, 'conflicts', v_conflicts, 'message', case
        when p_auto_fix then v_foreign || ' also runs at restaurants that you don''t manage: choose other dates' end);
    end if;
    -- What runs already ends as this begins; what begins later ends this.
    select least(p_valid_until, min(valid_from)) into p_valid_until
    from loyalty_programs where id = any (v_others) and valid_from > p_valid_from;
    update loyalty_programs set valid_until = p_valid_from, updated_at = now()
    where id = any (v_others) and valid_from <= p_valid_from;
  end if;

  if v_program is null then
    insert into loyalty_programs (name, valid_from) values (btrim(p_name), p_valid_from) returning id into v_program;
  end if;
  update loyalty_programs set name = btrim(p_name), description = nullif(btrim(p_description), ''), status = p_status,
    program_type = p_program_type, group_name = case p_program_type when 'restaurant_group'
      then coalesce(nullif(btrim(p_group_name), ''), 'Restaurant Group') end,
    earn_per_100 = p_earn_per_100, redeem_value = p_redeem_value, min_redeem = p_min_redeem,
    allow_pooling = p_allow_pooling, welcome_bonus_points = p_welcome_bonus_points,
    birthday_bonus_points = p_birthday_bonus_points, max_bill_discount_pct = p_max_bill_discount_pct,
    valid_from = p_valid_from, valid_until = p_valid_until, updated_at = now(),
    head_office_id = (select min(parent_franchise_id::text)::uuid from restaurants
      where id = any (p_restaurant_ids) and parent_franchise_id is not null
      having bool_and(not is_bound_by_head_office(id)) and count(distinct parent_franchise_id) = 1)
  where id = v_program;
  delete from loyalty_program_restaurants where program_id = v_program and restaurant_id <> all (p_restaurant_ids);
  insert into loyalty_program_restaurants (program_id, restaurant_id)
  select distinct v_program, unnest(p_restaurant_ids) on conflict do nothing;
  -- Where it begins now, guests have their points together from this moment on.
  perform loyalty_in_force(p_restaurant_ids[1]);
  return jsonb_build_object('ok', true, 'has_overlap', v_conflicts is not null, 'conflicts', '[]'::jsonb, 'message', null);
end $$;

-- A restaurant takes part in a program of the platform, or leaves it. The other participants stay as they are.
create or replace function follow_reward_program(p_program uuid, p_restaurant uuid, p_follows boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_loyalty_right(p_restaurant);
  -- Whoever follows a program gives points that its other restaurants redeem.
  if p_follows and exists (
    select from platform_reward_programs p
    where p.id = p_program and p.program_scope = 'restaurant_group' and p.participating_restaurant_ids <> '{}' and not exists (
      select from restaurants mine join restaurants member on member.client_id = mine.client_id
      where mine.id = p_restaurant and member.id = any (p.participating_restaurant_ids))) then
    raise exception 'This program is for the restaurants of its group' using errcode = '42501';
  end if;
  update platform_reward_programs set updated_at = now(), participating_restaurant_ids =
    array_remove(participating_restaurant_ids, p_restaurant) || case when p_follows then array[p_restaurant] else '{}' end
  where id = p_program;
  if not found then raise exception 'This program does not exist'; end if;
end $$;

grant execute on function may_run_program, overlapping_programs, check_loyalty_overlaps, save_loyalty_program,
  follow_reward_program to authenticated;
