-- The tables of the first release ask the lists themselves what they may hold. All their rows passed the same rule: "not
-- valid" saves reading them.
do $$
declare
  v_check record;
begin
  for v_check in select * from (values ('memberships', 'role', 'staff_roles'), ('payments', 'method', 'payment_methods'),
    ('refunds', 'method', 'payment_methods')) checks (name, field, list)
  loop
    continue when exists (select from pg_constraint where conrelid = v_check.name::regclass
      and conname = v_check.name || '_' || v_check.field || '_check' and pg_get_constraintdef(oid) like '%' || v_check.list || '()%');
    execute format('alter table %1$I drop constraint if exists %2$I, add constraint %2$I check (%3$I = any (%4$I())) not valid',
      v_check.name, v_check.name || '_' || v_check.field || '_check', v_check.field, v_check.list);
  end loop;
end $$;
