-- A form shows a whole record and writes it back, also what nobody touched in it. Of that, nothing may replace what a
-- colleague has saved since the form was opened.

-- Of a list that a colleague has changed, too: what was only added here is added to his, and what was only taken away is taken
-- from it. Any other change says the whole list anew, for its lines may hang together.
create or replace function merged_list(p_new jsonb, p_shown jsonb, p_stored jsonb) returns jsonb language plpgsql immutable as $$
declare
  v_added constant jsonb[] := array(
    select value from jsonb_array_elements(p_new) with ordinality line (value, place)
    where value not in (select jsonb_array_elements(p_shown)) order by place);
  v_taken constant jsonb[] := array(
    select value from jsonb_array_elements(p_shown) where value not in (select jsonb_array_elements(p_new)));
begin
  if v_added <> '{}' and v_taken <> '{}'
    or jsonb_array_length(p_new) <> jsonb_array_length(p_shown) + cardinality(v_added) - cardinality(v_taken) then
    return p_new;
  end if;
  return (
    select coalesce(jsonb_agg(value order by side, place), '[]') from (
      select value, 0 as side, place from jsonb_array_elements(p_stored) with ordinality line (value, place)
      where value not in (select unnest(v_taken))
      union all
      -- A diary has its newest line on top.
      select value, case when p_new -> 0 = v_added[1] then -1 else 1 end, place from unnest(v_added) with ordinality line (value, place)
      where value not in (select jsonb_array_elements(p_stored))
    ) lines);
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
    return merged_list(p_new, p_shown, p_stored);
  end if;
  return case when p_new is distinct from p_shown
    or nullif(p_stored, 'null') is not distinct from nullif(p_opened, 'null') then p_new else p_stored end;
end $$;

-- The same for functions that write a form by rules of their own: the record as the form leaves it. Old pages don't tell what they
-- showed (`p_shown`), and mean all of it.
create or replace function with_form(p_stored anyelement, p_new jsonb, p_shown jsonb) returns anyelement language sql stable as $$
  select case when p_shown is null then typed else jsonb_populate_record(p_stored,
    merged_form(to_jsonb(typed), to_jsonb(shown), to_jsonb(shown), to_jsonb(p_stored))) end
  from jsonb_populate_record(p_stored, p_new) typed, jsonb_populate_record(p_stored, p_shown) shown
$$;

-- Of boxes to tick, each is a field of its own.
create or replace function ticked(p_new text[], p_shown jsonb, p_stored text[]) returns text[] language sql immutable as $$
  select case when p_shown is null then p_new else array(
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

  select jsonb_object_agg(key, value) into v_changed from jsonb_each(merged_form(p_new, p_shown, p_opened, v_stored))
  where value is distinct from v_stored -> key;
  if v_changed is null then return true; end if;
  select string_agg(format('%I', key), ', ') into v_columns from jsonb_object_keys(v_changed) key;
  execute format('update %1$s set (%2$s) = (select %2$s from jsonb_populate_record(null::%1$s, $2)) where %3$s', v_table, v_columns, v_where)
    using p_key, v_changed;
  get diagnostics v_rows = row_count;
  return v_rows > 0;
end $$;
grant execute on function merged_list, merged_form, with_form, save_form to authenticated;
