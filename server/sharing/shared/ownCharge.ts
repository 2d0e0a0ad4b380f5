import { allows } from '#common/access/reach.ts'
import type { SharedItem } from '#common/sharing/functions.ts'
import { type Changing, replaceIn } from '#server/core/feature.ts'
import { writeGrant } from '#server/core/reach/grants.ts'
import { whoReaches } from '#server/sharing/whoReaches.ts'

/** What somebody has given themselves by closing an item is said to come from there. */
const BY_CLOSING = 'closed_resource'

/** Whoever has closed an item to those around it goes on to decide about it. */
export async function keepCharge(c: Changing, { kind, id }: SharedItem) {
  const { email } = c.caller
  const inside = replaceIn(c, { check: c.asSystem.check })
  const { colleagues, levelOf } = await whoReaches(inside, { kind, id })
  const caller = colleagues.find(each => each.email === email)
  if (!caller || allows(levelOf(caller), 'MANAGE')) return
  await writeGrant(inside, 'EntityAccess', {
    entity_type: kind,
    entity_id: id,
    principal_type: 'USER',
    principal_id: email,
    access_level: 'MANAGE',
    source: BY_CLOSING,
  })
}

/** Once it is open again, they have it with all others there, and no longer than these. That it was opened is told already. */
export async function endCharge(c: Changing, { id }: SharedItem) {
  const { asSystem } = c.because({ isQuiet: true })
  for (const grant of await asSystem.list('EntityAccess', { query: { entity_id: id, source: BY_CLOSING } }))
    await asSystem.remove('EntityAccess', grant.id)
}
