-- How much time people have for customers is asked for some weeks out of years.
create index on record (home, ((doc->>'starts_at') collate "C")) where kind = 'EmployeeShift';
