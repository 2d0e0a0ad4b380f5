-- It went on ringing, with each page that they opened, at whoever was taken off a meeting while somebody called them into it.
delete from record where kind = 'CallRing' and (doc->>'ends_at')::timestamptz < now();
