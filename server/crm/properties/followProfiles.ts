import type { Changing, Followed } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { forgetSince } from '#server/crm/properties/queries.ts'
import { MOST_PROPERTIES } from '#server/crm/properties/shared/ownValues.ts'

/**
 * Whoever is combined into another customer brings along what that one does not hold, as with numbers and names: lists, files and rules know only
 * the canonical profile. When they are separated it leaves again, unless somebody has changed it there.
 */
export async function followProfiles(changes: Followed<'CrmCustomer'>[], c: Changing) {
  for (const { id, changed, workspaceId } of changes) {
    const { from, to } = changed.canonical_id ?? {}
    const inside = c.systemIn(workspaceId)
    const valuesOf = (target_id: string) =>
      inside.list('CrmPropertyValue', { query: { target_id }, limit: MOST_PROPERTIES })
    const brought = from ? (await valuesOf(from)).filter(({ brought_by }) => brought_by === id) : []
    for (const value of brought) {
      await inside.update('CrmPropertyValue', value.id, { value: null, marks: [], brought_by: null })
      // It was never theirs: an erasure of the other would not find it in their history.
      await forgetSince(c.queries, value)
    }
    if (!to) continue
    const known = new Map((await valuesOf(to)).map(value => [value.property_id, value]))
    for (const { target_kind, property_id, version, value, marks, brought_by } of await valuesOf(id)) {
      const held = known.get(property_id)
      if (value === null || brought_by || (held && held.value !== null)) continue
      const copy = { version, value, marks, brought_by: id }
      if (held) await inside.update('CrmPropertyValue', held.id, copy)
      else {
        const place = { id: fixedId(to, property_id), target_kind, target_id: to, property_id }
        await inside.create('CrmPropertyValue', { ...place, ...copy })
      }
    }
  }
}
