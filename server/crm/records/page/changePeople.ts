import type { InputOf } from '#common/core/functions.ts'
import type { assignRecord, shareRecord } from '#common/crm/records/page/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { recordArchived } from '#server/crm/records/errors.ts'

async function takeRecord(c: Changing, id: string) {
  const record = await c.get('CrmRecord', id)
  if (record.archived_at) throw recordArchived()
  return record
}

export async function handOn({ record_id, revision, owner_email, team_id }: InputOf<typeof assignRecord>, c: Changing) {
  const record = await takeRecord(c, record_id)
  if (owner_email !== record.owner_email) await checkCrmPeople(c, [owner_email])
  if (team_id && team_id !== record.team_id) await c.asSystem.get('Team', team_id)
  const patch = { owner_email, ...(team_id !== undefined && { team_id }) }
  await c.asSystem.update('CrmRecord', record_id, patch, revision)
  return { record_id }
}

export async function share(
  { record_id, revision, reader_emails, editor_emails }: InputOf<typeof shareRecord>,
  c: Changing,
) {
  const record = await takeRecord(c, record_id)
  // Whoever may not use the CRM any more need not be taken out first.
  const known = [record.owner_email, ...(record.reader_emails ?? []), ...(record.editor_emails ?? [])]
  const editors = [...new Set(editor_emails)]
  const readers = [...new Set(reader_emails)].filter(email => !editors.includes(email))
  await checkCrmPeople(
    c,
    [...readers, ...editors].filter(email => !known.includes(email)),
  )
  await c.asSystem.update('CrmRecord', record_id, { reader_emails: readers, editor_emails: editors }, revision)
  return { record_id }
}
