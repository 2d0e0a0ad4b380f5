-- The files and folders of connected drives for which items of a library stand. They stay when people delete the item, so that it does
-- not come back by itself.
create table drive_item (
  record text primary key, -- the item of the library
  connection text not null,
  import text, -- what follows the folder in which it lies. Nothing: somebody has added this file alone
  around text, -- the item for that folder
  path text not null, -- as the drive writes it
  is_folder boolean not null,
  version text not null,
  is_gone boolean not null default false,
  -- An import goes through its folders in rounds: in which this was found last, and in which its content was read.
  seen bigint not null default 0,
  read bigint not null default 0,
  secret text not null default translate(gen_random_uuid()::text || gen_random_uuid()::text, '-', '') -- signs what opens it
);
create unique index on drive_item (import, md5(path)); -- a path can be too long for an index
create index on drive_item (around);
create index on drive_item (connection);
create index on drive_item (import, read) where is_folder;
