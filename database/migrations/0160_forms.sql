-- A form shows a whole record and writes it back, also what nobody touched in it. Of that, nothing may replace what a
-- colleague has saved since the form was opened.

-- The lines of a list, each named by what it was in `p_shown`: the one with its id or its text, or else, of records without an id,
-- the one that stood in its place.
create or replace function lines_since(p_list jsonb, p_shown jsonb) returns table (name jsonb, place bigint, was bigint, line jsonb)
language sql immutable as $$
  with lines as (
    select is_shown, value, place, coalesce(value -> 'id', value) as text,
      row_number() over (partition by is_shown, coalesce(value -> 'id', value) order by place) as nth
    from (select false as is_shown, value, place from jsonb_array_elements(p_list) with ordinality list (value, place)
      union all select true, value, place from jsonb_array_elements(p_shown) with ordinality list (value, place)) both_lists
  ), known as (
    select l.*, s.place as was from lines l left join lines s on s.is_shown and (s.text, s.nth) = (l.text, l.nth) where not l.is_shown
  ), written_anew as (
    select place from lines where is_shown and value ->> 'id' is null and place not in (select was from known where was is not null)
  )
  select case when coalesce(k.was, w.place) is null then jsonb_build_array(k.nth, k.text) else to_jsonb(coalesce(k.was, w.place)) end,
    k.place, coalesce(k.was, w.place), k.value
  from known k left join written_anew w
    on k.was is null and w.place = k.place and jsonb_typeof(k.value) = 'object' and k.value ->> 'id' is null
$$;

-- Of the lines of a list, what a form showed of them. Stored ones have more, as their place.
create or replace function shown_part(p_list jsonb, p_shown jsonb) returns jsonb language sql immutable as $$
  with fields as (
    select jsonb_object_agg(key, null) as keys from jsonb_array_elements(p_shown) line
    cross join lateral jsonb_object_keys(case jsonb_typeof(line) when 'object' then line else '{}' end) key
  )
  select coalesce(jsonb_agg(case jsonb_typeof(line) when 'object' then (
    select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(line) where keys ? key) else line end order by place), '[]')
  from fields, jsonb_array_elements(p_list) with ordinality list (line, place)
$$;

-- A stored list in the words of a form, which says "" for nothing and false where nobody has answered yet.
create or replace function in_words_of_form(p_stored jsonb, p_opened jsonb, p_shown jsonb) returns jsonb language sql immutable as $$
  select coalesce(jsonb_agg(case when jsonb_typeof(t.line) <> 'object' or o.was is null then t.line else (
    select jsonb_object_agg(key, coalesce(case when t.line -> key is not distinct from o.line -> key then s.line -> key end, t.line -> key))
    from jsonb_object_keys(s.line || t.line) key where t.line ? key or not o.line ? key) end order by t.place), '[]')
  from lines_since(p_stored, p_opened) t left join lines_since(p_opened, p_shown) o on o.place = t.was
  cross join lateral (select p_shown -> (o.was - 1)::integer as line) s
$$;

-- Of a list that a colleague has changed, too, each line is a field of its own: what was added, changed or taken away here is so in
-- his list. The order is his unless it was changed here.
drop function if exists merged_list(jsonb, jsonb, jsonb);
create or replace function merged_list(p_new jsonb, p_shown jsonb, p_opened jsonb, p_stored jsonb) returns jsonb
language plpgsql immutable as $$
declare
  v_opened constant jsonb := shown_part(p_opened, p_new || p_shown);
  v_stored constant jsonb := in_words_of_form(shown_part(p_stored, p_new || p_shown), v_opened, p_shown);
