-- Pages show what was written in a call where something was.
update record set doc = doc || '{"has_chat": true}', revision = greatest(now(), revision + interval '1 ms')
where kind = 'CallSession' and id in (select parent from record where kind = 'CallMessage');
