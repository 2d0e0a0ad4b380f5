import { z } from 'zod'
import * as functions from '#common/crm/records/work/functions.ts'
import { LONGEST_WORK } from '#common/crm/records/work/longestWork.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, email, id } from '#server/core/inputs.ts'
import { createConnectedWork } from '#server/crm/records/shared/createConnectedWork.ts'
import { leadToFiles } from '#server/crm/records/work/leadToFiles.ts'
import { meetingTime } from '#server/meetings/shared/meetingTime.ts'

/** New tasks and meetings that begin at a lead, deal, ticket or quotation. */
export default feature(functions, f => {
  f.function(
    'createConnectedWork',
    {
      input: {
        record_id: id,
        kind: z.enum(['Task', 'Meeting']),
        title: z.string().trim().min(1).max(300),
        description: z.string().trim().max(8000).optional(),
        people: z.array(email).max(500).optional(),
        time: z.object({ ...meetingTime, duration_minutes: z.int().min(1).max(LONGEST_WORK.Task) }).optional(),
        files: z
          .array(z.object({ entity: z.enum(['Doc', 'DocumentEntry']), id }))
          .max(50)
          .optional(),
        list_id: id.optional(),
        priority: z.string().max(100).optional(),
        due_date: day.nullish(),
        custom_fields_values: z.record(z.string(), z.unknown()).optional(),
        source_meeting_id: id.optional(),
        approved: z.boolean().optional(),
        recovers: id.optional(),
      },
      access: on('CrmRecord', 'record_id', 'EDIT'),
      once: 'CONNECTED_WORK',
    },
    async (work, c) => createConnectedWork({ ...work, description: await leadToFiles(work, c, f.settings.ADDRESS) }, c),
  )
})
