import { normalizeEmails } from '#common/access/principals.ts'
import { reachWithin } from '#common/access/reach.ts'
import type { Follower } from '#server/core/feature.ts'
import { readGrants, readPlaces } from '#server/core/reach/places.ts'
import { asSystem, grant } from '#server/sharing/shareItem.ts'
import { whoReaches } from '#server/sharing/whoReaches.ts'

/** What is private takes over the people of a private place. When it moves into one, it stays with those who reached it before. */
export const keepPrivate =
  (kind: 'Folder' | 'List'): Follower<'Folder' | 'List'> =>
  async (changes, c) => {
    for (const { id, action, parents } of changes) {
      if (action !== 'updated' || parents.length < 2) continue
      const { is_private } = await c.asSystem.get(kind, id)
      if (!is_private) continue
      const [{ colleagues }, places, grants] = await Promise.all([
        whoReaches(asSystem(c), { kind, id }),
        readPlaces(c.queries, c.caller.workspace),
        readGrants(c.queries, c.caller.workspace),
      ])
      const now = reachWithin(places, grants)
      const before = reachWithin(
        places.map(place => (place.id === id ? { ...place, parent: parents.at(-1)! } : place)),
        grants,
      )
      const newcomers = colleagues.filter(person => now(person).has(id) && !before(person).has(id))
      const emails = newcomers.map(({ email }) => email)
      if (!emails.length) continue
      if (kind === 'List')
        await c.asSystem.update('List', id, ({ denied_member_emails }) => ({
          denied_member_emails: normalizeEmails([...(denied_member_emails ?? []), ...emails]),
        }))
      else for (const email of emails) await grant(c, { kind, id }, { type: 'USER', id: email }, 'DENY')
    }
  }
