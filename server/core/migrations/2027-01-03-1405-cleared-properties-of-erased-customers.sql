-- What somebody had cleared before its customer was erased could still be read in its history.
delete from history using record value
  join record customer on customer.id = value.doc->>'target_id' and customer.kind = 'CrmCustomer'
  join record property on property.id = value.doc->>'property_id' and property.kind = 'CrmProperty'
where history.record = value.id and value.kind = 'CrmPropertyValue'
  and customer.doc->>'erased_at' is not null and value.doc->>'value' is null
  and property.doc->'current'->>'type' in (
    'text', 'textarea', 'number', 'date', 'email', 'phone', 'website', 'location', 'rating', 'progress_manual'
  );
