import { type CustomFieldContext, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import { copyCustomFields } from '#common/fields/fieldPlacement.ts'
import type { Changing } from '#server/core/feature.ts'

/** Gives the copy of a space or a list the fields that the original has of its own. */
export async function copyFields(c: Changing, original: string, copy: Omit<CustomFieldContext, 'workspaceId'>) {
  const fields = await c.asSystem.list('CustomField', { query: { location_id: original }, limit: 2000 })
  const context = { ...copy, workspaceId: c.caller.workspace }
  const counts = fields.some(({ config }) => config?.formula)
  const known = counts ? await c.asSystem.list('CustomField', { limit: 10_000 }) : fields
  const placed = resolveVisibleCustomFields(known, context)
  const newId = () => crypto.randomUUID()
  for (const field of copyCustomFields(fields, { context, placed, known, newId }))
    await c.asSystem.create('CustomField', field)
}
