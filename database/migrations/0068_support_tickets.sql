-- What staff report to the platform's support, and the answers. The tables are written directly; triggers hold ids,
-- roles and places to what the caller may claim, and keep numbers and times.

-- Pictures come from anybody and open at a platform administrator: addresses of pictures only, never of a script.
create or replace function are_pictures(p_attachments jsonb) returns boolean language sql immutable as $$
  select jsonb_typeof(p_attachments) = 'array' and jsonb_array_length(p_attachments) <= 20 and not exists (
    select from jsonb_array_elements(case when jsonb_typeof(p_attachments) = 'array' then p_attachments else '[]' end) picture,
      lateral (values (picture ->> 'url'), (picture ->> 'data_url')) as address (text)
    where jsonb_typeof(picture) <> 'object'
      or address.text !~* '^(https?://[^\s"<>]+|data:image/(png|jpe?g|webp|gif);base64,[a-z0-9+/=]*)$')
$$;

create table if not exists support_tickets (
  id uuid primary key default gen_random_uuid(),
  ticket_number text not null unique default '',
  reporter_id uuid references auth.users on delete set null,
  reporter_name text not null default 'User',
  reporter_email text,
  reporter_role text,
  restaurant_id uuid references restaurants on delete set null,
  restaurant_name text,
  category text not null default 'bug' check (category in ('bug', 'ui_ux', 'orders_pos', 'payments_billing',
    'printer_hardware', 'performance', 'account_access', 'feature_request', 'other')),
  priority text not null default 'normal' check (priority in ('low', 'normal', 'high', 'urgent')),
  status text not null default 'open' check (status in ('open', 'in_progress', 'waiting_on_user', 'resolved', 'closed')),
  subject text not null check (must(length(btrim(subject)) >= 2, 'Please enter a short subject describing the issue')),
  description text not null default '' check (must(length(description) <= 20000, 'The description is too long')),
  page_url text,
  attachments jsonb not null default '[]' check (must(are_pictures(attachments), 'Only pictures can be attached')),
  trace_context jsonb not null default '{}',
  assigned_to uuid references auth.users on delete set null,
  assigned_name text,
  feedback_requested boolean not null default false,
  feedback_requested_at timestamptz,
  feedback_requested_by uuid references auth.users on delete set null,
  feedback_rating integer check (feedback_rating between 1 and 5),
  feedback_comment text,
  feedback_submitted_at timestamptz,
  resolved_at timestamptz,
  closed_at timestamptz,
  closed_by uuid references auth.users on delete set null,
  last_activity_at timestamptz not null default now(),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  check (must(length(attachments::text) + length(trace_context::text) < 8000000, 'These pictures are too large together'))
);
-- Who wrote it, where a colleague had taken over the reporter's terminal: only his own are there for him.
alter table support_tickets add column if not exists person_id uuid references auth.users on delete set null;
create index if not exists support_tickets_activity_idx on support_tickets (last_activity_at desc);
create index if not exists support_tickets_reporter_idx on support_tickets (reporter_id);
create index if not exists support_tickets_restaurant_idx on support_tickets (restaurant_id);

create table if not exists support_ticket_messages (
  id uuid primary key default gen_random_uuid(),
  ticket_id uuid not null references support_tickets on delete cascade,
  author_id uuid references auth.users on delete set null,
  author_name text not null default 'User',
  author_role text not null default 'user' check (author_role in ('user', 'support_admin', 'venue_admin')),
  kind text not null default 'comment' check (kind in ('comment', 'status_change', 'feedback_request', 'feedback_submitted')),
  is_internal boolean not null default false,
  body text not null check (must(length(body) between 1 and 20000, 'Write a comment of up to 20,000 characters')),
  attachments jsonb not null default '[]' check (must(are_pictures(attachments), 'Only pictures can be attached')),
  meta jsonb not null default '{}',
  created_at timestamptz not null default clock_timestamp(),
  check (must(length(attachments::text) + length(meta::text) < 8000000, 'These pictures are too large together'))
);
create index if not exists support_ticket_messages_ticket_idx on support_ticket_messages (ticket_id, created_at);

-- Whoever answers: the platform, and those who lead the restaurant that the ticket is about.
create or replace function my_venues_to_support() returns setof uuid
language plpgsql stable security definer set search_path = public, pg_temp rows 5 as $$
begin
  return query select id from my_restaurants() id where (select is_platform_admin()) or has_restaurant_role(id, array['restaurant_admin', 'manager']);
