-- What the platform's operators switch and read: modules, the audit trail, the prompts of the AI.

create or replace function platform_toggle_module(p_module text, p_enabled boolean) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_platform_admin();
  if p_enabled is null or p_module is null or p_module <> all (array['marketplace', 'placements', 'payroll', 'attendance', 'kds',
    'qr_ordering', 'entry_register', 'inventory', 'loyalty']) then
    raise exception 'There is no module “%”', left(p_module, 60);
  end if;
  insert into platform_settings (enabled_modules) values (jsonb_build_object(p_module, p_enabled))
  on conflict (id) do update
    set enabled_modules = platform_settings.enabled_modules || excluded.enabled_modules, updated_at = now();
  perform write_audit(null, 'platform.toggle_module', 'platform_settings', null, null,
    jsonb_build_object('module', p_module, 'enabled', p_enabled));
end $$;

-- The queue of walk-ins has no right of its own. Parties that wait already are still seated.
create or replace function refuse_closed_queue() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform refuse_switched_off('entry_register');
  return null;
end $$;
create or replace trigger trg_entry_register_switch before insert on entry_register
  for each statement execute function refuse_closed_queue();
create or replace trigger trg_waitlist_switch before insert on waitlist
  for each statement execute function refuse_closed_queue();

-- The latest events. Restaurants write some with every bill: so half of the rows is for what the platform's own people have
-- done, and none of their acts takes all of that by being repeated.
create or replace function platform_audit(p_limit integer default 200)
returns table (id bigint, created_at timestamptz, restaurant_name text, user_name text, action text, reason text, payload jsonb)
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_limit constant integer := greatest(1, least(p_limit, 1000));
  v_acts bigint[];
begin
  perform require_platform_admin();
  v_acts := array(
    select act.id from (
      select l.id, row_number() over (partition by l.action order by l.id desc) as place
      from (select * from audit_log where audit_log.action like 'platform.%' or entity = 'platform_database'
        order by audit_log.id desc limit 5000) l) act
    where place <= ceil(v_limit / 20.0) order by act.id desc limit ceil(v_limit / 2.0));
  return query
  select a.id, a.created_at, r.name, coalesce(nullif(btrim(p.full_name), ''), p.username), a.action, a.reason, a.payload
  from (
    select * from audit_log l where l.id = any (v_acts)
    union all
    (select * from audit_log l where l.id <> all (v_acts) order by l.id desc limit v_limit - cardinality(v_acts))) a
  left join restaurants r on r.id = a.restaurant_id
  left join profiles p on p.id = a.user_id
  order by a.id desc;
end $$;

-- What the platform's own people change is written down, whatever table it is in: who, when, which record, and the value
-- before and after. Of a secret the trail says only that it changed.

-- What differs, by the names of columns and of what lies in them. Without an earlier value, all that is there.
create or replace function changed_values(p_old jsonb, p_new jsonb, p_path text default '') returns jsonb
language plpgsql immutable as $$
declare
  v_changes jsonb := '{}';
  v_key text;
  v_name text;
  v_old jsonb;
  v_new jsonb;
begin
  for v_key in select jsonb_object_keys(p_old || p_new) loop
    v_old := nullif(p_old -> v_key, 'null');
    v_new := nullif(p_new -> v_key, 'null');
    continue when v_old is not distinct from v_new
      -- Kept by the system itself, again and again.
      or p_path = '' and v_key ~ '^(updated_at|last_.*|.*_seen_at|impressions_count|clicks_count)$';
    v_name := p_path || v_key;
    if v_key ~* '(password|secret|token|hash|credential|otp|(^|_)pin$|_?key$)' and v_key !~ '^has_' then
      v_changes := v_changes || jsonb_build_object(v_name, 'changed');
    elsif jsonb_typeof(v_new) = 'object' and length(v_name) < 100 and coalesce(jsonb_typeof(v_old), 'object') = 'object' then
      v_changes := v_changes || changed_values(coalesce(v_old, '{}'), v_new, v_name || '.');
    else
      v_old := case when length(v_old::text) > 300 then to_jsonb(left(v_old::text, 300) || '…') else v_old end;
      v_new := case when length(v_new::text) > 300 then to_jsonb(left(v_new::text, 300) || '…') else v_new end;
      v_changes := v_changes || jsonb_build_object(v_name, case when p_old = '{}' and p_path = '' then v_new
        else jsonb_build_object('from', v_old, 'to', v_new) end);
    end if;
  end loop;
  return v_changes;
