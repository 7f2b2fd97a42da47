-- What the demo restaurants cook: (k)itchen and (t)errace of the Marigold, (s)affron Street with its outlets, and what the
-- (f)arm shop pours and serves at its counter.

create table seed.dishes (
  place integer generated always as identity,
  sold_at text, category text, name text, price numeric, diet text, spice integer, allergens text, prep integer,
  description text
);
insert into seed.dishes (sold_at, category, name, price, diet, spice, allergens, prep, description) values
  ('ks', 'Street Food', 'Pani Puri', 90, 'vegan', 2, 'gluten', 4, 'Six crisp shells with spiced potato, to fill with ice-cold mint water.'),
  ('ks', 'Street Food', 'Papdi Chaat', 140, 'veg', 1, 'gluten,dairy', 5, 'Crunchy wafers under cool yoghurt, tamarind and green chutney.'),
  ('s', 'Street Food', 'Bhel Puri', 110, 'vegan', 1, 'gluten,peanuts', 4, 'Puffed rice, raw mango and peanuts, tossed to order.'),
  ('ks', 'Street Food', 'Punjabi Samosa', 90, 'vegan', 1, 'gluten', 6, 'Two flaky parcels of potato and peas with tamarind chutney.'),
  ('ks', 'Street Food', 'Onion Bhaji', 120, 'vegan', 1, 'mustard', 7, 'Shredded onion fried crisp in chickpea batter.'),
  ('s', 'Street Food', 'Pav Bhaji', 160, 'veg', 2, 'gluten,dairy', 8, 'Buttery mashed vegetables from the griddle with toasted buns.'),
  ('s', 'Street Food', 'Vada Pav', 60, 'vegan', 3, 'gluten,peanuts,mustard', 5, 'Spiced potato fritter in a soft bun with dry garlic chutney.'),
  ('s', 'Street Food', 'Chole Bhature', 190, 'veg', 2, 'gluten,dairy', 10, 'Dark, slow-cooked chickpeas with two big puffed breads.'),
  ('s', 'Street Food', 'Chicken Momos', 170, 'non-veg', 1, 'gluten,soy', 12, 'Eight steamed dumplings with fiery tomato dip.'),
  ('st', 'Street Food', 'Hakka Noodles', 190, 'vegan', 1, 'gluten,soy', 9, 'Wok-tossed with cabbage, carrot and spring onion.'),

  ('s', 'Dosa & Idli', 'Masala Dosa', 140, 'veg', 1, 'dairy,mustard', 9, 'Crisp rice crêpe around turmeric potatoes, with coconut chutney and sambar.'),
  ('s', 'Dosa & Idli', 'Ghee Podi Dosa', 150, 'veg', 2, 'dairy,sesame', 9, 'Brushed with ghee and dusted with roasted lentil spice.'),
  ('s', 'Dosa & Idli', 'Idli Sambar', 100, 'vegan', 1, 'mustard', 5, 'Three steamed rice cakes, soft as clouds, in lentil broth.'),
  ('s', 'Dosa & Idli', 'Medu Vada', 110, 'vegan', 1, 'mustard', 7, 'Crunchy lentil rings with coconut chutney.'),
  ('s', 'Dosa & Idli', 'Onion Uttapam', 130, 'vegan', 1, 'mustard', 9, 'Thick rice pancake with onion, tomato and green chilli.'),

  ('kt', 'Starters', 'Paneer Tikka', 320, 'veg', 2, 'dairy,mustard', 14, 'Cottage cheese and peppers, charred in the clay oven.'),
  ('kt', 'Starters', 'Chicken Tikka', 380, 'non-veg', 2, 'dairy,mustard', 15, 'Boneless thigh marinated overnight in yoghurt and chilli.'),
  ('kt', 'Starters', 'Lamb Seekh Kebab', 440, 'non-veg', 2, '', 15, 'Hand-minced lamb with mint, grilled on skewers.'),
  ('kt', 'Starters', 'Tandoori Prawns', 540, 'non-veg', 2, 'shellfish,dairy', 12, 'Tiger prawns in carom and garlic, smoky at the edges.'),
  ('kt', 'Starters', 'Tandoori Chicken', 460, 'non-veg', 2, 'dairy,mustard', 20, 'Half a chicken on the bone, red with Kashmiri chilli.'),
  ('k', 'Starters', 'Hara Bhara Kebab', 260, 'veg', 1, 'gluten', 10, 'Spinach and pea patties, crisp outside and green within.'),
  ('kt', 'Starters', 'Chicken 65', 340, 'non-veg', 3, 'dairy', 10, 'Fried with curry leaves and red chillies, as in Chennai.'),
  ('ks', 'Starters', 'Gobi Manchurian', 260, 'vegan', 2, 'gluten,soy', 10, 'Cauliflower in a sticky garlic and soy glaze.'),
  ('ts', 'Starters', 'Peri Peri Fries', 160, 'vegan', 2, '', 7, 'Skin-on potatoes in smoky chilli salt.'),

  ('ktf', 'Soups & Salads', 'Tomato Basil Soup', 170, 'veg', 0, 'dairy', 6, 'Slow-roasted tomatoes, a little cream, garden basil.'),
  ('k', 'Soups & Salads', 'Lemon Coriander Soup', 150, 'vegan', 1, 'celery', 6, 'Clear and bright, with vegetables cut small.'),
  ('kf', 'Soups & Salads', 'Kachumber Salad', 110, 'vegan', 0, '', 4, 'Cucumber, tomato and onion with lemon and roasted cumin.'),
  ('tf', 'Soups & Salads', 'Greek Salad', 290, 'veg', 0, 'dairy', 6, 'Feta, olives, cucumber and tomatoes that taste of sun.'),
  ('t', 'Soups & Salads', 'Chicken Caesar Salad', 340, 'non-veg', 0, 'gluten,dairy,eggs,fish,mustard', 8, 'Crisp leaves, grilled chicken and shaved parmesan.'),

  ('kts', 'Mains', 'Butter Chicken', 420, 'non-veg', 1, 'dairy,nuts', 14, 'Smoky chicken in a silky tomato gravy, finished with butter and fenugreek.'),
  ('kts', 'Mains', 'Paneer Butter Masala', 360, 'veg', 1, 'dairy,nuts', 12, 'Soft paneer in tomato, cashew and cream.'),
  ('k', 'Mains', 'Jain Paneer Makhani', 340, 'jain', 1, 'dairy,nuts', 12, 'All the comfort, without onion or garlic.'),
  ('k', 'Mains', 'Palak Paneer', 340, 'veg', 1, 'dairy', 12, 'Paneer in bright green spinach with a hint of garlic.'),
  ('k', 'Mains', 'Malai Kofta', 360, 'veg', 0, 'dairy,nuts', 14, 'Cheese dumplings in a pale cashew and saffron sauce.'),
  ('kt', 'Mains', 'Dal Makhani', 290, 'veg', 1, 'dairy', 8, 'Black lentils, simmered through the night with butter.'),
  ('k', 'Mains', 'Dal Tadka', 240, 'veg', 1, 'dairy,mustard', 8, 'Yellow lentils with sizzling cumin, garlic and red chilli.'),
  ('ks', 'Mains', 'Chana Masala', 260, 'vegan', 2, '', 10, 'Chickpeas with ginger, dried mango and black cardamom.'),
  ('k', 'Mains', 'Baingan Bharta', 270, 'vegan', 1, '', 12, 'Aubergine roasted over the flame and mashed with peas.'),
  ('k', 'Mains', 'Aloo Gobi', 240, 'vegan', 1, '', 10, 'Potato and cauliflower, dry-roasted with turmeric.'),
  ('k', 'Mains', 'Bhindi Masala', 260, 'vegan', 2, '', 11, 'Okra fried until crisp, with onion and tomato.'),
  ('k', 'Mains', 'Chicken Chettinad', 410, 'non-veg', 3, 'mustard', 15, 'Black pepper, coconut and stone flower: the south''s boldest curry.'),
  ('kt', 'Mains', 'Lamb Rogan Josh', 490, 'non-veg', 2, 'dairy', 16, 'Slow-braised shoulder in a red Kashmiri gravy.'),
  ('k', 'Mains', 'Goan Fish Curry', 470, 'non-veg', 3, 'fish', 13, 'Kingfish in coconut, kokum and red chilli.'),
  ('k', 'Mains', 'Malabar Prawn Curry', 540, 'non-veg', 2, 'shellfish,mustard', 13, 'Prawns in coconut milk with curry leaves and green mango.'),
  ('k', 'Mains', 'Egg Curry', 260, 'egg', 2, 'eggs', 10, 'Two golden-fried eggs in onion and tomato masala.'),
  ('k', 'Mains', 'Marigold Thali', 420, 'veg', 1, 'dairy,gluten,nuts,mustard', 10, 'The whole kitchen on one plate: two curries, dal, rice, bread, raita and a sweet.'),

  ('t', 'Grill', 'Grilled Fish in Lemon Butter', 560, 'non-veg', 0, 'fish,dairy', 16, 'The day''s catch with asparagus and burnt lemon.'),
  ('t', 'Grill', 'Peri Peri Chicken', 480, 'non-veg', 3, '', 18, 'Flame-grilled thighs with charred peppers.'),
  ('t', 'Grill', 'Lamb Chops', 690, 'non-veg', 1, 'mustard', 18, 'Three chops with rosemary, roast potatoes and mint.'),

  ('kts', 'Biryani & Rice', 'Hyderabadi Chicken Biryani', 390, 'non-veg', 3, 'dairy,nuts', 15, 'Sealed and steamed in its own pot with saffron and mint.'),
  ('k', 'Biryani & Rice', 'Lamb Biryani', 460, 'non-veg', 2, 'dairy,nuts', 16, 'Tender lamb under long-grained rice and fried onions.'),
  ('ks', 'Biryani & Rice', 'Vegetable Biryani', 310, 'veg', 2, 'dairy,nuts', 14, 'Carrots, beans and cauliflower layered with saffron rice.'),
  ('k', 'Biryani & Rice', 'Jeera Rice', 160, 'veg', 0, 'dairy', 6, 'Basmati with cumin crackled in ghee.'),
  ('kt', 'Biryani & Rice', 'Steamed Rice', 130, 'vegan', 0, '', 5, 'Aged basmati, every grain apart.'),
  ('ks', 'Biryani & Rice', 'Curd Rice', 150, 'veg', 0, 'dairy,mustard', 5, 'Cool yoghurt rice with pomegranate and a crackle of mustard seed.'),

  ('kts', 'Breads & Sides', 'Butter Naan', 70, 'veg', null, 'gluten,dairy', 5, 'Blistered in the clay oven, brushed with butter.'),
  ('kt', 'Breads & Sides', 'Garlic Naan', 90, 'veg', null, 'gluten,dairy', 5, 'With green garlic and coriander.'),
  ('kt', 'Breads & Sides', 'Tandoori Roti', 45, 'vegan', null, 'gluten', 4, 'Whole wheat, from the wall of the oven.'),
  ('k', 'Breads & Sides', 'Laccha Paratha', 80, 'veg', null, 'gluten,dairy', 6, 'Many thin layers, pulled apart at the table.'),
  ('k', 'Breads & Sides', 'Amritsari Kulcha', 110, 'veg', 1, 'gluten,dairy', 7, 'Stuffed with potato, onion and pomegranate seed.'),
  ('k', 'Breads & Sides', 'Masala Papad', 70, 'vegan', 1, '', 3, 'Roasted lentil wafer under fresh tomato and onion.'),
  ('k', 'Breads & Sides', 'Boondi Raita', 90, 'veg', 0, 'dairy', 3, 'Whisked yoghurt with tiny chickpea pearls.'),

  ('s', 'Rolls & Burgers', 'Chicken Kathi Roll', 190, 'non-veg', 2, 'gluten,eggs', 9, 'Griddled flatbread around spiced chicken and onion.'),
  ('s', 'Rolls & Burgers', 'Paneer Kathi Roll', 170, 'veg', 2, 'gluten,dairy', 9, 'Paneer tikka, green chutney and pickled onion.'),
  ('ts', 'Rolls & Burgers', 'Tandoori Chicken Burger', 320, 'non-veg', 2, 'gluten,dairy,eggs,sesame', 12, 'Smoky chicken, mint mayonnaise and a toasted bun.'),
  ('ts', 'Rolls & Burgers', 'Crispy Paneer Burger', 280, 'veg', 1, 'gluten,dairy,sesame', 11, 'A golden slab of paneer with slaw and chilli jam.'),
  ('sf', 'Rolls & Burgers', 'Bombay Sandwich', 150, 'veg', 1, 'gluten,dairy', 7, 'Grilled with potato, beetroot, cheese and green chutney.'),

  ('t', 'Pizza & Pasta', 'Margherita Pizza', 380, 'veg', 0, 'gluten,dairy', 12, 'San Marzano tomatoes, mozzarella and basil.'),
  ('t', 'Pizza & Pasta', 'Farmhouse Pizza', 430, 'veg', 0, 'gluten,dairy', 12, 'Mushrooms, peppers, olives and sweet onion.'),
  ('t', 'Pizza & Pasta', 'Tandoori Chicken Pizza', 470, 'non-veg', 2, 'gluten,dairy', 13, 'Chicken tikka, red onion and mint yoghurt.'),
  ('t', 'Pizza & Pasta', 'Spaghetti Aglio e Olio', 360, 'vegan', 1, 'gluten', 11, 'Golden garlic, chilli flakes and good oil.'),
  ('t', 'Pizza & Pasta', 'Penne Arrabbiata', 370, 'vegan', 2, 'gluten', 11, 'Tomato, garlic and as much chilli as you can take.'),
  ('t', 'Pizza & Pasta', 'Mushroom Risotto', 420, 'veg', 0, 'dairy,celery,sulphites', 18, 'Stirred slowly with white wine and parmesan.'),

  ('kts', 'Desserts', 'Gulab Jamun', 120, 'veg', null, 'dairy,gluten,nuts', 3, 'Warm milk dumplings in cardamom syrup.'),
  ('k', 'Desserts', 'Rasmalai', 150, 'veg', null, 'dairy,nuts', 3, 'Pillows of fresh cheese in saffron milk.'),
  ('kf', 'Desserts', 'Gajar Halwa', 150, 'veg', null, 'dairy,nuts', 4, 'Winter carrots cooked down with milk and ghee.'),
  ('ks', 'Desserts', 'Pistachio Kulfi', 130, 'veg', null, 'dairy,nuts', 2, 'Dense frozen milk on a stick, rolled in pistachio.'),
  ('ks', 'Desserts', 'Jalebi with Rabri', 140, 'veg', null, 'gluten,dairy,nuts', 6, 'Hot, crisp spirals with cold thickened milk.'),
  ('ktsf', 'Desserts', 'Mango Ice Cream', 140, 'veg', null, 'dairy', 2, 'Churned from Ratnagiri Alphonso mangoes.'),
  ('kt', 'Desserts', 'Chocolate Brownie', 220, 'egg', null, 'gluten,dairy,eggs,nuts', 6, 'Warm and fudgy, with vanilla ice cream.'),
  ('t', 'Desserts', 'Tiramisu', 280, 'egg', null, 'gluten,dairy,eggs', 3, 'Espresso, mascarpone and a snowfall of cocoa.'),

  ('ktsf', 'Drinks', 'Masala Chai', 50, 'veg', null, 'dairy', 4, 'Assam tea boiled with ginger and cardamom.'),
  ('ktsf', 'Drinks', 'Filter Coffee', 70, 'veg', null, 'dairy', 4, 'Frothy and strong, poured from a height.'),
  ('t', 'Drinks', 'Cappuccino', 150, 'veg', null, 'dairy', 4, 'Double shot under velvet milk.'),
  ('ktsf', 'Drinks', 'Mango Lassi', 130, 'veg', null, 'dairy', 3, 'Thick yoghurt and Alphonso mango.'),
  ('ksf', 'Drinks', 'Salted Buttermilk', 60, 'veg', null, 'dairy', 2, 'With roasted cumin, curry leaf and ginger.'),
  ('ktsf', 'Drinks', 'Fresh Lime Soda', 90, 'vegan', null, '', 2, 'Sweet, salted or both.'),
  ('ktsf', 'Drinks', 'Watermelon Cooler', 140, 'vegan', null, '', 3, 'Pressed to order with mint and black salt.'),
  ('ksf', 'Drinks', 'Tender Coconut Water', 110, 'vegan', null, '', 2, 'Opened in front of you.'),
  ('kts', 'Drinks', 'Virgin Mojito', 180, 'vegan', null, '', 4, 'Lime, crushed mint and a lot of ice.'),
  ('t', 'Bar', 'Draught Lager', 290, 'vegan', null, 'gluten', 2, 'Cold, from our neighbours'' brewery.'),
  ('t', 'Bar', 'Marigold Spritz', 420, 'vegan', null, 'sulphites', 4, 'Bitter orange, sparkling wine and marigold petals.'),
  ('t', 'Bar', 'Old Fashioned', 460, 'vegan', null, '', 5, 'Single malt, jaggery and orange oil.'),
  ('t', 'Bar', 'Red Sangria', 390, 'vegan', null, 'sulphites', 3, 'Red wine with pomegranate, orange and cinnamon.');

