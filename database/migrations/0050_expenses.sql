-- What a restaurant spends, and on what. Payroll books wages here, and deliveries their invoices.

create table if not exists expense_categories (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  name text not null check (must(btrim(name) <> '', 'A category needs a name')),
  color text not null default '#6366f1',
  sort_order integer not null default 0,
  active boolean not null default true,
  monthly_budget numeric(12, 2) check (monthly_budget >= 0),
  unique (restaurant_id, id)
);

create table if not exists expenses (
  id uuid primary key default gen_random_uuid(),
  restaurant_id uuid not null references restaurants on delete cascade,
  category_id uuid,
  amount numeric(12, 2) not null check (must(amount > 0, 'An expense is more than zero')),
  paid_via text not null default 'cash' check (paid_via in ('cash', 'card', 'upi', 'bank')),
  vendor text,
  note text,
  spent_on date not null,
  receipt_path text,
  -- The delivery that an invoice came with.
  purchase_order_id uuid,
  invoice_no text,
  source text not null default 'manual' check (source in ('manual', 'supplier_invoice', 'payroll')),
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, category_id) references expense_categories (restaurant_id, id)
    on delete set null (category_id),
  foreign key (restaurant_id, purchase_order_id) references purchase_orders (restaurant_id, id)
    on delete set null (purchase_order_id)
);
-- An invoice with a number is one expense, however many deliveries name it. Without one, each delivery has brought its own.
do $$ begin
  if exists (select from pg_indexes where schemaname = 'public' and indexname = 'expenses_invoice_key' and indexdef like '%amount%') then
    drop index expenses_invoice_key;
  end if;
end $$;
create unique index if not exists expenses_invoice_key on expenses (purchase_order_id, invoice_no);
-- A supplier writes one invoice for two orders: these are the others.
alter table expenses add column if not exists other_orders uuid[] not null default '{}';
create index if not exists expenses_month_idx on expenses (restaurant_id, spent_on);
create index if not exists expenses_category_idx on expenses (category_id);

select set_money_columns('expense_categories', '{monthly_budget}'), set_money_columns('expenses', '{amount}');
select set_restaurant_rules('expense_categories', 'expenses'), set_restaurant_readers('expense_categories', 'expenses'),
  set_restaurant_rules('expenses', 'expenses');

-- A wage tells what a colleague earns: it is for those who may see the payslips too.
drop policy if exists expenses_select on expenses;
create policy expenses_select on expenses for select to authenticated
  using (restaurant_id in (select my_restaurants_with('expenses'))
    and (source <> 'payroll' or restaurant_id in (select my_restaurants_with('payroll'))));

-- Whoever keeps the expenses without seeing wages gets their sum, or the month would look cheaper than it was.
create or replace function hidden_wages(p_restaurant uuid, p_from date, p_to date)
returns table (category_id uuid, spent_on date, amount numeric)
language plpgsql stable security definer set search_path = public, pg_temp as $$
begin
  if not has_restaurant_permission(p_restaurant, 'expenses') or has_restaurant_permission(p_restaurant, 'payroll') then return; end if;
  -- By the month: a sum of days would be somebody's wage.
  return query
    select e.category_id, max(date_trunc('month', e.spent_on) + interval '1 month - 1 day')::date, sum(e.amount)
    from expenses e
    where e.restaurant_id = p_restaurant and e.source = 'payroll'
      and e.spent_on >= date_trunc('month', p_from) and e.spent_on < date_trunc('month', p_to)
    group by e.category_id, date_trunc('month', e.spent_on);
end $$;

create or replace function guard_expense_source() returns trigger language plpgsql as $$
begin
  if not is_client_write() then return coalesce(new, old); end if;
  if tg_op = 'INSERT' then
    new.source := 'manual';
    new.purchase_order_id := null;
    new.other_orders := '{}';
  elsif old.source = 'payroll' and (tg_op = 'DELETE'
    or (new.amount, new.spent_on, new.restaurant_id) is distinct from (old.amount, old.spent_on, old.restaurant_id)) then
    raise exception 'Payroll has booked this salary: it changes there' using errcode = '42501';
  elsif tg_op = 'UPDATE' then
    if old.source = 'supplier_invoice' and new.amount <> old.amount then
      raise exception 'This amount stands on the supplier''s invoice' using errcode = '42501';
    end if;
    new.source := old.source;
    new.purchase_order_id := old.purchase_order_id;
    new.other_orders := old.other_orders;
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger trg_expenses_source before insert or update or delete on expenses
  for each row execute function guard_expense_source();

