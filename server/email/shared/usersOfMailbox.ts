import { hasPermission } from '#common/access/permissions.ts'
import { principalKey } from '#common/access/principals.ts'
import type { Standing } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'
import { listMembers, type Member } from '#server/core/reach/listMembers.ts'

/** Guests read no mailbox, whoever names them. */
export const usesEmail = ({ permissions }: Pick<Standing, 'permissions'>) => hasPermission(permissions, 'email.read')

/** Who can be given a mailbox in a workspace. */
export const listEmailUsers = async (queries: Queries, workspace: string) =>
  (await listMembers(queries, workspace)).filter(usesEmail)

/** Those of a workspace who read a mailbox: by themselves, or as one of its teams. */
export const usersOfMailbox = <Person extends Pick<Member, 'id' | 'principals' | 'permissions'>>(
  { allowedUserIds, allowedTeamIds = [] }: Pick<RecordOf<'MailboxConnection'>, 'allowedUserIds' | 'allowedTeamIds'>,
  members: readonly Person[],
) => {
  const teams = new Set(allowedTeamIds.map(id => principalKey('TEAM', id)))
  return members
    .filter(usesEmail)
    .filter(({ id, principals }) => allowedUserIds.includes(id) || principals.some(name => teams.has(name)))
}
