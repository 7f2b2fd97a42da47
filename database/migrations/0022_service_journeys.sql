-- How an order travels through a restaurant, for every function that must know: guests' payments, kiosk, online
-- store. The screens read the same from client/core/workflows; a test holds the two together.

-- Which of the three journeys an order takes.
create or replace function service_of_order(p_order orders) returns text language sql immutable as $$
  select case
    when p_order.table_id is not null or p_order.channel in ('dine_in', 'qr') then 'dine_in'
    when p_order.channel = 'takeaway' then 'takeaway'
    else 'delivery'
  end
$$;

-- The steps in their order, those that are on, and whether guests pay before the kitchen starts. Stored journeys
-- can be old or edited by hand: repeated steps go, and what every order needs (to be taken, cooked and paid) is
-- put back and is always on.
create or replace function service_journey(p_settings jsonb, p_service text,
  out steps text[], out steps_on text[], out pays_first boolean) language plpgsql immutable as $$
declare
  v_stored jsonb := p_settings #> array['workflows', p_service];
  v_off text[] := '{}';
  v_missing record;
  v_place integer;
begin
  if jsonb_typeof(v_stored) = 'array' and v_stored <> '[]' then
    select coalesce(array_agg(id order by place), '{}'), coalesce(array_agg(id) filter (where is_off), '{}')
    into steps, v_off from (
      select distinct on (id) step ->> 'id' as id, place, step -> 'enabled' = 'false' as is_off
      from jsonb_array_elements(v_stored) with ordinality stored (step, place)
      where step ->> 'id' <> '' order by id, place
    ) kept;
  else
    steps := case p_service
      when 'dine_in' then array['valet', 'arrival', 'seating', 'ordering', 'waiter_confirm', 'kitchen', 'serving',
        'billing', 'car_retrieval', 'departure']
      when 'takeaway' then array['ordering', 'kitchen', 'billing', 'pickup']
      when 'delivery' then array['ordering', 'kitchen', 'rider_dispatch', 'billing', 'delivered']
    end;
  end if;

  for v_missing in
    select step, follows from (values
      (1, 'ordering', '{}'::text[]),
      (2, 'waiter_confirm', '{ordering}'),
      (3, 'kitchen', '{waiter_confirm,ordering}'),
      (4, 'billing', case p_service when 'dine_in' then '{serving,kitchen}' else '{kitchen}' end::text[])
    ) needed (n, step, follows)
    where step <> all (steps) and (step <> 'waiter_confirm' or p_service = 'dine_in') order by n
  loop
    select array_position(steps, step) into v_place
    from unnest(v_missing.follows) with ordinality before (step, n) where step = any (steps) order by n limit 1;
    v_place := coalesce(v_place, 0);
    steps := steps[:v_place] || v_missing.step || steps[v_place + 1:];
  end loop;

  -- The rules for guests' phones and the kitchen's settings own two of the steps.
  v_off := array(select unnest(v_off) except select unnest(array['ordering', 'kitchen', 'billing']));
  if p_service = 'dine_in' then
    v_off := array_remove(array_remove(v_off, 'waiter_confirm'), 'serving')
      || case when qr_settings(p_settings) ->> 'require_confirmation' = 'false' then array['waiter_confirm'] end
      || case when p_settings #> '{kitchen_flow,show_served_step}' = 'false' then array['serving'] end;
  end if;
  steps_on := array(select step from unnest(steps) with ordinality every (step, n) where step <> all (v_off) order by n);
  pays_first := coalesce(array_position(steps, 'billing') < array_position(steps, 'kitchen'), false);
end $$;
