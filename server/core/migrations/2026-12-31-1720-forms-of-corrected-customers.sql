-- Once somebody had corrected the customer of a lead, deal or ticket, what was answered in forms still belonged to the former one.
update record intake set doc = intake.doc || jsonb_build_object('customer_id', coalesce(deal.doc, about.doc)->'customer_id')
from record about left join record deal on deal.id = about.doc->>'deal_id' and deal.kind = 'CrmRecord' and about.doc->>'kind' = 'LEAD'
where intake.kind = 'CrmFormIntake' and about.kind = 'CrmRecord' and about.id = intake.doc->>'record_id'
  and intake.doc->>'customer_id' <> coalesce(deal.doc, about.doc)->>'customer_id';