end $$;

create or replace function watch_platform_people() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_is_secret constant boolean := tg_nargs > 0;
  v_old jsonb := '{}';
  v_new jsonb := '{}';
  v_row jsonb;
  v_place uuid;
  v_changes jsonb;
begin
  if not exists (select from profiles where id = auth.uid() and platform_role <> 'user') then
    -- Until the transaction ends, nothing of this person's comes here again.
    perform set_config('app.unwatched', current_setting('request.jwt.claims', true), true);
    return null;
  end if;
  -- What follows from a change by itself is no change of theirs. A secret is put away by a trigger, and so is a seller's account.
  if pg_trigger_depth() > 1 and not v_is_secret and tg_table_name <> 'seller_payout_accounts' then return null; end if;
  if tg_op <> 'INSERT' then v_old := to_jsonb(old); end if;
  if tg_op <> 'DELETE' then v_new := to_jsonb(new); end if;
  v_row := case tg_op when 'DELETE' then v_old else v_new end;
  v_place := v_row ->> case tg_table_name when 'restaurants' then 'id' else 'restaurant_id' end;
  -- Who works at a restaurant is there as one of its own. That he does is written down.
  if tg_table_name <> 'memberships' and exists (
    select from memberships where user_id = auth.uid() and restaurant_id = v_place and active) then
    return null;
  end if;
  if v_is_secret then
    v_changes := jsonb_strip_nulls(jsonb_build_object('secret', 'changed', 'name',
      coalesce(v_row ->> 'name', v_row ->> 'provider')));
  else
    v_changes := case tg_op when 'DELETE' then changed_values('{}', v_old) else changed_values(v_old, v_new) end;
    if tg_table_name = 'profiles' then v_changes := v_changes - 'preferences'; end if;
    -- The account's own table knows what it was before.
    if tg_table_name = 'grocery_sellers' then v_changes := v_changes - '{payout_upi_id,payout_bank_name,payout_account_no}'::text[]; end if;
    if v_changes = '{}' then return null; end if;
    if tg_op = 'UPDATE' then
      v_changes := jsonb_strip_nulls(jsonb_build_object('of', coalesce(v_row ->> 'name', v_row ->> 'business_name', v_row ->> 'title',
        v_row ->> 'full_name', v_row ->> 'invoice_no', v_row ->> 'order_no',
        (select business_name from grocery_sellers where id::text = v_row ->> 'seller_id')))) || v_changes;
    end if;
  end if;
  -- With a restaurant goes what points to it.
  perform write_audit((select id from restaurants where id = v_place), format('platform.%s.%s', tg_table_name, lower(tg_op)),
    tg_table_name, as_uuid(coalesce(v_row ->> 'id', v_row ->> 'seller_id')), null, v_changes);
  return null;
end $$;

-- Stands on all tables that somebody fills, and on those that hold secrets. What comes in by itself or is summed up isn't
-- watched, nor what has an entry of its own. Who works at a restaurant changes its records without being asked whether he is
-- one of the platform's people: these get there by `is_platform_admin` alone, which says so.
create or replace function watch_tables() returns void language plpgsql set search_path = public, pg_temp as $$
declare
  v_table record;
