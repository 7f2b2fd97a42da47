-- Where somebody else's password was typed, and when. For those of before, the audit trail tells it, or the place that was made
-- together with the account; what a head office has typed for a partner is no outlet's.
do $$ begin
  if exists (select from pg_attribute where attrelid = 'typed_passwords'::regclass and attname = 'restaurant_id') then return; end if;
  alter table typed_passwords add column restaurant_id uuid references restaurants on delete set null,
    add column typed_at timestamptz not null default now();
  update typed_passwords t set restaurant_id = typed.restaurant_id, typed_at = typed.at from (
    select distinct on (user_id) user_id, restaurant_id, at from (
      select a.entity_id as user_id, r.id as restaurant_id, a.created_at as at from audit_log a join restaurants r on r.id = a.restaurant_id
      where a.action in ('team.create', 'team.password') and a.entity = 'profile'
      union all
      select m.user_id, m.restaurant_id, m.created_at from memberships m join auth.users u on u.id = m.user_id and u.created_at = m.created_at
      where m.role <> all (owner_roles())) known
    order by user_id, at desc) typed
  where t.user_id = typed.user_id;
end $$;
create index if not exists typed_passwords_restaurant_idx on typed_passwords (restaurant_id);
