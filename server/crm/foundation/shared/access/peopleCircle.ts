import { principalKey } from '#common/access/principals.ts'
import type { Level } from '#common/access/reach.ts'

export interface NamedPeople {
  owner_email: string
  team_id?: string | null
  reader_emails?: string[]
  editor_emails?: string[]
}

/** Who reaches something of the CRM that names its own people, as deals do. */
export const peopleCircle = ({
  owner_email,
  team_id,
  reader_emails = [],
  editor_emails = [],
}: NamedPeople): Record<string, Level> => ({
  ...Object.fromEntries(reader_emails.map(email => [principalKey('USER', email), 'VIEW'])),
  ...Object.fromEntries(editor_emails.map(email => [principalKey('USER', email), 'EDIT'])),
  ...(team_id && { [principalKey('TEAM', team_id)]: 'EDIT' }),
  [principalKey('USER', owner_email)]: 'MANAGE',
})
