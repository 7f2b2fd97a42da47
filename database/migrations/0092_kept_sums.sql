-- What made a sum that is kept: an empty word for those of the first release. Others than today's are made anew.
alter table sales_days add column if not exists made_by text not null default '';
create index if not exists sales_days_made_by_idx on sales_days (made_by, restaurant_id, business_date);
alter table platform_turnover add column if not exists made_by text not null default '';
