import type { Changing, Followed } from '#server/core/feature.ts'

/** The shared mailboxes of teams that have lost people or are deleted: some may read them no more. */
export async function findLeftByTeams(changes: Followed<'Team'>[], { asSystem: c }: Changing) {
  const teams = changes.flatMap(({ id, action, changed }) => (action === 'deleted' || changed.member_emails ? id : []))
  if (!teams.length) return []
  const shared = await c.list('MailboxConnection', { query: { kind: 'SHARED' } })
  return shared.filter(({ allowedTeamIds = [] }) => allowedTeamIds.some(team => teams.includes(team)))
}
