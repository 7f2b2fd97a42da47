-- What holds for all tables. It looks at each of them, so it runs once, after every file that may add one.
select limit_numbers(), limit_dates(), keep_restaurants(), keep_times_made();
