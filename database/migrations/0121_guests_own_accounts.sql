-- One account held all that a guest had proven anywhere, also what only one restaurant's word stood behind: its staff's, or that
-- of its own SMS service or mail server. That moves to the account which this restaurant keeps.
do $$ begin
  create temp table guests_before on commit drop as
    select a.*, coalesce(password_restaurant_id, contacts_word, case when email is null and password_hash is not null and is_password_proven then (
      -- Choosing a password has signed out all other phones: the oldest is the one that chose it.
      select s.restaurant_id from guest_sessions s where s.account_id = a.id and s.proven_at is not null order by s.created_at limit 1) end) as word
    from guest_accounts a where kept_by is null and (password_restaurant_id is not null or contacts_word is not null
      or phone is not null and (email is not null or is_password_proven));
  insert into guest_accounts (kept_by, phone, phone_key, email, password_hash, is_password_proven, created_at)
  select word, phone, phone_key, email, case when is_password_proven then password_hash end,
    is_password_proven and password_hash is not null, created_at
  from guests_before where word in (select id from restaurants) on conflict do nothing;

  update guest_accounts a set password_restaurant_id = null, contacts_word = null,
    password_hash = case when keeps_password then a.password_hash end, is_password_proven = keeps_password and a.is_password_proven,
    phone = case when a.email is null then a.phone end, phone_key = case when a.email is null then a.phone_key end
  from (select id, word is null and email is not null or not is_password_proven as keeps_password from guests_before) b where a.id = b.id;
  -- No number was ever proven to all: it opens an account of its own again.
  insert into guest_accounts (phone, phone_key, created_at)
  select phone, phone_key, created_at from guests_before where phone is not null and email is not null on conflict do nothing;
  update guest_sessions s set account_id = coalesce(
      (select id from guest_accounts where kept_by is null and email is null and phone_key = b.phone_key), account_id),
    -- Here a password may have opened somebody's record by a number that another restaurant alone had asked.
    proven_at = case when s.is_proven_here_only or s.restaurant_id = b.word
      or b.password_restaurant_id is not null or b.contacts_word is not null or not b.is_password_proven then s.proven_at end
  from guests_before b where b.id = s.account_id and b.phone is not null and s.typed ->> 'email' is null;
  drop table guests_before;
end $$;
update guest_accounts set is_password_proven = false where is_password_proven and password_hash is null;