begin
  return (
    with mine as (select * from lines_since(p_new, p_shown)), theirs as (
      select t.name, t.place, t.was, p_stored -> (t.place - 1)::integer as line, p_opened -> (o.place - 1)::integer as opened,
        t.line is distinct from p_shown -> (t.was - 1)::integer as is_touched
      from lines_since(v_stored, p_shown) t left join lines_since(v_opened, p_shown) o using (was)
    ),
    moved as (select exists (
      select from (select was < lag(was) over (order by place) as is_back from mine where was is not null) kept where is_back) as here),
    merged as (
      select case when moved.here then m.place else t.place end as place, case when moved.here then t.place else m.place end as elsewhere,
        case when m.line is null then t.line when t.line is null then m.line
          when m.line ->> 'id' is not null then merged_form(m.line, s.line, t.opened, t.line)
          when m.line = s.line then t.line else m.line end as line
      from mine m full join theirs t using (name)
      left join jsonb_array_elements(p_shown) with ordinality s (line, place) on s.place = coalesce(m.was, t.was)
      cross join moved
      -- Taken away by one of them, and untouched by the other.
      where (m.line is not null or t.is_touched) and (t.line is not null or m.line is distinct from s.line)
    ), beside as (
      -- What only one of them has stands behind the same line as there, at the end or on top, as in a diary.
      select line, place, elsewhere, max(elsewhere) filter (where place is not null) over (order by elsewhere) as behind,
        max(elsewhere) filter (where place is not null) over () as last
      from merged
    )
    select coalesce(jsonb_agg(b.line order by case when b.place is not null then b.place
      when b.elsewhere > b.last or b.last is null then 'infinity'::float else coalesce(other.place, 0) end, b.place is null, b.elsewhere), '[]')
    from beside b left join beside other on b.place is null and other.place is not null and other.elsewhere = b.behind);
end $$;

-- What is to be stored, of what a form writes (`p_new`), what it would have written untouched (`p_shown`), and the record as it
-- was then (`p_opened`) and is now.
create or replace function merged_form(p_new jsonb, p_shown jsonb, p_opened jsonb, p_stored jsonb) returns jsonb
language plpgsql immutable as $$
declare
  v_shown constant jsonb := case jsonb_typeof(p_shown) when 'object' then p_shown else '{}' end;
begin
  if jsonb_typeof(p_new) = 'object' and jsonb_typeof(p_stored) = 'object' then
    return (
      select coalesce(jsonb_object_agg(key, value), '{}') from (
        -- What was there and isn't written any more has been removed.
        select key, value from jsonb_each(p_stored) where not p_new ? key and not v_shown ? key
        union all
        select key, merged_form(value, p_shown -> key, p_opened -> key, p_stored -> key) from jsonb_each(p_new)
      ) merged (key, value));
  end if;
  if jsonb_typeof(p_new) = 'array' and jsonb_typeof(p_shown) = 'array' and jsonb_typeof(p_stored) = 'array'
    and p_new <> p_shown and p_stored is distinct from p_opened then
    return merged_list(p_new, p_shown, case jsonb_typeof(p_opened) when 'array' then p_opened else p_shown end, p_stored);
  end if;
  return case when p_new is distinct from p_shown
    or nullif(p_stored, 'null') is not distinct from nullif(p_opened, 'null') then p_new else p_stored end;
end $$;

-- The same for functions that write a form by rules of their own: the record as the form leaves it. Old pages don't tell what they
-- showed (`p_shown`), and mean all of it. So does the first form of a record that isn't there yet.
create or replace function with_form(p_stored anyelement, p_new jsonb, p_shown jsonb) returns anyelement language sql stable as $$
  select case when p_shown is null or p_stored is null then typed else jsonb_populate_record(p_stored,
    merged_form(to_jsonb(typed), to_jsonb(shown), to_jsonb(shown), to_jsonb(p_stored))) end
  from jsonb_populate_record(p_stored, p_new) typed, jsonb_populate_record(p_stored, p_shown) shown
$$;

