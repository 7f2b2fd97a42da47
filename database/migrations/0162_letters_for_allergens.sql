-- Austrian menus name allergens by the letters of their law, and files brought those in as they stood. A menu that also has others
-- counts in a way of its own, and guests are told to ask. Once: what a letter of a later file means, its review has asked.
do $$ begin
  if exists (select from _migrations where name = '0162_letters_for_allergens.sql') then return; end if;
  update menu_items m set allergens = array(
    select distinct ('{"a": "gluten", "b": "shellfish", "c": "eggs", "d": "fish", "e": "peanuts", "f": "soy", "g": "dairy", "h": "nuts",
      "l": "celery", "m": "mustard", "n": "sesame", "o": "sulphites", "p": "lupin", "r": "molluscs"}'::jsonb) ->> letter
    from unnest(m.allergens) as letter order by 1)
  where m.allergens <> '{}' and m.allergens <@ string_to_array('a,b,c,d,e,f,g,h,l,m,n,o,p,r', ',')
    and restaurant_id not in (select restaurant_id from menu_items where allergens && string_to_array('i,j,k,q,s,t,u,v,w,x,y,z', ','));
end $$;
