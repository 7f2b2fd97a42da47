-- Approvals on the spot: a manager's PIN lets the person at this terminal do one thing, once.

create table if not exists action_approvals (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  user_id uuid not null references auth.users on delete cascade,
  manager_id uuid not null references auth.users on delete cascade,
  -- As the manager read it on the dialog, such as "Void item: Lassi".
  action text not null,
  permission text generated always as (case
    when lower(action) like '%void%' then 'void_order'
    when lower(action) like '%discount%' then 'discount'
    when lower(action) like '%refund%' then 'refund'
  end) stored,
  expires_at timestamptz not null default now() + interval '5 minutes',
  used_at timestamptz,
  created_at timestamptz not null default now()
);
create index if not exists action_approvals_open_idx on action_approvals (restaurant_id, user_id) where used_at is null;
alter table action_approvals enable row level security;
revoke all on action_approvals from anon, authenticated;

-- Uses up the caller's approval for what the permission covers and names the manager who gave it.
create or replace function consume_approval(p_restaurant uuid, p_permission text) returns uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_manager uuid;
begin
  update action_approvals set used_at = now()
  where id = (
    select id from action_approvals
    where restaurant_id = p_restaurant and user_id = auth.uid() and permission = p_permission
      and used_at is null and expires_at > now()
    order by created_at limit 1 for update skip locked)
  returning manager_id into v_manager;
  return v_manager;
end $$;
revoke execute on function consume_approval from authenticated;
