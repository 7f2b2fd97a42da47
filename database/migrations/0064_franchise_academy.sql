-- Courses with their lessons, and the files that head offices publish with them.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('franchise-media', 'franchise-media', true, 104857600, null)
on conflict (id) do nothing;
-- The head office adds anywhere in its own folder, its outlets only agreements. Nobody lists or replaces what lies there.
drop policy if exists "franchise media add" on storage.objects;
create policy "franchise media add" on storage.objects for insert to authenticated
  with check (bucket_id = 'franchise-media' and ((storage.foldername(name))[1] in (select id::text from my_chains() id)
    or (storage.foldername(name))[2] = 'agreements-vault' and (storage.foldername(name))[1] in (
      select r.parent_franchise_id::text from places_to_change('franchise_supply') my (id) join restaurants r on r.id = my.id)));

-- The steps of a procedure are numbered here: one person may have taken one out while another added some.
create or replace function number_steps() returns trigger language plpgsql as $$
begin
  new.steps := (select coalesce(jsonb_agg(case jsonb_typeof(step)
      when 'object' then step || jsonb_build_object('step_no', place) else step end order by place), '[]')
    from jsonb_array_elements(new.steps) with ordinality steps (step, place));
  return new;
end $$;
create or replace trigger number_steps before insert or update of steps on franchise_sops
  for each row when (jsonb_typeof(new.steps) = 'array') execute function number_steps();

-- The course with all its lessons, or nothing. A lesson keeps its id, and so everybody's progress in it.
-- `p_opened` has its columns as they were stored when the form was opened.
drop function if exists save_franchise_course(uuid, jsonb, jsonb);
drop function if exists save_franchise_course(uuid, jsonb, jsonb, jsonb);
create or replace function save_franchise_course(p_franchisor_id uuid, p_course jsonb, p_lessons jsonb, p_shown jsonb default null,
  p_opened jsonb default null) returns uuid language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_id uuid := coalesce((p_course ->> 'id')::uuid, gen_random_uuid());
  v_stored jsonb;
  v_form jsonb;
begin
  if not may_lead_chain(p_franchisor_id) then raise exception 'This head office does not exist'; end if;
  if btrim(coalesce(p_course ->> 'code', '')) = '' or btrim(coalesce(p_course ->> 'title', '')) = '' then
    raise exception 'Course Code and Title are required';
  end if;
  if jsonb_typeof(p_lessons) <> 'array' or jsonb_array_length(p_lessons) not between 1 and 200 then
    raise exception 'Add at least one training lesson';
  end if;
  if exists (select from franchise_courses where id = v_id and franchisor_id <> p_franchisor_id) then
    raise exception 'This course does not exist';
  end if;
  select jsonb_build_object('course', to_jsonb(c), 'lessons', (
    select coalesce(jsonb_agg(to_jsonb(l) order by l.sort_order, l.id), '[]') from franchise_course_lessons l where l.course_id = c.id))
  into v_stored from franchise_courses c where c.id = v_id for update;
  if p_shown is not null and v_stored is not null then
    v_form := merged_form(jsonb_build_object('course', p_course, 'lessons', p_lessons), p_shown, coalesce(p_opened, p_shown), v_stored);
    p_course := v_form -> 'course';
    p_lessons := v_form -> 'lessons';
    if p_lessons = '[]' then raise exception 'Add at least one training lesson'; end if;
  end if;
  insert into franchise_courses (id, franchisor_id, code, title, category, difficulty, thumbnail_emoji, estimated_minutes,
    passing_score, is_mandatory, linked_menu_item_id, linked_catalog_item_id, linked_sop_id, description, attachments, quiz_questions)
  select v_id, p_franchisor_id, upper(btrim(c.code)), btrim(c.title), coalesce(c.category, 'food_preparation'),
    coalesce(c.difficulty, 'station_certified'), coalesce(nullif(c.thumbnail_emoji, ''), '🎓'), coalesce(c.estimated_minutes, 15),
    coalesce(c.passing_score, 80), coalesce(c.is_mandatory, true), c.linked_menu_item_id, c.linked_catalog_item_id, c.linked_sop_id,
    c.description, coalesce(c.attachments, '[]'), coalesce(c.quiz_questions, '[]')
  from jsonb_populate_record(null::franchise_courses, p_course) c
  on conflict (id) do update set code = excluded.code, title = excluded.title, category = excluded.category,
    difficulty = excluded.difficulty, thumbnail_emoji = excluded.thumbnail_emoji, estimated_minutes = excluded.estimated_minutes,
    passing_score = excluded.passing_score, is_mandatory = excluded.is_mandatory, linked_menu_item_id = excluded.linked_menu_item_id,
    linked_catalog_item_id = excluded.linked_catalog_item_id, linked_sop_id = excluded.linked_sop_id,
    description = excluded.description, attachments = excluded.attachments, quiz_questions = excluded.quiz_questions, active = true,
    updated_at = now();
  delete from franchise_course_lessons where course_id = v_id and id not in (
    select (lesson ->> 'id')::uuid from jsonb_array_elements(p_lessons) lesson where lesson ->> 'id' is not null);
  insert into franchise_course_lessons (id, course_id, sort_order, title, lesson_type, duration_minutes, video_url, video_caption,
    summary_markdown, key_takeaways, interactive_steps, attachments)
  select coalesce((select known.id from franchise_course_lessons known where known.id = l.id and known.course_id = v_id),
      gen_random_uuid()), v_id, lesson.place, btrim(l.title), coalesce(l.lesson_type, 'video_interactive'),
    coalesce(l.duration_minutes, 5), l.video_url, l.video_caption, l.summary_markdown, coalesce(l.key_takeaways, '{}'),
    coalesce(l.interactive_steps, '[]'), coalesce(l.attachments, '[]')
  from jsonb_array_elements(p_lessons) with ordinality lesson (value, place),
    jsonb_populate_record(null::franchise_course_lessons, lesson.value) l
  on conflict (id) do update set sort_order = excluded.sort_order, title = excluded.title, lesson_type = excluded.lesson_type,
    duration_minutes = excluded.duration_minutes, video_url = excluded.video_url, video_caption = excluded.video_caption,
    summary_markdown = excluded.summary_markdown, key_takeaways = excluded.key_takeaways,
    interactive_steps = excluded.interactive_steps, attachments = excluded.attachments;
  return v_id;
