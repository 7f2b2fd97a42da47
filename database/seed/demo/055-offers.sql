-- Coupons that guests bring along, and the regulars as the other restaurants know them.

insert into coupons (id, restaurant_id, code, description, kind, value, min_order, usage_scope, max_uses_per_customer)
select seed.id('coupon ' || code || restaurant_id), restaurant_id, code, description, kind, value, min_order, usage_scope,
  case usage_scope when 'per_customer' then 1 end
from (select distinct restaurant_id from menu_items where restaurant_id <> seed.id('saffron hq')) houses,
  (values
    ('WELCOME10', 'For a first visit', 'percent', 10, 0, 'per_customer'),
    ('FEAST150', 'For large tables', 'fixed', 150, 1500, 'per_order')
  ) coupon (code, description, kind, value, min_order, usage_scope);

-- Its first day is still to come, so today's prices are those of the menu.
insert into happy_hours (id, restaurant_id, name, days, start_time, end_time, start_date, discount_value, banner_message)
select seed.id('offer ' || id), id, 'Sunset Drinks', '{1,2,3,4,5}', '17:30', '19:30', restaurant_today(id) + 14, 20,
  '🎉 Happy Hour: 20% off until 7:30 PM!'
from restaurants where account_type <> 'franchise_company';

insert into platform_reward_programs (id, name, description)
values (seed.id('coalition pass'), 'Dizodad Global Pass', 'One card for every restaurant that takes part.');

insert into global_guest_directory (phone_key, display_phone, name)
select distinct on (phone_key) phone_key, phone, name from customers where phone_key is not null order by phone_key, created_at;
