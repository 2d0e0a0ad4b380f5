import { principalKey } from '#common/access/principals.ts'
import { SHARED_KINDS } from '#common/sharing/sharedKinds.ts'
import type { Follower } from '#server/core/feature.ts'
import { tell } from '#server/sharing/shareItem.ts'

/** Nobody reads on in an inbox with more of these. */
const MOST = 50

/** Whoever comes into a workspace hears of each thing that was opened to them by name until then: the invitation names none of it. */
export const tellNewcomers: Follower<'WorkspaceMembership'> = async (changes, c) => {
  const id = changes.flatMap(({ id, action, changed }) => (action === 'created' || changed.status ? id : []))
  if (!id.length) return
  const newcomers = await c.asSystem.list('WorkspaceMembership', { query: { id, status: 'active' }, limit: id.length })
  for (const { user_email: email, access_mode } of newcomers) {
    if (access_mode === 'EMAIL_ONLY') continue
    const named = { principal_type: 'USER', principal_id: principalKey('USER', email).slice('USER:'.length) } as const
    const search = { query: named, sort: '-created_date', limit: MOST } as const
    for (const { entity_type, entity_id: id, access_level, created_by } of await c.asSystem.list(
      'EntityAccess',
      search,
    )) {
      const kind = SHARED_KINDS.find(each => each === entity_type)
      const isOpen = kind && !['DENY', 'NONE'].includes(access_level)
      // It may have gone meanwhile.
      if (isOpen && (await c.asSystem.list(kind, { query: { id }, limit: 1 })).length)
        await tell(c, { kind, id }, email, created_by)
    }
  }
}
