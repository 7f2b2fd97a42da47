-- The last file: what "Reset demo" goes back to.
select keep_demo_baseline(id) from restaurants;
