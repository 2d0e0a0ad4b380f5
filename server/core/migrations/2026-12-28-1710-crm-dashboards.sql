-- Only people who use the CRM read its dashboards, and what lies in them.
update record set circle = circle || array[['ASKS', 'crm.access']]
where kind = 'Dashboard' and doc->>'source_type' = 'CRM' or kind = 'DashboardWidget' and parent in (
  select id from record where kind = 'Dashboard' and doc->>'source_type' = 'CRM'
);