end $$;

-- A broken machine and the ticket that calls for help, in one step, by whoever stands before it. A second press finds the
-- first one's ticket.
create or replace function report_machine_breakdown(p_machine_id uuid, p_reporter text default null) returns text
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_machine franchise_store_assets;
  v_subject text;
  v_ticket text;
begin
  select * into v_machine from franchise_store_assets where id = p_machine_id for update;
  if not found or not (v_machine.outlet_id in (select my_workplaces()) or v_machine.franchisor_id in (select my_chains())) then
    raise exception 'This machine does not exist';
  end if;
  v_subject := format('Equipment Breakdown: [%s] %s', v_machine.asset_tag, v_machine.equipment_name);
  if v_machine.status = 'under_repair' then
    select ticket_number into v_ticket from franchise_support_tickets
    where franchisee_id = v_machine.outlet_id and subject = v_subject order by created_at desc limit 1;
    if found then return v_ticket; end if;
  end if;
  update franchise_store_assets set status = 'under_repair', updated_at = now() where id = p_machine_id;
  v_ticket := format('TKT-%s-%s', to_char(now(), 'YYYY'), 1000 + floor(random() * 9000)::integer);
  insert into franchise_support_tickets (ticket_number, franchisor_id, franchisee_id, category, priority, subject, description, status)
  values (v_ticket, v_machine.franchisor_id, v_machine.outlet_id, 'equipment_asset', 'urgent', v_subject,
    format('Serial %s · AMC: %s. Reported by %s.', v_machine.serial_number, coalesce(nullif(v_machine.amc_provider, ''), 'HQ Projects'),
      coalesce(nullif(left(btrim(p_reporter), 100), ''), 'the crew')), 'open');
  return v_ticket;
end $$;
grant execute on function report_machine_breakdown to authenticated;

-- Nobody becomes certified below the course's own mark. Who is stays so when it rises, and goes on ticking what he practises:
-- pages save the whole record, and insert or update in one go.
create or replace function guard_course_progress() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  if new.status = 'certified' and coalesce(new.quiz_score, 0) < (select passing_score from franchise_courses where id = new.course_id)
    and not exists (select from franchise_course_progress known where known.course_id = new.course_id
      and known.outlet_id = new.outlet_id and known.staff_name = new.staff_name and known.status = 'certified'
      and known.quiz_score is not distinct from new.quiz_score) then
    raise exception 'This score is not enough for a certificate';
  end if;
  return new;
end $$;
create or replace trigger guard_score before insert or update of status, quiz_score on franchise_course_progress
  for each row execute function guard_course_progress();

-- The crew types its names, often at one tablet. Who stood there is the server's word.
create or replace trigger sign before insert or update of user_id on franchise_course_progress
  for each row execute function sign_record('user_id');
create or replace trigger sign before insert or update of user_id on franchise_sop_acknowledgments
  for each row execute function sign_record('user_id');

grant execute on function save_franchise_course to authenticated;
