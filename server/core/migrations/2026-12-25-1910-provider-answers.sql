-- How often providers have taken or refused what tells of an item of somebody's inbox.
create table provider_answer (
  item text not null,
  channel text not null,
  accepted int not null default 0,
  rejected int not null default 0,
  primary key (item, channel)
);
