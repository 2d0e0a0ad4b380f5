import { z } from 'zod'
import { clockIn } from '#common/core/text/timeZones.ts'
import { feature } from '#server/core/feature.ts'

function isTimeZone(name: string) {
  try {
    return !!clockIn(name, new Date())
  } catch {
    return false
  }
}

export default feature({}, f => {
  f.record('WorkspaceSchedule', {
    fields: {
      timezone: z.string().refine(isTimeZone, 'There is no such time zone.').nullish(),
      timezone_source: z.string().nullish(),
    },
    sample: { timezone: 'Europe/Istanbul' },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'MANAGE',
  })
})
