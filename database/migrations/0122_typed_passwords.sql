-- Accounts that a head office has made with a new outlet, in the same moment: whether their owners have chosen a password of
-- their own since isn't known.
insert into typed_passwords (user_id, client_id)
select u.id, r.client_id from memberships m join restaurants r on r.id = m.restaurant_id
join auth.users u on u.id = m.user_id and u.created_at = r.created_at
where m.role = 'franchisee_owner' and u.email is not null on conflict do nothing;
