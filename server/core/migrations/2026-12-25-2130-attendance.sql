-- Attendance shows a day or a month out of years.
create index on record (home, ((doc->>'clock_in_at') collate "C")) where kind = 'AttendanceRecord';
