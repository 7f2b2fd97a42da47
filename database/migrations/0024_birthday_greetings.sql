-- Greetings by e-mail to the guests whose birthday it is.

-- Who is greeted today: by the restaurant's business day, and only who agreed to such mail. An address that no mail can
-- go to is left out, or it would stop the others' greetings.
create or replace function birthday_guests(p_restaurant uuid) returns setof customers
language sql stable as $$
  select * from customers
  where restaurant_id = p_restaurant and marketing_opt_in and is_mail_address(email)
    and to_char(birthday, 'MM-DD') = to_char((select restaurant_today(p_restaurant)), 'MM-DD')
$$;

create or replace function count_birthday_guests(p_restaurant_id uuid) returns integer
language sql stable as $$
  select count(*)::integer from birthday_guests(p_restaurant_id)
$$;

-- Greets each guest once, however often the button is pressed.
create or replace function send_birthday_emails(p_restaurant_id uuid) returns jsonb
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_restaurant restaurants;
  v_email jsonb;
  v_guest customers;
  v_occasion text;
  v_gift text;
  v_names jsonb;
  v_tokens jsonb := '[]';
  -- What the shared mail server still takes today; the others are greeted by the next tap.
  v_left integer;
begin
  if not has_restaurant_permission(p_restaurant_id, 'marketing') then
    perform require_permission(p_restaurant_id, 'settings', 'Greeting guests requires the marketing permission');
  end if;
  perform refuse_locked_change(p_restaurant_id, 'marketing.campaigns', 'messages to many guests');
  select * into v_restaurant from restaurants where id = p_restaurant_id;
  v_email := coalesce(v_restaurant.settings -> 'birthday_email', '{}');
  if v_email -> 'enabled' = 'false' then raise exception 'Birthday e-mails are switched off'; end if;

  -- A code that no till takes would be a sad present.
  select code into v_gift from coupons where restaurant_id = p_restaurant_id and active
    and code = upper(btrim(coalesce(v_email ->> 'coupon_code', 'BDAYGIFT')))
    and (valid_from is null or valid_from <= now()) and (valid_to is null or valid_to > now());
  perform pg_advisory_xact_lock(hashtextextended('birthdays ' || p_restaurant_id, 0));
  -- What was queued and not sent soon after waits on a page that fell asleep. It must not go out when that wakes up.
  update outbound_emails set status = 'failed', error = 'Nobody sent it', html_body = null
  where restaurant_id = p_restaurant_id and starts_with(occasion, 'birthday ') and status = 'queued'
    and created_at <= now() - interval '10 minutes';
  if email_mode(v_restaurant.settings -> 'smtp') = 'platform' and not v_restaurant.is_demo then
    v_left := mails_left_today(p_restaurant_id);
    if v_left <= 0 then perform refuse_more_mail(false); end if;
  end if;
  for v_guest in select * from birthday_guests(p_restaurant_id) limit 500 loop
    exit when jsonb_array_length(v_tokens) >= v_left;
    v_occasion := format('birthday %s %s', restaurant_today(p_restaurant_id), v_guest.id);
    continue when exists (select from outbound_emails where restaurant_id = p_restaurant_id and occasion = v_occasion
      and status in ('queued', 'sending', 'sent'));
    perform give_birthday_points(v_guest.id);
    v_names := jsonb_build_object('restaurant_name', v_restaurant.name, 'customer_name', coalesce(nullif(btrim(v_guest.name), ''), 'Guest'));
    v_tokens := v_tokens || (queue_email(p_restaurant_id, v_guest.email,
      fill_text(coalesce(nullif(btrim(v_email ->> 'subject'), ''), 'Happy Birthday from {restaurant_name}!'), v_names),
      replace(escape_html(fill_text(coalesce(nullif(btrim(v_email ->> 'body'), ''), 'Dear {customer_name},

Wishing you a very Happy Birthday from all of us at {restaurant_name}!

Celebrate your special day with us and enjoy a special treat.

Warm regards,
{restaurant_name}'), v_names)), E'\n', '<br>')
      || coalesce('<p>Your gift code: <strong>' || escape_html(v_gift) || '</strong></p>', ''),
      p_occasion => v_occasion) -> 'relay_token');
  end loop;
  return jsonb_build_object('count', jsonb_array_length(v_tokens), 'relay_tokens', v_tokens,
    'provider', email_mode(v_restaurant.settings -> 'smtp'));
end $$;

-- Puts the values in the place of their names in braces.
create or replace function fill_text(p_text text, p_values jsonb) returns text language plpgsql immutable as $$
declare
  v_value record;
begin
  for v_value in select * from jsonb_each_text(p_values) loop
    p_text := replace(p_text, '{' || v_value.key || '}', v_value.value);
  end loop;
  return p_text;
end $$;

grant execute on function birthday_guests, count_birthday_guests, send_birthday_emails to authenticated;
