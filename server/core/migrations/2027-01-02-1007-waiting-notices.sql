-- Finds the notices of something that are still to come, however many other jobs wait. See findTold.
create index on job ((input->>'group')) where name = 'notify';
