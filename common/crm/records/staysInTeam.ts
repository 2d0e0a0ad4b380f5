import type { RecordOf } from '#common/core/records.ts'

type Owned = Pick<RecordOf<'CrmRecord'>, 'team_id'> & { kind?: string }

/**
 * Whoever edits a ticket through its team can take it, or give it to somebody there. All else about its people is for its owner, and for
 * whoever manages access.
 */
export const staysInTeam = (
  { kind, team_id }: Owned,
  team: Pick<RecordOf<'Team'>, 'id' | 'member_emails'> | undefined,
  emails: readonly string[],
) => kind === 'TICKET' && !!team && team.id === team_id && emails.every(email => team.member_emails.includes(email))
