-- Somebody has signed in on a device, which spares them the code there only if they have wished so.
alter table device add column spares_code boolean not null default true;
