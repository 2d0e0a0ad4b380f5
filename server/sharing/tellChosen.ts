import { normalizeEmails } from '#common/access/principals.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { asSystem, tell } from '#server/sharing/shareItem.ts'
import { whoReaches } from '#server/sharing/whoReaches.ts'

/** Whoever is chosen when something private is made hears of it, unless they are already in what it lies in. */
export const tellChosen = (kind: 'Space' | 'Folder' | 'List') => async (changes: Followed[], c: Changing) => {
  for (const { id, action, workspaceId } of changes) {
    if (action !== 'created' || workspaceId !== c.caller.workspace) continue
    const place = await c.asSystem.get(kind, id)
    if (!place.is_private || ('source' in place && place.source)) continue
    const around = 'space_id' in place ? await c.asSystem.get('Space', place.space_id) : undefined
    const known = new Set([c.caller.email, ...((around?.is_private && around.member_emails) || [])])
    const chosen = normalizeEmails(place.member_emails ?? []).filter(email => !known.has(email))
    if (!chosen.length) continue
    // An address that somebody has written there may be nobody's here.
    const { holders } = await whoReaches(asSystem(c), { kind, id })
    for (const { type, id: email } of holders)
      if (type === 'USER' && chosen.includes(email)) await tell(c, { kind, id }, email)
  }
}
