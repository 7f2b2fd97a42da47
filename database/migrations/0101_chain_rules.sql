-- What a head office's rules need to be felt at its outlets.

-- Outlets of older databases take over what was closed to them, once.
update restaurants set hq_policy = hq_policy
where parent_franchise_id is not null and not coalesce(franchise_policies, '{}') ? '_hq_currency';

-- A category of the head office's menu keeps its tie when it is renamed there, and when it is deleted: then the next push
-- takes it away. Those of older databases are found by their names, once: later an outlet may call one of its own the same.
do $$ begin
  if exists (select from pg_attribute where attrelid = 'menu_categories'::regclass and attname = 'hq_category_id') then return; end if;
  alter table menu_categories add column hq_category_id uuid;
  execute 'update menu_categories own set hq_category_id = c.id
    from restaurants o, menu_categories c
    where o.id = own.restaurant_id and c.restaurant_id = o.parent_franchise_id and lower(c.name) = lower(own.name)
      and c.id = (select min(same.id::text)::uuid from menu_categories same
        where same.restaurant_id = c.restaurant_id and lower(same.name) = lower(c.name))
      and own.id = (select min(same.id::text)::uuid from menu_categories same
        where same.restaurant_id = own.restaurant_id and lower(same.name) = lower(own.name))';
end $$;
create unique index if not exists menu_categories_hq_idx on menu_categories (hq_category_id, restaurant_id)
  where hq_category_id is not null;
