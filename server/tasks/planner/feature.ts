import { z } from 'zod'
import * as functions from '#common/tasks/planner/functions.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, id } from '#server/core/inputs.ts'
import { materializeRoutine } from '#server/tasks/planner/materializeRoutine.ts'
import { toggleTaskInDailyPlan } from '#server/tasks/planner/toggleTaskInDailyPlan.ts'

const weekday = z.number().int().min(0).max(6)

export default feature(functions, f => {
  f.record('DailyPlan', {
    home: 'person',
    write: 'SYSTEM', // there is one for each day
    fields: { plan_date: day, task_ids: z.array(id).max(500) },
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

  f.function(
    'toggleTaskInDailyPlan',
    { input: { plan_date: day, task_id: id, is_planned: z.boolean() }, access: member },
    toggleTaskInDailyPlan,
  )
  f.function(
    'materializeRoutine',
    { input: { routine_id: id, day }, access: on('PersonalRoutine', 'routine_id', 'EDIT') },
    materializeRoutine,
  )
})
