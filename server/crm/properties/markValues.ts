import { marksOf, toField } from '#common/crm/properties/ownField.ts'
import type { PropertySchema } from '#common/crm/properties/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'

interface Marked {
  workspace: string
  property_id: string
}

/** Lists can be limited by a property from now on, or no longer. */
export const markValues = job<Marked, { after: string }>('markCrmValues', { isLong: true })
const AT_ONCE = 500

/** What a property looks like before and after, as far as lists are concerned. */
const isFoundBy = (schema: PropertySchema | null | undefined) =>
  schema
    ? `${toField({ id: '', key: '', name: '', version: 0, current: schema }).uses.includes('filter')} ${schema.type}`
    : ''

export async function markAgain(
  { property_id, before, now }: { property_id: string; before?: PropertySchema | null; now: PropertySchema | null },
  c: Changing,
) {
  if (before && isFoundBy(before) !== isFoundBy(now))
    await c.start(markValues, { workspace: c.caller.workspace, property_id })
}

export async function writeMarks({ workspace, property_id }: Marked, { change, state }: Working<{ after: string }>) {
  for (let after: string | null | undefined = state?.after; after !== null;)
    after = await change(async c => {
      const inside = c.systemIn(workspace)
      const [property] = await inside.list('CrmProperty', { query: { id: property_id } })
      if (!property?.current) return null
      const field = toField({ ...property, current: property.current })
      const search = { query: { property_id }, sort: 'created_date', limit: AT_ONCE, after } as const
      const { rows, next } = await inside.page('CrmPropertyValue', search)
      for (const { id, value } of rows) await inside.update('CrmPropertyValue', id, { marks: marksOf(field, value) })
      if (next) c.keep({ after: next })
      return next
    })
}
