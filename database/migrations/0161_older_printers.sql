-- Only the assistant offered a printer to the kitchen's stations: one that was typed in, or found by a scan, was in no list of
-- theirs. No kitchen begins to print by itself: the printer's card says that it has no station.
do $$ begin
  -- Once: what the kitchen takes off its list later stays off.
  if exists (select from _migrations where name = '0161_older_printers.sql') then return; end if;
  alter table printers disable trigger printer_listed;
  perform offer_to_stations(h) from network_hardware h where device_type like '%_printer';
  alter table printers enable trigger printer_listed;
end $$;
