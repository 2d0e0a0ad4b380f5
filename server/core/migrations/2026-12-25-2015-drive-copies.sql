-- What a workspace has copied to a drive.
create table drive_copy (
  target text not null, -- the StorageTarget, which is another one for another drive
  source text not null, -- the key of a file, or the id of a text
  version text not null, -- the revision of the text
  primary key (target, source)
);
