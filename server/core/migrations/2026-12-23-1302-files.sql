-- What people have uploaded. The bytes lie in the data folder under the key.
create table file (
  key text primary key,
  account text not null, -- who sent it
  name text not null,
  type text not null,
  size bigint not null,
  sha256 text not null,
  secret text not null, -- signs what opens or deletes this file alone
  is_open boolean not null, -- a picture of somebody or of a workspace, which pages without a session show too
  unnamed timestamptz -- since when no record names it
);
