-- A terminal that was locked by an earlier version doesn't say whose it is, and would open to no PIN.
update terminal_locks set restaurant_id = usual_restaurant(user_id), is_place_guessed = true where restaurant_id is null;
