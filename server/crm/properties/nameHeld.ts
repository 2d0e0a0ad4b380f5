import type { PropertyValueRow } from '#common/crm/properties/functions.ts'
import type { ProductImage, PropertyReference } from '#common/crm/properties/propertyTypes.ts'
import type { FieldType } from '#common/crm/records/fields.ts'
import type { Reading } from '#server/core/feature.ts'
import { findReferences } from '#server/crm/properties/shared/references.ts'

type Held = Pick<PropertyValueRow, 'field' | 'value'>

/** What references and pictures stand for, as far as the caller may open that. */
export async function nameHeld(held: readonly Held[], c: Reading) {
  const heldBy = <Value>(type: FieldType) =>
    held.flatMap(({ field, value }) => (field.type === type && value ? (value as Value) : []))
  const images = heldBy<ProductImage>('image')
  const id = [...new Set(images.map(({ task_id }) => task_id))]
  const [references, tasks] = await Promise.all([
    findReferences(heldBy<PropertyReference>('reference'), c),
    id.length ? c.list('Task', { query: { id }, limit: id.length }) : [],
  ])
  const named = new Map(references.map(found => [found.entity_id, found]))
  const files = new Set(
    tasks.flatMap(({ attachments = [] }) => (attachments as { id?: string }[]).map(file => file.id)),
  )
  return ({ field: { type }, value }: Held): Pick<PropertyValueRow, 'named' | 'isUnavailable'> => {
    if (!value) return {}
    if (type === 'reference') return { named: named.get((value as PropertyReference).id) }
    return type === 'image' && !files.has((value as ProductImage).id) ? { isUnavailable: true } : {}
  }
}
