import type { Changing, Registry } from '#server/core/feature.ts'
import { isRegraded } from '#server/core/reach/findLeavers.ts'

/**
 * Looks again at what depends on colleagues whenever some of them may have lost the CRM, or what they may do there: they have left, or have
 * another role. `renew` is called in the workspace of the change, once for all of them.
 */
export function followAccess(f: Pick<Registry<Record<never, never>>, 'follow'>, renew: (c: Changing) => unknown) {
  f.follow('WorkspaceMembership', async (changes, c) => {
    const isConcerned = changes.some(change => change.action !== 'updated' || isRegraded(change))
    if (isConcerned) await renew(c)
  })
  f.follow('Role', async (changes, c) => {
    if (changes.some(({ changed }) => changed.permissions ?? changed.field_permissions)) await renew(c)
  })
}
