-- By whose doing each job may take long: one person gets only some of the places. See jobs.ts.
alter table job add whose text;
update job set whose = coalesce(place, input->>'account');
