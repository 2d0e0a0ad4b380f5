import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'

/** `secret` signs what the shop says. One that is there keeps its own without another. */
export const saveCommerceConnection =
  change<(input: SavedDefinition<'CrmCommerceConnection'> & { secret?: string }) => RecordOf<'CrmCommerceConnection'>>()

/** Says which customer of ours somebody is in a shop. `revision`: that of who stood there before. */
export const associateStoreBuyer =
  change<
    (input: {
      connection_id: string
      buyer_id: string
      customer_id: string
      revision?: string
    }) => RecordOf<'CrmStoreBuyer'>
  >()
