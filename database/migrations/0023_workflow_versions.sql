-- The service journeys that a restaurant has published: each publish is a numbered version, and the newest one is in
-- force.

drop function if exists service_journey(jsonb, text), service_of_order(orders);

create table if not exists restaurant_workflow_versions (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  version_number integer not null check (version_number > 0),
  summary text,
  workflows jsonb not null,
  kitchen_snapshot jsonb not null,
  qr_snapshot jsonb not null,
  published_by uuid references auth.users on delete set null,
  published_at timestamptz not null default now(),
  unique (restaurant_id, version_number)
);
alter table restaurant_workflow_versions enable row level security;
revoke all on restaurant_workflow_versions from anon, authenticated;
grant select on restaurant_workflow_versions to authenticated;
drop policy if exists restaurant_workflow_versions_select on restaurant_workflow_versions;
create policy restaurant_workflow_versions_select on restaurant_workflow_versions for select to authenticated
  using (restaurant_id in (select my_restaurants_with('settings')));

-- The kitchen's settings with the values that hold where none is stored.
create or replace function kitchen_flow_settings(p_settings jsonb) returns jsonb language sql immutable as $$
  select '{"require_start_step": true, "direct_finish_allowed": true, "show_served_step": true, "action_level": "both",
      "warn_minutes": 8, "late_minutes": 15, "sound_alerts": true, "auto_recall_enabled": true}'::jsonb
    || case jsonb_typeof(p_settings -> 'kitchen_flow')
      when 'object' then jsonb_strip_nulls(p_settings -> 'kitchen_flow') else '{}' end
$$;

-- Every screen reads the journeys, guests' phones too: one that can't be read would stop them all.
create or replace function check_workflows(p_workflows jsonb) returns void language plpgsql immutable as $$
begin
  if length(p_workflows::text) > 100000 then raise exception 'This workflow is too large'; end if;
  if exists (
    select from jsonb_each(p_workflows) service,
      jsonb_array_elements(case jsonb_typeof(service.value) when 'array' then service.value else '[null]' end) step
    where service.key in ('dine_in', 'takeaway', 'delivery') and (jsonb_typeof(step) <> 'object'
      or coalesce(step ->> 'id', '') = ''
      or exists (select from jsonb_each(case jsonb_typeof(step) when 'object' then step else '{}' end) field
        where field.key in ('id', 'name', 'guest_text', 'description', 'icon', 'responsible_role')
          and jsonb_typeof(field.value) not in ('string', 'null')))
  ) then
    raise exception 'This is no workflow';
  end if;
end $$;

-- Journeys also change when a save is taken back from the history, so each entry there is looked at. Its save holds the
-- restaurant, and numbers follow each other.
create or replace function record_workflow_version() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_settings jsonb := (select settings from restaurants where id = new.restaurant_id);
  v_workflows jsonb := coalesce(v_settings -> 'workflows', 'null');
begin
  if v_workflows <> 'null' then perform check_workflows(v_workflows); end if;
  insert into restaurant_workflow_versions
    (restaurant_id, version_number, summary, workflows, kitchen_snapshot, qr_snapshot, published_by)
  select new.restaurant_id, coalesce(max(version_number), 0) + 1, new.summary, v_workflows,
    kitchen_flow_settings(v_settings), qr_settings(v_settings), new.changed_by
  from restaurant_workflow_versions where restaurant_id = new.restaurant_id;
  return null;
end $$;
create or replace trigger trg_settings_history_workflow after insert on restaurant_settings_history
  for each row when ('settings.workflows' = any (new.changed_keys)
    or (new.section = 'workflow' and new.changed_keys && array['settings.kitchen_flow', 'settings.qr']))
  execute function record_workflow_version();

-- Puts journeys in force together with what the kitchen's settings and the rules for guests' phones say of them, and
-- answers with the version in force. The same again is a retry after a lost reply: it adds no version.
create or replace function store_workflow(p_restaurant uuid, p_workflows jsonb, p_kitchen jsonb, p_asks_waiter boolean,
  p_summary text) returns jsonb language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_patch jsonb := jsonb_build_object('workflows', p_workflows, 'qr',
    jsonb_build_object('require_confirmation', p_asks_waiter));
