-- Guests know the teams that they are in.
update record set readers = array(select 'USER:' || jsonb_array_elements_text(doc->'member_emails'))
  where kind = 'Team' and doc->>'interaction_id' is null;
