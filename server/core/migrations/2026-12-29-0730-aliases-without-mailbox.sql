-- An alias whose mailbox has ended can deliver to another one, and the old one writes no more from its address.
update record sending set doc = jsonb_set(sending.doc, '{state}', '"REVOKED"')
from record alias
where sending.kind = 'SendingAlias' and alias.kind = 'HostedResource' and alias.home = sending.home
  and alias.doc->>'kind' = 'ALIAS' and alias.doc->>'state' = 'SUSPENDED'
  and alias.doc->>'connectionId' = sending.doc->>'connectionId' and alias.doc->>'address' = sending.doc->>'address';
update record set doc = jsonb_set(doc, '{state}', '"RESERVED"')
where kind = 'HostedResource' and doc->>'kind' = 'ALIAS' and doc->>'state' = 'SUSPENDED';
