import { principalKey } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Member } from '#server/core/reach/listMembers.ts'

/** Those of a workspace who read a mailbox: by themselves, or as one of its teams. */
export const usersOfMailbox = (
  { allowedUserIds, allowedTeamIds = [] }: Pick<RecordOf<'MailboxConnection'>, 'allowedUserIds' | 'allowedTeamIds'>,
  members: readonly Member[],
) => {
  const teams = new Set(allowedTeamIds.map(id => principalKey('TEAM', id)))
  return members.filter(({ id, principals }) => allowedUserIds.includes(id) || principals.some(name => teams.has(name)))
}
