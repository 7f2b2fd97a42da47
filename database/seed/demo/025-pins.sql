-- The PINs that the demo tells its visitors: one for everybody whose role they may try. Its screens name 9393 and 5807, so
-- every restaurant has somebody with each of them.
insert into staff_pins (user_id, pin_hash)
select seed.id('account ' || username), extensions.crypt(pin, extensions.gen_salt('bf', 5)) from (values
  ('demo.owner', '4104'), ('demo.franchisor', '4104'), ('demo.seller', '9393'),
  ('demo.manager', '9393'), ('demo.terrace', '9393'), ('demo.franchisee', '9393'), ('demo.station', '9393'),
  ('demo.quality', '9393'), ('demo.cashier', '6172'), ('demo.waiter', '5807'), ('demo.terrace2', '5807'),
  ('demo.harbour2', '5807'), ('demo.station2', '5807'), ('demo.farm2', '5807'), ('demo.kitchen', '3865')
) pins (username, pin);
