-- L, M and N of German menus were once taken for Austria's celery, mustard and sesame, and guests who may not eat molluscs were offered
-- mussels. Nobody can tell any more which of the two a dish had: where no other letter proved the menu Austrian, it keeps what
-- it has and names the letter again, so that guests ask. Dishes that nobody has changed since show by their time which menus it
-- was; letters are in use where people pay in euros and francs.
do $$ declare
  v_read_at timestamptz := (select applied_at from _migrations where name = '0162_letters_for_allergens.sql');
begin
  if v_read_at is null or exists (select from _migrations where name = '0225_letters_read_as_austrian.sql') then return; end if;
  with dishes as materialized (
    select m.id, m.allergens, coalesce(above.restaurant_id, m.restaurant_id) as menu, m.updated_at = v_read_at as is_as_read
    from menu_items m join restaurants r on r.id = m.restaurant_id left join menu_items above on above.id = m.hq_item_id
    where r.currency in ('EUR', 'CHF') and m.allergens && '{celery,mustard,sesame,lupin,molluscs,sulphites}'
  ), menus as (
    select menu from dishes where is_as_read group by menu having not bool_or(allergens && '{lupin,molluscs,sulphites}')
  )
  update menu_items m set allergens = m.allergens || array(
    select letter from (values ('celery', 'l'), ('mustard', 'm'), ('sesame', 'n')) as meant (id, letter)
    where id = any (m.allergens) and letter <> all (m.allergens))
  from dishes join menus using (menu)
  where m.id = dishes.id and m.allergens && '{celery,mustard,sesame}';
end $$;