create or replace function book_supplier_invoice(p_order purchase_orders, p_invoice_no text, p_total numeric) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_expense uuid;
begin
  if p_invoice_no is not null then
    -- Two people may be booking its deliveries.
    perform from suppliers where id = p_order.supplier_id for no key update;
    select e.id into v_expense from expenses e join purchase_orders o on o.id = e.purchase_order_id
    where e.restaurant_id = p_order.restaurant_id and e.invoice_no = p_invoice_no and o.supplier_id = p_order.supplier_id
      and (p_order.id = any (o.id || e.other_orders) or (e.amount = round_money(p_total, e.restaurant_id)
        and e.spent_on >= restaurant_today(e.restaurant_id) - interval '1 month'))
    order by o.id = p_order.id desc, p_order.id = any (e.other_orders) desc, e.created_at limit 1;
    if found then
      update expenses set amount = p_total, other_orders = case when p_order.id = any (purchase_order_id || other_orders)
        then other_orders else other_orders || p_order.id end
      where id = v_expense;
      return;
    end if;
  end if;
  insert into expenses (restaurant_id, category_id, amount, paid_via, vendor, note, spent_on, purchase_order_id, invoice_no, source)
  select p_order.restaurant_id,
    (select id from expense_categories where restaurant_id = p_order.restaurant_id and name = 'Ingredients' and active limit 1),
    p_total, 'bank', s.name, 'Invoice ' || p_invoice_no, restaurant_today(p_order.restaurant_id), p_order.id, p_invoice_no,
    'supplier_invoice'
  from suppliers s where s.id = p_order.supplier_id;
end $$;

-- The usual categories; those that were removed come back. Callers have checked who asks.
create or replace function add_usual_categories(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_names constant text[] := array['Ingredients', 'Beverages', 'Rent', 'Utilities', 'Salaries & Wages', 'Repairs & Maintenance',
    'Cleaning & Supplies', 'Marketing', 'Other'];
  v_colors constant text[] := array['#16a34a', '#0891b2', '#7c3aed', '#eab308', '#0ea5e9', '#ea580c', '#14b8a6', '#db2777', '#64748b'];
begin
  update expense_categories set active = true where restaurant_id = p_restaurant and name = any (v_names);
  insert into expense_categories (restaurant_id, name, color, sort_order)
  select p_restaurant, name, color, place from unnest(v_names, v_colors) with ordinality standard (name, color, place)
  where not exists (select from expense_categories c where c.restaurant_id = p_restaurant and c.name = standard.name);
end $$;

create or replace function ensure_default_expense_categories(p_restaurant uuid) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  perform require_permission(p_restaurant, 'expenses', 'Your role does not keep the expenses');
  -- Two taps at once add them once.
  perform from restaurants where id = p_restaurant for no key update;
  if exists (select from expense_categories where restaurant_id = p_restaurant and active) then return; end if;
  perform add_usual_categories(p_restaurant);
end $$;

-- Receipts lie under <restaurant>/ in a private bucket; whoever opens one gets an address that works for two minutes.
insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('receipts', 'receipts', false, 10485760, array['image/jpeg'])
on conflict (id) do nothing;
drop policy if exists "receipts read" on storage.objects;
create policy "receipts read" on storage.objects for select to authenticated
  using (bucket_id = 'receipts' and (storage.foldername(name))[1] in (select id::text from my_restaurants_with('expenses') id));
drop policy if exists "receipts add" on storage.objects;
create policy "receipts add" on storage.objects for insert to authenticated
  with check (bucket_id = 'receipts' and (storage.foldername(name))[1] in (select id::text from places_to_change('expenses') id));

grant execute on function hidden_wages, ensure_default_expense_categories to authenticated;
