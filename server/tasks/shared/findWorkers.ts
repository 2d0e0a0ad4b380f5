import { EMAIL_ONLY } from '#common/access/standing.ts'
import type { Reading } from '#server/core/feature.ts'
import { withoutLeavers } from '#server/core/reach/withoutLeavers.ts'

/** Those of these people who can be given work: they have not left, and have more than their email in the workspace. */
export async function findWorkers(c: Pick<Reading, 'asSystem'>, emails: string[]) {
  const present = await withoutLeavers(c, emails)
  if (!present.length) return []
  const query = { user_email: present, access_mode: EMAIL_ONLY.accessMode }
  const limited = await c.asSystem.list('WorkspaceMembership', { query, limit: present.length })
  return present.filter(email => !limited.some(({ user_email }) => user_email.toLowerCase() === email))
}
