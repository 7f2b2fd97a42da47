-- The guests as the marketing sees them: in segments, with a search, and counted.

create or replace function customer_segment(p_restaurant uuid, p_segment text default 'all', p_search text default '')
returns setof customers language sql stable as $$
  select c.*
  from customers c
  cross join (select restaurant_today(p_restaurant) as today, lower(btrim(left(coalesce(p_search, ''), 100))) as words) asked
  where c.restaurant_id = p_restaurant
    and (words = '' or strpos(lower(c.name), words) > 0
      or strpos(regexp_replace(c.phone, '\s', '', 'g'), regexp_replace(words, '\s', '', 'g')) > 0
      or c.phone_key = (select phone_key_at(left(p_search, 100), restaurant_phone_home(p_restaurant))))
    and case p_segment
      when 'birthday_today' then to_char(c.birthday, 'MM-DD') = to_char(today, 'MM-DD')
      when 'birthday' then to_char(c.birthday, 'MM') = to_char(today, 'MM')
      when 'lapsed' then c.last_visit_at < now() - interval '30 days'
      when 'new' then c.visits = 0
      -- A tenth of all guests, whatever is searched for.
      when 'top' then c.lifetime_spend > 0 and c.id in (
        select id from customers where restaurant_id = p_restaurant
        order by lifetime_spend desc, last_visit_at desc nulls last, id
        limit (select greatest(1, ceil(count(*) / 10.0)) from customers where restaurant_id = p_restaurant))
      else true
    end
  order by c.last_visit_at desc nulls last, c.id
$$;

create or replace function customer_figures(p_restaurant uuid)
returns table (total integer, birthdays_today integer, birthdays_this_month integer, greetable integer, birthday_names text[])
language sql stable as $$
  select count(id)::integer, (count(*) filter (where is_today))::integer,
    (count(*) filter (where to_char(birthday, 'MM') = to_char(today, 'MM')))::integer,
    count_birthday_guests(p_restaurant),
    coalesce((array_agg(name order by name) filter (where is_today))[1:20], '{}')
  -- Looked at once: not anew for each guest.
  from (select restaurant_today(p_restaurant) as today offset 0) clock
  left join customers on restaurant_id = p_restaurant
  cross join lateral (select coalesce(to_char(birthday, 'MM-DD') = to_char(today, 'MM-DD'), false) as is_today) birthdays
$$;

grant execute on function customer_segment, customer_figures to authenticated;
