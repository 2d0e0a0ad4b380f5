-- What a workspace's new accounts have as their password until their owners choose one.
create table starting_password (home text primary key, password text not null); -- only its hash

-- The workspace that made the account, if no person did.
alter table account add column made_in text;
