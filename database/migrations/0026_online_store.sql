-- The link under which a restaurant's own online store is found.

-- Every link that a store has ever had: printed codes and orders on their way still lead through the
-- old ones, so no other restaurant ever gets them.
create table if not exists online_store_slugs (
  slug text primary key check (must(slug ~ '^[a-z0-9]+(-[a-z0-9]+)*$' and length(slug) <= 60,
    'A store''s link has up to 60 characters')),
  restaurant_id uuid not null references restaurants on delete cascade,
  created_at timestamptz not null default now()
);
create index if not exists online_store_slugs_restaurant_idx on online_store_slugs (restaurant_id);
alter table online_store_slugs enable row level security;
revoke all on online_store_slugs from anon, authenticated;

create or replace function store_slug(p_text text) returns text language sql immutable as $$
  select btrim(regexp_replace(lower(coalesce(p_text, '') collate "C"), '[^a-z0-9]+', '-', 'g'), '-')
$$;

create or replace function random_slug(p_length integer) returns text language sql volatile as $$
  select left(replace(gen_random_uuid()::text, '-', ''), p_length)
$$;

-- Whether the link is this restaurant's now.
create or replace function take_store_slug(p_restaurant uuid, p_slug text) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  insert into online_store_slugs (slug, restaurant_id) values (p_slug, p_restaurant) on conflict do nothing;
  if not exists (select from online_store_slugs where slug = p_slug and restaurant_id = p_restaurant) then
    return false;
  end if;
  update restaurants set online_store_slug = p_slug where id = p_restaurant;
  return true;
end $$;

-- Until somebody chooses one, a store's link follows its restaurant's name.
create or replace function name_store_link(p_restaurant restaurants) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_slug text := coalesce(nullif(rtrim(left(store_slug(p_restaurant.name), 50), '-'), ''), 'store');
  v_own text;
begin
  if exists (select from online_store_slugs where slug = p_restaurant.online_store_slug and is_chosen) then return; end if;
  if take_store_slug(p_restaurant.id, v_slug) then return; end if;
  -- Another one has that name. Who gets his old name back gets his old link, too.
  select slug into v_own from online_store_slugs
  where restaurant_id = p_restaurant.id and slug ~ ('^' || v_slug || '-[0-9a-f]{8}$') limit 1;
  perform take_store_slug(p_restaurant.id, coalesce(v_own, v_slug || '-' || random_slug(8)));
end $$;

drop trigger if exists trg_restaurants_store_slug on restaurants;
drop trigger if exists trg_restaurants_renamed_store on restaurants;
drop function if exists give_store_slug();
drop trigger if exists trg_restaurants_direct_store_slug on restaurants;
drop function if exists refuse_direct_store_slug();

-- Without a wish, the link becomes one that nobody guesses.
create or replace function rotate_online_store_slug(p_restaurant_id uuid, p_custom_slug text default null) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_slug text := case when coalesce(btrim(p_custom_slug), '') = '' then random_slug(12) else store_slug(p_custom_slug) end;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Changing the store''s link requires the settings permission');
  if v_slug = '' then raise exception 'A store''s link needs letters from a to z or digits'; end if;
  if not take_store_slug(p_restaurant_id, v_slug) then
    raise exception 'The link “%” is taken. Choose another one.', v_slug;
  end if;
  update online_store_slugs set is_chosen = true where slug = v_slug;
  perform write_audit(p_restaurant_id, 'online_store.link', 'restaurant', p_restaurant_id, null,
    jsonb_build_object('slug', v_slug));
  return v_slug;
end $$;

grant execute on function rotate_online_store_slug to authenticated;
