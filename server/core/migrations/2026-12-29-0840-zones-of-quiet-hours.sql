-- Quiet hours go by the time zone of the profile, unless somebody has chosen another one for them.
update account set doc = jsonb_set(doc, '{notification_delivery,quietHours,timeZone}', '""')
where doc#>>'{notification_delivery,quietHours,timeZone}' = coalesce(nullif(doc->>'timezone', ''), doc->>'device_timezone');
