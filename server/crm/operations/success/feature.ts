import { z } from 'zod'
import * as functions from '#common/crm/operations/success/functions.ts'
import { SUCCESS_INDICATORS, SUCCESS_STATES } from '#common/crm/operations/success/successOf.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { noteSuccess, observeAll } from '#server/crm/operations/success/noteSuccess.ts'
import { getCustomerSuccess } from '#server/crm/operations/success/readSuccess.ts'

/** How it stands with customers after a deal is won, until their agreement is renewed. */
export default feature(functions, f => {
  const state = z.enum(SUCCESS_STATES)
  f.record('CrmSuccessObservation', {
    fields: {
      record_id: id,
      health: state,
      indicators: z.array(z.object({ kind: z.enum(SUCCESS_INDICATORS), state })),
      renews_at: z.iso.datetime().nullish(),
    },
    parent: { CrmRecord: 'record_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    isReadWithParent: true,
  })
  f.function(
    'getCustomerSuccess',
    { input: { record_id: id }, access: on('CrmRecord', 'record_id', 'VIEW') },
    getCustomerSuccess,
  )
  f.job(observeAll, (_, { forEachRecord }) =>
    forEachRecord('CrmRecord', { kind: 'DEAL', status: 'WON', archived_at: null }, noteSuccess),
  )
})
