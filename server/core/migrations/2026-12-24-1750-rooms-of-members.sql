-- Guests know only of rooms that let them in.
update record set readers = array['MEMBERS']
  where kind = 'Room' and readers = array['EVERYONE'] and doc->'guest_access_enabled' is distinct from 'true';
