-- The dishes of the starter menus came without their allergens, and guests who hide gluten were offered the bread. Where nobody
-- has changed such a dish it gets them, once: who has taken one off since, for a bread without wheat, keeps it so.
do $once$ begin
  if exists (select from _migrations where name = '0166_allergens_of_starter_dishes.sql') then return; end if;
  update menu_items m set allergens = string_to_array(s.allergens, ',')
  from (values
    ('Garlic Herb Bruschetta', $$Toasted sourdough topped with vine tomatoes, basil & olive oil$$, 'gluten'),
    ('Warm Chocolate Brownie', $$Rich dark chocolate brownie with vanilla bean ice cream$$, 'gluten,dairy,eggs'),
    ('Artisan Cappuccino', $$Double espresso with velvety steamed microfoam$$, 'dairy'),
    ('Butter Croissant', $$Freshly baked flaky French butter croissant$$, 'gluten,dairy,eggs'),
    ('Avocado Sourdough Toast', $$Smashed avocado, cherry tomatoes, chilli flakes & lemon$$, 'gluten'),
    ('Iced Vanilla Latte', $$Chilled espresso over ice with milk & Madagascar vanilla$$, 'dairy'),
    ('Paneer Tikka', $$Charcoal-roasted cottage cheese marinated in spiced yoghurt$$, 'dairy'),
    ('Classic Butter Chicken', $$Tandoori chicken simmered in velvety tomato & fenugreek gravy$$, 'dairy,nuts'),
    ('Garlic Butter Naan', $$Tandoor-baked leavened flatbread brushed with roasted garlic butter$$, 'gluten,dairy'),
    ('Alphonso Mango Lassi', $$Chilled churned yoghurt blended with sweet Alphonso mango$$, 'dairy'),
    ('Village Greek Salad (Horiatiki)', $$Vine tomatoes, cucumber, Kalamata olives, barrel-aged feta & oregano$$, 'dairy'),
    ('Chicken Souvlaki Platter', $$Skewered lemon-oregano chicken with warm pita & handmade tzatziki$$, 'gluten,dairy'),
    ('Honey Pistachio Baklava', $$Crisp phyllo pastry layered with roasted pistachios & thyme honey$$, 'gluten,dairy,nuts')
  ) s (name, description, allergens)
  -- Its translations stand below a description.
  where m.allergens = '{}' and m.name = s.name and split_part(m.description, E'\n\n[', 1) = s.description;
end $once$;