begin
  for v_table in
    select relname as name, relname in ('marketplace_gateway_secrets', 'platform_keys', 'restaurant_secrets', 'ai_keys', 'staff_pins') as is_secret,
      relname in ('orders', 'order_items', 'payments', 'refunds', 'dining_tables', 'menu_items', 'table_customer_sessions') as is_busy
    from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r' and relpersistence = 'p'
      and (has_any_column_privilege('authenticated', oid, 'select')
        or relname in ('platform_manual_upi', 'marketplace_gateway_secrets', 'platform_keys', 'restaurant_secrets', 'ai_keys', 'staff_pins'))
      and relname not in ('audit_log', 'payroll_audit_log', 'restaurant_settings_history', 'sales_days', 'payment_webhook_logs',
        'aggregator_webhook_logs', 'upi_bank_webhook_feed', 'marketplace_transactions', 'grocery_orders', 'seller_payouts')
  loop
    execute format($sql$create or replace trigger watch_platform_people after %s on %I for each row
      when (%s) execute function watch_platform_people(%s)$sql$,
      -- Whole months are billed at once.
      case v_table.name when 'platform_invoices' then 'update' else 'insert or update or delete' end, v_table.name,
      case when v_table.is_busy then 'is_watched()'
        else $when$coalesce(current_setting('request.jwt.claims', true), '') <> coalesce(current_setting('app.unwatched', true), '')$when$ end,
      case when v_table.is_secret then '''secret''' end);
  end loop;
end $$;

-- What the restaurants have taken in all their years. The console asks every half minute: what is older than a day
-- has been added up, and only the latest bills are read again.
create table if not exists platform_turnover (
  restaurant_id uuid primary key references restaurants on delete cascade,
  counted_until timestamptz not null,
  total numeric not null,
  count bigint not null
);
-- As in sales_days.
alter table platform_turnover add column if not exists made_by text not null default '';
alter table platform_turnover enable row level security;
revoke all on platform_turnover from anon, authenticated;

-- What a restaurant took in a span of time, less what it gave back in it.
create or replace function turnover_between(p_restaurant uuid, p_from timestamptz, p_until timestamptz)
returns table (total numeric, count bigint) language sql stable as $$
  select sold.total - given_back.total, sold.count
  from (select coalesce(sum(o.total), 0) as total, count(*) as count from orders o
    where o.restaurant_id = p_restaurant and o.status = 'paid' and o.closed_at >= p_from and o.closed_at < p_until) sold,
    (select coalesce(sum(sales), 0) as total from money_given_back(p_restaurant, p_from, p_until)) given_back
$$;

-- The turnover in each currency by itself.
create or replace function turnover_by_currency() returns table (currency text, total numeric, count bigint)
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_until constant timestamptz := date_trunc('hour', now()) - interval '1 day';
  v_made_by text := calculation_of('turnover_between');
begin
  -- Counted while the clock was ahead, and without what was sold since.
  delete from platform_turnover where counted_until > now();
  -- Of two operators who ask at the same moment one waits here, and finds it done.
  perform from platform_turnover where counted_until < v_until order by restaurant_id for no key update;
  insert into platform_turnover as t (restaurant_id, counted_until, total, count, made_by)
  select r.id, v_until, new.total, new.count, v_made_by
  from restaurants r left join platform_turnover known on known.restaurant_id = r.id
  cross join lateral turnover_between(r.id, coalesce(known.counted_until, '-infinity'), v_until) new
  where coalesce(known.counted_until, '-infinity') < v_until
  order by r.id
  on conflict (restaurant_id) do update set counted_until = excluded.counted_until,
    total = t.total + excluded.total, count = t.count + excluded.count
  where t.counted_until < excluded.counted_until;

  return query
  select upper(r.currency), sum(t.total + latest.total), sum(t.count + latest.count)::bigint
  from platform_turnover t join restaurants r on r.id = t.restaurant_id
  cross join lateral turnover_between(r.id, t.counted_until, 'infinity') latest
  group by 1;
end $$;

