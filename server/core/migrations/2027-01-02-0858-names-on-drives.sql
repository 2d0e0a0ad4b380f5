-- What a file or folder was called on its drive when it was last looked at: what is renamed there gets its new name here too, unless
-- people have called it otherwise.
alter table drive_item add name text;
