-- What the host works off by the clock stands for itself. Each piece is begun in one transaction and done in another: so one
-- that fails, or never ends, keeps nothing else waiting, and is tried again ever more seldom.

create table if not exists begun_work (
  -- `cook`: an order that was given for later. `sums`: what a restaurant's past days came to. `remind`: a booking's guest.
  -- `call`: a party at the door, which its host has just told something.
  kind text not null,
  subject uuid not null,
  tries integer not null default 1,
  next_at timestamptz not null,
  primary key (kind, subject)
);
alter table begun_work enable row level security;
revoke all on begun_work from anon, authenticated;

create or replace function may_begin_work(p_kind text, p_subject uuid) returns boolean
language sql stable security definer set search_path = public, pg_temp as $$
  select not exists (select from begun_work where kind = p_kind and subject = p_subject and not is_due(next_at, '7 hours'))
$$;

-- Answers with those that nobody else has begun. Whoever asks does them at once, each in a transaction of its own that ends
-- with `end_work`. Until `p_wait` is over, one that was lost on its way isn't begun again.
create or replace function begin_work(p_kind text, p_subjects uuid[], p_wait interval default '1 minute') returns setof uuid
language plpgsql security definer set search_path = public, pg_temp as $$
begin
  -- Somebody else has done these.
  delete from begun_work where kind = p_kind and next_at < now() - interval '1 day' and subject <> all (p_subjects);
  return query
    insert into begun_work as known (kind, subject, next_at)
    select p_kind, wanted, now() + p_wait from (select distinct unnest(p_subjects) as wanted) w order by wanted
    on conflict (kind, subject) do update set tries = known.tries + 1,
      next_at = now() + least(p_wait * power(2, least(known.tries, 10)), interval '6 hours')
    where is_due(known.next_at, '7 hours')
    returning subject;
end $$;

create or replace function end_work(p_kind text, p_subject uuid) returns void
language sql security definer set search_path = public, pg_temp as $$
  delete from begun_work where kind = p_kind and subject = p_subject
$$;
