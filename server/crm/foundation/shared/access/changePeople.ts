import type { Changing } from '#server/core/feature.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import type { NamedPeople } from '#server/crm/foundation/shared/access/peopleCircle.ts'

/** Somebody else gets what names its own people. `checkOwner` refuses whoever could not open it. */
export async function nextOwner(
  before: NamedPeople,
  { owner_email, team_id }: Pick<NamedPeople, 'owner_email' | 'team_id'>,
  c: Changing,
  checkOwner = () => checkCrmPeople(c, [owner_email]),
) {
  if (owner_email !== before.owner_email) await checkOwner()
  if (team_id && team_id !== before.team_id) await c.asSystem.get('Team', team_id)
  return { owner_email, ...(team_id !== undefined && { team_id }) }
}

/** Those who read or edit it beside its owner and team. All others lose it. */
export async function nextPeople(
  { owner_email, reader_emails = [], editor_emails = [] }: NamedPeople,
  typed: Required<Pick<NamedPeople, 'reader_emails' | 'editor_emails'>>,
  c: Changing,
) {
  // An owner who stood there too would stay when they hand it on.
  const editors = [...new Set(typed.editor_emails)].filter(email => email !== owner_email)
  const readers = [...new Set(typed.reader_emails)].filter(email => email !== owner_email && !editors.includes(email))
  // Whoever may not use the CRM any more need not be taken out first.
  const known = [owner_email, ...reader_emails, ...editor_emails]
  await checkCrmPeople(
    c,
    [...readers, ...editors].filter(email => !known.includes(email)),
  )
  return { reader_emails: readers, editor_emails: editors }
}
