-- PostgreSQL took each number and address for one that hundreds of records have, and so went through all customers in the order of their list to
-- find one of them.
alter table record alter keys set statistics 1000;
analyze record (keys);