create table seed.venues as
select seed.id(key) as id, sells from (values
  ('marigold kitchen', 'k'), ('marigold terrace', 't'), ('saffron hq', 's'), ('saffron harbour', 's'), ('saffron station', 's'),
  ('greenfield', 'f')
) venue (key, sells);

insert into menu_categories (id, restaurant_id, name, color, sort_order)
select seed.id('category ' || c.name || v.id), v.id, c.name, c.color, (row_number() over (partition by v.id order by c.place)) - 1
from seed.venues v, (values
  (1, 'Street Food', '#f59e0b'), (2, 'Dosa & Idli', '#0d9488'), (3, 'Starters', '#ef4444'),
  (4, 'Soups & Salads', '#22c55e'), (5, 'Mains', '#dc2626'), (6, 'Grill', '#92400e'), (7, 'Biryani & Rice', '#eab308'),
  (8, 'Breads & Sides', '#b45309'), (9, 'Rolls & Burgers', '#f97316'), (10, 'Pizza & Pasta', '#be123c'),
  (11, 'Desserts', '#ec4899'), (12, 'Drinks', '#06b6d4'), (13, 'Bar', '#7c3aed')
) c (place, name, color)
where exists (select from seed.dishes d where d.category = c.name and position(v.sells in d.sold_at) > 0);

