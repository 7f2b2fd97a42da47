-- The platform's own UPI address, to which the markets' buyers can pay by hand.

create table if not exists platform_manual_upi (
  -- There is one.
  id boolean primary key default true check (id),
  enabled boolean not null default false,
  vpa text,
  merchant_name text,
  mcc text,
  instructions text,
  updated_at timestamptz not null default now(),
  check (must(not enabled or coalesce(vpa ~ '^[A-Za-z0-9._-]+@[A-Za-z0-9._-]+$', false), 'This is no UPI ID'))
);
alter table platform_manual_upi enable row level security;
revoke all on platform_manual_upi from anon, authenticated;

-- Whom the markets' buyers pay: the address of the payments desk, and where that has none, the one of the market's payment
-- gateways. An empty row, where nobody takes money by UPI.
create or replace function platform_upi_payee() returns platform_manual_upi
language plpgsql stable security definer set search_path = public, pg_temp as $$
declare
  v_payee platform_manual_upi;
  v_gateway jsonb := (select payment_providers -> 'upi' from marketplace_settings);
begin
  select * into v_payee from platform_manual_upi;
  if v_payee.enabled then return v_payee; end if;
  if coalesce(v_payee.vpa, '') <> '' or v_gateway ->> 'enabled' is distinct from 'true'
    or coalesce(v_gateway ->> 'vpa' ~ '^[A-Za-z0-9._-]+@[A-Za-z0-9._-]+$', false) is false then
    return null;
  end if;
  v_payee.enabled := true;
  v_payee.vpa := v_gateway ->> 'vpa';
  v_payee.merchant_name := nullif(v_gateway ->> 'merchant_name', '');
  v_payee.mcc := nullif(v_gateway ->> 'mcc', '');
  return v_payee;
end $$;

create or replace function get_public_manual_upi_config() returns jsonb
language sql stable security definer set search_path = public, pg_temp as $$
  -- What is switched off is nobody's business.
  select case when payee.enabled then jsonb_build_object('enabled', true, 'vpa', payee.vpa,
      'merchant_name', payee.merchant_name, 'mcc', payee.mcc, 'instructions', payee.instructions, 'currency', 'INR',
      'currency_symbol', '₹')
    else '{"enabled": false}' end
  from platform_upi_payee() payee
$$;

drop function if exists platform_save_manual_upi_settings(boolean, text, text, text, text);
create or replace function platform_save_manual_upi_settings(p_enabled boolean, p_vpa text, p_merchant_name text,
  p_mcc text default null, p_instructions text default null, p_shown jsonb default null) returns void
language plpgsql security definer set search_path = public, pg_temp as $$
declare
  v_payee platform_manual_upi;
begin
  if not is_platform_admin() then raise exception 'This is for the platform''s administrators' using errcode = '42501'; end if;
  select * into v_payee from platform_manual_upi for update;
  v_payee := with_form(v_payee, jsonb_build_object('enabled', p_enabled, 'vpa', p_vpa, 'merchant_name', p_merchant_name,
    'instructions', p_instructions), p_shown);
  insert into platform_manual_upi (enabled, vpa, merchant_name, mcc, instructions)
  values (v_payee.enabled, nullif(btrim(v_payee.vpa), ''), nullif(btrim(v_payee.merchant_name), ''), p_mcc,
    nullif(btrim(v_payee.instructions), ''))
  on conflict (id) do update set enabled = excluded.enabled, vpa = excluded.vpa, merchant_name = excluded.merchant_name,
    mcc = coalesce(excluded.mcc, platform_manual_upi.mcc), instructions = excluded.instructions, updated_at = now();
end $$;

grant execute on function platform_save_manual_upi_settings to authenticated;
grant execute on function get_public_manual_upi_config to anon, authenticated;
