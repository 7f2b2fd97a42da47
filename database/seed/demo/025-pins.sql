-- The PINs that the demo tells its visitors: one for everybody whose role they may try. The same person's work at another
-- place has the same PIN.
insert into staff_pins (user_id, pin_hash)
select seed.id('account ' || username), extensions.crypt(pin, extensions.gen_salt('bf', 5)) from (values
  ('demo.owner', '4104'), ('demo.franchisor', '4104'), ('demo.seller', '4104'),
  ('demo.manager', '9393'), ('demo.terrace', '9393'), ('demo.franchisee', '9393'), ('demo.station', '9393'),
  ('demo.cashier', '6172'), ('demo.waiter', '5807'), ('demo.kitchen', '3865')
) pins (username, pin);
