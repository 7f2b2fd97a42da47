-- A low rating becomes a case: it has a stage, an owner, notes of the team, and a reply that is approved before it is copied.

create or replace function leads_restaurant(p_restaurant uuid) returns boolean language sql stable as $$
  select has_restaurant_role(p_restaurant, owner_roles() || array['manager', 'supervisor'])
$$;

create table if not exists feedback_notes (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  feedback_id uuid not null,
  author_id uuid references auth.users on delete set null,
  author_name text not null default '',
  body text not null check (btrim(body) <> '' and length(body) <= 2000),
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, feedback_id) references feedback (restaurant_id, id) on delete cascade
);
create index if not exists feedback_notes_feedback_idx on feedback_notes (restaurant_id, feedback_id);
alter table feedback_notes enable row level security;
drop policy if exists feedback_notes_select on feedback_notes;
create policy feedback_notes_select on feedback_notes for select to authenticated
  using (restaurant_id in (select my_restaurants()) and leads_restaurant(restaurant_id));
drop policy if exists feedback_notes_insert on feedback_notes;
create policy feedback_notes_insert on feedback_notes for insert to authenticated
  with check (leads_restaurant(restaurant_id));
revoke insert, update, delete on feedback_notes from anon, authenticated;
grant insert (restaurant_id, feedback_id, body, author_id, author_name) on feedback_notes to authenticated;

-- A note is its writer's, whatever name came with it.
create or replace function sign_review_note() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.author_id := person_at_terminal();
  new.author_name := coalesce(name_of_person(new.author_id), 'Manager');
  new.body := btrim(new.body);
  return new;
end $$;
create or replace trigger sign_review_note before insert on feedback_notes
  for each row when (is_client_write()) execute function sign_review_note();

-- The row says which step was taken; who took it, and when, is the server's word. What was approved, copied or posted
-- was about one text: another text begins anew.
create or replace function guard_review_recovery() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  c_nothing constant jsonb := '{"response_approved_by": null, "response_approved_at": null, "response_copied_by": null,
    "response_copied_at": null, "response_posted_by": null, "response_posted_at": null, "response_release_mode": null,
    "response_sent_at": null}';
  v_approves constant boolean := new.response_approved_at is not null
    and new.response_approved_at is distinct from old.response_approved_at;
  v_copies constant boolean := new.response_copied_at is not null
    and new.response_copied_at is distinct from old.response_copied_at;
  v_posts constant boolean := new.response_posted_at is not null and old.response_posted_at is null;
  v_sent_stage constant text := nullif(new.recovery_status, old.recovery_status);
  v_stage text := coalesce(new.recovery_status, case new.status when 'handled' then 'resolved' else 'new' end);
begin
  if (new.hq_note, new.escalated_to_audit) is distinct from (old.hq_note, old.escalated_to_audit) then
    raise exception 'Your head office decides about this' using errcode = '42501';
  end if;
  if not leads_restaurant(old.restaurant_id) then
    if to_jsonb(new) - 'status' is distinct from to_jsonb(old) - 'status' then
      raise exception 'Reviews are handled by managers and supervisors' using errcode = '42501';
    end if;
    return new;
  end if;

  -- Every board loads every review.
  if length(array_to_string(new.tags, ' ')) > 500 then raise exception 'These are too many tags'; end if;
  if new.assigned_to is distinct from old.assigned_to and new.assigned_to is not null then
    if not exists (select from memberships where restaurant_id = old.restaurant_id and user_id = new.assigned_to) then
      raise exception 'This person is not on the team';
    end if;
    if v_sent_stage is null and v_stage = 'new' then v_stage := 'assigned'; end if;
  end if;

  new.response_draft := nullif(btrim(left(new.response_draft, 5000)), '');
  new.response_draft_source := case when new.response_draft is not null then coalesce(new.response_draft_source, 'manual') end;
  new := jsonb_populate_record(new, case
    when new.response_draft is distinct from old.response_draft or new.response_approved_at is null then c_nothing
    else (select jsonb_object_agg(key, to_jsonb(old) -> key) from jsonb_object_keys(c_nothing) key)
  end);
  if v_approves then
    if new.response_draft is null then raise exception 'Write or generate a reply draft before approving'; end if;
    new.response_approved_by := person_at_terminal();
    new.response_approved_at := now();
  end if;
  if (v_copies or v_posts) and new.response_approved_at is null then
    raise exception 'Approve the current reply first';
  end if;
  if v_copies then
    new.response_copied_by := person_at_terminal();
    new.response_copied_at := now();
  end if;
  if v_posts then
    new.response_posted_by := person_at_terminal();
    new.response_posted_at := now();
    new.response_sent_at := now();
    new.response_release_mode := 'manual_external';
    if v_sent_stage is null and v_stage in ('new', 'assigned') then v_stage := 'contacted'; end if;
  end if;

  -- Marketing may tick off a review without touching its case. Every step of the case moves both.
  if v_posts or new.assigned_to is distinct from old.assigned_to or new.recovery_status is distinct from old.recovery_status then
    new.recovery_status := v_stage;
    new.status := case v_stage when 'resolved' then 'handled' else 'new' end;
  end if;
  return new;
end $$;

grant execute on function leads_restaurant to authenticated;
create or replace trigger guard_review_recovery before update on feedback
  for each row when (is_client_write()) execute function guard_review_recovery();

select publish_changes('feedback', true), publish_changes('feedback_notes', true);
