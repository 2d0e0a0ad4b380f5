-- What the people of a suspended workspace read about it.
alter table home add column suspension_reason text;