-- The turnover that another version's calculation has added up. Where somebody changes it meanwhile, it is left for the next
-- time.
drop function if exists renew_turnover(timestamptz);
create or replace function renew_turnover(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_made_by text := calculation_of('turnover_between');
  v_known platform_turnover;
begin
  select * into v_known from platform_turnover where restaurant_id = p_restaurant and made_by <> v_made_by;
  if not found then return; end if;
  update platform_turnover t set total = new.total, count = new.count, made_by = v_made_by
  from turnover_between(p_restaurant, '-infinity', v_known.counted_until) new
  where t.restaurant_id = p_restaurant
    and (t.counted_until, t.total, t.count) = (v_known.counted_until, v_known.total, v_known.count);
end $$;

-- Some of the restaurants whose past days have to be added up. The host asks again and again, and proves itself as it does for
-- the mails: so no sale waits for the sums of the days before, and no report for those that a new version reckons in another way.
drop function if exists renew_kept_sums(text, text);
create or replace function due_sums(p_relay_token text, p_relay_hmac text) returns setof uuid
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_turnover constant text := calculation_of('turnover_between');
  v_days constant text := calculation_of('sum_sales');
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  return query select begin_work('sums', array(
    (select restaurant_id from restaurant_counters where has_days_to_keep and may_begin_work('sums', restaurant_id) limit 20)
    union
    (select restaurant_id from platform_turnover where made_by <> v_turnover and may_begin_work('sums', restaurant_id) limit 20)
    union
    -- Both ends of the index: where they are of today's calculation, all between them is.
    select restaurant_id from (
      select distinct restaurant_id from sales_days
      where (select min(made_by) <> v_days or max(made_by) <> v_days from sales_days)
        and made_by <> v_days and restaurant_id not in (select subject from begun_work where kind = 'sums' and not is_due(next_at, '7 hours'))
      limit 20) old
    limit 20));
end $$;

-- A moment's work for one of them, which the host repeats with pauses. Answers whether there is more to do.
create or replace function renew_sums(p_restaurant uuid, p_relay_token text, p_relay_hmac text) returns boolean
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_until timestamptz := clock_timestamp() + interval '100 milliseconds';
begin
  perform require_mail_relay(p_relay_token, p_relay_hmac);
  -- Who is correcting an old bill there doesn't wait, nor is he waited for: it is tried again soon.
  if not pg_try_advisory_xact_lock(sales_days_key(p_restaurant)) then return false; end if;
  if keep_due_days(p_restaurant) then return true; end if;
  perform renew_turnover(p_restaurant);
  if renew_sales_days(p_restaurant, v_until) then return true; end if;
  perform end_work('sums', p_restaurant);
  return false;
end $$;

-- The AI's prompts, by task ----------------------------------------------------------------------------------

create table if not exists ai_prompts (
  key text primary key,
  title text not null,
  description text,
  -- "default": what the operator has set up for all.
  model text not null default 'default',
  temperature numeric(3, 2) not null default 0.15 check (temperature between 0 and 1),
  system_prompt text not null,
  -- {{input}} stands for what the task is about, and how its answer has to look.
  user_template text not null default '{{input}}',
  -- Empty while nobody has changed it: the tasks then ask in their own words.
  updated_at timestamptz,
  check (must(length(concat(title, description, model, system_prompt, user_template)) <= 40000, 'These texts are too long'))
);
alter table ai_prompts enable row level security;
drop policy if exists ai_prompts_admin on ai_prompts;
create policy ai_prompts_admin on ai_prompts for all to authenticated
  using ((select is_platform_admin())) with check ((select is_platform_admin()));
revoke all on ai_prompts from anon, authenticated;
grant select, update (title, description, model, temperature, system_prompt, user_template, updated_at) on ai_prompts to authenticated;

create or replace function note_prompt_change() returns trigger
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  new.updated_at := now();
  perform write_audit(null, 'platform.ai_prompt_save', 'ai_prompt', null, null, jsonb_build_object('key', new.key));
  return new;
end $$;
create or replace trigger trg_ai_prompts_changed before update on ai_prompts
  for each row when (is_client_write()) execute function note_prompt_change();

insert into ai_prompts (key, title, description, system_prompt) values
  ($$review_reply_draft$$, $$Replies to guest reviews$$, $$Drafts that a manager edits and approves.$$,
    $$You draft short, polite replies to guest reviews for a restaurant. Promise no refund, compensation or specific action, and invent nothing about the visit. A manager edits and approves your draft.$$),
  ($$complaint_cluster$$, $$Complaint themes$$, $$Groups what low ratings complain of.$$,
    $$You group guest complaints into a few clear themes. Use only the given comment ids, each at most once.$$),
  ($$menu_description$$, $$Dish descriptions$$, $$Writes the text below a dish on the menu.$$,
    $$You write short, appetising menu descriptions for a restaurant.$$),
  ($$menu_translation$$, $$Menu translation$$, $$Translates names and descriptions of dishes.$$,
    $$You translate menu text faithfully and keep the proper names of dishes recognisable.$$),
  ($$allergen_suggest$$, $$Allergen suggestions$$, $$Proposes allergens, which staff check.$$,
    $$You are a careful food-safety assistant. Staff check your suggestions against the real recipe.$$),
  ($$menu_import$$, $$Menu import$$, $$Reads dishes and prices from photos and PDFs of a menu.$$,
    $$You digitise restaurant menus, and your first duty is completeness: every dish, side, drink and dessert anywhere on the page, in every column, box and small print. Nothing is summarised, skipped or cut.$$),
  ($$menu_enrich$$, $$Dish research$$, $$Finds diet, allergens, spice level and station of dishes.$$,
    $$You are a culinary researcher and menu architect. For each dish you find its authentic diet class, write a concise, appetising description where one is missing, and give it a logical menu category, its common allergens, its spice level from 0 to 4 and the station that prepares it (kitchen, bar, dessert).$$),
  ($$receipt_ocr$$, $$Receipt scanning$$, $$Reads receipts into the expense book.$$,
    $$You read shop receipts and bills for a restaurant's expense book. Never invent a value: anything that is not clearly visible or not in the given data is null or an empty list.$$),
  ($$supplier_invoice$$, $$Supplier invoices$$, $$Reads delivery invoices into the stock.$$,
    $$You read suppliers' delivery invoices for a restaurant. Never invent a value: anything that is not clearly visible or not in the given data is null or an empty list.$$),
  ($$stock_count$$, $$Stock count sheets$$, $$Reads handwritten counts.$$,
    $$You read handwritten or printed stock-count sheets. Never invent a value: anything that is not clearly visible or not in the given data is null or an empty list.$$),
  ($$report_qa$$, $$Questions about sales$$, $$Answers from the report's own figures.$$,
    $$You answer questions about a restaurant's sales from the numbered facts only. Every number in your answer must stand in a fact, and you cite the ids of the facts that you used. When the facts can't answer the question, say so and set insufficient to true. Never guess causes such as weather, holidays or events.$$),
  ($$prep_suggestion$$, $$Kitchen preparation notes$$, $$Turns the calculated demand into notes for the chef.$$,
    $$You turn calculated kitchen preparation figures into short notes for a chef. Use and cite the given facts only, and never add a quantity that is not in them.$$),
  ($$settings_help$$, $$Settings assistant$$, $$Leads owners to the right setting.$$,
    $$You help restaurant owners find the right setting, choosing only among the listed areas. You may propose at most one change, and only to a listed changeable key within its limits. Never claim that a change was made: the user has to confirm it.$$),
  ($$sop_answer$$, $$Answers from procedures$$, $$Answers staff from approved passages only.$$,
    $$You answer questions of restaurant staff from the approved passages only and cite their ids. When the passages do not hold the answer, set not_found to true and do not answer from general knowledge.$$)
on conflict (key) do update set title = excluded.title, description = excluded.description, system_prompt = excluded.system_prompt
where ai_prompts.updated_at is null
  and (ai_prompts.title, ai_prompts.description, ai_prompts.system_prompt)
    is distinct from (excluded.title, excluded.description, excluded.system_prompt);

-- What an operator has made of a task's prompt. The AI gateway gets it with the permission to ask.
create or replace function central_ai_prompt(p_task text) returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  select jsonb_build_object('system', system_prompt, 'template', user_template, 'model', model, 'temperature', temperature)
  from ai_prompts
  where key = case p_task when 'report_question' then 'report_qa' else p_task end and updated_at is not null
$$;

grant execute on function platform_toggle_module, platform_audit to authenticated;
grant execute on function due_sums, renew_sums to anon;
