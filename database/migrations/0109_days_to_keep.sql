-- Whose business day has opened since its days were last added up.
alter table restaurant_counters add column if not exists has_days_to_keep boolean not null default false;
create index if not exists restaurant_counters_days_to_keep_idx on restaurant_counters (restaurant_id) where has_days_to_keep;
