-- Printed quotations still named customers who had been erased, though the quotations themselves do not.
update record pdf set doc = pdf.doc || jsonb_build_object('title', quote.doc->'title')
from record quote join record customer on customer.id = quote.doc->>'customer_id'
where pdf.kind = 'CrmQuotePdf' and quote.id = pdf.doc->>'record_id' and customer.doc->>'erased_at' is not null;
