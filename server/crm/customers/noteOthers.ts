import { groupBy } from '#common/core/groupBy.ts'
import { isSame } from '#common/core/isSame.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { countriesOf } from '#server/crm/customers/shared/normalizeContact.ts'

/** Keeps with each canonical profile what the others are called and their numbers, so that lists find a customer by all of these. */
export async function noteOthers(changes: Followed<'CrmCustomer'>[], c: Changing) {
  const telling = changes.filter(({ changed }) => changed.canonical_id ?? changed.name ?? changed.contact_keys)
  for (const [workspace, own] of groupBy(telling, ({ workspaceId }) => workspaceId)) {
    const inside = c.systemIn(workspace)
    const now = await inside.list('CrmCustomer', { query: { id: own.map(({ id }) => id) }, limit: own.length })
    const joined = now.flatMap(({ canonical_id }) => canonical_id ?? [])
    // Whoever joins another customer stands for nobody else any more, and whoever leaves may again.
    const moved = own.flatMap(({ id, changed }) => (changed.canonical_id ? [id, changed.canonical_id.from ?? []] : []))
    for (const id of new Set([...joined, ...moved.flat()]))
      await inside.update('CrmCustomer', id, async ({ contact_keys = [], ...canonical }) => {
        const [, ...others] = canonical.canonical_id ? [] : await findProfiles(id, inside)
        const other_names = [...new Set(others.map(({ name }) => name))]
        const other_keys = [...new Set(others.flatMap(({ contact_keys = [] }) => contact_keys))]
        if (isSame([other_names, other_keys], [canonical.other_names ?? [], canonical.other_keys ?? []])) return {}
        return { other_names, other_keys, phone_countries: countriesOf([...contact_keys, ...other_keys]) }
      })
  }
}
