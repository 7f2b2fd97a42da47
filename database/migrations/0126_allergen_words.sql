-- Files brought in allergens as people write them. Guests hide "gluten", and were offered the dishes with "wheat".
do $$ declare
  v_ids jsonb := (
    select jsonb_object_agg(word, id)
    from (values
      ('gluten', 'wheat,wheats,gluten / wheat,ग्लूटेन,गेहूँ,गेहूं,글루텐,밀'),
      ('dairy', 'milk,milks,dairy / milk,डेयरी,दूध,유제품,우유'),
      ('eggs', 'egg,अंडा,अंडे,달걀,계란'),
      ('nuts', 'nut,tree nut,tree nuts,मेवा,मेवे,견과,견과류'),
      ('peanuts', 'peanut,मूँगफली,मूंगफली,땅콩'),
      ('soy', 'soya,soy / soya,सोया,대두'),
      ('fish', 'मछली,मछलियाँ,생선'),
      ('shellfish', 'crustacean,crustaceans,shellfish / crustaceans,झींगा,झींगे,केकड़ा,केकड़े,갑각류'),
      ('sesame', 'तिल,참깨'),
      ('mustard', 'सरसों,겨자'),
      ('celery', 'सेलरी,셀러리'),
      ('lupin', 'lupins,ल्यूपिन,루핀'),
      ('molluscs', 'mollusc,mollusk,mollusks,सीपी,घोंघा,घोंघे,연체동물'),
      ('sulphites', 'sulphite,sulfite,sulfites,सल्फ़ाइट,아황산염')
    ) as known (id, words), unnest(string_to_array(words, ',')) as word);
begin
  update menu_items i
  set allergens = array(
    select coalesce(v_ids ->> lower(btrim(word)), word)
    from unnest(i.allergens) with ordinality as named (word, place)
    group by 1 order by min(place))
  where exists (select from unnest(i.allergens) as word where v_ids ? lower(btrim(word)));
end $$;
