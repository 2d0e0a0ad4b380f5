-- The people of a partner whose workspace has gone with its last person.
delete from record where kind = 'Team' and doc->>'source' = 'workspace_interaction' and not exists (
  select from record interaction where interaction.id = record.doc->>'interaction_id'
);