insert into menu_items (id, restaurant_id, category_id, item_number, name, description, price, tax_rate_id, station,
  prep_minutes, cost_price, allergens, diet_labels, image_path, images, spice_level, sort_order)
select seed.id('dish ' || d.name || v.id), v.id, c.id, ((c.sort_order + 1) * 100 + place.place)::text, d.name, d.description,
  d.price, seed.id('tax ' || v.id),
  case when d.category in ('Drinks', 'Bar') then 'bar' when d.category = 'Desserts' then 'dessert' else 'kitchen' end,
  d.prep, round(d.price * 0.31), string_to_array(d.allergens, ','), array[d.diet], picture.path, array[picture.path], d.spice, place.place - 1
from seed.venues v
join seed.dishes d on position(v.sells in d.sold_at) > 0
join menu_categories c on c.restaurant_id = v.id and c.name = d.category
cross join lateral (
  select count(*) as place from seed.dishes earlier
  where earlier.category = d.category and earlier.place <= d.place and position(v.sells in earlier.sold_at) > 0
) place
cross join lateral (
  select '/demo-images/' || regexp_replace(lower(d.name), '[^a-z0-9]+', '-', 'g') || '.webp' as path
) picture;

-- An evening's small print: what is sold out, what runs low, and what only lunch guests get.
update menu_items set available = false where name in ('Baingan Bharta', 'Lamb Chops', 'Medu Vada');
update menu_items m set stock_qty = low.portions
from (values ('Goan Fish Curry', 4), ('Rasmalai', 6), ('Grilled Fish in Lemon Butter', 5), ('Tiramisu', 3), ('Pistachio Kulfi', 12)) low (name, portions)
where m.name = low.name;
update menu_items set available_from = '12:00', available_to = '15:30',
  images = images || array['/demo-images/butter-naan.webp', '/demo-images/gulab-jamun.webp']
