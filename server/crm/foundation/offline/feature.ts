import { z } from 'zod'
import * as functions from '#common/crm/foundation/offline/functions.ts'
import { MOST_OFFLINE_RECORDS, OFFLINE_EDIT_LENGTHS } from '#common/crm/foundation/offline/offlinePack.ts'
import { may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { getOfflinePack, prepareOfflinePack, syncOfflineEdit } from '#server/crm/foundation/offline/offlinePacks.ts'

const ids = z.array(id).min(1).max(MOST_OFFLINE_RECORDS)
const text = (most: number) => z.string().trim().min(1).max(most)

/** What people take along of their records, to read and change it without a connection. */
export default feature(functions, f => {
  f.record('CrmOfflinePack', {
    home: 'person',
    fields: { record_ids: ids, expires_at: z.iso.datetime() },
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    skipsTrash: true,
    sample: { record_ids: ['sample-CrmRecord'] },
  })
  const access = may('crm.access')
  const reviewed = z.literal(true)
  f.function(
    'prepareOfflinePack',
    { input: { record_ids: ids, reviewed }, access, once: 'OFFLINE_PACK' },
    prepareOfflinePack,
  )
  f.function(
    'getOfflinePack',
    { input: { pack_id: id }, access: on('CrmOfflinePack', 'pack_id', 'VIEW') },
    getOfflinePack,
  )
  f.function(
    'syncOfflineEdit',
    {
      input: {
        pack_id: id,
        record_id: id,
        revision: z.int().min(1),
        operation: z.enum(['RENAME', 'NOTE']),
        body: text(OFFLINE_EDIT_LENGTHS.NOTE),
        reviewed,
      },
      access: [on('CrmRecord', 'record_id', 'EDIT'), on('CrmOfflinePack', 'pack_id', 'VIEW')],
      once: 'OFFLINE_SYNC',
    },
    syncOfflineEdit,
  )
})
