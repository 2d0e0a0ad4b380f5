import { principalKey } from '#common/access/principals.ts'
import type { Level } from '#common/access/reach.ts'
import type { Reading } from '#server/core/feature.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'

interface People {
  owner_email: string
  team_id?: string | null
  reader_emails?: string[]
  editor_emails?: string[]
}

/** Who reaches a record that has an owner, a team and colleagues who are let in by name. */
export const circleOf = ({ owner_email, team_id, reader_emails = [], editor_emails = [] }: People) =>
  ({
    ...Object.fromEntries(reader_emails.map(email => [principalKey('USER', email), 'VIEW'])),
    ...Object.fromEntries(editor_emails.map(email => [principalKey('USER', email), 'EDIT'])),
    ...(team_id && { [principalKey('TEAM', team_id)]: 'EDIT' }),
    [principalKey('USER', owner_email)]: 'MANAGE',
  }) as { [principal: string]: Level }

/** Those who are to read and edit a record beside its owner, each once. It refuses newcomers who could not open it. */
export async function checkSharing(
  c: Pick<Reading, 'caller' | 'queries'>,
  record: People,
  chosen: Required<Pick<People, 'reader_emails' | 'editor_emails'>>,
) {
  // An owner who stood there too would stay when they hand it on.
  const editor_emails = [...new Set(chosen.editor_emails)].filter(email => email !== record.owner_email)
  const reader_emails = [...new Set(chosen.reader_emails)].filter(
    email => email !== record.owner_email && !editor_emails.includes(email),
  )
  // Whoever may not use the CRM any more need not be taken out first.
  const known = [record.owner_email, ...(record.reader_emails ?? []), ...(record.editor_emails ?? [])]
  await checkCrmPeople(
    c,
    [...reader_emails, ...editor_emails].filter(email => !known.includes(email)),
  )
  return { reader_emails, editor_emails }
}
