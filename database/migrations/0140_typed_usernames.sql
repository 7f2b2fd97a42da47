-- Accounts with a username that a restaurant has made for its staff, in the same moment as their place there: it typed the
-- password, and whether they have changed it since isn't known.
insert into typed_passwords (user_id, client_id)
select u.id, r.client_id from staff_login_domains d
join auth.users u on split_part(u.email, '@', 2) = d.domain
join memberships m on m.user_id = u.id and m.created_at = u.created_at and m.role <> all (owner_roles())
join restaurants r on r.id = m.restaurant_id on conflict do nothing;
