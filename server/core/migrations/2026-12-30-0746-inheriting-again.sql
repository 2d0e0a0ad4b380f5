-- A folder of the library that was told to inherit again is as all others: it keeps its own people once it is private.
update record set doc = doc - 'inherit_access'
where kind in ('DocumentFolder', 'DocumentEntry') and doc->'inherit_access' = 'true';
select keep_places_apart(array(select id from record where kind = 'Workspace'));
