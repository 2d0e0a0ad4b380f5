import type { Changing } from '#server/core/feature.ts'

/** Gives another form list drafts of the same forms, as far as the caller looks after these. */
export async function copyForms(c: Changing, from: string, to: string) {
  const query = { target_list_id: from, ...(!c.caller.isOwner && { created_by: c.caller.email }) }
  for (const form of await c.list('Form', { query, limit: 1000 })) {
    const { name, description, field_count, schema_json, template_type, is_archived } = form
    const draft = { name, description, field_count, schema_json, template_type, target_list_id: to }
    if (!is_archived) await c.asSystem.create('Form', draft)
  }
}
