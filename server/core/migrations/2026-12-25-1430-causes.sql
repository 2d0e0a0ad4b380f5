-- Why something has changed, if that has started the job: what it does has the same cause.
alter table job add cause jsonb;