where name = 'Marigold Thali';
update menu_items set attributes = '{"Serves": "2 people"}' where name ~ 'Biryani|Pizza|Tandoori Chicken$';

-- The dishes that most guests ask for also speak Hindi and Korean.
update menu_items m set description = m.description || E'\n\n[Hindi] ' || t.hindi || E'\n[Korean] ' || t.korean
from (values
  ('Butter Chicken', 'बटर चिकन: मक्खन और मेथी वाली मुलायम टमाटर ग्रेवी में धुएँ की महक वाला चिकन।', '버터 치킨: 버터와 호로파로 마무리한 부드러운 토마토 그레이비의 훈연 치킨.'),
  ('Paneer Butter Masala', 'पनीर बटर मसाला: टमाटर, काजू और मलाई में नरम पनीर।', '파니르 버터 마살라: 토마토, 캐슈, 크림 소스의 부드러운 파니르 치즈.'),
  ('Hyderabadi Chicken Biryani', 'हैदराबादी चिकन बिरयानी: केसर और पुदीने के साथ दम पर पकी।', '하이데라바드 치킨 비리야니: 사프란과 민트를 넣어 냄비째 쪄낸 비리야니.'),
  ('Butter Naan', 'बटर नान: तंदूर से सीधे, मक्खन लगाकर।', '버터 난: 화덕에 구워 버터를 바른 빵.'),
  ('Masala Chai', 'मसाला चाय: अदरक और इलायची के साथ उबली असम चाय।', '마살라 차이: 생강과 카다멈을 넣어 끓인 아삼 밀크티.'),
  ('Jeera Rice', 'जीरा राइस: घी में चटके जीरे वाला बासमती।', '지라 라이스: 기 버터에 커민을 볶아 넣은 바스마티 쌀밥.'),
  ('Lamb Biryani', 'लैंब बिरयानी: लंबे चावल और तले प्याज़ के नीचे नरम मटन।', '램 비리야니: 긴 쌀밥과 튀긴 양파 아래 부드러운 양고기.'),
  ('Vegetable Biryani', 'वेज बिरयानी: केसरिया चावल में गाजर, बीन्स और गोभी।', '채소 비리야니: 사프란 밥과 당근, 콩, 콜리플라워.'),
  ('Steamed Rice', 'सादा चावल: पुराना बासमती, दाना-दाना अलग।', '흰쌀밥: 알알이 살아 있는 숙성 바스마티.'),
  ('Curd Rice', 'दही चावल: अनार और राई के तड़के वाला ठंडा दही चावल।', '커드 라이스: 석류와 겨자씨를 넣은 시원한 요구르트 밥.'),
  ('Garlic Naan', 'गार्लिक नान: हरे लहसुन और धनिये के साथ।', '마늘 난: 풋마늘과 고수를 올린 난.'),
  ('Tandoori Roti', 'तंदूरी रोटी: तंदूर में सिकी गेहूँ की रोटी।', '탄두리 로티: 화덕 벽에 구운 통밀빵.'),
  ('Laccha Paratha', 'लच्छा पराठा: परत-दर-परत, मेज़ पर खुलता हुआ।', '라차 파라타: 결결이 찢어 먹는 납작빵.'),
  ('Amritsari Kulcha', 'अमृतसरी कुलचा: आलू, प्याज़ और अनारदाने से भरा।', '암리차르 쿨차: 감자, 양파, 석류씨로 속을 채운 빵.'),
  ('Masala Papad', 'मसाला पापड़: ताज़े टमाटर और प्याज़ के साथ सिका पापड़।', '마살라 파파드: 토마토와 양파를 올린 바삭한 렌틸 과자.'),
  ('Boondi Raita', 'बूँदी रायता: फेंटे दही में नन्ही बूँदी।', '분디 라이타: 작은 병아리콩 튀김을 넣은 요구르트.'),
  ('Gulab Jamun', 'गुलाब जामुन: इलायची की चाशनी में गरम जामुन।', '굴랍 자문: 카다멈 시럽에 담근 따뜻한 우유 경단.'),
  ('Rasmalai', 'रसमलाई: केसरिया दूध में नरम छेना।', '라스말라이: 사프란 우유에 담근 부드러운 생치즈.'),
  ('Gajar Halwa', 'गाजर का हलवा: दूध और घी में पकी सर्दियों की गाजर।', '가자르 할와: 우유와 기 버터로 졸인 겨울 당근.'),
  ('Pistachio Kulfi', 'पिस्ता कुल्फ़ी: पिस्ते में लिपटी गाढ़ी कुल्फ़ी।', '피스타치오 쿨피: 피스타치오를 묻힌 진한 우유 아이스바.'),
  ('Jalebi with Rabri', 'जलेबी रबड़ी: गरम कुरकुरी जलेबी, ठंडी रबड़ी के साथ।', '잘레비와 라브리: 뜨겁고 바삭한 잘레비와 차가운 연유 크림.'),
  ('Mango Ice Cream', 'आम की आइसक्रीम: रत्नागिरी के हापुस से बनी।', '망고 아이스크림: 라트나기리 알폰소 망고로 만들었습니다.'),
  ('Chocolate Brownie', 'चॉकलेट ब्राउनी: गरम, वनीला आइसक्रीम के साथ।', '초콜릿 브라우니: 바닐라 아이스크림을 곁들인 따뜻한 브라우니.'),
  ('Filter Coffee', 'फ़िल्टर कॉफ़ी: झागदार और कड़क।', '필터 커피: 높이 따라 거품을 낸 진한 커피.'),
  ('Mango Lassi', 'मैंगो लस्सी: गाढ़ा दही और हापुस आम।', '망고 라씨: 진한 요구르트와 알폰소 망고.'),
  ('Salted Buttermilk', 'नमकीन छाछ: भुने जीरे, करी पत्ते और अदरक के साथ।', '짭짤한 버터밀크: 볶은 커민, 커리잎, 생강.'),
  ('Fresh Lime Soda', 'ताज़ा नींबू सोडा: मीठा, नमकीन या दोनों।', '라임 소다: 달콤하게, 짭짤하게, 또는 둘 다.'),
  ('Watermelon Cooler', 'तरबूज़ कूलर: पुदीने और काले नमक के साथ ताज़ा रस।', '수박 쿨러: 민트와 흑소금을 넣어 바로 짠 주스.'),
  ('Tender Coconut Water', 'नारियल पानी: आपके सामने खोला गया।', '코코넛 워터: 눈앞에서 바로 엽니다.'),
  ('Virgin Mojito', 'वर्जिन मोहितो: नींबू, पुदीना और ढेर सारी बर्फ़।', '버진 모히토: 라임, 으깬 민트, 얼음 가득.'),
  ('Palak Paneer', 'पालक पनीर: हल्के लहसुन वाली हरी पालक में पनीर।', '팔락 파니르: 마늘 향 시금치 소스의 파니르 치즈.'),
  ('Malai Kofta', 'मलाई कोफ़्ता: काजू और केसर की हल्की ग्रेवी में कोफ़्ते।', '말라이 코프타: 캐슈와 사프란 소스의 치즈 완자.'),
  ('Dal Makhani', 'दाल मखनी: रात भर मक्खन में पकी काली दाल।', '달 마카니: 버터와 밤새 끓인 검은 렌틸콩.'),
  ('Dal Tadka', 'दाल तड़का: जीरे, लहसुन और लाल मिर्च के तड़के वाली पीली दाल।', '달 타드카: 커민, 마늘, 홍고추를 지글지글 부은 노란 렌틸콩.'),
  ('Chana Masala', 'चना मसाला: अदरक, अमचूर और बड़ी इलायची वाले छोले।', '차나 마살라: 생강, 말린 망고, 블랙 카다멈의 병아리콩.'),
  ('Lamb Rogan Josh', 'मटन रोगन जोश: लाल कश्मीरी ग्रेवी में धीमा पका मटन।', '램 로간 조시: 붉은 카슈미르 소스에 천천히 익힌 양고기.'),
  ('Goan Fish Curry', 'गोवा फ़िश करी: नारियल, कोकम और लाल मिर्च में सुरमई।', '고아 생선 커리: 코코넛, 코쿰, 홍고추의 삼치 커리.')
) t (name, hindi, korean)
where m.name = t.name;

