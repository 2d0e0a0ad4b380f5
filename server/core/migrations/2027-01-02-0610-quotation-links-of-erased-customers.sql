-- Links to quotations still named customers who had been erased. What they have accepted stays with their name.
update record link set doc = link.doc || jsonb_build_object(
  'party_name', 'Erased customer',
  'file_name', left(regexp_replace(
    link.doc->>'file_name',
    '(?<!\w)' || regexp_replace(link.doc->>'party_name', '\W', '\\\&', 'g') || '(?!\w)',
    'Erased customer', 'g'
  ), 160)
)
from record principal
where link.kind = 'PortalQuoteLink' and link.doc->>'state' <> 'ACCEPTED' and principal.id = link.doc->>'principal_id'
  and principal.kind = 'PortalPrincipal' and principal.doc->>'email' = 'erased@deleted.invalid';
