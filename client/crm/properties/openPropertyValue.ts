import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { PropertyKind } from '#common/crm/properties/records.ts'

/** What a property belongs to. */
export interface Holding {
  target_kind: PropertyKind
  target_id: string
}

/** Fills in a property. */
export const openPropertyValue = createCrmDialog<Holding & { property_id: string }>(
  () => import('#client/crm/properties/PropertyValueDialog.tsx'),
)

/** Shows what has become of one. */
export const openPropertyHistory = createCrmDialog<Holding & { property_id: string }>(
  () => import('#client/crm/properties/PropertyHistoryDialog.tsx'),
)
