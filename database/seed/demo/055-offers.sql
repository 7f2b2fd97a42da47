-- Coupons that guests bring along, and the regulars as the other restaurants know them.

insert into coupons (id, restaurant_id, code, description, kind, value, min_order, usage_scope, max_uses_per_customer)
select seed.id('coupon ' || code || restaurant_id), restaurant_id, code, description, kind, value, min_order, usage_scope,
  case usage_scope when 'per_customer' then 1 end
from (select distinct restaurant_id from menu_items where restaurant_id <> seed.id('saffron hq')) houses,
  (values
    ('WELCOME10', 'For a first visit', 'percent', 10, 0, 'per_customer'),
    ('FEAST150', 'For large tables', 'fixed', 150, 1500, 'per_order')
  ) coupon (code, description, kind, value, min_order, usage_scope);

insert into global_guest_directory (phone_key, display_phone, name)
select distinct on (phone_key(phone)) phone_key(phone), phone, name from customers order by phone_key(phone), created_at;
