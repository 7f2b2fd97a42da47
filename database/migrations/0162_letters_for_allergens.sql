-- Menus of Germany and Austria name allergens by letters, and files brought those in as they stood. A to H mean the same in both.
-- Of the others, I, J and K are only on German menus, and O, P and R only on Austrian ones: without any of them L, M and N stay, and
-- guests are told to ask, as they are where a menu has letters of both countries or of neither. An outlet's dishes from its head
-- office follow the menu there. Once: what a letter of a later file means, its review has asked.
do $$ declare
  v_is_first boolean := not exists (select from _migrations where name = '0162_letters_for_allergens.sql');
begin
  -- German menus were left out at first.
  if not v_is_first and exists (select from _migrations where name = '0225_letters_read_as_austrian.sql') then return; end if;
  with dishes as materialized (
    select m.id, m.allergens, coalesce(above.restaurant_id, m.restaurant_id) as menu
    from menu_items m left join menu_items above on above.id = m.hq_item_id
    where m.allergens <> '{}'
  ), menus as (
    select menu, bool_or(letter ~ '^[ijk]$') as is_german, bool_or(letter ~ '^[opr]$') as is_austrian, bool_or(letter ~ '^[qs-z]$') as is_other
    from dishes, unnest(allergens) as word, regexp_split_to_table(lower(word), '[\s().,;/+0-9]+') as letter
    group by menu
  ), known as (
    select menu, '{"a": "gluten", "b": "shellfish", "c": "eggs", "d": "fish", "e": "peanuts", "f": "soy", "g": "dairy", "h": "nuts"}'::jsonb
      || case when is_german then '{"i": "celery", "j": "mustard", "k": "sesame", "l": "sulphites", "m": "lupin", "n": "molluscs"}'
        when is_austrian then '{"l": "celery", "m": "mustard", "n": "sesame", "o": "sulphites", "p": "lupin", "r": "molluscs"}'
        else '{}' end::jsonb as ids
    from menus where not is_other and not (is_german and is_austrian) and (is_german or v_is_first)
  )
  update menu_items m set allergens = array(select distinct coalesce(ids ->> letter, letter) from unnest(m.allergens) as letter order by 1)
  from dishes join known using (menu)
  where m.id = dishes.id and m.allergens <@ string_to_array('a,b,c,d,e,f,g,h,i,j,k,l,m,n,o,p,r', ',') and ids ?| m.allergens;
end $$;
