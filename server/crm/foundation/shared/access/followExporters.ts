import type { Changing, Registry } from '#server/core/feature.ts'
import { followLosses } from '#server/core/reach/followLosses.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import { withoutLeavers } from '#server/core/reach/withoutLeavers.ts'
import { mayExport } from '#server/crm/foundation/shared/access/movesData.ts'

/**
 * Calls `end` with those who have lost something, and may not take data out of the CRM: they have left, their role or their rights have changed, or
 * they have given the workspace back. Some may have lost that before. Whom the platform shuts out for a while keeps what they have.
 */
export const followExporters = (
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  end: (emails: string[], c: Changing) => unknown,
) =>
  followLosses(f, [], async ({ people = [], places: [place] }, c) => {
    if (place !== c.caller.workspace || !people.length) return
    const members = new Map((await listMembers(c.queries, place, people)).map(member => [member.email, member]))
    const staying = await withoutLeavers(c, people)
    const ended = people.filter(email => {
      const member = members.get(email)
      return member ? !mayExport(member) : !staying.includes(email)
    })
    if (ended.length) await end(ended, c)
  })
