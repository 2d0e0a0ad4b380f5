import { z } from 'zod'
import * as functions from '#common/automations/time/functions.ts'
import {
  followWorkdays,
  moveSchedules,
  pauseUntil,
  planAnew,
  planSchedules,
  runSchedule,
  skipNext,
  startScheduled,
} from '#server/automations/time/schedules.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { tryAgainLater } from '#server/core/jobs/tryAgainLater.ts'

const seen = { rule_id: id, base: id }

export default feature(functions, f => {
  f.follow('AutomationRule', planSchedules)
  f.follow('WorkspaceSchedule', followWorkdays)
  f.job(runSchedule, startScheduled, tryAgainLater(runSchedule))
  f.job(moveSchedules, planAnew)
  f.function('skipNextAutomationRun', { input: seen, access: member }, skipNext)
  f.function(
    'pauseAutomationUntil',
    { input: { ...seen, until: z.iso.datetime().nullable() }, access: member },
    pauseUntil,
  )
})