-- Of boxes to tick, each is a field of its own. Who sends none at all leaves them as they are.
create or replace function ticked(p_new text[], p_shown jsonb, p_stored text[]) returns text[] language sql immutable as $$
  select case when p_new is null or p_shown is null then p_new else array(
    select box from unnest(p_new) box
    where box in (select unnest(p_stored)) or box not in (select jsonb_array_elements_text(p_shown))
    union select box from unnest(p_stored) box where box not in (select jsonb_array_elements_text(p_shown))) end
$$;

-- Writes a form with the rights of whoever sends it. Answers whether there is a record that he may change. `p_together` lists
-- columns that mean nothing without the first of them, as amounts without their unit.
drop function if exists save_form(text, jsonb, jsonb, jsonb, jsonb, boolean);
create or replace function save_form(p_table text, p_key jsonb, p_new jsonb, p_shown jsonb, p_opened jsonb, p_adds boolean default false,
  p_together jsonb default '[]') returns boolean language plpgsql set search_path = public, pg_temp as $$
declare
  v_table text := (select format('%I', relname) from pg_class
    where relname = p_table and relnamespace = 'public'::regnamespace and relkind = 'r');
  v_where text := (select string_agg(format('%1$I = (jsonb_populate_record(null::%2$s, $1)).%1$I', key, v_table), ' and ')
    from jsonb_object_keys(p_key) key);
  v_columns text := (select string_agg(format('%I', key), ', ') from jsonb_object_keys(p_new) key);
  v_stored jsonb;
  v_touched text[];
  v_changed jsonb;
  v_rows integer;
begin
  -- A form shows one record. A key that fits many would write one text into all of them.
  if v_table is null or v_where is null or v_columns is null or not exists (
    select from pg_index i where indrelid = format('public.%s', v_table)::regclass and indisunique and indpred is null
      and 0 <> all (indkey::int2[]) and p_key ?& array(
        select attname::text from pg_attribute where attrelid = i.indrelid and attnum = any (i.indkey::int2[]))) then
    raise exception 'This form can''t be saved';
  end if;
  loop
    execute format('select to_jsonb(stored) from (select %s from %s where %s for update) stored', v_columns, v_table, v_where)
      into v_stored using p_key;
    exit when v_stored is not null;
    if not p_adds then return false; end if;
    execute format('insert into %1$s (%2$s) select %2$s from jsonb_populate_record(null::%1$s, $1) on conflict do nothing', v_table,
      (select string_agg(format('%I', key), ', ') from jsonb_object_keys(p_key || p_new) key)) using p_key || p_new;
    get diagnostics v_rows = row_count;
    if v_rows > 0 then return true; end if;
    -- A colleague has added it this very moment, or it is there and not his to change.
    p_adds := false;
  end loop;

  -- Where the unit has changed, here or meanwhile, whoever changes one amount says all of them anew.
  v_touched := array(select key from jsonb_each(p_new) where value is distinct from p_shown -> key);
  select p_shown - coalesce(array_agg(name), '{}') into p_shown
  from (select array(select jsonb_array_elements_text(value)) as columns from jsonb_array_elements(p_together)) groups
  cross join unnest(columns) name
  where columns[1] = any (v_touched)
    or (columns && v_touched and v_stored -> columns[1] is distinct from p_opened -> columns[1]);

  -- What was said here is written also where it is stored already: a printer that is connected again comes back to the kitchen.
  select jsonb_object_agg(key, value) into v_changed from jsonb_each(merged_form(p_new, p_shown, p_opened, v_stored))
  where value is distinct from v_stored -> key or key = any (v_touched);
  if v_changed is null then return true; end if;
  select string_agg(format('%I', key), ', ') into v_columns from jsonb_object_keys(v_changed) key;
  execute format('update %1$s set (%2$s) = (select %2$s from jsonb_populate_record(null::%1$s, $2)) where %3$s', v_table, v_columns, v_where)
    using p_key, v_changed;
  get diagnostics v_rows = row_count;
  return v_rows > 0;
end $$;
grant execute on function lines_since, shown_part, in_words_of_form, merged_list, merged_form, with_form, save_form to authenticated;
