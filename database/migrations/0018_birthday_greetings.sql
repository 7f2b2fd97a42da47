-- Greetings by e-mail to the guests whose birthday it is.

-- Who is greeted today: by the restaurant's business day, and only who agreed to such mail.
create or replace function birthday_guests(p_restaurant uuid) returns setof customers
language sql stable as $$
  select * from customers
  where restaurant_id = p_restaurant and marketing_opt_in and btrim(email) <> ''
    and to_char(birthday, 'MM-DD') = to_char(restaurant_today(p_restaurant), 'MM-DD')
$$;

create or replace function count_birthday_guests(p_restaurant_id uuid) returns integer
language sql stable as $$
  select count(*)::integer from birthday_guests(p_restaurant_id)
$$;

create or replace function send_birthday_emails(p_restaurant_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_permission(p_restaurant_id, 'marketing') then
    perform require_permission(p_restaurant_id, 'settings', 'Greeting guests requires the marketing permission');
  end if;
  if exists (
    select from restaurants where id = p_restaurant_id and settings #> '{birthday_email,enabled}' = 'false') then
    raise exception 'Birthday e-mails are switched off';
  end if;
  if exists (select from birthday_guests(p_restaurant_id)) then
    raise exception 'E-mail isn''t set up yet, so nobody was written to';
  end if;
  return jsonb_build_object('count', 0, 'relay_tokens', '[]'::jsonb);
end $$;

revoke execute on function birthday_guests, count_birthday_guests, send_birthday_emails from public, anon;
grant execute on function birthday_guests, count_birthday_guests, send_birthday_emails to authenticated;
