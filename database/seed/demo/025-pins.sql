-- The PINs that the demo tells its visitors: one for who leads a place, one for staff.
insert into staff_pins (user_id, pin_hash)
select seed.id('account ' || username), extensions.crypt(pin, extensions.gen_salt('bf', 5)) from (values
  ('demo.manager', '9393'), ('demo.terrace', '9393'), ('demo.franchisee', '9393'), ('demo.station', '9393'),
  ('demo.waiter', '5807')
) pins (username, pin);
