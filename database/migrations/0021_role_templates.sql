-- What each role of staff may do at one restaurant, where it differs from the defaults.

create or replace function guard_role_templates() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform refuse_locked_change(coalesce(new.restaurant_id, old.restaurant_id), 'team.roles', 'the permissions of roles');
  if tg_op <> 'DELETE' then new.updated_at := now(); end if;
  return coalesce(new, old);
end $$;
create or replace trigger trg_role_templates_locked before insert or update or delete on restaurant_role_templates
  for each row execute function guard_role_templates();

-- Whoever changes a role gives it no more than he has, or than it has by default; his own gets nothing new from him.
create or replace function require_template_right(p_restaurant uuid, p_role text, p_permissions text[]) returns void
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  perform require_own_permissions(p_restaurant, array(
    select unnest(role_permissions(p_role, p_permissions, '{}'))
    except select unnest(permissions_at(p_restaurant, p_role))
    except select unnest(default_role_permissions(p_role)) where p_role not in ((membership_in_force(p_restaurant)).role, (membership_of(person_at_terminal(), p_restaurant)).role)));
end $$;

drop function if exists save_restaurant_role_template(uuid, text, text[]);
create or replace function save_restaurant_role_template(p_restaurant_id uuid, p_role text, p_permissions text[], p_shown jsonb default null)
returns void language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_unknown text;
begin
  perform require_permission(p_restaurant_id, 'settings', 'Changing what roles may do requires the settings permission');
  if p_role is null or p_role <> all (staff_roles()) or p_role = any (owner_roles()) then
    raise exception 'The permissions of this role are fixed';
  end if;
  p_permissions := ticked(p_permissions, p_shown, coalesce((
    select nullif(permissions, '{}') from restaurant_role_templates where restaurant_id = p_restaurant_id and role = p_role for update
  ), default_role_permissions(p_role)));
  -- An owner has every key of the catalogue, and nobody gets more than that.
  select key into v_unknown from unnest(coalesce(p_permissions, '{}')) key
  where key is null or key <> all (default_role_permissions('restaurant_admin'));
  if found then raise exception 'There is no permission “%”', v_unknown; end if;

  perform require_template_right(p_restaurant_id, p_role, p_permissions);
  insert into restaurant_role_templates (restaurant_id, role, permissions)
  values (p_restaurant_id, p_role, array(select distinct unnest(coalesce(p_permissions, '{}'))))
  on conflict (restaurant_id, role) do update set permissions = excluded.permissions;
  perform write_audit(p_restaurant_id, 'role_template.save', 'restaurant', p_restaurant_id, null,
    jsonb_build_object('role', p_role, 'permissions', p_permissions));
end $$;

-- The role goes back to the defaults.
create or replace function reset_restaurant_role_template(p_restaurant_id uuid, p_role text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant_id, 'settings', 'Changing what roles may do requires the settings permission');
  perform require_template_right(p_restaurant_id, p_role, '{}');
  delete from restaurant_role_templates where restaurant_id = p_restaurant_id and role = p_role;
  perform write_audit(p_restaurant_id, 'role_template.reset', 'restaurant', p_restaurant_id, null,
    jsonb_build_object('role', p_role));
end $$;

grant execute on function save_restaurant_role_template, reset_restaurant_role_template to authenticated;
