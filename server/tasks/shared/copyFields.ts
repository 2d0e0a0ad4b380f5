import { type CustomFieldContext, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import { copyCustomFields } from '#common/fields/fieldPlacement.ts'
import type { Changing } from '#server/core/feature.ts'

/** Gives the copy of a space or a list the fields that the original has of its own. Answers the new ids by the old ones. */
export async function copyFields(c: Changing, original: string, copy: Omit<CustomFieldContext, 'workspaceId'>) {
  const fields = await c.asSystem.list('CustomField', { query: { location_id: original }, limit: 2000 })
  const context = { ...copy, workspaceId: c.caller.workspace }
  const counts = fields.some(({ config }) => config?.formula)
  const known = counts ? await c.asSystem.list('CustomField', { limit: 10_000 }) : fields
  const placed = resolveVisibleCustomFields(known, context)
  const newId = () => crypto.randomUUID()
  const copies = copyCustomFields(fields, { context, placed, known, newId })
  for (const field of copies) await c.asSystem.create('CustomField', field)
  return new Map(
    fields.map(({ id, source_field_id }) => [
      id,
      copies.find(copy => copy.source_field_id === (source_field_id || id))?.id ?? id,
    ]),
  )
}
