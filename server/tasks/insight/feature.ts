import { z } from 'zod'
import * as functions from '#common/tasks/insight/functions.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day } from '#server/core/inputs.ts'
import { readActivityFeed } from '#server/tasks/insight/readActivityFeed.ts'
import { readWorkload } from '#server/tasks/insight/readWorkload.ts'

const view_id = z.string().min(1).max(100)

export default feature(functions, f => {
  // The view says which tasks are meant. Of these each person is told only of those that they may open.
  const access = on('View', 'view_id', 'VIEW')
  f.function(
    'getWorkloadReport',
    { input: { view_id, from: day, to: day, with_closed: z.boolean() }, access },
    readWorkload,
  )
  f.function('getActivityFeed', { input: { view_id, limit: z.int().min(1).max(200) }, access }, readActivityFeed)
})