begin
  perform require_permission(p_restaurant, 'settings', 'Changing the service workflow requires the settings permission');
  perform refuse_locked_change(p_restaurant, 'settings.service_workflow', 'the service workflow');
  if p_kitchen <> '{}' then v_patch := v_patch || jsonb_build_object('kitchen_flow', p_kitchen); end if;
  perform save_settings(p_restaurant, '{}', v_patch, true, 'workflow', p_summary);
  return jsonb_build_object('version_number', (
    select max(version_number) from restaurant_workflow_versions where restaurant_id = p_restaurant));
end $$;

-- What is stored, with two steps as the settings have them by now: those decide whether a waiter looks at orders, and whether
-- dishes are served.
create or replace function published_workflows(p_settings jsonb) returns jsonb language sql immutable as $$
  select case when jsonb_typeof(p_settings #> '{workflows,dine_in}') is distinct from 'array' then p_settings -> 'workflows'
    else jsonb_set(p_settings -> 'workflows', '{dine_in}', (
      select coalesce(jsonb_agg(case step ->> 'id'
        when 'waiter_confirm' then step || jsonb_build_object('enabled', coalesce(p_settings #> '{qr,require_confirmation}' = 'true', false))
        when 'serving' then step || jsonb_build_object('enabled', kitchen_flow_settings(p_settings) -> 'show_served_step')
        else step end order by place), '[]')
      from jsonb_array_elements(p_settings #> '{workflows,dine_in}') with ordinality steps (step, place))) end
$$;

-- `p_opened` are the settings that `p_shown` was read from.
drop function if exists publish_restaurant_workflow(uuid, jsonb, jsonb, text);
drop function if exists publish_restaurant_workflow(uuid, jsonb, jsonb, text, jsonb);
create or replace function publish_restaurant_workflow(p_restaurant_id uuid, p_workflows jsonb,
  p_kitchen_patch jsonb default null, p_summary text default null, p_shown jsonb default null, p_opened jsonb default null) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_stored jsonb;
begin
  -- Before thousands of steps are compared for somebody who may change none.
  perform require_permission(p_restaurant_id, 'settings', 'Changing the service workflow requires the settings permission');
  if jsonb_typeof(p_workflows) is distinct from 'object'
    or coalesce(jsonb_typeof(p_kitchen_patch), 'null') not in ('object', 'null') then
    raise exception 'This is no workflow';
  end if;
  select published_workflows(settings) into v_stored from restaurants where id = p_restaurant_id for update;
  if p_shown is not null and jsonb_typeof(v_stored) = 'object' then
    p_workflows := merged_form(p_workflows, p_shown, coalesce(published_workflows(p_opened), p_shown), v_stored);
  end if;
  return store_workflow(p_restaurant_id, p_workflows, coalesce(nullif(p_kitchen_patch, 'null'), '{}'),
    -- Whether a waiter looks at guests' orders first is a step of the journey.
    p_workflows @? '$.dine_in[*] ? (@.id == "waiter_confirm" && !(@.enabled == false))',
    coalesce(nullif(left(btrim(p_summary), 500), ''), 'Published service workflow'));
end $$;

-- An earlier version becomes the newest one.
create or replace function rollback_restaurant_workflow(p_restaurant_id uuid, p_version_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_version restaurant_workflow_versions;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Changing the service workflow requires the settings permission');
  select * into v_version from restaurant_workflow_versions where id = p_version_id and restaurant_id = p_restaurant_id;
  if not found then raise exception 'This version does not exist' using errcode = 'P0002'; end if;
  return store_workflow(p_restaurant_id, v_version.workflows, v_version.kitchen_snapshot,
    (v_version.qr_snapshot ->> 'require_confirmation')::boolean,
    format('Restored workflow v%s', v_version.version_number));
end $$;

grant execute on function publish_restaurant_workflow, rollback_restaurant_workflow to authenticated;
