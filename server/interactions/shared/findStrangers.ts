import { isInForce } from '#common/interactions/terms.ts'
import type { Reading } from '#server/core/feature.ts'

const all = { limit: 100_000 }

/** Those of these addresses whose people neither work in a workspace nor are invited to it. */
export async function withoutColleagues(inside: Pick<Reading, 'list'>, emails: readonly string[]) {
  if (!emails.length) return []
  const query = { user_email: [...emails] }
  const members = await inside.list('WorkspaceMembership', { query: { ...query, status: 'active' }, ...all })
  const invited = (await inside.list('WorkspaceInvite', { query, ...all })).filter(
    ({ expires_at }) => Date.parse(expires_at) > Date.now(),
  )
  const known = new Set([...members, ...invited].map(({ user_email }) => user_email))
  return emails.filter(email => !known.has(email))
}

/** Who comes into a workspace through its partners alone. */
export async function findStrangers(inside: Pick<Reading, 'list'>, workspace: string) {
  const interactions = (await inside.list('Interaction', all)).filter(isInForce)
  const people = interactions.flatMap(({ participants }) => participants)
  const emails = people.flatMap(({ email, workspace_id }) => (workspace_id === workspace ? [] : email))
  return withoutColleagues(inside, [...new Set(emails)])
}
