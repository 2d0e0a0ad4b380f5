import { z } from 'zod'
import * as functions from '#common/tasks/planner/functions.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { materializeRoutine } from '#server/tasks/planner/materializeRoutine.ts'
import { startDailyPlan } from '#server/tasks/planner/startDailyPlan.ts'

const day = z.iso.date()
const weekday = z.number().int().min(0).max(6)

export default feature(functions, f => {
  f.record('DailyPlan', {
    home: 'person',
    fields: { plan_date: day, task_ids: z.array(z.string().min(1).max(100)).max(500) },
    skipsTrash: true,
  })
  f.record('PersonalRoutine', {
    home: 'person',
    fields: {
      title: z.string().trim().min(1).max(500),
      cadence: z.enum(['daily', 'weekdays', 'weekly', 'custom']),
      weekday: weekday.nullish(),
      weekdays: z.array(weekday).nullish(),
      estimate_minutes: z.number().min(1).max(1440).nullish(),
      priority: z.string().nullish(),
      active: z.boolean(),
      last_generated_on: day.nullish(),
    },
    serverOnly: ['last_generated_on'],
  })

  f.function('startDailyPlan', { input: { plan_date: day }, access: member }, startDailyPlan)
  f.function(
    'materializeRoutine',
    { input: { routine_id: z.string().min(1).max(100), day }, access: on('PersonalRoutine', 'routine_id', 'EDIT') },
    materializeRoutine,
  )
})
