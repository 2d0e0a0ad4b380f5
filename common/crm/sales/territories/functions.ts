import { change } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { TERRITORY_FIELDS } from '#common/crm/sales/territories/records.ts'

export const saveLifecycleStage =
  change<(input: SavedDefinition<'CrmLifecycleStage'>) => RecordOf<'CrmLifecycleStage'>>()
export const saveTerritory = change<(input: SavedDefinition<'CrmTerritory'>) => RecordOf<'CrmTerritory'>>()

/** What is left out stays as it is. */
export interface CustomerAssignment extends Partial<
  Pick<Records['CrmCustomer'], 'lifecycle_id' | (typeof TERRITORY_FIELDS)[number]>
> {
  customer_id: string
  revision?: string
  reason: string
}

/** Says which stage and territory a customer has, and who is responsible there. This lets nobody see more than before. */
export const assignCustomer = change<(input: CustomerAssignment) => RecordOf<'CrmCustomer'>>()