end $$;

alter table support_tickets enable row level security;
drop policy if exists support_tickets_select on support_tickets;
create policy support_tickets_select on support_tickets for select to authenticated
  using ((select is_platform_admin()) or restaurant_id in (select my_venues_to_support())
    or (reporter_id = (select own_id())
      and (restaurant_id in (select my_restaurants()) or is_open_to_password(restaurant_id)))
    or (reporter_id = (select auth.uid()) and person_id = (select reader_id())));
drop policy if exists support_tickets_insert on support_tickets;
create policy support_tickets_insert on support_tickets for insert to authenticated
  with check (reporter_id = (select auth.uid()));
drop policy if exists support_tickets_update on support_tickets;
create policy support_tickets_update on support_tickets for update to authenticated
  using ((select is_platform_admin()) or restaurant_id in (select my_venues_to_support())
    or (reporter_id = (select own_id())
      and (restaurant_id in (select my_restaurants()) or is_open_to_password(restaurant_id)))
    or (reporter_id = (select auth.uid()) and person_id = (select reader_id())));

alter table support_ticket_messages enable row level security;
drop policy if exists support_ticket_messages_select on support_ticket_messages;
create policy support_ticket_messages_select on support_ticket_messages for select to authenticated
  using ((not is_internal or (select is_platform_admin())) and ticket_id in (select id from support_tickets));
drop policy if exists support_ticket_messages_insert on support_ticket_messages;
create policy support_ticket_messages_insert on support_ticket_messages for insert to authenticated
  with check (author_id = (select auth.uid()) and ticket_id in (select id from support_tickets));

revoke all on support_tickets, support_ticket_messages from anon, authenticated;
grant select, insert, update on support_tickets to authenticated;
grant select, insert on support_ticket_messages to authenticated;

create or replace function open_support_ticket() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- One after another, so that no number is given twice; a copy of the tables is enough to go on counting.
  perform pg_advisory_xact_lock(hashtext('support_tickets'));
  new.ticket_number := 'SUP-' || (select coalesce(max(substr(ticket_number, 5)::bigint), 1000) + 1 from support_tickets);
  -- Whoever asks for a new password isn't the owner because his ticket says so, nor because he stands at the owner's till.
  if new.person_id is not null then
    new.reporter_name := coalesce(name_of_person(new.person_id), new.reporter_name);
    new.reporter_email := (select email from auth.users where id = new.person_id);
    new.restaurant_name := (select name from restaurants where id = new.restaurant_id);
  end if;
  return new;
end $$;
create or replace trigger trg_support_tickets_open before insert on support_tickets
  for each row when (new.ticket_number = '') execute function open_support_ticket();

-- Before the number is given: a trigger's name decides its turn.
create or replace function claim_support_ticket() returns trigger language plpgsql as $$
declare
  v_role text;
begin
  if not is_client_write() then return new; end if;
  if (select count(*) from support_tickets
      where reporter_id = auth.uid() and is_recent(created_at, '1 hour')) >= 30 then
    raise exception 'You have reported 30 issues within the hour. Please add to one of them.';
  end if;
  if new.restaurant_id is not null and not has_restaurant_access(new.restaurant_id) then
    new.restaurant_id := null;
    new.restaurant_name := null;
  end if;
  v_role := my_role_at(new.restaurant_id);
  new := jsonb_populate_record(new, '{"ticket_number": "", "status": "open", "assigned_to": null, "assigned_name": null,
    "feedback_requested": false, "feedback_requested_at": null, "feedback_requested_by": null, "feedback_rating": null,
    "feedback_comment": null, "feedback_submitted_at": null, "resolved_at": null, "closed_at": null, "closed_by": null}');
  new.reporter_role := coalesce(v_role, 'user');
  new.person_id := person_at_terminal();
  new.created_at := now();
  new.updated_at := now();
  new.last_activity_at := now();
  return new;
end $$;
create or replace trigger a_claim before insert on support_tickets
  for each row execute function claim_support_ticket();

-- What whoever stands at the terminal is there. The support trusts an owner's word.
create or replace function my_role_at(p_restaurant uuid) returns text
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_hands record := terminal_hands();
begin
  if v_hands.is_locked then return null; end if;
  return coalesce((membership_of(v_hands.person_id, p_restaurant)).role, case when is_platform_admin() then 'platform_admin' end);
