import type { Reading } from '#server/core/feature.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import type { NamedPeople } from '#server/crm/foundation/shared/access/peopleCircle.ts'

/** Those who are to read and edit a record beside its owner, each once. It refuses newcomers who could not open it. */
export async function checkSharing(
  c: Pick<Reading, 'caller' | 'queries'>,
  record: NamedPeople,
  chosen: Required<Pick<NamedPeople, 'reader_emails' | 'editor_emails'>>,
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
