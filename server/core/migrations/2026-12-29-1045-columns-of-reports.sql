-- Whoever has got a report file reads in its list whether they may still open it.
update record file set doc = file.doc || jsonb_build_object('columns', content.doc->'columns')
from record content
where file.kind = 'CrmReportFile' and content.kind = 'CrmReportContent' and content.doc->>'file_id' = file.id;
