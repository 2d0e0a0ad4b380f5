-- Rooms that guests may enter are not for those who are in a workspace for e-mail only.
update record set readers = array['WORKSPACE'] where kind = 'Room' and readers = array['EVERYONE'];
