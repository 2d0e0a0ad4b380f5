import type { InputOf } from '#common/core/functions.ts'
import type { assignRecord, shareRecord } from '#common/crm/records/page/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

/** `checkOwner` refuses somebody who could not open the record. Whoever hands on many asks that once. */
export async function handOn(
  { record_id, revision, owner_email, team_id }: InputOf<typeof assignRecord>,
  c: Changing,
  checkOwner = () => checkCrmPeople(c, [owner_email]),
) {
  const change = async (record: { owner_email: string; team_id?: string | null }) => {
    if (owner_email !== record.owner_email) await checkOwner()
    if (team_id && team_id !== record.team_id) await c.asSystem.get('Team', team_id)
    return { owner_email, ...(team_id !== undefined && { team_id }) }
  }
  await changeRecord(record_id, change, c, revision, 'MANAGE')
  return { record_id }
}

export async function share(input: InputOf<typeof shareRecord>, c: Changing) {
  const { record_id, revision } = input
  await changeRecord(
    record_id,
    async record => {
      // An owner who stood there too would stay when they hand it on.
      const editor_emails = [...new Set(input.editor_emails)].filter(email => email !== record.owner_email)
      const reader_emails = [...new Set(input.reader_emails)].filter(
        email => email !== record.owner_email && !editor_emails.includes(email),
      )
      // Whoever may not use the CRM any more need not be taken out first.
      const known = [record.owner_email, ...(record.reader_emails ?? []), ...(record.editor_emails ?? [])]
      await checkCrmPeople(
        c,
        [...reader_emails, ...editor_emails].filter(email => !known.includes(email)),
      )
      return { reader_emails, editor_emails }
    },
    c,
    revision,
    'MANAGE',
  )
  return { record_id }
}
