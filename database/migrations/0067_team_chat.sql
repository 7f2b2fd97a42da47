-- Short messages among the staff of a restaurant, by channel.

create table if not exists chat_channels (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (btrim(name) <> ''),
  -- Only those who lead post in `announcements`.
  type text not null default 'team',
  created_at timestamptz not null default now(),
  unique (restaurant_id, id),
  unique (restaurant_id, name)
);

create table if not exists chat_messages (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null,
  channel_id uuid not null,
  sender_id uuid references auth.users on delete set null,
  sender_name text not null,
  sender_role text,
  content text not null check (must(length(content) <= 2000, 'A message has up to 2,000 characters')),
  created_at timestamptz not null default clock_timestamp(),
  foreign key (restaurant_id, channel_id) references chat_channels (restaurant_id, id) on delete cascade
);
create index if not exists chat_messages_channel_idx on chat_messages (channel_id, created_at desc);

select set_restaurant_rules('chat_channels'), set_restaurant_rules('chat_messages');
revoke all on chat_channels, chat_messages from anon, authenticated;
grant select on chat_channels, chat_messages to authenticated;

drop trigger if exists trg_restaurants_chat on restaurants;
drop function if exists give_chat_channels();
create or replace function give_chat_channels(p_restaurant uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  insert into chat_channels (restaurant_id, name, type, created_at)
  values (p_restaurant, 'General', 'team', now()),
    (p_restaurant, 'Announcements', 'announcements', now() + interval '1 millisecond')
  on conflict do nothing
$$;
insert into chat_channels (restaurant_id, name, type, created_at)
select r.id, channel.name, channel.type, now() + channel.later
from restaurants r, (values ('General', 'team', interval '0'), ('Announcements', 'announcements', interval '1 millisecond'))
  as channel (name, type, later)
where not exists (select from chat_channels c where c.restaurant_id = r.id);

create or replace function name_of_person(p_user uuid) returns text
language sql stable security definer set search_path = public, pg_temp as $$
  select coalesce(nullif(btrim(full_name), ''), username) from profiles where id = p_user
$$;

-- The sender is who signed in or took over the terminal by PIN: nobody writes in a colleague's name.
create or replace function send_chat_message(p_channel_id uuid, p_content text) returns chat_messages
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_content text := btrim(coalesce(p_content, ''), E' \t\r\n');
  v_sender constant uuid := person_at_terminal();
  v_channel chat_channels;
  v_role text;
  v_message chat_messages;
begin
  select * into v_channel from chat_channels where id = p_channel_id;
  if not found or v_channel.restaurant_id not in (select my_workplaces()) then
    raise exception 'This channel does not exist' using errcode = 'P0002';
  end if;
  if v_content = '' then raise exception 'Write a message first'; end if;
  v_role := coalesce(case when v_sender = auth.uid() then (membership_in_force(v_channel.restaurant_id)).role
    else (select role from memberships where user_id = v_sender and restaurant_id = v_channel.restaurant_id) end, 'restaurant_admin');
  if v_channel.type = 'announcements'
    and v_role <> all (owner_roles() || 'manager'::text) then
    raise exception 'Only managers and admins can post announcements' using errcode = '42501';
  end if;
  -- A finger that stays on "Send" floods nobody's screen.
  if (select count(*) from chat_messages
      where channel_id = v_channel.id and sender_id = v_sender and is_recent(created_at, '10 seconds')) >= 20 then
    raise exception 'Too many messages at once. Please wait a moment.';
  end if;
  insert into chat_messages (restaurant_id, channel_id, sender_id, sender_name, sender_role, content)
  values (v_channel.restaurant_id, v_channel.id, v_sender,
    coalesce(name_of_person(v_sender), 'Staff'),
    v_role, v_content)
  returning * into v_message;
  return v_message;
end $$;

grant execute on function send_chat_message to authenticated;
