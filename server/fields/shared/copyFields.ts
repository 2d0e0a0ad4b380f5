import type { CustomFieldContext } from '#common/fields/customFields.ts'
import { customFieldCopyPayload } from '#common/fields/fieldPlacement.ts'
import type { Changing } from '#server/core/feature.ts'

/** Gives the copy of a space or a list the fields that the original has of its own. */
export async function copyFields(c: Changing, original: string, copy: Omit<CustomFieldContext, 'workspaceId'>) {
  const fields = await c.asSystem.list('CustomField', { query: { location_id: original }, limit: 2000 })
  const context = { ...copy, workspaceId: c.caller.workspace }
  for (const field of fields)
    await c.asSystem.create(
      'CustomField',
      customFieldCopyPayload(field, field.location_type, context, field.order ?? undefined),
    )
}
