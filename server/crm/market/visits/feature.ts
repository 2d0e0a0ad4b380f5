import { z } from 'zod'
import * as functions from '#common/crm/market/visits/functions.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { saveFieldVisit } from '#server/crm/market/visits/saveFieldVisit.ts'
import { meetingTime } from '#server/meetings/shared/meetingTime.ts'

const location = z.object({ latitude: z.number().min(-90).max(90), longitude: z.number().min(-180).max(180) })

/** Visits that colleagues have noted on the way. */
export default feature(functions, f => {
  f.record('CrmFieldVisit', {
    fields: { record_id: id, task_id: id, entry_id: z.uuid(), location: location.nullish() },
    parent: { CrmRecord: 'record_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    isReadWithParent: true,
    index: ['entry_id'],
  })
  f.function(
    'saveFieldVisit',
    {
      input: {
        record_id: id,
        entry_id: z.uuid(),
        title: z.string().trim().min(1).max(300),
        notes: z.string().max(6000),
        list_id: id,
        time: z.object(meetingTime).optional(),
        custom_fields_values: z.record(z.string(), z.unknown()).optional(),
        location: location.optional(),
      },
      access: on('CrmRecord', 'record_id', 'EDIT'),
      once: 'FIELD_VISIT',
    },
    saveFieldVisit,
  )
})
