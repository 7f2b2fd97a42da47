-- Bills that were open before orders told what is still due: their trigger adds up what has come in. Nobody asks that of those
-- that are closed.
update orders set received = null
where status not in ('paid', 'cancelled') and current_setting('orders.lack_due', true) = 'yes';
