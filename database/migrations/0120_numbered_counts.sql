-- The counts of restaurants that have counted their drawer before counts had numbers.
select number_older_counts();