end $$;

create or replace function guard_support_ticket() returns trigger language plpgsql as $$
declare
  v_is_triager boolean;
  v_is_reporter boolean := old.reporter_id is not distinct from auth.uid();
  v_free text[] := array['status', 'updated_at'];
begin
  if is_client_write() then
    v_is_triager := is_platform_admin() or old.restaurant_id in (select my_venues_to_support());
    if v_is_triager then
      v_free := v_free || array['priority', 'assigned_to', 'assigned_name', 'feedback_requested', 'feedback_requested_at',
        'feedback_requested_by'];
      if new.assigned_to is distinct from old.assigned_to and new.assigned_to is distinct from auth.uid() then
        raise exception 'Assign a ticket to yourself' using errcode = '42501';
      end if;
      new.feedback_requested_by := case when new.feedback_requested and not old.feedback_requested then person_at_terminal()
        else old.feedback_requested_by end;
    end if;
    if v_is_reporter then
      v_free := v_free || array['feedback_rating', 'feedback_comment', 'feedback_submitted_at', 'feedback_requested'];
      if not v_is_triager and new.feedback_requested and not old.feedback_requested then
        raise exception 'Only the support asks for feedback' using errcode = '42501';
      end if;
    elsif new.feedback_rating is distinct from old.feedback_rating then
      raise exception 'Only who reported the issue rates it' using errcode = '42501';
    end if;
    if (to_jsonb(new) - v_free) is distinct from (to_jsonb(old) - v_free) then
      raise exception 'Your role may not change this' using errcode = '42501';
    end if;
    if not coalesce(v_is_triager, false) and new.status <> old.status and new.status not in ('closed', 'open') then
      raise exception 'You can close or reopen this ticket' using errcode = '42501';
    end if;
  end if;
  if new.status <> old.status then
    new.resolved_at := case when new.status in ('resolved', 'closed') then coalesce(old.resolved_at, now()) end;
    new.closed_at := case when new.status = 'closed' then now() end;
    new.closed_by := case when new.status = 'closed' then person_at_terminal() end;
  end if;
  new.updated_at := now();
  new.last_activity_at := now();
  return new;
end $$;
create or replace trigger guard before update on support_tickets
  for each row execute function guard_support_ticket();

create or replace function claim_support_message() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_ticket support_tickets;
  v_is_triager boolean;
begin
  if auth.uid() is null then return new; end if;
  select * into v_ticket from support_tickets where id = new.ticket_id;
  v_is_triager := is_platform_admin() or v_ticket.restaurant_id in (select my_venues_to_support());
  if new.is_internal and not is_platform_admin() then
    raise exception 'Internal notes are for the platform''s support' using errcode = '42501';
  end if;
  if (new.author_role = 'support_admin' and not is_platform_admin())
    or (new.author_role = 'venue_admin' and v_is_triager is not true) then
    new.author_role := 'user';
  end if;
  if (new.kind = 'feedback_submitted' and v_ticket.reporter_id is distinct from auth.uid())
    or (new.kind = 'feedback_request' and v_is_triager is not true) then
    raise exception 'Your role may not change this' using errcode = '42501';
  end if;
  new.author_name := coalesce(name_of_person(person_at_terminal()), new.author_name);
  new.created_at := clock_timestamp();
  return new;
end $$;
create or replace trigger a_claim before insert on support_ticket_messages
  for each row execute function claim_support_message();

create or replace function touch_support_ticket() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  update support_tickets set last_activity_at = now() where id = new.ticket_id;
  return null;
end $$;
create or replace trigger touch_ticket after insert on support_ticket_messages
  for each row execute function touch_support_ticket();

select publish_changes('support_tickets', true), publish_changes('support_ticket_messages', true);

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('support-attachments', 'support-attachments', true, 10485760, array['image/png', 'image/jpeg', 'image/webp', 'image/gif'])
on conflict (id) do nothing;
drop policy if exists "support pictures of their owner" on storage.objects;
create policy "support pictures of their owner" on storage.objects for all to authenticated
  using (bucket_id = 'support-attachments' and (storage.foldername(name))[1] = (select own_id())::text)
  with check (bucket_id = 'support-attachments' and (storage.foldername(name))[1] = (select auth.uid())::text);

grant execute on function are_pictures, my_venues_to_support, my_role_at to authenticated;
