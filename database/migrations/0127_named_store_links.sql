-- Stores kept the link of the name that their restaurant had before its owner gave it one: flyers said "my-restaurant".
do $$ begin
  if exists (select from pg_attribute where attrelid = 'online_store_slugs'::regclass and attname = 'is_chosen') then return; end if;
  alter table online_store_slugs add column is_chosen boolean not null default false;
  -- The first one came with the restaurant, and all others were asked for.
  update online_store_slugs s set is_chosen = true
  where exists (select from online_store_slugs where restaurant_id = s.restaurant_id and created_at < s.created_at);
  perform name_store_link(r) from restaurants r;
end $$;
