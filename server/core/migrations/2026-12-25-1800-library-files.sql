-- A folder can hold many thousand files, and shows those first that were changed last.
create index on record (series, updated desc, id desc) where kind = 'DocumentEntry';
