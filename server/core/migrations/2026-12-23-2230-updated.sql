-- When somebody last changed the record itself. Its revision also rises when it is restored, or what surrounds it moves.
alter table record add column updated timestamptz(3) not null default now();
update record set updated = revision;
update trash set record = record || jsonb_build_object('updated', record->'revision');
