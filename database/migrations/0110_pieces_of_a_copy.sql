-- What is written while a copy is made leaves in pieces, too (`export_platform_changes_sql`): since when, and how often they were
-- laid down.
alter table database_copies add column if not exists changed_since xid8;
alter table database_copies add column if not exists rounds integer not null default 0;