insert into modifier_groups (id, restaurant_id, name, min_select, max_select, sort_order)
select seed.id('extras ' || g.name || v.id), v.id, g.name, g.min_select, g.max_select, g.place
from seed.venues v, (values
  (1, 'kts', 'Portion', 1, 1), (2, 'kts', 'Make it richer', 0, 3), (3, 'kts', 'Bread with it?', 0, 2),
  (4, 't', 'Extra toppings', 0, 5), (5, 'ts', 'Make it a meal', 0, 2), (6, 'ktsf', 'Sweetness', 0, 1)
) g (place, sold_at, name, min_select, max_select)
where position(v.sells in g.sold_at) > 0;

insert into modifiers (id, group_id, restaurant_id, name, price_delta, sort_order)
select seed.id('extra ' || o.name || g.id), g.id, g.restaurant_id, o.name, o.price, o.place
from modifier_groups g join (values
  ('Portion', 0, 'Regular', 0), ('Portion', 1, 'Large', 140),
  ('Make it richer', 0, 'Extra butter', 30), ('Make it richer', 1, 'Extra gravy', 60), ('Make it richer', 2, 'Fresh cream', 30),
  ('Bread with it?', 0, 'Butter Naan', 70), ('Bread with it?', 1, 'Tandoori Roti', 45),
  ('Extra toppings', 0, 'Mozzarella', 80), ('Extra toppings', 1, 'Mushrooms', 60), ('Extra toppings', 2, 'Olives', 50),
  ('Extra toppings', 3, 'Jalapeños', 40), ('Extra toppings', 4, 'Chicken tikka', 110),
  ('Make it a meal', 0, 'Peri peri fries', 90), ('Make it a meal', 1, 'Fresh lime soda', 60),
  ('Sweetness', 0, 'Less sugar', 0), ('Sweetness', 1, 'No sugar', 0), ('Sweetness', 2, 'With jaggery', 10)
) o (group_name, place, name, price) on o.group_name = g.name
where g.restaurant_id in (select id from seed.venues);

insert into item_modifier_groups (item_id, group_id, restaurant_id)
select m.id, g.id, m.restaurant_id
from menu_items m
join menu_categories c on c.id = m.category_id
join modifier_groups g on g.restaurant_id = m.restaurant_id
where m.restaurant_id in (select id from seed.venues) and case g.name
  when 'Portion' then m.name ~ 'Biryani|Pizza$|Fries'
  when 'Make it richer' then c.name = 'Mains' and m.name <> 'Marigold Thali'
  when 'Bread with it?' then c.name = 'Mains' and m.name <> 'Marigold Thali'
  when 'Extra toppings' then m.name like '%Pizza'
  when 'Make it a meal' then c.name = 'Rolls & Burgers'
  when 'Sweetness' then m.name ~ 'Chai|Coffee|Lassi|Lime Soda'
end;
