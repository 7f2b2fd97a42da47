-- Every payment is written while a guest waits, and PostgreSQL reads the text of each check anew. So payments have one short
-- check, as orders have.
create or replace function is_sound_payment(p_payment payments) returns boolean language plpgsql immutable as $$
begin
  return p_payment.status in ('completed', 'failed', 'refunded') and p_payment.amount > 0
    and p_payment.excess between 0 and p_payment.amount and p_payment.refunded between 0 and p_payment.excess
    and p_payment.returned between 0 and p_payment.amount - p_payment.excess
    and p_payment.tip >= 0 and p_payment.tip_returned between 0 and p_payment.tip
    and greatest(p_payment.amount, p_payment.excess, p_payment.refunded, p_payment.tip, p_payment.returned,
      p_payment.tip_returned, p_payment.tendered, p_payment.change_due) < 1e15;
end $$;

-- "Not valid" saves reading years of payments: they all passed the same rules.
do $$ begin
  if not exists (select from pg_constraint where conrelid = 'payments'::regclass and conname = 'sound_values') then
    alter table payments drop constraint if exists payments_status_check, drop constraint if exists payments_amount_check,
      drop constraint if exists payments_check, drop constraint if exists payments_check1, drop constraint if exists payments_check2,
      drop constraint if exists payments_check3, drop constraint if exists payments_tip_check,
      drop constraint if exists number_ranges, add constraint sound_values check (is_sound_payment(payments)) not valid;
  end if;
end $$;
