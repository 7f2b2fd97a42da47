-- A low rating becomes a case: it has a stage, notes of the team, and a reply that is approved before it is copied.

create or replace function leads_restaurant(p_restaurant uuid) returns boolean language sql stable as $$
  select has_restaurant_role(p_restaurant,
    array['restaurant_admin', 'franchise_admin', 'franchisee_owner', 'manager', 'supervisor'])
$$;

create table if not exists feedback_notes (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  feedback_id uuid not null,
  author_id uuid references auth.users on delete set null,
  author_name text not null,
  body text not null check (btrim(body) <> '' and length(body) <= 2000),
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, feedback_id) references feedback (restaurant_id, id) on delete cascade
);
create index if not exists feedback_notes_feedback_idx on feedback_notes (restaurant_id, feedback_id);
alter table feedback_notes enable row level security;
drop policy if exists feedback_notes_select on feedback_notes;
create policy feedback_notes_select on feedback_notes for select to authenticated
  using (restaurant_id in (select my_restaurants()) and leads_restaurant(restaurant_id));
revoke insert, update, delete on feedback_notes from anon, authenticated;

create or replace function guard_review_recovery() returns trigger language plpgsql as $$
begin
  if (new.response_draft, new.response_draft_source, new.response_approved_by, new.response_approved_at,
      new.response_copied_by, new.response_copied_at, new.response_posted_by, new.response_posted_at,
      new.response_release_mode, new.response_sent_at) is distinct from
    (old.response_draft, old.response_draft_source, old.response_approved_by, old.response_approved_at,
      old.response_copied_by, old.response_copied_at, old.response_posted_by, old.response_posted_at,
      old.response_release_mode, old.response_sent_at) then
    raise exception 'Who approved a reply, and when, is noted by the server' using errcode = '42501';
  end if;
  if (new.recovery_status, new.assigned_to, new.tags) is distinct from (old.recovery_status, old.assigned_to, old.tags)
    and not leads_restaurant(old.restaurant_id) then
    raise exception 'Reviews are handled by managers and supervisors' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_review_recovery before update on feedback
  for each row when (is_client_write()) execute function guard_review_recovery();

create or replace function review_of_mine(p_review uuid) returns feedback
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_review feedback;
begin
  select * into v_review from feedback where id = p_review for no key update;
  if not found or not has_restaurant_access(v_review.restaurant_id) then
    raise exception 'This record does not exist' using errcode = 'P0002';
  end if;
  if not leads_restaurant(v_review.restaurant_id) then
    raise exception 'Reviews are handled by managers and supervisors' using errcode = '42501';
  end if;
  return v_review;
end $$;
revoke execute on function review_of_mine from authenticated;

create or replace function add_review_note(p_review uuid, p_body text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_review constant feedback := review_of_mine(p_review);
begin
  insert into feedback_notes (restaurant_id, feedback_id, author_id, author_name, body)
  values (v_review.restaurant_id, p_review, auth.uid(),
    coalesce((select coalesce(full_name, username) from profiles where id = auth.uid()), 'Manager'), btrim(p_body));
end $$;

-- One step of a reply's way out: "save", "approve", "copy", "post". The last two are about the text that was approved.
create or replace function release_review_reply(p_review uuid, p_step text, p_text text) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_review constant feedback := review_of_mine(p_review);
  v_text constant text := nullif(btrim(left(p_text, 5000)), '');
  v_is_new constant boolean := v_text is distinct from v_review.response_draft;
  v_stage text := coalesce(v_review.recovery_status, case v_review.status when 'handled' then 'resolved' else 'new' end);
begin
  if p_step in ('copy', 'post') and (v_is_new or v_review.response_approved_at is null) then
    raise exception 'Approve the current reply first';
  end if;
  if p_step = 'approve' and v_text is null then raise exception 'Write a reply before approving it'; end if;

  if p_step = 'save' or (p_step = 'approve' and v_is_new) then
    update feedback set response_draft = v_text, response_draft_source = case when v_text is not null then 'manual' end,
      response_approved_by = null, response_approved_at = null, response_copied_by = null, response_copied_at = null,
      response_posted_by = null, response_posted_at = null, response_release_mode = null, response_sent_at = null
    where id = p_review;
  end if;
  if p_step = 'approve' then
    update feedback set response_approved_by = auth.uid(), response_approved_at = now() where id = p_review;
  elsif p_step = 'copy' then
    update feedback set response_copied_by = auth.uid(), response_copied_at = now() where id = p_review;
  elsif p_step = 'post' and v_review.response_posted_at is null then
    if v_stage in ('new', 'assigned') then v_stage := 'contacted'; end if;
    update feedback set response_posted_by = auth.uid(), response_posted_at = now(), response_sent_at = now(),
      response_release_mode = 'manual_external', recovery_status = v_stage,
      status = case v_stage when 'resolved' then 'handled' else 'new' end
    where id = p_review;
  end if;
end $$;
