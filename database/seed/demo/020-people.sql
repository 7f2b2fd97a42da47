-- Who works there. The first eight are the roles that visitors may try; the others are their colleagues.

select seed.account(username, full_name) from (values
  ('demo.owner', 'Meera Kapadia'), ('demo.manager', 'Arjun Velankar'), ('demo.cashier', 'Nisha Borade'),
  ('demo.waiter', 'Kabir Thomre'), ('demo.kitchen', 'Lata Pirankar'), ('demo.franchisor', 'Rohan Salgarkar'),
  ('demo.franchisee', 'Farah Merchantkar'), ('demo.seller', 'Devika Ambore'),
  ('demo.waiter2', 'Tenzin Dorlekar'), ('demo.waiter3', 'Priya Lokhandkar'), ('demo.bar', 'Joel Pintokar'),
  ('demo.terrace', 'Sunil Warekar'), ('demo.station', 'Ila Mohitewar'),
  ('demo.valet', 'Ravi Ghorpadkar'), ('demo.host', 'Anita Sardekar'), ('demo.admin', 'Usha Parabkar'),
  ('demo.terrace2', 'Dev Konnurkar'), ('demo.terrace3', 'Sana Wadkaran'), ('demo.quality', 'Vikram Sathekar'),
  ('demo.harbour2', 'Mithun Palavkar'), ('demo.harbour3', 'Zoya Bandrekar'), ('demo.station2', 'Gauri Lonarkar'),
  ('demo.station3', 'Imran Phulekar'), ('demo.farm2', 'Neel Sonarkar')
) people (username, full_name);

select seed.member(username, seed.id(restaurant), role, category) from (values
  ('demo.owner', 'marigold kitchen', 'restaurant_admin', null),
  ('demo.owner', 'marigold terrace', 'restaurant_admin', null),
  ('demo.manager', 'marigold kitchen', 'manager', 'Front of house'),
  ('demo.cashier', 'marigold kitchen', 'cashier', 'Counter'),
  ('demo.waiter', 'marigold kitchen', 'waiter', 'Main Dining'),
  ('demo.waiter2', 'marigold kitchen', 'waiter', 'Main Dining'),
  ('demo.waiter3', 'marigold kitchen', 'waiter', 'Garden'),
  ('demo.valet', 'marigold kitchen', 'waiter', 'Valet'),
  ('demo.host', 'marigold kitchen', 'waiter', 'Reception'),
  ('demo.kitchen', 'marigold kitchen', 'kitchen', 'Hot kitchen'),
  ('demo.bar', 'marigold kitchen', 'bar', 'Bar'),
  ('demo.terrace', 'marigold terrace', 'manager', 'Front of house'),
  ('demo.terrace2', 'marigold terrace', 'waiter', 'Terrace'),
  ('demo.terrace3', 'marigold terrace', 'kitchen', 'Hot kitchen'),
  ('demo.franchisor', 'saffron hq', 'franchise_admin', null),
  ('demo.quality', 'saffron hq', 'manager', 'Quality'),
  ('demo.franchisee', 'saffron harbour', 'franchisee_owner', null),
  ('demo.harbour2', 'saffron harbour', 'cashier', 'Counter'),
  ('demo.harbour3', 'saffron harbour', 'kitchen', 'Griddle'),
  ('demo.station', 'saffron station', 'franchisee_owner', null),
  ('demo.station2', 'saffron station', 'cashier', 'Counter'),
  ('demo.station3', 'saffron station', 'kitchen', 'Griddle'),
  ('demo.seller', 'greenfield', 'restaurant_admin', null),
  ('demo.farm2', 'greenfield', 'cashier', 'Juice counter')
) members (username, restaurant, role, category);

-- A person's kind of account is that of the place where they work.
update profiles p set account_type = r.account_type
from memberships m join restaurants r on r.id = m.restaurant_id where m.user_id = p.id;

-- These two neither take orders nor payments, and begin with their own screen.
update memberships set extra_perms = '{-pos,-guests}' where user_id = seed.id('account demo.valet');
update memberships set extra_perms = '{-pos,-valet}' where user_id = seed.id('account demo.host');
update profiles set preferences = jsonb_build_object('workspace', case username when 'demo.host' then 'reception' else 'valet' end)
where username in ('demo.valet', 'demo.host');

-- Looks after all of the demo's restaurants, behind a password of its own.
update profiles set platform_role = 'platform_admin' where username = 'demo.admin';
update auth.users set encrypted_password = nullif(current_setting('seed.admin_password_hash'), '')
where id = seed.id('account demo.admin');
