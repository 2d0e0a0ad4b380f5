-- What the server says to other services for a record, such as a password, and never to anybody here.
create table secret (
  record text primary key,
  secret text not null -- sealed: see secrets.ts
);
insert into secret
select record.id, kept.secret from workspace_secret kept join record on record.home = kept.home
  and record.kind = case kept.name when 'mail' then 'WorkspaceEmailConfig' else 'WorkspaceConfig' end;
drop table workspace_secret;
