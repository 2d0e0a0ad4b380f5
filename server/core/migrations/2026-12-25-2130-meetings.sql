-- Dashboards count the meetings of a workspace in a week, whoever holds them.
create index on record ((doc->>'source_workspace_id'), ((doc->>'start_at') collate "C")) where kind = 'Meeting';
