-- What a restaurant spends, and on what. Wages are booked here by payroll.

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
  source text not null default 'manual' check (source in ('manual', 'supplier_invoice', 'payroll')),
  created_at timestamptz not null default now(),
  foreign key (restaurant_id, category_id) references expense_categories (restaurant_id, id)
    on delete set null (category_id)
);
create index if not exists expenses_month_idx on expenses (restaurant_id, spent_on);
create index if not exists expenses_category_idx on expenses (category_id);

select set_restaurant_rules('expense_categories', 'expenses'), set_restaurant_readers('expense_categories', 'expenses'),
  set_restaurant_rules('expenses', 'expenses');

-- A wage tells what a colleague earns: it is for those who may see the payslips too.
drop policy if exists expenses_select on expenses;
create policy expenses_select on expenses for select to authenticated
  using (restaurant_id in (select my_restaurants_with('expenses'))
    and (source <> 'payroll' or restaurant_id in (select my_restaurants_with('payroll'))));

create or replace function guard_expense_source() returns trigger language plpgsql as $$
begin
  if not is_client_write() then return coalesce(new, old); end if;
  if tg_op = 'INSERT' then
    new.source := 'manual';
  elsif old.source = 'payroll' and (tg_op = 'DELETE'
    or (new.amount, new.spent_on, new.restaurant_id) is distinct from (old.amount, old.spent_on, old.restaurant_id)) then
    raise exception 'Payroll has booked this salary: it changes there' using errcode = '42501';
  elsif tg_op = 'UPDATE' then
    new.source := old.source;
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger trg_expenses_source before insert or update or delete on expenses
  for each row execute function guard_expense_source();
