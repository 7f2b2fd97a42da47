-- What outlets ask of their head office: an exception from one of its rules.

create table if not exists hq_override_requests (
  id uuid primary key default gen_random_uuid(),
  hq_id uuid not null references restaurants on delete cascade,
  outlet_id uuid not null references restaurants on delete cascade,
  policy_key text not null,
  requested_state text not null default 'editable'
    check (requested_state in ('editable', 'readonly', 'approval', 'unavailable')),
  payload jsonb not null default '{}',
  reason text not null check (length(btrim(reason)) between 5 and 500),
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected')),
  decision_note text,
  requested_by uuid references auth.users on delete set null,
  decided_by uuid references auth.users on delete set null,
  decided_at timestamptz,
  created_at timestamptz not null default now()
);
create index if not exists hq_override_requests_hq_idx on hq_override_requests (hq_id, created_at desc);
create index if not exists hq_override_requests_outlet_idx on hq_override_requests (outlet_id, created_at desc);
-- Two managers who ask for the same thing ask once.
create unique index if not exists hq_override_requests_one_pending
  on hq_override_requests (outlet_id, policy_key) where status = 'pending';

alter table hq_override_requests enable row level security;
revoke all on hq_override_requests from anon, authenticated;
grant select on hq_override_requests to authenticated;
drop policy if exists hq_override_requests_select on hq_override_requests;
create policy hq_override_requests_select on hq_override_requests for select to authenticated
  using (hq_id in (select my_restaurants_with('franchise_hq')) or outlet_id in (select my_restaurants_with('settings'))
    and (outlet_id in (select my_employers()) or hq_id in (select my_restaurants()) or hq_id = (select office_at_terminal())));

create or replace function request_hq_override(p_restaurant_id uuid, p_policy_key text, p_reason text,
  p_requested_state text default 'editable', p_payload jsonb default '{}') returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_outlet restaurants;
  v_hq restaurants;
  v_request uuid;
begin
  if not has_restaurant_access(p_restaurant_id) then raise exception 'This restaurant does not exist'; end if;
  if not has_restaurant_permission(p_restaurant_id, 'settings') then
    perform require_permission(p_restaurant_id, 'franchise_supply', 'Asking the head office requires a manager');
  end if;
  select * into v_outlet from restaurants where id = p_restaurant_id;
  select * into v_hq from restaurants where id = v_outlet.parent_franchise_id;
  if not found then raise exception 'This restaurant has no head office'; end if;
  if v_hq.hq_policy ->> 'allow_override_requests' = 'false' then
    raise exception '% does not accept override requests', v_hq.name;
  end if;
  if length(btrim(coalesce(p_reason, ''))) < 5 then
    raise exception 'Please explain why the outlet needs this (at least 5 characters).';
  end if;
  insert into hq_override_requests (hq_id, outlet_id, policy_key, requested_state, payload, reason, requested_by)
  values (v_hq.id, p_restaurant_id, p_policy_key, coalesce(p_requested_state, 'editable'),
    coalesce(p_payload, '{}'), left(btrim(p_reason), 500), person_at_terminal())
  on conflict (outlet_id, policy_key) where status = 'pending' do nothing
  returning id into v_request;
  if v_request is null then raise exception '% has not decided your last request yet', v_hq.name; end if;
  return v_request;
end $$;

grant execute on function request_hq_override to authenticated;
