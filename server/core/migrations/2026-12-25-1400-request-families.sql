-- What browsers have asked for is kept for as long as one of them may ask again. Keys that the server makes of a record stay for
-- ever, and have no family.
alter table request
  add family text,
  add about jsonb, -- which function it was, and what its rules of access have looked at: they are asked again
  add is_lost boolean not null default false; -- nobody knows how it has ended

update request set family = '' where key !~ '^(filled|delivery|look of) ';

create index on request (created) where family is not null;
